#include "runtime/Window.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "runtime/desktop/WindowManager.h"
#include <SDL.h>
#include <algorithm>
#include <cctype>
#include <cmath>
#include <csignal>

namespace {
SDL_Window *window = nullptr;
bool active = true; // the player's keys come here

void ToggleFullScreen()
{
    bool full = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_SetWindowFullscreen(window, full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

bool IsShown()
{
    return !(SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

// Paints into the window what has changed, or everything where the system may have lost it. The picture has the size of the
// window, so this needs no graphics card.
void Show(bool everything)
{
    SDL_Surface *screen = IsShown() ? SDL_GetWindowSurface(window) : nullptr;
    if (!screen || !(everything || Painter::Changed(screen->w, screen->h)))
        return;
    if (screen->format->format != SDL_PIXELFORMAT_XRGB8888 || screen->pitch != screen->w * 4) { // few colours, or very many
        const Image &image = Painter::Paint(screen->w, screen->h);
        SDL_ConvertPixels(image.width, image.height, SDL_PIXELFORMAT_XRGB8888, image.pixels.data(), image.width * 4,
                          screen->format->format, screen->pixels, screen->pitch);
        SDL_UpdateWindowSurface(window);
        return;
    }
    Painter::PaintOn(static_cast<uint32_t *>(screen->pixels), screen->w, screen->h, everything);
    std::vector<SDL_Rect> areas;
    for (const Rect &part : Painter::Repainted())
        areas.push_back({int(part.left), int(part.top), int(part.Width()), int(part.Height())});
    SDL_UpdateWindowSurfaceRects(window, areas.data(), int(areas.size()));
}

Point OnStage(int x, int y)
{
    // The window may count in larger units than pixels.
    int across, down, pixelsAcross, pixelsDown;
    SDL_GetWindowSize(window, &across, &down);
    SDL_GetWindowSizeInPixels(window, &pixelsAcross, &pixelsDown);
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
        Show(true);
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
            Stage::Release(OnStage(event.button.x, event.button.y), event.button.which == SDL_TOUCH_MOUSEID);
        return;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return HandleKey(event.key);
    case SDL_WINDOWEVENT:
        return HandleWindow(event.window.event);
    case SDL_QUIT:
        if (Stage::Send(EventType::Exiting) && !System::Quitting())
            System::Quit(0);
    }
}

// The terminal has been closed. SDL understands other signals only.
void HangUp(int)
{
    std::raise(SIGTERM);
}

// When the screen is lost, its library ends the program on the spot. Before anything else goes what belongs to the thread: there
// the game can still be saved.
struct Farewell
{
    ~Farewell()
    {
        if (!System::Quitting())
            Stage::Send(EventType::Exiting);
    }
};
}

void Window::ShowPicture()
{
    Show(false);
}

std::string Window::Open(const std::string &title, bool fullScreen)
{
    auto failed = [](const char *what) { return std::string(what) + ": " + SDL_GetError(); };
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return failed("No screen to play on");
    if (std::signal(SIGHUP, HangUp) == SIG_IGN) // it was started to stay
        std::signal(SIGHUP, SIG_IGN);
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (driver == "offscreen") // SDL's last resort: nobody would see it
        return "There is no screen to play on";

    // As large as the screen allows with some room round it, up to twice the size of the stage. Where nobody could move it, or
    // make it larger later, it takes the whole screen.
    SDL_Rect screen{0, 0, 1280, 800};
    SDL_GetDisplayUsableBounds(0, &screen);
    const double scale = std::min(std::min(screen.w / Stage::Width, screen.h / Stage::Height) * .85, 2.);
    const bool isAlone = driver == "x11" && !HasWindowManager();
    const int across = isAlone ? screen.w : int(Stage::Width * scale), down = isAlone ? screen.h : int(Stage::Height * scale);
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, across, down,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0));
    if (!window)
        return failed("The window can't be opened");
    // X11 takes pictures as they are, unless it has more colours than SDL knows. Others may need the graphics card for it.
    if (driver == "x11" && SDL_GetWindowPixelFormat(window) != SDL_PIXELFORMAT_UNKNOWN)
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    SDL_SetWindowMinimumSize(window, std::min(across, int(Stage::Width / 2)), std::min(down, int(Stage::Height / 2)));
    if (!SDL_GetWindowSurface(window))
        return failed("The window can't be drawn on");
    return "";
}

int Window::Run()
{
    thread_local Farewell farewell;
    ShowPicture();
    while (!System::Quitting()) {
        for (SDL_Event event; !System::Quitting() && SDL_PollEvent(&event);) {
            Handle(event);
            if (Stage::TakeRedrawRequest())
                ShowPicture();
        }
        if (double wait = System::Quitting() ? 0 : Step(); wait > 0)
            SDL_WaitEventTimeout(nullptr, int(std::ceil(wait)));
    }
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return System::ExitCode();
}
