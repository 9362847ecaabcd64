/*
 * Keeps the things that are carried and shows them in numbered boxes. Items is the list that
 * counts; ShowItems deals its visible entries into Boxes in order, and each filled box holds its
 * own copy of the thing's clip until it is emptied. Choose sets BoxDragged and ItemDragged
 * together, and CancelSelection clears both. A tap reaches ProcessMouseDown when it begins, which
 * uses the chosen thing, and OnPressInBar when it ends, which chooses a thing or lets go of it.
 * Prepare must come first, as the others work on the boxes that it collects.
 */
#include "screens/Bar.h"
#include "interaction/Buttons.h"
#include "interaction/Combination.h"
#include "interaction/InBetween.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Flags.h"
#include "model/Friend.h"
#include "model/InputRules.h"
#include "model/Item.h"
#include "model/Main.h"
#include "model/Scene.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "screens/BarMenu.h"
#include "screens/PopUp.h"
#include "screens/SceneMenu.h"
#include "tasks/Scheduler.h"
#include <algorithm>
#include <utility>

using namespace Engine;

void Inventario::Prepare()
{
    constexpr int row = 14;
    // Clip names count from 1: box 14 is still UP, box 15 is the first that is DOWN. A missing
    // clip leaves no gap in Boxes.
    for (int number = 1; number <= 2 * row; number++) {
        Clip *box = Stage::Root().Child("mcBox" + std::to_string(number));
        if (!box)
            continue;
        Boxes.push_back({box});
        box->ShowChildren({"txtCounter", "mcBorde"}, false);
        box->ShowChildren({"mcFondo"}, Main::Quillmoor);
        box->Child("mcFondo")->Set("Position", number <= row ? "UP" : "DOWN"); // captions are placed by it
    }
}

static bool CanBeCarried(const Item &item)
{
    return item.mc && item.mc->HasLabel("Inventory");
}

void Inventario::Restore()
{
    // Fill stops the engine for a thing that it cannot draw, so what AddItem would refuse goes
    // before the boxes are filled.
    std::erase_if(Items, [](const Item *item) { return !CanBeCarried(*item); });
    // SetSlotsDown does nothing when the flag already has the wanted value, so the saved flag is
    // cleared first to make the clips really move.
    if (std::exchange(SlotsDown, false)) // the clips are where they were drawn
        SetSlotsDown(true);
    ShowItems();
    SetVisible(Visible);
    // Asked only now, since ShowItems and SetVisible may both have let go of the choice.
    if (BoxDragged >= 0)
        return Boxes[BoxDragged].Movie->ShowChildren({"mcBorde"}, true);
    ItemDragged = nullptr;           // of a damaged game: nothing could let go of it
    if (PopUp::Main.Source == "INV") // the mouse rested there
        PopUp::Main.Hide();
}

// --- what the boxes show

static void Empty(Inventario::Box &box)
{
    if (box.Copy)
        Clip::Discard(box.Copy);
    box.Item = nullptr;
    box.Copy = nullptr;
    box.Movie->ShowChildren({"mcFondo"}, Main::Quillmoor);
}

static void Fill(Inventario::Box &box, Item &item)
{
    // The old copy has to go before box.Copy is overwritten, or nothing would discard it.
    Empty(box);
    Clip *copy = Clip::Make(item.ExportMovieName);
    Clip *graph = copy && copy->GoToAndStop("Inventory") ? copy->Child("mcGraph") : nullptr;
    if (!graph)
        return StopEngine(item.Where() + ": its clip has no mcGraph for the bar");
    if (graph->FrameCount() > 1) {
        graph->Set("Task", DummyTask); // its end frames have nothing to finish here
        graph->GoToAndStop(item.curGraphFrame.Joined());
    }
    copy->SetName(item.mc->Name() + "_x");
    copy->ShowChildren({"mcDrag"}, false);
    if (Clip *back = copy->Child("mcFondo"))
        back->SetAlpha(0);
    Clip &place = *box.Movie->Child("mcShowBox");
    // Measured in the place's own coordinates, because the copy becomes its child and is scaled
    // along with it.
    const Rect size = Geometry::Bounds(place, place);
    copy->SetWidth(size.Width());
    copy->SetHeight(size.Height());
    place.AddChild(copy);
    box.Movie->ShowChildren({"mcFondo"}, true);
    box.Item = &item;
    box.Copy = copy;
    // Comes last: from here on CopyOf finds the new copy.
    item.UpdateConditionalParts();
}

