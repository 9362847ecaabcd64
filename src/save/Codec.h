#pragma once
#include "runtime/Value.h"
#include <string>
#include <string_view>

// A value in a saved game: a letter for its kind, "_%", and what it holds. "N_%3", "B_%t", "S_%" (the empty text), "U_%" (none).
// Nothing is escaped. Things are told by their number in the release that saved them (SavedNames.h), clips by their path.
namespace SaveSerializer {
std::string EncodeValue(const Value &value); // "ERROR" or "FUNCTION" for what no saved game can hold
Value DecodeValue(std::string_view text);    // none for what it does not know, and for things that are gone
}
