/*
 * Builds the steps with which a story moves and shows people, things and clips. The functions
 * carry nothing out themselves: they hand Make a name, a type and mostly a subtype and value,
 * often with a function that fills in further fields of the Task. OnItem, OnClip, GuidedWalk,
 * Move, ExpressionStep and Carry hold what their families have in common, and variants add fields
 * through an extra function or Also. Some different steps share a name, so type, subtype and
 * fields have to tell them apart.
 */
#include "model/Task.h"
#include "rooms/MakeSteps.h"

// What people and things do in a story: they walk, show themselves, and are carried about.

namespace {
// The item is worked out here, while the step is built. The extra function runs after ItemName is
// set and so could replace it.
Steps OnItem(std::string name, Word subType, Value what, Who who, Details more = {})
{
    return Make(std::move(name), "ITEM", subType, std::move(what), [=, item = who.Item()](Task &task) {
        task.ItemName = item;
        if (more)
            more(task);
    });
}

Steps OnClip(std::string name, Word subType, Value what, ClipName clip, Details more = {})
{
    return Make(std::move(name), "MOVIE", subType, std::move(what), [=](Task &task) {
        task.MovieName = clip;
        if (more)
            more(task);
    });
}

Details ToFrame(std::string_view label, Word syncMode)
{
    // The label becomes a Word, whose text is kept for good; a captured string_view could outlive
    // the caller's text.
    return [=, frame = Word(label)](Task &task) {
        task.FrameLabel = frame;
        task.SyncMode = syncMode;
    };
}

// Poses use the first and played animations the second, for items as for clips.
constexpr char AndStay[] = "ASYNC", ToTheEnd[] = "SYNC";

std::string Animation(Who who, std::string_view verb, std::string_view label)
{
    Word item = who.Item();
    // For Her with the verb _GPLAY_ the name begins CHAR_GPLAY_; for others the item's name stands
    // in place of CHAR.
    return (item == Who(Her).Item() ? "CHAR" : item.Text()) + std::string(verb) + InCapitals(label);
}
}

// --- walking

Steps Walk(Facing facing)
{
    return Make("CAMINAR", "WALK", "TARGET", "", Turning(facing));
}

static Steps GuidedWalk(std::string walker, Word clip, ClipName guide, Facing facing, Word corner = "")
{
    // An empty clip or corner is still written to the task, so its field is then empty.
    return Make("CAMINAR_" + walker + ThingName(guide.Text()), "WALK", "MOVIE", "", Turning(facing, [=](Task &task) {
                    task.MovieName = guide;
                    task.PassedMovieName = corner;
                    task.CharacterMovieName = clip;
                }));
}

Steps WalkTo(ClipName guide, Facing facing)
{
    return GuidedWalk("", {}, guide, facing);
}

Steps WalkTo(Person who, ClipName guide, Facing facing)
{
    // The led person takes the form without a clip, so the step names no walker.
    return who.IsLed ? WalkTo(guide, facing) : GuidedWalk(ThingName(who.Clip) + "_", who.Clip, guide, facing);
}

Steps WalkPast(Person who, ClipName corner, ClipName guide, Facing facing)
{
    return GuidedWalk(ThingName(who.Clip) + "_", who.Clip, guide, facing, corner);
}

Steps WalkToThing(Name thing, Facing facing)
{
    // Shares its name with Walk; the subtype ITEM and the full name of the thing make the
    // difference.
    return Make("CAMINAR", "WALK", "ITEM", "", Turning(facing, [item = FullName(thing)](Task &task) { task.ItemName = item; }));
}

Steps WalkUpTo(Person who, Person whom, ClipName guide)
{
    // Three clips take part: the walker, the one walked up to, and the guide. No facing is passed
    // on.
    return Make("CAMINAR_" + ThingName(who.Clip), "WALK", "CHARACTER", "", [=](Task &task) {
        task.TargetMovieCharacter = whom.Clip;
        task.CharacterMovieName = who.Clip;
        task.MovieName = guide;
    });
}

Steps OnFoot(Steps walk)
{
    return Also(std::move(walk), [](Task &task) { task.swInstantWalk = false; });
}

Steps WalkAs(Person who, std::string_view style)
{
    return Make("CHANGE_WALK_ALIAS_" + ThingName(who.Clip) + "_" + InCapitals(style), "CHARACTER", "WALK_ALIAS", style,
                [=](Task &task) { task.CharacterMovieName = who.Clip; });
}

Steps Face(Facing facing)
{
    return Make("ORIENTA_" + FacingWord(facing).Text(), "POSITION", "", FacingWord(facing).Text());
}

Steps Face(Who who, Facing facing)
{
    // The name holds the item and not the facing, so turning one item two ways gives two steps of
    // the same name.
    return Make("ORIENTA_" + who.Item().Text(), "POSITION", "", FacingWord(facing).Text(),
                [item = who.Item()](Task &task) { task.ItemName = item; });
}

