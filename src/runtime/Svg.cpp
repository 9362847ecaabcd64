#include "runtime/Svg.h"
#include "runtime/Storage.h"
#include "runtime/SvgPath.h"
#include "runtime/SvgValues.h"
#include <algorithm>
#include <cmath>
#include <cstring>
#include <pugixml.hpp>
#include <variant>

namespace {
using namespace Svg;

constexpr std::string_view tags[] = {"svg",
                                     "defs",
                                     "g",
                                     "use",
                                     "path",
                                     "rect",
                                     "circle",
                                     "ellipse",
                                     "line",
                                     "polyline",
                                     "polygon",
                                     "text",
                                     "linearGradient",
                                     "radialGradient",
                                     "stop",
                                     "clipPath",
                                     "animate",
                                     "animateTransform"};

template <class... Tags> constexpr uint32_t On(Tags... tag)
{
    return (... | (1u << int(tag)));
}
constexpr uint32_t all = ~0u,
                   shapes = On(Tag::Path, Tag::Rect, Tag::Circle, Tag::Ellipse, Tag::Line, Tag::Polyline, Tag::Polygon),
                   drawn = shapes | On(Tag::G, Tag::Use, Tag::Text), gradients = On(Tag::LinearGradient, Tag::RadialGradient),
                   animations = On(Tag::Animate, Tag::AnimateTransform);

// Attributes, and what they may stand on. Anything else would be drawn differently from what a browser shows.
const std::unordered_map<std::string_view, uint32_t> attributes = {
    {"id", all},
    {"xmlns", all},
    {"version", On(Tag::Svg)},
    {"viewBox", On(Tag::Svg)},
    {"preserveAspectRatio", On(Tag::Svg)},
    {"transform", drawn},
    {"opacity", drawn},
    {"display", drawn},
    {"clip-path", drawn},
    {"font-family", drawn},
    {"data-name", On(Tag::G, Tag::Use, Tag::Text)},
    {"data-class", On(Tag::G, Tag::Text)},
    {"data-frames", On(Tag::G)},
    {"data-labels", On(Tag::G)},
    {"data-scenes", On(Tag::G)},
    {"data-at", drawn},
    {"data-box", On(Tag::Text)},
    {"href", gradients | On(Tag::Use)},
    {"x", On(Tag::Use, Tag::Text, Tag::Rect)},
    {"y", On(Tag::Use, Tag::Text, Tag::Rect)},
    {"width", On(Tag::Svg, Tag::Rect)},
    {"height", On(Tag::Svg, Tag::Rect)},
    {"rx", On(Tag::Rect, Tag::Ellipse)},
    {"ry", On(Tag::Rect, Tag::Ellipse)},
    {"cx", On(Tag::Circle, Tag::Ellipse, Tag::RadialGradient)},
    {"cy", On(Tag::Circle, Tag::Ellipse, Tag::RadialGradient)},
    {"r", On(Tag::Circle, Tag::RadialGradient)},
    {"fx", On(Tag::RadialGradient)},
    {"fy", On(Tag::RadialGradient)},
    {"x1", On(Tag::Line, Tag::LinearGradient)},
    {"y1", On(Tag::Line, Tag::LinearGradient)},
    {"x2", On(Tag::Line, Tag::LinearGradient)},
    {"y2", On(Tag::Line, Tag::LinearGradient)},
    {"d", On(Tag::Path)},
    {"points", On(Tag::Polyline, Tag::Polygon)},
    {"gradientUnits", gradients},
    {"gradientTransform", gradients},
    {"offset", On(Tag::Stop)},
    {"stop-color", On(Tag::Stop)},
    {"stop-opacity", On(Tag::Stop)},
    {"attributeName", animations},
    {"dur", animations},
    {"begin", animations},
    {"from", animations},
    {"to", animations},
    {"values", animations},
    {"keyTimes", animations},
    {"repeatCount", animations},
    {"type", On(Tag::AnimateTransform)},
    {"additive", On(Tag::AnimateTransform)},
    {"fill", animations}, // says what holds anyway
};

struct StyleRow
{
    std::string_view name;
    std::variant<Ink Style::*, double Style::*, std::vector<double> Style::*, bool Style::*, Path::Cap Style::*,
                 Path::Join Style::*, Words::Anchor Style::*>
        field;
};
const StyleRow styleRows[] = {
    {"fill", &Style::fill},
    {"fill-opacity", &Style::fillOpacity},
    {"fill-rule", &Style::evenOdd},
    {"stroke", &Style::line},
    {"stroke-opacity", &Style::lineOpacity},
    {"stroke-width", &Style::lineWidth},
    {"stroke-linecap", &Style::cap},
    {"stroke-linejoin", &Style::join},
    {"stroke-miterlimit", &Style::miterLimit},
    {"stroke-dasharray", &Style::dashes},
    {"stroke-dashoffset", &Style::dashOffset},
    {"font-size", &Style::size},
    {"font-weight", &Style::bold},
    {"font-style", &Style::italic},
    {"text-anchor", &Style::anchor},
    {"clip-rule", &Style::evenOdd}, // in clip paths, in place of fill-rule
};

struct Word
{
    std::string_view text;
    int meaning;
};
constexpr Word words[] = {
    {"nonzero", 0}, {"evenodd", 1}, {"normal", 0}, {"400", 0},   {"bold", 1},  {"600", 1},   {"700", 1},    {"italic", 1},
    {"butt", 0},    {"round", 1},   {"square", 2}, {"miter", 0}, {"bevel", 2}, {"start", 0}, {"middle", 1}, {"end", 2},
};

template <class Choice>
requires std::is_enum_v<Choice> || std::is_same_v<Choice, bool>
bool Read(std::string_view text, Choice &choice)
{
    auto word = std::find_if(std::begin(words), std::end(words), [&](const Word &each) { return each.text == text; });
    if (word != std::end(words))
        choice = Choice(word->meaning);
    return word != std::end(words);
}

class Reader
{
public:
    explicit Reader(File &file) : file(file) {}

