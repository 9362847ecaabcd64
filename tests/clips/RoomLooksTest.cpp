/*
 * Builds single rooms from the real drawings, calls their night and day looks by name and counts
 * the parts that stand on their night frame.
 */
#include "clips/FrameScripts.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include <algorithm>
#include <gtest/gtest.h>

// What of a room shows its night frame, as drawn.
static std::string Dark(const Clip &clip)
{
    std::string names;
    // A part called mcGraph is listed under its parent's name. Each name gets a space in front, so
    // the spaces count the parts.
    if (clip.HasLabel("Noche") && clip.Frame() == clip.GetDrawing()->LabelFrame("Noche"))
        names = " " + (clip.Name() == "mcGraph" ? clip.Parent()->Name() : clip.Name());
    for (const Clip *child : clip.Children())
        names += Dark(*child);
    return names;
}

TEST(RoomLooks, RoomsTurnToNightAndBack)
{
    struct Case
    {
        const char *room;
        int parts;
        std::string afterwards;
    };
    const Case cases[] = {{"mcCuartoCaminoArboles_1755", 9, ""}, {"mcCuartoEscalera_1910", 7, " mcAlfombraEscalera"}};

    ASSERT_EQ(Drawings::Load(Main::SourceFolder + "/art"), "");
    Stage::Start();
    Clips::AttachFrameScripts();
    for (const Case &one : cases) {
        SCOPED_TRACE(one.room);
        Clip *room = Clip::Make(one.room);
        ASSERT_TRUE(room);
        EXPECT_EQ(Dark(*room), "");
        // The second round starts from what the first left behind: mcAlfombraEscalera stays dark
        // by day, yet the staircase must again show seven dark parts at night.
        for (int time = 0; time < 2; time++) {
            Names::eval(room, "SetNightLook").Callable()->operator()({});
            std::string dark = Dark(*room);
            EXPECT_EQ(std::count(dark.begin(), dark.end(), ' '), one.parts) << dark;
            Names::eval(room, "SetDayLook").Callable()->operator()({});
            EXPECT_EQ(Dark(*room), one.afterwards);
        }
    }
}
