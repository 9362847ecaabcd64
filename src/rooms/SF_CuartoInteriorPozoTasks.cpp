/*
 * Holds her at the bottom of the well until the doll is picked up, then lets ears and teeth be
 * added by joining things to it. INTRO plays first and gives the doll its taps back at the end;
 * picking it up sets AGARRO_MUNECO, which the rope asks for. The joins leave their result in
 * PUSO_OREJAS, DIBUJO_DIENTES and PINTO_DIENTES. These flags switch the drawn parts here, and
 * CUARTO_MADRIGUERA reads the same three to decide whether the rabbit comes out, so a renamed flag
 * must change in both rooms.
 */
#include "rooms/Room.h"

// The bottom of the well in the field. Instead of the key, a doll with Zorvo's face lies there, and the witch has left a message.
// With ears of leaves and big white teeth the doll passes for a rabbit: it is made up in the bar, wherever she is.
void SF_CuartoInteriorPozoTasks::BuildTasks()
{
    Room room("CUARTO_INTERIOR_POZO", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {
        Gain({"PLUMON_NEGRO", "PLUMON_BLANCO", "HOJA_MUNECO2", "HOJA_MUNECO1", "TAPE"}),
        And(Afterwards("INTRO")),
    };

    // Without TakeTaps at the end the doll could not be picked up, AGARRO_MUNECO would stay unset
    // and the rope would not let her out. PANEL_4 is not written as a label: it fits the fourth
    // Say in order, the one about the claw, so a Say added before it would shift the count.
    room.Sequence("INTRO") = {
        IgnoreTaps("MUNECO_ZORVE"),
        And(GoTo("CUARTO_INTERIOR_POZO", "mcGuiaSubeSoga")),
        And(Face(Left)),
        And(Pose(Tamsel, "MiraAbajo").Wait(20)),
        And(LockExpression("Asustado")),
        After("TAMSEL_CUARTO_INTERIOR_POZO_GSTOP_MIRA_ABAJO",
              Say("¡La llave de la puerta pequeña ya no está!", {.ClickSkips = false})),
        Then(Say("¡Un muñeco! ¡Tiene la cara de Zorvo!")),
        Then(Face(Back)),
        And(Say("¡Y hay un mensaje en la pared!")),
        Then({"EXPRESION_AMARGO_2", LockExpression("Amargo")}),
        And(Face(Front)),
        And(Say("Una garra, unas rejas… ¡La bruja malvada se llevó a Zorvo!")),
        And({"EXPRESION_AMARGO", Expression("Amargo")}),
        After("PANEL_4", Say("¡No hay tiempo que perder! ¡Vamos a rescatarlo!")),
        Then(TakeTaps("MUNECO_ZORVE")),
        And(FreeExpression()),
    };
    room.Characters({Tamsel});

    // Asks only for the doll. The note may be left behind and she can still climb.
    room.Add("SOGA_INTERIOR_POZO").AlwaysBackward().WhenTapped() = {
        {"DECIDE_LEYO_NOTA", Decide({If(Has("AGARRO_MUNECO"), "CAMINAR_SUBE_SOGA"), Else("PANEL")})},

        {"PANEL", Say("No dejemos aquí al muñeco. Seguro que nos sirve de algo.")},

        {"CAMINAR_SUBE_SOGA", WalkTo("mcGuiaSubeSoga", Right)},
        Then(Pose(Her, "EmpinaPerfil").Wait(20)),
        Then(SetFlag("HINT_SUBIO_SOGA_POZO")),
        And(Afterwards("CUARTO_POZO_CAMPO", "REGRESA")),
    };
    room.Scenery("YUNQUE_POZO");

    Thing doll = room.Add("MUNECO_ZORVE");
    doll.PartWhile("mcGraph.mcMunecoOrejas", Has("PUSO_OREJAS"))
        .PartWhile("mcGraph.mcBlanco", Has("PINTO_DIENTES"))
        .PartWhile("mcGraph.mcDientesMuneco", Has("DIBUJO_DIENTES"));
    doll.WhenTapped() = {
        WalkTo("mcGuiaMuneco", Left),
        Then(Pose(Her, "AgachaPerfil").Wait(10)),
        Then(Gain("MUNECO_ZORVE")),
        And(Caption("MUNECO_ZORVE", "Un muñeco")),
        And(SetFlag("AGARRO_MUNECO")), // from now on she may go, and need not come back
        And(Face(Left)),
    };

    // --- what makes a rabbit of it
    const Steps honeyDrips = Say("Buena idea, pero la miel chorrea. Hace falta algo que pegue de verdad.");
    const Steps leavesFall = Say("Buena idea, pero hay que fijar las hojas para que no se caigan.");
    doll.WhenJoined("PLUMON_NEGRO") = {
        Decide({If(Has("DIBUJO_DIENTES"), Nothing), Else("DUMMY")}),

        {"DUMMY", Dummy()},
        Then(SetFlag("DIBUJO_DIENTES")),
        And(Say("Le dibujé unos dientes enormes.", {.ClickSkips = false, .Feels = "Alegre"})),
        And(SetFlag("HINT_DIBUJO_DIENTES")),
    };
    // The finished case is asked first, because after painting both flags are set; with
    // DIBUJO_DIENTES first, more white would bring the praise again. No flag gives PANEL, drawn
    // teeth alone give DUMMY, both give nothing.
    doll.WhenJoined("PLUMON_BLANCO") = {
        {"DECIDE_DIBUJO_DIENTES", Decide({If(Has("PINTO_DIENTES"), Nothing), If(Has("DIBUJO_DIENTES"), "DUMMY"), Else("PANEL")})},

        {"PANEL", Say("Buena idea, pero antes hay que hacer algo.")},

        {"DUMMY", Dummy()},
        Then(SetFlag("PINTO_DIENTES")),
        And(Say("Ahora sí parecen dientes de conejo.", {.Feels = "Alegre"})),
        And(SetFlag("HINT_PINTO_DIENTES_BLANCO")),
    };
    for (Name leaf : {Name("HOJA_MUNECO1"), Name("HOJA_MUNECO2")})
        doll.WhenJoined(leaf) = {Say("¡Buena idea! Pero las orejas vienen de a dos. Juntemos primero dos hojas.")};
    // HINT_JUNTO_DOS_HOJAS is more than a hint: it picks the reply here and is asked again for the
    // honey below.
    doll.WhenJoined("TAPE") = {
        Decide({If(Has("HINT_JUNTO_DOS_HOJAS"), "PANEL_2"), Else("PANEL")}),

        {"PANEL", Say("Solo con cinta parece una momia. Falta algo que pegarle.")},

        {"PANEL_2", leavesFall},
    };
    doll.WhenJoined("DOS_HOJAS") = {leavesFall};
    doll.WhenJoined("MIEL_ABUELA") = {
        // the leaves still lack something that holds them
        Decide({If(Has("HINT_JUNTO_DOS_HOJAS") && HasNot("HINT_PUSO_DOS_HOJAS_TAPE"), "PANEL")}),

        honeyDrips,
    };
    // Losing OREJAS_TAPE keeps the ears from being put on twice, so no Decide is needed. The teeth
    // are not asked about: ears may come before or after them.
    doll.WhenJoined("OREJAS_TAPE") = {
        SetFlag("PUSO_OREJAS"),
        And(Lose("OREJAS_TAPE")),
        And(SetFlag("HINT_PUSO_OREJAS_MUNECO")),
    };

    Thing note = room.Add("NOTA_BRUJA");
    note.WhenTapped() = {
        PickUp("NOTA_BRUJA", Left, "AgachaPerfil", "Una nota", SetFlag("AGARRO_NOTA_BRUJA")),
    };
    // The screen opens each time; the outcry and the new caption come only while LEYO_NOTA is
    // unset.
    note.WhenTappedInBar() = {
        Screen("mcScreen", "Nota"),
        Then(Decide({If(HasNot("LEYO_NOTA"), "DUMMY")})),

        {"DUMMY", Dummy()},
        Then(SetFlag("LEYO_NOTA")),
        And(Face(Front)),
        And(Say("¡La bruja tiene a Zorvo! ¡Hay que rescatarlo!", {.Expresion = "Amargo"})),
        And(Caption("NOTA_BRUJA", "La nota de la bruja")),
    };

    room.Scenery("MUNECO_INV").PartWhile("mcGraph.mcDientesMuneco", Has(Never)).PartWhile("mcGraph.mcOrejasMuneco", Has(Never));

    room.Carried("PLUMON_NEGRO", "Un plumón negro");
    room.Carried("PLUMON_BLANCO", "Un plumón blanco");
    Thing leaves = room.Carried("DOS_HOJAS", "Dos hojas marrones");
    leaves.WhenJoined("MIEL_ABUELA") = {honeyDrips};
    // Both pieces are spent for one pair of ears. The hint flag set here also ends the honey's
    // reply on the doll.
    leaves.WhenJoined("TAPE") = {
        Lose("TAPE"),
        And(Lose("DOS_HOJAS")),
        And(Gain("OREJAS_TAPE")),
        And(SetFlag("HINT_PUSO_DOS_HOJAS_TAPE")),
    };
    room.Carried("OREJAS_TAPE", "Dos hojas con cinta adhesiva");
}
