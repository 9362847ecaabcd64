/*
 * Measures things and characters in the coordinates of their room's Movie and decides whether a
 * character stands in front of a thing. BuildFrontLine collects the parts of mcFront and has
 * ComputeFrontLine reduce them to limits and a sloping line. IsInFrontOf reads these together with
 * Bounds, so both must be up to date before it is asked. The last part turns the cached floor
 * cells into text and back.
 */
#include "model/FatalStop.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "model/SortRule.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Text.h"
#include "tasks/Scheduler.h"
#include <algorithm>
#include <charconv>

static Rect InRoom(const Item &item, const Clip &part)
{
    return Geometry::Bounds(part, *item.Scene->Movie);
}

Clip *Item::Block() const
{
    // Looks for the name, not just a child: Scene::CollectSortItems may have stored the graph
    // under it.
    return mc ? Names::Find(*mc, "mcBlock").AsClip() : nullptr;
}

// A character is measured by its mcBlock, a thing by its graph. A character without mcBlock keeps
// its old Bounds and the answer is still true; a thing without a graph stops the engine.
bool Item::UpdateBounds()
{
    if (IsCharacter) {
        if (const Clip *block = mc->Child("mcBlock"))
            Bounds = InRoom(*this, *block);
        else // it shows a frame on which nobody can tell where it stands
            Engine::StopFlows();
        return true;
    }
    const Clip *graph = Graph();
    if (graph)
        Bounds = InRoom(*this, *graph);
    else
        Engine::StopEngine(Where() + ": the item has no mcGraph to measure");
    return graph;
}

void Item::BuildFrontLine()
{
    FrontParts.clear();
    Clip *front = mc ? mc->Child("mcFront") : nullptr;
    if (!front)
        return;
    // An only child makes mcFront itself the single part; otherwise each child clip is one and
    // other drawings are left out.
    if (front->ChildCount() == 1)
        FrontParts.push_back(front);
    else
        std::copy_if(front->Children().begin(), front->Children().end(), std::back_inserter(FrontParts),
                     [](const Clip *child) { return child->GetKind() == Clip::Kind::Clip; });
    if (FrontParts.size() > 1) {
        HasFrontCompuesto = Scene->HasComplexFronts = true;
        if (SortRule)
            SortRule->HasFrontCompuesto = true;
    }
    ComputeFrontLine();
}

// Fits a least squares line through the lower right corners. Corners at (100, 200) and (200, 250)
// give a spread of 5000, Front_m 0.5 and Front_b 150. A single part gets limits but no new line,
// as IsInFrontOf then needs only Front_yMin.
void Item::ComputeFrontLine()
{
    if (FrontParts.empty())
        return;
    Front_xMin = Front_yMin = 10000;
    Front_xMax = Front_yMax = -10000;
    double sumX = 0, sumY = 0, sumXY = 0, sumXX = 0;
    for (const Clip *part : FrontParts) {
        Rect box = InRoom(*this, *part);
        sumX += box.right;
        sumY += box.bottom;
        sumXY += box.right * box.bottom;
        sumXX += box.right * box.right;
        if (box.left < Front_xMin)
            Front_xMin = box.left, Front_yxMin = box.top;
        if (box.right > Front_xMax)
            Front_xMax = box.right, Front_yxMax = box.top;
        Front_yMin = std::min(Front_yMin, box.top);
        Front_yMax = std::max(Front_yMax, box.bottom);
    }
    double count = double(FrontParts.size());
    if (count == 1)
        return;
    // The line that lies nearest to the lower right corners of all parts.
    double spread = sumXX - sumX * sumX / count;
    // With equal right edges the spread is zero and cannot be divided by.
    if (spread > 1e-6) {
        Front_m = (sumXY - sumX * sumY / count) / spread;
        Front_b = sumY / count - Front_m * sumX / count;
    } else { // they lie one above the other: in front is only what is below them all
        Front_m = 0;
        Front_b = Front_yMax;
    }
    ComplexFront_Type = Front_m < 0 ? "SLASH" : "BACK_SLASH";
}

