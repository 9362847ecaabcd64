/*
 * Finds the place of a text on the screen from the clip it belongs to. The constructor picks the
 * anchor and decides whether the text stands inside it or above it and whether it makes way for
 * the speaker; Take then moves the popup step by step. Later steps start from where earlier ones
 * left it, so their order matters, and the clamps between them bring it back onto the screen
 * before the next one measures. The popup needs its final size beforehand, since widths and
 * heights enter nearly every step.
 */
#include "screens/TextPlace.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Friend.h"
#include "model/Item.h"
#include "model/Main.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include "screens/PopUp.h"
#include "tasks/Scheduler.h"
#include <algorithm>

using Engine::ClampPopupToScreen;
using Engine::VisibleBounds;

// --- measures

static Rect SeenIn(const Clip &clip, const Matrix &place)
{
    // A clip without children is measured whole. Otherwise its own lines and the children that can
    // be seen are joined, so that hidden or fully transparent parts do not widen the box.
    if (clip.Children().empty())
        return Geometry::Box(clip, place, Geometry::Lines::LeftOut);
    Rect seen = clip.Lines() ? clip.Lines()->Box(place, false) : Rect{};
    for (const Clip *child : clip.Children())
        if (child->Visible() && child->Alpha() > 0)
            seen.Add(SeenIn(*child, place * child->Place()));
    return seen;
}

Rect Engine::VisibleBounds(const Clip &clip)
{
    const Matrix place = Geometry::ToStage(clip);
    const Rect whole = Geometry::Box(clip, place, Geometry::Lines::LeftOut);
    if (!Main::PreciseTargetBounds || clip.Name() == "mcPanel" || whole.Width() == 0)
        return whole;
    const Rect seen = SeenIn(clip, place);
    return seen.Width() > 0 ? seen : whole; // a character's mcGraph is only there to be tapped
}

static Rect BoxOf(const Clip &popUp)
{
    return {popUp.X(), popUp.Y(), popUp.X() + popUp.Width(), popUp.Y() + popUp.Height()};
}

// The thing that is spoken of; empty when there is none to be seen.
static Rect BoundsOfSubject()
{
    const Item *subject = Engine::curFlowFriend ? Engine::curFlowFriend->TargetItem : nullptr;
    const Clip *shown = subject && !subject->IsCharacter && subject->mc && subject->mc->Visible() ? subject->Graph() : nullptr;
    return shown ? VisibleBounds(*shown) : Rect{};
}

// What is too large for the screen begins at its left edge and ends at its bottom.
void Engine::ClampPopupToScreen(Clip &popUp)
{
    constexpr double margin = 10;
    // The order decides what wins: the left edge is set after the right one, and the bottom after
    // the top.
    if (popUp.X() + popUp.Width() > Stage::Width)
        popUp.SetX(Stage::Width - popUp.Width() - margin);
    popUp.SetX(std::max(popUp.X(), margin));
    popUp.SetY(std::max(popUp.Y(), margin));
    if (popUp.Y() + popUp.Height() > Stage::Height)
        popUp.SetY(Stage::Height - popUp.Height() - margin);
}

// --- where it belongs

TextPlace::TextPlace(Clip &beside, Word source, const TextStyle &style) : Anchor(&beside), source(source), style(style)
{
    const Clip *whole = beside.Parent();
    // A clip with an mcGraph beside the anchor marks a speaker. Without it both Graph and Speaker
    // stay null, and the steps that spare faces are left out.
    Graph = whole ? whole->Child("mcGraph") : nullptr;
    Speaker = Graph ? Item::Of(whole) : nullptr;

    const bool speaks = source == "DIALOG" || source == "PANEL";
    // For speech the style decides first, then the speaker's item; the general default counts for
    // DIALOG only. A caption of a person moves to the head instead, and to mcRoll if there are
    // both, as the later find replaces the earlier.
    if (speaks)
        adjusts = style.AdjustPanelPosition.value_or(Speaker && Speaker->AdjustPanelPosition
                                                         ? *Speaker->AdjustPanelPosition
                                                         : source == "DIALOG" && Main::AdjustPanelPositionDefault);
    else if (Speaker && Speaker->IsCharacter)
        for (std::string_view part : {"mcCabeza", "mcRoll"})
            if (Clip *found = whole->Child(part))
                Anchor = found;
    FindAnchor();
}

