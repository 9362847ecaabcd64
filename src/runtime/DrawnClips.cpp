#include "runtime/DrawnClips.h"
#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <set>

namespace {
constexpr const char *languages[] = {"Spanish", "English", "Portugues", "Frances", "Aleman", "Italiano", "Ruso"};

Matrix Shift(Point by)
{
    return {1, 0, 0, 1, by.x, by.y};
}

// None when it is skewed. Mirrored things have a negative scaleX, unless they only stand on their head.
std::optional<Placement> PlacementOf(const Matrix &m)
{
    double x = std::hypot(m.a, m.b), y = std::hypot(m.c, m.d);
    if (std::abs(m.a * m.c + m.b * m.d) > 1e-6 * x * y)
        return {};
    Placement place{.x = m.tx, .y = m.ty};
    if (m.IsUpright() && (m.a > 0 || m.d > 0)) {
        place.scaleX = m.a, place.scaleY = m.d;
        return place;
    }
    auto tidy = [](double number) { return std::round(number * 1e9) / 1e9; };
    bool mirrored = m.a * m.d - m.b * m.c < 0;
    double angle = x == 0 ? std::atan2(-m.c, m.d) : mirrored ? std::atan2(-m.b, -m.a) : std::atan2(m.b, m.a);
    place.scaleX = tidy(mirrored ? -x : x);
    place.scaleY = tidy(y);
    place.rotation = x == 0 && y == 0 ? 0 : tidy(angle * 180 / std::numbers::pi);
    return place;
}
}

// Makes one clip: at first a tree of its pieces, and frame by frame, when somebody looks, what they show.
class ClipMaker
{
public:
    ClipMaker(DrawnClips &all, Drawing &drawing) : all(all), drawing(drawing) {}

    void Begin(const Svg::Element &element, bool used, const Svg::Style *style)
    {
        isRoom = element.file->name.starts_with("rooms/") && &element == element.file->Main();
        root = Plan(element, style, 1, false, true);
        if (element.tag == Svg::Tag::Text && !used)
            root.picture = Pictures::OfWords(FromOrigin(all.pictures.MakeWords(element, style)));
        root.hidden = false; // that is how it lies in its parent
        if (!used)
            root.element = nullptr, root.clipPath = nullptr; // and so are its transform, opacity and clip path

        CountFrames(element);
        constexpr int most = 20000; // minutes of play; more is a slip of the pen
        if (const int frames = std::max(frameCount, lastFrame); frames > most)
            return Complain(element, std::to_string(frames) + " frames are too many");
        changes.assign(std::max(frameCount, lastFrame) + 2, false);
        changes[1] = true;
        FindChanges(root, frameCount);
        AddShapes();
    }

    const Drawing::Frame &OnFrame(int number)
    {
        auto &known = frames[number];
        if (!known) {
            int first = number;
            while (!changes[first])
                --first;
            if (!frames[first])
                Compose(first);
            known = frames[first];
        }
        return *known;
    }

private:
    struct Piece
    {
        const Svg::Element *element = nullptr;            // its transform, opacity and animations; none: as it is
        const std::vector<Svg::Frames> *frames = nullptr; // none: those of what it lies in
        int start = 1;                                    // first frame of the nearest data-at
        int claim = 0;                                    // of several children of one name, the lowest has the frame
        int child = -1;
        bool hidden = false, holdsChildren = false;
        Matrix offset;                       // inside the transform
        const Svg::Element *still = nullptr; // plain drawing that never changes, and its style
        const Svg::Style *style = nullptr;
        Pictures::Shared picture, clipPath; // a picture of its own
        std::vector<Piece> inside;
    };
    // What a frame shows: a child, or a part of plain drawing.
    struct Item
    {
        const Piece *piece = nullptr;
        Placement place;
        Picture::Part part;
    };

    static void Complain(const Svg::Element &element, const std::string &mistake) { element.file->Complain(element, mistake); }

