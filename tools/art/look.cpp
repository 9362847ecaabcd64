/*
 * Paints chosen frames of one clip into a PNG. Look opens the drawings, sorts the words of the
 * command line into rows and child labels, lets Choose turn each row into frames, and has Arrange
 * lay them out before the stage is painted. Mistakes travel back as text, and main prints them and
 * turns them into the exit code.
 */
#include "runtime/Clip.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"
#include "runtime/TextLayout.h"
#include <algorithm>
#include <cstdio>
#include <iostream>

// The poses of a drawn clip side by side, as the game shows them, without the room in which it lives.
namespace {
constexpr const char *usage =
    "Usage: look PICTURE.png CLIP [LABEL | FRAME | FROM-TO | CHILD=LABEL] ...      (beside art/)\n"
    "CLIP is a file below art/, or a class. A row for each label or span; without any, for all its labels.\n"
    "look /tmp/push.png characters/mcTamsel.svg Empuja1 Empuja2 40-55 mcCabeza=Triste\n";

using Frames = std::vector<int>;

// The frames between these on which something else lies there, spread evenly. What only its children do, such as breathing, is
// no pose.
Frames Poses(const Drawing &drawing, int first, int last, size_t most)
{
    Frames changes{first}, poses;
    // Compares addresses: as long as the same things lie there, OnFrame gives the same object.
    for (int frame = first + 1; frame <= last; frame++)
        if (&drawing.OnFrame(frame) != &drawing.OnFrame(frame - 1))
            changes.push_back(frame);
    // With 10 changes and room for 4, the indices are 0, 3, 6 and 9, so the first and the last are
    // always among them. A count of 1 is handled apart, as it would divide by zero.
    const size_t count = std::min(changes.size(), most);
    for (size_t i = 0; i < count; i++)
        poses.push_back(changes[count == 1 ? 0 : i * (changes.size() - 1) / (count - 1)]);
    return poses;
}

// A label goes before a number. An empty result means that the words are neither a label nor
// frames of this clip.
Frames Choose(const Drawing &drawing, const std::string &words, size_t most)
{
    for (const Drawing::Label &label : drawing.labels)
        if (label.name == words)
            return Poses(drawing, label.frame, label.last, most);
    // 40-55 gives both numbers and 40 alone only the first, which then serves as the last too.
    // Other words leave first at 0, which is refused below, because frames count from 1.
    int first = 0, last = 0;
    if (std::sscanf(words.c_str(), "%d-%d", &first, &last) == 1)
        last = first;
    return first < 1 || last < first || last > drawing.frameCount ? Frames{} : Poses(drawing, first, last, most);
}

void Fill(Clip &clip, const Rect &area, uint32_t colour)
{
    clip.BeginFill(colour);
    clip.MoveTo(area.left, area.top);
    clip.LineTo(area.right, area.top);
    clip.LineTo(area.right, area.bottom);
    clip.LineTo(area.left, area.bottom);
    clip.EndFill();
}

// All poses on the stage, a new line for each row, as large as they fit.
void Arrange(const Drawing &drawing, const std::vector<Frames> &rows, const std::vector<std::string> &children)
{
    const Rect stage{0, 0, Stage::Width, Stage::Height};
    // The game's own picture must not show behind the sheet.
    Stage::Root().SetVisible(false);
    Clip &sheet = *Clip::MakeEmpty();
    Stage::Top().AddChild(&sheet);
    Fill(sheet, stage, 0xe8efe0);

    // The space that all poses need together, each measured in its own coordinates. One box for
    // all gives them the same scale and keeps their origins at the same place in each cell.
    Rect box;
    std::vector<Clip *> poses;
    for (const Frames &row : rows)
        for (int frame : row) {
            Clip &pose = *poses.emplace_back(Clip::Make(drawing));
            pose.GoToAndStop(frame);
            // A pose without such a child is left as it is. This comes before the measuring, as
            // another label can change the size.
            for (const std::string &child : children)
                if (size_t equals = child.find('='); Clip *found = pose.Child(child.substr(0, equals)))
                    found->GoToAndStop(child.substr(equals + 1));
            sheet.AddChild(&pose);
            box.Add(Geometry::Bounds(pose, pose));
        }
    const bool fillsStage = box.Width() > Stage::Width; // rooms and screens reach beyond it
    if (fillsStage)
        box = stage;

    size_t columns = 0;
    double width = 0, height = 0, scale = 0;
    // Tries each number of columns and keeps the one with the largest scale; on a tie the smaller
    // number stays. Rows of 5 and 3 poses in 4 columns need 2 + 1 = 3 lines. The factor .96 leaves
    // a margin between neighbours.
    for (size_t across = 1; across <= poses.size(); across++) {
        size_t lines = 0;
        for (const Frames &row : rows)
            lines += (row.size() + across - 1) / across;
        const double w = Stage::Width / across, h = Stage::Height / lines;
        if (const double fits = .96 * std::min(w / box.Width(), h / box.Height()); fits > scale)
            columns = across, width = w, height = h, scale = fits;
    }
    // The poses were made in the order of the rows, so one iterator running along finds the right
    // one.
    auto next = poses.begin();
    size_t line = 0;
    for (const Frames &row : rows) {
        for (size_t i = 0; i < row.size(); i++) {
            Clip &pose = **next++;
            pose.SetScaleX(scale);
            pose.SetScaleY(scale);
            // Puts the middle of the common box, not the pose's origin, into the middle of the
            // cell.
            pose.SetX((i % columns + .5) * width - box.Centre().x * scale);
            pose.SetY((line + i / columns + .5) * height - box.Centre().y * scale);
            // Cuts each pose off at the edge of its stage, or it would cover its neighbours. The
            // pose has to be placed and scaled first, since the mask is computed from its place.
            if (fillsStage) {
                Clip &mask = *Clip::MakeEmpty();
                Fill(mask, pose.Place().BoxOf(stage), 0);
                sheet.AddChild(&mask);
                pose.SetMask(&mask);
            }
        }
        // Each row begins on a new line: 5 poses in 4 columns take up 2.
        line += (row.size() + columns - 1) / columns;
    }
}

// An error line or "".
std::string Look(const std::string &picture, const std::string &name, const std::vector<std::string> &words)
{
    // Both are opened before the first mistake is looked at, as the list is built in full.
    for (const std::string &mistake : {TextLayout::Open(), Drawings::Load("art")})
        if (!mistake.empty())
            return mistake;
    const Drawing *drawing = name.ends_with(".svg") ? Drawings::InFile(name) : Drawings::Find(name);
    if (!drawing)
        return "There is no clip " + name;

    std::vector<std::string> asked, children;
    for (const std::string &word : words)
        (word.find('=') == word.npos ? asked : children).push_back(word);
    // Without any rows asked for, all labels are taken, and for a clip without labels its whole
    // length.
    if (asked.empty())
        for (const Drawing::Label &label : drawing->labels)
            asked.push_back(label.name);
    if (asked.empty())
        asked.push_back("1-" + std::to_string(drawing->frameCount));
    if (asked.size() > 12) {
        std::string labels;
        for (const std::string &label : asked)
            labels += " " + label;
        return "Twelve rows find room. Which of these?" + labels;
    }

    std::vector<Frames> rows;
    for (const std::string &label : asked) {
        // A single row may show 24 poses, several only 8 each. The reference holds only until the
        // next row is added, so it is not kept beyond this pass.
        const Frames &frames = rows.emplace_back(Choose(*drawing, label, asked.size() == 1 ? 24 : 8));
        if (frames.empty())
            return name + " has no label or frames " + label;
        std::cout << label << ":";
        for (int frame : frames)
            std::cout << " " << frame;
        std::cout << std::endl;
    }
    Stage::Start();
    Arrange(*drawing, rows, children);
    return Painter::SavePng(Painter::Paint(1600, 1000), picture) ? "" : picture + " can't be written";
}
}

// Returns 2 for too few arguments, 1 for a mistake and 0 when the picture is written. With exactly
// three arguments the list of words is empty.
int main(int count, char **arguments)
{
    if (count < 3) {
        std::cerr << usage;
        return 2;
    }
    const std::string mistake = Look(arguments[1], arguments[2], {arguments + 3, arguments + count});
    if (!mistake.empty())
        std::cerr << mistake << std::endl;
    return !mistake.empty();
}
