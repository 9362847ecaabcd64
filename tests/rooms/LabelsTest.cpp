#include "model/Engine.h"
#include "model/MovieCharacter.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "rooms/House.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <set>

// Heads and parts are drawn where they are looked for.
namespace {
const Drawing *FigureOf(const MovieCharacter &who)
{
    return who.CurMovie ? who.CurMovie->GetDrawing() : nullptr;
}

// Where the head lies deeper than one step inside, path by path.
void FindDeepHeads(const Drawing &inside, const std::string &path, std::set<std::string> &found)
{
    for (const Drawing::Child &child : inside.children)
        if (child.name == "mcCabeza")
            found.insert(path);
        else if (child.drawing)
            FindDeepHeads(*child.drawing, path + child.name + ".", found);
}

bool IsOnSomeFrame(const Drawing &whole, const std::vector<std::string> &path, size_t from = 0)
{
    return from == path.size() || std::any_of(whole.children.begin(), whole.children.end(), [&](const Drawing::Child &child) {
               return path[from] == child.name &&
                      (child.drawing ? IsOnSomeFrame(*child.drawing, path, from + 1) : from + 1 == path.size());
           });
}

std::set<std::string> FlagsThatStoriesSet()
{
    std::set<std::string> flags;
    for (const Task *task : Engine::Tasks)
        if (task->TaskType == "ACTION" && task->SubType == "ADD")
            for (const std::string &flag : Text::Split(task->ActionName.Text(), ";"))
                flags.insert(flag);
    return flags;
}
}

TEST(LabelsTest, HeadsLieWhereTheyShowWhatSomebodyFeels)
{
    ASSERT_EQ(LoadWithFloors(), "");
    for (const MovieCharacter *who : Engine::MovieCharacters)
        if (const Drawing *figure = FigureOf(*who)) {
            std::set<std::string> deep;
            for (const Drawing::Child &child : figure->children)
                if (child.drawing && child.name != "mcCabeza")
                    FindDeepHeads(*child.drawing, child.name + ".", deep);
            for (const std::string &path : deep)
                ADD_FAILURE() << figure->file << ": the head in " << path << "mcCabeza lies too deep to show any expression";
        }
}

TEST(LabelsTest, PartsThatComeAndGoAreDrawn)
{
    ASSERT_EQ(LoadWithFloors(), "");
    const std::set<std::string> flags = FlagsThatStoriesSet();
    auto check = [&](const Drawing *whole, const ClipCondition &part) {
        bool isEverChanged = std::any_of(part.Clauses.begin(), part.Clauses.end(),
                                         [&](const ClipCondition::Clause &clause) { return flags.count(clause.Name.Text()); });
        if (whole && isEverChanged) {
            EXPECT_TRUE(IsOnSomeFrame(*whole, Text::Split(part.PartPath, ".")))
                << whole->file << ": " << part.PartPath << " is on no frame";
        }
    };
    for (const MovieCharacter *who : Engine::PartCharacters)
        for (const ClipCondition &part : who->PartConditions)
            check(FigureOf(*who), part);
    for (const Item *item : Engine::PartItems)
        for (const ClipCondition &part : item->PartConditions)
            check(item->mc->GetDrawing(), part);
}
