/*
 * Searches the built game for references that lead nowhere, such as steps that name a missing
 * thing, clip, label, sound or flag, and gives back one sentence for each. FindSlips runs a
 * Search, which first gathers the flags, the signals and the things that stories change, because
 * later checks compare against them. It then goes through rooms, things and steps, and last
 * through the conditions. Some checks ask the engine itself, which answers for the current room,
 * so they switch Engine::curScene as they go and FindSlips puts it back.
 */
#include "rooms/Slips.h"
#include "interaction/Input.h"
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
constexpr std::string_view setByProgram[] = {"ADS_RETURNED",    "ABRE_PUERTA", "END_DRAWER",      "SIGUE_JUGANDO",
                                             "PERDIO_PAPELERO", "GANO_JARDIN", "ABRIO_CAJA_ARBOL"};
// CollectFlags counts both lists as set, so a test of one of these names is not reported. A
// misspelt flag added here would be hidden in the same way.
constexpr std::string_view neverSet[] = {"XXXXXX", "PUSO_LENTES", "ACCIDENTE_MAMA", "OTRO_MUNDO", "NIEVE_PAPAS", "TIENE_MASCARA"};

// Two ways out that players never see.
constexpr auto neverShown = {"FLECHA_DERECHA_CUARTO_SALIDA_POSTERIOR", "FLECHA_BAJA_FACHADA"};

// One object serves one search. What it gathers is never cleared, so a second Run would repeat the
// old findings and take the steps for done.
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
    void CheckTarget(const Task &task, const Item *aim);
    void CheckClips(Task &task);
    void CheckLabel(const Task &task, const Drawing &drawing, const std::string &label);
    void CheckCarried(const Task &task, const Drawing &drawing);
    void CheckPart(const Task &task, const Item *item, std::string_view part, const std::string &label);
    void CheckLabels(Task &task);
    void CheckSound(const Task &task);
    void CheckLines(const Task &task);
    void CheckSignal(const Task &task);
    void CheckWays(const Item &item);
    void CollectChanged();
    std::string WhyOutOfReach(const Item &item) const;
    void CheckReach(const Item &item);
    void CheckArrows(const Scene &room);
    void CheckNames(const Scene &room);

    void CollectFlags();
    void CheckFlag(const std::string &where, Word flag);
    void CheckConditions(const std::string &where, const std::vector<ClipCondition> &parts);
    void CheckFlags();

    void FindCircles(const Task &task);

    std::vector<std::string> slips;
    std::set<std::string, std::less<>> flags, signals; // that are set; that watchers wait for
    std::set<const Item *> changed;                    // by some story
    std::map<const Task *, bool> isOpen;               // steps on the way to this one, and those that are done
};

bool IsName(Word name) // not what only play can tell
{
    return Plot::IsKnown(name) && !name.IsOneOf({"CURRENT_CHARACTER", "MAIN", "TARGET", "TARGET_ITEM", "DRAGGED_ITEM"});
}

// --- things and people

void Search::CheckThing(const Task &task, Word name)
{
    // Names that only have a meaning during play are let through, since nothing can be looked up
    // for them yet.
    if (IsName(name) && !Engine::FindItemByID(name))
        Note(task, "there is no thing " + name.Text());
}

void Search::CheckThings(const Task &task)
{
    CheckThing(task, task.ItemName.value_or(""));
    CheckThing(task, task.CharacterName);
    // Each of these fields may hold several names in one text: "A;B" is split and checked as A and
    // as B.
    for (Word list : {task.EnabledMenuItems, task.DisabledMenuItems, task.EnabledInventoryItems, task.DisabledInventoryItems,
                      task.EnabledSceneDragItems, task.DisabledSceneDragItems, task.EnabledInventoryDragItems,
                      task.DisabledInventoryDragItems})
        for (const std::string &name : Text::Split(list.Text(), ";"))
            CheckThing(task, name);
}

void Search::CheckPerson(const Task &task)
{
    const Scene *room = Plot::RoomOf(task);
    // Two different slips: the clip belongs to no person at all, or the person exists but isn't
    // drawn in the room where the walk takes place. The second is only looked at when the step has
    // a room.
    for (Word clip : {task.CharacterMovieName, task.TargetMovieCharacter.value_or("")})
        if (!clip.empty() && !Engine::FindMovieCharacter(clip))
            Note(task, "there is nobody who is " + clip.Text());
        else if (!clip.empty() && task.TaskType == "WALK" && room && !room->Movie->Child(clip))
            Note(task, clip.Text() + " is not in " + room->Name.Text());
    if (Word name = task.SceneName.value_or("");
        task.TaskType == "CHARACTER" && task.SubType == "CHANGE_SCENE" && Plot::IsKnown(name) && !Engine::FindScene(name))
        Note(task, "there is no room " + name.Text());
    // The one the player leads is found through the current item of mcTamsel, the others by their
    // own name. The face has to be a label of the mcCabeza clip. A listener without a face, who
    // may only nod, passes.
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
    // ANY is let through because it is not the name of a thing.
    for (const Friend *way : item.Friends)
        if (item.Tipo == 'W' && way->Name != "ANY" && !Engine::FindItemByID(way->Name))
            slips.push_back(item.Where() + ": there is no thing " + way->Name.Text());
}

