#include "Conditions.h"
#include "Film.h"
#include "Taps.h"
#include "Wild.h"
#include "engine/Pause.h"
#include "engine/StartUp.h"
#include "model/DesignView.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Slices.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include "shell/AdsManager.h"
#include "shell/Report.h"
#include "shell/SimulatedAds.h"
#include "tasks/Scheduler.h"
#include "text/Languages.h"
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <random>
#include <unistd.h>

// The whole game, from its start on, led by taps.
namespace {
// --- what "restart" hands on to the next process: what the player's device would keep, and what the script has asked for
constexpr const char *StorageFolder = "DRIVE_STORAGE", *DeviceLanguage = "DRIVE_LANGUAGE", *Seed = "DRIVE_SEED",
                     *Reading = "DRIVE_READING", *Adverts = "DRIVE_ADVERTS", *Audio = "DRIVE_AUDIO", *Build = "DRIVE_BUILD",
                     *Breaks = "DRIVE_BREAKS", *Brand = "DRIVE_BRAND";

// --- running it
const std::string ownStorage = std::filesystem::temp_directory_path() / "brambleton-";

// A folder that somebody else has named stays.
void RemoveStorage()
{
    std::error_code error;
    if (Kept(StorageFolder).starts_with(ownStorage))
        std::filesystem::remove_all(Kept(StorageFolder), error);
}

void MakeStorage()
{
    std::string folder = ownStorage + "XXXXXX";
    if (!mkdtemp(folder.data()))
        throw Failure{"there is no room for its files"};
    Keep(StorageFolder, folder);
}

void StartProgram()
{
    if (Kept(StorageFolder).empty())
        MakeStorage();
    Storage::UseFolder(Kept(StorageFolder));
    System::UseLanguage(Kept(DeviceLanguage).empty() ? "es" : Kept(DeviceLanguage));
    System::KeepAddressesClosed();
    System::SetNetwork(true);
    if (auto seed = Text::ToNumber(Kept(Seed)))
        System::Seed(unsigned(*seed));
    constexpr double someDay = 1.6e12;
    Clock::CountFrames(someDay);
    Main::TestVersion = Main::isLocal = Kept(Build) == "developers";
    if (Kept(Brand) == "quillmoor")
        Main::UseSecondBrand();
    static SimulatedAds device;
    if (device.Behave(Kept(Adverts)))
        Main::AdvertDevice = &device, Main::Phone = &device;
    Engine::SliceBudget = 1e9; // loading takes as many frames on every machine
    std::string mistake = Main::Open(Main::SourceFolder, Kept(Audio) == "none" ? Sound::Device::None : Sound::Device::Silent);
    if (!mistake.empty())
        throw Failure{mistake};
}

bool HasStarted()
{
    return !Main::Folder.empty();
}

constexpr const char *tooLate = "it comes too late: the program has started";

// What is asked for later would be told as done, and change nothing.
void KeepBeforeStart(const char *name, const std::string &value)
{
    if (HasStarted())
        throw Failure{tooLate};
    Keep(name, value);
}
}

static void TapOnwards()
{
    constexpr int pause = 2; // frames between two taps
    if (Engine::GameState != Engine::GAME_STATE_PLAYING || Engine::NewVersion % pause)
        return;
    Point place{3, 440}; // the rim of the bar: nothing else answers there
    for (const char *button : {"mcScreen.mcCloseScreen", "mcPerdiste.mcCerrar"})
        if (const Clip *shown = ShownClip(button))
            place = Geometry::Bounds(*shown, Stage::Top()).Centre();
    Stage::Press(place);
    Stage::Release(place);
}

// Adverts that close themselves stay for a moment.
static void CloseAdvert()
{
    constexpr int moment = 10; // frames
    static int frames = 0;
    const Clip *panel = ShownClip("mcTestAd");
    frames = panel ? frames + 1 : 0;
    if (frames > moment)
        TapButton(panel->Child("mcCompleted")->Visible() ? "mcTestAd.mcCompleted" : "mcTestAd.mcClose");
}

void AdvanceGame()
{
    NextFrame();
    if (InHurry && Engine::curFlowFriend)
        TapOnwards();
    if (Kept(Adverts) == "quick")
        CloseAdvert();
    Wild::Frame();
}

