/*
 * Keeps the tree of clips, their placement, the values code hangs on them and what code draws in
 * them. A setter that alters the look reports through Moved or Changed, which stamps the clip
 * concerned, and those whose picture it is part of, with a new number from one shared counter. The
 * child list holds plain pointers and owns nothing: drawn children belong to their parent's parts,
 * those made by code to a list here until they are discarded. Masks, glow, sketch, lean and values
 * sit in a block that is made on first need.
 */
#include "runtime/Clip.h"
#include "runtime/Sketch.h"
#include "runtime/Stage.h"
#include <algorithm>
#include <cmath>
#include <unordered_set>

// Some 15,000 clips exist at once; these things belong to few of them.
struct Clip::Extras
{
    std::vector<std::pair<std::string, Value>> values;
    std::unique_ptr<Sketch> sketch;
    std::unique_ptr<Glow> glow;
    // Two ends of one link: when A's mask is B, B's masks is A. SetMask sets and clears both
    // together.
    Clip *mask = nullptr, *masks = nullptr;
    Matrix lean;
};

namespace {
// What empty clips, shapes and text fields go by: one frame with nothing on it.
const Drawing &Blank()
{
    static const Drawing blank;
    return blank;
}

// The set never drops a name and its strings stay put when it grows, so clips can hold plain
// pointers to them.
const std::string &Kept(std::string_view name)
{
    static std::unordered_set<std::string> names;
    return *names.emplace(name).first;
}

// Made by code, and on their way out.
std::vector<std::unique_ptr<Clip>> made, discarded;
int madeSoFar = 0;
}

// The drawing pointer is never null, so the rest can read it unchecked. The slots for parts start
// empty, one for each child in the drawing.
Clip::Clip(Kind kind, const Drawing *drawing, const Drawing::Child *part)
    : kind(kind), drawing(drawing ? drawing : &Blank()), part(part), name(part ? &part->name : &Kept(""))
{
    parts.resize(this->drawing->children.size());
}

// Stands here because Extras and Sketch are incomplete types in the header, where their unique_ptr
// could not be destroyed.
Clip::~Clip() = default;

// The clip joins the list before its scripts run. They may make more clips and so grow the list,
// but that moves only the owning pointers, and the reference stays good.
Clip *Clip::Keep(std::unique_ptr<Clip> clip)
{
    clip->name = &Kept("instance" + std::to_string(++madeSoFar));
    Clip &kept = *made.emplace_back(std::move(clip));
    Newcomers newcomers;
    kept.Begin(newcomers);
    kept.Greet(newcomers);
    return &kept;
}

Clip *Clip::Make(std::string_view className)
{
    const Drawing *drawing = Drawings::Find(className);
    return drawing ? Make(*drawing) : nullptr;
}

Clip *Clip::Make(const Drawing &drawing)
{
    return Keep(std::unique_ptr<Clip>(new Clip(Kind::Clip, &drawing)));
}

Clip *Clip::MakeEmpty()
{
    return Keep(std::unique_ptr<Clip>(new Clip(Kind::Clip, nullptr)));
}

// Leaves the tree at once but is freed later, so code still running may go on holding the pointer.
// A second call no longer finds it in the list and does nothing more.
void Clip::Discard(Clip *clip)
{
    if (!clip)
        return;
    if (clip->parent)
        clip->parent->RemoveChild(clip);
    auto place = std::find_if(made.begin(), made.end(), [&](auto &each) { return each.get() == clip; });
    if (place == made.end())
        return; // drawn ones stay for the whole run
    discarded.push_back(std::move(*place));
    made.erase(place);
}

void Clip::FreeDiscarded()
{
    // All ties are cut before the first clip is freed, as discarded clips may be each other's
    // parent, child or mask.
    for (auto &clip : discarded)
        clip->Forget();
    discarded.clear();
}

void Clip::Forget()
{
    Reset();
    // Children may outlive this clip; each has to lose its parent pointer first.
    while (!children.empty())
        RemoveChild(children.back());
    for (auto &each : parts)
        if (each) {
            if (each->parent)
                each->parent->RemoveChild(each.get()); // code had put it elsewhere
            each->Forget();
        }
}

