#include "runtime/Painter.h"
#include "runtime/Brush.h"
#include "runtime/Stage.h"
#include <algorithm>
#include <cmath>
#include <memory>
#include <optional>
#include <unordered_map>
#include <utility>

namespace {
// A picture kept for a part of the window. Together they may take as much as so many windows; what finds no room is painted anew
// each time. A lose picture needs most: the room below it is to be there again at once.
constexpr double WindowsOfSheets = 5.5;
size_t takenBySheets = 0;
size_t SizeOf(cairo_surface_t *sheet)
{
    return size_t(cairo_image_surface_get_stride(sheet)) * cairo_image_surface_get_height(sheet);
}
struct FreeSheet
{
    void operator()(cairo_surface_t *sheet) const
    {
        takenBySheets -= SizeOf(sheet);
        cairo_surface_destroy(sheet);
    }
};
using Sheet = std::unique_ptr<cairo_surface_t, FreeSheet>;

// The stage written down: what is to be painted, from the bottom up. Comparing it with the last list tells what to paint anew.
// A group is followed by its contents, these by its mask.
struct Item
{
    enum class What : uint8_t
    {
        Shape,
        Lines, // drawn by code
        Field,
        Faint, // this one and the rest are groups: shown as one through an opacity ...
        Masked,
        Cut, // by a clip path of the drawing
        Glowing
    };
    const Clip *clip = nullptr;
    What what = What::Shape;
    bool inMask = false;
    Matrix place; // to pixels
    const Picture *picture = nullptr;
    uint64_t revision = 0; // of what changes in place
    std::string words;     // as shown: they change with the language
    int length = 1;        // with all that belongs to it
    int mask = 0;          // where its mask begins, counted from itself
    Rect box;              // whole pixels, none beyond the stage
    double opacity = 1;

    int before = -1; // its place in the last list, if all but its opacity is as it was
    int rest = 0;    // how often it was painted since it changed
    Sheet sheet;     // it alone, in full opacity

