/*
 * Prepares a pop-up clip, hidden and deaf to the pointer, before anything is shown in it. The
 * other functions only report through System::SayOnce.
 */
#include "text/Panels.h"
#include "runtime/Clip.h"
#include "runtime/System.h"

void Engine::HidePopUp(std::string_view, bool)
{
    System::SayOnce("HidePopUp is not built yet");
}

void Engine::InitPopupClip(Clip &popUp)
{
    popUp.SetVisible(false);
    popUp.SetTakesPointer(false);
    // A pop-up may lack this text field; it is then only hidden.
    if (Clip *text = popUp.Child("txtPopUp")) {
        text->SetTextGrows(true);
        text->SetTextWrap(true);
        text->SetTextLines(true);
    }
}

void Engine::ProcessPanels()
{
    System::SayOnce("ProcessPanels is not built yet");
}

void Engine::ResolvePopupOverlaps()
{
    System::SayOnce("ResolvePopupOverlaps is not built yet");
}
