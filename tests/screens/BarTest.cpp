#include "screens/Bar.h"
#include "Program.h"
#include "interaction/Combination.h"
#include "interaction/InputRules.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "screens/BarMenu.h"
#include "tasks/Scheduler.h"
#include "tasks/Task.h"
#include <algorithm>

using namespace Engine;

// At the rabbit hole with a stone, a stool and the rabbit in the bar. All that happens comes from taps.
struct Bar : testing::Test
{
    Program program;
    Item *stone = nullptr, *stool = nullptr, *rabbit = nullptr, *hole = nullptr;

    void SetUp() override
    {
        Program::Open("es", program.folder.path);
        Program::Play("CUARTO_HUECO_CONEJO");
        stone = FindItemByID("PIEDRA2");
        stool = FindItemByID("BANCO_INV");
        rabbit = FindItemByID("CONEJO_INV");
        hole = FindItemByID("AUX_HUECO_CONEJO");
        Program::Wait(5);
        Inventario::RemoveAllItems();
        for (Item *item : {rabbit, stool, stone})
            Inventario::AddItem(*item);
    }

    // What happens when one is used on the other: a flag tells it.
    static Friend &Answer(Item &target, std::string_view used, Word begins, std::string_view flag)
    {
        Friend *way = target.AddFriend(used);
        way->AddTask("HECHO", "ACTION", "ADD", flag, begins);
        target.LinkFriends();
        EXPECT_TRUE(way->PrepareTasks());
        return *way;
    }

    static void Tap(const Item &item)
    {
        for (const Inventario::Box &box : Inventario::Boxes)
            if (box.Item == &item)
                return TapAt(*box.Movie->Child("mcFondo"));
        TapAt(*item.mc->Child("mcDrag"));
    }
    static void TapAt(const Clip &clip) { TapAt(Geometry::Bounds(clip, Stage::Top()).Centre()); }
    static void TapAt(Point place)
    {
        Stage::Press(place);
        Program::Wait(3);
        Stage::Release(place);
        Program::Wait(4);
    }
    static std::string Shown()
    {
        std::string names;
        for (const Inventario::Box &box : Inventario::Boxes)
            if (box.Item)
                names += box.Item->ID.Text() + (box.Item == Inventario::ItemDragged ? "! " : " ");
        return names;
    }
};

TEST_F(Bar, ShowsTheNewestFirst)
{
    EXPECT_EQ(Shown(), "PIEDRA2 BANCO_INV CONEJO_INV ");
    Inventario::RemoveItem(*stool);
    EXPECT_EQ(Shown(), "PIEDRA2 CONEJO_INV ");
    Inventario::AddItem(*stool);
    Inventario::AddItem(*rabbit);
    EXPECT_EQ(Shown(), "CONEJO_INV BANCO_INV PIEDRA2 ");
    EXPECT_EQ(std::count(Inventario::Items.begin(), Inventario::Items.end(), rabbit), 1);

    Tap(*stone);
    Inventario::AddItem(*stool); // the chosen thing moves on: it is let go
    EXPECT_EQ(Shown(), "BANCO_INV CONEJO_INV PIEDRA2! ");
    Inventario::RemoveItem(*rabbit);
    EXPECT_EQ(Shown(), "BANCO_INV PIEDRA2 ");

    Inventario::DisplayOwner = true;
    stone->Owner = "mcZorvo";
    Inventario::ShowItems();
    EXPECT_EQ(Shown(), "BANCO_INV ");
}

TEST_F(Bar, ATapChoosesAndAnotherLetsGo)
{
    Tap(*stone);
    EXPECT_EQ(Shown(), "PIEDRA2! BANCO_INV CONEJO_INV ");
    Tap(*stool); // nothing comes of the two: it is chosen instead
    EXPECT_EQ(Shown(), "PIEDRA2 BANCO_INV! CONEJO_INV ");
    Tap(*stool);
    EXPECT_EQ(Shown(), "PIEDRA2 BANCO_INV CONEJO_INV ");

    Clip &her = *curScene->Personaje;
    const Point door = Geometry::Convert({}, Program::At("mcCuartoHuecoConejo.mcFlechaDerecha.mcTarget"), *her.Parent());
    her.SetX(door.x);
    her.SetY(door.y);
    Tap(*stone);
    TapAt({500, 330}); // she does not walk there
    Program::Wait(10);
    EXPECT_EQ(Shown(), "PIEDRA2 BANCO_INV CONEJO_INV ");
    EXPECT_EQ(her.X(), door.x);
    TapAt({500, 330});
    Program::Wait(10);
    EXPECT_NE(her.X(), door.x);
}

