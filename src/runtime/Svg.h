#pragma once
#include "runtime/Drawing.h"
#include <array>
#include <filesystem>
#include <optional>
#include <unordered_map>

// SVG files as the loader reads them: every attribute understood and checked, nothing put together yet.
// Only the loader's own files include this.
namespace Svg {
struct Element;
// What elements refer to: by "id", or by "other.svg#id". It is filled in when the element is read, or the files are tied.
using Ids = std::unordered_map<std::string, Element *>;

enum class Tag : uint8_t
{
    Svg,
    Defs,
    G, // from here to Text: what is drawn
    Use,
    Path,
    Rect,
    Circle,
    Ellipse,
    Line,
    Polyline,
    Polygon,
    Text,
    LinearGradient,
    RadialGradient,
    Stop,
    ClipPath,
    Animate,
    AnimateTransform
};

// What an area or a line is painted with.
struct Ink
{
    bool none = false;
    uint32_t rgb = 0;
    Ids::value_type *gradient = nullptr;
    bool operator==(const Ink &) const = default;
};

// The attributes that pass on to all that lies inside.
struct Style
{
    Ink fill, line{.none = true};
    double fillOpacity = 1, lineOpacity = 1;
    bool evenOdd = false;
    double lineWidth = 1, miterLimit = 4, dashOffset = 0;
    std::vector<double> dashes;
    Path::Cap cap = Path::Cap::Butt;
    Path::Join join = Path::Join::Miter;
    double size = 16;
    bool bold = false, italic = false;
    Words::Anchor anchor = Words::Anchor::Start;
    bool operator==(const Style &) const = default;
};

struct StyleChange
{
    uint32_t set = 0; // a bit for each row of the table of style attributes
    Style values;
    void ApplyTo(Style &style) const;
};

// One step of a transform that can be animated: its function and the numbers in brackets.
struct Move
{
    enum class Kind : uint8_t
    {
        Translate,
        Scale,
        Rotate,
        SkewX,
        SkewY
    };
    Kind kind = Kind::Translate;
    std::array<double, 3> numbers{};
    Matrix AsMatrix() const;
};

// Its times are counted in frames.
struct Animation
{
    std::optional<Move::Kind> move; // none: the opacity
    bool adds = false;              // to the transform, which it replaces otherwise
    double begin = 0, length = 0, repeats = 1;
    std::vector<double> times; // of each value, 0 to 1
    std::vector<std::array<double, 3>> values;

    std::array<double, 3> At(double frame) const; // counted from its time 0
};

struct Frames
{
    int first = 1, last = 1;
    bool operator==(const Frames &) const = default;
};

struct Gradient
{
    std::optional<bool> byBox; // its numbers are parts of the box of what is painted
    std::optional<Matrix> transform;
    struct Coordinate
    {
        double number = 0;
        bool percent = false;
    };
    std::array<std::optional<Coordinate>, 5> numbers; // x1 y1 x2 y2, or cx cy r fx fy
    std::vector<Paint::Stop> stops;
};

struct File;

struct Element
{
    File *file = nullptr;
    int offset = 0; // in its file
    Tag tag = Tag::G;
    bool hidden = false;
    std::string id, name;

    Matrix transform;
    Point at; // x and y of uses and texts
    double opacity = 1;
    std::vector<Frames> frames; // in rising order; empty: not said
    std::vector<Animation> animations;
    Ids::value_type *clipPath = nullptr;
    const StyleChange *style = nullptr; // none: that of its parent

    struct Clip
    {
        std::string className;
        int frameCount = 0; // 0: not said
        std::vector<Drawing::Label> labels, scenes;
    };
    std::unique_ptr<Clip> clip; // none: it says nothing of the kind

    Ids::value_type *href = nullptr;
    Element *target = nullptr;              // what href names
    std::shared_ptr<const PathSteps> steps; // none: it is no path
    std::unique_ptr<Words> words;           // the text and its box
    std::unique_ptr<Gradient> gradient;
    std::vector<Element> children;

    // Found when the files are tied together.
    enum class Tie : uint8_t
    {
        Loose,
        Open,
        Done
    } tie = Tie::Loose;
    bool stirs = false; // something inside has a name, frames or an animation of its own

    bool IsDrawn() const { return tag >= Tag::G && tag <= Tag::Text; }
    std::string Called() const; // file, line, kind and name, for messages
};

struct File
{
    std::filesystem::path folder;
    std::string name; // below the folder of drawings, as "rooms/mcPozo.svg"
    Element root;
    Ids ids;
    std::unordered_map<std::string, StyleChange> styles; // by what is said of them: many elements share one
    std::vector<std::string> mistakes;

    void Read();
    Element *Main() const; // the clip it is named after
    void Complain(const Element &element, const std::string &mistake);
    std::string Line(ptrdiff_t offset) const; // "rooms/mcPozo.svg:12"
};
}
