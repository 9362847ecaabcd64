/*
 * Builds small dialogs block by block, plays them in the running game and checks what the screen,
 * the action flags and the sound do frame by frame. The fixture lets the opening story of the room
 * run out; tests then add blocks to the shared DialogRunner, and Talk wraps the first of them in a
 * DIALOG task for the scheduler. Engine::curFlowFriend tells whether a story still runs,
 * Engine::DialogTask whether the talk does. For the voice tests, Record writes a sound file and
 * opens the sound before the line is played.
 */
#include "screens/Conversation.h"
#include "Program.h"
#include "Wav.h"
#include "engine/Pause.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "model/Voice.h"
#include "screens/PopUp.h"
#include "tasks/Scheduler.h"

namespace {
// Conversations of all kinds, more than the rooms have: she talks with the woodpecker in Granny's garden.
struct Talks : testing::Test, Program
{
    Friend *flow = nullptr;

    // Start and Play come first because curScene and its heroine are needed on the last line.
    // Until waits for the running story and for the one in FriendToLunch, so that neither competes
    // with the talks.
    Talks()
    {
        Start();
        Play("CUARTO_FACHADA_ABUELA");
        Until([] { return !Engine::curFlowFriend && !Engine::FriendToLunch; });
        flow = Heroine().AddFriend("CHARLA");
    }
    static Item &Heroine() { return *Engine::curScene->CurCharacterItem; }
    static BlockAdmin &Runner() { return *Engine::DialogRunner; }

    // A name in next leads to that block. The empty default ends the talk after this line, and
    // nullopt goes back to the last choice, or ends the talk if there has been none. The block is
    // returned so that a test can set further fields before it calls Talk.
    static Block &Line(Word name, std::string_view text, std::optional<Word> next = "", Word speaker = "MAIN")
    {
        Block &line = Runner().AddBlock(name);
        line.Speaker = speaker;
        line.Text = text;
        line.NextBlock = next;
        return line;
    }
    // The first block must exist by now: the task carries nothing but its name, and the line is
    // shown within the frame waited for here, so callers may check Shown straight away.
    Task &Talk(Word first)
    {
        flow = Heroine().AddFriend("CHARLA_" + first.Text());
        Task &task = *flow->AddTask("HABLA", "DIALOG", "", first.Text(), "START");
        flow->StartTask = &task;
        Engine::StartFlow(flow);
        Wait(1);
        return task;
    }
    void Record(const char *line, int seconds) const
    {
        constexpr int rate = 8000;
        Storage::Write(folder / line + ".mp3.wav", Wav(seconds * 1000, rate, {0}));
        EXPECT_EQ(Sound::Open(folder.path, Sound::Device::Silent), "");
    }
    static std::string Shown()
    {
        const Clip &popUp = At("mcPopUp");
        return popUp.Visible() ? popUp.Child("txtPopUp")->FieldText() : "";
    }
    // Texts in the order in which they appear, with the frame since the beginning.
    std::string Told(int frames)
    {
        // A text that already stands at the first look gets frame 0. A gap without text is
        // remembered but not listed, so the same text is listed again if it returns after one.
        std::string all, last;
        for (int frame = 0; frame < frames; frame++, Wait(1))
            if (const std::string now = Shown(); now != last) {
                last = now;
                if (!now.empty())
                    all += now + "@" + std::to_string(frame) + " ";
            }
        return all;
    }
    static std::string Face()
    {
        const Clip &head = *Heroine().mc->Child("mcCabeza");
        for (const Drawing::Label &label : head.Labels())
            if (label.frame == head.Frame())
                return label.name;
        return "";
    }
};
}

