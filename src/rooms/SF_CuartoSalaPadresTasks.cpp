/*
 * Lays out the opening story and a telephone call as lists of steps; BuildTasks only registers
 * them, and they run later. The opening list ends by launching LLAMADA1 in CUARTO_ABUELA.
 * LLAMADA_1 and LLAMADA_2 each bring the view back here with GoTo and then hand over again, the
 * last by way of CUARTO_LEYENDA to DEJAN_TAMSEL. Between these lists the room keeps its state: the
 * father stands at the telephone with the receiver up, and the parents' faces stay locked until
 * LLAMADA_2 frees them.
 */
#include "rooms/Room.h"

// The family's sitting room in the city, where every game begins: Zorvo is missing. Nobody else looks for him, so Tamsel wants to
// keep his granny company. Her father calls Granny, and both ends of the line are seen in turn. The player never walks here.
void SF_CuartoSalaPadresTasks::BuildTasks()
{
    // The GoTo steps in both call sequences name the room by this same text, so a new name has to
    // be changed there too.
    Room room("CUARTO_SALA_PADRES", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true});
    // Several steps wait for names that are written nowhere as labels, because they follow from
    // the steps themselves. CAMINAR_PAPA_PAPA fits the father's walk to mcGuiaPapa. PANEL_7 fits
    // the seventh Say, her cry that Zorvo knows the forest, and PANEL_14 the fourteenth, where he
    // offers to call. A line of speech put in earlier shifts these numbers. The mother makes way
    // only after both PANEL_14 and her own walk in, so she isn't sent off while still arriving.
    room.WhenGameBegins() = {
        AtOnce(),
        Then(LockExpression(Father, "Triste")),
        And(LockExpression(Mother, "Triste")),
        And(PutAt(Father, "mcGuiaInicioPadres")),
        And({"MUEVE_MAMA_CUARTO_SALA_PADRES_INICIO_PADRES", PutAt(Mother, "mcGuiaInicioMama")}), // round the corner
        And(Pose(Tamsel, "LeeSillon")),
        Then(Say("Hace casi un año que volvimos a la ciudad. Aquí, detrás de las puertas, solo hay armarios.")),
        Then(Say("Allá, tras una puerta pequeña, mi amigo Zorvo y yo vencimos a una bruja. La llave fue al pozo. ¡Cuánto lo "
                 "extraño!",
                 {.Feels = "Triste"})),

        // --- they come home
        Then(Pose(Tamsel, "LeeSillon2")), // she looks up
        And(Expression("Curioso")),
        And(PlaySoundToEnd("puerta_quita_seguro").Wait(20)),
        Then(Play("PUERTA_SALA_PADRES", "Abre")),
        Then({"ACTIVA_PAPA_MASK_PAPA", Mask(Father, "mcSalaPapaMask").Wait(20)}),
        And(WalkTo(Father, "mcGuiaPapa", Left)),
        After("ACTIVA_PAPA_MASK_PAPA", {"ACTIVA_MAMA_SALA_MAMA_MASK", Mask(Mother, "mcSalaMamaMask")}),
        Then(WalkTo(Mother, "mcGuiaMama", Left)),
        And({"ENTRA_MAMA", Dummy().Wait(28)}), // behind her the door shuts the way it opened
        Then(Pose("PUERTA_SALA_PADRES", "3").Wait(2)),
        Then(Pose("PUERTA_SALA_PADRES", "Abre").Wait(2)),
        Then(Pose("PUERTA_SALA_PADRES", "Normal")),
        After("CAMINAR_PAPA_PAPA", Dummy()),
        Then(Say(Father, "Hola, Tamsel. Ya estamos en casa.")),
        Then(Play(Tamsel, "BajaSIllonLee")),
        And(Show("LIBRO_SALA")),

        // --- the news
        After("TAMSEL_CUARTO_SALA_PADRES_GPLAY_BAJA_SILLON_LEE", {"SE_PARA", Face(Right)}),
        And(Say("¡Hola! Qué temprano. Pensé que tardarían más.", {.Feels = "Curioso"})),
        Then(Say(Father, "Traemos una mala noticia. La ensayé todo el camino y no hay manera buena de decirla.",
                 {.ExtraWidth = 300, .Feels = "Preocupado"})),
        Then(Say(Mother, "Es Zorvo, mi amor. Desapareció. Su abuela nos llamó, está muy preocupada.",
                 {.ExtraWidth = 100, .Feels = "Triste"})),
        Then(Say("¿Zorvo, perdido? No puede ser. ¡Conoce el bosque mejor que los árboles!")),
        And(LockExpression("Asustado")),
        After("PANEL_7",
              Say(Father, "Hablé con el jefe de policía en persona. Contestó mis once preguntas y hasta me dio este afiche.",
                  {.ExtraWidth = 300})),
        Then(Play(Father, "EntregaAfiche")), // the shorter one
        And(Play(Tamsel, "RecibeAfiche").Wait(20)),
        Then(Face(Father, Left)),
        And(Pose(Tamsel, "MiraAfiche").Wait(20)),
        Then(Screen("mcScreen", "Afiche")),
        And(Face(Right)),

        // --- what to do
        After("SCREEN_AFICHE", LockExpression("Triste")),
        And(Say("¿Y lo están buscando?")),
        Then(Say(Father, "La búsqueda se suspendió hasta el lunes. El incendio del bosque empeoró y hacen falta todos allá.",
                 {.ExtraWidth = 300})),
        Then(FreeExpression()),
        And(Say("Si nadie lo busca, lo buscamos nosotros. ¿Puedo ayudar?", {.Feels = "Amargo", .Faces = {{Mother, "Normal"}}})),
        Then(Say(Mother, "No, mi amor. Aquello es puro barranco. Hay que esperar a que la policía lo encuentre.",
                 {.ExtraWidth = 100, .Feels = "Triste", .Faces = {{Mother, "Triste"}}, .Nods = {Father}})),
        Then(Say("¿Y puedo acompañar a su abuela? Debe de sentirse muy sola.",
                 {.ExtraWidth = 50, .DeltaX = -50, .Feels = "Preocupado", .Faces = {{Mother, "Normal"}}})),
        Then(Say(Father, "Estás de vacaciones… Podría ser. La llamo y le pregunto.",
                 {.ExtraWidth = 100, .Feels = "Alegre", .Faces = {{Father, "Normal"}}, .Nods = {Mother}})),

        // --- he dials
        Then(Unmask(Father)),
        And(WalkTo(Father, "mcGuiaPapaTelefono", Right)),
        AfterBoth("PANEL_14", "CAMINAR_MAMA_MAMA", WalkTo(Mother, "mcGuiaMamaTelefono", Right)), // she lets him pass
        AfterBoth("CAMINAR_PAPA_PAPA_TELEFONO", "CAMINAR_MAMA_MAMA_TELEFONO", Face(Mother, Right)),
        After("CAMINAR_PAPA_PAPA_TELEFONO", Dummy()),
        Then(Face(Father, Left)),
        And(Play(Father, "LevantaTelefono")),
        Then(Pose("TELEFONO", "Vacio")),
        And(Play(Father, "LevantaTelefono2")),
        Then(KeepInFront(Father)),
        And(BringToFront(Father)),
        And(Play(Father, "Marca").Wait(20)),
        Then(KeepInFront(Father, false)),
        And(Afterwards("CUARTO_ABUELA", "LLAMADA1")),
    };

    room.ListWordsOfScreens("DELAY_TRANSLATE");
    // A single Dummy gives INTRO something to start with, yet no speech or movement. The story
    // hangs on WhenGameBegins instead, so launching INTRO doesn't tell it again.
    room.Sequence("INTRO") = {Dummy()};

    // --- the call, when Granny has answered, and when she has agreed
    room.Sequence("LLAMADA_1") = {
        Dummy(),
        Then(GoTo("CUARTO_SALA_PADRES").Wait(20)),
        Then(Say(Father, "Buenas tardes, señora Tufkin. Soy el papá de Tamsel. Está de vacaciones y muy preocupada por Zorvo.",
                 {.ExtraWidth = 300, .Feels = "Preocupado"})),
        Then(Say(Father, "¿Le parece bien que la acompañe a usted este fin de semana?", {.ExtraWidth = 100, .Feels = "Curioso"})),
        Then(Afterwards("CUARTO_ABUELA", "LLAMADA2")),
    };
    // Undoes what the opening list left behind. The faces are freed along with the return to the
    // room, so that the good news isn't told with locked sad ones. TELEFONO goes back from Vacio
    // to Normal only after DejaTelefono has played, the reverse of the lifting, so the receiver is
    // drawn either in his hand or on the telephone. The step called CAMINAR_PAPA_PAPA_TELEFONO
    // leads to mcGuiaPapa here, away from the telephone: go by the mark, not by the name.
    room.Sequence("LLAMADA_2") = {
        Dummy(),
        Then({"SE_ALEGRA", FreeExpression(Tamsel)}),
        And({"SE_ALEGRA_PAPA", FreeExpression(Father)}),
        And({"SE_ALEGRA_MAMA", FreeExpression(Mother)}),
        And(GoTo("CUARTO_SALA_PADRES").Wait(20)),
        Then(Say(Father, "Muchas gracias, señora Tufkin. Salimos en doce minutos. ¡Hasta luego!",
                 {.ExtraWidth = 200, .Feels = "Alegre"})),
        Then(Play(Father, "DejaTelefono")),
        Then(Pose("TELEFONO", "Normal")),
        And(Play(Father, "DejaTelefono2")),
        Then(Face(Father, Right)),
        Then(Face(Mother, Left)),
        And({"CAMINAR_PAPA_PAPA_TELEFONO", WalkTo(Father, "mcGuiaPapa", Left)}), // back from it
        Then(Say(Father, "La abuela de Zorvo está encantada. Pero prométenos que te vas a portar bien.",
                 {.ExtraWidth = 150, .Feels = "Normal", .Nods = {Mother}})),
        Then(Say("Lo prometo. Me portaré tan bien que no me van a reconocer.", {.Feels = "Alegre", .Nods = {Tamsel, Father}})),
        Then(Dummy()),
        Then(HideBar()),
        And(GoTo("CUARTO_LEYENDA")),
        And(PoseClip("mcLeyenda", "Num7").Wait(40)), // a page of that room
        Then(Afterwards("CUARTO_ABUELA", "DEJAN_TAMSEL")),
    };

    room.Characters({Tamsel, Mother, Father});
    // Both parents share the same two clips. The semicolon separates the names, so this is
    // mcProximityPapa1 and mcProximityPapa2, not one long name.
    for (Person parent : {Mother, Father})
        room.Character(parent).ProximityClips("mcProximityPapa1;mcProximityPapa2");

    // Scenery isn't there to be tapped, but the story still needs some of it by name: it poses
    // TELEFONO, plays PUERTA_SALA_PADRES and shows LIBRO_SALA. Renaming one of these means
    // changing those steps as well.
    room.Scenery("TELEFONO");
    room.Scenery("MUEBLE_TELEFONO");
    room.Scenery("SILLON_GRANDE");
    room.Scenery("SILLON_CHICO");
    room.Scenery("MESA_SALA_PADRES");
    room.Scenery("LIBRO_SALA");
    room.Scenery("PUERTA_SALA_PADRES");

    // The book stays hidden until she climbs down from the armchair, when the story shows it. The
    // other two are the shapes that the Mask steps lay on the parents as they come through the
    // door.
    room.HideAtFirst({"LIBRO_SALA", "mcSalaMamaMask", "mcSalaPapaMask"});
    // The list names the same seven things that are registered as scenery above, so a new piece of
    // furniture has to be given its place among them.
    room.SortRule("MUEBLE_TELEFONO", {"TELEFONO", "MUEBLE_TELEFONO", "SILLON_CHICO", "MESA_SALA_PADRES", "LIBRO_SALA",
                                      "SILLON_GRANDE", "PUERTA_SALA_PADRES"});
}
