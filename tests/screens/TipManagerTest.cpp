/*
 * Runs a TipManager first with no clips on the stage, then over a hand-built button with its bar
 * and texts. Tips are queued, flags added through Engine finish them, and repeated UpdateTips
 * calls let the wait run out. What the player would see is read back from the clips by name.
 */
#include "screens/TipManager.h"
#include "OnStage.h"
#include "model/Flags.h"

struct Tips : OnStage
{
    static Clip &Add(Clip &parent, const char *name)
    {
        Clip &clip = *Clip::MakeEmpty();
        clip.SetName(name);
        clip.BeginFill(0);
        // Only the first corner adds up to 0 and moves the pen; the other three draw lines, which
        // gives a box 100 wide to measure the bar by.
        for (const Point corner : {Point{0, 0}, {100, 0}, {100, 10}, {0, 10}})
            corner.x + corner.y == 0 ? clip.MoveTo(0, 0) : clip.LineTo(corner.x, corner.y);
        clip.EndFill();
        parent.AddChild(&clip);
        return clip;
    }
};

TEST_F(Tips, ComeAfterAWaitUntilTheyAreDone)
{
    TipManager undrawn;
    undrawn.AddTip({"Mira", "Look", "MIRO", ""});
    undrawn.UpdateTips();
    undrawn.EnableTipButton();
    EXPECT_EQ(undrawn.NextTipText(), "Mira");

    Add(Stage::Root(), "mcTips");
    Clip &offer = Add(Stage::Root(), "mcTipButton");
    for (const char *part : {"mcProgressTip", "mcProgressTipBorder", "mcShowTipDisabledSpanish", "mcShowTipDisabledEnglish",
                             "btnShowTipSpanish", "btnShowTipEnglish"})
        Add(offer, part);
    TipManager tips(1, .1);
    tips.AddTip({"Mira", "Look", "MIRO", ""});
    tips.AddTip({"Escucha", "Listen", "ESCUCHO", "OYO"});
    EXPECT_FALSE(offer.Shows("btnShowTipSpanish"));
    tips.EnableTipButton();
    EXPECT_TRUE(offer.Shows("btnShowTipSpanish"));
    EXPECT_FALSE(offer.Shows("btnShowTipEnglish"));
    EXPECT_EQ(tips.NextTipText(), "Mira");
    Engine::AddAction("MIRO");
    EXPECT_EQ(tips.NextTipText(), "Escucha");
    // The last field is enough by itself: ESCUCHO is never added.
    Engine::AddAction("OYO");
    EXPECT_EQ(tips.NextTipText(), "NO_MORE_TIPS");

    // The wait is over within 150 updates: after 75 the bar stands at 50 of its 100, after 75 more
    // the button is back.
    tips.curTipWaitFrames = 0;
    for (int frame = 0; frame < 75; frame++)
        tips.UpdateTips();
    EXPECT_FALSE(offer.Shows("btnShowTipSpanish"));
    EXPECT_EQ(offer.Child("mcProgressTip")->Width(), 50);
    for (int frame = 0; frame < 75; frame++)
        tips.UpdateTips();
    EXPECT_TRUE(offer.Shows("btnShowTipSpanish"));

    tips.nTipsShown = 1; // all there are
    tips.UpdateTips();
    EXPECT_FALSE(offer.Shows("btnShowTipSpanish"));

    Engine::AddTip({"Huele", "Smell", "OLIO", ""});
    offer.ShowChildren({"mcShowTipDisabledSpanish"}, true);
    Program::Wait(1);
    EXPECT_TRUE(offer.Shows("btnShowTipSpanish"));
}
