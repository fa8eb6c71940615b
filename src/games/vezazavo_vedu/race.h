// The race itself, without touches, pictures or sounds. Drops of rain run down a window pane. They rest now and then,
// swallow each other and grow, and large drops run faster.
//
//     Race race(LEVELS[0]);
//     race.pick(2);
//     while (race.phase != Race::own_arrived) race.step();
//     stars_for(race.final_place, race.seconds_behind);
//
// All random numbers come from the level's seed. So the same pick, with the same taps in the same steps, always gives
// exactly the same race.
#pragma once
#include <span>

#include "base/random.h"
#include "games/vezazavo_vedu/levels.h"

namespace tuft::vezazavo_vedu {

inline constexpr double STEP = 1.0 / 60;  // length of a step, in seconds

struct Drop {
    enum Kind : uint8_t {
        racer,         // takes part in the race
        bead,          // a small drop that rests on the pane
        running_bead,  // a bead that runs down because thunder has shaken it loose
        gobbler,       // the large drop that swallows others; see Gobbler in levels.h
    } kind = bead;
    int id = 0;                  // index into Race::drops for a racer; racers have the first ids, from 0
    Vec2 at;                     // centre of the drop
    double radius = 3;
    Vec2 velocity = {};          // in units a second
    bool is_gone = false;        // whether the drop was swallowed for good, or was a bead that ran down to the sill
    int arrival_step = -1;       // number of the step in which the drop reached the sill; −1 before that
    double added_at = 0;         // when the drop appeared, on the clock Race::t
    double sway_phases[2] = {};  // offsets of the drop's slow and quick swaying, in radians

    // ---- running ----
    double rest_seconds_left = 0;  // seconds until the drop stops resting; 0 or less while it runs
    double boost = 0;              // additional speed downwards, for example after a tap; decreases by itself
    double steer = 0;              // additional speed to the right, from taps, swipes and thunder; returns to 0
    double fallen_since_bead = 0;  // units that the drop has run since it last could leave a bead behind

    // ---- on a glazing bar ----
    const Bar* bar = nullptr;  // the bar along which the drop runs; null if there is none
    int bar_direction = 0;     // direction in which the drop runs along the bar: −1 left, 1 right

    // ---- in the gobbler ----
    double held_seconds_left = 0;    // seconds until the gobbler releases the drop; 0 if the gobbler doesn't hold it
    Vec2 offset_in_gobbler = {};     // position of a held drop, from the gobbler's centre
    double immune_seconds_left = 0;  // seconds until the gobbler can swallow a released drop again

    // ---- the last drop that this one swallowed, for the drawing ----
    double last_meal_at = -1;       // time of the meal, on the clock Race::t; −1 if there was none
    double radius_before_meal = 0;

    bool is_small() const { return kind == bead || kind == running_bead; }
    bool is_resting() const { return rest_seconds_left > 0; }
    bool is_held() const { return held_seconds_left > 0; }
    bool has_arrived() const { return arrival_step >= 0; }
    // Returns whether the drop is on its way down. That includes the gobbler, drops that rest for a moment, and drops
    // that the gobbler holds. It doesn't include beads at rest.
    bool is_on_its_way() const { return kind != bead && !is_gone && !has_arrived(); }
    // Returns the radius relative to a drop of medium size.
    double relative_size() const { return radius / 10.5; }
};

// Something that happened in a step of the race.
struct Event {
    enum Kind : uint8_t {
        go,         // the countdown is over
        merge,      // a drop has swallowed another one
        arrive,     // a drop has reached the sill
        gobble,     // the gobbler has swallowed a drop that it will release again
        spit,       // the gobbler has released a drop
        on_bar,     // a drop has landed on a glazing bar
        new_bead,   // a bead has appeared on the pane
        gust,       // a gust begins
        flash,      // lightning
        rumble,     // thunder shakes the pane
    } kind;
    // Position of the drop to which the event happened. For `gobble`, position of the gobbler.
    Vec2 at = {};
    // Id of the drop to which the event happened, or −1 if it happened to no drop. For `merge`, id of the drop that
    // swallowed the other one.
    int drop = -1;
    // For `merge`: whether the swallowed drop was a bead. For `arrive`: whether the drop that arrived was a bead.
    bool of_bead = false;
};

class Race {
public:
    enum Phase : uint8_t {
        choosing,       // the racers wait for the player to pick one
        counting_down,
        running,
        own_arrived,    // the player's drop has reached the sill; the others run on
    } phase = choosing;

    explicit Race(const Level& level);

    // ---- what the player does ----

    // Makes a racer the player's own drop and begins the countdown. Returns false if `id` isn't a racer, or if the
    // player has already picked one.
    bool pick(int id);

    enum class TapResult : uint8_t {
        ignored,   // no racer was near enough to be picked, or a tap can't do anything in this phase
        picked,    // the player has picked a drop
        too_soon,  // ignored, because it came too soon after the last tap
        counted,   // all drops near the tap run faster
    };
    // Taps on the pane. Before the race, this picks the nearest racer. During the race, the drops near the tap run
    // faster, and the player's own drop also turns towards the tap.
    TapResult tap(Vec2 at);

