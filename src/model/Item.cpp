/*
 * Sets up one thing of a room from its clip, ties it to the other items it can be used with, and
 * moves its clip in play. The constructor records the drawn state and links clip and item through
 * the clip's "Parent" property, which Item::Of reads back. Room scripts then add ways of using it.
 * LinkFriends needs all items to exist, because it looks each way's name up among them and writes
 * into both items.
 */
#include "model/Item.h"
#include "model/DesignView.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Registry.h"
#include "model/Task.h"
#include "model/Voice.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include <algorithm>

namespace {
void Rest(Clip &clip, std::string_view label)
{
    if (clip.GoToAndStop(label)) // without such a label it goes on as drawn
        clip.Set("IsPlaying", false);
}
}

Item::Item(Clip *clip, std::string_view id, char tipo) : Object(SavedLetter), ID(id), Tipo(tipo), mc(clip)
{
    if (!mc)
        return;
    // These values are read before anything below moves the clip to another frame, so that
    // RestoreStartState can bring back the state as drawn.
    ExportMovieName = mc->ClassName();
    mc->Set("Tipo", std::string(1, Tipo));
    mc->Set("Parent", this);
    mc->Set("IniXScale", mc->ScaleX());
    mc->Set("IniYScale", mc->ScaleY());
    StartX = mc->X(), StartY = mc->Y();
    StartWidth = mc->Width(), StartHeight = mc->Height();
    StartXScale = mc->ScaleX(), StartYScale = mc->ScaleY();
    StartAlpha = mc->Alpha();

    // An exit arrow with a single frame never closes the floor under it.
    bool isExit = ID.Text().starts_with("FLECHA") || mc->Name().starts_with("mcFlecha");
    AlwaysWalkable = isExit && mc->FrameCount() == 1;
    // A child mcBlock is what makes an item a character.
    IsCharacter = mc->Child("mcBlock");
    if (IsCharacter) {
        Engine::AddMovieCharacterFor(*this);
        mc->Set("Task", Engine::DummyTask);
    } else if (Clip *touch = mc->Child("mcGraphTouch")) { // can be hit all the same while it is transparent
        touch->SetVisible(Engine::swTouchInterface);
        touch->SetAlpha(0);
    }

    if (mc->Child("mcGraph") && Tipo != 'T') {
        mc->Set("Task", Engine::DummyTask);
        Rest(*mc, "Escenary");
        // The graph is looked up again, because going to "Escenary" may have put other children on
        // the clip.
        if (Clip *graph = mc->Child("mcGraph")) {
            graph->Set("Task", Engine::DummyTask);
            Rest(*graph, curGraphFrame.Joined());
        }
        HideHelperClips();
    } else if (Clip *block = mc->Child("mcBlock"); block && !mc->Child("mcGraph"))
        mc->Set("mcGraph", block);
    // Graph() searches by name, so it also finds an mcBlock that was stored as "mcGraph" just
    // above. With "Parent" set here too, Item::Of finds the item from its graph as well as from
    // its clip.
    if (Clip *graph = Graph()) {
        graph->Set("Parent", this);
        if (mc->Name().starts_with("mcAux"))
            graph->SetAlpha(Main::isLocal ? .2 : 0);
    }

    // Panel and sincro parts get the mark however many frames they have, the others only when they
    // have a single one.
    for (std::string_view name : {"mcPanel", "mcSincro", "mcDrag", "mcFront", "mcBase", "mcTarget"})
        if (Clip *part = mc->Child(name); part && (name == "mcPanel" || name == "mcSincro" || part->FrameCount() == 1))
            part->Set("SkipSnapshot", true);
}

Item *Item::Of(const Clip *clip)
{
    return clip ? clip->Get("Parent").As<Item>() : nullptr;
}

std::string Item::Where() const
{
    return (Scene ? Scene->Name.Text() + ", " : "") + ID.Text();
}

Clip *Item::Graph() const
{
    return mc ? Names::Find(*mc, "mcGraph").AsClip() : nullptr;
}

// --- what room scripts call

Friend *Item::AddFriend(std::string_view name)
{
    // The two words are replaced by the ID of the current room's own item, so curScene must be
    // set. A room without that item yields null, and nothing is added.
    if (name == "MOUSE" || name == "INVENTORY") { // the room has an item that stands for it
        const Item *stand = name == "MOUSE" ? Engine::curScene->MouseItem : Engine::curScene->InventoryItem;
        if (!stand)
            return nullptr;
        name = stand->ID;
    }

    Friend *made = Engine::NewFriend(*this, Text::Upper(name));
    Friends.push_back(made);
    // For a start sequence the way added last is the one the room starts.
    if (Tipo == 'S')
        Engine::curScene->StartFriend = made;
    if (name == "SKIP_INTRO")
        Engine::SkipIntroFriend = made;
    if (name == "NOFRIEND_HANDLE")
        Engine::NoFriendHandle = made;
    return made;
}

void Item::SetProximityClips(std::string_view names)
{
    for (const std::string &name : Text::Split(names, ";")) {
        // The clips are sought beside the item, in the clip that holds it. An item without a clip
        // therefore stops the engine as soon as a name is given.
        Clip *clip = mc ? mc->Parent()->Child(name) : nullptr;
        if (!clip || !name.starts_with("mcProximity")) {
            Engine::StopEngine(Where() + ": " + name + " cannot measure its size");
            return;
        }
        clip->GoToAndStop(1);
        clip->SetVisible(false);
        if (Clip *head = clip->Child("mcCabeza"))
            head->GoToAndStop(1);
        ProximityClips.push_back(clip);
    }
}

