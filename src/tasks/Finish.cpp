#include "model/Engine.h"
#include "model/InputRules.h"
#include "model/Parts.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "screens/Bar.h"
#include "screens/BarMenu.h"
#include "screens/Conversation.h"
#include "screens/FullScreen.h"
#include "screens/SceneMenu.h"
#include "screens/TypedText.h"
#include "tasks/Scheduler.h"
#include <cmath>

namespace {
// --- what is left to do for each type

void EndMove(const Task &task)
{
    if (Item *item = task.MovingClip ? task.MovingClip->Get("Parent").As<Item>() : nullptr) {
        item->ComputeFrontLine();
        item->UpdateBounds();
    }
}

void EndItem(const Task &task, Item &item)
{
    bool newFrame = task.SubType.IsOneOf({"GOTOANDSTOP", "GOTOANDPLAY", "GOTOANDSTOPMC", "GOTOANDPLAYMC", "GRAPH_FRAME"});
    if (task.SubType.IsOneOf({"RESTORE_VISUAL_PROPERTIES", "SINCRO", "ORIENTATION", "RESIZE_TWEEN", "RESIZE_DIRECT", "SCALE"}))
        item.ComputeFrontLine();
    Clip *clip = task.CurrentMovie;
    if (!clip || !newFrame)
        return;
    Engine::SyncClipParts(*clip);
    if (const Clip *front = clip->Child("mcFront"); front && front->FrameCount() > 1)
        item.ComputeFrontLine();
    if (Clip *shadow = clip->Child("mcSombra"); shadow && task.SubType.IsOneOf({"GOTOANDPLAY", "GOTOANDSTOP"})) {
        const Clip *graph = clip->Child("mcGraph");
        if (!graph || !graph->Child("mcSombra"))
            shadow->SetVisible(true);
    }
}

// Two who have met look at each other. From above or below they stay as they are.
void FaceEachOther(const Task &walk, Item &walker)
{
    bool fromRight = walker.FaceToFaceAction == "WALK_CHARACTER_RIGHT";
    if (!fromRight && walker.FaceToFaceAction != "WALK_CHARACTER_LEFT")
        return;
    std::string_view walkerSide = fromRight ? "LEFT" : "RIGHT", partnerSide = fromRight ? "RIGHT" : "LEFT";
    walker.Scene->SetStandFrame(walkerSide, &walker);

    Item *partner = walk.TargetCharMovie ? walk.TargetCharMovie->Get("Parent").As<Item>() : nullptr;
    if (!partner)
        return;
    if (walk.swTurnPartner)
        partner->Scene->SetStandFrame(partnerSide, partner, true);
    else if (partner->MovieCharacter) {
        bool asDrawn = partner->MovieCharacter->DrawnOrientation == partnerSide;
        partner->mc->SetScaleX(std::copysign(partner->mc->ScaleX(), asDrawn ? 1 : -1));
    }
}

void EndWalk(const Task &task, Item *walker)
{
    if (task.CanStop.value_or(false))
        task.ParentFriend->LastWalkTask = true;
    Inventario::ShowRollMessage();
    if (!walker)
        return;
    if (task.SubType == "CHARACTER" && task.swFaceEachOther)
        FaceEachOther(task, *walker);
    if (Engine::curScene->Personaje && Engine::curScene->Personaje != walker->mc)
        Engine::SetItemBaseBlocked(*walker->Scene, *walker, true, true);
}

void CloseWhatIsOpen(Task &task, Item *item)
{
    Word type = task.TaskType;
    if (type == "ACTION")
        Engine::RefreshConditionalParts(true);
    else if (type == "SCENE") {
        Engine::RefreshConditionalParts(true);
        if (task.SubType.IsOneOf({"CHANGE", "CHANGE_PREVIOUS", "CHANGE_ACTIVATED", "CHANGE_FAMILY"}))
            Engine::SceneChangeTask = nullptr;
    } else if (type == "SHOW_AD") {
        if (task.ParentFriend->FreeFlow)
            Engine::SetMouseTotal(false);
    } else if (type == "MOVE")
        EndMove(task);
    else if (type == "ITEM")
        EndItem(task, *item);
    else if (type == "WALK")
        EndWalk(task, item);
    else if (type == "SCREEN")
        FullScreen::End(task);
    else if (type == "DIALOG")
        Conversation::End(task);
    else if (type == "MENUSCENE")
        SceneMenu::End(task);
    else if (type == "MENU_INVENTORY")
        BarMenu::End(task);
}

// The pose that the story wants at the end.
void ApplyPosition(Task &task)
{
    Item *character = task.ItemCharacter;
    Scene *scene = character ? character->Scene : Engine::curScene;
    scene->SetStandFrame(task.Position, character, true, "Stand", &task);
}

bool RefreshesTerrain(const Task &task)
{
    return task.pRefreshTerrain &&
           (task.TaskType != "ITEM" || !task.SubType.IsOneOf({"VISIBLE", "FREE_BASE", "BLOCK_BASE", "ALWAYS_BACKWARD",
                                                              "ALWAYS_FORWARD", "ALWAYS_WALKABLE", "BRING_FORWARD", "ALPHA"}));
}

// The item's own looks after its clip has changed.
void RefreshItem(Task &task, Item &item)
{
    bool shows = item.IsCharacter ? Engine::curScene->Personaje && item.mc != Engine::curScene->Personaje : item.IsTalker;
    if (shows)
        task.ApplyExpression({}, false, &item);
    if (task.SubType.IsOneOf({"GOTOANDPLAY", "GOTOANDPLAYMC", "GOTOANDSTOP", "GOTOANDSTOPMC", "STOP", "PLAY", "GRAPH_FRAME",
                              "SINCRO", "ORIENTATION", "RESIZE_TWEEN", "RESIZE_DIRECT", "RESTORE_VISUAL_PROPERTIES"})) {
        item.UpdateBounds();
        item.UpdateConditionalParts();
    }
}
}

