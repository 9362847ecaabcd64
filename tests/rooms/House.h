#pragma once
#include "engine/StartUp.h"
#include "model/Engine.h"
#include "model/Floors.h"
#include "model/Registries.h"
#include "model/Texts.h"
#include "rooms/Rooms.h"
#include <gtest/gtest.h>

// The whole house as it is drawn and told.
struct House : testing::Test
{
    House()
    {
        Engine::curLanguageIndex = 1;
        EXPECT_EQ(Main::LoadHouse(), "");
    }
};

// The same with its floors. An error line or "".
inline std::string LoadWithFloors()
{
    std::string mistake = Main::LoadHouse();
    while (mistake.empty() && !Engine::MapFloors())
        ;
    return mistake;
}
