#include "interaction/Walking.h"
#include "clips/FrameScripts.h"
#include "interaction/InBetween.h"
#include "interaction/Input.h"
#include "interaction/PathFinder.h"
#include "model/Engine.h"
#include "model/Floors.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "tasks/Actions.h"
#include <algorithm>
#include <cmath>
#include <utility>

// A walk is asked for by a WALK task, which ends when she has arrived. One point of the way is one frame.

static void StandAfterWalk(MovieCharacter &character, Task *task)
{
    if (character.curWalkMode.empty())
        character.curWalkMode = character.LastWalkMode.value_or("");
    if (character.curWalkMode.empty())
        return;
    character.LastWalkMode = Text::Upper(character.curWalkMode);
    Engine::curScene->SetStandFrame(character.curWalkMode, character.CurItem, false, "Stand", task);
}

void Engine::StopWalkingCharacter(MovieCharacter &character)
{
    character.swWalking = false;
    RemoveWalkingCharacter(character);
    character.curWalking = -1;
    Task *task = std::exchange(character.WalkTask, nullptr);
    StandAfterWalk(character, task);
    if (!task)
        return;
    if (task->Orientation && !task->Orientation->empty())
        Actions::Mirror(*task, *character.CurMovie);
    task->Finish();
}

// --- the request

namespace {
using namespace Engine;

// Exits are reached at once, unless their task says otherwise.
bool IsInstant(Task &task)
{
    const Friend &way = *task.ParentFriend;
    bool isExit = way.TargetItem && way.TargetItem->ID.Text().starts_with("FLECHA") && !way.Name.Text().starts_with("DELAY") &&
                  !way.HasTask("INVENTORY", "ADD") && !way.HasTask("INVENTORY", "DROP") && !way.HasTask("INVENTORY", "INSERT");
    if (DirectExitWalk && isExit && !task.swInstantWalk)
        task.swInstantWalk = true;
    return Main::FastTesting || (DirectExitWalk && task.swInstantWalk.value_or(false));
}

void PlaceAtOnce(MovieCharacter &character, Point at)
{
    Clip &clip = *character.CurMovie;
    clip.SetX(at.x);
    clip.SetY(at.y);
    std::exchange(character.WalkTask, nullptr)->Finish();
    SortSceneDepths();
    ProcessProximity(clip, true);
    Stage::KeepPicture(5); // at most until the room changes: nobody sees her jump to the exit
}

// The one whom the player leads stands in the way of others, unless they already touch.
Item *Obstacle(const MovieCharacter &walker)
{
    Item *led = curScene->CurCharacterItem;
    const Clip *range = curScene->Movie->Child("mcWalkRange");
    bool stands = led && led->mc->Name() != walker.MovieName && led->mc->Visible() && !led->BaseBlocked && range &&
                  !Geometry::BoxesMeet(*led->mc, *walker.CurMovie) && Geometry::BoxesMeet(*led->mc, *range);
    return stands ? led : nullptr;
}

// No corner where none is needed: from cell to cell she would go in stairs.
void Straighten(std::vector<Point> &way, const CellGrid &floor)
{
    auto between = [&](size_t from, size_t to, size_t i) {
        return Geometry::Between(way[from], way[to], double(i - from) / (to - from));
    };
    auto isFree = [&](size_t from, size_t to) {
        for (size_t i = from + 1; i < to; i++)
            if (!IsWalkableCell(floor, PointToCell(between(from, to, i))))
                return false;
        return true;
    };
    for (size_t corner = 0, next; corner + 1 < way.size(); corner = next) {
        for (next = way.size() - 1; !isFree(corner, next);)
            next--;
        for (size_t i = corner + 1; i < next; i++)
            way[i] = between(corner, next, i);
    }
}

// The destination first. Empty: there is none.
std::vector<Point> WayBetween(Point from, Point to, const CellGrid &floor)
{
    std::vector<Point> way;
    for (Cell cell : FindPath(floor, PointToCell(from), PointToCell(to)))
        way.push_back(CellToPoint(cell.Row, cell.Col));
    if (!way.empty()) {
        way.back() = from;
        way.front() = to;
        Straighten(way, floor);
    }
    return way;
}

bool FindWay(MovieCharacter &character, Point to)
{
    CellGrid everywhere;
    if (SkipTerrainMapping) {
        everywhere = curScene->EmptyGrid();
        everywhere.Apply({1, -1});
    }
    const CellGrid &floor = SkipTerrainMapping ? everywhere : curScene->WalkGrid;
    const Point from{character.CurMovie->X(), character.CurMovie->Y()};
    std::vector<Point> stops{from}, way;
    if (const Clip *corner = curScene->FindMovie(character.WalkTask->PassedMovieName.Text()))
        stops.push_back(Geometry::Convert({}, *corner, *curScene->Movie));
    stops.push_back(to);
    for (size_t i = 1; i < stops.size(); i++) {
        const std::vector<Point> part = WayBetween(stops[i - 1], stops[i], floor);
        if (part.empty())
            return false;
        way.insert(way.begin(), part.begin(), part.end() - !way.empty());
    }
    character.Path = way;
    character.VWalkCounter = character.HWalkCounter = 0;
    character.swWalking = true;
    AddWalkingCharacter(character);
    character.curWalking = int(character.Path.size()) - 1;
    return true;
}
}

