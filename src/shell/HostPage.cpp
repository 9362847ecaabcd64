/*
 * Asks the surrounding page for the language and the time since the last visit, with Language to
 * be called first because only it sets knowsVisits.
 */
#include "shell/HostPage.h"
#include "runtime/System.h"
#include "runtime/Text.h"

static bool knowsVisits = false; // a page that tells the language does

static std::optional<std::string> Ask(const std::string &function)
{
    return System::AskPage("function(){return " + function + "();}", "browser");
}

std::string HostPage::Language()
{
    const auto answer = Ask("GetLanguage");
    // Even an empty answer counts as a page that knows visits.
    knowsVisits = answer.has_value();
    if (knowsVisits && !answer->empty())
        return *answer;
    return System::AskPage("name => new URLSearchParams(location.search).get(name)", "Language").value_or("");
}

double HostPage::MinutesSinceVisit()
{
    constexpr double withoutAnswer = 10, withoutMemory = 20;
    if (!knowsVisits)
        return withoutMemory;
    // A missing, unreadable or zero answer counts as 10 minutes; 90000 milliseconds give 1.5.
    const double milliseconds = Text::ToNumber(Ask("GetTimeEn").value_or("")).value_or(0);
    return milliseconds == 0 ? withoutAnswer : milliseconds / 60000;
}

void HostPage::KeepVisitTime()
{
    if (knowsVisits)
        Ask("SaveTimeEn");
}