    bool ShowsSame(const Item &other) const
    {
        return place == other.place && picture == other.picture && revision == other.revision && words == other.words &&
               length == other.length && mask == other.mask && box == other.box;
    }
};

// What moves is not worth a sheet; what is new on the stage mostly stays as it is. Masks are plain, and much larger than what
// they leave to be seen.
constexpr int RestBeforeKeeping = 4;

struct Key
{
    const Clip *clip;
    Item::What what;
    bool inMask;
    bool operator==(const Key &) const = default;
};
struct KeyHash
{
    size_t operator()(const Key &key) const
    {
        return std::hash<const void *>()(key.clip) * 31 + size_t(key.what) * 2 + key.inMask;
    }
};

struct View // where the stage lies in the window
{
    int width = 0, height = 0;
    double scale = 0;
    Rect stage; // whole pixels
    Matrix toPixels;
};

View view;
uint64_t shownRevision = 0;
std::vector<Item> items;
size_t lowestSeen = 0; // what lies below is hidden, but keeps its sheets for the time when it is seen again
std::vector<Rect> repainted;
int openGroups = 0; // while the list is written

View ViewOf(int width, int height)
{
    View view{width, height, std::min(width / Stage::Width, height / Stage::Height)};
    double across = std::round(Stage::Width * view.scale), down = std::round(Stage::Height * view.scale);
    double left = std::floor((width - across) / 2), top = std::floor((height - down) / 2);
    view.stage = {left, top, left + across, top + down};
    view.toPixels = {view.scale, 0, 0, view.scale, left, top};
    return view;
}

Rect Common(const Rect &one, const Rect &other)
{
    return {std::max(one.left, other.left), std::max(one.top, other.top), std::min(one.right, other.right),
            std::min(one.bottom, other.bottom)};
}

// --- writing the list

void Add(Item item, const Rect &reach)
{
    item.box = Common(view.stage, Brush::Pixels(item.place, reach));
    if (!item.box.IsEmpty())
        items.push_back(std::move(item));
}

bool IsOpaqueRectangle(const Picture &picture)
{
    constexpr size_t corners = 4;
    if (!picture.path)
        return false;
    const auto &[kinds, points] = *picture.path->steps;
    if (points.size() != corners || kinds.size() != corners + 1 || kinds.back() != PathSteps::Kind::Close)
        return false;
    const Paint &fill = picture.path->fill;
    if ((fill.kind != Paint::Kind::Plain && fill.kind != Paint::Kind::Linear) || fill.opacity < 1)
        return false;
    auto isClear = [](const Paint::Stop &stop) { return stop.opacity < 1; };
    if (fill.gradient && std::any_of(fill.gradient->stops.begin(), fill.gradient->stops.end(), isClear))
        return false;
    for (size_t i = 0; i < corners; ++i) {
        const Point from = points[i], to = points[(i + 1) % corners];
        if (from.x != to.x && from.y != to.y)
            return false;
    }
    return true;
}

// Nothing below it is seen: it holds an opaque rectangle as large as the stage.
bool Covers(const Picture &picture, const Matrix &place)
{
    const Rect box = place.BoxOf(picture.box), &stage = view.stage;
    if (box.left > stage.left || box.top > stage.top || box.right < stage.right || box.bottom < stage.bottom)
        return false;
    return (place.IsUpright() && IsOpaqueRectangle(picture)) ||
           std::any_of(picture.parts.begin(), picture.parts.end(), [&](const Picture::Part &part) {
               return part.opacity == 1 && !part.clipPath && Covers(*part.picture, place * part.place);
           });
}

void AddPicture(const Clip &clip, Item::What what, const Picture &picture, const Matrix &place, bool inMask)
{
    if (!inMask && picture.path && picture.path->fill.opacity == 0 && picture.path->lineWidth == 0)
        return; // it is only there to be tapped
    if (!inMask && openGroups == 0 && Covers(picture, place))
        lowestSeen = items.size();
    Add({.clip = &clip,
         .what = what,
         .inMask = inMask,
         .place = place,
         .picture = &picture,
         .revision = what == Item::What::Lines ? clip.Revision() : 0,
         .words = Brush::WordsIn(picture)},
        Brush::Reach(picture));
}

size_t Open(const Clip &clip, Item::What what)
{
    ++openGroups;
    items.push_back({.clip = &clip, .what = what, .revision = what == Item::What::Glowing ? clip.Revision() : 0});
    return items.size() - 1;
}

Rect BoxOf(size_t first, size_t end)
{
    Rect box;
    for (; first < end; first += items[first].length)
        box.Add(items[first].box);
    return box;
}

void Close(size_t number)
{
    --openGroups;
    Item &group = items[number];
    group.length = int(items.size() - number);
    group.box = BoxOf(number + 1, group.mask ? number + group.mask : items.size());
    if (group.mask)
        group.box = Common(group.box, BoxOf(number + group.mask, items.size()));
    if (group.what == Item::What::Glowing) {
        const Clip::Glow &glow = *group.clip->Filter();
        double margin = std::ceil(std::max(glow.blurX, glow.blurY) * glow.quality * view.scale / 2) + 1;
        group.box = Common(
            view.stage, {group.box.left - margin, group.box.top - margin, group.box.right + margin, group.box.bottom + margin});
    }
    if (group.box.IsEmpty())
        items.resize(number);
}

void ListContents(const Clip &clip, const Matrix &place, bool inMask);

void List(const Clip &clip, const Matrix &around, bool inMask)
{
    // A mask is not drawn itself, and counts in full where it masks.
    if (!clip.Visible() || (!inMask && (clip.Alpha() <= 0 || clip.Masks())))
        return;
    Matrix place = around * clip.Place();
    if (inMask)
        return ListContents(clip, place, inMask);

    std::optional<size_t> faint, masked, cut, glowing;
    if (clip.Alpha() < 1)
        faint = Open(clip, Item::What::Faint);
    if (clip.Mask())
        masked = Open(clip, Item::What::Masked);
    if (clip.ClipPath())
        cut = Open(clip, Item::What::Cut);
    if (clip.Filter())
        glowing = Open(clip, Item::What::Glowing);
    ListContents(clip, place, inMask);
    if (glowing)
        Close(*glowing);
    if (cut) {
        items[*cut].mask = int(items.size() - *cut);
        AddPicture(clip, Item::What::Shape, *clip.ClipPath(), place, true);
        Close(*cut);
    }
    if (masked) {
        items[*masked].mask = int(items.size() - *masked);
        ListContents(*clip.Mask(), view.toPixels * Geometry::ToStage(*clip.Mask()), true);
        Close(*masked);
    }
    if (faint) {
        items[*faint].opacity = clip.Alpha();
        Close(*faint);
        if (size_t only = *faint + 1; only < items.size() && only + items[only].length == items.size()) {
            items[only].opacity *= clip.Alpha();
            items.erase(items.begin() + long(*faint));
        }
    }
}

void ListContents(const Clip &clip, const Matrix &place, bool inMask)
{
    double size = place.a * place.d - place.b * place.c;
    if (size == 0 || !std::isfinite(size))
        return;
    if (const Picture *lines = clip.Lines())
        AddPicture(clip, Item::What::Lines, *lines, place, inMask);
    if (const Picture *shape = clip.Shown())
        AddPicture(clip, Item::What::Shape, *shape, place, inMask);
    if (clip.TextField())
        Add({.clip = &clip,
             .what = Item::What::Field,
             .inMask = inMask,
             .place = place,
             .revision = clip.Revision(),
             .words = clip.FieldText()},
            Brush::ReachOfField(clip));
    for (const bool last : {false, true})
        for (const Clip *child : clip.Children())
            if (child->PaintedLast() == last)
                List(*child, place, inMask);
}

// --- comparing it with the last one

void TakeOver(std::vector<Item> &last, size_t lowestSeenLast)
{
    std::unordered_map<Key, int, KeyHash> places;
    places.reserve(last.size());
    for (size_t i = 0; i < last.size(); ++i)
        places.emplace(Key{last[i].clip, last[i].what, last[i].inMask}, int(i));
    const auto placeOf = [&](const Item &item) {
        const auto found = places.find({item.clip, item.what, item.inMask});
        return found == places.end() ? -1 : found->second;
    };

    // The backdrop stood still and is elsewhere at a stroke: the room is seen from nearer, and all of it will rest again.
    const int backdrop = lowestSeen < items.size() ? placeOf(items[lowestSeen]) : -1;
    const bool isCut = backdrop >= 0 && last[backdrop].before >= 0 && !items[lowestSeen].ShowsSame(last[backdrop]);

    for (int i = int(items.size()) - 1; i >= 0; --i) // contents before their group
    {
        Item &item = items[i];
        const int place = placeOf(item);
        bool same = place >= 0 && item.ShowsSame(last[place]);
        for (int part = 1; part < item.length && same; ++part)
            same = items[i + part].before == place + part && items[i + part].opacity == last[place + part].opacity;
        if (same) {
            item.before = place;
            item.rest = place < int(lowestSeenLast) ? RestBeforeKeeping : last[place].rest; // it may have been hidden so far
            item.sheet = std::move(last[place].sheet);
        } else
            item.rest = place < 0 || isCut ? RestBeforeKeeping : 0;
    }
}

// Areas that are painted one by one; close ones are painted as one.
void AddArea(std::vector<Rect> &areas, Rect area)
{
    auto size = [](const Rect &rect) { return rect.Width() * rect.Height(); };
    for (size_t i = 0; i < areas.size();) {
        Rect both = areas[i];
        both.Add(area);
        if (size(both) > (size(areas[i]) + size(area)) * 1.2 && areas.size() < 16) {
            ++i;
            continue;
        }
        area = both;
        areas.erase(areas.begin() + long(i));
        i = 0;
    }
    areas.push_back(area);
}

std::vector<Rect> Differences(const std::vector<Item> &last, size_t lowestSeenLast)
{
    std::vector<Rect> areas;
    std::vector<bool> gone(last.size());
    for (size_t i = lowestSeenLast; i < last.size(); i += last[i].length)
        gone[i] = true;
    int highest = -1; // what has come to lie below something that was below it has changed too
    for (size_t i = lowestSeen; i < items.size(); i += items[i].length) {
        const Item &item = items[i];
        if (item.before > highest && gone[item.before] && item.opacity == last[item.before].opacity) {
            highest = item.before;
            gone[item.before] = false;
        } else
            AddArea(areas, item.box);
    }
    for (size_t i = 0; i < last.size(); ++i)
        if (gone[i])
            AddArea(areas, last[i].box);
    return areas;
}

// --- painting

void Paint(cairo_t *canvas, Item &item, const Rect &area);

void PaintAll(cairo_t *canvas, Item *first, const Item *end, const Rect &area)
{
    for (; first < end; first += first->length)
        Paint(canvas, *first, area);
}

template <class Contents> Sheet PaintSheet(const Rect &box, Contents paint)
{
    Sheet sheet(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(box.Width()), int(box.Height())));
    takenBySheets += SizeOf(sheet.get());
    cairo_surface_set_device_offset(sheet.get(), -box.left, -box.top);
    cairo_t *canvas = cairo_create(sheet.get());
    paint(canvas);
    cairo_destroy(canvas);
    return sheet;
}

