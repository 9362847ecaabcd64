#include "runtime/Storage.h"
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <pwd.h>
#include <sstream>
#include <unistd.h>
#include <zlib.h>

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

std::string Storage::Read(const std::string &path)
{
    std::ifstream file(path, std::ios::binary);
    std::ostringstream content;
    content << file.rdbuf();
    return content ? std::move(content).str() : "";
}

// A kill, a power cut or a full disk on the way must not cost the player the old file: the new one is written beside it and
// takes its place only when it is safely on the disk.
bool Storage::Write(const std::string &path, std::string_view content)
{
    const std::string fresh = path + ".new";
    std::FILE *file = std::fopen(fresh.c_str(), "wb");
    if (!file)
        return false;
    const bool written = std::fwrite(content.data(), 1, content.size(), file) == content.size() && std::fflush(file) == 0 &&
                         fsync(fileno(file)) == 0;
    const bool closed = std::fclose(file) == 0;
    if (written && closed && std::rename(fresh.c_str(), path.c_str()) == 0)
        return true;
    unlink(fresh.c_str());
    return false;
}

bool Storage::Delete(const std::string &path)
{
    return unlink(path.c_str()) == 0;
}

std::optional<std::string> Storage::Inflate(std::string_view compressed)
{
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef *>(const_cast<char *>(compressed.data()));
    stream.avail_in = uInt(compressed.size());
    if (inflateInit(&stream) != Z_OK)
        return std::nullopt;
    std::string text;
    int state;
    do {
        char piece[16384];
        stream.next_out = reinterpret_cast<Bytef *>(piece);
        stream.avail_out = sizeof piece;
        state = inflate(&stream, Z_NO_FLUSH);
        text.append(piece, sizeof piece - stream.avail_out);
    } while (state == Z_OK);
    inflateEnd(&stream);
    return state == Z_STREAM_END ? std::optional(std::move(text)) : std::nullopt;
}
