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
    for (auto [there, onTheWay] : {std::pair("AgachaPerfil", "MiraAbajo"),
                                   {"AgachaEspalda", "InclinaEspalda"},
                                   {"EstiraManoPerfil", "AlargaPerfil"},
                                   {"EstiraManoEspalda", "AlargaEspalda"}})
        if (is == there || (was == there && stands))
            return to.clip->GetDrawing()->LabelFrame(onTheWay);
    if (is != "Stand_Lateral" || (was != is && was != "Walk_Lateral"))
        return 0;
    return from.mirrored == to.mirrored ? from.frame : to.clip->GetDrawing()->LabelFrame("Stand_Front");
}

void InBetween::Tick()
{
    const Pose now = PoseOf(Engine::curScene->Personaje);
    if (left && now == between) {
        if (--left == 0)
            now.clip->GoToAndStop(next);
    } else {
        if (std::exchange(left, 0)) // the story has gone on meanwhile
            before.frame = next;
        const bool isNew = now.clip && now.clip == before.clip && now != before;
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
