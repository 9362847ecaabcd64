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
    for (int frame = first + 1; frame <= last; frame++)
        if (&drawing.OnFrame(frame) != &drawing.OnFrame(frame - 1))
            changes.push_back(frame);
    const size_t count = std::min(changes.size(), most);
    for (size_t i = 0; i < count; i++)
        poses.push_back(changes[count == 1 ? 0 : i * (changes.size() - 1) / (count - 1)]);
    return poses;
}

Frames Choose(const Drawing &drawing, const std::string &words, size_t most)
{
    int first = drawing.LabelFrame(words), last = drawing.frameCount;
    if (first) {
        for (const Drawing::Label &label : drawing.labels)
            if (label.frame > first)
                last = std::min(last, label.frame - 1);
    } else if (std::sscanf(words.c_str(), "%d-%d", &first, &last) == 1)
        last = first;
    return first < 1 || last < first || last > drawing.frameCount ? Frames{} : Poses(drawing, first, last, most);
}

// All poses on the stage, as large as they fit.
void Arrange(const Drawing &drawing, const std::vector<Frames> &rows, const std::vector<std::string> &children)
{
    Stage::Root().SetVisible(false);
    Clip &sheet = *Clip::MakeEmpty();
    Stage::Top().AddChild(&sheet);
    sheet.BeginFill(0xe8efe0);
    sheet.MoveTo(0, 0);
    sheet.LineTo(Stage::Width, 0);
    sheet.LineTo(Stage::Width, Stage::Height);
    sheet.LineTo(0, Stage::Height);
    sheet.EndFill();

    Rect box;
    size_t columns = 1;
    std::vector<std::vector<Clip *>> poses;
    for (const Frames &row : rows) {
        columns = std::max(columns, row.size());
        for (auto &line = poses.emplace_back(); int frame : row) {
            Clip &pose = *line.emplace_back(Clip::Make(drawing));
            pose.GoToAndStop(frame);
            for (const std::string &child : children)
                if (size_t equals = child.find('='); Clip *found = pose.Child(child.substr(0, equals)))
                    found->GoToAndStop(child.substr(equals + 1));
            sheet.AddChild(&pose);
            box.Add(Geometry::Bounds(pose, pose));
        }
    }
    const double width = Stage::Width / columns, height = Stage::Height / rows.size();
    const double scale = .95 * std::min(width / box.Width(), height / box.Height());
    for (size_t y = 0; y < poses.size(); y++)
        for (size_t x = 0; x < poses[y].size(); x++) {
            Clip &pose = *poses[y][x];
            pose.SetScaleX(scale);
            pose.SetScaleY(scale);
            pose.SetX((x + .5) * width - box.Centre().x * scale);
            pose.SetY((y + .5) * height - box.Centre().y * scale);
        }
}

// An error line or "".
std::string Look(const std::string &picture, const std::string &name, const std::vector<std::string> &words)
{
    for (const std::string &mistake : {TextLayout::Open(), Drawings::Load("art")})
        if (!mistake.empty())
            return mistake;
    const Drawing *drawing = name.ends_with(".svg") ? Drawings::InFile(name) : Drawings::Find(name);
    if (!drawing)
        return "There is no clip " + name;

    std::vector<std::string> asked, children;
    for (const std::string &word : words)
        (word.find('=') == word.npos ? asked : children).push_back(word);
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
    const size_t across = asked.size() == 1 ? 6 : 8;
    for (const std::string &words : asked) {
        const Frames frames = Choose(*drawing, words, asked.size() == 1 ? 24 : across);
        if (frames.empty())
            return name + " has no label or frames " + words;
        std::cout << words << ":";
        for (size_t i = 0; i < frames.size(); i++) {
            if (i % across == 0)
                rows.emplace_back();
            rows.back().push_back(frames[i]);
            std::cout << " " << frames[i];
        }
        std::cout << std::endl;
    }
    Stage::Start();
    Arrange(*drawing, rows, children);
    return Painter::SavePng(Painter::Paint(1600, 1000), picture) ? "" : picture + " can't be written";
}
}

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
