/*
 * Tests how Engine registers and finds rooms, items, friends and tasks, and how it stops at
 * mistakes in room scripts. Items get numbers and prepared clips when they are added; LinkFriends,
 * InitItemFrames and PrepareFriends then resolve what they refer to. The later tests build faulty
 * content, often through LoadRoomScripts, and expect a false result, GameOver and a message that
 * names the place.
 */
#include "SmallHouse.h"
#include "model/Engine.h"
#include "model/RoomScripts.h"

using Registries = SmallHouse;

TEST_F(Registries, NumberThingsInTheOrderOfSavedGames)
{
    EXPECT_EQ(Engine::DummyItem->Index, 1);
    EXPECT_EQ(Engine::DummyTask->Index, 1);
    EXPECT_EQ(Engine::FindItem("ANY")->Index, 2);
    EXPECT_EQ(Engine::FindItem("ANY")->Scene, sala);
    EXPECT_EQ(jardin->Index, 2);
    // Numbers start at 1, so the item with Index 5 is Items[4]. The ID is stored in capitals.
    EXPECT_EQ(Engine::AddItem("mcPiedra", "piedra", 'W')->Index, 5);
    EXPECT_EQ(Engine::Items[4]->ID, "PIEDRA");
}

TEST_F(Registries, RefuseRoomsThatCannotBe)
{
    // A name already taken and a missing movie are refused mildly: null comes back, the current
    // room stays and the game goes on. A movie with two frames ends the game.
    EXPECT_EQ(Engine::AddScene("CUARTO_SALA", sala->Movie, ""), nullptr);
    EXPECT_EQ(Engine::AddScene("CUARTO_COCO", nullptr, ""), nullptr);
    EXPECT_EQ(Engine::curScene, sala);
    EXPECT_FALSE(Engine::GameOver);
    EXPECT_EQ(Engine::AddScene("CUARTO_PUERTA", Stage::Root().Child("mcPuerta"), ""), nullptr); // it has two frames
    EXPECT_TRUE(Engine::GameOver);
}

TEST_F(Registries, FindThingsByName)
{
    Item *stone = Engine::AddItem("mcPiedra", "PIEDRA", 'W');
    Item *key = Engine::AddItem(nullptr, "LLAVE", 'W');
    Engine::AddItem(nullptr, "LLAVE", 'W');
    Engine::AddItem(nullptr, "123", 'W');
    Item *start = Engine::AddItem(nullptr, "STARTGAME", 'S');
    Item *girl = Engine::AddItem("mcTamsel", "TAMSEL", 'W');
    // MAIN and CURRENT_CHARACTER are resolved through this field of the current room.
    sala->CurCharacterItem = girl;
    Task *task = stone->AddFriend("LLAVE")->AddTask("PRIMERO", "DUMMY", "", "", "START");
    // TARGET is read through the friend that owns the task, so it finds nothing when no task is
    // passed.
    task->ParentFriend->TargetItem = stone;

    // Names must match whole and in case. "123" is not found although an item was added under it,
    // because a number is not taken for a name.
    struct
    {
        Value name;
        bool fromTask;
        Item *found;
    } cases[] = {
        {"PIEDRA", false, stone},   {"piedra", false, nullptr},
        {"PIEDR", false, nullptr},  {"LLAVE", false, key}, // the first of two
        {"123", false, nullptr},    {"", false, nullptr},
        {Value(), false, nullptr},  {"STARTGAME_CUARTO_SALA", false, nullptr},
        {"MAIN", false, girl},      {"CURRENT_CHARACTER", true, girl},
        {"TARGET", true, stone},    {"TARGET_ITEM", true, stone},
        {"TARGET", false, nullptr}, {"DRAGGED_ITEM", true, nullptr},
    };
    for (const auto &[name, fromTask, found] : cases)
        EXPECT_EQ(Engine::FindItem(name, fromTask ? task : nullptr), found) << name.Joined() << fromTask;

    // The start item answers to its name joined with that of its room, but through FindItemByID
    // and not through FindItem.
    EXPECT_EQ(Engine::FindItemByID("STARTGAME_CUARTO_SALA"), start);
    EXPECT_EQ(Engine::FindScene("CURRENT_SCENE"), sala);
    EXPECT_EQ(Engine::FindScene("CUARTO_JARDIN"), jardin);
    EXPECT_EQ(Engine::FindSceneByMovie("mcCuartoJardin"), jardin);
    EXPECT_EQ(Engine::FindMovieCharacter("mcTamsel"), girl->MovieCharacter);
    // The stone has an item and a clip but is no character, so this lookup stays empty.
    EXPECT_EQ(Engine::FindMovieCharacter("mcPiedra"), nullptr);
}

