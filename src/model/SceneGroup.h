#pragma once
#include "model/Word.h"
#include "runtime/Value.h"
#include <optional>
#include <vector>

// Rooms that stand for one another: entering the group leads to the one that is current. The present rooms form none.
struct SceneGroup : Object
{
    static constexpr char SavedLetter = 'Z';
    explicit SceneGroup(Word id) : Object(SavedLetter), ID(id) {}

    struct Entry
    {
        Word Scene, Character;
        bool CallDelayIntro = false;
    };
    Word ID;
    std::vector<Entry> Scenes;
    std::optional<Word> CurrentScene, PreviousScene;

    void AddScene(Word scene, Word character, bool callDelayIntro = false);
    bool HasScene(Word scene) const;
    bool GetCallDelayIntro(Word scene) const;
    bool GetCurrentCallDelayIntro() const;
    void ClearCallDelayIntro(Word scene);
    void AssignGroupToScenes();
    void SetCurrentScene(Word scene);
};
