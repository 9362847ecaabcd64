#include "runtime/Pictures.h"
#include "runtime/SvgPath.h"
#include <algorithm>
#include <cmath>
#include <filesystem>

namespace {
void Mix(size_t &hash, size_t value)
{
    hash = (hash ^ value) * 0x9e3779b97f4a7c15 + (hash >> 29);
}
void Mix(size_t &hash, double value)
{
    Mix(hash, std::hash<double>()(value));
}
}

const std::vector<std::vector<Point>> &Path::Outline() const
{
    if (outline.empty())
        outline = Svg::Outline(*steps);
    return outline;
}

Rect Path::Box(const Matrix &place, bool withLines) const
{
    double left = INFINITY, top = INFINITY, right = -INFINITY, bottom = -INFINITY;
    for (const std::vector<Point> &line : Outline())
        for (Point own : line) {
            const Point p = place(own);
            left = std::min(left, p.x), right = std::max(right, p.x);
            top = std::min(top, p.y), bottom = std::max(bottom, p.y);
        }
    if (left > right)
        return {};
    const double half = withLines ? lineWidth / 2 : 0;
    const double wider = half * std::hypot(place.a, place.c), higher = half * std::hypot(place.b, place.d);
    return {left - wider, top - higher, right + wider, bottom + higher};
}

Rect Picture::Box(const Matrix &place, bool withLines) const
{
    if (path && !place.IsUpright())
        return path->Box(place, withLines);
    if (!words && !place.IsUpright()) {
        Rect all;
        for (const Part &part : parts)
            all.Add(part.picture->Box(place * part.place, withLines));
        return all;
    }
    const Rect &own = withLines ? boxWithLines : box;
    return own == Rect{} ? Rect{} : place.BoxOf(own);
}

size_t Pictures::HashStyle::operator()(const Svg::Style &style) const
{
    size_t hash = style.fill.rgb;
    Mix(hash, size_t(style.line.rgb));
    Mix(hash, size_t(style.fill.gradient));
    Mix(hash, style.fillOpacity);
    Mix(hash, style.lineWidth);
    Mix(hash, style.size);
    return hash;
}

size_t Pictures::HashKey::operator()(const Key &key) const
{
    size_t hash = size_t(key.element);
    Mix(hash, size_t(key.style));
    return hash;
}

const Svg::Style *Pictures::PlainStyle()
{
    return &*styles.emplace().first;
}

const Svg::Style *Pictures::Inherit(const Svg::Style *outer, const Svg::Element &element)
{
    if (!element.style)
        return outer;
    Svg::Style style = *outer;
    element.style->ApplyTo(style);
    return &*styles.insert(std::move(style)).first;
}

Pictures::Shared Pictures::Inside(const Svg::Element &element, const Svg::Style *outer)
{
    auto [found, isNew] = drawn.try_emplace({&element, outer});
    if (!isNew)
        return found->second;
    Shared picture = Draw(element, outer);
    return drawn[{&element, outer}] = picture; // the table may have grown
}

Pictures::Shared Pictures::Draw(const Svg::Element &element, const Svg::Style *outer)
{
    if (element.tag == Svg::Tag::Text)
        return element.words->text.empty() ? nullptr : OfWords(MakeWords(element, outer));
    if (element.steps) {
        Svg::Style style = *outer;
        if (element.style)
            element.style->ApplyTo(style);
        return OfPath(element, style);
    }
    const Svg::Style *style = Inherit(outer, element);
    std::vector<Picture::Part> parts;
    if (element.target)
        AddElement(parts, *element.target, style, element.at);
    else
        for (const Svg::Element &child : element.children)
            AddElement(parts, child, style);
    return Group(std::move(parts));
}

void Pictures::AddElement(std::vector<Picture::Part> &parts, const Svg::Element &element, const Svg::Style *outer, Point offset)
{
    if (element.hidden || !element.IsDrawn())
        return;
    Matrix place = Matrix{1, 0, 0, 1, offset.x, offset.y} * element.transform;
    if (Shared picture = Inside(element, outer))
        Add(parts, {place, element.opacity, picture, ClipPath(element)});
}

Pictures::Shared Pictures::ClipPath(const Svg::Element &element)
{
    return element.clipPath ? Inside(*element.clipPath->second, PlainStyle()) : nullptr;
}

// A group with a single part in it is that part.
void Pictures::Add(std::vector<Picture::Part> &parts, Picture::Part part)
{
    if (part.picture->parts.size() == 1 && !part.clipPath) {
        const Picture::Part &only = part.picture->parts.front();
        part = {part.place * only.place, part.opacity * only.opacity, only.picture, only.clipPath};
    }
    parts.push_back(std::move(part));
}

Pictures::Shared Pictures::Group(std::vector<Picture::Part> parts)
{
    if (parts.empty())
        return nullptr;
    if (parts.size() == 1 && parts[0] == Picture::Part{{}, 1, parts[0].picture, nullptr})
        return parts[0].picture;

    size_t hash = parts.size();
    for (const Picture::Part &part : parts) {
        Mix(hash, size_t(part.picture.get()));
        Mix(hash, part.place.a);
        Mix(hash, part.place.b);
        Mix(hash, part.place.tx);
        Mix(hash, part.place.ty);
        Mix(hash, part.opacity);
    }
    auto [first, last] = groups.equal_range(hash);
    for (auto known = first; known != last; ++known)
        if (known->second->parts == parts)
            return known->second;

    auto picture = std::make_shared<Picture>();
    for (const Picture::Part &part : parts) {
        picture->box.Add(part.picture->Box(part.place, false));
        picture->boxWithLines.Add(part.picture->Box(part.place, true));
        picture->hasWords = picture->hasWords || part.picture->hasWords;
        picture->spikes = std::max(picture->spikes, part.picture->spikes * std::hypot(part.place.a, part.place.b));
    }
    parts.shrink_to_fit();
    picture->parts = std::move(parts);
    groups.emplace(hash, picture);
    return picture;
}

