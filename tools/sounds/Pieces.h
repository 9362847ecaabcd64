#pragma once
#include "Studio.h"

std::vector<Piece> Music();
std::vector<Piece> Effects();
