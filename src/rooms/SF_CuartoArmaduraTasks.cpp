#include "rooms/Room.h"

// The armour room. A suit of armour full of rats bars the way on and catches whoever crosses its line. Called names, it turns
// round and follows her into the well room, if she is out of here within a second.

// He has her, or his rats chase her out: either way she stands beside the well again.
static Steps BackToTheWell()
{
    return {GoTo("CUARTO_POZO", Front), And(PutAt("TAMSEL_CUARTO_POZO", "mcGuiaVeylaPozo"))};
}

void SF_CuartoArmaduraTasks::BuildTasks()
{
    Room room("CUARTO_ARMADURA", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {Dummy(), Then(Afterwards("INTRO"))};

    room.Sequence("INTRO") = {
        GoTo("CUARTO_ARMADURA", "mcFlechaIzquierda.mcTarget", Right),
        And(Decide({If(HasNot("DERROTA_ARMADURA"), "ADD_ACTIVA_CHECKZONE_ARMADURA")})),

        StartWatching("CHECKZONE_ARMADURA"),
    };

    // --- she has called him. He turns round, and only the way out answers
    room.Sequence("DELAY_FREE_FLOW") = {
        LockInput({.WalkBlocked = true,
                   .MenuSceneBlocked = true,
                   .InventoryBlocked = true,
                   .SceneDragBlocked = true,
                   .InventoryDragBlocked = true,
                   .EnabledMenuItems = "FLECHA_IZQUIERDA"}),
        And(Show("FLECHA_IZQUIERDA")),
        And(Expression("Asustado")),
        And(Pose(Armor, "Voltea").Wait(25)),
        Then(Afterwards("DELAY_ATRAPA_ARMADURA_2")),
    };
    room.Sequence("REGRESA_POZO") = {
        EndBeside("DELAY_FREE_FLOW"),
        Then(FreeInput()),
        And(Mask(Tamsel, "mcMaskVeylaA")),
        And(OnFoot(WalkTo("mcGuiaArmaduraFuera", Left))),
        Then(Unmask(Tamsel)),
        And(GoTo("CUARTO_POZO", "mcFlechaDerecha.mcTarget", Left)),
        And(Hide("FLECHA_DERECHA_CUARTO_POZO")),
        And(Hide("FLECHA_IZQUIERDA_CUARTO_POZO")),
        And(Afterwards("CUARTO_POZO", "DELAY_INICIA_TIMER")),
    };

    // --- she has crossed the line
    room.Sequence("DELAY_ATRAPA_ARMADURA") = {
        Face(Armor, Left),
        And(Pose(Armor, "Voltea").Wait(10)),
        Then(Afterwards("DELAY_ATRAPA_ARMADURA_2")),
    };
    room.Watch("CHECKZONE_ARMADURA", "mcDangerZone", "DELAY_ATRAPA_ARMADURA");
    room.Sequence("DELAY_ATRAPA_ARMADURA_2") = {
        Expression("Asustado"),
        And(PlaySound("cartoon_sorpresa")),
        And(Hide("FLECHA_IZQUIERDA")), // too late
        And(WalkUpTo(Armor, Tamsel, "mcGuiaAtrapaArmadura")),
        Then(Hide(Tamsel)), // he has her
        And(Play(Armor, "Atrapa_Veyla").Wait(20)),
        Then(LoseGame("Armadura",
                      {
                          Pose(Armor, "Volteado"),
                          PutAt(Armor, "mcGuiaArmaduraInicio"),
                          Show("FLECHA_IZQUIERDA"),
                          StartWatching("CHECKZONE_ARMADURA"),
                          BackToTheWell(),
                          Expression(Tamsel, "Normal"),
                          FreeInput(),
                      })),
    };

    room.Characters({Tamsel, Armor});

    room.Character(Armor).WhenTapped() = {
        Menu({.Eye = "MIRAR", .Mouth = "HABLAR", .Hand = "AGARRAR"}),

        {"AGARRAR", Say("No creo que sea buena idea. Ahí adentro hay alguien. O muchos.", {.Feels = "Preocupado"})},

        {"MIRAR", Say("Es una armadura. Está de espaldas, y aun así nos vigila.", {.Feels = "Preocupado"})},

        {"HABLAR", Say("¡Eh, lata de sardinas! ¡A que no me atrapas!", {.Feels = "Amargo"})},
        Then(SetFlag("LLAMO_ARMADURA")),
        And(SetFlag("HINT_LLAMO_ARMADURA")),
        And(Beside("DELAY_FREE_FLOW")),
    };

    room.Scenery("PLATANO_ARMADURA");
    room.Scenery("AUX_ARMADURA_PLATANO").WhenUsed("PLATANO_CASCARA") = {
        StopWatching("CHECKZONE_ARMADURA"), // two losses at once, and the peel would be gone
        Then(WalkTo("mcGuiaVeylaArmadura", Right)),
        Then(Face(Left)), // the throw is drawn the other way
        And(Lose("PLATANO_CASCARA")),
        And(Play(Tamsel, "Lanza_Platano")),
        Then(Face(Right)),
        And(Show("PLATANO_ARMADURA")),
        Then(Pose(Armor, "Voltea").Wait(10)),
        Then(Hide("PLATANO_ARMADURA")), // he slips on the one in his own clip
        And(Play(Armor, "Resbala")),
        Then(Mask(Tamsel, "mcMaskVeylaA")),
        And(Play(Armor, "Salen_Ratones")),
        And(Expression("Asustado")),
        And(Pose(Tamsel, "Se_Asusta").Wait(30)),
        After("ARMADURA_CUARTO_ARMADURA_GPLAY_SALEN_RATONES", Mask(Armor, "mcMaskArmadura")),
        After("TAMSEL_CUARTO_ARMADURA_GSTOP_SE_ASUSTA", Play(Tamsel, "Sale_Corriendo")),
        Then(WalkAs(Tamsel, "Corre")),
        And(WalkTo("mcGuiaArmaduraFuera", Left)),
        Then(Play(Armor, "Persiguen_Ratones")),
        Then(LoseGame("Ratones",
                      {
                          WalkAs(Tamsel, ""),
                          Pose(Armor, "Volteado"),
                          GainBack("PLATANO_CASCARA"),
                          Unmask(Tamsel),
                          Unmask(Armor),
                          BackToTheWell(),
                          Expression("Normal"),
                      })),
    };

    room.Add("FLECHA_IZQUIERDA").WhenTapped() = {
        Walk(Left),
        Then(Decide({If(Has("LLAMO_ARMADURA"), "DUMMY"), Else("A_CUARTO_POZO")})),

        {"DUMMY", ClearFlag("LLAMO_ARMADURA")},
        And(SetFlag("HINT_REGRESO_ARMADURA")),
        And(Afterwards("REGRESA_POZO")),

        GoTo("CUARTO_POZO", "mcFlechaDerecha.mcTarget", Left),
    };
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_PREVIO_ARANA", "mcFlechaIzquierda.mcTarget");

    room.HideAtFirst(
        {"PLATANO_ARMADURA", "FLECHA_DERECHA", "mcDangerZone", "mcMaskVeylaA", "mcMaskArmadura", "mcFlechaIzquierda2D"});
}
