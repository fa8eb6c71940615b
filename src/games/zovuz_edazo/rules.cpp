// The course of a level: its beginning, its hints, its goal and its end.
#include "games/zovuz_edazo/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"

namespace tuft::zovuz_edazo {

ShelfRun::ShelfRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))), level(LEVELS[options.level_index]) {
    for (const PlacedItem& placed : level.items) {
        const Vec2 at = {placed.x, level.platforms[size_t(placed.platform)].y};
        things.push_back({.item = placed.item, .colour = placed.colour, .at = at, .platform = placed.platform});
    }
    fip.at = level.start;
    human.state_seconds_left = random_between(level.busy_seconds) + 1.5;
    if (options.level_index == 0) next_hint = HINT_SWAT;
    if (!level.opening_message.empty()) banner = {.text = level.opening_message, .t = -1.5};
    effects.word_size = 20;
    shards.floor = GROUND_Y + 4;
    begin_intro(0);
}

bool ShelfRun::all_things_down() const { return std::ranges::all_of(things, &Thing::is_down); }

void ShelfRun::update_always(double dt) {
    shards.step(dt);
    const bool is_holding_still = human.state == Human::watching && fip.since_moved >= 0.1;
    if (!is_holding_still) fip.animation_t += dt;
    fip.blink.step(dt, visual_random);
    fip.turn.step(dt);
    fip.squash.step(dt, 0, 320, 13);
}

void ShelfRun::update_play(double dt) {
    if (time_left() <= 0) return end_level(Outcome::out_of_time);
    const bool had_reached_goal = goal_reached();
    update_fip(dt);
    for (Thing& thing : things) update_thing(thing, dt);
    update_human(dt);

    if (!had_reached_goal && goal_reached()) {
        banner = {.text = "Goal reached! Keep going or tap Done"};
        play_sound("win");
    }
    update_banner(dt);
    if (all_things_down()) end_level(Outcome::won);
}

void ShelfRun::update_banner(double dt) {
    if (!banner) return;
    banner->t += dt;
    if (banner->t > Banner::SECONDS) banner.reset();
}

// ---- hints ----

void ShelfRun::complete_hint(int hint) {
    if (next_hint == hint) next_hint++;
}

// Returns the next hint, unless another one is more urgent: the Fip must freeze when the human looks up, and it has to
// jump onto a shelf before it can push a thing.
int ShelfRun::current_hint() const {
    constexpr double HINTS_END_AT = 45;  // seconds of play after which only the last hint can be shown
    if (next_hint == NO_HINT || next_hint == HINT_COUNT) return NO_HINT;
    if (play_t > HINTS_END_AT && next_hint != HINT_KNEAD) return NO_HINT;

    const bool should_freeze = human.state == Human::looking_up || human.state == Human::watching;
    if (should_freeze && next_hint < HINT_FREEZE) return HINT_FREEZE;
    const bool is_down = fip.at.y >= GROUND_Y;
    if (is_down && next_hint == HINT_SWAT) return HINT_JUMP;
    return next_hint;
}

// ---- the end ----

void ShelfRun::end_level(Outcome why) {
    if (ending) return;
    const bool won = goal_reached() && why != Outcome::caught;
    if (won) outcome = Outcome::won;
    else outcome = why == Outcome::caught ? Outcome::caught : Outcome::out_of_time;
    const int stars = won ? 1 + (strikes == 0) + all_things_down() : 0;
    const int biscuits = won ? biscuits_earned + 5 * stars : biscuits_earned / 2;
    if (won) play_ending_sound("win");

    human.state = Human::blissful;
    fip.knead_seconds_left = 0;
    fip.play_seconds_left = 0;
    fip.is_skulking = false;
    fip_at_end_ = fip.at;
    fip.turn.face(LAP.x > fip.at.x ? 1 : -1);
    finish({.won = won, .stars = stars, .biscuits = biscuits});
    report();
}

// Moves the Fip to its human in one leap: onto the lap if it was caught, or else beside the armchair. Things that were
// falling still reach the floor, but no longer count.
void ShelfRun::update_ending(double dt) {
    constexpr double LEAP_SECONDS = 0.55;
    for (Thing& thing : things) update_thing(thing, dt);
    const Vec2 target = outcome == Outcome::caught ? LAP : Vec2{LAP_REACH_X, GROUND_Y};
    const double progress = smoothstep(since_end / LEAP_SECONDS);
    const bool has_landed = progress >= 1;
    if (has_landed && !fip.on_ground) fip.squash.value = 0.3;
    fip.on_ground = has_landed;
    const double height = 46 * deterministic::sin(PI * progress);
    fip.at = fip_at_end_ + (target - fip_at_end_) * progress - Vec2{0, height};
}

void ShelfRun::win_now() {
    knocked = std::max(knocked, level.goal);
    end_level(Outcome::won);
}

void ShelfRun::fail_now() { end_level(Outcome::caught); }

}  // namespace tuft::zovuz_edazo