void TextPlace::FindAnchor()
{
    const bool isPanel = source == "PANEL";
    Clip *around = Anchor->Parent();
    // The box is looked for next to the anchor, and for a PANEL also inside it. If it is not to be
    // used but is itself the anchor, its parent takes over, so that the text stands at the whole
    // figure.
    Clip *panel = around ? around->Child("mcPanel") : nullptr;
    if (isPanel && !panel)
        panel = Anchor->Child("mcPanel");
    if (panel && style.swUseMcPanel && (isPanel || source == "DIALOG")) {
        Anchor = panel;
        Anchored = true;
    } else if (isPanel && Anchor->Name() == "mcPanel")
        Anchor = around;
    // An alignment only makes sense inside a clip, so giving one is enough to anchor the text.
    Anchored |= style.swAnchorPanel || !style.PanelAlign.empty();
}

// --- the way there

static void Centre(Clip &popUp, double x)
{
    popUp.SetX(x - popUp.Width() / 2);
}

static void CentreUpright(Clip &popUp, double y)
{
    popUp.SetY(y - popUp.Height() / 2);
}

void TextPlace::StandInside(Clip &popUp, const Rect &anchor) const
{
    constexpr double overlap = 1.1;
    // Two words are needed, height first and side second. An anchor that ends at 200 and a text 60
    // high give y = 141.1 for BOTTOM. A word that is not known leaves its coordinate as it was.
    auto words = Text::Split(style.PanelAlign.empty() ? "BOTTOM;CENTER" : style.PanelAlign.Text(), ";");
    if (words.size() != 2) {
        if (Main::IsForDevelopers())
            return Engine::StopEngine("\"" + style.PanelAlign.Text() + "\" does not say where a text stands");
        words = {"BOTTOM", "CENTER"};
    }
    if (words[0] == "BOTTOM")
        popUp.SetY(anchor.bottom - popUp.Height() + overlap);
    else if (words[0] == "TOP")
        popUp.SetY(anchor.top + overlap);
    else if (words[0] == "MID")
        CentreUpright(popUp, anchor.Centre().y);
    if (words[1] == "CENTER")
        Centre(popUp, anchor.Centre().x);
    else if (words[1] == "LEFT")
        popUp.SetX(anchor.left);
    else if (words[1] == "RIGHT")
        popUp.SetX(anchor.right - popUp.Width());
}

static std::string Facing()
{
    const Clip *character = Engine::curScene->Personaje;
    const std::string *facing = character ? character->Get("LastOrientation").Text() : nullptr;
    return facing ? *facing : "";
}

// Two who talk look at each other: each line makes way backwards.
void TextPlace::MakeWayInDialog(Clip &popUp, const Rect &anchor) const
{
    constexpr double gap = 20, drop = 40;
    const bool hers = style.Kind == "A";
    // A given side is a fixed step from the centred place: a text 150 wide goes 100 to that side
    // and 40 down. A word other than LEFT or RIGHT gives 0 and moves nothing.
    if (style.PanelSide != "NONE") {
        const double side = style.PanelSide == "RIGHT" ? 1 : style.PanelSide == "LEFT" ? -1 : 0;
        popUp.SetX(popUp.X() + side * popUp.Width() / 1.5);
        popUp.SetY(popUp.Y() + std::abs(side) * drop);
        return;
    }
    const std::string facing = Facing();
    if (facing == "RIGHT" || facing == "LEFT") {
        // Where the text covers the speaker, the step is half of both widths, which just clears a
        // centred text: 200 and 100 give 150. Otherwise 200 / 2.5 = 80 is enough. If she faces
        // right, her text goes left and the other's goes right.
        const bool covers = anchor.Overlaps(BoxOf(popUp));
        const double shift = covers ? popUp.Width() / 2 + anchor.Width() / 2 : popUp.Width() / 2.5;
        popUp.SetX(popUp.X() + (hers == (facing == "RIGHT") ? -shift : shift));
        return ClampPopupToScreen(popUp);
    }
    // Without a known facing the dialog's own side counts, and each of the two answers only to
    // their own pair of words.
    const Word side = style.DialogSide;
    if (side == (hers ? "CHAR_LEFT" : "OTHER_LEFT"))
        popUp.SetX(anchor.left - popUp.Width() - gap);
    else if (side == (hers ? "CHAR_RIGHT" : "OTHER_RIGHT"))
        popUp.SetX(anchor.right + gap);
    else
        return;
    CentreUpright(popUp, anchor.Centre().y);
}

