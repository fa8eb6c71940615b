// The rules of the mini-game "vezazavo_vedu". Rain runs down the window, and the Fip watches from the sill. The player
// picks a drop and helps it to reach the sill before the others. Taps make it run faster, and swipes steer it to the
// side. It also grows and gets faster when it swallows other drops.
//
// The race itself is in race.h. RaindropRun adds the fingers, the Fip, the sounds and the effects.
#pragma once
#include "games/vezazavo_vedu/race.h"
#include "rules/minigame/run.h"

namespace tuft::vezazavo_vedu {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 800, .share_above = 0.45, .hud_gap = 4, .hud_min_y = -60},
    .max_frame_seconds = 0.1, .fixed_step = STEP, .driver_steps_in_pause = false,
    .opening = RunSettings::Opening::pages, .intro_seconds = 0, .intro_press_after = 0.35,
    .result_after = 7, .end_tap_after = 1.6, .seconds_after_result = 2,
    .quit_mode = RunSettings::QuitMode::pause_overlay, .quit_button = {34, 30}, .quit_button_reach = 34,
    .overlay_buttons_y = 400, .continue_sound = "pick",
    .purr_fade = 0.8,
};

inline constexpr Vec2 SEAT = {200, 690};            // the Fip's feet on the sill when a level starts
inline constexpr double SECONDS_PER_COUNT = 0.55;   // how long the countdown shows each number

// A small drawing that appears for a moment where something has happened.
struct Mark {
    enum Kind : uint8_t {
        ripple,       // the player has tapped
        weak_ripple,  // the player has tapped too soon after the last tap
        splat,        // a bead has appeared
        paw,          // the player has tapped; the mark is the print of the Fip's paw
        heart,        // the player's drop has swallowed a racer
        gulp,         // the gobbler has swallowed a drop
        puddle,       // a drop has reached the sill
        swipe,        // the player has swiped
    } kind;
    Vec2 at;
    int direction = 1;  // for `swipe`: −1 left, 1 right
    double t = 0;       // seconds since the mark appeared

    static constexpr double SECONDS[] = {0.7, 0.7, 0.7, 2.2, 1.1, 1.1, 3, 0.5};  // how long each kind is shown
    double progress() const { return t / SECONDS[kind]; }

    // Marks are drawn in three layers.
    enum Layer : uint8_t {
        on_glass,  // behind the drops
        on_sill,   // behind the Fip
        in_front,
    };
    Layer layer() const {
        if (kind <= paw) return on_glass;
        return kind == puddle ? on_sill : in_front;
    }
};

// A place where the mist was wiped off the pane: a straight line, or the print of a paw.
struct Wipe {
    double wiped_at;  // time of the wipe, on the clock Race::t
    Vec2 from, to;    // ends of the wiped line; for the print of a paw, both are the centre of the print
    double width;     // width of the wiped line; 0 for the print of a paw
    bool is_paw() const { return width <= 0; }
};

// The Fip on the window sill. If the player's drop is about to arrive behind the Fip, the Fip hops to the side.
struct Fip {
    double hop_from_x = SEAT.x, hop_to_x = SEAT.x;
    double hop_progress = 1;           // how much of the last hop is done, 0 to 1
    int direction = 1;                 // side to which the Fip looks: −1 left, 1 right
    double gaze = 0;                   // how far the Fip looks to the side `direction`, 0 to 1
    int paw_direction = 1;             // side to which the Fip last pawed at the pane: −1 left, 1 right
    double squash = 0;                 // how much the Fip's body is squashed; returns to 0 by itself
    double happy_seconds_left = 0;     // seconds until the Fip stops looking happy
    double startled_seconds_left = 0;  // seconds until the Fip stops looking startled
    // Seconds since the Fip last turned around, and since it last pawed at the pane. Both begin with a long time.
    double since_turned = 9, since_pawed = 9;

    double x() const { return lerp(hop_from_x, hop_to_x, smoothstep(hop_progress)); }
    bool is_hopping() const { return hop_progress < 1; }
};

class RaindropRun : public Run {
public:
    explicit RaindropRun(const GameOptions& options);

    // ---- state, for the drawing to read ----
    const Level& level;
    Race race;
    Fip fip;
    std::vector<Mark> marks;
    std::vector<Wipe> wipes;  // all wipes since the level started, in order
    Effects outside_effects;  // leaves that gusts blow past the window
    double rain_drift = 0;    // how far the wind has moved the falling rain to the right, in units
    // The hint that a hand shows in the first level: first how to pick a drop, and then how to tap near that drop.
    enum class Tutorial : uint8_t { none, pick, tap } tutorial;
    int last_count = 0;       // number of the countdown whose sound was played last; 0 outside the countdown

    // Returns the number that the countdown shows: 3, 2 or 1. Returns 0 if there is no countdown now.
    int countdown_number() const;
    std::optional<Ending> decided_ending() const override;
    int quit_biscuits() const override { return race.phase >= Race::running ? 2 : 0; }
    double purr_volume() const override { return phase == Phase::end ? 0.35 : 0; }

    // ---- for a program that drives the game ----
    // Puts the player's drop just above the sill. If the player hasn't picked a drop, the first racer is picked.
    void win_now() override;
    // Puts the first racer at the gobbler's upper edge and ends the countdown, so that the gobbler swallows that racer
    // at once. If the player hasn't picked a drop yet, that racer is picked.
    void feed_gobbler();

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
    // ---- the race ----
    void advance_race();
    void wipe_trails();
    void play_countdown_sound();
    void maybe_blow_leaf();
    void on_event(const Event& event);
    void on_merge(const Event& event);
    void on_arrival(const Event& event);

    // ---- the Fip ----
    void update_fip(double dt);
    void watch_drops(double dt);
    void make_room_for(const Drop& own);
    void pat_fip();

    // ---- the player ----
    void on_picked();
    void tap(Vec2 at);
    void swipe(double dx);

    // ---- effects ----
    void add_mark(Mark::Kind kind, Vec2 at, int direction = 1) {
        marks.push_back({.kind = kind, .at = at, .direction = direction});
    }
    // Adds droplets that fly up from a point and fall.
    void emit_droplets(Vec2 at, int count, Colour colour = "rgba(220,242,252,.95)");

    // The point at which the player's finger came down. Empty if no finger is down, or if the finger has already
    // swiped.
    std::optional<Vec2> press_point_;
    // For each drop, by its id: the point up to which it has wiped the mist. Empty until it first moves.
    std::vector<std::optional<Vec2>> trail_ends_;
    double since_bot_acted_ = 0;  // seconds since the built-in player last acted
};

}  // namespace tuft::vezazavo_vedu
