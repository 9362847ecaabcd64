/*
 * Keeps groups of rooms in which one is current, and answers which group a room belongs to.
 * AddSceneGroup makes a group at the first mention of its id and adds to it afterwards; the name
 * index serves lookups by id, while lookups by character and room walk the list.
 */
#include "model/SceneGroup.h"
#include "model/Engine.h"
#include "model/NameIndex.h"
#include "model/Registries.h"
#include "model/Registry.h"
#include "runtime/Clip.h"
#include <algorithm>

void SceneGroup::AddScene(Word scene, Word character, bool callDelayIntro)
{
    Scenes.push_back({scene, character, callDelayIntro});
    // The first room added is the current one until SetCurrentScene is called; PreviousScene stays
    // empty till then.
    if (Scenes.size() == 1)
        CurrentScene = scene;
}

bool SceneGroup::HasScene(Word scene) const
{
    return std::any_of(Scenes.begin(), Scenes.end(), [&](const Entry &entry) { return entry.Scene == scene; });
}

bool SceneGroup::GetCallDelayIntro(Word scene) const
{
    // A room may be listed once for each of several characters; the first entry decides here,
    // which is why ClearCallDelayIntro clears all of them.
    auto found = std::find_if(Scenes.begin(), Scenes.end(), [&](const Entry &entry) { return entry.Scene == scene; });
    return found != Scenes.end() && found->CallDelayIntro;
}

bool SceneGroup::GetCurrentCallDelayIntro() const
{
    return CurrentScene && GetCallDelayIntro(*CurrentScene);
}

void SceneGroup::ClearCallDelayIntro(Word scene)
{
    for (Entry &entry : Scenes)
        if (entry.Scene == scene)
            entry.CallDelayIntro = false;
}

void SceneGroup::AssignGroupToScenes()
{
    for (const Entry &entry : Scenes)
        if (Scene *scene = Engine::FindScene(entry.Scene))
            scene->SceneFamilyVar = ID;
}

void SceneGroup::SetCurrentScene(Word scene)
{
    // Must come before the next line, which overwrites the room being left.
    PreviousScene = CurrentScene;
    CurrentScene = scene;
    Engine::LastSceneGroupUsed = ID;
}

// --- all of them

namespace {
NameIndex<SceneGroup> groups;
}

void Engine::AddSceneGroup(Word group, Word scene, Word character, bool callDelayIntro)
{
    SceneGroup *found = FindSceneGroup(group);
    if (!found) {
        found = &Register(SceneGroups, group);
        groups.Add(group, *found);
    }
    found->AddScene(scene, character, callDelayIntro);
}

SceneGroup *Engine::FindSceneGroup(std::string_view id)
{
    return groups.Find(id);
}

SceneGroup *Engine::FindSceneGroupFor(std::string_view character, std::string_view scene)
{
    for (SceneGroup *group : SceneGroups)
        for (const SceneGroup::Entry &entry : group->Scenes)
            if (entry.Character == character && entry.Scene == scene)
                return group;
    return nullptr;
}

SceneGroup *Engine::FindSceneGroupOfScene(std::string_view scene)
{
    // With a leading character only an exact pair of character and room counts: a miss gives null
    // and does not fall back to the last group used.
    if (curScene->Personaje)
        return FindSceneGroupFor(curScene->Personaje->Name(), scene);
    SceneGroup *last = FindSceneGroup(LastSceneGroupUsed);
    return last && last->HasScene(scene) ? last : nullptr;
}
