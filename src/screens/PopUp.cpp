/*
 * Shows texts in up to three popups and keeps what each one shows in Shown, so that Restore can
 * draw it again. A text enters through PlaceText, which resolves it and picks the popup; Show
 * measures it and writes the record, FillIn turns the record into sizes and a background, and the
 * position is settled last. Init has to run first, because it learns the drawn text width and
 * makes the fields grow. Source PANEL marks a text that Hide leaves alone and other sources cannot
 * replace.
 */
#include "screens/PopUp.h"
#include "model/Engine.h"
#include "model/Item.h"
#include "model/Main.h"
#include "model/Resolver.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "runtime/TextLayout.h"
#include "screens/TextPlace.h"
#include <algorithm>
#include <cmath>

PopUp PopUp::Main{"mcPopUp"}, PopUp::Beside{"mcPopUp2"}, PopUp::Portal{"mcPopUp3"};

Clip *PopUp::Movie() const
{
    // The portal popup is used for one brand only; elsewhere this is null, and the loops below
    // skip it.
    return this == &Portal && !::Main::Quillmoor ? nullptr : Stage::Root().Child(Name);
}

void PopUp::Hide()
{
    if (Source != "PANEL")
        ForceHide();
}

void PopUp::ForceHide()
{
    Stage::Root().ShowChildren({Name}, false);
    if (this == &Beside)
        Stage::Root().ShowChildren({"mcTimerB"}, false);
    Source = {};
    Shown.visible = false;
}

void PopUp::Init()
{
    for (PopUp *popUp : {&Main, &Beside, &Portal})
        if (Clip *clip = popUp->Movie()) {
            Clip &field = *clip->Child("txtPopUp");
            // Read before any text changes the field, as this drawn width is where later fitting
            // starts.
            popUp->TextWidth = field.Width();
            field.SetTextGrows(true);
            popUp->ForceHide();
        }
}

// Alpha hides the popups without touching whether they are visible, so the end of a pause brings
// back just those that were open.
void PopUp::Rest(bool paused)
{
    for (const PopUp *popUp : {&Main, &Beside, &Portal})
        if (Clip *clip = popUp->Movie())
            clip->SetAlpha(paused ? 0 : 1);
}

void PopUp::Restore()
{
    for (PopUp *popUp : {&Main, &Beside, &Portal}) {
        Clip *clip = popUp->Movie();
        if (!clip)
            continue;
        clip->SetVisible(popUp->Shown.visible);
        if (!popUp->Shown.visible)
            continue;
        // Size and style are worked out again from the record, but the position has to be copied
        // from it, since no anchor is known here.
        popUp->FillIn();
        clip->SetX(popUp->Shown.x.value_or(0));
        clip->SetY(popUp->Shown.y.value_or(0));
    }
}

// --- the balloon

