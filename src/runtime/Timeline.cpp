#include "runtime/Clip.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include <algorithm>
#include <cmath>

// How clips stand on their frames: which drawn children are there, whose script runs, who moves on.

// The drawn child of that number; made when first needed, and the same from then on.
Clip &Clip::Part(int number)
{
    auto &part = parts[number];
    if (!part) {
        const Drawing::Child &child = drawing->children[number];
        Kind kind = child.kind == Drawing::Kind::Clip ? Kind::Clip : child.kind == Drawing::Kind::Text ? Kind::Text : Kind::Shape;
        part.reset(new Clip(kind, child.drawing, &child));
        if (child.name.empty())
            part->SetName("instance" + std::to_string(number + 1));
    }
    return *part;
}

// Whatever the drawing says on this frame, but for what code has set.
void Clip::Follow(const Drawing::Placed &placed)
{
    Placement next = placeSet ? placement : placed.place;
    next.alpha = alphaSet ? placement.alpha : placed.place.alpha;
    next.visible = visibleSet ? placement.visible : placed.place.visible;
    placement = next;
    if (shown != placed.picture.get()) {
        shown = placed.picture.get();
        revision = ++changes;
    }
}

// As when new: nothing that code has set, and frame 1 with everything inside. The scripts come when all are placed.
void Clip::Begin(Newcomers &newcomers)
{
    if (frame) {
        Reset();
        for (Clip *child : children)
            child->Leave();
        children.clear();
        ++turn; // no child counts as one that stays
        laidOut = 0;
    }
    if (kind == Kind::Text)
        BeginField(*part->words);
    sent = scriptDue = true;
    ShowFrame(1, newcomers);
    CountRunning();
    newcomers.push_back(this);
}

// Everything that was ever on the stage plays on. Plain drawing out of sight is laid out only when somebody looks.
void Clip::ShowFrame(int number, Newcomers &newcomers)
{
    if (laidOut && drawing->IsPlain()) {
        const Clip *whole = this;
        while (whole && whole->kind != Kind::Container)
            whole = whole->Whole();
        if (!whole) {
            frame = number;
            return;
        }
        if (laidOut != frame)
            CatchUp(); // it has come into sight: what it shows by now is what may change
    }
    frame = number;
    LayOut(newcomers);
}

void Clip::CatchUp() const
{
    Newcomers shapes; // have no scripts
    const_cast<Clip *>(this)->LayOut(shapes);
}

void Clip::LayOut(Newcomers &newcomers)
{
    const Drawing::Frame *before = laidOut ? &drawing->OnFrame(laidOut) : nullptr;
    const Drawing::Frame &now = drawing->OnFrame(frame);
    laidOut = frame;
    if (&now == before && !rearranged)
        return;

    ++turn;
    bool same = !rearranged;
    rearranged = false;
    size_t inPlace = 0; // so many children stand where they belong already
    for (const Drawing::Placed &placed : now) {
        Clip &child = Part(placed.child);
        bool stays = child.listed + 1 == turn;
        child.listed = turn;
        if (!stays) {
            if (child.parent)
                child.parent->RemoveChild(&child); // code had put it there
            child.Begin(newcomers);
            child.parent = this;
            child.drawn = true;
        }
        if (!child.drawn)
            continue; // code has taken it away
        child.Follow(placed);
        same = same && inPlace < children.size() && children[inPlace++] == &child;
    }
    if (!same || (inPlace < children.size() && children[inPlace]->drawn))
        Restack(now);
    Changed();
}

// The drawn children in the order of the frame, above them what code has added.
void Clip::Restack(const Drawing::Frame &now)
{
    std::vector<Clip *> order;
    order.reserve(std::max(now.size(), children.size()));
    for (const Drawing::Placed &placed : now)
        if (Clip &child = Part(placed.child); child.drawn)
            order.push_back(&child);
    for (Clip *child : children)
        if (!child->drawn)
            order.push_back(child);
        else if (child->listed != turn)
            child->Leave();
    children = std::move(order);
    CountRunning();
}

// -------------------------------------------------------------------------------------------------------------- scripts

void Clip::Greet(const Newcomers &newcomers)
{
    for (Clip *clip : newcomers)
        if (clip->IsWithin(*this)) // no script before it has sent it away
            clip->RunScript();
}

void Clip::RunScript()
{
    if (!scriptDue)
        return;
    scriptDue = false;
    Call(OnArrival);
}

void Clip::Call(void (*script)(Clip &))
{
    if (!script || ClassName().empty())
        return;
    System::Guard([&] { script(*this); }, [&] { return "Frame script of " + ClassName() + ", frame " + std::to_string(frame); });
}

void Clip::Arrive(int number)
{
    Newcomers newcomers;
    scriptDue = true;
    ShowFrame(number, newcomers);
    Greet(newcomers);
    RunScript();
}

bool Clip::GoTo(int number, bool play)
{
    if (number < 1)
        return false;
    number = std::min(number, FrameCount());
    if (number != frame)
        RunScript(); // the frame that it leaves may still owe it, when a clip made at the same moment sends this one on
    sent = true;
    SetPlaying(play);
    if (number != frame)
        Arrive(number);
    return true;
}

bool Clip::GoTo(std::string_view text, bool play)
{
    if (int number = drawing->LabelFrame(text))
        return GoTo(number, play);
    auto number = Text::ToNumber(text);
    return number && *number == std::floor(*number) && GoTo(int(std::clamp(*number, 0.0, double(FrameCount()))), play);
}

bool Clip::GoTo(std::string_view label, std::string_view timelineScene, bool play)
{
    const auto &scenes = drawing->scenes;
    for (size_t i = 0; i < scenes.size(); ++i)
        for (const Drawing::Label &each : drawing->labels)
            if (scenes[i].name == timelineScene && each.name == label && each.frame >= scenes[i].frame &&
                (i + 1 == scenes.size() || each.frame < scenes[i + 1].frame))
                return GoTo(each.frame, play);
    return false;
}

std::string Clip::TimelineScene() const
{
    std::string name;
    for (const Drawing::Label &scene : drawing->scenes)
        if (scene.frame <= frame)
            name = scene.name;
    return name;
}

// -------------------------------------------------------------------------------------------------------------- playing

void Clip::SetPlaying(bool plays)
{
    int change = -int(Runs());
    playing = plays;
    change += Runs();
    for (Clip *clip = this; clip && change; clip = clip->parent)
        clip->running += change;
}

void Clip::CountRunning()
{
    int change = Runs() - running;
    for (const Clip *child : children)
        change += child->running;
    for (Clip *clip = this; clip && change; clip = clip->parent)
        clip->running += change;
}

void Clip::CollectRunning(std::vector<Clip *> &list)
{
    sent = false;
    if (Runs())
        list.push_back(this);
    for (Clip *child : children)
        if (child->running)
            child->CollectRunning(list);
}

// Parents before children, lower before higher. The list is made first: what a script makes or sends does not move on again.
void Clip::Advance(Clip &top)
{
    std::vector<Clip *> list;
    list.reserve(top.running);
    top.CollectRunning(list);
    for (Clip *clip : list) {
        if (!clip->playing || clip->sent || !clip->IsWithin(top))
            continue;
        clip->Call(OnDeparture);
        if (!clip->sent)
            clip->Arrive(clip->frame % clip->FrameCount() + 1);
    }
}
