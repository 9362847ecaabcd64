#include "Script.h"
#include "engine/AppEvents.h"
#include "engine/Engine.h"
#include "engine/Main.h"
#include "engine/StartUp.h"
#include "interaction/Input.h"
#include "interaction/Walking.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include "save/SaveState.h"
#include "tasks/Scheduler.h"
#include "tasks/Task.h"
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <optional>
#include <unistd.h>

// The whole game, from its start on, led by taps.
namespace {
// --- what "restart" hands on to the next process, as the player's device would keep it
const char *const StorageFolder = "DRIVE_STORAGE", *const DeviceLanguage = "DRIVE_LANGUAGE", *const Audio = "DRIVE_AUDIO";

std::string Kept(const char *name)
{
    const char *value = std::getenv(name);
    return value ? value : "";
}

void Keep(const char *name, const std::string &value)
{
    setenv(name, value.c_str(), 1);
}

std::optional<int> readingTime; // asked for before the game begins
bool quickAdverts = false;

// --- running it
void RemoveStorage()
{
    std::error_code error;
    std::filesystem::remove_all(Kept(StorageFolder), error);
}

void StartProgram()
{
    if (Kept(StorageFolder).empty()) {
        std::string folder = std::filesystem::temp_directory_path() / "brambleton-XXXXXX";
        if (!mkdtemp(folder.data()))
            throw Failure{"there is no room for its files"};
        Keep(StorageFolder, folder);
    }
    std::atexit(RemoveStorage);
    Storage::UseFolder(Kept(StorageFolder));
    System::UseLanguage(Kept(DeviceLanguage).empty() ? "es" : Kept(DeviceLanguage));
    System::KeepAddressesClosed();
    constexpr double someDay = 1.6e12;
    Clock::CountFrames(someDay);
    std::string mistake = Main::Open(SOURCE_FOLDER, Kept(Audio) == "none" ? Sound::Device::None : Sound::Device::Silent);
    if (!mistake.empty())
        throw Failure{mistake};
}

bool HasStarted()
{
    return !Main::Folder.empty();
}

void NeedGame()
{
    if (!HasStarted() || !Engine::curScene)
        throw Failure{"no game has begun"};
}

const Clip *ShownClip(const std::string &path)
{
    const Clip *clip = Names::eval(&Stage::Root(), path).AsClip();
    for (const Clip *each = clip; each; each = each->Parent())
        if (!each->Visible())
            return nullptr;
    return clip;
}

void TapHere()
{
    Stage::Press(Stage::Pointer());
    for (int frame = 0; frame < 3; frame++)
        NextFrame();
    Stage::Release(Stage::Pointer());
}

void TapButton(const std::string &path)
{
    const Clip *button = ShownClip(path);
    if (!button)
        throw Failure{"the button " + path + " is not there"};
    Rect box = Geometry::Bounds(*button, Stage::Top());
    Stage::MovePointer({(box.left + box.right) / 2, (box.top + box.bottom) / 2});
    TapHere();
}

// Somewhere on the thing a finger would reach it, and nothing else.
bool PointAt(const Item &item)
{
    constexpr int step = 4;
    Rect box = Geometry::Bounds(*item.mc, Stage::Top());
    for (double y = std::max(box.top, 0.); y < std::min(box.bottom, Stage::Height); y += step)
        for (double x = std::max(box.left, 0.); x < std::min(box.right, Stage::Width); x += step) {
            Stage::MovePointer({x, y});
            if (Engine::FindTappedItem() == &item)
                return true;
        }
    return false;
}

void AdvanceGame()
{
    NextFrame();
    if (quickAdverts)
        if (const Clip *panel = ShownClip("mcTestAd"))
            TapButton(panel->Child("mcCompleted")->Visible() ? "mcTestAd.mcCompleted" : "mcTestAd.mcClose");
}

template <class Condition> void WaitUntil(Condition holds, int most, const std::string &what)
{
    for (int frame = 0; !holds(); frame++) {
        if (frame == most)
            throw Failure{"after " + std::to_string(most) + " frames still not: " + what};
        if (Engine::GameOver)
            throw Failure{"the game has stopped"};
        AdvanceGame();
    }
}

// --- from the title into the game
constexpr int patience = 3000;

void GoToTitle()
{
    if (!HasStarted())
        StartProgram();
    WaitUntil([] { return Stage::Root().Frame() >= 5; }, patience, "the title screen");
}

void BeginFromTitle(bool continues)
{
    GoToTitle();
    if (readingTime)
        Engine::ReadingTimeMode = *readingTime;
    for (int taps = 0; Stage::Root().Frame() == 5; taps++) {
        if (taps == 10)
            throw Failure{"the title does not lead into the game"};
        static const std::pair<const char *, const char *> ways[] = {{"Confirmacion", "mcConfirmacionSI"},
                                                                     {"Instructions", "btnVolverIntro"},
                                                                     {"Incompatible", "btnIncompatibleMainContinuar"}};
        const Clip &title = *Stage::Root().Child("mcPresentation");
        std::string button = continues || !ShownClip("mcPresentation.btnMainNuevoJuego") ? "btnMainJugar" : "btnMainNuevoJuego";
        for (auto [page, next] : ways)
            if (title.GetDrawing()->LabelFrame(page) == title.Frame())
                button = next;
        TapButton("mcPresentation." + button);
        AdvanceGame();
    }
    WaitUntil([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; }, patience, "play");
}

std::string Begin(bool continues)
{
    BeginFromTitle(continues);
    return Engine::curScene->Name.Text();
}

std::string Start(const Arguments &arguments)
{
    Main::StartRoom = arguments.Word(0);
    BeginFromTitle(false);
    const Scene &room = *Engine::curScene;
    const Clip *place = nullptr;
    if (arguments.Count() > 1) {
        place = room.FindMovie(arguments.Word(1));
        if (!place)
            throw Failure{"there is no clip " + arguments.Word(1)};
    } else
        for (const Item *item : room.Items)
            if (!place && item->mc && item->mc->Name().starts_with("mcFlecha"))
                place = item->mc->Child("mcTarget");
    if (place && room.Personaje) {
        Point at = Geometry::FromStage(*room.Movie, Geometry::ToStage(*place)({0, 0}));
        room.Personaje->SetX(at.x);
        room.Personaje->SetY(at.y);
        Engine::ProcessProximity(*room.Personaje, true);
    }
    return room.Name.Text();
}

std::string Restart(const Arguments &)
{
    std::cout.flush();
    execl("/proc/self/exe", "drive", nullptr);
    throw Failure{"it can't be started again"};
}

// --- conditions
const Item &FindThing(const std::string &name)
{
    if (const Item *item = Engine::FindItemByID(name))
        return *item;
    throw Failure{"there is no item " + name};
}

bool ShowsText(const std::string &text)
{
    for (const char *popUp : {"mcPopUp", "mcPopUp2"})
        if (const Clip *shown = ShownClip(std::string(popUp) + ".txtPopUp"); shown && Text::Contains(shown->FieldText(), text))
            return true;
    return false;
}

// Without quotes round it.
std::string Quoted(const std::string &text)
{
    return text.size() > 1 && text.front() == '"' && text.back() == '"' ? text.substr(1, text.size() - 2) : text;
}

bool Holds(const Arguments &arguments, size_t first)
{
    NeedGame();
    const std::string &what = arguments.Word(first), &name = arguments.Word(first + 1);
    if (what == "not")
        return !Holds(arguments, first + 1);
    if (what == "room")
        return Engine::curScene->Name == name;
    if (what == "have")
        return FindThing(name).InInventory;
    if (what == "flag")
        return Engine::HasAction(name);
    if (what == "var")
        return Engine::GetVar(name) == arguments.From(first + 2);
    if (what == "text")
        return ShowsText(Quoted(arguments.From(first + 1)));
    if (what == "visible")
        return FindThing(name).mc && FindThing(name).mc->Visible();
    if (what == "frame") {
        const Clip *graph = FindThing(name).IsCharacter ? FindThing(name).mc : FindThing(name).Graph();
        return graph && graph->GetDrawing()->LabelFrame(arguments.From(first + 2)) == graph->Frame();
    }
    if (what == "at") { // where it stands in the room, to a pixel
        const Clip *clip = FindThing(name).mc;
        return clip && std::hypot(clip->X() - arguments.Number(first + 2), clip->Y() - arguments.Number(first + 3)) < 1;
    }
    if (what == "covers") { // another thing of its room, where they overlap
        const Clip *clip = FindThing(name).mc, *other = FindThing(arguments.Word(first + 2)).mc;
        return clip && other && clip->Parent()->IndexOf(clip) > clip->Parent()->IndexOf(other);
    }
    throw Failure{"\"" + what + "\" is no condition"};
}

std::string ShowFlow()
{
    std::string text = "frame " + std::to_string(Engine::NewVersion);
    auto add = [&](const char *kind, const Friend *flow) {
        if (!flow)
            return;
        text += std::string("\n") + kind + " " + flow->Item->ID.Text() + ", " + flow->Name.Text();
        for (const Task *task : flow->Tasks)
            if (task->State != Task::Idle && task->State != Task::Finished)
                text += "\n  " + task->ID.Text() + " (" + task->TaskType.Text() + " " + task->SubType.Text() + ") in state " +
                        std::to_string(task->State);
    };
    add("main flow", Engine::curFlowFriend);
    for (const Friend *flow : Engine::FreeFlows)
        add("free flow", flow);
    add("to come", Engine::FriendToLunch);
    return text;
}

std::string Until(const Arguments &arguments)
{
    // The last word is the number of frames only when the condition is complete without it.
    size_t words = arguments.Count();
    size_t needed = arguments.Word(0) == "not" ? 3 : 2;
    const std::string &what = arguments.Word(needed - 2);
    needed += what == "var" || what == "frame" || what == "covers" ? 1 : what == "at" ? 2 : 0;
    int most = 20000;
    std::string text = arguments.From(0);
    if (words > needed)
        if (auto number = Text::ToNumber(arguments.Word(words - 1))) {
            most = int(*number);
            text.erase(text.rfind(' '));
        }
    long from = Engine::NewVersion;
    const Arguments condition(text);
    WaitUntil([&] { return Holds(condition, 0); }, most, text);
    return "after " + std::to_string(Engine::NewVersion - from) + " frames";
}

// What only the player can end.
void FailIfPlayerMust()
{
    for (const char *name : {"mcScreen", "mcPerdiste", "mcMenuScene", "mcMenuInv", "mcIntroHint", "mcViewHint", "mcNoInternet",
                             "mcTestAd", "mcExit"})
        if (ShownClip(name) && !(quickAdverts && name == std::string("mcTestAd")))
            throw Failure{std::string(name) + " waits for the player"};
    const Clip *choice = ShownClip("mcDialogWindow.mcOption1Button");
    if (choice)
        throw Failure{"a choice of words waits for the player"};
}

std::string Idle(const Arguments &arguments)
{
    NeedGame();
    long from = Engine::NewVersion;
    auto isIdle = [] {
        FailIfPlayerMust();
        return Engine::GameState == Engine::GAME_STATE_PLAYING && !Engine::curFlowFriend && !Engine::FriendToLunch &&
               !Engine::SavingGame;
    };
    int most = arguments.Count() ? int(arguments.Number(0)) : 20000;
    try {
        WaitUntil(isIdle, most, "idle");
    } catch (const Failure &failure) {
        throw Failure{failure.found + "; " + ShowFlow()};
    }
    return "after " + std::to_string(Engine::NewVersion - from) + " frames";
}

std::string Tap(const Arguments &arguments)
{
    const std::string &name = arguments.Word(0);
    if (arguments.Count() == 2)
        Stage::MovePointer({arguments.Number(0), arguments.Number(1)});
    else if (name.starts_with("mc") || name.starts_with("btn")) {
        TapButton(name);
        return "";
    } else if (NeedGame(); !PointAt(FindThing(name)))
        throw Failure{"no tap reaches it"};
    TapHere();
    return "at " + Text::FromNumber(Text::Round(Stage::Pointer().x)) + " " + Text::FromNumber(Text::Round(Stage::Pointer().y));
}

// Whether a story changes to that room, itself or by what it launches.
bool LeadsTo(const Friend *story, Word room, int further = 3)
{
    return story && further > 0 && std::any_of(story->Tasks.begin(), story->Tasks.end(), [&](Task *task) {
               bool changes = task->TaskType == "SCENE" && task->SubType == "CHANGE" && task->SceneName == room;
               return changes || LeadsTo(task->LaunchedFriend(), room, further - 1);
           });
}

std::string Go(const Arguments &arguments)
{
    NeedGame();
    for (const Item *item : Engine::curScene->Items)
        if (item->mc && item->HasMouseEvents && LeadsTo(item->MouseFriend, arguments.Word(0)) && PointAt(*item)) {
            TapHere();
            return "by " + item->ID.Text();
        }
    throw Failure{"nothing that can be tapped leads there"};
}

// As if the player had used the thing in that way: tapped it, or used another one on it.
std::string RunWay(const Arguments &arguments)
{
    NeedGame();
    Item *thing = Engine::FindItemByID(arguments.Word(0));
    const std::string &name = arguments.Word(1);
    Friend *way = !thing ? nullptr : name == "MOUSE" ? thing->MouseFriend : thing->GetFriend(name);
    if (!way)
        throw Failure{"there is no such way of using it"};
    if (Engine::curFlowFriend)
        throw Failure{Engine::curFlowFriend->Name.Text() + " still runs"};
    way->TargetItem = thing;
    way->DragItem = Engine::FindItemByID(way->Name);
    Engine::StartFlow(way, {}, thing);
    return "";
}

std::string SetOption(const Arguments &arguments)
{
    const std::string &name = arguments.Word(0), &value = arguments.Word(1);
    static const std::map<std::string, int> times = {{"short", 0}, {"normal", 1}, {"long", 2}};
    if (name == "reading" && times.count(value))
        readingTime = times.at(value);
    else if (name == "adverts" && value == "quick")
        quickAdverts = true;
    else if (name == "audio" && value == "none")
        Keep(Audio, value);
    else
        throw Failure{"there is no such option"};
    return "";
}
}

