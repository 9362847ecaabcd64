/*
 * Picks the next stock remark from a named pool. Process counts uses that led nowhere, and
 * GetMessage reads those counts to stay silent, speak, or pass the turn to a fallback pool.
 */
#include "text/Remarks.h"
#include "runtime/System.h"
#include "text/Translations.h"
#include <algorithm>
#include <set>

void Engine::FailedComboCounter::Process(Item *item, Item *target, bool failed)
{
    const bool again = item == LastItem && target == LastTarget;
    // The first failure of a pair leaves this at 0, the third in a row makes it 2, which is above
    // the default MaxRepeats of 1. A success clears both counts.
    nRepeats = failed && again ? nRepeats + 1 : 0;
    nFailures = failed ? nFailures + 1 : 0;
    LastItem = item;
    LastTarget = target;
}

void Engine::MessageGroup::CreateMessage(std::string_view spanish, Word expression, Word facing)
{
    Remarks.push_back({Translations::OfRoom(spanish), expression, facing, std::string(spanish)});
}

void Engine::MessageGroup::Randomize()
{
    Num = size_t(System::Random() * double(Remarks.size()));
}

Engine::Message Engine::MessageGroup::GetMessage()
{
    std::set<const MessageGroup *> asked{this}; // pools may lead back to each other
    MessageGroup *pool = this;
    while (pool->swFailedDropRule && swComboMessages) {
        if (ComboCounter.nFailures < ComboCounter.MinFailures)
            return {};
        MessageGroup *other = ComboCounter.nRepeats > ComboCounter.MaxRepeats ? FindMessageGroup(pool->FallbackGroup) : nullptr;
        // An unknown fallback, or one already asked, ends the search, and the pool reached so far
        // speaks.
        if (!other || !asked.insert(other).second)
            break;
        pool = other;
    }
    if (pool->swFailedDropRule)
        ComboCounter.nFailures = 0;
    // Num runs on and is only wrapped here: with 3 remarks, 4 gives the one at index 1.
    return pool->Remarks.empty() ? Message() : pool->Remarks[pool->Num++ % pool->Remarks.size()];
}

Engine::MessageGroup *Engine::FindMessageGroup(Word name)
{
    const auto found =
        std::find_if(MessageGroups.begin(), MessageGroups.end(), [&](const auto &pool) { return pool.Name == name; });
    return found != MessageGroups.end() ? &*found : nullptr;
}

Engine::MessageGroup &Engine::GetMessageGroup(Word name)
{
    MessageGroup *known = FindMessageGroup(name);
    // A deque keeps references to its elements valid when it grows at the end, so pools handed out
    // earlier stay usable.
    return known ? *known : MessageGroups.emplace_back(MessageGroup{name});
}
