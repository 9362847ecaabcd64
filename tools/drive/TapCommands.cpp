#include "Conditions.h"
#include "Taps.h"
#include "Wild.h"
#include "engine/Pause.h"
#include "interaction/Combination.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include "tasks/Scheduler.h"
#include <algorithm>
#include <utility>

namespace {
// A player looks at a new room first; the game takes a quicker tap for the second of a double tap in the room before. Who reads
// that the game saves itself waits, too.
void LookAround()
{
    static const Scene *tapped = nullptr;
    static double last = 0;
    while (tapped && tapped != Engine::curScene && Clock::Elapsed() - last < Engine::DoubleTap)
        NextFrame();
    while (Engine::IsSaving() || Engine::IsPausedFor(Engine::PauseFor::Save))
        NextFrame();
    tapped = Engine::curScene;
    last = Clock::Elapsed() + 3 * 1000 / Stage::FrameRate(); // when the finger is lifted
}
}

void TapHere()
{
    LookAround();
    Stage::Press(Stage::Pointer());
    for (int frame = 0; frame < 3; frame++)
        NextFrame();
    Stage::Release(Stage::Pointer());
}

void TapButton(const std::string &path)
{
    NeedStage();
    const Clip *button = ShownClip(path);
    if (!button)
        throw Failure{"the button " + path + " is not there"};
    const Point middle = Geometry::Bounds(*button, Stage::Top()).Centre();
    if (!Rect{0, 0, Stage::Width, Stage::Height}.Contains(middle))
        throw Failure{"the button " + path + " lies outside the picture"};
    Stage::MovePointer(middle);
    TapHere();
}

bool IsPointerOnButton()
{
    for (const char *name : {"mcSetupGame", "mcHintButton", "mcExit.mcExit"})
        if (const Clip *button = ShownClip(name); button && Engine::IsMouseOver(*button))
            return true;
    return false;
}

namespace {
bool IsRoomCovered()
{
    for (const char *screen : {"mcScreen", "mcPerdiste", "mcIntroHint", "mcViewHint", "mcNoInternet", "mcTestAd", "mcExit"})
        if (ShownClip(screen))
            return true;
    return false;
}

// Moves the pointer to a place on the clip where a finger would do what is wanted, and nothing else: its middle, or another.
template <class Wanted> bool PointAt(const Clip &clip, Wanted isWanted)
{
    if (IsRoomCovered())
        return false;
    constexpr int step = 4;
    const Rect box = Geometry::Bounds(clip, Stage::Top());
    auto isRight = [&](Point place) {
        Stage::MovePointer(place);
        return isWanted() && !IsPointerOnButton();
    };
    if (isRight(box.Centre()))
        return true;
    for (double y = std::max(box.top, 0.); y < std::min(box.bottom, Stage::Height); y += step)
        for (double x = std::max(box.left, 0.); x < std::min(box.right, Stage::Width); x += step)
            if (isRight({x, y}))
                return true;
    return false;
}
}

bool PointAt(const Item &item)
{
    for (const Inventario::Box &box : Inventario::Boxes)
        if (box.Item == &item)
            return PointAt(*box.Movie, [&] {
                const int under = Inventario::BoxUnderPointer();
                return under >= 0 && Inventario::Boxes[under].Item == &item;
            });
    return item.Scene == Engine::curScene && item.mc &&
           PointAt(*item.mc, [&] { return !Inventario::IsUnderPointer() && Engine::FindTappedItem() == &item; });
}

namespace {
bool wasUsed = true; // the chosen thing

// The second brand keeps it chosen until it is tapped again, as a player does before anything else.
void PutAwayUsed()
{
    const Item *chosen = Inventario::ItemDragged;
    if (std::exchange(wasUsed, false) && Main::Quillmoor && chosen && PointAt(*chosen)) {
        TapHere();
        AdvanceGame();
    }
}

void TapAndWait(const Item &item)
{
    PutAwayUsed();
    if (!PointAt(item))
        throw Failure{"no tap reaches " + item.ID.Text()};
    TapHere();
    do
        AdvanceGame();
    while (Engine::curFlowFriend || Engine::FriendToLunch);
}

// "tap WHEEL until frame SIGN S7"
std::string TapUntil(const Arguments &arguments)
{
    constexpr int most = 20;
    const Arguments condition(arguments.From(2));
    int taps = 0;
    for (; !Check(condition).holds; taps++) {
        if (taps == most)
            throw Failure{"after " + std::to_string(most) + " taps: " + Check(condition).found};
        TapAndWait(FindThing(arguments.Word(0)));
    }
    return std::to_string(taps) + " taps";
}

// Things that change places when one is tapped after the other: "bring An8 to ANIMAL1", from wherever it is.
std::string Bring(const Arguments &arguments)
{
    NeedGame();
    const std::string &look = arguments.Word(0);
    arguments.OneOf(1, {"to"});
    const Item &place = FindThing(arguments.Word(2));
    const auto looksSo = [&](const Item *item) {
        const Clip *graph = item->mc ? item->Graph() : nullptr;
        return graph && graph->GetDrawing()->LabelFrame(look) == graph->Frame();
    };
    for (int taps = 0; !looksSo(&place); taps++) {
        const auto &things = Engine::curScene->Items;
        const auto other = std::find_if(things.begin(), things.end(), looksSo);
        if (other == things.end() || taps == 4)
            throw Failure{"nothing like that comes there"};
        TapAndWait(taps % 2 ? place : **other);
    }
    return "";
}

std::string Tap(const Arguments &arguments)
{
    NeedStage();
    if (arguments.Count() > 2 && arguments.Word(1) == "until")
        return TapUntil(arguments);
    const std::string &name = arguments.Word(0);
    if (name.starts_with("mc") || name.starts_with("btn")) {
        TapButton(name);
    } else {
        PutAwayUsed();
        if (arguments.Count() == 2)
            Stage::MovePointer({arguments.Number(0), arguments.Number(1)});
        else if (NeedGame(); !PointAt(FindThing(name)))
            throw Failure{"no tap reaches it"};
        TapHere();
    }
    return "at " + Text::FromNumber(Text::Round(Stage::Pointer().x)) + " " + Text::FromNumber(Text::Round(Stage::Pointer().y));
}
}

