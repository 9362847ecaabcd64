#include "Film.h"
#include "runtime/Text.h"
#include <algorithm>
#include <cstdio>
#include <iostream>

// The game without a window, led by a script: one command a line, one line printed for each.
// It ends with status 1 at the first command that fails. What follows the script's name is done before it, as in
//     drive tests/stories/world.drive "option reading long"

Arguments::Arguments(const std::string &line) : line(line)
{
    for (size_t at = line.find_first_not_of(' '); at != std::string::npos;) {
        size_t end = line.find(' ', at);
        words.push_back(line.substr(at, end - at));
        starts.push_back(at);
        at = line.find_first_not_of(' ', end);
    }
}

const std::string &Arguments::Word(size_t index) const
{
    if (index >= words.size())
        throw Failure{"there is a word missing"};
    return words[index];
}

std::string Arguments::From(size_t index) const
{
    Word(index);
    return line.substr(starts[index], line.find_last_not_of(' ') + 1 - starts[index]);
}

double Arguments::Number(size_t index) const
{
    if (auto number = Text::ToNumber(Word(index)))
        return *number;
    throw Failure{"\"" + words[index] + "\" is no number"};
}

const std::string &Arguments::OneOf(size_t index, const std::vector<std::string> &choices) const
{
    if (index < words.size() && std::count(choices.begin(), choices.end(), words[index]))
        return words[index];
    throw Failure{"it goes on with " + Listed(choices)};
}

std::string Listed(const std::vector<std::string> &words)
{
    std::string list;
    for (const std::string &word : words)
        list += (list.empty() ? "" : &word == &words.back() ? " or " : ", ") + word;
    return list;
}

// Its name has one word or two.
static std::pair<const Command *, size_t> Find(const Commands &commands, const Arguments &words)
{
    const std::string &first = words.Word(0);
    if (auto command = commands.find(first); command != commands.end())
        return {&command->second, 1};
    std::vector<std::string> firsts, seconds;
    for (const auto &[name, command] : commands) {
        const Arguments its(name);
        if (firsts.empty() || firsts.back() != its.Word(0))
            firsts.push_back(its.Word(0));
        if (its.Word(0) == first)
            seconds.push_back(its.Word(1));
    }
    if (seconds.empty())
        throw Failure{"there is no such command, only " + Listed(firsts)};
    return {&commands.at(first + " " + words.OneOf(1, seconds)), 2};
}

static bool Run(const Commands &commands, const std::string &line)
{
    size_t name = line.find_first_not_of(" \r");
    if (name == std::string::npos || line[name] == '#')
        return true;
    std::string text = line.substr(name, line.find_last_not_of(" \r") + 1 - name);
    const Arguments words(text);
    try {
        auto [command, length] = Find(commands, words);
        std::string answer = (*command)(Arguments(words.Count() > length ? words.From(length) : ""));
        std::cout << text << (answer.empty() ? "" : ": ") << answer << std::endl;
        return true;
    } catch (const Failure &failure) {
        std::cout << "FAILED " << text << ": " << failure.found << std::endl;
        return false;
    }
}

int main(int count, char **arguments)
{
    if (count > 1 && !std::freopen(arguments[1], "r", stdin)) {
        std::fprintf(stderr, "drive: can't read %s\n", arguments[1]);
        return 1;
    }
    std::setvbuf(stdin, nullptr, _IONBF, 0); // after "restart" a new process reads on from the next line
    Commands commands;
    AddStageCommands(commands);
    AddBuildCommands(commands);
    AddGameCommands(commands);
    AddTapCommands(commands);
    AddFilmCommand(commands);
    for (int first = 2; first < count; first++)
        if (!Run(commands, arguments[first]))
            return 1;
    for (std::string line; std::getline(std::cin, line);)
        if (!Run(commands, line))
            return 1;
}