namespace {
constexpr uint32_t black = 0, white = 0xffffff, paleYellow = 0xffffcc, portalText = 0xefe5d7;

// The control point of each curve is the corner of the box. With corner 0 the curves shrink to
// points and a plain rectangle remains.
void DrawRoundedRect(Clip &layer, double width, double height, double corner, uint32_t fill)
{
    constexpr double line = 2;
    layer.BeginFill(fill);
    layer.LineStyle(line, black);
    layer.MoveTo(corner, 0);
    layer.LineTo(width - corner, 0);
    layer.CurveTo(width, 0, width, corner);
    layer.LineTo(width, height - corner);
    layer.CurveTo(width, height, width - corner, height);
    layer.LineTo(corner, height);
    layer.CurveTo(0, height, 0, height - corner);
    layer.LineTo(0, corner);
    layer.CurveTo(0, 0, corner, 0);
    layer.EndFill();
}

void DrawPopupBackground(const Clip &popUp, std::string_view kind, bool rounded)
{
    const Clip &bar = *popUp.Child("mcBarFondo2");
    const uint32_t fill = Main::Quillmoor ? black : kind == "A" ? paleYellow : white;
    Clip &layer = *popUp.Child(rounded ? "mc_globe_mcx" : "mc_globe_mcx2");
    if (rounded) {
        constexpr double corner = 20, margin = 2;
        layer.SetX(bar.X() - margin);
        layer.SetY(bar.Y() - margin * 1.2);
        // A bar of 100 by 50 gives a balloon of 104 by 51.3, since (50 + 4) * 0.95 is 51.3.
        return DrawRoundedRect(layer, bar.Width() + 2 * margin, (bar.Height() + 2 * margin) * 0.95, corner, fill);
    }
    layer.SetX(bar.X() - 3);
    layer.SetY(bar.Y() + (Main::Quillmoor ? 3 : -5));
    DrawRoundedRect(layer, bar.Width(), bar.Height() * (Main::Quillmoor ? 0.5 : 1), 0, fill);
}

// A balloon, or bare words with a glow. The second brand has its colours the other way round.
void StylePopup(Clip &popUp, std::string_view kind, bool rounded, bool shadow)
{
    // In the ordinary look a shadow means bare words. Under Quillmoor it is the text without a
    // shadow that gets no drawn box, and mcFondoQuillmoor lies behind it instead.
    const bool bare = shadow != Main::Quillmoor;
    // Both layers are wiped, since the text before may have used the other one.
    for (std::string_view layer : {"mc_globe_mcx", "mc_globe_mcx2"})
        popUp.Child(layer)->ClearLines();
    if (!bare)
        DrawPopupBackground(popUp, kind, rounded);
    popUp.Child("txtPopUp")->SetTextColour(Main::Quillmoor ? portalText : shadow ? white : black);
    popUp.RemoveFilters();
    if (bare && !Main::Quillmoor)
        popUp.AddGlow({.rgb = black, .blurX = 8, .blurY = 8, .strength = 20, .quality = 1});

    Clip &drawn = *popUp.Child("mcFondoQuillmoor");
    const Clip &bar = *popUp.Child("mcBarFondo2");
    // When hidden it is also shrunk to 1 by 1, so it does not keep the size of an earlier text.
    drawn.SetVisible(bare && Main::Quillmoor);
    drawn.SetWidth(drawn.Visible() ? bar.Width() : 1);
    drawn.SetHeight(drawn.Visible() ? bar.Height() : 1);
    drawn.SetX(drawn.Visible() ? bar.X() : 1);
    drawn.SetY(drawn.Visible() ? bar.Y() : 1);
}

// The least width for which something holds, up to one for which it does.
template <class Condition> double LeastWidth(double tooNarrow, double width, Condition holds)
{
    // Halves the gap between a width that fails and one that holds. From 10 and 14, with 12 the
    // least that holds, it tries 12, then 11, and returns 12. The condition must stay true for
    // greater widths, or the search can miss the least.
    while (width - tooNarrow > 1) {
        const double tried = std::floor((tooNarrow + width) / 2);
        (holds(tried) ? width : tooNarrow) = tried;
    }
    return width;
}

// About twice as wide as high, with lines of like length: no balloon has an empty side, and no word is ever broken.
double FittingWidth(const std::string &text, double size, double width, bool widen, double extra)
{
    double longest = 0;
    for (const std::string &word : Text::Split(text, " "))
        longest = std::max(longest, std::ceil(TextLayout::Measure(word, size).width));
    width = std::max(width, longest);
    const auto heightAt = [&](double tried) { return TextLayout::Measure(text, size, tried).height; };
    const double shape = Main::LargePanelText ? 2.5 : 2;
    const auto isWide = [&](double tried) { return tried >= shape * heightAt(tried); };
    // At width 100 and height 80, shape 2 asks for 160. That serves as the upper end, since wider
    // text gets no higher.
    if (widen && !isWide(width))
        width = LeastWidth(width, std::ceil(shape * heightAt(width)), isWide);
    width += extra;
    // Narrows again to the least width that keeps the height. The search starts from longest - 1,
    // so that longest itself can be the answer.
    return LeastWidth(longest - 1, width, [&, height = heightAt(width)](double tried) { return heightAt(tried) == height; });
}

// Tells FittingWidth whether it may widen. A speaker without AdjustPanelWidth allows it for each
// source; otherwise DIALOG and PANEL go by the style, and the rest widen only when there is no
// speaker.
bool Fits(const TextPlace &place, Word source, const TextStyle &style)
{
    if (place.Speaker && !place.Speaker->AdjustPanelWidth)
        return true;
    return source == "DIALOG" || source == "PANEL" ? style.AdjustPanelWidth : !place.Speaker;
}
}

