#pragma once
#include "Program.h"

// The program from its first frame on, in French.
struct PlayedGame : testing::Test, Program
{
    PlayedGame() { Open("fr", folder.path); }
};
