#pragma once
#include "model/Word.h"
#include <optional>
#include <string>
#include <vector>

class Clip;

// A button offers tips: the first with EnableTipButton, the next by itself after some minutes. Without the clips mcTips and
// mcTipButton on the root they are only kept. No story uses them: this game's rooms give hints instead (Hints.h).
struct Tip
{
    Word ID;
    std::string Text, TextEnglish;
    Word Action, DoneAction2; // story flags: with one of them it is no longer needed. The second may be empty
};

class TipManager
{
public:
    explicit TipManager(int maxTips = 3, double minutes = 2);
    void AddTip(Tip tip) { tips.push_back(std::move(tip)); }
    void UpdateTips(); // every frame

    std::string NextTipText() const; // "NO_MORE_TIPS"
    void ShowTipScreen();
    void EnableTipButton();
    void ShowTipButtonClip(bool visible);
    void DisableTips();

    // Whoever shows a tip counts it, and lets the wait for the next begin.
    std::string curTipText; // of the tip screen
    int nTipsShown = 0;
    int curTipWaitFrames; // so many have passed

private:
    void ShowInLanguage(const std::string &part, bool visible) const;
    void HideTipButtons();
    void ShowProgress() const;

    Clip *TipsMovie, *TipButtonMovie;
    std::vector<Tip> tips;
    int MaxTips, TipWaitFrames;
    double ProgressTipWidth = 0;
    bool swTipButton = false, swTipsDisabled = false;
};

namespace Engine {
inline std::optional<TipManager> Tips; // from the first one on
void AddTip(Tip tip);
}
