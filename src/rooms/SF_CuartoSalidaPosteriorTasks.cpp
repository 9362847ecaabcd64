/*
 * Sets up a garden room with a locked door, two leaves to collect and the ways out. Both leaves
 * share one story, TakeLeaf, and the flags it sets let the second leaf know that the first is
 * already taken. Joining the leaves swaps them for the single thing DOS_HOJAS.
 */
#include "rooms/Room.h"

// Behind the old house. Two brown leaves lie on the grass: joined, they will be the ears of the doll. The back door stays shut.
static Steps TakeLeaf(Name leaf, Name taken, Name otherTaken)
{
    // The last step has neither Then nor And, so only the Decide leads to it. If HOJA_MUNECO2 is
    // taken first, AGARRO_HOJA_DOS is set, AGARRO_HOJA_UNO is still missing and no hint is given.
    // Taking HOJA_MUNECO1 afterwards finds the other flag and sets HINT_AGARRO_DOS_HOJAS. The
    // order of picking doesn't matter.
    return {
        PickUp(leaf, Right, "AgachaPerfil", "Una hoja marrón"),
        And(SetFlag(taken)),
        And(Decide({If(Has(otherTaken), "ADD_HINT_AGARRO_DOS_HOJAS")})),
        {"ADD_HINT_AGARRO_DOS_HOJAS", SetFlag("HINT_AGARRO_DOS_HOJAS")},
    };
}

void SF_CuartoSalidaPosteriorTasks::BuildTasks()
{
    Room room("CUARTO_SALIDA_POSTERIOR", {.SortByRules = true});
    // This runs when the game begins, not when she comes here, so she carries LLAVE_ABUELA long
    // before she sees this door.
    room.WhenGameBegins() = {Dummy(), Then(Gain("LLAVE_ABUELA"))};
    room.Sequence("INTRO") = {Dummy()};
    room.Characters({Tamsel});

    // Makes ARBUSTO1 to ARBUSTO4, the names that the sort rule at the end lists.
    for (int i = 1; i <= 4; i++)
        room.Scenery("ARBUSTO" + std::to_string(i));
    room.Scenery("PARED_SALIDA_POSTERIOR");
    room.Scenery("BARANDA_FRENTE_SALIDA_POSTERIOR").AlwaysForward();

    Thing door = room.Add("PUERTA_SALIDA_POSTERIOR");
    door.WhenTapped() = {
        Walk(Right),
        Then(Pose(Her, "EstiraManoPerfil").Wait(20)),
        Then(Say("Cerrada por dentro. Habrá que dar la vuelta a la casa.")),
        And(Face(Right)),
    };
    door.WhenUsed("LLAVE_CASA") = {
        Walk(Right),
        Then(Pose(Her, "EstiraManoPerfil").Wait(20)),
        Then(Say("No es esta llave. La cerradura ni la saluda.")),
        And(Face(Right)),
    };
    door.WhenUsed("LLAVE_ABUELA") = {
        {"CAMINAR_TARGET", Walk(Right)},
        Then(Pose(Her, "EstiraManoPerfil").Wait(10)),
        Then(Say("Esta llave no abre aquí. Es la de la puerta principal.")),
        And(Face(Right)),
    };

    Thing leaf = room.Add("HOJA_MUNECO2");
    // The two flags trade places between the leaves: each call gives its own first and the other's
    // second. With the same order in both, the hint for two leaves would come at the wrong time.
    leaf.WhenTapped() = {TakeLeaf("HOJA_MUNECO2", "AGARRO_HOJA_DOS", "AGARRO_HOJA_UNO")};
    leaf.WhenJoined("HOJA_MUNECO1") = {
        Lose("HOJA_MUNECO1"),
        And(Lose("HOJA_MUNECO2")),
        And(Gain("DOS_HOJAS")),
        And(SetFlag("HINT_JUNTO_DOS_HOJAS")),
    };
    Thing otherLeaf = room.Add("HOJA_MUNECO1");
    otherLeaf.WhenTapped() = {TakeLeaf("HOJA_MUNECO1", "AGARRO_HOJA_UNO", "AGARRO_HOJA_DOS")};
    // A single leaf refuses the tape. DOS_HOJAS is a thing of its own, so this answer doesn't
    // apply to it.
    for (const Thing &one : {leaf, otherLeaf})
        one.WhenJoined("TAPE") = {Say("¡Buena idea! Pero las orejas vienen de a dos. Juntemos primero dos hojas.")};

    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_JARDIN", "mcFlechaAbajo.mcTarget", Back);
    // Slips.cpp lists this arrow among those never shown, which spares it the search for a tap
    // that reaches it.
    room.Add("FLECHA_DERECHA").WhenTapped() = {Walk(Right)}; // it never shows: there is nothing on that side
    room.Exit("FLECHA_ABAJO", Front, "CUARTO_ARBOL_GATO", "mcFlechaArriba.mcTarget");

    room.HideAtFirst({"FLECHA_DERECHA"});

    room.SortRule("PARED_SALIDA_POSTERIOR",
                  {"BARANDA_FRENTE_SALIDA_POSTERIOR", "PARED_SALIDA_POSTERIOR", "FLECHA_ABAJO", "FLECHA_IZQUIERDA",
                   "FLECHA_DERECHA", "ARBUSTO1", "ARBUSTO4", "ARBUSTO3", "ARBUSTO2"});
}
