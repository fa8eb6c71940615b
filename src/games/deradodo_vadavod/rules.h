// Deradodo Vadavod: at night the Fip runs along the hall to its bed, while the human sleeps upstairs. It runs by itself. A tap makes it leap, and
// the longer the finger stays the higher; a swipe down makes it slink, under coats and over creaky boards, or dive out of the air. What it knocks
// over, what creaks and hard landings make noise, near the human's bed nearly twice as much. Noise dies away, but at 100 the human wakes.
#pragma once
#include <optional>
#include <vector>

#include "games/deradodo_vadavod/hall.h"
#include "rules/minigame/run.h"

namespace tuft::deradodo_vadavod {

inline constexpr FrameSettings FRAME = {
    .stage = {.above = 0.7, .hud_gap = 4, .hud_lowest = 0}, .ground = "#4B3E6E",
    .longest_frame = 0.033, .clock_in_pause = true, .step_in_pause = false,
    .intro = 0.6, .intro_each = 1.8, .press_after = -1,
    .result_after = 1.4, .result_in_pause = true, .stop_reports = true,
    .leaving = FrameSettings::Leaving::at_once, .leave_button = {26, 26},
    .fingers = FrameSettings::Fingers::holder, .driven_y = 448, .shake_fall = 20,
};

inline constexpr double START = 48;       // here the Fip sits, before the front door
inline constexpr double BEHIND = 118;     // so much of the hall shows behind the Fip
inline constexpr double LEAP = 600;       // the speed with which it takes off
inline constexpr double GRAVITY = 2300;   // on the Fip and on what it knocks over
inline constexpr double CARRIED = 0.45, CARRIED_FOR = 0.24;  // so much of it counts while the finger stays, for so many seconds
inline constexpr double LEAST_SLINK = 0.42;                  // seconds
inline constexpr double HARD_FALL = 105;  // from so high one hears it land
inline constexpr double CUSHION = FLOOR - 8;  // of its bed
inline constexpr double NOSE = 17, TAIL = 15;  // how far it reaches from its middle

struct Runner {
    Vec2 at = {START, FLOOR};             // its feet
    double speed = 0, rise = 0;           // ahead, and downward
    bool on_floor = true;                 // or on a basket
    Thing* basket = nullptr;              // on which it stands
    double stumbles = 0;                  // seconds
    bool slinks = false, dives = false;

    // ---- a leap
    double in_air = 0;                    // seconds
    double highest = FLOOR;               // from there it falls
    double took_off = FLOOR;              // at this height
    double strength = 0;                  // seconds for which the leap is still carried while the finger stays
    double wants = 0;                     // to leap: seconds for which the wish counts
    double edge = 0;                      // seconds for which it can still leap from the edge that it has left

    // ---- what is only seen
    int dir = -1;                         // to the front door; 1: to its bed
    double walk = 0;                      // its steps; each PI / 10 a paw comes down
    double squash = 0;
    double below = 0;                     // it is drawn so much lower than it is, until a stair's step is made good

    double front() const { return at.x + NOSE; }
    double back() const { return at.x - TAIL; }
    double top() const { return at.y - (slinks ? 22 : on_floor ? 42 : 34); }
    void stand(double y) { at.y = y, rise = 0, on_floor = true; }
    void drop(double dt, double share = 1) {  // of gravity
        rise += GRAVITY * share * dt;
        at.y += rise * dt;
    }
};

// How the built-in player plays.
struct Habits {
    int sloppy = 0;     // it doesn't see what lies in a cell whose number this divides; 0: it sees everything
    bool skip = false;  // it is impatient with the opening

    template <class V>
    void fields(V& v) { v("sloppy", sloppy), v("skip", skip); }
};
constexpr Habits habits_for(int seed) { return {.sloppy = seed == 5 ? 3 : 0, .skip = seed == 2026}; }

class NightRun : public Run {
public:
    explicit NightRun(const GameOptions& options);

    const Level& level;
    Hall hall;
    const House house;
    Runner fip;
    double camera;                        // the place in the hall that the stage's left edge shows

    enum class Moment : uint8_t {
        ready,                            // it gets up
        runs,
        woke,                             // the human did; the Fip slinks away
        home,                             // it hops into its bed
    } moment = Moment::ready;
    double since = 0;                     // seconds of this moment

    double noise = 0, loudest = 0;        // 0 to 100
    int crashes = 0, creaks = 0, thumps = 0;
    int eaten = 0;                        // biscuits
    struct Ring {                         // of noise, as it spreads
        Vec2 at;
        bool loud;
        double t = 0;
    };
    static constexpr double RING_SECONDS = 0.9;
    std::vector<Ring> rings;
    struct Human {
        double stirs = 0;                 // 1 to 0 after each noise
        double awake = 0;                 // seconds since it woke
        double up() const { return smoothstep(2.5 * awake); }  // it sits up, 0 to 1
    } human;

    // The first level shows what to do: time slows down before a thing in the way until the player has leapt or slunk.
    bool teaches;
    double slow = 1;                      // how fast play goes

    double progress(double x) const;      // 0 at the front door, 1 at the bed
    double progress() const { return progress(fip.at.x); }
    bool all_eaten() const { return eaten == int(hall.treats.size()); }
    // What lies ahead and can still be knocked or stepped on; boards side by side are one.
    struct Ahead {
        Thing::Kind kind;
        double x0, x1;
        double top, hem;                  // hem: of coats
    };
    std::vector<Ahead> ahead(size_t most) const;

    std::optional<Ending> sure_ending() const override;
    int quit_biscuits() const override { return eaten / 2; }
    double purr() const override { return moment == Moment::home && fip.on_floor ? 0.6 : 0; }
    std::string_view phase_name() const override;

    // ---- for an outside driver
    Habits habits;
    void win_now() override;
    void fail_now() override;
    void be_ready();                      // the run begins now
    void put_at(double x);
    void set_noise(double to) { noise = std::clamp(to, 0.0, 99.9); }

protected:
    void always(double dt) override;
    void play(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void lift(const StageTouch& touch, bool taken_away) override;
    bool grips() const override { return finger_ && finger_->swiped; }  // it keeps the Fip low
    void bot(double dt) override;

private:
    void step(double dt);
    void enter(Moment next) { moment = next, since = 0; }
    void start_running();
    void end_level(bool won);

    // rules_fip.cpp
    void run_on_ahead(double dt);
    void keep_pace(double dt);
    void teach(double dt);
    void leap();
    void slink();
    void paws(double dt);
    void follow_floor();
    void fall(double dt);
    void land(double y, Thing* basket);
    void mind_slinking(double dt);
    bool under_coats() const;
    void eat();
    void skulk_off(double dt);
    void hop_into_bed(double dt);
    void dust(Vec2 at, int count, float alpha = 0.85f);

    // rules_noise.cpp
    void move_things(double dt);
    void meet_things();
    void knock(Thing& thing);
    void creak(Thing& board, bool landed);
    void make_noise(double loud, Vec2 at);
    void wake();

    struct Press {
        Vec2 at;
        double since;                     // of t
        bool swiped = false;
    };
    std::optional<Press> finger_;
    bool holds_ = false;                  // the finger that lets it leap higher is still down
    double owed_ = 0;                     // time not yet played
    double slunk_ = 0;                    // seconds
    double lean_ = 0;                     // how far the Fip runs ahead of its usual place in the picture
    double hops_from_ = 0;

    struct Bot {
        double t = 0;
        std::optional<double> tap_until;      // seconds
        std::optional<double> slink_until;    // a place in the hall
    } bot_;
};

}  // namespace tuft::deradodo_vadavod
