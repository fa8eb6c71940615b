// Vuvirad: butterflies, bees and dragonflies over the flowers, and the Fip on the lawn. A tap sends it leaping, to boop the nearest one; a finger
// that rests on it keeps it still, until one comes to sit on its nose. A bee is left in peace.
#pragma once
#include <array>
#include <optional>
#include <vector>

#include "games/flutter/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"
#include "rules/minigame/stickers.h"

namespace tuft::flutter {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 740}, .background = "#BFE3F5", .end_card_after = 3, .result_after = 4.4, .multi_touch = RunSettings::MultiTouch::all};

inline constexpr double GROUND_Y = 604;  // where the Fip's feet stand
inline constexpr double FIP_SCALE = 2.5;
inline constexpr double HIGHEST = 262;   // no leap rises further

// ---- flyers

enum class Perch : uint8_t { nose, head };  // of the Fip

struct Loop {
    Vec2 centre = {};
    double radius = 28, from = PI / 2, sense = 1;
    double t = 0;
};

struct Flyer {
    enum State : uint8_t {
        waits,    // beside the garden
        flies,
        rests,    // on a flower
        loops,    // pleased: it was booped, or sat on the Fip for long enough
        comes,    // to the Fip
        sits,     // on it
        dodges,   // a paw
        circles,  // around the Fip, when the level is over
    } state = waits;

    int id = 0;
    Kind kind = Kind::white;
    Vec2 at, velocity, target;
    const Spot* flower = nullptr;     // where it rests, or will
    std::optional<Perch> perch;       // the same on the Fip
    double wait = 0;                  // seconds until it comes in, rests no more, hovers no more
    double sat = 0;                   // seconds on the Fip
    double again = 0, startled = 0;   // seconds until it can be booped again, and until it has calmed down
    double zigzag = 0;                // seconds until it changes its mind
    double phase = 0, beat = 0, glow_phase = 0;  // no two move alike
    double glow = 1;                  // how brightly it is lit
    double near = 0;                  // 0 to 1, while it comes in from afar
    Loop loop;

    const FlyerKind& traits() const { return KINDS[int(kind)]; }
    bool about() const { return state == flies || state == rests; }
    bool can_be_booped() const { return traits().boops && about() && again <= 0 && (traits().habit != Habit::glows || glow > 0.35); }
};

// ---- the Fip

struct Leap {
    bool high = false;                 // rears up; else a long low pounce
    int dir = 1;
    double from = 0, top = 0, to = 0;  // x of its start, its highest point and its landing
    double max_height = 0;             // above the ground, at its highest
    double seconds = 0.5;
    double progress = 0;               // how far it is, 0 to 1
    Vec2 first = {};                     // what it aimed for at first
    std::optional<int> aim = {};        // the flyer it follows
    std::vector<int> booped = {}, dodged = {};  // flyers
    bool stung = false;

    double x() const { return progress < 0.5 ? lerp(from, top, 2 * progress) : lerp(top, to, 2 * progress - 1); }
    double height() const { return 4 * max_height * progress * (1 - progress); }
    // Where the paw is from the feet, and where it is now.
    Vec2 reach() const { return high ? Vec2{18.0 * dir, -50} * FIP_SCALE : Vec2{44.0 * dir, -22} * FIP_SCALE; }
    Vec2 paw() const { return Vec2{x(), GROUND_Y - height()} + reach(); }
    bool at_best() const { return progress > 0.36 && progress < 0.62; }  // the moment of the boop
};

struct Fip {
    double x = 150;
    FipTurn turn;
    std::optional<Leap> leap;
    double stunned = 0;               // seconds: it sneezes at a bee
    double squash = 0;
    double happy_left = 0, landed = 0;  // seconds
    double gaze = 0, eager = 0;         // toward the nearest flyer; how much its rump wiggles
    double faces_us = 0;                // 0 to 1, while it keeps still and at the end

    std::optional<int> holder;        // the finger that keeps it still
    double held = 0, calm = 0;        // seconds; 0 to 1

    bool on_ground() const { return !leap && stunned <= 0; }
    Vec2 middle() const { return {x, GROUND_Y - 26 * FIP_SCALE}; }
    Vec2 chest() const { return {x, GROUND_Y - 80}; }
};

struct Petal {
    Vec2 at, velocity;
    double size, turn, sway;
    int colour;
};

class FlutterRun : public Run {
public:
    explicit FlutterRun(const GameOptions& options);

    const Level& level;
    const std::vector<Kind> kinds;    // the level's, in the book's order
    std::vector<Flyer> flyers;
    Fip fip;
    std::array<Petal, 8> petals;
    Stickers stickers;                // one place for each of the kinds
    double wind = 0;                  // units a second to the right

    int boops = 0, landings = 0, stung = 0, misses = 0, dodges = 0, leaps = 0;
    int streak = 0, best_streak = 0, bonus = 0;
    bool spared_bees = false;         // known at the end

    int score() const { return boops + bonus + 3 * landings; }
    int stars() const;
    int biscuits_earned() const;
    Vec2 perch(Perch which) const;    // where a flyer sits there
    const Flyer* on(Perch which) const;  // who sits there, or is on its way

    void win_now() override;
    void fail_now() override;
    double purr_volume() const override;
    double time_scale() const override;
    int quit_biscuits() const override { return boops + landings; }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool is_holding() const override { return fip.holder.has_value(); }
    void update_bot(double dt) override;

private:
    void end_level();
    void sticker(Kind kind, Vec2 from);
    void drift(double dt);

    // rules_flyers.cpp
    void let_in(Kind kind);
    void aim_anew(Flyer& flyer);
    void move(Flyer& flyer, double dt);
    void loop(Flyer& flyer, double dt);
    void sit(Flyer& flyer, double dt);
    void hover(Flyer& flyer, double dt);
    void wing(Flyer& flyer, double dt);
    void arrive(Flyer& flyer, double away, double dt);
    void startle(Flyer& flyer);
    void begin_loop(Flyer& flyer, const Loop& how);
    void blow();
    void buzz(double dt);

    // rules_fip.cpp
    double near_enough(const Flyer& flyer) const;  // of the paw
    bool would_land(const Flyer& flyer) const;
    void move_fip(double dt);
    void watch(double dt);
    void leap_at(Vec2 point);
    void plan(Leap& leap, Vec2 target) const;
    void leap(double dt);
    void sweep(double dt, Vec2 before);
    void land();
    void dodge(Flyer& flyer, Vec2 paw);
    void boop(Flyer& flyer);
    void sting(Flyer& flyer);
    void keep_still(double dt);
    void invite();
    void let_go_of_fip();
    void landing_counts(Flyer& flyer);

    struct KeptTap {
        Vec2 at;
        double when;
    };
    std::optional<KeptTap> kept_;     // made during a leap: it starts the next one
    double until_invitation_ = 0.5, until_buzz_ = 2;
};

}  // namespace tuft::flutter
