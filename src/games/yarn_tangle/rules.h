// Rules of the mini-game "yarn_tangle". Knots of yarn lie on a blanket, with strands between them. The player drags the
// knots until no strand crosses another one, and no knot lies on a strand. There is no time limit, and a level can't be
// lost. A win earns one star, another one if the player used no hints, and a third one for few moves or little time.
//
// The Fip sits below the blanket and plays with a loose end of yarn. It helps with a hint when the player presses the
// hint button. After a win, the yarn winds itself up into a ball, which the Fip catches.
//
// The knots, strands and tangles are in puzzle.h. YarnRun is a level while it is played.
#pragma once
#include <optional>
#include <vector>

#include "games/yarn_tangle/puzzle.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::yarn_tangle {

inline constexpr RunSettings SETTINGS = {
    .background = "#E9CDB8",
    .end_card_after = 3,
    .multi_touch = RunSettings::MultiTouch::newest_unless_holding,
};

// ---- distances, in stage units ----

inline constexpr double KNOT_RADIUS = 15;
inline constexpr double SNAG_DISTANCE = 7;       // a knot whose middle is nearer to a strand lies on that strand
inline constexpr double MIN_KNOT_DISTANCE = 34;  // a knot that is put down nearer to another one slips away from it
inline constexpr double HINT_BUTTON_RADIUS = 28;

inline constexpr double WIND_UP_SECONDS = 1.25;  // seconds from a win until the yarn has wound itself up into a ball

// Names of the sounds for undone tangles, from the lowest note to the highest.
inline constexpr std::string_view UNTANGLE_SOUNDS[] = {"free0", "free1", "free2", "free3",
                                                       "free4", "free5", "free6", "free7"};

inline constexpr Colour YARN_COLOURS[] = {"#F4A3A6", "#93D3B6", "#93C6EA", "#C4A9E2", "#FFCB66", "#F6AF86"};

// ---- yarn ----

inline constexpr int NO_KNOT = -1;

struct Knot {
    Vec2 share;         // position as a share of YarnRun::knot_area(), so that resizing the blanket keeps the layout
    double lift = 0;    // how far the knot is lifted off the blanket, 0 to 1
    double wobble = 0;  // strength of the wobbling: 1 when the knot has just been put down, then falling to 0
};

// How a strand moves. A tangled strand is pulled taut. One that comes free swings for a moment, and then sags.
struct StrandMotion {
    bool is_tangled = true;
    double tension = 1;   // 0: sags, 1: taut
    double swing = 0;     // 1 when the strand has just come free, then falling to 0
    double freed_at = 0;  // time at which the strand last came free, on the clock Run::t
};

// The ball into which all the yarn has wound itself up after a win. It drops from the blanket to the Fip.
struct Ball {
    Vec2 at;                  // in stage units
    double fall_speed = -60;  // in units per second; below 0 while the ball rises
    double age = 0;           // seconds since the ball began to drop
    int bounces = 0;
    double angle = 0;   // angle by which the ball has rolled, in radians
    double squash = 0;  // how much the ball is flattened by a bounce: 0.35 at first, then falling to 0
};

// ---- the Fip ----

struct Fip {
    static constexpr double BAT_HITS_AFTER = 0.18;  // seconds from the start of a swipe to the hit
    static constexpr double LEAP_SECONDS = 0.42;
    enum State : uint8_t {
        sits,
        bats,   // swipes at the loose end of yarn
        hints,  // shows a hint

        // These states follow each other in the closing scene.
        turns,     // turns toward the ball
        crouches,  // gets ready to leap
        leaps,
        hugs,  // has caught the ball
    };
    State state = sits;
    double seconds_in_state = 0;
    double x = 184;               // x of the Fip, in stage units; during a leap, x of the landing point
    double leap_from = 0;         // x at which the leap began
    FipTurn turn = {.dir = -1, .from_facing = -1};
    FipBlink blink = {2};
    Spring squash;
    double happy_seconds_left = 0;  // seconds until the Fip stops looking happy
    double gaze = 0;                // direction of the eyes: −1 backward, 1 forward
    double until_bat = 2.2;         // seconds until the Fip bats at the loose end of yarn again
};

// A hint. First, paw prints lead from the Fip to a knot. Then the knot flies to its new place.
struct Hint {
    static constexpr double PAW_PRINT_SECONDS = 0.45, FLIGHT_SECONDS = 0.65;
    KnotMove move;
    Vec2 from;                      // position of the knot before the hint, as a share of the knot area
    double t = -PAW_PRINT_SECONDS;  // seconds since the knot took off; below 0 while the paw prints appear
};

// ---- the level ----

// How the built-in player plays.
struct BotHabits {
    int seed = 11;
    // Whether the built-in player also pats the Fip, asks for hints early, and makes mistakes.
    bool is_playful() const { return seed == 2026; }

    template <class V>
    void fields(V& v) { v("seed", seed); }
};

class YarnRun : public Run {
public:
    explicit YarnRun(const GameOptions& options);

    const Level& level;
    const Puzzle puzzle;

