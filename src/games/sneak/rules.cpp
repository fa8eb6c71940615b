#include "games/sneak/rules.h"

#include <algorithm>
#include <utility>

namespace tuft::sneak {

SneakRun::SneakRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))), level(LEVELS[options.level_index]), kitchen(level.map) {
    const Cell first = level.chores[level.first].at;
    human.at = {double(first.x), double(first.y)};
    human.chore = level.first;
    if (kitchen.spoon) spoon = Spoon{.at = *kitchen.spoon};
    stand_on(kitchen.door);
    seen = seen_by(human, sight_);
    begin_intro(int(level.lessons.size()));
}

void SneakRun::update_always(double dt) {
    fip.blink.step(dt, visual_random);
    fip.turn.step(dt);
    fip.squash.step(dt, 0, 320, 13);
    noise.t += dt;
    for (size_t i = 0; i < CELLS; i++) lit[i] = float(std::clamp(lit[i] + (seen[i] ? 16 : -10) * dt, 0.0, 1.0));
}

void SneakRun::update_play(double dt) {
    if (move_human(human, dt)) spoon->taken = true;
    seen = seen_by(human, sight_);
    slide_spoon(dt);
    move_fip(dt);
    if (phase != Phase::play) return;
    hum(dt);
    watch(dt);
}

void SneakRun::update_ending(double dt) {
    if (ending->quit) return;
    move_human(human, dt);
    const double before = std::exchange(fip.state_t, fip.state_t + dt);
    if (fip.state_t < Fip::EATS && std::floor(4 * fip.state_t) > std::floor(4 * before)) play_sound("munch");
    if (random() < 4 * dt) emit_heart(fip.feet - Vec2{0, fip.height + 50});
    if (random() < 2 * dt) emit_heart(human.feet() - Vec2{0, 90});
}

// ---- the built-in player dashes for the treat while the human has its back turned, and hides from it otherwise

void SneakRun::update_bot(double dt) {
    constexpr int FINGER = 9;
    constexpr double BOT_INTERVAL = 0.1;
    if ((since_bot_acted_ += dt) < BOT_INTERVAL) return;
    since_bot_acted_ = 0;
    if (phase == Phase::intro && intro_t > 1.2) skip_intro();
    if (phase != Phase::play || spotted || fip.flight || fip.step || fip.aim || !kitchen.treat) return;
    const auto tap = [&](Cell cell) {
        touch(TouchPhase::down, {FINGER, middle_of(cell)});
        touch(TouchPhase::up, {FINGER, middle_of(cell)});
    };
    const bool busy = !human.mind && !human.step && std::sin(human.angle) < -0.5;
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
