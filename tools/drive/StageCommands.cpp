#include "Film.h"
#include "Taps.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Names.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include "runtime/TextLayout.h"
#include "runtime/Window.h"
#include <ctime>

static Clip *shown = nullptr; // the drawing that "load" has put on the stage

void NeedStage()
{
    if (!shown && Main::Folder.empty())
        throw Failure{"the stage is empty: new, start or load comes first"};
}

void NextFrame()
{
    NeedStage();
    if (System::Quitting())
        throw Failure{"the game has been quit"};
    Window::NextFrame();
    FailWhenGivenUp();
    FailWhenFaceIsCovered();
    FailWhenHintMisleads();
    Film::Frame();
}

// What can be done with clips alone: showing a drawing, sending it to frames, tapping, looking.
namespace {
Clip &Find(const std::string &path)
{
    NeedStage();
    if (path == ".")
        return shown ? *shown : Stage::Root();
    Clip *clip = Names::eval(shown, path).AsClip();
    if (!clip)
        throw Failure{"there is no clip " + path};
    return *clip;
}

std::string Numbers(std::initializer_list<double> numbers)
{
    std::string text;
    for (double number : numbers)
        text += (text.empty() ? "" : " ") + Text::FromNumber(Text::Round(number * 100) / 100);
    return text;
}

std::string Describe(const Clip &clip)
{
    static const char *const kinds[] = {"clip", "shape", "text", "container"};
    std::string text = clip.Name() + " (" + kinds[int(clip.GetKind())];
    if (!clip.ClassName().empty() && clip.ClassName() != clip.Name())
        text += " " + clip.ClassName();
    text += ") at " + Numbers({clip.X(), clip.Y()}) + " size " + Numbers({clip.Width(), clip.Height()});
    if (clip.FrameCount() > 1)
        text += " frame " + std::to_string(clip.Frame()) + "/" + std::to_string(clip.FrameCount()) +
                (clip.Playing() ? " playing" : "");
    if (clip.GetKind() == Clip::Kind::Text)
        text += " \"" + clip.FieldText() + "\"";
    if (!clip.Visible())
        text += " hidden";
    if (clip.Alpha() != 1)
        text += " alpha " + Numbers({clip.Alpha()});
    return text;
}

void DescribeAll(const Clip &clip, const std::string &indent, std::string &text)
{
    text += "\n" + indent + Describe(clip);
    for (const Clip *child : clip.Children())
        DescribeAll(*child, indent + "  ", text);
}

// The machine without the game: only drawings.
void OpenStage()
{
    Clock::CountFrames(0);
    std::string mistakes = Drawings::Load(Main::SourceFolder + "/art");
    if (mistakes.empty())
        mistakes = Drawings::Check();
    if (mistakes.empty())
        mistakes = TextLayout::Open();
    if (!mistakes.empty())
        throw Failure{mistakes};
    Stage::Start();
}

std::string Load(const Arguments &arguments)
{
    if (!Main::Folder.empty())
        throw Failure{"the game is on the stage"};
    if (!shown)
        OpenStage();
    const Drawing *drawing = Drawings::InFile(arguments.Word(0));
    if (!drawing)
        throw Failure{"no such drawing"};
    while (Stage::Root().ChildCount())
        Stage::Root().RemoveChild(Stage::Root().ChildAt(0));
    shown = Clip::Make(*drawing);
    Stage::Root().AddChild(shown);
    return Describe(*shown);
}

std::string GoTo(const Arguments &arguments, bool play)
{
    Clip &clip = Find(arguments.Word(0));
    std::string label = arguments.From(1);
    if (!(play ? clip.GoToAndPlay(label) : clip.GoToAndStop(label)))
        throw Failure{clip.Name() + " has no frame \"" + label + "\""};
    return "frame " + std::to_string(clip.Frame());
}

std::string ShowStage(const Arguments &)
{
    NeedStage();
    std::string text;
    DescribeAll(shown ? *shown : Stage::Root(), "", text);
    return text;
}

// What the picture costs while play goes on: the processor's time, so that other programs hardly count.
std::string Cost(const Arguments &arguments)
{
    constexpr int width = 1600, height = 1000;
    constexpr int before = 20; // the window would have been painting all along, and has kept what stands still
    const int frames = int(arguments.Number(0));
    int painted = 0, slowest = 0;
    double total = 0, longest = 0;
    for (int frame = 1 - before; frame <= frames; frame++) {
        AdvanceGame();
        if (!Painter::Changed(width, height))
            continue;
        const std::clock_t begin = std::clock();
        Painter::Paint(width, height);
        const double took = double(std::clock() - begin) * 1000 / CLOCKS_PER_SEC;
        if (frame < 1)
            continue;
        painted++;
        total += took;
        if (took > longest) {
            longest = took;
            slowest = frame;
        }
    }
    std::string text = std::to_string(painted) + " painted";
    if (painted)
        text += ", " + Numbers({total / painted}) + " ms each, the slowest " + Numbers({longest}) + " ms in frame " +
                std::to_string(slowest);
#ifdef __SANITIZE_ADDRESS__
    text += " (this program checks itself: one built by tools/build is several times faster)";
#endif
    return text;
}

// "room@2.png" is painted twice as large.
std::string Shot(const Arguments &arguments)
{
    NeedStage();
    const std::string file = arguments.From(0);
    const int scale = file.ends_with("@2.png") ? 2 : 1;
    if (!Painter::SavePng(Painter::Paint(int(Stage::Width) * scale, int(Stage::Height) * scale), file))
        throw Failure{"can't write it"};
    return "";
}
}

void AddStageCommands(Commands &commands)
{
    commands["load"] = Load;
    commands["play"] = [](const Arguments &arguments) { return GoTo(arguments, true); };
    commands["stop"] = [](const Arguments &arguments) { return GoTo(arguments, false); };
    commands["press"] = [](const Arguments &arguments) {
        NeedStage();
        Stage::Press({arguments.Number(0), arguments.Number(1)});
        return "";
    };
    commands["release"] = [](const Arguments &arguments) {
        NeedStage();
        Stage::Release({arguments.Number(0), arguments.Number(1)});
        return "";
    };
    commands["show clip"] = [](const Arguments &arguments) { return Describe(Find(arguments.Word(0))); };
    commands["show stage"] = ShowStage;
    commands["shot"] = Shot;
    commands["cost"] = Cost;
}
