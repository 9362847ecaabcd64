#pragma once

// What developers see in their builds, and nobody else: buttons over the bar's lower row, the log, and the report window.
namespace Developers {
void Begin(); // of the title and of the game

bool IsTapped(); // one of the buttons; they lie above everything
bool Press();    // the end of a tap. True: it was for them, or for the report window, which lets none past it

double Top(); // of the buttons: what the player reads ends above them
void Rest(bool paused);
void ShowRate(double rate); // which button is in force
void OpenBugWindow();
}
