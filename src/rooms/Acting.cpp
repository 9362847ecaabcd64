#include "rooms/MakeSteps.h"
#include "tasks/Task.h"

// What people and things do in a story: they walk, show themselves, and are carried about.

namespace {
Steps OnItem(std::string name, Word subType, Value what, Word item, Details more = {})
{
    return Make(std::move(name), "ITEM", subType, std::move(what), [=](Task &task) {
        task.ItemName = item;
        if (more)
            more(task);
    });
}

Steps OnClip(std::string name, Word subType, Value what, Word clip, Details more = {})
{
    return Make(std::move(name), "MOVIE", subType, std::move(what), [=](Task &task) {
        task.MovieName = clip;
        if (more)
            more(task);
    });
}

std::string Animation(Word item, std::string_view verb, std::string_view label)
{
    return (item == Her ? "CHAR" : item.Text()) + std::string(verb) + InCapitals(label);
}
}

// --- walking

Steps Walk(Facing facing)
{
    return Make("CAMINAR", "WALK", "TARGET", "", Turning(facing));
}

Steps WalkTo(Word guide, Facing facing, Word who)
{
    return Make("CAMINAR_" + (who.empty() ? "" : ThingName(who) + "_") + ThingName(guide), "WALK", "MOVIE", "",
                Turning(facing, [=](Task &task) {
                    task.MovieName = guide;
                    task.CharacterMovieName = who;
                }));
}

Steps WalkToThing(Word item, Facing facing)
{
    return Make("CAMINAR", "WALK", "ITEM", "", Turning(facing, [=](Task &task) { task.ItemName = item; }));
}

Steps WalkUpTo(Word whom, Word who, Word guide)
{
    return Make("CAMINAR_" + ThingName(who), "WALK", "CHARACTER", "", [=](Task &task) {
        task.TargetMovieCharacter = whom;
        task.CharacterMovieName = who;
        task.MovieName = guide;
    });
}

Steps OnFoot(Steps walk)
{
    return Also(std::move(walk), [](Task &task) { task.swInstantWalk = false; });
}

Steps WalkAs(Word who, Word style)
{
    return Make("CHANGE_WALK_ALIAS_" + ThingName(who) + "_" + InCapitals(style), "CHARACTER", "WALK_ALIAS", style.Text(),
                [=](Task &task) { task.CharacterMovieName = who; });
}

Steps Face(Facing facing, Word item)
{
    return Make("ORIENTA_" + (item.empty() ? FacingWord(facing) : item).Text(), "POSITION", "", FacingWord(facing).Text(),
                [=](Task &task) {
                    if (!item.empty())
                        task.ItemName = item;
                });
}

// --- what is seen of things and people

Steps Show(Word item)
{
    return OnItem("MUESTRA_" + item.Text(), "VISIBLE", true, item);
}

Steps Hide(Word item)
{
    return OnItem("OCULTA_" + item.Text(), "VISIBLE", false, item);
}

Steps Pose(Word item, std::string_view label)
{
    bool crouchesOrReaches = item == Her && (label.starts_with("Agacha") || label.starts_with("EstiraMano"));
    return OnItem(crouchesOrReaches ? InCapitals(label) : Animation(item, "_GSTOP_", label), "GOTOANDSTOP", "", item,
                  [frame = Word(label)](Task &task) { task.FrameLabel = frame; });
}

Steps Play(Word item, std::string_view label)
{
    return OnItem(Animation(item, "_GPLAY_", label), "GOTOANDPLAY", "", item, [frame = Word(label)](Task &task) {
        task.FrameLabel = frame;
        task.SyncMode = "SYNC";
    });
}

Steps PutAt(Word item, Word guide)
{
    return Make("MUEVE_" + item.Text() + "_" + ThingName(guide), "MOVE", "ITEM", "", [=](Task &task) {
        task.ItemName = item;
        task.TargetMovieName = guide;
    });
}

Steps MoveToMark(Word item)
{
    return OnItem("SINCRO", "SINCRO", "", item);
}

Steps Fade(Word item, double from, double to, double frames)
{
    return OnItem((to < from ? "APAGA_" : "ENCIENDE_") + item.Text(), "ALPHA", "", item, [=](Task &task) {
        task.AlphaMode = "TWEEN";
        task.FromAlpha = from;
        task.ToAlpha = to;
        task.TweenFrames = frames;
    });
}

