/*
 * Starts a room with no flows running, sets flags, rules, a character's state or a flow by hand,
 * and looks for the matching lines in the text of GameDataReport. DecodeReport turns such a text
 * back into readable lines, or answers ERROR when a letter has changed or the end is missing.
 */
#include "shell/Report.h"
#include "Program.h"
#include "model/Flags.h"
#include "model/InputRules.h"
#include "model/MovieCharacter.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Text.h"
#include "tasks/Scheduler.h"

using namespace Engine;

namespace {
struct Report : testing::Test
{
    Program program;

    void SetUp() override
    {
        program.Start();
        Program::Play("CUARTO_MANZANAS");
        StopFlows();
    }
    // Reports end their lines with CR and LF; the expected parts are written with \n alone and
    // widened here.
    static bool Has(const std::string &report, std::string_view lines)
    {
        return Text::Contains(report, Text::ReplaceAll(lines, "\n", "\r\n"));
    }
};
}

TEST_F(Report, TellsFlagsInputAndFlows)
{
    // LOCAL_MODE is set as well but must not show up: the expected part has AGARRO_LLAVE alone
    // between its marks.
    Actions = {"LOCAL_MODE", "AGARRO_LLAVE"};
    SetVar("VUELTAS", 3);
    std::string report = GameDataReport();
    EXPECT_TRUE(Has(report, "---ACTIONS\nAGARRO_LLAVE\n---ACTIONS\n---VARS\n")) << report;
    EXPECT_TRUE(Has(report, "\nVUELTAS;3\n"));
    EXPECT_TRUE(Has(report, "---MOUSE\n-\nSTANDARD\n-\n---MOUSE\n---FLOWS\nNUM;0\n-\n---FLOWS\n-----\nTIMER_RUNNING="));

    Rules.WalkBlocked = true;
    Rules.DisabledInventoryDragItems = "PIEDRA;GLUE";
    EXPECT_TRUE(Has(GameDataReport(), "STANDARD\n-\nWALK BLOCKED\n-\nDISABELD_INVENTORY_DRAG_ITEMS;PIEDRA;GLUE\n-\n---MOUSE"));
    MouseStateCharacterMode = true;
    MovieCharacters[1]->WalkBlocked = true;
    EXPECT_TRUE(Has(GameDataReport(),
                    "---\nMOUSE_BY_CHARACTER\n---\n" + MovieCharacters[1]->MovieName.Text() + "\n-WALK_BLOCKED\n-\n-\n---MOUSE"));
}

TEST_F(Report, ReadsBackUnlessItWasChanged)
{
    Item &item = *curScene->MouseItem;
    Friend &flow = *item.AddFriend("INFORME");
    flow.AddTask("ESPERA", "DATA", "", "", "START");
    flow.PrepareTasks();
    StartFlow(&flow, {}, nullptr, true);
    flow.TargetItem = &item;
    Program::Wait(1);
    const std::string report = GameDataReport();
    // Words in front of the report are no error and come through as they are.
    const std::string decoded = DecodeReport("Look at this:\r\n" + report);
    EXPECT_TRUE(decoded.starts_with("Look at this:\r\nGAME_DATA_START\r\nCURRENT_RELEASE;1.0.8\r\nSTART_LOG_BUFFER\r\n"));
    EXPECT_TRUE(Has(decoded, "\nFLOW=INFORME-->" + item.ID.Text() + "\nFREE\n-\nTASK=ESPERA State: 1 Startframe: ")) << decoded;
    EXPECT_TRUE(decoded.ends_with("GAME_DATA_END\r\n"));

    // Line ends that have shrunk to CR are still understood, those that have shrunk to LF are not.
    EXPECT_EQ(DecodeReport(Text::ReplaceAll(report, "\r\n", "\r")), DecodeReport(report));
    EXPECT_EQ(DecodeReport(Text::ReplaceAll(report, "\r\n", "\n")), "ERROR");
    EXPECT_EQ(DecodeReport(Text::ReplaceAll(report, "TIMER_RUNNING=f", "TIMER_RUNNING=F")), "ERROR");
    // The last length cuts away everything, so an empty text is an error too.
    for (const size_t missing : {size_t(3), size_t(20), size_t(60), report.size()}) // cut off on its way
        EXPECT_EQ(DecodeReport(report.substr(0, report.size() - missing)), "ERROR");
}
