#include "engine/StartUp.h"
#include "model/Engine.h"
#include "model/Floors.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "runtime/Storage.h"
#include <iostream>

// measure FILE: where one can walk in every room, and which cells each thing covers, as the drawings and room scripts have it.
// The build runs it, so that the game need not look at every floor when it begins.
int main(int count, char **arguments)
{
    if (count != 2) {
        std::cerr << "Usage: measure FILE" << std::endl;
        return 2;
    }
    Engine::UseCompiledFootprints = false;
    if (std::string mistake = Main::LoadHouse(); !mistake.empty()) {
        std::cerr << mistake << std::endl;
        return 1;
    }
    while (!Engine::MapFloors())
        ;
    std::string rooms, things;
    for (const Scene *room : Engine::Scenes)
        rooms += room->Name.Text() + "\t" + ToText(room->WalkGrid.ToRuns()) + "\t" + ToText(room->TerrainGrid.ToRuns()) + "\n";
    for (const Item *item : Engine::Items)
        if (std::string cells = item->EncodeBaseCache(); !cells.empty())
            things += item->ID.Text() + "\t" + cells + "\n";
    if (!Storage::Write(arguments[1], rooms + things)) {
        std::cerr << arguments[1] << " can't be written" << std::endl;
        return 1;
    }
}
