#include "rooms/Room.h"

// Most of its story is still to be told. What other rooms count on is promised. The fishing line lies here.
void SF_CuartoCofreTasks::BuildTasks()
{
    StandIn("CUARTO_COFRE", {Tamsel},
            {"PUERTA_LLAVE_COFRE", "LLAVE_COFRE", "CODIGO_COFRE", "AUX_LLAVE_COFRE", "DELAY_CUARTO_COFRE_INTRO",
             "HINT_ABRIO_COFRE_FUERA", "HINT_AGARRO_LLAVE_COFRE", "HINT_ARMO_PALANCA_COFRE", "HINT_LANZO_ANGUILA_AGUA",
             "HINT_PALANQUEO_COFRE", "HINT_PUSO_OLLA_COFRE", "HINT_PUSO_SALVAVIDAS_COFRE", "HINT_SACO_COFRE_AGUA",
             "HINT_SALTO_AGUA_COFRE", "HINT_VIO_COFRE_CODIGO", "HINT_VIO_SCREEN_CODIGO_COFRE"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"COFRE_BORDE", "AGUA_FRENTE", "PULPO_COFRE", "ANGUILA", "PALANCA_COFRE", "COFRE", "PUERTA_LLAVE_COFRE",
             "LLAVE_COFRE", "CODIGO_COFRE", "COFRE_FUERA"},
            [](Room &room) {
                Thing line = room.Add("SOGA_CUADRO");
                line.WhenTapped() = {PickUp("SOGA_CUADRO", Left, "AgachaPerfil", "Un hilo de pescar")};
                line.WhenJoined("CLIP") = {
                    Decide({If(Has("DOBLO_CLIP"), "LUNCHER"), Else("PANEL")}),

                    Say("Buena idea, pero antes hay que hacer algo."),

                    AtOnce(),
                    Then(Lose("CLIP")),
                    And(ChangeLook("SOGA_CUADRO", "Con_Clip")),
                    And(Caption("SOGA_CUADRO", "Un hilo de pescar con gancho")),
                    And(SetFlag("SOGA_CLIP")),
                    And(SetFlag("HINT_JUNTO_GANCHO_HILO")),
                };
            });
}
