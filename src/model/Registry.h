#pragma once
#include <deque>
#include <utility>
#include <vector>

// Makes an object that lives as long as the game, and enters it into its list. Its number there stands in saved games.
template <class T, class... Arguments> T &Register(std::vector<T *> &list, Arguments &&...arguments)
{
    static std::deque<T> all;
    T &made = all.emplace_back(std::forward<Arguments>(arguments)...);
    list.push_back(&made);
    made.Index = int(list.size());
    return made;
}
