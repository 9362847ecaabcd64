#pragma once
#include "model/InputRules.h"
#include "model/Records.h"
#include "model/Texts.h"
#include "model/Word.h"
#include "runtime/Value.h"
#include <optional>
#include <string>
#include <vector>

struct Friend;
struct Item;
struct Scene;
struct SoundChannel;
struct TaskKind;

// One step of a story: a walk, a word, a change of room. Thousands of them exist at once; most only wait for their turn.
// A type's own fields are set right after AddTask (rooms/) and read by its action (tasks/actions). Some are asleep: they work,
// but no story sets them.
struct Task : Object, InputRules
{
    static constexpr char SavedLetter = 'T';
    Task(Word id, Word type, Word subType, Value value, Friend &owner, Word predecessor);

    // Saved games and the frame scripts of clips rely on the numbers.
    enum States
    {
        Idle = 0,
        Running = 1,
        RefreshingTerrain = 2,
        Finished = 3,
        WaitingAtEnd = 4, // WaitFramesAtEnd
        Stepped = 10,     // Process moves it on every frame
        FinishedBeforeTerrain = 20
    };
    int State = Idle;

    // --- what it is, and when it begins
    Word ID; // several of a friend may share one: names lead to the first
    Word TaskType, SubType;
    const TaskKind &Kind; // what can be said of all of its type
    Value val;
    Friend *ParentFriend;
    struct Predecessor
    {
        Word Name;
        ::Task *Task = nullptr; // none: there is no such task, and it never begins by itself
    };
    // All of the first must be finished, or any of the second. Without either it is only started by name.
    std::vector<Predecessor> Predecessors, OrPredecessors;
    bool swStartTask = false; // the first step of its friend

    // --- in play
    long StartFrame = 0; // NewVersion when it last began; -1: not yet in this run of its flow
    double FramesAtEnd = 0, WaitFramesAtEnd = 0, curWaitFramesAtEnd = 0;
    Word ResetTaskOnStart, ResetTaskOnFinish; // a sibling that may begin again
    bool pRefreshTerrain = false;             // the floor under its item is closed when it ends
    int RefreshTerrainState = 1;              // 2: a room script has decided that
    bool WaitTerrainUntilFinish = false;
    bool SortSceneDepths = true;
    std::optional<bool> CanStop; // whether a new tap may break off the walk; none: while nothing else has come of it

    bool UnblockMouseOnStart = false, BlockMouseOnStart = false;
    bool UnblockMouseOnFinish = false, BlockMouseOnFinish = false;
    std::optional<bool> KeepMouseOnStart, KeepMouseOnFinish; // any value: the two above do nothing

    // --- whom and what it acts on
    std::optional<Word> ItemName;
    Value Item; // the item, or a name
    Word CharacterName;
    ::Item *ItemCharacter = nullptr;
    Word CharacterMovieName, MovieName, FrameLabel;
    Word SyncMode = "ASYNC"; // "SYNC": it waits for the end of the animation
    Word Position;           // pose at its end
    std::optional<Word> SceneName, SceneNameVar, Expresion, Orientation;
    ::Scene *Scene = nullptr; // that is zoomed
    Clip *mcTarget = nullptr, *CurrentMovie = nullptr, *AniMovieTarget = nullptr, *MovingClip = nullptr, *TargetMovie = nullptr;

    Texts Messages;
    std::vector<TaskCondition> Clauses;
    std::vector<TaskMenuOption> MenuOptions;

    // --- MOVE, ZOOM, and changes of size, opacity and rotation
    Word MoveMode = "DIRECT", AlphaMode = "DIRECT"; // or "TWEEN"
    std::optional<Word> TargetMovieName;
    Word TargetName; // "TARGET": what the flow acts on
    double OffsetX = 0, OffsetY = 0;
    bool swToMouse = false;
    std::optional<double> TweenFrames, ZoomFrames;
    std::optional<bool> ProcessProximity;
    double DistanceX = 0, DistanceY = 0, DeltaX = 0, DeltaY = 0, CurrentX = 0, CurrentY = 0;
    std::optional<double> TargetX, TargetY;
    double FromAlpha = 0, ToAlpha = 100; // percent
    std::optional<double> DeltaAlpha;
    std::optional<double> RotationDelta, DeltaRotate, InitialRotation, CurRotation, FinalRotation;
    double ResizeWidth = 10, ResizeHeight = 10;
    std::optional<double> ResizeWidthPercent, ResizeHeightPercent, TargetWidth, TargetHeight, DeltaWidth, DeltaHeight;
    std::optional<double> CurZoomFrame;
    double DeltaXScale = 0, DeltaYScale = 0, TargetXScale = 0, TargetYScale = 0;
    bool swZoomCentred = false;

