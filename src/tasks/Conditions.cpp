#include "tasks/Conditions.h"
#include "interaction/Combination.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/InputRules.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "save/SaveState.h"
#include "screens/Bar.h"
#include "tasks/Actions.h"
#include "tasks/Scheduler.h"
#include <algorithm>
#include <cmath>

namespace {
using Engine::CompareValues;
using Engine::ResolveTaskArgument;

struct Clause
{
    Task &task;
    TaskCondition &branch;
    Value value; // what stands after the "@"

    std::string Text() const { return value.Joined(); }
    Item *NamedItem() const { return Engine::FindItem(value, &task); }
};

// None: there is no such thing to ask about. The clause fails then, and so does its opposite.
using Answer = std::optional<bool>;

// --- texts and numbers

// What the code typed on the keypad may be compared with: a plain text, or a path from clip to clip. Any other path is a slip.
bool IsCode(const std::string &text)
{
    auto pieces = Text::Split(Text::ReplaceAll(text, "Main.Root.", ""), ".");
    return pieces.size() == 1 ||
           std::all_of(pieces.begin(), pieces.end(), [](const std::string &piece) { return piece.starts_with("mc"); });
}

// "SCORE>=10": the first sign of this list that occurs parts the two sides. The left one is measured.
template <class Measure> Answer Compare(const Clause &clause, Measure measure)
{
    std::string text = clause.Text();
    for (std::string_view sign : {"!=", ">=", "<=", ">", "<", "==", "="}) {
        auto sides = Text::Split(text, sign);
        if (sides.size() == 1)
            continue;
        Value left = measure(sides[0]), right = ResolveTaskArgument(sides[1]);
        if (sides[0] == "CLAVE_INGRESADA" && !IsCode(right.Joined()))
            break;
        return left.IsNone() ? Answer() : CompareValues(left, sign, right);
    }
    clause.task.HaltOn("\"" + text + "\" cannot be compared");
    return {};
}

Value LengthOf(const Value &text)
{
    return text.IsNone() ? Value() : Value(double(Text::Length(text.Joined())));
}

Value FieldText(const std::string &path)
{
    const Clip *field = Names::eval(Engine::curScene->Movie, ResolveTaskArgument(path)).AsClip();
    return field && field->TextField() ? Value(field->FieldText()) : Value();
}

// "NAME=value"
std::pair<std::string, Value> NameAndValue(const Clause &clause)
{
    auto sides = Text::Split(clause.Text(), "=");
    sides.resize(2);
    return {sides[0], ResolveTaskArgument(sides[1])};
}

Answer VariableIs(const Clause &clause)
{
    auto [name, value] = NameAndValue(clause);
    return Engine::GetVar(name, &clause.task) == value.Joined();
}

Answer FieldShows(const Clause &clause)
{
    auto [path, value] = NameAndValue(clause);
    Value text = FieldText(path);
    return text.IsNone() ? Answer() : CompareValues(text, "=", value);
}

// Of something that must be there.
Answer CompareFrames(const Clause &clause, bool ofItem, int (Clip::*number)() const)
{
    return Compare(clause, [&](const std::string &name) {
        const Item *item = ofItem ? Engine::FindItem(name) : nullptr;
        const Clip *clip =
            ofItem ? (item ? item->Graph() : nullptr) : Names::eval(Engine::curScene->Movie, ResolveTaskArgument(name)).AsClip();
        if (!clip)
            clause.task.HaltOn("there is no " + name + " whose frames could be compared");
        return clip ? Value((clip->*number)()) : Value();
    });
}

// --- rooms and characters

Answer CharacterIsHere(const Clause &clause)
{
    const MovieCharacter *character = Engine::FindMovieCharacter(clause.Text());
    return character && character->CurrentScene ? Answer(character->CurrentScene == Engine::curScene) : Answer();
}

Answer CharacterFaces(const Clause &clause)
{
    auto sides = Text::Split(clause.Text(), "=");
    if (sides.size() != 2)
        return false;
    const Item *item = Engine::curScene->FindItemByMovieName(sides[0]);
    if (!item) {
        clause.task.HaltOn("nobody here is called " + sides[0]);
        return {};
    }
    return item->mc->Get("LastOrientation") == Value(sides[1]);
}

Answer GroupCallsIntro(const Clause &clause)
{
    const SceneGroup *group = Engine::FindSceneGroup(clause.Text());
    if (!group && Main::IsForDevelopers())
        clause.task.HaltOn("there is no group of rooms " + clause.Text());
    return group ? Answer(group->GetCurrentCallDelayIntro()) : Answer();
}

Answer CurrentCharacterHas(const Clause &clause)
{
    const Item *item = clause.NamedItem();
    const Clip *character = Engine::curScene->Personaje;
    return item && character ? Answer(item->InInventory && !item->Used && item->Owner == character->Name()) : Answer();
}

// --- items

Answer HasId(const Item *item, const Clause &clause)
{
    return item ? Answer(item->ID == clause.Text()) : Answer();
}

Answer FacesAsDrawn(const Clause &clause)
{
    const Item *item = clause.NamedItem();
    return item && item->mc ? Answer(item->StartXScale * item->mc->ScaleX() > 0) : Answer();
}

Answer IsWalkable(const Clip *clip)
{
    return clip ? Answer(Engine::curScene->IsWalkablePoint(Geometry::ToStage(*clip, {}), false)) : Answer();
}

// --- clips and where they are

const Clip *RoomClip(const Clause &clause)
{
    return Names::eval(Engine::curScene->Movie, clause.value).AsClip();
}

const Clip *HitClip(const Clause &clause)
{
    const TaskCondition &branch = clause.branch;
    for (const auto &path : {branch.MovieName, branch.MoviePath1})
        if (const Clip *clip = path ? Names::eval(&Stage::Root(), path->Text()).AsClip() : nullptr)
            return clip;
    const Clip *clip = Names::eval(&Stage::Root(), clause.value).AsClip();
    return clip ? clip : RoomClip(clause);
}

const Clip *CharacterClip(const Clause &clause)
{
    if (clause.branch.CharacterName.empty())
        return Engine::curScene->Personaje;
    const Item *item = Engine::FindItem(clause.branch.CharacterName.Text(), &clause.task);
    return item ? item->mc : nullptr;
}

Answer MouseIsOver(const Clause &clause)
{
    Point point = clause.branch.UseMousePoint ? Stage::Pointer() : Point{Engine::ReleaseXMouse, Engine::ReleaseYMouse};
    const Clip *clip = HitClip(clause);
    return clip ? Answer(Geometry::HitsShape(*clip, point)) : Answer();
}

Answer HitsCharacter(const Clause &clause)
{
    if (clause.branch.CharacterName.empty())
        clause.branch.CharacterName = clause.branch.ItemName;
    const Clip *clip = HitClip(clause), *character = CharacterClip(clause);
    if (!clip && !Main::TestVersion)
        clause.task.HaltOn("there is no clip that a character could touch");
    if (!clip || !character)
        return {};
    bool isHere = character->IsWithin(*Engine::curScene->Movie);
    return isHere && Geometry::HitsShape(*clip, Geometry::ToStage(*character, {}));
}

Answer AreNear(const Clause &clause, const Clip *one, const Clip *other)
{
    if (!one || !other)
        return {};
    return std::abs(one->X() - other->X()) <= clause.branch.DeltaX && std::abs(one->Y() - other->Y()) <= clause.branch.DeltaY;
}

Answer PathsAreNear(const Clause &clause)
{
    auto at = [](const std::optional<Word> &path) { return path ? Names::eval(&Stage::Root(), path->Text()).AsClip() : nullptr; };
    return AreNear(clause, at(clause.branch.MoviePath1), at(clause.branch.MoviePath2));
}

// How far the item lies above the character; at the same height both keywords hold.
std::optional<int> DepthOverCharacter(const Clause &clause)
{
    const Item *item = Engine::FindItem(clause.branch.ItemName.Text(), &clause.task);
    const Clip *clip = item ? item->mc : nullptr, *character = CharacterClip(clause);
    if (!clip || !character)
        return {};
    return clip->Parent()->IndexOf(clip) - character->Parent()->IndexOf(character);
}

// --- the keywords

enum Argument
{
    AsWritten = 0,
    Resolved = 1, // variables are replaced
    Capitals = 2,
    ResolvedCapitals = 3
};

struct Keyword
{
    std::string_view name;
    Argument argument;
    bool wanted;
    Answer (*ask)(const Clause &clause);
};

constexpr auto IsSet = [](const Clause &c) { return Answer(Engine::HasAction(c.Text())); };
constexpr auto FamilyIsComplete = [](const Clause &c) {
    const ItemFamily *family = Engine::FindItemFamily(c.Text());
    return Answer(family && family->IsComplete());
};
constexpr auto VariableExists = [](const Clause &c) { return Answer(Engine::GetVar(c.Text(), &c.task).has_value()); };
constexpr auto IsCharacterMode = [](const Clause &) { return Answer(Engine::MouseStateCharacterMode); };
constexpr auto IsInScene = [](const Clause &c) { return Answer(Engine::curScene->Name == c.Text()); };
constexpr auto IsInGroup = [](const Clause &c) { return Answer(Engine::curScene->SceneFamilyVar == c.Text()); };
constexpr auto IsCurrentCharacter = [](const Clause &c) {
    const Clip *character = Engine::curScene->Personaje;
    return character ? Answer(character->Name() == c.Text()) : Answer();
};
constexpr auto IsVisible = [](const Clip *clip) { return clip ? Answer(clip->Visible()) : Answer(); };
constexpr auto CurrentCharacterShows = [](const Clause &) { return IsVisible(Engine::curScene->Personaje); };
constexpr auto MovieShows = [](const Clause &c) { return IsVisible(RoomClip(c)); };
constexpr auto MovieIsWalkable = [](const Clause &c) { return IsWalkable(RoomClip(c)); };
constexpr auto TargetIsWalkable = [](const Clause &c) {
    const Item *item = c.NamedItem();
    return IsWalkable(item && item->mc ? item->mc->Child("mcTarget") : nullptr);
};

constexpr Keyword keywords[] = {
    {"HAVE", ResolvedCapitals, true, IsSet},
    {"DONTHAVE", ResolvedCapitals, false, IsSet},
    {"ELSE", AsWritten, true, [](const Clause &) { return Answer(true); }},

    // --- asleep: they work, but no story asks for them
    {"HAVE_FAMILY", ResolvedCapitals, true, FamilyIsComplete},
    {"DONTHAVE_FAMILY", ResolvedCapitals, false, FamilyIsComplete},

    {"DYNVAR", Resolved, true,
     [](const Clause &c) { return Compare(c, [](const std::string &s) { return ResolveTaskArgument(s); }); }},
    {"DYNVAR_LEN", Resolved, true,
     [](const Clause &c) { return Compare(c, [](const std::string &s) { return LengthOf(ResolveTaskArgument(s)); }); }},
    {"DYNVAR_IS", Capitals, true, VariableIs},
    {"DYNVAR_ISNOT", ResolvedCapitals, false, VariableIs},
    {"DYNVAR_DEF", AsWritten, true, VariableExists},
    {"DYNVAR_NODEF", AsWritten, false, VariableExists},
    {"DYNTEXT", AsWritten, true, FieldShows},
    {"DYNTEXT_LEN", AsWritten, true,
     [](const Clause &c) { return Compare(c, [](const std::string &path) { return LengthOf(FieldText(path)); }); }},
    {"GRAPH_FRAME_NUMBER", Resolved, true, [](const Clause &c) { return CompareFrames(c, true, &Clip::Frame); }},
    {"GRAPH_TOTAL_FRAMES", Resolved, true, [](const Clause &c) { return CompareFrames(c, true, &Clip::FrameCount); }},
    {"MOVIE_FRAME_NUMBER", Resolved, true, [](const Clause &c) { return CompareFrames(c, false, &Clip::Frame); }},
    {"MOVIE_TOTAL_FRAMES", Resolved, true, [](const Clause &c) { return CompareFrames(c, false, &Clip::FrameCount); }},

    {"FREE_FLOW_RUNNING", AsWritten, true, [](const Clause &) { return Answer(!Engine::FreeFlows.empty()); }},
    {"CURDELAY_IS", Resolved, true,
     [](const Clause &c) { return Answer(Engine::curFlowFriend && Engine::curFlowFriend->Name == c.Text()); }},
    {"CANCELED_DELAY_IS", Resolved, true,
     [](const Clause &c) { return Answer(Engine::SavedFlowFriend && Engine::SavedFlowFriend->Name == c.Text()); }},
    {"TIMER_RUNNING", AsWritten, true, [](const Clause &) { return Answer(Engine::TimerRunning); }},
    {"MOUSE_IS_BLOCKED", AsWritten, true, [](const Clause &) { return Answer(Engine::HasMouseRestrictions()); }},
    {"MOUSE_STATE_GLOBAL", AsWritten, false, IsCharacterMode},
    {"MOUSE_STATE_CHARACTER", AsWritten, true, IsCharacterMode},
    {"MENUSCENE_STATE", Resolved, true,
     [](const Clause &c) {
         std::string state = c.Text();
         return Answer((state != "ENABLED" && state != "DISABLED") || (state == "DISABLED") == Engine::Rules.MenuSceneBlocked);
     }},

    {"IN_SCENE", ResolvedCapitals, true, IsInScene},
    {"NOT_IN_SCENE", ResolvedCapitals, false, IsInScene},
    {"PREVIOUS_SCENE", ResolvedCapitals, true,
     [](const Clause &c) { return Answer(Engine::PrevScene && Engine::PrevScene->Name == c.Text()); }},
    {"IN_SCENE_FAMILY", ResolvedCapitals, true, IsInGroup},
    {"NOT_IN_SCENE_FAMILY", ResolvedCapitals, false, IsInGroup},
    {"FAMILY_CURRENT_SCENE_CALL_INTRO", ResolvedCapitals, true, GroupCallsIntro},
    {"CHARACTER_IN_CURSCENE", Resolved, true, CharacterIsHere},
    {"CHARACTER_NOTIN_CURSCENE", Resolved, false, CharacterIsHere},
    {"CURCHAR_IS", Resolved, true, IsCurrentCharacter},
    {"CURCHAR_ISNOT", Resolved, false, IsCurrentCharacter},
    {"CURCHAR_IS_VISIBLE", AsWritten, true, CurrentCharacterShows},
    {"CURCHAR_IS_NOT_VISIBLE", AsWritten, false, CurrentCharacterShows},
    {"CURCHAR_HAS_ITEM", Resolved, true, CurrentCharacterHas},
    {"CHAR_IS_WALKING", Resolved, true,
     [](const Clause &c) {
         const MovieCharacter *character = Engine::FindMovieCharacter(c.Text());
         return Answer(character && character->swWalking);
     }},
    {"CHAR_ORIENTATION", Resolved, true, CharacterFaces},
    {"CHAR_POSITION", Resolved, true, CharacterFaces},

    {"ITEM_IN_INVENTORY", ResolvedCapitals, true,
     [](const Clause &c) {
         const Item *item = c.NamedItem();
         return Answer(item && item->InInventory);
     }},
    {"IS_FROZEN", ResolvedCapitals, true,
     [](const Clause &c) {
         const Item *item = c.NamedItem();
         return Answer(item && item->Frozen);
     }},
    {"ORIENTATION_DESIGN", ResolvedCapitals, true, FacesAsDrawn},
    {"NOT_ORIENTATION_DESIGN", ResolvedCapitals, false, FacesAsDrawn},
    {"TARGET_ITEM", Resolved, true, [](const Clause &c) { return HasId(c.task.ParentFriend->TargetItem, c); }},
    {"DRAGGED_ITEM", Resolved, true, [](const Clause &c) { return HasId(c.task.ParentFriend->DragItem, c); }},
    {"REAL_TARGET_ITEM", Resolved, true, [](const Clause &c) { return HasId(Inventario::RealTargetItem, c); }},
    {"INVENTORY_SELECTED_ITEM", Resolved, true, [](const Clause &c) { return HasId(Inventario::ItemDragged, c); }},
    {"TARGETITEM_IS_WALKABLE", ResolvedCapitals, true, TargetIsWalkable},
    {"TARGETITEM_ISNOT_WALKABLE", ResolvedCapitals, false, TargetIsWalkable},

    {"MOVIE_IS_VISIBLE", Resolved, true, MovieShows},
    {"MOVIE_ISNOT_VISIBLE", Resolved, false, MovieShows},
    {"MOVIE_IS_WALKABLE", Resolved, true, MovieIsWalkable},
    {"MOVIE_ISNOT_WALKABLE", Resolved, false, MovieIsWalkable},
    {"MOUSE_OVER_MOVIE", Resolved, true, MouseIsOver},
    {"MOUSE_NOT_OVER_MOVIE", Resolved, false, MouseIsOver},
    {"HIT_CHAR", Resolved, true, HitsCharacter},
    {"DONTHIT_CHAR", Resolved, false, HitsCharacter},
    {"MATCHXY", AsWritten, true, PathsAreNear},
    {"MATCHXY_CHAR", Resolved, true,
     [](const Clause &c) { return AreNear(c, Engine::curScene->Movie->Child(c.Text()), CharacterClip(c)); }},
    {"DEPTH_ITEM_GREATER_THAN_CHAR", AsWritten, true,
     [](const Clause &c) {
         auto depth = DepthOverCharacter(c);
         return Answer(depth && *depth >= 0);
     }},
    {"DEPTH_ITEM_LESS_THAN_CHAR", AsWritten, true,
     [](const Clause &c) {
         auto depth = DepthOverCharacter(c);
         return Answer(depth && *depth <= 0);
     }},

    {"LANGUAGE_IS", Resolved, true, [](const Clause &c) { return Answer(Text::Upper(Main::Language) == c.Text()); }},
    {"HAVE_TOUCH_SCREEN", AsWritten, true, [](const Clause &) { return Answer(Engine::swTouchInterface); }},
    {"HAVE_MOBILE_DEVICE", AsWritten, true, [](const Clause &) { return Answer(Main::IsAppBuild); }},
    {"HAVE_SOUND_ENABLED", AsWritten, true, [](const Clause &) { return Answer(Sound::HasOutput()); }},
    {"TEST_VERSION", AsWritten, true, [](const Clause &) { return Answer(Main::TestVersion); }},
    {"FIRST_SAVED_VERSION_NUMBER_GREATER_THAN", Resolved, true,
     [](const Clause &c) { return Answer(CompareValues(Engine::StartReleaseNumber(), ">", c.value)); }},
    {"FIRST_SAVED_VERSION_NUMBER_LESS_THAN", Resolved, true,
     [](const Clause &c) { return Answer(CompareValues(Engine::StartReleaseNumber(), "<", c.value)); }},
};

bool ClauseHolds(Task &task, TaskCondition &branch, const std::string &text)
{
    size_t at = std::min(text.find('@'), text.size());
    auto keyword = std::find_if(std::begin(keywords), std::end(keywords),
                                [&](const Keyword &each) { return each.name == std::string_view(text).substr(0, at); });
    if (keyword == std::end(keywords)) {
        task.HaltOn("there is no condition \"" + text + "\"");
        return false;
    }
    Value argument = text.substr(std::min(at + 1, text.size()));
    if (keyword->argument & Resolved)
        argument = ResolveTaskArgument(argument);
    if (keyword->argument & Capitals && argument.Text())
        argument = Text::Upper(*argument.Text());
    return keyword->ask({task, branch, argument}) == keyword->wanted;
}
}

bool Conditions::Holds(Task &task, TaskCondition &branch)
{
    if (branch.Condition.Text().starts_with(';'))
        return true;
    auto clauses = Text::Split(branch.Condition, ";");
    return std::all_of(clauses.begin(), clauses.end(),
                       [&](const std::string &clause) { return ClauseHolds(task, branch, clause); });
}

void Actions::DoConditional(Task &task)
{
    for (TaskCondition &branch : task.Clauses) {
        bool holds = Conditions::Holds(task, branch);
        if (Engine::GameOver)
            return;
        if (holds) {
            task.StartTaskByName(branch.TaskName);
            return task.Finish();
        }
    }
    task.HaltOn("none of its conditions holds");
}
