#pragma once
#include "model/WalkGrid.h"
#include "model/Word.h"
#include "runtime/Geometry.h"
#include "runtime/Value.h"
#include <optional>
#include <vector>

struct Friend;
struct Item;
struct SortRule;
struct Task;

// A room: its clip, the things in it, its floor, its depth order and its music.
struct Scene : Object
{
    static constexpr char SavedLetter = 'E';
    Scene(Word name, Clip &clip, Word ambientSound, double volume = 1);

    Word Name; // "CUARTO_SALA_PADRES"
    Clip *Movie;

    // --- what is in it
    std::vector<Item *> Items;
    std::vector<Item *> Characters;  // those of them that can walk
    std::vector<Item *> BoundsItems; // whose bounds are kept up to date
    std::vector<Item *> PartItems;   // with conditional parts
    Item *MouseItem = nullptr, *InventoryItem = nullptr;
    Friend *StartFriend = nullptr;  // what happens when play begins here
    std::vector<Task *> EventTasks; // its event watchers
    bool HideHitClips = true;       // the zones of these. False: players see them, too

    // --- the character whom the player leads here
    std::optional<Word> CurCharacter;
    Item *CurCharacterItem = nullptr;
    Clip *Personaje = nullptr;
    int nVisibleChars = 0; // characters that are here

    // --- its floor. Rooms without mcWalkRange have none.
    std::optional<Rect> WalkRange;
    CellGrid WalkGrid, TerrainGrid; // what is free now; the floor without anything on it
    Runs WalkGridRuns, TerrainGridRuns;
    double CellWidth = 7, CellHeight = 5;
    bool FineGrid = false;
    bool Mapped = false;
    std::vector<Cell> OpenedCells;
    bool ReleaseNearBases = true, FreeTargetPointIfBlocked = true; // for walks that say nothing else

    // --- distance
    Clip *ProximityLineFront = nullptr, *ProximityLineBottom = nullptr;
    double WalkStep = 15; // percent by which characters shrink from one line to the other
    bool ProximityOnBind = true;

    // --- depth
    std::vector<SortRule *> SortRules;
    SortRule *DefaultSortRule = nullptr;             // the first one
    std::vector<Item *> SortItems, VisibleSortItems; // characters, and what sorts like them
    bool SortByRules = false;
    bool SortByDefaultRule = true;
    bool SortAtStart = true;
    bool HasComplexFronts = false;

    // --- its music, "" for none
    Word AmbientalSound;
    double AmbientalVolume = 1;

    // --- its view
    double OrigX = 0, OrigY = 0, OrigXScale = 1, OrigYScale = 1, OrigWidth = 0, OrigHeight = 0;
    double CurrentX = 0, CurrentY = 0, CurrentXScale = 1, CurrentYScale = 1;
    long NewVersionSube = 0; // when it was last kept or put back
    bool InZoom = false;
    bool MaxDepth = false;
    bool RestoreChildOrder = true; // in saved games
    Word AnimatedMovieName;        // a child on its second frame while the room is current
    Word SceneFamilyVar;           // its group

    // --- things and characters
    void AddItem(Item &item);
    bool HasItem(const Clip &clip, Word id, bool byIdOnly = false) const;
    Item *FindItem(Word id) const;
    Item *FindItemByMovieName(std::string_view name) const;
    Clip *FindMovie(std::string_view path) const;
    void PlaceCharacter(std::string_view itemId, Word expression, Word facing, Clip *startPoint = nullptr, Word mirror = {});
    // A character's standing pose for "LEFT", "FRONT" ... or a label. Without an item: the current character.
    void SetStandFrame(std::string_view facing, Item *item = nullptr, bool force = false, std::string_view framePrefix = "Stand",
                       Task *task = nullptr);
    void ChangeCharacter(Word itemId, bool stay, bool refreshTerrain = true, bool noBlocks = false);
    void ClearCurrentCharacter();
    void ApplyCharacterBlocks();
    void CollectBoundsItems();
    bool UpdateAllBounds(); // false: the engine was stopped

    // --- its clip
    void MoveWalkRangeBelowItems();
    bool CheckDuplicateShapes() const; // true: two shapes of one size lie in it
    void SaveView();                   // its place and size ...
    void RestoreView();                // ... are given back
    void StartScene(bool playMusic);

    // --- music
    void PlaySceneMusic(Word sound = {}, bool keep = false, bool force = false); // without a sound: its own
    void StopSceneMusic();

    // --- floor (WalkGrid.cpp). Points lie in the room, where nothing else is said.
    CellGrid EmptyGrid() const;     // as large as its floor
    Cell CellAt(Point point) const; // it may lie outside the grid
    void InitWalkGrid();
    void ApplyTerrainRuns();
    bool IsWalkablePoint(Point stage, bool checkBlockers) const;
    bool IsCellBlocked(Point point) const;
    bool OpenCellCross(Point point); // lets a walk end on blocked ground; false: it is free
    void CloseOpenedCells();
    void HideWalkBlockers();
    std::string DumpWalkGrid(std::optional<Point> mark = {}) const;
    std::string DumpTerrainGrid(std::optional<Point> mark = {}) const;

    // --- depth (Depth.cpp)
    void CollectSortItems();
    SortRule *AddSortRule(Word name);
    SortRule *GetSortRule(Word name) const;
    void SortDepths();

    // --- conditional parts (Parts.cpp)
    void RefreshConditionalParts();

    void ProcessVoices();
    void ToggleAuxView(); // developers
    void ToggleHitCharView();
};
