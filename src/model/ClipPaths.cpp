/*
 * Writes the place of a clip on the stage as text and finds the clip again by walking from the
 * root one step at a time. Both writers share LevelsOf, and both resolvers give null as soon as a
 * step fails. The form with | also accepts steps that describe a child instead of naming it.
 */
#include "model/ClipPaths.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include <cmath>

// It and what it lies in, below the root, from the outermost. Empty when it is not on the stage.
static std::vector<const Clip *> LevelsOf(const Clip &clip)
{
    std::vector<const Clip *> levels;
    const Clip *level = &clip;
    for (; level && level != &Stage::Root(); level = level->Parent())
        levels.insert(levels.begin(), level);
    if (!level)
        levels.clear();
    return levels;
}

std::string Engine::DottedPathOfClip(const Clip &clip)
{
    std::string path;
    for (const Clip *level : LevelsOf(clip))
        path += (path.empty() ? "" : ".") + level->Name();
    return path.empty() ? "U" : path;
}

Clip *Engine::ResolveDottedPath(std::string_view path, Clip *from)
{
    Clip *reached = from ? from : &Stage::Root();
    for (const std::string &step : Text::Split(path, "."))
        if (!(reached = Names::Find(*reached, step).AsClip()))
            return nullptr;
    return reached;
}

std::string Engine::ClipPathByNames(const Clip &clip)
{
    std::string path;
    for (const Clip *level : LevelsOf(clip))
        path += (level->Name().starts_with("mc") ? level->Name() : "NO_NAME") + "|";
    return path;
}

// Other releases told clips without a name by their frames and their place: "12°340°55.5".
static Clip *FindChildBySignature(const Clip &parent, const std::string &signature)
{
    auto parts = Text::Split(signature, "°");
    // Missing pieces become ?, and a piece that is no number turns into NaN, which is never within
    // .01 of anything, so no child matches.
    parts.resize(3, "?");
    const auto is = [&](int part, double value) { return std::abs(Text::ToNumber(parts[part]).value_or(NAN) - value) < .01; };
    for (Clip *child : parent.Children())
        if (child->GetKind() == Clip::Kind::Clip && is(0, child->FrameCount()) && is(1, child->X()) && is(2, child->Y()))
            return child;
    return nullptr;
}

static Clip *Step(Clip &from, const std::string &name)
{
    if (name == "UNIQUE_CHILD")
        return from.ChildAt(0);
    // A leading ° is left to the lookup by name; only one further in marks a signature.
    if (name.find("°") != name.npos && !name.starts_with("°"))
        return FindChildBySignature(from, name);
    return Names::Find(from, name).AsClip();
}

Clip *Engine::ResolveClipPath(std::string_view path)
{
    auto steps = Text::Split(path, "|");
    // A path must therefore end with the sign, or its last name is lost. With no step left the
    // result is null, not the root.
    steps.pop_back(); // each name ends with it
    Clip *reached = steps.empty() ? nullptr : &Stage::Root();
    for (size_t i = 0; reached && i < steps.size(); i++)
        reached = Step(*reached, steps[i]);
    return reached;
}
