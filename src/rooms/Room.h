#pragma once
#include "model/SortRule.h"
#include "rooms/Rooms.h"
#include "rooms/Steps.h"

struct Friend;
struct Item;

// How a room is written: SF_CuartoFachadaAbuelaTasks.cpp is a short one that has a bit of everything, and Steps.h tells how
// stories are told. What is drawn of it is art/rooms/mcCuartoFachadaAbuela.svg, where a thing has the name of its clip: SOGA_INV
// is mcSogaInv. Its texts are written in Spanish here, the other languages beside it in texts/CUARTO_FACHADA_ABUELA.tsv.
//
// Names are short for what belongs to this room: things, exits ("FLECHA_ABAJO"), people (Granny), sequences ("FINAL"). Things of
// another room have their full names ("FLECHA_ABAJO_CUARTO_SALA"), and its sequences follow the room's.
//
// A slip is told with room, thing and step: by the compiler, or by the command "build" of build/drive, which names all that does
// not exist. The tests in tests/rooms/ know the texts that are still to be translated, and look at what is drawn.

// What happens on an occasion. It is given its lines: thing.WhenTapped() = {...}
class Story
{
public:
    Story(Friend &way, Word begins = "START") : way(way), begins(begins) {}
    Story(const Story &) = delete;
    void operator=(std::initializer_list<Steps> lines) const;

private:
    Friend &way;
    Word begins; // how its first step is marked
};

// Something in a room, or somebody.
class Thing
{
public:
    explicit Thing(Item &item) : item(item) {}

    Story WhenTapped() const;
    Story WhenTappedInBar() const;
    Story WhenUsed(Name carried) const; // that carried thing on this one, which lies in the room
    Story WhenJoined(Name other) const; // both are carried

    // How it is drawn among the others, and what stands in the way.
    const Thing &AlwaysBackward() const;
    const Thing &AlwaysForward() const;
    const Thing &AlwaysWalkable() const;
    const Thing &HitFrontVisibility() const;
    const Thing &PanelAlign(Word words) const;
    const Thing &ProximityClips(std::string_view names) const;                       // a person's size there, joined by ";"
    const Thing &PartWhile(std::string_view part, const Condition &condition) const; // "mcGraph.mcSombrero" shows only then

private:
    Item &item;
};

struct RoomSettings
{
    double WalkStep = 15; // percent by which people shrink with distance
    bool ReleaseNearBases = true, FreeTargetPointIfBlocked = true;
    bool SortByRules = false, SortByDefaultRule = true, SortAtStart = true;
};

struct Line
{
    Who Speaker;
    std::string_view Text;
    double DeltaX = 0;
    Word Expression = "Normal"; // of the one whom the player leads, whoever speaks
    Word ExpressionAfter = {};  // else that lasts until the next line
    bool ClickSkips = true;
    Name Flag = {};                  // set when it has been said
    std::vector<Feeling> Faces = {}; // as for Say: how they take it,
    std::vector<Person> Nods = {};   // and who agrees
};

// Builds a room. Scripts keep this order: how a game begins here, the sequences that others launch, the people, the things and
// the exits, what is hidden, and the depth order. Saved games know all of it by name, so that something new can stand anywhere.
class Room
{
public:
    explicit Room(Name name, const RoomSettings &settings = {});

    Story WhenGameBegins(); // for developers: players begin in the parents' sitting room

    // Afterwards("FINAL") and the like begin it. The old ones have no room in their name, and are written whole:
    // "DELAY_ATRAPA_COFRE".
    Story Sequence(Name name);
    void ListWordsOfScreens(Name sequence);                    // of poster, notes and lose screen, as panels that nothing plays
    void Countdown(Name name, int seconds, Name sequence);     // between StartCountdown and StopCountdown
    void Watch(Name name, ClipName zone, Name sequence);       // whether she steps into that clip, from StartWatching on
    void Characters(std::initializer_list<Person> characters); // who can be here
    Thing Character(Person character);                         // one of them who answers, or who only stands here

    Thing Add(Name id, std::string_view caption = "");
    Thing Scenery(Name id, std::string_view caption = ""); // takes no taps, but things can be used on it
    Thing Carried(Name id, std::string_view caption);      // only ever lies in the bar
    Thing PickUp(Name id, Facing facing, std::string_view pose, std::string_view caption, Steps meanwhile = {});

    // The entry is a clip in the other room.
    void Exit(Name arrow, Facing facing, Name room, ClipName entry, std::optional<Facing> arriving = {});
    void ExitToIntro(Name arrow, Facing facing, Name room); // the other room's sequence "INTRO" leads in

    void DrawnBy(Name id, ClipName clip); // before it is added, when its clip has another name

    void HideAtFirst(std::initializer_list<std::string_view> things);  // or clips: "mcGuiaPozo"
    ::SortRule &SortRule(Who name, std::initializer_list<Who> things); // frontmost first
    void Dialogue(Name name, std::initializer_list<Line> lines);       // its lines are called name_1, name_2 ...

private:
    Item &Delayed(); // holds the sequences
    Friend *start;
    Item *delayed = nullptr;
};
