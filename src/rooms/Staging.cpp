#include "model/Task.h"
#include "rooms/MakeSteps.h"
#include "runtime/Text.h"

// What a story has around it: words and sounds, the rooms, and what the player may do meanwhile.

// --- words and sounds

std::vector<Listener> ListenersOf(Word hers, const std::vector<Feeling> &others, const std::vector<Person> &nods)
{
    std::vector<Listener> listeners;
    if (!hers.empty())
        listeners.push_back({Who(Her).Item(), hers});
    for (const auto &[who, face] : others)
        listeners.push_back({who.Item(), face});
    for (Person who : nods)
        listeners.push_back({Who(who).Item(), "", true});
    return listeners;
}

static Steps PanelStep(std::string_view text, const Panel &panel, std::optional<Word> speaker)
{
    const auto listeners = ListenersOf(panel.Feels, panel.Faces, panel.Nods);
    return Make("PANEL", "PANEL", "0", text, Turning(panel.Position, [=](Task &task) {
                    task.ItemName = speaker;
                    if (panel.ExtraWidth)
                        task.ExtraWidth = panel.ExtraWidth;
                    task.DeltaX = panel.DeltaX;
                    task.DeltaY = panel.DeltaY;
                    task.ClickSkips = panel.ClickSkips;
                    task.BlockSkip = panel.BlockSkip;
                    task.MovieName = panel.MovieName;
                    if (!panel.MovieName.empty())
                        task.swCentrePanel = false; // the second brand keeps it there, too
                    if (!panel.PanelAlign.empty())
                        task.PanelAlign = panel.PanelAlign;
                    task.AdjustPanelPosition = panel.AdjustPanelPosition;
                    if (!panel.Expresion.empty())
                        task.Expresion = panel.Expresion;
                    if (!panel.PanelKind.empty())
                        task.PanelKind = panel.PanelKind;
                    task.Listeners = listeners;
                }));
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
    return steps;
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
    return steps;
}

Steps Screen(ClipName clip, std::string_view label)
{
    return Make("SCREEN_" + (clip == ClipName("mcScreen") ? InCapitals(label) : ThingName(clip.Text())), "SCREEN", "", "",
                [=, frame = Word(label)](Task &task) {
                    task.MovieName = clip;
                    task.FrameLabel = frame;
                });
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

Steps ShowOptionsButton()
{
    return Make("SETUP_BUTTON_SHOW", "SETUP_BUTTON", "SHOW");
}

Steps HideOptionsButton()
{
    return Make("SETUP_BUTTON_HIDE", "SETUP_BUTTON", "HIDE");
}
