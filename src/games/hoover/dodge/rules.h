// The human hoovers the lounge, and toys lie in the machine's way. The Fip hops down from its seat, takes one into its mouth, and keeps it by hopping
// back up. On the floor the machine's breath scares it, on a seat the nozzle; it then drops what it carries. What the machine never reaches is kept too.
#pragma once
#include "games/hoover/dodge/route.h"
#include "games/hoover/rules.h"

namespace tuft::hoover {

// A toy that is fetched, or isn't.
struct Quarry {
    enum State : uint8_t { floor, carried, kept, gone } state = floor;
    Vec2 at;                        // on the floor
    Toy toy = Toy::treat;
    double fly = 0;                 // seconds until it lands there; nothing can take it before
    Vec2 from = at;                 // where that flight began
    double sucked = 0;              // seconds since the machine had it
    std::optional<Seat> seat = {};  // where it is kept; nowhere: on the floor, at the end
    int place = 0;                  // among those that are kept there
    double reached = 0;             // when the machine comes by, for whoever looks ahead

    static constexpr double DROP = 0.65, FLUNG = 0.3;  // how long they fly
    bool lies() const { return state == floor && fly <= 0; }
};

struct Target {
    std::optional<Seat> seat;  // nothing: the floor
    Vec2 at;
};

struct Leap {
    std::optional<Seat> from;
    Vec2 start;
    Target to;
    double seconds, arc_height;
    bool scared = false;
    double t = 0;

    double progress() const { return std::min(1.0, t / seconds); }
    double height() const { return arc_height * 4 * progress() * (1 - progress()); }  // above the straight line
};

struct Fip {
    std::optional<Seat> seat = Seat::sofa;  // nothing on the floor and in the air
    Vec2 at = place_of(Seat::sofa).at;      // in the air: below it, on the straight line
    std::optional<Leap> leap = {};
    double recovers = 0;                    // seconds until it can leap again
    double fright = 0;                      // seconds left of that; it counts down only where the Fip has landed
    std::optional<Target> next = {};        // asked for in the air
    int dir = 1;
    std::optional<size_t> mouth = {};       // of the quarries

    bool on_ground() const { return !leap && !seat; }
    bool refuses() const { return fright > 0.35; }  // it is still too scared to go anywhere
};

class DodgeRun : public HooverRun {
public:
    explicit DodgeRun(const GameOptions& options);

    const DodgeLevel& level;
    const Route route;
    std::vector<Quarry> quarries;  // the oldest first
    Fip fip;
    int spooks = 0, hops = 0;
    bool on = false;               // the machine has been switched on
    std::optional<double> over;    // seconds since the machine was done

    // What the first level's hand shows: a toy to fetch, or to bring home.
    enum class Tutorial : uint8_t { none, fetch, learnt } tutorial;
    // Where it taps: it leads through the first toy, down to it and back up, and never sends anybody before the machine.
    std::optional<Vec2> hinted() const;

    // Whether the machine runs: the clock of all its ways is play_t.
    bool runs() const { return on && !over; }
    // What scares a Fip on the floor: an oval ahead of the machine's head.
    struct Danger {
        Vec2 middle;
        double rx;
        static constexpr double RY = 26;
    };
    Danger danger(double t) const;
    bool in_danger(Vec2 at, double t, double wider = 1) const;

    int kept() const;
    int gone() const { return int(std::ranges::count(quarries, Quarry::gone, &Quarry::state)); }
    Score score() const override { return score(options.level_index); }
    Score score(int number) const;  // as it would be paid on that level, from 0
    bool is_decided() const override { return over.has_value(); }
    void win_now() override;
    void fail_now() override;
    void scare_now();  // puts the Fip before the machine
    // Where a good player would tap now.
    std::optional<Vec2> next_tap() const;

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void press(const StageTouch& touch) override;
    bool press_key(std::string_view name, bool repeat) override;
    Hum machine() const override;
    void think() override;

private:
    // rules.cpp
    void lay_out();
    Quarry& add(Quarry quarry);
    void drop_one();
    double comes_by(Vec2 place, Vec2 near, double until) const;
    std::optional<Vec2> place_to_drop();
    void swallow(double dt);
    void end_route();
    void keep_carried();

    // rules_fip.cpp
    Target target_at(Vec2 at) const;
    void ask(Vec2 at);
    bool leap_to(const Target& to, bool scared = false);
    void move_fip(double dt);
    void land();
    void take(double reach);
    void keep(Seat seat);
    void frighten();
    void face();

    // rules_bot.cpp
    bool stays_safe(Vec2 at, double from, double to) const;
    std::optional<Seat> refuge(Vec2 from, double t) const;

    Mulberry32 level_random_;  // the level's own
    double until_drop_ = 1e9;
};

double leap_seconds(double distance);

}  // namespace tuft::hoover