    // Steers the player's drop to the side. `dx` is how far the finger moved, in units; above 0, it moved to the right.
    // Returns false if the drop can't be steered now.
    bool swipe(double dx);

    // ---- time ----

    void step();                // advances the race by STEP seconds
    std::vector<Event> events;  // events of the last step

    // ---- state, for the rules and the drawing to read ----

    const Level& level;
    double t = 0;              // seconds since the race was created
    double race_t = 0;         // seconds since the countdown ended
    double countdown = 0;      // seconds until the race starts; 0 or less after that
    double since_arrival = 0;  // seconds since the player's drop arrived
    // All drops: first the racers in the order of their ids, then the gobbler, then the beads. Some may be gone.
    std::vector<Drop> drops;
    int own_id = -1;            // id of the player's drop; −1 before the pick
    int final_place = 0;        // place in which the player's drop arrived, from 1; 0 before that
    double seconds_behind = 0;  // how much later than the winner the player's drop arrived
    double wind = 0;            // speed at which the wind pushes, in units a second; above 0, it blows to the right
    double shake = 0;           // how strongly thunder shakes the pane; fades from 1 to 0
    double flash = 0;           // brightness of the lightning; fades from 1 to 0
    int taps = 0;               // number of taps that counted
    int racers_swallowed = 0;   // number of racers that other drops have swallowed for good
    int gobbles = 0;            // how often the gobbler has swallowed a drop that it releases again

    // Returns the player's drop, or null before the pick.
    const Drop* own_drop() const { return own_id < 0 ? nullptr : &drops[size_t(own_id)]; }
    // Returns the gobbler, or null if the level has none.
    const Drop* gobbler() const { return level.gobbler ? &drops[size_t(level.racers)] : nullptr; }
    std::span<const Drop> racers() const { return {drops.data(), size_t(level.racers)}; }
    const Drop& largest_racer() const;
    // Returns the ids of the racers that aren't gone. The leading one is first.
    std::vector<int> standings() const;
    // Returns the current place of the player's drop, from 1, or 0 before the pick.
    int current_place() const;
    // Returns the number of gusts that have begun so far.
    int gusts_begun() const;
    // Returns where a good player would tap now to steer their drop of rain. Returns nullopt while taps have no effect:
    // before the player has picked a drop, while the gobbler holds it, and after it has reached the sill.
    std::optional<Vec2> best_tap() const;

private:
    struct Gust {
        double begins_at;  // time of its beginning, on the clock `race_t`
        int direction;     // −1 left, 1 right
    };
    struct Lightning {
        double flashes_at;  // time of the flash, on the clock `race_t`
        bool has_flashed = false;
    };

    // ---- rules_race.cpp ----
    void add_racers();
    void plan_gusts();
    void plan_thunder();
    // Adds a drop, and gives it an id and random swaying.
    Drop& add(const Drop& drop);
    // Adds a bead at a random free place between two heights. Returns null if six random places were all taken.
    const Drop* try_add_bead(double top, double bottom);
    bool is_free(Vec2 at, double radius) const;
    void add_event(Event::Kind kind, const Drop& drop, bool of_bead = false) {
        events.push_back({.kind = kind, .at = drop.at, .drop = drop.id, .of_bead = of_bead});
    }
    void update_countdown();
    void update_wind();
    void update_thunder();
    void shake_loose(Drop& drop);
    void update_drops();
    void add_new_beads();

    // ---- rules_player.cpp ----
    void push_own_drop(Drop& own, Vec2 tap, double distance);
    std::optional<double> x_around_gobbler(const Drop& own) const;
    double x_towards_prey(const Drop& own) const;

    // ---- rules_drops.cpp ----
    void move(Drop& drop);
    void move_in_gobbler(Drop& drop);
    void move_gobbler(Drop& gobbler);
    void run_along_bar(Drop& drop, double push);
    void run_down(Drop& drop, double push);
    void update_fall_speed(Drop& drop);
    void land_on_bar(Drop& drop, double bottom_before);
    void release_from_gobbler(Drop& drop);
    // Sometimes adds a bead behind a drop that runs. This may move all drops to another place in memory.
    void maybe_leave_bead(size_t drop_index);
    void arrive(Drop& drop);
    void merge_touching_drops();
    void merge(Drop& a, Drop& b);
    void gobble(Drop& gobbler, Drop& other);
    void swallow(Drop& winner, Drop& other);

    Mulberry32 level_random_;
    std::vector<Gust> gusts_;
    std::vector<Lightning> lightnings_;  // lightnings whose thunder hasn't followed yet; the next one is first
    int steps_ = 0;                      // number of steps since the race started
    int next_id_ = 0;
    int first_arrival_step_ = -1;        // step in which the winner arrived; −1 before that
    int arrivals_ = 0;                   // number of racers that have arrived
    double until_tap_counts_ = 0;        // seconds until the next tap counts
    double beads_due_ = 0;               // grows by Level::new_beads each second; at 1, a bead appears
    // Indices into `drops`, used by merge_touching_drops(). They are members so that their memory is reused.
    std::vector<uint32_t> mergeable_, moving_;
};

int stars_for(int place, double seconds_behind);
int biscuits_for(int level_index, int stars);

}  // namespace tuft::vezazavo_vedu
