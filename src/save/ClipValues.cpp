#include "model/ClipPaths.h"
#include "model/Engine.h"
#include "model/PlayingClips.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "save/Codec.h"
#include "save/Entries.h"
#include "save/SaveState.h"

// What code has hung on the clips of each room, what plays in them, and their masks.
//
// "3|||_@_|||", a line for each clip that holds something, the room itself last, "|||_X_|||":
//   PUERTA|_|RR|_|mcPuerta.mcGraph@Task_%T_%412|IsPlaying_%B_%t|      with the item that the outermost clip belongs to
//   SCENE@Scene_%E_%3|

using namespace Engine;

static constexpr std::string_view EntryName = "scene_dynvar.txt", AfterRoom = "|||_@_|||", RoomEnd = "|||_X_|||",
                                  LineEnd = "\r\n", AfterItem = "|_|RR|_|", AfterName = "_%", AfterValue = "|";

// Parts that only help are made anew by their item.
static bool IsDesignPart(const Clip &clip)
{
    constexpr std::string_view names = ";mcBlock;mcDrag;mcFront;mcBase;mcTarget;mcGraphTouch;mcSombra;mcPanel;mcSincro;";
    return names.find(";" + clip.Name() + ";") != names.npos || clip.Get("SkipSnapshot").IsTrue();
}

// Nothing is escaped: what would break the line is left out.
static bool CanBeWritten(const std::string &value)
{
    return value != "FUNCTION" && value != "ERROR" && value.find_first_of("|\r\n") == value.npos;
}

static void AddValues(std::string &text, const Clip &clip, const std::string &path)
{
    std::string values;
    for (const std::string &name : clip.ValueNames()) {
        const Value &value = clip.Get(name);
        if (name.starts_with("mc") || (value.AsClip() && IsDesignPart(*value.AsClip())))
            continue;
        if (const std::string coded = SaveSerializer::EncodeValue(value); CanBeWritten(coded))
            (((values += name) += AfterName) += coded) += AfterValue;
    }
    if (!values.empty())
        text += path + "@" + values + std::string(LineEnd);
}

static void AddClips(std::string &text, const Clip &parent, const std::string &path)
{
    const auto &children = parent.Children();
    for (auto child = children.rbegin(); child != children.rend(); child++) {
        const Clip &clip = **child;
        if (clip.GetKind() != Clip::Kind::Clip || !clip.Name().starts_with("mc") || IsDesignPart(clip))
            continue;
        const Item *item = path.empty() ? clip.Get("ParentItem").As<Item>() : nullptr;
        const std::string prefix = item ? item->ID.Text() + std::string(AfterItem) : path.empty() ? "" : path + ".";
        AddValues(text, clip, prefix + clip.Name());
        if (!clip.Name().starts_with("mcProximity"))
            AddClips(text, clip, prefix + clip.Name());
    }
}

bool Engine::SaveSceneDynVars()
{
    return SaveRecords(EntryName, Scenes, [](std::string &text, const Scene &scene) {
        (text += std::to_string(scene.Index)) += AfterRoom;
        AddClips(text, *scene.Movie, "");
        AddValues(text, *scene.Movie, "SCENE");
        text += RoomEnd;
    });
}

// --- reading

static Clip *FindClip(const Scene &room, const std::string &path)
{
    if (path == "SCENE")
        return room.Movie;
    const size_t end = path.find(AfterItem);
    if (end == path.npos)
        return ResolveDottedPath(path, room.Movie);
    const std::string inRoom = path.substr(end + AfterItem.size());
    if (Clip *clip = ResolveDottedPath(inRoom, room.Movie))
        return clip;
    const Item *item = FindItemByID(path.substr(0, end)); // another release has put it into another room
    return item && item->Scene ? ResolveDottedPath(inRoom, item->Scene->Movie) : nullptr;
}

// Whose clip it is, this release's rooms have told.
static bool IsOwner(const std::string &name)
{
    return name == "Parent" || name == "ParentItem" || name == "Scene";
}

static void ReadLine(const Scene &room, const std::string &line)
{
    const size_t pathEnd = line.find('@');
    Clip *clip = pathEnd != line.npos ? FindClip(room, line.substr(0, pathEnd)) : nullptr;
    if (!clip)
        return;
    for (const std::string &pair : Text::Split(line.substr(pathEnd + 1), AfterValue)) {
        const size_t end = pair.find(AfterName);
        const std::string name = pair.substr(0, end);
        if (end == pair.npos || IsOwner(name))
            continue;
        const Value value = SaveSerializer::DecodeValue(pair.substr(end + AfterName.size()));
        clip->Set(name, value);
        if (Clip *field = clip->Child(name); field && field->TextField()) // a story has written there
            field->SetText(value.Joined());
    }
}

bool Engine::RestoreSceneDynVars()
{
    return ForEachRecord(EntryName, RoomEnd, [](std::string_view record) {
        const SavedRecord saved = ReadRecord(Scene::SavedLetter, record, AfterRoom);
        if (saved.Of)
            for (const std::string &line : Text::Split(saved.Text, LineEnd))
                ReadLine(static_cast<const Scene &>(*saved.Of), line);
    });
}

// --- pairs, a line for each: "mcCuartoSala|mcLampara|_%4"

static std::string Pair(const Clip &clip, const std::string &with)
{
    return ClipPathByNames(clip) + "_%" + with + "\r\n";
}

static void ForEachPair(std::string_view entry, auto read)
{
    for (const std::string &line : Text::Split(LoadObjectFile(entry), LineEnd))
        if (const size_t end = line.find("_%"); end != line.npos)
            if (Clip *clip = ResolveClipPath(line.substr(0, end)))
                read(*clip, line.substr(end + 2));
}

void Engine::SavePlayingClips()
{
    std::string text;
    for (const PlayingClip &playing : PlayingClips)
        text += Pair(*playing.clip, std::to_string(playing.frame));
    SaveObjectFile("playing.txt", text);
}

void Engine::LoadPlayingClips()
{
    PlayingClips.clear();
    ForEachPair("playing.txt", [](Clip &clip, const std::string &text) {
        const double frame = Text::ToNumber(text).value_or(0);
        if (clip.FrameCount() > 1 && frame >= 1 && frame <= clip.FrameCount()) {
            clip.GoToAndStop(int(frame));
            PlayingClips.push_back({&clip, int(frame)});
        }
    });
}

void Engine::SaveMasks()
{
    std::string text;
    for (const MaskedClip &pair : Masks)
        text += Pair(*pair.masked, ClipPathByNames(*pair.mask));
    SaveObjectFile("mask.txt", text);
}

void Engine::LoadMasks()
{
    Masks.clear();
    ForEachPair("mask.txt", [](Clip &masked, const std::string &path) {
        if (Clip *mask = ResolveClipPath(path)) {
            masked.SetMask(mask);
            Masks.push_back({&masked, mask});
        }
    });
}
