#pragma once
#include "TestFolder.h"
#include "runtime/Storage.h"
#include <chrono>
#include <fstream>
#include <thread>

// A browser of the test's own, which the desktop opens: it writes down the number of its arguments, and each of them.
struct TestBrowser
{
    TestFolder folder;
    const std::string opened = folder / "opened";

    TestBrowser()
    {
        const std::string browser = folder / "xdg-open";
        std::ofstream(browser) << "#!/bin/sh\nprintf '%s\\n' \"$#\" \"$@\" >>" << opened << ".part\nmv " << opened << ".part "
                               << opened << '\n';
        std::filesystem::permissions(browser, std::filesystem::perms::owner_all);
        setenv("PATH", (folder.path + ":/usr/bin:/bin").c_str(), 1);
    }

    // What it has been given since the last time; waits for it.
    std::string Given() const
    {
        for (int i = 0; i < 500 && !Storage::Exists(opened); i++)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        const std::string given = Storage::Read(opened).value_or("");
        Storage::Delete(opened);
        return given;
    }
};