// Nothing that code has set remains.
void Clip::Reset()
{
    if (extras) {
        // Both directions have to be undone while the extras exist, or the other clip would keep a
        // pointer to this one.
        SetMask(nullptr);
        if (Clip *masked = Masks())
            masked->SetMask(nullptr);
        extras = nullptr;
    }
    if (listens)
        UnlistenAll();
    if (part && !part->name.empty())
        name = &part->name;
    playing = true;
    // The placement keeps its present values; only the flags fall, so that the drawing may set it
    // again.
    placeSet = alphaSet = visibleSet = false;
}

const Drawing *Clip::GetDrawing() const
{
    return drawing == &Blank() ? nullptr : drawing;
}

// ---------------------------------------------------------------------------------------------------------------- tree

void Clip::SetName(std::string_view name)
{
    this->name = &Kept(name);
}

Clip *Clip::ChildAt(int index) const
{
    // ChildCount brings the list up to the current frame first, so reading it directly afterwards
    // is right.
    return index >= 0 && index < ChildCount() ? children[index] : nullptr;
}

int Clip::IndexOf(const Clip *child) const
{
    const auto &all = Children();
    auto place = std::find(all.begin(), all.end(), child);
    return place == all.end() ? -1 : int(place - all.begin());
}

Clip *Clip::Child(std::string_view name) const
{
    if (name.empty()) // as plain shapes are
        return nullptr;
    const auto &all = Children();
    auto place = std::find_if(all.begin(), all.end(), [&](const Clip *child) { return *child->name == name; });
    return place == all.end() ? nullptr : *place;
}

bool Clip::Shows(std::string_view child) const
{
    const Clip *found = Child(child);
    return found && found->Visible();
}

void Clip::ShowChildren(std::initializer_list<std::string_view> names, bool visible) const
{
    for (std::string_view name : names)
        if (Clip *child = Child(name))
            child->SetVisible(visible);
}

bool Clip::IsWithin(const Clip &whole) const
{
    const Clip *clip = this;
    while (clip && clip != &whole)
        clip = clip->parent;
    return clip;
}

void Clip::AddChild(Clip *child, int index)
{
    // A clip counts as within itself, so this refuses both adding it to itself and closing a ring
    // of parents.
    if (!child || IsWithin(*child))
        return;
    if (child->parent == this)
        return MoveChild(child, index < 0 ? ChildCount() : index);
    if (child->parent)
        child->parent->RemoveChild(child);
    // Counted after the child has left its old parent. With 3 children, an index of 7 becomes 3,
    // the top.
    index = index < 0 ? ChildCount() : std::min(index, ChildCount());
    rearranged |= index < ChildCount();
    children.insert(children.begin() + index, child);
    child->parent = this;
    CountRunning();
    child->Moved();
}

void Clip::RemoveChild(Clip *child)
{
    int index = IndexOf(child);
    if (index < 0)
        return;
    // Has to come before Leave, while the parent pointer still leads to the picture that loses it.
    child->Moved();
    children.erase(children.begin() + index);
    child->Leave();
    CountRunning();
}

void Clip::MoveChild(Clip *child, int index)
{
    int from = IndexOf(child);
    // The inner maximum keeps the range valid when there are no children, as clamp needs its upper
    // bound not below the lower.
    int to = std::clamp(index, 0, std::max(ChildCount() - 1, 0));
    if (from < 0 || from == to)
        return;
    // Rotating only the stretch between both places keeps the order of the others. In A B C D,
    // moving 0 to 2 gives B C A D, and moving 3 to 1 gives A D B C.
    auto begin = children.begin();
    if (from < to)
        std::rotate(begin + from, begin + from + 1, begin + to + 1);
    else
        std::rotate(begin + to, begin + from, begin + from + 1);
    rearranged = true;
    Changed();
}

void Clip::SwapChildren(Clip *one, Clip *other)
{
    int first = IndexOf(one), second = IndexOf(other);
    if (first < 0 || second < 0 || first == second)
        return;
    std::swap(children[first], children[second]);
    rearranged = true;
    Changed();
}

// -------------------------------------------------------------------------------------------------------------- values

Clip::Extras &Clip::More()
{
    if (!extras)
        extras = std::make_unique<Extras>();
    return *extras;
}

