/*
 * Ends tasks and sets the faces that go with them. Task::Finish can be called several times for
 * one run: by a step, by the end frame of a clip, and again when the frames to wait at the end are
 * over. It uses State and StartFrame to tell these calls apart, so that the closing work is done
 * once while a leftover clip is still stopped. ApplyExpression picks a face for an item and is
 * also used when an item task ends.
 */
#include "model/Engine.h"
#include "model/InputRules.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "model/TaskKind.h"
#include "runtime/Clip.h"
#include "runtime/System.h"
#include "tasks/Scheduler.h"

namespace {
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
           (!task.Kind.ChangesItem || !task.SubType.IsOneOf({"VISIBLE", "FREE_BASE", "BLOCK_BASE", "ALWAYS_BACKWARD",
                                                             "ALWAYS_FORWARD", "ALWAYS_WALKABLE", "BRING_FORWARD", "ALPHA"}));
}

// The item's own looks after its clip has changed.
void RefreshItem(Task &task, Item &item)
{
    // A character is refreshed only if the room has a Personaje and this is not its clip; other
    // items only if they are talkers.
    bool shows = item.IsCharacter ? Engine::curScene->Personaje && item.mc != Engine::curScene->Personaje : item.IsTalker;
    if (shows)
        task.ApplyExpression({}, false, &item);
    if (task.ShowsFrame() || task.SubType.IsOneOf({"STOP", "PLAY", "GRAPH_FRAME", "SINCRO", "ORIENTATION", "RESIZE_TWEEN",
                                                   "RESIZE_DIRECT", "RESTORE_VISUAL_PROPERTIES"})) {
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
    const bool plays = PlaysClip();
    // StartFlow writes -1 into StartFrame, so a task that has not yet started in the new run
    // counts as over too. Such a call may still stop the clip below, but goes no further.
    bool isOver = State == Finished || State == RefreshingTerrain || State == FinishedBeforeTerrain ||
                  StartFrame < 0; // the animation is left over from the last run of its flow
    if (isOver && !plays)
        return;
    ::Item *changed = Kind.ChangesItem ? Item.As<::Item>() : nullptr;
    if (changed)
        RefreshItem(*this, *changed);

    // The end frame of an animation calls: there the clip rests, also when nobody has waited for it.
    bool flowEnded = SyncMode == "ASYNC" && !ParentFriend->State;
    // Without SYNC, a Finish in the frame of the start lets the clip play on: started at 500 and
    // called at 500, 500 > 500 is false. A call at 520 stops it.
    bool calledByClip = !Engine::ProcessingExitFrame && (SyncMode == "SYNC" || Engine::NewVersion > StartFrame);
    if (Clip *clip = Kind.Played ? this->*Kind.Played : nullptr; plays && clip && (isOver || flowEnded || calledByClip)) {
        clip->Stop();
        clip->Set("IsPlaying", false);
    }
    if (isOver || (plays && flowEnded))
        return;

    // The second arrival, from StepTask after the last waiting frame. Kind.End, the pose and the
    // floor must not run again, so only the state and the mouse are left.
    if (State == WaitingAtEnd) { // the rest was done when the wait began
        End();
        return ApplyFinishMouseState();
    }
    if (WaitFramesAtEnd > 0) {
        curWaitFramesAtEnd = 0;
        State = WaitingAtEnd;
    } else
        End();
    // An item task without an item ends here even if frames to wait were set, and skips Kind.End,
    // the pose, the floor and the mouse.
    if (Kind.ChangesItem && !changed) {
        State = Finished;
        return;
    }

    if (Kind.End)
        Kind.End(*this);
    // TakeOverClip compares AniMovieTarget with the clip; once it is cleared, a later animation on
    // that clip no longer makes this task give up.
    if (SyncMode == "SYNC")
        AniMovieTarget = nullptr;
    if (!Position.empty() && !Kind.PosesFirst)
        ApplyPosition(*this);
    if (SortSceneDepths && !Kind.OnlySpeaks)
        Engine::CheckVisibilityEnterFrame = true;
    if (changed)
        changed->HideHelperClips();

    // This replaces the Finished or WaitingAtEnd set above. Followers look for Finished and so
    // wait until StepTerrain has done the floor; the state chosen here is the one AwaitsTerrain
    // expects for the same flag.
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
    // The task is ended in spite of the complaint, so the tasks after it can go on. WhenGivenUp
    // has already seen it in its unfinished state.
    Finish();
}

void Engine::TakeOverClip(Clip &clip)
{
    // Only a SYNC task that is Running in a live flow and still waits for this very clip gives up;
    // otherwise the clip changes hands silently.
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
    // The task's own item comes first, but only if it is a talker and no character. Otherwise the
    // order is the item passed in, CharacterName, and the room's current character.
    if (ItemName && !ItemName->empty()) {
        ::Item *named = NamedItem();
        if (!named && !Kind.OnlySpeaks)
            return HaltOn("there is no item " + ItemName->Text());
        if (named && named->IsTalker && !named->IsCharacter) {
            target = named;
            face = named->Graph();
        }
    }
    if (!target) {
        if (item)
            target = item;
        else if (!CharacterName.empty())
            target = Engine::FindItem(CharacterName.Text(), this);
        else
            target = Engine::curScene->CurCharacterItem;
        face = target ? target->mc : nullptr;
    }
    if (!target || !target->mc)
        return;
    // Without a head directly in the clip, the one inside mcGraph is used, whatever face was
    // chosen above.
    if (!target->mc->Child("mcCabeza"))
        face = target->mc->Child("mcGraph");
    if (!face)
        return HaltOn("the clip " + target->mc->Name() + " has neither head nor graph");

    if (Expresion && !Expresion->empty())
        target->Feel({}); // the story has gone on

    const std::string *current = face->Get("Expresion").Text();
    Word shown;
    // The first that is set wins: lock, argument, the task's own, the face already worn, the
    // normal one. With neither argument nor own expression, a face at "Asustado" stays so even if
    // NormalExpresion is "Normal".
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
    // An argument without store moves only the head, so the next call without one returns to the
    // expression kept on the face.
    if (!expression || store || !target->LockedExpresion.empty())
        face->Set("Expresion", shown.Text());
    if (Clip *head = face->Child("mcCabeza"))
        head->GoToAndStop(shown);
    if (target->IsCharacter)
        target->MovieCharacter->UpdateConditionalParts();
}
