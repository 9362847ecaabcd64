/*
 * Drives an AdService and reports to one listener. A Request starts the wait and, if need be,
 * Init, which settles consent and then initialises the service; LoadFirst then loads both kinds.
 * Answers come in through OnAnswer, which turns them into News and requests the next advert after
 * each one closed. Since the service may answer inside the very call that asks, flags and timers
 * are set before calling it.
 */
#include "shell/AdsManager.h"
#include "model/Main.h"
#include "shell/Device.h"
#include <utility>

// Both timers end a wait with News::None. If an advert has not appeared after 4000 milliseconds,
// only an interstitial sets AdUnavailable. The callbacks hold this and manager, so neither object
// may move.
AdsManager::Advert::Advert(AdsManager &manager, AdKind kind)
    : kind(kind), load(LoadTime, [&manager, kind] { manager.tell(kind, News::None); }), appear(4000, [this, &manager, kind] {
          showing = false;
          manager.AdUnavailable |= kind == AdKind::Interstitial;
          manager.tell(kind, News::None);
      })
{
}

AdsManager::AdsManager(AdService &service, Listener tell)
    : service(service), tell(tell), interstitial(*this, AdKind::Interstitial), rewarded(*this, AdKind::Rewarded),
      consentWait(LoadTime)
{
    // Set before the first call to the service, and bound to this manager, which must therefore
    // outlive the answers.
    service.Answer = [this](AdAnswer answer, AdKind kind) { OnAnswer(answer, Of(kind)); };
    AdService::Support support = service.Check();
    if (support == AdService::Support::Repairable) {
        service.ShowRepair();
        support = service.Check();
    }
    if (support != AdService::Support::Yes)
        Main::AdsEnabled = false;
}

// --- consent

// Each call asks anew, until there is an answer.
void AdsManager::Init()
{
    AdSettings settings = Main::AdvertSettings;
    // Cleared in the copy only; Main::AdvertSettings keeps its list.
    if (!Main::TestVersion)
        settings.TestDevices.clear();
    if (!service.SetUp(settings)) {
        Main::AdsEnabled = false;
        return tell(AdKind::Interstitial, News::None);
    }
    consentWait.Start();
    service.UpdateConsent();
    // Consent known from before need not wait for the update. If the update was answered at once,
    // Initialise has already run, and the second call does nothing.
    if (const auto known = service.ConsentStatus();
        known == AdService::Consent::Obtained || known == AdService::Consent::NotRequired)
        Initialise();
}

// Only Required with a form holds things up until the form is closed. Obtained with a form goes on
// at once and loads it merely for the privacy button; in the other cases there is no form to wait
// for.
void AdsManager::OnConsentUpdated()
{
    const AdService::Consent status = service.ConsentStatus();
    const bool hasForm = (status == AdService::Consent::Required || status == AdService::Consent::Obtained) && service.HasForm();
    if (status != AdService::Consent::Required || !hasForm)
        ConsentValidated();
    if (hasForm) {
        formLoading = true;
        service.LoadForm();
    }
}

void AdsManager::OnFormLoaded()
{
    formLoading = false;
    formLoaded = PrivacyOptionsAvailable = true;
    // The exchange stands first so that the button's wish is cleared even when consent is required
    // anyway.
    const bool isWanted = std::exchange(fromPrivacyButton, false) || service.ConsentStatus() == AdService::Consent::Required;
    if (isWanted && !formShown)
        ShowConsentForm();
}

void AdsManager::ShowConsentForm()
{
    Main::Phone->Turn(true);
    formShown = service.ShowForm();
    if (!formShown)
        CloseConsentForm();
}

void AdsManager::CloseConsentForm()
{
    Main::Phone->Turn(false);
    ConsentValidated();
}

// Also reached after a failure or a form closed without consent: settled means that the game need
// not wait any longer, not that the player agreed.
void AdsManager::ConsentValidated()
{
    consentSettled = true;
    Initialise();
}

void AdsManager::PrivacyLoadConsentForm()
{
    if (formLoaded)
        return ShowConsentForm();
    // Remembered until OnFormLoaded, which then shows the form though consent isn't required. A
    // form already on its way is not asked for twice.
    fromPrivacyButton = true;
    if (!formLoading)
        service.LoadForm();
}

