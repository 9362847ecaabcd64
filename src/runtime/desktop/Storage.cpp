#include "runtime/Storage.h"
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <pwd.h>
#include <string>
#include <sys/file.h>
#include <unistd.h>

namespace files = std::filesystem;

static std::string givenFolder;

static std::string Home()
{
    if (const char *home = std::getenv("HOME"); home && *home)
        return home;
    const passwd *user = getpwuid(getuid());
    return user ? user->pw_dir : "";
}

void Storage::UseFolder(const std::string &folder)
{
    givenFolder = folder;
}

std::string Storage::ApplicationFolder()
{
    if (!givenFolder.empty())
        return givenFolder;
    const char *data = std::getenv("XDG_DATA_HOME"); // counts only when it is a full path
    return (data && *data == Separator ? data : Home() + "/.local/share") + "/brambleton";
}

std::string Storage::DesktopFolder()
{
    return (givenFolder.empty() ? Home() : givenFolder) + "/Desktop";
}

bool Storage::CreateFolder(const std::string &path)
{
    std::error_code error;
    files::create_directories(path, error);
    return files::is_directory(path, error);
}

bool Storage::Exists(const std::string &path)
{
    std::error_code error;
    return files::exists(path, error);
}

std::optional<std::string> Storage::Read(const std::string &path)
{
    std::error_code error;
    if (!files::exists(path, error) && !error)
        return "";
    std::ifstream file(path, std::ios::binary);
    std::string content;
    for (char piece[1 << 16]; file.read(piece, sizeof piece) || file.gcount() > 0;)
        content.append(piece, size_t(file.gcount()));
    return file.eof() ? std::optional(std::move(content)) : std::nullopt;
}

// A kill, a power cut or a full disk on the way must not cost the player the old file: the new one is written beside it and
// takes its place only when it is safely on the disk.
bool Storage::Write(const std::string &path, std::string_view content)
{
    CreateFolder(files::path(path).parent_path()); // it may have been deleted meanwhile
    const std::string fresh = path + ".part";
    std::FILE *file = std::fopen(fresh.c_str(), "wb");
    if (!file)
        return false;
    const bool written = std::fwrite(content.data(), 1, content.size(), file) == content.size() && std::fflush(file) == 0 &&
                         fsync(fileno(file)) == 0;
    const bool closed = std::fclose(file) == 0;
    if (written && closed && Rename(fresh, path))
        return true;
    unlink(fresh.c_str());
    return false;
}

bool Storage::Rename(const std::string &path, const std::string &to)
{
    return std::rename(path.c_str(), to.c_str()) == 0;
}

bool Storage::Delete(const std::string &path)
{
    return unlink(path.c_str()) == 0;
}

bool Storage::Claim(const std::string &path)
{
    const int file = open(path.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644); // the system closes it
    return file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}
