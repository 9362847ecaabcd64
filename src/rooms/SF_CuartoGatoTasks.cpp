/*
 * Turns Murko from a stone figure into something she carries. INTRO places him and lets her
 * comment on him once, guarded by COMENTO_GATO. The scepter then wakes him, they talk, and at the
 * end the character is hidden and GATO_INV gained in his place. The tools are plain pickups and
 * depend on none of this.
 */
#include "rooms/Room.h"

// On this hill Murko was turned to stone. The witch's own scepter wakes him, and he comes along. Four tools lie in the grass.
void SF_CuartoGatoTasks::BuildTasks()
{
    Room room("CUARTO_GATO", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    // The scepter comes first and INTRO after it, so that the arrival scene runs with everything
    // needed to wake him already in her hands.
    room.WhenGameBegins() = {Dummy(), Then(Gain("CETRO")), And(Afterwards("INTRO"))};

    // the way in from the goblins
    room.Sequence("INTRO") = {
        {"DUMMY", AtOnce()},
        Then(GoTo("CUARTO_GATO", "mcFlechaIzquierda.mcTarget", Right)),
        And(Decide({If(HasNot("COMENTO_GATO"), "LUNCHER")})),

        AtOnce(),
        Then(Bring(Murko, "CUARTO_GATO")),
        And(PutAt(Murko, "mcGuiaGato")),
        And(SetFlag("COMENTO_GATO")),
        And(Say("¡Murko! ¡Lo convirtió en piedra! Esta bruja me las va a pagar.", {.Expresion = "Amargo"})),
        Then(Expression("Normal")),
    };
    room.Characters({Tamsel, Murko});

    Thing cat = room.Character(Murko);
    cat.WhenTapped() = {
        Say("Así, de piedra, no puede ayudarme. Lo que hizo la bruja, algo suyo lo deshará.", {.Feels = "Triste"})};
    for (Name remains : {Name("ESPANTAPAJAROS"), Name("ANGUILA_INV")}) // from the house in the candy garden
        cat.WhenUsed(remains) = {Say("Buena idea, pero en esto ya no queda magia. Hace falta algo suyo que la tenga.")};
    // The steps wait on each other by name: her smile on the end of RayoGato2, his vanishing on
    // REQUEST_AD, which belongs to the advert break. Until then he has to stay visible, as he has
    // just jumped into her arms. The scepter is not taken from her.
    cat.WhenUsed("CETRO") = {
        WalkTo("mcGuiaVeyla", Right),
        Then(Play(Her, "RayoGato")),
        Then(Play(Murko, "Despierta")),
        Then(Face(Murko, Left)), // he is no longer stone
        And(Play(Her, "RayoGato2").Wait(20)),
        And(SetFlag("HINT_AGARRO_GATO")),
        After("CHAR_GPLAY_RAYO_GATO2", Expression("Alegre")),
        And(Face(Right).Wait(10)),
        Then(WalkTo("mcGuiaHabla", Right)),
        Then(Talk("DIALOG_GATO_1")),
        Then(WalkTo("mcGuiaRecoge", Right)),
        Then(Pose(Her, "EstiraManoPerfil")),
        And(Play(Murko, "SaltaBrazos").Wait(12)),
        Then(AdvertBreak()),
        After("REQUEST_AD", Hide(Murko)), // behind the curtain
        And(Gain("GATO_INV")),
        And(Face(Right)),
    };
    // Not picked up anywhere: the end of the scepter's steps gains it when the character Murko
    // disappears.
    room.Carried("GATO_INV", "El gato de Zorvo");

    // This is the stone that later scares the crow before the castle; there the heavier PIEDRA2 is
    // refused.
    room.PickUp("PIEDRA_FACHADA", Right, "AgachaPerfil", "Una piedrita");
    room.PickUp("GLUE", Back, "AgachaPerfil", "Un tubo de pegamento");
    room.PickUp("DRILL", Back, "AgachaEspalda", "Un taladro de mano");
    room.PickUp("DESTORNILLADOR", Right, "AgachaPerfil", "Un destornillador");

    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_ARBOL_PUERTA", "mcFlechaArribaDerecha.mcTarget", Front);
    room.ExitToIntro("FLECHA_DERECHA", Right, "CUARTO_PAPELERO");

    room.SortRule(Murko, {Murko, "FLECHA_DERECHA", "FLECHA_IZQUIERDA"});

    // The scepter's steps start this as DIALOG_GATO_1, its name with the number of the first line,
    // so a new name has to be changed there, too.
    room.Dialogue(
        "DIALOG_GATO",
        {
            {Murko, "¡Tamsel!", 0, "Alegre"},
            {Her, "¡Murko! ¡Otra vez de carne y bigotes!", 0, "Alegre"},
            {Murko, "Por fin llegas. La bruja recuperó la llave y se llevó a Zorvo para que volvieras.", 0, "Preocupado"},
            {Her, "Sí, ya lo sé.", 0, "Triste"},
            {Murko, "Descubrí su plan y corrí a avisarte. Me atrapó en pleno salto. Tres días de piedra. Ni un desayuno.", 0,
             "Preocupado"},
            {Her, "Es una trampa, y voy igual. Zorvo es mi amigo, y a los amigos no se los deja solos.", 0, "Amargo"},
            {Murko, "Bien dicho. Iré contigo: presiento que volverás a necesitarme."},
            {Her, "¡Qué gato tan valiente! Ven, vamos a buscarlo.", 0, "Alegre"},
        });
}