// --- the service

void AdsManager::Initialise()
{
    if (!std::exchange(initialiseCalled, true))
        service.Initialise();
}

void AdsManager::LoadFirst()
{
    // Must come before the loop: Request would otherwise call Init again, and Load would not reach
    // the service.
    AdsInitialised = true;
    for (Advert *advert : {&interstitial, &rewarded})
        if (advert->load.Running()) // the game waits already, and not longer because of this
            service.Load(advert->kind);
        else
            Request(advert->kind);
}

void AdsManager::DisposeAds()
{
    service.Dispose();
}

// --- adverts

bool AdsManager::IsLoaded(AdKind kind) const
{
    return AdsInitialised && service.IsLoaded(kind);
}

void AdsManager::Load(Advert &advert)
{
    // The wait runs even before the service is ready, so the time for consent counts as part of
    // it.
    advert.load.Start();
    if (AdsInitialised)
        service.Load(advert.kind);
}

void AdsManager::Request(AdKind kind, double patience)
{
    Advert &advert = Of(kind);
    advert.failures = 0;
    // The patience holds for the second try too, which starts the wait anew: with 15000, two tries
    // may take almost 30 seconds.
    advert.load.Length = patience;
    Load(advert);
    if (!AdsInitialised)
        Init();
}

void AdsManager::Show(AdKind kind)
{
    if (!IsLoaded(kind)) { // any more
        tell(kind, News::None);
        return Request(kind);
    }
    Advert &advert = Of(kind);
    advert.showing = true;
    advert.appear.Start();
    service.Show(kind);
}

bool AdsManager::CloseForgotten()
{
    // Taken first, because the answers below clear these flags.
    const bool shown = IsShowing() || formShown;
    if (formShown)
        OnAnswer(AdAnswer::FormDismissed, interstitial);
    for (Advert *advert : {&interstitial, &rewarded})
        if (advert->showing && !advert->appear.Running()) // else it is still to come
            OnAnswer(AdAnswer::Dismissed, *advert);
    return shown;
}

void AdsManager::OnAnswer(AdAnswer answer, Advert &advert)
{
    switch (answer) {
    case AdAnswer::ConsentUpdated:
        return OnConsentUpdated();
    case AdAnswer::ConsentFailed:
        return ConsentValidated();
    case AdAnswer::FormLoaded:
        return OnFormLoaded();
    case AdAnswer::FormFailed:
        formLoading = fromPrivacyButton = false;
        return ConsentValidated();
    case AdAnswer::FormDismissed:
        formLoaded = formShown = false;
        return CloseConsentForm();
    case AdAnswer::Initialised:
        return LoadFirst();

    case AdAnswer::Loaded:
        if (advert.load.Running()) { // else it serves the next time
            advert.load.Stop();
            tell(advert.kind, News::Ready);
        }
        return;
    case AdAnswer::LoadFailed:
        advert.load.Stop();
        // The first failure loads once more; the second, with the count at 1, gives up. Request
        // sets the count back to 0.
        if (advert.failures++ == 0)
            Load(advert);
        else
            tell(advert.kind, News::None);
        return;
    case AdAnswer::Shown:
        advert.appear.Stop();
        advert.showing = true; // perhaps too late
        return;
    case AdAnswer::RewardEarned:
        return tell(advert.kind, News::Earned);
    // None is told first; then, if the advert still counts as showing, Closed follows and the next
    // one is requested.
    case AdAnswer::ShowFailed:
        tell(advert.kind, News::None);
        [[fallthrough]];
    case AdAnswer::Dismissed:
        advert.appear.Stop();
        // A second dismissal finds the flag cleared, so Closed is told once and only one new
        // advert is requested.
        if (std::exchange(advert.showing, false)) {
            tell(advert.kind, News::Closed);
            Request(advert.kind);
        }
    }
}

// --- what nothing in this game asks for

void AdsManager::RequestTrackingAuthorisation()
{
    if (service.MustAskTracking())
        service.AskTracking();
}

void AdsManager::Restart()
{
    DisposeAds();
    // With initialiseCalled still set, Initialise would skip the service and LoadFirst would never
    // follow.
    AdsInitialised = initialiseCalled = false;
    Init();
}
