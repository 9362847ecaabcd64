#include "rooms/Slips.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Main.h"
#include "model/MovieCharacter.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "model/TaskKind.h"
#include "rooms/People.h"
#include "rooms/Plot.h"
#include "rooms/Rooms.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "screens/Conversation.h"
#include "tasks/Actions.h"
#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

namespace {
// Flags that are tested, but that no story sets.
constexpr std::string_view setByProgram[] = {"ADS_RETURNED",  "ABRE_PUERTA",     "END_DRAWER",  "SIGUE_JUGANDO",
                                             "GANO_PAPELERO", "PERDIO_PAPELERO", "GANO_JARDIN", "ABRIO_CAJA_ARBOL"};
constexpr std::string_view neverSet[] = {"ACOMODO_PAPELERO", "XXXXXX",      "PUSO_LENTES",  "ACCIDENTE_MAMA",
                                         "OTRO_MUNDO",       "NIEVE_PAPAS", "TIENE_MASCARA"};

class Search
{
public:
    std::vector<std::string> Run();

private:
    void Note(const Task &task, const std::string &mistake) { slips.push_back(task.Where() + ": " + mistake); }
    void CheckThing(const Task &task, Word name);
    void CheckThings(const Task &task);
    void CheckPerson(const Task &task);
    void CheckSequence(const Task &task);
    void CheckClip(const Task &task, Word path, Scene *room);
    void CheckClips(Task &task);
    void CheckSound(const Task &task);
    void CheckLines(const Task &task);
    void CheckSignal(const Task &task);
    void CheckWays(const Item &item);

    void CollectFlags();
    void CheckFlag(const std::string &where, Word flag);
    void CheckConditions(const std::string &where, const std::vector<ClipCondition> &parts);
    void CheckFlags();

    void FindCircles(const Task &task);

