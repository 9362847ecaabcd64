#pragma once

enum class AdKind;
struct Friend;

// The advert break between two scenes: the player reads that an advert comes, then it does, and the story goes on behind it.
// On a desktop a panel plays the part of every advert.
namespace Adverts {
inline bool InPrevAdIntroTimer = false, InAdIntroTimer = false; // the two steps before an advert; saved

void Start();            // before the title
bool ComesBeforeTitle(); // where a build wants that: the title waits for it
bool IsTooSoon();        // after the last one

void Announce();                   // one is looked for
void Begin();                      // one is ready
void Show(AdKind kind);            // at once
void GoOn();                       // it is over, or there is none
void CloseFor(const Friend *flow); // none: whatever flow it belongs to

bool IsOpen();
bool Press(); // the end of a tap; true: an advert was open
void Rest(bool paused);
}
