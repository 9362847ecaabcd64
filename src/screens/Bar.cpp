#include "screens/Bar.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "screens/BarMenu.h"
#include "screens/SceneMenu.h"

void Inventario::Prepare()
{
    for (int number = 1; number <= 28; number++)
        if (Clip *box = Stage::Root().Child("mcBox" + std::to_string(number)))
            RegisterBox(*box, number <= 14 ? "UP" : "DOWN");
}

void Inventario::RegisterBox(Clip &, std::string_view)
{
    System::SayOnce("Inventario::RegisterBox is not built yet");
}

void Inventario::SetVisible(bool)
{
    System::SayOnce("Inventario::SetVisible is not built yet");
}

void Inventario::ShowRollMessage(bool)
{
    System::SayOnce("Inventario::ShowRollMessage is not built yet");
}

void Inventario::ProcessRollOut()
{
    System::SayOnce("Inventario::ProcessRollOut is not built yet");
}

void Inventario::EnforceDraggableItems()
{
    System::SayOnce("Inventario::EnforceDraggableItems is not built yet");
}

void Inventario::ShowItems()
{
    System::SayOnce("Inventario::ShowItems is not built yet");
}

void Inventario::MoveToFront(Item &)
{
    System::SayOnce("Inventario::MoveToFront is not built yet");
}

void Inventario::PurgeItem(Item &)
{
    System::SayOnce("Inventario::PurgeItem is not built yet");
}

void Inventario::UnselectItem()
{
    System::SayOnce("Inventario::UnselectItem is not built yet");
}

void Inventario::OnPressInBar()
{
    System::SayOnce("Inventario::OnPressInBar is not built yet");
}

void Inventario::ProcessMouseDown()
{
    if (SceneMenu::PressBeside() || BarMenu::PressBeside())
        return;
    System::SayOnce("Inventario::ProcessMouseDown is not built yet");
}
