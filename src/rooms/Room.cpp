#include "rooms/Room.h"
#include "model/Engine.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "rooms/MakeSteps.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "screens/Conversation.h"
#include <algorithm>
#include <map>
#include <set>

// What is told of it stands in one place.
static Friend &Way(Item &item, std::string_view name)
{
    const Item *stand = name == "MOUSE"       ? Engine::curScene->MouseItem
                        : name == "INVENTORY" ? Engine::curScene->InventoryItem
                                              : nullptr;
    if (Friend *way = item.GetFriend(stand ? stand->ID : Word(name))) {
        if (way->Tasks.empty())
            return *way;
        Engine::ReportBuildError(item.ID.Text() + ", " + way->Name.Text() + ": there are two stories for this");
    }
    if (Friend *way = item.AddFriend(name))
        return *way;
    Engine::ReportBuildError(item.ID.Text() + " comes before the room's characters");
    return *Engine::DummyFriend;
}

// --- stories

namespace {
// The steps of a story get their names, and find one another by them.
class Builder
{
public:
    Builder(Friend &way, Word begins, Steps steps) : way(way), begins(begins), steps(std::move(steps)) {}
    void Build();

private:
    // Steps that begin together, and after what.
    struct Group
    {
        std::vector<Word> Names; // none: the first, or a called one
        bool Any = false;
        const Step *Lasting = nullptr; // one of them that others may have to wait for
    };

    void MakeJoints();
    void NameSteps();
    const Step *Find(const Step &from, Word name) const;
    void CheckFollowed(const Step &step, const Step *before) const;
    void CheckNames(const Step &step) const;
    void FollowLast(const Step &step);
    void Join(const Step &step);
    void Add(const Step &step);
    void Complain(const Step &step, std::string_view mistake) const;

    Friend &way;
    Word begins; // how the first one is marked
    Steps steps;
    const Step *last = nullptr;
    Group group;
};

void Builder::Complain(const Step &step, std::string_view mistake) const
{
    Engine::ReportBuildError(way.Item->ID.Text() + ", " + way.Name.Text() + ", " + step.Name + ": " + std::string(mistake));
}

// Steps that begin a story together, or are called together, follow a step that does nothing.
void Builder::MakeJoints()
{
    for (size_t i = 0; i + 1 < steps.size(); i++) {
        if (steps[i].When != Step::Alone || steps[i + 1].When != Step::BesideLast)
            continue;
        if (steps[i].Type == "DUMMY" || steps[i].Type == "LUNCHER")
            Complain(steps[i], "what follows it comes with Then");
        Step joint = Dummy().front();
        joint.Holds = true;
        std::swap(joint.OwnName, steps[i].OwnName);
        steps[i].When = Step::AfterLast;
        steps.insert(steps.begin() + i, joint);
    }
}

void Builder::NameSteps()
{
    std::set<std::string> taken;
    for (Step &step : steps) {
        const std::string name = step.OwnName.empty() ? step.Name : step.OwnName;
        step.Name = name;
        for (int number = 2; step.OwnName.empty() && taken.count(step.Name); number++)
            step.Name = name + "_" + std::to_string(number);
        taken.insert(step.Name);
    }
}

const Step *Builder::Find(const Step &from, Word name) const
{
    const Step *found = nullptr;
    for (const Step &step : steps)
        if (name == step.Name) {
            if (found)
                Complain(from, "several steps are called " + name.Text());
            found = &step;
        }
    if (!found)
        Complain(from, "no step is called " + name.Text());
    return found;
}

void Builder::CheckFollowed(const Step &step, const Step *before) const
{
    if (before && before->Type.IsOneOf({"CONDITIONAL", "MENUSCENE", "MENU_INVENTORY"}))
        Complain(step, before->Name + " goes on in the steps that it calls");
    if (before && before->Holds && step.When != Step::AfterLast)
        Complain(step, before->Name + " stands for several steps: after which of them?");
}

void Builder::CheckNames(const Step &step) const
{
    for (Word name : step.Calls)
        Find(step, name);
    for (Word name : step.Names)
        CheckFollowed(step, Find(step, name));

    bool isCalled = std::any_of(steps.begin(), steps.end(), [&](const Step &other) {
        return std::count(other.Calls.begin(), other.Calls.end(), Word(step.Name));
    });
    if (step.When == Step::Alone && last && !isCalled)
        Complain(step, "it never begins: nobody calls it, and neither Then nor And stands before it");
}

void Builder::FollowLast(const Step &step)
{
    if (!last)
        return Complain(step, "there is no step above it");
    CheckFollowed(step, Find(step, last->Name));
    if (group.Lasting && !last->TakesTime && last->Frames == 0)
        Complain(step, "it would not wait for " + group.Lasting->Name + ", only for " + last->Name +
                           ": write After, or put the longest one last");
    group = {{last->Name}};
}

void Builder::Join(const Step &step)
{
    if (step.When == Step::AfterLast)
        FollowLast(step);
    else if (step.When != Step::BesideLast)
        group = {step.Names, step.When == Step::AfterAnyNamed};
    if (step.TakesTime || step.Frames > 0)
        group.Lasting = &step;
}

void Builder::Add(const Step &step)
{
    Word predecessor = !group.Names.empty() ? group.Names[0] : last ? Word() : begins;
    Task &task = *way.AddTask(step.Name, step.Type, step.SubType, step.What, predecessor);
    for (size_t i = 1; i < group.Names.size(); i++)
        group.Any ? task.AddOrPredecessor(group.Names[i]) : task.AddPredecessor(group.Names[i]);
    if (step.Details)
        step.Details(task);
    task.FramesAtEnd = step.Frames;
    if (!task.Messages.empty())
        Translate(task, task.Messages[0]);
}

void Builder::Build()
{
    MakeJoints();
    NameSteps();
    for (const Step &step : steps) {
        CheckNames(step);
        Join(step);
        Add(step);
        last = &step;
    }
}
}

