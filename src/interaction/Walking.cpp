#include "interaction/Walking.h"
#include "clips/FrameScripts.h"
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

// More points are more frames, and a slower walk. Who comes straight towards us takes as many as it needs to grow calmly.
std::vector<Point> Pace(const std::vector<Point> &way, const Task &task, const Item &character)
{
    constexpr double calm = .03; // of their size, in a frame
    const int least = task.WalkSpeed == "SLOW" || curScene->FineGrid ? 2 : 1;
    std::vector<Point> path;
    for (size_t i = 0; i < way.size(); i++) {
        const Point &to = way[i], &from = way[i ? i - 1 : 0];
        const double growth = from.x == to.x ? std::abs(std::log(SizeAt(character, to.y) / SizeAt(character, from.y))) : 0;
        const int steps = i ? std::max(least, int(std::ceil(growth / calm))) : 1;
        for (int step = 1; step <= steps; step++)
            path.push_back({std::lerp(from.x, to.x, double(step) / steps), std::lerp(from.y, to.y, double(step) / steps)});
    }
    if (task.WalkSpeed == "FAST") { // the two ends stay
        size_t count = 0, last = path.size() - 1;
        for (size_t i = 0; i <= last; i++)
            if (i == 0 || i % 2 == 1 || i == last)
                path[count++] = path[i];
        path.resize(count);
    }
    return path;
}

