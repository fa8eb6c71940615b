// The race itself, without touch, picture or sound: drops run down a pane, dawdle, swallow one another and shoot away.
//
//     Race race(LEVELS[0]);
//     race.pick(2);
//     while (race.phase != Race::after) race.step();
//     stars_for(race.place, race.behind);
//
// All chance comes from the level's seed: who picks the same drop and taps in the same steps sees the same race, to the last bit.
#pragma once
#include <span>

#include "base/random.h"
#include "games/vezazavo_vedu/levels.h"

namespace tuft::vezazavo_vedu {

inline constexpr double STEP = 1.0 / 60;

struct Drop {
    enum Kind : uint8_t {
        racer,
        bead,    // a small drop that rests
        runner,  // a bead that thunder has set running
        gobbler,
    } kind = bead;
    int id = 0;
    Vec2 at;
    double radius = 3;
    Vec2 velocity = {};
    double stuck = 0;              // seconds it still dawdles
    double boost = 0, steer = 0;   // speed it was given, downward and to the side; both fade
    double sway[2] = {};           // where its two wobbles begin
    const Bar* bar = nullptr;      // what it rides along, to one side: −1 left, 1 right
    int bar_way = 0;
    double held = 0;               // seconds left inside the gobbler, and where in there
    Vec2 in_gobbler = {};
    double immune = 0;             // seconds in which the gobbler leaves it alone
    double fallen = 0;             // how far, since it last may have left a bead behind
    double born = 0;               // when, on the race's clock
    double fed = -1, fed_from = 0; // when it last swallowed another, and how large it was before
    int arrived = -1;              // the step in which it reached the sill
    bool out = false;              // swallowed by another, or run off the pane

    bool small() const { return kind == bead || kind == runner; }
    bool runs() const { return kind != bead && !out && arrived < 0; }
    double size() const { return radius / 10.5; }  // 1: a middling one
};

// What has happened in a step.
struct Event {
    enum Kind : uint8_t { go, merge, arrive, gobble, spit, on_bar, land, gust, flash, rumble } kind;
    Vec2 at = {};
    int drop = -1;         // the drop that it happened to
    bool of_bead = false;  // it has swallowed a bead only, or is one itself that arrives
};

class Race {
public:
    enum Phase : uint8_t {
        choose,  // the racers wait to be picked
        ready,   // three, two, one
        running,
        after,   // the player's drop has arrived; the others run on
    } phase = choose;

    explicit Race(const Level& level);

    // ---- what a player does; each answers whether it counts ----
    // Takes a racer for the player's own, and the countdown begins.
    bool pick(int id);
    enum class Tap : uint8_t { nothing, picked, too_soon, counts };
    // Near the own drop it sends it on, and a little toward the tap; other drops that are near run faster, too. Before the race it picks.
    Tap tap(Vec2 at);
    // Steers it to the side, the more the farther the finger went.
    bool swipe(double by);

    // ---- time ----
    void step();                // by STEP
    std::vector<Event> events;  // of the last step

    // ---- what there is ----
    const Level& level;
    double t = 0, race_t = 0;  // seconds since it was made, and since the start
    double countdown = 0;
    double after_t = 0;
    std::vector<Drop> drops;   // racers first, by id, then the gobbler; what is out may still be listed
    int mine = -1;             // the player's drop
    int place = 0;             // its place, once it has arrived, and the seconds by which the first was ahead
    double behind = 0;
    double wind = 0;           // it pushes to the right where it is above 0
    double shake = 0, flash = 0;  // after thunder and lightning, from 1 down to 0
    int taps = 0, merges = 0, gobbled = 0;

    const Drop* own() const { return mine < 0 ? nullptr : &drops[size_t(mine)]; }
    const Drop* gobbler() const { return level.gobbler ? &drops[size_t(level.racers)] : nullptr; }
    std::span<const Drop> racers() const { return {drops.data(), size_t(level.racers)}; }
    const Drop& largest() const;          // of the racers
    std::vector<int> standings() const;   // of the racers that are left
    int place_now() const;                // 0 before the pick
    int gusts_begun() const;              // so far
    // Where a good player would tap now.
    std::optional<Vec2> aim() const;

private:
    struct Gust {
        double from;
        int way;
    };
    struct Clap {
        double at;
        bool flashed = false;
    };

    Drop& add(const Drop& drop);
    const Drop* add_bead(double top, double bottom);
    bool is_free(Vec2 at, double r) const;
    void add_event(Event::Kind kind, const Drop& drop, bool of_bead = false) { events.push_back({kind, drop.at, drop.id, of_bead}); }

    // rules_drops.cpp
    void move(Drop& d);
    void float_on(Drop& gobbler);
    void ride(Drop& d, double push);
    void run_down(Drop& d, double push);
    void land_on_bar(Drop& d, double bottom_before);
    void let_go(Drop& d);
    void leave_bead(size_t behind);
    void arrive(Drop& d);
    void meet_all();
    void meet(Drop& a, Drop& b);
    void gobble(Drop& gobbler, Drop& other);
    void swallow(Drop& big, Drop& small);

    void blow();
    void thunder();
    void jolt(Drop& d);

    Mulberry32 level_random_;
    std::vector<Gust> gusts_;
    std::vector<Clap> claps_;  // still to come
    std::vector<uint32_t> free_, moving_;  // reused by every step
    int steps_ = 0;            // of the race
    int next_id_ = 0;
    int first_arrival_ = -1, arrivals_ = 0;
    double tap_rest_ = 0;      // seconds until the next tap counts
    double bead_due_ = 0;
};

int stars_for(int place, double behind);
int biscuits_for(int level, int stars);

}  // namespace tuft::vezazavo_vedu
