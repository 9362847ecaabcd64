#pragma once
#include <optional>
#include <string>
#include <string_view>

// Whole files. Each call is finished when it returns; nothing is raised.
namespace Storage {
constexpr char Separator = '/';

void UseFolder(const std::string &folder); // tests and drive; else the desktop's own place for this game
std::string ApplicationFolder();
std::string DesktopFolder();

bool CreateFolder(const std::string &path); // those above it too; true when it is there afterwards
bool Exists(const std::string &path);
std::optional<std::string> Read(const std::string &path);      // "" when there is none; none when it can't be read
bool Write(const std::string &path, std::string_view content); // leaves the whole new file or the old one
bool Rename(const std::string &path, const std::string &to);   // within a folder, in place of what has that name
bool Delete(const std::string &path);
bool Claim(const std::string &path); // this program alone has that file until it ends, however it does; false: another one has it

std::optional<std::string> Inflate(std::string_view compressed); // zlib stream; none when its checksum fails
}
