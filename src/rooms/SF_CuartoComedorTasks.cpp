#include "rooms/Room.h"

// The dining room of the old house, between stairs and kitchen.
void SF_CuartoComedorTasks::BuildTasks()
{
    Room room("CUARTO_COMEDOR", {.SortByRules = true});
    room.Sequence("INTRO") = {Dummy()};
    room.Characters({Tamsel});

    room.Exit("FLECHA_ABAJO", Front, "CUARTO_ESCALERA", "mcFlechaAbajo.mcTarget", Back);
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_COCINA", "mcFlechaAbajo.mcTarget", Back);

    room.SortRule("FLECHA_ABAJO", {"FLECHA_ABAJO", "FLECHA_DERECHA"});
}
