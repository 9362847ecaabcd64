#pragma once
#include <string>
#include <string_view>

// What a tester sends when something has gone wrong: the log, and all that the story knows at this moment.
namespace Engine {
std::string ActionsReport(), VarsReport(), MouseStateReport(); // flags, variables, what the player may do
std::string GameDataReport();
std::string DecodeReport(std::string_view text); // the same in words, for a game of the same release; "ERROR" when it was changed
}