// --- taps

// What a story shows, hides, poses or moves can be found later, though it can't be at first.
void Search::CollectChanged()
{
    // Steps in the thing's own tap story don't count. That story starts only once the thing has
    // been tapped, so it can't be what makes the thing reachable in the first place.
    for (const Task *task : Engine::Tasks)
        if (task->TaskType.IsOneOf({"ITEM", "MOVE"}))
            if (const Item *item = Engine::FindItemByID(task->ItemName.value_or(""));
                item && task->ParentFriend != item->MouseFriend)
                changed.insert(item);
}

// Why no finger finds it in its room, wherever it taps. "": one does.
std::string Search::WhyOutOfReach(const Item &item) const
{
    // Tries the area like a finger, every 5 units, beginning 1 inside its edge and keeping to the
    // stage above the bar. An area from 350 to 400 is tried at y 351 and 356; 361 is past 360 and
    // ends the loop. A touch area narrower than the step can still slip through between two points
    // if its shape doesn't fill its bounds.
    constexpr double step = 5, bar = 360;
    // Where there is an mcGraphTouch it decides what can be touched; mcGraph only stands in when
    // it is missing.
    const Clip *touch = item.mc->Child("mcGraphTouch");
    touch = touch ? touch : item.mc->Child("mcGraph");
    if (!touch)
        return item.mc->Name() + " has neither mcGraph nor mcGraphTouch";
    // The plain reasons come before the grid, which would otherwise blame an empty clip or a
    // neighbour for them.
    if (!item.mc->Visible())
        return "it is hidden, and no story shows it";
    if (!item.HasMouseEvents)
        return "it is scenery";

    // This reason stays if no point lies inside the limits or no point hits anything.
    std::string why = "its " + touch->Name() + " is empty, or lies below the bar";
    const Rect area = Geometry::Bounds(*touch, Stage::Top());
    for (double y = std::max(area.top, 0.) + 1; y < std::min(area.bottom, bar); y += step)
        for (double x = std::max(area.left, 0.) + 1; x < std::min(area.right, double(Stage::Width)); x += step) {
            // FindTappedItem takes no point; it goes by the pointer, so the pointer has to be
            // moved before each question.
            Stage::MovePointer({x, y});
            const Item *found = Engine::FindTappedItem();
            // A person or a thing that some story changes also counts as success, because it may
            // be out of the way later.
            if (found == &item || (found && (found->IsCharacter || changed.contains(found))))
                return "";
            // The search goes on after a hit on something else, and the answer names the last
            // thing found on top.
            if (found)
                why = found->ID.Text() + " lies over it";
        }
    return why;
}

void Search::CheckReach(const Item &item)
{
    const Friend *tap = item.MouseFriend;
    if (!item.mc || item.IsCharacter || item.Tipo != 'W')
        return;
    const std::string where = item.Where() + ": ";
    // Ways other than the tap are uses of another thing on this one. They need mcDrag, whatever
    // may be said of the tap, so this is checked before the return below.
    const bool isUsed =
        std::any_of(item.Friends.begin(), item.Friends.end(), [&](const Friend *way) { return way != tap && way->StartTask; });
    if (isUsed && !item.mc->Child("mcDrag"))
        slips.push_back(where + "nothing can be used on it: " + item.mc->Name() + " has no mcDrag");
    // Without a tap story there is nothing to reach. Things that stories change are left out,
    // since how they look now says little about later.
    if (!tap || !tap->StartTask || changed.contains(&item) || std::count(neverShown.begin(), neverShown.end(), item.ID.Text()))
        return;
    // The question which thing is tapped concerns the current room, so that has to be the one the
    // thing is in.
    Engine::curScene = item.Scene;
    if (const std::string why = WhyOutOfReach(item); !why.empty())
        slips.push_back(where + "no tap reaches it: " + why);
}

