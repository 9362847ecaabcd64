#include "rooms/Room.h"

// A page between two scenes: "that afternoon". The scenes turn to it and go on by themselves.
void SF_CuartoLeyendaTasks::BuildTasks()
{
    Room room("CUARTO_LEYENDA");
    room.Sequence("INTRO") = {Dummy()};
    room.Characters({});
}
