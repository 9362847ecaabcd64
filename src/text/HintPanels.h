#pragma once

// The lantern and its panels: a hint is offered for an advert, and shown. Each panel takes every tap while it is open.
namespace Engine {
inline bool IsHintButtonVisible = false; // in play

void PressHintButton();
void GiveHint();       // it is earned
bool PressHintPanel(); // the end of a tap; false: none is open
void RestHints(bool paused);
}