// The order of the steps is behaviour: a clip that is sent to a frame in here may finish its own task at once.
void Task::Finish()
{
    if (this == Engine::DummyTask)
        return;
    bool plays = SubType.IsOneOf({"GOTOANDPLAY", "GOTOANDPLAYMC", "PLAY"});
    bool isOver = State == Finished || State == RefreshingTerrain || State == FinishedBeforeTerrain ||
                  StartFrame < 0; // the animation is left over from the last run of its flow
    if (isOver && !plays)
        return;
    ::Item *item = Item.As<::Item>();
    if (TaskType == "ITEM" && item)
        RefreshItem(*this, *item);

    // The end frame of an animation calls: there the clip rests, also when nobody has waited for it.
    bool flowEnded = SyncMode == "ASYNC" && !ParentFriend->State;
    bool calledByClip = !Engine::ProcessingExitFrame && (SyncMode == "SYNC" || Engine::NewVersion > StartFrame);
    if (Clip *clip = TaskType == "MOVIE" ? CurrentMovie : mcTarget; plays && clip && (isOver || flowEnded || calledByClip)) {
        clip->Stop();
        clip->Set("IsPlaying", false);
    }
    if (isOver || (plays && flowEnded))
        return;

    if (State == WaitingAtEnd) { // the rest was done when the wait began
        End();
        return ApplyFinishMouseState();
    }
    if (WaitFramesAtEnd > 0) {
        curWaitFramesAtEnd = 0;
        State = WaitingAtEnd;
    } else
        End();
    if (TaskType == "ITEM" && !item) {
        State = Finished;
        return;
    }

    CloseWhatIsOpen(*this, item);
    if (SyncMode == "SYNC" && AniMovieTarget) {
        if (TaskType == "MOVIE" && !AniMovieTarget->Playing()) // else it still has to rest at its end frame
            AniMovieTarget->Set("Task", {});
        AniMovieTarget = nullptr;
    }
    if (!Position.empty() && !TaskType.IsOneOf({"SCENE", "POSITION", "PANEL"}))
        ApplyPosition(*this);
    if (SortSceneDepths && TaskType != "PANEL")
        Engine::CheckVisibilityEnterFrame = true;
    if (TaskType == "ITEM")
        item->HideHelperClips();

    if (RefreshesTerrain(*this))
        State = WaitTerrainUntilFinish ? FinishedBeforeTerrain : Running;
    if (const Clip *character = Engine::curScene->Personaje) { // its mcGraph only helps to place things
        Clip *graph = character->Child("mcGraph");
        if (!graph)
            return HaltOn("the clip " + character->Name() + " has no mcGraph");
        graph->SetVisible(false);
    }
    if (State == Finished)
        ApplyFinishMouseState();
}

void Task::End()
{
    State = Finished;
    if (TaskType == "XFILESTEXT")
        TypedText::End();
    ResetSibling(ResetTaskOnFinish);
}

void Task::ApplyFinishMouseState()
{
    if (KeepMouseOnFinish)
        return;
    if (UnblockMouseOnFinish)
        Engine::MouseBlocked = false;
    if (BlockMouseOnFinish)
        Engine::MouseBlocked = true;
}

// --- animations that nobody will end

void Task::GiveUp(std::string_view why)
{
    const std::string line = Where() + ": " + std::string(why);
    System::SayOnce(line);
    if (Engine::WhenGivenUp)
        Engine::WhenGivenUp(*this, line);
    Finish();
}

void Engine::TakeOverClip(Clip &clip)
{
    Task *task = clip.Get("Task").As<Task>();
    if (task && task->AniMovieTarget == &clip && task->SyncMode == "SYNC" && task->State == Task::Running &&
        task->ParentFriend->State)
        task->GiveUp("something else moves " + clip.Name() + " before its animation has ended");
}

// --- faces

void Task::ApplyExpression(std::optional<Word> expression, bool store, ::Item *item)
{
    ::Item *target = nullptr;
    Clip *face = nullptr; // its mcCabeza shows the expression
    if (ItemName && !ItemName->empty()) {
        ::Item *named = Engine::FindItem(ItemName->Text(), this);
        if (!named && TaskType != "PANEL")
            return HaltOn("there is no item " + ItemName->Text());
        if (named && named->IsTalker && !named->IsCharacter) {
            target = named;
            face = named->Graph();
        }
    }
    if (!target) {
        if (item)
            target = item;
        else if (!CharacterName.empty() && (TaskType != "WALK" || SubType != "CHARACTER"))
            target = Engine::FindItem(CharacterName.Text(), this);
        else
            target = Engine::curScene->CurCharacterItem;
        face = target ? target->mc : nullptr;
    }
    if (!target || !target->mc)
        return;
    if (!target->mc->Child("mcCabeza"))
        face = target->mc->Child("mcGraph");
    if (!face)
        return HaltOn("the clip " + target->mc->Name() + " has neither head nor graph");

    const std::string *current = face->Get("Expresion").Text();
    Word shown;
    if (!target->LockedExpresion.empty())
        shown = target->LockedExpresion;
    else if (expression)
        shown = *expression;
    else if (Expresion && !Expresion->empty())
        shown = *Expresion;
    else if (current && !current->empty())
        shown = *current;
    else
        shown = target->NormalExpresion;
    if (!expression || store || !target->LockedExpresion.empty())
        face->Set("Expresion", shown.Text());
    if (Clip *head = face->Child("mcCabeza"))
        head->GoToAndStop(shown);
    if (target->IsCharacter)
        target->MovieCharacter->UpdateConditionalParts();
}
