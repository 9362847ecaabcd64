#include "rooms/Room.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "tasks/Task.h"
#include "text/DialogRunner.h"
#include "text/Translations.h"
#include <algorithm>

static Friend &Way(Item &item, std::string_view name)
{
    if (Friend *way = item.AddFriend(name))
        return *way;
    Engine::ReportBuildError(item.ID.Text() + " comes before the room's characters");
    return *Engine::DummyFriend;
}

// --- stories

namespace {
// Which steps one comes after: all of them, or any.
struct Place
{
    std::vector<Word> Names;
    bool Any = false;
};

std::string FreeName(const Friend &way, const std::string &name)
{
    std::string free = name;
    for (int number = 2; way.GetTask(free); number++)
        free = name + "_" + std::to_string(number);
    return free;
}
}

void Story::operator=(std::initializer_list<Steps> lines) const
{
    const Steps steps(lines);
    const Task *last = nullptr;
    Place place;
    for (const Step &step : steps) {
        std::string name = step.HasOwnName ? step.Name : FreeName(way, step.Name);
        auto complain = [&](std::string_view mistake) {
            Engine::ReportBuildError(way.Item->ID.Text() + ", " + way.Name.Text() + ", " + name + ": " + std::string(mistake));
        };

        if (step.When == Step::AfterLast) {
            if (!last || way.GetTask(last->ID) != last)
                complain("there is no step above it, or an earlier one has the same name");
            place = {last ? std::vector{last->ID} : std::vector<Word>{}};
        } else if (step.When != Step::BesideLast)
            place = {step.Names, step.When == Step::AfterAnyNamed};
        else if (place.Names.empty())
            complain("the step above it comes after none");

        std::vector<Word> others = step.Calls;
        others.insert(others.end(), step.Names.begin(), step.Names.end());
        for (Word other : others)
            if (std::none_of(steps.begin(), steps.end(), [&](const Step &one) { return one.HasOwnName && other == one.Name; }))
                complain("no step has the name " + other.Text() + " in front of it");

        Word predecessor = !place.Names.empty() ? place.Names[0] : last ? Word() : begins;
        Task &task = *way.AddTask(name, step.Type, step.SubType, step.What, predecessor);
        for (size_t i = 1; i < place.Names.size(); i++)
            place.Any ? task.AddOrPredecessor(place.Names[i]) : task.AddPredecessor(place.Names[i]);
        if (step.Details)
            step.Details(task);
        task.FramesAtEnd = step.Frames;
        if (!task.Messages.empty())
            Translations::Add(task, task.Messages[0]);
        last = &task;
    }
}

// --- things

Story Thing::WhenTapped() const
{
    return Story(Way(item, "MOUSE"));
}

Story Thing::WhenTappedInBar() const
{
    return Story(Way(item, "INVENTORY"), "START_INV");
}

Story Thing::WhenUsed(Word carried) const
{
    return Story(Way(item, carried));
}

Story Thing::WhenJoined(Word other) const
{
    return Story(Way(item, other), "START_INV");
}

const Thing &Thing::AlwaysBackward() const
{
    item.AlwaysBackward = true;
    return *this;
}

const Thing &Thing::AlwaysForward() const
{
    item.AlwaysForward = true;
    return *this;
}

const Thing &Thing::AlwaysWalkable() const
{
    item.AlwaysWalkable = true;
    return *this;
}

const Thing &Thing::HitFrontVisibility() const
{
    item.HitFrontVisibility = true;
    return *this;
}

const Thing &Thing::PanelAlign(Word words) const
{
    item.PanelAlign = words;
    return *this;
}

const Thing &Thing::ProximityClips(std::string_view names) const
{
    item.SetProximityClips(names);
    return *this;
}

const Thing &Thing::PartWhile(std::string_view part, const Condition &condition) const
{
    item.AddConditionalPart(part, condition.Text);
    return *this;
}

// --- rooms

