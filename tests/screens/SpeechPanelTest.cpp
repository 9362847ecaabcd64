/*
 * Lets her and others speak and checks how long the text stays, where its box lies and what it
 * does to faces, poses and mouths. Most remarks go through Say or Do as a story of their own,
 * while PlaceText puts a text up directly. PopUp::Main serves the main story and PopUp::Beside one
 * that runs next to it. A main story is refused while another runs, so cases in a loop end with
 * StopFlows.
 */
#include "screens/SpeechPanel.h"
#include "OnStage.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "screens/TextPlace.h"
#include "text/Remarks.h"

using namespace Engine;

namespace {
struct Speech : OnStage
{
    // Two long texts in different scripts. The Russian one ends in a long word without a space at
    // which it could be broken.
    static constexpr const char *spanish =
        "Un pájaro carpintero. Toca todo el día y nadie le abre. Por algo rico bajaría él solo.";
    static constexpr const char *russian = "Дятел. Стучит целый день, а никто ему не открывает. Достопримечательность!";

    static Rect BoxOf(const PopUp &popUp) { return Geometry::Bounds(*popUp.Movie(), Stage::Root()); }
    // The limit of 500 keeps a remark that does not end from hanging the test; the caller then
    // gets 500 and its comparison fails. A task already finished gives 0.
    static int FramesUntilOver(const Task &task)
    {
        int frames = 0;
        for (; task.State != Task::Finished && frames < 500; frames++)
            Program::Wait(1);
        return frames;
    }
};
}

TEST_F(Speech, StaysAsLongAsItTakesToRead)
{
    // Reading takes 50 frames plus 0.9, 1.4 or 2.2 a letter in modes 0, 1 and 2. So 40 letters in
    // mode 1 take 50 + 56 = 106, and 5 letters in mode 0 take 54.5, which comes out as 55.
    for (auto [mode, letters, frames] : {std::tuple(1, 40, 106), {0, 40, 86}, {2, 40, 138}, {1, 10, 64}, {0, 5, 55}}) {
        ReadingTimeMode = mode;
        EXPECT_EQ(FramesUntilOver(Say(std::string(letters, 'a'))), frames) << letters << " letters, mode " << mode;
        EXPECT_FALSE(PopUp::Main.Movie()->Visible());
        StopFlows();
    }
    ReadingTimeMode = 1;
    std::string umlauts;
    for (int i = 0; i < 10; i++)
        umlauts += "ñ";
    // Each ñ is two bytes in UTF-8 but counts as one letter. Counted by bytes, the time would be
    // 50 + 20 × 1.4 = 78.
    EXPECT_EQ(FramesUntilOver(Say(umlauts)), 64);
    StopFlows();
    EXPECT_EQ(FramesUntilOver(Say("")), 1); // it holds nothing up
}

TEST_F(Speech, EndsWithATapThatDoesNothingElse)
{
    const Task &remark = Say("Cerrada.");
    // Kept to show that neither the early tap nor the one that ends the remark makes her walk.
    // Only the last tap, with no text left, may move her.
    const double x = curScene->Personaje->X();
    Program::Wait(2);
    Program::Tap(Point{300, 330});
    EXPECT_EQ(remark.State, Task::Running); // nobody has read it yet
    Program::Wait(1);
    Program::Tap("mcSetupGame"); // somebody has to leave for a moment
    Program::Wait(3);
    Program::Tap("mcExit.mcContinue");
    Program::Wait(3);
    EXPECT_EQ(remark.State, Task::Running);
    EXPECT_TRUE(PopUp::Main.Movie()->Visible());
    Program::Tap(Point{300, 330});
    EXPECT_EQ(remark.State, Task::Finished);
    EXPECT_FALSE(PopUp::Main.Movie()->Visible());
    Program::Wait(30);
    EXPECT_EQ(curScene->Personaje->X(), x);
    Program::Tap(Point{300, 330});
    Program::Wait(30);
    EXPECT_NE(curScene->Personaje->X(), x);
}

