#pragma once
#include "interaction/InputRules.h"
#include "model/Word.h"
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
//         Decide({If(Has("PUSO_OREJAS"), "SALUDA"), Else("PANEL")}), // the first line begins it
//
//         {"PANEL", Say("Así no se fía nadie.")},                    // this one waits until it is called by its name
//
//         {"SALUDA", WalkTo("mcGuiaHueco", Left)},
//         Then(SetFlag("HINT_SALUDO")),                              // after the line above
//         And(Show("CONEJO")),                                       // along with the line above, and later in the same frame
//         After("SALUDA", Hide("MUNECO_ZORVE")),                     // after the step of that name
//     };
//
// Saved games find steps by their names. A step that others follow or call has its name in front; the others are named by what
// they do ("MUESTRA_CONEJO" shows the rabbit), and a second of the same name ends in "_2".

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

    std::string Name;
    bool HasOwnName = false; // in front of it
    Word Type, SubType;
    Value What;
    std::function<void(Task &)> Details;
    double Frames = 0;
    std::vector<Word> Calls; // names that it may call
};

// What one line stands for: a step, or the few that a pattern is made of.
class Steps : public std::vector<Step>
{
public:
    Steps(Step step) : std::vector<Step>{std::move(step)} {}
    Steps(std::string_view name, Steps steps);
    Steps(std::initializer_list<Steps> lines);

    Steps Wait(double frames) &&; // this long after it is done, before others follow
};

Steps Then(Steps steps);
Steps And(Steps steps);
Steps After(Word name, Steps steps);
Steps AfterBoth(Word name, Word other, Steps steps);
Steps AfterEither(Word name, Word other, Steps steps);

enum class Facing
{
    Left,
    Right,
    Front,
    Back
};
using enum Facing;
Word FacingWord(Facing facing);               // "LEFT" ...
std::string ThingName(std::string_view clip); // "mcManoPared" is MANO_PARED, "mcGuiaPozo" POZO

constexpr char Her[] = "CURRENT_CHARACTER"; // whom the player leads

// --- turns of the story
struct Condition
{
    std::string Text;
};
Condition Has(std::string_view flag);
Condition HasNot(std::string_view flag);
Condition operator&&(const Condition &one, const Condition &other);

struct Branch
{
    std::string Condition;
    Word Name;
};
constexpr char Nothing[] = "NADA"; // a branch that leads nowhere
Branch If(const Condition &condition, Word name);
Branch Else(Word name);
Steps Decide(std::initializer_list<Branch> branches); // the first that holds

Steps SetFlag(Word flag);
Steps ClearFlag(Word flag);
Steps SetVar(Word name, std::string_view value);
Steps WaitForFlag(Word flag, int frames); // not longer than that
Steps PassHints(Word flag);               // as if the story had come to this hint
Steps Dummy();                            // nothing: others follow it
Steps Launcher();                         // the same, but what follows begins at once
Steps Next(Word room, Word sequence);     // begins when this story has ended
Steps Beside(Word room, Word sequence);   // runs beside it, and the player may act
Steps EndBeside(Word room, Word sequence);
Steps Call(std::string_view function); // "mcCuartoCofre.HandleClick"
Steps EndGame(Word screen);

// --- walking
Steps Walk(Facing facing);                              // to the thing that was tapped
Steps WalkTo(Word guide, Facing facing, Word who = {}); // she, or the character of that clip
Steps WalkToThing(Word item, Facing facing);
Steps WalkUpTo(Word whom, Word who, Word guide); // face to face, as far away as the guide is from the other
Steps OnFoot(Steps walk);                        // even to an exit
Steps WalkAs(Word who, Word style);              // another set of walks: "Corre"
Steps Face(Facing facing, Word item = {});

// --- what is seen of things and people
Steps Show(Word item);
Steps Hide(Word item);
Steps Pose(Word item, std::string_view label); // it stands still there
Steps Play(Word item, std::string_view label); // to the end
Steps PutAt(Word item, Word guide);
Steps MoveToMark(Word item); // to where its animation has left it
Steps Fade(Word item, double from, double to, double frames);
Steps Dim(Word item, double percent);
Steps KeepInFront(Word item, bool keep);
Steps KeepBehind(Word item, bool keep);
Steps BringToFront(Word item);
Steps FreeFloor(Word item); // one can walk where it stands
Steps BlockFloor(Word item);
Steps Expression(std::string_view label, Word item = {});
Steps LockExpression(std::string_view label, Word item = {}); // in every room
Steps FreeExpression(Word item = {});
Steps Mask(Word who, Word mask);
Steps Unmask(Word who);

// --- clips of a room or screen that are no things
Steps ShowClip(Word clip);
Steps HideClip(Word clip);
Steps PoseClip(Word clip, std::string_view label);
Steps PlayClip(Word clip, std::string_view label);
Steps TurnClip(Word clip, double degrees, double frames);

// --- carried things
Steps Gain(Word item);
Steps Gain(std::initializer_list<Word> items);
Steps Lose(Word item);
Steps Caption(Word item, std::string_view text);
Steps ChangeLook(Word item, std::string_view label);
Steps ShowBar();
Steps HideBar();
Steps Drag(); // picks up what was tapped in the bar

// --- words and sounds
struct Panel
{
    double ExtraWidth = 0, DeltaX = 0, DeltaY = 0;
    bool ClickSkips = true, BlockSkip = false;
    Word MovieName, PanelAlign; // it stands at a guide, and how
    std::optional<bool> AdjustPanelPosition;
};
Steps Say(std::string_view text, const Panel &panel = {});
Steps Say(Word who, std::string_view text, const Panel &panel = {});
Steps Talk(Word line); // a dialogue, from that line on
Steps PlaySound(Word name);
Steps PlaySoundToEnd(Word name);
Steps PlaySoundAlone(Word name, double framesIfSilent); // to its end, without any other
Steps ChangeMusic(Word name, Word room = {});           // from now on; of another room, without a sound
Steps ResumeMusic();

// --- rooms
Steps GoTo(Word room, Word entry = {}, std::optional<Facing> facing = {});
Steps Unseen(Steps change); // behind a screen: the room's music does not begin yet
Steps GoBack();
Steps Bring(Word who, Word room); // the character of that clip
Steps Lead(Word who);             // the player leads that character now
Steps Zoom(Word frame);
Steps ZoomSlowly(Word frame, double frames);
Steps ZoomBack(Word room = {});

// --- what the player may do
struct MenuSteps
{
    Word Eye, Mouth, Hand;
};
Steps Menu(const MenuSteps &calls);
struct Option
{
    std::string_view Text;
    Word Name; // the step that it calls, or DragIt
};
constexpr char DragIt[] = "DRAG_ACTION";
Steps Choose(std::initializer_list<Option> options);
Steps Screen(Word clip, std::string_view label);
Steps LockInput(const InputRules &rules);
Steps LockAllInput();
Steps FreeInput();
Steps TakeTaps(Word item);
Steps IgnoreTaps(Word item);
Steps TakeNoMoreTaps(Word item);
Steps ShowHintButton();
Steps HideHintButton();

// --- patterns
Steps PickUp(Word item, Facing facing, std::string_view pose, std::string_view caption); // the thing itself was tapped
Steps Leave(Facing facing, Word room, Word entry, std::optional<Facing> arriving = {});  // by the exit that was tapped
Steps AdvertBreak();
