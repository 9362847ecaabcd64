/*
 * Keeps a list of handlers so that a stop can detach them together, then sets GameOver and blocks
 * the mouse.
 */
#include "model/FatalStop.h"
#include "model/Engine.h"
#include "model/InputRules.h"
#include "runtime/Clip.h"
#include "runtime/System.h"
#include "shell/Log.h"
#include <algorithm>

namespace {
struct Attached
{
    // Not owned. Entries are never taken out, so the clip must live until the stop.
    Clip *clip;
    EventType type;
    void (*handler)(Event &);
    bool operator==(const Attached &) const = default;
};
std::vector<Attached> attached;
}

void Engine::ListenUntilStop(Clip &clip, EventType type, void (*handler)(Event &))
{
    Attached entry{&clip, type, handler};
    // The same attachment is listed once, however often it is asked for.
    if (std::find(attached.begin(), attached.end(), entry) == attached.end())
        attached.push_back(entry);
    clip.Listen(type, handler);
}

void Engine::StopEngine(std::string_view reason)
{
    if (!reason.empty()) {
        System::SayOnce("The game has stopped: " + std::string(reason));
        TraceLog(reason);
        FlushLog(); // no frame comes after this one
    }
    for (const Attached &entry : attached)
        entry.clip->Unlisten(entry.type, entry.handler);
    GameOver = true;
    SetAllMouseBlocks(true);
}
