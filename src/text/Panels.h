#pragma once
#include "model/Word.h"
#include <optional>
#include <string>
#include <string_view>

class Clip;

// Speech panels, captions and screens.
namespace Engine {
// Frames that a panel stays, and frames it has been shown; shown beyond its time means that none is running.
inline double curDelay = 0, curDelayTexto = 0;
inline double curDelayFreeFlow = 0, curDelayTextoFreeFlow = 0;
inline Word LastPopUpSource, LastPopUpSourceFreeFlow; // who shows its text there: "PANEL", "INV" ...
inline double PopUpTextWidth = 0, PopUp2TextWidth = 0, PopUp3TextWidth = 0;
inline bool FastPanel = false;                                  // developers: every tap closes panels
void HidePopUp(std::string_view source, bool freeFlow = false); // a panel's text only goes when a "PANEL" asks
void InitPopupClip(Clip &popUp);
void ProcessPanels();        // closes those whose time is over
void ResolvePopupOverlaps(); // a text that covers the options button hides it

// What a pop-up shows, noted whenever it is placed, so that a saved game can show it again.
struct PopUpState
{
    bool visible = false;
    std::optional<double> x, y, height, width;
    std::optional<std::string> fondo; // the letter of its background
    std::optional<bool> rounded;
    std::optional<std::string> texto;
    std::optional<double> font_size;
    std::optional<bool> shadow;
};
inline PopUpState mcPopUp, mcPopUp2, mcPopUp3; // main flow, free flows, inventory

// The same for the countdown on the screen.
struct TimerPanelState
{
    bool visible = false;
    std::optional<double> alpha;
    std::optional<std::string> text;
};
inline TimerPanelState mcTimer{false, {}, ""}, mcTimer2{false, {}, ""}, mcTimerB;
inline bool btnAlcanzarVisible = false, btnPausarVisible = false, btnContinuarVisible = false;

// --- screens and keypad
inline Clip *curMovieScreen = nullptr, *LastMovieScreen = nullptr;
inline std::string TextoIngresoCodigo; // typed so far
inline std::string CodigoIngresado;    // accepted last
inline bool SkipIntroVisible = false;
inline bool QuillmoorSmallMaskVisible = false, QuillmoorLargeMaskVisible = false;
}
