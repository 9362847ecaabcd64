#pragma once
#include "runtime/Geometry.h"
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// What the loader makes of the SVG files under art/. It is read once, never changed, and shared by all instances.

struct Paint
{
    struct Stop
    {
        double offset = 0;
        uint32_t rgb = 0;
        double opacity = 1;
    };
    struct Gradient
    {
        Matrix place;   // from its coordinates to the path's
        Point from, to; // linear: the line; radial: focus and centre
        double radius = 0;
        std::vector<Stop> stops;
    };
    enum class Kind
    {
        None,
        Plain,
        Linear,
        Radial
    };
    Kind kind = Kind::None;
    uint32_t rgb = 0;
    double opacity = 1;
    std::shared_ptr<const Gradient> gradient; // of the last two kinds
};

struct PathSteps
{
    enum class Kind : uint8_t
    {
        Move,
        Line,
        Curve, // cubic
        Close
    };
    std::vector<Kind> kinds;
    std::vector<Point> points; // a move or line has one; a curve two control points and its end
};

struct Path
{
    std::shared_ptr<const PathSteps> steps; // those of the file, which may be painted in many ways
    bool evenOdd = false;
    Paint fill;
    Paint line;
    double lineWidth = 0; // 0: no line
    enum class Cap
    {
        Butt,
        Round,
        Square
    } cap = Cap::Butt;
    enum class Join
    {
        Miter,
        Round,
        Bevel
    } join = Join::Miter;
    double miterLimit = 4;
    std::vector<double> dashes;
    double dashOffset = 0;

    // As polygons, for hit tests; closed ones end where they begin. Made when it is asked for: most paths are only painted.
    const std::vector<std::vector<Point>> &Outline() const;
    mutable std::vector<std::vector<Point>> outline;

    Rect Box(const Matrix &place, bool withLines) const;
};

struct Words
{
    enum class Anchor
    {
        Start,
        Middle,
        End
    };
    std::string text;    // Spanish: what is shown is asked for when it is measured or drawn
    std::string drawnIn; // the drawing, as "mcCuartoAbuela": each may have words of its own in other languages
    Point at;            // of the baseline, when there is no box
    Rect box;            // empty: one line at that point
    Anchor anchor = Anchor::Start;
    double size = 16;
    bool bold = false, italic = false;
    Paint fill;
};

// A piece of plain drawing: a path, words, or other pieces one above the other.
struct Picture
{
    struct Part
    {
        Matrix place;
        double opacity = 1;
        std::shared_ptr<const Picture> picture;
        std::shared_ptr<const Picture> clipPath; // in the picture's coordinates: only what lies inside is seen; none: everything
        bool operator==(const Part &) const = default;
    };
    std::vector<Part> parts; // these, or one of the others: paths and words take much more room
    std::unique_ptr<const Path> path;
    std::unique_ptr<const Words> words;
    Rect box, boxWithLines; // in its own coordinates; of words with a box: that box
    double spikes = 0;      // how far the pointed joins of its lines may reach beyond these boxes
    bool hasWords = false;  // somewhere inside: they change with the language, and those without a box are not in these boxes

    Rect Box(const Matrix &place, bool withLines) const; // turned pictures too are measured by what they draw
};

// How a child lies in its parent. Never skewed.
struct Placement
{
    double x = 0, y = 0, scaleX = 1, scaleY = 1, rotation = 0; // degrees, clockwise
    double alpha = 1;
    bool visible = true;
    bool operator==(const Placement &) const = default;
};

class ClipMaker;

struct Drawing
{
    enum class Kind : uint8_t
    {
        Clip,
        Shape, // plain drawing between two named children
        Text
    };
    // One object that the clip has on some of its frames; plain shapes share one for each place in the order.
    struct Child
    {
        std::string name;
        Kind kind = Kind::Clip;
        const Drawing *drawing = nullptr;        // clips
        std::shared_ptr<const Words> words;      // text fields
        std::shared_ptr<const Picture> clipPath; // in its own coordinates: it moves along
    };
    struct Placed
    {
        int child = 0; // index into children
        Placement place;
        std::shared_ptr<const Picture> picture; // shapes: what it shows on this frame
        bool operator==(const Placed &) const = default;
    };
    using Frame = std::vector<Placed>; // from the bottom up

    struct Label
    {
        std::string name;
        int frame = 1, last = 0; // up to the next label, when the drawing says nothing else
    };

    std::string className;
    std::string file; // for messages
    int number = 0;   // dense, from 0: for tables beside this one
    std::vector<Label> labels;
    std::vector<Label> scenes; // timeline scenes of the root, in order
    std::vector<Child> children;
    int frameCount = 1;
    std::shared_ptr<ClipMaker> maker; // of its frames; none: nothing is on them

    // What a frame shows is put together when it is first asked for. Neighbours that look alike share one list.
    const Frame &OnFrame(int frame) const;
    bool IsPlain() const { return children.empty() || children.front().kind == Kind::Shape; } // named children come first
    int LabelFrame(std::string_view label) const;                                             // 0 when there is none
};

namespace Drawings {
// Reads every drawing below a folder. An empty answer is success; else a line for each mistake, with file and element.
std::string Load(const std::string &folder);
// Puts every frame together, and answers the mistakes that only show there in the same way.
std::string Check();

const Drawing *Find(std::string_view className); // clips with a class of their own, and those directly in a room
const Drawing *InFile(std::string_view file);    // "rooms/mcCuartoCoco.svg": the clip that it is named after
const Drawing &Root();                           // screens/root.svg; without that file, an empty clip
const std::vector<const Drawing *> &All();       // by number
}
