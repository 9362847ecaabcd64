#pragma once

class Clip;

// The title screen mcPresentation, whose frames are its pages, and the screen after the end of the story.
namespace Engine {
void InitPresentation(Clip &title);    // the main menu
void InitHowToPlayScreen(Clip &title); // the instructions
void InitLanguageScreen(Clip &title);
void PressTitle(Clip &title); // the end of a tap on it
void BeginGameFrame();        // leaves it for the game

void ShowFinalScreen();
void PressFinalScreen();
}