    void ReadElement(pugi::xml_node node, Element &element, const Element *parent)
    {
        element.file = &file;
        element.offset = int(node.offset_debug());
        element.id = node.attribute("id").value();
        element.name = node.attribute("data-name").value();
        auto tag = std::find(std::begin(tags), std::end(tags), std::string_view(node.name()));
        if (tag == std::end(tags))
            return file.mistakes.push_back(file.Line(element.offset) + ": unknown element " + node.name());
        element.tag = Tag(tag - tags);
        if (parent ? !Fits(parent->tag, element.tag) : element.tag != Tag::Svg)
            return Complain(element, parent ? "does not belong into " + std::string(tags[int(parent->tag)]) : "is no drawing");
        if (!element.id.empty()) {
            Element *&known = file.ids[element.id];
            if (known)
                Complain(element, "another element has the same id");
            known = &element;
        }
        if (parent && parent->tag == Tag::ClipPath)
            inClipPath = true;
        ReadAttributes(node, element);
        if (bool isText = element.tag == Tag::Text; element.name.starts_with("txt") != isText && !element.name.empty())
            if (!isText || !element.name.starts_with("mc"))
                Complain(element, "texts, and only they, have names that begin with txt; with mc they are language clips");
        ReadPlace(node, element);
        ReadTimeline(node, element);
        ReadContent(node, element);

        element.children.reserve(std::count_if(node.begin(), node.end(), HoldsElement)); // others point to them
        for (pugi::xml_node child : node)
            if (HoldsElement(child))
                ReadElement(child, element.children.emplace_back(), &element);
            else if (IsAnimation(child))
                ReadAnimation(child, element);
        if (parent && parent->tag == Tag::ClipPath)
            inClipPath = false;
        if (element.tag == Tag::ClipPath && element.children.empty())
            Complain(element, "is empty, so nothing would be seen");
    }

private:
    static bool IsAnimation(pugi::xml_node node)
    {
        std::string_view name = node.name();
        return name == "animate" || name == "animateTransform";
    }

    // Not what editors and people note down beside the picture.
    static bool HoldsElement(pugi::xml_node node)
    {
        std::string_view name = node.name();
        return node.type() == pugi::node_element && !IsAnimation(node) && name.find(':') == name.npos && name != "title" &&
               name != "desc" && name != "metadata";
    }

    static bool Fits(Tag parent, Tag child)
    {
        uint32_t inner = On(child);
        if (On(parent) & gradients)
            return child == Tag::Stop;
        if (parent == Tag::ClipPath)
            return inner & (shapes | On(Tag::Use, Tag::Text));
        return On(parent) & On(Tag::Svg, Tag::G, Tag::Defs) && !(inner & (On(Tag::Svg, Tag::Stop)));
    }

    void Complain(const Element &element, const std::string &mistake) { file.Complain(element, mistake); }

    template <class Value> void ReadValue(pugi::xml_node node, const Element &element, const char *name, Value &value)
    {
        if (pugi::xml_attribute attribute = node.attribute(name); attribute && !Read(attribute.value(), value))
            Complain(element, std::string(name) + "=\"" + attribute.value() + "\" makes no sense");
    }

