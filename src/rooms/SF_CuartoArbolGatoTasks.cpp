#include "rooms/Room.h"

// The yard with Murko's tree, beside the old house: a stone and a stool to take, and two ways out.
void SF_CuartoArbolGatoTasks::BuildTasks()
{
    Room room("CUARTO_ARBOL_GATO", {.WalkStep = 60, .SortByRules = true});
    room.Characters({Tamsel, Zorvo});

    room.Scenery("TRONCO_ARBOL");
    room.PickUp("PIEDRA2", Right, "AgachaPerfil", "Una piedra enorme");
    room.PickUp("BANCO_INV", Back, "AgachaEspalda", "Un banquito cojo");

    room.Exit("FLECHA_ARRIBA", Back, "CUARTO_SALIDA_POSTERIOR", "mcFlechaAbajo.mcTarget");
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_FRONTIS", "mcFlechaArriba3.mcTarget");

    room.SortRule("FLECHA_DERECHA", {"FLECHA_DERECHA", "TRONCO_ARBOL", "FLECHA_ARRIBA"});
}
