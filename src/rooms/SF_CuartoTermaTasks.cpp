#include "rooms/Room.h"

// The boiler room of the old house. From here the only way is back.
void SF_CuartoTermaTasks::BuildTasks()
{
    Room room("CUARTO_TERMA");
    room.Characters({Tamsel});

    room.Scenery("TERMA");
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_ESCALERA", "mcFlechaIzquierda2.mcTarget", Front);

    room.SortRule("FLECHA_DERECHA", {"FLECHA_DERECHA", "TERMA"});
}
