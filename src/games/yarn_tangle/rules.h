// Daru Zadede: knots of yarn lie on a blanket, joined by strands. The player drags the knots until no strand crosses another and no knot lies on
// one. There is no clock to beat and no way to lose: a tidy win and one without hints give more stars.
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

inline constexpr double KNOT_R = 15;
inline constexpr double SNAG = 7;               // a knot that near to a strand lies on it
inline constexpr double APART = 34;             // what knots keep from each other when they are put down
inline constexpr double HINT_R = 28;            // the hint button
inline constexpr double ROLL_SECONDS = 1.25;    // the whole board winds itself up to a ball

// Of a tangle that comes undone; the later ones are higher.
inline constexpr std::string_view FREE_NOTES[] = {"free0", "free1", "free2", "free3", "free4", "free5", "free6", "free7"};

inline constexpr Colour YARN[] = {"#F4A3A6", "#93D3B6", "#93C6EA", "#C4A9E2", "#FFCB66", "#F6AF86"};

struct Knot {
    Vec2 at;            // as shares of the area that knots may lie in, so that it moves along with the board
    double height = 0;  // how far it is off the blanket, 0 to 1
    double wobble = 0;  // 1 where it has just been put down
};

// How a strand hangs: a tangled one is pulled taut, a free one sags and swings.
struct Hang {
    bool tangled = true;
    double taut = 1;     // 0 to 1
    double swing = 0;    // 1 where it has just come free
    double since = 0;    // by the run's clock: when that was
};

struct Fip {
    static constexpr double HIT = 0.18, LEAP_SECONDS = 0.42;
    enum State : uint8_t { sits, bats, hints, turns, crouches, leaps, hugs };
    State state = sits;
    double state_t = 0;     // seconds in this state
    double x = 184;         // in a leap: where it will land
    FipTurn turn = {.dir = -1, .from_facing = -1};
    FipBlink blink = {2};
    Spring squash;
    double happy_left = 0;  // seconds
    double gaze = 0;        // −1 to 1
    double until_bat = 2.2;
    double leap_from = 0;
};

// The hint's knot on its way: the Fip's paw prints lead to it first, then it flies.
struct HintFlight {
    static constexpr double PRINTS = 0.45, SECONDS = 0.65;
    KnotMove move;
    Vec2 from;
    double t = -PRINTS;
};

// What the board has become when all is free.
struct Ball {
    Vec2 at;
    double fall = -60;   // units a second
    double age = 0;
    int bounces = 0;
    double spin = 0, squash = 0;
};

// How the built-in player plays.
struct BotHabits {
    int seed = 11;
    bool playful() const { return seed == 2026; }  // it also pats the Fip, asks for hints and makes mistakes

    template <class V>
    void fields(V& v) { v("seed", seed); }
};

class YarnRun : public Run {
public:
    explicit YarnRun(const GameOptions& options);

    const Level& level;
    const Puzzle puzzle;
    Rect board;                        // the blanket, on the stage
    std::vector<Knot> knots;
    std::vector<Vec2> places;          // of the knots, on the stage
    std::vector<Hang> hangs;           // of the strands
    Tangles tangles;
    int moves = 0, hints = 0;
    int fewest;                        // tangles so far
    Fip fip;
    std::optional<HintFlight> hint;
    std::optional<KnotMove> tutorial;  // the first level shows what to do, until it has been done
    std::optional<Ball> ball;
    double batted = 0;                 // seconds since the Fip last hit the loose end in its corner

    int held() const { return drag_ ? drag_->knot : -1; }
    bool tidy() const;                // few moves, or little time: the third star
    Rect area() const { return board.expanded(-30); }
    double ground() const { return fit.view.bottom() - 30; }       // where the Fip sits
    Vec2 hint_button() const { return {354, fit.view.bottom() - 60}; }
    Colour colour(size_t strand) const { return YARN[(strand * 5 + level.seed) % std::size(YARN)]; }
    bool pulled(const Hang& hang) const { return hang.tangled && !ending; }  // once the level is over all strands sag
    bool won() const { return ending && !ending->quit; }

    // Puts a knot anywhere, for an outside driver. Answers how many tangles there are then.
    int place(int knot, Vec2 share);
    static constexpr double BOT_INTERVAL = 0.2;  // seconds between two of the built-in player's decisions
    BotHabits bot_habits;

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
    void resized() override;
    void update_bot(double dt) override;

private:
    struct Drag {
        int knot;
        Vec2 grip;     // from the finger to the knot's middle
        Vec2 from;     // where it was picked up
        double way = 0;  // since the yarn last rustled
    };
    struct Bot {
        double t = 0;
        int ticks = 0, turns = 0;
        bool waits = false, carries = false;
        Vec2 from, to;  // of the knot that it carries
        int step = 0;
    };

    void lay_out();
    void swing(double dt);
    void update_tangles();
    bool end_if_free();
    KnotMove find_move() const;

    // rules_touch.cpp
    void move_knot(int knot, Vec2 share);
    void settle(int knot);
    void ask_hint();
    void fly(double dt);
    void bot_decides();

    // rules_fip.cpp
    void sit(double dt);
    void set_fip_state(Fip::State state);
    void roll(double dt);
    void catch_ball();
    void emit_fluff(Vec2 at, Colour colour);
    void emit_sparks(Vec2 at);

    std::optional<Drag> drag_;
    bool moved_ = true;     // since tangles were last looked for
    int heard_ = 0;         // tangles when the last note was due
    int run_of_notes_ = 0;
    Bot bot_;
};

}  // namespace tuft::yarn_tangle
