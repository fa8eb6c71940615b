// The rules of the mode "dodge". The human hoovers the lounge, and toys lie in the hoover's way. The player taps a toy,
// and the Fip hops down from its seat and picks it up. When the Fip hops back to a seat, the toy is saved.
//
// The Fip takes fright if the hoover's head gets near it on the floor, or if the human pokes the nozzle into its seat.
// The Fip then drops the toy that it carries and flees to another seat. Toys that the hoover never reaches are saved as
// well.
#pragma once
#include "games/hoover/dodge/route.h"
#include "games/hoover/rules.h"

namespace tuft::hoover {

inline constexpr double NEVER = 1e9;  // a time that no level reaches

struct Toy {
    enum State : uint8_t {
        on_floor,  // also for a toy that is still falling to the floor
        carried,   // in the Fip's mouth
        saved,
        lost,      // sucked in by the hoover
    } state = on_floor;
    Vec2 at;                        // place on the floor where the toy lies or will land, or from which it was taken
    ToyKind kind = ToyKind::treat;
    double flight_seconds_left = 0;  // seconds until the toy lands at `at`; until then, nobody can take it
    Vec2 flight_start = at;
    double since_lost = 0;          // seconds since the hoover sucked the toy in
    std::optional<Seat> seat = {};  // seat to which the toy was saved; empty if it was left on the floor at the end
    int heap_index = 0;             // number of toys that were saved to the same seat earlier
    double hoover_arrives = 0;      // play time at which the hoover reaches the toy's first place, or NEVER

    static constexpr double DROP_SECONDS = 0.65;   // length of the flight of a toy that the human drops
    static constexpr double FLING_SECONDS = 0.3;   // length of the flight of a toy that the Fip drops in fright
    // Returns whether the Fip can pick the toy up now.
    bool can_be_taken() const { return state == on_floor && flight_seconds_left <= 0; }
};

// A place to which the Fip can leap.
struct Target {
    std::optional<Seat> seat;  // empty if the place is on the floor
    Vec2 at;
};

struct Leap {
    std::optional<Seat> from_seat;  // empty if the leap began on the floor
    Vec2 start;
    Target to;
    double seconds;                 // duration
    double arc_height;              // largest height above the straight line from start to end
    bool is_escape = false;         // whether the Fip flees
    double t = 0;                   // seconds since the Fip took off

    double progress() const { return std::min(1.0, t / seconds); }
    // Returns the present height above the straight line from start to end.
    double height() const { return arc_height * 4 * progress() * (1 - progress()); }
};

struct Fip {
    std::optional<Seat> seat = Seat::sofa;  // empty on the floor and during a leap
    Vec2 at = place_of(Seat::sofa).at;      // during a leap, a point on the straight line from start to end
    std::optional<Leap> leap = {};
    double until_can_leap = 0;               // seconds until the Fip can leap again after a landing
    double fright_seconds_left = 0;          // seconds until the Fip is calm again; doesn't count down during a leap
    std::optional<Target> next_target = {};  // target of the next leap, if the player tapped too early for it
    int direction = 1;                       // direction of the last leap: 1 right, −1 left
    std::optional<size_t> carried_toy = {};  // index into DodgeRun::toys

    bool is_on_floor() const { return !leap && !seat; }
    // Returns whether the Fip is too frightened to leap where the player wants.
    bool ignores_taps() const { return fright_seconds_left > 0.35; }
};

// Returns the duration of a leap over a distance in stage units.
double leap_seconds(double distance);

class DodgeRun : public HooverRun {
public:
    explicit DodgeRun(const GameOptions& options);

    const DodgeLevel& level;
    const Route route;
    std::vector<Toy> toys;                  // in the order in which they appeared
    Fip fip;
    int frights = 0;                        // number of times that the Fip took fright
    int hops = 0;                           // number of leaps that the player asked for
    bool has_started = false;               // whether the hoover has been switched on
    std::optional<double> since_finished;   // seconds since the hoover was switched off for good

    // Returns whether the hoover is switched on.
    bool is_hoovering() const { return has_started && !since_finished; }

    // ---- the hint of the first level: a hand that shows where to tap ----
    enum class Tutorial : uint8_t {
        off,      // no hint: in other levels, and once the player has sent the Fip off with a toy
        waiting,  // the player hasn't sent the Fip anywhere yet
        begun,    // the Fip was sent off, but not with a toy yet
    } tutorial;
    // Returns where the hand taps: on a toy that can safely be reached, or on the sofa if the Fip has a toy. Returns
    // nullopt if there is no hint now.
    std::optional<Vec2> hinted_tap() const;

    // ---- where the hoover frightens the Fip ----
    // The oval area around the hoover's head in which a Fip on the floor takes fright.
    struct DangerArea {
        Vec2 centre;
        double rx;                          // half the width of the oval
        static constexpr double RY = 26;    // half the height of the oval
    };
    // Returns the danger area at the time `t`, in seconds of play.
    DangerArea danger_area_at(double t) const;
    // Returns whether a place on the floor is in the danger area at the time `t`. A `factor` above 1 adds a margin
    // around the area.
    bool is_in_danger(Vec2 at, double t, double factor = 1) const;

    // ---- the score ----
    int saved_count() const;
    int lost_count() const { return int(std::ranges::count(toys, Toy::lost, &Toy::state)); }
    Score score() const override { return score(options.level_index); }
    // Returns the score that the same result would give on another level. `level_index` counts from 0.
    Score score(int level_index) const;
    bool is_decided() const override { return since_finished.has_value(); }

    // ---- for the built-in player, and for a program that drives the game ----
    void win_now() override;
    void fail_now() override;
    // Puts the Fip in front of the hoover, so that it takes fright.
    void scare_now();
    // Returns where a good player would tap now, or nullopt if it is better to wait.
    std::optional<Vec2> next_tap() const;

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void press(const StageTouch& touch) override;
    bool press_key(std::string_view name, bool repeat) override;
    Hum machine_hum() const override;
    void play_as_bot() override;

private:
    // ---- rules.cpp: the hoover and the toys ----
    void place_toys();
    Toy& add_toy(Toy toy);
    void drop_toy();
    std::optional<Vec2> choose_drop_place();
    double hoover_arrival(Vec2 place, Vec2 reach, double until) const;
    void update_toy(Toy& toy, Vec2 hoover_head, double dt);
    void switch_on();
    void switch_off();
    void save_carried_toy_at_end();

    // ---- rules_fip.cpp: the Fip ----
    Target target_for_tap(Vec2 tap) const;
    void send_fip(Vec2 tap);
    void acknowledge_tap(Vec2 at);
    bool leap_to(const Target& to);
    void flee_to(const Target& to);
    void begin_leap(const Leap& leap);
    void move_fip(double dt);
    void continue_leap(double dt);
    void recover(double dt);
    void land();
    void take_toy_within(double reach);
    void save_toy(Seat seat);
    bool is_fip_in_danger() const;
    void take_fright();
    void fling_toy();
    Seat nearest_safe_seat() const;
    void face_target_or_hoover();

    // ---- rules_bot.cpp: the built-in player ----
    bool stays_safe(Vec2 at, double from, double to) const;
    std::optional<Seat> find_refuge(Vec2 from, double t) const;
    std::optional<Vec2> tap_on_refuge() const;
    bool can_fetch(const Toy& toy) const;
    const Toy* most_urgent_toy() const;

    Mulberry32 level_random_;   // random numbers that affect play, seeded by the level
    double next_drop_ = NEVER;  // play time at which the human drops the next toy
};

}  // namespace tuft::hoover
