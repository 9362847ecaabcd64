/*
 * Tells conversations block by block, as a state machine counted in frames. Room scripts fill the
 * runner with blocks; Begin puts the name of the first into BlockName, and ProcessBlock looks it
 * up, starts it and later ends it or jumps on. TickDelays only advances the counter of the present
 * stage, which ProcessBlock compares with its length, so both have to keep running. Taps arrive
 * through Skip and Press, which change counters or BlockName and leave showing the next block to
 * ProcessBlock.
 */
#include "screens/Conversation.h"
#include "interaction/Buttons.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "model/Voice.h"
#include "runtime/Clip.h"
#include "runtime/Sound.h"
#include "runtime/Text.h"
#include "screens/DialogLine.h"
#include "screens/Listeners.h"
#include "screens/SpeechPanel.h"
#include "tasks/Scheduler.h"
#include "text/Translations.h"
#include <algorithm>
#include <utility>

using namespace Engine;

// --- what room scripts bring

DialogOption &Block::AddOption(std::string_view text, std::optional<Word> next, bool greyWhenUsed)
{
    DialogOption &option = Options.emplace_back();
    option.OptionText = Translations::OfRoom(text);
    option.NextBlock = next;
    option.GreyWhenUsed = greyWhenUsed;
    return option;
}

void Block::AddOptionReply(std::string_view text)
{
    if (Options.empty())
        return ReportBuildError(Name.Text() + " answers before it offers a choice");
    Options.back().Replies.push_back(Translations::OfRoom(text));
}

static int ReadingTime(std::string_view text)
{
    return int(ComputeTextDelay(text).value_or(0));
}

// A block without text keeps the TalkDelay from its script. It has to run again whenever Text
// changes, as when a chosen option is put into a line.
void Block::ComputeTalkDelay()
{
    if (!Text.empty())
        TalkDelay = ReadingTime(Text);
}

Block &BlockAdmin::AddBlock(Word name)
{
    if (FindBlock(name))
        ReportBuildError("two lines are called " + name.Text());
    // Growing a deque at its end moves no block, so curBlock, LastOptionBlock and the references
    // given to callers stay valid. Index is the size after adding: the first block gets 1.
    Block &block = Blocks.emplace_back();
    block.Index = int(Blocks.size());
    block.Name = name;
    block.Room = curScene->Name;
    return block;
}

Block *BlockAdmin::FindBlock(Word name)
{
    const auto found = std::find_if(Blocks.begin(), Blocks.end(), [&](const Block &block) { return block.Name == name; });
    return found != Blocks.end() ? &*found : nullptr;
}

// --- where a line leads

namespace {
void StartStory(Word task, Word instead)
{
    DialogTask->StartTaskByName(instead.empty() ? task : instead);
}

// Gives the target if its condition holds, otherwise an empty word. With a separate block, an
// empty condition counts as not met. Without one, the condition is split at '@':
// "CONTO_CONEJO@ADIOS_1" gives ADIOS_1 if the flag CONTO_CONEJO is set.
Word ConditionalBlock(Word condition, Word block)
{
    if (!block.empty())
        return !condition.empty() && CheckActionConditions(condition) ? block : Word();
    const std::string_view both = condition;
    const size_t at = both.find('@');
    return at != both.npos && HasAction(both.substr(0, at)) ? Word(both.substr(at + 1)) : Word();
}

// Empty: the conversation ends.
Word NextAfter(const Block &line, const Block *lastChoice)
{
    // The condition goes before the block's own NextBlock. A NextBlock that is set but empty
    // differs from none: it ends the conversation, while none leads back to the last choice.
    const Word other = ConditionalBlock(line.CondNext, line.CondNextBlock);
    if (!other.empty())
        return other;
    return line.NextBlock ? *line.NextBlock : lastChoice ? lastChoice->Name : Word();
}

// A recording may outlast the time to read it. One that no longer moves is not waited for.
bool IsStillHeard(Block &line)
{
    constexpr int patience = 25;
    Voice &voice = *line.Voice;
    if (voice.CurDialog && voice.Channel) {
        // Counts the calls in a row that find the position unchanged. GoToBlock sets it to -1, so
        // a first position of 0 starts the count at 0; after 26 more calls at 0 it exceeds 25 and
        // the voice is stopped.
        const double position = voice.Channel->Position();
        line.SoundStallFrames = position == line.LastSoundPosition ? line.SoundStallFrames + 1 : 0;
        line.LastSoundPosition = position;
    }
    if (voice.CurDialog && (!voice.Channel || line.SoundStallFrames > patience))
        voice.StopDialog();
    return voice.CurDialog;
}
}

