#include "interaction/InBetween.h"
#include "model/Engine.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include <algorithm>
#include <utility>
#include <vector>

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

// A new walk begins with its first step. Was she walking already?
static bool GoesOn(const Pose &from, const Pose &to)
{
    const std::string_view walk = to.Label();
    const Pose next{from.clip, from.frame + 1};
    return walk.starts_with("Walk_") && to.frame == to.clip->GetDrawing()->LabelFrame(walk) && from.Label() == walk &&
           next.Label() == walk;
}

// --- into her pocket, and out of it

namespace {
constexpr int way = 5;          // frames
constexpr Point pocket{8, -70}; // on her
constexpr double pocketSize = .1;

struct Moving
{
    Clip *picture, *graph; // of the thing, and what is seen of that
    Point place;           // where the thing lies
    double scaleX, scaleY;
    Clip *hidden;      // of what she puts down, until the picture has arrived
    int moved = 0;     // frames
    void Show() const; // where it is by now
};
std::vector<Moving> moving;

void Moving::Show() const
{
    const Clip *her = Engine::curScene->Personaje;
    const double toPocket = double(hidden ? way - moved : moved) / way, size = 1 - toPocket * (1 - pocketSize);
    const Point end = her ? her->Place()(pocket) : place;
    picture->SetScaleX(scaleX * size);
    picture->SetScaleY(scaleY * size);
    const Point now = Geometry::Bounds(*graph, *picture->Parent()).Centre();
    picture->SetX(picture->X() + place.x + (end.x - place.x) * toPocket - now.x);
    picture->SetY(picture->Y() + place.y + (end.y - place.y) * toPocket - now.y);
}

void Arrive(const Moving &one)
{
    if (one.hidden)
        one.hidden->SetAlpha(1);
    Clip::Discard(one.picture);
}

void Move(const Clip &thing, Clip *hidden)
{
    Clip *room = thing.Parent();
    const Clip *her = Engine::curScene->Personaje, *graph = thing.Child("mcGraph");
    if (!her || !her->Visible() || her->Parent() != room || !thing.Visible() || !graph || graph->Alpha() == 0)
        return;
    const Rect box = Geometry::Bounds(*graph, *room);
    if (box.IsEmpty())
        return;
    Clip *picture = Clip::Make(*thing.GetDrawing()), *copy = picture->Child("mcGraph");
    copy->GoToAndStop(graph->Frame());
    picture->SetRotation(thing.Rotation());
    room->AddChild(picture, room->IndexOf(&thing));
    moving.push_back({picture, copy, box.Centre(), thing.ScaleX(), thing.ScaleY(), hidden});
    moving.back().Show();
    if (hidden)
        hidden->SetAlpha(0);
}
}

void InBetween::Take(const Clip &thing)
{
    Move(thing, nullptr);
}

void InBetween::PutDown(Clip &thing)
{
    Move(thing, thing.Child("mcGraph"));
}

void InBetween::Tick()
{
    for (Moving &one : moving)
        ++one.moved < way ? one.Show() : Arrive(one);
    std::erase_if(moving, [](const Moving &one) { return one.moved == way; });

    const Pose now = PoseOf(Engine::curScene->Personaje);
    if (left && now == between) {
        if (--left == 0)
            now.clip->GoToAndStop(next);
    } else {
        const Pose seen = before;
        if (std::exchange(left, 0)) // the story has gone on meanwhile
            before.frame = next;
        const bool isNew = now.clip && now.clip == before.clip && now != before;
        if (isNew && GoesOn(seen, now))
            now.clip->GoToAndPlay(seen.frame + 1);
        else if (const int frame = isNew ? FrameBetween(before, now) : 0) {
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
    std::for_each(moving.begin(), moving.end(), Arrive);
    moving.clear();
    if (std::exchange(left, 0) && PoseOf(between.clip) == between)
        between.clip->GoToAndStop(next);
}
