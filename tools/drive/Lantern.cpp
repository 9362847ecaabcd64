#include "Script.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Item.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include "tasks/Scheduler.h"
#include <algorithm>

// Whoever asks the lantern is never sent to fetch what they carry, whatever they have done first.
namespace {
void AddWords(const Picture &picture, std::string &all)
{
    if (picture.words)
        all += picture.words->text + ". ";
    for (const Picture::Part &part : picture.parts)
        AddWords(*part.picture, all);
}

// In Spanish, as they are drawn.
std::string WordsOfHint(int number)
{
    Clip &hints = *Stage::Root().Child("mcViewHint")->Child("mcHints");
    hints.GoToAndStop(number);
    Clip &levels = *hints.ChildAt(0);
    std::string all;
    for (int level = 1; level <= levels.FrameCount(); level++) {
        levels.GoToAndStop(level);
        for (const Clip *child : levels.Children())
            if (child->Shown())
                AddWords(*child->Shown(), all);
    }
    return all;
}

bool SendsFor(const std::string &hint, const Item &thing)
{
    const std::string &caption = thing.Messages.empty() ? "" : thing.Messages[0], noun = caption.substr(caption.find(' ') + 1);
    const std::vector<std::string> sentences = Text::Split(hint, ". ");
    return !noun.empty() && std::any_of(sentences.begin(), sentences.end(), [&](const std::string &sentence) {
        const size_t at = sentence.find(noun);
        constexpr std::string_view orders[] = {"Toma ", "Recoge ", "Trae ", "Busca ", " hay "};
        return at != std::string::npos && (sentence.substr(at + noun.size()).starts_with(" está ") ||
                                           std::any_of(std::begin(orders), std::end(orders),
                                                       [&](std::string_view order) { return sentence.find(order) < at; }));
    });
}
}

void FailWhenHintMisleads()
{
    using namespace Engine;
    static size_t told = 0;
    const size_t toTell = Actions.size() + Inventario::Items.size();
    if (!curScene || GameState != GAME_STATE_PLAYING || curFlowFriend || told == toTell || !Stage::Root().Child("mcViewHint"))
        return;
    told = toTell;
    FindCurrentHint();
    if (curHintIndex <= 1) // the story has begun somewhere in the middle
        return;
    const std::string words = WordsOfHint(curHintIndex);
    for (const Item *thing : Inventario::Items)
        if (thing->InInventory && SendsFor(words, *thing))
            throw Failure{"the lantern sends for what she carries, " + thing->ID.Text() + ": " + words, true};
}
