#include "rooms/Room.h"

// The kitchen of the old house, between dining room and mirror corridor.
void SF_CuartoCocinaTasks::BuildTasks()
{
    Room room("CUARTO_COCINA", {.WalkStep = 20, .SortByRules = true});
    room.Characters({Tamsel});

    room.Exit("FLECHA_DERECHA", Right, "CUARTO_ESPEJO_DIA", "mcFlechaAbajo.mcTarget", Back);
    room.Exit("FLECHA_ABAJO", Front, "CUARTO_COMEDOR", "mcFlechaDerecha.mcTarget", Left);

    room.SortRule("FLECHA_IZQUIERDA", {"FLECHA_ABAJO", "FLECHA_DERECHA"});
}
