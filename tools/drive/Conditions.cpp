/*
 * Answers the conditions of a script, such as flag, at or visible, from the state of the running
 * game. Check() skips a leading not, finds the name in the table, and hands the words behind it to
 * that entry's function, which returns whether it holds and how things are. A question that is
 * wrong in itself, such as one about an item that does not exist, throws a Failure instead.
 */
#include "Conditions.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Music.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "text/Translations.h"
#include <cctype>
#include <cmath>

void NeedGame()
{
    if (!Engine::curScene)
        throw Failure{"no game has begun"};
}

Item &FindThing(const std::string &name)
{
    if (Item *item = Engine::FindItemByID(name))
        return *item;
    throw Failure{"there is no item " + name};
}

static bool IsShown(const Clip *clip)
{
    // Climbs from the clip to the root. A hidden clip on the way stops it early, and no clip, or
    // one outside the root, ends at null: neither is the root.
    while (clip && clip != &Stage::Root() && clip->Visible())
        clip = clip->Parent();
    return clip == &Stage::Root();
}

const Clip *ShownClip(const std::string &path)
{
    const Clip *clip = Names::eval(&Stage::Root(), path).AsClip();
    return IsShown(clip) ? clip : nullptr;
}

std::string ShownTexts()
{
    std::string texts;
    // Two balloons give "Hola" "Adiós": the quotes mark where each text begins and ends, and
    // IsTextShown() relies on them.
    for (const char *popUp : {"mcPopUp.txtPopUp", "mcPopUp2.txtPopUp", "mcPopUp3.txtPopUp"})
        if (const Clip *shown = ShownClip(popUp))
            texts += (texts.empty() ? "\"" : " \"") + shown->FieldText() + "\"";
    return texts;
}

