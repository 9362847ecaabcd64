/*
 * Compiles the runtime headers together in one unit, and checks that a Rect contains its near
 * corner but no point on its right edge.
 */
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Names.h"
#include "runtime/Painter.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include "runtime/TextLayout.h"
#include "runtime/Window.h"
#include <gtest/gtest.h>

TEST(Rect, OwnsItsLeftAndTopEdgeOnly)
{
    Rect box{0, 0, 10, 10};
    EXPECT_TRUE(box.Contains({0, 0}));
    EXPECT_FALSE(box.Contains({10, 5}));
}
