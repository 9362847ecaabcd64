#pragma once
#include <initializer_list>
#include <string_view>

class Clip;

// Buttons are plain drawn clips: the end of a tap finds them by their box.
struct Button
{
    std::string_view name;
    void (*press)();
};

namespace Engine {
bool IsPressed(const Clip *button, bool drawnShape = false); // it is there, visible and under the pointer
bool IsRoundButtonPressed(std::string_view name); // "mcSetupGame" or "mcHintButton": while one fades, it does not answer
// The first that is; the order counts. False: none.
bool PressButton(const Clip &screen, std::initializer_list<Button> buttons);
// The same on a screen that lets no tap past it. False: it is not shown.
bool PressScreen(std::string_view screen, std::initializer_list<Button> buttons);
}
