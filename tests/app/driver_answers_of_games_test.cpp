// Operations that programs can call while a mini-game is played, and what their answers hold.
//
// Each table row calls one operation. The order of the rows matters, because some operations report what an earlier one
// has started. Columns: operation, arguments, answer. driver_answers.h explains how an answer is written.
//
// Most operations without a remark, such as "press", are the same in every game. games/common/game.h describes them,
// and games/common/driver_operations.cpp lists their other names, such as "press_stage".
#include "app/driver_answers.h"

namespace tuft {
namespace {

// Every game answers these operations. The table ends the opening of the level, so that play begins.
constexpr OperationCheck EVERY_GAME[] = {
    {"state",          "[]",         "phase level now playT gt frames frameMs quitArm hostPaused done result end"},
    {"to_client",      "[200, 300]", "[x, y]"},  // where to touch a point of the stage, on which the game is drawn
    {"quit_button",    "[]",         "[x, y]"},
    {"dbg_speed",      "[0]"},
    {"dbg_pause",      "[false]"},
    {"dbg_skip_intro"},
    {"step",           "[0.1]"},
};

constexpr OperationCheck BASKET_CASE[] = {
    {"state",          "[]",
     "timeLeft strikes lives socks sockGoal socksTotal sus cosy stars fip human spots sockList sockQueue stats "
     "dryerOn fin"},
    {"full",           "[]",  "G fip human spots stats lay"},
    {"spotXY",         "[0]", "[x, y]"},                     // where to tap a hiding place, in stage units
    {"dbg_tune",       R"([{"lives": 5, "look": [1, 2]}])",  // changes settings of the level; answer: all settings
     "lives look"},
    {"bot_tick",       R"(["hold", 0.1])"},                  // lets the built-in player act
    {"bot_tick",       R"(["idle", 0.1])"},
    {"press",          "[200, 250]"},
    {"move",           "[200, 260]"},
    {"release_ptr"},
    {"tap",            "[200, 250]"},
    {"swipe",          "[1]"},                               // argument: 1 to swipe to the right, -1 to the left
    {"dbg_special",    R"(["look"])"},                       // makes the human look
    {"dbg_set_sock",   "[0]", "number"},                     // drops a sock beside a hiding place; answer: its id
    {"dbg_set_time",   "[9]"},                               // sets how many seconds are left
    {"dbg_set_drowsy", "[0]"},                               // sets how drowsy the Fip is, 0 to 1
    {"dbg_set_tail"},                                        // makes the Fip's tail hang out
    {"dbg_win"},
    {"state",          "[]",  "fin.towel stats.seen"},
    {"step",           "[10]"},
    {"state",          "[]",  "end.kind"},
};

constexpr OperationCheck BEDTIME_BISCUITS[] = {
    {"state",          "[]",
     "cosy st end cues perfect good miss fumble taps acc earned stars nextCue lid lights fip pause leave resume"},
    {"to_px",          "[200, 400]", "[x, y]"},
    {"frame"},
    {"press",          "[200, 420, 10]"},                           // arguments: x, y, milliseconds since the last step
    {"dbg_song",       "[]",         "cues beats end shift hush"},  // the song and its cues
    {"dbg_autoplay",   "[0]"},                                      // the built-in player kneads, 0 seconds late
    {"dbg_end_now"},
    {"dbg_finish_now"},
};

constexpr OperationCheck CHATTER[] = {
    {"step",             "[4]"},
    {"state",            "[]",
     "birds ex combo best hits misses eager eagerN thumps res friends left visits spawned book squirrel sqShoo "
     "stars fip tol lead"},
    {"all_state",        "[]",  "G lay"},
    {"book_slots_dbg",   "[]",  "type x y r"},  // pictures in the book of friends
    {"bird_client",      "[1]", "[x, y]"},      // where to touch a bird
    {"squirrel_client"},                        // where to touch the squirrel
    {"dbg_tap_bird",     "[1]"},                // taps a bird
    {"dbg_tap_squirrel"},                       // taps the squirrel
    {"press",            "[200, 300]"},
    {"dbg_win"},
    {"state",            "[]",  "end.friends"},
};

constexpr OperationCheck DRIP[] = {
    {"state",       "[]",
     "caught goal thirst missed sneezes soaks bubbleHits timeLeft released fipX faceX faceY tipX lap stun dir drops "
     "bubbles tap"},
    {"press",       "[200]"},
    {"move",        "[210]"},
    {"release_ptr"},
    {"dbg_fail"},
    {"dbg_win"},
    {"step",        "[0.1]"},
};

constexpr OperationCheck DEVUVAR_ADEVAD[] = {
    {"state",       "[]",     "mode grabs goal whiffs rides fullRide earned timeLeft move human fip feathers bell"},
    {"feather",     "[0]",    "x y vx vy phi w grabbable tip"},  // a feather, by its index
    {"jump_power",  "[0.5]",  "vx vy"},                          // speed of a leap with this power
    {"bot_params",  "[2026]",                                    // habits of the built-in player with this seed
     "hang hold power patience skip doneTap"},
    {"set_time",    "[20]"},                                     // sets how many seconds are left
    {"hold_still"},                                              // stops the tricks of the human
    {"frame"},
    {"press",       "[200, 300]"},
    {"move",        "[210, 300]"},
    {"release_ptr"},
    {"done_button", "[]",     "[x, y]"},                         // where to end the level early
    {"dbg_win"},
    {"dbg_fail"},
    {"dbg_quit"},
};

constexpr OperationCheck FLUTTER[] = {
    {"state",           "[]",
     "time flyers fip leaps boops bonus lands bee whiffs dodges combo best score stars book beeKind wind reachUp "
     "reachPounce ground"},
    {"all_state",       "[]",  "G lay"},
    {"book_slots_dbg",  "[]",  "type x y r"},  // pictures in the book
    {"flyer_client",    "[1]", "[x, y]"},      // where to touch a flyer
    {"fip_client",      "[]",  "[x, y]"},      // where to touch the Fip
    {"press",           "[200, 300]"},
    {"release_ptr"},
    {"dbg_tap_flyer",   "[1]", "true"},        // taps a flyer
    {"step",            "[4]"},
    {"dbg_hold_fip"},                          // holds the Fip still
    {"dbg_release_fip"},
    {"dbg_win"},
};

// The game "hoover" has two modes. Both answer these operations.
constexpr OperationCheck HOOVER[] = {
    {"state",         "[]",              "logic mode t lt stars intro hum total"},
    {"all",           "[]",              "G acc st"},
    {"frame",         "[0.1, false]"},
    {"point",         "[200, 400]",      "[x, y]"},
    {"on_key",        R"(["ArrowLeft", true])"},
    {"fip_pt",        "[]",              "[x, y]"},  // where the Fip is
    {"pause_button",  "[]",              "[x, y]"},
    {"resume_button", "[]",              "[x, y]"},
    {"leave_button",  "[]",              "[x, y]"},
    {"simulate",      R"(["dodge", 0])",             // plays a whole level; arguments: mode, level, options
     "stars biscuits saved total spooks time taps phase"},
    {"simulate",      R"(["rodeo", 0, {"maxT": 9}])", "stars biscuits got total hiccups time taps phase"},
};

constexpr OperationCheck HOOVER_DODGE[] = {
    {"state",          "[]",          "saved lost spooks hops on end fip"},
    {"spot",           R"(["sofa"])", "[x, y]"},  // where a seat is
    {"bot_tap"},                                  // where the built-in player would tap
    {"dbg_force",      R"(["spook"])"},           // frightens the Fip
    {"dbg_finish_now"},                           // ends the hoovering
    {"step",           "[0.3]"},
};

constexpr OperationCheck HOOVER_RODEO[] = {
    {"state",          "[]",         "got lost hiccups falls bumps spins bat robot fipOn steer"},
    {"floor_pt",       "[200, 400]", "[x, y]"},  // where a point of the floor is
    {"robot_pt",       "[]",         "[x, y]"},  // where the robot is
    {"bot_steer"},                               // where the built-in player would hold its finger
    {"dbg_force",      R"(["spin"])"},           // makes something happen to the robot
    {"step",           "[3]"},
    {"dbg_finish_now"},                          // empties the battery
    {"step",           "[1]"},
};

constexpr OperationCheck DU_R_URUZ[] = {
    {"state",          "[]",                   "t moves par best win over seatIn pose rot ghost objs stars sitT hist"},
    {"all_state",      "[]",                   "G objs doneSent lay"},
    {"frames",         "[2]"},
    {"cell",           "[2, 2]",               "[x, y]"},  // where to touch a cell
    {"dock",           "[]",                   "[x, y]"},  // where to touch the Fip's mat
    {"pose_button",    R"(["loaf"])",          "[x, y]"},  // where the button for a pose is
    {"drop_point",     R"(["loaf", 0, 2, 2])", "[x, y]"},  // where to drop the Fip; arguments: pose, turns, cell
    {"undo_button",    "[]",                   "[x, y]"},
    {"reset_button",   "[]",                   "[x, y]"},
    {"pause_button",   "[]",                   "[x, y]"},
    {"press_stage",    "[200, 300]"},
    {"move_stage",     "[210, 300]"},
    {"release_ptr",    "[true]"},
    {"tap_stage",      "[200, 300]"},
    {"dbg_fit",        R"(["loaf", 0, 2, 2])", "ok"},      // whether the Fip fits on a cell
    {"dbg_move",       R"([["f", 0, 0]])"},                // taps the thing on a cell
    {"dbg_sit",        R"(["loaf", 0, 0, 0])"},            // seats the Fip on a cell
    {"dbg_finish_now"},                                    // solves the puzzle
    {"dbg_win"},
    {"step",           "[0.1]"},
};

constexpr OperationCheck RIZEZIVA_VIZ[] = {
    {"state",    "[]",
     "mode pattern len inIdx inputOpen lit keys busy longest target stars retryUsed replay mistakes text human fip"},
    {"key_rect", R"(["A"])", "x y w h cx cy"},  // where a key of the keyboard is
    {"dbg_tap",  R"(["A"])"},                   // taps a key
    {"press",    "[200, 300]"},
    {"dbg_win"},
};

constexpr OperationCheck DERADODO_VADAVOD[] = {
    {"dbg_skip_ready"},                             // the Fip starts running at once
    {"state",          "[]",
     "noise maxNoise crashes creaks thumps bis bisTotal earned progress slow tut fip.apex fip.groundY"},
    {"ahead",          "[3]", "kind x0 x1 top d"},  // the next obstacles
    {"coins",          "[]",  "x y got k"},         // the floating biscuits
    {"end_x",          "[]",  "number"},            // where the Fip's bed is
    {"consts",         "[]",                        // measures of the hall and of a leap
     "W H FLOOR CELL STEP GRAV V0 HOLD_G HOLD_T MX SLINK_MIN THUMP_H"},
    {"bot_params",     "[5]", "sloppy skip"},       // habits of the built-in player with this seed
    {"new_bot",        "[5]"},
    {"bot_step",       R"([{"sloppy": 3, "skip": false}])"},
    {"set_noise",      "[50]"},
    {"teleport",       "[300]"},                    // puts the Fip somewhere else in the hall
    {"press",          "[200]"},
    {"move",           "[200]"},
    {"release_ptr"},
    {"frame"},
    {"step_sec",       "[0.1]"},
    {"dbg_win"},
    {"dbg_fail"},
    {"dbg_quit"},
};

constexpr OperationCheck VAZER_AVUV[] = {
    {"state",       "[]",     "caught goal misses perfects decoys stolen plate timeLeft reachMax assist fip mice log"},
    {"dbg_spawn",   R"(["plain"])"},      // makes a mouse of this kind come out
    {"dbg_spawn",   "[]",     "number"},  // makes any mouse come out
    {"dbg_predict", "[1, 1]", "[x, y]"},  // where a mouse will be; arguments: its id, in how many seconds
    {"press",       "[200, 300]"},
    {"move",        "[210, 300]"},
    {"release_ptr"},
    {"key",         R"([" ", true])"},
    {"dbg_win"},
    {"step",        "[0.1]"},
    {"dbg_fail"},
};

constexpr OperationCheck VEZAZAVO_VEDU[] = {
    {"state",          "[]",
     "race t rt mine racers beads place behind taps merges gobbled shake flash stars wind intro"},
    {"all_state",      "[]", "st G acc lastCount lastGust stopped doneSent lay aim"},
    {"frames",         "[2]"},
    {"step_sec",       "[0.1]"},
    {"press_stage",    "[200, 300]"},
    {"move_stage",     "[210, 300]"},
    {"release_ptr",    "[true]"},
    {"tap_stage",      "[1, 1]"},
    {"pause_button",   "[]", "[x, y]"},
    {"dbg_pick",       "[0]"},  // chooses a raindrop
    {"dbg_gulp"},               // feeds the gobbler
    {"dbg_finish_now"},
    {"dbg_win"},
    {"step",           "[0.1]"},
};

constexpr OperationCheck DIZ_IZE[] = {
    {"state",       "[]",
     "catches goal goal2 comboGoal combo best misses perfects specials earned timeLeft t stars move dot dot2 fip "
     "human cool treatDone fin gotIt frozen hosted doneSent"},
    {"internals",   "[]",                  "parts floats shake flash beat earned K D T"},
    {"demo_bot",    R"([{"react": 0.5}])", "react still idle"},  // changes the habits of the built-in player
    {"bot"},
    {"special",     R"(["zip"])"},                               // begins one of the tricks
    {"set_time",    "[20]"},                                     // sets how many seconds are left
    {"set_dot",     "[200, 640, 2]"},                            // moves the dot; arguments: x, y, seconds of rest
    {"set_fip",     "[200, 660]"},                               // moves the Fip
    {"frame"},
    {"press",       "[200, 600]"},
    {"move",        "[210, 600]"},
    {"release_ptr"},
    {"tap",         "[200, 600]"},
    {"done_button", "[]",                  "[x, y]"},            // where to end the level early
    {"dbg_win"},
    {"dbg_quit"},
};

constexpr OperationCheck SNEAK[] = {
    {"state",       "[]",     "par spots notice grace spotting bonus spoon crinkles bats fip human seen door goal log"},
    {"full",        "[]",     "G spoon bonus seen"},
    {"grid",        "[]",     "nc nr cells stepDur hopDur"},  // what the cells of the floor hold
    {"forecast",    "[1]",    "seen hc"},                     // cells that the human will see during the next second
    {"cellXY",      "[3, 6]", "[x, y]"},                      // middle of a cell, in stage units
    {"cell_client", "[3, 6]", "[x, y]"},                      // where to touch a cell
    {"tap_cell",    "[3, 6]"},
    {"tap_stage",   "[200, 300]"},
    {"dbg_noise",   "[3, 6]"},                                // makes a packet of crisps crinkle
    {"dbg_place",   "[3, 6]"},                                // puts the Fip on a cell
    {"dbg_win"},
    {"state",       "[]",     "end.q end.u end.b"},
};

constexpr OperationCheck STANDOFF[] = {
    {"dbg_press"},                       // begins a stare
    {"step",            "[0.2]"},
    {"dbg_distract",    R"(["moth"])"},  // begins a distraction
    {"state",           "[]",
     "holding rel tension friend need blinks wanders misses ignored avg nb.nextTell dis.tele dis.dur away fip.state "
     "booped level_.need level_.win level_.lead level_.grace level_.tense"},
    {"all_state",       "[]", "tension friend"},
    {"dbg_set_tension", "[0.1]"},        // sets the tension of the stare, 0 to 1
    {"dbg_tell"},                        // the neighbour announces a slow blink
    {"dbg_release"},                     // ends the stare
    {"tap_xy",          "[200, 600]"},
    {"dbg_quiet",       "[false]"},      // argument: true if blinks and distractions may no longer begin on their own
    {"dbg_win"},
    {"state",           "[]", "end.avg"},
};

constexpr OperationCheck SUNBEAM[] = {
    {"state",          "[]",     "moves par win lit dim segs objs stars t winT fipDir hist"},
    {"all_state",      "[]",     "G objs doneSent lay"},
    {"frames",         "[2]"},
    {"cell",           "[2, 2]", "[x, y]"},             // where to touch a cell
    {"undo_button",    "[]",     "[x, y]"},
    {"reset_button",   "[]",     "[x, y]"},
    {"pause_button",   "[]",     "[x, y]"},
    {"press_stage",    "[200, 300]"},
    {"move_stage",     "[210, 300]"},
    {"release_ptr",    "[true]"},
    {"tap_stage",      "[200, 300]"},
    {"dbg_trace",      "[]",     "segs lit dim done"},  // the path of the light
    {"dbg_move",       R"([["r", 0, 0]])"},             // taps the thing on a cell
    {"dbg_finish_now"},                                 // solves the puzzle
    {"dbg_win"},
    {"step",           "[5]"},
};

constexpr OperationCheck TOES[] = {
    {"dbg_spawn",      R"(["toes", 1])"},  // makes something come out of the bed; arguments: its kind, its lane
    {"snap",           "[]",
     "phase level stir stirred pats goal time streak best thumps socks earned targets bed pause leave"},
    {"state",          "[]", "introI introT t time stir pats targets beat fip endT stars"},
    {"tap_stage",      "[1, 1]"},
    {"dbg_win"},
    {"dbg_wake"},
    {"dbg_finish_now"},
};

constexpr OperationCheck YARN_TANGLE[] = {
    {"state",       "[]",
     "knots uv edges crossings snags tangles startCross best moves hints par board dragging hinting fip"},
    {"solution",    "[]",            "[...]"},   // places of the knots in the solution
    {"press",       "[200, 300]"},
    {"move",        "[210, 300]"},
    {"release_ptr"},
    {"hint_button", "[]",            "[x, y]"},
    {"dbg_place",   "[0, 0.5, 0.5]", "number"},  // moves a knot; answer: the number of tangles
    {"bot_new",     "[2026]"},                   // habits of the built-in player with this seed
    {"bot_tick",    R"([{"seed": 2026}])"},      // lets the built-in player act
    {"dbg_win"},
    {"state",       "[]",            "end.tidy"},
    {"step",        "[2]"},
};

// The mini-game Zovuz Edazo has a page of its own. The page is called "shelf", and answers these operations.
constexpr OperationCheck SHELF[] = {
    {"state",       "[]",                   "screen"},  // answer while the list of levels is open
    {"show_screen", R"(["levels"])",        "screen"},  // argument: "levels" or "game"
    {"manual"},                                         // from now on, time only passes when "step" is called
    {"start_level", "[1]",                  "screen"},
    {"state",       "[]",                               // answer while a level is played
     "t timeLeft knocked strikes earned sus tempt over hint fip human items parts floats banner"},
    {"step",        "[1]"},
    {"press",       R"(["jump"])"},
    {"hold",        R"(["left", true])"},               // presses a button
    {"hold",        R"(["left", false])"},              // releases it
    {"bot",         R"([{"hide": false}])",             // lets the built-in player act
     "lapFirst hide reckless kneaded goLap"},
    {"pause_game",  "[]",                   "hostPaused"},
    {"resume"},
    {"finish",      R"(["win"])",           "over"},    // ends the level; argument: "win", "time" or "caught"
};

struct GameChecks {
    const char* id;
    const char* mode;
    std::span<const OperationCheck> operations;
    std::span<const OperationCheck> operations_of_mode = {};
    const char* last_phase = "end";  // the phase that "state" answers after the closing scene
};
constexpr GameChecks GAMES[] = {
    {"basket_case", "", BASKET_CASE},
    {"bedtime_biscuits", "", BEDTIME_BISCUITS, {}, "done"},
    {"chatter", "", CHATTER},
    {"drip", "", DRIP},
    {"devuvar_adevad", "spring", DEVUVAR_ADEVAD},
    {"flutter", "", FLUTTER},
    {"hoover", "dodge", HOOVER, HOOVER_DODGE, "done"},
    {"hoover", "rodeo", HOOVER, HOOVER_RODEO, "done"},
    {"du_r_uruz", "", DU_R_URUZ, {}, "done"},
    {"rizeziva_viz", "", RIZEZIVA_VIZ},
    {"deradodo_vadavod", "", DERADODO_VADAVOD},
    {"vazer_avuv", "", VAZER_AVUV},
    {"vezazavo_vedu", "", VEZAZAVO_VEDU, {}, "done"},
    {"diz_ize", "", DIZ_IZE},
    {"sneak", "", SNEAK},
    {"standoff", "", STANDOFF},
    {"sunbeam", "", SUNBEAM, {}, "done"},
    {"toes", "", TOES, {}, "done"},
    {"yarn_tangle", "", YARN_TANGLE},
};

using GameOperationsTest = GameTest;

TEST_F(GameOperationsTest, AnswerAsTheTablesSay) {
    for (const char* size : {"--size=540x960", "--size=1280x800"}) {
        Player p({size});
        for (const GameChecks& game : GAMES) {
            SCOPED_TRACE(testing::Message() << game.id << ' ' << game.mode << ' ' << size);
            p.open_page("play", {{"game", game.id}, {"mode", game.mode}, {"level", 1}});
            p.frames(2);
            check_operations(p, "game", EVERY_GAME);
            check_operations(p, "game", game.operations);
            check_operations(p, "game", game.operations_of_mode);
            EXPECT_TRUE(is_as_expected(p.call_game("state")["result"], "stars biscuits"))
                << "the result is known before the game reports it";
            constexpr int SECONDS_OF_CLOSING_SCENE = 10;
            p.call_game("step", SECONDS_OF_CLOSING_SCENE);
            EXPECT_EQ(p.call_game("state")["phase"], std::string(game.last_phase));
        }
        p.open_page("shelf");
        check_operations(p, "page", SHELF);
    }
}

TEST_F(GameOperationsTest, SomeGamesIgnoreStepsWhileThePageHasPausedThem) {
    const struct {
        const char* game;
        bool ignores_steps_in_pause;
    } CASES[] = {
        {"deradodo_vadavod", true}, {"vezazavo_vedu", true}, {"toes", true},
        {"devuvar_adevad", true},   {"du_r_uruz", true},     {"sunbeam", true},
        {"sneak", false},           {"standoff", false},     {"yarn_tangle", false},
    };
    Player p;
    for (const auto& [game, ignores_steps_in_pause] : CASES) {
        p.open_page("play", {{"game", game}, {"level", 1}});
        p.frames(2);
        p.call_game("dbg_skip_intro");
        p.call_page("pause_game");
        const double start = number_or_nan(p.call_game("state")["gt"]);
        const auto seconds_played = [&] { return number_or_nan(p.call_game("state")["gt"]) - start; };

        p.call_game("step", 1);
        const double played_in_pause = ignores_steps_in_pause ? 0 : 1;
        EXPECT_NEAR(seconds_played(), played_in_pause, 0.02) << game;

        p.call_page("resume");
        p.call_game("step", 1);
        EXPECT_NEAR(seconds_played(), played_in_pause + 1, 0.02) << game;
    }
}

}  // namespace
}  // namespace tuft
