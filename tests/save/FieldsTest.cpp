/*
 * Checks the tables of saved fields, one table for a class, against fields.tsv: their order, the
 * value a new object has in each field, and the kinds of value a field accepts. ForEachClass pairs
 * a table with a live object of the fixture; ExpectStart reads through Get, while ExpectKept
 * writes through Set and reads back. Values are compared as the short texts that Spelled makes.
 * Rows of the file and entries of a table are matched by position, so both must stand in the same
 * order. The later tests hand wrong values to a few fields and look at what the model keeps.
 */
#include "save/Fields.h"
#include "model/Engine.h"
#include "model/SmallHouse.h"
#include "model/Voice.h"
#include "runtime/Text.h"
#include "save/Entries.h"
#include "screens/Bar.h"
#include "screens/Conversation.h"
#include <cmath>
#include <fstream>
#include <map>

using namespace SaveSerializer;

namespace {
// As fields.tsv says it: what a new object has in the field, and what the field can hold: U nothing, N a number, S a text,
// B true or false, M a clip, the letter of a class, [UF] a list of flows behind an empty entry, - only what the game works out.
struct Expected
{
    std::string name, start, kinds;
};

// The file is read on the first call and kept for the whole run. A line of three cells is a field
// of the class named last, and a line with any other number of cells is taken as a class name. An
// unknown class makes at() throw, and so does any class if the file is missing.
const std::vector<Expected> &ExpectedOf(const std::string &className)
{
    static const auto classes = [] {
        std::map<std::string, std::vector<Expected>> read;
        std::ifstream file(Main::SourceFolder + "/tests/save/fields.tsv");
        // Points into the map, whose entries stay where they are when later classes are added. It
        // is null until a class name has been read, so the file must begin with one.
        std::vector<Expected> *fields = nullptr;
        for (std::string line; std::getline(file, line);)
            if (auto cells = Text::Split(line, "\t"); cells.size() == 3)
                fields->push_back({cells[0], cells[1], cells[2]});
            else
                fields = &read[line];
        return read;
    }();
    return classes.at(className);
}

// Lists are spelled by recursion: one that holds an empty value and true gives "[U, B t]". Clips
// are told apart by name only, objects by their letter and index, so two values with the same
// spelling count as equal in these tests.
std::string Spelled(const Value &value)
{
    if (const Value::List *list = value.Items()) {
        std::vector<std::string> all;
        for (const Value &each : *list)
            all.push_back(Spelled(each));
        return "[" + Text::Join(all, ", ") + "]";
    }
    if (value.Flag())
        return value.IsTrue() ? "B t" : "B f";
    // An empty text is "S" without a blank behind it, and fields.tsv has to spell it the same way.
    if (value.Text())
        return value.Text()->empty() ? "S" : "S " + *value.Text();
    if (value.Number())
        return "N " + value.Joined();
    if (value.AsClip())
        return "M " + value.AsClip()->Name();
    const Object *object = value.AsObject();
    return object ? std::string(1, object->Letter) + " " + std::to_string(object->Index) : "U";
}

template <class T> void ExpectStart(const std::string &className, const Fields<T> &fields, T &object)
{
    // A wrong number of fields ends the check here, because the loop uses one index for both
    // lists.
    const auto &expected = ExpectedOf(className);
    ASSERT_EQ(fields.size(), expected.size()) << className;
    for (size_t i = 0; i < fields.size(); i++)
        EXPECT_EQ(Spelled(fields[i].Get(object)), expected[i].start) << className << "." << expected[i].name;
}

// The name must be one of the table's, since what find_if returns is dereferenced directly.
template <class T> const Field<T> &Named(const Fields<T> &fields, std::string_view name)
{
    return *std::find_if(fields.begin(), fields.end(), [&](const Field<T> &field) { return field.Name == name; });
}

// One of everything that a field can hold.
struct SavedFields : SmallHouse
{
    // Members are made in the order they stand here, so a line may use only what is above it: the
    // friend needs the item, the task needs the friend, and the dialog and the gesture need the
    // voice.
    Item *sequence = Engine::AddItem(nullptr, "SECUENCIA", 'D'), *stone = Engine::AddItem("mcPiedra", "PIEDRA", 'W');
    Friend *way = sequence->AddFriend("MOUSE");
    Task *task = way->AddTask("PASO", "ALIGN", "", "", "START");
    Scene *taller = Engine::AddScene("CUARTO_TALLER", Stage::Root().Child("mcCuartoTaller"), "loop_casa");
    SortRule rule{"FONDO", *sala};
    MovieCharacter girl{"mcTamsel", *jardin};
    SceneGroup group{"CASA"};
    Minigame game;
    Voice voice{"TAMSEL"};
    Dialog line{voice, "", {}, true};
    Gesture blink{voice, false};
    BlockAdmin runner{nullptr};
    Block block;
    // The fields of Engine and Inventario belong to no object; this takes the place of one, so
    // that the same templates can check them.
    NoObject none;