Room::Room(Word name, const RoomSettings &settings)
{
    if (::Scene *found = Engine::FindScene(name))
        Engine::curScene = found;
    else
        Engine::ReportBuildError("there is no room " + name.Text());

    ::Scene &scene = *Engine::curScene;
    scene.WalkStep = settings.WalkStep;
    scene.ReleaseNearBases = settings.ReleaseNearBases;
    scene.FreeTargetPointIfBlocked = settings.FreeTargetPointIfBlocked;
    scene.SortByRules = settings.SortByRules;
    scene.SortByDefaultRule = settings.SortByDefaultRule;
    scene.SortAtStart = settings.SortAtStart;
    start = &Way(*Engine::AddItem(nullptr, "STARTGAME", 'S'), "STARTGAME");
}

static std::string WithRoom(Word name)
{
    return name.Text() + "_" + Engine::curScene->Name.Text();
}

Story Room::WhenGameBegins()
{
    return Story(*start);
}

Item &Room::Delayed()
{
    if (!delayed) {
        if (start->Tasks.empty())
            WhenGameBegins() = {Dummy()};
        delayed = Engine::AddItem(nullptr, WithRoom("DELAY"), 'D');
    }
    return *delayed;
}

Story Room::Sequence(Word name)
{
    return Story(Way(Delayed(), name));
}

static Task &Watcher(Item &delayed, std::string_view way, Word id, Word type, Word name, Word sequence)
{
    Task &watcher = *Way(delayed, way).AddTask(id, "CHECK_EVENT", type, "", "");
    watcher.EnableAction = "ACTIVA_" + name.Text();
    watcher.DisableAction = "DESACTIVA_" + name.Text();
    watcher.FriendToLunch = sequence.Text();
    return watcher;
}

void Room::Countdown(Word name, int seconds, Word sequence)
{
    std::string timer = "TIMER_" + name.Text();
    Task &watcher = Watcher(Delayed(), timer, "TIMER_TASK", "TIMER", timer, sequence);
    watcher.PauseAction = "PAUSA_" + timer;
    watcher.TimerSeconds = seconds;
    watcher.mcTimer = Stage::Root().Child("mcTimer");
}

void Room::Watch(Word name, Word zone, Word sequence)
{
    Watcher(Delayed(), name, "CHECK_TASK", "HIT_CHAR", name, sequence).HitMovieName = zone;
}

// PIEDRA2 is mcPiedra2, FLECHA_ABAJO_I_JARDIN mcFlechaAbajoIJardin, ANGUILA_INV mcAnguila_Inv.
static Clip *ClipOf(std::string_view name)
{
    auto letters = [](std::string_view words) { return Text::Lower(Text::ReplaceAll(words, "_", "")); };
    const std::string wanted = "mc" + letters(name);
    for (Clip *clip : Engine::curScene->Movie->Children())
        if (letters(clip->Name()) == wanted)
            return clip;
    Engine::ReportBuildError(std::string(name) + ": the room has no clip of that name");
    return nullptr;
}

static Item &AddItem(Word id, Clip *clip, std::optional<std::string_view> caption = {})
{
    Item &item = *Engine::AddItem(clip, id, 'W', caption);
    if (caption && !caption->empty())
        Translations::Add(item, *caption);
    return item;
}

void Room::Characters(std::initializer_list<Word> clips)
{
    Delayed();
    std::string name = Engine::CapitalizeWords(Engine::curScene->Name);
    Engine::AddItem(nullptr, "Inventory" + name, 'I');
    Engine::AddItem(nullptr, "Mouse" + name, 'M');
    Item &floor = *Engine::AddItem("mcWalkRange", "Terreno" + name, 'T');
    Way(floor, "MOUSE").AddTask("CAMINAR", "WALK", "MOUSE", "", "START");
    for (Word clip : clips)
        Character(clip).WhenTapped(); // without steps: the tap goes to what lies below
}

