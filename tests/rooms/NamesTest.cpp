#include "House.h"
#include "model/Engine.h"
#include "model/Main.h"
#include "model/Task.h"
#include "rooms/MakeSteps.h"
#include "rooms/Room.h"
#include "rooms/Slips.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"
#include <algorithm>
#include <fstream>
#include <iostream>
#include <set>

TEST_F(House, StoriesNameOnlyWhatExists)
{
    for (const std::string &slip : FindSlips())
        ADD_FAILURE() << slip;
}

// One letter is enough. The report has to lead to the line.
TEST_F(House, SlipsOfNamesAreFound)
{
    Engine::curScene = Engine::FindScene("CUARTO_FACHADA_ABUELA");
    Item &bird = *Engine::FindItemByID("PAJARO_CASA");
    Thing(bird).WhenUsed("SOGA02") = {
        Hide("PAJARO_CAZA"),
        And(Face(Mother, Left)), // she never comes here
        And(Afterwards("ATRAPA")),
        And(Beside("CUARTO_MADRIGUERA", "MIRRA")),
        And(Bring(Tamsel, "CUARTO_MADRIGERA")),
        And(LockInput({.MenuSceneBlocked = true, .EnabledMenuItems = "SOGA02;FLECHA_ARIBA"})),
        And(PutAt(Her, "mcGuiaFlauda")),
        And(WalkTo(Father, "mcGuiaFlauta", Left)),
        And(WalkTo("mcGuiaPajarro", Left)),
        And(WalkToThing("AUX_FLAUTA", Left)),
        And(GoTo("CUARTO_HUECO_CONEJO", "mcFlechaDerrecha.mcTarget")),
        And(Mask(Her, "mcMascara")),
        And(Talk("DIALOGO_PAJARO_1")),
        And(PlaySound("pajarro")),
        And(Call("mcCuartoFachadaAbuela.Pica")),
        And(StartCountdown("PAJARO")),
        And(Decide({If(Has("PUSO_MIEL_CANNA"), Nothing)})),
        And(Pose("CANA_SUELO", "Mieel")),
        And(Play("CANA_SUELO", "Miel")),
        And(Make("SACUDE", "SACUDIDA")),
    };
    Thing(bird).WhenUsed("SOGA03") = {Decide({If(Has("FLAUTA_HUECOS"), "OTRA")}),
                                      {"OTRA", Decide({If(Has("FLAUTA_HUECOS"), "OTRA")})}};

    const std::string step = "CUARTO_FACHADA_ABUELA, PAJARO_CASA, SOGA02, ",
                      cane = " of mcCanaSuelo_Graph_2008 in rooms/mcCuartoFachadaAbuela.svg";
    std::vector<std::string> slips = FindSlips();
    for (const std::string &slip : {
             step + "OCULTA_PAJARO_CAZA: there is no thing PAJARO_CAZA",
             step + "ORIENTA_MAMA_CUARTO_FACHADA_ABUELA: there is no thing MAMA_CUARTO_FACHADA_ABUELA",
             step + "DELAY_ATRAPA: CUARTO_FACHADA_ABUELA has no sequence DELAY_CUARTO_FACHADA_ABUELA_ATRAPA",
             step + "FREE_FLOW_START_MIRRA: CUARTO_MADRIGUERA has no sequence DELAY_CUARTO_MADRIGUERA_MIRRA",
             step + "REUBICA_TAMSEL: there is no room CUARTO_MADRIGERA",
             step + "MOUSE_DISABLED: there is no thing FLECHA_ARIBA",
             step + "MUEVE_CURRENT_CHARACTER_FLAUDA: CUARTO_FACHADA_ABUELA has no clip mcGuiaFlauda",
             step + "CAMINAR_PAPA_FLAUTA: mcPapa is not in CUARTO_FACHADA_ABUELA",
             step + "CAMINAR_PAJARRO: CUARTO_FACHADA_ABUELA has no clip mcGuiaPajarro",
             step + "CAMINAR: nobody can walk there: mcAuxFlauta has no mcTarget",
             step + "A_CUARTO_HUECO_CONEJO: CUARTO_HUECO_CONEJO has no clip mcFlechaDerrecha.mcTarget",
             step + "ACTIVA_MASK_TAMSEL: CUARTO_FACHADA_ABUELA has no clip mcMascara",
             step + "DIALOGO_PAJARO_1: nobody says DIALOGO_PAJARO_1",
             step + "START_PAJARRO: there is no sound pajarro",
             step + "CALL_PICA: there is no function Main.Root.mcCuartoFachadaAbuela.Pica",
             step + "ADD_ACTIVA_TIMER_PAJARO: no countdown or watcher listens to ACTIVA_TIMER_PAJARO",
             step + "DECIDE_PUSO_MIEL_CANNA: nobody sets PUSO_MIEL_CANNA",
             step + "CANA_SUELO_GSTOP_MIEEL: \"Mieel\"" + cane + " does not exist",
             step + "CANA_SUELO_GPLAY_MIEL: \"Miel\"" + cane + " is a single frame, which can be shown, but not played",
             step + "SACUDE: there is no kind of step SACUDIDA",
             std::string("CUARTO_FACHADA_ABUELA, PAJARO_CASA: there is no thing SOGA03"),
             std::string("CUARTO_FACHADA_ABUELA, PAJARO_CASA, SOGA03, OTRA: it leads back to itself without taking any time"),
         }) {
        auto found = std::find(slips.begin(), slips.end(), slip);
        EXPECT_NE(found, slips.end()) << slip;
        if (found != slips.end())
            slips.erase(found);
    }
    for (const std::string &slip : slips)
        ADD_FAILURE() << "not expected: " << slip;
}

