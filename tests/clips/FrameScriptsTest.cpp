/*
 * Checks what clips do by themselves on reaching a frame: walks loop, things at rest stop, clues
 * follow the variables that were drawn, and texts turn to the player's language. The first tests
 * use the Stable fixture with its girl and witch; the others build a small stage from markup and
 * attach the frame scripts to it.
 */
#include "clips/FrameScripts.h"
#include "model/Main.h"
#include "save/SaveState.h"
#include "tasks/Stable.h"

namespace {
struct FrameScriptsTest : Stable
{
};
}

TEST_F(FrameScriptsTest, FirstFrameIsWhereDrawnThingsRest)
{
    Clip *things[] = {Clip::Make("mcBruja_Graph_1550"), girl->mc->Child("mcCabeza")};
    for (Clip *clip : things)
        EXPECT_FALSE(clip->Playing());
    girl->mc->GoToAndPlay(99);
    Frames(4);
    EXPECT_EQ(girl->mc->Frame(), 1);
}

TEST_F(FrameScriptsTest, AWalkGoesRoundWhileSheWalks)
{
    girl->MovieCharacter->swWalking = true;
    // Walk_Front runs from 18 to 34: 16 frames lead to the last one, and the next goes back to 18
    // instead of on to 35.
    for (auto [label, first, last] : {std::tuple("Walk_Front", 18, 34), {"Walk_Lateral", 2, 17}, {"Walk_Back", 35, 52}}) {
        girl->mc->GoToAndPlay(label);
        Frames(last - first);
        EXPECT_EQ(girl->mc->Frame(), last);
        Frames(1);
        EXPECT_EQ(girl->mc->Frame(), first);
    }
    girl->MovieCharacter->swWalking = false;
    // She stands at 35 after the last round, so 20 frames without a jump lead to 55, past the end
    // of the walk at 52.
    Frames(20);
    EXPECT_EQ(girl->mc->Frame(), 55);
}

TEST_F(FrameScriptsTest, NothingAnswersWhileASavedGameIsLaidOut)
{
    Task &play = Do("ITEM", "GOTOANDPLAY", "", [](Task &task) {
        task.ItemName = "BRUJA";
        task.FrameLabel = "Levanta";
        task.SyncMode = "SYNC";
    });
    // While a game is being loaded, 17 does not lead back to the walk's start, frame 1 does not
    // stop the clip, and the witch's frame 13 leaves the task that waits for her running.
    Engine::swLoadingGame = true;
    girl->MovieCharacter->swWalking = true;
    girl->mc->GoToAndPlay(17);
    EXPECT_EQ(girl->mc->Frame(), 17);
    girl->mc->GoToAndPlay(1);
    EXPECT_TRUE(girl->mc->Playing());
    witch->Graph()->GoToAndStop(13);
    EXPECT_EQ(play.State, Task::Running);
}

TEST(ClueTest, ShowsWhatHasBeenDrawnByLot)
{
    TestStage stage(R"(data-labels="Titulo:1; Juego:2")",
                    R"(<g data-name="mcScreen" data-at="2">
                         <g data-name="mcClave" data-class="mcClaveCofre_2100" data-frames="4"/>
                         <g data-name="mcMano" data-class="mcManoArbol_1621" data-labels="Mano1:1; Mano2:2; Mano3:3"/></g>)",
                    "", {}, Clips::AttachFrameScripts);
    Engine::MakePlaceholders();
    Engine::SetVar("SOLUCION_COFRE_INDEX", 2);
    Stage::Root().GoToAndStop("Juego");
    EXPECT_EQ(TestStage::Tell(At("mcScreen")), "mcScreen@1(mcClave@1 mcMano@1)"); // before there are rooms
    Engine::AddScene("CUARTO_LEYENDA", &At("mcScreen"), "");
    Engine::swLoadingGame = true;
    Engine::SetVar("SOLUCION_COFRE_INDEX", 3);
    Engine::SetVar("MANO_ARBOL_1", "Mano2");
    EXPECT_EQ(TestStage::Tell(At("mcScreen")), "mcScreen@1(mcClave@3 mcMano@2)");
    // The value outlasts its deletion here, and a trip to Titulo and back finds both clips on
    // their drawn frames again.
    Engine::DeleteVar("MANO_ARBOL_1");
    EXPECT_EQ(Engine::GetVar("MANO_ARBOL_1"), "Mano2");

    Stage::Root().GoToAndStop("Titulo");
    Stage::Root().GoToAndStop("Juego");
    EXPECT_EQ(TestStage::Tell(At("mcScreen")), "mcScreen@1(mcClave@3 mcMano@2)");
}

TEST(HelperPartsTest, AreThereButNotSeen)
{
    TestStage stage("", R"(<g data-name="mcToque" data-class="mcGraphTouch_637"><rect width="9" height="9"/></g>
                           <g data-name="mcGuiaSale" data-class="mcGuiacopy_296"><rect width="9" height="9"/></g>)",
                    "", {}, Clips::AttachFrameScripts);
    EXPECT_TRUE(At("mcToque").Visible());
    EXPECT_EQ(At("mcToque").Alpha(), 0);
    EXPECT_FALSE(At("mcGuiaSale").Visible());
}

TEST(LanguageClipsTest, ShowThePlayersLanguage)
{
    Main::Language = "Frances";
    TestStage stage("", R"(<text data-name="mcTitulo" data-box="0 0 90 20" font-size="12">Hola</text>
                           <g data-name="mcDibujo" data-labels="English:1; Spanish:2"/>
                           <g data-name="mcOpcion1" data-class="mcMenuItem_2189" data-frames="2"/>)",
                    "", {}, Clips::AttachFrameScripts);
    // The drawing has labels for English and Spanish alone, so French leaves it on frame 1, while
    // the text goes to 4.
    for (auto [name, frame] : {std::pair("mcTitulo", 4), {"mcDibujo", 1}, {"mcOpcion1", 2}})
        EXPECT_EQ(At(name).Frame(), frame) << name;
    EXPECT_TRUE(At("mcTitulo").Get("MovieLanguage").IsTrue());
    EXPECT_TRUE(At("mcDibujo").Get("MovieLanguage").IsNone());
}
