#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

// A command that could not do what it says, with what it found instead. The run ends there.
struct Failure
{
    std::string found;
    bool isFault = false; // of the game, whatever the player has done
};

// The words behind a command's name.
class Arguments
{
public:
    explicit Arguments(const std::string &line);

    size_t Count() const { return words.size(); }
    const std::string &Word(size_t index) const; // fails when it is missing
    std::string From(size_t index) const;        // all the rest: labels and texts hold blanks
    double Number(size_t index) const;           // fails when it is none
    const std::string &OneOf(size_t index, const std::vector<std::string> &choices) const; // fails, and names them

private:
    std::vector<std::string> words;
    std::string line;
    std::vector<size_t> starts;
};

std::string Listed(const std::vector<std::string> &words);

// What a command does, by its name: one word or two ("show flags"). It answers with the line (or lines) to print.
using Command = std::function<std::string(const Arguments &)>;
using Commands = std::map<std::string, Command, std::less<>>;

void DoFirst(const std::string &lines); // before the rest of the script

// What "restart" hands on to the next process.
std::string Kept(const std::string &name);
void Keep(const std::string &name, const std::string &value);

// One frame as the window's loop would have it: first what comes between frames, then the frame itself.
void NextFrame();
void FailWhenGivenUp();       // when a task has found a thing, label, way or sequence missing
void FailWhenFaceIsCovered(); // by what somebody says
void FailWhenHintMisleads();  // to what she has already
void NeedStage();             // fails while there is nothing on it

void AddStageCommands(Commands &commands);
void AddBuildCommands(Commands &commands);
void AddGameCommands(Commands &commands);
void AddTapCommands(Commands &commands);
