#pragma once
#include "model/Word.h"
#include <optional>
#include <string>
#include <string_view>

class Clip;
struct TextStyle;

// A short text beside whom or what it belongs to: a remark, a spoken line, a caption. The main flow and the captions share one;
// free flows have another, so that two can speak at once.
struct PopUp
{
    std::string_view Name; // of its clip
    Word Source;           // who shows its text there now: "PANEL", "DIALOG" or "INV"; empty: hidden
    double TextWidth = 0;  // of its text field as drawn

    // What it shows, noted whenever a text is placed, so that a saved game can show it again.
    struct Look
    {
        bool visible = false;
        std::optional<double> x, y, height, width;
        std::optional<std::string> fondo; // the letter of its background
        std::optional<bool> rounded;
        std::optional<std::string> texto;
        std::optional<double> font_size;
        std::optional<bool> shadow;
    } Shown;

    Clip *Movie() const;
    void Show(std::string_view text, Clip &anchor, Word source, const TextStyle &style);
    void Hide();      // but a speech panel's text, which only goes with its panel
    void ForceHide(); // whatever it shows

    static PopUp Main, Beside;
    static PopUp Portal; // captions of the second brand
    static PopUp &Of(bool freeFlow) { return freeFlow ? Beside : Main; }

    static void Init();            // when the game begins
    static void Rest(bool paused); // out of sight under the exit menu
    static void Restore();         // when a game is loaded: all three as they were

private:
    Clip &FillIn(); // text, size and balloon as in Shown
};

// How a text looks and where it stands. As it is here: the caption of a thing.
struct TextStyle
{
    bool FreeFlow = false;
    Word Kind = "A";             // its background: "A" when the player's own character speaks, else "" or "B"
    bool Shadow = true;          // one line with a glow, without a balloon
    std::optional<bool> Rounded; // corners; else as the source asks
    std::optional<double> FontSize;
    double ExtraWidth = 0;
    double DeltaX = 0, DeltaY = 0; // moved in the end

    bool swUseMcPanel = true;                // in the speaker's mcPanel, when there is one
    bool swAnchorPanel = false;              // inside the clip, not above it
    Word PanelAlign;                         // where inside: "BOTTOM;CENTER"
    std::optional<bool> AdjustPanelPosition; // out of the speaker's way; else as the speaker's item says
    bool AdjustPanelWidth = true;            // about twice as wide as high
    Word PanelSide = "NONE", DialogSide = "none";
    bool swCentrePanel = false; // in the middle of the screen
};

namespace Engine {
// Shows a text at a clip. It may hold variables. An empty one changes nothing, nor does a caption or a line while a speech panel
// of the same kind of flow is open.
void PlaceText(std::string_view text, Clip *anchor, Word source, const TextStyle &style = {});
void ResolvePopupOverlaps(); // a text that covers the options button hides it
}
