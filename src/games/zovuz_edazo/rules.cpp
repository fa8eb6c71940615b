#include "games/zovuz_edazo/rules.h"

#include <algorithm>

#include "base/fixed_math.h"

namespace tuft::zovuz_edazo {

static constexpr double HOME_SECONDS = 0.55;  // of the Fip's way to its human, at the end

ShelfRun::ShelfRun(const GameOptions& given) : Run(FRAME, given, int(std::size(LEVELS))), level(LEVELS[options.level]) {
    for (const Placed& placed : level.items) {
        const double y = level.boards[size_t(placed.board)].y;
        things.push_back({.item = placed.item, .colour = placed.colour, .at = {placed.x, y}, .board = placed.board});
    }
    fip.at = level.start;
    human.left = between(level.busy) + 1.5;
    if (options.level == 0) hint = 0;
    if (!level.news.empty()) banner = {level.news, -1.5};
    effects.word_size = 20;
    pieces.floor = FLOOR + 4;
    open_with(0);
}

bool ShelfRun::all_off() const { return std::ranges::all_of(things, &Thing::down); }

// Mostly the next one, but what matters now goes first: to freeze while the human looks up, and to jump before there is something to push.
int ShelfRun::lesson() const {
    constexpr int PUSH = 0, JUMP_UP = 1, FREEZE = 3, LAST = int(std::size(HINTS)) - 1;
    if (hint < 0 || hint > LAST || (play_t > 45 && hint != LAST)) return -1;
    if (hint < FREEZE && (human.state == Watcher::warn || human.state == Watcher::watch)) return FREEZE;
    return hint == PUSH && fip.at.y >= FLOOR ? JUMP_UP : hint;
}

void ShelfRun::always(double dt) {
    pieces.step(dt);
    if (human.state != Watcher::watch || fip.still < 0.1) fip.clock += dt;
    fip.blink.step(dt, looks);
    fip.turn.step(dt);
    fip.squash.step(dt, 0, 320, 13);
}

void ShelfRun::play(double dt) {
    if (time_left() <= 0) return end(End::time);
    const bool reached_before = goal_reached();
    move_fip(dt);
    for (Thing& thing : things) move_thing(thing, dt);
    mind_human(dt);

    if (!reached_before && goal_reached()) {
        banner = {"Goal reached! Keep going or tap Done"};
        sound("win");
    }
    if (banner && (banner->t += dt) > BANNER_SECONDS) banner.reset();
    if (all_off()) end(End::won);
}

// What was on its way still gets there, but counts no more. The Fip hops to its human: beside the chair, or onto its lap if it was caught.
void ShelfRun::closing(double dt) {
    for (Thing& thing : things) move_thing(thing, dt);
    const Vec2 home = how == End::caught ? LAP : Vec2{LAP_FROM, FLOOR};
    const double u = smoothstep(end_t / HOME_SECONDS);
    if (u >= 1 && !fip.stands) fip.squash.at = 0.3;
    fip.stands = u >= 1;
    fip.at = ended_at_ + (home - ended_at_) * u - Vec2{0, 46 * fixed::sin(PI * u)};
}

void ShelfRun::end(End why) {
    if (ending) return;
    const bool won = goal_reached() && why != End::caught;
    how = won ? End::won : why == End::caught ? End::caught : End::time;
    const int stars = won ? 1 + (strikes == 0) + all_off() : 0;
    if (won) sound_ending("win");
    human.state = Watcher::bliss;
    fip.kneads = fip.plays = 0;
    fip.skulks = false;
    ended_at_ = fip.at;
    fip.turn.face(LAP.x > fip.at.x ? 1 : -1);
    finish({.won = won, .stars = stars, .biscuits = won ? earned + 5 * stars : earned / 2});
    report();
}

void ShelfRun::win_now() {
    knocked = std::max(knocked, level.goal);
    end(End::won);
}

void ShelfRun::fail_now() { end(End::caught); }

}  // namespace tuft::zovuz_edazo
