#include "model/Engine.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "rooms/House.h"
#include "runtime/Clip.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"
#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>
#include <map>

// Wherever she can stand in a drawn room, the eye believes what it sees: she is not drawn over what stands nearer, nor under what
// stands farther, and never out of sight.
namespace {
constexpr int Width = 400, Height = 250; // the stage at half its size
constexpr int Bar = 360;                 // what is below lies under the bar
constexpr float Solid = .6;              // covers more than it lets shine through

// How much of what lies behind it a clip of the room covers, pixel by pixel, from 0 to 1.
struct Cover
{
    std::vector<float> share = std::vector<float>(size_t(Width) * Height);
    float At(int x, int y) const
    {
        return x < 0 || y < 0 || x >= Width || y >= Height ? 0 : share[size_t(y) * Width + size_t(x)];
    }
};

struct Thing
{
    Clip *clip;
    const Item *item; // none: it only decorates
    Cover cover;
    bool isNearer = false; // as it is drawn
    double foot = 0;       // the lowest place where nothing shines through
    bool isFlat = false;
};

// A room, alone on the stage.
class View
{
public:
    explicit View(Scene &shown) : room(shown), her(*shown.Personaje)
    {
        for (Clip *clip : Stage::Root().Children())
            clip->SetVisible(clip == room.Movie);
        Engine::curScene = &room;
        EXPECT_TRUE(room.UpdateAllBounds());
        her.SetVisible(true);
        PaintEachAlone();
    }

    void Check()
    {
        CheckWaysOut();
        Clip *closed = room.Movie->Child("mcBlockWalk"); // another part of the floor on each of its frames
        for (int frame = 1; frame <= (closed ? closed->FrameCount() : 1); frame++) {
            if (closed)
                closed->GoToAndStop(frame);
            CheckFloor();
        }
        for (const auto &[what, where] : found) {
            Point at = where[where.size() / 2];
            ADD_FAILURE() << room.Name.Text() << ": she is " << what << " on " << where.size()
                          << " of the places looked at, as at " << int(at.x) << " " << int(at.y);
        }
    }

private:
    void PaintEachAlone()
    {
        std::vector<Clip *> seen;
        for (Clip *clip : room.Movie->Children())
            if (clip->Visible() && clip->Alpha() > 0)
                seen.push_back(clip);
        for (Clip *clip : seen)
            clip->SetVisible(false);
        room.Movie->AddChild(paper, 0);
        paper->BeginFill(0xffffff);
        for (Point corner : {Point{800, 0}, {800, 500}, {0, 500}, {0, 0}})
            paper->LineTo(corner.x, corner.y);
        paper->EndFill();

        her.SetX(model.foot.x);
        her.SetY(model.foot.y);
        model.size = her.ScaleY();
        model.cover = CoverOf(her);
        bool isNearer = false;
        for (Clip *clip : seen)
            if (clip == &her)
                isNearer = true;
            else if (clip->GetKind() == Clip::Kind::Clip)
                things.push_back(ThingOf(*clip, isNearer));

        room.Movie->RemoveChild(paper);
        for (Clip *clip : seen)
            clip->SetVisible(true);
    }

    void CheckFloor()
    {
        const CellGrid &floor = room.WalkGrid;
        for (int row = 0; row < floor.Rows(); row += 2)
            for (int step = 0; step < floor.Cols(); step += 2) // to and fro, as a walk would lead her
                CheckAt(MiddleOf(row, row % 4 ? floor.Cols() - 1 - step : step));
    }

    Point MiddleOf(int row, int col) const
    {
        return {room.WalkRange->left + (col + .5) * room.CellWidth, room.WalkRange->top + (row + .5) * room.CellHeight};
    }

    Thing ThingOf(Clip &clip, bool isNearer) const
    {
        Thing thing{&clip, Item::Of(&clip), CoverOf(clip), isNearer};
        int top = Height, bottom = 0;
        for (int y = 0; y < Height; y++)
            if (auto row = thing.cover.share.begin() + y * Width;
                std::any_of(row, row + Width, [](float share) { return share > Solid; }))
                top = std::min(top, y), bottom = y + 1;
        thing.foot = bottom * 2;
        thing.isFlat = bottom - top < 22;
        return thing;
    }

    Cover CoverOf(Clip &clip) const
    {
        clip.SetVisible(true);
        const std::vector<uint32_t> light = Painter::Paint(Width, Height).pixels;
        paper->SetVisible(false);
        const std::vector<uint32_t> dark = Painter::Paint(Width, Height).pixels;
        paper->SetVisible(true);
        clip.SetVisible(false);
        Cover cover;
        for (size_t i = 0; i < cover.share.size(); i++)
            cover.share[i] = 1 - float(int(light[i] >> 8 & 255) - int(dark[i] >> 8 & 255)) / 255;
        return cover;
    }

    // Does it stand nearer than she does there (1), farther (-1), or can nobody tell?
    int Nearer(const Thing &thing, Point at) const
    {
        if (!thing.item)
            return thing.isNearer ? 1 : -1;
        if (thing.clip->Name().starts_with("mcFlecha"))
            return -1; // it lies on the ground
        Span foot = FootAt(thing, at.x);
        constexpr double close = 4;
        return at.y > foot.bottom + close ? -1 : at.y < foot.top - close && !thing.isFlat ? 1 : 0;
    }

