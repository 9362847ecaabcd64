/*
 * Gives listeners a face and a nod, and takes both back. Hear sets the faces at once and queues
 * the nods; Tick moves the heads, drops finished nods and counts quiet frames until Forget clears
 * the faces.
 */
#include "screens/Listeners.h"
#include "model/Engine.h"
#include "model/MovieCharacter.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "screens/Conversation.h"
#include "screens/SpeechPanel.h"

static int silence = 0; // frames

// --- nods

namespace {
constexpr int considers = 22;                                              // frames until somebody agrees
constexpr double bow[] = {1, 3, 6, 8, 8, 6, 3, 1, 0, 2, 4, 5, 5, 3, 2, 1}; // degrees

struct Nod
{
    const Item *item;
    Clip *head = nullptr; // that leans
    Matrix toNeck{}, back{};
    // Raised before use: the 22nd tick reads bow[0], and the 38th reaches 16, the size of the
    // table, and ends the nod.
    int frame = -considers;

    bool IsOver() const { return frame >= int(std::size(bow)); }
    void Tick();

private:
    void TakeHead(Clip *now);
};
std::vector<Nod> nods;

// A new pose has a head of its own.
void Nod::TakeHead(Clip *now)
{
    if (now == head)
        return;
    if (head)
        head->SetLean({});
    head = now;
    if (!head)
        return;
    const Rect box = Geometry::Bounds(*head, *head->Parent());
    back.tx = box.Centre().x, back.ty = box.bottom;
    toNeck.tx = -back.tx, toNeck.ty = -back.ty;
}

void Nod::Tick()
{
    const double degrees = ++frame >= 0 && !IsOver() ? bow[frame] : 0;
    const Clip &figure = *item->mc;
    // No degrees means no head, and TakeHead straightens the one it lets go. That is how the last
    // tick puts it upright before the nod is erased.
    TakeHead(degrees ? figure.Child("mcCabeza") : nullptr);
    if (!head)
        return;
    const bool faces = figure.Frame() == figure.GetDrawing()->LabelFrame("Stand_Front");
    const double side = faces ? 0 : item->MovieCharacter->DrawnOrientation == "RIGHT" ? 1 : -1;
    const Matrix dip{1, 0, 0, 1, 0, degrees * .4};
    // Read from the right: the neck moves to the origin, the head turns there, goes back and
    // sinks. At 8 degrees the dip is 3.2.
    head->SetLean(dip * back * Matrix::Turn(side * degrees) * toNeck);
}
}

// --- all of them

void Listeners::Hear(const std::vector<Listener> &listeners)
{
    for (const auto &[name, face, nods] : listeners) {
        Item *item = Engine::FindItem(name.Text());
        if (!item || !item->mc)
            continue;
        if (!face.empty())
            item->Feel(face);
        // Nod::Tick reads MovieCharacter untested, so nobody without one is queued. The :: is
        // needed because the local nods hides the list.
        if (nods && item->MovieCharacter)
            ::nods.push_back({item});
    }
}

void Listeners::Tick()
{
    for (Nod &nod : nods)
        nod.Tick();
    std::erase_if(nods, [](const Nod &nod) { return nod.IsOver(); });

    constexpr int moment = 75;
    const bool isQuiet = !Engine::DialogTask && !SpeechPanel::Main.PanelTask && !SpeechPanel::Beside.PanelTask;
    silence = isQuiet ? silence + 1 : 0;
    // Equality makes Forget run once per silence, at its 75th frame.
    if (silence == moment)
        Forget();
}

void Listeners::Forget()
{
    for (Item *item : Engine::Items)
        item->Feel({});
}
