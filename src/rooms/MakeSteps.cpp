/*
 * Makes single steps out of short words, and full names out of the short ones that room scripts
 * use. Make builds a step; Lasting and Also then alter the last step of what they are given, which
 * must therefore not be empty. Details are functions kept for later, when there is a Task to fill
 * in. Names that end in a room's take it from Engine::curScene, so that must be set while a script
 * runs.
 */
#include "rooms/MakeSteps.h"
#include "model/Task.h"
#include "model/TaskKind.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"

static bool IsDirection(std::string_view word)
{
    // A number at the end does not matter: "ABAJO2" is a direction as well.
    word = word.substr(0, word.find_first_of("0123456789"));
    return word == "ARRIBA" || word == "ABAJO" || word == "IZQUIERDA" || word == "DERECHA";
}

// In CUARTO_SALA, "FLECHA_ABAJO" becomes "FLECHA_ABAJO_CUARTO_SALA". "FLECHA_DERECHA_CUARTO_POZO"
// is left alone, since CUARTO is no direction, and so is a bare "FLECHA".
Word FullName(Word thing)
{
    std::vector<std::string> words = Text::Split(thing.Text(), "_");
    bool isArrow = words.size() > 1 && words[0] == "FLECHA" && std::all_of(words.begin() + 1, words.end(), IsDirection);
    return isArrow ? Word(thing.Text() + "_" + Engine::curScene->Name.Text()) : thing;
}

Word Who::Item() const
{
    // Tested before the clip, because Her and Tamsel share mcTamsel: only Her means whoever is
    // led.
    if (isLed)
        return "CURRENT_CHARACTER";
    return clip ? Word(ThingName(clip) + "_" + Engine::curScene->Name.Text()) : FullName(name);
}

Word Who::Clip() const
{
    // A person's clip name is taken as it is. Only a thing is looked up, and one without a clip
    // gives an empty Word.
    const ::Clip *found = clip ? nullptr : ClipOf(name);
    return found ? Word(found->Name()) : clip ? Word(clip) : Word();
}

Word SequenceName(Word room, Word sequence)
{
    return sequence.Text().starts_with("DELAY_") ? sequence : Word("DELAY_" + room.Text() + "_" + sequence.Text());
}

Steps Make(std::string name, Word type, Word subType, Value what, Details details)
{
    // Cuts from "<" through ">", so "PONE_<n>_A" leaves "PONE__A". If ">" is lacking, the length
    // wraps round to a huge number and everything from "<" on goes.
    if (size_t variable = name.find('<'); variable != std::string::npos) // only play can tell what it stands for
        name.erase(variable, name.find('>') + 1 - variable);
    return Step{.Name = std::move(name),
                .Type = type,
                .SubType = subType,
                .What = std::move(what),
                .Details = std::move(details),
                .TakesTime = TaskKind::Of(type).TakesTime};
}

Steps Lasting(Steps steps)
{
    steps.back().TakesTime = true;
    return steps;
}

std::string InCapitals(std::string_view label)
{
    std::string words;
    label = label.substr(0, label.find('<')); // a variable
    for (size_t i = 0; i < label.size(); i++) {
        bool begins = 'A' <= label[i] && label[i] <= 'Z';
        // A capital starts a new word unless it comes first or follows a capital, "_" or a space.
        // So "Mano2Pared" is MANO2_PARED, and "miABC" is MI_ABC.
        if (begins && i && !('A' <= label[i - 1] && label[i - 1] <= 'Z') && label[i - 1] != '_' && label[i - 1] != ' ')
            words += '_';
        words += label[i];
    }
    return Text::Upper(words);
}

Steps Also(Steps steps, Details more)
{
    // The old details are copied before they are replaced. They run first, so more can override
    // what they set.
    steps.back().Details = [details = steps.back().Details, more](Task &task) {
        details(task);
        more(task);
    };
    return steps;
}

Details Turning(std::optional<Facing> facing, Details more)
{
    return [=](Task &task) {
        if (facing)
            task.Position = FacingWord(*facing);
        if (more)
            more(task);
    };
}

std::string ThingName(std::string_view clip)
{
    clip = clip.substr(clip.rfind('.') + 1);
    // The longer prefix must come first, or "mcGuiaPozo" would lose only "mc" and become
    // GUIA_POZO.
    for (std::string_view prefix : {"mcGuia", "mc"})
        if (clip.starts_with(prefix))
            return InCapitals(clip.substr(prefix.size()));
    return InCapitals(clip);
}

Word FacingWord(Facing facing)
{
    // The order must be that of the values of Facing, which serve as the index.
    static const Word words[] = {"LEFT", "RIGHT", "FRONT", "BACK"};
    return words[int(facing)];
}