    Rect board;                                // area of the blanket, in stage units
    std::vector<Knot> knots;
    std::vector<Vec2> knot_positions;          // positions of all `knots`, in stage units
    std::vector<StrandMotion> strand_motions;  // one for each strand of the puzzle
    Tangles tangles;

    int moves = 0;       // number of times that the player has moved a knot
    int hints_used = 0;
    int fewest_tangles;  // smallest number of tangles so far

    Fip fip;
    std::optional<Hint> hint;               // set while a hint is shown
    std::optional<KnotMove> tutorial_move;  // move that a hand demonstrates at the start of the first level
    std::optional<Ball> ball;               // set once the yarn has wound itself up
    double since_bat = 0;                   // seconds since the Fip last hit the loose end, or since the run began

    // Returns the knot that the finger holds, or NO_KNOT.
    int held_knot() const { return drag_ ? drag_->knot : NO_KNOT; }
    // Whether the player has needed few moves or little time so far, which earns a star.
    bool is_tidy() const;
    bool won() const { return ending && !ending->quit; }
    // Whether a strand is taut, or becoming so. Once the level has ended, all strands sag.
    bool is_pulled_taut(const StrandMotion& strand) const { return strand.is_tangled && !ending; }
    Colour strand_colour(size_t strand) const {
        return YARN_COLOURS[(strand * 5 + level.seed) % std::size(YARN_COLOURS)];
    }

    // ---- places on the stage, which depend on the height of the screen ----
    // Returns the area in which knots can lie.
    Rect knot_area() const { return board.expanded(-30); }
    // Returns the y of the Fip's feet.
    double ground_y() const { return fit.view.bottom() - 30; }
    // Returns the centre of the hint button.
    Vec2 hint_button() const { return {354, fit.view.bottom() - 60}; }

    // ---- for a program that drives the game ----
    // Puts a knot anywhere in the knot area, without counting a move. Returns the number of tangles after that.
    int place_knot(int knot, Vec2 share);
    static constexpr double BOT_INTERVAL = 0.2;  // seconds between two actions of the built-in player
    BotHabits bot_habits;

    // Returns the ending as soon as nothing is tangled and no knot is being moved, even if the level hasn't ended yet.
    std::optional<Ending> decided_ending() const override;
    void win_now() override;
    double purr_volume() const override { return fip.state == Fip::hugs ? 0.4 : 0; }
    int quit_biscuits() const override;

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool is_holding() const override { return drag_.has_value(); }
    void resized() override { lay_out_stage(); }
    void update_bot(double dt) override;

private:
    // A knot that a finger holds.
    struct Drag {
        int knot;
        Vec2 grip;                        // offset from the finger to the middle of the knot
        Vec2 from;                        // position of the knot when it was picked up, in stage units
        double dragged_since_rustle = 0;  // distance that the knot was dragged since the yarn last rustled
    };
    // The state of the built-in player, which drags a knot in three steps.
    struct Bot {
        double t = 0;              // seconds since the last action
        int actions = 0;           // number of actions so far, including those in which the built-in player did nothing
        int turns = 0;             // number of times that the built-in player chose what to do next
        bool is_resting = false;   // whether the built-in player skips its next action
        bool is_dragging = false;  // whether the built-in player is dragging a knot
        Vec2 from, to;             // positions at which the current drag begins and ends, in stage units
        int drag_step = 0;         // number of steps of the current drag so far
    };

    void lay_out_stage();
    void update_strands(double dt);

    // rules.cpp: tangles
    void update_tangles();
    void update_tangled_strands();
    void celebrate_undone_tangles(int tangles_now, const std::vector<Tangles::Crossing>& previous_crossings);
    bool end_if_untangled();
    KnotMove find_best_move() const;

    // rules_touch.cpp
    void move_knot(int knot, Vec2 share);
    void push_off_other_knots(int knot);
    void pat_fip();
    void pick_up_nearest_knot(Vec2 finger);
    void show_hint();
    void update_hint(double dt);

    // rules_touch.cpp: the built-in player
    void bot_acts();
    void bot_continues_drag();
    void bot_starts_drag();
    std::optional<int> bot_chooses_knot() const;
    void bot_touches(TouchPhase what, Vec2 at);
    void bot_taps(Vec2 at);
    Vec2 solved_position(int knot) const;

    // rules_fip.cpp
    void update_fip(double dt);
    void set_fip_state(Fip::State state);
    void update_fip_in_ending(double dt);
    void update_ball(double dt);
    void bounce_ball();
    void catch_ball();
    void emit_fluff(Vec2 at, Colour colour);
    void emit_sparks(Vec2 at);

    std::optional<Drag> drag_;
    bool tangles_outdated_ = true;  // whether a knot has moved since `tangles` was computed
    int last_tangle_count_ = 0;     // number of tangles at the end of the last update_tangles()
    int untangle_streak_ = 0;       // number of changes in a row that reduced the tangles; the note rises with it
    Bot bot_;
};

}  // namespace tuft::yarn_tangle
