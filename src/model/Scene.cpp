/*
 * Holds one room: its clip, its items, and which character is the current one. Engine::AddItem
 * fills the item lists, the loading steps choose the first character, and ChangeCharacter hands
 * over from one to the next. CurCharacter, CurCharacterItem and Personaje describe the same
 * character and are changed together. Poses are worked out by StandFor and put on the clip by
 * SetStandFrame, which PlaceCharacter uses as well. The rest saves and restores the view, orders
 * the clip's children and switches helper clips for developers.
 */
#include "model/Scene.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/InputRules.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "model/Voice.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include <algorithm>
#include <cmath>
#include <set>

Scene::Scene(Word name, Clip &clip, Word ambientSound, double volume)
    : Object(SavedLetter), Name(name), Movie(&clip), AmbientalSound(ambientSound), AmbientalVolume(volume)
{
    clip.Set("Scene", this);
    // The view is kept twice: the Orig values are not touched again here, while SaveView
    // overwrites the Current ones.
    OrigX = CurrentX = clip.X();
    OrigY = CurrentY = clip.Y();
    OrigXScale = CurrentXScale = clip.ScaleX();
    OrigYScale = CurrentYScale = clip.ScaleY();
    OrigWidth = clip.Width();
    OrigHeight = clip.Height();
    if (const Clip *range = clip.Child("mcWalkRange"))
        WalkRange = Geometry::Bounds(*range, clip, Geometry::Lines::LeftOut);
    ProximityLineFront = clip.Child("mcProximityLineFront");
    ProximityLineBottom = clip.Child("mcProximityLineBottom");
    for (Clip *line : {ProximityLineFront, ProximityLineBottom})
        if (line)
            line->SetVisible(false);
}

// --- things

void Scene::AddItem(Item &item)
{
    Items.push_back(&item);
    if (item.IsCharacter)
        Characters.push_back(&item);
}

// Items without a clip are passed over, so they never count as a clash. With byIdOnly the clip's
// name is ignored, which is how AddItem asks the rooms other than the current one.
bool Scene::HasItem(const Clip &clip, Word id, bool byIdOnly) const
{
    return std::any_of(Items.begin(), Items.end(), [&](const Item *item) {
        return item->mc && (item->ID == id || (!byIdOnly && item->mc->Name() == clip.Name()));
    });
}

Item *Scene::FindItem(Word id) const
{
    auto found = std::find_if(Items.begin(), Items.end(), [&](const Item *item) { return item->ID == id; });
    return found != Items.end() ? *found : nullptr;
}

Item *Scene::FindItemByMovieName(std::string_view name) const
{
    auto found = std::find_if(Items.begin(), Items.end(), [&](const Item *item) { return item->mc && item->mc->Name() == name; });
    return found != Items.end() ? *found : nullptr;
}

Clip *Scene::FindMovie(std::string_view path) const
{
    return Names::eval(Movie, path).AsClip();
}

void Scene::CollectBoundsItems()
{
    for (Item *item : Items)
        if (item->Tipo != 'T' && item->Graph())
            BoundsItems.push_back(item);
}

// Stops at the first item whose UpdateBounds answers false; the items after it are not updated in
// that call.
bool Scene::UpdateAllBounds()
{
    return std::all_of(BoundsItems.begin(), BoundsItems.end(), [](Item *item) { return item->UpdateBounds(); });
}

void Scene::ProcessVoices()
{
    for (const Item *item : Items)
        if (item->Voice)
            item->Voice->Process();
}

// --- characters

void Scene::PlaceCharacter(std::string_view itemId, Word expression, Word facing, Clip *startPoint, Word mirror)
{
    Item *item = Engine::FindItem(itemId);
    if (!item || !item->mc)
        return Engine::StopEngine(Name.Text() + ": the character " + std::string(itemId) + " has no clip");
    Clip &clip = *item->mc;
    clip.Set("Expresion", expression.Text());
    if (Clip *head = clip.Child("mcCabeza"))
        head->GoToAndStop(expression);

    // A character that does not start in the scene is hidden and gets neither place nor pose, but
    // the steps below still apply to it.
    if (!item->StartScene)
        clip.SetVisible(false);
    else {
        if (startPoint) {
            clip.SetX(startPoint->X());
            clip.SetY(startPoint->Y());
        }
        SetStandFrame(facing.empty() ? "FRONT" : facing, item);
        // Has to follow SetStandFrame, which sets the sign of the scale itself. Only the sign
        // changes: a scale of -0.8 becomes 0.8 for "POSITIVE" and stays -0.8 for any other text
        // that is not empty.
        if (!mirror.empty())
            clip.SetScaleX(std::copysign(clip.ScaleX(), mirror == "POSITIVE" ? 1 : -1));
    }
    if (item->StartCharacter)
        item->MapBase = false;

    Clip *graph = item->Graph();
    // Without touch the whole graph can be hidden. With touch only mcGraphJuego inside it is made
    // transparent, so a character lacking either clip stops the engine.
    if (!Engine::swTouchInterface) {
        if (graph)
            graph->SetVisible(false);
    } else if (Clip *touched = graph ? graph->Child("mcGraphJuego") : nullptr)
        touched->SetAlpha(0);
    else
        return Engine::StopEngine(item->Where() + ": the character has no mcGraph.mcGraphJuego");
    if (Clip *block = clip.Child("mcBlock"))
        block->SetVisible(false);
    item->HideHelperClips();
}

