#pragma once

class Clip;
struct Event;
struct Item;

// Taps: the root's two handlers, and what they remember from one tap to the next.
namespace Engine {
void OnMouseDown(Event &event);
void OnMouseUp(Event &event);

inline double ReleaseXMouse = 0, ReleaseYMouse = 0; // where the tap was that started the last flow
inline bool IgnoreMouseUp = false;
inline bool DirectExitWalk = true; // exits are reached without walking the path

bool IsMouseOver(const Clip &clip, bool drawnShape = false);

// A tap that nothing above the room has taken, and what it meets.
void ProcessSceneClick();
constexpr double DoubleTap = 400; // milliseconds from one tap to the next, at most
Item *FindTappedItem();           // none: the floor, or nothing
void OnItemClick(Item &item);
void OnTerrainClick(Clip &range);

bool SkipsLine(bool clickSkips); // what is said ends with a tap; for developers in a hurry, always
}