namespace {
template <class Condition> void WaitUntil(Condition holds, int most, const std::string &what)
{
    for (int frame = 0; !holds(); frame++) {
        if (frame == most)
            throw Failure{"after " + std::to_string(most) + " frames still not: " + what};
        if (Engine::GameOver)
            throw Failure{"the game has stopped", !Wild::HasWon()};
        AdvanceGame();
    }
}

// --- from the title into the game
constexpr int patience = 3000;
const std::map<std::string, int> readingTimes = {{"short", 0}, {"normal", 1}, {"long", 2}};

void GoToTitle()
{
    if (!HasStarted())
        StartProgram();
    WaitUntil([] { return Stage::Root().Frame() >= 3; }, patience, "the player's settings");
    if (auto mode = readingTimes.find(Kept(Reading)); mode != readingTimes.end())
        Engine::ReadingTimeMode = mode->second;
    WaitUntil([] { return Stage::Root().Frame() >= 5; }, patience, "the title screen");
    if (Stage::Root().Frame() > 5)
        throw Failure{"the title is over, only restart leads back to it"};
}

void BeginFromTitle(bool continues)
{
    GoToTitle();
    for (int taps = 0; Stage::Root().Frame() == 5; taps++) {
        if (taps == 10)
            throw Failure{"the title does not lead into the game"};
        static const std::pair<const char *, const char *> ways[] = {{"Confirmacion", "mcConfirmacionSI"},
                                                                     {"Instructions", "btnVolverIntro"},
                                                                     {"Incompatible", "btnIncompatibleMainContinuar"}};
        const Clip &title = *Stage::Root().Child("mcPresentation");
        const std::string wanted = continues ? "btnMainContinuar" : "btnMainNuevoJuego";
        std::string button = ShownClip("mcPresentation." + wanted)      ? wanted
                             : ShownClip("mcPresentation.btnMainJugar") ? "btnMainJugar"
                                                                        : "btnMainNuevoJuego";
        for (auto [page, next] : ways)
            if (title.GetDrawing()->LabelFrame(page) == title.Frame())
                button = next;
        TapButton("mcPresentation." + button);
        AdvanceGame();
    }
    Wild::Doing.clear(); // the game has begun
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
        if (!place || !room.Personaje)
            throw Failure{place ? "she is never in this room" : "there is no clip " + arguments.Word(1)};
    } else
        for (const Item *item : room.Items)
            if (!place && item->mc && item->mc->Name().starts_with("mcFlecha"))
                place = item->mc->Child("mcTarget");
    if (place && room.Personaje) {
        const Point at = Geometry::Convert({}, *place, *room.Movie);
        room.Personaje->SetX(at.x);
        room.Personaje->SetY(at.y);
        Engine::ProcessProximity(*room.Personaje, true);
    }
    return room.Name.Text();
}

std::string Save(const Arguments &)
{
    NeedGame();
    const auto menuIsOpen = [] { return ShownClip("mcExit.mcSave") && Stage::FrameRate() == 1; };
    constexpr int tries = 5, most = 100; // an advert may come first
    for (int attempt = 0; attempt < tries && !menuIsOpen(); attempt++) {
        WaitUntil([] { return Engine::GameState == Engine::GAME_STATE_PLAYING && ShownClip("mcSetupGame"); }, patience, "play");
        TapButton("mcSetupGame");
        for (int frame = 0; frame < most && !menuIsOpen(); frame++)
            AdvanceGame();
    }
    WaitUntil(menuIsOpen, most, "the menu");
    TapButton("mcExit.mcSave");
    WaitUntil([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; }, patience, "play");
    return "frame " + std::to_string(Engine::NewVersion);
}

std::string StartAnew(const char *command)
{
    Film::End();
    std::cout << command << std::endl; // the next process knows nothing of it
    execl("/proc/self/exe", "drive", nullptr);
    throw Failure{"it can't be started again"};
}

std::string Restart(const Arguments &)
{
    return StartAnew("restart");
}

// The player closes the window.
std::string Close(const Arguments &)
{
    NeedGame();
    if (!Stage::Send(EventType::Exiting))
        throw Failure{"the game can't be saved", true};
    return StartAnew("close");
}

