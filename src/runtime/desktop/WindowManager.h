#pragma once

// Who frames and moves the windows of an X11 screen. A bare one has nobody.
bool HasWindowManager();
