#include "games/sneak/rules.h"

#include <algorithm>
#include <utility>

namespace tuft::sneak {

SneakRun::SneakRun(const GameOptions& given)
    : Run(FRAME, given, int(std::size(LEVELS))), level(LEVELS[options.level]), kitchen(level.map) {
    const Cell first = level.chores[level.first].at;
    cook.at = {double(first.x), double(first.y)};
    cook.chore = level.first;
    if (kitchen.spoon) spoon = Spoon{.at = *kitchen.spoon};
    stand_on(kitchen.door);
    seen = seen_by(cook, sight_);
    open_with(int(level.cues.size()));
}

void SneakRun::always(double dt) {
    fip.blink.step(dt, looks);
    fip.turn.step(dt);
    fip.squash.step(dt, 0, 320, 13);
    noise.t += dt;
    for (size_t i = 0; i < CELLS; i++) lit[i] = float(std::clamp(lit[i] + (seen[i] ? 16 : -10) * dt, 0.0, 1.0));
}

void SneakRun::play(double dt) {
    if (move_cook(cook, dt)) spoon->taken = true;
    seen = seen_by(cook, sight_);
    slide_spoon(dt);
    move_fip(dt);
    if (phase != Phase::play) return;
    hum(dt);
    watch(dt);
}

void SneakRun::closing(double dt) {
    if (ending->quit) return;
    move_cook(cook, dt);
    const double before = std::exchange(fip.t, fip.t + dt);
    if (fip.t < Sneaker::EATS && std::floor(4 * fip.t) > std::floor(4 * before)) sound("munch");
    if (random() < 4 * dt) heart(fip.feet - Vec2{0, fip.high + 50});
    if (random() < 2 * dt) heart(cook.feet() - Vec2{0, 90});
}

// ---- the built-in player dashes for the treat while the human has its back turned, and hides from it otherwise

void SneakRun::bot(double dt) {
    constexpr int FINGER = 9;
    constexpr double THINKS = 0.1;
    if ((bot_t_ += dt) < THINKS) return;
    bot_t_ = 0;
    if (phase == Phase::intro && intro_t > 1.2) skip_intro();
    if (phase != Phase::play || spotted || fip.flight || fip.step || fip.aim || !kitchen.treat) return;
    const auto tap = [&](Cell cell) {
        touch(Finger::down, {FINGER, middle_of(cell)});
        touch(Finger::up, {FINGER, middle_of(cell)});
    };
    const bool busy = !cook.mind && !cook.step && std::sin(cook.angle) < -0.5;
    if (++bot_turns_ % 60 == 0 || busy) return tap(*kitchen.treat);
    if (hidden()) return;
    std::optional<Cell> nearest_hide;
    int least = 99;
    for (int i = 0; i < CELLS; i++) {
        const Cell cell = cell_of(i);
        const int off = std::abs(cell.x - fip.at.x) + std::abs(cell.y - fip.at.y);
        if (kitchen.at(cell) != Spot::mat && hides(kitchen.at(cell)) && off < least) least = off, nearest_hide = cell;
    }
    if (nearest_hide) tap(*nearest_hide);
}

}  // namespace tuft::sneak
