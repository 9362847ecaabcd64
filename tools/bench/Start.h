#pragma once
#include <string_view>

// A game starts only once, and in a process where nothing else has run: each of these measures begins one of its own.
void AddStartMeasures();
int MeasureStart(std::string_view what); // there: writes the times to the standard output
