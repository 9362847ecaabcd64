#include "model/Engine.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "rooms/House.h"
#include "runtime/Clip.h"
#include <gtest/gtest.h>

// In a room without sort rules she is in front of what she touches when she meets its mcFront. Where that is narrower than the
// picture, the thing jumps over her as she passes by its side.
TEST(FrontsTest, AreAsWideAsTheirThings)
{
    ASSERT_EQ(LoadWithFloors(), "");
    for (Scene *room : Engine::Scenes)
        for (Item *item : room->BoundsItems) {
            const Clip *front = item->mc->Child("mcFront"), *graph = item->Graph();
            if (room->SortByRules || !front || !graph || item->AlwaysForward || item->AlwaysBackward)
                continue;
            Rect line = Geometry::Bounds(*front, *item->mc), picture = Geometry::Bounds(*graph, *item->mc);
            EXPECT_TRUE(line.left <= picture.left && line.right >= picture.right)
                << room->Name.Text() << ", " << item->ID.Text() << ": mcFront reaches from " << line.left << " to " << line.right
                << ", the picture from " << picture.left << " to " << picture.right;
        }
}
