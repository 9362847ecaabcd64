#include "runtime/Window.h"
#include "runtime/Clock.h"
#include "runtime/Painter.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include <SDL.h>
#include <algorithm>
#include <cctype>
#include <cmath>

namespace {
SDL_Window *window = nullptr;
SDL_Renderer *renderer = nullptr;
SDL_Texture *texture = nullptr;
int width = 0, height = 0; // of the texture, in pixels
bool active = true;        // the player's keys come here

void ToggleFullScreen()
{
    bool full = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_SetWindowFullscreen(window, full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

bool IsShown()
{
    return !(SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

void Present()
{
    SDL_RenderClear(renderer);
    SDL_RenderCopy(renderer, texture, nullptr, nullptr);
    SDL_RenderPresent(renderer);
}

void ShowPicture()
{
    int nowWidth, nowHeight;
    if (!IsShown() || SDL_GetRendererOutputSize(renderer, &nowWidth, &nowHeight) != 0 || nowWidth < 1 || nowHeight < 1)
        return;
    if (texture && !Painter::Changed(nowWidth, nowHeight))
        return;
    const Image &image = Painter::Paint(nowWidth, nowHeight);
    std::vector<Rect> parts = Painter::Repainted();
    if (!texture || width != nowWidth || height != nowHeight) {
        SDL_DestroyTexture(texture);
        texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, nowWidth, nowHeight);
        width = nowWidth;
        height = nowHeight;
        parts = {{0, 0, double(width), double(height)}};
    }
    for (const Rect &part : parts) {
        SDL_Rect area{int(part.left), int(part.top), int(part.Width()), int(part.Height())};
        SDL_UpdateTexture(texture, &area, &image.pixels[size_t(area.y) * width + area.x], width * 4);
    }
    if (!parts.empty())
        Present();
}

Point OnStage(int x, int y)
{
    // The window may count in larger units than pixels.
    int across, down, pixelsAcross, pixelsDown;
    SDL_GetWindowSize(window, &across, &down);
    SDL_GetRendererOutputSize(renderer, &pixelsAcross, &pixelsDown);
    return Painter::ToStage(pixelsAcross, pixelsDown,
                            {x * double(pixelsAcross) / std::max(across, 1), y * double(pixelsDown) / std::max(down, 1)});
}

void SetActive(bool now)
{
    if (active != now)
        Stage::Send((active = now) ? EventType::Activate : EventType::Deactivate);
}

void HandleKey(const SDL_KeyboardEvent &key)
{
    bool down = key.type == SDL_KEYDOWN;
    if (key.keysym.sym == SDLK_F11 || (key.keysym.sym == SDLK_RETURN && key.keysym.mod & KMOD_ALT)) {
        if (down && !key.repeat)
            ToggleFullScreen();
    } else if (key.keysym.sym < 128) // the game's key codes are ASCII, with upper case letters
        Stage::Key(down ? EventType::KeyDown : EventType::KeyUp, std::toupper(key.keysym.sym));
}

void HandleWindow(Uint8 event)
{
    switch (event) {
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        return SetActive(true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
        return SetActive(false);
    case SDL_WINDOWEVENT_EXPOSED:
    case SDL_WINDOWEVENT_SIZE_CHANGED:
    case SDL_WINDOWEVENT_RESTORED:
        ShowPicture();
        if (texture && IsShown())
            Present();
    }
}

// The first finger on a touch screen comes as the mouse: SDL sees to that.
void Handle(const SDL_Event &event)
{
    switch (event.type) {
    case SDL_MOUSEMOTION:
        return Stage::MovePointer(OnStage(event.motion.x, event.motion.y));
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT)
            Stage::Press(OnStage(event.button.x, event.button.y));
        return;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            Stage::Release(OnStage(event.button.x, event.button.y));
        return;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return HandleKey(event.key);
    case SDL_WINDOWEVENT:
        return HandleWindow(event.window.event);
    case SDL_RENDER_TARGETS_RESET:
    case SDL_RENDER_DEVICE_RESET:
        SDL_DestroyTexture(texture);
        texture = nullptr;
        return ShowPicture();
    case SDL_QUIT:
        Stage::Send(EventType::Exiting);
        if (!System::Quitting())
            System::Quit(0);
    }
}

// What comes between frames. False when the game has quit.
bool SendEvents()
{
    for (SDL_Event event; !System::Quitting() && SDL_PollEvent(&event);) {
        Handle(event);
        if (Stage::TakeRedrawRequest())
            ShowPicture();
    }
    for (auto send : {Clock::FireDue, Sound::SendCompletions, System::SendWaiting})
        if (!System::Quitting())
            send();
    if (Stage::TakeRedrawRequest())
        ShowPicture();
    return !System::Quitting();
}
}

std::string Window::Open(const std::string &title, bool fullScreen)
{
    auto failed = [](const char *what) { return std::string(what) + ": " + SDL_GetError(); };
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return failed("No screen to play on");

    // As large as the screen allows with some room round it, up to twice the size of the stage.
    SDL_Rect screen{0, 0, 1280, 800};
    SDL_GetDisplayUsableBounds(0, &screen);
    double scale = std::clamp(std::min(screen.w / Stage::Width, screen.h / Stage::Height) * .85, .5, 2.);
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(Stage::Width * scale),
                              int(Stage::Height * scale),
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0));
    if (!window)
        return failed("The window can't be opened");
    SDL_SetWindowMinimumSize(window, int(Stage::Width / 2), int(Stage::Height / 2));
    renderer = SDL_CreateRenderer(window, -1, 0);
    if (!renderer)
        return failed("The window can't be drawn on");
    return "";
}

int Window::Run()
{
    ShowPicture();
    double last = Clock::Steady(); // when the last frame was due
    while (SendEvents()) {
        // Asked for each time: a new rate holds at once.
        double interval = 1000 / Stage::FrameRate(), late = Clock::Steady() - last - interval;
        if (late >= 0) {
            // A late frame delays the next one; a little lateness, such as the system's oversleeping, must not add up.
            last += interval + (late > interval / 4 ? late : 0);
            Stage::AdvanceFrame();
            Stage::TakeRedrawRequest();
            ShowPicture();
        } else
            SDL_WaitEventTimeout(nullptr,
                                 int(std::ceil(std::min({-late, Clock::UntilNextTimer(), Sound::UntilNextCompletion()}))));
    }
    SDL_DestroyTexture(texture);
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return System::ExitCode();
}
