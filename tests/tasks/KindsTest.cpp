/*
 * Runs the task kinds in TaskKinds with their subtypes on six different subjects and asks only
 * that the process survives. The test takes its share of the kinds by parameter and plays each in
 * a child process of its own. There Tell sets up one combination after another on the stage of
 * OnStage, lets a few frames pass and clears up for the next. What a task achieves is not looked
 * at.
 */
#include "model/TaskKind.h"
#include "runtime/Text.h"
#include "screens/OnStage.h"
#include <map>

using namespace Engine;

// A story may name what is gone, what was never drawn, or forget to name anything. It can come to nothing, but not to a crash.
namespace {
// The blank at the end is needed, as further names are joined straight on for ITEM and MOVIE.
constexpr const char *frames = "GOTOANDPLAY GOTOANDSTOP PLAY STOP VISIBLE ORIENTATION BRING_FORWARD SEND_BACKWARD ALPHA ";
// Not const, because the test looks kinds up with []: one that is not listed here yields an empty
// text instead of an error.
std::map<std::string_view, std::string> subTypes = {
    {"WALK", "MOUSE TARGET ITEM MOVIE CHARACTER"},
    {"WATCH", "ITEM MOVIE CHARACTER"},
    {"POSITION", "DYNAMIC"},
    {"CHARACTER",
     "ACTIVATE ALWAYS_BACKWARD ALWAYS_FORWARD CHANGE_SCENE PROXIMITY_DISABLED PROXIMITY_ENABLED STOP_WALK WALK_ALIAS"},
    {"CHARACTER_POSITION", "FRONT BACK"},
    {"EXPRESION", "LOCK UNLOCK"},
    {"FREEZE", "START END"},
    {"ITEM",
     frames + std::string("GOTOANDPLAYMC GOTOANDSTOPMC GRAPH_FRAME INFO RESIZE_DIRECT RESIZE_TWEEN SINCRO BLOCK_BASE FREE_BASE "
                          "ALWAYS_WALKABLE ALWAYS_FORWARD ALWAYS_BACKWARD CHANGE_OWNER FORCE_OWNER DROP_DISABLED "
                          "DROP_ENABLED MOUSE_DISABLED MOUSE_ENABLED RESTORE_VISUAL_PROPERTIES")},
    {"MOVIE", frames + std::string("ALPHA_TWEEN ALPHA_DIRECT ROTATE_TWEEN ROTATE_DIRECT HIDE_AUXILIAR")},
    {"MOVE", "ITEM MOVIE CHARACTER"},
    {"ZOOM", "DIRECT TWEEN RESET TWEEN_RESET"},
    {"ALIGN", "X Y XY POSITION_ITEM POSITION_MOVIE_CHAR"},
    {"MASK", "START END"},
    {"QUILLMOOR_SHOW_MASK", "SMALL LARGE HIDE_ALL"},
    {"VISIBILITY", "ENABLED DISABLED PROCESS"},
    {"PROXIMITY", "ENABLED DISABLED CHARACTER_ENABLED CHARACTER_DISABLED"},
    {"SORT_RULE", "STATE PROCESS"},
    {"SCENE", "CHANGE CHANGE_ACTIVATED CHANGE_PREVIOUS CHANGE_FAMILY CHANGE_MUSIC RESUME_MUSIC STOP_MUSIC "
              "CANCEL_FAMILY_CURRENT_SCENE_CALL_INTRO"},
    {"FREE_FLOW", "START END"},
    {"MODIFY_SELF_FRIEND", "ROLLMSG"},
    {"ACTION", "ADD DROP"},
    {"VAR",
     "SET SET_RANDOM INC DEC ADD ABS_DIFF CONCAT DELETE_LAST_CHAR REMOVE_SEMICOLON DELETE SAVE_STOCK SAVE_ITEM_GRAPH_FRAME "
     "SAVE_FAMILY_CURRENT_SCENE SAVE_DRAGGED_ITEM SAVE_CURRENT_SCENE SAVE_CURRENT_CHARACTER SAVE_INVENTORY_VISIBLE"},
    {"CHECK_EVENT", "TIMER HIT_CHAR HIT_MOVIE HIT_MOVIE_RECT HIT_MOVIE_FRAME MATCH_FRAME X_VALUE FAMILY_COMPLETE HAVE_ACTION"},
    {"PANEL", "0 ASINCRONO CANCEL CANCEL_MAIN CANCEL_FREE"},
    {"DYNAMIC_TEXT", "SET CONCAT CLEAR"},
    {"SCREEN", "START END"},
    {"MAP", "SHOW SHOW_X UPDATE SHOW_UPDATE"},
    {"SOUND", "SINCRONO ASINCRONO STOP SCENE_VOLUME"},
    {"INVENTORY", "ITEM TARGET REAL_TARGET DRAG VISIBLE REFRESH RESTORE SELECT SELECT_LAST_DRAGGED UNSELECT DROP_ALL "
                  "DISPLAY_OWNER ONE_ROW TWO_ROWS"},
    {"INV_DRAG", "ITEM TARGET"},
    {"MOUSE_STATE", "ENABLED DISABLED DISABLED_TOTAL WALK MENUSCENE INVENTORY TOTAL CHARACTER_ENABLED CHARACTER_DISABLED "
                    "CHARACTER_DISABLED_TOTAL"},
    {"ITEM_RESTRICTION", "START ADD DROP END"},
    {"SETUP_BUTTON", "SHOW HIDE"},
    {"HINT_BUTTON", "SHOW HIDE"},
    {"FUNCTION", "CUSTOM SHOWMAP TRACEMAP SHOWSKIP HIDESKIP STOPALLSOUNDS SWAP_DEPTHS ORDER_DEPTHS SWAPDEPTHS"},
    {"SCORE_TIMER", "START STOP"},
    {"POOL", "STATE COUNTER_STATE"},
    {"LINK_YOUTUBE", "URL"},
};

struct Subject
{
    // What the task is to name; an empty text leaves the task's own fields as they are.
    const char *item, *clip;
    // Asks for the tweened form that is waited for, so that work spread over several frames is
    // played too.
    bool takesTime = false;
};
constexpr Subject subjects[] = {{"", ""},
                                {"DELAY_CUARTO_FACHADA_ABUELA", "mcNada"},
                                {"CURRENT_CHARACTER", "mcTamsel"},
                                {"CURRENT_CHARACTER", "mcTamsel", true},
                                {"SOGA02", "mcSoga02"},
                                {"SOGA02", "mcSoga02", true}};

void Tell(Word type, Word subType, const Subject &on)
{
    // Written before the task is made, so that after a crash the last such line in the child's
    // output tells which combination it was.
    std::fprintf(stderr, "%s %s on \"%s\"\n", type.Text().c_str(), subType.Text().c_str(), on.item);
    OnStage::Do(type, subType, on.item, [&](Task &task) {
        if (*on.item)
            task.ItemName = on.item;
        if (*on.clip) {
            task.MovieName = task.CharacterMovieName = on.clip;
            task.TargetMovieName = on.clip;
            // Fewer than the four frames played below, so that a tween has time to reach its end.
            task.TweenFrames = 2;
            task.RotationDelta = 90;
            task.FrameLabel = "Normal";
        }
        task.InventoryOp = "ADD";
        if (on.takesTime) {
            task.MoveMode = task.AlphaMode = "TWEEN";
            task.SyncMode = "SYNC";
        }
    });
    for (int frame = 0; frame < 4; frame++) {
        GameOver = false; // what is told so badly stops the game: that is said, and seen by its author
        Program::Wait(1);
    }
    GameOver = false;
    // The combinations of a kind share one process, so a flow still running would reach into the
    // next one.
    StopFlows();
}

struct Kinds : OnStage, testing::WithParamInterface<int>
{
};
constexpr int parts = 8; // played side by side
}

TEST_P(Kinds, OfTasksCanBeRunOnAnything)
{
    // Comes before the first child is started, so that it holds in the children as well.
    System::KeepAddressesClosed();
    // Deals the kinds out in turn: part 3 takes those numbered 3, 11, 19 and so on, so each kind
    // falls to exactly one part.
    for (int number = 0; const auto &[type, kind] : TaskKinds) {
        if (number++ % parts != GetParam())
            continue;
        const auto runAll = [&] {
            for (const std::string &subType : Text::Split(subTypes[type] + " ", " "))
                for (const Subject &subject : subjects)
                    Tell(type, subType, subject);
            // EXPECT_EXIT counts a statement that merely returns as a failure, so reaching the end
            // has to be shown by an exit with 0.
            std::exit(0);
        };
        // A crash ends the child alone, and the next kind is still tried. The empty pattern
        // accepts whatever Tell has written to stderr.
        EXPECT_EXIT(runAll(), testing::ExitedWithCode(0), "") << type;
    }
}
// Range leaves out its upper end, which gives 0 to 7, the remainders that can occur above.
INSTANTIATE_TEST_SUITE_P(Parts, Kinds, testing::Range(0, parts));
