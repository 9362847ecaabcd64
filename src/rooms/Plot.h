#pragma once
#include "model/Word.h"
#include <optional>
#include <vector>

struct Item;
struct Scene;
struct Task;

// What can be told of a story without playing it.
namespace Plot {
std::vector<const Task *> Before(const Task &task); // what has begun in its story when it begins
bool ChangesRoom(const Task &task);
Scene *RoomOf(const Task &task); // where it happens. None: only play can tell

bool IsKnown(Word path); // before play
Item *ItemIn(const Scene &room, std::optional<Word> name);
}
