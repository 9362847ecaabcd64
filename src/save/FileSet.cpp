#include "runtime/Storage.h"
#include "runtime/Text.h"
#include "save/Files.h"
#include <algorithm>

// Files that belong together are first written into a single one. As long as it is there, the work can be finished: after a
// crash the next start does it. Without it all of them are as they were.
// For each file its place, its size and its text: "Player1/items_id.txt\n6\nPUERTA".

using namespace Engine;

static constexpr const char *Unfinished = "unfinished.txt";

static std::string Pack(const std::vector<SavedFile> &files)
{
    std::string text;
    for (const SavedFile &file : files)
        text += file.Place + "\n" + std::to_string(file.Text.size()) + "\n" + file.Text;
    return text;
}

// Nothing when any of it is damaged: half a set would be worse than the old one.
static std::vector<SavedFile> Unpack(std::string_view text)
{
    std::vector<SavedFile> files;
    while (!text.empty()) {
        const size_t placeEnd = text.find('\n'), sizeEnd = text.find('\n', placeEnd + 1);
        if (placeEnd == text.npos || sizeEnd == text.npos)
            return {};
        const std::string place(text.substr(0, placeEnd));
        const double size = Text::ToNumber(text.substr(placeEnd + 1, sizeEnd - placeEnd - 1)).value_or(-1);
        text.remove_prefix(sizeEnd + 1);
        if (!(size >= 0 && size <= double(text.size())) || Text::Contains(place, ".."))
            return {};
        files.push_back({place, std::string(text.substr(0, size_t(size)))});
        text.remove_prefix(size_t(size));
    }
    return files;
}

static bool PutInPlace(const std::vector<SavedFile> &files)
{
    const bool done = std::all_of(files.begin(), files.end(),
                                  [](const SavedFile &file) { return WriteTextFile(GameFolder, file.Place, file.Text); });
    return done && ForgetUnfinishedFiles();
}

// Most of them only change when the game does.
static bool IsThere(const SavedFile &file)
{
    return Storage::Exists(GameFolder + file.Place) && ReadTextFile(GameFolder, file.Place) == file.Text;
}

bool Engine::WriteTogether(std::vector<SavedFile> files)
{
    std::erase_if(files, IsThere);
    return (files.size() < 2 || WriteTextFile(GameFolder, Unfinished, Pack(files))) && PutInPlace(files);
}

void Engine::FinishWriting()
{
    if (const auto files = Unpack(ReadTextFile(GameFolder, Unfinished)); !files.empty())
        PutInPlace(files);
}

bool Engine::ForgetUnfinishedFiles()
{
    return !Storage::Exists(GameFolder + Unfinished) || Storage::Delete(GameFolder + Unfinished);
}
