#include "engine/Engine.h"
#include "engine/Pause.h"
#include "interaction/Input.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "shell/Title.h"

// The end of a tap, tried on everything from the top down. So far: options, the title's play button, the menu, the room.
void Engine::OnMouseUp(Event &)
{
    Clip &root = Stage::Root();
    auto isHit = [](const Clip *clip) { return clip && clip->Visible() && IsMouseOver(*clip); };
    if (root.Frame() < 5)
        return;
    if (isHit(root.Child("mcSetupGame")))
        return PressSetupButton();
    if (const Clip *menu = root.Child("mcExit"); menu && menu->Visible()) {
        if (isHit(menu->Child("mcExit")))
            System::Quit(0);
        else if (isHit(menu->Child("mcContinue")))
            RequestPauseToggle();
        return;
    }
    if (const Clip *title = root.Child("mcPresentation")) {
        if (isHit(title->Child("btnMainJugar")) || isHit(title->Child("btnMainNuevoJuego")))
            BeginGameFrame();
        return;
    }
    if (GameState == GAME_STATE_PLAYING)
        ProcessSceneClick();
}
