/*
 * Offers the choices of a task in one menu clip with four lines and starts what the tapped line
 * names. Begin and Restore open it through Open, which fills the lines, finds a place on the stage
 * and makes the task the Opener; while that is null, no menu is open. A tap reaches PressBeside
 * when it begins and Press when it ends. Closing starts with Finish on the task, and End hides the
 * clip and clears Opener.
 */
#include "screens/BarMenu.h"
#include "interaction/Buttons.h"
#include "interaction/Input.h"
#include "model/Friend.h"
#include "model/Main.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "screens/Bar.h"
#include "screens/Developers.h"
#include "screens/SpeechPanel.h"
#include "tasks/Scheduler.h"
#include <algorithm>

static constexpr std::string_view lines[] = {"mcOpcion1", "mcOpcion2", "mcOpcion3", "mcOpcion4"};

static Clip &Menu()
{
    return *Stage::Root().Child("mcMenuInv");
}

void BarMenu::Prepare()
{
    constexpr double forFingers = 1.2;
    Menu().SetVisible(false);
    Menu().ShowChildren({"mcTarget"}, false);
    Menu().SetScaleX(forFingers);
    Menu().SetScaleY(forFingers);
    for (std::string_view name : lines) {
        Clip &text = *Menu().Child(name)->Child("txtOpcion");
        // Unwrapped and growing with its words, a text has the width that Fill needs to find the
        // longest.
        text.SetTextWrap(false);
        text.SetTextGrows(true);
    }
}

// As many lines as there are words, and as wide as the longest.
static Clip &Fill(const std::vector<TaskMenuOption> &options)
{
    constexpr double sides = 15, below = 3;
    Clip &menu = Menu(), &paper = *menu.Child(Main::Quillmoor ? "mcFondoQuillmoor" : "mcFondo");
    menu.ShowChildren({"mcFondo", "mcFondoQuillmoor"}, false);
    menu.ShowChildren({paper.Name()}, true);
    double width = 0, bottom = 0;
    for (size_t i = 0; i < std::size(lines); i++) {
        Clip &line = *menu.Child(lines[i]);
        line.SetVisible(i < options.size());
        if (!line.Visible())
            continue;
        Clip &text = *line.Child("txtOpcion");
        text.SetText(Shown(options[i].Messages)); // in the words of the thing's room: paper is folded, a clip is bent
        // Texts 80 and 120 wide make the paper 135 wide. Hidden lines are passed over, so the last
        // shown one sets the height.
        width = std::max(width, text.Width() + sides);
        bottom = line.Y() + line.Child("mcFondo")->Height() + below;
    }
    paper.SetWidth(width);
    paper.SetHeight(bottom);
    // A second pass, because the common width is known only after every text has been measured.
    for (std::string_view name : lines) {
        menu.Child(name)->Child("mcFondo")->SetWidth(width);
        menu.Child(name)->Child("mcFondo")->SetAlpha(0);
    }
    return paper;
}

static void Open(Task &task, Point finger)
{
    Clip &menu = Menu();
    const Clip &paper = Fill(task.MenuOptions), &target = *menu.Child("mcTarget");
    // The paper is measured inside the menu, which is scaled: at 1.2, a width of 135 takes 162 on
    // the stage.
    const double width = paper.Width() * menu.ScaleX(), height = paper.Height() * menu.ScaleY(), gap = 5;
    // Puts mcTarget under the finger.
    double x = finger.x - target.X() * menu.ScaleX(), y = finger.y - target.Y() * menu.ScaleY();
    if (Main::Quillmoor) {
        x = Inventario::BoxRectLeft.value_or(x);
        y = Geometry::Bounds(*Stage::Root().Child("mcFondoInventario"), Stage::Root()).top - height;
    }
    if (x + width > Stage::Width)
        x = Stage::Width - width - gap;
    if (y + height > Developers::Top())
        y = Developers::Top() - height - gap;
    // The left edge has the last word: a menu too wide for the stage starts at 5 and runs out on
    // the right.
    menu.SetX(std::max(x, gap));
    menu.SetY(y);
    menu.SetVisible(true);
    task.mcMenuInv = &menu;
    BarMenu::Opener = &task;
}

void BarMenu::Begin(Task &task)
{
    // Only a notice: a fifth option gets no line.
    if (task.MenuOptions.size() > std::size(lines))
        System::SayOnce(task.Where() + ": the menu has room for " + std::to_string(std::size(lines)) + " lines");
    SpeechPanel::Main.Clear();
    if (Main::Quillmoor)
        Inventario::CancelSelection();
    Open(task, Stage::Pointer());
}

void BarMenu::Rest(bool paused)
{
    if (Opener)
        Menu().SetVisible(!paused);
}

void BarMenu::Restore()
{
    // No finger is down after a load, so the middle of the box takes its place. Without a box or
    // options the task is no longer the Opener.
    const Clip *box = Opener && !Opener->MenuOptions.empty() ? Opener->ParentFriend->DragMovie : nullptr;
    if (box)
        Open(*Opener, Geometry::Bounds(*box, Stage::Top()).Centre());
    else
        Opener = nullptr;
}

bool BarMenu::PressBeside()
{
    if (!Opener)
        return false;
    // Lights the line under the finger; Press puts the light out again.
    for (std::string_view name : lines)
        if (const Clip *line = Menu().Child(name); Engine::IsPressed(line))
            line->Child("mcFondo")->SetAlpha(1);
    const Clip &root = Stage::Root(); // what pauses the game comes back to it
    if (Engine::IsMouseOver(Menu(), true) || Engine::IsPressed(root.Child("mcSetupGame")) ||
        Engine::IsPressed(root.Child("mcHintButton")))
        return false;
    Close();
    return true;
}

bool BarMenu::Press()
{
    if (!Opener)
        return false;
    for (size_t i = 0; i < std::size(lines); i++) {
        const Clip &line = *Menu().Child(lines[i]);
        // Before the test, as the tap may end on another line than it began on.
        line.Child("mcFondo")->SetAlpha(0);
        if (!Engine::IsPressed(&line))
            continue;
        // Kept, because the step started below may open another menu and change Opener, while
        // Finish must still reach this task.
        Task &task = *Opener;
        const Word call = task.MenuOptions[i].TaskName;
        if (call == "DRAG_ACTION") {
            // StartBoxDrag refuses while something is chosen. Forced keeps it from beginning the
            // thing's own use again.
            Inventario::CancelSelection();
            Inventario::StartBoxDrag(task.ParentFriend->DragMovie, true);
        } else
            task.StartTaskByName(call);
        task.Finish();
        return true;
    }
    return false;
}

void BarMenu::Close()
{
    if (Opener)
        Opener->Finish();
}

void BarMenu::CloseFor(const Friend *flow)
{
    if (Engine::BelongsTo(Opener, flow))
        Close();
}

void BarMenu::End(Task &task)
{
    if (Opener != &task) // the step that was chosen has opened another
        return;
    Menu().SetVisible(false);
    Opener = nullptr;
}