bool LeadsTo(const Friend *story, Word room, int further)
{
    return story && further > 0 && std::any_of(story->Tasks.begin(), story->Tasks.end(), [&](Task *task) {
               bool changes = task->TaskType == "SCENE" && task->SubType == "CHANGE" && task->SceneName == room;
               return changes || LeadsTo(task->LaunchedFriend(), room, further - 1);
           });
}

namespace {
// By an exit rather than by a thing whose story may lead there as well.
std::string Go(const Arguments &arguments)
{
    NeedGame();
    if (Wild::IsOn() && Engine::curScene->Name == arguments.Word(0))
        return "she is there";
    PutAwayUsed();
    auto things = Engine::curScene->Items;
    std::stable_partition(things.begin(), things.end(), [](const Item *item) { return item->ID.Text().starts_with("FLECHA"); });
    for (const Item *item : things)
        if (item->mc && item->HasMouseEvents && LeadsTo(item->MouseFriend, arguments.Word(0)) && PointAt(*item)) {
            TapHere();
            return "by " + item->ID.Text();
        }
    throw Failure{"nothing that can be tapped leads there"};
}

// --- carried things

void ChooseInBar(Item &item)
{
    if (Inventario::ItemDragged == &item)
        return;
    PutAwayUsed();
    if (!PointAt(item))
        throw Failure{"it is not in the bar"};
    TapHere();
    for (int frames = 0; Engine::curFlowFriend && Engine::curFlowFriend == item.InventoryFriend; frames++) { // its own action
        constexpr int most = 1000;
        if (frames == most || ShownClip("mcMenuInv"))
            throw Failure{"its own action waits for the player"};
        AdvanceGame();
    }
    if (Inventario::ItemDragged != &item)
        throw Failure{"a tap on it does not choose it"};
}

std::string Use(const Arguments &arguments)
{
    NeedGame();
    if (arguments.Count() != 3 || arguments.Word(1) != "on")
        throw Failure{"it is written: use THING on OTHER"};
    Item &thing = FindThing(arguments.Word(0)), &other = FindThing(arguments.Word(2));
    ChooseInBar(thing);
    const Clip *area = other.InInventory ? Inventario::CopyOf(other) : other.mc ? other.mc->Child("mcDrag") : nullptr;
    auto isUse = [&] {
        const int box = Inventario::BoxUnderPointer(); // where they may change places
        const Inventario::Use use = Inventario::FindUse(thing);
        return use.way && (box >= 0 ? Inventario::Boxes[box].Item : use.target) == &other;
    };
    if (!area || !PointAt(*area, isUse))
        throw Failure{"it does nothing on " + other.ID.Text() + " here"};
    TapHere();
    wasUsed = true;
    return "";
}

std::string Give(const Arguments &arguments)
{
    NeedGame();
    Item &item = FindThing(arguments.Word(0));
    Inventario::AddItem(item);
    if (!item.InInventory)
        throw Failure{"it cannot be carried"};
    return "";
}

// An entry of whatever offers a choice now.
std::string Choose(const Arguments &arguments)
{
    const std::string &entry = arguments.Word(0);
    const std::pair<std::string, std::string> offers[] = {
        {"mcMenuInv", "mcOpcion" + entry},
        {"mcDialogWindow", "mcOption" + entry + "Button"},
        {"mcMenuScene", "mcTouch" + Text::Upper(entry.substr(0, 1)) + entry.substr(1)}};
    for (const auto &[menu, button] : offers)
        if (ShownClip(menu + "." + button)) {
            TapButton(menu + "." + button);
            return "";
        }
    throw Failure{"nothing offers that"};
}

std::string ShowInventory(const Arguments &)
{
    NeedGame();
    std::string text;
    for (const Inventario::Box &box : Inventario::Boxes)
        if (box.Item)
            text += (text.empty() ? "" : " ") + box.Item->ID.Text() + (box.Item == Inventario::ItemDragged ? " (chosen)" : "");
    return text;
}
}

void AddTapCommands(Commands &commands)
{
    commands["tap"] = Tap;
    commands["bring"] = Bring;
    commands["go"] = Go;
    commands["use"] = Use;
    commands["give"] = Give;
    commands["choose"] = Choose;
    commands["show inventory"] = ShowInventory;
}