void TextPlace::MakeWay(Clip &popUp, const Rect &anchor) const
{
    constexpr double gap = 20, drop = 40;
    const double left = anchor.left - popUp.Width(), right = anchor.right;
    if (style.PanelSide != "NONE") {
        if (style.PanelSide == "RIGHT")
            popUp.SetX(right + gap);
        else if (style.PanelSide == "LEFT")
            popUp.SetX(left - gap);
        else
            return;
        return popUp.SetY(popUp.Y() + drop);
    }
    // A text that ends above the speaker covers nothing and keeps its place.
    if (popUp.Y() + popUp.Height() <= anchor.top)
        return;
    constexpr double middle = Stage::Width / 2;
    const std::string facing = Facing();
    // Her text goes behind her back. If her facing is unknown, it goes to the side with more room,
    // as the other's text does in any case.
    if (style.Kind == "A")
        popUp.SetX(facing == "LEFT" || (facing != "RIGHT" && anchor.Centre().x < middle) ? right : left);
    else
        popUp.SetX(anchor.left < middle ? right : left);
}

// A text in the speaker's own box still leaves the speaker free.
void TextPlace::LeaveSpeakerFree(Clip &popUp, const Rect &anchor) const
{
    constexpr double beside = 25, above = 10;
    const Rect graph = VisibleBounds(*Graph);
    const Rect zone{graph.left - beside, graph.top - above, graph.right + beside, graph.bottom};
    const Rect box = BoxOf(popUp);
    if (!zone.Overlaps(box))
        return;
    auto within = [&](double x) { return x > zone.left && x < zone.right; };
    // Compares how far the text would have to rise with how far it would have to go aside, and
    // takes the shorter way. If it reaches 50 below the figure's top and starts 120 left of its
    // right edge, it rises.
    const double high = box.bottom - graph.top;
    const double wide = within(box.left)                                   ? graph.right - box.left
                        : within(box.right)                                ? box.right - graph.left
                        : box.left <= zone.left && box.right >= zone.right ? graph.Width()
                                                                           : box.Width();
    if (high <= wide) {
        const double y = zone.top - popUp.Height();
        // If there is no room above, the text stops at 10 and still goes aside below.
        popUp.SetY(std::max(y, above));
        if (y >= above)
            return;
    }
    // Left is the usual side. Right is taken when the left has no room, or when the right has room
    // and the anchor reaches beyond the figure there. The max and min leave a text alone that
    // already stands further out.
    const bool hasLeft = zone.left >= popUp.Width(), hasRight = zone.right + popUp.Width() <= Stage::Width;
    if (!hasLeft || (hasRight && anchor.right > graph.right))
        popUp.SetX(std::max(popUp.X(), zone.right));
    else
        popUp.SetX(std::min(popUp.X(), zone.left - popUp.Width()));
}

// At the upper edge there is no room above the speaker: the text stands beside the face, not on it.
void TextPlace::LeaveFaceFree(Clip &popUp) const
{
    constexpr double hair = 15, gap = 10;
    const Rect graph = VisibleBounds(*Graph), box = BoxOf(popUp);
    // The uppermost 15 of the figure may be covered; only a text that reaches lower goes aside,
    // towards the wider half of the screen.
    if (graph.Overlaps(box) && box.bottom > graph.top + hair)
        popUp.SetX(graph.Centre().x < Stage::Width / 2 ? graph.right + gap : graph.left - box.Width() - gap);
}

