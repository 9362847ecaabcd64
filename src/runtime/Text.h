#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Texts are UTF-8. Lengths and positions count characters, not bytes.
namespace Text {
size_t Length(std::string_view text);
std::string First(std::string_view text, size_t characters);
std::string Upper(std::string_view text); // Latin accents and Cyrillic included
std::string Lower(std::string_view text);

std::vector<std::string> Split(std::string_view text, std::string_view separator); // the empty text gives one empty piece
std::string Join(const std::vector<std::string> &pieces, std::string_view separator);
bool Contains(std::string_view text, std::string_view part);
std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view with);

std::string FromNumber(double number);                      // the shortest text that reads back the same
std::optional<double> ToNumber(std::string_view text);      // the whole text; "" is 0
std::optional<double> LeadingNumber(std::string_view text); // only its start
std::optional<double> TakeDigits(std::string_view &text);   // "-12.5e3" at its start, of which it is cut off; nothing else
double Round(double number);                                // floor(x + 0.5), below zero too
}
