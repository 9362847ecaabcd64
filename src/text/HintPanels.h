#pragma once

// The panels of the lantern: a hint is offered for an advert, and shown. Each takes every tap while it is open.
namespace Engine {
void GiveHint();       // it is earned
bool PressHintPanel(); // the end of a tap; false: none is open
}
