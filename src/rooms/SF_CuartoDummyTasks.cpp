#include "rooms/Room.h"

// The crossroads: left to the hall, up to the mirror, right to the well, down to the water. What lies here is used there.
void SF_CuartoDummyTasks::BuildTasks()
{
    Room room("CUARTO_DUMMY", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.Sequence("INTRO") = {Dummy()};

    room.Characters({Tamsel});
    room.PickUp("MESA_POZO", Right, "EstiraManoPerfil", "Una mesa de madera");
    room.PickUp("ELASTICO", Right, "AgachaPerfil", "Una cuerda elástica");

    Thing clip = room.Add("CLIP");
    clip.WhenTapped() = {PickUp("CLIP", Back, "AgachaEspalda", "Un clip de metal")};
    clip.WhenTappedInBar() = {
        {"DECIDE_MENU", Decide({If(HasNot("DOBLO_CLIP"), "MENU1"), Else("DELIVER")})},

        {"MENU1", Choose({{"Doblar", "LUNCHER"}, {"Agarrar", DragIt}})},

        AtOnce(),
        Then(SetFlag("DOBLO_CLIP")),
        And(ChangeLook("CLIP", "Doblado")),
        And(Caption("CLIP", "Un clip doblado")),
        And(SetFlag("HINT_DOBLO_CLIP")),

        Drag(),
    };

    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_CASTILLO", "mcFlechaDerecha.mcTarget");
    room.ExitToIntro("FLECHA_ARRIBA", Back, "CUARTO_ESPEJO");
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_POZO", "mcFlechaIzquierda.mcTarget");
    room.ExitToIntro("FLECHA_ABAJO", Front, "CUARTO_COFRE");
}
