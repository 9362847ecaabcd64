#include "save/Files.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include "runtime/System.h"
#include "save/SaveState.h"
#include "save/Settings.h"
#include "save/Slot.h"
#include "shell/Device.h"
#include <set>

void Engine::InitStorageFolders()
{
    const bool forDevelopers = Main::TestVersion || Main::ShowTaskLog;
    const std::string base =
        forDevelopers ? Storage::DesktopFolder() + Storage::Separator + Main::GameServer : Storage::ApplicationFolder();
    GameFolder = base + Storage::Separator + Main::GameId + Storage::Separator;
    SlotFolder = GameFolder + SlotFolderName + Storage::Separator;
    Storage::CreateFolder(SlotFolder); // when it can't be made, the first file to be written tells
    StorageReady = true;
}

// Who may not read any files begins as on the first day.
static void OpenStorage(bool isPermitted)
{
    Engine::StoragePermitted = isPermitted;
    if (isPermitted)
        Engine::FinishWriting();
    Engine::DetectSavedGame();
    Engine::ReadGameVersion();
    Engine::LoadSettings();
}

void Engine::InitStorageAccess()
{
    if (Main::Phone->MayStore())
        return OpenStorage(true);
    Stage::Root().Stop(); // until the player has answered
    Main::Phone->AskToStore([](bool granted) {
        OpenStorage(granted);
        Stage::Root().Play();
    });
}

// Releases before this one packed their files. Those that we write have a marker beside them: "slot1.txt", "slot1_nocomp.txt".
static std::string NoCompressMarkerName(std::string name)
{
    return name.insert(name.find('.'), "_nocomp");
}

// There, but of no use: the disk or the rights to it may be at fault, and another day or another program may still read them.
static std::set<std::string> unreadable;

static bool SetAside(const std::string &file)
{
    if (!unreadable.contains(file))
        return true;
    const std::string aside = file + ".unreadable";
    if (!Storage::Rename(file, aside))
        return false;
    System::SayOnce(file + " can't be read. It is kept as " + aside);
    unreadable.erase(file);
    return true;
}

bool Engine::WriteTextFile(const std::string &folder, const std::string &name, std::string_view text)
{
    if (!StoragePermitted)
        return true;
    // Without its marker, which a crash in between would cost it, a plain file can still be told from a packed one.
    const std::string marker = folder + NoCompressMarkerName(name);
    const bool written = SetAside(folder + name) && Storage::Write(folder + name, text) &&
                         (Storage::Exists(marker) || Storage::Write(marker, "YES"));
    if (!written)
        System::SayOnce("Nothing can be saved in " + GameFolder);
    return written;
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
    if (content && !content->empty() && !Storage::Exists(folder + NoCompressMarkerName(name))) {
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
