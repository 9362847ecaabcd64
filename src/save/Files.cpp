#include "save/Files.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include "save/SaveState.h"
#include "save/Settings.h"
#include "save/Slot.h"
#include "shell/Device.h"
#include <set>
#include <utility>

using namespace Engine;

void Engine::InitStorageFolders()
{
    const std::string base =
        Main::IsForDevelopers() ? Storage::DesktopFolder() + Storage::Separator + Main::GameServer : Storage::ApplicationFolder();
    GameFolder = base + Storage::Separator + Main::GameId + Storage::Separator;
    SlotFolder = GameFolder + SlotFolderName + Storage::Separator;
    Storage::CreateFolder(SlotFolder); // when it can't be made, the first file to be written tells
    StorageReady = true;
}

// Who may not read any files begins as on the first day.
static void OpenStorage(bool isPermitted)
{
    StoragePermitted = isPermitted;
    IsAlreadyOpen = isPermitted && !Storage::Claim(GameFolder + "open");
    if (isPermitted && !IsAlreadyOpen)
        FinishWriting();
    DetectSavedGame();
    ReadGameVersion();
    LoadSettings();
    StoragePermitted = isPermitted && !IsAlreadyOpen;
}

void Engine::InitStorageAccess()
{
    if (Main::Phone->MayStore())
        return OpenStorage(true);
    Stage::Root().Stop(); // until the player has answered
    Main::Phone->AskToStore([](bool granted) {
        static bool answered = false;
        if (std::exchange(answered, true)) // some phones say it twice
            return;
        OpenStorage(granted);
        Stage::Root().Play();
    });
}

// Releases before this one packed their files. Those that we write have a marker beside them: "slot1.txt", "slot1_nocomp.txt".
static std::string NoCompressMarkerName(std::string file)
{
    return file.insert(file.rfind('.'), "_nocomp");
}

static std::set<std::string> unreadable;

bool Engine::IsUnreadable(const std::string &file)
{
    return unreadable.contains(file);
}

bool Engine::SetAside(const std::string &file)
{
    unreadable.erase(file);
    if (!Storage::Exists(file))
        return true;
    const std::string aside = file + ".unreadable";
    if (Storage::Exists(aside)) // the last two are kept
        Storage::Rename(aside, aside + "2");
    if (!Storage::Rename(file, aside))
        return false;
    System::SayOnce(file + " can't be used. It is kept as " + aside);
    return true;
}

// Without its marker, which a crash or a full disk may cost it, a plain file can still be told from a packed one.
static void Mark(const std::string &file)
{
    if (const std::string marker = NoCompressMarkerName(file); !Storage::Exists(marker))
        Storage::Write(marker, "YES");
}

static bool SayNothingIsSaved()
{
    System::SayOnce("Nothing can be saved in " + GameFolder);
    return false;
}

bool Engine::WriteTextFile(const std::string &folder, const std::string &name, std::string_view text)
{
    if (!StoragePermitted)
        return true;
    if ((IsUnreadable(folder + name) && !SetAside(folder + name)) || !Storage::Write(folder + name, text))
        return SayNothingIsSaved();
    Mark(folder + name);
    return true;
}

// In UTF-8 each first byte says how many follow it.
static bool IsText(std::string_view bytes)
{
    int following = 0;
    for (const unsigned char byte : bytes) {
        const bool follows = (byte & 0xC0) == 0x80;
        if (follows != (following > 0))
            return false;
        following = follows ? following - 1 : (byte >= 0xC0) + (byte >= 0xE0) + (byte >= 0xF0);
    }
    return following == 0;
}

std::string Engine::ReadTextFile(const std::string &folder, const std::string &name)
{
    if (!StoragePermitted)
        return "";
    auto content = Storage::Read(folder + name);
    if (content && !content->empty() && !Storage::Exists(NoCompressMarkerName(folder + name))) {
        if (auto unpacked = Storage::Inflate(*content))
            content = std::move(unpacked);
        else if (!IsText(*content))
            content.reset();
    }
    if (content)
        unreadable.erase(folder + name);
    else
        unreadable.insert(folder + name);
    return content.value_or("");
}

// --- files that belong together
//
// They are first written beside those that they replace, and last a list of their places. From then on only names change, for
// which the fullest disk has room; what a crash leaves of that, the next start does. Without the list all are as they were.

static std::string NewAt(const std::string &place)
{
    return GameFolder + place + ".new";
}

static std::string ListFile()
{
    return GameFolder + "complete.txt";
}

// Most of them only change when the game does.
static bool IsThere(const SavedFile &file)
{
    const std::string path = GameFolder + file.Place;
    return Storage::Exists(path) && ReadTextFile(GameFolder, file.Place) == file.Text && !IsUnreadable(path);
}

static bool WriteBeside(const std::vector<SavedFile> &files)
{
    std::string places;
    for (const SavedFile &file : files) {
        if (!Storage::Write(NewAt(file.Place), file.Text))
            return false;
        places += file.Place + "\n";
    }
    return Storage::Write(ListFile(), places);
}

bool Engine::WriteTogether(std::vector<SavedFile> files)
{
    if (!StoragePermitted)
        return true;
    if (!FinishWriting()) // what an earlier call has left would replace these
        return SayNothingIsSaved();
    std::erase_if(files, IsThere);
    if (files.size() < 2)
        return files.empty() || WriteTextFile(GameFolder, files[0].Place, files[0].Text);
    if (WriteBeside(files))
        return FinishWriting() || SayNothingIsSaved();
    for (const SavedFile &file : files)
        Storage::Delete(NewAt(file.Place));
    return SayNothingIsSaved();
}

bool Engine::FinishWriting()
{
    if (!Storage::Exists(ListFile()))
        return true;
    for (const std::string &place : Text::Split(Storage::Read(ListFile()).value_or(""), "\n")) {
        const std::string file = GameFolder + place;
        if (place.empty() || Text::Contains(place, "..") || !Storage::Exists(NewAt(place)))
            continue;
        if ((IsUnreadable(file) && !SetAside(file)) || !Storage::Rename(NewAt(place), file))
            return false;
        Mark(file);
    }
    return Storage::Delete(ListFile());
}
