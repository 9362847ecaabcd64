#pragma once
#include "model/Texts.h"
#include <map>
#include <string>
#include <string_view>

// What the player reads is written in Spanish where it is used: in room scripts and drawings. The other languages stand beside
// it in tables, one for each room and screen, with the Spanish text first in its row.
namespace Translations {
// Reads every table in a folder; from then on drawings show their words in the player's language. An error line or "".
std::string Load(const std::string &folder);

// In all languages, as the table of that room or screen has it, else as it is said everywhere. Null when neither has it: the
// same Spanish words can be formal in one room and familiar in another.
const Texts *Find(std::string_view spanish, std::string_view table);
std::string OfRoom(std::string_view spanish); // what the current room's script says, in the player's language

// All that a table says, by its name: "CUARTO_COCO" is texts/CUARTO_COCO.tsv.
using Table = std::map<std::string, Texts, std::less<>>;
const std::map<std::string, Table, std::less<>> &Tables();
const std::string &Head(); // the first row of them all: the names of the languages

// Gives the other languages to a caption, panel or choice that has its Spanish text.
template <class Message> void Add(Message &message, std::string_view spanish, std::string_view table)
{
    if (const Texts *texts = Find(spanish, table))
        for (size_t language = 1; language < texts->size(); language++)
            message.AddMessage((*texts)[language]);
}
}