// Without a leading character everything unused shows, or nothing at all while DisplayOwner is on.
// With one, ForceOwner keeps a thing to its owner even while DisplayOwner is off.
static bool IsShown(const Item &item)
{
    if (item.Used || !item.mc)
        return false;
    const Clip *led = curScene->Personaje;
    if (!led)
        return !Inventario::DisplayOwner;
    return (!Inventario::DisplayOwner && !item.ForceOwner) || item.Owner == Word(led->Name());
}

void Inventario::ShowItems()
{
    if (!Refresh || !curScene)
        return;
    auto box = Boxes.begin();
    // When the boxes run out, the remaining things are still carried but not seen.
    for (Item *item : Items)
        if (box != Boxes.end() && IsShown(*item))
            Fill(*box++, *item);
    std::for_each(box, Boxes.end(), Empty);
    // A change in the list moves things along: with A chosen in box 0, a new thing in front puts A
    // into box 1, and BoxDragged would point at the wrong one.
    if (BoxDragged >= 0 && Boxes[BoxDragged].Item != ItemDragged)
        SelectItem(Main::Quillmoor ? ItemDragged : nullptr); // there a thing stays chosen in its new place, too
}

Clip *Inventario::CopyOf(const Item &item)
{
    auto box = std::find_if(Boxes.begin(), Boxes.end(), [&](const Box &each) { return each.Item == &item; });
    return box != Boxes.end() ? box->Copy : nullptr;
}

void Inventario::SetVisible(bool show)
{
    Visible = show;
    if (!show)
        CancelSelection();
    Stage::Root().ShowChildren({"mcFondoInventario"}, show);
    for (const Box &box : Boxes)
        box.Movie->SetVisible(show);
}

// The moves are relative, so a repeated call must change nothing: a clip at 400 goes down to 475
// and up again to 400.
void Inventario::SetSlotsDown(bool down)
{
    constexpr double row = 75;
    if (std::exchange(SlotsDown, down) == down)
        return;
    auto move = [&](Clip &clip) { clip.SetY(clip.Y() + (down ? row : -row)); };
    move(*Stage::Root().Child("mcFondoInventario"));
    for (const Box &box : Boxes)
        move(*box.Movie);
}

// --- what is carried

void Inventario::AddItem(Item &item, bool moveToFront, std::optional<Word> owner)
{
    if (!CanBeCarried(item))
        return System::SayOnce(item.ID.Text() + " cannot be carried: its clip has no label Inventory");
    // Stands before the early return, so that a thing already carried comes to the front, too. One
    // that is not listed yet is left to the insertion below.
    if (moveToFront)
        MoveToFront(item);
    // A thing already carried keeps its owner, even when another one is given.
    if (item.InInventory && !item.Used)
        return ShowItems();
    if (owner || curScene->Personaje)
        item.Owner = owner ? *owner : Word(curScene->Personaje->Name());
    // A used up thing may still be listed; taken again, it is revived where it stands and not
    // listed twice.
    if (std::find(Items.begin(), Items.end(), &item) == Items.end())
        Items.insert(Items.begin(), &item);
    item.InInventory = true;
    item.Used = false;
    InBetween::Take(*item.mc);
    item.mc->SetVisible(false);
    SetItemBaseBlocked(*item.Scene, item, false, true);
    ShowItems();
    UpdateInventoryHints();
}

// A thing that is not carried keeps its Used flag as it was, so a second call changes nothing.
static void UseUp(Item &item)
{
    if (item.InInventory)
        item.Used = true;
    item.InInventory = false;
}

