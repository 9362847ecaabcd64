#include "../model/SmallHouse.h"
#include "rooms/Listing.h"
#include "rooms/Room.h"

// The loader stops after a room with a mistake, and the report has to lead to the line.
TEST_F(SmallHouse, MistakesInRoomsNameTheStep)
{
    struct Case
    {
        void (*tell)(Room &room);
        std::string report;
    };
    const Case cases[] = {
        {[](Room &room) {
             room.Sequence("VUELA") = {Dummy(), After("BAJA", Face(Left))};
         },
         "DELAY_CUARTO_JARDIN, VUELA, ORIENTA_LEFT: no step has the name BAJA in front of it"},
        {[](Room &room) {
             room.Sequence("VUELA") = {Decide({If(Has("ALAS"), "SUBE"), Else(Nothing)})};
         },
         "DELAY_CUARTO_JARDIN, VUELA, DECIDE_ALAS: no step has the name SUBE in front of it"},
        {[](Room &room) { room.Sequence("VUELA") = {Then(Dummy())}; },
         "DELAY_CUARTO_JARDIN, VUELA, DUMMY: there is no step above it, or an earlier one has the same name"},
        {[](Room &room) {
             room.Sequence("VUELA") = {Dummy(), And(Face(Left))};
         },
         "DELAY_CUARTO_JARDIN, VUELA, ORIENTA_LEFT: the step above it comes after none"},
        {[](Room &room) {
             room.Sequence("VUELA") = {{"SUBE", Dummy()}, Then({"SUBE", Dummy()}), Then(Face(Right))};
         },
         "DELAY_CUARTO_JARDIN, VUELA, ORIENTA_RIGHT: there is no step above it, or an earlier one has the same name"},
        {[](Room &room) { room.Add("NUBE"); }, "NUBE: the room has no clip of that name"},
        {[](Room &room) { room.HideAtFirst({"mcNube"}); }, "there is no clip mcNube to hide"},
        {[](Room &) { Room("CUARTO_LUNA"); }, "there is no room CUARTO_LUNA"},
    };
    Room room("CUARTO_JARDIN");
    room.Characters({});
    for (const Case &one : cases) {
        Engine::BuildError = false;
        testing::internal::CaptureStderr();
        one.tell(room);
        EXPECT_EQ(testing::internal::GetCapturedStderr(), "CUARTO_JARDIN: " + one.report + "\n");
        EXPECT_TRUE(Engine::BuildError) << one.report;
    }
}

// Where steps begin, and what they are called when nobody names them.
TEST_F(SmallHouse, StepsFollowOneAnother)
{
    Room room("CUARTO_JARDIN");
    room.Characters({});
    room.Sequence("VUELA") = {
        Dummy(),
        Then({"SUBE", Play(Her, "SubeAla2")}),
        And(Hide("NUBE")),
        After("SUBE", {"CAE", Dummy()}),
        AfterBoth("SUBE", "CAE", Hide("NUBE").Wait(5)),
        AfterEither("SUBE", "CAE", Pose("NUBE", "con sol")),
        And(Next("CUARTO_SALA", "DELAY_CUARTO_SALA_LLUEVE")),
    };
    EXPECT_EQ(Listing::Ways(*Engine::FindItemByID("DELAY_CUARTO_JARDIN")), R"(
  VUELA
    DUMMY: DUMMY, START
    SUBE: ITEM GOTOANDPLAY, after DUMMY; ItemName CURRENT_CHARACTER; FrameLabel SubeAla2; SyncMode SYNC
    OCULTA_NUBE: ITEM VISIBLE "false", after DUMMY; ItemName NUBE
    CAE: DUMMY, after SUBE
    OCULTA_NUBE_2: ITEM VISIBLE "false", after SUBE and CAE; ItemName NUBE; FramesAtEnd 5
    NUBE_GSTOP_CON SOL: ITEM GOTOANDSTOP, after SUBE or CAE; ItemName NUBE; FrameLabel con sol
    DELAY_LLUEVE: DELAY "0", after SUBE or CAE; ItemName DELAY_CUARTO_SALA; FriendToLunch DELAY_CUARTO_SALA_LLUEVE)");
    EXPECT_FALSE(Engine::BuildError);
}
