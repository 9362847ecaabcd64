#pragma once
#include "runtime/Pictures.h"

// Puts clips together: which children each frame has, in which order and place.
class DrawnClips
{
public:
    std::vector<std::unique_ptr<Drawing>> drawings;
    std::vector<const Drawing *> withClass; // a data-class of their own

    // The clip that an element is; of a used one its own transform and opacity lie inside the clip.
    const Drawing *Clip(const Svg::Element &element, bool used, const std::string &instanceName, const Svg::Style *style);
    const Drawing *Clip(const Svg::Element &element); // on its own
    bool Has(const Svg::Element &element) const { return made.contains(&element); }

private:
    friend class ClipMaker;
    struct Made
    {
        const Svg::Style *style;
        std::string className;
        bool used;
        const Drawing *drawing;
    };
    std::unordered_map<const Svg::Element *, std::vector<Made>> made;
    Pictures pictures;
};
