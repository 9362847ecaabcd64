#include "clips/FrameScripts.h"
#include "model/Engine.h"
#include "model/MovieCharacter.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "rooms/Plot.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"
#include "save/SaveState.h"
#include "tasks/Actions.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <set>

// What the stories show of things and people is drawn, and the animations they wait for come to an end.
namespace {
void CheckLabel(const Task &task, const Drawing &drawing, const std::string &label)
{
    int frame = drawing.LabelFrame(label);
    if (!frame)
        frame = int(Text::ToNumber(label).value_or(0));
    const std::string what = task.Where() + ": " + drawing.className + " in " + drawing.file + ", \"" + label + "\" ";
    if (frame < 1 || frame > drawing.frameCount)
        ADD_FAILURE() << what << "does not exist";
}

// It begins when the clip stands there, and must not run on into the next one.
void CheckEnd(const Task &task, Clip &clip, const std::string &label)
{
    const auto &labels = clip.Labels();
    auto found = std::find_if(labels.begin(), labels.end(), [&](const Drawing::Label &each) { return each.name == label; });
    if (found == labels.end() || !clip.GoToAndStop(label))
        return;
    const std::string what = task.Where() + ": \"" + label + "\" of " + clip.ClassName() + " in " + clip.GetDrawing()->file;
    EXPECT_GT(found->frame, 1) << what << " begins where it rests, on frame 1";
    EXPECT_EQ(Clips::AnimationEnd(clip), found->last) << what << " is a single frame, which can be shown, but not played";
}

void CheckFrames(const Task &task, Clip &clip, const std::string &label)
{
    if (!Plot::IsKnown(label))
        return;
    CheckLabel(task, *clip.GetDrawing(), label);
    if (Text::Contains(task.SubType, "PLAY") && task.SyncMode == "SYNC")
        CheckEnd(task, clip, label);
}

// The part differs from frame to frame; one of them has the label.
void CheckPart(const Task &task, const Item &item, std::string_view part, const std::string &label)
{
    const Drawing *drawing = nullptr;
    for (const Drawing::Child &child : item.mc->GetDrawing()->children)
        if (child.name == part && child.drawing && (!drawing || child.drawing->LabelFrame(label)))
            drawing = child.drawing;
    if (drawing && Plot::IsKnown(label))
        CheckLabel(task, *drawing, label);
}

void Check(Task &task, const Scene &room)
{
    bool goes = task.SubType.IsOneOf({"GOTOANDPLAY", "GOTOANDSTOP", "GOTOANDPLAYMC", "GOTOANDSTOPMC"});
    const Item *item = Plot::ItemIn(room, task.ItemName);
    if (task.TaskType == "ITEM" && item && item->mc) {
        if (goes)
            CheckFrames(task, *Actions::DrivenClip(*item), task.FrameLabel.Text());
        else if (task.SubType == "GRAPH_FRAME")
            CheckPart(task, *item, "mcGraph", task.GraphFrameValue.Joined());
    } else if (task.TaskType == "INVENTORY" && task.InventoryOp == "ADD" && item && item->mc)
        CheckLabel(task, *item->mc->GetDrawing(), "Inventory");
    else if (((task.TaskType == "MOVIE" && goes) || task.TaskType == "SCREEN") && Plot::IsKnown(task.MovieName)) {
        if (Clip *clip = Actions::FindClip(task.MovieName, task))
            CheckFrames(task, *clip, task.FrameLabel.Text());
        else
            ADD_FAILURE() << task.Where() << ": there is no clip " << task.MovieName.Text();
    } else if (task.TaskType == "EXPRESION") {
        const Item *who = task.CharacterName.empty() ? room.CurCharacterItem : Plot::ItemIn(room, task.CharacterName);
        if (who && who->mc)
            CheckPart(task, *who, "mcCabeza", task.val.Joined());
    }
}
}

TEST(LabelsTest, WhateverTheStoriesShowIsDrawn)
{
    ASSERT_EQ(Plot::Load(), "");
    EXPECT_EQ(Drawings::Check(), "");
    Engine::swLoadingGame = true; // frame scripts rest
    for (Task *task : Engine::Tasks)
        if (Scene *room = Plot::RoomOf(*task)) {
            Engine::curScene = room;
            Check(*task, *room);
        }
}

// --- people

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
    ASSERT_EQ(Plot::Load(), "");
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
    ASSERT_EQ(Plot::Load(), "");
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
