// The course of a level, and the built-in player.
#include "games/sneak/rules.h"

#include <algorithm>

namespace tuft::sneak {

SneakRun::SneakRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))), level(LEVELS[options.level_index]), kitchen(level.map) {
    const Cell start = level.chores[level.first_chore].cell;
    human.at = {double(start.x), double(start.y)};
    human.chore_index = level.first_chore;
    if (kitchen.spoon) spoon = Spoon{.cell = *kitchen.spoon};
    stand_on(kitchen.door);
    visible_cells = find_visible_cells(human, sight_);
    begin_intro(int(level.lessons.size()));
}

void SneakRun::update_always(double dt) {
    constexpr double BRIGHTEN_SPEED = 16, FADE_SPEED = 10;  // change of a cell's light per second
    fip.blink.step(dt, visual_random);
    fip.turn.step(dt);
    fip.squash.step(dt, 0, 320, 13);
    last_noise.t += dt;
    for (size_t i = 0; i < CELLS; i++) {
        const double speed = visible_cells[i] ? BRIGHTEN_SPEED : -FADE_SPEED;
        light[i] = float(std::clamp(light[i] + speed * dt, 0.0, 1.0));
    }
}

void SneakRun::update_play(double dt) {
    const bool has_picked_up_spoon = move_human(human, dt);
    if (has_picked_up_spoon) spoon->is_taken = true;
    visible_cells = find_visible_cells(human, sight_);
    slide_spoon(dt);
    move_fip(dt);
    if (phase != Phase::play) return;  // the Fip has reached the treat
    update_hum(dt);
    update_suspicion(dt);
}

void SneakRun::update_ending(double dt) {
    constexpr double BITES_PER_SECOND = 4;
    if (ending->quit) return;
    move_human(human, dt);
    const double previous_t = fip.seconds_in_state;
    fip.seconds_in_state += dt;
    const bool bites = std::floor(BITES_PER_SECOND * fip.seconds_in_state) > std::floor(BITES_PER_SECOND * previous_t);
    if (fip.seconds_in_state < Fip::MEAL_SECONDS && bites) play_sound("munch");
    if (random() < 4 * dt) emit_heart(fip.feet - Vec2{0, fip.height + 50});
    if (random() < 2 * dt) emit_heart(human.feet() - Vec2{0, 90});
}

// ---- the built-in player ----

// Sends the Fip to the treat while the human works with its back turned, and otherwise to the nearest hiding place.
// Every 60th time, it sends the Fip to the treat in any case, so that it doesn't wait forever.
void SneakRun::update_bot(double dt) {
    constexpr double BOT_INTERVAL = 0.1;
    since_bot_acted_ += dt;
    if (since_bot_acted_ < BOT_INTERVAL) return;
    since_bot_acted_ = 0;
    if (phase == Phase::intro && intro_t > 1.2) skip_intro();
    const bool is_fip_busy = caught_t || fip.flight || fip.step || fip.target;
    if (phase != Phase::play || is_fip_busy || !kitchen.treat) return;

    bot_turns_++;
    const bool is_human_busy = !human.distraction && !human.step && looks_at_counter(human.angle);
    if (bot_turns_ % 60 == 0 || is_human_busy) return tap(*kitchen.treat);
    if (is_fip_hidden()) return;
    if (const auto hiding_place = find_nearest_hiding_place()) tap(*hiding_place);
}

void SneakRun::tap(Cell cell) {
    constexpr int FINGER = 9;
    touch(TouchPhase::down, {FINGER, middle_of(cell)});
    touch(TouchPhase::up, {FINGER, middle_of(cell)});
}

// Returns the hiding place that is nearest to the Fip, apart from the doormat.
std::optional<Cell> SneakRun::find_nearest_hiding_place() const {
    std::optional<Cell> nearest;
    int min_distance = 99;
    for (int i = 0; i < CELLS; i++) {
        const Cell cell = cell_of(i);
        const CellKind kind = kitchen.at(cell);
        const int distance = std::abs(cell.x - fip.last_cell.x) + std::abs(cell.y - fip.last_cell.y);
        if (kind == CellKind::mat || !hides_fip(kind) || distance >= min_distance) continue;
        min_distance = distance;
        nearest = cell;
    }
    return nearest;
}

}  // namespace tuft::sneak
