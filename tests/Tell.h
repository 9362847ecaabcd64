#pragma once
#include "model/Friend.h"
#include "model/Item.h"
#include "rooms/Room.h"
#include <gtest/gtest.h>

// A story of the test's own, in the words of the rooms. It has still to be started.
inline Friend &Tell(Item &item, const std::string &name, std::initializer_list<Steps> lines)
{
    Friend &way = *item.AddFriend(name);
    Story{way} = lines;
    item.InitFriendCounters();
    EXPECT_TRUE(way.PrepareTasks());
    return way;
}
