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
#include <algorithm>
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
    bool endsWalk = false; // answers when the clip plays on from there
};

// --- what clips do on their first frame
const OnFrame Rests{1, InPlay([](Clip &clip) { clip.Stop(); })};
const OnFrame RestsUndriven{1, InPlay([](Clip &clip) { // once an item drives it, it loops
                                if (clip.Get("Task").IsNone())
                                    clip.Stop();
                            })};
const OnFrame Hides{1, [](Clip &clip) { clip.SetVisible(false); }};
const OnFrame HidesInPlay{1, InPlay(Hides.script)};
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

// --- and later: after the last frame of a walk its next turn, at the end of an animation that of its task
OnFrame Walks(int lastFrame, const char *direction = "Front")
{
    return {lastFrame, InPlay([direction](Clip &clip) {
                if (Item *item = clip.Get("Parent").As<Item>())
                    item->PlayWalk(direction);
            }),
            true};
}

void EndAnimation(Clip &clip)
{
    Task *task = clip.Get("Task").As<Task>();
    if (task && !Engine::swLoadingGame)
        task->Finish();
}

struct Answers
{
    std::vector<OnFrame> scripts;
    std::vector<int> ends; // of its animations, in order
};

// By class; numbered copies of one drawing share a row. The drawings keep to these frames.
const std::unordered_map<std::string_view, Answers> table = {
    // --- characters
    {"movTamsel_297",
     {{Rests, Walks(17, "Lateral"), Walks(34), Walks(52, "Back"), Walks(1031, "Front@Corre"), Walks(1038, "Lateral@Corre"),
       Walks(1045, "Back@Corre"), Walks(2533, "Lateral")},
      {71,   77,   88,   96,   105,  115,  132,  146,  206,  215,  217,  255,  288,  300,  313,  327,  336,  352,  361,  393,
       426,  431,  469,  518,  571,  603,  623,  685,  757,  785,  854,  888,  955,  959,  991,  1006, 1024, 1091, 1117, 1177,
       1205, 1229, 1259, 1300, 1329, 1363, 1401, 1469, 1506, 1519, 1547, 1685, 1768, 1826, 1856, 1875, 1893, 2003, 2039, 2055,
       2089, 2161, 2170, 2177, 2187, 2195, 2202, 2282, 2286, 2303, 2313, 2324, 2384, 2434, 2451, 2459, 2476, 2485, 2489, 2513}}},
    {"movZorvo_258", {{Rests, Walks(18)}}},
    {"movMama_1906", {{RestsUndriven, Walks(17)}}},
    {"movPapa_1888", {{Rests, Walks(17)}, {20, 26, 32, 62, 68, 74}}},
    {"movGato_279", {{RestsUndriven, Walks(17)}, {42}}},
    {"mcAbuela_1959", {{Rests, Walks(12)}, {26, 40, 88, 103}}},
    {"mcArana_175",
     {{Rests, Walks(21)}, {26, 45, 58, 77, 95, 143, 159, 177, 193, 287, 303, 335, 351, 366, 380, 414, 425, 429, 451}}},
    {"mcArchivero_1224", {{Rests, Walks(19)}, {37}}},
    {"mcArmadura_720", {{Rests, Walks(17)}, {37, 109, 121, 239, 271}}},
    {"mcChatoBaseball_1321", {{Rests, Walks(17)}, {28, 40, 66, 103, 123, 137}}},
    {"mcDuende1_1000", {{Rests, Walks(9)}}},
    {"mcDuende2_998", {{Rests, Walks(9)}}},
    {"mcDuende3_985", {{Rests, Walks(9)}}},
    {"mcGanadora_1642", {{Rests, Walks(17), Walks(34, "Front@Conejo")}, {39, 55}}},
    {"mcGrandoteBaseball_1376",
     {{Rests, Walks(15)}, {21, 24, 33, 53, 59, 76, 140, 198, 225, 229, 251, 276, 297, 318, 347, 371, 426, 429, 456, 471, 479}}},
    {"mcJardinero_1236", {{Rests, Walks(25)}, {42, 51, 66, 103, 193, 213, 333, 348}}},
    {"mcJengibreChar_879", {{Rests, Walks(16)}}},
    {"mcPulpo_1047", {{Rests, Walks(15)}, {33, 79, 99, 163}}},

    // --- things of the house and the day world
    {"mcAlfombraEscalera2_Graph_1921", {{RestsUndriven}}},
    {"mcBancoInv_Graph_1745", {{RestsUndriven}}},
    {"mcCanaSuelo_Graph_2008", {{Rests}}},
    {"mcCasaFrontis_Graph_1792", {{Rests}}},
    {"mcConejoGanadora_Graph_1658", {{Rests}, {15, 33}}},
    {"mcConejoHueco_Graph_1675", {{Rests}, {19}}},
    {"mcObjetoJardin1_Graph_1840", {{RestsUndriven}}},
    {"mcPajaroCasa_Graph_2011", {{Rests}, {15, 68}}},
    {"mcPuertaEspejo_Graph_1886", {{RestsUndriven}, {10}}},
    {"mcPuertaSalaPadres_Graph_2023", {{Rests}, {5}}},
    {"mcPuertaSecretaSala_Graph_1941", {{Rests}, {48}}},
    {"mcTelefono_Graph_2046", {{Rests}}},
    {"mcTroncoArbol_Graph_1727", {{RestsUndriven}, {19, 35, 84, 130}}},
    {"mcVeylaConejo_Graph_1665", {{Rests}, {7, 14, 25, 29, 62, 73}}},

    // --- things of the other world
    {"mcArbolCoco1_Graph_1095", {{Rests}, {20, 71, 100}}},
    {"mcArbolCoco2_Graph_1190", {{Rests}, {21, 64, 95, 104}}},
    {"mcArchivo", {{Rests}, {6, 11, 17, 22, 52}}},
    {"mcArco_Graph_1490", {{Rests}}},
    {"mcAuxGengibre_Graph_1503", {{Rests}}},
    {"mcBallBaseball_Graph_1429", {{Rests}, {34}}},
    {"mcBenchBehind_Graph_1460", {{Rests}, {29, 45, 51, 100}}},
    {"mcBruja_Graph_1550", {{Rests}, {13, 18, 45, 84, 90, 103}}},
    {"mcCajonEsc_Graph_963", {{Rests}, {19, 31}}},
    {"mcCalabaza_Graph_1264", {{Rests}, {12}}},
    {"mcCanguro_Graph_1274", {{Rests}, {63, 163, 166}}},
    {"mcDuendes_Graph_1013", {{Rests}, {34, 67, 99, 127, 153, 163, 175, 203, 231, 245, 257, 279, 305}}},
    {"mcDuendesAtacan_Graph_1003", {{Rests}, {7, 20}}},
    {"mcGengible_Graph_1507", {{Rests}, {46, 108, 122, 168, 182, 251, 264, 277, 289, 302, 327}}},
    {"mcGuanteEsc_Graph_976", {{Rests}, {31, 36, 48}}},
    {"mcPalmera_Graph_1121", {{Rests}, {107, 156, 164, 233, 358, 380, 433, 440}}},
    {"mcPuertaArbol_Graph_1627", {{Rests}, {4}}},
    {"mcVentanaArbol_Graph", {{Rests}, {12}}},

    // --- things of the castle and the water
    {"mcAnguila_Graph_689", {{Rests}, {15, 43, 135}}},
    {"mcCadenaDer_Graph_913", {{Rests}, {11}}},
    {"mcCadenaIzq_Graph_900", {{Rests}, {10}}},
    {"mcCocodriloEsc_Graph_898", {{Rests}, {6}}},
    {"mcCofre_Graph_695", {{Rests}}},
    {"mcCofreFuera_Graph_677", {{Rests}}},
    {"mcCuadroCaballero_Graph_803", {{Rests}, {118, 178, 193}}},
    {"mcCuervo_Graph_946", {{Rests}, {12, 31, 67, 117}}},
    {"mcEspantapajaroEsc_Graph_915", {{Rests}, {9, 30}}},
    {"mcEspejo_Graph_769", {{Rests}, {33, 45, 69, 201, 233, 249, 376, 461, 545}}},
    {"mcGargola_Graph_873", {{Rests}, {14, 26, 36, 54}}},
    {"mcManoPared_Graph_643", {{Rests}, {24, 59}}},
    {"mcPalancaCofre_Graph_697", {{Rests}}},
    {"mcPelotaPulpo_Graph_1080", {{Rests}, {46}}},
    {"mcPozo_Graph_743", {{Rests}, {78, 131, 211, 235, 296, 376, 445}}},
    {"mcPuertaArana_Graph_630", {{Rests}}},
    {"mcPuertaCastillo_Graph_902", {{Rests}, {10}}},
    {"mcPuertaLlaveCofre_Graph_675", {{Rests}, {7}}},
    {"mcPulpoCofre_Graph_699", {{Rests}, {29, 61, 137, 161}}},
    {"mcTelaranaFondo_Graph_127", {{Rests}}},
    {"mcTufkin_Graph_137", {{Rests}, {35, 55, 71, 126, 134, 144}}},
    {"mcVeylaCastillo_Graph_870", {{Rests}, {10}}},

    // --- puzzles whose solution is drawn by lot in each game, and the clues to them
    {"mcCuartoCajaFuerte_1582", {{{1, TreeBox::Start}}}},
    {"mcCuartoCofre_669", {{{1, ChestCode::Start}}}},
    {"mcCuartoCofreCodigo_655", {{{1, ChestCode::StartPanel}}}},
    {"mcCuartoJardinAnimales_1229", {{{1, Hedges::Start}}}},
    {"mcCuartoPapelero_1193", {{{1, Drawers::Start}}}},
    {"mcClaveCofre_2100", {{Follows("SOLUCION_COFRE_INDEX")}}},
    {"mcHojaAnimales_2096", {{Follows("SOLUCION_CANGUROS_INDEX")}}},
    {"mcManoArbol_1621", {{Follows("MANO_ARBOL_1")}}},
    {"mcManoArbol2_1618", {{Follows("MANO_ARBOL_2")}}},
    {"mcManoArbol3_1620", {{Follows("MANO_ARBOL_3")}}},
    {"mcManoArbol4_1623", {{Follows("MANO_ARBOL_4")}}},
    {"mcManoArbol5_1619", {{Follows("MANO_ARBOL_5")}}},
    {"mcManoArbol6_1622", {{Follows("MANO_ARBOL_6")}}},

    // --- parts that only help
    {"mcGraphTouch_637", {{EnlargesTouch}}},
    {"mcGuiacopy_296", {{HidesInPlay}}},

    // --- screens
    {"root",
     {{{2, Main::OpenStorageFrame}, {4, Main::ChooseFrame}, {5, Main::TitleFrame}, {7, Main::GameFrame}, {36, Main::EndFrame}}}},
    {"mcPreloader_3", {{{2, Main::PreloaderStep}}}},
    {"mcPresentation_13", {{{1, Title::InitMenu}, {3, Title::InitInstructions}, {4, Title::InitLanguages}}}},
    {"mcExitMovie_67", {{{1, Options::Init}}}},
    {"mcMenuItem_2189", {{SuitsLanguage}}},
    {"mcPopUp_2199", {{SuitsLanguage}}},
    {"mcOption", {{SuitsLanguage}}},
    {"mcTextoCopiadoLabel", {{Rests}}},

    // --- things that no room shows
    {"Jardin6_Graph_1812", {{RestsUndriven}, {170}}},
    {"mcArbolesJardin2_Graph_1834", {{RestsUndriven}}},
    {"mcArbolesJardin_Graph_1830", {{RestsUndriven}}},
    {"mcArbustoJardinero_Graph_1232", {{Rests}}},
    {"mcArchiveroTop_Graph_1195", {{Rests}, {5, 9, 16, 22, 28, 37, 81, 88, 95, 102, 106, 113, 117}}},
    {"mcCieloPelnikov_Graph_1709", {{RestsUndriven}}},
    {"mcFondoFachadaPelnikov_Graph_1711", {{RestsUndriven}, {26, 45}}},
    {"mcLeyendaGeneral_Graph_2053", {{RestsUndriven}}},
    {"mcNocheArbolGato_Graph_1721", {{RestsUndriven}}},
    {"mcNocheFrontis_Graph_1788", {{RestsUndriven}}},
    {"mcNocheJardin_Graph_1765", {{RestsUndriven}}},
    {"mcPlatoInv_Graph_1746", {{RestsUndriven}}},
    {"mcPuenteJardin_Graph_1820", {{RestsUndriven}, {43}}},
    {"mcPuertaPapas_Graph_1857", {{RestsUndriven}, {5}}},
    {"mcPuertaTamsel_Graph_1856", {{RestsUndriven}, {6}}},
    {"mcGraphTouchRectangle_623", {{EnlargesTouch}}},
    {"mcHitPuente_Graph_1824", {{Hides}}},
    {"mcWendroLogoIntro_29", {{Hides}}},
};

