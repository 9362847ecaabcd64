#pragma once
#include "runtime/Value.h"
#include "save/Files.h"
#include <string>
#include <vector>

// Saved games tell things by their number in the release that saved them. Lists of names tell what stood at each number, so that
// another release, with more things or fewer, finds them again.
namespace SavedNames {
std::vector<Engine::SavedFile> Write(); // "items_id.txt": "PUERTA|LLAVE|..."
void Read();                            // from here on Find knows what the numbers of the saved game mean now
Object *Find(char kind, double number); // none: it is no longer in the game
bool Knew(const Object &object);        // false: it is new

bool AreThere();                      // a load cannot do without them
std::string SavedRoom(double number); // its name, before any room is loaded; "" when no list tells it
}
