/*
 * Binds task type words to the functions and flags that carry them out, and starts tasks through
 * that binding. Task::Start settles which item and character a task works on, calls Kind.Begin,
 * and then reads from State what came of it. The scheduler later calls Step or Follow from the
 * same entry, and Task::Finish calls its End. StartFrame ties a task to the present run of its
 * flow, so it is written before Begin.
 */
#include "model/Engine.h"
#include "model/Friend.h"
#include "model/InputRules.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "model/TaskKind.h"
#include "screens/BarMenu.h"
#include "screens/Conversation.h"
#include "screens/FullScreen.h"
#include "screens/SceneMenu.h"
#include "screens/SpeechPanel.h"
#include "screens/TypedText.h"
#include "tasks/Actions.h"
#include "tasks/Watchers.h"

using namespace Actions;

static void DoNothing(Task &) {} // it goes on until something stops its flow

// Entries without member names fill TaskKind from its first member on: {DoZoom, StepZoom} sets
// Begin and Step. Named members must stand in the order in which TaskKind declares them. Step runs
// in each frame while the state is Stepped, Follow while it is Running. Played points to the Task
// member whose clip Finish has to stop.
const std::unordered_map<std::string_view, TaskKind> TaskKinds = {
    // --- characters
    {"WALK",
     {.Begin = DoWalk,
      .End = EndWalk,
      .Read = ReadWalk,
      .Prepare = PrepareWalk,
      .ChangesFloor = true,
      .NamesAim = true,
      .TakesTime = true}},
    {"WATCH", {.Begin = DoWatch, .NamesAim = true}},
    {"POSITION", {.Begin = DoPosition, .Read = ReadPosition, .ChangesFloor = true, .PosesFirst = true}},
    {"CHARACTER", {.Begin = DoCharacter, .Read = ReadCharacter, .ChangesFloor = true}},
    {"EXPRESION", {.Begin = DoExpresion, .Read = ReadExpresion}},

    // --- things and clips
    {"ITEM",
     {.Begin = DoItem,
      .Step = StepItem,
      .Follow = FollowItem,
      .End = EndItem,
      .Read = ReadItem,
      .Played = &Task::mcTarget,
      .ChangesItem = true}},
    {"MOVIE", {.Begin = DoMovie, .Step = StepMovie, .End = EndMovie, .Played = &Task::CurrentMovie}},
    {"MOVE", {.Begin = DoMove, .Step = StepMove, .End = EndMove, .ChangesFloor = true}},
    {"ZOOM", {DoZoom, StepZoom}},
    {"MASK", {DoMask}},

    // --- rooms and flows
    {"SCENE", {.Begin = DoScene, .Follow = FollowScene, .End = EndScene, .Prepare = PrepareScene, .PosesFirst = true}},
    {"CONDITIONAL", {.Begin = DoConditional, .OnlyDecides = true, .CallsByName = true}},
    {"DELAY", {.Begin = DoDelay, .Read = ReadDelay}},
    {"LUNCHER", {DoLauncher}},
    {"FREE_FLOW", {DoFreeFlow}},
    {"FINISH_GAME", {.Begin = DoFinishGame, .Read = ReadFinishGame}},
    {"WAIT_FOR_ACTION", {.Begin = DoWaitForAction, .Step = StepWaitForAction, .TakesTime = true}},
    {"DUMMY", {.Begin = [](Task &task) { task.Finish(); }, .OnlyDecides = true}},

    // --- story
    {"ACTION", {.Begin = DoAction, .End = EndAction}},
    {"VAR", {DoVar}},
    {"ADD_PREVIOUS_HINT_ACTIONS", {DoAddPreviousHintActions}},
    {"CHECK_EVENT",
     {.Begin = DoCheckEvent, .Enlist = Watchers::Enlist, .Prepare = Watchers::Prepare, .NamesAim = true, .Watches = true}},

    // --- words, sounds and screens
    {"PANEL",
     {.Begin = SpeechPanel::Begin,
      .Read = SpeechPanel::Read,
      .Text = &Task::PanelText,
      .PosesFirst = true,
      .OnlySpeaks = true,
      .TakesTime = true}},
    {"DIALOG", {.Begin = Conversation::Begin, .End = Conversation::End, .Read = Conversation::Read, .TakesTime = true}},
    {"SCREEN", {.Begin = FullScreen::Begin, .Step = FullScreen::Step, .End = FullScreen::End, .TakesTime = true}},
    {"SOUND", {.Begin = DoSound, .Follow = FollowSound, .Enlist = EnlistSound}},
    {"MENUSCENE", {.Begin = SceneMenu::Begin, .End = SceneMenu::End, .CallsByName = true, .TakesTime = true}},
    {"MENU_INVENTORY", {.Begin = BarMenu::Begin, .End = BarMenu::End, .CallsByName = true, .TakesTime = true}},

    // --- the player's hands
    {"INVENTORY", {DoInventory}},
    {"INV_DRAG", {DoInvDrag}},
    {"MOUSE_STATE", {.Begin = DoMouseState, .Read = ReadMouseState}},
    {"ENABLE_EVENTS", {DoEnableEvents}},
    {"DISABLE_EVENTS", {DoDisableEvents}},
    {"DESTROY_EVENTS", {.Begin = DoDisableEvents, .Read = ReadDestroyEvents}},
    {"SETUP_BUTTON", {DoSetupButton}},
    {"HINT_BUTTON", {DoHintButton}},

    // --- the program
    {"FUNCTION", {DoFunction}},
    {"REQUEST_AD", {.Begin = DoRequestAd, .WaitsForAdvert = true}},
    {"SHOW_AD", {.Begin = DoShowAd, .End = EndShowAd, .WaitsForAdvert = true, .TakesTime = true}},

    // --- asleep: they work, but no story takes such a step
    {"CHARACTER_POSITION", {DoCharacterPosition}},
    {"FREEZE", {DoFreeze}},
    {"DISFRAZ", {DoDisfraz}},
    {"ALIGN", {DoAlign}},
    {"QUILLMOOR_SHOW_MASK", {DoFrameMask}},
    {"VISIBILITY", {DoVisibility}},
    {"PROXIMITY", {DoProximity}},
    {"SORT_RULE", {DoSortRule}},
    {"JUMP_FRIEND", {DoJumpFriend}},
    {"FINISH_MAIN_FLOW", {DoFinishMainFlow}},
    {"DATA", {DoNothing}},
    {"MODIFY_SELF_FRIEND", {DoModifySelfFriend}},
    {"CHECKTASK_ENABLE", {Watchers::EnableEvent}},
    {"XFILESTEXT",
     {.Begin = TypedText::Begin,
      .Step = TypedText::Step,
      .End = TypedText::End,
      .Read = TypedText::Read,
      .Text = &Task::XFilesText}},
    {"DYNAMIC_TEXT", {DoDynamicText}},
    {"MAP", {DoMap}},
    {"ITEM_RESTRICTION", {DoItemRestriction}},
    {"FRAME_RATE", {DoFrameRate}},
    {"PAUSE_GAME", {DoPauseGame, StepPauseGame}},
    {"SCORE_TIMER", {DoScoreTimer}},
    {"TEST_MODE", {DoTestMode}},
    {"POOL", {DoPool}},
    {"LINK_YOUTUBE", {DoLinkYoutube}},
    {"WRITE_LOG", {DoWriteLog}},
    {"SHOW_VISIBILITY_LOG", {DoNothing}},
    {"EXIT_APPLICATION", {DoExitApplication}},
};

