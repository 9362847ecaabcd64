/*
 * Works through a table of loading stages, spread over frames so that the program keeps drawing.
 * ProcessLoadingStage picks up at LoadingStage, which outlives the call, and runs stages until one
 * is unfinished, the time slice is used up or the game is over. Stages that are done in a single
 * call are wrapped in Once, the others report by themselves whether they have finished.
 */
#include "engine/Loader.h"
#include "interaction/Walking.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Flags.h"
#include "model/Floors.h"
#include "model/FrameRate.h"
#include "model/InputRules.h"
#include "model/Main.h"
#include "model/MovieCharacter.h"
#include "model/Registries.h"
#include "model/RoomScripts.h"
#include "model/Slices.h"
#include "rooms/Rooms.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "save/SaveState.h"
#include "screens/Bar.h"
#include "screens/BarMenu.h"
#include "screens/Conversation.h"
#include "screens/SceneMenu.h"

// --- what the stages do

static void RegisterRooms()
{
    // This rate holds for loading; BeginPlay goes back to InitialFrameRate.
    if (System::IsWindows() && Main::IsForDevelopers())
        Engine::SetFrameRate(350);
    Main::RegisterScenes();
}

static void EnterStartRoom()
{
    Engine::curScene = Engine::FindScene(Engine::StartSceneName);
    if (!Engine::curScene)
        Engine::StopEngine("the heroine cannot begin in " + Main::StartRoom + ": there is no such room");
    // If several characters are marked as StartCharacter, the last in the list wins.
    for (MovieCharacter *character : Engine::MovieCharacters)
        if (character->StartCharacter) // from a room without a clip of hers she comes along, too
            Engine::LastActiveMovieChar = character;
}

static bool PrepareFriends()
{
    // The result goes straight to the stage loop, where false brings the same stage back in the
    // next frame. The walk must then resume, not start over, or talkers would enter TalkingItems
    // twice.
    return Engine::ForEachInSlices(Engine::Items, [](Item &item) {
        if (item.IsTalker) {
            Engine::TalkingItems.push_back(&item);
            Clip *graph = item.Graph();
            if (Clip *head = graph ? graph->Child("mcCabeza") : nullptr) {
                head->GoToAndStop("Normal");
                graph->Set("Expresion", "Normal");
            }
        }
        item.PrepareFriends();
    });
}

static void CheckDuplicateShapes()
{
    if (Main::TestVersion)
        for (const Scene *scene : Engine::Scenes)
            if (scene->CheckDuplicateShapes())
                return Engine::StopEngine(scene->Name.Text() + ": two plain shapes have one size, saved games would mix them up");
}

static void PrepareScreens()
{
    Engine::MouseBlocked = true; // until play begins
    Conversation::Prepare();
    SceneMenu::Prepare();
    BarMenu::Prepare();
    if (Main::isLocal)
        Engine::AddAction("LOCAL_MODE");
}

// --- the stages

namespace {
using Engine::Once;

struct LoadingStep
{
    bool (*Run)();           // false: it goes on in the next frame
    bool MayEndFrame = true; // the next one waits for the next frame when the time of this one is up
};

// The array has LastLoadingStage entries, so a new stage needs that constant raised as well.
// Raised without a new line here, it would leave a null Run at the end, and calling that crashes.
const LoadingStep steps[Engine::LastLoadingStage] = {
    {Once<RegisterRooms>, false},
    {Engine::LoadRoomScripts, false},
    {Engine::LinkFriends, false},
    {Engine::InitItemFrames},
    {Once<Engine::CollectEventScenes>},
    {Once<Main::SetUpCharacters>},
    {Once<Engine::AssignStartScenes>},
    {Once<Engine::BindMovieCharacters>},
    {Engine::InitSceneGrids, false},
    {Once<Engine::LoadTerrainMaps>},
    {Once<Engine::LoadObstacleFootprints>},
    {Once<EnterStartRoom>},
    {Once<Engine::RefreshSceneConditionalParts>},
    {Once<Inventario::Prepare>},
    {Engine::InitFriendCounters},
    {PrepareFriends},
    {Once<CheckDuplicateShapes>},
    {Once<PrepareScreens>},
    {Engine::RehearseSave},
};
}

void Engine::ProcessLoadingStage()
{
    StartSlice();
    while (LoadingStage <= LastLoadingStage) {
        const LoadingStep &step = steps[LoadingStage - 1];
        // LoadingStage stays as it is here, so an unfinished stage is run again by the next call.
        if (!step.Run() || GameOver)
            return;
        LoadingStage++;
        // Stages count from 1, the table from 0. If time is up after stage 4, InitItemFrames,
        // LoadingStage is 5 and the next call begins with steps[4], CollectEventScenes. After
        // stage 1 the loop goes on at once, however long that took.
        if (step.MayEndFrame && SliceExpired())
            return;
    }
}
