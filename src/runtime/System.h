#pragma once
#include <functional>
#include <optional>
#include <string>

namespace System {
bool IsWindows();
bool IsPage(); // the game runs in a browser

std::string Language(); // two letters
void UseLanguage(const std::string &code);

double Random(); // uniform in [0, 1)
void Seed(unsigned seed);
bool IsSeeded(); // whoever repeats a run wants its chances too

void Quit(int exitCode); // the main loop ends after this event
bool Quitting();
int ExitCode();

// Opens an http or https address in the player's browser, which a desktop leaves to choose the window. Failures are ignored;
// runs without a window open nothing.
void OpenAddress(const std::string &address, const std::string &window);
void KeepAddressesClosed();

// Calls a function of the page that holds the game, given as text. None: there is no page, or it has no answer.
std::optional<std::string> AskPage(const std::string &function, const std::string &argument);

bool HasNetwork();               // now
void SetNetwork(bool reachable); // from now on, whatever the device says
bool IsOnline();                 // as the device says, or as it was set

void Later(std::function<void()> event); // runs between frames, after what is waiting already
void SendWaiting();

// One line on the error output, once for each text.
void SayOnce(const std::string &line);

// Handlers of the game end here, whatever they throw: it is said, and the game goes on.
void Guard(const std::function<void()> &handler, const std::function<std::string()> &name);
}
