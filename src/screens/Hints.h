#pragma once

// The panels of the lantern: a hint is offered for an advert, and shown. Each takes every tap while it is open.
namespace HintPanels {
void GiveHint(); // it is earned
bool Press();    // the end of a tap; true: one is open
}
