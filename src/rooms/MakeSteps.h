#pragma once
#include "rooms/Steps.h"

// How the words of the kit become steps.
using Details = std::function<void(Task &)>;

Steps Make(std::string name, Word type, Word subType = {}, Value what = "", Details details = {});
Steps Also(Steps steps, Details more);
Details Turning(std::optional<Facing> facing, Details more = {}); // at its end
std::string InCapitals(std::string_view label);                   // "EstiraManoPerfil" to "ESTIRA_MANO_PERFIL"
