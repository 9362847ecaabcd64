/*
 * Measures animations in frames and holds them against each other and against fixed waits, so that
 * a redrawn clip can't upset the timing of play. Length finds a clip by room and path, moves it to
 * the label and counts to the frame that ends it; the short helpers fill in the room or the clip.
 * The sums follow what happens at the same time in a scene, and the message of each check says
 * what the player would see if it failed.
 */
#include "House.h"
#include "clips/FrameScripts.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"
#include "save/SaveState.h"

// How long some animations take is a rule of play. What the stories themselves wait stands in the sums as a number.
namespace {
// From the label to the frame that ends it.
int Length(std::string_view room, const std::string &path, const char *label)
{
    // Walks down the path, as mcGuanteEsc.mcGraph, one child at a time. A missing link leaves
    // null, which is reported below with the label.
    Clip *clip = Engine::FindScene(room)->Movie;
    for (const std::string &name : Text::Split(path, "."))
        clip = clip ? clip->Child(name) : nullptr;
    if (!clip || !clip->GoToAndStop(label)) {
        ADD_FAILURE() << room << " has no " << path << " with \"" << label << "\"";
        // The failure is noted already; 0 lets the remaining sums of the test go on.
        return 0;
    }
    int end = Clips::AnimationEnd(*clip);
    EXPECT_TRUE(end) << "nothing ends \"" << label << "\" of " << path;
    // Both ends count: a label on frame 10 that ends on frame 14 is 5 long.
    return end - clip->Frame() + 1;
}

int Pitcher(const char *label)
{
    return Length("CUARTO_BASEBALL_FIELD", "mcGrandoteBaseball", label);
}
int Fielder(const char *label)
{
    return Length("CUARTO_BASEBALL_FIELD", "mcChatoBaseball", label);
}
int Her(const char *label)
{
    return Length("CUARTO_BASEBALL_FIELD", "mcTamsel", label);
}
int Goblins(const std::string &thing, const char *label)
{
    return Length("CUARTO_DUENDES", thing, label);
}

struct DrawnLengths : House
{
    DrawnLengths() { Engine::swLoadingGame = true; } // frame scripts rest
};
}

TEST_F(DrawnLengths, LeaveTimeToSwing)
{
    // With the wait of 15, the two drawn parts have 40 to 50 frames between them.
    int flight = Pitcher("BallB2") + 15 + Pitcher("BallB3");
    EXPECT_GE(flight, 55) << "nobody can press the bat in time";
    EXPECT_LE(flight, 65) << "the ball takes too long";
}

TEST_F(DrawnLengths, BringHerHomeOnlyWithGlue)
{
    // The part that both outcomes share, with glue and without.
    int thrown = 10 + Pitcher("LookBall") + Pitcher("ThrowBuddy");
    int basesClose = thrown + 28 + Pitcher("FetchBall");
    // Catching the ball takes the place of the 28 frames above, and freeing the glove adds the
    // waits of 140 and 14 and two more animations.
    int basesCloseWithGlue = thrown + Fielder("CatchBall") + 140 + 14 + Pitcher("FetchGlove") + Pitcher("RemoveGlue");
    // Her whole way round, with the waits before and after it.
    int home = 22 + Her("Run2Base") + Her("Run3Base") + Her("Run4Base") + 16;
    EXPECT_LT(basesClose, home - 10) << "without glue the fastest player would win";
    // Beyond her run of home frames, 160 have to be left over: 40 for each of four bases.
    EXPECT_GE(basesCloseWithGlue, home + 4 * 40) << "with glue there is no time to think before each base";
}