void PaintAnew(cairo_t *canvas, Item &item, const Rect &area)
{
    Item *contents = &item + 1, *end = &item + item.length, *mask = item.mask ? &item + item.mask : end;
    switch (item.what) {
    case Item::What::Shape:
    case Item::What::Lines:
    case Item::What::Field: {
        cairo_matrix_t place{item.place.a, item.place.b, item.place.c, item.place.d, item.place.tx, item.place.ty};
        cairo_set_matrix(canvas, &place);
        if (item.picture)
            Brush::Paint(canvas, *item.picture, item.inMask ? Brush::Ink::Solid : Brush::Ink::Own);
        else
            Brush::PaintField(canvas, *item.clip);
        break;
    }
    case Item::What::Faint:
        PaintAll(canvas, contents, end, area);
        break;
    case Item::What::Masked:
    case Item::What::Cut:
        cairo_push_group(canvas);
        PaintAll(canvas, contents, mask, area);
        Brush::PopMasked(canvas, [&] { PaintAll(canvas, mask, end, area); });
        break;
    case Item::What::Glowing: {
        Sheet sheet = PaintSheet(item.box, [&](cairo_t *own) { PaintAll(own, contents, end, item.box); });
        Brush::AddGlow(sheet.get(), *item.clip->Filter(), view.scale);
        cairo_set_source_surface(canvas, sheet.get(), 0, 0);
        cairo_paint(canvas);
        break;
    }
    }
}