// At each edge of the screen, also where there is no room above her.
TEST_F(Speech, StandsWhollyOnTheScreenAndBesideTheFace)
{
    Clip &her = *curScene->Personaje;
    for (auto [makesWay, isPrecise] : {std::pair(false, false), {true, false}, {true, true}})
        for (const char *text : {spanish, russian})
            for (Point place : {Point{5, 340}, {795, 340}, {400, 120}, {20, 150}, {780, 150}, {400, 490}}) {
                her.SetX(place.x);
                her.SetY(place.y);
                ::Main::PreciseTargetBounds = isPrecise;
                Do("PANEL", "0", text, [&](Task &task) { task.AdjustPanelPosition = makesWay; });
                Program::Wait(1);
                const Rect box = BoxOf(PopUp::Main), figure = VisibleBounds(*her.Child("mcGraph"));
                const std::string where = std::to_string(int(place.x)) + " " + std::to_string(int(place.y)) + " " + text;
                EXPECT_TRUE(box.left >= 0 && box.top >= 0 && box.right <= Stage::Width && box.bottom <= Stage::Height) << where;
                // The box may cover the top 15 units of the figure but nothing below them. It must
                // also reach into the margin of 30 around her, or the text would no longer look
                // like hers.
                const Rect face{figure.left, figure.top + 15, figure.right, figure.bottom};
                EXPECT_FALSE(box.Overlaps(face)) << where;
                const Rect around{figure.left - 30, figure.top - 30, figure.right + 30, figure.bottom};
                EXPECT_TRUE(box.Overlaps(around)) << where;
                StopFlows();
            }
}

// Where there is room above her nothing goes to the side, however large she is.
TEST_F(Speech, MakesWayUpwards)
{
    Clip &her = *curScene->Personaje;
    her.SetX(400);
    her.SetY(320);
    for (double size = .4; size < .8; size += .01) {
        her.SetScaleX(size);
        her.SetScaleY(size);
        // Placed without a task, so no story has to be stopped between sizes; each call puts the
        // text in place for the figure as it is now.
        PlaceText("¡Hola!", her.Child("mcGraph"), "DIALOG", {.Shadow = false, .AdjustPanelPosition = true});
        const Rect box = BoxOf(PopUp::Main), figure = VisibleBounds(*her.Child("mcGraph"));
        EXPECT_NEAR(box.Centre().x, figure.Centre().x, 5) << size;
        // Values of y grow downwards, so this means that the box lies wholly above her.
        EXPECT_LE(box.bottom, figure.top) << size;
    }
}

// Two who talk look at each other, and see each other, also where there is no room above the speaker.
TEST_F(Speech, GoesBackwardsInATalk)
{
    Clip &her = *curScene->Personaje;
    for (double y : {320., 120.})
        for (auto [facing, back] : {std::pair("LEFT", 1), {"RIGHT", -1}}) {
            // The factor back is the side behind her: 1 for right when she faces left, -1 for left
            // when she faces right. A box 40 to the left of a figure facing right gives -40 × -1 =
            // 40, which is more than 30.
            her.SetX(400);
            her.SetY(y);
            curScene->SetStandFrame(facing);
            PlaceText(spanish, her.Child("mcGraph"), "DIALOG", {.Shadow = false, .swUseMcPanel = false});
            const Rect box = BoxOf(PopUp::Main), figure = VisibleBounds(*her.Child("mcGraph"));
            EXPECT_GT((box.Centre().x - figure.Centre().x) * back, 30) << y << " " << facing;
            EXPECT_FALSE(box.Overlaps({figure.left, figure.top + 15, figure.right, figure.bottom})) << y << " " << facing;
        }
}

