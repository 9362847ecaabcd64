#pragma once
#include <functional>
#include <string>
#include <vector>

// Of each published build.
struct AdSettings
{
    std::string InterAdUnit, RewardAdUnit;
    std::vector<std::string> TestDevices; // these get test adverts; used in test builds only
};

enum class AdKind
{
    Interstitial, // between two scenes
    Rewarded      // it earns a hint
};

enum class AdAnswer
{
    ConsentUpdated,
    ConsentFailed,
    FormLoaded,
    FormFailed,
    FormDismissed,
    Initialised,
    // of an advert
    Loaded,
    LoadFailed,
    Shown,
    ShowFailed,
    RewardEarned,
    Dismissed
};

// Where adverts come from: on a device its advertising extension. It answers between frames: at once, late, twice or never.
// As it stands here all is well at once, as on a desktop; only how an advert looks is left open.
struct AdService
{
    std::function<void(AdAnswer, AdKind)> Answer;
    void Say(AdAnswer answer) const { Answer(answer, AdKind::Interstitial); } // what is about no advert

    virtual ~AdService() = default;

    // --- whether it works here
    enum class Support
    {
        Yes,
        Repairable, // the player is shown how, and may do it
        No
    };
    virtual Support Check() { return Support::Yes; }
    virtual void ShowRepair() {}
    virtual bool SetUp(const AdSettings &) { return true; } // before all that follows; false: it failed
    virtual void Initialise() { Say(AdAnswer::Initialised); }
    virtual void Dispose() {}

    // --- whether adverts may know the player
    enum class Consent
    {
        Required,
        NotRequired,
        Obtained,
        Unknown
    };
    virtual Consent ConsentStatus() { return Consent::NotRequired; } // as last known
    virtual void UpdateConsent() { Say(AdAnswer::ConsentUpdated); }
    virtual bool HasForm() { return false; }
    virtual void LoadForm() {}
    virtual bool ShowForm() { return false; } // upright, over the whole program

    // Whether they may follow the player through other programs: some systems want that asked.
    virtual bool MustAskTracking() { return false; }
    virtual void AskTracking() {}

    // --- adverts
    virtual void Load(AdKind kind) { Answer(AdAnswer::Loaded, kind); }
    virtual bool IsLoaded(AdKind) { return true; }
    virtual void Show(AdKind kind) = 0;
};