TEST_F(Talks, LinesFollowEachOtherAfterTheirReadingTime)
{
    Line("PRIMERA", std::string(10, 'a'), "SEGUNDA");
    // Reading the first line takes 50 + 10 × 1.4 = 64 frames; with 5 of pause, 1 to go on and this
    // delay of 10, the second appears at frame 80. Its own 78 + 5 + 1 put the third at 164.
    Line("SEGUNDA", std::string(20, 'b'), "TERCERA").InitialDelay = 10;
    Block &last = Line("TERCERA", std::string(30, 'c'));
    last.EndsDialog = true;
    last.Action = "CHARLO";
    Talk("PRIMERA");
    // 50 frames and 1.4 a letter, 5 of pause, 1 to go on
    EXPECT_EQ(Told(80 + 84 + 96), std::string(10, 'a') + "@0 " + std::string(20, 'b') + "@80 " + std::string(30, 'c') + "@164 ");
    // The action counts when the line is over, not when it appears. TERCERA needs 50 + 30 × 1.4 +
    // 5 = 97 frames from 164 on, so after 260 frames it is one short.
    EXPECT_FALSE(Engine::HasAction("CHARLO"));
    Wait(1);
    EXPECT_TRUE(Engine::HasAction("CHARLO"));
    EXPECT_FALSE(Engine::DialogTask);
    Wait(4);
    EXPECT_FALSE(Engine::curFlowFriend);
}

TEST_F(Talks, ATapEndsALineUnlessItMustBeRead)
{
    Line("CORTA", "Hola.", "LARGA");
    Line("LARGA", "Soy del norte.", "ADIOS").ClickSkips = false;
    Line("ADIOS", "Adiós.").EndsDialog = true;
    Talk("CORTA");
    Tap(Point{400, 100});
    Wait(2);
    EXPECT_EQ(Shown(), "Soy del norte.");
    // LARGA would stay about 70 frames by itself, so it must still be there after 20. The refused
    // tap must not send her walking either.
    Tap(Point{400, 100});
    Wait(20);
    EXPECT_EQ(Shown(), "Soy del norte.");
    EXPECT_FALSE(Heroine().MovieCharacter->swWalking);
}

// Four dead ends, each of which has to release the story: no next block, the name of a block that
// does not exist, a step back without a choice, and a choice that has used up its only option.
TEST_F(Talks, EndWhereNothingFollows)
{
    Line("SIN_FIN", "Bueno …");
    Talk("SIN_FIN");
    Until([] { return !Engine::curFlowFriend; });
    Line("PERDIDA", "¿Y ahora?", "NO_EXISTE");
    Talk("PERDIDA");
    Until([] { return !Engine::curFlowFriend; });
    Line("ATRAS", "Otra vez.", std::nullopt); // there has been no choice yet
    Talk("ATRAS");
    Until([] { return !Engine::curFlowFriend; });
    Block &question = Runner().AddBlock("AGOTADA");
    question.BlockType = "O";
    // Taking the option sets SABE_QUIEN, which makes its own condition false. ATRAS then goes back
    // to this choice and finds nothing to show.
    question.AddOption("¿Quién eres?", "ATRAS").ShowCondition = "DONTHAVE@SABE_QUIEN";
    question.Options[0].Action = "SABE_QUIEN";
    Talk("AGOTADA");
    Tap("mcDialogWindow.mcOption1Button");
    Until([] { return !Engine::curFlowFriend; });
}

TEST_F(Talks, EndEachTimeTheyComeToAChoiceWithNothingLeft)
{
    Line("SALUDO", "Hola otra vez.", "AGOTADA");
    Block &question = Runner().AddBlock("AGOTADA");
    question.BlockType = "O";
    question.AddOption("¿Quién eres?", "SALUDO").ShowCondition = "HAVE@TIENE_ALAS";
    for (int time = 0; time < 2; time++) {
        Talk("SALUDO");
        Until([] { return !Engine::curFlowFriend; });
    }
}

