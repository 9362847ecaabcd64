#include "screens/PopUp.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"

PopUp PopUp::Main{"mcPopUp"}, PopUp::Beside{"mcPopUp2"}, PopUp::Portal{"mcPopUp3"};

Clip *PopUp::Movie() const
{
    return Stage::Root().Child(Name);
}

void PopUp::Hide()
{
    if (Source != "PANEL")
        ForceHide();
}

void PopUp::ForceHide()
{
    Stage::Root().ShowChildren({Name}, false);
    Source = {};
    Shown.visible = false;
}

void PopUp::Init()
{
    for (PopUp *popUp : {&Main, &Beside, &Portal}) {
        Clip *clip = popUp->Movie();
        Clip *text = clip ? clip->Child("txtPopUp") : nullptr;
        if (!text)
            continue;
        popUp->TextWidth = text->Width();
        popUp->ForceHide();
        clip->SetTakesPointer(false);
        text->SetTextGrows(true);
        text->SetTextWrap(true);
        text->SetTextLines(true);
    }
}

void PopUp::Rest(bool paused)
{
    for (const PopUp *popUp : {&Main, &Beside})
        popUp->Movie()->SetAlpha(paused ? 0 : 1);
}

void Engine::PlaceText(std::string_view, Clip *, Word, const TextStyle &)
{
    System::SayOnce("PlaceText is not built yet");
}

void Engine::ResolvePopupOverlaps()
{
    System::SayOnce("ResolvePopupOverlaps is not built yet");
}
