/*
 * Loads the test drawings, starts the stage and hangs two rooms on its root, then enters the
 * living room and starts a slice. The order counts: the scenes take their clips from the root once
 * Stage::Start has run.
 */
#pragma once
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Slices.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Drawing.h"
#include "runtime/Stage.h"
#include <gtest/gtest.h>

// A living room and a garden, drawn beside this file, without anything in them.
struct SmallHouse : testing::Test
{
    Scene *sala = nullptr, *jardin = nullptr;

    SmallHouse()
    {
        EXPECT_EQ(Drawings::Load(Main::SourceFolder + "/tests/model/drawings"), "");
        Stage::Start();
        Engine::MakePlaceholders();
        sala = Engine::AddScene("CUARTO_SALA", Stage::Root().Child("mcCuartoSala"), "");
        jardin = Engine::AddScene("CUARTO_JARDIN", Stage::Root().Child("mcCuartoJardin"), "");
        Enter(*sala);
        Engine::StartSlice();
    }

    // Room scripts begin so.
    static void Enter(Scene &scene)
    {
        // The IDs carry the room's name, so the living room gets MOUSE_CUARTO_SALA and
        // INV_CUARTO_SALA.
        Engine::curScene = &scene;
        Engine::AddItem(nullptr, "MOUSE_" + scene.Name.Text(), 'M');
        Engine::AddItem(nullptr, "INV_" + scene.Name.Text(), 'I');
    }
};
