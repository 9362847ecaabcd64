#pragma once
#include <string>

struct Item;
struct Scene;
struct SortRule;
struct Task;

// What the room scripts have built, in plain lines: for developers, and to hold a room against its plan.
namespace Listing {
std::string Of(const Scene &room);       // its settings
std::string Of(const Item &item);        // without its ways of use
std::string Of(const SortRule &rule);    // with its things, from the front
std::string Of(const Task &task);        // with every field that is not as usual
std::string Ways(const Item &item);      // its ways of use and their steps, a line each
std::string Contents(const Scene &room); // all of it
}
