/*
 * Each call here only passes a message with its own name to System::SayOnce; no item, clip or flag
 * is changed, and the arguments go unread. Callers get no result and simply go on.
 */
#include "interaction/Inventario.h"
#include "runtime/System.h"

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

// ApplyInventoryBlock calls this last, after the bar's menu has been closed.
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

// OnMouseUp goes on to ProcessRollOut and its curtain check after this, since nothing is returned
// that could stop the tap.
void Inventario::OnPressInBar()
{
    System::SayOnce("Inventario::OnPressInBar is not built yet");
}

void Engine::RefreshRollOver()
{
    System::SayOnce("RefreshRollOver is not built yet");
}

void Inventario::ProcessMouseDown()
{
    System::SayOnce("Inventario::ProcessMouseDown is not built yet");
}
