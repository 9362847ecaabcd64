#include "runtime/Clipboard.h"
#include <SDL.h>

static std::string own;

static bool HasWindow()
{
    return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}

std::string Clipboard::Read()
{
    if (!HasWindow())
        return own;
    char *text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Clipboard::Write(const std::string &text)
{
    own = text;
    if (HasWindow())
        SDL_SetClipboardText(text.c_str());
}
