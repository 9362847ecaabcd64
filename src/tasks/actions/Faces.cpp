#include "engine/Engine.h"
#include "interaction/Walking.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "save/SaveState.h"
#include "tasks/Actions.h"
#include "tasks/Resolver.h"
#include "tasks/Task.h"
#include <algorithm>

// A character's items in all rooms, or the one item that is named.
static std::vector<Item *> Faces(Task &task)
{
    if (task.ItemName)
        return {Engine::FindItem(task.ItemName->Text(), &task)};
    const Item *character = task.ItemCharacter ? task.ItemCharacter : Engine::curScene->CurCharacterItem;
    std::string name = task.CharacterMovieName.Text();
    if (name.empty() && character && character->mc)
        name = character->mc->Name();
    std::vector<Item *> faces;
    std::copy_if(Engine::Items.begin(), Engine::Items.end(), std::back_inserter(faces),
                 [&](const Item *item) { return item->mc && item->mc->Name() == name; });
    return faces;
}

void Actions::DoExpresion(Task &task)
{
    auto faces = Faces(task);
    if (std::find(faces.begin(), faces.end(), nullptr) != faces.end())
        return task.HaltOn("there is no item " + task.ItemName->Text());
    if (task.SubType == "LOCK" || task.SubType == "UNLOCK") {
        Word face = task.SubType == "LOCK" ? task.val.Joined() : "Normal";
        for (Item *item : faces) {
            item->LockedExpresion = face == "Normal" ? "" : face;
            item->NormalExpresion = face;
            if (item->mc)
                item->mc->Set("Expresion", face.Text());
        }
        task.Expresion = face;
    }
    task.ApplyExpression();
    task.Finish();
}

// --- masks

void Actions::DoMask(Task &task)
{
    auto find = [&](const Value &path) { return Engine::curScene->FindMovie(Engine::ResolveTaskArgument(path, &task).Joined()); };
    Clip *masked = find(task.val), *mask = task.SubType == "START" ? find(task.MovieName.Text()) : nullptr;
    if (masked && (mask || task.SubType == "END")) {
        masked->SetMask(mask);
        auto &masks = Engine::Masks;
        std::erase_if(masks, [](const Engine::MaskedClip &each) { return each.masked->Mask() != each.mask; });
        if (Engine::MaskedClip now{masked, mask}; mask && std::find(masks.begin(), masks.end(), now) == masks.end())
            masks.push_back(now);
    }
    task.Finish();
}

// --- one like the other

static bool IsCharacter(const Clip *clip)
{
    return clip && Engine::FindMovieCharacter(clip->Name());
}

void Actions::DoAlign(Task &task)
{
    Word what = task.SubType;
    Clip *model, *clip;
    if (what == "POSITION_ITEM") {
        auto find = [&](Word name) {
            const Item *item = Engine::FindItem(name.Text(), &task);
            return item ? item->mc : nullptr;
        };
        model = find(task.ItemName.value_or(""));
        clip = find(task.TargetName);
    } else {
        model = FindClip(task.MovieName, task);
        clip = FindClip(task.TargetMovieName.value_or(""), task);
    }

    if (what == "POSITION_ITEM" || what == "POSITION_MOVIE_CHAR") {
        if (!IsCharacter(model) || !IsCharacter(clip)) {
            task.Finish();
            return task.HaltOn("it turns one character like another, and one of them is none");
        }
        const std::string *facing = model->Get("LastOrientation").Text();
        Item *turned =
            what == "POSITION_ITEM" ? clip->Get("Parent").As<Item>() : Engine::FindMovieCharacter(clip->Name())->CurItem;
        if (facing && turned)
            Engine::curScene->SetStandFrame(*facing, turned);
    } else if (!model || !clip)
        return task.GiveUp("one of its clips does not exist");
    if (what == "X" || what == "XY")
        clip->SetX(model->X());
    if (what == "Y" || what == "XY")
        clip->SetY(model->Y());

    if (const Item *item = clip->Get("Parent").As<Item>(); item && !task.ProcessProximity)
        task.ProcessProximity = item->IsCharacter;
    task.Finish();
    if (task.ProcessProximity.value_or(false))
        Engine::ProcessProximity(*clip);
}