namespace {
struct Stand
{
    std::string Label;
    Word Orientation; // empty: as before
    bool Mirrored;
};

// Chooses label, orientation and mirroring from the side asked for and the side to which the
// character is drawn. Drawn to the left and asked for "RIGHT", it gets "_Lateral_D", or "_Lateral"
// with SingleLateral, the orientation "RIGHT" and a mirrored clip.
Stand StandFor(const std::string &facing, const std::string &prefix, const MovieCharacter &character, bool mirrored)
{
    bool drawnLeft = character.DrawnOrientation == "LEFT";
    std::string side = Text::Upper(facing);
    if (side == "LATERAL" || side == "LEFT" || side == "RIGHT") {
        // For "LATERAL", a character drawn to the left and now mirrored looks right, so left is
        // false and it stays mirrored.
        bool left = side == "LATERAL" ? drawnLeft != mirrored : side == "LEFT"; // "LATERAL": the side to which it looks already
        const char *suffix = character.SingleLateral ? "_Lateral" : left ? "_Lateral_I" : "_Lateral_D";
        return {prefix + suffix, left ? "LEFT" : "RIGHT", left != drawnLeft};
    }
    if (side == "FRONT" || side == "BACK")
        return {prefix + (side == "FRONT" ? "_Front" : "_Back"), side, mirrored && character.NoFrontBackWalk};
    // Any other text is itself the frame label, used as written and without the prefix. An empty
    // one means the side view. Both leave orientation and mirroring as they were.
    return {facing.empty() ? prefix + "_Lateral" : facing, {}, mirrored};
}
}

// Without an item the current character is meant. Having nobody, or nobody with a clip, stops the
// engine, but a frozen item without force, or a clip with no MovieCharacter, is silently left as
// it is.
void Scene::SetStandFrame(std::string_view facing, Item *item, bool force, std::string_view framePrefix, Task *task)
{
    if (!item)
        item = CurCharacterItem;
    if (!item || !item->mc)
        return Engine::StopEngine(Name.Text() + ": there is nobody to stand \"" + std::string(facing) + "\"");
    Clip &clip = *item->mc;
    MovieCharacter *character = Engine::FindMovieCharacter(clip.Name());
    if ((item->Frozen && !force) || !character)
        return;

    std::string pose = Engine::ResolveTaskArgument(facing, task).Joined();
    if (pose.empty())
        character->LastWalkMode = "LATERAL";
    Stand stand = StandFor(pose, std::string(framePrefix), *character, clip.ScaleX() < 0);
    // The alias selects another set of frames: "_Front" with the alias "X" ends in "_Front@X".
    if (!character->WalkAlias.empty())
        stand.Label += "@" + character->WalkAlias.Text();
    clip.SetScaleX(std::copysign(clip.ScaleX(), stand.Mirrored ? -1 : 1));
    if (!stand.Orientation.empty())
        clip.Set("LastOrientation", stand.Orientation.Text());
    Engine::TakeOverClip(clip);
    // A label that the clip lacks falls back to frame 1.
    if (!clip.GoToAndStop(stand.Label))
        clip.GoToAndStop(1);
    clip.Set("IsPlaying", false);

    if (Clip *panel = clip.Child("mcPanel"); panel && panel->Visible())
        panel->SetVisible(false);
    // While a dialog task runs, the head is left alone.
    if (!Engine::DialogTask)
        Engine::RefreshHead(*item, clip);
    // What depends on the frame comes after the change of frame: the conditional parts, the item's
    // bounds and the proximity of the character's current item.
    character->UpdateConditionalParts();
    item->UpdateBounds();
    if (character->CurItem)
        Engine::ProcessProximity(*character->CurItem->mc);
    Engine::CheckVisibilityEnterFrame = true;
}

// An item without a MovieCharacter counts as not being elsewhere, so the callers leave its clip
// visible.
static bool StandsElsewhere(const Item &item, const Scene &scene)
{
    return item.MovieCharacter && item.MovieCharacter->CurrentScene != &scene;
}