    // --- ITEM, MOVIE
    Value VisibleValue, GraphFrameValue;
    Word GraphPlayMode = "STOP";
    bool swSyncShadow = false, swRefreshInventory = true;
    std::optional<bool> swMoveFirst;

    // --- WALK
    Word WalkSpeed = "NORMAL";
    Word PassedMovieName; // the way leads over there
    std::optional<Word> TargetMovieCharacter;
    Clip *TargetCharMovie = nullptr;
    bool swBringCharacter = true, swUseTargetPoint = true;
    bool swKeepX = false, swKeepY = false;
    bool swWalkKeepX = false, swWalkKeepY = false, swMoveKeepX = false, swMoveKeepY = false;
    bool swFaceEachOther = true, swTurnPartner = true;
    bool swTryHorizontal = true, swTryVertical = false, swNeedClearance = true;
    bool swStopFlowIfUnreachable = true;
    std::optional<bool> swInstantWalk, ReleaseNearBases, FreeTargetPointIfBlocked; // the last two: else as the room says

    // --- POSITION, WATCH, CHARACTER
    std::optional<Word> PositionType, FramePrefix;
    std::optional<Word> WalkFacing; // all the way: "LEFT", "BACK" ...
    Word TargetCharacterMovieName;
    bool swAllCopies = true, swHideInOldScene = true;

    // --- SCENE
    bool swFade = false, TransitionFade = false; // cross-fade; through black
    Word TransitionSpeed = "NORMAL", FadePhase;
    bool swHideFrameMasks = false, swStartScene = true, swPlaySceneMusic = true, swKeepCharacterAlpha = true;
    bool MigrateCurChar = true, ShowCurrentCharacter = true, swKeepMusic = true, swRememberMusic = false;
    Word SceneFamilyVar, FamilyName;

    // --- PANEL, DIALOG
    std::string PanelText; // in the player's language
    std::vector<Listener> Listeners;
    double PanelDuration = 0;
    std::optional<Word> PanelKind, PanelAlign, VoiceName, DialogPanelMovie;
    Word PanelSide = "NONE", DialogSide = "none", BlockName;
    bool swUseSpeakerPanel = true, swRoundedPanel = true, swAnchorPanel = false, swInventoryCaption = false;
    std::optional<bool> swCentrePanel, swShadowText, AdjustPanelPosition;
    std::optional<double> FontSize, ExtraWidth;
    bool AdjustPanelWidth = true, ClickSkips = true, BlockSkip = false, swClickEndsFlow = false;
    bool swDialogAtSpeaker = true, swVoicedDialog = false, swDialogsLocked = false;

    // --- XFILESTEXT: typed letter by letter
    std::string XFilesText;
    double XFilesHoldFrames = 40, CharXFileDelay = 0, CharXFileCurDelay = 0;
    std::optional<double> TextoXFilesCurDelay, curCharXFiles;
    bool swXFilesFade = false;

    // --- SOUND
    Word SoundName, PlayingSoundID;
    int SoundLoops = 1;
    std::optional<bool> swStopMusic;
    bool swAlwaysAudible = false, PlayingSound = false;
    double FramesIfNoSound = 0, PlayingSoundPosition = 0, LastChannelPosition = -1;
    int StalledFrames = 0;
    SoundChannel *Channel = nullptr;

    // --- INVENTORY
    Word InventoryOp; // "ADD", "DROP", "INSERT", "MOVE_FIRST"
    std::optional<Word> Owner;
    bool swPortalAddSound = true, swForceAddSound = false;
    std::optional<int> InvMultipleCount;

    // --- DELAY, CHECK_EVENT: what they launch
    Value FriendToLunch; // the way of use to launch, or its name
    double DelayFrames = 0;
    bool swLaunchNow = false; // beside the main flow

