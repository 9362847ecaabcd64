/*
 * Loads the tables of texts and looks up Spanish words in them for drawings and room scripts. Load
 * must come before the lookups; it also hands InPlayersLanguage to TextLayout, so that drawings
 * translate their own words. Where no row is found, the Spanish text itself is shown.
 */
#include "text/Translations.h"
#include "model/Engine.h"
#include "model/Registries.h"
#include "model/Scene.h"
#include "runtime/Storage.h"
#include "runtime/Text.h"
#include "runtime/TextLayout.h"
#include <filesystem>

static std::map<std::string, Translations::Table, std::less<>> tables;
static std::string head;

// Words that are drawn in that file.
static std::string InPlayersLanguage(const std::string &spanish, const std::string &drawnIn)
{
    // A drawing that belongs to a room uses the table of the room's name, any other the table of
    // its own name.
    const Scene *room = Engine::FindSceneByMovie(drawnIn);
    const Texts *texts = Translations::Find(spanish, room ? room->Name.Text() : drawnIn);
    return texts ? Shown(*texts) : spanish;
}

// No line begins with a dash or dots, nor with a sign that French parts from its word. Where another voice goes on, the dash
// stays with what it says.
static void HoldTogether(std::string &text)
{
    // The space before a sign becomes a no-break space unless a sentence has just ended: "Pues —"
    // is joined, while "Vale. —" may still break before the dash. The search starts at 1 so that
    // there is a character before the space to look at.
    constexpr std::string_view hold = "\u00a0", ends = ".!?";
    for (std::string_view sign : {" —", " …", " !", " ?", " :", " ;"})
        for (size_t at = text.find(sign, 1); at != text.npos; at = text.find(sign, at + 1))
            if (ends.find(text[at - 1]) == ends.npos)
                text.replace(at, 1, hold);
    for (const std::string voice : {". —", "! —", "? —"})
        text = Text::ReplaceAll(text, voice + " ", voice + "\u00a0");
}

std::string Translations::Load(const std::string &folder)
{
    std::error_code error;
    for (const auto &entry : std::filesystem::directory_iterator(folder, error)) {
        if (entry.path().extension() != ".tsv")
            continue;
        Table &table = tables[entry.path().stem()];
        std::vector<std::string> lines = Text::Split(Storage::Read(entry.path()).value_or(""), "\n");
        if (!lines[0].starts_with("Spanish\t"))
            return entry.path().string() + ": the first row has to name the languages, as in every other table. It is " +
                   lines[0];
        head = lines[0];
        const size_t languages = Text::Split(head, "\t").size();
        lines.erase(lines.begin());
        // Blank lines, such as the one after a final line break, would fail the count of languages
        // below.
        std::erase(lines, "");
        for (const std::string &line : lines) {
            Texts texts = Text::Split(line, "\t");
            if (texts.size() != languages)
                return entry.path().string() + ": a row has " + std::to_string(texts.size()) + " languages: " + line;
            // Taken before HoldTogether changes the spaces; otherwise a script's plain Spanish
            // text would not match its key.
            const std::string spanish = texts[0];
            for (std::string &text : texts)
                HoldTogether(text);
            // Rows are kept between calls, so loading the same table again also stops here.
            if (!table.try_emplace(spanish, texts).second)
                return entry.path().string() + ": two rows for " + spanish;
        }
    }
    // A folder that cannot be opened gives no entries, so the loop is passed over and the error is
    // told here.
    if (error)
        return folder + ": " + error.message();
    // Reached only when all tables were read without an error.
    TextLayout::WordsToShow = InPlayersLanguage;
    return "";
}

const Texts *Translations::Find(std::string_view spanish, std::string_view table)
{
    // The room's own table is asked first, so its wording wins over the general one.
    for (std::string_view name : {table, std::string_view("everywhere")})
        if (auto found = tables.find(name); found != tables.end())
            if (auto row = found->second.find(spanish); row != found->second.end())
                return &row->second;
    return nullptr;
}

std::string Translations::OfRoom(std::string_view spanish)
{
    const Texts *texts = Find(spanish, Engine::curScene ? Engine::curScene->Name.Text() : "");
    return texts ? Shown(*texts) : std::string(spanish);
}

const std::map<std::string, Translations::Table, std::less<>> &Translations::Tables()
{
    return tables;
}

const std::string &Translations::Head()
{
    return head;
}
