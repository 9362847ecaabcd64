#pragma once

// When adverts may come, and what waits for them.
namespace Engine {
inline double LastAdTime = 0;     // milliseconds; when the last one closed
inline double AdMinInterval = 30; // seconds between two
inline bool AdShownBefore = false;

inline bool ShowingRewardedAd = false; // an advert of either kind is on the screen

inline bool InPrevAdIntroTimer = false, InAdIntroTimer = false, InShowingAdTimeoutTimer = false; // these timers run; saved

void EnsureAdsInitialised();
bool IsInterstitialLoaded();
void AskMidRollAd();          // loads the next one for RequestAdTask
void StartPrevAdIntroTimer(); // leads to an advert; ShowAdTask waits for its end
void ShowInterstitialAd();
void ShowRewardAd(); // which earns a hint
bool PressTestAd();  // the end of a tap while one is shown; false: none is
void OnAdClosed();   // it is over, or there is none: the game goes on

void PauseAdverts();  // the timers that run ...
void ResumeAdverts(); // ... begin anew, each with its full time
}
