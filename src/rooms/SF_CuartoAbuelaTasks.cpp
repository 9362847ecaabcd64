#include "rooms/Room.h"

// Granny Tufkin's room. Tamsel spends the weekend here, and leaves it to look for Zorvo. The key on Granny's table opens the old
// house, but she gives it to nobody while she is awake: a melody helps. At the end of the story everybody meets here again.
void SF_CuartoAbuelaTasks::BuildTasks()
{
    Room room("CUARTO_ABUELA", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true});
    room.WhenGameBegins() = {
        Afterwards("DEJAN_TAMSEL"),
        And(Gain("FLAUTA")),
        And(SetFlag("FLAUTA_HUECOS")),
    };

    // --- the telephone call that begins in the parents' sitting room
    room.Sequence("LLAMADA1") = {
        LockExpression(Granny, "Triste"),
        And(PutAt(Tamsel, "mcGuiaSalenPadres")), // she comes along with the change of room: behind the wall
        And(GoTo("CUARTO_ABUELA").Wait(20)),
        Then(PlaySound("telefono_suena_bajo")),
        And(Pose(Granny, "SuenaTelefono").Wait(20)),
        Then(Pose(Granny, "SuenaTelefono2").Wait(20)),
        Then(Play(Granny, "LevantaTelefono")),
        Then(Say(Granny, "¿Hola? ¿Zorvo, eres tú? Ay, perdone… ¿Quién habla?")),
        Then(Afterwards("CUARTO_SALA_PADRES", "LLAMADA_1")),
    };
    room.Sequence("LLAMADA2") = {
        Dummy(),
        Then(GoTo("CUARTO_ABUELA").Wait(20)),
        Then(Say(Granny, "¡Que venga, que venga! La casa está tan callada… Con ella aquí me sentiré mejor.",
                 {.Faces = {{Granny, "Emocionado"}}})),
        Then(Afterwards("CUARTO_SALA_PADRES", "LLAMADA_2")),
    };

    // --- her parents bring her, and go
    room.Sequence("DEJAN_TAMSEL") = {
        Bring(Mother, "CUARTO_ABUELA"),
        And(Bring(Father, "CUARTO_ABUELA")),
        And(Bring(Tamsel, "CUARTO_ABUELA")),
        And(Lead(Tamsel)),
        And(Pose("PUERTA_ABUELA", "Abierta")),
        And(FreeExpression(Father)),
        And(FreeExpression(Mother)),
        And(FreeExpression(Tamsel)),
        And(ShowBar()),
        And(GoTo("CUARTO_ABUELA")),
        And(PutAt(Mother, "mcGuiaMama")),
        And(Face(Mother, Right)),
        And(PutAt(Father, "mcGuiaPapa")),
        And(Face(Father, Right)),
        And(PutAt(Tamsel, "mcGuiaTamsel")),
        And(Face(Right)),
        And({"EXPRESION_EMOCIONADO", FreeExpression(Granny)}),
        And(Face(Granny, Left).Wait(20)),

        Then(Say(Father, "Gracias por recibir a Tamsel, señora Tufkin. Trae pijama, cepillo de dientes y un horario.",
                 {.ExtraWidth = 80, .Faces = {{Granny, "Emocionado"}}, .Nods = {Mother}})),
        Then(Say(Granny, "¡Si es un encanto de niña! No hay mejor compañía. Y siempre repite sopa.",
                 {.Feels = "Alegre", .Nods = {Father}})),
        Then(Face(Left)), // she looks at whoever speaks
        And(Say(Father, "¿Y los Pelnikov? ¿Todavía viven al lado de nuestra casa antigua?",
                {.ExtraWidth = 100, .Feels = "Curioso", .Faces = {{Granny, "Normal"}}})),
        Then(Face(Right)),
        And(Say(Granny, "Se mudaron. Decían que de noche la casa vacía hacía ruidos. ¡Figúrese usted!",
                {.Faces = {{Mother, "Triste"}}})),
        Then(Face(Left)),
        And(Say(Mother, "Qué pena, eran tan amables. Y Zorvo aparecerá pronto, señora, ya verá usted.",
                {.ExtraWidth = 150, .Feels = "Preocupado", .Faces = {{Granny, "Triste"}}, .Nods = {Father}})),
        Then(Say(Father, "Buen fin de semana a las dos. El lunes a las nueve estamos aquí.",
                 {.ExtraWidth = 80, .Feels = "Normal", .Faces = {{Granny, "Normal"}, {Mother, "Normal"}}, .Nods = {Granny}})),
        Then(Face(Right)),
        And(Say(Granny, "Vayan tranquilos. Aquí no le va a faltar nada.", {.Nods = {Father, Mother}})),
        Then(Dummy()),

        Then(Face(Left)),
        And(Mask(Mother, "mcMaskAbuelaMama")),
        And(WalkTo(Mother, "mcGuiaSalenPadres", Left)),
        And(Dummy().Wait(20)),
        After("DUMMY_3", Mask(Father, "mcMaskAbuelaPapa")),
        And(WalkTo(Father, "mcGuiaSalenPadres", Left)),

        Then(Pose("PUERTA_ABUELA", "Normal")),
        And(Face(Right)),
        And(Say(Granny, "Estás en tu casa. Sobre la chimenea hay miel: tómala. Con hambre nadie piensa, hijita.",
                {.ClickSkips = false})),
        Then(Say("Muchas gracias, señora Tufkin.", {.Faces = {{Granny, "Emocionado"}}, .Nods = {Granny}})),
        Then(Zoom("mcZoom").Wait(30)),
        Then(ZoomBack()),
        And(ShowHintButton()),
    };

    // --- the end of the story
    room.Sequence("FINAL") = {
        HideBar(),
        And(GoTo("CUARTO_LEYENDA")),
        And(PoseClip("mcLeyenda", "Num6").Wait(40)),
        Then(Dummy()),

        Then(Bring(Zorvo, "CUARTO_ABUELA")),
        And(PutAt(Zorvo, "mcGuiaMama")),
        And(Show(Zorvo)),
        And(Face(Zorvo, Right)),
        And(LockExpression(Zorvo, "Feliz")),
        And(Bring(Tamsel, "CUARTO_ABUELA")),
        And(PutAt(Tamsel, "mcGuiaVeyla2")),
        And(Show(Tamsel)),
        And(Face(Tamsel, Right)),
        And(LockExpression(Tamsel, "Alegre")),
        And(Bring(Murko, "CUARTO_ABUELA")),
        And(PutAt(Murko, "mcGuiaGato")),
        And(Show(Murko)),
        And(Face(Murko, Right)),
        And(Face(Granny, Left)),
        And(LockExpression(Granny, "Feliz")),
        And(GoTo("CUARTO_ABUELA")),
        And(PoseClip("mcCerca", "Atardecer")),
        And(Pose("PUERTA_ABUELA", "Abierta")),
        And(Hide("FLECHA_IZQUIERDA")), // nobody leaves any more
        And(ChangeMusic("loop_relax_2")),
        And(ShowBar().Wait(20)),

        Then(Say(Granny, "¡Zorvo! ¡Mi Zorvo!")),
        Then(Say(Zorvo, "¡Abuela!")),
        Then(Pose(Granny, "AbreBrazos").Wait(20)),
        Then(WalkAs(Zorvo, "Corre")),
        And(WalkTo(Zorvo, "mcGuiaDelanteMesa", Right)),
        Then(WalkTo(Zorvo, "mcGuiaAbraza", Right)),
        Then(Hide(Zorvo)),
        And(Pose(Granny, "AbreBrazos2")),
        Then(Pose(Granny, "AbreBrazos3").Wait(20)),
        Then(Play(Granny, "Abrazan").Wait(20)),
        Then(Say(Granny, "¿Dónde te habías metido? ¡La sopa se enfrió cuatro veces!")),
        // he says so: in her arms he is a part of her
        Then(Say(Granny, "Es una larga historia, abuela. Después te la cuento. ¿Queda sopa?", {.DeltaX = -110})),
        Then(Pose(Granny, "Sueltan").Wait(15)),
        Then(Show(Zorvo)),
        And(Pose(Granny, "MiraFrente")),
        And(KeepInFront(Zorvo)),
        And(WalkAs(Zorvo, "")),
        And(WalkTo(Zorvo, "mcGuiaAgarraLlave", Left)),

        Then(Pose(Zorvo, "Alegre")),
        And(Face(Front)),
        And(Pose(Murko, "SentadoFrente")),
        And(Say("¡Gracias por ayudarnos en esta aventura! Sin ti no lo habríamos logrado.", {.ClickSkips = false})),
        Then(Face(Zorvo, Front)),
        And(Say(Zorvo, "¿Te gustó? Hay muchas más: busca TOLVANE en tu tienda de aplicaciones.",
                {.ExtraWidth = 100, .ClickSkips = false})),
        Then(Pose(Zorvo, "Alegre")), // to wave goodbye
        And(Say(Murko, "Hasta la próxima. Después del desayuno.", {.ClickSkips = false}).Wait(20)),
        Then(EndGame("Ganaste")),
    };

    room.Characters({Tamsel, Zorvo, Murko, Mother, Father});
    room.Character(Granny);
    room.Scenery("PUERTA_ABUELA").AlwaysWalkable().AlwaysBackward();

    // --- the door opens and the way out shows when she has the honey and knows about the key
    room.Add("MIEL_ABUELA").WhenTapped() = {
        PickUp("MIEL_ABUELA", Back, "EstiraManoEspalda", "Un frasco de miel"),
        And(SetFlag("HINT_AGARRO_MIEL")),
        And(Decide({If(Has("HINT_PREGUNTO_LLAVE_ABUELA"), "MUESTRA_FLECHA_IZQUIERDA_CUARTO_ABUELA")})),
        Show("FLECHA_IZQUIERDA"),
        Then(Pose("PUERTA_ABUELA", "Abierta")),
    };
    room.Add("AUX_LLAVE_ABUELA").WhenTapped() = {
        WalkTo("mcGuiaAgarraLlave", Right),
        Then(Decide({If(Has("DURMIO_ABUELA"), "ESTIRA_MANO_PERFIL"), Else("DUMMY_DESPIERTA")})),

        {"DUMMY_DESPIERTA", Dummy()},
        Then(Say("Señora Tufkin, ¿qué puerta abre esta llave?", {.Feels = "Curioso"})),
        Then(Say(Granny, "La de entrada de tu casa antigua, hijita.")),
        Then(Say("¿Me la presta un ratito?")),
        Then(Say(Granny, "Ni hablar. Una casa vacía no es lugar para jugar.",
                 {.Feels = "Preocupado", .Faces = {{Granny, "Seria"}}})),
        Then(Say("Entiendo. Usted la cuida con los dos ojos bien abiertos.", {.Feels = "Normal", .Nods = {Granny}})),
        Then(SetFlag("HINT_PREGUNTO_LLAVE_ABUELA")),
        And({"DECIDE_HINT_PREGUNTO_LLAVE_ABUELA",
             Decide({If(Has("HINT_AGARRO_MIEL"), "MUESTRA_FLECHA_IZQUIERDA_CUARTO_ABUELA")})}),
        Show("FLECHA_IZQUIERDA"),
        Then(Pose("PUERTA_ABUELA", "Abierta")),

        Pose(Her, "EstiraManoPerfil").Wait(20),
        Then(Gain("LLAVE_ABUELA")),
        And(SetFlag("AGARRO_LAVE_ABUELA")),
        And(Hide("AUX_LLAVE_ABUELA")),
        And(Face(Right)),
        And(SetFlag("HINT_AGARRO_LLAVE_ABUELA")),
    };
    room.Carried("LLAVE_ABUELA", "La llave de la casa antigua");
    room.Add("AUX_PUERTA_ABUELA").AlwaysBackward().WhenTapped() = {
        Decide({If(HasNot("HINT_AGARRO_MIEL"), "PANEL_MIEL"), If(HasNot("HINT_PREGUNTO_LLAVE_ABUELA"), "PANEL_LLAVE")}),

        {"PANEL_MIEL", Say("Todavía no. La abuela Tufkin nos ofreció miel, y la miel no se rechaza.")},

        {"PANEL_LLAVE", Say("Todavía no. Primero averigüemos qué abre la llave de la mesa.")},
    };

    // --- Granny falls asleep
    room.Carried("FLAUTA", "Una caña de bambú").WhenJoined("MIEL_ABUELA") = {
        Decide({If(Has("FLAUTA_HUECOS"), Nothing), Else("PANEL")}),

        Say("Buena idea, pero en la mano se pega. Mejor en el césped, donde la vea el pájaro carpintero."),
    };
    Thing granny = room.Add("AUX_ABUELA");
    granny.WhenTapped() = {
        Decide({If(HasNot("DURMIO_ABUELA"), "PANEL")}),

        Say("La abuela Tufkin no duerme desde que falta Zorvo. Ni contando ovejas.", {.Feels = "Preocupado"}),
    };
    granny.WhenUsed("MUNECO_ZORVE") = {
        Decide({If(HasNot("DURMIO_ABUELA"), "PANEL")}),

        Say("Mejor no. Un muñeco con su cara la preocuparía todavía más.", {.Feels = "Preocupado"}),
    };
    granny.WhenUsed("FLAUTA") = {
        Decide({If(Has("FLAUTA_HUECOS"), "CAMINAR_TOCA_FLAUTA")}),

        WalkTo("mcGuiaTocaFlauta", Right),
        Then(Say("Señora Tufkin, ¿le toco algo con la flauta?", {.Faces = {{Granny, "Emocionado"}}})),
        And(SetFlag("HINT_TOCO_FLAUTA_ABUELA")),
        After("PANEL", Say(Granny, "¡Ay, sí, hijita! Llevo noches sin pegar un ojo.", {.Feels = "Preocupado"})),
        Then(Say("Es una melodía muy tranquila. Póngase cómoda.", {.Feels = "Normal"})),

        Then(Pose(Her, "TocaFlauta")),
        And(Play(Granny, "Stand_Lateral")),
        And(PlaySoundAlone("flauta_relax", 30)),
        And(Dummy().Wait(400)),
        And(ZoomSlowly("mcZoomFlauta", 50)), // to see how she nods off
        After("DUMMY", Play(Granny, "Duerme").Wait(20)),
        AfterBoth("ABUELA_CUARTO_ABUELA_GPLAY_DUERME", "START_FLAUTA_RELAX", Dummy()),
        Then(ZoomBackSlowly("mcZoomFlauta", 20)),
        Then(Lose("FLAUTA")),
        And(ResumeMusic()),
        And(Face(Right)),
        And(Say("Duerme profundamente. Perdón, señora Tufkin. Es por Zorvo.", {.Feels = "Preocupado"})),
        And(SetFlag("DURMIO_ABUELA")),
    };

    // --- what a rabbit costume takes
    room.Add("PLUMONES").WhenTapped() = {
        {"CAMINAR_TARGET", Walk(Back)},
        Then(Pose(Her, "EstiraManoEspalda").Wait(10)),
        Then(Gain({"PLUMON_BLANCO", "PLUMON_NEGRO"})),
        And(Hide("PLUMONES")),
        And(Face(Back)),
    };
    room.PickUp("TAPE", Right, "EstiraManoPerfil", "Un rollo de cinta adhesiva");

    room.Scenery("MUEBLE_ABUELA");
    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_FACHADA_ABUELA", "mcFlechaArribaDerecha.mcTarget", Front);

    room.HideAtFirst({"mcMaskAbuelaPapa", "mcMaskAbuelaMama", "mcFlechaIzquierda", "mcZoom", "mcZoomFlauta"});
    room.SortRule("TAPE", {"TAPE", "MUEBLE_ABUELA", "FLECHA_IZQUIERDA", "PUERTA_ABUELA", "PLUMONES", "MIEL_ABUELA"});
}