Steps LookAt(Name thing)
{
    return Make("MIRA_" + thing.Text(), "WATCH", "ITEM", "", [=](Task &task) { task.ItemName = thing; });
}

// --- what is seen of things and people

Steps Show(Who who)
{
    return OnItem("MUESTRA_" + who.Item().Text(), "VISIBLE", true, who);
}

Steps Hide(Who who)
{
    return OnItem("OCULTA_" + who.Item().Text(), "VISIBLE", false, who);
}

Steps Pose(Who who, std::string_view label)
{
    // These poses of hers get the bare label as step name, without CHAR_GSTOP_; what the step does
    // stays the same.
    bool crouchesOrReaches = who.Item() == Who(Her).Item() && (label.starts_with("Agacha") || label.starts_with("EstiraMano"));
    return OnItem(crouchesOrReaches ? InCapitals(label) : Animation(who, "_GSTOP_", label), "GOTOANDSTOP", "", who,
                  ToFrame(label, AndStay));
}

Steps Play(Who who, std::string_view label)
{
    return Lasting(OnItem(Animation(who, "_GPLAY_", label), "GOTOANDPLAY", "", who, ToFrame(label, ToTheEnd)));
}

static Steps Move(Who who, ClipName guide, Details more = {})
{
    return Make("MUEVE_" + who.Item().Text() + "_" + ThingName(guide.Text()), "MOVE", "ITEM", "",
                [=, item = who.Item()](Task &task) {
                    task.ItemName = item;
                    task.TargetMovieName = guide;
                    // Runs last, so SlideTo can add its tween to the fields it shares with PutAt.
                    if (more)
                        more(task);
                });
}

Steps PutAt(Who who, ClipName guide)
{
    return Move(who, guide);
}

Steps SlideTo(Who who, ClipName guide, double frames)
{
    return Lasting(Move(who, guide, [=](Task &task) {
        task.MoveMode = "TWEEN";
        task.TweenFrames = frames;
    }));
}

Steps MoveToMark(Who who)
{
    return OnItem("SINCRO", "SINCRO", "", who);
}

Steps Fade(Who who, double from, double to, double frames)
{
    // From 100 to 0 the name starts with APAGA_, from 0 to 100 with ENCIENDE_, which equal values
    // get too.
    return Lasting(OnItem((to < from ? "APAGA_" : "ENCIENDE_") + who.Item().Text(), "ALPHA", "", who, [=](Task &task) {
        task.AlphaMode = "TWEEN";
        task.FromAlpha = from;
        task.ToAlpha = to;
        task.TweenFrames = frames;
    }));
}

Steps Sink(Who who, double frames)
{
    // Has the same name as a Fade to a lower alpha; the subtype RESIZE_TWEEN tells them apart.
    return Lasting(OnItem("APAGA_" + who.Item().Text(), "RESIZE_TWEEN", "", who, [=](Task &task) {
        task.ResizeHeightPercent = .02;
        task.TweenFrames = frames;
    }));
}

Steps Throw(Person who, Name thing)
{
    // This is a Show step under its usual name, with the person's clip added as target.
    return Also(Show(thing), [clip = Word(who.Clip)](Task &task) { task.TargetMovieName = clip; });
}

Steps Dim(Who who, double percent)
{
    // The percentage is the step's value, while Fade leaves that empty and fills in the tween
    // fields.
    return OnItem("ALPHA_" + who.Item().Text(), "ALPHA", percent, who);
}

Steps KeepInFront(Who who, bool keep)
{
    return OnItem(who.Item().Text() + "_ALWAYS_FORWARD", "ALWAYS_FORWARD", keep, who);
}

Steps KeepBehind(Who who, bool keep)
{
    return OnItem(who.Item().Text() + "_ALWAYS_BACKWARD", "ALWAYS_BACKWARD", keep, who);
}

Steps BringToFront(Who who)
{
    return OnItem("BRING_FORWARD_" + who.Item().Text(), "BRING_FORWARD", "", who);
}

Steps FreeFloor(Who who)
{
    return OnItem("FREE_BASE_" + who.Item().Text(), "FREE_BASE", "", who);
}

Steps BlockFloor(Who who)
{
    return OnItem("BLOCK_BASE_" + who.Item().Text(), "BLOCK_BASE", "", who);
}

static Steps ExpressionStep(std::string name, Word subType, std::string_view label, Word item)
{
    // The one concerned goes into CharacterName, not ItemName; it is empty when Expression gets a
    // label alone.
    return Make(std::move(name), "EXPRESION", subType, label, [=](Task &task) { task.CharacterName = item; });
}

Steps Expression(std::string_view label)
{
    return ExpressionStep("EXPRESION_" + InCapitals(label), "", label, {});
}

