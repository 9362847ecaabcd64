#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoMadrigueraTasks::BuildTasks()
{
    StandIn("CUARTO_MADRIGUERA", {},
            {"CONEJO_HUECO", "DELAY_CUARTO_MADRIGUERA_HABLA", "DELAY_CUARTO_MADRIGUERA_MANO", "DELAY_CUARTO_MADRIGUERA_MIRA",
             "DELAY_CUARTO_MADRIGUERA_MUNECO"});
}