    std::vector<std::string> slips;
    std::set<std::string, std::less<>> flags, signals; // that are set; that watchers wait for
    std::map<const Task *, bool> isOpen;               // steps on the way to this one, and those that are done
};

bool IsName(Word name) // not what only play can tell
{
    return Plot::IsKnown(name) && !name.IsOneOf({"CURRENT_CHARACTER", "MAIN", "TARGET", "TARGET_ITEM", "DRAGGED_ITEM"});
}

// --- things and people

void Search::CheckThing(const Task &task, Word name)
{
    if (IsName(name) && !Engine::FindItemByID(name))
        Note(task, "there is no thing " + name.Text());
}

void Search::CheckThings(const Task &task)
{
    CheckThing(task, task.ItemName.value_or(""));
    CheckThing(task, task.CharacterName);
    for (Word list : {task.EnabledMenuItems, task.DisabledMenuItems, task.EnabledInventoryItems, task.DisabledInventoryItems,
                      task.EnabledSceneDragItems, task.DisabledSceneDragItems, task.EnabledInventoryDragItems,
                      task.DisabledInventoryDragItems})
        for (const std::string &name : Text::Split(list.Text(), ";"))
            CheckThing(task, name);
}

void Search::CheckPerson(const Task &task)
{
    const Scene *room = Plot::RoomOf(task);
    for (Word clip : {task.CharacterMovieName, task.TargetMovieCharacter.value_or("")})
        if (!clip.empty() && !Engine::FindMovieCharacter(clip))
            Note(task, "there is nobody who is " + clip.Text());
        else if (!clip.empty() && task.TaskType == "WALK" && room && !room->Movie->Child(clip))
            Note(task, clip.Text() + " is not in " + room->Name.Text());
    if (Word name = task.SceneName.value_or("");
        task.TaskType == "CHARACTER" && task.SubType == "CHANGE_SCENE" && Plot::IsKnown(name) && !Engine::FindScene(name))
        Note(task, "there is no room " + name.Text());
    for (const auto &[name, face, nods] : task.Listeners) {
        const bool isLed = name == Who(Her).Item();
        const Item *item = isLed ? Engine::FindMovieCharacter("mcTamsel")->CurItem : Engine::FindItem(name.Text());
        const Clip *head = item && item->mc ? item->mc->Child("mcCabeza") : nullptr;
        if (!face.empty() && (!head || !head->HasLabel(face)))
            Note(task, name.Text() + " has no face " + face.Text());
    }
}

// What is used on a thing has to exist as well.
void Search::CheckWays(const Item &item)
{
    for (const Friend *way : item.Friends)
        if (item.Tipo == 'W' && way->Name != "ANY" && !Engine::FindItemByID(way->Name))
            slips.push_back(item.Scene->Name.Text() + ", " + item.ID.Text() + ": there is no thing " + way->Name.Text());
}

// --- what is launched and said

void Search::CheckSequence(const Task &task)
{
    const Word name = task.FriendToLunch.Joined(), holder = task.ItemName.value_or("");
    const Item *item = holder.empty() ? task.ParentFriend->Item : Engine::FindItemByID(holder);
    if (!item)
        Note(task, "there is no room for " + holder.Text());
    else if (!item->GetFriend(name))
        Note(task, item->Scene->Name.Text() + " has no sequence " + name.Text());
}

void Search::CheckLines(const Task &task)
{
    const auto &blocks = Engine::DialogRunner->Blocks;
    if (std::none_of(blocks.begin(), blocks.end(), [&](const Block &block) { return block.Name == task.BlockName; }))
        Note(task, "nobody says " + task.BlockName.Text());
}

void Search::CheckSound(const Task &task)
{
    if (Plot::IsKnown(task.SoundName) && !std::filesystem::exists(Main::Made("sounds") + "/" + task.SoundName.Text() + ".wav"))
        Note(task, "there is no sound " + task.SoundName.Text());
}

// --- clips

void Search::CheckClip(const Task &task, Word path, Scene *room)
{
    if (!Plot::IsKnown(path) || !room)
        return;
    Engine::curScene = room;
    if (!Actions::FindClip(path, const_cast<Task &>(task)))
        Note(task, room->Name.Text() + " has no clip " + path.Text());
}

void Search::CheckClips(Task &task)
{
    Scene *room = Plot::RoomOf(task);
    if (task.TaskType.IsOneOf({"PANEL", "MASK", "MOVIE", "SCREEN", "ZOOM"}) ||
        (task.TaskType == "WALK" && task.SubType == "MOVIE"))
        CheckClip(task, task.MovieName, room);
    else if (task.TaskType == "MOVE") {
        const Item *moved = Plot::IsKnown(task.ItemName.value_or("")) && room ? Plot::ItemIn(*room, task.ItemName) : nullptr;
        CheckClip(task, task.TargetMovieName.value_or(""), moved ? moved->Scene : room);
    } else if (Plot::ChangesRoom(task) && task.SubType == "CHANGE")
        CheckClip(task, task.MovieName, Engine::FindScene(task.SceneName.value_or("").Text()));
    else if (task.TaskType == "FUNCTION" && room &&
             !Names::eval(&Stage::Root(), task.FunctionPath.value_or("").Text()).Callable())
        Note(task, "there is no function " + task.FunctionPath.value_or("").Text());
}

// --- flags

void Search::CollectFlags()
{
    auto add = [&](Word names) {
        for (const std::string &name : Text::Split(names.Text(), ";"))
            flags.insert(name);
    };
    for (const Task *task : Engine::Tasks) {
        if (task->TaskType == "ACTION" && task->SubType == "ADD")
            add(task->ActionName);
        if (task->TaskType == "CHECK_EVENT")
            for (Word signal : {task->EnableAction, task->DisableAction, task->PauseAction})
                signals.insert(signal.Text());
    }
    for (const Block &block : Engine::DialogRunner->Blocks) {
        add(block.Action.value_or(""));
        for (const DialogOption &option : block.Options)
            add(option.Action);
    }
    flags.insert(std::begin(setByProgram), std::end(setByProgram));
    flags.insert(std::begin(neverSet), std::end(neverSet));
}

void Search::CheckFlag(const std::string &where, Word flag)
{
    if (!flags.contains(flag.Text()))
        slips.push_back(where + ": nobody sets " + flag.Text());
}

void Search::CheckConditions(const std::string &where, const std::vector<ClipCondition> &parts)
{
    for (const ClipCondition &part : parts)
        for (const ClipCondition::Clause &clause : part.Clauses)
            if (clause.Type.IsOneOf({"HAVE", "DONTHAVE"}))
                CheckFlag(where, clause.Name);
}

void Search::CheckFlags()
{
    for (const Task *task : Engine::Tasks) {
        for (const TaskCondition &branch : task->Clauses)
            if (branch.Condition != "ELSE")
                CheckConditions(task->Where(), {ClipCondition("", branch.Condition)});
        if (task->TaskType == "WAIT_FOR_ACTION")
            CheckFlag(task->Where(), task->ActionName);
    }
    for (const Item *item : Engine::Items)
        CheckConditions(item->ID.Text(), item->PartConditions);
    for (const MovieCharacter *person : Engine::PartCharacters)
        CheckConditions(person->MovieName.Text(), person->PartConditions);
    for (const Engine::Hint &hint : Engine::Hints)
        CheckFlag("hint " + std::to_string(Engine::FindHint(hint.Flag)), hint.Flag);
}

// Countdowns and watchers are started and stopped by flags of their own.
void Search::CheckSignal(const Task &task)
{
    const std::string &name = task.ActionName.Text();
    bool isSignal = name.starts_with("ACTIVA_") || name.starts_with("DESACTIVA_") || name.starts_with("PAUSA_");
    if (isSignal && !signals.contains(name))
        Note(task, "no countdown or watcher listens to " + name);
}

// --- circles

bool TakesTime(const Task &task)
{
    return task.FramesAtEnd > 0 || task.SyncMode == "SYNC" || task.SubType == "SINCRONO" || task.MoveMode == "TWEEN" ||
           task.AlphaMode == "TWEEN" || Text::Contains(task.SubType, "TWEEN") || task.Kind.TakesTime;
}

std::vector<const Task *> Followers(Task &task)
{
    std::vector<const Task *> followers;
    auto follows = [&](const Task::Predecessor &one) { return one.Task == &task; };
    for (const Task *other : task.ParentFriend->Tasks)
        if (std::any_of(other->Predecessors.begin(), other->Predecessors.end(), follows) ||
            std::any_of(other->OrPredecessors.begin(), other->OrPredecessors.end(), follows) ||
            std::any_of(task.Clauses.begin(), task.Clauses.end(), [&](auto &one) { return one.TaskName == other->ID; }))
            followers.push_back(other);
    if (const Friend *next =
            task.TaskType.IsOneOf({"DELAY", "FREE_FLOW"}) && task.SubType != "END" ? task.LaunchedFriend() : nullptr)
        if (next->StartTask)
            followers.push_back(next->StartTask);
    return followers;
}

// Steps that start each other at once never come to an end.
void Search::FindCircles(const Task &task)
{
    isOpen[&task] = true;
    for (const Task *next : TakesTime(task) ? std::vector<const Task *>() : Followers(const_cast<Task &>(task)))
        if (!isOpen.contains(next))
            FindCircles(*next);
        else if (isOpen[next])
            Note(*next, "it leads back to itself without taking any time");
    isOpen[&task] = false;
}

// --- all of it

std::vector<std::string> Search::Run()
{
    CollectFlags();
    for (const Item *item : Engine::Items)
        CheckWays(*item);
    for (Task *task : Engine::Tasks) {
        if (!task->ParentFriend->Item->Scene)
            continue;
        if (task->TaskType.IsOneOf({"DELAY", "FREE_FLOW", "CHECK_EVENT"}))
            CheckSequence(*task);
        else
            CheckThings(*task);
        CheckPerson(*task);
        CheckClips(*task);
        CheckSound(*task);
        if (task->TaskType == "DIALOG")
            CheckLines(*task);
        if (task->TaskType == "ACTION")
            CheckSignal(*task);
        if (!isOpen.contains(task))
            FindCircles(*task);
    }
    CheckFlags();
    return slips;
}
}

std::vector<std::string> FindSlips()
{
    Scene *const room = Engine::curScene;
    std::vector<std::string> slips = Search().Run();
    Engine::curScene = room;
    return slips;
}
