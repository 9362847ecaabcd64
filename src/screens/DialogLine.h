#pragma once
#include "model/Word.h"
#include <string_view>

struct Block;
struct Item;
struct PopUp;

// A line of a conversation while it is told: its text beside the speaker, and how those two look who talk.
namespace DialogLine {
void Show(Block &line, Item *listener); // who follows it: the one whom the player leads
void End(const Block &line, Item *listener);

PopUp &Text(); // where it can be read
void Place(const Block &line, std::string_view text, const Item *speaker);
void ShowFace(const Item &person, Word face);
}