bool Item::IsInFrontOf(Clip &block, const Rect &blockRect, bool strict)
{
    if (FrontAlias) {
        if (!FrontAliasItem)
            Engine::StopEngine(Where() + ": there is no item " + FrontAlias->Text() + " for its front");
        return FrontAliasItem && FrontAliasItem->IsInFrontOf(block, blockRect);
    }
    // With one part the lower edge of the character's box decides: from Front_yMin downwards it is
    // in front. Without parts nobody is.
    if (FrontParts.size() <= 1)
        return !FrontParts.empty() && blockRect.bottom >= Front_yMin;

    const Clip *base = mc->Child("mcBase");
    Rect baseBox = base ? InRoom(*this, *base) : Rect();
    if (blockRect.bottom > Bounds.bottom && !(base && blockRect.bottom <= baseBox.bottom))
        return true;
    std::vector<Rect> fronts;
    for (const Clip *part : FrontParts)
        fronts.push_back(InRoom(*this, *part));
    auto touchesFront = [&](const Rect &box) {
        return std::any_of(fronts.begin(), fronts.end(), [&](const Rect &front) { return front.Overlaps(box); });
    };
    if (touchesFront(blockRect))
        return true;
    // A touch on a front part has already won above, so an overlap with the graph now means
    // behind.
    if (const Clip *graph = Graph(); (graph && InRoom(*this, *graph).Overlaps(blockRect)) || (strict && !UseComplexFrontLine))
        return false;

    Point feet{block.Parent()->X(), block.Parent()->Y()};
    bool fromLeft = blockRect.right <= Bounds.left, fromRight = blockRect.left >= Bounds.right;
    if (!base || !(fromLeft || fromRight)) {
        // The line decides only for feet between the two limits; above them is behind, below them
        // in front.
        if (feet.y < Front_yMin || feet.y > Front_yMax)
            return feet.y > Front_yMax;
        return feet.y > Front_m * feet.x + Front_b;
    }

    // It stands beside the thing: what would it meet first on its way along it, a front part or the base?
    double left = std::min(baseBox.left, Front_xMin), right = std::min(baseBox.right, Front_xMax);
    double step = fromLeft ? 10 : -10;
    // First closes the gap between the boxes: a right edge at 80 and a left limit at 100 give 20,
    // so the first probe is at 30. From the right the shift is negative.
    double moved = fromLeft ? left - blockRect.right : right - blockRect.left;
    Matrix toStage = Geometry::ToStage(*Scene->Movie);
    while (true) {
        moved += step;
        Point at{feet.x + moved, feet.y};
        if (fromLeft ? at.x > right : at.x < left) // neither
            return blockRect.bottom >= Front_yMin;
        if (touchesFront({blockRect.left + moved, blockRect.top, blockRect.right + moved, blockRect.bottom}))
            return true;
        if (baseBox.Contains(at) && Geometry::HitsShape(*base, toStage(at)))
            return false;
    }
}

bool Item::HitsFront(Clip &clip) const
{
    return std::any_of(FrontParts.begin(), FrontParts.end(), [&](const Clip *part) { return Geometry::BoxesMeet(*part, clip); });
}

// --- the cells under it, as text

std::string Item::EncodeBaseCache() const
{
    std::string text;
    if (!BaseCached)
        return text;
    for (auto run = BaseCache.begin(), end = run; run != BaseCache.end(); run = end) {
        // A run grows while the next cell is in the same row and one column on. Cells (3,4),
        // (3,5), (3,6), (4,4) become 3;4;3|4;4;1.
        do
            ++end;
        while (end != BaseCache.end() && *end == Cell{run->Row, end[-1].Col + 1});
        text += (text.empty() ? "" : "|") + std::to_string(run->Row) + ";" + std::to_string(run->Col) + ";" +
                std::to_string(end - run);
    }
    return text;
}

static bool ReadRun(std::string_view text, int (&numbers)[3])
{
    const char *at = text.data(), *end = at + text.size();
    for (int &number : numbers) {
        if (&number != numbers && (at == end || *at++ != ';'))
            return false;
        auto [stop, error] = std::from_chars(at, end, number);
        if (error != std::errc())
            return false;
        at = stop;
    }
    return at == end;
}

// The text may come from a saved game: what is no run, or lies outside the room's floor, is left out.
void Item::DecodeBaseCache(std::string_view text)
{
    if (text.empty())
        return;
    BaseCache.clear();
    const CellGrid floor = Scene->EmptyGrid();
    for (const std::string &run : Text::Split(text, "|")) {
        int numbers[3];
        if (!ReadRun(run, numbers))
            continue;
        auto [row, first, count] = numbers;
        // Added in 64 bits, so that a huge count cannot overflow, then cut to the grid's width. A
        // count below 1 still means one cell. First -2 with count 5 leaves columns 0 to 2.
        int64_t end = std::min<int64_t>(floor.Cols(), int64_t(first) + std::max(count, 1));
        for (int col = std::max(first, 0); col < end && floor.Has({row, col}); col++)
            BaseCache.push_back({row, col});
    }
    if (BaseCache.empty())
        BaseCached = false; // its base is measured again
}