void Inventario::RemoveItem(Item &item)
{
    // The thing stays in Items, but IsShown passes over it, and those behind it move up a box.
    UseUp(item);
    ShowItems();
}

void Inventario::RemoveAllItems()
{
    for (Item *item : Items)
        UseUp(*item);
    ShowItems();
}

void Inventario::MoveToFront(Item &item)
{
    // The others keep their order: A B C becomes C A B when C is moved. A thing that is not listed
    // changes nothing.
    if (auto found = std::find(Items.begin(), Items.end(), &item); found != Items.end())
        std::rotate(Items.begin(), found, found + 1);
}

void Inventario::PurgeItem(Item &item)
{
    // Only a used up thing is forgotten, and with both flags cleared it counts as never taken.
    if (item.Used && std::erase(Items, &item))
        item.Used = item.InInventory = false;
}

// --- the chosen thing

static bool CanDragItem(const Item &item)
{
    // While the bar is blocked, the list of enabled things alone decides; MouseBlocked and the
    // disabled ones are not asked.
    if (Rules.InventoryBlocked)
        return ListContains(Rules.EnabledInventoryItems, item.ID);
    return !item.MouseBlocked && !ListContains(Rules.DisabledInventoryItems, item.ID);
}

static void ShowCaption(const Inventario::Box &box)
{
    PlaceText(box.Item->Caption(), box.Movie->Child("mcFondo"), "INV");
}

// The former choice must be cancelled before this, or its box would keep the border.
static void Choose(int number)
{
    const Inventario::Box &box = Inventario::Boxes[number];
    Inventario::ItemDragged = box.Item;
    Inventario::BoxDragged = number;
    // Each swap is with a box drawn later, so this one ends above them all: from place 2, with
    // others at 3 and 4, it goes to 3 and then to 4.
    for (const Inventario::Box &other : Inventario::Boxes) // its border reaches over its neighbours
        if (Clip &root = Stage::Root(); root.IndexOf(box.Movie) < root.IndexOf(other.Movie))
            root.SwapChildren(box.Movie, other.Movie);
    box.Movie->ShowChildren({"mcBorde"}, true);
    ShowCaption(box);
}

void Inventario::SelectItem(Item *item)
{
    // Clears ItemDragged, which may itself have been passed in; the pointer was copied, so the
    // search still knows the thing. Null only cancels.
    CancelSelection();
    for (size_t i = 0; item && i < Boxes.size(); i++)
        if (Boxes[i].Item == item && item->InInventory && CanDragItem(*item))
            return Choose(int(i));
}

void Inventario::StartBoxDrag(const Clip *clip, bool forced)
{
    auto box = std::find_if(Boxes.begin(), Boxes.end(), [&](const Box &each) { return each.Movie == clip; });
    if (box == Boxes.end())
        return;
    // Noted even when the box is empty or the choice is refused below.
    BoxRectLeft = Geometry::Bounds(*clip, Stage::Root()).left;
    Item *item = box->Item;
    // Forced passes over the mouse flags only; an empty box, an earlier choice and the rules still
    // refuse.
    if (!item || ItemDragged || !CanDragItem(*item) || (!forced && (MouseBlocked || MouseDisabled)))
        return;
    Friend *ownUse = forced ? nullptr : item->InventoryFriend;
    if (!ownUse)
        return Choose(int(box - Boxes.begin()));
    // Set before the flow starts: the menu finds the box again by DragMovie.
    ownUse->DragMovie = box->Movie;
    ownUse->DragItem = item->Scene->InventoryItem;
    ownUse->TargetItem = item;
    StartFlow(ownUse, {}, item);
}

void Inventario::CancelSelection()
{
    if (BoxDragged < 0)
        return;
    Boxes[BoxDragged].Movie->ShowChildren({"mcBorde"}, false);
    BoxDragged = -1;
    ItemDragged = nullptr;
    if (Main::Quillmoor)
        PopUp::Portal.Hide();
    else if (PopUp::Main.Source == "INV")
        PopUp::Main.Hide();
}