// If the character is already current, stay decides whether its clip is brought to this room.
// Otherwise the previous one is released and the new one takes over. An unknown character, or one
// without a clip, changes nothing at all.
void Scene::ChangeCharacter(Word itemId, bool stay, bool refreshTerrain, bool noBlocks)
{
    if (CurCharacter == itemId) {
        if (!stay)
            Engine::MoveCharacterToScene(Personaje->Name(), this);
    } else {
        Item *next = Engine::FindItem(itemId.Text()), *previous = CurCharacterItem;
        if (!next || !next->mc)
            return;
        if (refreshTerrain)
            Engine::SetItemBaseBlocked(*this, *next, false, true);
        // The current character takes no mouse events of its own. The previous one gets them back
        // only if its clicks are not blocked and it has a MouseFriend.
        next->DisableMouseEvents();
        if (previous) {
            if (!previous->MouseClickBlocked && previous->MouseFriend)
                previous->EnableMouseEvents();
            // A character that has gone to another room is hidden, unless the room now shown has
            // this very item as its current character; hiding it would then make it vanish from
            // view.
            if (StandsElsewhere(*previous, *this) && previous != Engine::curScene->CurCharacterItem)
                previous->mc->SetVisible(false);
            // The base is blocked only if the previous character is still visible, so the test
            // must follow the hiding above.
            if (!previous->AlwaysWalkable)
                Engine::SetItemBaseBlocked(*this, *previous, previous->mc->Visible(), true);
            previous->ActiveCharacter = false;
        }
        CurCharacter = itemId;
        CurCharacterItem = next;
        Personaje = next->mc;
        next->ActiveCharacter = true;
    }
    // The input rules are for the room on screen, so changes in other rooms leave them alone.
    if (!noBlocks && this == Engine::curScene)
        ApplyCharacterBlocks();
}

// Unlike ChangeCharacter, this neither enables the mouse events of the character nor touches its
// base.
void Scene::ClearCurrentCharacter()
{
    if (!CurCharacterItem)
        return;
    CurCharacterItem->ActiveCharacter = false;
    if (StandsElsewhere(*CurCharacterItem, *this))
        Personaje->SetVisible(false);
    CurCharacter.reset();
    CurCharacterItem = nullptr;
    Personaje = nullptr;
}

void Scene::ApplyCharacterBlocks()
{
    if (!Engine::MouseStateCharacterMode || !CurCharacterItem || !CurCharacterItem->MovieCharacter)
        return;
    // The rules must be set before the inventory is told to obey them.
    Engine::Rules = *CurCharacterItem->MovieCharacter;
    Inventario::ObeyRules();
}

// --- its clip

void Scene::MoveWalkRangeBelowItems()
{
    // Items are known by the ParentItem that AddItem sets. With the first item at 1 and
    // mcWalkRange at 4, the range moves to 1 and the item to 2. Without items the index equals the
    // number of children, which no child exceeds, so nothing moves.
    const auto &children = Movie->Children();
    auto isItem = [](const Clip *child) { return !child->Get("ParentItem").IsNone(); };
    auto lowest = std::find_if(children.begin(), children.end(), isItem);
    int index = int(lowest - children.begin());
    if (Clip *range = Movie->Child("mcWalkRange"); range && Movie->IndexOf(range) > index)
        Movie->MoveChild(range, index);
}

bool Scene::CheckDuplicateShapes() const
{
    std::set<std::pair<double, double>> sizes;
    return std::any_of(Movie->Children().begin(), Movie->Children().end(), [&](const Clip *child) {
        return child->GetKind() == Clip::Kind::Shape &&
               !sizes.emplace(std::ceil(child->Width()), std::ceil(child->Height())).second;
    });
}

void Scene::SaveView()
{
    CurrentX = Movie->X();
    CurrentY = Movie->Y();
    CurrentXScale = Movie->ScaleX();
    CurrentYScale = Movie->ScaleY();
    NewVersionSube = Engine::NewVersion;
}

// Before the first SaveView this gives back the place and scale that the constructor read from the
// clip.
void Scene::RestoreView()
{
    Movie->SetX(CurrentX);
    Movie->SetY(CurrentY);
    Movie->SetScaleX(CurrentXScale);
    Movie->SetScaleY(CurrentYScale);
    NewVersionSube = Engine::NewVersion;
}

void Scene::StartScene(bool playMusic)
{
    if (MaxDepth)
        Movie->Parent()->AddChild(Movie);
    Movie->SetVisible(true);
    if (playMusic)
        PlaySceneMusic();
}

// --- developers

static void ToggleAlpha(Clip *clip, double shown)
{
    // Any alpha other than 0 counts as shown. For the mcAux graphs, 1 goes to 0 and the next call
    // gives .2, not 1.
    if (clip)
        clip->SetAlpha(clip->Alpha() == 0 ? shown : 0);
}

void Scene::ToggleAuxView()
{
    for (const Item *item : Items)
        if (item->mc && Text::Contains(item->mc->Name(), "mcAux"))
            ToggleAlpha(item->Graph(), .2);
}

void Scene::ToggleHitCharView()
{
    // HitMovieName is a path from the room's clip; ToggleAlpha passes over a null clip.
    for (const Task *watcher : EventTasks)
        if (watcher->SubType == "HIT_CHAR")
            ToggleAlpha(FindMovie(watcher->HitMovieName), 1);
}
