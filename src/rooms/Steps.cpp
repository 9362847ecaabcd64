#include "rooms/MakeSteps.h"
#include "runtime/Text.h"
#include "tasks/Task.h"
#include "text/Translations.h"

Steps::Steps(std::string_view name, Steps steps) : std::vector<Step>(std::move(steps))
{
    front().Name = name;
    front().HasOwnName = true;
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

Steps After(Word name, Steps steps)
{
    return Begins(Step::AfterNamed, {name}, std::move(steps));
}

Steps AfterBoth(Word name, Word other, Steps steps)
{
    return Begins(Step::AfterNamed, {name, other}, std::move(steps));
}

Steps AfterEither(Word name, Word other, Steps steps)
{
    return Begins(Step::AfterAnyNamed, {name, other}, std::move(steps));
}

// --- names that say what a step does

namespace {
// "DELAY_CUARTO_ABUELA_FINAL" of that room to "DELAY_FINAL"
std::string Sequence(Word room, Word sequence)
{
    std::string own = "DELAY_" + room.Text() + "_";
    return sequence.Text().starts_with(own) ? "DELAY_" + sequence.Text().substr(own.size()) : sequence.Text();
}

Details Launches(Word room, Word sequence)
{
    return [=](Task &task) {
        task.ItemName = "DELAY_" + room.Text();
        task.FriendToLunch = sequence.Text();
    };
}
}

Steps Make(std::string name, Word type, Word subType, Value what, Details details)
{
    return Step{
        .Name = std::move(name), .Type = type, .SubType = subType, .What = std::move(what), .Details = std::move(details)};
}

std::string InCapitals(std::string_view label)
{
    std::string words;
    for (size_t i = 0; i < label.size(); i++) {
        bool begins = 'A' <= label[i] && label[i] <= 'Z';
        if (begins && i && !('A' <= label[i - 1] && label[i - 1] <= 'Z') && label[i - 1] != '_' && label[i - 1] != ' ')
            words += '_';
        words += label[i];
    }
    return Text::Upper(words);
}

Steps Also(Steps steps, Details more)
{
    steps.back().Details = [details = steps.back().Details, more](Task &task) {
        details(task);
        more(task);
    };
    return steps;
}

Details Turning(std::optional<Facing> facing, Details more)
{
    return [=](Task &task) {
        if (facing)
            task.Position = FacingWord(*facing);
        if (more)
            more(task);
    };
}

std::string ThingName(std::string_view clip)
{
    for (std::string_view prefix : {"mcGuia", "mc"})
        if (clip.starts_with(prefix))
            return InCapitals(clip.substr(prefix.size()));
    return InCapitals(clip);
}

Word FacingWord(Facing facing)
{
    static const Word words[] = {"LEFT", "RIGHT", "FRONT", "BACK"};
    return words[int(facing)];
}

// --- turns of the story

Condition Has(std::string_view flag)
{
    return {"HAVE@" + std::string(flag)};
}

Condition HasNot(std::string_view flag)
{
    return {"DONTHAVE@" + std::string(flag)};
}

Condition operator&&(const Condition &one, const Condition &other)
{
    return {one.Text + ";" + other.Text};
}

Branch If(const Condition &condition, Word name)
{
    return {condition.Text, name};
}

Branch Else(Word name)
{
    return {"ELSE", name};
}

Steps Decide(std::initializer_list<Branch> branches)
{
    std::string first = branches.begin()->Condition;
    std::string flag = first.substr(0, first.find(';')).substr(first.find('@') + 1);
    Steps steps = Make("DECIDE_" + flag, "CONDITIONAL", "", "", [list = std::vector<Branch>(branches)](Task &task) {
        for (const Branch &branch : list)
            task.AddCondition(branch.Condition, branch.Name);
    });
    for (const Branch &branch : branches)
        if (branch.Name != Nothing)
            steps.back().Calls.push_back(branch.Name);
    return steps;
}

Steps SetFlag(Word flag)
{
    return Make("ADD_" + flag.Text(), "ACTION", "ADD", flag.Text());
}

Steps ClearFlag(Word flag)
{
    return Make("DROP_" + flag.Text(), "ACTION", "DROP", flag.Text());
}

Steps SetVar(Word name, std::string_view value)
{
    return Make("SET_" + name.Text(), "VAR", "SET", name.Text(),
                [text = std::string(value)](Task &task) { task.VarValue = text; });
}

Steps WaitForFlag(Word flag, int frames)
{
    return Make("WAIT_FOR_ACTION_" + flag.Text(), "WAIT_FOR_ACTION", "NORMAL", flag.Text(),
                [=](Task &task) { task.TimeoutFrames = frames; });
}

Steps PassHints(Word flag)
{
    return Make("ADD_PREVIOUS_HINT_ACTIONS", "ADD_PREVIOUS_HINT_ACTIONS", "", flag.Text());
}

Steps Dummy()
{
    return Make("DUMMY", "DUMMY");
}

Steps Launcher()
{
    return Make("LUNCHER", "LUNCHER");
}

Steps Next(Word room, Word sequence)
{
    return Make(Sequence(room, sequence), "DELAY", "", "0", Launches(room, sequence));
}

Steps Beside(Word room, Word sequence)
{
    return Make("FREE_FLOW_START_" + Sequence(room, sequence).substr(6), "FREE_FLOW", "START", "", Launches(room, sequence));
}

Steps EndBeside(Word room, Word sequence)
{
    return Make("FREE_FLOW_END_" + Sequence(room, sequence).substr(6), "FREE_FLOW", "END", "", Launches(room, sequence));
}

Steps Call(std::string_view function)
{
    std::string path = "Main.Root." + std::string(function);
    return Make("CALL_" + InCapitals(path.substr(path.rfind('.') + 1)), "FUNCTION", "CUSTOM", "",
                [=](Task &task) { task.FunctionPath = path; });
}

Steps EndGame(Word screen)
{
    return Make("FIN_JUEGO", "FINISH_GAME", "", screen.Text());
}

// --- words and sounds

Steps Say(std::string_view text, const Panel &panel)
{
    return Say(Word(), text, panel);
}

Steps Say(Word who, std::string_view text, const Panel &panel)
{
    return Make("PANEL", "PANEL", "0", text, [=](Task &task) {
        if (!who.empty())
            task.ItemName = who;
        if (panel.ExtraWidth)
            task.ExtraWidth = panel.ExtraWidth;
        task.DeltaX = panel.DeltaX;
        task.DeltaY = panel.DeltaY;
        task.ClickSkips = panel.ClickSkips;
        task.BlockSkip = panel.BlockSkip;
        task.MovieName = panel.MovieName;
        if (!panel.PanelAlign.empty())
            task.PanelAlign = panel.PanelAlign;
        task.AdjustPanelPosition = panel.AdjustPanelPosition;
    });
}

Steps Talk(Word line)
{
    return Make(line.Text(), "DIALOG", "", line.Text(), [](Task &task) { task.swDialogsLocked = true; });
}

static Steps SoundStep(Word name, Word subType, bool alone, double framesIfSilent)
{
    return Make("START_" + InCapitals(name), "SOUND", subType, "", [=](Task &task) {
        task.SoundName = name;
        task.swStopMusic = alone;
        task.FramesIfNoSound = framesIfSilent;
    });
}

Steps PlaySound(Word name)
{
    return SoundStep(name, "ASINCRONO", false, 0);
}

Steps PlaySoundToEnd(Word name)
{
    return SoundStep(name, "SINCRONO", false, 0);
}

Steps PlaySoundAlone(Word name, double framesIfSilent)
{
    return SoundStep(name, "SINCRONO", true, framesIfSilent);
}

Steps ChangeMusic(Word name, Word room)
{
    return Make("CHANGE_MUSIC_" + InCapitals(name), "SCENE", "CHANGE_MUSIC", room.Text(), [=](Task &task) {
        task.SoundName = name;
        task.swStartScene = room.empty();
    });
}

Steps ResumeMusic()
{
    return Make("REACTIVA_SONIDO", "SCENE", "RESUME_MUSIC");
}

// --- rooms

Steps GoTo(Word room, Word entry, std::optional<Facing> facing)
{
    return Make("A_" + room.Text(), "SCENE", "CHANGE", room.Text(), Turning(facing, [=](Task &task) { task.MovieName = entry; }));
}

Steps Unseen(Steps change)
{
    return Also(std::move(change), [](Task &task) { task.swStartScene = false; });
}

Steps GoBack()
{
    return Make("A_CUARTO_ANTERIOR", "SCENE", "CHANGE_PREVIOUS");
}

Steps Bring(Word who, Word room)
{
    return Make("REUBICA_" + ThingName(who), "CHARACTER", "CHANGE_SCENE", room.Text(),
                [=](Task &task) { task.CharacterMovieName = who; });
}

Steps Lead(Word who)
{
    return Make("ACTIVA_" + ThingName(who), "CHARACTER", "ACTIVATE", who.Text());
}

Steps Zoom(Word frame)
{
    return Make("ZOOM_DIRECT", "ZOOM", "DIRECT", "", [=](Task &task) { task.MovieName = frame; });
}

Steps ZoomSlowly(Word frame, double frames)
{
    return Make("ZOOM_TWEEN", "ZOOM", "TWEEN", "", [=](Task &task) {
        task.MovieName = frame;
        task.ZoomFrames = frames;
    });
}

Steps ZoomBack(Word room)
{
    return Make("ZOOM_RESET", "ZOOM", "RESET", room.Text());
}

// --- what the player may do

Steps Menu(const MenuSteps &calls)
{
    Steps steps = Make("MENU_SCENE", "MENUSCENE", "", "", [=](Task &task) {
        task.MenuEyeTask = calls.Eye;
        task.MenuMouthTask = calls.Mouth;
        task.MenuHandTask = calls.Hand;
    });
    for (Word name : {calls.Eye, calls.Mouth, calls.Hand})
        if (!name.empty())
            steps.back().Calls.push_back(name);
    return steps;
}

Steps Choose(std::initializer_list<Option> options)
{
    Steps steps = Make("MENU1", "MENU_INVENTORY", "", "", [list = std::vector<Option>(options)](Task &task) {
        for (const Option &option : list)
            Translations::Add(task.AddMenuOption(option.Text, option.Name), option.Text);
    });
    for (const Option &option : options)
        if (option.Name != DragIt)
            steps.back().Calls.push_back(option.Name);
    return steps;
}

Steps Screen(Word clip, std::string_view label)
{
    return Make("SCREEN_" + (clip == "mcScreen" ? InCapitals(label) : ThingName(clip)), "SCREEN", "", "",
                [=, frame = Word(label)](Task &task) {
                    task.MovieName = clip;
                    task.FrameLabel = frame;
                });
}

Steps LockInput(const InputRules &rules)
{
    return Make("MOUSE_DISABLED", "MOUSE_STATE", "DISABLED", "", [=](Task &task) { static_cast<InputRules &>(task) = rules; });
}

Steps LockAllInput()
{
    return Make("MOUSE_DISABLED_TOTAL", "MOUSE_STATE", "DISABLED_TOTAL");
}

Steps FreeInput()
{
    return Make("MOUSE_ENABLED", "MOUSE_STATE", "ENABLED");
}

Steps TakeTaps(Word item)
{
    return Make("ENABLE_EVENTS_" + item.Text(), "ENABLE_EVENTS", "", "", [=](Task &task) { task.ItemName = item; });
}

Steps IgnoreTaps(Word item)
{
    return Make("DISABLE_EVENTS_" + item.Text(), "DISABLE_EVENTS", "", "", [=](Task &task) { task.ItemName = item; });
}

Steps TakeNoMoreTaps(Word item)
{
    return Make("DESTROY_EVENTS", "DESTROY_EVENTS", "", item.Text());
}

Steps ShowHintButton()
{
    return Make("HINT_BUTTON_SHOW", "HINT_BUTTON", "SHOW");
}

Steps HideHintButton()
{
    return Make("HINT_BUTTON_HIDE", "HINT_BUTTON", "HIDE");
}

// --- patterns

Steps PickUp(Word item, Facing facing, std::string_view pose, std::string_view caption)
{
    std::string poseName = InCapitals(pose);
    if (poseName.starts_with("ESTIRA_MANO_"))
        poseName.erase(7, 5);
    return {
        Walk(facing),
        Then({poseName, Pose(Her, pose).Wait(10)}),
        Then(Gain(item)),
        And({"CAMBIA_INFO", Caption(item, caption)}),
        And({"CHAR_" + FacingWord(facing).Text(), Face(facing)}),
    };
}

Steps Leave(Facing facing, Word room, Word entry, std::optional<Facing> arriving)
{
    return {Walk(facing), Then(GoTo(room, entry, arriving.value_or(facing)))};
}

Steps AdvertBreak()
{
    return {
        {"DUMMY_ANUNCIO", Dummy()},
        Then({"REQUEST_AD", Make("", "REQUEST_AD")}),
        Then(Decide({If(Has("ADS_RETURNED"), "MUESTRA_ANUNCIO"), Else(Nothing)})),
        {"MUESTRA_ANUNCIO", Make("", "SHOW_AD")},
    };
}