// Where she stands close to Oda, the text makes room for Oda's face and is still hers.
TEST_F(Speech, LeavesTheFacesOfOthersFree)
{
    const Item &oda = *FindItemByID("GANADORA_CUARTO_GANADORA");
    Do("SCENE", "CHANGE", "", [](Task &task) { task.SceneName = "CUARTO_GANADORA"; });
    Program::Wait(3);
    StopFlows();
    // Fetched after the change of room, because curScene is another scene from then on.
    Clip &her = *curScene->Personaje;
    oda.mc->SetVisible(true);
    const Rect face = VisibleBounds(*oda.mc->Child("mcCabeza"));
    for (double distance : {90., 110., -90., -110.}) {
        her.SetX(oda.mc->X() - distance);
        her.SetY(oda.mc->Y() + 20);
        Say("¿Y si buscamos a tu conejo entre los manzanos?");
        Program::Wait(1);
        const Rect box = BoxOf(PopUp::Main);
        // The box may move aside for Oda but still has to span the middle of the speaker, or the
        // text could be taken for Oda's.
        const double above = VisibleBounds(her).Centre().x;
        EXPECT_FALSE(box.Overlaps(face)) << distance;
        EXPECT_TRUE(box.left < above && above < box.right) << distance;
        StopFlows();
    }
}

// She turns to what she speaks of, and it is seen, wherever she stands.
TEST_F(Speech, LeavesFreeWhatItIsAbout)
{
    Item &crow = *FindItemByID("CUERVO");
    Do("SCENE", "CHANGE", "", [](Task &task) { task.SceneName = "CUARTO_FACHADA_CASTILLO"; });
    Program::Wait(3);
    StopFlows();
    const Rect seen = VisibleBounds(*crow.Graph());
    // At 150 and 450 she has to turn to the crow. For the places between, close to it, the side is
    // left open and only the position of the box is checked.
    for (auto [x, side] : {std::pair(150., "RIGHT"), {290., ""}, {310., ""}, {330., ""}, {450., "LEFT"}}) {
        curScene->Personaje->SetX(x);
        curScene->Personaje->SetY(330);
        curScene->SetStandFrame("FRONT");
        StartFlow(crow.MouseFriend, {}, &crow);
        Program::Wait(2);
        const Rect box = BoxOf(PopUp::Main), speaker = VisibleBounds(*curScene->Personaje);
        EXPECT_TRUE(PopUp::Main.Movie()->Visible());
        EXPECT_TRUE(!*side || curScene->Personaje->Get("LastOrientation") == Value(side)) << x;
        EXPECT_FALSE(box.Overlaps(seen)) << x;
        EXPECT_TRUE(box.left < speaker.right + 30 && speaker.left - 30 < box.right) << x;
        StopFlows();
    }
}

// There texts stand in the middle. The stone cat sits in it, and has no head of his own.
TEST_F(Speech, OfTheSecondBrandCoversNobody)
{
    ::Main::Quillmoor = true;
    Do("SCENE", "CHANGE", "", [](Task &task) { task.SceneName = "CUARTO_GATO"; });
    Program::Wait(3);
    StopFlows();
    Item &cat = *FindItemByID("GATO_CUARTO_GATO");
    cat.mc->SetVisible(true);
    // Moved to the middle on purpose, since that is where the text would go. His whole drawing
    // counts as the part to be left free.
    cat.mc->SetX(400);
    cat.mc->SetY(250);
    const Rect seen = VisibleBounds(*cat.Graph()), face = VisibleBounds(*curScene->Personaje->Child("mcCabeza"));
    Say("¡Murko! ¡Lo convirtió en piedra!");
    Say("Yo también digo algo.", true);
    Program::Wait(1);
    const Rect first = BoxOf(PopUp::Main), second = BoxOf(PopUp::Beside);
    EXPECT_FALSE(first.Overlaps(second));
    for (const Rect &box : {first, second}) {
        EXPECT_NEAR(box.Centre().x, 400, 2);
        EXPECT_FALSE(box.Overlaps(seen) || box.Overlaps(face));
    }
}

