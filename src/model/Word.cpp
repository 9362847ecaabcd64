#include "model/Word.h"
#include <functional>
#include <unordered_set>

namespace {
struct Hash : std::hash<std::string_view>
{
    using is_transparent = void;
};
}

const std::string Word::Nothing; // made without running code: words of other files begin earlier

const std::string *Word::Keep(std::string_view text)
{
    static std::unordered_set<std::string, Hash, std::equal_to<>> kept;
    if (text.empty())
        return &Nothing;
    auto found = kept.find(text);
    return &*(found != kept.end() ? found : kept.emplace(text).first);
}
