/*
 * Presses and releases keys through the stage and reads them back with isDown, also for a code
 * above 255; ShutdownKeys must forget a key still held.
 */
#include "shell/Key.h"
#include "model/Engine.h"
#include "runtime/Stage.h"
#include <gtest/gtest.h>

TEST(Key, IsDownWhileItIsHeld)
{
    Stage::Start();
    Key::InitKeys();
    EXPECT_FALSE(Key::isDown('A'));
    Stage::Key(EventType::KeyDown, 'A');
    Stage::Key(EventType::KeyDown, 300);
    EXPECT_TRUE(Key::isDown('A'));
    EXPECT_TRUE(Key::isDown(300));
    Stage::Key(EventType::KeyUp, 'A');
    EXPECT_FALSE(Key::isDown('A'));

    Key::ShutdownKeys();
    EXPECT_FALSE(Key::isDown(300));
    EXPECT_TRUE(Engine::GameOver) << "nobody listened";
}
