#include "model/Engine.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "save/Entries.h"
#include <algorithm>
#include <cmath>

// How each room looks: the frames of all clips in it, at any depth, and where those directly in it stand.
//
// "3|||_@_|||", then a line for each clip, what lies in it after it, and last the room itself, "|||_X_|||":
//   depth, name, place among its siblings, kind, item, looks:   0_%mcPuerta_%4_%M_%PUERTA_%2$1$1$210.5$0$1$1$95$312$140
// The looks are frame, visible, opacity, and for depth 0 height, rotation, scales, width, x and y.
// A plain shape (kind Z) directly in the room is told by its size alone.

using namespace Engine;

static constexpr std::string_view EntryName = "scene_movies.txt", AfterRoom = "|||_@_|||", RoomEnd = "|||_X_|||",
                                  LineEnd = "\r\n", BetweenFields = "_%", BetweenNumbers = "$";

static std::string Join(std::initializer_list<double> numbers)
{
    std::string text;
    for (const double number : numbers)
        text += (text.empty() ? "" : std::string(BetweenNumbers)) + Text::FromNumber(number);
    return text;
}

static std::string SizeOf(const Clip &clip)
{
    return Join({std::ceil(clip.Height()), std::ceil(clip.Width())});
}

// --- writing

static bool IsKept(const Clip &clip, int depth)
{
    if (clip.GetKind() != Clip::Kind::Clip)
        return depth == 0;
    const std::string &name = clip.Name();
    if (name == "mcHabla") // a mouth moves with the line that is on
        return false;
    return (name.starts_with("mc") || name.starts_with("btn") || name.starts_with("mov")) &&
           (depth == 0 || !clip.Get("SkipSnapshot").IsTrue());
}

static std::string LooksOf(const Clip &clip, int depth)
{
    const double frame = clip.Frame(), visible = clip.Visible();
    if (depth > 0)
        return Join({frame, visible, clip.Alpha()});
    return Join({frame, visible, clip.Alpha(), clip.Height(), clip.Rotation(), clip.ScaleX(), clip.ScaleY(), clip.Width(),
                 clip.X(), clip.Y()});
}

static void AddClips(std::string &text, const Clip &parent, int depth)
{
    for (int place = 0; place < parent.ChildCount(); place++) {
        const Clip &clip = *parent.ChildAt(place);
        if (!IsKept(clip, depth))
            continue;
        std::vector<std::string> fields{std::to_string(depth), clip.Name(), std::to_string(place)};
        if (clip.GetKind() == Clip::Kind::Clip) {
            const Item *item = depth == 0 ? clip.Get("ParentItem").As<Item>() : nullptr;
            fields.insert(fields.end(), {"M", item ? item->ID.Text() : "", LooksOf(clip, depth)});
        } else
            fields.insert(fields.end(), {"Z", SizeOf(clip)});
        (text += Text::Join(fields, BetweenFields)) += LineEnd;
        AddClips(text, clip, depth + 1);
    }
}

bool Engine::SaveSceneMovies()
{
    return SaveRecords(EntryName, Scenes, [](std::string &text, const Scene &scene) {
        const Clip &room = *scene.Movie;
        (text += std::to_string(scene.Index)) += AfterRoom;
        AddClips(text, room, 0);
        text += "-1_%" + Join({double(room.Visible()), room.Alpha(), room.Height(), room.ScaleX(), room.ScaleY(), room.Width(),
                               room.X(), room.Y()});
        text += RoomEnd;
    });
}

// --- reading

namespace {
std::vector<double> Numbers(const std::string &text)
{
    std::vector<double> numbers;
    for (const std::string &part : Text::Split(text, BetweenNumbers)) {
        const double number = Text::ToNumber(part).value_or(0);
        numbers.push_back(std::isfinite(number) ? number : 0);
    }
    return numbers;
}

// What already stands so goes on following its drawing.
template <class T> void Change(Clip &clip, T (Clip::*get)() const, void (Clip::*set)(T), T value)
{
    if ((clip.*get)() != value)
        (clip.*set)(value);
}

void Place(Clip &clip, double scaleX, double scaleY, double x, double y)
{
    Change(clip, &Clip::ScaleX, &Clip::SetScaleX, scaleX);
    Change(clip, &Clip::ScaleY, &Clip::SetScaleY, scaleY);
    Change(clip, &Clip::X, &Clip::SetX, x);
    Change(clip, &Clip::Y, &Clip::SetY, y);
}

void Show(Clip &clip, bool visible, double alpha)
{
    Change(clip, &Clip::Visible, &Clip::SetVisible, visible);
    Change(clip, &Clip::Alpha, &Clip::SetAlpha, alpha);
}

Clip *FindShape(const Clip &room, const std::string &size)
{
    const auto sizes = Numbers(size);
    const auto near = [&](double real, size_t which) {
        return which < sizes.size() && std::abs(std::ceil(real) - sizes[which]) <= 1;
    };
    for (Clip *child : room.Children())
        if (near(child->Height(), 0) && near(child->Width(), 1))
            return child;
    return nullptr;
}

struct RoomReader
{
    Scene &Room;
    std::vector<Clip *> Parents{Room.Movie}; // by depth; none: it is gone, and all that lay in it is passed over
    std::vector<Clip *> Order;               // those directly in the room, from the bottom

