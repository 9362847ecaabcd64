#pragma once

class Clip;

// The title screen mcPresentation, whose frames are its pages.
namespace Title {
void InitMenu(Clip &title);
void InitInstructions(Clip &title);
void InitLanguages(Clip &title);
void BeginGame(); // leaves the title
bool Press();     // the end of a tap; false: the title is over
}