Steps Expression(Who who, std::string_view label)
{
    return ExpressionStep("EXPRESION_" + InCapitals(label), "", label, who.Item());
}

Steps LockExpression(std::string_view label)
{
    // Without a given person this names Her, while Expression leaves the name empty.
    return LockExpression(Her, label);
}

Steps LockExpression(Who who, std::string_view label)
{
    return ExpressionStep("EXPRESION_" + InCapitals(label), "LOCK", label, who.Item());
}

Steps FreeExpression(Who who)
{
    return ExpressionStep("LIBERA_EXPRESION", "UNLOCK", "", who.Item());
}

Steps Mask(Who who, ClipName mask)
{
    // The value is the clip of the one masked and MovieName is the mask; Unmask passes just the
    // first.
    return Make("ACTIVA_MASK_" + ThingName(who.Clip()), "MASK", "START", who.Clip().Text(),
                [=](Task &task) { task.MovieName = mask; });
}

Steps Unmask(Who who)
{
    return Make("DESACTIVA_MASK_" + ThingName(who.Clip()), "MASK", "END", who.Clip().Text());
}

// --- clips that are no things

static std::string ClipAnimation(std::string_view verb, ClipName clip, std::string_view label)
{
    return std::string(verb) + ThingName(clip.Text()) + "_" + InCapitals(label);
}

Steps ShowClip(ClipName clip)
{
    return OnClip("MUESTRA_" + ThingName(clip.Text()), "VISIBLE", true, clip);
}

Steps HideClip(ClipName clip)
{
    return OnClip("OCULTA_" + ThingName(clip.Text()), "VISIBLE", false, clip);
}

Steps PoseClip(ClipName clip, std::string_view label)
{
    return OnClip(ClipAnimation("GSTOP_", clip, label), "GOTOANDSTOP", "", clip, ToFrame(label, AndStay));
}

Steps PlayClip(ClipName clip, std::string_view label)
{
    return Lasting(OnClip(ClipAnimation("GPLAY_", clip, label), "GOTOANDPLAY", "", clip, ToFrame(label, ToTheEnd)));
}

Steps TurnClip(ClipName clip, double degrees, double frames)
{
    return Lasting(OnClip("ROTA_" + ThingName(clip.Text()), "ROTATE_TWEEN", "", clip, [=](Task &task) {
        task.RotationDelta = degrees;
        task.TweenFrames = frames;
    }));
}

// --- carried things

static Steps Carry(std::string_view verb, std::string_view how, Name thing)
{
    // The verb goes into the step's name alone; ADD or DROP is the value.
    return Make(std::string(verb) + thing.Text(), "INVENTORY", "ITEM", how, [=](Task &task) { task.ItemName = thing; });
}

Steps Gain(Name thing)
{
    return Carry("GANA_", "ADD", thing);
}

Steps Gain(std::initializer_list<Name> things)
{
    // The list must hold at least one thing. For a, b and c the result is Gain(a), then the first
    // step of And(Gain(b)) and that of And(Gain(c)).
    Steps steps = Gain(*things.begin());
    for (auto thing = things.begin() + 1; thing != things.end(); ++thing)
        steps.push_back(And(Gain(*thing)).front());
    return steps;
}

Steps GainBack(Name thing)
{
    return Also(Gain(thing), [](Task &task) { task.swMoveFirst = false; });
}

Steps Give(Person who, Name thing)
{
    return Also(Gain(thing), [clip = Word(who.Clip)](Task &task) { task.TargetMovieName = clip; });
}

Steps Lose(Name thing)
{
    return Carry("PIERDE_", "DROP", thing);
}

Steps PutDown(Name carried, Who thing, std::string_view part)
{
    // With the clip mesa and the part cajon the target is mesa.cajon; without a part it is mesa.
    const Word clip = part.empty() ? thing.Clip() : Word(thing.Clip().Text() + "." + std::string(part));
    return Also(Lose(carried), [clip](Task &task) { task.TargetMovieName = clip; });
}

Steps Caption(Name thing, std::string_view text)
{
    return OnItem("CAMBIA_INFO_" + thing.Text(), "INFO", text, thing);
}

Steps ChangeLook(Name thing, std::string_view label)
{
    return OnItem(thing.Text() + "_" + InCapitals(label), "GRAPH_FRAME", label, thing);
}

Steps ShowBar()
{
    // Shares the type INVENTORY with Carry, but the subtype VISIBLE needs no item.
    return Make("MUESTRA_INVENTARIO", "INVENTORY", "VISIBLE", true);
}

Steps HideBar()
{
    return Make("OCULTA_INVENTARIO", "INVENTORY", "VISIBLE", false);
}

Steps Drag()
{
    return Make("DELIVER", "INV_DRAG");
}
