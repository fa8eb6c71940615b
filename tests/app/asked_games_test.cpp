// Checks the operations of the mini-games that scripts call, from the opening of a level to its result: each of them
// exists, and answers what the scripts read.
#include "app/asked.h"

namespace tuft {
namespace {

// Operations that every game has.
constexpr OperationCheck ALL[] = {
    {"state", "[]", "phase level now playT gt frames frameMs quitArm hostPaused done result end"},
    {"to_client", "[200, 300]", "place"}, {"quit_button", "[]", "place"}, {"dbg_speed", "[0]"}, {"dbg_pause", "[false]"}, {"dbg_skip_intro"}, {"step", "[0.1]"},
};
// State is read three times because members appear at different points: `fin.towel` and
// `stats.seen` are looked up after `dbg_win`, and `end.kind` only after another `step` of 10. Rows
// share one running game, so moving a row changes what later rows see.
constexpr OperationCheck BASKET_CASE[] = {
    {"state", "[]", "timeLeft strikes lives socks sockGoal socksTotal sus cosy stars fip human spots sockList sockQueue stats dryerOn fin"},
    {"full", "[]", "G fip human spots stats lay"},
    {"spotXY", "[0]", "place"}, {"dbg_tune", R"([{"lives": 5, "look": [1, 2]}])", "lives look"}, {"bot_tick", R"(["hold", 0.1])"}, {"bot_tick", R"(["idle", 0.1])"},
    {"press", "[200, 250]"}, {"move", "[200, 260]"}, {"release_ptr"}, {"tap", "[200, 250]"}, {"swipe", "[1]"}, {"dbg_special", R"(["look"])"},
    {"dbg_set_sock", "[0]", "number"}, {"dbg_set_time", "[9]"}, {"dbg_set_drowsy", "[0]"}, {"dbg_set_tail"}, {"dbg_win"}, {"state", "[]", "fin.towel stats.seen"},
    {"step", "[10]"}, {"state", "[]", "end.kind"},
};
// The two operations that end the game come last, so that the rows before them still meet a
// running song. `dbg_song` must answer with all five named members.
constexpr OperationCheck BEDTIME_BISCUITS[] = {
    {"state", "[]", "cosy st end cues perfect good miss fumble taps acc earned stars nextCue lid lights fip pause leave resume"},
    {"to_px", "[200, 400]", "place"}, {"frame"}, {"press", "[200, 420, 10]"}, {"dbg_song", "[]", "cues beats end shift hush"}, {"dbg_autoplay", "[0]"}, {"dbg_end_now"},
    {"dbg_finish_now"},
};
// Time runs before anything is read. No row spawns a bird, yet `bird_client` must answer a pair of
// numbers for 1, and `book_slots_dbg`, if it answers with a list, must have at least one entry.
constexpr OperationCheck CHATTER[] = {
    {"step", "[4]"},
    {"state", "[]", "birds ex combo best hits misses eager eagerN thumps res friends left visits spawned book squirrel sqShoo stars fip tol lead"},
    {"all_state", "[]", "G lay"}, {"book_slots_dbg", "[]", "type x y r"}, {"bird_client", "[1]", "place"}, {"squirrel_client"}, {"dbg_tap_bird", "[1]"},
    {"dbg_tap_squirrel"}, {"press", "[200, 300]"}, {"dbg_win"}, {"state", "[]", "end.friends"},
};
// `press` and `move` take one number here, not a pair. `dbg_win` follows `dbg_fail` on the same
// game, and a result must still be there after the last step.
constexpr OperationCheck DRIP[] = {
    {"state", "[]", "caught goal thirst missed sneezes soaks bubbleHits timeLeft released fipX faceX faceY tipX lap stun dir drops bubbles tap"},
    {"press", "[200]"}, {"move", "[210]"}, {"release_ptr"}, {"dbg_fail"}, {"dbg_win"}, {"step", "[0.1]"},
};
// Press, move and release form one drag from x = 200 to x = 210, so their order matters. The rows
// that end the game follow it. `feather` is asked for index 0, so there must be at least one.
constexpr OperationCheck DEVUVAR_ADEVAD[] = {
    {"state", "[]", "mode grabs goal whiffs rides fullRide earned timeLeft move human fip feathers bell"},
    {"feather", "[0]", "x y vx vy phi w grabbable tip"}, {"jump_power", "[0.5]", "vx vy"}, {"bot_params", "[2026]", "hang hold power patience skip doneTap"},
    {"set_time", "[20]"}, {"hold_still"}, {"frame"}, {"press", "[200, 300]"}, {"move", "[210, 300]"}, {"release_ptr"}, {"done_button", "[]", "place"}, {"dbg_win"},
    {"dbg_fail"}, {"dbg_quit"},
};
// `dbg_tap_flyer` must answer exactly `true`, so here the operation has to succeed, not just
// exist. It therefore runs before the `step` of 4, and `dbg_hold_fip` runs before its release.
constexpr OperationCheck FLUTTER[] = {
    {"state", "[]", "time flyers fip leaps boops bonus lands bee whiffs dodges combo best score stars book beeKind wind reachUp reachPounce ground"},
    {"all_state", "[]", "G lay"}, {"book_slots_dbg", "[]", "type x y r"}, {"flyer_client", "[1]", "place"}, {"fip_client", "[]", "place"},
    {"press", "[200, 300]"}, {"release_ptr"}, {"dbg_tap_flyer", "[1]", "true"}, {"step", "[4]"}, {"dbg_hold_fip"}, {"dbg_release_fip"}, {"dbg_win"},
};
// Shared by both modes of the game, so it holds nothing that ends a round; the tables DODGE and
// RODEO do that afterwards. `simulate` is called for both modes whichever one is open, and its
// members differ: `saved` and `spooks` for one, `got` and `hiccups` for the other.
constexpr OperationCheck HOOVER[] = {
    {"state", "[]", "logic mode t lt stars intro hum total"}, {"all", "[]", "G acc st"}, {"frame", "[0.1, false]"}, {"point", "[200, 400]", "place"},
    {"on_key", R"(["ArrowLeft", true])"}, {"fip_pt", "[]", "place"}, {"pause_button", "[]", "place"}, {"resume_button", "[]", "place"},
    {"leave_button", "[]", "place"}, {"simulate", R"(["dodge", 0])", "stars biscuits saved total spooks time taps phase"},
    {"simulate", R"(["rodeo", 0, {"maxT": 9}])", "stars biscuits got total hiccups time taps phase"},
};
// Runs after HOOVER in the same game. It must finish the round itself, because the test reads the
// result straight after this table.
constexpr OperationCheck DODGE[] = {{"state", "[]", "saved lost spooks hops on end fip"}, {"spot", R"(["sofa"])", "place"}, {"bot_tap"}, {"dbg_force", R"(["spook"])"}, {"dbg_finish_now"},
                           {"step", "[0.3]"}};
// The counterpart of DODGE for the other mode. The `step` of 3 lets the forced spin play on before
// the round is finished.
constexpr OperationCheck RODEO[] = {{"state", "[]", "got lost hiccups falls bumps spins bat robot fipOn steer"}, {"floor_pt", "[200, 400]", "place"}, {"robot_pt", "[]", "place"},
                           {"bot_steer"}, {"dbg_force", R"(["spin"])"}, {"step", "[3]"}, {"dbg_finish_now"}, {"step", "[1]"}};
// Members are only looked up, not compared: `dbg_fit` passes whether `ok` is true or false, as
// long as it is there. The piece names and cells in the arguments must exist in level 1.
constexpr OperationCheck DU_R_URUZ[] = {
    {"state", "[]", "t moves par best win over seatIn pose rot ghost objs stars sitT hist"}, {"all_state", "[]", "G objs doneSent lay"},
    {"frames", "[2]"}, {"cell", "[2, 2]", "place"}, {"dock", "[]", "place"}, {"pose_button", R"(["loaf"])", "place"}, {"drop_point", R"(["loaf", 0, 2, 2])", "place"},
    {"undo_button", "[]", "place"}, {"reset_button", "[]", "place"}, {"pause_button", "[]", "place"}, {"press_stage", "[200, 300]"}, {"move_stage", "[210, 300]"},
    {"release_ptr", "[true]"}, {"tap_stage", "[200, 300]"}, {"dbg_fit", R"(["loaf", 0, 2, 2])", "ok"}, {"dbg_move", R"([["f", 0, 0]])"},
    {"dbg_sit", R"(["loaf", 0, 0, 0])"}, {"dbg_finish_now"}, {"dbg_win"}, {"step", "[0.1]"},
};
// Ends with `dbg_win` and no `step`, so the result must be in the state without more game time
// being asked for.
constexpr OperationCheck RIZEZIVA_VIZ[] = {
    {"state", "[]", "mode pattern len inIdx inputOpen lit keys busy longest target stars retryUsed replay mistakes text human fip"},
    {"key_rect", R"(["A"])", "x y w h cx cy"}, {"dbg_tap", R"(["A"])"}, {"press", "[200, 300]"}, {"dbg_win"},
};
// `dbg_skip_ready` comes before the first reading of the state. A name with a dot is followed step
// by step: `fip.apex` looks up `fip`, then `apex` inside it. If `ahead` and `coins` answer with
// lists, these must not be empty, and every entry needs the named members.
constexpr OperationCheck DERADODO_VADAVOD[] = {
    {"dbg_skip_ready"}, {"state", "[]", "noise maxNoise crashes creaks thumps bis bisTotal earned progress slow tut fip.apex fip.groundY"},
    {"ahead", "[3]", "kind x0 x1 top d"}, {"coins", "[]", "x y got k"}, {"end_x", "[]", "number"},
    {"consts", "[]", "W H FLOOR CELL STEP GRAV V0 HOLD_G HOLD_T MX SLINK_MIN THUMP_H"}, {"bot_params", "[5]", "sloppy skip"}, {"new_bot", "[5]"},
    {"bot_step", R"([{"sloppy": 3, "skip": false}])"}, {"set_noise", "[50]"}, {"teleport", "[300]"}, {"press", "[200]"}, {"move", "[200]"}, {"release_ptr"}, {"frame"},
    {"step_sec", "[0.1]"}, {"dbg_win"}, {"dbg_fail"}, {"dbg_quit"},
};
// `dbg_spawn` is called twice: with a kind, where any answer will do, and without arguments, where
// the answer must be a number.
constexpr OperationCheck VAZER_AVUV[] = {
    {"state", "[]", "caught goal misses perfects decoys stolen plate timeLeft reachMax assist fip mice log"}, {"dbg_spawn", R"(["plain"])"}, {"dbg_spawn", "[]", "number"},
    {"dbg_predict", "[1, 1]", "place"}, {"press", "[200, 300]"}, {"move", "[210, 300]"}, {"release_ptr"}, {"key", R"([" ", true])"}, {"dbg_win"}, {"step", "[0.1]"}, {"dbg_fail"},
};
// The drag on the stage is released before the tap, and `dbg_pick` precedes `dbg_gulp`. The rows
// that end the race stay at the end, since nothing restarts it.
constexpr OperationCheck VEZAZAVO_VEDU[] = {
    {"state", "[]", "race t rt mine racers beads place behind taps merges gobbled shake flash stars wind intro"}, {"all_state", "[]", "st G acc lastCount lastGust stopped doneSent lay aim"},
    {"frames", "[2]"}, {"step_sec", "[0.1]"}, {"press_stage", "[200, 300]"}, {"move_stage", "[210, 300]"}, {"release_ptr", "[true]"}, {"tap_stage", "[1, 1]"},
    {"pause_button", "[]", "place"}, {"dbg_pick", "[0]"}, {"dbg_gulp"}, {"dbg_finish_now"}, {"dbg_win"}, {"step", "[0.1]"},
};
// The `set_` rows put time, dot and fip in fixed places before the frame and the touches, so that
// these don't depend on how the level began.
constexpr OperationCheck DIZ_IZE[] = {
    {"state", "[]", "catches goal goal2 comboGoal combo best misses perfects specials earned timeLeft t stars move dot dot2 fip human cool treatDone fin gotIt frozen hosted doneSent"},
    {"internals", "[]", "parts floats shake flash beat earned K D T"}, {"demo_bot", R"([{"react": 0.5}])", "react still idle"}, {"bot"}, {"special", R"(["zip"])"},
    {"set_time", "[20]"}, {"set_dot", "[200, 640, 2]"}, {"set_fip", "[200, 660]"}, {"frame"}, {"press", "[200, 600]"}, {"move", "[210, 600]"}, {"release_ptr"},
    {"tap", "[200, 600]"}, {"done_button", "[]", "place"}, {"dbg_win"}, {"dbg_quit"},
};
// The cell [3, 6] is used throughout, so it must lie inside the grid of level 1. The members of
// `end` are looked up only after `dbg_win`.
constexpr OperationCheck SNEAK[] = {
    {"state", "[]", "par spots notice grace spotting bonus spoon crinkles bats fip human seen door goal log"}, {"full", "[]", "G spoon bonus seen"},
    {"grid", "[]", "nc nr cells stepDur hopDur"}, {"forecast", "[1]", "seen hc"}, {"cellXY", "[3, 6]", "place"}, {"cell_client", "[3, 6]", "place"},
    {"tap_cell", "[3, 6]"}, {"tap_stage", "[200, 300]"}, {"dbg_noise", "[3, 6]"}, {"dbg_place", "[3, 6]"}, {"dbg_win"}, {"state", "[]", "end.q end.u end.b"},
};
// A press, a short step and a distraction come before the first reading of the state, which must
// contain `dis.tele` and `dis.dur`. `end.avg` is looked up after the win.
constexpr OperationCheck STANDOFF[] = {
    {"dbg_press"}, {"step", "[0.2]"}, {"dbg_distract", R"(["moth"])"},
    {"state", "[]", "holding rel tension friend need blinks wanders misses ignored avg nb.nextTell dis.tele dis.dur away fip.state booped level_.need level_.win level_.lead level_.grace level_.tense"},
    {"all_state", "[]", "tension friend"}, {"dbg_set_tension", "[0.1]"}, {"dbg_tell"}, {"dbg_release"}, {"tap_xy", "[200, 600]"}, {"dbg_quiet", "[false]"}, {"dbg_win"},
    {"state", "[]", "end.avg"},
};
// `dbg_trace` and `dbg_move` work on the board before the rows that finish it. The last `step` of
// 5 comes on top of the 10 that the test adds for the closing scene.
constexpr OperationCheck SUNBEAM[] = {
    {"state", "[]", "moves par win lit dim segs objs stars t winT fipDir hist"}, {"all_state", "[]", "G objs doneSent lay"}, {"frames", "[2]"}, {"cell", "[2, 2]", "place"},
    {"undo_button", "[]", "place"}, {"reset_button", "[]", "place"}, {"pause_button", "[]", "place"}, {"press_stage", "[200, 300]"}, {"move_stage", "[210, 300]"},
    {"release_ptr", "[true]"}, {"tap_stage", "[200, 300]"}, {"dbg_trace", "[]", "segs lit dim done"}, {"dbg_move", R"([["r", 0, 0]])"}, {"dbg_finish_now"}, {"dbg_win"}, {"step", "[5]"},
};
// Spawns a target first, so that `snap` and `state` are read with one requested.
constexpr OperationCheck TOES[] = {
    {"dbg_spawn", R"(["toes", 1])"}, {"snap", "[]", "phase level stir stirred pats goal time streak best thumps socks earned targets bed pause leave"},
    {"state", "[]", "introI introT t time stir pats targets beat fip endT stars"}, {"tap_stage", "[1, 1]"}, {"dbg_win"}, {"dbg_wake"}, {"dbg_finish_now"},
};
// `solution` must be a list with entries, and `dbg_place` must answer a number. `bot_new` comes
// before `bot_tick`, which gets the same seed, 2026.
constexpr OperationCheck YARN_TANGLE[] = {
    {"state", "[]", "knots uv edges crossings snags tangles startCross best moves hints par board dragging hinting fip"}, {"solution", "[]", "list"},
    {"press", "[200, 300]"}, {"move", "[210, 300]"}, {"release_ptr"}, {"hint_button", "[]", "place"}, {"dbg_place", "[0, 0.5, 0.5]", "number"}, {"bot_new", "[2026]"},
    {"bot_tick", R"([{"seed": 2026}])"}, {"dbg_win"}, {"state", "[]", "end.tidy"}, {"step", "[2]"},
};

// Operations of the page of Zovuz Edazo.
constexpr OperationCheck SHELF[] = {
    {"state", "[]", "screen"}, {"show_screen", R"(["levels"])", "screen"}, {"manual"}, {"start_level", "[1]", "screen"},
    {"state", "[]", "t timeLeft knocked strikes earned sus tempt over hint fip human items parts floats banner"}, {"step", "[1]"}, {"press", R"(["jump"])"},
    {"hold", R"(["left", true])"}, {"hold", R"(["left", false])"}, {"bot", R"([{"hide": false}])", "lapFirst hide reckless kneaded goLap"},
    {"pause_game", "[]", "hostPaused"}, {"resume"}, {"finish", R"(["win"])", "over"},
};

// One game in one mode, with the tables to run on it. The tables together must leave the game
// finished, or the check of its result fails.
struct GameChecks {
    const char *id, *mode;
    // `more` runs after `rows` in the same game; left empty, it adds no calls. Spans don't own
    // their rows, so they must refer to arrays that outlive them, as the constants above do.
    std::span<const OperationCheck> rows, more = {};
    const char* last_phase = "end";  // after the result was reported
};
// A game with several modes has one entry for each, as hoover does. `more` is written as {} where
// only the last phase differs from the default.
constexpr GameChecks GAMES[] = {
    {"basket_case", "", BASKET_CASE}, {"bedtime_biscuits", "", BEDTIME_BISCUITS, {}, "done"}, {"chatter", "", CHATTER}, {"drip", "", DRIP},
    {"devuvar_adevad", "spring", DEVUVAR_ADEVAD}, {"flutter", "", FLUTTER}, {"hoover", "dodge", HOOVER, DODGE, "done"}, {"hoover", "rodeo", HOOVER, RODEO, "done"},
    {"du_r_uruz", "", DU_R_URUZ, {}, "done"}, {"rizeziva_viz", "", RIZEZIVA_VIZ}, {"deradodo_vadavod", "", DERADODO_VADAVOD}, {"vazer_avuv", "", VAZER_AVUV},
    {"vezazavo_vedu", "", VEZAZAVO_VEDU, {}, "done"}, {"diz_ize", "", DIZ_IZE}, {"sneak", "", SNEAK}, {"standoff", "", STANDOFF}, {"sunbeam", "", SUNBEAM, {}, "done"},
    {"toes", "", TOES, {}, "done"}, {"yarn_tangle", "", YARN_TANGLE},
};

using GameOperationsTest = GameTest;

// Plays level 1 of each entry from opening to closing scene, at each window size, then checks the
// shelf page. A failed expectation doesn't stop the loops, so one run reports the problems of
// several games.
TEST_F(GameOperationsTest, AnswerWhatScriptsRead) {
    // One window is taller than wide and the other wider than tall, so that operations that answer
    // places are asked in both layouts.
    for (const char* size : {"--size=540x960", "--size=1280x800"}) {
        // One player serves all games of a size, so each game is opened after the one before it
        // has been played to its end.
        Player p({size});
        for (const GameChecks& game : GAMES) {
            // The checks run in a shared function, so without this trace a failure wouldn't tell
            // the game, mode and size it belongs to.
            SCOPED_TRACE(testing::Message() << game.id << ' ' << game.mode << ' ' << size);
            p.ask({{"do", "open"}, {"page", "play"}, {"params", {{"game", game.id}, {"mode", game.mode}, {"level", 1}}}});
            p.frames(2);
            // Must come first: it ends with `dbg_skip_intro` and a short `step`, so the game's own
            // rows start after the intro.
            check_operations(p, "game", ALL);
            check_operations(p, "game", game.rows);
            check_operations(p, "game", game.more);
            // Read before the closing scene is stepped through. This is why each entry's tables
            // have to end the game: without a result, `stars` and `biscuits` aren't found.
            EXPECT_TRUE(is_as_expected(p.call_game("state")["result"], "stars biscuits"))
                << "the result is known before the game reports it";
            p.call_game("step", 10);  // the closing scene
            EXPECT_EQ(p.call_game("state")["phase"], std::string(game.last_phase));
        }
        p.ask({{"do", "open"}, {"page", "shelf"}});
        check_operations(p, "page", SHELF);
    }
}

// In some games, the operation `step` does nothing while the page has paused the game.
TEST_F(GameOperationsTest, StepInAPauseDependsOnTheGame) {
    Player p;
    // The flag tells whether `step` leaves the game's clock alone during a pause. The first entry
    // names std::pair to give the list its type; the others need only braces.
    for (const auto& [game, stands_still] : {std::pair{"deradodo_vadavod", true}, {"vezazavo_vedu", true}, {"toes", true}, {"devuvar_adevad", true}, {"du_r_uruz", true},
                                      {"sunbeam", true}, {"sneak", false}, {"standoff", false}, {"yarn_tangle", false}}) {
        p.ask({{"do", "open"}, {"page", "play"}, {"params", {{"game", game}, {"level", 1}}}});
        p.frames(2);
        p.call_game("dbg_skip_intro");
        // The pause comes from the page, not from an operation of the game, because only that kind
        // of pause is tested here.
        p.call_page("pause_game");
        // Both checks below measure from this reading, taken when the game is already paused, so
        // earlier game time doesn't count.
        const double before = number_or_nan(p.call_game("state")["gt"]);
        p.call_game("step", 1);
        // A game that stands still gains 0 from a step of 1, the others gain 1. The tolerance of
        // 0.02 is far smaller than that difference.
        EXPECT_NEAR(number_or_nan(p.call_game("state")["gt"]) - before, stands_still ? 0 : 1, 0.02) << game;
        p.call_page("resume");
        p.call_game("step", 1);
        // The sum of both steps: 0 + 1 = 1 for a game that stood still, 1 + 1 = 2 for the others.
        // A game that saved up the paused step and caught up after `resume` would show 2 instead
        // of 1 and fail.
        EXPECT_NEAR(number_or_nan(p.call_game("state")["gt"]) - before, stands_still ? 1 : 2, 0.02) << game;
    }
}

}  // namespace
}  // namespace tuft
