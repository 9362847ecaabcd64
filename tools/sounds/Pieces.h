#pragma once
#include "Studio.h"

std::vector<Piece> Music();
std::vector<Piece> Effects();

Piece Day(), Night(); // what the rooms play, for an hour and more