TEST_F(House, MistakesInDrawnRoomsAreFound)
{
    Clip &rope = *Engine::FindItemByID("SOGA02")->mc;
    rope.Child("mcTarget")->SetY(-200);
    for (Drawing::Child &part : const_cast<Drawing &>(*rope.GetDrawing()).children)
        if (part.name == "mcFondo")
            part.name = "mcFundo";
    Scene &garden = *Engine::FindScene("CUARTO_FACHADA_ABUELA");
    std::erase(garden.Items, Engine::FindItemByID("FLECHA_ABAJO_CUARTO_FACHADA_ABUELA"));
    garden.Movie->Child("mcCerca")->SetName("cerca");
    const std::vector<std::string> slips = FindSlips();
    for (const std::string slip : {
             "CUARTO_FACHADA_ABUELA, SOGA02, MOUSECUARTOFACHADAABUELA, CAMINAR: nobody can walk there: mcTarget of mcSoga02 lies "
             "beside mcWalkRange",
             "CUARTO_FACHADA_ABUELA, SOGA02, MOUSECUARTOFACHADAABUELA, GANA_SOGA02: \"Inventory\" of mcSoga02 in "
             "rooms/mcCuartoFachadaAbuela.svg has no mcFondo",
             "CUARTO_FACHADA_ABUELA: mcFlechaAbajo leads nowhere: the room has no such exit",
             "CUARTO_FACHADA_ABUELA: no saved game keeps how cerca looks: its name lacks the mc",
         })
        EXPECT_EQ(std::count(slips.begin(), slips.end(), slip), 1) << slip;
}

TEST_F(House, ThingsThatNoTapReachesAreFound)
{
    auto clip = [](std::string_view thing) { return Engine::FindItemByID(thing)->mc; };
    clip("FLECHA_ARRIBA_CUARTO_PASADIZO_SALA")->SetVisible(false);
    clip("FLECHA_DERECHA_CUARTO_PASADIZO_SALA")->SetY(700);
    Clip &arrow = *clip("FLECHA_ABAJO_CUARTO_FACHADA_ABUELA");
    arrow.SetScaleX(60), arrow.SetScaleY(60);
    const std::vector<std::string> slips = FindSlips();
    const std::string hall = "CUARTO_PASADIZO_SALA, FLECHA_", garden = "CUARTO_FACHADA_ABUELA, FLECHA_";
    for (const std::string &slip : {
             hall + "ARRIBA_CUARTO_PASADIZO_SALA: no tap reaches it: it is hidden, and no story shows it",
             hall + "DERECHA_CUARTO_PASADIZO_SALA: no tap reaches it: its mcGraphTouch is empty, or lies below the bar",
             garden + "ARRIBA_DERECHA_CUARTO_FACHADA_ABUELA: no tap reaches it: FLECHA_ABAJO_CUARTO_FACHADA_ABUELA lies over it",
         })
        EXPECT_EQ(std::count(slips.begin(), slips.end(), slip), 1) << slip;
}

// Rooms, things and flags: a player whose game holds one that is gone may be stuck. names.txt has those of the last release; the
// next one adds what this prints: ./test -R NamesInSavedGames -V
TEST_F(House, NamesInSavedGamesStay)
{
    std::set<std::string> today, released;
    for (const Scene *room : Engine::Scenes)
        today.insert(room->Name.Text());
    for (const Item *item : Engine::Items)
        today.insert(item->ID.Text());
    for (const Task *task : Engine::Tasks)
        if (task->TaskType == "ACTION" && task->SubType == "ADD")
            for (const std::string &flag : Text::Split(task->ActionName.Text(), ";"))
                today.insert(flag);
    std::ifstream file(Main::SourceFolder + "/tests/rooms/names.txt");
    for (std::string name; std::getline(file, name);)
        released.insert(name);
    EXPECT_FALSE(released.empty());
    for (const std::string &name : released)
        EXPECT_TRUE(today.contains(name)) << name;
    for (const std::string &name : today)
        if (!released.contains(name))
            std::cout << name << "\n";
}
