// Vezazavo Vedu: rain runs down the window, and the Fip on the sill watches. Pick a drop and help it to the sill before the others: a tap sends
// it on, a swipe brings it aside, and whatever it runs into makes it larger and faster.
#pragma once
#include "games/vezazavo_vedu/race.h"
#include "rules/minigame/run.h"

namespace tuft::vezazavo_vedu {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 800, .share_above = 0.45, .hud_gap = 4, .hud_min_y = -60},
    .max_frame_seconds = 0.1, .fixed_step = STEP, .driver_steps_in_pause = false,
    .opening = RunSettings::Opening::pages, .intro_seconds = 0, .intro_press_after = 0.35,
    .result_after = 7, .end_tap_after = 1.6, .seconds_after_result = 2,
    .quit_mode = RunSettings::QuitMode::pause_overlay, .quit_button = {34, 30}, .quit_button_reach = 34, .overlay_buttons_y = 400, .continue_sound = "pick",
    .purr_fade = 0.8,
};

inline constexpr Vec2 SEAT = {200, 690};  // the Fip's, on the sill
inline constexpr double COUNT = 0.55;     // how long each number of the countdown stands

// What is seen for a moment where something has happened.
struct Mark {
    enum Kind : uint8_t {
        ripple,   // of a tap
        faint,    // of a tap that came too soon
        splat,    // of a new bead
        paw,      // the print of a tap
        love,     // the own drop has swallowed a racer
        gulp,
        puddle,   // where a drop has arrived
        swipe,
    } kind;
    Vec2 at;
    int way = 1;  // of the swipe
    double t = 0;

    static constexpr double SECONDS[] = {0.7, 0.7, 0.7, 2.2, 1.1, 1.1, 3, 0.5};
    double progress() const { return t / SECONDS[kind]; }
    // Drops run over what is on the glass, and the Fip sits in what is on the sill.
    enum Place : uint8_t { glass, sill, air };
    Place place() const { return kind <= paw ? glass : kind == puddle ? sill : air; }
};

// Where the mist was wiped off the pane, and when on the race's clock.
struct Wipe {
    double t;
    Vec2 from, to;
    double width;  // 0: a paw did it
};

// The Fip on the sill. Where it would hide its drop, it hops aside.
struct Fip {
    double from = SEAT.x, to = SEAT.x, hop = 1;  // hop: how far it is, 0 to 1
    int dir = 1;
    double turned = 9;  // seconds since it last turned around
    double pawed = 9;   // and since it last pawed at the pane, on that side
    int paw_way = 1;
    double squash = 0, happy_left = 0, startle = 0;
    double gaze = 0;    // 0 to 1: how far aside its drop is

    double x() const { return lerp(from, to, smoothstep(hop)); }
};

class RaindropRun : public Run {
public:
    explicit RaindropRun(const GameOptions& options);

    const Level& level;
    Race race;
    Fip fip;
    std::vector<Mark> marks;
    std::vector<Wipe> wipes;  // all so far
    Effects outside;        // leaves that a gust blows past the window
    double drift = 0;       // how far the wind has carried the rain
    enum class Tutorial : uint8_t { none, pick, tap } tutorial;  // a hand shows it on the first level

    int count() const;      // 3, 2, 1 before the start; else 0
    int counted = 0;        // the last number heard
    std::optional<Ending> decided_ending() const override;
    void win_now() override;
    void feed_gobbler();    // a racer falls into it as soon as the race begins
    int quit_biscuits() const override { return race.phase >= Race::running ? 2 : 0; }
    double purr_volume() const override { return phase == Phase::end ? 0.35 : 0; }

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
    void run_race();
    void wipe();
    void hear(const Event& event);
    void watch(double dt);
    void make_room(const Drop& own);
    void pick_made(int id);
    void tap(Vec2 at);
    void swipe(double by);
    void pat();
    void mark(Mark::Kind kind, Vec2 at, int way = 1) { marks.push_back({kind, at, way}); }
    void emit_burst(Vec2 at, int count, Colour colour = "rgba(220,242,252,.95)");

    std::optional<Vec2> finger_;  // where it went down; nothing once it has swiped
    std::vector<Vec2> wiped_to_;  // by the drops' ids
    double since_bot_acted_ = 0;
};

}  // namespace tuft::vezazavo_vedu
