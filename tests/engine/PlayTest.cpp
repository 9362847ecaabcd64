#include "engine/Play.h"
#include "PlayedGame.h"
#include "model/Engine.h"

// The score falls with the time the game took, and the digits are summed.
TEST_F(PlayedGame, EndsWithAScore)
{
    Play("CUARTO_SALA_PADRES");
    struct Case
    {
        long frames;
        double score, digits;
    };
    for (const Case &each : {Case{30000, 130000, 4}, {60000, 125000, 8}, {3000000, 120100, 4}, {0, 0, 0}}) {
        Engine::NewVersion2 = each.frames;
        Engine::FinishGame("Ganaste", "Scene 2", true);
        if (each.frames) {
            EXPECT_EQ(Engine::Puntaje, each.score);
            EXPECT_EQ(Engine::pais, each.digits);
        } else
            EXPECT_GT(Engine::Puntaje, 120000); // its clock never ran
    }
    EXPECT_TRUE(Engine::GameOver);
    EXPECT_EQ(Stage::Root().Frame(), 36);
}