TEST_F(Registries, PrepareTheClipsOfThings)
{
    Item *stone = Engine::AddItem("mcPiedra", "PIEDRA", 'W', "Una piedra");
    EXPECT_EQ(stone->Caption(), "Una piedra");
    EXPECT_EQ(stone->Graph()->Frame(), 2); // "Normal"
    EXPECT_EQ(stone->mc->Child("mcDrag")->Frame(), 2);
    // These helper clips are part of the drawing but must not be seen in the room.
    for (const char *part : {"mcBase", "mcFront", "mcDrag"})
        EXPECT_FALSE(stone->mc->Child(part)->Visible()) << part;
    EXPECT_TRUE(stone->mc->Child("mcBase")->Get("SkipSnapshot").IsTrue());
    EXPECT_TRUE(stone->mc->Child("mcDrag")->Get("SkipSnapshot").IsNone()); // it has frames to be saved
    // A new clip points to DummyTask, so there is a task to read before any real one runs.
    EXPECT_EQ(stone->mc->Get("Task").As<Task>(), Engine::DummyTask);
    // The graph refers back to its item, which leads from a clip to the thing it shows.
    EXPECT_EQ(stone->Graph()->Get("Parent").As<Item>(), stone);
    EXPECT_FALSE(stone->AlwaysWalkable);
    EXPECT_TRUE(Engine::AddItem("mcFlechaDerecha", "SALIDA", 'W')->AlwaysWalkable);
}

TEST_F(Registries, TellWhatAnswersATap)
{
    Item *stone = Engine::AddItem("mcPiedra", "PIEDRA", 'W');
    Item *key = Engine::AddItem(nullptr, "LLAVE", 'W');
    Item *door = Engine::AddItem("mcFlechaDerecha", "PUERTA", 'W');
    Item *cat = Engine::AddItem("mcGato", "GATO", 'W');
    stone->AddFriend("MOUSE")->AddTask("PRIMERO", "DUMMY", "", "", "START");
    // Written in lower case, this still links to LLAVE. It has no task, yet the drag combination
    // is made all the same.
    Friend *opens = door->AddFriend("llave");
    Friend *anything = door->AddFriend("ANY");
    anything->AddTask("PRIMERO", "DUMMY", "", "", "START");
    cat->AddFriend("MOUSE");

    EXPECT_TRUE(Engine::LinkFriends());
    EXPECT_TRUE(Engine::InitItemFrames());
    EXPECT_TRUE(stone->HasMouseEvents);
    // The door has no MOUSE friend, so its ANY friend, which has a task, answers the tap.
    EXPECT_EQ(door->MouseFriend, anything);
    EXPECT_FALSE(cat->HasMouseEvents); // nothing would happen
    EXPECT_EQ(cat->MouseFriend, nullptr);
    // The combination is kept by the thing that is dragged. The key gets one, with the door as
    // target; the door's ANY friend adds none.
    ASSERT_EQ(key->DragCombinations.size(), 1u);
    EXPECT_EQ(key->DragCombinations[0].TargetItem, door);
    EXPECT_EQ(key->DragCombinations[0].Way, opens);
    EXPECT_EQ(opens->DragItem, key);
    EXPECT_EQ(stone->InitialFrame, 2);
}