// An unknown word yields the shared empty entry and no error here; Start halts when it finds no
// Begin. The static lives as long as the program, so the reference may be kept.
const TaskKind &TaskKind::Of(Word type)
{
    static const TaskKind none;
    auto kind = TaskKinds.find(type);
    return kind != TaskKinds.end() ? kind->second : none;
}

void Task::Start()
{
    if (Engine::GameOver)
        return;
    swKeepX |= swWalkKeepX || swMoveKeepX;
    swKeepY |= swWalkKeepY || swMoveKeepY;
    // A watcher keeps its StartFrame and its siblings untouched when it starts; other kinds get
    // the present NewVersion, which Finish compares to tell a late call from one made during the
    // start.
    if (!Kind.Watches) {
        ResolveSceneArgument();
        StartFrame = Engine::NewVersion;
        AniMovieTarget = nullptr; // a second start waits for its own animation
        ResetSibling(ResetTaskOnStart);
    }
    // From Idle, a Finish inside Begin counts as the real end of this run; with a Finished left
    // from the last run it would return early.
    if (State != Running && State != Stepped) // its last run is over, also when the floor still waits for it
        State = Idle;

    if (const std::string *name = Item.Text(); name && !ItemName)
        ItemName = *name;
    // For WALK, WATCH and CHECK_EVENT the item name is the aim, so it must not become the one who
    // acts. For other kinds a lone ItemName serves as the character too.
    if (ItemName && CharacterName.empty() && !Kind.NamesAim)
        CharacterName = *ItemName;
    if (!CharacterName.empty())
        ItemCharacter = Engine::FindItem(CharacterName.Text(), this);

    if (!Kind.Begin)
        return HaltOn("there is no task type " + TaskType.Text());
    Kind.Begin(*this);
    // Begin may restart the task's own flow, and StartFlow then sets StartFrame from, say, 500 to
    // -1 and the state to Idle. Making it Running now would keep IsReady, which asks for Idle,
    // from letting it start again in the new run.
    const bool startedAnew = StartFrame < 0 && !Kind.Watches; // its whole flow, by itself: its turn comes again
    if (State == Idle && !startedAnew)                        // the action neither ended it nor has it stepped every frame
        State = Running;

    // Keep outranks both other flags. If unblock and block are both set, block is applied last and
    // wins.
    if (KeepMouseOnStart)
        return;
    if (UnblockMouseOnStart)
        Engine::MouseBlocked = false;
    if (BlockMouseOnStart)
        Engine::MouseBlocked = true;
}