// --- what goes on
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
    const size_t length = CountWords(arguments);
    std::string condition = arguments.From(0);
    int most = 20000;
    if (arguments.Count() > length)
        if (auto number = Text::ToNumber(arguments.Word(arguments.Count() - 1))) {
            most = int(*number);
            condition.erase(condition.rfind(' '));
        }
    const Arguments words(condition);
    long from = Engine::NewVersion;
    const auto holds = [&] {
        if (Wild::IsOn() && Wild::HasRested())
            throw Failure{"nothing goes on"};
        return Check(words).holds;
    };
    WaitUntil(holds, most, condition);
    return "after " + std::to_string(Engine::NewVersion - from) + " frames";
}

// What only the player can end.
void FailIfPlayerMust()
{
    std::vector<const char *> waiting = {"mcMenuScene", "mcMenuInv",    "mcIntroHint",
                                         "mcViewHint",  "mcNoInternet", "mcExit.mcContinue"};
    if (!InHurry)
        waiting.insert(waiting.end(), {"mcScreen", "mcPerdiste"});
    if (Kept(Adverts) != "quick")
        waiting.push_back("mcTestAd");
    for (const char *name : waiting)
        if (ShownClip(name))
            throw Failure{std::string(name) + " waits for the player"};
    if (ShownClip("mcDialogWindow.mcOption1Button"))
        throw Failure{"a choice of words waits for the player"};
}

// Somebody who stops playing at any moment, and goes on another day. The moments come from a seed.
bool BreaksOff()
{
    if (Kept(Breaks).empty() || Engine::GameState != Engine::GAME_STATE_PLAYING)
        return false;
    std::minstd_rand chance(unsigned(std::stoul(Kept(Breaks))));
    const bool breaks = chance() % 12 == 0;
    const int most = Engine::TimerRunning || !Engine::FreeFlows.empty() ? 5 : 80; // the player may have to hurry
    const std::string frames = std::to_string(chance() % most);
    Keep(Breaks, std::to_string(chance()));
    if (breaks)
        DoFirst("wait " + frames + "\nsave\nrestart\ncontinue\nidle\n");
    return breaks;
}

std::string Idle(const Arguments &arguments)
{
    NeedGame();
    if (BreaksOff())
        return "not yet";
    long from = Engine::NewVersion;
    auto isIdle = [] {
        FailIfPlayerMust();
        return Engine::GameState == Engine::GAME_STATE_PLAYING && !Engine::curFlowFriend && !Engine::FriendToLunch &&
               !Engine::IsSaving();
    };
    int most = arguments.Count() ? int(arguments.Number(0)) : 20000;
    try {
        WaitUntil(isIdle, most, "idle");
    } catch (const Failure &failure) {
        throw Failure{failure.found + "; " + ShowFlow()};
    }
    return "after " + std::to_string(Engine::NewVersion - from) + " frames";
}

// A player's saved game, of which only a copy is played.
std::string TakePlayersFiles(const Arguments &arguments)
{
    const std::filesystem::path folder = arguments.From(0);
    if (HasStarted())
        throw Failure{tooLate};
    if (!std::filesystem::is_directory(folder / "Player1"))
        throw Failure{"there is no folder Player1 in it"};
    MakeStorage();
    std::filesystem::copy(folder, Kept(StorageFolder) + "/brambleton", std::filesystem::copy_options::recursive);
    return "";
}

std::string SetReading(const Arguments &arguments)
{
    KeepBeforeStart(Reading, arguments.OneOf(0, {"short", "normal", "long"}));
    return "";
}

std::string SetAdverts(const Arguments &arguments)
{
    const std::string &manners = arguments.Word(0);
    if (manners != "quick" && !SimulatedAds().Behave(manners))
        throw Failure{"adverts are quick, or come from a device: device,load=late,show=never"};
    KeepBeforeStart(Adverts, manners);
    return "";
}

std::string SetLanguage(const Arguments &arguments)
{
    const std::string &code = arguments.Word(0);
    if (code != "en" && Engine::LanguageOfDevice(code) == "English")
        throw Failure{"the game does not speak it"};
    KeepBeforeStart(DeviceLanguage, code);
    return "";
}

// --- setting the scene
std::string SetVar(const Arguments &arguments)
{
    NeedGame();
    Engine::SetVar(arguments.Word(0), arguments.From(1));
    return "";
}

