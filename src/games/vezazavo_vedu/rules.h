// Vezazavo Vedu: rain runs down the window, and the Fip on the sill watches. Pick a drop and help it to the sill before the others: a tap sends
// it on, a swipe brings it aside, and whatever it runs into makes it larger and faster.
#pragma once
#include "games/vezazavo_vedu/race.h"
#include "rules/minigame/run.h"

namespace tuft::vezazavo_vedu {

inline constexpr FrameSettings FRAME = {
    .stage = {.h = 800, .above = 0.45, .hud_gap = 4, .hud_highest = -60},
    .longest_frame = 0.1, .step = STEP, .step_in_pause = false,
    .opening = FrameSettings::Opening::pages, .intro = 0, .press_after = 0.35,
    .result_after = 7, .tap_after = 1.6, .linger = 2,
    .leaving = FrameSettings::Leaving::overlay, .leave_button = {34, 30}, .leave_reach = 34, .discs_y = 400, .go_on_sound = "pick",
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
struct Watcher {
    double from = SEAT.x, to = SEAT.x, hop = 1;  // hop: how far it is, 0 to 1
    int dir = 1;
    double turned = 9;   // seconds since it last turned around
    double pawed = 9;    // and since it last pawed at the pane, on that side
    int paw_way = 1;
    double squash = 0, happy = 0, startle = 0;
    double look = 0;     // 0 to 1: how far aside its drop is

    double x() const { return lerp(from, to, smoothstep(hop)); }
};

class RaindropRun : public Run {
public:
    explicit RaindropRun(const GameOptions& options);

    const Level& level;
    Race race;
    Watcher fip;
    std::vector<Mark> marks;
    std::vector<Wipe> wipes;  // all so far
    Effects outside;        // leaves that a gust blows past the window
    double drift = 0;       // how far the wind has carried the rain
    enum class Hint : uint8_t { none, pick, tap } hint;  // a hand shows it on the first level

    int count() const;      // 3, 2, 1 before the start; else 0
    int counted = 0;        // the last number heard
    std::optional<Ending> sure_ending() const override;
    void win_now() override;
    void feed_gobbler();    // a racer falls into it as soon as the race begins
    int quit_biscuits() const override { return race.phase >= Race::running ? 2 : 0; }
    double purr() const override { return phase == Phase::end ? 0.35 : 0; }

protected:
    void always(double dt) override;
    void play(double dt) override;
    void closing(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void lift(const StageTouch& touch, bool taken_away) override;
    bool press_key(std::string_view name, bool repeat) override;
    void bot(double dt) override;

private:
    void run_race();
    void wipe();
    void hear(const News& news);
    void watch(double dt);
    void make_room(const Drop& own);
    void pick_made(int id);
    void tap(Vec2 at);
    void swipe(double by);
    void pat();
    void mark(Mark::Kind kind, Vec2 at, int way = 1) { marks.push_back({kind, at, way}); }
    void burst(Vec2 at, int count, Colour colour = "rgba(220,242,252,.95)");

    std::optional<Vec2> finger_;  // where it went down; nothing once it has swiped
    std::vector<Vec2> wiped_to_;  // by the drops' ids
    double bot_t_ = 0;
};

}  // namespace tuft::vezazavo_vedu