TEST_F(Talks, EndWhenALoadFindsNothingLeftToChoose)
{
    Block &question = Runner().AddBlock("AGOTADA");
    question.BlockType = "O";
    question.AddOption("¿Quién eres?", "").ShowCondition = "DONTHAVE@SABE_QUIEN";
    Talk("AGOTADA");
    EXPECT_TRUE(At("mcDialogWindow.mcOption1").Visible());
    Engine::AddAction("SABE_QUIEN"); // meanwhile somebody else has told her
    // Restore goes over the options anew. The one on the screen was allowed when the window opened
    // but no longer is, so the talk has to end instead of waiting for a tap.
    Conversation::Restore();
    Until([] { return !Engine::curFlowFriend; });
}

TEST_F(Talks, BrokenOffTheyLeaveAMark)
{
    Line("INTERRUMPIDA", "Como te iba diciendo …");
    Talk("INTERRUMPIDA");
    Engine::StopFlows();
    EXPECT_TRUE(Engine::HasAction("DIALOG_CANCELED"));
    EXPECT_FALSE(Engine::DialogTask);
    EXPECT_EQ(Shown(), "");
    Talk("INTERRUMPIDA");
    EXPECT_FALSE(Engine::HasAction("DIALOG_CANCELED"));
}

TEST_F(Talks, ThePlayerChoosesWhatIsSaid)
{
    Block &question = Runner().AddBlock("PREGUNTA");
    question.BlockType = "O";
    // Without TIENE_ALAS this option is left out and the others move up: the second button now
    // belongs to Options[2], and the numbers in the texts follow what is listed.
    question.AddOption("¿Sabes volar?", "VUELA").ShowCondition = "HAVE@TIENE_ALAS";
    question.AddOption("¿Quién eres?", "QUIEN", true);
    question.AddOption("¿Llueve?", "");
    question.AddOptionReply("Un poco.");
    question.AddOptionReply("Ya no.");
    DialogOption &bye = question.AddOption("Adiós.", "");
    bye.EndsDialog = true;
    bye.Action = "SE_DESPIDIO";
    question.AddOption("¿Qué hora es?", ""); // there is no room for a fourth
    Line("QUIEN", "", std::nullopt);         // she says what was chosen
    Talk("PREGUNTA");

    const auto listed = [] {
        std::string all;
        for (const char *option : {"mcOption1", "mcOption2", "mcOption3"})
            if (const Clip &clip = At("mcDialogWindow." + std::string(option)); clip.Visible())
                all += clip.Child("txtOpcion")->FieldText() + (clip.Frame() == 5 ? " (gris) " : " ");
        return all;
    };
    EXPECT_EQ(listed(), "1. ¿Quién eres? 2. ¿Llueve? 3. Adiós. ");
    // Replies come in turn and start again after the last. An option with replies and no next
    // block leaves the choice open, so its button can be tapped again at once.
    for (const char *reply : {"Un poco.", "Ya no.", "Un poco."}) {
        Tap("mcDialogWindow.mcOption2Button");
        EXPECT_EQ(Shown(), reply);
    }
    Wait(80);
    EXPECT_EQ(Shown(), "");

    Tap("mcDialogWindow.mcOption1Button");
    EXPECT_EQ(Shown(), "¿Quién eres?");
    EXPECT_FALSE(At("mcDialogWindow").Visible());
    Until([] { return At("mcDialogWindow").Visible(); });
    EXPECT_EQ(listed(), "1. ¿Quién eres? (gris) 2. ¿Llueve? 3. Adiós. ");

    Tap("mcDialogWindow.mcOption3Button");
    EXPECT_FALSE(At("mcDialogWindow").Visible());
    EXPECT_TRUE(Engine::HasAction("SE_DESPIDIO"));
    EXPECT_FALSE(Engine::DialogTask);
}