// --- the runner

void BlockAdmin::TickDelays()
{
    if (!Started || BlockName.empty() || !curBlock)
        return;
    // A counter stops at its length, which lets ProcessBlock test for equality.
    const auto count = [](int &passed, int length) { passed += passed < length; };
    if (DialogTimerCurrentType == BeforeLine)
        count(curBlock->curInitialDelay, curBlock->InitialDelay);
    else if (DialogTimerCurrentType == DuringLine)
        count(curBlock->curTalkDelay, curBlock->TalkDelay);
    else if (DialogTimerCurrentType == AfterLine)
        count(curBlock->curAditionalDelay, curBlock->AditionalDelay);
}

void BlockAdmin::ProcessBlock()
{
    if (BlockName.empty() || !DialogTask)
        return;
    curBlock = FindBlock(BlockName);
    if (!curBlock) {
        DialogTask->GiveUp("there is no line " + BlockName.Text());
        return StopFlows();
    }
    Block &block = *curBlock;
    // Asked on every call, not just at the start, so a flag set halfway can cut a line short;
    // hence voice, choices and text are cleared first. The end task and Action of the block are
    // passed over.
    if (const Word other = ConditionalBlock(block.RedirectCondition, block.RedirectBlock); !other.empty()) {
        if (block.Voice)
            block.Voice->StopDialog();
        HideOptions();
        DialogLine::Text().Hide();
        return GoToBlock(other);
    }
    if (!Started) {
        block.ResetDelays();
        block.ComputeTalkDelay();
    }
    if (!std::exchange(Started, true) || swNextBlock)
        DialogTimerCurrentType = BeforeLine;
    swNextBlock = false;
    if (block.swLockDialogs)
        SetDialogsLocked(true);

    // Stepping one past the length marks the block as begun, so it starts only once. With
    // InitialDelay 0 the first call raises the counter to 1 and shows the line; later calls find 1
    // > 0 and wait for curTalkDelay. An "A" block fits neither type and just stays.
    if (block.curInitialDelay == block.InitialDelay) {
        block.curInitialDelay++;
        if (block.BlockType == "O") {
            if (!ShowOptions())
                DialogTask->Finish();
        } else if (block.BlockType == "B") {
            StartStory(block.StartTaskName, block.StartTaskName2);
            DialogLine::Show(block, Listener());
            DialogTimerCurrentType = DuringLine;
        }
    } else if (block.curInitialDelay > block.InitialDelay && block.curTalkDelay == block.TalkDelay) {
        // UntilTheEnd keeps EndLine from running again after the game's last line, which would
        // start its end task once more.
        if (block.BlockType == "B" && DialogTimerCurrentType != UntilTheEnd)
            EndLine(block);
        else if (block.BlockType == "O" && DialogTimerCurrentType == DuringLine) { // a reply has been read
            DialogLine::Text().Hide();
            DialogTimerCurrentType = BeforeLine;
        }
    }
}

// Runs on each ProcessBlock from when the line has been read until the extra frames have passed
// and the recording is over; only the last of these calls moves on. Without a voice the text goes
// at the first call, with one it stays until the last.
void BlockAdmin::EndLine(Block &line)
{
    DialogTimerCurrentType = AfterLine;
    const bool isVoiced = DialogTask->swVoicedDialog && line.Voice;
    if (!isVoiced)
        DialogLine::Text().Hide();
    DialogLine::End(line, Listener());
    if (line.curAditionalDelay < line.AditionalDelay || (isVoiced && IsStillHeard(line)))
        return;
    if (isVoiced) {
        DialogLine::Text().Hide();
        line.Voice->Stop();
    }

    if (line.NextBlock == "FIN_JUEGO")
        DialogTimerCurrentType = UntilTheEnd;
    else
        GoToBlock(NextAfter(line, LastOptionBlock));
    if (line.swUnlockDialogs)
        SetDialogsLocked(false);
    StartStory(line.EndTaskName, line.EndTaskName2);
    if (line.Action)
        AddAction(*line.Action);
    if (line.swLastBlock || line.EndsDialog || BlockName.empty())
        DialogTask->Finish();
}

