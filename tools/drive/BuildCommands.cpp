/*
 * Builds the rooms without playing them and lists what they hold, through commands that return
 * text or throw a Failure. The show commands read the registries of Engine, which build fills by
 * LoadHouse(). Apart from them, AddBuildCommands() hooks into the engine: a line about a task
 * given up is kept in givenUp until FailWhenGivenUp() throws it.
 */
#include "Script.h"
#include "engine/StartUp.h"
#include "model/Engine.h"
#include "model/Registries.h"
#include "rooms/AllTexts.h"
#include "rooms/Listing.h"
#include "rooms/Rooms.h"
#include "rooms/Slips.h"
#include "runtime/Clip.h"
#include "tasks/Scheduler.h"
#include <utility>

// Rooms as their scripts build them, with everyone where a new game begins.
namespace {
std::string Build(const Arguments &)
{
    if (std::string error = Main::LoadHouse(); !error.empty())
        throw Failure{error};
    std::string slips = Drawings::Check();
    // Every slip is gathered before the failure, so that one build shows them all.
    for (const auto &find : {FindSlips, FindTextSlips})
        for (const std::string &slip : find())
            slips += "\n" + slip;
    if (!slips.empty())
        throw Failure{slips};
    return std::to_string(Engine::Scenes.size()) + " rooms, " + std::to_string(Engine::Items.size()) + " items, " +
           std::to_string(Engine::Friends.size()) + " ways of use, " + std::to_string(Engine::Tasks.size()) + " tasks";
}

std::string ShowRooms(const Arguments &)
{
    if (Engine::Scenes.empty())
        throw Failure{"no rooms are built: new, start or build comes first"};
    std::string text;
    for (const Scene *room : Engine::Scenes)
        text += "\n" + Listing::Of(*room);
    return text;
}

std::string ShowItems(const Arguments &arguments)
{
    // Without a word there is no filter, and the items of all rooms are listed; with one, the sort
    // rules of that room follow.
    const Scene *room = arguments.Count() ? Engine::FindScene(arguments.Word(0)) : nullptr;
    if (arguments.Count() && !room)
        throw Failure{"there is no room " + arguments.Word(0)};
    std::string text;
    for (const Item *item : Engine::Items)
        if (item->Scene && (!room || item->Scene == room))
            text += "\n" + Listing::Of(*item);
    if (room)
        for (const SortRule *rule : room->SortRules)
            text += "\n" + Listing::Of(*rule);
    return text;
}

std::string ShowItem(const Arguments &arguments)
{
    const Item *item = Engine::FindItemByID(arguments.Word(0));
    if (!item)
        throw Failure{"there is no item " + arguments.Word(0)};
    return Listing::Of(*item) + Listing::Ways(*item);
}
}

static std::string givenUp;

void FailWhenGivenUp()
{
    // Emptied before the throw, so that a line fails once.
    if (std::string line = std::exchange(givenUp, ""); !line.empty())
        throw Failure{line, true};
}

void AddBuildCommands(Commands &commands)
{
    // The hook only notes the line, so no exception passes through the engine from here. The first
    // line stays until it is taken; later ones are dropped.
    Engine::WhenGivenUp = [](const Task &, const std::string &line) {
        if (givenUp.empty())
            givenUp = line;
    };
    commands["build"] = Build;
    commands["show rooms"] = ShowRooms;
    commands["show items"] = ShowItems;
    commands["show item"] = ShowItem;
}
