/*
 * Reads the arguments into Main's settings, opens the game, then its window, and hands over to the
 * window's loop. The settings come first so that Main::Open already finds them. The process ends
 * with 2 for a wrong argument, 1 when opening fails, and otherwise with what Window::Run returns.
 */
#include "model/Main.h"
#include "engine/StartUp.h"
#include "runtime/System.h"
#include "runtime/Window.h"
#include "shell/AdsManager.h"
#include "shell/SimulatedAds.h"
#include <csignal>

int main(int count, char **arguments)
{
    // By default this signal ends the process; with an empty handler the write fails instead.
    std::signal(SIGPIPE, [](int) {}); // whoever reads the error output may end before the game

    bool fullScreen = false;
    // Main keeps pointers to it, so it has to live until Window::Run returns.
    SimulatedAds device;
    for (int i = 1; i < count; i++)
        if (const std::string_view argument = arguments[i]; argument == "--full-screen")
            fullScreen = true;
        else if (argument == "--developers")
            Main::TestVersion = Main::isLocal = Main::FlushLog = true;
        else if (argument == "--brand=quillmoor")
            Main::UseSecondBrand();
        else if (argument.starts_with("--adverts=") && device.Behave(argument.substr(argument.find('=') + 1)))
            Main::AdvertDevice = &device, Main::Phone = &device;
        else {
            System::SayOnce(
                "Usage: brambleton [--full-screen] [--developers] [--brand=quillmoor] [--adverts=device[,load=never ...]]");
            return 2;
        }

    Main::IsAppBuild = !System::IsPage();
    std::string mistake = Main::Open(Main::FindFolder(), Sound::Device::Speakers);
    if (mistake.empty())
        mistake = Window::Open("Brambleton", fullScreen);
    if (!mistake.empty()) {
        System::SayOnce(mistake);
        return 1;
    }
    return Window::Run();
}
