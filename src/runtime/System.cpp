#include "runtime/System.h"
#include "runtime/Text.h"
#include <cstdlib>
#include <iostream>
#include <optional>
#include <random>
#include <set>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <utility>
#include <vector>

bool System::IsWindows()
{
    return false;
}

static std::string givenLanguage;

std::string System::Language()
{
    if (!givenLanguage.empty())
        return givenLanguage;
    for (const char *variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char *value = std::getenv(variable);
        if (!value || !*value)
            continue;
        const std::string_view locale = value; // such as "pt_BR.UTF-8", "de@euro" or "C"
        const auto code = locale.substr(0, locale.find_first_of("_.@"));
        return code.size() == 2 ? Text::Lower(code) : "en";
    }
    return "en";
}

void System::UseLanguage(const std::string &code)
{
    givenLanguage = code;
}

static std::mt19937_64 &Generator()
{
    static std::mt19937_64 generator(std::random_device{}());
    return generator;
}

double System::Random()
{
    return double(Generator()() >> 11) * 0x1p-53; // as many bits as a double below 1 holds
}

void System::Seed(unsigned seed)
{
    Generator().seed(seed);
}

static std::optional<int> exitCodeGiven;

void System::Quit(int exitCode)
{
    exitCodeGiven = exitCode;
}

bool System::Quitting()
{
    return exitCodeGiven.has_value();
}

int System::ExitCode()
{
    return exitCodeGiven.value_or(0);
}

static bool addressesClosed = false;

void System::OpenAddress(const std::string &address, const std::string &)
{
    if (addressesClosed || !(address.starts_with("https://") || address.starts_with("http://")))
        return;
    std::string program = "xdg-open", argument = address;
    char *const arguments[] = {program.data(), argument.data(), nullptr};
    pid_t child;
    if (posix_spawnp(&child, program.c_str(), nullptr, nullptr, arguments, environ) == 0)
        std::thread([child] { waitpid(child, nullptr, 0); }).detach(); // some browsers keep it busy until they are closed
}

void System::KeepAddressesClosed()
{
    addressesClosed = true;
}

static bool networkReachable = true;

void System::AskNetwork(std::function<void(bool reachable)> answer)
{
    Later([answer = std::move(answer)] { answer(networkReachable); });
}

void System::SetNetwork(bool reachable)
{
    networkReachable = reachable;
}

static std::vector<std::function<void()>> waiting;

void System::Later(std::function<void()> event)
{
    waiting.push_back(std::move(event));
}

void System::SendWaiting()
{
    for (const auto &event : std::exchange(waiting, {})) // what these ask for waits until the next frame is over
        Guard(event, [] { return "Event"; });
}

void System::SayOnce(const std::string &line)
{
    static std::set<std::string> said;
    if (said.insert(line).second)
        std::cerr << line << std::endl;
}
