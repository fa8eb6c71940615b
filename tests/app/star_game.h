// A whole small mini-game, as an example of how one is written. Tests of the play page play its levels.
//
// A star hangs above the Fip. Three taps on the star win the level. The player is awarded three stars, less one for
// each tap beside the star, but at least one. After a minute, the level is lost.
//
// Every mini-game consists of these parts: a table of levels, rules, sounds, drawing, and an entry by which the play
// page finds it. Larger games have separate files for their levels, their rules and the parts of their picture.
#pragma once
#include "art/shading.h"
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/common/game.h"

namespace tuft::star_game {

// ---- levels ----

struct Level {
    std::string_view name;
    int taps_to_win;
};
// All levels are equally easy, so that tests can win any of them with three taps. One name is very long, to test that
// the page copes with it.
inline constexpr Level LEVELS[] = {
    {"A star", 3},
    {"The star behind the very long curtain", 3},
    {"A star", 3},
};

// ---- rules ----

// All positions are in stage units. The stage is 400 units wide.
inline constexpr Vec2 STAR_CENTRE = {200, 320};
inline constexpr double STAR_RADIUS = 40;
inline constexpr double TIME_LIMIT = 60;  // seconds
inline constexpr int BISCUITS_FOR_WINNING = 12;

inline constexpr RunSettings SETTINGS = {
    .intro_seconds_without_icons = 0.5,
    .intro_press_after = 0,
    .end_card_after = 0.5,
    .result_after = 2,
};

// The rules draw nothing, play no sound themselves and read no clock. So tests can play them at any speed.
struct StarRun : Run {
    int hits = 0;    // taps on the star
    int misses = 0;  // taps beside the star

    explicit StarRun(const GameOptions& options) : Run(SETTINGS, options, int(std::size(LEVELS))) {}

    // Called for each finger that comes down during play.
    void press(const StageTouch& touch) override {
        const bool is_hit = distance(touch.at, STAR_CENTRE) <= STAR_RADIUS;
        if (!is_hit) {
            misses++;
            return;
        }
        hits++;
        play_sound("tap");
        if (hits == LEVELS[options.level_index].taps_to_win) {
            const int stars = std::max(1, 3 - misses);
            finish({.won = true, .stars = stars, .biscuits = BISCUITS_FOR_WINNING});
        }
    }
    // Called in each step of play.
    void update_play(double) override {
        if (play_t > TIME_LIMIT) finish({.won = false, .stars = 0, .biscuits = hits});
    }
    // Called in each step of the closing scene. If a game doesn't play a sound of its own, the play page plays one.
    void update_ending(double) override {
        if (!lost() && reaches_moment(0.2)) play_ending_sound("win");
    }
    int quit_biscuits() const override { return hits; }

    // The built-in player taps the star whenever it may act.
    void update_bot(double) override {
        constexpr int BOT_FINGER = 9;
        touch(TouchPhase::down, {.finger = BOT_FINGER, .at = STAR_CENTRE});
        touch(TouchPhase::up, {.finger = BOT_FINGER, .at = STAR_CENTRE});
    }
    // Wins the level at once, for programs that drive the game.
    void win_now() override {
        hits = LEVELS[options.level_index].taps_to_win - 1;
        press({.finger = 0, .at = STAR_CENTRE});
    }
};

// ---- sounds ----

// The rules play sounds by name. Names that aren't in this table, such as "win", belong to sounds that all games share.
inline const SoundTable SOUNDS = {
    {"tap", {Tone{.hz = 800, .seconds = 0.05}}},
};

// ---- drawing ----

// Draws the state of the rules, which is in `run`, and doesn't change it. Most games also draw an opening card and a
// quit button (games/common/cards.h), and the effects that the rules have added (art/effects.h).
struct StarGame : GameOf<StarRun> {
    using GameOf::GameOf;

    void draw(Ctx& c) override {
        c.fillStyle = "#F2B544";
        star(c, STAR_CENTRE.x, STAR_CENTRE.y, STAR_RADIUS);
        draw_fip(c, {.look = run.options.fip_look, .x = 200, .y = 480, .pose = FipPose::sit, .t = run.t});
        draw_end_card(c, run, {.title = "Caught!"});  // draws nothing before the level has ended
    }
};

// ---- the entry ----

inline const GameEntry STAR_GAME =
    game_entry<StarGame, LEVELS>("star_catch", SOUNDS, "A Game With A Name That Is Longer Than Any Title Bar");

}  // namespace tuft::star_game