// An arrow that is seen shows a way out. Others only mark where she comes in.
void Search::CheckArrows(const Scene &room)
{
    // An arrow counts as seen when it is visible and has an mcGraph. One without is taken for a
    // mere mark and passes.
    for (const Drawing::Child &child : room.Movie->GetDrawing()->children) {
        const Clip *arrow = child.name.starts_with("mcFlecha") ? room.Movie->Child(child.name) : nullptr;
        if (arrow && arrow->Visible() && arrow->Child("mcGraph") && !room.FindItemByMovieName(child.name))
            slips.push_back(room.Name.Text() + ": " + child.name + " leads nowhere: the room has no such exit");
    }
}

void Search::CheckNames(const Scene &room)
{
    // Only children of kind Clip are looked at; other kinds may have names without the mc.
    for (const Clip *clip : room.Movie->Children())
        if (clip->GetKind() == Clip::Kind::Clip && !clip->Name().starts_with("mc"))
            slips.push_back(room.Name.Text() + ": no saved game keeps how " + clip->Name() + " looks: its name lacks the mc");
}

// --- what is launched and said

void Search::CheckSequence(const Task &task)
{
    // An empty holder means that the sequence belongs to the same thing as the step. Otherwise the
    // holder is looked up first, and a missing holder is reported instead of the missing sequence.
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
    // The name becomes a file in the folder of made sounds: "puerta_quita_seguro" has to exist
    // there as puerta_quita_seguro.wav.
    if (Plot::IsKnown(task.SoundName) && !std::filesystem::exists(Main::Made("sounds") + "/" + task.SoundName.Text() + ".wav"))
        Note(task, "there is no sound " + task.SoundName.Text());
}

// --- clips

void Search::CheckClip(const Task &task, Word path, Scene *room)
{
    if (!Plot::IsKnown(path) || !room)
        return;
    // FindClip is not told which room to search, so the current room is set first. The cast is
    // there because it takes a Task that may be changed.
    Engine::curScene = room;
    if (!Actions::FindClip(path, const_cast<Task &>(task)))
        Note(task, room->Name.Text() + " has no clip " + path.Text());
}

// She walks to a mark in the thing.
void Search::CheckTarget(const Task &task, const Item *aim)
{
    if (!aim || !aim->mc || aim->IsCharacter || aim->Tipo != 'W')
        return;
    // The mark itself is required, but a room without mcWalkRange has no floor to compare with and
    // passes. Otherwise the origin of the mark, turned into stage coordinates, has to lie on the
    // shape of the floor and not just within its bounds.
    const Clip *mark = aim->mc->Child("mcTarget");
    if (!mark)
        return Note(task, "nobody can walk there: " + aim->mc->Name() + " has no mcTarget");
    const Clip *floor = aim->Scene->Movie->Child("mcWalkRange");
    if (floor && !Geometry::HitsShape(*floor, Geometry::ToStage(*mark, {0, 0})))
        Note(task, "nobody can walk there: mcTarget of " + aim->mc->Name() + " lies beside mcWalkRange");
}

void Search::CheckClips(Task &task)
{
    // The room may be null, for a step that isn't tied to one. CheckClip then stays silent, and
    // the branches that need a room ask for it themselves.
    Scene *room = Plot::RoomOf(task);
    CheckClip(task, task.PassedMovieName, room);
    if (task.TaskType == "WALK" && task.SubType == "TARGET")
        CheckTarget(task, task.ParentFriend->Item);
    else if (task.TaskType == "WALK" && task.SubType == "ITEM" && room)
        CheckTarget(task, Plot::ItemIn(*room, task.ItemName));
    if (task.TaskType.IsOneOf({"PANEL", "MASK", "MOVIE", "SCREEN", "ZOOM"}) ||
        (task.TaskType == "WALK" && task.SubType == "MOVIE"))
        CheckClip(task, task.MovieName, room);
    else if (task.TaskType == "MOVE") {
        // The goal is searched in the room of the moved thing, which need not be the room of the
        // step. Only when the thing can't be found does the step's room stand in.
        const Item *moved = Plot::IsKnown(task.ItemName.value_or("")) && room ? Plot::ItemIn(*room, task.ItemName) : nullptr;
        CheckClip(task, task.TargetMovieName.value_or(""), moved ? moved->Scene : room);
    } else if (Plot::ChangesRoom(task) && task.SubType == "CHANGE")
        CheckClip(task, task.MovieName, Engine::FindScene(task.SceneName.value_or("").Text()));
    else if (task.TaskType == "FUNCTION" && room &&
             !Names::eval(&Stage::Root(), task.FunctionPath.value_or("").Text()).Callable())
        Note(task, "there is no function " + task.FunctionPath.value_or("").Text());
}

// --- what they show. The animations that a story waits for have to come to an end