TEST_F(Talks, AChoiceMayLeadOnByItsConditionAlone)
{
    const Item &nobody = *Engine::curScene->MouseItem;
    ASSERT_FALSE(nobody.mc);
    Block &question = Runner().AddBlock("CRUCE");
    question.BlockType = "O";
    // In CondNext the action stands before the @ and the block after it, unlike ShowCondition,
    // where HAVE or DONTHAVE comes first. The plain next step is nullopt, so the condition has to
    // show the way.
    question.AddOption("¿Por dónde?", std::nullopt).CondNext = "VIO_CONEJO@POR_ALLI";
    Line("POR_ALLI", "¡Por allí!", "", nobody.ID).EndsDialog = true; // a voice from somewhere
    Engine::AddAction("VIO_CONEJO");
    Talk("CRUCE");
    Tap("mcDialogWindow.mcOption1Button");
    EXPECT_EQ(Shown(), "¡Por allí!");
    Until([] { return !Engine::curFlowFriend; });
}

TEST_F(Talks, AChoiceMakesWayWhenItIsTooLate)
{
    Block &question = Runner().AddBlock("PREGUNTA");
    question.BlockType = "O";
    question.AddOption("¿Te vas?", "TARDE");
    question.RedirectCondition = "ANOCHECE@TARDE";
    Line("TARDE", "Es tarde.").EndsDialog = true;
    Talk("PREGUNTA");
    EXPECT_TRUE(At("mcDialogWindow").Visible());
    // The window is already open, so the redirect has to be looked at while the choice waits, not
    // only when it begins.
    Engine::AddAction("ANOCHECE");
    Wait(2);
    EXPECT_EQ(Shown(), "Es tarde.");
    EXPECT_FALSE(At("mcDialogWindow").Visible());
}

TEST_F(Talks, FacesFollowTheLinesUnlessTheyAreLocked)
{
    Block &sad = Line("TRISTE", "Qué pena.", "ALEGRE");
    sad.MainExpression = "Triste";
    sad.MainStandFrame = "RIGHT";
    Block &glad = Line("ALEGRE", "¡Ya sé!");
    glad.MainExpression = "Alegre";
    glad.MainExpressionAfter = "Triste";
    glad.EndsDialog = true;
    const auto expectFaces = [&](const std::string &first, const std::string &second, const std::string &after) {
        Talk("TRISTE");
        EXPECT_EQ(Face(), first);
        Until([] { return Shown() == "¡Ya sé!"; });
        EXPECT_EQ(Face(), second);
        Until([] { return !Engine::curFlowFriend; });
        // TRISTE set her to RIGHT, so FRONT brings in a different drawing, and the face has to be
        // carried over to it.
        Engine::curScene->SetStandFrame("FRONT", &Heroine()); // another head
        Wait(1);
        EXPECT_EQ(Face(), after);
    };
    expectFaces("Triste", "Alegre", "Triste");
    Heroine().LockedExpresion = "Asustado";
    expectFaces("Asustado", "Asustado", "Asustado");
}

// At each mark, in milliseconds, the mouth closes or opens again.
TEST_F(Talks, AMouthFollowsTheRecordedLine)
{
    const Clip &mouth = At("mcTimer");
    Voice &voice = *Heroine().CreateVoice("TAMSEL");
    voice.AddDialog("hola", {200, 400, 600});
    voice.SetClips("", "mcTimer");
    Wait(1);
    Record("hola", 1);
    voice.PlayDialog("hola", 0);
    Wait(20);
    // A second of sound is 25 frames, and 20 are gone. If the first end still counted, it would
    // cut off the new playback at its frame 5.
    voice.PlayDialog("hola", 0); // the end of the first is none of this one
    std::string mouthMoves;
    for (int frame = 0; frame < 20; frame++) {
        if (frame == 7 || frame == 17) {
            mouthMoves += ' ';
            Engine::RequestPauseToggle(Engine::PauseFor::Menu);
            Wait(10);
            Engine::RequestPauseToggle(Engine::PauseFor::Menu);
            Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
        }
        mouthMoves += mouth.Playing() ? 'o' : '-';
        Wait(1);
    }
    // A frame lasts 40 ms, so the mark at 200 closes the mouth after 5 frames. The spaces show
    // where the game was paused; had those frames counted as sound, the mouth would have opened
    // sooner after the first one.
    EXPECT_EQ(mouthMoves, "ooooo-- --ooooo--- ---");
    EXPECT_TRUE(voice.PlayingSound);
}

