#include "rooms/Room.h"

// The mirror room from behind the glass, left for right. A painted knight holds a golden key and whoever reaches for it; a
// fishing rod gets it out of his hand.
void SF_CuartoEspejoDentroTasks::BuildTasks()
{
    Room room("CUARTO_ESPEJO_DENTRO", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.Sequence("INTRO") = {Dummy()};

    room.Characters({Tamsel});

    Thing painting = room.Add("CUADRO_CABALLERO");
    painting.WhenTapped() = {
        WalkTo("mcGuiaCuadro", Back),
        Then(Hide(Her)), // she is seen in the painting's clip
        And(Play("CUADRO_CABALLERO", "Quita_Llave").Wait(30)),
        Then(LoseGame("CuadroCaballero",
                      {
                          Pose("CUADRO_CABALLERO", "Normal"),
                          Show(Her),
                          PutAt(Her, "mcGuiaVeylaDentro"),
                          Face(Front),
                      })),
    };
    painting.WhenUsed("GARROCHA") = {
        Decide({If(HasNot("ARMO_CAÑA"), "PANEL"), If(HasNot("PESCO_LLAVE"), "CAMINAR_CAÑA_LLAVE")}), // he has only one key

        Say("Buena idea, pero así este palo todavía no pesca nada."),

        WalkTo("mcGuiaCañaLlave", Right),
        Then(Hide(Her)),
        And(Play("CUADRO_CABALLERO", "Pesca_Llave")),
        Then(Show(Her)),
        And(Gain("LLAVE_ESPEJO")),
        And(SetFlag("PESCO_LLAVE")),
        And(Play("CUADRO_CABALLERO", "Se_Va")),
        Then(SetFlag("HINT_AGARRO_LLAVE_CABALLERO")),
        And(Pose("CUADRO_CABALLERO", "Vacio")),
        Then(TakeNoMoreTaps("CUADRO_CABALLERO")),
    };
    painting.WhenUsed("PLUMA") = {
        Decide({If(HasNot("PESCO_LLAVE"), "PANEL")}),

        Say("Está pintado. Las cosquillas le resbalan."),
    };
    room.Carried("LLAVE_ESPEJO", "Una llave dorada");

    Thing mirror = room.Add("ESPEJO2");
    mirror.PartWhile("mcGraph.mcElasticoEspejo", Has(Never)); // no rope on this side
    mirror.WhenTapped() = {
        WalkTo("mcGuiaVeylaDentro", Left),
        Then(Hide(Her)), // she leaps in the mirror's clip
        And(Play("ESPEJO2", "Sale_Espejo")),
        Then(Pose("ESPEJO2", "Normal")),
        And(GoTo("CUARTO_ESPEJO", Front)),
        And(SetFlag("HINT_REGRESO_ESPEJO")),
    };
    room.Scenery("JARRON_ESPEJO2");
    room.PickUp("PLUMA", Right, "AgachaPerfil", "Una pluma");
}
