#pragma once
#include "runtime/Clock.h"
#include "shell/AdService.h"
#include "shell/Device.h"
#include <list>
#include <string_view>

// Plays a device and its advertising extension, of which nothing is seen, to try what becomes of the game when its answers are
// missing, late, doubled or bad. Whatever it shows covers the program and closes by itself.
struct SimulatedAds : AdService, Device
{
    enum class Manner
    {
        Good,
        Late, // after every wait is over
        Twice,
        Never,
        Bad
    };
    Manner consent = Manner::Good, form = Manner::Good, start = Manner::Good, load = Manner::Good, show = Manner::Good,
           close = Manner::Good, store = Manner::Good;
    Support support = Support::Yes;
    Consent status = Consent::Required;
    bool hasForm = true, asksTracking = true;

    bool Behave(std::string_view manners); // "device,load=never,show=late"; all others are good. False: it is no such list

    Support Check() override { return support; }
    void ShowRepair() override { support = Support::Yes; }
    bool SetUp(const AdSettings &) override { return start != Manner::Bad; }
    void Initialise() override;
    void Dispose() override;
    Consent ConsentStatus() override { return status; }
    void UpdateConsent() override;
    bool HasForm() override { return hasForm; }
    void LoadForm() override;
    bool ShowForm() override;
    bool MustAskTracking() override { return asksTracking; }
    void AskTracking() override { asksTracking = false; }
    void Load(AdKind kind) override;
    bool IsLoaded(AdKind kind) override { return loaded[int(kind)]; }
    void Show(AdKind kind) override;

    void Turn(bool upright) override { isUpright = upright; }
    bool MayStore() override { return store == Manner::Good; }
    void AskToStore(std::function<void(bool granted)> answer) override;
    bool isUpright = false;

private:
    using Event = std::function<void()>;
    void After(double milliseconds, Event event);
    void Reply(
        Manner manner, const Event &good, const Event &bad = [] {});
    void Reply(Manner manner, AdAnswer good, AdAnswer bad, AdKind kind = AdKind::Interstitial);

    bool loaded[2] = {};
    std::list<Timer> timers;
};
