/*
 * Tests tasks without playing a flow: how many steps they take to their end, how arguments are
 * resolved, and what the VAR operations do to a variable. Count calls the step function of the
 * task's kind directly and Start is left out, so the step tests fill in by hand the fields that
 * the steps work on. The VAR tests do call Start, and read the result back from the engine's
 * variables.
 */
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Task.h"
#include "model/TaskKind.h"
#include "runtime/TestStage.h"
#include "runtime/Text.h"

namespace {
struct TaskSteps : testing::Test
{
    // Declared before cloud, which is looked up on this stage as soon as it is initialised.
    TestStage stage{"", R"svg(
        <g data-name="mcSala"><rect width="800" height="500"/><g data-name="mcNube" data-frames="2"><rect width="20" height="10"/></g></g>
        <g data-name="mcXFiles"><text data-name="txtTexto1" data-box="0 0 300 20">?</text></g>)svg"};
    Scene *room = nullptr;
    Clip *cloud = &At("mcSala.mcNube");

    TaskSteps()
    {
        Engine::MakePlaceholders();
        room = Engine::AddScene("CUARTO_SALA", &At("mcSala"), "");
    }

    // How many steps it takes.
    static int Count(Task &task)
    {
        // Steps run only in this state, and the step that changes it is counted too. A task that
        // never ends comes out as 100.
        task.State = Task::Stepped;
        int steps = 0;
        while (task.State == Task::Stepped && steps < 100) {
            task.Kind.Step(task);
            steps++;
        }
        return steps;
    }
    static Task &Make(Word type, Word subType, Value value = "")
    {
        return *Engine::DummyFriend->AddTask("PASO", type, subType, std::move(value), "");
    }
};
}

TEST_F(TaskSteps, EndWhereTheyShould)
{
    Task move = Make("MOVE", "MOVIE");
    move.MovingClip = cloud;
    // From 0 the clip goes to 30, 60 and 90, and the fourth step stops at 100 instead of running
    // on to 120.
    move.DeltaX = 30, move.TargetX = 100;
    move.TargetY = 0;
    EXPECT_EQ(Count(move), 4);
    EXPECT_EQ(cloud->X(), 100);

    Task fade = Make("MOVIE", "ALPHA_TWEEN");
    fade.CurrentMovie = cloud;
    // Ten times 0.1 need not add up to exactly 1 in binary fractions, yet the tenth step has to be
    // the last and leave exactly 0.
    fade.ToAlpha = 0, fade.DeltaAlpha = -0.1;
    EXPECT_EQ(Count(fade), 10);
    EXPECT_EQ(cloud->Alpha(), 0);

    Task turn = Make("MOVIE", "ROTATE_TWEEN");
    turn.CurrentMovie = cloud;
    // Goes to -40, -80 and then -90 in place of -120.
    turn.FinalRotation = -90, turn.DeltaRotate = -40;
    EXPECT_EQ(Count(turn), 3);
    EXPECT_EQ(cloud->Rotation(), -90);

    Task zoom = Make("ZOOM", "TWEEN");
    zoom.MovingClip = room->Movie;
    zoom.Scene = room;
    // A part of a frame takes a whole step, so 2.5 makes 3, and the last one lands on the targets.
    zoom.ZoomFrames = 2.5;
    zoom.TargetX = -50, zoom.TargetY = -20, zoom.TargetXScale = zoom.TargetYScale = 2;
    EXPECT_EQ(Count(zoom), 3);
    EXPECT_EQ(room->CurrentX, -50);
    EXPECT_EQ(room->CurrentYScale, 2);

    Task screen = Make("SCREEN", "START");
    // The end comes with the step after the count has run out, so 3 makes 4, and the timeout of 5
    // below makes 6.
    screen.ScreenFrames = 3;
    EXPECT_EQ(Count(screen), 4);

    Task wait = Make("WAIT_FOR_ACTION", "", "YA");
    wait.TimeoutFrames = 5;
    EXPECT_EQ(Count(wait), 6);
    Engine::AddAction("YA");
    EXPECT_EQ(Count(wait), 1);
}

