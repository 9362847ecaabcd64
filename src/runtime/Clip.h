#pragma once
#include "runtime/Drawing.h"
#include "runtime/Geometry.h"
#include "runtime/Value.h"
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct Event;
enum class EventType : uint8_t;

// Every object on the stage: timeline clips, plain shapes and text fields.
// Drawn children are made when their parent first reaches a frame that lists them, and stay the same object for the whole run.
class Clip
{
public:
    enum class Kind : uint8_t
    {
        Clip,
        Shape,
        Text,
        Container // the stage above the root
    };

    // A new clip that is not placed yet: of a class (none when there is no such class), or empty. It lives until Discard.
    static Clip *Make(std::string_view className);
    static Clip *MakeEmpty();
    static void Discard(Clip *clip); // takes it out of its parent; it is gone after the current event

    Kind GetKind() const;
    const std::string &ClassName() const; // "" without a class
    const Drawing *GetDrawing() const;    // none for what code has made

    // --- tree. Index 0 is the bottom; only children on the frame shown count.
    const std::string &Name() const;
    void SetName(std::string_view name);
    Clip *Parent() const;
    int ChildCount() const;
    Clip *ChildAt(int index) const;        // none beyond the ends
    int IndexOf(const Clip *child) const;  // -1 when it is no child
    Clip *Child(std::string_view name) const; // the lowest own child of that exact name, or none
    void AddChild(Clip *child, int index = -1); // -1: on top. Takes it from where it was
    void RemoveChild(Clip *child);
    void MoveChild(Clip *child, int index); // taken out, then inserted
    void SwapChildren(Clip *one, Clip *other);

    // --- values that code hangs on it
    const Value &Get(std::string_view name) const; // none when never set
    void Set(std::string_view name, Value value);
    std::vector<std::string> ValueNames() const;

    // --- placement, in the parent's space
    double X() const;
    double Y() const;
    double ScaleX() const; // negative: mirrored
    double ScaleY() const;
    double Rotation() const; // degrees, clockwise
    double Alpha() const;
    bool Visible() const;
    double Width() const; // of the bounds in the parent's space
    double Height() const;
    void SetX(double x);
    void SetY(double y);
    void SetScaleX(double scale);
    void SetScaleY(double scale);
    void SetRotation(double degrees);
    void SetAlpha(double alpha);
    void SetVisible(bool visible);
    void SetWidth(double width); // changes the scale of that axis and keeps its sign
    void SetHeight(double height);
    const Matrix &Place() const; // all of that as a matrix

    // --- timeline, frames from 1. Everything takes effect inside the call, frame scripts included.
    int Frame() const;
    int FrameCount() const;
    const std::vector<Drawing::Label> &Labels() const;
    bool HasLabel(std::string_view label) const;
    bool Playing() const;
    void Play();
    void Stop();
    // False, and nothing changes, when there is no such label or number. A text is first looked up as a label.
    bool GoToAndStop(std::string_view frame);
    bool GoToAndPlay(std::string_view frame);
    bool GoToAndStop(int frame);
    bool GoToAndPlay(int frame);
    bool GoToAndStop(std::string_view label, std::string_view timelineScene); // the root
    bool GoToAndPlay(std::string_view label, std::string_view timelineScene);
    std::string TimelineScene() const;

    // --- events (Stage.h). A handler attached twice is called once; it can be removed while its event is being sent.
    using Handler = void (*)(Event &);
    void Listen(EventType type, Handler handler);
    void Unlisten(EventType type, Handler handler);
    bool Listens(EventType type) const;
    void SetTakesPointer(bool takes);
    bool TakesPointer() const;
    void SetChildrenTakePointer(bool take);
    bool ChildrenTakePointer() const;

    // --- picture. Masks and glow change neither bounds nor hits.
    void SetMask(Clip *mask); // a clip masks one other at a time; none clears
    Clip *Mask() const;
    Clip *Masks() const; // what it is the mask of
    struct Glow
    {
        uint32_t rgb = 0;
        double opacity = 1, blurX = 6, blurY = 6, strength = 2;
        int quality = 1;
    };
    void AddGlow(const Glow &glow);
    void RemoveFilters();
    const Glow *Filter() const;

    // Drawing by code. It counts in bounds and hit tests.
    void ClearLines();
    void BeginFill(uint32_t rgb, double opacity = 1);
    void EndFill();
    void LineStyle(double thickness, uint32_t rgb = 0, double opacity = 1); // 0: no line
    void MoveTo(double x, double y);
    void LineTo(double x, double y);
    void CurveTo(double controlX, double controlY, double x, double y);
    const Picture *Lines() const; // what code has drawn, below the children; none: nothing

    const Picture *Shown() const; // plain shapes: the drawing of this frame
    const Picture *ClipPath() const;

    double SoundVolume = 1; // of sounds in its own timelines; the drawings hold none

    // --- text fields
    struct Field
    {
        std::string text;
        double width = 100, height = 20, size = 16;
        uint32_t rgb = 0;
        Words::Anchor anchor = Words::Anchor::Start;
        bool wrap = false, lines = false; // breaks words; takes several lines
        bool grows = false;               // from its fixed left edge to the size of its text
        bool authored = true;             // still the drawing's own words: shown in the player's language
    };
    const Field *TextField() const; // none when it is no text field
    std::string FieldText() const;  // as written; "" when it is no text field
    void SetText(std::string_view text);
    void AppendText(std::string_view text);
    void SetTextColour(uint32_t rgb);
    void SetTextSize(double size);
    void SetTextWrap(bool wrap);
    void SetTextLines(bool several);
    void SetTextGrows(bool grows);

    // Grows with every change that can be seen in it; its own placement counts for its parent, what it hides does not count.
    uint64_t Revision() const;

    // Called on every arrival at a frame, at once, for clips with a class: the game's frame scripts.
    static inline void (*OnArrival)(Clip &clip) = nullptr;

    ~Clip();
    Clip(const Clip &) = delete;
    Clip &operator=(const Clip &) = delete;

private:
    friend class Timelines; // moves playing clips on (Stage.cpp)
    struct State;
    explicit Clip(std::unique_ptr<State> state);
    std::unique_ptr<State> state;
};