// Painting it takes no longer than copying a sheet: plain colours, and few corners for so many pixels.
bool IsQuick(const Picture &picture, double &corners)
{
    if (picture.path)
        corners -= double(picture.path->steps->points.size());
    return corners >= 0 && !picture.words && !(picture.path && picture.path->fill.gradient) &&
           std::all_of(picture.parts.begin(), picture.parts.end(),
                       [&](const Picture::Part &part) { return !part.clipPath && IsQuick(*part.picture, corners); });
}

bool IsQuick(const Item &item)
{
    constexpr double pixelsForCorner = 8000;
    double corners = item.box.Width() * item.box.Height() / pixelsForCorner;
    return item.picture && item.opacity == 1 && IsQuick(*item.picture, corners);
}

// What is hidden gives up its sheets for what is seen; the lowest last, as backdrops take longest to paint.
bool HasRoomForSheet(const Rect &box)
{
    const size_t most = size_t(WindowsOfSheets * view.width * view.height) * 4, wanted = size_t(box.Width() * box.Height()) * 4;
    for (size_t hidden = lowestSeen; hidden > 0 && takenBySheets + wanted > most;)
        items[--hidden].sheet.reset();
    return takenBySheets + wanted <= most;
}

void Paint(cairo_t *canvas, Item &item, const Rect &area)
{
    if (!item.box.Overlaps(area))
        return;
    if (!item.sheet && !item.inMask && !IsQuick(item) && item.rest++ >= RestBeforeKeeping && HasRoomForSheet(item.box))
        item.sheet = PaintSheet(item.box, [&](cairo_t *own) { PaintAnew(own, item, item.box); });
    if (item.sheet) {
        cairo_set_source_surface(canvas, item.sheet.get(), 0, 0);
        return cairo_paint_with_alpha(canvas, item.opacity);
    }
    cairo_save(canvas);
    cairo_rectangle(canvas, item.box.left, item.box.top, item.box.Width(), item.box.Height());
    cairo_clip(canvas);
    if (item.opacity < 1)
        cairo_push_group(canvas);
    PaintAnew(canvas, item, area);
    if (item.opacity < 1)
        Brush::PopFaint(canvas, item.opacity);
    cairo_restore(canvas);
}
}

