#pragma once
#include "TestFolder.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include <fstream>
#include <functional>
#include <gtest/gtest.h>
#include <map>

// A stage whose drawings stand in the test. It writes down which frame scripts run, and runs those of the test.
struct TestStage
{
    using Scripts = std::map<std::string, std::function<void(Clip &)>>; // by class and frame: "mcA:1"
    static inline Scripts scripts;
    static inline std::string arrivals;

    // The root's attributes and what lies in it; drawings to use by "#id".
    TestStage(const std::string &attributes, const std::string &inside, const std::string &defs = "", Scripts given = {},
              void (*initStage)() = nullptr)
    {
        TestFolder folder;
        std::filesystem::create_directory(folder / "screens");
        std::ofstream(folder / "screens/root.svg") << "<svg xmlns=\"http://www.w3.org/2000/svg\"><defs>" << defs
                                                   << "</defs><g id=\"root\" " << attributes << ">" << inside << "</g></svg>";
        EXPECT_EQ(Drawings::Load(folder.path), "");
        scripts = std::move(given);
        arrivals.clear();
        Clip::OnArrival = [](Clip &clip) {
            std::string arrival = clip.ClassName() + ':' + std::to_string(clip.Frame());
            arrivals += (arrivals.empty() ? "" : " ") + arrival;
            if (auto script = scripts.find(arrival); script != scripts.end())
                script->second(clip);
        };
        Stage::Start(initStage);
    }

    // "root@2*(mcA@1 mcB@3)": who is there, on which frame; * plays on.
    static std::string Tell(const Clip &clip = Stage::Root())
    {
        std::string text = (clip.Parent() == &Stage::Top() ? "root" : clip.Name()) + '@' + std::to_string(clip.Frame());
        if (clip.Playing() && clip.FrameCount() > 1)
            text += '*';
        std::string inside;
        for (const Clip *child : clip.Children())
            inside += (inside.empty() ? "" : " ") + Tell(*child);
        return inside.empty() ? text : text + '(' + inside + ')';
    }
};

// By path from the root: At("mcA.mcB").
inline Clip &At(const std::string &path)
{
    Clip *clip = &Stage::Root();
    for (size_t from = 0, to; clip && from < path.size(); from = to + 1) {
        to = std::min(path.find('.', from), path.size());
        clip = clip->Child(path.substr(from, to - from));
    }
    if (!clip)
        throw std::runtime_error("no clip " + path);
    return *clip;
}
