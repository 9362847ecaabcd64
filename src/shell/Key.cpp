/*
 * Keeps a table of held keys from the stage's key events, which it hears only between InitKeys and
 * ShutdownKeys.
 */
#include "shell/Key.h"
#include "model/FatalStop.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"

static void OnKeyDown(Event &event)
{
    Key::KeyStates[event.keyCode] = true;
}

static void OnKeyUp(Event &event)
{
    Key::KeyStates[event.keyCode] = false;
}

void Key::InitKeys()
{
    // Codes 0 to 256 start as released, so nothing held before a shutdown lingers among them.
    for (int code = 0; code <= 256; code++)
        KeyStates[code] = false;
    Stage::Top().Listen(EventType::KeyDown, OnKeyDown);
    Stage::Top().Listen(EventType::KeyUp, OnKeyUp);
    swKeysReady = true;
}

void Key::ShutdownKeys()
{
    Stage::Top().Unlisten(EventType::KeyDown, OnKeyDown);
    Stage::Top().Unlisten(EventType::KeyUp, OnKeyUp);
    swKeysReady = false;
}

bool Key::isDown(int keyCode)
{
    if (!swKeysReady) {
        Stage::Root().SetAlpha(.5);
        Engine::StopEngine("The keyboard is asked before it is listened to");
        return false;
    }
    // A lookup by find adds no entry; an unknown code counts as released.
    auto state = KeyStates.find(keyCode);
    return state != KeyStates.end() && state->second;
}