    SavedFields() { group.AddScene("CUARTO_SALA", "mcTamsel", true); }

    // The item comes from the caller: start values are compared on sequence, which was added
    // without a clip name, and values are written to stone, which has one. As the types differ
    // from call to call, check has to be a generic lambda.
    void ForEachClass(Item &item, auto check)
    {
        check("Item", ItemFields, item);
        check("Friend", FriendFields, *way);
        check("Task", TaskFields, *task);
        check("Scene", SceneFields, *taller);
        check("SortRule", SortRuleFields, rule);
        check("MovieCharacter", MovieCharacterFields, girl);
        check("SceneGroup", SceneGroupFields, group);
        check("Minigame", MinigameFields, game);
        check("Voice", VoiceFields, voice);
        check("Dialog", DialogFields, line);
        check("Gesture", GestureFields, blink);
        check("BlockAdmin", BlockAdminFields, runner);
        check("Block", BlockFields, block);
    }

    Value Sample(char kind)
    {
        // Built anew at each call, because the values point at members of this fixture and each
        // test has a fixture of its own. A static map would keep the pointers of the first one.
        const std::map<char, Value> samples{{'U', {}},    {'N', 3},      {'S', "PIEDRA"}, {'B', true},   {'M', sala->Movie},
                                            {'I', stone}, {'F', way},    {'T', task},     {'E', jardin}, {'L', &rule},
                                            {'O', &girl}, {'V', &voice}, {'D', &line},    {'G', &blink}, {'K', &block}};
        return samples.at(kind);
    }
    // For "[UF]" the brackets are cut off and "UF" is left, which gives a list of an empty value
    // and way. Without a bracket only the first letter counts.
    Value Sample(const std::string &kind)
    {
        if (kind[0] != '[')
            return Sample(kind[0]);
        auto list = std::make_shared<Value::List>();
        for (char each : kind.substr(1, kind.size() - 2))
            list->push_back(Sample(each));
        return list;
    }

    template <class T> void ExpectKept(const std::string &className, const Fields<T> &fields, T &object)
    {
        const auto &expected = ExpectedOf(className);
        for (size_t i = 0; i < fields.size(); i++) {
            SCOPED_TRACE(className + "." + expected[i].name);
            const Field<T> &field = fields[i];
            std::string before = Spelled(field.Get(object));
            // Writing back what was just read must change nothing, whatever the field holds at
            // this point.
            field.Set(object, field.Get(object));
            EXPECT_EQ(Spelled(field.Get(object)), before);
            if (expected[i].kinds == "-") {
                // These are the letters of Sample, one for each kind. A field that the game works
                // out has to ignore them all and still read as before.
                for (char kind : std::string("UNSBMIFTELOVDGK")) {
                    field.Set(object, Sample(kind));
                    EXPECT_EQ(Spelled(field.Get(object)), before);
                }
                continue;
            }
            // The samples follow one another in the same field without a reset: with the kinds "U
            // N" it is emptied first and then has to take 3.
            for (const std::string &kind : Text::Split(expected[i].kinds, " ")) {
                field.Set(object, Sample(kind));
                EXPECT_EQ(Spelled(field.Get(object)), Spelled(Sample(kind)));
            }
        }
    }
};
}

TEST(SavedFieldNames, StandBesideTheSavedGame)
{
    // The order of the pairs is part of the test, because the texts of the classes are joined and
    // compared as one. The first name is the one written into the saved game, the second is the
    // heading in fields.tsv.
    const std::pair<const char *, const char *> classes[] = {{"ENGINE", "Engine"},
                                                             {"INVENTARIO", "Inventario"},
                                                             {"ITEM", "Item"},
                                                             {"SORT_RULE", "SortRule"},
                                                             {"FRIEND", "Friend"},
                                                             {"SCENE", "Scene"},
                                                             {"MOVIE_CHARACTER", "MovieCharacter"},
                                                             {"VOICE", "Voice"},
                                                             {"DIALOG", "Dialog"},
                                                             {"GESTURE", "Gesture"},
                                                             {"TASK", "Task"},
                                                             {"MINI_GAME", "Minigame"},
                                                             {"SCENE_GROUP", "SceneGroup"},
                                                             {"BLOCK_ADMIN", "BlockAdmin"},
                                                             {"BLOCK", "Block"}};
    std::string text;
    size_t count = 0;
    for (const auto &[key, className] : classes) {
        std::vector<std::string> names;
        for (const Expected &field : ExpectedOf(className))
            names.push_back(field.name);
        // With the fields A and B the first class becomes "ENGINE@A|B#", and the next one follows
        // without a gap.
        text += key + ("@" + Text::Join(names, "|")) + "#";
        count += names.size();
    }
    EXPECT_EQ(WriteFieldOrder().Text, text);
    // If a field vanished from the table and from the file together, the texts would still agree;
    // the total would not.
    EXPECT_EQ(count, 474u);
}