void Search::CheckLabel(const Task &task, const Drawing &drawing, const std::string &label)
{
    // A label may also be a frame number. "3" passes if the drawing has at least three frames,
    // while a word that is no label turns into 0 and is reported.
    const auto found =
        std::find_if(drawing.labels.begin(), drawing.labels.end(), [&](const auto &each) { return each.name == label; });
    const std::string what = "\"" + label + "\" of " + drawing.className + " in " + drawing.file;
    if (!Plot::IsKnown(label))
        return;
    if (found == drawing.labels.end()) {
        const double frame = Text::ToNumber(label).value_or(0);
        if (frame < 1 || frame > drawing.frameCount)
            Note(task, what + " does not exist");
    } else if (task.SyncMode == "SYNC" && Text::Contains(task.SubType, "PLAY")) {
        // Only steps that wait for the animation come here. A label whose first frame is also its
        // last has nothing to play, so there would be no end to wait for.
        if (found->frame == found->last)
            Note(task, what + " is a single frame, which can be shown, but not played");
        else if (found->frame == 1)
            Note(task, what + " begins on frame 1, where clips rest");
    }
}

// The bar stretches all of that frame to the size of a box.
void Search::CheckCarried(const Task &task, const Drawing &drawing)
{
    CheckLabel(task, drawing, "Inventory");
    // LabelFrame gives 0 when the label is missing. CheckLabel has reported that already, so the
    // parts are not complained of as well.
    if (const int number = drawing.LabelFrame("Inventory"))
        for (const char *part : {"mcGraph", "mcFondo"}) {
            const Drawing::Frame &frame = drawing.OnFrame(number);
            if (std::none_of(frame.begin(), frame.end(),
                             [&](const auto &placed) { return drawing.children[placed.child].name == part; }))
                Note(task, "\"Inventory\" of " + drawing.className + " in " + drawing.file + " has no " + part);
        }
}

// The part differs from frame to frame; one of them has the label.
void Search::CheckPart(const Task &task, const Item *item, std::string_view part, const std::string &label)
{
    // Keeps the first drawing of that name and swaps it only for one that has the label. Of three
    // heads where just the second has "Triste", the first is held, the second replaces it and the
    // third changes nothing. A complaint thus means that none of them has it.
    const Drawing *drawing = nullptr;
    if (item && item->mc)
        for (const Drawing::Child &child : item->mc->GetDrawing()->children)
            if (child.name == part && child.drawing && (!drawing || child.drawing->LabelFrame(label)))
                drawing = child.drawing;
    if (drawing)
        CheckLabel(task, *drawing, label);
}

void Search::CheckLabels(Task &task)
{
    Scene *const room = Plot::RoomOf(task);
    if (!room)
        return;
    // FindClip further down searches the current room, as in CheckClip.
    Engine::curScene = room;
    const Item *item = Plot::ItemIn(*room, task.ItemName);
    if (task.TaskType == "ITEM" && task.SubType == "GRAPH_FRAME")
        CheckPart(task, item, "mcGraph", task.GraphFrameValue.Joined());
    else if (task.TaskType == "ITEM" && task.ShowsFrame() && item && item->mc)
        CheckLabel(task, *Actions::DrivenClip(*item)->GetDrawing(), task.FrameLabel.Text());
    else if (task.TaskType == "INVENTORY" && task.InventoryOp == "ADD" && item && item->mc)
        CheckCarried(task, *item->mc->GetDrawing());
    else if (((task.TaskType == "MOVIE" && task.ShowsFrame()) || task.TaskType == "SCREEN") && Plot::IsKnown(task.MovieName)) {
        // A clip that isn't found is passed over here, because CheckClips reports it for these
        // same kinds of step.
        if (const Clip *clip = Actions::FindClip(task.MovieName, task))
            CheckLabel(task, *clip->GetDrawing(), task.FrameLabel.Text());
    } else if (task.TaskType == "EXPRESION")
        CheckPart(task, task.CharacterName.empty() ? room->CurCharacterItem : Plot::ItemIn(*room, task.CharacterName), "mcCabeza",
                  task.val.Joined());
}

// --- flags

void Search::CollectFlags()
{
    // One field may set several flags, split at semicolons like the lists of things.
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
    // Conversations set flags too, both whole blocks and single answers. Without them, every
    // condition on what was said would be reported.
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
    // Depends on CollectFlags having run; before that the set is empty and every flag would be a
    // slip.
    if (!flags.contains(flag.Text()))
        slips.push_back(where + ": nobody sets " + flag.Text());
}

