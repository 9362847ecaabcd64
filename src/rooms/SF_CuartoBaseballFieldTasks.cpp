/*
 * Runs a ball game as named stories that hand over to each other by name and speak through flags.
 * Taking the bat queues DELAY_BEGIN_GAME, which leads to the pitch; a tap on the bat in the bar
 * sets USED_BAT, and the pitch reads it at its end to choose between strike and miss. After a
 * strike the taps on the bases queue her runs while the fetching goes on beside them.
 * RUNNING_FIELD, HOME_RUN, ENEMY_BALL and the CHAR_BASE flags then decide between DELAY_GAME_WON,
 * which gives the prizes, and an out, which ends in DELAY_GAME_OVER and puts the field back.
 */
#include "rooms/Room.h"

// Under the moon two players wait for somebody to beat. She bats at home, which is base 1, and runs by bases 2, 3 and 4 back
// home.
//
// The game is two stories beside the player's own. DELAY_FIRST_BALL pitches, whether she swings or not. DELAY_AFTER_STRIKE
// fetches the ball, however far she has come. Neither knows who will win: that is told by the flags of the one frame in which the
// players have their ball again. How long they take is how long they are drawn; tests/rooms/DrawnLengthsTest.cpp keeps the sums.

namespace {
// The front of the step name that a clip of the pitcher gets, so that After can wait for it:
// PutGlove is waited for as PUT_GLOVE behind this prefix, FetchBall2 as FETCH_BALL2. A clip
// renamed in Play must be renamed in its After too. Her own clips have the short CHAR_GPLAY_
// instead.
const std::string PitcherPlayed = "GRANDOTE_BASEBALL_CUARTO_BASEBALL_FIELD_GPLAY_";
// The same for the small one, whose PUT_GLOVE and CATCH_BALL are waited for.
const std::string FielderPlayed = "CHATO_BASEBALL_CUARTO_BASEBALL_FIELD_GPLAY_";

// She is hit by the ball on that base, so many frames after the pitcher has begun to throw.
Steps TagOut(int base, Steps putAside, Steps flight, std::string_view fall, std::string_view cause)
{
    // The throw and the flight start together, and the fall follows the flight, which is nothing
    // but a wait: 9 frames for base 1, 12 for bases 2 and 3, 16 for base 4. A changed HitBase clip
    // needs its wait changed with it, or she falls before or after the ball reaches her. The cause
    // is stored before DELAY_GAME_OVER is queued, because the text shown there is chosen by
    // BASEPLAY_GAME_OVER.
    return {
        AtOnce(),
        Then(putAside),
        And(Play(Pitcher, "HitBase" + std::to_string(base))),
        And(flight),
        Then(Play(Her, fall).Wait(25)),
        Then(SetVar("BASEPLAY_GAME_OVER", cause)),
        Then(Afterwards("DELAY_GAME_OVER")),
    };
}

// The player has tapped a base, and she runs there as soon as nothing else keeps her.
Steps SetOff(Name run)
{
    // RUNNING_FIELD is set at the tap and not when the run starts. If the players get the ball
    // while the run is still waiting its turn, the strike story finds her running and leaves the
    // out to her arrival.
    return {
        AtOnce(),
        Then(ClearFlag("STOPPED_FIELD")),
        And(SetFlag("RUNNING_FIELD")),
        And(Afterwards(run)),
    };
}

// On the base she is safe, and sees the next one; but not when the players have the ball.
Steps Arrive(Name nextBase, Name ifCaught)
{
    // The last part of the runs to bases 2, 3 and 4. The story that uses it must hold a step named
    // as ifCaught says, since Decide jumps there by name. Example: she reaches base 2 with
    // ENEMY_BALL set, so LUNCHER_GM2 queues DELAY_FAIL_BASE2 and AUX_BASE3 stays hidden; without
    // the flag LUNCHER_2 shows AUX_BASE3 and the game goes on.
    return {
        SetFlag("STOPPED_FIELD"),
        And(ClearFlag("RUNNING_FIELD")),
        And(Decide({If(Has("ENEMY_BALL"), ifCaught), Else("LUNCHER_2")})),

        {"LUNCHER_2", AtOnce()},
        Then(Show(nextBase)),
    };
}

// Throw and fade begin together, so the prize goes from 0 to 100 while it is thrown. The prizes
// are hidden from the start, and DELAY_GAME_WON uses this once for each of the five.
Steps Appear(Name prize)
{
    return {Throw(Pitcher, prize), And(Fade(prize, 0, 100, 10))};
}
}

