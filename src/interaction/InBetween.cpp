#include "interaction/InBetween.h"
#include "clips/FrameScripts.h"
#include "model/Engine.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include <algorithm>
#include <utility>
#include <vector>

static constexpr int moment = 2; // frames

// --- from pose to pose

namespace {
struct Pose
{
    int frame = 0;
    bool mirrored = false, visible = false;
    bool operator==(const Pose &) const = default;
};

class Actor
{
public:
    Actor(Clip &clip) : clip(clip), before(Now()) {}
    void Tick();
    void Finish();

private:
    Clip &clip;
    Pose before, between;   // that was seen last; that is shown for now
    int next = 0, left = 0; // the frame that follows, and when
    bool walks = false;     // from there on

    Pose Now() const { return {clip.Frame(), clip.ScaleX() < 0, clip.Visible()}; }
    std::string_view LabelOf(int frame) const;
    int FrameOf(std::string_view label) const { return clip.GetDrawing()->LabelFrame(label); }
    int FrameBetween(const Pose &from, const Pose &to) const;
    bool WalksOn(const Pose &from, const Pose &to) const;
    void GoOn() { walks ? clip.GoToAndPlay(next) : clip.GoToAndStop(next); }
};
std::vector<Actor> actors; // of the room
Scene *room = nullptr;

std::string_view Actor::LabelOf(int frame) const
{
    std::string_view name;
    for (const auto &label : clip.Labels())
        if (label.frame <= frame)
            name = label.name;
    return name;
}

// None: 0.
int Actor::FrameBetween(const Pose &from, const Pose &to) const
{
    const std::string_view was = LabelOf(from.frame), is = LabelOf(to.frame);
    const bool stands = is == "Stand_Lateral" || is == "Stand_Back" || is == "Stand_Front";
    for (auto [there, onTheWay] : {std::pair("AgachaPerfil", "MiraAbajo"),
                                   {"AgachaEspalda", "InclinaEspalda"},
                                   {"EstiraManoPerfil", "AlargaPerfil"},
                                   {"EstiraManoEspalda", "AlargaEspalda"}})
        if (is == there || (was == there && stands))
            return FrameOf(onTheWay);
    const bool walked = was == "Walk_Lateral", turns = from.mirrored != to.mirrored;
    if (turns && (walked || was == "Stand_Lateral") && (is == "Walk_Lateral" || is == "Stand_Lateral"))
        return FrameOf("Stand_Front");
    if (!walked || is != "Stand_Lateral")
        return 0;
    const int closing = Clips::WalkAround(clip, from.frame).ToNextStep(from.frame); // one foot comes beside the other
    return closing ? from.frame + closing : 0;
}

// A new walk begins with its first step, though somebody was walking already.
bool Actor::WalksOn(const Pose &from, const Pose &to) const
{
    const Clips::Turn turn = Clips::WalkAround(clip, to.frame);
    return turn.first && to.frame == turn.first && from.frame >= turn.first && from.frame < turn.last;
}

void Actor::Tick()
{
    const Pose now = Now();
    if (left && now == between) {
        if (--left == 0)
            GoOn();
    } else {
        const Pose seen = before;
        if (std::exchange(left, 0)) // the story has gone on meanwhile
            before.frame = next;
        const bool isNew = seen.visible && now.visible && now != before;
        if (const int frame = isNew ? FrameBetween(before, now) : 0) {
            walks = clip.Playing();
            next = now.frame + (walks ? moment : 0);
            left = moment;
            clip.GoToAndStop(frame);
            between = Now();
        } else if (isNew && WalksOn(seen, now))
            clip.GoToAndPlay(seen.frame + 1);
    }
    before = Now();
}

void Actor::Finish()
{
    if (std::exchange(left, 0) && clip.Frame() == between.frame)
        GoOn();
}

void FinishPoses()
{
    std::for_each(actors.begin(), actors.end(), [](Actor &one) { one.Finish(); });
}

void TickPoses()
{
    if (std::exchange(room, Engine::curScene) != Engine::curScene) {
        FinishPoses();
        actors.clear();
        for (const Item *item : room->Characters)
            actors.emplace_back(*item->mc);
    }
    std::for_each(actors.begin(), actors.end(), [](Actor &one) { one.Tick(); });
}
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
    const Point end = her ? Geometry::Convert(pocket, *her, *picture->Parent()) : place;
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
    Clip *whole = thing.Parent(); // the room, or a thing of which it is a part
    const Clip *her = Engine::curScene->Personaje, *graph = thing.Child("mcGraph");
    if (!her || !her->Visible() || !thing.IsWithin(*her->Parent()) || !thing.Visible() || !graph || graph->Alpha() == 0)
        return;
    const Rect box = Geometry::Bounds(*graph, *whole);
    if (box.IsEmpty())
        return;
    Clip *picture = Clip::Make(*thing.GetDrawing()), *copy = picture->Child("mcGraph");
    copy->GoToAndStop(graph->Frame());
    picture->SetRotation(thing.Rotation());
    whole->AddChild(picture, whole->IndexOf(&thing));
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
    TickPoses();
}

void InBetween::Finish()
{
    std::for_each(moving.begin(), moving.end(), Arrive);
    moving.clear();
    FinishPoses();
    room = nullptr; // a game that is continued remembers no pose either
}