void Inventario::ObeyRules()
{
    if (!Rules.InventoryBlocked)
        return;
    BarMenu::Close();
    if (ItemDragged && !ListContains(Rules.EnabledInventoryItems, ItemDragged->ID))
        CancelSelection();
}

// --- taps

bool Inventario::IsUnderPointer()
{
    constexpr double above = 2; // pixels that still belong to it
    const Clip *first = Boxes.empty() ? nullptr : Boxes[0].Movie;
    // The first box speaks for the bar, as SetVisible treats all alike. Only the height counts: -2
    // is still inside, -3 is not.
    return first && first->Visible() && Geometry::FromStage(*first->Child("mcFondo"), Stage::Pointer()).y >= -above;
}

int Inventario::BoxUnderPointer()
{
    if (IsUnderPointer())
        for (size_t i = 0; i < Boxes.size(); i++)
            if (Boxes[i].Item && Boxes[i].Item->InInventory && IsMouseOver(*Boxes[i].Movie->Child("mcFondo")))
                return int(i);
    return -1;
}

static int hushed = -1; // a box, as long as the mouse rests on it

void Inventario::Hush()
{
    hushed = BoxUnderPointer();
}

void Inventario::FollowPointer()
{
    static const Item *named = nullptr;
    if (ItemDragged || curFlowFriend)
        return;
    const int number = Stage::PointerHovers() ? BoxUnderPointer() : -1;
    if (number != hushed)
        hushed = -1;
    const Item *item = number >= 0 ? Boxes[number].Item : nullptr;
    if (item == named)
        return;
    // Remembered even when ShowRollMessage keeps silent, so a hushed thing is not tried again
    // until the pointer has left it.
    named = item;
    if (item)
        ShowRollMessage();
    else if (PopUp::Main.Source == "INV")
        PopUp::Main.Hide();
}

void Inventario::ProcessMouseDown()
{
    if (SceneMenu::PressBeside() || BarMenu::PressBeside()) {
        IgnoreMouseUp = !IsRoundButtonPressed("mcHintButton"); // that was all that this tap does, unless it asks for a hint
        return;
    }
    if (!ItemDragged || BoxUnderPointer() == BoxDragged) // the end of the tap lets go of it
        return;
    // Taken before CancelSelection, which clears ItemDragged.
    Item &used = *ItemDragged;
    if (!Main::Quillmoor) // first: what comes of it may begin with another choice
        CancelSelection();
    PopUp::Main.Hide();
    UseOnWhatIsTapped(used);
}

void Inventario::OnPressInBar()
{
    const int number = BoxUnderPointer();
    if (number >= 0 && curFlowFriend && IsOver(*curFlowFriend)) // this tap may have ended the last remark
        EndFlow(*curFlowFriend);
    if (number < 0 || !ProcessRelease())
        return Hush();
    hushed = -1;
    // Read before CancelSelection resets BoxDragged; a tap on the chosen box therefore only lets
    // go.
    const bool wasChosen = number == BoxDragged;
    CancelSelection();
    if (!wasChosen)
        StartBoxDrag(Boxes[number].Movie, false);
}

void Inventario::ShowRollMessage(bool force)
{
    if ((Main::Quillmoor && !force) || (MouseDisabled && Rules.MenuSceneBlocked && Rules.WalkBlocked))
        return;
    const int number = Main::Quillmoor ? BoxDragged : BoxUnderPointer();
    // While something is chosen, only its own box gets a caption, hovering or not. Otherwise the
    // pointer must hover over a box that is not hushed.
    if (number >= 0 && (ItemDragged ? number == BoxDragged : number != hushed && Stage::PointerHovers()))
        ShowCaption(Boxes[number]);
}

void Inventario::ProcessRollOut()
{
    if (ItemDragged || GameOver)
        return;
    // A running flow keeps PopUp::Main and free flows keep PopUp::Beside, each independently of
    // the other.
    if (!curFlowFriend)
        PopUp::Main.Hide();
    if (FreeFlows.empty())
        PopUp::Beside.Hide();
}
