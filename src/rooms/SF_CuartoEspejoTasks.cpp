/*
 * Plays the trap of the mirror and opens the way through it. Tying the rope sets PUSO_ELASTICO,
 * and taking the books reads it: without the rope she is caught outright, with it the double comes
 * out while input is locked except for AUX_ELASTICO. A tap there sets AGARRO_SOGA, which is read
 * when the clips are over and decides between win and loss. DERROTA_DOBLE marks the win, and from
 * then on the mirror takes taps.
 */
#include "rooms/Room.h"

// The mirror room. Whoever takes the two books calls her own double out of the glass, and is dragged in, unless the elastic rope
// is tied across it first: pulled in time, it trips the double. After that one can step through the mirror.
void SF_CuartoEspejoTasks::BuildTasks()
{
    Room room("CUARTO_ESPEJO", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {Gain({"GARROCHA", "ELASTICO", "SOGA_CUADRO", "CLIP"})};

    // CONFIGURO_ESPEJO keeps the set-up to the first entry. Run again later, it would make the
    // mirror ignore taps even after the double is beaten, and close the way through.
    room.Sequence("INTRO") = {
        AtOnce(),
        Then(GoTo("CUARTO_ESPEJO", "mcFlechaIzquierda.mcTarget", Right)),
        And(Decide({If(HasNot("CONFIGURO_ESPEJO"), "DUMMY")})),

        {"DUMMY", IgnoreTaps("ESPEJO")}, // until the double is beaten; the rope can be used on it all the same
        And(Pose("CUADRO_CABALLERO2", "Sin_Llave")),
        And(SetFlag("CONFIGURO_ESPEJO")),
    };

    // --- the double comes out, and only the rope answers
    room.Sequence("DELAY_FREE_FLOW") = {
        Show("AUX_ELASTICO"),
        And(Hide(Her)), // she is seen in the mirror's clip
        And(Play("ESPEJO", "Aparece")),
        Then(Play("ESPEJO", "Atrapa_Soga")),
        Then(Hide("AUX_ELASTICO")),
        And(Decide({If(Has("AGARRO_SOGA"), "DELAY_DERROTA_ESPEJO"), Else("DELAY_ATRAPA_ESPEJO")})),

        {"DELAY_DERROTA_ESPEJO", Afterwards("DELAY_DERROTA_ESPEJO")},
        {"DELAY_ATRAPA_ESPEJO", Afterwards("DELAY_ATRAPA_ESPEJO")},
    };
    // Reached with or without the rope. The books go from the bar back to their place, to be taken
    // again. PUSO_ELASTICO stays set, so a rope once tied serves for the next try.
    room.Sequence("DELAY_ATRAPA_ESPEJO") = {
        Play("ESPEJO", "Atrapa_2"),
        Then(LoseGame("Espejo",
                      {
                          Show(Her),
                          Face(Front),
                          Pose("ESPEJO", "Normal"),
                          Lose("LIBROS_POZO"),
                          Show("LIBROS_POZO"),
                          PutAt(Her, "mcGuiaVeyla"),
                          FreeInput(),
                      })),
    };
    // Clearing PUSO_ELASTICO takes the tied rope off the mirror as the new clip starts. TakeTaps
    // undoes the IgnoreTaps of INTRO, and FreeInput the lock set when the books were taken.
    room.Sequence("DELAY_DERROTA_ESPEJO") = {
        ClearFlag("PUSO_ELASTICO"),
        And(Play("ESPEJO", "Atrapa_Soga_2")),
        Then(Face(Front)),
        And(Show(Her)),
        And(PutAt(Her, "mcGuiaSaleEspejo")),
        And(Pose("ESPEJO", "Soga_Suelo")),
        And(SetFlag("DERROTA_DOBLE")),
        And(SetFlag("HINT_DERROTA_DOBLE_ESPEJO")),
        And(TakeTaps("ESPEJO")),
        And(FreeInput()),
        And(Caption("LIBROS_POZO", "Dos libros pesadísimos")),
        And(Say("Vencimos a mi doble malvada. ¡Tropezó con su propia prisa!", {.Feels = "Alegre"})),
        Then(AdvertBreak()),
    };

    room.Characters({Tamsel});
    room.Scenery("JARRON_ESPEJO");

    Thing mirror = room.Add("ESPEJO");
    mirror.PartWhile("mcGraph.mcElasticoEspejo", Has("PUSO_ELASTICO"));
    mirror.PartWhile("mcGraph.mcSogaAgarrada", Has("AGARRO_SOGA")); // whoever has tapped the rope sees that it counts
    // The mirror is posed at rest before the room changes, ready for her return. ENTRO_ESPEJO
    // keeps her remark to the first crossing.
    mirror.WhenTapped() = {
        WalkTo("mcGuiaSaltaEspejo", Right),
        Then(Hide(Her)),
        And(Play("ESPEJO", "Entra_Espejo")),
        Then(Pose("ESPEJO", "Soga_Suelo")),
        And(GoTo("CUARTO_ESPEJO_DENTRO", Front)),
        Then(Decide({If(HasNot("ENTRO_ESPEJO"), "LUNCHER")})),

        AtOnce(),
        Then(Say("Es el mismo cuarto, pero al revés. ¡Hasta las botas están en el techo!", {.Feels = "Curioso"})),
        And(SetFlag("ENTRO_ESPEJO")),
        And(SetFlag("HINT_ENTRO_ESPEJO")),
    };
    // PUSO_ELASTICO is set only after the clip, or the rope would hang on the mirror before she
    // has tied it. What is hidden for the clip, and KeepInFront, must be put back behind it.
    mirror.WhenUsed("ELASTICO") = {
        WalkTo("mcGuiaEspejo", Right),
        Then(KeepInFront("ESPEJO")),
        And(Hide("LIBROS_POZO")), // the mirror's clip draws books, rope and her
        And(Lose("ELASTICO")),
        And(Hide(Her)),
        And(Play("ESPEJO", "Amarra_Soga")),
        Then(SetFlag("PUSO_ELASTICO")),
        And(SetFlag("HINT_PUSO_ELASTICO_ESPEJO")),
        And(Pose("ESPEJO", "Normal")),
        And(Show("LIBROS_POZO")),
        And(KeepInFront("ESPEJO", false)),
        And(Show(Her)),
    };

    room.Scenery("CUADRO_CABALLERO2");
    // The tap only leaves its mark; the clips play on, and DELAY_FREE_FLOW decides at their end.
    // Early or late within them counts the same.
    room.Add("AUX_ELASTICO").WhenTapped() = {
        AtOnce(),
        Then(SetFlag("AGARRO_SOGA")),
        And(Hide("AUX_ELASTICO")),
    };
    room.Scenery("COCO");

    // She has the books in the bar before the double stirs, and both endings count on that: the
    // loss takes them back, the win gives them a new caption.
    room.Add("LIBROS_POZO").WhenTapped() = {
        WalkTo("mcGuiaEspejo", Right),
        Then(Pose(Her, "EstiraManoPerfil").Wait(10)),
        Then(Gain("LIBROS_POZO")),
        And(Face(Right)),
        Then(Decide({If(HasNot("DERROTA_DOBLE"), "DUMMY")})),

        {"DUMMY", Dummy().Wait(20)},
        Then(Decide({If(Has("PUSO_ELASTICO"), "LUNCHER"), Else("LUNCHER_2")})),

        AtOnce(),
        Then(LockInput({.WalkBlocked = true,
                        .MenuSceneBlocked = true,
                        .InventoryBlocked = true,
                        .SceneDragBlocked = true,
                        .InventoryDragBlocked = true,
                        .EnabledMenuItems = "AUX_ELASTICO"})),
        And(SetFlag("HINT_AGARRO_LIBROS_ESPEJO")),
        And(Beside("DELAY_FREE_FLOW")),

        AtOnce(),
        Then({"OCULTA_CURRENT_CHARACTER", Hide(Her)}),
        And({"ESPEJO_GPLAY_APARECE", Play("ESPEJO", "Aparece")}),
        Then(Play("ESPEJO", "Atrapa").Wait(30)),
        Then(Afterwards("DELAY_ATRAPA_ESPEJO")),
    };
    room.PickUp("LUPA", Back, "AgachaEspalda", "Una lupa");

    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_DUMMY", "mcFlechaArriba.mcTarget", Front);

    room.HideAtFirst({"AUX_ELASTICO"});
    room.SortRule("ESPEJO", {"LIBROS_POZO", "ESPEJO", "JARRON_ESPEJO", "CUADRO_CABALLERO2"});
}
