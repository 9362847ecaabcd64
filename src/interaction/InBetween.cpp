#include "interaction/InBetween.h"
#include "clips/FrameScripts.h"
#include "model/Engine.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

// --- from pose to pose

namespace {
struct Pose
{
    int frame = 0;
    bool mirrored = false, visible = false;
    bool operator==(const Pose &) const = default;
};

struct Passing
{
    int frame = 0; // none: 0
    int length = 2;
};

class Actor
{
public:
    Actor(Clip &clip) : clip(clip), before(Now()) {}
    bool Is(const Clip &other) const { return &clip == &other; }
    bool IsIn(std::string_view pose) const { return LabelOf(clip.Frame()).starts_with(pose); }
    void Show(std::string_view label, int frames); // then as before
    void Tick();
    void Finish();
    bool IsBetween() const { return left > 0; }
    bool Pauses() const { return left > 1; } // and sets out in the next frame

private:
    Clip &clip;
    Pose before;            // that was seen last
    int between = 0;        // the frame that is shown for now
    int next = 0, left = 0; // the one that follows, and when
    bool walks = false;     // from there on

    Pose Now() const { return {clip.Frame(), clip.ScaleX() < 0, clip.Visible()}; }
    std::string_view LabelOf(int frame) const;
    int FrameOf(std::string_view label) const { return clip.GetDrawing()->LabelFrame(label); }
    Passing PoseBetween(const Pose &from, const Pose &to) const;
    bool WalksOn(const Pose &from, const Pose &to) const;
    void GoOn() { Go(next, walks); }
    void Go(int frame, bool plays);
};
std::vector<Actor> actors; // of the room
Scene *room = nullptr;

std::string_view Actor::LabelOf(int frame) const
{
    std::string_view name;
    int nearest = 0; // labels stand in any order
    for (const auto &label : clip.Labels())
        if (label.frame <= frame && label.frame >= nearest) {
            nearest = label.frame;
            name = label.name;
        }
    return name;
}

Passing Actor::PoseBetween(const Pose &from, const Pose &to) const
{
    const std::string_view was = LabelOf(from.frame), is = LabelOf(to.frame);
    auto isUpright = [](std::string_view label) { return label.starts_with("Stand_") || label.starts_with("Walk_"); };
    for (auto [there, onTheWay] : {std::pair("AgachaPerfil", "MiraAbajo"),
                                   {"AgachaEspalda", "InclinaEspalda"},
                                   {"EstiraManoPerfil", "AlargaPerfil"},
                                   {"EstiraManoEspalda", "AlargaEspalda"},
                                   {"Abraza", "AbreBrazos"}})
        if ((is == there && isUpright(was)) || (was == there && isUpright(is)))
            return {FrameOf(onTheWay)};
    if (!isUpright(was) || !isUpright(is))
        return {};
    auto side = [](std::string_view label) { // running has poses of its own
        label.remove_prefix(label.find('_') + 1);
        return label.ends_with("@Lejos") ? label.substr(0, label.find('@')) : label;
    };
    const std::string_view before = side(was), now = side(is);
    if ((before == "Front" && now == "Back") || (before == "Back" && now == "Front"))
        return {FrameOf("Stand_Lateral")};
    if (before != now) { // so quick that nobody has to wait for it
        const std::string_view other = before == "Lateral" ? now : now == "Lateral" ? before : "";
        const int turn = other == "Front" ? FrameOf("GiraFrente") : other == "Back" ? FrameOf("GiraEspalda") : 0;
        const bool otherWay = before == "Lateral" && from.mirrored && !to.mirrored; // its picture is the next one
        return {turn && otherWay ? turn + 1 : turn, 1};
    }
    if (now == "Lateral" && from.mirrored != to.mirrored)
        return {FrameOf("Gira") ? FrameOf("Gira") : FrameOf("Stand_Front")}; // a cat sits when he faces us
    if (!was.starts_with("Walk_") || !is.starts_with("Stand_"))
        return {};
    const int closing = Clips::WalkAround(clip, from.frame).ToNextStep(from.frame); // one foot comes beside the other
    return {closing ? from.frame + closing : 0};
}

// A new walk begins with its first step, though somebody was walking already.
bool Actor::WalksOn(const Pose &from, const Pose &to) const
{
    const Clips::Turn turn = Clips::WalkAround(clip, to.frame);
    return turn.first && to.frame == turn.first && from.frame >= turn.first && from.frame < turn.last;
}

// Another head keeps the face, which a talk has given only once.
void Actor::Go(int frame, bool plays)
{
    const Clip *head = clip.Child("mcCabeza");
    const int face = head ? head->Frame() : 0;
    plays ? clip.GoToAndPlay(frame) : clip.GoToAndStop(frame);
    if (Clip *turned = clip.Child("mcCabeza"); turned && face && face <= turned->FrameCount())
        turned->GoToAndStop(face);
}

void Actor::Tick()
{
    const Pose now = Now();
    if (left && now.frame == between) { // also of somebody who is hidden meanwhile
        if (--left == 0)
            GoOn();
    } else {
        const Pose seen = before;
        if (std::exchange(left, 0)) // the story has gone on meanwhile
            before.frame = next;
        const bool isNew = seen.visible && now.visible && now != before;
        if (const Passing passing = isNew ? PoseBetween(before, now) : Passing();
            passing.frame && passing.frame != before.frame) {
            walks = clip.Playing();
            next = now.frame + (walks ? 1 : 0);
            left = passing.length;
            Go(between = passing.frame, false);
        } else if (isNew && WalksOn(seen, now))
            clip.GoToAndPlay(seen.frame + 1);
    }
    before = Now();
}

void Actor::Show(std::string_view label, int frames)
{
    const int frame = FrameOf(label);
    if (!frame)
        return;
    if (!left)
        next = clip.Frame();
    left = frames;
    clip.GoToAndStop(between = frame);
    before = Now();
}

void Actor::Finish()
{
    if (std::exchange(left, 0) && clip.Frame() == between)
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
constexpr int way = 5; // frames
constexpr double pocketSize = .1;

// On her body, which may swim or climb away from where she stands.
Point Pocket(const Clip &person, const Clip &room)
{
    const Clip *body = person.Child("mcBlock");
    return Geometry::Convert({8, -70}, body ? *body : person, room);
}

// So large, and what is seen of it has its middle there.
void Put(Clip &picture, const Clip &graph, Point middle, double scaleX, double scaleY)
{
    picture.SetScaleX(scaleX);
    picture.SetScaleY(scaleY);
    const Point now = Geometry::Bounds(graph, *picture.Parent()).Centre();
    picture.SetX(picture.X() + middle.x - now.x);
    picture.SetY(picture.Y() + middle.y - now.y);
}

struct Moving
{
    Clip *picture, *graph; // of the thing, and what is seen of that
    Point place;           // where the thing lies
    double scaleX, scaleY;
    Clip *hidden;        // of what is put down, until the picture has arrived
    const Clip *thrower; // none: it is in her pocket
    int moved = 0;       // frames
    int Way() const { return thrower ? 3 * way : way; }
    void Show() const; // where it is by now
};
std::vector<Moving> moving;

void Moving::Show() const
{
    const Clip *person = thrower ? thrower : Engine::curScene->Personaje;
    const double toPocket = double(hidden ? Way() - std::max(moved, 0) : moved) / Way();
    const double size = thrower ? 1 : 1 - toPocket * (1 - pocketSize);
    Point now = Geometry::Between(place, person ? Pocket(*person, *picture->Parent()) : place, toPocket);
    if (thrower) {
        now.y -= 400 * toPocket * (1 - toPocket);
        picture->SetRotation(-360 * toPocket);
    }
    Put(*picture, *graph, now, scaleX * size, scaleY * size);
}

void Arrive(const Moving &one)
{
    if (one.hidden)
        one.hidden->SetAlpha(1);
    Clip::Discard(one.picture);
}

void Move(const Clip &thing, Clip *hidden, const Clip *thrower = nullptr)
{
    Clip *whole = thing.Parent(); // the room, or a thing of which it is a part
    const Clip *her = Engine::curScene->Personaje, *graph = thing.Child("mcGraph");
    if (!her || !(her->Visible() || thrower) || !thing.IsWithin(*her->Parent()) || !thing.Visible() || !graph ||
        graph->Alpha() == 0)
        return;
    const Rect box = Geometry::Bounds(*graph, *whole);
    if (box.IsEmpty())
        return;
    Clip *picture = Clip::Make(*thing.GetDrawing()), *copy = picture->Child("mcGraph");
    copy->GoToAndStop(graph->Frame());
    picture->SetRotation(thing.Rotation());
    whole->AddChild(picture, whole->IndexOf(&thing));
    moving.push_back({picture, copy, box.Centre(), thing.ScaleX(), thing.ScaleY(), hidden, thrower});
    if (thrower) // one after the other
        moving.back().moved = -3 * int(moving.size() - 1);
    moving.back().Show();
    if (hidden)
        hidden->SetAlpha(0);
}
}

// --- from hand to hand

namespace {
// When it has come out, when it is passed on, when it is put away. Entrega and Recibe are drawn to these frames.
constexpr int out = 5, passed = 13, kept = 17, gone = 22;
constexpr double sizeInHand = .8; // of that in the bar

struct Gift
{
    Clip *picture, *giver, *taker;
    int beside; // how many others are given with it
    bool held;  // out already: the giver is drawn so
    int moved = 0;
    void Show() const;
};
std::vector<Gift> gifts;

Point On(const Clip &person, const Clip &room)
{
    const Clip *hand = person.Child("mcMano");
    return hand ? Geometry::Convert({0, 0}, *hand, room) : Pocket(person, room);
}

void Gift::Show() const
{
    const Clip &room = *picture->Parent();
    auto part = [this](int from, int to) { return std::clamp(double(moved - from) / (to - from), 0., 1.); };
    const double inPocket = (held ? 0 : 1 - part(0, out)) + part(kept, gone);
    const Clip &near = moved < passed ? *giver : *taker;
    Point place = Geometry::Between(On(*giver, room), On(*taker, room), part(passed - 3, passed));
    place.x += beside * 12 * std::abs(taker->ScaleX());
    const double size = std::abs(taker->ScaleY()) * sizeInHand * (1 - inPocket * (1 - pocketSize));
    Put(*picture, *picture->Child("mcGraph"), Geometry::Between(place, Pocket(near, room), inPocket), size, size);
}

// For a moment, and only while they are in that pose.
void Act(const Clip *person, std::string_view label, std::string_view pose = {})
{
    for (Actor &one : actors)
        if (person && one.Is(*person) && one.IsIn(pose))
            one.Show(label, gone);
}
}

void InBetween::Give(Clip &giver, const Clip &thing)
{
    Clip *her = Engine::curScene->Personaje;
    if (!her || !her->Visible() || !thing.HasLabel("Inventory"))
        return;
    Clip *picture = Clip::Make(*thing.GetDrawing());
    picture->GoToAndStop("Inventory");
    picture->ShowChildren({"mcFondo", "mcDrag"}, false);
    her->Parent()->AddChild(picture, std::max(her->Parent()->IndexOf(her), her->Parent()->IndexOf(&giver)) + 1);
    gifts.push_back({picture, &giver, her, int(gifts.size()), !giver.HasLabel("Entrega")});
    Act(&giver, "Entrega");
    Act(her, "Recibe");
    gifts.back().Show();
}

void InBetween::Take(const Clip &thing)
{
    Move(thing, nullptr);
}

void InBetween::PutDown(Clip &thing)
{
    Move(thing, thing.Child("mcGraph"));
    Act(Engine::curScene->Personaje, "Suelta_Agua", "En_Agua");
}

void InBetween::Throw(const Clip &thrower, Clip &thing)
{
    Move(thing, thing.Child("mcGraph"), &thrower);
}

void InBetween::Tick()
{
    for (Moving &one : moving)
        ++one.moved < one.Way() ? one.Show() : Arrive(one);
    std::erase_if(moving, [](const Moving &one) { return one.moved == one.Way(); });
    for (Gift &one : gifts)
        ++one.moved < gone ? one.Show() : Clip::Discard(one.picture);
    std::erase_if(gifts, [](const Gift &one) { return one.moved == gone; });
    TickPoses();
}

bool InBetween::Turns(const Clip &person)
{
    return std::any_of(actors.begin(), actors.end(), [&](const Actor &one) { return one.Is(person) && one.Pauses(); });
}

bool InBetween::IsOver()
{
    return moving.empty() && gifts.empty() && std::none_of(actors.begin(), actors.end(), std::mem_fn(&Actor::IsBetween));
}

void InBetween::Finish()
{
    std::for_each(moving.begin(), moving.end(), Arrive);
    moving.clear();
    for (const Gift &one : gifts)
        Clip::Discard(one.picture);
    gifts.clear();
    FinishPoses();
    room = nullptr; // a game that is continued remembers no pose either
}
