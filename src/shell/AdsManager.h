#pragma once
#include "runtime/Clock.h"
#include "shell/AdService.h"

// Settles the player's consent, keeps an advert of each kind ready, and bounds every wait: the game never stands still for one
// that fails, comes late or never.
class AdsManager
{
public:
    enum class News
    {
        Ready,  // the advert that was asked for
        None,   // there will be none
        Earned, // it was watched long enough; it is still on the screen
        Closed
    };
    using Listener = void (*)(AdKind kind, News news);

    AdsManager(AdService &service, Listener tell); // Main::AdsEnabled is off afterwards where adverts can't work
    void Init();
    void DisposeAds();

    static constexpr double LoadTime = 15000; // milliseconds
    bool IsReady() const { return AdsInitialised; }
    bool IsLoaded(AdKind kind) const;
    void Request(AdKind kind, double patience = LoadTime); // Ready or None follows
    void Show(AdKind kind);                                // Closed or None follows
    bool IsShowing() const { return interstitial.showing || rewarded.showing; }
    bool CloseForgotten();      // what is no longer there, though nobody has said so. False: none was shown
    bool AdUnavailable = false; // one did not come on the screen: none is asked for in this run

    bool AwaitsConsent() const { return !consentSettled && consentWait.Running(); }
    bool PrivacyOptionsAvailable = false; // there is a form, which the player may open again
    void PrivacyLoadConsentForm();

    // --- what nothing in this game asks for
    void RequestTrackingAuthorisation();
    void Restart(); // the service

private:
    struct Advert
    {
        Advert(AdsManager &manager, AdKind kind);
        const AdKind kind;
        int failures = 0; // since it was asked for
        bool showing = false;
        Timer load, appear;
    };
    Advert &Of(AdKind kind) { return kind == AdKind::Interstitial ? interstitial : rewarded; }
    void Load(Advert &advert);
    void LoadFirst();
    void OnAnswer(AdAnswer answer, Advert &advert);
    void OnConsentUpdated();
    void OnFormLoaded();
    void ShowConsentForm();
    void CloseConsentForm();
    void ConsentValidated();
    void Initialise();

    AdService &service;
    Listener tell;
    Advert interstitial, rewarded;

    bool AdsInitialised = false, initialiseCalled = false;
    bool consentSettled = false, formLoading = false, formLoaded = false, formShown = false, fromPrivacyButton = false;
    Timer consentWait;
};

namespace Main {
inline AdsManager *Ads = nullptr; // none: this build has no adverts
inline AdSettings AdvertSettings;
inline AdService *AdvertDevice = nullptr; // none: a desktop
}
