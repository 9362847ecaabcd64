/*
 * Takes a picture of the stage every few frames, puts the pictures on sheets saved as PNG, and
 * logs a line for each. One Strips object holds the film that is running: Begin() makes it,
 * Film::Frame() feeds it, and its end, by film off, a new film or Film::End(), saves the sheet
 * that is not yet full. TakePicture() has to run before CountChanges(), which compares the last
 * two pictures.
 */
#include "Film.h"
#include "Conditions.h"
#include "model/Engine.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <optional>

namespace {
class Strips
{
public:
    Strips(const std::string &folder, int every, const Rect &part) : folder(folder), every(every), part(part) {}
    ~Strips() { SaveSheet(); }

    bool IsOpen() const { return log.is_open(); }
    void Frame();

private:
    static constexpr int width = 400, columns = 4, rows = 5; // of a picture, of a sheet

    const std::string folder;
    const int every;
    const Rect part; // of the stage
    // Opened from folder, which must stay declared above it.
    std::ofstream log{folder + "/log"};
    Image stage, sheet;
    std::string name;                      // of the sheet
    int pictures = 0;                      // on it
    std::vector<uint32_t> picture, before; // the last two

    void TakePicture();
    void SaveSheet();
    int CountChanges() const;
};
std::optional<Strips> film;

void Strips::TakePicture()
{
    // The part fills 400 pixels across: one 160 by 100 at 300,200 gives a scale of 2.5, so the
    // stage is painted 2000 by 1250 and cut from 750,500, 250 high.
    const double scale = width / part.Width();
    const int across = int(800 * scale), down = int(500 * scale);
    if (!Stage::KeepsPicture() || stage.pixels.empty())
        stage = Painter::Paint(across, down);
    const int left = int(part.left * scale), top = int(part.top * scale), height = int(part.Height() * scale);
    before.swap(picture);
    picture.clear();
    for (int y = top; y < top + height; y++) {
        auto row = stage.pixels.begin() + long(y) * stage.width + left;
        picture.insert(picture.end(), row, row + width);
    }
    if (!pictures)
        sheet = {width * columns, height * rows, std::vector<uint32_t>(size_t(width * columns) * height * rows, 0xff000000)};
    // Counted from 0, picture 6 of those 250 high is in row 1, column 2: 1 * 250 * 1600 + 2 * 400
    // = 400800.
    const int corner = pictures / columns * height * sheet.width + pictures % columns * width;
    for (int y = 0; y < height; y++)
        std::copy_n(picture.begin() + y * width, width, sheet.pixels.begin() + corner + y * sheet.width);
    pictures++;
}

void Strips::SaveSheet()
{
    // The destructor comes here too, so a failed write is told and not thrown.
    if (pictures && !Painter::SavePng(sheet, name))
        std::cerr << "film: can't write " << name << std::endl;
    pictures = 0;
}

int Strips::CountChanges() const
{
    int changes = 0;
    // The first picture has an empty one before it and counts 0 changes.
    for (size_t at = 0; at < std::min(picture.size(), before.size()); at++)
        changes += picture[at] != before[at];
    return changes;
}

// Who is in the room, where, and on which label.
std::string People(const Clip &room)
{
    std::string text;
    for (const Clip *clip : room.Children()) {
        const Clip *graph = clip->FrameCount() > 1 ? clip : clip->Child("mcGraph");
        if (!clip->Visible() || !graph || graph->FrameCount() < 2)
            continue;
        std::string pose = std::to_string(graph->Frame());
        // The last label reached wins: on frame 14, a label that began at 10 gives its name and
        // +4. Before the first label the bare number stays.
        for (const auto &label : graph->Labels())
            if (label.frame <= graph->Frame())
                pose = label.name + "+" + std::to_string(graph->Frame() - label.frame);
        text += "\t" + clip->Name() + " " + std::to_string(int(clip->X())) + "," + std::to_string(int(clip->Y())) +
                (clip->ScaleX() < 0 ? "< " : "> ") + pose;
    }
    return text;
}

void Strips::Frame()
{
    if (Engine::GameState != Engine::GAME_STATE_PLAYING || !Engine::curScene || !Engine::curScene->Movie ||
        Engine::NewVersion % every)
        return;
    const std::string frame = std::to_string(Engine::NewVersion);
    // Frame 1234 gives 001234.png. The min keeps the count of zeros from wrapping round when a
    // number is longer than six digits.
    if (!pictures)
        name = folder + "/" + std::string(6 - std::min<size_t>(6, frame.size()), '0') + frame + ".png";
    TakePicture();
    log << frame << "\t" << Engine::curScene->Name.Text() << "\t" << CountChanges() << "\t"
        << Text::ReplaceAll(ShownTexts(), "\n", " ") << People(*Engine::curScene->Movie) << std::endl;
    if (pictures == columns * rows)
        SaveSheet();
}

std::string Begin(const Arguments &arguments)
{
    // Ends the old film first, so its last sheet is saved and its log closed before the new one
    // opens, perhaps in the same folder.
    film.reset();
    if (arguments.Word(0) == "off")
        return "";
    const int every = arguments.Count() > 1 ? int(arguments.Number(1)) : 5;
    Rect part{0, 0, 800, 500};
    if (arguments.Count() > 2)
        part = {arguments.Number(2), arguments.Number(3), arguments.Number(2) + arguments.Number(4),
                arguments.Number(3) + arguments.Number(5)};
    // A part beyond the stage would make TakePicture() read outside the painted pixels.
    if (every < 1 || part.IsEmpty() || part.left < 0 || part.top < 0 || part.right > 800 || part.bottom > 500)
        throw Failure{"it is written: film FOLDER EVERY X Y WIDTH HEIGHT, or film off"};
    std::error_code error;
    // The error is not looked at: without the folder the log does not open, and that is tested
    // next.
    std::filesystem::create_directories(arguments.Word(0), error);
    if (!film.emplace(arguments.Word(0), every, part).IsOpen()) {
        film.reset();
        throw Failure{"can't write there"};
    }
    return "";
}
}

void Film::Frame()
{
    if (film)
        film->Frame();
}

void Film::End()
{
    // The destructor saves the sheet begun, however few pictures it has; without a film nothing
    // happens.
    film.reset();
}

void AddFilmCommand(Commands &commands)
{
    commands["film"] = Begin;
}
