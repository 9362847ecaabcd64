#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

struct Drawing;
struct Words;

// All that the player reads, in Spanish, by the table that has its other languages. Once the house is loaded.
struct SaidText
{
    std::string Text;
    size_t MostLetters; // in any language, so that it can be read in time and finds room
};
std::map<std::string, std::vector<SaidText>> AllTexts();
void EachDrawnText(const Drawing &drawing, const std::function<void(const Words &)> &visit);

// Rows that a table lacks, to be pasted into it and filled in, and texts that are too long. A line for each, with its table.
std::vector<std::string> FindTextSlips();