TEST_F(Registries, ReadOtherWordsForTaskTypes)
{
    Friend *way = Engine::AddItem(nullptr, "PIEDRA", 'W')->AddFriend("CAE");
    // Both words can be replaced, and the pair decides: TALK becomes DIALOG when the subtype is
    // DIALOG, but stays TALK with X. SCENE without a subtype means CHANGE.
    struct
    {
        const char *type, *subType, *realType, *realSubType;
    } cases[] = {
        {"INV", "SLOTS_VISIBLE", "INVENTORY", "VISIBLE"},
        {"INV", "ITEM", "INVENTORY", "ITEM"},
        {"CHANGE_SCENE_SOUND", "X", "SCENE", "CHANGE_MUSIC"},
        {"SCENE", "", "SCENE", "CHANGE"},
        {"SCENE", "CHANGE_MUSIC", "SCENE", "CHANGE_MUSIC"},
        {"TALK", "DIALOG", "DIALOG", ""},
        {"TALK", "X", "TALK", "X"},
        {"CHANGE_SCENE", "", "FINISH_GAME", ""},
    };
    for (const auto &[type, subType, realType, realSubType] : cases) {
        Task *task = way->AddTask("PASO", type, subType, "", "");
        EXPECT_EQ(task->TaskType, realType);
        EXPECT_EQ(task->SubType, realSubType) << type;
    }
    // The loop gave eight tasks the same name, and the first of them is found.
    EXPECT_EQ(way->GetTask("PASO"), way->Tasks[0]);
}

// --- mistakes of room scripts stop the loader, and say where they are

namespace {
// Looks for the names alone, so that messages can be reworded as long as they still tell the
// place.
void Expect(const std::string &said, std::initializer_list<const char *> names)
{
    for (const char *name : names)
        EXPECT_NE(said.find(name), said.npos) << name << " in: " << said;
}

// To the living room, under a name that no room of the game has: theirs come first.
void GiveScript(Scene &room, void (*script)())
{
    // RoomScriptName turns this name into SF_CuartoCasitaTasks, the function set on the root
    // below. The two must change together.
    room.Name = "CUARTO_CASITA";
    Stage::Root().Set("SF_CuartoCasitaTasks", Value(Value::Function([=](const Value::List &) { return script(), Value(); })));
}
}

TEST_F(Registries, StopAtADuplicateItem)
{
    // GiveScript takes a plain function pointer, which a capturing lambda cannot become, so the
    // room reaches the script through a static.
    static Scene *room = sala;
    GiveScript(*sala, [] {
        Engine::curScene = room;
        Engine::AddItem("mcPiedra", "PIEDRA", 'W');
        // The calls chained to the duplicate still run, so AddItem has to return a usable item
        // even when it reports a mistake. The script ends normally, and the loader stops
        // afterwards.
        Engine::AddItem("mcGato", "PIEDRA", 'W')->AddFriend("MOUSE")->AddTask("PRIMERO", "DUMMY", "", "", "START");
    });
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Engine::LoadRoomScripts());
    Expect(testing::internal::GetCapturedStderr(), {"CUARTO_CASITA", "PIEDRA", "mcGato"});
    EXPECT_TRUE(Engine::GameOver);
    EXPECT_EQ(sala->Items.size(), 4u);
}

TEST_F(Registries, StopAtASecondFirstStep)
{
    static Scene *room = sala;
    GiveScript(*sala, [] {
        Engine::curScene = room;
        Friend *way = Engine::AddItem("mcPiedra", "PIEDRA", 'W')->AddFriend("CAE");
        way->AddTask("PRIMERO", "DUMMY", "", "", "START");
        // START_INV marks a start of its own kind and may stand beside START. A second START is
        // the mistake, and it leaves the first one in place as StartTask.
        way->AddTask("BOLSILLO", "DUMMY", "", "", "START_INV");
        EXPECT_FALSE(Engine::BuildError);
        way->AddTask("OTRO", "DUMMY", "", "", "START");
        EXPECT_EQ(way->StartTask->ID, "PRIMERO");
    });
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Engine::LoadRoomScripts());
    Expect(testing::internal::GetCapturedStderr(), {"CUARTO_CASITA", "PIEDRA", "CAE", "OTRO"});
    EXPECT_TRUE(Engine::GameOver);
}

