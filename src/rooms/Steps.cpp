#include "model/Engine.h"
#include "model/Task.h"
#include "rooms/MakeSteps.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"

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

// --- names

static bool IsDirection(std::string_view word)
{
    word = word.substr(0, word.find_first_of("0123456789"));
    return word == "ARRIBA" || word == "ABAJO" || word == "IZQUIERDA" || word == "DERECHA";
}

Word FullName(Word thing)
{
    std::vector<std::string> words = Text::Split(thing.Text(), "_");
    bool isArrow = words.size() > 1 && words[0] == "FLECHA" && std::all_of(words.begin() + 1, words.end(), IsDirection);
    return isArrow ? Word(thing.Text() + "_" + Engine::curScene->Name.Text()) : thing;
}

Word Who::Item() const
{
    if (isLed)
        return "CURRENT_CHARACTER";
    return clip ? Word(ThingName(clip) + "_" + Engine::curScene->Name.Text()) : FullName(name);
}

Word Who::Clip() const
{
    const ::Clip *found = clip ? nullptr : ClipOf(name);
    return found ? Word(found->Name()) : clip ? Word(clip) : Word();
}

Word SequenceName(Word room, Word sequence)
{
    return sequence.Text().starts_with("DELAY_") ? sequence : Word("DELAY_" + room.Text() + "_" + sequence.Text());
}

Steps Make(std::string name, Word type, Word subType, Value what, Details details)
{
    if (size_t variable = name.find('<'); variable != std::string::npos) // only play can tell what it stands for
        name.erase(variable, name.find('>') + 1 - variable);
    return Step{
        .Name = std::move(name), .Type = type, .SubType = subType, .What = std::move(what), .Details = std::move(details)};
}

Steps Lasting(Steps steps)
{
    steps.back().TakesTime = true;
    return steps;
}

std::string InCapitals(std::string_view label)
{
    std::string words;
    label = label.substr(0, label.find('<')); // a variable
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
    clip = clip.substr(clip.rfind('.') + 1);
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
    return Lasting(Make("WAIT_FOR_ACTION_" + flag.Text(), "WAIT_FOR_ACTION", "NORMAL", flag.Text(),
                        [=](Task &task) { task.TimeoutFrames = frames; }));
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

// --- words and sounds

static Steps PanelStep(std::string_view text, const Panel &panel, std::optional<Word> speaker)
{
    return Lasting(Make("PANEL", "PANEL", "0", text, Turning(panel.Position, [=](Task &task) {
                            task.ItemName = speaker;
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
                            if (!panel.Expresion.empty())
                                task.Expresion = panel.Expresion;
                            if (!panel.PanelKind.empty())
                                task.PanelKind = panel.PanelKind;
                        })));
}

Steps Say(std::string_view text, const Panel &panel)
{
    return PanelStep(text, panel, {});
}

Steps Say(Who who, std::string_view text, const Panel &panel)
{
    return PanelStep(text, panel, who.Item());
}

Steps Talk(Name line)
{
    return Lasting(Make(line.Text(), "DIALOG", "", line.Text(), [](Task &task) { task.swDialogsLocked = true; }));
}

static Steps SoundStep(Word name, Word subType, bool alone, double framesIfSilent)
{
    return Make("START_" + InCapitals(name), "SOUND", subType, "", [=](Task &task) {
        task.SoundName = name;
        task.swStopMusic = alone;
        task.FramesIfNoSound = framesIfSilent;
    });
}

Steps PlaySound(std::string_view name)
{
    return SoundStep(name, "ASINCRONO", false, 0);
}

Steps PlaySoundToEnd(std::string_view name)
{
    return Lasting(SoundStep(name, "SINCRONO", false, 0));
}

Steps PlaySoundAlone(std::string_view name, double framesIfSilent)
{
    return Lasting(SoundStep(name, "SINCRONO", true, framesIfSilent));
}

Steps ChangeMusic(std::string_view name, Name room)
{
    return Make("CHANGE_MUSIC_" + InCapitals(name), "SCENE", "CHANGE_MUSIC", room.Text(), [=, sound = Word(name)](Task &task) {
        task.SoundName = sound;
        task.swStartScene = room.empty();
    });
}

Steps ResumeMusic()
{
    return Make("REACTIVA_SONIDO", "SCENE", "RESUME_MUSIC");
}

// --- rooms

static Steps RoomChange(Name room, ClipName entry, std::optional<Facing> facing)
{
    return Make("A_" + room.Text(), "SCENE", "CHANGE", room.Text(), Turning(facing, [=](Task &task) { task.MovieName = entry; }));
}

Steps GoTo(Name room, ClipName entry, Facing facing)
{
    return RoomChange(room, entry, facing);
}

Steps GoTo(Name room, Facing facing)
{
    return RoomChange(room, {}, facing);
}

Steps GoTo(Name room, ClipName entry)
{
    return RoomChange(room, entry, {});
}

Steps Unseen(Steps change)
{
    return Also(std::move(change), [](Task &task) { task.swStartScene = false; });
}

Steps GoBack()
{
    return Make("A_CUARTO_ANTERIOR", "SCENE", "CHANGE_PREVIOUS");
}

Steps Bring(Person who, Name room)
{
    return Make("REUBICA_" + ThingName(who.Clip), "CHARACTER", "CHANGE_SCENE", room.Text(),
                [=](Task &task) { task.CharacterMovieName = who.Clip; });
}

Steps Lead(Person who)
{
    return Make("ACTIVA_" + ThingName(who.Clip), "CHARACTER", "ACTIVATE", who.Clip);
}

Steps Zoom(ClipName frame)
{
    return Make("ZOOM_DIRECT", "ZOOM", "DIRECT", "", [=](Task &task) { task.MovieName = frame; });
}

static Steps SlowZoom(Word subType, ClipName frame, double frames)
{
    return Lasting(Make("ZOOM_" + subType.Text(), "ZOOM", subType, "", [=](Task &task) {
        task.MovieName = frame;
        task.ZoomFrames = frames;
    }));
}

Steps ZoomSlowly(ClipName frame, double frames)
{
    return SlowZoom("TWEEN", frame, frames);
}

Steps ZoomBackSlowly(ClipName frame, double frames)
{
    return SlowZoom("TWEEN_RESET", frame, frames);
}

Steps ZoomBack(Name room)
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
    for (Name step : {calls.Eye, calls.Mouth, calls.Hand})
        if (!step.empty())
            steps.back().Calls.push_back(step);
    return Lasting(steps);
}