void Search::CheckConditions(const std::string &where, const std::vector<ClipCondition> &parts)
{
    // Only clauses of type HAVE and DONTHAVE name a flag, so the other types are left alone.
    for (const ClipCondition &part : parts)
        for (const ClipCondition::Clause &clause : part.Clauses)
            if (clause.Type.IsOneOf({"HAVE", "DONTHAVE"}))
                CheckFlag(where, clause.Name);
}

void Search::CheckFlags()
{
    for (const Task *task : Engine::Tasks) {
        // ELSE is the branch taken without a condition, so there is nothing in it to read.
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
    // The prefix decides. A plain flag such as AGARRO_HOJA_UNO passes here, and whether it is ever
    // tested is not asked.
    bool isSignal = name.starts_with("ACTIVA_") || name.starts_with("DESACTIVA_") || name.starts_with("PAUSA_");
    if (isSignal && !signals.contains(name))
        Note(task, "no countdown or watcher listens to " + name);
}

// --- circles

bool TakesTime(const Task &task)
{
    // Any one of these is enough: a wait at the end, waiting for an animation, a gradual change,
    // or a kind of step that is slow by nature.
    return task.FramesAtEnd > 0 || task.SyncMode == "SYNC" || task.SubType == "SINCRONO" || task.MoveMode == "TWEEN" ||
           task.AlphaMode == "TWEEN" || Text::Contains(task.SubType, "TWEEN") || task.Kind.TakesTime;
}

std::vector<const Task *> Followers(Task &task)
{
    // Within its own sequence, a step is followed by those that name it as predecessor, in either
    // list, and by those that its conditions can jump to.
    std::vector<const Task *> followers;
    auto follows = [&](const Task::Predecessor &one) { return one.Task == &task; };
    for (const Task *other : task.ParentFriend->Tasks)
        if (std::any_of(other->Predecessors.begin(), other->Predecessors.end(), follows) ||
            std::any_of(other->OrPredecessors.begin(), other->OrPredecessors.end(), follows) ||
            std::any_of(task.Clauses.begin(), task.Clauses.end(), [&](auto &one) { return one.TaskName == other->ID; }))
            followers.push_back(other);
    // A step that launches another sequence is also followed by the first step of that one, so a
    // circle can run through several sequences. With END nothing is launched, so nothing follows.
    if (const Friend *next =
            task.TaskType.IsOneOf({"DELAY", "FREE_FLOW"}) && task.SubType != "END" ? task.LaunchedFriend() : nullptr)
        if (next->StartTask)
            followers.push_back(next->StartTask);
    return followers;
}

// Steps that start each other at once never come to an end.
void Search::FindCircles(const Task &task)
{
    // Goes down each path to its end. True marks a step still on the current path, false one that
    // is finished. If A starts B and B starts A, then A is found still open and is reported. A
    // finished step met again is only a second way to the same place. A step that takes time is
    // given no followers, which breaks the circle there.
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
    // Both collections have to be complete before the first check: CheckReach reads the changed
    // things, and CheckSignal and CheckFlags read the signals and flags.
    CollectFlags();
    CollectChanged();
    for (const Scene *room : Engine::Scenes) {
        CheckArrows(*room);
        CheckNames(*room);
    }
    for (const Item *item : Engine::Items) {
        CheckWays(*item);
        CheckReach(*item);
    }
    for (Task *task : Engine::Tasks) {
        // Steps of things without a room are skipped here, though CheckFlags still reads their
        // conditions.
        if (!task->ParentFriend->Item->Scene)
            continue;
        if (!task->Kind.Begin)
            Note(*task, "there is no kind of step " + task->TaskType.Text());
        // In these kinds of step the item name tells who holds the sequence, so CheckSequence
        // looks it up and CheckThings is left out to avoid reporting it twice.
        if (task->TaskType.IsOneOf({"DELAY", "FREE_FLOW", "CHECK_EVENT"}))
            CheckSequence(*task);
        else
            CheckThings(*task);
        CheckPerson(*task);
        CheckClips(*task);
        CheckLabels(*task);
        CheckSound(*task);
        if (task->TaskType == "DIALOG")
            CheckLines(*task);
        if (task->TaskType == "ACTION")
            CheckSignal(*task);
        // FindCircles goes on into other sequences, so a step may have been visited before its
        // turn comes.
        if (!isOpen.contains(task))
            FindCircles(*task);
    }
    CheckFlags();
    return slips;
}
}

std::vector<std::string> FindSlips()
{
    // The reach, clip and label checks each leave their own room as the current one, so it is
    // remembered here and set again before the result is returned.
    Scene *const room = Engine::curScene;
    std::vector<std::string> slips = Search().Run();
    Engine::curScene = room;
    return slips;
}
