#pragma once
#include "Script.h"

// A story as strips: "film FOLDER EVERY" makes a picture of every so many frames of play, 20 on a sheet, until "film off". A
// sheet is named after its first frame, and FOLDER/log has a line for each picture: frame, room, pixels that changed, texts, who
// stands where. "film FOLDER 1 300 200 160 100" shows only that part of the stage, larger.
namespace Film {
void Frame(); // after each frame
void End();
}
void AddFilmCommand(Commands &commands);