// The reference points into the list: setting a new name on this clip may move the entries and
// leave it dangling.
const Value &Clip::Get(std::string_view name) const
{
    static const Value none;
    if (extras)
        for (const auto &[key, value] : extras->values)
            if (key == name)
                return value;
    return none;
}

// A value set to none stays in the list: a saved game has to clear it too.
void Clip::Set(std::string_view name, Value value)
{
    // More makes the extras, which is why they can be used unchecked after the loop.
    for (auto &[key, held] : More().values)
        if (key == name) {
            held = std::move(value);
            return;
        }
    extras->values.emplace_back(name, std::move(value));
}

std::vector<std::string> Clip::ValueNames() const
{
    std::vector<std::string> names;
    if (extras)
        for (const auto &entry : extras->values)
            names.push_back(entry.first);
    return names;
}

// ----------------------------------------------------------------------------------------------------------- placement

template <class T> void Clip::Change(T &value, T to)
{
    // Moved looks at the current visibility, hence two calls: when a clip is hidden only the first
    // reaches the parent, when it is shown only the second.
    bool differs = value != to;
    if (differs)
        Moved(); // while it can still be seen as it was
    // Stored even when equal, because 0 and -0 compare equal and SetWidth and SetHeight need the
    // sign.
    value = to;
    if (differs)
        Moved();
}

void Clip::SetX(double x)
{
    // Set even if the value stays the same. One flag covers position, scale and rotation, so
    // setting any of them frees them all from the drawing.
    placeSet = true;
    Change(placement.x, x);
}

void Clip::SetY(double y)
{
    placeSet = true;
    Change(placement.y, y);
}

void Clip::SetScaleX(double scale)
{
    placeSet = true;
    Change(placement.scaleX, scale);
}

void Clip::SetScaleY(double scale)
{
    placeSet = true;
    Change(placement.scaleY, scale);
}

void Clip::SetRotation(double degrees)
{
    placeSet = true;
    Change(placement.rotation, degrees);
}

// A fade in equal steps misses 0 and 1 by a hair; it has to end there all the same.
void Clip::SetAlpha(double alpha)
{
    constexpr double hair = 1e-6;
    alphaSet = true;
    // Taking 0.1 from 1 ten times leaves about 1e-16, which becomes 0 and so counts as out of
    // sight. Other values pass unchanged, even outside 0 to 1.
    Change(placement.alpha, std::abs(alpha) <= hair ? 0.0 : std::abs(alpha - 1) <= hair ? 1.0 : alpha);
}

void Clip::SetPaintedLast(bool last)
{
    Change(paintedLast, last);
}

void Clip::SetVisible(bool visible)
{
    visibleSet = true;
    Change(placement.visible, visible);
}

void Clip::SetLean(const Matrix &lean)
{
    // Setting no lean on a clip without extras must not create them.
    if (extras || lean != Matrix{})
        Change(More().lean, lean);
}

static Matrix MatrixOf(const Placement &placement)
{
    const auto &[x, y, scaleX, scaleY, rotation, alpha, visible] = placement;
    if (rotation == 0)
        return {scaleX, 0, 0, scaleY, x, y};
    const Matrix turn = Matrix::Turn(rotation);
    return {scaleX * turn.a, scaleX * turn.b, scaleY * turn.c, scaleY * turn.d, x, y};
}

Matrix Clip::Place() const
{
    const Matrix place = MatrixOf(placement);
    return extras && extras->lean != Matrix{} ? extras->lean * place : place;
}

// The offset is dropped, as it does not affect size. This measures the box after turning, whereas
// SetWidth starts from the unturned drawing, so for a turned clip the two speak of different
// widths.
double Clip::Width() const
{
    Matrix place = Place();
    place.tx = place.ty = 0;
    return Geometry::Box(*this, place).Width();
}

double Clip::Height() const
{
    Matrix place = Place();
    place.tx = place.ty = 0;
    return Geometry::Box(*this, place).Height();
}

// The scale comes from the unscaled drawing, so a clip made 0 wide finds back; the sign of 0 remembers the mirroring.
void Clip::SetWidth(double width)
{
    // A text field gets a wider box, not stretched letters. The width is in the parent's space:
    // 200 at scale 2 makes the field 100 wide.
    if (field)
        return ResizeField(placement.scaleX == 0 ? width : width / std::abs(placement.scaleX), field->height);
    // A drawing 50 wide, mirrored at scale -1 and set to 100, gets scale -2. Set to 0 it gets -0,
    // and from there 100 gives -2 again. A drawing without width is left alone.
    if (double full = Geometry::Box(*this, {}).Width(); full > 0)
        SetScaleX(std::copysign(width / full, placement.scaleX));
}

