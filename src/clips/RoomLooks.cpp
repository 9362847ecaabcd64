/*
 * Gives two rooms the functions SetDayLook and SetNightLook, registered by class name, which send
 * the room's parts to the frame Normal or Noche.
 */
#include "clips/RoomLooks.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"

void Clips::AddRoomLooks()
{
    struct DrawnRoom
    {
        const char *className;
        std::vector<const char *> parts;
    };
    // Static, because the registered functions keep references to the parts and outlive this call.
    static const DrawnRoom rooms[] = {
        {"mcCuartoCaminoArboles_1755",
         {"mcFondoArboles", "mcCarreta.mcGraph", "mcArbolesCamino2.mcGraph", "mcArbolesCamino3.mcGraph",
          "mcArbolesCamino5.mcGraph", "mcArbolesCamino6.mcGraph", "mcArbolesCamino7.mcGraph", "mcArbolesCamino8.mcGraph",
          "mcArbolesCamino9.mcGraph"}},
        {"mcCuartoEscalera_1910",
         {"mcFocosEscalera", "mcParteEscalera", "mcAlfombraEscalera2", "mcParedLateralEscalera",
          "mcAlfombraEscalera", // it has no frame for the day, and stays as it is
          "mcFondoEscalera", "mcParedEscalera.mcGraph"}},
    };
    for (const DrawnRoom &room : rooms)
        for (bool night : {false, true})
            Names::AddFunction(room.className, night ? "SetNightLook" : "SetDayLook",
                               [night, &parts = room.parts](Clip &clip, const Value::List &) {
                                   // A path that leads to no clip is passed over, so the remaining
                                   // parts still change.
                                   for (const char *path : parts)
                                       if (Clip *part = Names::eval(&clip, path).AsClip())
                                           part->GoToAndStop(night ? "Noche" : "Normal");
                                   // Only a room that has these paintings is concerned: they are
                                   // shown by night and hidden by day.
                                   if (Clip *paintings = clip.Child("mcCuadrosEscalera"))
                                       paintings->SetVisible(night);
                                   return Value();
                               });
}
