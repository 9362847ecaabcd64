#include "runtime/DrawnClips.h"
#include "runtime/Svg.h"
#include "runtime/System.h"
#include <algorithm>
#include <deque>
#include <map>

namespace {
using Svg::Element;
using Svg::File;

struct Table
{
    std::deque<File> files;
    std::unique_ptr<DrawnClips> clips; // made of the files
    std::vector<const Drawing *> all;
    std::unordered_map<std::string_view, const Drawing *> classes;
    std::map<std::string, const Drawing *, std::less<>> mains; // the clip that a file is named after
} table;

// Connects what refers to each other, across files, and finds what would go round in circles.
class Ties
{
public:
    explicit Ties(std::deque<File> &files)
    {
        for (File &file : files)
            byName[file.name] = &file;
        for (File &file : files)
            Tie(file.root);
    }

private:
    void Tie(Element &element)
    {
        if (element.tie != Element::Tie::Loose)
            return;
        element.tie = Element::Tie::Open;
        for (Element &child : element.children) {
            Tie(child);
            element.stirs = element.stirs || !child.name.empty() || !child.frames.empty() || Stirs(child);
        }
        if (element.href) {
            element.target = Find(element);
            bool gradient = element.gradient != nullptr;
            if (!element.target || !Follow(element, *element.target))
                element.target = nullptr;
            else if (gradient ? !element.target->gradient : !element.target->IsDrawn())
                element.file->Complain(element, "\"" + element.href->first + "\" is of another kind");
            else if (!gradient)
                element.stirs = Stirs(*element.target);
        }
        Follow(element, element.clipPath, Svg::Tag::ClipPath, Svg::Tag::ClipPath);
        if (element.style)
            for (const Svg::Ink *ink : {&element.style->values.fill, &element.style->values.line})
                Follow(element, ink->gradient, Svg::Tag::LinearGradient, Svg::Tag::RadialGradient);
        element.tie = Element::Tie::Done;
    }

    static bool Stirs(const Element &inner) { return inner.stirs || !inner.animations.empty(); }

    bool Follow(Element &element, Element &target)
    {
        if (target.tie == Element::Tie::Open)
            element.file->Complain(element, "uses itself, by way of \"" + target.id + "\"");
        else
            Tie(target);
        return target.tie == Element::Tie::Done;
    }

    void Follow(Element &element, Svg::Ids::value_type *reference, Svg::Tag one, Svg::Tag other)
    {
        if (!reference)
            return;
        Element *target = reference->second;
        if (!target || (target->tag != one && target->tag != other))
            element.file->Complain(element, "there is no fitting \"" + reference->first + "\" in this file");
        else
            Follow(element, *target);
    }

    Element *Find(Element &element)
    {
        auto &[href, target] = *element.href;
        if (size_t sharp = href.find('#'); !target && sharp != href.npos) {
            std::filesystem::path path = std::filesystem::path(element.file->name).parent_path() / href.substr(0, sharp);
            if (auto file = byName.find(path.lexically_normal().generic_string()); file != byName.end())
                if (auto found = file->second->ids.find(href.substr(sharp + 1)); found != file->second->ids.end())
                    target = found->second;
        }
        if (!target)
            element.file->Complain(element, "there is no \"" + href + "\"");
        return target;
    }

    std::unordered_map<std::string, File *> byName;
};

// Clips that nothing shows can still be made by their class.
void MakeClasses(const Element &element, DrawnClips &clips)
{
    if (element.clip && !element.clip->className.empty() && !clips.Has(element))
        clips.Clip(element);
    for (const Element &child : element.children)
        MakeClasses(child, clips);
}

std::string Mistakes(const std::deque<File> &files)
{
    std::string lines;
    for (const File &file : files)
        for (const std::string &mistake : file.mistakes)
            lines += (lines.empty() ? "" : "\n") + mistake;
    return lines;
}
}

std::string Drawings::Load(const std::string &folder)
{
    table = {};
    std::error_code error;
    std::vector<std::string> names;
    for (std::filesystem::recursive_directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        if (entry->path().extension() == ".svg")
            names.push_back(entry->path().lexically_relative(folder).generic_string());
    if (error)
        return folder + ": " + error.message();
    std::sort(names.begin(), names.end());

    Table read;
    std::deque<File> &files = read.files;
    for (const std::string &name : names) {
        File &file = files.emplace_back();
        file.folder = folder;
        file.name = name;
        file.Read();
    }
    if (std::string mistakes = Mistakes(files); !mistakes.empty())
        return mistakes;
    Ties ties(files);
    if (std::string mistakes = Mistakes(files); !mistakes.empty())
        return mistakes;

    read.clips = std::make_unique<DrawnClips>();
    DrawnClips &clips = *read.clips;
    std::vector<const Drawing *> rooms;
    for (const File &file : files)
        if (const Element *main = file.Main()) {
            const Drawing *drawing = read.mains[file.name] = clips.Clip(*main);
            if (file.name.starts_with("rooms/"))
                rooms.push_back(drawing);
        }
    for (const File &file : files)
        MakeClasses(file.root, clips);
    if (std::string mistakes = Mistakes(files); !mistakes.empty())
        return mistakes;

    table = std::move(read);
    for (const auto &drawing : clips.drawings)
        table.all.push_back(drawing.get());
    for (const Drawing *drawing : clips.withClass) // the first of a class stands for all
        table.classes.try_emplace(drawing->className, drawing);
    for (const Drawing *room : rooms)
        for (const Drawing::Child &child : room->children)
            if (child.drawing)
                table.classes.try_emplace(child.drawing->className, child.drawing);
    return "";
}

std::string Drawings::Check()
{
    for (const Drawing *drawing : table.all)
        for (int frame = 1; frame <= drawing->frameCount; frame++)
            drawing->OnFrame(frame);
    return Mistakes(table.files);
}

const Drawing *Drawings::Find(std::string_view className)
{
    auto found = table.classes.find(className);
    return found == table.classes.end() ? nullptr : found->second;
}

const Drawing *Drawings::InFile(std::string_view file)
{
    auto found = table.mains.find(file);
    return found == table.mains.end() ? nullptr : found->second;
}

const Drawing &Drawings::Root()
{
    if (const Drawing *root = InFile("screens/root.svg"))
        return *root;
    static const Drawing empty = [] {
        System::SayOnce("screens/root.svg: there is no drawing \"root\", so nothing is shown");
        return Drawing();
    }();
    return empty;
}

const std::vector<const Drawing *> &Drawings::All()
{
    return table.all;
}

int Drawing::LabelFrame(std::string_view label) const
{
    auto found = std::find_if(labels.begin(), labels.end(), [&](const Label &each) { return each.name == label; });
    return found == labels.end() ? 0 : found->frame;
}
