#include "model/Item.h"
#include "model/MovieCharacter.h"
#include "model/Scene.h"
#include "model/Standing.h"
#include "runtime/Clip.h"
#include <algorithm>
#include <cmath>

// People grow smaller towards the back of a room, and turn to what they look at.

namespace {
struct Size
{
    double x, y;
};

// Between two lines across the floor the size changes by WalkStep percent. It is drawn for the side on which one starts.
// Beyond them it stays as it is, unless somebody is put there.
std::optional<Size> ByLines(const Scene &room, const Item &item, double y, bool beyondLines)
{
    const double front = room.ProximityLineFront->Y(), back = room.ProximityLineBottom->Y();
    if (front == back)
        return {};
    const bool startsNear = item.StartY > front;
    double way = startsNear ? (front - y) / (front - back) : (y - back) / (front - back);
    if (way > 1 && !beyondLines)
        return {};
    constexpr double smallest = .05; // a step of more than 100 would turn one over
    double factor = std::max(1 + (startsNear ? -1 : 1) * room.WalkStep / 100 * std::clamp(way, 0., 1.), smallest);
    return Size{item.StartXScale * factor, item.StartYScale * factor};
}

// Copies of a person stand in the room, from the nearest to the farthest, each as large as one is there.
Size ByCopies(const std::vector<Clip *> &copies, double y)
{
    auto size = [](const Clip &copy) { return Size{copy.ScaleX(), copy.ScaleY()}; };
    if (y >= copies.front()->Y())
        return size(*copies.front());
    for (size_t i = 1; i < copies.size(); i++) {
        const Clip &near = *copies[i - 1], &far = *copies[i];
        if (y < far.Y())
            continue;
        double way = (near.Y() - y) / (near.Y() - far.Y());
        return {std::lerp(near.ScaleX(), far.ScaleX(), way), std::lerp(near.ScaleY(), far.ScaleY(), way)};
    }
    return size(*copies.back());
}

// None: they keep the size that they have.
std::optional<Size> SizeThere(const Item *item, double y, bool beyondLines)
{
    if (!Engine::CheckProximity || !item || !item->MovieCharacter || !item->MovieCharacter->ProcessProximity)
        return {};
    if (!item->ProximityClips.empty())
        return ByCopies(item->ProximityClips, y);
    const Scene &room = *item->Scene;
    return room.ProximityLineFront && room.ProximityLineBottom ? ByLines(room, *item, y, beyondLines) : std::nullopt;
}
}

void Engine::ProcessProximity(Clip &clip, bool beyondLines)
{
    const std::optional<Size> size = SizeThere(Item::Of(&clip), clip.Y(), beyondLines);
    if (!size)
        return;
    clip.SetScaleX(std::copysign(size->x, clip.ScaleX()));
    clip.SetScaleY(size->y);
}

double Engine::SizeAt(const Item &character, double y)
{
    const std::optional<Size> size = SizeThere(&character, y, true);
    return size ? size->y : character.mc->ScaleY();
}

std::string_view Engine::FacingDirectionTo(const Clip &character, const Clip &target)
{
    const Clip &room = *character.Parent();
    const Clip *place = target.Child("mcBase") ? target.Child("mcBase") : target.Child("mcGraph");
    const Rect box = Geometry::Bounds(place ? *place : target, room);
    const double left = box.left - character.X(), above = box.top - character.Y(); // how far outside one stands
    const double aside = std::max(left, character.X() - box.right), apart = std::max(above, character.Y() - box.bottom);
    if (aside > std::max(apart, 0.))
        return left > 0 ? "RIGHT" : "LEFT";
    if (apart > 0)
        return above > 0 ? "FRONT" : "BACK";
    return box.Centre().y > character.Y() ? "FRONT" : "BACK";
}