void Story::operator=(std::initializer_list<Steps> lines) const
{
    Builder(way, begins, lines).Build();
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

Story Thing::WhenUsed(Name carried) const
{
    return Story(Way(item, carried.Text()));
}

Story Thing::WhenJoined(Name other) const
{
    return Story(Way(item, other.Text()), "START_INV");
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

static std::map<std::string, ClipName> drawnBy; // of the room whose script runs

Room::Room(Name name, const RoomSettings &settings)
{
    if (::Scene *found = Engine::FindScene(name.Text()))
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
    drawnBy.clear();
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
        delayed = Engine::AddItem(nullptr, "DELAY_" + Engine::curScene->Name.Text(), 'D');
    }
    return *delayed;
}

Story Room::Sequence(Name name)
{
    return Story(Way(Delayed(), SequenceName(Engine::curScene->Name, name)));
}

// Those that have a name of their own on the page.
static void AddWords(Friend &list, Word id, const Drawing &page, int frame, std::string_view screen)
{
    for (const Drawing::Placed &placed : page.OnFrame(frame))
        if (const Drawing *inside = page.children[placed.child].drawing)
            AddWords(list, id, *inside, 1, screen);
        else if (const Words *words = placed.picture ? placed.picture->words.get() : nullptr)
            Translations::Add(*list.AddTask(id, "PANEL", "0", words->text, ""), words->text, screen);
}

void Room::ListWordsOfScreens(Name sequence)
{
    Friend &list = Way(Delayed(), sequence.Text());
    list.AddTask("DUMMY", "DUMMY", "", "", "START");
    const Drawing &poster = *Drawings::InFile("screens/mcScreen.svg"), &lost = *Drawings::InFile("screens/mcPerdiste.svg");
    for (const Drawing::Label &page : poster.labels)
        AddWords(list, "TEXTO", poster, page.frame, "mcScreen");
    for (const Drawing::Label &way : lost.labels)
        AddWords(list, "GAME_OVER_" + InCapitals(way.name), lost, way.frame, "mcPerdiste");
}

static Task &Watcher(Item &delayed, std::string_view way, Word id, Word type, const std::string &name, Name sequence)
{
    Task &watcher = *Way(delayed, way).AddTask(id, "CHECK_EVENT", type, "", "");
    watcher.EnableAction = "ACTIVA_" + name;
    watcher.DisableAction = "DESACTIVA_" + name;
    watcher.FriendToLunch = SequenceName(Engine::curScene->Name, sequence).Text();
    return watcher;
}

void Room::Countdown(Name name, int seconds, Name sequence)
{
    std::string timer = "TIMER_" + name.Text();
    Task &watcher = Watcher(Delayed(), timer, "TIMER_TASK", "TIMER", timer, sequence);
    watcher.PauseAction = "PAUSA_" + timer;
    watcher.TimerSeconds = seconds;
    watcher.mcTimer = Stage::Root().Child("mcTimer");
}

void Room::Watch(Name name, ClipName zone, Name sequence)
{
    Watcher(Delayed(), name.Text(), "CHECK_TASK", "HIT_CHAR", name.Text(), sequence).HitMovieName = zone;
}

void Room::DrawnBy(Name id, ClipName clip)
{
    drawnBy[id.Text()] = clip;
}

// PIEDRA2 is mcPiedra2, FLECHA_ABAJO_I_JARDIN mcFlechaAbajoIJardin, ANGUILA_INV mcAnguila_Inv.
Clip *ClipOf(Word thing)
{
    auto letters = [](std::string_view words) { return Text::Lower(Text::ReplaceAll(words, "_", "")); };
    auto given = drawnBy.find(thing.Text());
    const std::string wanted = given != drawnBy.end() ? letters(given->second.Text()) : "mc" + letters(thing);
    for (Clip *clip : Engine::curScene->Movie->Children())
        if (letters(clip->Name()) == wanted)
            return clip;
    Engine::ReportBuildError(thing.Text() + ": the room has no clip of that name");
    return nullptr;
}

static Item &AddItem(Word id, Clip *clip, std::optional<std::string_view> caption = {})
{
    Item &item = *Engine::AddItem(clip, id, 'W', caption);
    if (caption && !caption->empty())
        Translate(item, *caption);
    return item;
}

void Room::Characters(std::initializer_list<Person> characters)
{
    Delayed();
    std::string name = Engine::CapitalizeWords(Engine::curScene->Name);
    Engine::AddItem(nullptr, "Inventory" + name, 'I');
    Engine::AddItem(nullptr, "Mouse" + name, 'M');
    Item &floor = *Engine::AddItem("mcWalkRange", "Terreno" + name, 'T');
    Way(floor, "MOUSE").AddTask("CAMINAR", "WALK", "MOUSE", "", "START");
    for (Person character : characters)
        Character(character).WhenTapped(); // without steps: the tap goes to what lies below
}

Thing Room::Character(Person character)
{
    const Word id = Who(character).Item();
    if (Item *item = Engine::FindItemByID(id))
        return Thing(*item);
    return Thing(AddItem(id, ClipOf(ThingName(character.Clip))));
}

Thing Room::Add(Name id, std::string_view caption)
{
    return Thing(AddItem(FullName(id), ClipOf(id), caption));
}

Thing Room::Scenery(Name id, std::string_view caption)
{
    Item &item = AddItem(FullName(id), ClipOf(id), caption);
    item.DisableMouseEvents();
    return Thing(item);
}

Thing Room::Carried(Name id, std::string_view caption)
{
    return Scenery(id, caption);
}

Thing Room::PickUp(Name id, Facing facing, std::string_view pose, std::string_view caption, Steps meanwhile)
{
    const Thing thing = Add(id);
    thing.WhenTapped() = {::PickUp(id, facing, pose, caption, std::move(meanwhile))};
    return thing;
}

void Room::Exit(Name arrow, Facing facing, Name room, ClipName entry, std::optional<Facing> arriving)
{
    Add(arrow).WhenTapped() = {Leave(facing, room, entry, arriving)};
}

void Room::ExitToIntro(Name arrow, Facing facing, Name room)
{
    Add(arrow).WhenTapped() = {Walk(facing), Then(Afterwards(room, "INTRO"))};
}

void Room::HideAtFirst(std::initializer_list<std::string_view> things)
{
    for (std::string_view name : things)
        if (Clip *clip = name.starts_with("mc") ? Engine::curScene->Movie->Child(name) : ClipOf(name))
            clip->SetVisible(false);
        else if (name.starts_with("mc"))
            Engine::ReportBuildError("there is no clip " + std::string(name) + " to hide");
}

::SortRule &Room::SortRule(Who name, std::initializer_list<Who> things)
{
    ::SortRule &rule = *Engine::curScene->AddSortRule("RULE_" + name.Item().Text());
    for (Who thing : things)
        if (Item *item = Engine::curScene->FindItem(thing.Item()); item && item->mc)
            rule.AddItem(thing.Item());
        else
            Engine::ReportBuildError(rule.Name.Text() + ": the room has no " + thing.Item().Text());
    return rule;
}

void Room::Dialogue(Name name, std::initializer_list<Line> lines)
{
    size_t number = 0;
    for (const Line &line : lines) {
        Block &block = Engine::DialogRunner->AddBlock(name.Text() + "_" + std::to_string(++number));
        block.Speaker = line.Speaker.Item() == Who(Her).Item() ? Word("MAIN") : line.Speaker.Item();
        block.Text = Translations::OfRoom(line.Text);
        block.DeltaX = line.DeltaX;
        block.MainExpression = line.Expression;
        block.ClickSkips = line.ClickSkips;
        block.Listeners = ListenersOf({}, line.Faces, line.Nods);
        if (!line.Flag.empty())
            block.Action = line.Flag;
        block.EndsDialog = number == lines.size();
        block.MainExpressionAfter = !line.ExpressionAfter.empty() ? line.ExpressionAfter
                                    : block.EndsDialog            ? Word("Normal")
                                                                  : line.Expression;
        block.NextBlock = block.EndsDialog ? "" : name.Text() + "_" + std::to_string(number + 1);
    }
}
