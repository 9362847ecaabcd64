/*
 * Runs the gardener's errand first and then a swapping puzzle with eight hedges. INTRO sets the
 * stage once and makes the hedges ignore taps; talking to the gardener sets HABLO_JARDINERO, which
 * lets the photo be given, and that scene ends by setting CORTO_ARBUSTO and opening the hedges to
 * taps. From then on a tap stores the hedge's name in SELECTED_ANIMAL and passes to HANDLE_CLICK,
 * which swaps on the second one. When GANO_JARDIN is found set after a swap, the hedges sink and
 * the pumpkin appears, to be taken and carved.
 */
#include "rooms/Room.h"

// The garden of clipped hedges. The gardener lacks a model for his last one, and thanks with two magic seeds for the photo of a
// kangaroo. When he has gone, the hedges change places: stood as on his plan, they make room for a pumpkin.

static Steps EachHedge(const std::function<Steps(Who)> &act)
{
    // ANIMAL1 stands outside the loop because And needs a step to stand beside; the others then
    // start together with it. The number eight is also fixed in the INTRO poses, in the loop that
    // adds the hedges and in APAGA_ANIMAL8, so another hedge means changing them all.
    Steps all = act("ANIMAL1");
    for (int place = 2; place <= 8; place++)
        all = {all, And(act("ANIMAL" + std::to_string(place)))};
    return all;
}

