#include "interaction/InBetween.h"
#include "model/Engine.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include <utility>

static constexpr int moment = 2; // frames

namespace {
struct Pose
{
    Clip *clip = nullptr;
    int frame = 0;
    bool mirrored = false;
    bool operator==(const Pose &) const = default;

    std::string_view Label() const // that it belongs to
    {
        std::string_view name;
        for (const auto &label : clip->Labels())
            if (label.frame <= frame)
                name = label.name;
        return name;
    }
};
Pose before, between;   // that she was in, that she shows for now
int next = 0, left = 0; // the frame that follows, and when
}

static Pose PoseOf(Clip *clip)
{
    return clip ? Pose{clip, clip->Frame(), clip->ScaleX() < 0} : Pose{};
}

// None: 0.
static int FrameBetween(const Pose &from, const Pose &to)
{
    const std::string_view was = from.Label(), is = to.Label();
    const bool stands = is == "Stand_Lateral" || is == "Stand_Back" || is == "Stand_Front";
    for (auto [down, bent] : {std::pair("AgachaPerfil", "MiraAbajo"), {"AgachaEspalda", "InclinaEspalda"}})
        if (is == down || (was == down && stands))
            return to.clip->GetDrawing()->LabelFrame(bent);
    const bool stops = was == "Walk_Lateral" && is == "Stand_Lateral" && from.mirrored == to.mirrored;
    return stops ? from.frame : 0;
}

void InBetween::Tick()
{
    const Pose now = PoseOf(Engine::curScene->Personaje);
    if (left && now == between) {
        if (--left == 0)
            now.clip->GoToAndStop(next);
    } else {
        const bool isLate = std::exchange(left, 0); // the story has gone on meanwhile
        const bool isNew = !isLate && now.clip && now.clip == before.clip && now.frame != before.frame;
        if (const int frame = isNew ? FrameBetween(before, now) : 0) {
            next = now.frame;
            left = moment;
            now.clip->GoToAndStop(frame);
            between = PoseOf(now.clip);
        }
    }
    before = PoseOf(now.clip);
}

void InBetween::Finish()
{
    if (std::exchange(left, 0) && PoseOf(between.clip) == between)
        between.clip->GoToAndStop(next);
}