    struct Span
    {
        double top, bottom;
    };
    // Where it meets the ground, as far to the right as she is, or where it is nearest to her.
    Span FootAt(const Thing &thing, double x) const
    {
        if (thing.item->IsCharacter)
            return {thing.clip->Y(), thing.clip->Y()};
        const Clip *base = thing.clip->Child("mcBase"), *front = thing.clip->Child("mcFront");
        if (!base)
            return {front ? std::min(thing.foot, Geometry::Bounds(*front, *room.Movie).top) : thing.foot, thing.foot};
        const Rect box = Geometry::Bounds(*base, *room.Movie);
        const Matrix toStage = Geometry::ToStage(*room.Movie);
        for (double away = 0; away < 800; away += 4)
            for (double column : {x - away, x + away}) {
                Span foot{box.bottom, box.top};
                for (double y = box.top + .5; y < box.bottom; y++)
                    if (Geometry::HitsShape(*base, toStage({column, y})))
                        foot = {std::min(foot.top, y), y};
                if (foot.top <= foot.bottom)
                    return foot;
            }
        return {box.top, box.bottom};
    }

    // Nothing nearer hides the arrows.
    void CheckWaysOut() const
    {
        for (const Thing &arrow : things) {
            if (!arrow.clip->Name().starts_with("mcFlecha"))
                continue;
            double whole = 0, seen = 0;
            for (int y = 0; y < Bar / 2; y++)
                for (int x = 0; x < Width; x++)
                    if (float here = arrow.cover.At(x, y); here > 0) {
                        whole += here;
                        seen += here * LeftOf(x, y, room.Movie->IndexOf(arrow.clip));
                    }
            constexpr double enough = .45; // the dark at the edges dims them
            EXPECT_GE(seen, enough * whole) << room.Name.Text() << ": " << arrow.clip->Name() << " can hardly be seen";
        }
    }

    // How much of what lies at that place in the order is left by all above it.
    double LeftOf(int x, int y, int place) const
    {
        double left = 1;
        for (const Thing &thing : things)
            if (float cover = thing.cover.At(x, y); cover > 0 && room.Movie->IndexOf(thing.clip) > place)
                left *= 1 - cover;
        return left;
    }

    // Puts her there, as large as she is there, and in front of what she would walk past.
    bool Stand(Point at)
    {
        if (at.x < 0 || at.x > Stage::Width || at.y >= Bar || !room.IsWalkablePoint(Geometry::ToStage(*room.Movie)(at), true))
            return false;
        her.SetX(at.x);
        her.SetY(at.y);
        Engine::ProcessProximity(her, true);
        Engine::SortSceneDepths();
        return true;
    }

    void CheckAt(Point at)
    {
        if (!Stand(at))
            return;
        const int place = room.Movie->IndexOf(&her);
        double whole = 0, seen = 0;
        std::map<const Thing *, int> overlaps; // pixels of her that a thing shares
        ForEachPixelOfHer(at, [&](int x, int y) {
            for (const Thing &thing : things)
                if (thing.cover.At(x, y) > Solid)
                    overlaps[&thing]++;
            whole++;
            seen += LeftOf(x, y, place);
        });
        constexpr double enough = .2;
        if (seen < enough * whole)
            found["out of sight"].push_back(at);
        constexpr int few = 10;
        for (auto [thing, pixels] : overlaps) {
            int nearer = pixels < few ? 0 : Nearer(*thing, at);
            bool isOver = room.Movie->IndexOf(thing->clip) < place;
            if (nearer > 0 && isOver)
                found["drawn over " + thing->clip->Name() + ", which stands nearer"].push_back(at);
            if (nearer < 0 && !isOver)
                found["drawn under " + thing->clip->Name() + ", which stands farther"].push_back(at);
        }
    }

    template <class Visit> void ForEachPixelOfHer(Point at, const Visit &visit) const
    {
        const double grown = her.ScaleY() / model.size, left = at.x / 2, foot = at.y / 2;
        const int wide = int(30 * her.ScaleY()) + 1, high = int(105 * her.ScaleY()) + 1;
        for (int y = int(foot) - high; y < std::min(foot + 4, Bar / 2.); y++)
            for (int x = int(left) - wide; x < left + wide; x++)
                if (model.cover.At(int(std::lround(model.foot.x / 2 + (x - left) / grown)),
                                   int(std::lround(model.foot.y / 2 + (y - foot) / grown))) > .5)
                    visit(x, y);
    }

    Scene &room;
    Clip &her;
    Clip *paper = Clip::MakeEmpty(); // white, below all
    struct                           // of her, painted once
    {
        Cover cover;
        Point foot{400, 400};
        double size = 1;
    } model;
    std::vector<Thing> things;
    std::map<std::string, std::vector<Point>> found;
};
}

TEST(SightTest, WhereverSheStands)
{
    ASSERT_EQ(LoadWithFloors(), "");
    Engine::GameState = Engine::GAME_STATE_PLAYING;
    for (Scene *room : Engine::Scenes)
        if (room->Personaje && room->WalkRange)
            View(*room).Check();
}
