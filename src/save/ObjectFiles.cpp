/*
 * Writes the game's objects into named texts of records and later puts those records back into
 * objects that have already been built. An Entry joins the name of such a text, the mark behind
 * the number and the field table, so that saving and loading can't differ in them. Loading finds
 * an object by its number and passes over a record that has none; voices go by their place
 * instead. LoadGame calls LoadEngine, LoadItems, LoadObjects and LoadPuzzles in this order, and
 * LoadObjects ends with the links between people and rooms, which need the records before them.
 */
#include "model/Engine.h"
#include "model/PlayingClips.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "model/Voice.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "save/Entries.h"
#include "save/Fields.h"
#include "screens/Conversation.h"
#include "tasks/Scheduler.h"

// Everything that the game knows, a record for each thing: its number, a mark, its fields, "#@&".

using namespace Engine;
using namespace SaveSerializer;

namespace {
template <class T> struct Entry
{
    std::string_view Name, AfterNumber;
    // Only bound here and first read when something is saved or loaded, so it doesn't matter which
    // file's constants are set up first.
    const SaveSerializer::Fields<T> &Fields;

    // The brackets make every += append to text itself. Item 12 begins with "12|_|I|_|", task 12
    // with "12%&%".
    void Add(std::string &text, T &object) const
    {
        (((text += std::to_string(object.Index)) += AfterNumber) += SaveRecord(Fields, object)) += RecordEnd;
    }
    // The list may be empty, which saves an empty text, but it may not hold a null.
    void Save(const std::vector<T *> &objects) const
    {
        std::string text;
        for (T *object : objects)
            Add(text, *object);
        SaveObjectFile(Name, text);
    }
    T *Read(std::string_view record) const
    {
        const SavedRecord saved = ReadRecord(T::SavedLetter, record, AfterNumber);
        if (!saved.Of)
            return nullptr;
        // The cast isn't checked: it relies on SavedLetter having led to an object of this type.
        T &object = static_cast<T &>(*saved.Of);
        LoadRecord(Fields, saved.Text, object);
        return &object;
    }
    void Load() const
    {
        for (const std::string &record : Text::Split(LoadObjectFile(Name), RecordEnd))
            Read(record);
    }
};
// The marks are part of the saved format. Changing one makes the records of existing saves
// unreadable.
const Entry<Item> items{"Items.txt", "|_|I|_|", ItemFields};
const Entry<Scene> scenes{RoomRecords, AfterRoomNumber, SceneFields};
const Entry<MovieCharacter> characters{"MovieCharacters.txt", "|_|O|_|", MovieCharacterFields};
const Entry<SceneGroup> groups{"SceneGroups.txt", "|_|Z|_|", SceneGroupFields};
const Entry<SortRule> rules{"SortRules.txt", "|_|L|_|", SortRuleFields};
const Entry<Friend> friends{"Friends.txt", "%&%", FriendFields};
const Entry<Task> tasks{"Tasks.txt", "%&%", TaskFields};
const Entry<Block> blocks{"Blocks.txt", "|_|K|_|", BlockFields};
const Entry<Minigame> games{"Minigames.txt", "%&%", MinigameFields};

std::vector<Block *> Blocks()
{
    // The blocks are held by value, while Save wants pointers. These are good only until
    // DialogRunner->Blocks changes.
    std::vector<Block *> all;
    for (Block &block : DialogRunner->Blocks)
        all.push_back(&block);
    return all;
}

// Of ways and tasks only those in play: the others are as the rooms have made them.
std::vector<Friend *> FlowsInPlay()
{
    // A copy, because the current flow is put in front and FreeFlows itself must stay as it is.
    std::vector<Friend *> flows = FreeFlows;
    if (curFlowFriend)
        flows.insert(flows.begin(), curFlowFriend);
    return flows;
}

// From all rooms, not only the one on show.
std::vector<Task *> Watchers()
{
    std::vector<Task *> watchers;
    for (const Scene *scene : Scenes)
        watchers.insert(watchers.end(), scene->EventTasks.begin(), scene->EventTasks.end());
    return watchers;
}
}