// Leaves the current block and names the next, which ProcessBlock then shows. The counters go back
// to 0 because a block can be told again, such as a choice to which its lines return.
void BlockAdmin::GoToBlock(Word name)
{
    curBlock->Used = true;
    curBlock->ResetDelays();
    prevBlock = curBlockIndex;
    swNextBlock = true;

    BlockName = name;
    Block *next = FindBlock(name);
    curBlockIndex = next ? std::optional(next->Index) : std::nullopt;
    if (!next)
        return;
    next->ComputeTalkDelay();
    next->LastSoundPosition = -1;
    next->SoundStallFrames = 0;
}

const Item *BlockAdmin::Speaker() const
{
    if (!DialogTask || !curBlock)
        return nullptr;
    // A recording can outlast the reading time, and its speaker counts until it ends. In a choice,
    // DuringLine means that a reply is being read.
    const bool isHeard = curBlock->Voice && curBlock->Voice->CurDialog;
    if (DialogTimerCurrentType != DuringLine && !isHeard)
        return nullptr;
    return curBlock->BlockType == "O" ? Listener() : FindItem(curBlock->Speaker.Text(), DialogTask);
}

Item *BlockAdmin::Listener() const
{
    return Item::Of(MainMovie);
}

void BlockAdmin::StopDialog()
{
    Task &dialog = *DialogTask;
    if (curBlock) {
        if (curBlock->Voice && curBlock->Voice->CurDialog)
            curBlock->Voice->StopDialog();
        curBlock->OptionsShowed = false;
    }
    if (Item *main = Listener(); main && main->LockedExpresion.empty()) {
        main->mc->Set("Expresion", main->NormalExpresion.Text());
        DialogLine::ShowFace(*main, main->NormalExpresion);
    }
    if (!curBlock || curBlock->swClickEndsFlow)
        EndFlow(*dialog.ParentFriend);
    AddAction("DIALOG_CANCELED");
    dialog.Finish();
}

// --- choices

static constexpr std::string_view optionClips[] = {"mcOption1", "mcOption2", "mcOption3"};
static constexpr std::string_view optionButtons[] = {"mcOption1Button", "mcOption2Button", "mcOption3Button"};

bool BlockAdmin::ShowOptions()
{
    DialogWindow->SetVisible(true);
    DialogWindowVisible = true;
    LastOptionBlock = curBlock;
    curBlock->OptionsShowed = true;
    // Rows and option numbers part once a condition fails: if number 1 of options 0 to 3 is
    // barred, ShownOptions becomes {0, 2, 3}. A fourth permitted option finds no row. Unused rows
    // are not hidden here; that is left to an earlier HideOptions.
    size_t line = 0;
    for (size_t i = 0; i < curBlock->Options.size() && line < ShownOptions.size(); i++) {
        const DialogOption &option = curBlock->Options[i];
        if (!option.ShowCondition.empty() && !CheckActionConditions(option.ShowCondition))
            continue;
        constexpr int plain = 1, grey = 5;
        Clip &clip = *DialogWindow->Child(optionClips[line]);
        clip.GoToAndStop(option.Used ? grey : plain);
        clip.Child("txtOpcion")->SetText(std::to_string(line + 1) + ". " + option.OptionText);
        DialogWindow->ShowChildren({optionClips[line], optionButtons[line]}, true);
        ShownOptions[line++] = i;
    }
    return line > 0;
}

void BlockAdmin::HideOptions()
{
    DialogWindow->SetVisible(false);
    DialogWindowVisible = false;
    for (size_t line = 0; line < ShownOptions.size(); line++)
        DialogWindow->ShowChildren({optionClips[line], optionButtons[line]}, false);
    if (curBlock)
        curBlock->OptionsShowed = false;
}

void BlockAdmin::SelectDialogOption(size_t number)
{
    Block &choice = *curBlock;
    DialogOption &option = choice.Options[number];
    choice.MessageSelected = option.OptionText;
    option.Used = option.GreyWhenUsed;
    if (!option.Action.empty())
        AddAction(option.Action);
    const Word other = ConditionalBlock(option.CondNext, option.CondNextBlock);
    // An option without NextBlock ends the conversation, whereas a line without one returns to the
    // last choice. If it is set but empty, a reply follows.
    if (option.EndsDialog || choice.EndsDialog || (other.empty() && !option.NextBlock))
        return DialogTask->Finish();

    const Word next = other.empty() ? *option.NextBlock : other;
    if (next.empty())
        return SayNextReply(option);
    HideOptions();
    if (Block *line = FindBlock(next); line && (line->Text.empty() || line->EmptyMessage)) { // what was chosen is said aloud
        // The mark lets the line take new words each time, although Text is no longer empty after
        // the first. Text is filled before GoToBlock, which measures its reading time.
        line->EmptyMessage = true;
        line->Text = choice.MessageSelected;
    }
    DialogLine::Text().Hide();
    GoToBlock(next);
}