TEST(SavedFieldsOfTheProgram, BeginAsTheGameDoes)
{
    // The fixture is not used here, since it adds items and scenes to the Engine before a test
    // begins.
    NoObject none;
    ExpectStart("Engine", EngineFields, none);
    ExpectStart("Inventario", InventarioFields, none);
}

TEST(SavedValues, EndHoweverDeepADamagedGameNestsThem)
{
    // A decoder that went one call deeper for each list, without a limit, could run out of stack
    // here. What comes back must still be a list, with one entry on its outer level.
    std::string lists = "A_%";
    for (int depth = 0; depth < 100000; depth++)
        lists += "A_&";
    EXPECT_EQ(DecodeValue(lists).Items()->size(), 1u);
}

TEST_F(SavedFields, BeginAsNewObjectsDo)
{
    ForEachClass(*sequence, [](auto &&...object) { ExpectStart(object...); });
}

TEST_F(SavedFields, KeepWhatTheyAreGiven)
{
    // Makes the boxes 0 to 27, so that the sample number 3 is the index of a box that exists.
    Inventario::Boxes.resize(28);
    ExpectKept("Engine", EngineFields, none);
    ExpectKept("Inventario", InventarioFields, none);
    ForEachClass(*stone, [this](auto &&...object) { ExpectKept(object...); });
}

TEST_F(SavedFields, StayAsTheyAreWhenASavedGameIsDamaged)
{
    const auto &state = Named(TaskFields, "State"), &position = Named(TaskFields, "Position"),
               &width = Named(TaskFields, "TargetWidth");
    state.Set(*task, 4);
    position.Set(*task, "LEFT");
    width.Set(*task, 12.5);
    // The first three are numbers that no integer can hold, so a plain conversion of them would be
    // undefined; the others are of the wrong kind. State is not set again between the rounds.
    for (const Value &wrong : {Value(1e300), Value(-1e300), Value(NAN), Value("4"), Value(true), Value(stone), Value()}) {
        state.Set(*task, wrong);
        EXPECT_EQ(task->State, 4) << Spelled(wrong);
    }
    for (const Value &wrong : {Value(4), Value(false), Value(stone)}) {
        position.Set(*task, wrong);
        EXPECT_EQ(task->Position, "LEFT") << Spelled(wrong);
    }
    width.Set(*task, "wide");
    EXPECT_EQ(task->TargetWidth, 12.5);

    // Things that this release no longer has leave no gap.
    Named(InventarioFields, "Items").Set(none, std::make_shared<Value::List>(Value::List{stone, {}, sequence, task}));
    // Of the four entries the empty one and the task are left out, and the two items keep their
    // order.
    EXPECT_EQ(Inventario::Items, (std::vector{stone, sequence}));
    // With 28 boxes the highest index is 27, so 28 names no box and turns into -1.
    Named(InventarioFields, "BoxDragged").Set(none, 28);
    EXPECT_EQ(Inventario::BoxDragged, -1);
}

TEST_F(SavedFields, LeaveEverybodyWhoTheyAreWhenASavedGameIsDamaged)
{
    Item *her = Engine::AddItem("mcTamsel", "TAMSEL", 'W');
    her->MovieCharacter = &girl;
    girl.CurrentScene = taller;
    // Wrong on purpose, like the scene's entries in the loop, but set only once: the first
    // LoadObjects has to replace it, and the second has to leave the right item alone.
    girl.CurItem = stone;
    Engine::MovieCharacters = {&girl};
    Engine::DialogRunner = &runner;
    // In the first round the item is wrong and the name is right, in the second it is the other
    // way round. Both must come out as hers, and Personaje as her clip.
    for (const auto &[item, name] : {std::pair(stone, "TAMSEL"), {her, "NADIE"}}) {
        taller->CurCharacterItem = item;
        taller->CurCharacter = name;
        Engine::LoadObjects();
        EXPECT_EQ(taller->CurCharacterItem, her);
        EXPECT_EQ(taller->CurCharacter, "TAMSEL");
        EXPECT_EQ(taller->Personaje, her->mc);
    }
    EXPECT_EQ(girl.CurItem, her);
    EXPECT_EQ(girl.CurMovie, her->mc);
}

// Lines are saved by number, and a new recording has taken that of this one.
TEST_F(SavedFields, LetAVoiceGoOnWithItsOwnLine)
{
    Voice other{"ZORVO"};
    Dialog theirs{other, "nuevo", {}, true};
    voice.AddDialog("adios", {});
    // The field is about to be given a line of another voice. The sound set here is what still
    // tells which line of its own this voice was saying.
    voice.CurSound = "adios";
    Named(VoiceFields, "CurDialog").Set(voice, &theirs);
    EXPECT_EQ(voice.CurDialog, voice.Dialogs[0]);
}