namespace {
const Clip &ClipOf(const std::string &name)
{
    if (const Clip *clip = FindThing(name).mc)
        return *clip;
    throw Failure{name + " has no clip"};
}

// Names of clips begin in small letters: a screen, a button on it, or a part of the room.
bool IsClipName(const std::string &name)
{
    // islower is undefined for a negative char, hence the cast. The name must not be empty.
    return std::islower(static_cast<unsigned char>(name.front()));
}

const Clip *FindClip(const std::string &path)
{
    // The root goes before the room, so a path found from there wins. Needs a current room.
    for (Clip *scope : {&Stage::Root(), Engine::curScene->Movie})
        if (const Clip *clip = Names::eval(scope, path).AsClip())
            return clip;
    return nullptr; // not on this frame
}

std::string WithoutQuotes(const std::string &text)
{
    // A lone quote mark is left as it is: its length less 2 would wrap round.
    return text.size() > 1 && text.front() == '"' && text.back() == '"' ? text.substr(1, text.size() - 2) : text;
}

Finding IsRoom(const Arguments &words, size_t at)
{
    if (!Engine::FindScene(words.Word(at)))
        throw Failure{"there is no room " + words.Word(at)};
    return {Engine::curScene->Name == words.Word(at), "the room is " + Engine::curScene->Name.Text()};
}

Finding IsCarried(const Arguments &words, size_t at)
{
    bool carried = FindThing(words.Word(at)).InInventory;
    return {carried, carried ? "it is carried" : "it is not carried"};
}

Finding IsFlagSet(const Arguments &words, size_t at)
{
    bool set = Engine::HasAction(words.Word(at));
    return {set, set ? "it is set" : "it is not set"};
}

Finding HasVarValue(const Arguments &words, size_t at)
{
    auto value = Engine::GetVar(words.Word(at));
    // A variable without a value equals no text, not even an empty one.
    return {value == words.From(at + 1), value ? "it is \"" + *value + "\"" : "it has no value"};
}

// Scripts tell it in Spanish, whatever the player reads.
Finding IsTextShown(const Arguments &words, size_t at)
{
    const std::string texts = ShownTexts(), part = WithoutQuotes(words.From(at));
    bool isShown = Text::Contains(texts, part);
    // Finds the Spanish lines that contain the part and looks for their shown form. The quotes
    // around it demand a whole balloon: "No" does not match inside "No sé".
    for (const auto &[name, table] : Translations::Tables())
        for (const auto &[spanish, row] : table)
            isShown = isShown || (Text::Contains(spanish, part) && Text::Contains(texts, '"' + Shown(row) + '"'));
    return {isShown, texts.empty() ? "there is no text" : "there is " + texts};
}

Finding IsVisible(const Arguments &words, size_t at)
{
    const std::string &name = words.Word(at);
    // A clip missing from this frame counts as not visible, but an item without a clip is a
    // failure.
    bool shown = IsShown(IsClipName(name) ? FindClip(name) : &ClipOf(name));
    return {shown, shown ? "it is visible" : "it is not visible"};
}

Finding IsOnFrame(const Arguments &words, size_t at)
{
    const std::string &name = words.Word(at);
    const Item *item = IsClipName(name) ? nullptr : &FindThing(name);
    // A character is asked for its own frames, another item for those of its graph.
    const Clip *graph = !item ? FindClip(name) : item->IsCharacter ? item->mc : item->Graph();
    if (!graph)
        throw Failure{name + " has no frames"};
    const std::string frame = words.From(at + 1); // a label, else a number
    int wanted = graph->GetDrawing()->LabelFrame(frame);
    // 0 stands for no such label. Then 12 is read as a number, and a word that is neither becomes
    // 0 and fails below.
    if (!wanted)
        wanted = int(Text::ToNumber(frame).value_or(0));
    if (wanted < 1 || wanted > graph->FrameCount())
        throw Failure{name + " has no frame \"" + frame + "\""};
    return {graph->Frame() == wanted, "it is on " + std::to_string(graph->Frame())};
}

// To a pixel of the room.
Finding StandsAt(const Arguments &words, size_t at)
{
    const Clip &clip = ClipOf(words.Word(at));
    // Off by 0.6 both ways is 0.85 and holds, off by 0.8 is 1.13 and does not.
    return {std::hypot(clip.X() - words.Number(at + 1), clip.Y() - words.Number(at + 2)) < 1,
            "it stands at " + Text::FromNumber(clip.X()) + " " + Text::FromNumber(clip.Y())};
}

// Another thing of its room, where they overlap.
Finding Covers(const Arguments &words, size_t at)
{
    const Clip &clip = ClipOf(words.Word(at)), &other = ClipOf(words.Word(at + 1));
    if (!clip.Parent() || clip.Parent() != other.Parent())
        throw Failure{"they are not in one room"};
    bool covers = clip.Parent()->IndexOf(&clip) > clip.Parent()->IndexOf(&other);
    return {covers, covers ? "it lies above" : "it lies below"};
}

Finding IsMasked(const Arguments &words, size_t at)
{
    const Clip *mask = ClipOf(words.Word(at)).Mask();
    return {mask != nullptr, mask ? "its mask is " + mask->Name() : "it has no mask"};
}

// Of the room.
Finding IsMusicPlaying(const Arguments &, size_t)
{
    bool plays = Engine::PlayingSceneMusic && Engine::SceneMusicChannel;
    return {plays, plays ? "it plays" : "there is none"};
}

struct Condition
{
    size_t words; // behind its name
    Finding (*check)(const Arguments &words, size_t at);
};
// The number has to fit what the function reads: at takes a name and two coordinates, so 3.
const std::map<std::string, Condition> conditions = {
    {"room", {1, IsRoom}},      {"have", {1, IsCarried}},    {"flag", {1, IsFlagSet}},       {"var", {2, HasVarValue}},
    {"text", {1, IsTextShown}}, {"visible", {1, IsVisible}}, {"frame", {2, IsOnFrame}},      {"at", {3, StandsAt}},
    {"covers", {2, Covers}},    {"masked", {1, IsMasked}},   {"music", {0, IsMusicPlaying}},
};

const Condition &Find(const Arguments &condition, size_t at)
{
    std::vector<std::string> names;
    for (const auto &[each, condition] : conditions)
        names.push_back(each);
    return conditions.at(condition.OneOf(at, names));
}
}

size_t CountWords(const Arguments &condition)
{
    // 1 with a leading not, else 0, and so the place of the name: not at GATO 10 20 counts 1 + 1 +
    // 3 = 5 words.
    size_t name = condition.Count() && condition.Word(0) == "not";
    return name + 1 + Find(condition, name).words;
}

Finding Check(const Arguments &condition)
{
    size_t name = condition.Count() && condition.Word(0) == "not";
    // Looked up before NeedGame(), so a misspelt name is reported even without a game.
    auto check = Find(condition, name).check;
    NeedGame();
    Finding finding = check(condition, name + 1);
    // With not the answer turns round; found stays, since it tells how things are.
    finding.holds = finding.holds != bool(name);
    return finding;
}