::Voice *Item::CreateVoice(Word id)
{
    return Voice = &Register(Engine::Voices, id);
}

void Item::EnableMouseEvents(bool force)
{
    // Without a way to answer a tap only the panel is refreshed. MouseFriend is set by
    // LinkFriends, so before that a call cannot switch taps on.
    if (!MouseFriend)
        RefreshPanel = true;
    else if (!HasMouseEvents || force)
        HasMouseEvents = RefreshPanel = true;
}

void Item::DisableMouseEvents(bool force)
{
    if (HasMouseEvents || force)
        HasMouseEvents = RefreshPanel = false;
    // This mark is set even when there were no taps to switch off.
    MouseEventsDisabled = true;
}

// --- while loading

void Item::LinkFriends()
{
    for (Friend *way : Friends) {
        Item *used = Engine::FindItem(way->Name.Text());
        // A way with a name of its own, such as a sequence, matches no item and is left unlinked.
        if (!used)
            continue;
        if (used->Tipo == 'M')
            MouseFriend = way;
        if (way->Name == "ANY")
            AnyFriend = way;
        if (used->Tipo == 'I')
            InventoryFriend = way;
        // The combination is kept by the item that is used, not by its target. For a way named
        // COCO on the item PALMERA, COCO gets the entry, DragItem is COCO and TargetItem is
        // PALMERA.
        used->DragCombinations.push_back({this, used, way});
        way->DragItem = used;
        way->TargetItem = this;
    }
    // This waits until the loop is over, so that a real tap wins over "ANY" whatever their order.
    if (!MouseFriend)
        MouseFriend = AnyFriend;
}

void Item::InitFriendCounters()
{
    for (Friend *way : Friends) {
        if (way->IsSkipIntro)
            Engine::SkipIntroFriend = way;
        if (way->NoFriendHandle)
            Engine::NoFriendHandle = way;
        // The two numbers are made equal, and a positive FramesAtEnd wins: 12 and 0 become 12 and
        // 12, while 0 and 8 become 8 and 8.
        for (Task *task : way->Tasks)
            if (task->FramesAtEnd > 0)
                task->WaitFramesAtEnd = task->FramesAtEnd;
            else
                task->FramesAtEnd = task->WaitFramesAtEnd;
    }
}

bool Item::PrepareFriends()
{
    // The first way that fails ends the search, and those after it are not prepared.
    return std::all_of(Friends.begin(), Friends.end(), [](Friend *way) { return way->PrepareTasks(); });
}

void Item::JoinFamily(Word family)
{
    // The first item that names a family creates it.
    ItemFamily *found = Engine::FindItemFamily(family);
    (found ? found : Engine::AddItemFamily(family))->Items.push_back(this);
}

// --- in play

Friend *Item::GetFriend(Word name) const
{
    auto found = std::find_if(Friends.begin(), Friends.end(), [&](const Friend *way) { return way->Name == name; });
    return found != Friends.end() ? *found : nullptr;
}

Word Item::Feels() const
{
    const std::string *face = mc ? mc->Get("Feels").Text() : nullptr;
    return face ? Word(*face) : Word();
}

void Item::Feel(Word face)
{
    // Without a clip Feels() is empty, so an empty face does nothing there, and any other face
    // needs a clip.
    if (face != Feels())
        mc->Set("Feels", face.Text());
}

void Item::HideHelperClips()
{
    if (!mc || DesignView::Active)
        return;
    mc->ShowChildren({"mcYBase", "mcFront", "mcBase", "mcDrag", "mcPanel", "mcSincro", "mcRoll"}, false);
}

void Item::RestoreStartState()
{
    if (!mc || (mc->X() == StartX && mc->Y() == StartY && mc->Width() == StartWidth && mc->Height() == StartHeight &&
                mc->ScaleX() == StartXScale))
        return;
    mc->SetX(StartX);
    mc->SetY(StartY);
    mc->SetWidth(StartWidth);
    mc->SetHeight(StartHeight);
    mc->SetScaleX(StartXScale);
    mc->SetScaleY(StartYScale);
    mc->SetAlpha(StartAlpha);
    // A character is reset as a whole clip, a thing through its graph.
    if (Clip *shown = IsCharacter ? mc : Graph()) {
        shown->GoToAndStop(InitialFrame);
        shown->Set("IsPlaying", false);
    }
}

void Item::PlayWalk(std::string_view direction)
{
    if (!MovieCharacter || !MovieCharacter->swWalking)
        return;
    constexpr std::string_view longSteps = "@Lejos";
    std::string label = "Walk_" + std::string(direction.empty() ? "Lateral" : direction);
    // A direction may already end in "@Lejos". It is cut off so that the ending is not doubled
    // below and the plain walk can still be tried.
    if (label.ends_with(longSteps))
        label.resize(label.size() - longSteps.size());
    // The labels are tried from the most special to the plainest. For "Back@Corre" at a scale of
    // .4 these are "Walk_Back@Corre@Lejos", "Walk_Back@Corre" and then "Walk_Back". At .53 or more
    // the first is skipped.
    const bool isFar = mc->ScaleY() < FarAway && mc->GoToAndPlay(label + std::string(longSteps));
    if (!isFar && !mc->GoToAndPlay(label)) // it has no such walk of its own
        mc->GoToAndPlay(label.substr(0, label.find('@')));
    mc->Set("IsPlaying", true);
    // This comes after the jump, so that the parts are judged with the new frame in place.
    MovieCharacter->UpdateConditionalParts();
}
