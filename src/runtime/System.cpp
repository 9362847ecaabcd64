#include "runtime/System.h"
#include <cstdio>
#include <exception>
#include <optional>
#include <random>
#include <set>
#include <utility>
#include <vector>

static std::mt19937_64 &Generator()
{
    static std::mt19937_64 generator(std::random_device{}());
    return generator;
}

double System::Random()
{
    return double(Generator()() >> 11) * 0x1p-53; // as many bits as a double below 1 holds
}

static bool isSeeded = false;

void System::Seed(unsigned seed)
{
    Generator().seed(seed);
    isSeeded = true;
}

bool System::IsSeeded()
{
    return isSeeded;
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

static std::optional<bool> givenNetwork;

void System::SetNetwork(bool reachable)
{
    givenNetwork = reachable;
}

bool System::IsOnline()
{
    return givenNetwork ? *givenNetwork : HasNetwork();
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
        std::fputs((line + "\n").c_str(), stderr);
}

void System::Guard(const std::function<void()> &handler, const std::function<std::string()> &name)
{
    try {
        handler();
    } catch (const std::exception &error) {
        SayOnce(name() + ": " + error.what());
    }
}