// Who listens is seen too, where a little to the side is enough for that.
void TextPlace::LeaveOthersFree(Clip &popUp) const
{
    constexpr double gap = 4, rim = 20; // that much of it stays above the speaker
    const double speaker = VisibleBounds(*Graph).Centre().x;
    for (const Item *other : Engine::curScene->Characters) {
        const Clip *head = other != Speaker && other->mc && other->mc->Visible() ? other->mc->Child("mcCabeza") : nullptr;
        const Rect box = BoxOf(popUp), face = head ? VisibleBounds(*head) : Rect{};
        if (!face.Overlaps(box))
            continue;
        // The text goes to the speaker's side of that face. With the speaker at 300, a face from
        // 350 to 400 and a text 200 wide, x is 146; the text then ends at 346 and still lies over
        // the speaker, so the move is made.
        const double x = face.Centre().x > speaker ? face.left - gap - box.Width() : face.right + gap;
        if (x > 0 && x + box.Width() < Stage::Width && x < speaker - rim && x + box.Width() > speaker + rim)
            popUp.SetX(x);
    }
}

// So is the thing that is spoken of, where the text stays close enough to the speaker.
void TextPlace::LeaveSubjectFree(Clip &popUp) const
{
    constexpr double gap = 4, beside = 25;
    const Rect box = BoxOf(popUp), thing = BoundsOfSubject(), speaker = VisibleBounds(*Graph);
    if (!thing.Overlaps(box))
        return;
    const double left = thing.left - gap - box.Width(), right = thing.right + gap;
    // A place counts if it is on the screen and within 25 of the speaker's sides. Of two such
    // places the nearer wins, and with none the text stays over the thing.
    auto fits = [&](double x) {
        return x > 0 && x + box.Width() < Stage::Width && x < speaker.right + beside && x + box.Width() > speaker.left - beside;
    };
    if (fits(left) && (!fits(right) || box.left - left < right - box.left))
        popUp.SetX(left);
    else if (fits(right))
        popUp.SetX(right);
}

// Who speaks without having a head of their own, like the goblins, is all face.
static void FindFaces(const Clip &clip, std::vector<Rect> &faces)
{
    for (const Clip *child : clip.Children()) {
        if (!child->Visible())
            continue;
        // The count shows whether the search below found a head. If it did not, a child with both
        // mcPanel and mcGraph is taken as one face, its panel box included.
        const size_t known = faces.size();
        const Clip *aboveHead = child->Child("mcPanel"), *figure = aboveHead ? child->Child("mcGraph") : nullptr;
        if (child->Name() == "mcCabeza")
            faces.push_back(VisibleBounds(*child));
        else
            FindFaces(*child, faces);
        if (figure && faces.size() == known) {
            faces.push_back(VisibleBounds(*figure));
            faces.back().Add(VisibleBounds(*aboveHead));
        }
    }
}

