#pragma once
#include "model/InputRules.h"
#include "model/Parts.h"
#include "runtime/Geometry.h"
#include "runtime/Value.h"
#include <optional>
#include <vector>

struct Item;
struct Scene;
struct Task;

// A character, whatever room shows it: the clips of one instance name are the same person.
struct MovieCharacter : Object, InputRules
{
    static constexpr char SavedLetter = 'O';
    MovieCharacter(Word movieName, Scene &scene);

    Word MovieName;

    // --- how it begins a new game
    Word StartScene;
    bool StartCharacter = false; // the one the player leads
    Word Expresion = "Normal";
    Word Position = "Front";               // or a pose
    Word StartPointName, StartOrientation; // a guide where it stands then, and "POSITIVE" or mirrored; empty: as drawn

    // --- its drawings
    Word DrawnOrientation = "LEFT"; // where the clip looks when it is not mirrored
    bool SingleLateral = true;      // one walk to the side, mirrored for the other
    bool NoFrontBackWalk = false;
    double WalkSize = 0; // for which their steps are drawn: larger, they walk faster; 0: always alike
    Word WalkAlias;      // another set of walks and stands: "Walk_Front@Corre"
    std::optional<Word> PanelAlign, WalkFacing;
    bool ProcessProximity = true; // it shrinks with distance

    // --- where it is
    Scene *CurrentScene = nullptr;
    Item *CurItem = nullptr;
    Clip *CurMovie = nullptr;

    // --- its walk
    bool swWalking = false;
    Task *WalkTask = nullptr;
    std::vector<Point> Path;          // in room coordinates, the destination first
    int curWalking = -1;              // the point it stands on; counts down
    Word curWalkMode;                 // "Front", "Back" or "Lateral"
    std::optional<Word> LastWalkMode; // in capitals
    int VWalkCounter = 0, HWalkCounter = 0;
    double MouseX = -1, MouseY = -1; // the destination itself
    void StopWalking();

    std::vector<ClipCondition> PartConditions;
    void AddConditionalPart(std::string_view partPath, std::string_view condition);
    void UpdateConditionalParts();
};

namespace Engine {
void AssignStartScenes();   // while loading: everyone to their start room ...
void BindMovieCharacters(); // ... and into its clips
void MoveCharacterToScene(std::string_view clipName, Scene *scene, bool updateGroup = true);
// In play: it is seen there from now on.
void ChangeCharacterScene(std::string_view clipName, Scene *scene, bool refreshTerrain, bool hideInOldScene);
void ProbeLateralWalk(MovieCharacter &character, Clip &clip);
void ProbeFrontBackWalk(MovieCharacter &character, Clip &clip); // before the lateral one
}