    Clip *Find(size_t depth, const std::vector<std::string> &fields)
    {
        Clip *parent = depth < Parents.size() ? Parents[depth] : nullptr;
        if (!parent)
            return nullptr;
        Clip *found = fields[3] == "Z" ? FindShape(*Room.Movie, fields[4]) : parent->Child(fields[1]);
        if (found && depth == 0)
            Order.push_back(found);
        if (found || depth > 0 || fields[4].empty() || fields[3] == "Z")
            return found;
        Item *moved = FindItemByID(fields[4]); // another release has put it into another room
        if (!moved || !moved->mc)
            return nullptr;
        MovedItems.push_back({moved, &Room});
        return moved->mc;
    }

    void Read(const std::string &line)
    {
        const auto fields = Text::Split(line, BetweenFields);
        const double depth = Text::ToNumber(fields[0]).value_or(-2);
        if (depth == -1 && fields.size() > 1)
            return ReadRoom(Numbers(fields[1]));
        if (!(depth >= 0 && depth < double(Parents.size())) || fields.size() < 5)
            return;
        Clip *clip = Find(size_t(depth), fields);
        Parents.resize(size_t(depth) + 1);
        Parents.push_back(clip);
        if (clip && fields.size() > 5)
            Apply(*clip, Numbers(fields[5]), clip->Parent() == Room.Movie);
    }

    static void Apply(Clip &clip, const std::vector<double> &looks, bool isInRoom)
    {
        if (looks.size() < 3)
            return;
        if (clip.Get("MovieLanguage").IsNone()) {
            if (looks[0] >= 1 && looks[0] <= clip.FrameCount())
                clip.GoToAndStop(int(looks[0]));
            clip.Stop();
        }
        Show(clip, looks[1] == 1, looks[2]);
        // Helpers that can be tapped stand where this release has drawn them, and so does what says so itself.
        const bool *said = clip.Get("mcPreserveSizePosition").Flag();
        const bool stays = said ? *said : clip.Name().starts_with("mcAux");
        if (isInRoom && looks.size() >= 10 && !stays) {
            Change(clip, &Clip::Rotation, &Clip::SetRotation, looks[4]);
            Place(clip, looks[5], looks[6], looks[8], looks[9]);
        }
    }

    void ReadRoom(const std::vector<double> &looks) const
    {
        if (looks.size() < 8)
            return;
        Show(*Room.Movie, looks[0] == 1, looks[1]);
        Place(*Room.Movie, looks[3], looks[4], looks[6], looks[7]);
    }

    // Things that are new in this release keep their place between them.
    void Restack() const
    {
        if (!Room.RestoreChildOrder)
            return;
        Clip &room = *Room.Movie;
        std::vector<int> places;
        for (const Clip *clip : Order)
            places.push_back(room.IndexOf(clip));
        std::sort(places.begin(), places.end());
        for (size_t i = 0; i < Order.size(); i++)
            if (room.IndexOf(Order[i]) != places[i])
                room.MoveChild(Order[i], places[i]);
    }
};
}

bool Engine::RestoreSceneMovies()
{
    return ForEachRecord(EntryName, RoomEnd, [](std::string_view record) {
        const SavedRecord saved = ReadRecord(Scene::SavedLetter, record, AfterRoom);
        if (!saved.Of)
            return;
        RoomReader reader{static_cast<Scene &>(*saved.Of)};
        for (const std::string &line : Text::Split(saved.Text, LineEnd))
            reader.Read(line);
        reader.Restack();
    });
}
