/*
 * Swaps the animals of two chosen hedges and adds the winning action once all eight places match
 * the drawn plan; an animal is told by its clip's frame.
 */
#include "clips/Hedges.h"
#include "clips/Puzzle.h"
#include "model/Flags.h"
#include "model/Item.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "runtime/System.h"

namespace {
size_t plan; // counted from 0

// Its frame tells the animal: the first one is a bush that nobody has clipped.
Clip *AnimalOf(const char *chosen)
{
    Item *hedge = Engine::FindItemByID(Engine::GetVar(chosen).value_or(""));
    return hedge && hedge->mc ? hedge->mc->Child("mcGraph") : nullptr;
}

bool StandsAsPlanned(Clip &garden)
{
    // Plan digits are one less than frames: for 85637421, place 1 must stand on frame 9. The
    // garden must hold all eight animals with their mcGraph.
    for (int place = 1; place <= 8; place++)
        if (garden.Child("mcAnimal" + std::to_string(place))->Child("mcGraph")->Frame() - 1 !=
            Hedges::Plans[plan][place - 1] - '0')
            return false;
    return true;
}

void Swap(Clip &garden)
{
    Clip *one = AnimalOf("PRIMER_ANIMAL"), *other = AnimalOf("SEGUNDO_ANIMAL");
    if (!one || !other)
        return;
    // Kept before the first clip moves, or both would end on the same animal.
    int animal = one->Frame();
    one->GoToAndStop(other->Frame());
    other->GoToAndStop(animal);
    if (StandsAsPlanned(garden))
        Engine::AddAction("GANO_JARDIN");
}
}

void Hedges::Start(Clip &garden)
{
    Puzzle::AddFunctions(garden, {{"IntercambiaAnimal", [&garden] { Swap(garden); }}});
    std::vector<std::string> records;
    for (std::string_view one : Hedges::Plans)
        records.push_back(std::string(one) + Puzzle::BetweenFields + std::to_string(records.size() + 1));
    Puzzle::DrawSolution(plan, records, "JARDIN", "SOLUCION_CANGUROS_INDEX");
    if (Main::TestVersion && !System::IsSeeded()) { // testers know the last one by heart
        // DrawSolution has already told the clue of the plan drawn by lot, so the variable must
        // follow: index 3 is told as 4.
        plan = Hedges::Plans.size() - 1;
        Engine::SetVar("SOLUCION_CANGUROS_INDEX", std::to_string(Hedges::Plans.size()));
    }
}
