#pragma once
#include "model/Engine.h"
#include "model/Records.h"
#include "model/Scene.h"
#include "rooms/Steps.h"
#include "text/Translations.h"

class Clip;

// How the words of the kit become steps.
using Details = std::function<void(Task &)>;

Steps Make(std::string name, Word type, Word subType = {}, Value what = "", Details details = {});
Steps Lasting(Steps steps); // it takes time, though not all of its kind do
Steps Also(Steps steps, Details more);
Details Turning(std::optional<Facing> facing, Details more = {}); // at its end
std::string InCapitals(std::string_view label);                   // "EstiraManoPerfil" to "ESTIRA_MANO_PERFIL"
std::string ThingName(std::string_view clip);                     // "mcManoPared" is MANO_PARED, "mcGuiaPozo" POZO

std::vector<Listener> ListenersOf(Word hers, const std::vector<Feeling> &others, const std::vector<Person> &nods);

// Arrows and people are in many rooms. Their full names end in the room's: FLECHA_ABAJO_CUARTO_SALA.
Word FullName(Word thing);
Word SequenceName(Word room, Word sequence); // "FINAL" is DELAY_CUARTO_ABUELA_FINAL; what begins with DELAY_ is whole
Clip *ClipOf(Word thing);                    // in the room whose script runs

// Gives a caption, remark or choice of this room its other languages.
template <class Message> void Translate(Message &message, std::string_view spanish)
{
    Translations::Add(message, spanish, Engine::curScene->Name);
}
