#pragma once
#include "model/Records.h"
#include "runtime/Value.h"
#include <array>
#include <deque>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct Friend;
struct Item;
struct Task;
struct Voice;

// One thing that the player can say.
struct DialogOption
{
    std::string OptionText;        // in the player's language, as the replies
    std::optional<Word> NextBlock; // empty: a reply follows instead
    std::vector<std::string> Replies;
    int curReply = 0; // they are told in turn

    Word CondNext, CondNextBlock; // as those of a block
    Word ShowCondition;           // it is only offered while this holds
    Word Action;                  // story flag set by the choice
    bool GreyWhenUsed = false, Used = false;
    bool EndsDialog = false;
};

// A line, or a choice of lines, in a conversation.
struct Block : Object
{
    static constexpr char SavedLetter = 'K';
    Block() : Object(SavedLetter) {}

    Word Name, Room;      // whose script has brought it
    Word BlockType = "B"; // a line; "O" a choice, "A" waits until the conversation is broken off
    std::string Text;
    std::deque<DialogOption> Options;

    // --- who says it, and how
    Word Speaker; // "MAIN", an item's name or a clip path in the room
    Word VoiceId;
    std::optional<Word> MainStandFrame, MainStandFrameAfter, MainExpression, MainExpressionAfter;
    Word SpeakerStandFrame, SpeakerStandFrameAfter, SpeakerExpression, SpeakerExpressionAfter;
    std::vector<Listener> Listeners;

    // --- where it leads. A condition either has its target, or names both: "CONTO_CONEJO@ADIOS_1" for a flag and a block.
    std::optional<Word> NextBlock; // none: back to the last choice
    Word CondNext, CondNextBlock;
    Word RedirectCondition, RedirectBlock;                         // told instead of this one
    Word StartTaskName, StartTaskName2, EndTaskName, EndTaskName2; // a second name replaces the first
    std::optional<Word> Action;                                    // story flag set at its end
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

    // Texts in Spanish.
    DialogOption &AddOption(std::string_view text, std::optional<Word> next, bool greyWhenUsed = false);
    void AddOptionReply(std::string_view text); // to the option added last

    void ComputeTalkDelay();
    void ResetDelays() { curInitialDelay = curTalkDelay = curAditionalDelay = 0; }
};

// The one who leads conversations, line by line.
struct BlockAdmin
{
    explicit BlockAdmin(Clip *dialogWindow) : DialogWindow(dialogWindow) {}

    Clip *DialogWindow; // shows the choices; lines stand beside their speakers
    std::deque<Block> Blocks;

    Word BlockName; // to be told now; empty: no conversation
    std::optional<int> curBlockIndex = 0, prevBlock = 0;
    Block *curBlock = nullptr, *LastOptionBlock = nullptr;
    enum Stages
    {
        BeforeLine = 0,
        DuringLine = 1,
        AfterLine = 2,
        UntilTheEnd = 3 // of the game: nothing follows
    };
    int DialogTimerCurrentType = BeforeLine; // which frames are counted now
    bool Started = false, swNextBlock = false, DialogWindowVisible = false;
    Clip *MainMovie = nullptr; // the main character when it began

    Block &AddBlock(Word name); // a second one of that name is refused
    Block *FindBlock(Word name);

    void TickDelays();
    void ProcessBlock();
    void StopDialog();           // breaks the conversation off
    const Item *Speaker() const; // of the line that can be read now; none: nobody

    // --- choices: of the current block
    bool ShowOptions(); // false: there is none left
    void HideOptions();
    void SelectDialogOption(size_t number); // from 0
    std::array<size_t, 3> ShownOptions{};   // the numbers of those listed in the window

private:
    void EndLine(Block &line);
    void GoToBlock(Word name); // from the current one
    void SayNextReply(DialogOption &option);
    Item *Listener() const; // whom the player leads
};

namespace Engine {
inline BlockAdmin *DialogRunner = nullptr; // made by the first tick: room scripts bring it their lines
inline Clip *DialogWindow = nullptr;       // the root's mcDialogWindow
inline bool DialogsLocked = false;         // the window offers no help
void SetDialogsLocked(bool locked);
}

namespace Conversation {
void MakeRunner();
void Prepare(); // the window, while loading
void Read(Task &task, const std::string &value);
void Begin(Task &task);
void Skip();  // a press: the line on the screen counts as told
bool Press(); // the end of a tap: true when it was for a choice
void End(Task &task);
void CloseFor(const Friend *flow); // none: whatever flow it belongs to
void Restore();                    // a loaded game shows the choices again
}