TEST_F(TaskSteps, TypeATextLetterByLetter)
{
    Task text = Make("XFILESTEXT", "", "Año 1987, ¿no?");
    Clip &box = At("mcXFiles");
    text.State = Task::Stepped;
    // The first step shows nothing and the fifteenth all 14 letters. Letters are counted and not
    // bytes, as ñ and ¿ take two bytes each in UTF-8.
    for (int letters = 0; letters <= 14; letters++) {
        text.Kind.Step(text);
        EXPECT_EQ(At("mcXFiles.txtTexto1").FieldText(), Text::First("Año 1987, ¿no?", letters));
    }
    EXPECT_EQ(Count(text), 40 + 1); // it stays for a while, and goes
    EXPECT_FALSE(box.Visible());
}

TEST_F(TaskSteps, ArgumentsStandForWhatTheyName)
{
    Engine::SetVar("CAJON", "3");
    Engine::SetVar("DONDE", "CAJON");
    Engine::SetVar("VAR3", "tres");
    Engine::SetVar("NUBE", "Main.Root.mcSala.mcNube");
    // Brackets are resolved from the inside out: <VAR<CAJON>> becomes <VAR3> and then tres. A star
    // gives what the variable holds without looking that up as a variable again, so *DONDE stays
    // CAJON. Paths and brackets that lead nowhere stay as text, but a well-formed <NADA> without
    // such a variable gives an empty value.
    const struct
    {
        Value argument, found;
    } cases[] = {
        {"Normal", "Normal"},
        {"CAJON", "3"},
        {"<CAJON>", "3"},
        {"<NADA>", {}},
        {"mcArchivo<CAJON>", "mcArchivo3"},
        {"<VAR<CAJON>>", "tres"},
        {"*DONDE", "CAJON"},
        {"*NUBE", cloud},
        {"Main.Root.mcSala.mcNube", cloud},
        {"Main.Root.mcNada", "Main.Root.mcNada"},
        {"a<b", "a<b"},
        {"<a", "<a"},
        {"a>b<CAJON>", "a>b3"},
        {"*", "*"},
        {7, 7},
        {true, true},
    };
    for (const auto &each : cases)
        EXPECT_EQ(Engine::ResolveTaskArgument(each.argument), each.found) << each.argument.Joined();
    // With true as the third argument a bare name is left alone, though a variable CAJON exists.
    EXPECT_EQ(Engine::ResolveTaskArgument("CAJON", nullptr, true), Value("CAJON"));
}

TEST_F(TaskSteps, VariablesAreCountedAndWritten)
{
    const struct
    {
        const char *subType;
        Value operand;
        const char *before, *after; // "": no such variable
    } cases[] = {
        {"SET", "<OTRA>", "", "5"},
        {"INC", "", "7", "8"},
        {"DEC", "", "0", "-1"},
        {"INC", "", "7abc", "7abc"},
        {"INC", "", "", ""},
        {"ADD", "OTRA", "1.5", "6.5"},
        {"ABS_DIFF", 12, "5", "7"},
        {"CONCAT", ";ñ", "a", "a;ñ"},
        {"CONCAT", "a", "", "a"},
        {"DELETE_LAST_CHAR", "", "añ", "a"},
        {"REMOVE_SEMICOLON", "", "a;b;", "a;b"},
        {"REMOVE_SEMICOLON", "", "a;b", "a;b"},
        {"SET_RANDOM", 1, "", "1"},
        {"DELETE", "", "1", ""},
        {"SAVE_CURRENT_SCENE", "", "", "CUARTO_SALA"},
    };
    // Operand for two cases: <OTRA> is replaced by 5 in SET, and the bare name gives 1.5 + 5 = 6.5
    // in ADD.
    Engine::SetVar("OTRA", "5");
    for (const auto &each : cases) {
        // Otherwise V would keep the result of the case before, and it would not show that INC
        // creates no variable while CONCAT does.
        Engine::DeleteVar("V");
        if (*each.before)
            Engine::SetVar("V", each.before);
        Task task = Make("VAR", each.subType, "V");
        task.VarValue = each.operand;
        task.Start();
        EXPECT_EQ(Engine::GetVar("V").value_or(""), each.after) << each.subType << " of " << each.before;
        EXPECT_EQ(task.State, Task::Finished);
    }
    // PUNTOS is no operation, so it is taken as the name of the variable, and the value as what to
    // store.
    Make("VAR", "PUNTOS", 3).Start();
    EXPECT_EQ(Engine::GetVar("PUNTOS"), "3");
}
