#include "Wild.h"
#include "Conditions.h"
#include "Taps.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include "tasks/Scheduler.h"
#include <algorithm>
#include <random>
#include <set>

namespace {
constexpr const char *Taps = "DRIVE_WILD", *Seed = "DRIVE_WILD_SEED", *Tapped = "DRIVE_WILD_"; // the last for each room
const Commands *all;
std::mt19937 chance;
bool isTapping = false;

double Number(const std::string &kept)
{
    return Text::ToNumber(Kept(kept)).value_or(0);
}

int Below(size_t most)
{
    return int(chance() % most);
}

bool IsNew(const Scene &room)
{
    return Number(Tapped + room.Name.Text()) < Number(Taps);
}

// The button that ends what waits for the player.
const Clip *Answer()
{
    for (const char *button :
         {"mcPerdiste.mcCerrar", "mcScreen.mcCloseScreen", "mcDialogWindow.mcOption1Button", "mcMenuScene.mcTouchEye",
          "mcMenuInv.mcOpcion1", "mcIntroHint.mcVolver", "mcViewHint.mcAux", "mcNoInternet.mcVolver", "mcExit.mcContinue"})
        if (const Clip *shown = ShownClip(button))
            return shown;
    return nullptr;
}

struct Way
{
    const Item *exit;
    const Scene *room; // where it leads
};

// Of the whole house.
const std::vector<Way> &Ways()
{
    static std::vector<Way> ways;
    if (ways.empty())
        for (const Item *item : Engine::Items)
            for (const Scene *room : Engine::Scenes)
                if (item->Scene && item->Scene != room && LeadsTo(item->MouseFriend, room->Name))
                    ways.push_back({item, room});
    return ways;
}

// Often where something is. Not yet where the story has still to lead: she would stand there with empty hands.
void TapSomewhere()
{
    const auto &things = Engine::curScene->Items;
    const Clip *wanted = Below(8) ? nullptr : Answer();
    if (const int choice = Below(8); !wanted && choice < 3)
        wanted = Inventario::Boxes[Below(std::min(Inventario::Items.size() + 1, Inventario::Boxes.size()))].Movie;
    else if (!wanted && choice < 7 && !things.empty())
        wanted = things[Below(things.size())]->mc;
    Point place{double(Below(size_t(Stage::Width))), double(Below(size_t(Stage::Height)))};
    if (wanted && wanted->Visible())
        place = Geometry::Bounds(*wanted, Stage::Top()).Centre();
    Stage::MovePointer(place);
    if (IsPointerOnButton())
        return;
    const Item *thing = Engine::FindTappedItem();
    if (std::any_of(Ways().begin(), Ways().end(), [&](const Way &way) { return way.exit == thing && IsNew(*way.room); }))
        return;
    Stage::Press(place);
    AdvanceGame();
    Stage::Release(place);
    for (int frames = Below(4) ? 1 : Below(60); frames > 0; frames--)
        AdvanceGame();
}

// Saves by the menu, or closes the window.
void BreakOff()
{
    const bool saves = Below(2);
    if (saves)
        try {
            all->at("save")(Arguments(""));
        } catch (const Failure &failure) {
            if (failure.isFault)
                throw;
            return; // something lies over the button
        }
    Keep(Seed, std::to_string(chance()));
    DoFirst("continue\n" + Wild::Doing + "\n");
    all->at(saves ? "restart" : "close")(Arguments(""));
}

// The next exit on the way to a room, other than those that have led nowhere again and again. None: no way is open.
const Item *ExitTowards(const Scene &room, const std::multiset<const Item *> &tried)
{
    constexpr int most = 3; // what lies behind an exit may send her back
    std::vector<const Scene *> near = {&room};
    for (size_t next = 0; next < near.size(); next++)
        for (auto [exit, leadsTo] : Ways())
            if (leadsTo == near[next] && exit->HasMouseEvents && tried.count(exit) < most &&
                !std::count(near.begin(), near.end(), exit->Scene)) {
                if (exit->Scene == Engine::curScene)
                    return exit;
                near.push_back(exit->Scene);
            }
    return nullptr;
}

// Some lead to another part of the room, where other exits are, or back.
bool PointAtWayWithoutName()
{
    for (const Item *item : Engine::curScene->Items)
        if ((item->ID.Text().starts_with("FLECHA") || item->ID == "BOTON_CERRAR") &&
            std::none_of(Ways().begin(), Ways().end(), [&](const Way &way) { return way.exit == item; }) && PointAt(*item))
            return true;
    return false;
}

void GoTo(const Scene &room)
{
    std::multiset<const Item *> tried;
    while (Engine::curScene != &room) {
        const Item *exit = ExitTowards(room, tried);
        const Scene *here = Engine::curScene;
        if ((exit && PointAt(*exit)) || PointAtWayWithoutName()) {
            TapHere();
            Wild::Rest();
        }
        if (!exit && Engine::curScene == here)
            throw Failure{"no way leads there"};
        tried.insert(exit);
    }
}
}

