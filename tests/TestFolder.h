/*
 * Creates a uniquely named temporary folder and removes it with all its contents at the end; a
 * copy would remove it twice.
 */
#pragma once
#include <cstdlib>
#include <filesystem>
#include <string>

// An empty folder for one test.
struct TestFolder
{
    std::string path = std::filesystem::temp_directory_path() / "brambleton-XXXXXX";
    TestFolder() { path = mkdtemp(path.data()); }
    ~TestFolder() { std::filesystem::remove_all(path); }
    TestFolder(const TestFolder &) = delete;
    std::string operator/(const std::string &name) const { return path + '/' + name; }
};
