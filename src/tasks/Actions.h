#pragma once
#include "model/Word.h"
#include <string>

class Clip;
struct Item;
struct Task;

// What the rows of Dispatcher.cpp call. What takes time ends its task by a step itself.
namespace Actions {
// --- characters
void ReadWalk(Task &task, const std::string &value);
bool PrepareWalk(Task &task);
void DoWalk(Task &task);
void EndWalk(Task &task);
void DoWatch(Task &task);
void ReadPosition(Task &task, const std::string &value);
void DoPosition(Task &task);
void ReadCharacter(Task &task, const std::string &value);
void DoCharacter(Task &task);
void DoCharacterPosition(Task &task);
void ReadExpresion(Task &task, const std::string &value);
void DoExpresion(Task &task);
void DoFreeze(Task &task);
void DoDisfraz(Task &task);

// --- things and clips
void ReadItem(Task &task, const std::string &value);
void DoItem(Task &task);
void StepItem(Task &task);
void FollowItem(Task &task);
void EndItem(Task &task);
void DoMovie(Task &task);
void StepMovie(Task &task);
void EndMovie(Task &task);
void DoMove(Task &task);
void StepMove(Task &task);
void EndMove(Task &task);
void DoZoom(Task &task);
void StepZoom(Task &task);
void DoAlign(Task &task);
void DoMask(Task &task);
void DoFrameMask(Task &task);
void DoVisibility(Task &task);
void DoProximity(Task &task);
void DoSortRule(Task &task);

// --- rooms and flows
bool PrepareScene(Task &task);
void DoScene(Task &task);
void FollowScene(Task &task);
void EndScene(Task &task);
void DoConditional(Task &task);
void ReadDelay(Task &task, const std::string &value);
void DoDelay(Task &task);
void DoLauncher(Task &task);
void DoJumpFriend(Task &task);
void DoFreeFlow(Task &task);
void DoFinishMainFlow(Task &task);
void ReadFinishGame(Task &task, const std::string &value);
void DoFinishGame(Task &task);
void DoWaitForAction(Task &task);
void StepWaitForAction(Task &task);
void DoModifySelfFriend(Task &task);

// --- story
void DoAction(Task &task);
void EndAction(Task &task);
void DoVar(Task &task);
void DoAddPreviousHintActions(Task &task);
void DoCheckEvent(Task &task);

// --- words, sounds and screens
void DoDynamicText(Task &task);
void DoMap(Task &task);
void EnlistSound(Task &task);
void DoSound(Task &task);
void FollowSound(Task &task);

// --- the player's hands
void DoInventory(Task &task);
void DoInvDrag(Task &task);
void ReadMouseState(Task &task, const std::string &value);
void DoMouseState(Task &task);
void DoItemRestriction(Task &task);
void DoEnableEvents(Task &task);
void DoDisableEvents(Task &task);
void ReadDestroyEvents(Task &task, const std::string &value);
void DoSetupButton(Task &task);
void DoHintButton(Task &task);

// --- the program
void DoFunction(Task &task);
void DoFrameRate(Task &task);
void DoPauseGame(Task &task);
void StepPauseGame(Task &task);
void DoScoreTimer(Task &task);
void DoTestMode(Task &task);
void DoPool(Task &task);
void DoRequestAd(Task &task);
bool ContinueRequestAd(); // after a save for which it has waited; false: none has
void DoShowAd(Task &task);
void EndShowAd(Task &task);
void DoLinkYoutube(Task &task);
void DoWriteLog(Task &task);
void DoExitApplication(Task &task);

// --- what several of them need
Clip *FindClip(Word path, Task &task); // from the root, else from the current room; variables in it are read

// Shows or plays what the task's subtype and FrameLabel say. False: the clip cannot, and the task has ended.
// With an AniMovieTarget the task now waits for the end of the animation.
bool ShowFrames(Task &task, Clip &clip);
bool WaitForEnd(Task &task, Clip &clip); // of what it plays. False: nothing ends that, and the task has ended
void ChangeAlpha(Task &task);            // of its CurrentMovie, at once or in steps; it ends the task
void StepAlpha(Task &task);
void Mirror(const Task &task, Clip &clip);
void Restack(const Task &task, Clip &clip);

// One step to where something is to arrive. True when it is there; it never passes that. Where nothing moves it is there at once.
bool Approach(double &value, double step, double target);
bool ApproachTarget(Task &task); // the task's CurrentX and CurrentY

Clip *DrivenClip(const Item &item); // things are driven by their graph, characters and clips with frames of their own as a whole
void FreeBase(Item &item);          // the floor under a thing that changes; it is closed again after the task
}
