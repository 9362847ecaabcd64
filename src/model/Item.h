#pragma once
#include "model/Parts.h"
#include "model/Records.h"
#include "model/Texts.h"
#include "model/WalkGrid.h"
#include "model/Word.h"
#include "runtime/Geometry.h"
#include "runtime/Value.h"
#include <optional>
#include <vector>

struct Friend;
struct MovieCharacter;
struct Scene;
struct SortRule;
struct Voice;

// One thing of a room: anything drawn that matters, every character, the floor, and some that are only names.
// Carried, it stays the same item.
struct Item : Object
{
    static constexpr char SavedLetter = 'I';
    Item(Clip *clip, std::string_view id, char tipo);

    Word ID;   // in capitals
    char Tipo; // W thing or character, T floor; without clip: M taps, I inventory, S start and D delayed sequences, A "ANY"
    Clip *mc;
    ::Scene *Scene = nullptr;
    Word ExportMovieName; // class of its clip, of which the inventory makes copies

    // --- characters
    bool IsCharacter = false;
    ::MovieCharacter *MovieCharacter = nullptr;
    bool StartScene = false, StartCharacter = false; // stands here, is led by the player, in a new game
    bool ActiveCharacter = false;                    // the one the player leads in this room
    bool IsTalker = false;                           // a thing with a talking head
    bool Frozen = false;                             // keeps its pose
    Word NormalExpresion = "Normal", LockedExpresion;
    Word FaceToFaceAction; // side on which it last walked up to someone: "WALK_CHARACTER_RIGHT" ...
    bool ProximityOnBind = true;
    bool SincroSize = false; // takes the size of the same character in the room left behind ...
    Word SincroSizeFilter;   // ... except from these

    // --- words
    Texts Messages;
    Word PanelAlign;
    std::optional<bool> AdjustPanelPosition;
    bool AdjustPanelWidth = true;
    bool RefreshPanel = false;
    ::Voice *Voice = nullptr;

    // --- ways of using it
    std::vector<Friend *> Friends;
    Friend *MouseFriend = nullptr, *InventoryFriend = nullptr,
           *AnyFriend = nullptr;                   // tapped, tapped in the bar, anything used on it
    std::vector<DragCombination> DragCombinations; // what it can be used on
    std::optional<Word> FamilyName;

    // --- taps
    bool HasMouseEvents = false;
    bool MouseEventsDisabled = false; // by its room script
    bool MustActivateEvents = false;  // a mark in games saved by other releases
    bool MouseBlocked = false, MouseClickBlocked = false, DropBlocked = false;

    // --- carried
    bool InInventory = false, Used = false;
    int InvMultipleCount = 0;
    std::optional<Word> Owner;
    bool ForceOwner = false, AllOwners = false;
    bool AlwaysFirstInInventory = false, AlwaysSecondInInventory = false, AlwaysThirdInInventory = false;

    // --- as drawn. Numbers of an item without clip mean nothing and are saved as none.
    double StartX = 0, StartY = 0, StartWidth = 0, StartHeight = 0, StartXScale = 1, StartYScale = 1, StartAlpha = 1;
    int InitialFrame = 0;
    Value curGraphFrame = "Normal"; // label or number

    // --- depth
    Rect Bounds; // of mcBlock or mcGraph, in the room
    std::vector<Clip *> FrontParts;
    bool HasFrontCompuesto = false; // more than one
    double Front_xMin = 0, Front_xMax = 0, Front_yMin = 0, Front_yMax = 0;
    double Front_yxMin = 0, Front_yxMax = 0; // tops of the leftmost and the rightmost part
    double Front_m = 0, Front_b = 0;         // the line through them: y = m x + b
    Word ComplexFront_Type;                  // "SLASH" or "BACK_SLASH"
    bool UseComplexFrontLine = true;
    std::optional<Word> FrontAlias;
    Item *FrontAliasItem = nullptr;
    bool HaveRule = false;
    Word RuleName;
    ::SortRule *SortRule = nullptr;
    Word SortType = "NONE"; // "FRONT": the walking character stands in front of it, "BACK": behind
    bool SortValidated = false;
    std::optional<bool> HitGraph;
    bool HitCharacterSortRule = false, HitCharacterSortRuleDirect = false, HitCharacterSortRuleIndirect = false;
    bool HitFrontVisibility = false;
    bool SortAsCharacter = false, AlwaysForward = false, AlwaysBackward = false;

    // --- where it stands on the floor
    bool AlwaysWalkable = false;
    bool BlockWalkOnBase = true;
    bool BaseBlocked = false; // the cells under it are closed
    bool MapBase = true;
    bool ReScanBase = false;
    bool PerformBaseCache = true, BaseCached = false;
    std::vector<Cell> BaseCache; // the cells under it
    std::string ZipBaseCacheBuffer;
    std::vector<Item *> WalkItemBases; // bases it has lifted to get through
    bool CheckingWalkItemBases = false;
    struct Scan // of the base's shape, a few rows at a time
    {
        Clip *BaseMovie = nullptr;
        int BaseColLeft = 0, BaseColRight = 0, BaseRowTop = 0, BaseRowBottom = 0, BaseScanRow = 0;
        bool ScanningBase = false;
    } Scan;

    std::vector<Clip *> ProximityClips; // measure its size instead of the room's lines
    std::vector<ClipCondition> PartConditions;

    // --- what room scripts call
    Friend *AddFriend(std::string_view name);
    void AddMessage(std::string_view text) { Messages.emplace_back(text); } // the next language
    void AddConditionalPart(std::string_view partPath, std::string_view condition);
    void SetProximityClips(std::string_view names);
    ::Voice *CreateVoice(Word id);
    void EnableMouseEvents(bool force = false);
    void DisableMouseEvents(bool force = false);

    // --- while loading
    void LinkFriends();
    void InitFriendCounters();
    bool PrepareFriends(); // false: the engine was stopped
    void JoinFamily(Word family);

    // --- in play
    static Item *Of(const Clip *clip); // whose clip or graph that is; none: nobody's
    std::string Where() const;         // "CUARTO_COCO, PALMERA", for messages
    Clip *Graph() const;               // its mcGraph, which taps hit and tasks drive. In a character without one, mcBlock
    const std::string &Caption() const { return Shown(Messages); }
    // The face with which it takes what is said, over all others. Its clip keeps it: so a saved game does.
    Word Feels() const;
    void Feel(Word face); // none: the others show again
    Friend *GetFriend(Word name) const;
    void HideHelperClips();
    void RestoreStartState();
    static constexpr double FarAway = .53; // who is smaller takes longer steps, when they are drawn: "Walk_Lateral@Lejos"
    void PlayWalk(std::string_view direction = {}); // "Front", "Back@Corre" ...: the next turn of its walk
    void UpdateConditionalParts();

    // --- bounds and fronts (Bounds.cpp)
    Clip *Block() const; // its outline on the floor: mcBlock, or the graph of a thing that sorts like a character
    bool UpdateBounds(); // false: the engine was stopped
    void BuildFrontLine();
    void ComputeFrontLine();
    // Whether the character stands in front of it: its clip mcBlock, and where that lies in the room.
    bool IsInFrontOf(Clip &block, const Rect &blockRect, bool strict = false);
    bool HitsFront(Clip &clip) const;
    std::string EncodeBaseCache() const;         // "row;first column;count|..."
    void DecodeBaseCache(std::string_view text); // an empty text changes nothing
};