TEST_F(Registries, StopAtARoomWithoutScript)
{
    static int built = 0;
    // No function exists for this new name. The living room's script still runs once before the
    // loader stops at the garden.
    jardin->Name = "CUARTO_HUERTA";
    GiveScript(*sala, [] { built++; });
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Engine::LoadRoomScripts());
    Expect(testing::internal::GetCapturedStderr(), {"CUARTO_HUERTA", "SF_CuartoHuertaTasks"});
    EXPECT_EQ(built, 1);
    EXPECT_TRUE(Engine::GameOver);
}

TEST_F(Registries, StopAtAStepAfterAChoice)
{
    Item *stone = Engine::AddItem("mcPiedra", "PIEDRA", 'W');
    Friend *way = stone->AddFriend("CAE");
    way->AddTask("ELIGE", "CONDITIONAL", "", "", "START");
    // The last argument names the step to follow. Following a CONDITIONAL step is refused when the
    // friends are prepared, not when the task is added.
    way->AddTask("SIGUE", "DUMMY", "", "", "ELIGE");
    testing::internal::CaptureStderr();
    EXPECT_FALSE(stone->PrepareFriends());
    Expect(testing::internal::GetCapturedStderr(), {"PIEDRA", "SIGUE", "ELIGE"});
    EXPECT_TRUE(Engine::GameOver);
}

TEST_F(Registries, StopAtAWayToARoomThatDoesNotExist)
{
    Item *stone = Engine::AddItem("mcPiedra", "PIEDRA", 'W');
    Friend *way = stone->AddFriend("CAE");
    way->AddTask("A_JARDIN", "SCENE", "CHANGE", "CUARTO_JARDIN", "START");
    // A name with a leading star is not looked up among the rooms here, so it passes although no
    // room is called that.
    way->AddTask("A_DONDE_SEA", "SCENE", "CHANGE", "*DONDE", "");
    EXPECT_TRUE(stone->PrepareFriends());
    // This task follows no other step, but its room is checked all the same.
    way->AddTask("A_LUNA", "SCENE", "CHANGE", "CUARTO_LUNA", "");
    testing::internal::CaptureStderr();
    EXPECT_FALSE(stone->PrepareFriends());
    Expect(testing::internal::GetCapturedStderr(), {"CUARTO_SALA", "PIEDRA", "A_LUNA", "CUARTO_LUNA"});
    EXPECT_TRUE(Engine::GameOver);
}

TEST_F(Registries, StopAtAWatchedZoneThatIsNotDrawn)
{
    Item *stone = Engine::AddItem("mcPiedra", "PIEDRA", 'W');
    // AddTask enters the event task in the room's list at once. The zone is set after that, so
    // whether it is drawn can be checked no earlier than PrepareFriends.
    stone->AddFriend("CAE")->AddTask("VIGILA", "CHECK_EVENT", "HIT_CHAR", "", "")->HitMovieName = "mcZona";
    EXPECT_EQ(sala->EventTasks.size(), 1u);
    testing::internal::CaptureStderr();
    EXPECT_FALSE(stone->PrepareFriends());
    Expect(testing::internal::GetCapturedStderr(), {"CUARTO_SALA", "PIEDRA", "VIGILA", "mcZona"});
    EXPECT_TRUE(Engine::GameOver);
}

TEST(RoomScripts, AreNamedAfterTheirRooms)
{
    // Names beginning with CUARTO_ or VIEJO_CUARTO_ lose their underscores and get a capital for
    // each word: CUARTO_ROOM_X gives CuartoRoomX. Others keep the underscores and just the first
    // capital, as COCINA_X gives Cocina_x.
    for (auto [room, script] : {std::pair("CUARTO_PASADIZO_CUARTOS_N", "SF_CuartoPasadizoCuartosNTasks"),
                                {"CUARTO_ROOM_X", "SF_CuartoRoomXTasks"},
                                {"OLD_CUARTO_ROOM", "SF_Old_cuarto_roomTasks"},
                                {"VIEJO_CUARTO_X", "SF_ViejoCuartoXTasks"},
                                {"COCINA_X", "SF_Cocina_xTasks"}})
        EXPECT_EQ(Engine::RoomScriptName(room), script);
}
