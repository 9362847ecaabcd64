#include "House.h"
#include "model/Engine.h"
#include "model/Friend.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Drawing.h"
#include "runtime/Text.h"
#include "runtime/TextLayout.h"
#include "screens/Conversation.h"
#include "text/Translations.h"
#include <algorithm>
#include <filesystem>
#include <functional>
#include <map>

namespace {
const std::string everywhere = "everywhere"; // the table of what several rooms say

// How long a text may be in every language, so that it can be read in time and finds room.
constexpr size_t Caption = 30, Speech = 120, AnyLength = 10000;

// Spanish texts by the table in which their row belongs, in the order in which they are written.
struct Use
{
    std::string Text;
    size_t MostLetters;
};
using Uses = std::map<std::string, std::vector<Use>>;

void Add(std::vector<Use> &uses, const std::string &text, size_t mostLetters)
{
    bool isNew = std::none_of(uses.begin(), uses.end(), [&](const Use &use) { return use.Text == text; });
    if (isNew)
        uses.push_back({text, mostLetters});
}

using Visit = std::function<void(const Words &)>;

void EachText(const Picture &picture, const Visit &visit)
{
    if (!picture.hasWords)
        return;
    if (picture.words)
        visit(*picture.words);
    for (const Picture::Part &part : picture.parts)
        EachText(*part.picture, visit);
}

void EachText(const Drawing &drawing, const Visit &visit)
{
    for (const Drawing::Child &child : drawing.children)
        if (child.words)
            visit(*child.words);
    for (int frame = 1; frame <= drawing.frameCount; frame++)
        for (const Drawing::Placed &placed : drawing.OnFrame(frame))
            if (placed.picture)
                EachText(*placed.picture, visit);
}

void AddDrawn(Uses &uses, bool standIns)
{
    for (const Drawing *drawing : Drawings::All()) {
        if (drawing->standIn != standIns)
            continue;
        std::string name = std::filesystem::path(drawing->file).stem();
        const Scene *room = Engine::FindSceneByMovie(name);
        std::vector<Use> &table = uses[room ? room->Name.Text() : name];
        EachText(*drawing, [&](const Words &words) { Add(table, words.text, AnyLength); });
    }
}

void AddConversation(std::vector<Use> &uses, Word line)
{
    for (const Block &block : Engine::DialogRunner->Blocks)
        if (block.Name == line) {
            Add(uses, block.Text, Speech);
            if (!block.EndsDialog)
                AddConversation(uses, block.NextBlock.value_or(""));
        }
}

void AddTold(Uses &uses)
{
    for (const Item *item : Engine::Items) {
        if (!item->Scene)
            continue;
        std::vector<Use> &table = uses[item->Scene->Name.Text()];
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
                if (task->TaskType == "DIALOG")
                    AddConversation(table, task->BlockName.empty() ? task->val.Joined() : task->BlockName);
            }
        }
    }
}
}

// What saved games, variables and task values would take for a sign of theirs.
static std::string_view SignIn(std::string_view text)
{
    for (std::string_view sign : {"|", "#@&", "%&%", "_%", "_&", "_#", "<", ">", "\r", "\n"})
        if (Text::Contains(text, sign))
            return sign;
    return text.starts_with('*') ? "*" : "";
}

// What is missing is one list for each table, to be pasted into it and filled in.
TEST_F(House, TextsStandInAllLanguages)
{
    Uses uses;
    AddTold(uses);
    AddDrawn(uses, false);
    for (const auto &[table, texts] : uses) {
        std::string missing;
        for (const Use &use : texts)
            if (const Texts *row = Translations::Find(use.Text, table)) {
                for (const std::string &text : *row)
                    EXPECT_LE(Text::Length(text), use.MostLetters) << table << ".tsv: too long: " << text;
            } else if (Text::Lower(use.Text) != Text::Upper(use.Text)) // not only numbers
                missing += use.Text + "\t\t\t\t\t\t\n";
        EXPECT_TRUE(missing.empty()) << "texts/" << table << ".tsv lacks these rows:\n" << missing;
    }
}

TEST_F(House, RowsOfTextsAreWholeAndSaid)
{
    Uses uses;
    AddTold(uses);
    for (bool standIns : {false, true})
        AddDrawn(uses, standIns);
    const auto isSaidIn = [&](const std::string &table, const std::string &text) {
        const std::vector<Use> &texts = uses[table];
        return std::any_of(texts.begin(), texts.end(), [&](const Use &use) { return use.Text == text; });
    };
    for (const auto &[table, rows] : Translations::Tables())
        for (const auto &[spanish, texts] : rows) {
            std::string row = table + ".tsv, " + spanish;
            bool isSaid = table == everywhere ? std::any_of(uses.begin(), uses.end(),
                                                            [&](const auto &one) { return isSaidIn(one.first, spanish); })
                                              : isSaidIn(table, spanish);
            EXPECT_TRUE(isSaid) << row << ": nobody says that there";
            EXPECT_EQ(texts.size(), 7u) << row;
            for (const std::string &text : texts) {
                EXPECT_FALSE(text.empty()) << row;
                EXPECT_EQ(SignIn(text), "") << row << ": " << text;
            }
        }
}

TEST_F(House, DrawnTextsFitTheirBoxesInAllLanguages)
{
    const auto expectToFit = [](const Drawing &drawing, const Words &words) {
        if (words.box.Width() <= 0) // one line, as long as it likes
            return;
        for (int language = 1; language <= 7; language++) {
            Engine::curLanguageIndex = language;
            const TextLayout::Layout &text = TextLayout::Measure(words);
            EXPECT_TRUE(text.width <= words.box.Width() && text.height <= words.box.Height())
                << drawing.file << ": " << TextLayout::WordsToShow(words.text, words.drawnIn);
        }
    };
    for (const Drawing *drawing : Drawings::All())
        EachText(*drawing, [&](const Words &words) { expectToFit(*drawing, words); });
}
