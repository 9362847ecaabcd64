#pragma once
#include <map>

// Which keys are held down. The game itself asks for none: it listens to the back key alone.
namespace Key {
constexpr int ESCAPE = 27;

inline std::map<int, bool> KeyStates;
inline bool swKeysReady = false; // listening

void InitKeys();
void ShutdownKeys();
bool isDown(int keyCode); // before InitKeys it stops the engine
}
