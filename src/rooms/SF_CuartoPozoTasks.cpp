#include "rooms/Room.h"

// The well room, a trap for the guard next door. He follows whoever has called him, slips on a banana peel and falls into the
// well; a table keeps his rats in it, and two books keep the table down. Each step has its own short while. When one comes too
// late, the guard stands at his post again, and she has everything back for another try.

// She has lost.
static Steps BeginAnew(std::string_view picture)
{
    return LoseGame(picture, {
                                 Show("FLECHA_IZQUIERDA"),
                                 Pose("ARMADURA_CUARTO_ARMADURA", "Volteado"),
                                 Show(Tamsel),
                                 PutAt(Tamsel, "mcGuiaVeylaPozo"),
                                 Expression("Normal"),
                                 Show("AUX_CASCARA_POZO"),
                                 Show("FLECHA_DERECHA"),
                                 Show("FLECHA_IZQUIERDA_CUARTO_ARMADURA"),
                                 Hide(Armor),
                                 Face(Armor, Left),
                                 PutAt(Armor, "mcGuiaArmaduraPozoFuera"),
                                 Show("ARMADURA_CUARTO_ARMADURA"), // he can only be in one of the two rooms
                                 Face(Front),
                             });
}

// The rats have come out of the well, and run after her.
static Steps Chase(std::string_view comeOut, std::string_view runAfterHer, std::string_view picture)
{
    return {
        WalkTo("mcGuiaVeylaPozo", Right),
        Then(Pose(Tamsel, "Se_Asusta")),
        And(Expression("Asustado")),
        And(Play("POZO", comeOut)),
        Then(Play(Tamsel, "Sale_Corriendo")),
        Then(WalkAs(Tamsel, "Corre")),
        And(Mask(Tamsel, "mcMaskVeylaPozo")),
        And(Mask("POZO", "mcMaskRatasPozo")),
        And(WalkTo("mcGuiaSalePozo", Left)),
        Then(Play("POZO", runAfterHer).Wait(20)),
        Then(BeginAnew(picture)),
        After("REINICIA_JUEGO", WalkAs(Tamsel, "")),
        And(Pose("POZO", "Normal")),
        And(ClearFlag("CAYO_POZO")),
        And(ClearFlag("TIMER_PLATANO")),
        And(ClearFlag("PUSO_PLATANO")),
        And(GainBack("PLATANO_CASCARA")),
        And(Unmask(Tamsel)),
        And(Unmask("POZO")),
    };
}

