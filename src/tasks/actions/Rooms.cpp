/*
 * Takes the player from one room to another and starts, swaps or stops the music of a room. A
 * change runs through one call: the target is found, the led character is matched with its clip in
 * the new room, curScene is switched, the character is put at its entry, and the room is shown at
 * once or left to fade in by later steps. PrevScene, NewScene, curScene and SceneChangeTask are
 * shared with those steps. The order matters, as the helpers read these variables instead of being
 * handed the rooms: PrevScene and NewScene must be set before the character is taken along, and
 * curScene before it is placed.
 */
#include "interaction/Walking.h"
#include "model/Engine.h"
#include "model/InputRules.h"
#include "model/Main.h"
#include "model/Music.h"
#include "model/Parts.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include "screens/FullScreen.h"
#include "screens/PopUp.h"
#include "tasks/Actions.h"
#include "tasks/Scheduler.h"
#include <cmath>

// SCENE: from room to room, and their music.

using namespace Engine;

// The subtype is asked first, then the family variable, and the plain room name last. A null
// result makes ChangeScene stop the flows.
static Scene *FindTarget(Task &task)
{
    if (task.SubType == "CHANGE_ACTIVATED")
        return ActivatedScene;
    // While no previous room is set, the current one is the target, which ChangeScene then treats
    // as staying where one is.
    if (task.SubType == "CHANGE_PREVIOUS")
        return PrevScene ? PrevScene : curScene;
    std::string name = task.Resolve(task.SceneName);
    // A family variable replaces SceneName altogether. If its group is not found the name is
    // empty; there is no way back to SceneName.
    if (!task.SceneFamilyVar.empty()) {
        const SceneGroup *group = FindSceneGroup(task.Resolve(task.SceneFamilyVar));
        name = group ? group->CurrentScene.value_or("").Text() : "";
    }
    return FindScene(name);
}

// Every room has its own clip of a character. The one in the new room takes over.
static void TakeCharacterAlong(const Task &task)
{
    // If nobody was led in the old room, LastActiveMovieChar keeps its earlier value, so the
    // character led before that can still be found in the new room.
    const Clip *old = PrevScene->Personaje;
    if (old)
        LastActiveMovieChar = FindMovieCharacter(old->Name());
    Clip *clip = LastActiveMovieChar ? NewScene->Movie->Child(LastActiveMovieChar->MovieName) : nullptr;
    Item *item = Item::Of(clip);
    if (clip && !item && task.MigrateCurChar)
        return task.HaltOn(clip->Name() + " is no item of " + NewScene->Name.Text());
    if (item && task.MigrateCurChar) {
        NewScene->ChangeCharacter(item->ID, false, true, true);
        MoveCharacterToScene(clip->Name(), NewScene);
        // The size is taken over but not the direction: an old ScaleX of 80 and a new one of -100
        // give -80.
        if (old && item->SincroSize && !ListContains(item->SincroSizeFilter, PrevScene->Name)) {
            clip->SetScaleX(std::copysign(old->ScaleX(), clip->ScaleX()));
            clip->SetScaleY(old->ScaleY());
        }
        if (old && task.swKeepCharacterAlpha)
            clip->SetAlpha(old->Alpha());
    }
    // The one led here may at present belong to another room. Its clip is hidden then, unless the
    // task takes the character along.
    const Item *led = NewScene->CurCharacterItem;
    bool isHere = led && led->MovieCharacter->CurrentScene == NewScene;
    if (led && !isHere && !task.MigrateCurChar)
        led->mc->SetVisible(false);
    if (isHere && task.ShowCurrentCharacter)
        led->mc->SetVisible(true);
}

// A named item goes before a movie name, and if that item has no mcTarget, MovieName is not tried.
// Null leaves the character where its clip already stands.
static const Clip *FindEntry(Task &task)
{
    if (task.ItemName && !task.ItemName->empty()) {
        const Item *item = task.NamedItem();
        return item && item->mc ? item->mc->Child("mcTarget") : nullptr;
    }
    return task.MovieName.empty() ? nullptr : Actions::FindClip(task.MovieName, task);
}

static void PlaceAtEntry(Task &task, Item &character)
{
    Clip &clip = *character.mc;
    if (const Clip *entry = FindEntry(task)) {
        // The box is measured within curScene, and its middle is the entry: left 100 and width 40
        // give an x of 120.
        const Rect box = Geometry::Bounds(*entry, *curScene->Movie, Geometry::Lines::LeftOut);
        clip.SetX(box.left + Text::Round(box.Width() / 2));
        clip.SetY(box.top + Text::Round(box.Height() / 2));
    }
    // The cells known for its base may be those of the place where it stood before.
    character.ReScanBase = true;
    ProcessProximity(clip, true);
    if (!task.Position.empty())
        curScene->SetStandFrame(task.Position, nullptr, false, "Stand", &task);
    if (!task.FrameLabel.empty()) {
        TakeOverClip(clip);
        clip.GoToAndStop(task.Resolve(task.FrameLabel));
        clip.Set("IsPlaying", false);
    }
    if (task.Orientation && !task.Orientation->empty())
        Actions::Mirror(task, clip);
    task.ApplyExpression({}, true, &character);
}

