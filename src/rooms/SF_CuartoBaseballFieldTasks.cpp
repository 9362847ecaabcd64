#include "rooms/Room.h"

// Most of its story is still to be told. What can be won here lies about, and the pole becomes a fishing rod.
void SF_CuartoBaseballFieldTasks::BuildTasks()
{
    StandIn("CUARTO_BASEBALL_FIELD", {Tamsel, Pitcher, Fielder},
            {"DERROTO_BASEBALL", "HINT_AGARRO_BAT_PISO", "HINT_ENTRO_CAMPO_BASEBALL", "HINT_GANO_BASEBALL", "HINT_USO_BAT_BOLA"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"AUX_BASE2", "AUX_BASE1", "AUX_BASE3", "BALL_BASEBALL", "AUX_BASE4", "STAND_RIGHT", "STAND_LEFT"}, [](Room &room) {
                auto pole = room.Add("GARROCHA");
                pole.WhenTapped() = {PickUp("GARROCHA", Right, "AgachaPerfil", "Un palo delgado")};
                pole.WhenJoined("SOGA_CUADRO") = {
                    Decide({If(Has("SOGA_CLIP"), "LUNCHER"), Else("LUNCHER_2")}),
                    {"LUNCHER", AtOnce()}, // its hook hangs on the line already
                    Then(Lose("SOGA_CUADRO")),
                    And({"RAMA_CAÑA_CAÑA", ChangeLook("GARROCHA", "Caña")}),
                    And({"CAMBIA_INFO_RAMA_CAÑA", Caption("GARROCHA", "Una caña de pescar")}),
                    And(SetFlag("ARMO_CAÑA")),
                    And(SetFlag("HINT_ARMO_CANA_PESCAR_DOS")),
                    {"LUNCHER_2", AtOnce()},
                    Then(Lose("SOGA_CUADRO")),
                    And({"RAMA_CAÑA_CON_SOGA", ChangeLook("GARROCHA", "Con_Soga")}),
                    And({"CAMBIA_INFO_RAMA_CAÑA_2", Caption("GARROCHA", "Un palo con hilo de pescar")}),
                    And(SetFlag("RAMA_SOGA")),
                    And(SetFlag("HINT_ARMO_HILO_CANA")),
                };
                pole.WhenJoined("CLIP") = {
                    Decide({If(Has("RAMA_SOGA") && Has("DOBLO_CLIP"), "LUNCHER"), Else("PANEL")}),
                    Say("Buena idea, pero antes hay que hacer algo."),
                    AtOnce(),
                    Then(Lose("CLIP")),
                    And({"RAMA_CAÑA_CAÑA", ChangeLook("GARROCHA", "Caña")}),
                    And(SetFlag("ARMO_CAÑA")),
                    And({"CAMBIA_INFO_RAMA_CAÑA", Caption("GARROCHA", "Una caña de pescar")}),
                    And(SetFlag("HINT_ARMO_CANA_PESCAR")),
                };
                room.PickUp("SOMBRERO", Right, "AgachaPerfil", "Un sombrero");
                room.PickUp("OLLA", Right, "AgachaPerfil", "Una olla");
                room.PickUp("BANCO", Right, "AgachaPerfil", "Un banquito");
                room.PickUp("SALVAVIDAS", Right, "AgachaPerfil", "Un chaleco salvavidas");
            });
}
