#pragma once
#include "model/Word.h"
#include "runtime/Value.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Clip;
struct Task;

// How far the story is: flags that are set or not, variables with a text, and the hints that follow from them.
namespace Engine {
inline std::vector<Word> Actions; // the flags that are set, in the order in which they were

// Every change shows and hides conditional parts at once, even when it changes nothing.
void AddAction(Word name); // a name that an event watcher waits for is its signal and is not kept
void RemoveAction(Word name);
void AddActions(std::string_view names); // joined by ";"
void RemoveActions(std::string_view names);
bool HasAction(Word name);
bool CheckActionConditions(std::string_view conditions); // "HAVE@OTRO_MUNDO;DONTHAVE@...": all must hold

struct DynamicVar
{
    Word Name;
    std::string Value;
};
inline std::vector<DynamicVar> DynamicVars;

void SetVar(const Value &name, const Value &value);                             // kept as text
std::optional<std::string> GetVar(std::string_view name, Task *task = nullptr); // also "DRAGGED_ITEM", "TARGET", "TARGET_ITEM"
void DeleteVar(std::string_view name);                                          // stays when a clip follows it

// Clips whose frame is the value of a variable (VarClips.cpp).
void BindClipToVar(Clip &clip, Word variable);
void RefreshVarClips(std::string_view variable = {}); // none: all
bool HasVarClips(std::string_view variable);

// One step of the story that the player can be helped with.
struct Hint
{
    Word Flag;       // set when it is done
    Word Conditions; // any of these, joined by ";", does it too: a flag, or "IN_INVENTORY@" and an item
    Word Related;    // flags of hints that are shown along with it
    bool Shown = false;
    int Views = 0; // each tells more
};
inline std::vector<Hint> Hints; // in the order of the story: number n is frame n of the hint clip
inline int curHintIndex = 0;    // number of the first step not done; 0: none found yet

void AddHint(Word flag, Word conditions = {}, Word related = {});
int FindHint(std::string_view flag); // its number, or 0
void FindCurrentHint();
void ShowHint();
bool HintShown(std::string_view flag);
void UpdateInventoryHints();
}