    bool Read(std::string_view text, Ink &ink)
    {
        text = Trim(text);
        ink = {.none = text == "none"};
        if (text.starts_with("url("))
            return (ink.gradient = Reference(text)) != nullptr;
        return ink.none || ReadColour(text, ink.rgb);
    }
    template <class Value> bool Read(std::string_view text, Value &value)
    {
        using ::Read;
        using Svg::Read;
        return Read(text, value);
    }

    // "url(#id)": the place where that element will be found, once it is read.
    Ids::value_type *Reference(std::string_view text)
    {
        text = Trim(text);
        return text.starts_with("url(#") && text.ends_with(')') ? Place(text.substr(5, text.size() - 6)) : nullptr;
    }

    Ids::value_type *Place(std::string_view id) { return &*file.ids.try_emplace(std::string(id)).first; }

    void ReadAttributes(pugi::xml_node node, Element &element)
    {
        StyleChange style;
        std::string said; // of the style
        for (pugi::xml_attribute attribute : node.attributes())
            if (CheckAttribute(element, attribute, style))
                said.append(attribute.name()).append("=").append(attribute.value()).append("\n");
        if (style.set)
            element.style = &file.styles.try_emplace(std::move(said), std::move(style)).first->second;
    }

    // True: it belongs to the style.
    bool CheckAttribute(Element &element, pugi::xml_attribute attribute, StyleChange &style)
    {
        std::string_view name = attribute.name();
        if (name.find(':') != name.npos)
            return false; // of an editor
        auto row =
            std::find_if(std::begin(styleRows), std::end(styleRows), [&](const StyleRow &each) { return each.name == name; });
        if (On(element.tag) & drawn && row != std::end(styleRows)) {
            if (name == (inClipPath ? "fill-rule" : "clip-rule"))
                return false;
            style.set |= 1u << (row - styleRows);
            if (!std::visit([&](auto field) { return Read(attribute.value(), style.values.*field); }, row->field))
                Complain(element, std::string(name) + "=\"" + attribute.value() + "\" makes no sense");
            return true;
        }
        if (auto known = attributes.find(name); known == attributes.end() || !(known->second & On(element.tag)))
            Complain(element, "has no attribute " + std::string(name));
        return false;
    }

    void ReadPlace(pugi::xml_node node, Element &element)
    {
        ReadValue(node, element, "transform", element.transform);
        ReadValue(node, element, "opacity", element.opacity);
        element.hidden = std::string_view(node.attribute("display").value()) == "none";
        if (pugi::xml_attribute clip = node.attribute("clip-path"); clip && std::string_view(clip.value()) != "none")
            if (!(element.clipPath = Reference(clip.value())))
                Complain(element, "clip-path=\"" + std::string(clip.value()) + "\" makes no sense");
        if (element.tag == Tag::Use || element.tag == Tag::Text) {
            ReadValue(node, element, "x", element.at.x);
            ReadValue(node, element, "y", element.at.y);
        }
    }

    void ReadTimeline(pugi::xml_node node, Element &element)
    {
        ReadValue(node, element, "data-at", element.frames);
        if (!(On(element.tag) & On(Tag::G, Tag::Text)))
            return;
        if (!node.attribute("data-class") && !node.attribute("data-frames") && !node.attribute("data-labels") &&
            !node.attribute("data-scenes"))
            return;
        element.clip = std::make_unique<Element::Clip>();
        element.clip->className = node.attribute("data-class").value();
        ReadValue(node, element, "data-frames", element.clip->frameCount);
        ReadValue(node, element, "data-labels", element.clip->labels);
        ReadValue(node, element, "data-scenes", element.clip->scenes);
        if (node.attribute("data-frames") && element.clip->frameCount < 1)
            Complain(element, "a clip has one frame or more");
        if (element.id.empty() && element.name.empty() && element.clip->className.empty())
            Complain(element, "has frames or labels, but is no clip without a name");
    }

    double Number(pugi::xml_node node, const Element &element, const char *name, double otherwise = 0)
    {
        ReadValue(node, element, name, otherwise);
        return otherwise;
    }

