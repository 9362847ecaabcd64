/*
 * Runs a memory game as a chain of small stories that start one another by name. The talk with the
 * archivist leads to SHOW_DRAWER, which repeats itself until END_DRAWER is set, then starts the
 * countdown and lets the drawers take taps. A tap goes through HANDLE_DRAWER, which either waits
 * for the next tap or goes on to GANA or GAME_OVER; a countdown that runs out ends in GAME_OVER
 * too. The stories share their state through flags and variables, and both endings have to undo
 * what the talk locked and hid before the game.
 */
#include "rooms/Room.h"

// The archivist's cabinet. He looks out of its sixteen drawers, then she has a short while for each to tap them in the same
// order. Who does it gets his sheet with symbols; who doesn't may ask him again. clips/Drawers.cpp knows the order and judges.

// He looks out of that drawer, one of the sixteen or the one a variable tells.
static Steps LookOutOf(ClipName drawer)
{
    // Each step waits for the one before, so whatever is chained after these steps starts only
    // when the drawer has closed again. Both callers pass a name with a variable in it: with
    // NEXT_DRAWER at 7, mcArchivo<NEXT_DRAWER> means the clip mcArchivo7.
    return {
        PlayClip(drawer, "Abre"),
        Then(PlayClip(drawer, "Sale")),
        Then({"GSTOP_ARCHIVO_PARADO", PoseClip(drawer, "Parada4").Wait(10)}),
        Then(PlayClip(drawer, "Mete")),
        Then(PlayClip(drawer, "Cierra")),
    };
}

// When GANA hands over the sheet, the archivist's own figure is hidden and the clip of drawer 16
// plays him, so that clip has to be the giver.
static constexpr Person InTheLastDrawer{"mcArchivo16"};

