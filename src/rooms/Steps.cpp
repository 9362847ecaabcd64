#include "rooms/Steps.h"
#include "runtime/Text.h"
#include "tasks/Task.h"
#include "text/Translations.h"
#include <cctype>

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
using Details = std::function<void(Task &)>;

Steps Make(std::string name, Word type, Word subType = {}, Value what = "", Details details = {})
{
    return Step{
        .Name = std::move(name), .Type = type, .SubType = subType, .What = std::move(what), .Details = std::move(details)};
}

Steps OnItem(std::string name, Word subType, Value what, Word item, Details more = {})
{
    return Make(std::move(name), "ITEM", subType, std::move(what), [=](Task &task) {
        task.ItemName = item;
        if (more)
            more(task);
    });
}

Steps OnClip(std::string name, Word subType, Value what, Word clip, Details more = {})
{
    return Make(std::move(name), "MOVIE", subType, std::move(what), [=](Task &task) {
        task.MovieName = clip;
        if (more)
            more(task);
    });
}

// "EstiraManoPerfil" to "ESTIRA_MANO_PERFIL"
std::string InCapitals(std::string_view label)
{
    std::string words;
    for (size_t i = 0; i < label.size(); i++) {
        if (i && std::isupper(label[i]) && (std::islower(label[i - 1]) || std::isdigit(label[i - 1])))
            words += '_';
        words += label[i];
    }
    return Text::Upper(words);
}

std::string Animation(Word item, std::string_view verb, std::string_view label)
{
    return (item == Her ? "CHAR" : item.Text()) + std::string(verb) + InCapitals(label);
}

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

Details Turning(std::optional<Facing> facing, Details more = {})
{
    return [=](Task &task) {
        if (facing)
            task.Position = FacingWord(*facing);
        if (more)
            more(task);
    };
}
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

// --- walking

Steps Walk(Facing facing)
{
    return Make("CAMINAR", "WALK", "TARGET", "", Turning(facing));
}

Steps WalkTo(Word guide, Facing facing, Word who)
{
    return Make("CAMINAR_" + (who.empty() ? "" : ThingName(who) + "_") + ThingName(guide), "WALK", "MOVIE", "",
                Turning(facing, [=](Task &task) {
                    task.MovieName = guide;
                    task.CharacterMovieName = who;
                }));
}

Steps WalkToThing(Word item, Facing facing)
{
    return Make("CAMINAR", "WALK", "ITEM", "", Turning(facing, [=](Task &task) { task.ItemName = item; }));
}

Steps WalkUpTo(Word whom, Word who, Word guide)
{
    return Make("CAMINAR_" + ThingName(who), "WALK", "CHARACTER", "", [=](Task &task) {
        task.TargetMovieCharacter = whom;
        task.CharacterMovieName = who;
        task.MovieName = guide;
    });
}

Steps OnFoot(Steps walk)
{
    walk.back().Details = [more = walk.back().Details](Task &task) {
        more(task);
        task.swInstantWalk = false;
    };
    return walk;
}

Steps WalkAs(Word who, Word style)
{
    return Make("CHANGE_WALK_ALIAS_" + ThingName(who) + "_" + InCapitals(style), "CHARACTER", "WALK_ALIAS", style.Text(),
                [=](Task &task) { task.CharacterMovieName = who; });
}

Steps Face(Facing facing, Word item)
{
    return Make("ORIENTA_" + (item.empty() ? FacingWord(facing) : item).Text(), "POSITION", "", FacingWord(facing).Text(),
                [=](Task &task) {
                    if (!item.empty())
                        task.ItemName = item;
                });
}

// --- what is seen of things and people

Steps Show(Word item)
{
    return OnItem("MUESTRA_" + item.Text(), "VISIBLE", true, item);
}

Steps Hide(Word item)
{
    return OnItem("OCULTA_" + item.Text(), "VISIBLE", false, item);
}

Steps Pose(Word item, std::string_view label)
{
    bool crouchesOrReaches = item == Her && (label.starts_with("Agacha") || label.starts_with("EstiraMano"));
    return OnItem(crouchesOrReaches ? InCapitals(label) : Animation(item, "_GSTOP_", label), "GOTOANDSTOP", "", item,
                  [frame = Word(label)](Task &task) { task.FrameLabel = frame; });
}

Steps Play(Word item, std::string_view label)
{
    return OnItem(Animation(item, "_GPLAY_", label), "GOTOANDPLAY", "", item, [frame = Word(label)](Task &task) {
        task.FrameLabel = frame;
        task.SyncMode = "SYNC";
    });
}

Steps PutAt(Word item, Word guide)
{
    return Make("MUEVE_" + item.Text() + "_" + ThingName(guide), "MOVE", "ITEM", "", [=](Task &task) {
        task.ItemName = item;
        task.TargetMovieName = guide;
    });
}

Steps MoveToMark(Word item)
{
    return OnItem("SINCRO", "SINCRO", "", item);
}

