/*
 * Sets up a crossing: the scene of her arrival through the tree, three things to pick up and five
 * ways out. Three exits name the spot where she arrives in the next room, and two hand her over to
 * that room's intro.
 */
#include "rooms/Room.h"

// Behind the small door lies the witch's world. This is where its ways meet; three things for later lie about.
void SF_CuartoArbolPuertaTasks::BuildTasks()
{
    Room room("CUARTO_ARBOL_PUERTA",
              {.WalkStep = 60, .ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true});
    room.WhenGameBegins() = {
        Gain({"PLUMON_NEGRO", "SOGA02", "MIEL_ABUELA"}),
        And(PassHints("HINT_ABRIO_CAJA_ARBOL")),
        And(ShowHintButton()),
    };
    // The door closes only when her clip of coming out has ended. She speaks after ORIENTA_FRONT,
    // the label of Face(Front), so that she has turned to us first.
    room.Sequence("INTRO") = {
        {"DUMMY", AtOnce()}, // she is seen at the tree from the first frame on
        Then(PutAt(Tamsel, "mcGuiaArbol")),
        And(GoTo("CUARTO_ARBOL_PUERTA").Wait(20)),
        And(Play(Tamsel, "SaleArbol")),
        Then(Play("PUERTA_ARBOL", "Cierra")),
        And(Face(Front)),
        After("ORIENTA_FRONT",
              Say("La bruja se hizo un mundo nuevo, enterito. Y seguro que lo llenó de trampas. Vamos con cuidado.",
                  {.ClickSkips = false, .Feels = "Preocupado"})),
    };
    room.Characters({Tamsel});

    room.Scenery("PUERTA_ARBOL");
    room.PickUp("CONTROL", Back, "AgachaEspalda", "El control del guante");
    room.PickUp("HIERBA_INV", Right, "AgachaPerfil", "Un manojo de hierba fresca");
    room.PickUp("CAMARA_INV", Left, "AgachaPerfil", "Una cámara de fotos");

    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_FACHADA", "mcFlechaDerecha.mcTarget");
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_COCO", "mcFlechaIzquierda.mcTarget");
    // She leaves towards the back but arrives at a right-hand arrow, so this exit names a second
    // facing.
    room.Exit("FLECHA_ARRIBA_IZQUIERDA", Back, "CUARTO_BASEBALL_ENTRANCE", "mcFlechaDerecha.mcTarget", Left);
    room.ExitToIntro("FLECHA_ARRIBA_DERECHA", Right, "CUARTO_DUENDES");
    room.ExitToIntro("FLECHA_ABAJO", Front, "CUARTO_JARDIN_ANIMALES");

    // All nine things set up above have their place in this order.
    room.SortRule("FLECHA_ABAJO", {"FLECHA_ABAJO", "HIERBA_INV", "FLECHA_DERECHA", "FLECHA_IZQUIERDA", "CAMARA_INV", "CONTROL",
                                   "PUERTA_ARBOL", "FLECHA_ARRIBA_IZQUIERDA", "FLECHA_ARRIBA_DERECHA"});
}
