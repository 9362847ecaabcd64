/*
 * Lets her pass or has her caught, depending on DERROTO_PULPO. While the flag is missing, INTRO
 * leads straight into DELAY_ATRAPA_PULPO, which shows the losing screen and puts her back in
 * CUARTO_COCO. PIERDE_PULPO plays the defeat, sets the flag and shows the arrows. Throwing the
 * ball only changes how she is caught, as it ends in the same catch.
 */
#include "rooms/Room.h"

// The shore between grove and castle. An octopus guards it and catches whoever comes; it is beaten from the grove, with a palm
// full of coconuts. Then one can pass, and a twig and a vine make a rope with a hook. The ball at its eye is for developers.
void SF_CuartoPulpoTasks::BuildTasks()
{
    Room room("CUARTO_PULPO", {.WalkStep = 60,
                               .ReleaseNearBases = false,
                               .FreeTargetPointIfBlocked = false,
                               .SortByRules = true,
                               .SortAtStart = false});
    room.WhenGameBegins() = {Gain("PELOTA"), And(Afterwards("INTRO"))};

    // Once the octopus is beaten she simply arrives at the arrow. Otherwise she stands at
    // mcGuiaStart with a frightened face that is locked, so whatever ends the scene has to free it
    // again, as the catch and the thrown ball both do.
    room.Sequence("INTRO") = {
        {"DECIDE_DERROTO_PULPO_2", Decide({If(HasNot("DERROTO_PULPO"), "DUMMY"), Else("A_CUARTO_PULPO_2")})},

        {"A_CUARTO_PULPO_2", GoTo("CUARTO_PULPO", "mcFlechaIzquierda.mcTarget", Right)},

        {"DUMMY", GoTo("CUARTO_PULPO", "mcGuiaStart", Right)},
        And(Face(Left)),
        And(Pose(Her, "MiraPulpo")),
        And(LockExpression(Her, "Asustado")),
        After("A_CUARTO_PULPO", Decide({If(Has("DERROTO_PULPO"), Nothing), Else("DELAY_ATRAPA_PULPO")})),
        {"DELAY_ATRAPA_PULPO", Afterwards("DELAY_ATRAPA_PULPO")},
    };
    // Between Lead(Octopus) and Lead(Tamsel), steps that name nobody, such as WalkTo and Face,
    // move the octopus. Everything is put back in place before she is sent to the grove, so that
    // the next visit starts afresh. LANZO_PELOTA is asked twice: once for the picture on the
    // losing screen, and once to give the thrown ball back to her.
    room.Sequence("DELAY_ATRAPA_PULPO") = {
        Dummy(),
        Then(Lead(Octopus)),
        And(WalkTo("mcGuiaWalkPulpo", Left).Wait(5)),
        Then(Hide(Tamsel)), // it has her
        And(Play(Octopus, "AtacaVeyla").Wait(35)),

        Then({"REINICIA_JUEGO", Dummy()}),
        Then({"DECIDE_LANZO_PELOTA_2", Decide({If(Has("LANZO_PELOTA"), "SCREEN_PERDISTE2"), Else("SCREEN_PERDISTE")})}),
        And(ClearFlag("GOLPEO_PULPO")),
        And(FreeInput()),
        And(Face(Left)),
        And(PutAt(Octopus, "mcGuiaStartPulpo")),
        And(Show(Tamsel)),
        And(Lead(Tamsel)),
        And(FreeExpression()),
        And(Expression("Normal")),
        And(GoTo("CUARTO_COCO", "mcGuiaSale", Front)),
        And(Decide({If(Has("LANZO_PELOTA"), "GANA_PELOTA")})),

        {"SCREEN_PERDISTE", Screen("mcPerdiste", "Pulpo")},
        Then(ResumeMusic()),
        {"SCREEN_PERDISTE2", Screen("mcPerdiste", "Pulpo2")},
        Then({"REACTIVA_SONIDO2", ResumeMusic()}),
        {"GANA_PELOTA", Gain("PELOTA")},
    };
    // Running out of time leads to the same catch as INTRO does; the thrown ball stops this
    // countdown, so that the catch isn't started a second time.
    room.Countdown("PULPO", 5, "DELAY_ATRAPA_PULPO");
    // She has let go of the palm in the grove.
    room.Sequence("PIERDE_PULPO") = {
        Dummy(),
        Then({"A_CUARTO_PULPO_2", GoTo("CUARTO_PULPO", Right)}),
        Then(Hide(Tamsel)),
        And({"DUMMY_2", Dummy().Wait(10)}),
        Then(Play(Octopus, "PierdePulpo").Wait(15)),
        Then({"START_LASER_DESVANECE2", PlaySound("laser_dissolve2")}),
        And({"APAGA_PULPO_CUARTO_PULPO", Pose(Octopus, "SeVa").Wait(45)}),
        Then(Hide(Octopus)),
        And(Show("FLECHA_DERECHA_CUARTO_COCO")),
        After("OCULTA_PULPO_CUARTO_PULPO", SetFlag("DERROTO_PULPO")),
        And(Show("FLECHA_DERECHA")),
        And(GoTo("CUARTO_COCO", Back).Wait(10)),
        And(Pose(Her, "EspaldaArbol")),
        And(Show("FLECHA_IZQUIERDA")),
        And(FreeInput()),
        After("A_CUARTO_COCO", Play("PALMERA", "DesapareceSoga")),
        Then(Face(Front)),
        And(AdvertBreak()),
    };

    room.Characters({Tamsel, Octopus});
    // LANZO_PELOTA has to be set before DELAY_ATRAPA_PULPO starts at the end, because that story
    // reads it to choose its screen. She is hidden while LanzaPelota plays, and shown again for
    // the catch.
    room.Character(Octopus).WhenUsed("PELOTA") = {
        StopCountdown("PULPO"),
        And(FreeExpression()),
        And(Expression("Normal")),
        And(Hide(Her)),
        And(Play(Octopus, "LanzaPelota").Wait(5)),
        Then(SetFlag("LANZO_PELOTA")),
        And(SetFlag("GOLPEO_PULPO")),
        And(Show(Her)),
        And(Pose(Octopus, "Tuerto")),
        And(Show("PELOTA_PULPO")),
        And(Play("PELOTA_PULPO", "Cae")),
        Then(Hide("PELOTA_PULPO")),
        After("PULPO_CUARTO_PULPO_GSTOP_TUERTO", Beside("DELAY_ATRAPA_PULPO")),
    };
    room.Carried("PELOTA", "");
    room.Scenery("PELOTA_PULPO");
    // This part of the scenery goes by the same flag that opens the way, so the coconuts lie there
    // only after the octopus is beaten.
    room.Scenery("COCOS_PLAYA").PartWhile("mcGraph", Has("DERROTO_PULPO"));

    room.PickUp("GANCHO_MADERA", Right, "AgachaPerfil", "Una ramita en forma de gancho");
    Thing vine = room.Add("LIANA");
    vine.WhenTapped() = {
        Walk(Right),
        Then(Pose(Her, "AgachaPerfil").Wait(10)),
        Then(Gain("LIANA")),
        And({"CAMBIA_INFO", Caption("LIANA", "Una liana")}),
        And({"CHAR_LEFT", Face(Right)}),
    };
    // The twig is used up and the vine stays the same item, LIANA, with a new look and caption.
    // The flag LIANA_GANCHO is what tells the joined one from the plain vine.
    vine.WhenJoined("GANCHO_MADERA") = {
        Lose("GANCHO_MADERA"),
        And({"LIANA_GANCHO", ChangeLook("LIANA", "Gancho")}),
        And(Caption("LIANA", "Una liana con gancho")),
        And(SetFlag("LIANA_GANCHO")),
        And(SetFlag("HINT_JUNTO_LIANA_GANCHO")),
    };

    // Both arrows are hidden at first, and PIERDE_PULPO shows them.
    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_COCO", "mcFlechaDerecha.mcTarget");
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_FACHADA_CASTILLO", "mcFlechaIzquierda.mcTarget");

    // The mcGuia clips are marks for placing and walking: hidden from view, they still serve INTRO
    // and the catch as positions.
    room.HideAtFirst(
        {"mcGuiaStartPulpo", "mcGuiaStart", "mcGuiaWalkPulpo", "FLECHA_IZQUIERDA", "FLECHA_DERECHA", "PELOTA_PULPO"});
    room.SortRule("PELOTA_PULPO", {"PELOTA_PULPO", "COCOS_PLAYA", "FLECHA_IZQUIERDA"});
}
