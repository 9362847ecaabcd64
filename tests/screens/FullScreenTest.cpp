/*
 * Opens full screens through SCREEN tasks and checks when they close: by their button, after a set
 * number of frames, for the next screen, or when the stories are stopped. Tests look at the clip,
 * at the background mcFondo that the screens share, and at the state of the task, since these have
 * to change together.
 */
#include "screens/FullScreen.h"
#include "OnStage.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "screens/SpeechPanel.h"

namespace {
struct Screens : OnStage
{
    // With 0 frames the screen stays until its button is tapped. The fields are filled in through
    // the callback because Do starts the story before it returns.
    static Task &Open(Word clip, Word label, int frames = 0)
    {
        return Do("SCREEN", "START", "", [&](Task &task) {
            task.MovieName = clip;
            task.FrameLabel = label;
            task.ScreenFrames = frames;
        });
    }
    static bool IsOpen(const char *clip) { return Program::At(clip).Visible(); }
};
}

TEST_F(Screens, StayUntilTheirButtonIsTapped)
{
    const Task &poster = Open("mcScreen", "Afiche");
    Program::Wait(3);
    EXPECT_TRUE(IsOpen("mcScreen") && IsOpen("mcFondo"));
    EXPECT_EQ(Program::At("mcScreen").Frame(), 2);
    Program::Tap(Point{400, 250});
    EXPECT_TRUE(IsOpen("mcScreen"));
    Program::Tap("mcScreen.mcCloseScreen");
    EXPECT_FALSE(IsOpen("mcScreen") || IsOpen("mcFondo"));
    EXPECT_EQ(poster.State, Task::Finished);
    EXPECT_FALSE(FullScreen::ScreenTask);

    Engine::SetVar("COMO", "Pulpo");
    // A name in angle brackets is replaced by the value of that variable, so the frame shown is
    // the one labelled Pulpo.
    Open("mcPerdiste", "<COMO>");
    EXPECT_TRUE(IsOpen("mcPerdiste"));
    EXPECT_EQ(Program::At("mcPerdiste").Frame(), Program::At("mcPerdiste").GetDrawing()->LabelFrame("Pulpo"));
    Program::Tap("mcPerdiste.mcCerrar");
    EXPECT_FALSE(IsOpen("mcPerdiste"));
}

TEST_F(Screens, CloseByThemselvesOrForTheNext)
{
    const Task &note = Open("mcScreen", "Nota", 50);
    Program::Wait(50);
    // The last of the 50 frames still belongs to the note; it closes with the next one.
    EXPECT_EQ(note.State, Task::Stepped);
    Program::Wait(1);
    EXPECT_EQ(note.State, Task::Finished);
    EXPECT_FALSE(IsOpen("mcScreen"));

    Friend &flow = *Engine::curScene->MouseItem->AddFriend("DOS");
    Task &first = *flow.AddTask("UNO", "SCREEN", "START", "", "START"), &second = *flow.AddTask("OTRO", "SCREEN", "", "", "");
    first.MovieName = "mcScreen";
    second.MovieName = "mcPerdiste";
    flow.PrepareTasks();
    Engine::StopFlows();
    Engine::StartFlow(&flow);
    // The second screen is started while the first is open. The first has to finish and hide its
    // clip, but the shared background must stay for the second.
    flow.RunTask("OTRO");
    EXPECT_EQ(first.State, Task::Finished);
    EXPECT_FALSE(IsOpen("mcScreen"));
    EXPECT_TRUE(IsOpen("mcPerdiste") && IsOpen("mcFondo"));
    Engine::StopFlows();
    EXPECT_FALSE(IsOpen("mcPerdiste") || IsOpen("mcFondo"));
}

// A remark in a branch beside the screen is over when the screen covers it.
TEST_F(Screens, EndWhatIsBeingSaid)
{
    const Task &remark = Say("Mira esto.");
    Program::Wait(2);
    Task &poster = Open("mcScreen", "Afiche");
    EXPECT_NE(remark.State, Task::Finished); // refused: a main story runs
    // Its story was refused, so the task is started directly, as a branch would do it.
    poster.Start();
    EXPECT_EQ(remark.State, Task::Finished);
    EXPECT_FALSE(PopUp::Main.Movie()->Visible());
}

TEST_F(Screens, TakeACode)
{
    auto type = [](std::string_view digits) {
        for (char digit : digits)
            Program::Tap("mcIngresoCodigo.btnNum" + std::string(1, digit));
    };
    Open("mcIngresoCodigo", "");
    EXPECT_EQ(Engine::GetVar("CLAVE_INGRESADA"), "UNDEFINED");
    // Four digits are the limit, so the fifth is dropped. Clearing makes room again: otherwise 907
    // could not be entered.
    type("12345");
    EXPECT_EQ(FullScreen::TextoIngresoCodigo, "1234");
    Program::Tap("mcIngresoCodigo.btnLimpiarTablero");
    type("907");
    Program::Tap("mcIngresoCodigo.btnAceptarTablero");
    EXPECT_EQ(Engine::GetVar("CLAVE_INGRESADA"), "907");
    EXPECT_FALSE(IsOpen("mcIngresoCodigo"));
}