TEST_F(Speech, OfTwoStoriesAtOnce)
{
    const Task &main = Say("Primero hablo yo, y sin prisa."), &beside = Say("Y yo.", true);
    Program::Wait(1);
    Clip &root = Stage::Root();
    EXPECT_TRUE(PopUp::Main.Movie()->Visible() && PopUp::Beside.Movie()->Visible());
    // A higher index in the root is drawn later and so covers the lower ones.
    EXPECT_GT(root.IndexOf(PopUp::Beside.Movie()), root.IndexOf(PopUp::Main.Movie())); // the newer one lies on top
    PlaceText("Una caption", curScene->Personaje, "INV");
    EXPECT_EQ(PopUp::Main.Shown.texto, "Primero hablo yo, y sin prisa."); // no caption takes its place

    FinishAdTasks();
    StopFlows(main.ParentFriend);
    EXPECT_FALSE(PopUp::Main.Movie()->Visible());
    EXPECT_TRUE(PopUp::Beside.Movie()->Visible());
    EXPECT_EQ(beside.State, Task::Running);

    // Main is the newer text this time, so the order is reversed, and the remark beside it must go
    // on undisturbed.
    const Task &next = Say("Ahora yo otra vez.");
    Program::Wait(1);
    EXPECT_LT(root.IndexOf(PopUp::Beside.Movie()), root.IndexOf(PopUp::Main.Movie()));
    EXPECT_EQ(next.State, Task::Running);
    EXPECT_EQ(beside.State, Task::Running);
}

TEST_F(Speech, OfTheSameStoryTakesThePlaceOfTheLast)
{
    Friend &flow = *curScene->MouseItem->AddFriend("DOS");
    const Task &first = *flow.AddTask("UNO", "PANEL", "0", "Uno.", "START");
    const Task &second = *flow.AddTask("OTRO", "PANEL", "ASINCRONO", "Otro.", "");
    flow.PrepareTasks();
    StartFlow(&flow);
    // Both tasks belong to one story and share its pop-up, so the second ends the first although
    // nobody has had time to read it.
    flow.RunTask("OTRO");
    EXPECT_EQ(first.State, Task::Finished);
    EXPECT_EQ(second.State, Task::Finished);     // the story goes on ...
    EXPECT_EQ(PopUp::Main.Shown.texto, "Otro."); // ... and the text stays
    EXPECT_TRUE(PopUp::Main.Movie()->Visible());
}

// With the face and the pose that go with each.
TEST_F(Speech, ComesFromAPoolOfRemarks)
{
    MessageGroup &pool = GetMessageGroup("NADA_QUE_HACER");
    pool.CreateMessage("Así no.", "Triste", "Back");
    pool.CreateMessage("Tampoco.");
    const Clip &her = *curScene->Personaje;
    // The empty text makes the task draw from the pool named in VoiceName. Remarks come in the
    // order in which they were added and then from the start again; one without a pose is spoken
    // facing the front.
    for (auto [text, label] : {std::pair("Así no.", "Stand_Back"), {"Tampoco.", "Stand_Front"}, {"Así no.", "Stand_Back"}}) {
        Do("PANEL", "0", "", [](Task &task) { task.VoiceName = "NADA_QUE_HACER"; });
        EXPECT_EQ(PopUp::Main.Shown.texto, text);
        EXPECT_EQ(her.Frame(), her.GetDrawing()->LabelFrame(label));
        StopFlows();
    }
}