const Answers *FindAnswers(const Drawing &drawing)
{
    std::string_view name = drawing.className;
    auto found = table.find(name);
    if (found == table.end())
        found = table.find(name.substr(0, name.find_last_not_of("0123456789") + 1));
    if (found != table.end())
        return &found->second;

    // Words have a frame for each language. Whatever else has labels waits until it is sent to one.
    static const Answers languages{{ShowsLanguage}}, pictures{{Rests}};
    if (drawing.LabelFrame("Spanish"))
        return &languages;
    return drawing.labels.empty() ? nullptr : &pictures;
}

std::vector<const Answers *> answers; // by the drawing's number

const Answers *AnswersOf(const Clip &clip)
{
    const Drawing *drawing = clip.GetDrawing();
    return drawing && drawing->number < int(answers.size()) ? answers[drawing->number] : nullptr;
}

void Answer(Clip &clip)
{
    const Answers *found = AnswersOf(clip);
    if (!found)
        return;
    int frame = clip.Frame();
    if (std::binary_search(found->ends.begin(), found->ends.end(), frame))
        return EndAnimation(clip);
    for (const OnFrame &each : found->scripts)
        if (each.frame == frame && !each.endsWalk)
            return each.script(clip);
}

void AnswerDeparture(Clip &clip)
{
    if (const Answers *found = AnswersOf(clip))
        for (const OnFrame &each : found->scripts)
            if (each.frame == clip.Frame() && each.endsWalk)
                return each.script(clip);
}
}

