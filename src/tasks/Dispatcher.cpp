#include "model/Engine.h"
#include "model/Friend.h"
#include "model/InputRules.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "screens/BarMenu.h"
#include "screens/Conversation.h"
#include "screens/FullScreen.h"
#include "screens/SceneMenu.h"
#include "screens/SpeechPanel.h"
#include "screens/TypedText.h"
#include "tasks/Actions.h"
#include "tasks/Watchers.h"
#include <unordered_map>

using namespace Actions;

static void DoNothing(Task &) {} // it goes on until something stops its flow

// How it begins, and what it does in each frame from then on, if it takes time.
struct Action
{
    void (*Do)(Task &);
    void (*Step)(Task &) = nullptr;
};
static const std::unordered_map<std::string_view, Action> actions = {
    // --- characters
    {"WALK", {DoWalk}},
    {"WATCH", {DoWatch}},
    {"POSITION", {DoPosition}},
    {"CHARACTER", {DoCharacter}},
    {"CHARACTER_POSITION", {DoCharacterPosition}},
    {"EXPRESION", {DoExpresion}},
    {"FREEZE", {DoFreeze}},
    {"DISFRAZ", {DoDisfraz}},

    // --- things and clips
    {"ITEM", {DoItem, StepItem}},
    {"MOVIE", {DoMovie, StepMovie}},
    {"MOVE", {DoMove, StepMove}},
    {"ZOOM", {DoZoom, StepZoom}},
    {"ALIGN", {DoAlign}},
    {"MASK", {DoMask}},
    {"QUILLMOOR_SHOW_MASK", {DoFrameMask}},
    {"VISIBILITY", {DoVisibility}},
    {"PROXIMITY", {DoProximity}},
    {"SORT_RULE", {DoSortRule}},

    // --- rooms and flows
    {"SCENE", {DoScene}},
    {"CONDITIONAL", {DoConditional}},
    {"DELAY", {DoDelay}},
    {"LUNCHER", {DoLauncher}},
    {"JUMP_FRIEND", {DoJumpFriend}},
    {"FREE_FLOW", {DoFreeFlow}},
    {"FINISH_MAIN_FLOW", {DoFinishMainFlow}},
    {"FINISH_GAME", {DoFinishGame}},
    {"WAIT_FOR_ACTION", {DoWaitForAction, StepWaitForAction}},
    {"DUMMY", {[](Task &task) { task.Finish(); }}},
    {"DATA", {DoNothing}},
    {"MODIFY_SELF_FRIEND", {DoModifySelfFriend}},

    // --- story
    {"ACTION", {DoAction}},
    {"VAR", {DoVar}},
    {"ADD_PREVIOUS_HINT_ACTIONS", {DoAddPreviousHintActions}},
    {"CHECK_EVENT", {DoCheckEvent}},
    {"CHECKTASK_ENABLE", {Watchers::EnableEvent}},

    // --- words, sounds and screens
    {"PANEL", {SpeechPanel::Begin}},
    {"DIALOG", {Conversation::Begin}},
    {"XFILESTEXT", {TypedText::Begin, TypedText::Step}},
    {"DYNAMIC_TEXT", {DoDynamicText}},
    {"SCREEN", {FullScreen::Begin, FullScreen::Step}},
    {"MAP", {DoMap}},
    {"SOUND", {DoSound}},
    {"MENUSCENE", {SceneMenu::Begin}},
    {"MENU_INVENTORY", {BarMenu::Begin}},

    // --- the player's hands
    {"INVENTORY", {DoInventory}},
    {"INV_DRAG", {DoInvDrag}},
    {"MOUSE_STATE", {DoMouseState}},
    {"ITEM_RESTRICTION", {DoItemRestriction}},
    {"ENABLE_EVENTS", {DoEnableEvents}},
    {"DISABLE_EVENTS", {DoDisableEvents}},
    {"DESTROY_EVENTS", {DoDisableEvents}},
    {"SETUP_BUTTON", {DoSetupButton}},
    {"HINT_BUTTON", {DoHintButton}},

    // --- the program
    {"FUNCTION", {DoFunction}},
    {"FRAME_RATE", {DoFrameRate}},
    {"PAUSE_GAME", {DoPauseGame, StepPauseGame}},
    {"SCORE_TIMER", {DoScoreTimer}},
    {"TEST_MODE", {DoTestMode}},
    {"POOL", {DoPool}},
    {"REQUEST_AD", {DoRequestAd}},
    {"SHOW_AD", {DoShowAd}},
    {"LINK_YOUTUBE", {DoLinkYoutube}},
    {"WRITE_LOG", {DoWriteLog}},
    {"SHOW_VISIBILITY_LOG", {DoNothing}},
    {"EXIT_APPLICATION", {DoExitApplication}},
};

void Task::Start()
{
    if (Engine::GameOver)
        return;
    swKeepX |= swWalkKeepX || swMoveKeepX;
    swKeepY |= swWalkKeepY || swMoveKeepY;
    bool watches = TaskType == "CHECK_EVENT";
    if (!watches) {
        ResolveSceneArgument();
        StartFrame = Engine::NewVersion;
        AniMovieTarget = nullptr; // a second start waits for its own animation
        ResetSibling(ResetTaskOnStart);
    }
    if (State != Running && State != Stepped) // its last run is over, also when the floor still waits for it
        State = Idle;

    if (const std::string *name = Item.Text(); name && !ItemName)
        ItemName = *name;
    if (ItemName && CharacterName.empty() && !watches && TaskType != "WALK" && TaskType != "WATCH")
        CharacterName = *ItemName;
    if (!CharacterName.empty())
        ItemCharacter = Engine::FindItem(CharacterName.Text(), this);

    auto action = actions.find(TaskType);
    if (action == actions.end())
        return HaltOn("there is no task type " + TaskType.Text());
    action->second.Do(*this);
    const bool startedAnew = StartFrame < 0 && !watches; // its whole flow, by itself: its turn comes again
    if (State == Idle && !startedAnew)                   // the action neither ended it nor has it stepped every frame
        State = Running;

    if (KeepMouseOnStart)
        return;
    if (UnblockMouseOnStart)
        Engine::MouseBlocked = false;
    if (BlockMouseOnStart)
        Engine::MouseBlocked = true;
}

void Task::Process()
{
    if (auto action = actions.find(TaskType); action != actions.end() && action->second.Step)
        action->second.Step(*this);
}