bool Engine::ProcessTerrainClick(Point to, MovieCharacter &character)
{
    if (character.swWalking)
        return false;
    if (IsInstant(*character.WalkTask)) {
        PlaceAtOnce(character, to);
        return true;
    }
    character.MouseX = to.x;
    character.MouseY = to.y;
    const Rect range = curScene->WalkRange.value_or(Rect());
    if (to.x < range.left || to.x > range.right || to.y < range.top || to.y > range.bottom) {
        StandAfterWalk(character, character.WalkTask);
        return false;
    }
    if (!character.curWalkMode.empty())
        character.LastWalkMode = Text::Upper(std::exchange(character.curWalkMode, {}));

    Item *obstacle = Obstacle(character);
    if (obstacle)
        SetItemBaseBlocked(*curScene, *obstacle, true, true);
    bool found = FindWay(character, to);
    if (obstacle)
        SetItemBaseBlocked(*curScene, *obstacle, false, true);
    return found;
}

// --- the walk

namespace {
// More up or down than aside. Of a way that is as much the one as the other all steps are alike.
bool IsSteep(Point from, Point to)
{
    const double aside = to.x - from.x;
    return Text::Round(aside) == 0 || std::abs(to.y - from.y) > std::abs(aside) + .01;
}

// The last steps of a way often only lead to the right height, and so do a few steps up or down. Nobody turns for them.
bool OnlyEndsThere(const MovieCharacter &character)
{
    constexpr int few = 4;
    const Word way = character.curWalkMode.empty() ? character.LastWalkMode.value_or("") : character.curWalkMode;
    return Text::Upper(way) == "LATERAL" && character.curWalking < few &&
           IsSteep({character.CurMovie->X(), character.CurMovie->Y()}, character.Path[0]);
}

// A way that goes in stairs shows her from the front or the back all along.
bool IsVertical(MovieCharacter &character)
{
    const Point *to = &character.Path[character.curWalking];
    const bool nextIsSteep = character.curWalking > 0 && IsSteep(to[0], to[-1]);
    if (IsSteep({character.CurMovie->X(), character.CurMovie->Y()}, *to)) {
        character.HWalkCounter = 0;
        character.VWalkCounter++;
    } else if (character.VWalkCounter >= 2 || nextIsSteep)
        character.HWalkCounter = character.VWalkCounter = 1;
    else {
        character.HWalkCounter++;
        character.VWalkCounter = 0;
        return false;
    }
    return true;
}

// A flat step on such a way looks like the steep one that follows, or like those before.
bool GoesDown(const MovieCharacter &character)
{
    const Point from{character.CurMovie->X(), character.CurMovie->Y()}, *to = &character.Path[character.curWalking];
    if (IsSteep(from, *to))
        return to->y > from.y;
    if (character.curWalking > 0 && IsSteep(to[0], to[-1]))
        return to[-1].y > to->y;
    return character.curWalkMode == "Front";
}

// While she goes on in the same way, her clip plays its turns by itself.
void ShowWalk(MovieCharacter &character, std::string_view mode, std::string_view side = "")
{
    if (character.curWalkMode == mode)
        return;
    character.curWalkMode = mode;
    TakeOverClip(*character.CurMovie);
    std::string alias = character.WalkAlias.empty() ? "" : "@" + character.WalkAlias.Text();
    character.CurItem->PlayWalk(std::string(mode) + std::string(side) + alias);
}

// How many frames it takes to get there so that no foot slides. The heroine has steps for two sizes; between them hers are a
// little longer or shorter, but nobody shall wait for her.
double FramesFor(const MovieCharacter &character, Point from, Point to, bool vertical)
{
    constexpr double near = .62, far = .47, slowest = .91, fastest = 1.3;
    constexpr double calm = .03; // who comes straight towards us grows by so much of their size in a frame
    const double size = SizeAt(*character.CurItem, to.y);
    const double drawnFor = size < Item::FarAway && !vertical ? far : near;
    const double pace = character.StartCharacter ? std::clamp(size / drawnFor, slowest, fastest)
                        : character.WalkSize     ? size / character.WalkSize
                                                 : 1;
    const double growth = vertical ? std::abs(std::log(size / SizeAt(*character.CurItem, from.y))) : 0;
    const double cells = std::max(std::abs(to.x - from.x) / curScene->CellWidth, std::abs(to.y - from.y) / curScene->CellHeight);
    const double frames = std::max(cells / pace, growth / calm);
    const Word speed = character.WalkTask ? character.WalkTask->WalkSpeed : "";
    return speed == "SLOW" || curScene->FineGrid ? frames * 2 : speed == "FAST" ? frames / 2 : frames;
}

// As far as they go in the same way, the planted foot keeps its place; and they arrive with one foot beside the other.
void FitSteps(MovieCharacter &character, bool vertical)
{
    std::vector<Point> &path = character.Path;
    const int frame = character.CurMovie->Frame(), left = character.curWalking;
    const Clips::Turn turn = Clips::WalkAround(*character.CurMovie, frame);
    if (frame != turn.first)
        return;
    int end = left;
    std::vector<double> until(left + 1); // in frames, from here to each point
    for (; end > 0 && IsSteep(path[end], path[end - 1]) == vertical; end--)
        until[end - 1] = until[end] + FramesFor(character, path[end], path[end - 1], vertical);
    constexpr double longest = 10000; // only a damaged game knows a longer way, which would not fit into the memory
    if (!(until[end] > 0 && until[end] < longest))
        return;

    const int wanted = std::max(1, int(std::round(until[end])));
    const int late = (wanted + turn.Step() - turn.ToNextStep(frame)) % turn.Step(); // since the last time that they met
    int frames = late < turn.Step() / 2 ? wanted - late : wanted + turn.Step() - late;
    if (end > 0 || std::abs(frames - wanted) * 4 > wanted) // nobody hurries or dawdles for that
        frames = wanted;
    std::vector<Point> fitted(path.begin(), path.begin() + end + 1);
    for (int i = 1, next = end; i <= frames; i++) {
        const double now = until[end] * (frames - i) / frames;
        while (next + 1 < left && until[next + 1] > now)
            next++;
        const double part = (until[next] - now) / (until[next] - until[next + 1]);
        const Point between = Geometry::Between(path[next], path[next + 1], part), nearest = path[part < .5 ? next : next + 1];
        // Between two free cells may lie the corner of a closed one. Whoever stops there can't walk on.
        const bool isCorner = curScene->IsCellBlocked(between) && !curScene->IsCellBlocked(nearest);
        fitted.push_back(isCorner ? nearest : between);
    }
    path = fitted;
    character.curWalking = int(path.size()) - 1;
}

void WalkStep(MovieCharacter &character)
{
    Clip &clip = *character.CurMovie;
    Point to = character.Path[--character.curWalking];
    double deltaX = Text::Round(to.x - clip.X());
    bool vertical = IsVertical(character), down = GoesDown(character);
    if (OnlyEndsThere(character)) {
        vertical = false;
        deltaX = 0;
    }
    const Task *walk = character.WalkTask; // what it says comes first
    if (Word facing = (walk && walk->WalkFacing ? walk->WalkFacing : character.WalkFacing).value_or("");
        facing == "LEFT" || facing == "RIGHT") {
        vertical = false;
        deltaX = facing == "LEFT" ? -1 : 1;
    } else if (facing == "FRONT" || facing == "BACK") {
        vertical = true;
        down = facing == "FRONT";
    }

    if (vertical) {
        if (!character.NoFrontBackWalk)
            clip.SetScaleX(std::abs(clip.ScaleX()));
        ShowWalk(character, down ? "Front" : "Back");
    } else {
        bool toRight = deltaX > 0, mirrored = toRight == (character.DrawnOrientation == "LEFT");
        if (deltaX != 0)
            clip.SetScaleX(std::copysign(clip.ScaleX(), mirrored ? -1 : 1));
        ShowWalk(character, "Lateral", character.SingleLateral ? "" : toRight ? "_D" : "_I");
    }
    if (character.curWalking == 0) // a game saved in a walk may know only the middle of the cell
        to = {character.MouseX, character.MouseY};
    clip.SetX(to.x);
    clip.SetY(to.y);
    FitSteps(character, vertical);
}
}

void Engine::ProcessWalkingCharacters()
{
    for (MovieCharacter *character : std::vector(WalkingMovieCharacters)) { // whoever arrives leaves the list
        if (InBetween::Turns(*character->CurMovie))
            continue;
        if (character->curWalking > 0 && character->curWalking < int(character->Path.size()))
            WalkStep(*character);
        else
            StopWalkingCharacter(*character);
    }
    for (const MovieCharacter *character : WalkingMovieCharacters) {
        ProcessProximity(*character->CurItem->mc);
        CheckVisibilityEnterFrame = true;
    }
}
