#include "model/Main.h"
#include "Film.h"
#include "Wild.h"
#include "runtime/Text.h"
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <unistd.h>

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

// What is still to be read becomes a new script that begins with these lines; a process that comes after this one reads on there.
void DoFirst(const std::string &lines)
{
    std::FILE *script = std::tmpfile();
    if (!script)
        throw Failure{"there is no room for a script"};
    std::fputs(lines.c_str(), script);
    for (int letter; (letter = std::getc(stdin)) != EOF;)
        std::putc(letter, script);
    std::rewind(script);
    dup2(fileno(script), fileno(stdin));
    std::fclose(script);
    std::clearerr(stdin);
    std::cin.clear();
}

std::string Kept(const std::string &name)
{
    const char *value = std::getenv(name.c_str());
    return value ? value : "";
}

void Keep(const std::string &name, const std::string &value)
{
    setenv(name.c_str(), value.c_str(), 1);
}

// Another script, or a stretch of it that ends or begins at a line, without what sets the scene when it is played alone.
static std::string Tell(const Arguments &arguments)
{
    const std::string path = Main::SourceFolder + "/tests/stories/" + arguments.Word(0);
    std::ifstream story(path);
    if (!story)
        throw Failure{"can't read " + path};
    const std::string part = arguments.Count() > 2 ? arguments.Word(1) : "", mark = part.empty() ? "" : arguments.From(2);
    std::string told;
    bool isHere = part != "from", isFound = false;
    for (std::string line; std::getline(story, line);) {
        if (!mark.empty() && line == mark) {
            isHere = !isHere;
            isFound = true;
        }
        const std::string command = line.substr(0, line.find(' '));
        if (isHere && command != "option" && command != "seed" && command != "start" && command != "give")
            told += line + "\n";
    }
    if (!mark.empty() && !isFound)
        throw Failure{"there is no line \"" + mark + "\" in " + path};
    DoFirst(told);
    return "";
}

static bool Run(const Commands &commands, const std::string &line)
{
    size_t name = line.find_first_not_of(" \r");
    if (name == std::string::npos || line[name] == '#')
        return true;
    std::string text = line.substr(name, line.find_last_not_of(" \r") + 1 - name);
    Wild::Doing = text;
    for (bool again = false;; again = true)
        try {
            if (Wild::HasWon() && !text.starts_with("option"))
                return true;
            if (again)
                Wild::Rest();
            const Arguments words(text);
            Wild::GoWhereItIs(words);
            auto [command, length] = Find(commands, words);
            std::string answer = (*command)(Arguments(words.Count() > length ? words.From(length) : ""));
            std::cout << text << (answer.empty() ? "" : ": ") << answer << std::endl;
            return true;
        } catch (const Failure &failure) {
            const bool isExcused = Wild::IsOn() && !failure.isFault;
            std::cout << (isExcused ? "missed " : "FAILED ") << text << ": " << failure.found << std::endl;
            if (!isExcused || again)
                return isExcused;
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
    AddWildOption(commands);
    commands["tell"] = Tell;
    for (int first = 2; first < count; first++)
        if (!Run(commands, arguments[first]))
            return 1;
    for (std::string line; std::getline(std::cin, line);)
        if (!Run(commands, line))
            return 1;
    if (std::ferror(stdin)) { // a folder can be opened, too
        std::fputs("drive: can't read the script\n", stderr);
        return 1;
    }
}