TEST_F(Talks, ARecordedLineStaysUntilItHasBeenHeard)
{
    Item &bird = *Engine::FindItemByID("PAJARO_CASA");
    // Three seconds are 75 frames, longer than the 56 that four letters take to read, so the sound
    // decides how long the line stays.
    Record("trino", 3);
    bird.CreateVoice("PAJARO")->AddDialog("trino", {});
    Line("CANTA", "¡La!", "CALLA", bird.ID).VoiceId = "trino";
    Line("CALLA", "Bonito.").EndsDialog = true;
    const auto sing = [&] {
        flow = Heroine().AddFriend("CANTO");
        Task &task = *flow->AddTask("HABLA", "DIALOG", "", "CANTA", "START");
        task.swVoicedDialog = true;
        flow->StartTask = &task;
        Engine::StartFlow(flow);
        Wait(1);
    };
    sing();
    Wait(64);
    EXPECT_EQ(Shown(), "¡La!"); // its reading time is over
    EXPECT_EQ(Runner().Speaker(), &bird);
    EXPECT_TRUE(bird.Voice->PlayingSound);
    Until([] { return Shown() == "Bonito."; });
    EXPECT_FALSE(bird.Voice->PlayingSound);
    Engine::StopFlows();

    sing();
    Wait(5);
    Tap(Point{400, 100});
    EXPECT_FALSE(bird.Voice->PlayingSound);
    Wait(2);
    EXPECT_EQ(Shown(), "Bonito.");
}

// An update may have taken away the line that was spoken when the game was saved: only its sound goes on.
TEST_F(Talks, AMouthRestsWithoutALine)
{
    Voice &voice = *Heroine().CreateVoice("TAMSEL");
    voice.AddDialog("hola", {});
    voice.SetClips("", "mcTimer");
    Record("hola", 1);
    voice.PlayDialog("hola", 0);
    Engine::RequestPauseToggle(Engine::PauseFor::Menu);
    Wait(10);
    voice.CurDialog = nullptr;
    Engine::RequestPauseToggle(Engine::PauseFor::Menu);
    Until([] { return !Heroine().Voice->PlayingSound; });
    EXPECT_FALSE(At("mcTimer").Playing());
}

// Arms swing when they like. After a few times they wait for each other, and go on together.
TEST_F(Talks, EyesAndArmsMoveAlong)
{
    System::Seed(1);
    Voice &voice = *Heroine().CreateVoice("TAMSEL");
    Record("cuento", 30);
    voice.AddDialog("cuento", {});
    voice.SetClips("mcScreen", "mcTimer", "mcDialogWindow.mcOption1", "mcDialogWindow.mcOption2");
    voice.PlayDialog("cuento", 0);
    const Clip *parts[] = {voice.movOjos, voice.movBDer, voice.movBIzq};
    int moves[3] = {}, together = 0;
    for (int frame = 0; frame < 600; frame++) {
        // A start is a part that rests before the frame and plays after it, so both sides of the
        // Wait have to be looked at. A part that simply plays on is not counted again.
        bool rested[3], starts[3];
        for (int i = 0; i < 3; i++)
            rested[i] = !parts[i]->Playing();
        Wait(1);
        for (int i = 0; i < 3; i++)
            moves[i] += starts[i] = rested[i] && parts[i]->Playing();
        together += starts[1] && starts[2];
    }
    EXPECT_GE(moves[0], 600 / (80 + 10));
    EXPECT_GE(moves[1], 4);
    EXPECT_GE(moves[2], 4);
    EXPECT_GE(together, 1);
    voice.StopDialog();
    Wait(10);
    EXPECT_FALSE(voice.movBDer->Playing() || voice.movBIzq->Playing());
}
