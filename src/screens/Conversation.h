#pragma once
#include "model/Texts.h"
#include "model/Word.h"
#include "runtime/Value.h"
#include <deque>
#include <optional>
#include <string>
#include <string_view>

struct Block;
struct Friend;
struct Task;
struct Voice;

// One thing that the player can say.
struct DialogOption
{
    std::string OptionText; // in the player's language
    Texts Messages;
    std::optional<Word> NextBlock; // empty: a reply follows instead
    Texts Replies;                 // told in turn
    int curReply = 0;
    Block *Parent = nullptr;
    Word CondNext, CondNextBlock;
    Word ShowCondition; // it is only offered while this holds
    Word Action;        // story flag set by the choice
    bool GreyWhenUsed = false, Used = false;
    bool EndsDialog = false;
};

// A line, or a choice of lines, in a conversation.
struct Block : Object
{
    static constexpr char SavedLetter = 'K';
    Block() : Object(SavedLetter) {}

    Word Name;
    Word BlockType; // "B" a line, "O" a choice, "A" a jump
    std::string Text;
    int nMessages = 1; // texts given so far
    std::deque<DialogOption> Options;

    // --- who says it, and how
    Word Speaker; // "MAIN", an item's name or a clip path in the room
    Word VoiceId;
    std::optional<Word> MainStandFrame, MainStandFrameAfter, MainExpression, MainExpressionAfter;
    Word SpeakerStandFrame, SpeakerStandFrameAfter, SpeakerExpression, SpeakerExpressionAfter;

    // --- where it leads
    std::optional<Word> NextBlock; // none: back to the last choice
    std::optional<Word> ReturnMark;
    Word CondNext, CondNextBlock, RedirectCondition, RedirectBlock;
    Word StartTaskName, StartTaskName2, EndTaskName, EndTaskName2; // a second name replaces the first
    std::optional<Word> Action, ActionName;                        // story flag set at its end
    bool swLastBlock = false, EndsDialog = false, swClickEndsFlow = false;
    bool swLockDialogs = false, swUnlockDialogs = false;
    bool ClickSkips = true, BlockSkip = false;

    // --- its panel
    std::optional<Word> PanelAlign, PanelKind;
    Word PanelSide = "NONE";
    bool swUseMcPanel = true, AdjustPanelWidth = true;
    std::optional<bool> AdjustPanelPosition;
    std::optional<double> ExtraWidth, FontSize;
    double DeltaX = 0, DeltaY = 0;

    // --- while it is told
    int InitialDelay = 0, TalkDelay = 0, AditionalDelay = 5; // frames before, during and after it
    int curInitialDelay = 0, curTalkDelay = 0, curAditionalDelay = 0;
    bool OptionsShowed = false;
    bool EmptyMessage = false;   // it repeats the words of the choice before it
    std::string MessageSelected; // the choice made here
    bool Used = false;
    ::Voice *Voice = nullptr;
    int SoundStallFrames = 0;
    double LastSoundPosition = -1;
};

// The one who leads conversations.
struct BlockAdmin
{
    explicit BlockAdmin(Clip *dialogWindow) : DialogWindow(dialogWindow) {}

    Clip *DialogWindow;
    std::deque<Block> Blocks;
    std::optional<bool> AdjustPanelPosition;

    Word BlockName; // to be told now; empty: no conversation
    std::optional<int> curBlockIndex = 0, prevBlock = 0;
    Block *curBlock = nullptr, *LastOptionBlock = nullptr;
    int DialogTimerCurrentType = 0; // counting the frames 0 before, 1 during, 2 after the line
    bool Started = false, swNextBlock = false, DialogWindowVisible = false;
    Clip *MainMovie = nullptr; // the main character when it began
    int OptionFrame1 = 1, OptionFrame2 = 2;

    void TickDelays();
    void ProcessBlock();
    void StopDialog();
};

namespace Engine {
inline BlockAdmin *DialogRunner = nullptr; // made by the first tick: room scripts bring it their lines
inline Clip *DialogWindow = nullptr;       // the root's mcDialogWindow
inline Task *DialogTask = nullptr;         // the one that goes on
inline bool DialogsLocked = false;         // the conversation cannot be broken off
void InitDialogOptions();
void HideDialogOptions();
void OnDialogOptionPressed(Clip &button);
}

namespace Conversation {
void MakeRunner();
void Begin(Task &task);
void Skip();  // a press: the line on the screen counts as told
bool Press(); // the end of a tap: true when it was for a choice
void End();
void CloseFor(const Friend *flow); // none: whatever flow it belongs to
}