Steps Fade(Word item, double from, double to, double frames)
{
    return OnItem((to < from ? "APAGA_" : "ENCIENDE_") + item.Text(), "ALPHA", "", item, [=](Task &task) {
        task.AlphaMode = "TWEEN";
        task.FromAlpha = from;
        task.ToAlpha = to;
        task.TweenFrames = frames;
    });
}

Steps Dim(Word item, double percent)
{
    return OnItem("ALPHA_" + item.Text(), "ALPHA", percent, item);
}

Steps KeepInFront(Word item, bool keep)
{
    return OnItem(item.Text() + "_ALWAYS_FORWARD", "ALWAYS_FORWARD", keep, item);
}

Steps KeepBehind(Word item, bool keep)
{
    return OnItem(item.Text() + "_ALWAYS_BACKWARD", "ALWAYS_BACKWARD", keep, item);
}

Steps BringToFront(Word item)
{
    return OnItem("BRING_FORWARD_" + item.Text(), "BRING_FORWARD", "", item);
}

Steps FreeFloor(Word item)
{
    return OnItem("FREE_BASE_" + item.Text(), "FREE_BASE", "", item);
}

Steps BlockFloor(Word item)
{
    return OnItem("BLOCK_BASE_" + item.Text(), "BLOCK_BASE", "", item);
}

static Steps ExpressionStep(std::string name, Word subType, std::string_view label, Word item)
{
    return Make(std::move(name), "EXPRESION", subType, label, [=](Task &task) { task.CharacterName = item; });
}

Steps Expression(std::string_view label, Word item)
{
    return ExpressionStep("EXPRESION_" + InCapitals(label), "", label, item);
}

Steps LockExpression(std::string_view label, Word item)
{
    return ExpressionStep("EXPRESION_" + InCapitals(label), "LOCK", label, item);
}

Steps FreeExpression(Word item)
{
    return ExpressionStep("LIBERA_EXPRESION", "UNLOCK", "", item);
}

Steps Mask(Word who, Word mask)
{
    return Make("ACTIVA_MASK_" + ThingName(who), "MASK", "START", who.Text(), [=](Task &task) { task.MovieName = mask; });
}

Steps Unmask(Word who)
{
    return Make("DESACTIVA_MASK_" + ThingName(who), "MASK", "END", who.Text());
}

// --- clips that are no things

Steps ShowClip(Word clip)
{
    return OnClip("MUESTRA_" + ThingName(clip), "VISIBLE", true, clip);
}

Steps HideClip(Word clip)
{
    return OnClip("OCULTA_" + ThingName(clip), "VISIBLE", false, clip);
}

Steps PoseClip(Word clip, std::string_view label)
{
    return OnClip("GSTOP_" + ThingName(clip) + "_" + InCapitals(label), "GOTOANDSTOP", "", clip,
                  [frame = Word(label)](Task &task) { task.FrameLabel = frame; });
}

Steps PlayClip(Word clip, std::string_view label)
{
    return OnClip("GPLAY_" + ThingName(clip) + "_" + InCapitals(label), "GOTOANDPLAY", "", clip,
                  [frame = Word(label)](Task &task) {
                      task.FrameLabel = frame;
                      task.SyncMode = "SYNC";
                  });
}

Steps TurnClip(Word clip, double degrees, double frames)
{
    return OnClip("ROTA_" + ThingName(clip), "ROTATE_TWEEN", "", clip, [=](Task &task) {
        task.RotationDelta = degrees;
        task.TweenFrames = frames;
    });
}

// --- carried things

Steps Gain(Word item)
{
    return Make("GANA_" + item.Text(), "INVENTORY", "ITEM", "ADD", [=](Task &task) { task.ItemName = item; });
}

Steps Gain(std::initializer_list<Word> items)
{
    Steps steps = Gain(*items.begin());
    for (auto item = items.begin() + 1; item != items.end(); ++item)
        steps.push_back(And(Gain(*item)).front());
    return steps;
}

Steps Lose(Word item)
{
    return Make("PIERDE_" + item.Text(), "INVENTORY", "ITEM", "DROP", [=](Task &task) { task.ItemName = item; });
}

Steps Caption(Word item, std::string_view text)
{
    return OnItem("CAMBIA_INFO_" + item.Text(), "INFO", text, item);
}

Steps ChangeLook(Word item, std::string_view label)
{
    return OnItem(item.Text() + "_" + InCapitals(label), "GRAPH_FRAME", label, item);
}

Steps ShowBar()
{
    return Make("MUESTRA_INVENTARIO", "INVENTORY", "VISIBLE", true);
}

Steps HideBar()
{
    return Make("OCULTA_INVENTARIO", "INVENTORY", "VISIBLE", false);
}

Steps Drag()
{
    return Make("DELIVER", "INV_DRAG");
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

Steps ChangeMusic(Word name)
{
    return Make("CHANGE_MUSIC_" + InCapitals(name), "SCENE", "CHANGE_MUSIC", "", [=](Task &task) { task.SoundName = name; });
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