Pictures::Shared Pictures::OfPath(const Svg::Element &element, const Svg::Style &style)
{
    bool hasLine = !style.line.none && style.lineWidth > 0;
    if (style.fill.none && !hasLine)
        return nullptr;
    auto picture = std::make_shared<Picture>();
    Path path;
    path.steps = element.steps;
    path.evenOdd = style.evenOdd;
    Rect box = path.Box({}, false);
    path.fill = MakePaint(element, style.fill, style.fillOpacity, box);
    if (hasLine) {
        path.line = MakePaint(element, style.line, style.lineOpacity, box);
        path.lineWidth = style.lineWidth;
        path.cap = style.cap;
        path.join = style.join;
        path.miterLimit = style.miterLimit;
        path.dashes = style.dashes;
        path.dashOffset = style.dashOffset;
    }
    picture->box = box;
    picture->boxWithLines = path.Box({}, true);
    path.outline = {};
    if (hasLine && path.join == Path::Join::Miter)
        picture->spikes = path.lineWidth / 2 * (path.miterLimit - 1);
    picture->path = std::make_unique<Path>(std::move(path));
    return picture;
}

Words Pictures::MakeWords(const Svg::Element &element, const Svg::Style *outer)
{
    Svg::Style style = *outer;
    if (element.style)
        element.style->ApplyTo(style);
    if (!style.line.none)
        element.file->Complain(element, "words have no outline");
    Words words = *element.words;
    words.drawnIn = std::filesystem::path(element.file->name).stem();
    words.at = element.at;
    words.anchor = style.anchor;
    words.size = style.size;
    words.bold = style.bold;
    words.italic = style.italic;
    words.fill = MakePaint(element, style.fill, style.fillOpacity, words.box);
    return words;
}

Pictures::Shared Pictures::OfWords(Words words)
{
    auto picture = std::make_shared<Picture>();
    picture->box = picture->boxWithLines = words.box;
    picture->hasWords = true;
    picture->words = std::make_unique<Words>(std::move(words));
    return picture;
}

// What a gradient does not say itself, it takes from the one that its href names.
static Svg::Gradient WholeGradient(const Svg::Element &first)
{
    Svg::Gradient all;
    for (const Svg::Element *each = &first; each; each = each->target) {
        const Svg::Gradient &gradient = *each->gradient;
        if (!all.byBox)
            all.byBox = gradient.byBox;
        if (!all.transform)
            all.transform = gradient.transform;
        if (all.stops.empty())
            all.stops = gradient.stops;
        for (size_t i = 0; i < all.numbers.size() && each->tag == first.tag; i++)
            if (!all.numbers[i])
                all.numbers[i] = gradient.numbers[i];
    }
    return all;
}

Paint Pictures::MakePaint(const Svg::Element &element, const Svg::Ink &ink, double opacity, const Rect &box)
{
    Paint paint;
    if (ink.none)
        return paint;
    if (!ink.gradient) {
        paint.kind = Paint::Kind::Plain;
        paint.rgb = ink.rgb;
        paint.opacity = opacity;
        return paint;
    }

    const Svg::Element &first = *ink.gradient->second;
    Svg::Gradient all = WholeGradient(first);
    bool byBox = all.byBox.value_or(true), radial = first.tag == Svg::Tag::RadialGradient;
    auto number = [&](int i, double otherwise) {
        auto given = all.numbers[i];
        if (!byBox && (given ? given->percent : otherwise != 0))
            first.file->Complain(first, "with userSpaceOnUse every coordinate is given, and none in percent");
        return given ? given->number : otherwise;
    };
    paint.kind = radial ? Paint::Kind::Radial : Paint::Kind::Linear;
    auto gradient = std::make_shared<Paint::Gradient>();
    gradient->place = all.transform.value_or(Matrix{});
    if (byBox) {
        if (box.IsEmpty()) // nothing to measure by
        {
            if (element.tag == Svg::Tag::Text)
                element.file->Complain(element, "words without data-box need a gradient with userSpaceOnUse");
            return {};
        }
        gradient->place = Matrix{box.Width(), 0, 0, box.Height(), box.left, box.top} * gradient->place;
    }
    if (radial) {
        gradient->to = {number(0, .5), number(1, .5)};
        gradient->radius = number(2, .5);
        gradient->from = {all.numbers[3] ? number(3, 0) : gradient->to.x, all.numbers[4] ? number(4, 0) : gradient->to.y};
    } else {
        gradient->from = {number(0, 0), number(1, 0)};
        gradient->to = {number(2, 1), number(3, 0)};
    }
    for (Paint::Stop &stop : all.stops)
        stop.opacity *= opacity;
    gradient->stops = std::move(all.stops);
    paint.gradient = std::move(gradient);
    return paint;
}
