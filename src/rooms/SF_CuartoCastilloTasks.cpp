#include "rooms/Room.h"

// The castle's hall. A gargoyle sits opposite the door and jumps on whoever comes in by it. She climbs to the high window
// outside and pushes it off its pedestal with the pole; then the gingerbread man says goodbye, and the way on is free.
void SF_CuartoCastilloTasks::BuildTasks()
{
    Room room("CUARTO_CASTILLO", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {Dummy(), Then(Show("FLECHA_ABAJO_DERECHA"))};

    // --- by the window: she sits in it, and the one who walks about down here is hidden
    room.Sequence("VENTANA") = {
        PutAt(Her, "mcGuiaInicio"), // still outside
        And(GoTo("CUARTO_CASTILLO", Right)),
        And(Hide(Her)),
        And(LockInput({.WalkBlocked = true})),
        And(Show("VEYLA_CASTILLO")),
        And(Show("FLECHA_REGRESA_FACHADA")),
    };
    room.Sequence("REGRESA") = {
        GoTo("CUARTO_FACHADA_CASTILLO", "mcGuiaTrepaFachada"),
        And(SetFlag("HINT_REGRESO_FACHADA")),
        And(Hide("FLECHA_REGRESA_FACHADA")),
        And(Hide("VEYLA_CASTILLO")),
        And(FreeInput()),
        After("A_CUARTO_FACHADA_CASTILLO", Play(Her, "BajaFachada")),
        Then(Face(Front)),
        And(Decide({If(HasNot("MATO_GARGOLA"), "MUESTRA_FLECHA_SUBE_FACHADA")})),

        Show("FLECHA_SUBE_FACHADA"),
    };

    // --- by the door
    room.Sequence("INTRO") = {
        Decide({If(HasNot("MATO_GARGOLA"), "DUMMY"), If(HasNot("HABLO_JENGIBRE"), "DUMMY_2"), Else("A_CUARTO_CASTILLO_3")}),

        {"DUMMY", Hide("FLECHA_IZQUIERDA")},
        And(Pose(Gingerbread, "Triste")),
        And(GoTo("CUARTO_CASTILLO", "mcGuiaInicio", Right)),
        And(Pose(Her, "ParadaGargola1")),
        After("A_CUARTO_CASTILLO", Play("GARGOLA", "Transforma")),
        Then(Pose(Her, "ParadaGargola2")),
        And(Play("GARGOLA", "Transforma2").Wait(10)),
        Then(Hide("GARGOLA")), // its leap is drawn in her clip
        And(Play(Her, "GargolaAtaca").Wait(25)),
        Then(LoseGame("FachadaCastillo3", {Show("GARGOLA"), Pose("GARGOLA", "Normal"), Face(Right),
                                           GoTo("CUARTO_FACHADA_CASTILLO", "mcGuiaInicio", Right)})),

        {"DUMMY_2", Hide("FLECHA_IZQUIERDA")},
        And(Face(Gingerbread, Right)),
        And(GoTo("CUARTO_CASTILLO", "mcGuiaInicio", Right)),
        And(SetFlag("HINT_ENTRO_CASTILLO")),
        After("A_CUARTO_CASTILLO_2", WalkTo(Gingerbread, "mcGuiaInicio2", Right)),
        Then(Face(Left)),
        And(Pose(Her, "ParadaGargola3")),
        Then(Say("¡Buen trabajo! Sin ti seguiríamos ahí afuera.", {.Feels = "Alegre"})),
        Then(Say(Gingerbread, "Un placer, Tamsel. Ahora me voy, antes de que alguien ponga el té. ¡Mucha suerte!",
                 {.DeltaX = -50, .AdjustPanelPosition = true, .Feels = "Triste"})),
        Then(Say("¡Adiós, amigo! ¡Y cuidado con la leche!", {.Feels = "Alegre"})),
        Then(Show("PARED_GARGOLA_AUX")), // he leaves behind that wall
        And(KeepInFront("PARED_GARGOLA_AUX")),
        And(SetFlag("HABLO_JENGIBRE")),
        And(WalkTo(Gingerbread, "mcGuiaSalida", Left)),
        Then(Hide("PARED_GARGOLA_AUX")),
        And(Face(Right)),
        And(Pose(Her, "ParadaGargola1")),
        And(Show("FLECHA_IZQUIERDA")),
        And(Show("FLECHA_ABAJO_DERECHA")),

        {"A_CUARTO_CASTILLO_3", GoTo("CUARTO_CASTILLO", "mcFlechaIzquierda.mcTarget", Right)},
    };

    room.Characters({Tamsel, Gingerbread});
    room.Scenery("BANCO_ESC2");
    room.Scenery("PEDESTAL").PartWhile("mcRastros", Has("MATO_GARGOLA"));
    room.Scenery("VEYLA_CASTILLO");

    // from the window she can look at it in peace
    Thing gargoyle = room.Add("GARGOLA");
    const Steps sway =
        Say("VEYLA_CASTILLO", "Se tambalea. Con algo largo la empujaríamos desde aquí.", {.PanelKind = "A", .Feels = "Curioso"});
    gargoyle.WhenTapped() = {sway};
    gargoyle.WhenUsed("PIEDRA2") = {sway};
    gargoyle.WhenUsed("GARROCHA") = {
        Pose("VEYLA_CASTILLO", "Empuja1").Wait(15),
        Then(Play("VEYLA_CASTILLO", "Empuja2")),
        Then(Pose("VEYLA_CASTILLO", "Empuja3")),
        And(Play("GARGOLA", "Cae").Wait(10)), // there it lies
        Then(Pose("VEYLA_CASTILLO", "Normal")),
        And(Hide("VENTANA_FACHADA")),
        And(Play("GARGOLA", "Desvanece")),
        Then(Hide("GARGOLA")),
        And(SetFlag("MATO_GARGOLA")),
        And(SetFlag("HINT_MATO_GARGOLA")),
    };

    room.Add("FLECHA_REGRESA_FACHADA").WhenTapped() = {Afterwards("REGRESA")};
    room.Scenery("PARED_GARGOLA_AUX");
    room.Exit("FLECHA_ABAJO_DERECHA", Back, "CUARTO_DUMMY", "mcFlechaIzquierda.mcTarget", Right);
    room.DrawnBy("FLECHA_IZQUIERDA", "mcFlechaArribaIzquierda");
    room.Exit("FLECHA_IZQUIERDA", Back, "CUARTO_FACHADA_CASTILLO", "mcFlechaAbajo.mcTarget");

    room.HideAtFirst({"BANCO_ESC2", "VEYLA_CASTILLO", "FLECHA_REGRESA_FACHADA", "PARED_GARGOLA_AUX", "FLECHA_IZQUIERDA",
                      "FLECHA_ABAJO_DERECHA"});
}
