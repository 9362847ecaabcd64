#pragma once
#include "PlayFrames.h"
#include "model/SmallHouse.h"
#include "tasks/Scheduler.h"

// The small house with a stone, of whose ways of use the tests make flows.
struct FlowHouse : SmallHouse
{
    Item *stone = Engine::AddItem("mcPiedra", "PIEDRA", 'W');

    FlowHouse() { Engine::NewVersion = 100; }

    static void Tick() { PlayFrames(1); }
};
