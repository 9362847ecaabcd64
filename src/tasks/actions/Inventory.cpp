/*
 * Changes what is carried and what is chosen in the bar. DoInventory first finds the item that
 * SubType means, lets InventoryOp act on it, and then handles the SubTypes that concern the bar;
 * one task can thus do both. DoInvDrag sets the choice for the next tap. The carried things and
 * the selection live in Inventario, which every flow shares.
 */
#include "interaction/Combination.h"
#include "interaction/InBetween.h"
#include "model/InputRules.h"
#include "model/Main.h"
#include "model/Music.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "screens/Bar.h"
#include "tasks/Actions.h"
#include <algorithm>

// What she takes and gives away.
static void ChangeWhatIsCarried(Task &task, Item &item)
{
    if (task.InventoryOp == "ADD") {
        // The frame is kept in curGraphFrame as well as shown; an empty label leaves both as they
        // were.
        if (Clip *graph = item.Graph(); graph && !task.FrameLabel.empty()) {
            item.curGraphFrame = Engine::ResolveTaskArgument(task.FrameLabel.Text(), &task);
            graph->GoToAndStop(item.curGraphFrame.Joined());
            graph->Set("IsPlaying", false);
        }
        const bool isPortalDrop = Main::Quillmoor && Inventario::FromRelease && task.swPortalAddSound;
        if (task.swForceAddSound || isPortalDrop)
            Engine::PlayLibrarySound("gana_item_add_item_inventory_quillmoor", {.isEffect = true});
        Inventario::AddItem(item, task.swMoveFirst.value_or(true), task.Owner);
        if (task.TargetMovieName) {
            Clip *giver = Actions::FindClip(*task.TargetMovieName, task);
            giver ? InBetween::Give(*giver, *item.mc) : task.GiveUp("there is no clip " + task.TargetMovieName->Text());
        }
        // An item of a family is noted once, however often it is taken; DROP does not strike it
        // off.
        std::vector<Item *> &collected = ItemFamily::Collected;
        if (item.FamilyName && std::find(collected.begin(), collected.end(), &item) == collected.end())
            collected.push_back(&item);
    } else if (task.InventoryOp == "DROP") {
        Inventario::RemoveItem(item);
        if (task.TargetMovieName) {
            Clip *lies = Actions::FindClip(*task.TargetMovieName, task);
            lies ? InBetween::PutDown(*lies) : task.GiveUp("there is no clip " + task.TargetMovieName->Text());
        }
    } else if (task.InventoryOp == "MOVE_FIRST") {
        Inventario::MoveToFront(item);
        Inventario::ShowItems();
    }
}

// INVENTORY: what she carries, what is chosen of it, and how the bar shows it.
void Actions::DoInventory(Task &task)
{
    const Word what = task.SubType;
    // Text decides by being empty or not, so even FALSE counts as yes if it arrives as text; other
    // values go by IsTrue.
    const std::string *owner = task.val.Text(); // an owner's name says yes, too
    const bool value = owner ? !owner->empty() : task.val.IsTrue();
    Item *item = nullptr;
    if (what == "TARGET")
        item = task.ParentFriend->TargetItem;
    else if (what == "REAL_TARGET")
        item = Inventario::RealTargetItem;
    else if (what == "DRAG")
        item = task.ParentFriend->DragItem;
    else if (what == "ITEM" || what == "SELECT") {
        // ITEM and SELECT need an item that has a clip; without one the task stops here, before
        // the bar is touched.
        item = task.NamedItem();
        if (!item || !item->mc)
            return task.GiveUp("there is no thing " + task.ItemName.value_or("").Text());
    }
    if (task.InventoryOp == "INSERT")
        task.HaltOn("nothing can be inserted among the things in the bar");
    else if (item)
        ChangeWhatIsCarried(task, *item);

    // SELECT with ADD has by now put the item among the carried things, so it can be selected
    // here.
    if (what == "DROP_ALL")
        Inventario::RemoveAllItems();
    else if (what == "SELECT")
        Inventario::SelectItem(item);
    else if (what == "SELECT_LAST_DRAGGED")
        Inventario::SelectItem(Inventario::LastItemDragged);
    else if (what == "UNSELECT")
        Inventario::CancelSelection();
    else if (what == "VISIBLE")
        Inventario::SetVisible(value);
    else if (what == "ONE_ROW" || what == "TWO_ROWS")
        Inventario::SetSlotsDown(what == "ONE_ROW");
    else if (what == "DISPLAY_OWNER" || what == "REFRESH") {
        (what == "REFRESH" ? Inventario::Refresh : Inventario::DisplayOwner) = value;
        // The flag is set first, so that this redraw can follow it.
        Inventario::ShowItems();
    } else if (Main::Quillmoor) // there a thing stays in her hand
        Inventario::SelectItem(task.InventoryOp == "MOVE_FIRST" ? item : Inventario::ItemDragged);
    task.Finish();
}

// INV_DRAG: what was tapped in the bar, or another thing there, is chosen for the next tap.
void Actions::DoInvDrag(Task &task)
{
    const Friend &flow = *task.ParentFriend;
    task.Finish();
    Engine::MouseBlocked = false;
    // ITEM chooses the named thing; otherwise the flow's target is chosen, and only if the flow
    // has a DragMovie. Without one the old choice stays.
    if (task.SubType == "ITEM")
        Inventario::SelectItem(task.NamedItem());
    else if (flow.DragMovie)
        Inventario::SelectItem(flow.TargetItem);
}
