#include "engine/Engine.h"
#include "engine/Pause.h"
#include "interaction/Buttons.h"
#include "interaction/Input.h"
#include "interaction/Inventario.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "screens/Conversation.h"
#include "screens/FinalScreen.h"
#include "screens/FullScreen.h"
#include "screens/Hints.h"
#include "screens/Options.h"
#include "screens/Title.h"
#include "shell/Adverts.h"
#include "text/Menus.h"
#include <utility>

using namespace Engine;

// While one of these two fades, it does not answer.
static bool IsRoundButtonPressed(std::string_view name)
{
    const Clip *button = Stage::Root().Child(name);
    return IsPressed(button) && button->Alpha() == 1;
}

// A tap beside a menu's entries goes on to what lies below.
static bool ChooseIn(std::string_view menu, std::initializer_list<std::string_view> entries, void (*choose)(Clip &),
                     bool drawnShape = false)
{
    const Clip *clip = Stage::Root().Child(menu);
    if (clip && clip->Visible())
        for (const std::string_view name : entries)
            if (Clip *entry = clip->Child(name); IsPressed(entry, drawnShape)) {
                choose(*entry);
                return true;
            }
    return false;
}

static bool PressMenusAndScreens()
{
    return ChooseIn("mcMenuScene", {"mcTouchHand", "mcTouchMouth", "mcTouchEye"}, PressMenuSceneOption, true) ||
           ChooseIn("mcMenuInv", {"mcOpcion1", "mcOpcion2", "mcOpcion3", "mcOpcion4"}, OnMenuOptionPressed) ||
           Conversation::Press() || FullScreen::Press();
}

// The end of a tap. Whatever could have been meant is asked in turn, the order is what the player sees from the top down.
void Engine::OnMouseUp(Event &)
{
    if (std::exchange(Inventario::swIgnoreNextPress, false))
        return;
    constexpr double slow = 10; // frames a second: an open menu has one
    if (Stage::FrameRate() <= slow)
        Stage::AskForRedraw();

    Clip &root = Stage::Root();
    if (IsRoundButtonPressed("mcSetupGame"))
        return PressPauseButton(PauseFor::Menu);
    if (PressTestAd() || HintPanels::Press() || Options::Press() || Title::Press() || FinalScreen::Press())
        return;

    if (std::exchange(IgnoreMouseUp, false)) // this tap has skipped a line
        return;
    if (IsRoundButtonPressed("mcHintButton"))
        return HintPanels::PressHintButton();
    if (GameState != GAME_STATE_PLAYING || PressMenusAndScreens())
        return;
    Inventario::OnPressInBar();
    Inventario::ProcessRollOut();
    if (const Clip *curtain = root.Child("mcCortina"); !curtain || !IsMouseOver(*curtain, true))
        ProcessSceneClick();
}
