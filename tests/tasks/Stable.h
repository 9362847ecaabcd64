/*
 * Gives tests two rooms with items on which tasks can be played. The constructor builds scenes and
 * items from the drawings. A test then makes a flow with Flow, fills it with Add and starts it
 * with Run, or leaves all three to Do for a single task, and lets time pass with Frames. Run has
 * to come after the last Add, because it resolves the predecessors.
 */
#pragma once
#include "PlayFrames.h"
#include "clips/FrameScripts.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/TestStage.h"
#include "tasks/Scheduler.h"

// A witch, a chest with a base that moves, and the heroine; she stands in the yard too.
struct Stable : testing::Test
{
    // Drawn once and placed in both rooms by the use elements, whose href names this id.
    static constexpr const char *drawings = R"(
        <g id="mcTamsel" data-class="movTamsel_297" data-frames="100"
           data-labels="Walk_Lateral:2; Walk_Front:18; Walk_Back:35; Baja:53-71; Agacha:73; Stand_Front:97; Stand_Lateral:98">
          <g data-name="mcCabeza" data-labels="Normal:2; Triste:3"><circle cy="-100" r="20"/></g>
          <g data-name="mcGraph"><g data-name="mcGraphJuego"><rect x="-20" y="-120" width="40" height="120"/></g></g>
          <g data-name="mcBlock"><rect x="-20" y="-10" width="40" height="10"/></g>
          <g data-name="mcSincro"><rect x="30" y="5" width="4" height="4"/></g>
        </g>)";
    // One mcSombra lies beside the mcGraph of mcBruja and another inside it at frame 46, where the
    // label Perdio stands. The mcBase of mcCofre has 12 frames, as many as the mcGraph next to it.
    static constexpr const char *rooms = R"(
        <g data-name="mcCuartoEstablo"><rect width="800" height="500"/>
          <g data-name="mcBruja" data-labels="Escenary:1; Inventory:2">
            <g data-name="mcGraph" data-class="mcBruja_Graph_1550" data-frames="90"
               data-labels="Normal:2; Levanta:3; Ataca:14-18; Perdio:46; Vacio:85"><rect width="50" height="90"/>
              <g data-name="mcSombra" data-at="46"><rect width="50" height="5"/></g></g>
            <g data-name="mcSombra"><rect width="50" height="5"/></g>
          </g>
          <g data-name="mcCofre">
            <g data-name="mcGraph" data-class="mcPuertaCastillo_Graph_902" data-frames="12" data-labels="Cae:2-10; Abierto:12">
              <rect width="80" height="40"/></g>
            <g data-name="mcBase" data-frames="12"><rect y="30" width="80" height="10"/></g>
          </g>
          <use data-name="mcTamsel" href="#mcTamsel" x="300" y="400"/>
        </g>
        <g data-name="mcCuartoPatio" display="none"><rect width="799" height="500"/>
          <use data-name="mcTamsel" href="#mcTamsel" x="100" y="300"/>
        </g>)";

    // Built before the body of the constructor runs, which looks up its clips with At.
    TestStage stage{"", rooms, drawings, {}, Clips::AttachFrameScripts};
    Scene *yard, *stable;
    Item *witch, *chest, *girl, *girlOutside;

    Stable()
    {
        Engine::MakePlaceholders();
        yard = Engine::AddScene("CUARTO_PATIO", &At("mcCuartoPatio"), "");
        // AddItem is told no scene, so the order counts: an item goes with the scene added before
        // it. That is how mcTamsel can be added twice, under a different name for each room.
        girlOutside = Engine::AddItem("mcTamsel", "TAMSEL_PATIO", 'W');
        stable = Engine::AddScene("CUARTO_ESTABLO", &At("mcCuartoEstablo"), "");
        girl = Engine::AddItem("mcTamsel", "TAMSEL", 'W');
        witch = Engine::AddItem("mcBruja", "BRUJA", 'W');
        chest = Engine::AddItem("mcCofre", "COFRE", 'W');
        Engine::MoveCharacterToScene("mcTamsel", stable);
        stable->ChangeCharacter("TAMSEL", true);
        Engine::GameState = Engine::GAME_STATE_PLAYING;
    }

    // A way of using the witch; the caller gives it tasks.
    Friend &Flow(std::string_view name) { return *witch->AddFriend(name); }
    static Task &Add(Friend &flow, Word id, Word type, Word subType, Value value = "", Word predecessor = "START")
    {
        Task &task = *flow.AddTask(id, type, subType, std::move(value), predecessor);
        // With several tasks after START, the last one added becomes the StartTask. Another
        // predecessor leaves it as it was.
        if (predecessor == "START")
            flow.StartTask = &task;
        return task;
    }
    static void Run(Friend &flow, bool free = false)
    {
        for (Task *task : flow.Tasks) {
            EXPECT_TRUE(task->ResolvePredecessors());
            // Overwrites whatever a test has put into WaitFramesAtEnd; a wait has to be set in
            // FramesAtEnd, before Run.
            task->WaitFramesAtEnd = task->FramesAtEnd;
        }
        Engine::StartFlow(&flow, {}, nullptr, free);
    }
    // One task alone, to its end or for a frame.
    Task &Do(Word type, Word subType, Value value, const std::function<void(Task &)> &prepare = {})
    {
        // A new name each time, TEST1, TEST2 and so on, keeps the tasks of several calls in flows
        // of their own.
        static int number = 0;
        Friend &flow = Flow("TEST" + std::to_string(++number));
        Task &task = Add(flow, "IT", type, subType, std::move(value));
        if (prepare)
            prepare(task);
        // Free, so that it can run beside a main flow or an earlier Do.
        Run(flow, true);
        return task;
    }
    static void Frames(int count) { PlayFrames(count); }
};
