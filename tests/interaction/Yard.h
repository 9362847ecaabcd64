/*
 * Sets up a small playable world from SVG text, so that tests can move people and things and then
 * look at the floor and the drawing order. The stage is made first from Rooms() and people, and
 * the constructor then adds engine objects that name the clips on it. Tests act through Tap and Do
 * and let time pass with Frames. A cell measures 7 by 5 pixels (280 / 40 and 100 / 20), so a pixel
 * position in a test can be turned into a cell by hand.
 */
#pragma once
#include "PlayFrames.h"
#include "clips/FrameScripts.h"
#include "interaction/Input.h"
#include "interaction/Walking.h"
#include "model/Engine.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/TestStage.h"
#include "screens/Bar.h"
#include "tasks/Scheduler.h"

// A yard of 40 by 20 cells (its corner at 100, 200), all of it floor, with two boxes that overlap, a way out to the street,
// the heroine and a cat. Both stand away from the boxes, and close no floor.
struct Yard : testing::Test
{
    // The text in size closes the open attribute and tag, draws the rectangle and ends the group,
    // which lets the picture and the base share it. The front is the lowest strip, 2 pixels high:
    // with a height of 15 it runs from y 13 to 15.
    static std::string Box(const char *name, int x, int y, int width, int height)
    {
        std::string size = "\"><rect width=\"" + std::to_string(width) + "\" height=\"" + std::to_string(height) + "\"/></g>";
        return std::string("<g data-name=\"") + name + "\" transform=\"translate(" + std::to_string(x) + " " + std::to_string(y) +
               ")\"><g data-name=\"mcGraph" + size + "<g data-name=\"mcBase" + size + "<g data-name=\"mcFront\"><rect y=\"" +
               std::to_string(height - 2) + "\" width=\"" + std::to_string(width) + "\" height=\"2\"/></g></g>";
    }
    // Both people use the same parts and so have the same size; they differ in class, frames and
    // labels. The origin lies at the feet, so setting a clip's place sets where its owner stands.
    // Tests compare frames with these labels, such as 98 for Stand_Lateral.
    static constexpr const char *people = R"svg(
        <g id="parts"><g data-name="mcCabeza" data-labels="Normal:2; Triste:3"><circle cy="-100" r="20"/></g>
          <g data-name="mcGraph"><g data-name="mcGraphJuego"><rect x="-10" y="-60" width="20" height="60"/></g></g>
          <g data-name="mcBlock"><rect x="-10" y="-60" width="20" height="60"/></g>
          <g data-name="mcBase"><rect x="-10" y="-5" width="20" height="10"/></g>
          <g data-name="mcTarget" transform="translate(42 0)"><rect x="-2" y="-2" width="4" height="4"/></g></g>
        <g id="mcTamsel" data-class="movTamsel_297" data-frames="1045" data-labels="Walk_Lateral:2; Walk_Front:18; Walk_Back:35;
           Stand_Front:97; Stand_Lateral:98; Stand_Back:99; Walk_Front@Corre:1025; GiraFrente:1040; GiraEspalda:1042; Walk_Back@Corre:90"><use href="#parts"/></g>
        <g id="mcGato" data-class="movGato_279" data-frames="30" data-labels="Walk_Lateral:2; Stand_Lateral:20"><use href="#parts"/></g>)svg";
    // Elements are drawn in the order of the text, so mcCerca, the last one in the yard, starts in
    // front. The heroine stands in the middle of column 20, row 16: (243.5 - 100) / 7 is 20.5 and
    // (282.5 - 200) / 5 is 16.5.
    static std::string Rooms()
    {
        return "<g data-name=\"mcCuartoPatio\"><rect width=\"800\" height=\"500\"/>" + Box("mcCaja", 121, 210, 35, 15) +
               Box("mcBarril", 149, 215, 21, 15) + R"svg(
          <g data-name="mcFlechaDerecha" transform="translate(360 250)"><g data-name="mcGraph"><circle r="15"/></g>
            <g data-name="mcTarget" transform="translate(-30 0)"><rect x="-2" y="-2" width="4" height="4"/></g></g>
          <g data-name="mcGuiaPared" transform="translate(700 250)"><rect width="4" height="4"/></g>
          <use data-name="mcTamsel" href="#mcTamsel" transform="translate(243.5 282.5)"/>
          <use data-name="mcGato" href="#mcGato" transform="translate(348.5 212.5)"/>
          <g data-name="mcWalkRange"><rect x="100" y="200" width="279" height="99"/></g>
          <g data-name="mcCerca"><rect width="90" height="500"/></g></g>
        <g data-name="mcCuartoCalle" display="none"><rect width="799" height="500"/>
          <g data-name="mcFlechaAbajo"><g data-name="mcTarget" transform="translate(300 400)"><rect x="-2" y="-2" width="5" height="4"/></g></g>
          <use data-name="mcTamsel" href="#mcTamsel"/>
          <g data-name="mcWalkRange"><rect y="300" width="800" height="200"/></g></g>)svg";
    }
    TestStage stage{"", Rooms(), people, {}, Clips::AttachFrameScripts};
    Scene *street = nullptr, *yard = nullptr;
    Item *box = nullptr, *barrel = nullptr, *exit = nullptr, *girl = nullptr, *cat = nullptr;

    // AddItem is not told which room it works for, so the yard is built last and its things follow
    // at once. Bounds and sort lists are collected when things and characters are in place, and
    // the bounds are measured after that.
    Yard()
    {
        Engine::MakePlaceholders();
        street = Build("CUARTO_CALLE", "mcCuartoCalle", "TAMSEL_CALLE");
        yard = Build("CUARTO_PATIO", "mcCuartoPatio", "TAMSEL");
        girl = yard->FindItem("TAMSEL");
        box = Engine::AddItem("mcCaja", "CAJA", 'W');
        barrel = Engine::AddItem("mcBarril", "BARRIL", 'W');
        exit = Engine::AddItem("mcFlechaDerecha", "FLECHA_DERECHA", 'W');
        cat = Engine::AddItem("mcGato", "GATO", 'W');
        Engine::MoveCharacterToScene("mcTamsel", yard);
        Engine::MoveCharacterToScene("mcGato", yard);
        yard->ChangeCharacter("TAMSEL", true);
        yard->CollectBoundsItems();
        yard->CollectSortItems();
        EXPECT_TRUE(yard->UpdateAllBounds());
        Engine::GameState = Engine::GAME_STATE_PLAYING;
        Engine::NewVersion = 100;
        yard->Movie->SetVisible(true);
    }
    // A room whose floor is free, and leads her where it is tapped.
    static Scene *Build(const char *name, std::string_view clip, const char *character)
    {
        Scene *room = Engine::AddScene(name, &At(std::string(clip)), "");
        Engine::AddItem(nullptr, "MOUSE_" + std::string(name), 'M');
        Item *floor = Engine::AddItem("mcWalkRange", "TERRENO_" + std::string(name), 'T');
        Friend *tap = floor->AddFriend("MOUSE");
        tap->AddTask("CAMINAR", "WALK", "MOUSE", "", "START");
        floor->MouseFriend = tap;
        Engine::AddItem("mcTamsel", character, 'W');
        room->ChangeCharacter(character, true);
        room->InitWalkGrid();
        // WalkGrid tells what is free now, TerrainGrid where there is floor at all. They start
        // alike; lifting a base opens a cell only where TerrainGrid has floor.
        room->WalkGrid.Apply({1, -1});
        room->TerrainGrid.Apply({1, -1});
        return room;
    }

    static void Frames(int count) { PlayFrames(count); }
    static void Tap(Point at)
    {
        // The click carries no position of its own, so the pointer has to be there first.
        Stage::MovePointer(at);
        Engine::ProcessSceneClick();
    }
    // One task, as a story that begins now.
    Task &Do(Word type, Word subType, Value value, const std::function<void(Task &)> &prepare = {}, Item *target = nullptr)
    {
        // Kept between calls and tests, so that no two stories share a name.
        static int number = 0;
        Friend *flow = (target ? target : box)->AddFriend("HISTORIA" + std::to_string(++number));
        Task &task = *flow->AddTask("PASO", type, subType, std::move(value), "START");
        // The fields must be filled in before PrepareTasks and StartFlow see the task.
        if (prepare)
            prepare(task);
        flow->TargetItem = target;
        EXPECT_TRUE(flow->PrepareTasks());
        Engine::StartFlow(flow, {}, target);
        return task;
    }
    static Point PlaceOf(const Item &item) { return {item.mc->X(), item.mc->Y()}; }
};