void Engine::SaveEngine()
{
    CaptureTimerPanels();
    NoObject none;
    SaveObjectFile("Engine.txt", SaveRecord(EngineFields, none));
    SaveObjectFile("Inventario.txt", SaveRecord(InventarioFields, none));
    // Saved here, but read back by LoadObjects and not by LoadEngine.
    groups.Save(SceneGroups);
}

void Engine::LoadEngine()
{
    NoObject none;
    LoadRecord(EngineFields, LoadObjectFile("Engine.txt"), none);
    LoadRecord(InventarioFields, LoadObjectFile("Inventario.txt"), none);
}

// --- items

bool Engine::SaveItems()
{
    // The buffer is one of the item's fields, so it has to be encoded before Add writes the
    // record; afterwards the save would hold the older one.
    return SaveRecords(items.Name, Items, [](std::string &text, Item &item) {
        if (item.PerformBaseCache && item.BaseCached)
            item.ZipBaseCacheBuffer = item.EncodeBaseCache();
        items.Add(text, item);
    });
}

bool Engine::LoadItems()
{
    return ForEachRecord(items.Name, RecordEnd, [](std::string_view record) {
        Item *item = items.Read(record);
        if (!item)
            return;
        // Looked at only after the record has been read. With mcFront on frame 1, or without it,
        // no line is built.
        const Clip *front = item->mc ? item->mc->Child("mcFront") : nullptr;
        if (front && front->Frame() != 1)
            item->BuildFrontLine();
        // The two flags and the buffer have just come from the record, so this can't move above
        // Read.
        if (item->Scene && item->PerformBaseCache && item->BaseCached)
            item->DecodeBaseCache(item->ZipBaseCacheBuffer);
    });
}

// --- the others

static void SaveWalkingCharacters()
{
    std::string text;
    for (const MovieCharacter *character : WalkingMovieCharacters)
        (text += std::to_string(character->Index)) += RecordEnd;
    SaveObjectFile("WalkingMovieCharacters.txt", text);
}

static void LoadWalkingCharacters()
{
    // Otherwise those who walk in the newly built game would go on beside the saved ones.
    WalkingMovieCharacters.clear();
    for (const std::string &record : Text::Split(LoadObjectFile("WalkingMovieCharacters.txt"), RecordEnd))
        if (Object *walking = ReadRecord(MovieCharacter::SavedLetter, record, RecordEnd).Of)
            AddWalkingCharacter(static_cast<MovieCharacter &>(*walking));
}

// Voices have no numbers: they keep their order.
static void SaveVoices()
{
    std::string text;
    for (Voice *voice : Voices)
        (text += SaveRecord(VoiceFields, *voice)) += RecordEnd;
    SaveObjectFile("Voices.txt", text);
}

static void LoadVoices()
{
    const auto records = Text::Split(LoadObjectFile("Voices.txt"), RecordEnd);
    // The shorter of the two lists decides: voices beyond the records keep their state, and
    // records beyond the voices are left out.
    for (size_t i = 0; i < std::min(records.size(), Voices.size()); i++)
        LoadRecord(VoiceFields, records[i], *Voices[i]);
}

// The box in which a text appears letter by letter.
static void SaveXFiles()
{
    const Clip *box = Stage::Root().Child("mcXFiles");
    const Clip *field = box ? box->Child("txtTexto1") : nullptr;
    // HOLA in a visible box gives "HOLA", the end mark and "1". Without a box the text is empty
    // and the last part "0".
    SaveObjectFile("xFiles.txt",
                   (field ? field->FieldText() : "") + std::string(RecordEnd) + (box && box->Visible() ? "1" : "0"));
}

