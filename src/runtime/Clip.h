#pragma once
#include "runtime/Drawing.h"
#include "runtime/Geometry.h"
#include "runtime/Value.h"
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct Event;
class Sketch;
enum class EventType : uint8_t;
namespace Stage {
void Start(void (*initStage)());
void AdvanceFrame();
}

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
    static Clip *Make(const Drawing &drawing);
    static Clip *MakeEmpty();
    static void Discard(Clip *clip); // takes it out of its parent; it is gone when the next frame begins

    Kind GetKind() const { return kind; }
    const std::string &ClassName() const { return drawing->className; } // "" without a class
    const Drawing *GetDrawing() const;                                  // none for empty clips, shapes and text fields

    // --- tree. Index 0 is the bottom; only children on the frame shown count.
    const std::string &Name() const { return *name; }
    void SetName(std::string_view name);
    Clip *Parent() const { return parent; }
    const std::vector<Clip *> &Children() const
    {
        if (laidOut != frame)
            CatchUp();
        return children;
    }
    int ChildCount() const { return int(Children().size()); }
    Clip *ChildAt(int index) const;           // none beyond the ends
    int IndexOf(const Clip *child) const;     // -1 when it is no child
    Clip *Child(std::string_view name) const; // the lowest own child of that exact name; none for an empty one
    bool IsWithin(const Clip &whole) const;   // is that clip, or lies in it at any depth
    bool Shows(std::string_view child) const; // that child is there and visible
    void ShowChildren(std::initializer_list<std::string_view> names, bool visible) const; // those that are there
    void AddChild(Clip *child, int index = -1); // -1: on top. Takes it from where it was
    void RemoveChild(Clip *child);
    void MoveChild(Clip *child, int index); // taken out, then inserted
    void SwapChildren(Clip *one, Clip *other);

    // --- values that code hangs on it
    const Value &Get(std::string_view name) const; // none when never set
    void Set(std::string_view name, Value value);
    std::vector<std::string> ValueNames() const;

    // --- placement, in the parent's space
    double X() const { return placement.x; }
    double Y() const { return placement.y; }
    double ScaleX() const { return placement.scaleX; } // negative: mirrored
    double ScaleY() const { return placement.scaleY; }
    double Rotation() const { return placement.rotation; } // degrees, clockwise
    double Alpha() const { return placement.alpha; }
    bool Visible() const { return placement.visible; }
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
    void SetLean(const Matrix &lean);                // for now, on top of all that: it goes on following the drawing
    Matrix Place() const;                            // all of that as a matrix
    bool PaintedLast() const { return paintedLast; } // over all its siblings, though it lies among them
    void SetPaintedLast(bool last);

    // --- timeline, frames from 1. Everything takes effect inside the call, frame scripts included.
    int Frame() const { return frame; }
    int FrameCount() const { return drawing->frameCount; }
    const std::vector<Drawing::Label> &Labels() const { return drawing->labels; }
    bool HasLabel(std::string_view label) const { return drawing->LabelFrame(label) != 0; }
    bool Playing() const { return playing; }
    void Play() { SetPlaying(true); }
    void Stop() { SetPlaying(false); }
    // False, and nothing changes, when there is no such label or number. A text is first looked up as a label.
    bool GoToAndStop(std::string_view frame) { return GoTo(frame, false); }
    bool GoToAndPlay(std::string_view frame) { return GoTo(frame, true); }
    bool GoToAndStop(int frame) { return GoTo(frame, false); }
    bool GoToAndPlay(int frame) { return GoTo(frame, true); }
    // The root's frames lie in timeline scenes.
    bool GoToAndStop(std::string_view label, std::string_view timelineScene) { return GoTo(label, timelineScene, false); }
    bool GoToAndPlay(std::string_view label, std::string_view timelineScene) { return GoTo(label, timelineScene, true); }
    std::string TimelineScene() const;

    // --- events (Stage.h). A handler attached twice is called once; it can be removed while its event is being sent.
    using Handler = void (*)(Event &);
    void Listen(EventType type, Handler handler);
    void Unlisten(EventType type, Handler handler);
    bool Listens(EventType type) const;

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

    const Picture *Shown() const { return shown; } // plain shapes: the drawing of this frame
    const Picture *ClipPath() const { return part ? part->clipPath.get() : nullptr; }

    // --- text fields
    struct Field
    {
        std::string text, drawnIn;
        double width = 100, height = 20, size = 16;
        uint32_t rgb = 0;
        Words::Anchor anchor = Words::Anchor::Start;
        bool bold = false, italic = false;
        bool wrap = false, lines = false; // breaks words; takes several lines
        bool grows = false;               // from its fixed left edge to the size of its text
        bool authored = true;             // still the drawing's own words: shown in the player's language
        bool selected = false;            // all of it, until it changes
        int firstLine = 1;                // at its top
    };
    const Field *TextField() const { return field.get(); } // none when it is no text field; its own left top corner is (0, 0)
    std::string FieldText() const; // as written, or the drawing's words in the player's language; "" when it is no text field
    void SetText(std::string_view text);
    void AppendText(std::string_view text);
    void SetTextColour(uint32_t rgb);
    void SetTextSize(double size);
    void SetTextWrap(bool wrap);
    void SetTextLines(bool several);
    void SetTextGrows(bool grows);
    void SelectText();
    // Paging. Lines count from 1.
    int LineAt(Point own) const; // 0: none
    int LastFirstLine() const;   // with which the last line is seen
    void SetFirstLine(int line); // beyond the ends: the nearest that there is

    // Grows with every change that can be seen in it; its own placement counts for its parent, what it hides does not count.
    uint64_t Revision() const { return revision; }

    // Called on every arrival at a frame, at once, for clips with a class: the game's frame scripts.
    static inline void (*OnArrival)(Clip &clip) = nullptr;
    // Called before such a clip plays on from a frame, which has been seen by then. It may send the clip elsewhere instead.
    static inline void (*OnDeparture)(Clip &clip) = nullptr;

    ~Clip();
    Clip(const Clip &) = delete;
    Clip &operator=(const Clip &) = delete;