const Image &Painter::Paint(int width, int height)
{
    static Image image;
    bool resized = image.width != width || image.height != height;
    if (resized)
        image = {width, height, std::vector<uint32_t>(size_t(width) * height)};
    PaintOn(image.pixels.data(), width, height, resized);
    return image;
}

void Painter::PaintOn(uint32_t *pixels, int width, int height, bool anew)
{
    if (view.width != width || view.height != height) {
        view = ViewOf(width, height);
        items.clear();
        anew = true;
    }
    if (anew)
        std::fill_n(pixels, size_t(width) * height, 0xff000000);
    std::vector<Item> last = std::move(items);
    items.clear();
    const size_t lowestSeenLast = std::exchange(lowestSeen, 0);
    shownRevision = Stage::Top().Revision();
    ListContents(Stage::Top(), view.toPixels, false);
    TakeOver(last, lowestSeenLast);
    repainted = anew ? std::vector{view.stage} : Differences(last, lowestSeenLast);
    last.clear(); // frees sheets that are no longer shown before new ones are made

    cairo_surface_t *surface = cairo_image_surface_create_for_data(reinterpret_cast<unsigned char *>(pixels), CAIRO_FORMAT_ARGB32,
                                                                   width, height, width * 4);
    cairo_t *canvas = cairo_create(surface);
    for (const Rect &area : repainted) {
        cairo_save(canvas);
        cairo_rectangle(canvas, area.left, area.top, area.Width(), area.Height());
        cairo_clip(canvas);
        cairo_set_source_rgb(canvas, 0, 0, 0);
        cairo_paint(canvas);
        PaintAll(canvas, items.data() + lowestSeen, items.data() + items.size(), area);
        cairo_restore(canvas);
    }
    cairo_destroy(canvas);
    cairo_surface_destroy(surface);
    if (anew)
        repainted = {{0, 0, double(width), double(height)}};
}

const std::vector<Rect> &Painter::Repainted()
{
    return repainted;
}

bool Painter::Changed(int width, int height)
{
    return view.width != width || view.height != height || Stage::Top().Revision() != shownRevision;
}

Point Painter::ToStage(int width, int height, Point pixel)
{
    return ViewOf(width, height).toPixels.Inverse().value_or(Matrix())(pixel);
}