static void LoadXFiles()
{
    Clip *box = Stage::Root().Child("mcXFiles");
    if (!box)
        return;
    auto parts = Text::Split(LoadObjectFile("xFiles.txt"), RecordEnd);
    // A missing or damaged text may give fewer parts. The added ones are empty, which hides the
    // box.
    parts.resize(2);
    box->SetVisible(parts[1] == "1");
    if (Clip *field = box->Child("txtTexto1"))
        field->SetText(parts[0]);
}

void Engine::SaveObjects()
{
    characters.Save(MovieCharacters);
    SaveWalkingCharacters();
    scenes.Save(Scenes);

    auto flows = FlowsInPlay();
    std::vector<Task *> steps;
    for (const Friend *flow : flows)
        steps.insert(steps.end(), flow->Tasks.begin(), flow->Tasks.end());
    // Watchers needn't belong to a flow in play, so each is added together with its ParentFriend,
    // which may not be null. This has to happen before friends and tasks are saved.
    for (Task *watcher : Watchers()) {
        flows.push_back(watcher->ParentFriend);
        steps.push_back(watcher);
    }
    friends.Save(flows);
    SaveVoices();
    rules.Save(SortRules);
    tasks.Save(steps);
    SaveObjectFile("BlockAdmin.txt", SaveRecord(BlockAdminFields, *DialogRunner));
    SaveXFiles();
    blocks.Save(Blocks());
    games.Save(Minigames);
}

// Whatever a damaged game says, somebody is the person of that name in their room, and whoever leads a room stands in it.
static void FindPeople()
{
    for (MovieCharacter *character : MovieCharacters) {
        const Scene *room = character->CurrentScene;
        character->CurItem = room ? room->FindItemByMovieName(character->MovieName.Text()) : nullptr;
        character->CurMovie = character->CurItem ? character->CurItem->mc : nullptr;
    }
    for (Scene *room : Scenes) {
        const auto canLead = [&](const Item *item) { return item && item->Scene == room && item->mc && item->MovieCharacter; };
        Item *const named = room->CurCharacter ? FindItemByID(room->CurCharacter->Text()) : nullptr;
        Item *&led = room->CurCharacterItem;
        // The saved item comes first, then the one with the saved name, else nobody. An item that
        // now stands in another room fails the test, and the name gets its turn.
        led = canLead(led) ? led : canLead(named) ? named : nullptr;
        room->CurCharacter = led ? std::optional(led->ID) : std::nullopt;
        room->Personaje = led ? led->mc : nullptr;
    }
}

void Engine::LoadObjects()
{
    characters.Load();
    LoadWalkingCharacters();
    scenes.Load();
    groups.Load();
    friends.Load();
    rules.Load();
    tasks.Load();
    LoadRecord(BlockAdminFields, LoadObjectFile("BlockAdmin.txt"), *DialogRunner);
    blocks.Load();
    games.Load();
    LoadVoices();
    LoadXFiles();
    // Last, because it needs the rooms of the characters and the leaders of the scenes as they
    // were saved.
    FindPeople();
}

// --- puzzles keep their own state, in a text of their own

void Engine::SavePuzzles()
{
    for (const SaveHook &hook : SaveHooks)
        SaveObjectFile(hook.Name.Text() + "_cd.txt", hook.Save());
    // A minigame that answers with anything but a text has nothing saved for it.
    for (const Minigame *game : Minigames)
        if (const Value state = Names::Call(*game->Movie, "Save"); state.Text())
            SaveObjectFile(game->Name.Text() + "_mg.txt", *state.Text());
}

// Without a text a puzzle stays as it begins; but what tells its solution may have been loaded, and has to be told anew.
void Engine::LoadPuzzles()
{
    // A hook is called even with an empty text, whereas a minigame below is called only when there
    // is one.
    for (const SaveHook &hook : SaveHooks)
        hook.Load(LoadObjectFile(hook.Name.Text() + "_cd.txt"));
    for (const Minigame *game : Minigames)
        if (const std::string state = LoadObjectFile(game->Name.Text() + "_mg.txt"); !state.empty())
            Names::Call(*game->Movie, "Load", {state});
}
