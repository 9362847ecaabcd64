/*
 * Plays the talk with Oda and the handover of the rabbit. The talk sets CONTO_CONEJO with its last
 * line; without that flag she won't hand over CONEJO_INV, and with it a tap on Oda brings only a
 * remark. The handover runs two characters side by side, tied together by step names, and ends
 * with the gift of FLAUTA and Oda walking off.
 */
#include "rooms/Room.h"

// Oda Brimsund's hut beside the orchard. Her rabbit went off to think. Who brings it back gets a cane that makes good flutes.
void SF_CuartoGanadoraTasks::BuildTasks()
{
    Room room("CUARTO_GANADORA", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {Gain("CONEJO_INV")};
    room.Sequence("INTRO") = {Dummy()};
    room.Characters({Oda, Tamsel});

    Thing oda = room.Character(Oda);
    // The talk can be started until CONTO_CONEJO is set. Talk names the first line of the dialogue
    // below: its name with _1 added.
    oda.WhenTapped() = {
        Decide({If(Has("CONTO_CONEJO"), "PANEL"), Else("CAMINAR_HABLA")}),

        {"PANEL", Say("Ya nos contó que busca a su conejo. No habla de otra cosa.", {.Feels = "Preocupado"})},

        {"CAMINAR_HABLA", WalkTo("mcGuiaHabla", Right)},
        Then(SetFlag("HINT_HABLO_GANADORA")),
        And(Talk("DIALOGO_TAMSEL_CUARTO_HUECO_CONEJO_1")),
    };
    // Unnamed lines are counted: PANEL, PANEL_2 and so on. The bamboo line is the fifth, so the
    // gift waits for PANEL_5 and for the end of Oda's RecibeConejo2. The refusal is called PANEL_9
    // to stay out of that count. A new line put in before the fifth would shift the numbers and
    // tie the gift to the wrong words. AfterBoth likewise holds Oda's question back until her
    // thanks and the other's EntregaConejo3 are both over.
    oda.WhenUsed("CONEJO_INV") = {
        Decide({If(HasNot("CONTO_CONEJO"), "PANEL_9"), Else("CAMINAR_ENTREGA_CONEJO")}),

        {"PANEL_9", Say("¿Y por qué haría eso? Ni siquiera hemos hablado con ella.")},

        {"CAMINAR_ENTREGA_CONEJO", WalkTo("mcGuiaHabla", Right)},
        Then(Say("¡Oda! ¡Encontré a tu conejo!", {.Feels = "Alegre"})),
        And(LockExpression(Oda, "Alegre")),
        After("PANEL", WalkTo("mcGuiaEntregaConejo", Right)),
        Then(Pose(Her, "EntregaConejo").Wait(20)),
        Then(Play(Her, "EntregaConejo2")),

        Then(SetFlag("HINT_ENTREGO_CONEJO_GANADORA")),
        And(Lose("CONEJO_INV")),
        And(Say(Oda, "¡Trufa! ¡Lo encontraste! ¡Gracias, Tamsel!", {.ExtraWidth = 80, .Feels = "Alegre"})),
        And(Pose(Oda, "RecibeConejo")),
        After("GANADORA_CUARTO_GANADORA_GSTOP_RECIBE_CONEJO", Play(Oda, "RecibeConejo2")),
        And(Play(Her, "EntregaConejo3")),

        AfterBoth("CHAR_GPLAY_ENTREGA_CONEJO3", "PANEL_2", Dummy()),
        Then(Say(Oda, "¿Cómo puedo agradecértelo?", {.Feels = "Normal"})),
        Then(Say("¿No tendrás algo que nos pueda servir?")),
        Then(Say(Oda, "Tengo una caña de bambú, muy delgada. De estas salen flautas muy buenas.",
                 {.Feels = "Curioso", .Nods = {Oda}})),
        AfterBoth("PANEL_5", "GANADORA_CUARTO_GANADORA_GPLAY_RECIBE_CONEJO2", Give(Oda, "FLAUTA")),
        And(Say("¡Muchas gracias!", {.Feels = "Alegre"})),
        Then(Say(Oda, "Ya me voy. Trufa tiene mucho que contarme. Qué gusto conocerte.", {.Feels = "Normal"})),
        Then(Say("El gusto es mío. ¡Que les vaya muy bien!", {.Nods = {Oda}})),
        Then(WalkAs(Oda, "Conejo")),
        Then({"PASA", Dummy().Wait(16)}),
        And(WalkPast(Oda, "mcGuiaPasa", "mcGuiaSale", Left)), // before her, not through her
        Then(Hide(Oda)),
        After("PASA", Face(Left)), // she looks after her
    };

    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_MANZANAS", "mcFlechaDerecha.mcTarget");

    // Faces changes the listener's look while the other one speaks, as when Oda turns sad at the
    // end of her own introduction. CONTO_CONEJO sits on the last line, so the rabbit is accepted
    // only when the talk has come that far.
    room.Dialogue(
        "DIALOGO_TAMSEL_CUARTO_HUECO_CONEJO",
        {
            {Her, "¡Hola!"},
            {Oda, "Hola, Tamsel.", 0, "Curioso"},
            {.Speaker = Her,
             .Text = "¿Cómo sabes mi nombre? ¿Y tú quién eres?",
             .Expression = "Curioso",
             .Faces = {{Oda, "Normal"}}},
            {.Speaker = Oda,
             .Text = "Soy Oda Brimsund, de Noruega. Queda bastante lejos.",
             .Expression = "Curioso",
             .ClickSkips = false,
             .Faces = {{Oda, "Triste"}}},
            {Her, "Mucho gusto, Oda. Lo de mi nombre me lo cuentas otro día. Te ves triste. ¿Qué te pasa?", 0, "Preocupado"},
            {.Speaker = Oda,
             .Text = "Mi conejo se fue a pensar hace mucho y no ha vuelto. Piensa muy lento.",
             .Expression = "Triste"},
            {.Speaker = Her, .Text = "Voy a ver si lo encuentro. ¡Ya vuelvo!", .Faces = {{Oda, "Normal"}}, .Nods = {Oda}},
            {.Speaker = Oda, .Text = "Gracias, Tamsel.", .Flag = "CONTO_CONEJO"},
        });
}
