/*
 * Tests small records kept by Engine: save hooks, menu options, groups of rooms and minigames.
 * They are registered by name and then read or driven through Engine, and a save hook whose name
 * is taken ends the game.
 */
#include "SmallHouse.h"
#include "model/Engine.h"
#include "model/Texts.h"

using Records = SmallHouse;

TEST_F(Records, SaveHooksHaveNamesOfTheirOwn)
{
    EXPECT_EQ(Engine::RegisterSaveHook("JARDIN"), &Engine::SaveHooks[0]);
    EXPECT_NE(Engine::RegisterSaveHook("PAPELERO"), nullptr);
    EXPECT_FALSE(Engine::GameOver);
    // The refused duplicate gives null and adds nothing, so the count stays at 2.
    EXPECT_EQ(Engine::RegisterSaveHook("JARDIN"), nullptr);
    EXPECT_TRUE(Engine::GameOver);
    EXPECT_EQ(Engine::SaveHooks.size(), 2u);
}

TEST_F(Records, MenusSpeakThePlayersLanguage)
{
    // The constructor gives the first language and AddMessage the next, so index 2 reads "Use".
    // Indexes 0 and 3 have no text and keep "Usar".
    for (auto [language, label] : {std::pair(0, "Usar"), {1, "Usar"}, {2, "Use"}, {3, "Usar"}}) {
        Engine::curLanguageIndex = language;
        TaskMenuOption option("Usar", "DRAG_ACTION");
        option.AddMessage("Use");
        EXPECT_EQ(option.Label, label) << language;
    }
}

TEST_F(Records, GroupsOfRoomsLeadToTheCurrentOne)
{
    // The last argument is kept for each room: GetCurrentCallDelayIntro is true in the living room
    // and false in the garden, where it is left out.
    Engine::AddSceneGroup("CASA", "CUARTO_SALA", "mcTamsel", true);
    Engine::AddSceneGroup("CASA", "CUARTO_JARDIN", "mcTamsel");
    SceneGroup *house = Engine::FindSceneGroup("CASA");
    ASSERT_NE(house, nullptr);
    EXPECT_EQ(*house->CurrentScene, "CUARTO_SALA");
    EXPECT_TRUE(house->GetCurrentCallDelayIntro());
    EXPECT_EQ(Engine::FindSceneGroupFor("mcTamsel", "CUARTO_JARDIN"), house);
    EXPECT_EQ(Engine::FindSceneGroupFor("mcGato", "CUARTO_JARDIN"), nullptr);

    EXPECT_EQ(Engine::FindSceneGroupOfScene("CUARTO_JARDIN"), nullptr); // nobody is led, and no group was used yet
    house->SetCurrentScene("CUARTO_JARDIN");
    EXPECT_EQ(*house->PreviousScene, "CUARTO_SALA");
    EXPECT_FALSE(house->GetCurrentCallDelayIntro());
    EXPECT_EQ(Engine::FindSceneGroupOfScene("CUARTO_JARDIN"), house);
}

TEST_F(Records, MinigamesRunUntilAPause)
{
    static std::string called;
    // Every handler adds the first letter of its name. One Process, one Pause and one Restart make
    // "PPR"; the calls before the start, during the pause and at the reset add nothing.
    for (const char *name : {"Process", "Pause", "Restart"})
        sala->Movie->Set(name, Value(Value::Function([=](const Value::List &) { return called += name[0], Value(); })));
    Minigame *game = Engine::AddMinigame("SALTO", *sala->Movie);
    Engine::ProcessMinigames(); // not begun yet
    game->State = Minigame::StateRunning;
    Engine::ProcessMinigames();
    Engine::PauseMinigames();
    Engine::ProcessMinigames();
    Engine::RestartMinigames();
    Engine::ResetMinigames(); // it has nothing to do then
    EXPECT_EQ(called, "PPR");
    EXPECT_EQ(game->State, Minigame::StateReset);
}
