#include "House.h"
#include "runtime/Clip.h"
#include "runtime/Drawing.h"
#include "runtime/Text.h"
#include "runtime/TextLayout.h"
#include "screens/Conversation.h"
#include "tasks/Task.h"
#include "text/Translations.h"
#include <algorithm>
#include <filesystem>
#include <functional>
#include <set>

namespace {
const std::string everywhere = "everywhere"; // the table of what several rooms say

// Spanish texts by the table in which their row belongs.
using Uses = std::map<std::string, std::set<std::string>>;

using Visit = std::function<void(const Words &)>;

void EachText(const Picture &picture, const Visit &visit)
{
    if (!picture.hasWords)
        return;
    if (auto words = std::get_if<Words>(&picture.content))
        visit(*words);
    if (auto parts = std::get_if<std::vector<Picture::Part>>(&picture.content))
        for (const Picture::Part &part : *parts)
            EachText(*part.picture, visit);
}

void EachText(const Drawing &drawing, const Visit &visit)
{
    for (const Drawing::Child &child : drawing.children)
        if (child.words)
            visit(*child.words);
    for (const auto &frame : drawing.frames)
        for (const Drawing::Placed &placed : *frame)
            if (placed.picture)
                EachText(*placed.picture, visit);
}

Uses Drawn(bool standIns)
{
    Uses uses;
    for (const Drawing *drawing : Drawings::All()) {
        if (drawing->standIn != standIns)
            continue;
        std::string name = std::filesystem::path(drawing->file).stem();
        const Scene *room = Engine::FindSceneByMovie(name);
        const std::string &table = room ? room->Name.Text() : name;
        EachText(*drawing, [&](const Words &words) { uses[table].insert(words.text); });
    }
    return uses;
}

Uses Told()
{
    Uses uses;
    auto use = [&](const Item &item, const Texts &texts) {
        if (item.Scene && !texts.empty())
            uses[item.Scene->Name.Text()].insert(texts[0]);
    };
    for (const Item *item : Engine::Items)
        use(*item, item->Messages);
    for (const Task *task : Engine::Tasks) {
        use(*task->ParentFriend->Item, task->Messages);
        for (const TaskMenuOption &option : task->MenuOptions)
            use(*task->ParentFriend->Item, option.Messages);
    }
    return uses;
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

TEST_F(House, TextsStandInAllLanguages)
{
    Uses uses = Drawn(false);
    for (auto &[table, texts] : Told())
        uses[table].merge(texts);
    const auto &tables = Translations::Tables();
    auto has = [&](const std::string &table, const std::string &text) {
        auto found = tables.find(table);
        return found != tables.end() && found->second.contains(text);
    };
    for (const auto &[table, texts] : uses)
        for (const std::string &text : texts) {
            bool hasLetters = Text::Lower(text) != Text::Upper(text);
            EXPECT_TRUE(!hasLetters || has(table, text) || has(everywhere, text)) << "texts/" << table << ".tsv lacks: " << text;
        }

    std::set<std::string> said;
    for (const Uses &some : {uses, Drawn(true)})
        for (const auto &[table, texts] : some)
            said.insert(texts.begin(), texts.end());
    for (const Block &block : Engine::DialogRunner->Blocks) {
        EXPECT_TRUE(Translations::Find(block.Text)) << "no table has: " << block.Text;
        said.insert(block.Text);
    }
    for (const auto &[table, rows] : tables)
        for (const auto &[spanish, texts] : rows) {
            std::string row = table + ".tsv, " + spanish;
            EXPECT_TRUE(said.contains(spanish)) << row << ": nobody says that";
            EXPECT_EQ(texts.size(), 7u) << row;
            for (const std::string &text : texts) {
                EXPECT_FALSE(text.empty()) << row;
                EXPECT_EQ(SignIn(text), "") << row << ": " << text;
            }
            EXPECT_EQ(texts, *Translations::Find(spanish)) << row << " is translated otherwise in another table";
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
                << drawing.file << ": " << TextLayout::WordsToShow(words.text);
        }
    };
    for (const Drawing *drawing : Drawings::All())
        EachText(*drawing, [&](const Words &words) { expectToFit(*drawing, words); });
}
