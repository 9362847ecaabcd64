#pragma once
#include "shell/AdsManager.h"

// The lantern and its panels: a hint is offered for an advert, and shown. Each panel takes every tap while it is open.
namespace HintPanels {
inline bool IsHintButtonVisible = false; // in play

void PressHintButton();
void OnAdvert(AdsManager::News news);
bool Press(); // the end of a tap; true: a panel is open
void Rest(bool paused);
}