void Clip::SetHeight(double height)
{
    if (field)
        return ResizeField(field->width, placement.scaleY == 0 ? height : height / std::abs(placement.scaleY));
    if (double full = Geometry::Box(*this, {}).Height(); full > 0)
        SetScaleY(std::copysign(height / full, placement.scaleY));
}

// ------------------------------------------------------------------------------------------------------------- picture

// A mask is part of what it masks, and never shown itself.
Clip *Clip::Whole() const
{
    if (Clip *masked = Masks())
        return masked;
    return placement.visible && placement.alpha > 0 ? parent : nullptr;
}

void Clip::Changed()
{
    ++changes;
    // Stops at a clip that already bears the new number, which also ends the walk if mask links
    // lead round in a ring.
    for (Clip *clip = this; clip && clip->revision != changes; clip = clip->Whole())
        clip->revision = changes;
}

void Clip::Moved()
{
    // A mask's move alters what it masks. A masked clip's own picture alters, since it slides
    // beneath a mask that stays. Otherwise the clip looks the same in itself and only its parent
    // is stamped.
    if (Clip *masked = Masks())
        masked->Changed();
    else if (Mask())
        Changed(); // the mask stays where it is
    else if (parent && placement.visible && placement.alpha > 0)
        parent->Changed();
}

void Clip::SetMask(Clip *mask)
{
    if (mask == Mask() || mask == this)
        return;
    Changed();
    if (Clip *old = Mask()) {
        // Cut before Moved, so that the call goes to the old mask's parent, where it can be seen
        // again.
        old->extras->masks = nullptr;
        old->Moved();
    }
    More().mask = mask;
    if (mask) {
        // A mask serves one clip at a time, so the clip it served until now loses it first.
        if (Clip *masked = mask->Masks())
            masked->SetMask(nullptr);
        mask->Moved(); // it is no longer shown
        // Set only after Moved, which would otherwise report to this clip and not to the parent
        // the mask vanishes from.
        mask->More().masks = this;
    }
    Changed();
}

Clip *Clip::Mask() const
{
    return extras ? extras->mask : nullptr;
}

Clip *Clip::Masks() const
{
    return extras ? extras->masks : nullptr;
}

void Clip::AddGlow(const Glow &glow)
{
    // Replaces any earlier glow; a clip has one at most.
    More().glow = std::make_unique<Glow>(glow);
    Changed();
}

void Clip::RemoveFilters()
{
    if (!Filter())
        return;
    extras->glow = nullptr;
    Changed();
}

const Clip::Glow *Clip::Filter() const
{
    return extras ? extras->glow.get() : nullptr;
}

Sketch &Clip::Pen()
{
    // Every drawing call comes through here, so each counts as a change, even one that only moves
    // the pen.
    Changed();
    if (!More().sketch)
        extras->sketch = std::make_unique<Sketch>();
    return *extras->sketch;
}

void Clip::ClearLines()
{
    if (!extras || !extras->sketch)
        return;
    // The whole sketch goes, and the next drawing call starts with a fresh one.
    extras->sketch = nullptr;
    Changed();
}

void Clip::BeginFill(uint32_t rgb, double opacity)
{
    Pen().BeginFill(rgb, opacity);
}

void Clip::EndFill()
{
    Pen().EndFill();
}

void Clip::LineStyle(double thickness, uint32_t rgb, double opacity)
{
    Pen().LineStyle(thickness, rgb, opacity);
}

void Clip::MoveTo(double x, double y)
{
    Pen().MoveTo({x, y});
}

void Clip::LineTo(double x, double y)
{
    Pen().LineTo({x, y});
}

void Clip::CurveTo(double controlX, double controlY, double x, double y)
{
    Pen().CurveTo({controlX, controlY}, {x, y});
}

const Picture *Clip::Lines() const
{
    // Only looks: asking a clip in which code has drawn nothing creates neither extras nor sketch.
    return extras && extras->sketch ? extras->sketch->Drawn() : nullptr;
}
