#pragma once
#include "runtime/Svg.h"
#include <string_view>

// What the texts of attributes mean. False, and nothing is changed, when they make no sense.
namespace Svg {
bool Read(std::string_view text, double &number); // a unit px may follow
bool Read(std::string_view text, int &number);
bool Read(std::string_view text, std::vector<double> &numbers);
bool Read(std::string_view text, std::vector<Frames> &frames);         // "2-30 45"
bool Read(std::string_view text, std::vector<Drawing::Label> &labels); // "Normal:1; se mete:16-24"
bool Read(std::string_view text, Matrix &transform);
bool Read(std::string_view text, Gradient::Coordinate &coordinate);
bool ReadColour(std::string_view text, uint32_t &rgb);
bool ReadTime(std::string_view text, double &frames);
bool ReadKind(std::string_view name, Move::Kind &kind); // "rotate"
bool ReadMove(Move::Kind kind, std::string_view numbers, Move &move);

std::string_view Trim(std::string_view text);
std::vector<std::string_view> Pieces(std::string_view text); // parted by ";", blank ones left out
}
