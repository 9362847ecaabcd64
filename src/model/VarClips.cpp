/*
 * Keeps clips on the frame that a variable names. BindClipToVar records the clip's path with the
 * variable and sets its first state; RefreshVarClips later looks the recorded paths up again and
 * passes the clips it finds to ShowVarFrame. The bindings form one list for the whole program,
 * from which nothing is removed here.
 */
#include "model/ClipPaths.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Flags.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include <algorithm>

namespace {
struct Binding
{
    std::string path; // a clip can go and come back with the frames around it
    Word variable;
    bool operator==(const Binding &) const = default;
};
std::vector<Binding> bindings;

void ShowVarFrame(Clip &clip, Word variable)
{
    auto value = Engine::GetVar(variable);
    // An unset and an empty variable are treated alike; outside of play the clip then keeps its
    // frame.
    if (value && !value->empty())
        clip.GoToAndStop(*value);
    else if (Engine::GameState != Engine::GAME_STATE_PLAYING)
        return;
    else if (Main::TestVersion)
        clip.GoToAndStop(1);
    else if (Main::ShowTaskLog)
        Engine::StopEngine("the clip " + clip.Name() + " shows the variable " + variable.Text() + ", which is not set");
}
}

void Engine::BindClipToVar(Clip &clip, Word variable)
{
    Binding binding{DottedPathOfClip(clip), variable};
    if (std::find(bindings.begin(), bindings.end(), binding) == bindings.end())
        bindings.push_back(binding);
    if (Scenes.empty()) // the variables are set by the room scripts
        clip.Stop();
    else
        ShowVarFrame(clip, variable);
}

void Engine::RefreshVarClips(std::string_view variable)
{
    // An empty name refreshes every binding. A path that leads to no clip now is skipped but stays
    // in the list.
    for (const Binding &binding : bindings)
        if (variable.empty() || binding.variable == variable)
            if (Clip *clip = Names::eval(&Stage::Root(), binding.path).AsClip())
                ShowVarFrame(*clip, binding.variable);
}

bool Engine::HasVarClips(std::string_view variable)
{
    return std::any_of(bindings.begin(), bindings.end(), [&](const Binding &binding) { return binding.variable == variable; });
}
