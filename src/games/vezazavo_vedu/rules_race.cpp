// How a race is set up, and what happens in each step. The movement of the drops is in rules_drops.cpp.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/vezazavo_vedu/race.h"

namespace tuft::vezazavo_vedu {

static constexpr double WEATHER_SECONDS = 120;   // gusts and thunder are planned for the first 120 seconds of a race
static constexpr double THUNDER_DELAY = 0.8;     // seconds from the flash to the thunder
static constexpr size_t MAX_LISTED_DROPS = 140;  // if there are more, those that are gone are removed from the list

// ---- setting up

// Changing the order of these steps would change all levels, because all of them draw random numbers.
Race::Race(const Level& of) : level(of), level_random_{of.seed} {
    add_racers();
    if (level.gobbler) add({.kind = Drop::gobbler, .at = level.gobbler->start, .radius = level.gobbler->radius});
    for (int i = 0; i < level.beads; i++) try_add_bead(PANE.y + 70, PANE.bottom() - 30);
    if (level.wind) plan_gusts();
    if (level.thunder) plan_thunder();
}

void Race::add_racers() {
    const double spacing = (PANE.w - 56) / std::max(1, level.racers - 1);
    for (int i = 0; i < level.racers; i++) {
        const double x = PANE.x + 28 + spacing * i + (level_random_() - 0.5) * 16;
        const double y = PANE.y + 28 + level_random_() * 8;
        add({.kind = Drop::racer, .at = {x, y}, .radius = 9 + level_random_() * 3.6});
    }
}

void Race::plan_gusts() {
    int direction = level_random_() < 0.5 ? -1 : 1;
    for (double at = level.wind->first_at; at < WEATHER_SECONDS; at += level.wind->interval) {
        gusts_.push_back({.begins_at = at + level_random_() * 1.2, .direction = direction});
        direction = -direction;
    }
}

void Race::plan_thunder() {
    double at = level.thunder->first_at;
    while (at < WEATHER_SECONDS) {
        lightnings_.push_back({.flashes_at = at});
        at += level.thunder->interval + level_random_() * 1.5;
    }
}

Drop& Race::add(const Drop& drop) {
    Drop& added = drops.emplace_back(drop);
    added.id = next_id_++;
    for (double& phase : added.sway_phases) phase = level_random_() * 6.283;
    added.added_at = t;
    return added;
}

const Drop* Race::try_add_bead(double top, double bottom) {
    constexpr int MAX_TRIES = 6;
    for (int tries = 0; tries < MAX_TRIES; tries++) {
        const double x = PANE.x + 10 + level_random_() * (PANE.w - 20);
        const double y = top + level_random_() * (bottom - top);
        const double radius = 3.3 + level_random_() * 3.9;
        if (is_free({x, y}, radius)) return &add({.at = {x, y}, .radius = radius});
    }
    return nullptr;
}

bool Race::is_free(Vec2 at, double radius) const {
    const auto is_too_near = [&](const Drop& drop) {
        if (drop.is_gone) return false;
        const double gap = drop.is_small() ? 3 : 14;
        return deterministic::hypot(drop.at.x - at.x, drop.at.y - at.y) < drop.radius + radius + gap;
    };
    const auto is_covered = [&](const Bar& bar) {
        return std::abs(at.y - bar.y) < radius + 8 && at.x > bar.left - 4 && at.x < bar.right + 4;
    };
    return std::ranges::none_of(drops, is_too_near) && std::ranges::none_of(level.bars, is_covered);
}

// ---- a step

void Race::step() {
    events.clear();
    t += STEP;
    flash = std::max(0.0, flash - 2.2 * STEP);
    shake = std::max(0.0, shake - 1.2 * STEP);
    if (phase == choosing) return;
    if (phase == counting_down) return update_countdown();

    steps_++;
    race_t += STEP;
    until_tap_counts_ = std::max(0.0, until_tap_counts_ - STEP);
    if (phase == own_arrived) since_arrival += STEP;

    update_thunder();
    update_wind();
    update_drops();
    merge_touching_drops();
    add_new_beads();
    if (drops.size() > MAX_LISTED_DROPS) {
        // Racers stay, because their ids are their places in the list.
        std::erase_if(drops, [](const Drop& drop) { return drop.is_gone && drop.kind != Drop::racer; });
    }
}

void Race::update_countdown() {
    countdown -= STEP;
    if (countdown > 0) return;
    phase = running;
    events.push_back({.kind = Event::go});
}

void Race::update_drops() {
    constexpr double BEAD_SPACING = 46;  // a running drop can leave a bead behind each time it has run this many units
    // Drops are accessed by index, because maybe_leave_bead() may move the whole list in memory.
    for (size_t i = 0; i < drops.size(); i++) {
        if (!drops[i].is_on_its_way()) continue;
        move(drops[i]);
        if (drops[i].fallen_since_bead > BEAD_SPACING) maybe_leave_bead(i);
        if (drops[i].at.y + drops[i].radius >= PANE.bottom()) arrive(drops[i]);
    }
}

void Race::add_new_beads() {
    beads_due_ += STEP * level.new_beads;
    while (beads_due_ >= 1) {
        const Drop* bead = try_add_bead(PANE.y + 12, PANE.bottom() - 20);
        if (bead) add_event(Event::new_bead, *bead);
        beads_due_ -= 1;
    }
}

// ---- weather

void Race::update_wind() {
    if (!level.wind) return;
    const bool was_calm = wind == 0;
    wind = 0;
    for (const Gust& gust : gusts_) {
        const double gust_t = race_t - gust.begins_at;
        if (gust_t <= 0 || gust_t >= level.wind->gust_seconds) continue;
        // The strength of a gust follows half a sine wave.
        wind += deterministic::sin(PI * (gust_t / level.wind->gust_seconds)) * gust.direction * level.wind->strength;
    }
    if (wind != 0 && was_calm) events.push_back({.kind = Event::gust});
}

int Race::gusts_begun() const {
    return int(std::ranges::count_if(gusts_, [&](const Gust& gust) { return gust.begins_at < race_t; }));
}

// Shows the next flash of lightning when it is due. A moment later, its thunder shakes the pane and the drops.
void Race::update_thunder() {
    if (lightnings_.empty() || race_t < lightnings_.front().flashes_at) return;
    Lightning& lightning = lightnings_.front();
    if (!lightning.has_flashed) {
        lightning.has_flashed = true;
        flash = 1;
        events.push_back({.kind = Event::flash});
    }
    if (race_t < lightning.flashes_at + THUNDER_DELAY) return;

    lightnings_.erase(lightnings_.begin());
    shake = 1;
    events.push_back({.kind = Event::rumble});
    for (Drop& drop : drops) {
        const bool can_be_shaken = !drop.is_gone && !drop.has_arrived() && !drop.is_held();
        if (can_be_shaken && drop.kind != Drop::gobbler) shake_loose(drop);
    }
}

// Makes a running drop faster, and makes it swerve. A large bead at rest may start to run.
void Race::shake_loose(Drop& drop) {
    constexpr double LARGE_BEAD_RADIUS = 4.5;
    if (drop.is_on_its_way()) {
        drop.rest_seconds_left = 0;
        drop.boost = std::min(64.0, drop.boost + 18 + level_random_() * 10);
        drop.steer += (level_random_() - 0.5) * 50;
    } else if (drop.radius > LARGE_BEAD_RADIUS && level_random_() < 0.35) {
        drop.kind = Drop::running_bead;
        drop.velocity.y = 10;
    }
}

}  // namespace tuft::vezazavo_vedu
