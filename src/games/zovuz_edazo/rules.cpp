#include "games/zovuz_edazo/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"

namespace tuft::zovuz_edazo {

static constexpr double HOME_SECONDS = 0.55;  // of the Fip's way to its human, at the end

ShelfRun::ShelfRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))), level(LEVELS[options.level_index]) {
    for (const Placed& placed : level.items) {
        const double y = level.boards[size_t(placed.board)].y;
        things.push_back({.item = placed.item, .colour = placed.colour, .at = {placed.x, y}, .board = placed.board});
    }
    fip.at = level.start;
    human.seconds_left = random_between(level.busy) + 1.5;
    if (options.level_index == 0) hint = 0;
    if (!level.news.empty()) banner = {level.news, -1.5};
    effects.word_size = 20;
    pieces.floor = GROUND_Y + 4;
    begin_intro(0);
}

bool ShelfRun::all_off() const { return std::ranges::all_of(things, &Thing::down); }

// Mostly the next one, but what matters now goes first: to freeze while the human looks up, and to jump before there is something to push.
int ShelfRun::lesson() const {
    constexpr int PUSH = 0, JUMP_UP = 1, FREEZE = 3, LAST = int(std::size(HINTS)) - 1;
    if (hint < 0 || hint > LAST || (play_t > 45 && hint != LAST)) return -1;
    if (hint < FREEZE && (human.state == Human::warn || human.state == Human::watch)) return FREEZE;
    return hint == PUSH && fip.at.y >= GROUND_Y ? JUMP_UP : hint;
}

void ShelfRun::update_always(double dt) {
    pieces.step(dt);
    if (human.state != Human::watch || fip.since_moved < 0.1) fip.clock += dt;
    fip.blink.step(dt, visual_random);
    fip.turn.step(dt);
    fip.squash.step(dt, 0, 320, 13);
}

void ShelfRun::update_play(double dt) {
    if (time_left() <= 0) return end_level(Outcome::time);
    const bool reached_before = goal_reached();
    move_fip(dt);
    for (Thing& thing : things) move_thing(thing, dt);
    move_human(dt);

    if (!reached_before && goal_reached()) {
        banner = {"Goal reached! Keep going or tap Done"};
        play_sound("win");
    }
    if (banner && (banner->t += dt) > BANNER_SECONDS) banner.reset();
    if (all_off()) end_level(Outcome::won);
}

// What was on its way still gets there, but counts no more. The Fip hops to its human: beside the chair, or onto its lap if it was caught.
void ShelfRun::update_ending(double dt) {
    for (Thing& thing : things) move_thing(thing, dt);
    const Vec2 home = outcome == Outcome::caught ? LAP : Vec2{LAP_FROM, GROUND_Y};
    const double u = smoothstep(end_t / HOME_SECONDS);
    if (u >= 1 && !fip.on_ground) fip.squash.value = 0.3;
    fip.on_ground = u >= 1;
    fip.at = ended_at_ + (home - ended_at_) * u - Vec2{0, 46 * deterministic::sin(PI * u)};
}

void ShelfRun::end_level(Outcome why) {
    if (ending) return;
    const bool won = goal_reached() && why != Outcome::caught;
    outcome = won ? Outcome::won : why == Outcome::caught ? Outcome::caught : Outcome::time;
    const int stars = won ? 1 + (strikes == 0) + all_off() : 0;
    if (won) play_ending_sound("win");
    human.state = Human::bliss;
    fip.kneads = fip.plays = 0;
    fip.skulks = false;
    ended_at_ = fip.at;
    fip.turn.face(LAP.x > fip.at.x ? 1 : -1);
    finish({.won = won, .stars = stars, .biscuits = won ? biscuits_earned + 5 * stars : biscuits_earned / 2});
    report();
}

void ShelfRun::win_now() {
    knocked = std::max(knocked, level.goal);
    end_level(Outcome::won);
}

void ShelfRun::fail_now() { end_level(Outcome::caught); }

}  // namespace tuft::zovuz_edazo