TEST_F(DrawnLengths, LetNobodyBeCutOff)
{
    EXPECT_LE(Her("HitBase1"), 22) << "she stands on the base before she has hit";
    // He has to be done at least 6 frames before the throw is over.
    EXPECT_LE(Fielder("WatchBall"), Pitcher("LookBall") + Pitcher("ThrowBuddy") - 6) << "he is thrown while he still looks";
    EXPECT_LE(Pitcher("BallB4"), Her("FailHit1")) << "he is put on the bench while he still cheers";
    // Strictly less: the thing has to slide on for at least one frame after her push.
    for (const char *pushed : {"mcGuanteEsc.mcGraph", "mcCajonEsc.mcGraph"})
        EXPECT_LT(Length("CUARTO_DUENDES", "mcTamsel", "Empuja2"), Goblins(pushed, "Desliza")) << "she still pushes " << pushed;
}

TEST_F(DrawnLengths, KeepCountdownsFair)
{
    EXPECT_LE(Goblins("mcDuendes.mcGraph", "Cierra"), 12) << "the lid takes the time for the bow";
    // Exactly 5 frames for each of the four moves, the same for all sixteen drawers, so no drawer
    // costs more time than another.
    for (int drawer = 1; drawer <= 16; drawer++)
        for (const char *label : {"Abre", "Sale", "Mete", "Cierra"})
            EXPECT_EQ(Length("CUARTO_PAPELERO", "mcArchivo" + std::to_string(drawer), label), 5)
                << label << " of drawer " << drawer;
}

// The castle's scenes: what has to be over before the next one takes the clip, or in time for the player.
TEST_F(DrawnLengths, LeaveRoomForOneAnother)
{
    // These shorten the table below; the room and often the clip stay the same from row to row.
    auto front = [](const char *clip, const char *label) { return Length("CUARTO_FACHADA_CASTILLO", clip, label); };
    auto chest = [](const char *clip, const char *label) { return Length("CUARTO_COFRE", clip, label); };
    auto octopus = [&](const char *label) { return chest("mcPulpoCofre.mcGraph", label); };
    auto mirror = [](const char *label) { return Length("CUARTO_ESPEJO", "mcEspejo.mcGraph", label); };
    // From the octopus's leap until she is caught, with a wait of 25. Two rows measure against it.
    const int caught = octopus("Se_Lanza") + octopus("Atrapa_Veyla") + 25;
    const struct
    {
        // Either side may be a plain number: on the left it is the least that the animation must
        // last, as 75 for the rope, on the right the most it may last, as 35 for the sceptre.
        // Equal lengths pass.
        int Shorter, Longer;
        const char *Otherwise;
    } rows[] = {
        {front("mcTamsel", "JengibreCorre2"), front("mcCuervo.mcGraph", "Vuela"),
         "the crow has flown before the gingerbread man ran"},
        {front("mcTamsel", "CorreGarrocha2"), front("mcCocodriloEsc.mcGraph", "Aparece") + 50,
         "she is still in the air when the crocodile has eaten"},
        {3, front("mcCuervo.mcGraph", "VuelaPiedra"), "nobody sees the crow dodge the stone"},
        {chest("mcTamsel", "Salta_Agua_3"), caught, "she is caught before she has dived"},
        {84, chest("mcTamsel", "Salta_Agua_2") + caught, "the picture still grows when it should be whole again"},
        {chest("mcAnguila.mcGraph", "Atrapado"), octopus("Se_Lanza") + octopus("Atrapa_Anguila"), "the eel struggles on alone"},
        {50, chest("mcTamsel", "Vuelve_Agua"), "she is back at the edge at once"},
        {Length("CUARTO_ARMADURA", "mcArmadura", "Salen_Ratones"), 30 + Length("CUARTO_ARMADURA", "mcTamsel", "Sale_Corriendo"),
         "she is gone before the last rat"},
        {Length("CUARTO_ARANA", "mcTamsel", "LanzaCetro2"), 35,
         "she still throws when the ending begins, which then never comes"},
        {75, mirror("Aparece") + mirror("Atrapa_Soga"), "there is no time to tap the rope"},
    };
    for (const auto &row : rows)
        EXPECT_LE(row.Shorter, row.Longer) << row.Otherwise;
}
