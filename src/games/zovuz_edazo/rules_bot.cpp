// The built-in player. It goes for one thing after the other, freezes or hides when the human looks up, and kneads on the lap when it passes.
#include <algorithm>

#include "games/zovuz_edazo/rules.h"

namespace tuft::zovuz_edazo {

static constexpr double ARRIVED = 3;
static constexpr double HIGHEST = 135;     // a shelf that it dares to jump to

void ShelfRun::update_bot(double dt) {
    if (bot_walks_to_ && std::abs(*bot_walks_to_ - fip.at.x) < ARRIVED && fip.on_ground) steer(0);  // between two decisions, too
    if ((since_bot_acted_ += dt) < BOT_INTERVAL) return;
    since_bot_acted_ = 0;
    if (phase == Phase::play) decide();
}

void ShelfRun::steer(int side) {
    bot_walks_to_.reset();
    key("ArrowLeft", side < 0);
    key("ArrowRight", side > 0);
}

void ShelfRun::tap(std::string_view name) {
    steer(0);
    key(name, true);
    key(name, false);
}

void ShelfRun::walk_to(double x) {
    const double way = x - fip.at.x;
    steer(std::abs(way) < ARRIVED ? 0 : way > 0 ? 1 : -1);
    bot_walks_to_ = x;
}

void ShelfRun::decide() {
    if (fip.busy()) return steer(0);
    const bool looks = human.state == Human::warn || human.state == Human::watch;
    if (human.state == Human::scold || (bot_habits.reckless ? human.state == Human::watch && suspicion > 40 : looks)) {
        if (bot_habits.hide && level.box && human.state != Human::scold && fip.on_floor()) walk_to((level.box->min + level.box->max) / 2);
        else steer(0);
        return;
    }
    if (!fip.on_ground) return;
    if (lap_near() && (bot_habits.lap_first || bot_habits.to_lap)) {
        bot_habits.kneaded++;
        bot_habits.to_lap = false;
        return tap(" ");
    }
    if (bot_habits.lap_first && bot_habits.kneaded < 2 && human.state == Human::busy && human.lap <= 0 && play_t > 6) bot_habits.to_lap = true;
    const auto thing = std::ranges::find_if(things, [](const Thing& t) { return !t.down && t.state == Thing::rests; });
    if (bot_habits.to_lap || thing == things.end()) {
        if (fip.at.y < GROUND_Y) tap("ArrowDown");
        else walk_to(330);
    } else {
        go_for(*thing);
    }
}

void ShelfRun::go_for(const Thing& thing) {
    if (thing.at.y > fip.at.y + 1) return tap("ArrowDown");
    if (thing.at.y >= fip.at.y - 1) {
        const double ahead = (thing.at.x - fip.at.x) * fip.turn.dir;
        if (ahead > -4 && ahead < 40) return tap(" ");
        const int side = thing.at.x >= fip.at.x ? 1 : -1;
        const double stand = thing.at.x - 22 * side, off = std::abs(stand - fip.at.x);
        if (off < 3 || (fip.turn.dir != side && off < 12)) steer(side);
        else walk_to(stand);
        return;
    }
    // Up: onto its own shelf, or the one that leads there.
    const auto can_jump = [&](const Board& board) { return board.y < fip.at.y - 1 && fip.at.y - board.y <= HIGHEST; };
    const auto off = [&](const Board& board) { return std::abs((board.x1 + board.x2) / 2 - thing.at.x); };
    const Board& own = level.boards[size_t(thing.board)];
    const Board* next = can_jump(own) ? &own : nullptr;
    if (!next)
        for (const Board& board : level.boards)
            if (can_jump(board) && (!next || off(board) < off(*next))) next = &board;
    if (!next) {
        if (fip.at.y < GROUND_Y) tap("ArrowDown");
        else walk_to(thing.at.x);
        return;
    }
    jump_to(*next, thing.at.x);
}

// Straight up where the shelf hangs above the one it stands on, else with a run from its end.
void ShelfRun::jump_to(const Board& next, double x) {
    constexpr double INSIDE = 14, RUN_UP = 18;
    const Board here = fip.board >= 0 ? level.boards[size_t(fip.board)] : Board{0, settings.stage.w, GROUND_Y};
    const double from = std::max(next.x1, here.x1) + INSIDE, to = std::min(next.x2, here.x2) - INSIDE;
    if (from <= to) {
        x = std::clamp(x, from, to);
        if (std::abs(x - fip.at.x) < 8) tap("ArrowUp");
        else walk_to(x);
        return;
    }
    const int side = next.x1 > here.x1 ? 1 : -1;
    steer(side);
    if ((side > 0 ? here.x2 - fip.at.x : fip.at.x - here.x1) > RUN_UP) return;
    key("ArrowUp", true);
    key("ArrowUp", false);
}

}  // namespace tuft::zovuz_edazo