bool Wild::IsOn()
{
    return Number(Taps) > 0;
}

bool Wild::HasWon()
{
    return IsOn() && ShownClip("mcQuillmoorFinalScreen");
}

bool Wild::HasRested()
{
    constexpr int moment = 100; // frames
    static int frames = 0;
    const bool goesOn = Engine::GameState != Engine::GAME_STATE_PLAYING || Engine::curFlowFriend || Engine::FriendToLunch ||
                        Engine::TimerRunning || !Engine::FreeFlows.empty();
    frames = goesOn ? 0 : frames + 1;
    return frames > moment;
}

void Wild::Rest()
{
    constexpr int patience = 20000;
    for (int frame = 0;
         Engine::GameState != Engine::GAME_STATE_PLAYING || Engine::curFlowFriend || Engine::FriendToLunch || Answer(); frame++) {
        if (Engine::GameOver || frame == patience)
            throw Failure{"it doesn't come to rest", true};
        if (const Clip *answer = Answer(); answer && frame % 5 == 0) {
            Stage::Press(Geometry::Bounds(*answer, Stage::Top()).Centre());
            AdvanceGame();
            Stage::Release(Stage::Pointer());
        }
        AdvanceGame();
    }
}

void Wild::Frame()
{
    if (!IsOn() || isTapping || !Engine::curScene)
        return;
    const Scene &room = *Engine::curScene;
    const std::string taps = Tapped + room.Name.Text();
    if (!IsNew(room))
        return;
    isTapping = true;
    while (IsNew(room)) {
        TapSomewhere();
        Keep(taps, std::to_string(int(Number(taps)) + 1));
        if (Below(150) == 0)
            BreakOff();
    }
    Rest();
    constexpr int moment = 11; // frames: what comes at once after a tap may be taken for the second of a double tap
    for (int frame = 0; frame < moment; frame++)
        AdvanceGame();
    isTapping = false;
}

void Wild::GoWhereItIs(const Arguments &words)
{
    if (!IsOn() || !Engine::curScene)
        return;
    if (words.Word(0) == "tap")
        Inventario::CancelSelection(); // it would be used
    for (size_t word = words.Word(0) == "use" ? 3 : 1; word < words.Count(); word++) {
        const Item *thing = Engine::FindItemByID(words.Word(word));
        const Scene *room = thing && !thing->InInventory && thing->mc && thing->mc->Visible() ? thing->Scene : nullptr;
        if (words.Word(0) == "go")
            room = Engine::FindScene(words.Word(word));
        if (room && room != Engine::curScene)
            GoTo(*room);
    }
}

static std::string CountTaps()
{
    int taps = 0, rooms = 0;
    for (const Scene *room : Engine::Scenes)
        if (const int its = int(Number(Tapped + room->Name.Text())); its > 0)
            taps += its, rooms++;
    return std::to_string(taps) + " taps in " + std::to_string(rooms) + " rooms";
}

void AddWildOption(Commands &commands)
{
    all = &commands;
    chance.seed(unsigned(Number(Seed)));
    commands["option wild"] = [](const Arguments &arguments) {
        const unsigned seed = arguments.Count() > 1 ? unsigned(arguments.Number(1)) : std::random_device()() % 100000;
        chance.seed(seed);
        Keep(Taps, Text::FromNumber(arguments.Number(0)));
        return Wild::IsOn() ? "seed " + std::to_string(seed) : CountTaps();
    };
}