TEST_F(Bar, ThingsWorkOnEachOtherWhicheverIsChosenFirst)
{
    Friend &way = Answer(*stool, "PIEDRA2", "START_INV", "HECHO");
    for (auto [first, second] : {std::pair(stone, stool), {stool, stone}}) {
        RemoveAction("HECHO");
        Tap(*first);
        Tap(*second);
        EXPECT_TRUE(HasAction("HECHO")) << first->ID.Text();
        EXPECT_EQ(way.DragItem, stone);
        EXPECT_EQ(way.TargetItem, stool);
        Program::Wait(3);
        EXPECT_EQ(Shown(), "PIEDRA2 BANCO_INV CONEJO_INV "); // the end of that tap chose nothing
    }
    Tap(*rabbit); // and the next tap counts again
    EXPECT_EQ(Inventario::ItemDragged, rabbit);
}

TEST_F(Bar, AThingWorksOnTheRoom)
{
    Answer(*hole, "PIEDRA2", "START", "HECHO");
    Tap(*stool);
    Tap(*hole);
    EXPECT_FALSE(curFlowFriend); // it is no tap on the hole either
    EXPECT_FALSE(HasAction("HECHO"));

    SceneDragBlocked = true;
    Tap(*stone);
    Tap(*hole);
    EXPECT_FALSE(HasAction("HECHO"));
    EnabledSceneDragItems = "AUX_HUECO_CONEJO";
    Tap(*stone);
    Tap(*hole);
    EXPECT_TRUE(HasAction("HECHO"));
}

TEST_F(Bar, AThingMayHaveAMenuOfItsOwn)
{
    Friend *way = stone->AddFriend("INVENTORY");
    Task &menu = *way->AddTask("MENU", "MENU_INVENTORY", "", "", "START_INV");
    menu.AddMenuOption("Mirar", "MIRA");
    menu.AddMenuOption("Agarrar", "DRAG_ACTION");
    way->AddTask("MIRA", "ACTION", "ADD", "MIRO", "");
    stone->LinkFriends();

    Tap(*stone);
    ASSERT_EQ(BarMenu::Opener, &menu);
    const Clip &clip = Program::At("mcMenuInv");
    EXPECT_LE(Geometry::Bounds(*clip.Child("mcFondo"), Stage::Top()).bottom, Stage::Height);
    TapAt({400, 100}); // beside it: that closes it, and no more
    EXPECT_FALSE(BarMenu::Opener);
    EXPECT_FALSE(curFlowFriend);

    Tap(*stone);
    TapAt(*clip.Child("mcOpcion1"));
    EXPECT_TRUE(HasAction("MIRO"));
    EXPECT_FALSE(clip.Visible());
    Program::Wait(3);
    Tap(*stone);
    TapAt(*clip.Child("mcOpcion2"));
    EXPECT_EQ(Inventario::ItemDragged, stone);
}

TEST_F(Bar, RulesHoldForWhatMayBeChosen)
{
    NotDraggableItems = "PIEDRA2;CONEJO_INV";
    Tap(*stone);
    EXPECT_FALSE(Inventario::ItemDragged);
    Tap(*stool);
    EXPECT_EQ(Inventario::ItemDragged, stool);
    InventoryBlocked = true;
    DraggableItems = "PIEDRA2";
    ApplyInventoryBlock();
    EXPECT_FALSE(Inventario::ItemDragged);
    Tap(*stool);
    EXPECT_FALSE(Inventario::ItemDragged);
    Tap(*stone);
    EXPECT_EQ(Inventario::ItemDragged, stone);
}