Clip &PopUp::FillIn()
{
    Clip &popUp = *Movie(), &field = *popUp.Child("txtPopUp");
    const bool shadow = Shown.shadow.value_or(false);
    // Text with a shadow does not wrap and is given no width; other text wraps at the recorded
    // width, or at TextWidth if none is recorded.
    field.SetTextWrap(!shadow);
    field.SetTextLines(!shadow);
    field.SetTextSize(Shown.font_size.value_or(15));
    field.SetText(Shown.texto.value_or(""));
    if (!shadow)
        field.SetWidth(Shown.width.value_or(TextWidth));
    Shown.width = field.Width();
    Shown.height = field.Height();
    constexpr double rim = 20;
    // The bars stay hidden: they carry the size that StylePopup reads, so they have to be set
    // before it.
    for (std::string_view bar : {"mcBarFondo", "mcBarFondo2"}) {
        popUp.Child(bar)->SetVisible(false);
        popUp.Child(bar)->SetWidth(field.Width() + rim);
        popUp.Child(bar)->SetHeight(field.Height() + rim);
    }
    StylePopup(popUp, Shown.fondo.value_or(""), Shown.rounded.value_or(false), shadow);
    return popUp;
}

void PopUp::Show(std::string_view text, Clip &anchor, Word source, const TextStyle &style)
{
    const TextPlace place(anchor, source, style);
    const bool balloon = source == "DIALOG" || place.Anchor->Name() == "mcGraph";
    const double size = style.FontSize.value_or(Main::Quillmoor ? 17 : 15);
    Source = source;
    // The record is replaced whole, so no width or position of the last text survives.
    Shown = {.visible = true,
             .fondo = style.Kind.Text(),
             .rounded = style.Rounded.value_or(balloon),
             .texto = std::string(text),
             .font_size = size,
             .shadow = style.Shadow};
    if (!style.Shadow)
        Shown.width = FittingWidth(*Shown.texto, size, TextWidth, Fits(place, source, style), style.ExtraWidth);
    Clip &popUp = FillIn();
    // Placing comes after FillIn, when the popup has its final size, and the position is noted
    // afterwards for Restore.
    place.Take(popUp);
    popUp.SetVisible(true);
    Shown.x = popUp.X();
    Shown.y = popUp.Y();
}

// --- what others call

void Engine::PlaceText(std::string_view text, Clip *anchor, Word source, const TextStyle &style)
{
    const std::string words = ResolveTaskArgument(text).Joined();
    // With nothing to show or nowhere to show it, the popup stays as it is, an older text
    // included.
    if (words.empty() || !anchor)
        return;
    PopUp &popUp = source == "INV" && Main::Quillmoor ? PopUp::Portal : PopUp::Of(style.FreeFlow);
    if (popUp.Source == "PANEL" && source != "PANEL")
        return;
    // The newer text lies on top.
    const PopUp &other = &popUp == &PopUp::Main ? PopUp::Beside : PopUp::Main;
    Clip &root = Stage::Root();
    if (other.Shown.visible && root.IndexOf(other.Movie()) > root.IndexOf(popUp.Movie()))
        root.SwapChildren(other.Movie(), popUp.Movie());
    popUp.Show(words, *anchor, source, style);
}

void Engine::ResolvePopupOverlaps()
{
    Clip &root = Stage::Root();
    Clip &options = *root.Child("mcSetupGame"), &lantern = *root.Child("mcHintButton");
    for (const PopUp *popUp : {&PopUp::Main, &PopUp::Beside}) {
        Clip &text = *popUp->Movie();
        if (!text.Visible())
            continue;
        // Once hidden here, the options button comes back only when neither popup is visible, on
        // the last line.
        if (Geometry::BoxesMeet(text, options))
            options.SetVisible(false);
        // A lower index lies further back, so the swap lifts the text over the lantern.
        if (Geometry::BoxesMeet(text, lantern) && root.IndexOf(&text) < root.IndexOf(&lantern))
            root.SwapChildren(&text, &lantern);
        return;
    }
    options.SetVisible(!ShowAdTask); // nothing lies over an advert
}