    void CountFrames(const Svg::Element &element)
    {
        int given = element.clip ? element.clip->frameCount : 0;
        if (element.clip)
            drawing.labels = element.clip->labels, drawing.scenes = element.clip->scenes;
        if (element.tag == Svg::Tag::Text)
            for (const char *language : languages)
                drawing.labels.push_back({language, int(drawing.labels.size()) + 1});
        frameCount = std::max(given, 1);
        for (auto *labels : {&drawing.labels, &drawing.scenes})
            for (const Drawing::Label &label : *labels)
                if (!given)
                    frameCount = std::max(frameCount, label.frame);
                else if (label.frame > frameCount)
                    Complain(element, "\"" + label.name + "\" lies on frame " + std::to_string(label.frame) + ", beyond the end");
        if (!given)
            frameCount = std::max(frameCount, lastFrame);
        else if (lastFrame > frameCount)
            Complain(*lastPiece,
                     "stands on frame " + std::to_string(lastFrame) + " of a clip that ends at " + std::to_string(frameCount));
        for (Drawing::Label &label : drawing.labels) {
            int last = frameCount;
            for (const Drawing::Label &other : drawing.labels)
                if (other.frame > label.frame)
                    last = std::min(last, other.frame - 1);
            if (label.last > last)
                Complain(element, "\"" + label.name + "\" ends on frame " + std::to_string(label.last) +
                                      ", beyond its last frame " + std::to_string(last));
            if (!label.last)
                label.last = last;
        }
    }

    // What a use points to leaves its own name, frames and visibility behind: they say how it lies where it is drawn.
    Piece Plan(const Svg::Element &element, const Svg::Style *style, int start, bool timed, bool target)
    {
        Piece piece;
        piece.element = &element;
        piece.hidden = element.hidden;
        piece.clipPath = all.pictures.ClipPath(element);
        piece.start = start;
        if (!target && !element.frames.empty()) {
            piece.frames = &element.frames;
            piece.start = element.frames.front().first;
            for (const Svg::Frames &frames : element.frames)
                if (frames.last > lastFrame)
                    lastFrame = frames.last, lastPiece = &element;
        }
        piece.claim = piece.frames ? 0 : timed ? 1 : 2;
        timed = timed || piece.frames;

        if (!target && !element.name.empty()) {
            if (element.tag == Svg::Tag::Use)
                piece.offset = Shift(element.at), piece.hidden = piece.hidden || element.target->hidden;
            else if (element.tag == Svg::Tag::Text)
                piece.offset =
                    Shift(element.words->box.IsEmpty() ? element.at : Point{element.words->box.left, element.words->box.top});
            CutAt(piece);
            piece.child = Child(element, style, piece);
            piece.holdsChildren = true;
            return piece;
        }
        if (!element.stirs) {
            piece.still = &element, piece.style = style;
            return piece;
        }
        style = all.pictures.Inherit(style, element);
        if (element.target) {
            piece.offset = Shift(element.at);
            CutAt(piece);
            piece.inside.push_back(Plan(*element.target, style, piece.start, timed, true));
        } else
            for (const Svg::Element &child : element.children)
                if (child.IsDrawn())
                    piece.inside.push_back(Plan(child, style, piece.start, timed, false));
        piece.inside.shrink_to_fit();
        piece.holdsChildren =
            std::any_of(piece.inside.begin(), piece.inside.end(), [](const Piece &each) { return each.holdsChildren; });
        return piece;
    }

    // x and y move what is inside, not its clip path.
    void CutAt(Piece &piece)
    {
        if (piece.clipPath)
            piece.clipPath = all.pictures.Group({{*piece.offset.Inverse(), 1, piece.clipPath, nullptr}});
    }

    // Most frames of a long clip are like the one before.
    void FindChanges(const Piece &piece, int last)
    {
        if (piece.holdsChildren && piece.child < 0 && piece.clipPath)
            Complain(*piece.element, "a clip path lies on plain drawing or on a named clip");
        if (piece.frames) {
            int end = 1;
            for (const Svg::Frames &each : *piece.frames) {
                changes[each.first] = changes[each.last + 1] = true;
                end = std::max(end, each.last);
            }
            last = std::min(last, end);
        }
        if (piece.element)
            for (const Svg::Animation &animation : piece.element->animations)
                for (int i = piece.start;
                     i <= last && i - piece.start < animation.begin + animation.length * animation.repeats + 1; i++)
                    changes[i] = true;
        for (const Piece &each : piece.inside)
            FindChanges(each, last);
    }