    void ReadContent(pugi::xml_node node, Element &element)
    {
        auto number = [&](const char *name, double otherwise = 0) { return Number(node, element, name, otherwise); };
        Pen pen;
        switch (element.tag) {
        case Tag::Path:
            if (auto steps = PathData(node.attribute("d").value()))
                pen.steps = std::move(*steps);
            else
                Complain(element, "d=\"" + std::string(node.attribute("d").value()) + "\" is a broken path");
            break;
        case Tag::Rect:
            pen.Box({number("x"), number("y")}, number("width"), number("height"), number("rx", number("ry")),
                    number("ry", number("rx")));
            break;
        case Tag::Circle:
            pen.Ellipse({number("cx"), number("cy")}, number("r"), number("r"));
            break;
        case Tag::Ellipse:
            pen.Ellipse({number("cx"), number("cy")}, number("rx"), number("ry"));
            break;
        case Tag::Line:
            pen.Move({number("x1"), number("y1")});
            pen.Line({number("x2"), number("y2")});
            break;
        case Tag::Polyline:
        case Tag::Polygon: {
            std::vector<double> points;
            ReadValue(node, element, "points", points);
            if (points.size() % 2)
                Complain(element, "a point lacks its y");
            for (size_t i = 0; i + 1 < points.size(); i += 2)
                i ? pen.Line({points[i], points[i + 1]}) : pen.Move({points[i], points[i + 1]});
            if (element.tag == Tag::Polygon)
                pen.Close();
            break;
        }
        case Tag::Text:
            ReadText(node, element);
            break;
        case Tag::Use:
            ReadHref(node, element);
            if (!element.href)
                Complain(element, "names nothing to use");
            break;
        case Tag::LinearGradient:
        case Tag::RadialGradient:
            ReadGradient(node, element);
            break;
        default:
            break;
        }
        if (!pen.steps.kinds.empty())
            element.steps = std::make_shared<const PathSteps>(pen.steps); // a copy has no spare room
    }

    void ReadHref(pugi::xml_node node, Element &element)
    {
        pugi::xml_attribute href = node.attribute("href");
        if (std::string_view text = (href ? href : node.attribute("xlink:href")).value(); !text.empty())
            element.href = Place(text.substr(text[0] == '#'));
    }

    void ReadText(pugi::xml_node node, Element &element)
    {
        element.words = std::make_unique<Words>();
        std::string all, &text = element.words->text;
        for (pugi::xml_node piece : node)
            all += piece.value(); // "" of elements
        for (char c : all)        // any white space is one blank, as in browsers
            if (!std::strchr(" \t\r\n", c))
                text += c;
            else if (!text.empty() && text.back() != ' ')
                text += ' ';
        if (text.ends_with(' '))
            text.pop_back();
        if (std::vector<double> box; node.attribute("data-box")) {
            ReadValue(node, element, "data-box", box);
            if (box.size() == 4 && box[2] > 0 && box[3] > 0)
                element.words->box = {box[0], box[1], box[0] + box[2], box[1] + box[3]};
            else
                Complain(element, "data-box holds left, top, width and height");
        }
    }

    void ReadGradient(pugi::xml_node node, Element &element)
    {
        element.gradient = std::make_unique<Gradient>();
        Gradient &gradient = *element.gradient;
        ReadHref(node, element);
        if (std::string_view units = node.attribute("gradientUnits").value();
            units == "userSpaceOnUse" || units == "objectBoundingBox")
            gradient.byBox = units == "objectBoundingBox";
        else if (!units.empty())
            Complain(element, "gradientUnits=\"" + std::string(units) + "\" makes no sense");
        if (node.attribute("gradientTransform"))
            ReadValue(node, element, "gradientTransform", gradient.transform.emplace());
        static constexpr const char *names[2][5] = {{"x1", "y1", "x2", "y2", ""}, {"cx", "cy", "r", "fx", "fy"}};
        for (int i = 0; i < 5; i++)
            if (const char *name = names[element.tag == Tag::RadialGradient][i]; node.attribute(name))
                ReadValue(node, element, name, gradient.numbers[i].emplace());
        for (pugi::xml_node child : node.children("stop")) {
            Paint::Stop stop;
            Gradient::Coordinate offset;
            ReadValue(child, element, "offset", offset);
            ReadValue(child, element, "stop-opacity", stop.opacity);
            if (pugi::xml_attribute colour = child.attribute("stop-color"); colour && !ReadColour(colour.value(), stop.rgb))
                Complain(element, "stop-color=\"" + std::string(colour.value()) + "\" makes no sense");
            stop.offset = std::clamp(offset.number, gradient.stops.empty() ? 0 : gradient.stops.back().offset, 1.);
            gradient.stops.push_back(stop);
        }
    }

