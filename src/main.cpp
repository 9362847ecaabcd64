#include "engine/Main.h"
#include "engine/StartUp.h"
#include "runtime/System.h"
#include "runtime/Window.h"
#include <iostream>

int main(int count, char **arguments)
{
    bool fullScreen = false;
    for (int i = 1; i < count; i++)
        if (std::string_view(arguments[i]) == "--full-screen")
            fullScreen = true;
        else {
            std::cerr << "Usage: brambleton [--full-screen]" << std::endl;
            return 2;
        }

    Main::IsAppBuild = !System::IsPage();
    std::string mistake = Main::Open(Main::FindFolder(), Sound::Device::Speakers);
    if (mistake.empty())
        mistake = Window::Open("Brambleton", fullScreen);
    if (!mistake.empty()) {
        std::cerr << mistake << std::endl;
        return 1;
    }
    return Window::Run();
}