// As if the player had used the thing in that way: tapped it, or used another one on it.
std::string RunWay(const Arguments &arguments)
{
    NeedGame();
    Item &thing = FindThing(arguments.Word(0));
    const std::string &name = arguments.Word(1);
    Friend *way = name == "MOUSE" ? thing.MouseFriend : thing.GetFriend(name);
    if (!way)
        throw Failure{"there is no such way of using it"};
    if (Engine::curFlowFriend)
        throw Failure{"something else goes on: " + ShowFlow()};
    way->TargetItem = &thing;
    way->DragItem = Engine::FindItemByID(way->Name);
    Engine::StartFlow(way, {}, &thing);
    return "";
}

// 1 is free, X is not. "on" shows it as colours over the picture.
std::string ShowGrid(const Arguments &arguments)
{
    NeedGame();
    if (!arguments.Count())
        return "\n" + Text::ReplaceAll(Engine::curScene->DumpWalkGrid(), "\r", "\n");
    arguments.OneOf(0, {"on", "off"}) == "on" ? DesignView::DrawTerrain() : DesignView::HideTerrain();
    return "";
}

// What "Copy" in the window for reports has written, in words.
std::string ShowReport(const Arguments &arguments)
{
    NeedGame();
    const auto report = Storage::Read(arguments.From(0));
    const std::string words = Engine::DecodeReport(report.value_or(""));
    if (words == "ERROR")
        throw Failure{"it is no report, or has been changed"};
    return "\n" + Text::ReplaceAll(words, "\r", "");
}

std::string ShowFlags()
{
    std::string text;
    for (Word flag : Engine::Actions)
        text += (text.empty() ? "" : " ") + flag.Text();
    return text;
}
}

void AddGameCommands(Commands &commands)
{
    std::atexit(RemoveStorage);
    commands["title"] = [](const Arguments &) {
        GoToTitle();
        return "";
    };
    commands["new"] = [](const Arguments &) { return Begin(false); };
    commands["continue"] = [](const Arguments &) { return Begin(true); };
    commands["start"] = Start;
    commands["save"] = Save;
    commands["restart"] = Restart;
    commands["close"] = Close;
    commands["until"] = Until;
    commands["idle"] = Idle;
    commands["option player"] = TakePlayersFiles;
    commands["option reading"] = SetReading;
    commands["option adverts"] = SetAdverts;
    commands["option audio"] = [](const Arguments &arguments) {
        KeepBeforeStart(Audio, arguments.OneOf(0, {"none"}));
        return "";
    };
    commands["option breaks"] = [](const Arguments &arguments) {
        arguments.Number(0);
        KeepBeforeStart(Breaks, arguments.Word(0));
        return "";
    };
    commands["option developers"] = [](const Arguments &) {
        KeepBeforeStart(Build, "developers");
        return "";
    };
    commands["option brand"] = [](const Arguments &arguments) {
        KeepBeforeStart(Brand, arguments.OneOf(0, {"quillmoor"}));
        return "";
    };
    commands["hurry"] = [](const Arguments &arguments) {
        InHurry = arguments.OneOf(0, {"on", "off"}) == "on";
        return "";
    };
    commands["wait"] = [](const Arguments &arguments) {
        for (double frames = arguments.Number(0); frames > 0; frames--)
            AdvanceGame();
        return "";
    };
    commands["expect"] = [](const Arguments &arguments) {
        if (Finding finding = Check(arguments); !finding.holds)
            throw Failure{finding.found};
        return "";
    };
    commands["set"] = [](const Arguments &arguments) {
        NeedGame();
        Engine::AddAction(arguments.Word(0));
        return "";
    };
    commands["clear"] = [](const Arguments &arguments) {
        NeedGame();
        Engine::RemoveAction(arguments.Word(0));
        return "";
    };
    commands["var"] = SetVar;
    commands["run"] = RunWay;
    commands["seed"] = [](const Arguments &arguments) {
        KeepBeforeStart(Seed, Text::FromNumber(arguments.Number(0)));
        return "";
    };
    commands["language"] = SetLanguage;
    const std::pair<const char *, std::string (*)()> shows[] = {
        {"room", [] { return Engine::curScene->Name.Text(); }},
        {"flow", ShowFlow},
        {"flags", ShowFlags},
        {"text", ShownTexts},
    };
    for (const auto &[what, show] : shows)
        commands["show " + std::string(what)] = [show](const Arguments &) {
            NeedGame();
            return show();
        };
    commands["show report"] = ShowReport;
    commands["show grid"] = ShowGrid;
}
