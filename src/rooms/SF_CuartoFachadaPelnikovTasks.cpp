#include "rooms/Room.h"

// The house of the Pelnikovs, who moved away: the street ends here.
void SF_CuartoFachadaPelnikovTasks::BuildTasks()
{
    Room room("CUARTO_FACHADA_PELNIKOV", {.SortByRules = true});
    room.Characters({Tamsel});

    room.Scenery("BARANDA");
    room.Add("AUX_PUERTA_PELNIKOV").WhenTapped() = {Say("Los Pelnikov se mudaron, y se llevaron hasta el timbre.")};
    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_FRONTIS", "mcGuiaSube");

    room.SortRule("BARANDA", {"BARANDA", "FLECHA_IZQUIERDA"});
}
