#include "rooms/Room.h"

// The garden behind the old house. Two paths join its upper level, before the orchard, and the lower one, behind the house. Only
// the arrows of the level where she is are seen, and only its floor takes taps. They appear a moment after she has come there:
// earlier, a double tap would hit them.
static Steps GoDown(ClipName guide)
{
    return {
        {"GSTOP_BLOCK_WALK_NORMAL", PoseClip("mcBlockWalk", "2")}, // saved games know it by its old name
        Then(Hide("FLECHA_ARRIBA")),
        And(Hide("FLECHA_ABAJO_I_JARDIN")),
        And(Hide("FLECHA_ABAJO_D_JARDIN")),
        And({"CAMINAR", WalkTo(guide, Front).Wait(6)}),
        Then(Show("FLECHA_ARRIBA_D_JARDIN")),
        And(Show("FLECHA_ARRIBA_I_JARDIN")),
        And(Show("FLECHA_ABAJO")),
    };
}

static Steps GoUp(ClipName guide)
{
    return {
        {"GSTOP_BLOCK_WALK_3", PoseClip("mcBlockWalk", "Normal")},
        Then(Hide("FLECHA_ABAJO")),
        And(Hide("FLECHA_ARRIBA_I_JARDIN")),
        And(Hide("FLECHA_ARRIBA_D_JARDIN")),
        And({"CAMINAR", WalkTo(guide, Back).Wait(6)}),
        Then(Show("FLECHA_ARRIBA")),
        And(Show("FLECHA_ABAJO_D_JARDIN")),
        And(Show("FLECHA_ABAJO_I_JARDIN")),
    };
}

void SF_CuartoJardinTasks::BuildTasks()
{
    Room room("CUARTO_JARDIN", {.WalkStep = 50, .SortByRules = true});
    room.Characters({Tamsel});

    room.Scenery("ARBOL_SECO");
    room.Scenery("MURO_JARDIN");
    room.Scenery("OBJETO_JARDIN1");

    room.Add("FLECHA_ABAJO_I_JARDIN").WhenTapped() = {GoDown("mcGuiaBajaI")};
    room.Add("FLECHA_ABAJO_D_JARDIN").WhenTapped() = {GoDown("mcGuiaBajaD")};
    room.Add("FLECHA_ARRIBA_I_JARDIN").WhenTapped() = {GoUp("mcGuiaSubeI")};
    room.Add("FLECHA_ARRIBA_D_JARDIN").WhenTapped() = {GoUp("mcGuiaSubeD")};
    room.Exit("FLECHA_ARRIBA", Back, "CUARTO_MANZANAS", "mcFlechaAbajo.mcTarget");
    room.Exit("FLECHA_ABAJO", Front, "CUARTO_SALIDA_POSTERIOR", "mcFlechaIzquierda.mcTarget", Right);

    room.HideAtFirst({"FLECHA_ARRIBA_I_JARDIN", "FLECHA_ARRIBA_D_JARDIN", "FLECHA_ABAJO"});

    room.SortRule("OBJETO_JARDIN1",
                  {"FLECHA_ABAJO", "OBJETO_JARDIN1", "FLECHA_ARRIBA_D_JARDIN", "FLECHA_ARRIBA_I_JARDIN", "FLECHA_ABAJO_D_JARDIN",
                   "FLECHA_ABAJO_I_JARDIN", "MURO_JARDIN", "ARBOL_SECO", "FLECHA_ARRIBA"});
}