// Also when her face or pose changes meanwhile.
TEST_F(Speech, MovesTheMouthOfWhoSpeaks)
{
    Clip &her = *curScene->Personaje;
    // Looked up anew on each call, because another pose can bring another head, and a clip kept
    // from before would then be the wrong one.
    auto talks = [&] { return her.Child("mcCabeza")->Child("mcHabla")->Visible(); };
    Program::Wait(1);
    EXPECT_FALSE(talks());
    Say("Hola.");
    for (const char *pose : {"Front", "Lateral", "Front"}) {
        curScene->SetStandFrame(pose, curScene->CurCharacterItem);
        for (const char *face : {"Triste", "Alegre"}) {
            curScene->CurCharacterItem->LockedExpresion = face;
            Program::Wait(2);
            EXPECT_TRUE(talks()) << pose << " " << face;
        }
    }
    StopFlows();
    Program::Wait(1);
    EXPECT_FALSE(talks());
}

// A face that is locked gives way, too. The nod leaves the head as it lay.
TEST_F(Speech, MovesThoseWhoHearIt)
{
    Item &her = *curScene->CurCharacterItem;
    const Clip &head = *her.mc->Child("mcCabeza");
    her.LockedExpresion = "Asustado";
    const Matrix upright = head.Place();
    Do("PANEL", "30", "Hola.", [](Task &task) { task.Listeners = {{"CURRENT_CHARACTER", "Triste", true}}; });
    bool hasNodded = false;
    // Reading five letters takes 50 + 5 × 1.4 = 57 frames, so the loop runs a little past the end
    // of the text. The nod may come at any frame, which is why each one is compared with the
    // upright head.
    for (int frame = 0; frame < 60; frame++) {
        Program::Wait(1);
        EXPECT_EQ(head.Frame(), head.GetDrawing()->LabelFrame("Triste")) << frame; // also just after the last word
        hasNodded |= head.Place() != upright;
    }
    EXPECT_TRUE(hasNodded);
    EXPECT_EQ(head.Place(), upright);
    Program::Wait(75);
    EXPECT_EQ(head.Frame(), head.GetDrawing()->LabelFrame("Asustado"));
}

// Whoever is not drawn speaks from somewhere in the room.
TEST_F(Speech, OfSomebodyWithoutAClip)
{
    Item *nowhere = FindItemByID("DELAY_CUARTO_FACHADA_ABUELA");
    ASSERT_TRUE(nowhere && !nowhere->mc);
    // An item without a clip, given by name and by pointer, then an item and a clip that cannot be
    // found.
    const std::function<void(Task &)> speakers[] = {
        [&](Task &task) { task.ItemName = nowhere->ID; },
        [&](Task &task) { task.ItemCharacter = nowhere; },
        [](Task &task) { task.ItemName = "NADIE"; },
        [](Task &task) { task.MovieName = "mcNada"; },
    };
    for (const auto &speaker : speakers)
        for (bool adjusts : {false, true}) {
            const Task &remark = Do("PANEL", "0", "¿Quién habla?", [&](Task &task) {
                speaker(task);
                task.AdjustPanelPosition = adjusts;
            });
            EXPECT_TRUE(PopUp::Main.Movie()->Visible());
            // Thirteen characters give 50 + 13 × 1.4 = 68.2, the same time as for a speaker who is
            // drawn.
            EXPECT_EQ(FramesUntilOver(remark), 68);
            StopFlows();
        }
}

// It ends like any other, also when a real caption has taken its place.
TEST_F(Speech, CanLookLikeACaption)
{
    for (bool beside : {false, true}) {
        if (beside)
            Say("Aquí sigo, y tengo para rato.");
        const Task &remark = Do(
            "PANEL", "0", "Una rama", [](Task &task) { task.swInventoryCaption = true; }, beside);
        EXPECT_EQ(PopUp::Of(beside).Shown.texto, "Una rama");
        // Hidden by hand, as a real caption would push it aside. The remark must still end by its
        // own clock: 8 letters take about 61 frames, and the bound of 120 lies well below the 500
        // at which the count gives up.
        PopUp::Of(beside).Hide();
        EXPECT_LT(FramesUntilOver(remark), 120);
        StopFlows();
    }
}
