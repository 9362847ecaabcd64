#pragma once
#include "model/SortRule.h"
#include "rooms/Rooms.h"
#include "rooms/Steps.h"

struct Friend;
struct Item;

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

// Something in a room.
class Thing
{
public:
    explicit Thing(Item &item) : item(item) {}

    Story WhenTapped() const;
    Story WhenTappedInBar() const;
    Story WhenUsed(Word carried) const; // that carried thing on this one, which lies in the room
    Story WhenJoined(Word other) const; // both are carried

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
    Word Speaker;
    std::string_view Text;
    double DeltaX = 0;
    Word Expression = "Normal", ExpressionAfter = "Normal"; // of the one whom the player leads
    bool ClickSkips = true;
    Word Flag = {}; // set when it has been said
};

// Builds a room. The order of the calls is the order in which saved games number what they make: first how a game begins here,
// then the sequences that others launch, the characters, the things and the exits, what is hidden, and the depth order.
class Room
{
public:
    explicit Room(Word name, const RoomSettings &settings = {});

    Story WhenGameBegins();                                // for developers: players begin in the parents' sitting room
    Story Sequence(Word name);                             // launched by its name
    void Countdown(Word name, int seconds, Word sequence); // "CONEJO" begins with the flag ACTIVA_TIMER_CONEJO
    void Watch(Word name, Word zone, Word sequence);       // whether she steps into that clip
    void Characters(std::initializer_list<Word> clips);    // who can be here, the heroine first
    Thing Character(Word clip);                            // one who answers

    // A thing has the name of its clip: "SOGA_INV" is mcSogaInv.
    Thing Add(Word id, std::string_view caption = "");
    Thing Scenery(Word id, std::string_view caption = ""); // takes no taps, but things can be used on it
    void PickUp(Word id, Facing facing, std::string_view pose, std::string_view caption);

    // "FLECHA_ABAJO" stands for FLECHA_ABAJO_CUARTO_SALA, on mcFlechaAbajo. The entry is a clip in the other room.
    void Exit(Word arrow, Facing facing, Word room, Word entry, std::optional<Facing> arriving = {});
    void ExitToIntro(Word arrow, Facing facing, Word room); // the other room's "_INTRO" leads in

    void HideAtFirst(std::initializer_list<Word> clips);
    // Frontmost first. The names of exits may be short here too, also in the rule's own.
    ::SortRule &SortRule(Word name, std::initializer_list<Word> things);
    void Dialogue(Word name, std::initializer_list<Line> lines); // its lines are called name_1, name_2 ...

private:
    Item &Delayed(); // holds the sequences
    Friend *start;
    Item *delayed = nullptr;
};

// A room whose story is still to be told. Its things stand there already; those that sort by a rule are named, frontmost first.
void StandIn(Word room, std::initializer_list<Word> characters, const RoomSettings &settings = {},
             std::initializer_list<Word> rule = {});
