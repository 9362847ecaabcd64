#include "runtime/Clipboard.h"

// Only developers copy anything, and they do it on a desktop.
static std::string own;

std::string Clipboard::Read()
{
    return own;
}

void Clipboard::Write(const std::string &text)
{
    own = text;
}
