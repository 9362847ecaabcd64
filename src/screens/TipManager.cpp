/*
 * Offers tips on a button and picks the text of the next one. EnableTipButton starts it by showing
 * the waiting clip; from then on UpdateTips counts frames, widens the progress bar and shows or
 * hides the button. ShowTipScreen chooses text and frame from the tips still needed. nTipsShown
 * and curTipWaitFrames steer UpdateTips and are changed from outside too.
 */
#include "screens/TipManager.h"
#include "model/Flags.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "tasks/Scheduler.h"
#include <algorithm>

static const std::string noMore = "NO_MORE_TIPS", button = "btnShowTip", waiting = "mcShowTipDisabled";

// At 25 frames a second, 2 minutes give 25 * 60 * 2 = 3000 frames. TipWaitFrames is copied from
// curTipWaitFrames, which must therefore stay declared before it.
TipManager::TipManager(int maxTips, double minutes)
    : curTipWaitFrames(int(25 * 60 * minutes)), // the first needs no wait
      TipsMovie(Stage::Root().Child("mcTips")), TipButtonMovie(Stage::Root().Child("mcTipButton")), MaxTips(maxTips),
      TipWaitFrames(curTipWaitFrames)
{
    // One missing clip counts as both missing, so the other methods need to test only one pointer.
    if (!TipsMovie || !TipButtonMovie) {
        TipsMovie = TipButtonMovie = nullptr;
        return;
    }
    TipsMovie->SetVisible(false);
    TipsMovie->GoToAndStop(1);
    if (const Clip *progress = TipButtonMovie->Child("mcProgressTip"))
        ProgressTipWidth = progress->Width();
    TipButtonMovie->ShowChildren({"mcProgressTip", "mcProgressTipBorder"}, false);
    ShowInLanguage(button, false);
    ShowInLanguage(waiting, false);
}

// The clips stand there in Spanish and English.
void TipManager::ShowInLanguage(const std::string &part, bool visible) const
{
    for (const char *language : {"Spanish", "English"})
        TipButtonMovie->ShowChildren({part + language}, visible && Main::Language == language);
}

std::string TipManager::NextTipText() const
{
    const auto next = std::find_if(tips.begin(), tips.end(), [](const Tip &tip) {
        return !Engine::HasAction(tip.Action) && (tip.DoneAction2.empty() || !Engine::HasAction(tip.DoneAction2));
    });
    return next == tips.end() ? noMore : Main::Language == "Spanish" ? next->Text : next->TextEnglish;
}

void TipManager::ShowTipScreen()
{
    if (!TipsMovie)
        return;
    curTipText = NextTipText();
    // If no tip is left before any was shown, TipIntro still comes; after at least one, noMore
    // leads straight to ShowTip.
    const bool ends = curTipText.empty() || (nTipsShown > 0 && curTipText == noMore);
    TipsMovie->GoToAndStop(ends ? "ShowTip" : nTipsShown == 0 ? "TipIntro" : "ConfirmTip");
}

void TipManager::HideTipButtons()
{
    ShowInLanguage(button, false);
    swTipButton = false;
}

void TipManager::EnableTipButton()
{
    if (!TipButtonMovie)
        return;
    ShowInLanguage(button, false);
    if (nTipsShown >= MaxTips)
        return;
    ShowInLanguage(button, swTipButton = true);
    TipButtonMovie->ShowChildren({"mcProgressTip", "mcProgressTipBorder"}, false);
    ShowInLanguage(waiting, true);
}

void TipManager::ShowTipButtonClip(bool visible)
{
    if (TipButtonMovie)
        TipButtonMovie->SetVisible(visible);
}

void TipManager::DisableTips()
{
    swTipsDisabled = true;
    if (!TipButtonMovie)
        return;
    ShowInLanguage(button, false);
    ShowInLanguage(waiting, false);
}

void TipManager::ShowProgress() const
{
    Clip *progress = TipButtonMovie->Child("mcProgressTip");
    if (!progress)
        return;
    if (!progress->Visible() && !swTipsDisabled)
        TipButtonMovie->ShowChildren({"mcProgressTip", "mcProgressTipBorder"}, true);
    // Of a full width of 80, 750 frames out of 3000 give 20.
    progress->SetWidth(int(ProgressTipWidth * curTipWaitFrames / TipWaitFrames));
}

void TipManager::UpdateTips()
{
    if (!TipButtonMovie)
        return;
    if (swTipsDisabled)
        TipButtonMovie->ShowChildren({"mcProgressTip", "mcProgressTipBorder"}, false);
    if (nTipsShown > MaxTips || TipsMovie->Visible())
        return;
    // This runs once: the count goes one past MaxTips, and from the next frame on the test above
    // returns.
    if (nTipsShown == MaxTips) { // the last one is over
        nTipsShown++;
        return HideTipButtons();
    }
    // EnableTipButton shows these clips and DisableTips hides them, so no wait is counted before
    // the one or after the other.
    if (!TipButtonMovie->Shows(waiting + "Spanish") && !TipButtonMovie->Shows(waiting + "English"))
        return;
    if (curTipWaitFrames < TipWaitFrames) {
        curTipWaitFrames++;
        ShowProgress();
    }
    const bool ready = curTipWaitFrames >= TipWaitFrames;
    // When curTipWaitFrames is set back, ready turns false and the button goes until the wait is
    // over again.
    if (swTipButton && (Engine::curFlowFriend || !ready))
        HideTipButtons();
    else if (!swTipButton && !Engine::curFlowFriend && ready && !swTipsDisabled)
        EnableTipButton();
}

void Engine::AddTip(Tip tip)
{
    // The constructor looks up its clips now, so they must be on the root when the first tip is
    // added.
    if (!Tips)
        Tips.emplace();
    Tips->AddTip(std::move(tip));
}