void AddGameCommands(Commands &commands)
{
    commands["title"] = [](const Arguments &) {
        GoToTitle();
        return "";
    };
    commands["new"] = [](const Arguments &) { return Begin(false); };
    commands["continue"] = [](const Arguments &) { return Begin(true); };
    commands["start"] = Start;
    commands["restart"] = Restart;
    commands["until"] = Until;
    commands["idle"] = Idle;
    commands["tap"] = Tap;
    commands["go"] = Go;
    commands["option"] = SetOption;
    commands["run"] = RunWay;
    commands["set"] = [](const Arguments &arguments) {
        Engine::AddAction(arguments.Word(0));
        return "";
    };
    commands["clear"] = [](const Arguments &arguments) {
        Engine::RemoveAction(arguments.Word(0));
        return "";
    };
    commands["var"] = [](const Arguments &arguments) {
        Engine::SetVar(arguments.Word(0), arguments.From(1));
        return "";
    };
    commands["expect"] = [](const Arguments &arguments) {
        if (!Holds(arguments, 0))
            throw Failure{"it does not hold; the room is " + Engine::curScene->Name.Text()};
        return "";
    };
    commands["seed"] = [](const Arguments &arguments) {
        System::Seed(unsigned(arguments.Number(0)));
        return "";
    };
    commands["language"] = [](const Arguments &arguments) {
        Keep(DeviceLanguage, arguments.Word(0));
        return "";
    };
    commands["show"] = [others = commands["show"]](const Arguments &arguments) {
        const std::string &what = arguments.Word(0);
        if (what == "room") {
            NeedGame();
            return Engine::curScene->Name.Text();
        }
        if (what == "flow")
            return ShowFlow();
        if (what == "grid") { // 1 is free, X is not; "on" and "off": as colours over the picture
            NeedGame();
            if (arguments.Count() > 1) {
                (arguments.Word(1) == "off" ? DesignView::HideTerrain : DesignView::DrawTerrain)();
                return std::string();
            }
            return "\n" + Text::ReplaceAll(Engine::curScene->DumpWalkGrid(), "\r", "\n");
        }
        if (what == "flags") {
            std::string text;
            for (Word flag : Engine::Actions)
                text += (text.empty() ? "" : " ") + flag.Text();
            return text;
        }
        return others(arguments);
    };
}
