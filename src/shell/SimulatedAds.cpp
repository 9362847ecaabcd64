#include "shell/SimulatedAds.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include <algorithm>
#include <map>

bool SimulatedAds::Behave(std::string_view manners)
{
    static const std::map<std::string, Manner SimulatedAds::*> questions = {
        {"consent", &SimulatedAds::consent}, {"form", &SimulatedAds::form}, {"start", &SimulatedAds::start},
        {"load", &SimulatedAds::load},       {"show", &SimulatedAds::show}, {"close", &SimulatedAds::close},
        {"store", &SimulatedAds::store}};
    static const std::map<std::string, Manner> names = {
        {"late", Manner::Late}, {"twice", Manner::Twice}, {"never", Manner::Never}, {"bad", Manner::Bad}};
    const auto list = Text::Split(manners, ",");
    return list[0] == "device" && std::all_of(list.begin() + 1, list.end(), [this](const std::string &each) {
               const auto words = Text::Split(each, "=");
               const auto question = questions.find(words[0]);
               const auto manner = names.find(words.back());
               if (words.size() != 2 || question == questions.end() || manner == names.end())
                   return false;
               this->*question->second = manner->second;
               return true;
           });
}

void SimulatedAds::After(double milliseconds, Event event)
{
    timers.emplace_back(milliseconds, std::move(event)).Start();
}

void SimulatedAds::Reply(Manner manner, const Event &good, const Event &bad)
{
    constexpr double soon = 100, late = 20000;
    if (manner == Manner::Never)
        return;
    After(manner == Manner::Late ? late : soon, manner == Manner::Bad ? bad : good);
    if (manner == Manner::Twice)
        After(2 * soon, good);
}

void SimulatedAds::Reply(Manner manner, AdAnswer good, AdAnswer bad, AdKind kind)
{
    Reply(
        manner, [=, this] { Answer(good, kind); }, [=, this] { Answer(bad, kind); });
}

void SimulatedAds::Initialise()
{
    Reply(start, [this] { Say(AdAnswer::Initialised); });
}

void SimulatedAds::Dispose()
{
    timers.clear();
}

void SimulatedAds::UpdateConsent()
{
    Reply(consent, AdAnswer::ConsentUpdated, AdAnswer::ConsentFailed);
}

void SimulatedAds::LoadForm()
{
    Reply(form, AdAnswer::FormLoaded, AdAnswer::FormFailed);
}

bool SimulatedAds::ShowForm()
{
    constexpr double reading = 2000;
    Stage::Send(EventType::Deactivate);
    After(reading, [this] {
        status = Consent::Obtained;
        Stage::Send(EventType::Activate);
        Reply(close, AdAnswer::FormDismissed, AdAnswer::FormDismissed);
    });
    return true;
}

void SimulatedAds::Load(AdKind kind)
{
    Reply(
        load,
        [=, this] {
            loaded[int(kind)] = true;
            Answer(AdAnswer::Loaded, kind);
        },
        [=, this] { Answer(AdAnswer::LoadFailed, kind); });
}

void SimulatedAds::Show(AdKind kind)
{
    constexpr double length = 3000;
    loaded[int(kind)] = false;
    const auto appear = [=, this] {
        Stage::Send(EventType::Deactivate);
        Answer(AdAnswer::Shown, kind);
        After(length, [=, this] {
            if (kind == AdKind::Rewarded && close != Manner::Bad) // else the player has left too early
                Answer(AdAnswer::RewardEarned, kind);
            Stage::Send(EventType::Activate);
            Reply(close, AdAnswer::Dismissed, AdAnswer::Dismissed, kind);
        });
    };
    Reply(show, appear, [=, this] { Answer(AdAnswer::ShowFailed, kind); });
}

void SimulatedAds::AskToStore(std::function<void(bool granted)> answer)
{
    Reply(
        store, [answer] { answer(true); }, [answer] { answer(false); });
}