    void ReadAnimation(pugi::xml_node node, Element &parent)
    {
        Element element; // for messages
        element.file = &file;
        element.offset = int(node.offset_debug());
        element.tag = std::string_view(node.name()) == "animate" ? Tag::Animate : Tag::AnimateTransform;
        ReadAttributes(node, element);
        bool turns = element.tag == Tag::AnimateTransform;
        std::string_view what = node.attribute("attributeName").value();
        if (!(On(parent.tag) & drawn) || what != (turns ? "transform" : "opacity"))
            return Complain(element, "only the transform and the opacity of something drawn can be animated");

        Animation animation;
        if (turns) {
            Move::Kind &kind = animation.move.emplace();
            if (!ReadKind(node.attribute("type").value(), kind))
                return Complain(element, "type=\"" + std::string(node.attribute("type").value()) + "\" makes no sense");
            animation.adds = std::string_view(node.attribute("additive").value()) == "sum";
        }
        ReadValues(node, element, parent.opacity, animation);
        if (animation.values.size() < 2)
            return Complain(element, "needs values, or from and to");
        if (ReadTimes(node, element, animation))
            parent.animations.push_back(std::move(animation));
    }

    void ReadValues(pugi::xml_node node, const Element &element, double opacity, Animation &animation)
    {
        auto add = [&](std::string_view value) {
            Move move;
            bool good = animation.move ? ReadMove(*animation.move, value, move) : Read(value, move.numbers[0]);
            if (!good)
                Complain(element, "the value \"" + std::string(value) + "\" makes no sense");
            animation.values.push_back(move.numbers);
        };
        if (pugi::xml_attribute values = node.attribute("values"))
            for (std::string_view value : Pieces(values.value()))
                add(value);
        else {
            if (node.attribute("from"))
                add(node.attribute("from").value());
            else if (!animation.move)
                animation.values.push_back({opacity});
            if (node.attribute("to"))
                add(node.attribute("to").value());
        }
        animation.values.shrink_to_fit();
    }

    // False: they make no sense.
    bool ReadTimes(pugi::xml_node node, const Element &element, Animation &animation)
    {
        auto wrong = [&](const std::string &mistake) {
            Complain(element, mistake);
            return false;
        };
        const size_t count = animation.values.size();
        animation.times.reserve(count);
        if (std::string_view times = node.attribute("keyTimes").value(); !times.empty())
            for (std::string_view time : Pieces(times))
                Read(time, animation.times.emplace_back(-1));
        else
            for (size_t i = 0; i < count; i++)
                animation.times.push_back(double(i) / (count - 1));
        if (animation.times.size() != count || !std::is_sorted(animation.times.begin(), animation.times.end()) ||
            animation.times.front() != 0 || animation.times.back() != 1)
            return wrong("keyTimes rise from 0 to 1, one for each value");

        if (!ReadTime(node.attribute("dur").value(), animation.length) || animation.length <= 0)
            return wrong("dur=\"" + std::string(node.attribute("dur").value()) + "\" makes no sense");
        if (pugi::xml_attribute begin = node.attribute("begin"); begin && !ReadTime(begin.value(), animation.begin))
            return wrong("begin=\"" + std::string(begin.value()) + "\" makes no sense");
        if (std::string_view(node.attribute("repeatCount").value()) == "indefinite")
            animation.repeats = INFINITY;
        else
            ReadValue(node, element, "repeatCount", animation.repeats);
        return true;
    }

    File &file;
    bool inClipPath = false;
};
}

void Svg::StyleChange::ApplyTo(Style &style) const
{
    for (size_t i = 0; i < std::size(styleRows); i++)
        if (set >> i & 1)
            std::visit([&](auto field) { style.*field = values.*field; }, styleRows[i].field);
}

std::string Svg::Element::Called() const
{
    std::string called = file->Line(offset) + ": " + std::string(tags[int(tag)]);
    if (!name.empty() || !id.empty())
        called += " \"" + (name.empty() ? id : name) + "\"";
    return called;
}

Svg::Element *Svg::File::Main() const
{
    auto found = ids.find(std::filesystem::path(name).stem().string());
    return found != ids.end() && found->second && found->second->tag == Tag::G ? found->second : nullptr;
}

void Svg::File::Complain(const Element &element, const std::string &mistake)
{
    std::string line = element.Called() + ": " + mistake;
    if (std::find(mistakes.begin(), mistakes.end(), line) == mistakes.end())
        mistakes.push_back(line);
}

std::string Svg::File::Line(ptrdiff_t offset) const
{
    const std::string text = Storage::Read(folder / name).value_or("").substr(0, offset);
    return name + ":" + std::to_string(1 + std::count(text.begin(), text.end(), '\n'));
}

void Svg::File::Read()
{
    pugi::xml_document document;
    pugi::xml_parse_result result = document.load_file((folder / name).c_str());
    if (!result)
        return mistakes.push_back(Line(result.offset) + ": " + result.description());
    Reader(*this).ReadElement(document.document_element(), root, nullptr);
}
