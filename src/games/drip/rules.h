// Diri: the Fip sits on the rim of the kitchen sink, under a tap that drips. Slide it under the drops and lap them up; a drop on the nose
// makes it sneeze.
#pragma once
#include <optional>
#include <vector>

#include "games/drip/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::drip {

inline constexpr RunSettings SETTINGS = {
    .intro_seconds = 3.2, .intro_seconds_without_icons = 1.4, .intro_press_plays = true,
    .end_card_after = 1.2, .result_after = 2.6, .seconds_after_result = 4,
    .multi_touch = RunSettings::MultiTouch::all_follow_leader,
};

inline constexpr double RIM = 518;         // where the Fip sits
inline constexpr double SINK_FLOOR = 505;  // where lost drops land
inline constexpr double TIP_Y = 186;       // the spout's mouth
inline constexpr Colour WATER = "#8FD0F0";

enum class Stun : uint8_t { none, sneeze, bubble, soak };

// The Fip on the rim. `x` is where its face is while it doesn't lean.
struct Fip {
    double x = 200, velocity = 0;
    double target = 200;       // where the player wants it
    FipTurn turn;
    FipBlink blink;
    Spring lean;               // radians
    Spring squash = {.value = 1};
    double hop = 0;            // it bobs while it runs: 0 or a little above
    bool fast = false;         // has run fast, and will skid when it stops
    double lap = 0;            // seconds for which the tongue stays out
    double lap_rest = 0;       // seconds until it may lap again
    double happy_left = 0;
    Stun stun = Stun::none;    // the last one
    double stunned = 0;        // seconds left of it
    double stun_length = 1;

    double body() const { return x - 21 * turn.facing(); }
    Vec2 place(Vec2 in_fip) const;  // from the Fip's own frame, which begins under its body on the rim
    Vec2 face() const { return place({21 * turn.facing(), -82}); }
    Vec2 nose() const { return place({21 * turn.facing(), -74}); }
    Vec2 tongue() const { return place({40 * turn.facing(), -90}); }  // the tip of the stretched tongue
};

struct Drop {
    Vec2 at;
    double vy = 40;
    bool judged = false;  // it has come down to the tongue; if it is still there, it went past
};

struct Bubble {
    Vec2 at;
    double radius, phase, vy;
    double t = 0;
};

// Small signs of what has happened somewhere.
struct Sign {
    enum Kind : uint8_t { achoo, pop, plip } kind;
    Vec2 at;
    double t = 0;
};

// A caught drop on its way to the thirst bar; t from 0 to 1.
struct Flyer {
    Vec2 from;
    double t = 0;
};

// The human turns the tap on: a hand reaches for the lever, water gushes, the hand leaves.
struct Gush {
    enum State : uint8_t { off, reach, gush, leave } state = off;
    double state_t = 0;     // seconds in this state
    double until_next = 0;  // seconds until the hand comes
    bool soaked = false;    // this one has hit the Fip
    bool known = false;     // there has been one before, so the next comes with a shorter warning
};

class DripRun : public Run {
public:
    explicit DripRun(const GameOptions& options);

    const Level& level;
    Fip fip;
    double time_left;
    int caught = 0, misses = 0;
    int sneezes = 0, soaks = 0, bubble_hits = 0;
    int released = 0;      // drops, so far
    int own_laps = 0;      // that the player made

    double tip;            // where the spout is
    double forming = 0;    // the radius of the drop that hangs from it; 0: none
    std::vector<Drop> drops;
    std::vector<Bubble> bubbles;
    Gush gush;
    std::vector<Sign> signs;
    Effects in_sink;       // what splashes behind the Fip
    std::vector<Flyer> flyers;

    double thirst() const { return std::min(1.0, double(caught) / level.goal); }  // how much of it is quenched
    int stars_now() const { return 1 + spotless() + (misses == 0); }              // if the level were won now
    bool spotless() const { return sneezes + soaks + bubble_hits == 0; }
    double bowl_x() const { return fip.x + (fip.x < 200 ? 78 : -78); }            // where a lost level's water bowl stands

    void win_now() override;
    void fail_now() override;
    int quit_biscuits() const override { return biscuits_earned() / 2; }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool press_key(std::string_view name, bool repeat) override;
    void update_bot(double dt) override;

private:
    // The finger that steers: the Fip's target moves as far as the finger does from here, and a little more. Others only lap.
    struct Steering {
        int finger;
        double x, target;
        bool lapped;         // the press made the Fip lap
        bool moved = false;
    };
    enum class Wait : uint8_t { rest, swell };

    int biscuits_earned() const { return 2 * caught; }
    void end_level(bool won);

    // rules_fip.cpp
    void move_fip(double dt);
    bool lap();
    void lap_alone();
    void stun(Stun kind, double seconds);
    void skid();

    // rules_water.cpp
    void move_spout(double dt);
    void hop_spout();
    void drip(double dt);
    void release_drop();
    void fall(double dt);
    bool judge(const Drop& drop);
    void miss();
    void catch_drop();
    void move_gush(double dt);
    void move_bubbles(double dt);
    bool touches_fip(const Bubble& bubble) const;
    void emit_splash(Effects& where, Vec2 at, int count, double speed, double spread = 1);
    void emit_splash(Vec2 at, int count, double speed, double spread = 1) {
        emit_splash(effects, at, count, speed, spread);
    }
    void emit_ring(Effects& where, Vec2 at, Colour colour = WATER);
    void emit_heart(Vec2 at);

    std::optional<Steering> steering_;
    Wait wait_ = Wait::rest;
    double wait_t_ = 0.6;      // seconds left of it
    double twin_t_ = 0;        // seconds until the second drop of a pair; 0: none is due
    double until_bubble_ = 0;  // seconds until the next bubble
    double sway_t_ = 0;
    size_t spot_ = 1;
    double glide_from_ = 0, glide_to_ = 0, glide_ = 1;  // the spout's way to another spot, 0 to 1
    int drops_here_ = 0;       // since it last hopped
    bool hop_due_ = false;
    double since_bot_acted_ = 0, bot_x_ = 200;
};

}  // namespace tuft::drip