    // Plain drawing between two named children is one shape: so many are enough on any frame.
    void AddShapes()
    {
        firstShape = int(drawing.children.size());
        int named = 0, plain = 0;
        CountPieces(root, named, plain);
        for (int i = 0; i < std::min(named + 1, plain); i++)
            drawing.children.emplace_back().kind = Drawing::Kind::Shape;
    }

    static void CountPieces(const Piece &piece, int &named, int &plain)
    {
        if (piece.child >= 0)
            ++named;
        else if (!piece.holdsChildren)
            ++plain;
        else
            for (const Piece &each : piece.inside)
                CountPieces(each, named, plain);
    }

    // Uses of one name and one href are one object.
    int Child(const Svg::Element &element, const Svg::Style *style, const Piece &piece)
    {
        bool used = element.tag == Svg::Tag::Use;
        const Svg::Element &inner = used ? *element.target : element;
        auto [known, isNew] = children.try_emplace({element.name, &inner, used}, int(drawing.children.size()));
        if (!isNew)
            return known->second;
        int child = known->second;
        Drawing::Child &made = drawing.children.emplace_back();
        made.name = element.name;
        made.clipPath = piece.clipPath;
        names.resize(drawing.children.size());
        names[child] = nameNumbers.try_emplace(element.name, int(nameNumbers.size())).first->second;
        if (element.tag == Svg::Tag::Text && element.name.starts_with("txt")) {
            made.kind = Drawing::Kind::Text;
            made.words = std::make_shared<Words>(FromOrigin(all.pictures.MakeWords(element, style)));
        } else {
            if (used)
                style = all.pictures.Inherit(style, element);
            made.drawing = all.Clip(inner, used, element.name, style);
        }
        return child;
    }

    static Words FromOrigin(Words words)
    {
        words.at = {};
        words.box = {0, 0, words.box.Width(), words.box.Height()};
        return words;
    }

    void Show(const Piece &piece, const Matrix &outer, double opacity, bool hidden, std::vector<Item> &items)
    {
        if (piece.frames && std::none_of(piece.frames->begin(), piece.frames->end(),
                                         [&](const Svg::Frames &each) { return frame >= each.first && frame <= each.last; }))
            return;
        hidden = hidden || piece.hidden;
        Matrix place = outer;
        double own = 1;
        if (piece.element) {
            Matrix transform = piece.element->transform;
            own = piece.element->opacity;
            if (frameCount > 1)
                Animate(piece, transform, own);
            place = outer * transform * piece.offset;
        }

        if (piece.child >= 0) {
            auto placement = PlacementOf(place);
            if (!placement)
                Complain(*piece.element,
                         "is skewed: named things, and what they lie in, are only moved, turned, scaled and mirrored");
            Item item{&piece, placement.value_or(Placement{}), {}};
            item.place.alpha = opacity * own;
            item.place.visible = !hidden;
            items.push_back(std::move(item));
        } else if (piece.holdsChildren)
            for (const Piece &each : piece.inside)
                Show(each, place, opacity * own, hidden, items);
        else if (!hidden)
            if (Pictures::Shared picture = PictureOf(piece)) {
                std::vector<Picture::Part> part;
                Pictures::Add(part, {place, opacity * own, picture, piece.clipPath});
                items.push_back({&piece, {}, std::move(part[0])});
            }
    }

    Pictures::Shared PictureOf(const Piece &piece)
    {
        if (piece.picture)
            return piece.picture;
        if (piece.still)
            return all.pictures.Inside(*piece.still, piece.style);
        // What changes fades as a whole.
        std::vector<Item> items;
        for (const Piece &each : piece.inside)
            Show(each, {}, 1, false, items);
        std::vector<Picture::Part> parts;
        for (Item &item : items)
            parts.push_back(std::move(item.part));
        return all.pictures.Group(std::move(parts));
    }

    void Animate(const Piece &piece, Matrix &transform, double &opacity)
    {
        for (const Svg::Animation &animation : piece.element->animations) {
            if (frame - piece.start < animation.begin)
                continue;
            auto now = animation.At(frame - piece.start);
            if (!animation.move)
                opacity = now[0];
            else if (Matrix moved = Svg::Move{*animation.move, now}.AsMatrix(); animation.adds)
                transform = transform * moved;
            else
                transform = moved;
        }
    }