// Everything here is tied by strings: Afterwards and Beside name a story, After and Decide name a
// step. A step without a name of its own is found under a made one, such as LUNCHER for AtOnce.
// Where a story does the same thing twice, as with hiding the ball after a strike, the second step
// is given its own name. Afterwards puts a story into the player's queue; Beside lets it run along
// with that queue.
void SF_CuartoBaseballFieldTasks::BuildTasks()
{
    Room room("CUARTO_BASEBALL_FIELD", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true});
    room.WhenGameBegins() = {AtOnce()};

    // --- before the game
    room.Sequence("DELAY_ENTER_SCENE") = {
        {"LUNCHER_PLAY", AtOnce()},
        Then({"LUNCHER_FIRST_GAME", AtOnce()}),
        Then(Pose(Pitcher, "Sitting")),
        And(Pose(Fielder, "Sitting")),
        After("LUNCHER_PLAY", GoTo("CUARTO_BASEBALL_FIELD", "mcGuiaStoppingB1", Right)),
        And(Show("FLECHA_ARRIBA_IZQUIERDA")),
        And(SetFlag("HINT_ENTRO_CAMPO_BASEBALL")),
        And(Zoom("mcZoom")),
        And(LockInput({.WalkBlocked = true, .InventoryBlocked = true, .SceneDragBlocked = true, .InventoryDragBlocked = true})),
    };
    // BASEBALL_GAME turns a tap on the bat in the bar from a drag into a swing, so it is set
    // before the players have even put on their gloves. CHAR_BASE1 is set as well, because she may
    // never leave home and the out is chosen by these flags. The pitch waits until the pitcher has
    // walked to his place and BallB1 is over, and it starts with Beside so that the bat can be
    // answered while the ball is coming.
    room.Sequence("DELAY_BEGIN_GAME") = {
        AtOnce(),
        Then(Hide("FLECHA_ARRIBA_IZQUIERDA")),
        And(LockInput({.WalkBlocked = true, .SceneDragBlocked = true})), // the bat in the bar can be pressed
        And(SetFlag("BASEBALL_GAME")),
        And(SetFlag("CHAR_BASE1")),
        And({"LUNCHER_FIRST", AtOnce()}),
        Then(Play(Pitcher, "PutGlove")),
        And(Play(Fielder, "PutGlove")),
        After(PitcherPlayed + "PUT_GLOVE", WalkTo(Pitcher, "mcGuiaGrandotePlay", Left)),
        After(FielderPlayed + "PUT_GLOVE", WalkTo(Fielder, "mcGuiaChatoPlay2", Left)),
        After("LUNCHER_FIRST", {"LUNCHER_PREPARE", AtOnce()}),
        Then(Pose(Her, "PrepareBet").Wait(20)),
        After("CAMINAR_GRANDOTE_BASEBALL_GRANDOTE_PLAY", Face(Pitcher, Right)),
        And(Play(Pitcher, "BallB1")),
        Then(Beside("DELAY_FIRST_BALL")),
    };

    // --- the pitch. Until it ends, a swing counts
    room.Sequence("DELAY_FIRST_BALL") = {
        AtOnce(),
        Then(Play(Pitcher, "BallB2").Wait(15)),
        Then(Play(Pitcher, "BallB3")),
        Then(Decide({If(Has("USED_BAT"), "FREE_FLOW_START_AFTER_STRIKE"), Else("LUNCHER_FAILB1")})),

        {"FREE_FLOW_START_AFTER_STRIKE", Beside("DELAY_AFTER_STRIKE")},

        {"LUNCHER_FAILB1", AtOnce()},
        Then(LockAllInput()),
        And({"DUMMY_FALL", AtOnce()}),
        Then(Play(Her, "FailHit1")),
        And(Play(Pitcher, "BallB4").Wait(25)),
        After("CHAR_GPLAY_FAIL_HIT1", SetVar("BASEPLAY_GAME_OVER", "MissHit")),
        Then(Afterwards("DELAY_GAME_OVER")),
    };

    // --- the hit, and the players after the ball
    room.Sequence("DELAY_AFTER_STRIKE") = {
        AtOnce(),
        Then({"MOUSE_DISABLED_TOTAL_3", LockAllInput()}),
        And({"DUMMY_REBATE_BALL", Dummy()}),
        Then(Play(Her, "HitBase1")),
        And(Pose(Pitcher, "BallB1")),
        // replaces the total lock of this same frame
        After("LUNCHER", LockInput({.WalkBlocked = true,
                                    .MenuSceneBlocked = true,
                                    .InventoryBlocked = true,
                                    .SceneDragBlocked = true,
                                    .InventoryDragBlocked = true,
                                    .EnabledMenuItems = "AUX_BASE1;AUX_BASE2;AUX_BASE3;AUX_BASE4"})),
        And({"DUMMY_SHOW_BALL", Dummy().Wait(22)}),
        Then(Show("BALL_BASEBALL")),
        And(Play("BALL_BASEBALL", "Fly")),
        And({"MUESTRA_AUX_BASE2_2", Show("AUX_BASE2")}),
        And({"DECIDE_RUNNING_FIELD_2", Decide({If(HasNot("RUNNING_FIELD"), "CHAR_GSTOP_STOPED1_B")})}),
        {"CHAR_GSTOP_STOPED1_B", Pose(Her, "Stoped1B")},

        After("LUNCHER", {"DUMMY_LOOK_CHATO", Dummy().Wait(16)}),
        Then(Face(Fielder, Right)),
        And(Play(Fielder, "WatchBall")),
        After("LUNCHER", {"DUMMY_LOOK_BALL", Dummy().Wait(10)}),
        Then(Face(Pitcher, Right)),
        And(Play(Pitcher, "LookBall")),
        Then({"ORIENTA_GRANDOTE_BASEBALL_CUARTO_BASEBALL_FIELD_4", Face(Pitcher, Right)}),
        And(Play(Pitcher, "ThrowBuddy")), // the small one is drawn in his hands and in the air
        And({"DUMMY_HIDE_CHATO", Dummy().Wait(3)}),
        Then(Hide(Fielder)),
        After(PitcherPlayed + "THROW_BUDDY", Show(Fielder)),
        And(PutAt(Fielder, "mcGuiaChatoLaunched")),
        And({"ORIENTA_GRANDOTE_BASEBALL_CUARTO_BASEBALL_FIELD_2", Face(Pitcher, Right)}),
        And(Decide({If(Has("PUT_GLUE"), "LUNCHER_REMOVE_GLUE"), Else("LUNCHER_NO_GLUE")})),

        {"LUNCHER_NO_GLUE", AtOnce()},
        Then({"ORIENTA_CHATO_BASEBALL_CUARTO_BASEBALL_FIELD_2", Face(Fielder, Right)}),
        And(Play(Fielder, "ThrowBall")),
        And({"DUMMY_HIDE_BALL", Dummy().Wait(2)}),
        Then(Hide("BALL_BASEBALL")),
        After("LUNCHER_NO_GLUE", {"DUMMY_FETCH_BALL", Dummy().Wait(28)}),
        Then(Play(Pitcher, "FetchBall")),
        Then(Play(Pitcher, "FetchBall2")),
        And(PutAt(Pitcher, "mcGuiaFetchBall")),
        And(LockAllInput()),
        After(PitcherPlayed + "FETCH_BALL2", {"ADD_ENEMY_BALL_2", SetFlag("ENEMY_BALL")}),

        {"LUNCHER_REMOVE_GLUE", AtOnce()},
        Then(Play(Fielder, "CatchBall")),
        And({"DUMMY_HIDE_BALL_2", Dummy().Wait(2)}),
        Then({"OCULTA_BALL_BASEBALL_2", Hide("BALL_BASEBALL")}),
        After(FielderPlayed + "CATCH_BALL", Pose(Fielder, "RemovingGlue")),
        Then(Pose(Fielder, "Glued").Wait(140)),
        Then(Play(Fielder, "ThrowGlove")),
        And({"DUMMY_THROW_GLOVE", Dummy().Wait(14)}),
        And(SetFlag("ARROJO_GUANTE")),
        After("DUMMY_THROW_GLOVE", Play(Pitcher, "FetchGlove")),
        Then({"MUEVE_GRANDOTE_BASEBALL_CUARTO_BASEBALL_FIELD_FETCH_BALL_2", PutAt(Pitcher, "mcGuiaFetchBall")}),
        And(Play(Pitcher, "RemoveGlue")),
        Then(SetFlag("ENEMY_BALL")),

        // They have it. Home or on the way there she has won; on a base she is out; on the way to another one, out on arrival
        AfterEither("ADD_ENEMY_BALL", "ADD_ENEMY_BALL_2",
                    Decide({If(Has("HOME_RUN"), "WAIT_FOR_ACTION_STOPPED_FIELD"), Else("DUMMY_GAME_OVER")})),

        {"WAIT_FOR_ACTION_STOPPED_FIELD", WaitForFlag("STOPPED_FIELD", 50)},
        Then({"LUNCHER_WIN", AtOnce()}),
        Then(WalkTo(Pitcher, "mcGuiaGrandotePlay", Left)),
        Then(Afterwards("DELAY_GAME_WON")),

        {"DUMMY_GAME_OVER", Dummy()},
        Then(Decide({If(Has("RUNNING_FIELD"), Nothing), Else("LUNCHER_GAME_OVER")})),
        {"LUNCHER_GAME_OVER", AtOnce()},
        Then({"MOUSE_DISABLED_TOTAL_4", LockAllInput()}),
        And({"DECIDE_CHAR_BASE1_2",
             Decide({If(Has("CHAR_BASE1"), "DELAY_FAIL_BASE1"), If(Has("CHAR_BASE2"), "DELAY_FAIL_BASE2"),
                     If(Has("CHAR_BASE3"), "DELAY_FAIL_BASE3"), If(Has("CHAR_BASE4"), "DELAY_FAIL_BASE4")})}),
        {"DELAY_FAIL_BASE1", Afterwards("DELAY_FAIL_BASE1")},
        {"DELAY_FAIL_BASE2", Afterwards("DELAY_FAIL_BASE2")},
        {"DELAY_FAIL_BASE3", Afterwards("DELAY_FAIL_BASE3")},
        {"DELAY_FAIL_BASE4", Afterwards("DELAY_FAIL_BASE4")},
    };

    // --- out
    room.Sequence("DELAY_FAIL_BASE1") = {
        TagOut(1, {Hide("AUX_BASE2"), And(Face(Pitcher, Right))}, {"DUMMY_FALL", Dummy().Wait(9)}, "Fall1B", "HitBase"),
    };
    // Two ways lead here: the strike story when she stands on base 2 as the ball is fetched, and
    // DELAY_RUN_BASE2 when she arrives too late. In the first case AUX_BASE3 is already on show
    // and must go, or she could be sent on while she falls. CHAR_BASE2 is cleared here because the
    // list in DELAY_GAME_OVER leaves the base flags alone.
    room.Sequence("DELAY_FAIL_BASE2") = {
        TagOut(2, {ClearFlag("CHAR_BASE2"), And(PutAt(Pitcher, "mcGuiaFetchBall")), And(Hide("AUX_BASE3"))},
               {"DUMMY_FALL_BASE2", Dummy().Wait(12)}, "FallBase2", "NoGlue"),
    };
    // Works as on base 2, but the pitcher is not moved, as the fetching has already put him at
    // mcGuiaFetchBall. AUX_BASE4 is the one that may be on show.
    room.Sequence("DELAY_FAIL_BASE3") = {
        TagOut(3, {ClearFlag("CHAR_BASE3"), And(Hide("AUX_BASE3")), And(Hide("AUX_BASE4"))},
               {"DUMMY_FALL_BASE3", Dummy().Wait(12)}, "FallBase3", "NoGlue"),
    };
    // AUX_BASE1 has to go at once: a tap on it would set HOME_RUN and queue the run home for
    // somebody who is already out.
    room.Sequence("DELAY_FAIL_BASE4") = {
        TagOut(4, {ClearFlag("CHAR_BASE4"), And(Hide("AUX_BASE4")), And(Hide("AUX_BASE1"))}, {"DUMMY_BASE4", Dummy().Wait(16)},
               "FallBase4", "NoGlue"),
    };

    // --- the runs. Each is drawn from the base she leaves, and then she is put where it has brought her
    room.Sequence("DELAY_RUN_BASE2") = {
        AtOnce(),
        Then(SetFlag("RUNNING_FIELD")),
        And(Hide("AUX_BASE2")),
        And(Play(Her, "Run2Base")),
        Then(PutAt(Her, "mcGuiaRun2Base")),
        And(SetFlag("CHAR_BASE2")),
        And(ClearFlag("CHAR_BASE1")),
        And(Pose(Her, "Stoped1B")),
        And(Arrive("AUX_BASE3", "LUNCHER_GM2")),

        {"LUNCHER_GM2", AtOnce()},
        Then(Afterwards("DELAY_FAIL_BASE2")),
    };
    // CHAR_BASE3 is set when she leaves base 2, not when she arrives. That does no harm to the
    // choice of the out, because the strike story does not look at the base flags while
    // RUNNING_FIELD is set. From the arrival on they are what it goes by, so just one of them may
    // be set by then.
    room.Sequence("DELAY_RUN_BASE3") = {
        AtOnce(),
        Then(ClearFlag("CHAR_BASE2")),
        And(SetFlag("CHAR_BASE3")),
        And(SetFlag("RUNNING_FIELD")),
        And(Hide("AUX_BASE3")),
        And(Play(Her, "Run3Base")),
        Then(PutAt(Her, "mcGuiaStopped3Base")),
        And(Pose(Her, "Stopped3Base")),
        And(Arrive("AUX_BASE4", "LUNCHER_GM3")),

        {"LUNCHER_GM3", AtOnce()},
        Then(LockAllInput()),
        And(Afterwards("DELAY_FAIL_BASE3")),
    };
    // The last run that can end in an out. Example: the players get the ball while she is under
    // way, so the strike story finds no HOME_RUN but RUNNING_FIELD, and does nothing. On arrival
    // Arrive clears RUNNING_FIELD, finds ENEMY_BALL and goes to LUNCHER_GM4. Had she been quicker,
    // AUX_BASE1 would be shown, as home comes after base 4.
    room.Sequence("DELAY_RUN_BASE4") = {
        AtOnce(),
        Then(ClearFlag("CHAR_BASE3")),
        And(SetFlag("CHAR_BASE4")),
        And(SetFlag("RUNNING_FIELD")),
        And(Hide("AUX_BASE4")),
        And(Play(Her, "Run4Base")),
        Then(PutAt(Her, "mcGuiaStopped4Base")),
        And(Pose(Her, "StoppedB4")),
        And(Arrive("AUX_BASE1", "LUNCHER_GM4")),

        {"LUNCHER_GM4", AtOnce()},
        Then(Afterwards("DELAY_FAIL_BASE4")),
    };
    // Arrive is not used here: there is no next base to show, and ENEMY_BALL must not be asked.
    // DERROTO_BASEBALL is set as she starts; by this flag the arrow in the stands later leads
    // straight to the field instead of into a new game. The prizes are not started from here but
    // by the strike story, once the players have the ball and it finds HOME_RUN.
    room.Sequence("DELAY_RUN_BASE1") = {
        // nobody can stop her now
        AtOnce(),
        Then(SetFlag("DERROTO_BASEBALL")),
        And(Hide("AUX_BASE1")),
        And(ClearFlag("CHAR_BASE4")),
        And(SetFlag("RUNNING_FIELD")),
        And(Play(Her, "Run1Base")),
        Then(PutAt(Her, "mcGuiaStoppingB1")),
        And(Play(Her, "StoppedB1")),
        And(Expression("Alegre")),
        And(ClearFlag("RUNNING_FIELD")),
        And(SetFlag("STOPPED_FIELD")),
        After("CHAR_GPLAY_STOPPED_B1", Face(Right)), // at the two who still look for the ball
    };

    // --- how it ends
    room.Sequence("DELAY_GAME_WON") = {
        AtOnce(),
        Then(LockAllInput()),
        And(WalkTo(Fielder, "mcGuiaChatoReturn", Left)),
        And(Face(Pitcher, Left)),
        And(SetFlag("HINT_GANO_BASEBALL")),
        After("CAMINAR_CHATO_BASEBALL_CHATO_RETURN",
              Say(Pitcher, "Corres bien. Ganaste. Premios para ti. Cinco.", {.Feels = "Alegre", .Nods = {Fielder}})),
        Then({"PASAN", Dummy().Wait(32)}),
        And(WalkTo(Pitcher, "mcGuiaGrandoteOut", Left)),
        And(WalkTo(Fielder, "mcGuiaChatoOut", Left)),
        And(Pose("BENCH_BEHIND", "Finished")),
        And(SetFlag("DERROTO_BASEBALL")),
        After("CAMINAR_CHATO_BASEBALL_CHATO_OUT", {"OCULTA_CHATO_BASEBALL_CUARTO_BASEBALL_FIELD_2", Hide(Fielder)}),
        And(Hide(Pitcher)),
        And(FreeInput()),
        And(ClearFlag("CHAR_BASE1")),
        And(ClearFlag("STOPPED_FIELD")),
        And(Show("FLECHA_ARRIBA_IZQUIERDA")),
        And(Face(Right)),
        And(Dummy()),
        Then(PlaySound("laser_transforma")),
        And(Appear("OLLA")),
        And(Appear("GARROCHA")),
        And(Appear("BANCO")),
        And(Appear("SOMBRERO")),
        And(Appear("SALVAVIDAS")),
        After("PASAN", Face(Left)), // she looks after them
    };
    // A missed pitch and all four outs end here, with MissHit, HitBase or NoGlue as the cause. The
    // list takes back what a game has changed: the bat goes from the bar to the floor, the players
    // to their bench, and input is freed. ENEMY_BALL is asked for only behind USED_BAT, since the
    // ball is fetched only after a swing; after a miss neither flag is set and both choices are
    // passed over. PUT_GLUE is kept, so the glue still works in the next game.
    room.Sequence("DELAY_GAME_OVER") = {
        AtOnce(),
        Then(LoseGame("<BASEPLAY_GAME_OVER>",
                      {
                          ClearFlag("ARROJO_GUANTE"),
                          Show("FLECHA_ARRIBA_CUARTO_BASEBALL_BLEACHER"),
                          Lose("BASEBALL_BAT"),
                          Show("BASEBALL_BAT"),
                          PutAt(Pitcher, "mcGuiaGrandoteBench"),
                          {"ORIENTA_GRANDOTE_BASEBALL_CUARTO_BASEBALL_FIELD_2", Face(Pitcher, Right)},
                          PutAt(Fielder, "mcGuiaChatoBench"),
                          {"ORIENTA_CHATO_BASEBALL_CUARTO_BASEBALL_FIELD_2", Face(Fielder, Right)},
                          ClearFlag("BASEBALL_GAME"),
                          ClearFlag("RUNNING_FIELD"),
                          FreeInput(),
                          Decide({If(Has("USED_BAT"), "DROP_USED_BAT")}),
                          Face(Front),
                          PutAt(Her, "mcGuiaStoppingB1"),
                      })),
        After("MUEVE_CURRENT_CHARACTER_STOPPING_B1", GoTo("CUARTO_BASEBALL_BLEACHER", Right)),

        {"DROP_USED_BAT", ClearFlag("USED_BAT")},
        Then(Decide({If(Has("ENEMY_BALL"), "DROP_ENEMY_BALL")})),
        {"DROP_ENEMY_BALL", ClearFlag("ENEMY_BALL")},
    };

    room.Characters({Tamsel, Pitcher, Fielder});
    // Several clips are given in one string, parted by semicolons, like the names in
    // EnabledMenuItems.
    room.Character(Tamsel).ProximityClips("mcProximityTamsel1;mcProximityTamsel2;mcProximityTamsel3;mcProximityTamsel4");
    room.Character(Pitcher).ProximityClips("mcProximityGrandoteBaseball1;mcProximityGrandoteBaseball2");
    room.Character(Fielder).ProximityClips("mcProximityChatoBaseball1;mcProximityChatoBaseball2");

    // --- ball and bases. Only the next base can be tapped
    room.Scenery("BALL_BASEBALL");
    // The lock after a strike lets all four bases be tapped, so their order is kept by what is on
    // show. This one is hidden at first and comes up when she has arrived at base 2 in time.
    room.Add("AUX_BASE3").WhenTapped() = {SetOff("DELAY_RUN_BASE3")};
    room.Add("AUX_BASE4").WhenTapped() = {SetOff("DELAY_RUN_BASE4")};
    // HOME_RUN is set at the tap, and the strike story asks for it before RUNNING_FIELD. So a ball
    // fetched while she is still running home leads to the win and not to the branch for runners.
    // SetOff is not used; the run sets RUNNING_FIELD itself.
    room.Add("AUX_BASE1").WhenTapped() = {
        AtOnce(),
        Then(SetFlag("HOME_RUN")), // from now on she has won
        And(Afterwards("DELAY_RUN_BASE1")),
    };
    room.Scenery("STAND_RIGHT");
    room.Scenery("STAND_LEFT");
    // The first base to run to. No arrival shows it: the strike story does, together with the
    // ball, after a wait of 22 frames.
    room.Add("AUX_BASE2").WhenTapped() = {SetOff("DELAY_RUN_BASE2")};

    Thing bat = room.Add("BASEBALL_BAT");
    // Taking the bat starts the game. The zoom made on entering is undone first, and the arrow is
    // hidden so that she cannot walk off in between. DELAY_BEGIN_GAME is queued only after the
    // PrepareBet pose, when the bat has left the floor and is in the bar.
    bat.WhenTapped() = {
        AtOnce(),
        Then(ZoomBack()),
        And(Pose(Her, "AgachaPerfil").Wait(10)),
        Then(Hide("BASEBALL_BAT")), // it stays in her hands
        And(Gain("BASEBALL_BAT")),
        And(SetFlag("HINT_AGARRO_BAT_PISO")),
        And(Pose(Her, "PrepareBet")),
        And(Hide("FLECHA_ARRIBA_IZQUIERDA")),
        After("CHAR_GSTOP_PREPARE_BET", Afterwards("DELAY_BEGIN_GAME")),
    };
    // The first case that fits is taken, so the one with both flags must stay on top: below the
    // others it would never be reached, and a second tap would swing again. The swing itself only
    // sets USED_BAT and changes the lock. Example: tapped during BallB2, it shows no hit until
    // BallB3 is over and the pitch asks for the flag. Outside a game, with the bat unused, the tap
    // drags it.
    bat.WhenTappedInBar() = {
        {"DECIDE_MENU",
         Decide({If(Has("BASEBALL_GAME") && Has("USED_BAT"), Nothing), If(Has("BASEBALL_GAME"), "LUNCHER_HIT_BALL"),
                 If(Has("USED_BAT"), "LUNCHER_HIT_BALL"), Else("DELIVER")})},

        {"LUNCHER_HIT_BALL", AtOnce()}, // she hits when the ball has come
        Then(Lose("BASEBALL_BAT")),
        And(SetFlag("USED_BAT")),
        And(SetFlag("HINT_USO_BAT_BOLA")),
        And(LockInput({.WalkBlocked = true,
                       .InventoryBlocked = true,
                       .SceneDragBlocked = true,
                       .InventoryDragBlocked = true,
                       .EnabledMenuItems = "AUX_BASE1;AUX_BASE2;AUX_BASE3;AUX_BASE4"})),

        Drag(),
    };

    // --- the prizes, and how the pole becomes a fishing rod
    Thing pole = room.Add("GARROCHA");
    // CHAR_LEFT is just the name of the last step; it turns her to the right, where the pole lay.
    pole.WhenTapped() = {
        Walk(Right),
        Then(Pose(Her, "AgachaPerfil").Wait(10)),
        Then(Gain("GARROCHA")),
        And({"CAMBIA_INFO", Caption("GARROCHA", "Un palo delgado")}),
        And({"CHAR_LEFT", Face(Right)}),
    };
    // LUNCHER is the first AtOnce below. With SOGA_CLIP the rod is finished in one go and
    // ARMO_CAÑA is set. Without it the pole only gets its line, and RAMA_SOGA remembers that the
    // clip is still to come. The line is used up either way.
    pole.WhenJoined("SOGA_CUADRO") = {
        Decide({If(Has("SOGA_CLIP"), "LUNCHER"), Else("LUNCHER_2")}),

        AtOnce(), // its hook hangs on the line already
        Then(Lose("SOGA_CUADRO")),
        And({"RAMA_CAÑA_CAÑA", ChangeLook("GARROCHA", "Caña")}),
        And({"CAMBIA_INFO_RAMA_CAÑA", Caption("GARROCHA", "Una caña de pescar")}),
        And(SetFlag("ARMO_CAÑA")),
        And(SetFlag("HINT_ARMO_CANA_PESCAR_DOS")),

        {"LUNCHER_2", AtOnce()},
        Then({"PIERDE_SOGA_CUADRO_2", Lose("SOGA_CUADRO")}),
        And({"RAMA_CAÑA_CON_SOGA", ChangeLook("GARROCHA", "Con_Soga")}),
        And({"CAMBIA_INFO_RAMA_CAÑA_2", Caption("GARROCHA", "Un palo con hilo de pescar")}),
        And(SetFlag("RAMA_SOGA")),
        And(SetFlag("HINT_ARMO_HILO_CANA")),
    };
    // The other way to the finished rod. Both flags are needed: with a bent clip but no line on
    // the pole, RAMA_SOGA is missing, she says the right order and the clip is kept. Look, caption
    // and ARMO_CAÑA are the same as with the ready line, so one flag tells of the rod whichever
    // way it was made.
    pole.WhenJoined("CLIP") = {
        Decide({If(Has("RAMA_SOGA") && Has("DOBLO_CLIP"), "LUNCHER"), Else("PANEL")}),

        Say("Buena idea, pero en orden: palo, hilo y, en la punta, un clip doblado."),

        AtOnce(),
        Then(Lose("CLIP")),
        And({"RAMA_CAÑA_CAÑA", ChangeLook("GARROCHA", "Caña")}),
        And(SetFlag("ARMO_CAÑA")),
        And({"CAMBIA_INFO_RAMA_CAÑA", Caption("GARROCHA", "Una caña de pescar")}),
        And(SetFlag("HINT_ARMO_CANA_PESCAR")),
    };
    // These four can be taken only after the win, as they are hidden until Appear brings them.
    room.PickUp("SOMBRERO", Right, "AgachaPerfil", "Un sombrero");
    room.PickUp("OLLA", Right, "AgachaPerfil", "Una olla");
    room.PickUp("BANCO", Right, "AgachaPerfil", "Un banquito");
    room.PickUp("SALVAVIDAS", Right, "AgachaPerfil", "Un chaleco salvavidas");

    // Not a plain Exit, because leaving must undo the entering: the lock and the zoom of
    // DELAY_ENTER_SCENE, and the arrow in the stands, which hid itself when it was tapped.
    room.Add("FLECHA_ARRIBA_IZQUIERDA").WhenTapped() = {
        Leave(Back, "CUARTO_BASEBALL_BLEACHER", "mcFlechaArriba.mcTarget", Front),
        And(FreeInput()),
        And(Show("FLECHA_ARRIBA_CUARTO_BASEBALL_BLEACHER")),
        And(ZoomBack("CUARTO_BASEBALL_FIELD")),
    };

    // The bases must start hidden, or she could run before the ball is hit. The bat is not in the
    // list: it lies there from the start, as taking it begins the game.
    room.HideAtFirst({"BALL_BASEBALL", "AUX_BASE3", "AUX_BASE1", "AUX_BASE4", "AUX_BASE2", "mcZoom", "OLLA", "SOMBRERO",
                      "GARROCHA", "BANCO", "SALVAVIDAS"});
    // The order within the list counts. It covers the stands, the bases and the ball, but neither
    // the bat nor the prizes.
    room.SortRule("STAND_RIGHT",
                  {"AUX_BASE2", "AUX_BASE1", "AUX_BASE3", "BALL_BASEBALL", "AUX_BASE4", "STAND_RIGHT", "STAND_LEFT"});
}