// The choices stay on the screen meanwhile.
void BlockAdmin::SayNextReply(DialogOption &option)
{
    if (option.Replies.empty())
        return;
    const std::string &reply = option.Replies[option.curReply++ % option.Replies.size()];
    DialogLine::Place(*curBlock, reply, curScene->CurCharacterItem);
    // The reply borrows the choice's own counters; ProcessBlock hides it once they are equal.
    curBlock->curTalkDelay = 0;
    curBlock->TalkDelay = ReadingTime(reply);
    DialogTimerCurrentType = DuringLine;
}

// --- the calls of the others

void Engine::SetDialogsLocked(bool locked)
{
    DialogsLocked = locked;
    DialogWindow->ShowChildren({"mcDialogHelp"}, !locked);
}

void Conversation::MakeRunner()
{
    // Built once, at the first call, so DialogWindow has to be set by then.
    static BlockAdmin runner(DialogWindow);
    DialogRunner = &runner;
}

void Conversation::Prepare()
{
    DialogRunner->HideOptions();
    for (const std::string_view name : optionClips)
        if (const Clip *option = DialogWindow->Child(name))
            option->ShowChildren({"mcCheck"}, false);
    for (const std::string_view name : optionButtons) // hit, but not seen
        if (Clip *button = DialogWindow->Child(name))
            button->SetAlpha(0);
    DialogWindow->ShowChildren({"txtCharacter1", "txtCharacter2", "txtCharacter3"}, false);
}

void Conversation::Read(Task &task, const std::string &value)
{
    task.BlockName = value;
}

void Conversation::Begin(Task &task)
{
    // Comes before DialogTask is replaced, or it would break off the new conversation. StopDialog
    // sets DIALOG_CANCELED, so the flag is removed only afterwards.
    CloseFor(nullptr); // there is one at a time
    Listeners::Forget();
    SpeechPanel::Of(*task.ParentFriend).Clear();
    RemoveAction("DIALOG_CANCELED");
    SetDialogsLocked(task.swDialogsLocked);
    DialogTask = &task;
    task.ApplyExpression();
    DialogRunner->MainMovie = curScene->Personaje;
    DialogRunner->BlockName = task.BlockName;
    DialogRunner->Started = false;
}

void Conversation::Skip()
{
    Block *line = DialogTask ? DialogRunner->curBlock : nullptr;
    if (!line || line->BlockType != "B" || line->BlockSkip || !SkipsLine(line->ClickSkips && DialogTask->ClickSkips) ||
        !DialogLine::Text().Movie()->Visible())
        return;
    // With both counters full, the next ProcessBlock gets through EndLine in one go, and end task,
    // Action and next block follow as usual. The voice is stopped because EndLine would wait for
    // it.
    line->curTalkDelay = line->TalkDelay;
    line->curAditionalDelay = line->AditionalDelay;
    if (line->Voice && line->Voice->CurDialog)
        line->Voice->StopDialog();
    IgnoreMouseUp = true;
}

bool Conversation::Press()
{
    if (!DialogWindow->Visible())
        return false;
    for (size_t line = 0; line < std::size(optionButtons); line++)
        if (IsPressed(DialogWindow->Child(optionButtons[line]))) {
            DialogRunner->SelectDialogOption(DialogRunner->ShownOptions[line]);
            return true;
        }
    return false;
}

void Conversation::End(Task &task)
{
    // A task that is not the current conversation must not close the one that is.
    if (&task != DialogTask)
        return;
    DialogRunner->HideOptions();
    DialogLine::Text().Hide();
    if (DialogRunner->curBlock)
        DialogRunner->curBlock->ResetDelays(); // another conversation may come to it
    DialogRunner->BlockName = "";
    DialogTask = nullptr;
}

void Conversation::CloseFor(const Friend *flow)
{
    if (BelongsTo(DialogTask, flow))
        DialogRunner->StopDialog();
}

void Conversation::Restore()
{
    // Read before HideOptions, which clears DialogWindowVisible.
    const bool choosing = DialogRunner->DialogWindowVisible && DialogRunner->curBlock;
    DialogRunner->HideOptions();
    if (choosing && !DialogRunner->ShowOptions())
        DialogRunner->curBlock->ResetDelays(); // it is asked anew, and ends
    SetDialogsLocked(DialogsLocked);
}