void SF_CuartoPozoTasks::BuildTasks()
{
    Room room("CUARTO_POZO", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {Gain({"MESA_POZO", "PLATANO_CASCARA", "LIBROS_POZO"})};

    // --- he follows her in
    room.Sequence("DELAY_INICIA_TIMER") = {
        Decide({If(Has("PUSO_PLATANO"), "DELAY_CAE_POZO"), Else("DUMMY")}),

        {"DELAY_CAE_POZO", Afterwards("DELAY_CAE_POZO")},

        {"DUMMY", StartCountdown("ARMADURA")},
        And(SetFlag("TIMER_PLATANO")),
    };
    room.Countdown("ARMADURA", 5, "DELAY_ATRAPA_ARMADURA");
    room.Sequence("DELAY_ATRAPA_ARMADURA") = {
        ClearFlag("TIMER_PLATANO"),
        And(WalkTo("mcGuiaCascara", Right)),
        Then(Mask(Armor, "mcMaskArmaduraPozo")),
        And(Show(Armor)),
        And(Expression("Asustado")),
        And(PlaySound("cartoon_sorpresa")),
        And(WalkUpTo(Armor, Tamsel, "mcGuiaAtrapaArmadura")),
        Then(Unmask(Armor)),
        And(Hide(Tamsel)), // he has her
        And(Play(Armor, "Atrapa_Veyla").Wait(20)),
        Then(BeginAnew("ArmaduraPozo")),
        After("REINICIA_JUEGO", FreeInput()),
    };
    room.Sequence("DELAY_CAE_POZO") = {
        WalkTo("mcGuiaVeylaPozo", Right),
        Then(Show(Armor)),
        And(Mask(Armor, "mcMaskArmaduraPozo")),
        And(WalkTo(Armor, "mcGuiaEntraArmadura", Left)),
        Then(Unmask(Armor)),
        And(Hide(Armor)), // he skids in the well's clip
        And(Hide("PLATANO_SUELO")),
        And(Play("POZO", "Cae_Pozo")),
        Then(Pose("POZO", "En_Pozo")),
        And(SetFlag("CAYO_POZO")),
        And(StartCountdown("MESA_POZO")),
    };

    room.Countdown("MESA_POZO", 5, "DELAY_ATRAPA_MESA_POZO");
    room.Sequence("DELAY_ATRAPA_MESA_POZO") = {Chase("Salen_Ratones", "Persiguen_Veyla", "Ratones_Mesa")};
    room.Countdown("LIBROS", 5, "DELAY_ATRAPA_LIBROS");
    room.Sequence("DELAY_ATRAPA_LIBROS") = {
        Chase("Mueven_Mesa", "Persiguen_Veyla_2", "Libros"),
        And(ClearFlag("PUSO_MESA")),
        And(GainBack("MESA_POZO")),
    };

    room.Characters({Tamsel, Armor});

    Thing well = room.Scenery("POZO");
    well.PartWhile("mcGraph.mcTregua", Has("HINT_AGARRO_GATO")); // rats know when a cat is about
    well.WhenUsed("MESA_POZO") = {
        Decide({If(Has("CAYO_POZO"), "ADD_DESACTIVA_TIMER_MESA_POZO"), Else("PANEL")}),

        Say("Buena idea, pero todavía no es el momento."),

        StopCountdown("MESA_POZO"),
        Then(WalkTo("mcGuiaMesa", Right)),
        Then(Hide(Tamsel)), // she lays it there in the well's clip
        And(Lose("MESA_POZO")),
        And(SetFlag("HINT_PUSO_MESA_POZO")),
        And(Play("POZO", "Pone_Mesa")),
        Then(Pose("POZO", "Con_Mesa")),
        And(SetFlag("PUSO_MESA")),
        And(Show(Tamsel)),
        Then(StartCountdown("LIBROS")),
    };
    well.WhenUsed("LIBROS_POZO") = {
        Decide({If(Has("PUSO_MESA"), "ADD_DESACTIVA_TIMER_LIBROS")}),

        StopCountdown("LIBROS"),
        Then(WalkTo("mcGuiaMesa", Right)),
        Then(Pose(Her, "EstiraManoPerfil").Wait(10)),
        Then(Face(Right)),
        And(SetFlag("HINT_DERROTA_ARMADURA")),
        And(Pose("POZO", "Con_Libros")),
        And(PutDown("LIBROS_POZO", "POZO", "mcGraph.mcLibros").Wait(20)),
        Then(Play("POZO", "Atrapados")),
        Then({"POZO_GSTOP_CON_LIBROS_2", Pose("POZO", "Con_Libros")}),
        And(SetFlag("DERROTA_ARMADURA")),
        And(Show("FLECHA_DERECHA_CUARTO_ARMADURA")), // next door the way on is open
        And(StopWatching("CHECKZONE_ARMADURA")),
        And(HideClip("Main.Root.mcCuartoArmadura.mcLineaArmadura")),
        And(Hide("ARMADURA_CUARTO_ARMADURA")),
        And(Hide("AUX_ARMADURA_PLATANO")),
        And(Show("FLECHA_DERECHA")),
        And(Show("FLECHA_IZQUIERDA_CUARTO_ARMADURA")),
        And(Show("FLECHA_IZQUIERDA")),
        And(Expression("Alegre").Wait(25)),
        Then(Expression("Normal")),
        And(AdvertBreak()),
    };

    room.Scenery("PLATANO_SUELO").AlwaysBackward(); // flat on the ground
    room.Scenery("AUX_CASCARA_POZO").WhenUsed("PLATANO_CASCARA") = {
        StopCountdown("ARMADURA"),
        Then(Hide("AUX_CASCARA_POZO")),
        And(WalkTo("mcGuiaCascara", Right)),
        Then(Pose(Her, "AgachaPerfil").Wait(4)),
        Then(Show("PLATANO_SUELO")),
        And(PutDown("PLATANO_CASCARA", "PLATANO_SUELO").Wait(6)),
        Then(SetFlag("PUSO_PLATANO")),
        And(SetFlag("HINT_PUSO_PLATANO_PISO")),
        And(Face(Right)),
        Then(Decide({If(Has("TIMER_PLATANO"), "DELAY_CAE_POZO")})),

        {"DELAY_CAE_POZO", Afterwards("DELAY_CAE_POZO")}, // he is already on his way
    };

    room.ExitToIntro("FLECHA_DERECHA", Right, "CUARTO_ARMADURA");
    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_DUMMY", "mcFlechaDerecha.mcTarget");

    room.HideAtFirst({"mcArmadura", "PLATANO_SUELO", "mcMaskArmaduraPozo", "mcMaskRatasPozo", "mcMaskVeylaPozo"});
}
