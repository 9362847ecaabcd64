/*
 * Gathers the texts of the loaded game into one list per translation table, then holds those lists
 * against the tables and reports what is lacking or too long. AllTexts runs three collectors over
 * one shared map, whose keys are room names, the bare file name of a drawing that belongs to no
 * room, or "everywhere". FindTextSlips walks that map and turns what it finds into lines that
 * begin with the table's file. The collectors read the engine's global lists, so these must be
 * filled first.
 */
#include "rooms/AllTexts.h"
#include "model/Engine.h"
#include "model/Friend.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Drawing.h"
#include "runtime/Text.h"
#include "screens/Conversation.h"
#include "text/Remarks.h"
#include "text/Translations.h"
#include <algorithm>
#include <filesystem>

namespace {
// Limits in letters, as Text::Length counts them. Drawn words get AnyLength, so the length check
// reports them only beyond 10000.
constexpr size_t Caption = 30, Choice = 70, Speech = 120, AnyLength = 10000;

using Uses = std::map<std::string, std::vector<SaidText>>;

// The first use of a text in a table wins, and a repeat is dropped together with its limit. A
// caption that AddTold has entered with 30 stays at 30 when a conversation later says the same
// words with 120.
void Add(std::vector<SaidText> &uses, const std::string &text, size_t mostLetters)
{
    bool isNew = std::none_of(uses.begin(), uses.end(), [&](const SaidText &use) { return use.Text == text; });
    if (isNew)
        uses.push_back({text, mostLetters});
}

void EachText(const Picture &picture, const std::function<void(const Words &)> &visit)
{
    // This cuts off the parts too, so words deep inside are reached only if every picture above
    // them has hasWords set.
    if (!picture.hasWords)
        return;
    if (picture.words)
        visit(*picture.words);
    for (const Picture::Part &part : picture.parts)
        EachText(*part.picture, visit);
}

void AddDrawn(Uses &uses)
{
    for (const Drawing *drawing : Drawings::All()) {
        std::string name = std::filesystem::path(drawing->file).stem();
        const Scene *room = Engine::FindSceneByMovie(name);
        // Drawings whose movies belong to the same room share its table. The entry is made even
        // for a drawing without words, and an empty list yields no slips.
        std::vector<SaidText> &table = uses[room ? room->Name.Text() : name];
        EachDrawnText(*drawing, [&](const Words &words) { Add(table, words.text, AnyLength); });
    }
}

void AddConversations(Uses &uses)
{
    for (const Block &line : Engine::DialogRunner->Blocks) {
        std::vector<SaidText> &table = uses[line.Room.Text()];
        Add(table, line.Text, Speech);
        for (const DialogOption &option : line.Options) {
            Add(table, option.OptionText, Choice);
            for (const std::string &reply : option.Replies)
                Add(table, reply, Speech);
        }
    }
}

void AddTold(Uses &uses)
{
    // These remarks hang on no room, so they share one table.
    for (const Engine::MessageGroup &pool : Engine::MessageGroups)
        for (const Engine::Message &remark : pool.Remarks)
            Add(uses["everywhere"], remark.Spanish, Speech);
    // The scene names the table, so an item without one has nowhere to put its texts.
    for (const Item *item : Engine::Items) {
        if (!item->Scene)
            continue;
        std::vector<SaidText> &table = uses[item->Scene->Name.Text()];
        if (!item->Messages.empty())
            Add(table, item->Messages[0], Caption);
        for (const Friend *way : item->Friends) {
            if (way->Name == "DELAY_TRANSLATE") // a list of what the screens say, from their own tables
                continue;
            for (const Task *task : way->Tasks) {
                if (!task->Messages.empty())
                    Add(table, task->Messages[0], task->TaskType == "ITEM" ? Caption : Speech);
                for (const TaskMenuOption &option : task->MenuOptions)
                    Add(table, option.Messages[0], Caption);
            }
        }
    }
}
}

void EachDrawnText(const Drawing &drawing, const std::function<void(const Words &)> &visit)
{
    for (const Drawing::Child &child : drawing.children)
        if (child.words)
            visit(*child.words);
    // Frames count from 1, and the last one is included. A picture that stays for ten frames is
    // visited ten times, so the visitor must bear repeats; Add drops them.
    for (int frame = 1; frame <= drawing.frameCount; frame++)
        for (const Drawing::Placed &placed : drawing.OnFrame(frame))
            if (placed.picture)
                EachText(*placed.picture, visit);
}

std::map<std::string, std::vector<SaidText>> AllTexts()
{
    Uses uses;
    AddTold(uses);
    AddConversations(uses);
    AddDrawn(uses);
    return uses;
}

std::vector<std::string> FindTextSlips()
{
    std::vector<std::string> slips;
    const std::string &languages = Translations::Head();
    // One tab for each column after the first. With three languages in the head, a lacking row is
    // the text and two tabs, ready for the other two cells.
    const std::string noneYet(std::count(languages.begin(), languages.end(), '\t'), '\t');
    for (const auto &[table, texts] : AllTexts()) {
        std::string missing;
        // A text with a row is checked for gaps and length. One without a row counts as lacking
        // only if it has letters: "12" is the same in lower and upper case and needs no row.
        for (const SaidText &said : texts)
            if (const Texts *row = Translations::Find(said.Text, table)) {
                // One slip for the text, however many of its cells are empty, while the length
                // check below gives one for each cell that is too long.
                if (std::count(row->begin(), row->end(), ""))
                    slips.push_back("texts/" + table + ".tsv: not in every language yet: " + said.Text);
                for (const std::string &text : *row)
                    if (Text::Length(text) > said.MostLetters)
                        slips.push_back("texts/" + table + ".tsv: longer than " + std::to_string(said.MostLetters) +
                                        " letters: " + text);
            } else if (Text::Lower(said.Text) != Text::Upper(said.Text)) // not only numbers
                missing += "\n" + said.Text + noneYet;
        // All lacking rows of a table go into a single slip, to be pasted as a block. A table that
        // does not exist yet gets the head line first.
        if (!missing.empty())
            slips.push_back(
                "texts/" + table + ".tsv" +
                (Translations::Tables().contains(table) ? " lacks these rows:" : " is missing:\n" + Translations::Head()) +
                missing);
    }
    return slips;
}