private:
    friend void Stage::Start(void (*)());
    friend void Stage::AdvanceFrame();
    struct Extras; // what few clips have

    Clip(Kind kind, const Drawing *drawing, const Drawing::Child *part = nullptr);
    static Clip *Keep(std::unique_ptr<Clip> clip);
    static void FreeDiscarded();
    void Forget(); // cuts all ties before it is freed
    void Reset();  // drops whatever code has set
    Extras &More();
    Sketch &Pen();

    template <class T> void Change(T &value, T to);
    void Changed();      // something that can be seen in it
    void Moved();        // it lies or looks different in its parent
    Clip *Whole() const; // whose picture this one is part of; none: it is out of sight

    // Timeline.cpp
    using Newcomers = std::vector<Clip *>; // children before parents: the order of their first scripts
    void Begin(Newcomers &newcomers);
    void ShowFrame(int number, Newcomers &newcomers);
    void LayOut(Newcomers &newcomers);
    void CatchUp() const;
    void Restack(const Drawing::Frame &now);
    void Leave() { parent = nullptr, drawn = false; }
    Clip &Part(int number);
    void Follow(const Drawing::Placed &placed);
    void Greet(const Newcomers &newcomers);
    void RunScript();
    void Call(void (*script)(Clip &));
    void Arrive(int number);
    bool GoTo(int number, bool play);
    bool GoTo(std::string_view text, bool play);
    bool GoTo(std::string_view label, std::string_view timelineScene, bool play);
    void SetPlaying(bool plays);
    bool Runs() const { return playing && FrameCount() > 1; }
    void CountRunning();
    void CollectRunning(std::vector<Clip *> &list);
    static void Advance(Clip &top);

    // TextField.cpp
    void BeginField(const Words &words);
    void ResizeField(double width, double height);
    void FitField();
    template <class T> void ChangeField(T Field::*what, T to);

    void UnlistenAll(); // Stage.cpp

    static inline uint64_t changes = 0; // of all clips

    Kind kind;
    bool playing = true;
    bool listens = false;
    bool placeSet = false, alphaSet = false, visibleSet = false; // by code: they no longer follow the drawing

    bool paintedLast = false;
    bool drawn = false;      // stands in its parent because the drawing says so
    bool scriptDue = false;  // it has arrived, its frame script has not run yet
    bool sent = false;       // made or sent to a frame since this advance began
    bool rearranged = false; // code has changed the order of its children
    int frame = 0;
    int laidOut = 0;     // the frame by which its children stand: out of sight it may be an earlier one
    int running = 0;     // how many clips move on in each frame: it and all in it
    unsigned turn = 1;   // counts the changes of its drawn children
    unsigned listed = 0; // the parent's turn in which the drawing last placed it
    const Drawing *drawing;
    const Drawing::Child *part; // what it is in the drawing around it; none: made by code
    const std::string *name;
    const Picture *shown = nullptr;
    Clip *parent = nullptr;
    std::vector<Clip *> children;
    std::vector<std::unique_ptr<Clip>> parts; // by number in the drawing, made when first shown
    Placement placement;
    uint64_t revision = 0;
    std::unique_ptr<Field> field;
    std::unique_ptr<Extras> extras;
};
