#include "interaction/Inventario.h"
#include "runtime/System.h"

void Inventario::RegisterBox(Clip &, std::string_view)
{
    System::SayOnce("Inventario::RegisterBox is not built yet");
}
