#include "Program.h"
#include "Tell.h"
#include "interaction/Buttons.h"
#include "model/InputRules.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "screens/Bar.h"
#include "tasks/Scheduler.h"
#include <algorithm>
#include <random>

// Somebody taps wherever they like, in each room, with all kinds of things in the bar. Whatever that starts comes to its end.
namespace {
struct WildTaps : testing::Test
{
    Program program;
    std::mt19937 random;

    int Below(size_t most) { return int(random() % most); }

    // Often where something is.
    Point Somewhere()
    {
        const Scene &room = *Engine::curScene;
        const Clip *wanted = nullptr;
        if (const int choice = Below(4); choice == 0)
            wanted = Inventario::Boxes[Below(5)].Movie;
        else if (choice < 3)
            wanted = room.Items[Below(room.Items.size())]->mc;
        if (wanted && wanted->Visible())
            return Geometry::Bounds(*wanted, Stage::Top()).Centre();
        return {double(Below(size_t(Stage::Width))), double(Below(size_t(Stage::Height)))};
    }
    static void Tap(Point place)
    {
        Stage::MovePointer(place);
        if (Engine::IsPressed(Stage::Root().Child("mcSetupGame")))
            return;
        Stage::Press(place);
        Program::Wait(1);
        Stage::Release(place);
        Program::Wait(1);
    }

    void Enter(Scene &room)
    {
        Engine::SetAllMouseBlocks(false); // the rules of the last room
        Engine::StartFlow(&Tell(*Engine::curScene->MouseItem, "ENTRA_" + room.Name.Text(), {GoTo(room.Name)}));
        ComeToRest();
        const std::string sequences = "DELAY_" + room.Name.Text();
        Engine::StartFlow(Engine::FindItemByID(sequences)->GetFriend(sequences + "_INTRO")); // some have none
        ComeToRest();
        for (const Item *item : room.Items)
            if (const Clip *entry = item->mc ? item->mc->Child("mcTarget") : nullptr;
                entry && room.Personaje && item->mc->Name().starts_with("mcFlecha")) {
                const Point place = Geometry::Convert({}, *entry, *room.Movie);
                room.Personaje->SetX(place.x);
                room.Personaje->SetY(place.y);
                break;
            }
        Inventario::RemoveAllItems();
        for (int things = 0; things < 5; things++)
            if (Item *item = Engine::Items[Below(Engine::Items.size())]; item->mc && item->mc->HasLabel("Inventory"))
                Inventario::AddItem(*item);
    }

    // What waits for the player gets an answer.
    static void ComeToRest()
    {
        constexpr int patience = 5000;
        const Clip &root = Stage::Root();
        auto isCounting = [](const Task *watcher) { return watcher->TimerState == "E" && watcher->TimerCounter > 0; };
        auto rests = [&] {
            const auto &watchers = Engine::curScene->EventTasks;
            return Engine::GameState == Engine::GAME_STATE_PLAYING && !Engine::curFlowFriend && !Engine::FriendToLunch &&
                   Engine::FreeFlows.empty() && std::none_of(watchers.begin(), watchers.end(), isCounting);
        };
        for (int frame = 0; !rests(); frame++) {
            ASSERT_FALSE(Engine::GameOver);
            ASSERT_LT(frame, patience) << Engine::curScene->Name.Text();
            Program::Wait(1);
            for (auto [screen, button] : {std::pair("mcPerdiste", "mcCerrar"),
                                          {"mcScreen", "mcCloseScreen"},
                                          {"mcDialogWindow", "mcOption1Button"},
                                          {"mcMenuScene", "mcTouchEye"},
                                          {"mcMenuInv", "mcOpcion1"},
                                          {"mcIntroHint", "mcVolver"},
                                          {"mcViewHint", "mcAux"},
                                          {"mcNoInternet", "mcVolver"},
                                          {"mcTestAd", "mcClose"}})
                if (root.Shows(screen) && root.Child(screen)->Shows(button))
                    Tap(Geometry::Bounds(*root.Child(screen)->Child(button), Stage::Top()).Centre());
        }
    }
};
}

TEST_F(WildTaps, LeadNowhereBad)
{
    constexpr int all = 10000;
    const int seed = GTEST_FLAG_GET(random_seed);
    std::cout << "seed " << seed << " (GTEST_RANDOM_SEED)\n";
    program.Start();
    Program::Play("CUARTO_FACHADA_ABUELA");
    for (Scene *room : std::vector(Engine::Scenes)) {
        SCOPED_TRACE(room->Name.Text());
        random.seed(unsigned(seed + room->Index)); // what changes in one room does not change the taps in the others
        Enter(*room);
        if (HasFatalFailure())
            return;
        for (int taps = 0; taps < all / int(Engine::Scenes.size()); taps++) {
            Tap(Somewhere());
            if (Below(4) == 0)
                Program::Wait(Below(60));
        }
        ComeToRest();
        if (HasFatalFailure())
            return;
        const Clip *her = Engine::curScene->Personaje;
        EXPECT_TRUE(!her || !her->Visible() || !Engine::curScene->IsCellBlocked({her->X(), her->Y()}))
            << "she is locked in: " << Engine::curScene->Name.Text() << " " << her->X() << " " << her->Y();
    }
}