Thing Room::Character(Word clip)
{
    std::string name = ThingName(clip);
    return Thing(AddItem(WithRoom(name), ClipOf(name)));
}

Thing Room::Add(Word id, std::string_view caption)
{
    return Thing(AddItem(id, ClipOf(id), caption));
}

Thing Room::Scenery(Word id, std::string_view caption)
{
    Item &item = AddItem(id, ClipOf(id), caption);
    item.DisableMouseEvents();
    return Thing(item);
}

void Room::PickUp(Word id, Facing facing, std::string_view pose, std::string_view caption)
{
    Add(id).WhenTapped() = {::PickUp(id, facing, pose, caption)};
}

static Thing Arrow(Word name)
{
    return Thing(AddItem(WithRoom(name), ClipOf(name), ""));
}

void Room::Exit(Word arrow, Facing facing, Word room, Word entry, std::optional<Facing> arriving)
{
    Arrow(arrow).WhenTapped() = {Leave(facing, room, entry, arriving)};
}

void Room::ExitToIntro(Word arrow, Facing facing, Word room)
{
    Arrow(arrow).WhenTapped() = {Walk(facing), Then(Next(room, "DELAY_" + room.Text() + "_INTRO"))};
}

void Room::HideAtFirst(std::initializer_list<Word> clips)
{
    for (Word name : clips)
        if (Clip *clip = Engine::curScene->Movie->Child(name))
            clip->SetVisible(false);
        else
            Engine::ReportBuildError("there is no clip " + name.Text() + " to hide");
}

// The full name of a thing that may have been called without its room's.
static std::string FullName(Word name)
{
    return Engine::curScene->FindItem(WithRoom(name)) ? WithRoom(name) : name.Text();
}

::SortRule &Room::SortRule(Word name, std::initializer_list<Word> things)
{
    ::SortRule &rule = *Engine::curScene->AddSortRule("RULE_" + FullName(name));
    for (Word thing : things)
        rule.AddItem(FullName(thing));
    return rule;
}

void Room::Dialogue(Word name, std::initializer_list<Line> lines)
{
    std::deque<Block> &blocks = Engine::DialogRunner->Blocks;
    int number = 0;
    for (const Line &line : lines) {
        Block &block = blocks.emplace_back();
        block.Index = int(blocks.size());
        block.Name = name.Text() + "_" + std::to_string(++number);
        block.BlockType = "B";
        block.Speaker = line.Speaker == Her ? "MAIN" : line.Speaker;
        const Texts *texts = Translations::Find(line.Text);
        block.Text = texts ? Shown(*texts) : line.Text;
        block.nMessages = texts ? int(texts->size()) : 1;
        block.DeltaX = line.DeltaX;
        block.MainExpression = line.Expression;
        block.MainExpressionAfter = line.ExpressionAfter;
        block.ClickSkips = line.ClickSkips;
        if (!line.Flag.empty())
            block.Action = line.Flag;
        block.EndsDialog = number == int(lines.size());
        block.NextBlock = block.EndsDialog ? "" : name.Text() + "_" + std::to_string(number + 1);
    }
}

void StandIn(Word name, std::initializer_list<Word> characters, const RoomSettings &settings, std::initializer_list<Word> rule)
{
    StandInRooms.push_back(name);
    Room room(name, settings);
    room.Characters(characters);
    bool isNearer = false;
    for (Clip *clip : Engine::curScene->Movie->Children()) {
        if (clip->Name() == "mcTamsel") {
            clip->SetVisible(true);
            isNearer = true;
        } else if (clip->Child("mcGraph") && !clip->Child("mcBlock")) {
            Item &item = AddItem(WithRoom(ThingName(clip->Name())), clip);
            item.DisableMouseEvents();
            if (!clip->Child("mcFront")) // it stays where it is drawn
                (isNearer ? item.AlwaysForward : item.AlwaysBackward) = true;
        }
    }
    if (rule.size())
        room.SortRule(*rule.begin(), rule);
}
