/*
 * Shows her bent for two frames when her pose changes to the ground, or from there to standing,
 * and then sets the pose that was wanted. Tick compares her frame with the one it left last time,
 * and Finish cuts the wait short.
 */
#include "interaction/Bending.h"
#include "model/Engine.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include <algorithm>
#include <utility>

static constexpr int moment = 2; // frames

namespace {
struct Bend
{
    Clip *clip = nullptr;
    int before = 0; // the frame that she was on
    int bent = 0, pose = 0, left = 0;
} bend;
}

static bool IsOneOf(int frame, const Clip &clip, std::initializer_list<std::string_view> labels)
{
    return std::any_of(labels.begin(), labels.end(),
                       [&](std::string_view label) { return clip.GetDrawing()->LabelFrame(label) == frame; });
}

// None: 0.
static int FrameBetween(const Clip &clip, int from, int to)
{
    for (auto [down, bent] : {std::pair("AgachaPerfil", "MiraAbajo"), {"AgachaEspalda", "InclinaEspalda"}})
        if (IsOneOf(to, clip, {down}) ||
            (IsOneOf(from, clip, {down}) && IsOneOf(to, clip, {"Stand_Front", "Stand_Back", "Stand_Lateral"})))
            return clip.GetDrawing()->LabelFrame(bent);
    return 0;
}

void Bending::Tick()
{
    Clip *her = Engine::curScene->Personaje;
    if (!her || her != bend.clip)
        bend = {her, her ? her->Frame() : 0};
    if (!her)
        return;
    if (bend.left && her->Frame() != bend.bent) // the story has gone on
        bend.left = 0;
    else if (bend.left && --bend.left == 0)
        her->GoToAndStop(bend.pose);
    else if (!bend.left && her->Frame() != bend.before)
        if (const int bent = FrameBetween(*her, bend.before, her->Frame())) {
            // With 2 here, this tick and the next show the bend, and the one after that sets the
            // pose.
            bend = {her, 0, bent, her->Frame(), moment};
            her->GoToAndStop(bent);
        }
    // Read again after the jumps above, or the next tick would take them for a change by the
    // story.
    bend.before = her->Frame();
}

void Bending::Finish()
{
    if (std::exchange(bend.left, 0) && bend.clip->Frame() == bend.bent)
        bend.clip->GoToAndStop(bend.pose);
}
