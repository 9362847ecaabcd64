#include "rooms/Room.h"

// The old living room. The small door in its wall leads into the other world, and nobody comes back that way.
void SF_CuartoSalaTasks::BuildTasks()
{
    Room room("CUARTO_SALA", {.WalkStep = 70, .SortByRules = true});
    room.Characters({Tamsel});

    room.Scenery("CUADRO_SALA");
    room.Scenery("ESTUFA_SALA");
    room.Scenery("CHIMENEA_SALA");
    room.Scenery("PUERTA_SECRETA_SALA").HitFrontVisibility();

    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_PASADIZO_SALA", "mcFlechaArriba.mcTarget", Front);
    room.Add("FLECHA_ARRIBA").WhenTapped() = {
        OnFoot(Walk(Left)),
        Then(Say("Aquí vamos otra vez. Aguanta, Zorvo.", {.ClickSkips = false, .Feels = "Preocupado"})),
        Then(Hide("FLECHA_ARRIBA")),
        And(Hide(Her)), // she crawls in the drawing of the door
        And(Play("PUERTA_SECRETA_SALA", "Gatea").Wait(5)),
        And(SetFlag("HINT_ENTRO_PUERTA_PEQUENA")),
        After("PUERTA_SECRETA_SALA_GPLAY_GATEA", Afterwards("CUARTO_ARBOL_PUERTA", "INTRO")),
    };

    room.SortRule("NOCHE_SALA",
                  {"FLECHA_IZQUIERDA", "CHIMENEA_SALA", "ESTUFA_SALA", "FLECHA_ARRIBA", "CUADRO_SALA", "PUERTA_SECRETA_SALA"});
}
