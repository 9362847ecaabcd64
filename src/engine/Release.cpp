#include "engine/Pause.h"
#include "interaction/Buttons.h"
#include "interaction/Combination.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "screens/Adverts.h"
#include "screens/Bar.h"
#include "screens/BarMenu.h"
#include "screens/Conversation.h"
#include "screens/Developers.h"
#include "screens/FinalScreen.h"
#include "screens/FullScreen.h"
#include "screens/Hints.h"
#include "screens/Options.h"
#include "screens/SceneMenu.h"
#include "screens/SkipIntro.h"
#include "screens/Title.h"
#include <utility>

using namespace Engine;

static bool PressMenusAndScreens()
{
    return SceneMenu::Press() || BarMenu::Press() || Conversation::Press() || FullScreen::Press();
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
    if (Developers::Press() || Adverts::Press() || HintPanels::Press() || Options::Press() || Title::Press() ||
        FinalScreen::Press() || SkipIntro::Press())
        return;

    if (std::exchange(IgnoreMouseUp, false)) // this tap has skipped a line
        return Inventario::Hush();
    if (IsRoundButtonPressed("mcHintButton") && !FullScreen::Covers())
        return HintPanels::PressHintButton();
    if (GameState != GAME_STATE_PLAYING || PressMenusAndScreens())
        return;
    Inventario::OnPressInBar();
    Inventario::ProcessRollOut();
    if (const Clip *curtain = root.Child("mcCortina"); !curtain || !IsMouseOver(*curtain, true))
        ProcessSceneClick();
}