    // --- CHECK_EVENT: an event watcher
    bool Waiting = false; // armed
    static constexpr int HasFired = 5;
    int CheckCode = 0;                             // HasFired: in this pass
    Word EnableAction, DisableAction, PauseAction; // story flags that are its signals and are never kept
    bool HasEnableAction = false;                  // armed in the next pass
    bool AutoStart = false;
    Word ActionOnFire, ActionsOnFire, RequiredAction, ForbiddenAction;
    bool swOwnSceneOnly = true, swFlowRestricted = false, swStopMainFlowOnly = false;
    Word RunFlowsList, SuspendFlowsList, SuspendItemsList; // joined by ";"
    Word HitMovieName, HitMovie1, HitMovie2, XValueMovie, OrientationMovie, OrientationValue, FrameMovieName;
    bool swHitPoint = false, swOutsideRange = false;
    double XValue = 0;
    int FrameFrom = 0, FrameTo = 0;
    int TimerSeconds = 0, TimerCounter = 0, TimerFrameCounter = 0;
    Word TimerState = "S"; // "S" stopped, "E" running, "P" paused
    Clip *mcTimer = nullptr;
    void (*OnFireFunction)() = nullptr;

    // --- menus and screens
    Word MenuEyeTask, MenuHandTask, MenuMouthTask;
    bool swTurnOnMenu = true;
    Clip *mcMenuScene = nullptr, *mcMenuInv = nullptr;
    int ScreenFrames = 0, CurScreenDelay = 0;
    bool swHideSceneOnScreen = true, swScreenBackdrop = true, swHideInventoryOnScreen = true, swHideScreenOnLoad = true;
    std::optional<int> CodeLength;

    // --- the others: ACTION, VAR, FUNCTION, SORT_RULE, JUMP_FRIEND, FINISH_GAME, WAIT_FOR_ACTION, DYNAMIC_TEXT ...
    Word ActionName, FriendName, SortRuleName, JumpFriendName, EntryTaskName, FrontMovieName, BackMovieName;
    Value VarValue = "", MouseValue;
    std::optional<Word> FunctionPath;
    std::optional<std::string> TextValue;
    Word DraggableItems;
    Word EndLabel, EndScene = "Scene 2";
    std::optional<bool> swEndMusic;
    int TimeoutFrames = 0, CurWaitForActionFrames = 0;

    // --- what room scripts call. A record that is handed back is good until the next one is added.
    void AddMessage(std::string_view text); // the next language
    TaskCondition &AddCondition(Word condition, Word taskId);
    TaskMenuOption &AddMenuOption(std::string_view label, Word taskId);
    void AddPredecessor(Word id);
    void AddOrPredecessor(Word id);

    // --- when all rooms are built
    bool ResolvePredecessors(); // false: one of them only starts others by name; the engine was stopped
    void ResolveOrPredecessors();

    // --- what its fields stand for in play
    ::Item *NamedItem();                                   // ItemName; none: there is no such item
    std::string Resolve(const std::optional<Word> &field); // with the values of the variables in it
    Friend *LaunchedFriend();                              // FriendToLunch of the named item; none: there is no such friend

    // --- its life
    void Start();                  // hands it to the action of its kind (Dispatcher.cpp)
    void Finish();                 // the one way to end; again, it does nothing (Finish.cpp)
    void StartTaskByName(Word id); // a sibling
    bool IsUnderWay() const;       // begun in this run of its flow, and not over
    bool PlaysClip() const;        // its subtype: from a frame, or from where the clip stands
    bool ShowsFrame() const;       // the same: a frame of a clip, which stays there or plays on

    // Ends a task that can no longer reach its own end, and says why on the error output, with room, item and task.
    // For a task that is to wait for an animation whose frame label the clip lacks, among others.
    void GiveUp(std::string_view why);
    void HaltOn(std::string_view mistake) const; // a mistake in the content: the engine stops and names this task
    std::string Where() const;                   // "CUARTO_COCO, PALMERA, MOUSE, AGACHA_ESPALDA"

    // Without an expression: the task's own, or the usual one. Stored, it stays.
    void ApplyExpression(std::optional<Word> expression = {}, bool store = false, ::Item *item = nullptr);

private:
    void ResolveSceneArgument();
    void ResetSibling(Word id);
    void End();
    void ApplyFinishMouseState();
};

namespace Engine {
// Whatever sends a clip to another frame calls this first: the actions on items and clips, stand frames, walks.
// A "SYNC" task that still waits for the end of the clip's animation would wait for ever; it gives up instead.
void TakeOverClip(Clip &clip);
}
