#pragma once
#include <functional>

// What a phone has and a desktop lacks. A desktop stands as it does, and its files are the player's own.
struct Device
{
    virtual ~Device() = default;
    virtual void Turn(bool upright) { (void)upright; }
    virtual bool MayStore() { return true; }
    virtual void AskToStore(std::function<void(bool granted)> answer) { answer(true); }
};

namespace Main {
inline Device Desktop;
inline Device *Phone = &Desktop;
}
