#pragma once
#include "SmallHouse.h"

// One more room, with a floor of 10 by 5 cells and things to stand behind.
struct Workshop : SmallHouse
{
    Scene *taller = Engine::AddScene("CUARTO_TALLER", Stage::Root().Child("mcCuartoTaller"), "");
    Item *table = Engine::AddItem("mcMesa", "MESA", 'W'), *chair = Engine::AddItem("mcSilla", "SILLA", 'W'),
         *lamp = Engine::AddItem("mcLampara", "LAMPARA", 'W'), *bucket = Engine::AddItem("mcCubo", "CUBO", 'W'),
         *girl = Engine::AddItem("mcTamsel", "TAMSEL", 'W'), *cat = Engine::AddItem("mcGato", "GATO", 'W');

    Workshop()
    {
        taller->CollectBoundsItems();
        taller->CollectSortItems();
        EXPECT_TRUE(taller->UpdateAllBounds());
    }
    static void Place(Item &item, double x, double y)
    {
        item.mc->SetX(x);
        item.mc->SetY(y);
        item.UpdateBounds();
    }
    // What lies in the room above its backdrop, the topmost first.
    std::string Order(std::initializer_list<const Item *> items) const
    {
        std::string names;
        for (int i = taller->Movie->ChildCount() - 1; i >= 0; i--)
            for (const Item *item : items)
                if (item->mc == taller->Movie->ChildAt(i))
                    names += (names.empty() ? "" : " ") + item->ID.Text();
        return names;
    }
};
