#pragma once
#include "model/InputRules.h"
#include "rooms/People.h"
#include "runtime/Value.h"
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct Task;

// The words in which the rooms tell their stories. One line is one step:
//
//     hole.WhenUsed("MUNECO_ZORVE") = {
//         WalkTo("mcGuiaHueco", Left),                 // the first line begins it
//         Then(Say("¿Hola?")),                         // after the line above
//         And(Show("CONEJO")),                         // along with the line above, and later in the same frame
//         After("PANEL", Hide("MUNECO_ZORVE")),        // after the step of that name
//         Then(Decide({If(Has("PUSO_OREJAS"), "SALE"), // the first branch that holds. Without Else, nothing happens otherwise
//                      Else("SE_ESCONDE")})),
//
//         {"SALE", Play("CONEJO", "sale")}, // waits until it is called by its name
//         And(SetFlag("SALIO_CONEJO")),
//
//         {"SE_ESCONDE", Hide("CONEJO")},
//     };
//
// Who does it comes first: Say(Granny, "..."), WalkTo(Mother, "mcGuiaMama", Left). Where nobody is named, it is she whom the
// player leads. Several steps begin together, and Then waits for the one right above it: what lasts longest stands last.
//
// Saved games find steps by their names. Each has one that says what it does ("MUESTRA_CONEJO" shows the rabbit, PANEL is the
// first remark, PANEL_2 the second); a name of its own stands in front of it, as in the called lines. When several steps begin
// a story or are called together, that name belongs to all of them: it is good for calling, not for After.

struct Step
{
    enum Times
    {
        Alone, // first, or called
        AfterLast,
        BesideLast,
        AfterNamed,
        AfterAnyNamed
    } When = Alone;
    std::vector<Word> Names; // those it comes after

    std::string Name;    // what it does
    std::string OwnName; // that stands in front of it
    Word Type, SubType;
    Value What;
    std::function<void(Task &)> Details;
    double Frames = 0;       // at its end
    bool TakesTime = false;  // also without them
    std::vector<Word> Calls; // names that it may call
    bool Holds = false;      // those that begin together; it does nothing itself
};

// What one line stands for: a step, or the few that a pattern is made of.
class Steps : public std::vector<Step>
{
public:
    Steps(Step step) : std::vector<Step>{std::move(step)} {}
    Steps(Name name, Steps steps);
    Steps(std::initializer_list<Steps> lines);

    Steps Wait(double frames) &&; // this long after it is done, before others follow
};

Steps Then(Steps steps);
Steps And(Steps steps);
Steps After(Name step, Steps steps);
Steps AfterBoth(Name step, Name other, Steps steps);
Steps AfterEither(Name step, Name other, Steps steps);

enum class Facing
{
    Left,
    Right,
    Front,
    Back
};
using enum Facing;
Word FacingWord(Facing facing); // "LEFT" ...

// --- turns of the story
struct Condition
{
    std::string Text;
};
Condition Has(Name flag);
Condition HasNot(Name flag);
Condition operator&&(const Condition &one, const Condition &other);

struct Branch
{
    std::string Condition;
    Name Step;
};
inline constexpr Name Nothing = "NADA"; // a branch that leads nowhere
inline constexpr Name Never = "XXXXXX"; // a flag that nobody ever sets
Branch If(const Condition &condition, Name step);
Branch Else(Name step);
Steps Decide(std::initializer_list<Branch> branches);

Steps SetFlag(Name flag);
Steps ClearFlag(Name flag);
Steps SetVar(Name name, std::string_view value); // "<NAME>" stands for it in labels and clip names
Steps WaitForFlag(Name flag, int frames);        // not longer than that
Steps PassHints(Name flag);                      // as if the story had come to this hint
Steps Dummy();                                   // nothing: a pause, with Wait, or where others meet
Steps AtOnce();                                  // the same, but what follows begins within the tap itself
Steps Call(std::string_view function);           // "mcCuartoCofre.HandleClick"
Steps EndGame(std::string_view label);

// --- sequences, countdowns and watchers, of this room or another one (Room.h says how they are called)
Steps Afterwards(Name sequence); // begins when this story has ended
Steps Afterwards(Name room, Name sequence);
Steps Beside(Name sequence); // runs beside it, and the player may act
Steps Beside(Name room, Name sequence);
Steps EndBeside(Name sequence);
Steps EndBeside(Name room, Name sequence);
Steps StartCountdown(Name name);
Steps StopCountdown(Name name);
Steps StartWatching(Name name);
Steps StopWatching(Name name);

// --- walking
Steps Walk(Facing facing); // to the thing that was tapped
Steps WalkTo(ClipName guide, Facing facing);
Steps WalkTo(Person who, ClipName guide, Facing facing);
Steps WalkPast(Person who, ClipName corner, ClipName guide, Facing facing); // over the corner to the guide, in one go
Steps WalkToThing(Name thing, Facing facing);
Steps WalkUpTo(Person who, Person whom, ClipName guide); // face to face, as far away as the guide is from the other
Steps OnFoot(Steps walk);                                // even to an exit
Steps WalkAs(Person who, std::string_view style);        // another set of walks: "Corre". "": the usual one
Steps Face(Facing facing);
Steps Face(Who who, Facing facing);
Steps LookAt(Name thing); // she turns to it, wherever she stands

