#pragma once

// The menus of what can be done with a thing.
namespace Engine {
void InitMenus();
void CloseInventoryMenu();
}