void Clips::AttachFrameScripts()
{
    answers.clear();
    for (const Drawing *drawing : Drawings::All())
        answers.push_back(FindAnswers(*drawing));
    Clip::OnArrival = Answer;
    Clip::OnDeparture = AnswerDeparture;
    AddRoomLooks();
}

int Clips::AnimationEnd(const Clip &clip)
{
    const Answers *found = AnswersOf(clip);
    if (!found)
        return 0;
    auto end = std::upper_bound(found->ends.begin(), found->ends.end(), clip.Frame());
    return end != found->ends.end() && *end <= clip.FrameCount() ? *end : 0;
}

Clips::Turn Clips::WalkAround(const Clip &clip, int frame)
{
    Turn turn;
    for (const Drawing::Label &label : clip.Labels())
        if (label.frame <= frame)
            turn.first = label.name.starts_with("Walk_") ? label.frame : 0;
    if (const Answers *found = turn.first ? AnswersOf(clip) : nullptr)
        for (const OnFrame &each : found->scripts)
            if (each.endsWalk && each.frame >= frame) {
                turn.last = each.frame;
                return turn;
            }
    return {};
}

void Clips::GotoLanguage(Clip &clip)
{
    if (clip.GoToAndStop(Main::Language))
        clip.Set("MovieLanguage", true);
    else
        clip.GoToAndStop("English");
}