// There is a seventeenth drawer, in the floor.
static Steps ComeUp()
{
    // Both endings show the archivist before they use these steps, because the talk sent him down
    // and hid him before the game.
    return {
        {"SE_VE", Dim(Archivist, 100)}, // in games saved before he had faded
        And({"ENCIENDE_ARCHIVERO_CUARTO_PAPELERO", Play(Archivist, "SubeCajon")}),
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
        Then(Decide({If(Has("END_DRAWER"), "DUMMY_EMPIEZA_JUEGO"), Else("DELAY_SHOW_DRAWER")})),

        {"DUMMY_EMPIEZA_JUEGO", StartCountdown("ARCHIVERO")},
        And(Call("mcCuartoPapelero.EnableEvents")),

        {"DELAY_SHOW_DRAWER", Afterwards("SHOW_DRAWER")},
    };
    // With PERDIO_PAPELERO set after HandleClick no drawer opens and the game is over. Otherwise
    // the right drawer opens and closes, and then SIGUE_JUGANDO decides between one more tap and
    // GANA. That flag is cleared before the next tap, so that a leftover can't keep the last
    // drawer from winning. The tap has stopped the countdown, and it starts again only here, so
    // the time the drawer takes isn't counted against her.
    room.Sequence("HANDLE_DRAWER") = {
        Dummy(),
        Then(Call("mcCuartoPapelero.HandleClick")),
        Then(Decide({If(HasNot("PERDIO_PAPELERO"), "GPLAY_ARCHIVO_ABRE"), Else("DELAY_GAME_OVER")})),

        LookOutOf("mcArchivo<CORRECT_DRAWER>"),
        Then(Decide({If(Has("SIGUE_JUGANDO"), "LUNCHER"), Else("DELAY_GANA")})),

        AtOnce(),
        Then(ClearFlag("SIGUE_JUGANDO")),
        And(StartCountdown("ARCHIVERO")),

        {"DELAY_GANA", Afterwards("GANA")},
        {"DELAY_GAME_OVER", Afterwards("GAME_OVER")},
    };

    // The archivist speaks as his own figure first, then goes down and is hidden before drawer 16
    // plays him looking out; without that Hide he could be seen twice. The exit arrow comes back
    // as the last step, after the sheet has been given.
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
        And(ComeUp()),
        Then(Say(Archivist, "¡Dieciséis de dieciséis! Reto superado, señorita. Le entrego la información.",
                 {.Feels = "Alegre", .Faces = {{Archivist, "Alegre"}}})
                 .Wait(10)),
        Then({"GPLAY_ARCHIVO_ABRE_16", PlayClip("mcArchivo16", "Abre")}),
        Then(Play(Archivist, "MeteCajon")),
        Then(Hide(Archivist)),
        Then({"GPLAY_ARCHIVO_SALE_16", PlayClip("mcArchivo16", "Sale")}),
        Then({"GSTOP_ARCHIVO_PARADO_16", PoseClip("mcArchivo16", "Parada4").Wait(10)}),
        Then({"GPLAY_ARCHIVO_BUSCA_16", PlayClip("mcArchivo16", "BuscaArchivo")}),
        Then({"GSTOP_ARCHIVO_ENTREGA_16", PoseClip("mcArchivo16", "Entrega4").Wait(20)}),
        Then(
            Say(Archivist, "Aquí la tiene. Ejemplar único.", {.MovieName = "mcGuiaHablaPapelero2", .PanelAlign = "BOTTOM;CENTER"})
                .Wait(10)),
        Then({"CAMINAR_ARCHIVERO", WalkTo("mcGuiaRecibe", Right)}),
        Then(Pose(Her, "EstiraManoPerfil")),
        And(Give(InTheLastDrawer, "HOJA_JARDIN")),
        And({"GSTOP_ARCHIVO_ENTREGADA_16", PoseClip("mcArchivo16", "Entregada").Wait(14)}),
        Then({"GSTOP_ARCHIVO_PARADO_16_2", PoseClip("mcArchivo16", "Parada4").Wait(7)}),
        Then(Face(Right).Wait(20)),
        Then({"GPLAY_ARCHIVO_METE_16", PlayClip("mcArchivo16", "Mete")}),
        Then({"GPLAY_ARCHIVO_CIERRA_16", PlayClip("mcArchivo16", "Cierra").Wait(10)}),
        Then(Say("Qué señor tan raro. ¿Dormirá en la C, de cama?", {.Feels = "Curioso"})),
        Then(Show("FLECHA_IZQUIERDA")),
    };
    // PERDIO_PAPELERO tells a wrong tap from a countdown that ran out, and so picks his line. The
    // two ways meet again in AfterEither, which gives back input, arrow and hint button.
    // FALLO_PAPELERO makes his next talk the short one.
    room.Sequence("GAME_OVER") = {
        Dummy().Wait(20),
        Then(Show(Archivist)),
        And(Face(Right)),
        And(ComeUp()),
        Then(Decide({If(Has("PERDIO_PAPELERO"), "PANEL"), Else("FUERA_DE_PLAZO")})),

        Say(Archivist,
            "Orden equivocado, o dedos demasiado rápidos: así no puedo darle la información. Pero puede volver a intentarlo.",
            {.Feels = "Preocupado"}),

        {"FUERA_DE_PLAZO", Say(Archivist, "Fuera de plazo: así no puedo darle la información. Pero puede volver a intentarlo.",
                               {.Feels = "Preocupado"})},

        AfterEither("PANEL", "FUERA_DE_PLAZO", FreeInput()),
        And(Call("mcCuartoPapelero.DisableEvents")),
        And(Call("mcCuartoPapelero.Reset")),
        And(SetFlag("FALLO_PAPELERO")),
        And(Show("FLECHA_IZQUIERDA")),
        And(ShowHintButton()),
    };
    room.Sequence("DELAY_ATRAPA_ARCHIVERO") = {
        Dummy(),
        Then({"CALL_HANDLE_CLICK", Call("mcCuartoPapelero.HandleTimeout")}), // saved games know it by that name
        And(Afterwards("GAME_OVER")),
    };
    // Runs anew for each tap: it is started when the last drawer has been shown and again after
    // each right one, and a tap on a drawer stops it.
    room.Countdown("ARCHIVERO", 3, "DELAY_ATRAPA_ARCHIVERO");

    // The drawers don't listen to taps from here on; SHOW_DRAWER enables them once the whole order
    // has been shown.
    room.Sequence("INTRO") = {
        Dummy(),
        Then(GoTo("CUARTO_PAPELERO", "mcFlechaIzquierda.mcTarget", Right)),
        And(PutAt(Archivist, "mcGuiaArchivero")),
        And(Call("mcCuartoPapelero.DisableEvents")),
    };
    room.Characters({Tamsel});

    // FALLO_PAPELERO picks the short talk of a new try. PANEL_2 and PANEL_6 count the lines
    // without a name of their own: PANEL_6 is the sixth, the last of the long talk. A line added
    // before it shifts that count, and the names in After and AfterEither have to follow. From
    // AfterEither on both talks go the same way, and GenerarSolucion is called before SHOW_DRAWER
    // asks for the first drawer.
    room.Character(Archivist).WhenTapped() = {
        WalkTo("mcGuiaHabla", Right),
        Then(Decide({If(Has("FALLO_PAPELERO"), "LUNCHER"), Else("HINT_BUTTON_HIDE")})),

        AtOnce(),
        Then({"PANEL_8", Say("Quisiera intentarlo otra vez, por favor.")}),
        Then(
            {"PANEL_9", Say(Archivist,
                            "Con gusto. Me asomo a todos. Después los toca usted en el mismo orden, cada uno en cuanto se cierre "
                            "el anterior.",
                            {.Position = Left, .Feels = "Curioso"})}),
        Then({"HINT_BUTTON_HIDE_2", HideHintButton()}),

        HideHintButton(),
        Then(Say("Buenas noches, señor. ¡Cuántos cajones!")),
        Then(Say(Archivist, "Buenas noches, señorita. Dieciséis. Y en uno de ellos guardo información valiosísima.",
                 {.Position = Left, .Feels = "Curioso"})),
        And(SetFlag("HINT_HABLO_ARCHIVERO")),
        After("PANEL_2", Say(Archivist, "Para obtenerla hay que superar un difícil reto de memoria. ¿Lo acepta usted?")),
        Then(Say("Lo acepto. ¿Dónde firmo?", {.Feels = "Normal", .Faces = {{Archivist, "Alegre"}}, .Nods = {Archivist}})),
        Then(Say(Archivist,
                 "Me asomaré a todos los cajones. Tóquelos en el mismo orden, cada uno en cuanto se cierre el anterior.",
                 {.ClickSkips = false, .Feels = "Curioso", .Faces = {{Archivist, "Normal"}}, .Nods = {Tamsel}})),
        Then(Say(Archivist, "Dieciséis parecen muchos, pero un buen observador los recuerda todos.", {.ClickSkips = false})),

        AfterEither("PANEL_6", "PANEL_9", {"APAGA_ARCHIVERO_CUARTO_PAPELERO", Play(Archivist, "BajaCajon")}),
        Then(Hide(Archivist)),
        And(WalkTo("mcGuiaJuega", Back)),
        Then(Hide("FLECHA_IZQUIERDA")),
        And(LockInput({.WalkBlocked = true, .InventoryBlocked = true, .SceneDragBlocked = true, .InventoryDragBlocked = true})),
        And({"CALL_RESET", Call("mcCuartoPapelero.GenerarSolucion")}),
        And(Afterwards("SHOW_DRAWER")),
    };

    // The story behind a tap is the same for all sixteen and learns the drawer from
    // SELECTED_DRAWER alone, so the variable is set before HANDLE_DRAWER starts. A tap on
    // AUX_ARCHIVERO7 stores "7".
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