void SF_CuartoJardinAnimalesTasks::BuildTasks()
{
    Room room("CUARTO_JARDIN_ANIMALES", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {
        Gain({"HOJA_JARDIN", "FOTO_CANGURO_INV"}),
        And(ShowHintButton()),
        And(Afterwards("INTRO")),
    };

    // A hedge was tapped: the first of two is dimmed, with the second it changes places.
    room.Sequence("HANDLE_CLICK") = {
        AtOnce(),
        Then(Decide({If(HasNot("SELECCIONO_ANIMAL"), "ELIGE"), Else("INTERCAMBIA")})),

        {"ELIGE", Dim("<SELECTED_ANIMAL>", 30)},
        And(SetFlag("SELECCIONO_ANIMAL")),
        And(SetVar("PRIMER_ANIMAL", "<SELECTED_ANIMAL>")),

        {"INTERCAMBIA", Dim("<PRIMER_ANIMAL>", 100)},
        And(SetVar("SEGUNDO_ANIMAL", "<SELECTED_ANIMAL>")),
        And(ClearFlag("SELECCIONO_ANIMAL")),
        And(Call("mcCuartoJardinAnimales.IntercambiaAnimal")),
        And(Decide({If(Has("GANO_JARDIN"), "GANA")})), // only now: this very swap may have done it

        {"GANA", EachHedge([](Who hedge) { return Sink(hedge, 30); })},
        And(PlaySound("laser_dissolve2")),
        And(Expression("Curioso")),
        After("APAGA_ANIMAL8", EachHedge(Hide)),
        And(Dummy().Wait(20)),
        Then(PlaySound("laser_aviso_listo")),
        And(Show("CALABAZA")),
        And(LookAt("CALABAZA")),
        And({"SE_ALEGRA", Expression("Alegre")}),
        And(SetFlag("HINT_GANO_ANIMALES_JARDIN")),
        And({"ENCIENDE_CALABAZA", Pose("CALABAZA", "Brota").Wait(30)}),
        Then(Pose("CALABAZA", "Normal")),
        And(AdvertBreak()),
    };
    // ACOMODO_JARDIN lets the stage be set only once. Without it a second run would seat the
    // gardener again, put the hedges back in their first poses and close them to taps. ANIMAL8
    // starts as Normal, not yet clipped, and gets An8 in the photo scene.
    room.Sequence("INTRO") = {
        AtOnce(),
        Then(GoTo("CUARTO_JARDIN_ANIMALES", "mcFlechaIzquierda.mcTarget", Right)),
        And(Decide({If(Has("ACOMODO_JARDIN"), Nothing), Else("ACOMODA")})), // before the room is seen

        {"ACOMODA", AtOnce()},
        Then(PutAt(Gardener, "mcGuiaInicioJardinero")),
        And(Pose(Gardener, "Sentado")),
        And(Show("AUX_JARDINERO")),
        And(Pose("ANIMAL1", "An1")),
        And(Pose("ANIMAL2", "An2")),
        And(Pose("ANIMAL3", "An3")),
        And(Pose("ANIMAL4", "An4")),
        And(Pose("ANIMAL5", "An5")),
        And(Pose("ANIMAL6", "An6")),
        And(Pose("ANIMAL7", "An7")),
        And(Pose("ANIMAL8", "Normal")),
        And(EachHedge(IgnoreTaps)),
        And(SetFlag("ACOMODO_JARDIN")),
    };
    room.Characters({Tamsel, Gardener});

    room.DrawnBy("REGADERA", "mcRegaderaJardin");
    // CORTO_ARBUSTO is set only after the gardener has walked out, so the can stays put through
    // his whole scene. In the bar it has a name of its own, REGADERA_INV, and REGADERA must be
    // hidden as well or it would be seen in both places.
    room.Add("REGADERA").WhenTapped() = {
        Decide({If(Has("CORTO_ARBUSTO"), "CAMINAR_REGADERA"), Else("ESPERA")}),

        {"ESPERA", Say("Con el jardinero aquí no la podemos tomar. Cuando acabe, ya no la va a necesitar.")},

        {"CAMINAR_REGADERA", Walk(Right)},
        Then(Pose(Her, "AgachaPerfil").Wait(10)),
        Then(Face(Right)),
        And(SetFlag("AGARRO_REGADERA")),
        And(Gain("REGADERA_INV")),
        And(Hide("REGADERA")),
    };
    room.Carried("REGADERA_INV", "Una regadera con agua");

    // --- the gardener
    const Panel aboveHim{.DeltaX = 50, .DeltaY = 40, .Feels = "Normal"};
    // Takes the taps and the photo on behalf of Gardener, who is added as a character. It is
    // hidden as soon as the photo is handed over, so he cannot be tapped while he clips.
    Thing gardener = room.Add("AUX_JARDINERO");
    gardener.WhenTapped() = {
        Decide({If(Has("HABLO_JARDINERO"), "RECUERDA"), Else("CAMINAR_JARDINERO")}),

        {"RECUERDA",
         Say("Tiene que hacer un canguro y nunca ha visto ninguno. Habrá que enseñarle uno.", {.Feels = "Preocupado"})},

        {"CAMINAR_JARDINERO", WalkTo("mcGuiaHablaJardinero", Right)},
        Then(Pose(Her, "ParadaJardinero")),
        And(SetFlag("HINT_HABLO_JARDINERO")),
        After("CHAR_GSTOP_PARADA_JARDINERO", Talk("DIALOGO_JARDINERO_1")),
        Then(SetFlag("HABLO_JARDINERO")),
    };
    // Before the talk the photo is refused and kept; once accepted it is lost at the start, so it
    // cannot be offered twice. ANIMAL8 must be hidden while the gardener's own clip draws the
    // hedge, and shown again after BajaParado, or it would be seen twice or be missing. His walk
    // back waits for VOLTEA, the turn. The hedges take taps only at the end, when he is out of the
    // way.
    gardener.WhenUsed("FOTO_CANGURO_INV") = {
        Decide({If(Has("HABLO_JARDINERO"), "ENTREGA"), Else("PREGUNTA")}),

        {"PREGUNTA", Say("¿Para qué querría la foto de un canguro? Primero hay que preguntarle qué le pasa.")},

        {"ENTREGA", Lose("FOTO_CANGURO_INV")},
        And(Hide("AUX_JARDINERO")),
        And(SetFlag("HINT_DIO_FOTO_JARDINERO")),
        And(WalkTo("mcGuiaMuestraFoto", Right)),
        Then(Pose(Her, "ParadaJardinero")),
        Then(Play(Her, "DaFoto")),
        Then(LockExpression(Gardener, "Alegre")),
        And(Say("Mire, la foto de un canguro. Con ella le va a salir igualito.", {.DeltaX = -80, .Feels = "Alegre"})),
        Then(Play(Gardener, "BajasSentado")),
        Then(Play(Gardener, "RecibeFoto")),
        Then({"PARADA_FOTO", Pose(Her, "ParadaJardinero")}),
        And(Play(Gardener, "RecibeFoto2")),
        Then(Say(Gardener, "¡Un canguro! ¡Qué orejas! ¡Qué cola! Señorita, me salva usted la vida.",
                 {.DeltaX = 50, .DeltaY = 50})),

        // he clips it. From Sube to BajaParado the hedge is drawn with him
        Then(WalkTo(Gardener, "mcGuiaSubeArbusto", Right)),
        Then(Face(Gardener, Right)),
        And(Play(Gardener, "Sube")),
        Then(Hide("ANIMAL8")),
        And(Play(Gardener, "Corta")),
        Then(Play(Gardener, "Corta2")),
        Then(Play(Gardener, "MiraFoto")),
        Then(Play(Gardener, "BajaParado")),
        Then(PutAt(Gardener, "mcGuiaBajaArbusto")),
        And({"VOLTEA", Face(Gardener, Left)}),
        And(Show("ANIMAL8")),
        And(Pose("ANIMAL8", "An8")),

        After("VOLTEA", WalkTo(Gardener, "mcGuiaInicioJardinero", Left)),
        Then(Say(Gardener, "Gracias a usted terminé mi obra. Acepte, se lo ruego, dos semillas mágicas.", aboveHim)),
        Then(Give(Gardener, "SEMILLA2")),
        And(Give(Gardener, "SEMILLA1")),
        And(Say("¡Muchas gracias! Le quedó precioso.", {.Feels = "Alegre"})),
        Then(Say(Gardener, "Ojalá le sean útiles. Que tenga usted una velada excelente, señorita.", aboveHim)),
        Then({"PASA", Dummy().Wait(12)}),
        And(WalkPast(Gardener, "mcGuiaPasa", "mcGuiaJardineroSale", Left)), // before her, not through her
        Then(SetFlag("CORTO_ARBUSTO")),
        Then(EachHedge(TakeTaps)),
        After("PASA", Face(Left)), // she looks after him
    };

    // --- the hedges, and what they make room for
    for (int place = 1; place <= 8; place++) {
        const std::string hedge = "ANIMAL" + std::to_string(place);
        // SELECTED_ANIMAL must be stored first, since HANDLE_CLICK reads it. Take ANIMAL3 and then
        // ANIMAL5: the first is dimmed to 30 and kept in PRIMER_ANIMAL; the second brings ANIMAL3
        // back to 100, goes into SEGUNDO_ANIMAL, clears SELECCIONO_ANIMAL and calls the swap. A
        // third tap starts a new pair. The same hedge tapped twice puts its name in both
        // variables, and the call is still made.
        room.Add(hedge).WhenTapped() = {Dummy(), Then(SetVar("SELECTED_ANIMAL", hedge)), And(Afterwards("HANDLE_CLICK"))};
    }
    room.Carried("HOJA_JARDIN", "Una hoja con símbolos").WhenTappedInBar() = {Screen("mcScreen", "Jardin")};

    Thing pumpkin = room.Add("CALABAZA");
    pumpkin.WhenTapped() = {
        Walk(Right),
        Then({"ESTIRA_PERFIL", Pose(Her, "EstiraManoPerfil").Wait(2)}),
        Then(Play("CALABAZA", "SeGuarda")),
        Then(Gain("CALABAZA")),
        And({"CAMBIA_INFO", Caption("CALABAZA", "Una calabaza")}),
        And({"CHAR_RIGHT", Face(Right)}),
    };
    // PANEL is the Say below, which answers to that name without a written label; another Say put
    // before it would take the name. The drill works the same way.
    pumpkin.WhenJoined("PLUMON_NEGRO") = {
        Decide({If(HasNot("TALLO_CALABAZA"), "PANEL")}),

        Say("Una cara dibujada no asusta a nadie. Hacen falta agujeros de verdad."),
    };
    pumpkin.WhenJoined("DRILL") = {
        Decide({If(HasNot("TALLO_CALABAZA"), "PANEL")}),

        Say("Buena idea, pero con agujeros redondos pone cara de sorpresa. Para asustar hay que tallarla."),
    };
    for (Name other : {Name("SOMBRERO"), Name("GARROCHA")})
        pumpkin.WhenJoined(other) = {Say("Buena idea, pero a esta cabeza le falta un cuerpo. Uno con brazos.")};
    // The screwdriver is not lost, so TALLO_CALABAZA has to catch a second try. The pen and the
    // drill ask for the same flag.
    pumpkin.WhenJoined("DESTORNILLADOR") = {
        Decide({If(Has("TALLO_CALABAZA"), Nothing), Else("TALLA")}),
        {"TALLA", SetFlag("TALLO_CALABAZA")},
        And(ChangeLook("CALABAZA", "Terminada")),
        And(SetFlag("HINT_TALLO_CALABAZA")),
    };

    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_ARBOL_PUERTA", "mcFlechaAbajo.mcTarget", Back);

    // The photo as a conversation: the story above says it in passing.
    room.Dialogue("DIALOGO_FOTO",
                  {
                      {Her, "Mire, la foto de un canguro. Con ella le va a salir igualito.", 0, "Alegre", "Alegre"},
                      {Gardener, "¡Un canguro! ¡Qué orejas! ¡Qué cola! Señorita, me salva usted la vida.", 0, "Alegre"},
                  });
    // His explanation cannot be clicked away, since it tells what he needs. With her last line his
    // face goes from Preocupado back to Normal, and he nods.
    room.Dialogue("DIALOGO_JARDINERO",
                  {
                      {Her, "¡Buenas noches, señor!", -80},
                      {Gardener, "Muy buenas, señorita. Disculpe usted a este arbusto.", 30, "Curioso"},
                      {Her, "¿Por qué está tan triste?", -80, "Preocupado"},
                      {.Speaker = Gardener,
                       .Text = "Debo hacer de él un canguro, y jamás he visto un canguro. ¡No sé ni por dónde se empieza!",
                       .DeltaX = 50,
                       .Expression = "Preocupado",
                       .ClickSkips = false},
                      {.Speaker = Her,
                       .Text = "Pobre señor. Voy a ver qué puedo hacer por usted.",
                       .DeltaX = -80,
                       .Expression = "Triste",
                       .Faces = {{Gardener, "Normal"}},
                       .Nods = {Gardener}},
                  });

    room.HideAtFirst({"AUX_JARDINERO", "CALABAZA"});
}