Steps Dim(Word item, double percent)
{
    return OnItem("ALPHA_" + item.Text(), "ALPHA", percent, item);
}

Steps KeepInFront(Word item, bool keep)
{
    return OnItem(item.Text() + "_ALWAYS_FORWARD", "ALWAYS_FORWARD", keep, item);
}

Steps KeepBehind(Word item, bool keep)
{
    return OnItem(item.Text() + "_ALWAYS_BACKWARD", "ALWAYS_BACKWARD", keep, item);
}

Steps BringToFront(Word item)
{
    return OnItem("BRING_FORWARD_" + item.Text(), "BRING_FORWARD", "", item);
}

Steps FreeFloor(Word item)
{
    return OnItem("FREE_BASE_" + item.Text(), "FREE_BASE", "", item);
}

Steps BlockFloor(Word item)
{
    return OnItem("BLOCK_BASE_" + item.Text(), "BLOCK_BASE", "", item);
}

static Steps ExpressionStep(std::string name, Word subType, std::string_view label, Word item)
{
    return Make(std::move(name), "EXPRESION", subType, label, [=](Task &task) { task.CharacterName = item; });
}

Steps Expression(std::string_view label, Word item)
{
    return ExpressionStep("EXPRESION_" + InCapitals(label), "", label, item);
}

Steps LockExpression(std::string_view label, Word item)
{
    return ExpressionStep("EXPRESION_" + InCapitals(label), "LOCK", label, item);
}

Steps FreeExpression(Word item)
{
    return ExpressionStep("LIBERA_EXPRESION", "UNLOCK", "", item);
}

Steps Mask(Word who, Word mask)
{
    return Make("ACTIVA_MASK_" + ThingName(who), "MASK", "START", who.Text(), [=](Task &task) { task.MovieName = mask; });
}

Steps Unmask(Word who)
{
    return Make("DESACTIVA_MASK_" + ThingName(who), "MASK", "END", who.Text());
}

// --- clips that are no things

Steps ShowClip(Word clip)
{
    return OnClip("MUESTRA_" + ThingName(clip), "VISIBLE", true, clip);
}

Steps HideClip(Word clip)
{
    return OnClip("OCULTA_" + ThingName(clip), "VISIBLE", false, clip);
}

Steps PoseClip(Word clip, std::string_view label)
{
    return OnClip("GSTOP_" + ThingName(clip) + "_" + InCapitals(label), "GOTOANDSTOP", "", clip,
                  [frame = Word(label)](Task &task) { task.FrameLabel = frame; });
}

Steps PlayClip(Word clip, std::string_view label)
{
    return OnClip("GPLAY_" + ThingName(clip) + "_" + InCapitals(label), "GOTOANDPLAY", "", clip,
                  [frame = Word(label)](Task &task) {
                      task.FrameLabel = frame;
                      task.SyncMode = "SYNC";
                  });
}

Steps TurnClip(Word clip, double degrees, double frames)
{
    return OnClip("ROTA_" + ThingName(clip), "ROTATE_TWEEN", "", clip, [=](Task &task) {
        task.RotationDelta = degrees;
        task.TweenFrames = frames;
    });
}

// --- carried things

Steps Gain(Word item)
{
    return Make("GANA_" + item.Text(), "INVENTORY", "ITEM", "ADD", [=](Task &task) { task.ItemName = item; });
}

Steps Gain(std::initializer_list<Word> items)
{
    Steps steps = Gain(*items.begin());
    for (auto item = items.begin() + 1; item != items.end(); ++item)
        steps.push_back(And(Gain(*item)).front());
    return steps;
}

Steps Lose(Word item)
{
    return Make("PIERDE_" + item.Text(), "INVENTORY", "ITEM", "DROP", [=](Task &task) { task.ItemName = item; });
}

Steps Caption(Word item, std::string_view text)
{
    return OnItem("CAMBIA_INFO_" + item.Text(), "INFO", text, item);
}

Steps ChangeLook(Word item, std::string_view label)
{
    return OnItem(item.Text() + "_" + InCapitals(label), "GRAPH_FRAME", label, item);
}

Steps ShowBar()
{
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