// In the middle, or as little above or below it as leaves free another text, the faces, and what is spoken of. Where there is no
// room for all that, the last of them are given up first.
static void CentreOnScreen(Clip &popUp)
{
    constexpr double gap = 4;
    const double bar = Inventario::Visible ? 140 : 0;
    // The drawn box need not begin at the clip's own origin, so the difference is taken into
    // account in both directions.
    const Rect drawn = VisibleBounds(popUp);
    popUp.SetX(popUp.X() - drawn.left + (Stage::Width - drawn.Width()) / 2);
    // A visible bar of 140 lifts the middle by 70, or by 35 with Quillmoor. The text must still
    // end above the whole bar to count as free.
    const double middle = popUp.Y() - drawn.top + (Stage::Height - drawn.Height() - (Main::Quillmoor ? bar / 2 : bar)) / 2;
    // The order is a ranking, because the loop below drops from the end: what is spoken of goes
    // first, then the faces, and other texts last.
    std::vector<Rect> taken;
    for (const PopUp *other : {&PopUp::Main, &PopUp::Beside})
        if (const Clip *text = other->Movie(); text != &popUp && text->Visible())
            taken.push_back(BoxOf(*text));
    FindFaces(*Engine::curScene->Movie, taken);
    if (const Rect subject = BoundsOfSubject(); !subject.IsEmpty())
        taken.push_back(subject);
    // Besides the middle, the places just above and just below each obstacle are tried. They are
    // kept when an obstacle is given up, so its edges remain possible places.
    std::vector<double> places = {middle};
    for (const Rect &each : taken)
        places.insert(places.end(), {each.top - gap - popUp.Height(), each.bottom + gap});
    std::sort(places.begin(), places.end(), [&](double a, double b) { return std::abs(a - middle) < std::abs(b - middle); });
    // Each test moves the popup, so when any_of stops at the first free place, the nearest to the
    // middle, the text already stands there.
    auto isFree = [&](double y) {
        popUp.SetY(y);
        const Rect box = BoxOf(popUp);
        return box.top > gap && box.bottom < Stage::Height - bar &&
               std::none_of(taken.begin(), taken.end(), [&](const Rect &each) { return each.Overlaps(box); });
    };
    for (; !taken.empty(); taken.pop_back())
        if (std::any_of(places.begin(), places.end(), isFree))
            return;
    // Reached once every obstacle has been given up, or when there were none.
    popUp.SetY(middle);
}

void TextPlace::Take(Clip &popUp) const
{
    const bool isDialog = source == "DIALOG", isPanel = source == "PANEL";
    const Rect anchor = VisibleBounds(*Anchor);
    if (Anchored)
        StandInside(popUp, anchor);
    else {
        constexpr double gap = 10;
        Centre(popUp, anchor.Centre().x);
        // Speech keeps 10 above the anchor, while a caption laps 10 over it.
        popUp.SetY(anchor.top - popUp.Height() + (isDialog || isPanel ? -gap : gap));
    }
    // If the clamp has to push the text down, there was no room above the speaker. LeaveFaceFree
    // needs to know that later, when the text may have moved again.
    const double wanted = popUp.Y();
    ClampPopupToScreen(popUp);
    const bool isTooHigh = popUp.Y() > wanted;
    if (!Anchored && adjusts) {
        isDialog ? MakeWayInDialog(popUp, anchor) : MakeWay(popUp, anchor);
        ClampPopupToScreen(popUp);
    }
    if (isTooHigh && (isDialog || isPanel) && Graph && style.PanelAlign.empty())
        LeaveFaceFree(popUp);

    constexpr double upperRow = 35, lowerRow = 25, betweenRows = 15;
    if (const std::string *row = Anchor->Get("Position").Text()) { // a box of the bar
        const bool isUpper = *row == "UP";
        // Replaces the height found so far. For an upper box from 400 to 460 the text begins at
        // 445 here, and at 365 otherwise.
        if (Main::Quillmoor && !Inventario::SlotsDown) // there it stays, and would hide the ways out
            popUp.SetY((isUpper ? anchor.bottom : anchor.top) - betweenRows);
        else
            popUp.SetY(anchor.top - (isUpper ? upperRow : lowerRow));
    }
    ClampPopupToScreen(popUp);
    if (adjusts && Anchored && style.PanelAlign.empty() && Graph)
        LeaveSpeakerFree(popUp, anchor);

    popUp.SetX(popUp.X() + style.DeltaX);
    popUp.SetY(popUp.Y() + style.DeltaY);
    ClampPopupToScreen(popUp);
    // These come after the style's own shift, so that they judge the place where the text would
    // really stand.
    if ((isDialog || isPanel) && Graph) {
        LeaveSubjectFree(popUp);
        LeaveOthersFree(popUp);
    }
    // Comes last because it sets both coordinates anew, whatever the steps before have found.
    if (isPanel && style.swCentrePanel)
        CentreOnScreen(popUp);
}
