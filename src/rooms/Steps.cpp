#include "model/Task.h"
#include "rooms/MakeSteps.h"

Steps::Steps(::Name name, Steps steps) : std::vector<Step>(std::move(steps))
{
    front().OwnName = name.Text();
}

Steps::Steps(std::initializer_list<Steps> lines)
{
    for (const Steps &line : lines)
        insert(end(), line.begin(), line.end());
}

Steps Steps::Wait(double frames) &&
{
    back().Frames = frames;
    return std::move(*this);
}

// --- when a step begins

static Steps Begins(Step::Times when, std::vector<Word> names, Steps steps)
{
    steps.front().When = when;
    steps.front().Names = std::move(names);
    return steps;
}

Steps Then(Steps steps)
{
    return Begins(Step::AfterLast, {}, std::move(steps));
}

Steps And(Steps steps)
{
    return Begins(Step::BesideLast, {}, std::move(steps));
}

Steps After(Name step, Steps steps)
{
    return Begins(Step::AfterNamed, {step}, std::move(steps));
}

Steps AfterBoth(Name step, Name other, Steps steps)
{
    return Begins(Step::AfterNamed, {step, other}, std::move(steps));
}

Steps AfterEither(Name step, Name other, Steps steps)
{
    return Begins(Step::AfterAnyNamed, {step, other}, std::move(steps));
}

// --- turns of the story

Condition Has(Name flag)
{
    return {"HAVE@" + flag.Text()};
}

Condition HasNot(Name flag)
{
    return {"DONTHAVE@" + flag.Text()};
}

Condition operator&&(const Condition &one, const Condition &other)
{
    return {one.Text + ";" + other.Text};
}

Branch If(const Condition &condition, Name step)
{
    return {condition.Text, step};
}

Branch Else(Name step)
{
    return {"ELSE", step};
}

Steps Decide(std::initializer_list<Branch> branches)
{
    std::string first = branches.begin()->Condition;
    std::string flag = first.substr(0, first.find(';')).substr(first.find('@') + 1);
    std::vector<Branch> list = branches;
    if (list.back().Condition != "ELSE")
        list.push_back(Else(Nothing));
    Steps steps = Make("DECIDE_" + flag, "CONDITIONAL", "", "", [=](Task &task) {
        for (const Branch &branch : list)
            task.AddCondition(branch.Condition, branch.Step);
    });
    for (const Branch &branch : branches)
        if (branch.Step != Nothing)
            steps.back().Calls.push_back(branch.Step);
    return steps;
}

Steps SetFlag(Name flag)
{
    return Make("ADD_" + flag.Text(), "ACTION", "ADD", flag.Text());
}

Steps ClearFlag(Name flag)
{
    return Make("DROP_" + flag.Text(), "ACTION", "DROP", flag.Text());
}

Steps SetVar(Name name, std::string_view value)
{
    return Make("SET_" + name.Text(), "VAR", "SET", name.Text(),
                [text = std::string(value)](Task &task) { task.VarValue = text; });
}

Steps WaitForFlag(Name flag, int frames)
{
    return Make("WAIT_FOR_ACTION_" + flag.Text(), "WAIT_FOR_ACTION", "NORMAL", flag.Text(),
                [=](Task &task) { task.TimeoutFrames = frames; });
}

Steps PassHints(Name flag)
{
    return Make("ADD_PREVIOUS_HINT_ACTIONS", "ADD_PREVIOUS_HINT_ACTIONS", "", flag.Text());
}

Steps Dummy()
{
    return Make("DUMMY", "DUMMY");
}

Steps AtOnce()
{
    return Make("LUNCHER", "LUNCHER");
}

Steps Call(std::string_view function)
{
    std::string path = "Main.Root." + std::string(function);
    return Make("CALL_" + InCapitals(path.substr(path.rfind('.') + 1)), "FUNCTION", "CUSTOM", "",
                [=](Task &task) { task.FunctionPath = path; });
}

Steps EndGame(std::string_view label)
{
    return Make("FIN_JUEGO", "FINISH_GAME", "", label);
}

// --- sequences, countdowns and watchers

// "DELAY_CUARTO_ABUELA_FINAL" of that room to "FINAL"
static std::string ShortSequence(Name room, Name sequence)
{
    std::string name = SequenceName(room, sequence).Text(), own = "DELAY_" + room.Text() + "_";
    return name.substr(name.starts_with(own) ? own.size() : std::string_view("DELAY_").size());
}

static Steps Launch(std::string_view verb, Word type, Word subType, Value what, Name room, Name sequence)
{
    return Make(std::string(verb) + ShortSequence(room, sequence), type, subType, std::move(what), [=](Task &task) {
        task.ItemName = "DELAY_" + room.Text();
        task.FriendToLunch = SequenceName(room, sequence).Text();
    });
}

static Name ThisRoom()
{
    return Engine::curScene->Name;
}

Steps Afterwards(Name room, Name sequence)
{
    return Launch("DELAY_", "DELAY", "", "0", room, sequence);
}

Steps Afterwards(Name sequence)
{
    return Afterwards(ThisRoom(), sequence);
}

Steps Beside(Name room, Name sequence)
{
    return Launch("FREE_FLOW_START_", "FREE_FLOW", "START", "", room, sequence);
}

Steps Beside(Name sequence)
{
    return Beside(ThisRoom(), sequence);
}

Steps EndBeside(Name room, Name sequence)
{
    return Launch("FREE_FLOW_END_", "FREE_FLOW", "END", "", room, sequence);
}

Steps EndBeside(Name sequence)
{
    return EndBeside(ThisRoom(), sequence);
}

Steps StartCountdown(Name name)
{
    return SetFlag("ACTIVA_TIMER_" + name.Text());
}

Steps StopCountdown(Name name)
{
    return SetFlag("DESACTIVA_TIMER_" + name.Text());
}

Steps StartWatching(Name name)
{
    return SetFlag("ACTIVA_" + name.Text());
}

Steps StopWatching(Name name)
{
    return SetFlag("DESACTIVA_" + name.Text());
}

// --- patterns

Steps PickUp(Name thing, Facing facing, std::string_view pose, std::string_view caption, Steps meanwhile)
{
    std::string poseName = InCapitals(pose);
    if (poseName.starts_with("ESTIRA_MANO_"))
        poseName.erase(7, 5);
    return {
        Walk(facing),
        Then({poseName, Pose(Her, pose).Wait(10)}),
        Then(Gain(thing)),
        And({"CAMBIA_INFO", Caption(thing, caption)}),
        meanwhile.empty() ? meanwhile : And(meanwhile),
        And({"CHAR_" + FacingWord(facing).Text(), Face(facing)}),
    };
}

Steps Leave(Facing facing, Name room, ClipName entry, std::optional<Facing> arriving)
{
    return {Walk(facing), Then(GoTo(room, entry, arriving.value_or(facing)))};
}

Steps AdvertBreak()
{
    return {
        {"DUMMY_ANUNCIO", Dummy()},
        Then({"REQUEST_AD", Make("", "REQUEST_AD")}),
        Then(Decide({If(Has("ADS_RETURNED"), "MUESTRA_ANUNCIO")})),
        {"MUESTRA_ANUNCIO", Make("", "SHOW_AD")},
    };
}

Steps LoseGame(std::string_view label, std::initializer_list<Steps> putBack)
{
    Steps steps = {{"REINICIA_JUEGO", Dummy()}, Then({"SCREEN_PERDISTE", Screen("mcPerdiste", label)})};
    for (const Steps &one : putBack)
        steps = {steps, And(one)};
    return {steps, After("SCREEN_PERDISTE", ResumeMusic())};
}
