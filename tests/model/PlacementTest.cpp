/*
 * Tests how characters that have one item in each of two rooms are placed, moved and set walking.
 * Items drawn from the same clip name share one MovieCharacter, which records the current room,
 * item and clip. AssignStartScenes settles where they begin, BindMovieCharacters shows the
 * matching clips, and MoveCharacterToScene changes rooms later.
 */
#include "SmallHouse.h"
#include "model/Engine.h"

namespace {
struct StartPlacement : SmallHouse
{
    Item *girlInside, *catInside, *girlOutside, *catOutside;
    MovieCharacter *girl, *cat;

    StartPlacement()
    {
        girlInside = Engine::AddItem("mcTamsel", "TAMSEL_SALA", 'W');
        catInside = Engine::AddItem("mcGato", "GATO_SALA", 'W');
        // AddItem puts things into the current room, so the garden must be entered before the
        // second pair is made.
        Enter(*jardin);
        girlOutside = Engine::AddItem("mcTamsel", "TAMSEL_JARDIN", 'W');
        catOutside = Engine::AddItem("mcGato", "GATO_JARDIN", 'W');
        girl = girlInside->MovieCharacter;
        cat = catInside->MovieCharacter;
        girl->StartCharacter = true;
        girl->StartScene = "CUARTO_SALA";
        cat->StartScene = "CUARTO_JARDIN";
        cat->Position = "Piedra";
        cat->Expresion = "Triste";
    }
};
}

TEST_F(StartPlacement, PutsEveryoneIntoTheirRoom)
{
    EXPECT_EQ(girlOutside->MovieCharacter, girl);
    // The starting room of the game is taken from the character marked as StartCharacter, here the
    // girl.
    Engine::AssignStartScenes();
    EXPECT_EQ(Engine::StartSceneName, "CUARTO_SALA");
    Engine::BindMovieCharacters();
    EXPECT_FALSE(Engine::GameOver);

    EXPECT_EQ(girl->CurrentScene, sala);
    EXPECT_EQ(girl->CurItem, girlInside);
    EXPECT_EQ(girl->CurMovie, girlInside->mc);
    EXPECT_TRUE(girlInside->mc->Visible());
    EXPECT_FALSE(girlOutside->mc->Visible());
    EXPECT_TRUE(girlInside->StartCharacter);
    EXPECT_EQ(Engine::MainCharacterClipName, "mcTamsel");

    EXPECT_FALSE(catInside->mc->Visible());
    EXPECT_TRUE(catOutside->mc->Visible());
    EXPECT_EQ(catOutside->mc->Frame(), 2); // "Piedra"
    // Expresion sets the frame of the head, as Position sets that of the body.
    EXPECT_EQ(catOutside->mc->Child("mcCabeza")->Frame(), 2);
}

TEST_F(StartPlacement, LearnsTheWalksFromTheDrawing)
{
    for (MovieCharacter *character : {girl, cat}) {
        Clip &clip = character == girl ? *girlInside->mc : *catInside->mc;
        // Gives the probes a frame to return to: they leave the clip on 2 again, but stopped.
        clip.GoToAndPlay(2);
        Engine::ProbeFrontBackWalk(*character, clip);
        Engine::ProbeLateralWalk(*character, clip);
        EXPECT_EQ(character->SingleLateral, character == girl);
        EXPECT_EQ(character->NoFrontBackWalk, character == cat);
        EXPECT_EQ(clip.Frame(), 2);
        EXPECT_FALSE(clip.Playing());
    }
}

TEST_F(StartPlacement, LeavesACharacterWhereItCannotGo)
{
    Engine::AssignStartScenes();
    // A missing room and an unknown character are both ignored, and the girl stays where she is.
    Engine::MoveCharacterToScene("mcTamsel", nullptr);
    Engine::MoveCharacterToScene("mcNadie", jardin);
    EXPECT_EQ(girl->CurrentScene, sala);
    int inside = sala->nVisibleChars, outside = jardin->nVisibleChars;
    // Moving into the room she is already in must not count her twice. A real move takes one from
    // the old room and adds one to the new.
    Engine::MoveCharacterToScene("mcTamsel", sala);
    EXPECT_EQ(sala->nVisibleChars, inside);
    Engine::MoveCharacterToScene("mcTamsel", jardin);
    EXPECT_EQ(girl->CurItem, girlOutside);
    EXPECT_EQ(sala->nVisibleChars, inside - 1);
    EXPECT_EQ(jardin->nVisibleChars, outside + 1);
}

TEST_F(StartPlacement, WalksOnFromTheEndOfEachCycle)
{
    girlInside->PlayWalk("Front");
    EXPECT_EQ(girlInside->mc->Frame(), 1);
    // Before this flag is set, PlayWalk shows frame 1. Afterwards these directions go on from
    // frames 5, 4 and 6, and the clip is left playing.
    girl->swWalking = true;
    for (auto [direction, frame] : {std::pair("Front", 5), {"", 4}, {"Back@Corre", 6}}) {
        girlInside->PlayWalk(direction);
        EXPECT_EQ(girlInside->mc->Frame(), frame) << direction;
        EXPECT_TRUE(girlInside->mc->Playing());
    }
}
