#pragma once
#include "model/Word.h"
#include <deque>
#include <string>
#include <string_view>
#include <vector>

struct Item;

// What the heroine says when there is nothing special to say: pools of short remarks, told in turn. The present rooms have none:
// a use of one thing on another that leads nowhere stays without an answer.
namespace Engine {
// Uses of one thing on another that have led nowhere.
struct FailedComboCounter
{
    Item *LastItem = nullptr, *LastTarget = nullptr;
    int nRepeats = 0, MaxRepeats = 1;   // of the same thing on the same target
    int nFailures = 0, MinFailures = 4; // before she says something
    void Process(Item *item, Item *target, bool failed);
    void Reset() { nRepeats = nFailures = 0; }
};
inline FailedComboCounter ComboCounter;
inline bool swCountFailedCombos = false; // the bar tells it of every use
inline bool swComboMessages = false;     // pools with swFailedDropRule go by it

struct Message
{
    std::string Text; // in the player's language
    Word Expresion, Position;
    std::string Spanish;
};

struct MessageGroup
{
    Word Name;
    size_t Num = 0; // the next remark
    std::vector<Message> Remarks;
    bool swFailedDropRule = false; // says something only after several uses that have led nowhere ...
    Word FallbackGroup;            // ... and lets this pool speak when it was always the same one

    void CreateMessage(std::string_view spanish, Word expression = "Normal", Word facing = "Front");
    void Randomize();     // where it begins
    Message GetMessage(); // without text: nothing is said
};
inline std::deque<MessageGroup> MessageGroups;
MessageGroup &GetMessageGroup(Word name); // for room scripts: makes it when there is none
MessageGroup *FindMessageGroup(Word name);
}
