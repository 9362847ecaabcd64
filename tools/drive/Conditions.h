#pragma once
#include "Script.h"

class Clip;
struct Item;

// What a script can expect and wait for.
struct Finding
{
    bool holds;
    std::string found; // how it is now: a failure tells
};
Finding Check(const Arguments &condition);
size_t CountWords(const Arguments &condition); // that it needs; what follows is not part of it

void NeedGame();                                // fails while no game has begun
Item &FindThing(const std::string &name);       // fails when there is none
const Clip *ShownClip(const std::string &path); // none when it, or what it lies in, is hidden
std::string ShownTexts();                       // of the speech panels
