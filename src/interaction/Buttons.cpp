/*
 * Finds which button lies under the pointer and runs the action of the first one hit, on a given
 * clip or a named child of the root.
 */
#include "interaction/Buttons.h"
#include "interaction/Input.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"

bool Engine::IsPressed(const Clip *button, bool drawnShape)
{
    return button && button->Visible() && IsMouseOver(*button, drawnShape);
}

bool Engine::IsRoundButtonPressed(std::string_view name)
{
    const Clip *button = Stage::Root().Child(name);
    // IsPressed is false for a missing clip, so Alpha is not asked of null.
    return IsPressed(button) && button->Alpha() == 1;
}

bool Engine::PressButton(const Clip &screen, std::initializer_list<Button> buttons)
{
    for (const Button &button : buttons)
        if (IsPressed(screen.Child(button.name))) {
            button.press();
            return true;
        }
    return false;
}

bool Engine::PressScreen(std::string_view screen, std::initializer_list<Button> buttons)
{
    const Clip *clip = Stage::Root().Child(screen);
    if (!clip || !clip->Visible())
        return false;
    PressButton(*clip, buttons);
    return true;
}
