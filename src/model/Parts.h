#pragma once
#include "model/Word.h"
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

class Clip;

// A part of a drawing that shows only while the story is at a certain point: a doll's ears once they are sewn on.
struct ClipCondition
{
    ClipCondition(std::string_view partPath, std::string_view condition); // "mcGraph.mcOrejas"; "HAVE@PUSO_OREJAS;DONTHAVE@..."

    struct Clause
    {
        Word Type; // "HAVE", "DONTHAVE", "ORIENTATION", "DYNVAR"; any other always holds
        Word Name;
        Word Value; // of a variable
    };
    std::string PartPath; // from the owner's clip down, or from the root
    std::vector<Clause> Clauses;

    bool CheckConditions(const Clip *clip) const; // all must hold. Only a character has a clip whose orientation counts
    // Shows or hides the part in all these clips of its owner; missing ones are passed over.
    void Apply(const Clip *oriented, std::initializer_list<Clip *> owners) const;
};

namespace Engine {
// Shows and hides the parts anew: of all whose clip plays, or by force of all.
void RefreshConditionalParts(bool force);
void RefreshSceneCharacters();       // those that stand visibly in the current room
void RefreshSceneConditionalParts(); // when loading ends
void RefreshAfterStoryChange();      // a flag or variable is another one now
}