// --- what is seen of things and people
Steps Show(Who who);
Steps Hide(Who who);
Steps Pose(Who who, std::string_view label); // it stands still there
Steps Play(Who who, std::string_view label); // to the end
Steps PutAt(Who who, ClipName guide);
Steps SlideTo(Who who, ClipName guide, double frames);
Steps MoveToMark(Who who); // to where its animation has left it
Steps Fade(Who who, double from, double to, double frames);
Steps Sink(Who who, double frames);  // into the ground on which it stands
Steps Throw(Person who, Name thing); // shows it: it flies to where it lies
Steps Dim(Who who, double percent);
Steps KeepInFront(Who who, bool keep = true);
Steps KeepBehind(Who who, bool keep = true);
Steps BringToFront(Who who);
Steps FreeFloor(Who who); // one can walk where it stands
Steps BlockFloor(Who who);
Steps Expression(std::string_view label); // hers lasts until she walks. "Asustado" stays until it is over (tasks/Fright.h)
Steps Expression(Who who, std::string_view label);
Steps LockExpression(std::string_view label); // in every room
Steps LockExpression(Who who, std::string_view label);
Steps FreeExpression(Who who = Her);
Steps Mask(Who who, ClipName mask); // only what lies inside the mask is seen
Steps Unmask(Who who);

// --- clips of a room or screen that are no things
Steps ShowClip(ClipName clip);
Steps HideClip(ClipName clip);
Steps PoseClip(ClipName clip, std::string_view label);
Steps PlayClip(ClipName clip, std::string_view label);
Steps TurnClip(ClipName clip, double degrees, double frames);

// --- carried things
Steps Gain(Name thing);
Steps Gain(std::initializer_list<Name> things);
Steps GainBack(Name thing);         // after a lost game: it lies in the bar where it lay
Steps Give(Person who, Name thing); // hands it to her, and she has it
Steps Lose(Name thing);
// Loses it, and what shows it from now on comes out of her pocket: a thing, or a part of one, "mcGraph.mcLibros".
Steps PutDown(Name carried, Who thing, std::string_view part = {});
Steps Caption(Name thing, std::string_view text);
Steps ChangeLook(Name thing, std::string_view label);
Steps ShowBar();
Steps HideBar();
Steps Drag(); // picks up what was tapped in the bar

// --- words and sounds
struct Feeling
{
    Who Whose;
    Word Face;
};
struct Panel
{
    double ExtraWidth = 0, DeltaX = 0, DeltaY = 0;
    bool ClickSkips = true, BlockSkip = false;
    ClipName MovieName; // it stands at a guide ...
    Word PanelAlign;    // ... and how: "BOTTOM;CENTER"
    std::optional<bool> AdjustPanelPosition;
    std::optional<Facing> Position; // the speaker turns,
    Word Expresion;                 // looks like that,
    Word PanelKind;                 // and speaks in her balloon ("A") or another's ("B")
    // How those who are there take it, whoever speaks, until all is said: the one whom the player leads ("Curioso",
    // "Preocupado", "Triste", "Asustado", "Amargo", "Alegre", or "Normal" again), and others. Who agrees may nod.
    Word Feels;
    std::vector<Feeling> Faces; // {{Mother, "Triste"}, {Granny, "Feliz"}}
    std::vector<Person> Nods;   // {Father, Her}
};
Steps Say(std::string_view text, const Panel &panel = {});
Steps Say(Who who, std::string_view text, const Panel &panel = {});
Steps Talk(Name line); // a dialogue, from that line on
Steps PlaySound(std::string_view name);
Steps PlaySoundToEnd(std::string_view name);
Steps PlaySoundAlone(std::string_view name, double framesIfSilent); // to its end, without any other
Steps ChangeMusic(std::string_view name, Name room = {});           // from now on; of another room, without a sound
Steps ResumeMusic();

// --- rooms
Steps GoTo(Name room, ClipName entry, Facing facing);
Steps GoTo(Name room, Facing facing); // where she stood last, turned
Steps GoTo(Name room, ClipName entry = {});
Steps Unseen(Steps change); // behind a screen: the room's music does not begin yet
Steps GoBack();
Steps Bring(Person who, Name room);
Steps Lead(Person who); // the player leads them now
Steps Zoom(ClipName frame);
Steps ZoomSlowly(ClipName frame, double frames);
Steps ZoomBack(Name room = {});
Steps ZoomBackSlowly(ClipName frame, double frames);

// --- what the player may do
struct MenuSteps
{
    Name Eye, Mouth, Hand;
};
Steps Menu(const MenuSteps &calls);
struct Option
{
    std::string_view Text;
    Name Step; // that it calls, or DragIt
};
inline constexpr Name DragIt = "DRAG_ACTION";
Steps Choose(std::initializer_list<Option> options);
Steps Screen(ClipName clip, std::string_view label);
Steps LockInput(const InputRules &rules);
Steps LockAllInput();
Steps FreeInput();
Steps TakeTaps(Who who);
Steps IgnoreTaps(Who who);
Steps TakeNoMoreTaps(Who who);
Steps ShowHintButton();
Steps HideHintButton();
Steps ShowOptionsButton();
Steps HideOptionsButton();

// --- patterns
// The thing itself was tapped. What else happens before she gets up again stands in meanwhile.
Steps PickUp(Name thing, Facing facing, std::string_view pose, std::string_view caption, Steps meanwhile = {});
Steps Leave(Facing facing, Name room, ClipName entry, std::optional<Facing> arriving = {}); // by the exit that was tapped
Steps AdvertBreak();
// She has lost: the screen of that label shows, and behind it everything is put back for the next attempt.
Steps LoseGame(std::string_view label, std::initializer_list<Steps> putBack);