Steps Choose(std::initializer_list<Option> options)
{
    Steps steps = Make("MENU1", "MENU_INVENTORY", "", "", [list = std::vector<Option>(options)](Task &task) {
        for (const Option &option : list)
            Translate(task.AddMenuOption(option.Text, option.Step), option.Text);
    });
    for (const Option &option : options)
        if (option.Step != DragIt)
            steps.back().Calls.push_back(option.Step);
    return Lasting(steps);
}

Steps Screen(ClipName clip, std::string_view label)
{
    return Lasting(Make("SCREEN_" + (clip == ClipName("mcScreen") ? InCapitals(label) : ThingName(clip.Text())), "SCREEN", "", "",
                        [=, frame = Word(label)](Task &task) {
                            task.MovieName = clip;
                            task.FrameLabel = frame;
                        }));
}

static Word FullNames(Word things)
{
    std::string names;
    for (const std::string &thing : Text::Split(things.Text(), ";"))
        names += (names.empty() ? "" : ";") + FullName(thing).Text();
    return names;
}

Steps LockInput(const InputRules &rules)
{
    InputRules full = rules;
    for (Word InputRules::*list :
         {&InputRules::EnabledMenuItems, &InputRules::DisabledMenuItems, &InputRules::EnabledInventoryItems,
          &InputRules::DisabledInventoryItems, &InputRules::EnabledSceneDragItems, &InputRules::DisabledSceneDragItems,
          &InputRules::EnabledInventoryDragItems, &InputRules::DisabledInventoryDragItems})
        full.*list = FullNames(full.*list);
    return Make("MOUSE_DISABLED", "MOUSE_STATE", "DISABLED", "", [=](Task &task) { static_cast<InputRules &>(task) = full; });
}

Steps LockAllInput()
{
    return Make("MOUSE_DISABLED_TOTAL", "MOUSE_STATE", "DISABLED_TOTAL");
}

Steps FreeInput()
{
    return Make("MOUSE_ENABLED", "MOUSE_STATE", "ENABLED");
}

static Steps TapSwitch(Word type, Who who)
{
    return Make(type.Text() + "_" + who.Item().Text(), type, "", "", [item = who.Item()](Task &task) { task.ItemName = item; });
}

Steps TakeTaps(Who who)
{
    return TapSwitch("ENABLE_EVENTS", who);
}

Steps IgnoreTaps(Who who)
{
    return TapSwitch("DISABLE_EVENTS", who);
}

Steps TakeNoMoreTaps(Who who)
{
    return Make("DESTROY_EVENTS", "DESTROY_EVENTS", "", who.Item().Text());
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
