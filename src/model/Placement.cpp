/*
 * Puts characters into rooms, at the start and during play. AssignStartScenes comes first, as it
 * settles the start room by which Bind later finds the main character; BindMovieCharacters then
 * probes the walks and poses every character in each room that has a clip of it.
 * MoveCharacterToScene keeps a character's room, item and clip in step, and ChangeCharacterScene
 * adds what is seen: showing, hiding and blocking the floor.
 */
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/MovieCharacter.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "runtime/Clip.h"

void Engine::AssignStartScenes()
{
    for (const MovieCharacter *character : MovieCharacters) {
        Scene *scene = FindScene(character->StartScene);
        // The first start character with an existing room decides, unless a start room has been
        // set already.
        if (scene && character->StartCharacter && StartSceneName.empty())
            StartSceneName = scene->Name;
        MoveCharacterToScene(character->MovieName, scene, false);
    }
}

void Engine::MoveCharacterToScene(std::string_view clipName, Scene *scene, bool updateGroup)
{
    MovieCharacter *character = FindMovieCharacter(clipName);
    // The room must hold a clip of this name directly in its movie; otherwise the character keeps
    // its old room.
    Clip *clip = character && scene ? scene->Movie->Child(clipName) : nullptr;
    Item *item = Item::Of(clip);
    if (!item)
        return;
    // Moving to the room it is already in takes one off and adds it again, so the count stays
    // right.
    if (character->CurrentScene)
        character->CurrentScene->nVisibleChars--;
    scene->nVisibleChars++;
    character->CurrentScene = scene;
    character->CurItem = item;
    character->CurMovie = clip;
    item->MovieCharacter = character;
    if (SceneGroup *group = updateGroup ? FindSceneGroupFor(clipName, scene->Name) : nullptr)
        group->SetCurrentScene(scene->Name);
}

void Engine::ChangeCharacterScene(std::string_view clipName, Scene *scene, bool refreshTerrain, bool hideInOldScene)
{
    const MovieCharacter *character = FindMovieCharacter(clipName);
    Scene *old = character ? character->CurrentScene : nullptr;
    // A missing room is fatal only for a character that is in some room; one that is nowhere is
    // passed over.
    if (!scene && old)
        return StopEngine(std::string(clipName) + " is to go to a room that does not exist");
    if (!character || !scene)
        return;
    bool isLed = curScene->Personaje && curScene->Personaje->Name() == clipName;
    // Blocks or frees the floor under the character in a room. The one the player leads is left
    // out, and the room's own CurCharacterItem may be freed here but not blocked.
    auto blockBase = [&](Scene &room, bool block) {
        Item *item = room.FindItemByMovieName(clipName);
        if (item && refreshTerrain && !isLed && !(block && item == room.CurCharacterItem))
            SetItemBaseBlocked(room, *item, block, true);
    };

    // If it is in that room already, only the showing below is done.
    if (old != scene) {
        MoveCharacterToScene(clipName, scene);
        if (Clip *left = old && hideInOldScene ? old->FindMovie(clipName) : nullptr) {
            left->SetVisible(false);
            blockBase(*old, false);
        }
    }
    if (Clip *here = scene->FindMovie(clipName)) {
        blockBase(*scene, true);
        here->SetVisible(true);
        // Only full transparency is undone; a clip at 0.5 keeps it.
        if (here->Alpha() == 0)
            here->SetAlpha(1);
    }
}

namespace {
void Bind(MovieCharacter &character, Scene &scene, Item &item)
{
    if (character.StartScene == scene.Name) {
        item.StartScene = true;
        character.CurrentScene = &scene;
        character.CurMovie = item.mc;
        character.CurItem = &item;
    }
    // The item may have been marked as a start scene before, so this test is not part of the one
    // above.
    if (item.StartScene && character.StartCharacter) {
        item.StartCharacter = true;
        if (scene.Name == Engine::StartSceneName)
            Engine::MainCharacterClipName = item.mc->Name();
    }
    // Done in every room with a clip of the character, not only where it starts, so that it has
    // its pose wherever it turns up.
    scene.PlaceCharacter(item.ID, character.Expresion, character.Position, scene.Movie->Child(character.StartPointName),
                         character.StartOrientation);
}
}

void Engine::BindMovieCharacters()
{
    for (Scene *scene : Scenes)
        for (Item *item : scene->Characters)
            if (scene->ProximityOnBind && item->ProximityOnBind)
                ProcessProximity(*item->mc);

    for (MovieCharacter *character : MovieCharacters) {
        bool probed = false; // its first clip tells which walks it has
        for (Scene *scene : Scenes)
            for (Item *item : scene->Characters) {
                if (item->MovieCharacter != character)
                    continue;
                if (!probed) {
                    // This must come before the lateral probe, which may clear SingleLateral; the
                    // front and back probe does nothing once that is false.
                    ProbeFrontBackWalk(*character, *item->mc);
                    ProbeLateralWalk(*character, *item->mc);
                    probed = true;
                }
                Bind(*character, *scene, *item);
            }
    }
}

namespace {
// The walk "Walk_Front" with the alias "Corre" gives "Walk_Front@Corre"; without an alias the name
// stays as it is.
std::string WalkLabel(const MovieCharacter &character, std::string_view walk)
{
    return std::string(walk) + (character.WalkAlias.empty() ? "" : "@" + character.WalkAlias.Text());
}
}

void Engine::ProbeLateralWalk(MovieCharacter &character, Clip &clip)
{
    // A label for a second side means that both sides are drawn and none has to be mirrored.
    character.SingleLateral = !clip.HasLabel(WalkLabel(character, "Walk_Lateral_D"));
    clip.Stop();
}

void Engine::ProbeFrontBackWalk(MovieCharacter &character, Clip &clip)
{
    if (!character.SingleLateral)
        return;
    int frame = clip.Frame();
    auto frameAfter = [&](std::string_view walk) { // a label that it lacks leaves it where it is
        if (int found = clip.GetDrawing()->LabelFrame(WalkLabel(character, walk)))
            frame = found;
        return frame;
    };
    int lateral = frameAfter("Walk_Lateral");
    frameAfter("Walk_Front");
    // Each missing label keeps the frame found before it. With Walk_Lateral on 10 and the other
    // two missing, the last result is still 10, and the character has no front or back walk. With
    // Walk_Front on 20 and only Walk_Back missing it is 20, and the flag stays unset.
    if (frameAfter("Walk_Back") == lateral)
        character.NoFrontBackWalk = true;
    clip.Stop();
}
