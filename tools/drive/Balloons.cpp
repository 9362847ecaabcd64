/*
 * Throws a Failure when a speech balloon hides too much of a visible head. FailWhenFaceIsCovered()
 * counts its own calls as frames: it remembers the texts on the screen, and only on the sixth call
 * with the same ones compares the boxes of heads and balloons, both in stage coordinates.
 */
#include "Conditions.h"
#include "Script.h"
#include "model/Engine.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include <algorithm>
#include <vector>

// A line may be longer in another language. Its balloon may hide some hair, but no face.
namespace {
void FindHeads(const Clip &clip, std::vector<const Clip *> &heads)
{
    for (const Clip *child : clip.Children())
        if (child->Visible() && child->GetKind() == Clip::Kind::Clip) {
            // What lies inside a head is not searched.
            if (child->Name() == "mcCabeza")
                heads.push_back(child);
            else
                FindHeads(*child, heads);
        }
}

double Covered(const Rect &part, const Rect &by)
{
    const double width = std::min(part.right, by.right) - std::max(part.left, by.left),
                 height = std::min(part.bottom, by.bottom) - std::max(part.top, by.top);
    // The share of part: of a head 40 by 40, a balloon over 20 by 40 covers 0.5. Boxes that lie
    // apart have a negative width or height here.
    return width > 0 && height > 0 ? width * height / (part.Width() * part.Height()) : 0;
}
}

void FailWhenFaceIsCovered()
{
    static std::string text;
    static int frames = 0;
    constexpr int settled = 6; // people have taken their pose
    if (std::string shown = Engine::curScene ? ShownTexts() : ""; shown != text) {
        text = shown;
        frames = 0;
    }
    // The count runs on past six, so a text is looked at once for as long as it stays.
    if (text.empty() || ++frames != settled)
        return;
    std::vector<const Clip *> heads;
    FindHeads(*Engine::curScene->Movie, heads);
    for (const char *name : {"mcPopUp", "mcPopUp2"})
        if (const Clip *balloon = ShownClip(name))
            for (const Clip *head : heads)
                if (constexpr double hair = .3; Covered(Geometry::Box(*head, Geometry::ToStage(*head)),
                                                        Geometry::Box(*balloon, Geometry::ToStage(*balloon))) > hair)
                    throw Failure{text + " covers the face of " + head->Parent()->Name()};
}
