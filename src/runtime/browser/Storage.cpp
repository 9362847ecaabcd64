#include "runtime/Storage.h"
#include <cstdio>
#include <cstdlib>
#include <emscripten.h>
#include <filesystem>
#include <zlib.h>

// What the player keeps lies in the browser's storage for this site, each file under its path, a character for each byte. All
// else came with the program.
//
// It is packed: Chromium takes five million characters from a site, and puts about ten million an hour on the disk. With more it
// falls behind by minutes, which are lost when it is killed. Earlier releases packed nothing.
EM_JS(bool, HasKept, (const char *path), {
    try {
        return localStorage.getItem(UTF8ToString(path)) !== null;
    } catch (error) { // the player forbids it
        return false;
    }
});
EM_JS(bool, Keep, (const char *path, const char *content, int size), {
    try {
        let text = "";
        for (let i = 0; i < size; i += 8192) // as many at once as a call can take
            text += String.fromCharCode.apply(null, HEAPU8.subarray(content + i, content + Math.min(i + 8192, size)));
        localStorage.setItem(UTF8ToString(path), text); // all of it, or nothing when there is no room
        return !(Module.keepsNothing = false);
    } catch (error) {
        return !(Module.keepsNothing = true);
    }
});
EM_JS(char *, GetKept, (const char *path, int *size), {
    const text = localStorage.getItem(UTF8ToString(path));
    const content = _malloc(text.length + 1);
    for (let i = 0; i < text.length; ++i)
        HEAPU8[content + i] = text.charCodeAt(i);
    HEAP32[size >> 2] = text.length;
    return content;
});
EM_JS(void, Forget, (const char *path), { localStorage.removeItem(UTF8ToString(path)); });
EM_JS(bool, RenameKept, (const char *path, const char *to), {
    const text = localStorage.getItem(UTF8ToString(path));
    localStorage.removeItem(UTF8ToString(path)); // there may be no room for both
    try {
        localStorage.setItem(UTF8ToString(to), text);
        return true;
    } catch (error) {
        localStorage.setItem(UTF8ToString(path), text);
        return false;
    }
});

std::string Storage::ApplicationFolder()
{
    return "/kept";
}

std::string Storage::DesktopFolder()
{
    return ApplicationFolder() + "/Desktop";
}

bool Storage::CreateFolder(const std::string &)
{
    return true; // paths need none
}

bool Storage::Exists(const std::string &path)
{
    std::error_code error;
    return HasKept(path.c_str()) || std::filesystem::exists(path, error);
}

static std::string Pack(std::string_view content)
{
    uLongf size = compressBound(content.size());
    std::string packed(size, 0);
    compress2(reinterpret_cast<Bytef *>(packed.data()), &size, reinterpret_cast<const Bytef *>(content.data()), content.size(),
              Z_BEST_SPEED);
    packed.resize(size);
    return packed;
}

static bool IsPacked(std::string_view kept)
{
    return kept.starts_with("x\1"); // no text does
}

std::optional<std::string> Storage::Read(const std::string &path)
{
    if (HasKept(path.c_str())) {
        int size = 0;
        char *content = GetKept(path.c_str(), &size);
        std::string kept(content, size);
        std::free(content);
        return IsPacked(kept) ? Inflate(kept) : kept;
    }
    std::string content;
    if (std::FILE *file = std::fopen(path.c_str(), "rb")) {
        char piece[1 << 16];
        while (const size_t size = std::fread(piece, 1, sizeof piece, file))
            content.append(piece, size);
        std::fclose(file);
    }
    return content;
}

bool Storage::Write(const std::string &path, std::string_view content)
{
    const std::string packed = Pack(content);
    return Keep(path.c_str(), packed.data(), int(packed.size()));
}

bool Storage::Rename(const std::string &path, const std::string &to)
{
    return HasKept(path.c_str()) && RenameKept(path.c_str(), to.c_str());
}

bool Storage::Delete(const std::string &path)
{
    const bool isKept = HasKept(path.c_str());
    if (isKept)
        Forget(path.c_str());
    return isKept;
}

bool Storage::Claim(const std::string &)
{
    return true; // a tab that comes back takes over what another has kept: Window.cpp
}
