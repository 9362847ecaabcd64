#pragma once
#include "model/Word.h"
#include <string_view>
#include <unordered_map>

// Finds things by name at once. Of several of one name it knows the first.
template <class T> class NameIndex
{
public:
    void Add(Word name, T &thing) { things.try_emplace(name.Text(), &thing); }
    T *Find(std::string_view name) const
    {
        auto found = things.find(name);
        return found != things.end() ? found->second : nullptr;
    }

private:
    std::unordered_map<std::string_view, T *> things; // a word's text stays where it is
};
