#include "rooms/Room.h"

// The archivist's cabinet. He looks out of its sixteen drawers, then she has a short while for each to tap them in the same
// order. Who does it gets his sheet with symbols; who doesn't may ask him again. clips/Drawers.cpp knows the order and judges.

// He looks out of that drawer, one of the sixteen or the one a variable tells.
static Steps LookOutOf(ClipName drawer)
{
    return {
        PlayClip(drawer, "Abre"),       Then(PlayClip(drawer, "Sale")),   Then(PoseClip(drawer, "Parada4").Wait(10)),
        Then(PlayClip(drawer, "Mete")), Then(PlayClip(drawer, "Cierra")),
    };
}

void SF_CuartoPapeleroTasks::BuildTasks()
{
    Room room("CUARTO_PAPELERO", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {Dummy(), Then(ShowHintButton()), And(Afterwards("INTRO"))};

    // --- the game. Each drawer that is shown or tapped is a story of its own
    room.Sequence("SHOW_DRAWER") = {
        Dummy(),
        Then(Call("mcCuartoPapelero.GetNextDrawer")), // it tells which one, before that one is opened
        And(LookOutOf("mcArchivo<NEXT_DRAWER>")),
        Then(Decide({If(Has("END_DRAWER"), "EMPIEZA_JUEGO"), Else("DELAY_SHOW_DRAWER")})),

        {"EMPIEZA_JUEGO", StartCountdown("ARCHIVERO")},
        And(Call("mcCuartoPapelero.EnableEvents")),

        {"DELAY_SHOW_DRAWER", Afterwards("SHOW_DRAWER")},
    };
    room.Sequence("HANDLE_DRAWER") = {
        Dummy(),
        Then(Call("mcCuartoPapelero.HandleClick")),
        Then(Decide({If(HasNot("PERDIO_PAPELERO"), "ACIERTA"), Else("DELAY_GAME_OVER")})),

        {"ACIERTA", LookOutOf("mcArchivo<CORRECT_DRAWER>")},
        Then(Decide({If(Has("GANO_PAPELERO"), "DELAY_GANA"), Else("SIGUE")})),

        {"SIGUE", ClearFlag("SIGUE_JUGANDO")},
        And(StartCountdown("ARCHIVERO")),

        {"DELAY_GANA", Afterwards("GANA")},
        {"DELAY_GAME_OVER", Afterwards("GAME_OVER")},
    };

    room.Sequence("GANA") = {
        Dummy(),
        Then(FreeInput()),
        And(Call("mcCuartoPapelero.DisableEvents")),
        And(Call("mcCuartoPapelero.Reset")),
        And(WalkTo("mcGuiaGana", Right)),
        Then(Show(Archivist)),
        And(PutAt(Archivist, "mcGuiaMete")),
        And(SetFlag("HINT_GANO_ARCHIVERO")),
        And(ShowHintButton()),
        And(Fade(Archivist, 0, 100, 10)),
        Then(Say(Archivist, "¡Dieciséis de dieciséis! Reto superado, señorita. Le entrego la información.").Wait(10)),
        Then(PlayClip("mcArchivo16", "Abre")),
        Then(Play(Archivist, "MeteCajon")),
        Then(Hide(Archivist)),
        Then(PlayClip("mcArchivo16", "Sale")),
        Then(PoseClip("mcArchivo16", "Parada4").Wait(10)),
        Then(PlayClip("mcArchivo16", "BuscaArchivo")),
        Then(PoseClip("mcArchivo16", "Entrega4").Wait(20)),
        Then(
            Say(Archivist, "Aquí la tiene. Ejemplar único.", {.MovieName = "mcGuiaHablaPapelero2", .PanelAlign = "BOTTOM;CENTER"})
                .Wait(10)),
        Then(WalkTo("mcGuiaRecibe", Right)),
        Then(Pose(Her, "EstiraManoPerfil").Wait(20)),
        Then(Gain("HOJA_JARDIN")),
        And(PoseClip("mcArchivo16", "Parada4").Wait(10)),
        And(Face(Right).Wait(20)),
        Then(PlayClip("mcArchivo16", "Mete")),
        Then(PlayClip("mcArchivo16", "Cierra").Wait(10)),
        Then(Say("Qué señor tan raro. ¿Dormirá en la C, de cama?")),
        Then(Show("FLECHA_IZQUIERDA")),
    };
    room.Sequence("GAME_OVER") = {
        Dummy().Wait(20),
        Then(Show(Archivist)),
        And(Face(Right)),
        And(Fade(Archivist, 0, 100, 10)),
        Then(Say(Archivist,
                 "Orden equivocado o fuera de plazo: así no puedo darle la información. Pero puede volver a intentarlo.")),
        Then(FreeInput()),
        And(Call("mcCuartoPapelero.DisableEvents")),
        And(Call("mcCuartoPapelero.Reset")),
        And(SetFlag("FALLO_PAPELERO")),
        And(Show("FLECHA_IZQUIERDA")),
        And(ShowHintButton()),
    };
    room.Sequence("DELAY_ATRAPA_ARCHIVERO") = {
        Dummy(),
        Then(Call("mcCuartoPapelero.HandleTimeout")),
        And(Afterwards("GAME_OVER")),
    };
    room.Countdown("ARCHIVERO", 3, "DELAY_ATRAPA_ARCHIVERO");

    room.Sequence("INTRO") = {
        Dummy(),
        Then(GoTo("CUARTO_PAPELERO", "mcFlechaIzquierda.mcTarget", Right)),
        And(PutAt(Archivist, "mcGuiaArchivero")),
        And(Call("mcCuartoPapelero.DisableEvents")),
    };
    room.Characters({Tamsel});

    room.Character(Archivist).WhenTapped() = {
        WalkTo("mcGuiaHabla", Right),
        Then(Decide({If(Has("FALLO_PAPELERO"), "OTRA_VEZ"), Else("SALUDA")})),

        {"OTRA_VEZ", Say("Quisiera intentarlo otra vez, por favor.")},
        Then({"REPITE", Say(Archivist,
                            "Con gusto. Me asomo a todos. Después los toca usted en el mismo orden, cada uno en cuanto se cierre "
                            "el anterior.",
                            {.Position = Left})}),
        Then(HideHintButton()),

        {"SALUDA", HideHintButton()},
        Then(Say("Buenas noches, señor. ¡Cuántos cajones!")),
        Then(Say(Archivist, "Buenas noches, señorita. Dieciséis. Y en uno de ellos guardo información valiosísima.",
                 {.Position = Left})),
        And(SetFlag("HINT_HABLO_ARCHIVERO")),
        After("PANEL_2", Say(Archivist, "Para obtenerla hay que superar un difícil reto de memoria. ¿Lo acepta usted?")),
        Then(Say("Lo acepto. ¿Dónde firmo?")),
        Then(Say(Archivist,
                 "Me asomaré a todos los cajones. Tóquelos en el mismo orden, cada uno en cuanto se cierre el anterior.",
                 {.ClickSkips = false})),
        Then({"ANIMA",
              Say(Archivist, "Dieciséis parecen muchos, pero un buen observador los recuerda todos.", {.ClickSkips = false})}),

        AfterEither("ANIMA", "REPITE", Fade(Archivist, 100, 0, 10)), // into the drawers
        Then(Hide(Archivist)),
        And(WalkTo("mcGuiaJuega", Back)),
        Then(Hide("FLECHA_IZQUIERDA")),
        And(LockInput({.WalkBlocked = true, .InventoryBlocked = true, .SceneDragBlocked = true, .InventoryDragBlocked = true})),
        And(Call("mcCuartoPapelero.GenerarSolucion")),
        And(Afterwards("SHOW_DRAWER")),
    };

    for (int drawer = 1; drawer <= 16; drawer++) {
        const std::string number = std::to_string(drawer);
        room.Add("AUX_ARCHIVERO" + number).WhenTapped() = {
            StopCountdown("ARCHIVERO"),
            Then(SetVar("SELECTED_DRAWER", number)),
            Then(Afterwards("HANDLE_DRAWER")),
        };
    }
    room.Scenery("AUX_PAPELERO");

    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_GATO", "mcFlechaDerecha.mcTarget");
}
