// How drops run down the pane and along glazing bars, and what happens when they touch each other.
#include <algorithm>

#include "base/deterministic_math.h"
#include "base/numbers.h"
#include "games/vezazavo_vedu/race.h"

namespace tuft::vezazavo_vedu {

static constexpr double MAX_RADIUS = 22;           // largest radius of any drop except the gobbler
static constexpr double MAX_GOBBLER_RADIUS = 38;
static constexpr double MERGE_DISTANCE = 0.85;     // distance at which drops merge, relative to the sum of their radii
static constexpr double BAR_OVERHANG = 0.2;        // maximum distance of a drop's centre beyond a bar's end, in radii
static constexpr size_t MAX_DROPS_FOR_TRAIL = 90;  // from this number of drops on, no more beads are left behind

static double clamp_to_pane(double x, double radius) {
    return std::clamp(x, PANE.x + radius, PANE.right() - radius);
}

// ---- running

void Race::move(Drop& drop) {
    if (drop.is_held()) return move_in_gobbler(drop);
    drop.immune_seconds_left = std::max(0.0, drop.immune_seconds_left - STEP);
    if (drop.kind == Drop::gobbler) return move_gobbler(drop);

    drop.boost *= deterministic::exp(-2.2 * STEP);
    drop.steer *= deterministic::exp(-1.7 * STEP);
    const double push = wind * (0.55 + 0.45 * drop.relative_size());  // the wind pushes large drops harder
    if (drop.bar) run_along_bar(drop, push);
    else run_down(drop, push);
}

// Moves the gobbler slowly down, until it is near the sill. It also sways from side to side.
void Race::move_gobbler(Drop& gobbler) {
    constexpr double GAP_ABOVE_SILL = 70;  // in units
    const double sway = deterministic::sin(race_t * 0.55 + gobbler.sway_phases[0]) * 18;
    gobbler.velocity = {sway + wind * 0.15, level.gobbler->fall_speed};
    gobbler.at.x = clamp_to_pane(gobbler.at.x + gobbler.velocity.x * STEP, gobbler.radius);
    const double lowest_y = PANE.bottom() - gobbler.radius - GAP_ABOVE_SILL;
    gobbler.at.y = std::min(lowest_y, gobbler.at.y + gobbler.velocity.y * STEP);
}

void Race::run_along_bar(Drop& drop, double push) {
    const Bar& bar = *drop.bar;
    const double own_speed = 30 * std::sqrt(drop.relative_size()) + 0.4 * drop.boost;
    drop.velocity = {drop.bar_direction * own_speed + 0.35 * push + 0.25 * drop.steer, 0};
    drop.at = {drop.at.x + drop.velocity.x * STEP, bar.y - drop.radius};
    const double overhang = BAR_OVERHANG * drop.radius;
    if (drop.at.x < bar.left - overhang || drop.at.x > bar.right + overhang) {
        drop.bar = nullptr;
        drop.velocity.y = 18;
    }
    drop.at.x = clamp_to_pane(drop.at.x, drop.radius);
}

void Race::run_down(Drop& drop, double push) {
    update_fall_speed(drop);
    const double slow_sway = deterministic::sin(race_t * 0.9 + drop.sway_phases[0]) * 13;
    const double sway = slow_sway + deterministic::sin(race_t * 2.2 + drop.sway_phases[1]) * 6;
    const double sway_share = drop.is_resting() ? 0.15 : 1;
    const double push_share = drop.is_resting() ? 0.4 : 1;
    drop.velocity.x = sway * sway_share + drop.steer + push * push_share;
    drop.at.x = clamp_to_pane(drop.at.x + drop.velocity.x * STEP, drop.radius);

    const double bottom_before = drop.at.y + drop.radius;
    drop.at.y += drop.velocity.y * STEP;
    land_on_bar(drop, bottom_before);
    drop.fallen_since_bead += std::abs(drop.velocity.y * STEP);
}

// Slows down a drop that rests. Otherwise, brings the drop nearer to its full speed, and sometimes makes it rest.
void Race::update_fall_speed(Drop& drop) {
    if (drop.is_resting()) {
        drop.rest_seconds_left -= STEP;
        drop.velocity.y += (0 - drop.velocity.y) * std::min(1.0, 14 * STEP);
        return;
    }
    const double size = drop.relative_size();
    const bool is_running_bead = drop.kind == Drop::running_bead;
    const double racer_rest_chance = STEP * level.rest_frequency * std::pow(1 / size, 2.4);
    const double rest_chance = racer_rest_chance * (is_running_bead ? 2 : 1);
    if (level_random_() < rest_chance) drop.rest_seconds_left = (0.35 + level_random_() * 0.9) / std::max(0.7, size);

    const double speed_factor = drop.id == own_id || is_running_bead ? 1 : level.rival_speed;
    const double full_speed = speed_factor * 31 * std::pow(size, 1.35) + drop.boost;
    drop.velocity.y += (full_speed - drop.velocity.y) * std::min(1.0, 5 * STEP);
}

// Puts the drop on a glazing bar if its lower edge has just passed the bar's upper edge.
void Race::land_on_bar(Drop& drop, double bottom_before) {
    const double overhang = BAR_OVERHANG * drop.radius;
    for (const Bar& bar : level.bars) {
        const bool is_over_bar = drop.at.x > bar.left - overhang && drop.at.x < bar.right + overhang;
        const bool has_passed_edge = bottom_before <= bar.y + 0.5 && drop.at.y + drop.radius > bar.y;
        if (!is_over_bar || !has_passed_edge) continue;
        drop.at.y = bar.y - drop.radius;
        drop.velocity.y = 0;
        drop.bar = &bar;
        drop.bar_direction = bar.open_side();
        add_event(Event::on_bar, drop);
        return;
    }
}

void Race::maybe_leave_bead(size_t drop_index) {
    constexpr double BEAD_CHANCE = 0.3;
    Drop& drop = drops[drop_index];
    drop.fallen_since_bead = 0;
    if (level_random_() >= BEAD_CHANCE || drops.size() >= MAX_DROPS_FOR_TRAIL) return;
    const double x = drop.at.x + (level_random_() - 0.5) * 3;
    const Vec2 behind_drop = {x, drop.at.y - drop.radius - 5};
    add({.at = behind_drop, .radius = 2.4 + level_random_() * 1.2});
}

void Race::arrive(Drop& drop) {
    drop.arrival_step = steps_;
    drop.at.y = PANE.bottom() - drop.radius;
    drop.velocity.y = 0;
    add_event(Event::arrive, drop, drop.is_small());
    if (drop.is_small()) {
        drop.is_gone = true;
        return;
    }
    arrivals_++;
    if (first_arrival_step_ < 0) first_arrival_step_ = steps_;
    if (drop.id != own_id) return;
    final_place = arrivals_;
    seconds_behind = round_half_up((steps_ - first_arrival_step_) * STEP * 100) / 100;
    phase = own_arrived;
}

// ---- touching other drops

static bool are_touching(const Drop& a, const Drop& b) {
    const double reach = MERGE_DISTANCE * (a.radius + b.radius);
    const double dx = a.at.x - b.at.x, dy = a.at.y - b.at.y;
    // Most drops are far apart, so the exact distance is rarely needed.
    if (std::abs(dx) >= reach || std::abs(dy) >= reach) return false;
    return deterministic::hypot(dx, dy) < reach;
}

// Merges all drops that touch each other. Compares each pair once, in the order of the list. Pairs of resting beads are
// skipped, because there are many of them and they don't move.
void Race::merge_touching_drops() {
    mergeable_.clear();
    moving_.clear();
    for (uint32_t i = 0; i < drops.size(); i++) {
        const Drop& drop = drops[i];
        if (drop.is_gone || drop.is_held() || drop.has_arrived()) continue;
        mergeable_.push_back(i);
        if (drop.is_on_its_way()) moving_.push_back(i);
    }
    size_t next_mergeable = 0, next_moving = 0;  // index of the first entry after drop `i` in each list
    for (const uint32_t i : mergeable_) {
        next_mergeable++;
        while (next_moving < moving_.size() && moving_[next_moving] <= i) next_moving++;
        Drop& drop = drops[i];
        const std::span<const uint32_t> later_drops = drop.kind == Drop::bead
                                                          ? std::span(moving_).subspan(next_moving)
                                                          : std::span(mergeable_).subspan(next_mergeable);
        for (const uint32_t k : later_drops) {
            if (drop.is_gone) break;
            Drop& other = drops[k];
            if (!other.is_gone && are_touching(drop, other)) merge(drop, other);
        }
    }
}

// Decides which of two touching drops swallows the other. The player's drop always wins, except against the gobbler,
// and a racer wins against a bead. Otherwise, the larger drop wins.
void Race::merge(Drop& a, Drop& b) {
    if (a.kind == Drop::gobbler) return gobble(a, b);
    if (b.kind == Drop::gobbler) return gobble(b, a);
    const auto rank = [this](const Drop& drop) {
        if (drop.id == own_id) return 2;
        return drop.kind == Drop::racer ? 1 : 0;
    };
    const bool a_wins = rank(a) != rank(b) ? rank(a) > rank(b) : a.radius >= b.radius;
    if (a_wins) swallow(a, b);
    else swallow(b, a);
}

// Merges two drops into `winner`, which gets the area of both, up to MAX_RADIUS. The winner moves towards the other
// drop, but never upwards.
void Race::swallow(Drop& winner, Drop& other) {
    const double a = winner.radius * winner.radius, b = other.radius * other.radius, sum = a + b;
    winner.at.x = (winner.at.x * a + other.at.x * b) / sum;
    winner.at.y = std::max(winner.at.y, (winner.at.y * a + other.at.y * b) / sum);
    winner.last_meal_at = t;
    winner.radius_before_meal = winner.radius;
    winner.radius = std::min(MAX_RADIUS, std::sqrt(sum));
    winner.velocity.y = std::max(winner.velocity.y, other.velocity.y) + (other.is_small() ? 4 : 10);
    if (!other.is_small()) winner.rest_seconds_left = 0;
    other.is_gone = true;
    if (other.kind == Drop::racer) racers_swallowed++;
    add_event(Event::merge, winner, other.is_small());
}

// ---- the gobbler

// Swallows a resting bead for good. Holds any other drop for a while, unless the gobbler has just released it.
void Race::gobble(Drop& gobbler, Drop& other) {
    if (other.kind == Drop::bead) {
        const double grown = std::sqrt(gobbler.radius * gobbler.radius + 0.3 * other.radius * other.radius);
        gobbler.radius = std::min(MAX_GOBBLER_RADIUS, grown);
        other.is_gone = true;
        return;
    }
    if (other.immune_seconds_left > 0 || other.is_held()) return;
    other.held_seconds_left = level.gobbler->hold_seconds;
    other.offset_in_gobbler = {
        std::clamp(other.at.x - gobbler.at.x, -0.4 * gobbler.radius, 0.4 * gobbler.radius),
        std::clamp(other.at.y - gobbler.at.y, -0.3 * gobbler.radius, 0.4 * gobbler.radius),
    };
    other.rest_seconds_left = other.boost = other.steer = 0;
    other.bar = nullptr;
    gobbles++;
    events.push_back({.kind = Event::gobble, .at = gobbler.at, .drop = other.id});
}

void Race::move_in_gobbler(Drop& drop) {
    drop.at = gobbler()->at + drop.offset_in_gobbler;
    drop.held_seconds_left -= STEP;
    if (drop.held_seconds_left <= 0) release_from_gobbler(drop);
}

void Race::release_from_gobbler(Drop& drop) {
    const Drop& from = *gobbler();
    const double dx = drop.offset_in_gobbler.x > 0 ? 6 : -6;
    drop.held_seconds_left = 0;
    drop.at = {clamp_to_pane(from.at.x + dx, drop.radius), from.at.y + from.radius + drop.radius + 2};
    drop.velocity.y = 36;
    drop.boost = 14;
    drop.immune_seconds_left = 1.6;
    drop.rest_seconds_left = 0;
    add_event(Event::spit, drop);
}

}  // namespace tuft::vezazavo_vedu
