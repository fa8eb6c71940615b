// A small game for tests of the play page. Three taps on the star win the level. Each tap beside it costs a star. After
// a minute, the level is lost.
#pragma once
#include "art/shading.h"
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/common/game.h"

namespace tuft {

inline constexpr RunSettings STAR_SETTINGS = {
    .intro_seconds_without_icons = 0.5, .intro_press_after = 0, .end_card_after = 0.5, .result_after = 2};

struct StarRun : Run {
    int hits = 0, misses = 0;

    explicit StarRun(const GameOptions& o) : Run(STAR_SETTINGS, o, 3) {}

    void update_play(double) override {
        if (play_t > 60) finish({.won = false, .stars = 0, .biscuits = hits});
    }
    void press(const StageTouch& touch) override {
        if (distance(touch.at, {200, 320}) > 40) {
            misses++;
            return;
        }
        play_sound("tap");
        if (++hits == 3) finish({.won = true, .stars = std::max(1, 3 - misses), .biscuits = 12});
    }
    void update_ending(double) override {
        if (reaches_moment(0.2)) play_ending_sound("win");
    }
    void update_bot(double) override {
        touch(TouchPhase::down, {.finger = 9, .at = {200, 320}});
        touch(TouchPhase::up, {.finger = 9, .at = {200, 320}});
    }
    int quit_biscuits() const override { return hits; }
    void win_now() override { hits = 2; press({.finger = 0, .at = {200, 320}}); }
};

struct StarGame : GameOf<StarRun> {
    using GameOf::GameOf;

    void draw(Ctx& c) override {
        c.fillStyle = "#F2B544";
        star(c, 200, 320, 40);
        draw_fip(c, {.look = run.options.fip_look, .x = 200, .y = 480, .pose = FipPose::sit, .t = run.t});
        if (run.phase == Run::Phase::end) draw_end_card(c, run, {.title = "Caught!"});
    }
};

inline const SoundTable STAR_SOUNDS = {{"tap", {Tone{.hz = 800, .seconds = 0.05}}}};
inline const GameEntry STAR_GAME = {
    .id = "star_catch",
    .title = "A Game With A Name That Is Longer Than Any Title Bar",
    .sounds = &STAR_SOUNDS,
    .level_count = 3,
    .level_name = [](int level, std::string_view) -> std::string_view { return level == 1 ? "The star behind the very long curtain" : "A star"; },
    .start = make_game<StarGame>,
};

}  // namespace tuft