    void Compose(int number)
    {
        frame = number;
        std::vector<Item> items;
        Show(root, {}, 1, false, items);
        Drawing::Frame now = Arrange(items);
        const auto &before = frames[frame - 1];
        frames[frame] = before && *before == now ? before : std::make_shared<Drawing::Frame>(std::move(now));
    }

    Drawing::Frame Arrange(std::vector<Item> &items)
    {
        // A child that names no frames is there when no other of its name is.
        claims.assign(nameNumbers.size(), {});
        for (const Item &item : items)
            if (int child = item.piece->child; child >= 0)
                claims[names[child]].best = std::min(claims[names[child]].best, item.piece->claim);

        Drawing::Frame shown;
        std::vector<Picture::Part> plain;
        const Piece *first = nullptr;
        int shapes = 0;
        auto finish = [&] {
            if (Pictures::Shared picture = all.pictures.Group(std::move(plain))) {
                if (isRoom && !shown.empty())
                    Complain(*first->element, "only the backdrop lies directly in a room without a name");
                shown.push_back({firstShape + shapes++, {}, picture});
            }
            plain.clear();
        };
        for (Item &item : items) {
            int child = item.piece->child;
            if (child < 0) {
                if (plain.empty())
                    first = item.piece;
                plain.push_back(std::move(item.part));
                continue;
            }
            Claim &claim = claims[names[child]];
            if (item.piece->claim > claim.best)
                continue;
            if (claim.taken && doubles.insert(item.piece).second)
                Complain(*item.piece->element, "another of that name stands on frame " + std::to_string(frame));
            claim.taken = true;
            finish();
            shown.push_back({child, item.place, nullptr});
        }
        finish();
        return shown;
    }

    DrawnClips &all;
    Drawing &drawing;
    Piece root;
    bool isRoom = false;
    int frame = 1, &frameCount = drawing.frameCount;
    std::vector<bool> changes;                                             // by frame
    std::unordered_map<int, std::shared_ptr<const Drawing::Frame>> frames; // those at which somebody has looked
    int lastFrame = 1;                                                     // the highest in a data-at, and where
    const Svg::Element *lastPiece = nullptr;
    std::map<std::tuple<std::string, const Svg::Element *, bool>, int> children;
    std::map<std::string, int> nameNumbers;
    std::vector<int> names; // of each child
    int firstShape = 0;     // of the children that are plain shapes, from the bottom up
    struct Claim
    {
        int best = 3;
        bool taken = false;
    };
    std::vector<Claim> claims;       // of each name, on this frame
    std::set<const Piece *> doubles; // already complained about
};

const Drawing *DrawnClips::Clip(const Svg::Element &element, bool used, const std::string &instanceName, const Svg::Style *style)
{
    bool hasClass = element.clip && !element.clip->className.empty();
    const std::string &className = hasClass ? element.clip->className : instanceName;
    used = used && (element.transform != Matrix{} || element.opacity != 1 || element.clipPath || !element.animations.empty() ||
                    element.tag == Svg::Tag::Text);
    for (const Made &each : made[&element])
        if (each.style == style && each.className == className && each.used == used)
            return each.drawing;

    Drawing &drawing = *drawings.emplace_back(std::make_unique<Drawing>());
    made[&element].push_back({style, className, used, &drawing});
    drawing.number = int(drawings.size()) - 1;
    drawing.className = className;
    drawing.file = element.file->name;
    if (hasClass)
        withClass.push_back(&drawing);
    drawing.maker = std::make_shared<ClipMaker>(*this, drawing);
    drawing.maker->Begin(element, used, style);
    return &drawing;
}

const Drawing *DrawnClips::Clip(const Svg::Element &element)
{
    return Clip(element, element.name.empty(), element.name.empty() ? element.id : element.name, pictures.PlainStyle());
}

const Drawing::Frame &Drawing::OnFrame(int frame) const
{
    static const Frame empty;
    return maker ? maker->OnFrame(frame) : empty;
}
