#pragma once
#include "model/Word.h"
#include "runtime/Geometry.h"

class Clip;
struct Item;
struct TextStyle;

// Where a text finds room: beside whom or what it belongs to, out of the speaker's way, and on the screen.
struct TextPlace
{
    TextPlace(Clip &beside, Word source, const TextStyle &style);

    Clip *Anchor;                // the clip at which the text stands
    bool Anchored = false;       // inside its box; else above it
    const Clip *Graph = nullptr; // the speaker's picture
    Item *Speaker = nullptr;

    void Take(Clip &popUp) const; // which has its size

private:
    void FindAnchor();
    void StandInside(Clip &popUp, const Rect &anchor) const;
    void MakeWayInDialog(Clip &popUp, const Rect &anchor) const;
    void MakeWay(Clip &popUp, const Rect &anchor) const;
    void LeaveFaceFree(Clip &popUp) const;
    void LeaveOthersFree(Clip &popUp) const;
    void LeaveSubjectFree(Clip &popUp) const;
    void LeaveSpeakerFree(Clip &popUp, const Rect &anchor) const;

    Word source;
    const TextStyle &style;
    bool adjusts = false; // it makes way for the speaker
};

namespace Engine {
Rect VisibleBounds(const Clip &clip); // on the stage; of what is seen of it when Main::PreciseTargetBounds is set
void ClampPopupToScreen(Clip &popUp);
}