bool FindWay(MovieCharacter &character, Point to)
{
    CellGrid everywhere;
    if (SkipTerrainMapping) {
        everywhere = curScene->EmptyGrid();
        everywhere.Apply({1, -1});
    }
    std::vector<Point> way;
    for (Cell cell : FindPath(SkipTerrainMapping ? everywhere : curScene->WalkGrid,
                              PointToCell({character.CurMovie->X(), character.CurMovie->Y()}), PointToCell(to)))
        way.push_back(CellToPoint(cell.Row, cell.Col));
    if (way.empty())
        return false;
    character.Path = Pace(way, *character.WalkTask, *character.CurItem);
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
// The last steps of a way often only lead to the right height, and so do a few steps up or down. Nobody turns for them.
bool OnlyEndsThere(const MovieCharacter &character)
{
    constexpr int few = 4;
    const auto last = character.Path.begin(), here = last + character.curWalking;
    const Word way = character.curWalkMode.empty() ? character.LastWalkMode.value_or("") : character.curWalkMode;
    return Text::Upper(way) == "LATERAL" && character.curWalking < few &&
           std::all_of(last, here, [&](Point point) { return Text::Round(point.x - here->x) == 0; });
}

// A way that goes in stairs shows her from the front or the back all along.
bool IsVertical(MovieCharacter &character, double deltaX)
{
    const Point *here = &character.Path[character.curWalking];
    bool nextIsVertical = character.curWalking > 0 && Text::Round(here[-1].x - here->x) == 0;
    if (deltaX == 0) {
        character.HWalkCounter = 0;
        character.VWalkCounter++;
    } else if (character.VWalkCounter >= 2 || nextIsVertical)
        character.HWalkCounter = character.VWalkCounter = 1;
    else {
        character.HWalkCounter++;
        character.VWalkCounter = 0;
        return false;
    }
    return true;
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

// How far one walks there in a frame so that no foot slides. The heroine has steps for two sizes; between them hers are a little
// longer or shorter, but nobody shall wait for her.
double Reach(const MovieCharacter &character, double y)
{
    constexpr double near = .62, far = .47, slowest = .9, fastest = 1.3;
    const double size = SizeAt(*character.CurItem, y);
    const double pace = std::clamp(size / (size < Item::FarAway ? far : near), slowest, fastest);
    return curScene->CellWidth * (character.StartCharacter ? pace : 1);
}

// Straight to the end of the way, not from cell to cell, when nothing stands in between.
void Straighten(std::vector<Point> &path, int left)
{
    const Point to = path[0], from = path[left];
    auto straight = [&](double x) { return std::lerp(from.y, to.y, (x - from.x) / (to.x - from.x)); };
    for (int i = 1; i < left; i++)
        if ((path[i].x > path[i + 1].x) != (to.x > from.x) || // round something
            !IsWalkableCell(curScene->WalkGrid, PointToCell({path[i].x, straight(path[i].x)})))
            return;
    for (int i = 1; i < left; i++)
        path[i].y = straight(path[i].x);
}

// Whoever walks aside keeps the planted foot in its place, and arrives with one foot beside the other.
void FitSteps(MovieCharacter &character)
{
    std::vector<Point> &path = character.Path;
    const int frame = character.CurMovie->Frame(), left = character.curWalking;
    const Clips::Turn turn = Clips::WalkAround(*character.CurMovie, frame);
    if (frame != turn.first || left == 0)
        return;
    for (int i = 0; i < left; i++)
        if (Text::Round(path[i].x - path[i + 1].x) == 0)
            return;
    path[0] = {character.MouseX, character.MouseY};
    if (!Obstacle(character))
        Straighten(path, left);
    std::vector<double> until(left + 1); // in frames, from here to each point
    for (int i = left; i-- > 0;)
        until[i] = until[i + 1] + std::abs(path[i].x - path[i + 1].x) / Reach(character, path[i].y);
    if (until[0] == 0)
        return;

    const int wanted = std::max(1, int(std::round(until[0])));
    const int late = (wanted + turn.Step() - turn.ToNextStep(frame)) % turn.Step(); // since the last time that they met
    int frames = late < turn.Step() / 2 ? wanted - late : wanted + turn.Step() - late;
    if (std::abs(frames - wanted) * 4 > wanted) // nobody hurries or dawdles for that
        frames = wanted;
    std::vector<Point> fitted{path[0]};
    for (int i = 1, next = 0; i <= frames; i++) {
        const double now = until[0] * (frames - i) / frames;
        while (next + 1 < left && until[next + 1] > now)
            next++;
        const double part = (until[next] - now) / (until[next] - until[next + 1]);
        fitted.push_back({std::lerp(path[next].x, path[next + 1].x, part), std::lerp(path[next].y, path[next + 1].y, part)});
    }
    path = fitted;
    character.curWalking = frames;
}

void WalkStep(MovieCharacter &character)
{
    Clip &clip = *character.CurMovie;
    Point to = character.Path[--character.curWalking];
    double deltaX = Text::Round(to.x - clip.X()), deltaY = Text::Round(to.y - clip.Y());
    bool vertical = IsVertical(character, deltaX);
    if (OnlyEndsThere(character)) {
        vertical = false;
        deltaX = 0; // she may stand beside the middle of her cell
    }
    const Task *walk = character.WalkTask; // what it says comes first
    if (Word facing = (walk && walk->WalkFacing ? walk->WalkFacing : character.WalkFacing).value_or("");
        facing == "LEFT" || facing == "RIGHT") {
        vertical = false;
        deltaX = facing == "LEFT" ? -1 : 1;
    } else if (facing == "FRONT" || facing == "BACK") {
        vertical = true;
        deltaY = facing == "FRONT" ? 1 : -1;
    }

    if (vertical) {
        if (!character.NoFrontBackWalk)
            clip.SetScaleX(std::abs(clip.ScaleX()));
        ShowWalk(character, deltaY > 0 ? "Front" : "Back");
    } else {
        bool toRight = deltaX > 0, mirrored = toRight == (character.DrawnOrientation == "LEFT");
        if (deltaX != 0)
            clip.SetScaleX(std::copysign(clip.ScaleX(), mirrored ? -1 : 1));
        ShowWalk(character, "Lateral", character.SingleLateral ? "" : toRight ? "_D" : "_I");
    }
    if (character.curWalking == 0) // the point itself, not the middle of its cell
        to = {character.MouseX, character.MouseY};
    clip.SetX(to.x);
    clip.SetY(to.y);
    if (!vertical)
        FitSteps(character);
}
}

void Engine::ProcessWalkingCharacters()
{
    for (MovieCharacter *character : std::vector(WalkingMovieCharacters)) // whoever arrives leaves the list
        if (character->curWalking > 0 && character->curWalking < int(character->Path.size()))
            WalkStep(*character);
        else
            StopWalkingCharacter(*character);
    for (const MovieCharacter *character : WalkingMovieCharacters) {
        ProcessProximity(*character->CurItem->mc);
        CheckVisibilityEnterFrame = true;
    }
}
