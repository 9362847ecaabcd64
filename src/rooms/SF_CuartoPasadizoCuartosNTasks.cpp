/*
 * Sets up two doors that can't be opened, with one shared answer for both, and the way back to the
 * stairs.
 */
#include "rooms/Room.h"

// The corridor above the stairs, with two bedrooms that stay locked.
static Steps TryDoor(ClipName guide)
{
    return {
        {"CAMINAR_PUERTA_TAMSEL", WalkTo(guide, Back)},
        Then(Pose(Her, "EstiraManoEspalda").Wait(10)),
        Then(Say("Cerrada con llave. Aquí arriba ya no duerme nadie. Sigamos abajo.")),
        And(Face(Back)),
    };
}

void SF_CuartoPasadizoCuartosNTasks::BuildTasks()
{
    Room room("CUARTO_PASADIZO_CUARTOS_N", {.SortByRules = true});
    room.Characters({Tamsel});

    room.Scenery("BARANDA_PASADIZO_CUARTOS_N");
    Thing parents = room.Add("AUX_PUERTA_PADRES");
    parents.WhenTapped() = {TryDoor("mcGuiaPuerta")};
    // Trying the key plays the same steps as a tap. Nothing here takes the key from her, so she
    // keeps it for other doors.
    parents.WhenUsed("LLAVE_ABUELA") = {TryDoor("mcGuiaPuerta")};
    Thing hers = room.Add("AUX_PUERTA_TAMSEL");
    hers.WhenTapped() = {TryDoor("mcGuiaPuertaTamsel")};
    hers.WhenUsed("LLAVE_ABUELA") = {TryDoor("mcGuiaPuertaTamsel")};
    room.Exit("FLECHA_ABAJO", Front, "CUARTO_ESCALERA", "mcGuiaSubirEscalera");

    room.SortRule("BARANDA_PASADIZO_CUARTOS_N", {"BARANDA_PASADIZO_CUARTOS_N", "FLECHA_ABAJO"});
}
