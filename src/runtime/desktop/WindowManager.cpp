#include "runtime/desktop/WindowManager.h"
#include <X11/Xlib.h>

// It leaves word of itself at the root of all windows.
bool HasWindowManager()
{
    Display *screen = XOpenDisplay(nullptr);
    if (!screen)
        return true;
    Atom type = None;
    int bits;
    unsigned long length, left;
    unsigned char *window = nullptr;
    XGetWindowProperty(screen, DefaultRootWindow(screen), XInternAtom(screen, "_NET_SUPPORTING_WM_CHECK", False), 0, 1, False,
                       AnyPropertyType, &type, &bits, &length, &left, &window);
    XFree(window);
    XCloseDisplay(screen);
    return type != None;
}
