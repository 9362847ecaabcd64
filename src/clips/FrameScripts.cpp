#include "clips/FrameScripts.h"
#include "clips/ChestCode.h"
#include "clips/Drawers.h"
#include "clips/Hedges.h"
#include "clips/RoomLooks.h"
#include "clips/TreeBox.h"
#include "engine/StartUp.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Item.h"
#include "model/Main.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "save/SaveState.h"
#include "screens/Options.h"
#include "screens/Title.h"
#include <functional>
#include <unordered_map>

namespace {
using Script = std::function<void(Clip &)>;

// While a saved game is laid onto the clips, their moves mean nothing.
Script InPlay(Script script)
{
    return [script](Clip &clip) {
        if (!Engine::swLoadingGame)
            script(clip);
    };
}

struct OnFrame
{
    int frame;
    Script script;
};

// --- what clips do on their first frame
const OnFrame Rests{1, InPlay([](Clip &clip) { clip.Stop(); })};
const OnFrame RestsUndriven{1, InPlay([](Clip &clip) { // once an item drives it, it loops
                                if (clip.Get("Task").IsNone())
                                    clip.Stop();
                            })};
const OnFrame Hides{1, InPlay([](Clip &clip) { clip.SetVisible(false); })};
const OnFrame EnlargesTouch{1, [](Clip &clip) { // hit, but not seen
                                if (Engine::swTouchInterface)
                                    clip.SetAlpha(0);
                                else
                                    clip.SetVisible(false);
                            }};
const OnFrame ShowsLanguage{1, Clips::GotoLanguage};
const OnFrame SuitsLanguage{1, [](Clip &clip) { // longer words have a frame of their own
                                bool isLong = Main::Language != "Spanish" && Main::Language != "English";
                                clip.GoToAndStop(isLong ? 2 : 1);
                            }};

OnFrame Follows(const char *variable)
{
    return {1, [variable](Clip &clip) { Engine::BindClipToVar(clip, variable); }};
}

// By class; numbered copies of one drawing share a row. Whatever else has labels rests on its first frame.
using Scripts = std::vector<OnFrame>;
const std::unordered_map<std::string_view, Scripts> table = {
    {"mcAlfombraEscalera2_Graph_1921", {RestsUndriven}},
    {"mcPuertaEspejo_Graph_1886", {RestsUndriven}},
    {"mcTroncoArbol_Graph_1727", {RestsUndriven}},
    {"movGato_279", {RestsUndriven}},
    {"movMama_1906", {RestsUndriven}},

    // --- puzzles whose solution is drawn by lot in each game, and the clues to them
    {"mcCuartoCajaFuerte_1582", {{1, TreeBox::Start}}},
    {"mcCuartoCofre_669", {{1, ChestCode::Start}}},
    {"mcCuartoCofreCodigo_655", {{1, ChestCode::StartPanel}}},
    {"mcCuartoJardinAnimales_1229", {{1, Hedges::Start}}},
    {"mcCuartoPapelero_1193", {{1, Drawers::Start}}},
    {"mcClaveCofre_2100", {Follows("SOLUCION_COFRE_INDEX")}},
    {"mcHojaAnimales_2096", {Follows("SOLUCION_CANGUROS_INDEX")}},
    {"mcManoArbol_1621", {Follows("MANO_ARBOL_1")}},
    {"mcManoArbol2_1618", {Follows("MANO_ARBOL_2")}},
    {"mcManoArbol3_1620", {Follows("MANO_ARBOL_3")}},
    {"mcManoArbol4_1623", {Follows("MANO_ARBOL_4")}},
    {"mcManoArbol5_1619", {Follows("MANO_ARBOL_5")}},
    {"mcManoArbol6_1622", {Follows("MANO_ARBOL_6")}},

    // --- parts that only help
    {"mcGraphTouch_637", {EnlargesTouch}},
    {"mcGuiacopy_296", {Hides}},

    // --- screens
    {"root",
     {{2, Main::OpenStorageFrame}, {4, Main::ChooseFrame}, {5, Main::TitleFrame}, {7, Main::GameFrame}, {36, Main::EndFrame}}},
    {"mcPreloader_3", {{2, Main::PreloaderStep}}},
    {"mcPresentation_13", {{1, Title::InitMenu}, {3, Title::InitInstructions}, {4, Title::InitLanguages}}},
    {"mcExitMovie_67", {{1, Options::Init}}},
    {"mcMenuItem_2189", {SuitsLanguage}},
    {"mcPopUp_2199", {SuitsLanguage}},
    {"mcOption", {SuitsLanguage}},
    {"mcTextoCopiadoLabel", {Rests}},

    // --- not drawn yet: nothing in the story needs them
    {"Jardin6_Graph_1812", {RestsUndriven}},
    {"mcArbolesJardin2_Graph_1834", {RestsUndriven}},
    {"mcArbolesJardin_Graph_1830", {RestsUndriven}},
    {"mcArbustoJardinero_Graph_1232", {Rests}},
    {"mcArchiveroTop_Graph_1195", {Rests}},
    {"mcCieloPelnikov_Graph_1709", {RestsUndriven}},
    {"mcFondoFachadaPelnikov_Graph_1711", {RestsUndriven}},
    {"mcLeyendaGeneral_Graph_2053", {RestsUndriven}},
    {"mcNocheArbolGato_Graph_1721", {RestsUndriven}},
    {"mcNocheFrontis_Graph_1788", {RestsUndriven}},
    {"mcNocheJardin_Graph_1765", {RestsUndriven}},
    {"mcPlatoInv_Graph_1746", {RestsUndriven}},
    {"mcPuenteJardin_Graph_1820", {RestsUndriven}},
    {"mcPuertaPapas_Graph_1857", {RestsUndriven}},
    {"mcPuertaTamsel_Graph_1856", {RestsUndriven}},
    {"mcGraphTouchRectangle_623", {EnlargesTouch}},
    {"mcHitPuente_Graph_1824", {{1, [](Clip &clip) { clip.SetVisible(false); }}}},
};

const Scripts *FindScripts(const Drawing &drawing)
{
    std::string_view name = drawing.className;
    auto found = table.find(name);
    if (found == table.end())
        found = table.find(name.substr(0, name.find_last_not_of("0123456789") + 1));
    if (found != table.end())
        return &found->second;

    // Words have a frame for each language. Whatever else has labels waits until it is sent to one.
    static const Scripts languages{ShowsLanguage}, pictures{Rests};
    if (drawing.LabelFrame("Spanish"))
        return &languages;
    return drawing.labels.empty() ? nullptr : &pictures;
}

std::vector<const Scripts *> scripts; // by the drawing's number

// --- animations and walks: all frames of a label

bool IsWalk(const Drawing::Label &label)
{
    return label.name.starts_with("Walk_");
}

// A single frame is a pose. It is only shown, often while a story waits for something else of that clip, and ends nothing.
bool IsAnimation(const Drawing::Label &label)
{
    return label.last > label.frame && !IsWalk(label);
}

const Drawing::Label *FindWalk(const Clip &clip, int frame)
{
    for (const Drawing::Label &label : clip.Labels())
        if (IsWalk(label) && label.frame <= frame && frame <= label.last)
            return &label;
    return nullptr;
}

void Answer(Clip &clip)
{
    const Drawing *drawing = clip.GetDrawing();
    if (!drawing || drawing->number >= int(scripts.size()))
        return;
    const int frame = clip.Frame();
    if (const Scripts *found = scripts[drawing->number])
        for (const OnFrame &each : *found)
            if (each.frame == frame)
                return each.script(clip);
    if (Engine::swLoadingGame)
        return;
    for (const Drawing::Label &label : drawing->labels)
        if (label.last == frame && IsAnimation(label)) {
            if (Task *task = clip.Get("Task").As<Task>())
                task->Finish();
            return;
        }
}

// The last frame of a walk has been seen: its next turn.
void AnswerDeparture(Clip &clip)
{
    const Drawing::Label *walk = Engine::swLoadingGame ? nullptr : FindWalk(clip, clip.Frame());
    if (walk && walk->last == clip.Frame())
        if (Item *item = Item::Of(&clip))
            item->PlayWalk(walk->name.substr(walk->name.find('_') + 1));
}
}

void Clips::AttachFrameScripts()
{
    scripts.clear();
    for (const Drawing *drawing : Drawings::All())
        scripts.push_back(FindScripts(*drawing));
    Clip::OnArrival = Answer;
    Clip::OnDeparture = AnswerDeparture;
    AddRoomLooks();
}

int Clips::AnimationEnd(const Clip &clip)
{
    int end = 0;
    for (const Drawing::Label &label : clip.Labels())
        if (IsAnimation(label) && label.last > clip.Frame() && (!end || label.last < end))
            end = label.last;
    return end;
}

Clips::Turn Clips::WalkAround(const Clip &clip, int frame)
{
    const Drawing::Label *walk = FindWalk(clip, frame);
    return walk ? Turn{walk->frame, walk->last} : Turn{};
}

void Clips::GotoLanguage(Clip &clip)
{
    if (clip.GoToAndStop(Main::Language))
        clip.Set("MovieLanguage", true);
    else
        clip.GoToAndStop("English");
}
