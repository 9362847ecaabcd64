/*
 * Sets up the street with a front door that opens once. Until then AUX_PUERTA_FRONTIS takes the
 * taps and FLECHA_ARRIBA is hidden; the key swaps the two, and the arrow leads into the house. The
 * other exits don't depend on the door.
 */
#include "rooms/Room.h"

// The street before the old house. Granny's key opens the front door for good.
void SF_CuartoFrontisTasks::BuildTasks()
{
    Room room("CUARTO_FRONTIS",
              {.WalkStep = 160, .ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true});
    room.WhenGameBegins() = {Dummy(), Then(Gain("LLAVE_ABUELA"))};
    room.Characters({Tamsel});

    // The numbers run from 1 to 10, giving POSTES_FRONTIS1 to POSTES_FRONTIS10, the names the sort
    // rule below uses. Each post is added and hidden at once.
    for (int i = 1; i <= 10; i++) { // the fence that once stood here
        const std::string post = "POSTES_FRONTIS" + std::to_string(i);
        room.Scenery(post);
        room.HideAtFirst({post});
    }
    room.Scenery("VEREDA_FRONTIS");
    room.Scenery("PARED_FRONTIS");
    // The hint flag serves as the door's state here: once the door is open, the stone gets no
    // answer.
    room.Scenery("CASA_FRONTIS").WhenUsed("PIEDRA2") = {
        Decide({If(HasNot("HINT_ABRIO_PUERTA_FRONTIS"), "PANEL")}),

        Say("Mejor no, papá tiene contados los vidrios. Con una llave no se rompe nada."),
    };

    Thing door = room.Add("AUX_PUERTA_FRONTIS");
    // FLECHA_ARRIBA is still hidden at this point and serves only as the place to walk to.
    door.WhenTapped() = {
        WalkToThing("FLECHA_ARRIBA", Back),
        Then({"CHAR_GSTOP_ESTIRA_MANO_ESPALDA", Pose(Her, "EstiraManoEspalda").Wait(10)}),
        Then(Face(Back)),
        And({"MSJ_PANEL", Say("Cerrada. Solo le hace caso a la llave de la abuela Tufkin.")}),
    };
    // The closed door's target has to go when the arrow appears, or both would lie at the same
    // spot. The key is not taken from her.
    door.WhenUsed("LLAVE_ABUELA") = {
        WalkToThing("FLECHA_ARRIBA", Back),
        Then(Pose(Her, "EstiraManoEspalda").Wait(10)),
        Then(Hide("AUX_PUERTA_FRONTIS")),
        And(PlaySound("puerta_quita_seguro")),
        And(Pose("CASA_FRONTIS", "Abierta")),
        And(Face(Back)),
        And(Show("FLECHA_ARRIBA")),
        And(SetFlag("HINT_ABRIO_PUERTA_FRONTIS")),
    };
    room.Carried("LLAVE_CASA", "Una llave"); // the back door knows it, but nobody has it

    room.Exit("FLECHA_ARRIBA", Back, "CUARTO_PASADIZO_SALA", "mcFlechaDerecha.mcTarget", Left);
    room.Exit("FLECHA_ARRIBA3", Back, "CUARTO_ARBOL_GATO", "mcFlechaDerecha.mcTarget", Left);
    // Written out by hand because she walks to mcGuiaSube and not to the arrow itself. The way
    // back from the Pelnikovs sets her down at the same guide.
    room.Add("FLECHA_DERECHA").WhenTapped() = {
        WalkTo("mcGuiaSube", Right),
        Then(GoTo("CUARTO_FACHADA_PELNIKOV", "mcFlechaIzquierda.mcTarget", Right)),
    };

    room.HideAtFirst({"FLECHA_ARRIBA"});

    room.SortRule("ARBOL_FRONTIS", {"VEREDA_FRONTIS", "PARED_FRONTIS", "POSTES_FRONTIS9", "POSTES_FRONTIS7", "POSTES_FRONTIS2",
                                    "POSTES_FRONTIS4", "POSTES_FRONTIS8", "POSTES_FRONTIS10", "POSTES_FRONTIS6",
                                    "POSTES_FRONTIS3", "POSTES_FRONTIS1", "FLECHA_ARRIBA", "FLECHA_DERECHA", "POSTES_FRONTIS5",
                                    "CASA_FRONTIS"});
}
