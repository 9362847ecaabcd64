#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoCofreCodigoTasks::BuildTasks()
{
    StandIn("CUARTO_COFRE_CODIGO", {}, {"HINT_ABRIO_COFRE"});
}
