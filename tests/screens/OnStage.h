#pragma once
#include "Program.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "tasks/Scheduler.h"

// The whole game in a room where she stands alone; the tests tell her what to do.
struct OnStage : testing::Test
{
    Program program;

    void SetUp() override
    {
        program.Start();
        Program::Play("CUARTO_FACHADA_ABUELA");
        Program::Wait(5);
        Engine::StopFlows();
    }

    // One step, as a story of its own.
    static Task &Do(Word type, Word subType, Value value, const std::function<void(Task &)> &prepare = {}, bool beside = false)
    {
        static int number = 0;
        Friend &flow = *Engine::curScene->MouseItem->AddFriend("HISTORIA" + std::to_string(++number));
        Task &task = *flow.AddTask("PASO", type, subType, std::move(value), "START");
        if (prepare)
            prepare(task);
        flow.PrepareTasks();
        Engine::StartFlow(&flow, {}, nullptr, beside);
        return task;
    }
    static Task &Say(std::string_view text, bool beside = false) { return Do("PANEL", "0", text, {}, beside); }
};
