#include "rooms/Room.h"

// The rabbit's burrow, seen from inside while she is at the hole above. Whatever she does there is a scene of its own. Only for a
// doll with ears and white teeth does the rabbit come out.
void SF_CuartoMadrigueraTasks::BuildTasks()
{
    Room room("CUARTO_MADRIGUERA", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {
        SetFlag("PUSO_OREJAS"),
        And(SetFlag("DIBUJO_DIENTES")),
        And(SetFlag("PINTO_DIENTES")),
        And(Afterwards("MUNECO")),
    };

    const Steps lookInside = {
        GoTo("CUARTO_MADRIGUERA").Wait(20),
        And(Pose("VEYLA_CONEJO", "Normal")), // she still holds the doll in, if the rabbit came out last time
    };
    const Steps goBack = {
        GoTo("CUARTO_HUECO_CONEJO").Wait(6), // she is still bent over the hole
        Then(Face(Left)),
    };

    room.Sequence("INTRO") = {Dummy()};
    room.Sequence("MIRA") = {
        lookInside,
        After("A_CUARTO_MADRIGUERA", Play("VEYLA_CONEJO", "Mira").Wait(20)),
        Then(Play("VEYLA_CONEJO", "Regresa").Wait(20)),
        Then(goBack),
    };
    room.Sequence("MANO") = {
        lookInside,
        After("A_CUARTO_MADRIGUERA", Play("VEYLA_CONEJO", "MeteMano").Wait(20)),
        Then(Play("VEYLA_CONEJO", "SacaMano")),
        Then(goBack),
    };
    room.Sequence("HABLA") = {
        lookInside,
        After("A_CUARTO_MADRIGUERA", Play("VEYLA_CONEJO", "Mira").Wait(20)),
        Then(Say("¡HOLA, CONEJITO!", {.DeltaX = 150, .DeltaY = 150})),
        Then(Pose("CONEJO_HUECO", "Mira").Wait(20)),
        Then(Pose("CONEJO_HUECO", "Normal").Wait(20)),
        Then(Play("VEYLA_CONEJO", "Regresa").Wait(20)),
        Then(goBack),
    };
    room.Sequence("MUNECO") = {
        lookInside,
        After("A_CUARTO_MADRIGUERA", Play("VEYLA_CONEJO", "Muneco")),
        Then(Pose("CONEJO_HUECO", "Mira").Wait(40)),
        Then(Decide({If(Has("PUSO_OREJAS") && Has("DIBUJO_DIENTES") && Has("PINTO_DIENTES"), "CONEJO_HUECO_GPLAY_SUBE"),
                     Else("CONEJO_HUECO_GSTOP_NORMAL")})),

        {"CONEJO_HUECO_GPLAY_SUBE", Play("CONEJO_HUECO", "Sube")},
        Then(Afterwards("CUARTO_HUECO_CONEJO", "SALE")),

        {"CONEJO_HUECO_GSTOP_NORMAL", Pose("CONEJO_HUECO", "Normal").Wait(20)},
        Then(Play("VEYLA_CONEJO", "RegresaMuneco")),
        Then(goBack),
    };
    room.Characters({});

    room.Scenery("CONEJO_HUECO");
    room.Scenery("VEYLA_CONEJO")
        .PartWhile("mcGraph.mcMuneco.mcOrejas", Has("PUSO_OREJAS"))
        .PartWhile("mcGraph.mcMuneco.mcBlanco", Has("PINTO_DIENTES"))
        .PartWhile("mcGraph.mcMuneco.mcDientes", Has("DIBUJO_DIENTES"));
}
