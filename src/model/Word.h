#pragma once
#include <algorithm>
#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>

// A text that is kept once and shared by everything that says it: names, labels, type words.
// As small as a pointer, which matters for thousands of tasks, and compared with another one at a glance.
class Word
{
public:
    constexpr Word() : text(&Nothing) {}
    Word(const char *text) : text(Keep(text)) {}
    Word(std::string_view text) : text(Keep(text)) {}
    Word(const std::string &text) : text(Keep(text)) {}

    const std::string &Text() const { return *text; }
    operator std::string_view() const { return *text; }
    bool empty() const { return text->empty(); }
    bool IsOneOf(std::initializer_list<std::string_view> texts) const
    {
        return std::find(texts.begin(), texts.end(), *text) != texts.end();
    }

    friend bool operator==(Word one, Word other) { return one.text == other.text; }
    template <class T>
    requires std::convertible_to<const T &, std::string_view>
    friend bool operator==(Word word, const T &text) { return *word.text == std::string_view(text); }

private:
    static const std::string Nothing; // there before any other object is made
    static const std::string *Keep(std::string_view text);
    const std::string *text;
};