// The new room is current at once, and what follows in the same frame acts there. The scheduler ends the task.
static void ChangeScene(Task &task)
{
    Scene *target = FindTarget(task);
    if (!target) {
        System::SayOnce(task.Where() + ": there is no room to change to");
        return StopFlows();
    }
    // EndScene clears SceneChangeTask, so the earlier task has to be finished before this one is
    // entered below.
    if (SceneChangeTask && SceneChangeTask->swFade) { // a story still fades into this room, perhaps this one
        if (SceneChangeTask != &task)
            SceneChangeTask->Finish();
        ShowNewRoom();
    }
    SceneChangeTask = &task;
    PopUp::Main.Hide();
    NewScene = target;
    // Staying in the room keeps PrevScene: after going from A to B and then from B to B it is
    // still A, and CHANGE_PREVIOUS leads back there.
    const bool staysHere = curScene == NewScene;
    if (!staysHere || !PrevScene)
        PrevScene = curScene;
    if (!staysHere) {
        PrevScene->Movie->SetAlpha(1);
        NewScene->Movie->SetAlpha(0);
        TakeCharacterAlong(task);
        NewScene->Movie->SetVisible(true);
        if (Clip *animated = NewScene->Movie->Child(NewScene->AnimatedMovieName))
            animated->GoToAndStop(2);
        curScene = NewScene;
        if (!FullScreen::ScreenTask)
            curScene->RestoreView();
    }
    if (curScene->CurCharacterItem)
        PlaceAtEntry(task, *curScene->CurCharacterItem);
    if (!staysHere && task.swStartScene)
        curScene->StartScene(task.swPlaySceneMusic);
    if (task.SortSceneDepths)
        CheckVisibilityEnterFrame = true;

    // A real change does not finish the task here, even if the room is shown at once; FollowScene
    // takes it further.
    if (staysHere)
        task.Finish();
    else if (!task.swFade || Main::FastTesting)
        ShowNewRoom();
    else if (task.TransitionFade)
        task.FadePhase = "ON";
    RefreshConditionalParts(true);
    // A room reached without a family variable becomes the current one of its group, which is what
    // FindTarget reads when a later task goes by that group.
    SceneGroup *group = task.SceneFamilyVar.empty() ? FindSceneGroupOfScene(curScene->Name) : nullptr;
    if (group)
        group->SetCurrentScene(curScene->Name);
    if (Inventario::DisplayOwner)
        Inventario::ShowItems();
}

static void ChangeMusic(Task &task)
{
    const Word sound = task.Resolve(task.SoundName);
    const Word room = task.SceneName.value_or("");
    if (task.swRememberMusic)
        PrevAmbSound = sound;
    // The sound of another room is just stored there, to be heard when that room plays its music.
    if (!room.empty() && room != curScene->Name)
        task.swStartScene = false; // for good
    if (task.swStartScene)
        curScene->PlaySceneMusic(sound, task.swKeepMusic, true);
    else if (Scene *other = FindScene(room))
        other->AmbientalSound = sound;
}

// Variables, which may stand for a room as well, are only known in play.
bool Actions::PrepareScene(Task &task)
{
    const std::string &room = task.SceneName.value_or("").Text();
    const bool isName = task.SubType == "CHANGE" && room.starts_with("CUARTO_") && !Text::Contains(room, "<");
    const bool isKnown = !isName || FindScene(room);
    if (!isKnown)
        task.HaltOn("there is no room " + room);
    return isKnown;
}

void Actions::DoScene(Task &task)
{
    const Word what = task.SubType;
    // CHANGE_MUSIC has the same beginning as the changes of room and must be kept out of them.
    if (what.Text().starts_with("CHANGE") && what != "CHANGE_MUSIC") {
        if (!WalkingMovieCharacters.empty() && Main::TestVersion)
            return task.HaltOn("somebody still walks when the room changes");
        // The loop runs over a copy, so it stays valid when stopping somebody takes that one off
        // the list.
        for (MovieCharacter *character : std::vector(WalkingMovieCharacters))
            StopWalkingCharacter(*character);
        return ChangeScene(task);
    }
    if (what == "CANCEL_FAMILY_CURRENT_SCENE_CALL_INTRO") { // ends with the next pass, like a change of room
        if (SceneGroup *group = FindSceneGroup(task.Resolve(task.FamilyName)))
            group->ClearCallDelayIntro(task.Resolve(task.SceneName));
        return;
    }
    if (what == "CHANGE_MUSIC")
        ChangeMusic(task);
    else if (what == "RESUME_MUSIC")
        curScene->PlaySceneMusic({}, false, true);
    else if (what == "STOP_MUSIC")
        curScene->StopSceneMusic();
    task.Finish();
}

void Actions::FollowScene(Task &task)
{
    StepRoomChange(task);
    if (task.State == Task::WaitingAtEnd)
        task.curWaitFramesAtEnd--; // the wait begins with the next frame
}

void Actions::EndScene(Task &task)
{
    RefreshConditionalParts(true);
    // Music tasks end here as well, perhaps while another task still fades a room in, and must
    // leave its SceneChangeTask alone.
    if (task.SubType.IsOneOf({"CHANGE", "CHANGE_PREVIOUS", "CHANGE_ACTIVATED", "CHANGE_FAMILY"}))
        SceneChangeTask = nullptr;
}
