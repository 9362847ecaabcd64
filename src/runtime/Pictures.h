#pragma once
#include "runtime/Svg.h"
#include <unordered_set>

// Makes pictures of plain drawing. What is drawn alike is one picture, however often it is used.
class Pictures
{
public:
    using Shared = std::shared_ptr<const Picture>;
    const Svg::Style *PlainStyle();
    const Svg::Style *Inherit(const Svg::Style *outer, const Svg::Element &element);

    // What the element draws, without its own transform, opacity and clip path. None when that is nothing.
    Shared Inside(const Svg::Element &element, const Svg::Style *outer);
    Shared ClipPath(const Svg::Element &element);

    static void Add(std::vector<Picture::Part> &parts, Picture::Part part);
    Shared Group(std::vector<Picture::Part> parts);

    Words MakeWords(const Svg::Element &element, const Svg::Style *outer);
    static Shared OfWords(Words words);

private:
    struct HashStyle
    {
        size_t operator()(const Svg::Style &style) const;
    };
    struct Key
    {
        const Svg::Element *element;
        const Svg::Style *style;
        bool operator==(const Key &) const = default;
    };
    struct HashKey
    {
        size_t operator()(const Key &key) const;
    };

    Shared Draw(const Svg::Element &element, const Svg::Style *outer);
    Shared OfPath(const Svg::Element &element, const Svg::Style &style);
    void AddElement(std::vector<Picture::Part> &parts, const Svg::Element &element, const Svg::Style *outer, Point offset = {});
    Paint MakePaint(const Svg::Element &element, const Svg::Ink &ink, double opacity, const Rect &box);

    std::unordered_set<Svg::Style, HashStyle> styles;
    std::unordered_map<Key, Shared, HashKey> drawn;
    std::unordered_multimap<size_t, Shared> groups;
};
