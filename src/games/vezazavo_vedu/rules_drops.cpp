// How drops run, ride on bars and meet.
#include <algorithm>

#include "base/deterministic_math.h"
#include "base/numbers.h"
#include "games/vezazavo_vedu/race.h"

namespace tuft::vezazavo_vedu {

static constexpr double LARGEST = 22, FATTEST = 38;  // radii: of a drop, of the gobbler
static constexpr double TOUCHING = 0.85;             // of both radii: they flow together

static double held_to_pane(double x, double r) { return std::clamp(x, PANE.x + r, PANE.right() - r); }

void Race::move(Drop& d) {
    if (d.held > 0) {
        d.at = gobbler()->at + d.in_gobbler;
        if ((d.held -= STEP) <= 0) let_go(d);
        return;
    }
    d.immune = std::max(0.0, d.immune - STEP);
    if (d.kind == Drop::gobbler) return float_on(d);
    d.boost *= deterministic::exp(-2.2 * STEP);
    d.steer *= deterministic::exp(-1.7 * STEP);
    const double push = wind * (0.55 + 0.45 * d.size());  // it takes hold of large ones
    d.bar ? ride(d, push) : run_down(d, push);
}

// The gobbler sinks slowly and comes to rest above the sill.
void Race::float_on(Drop& g) {
    g.velocity = {deterministic::sin(race_t * 0.55 + g.sway[0]) * 18 + wind * 0.15, level.gobbler->speed};
    g.at.x = held_to_pane(g.at.x + g.velocity.x * STEP, g.radius);
    g.at.y = std::min(PANE.bottom() - g.radius - 70, g.at.y + g.velocity.y * STEP);
}

void Race::let_go(Drop& d) {
    const Drop& g = *gobbler();
    d.held = 0;
    d.at = {held_to_pane(g.at.x + (d.in_gobbler.x > 0 ? 6 : -6), d.radius), g.at.y + g.radius + d.radius + 2};
    d.velocity.y = 36;
    d.boost = 14;
    d.immune = 1.6;
    d.stuck = 0;
    add_event(Event::spit, d);
}

void Race::ride(Drop& d, double push) {
    const Bar& bar = *d.bar;
    d.velocity = {d.bar_way * (30 * std::sqrt(d.size()) + 0.4 * d.boost) + 0.35 * push + 0.25 * d.steer, 0};
    d.at = {d.at.x + d.velocity.x * STEP, bar.y - d.radius};
    if (d.at.x < bar.x0 - 0.2 * d.radius || d.at.x > bar.x1 + 0.2 * d.radius) {
        d.bar = nullptr;
        d.velocity.y = 18;
    }
    d.at.x = held_to_pane(d.at.x, d.radius);
}

void Race::run_down(Drop& d, double push) {
    const double size = d.size(), pace = d.id == mine || d.kind == Drop::runner ? 1 : level.pace;
    if (d.stuck > 0) {
        d.stuck -= STEP;
        d.velocity.y += (0 - d.velocity.y) * std::min(1.0, 14 * STEP);
    } else {
        const double stalls = STEP * level.stall * std::pow(1 / size, 2.4) * (d.kind == Drop::runner ? 2 : 1);
        if (level_random_() < stalls) d.stuck = (0.35 + level_random_() * 0.9) / std::max(0.7, size);
        d.velocity.y += (pace * 31 * std::pow(size, 1.35) + d.boost - d.velocity.y) * std::min(1.0, 5 * STEP);
    }
    const bool stuck = d.stuck > 0;
    const double slow = deterministic::sin(race_t * 0.9 + d.sway[0]) * 13;
    const double wobble = slow + deterministic::sin(race_t * 2.2 + d.sway[1]) * 6;
    d.velocity.x = wobble * (stuck ? 0.15 : 1) + d.steer + push * (stuck ? 0.4 : 1);
    d.at.x = held_to_pane(d.at.x + d.velocity.x * STEP, d.radius);
    const double bottom = d.at.y + d.radius;
    d.at.y += d.velocity.y * STEP;
    land_on_bar(d, bottom);
    d.fallen += std::abs(d.velocity.y * STEP);
}

void Race::land_on_bar(Drop& d, double bottom_before) {
    for (const Bar& bar : level.bars) {
        const bool over = d.at.x > bar.x0 - 0.2 * d.radius && d.at.x < bar.x1 + 0.2 * d.radius;
        if (!over || bottom_before > bar.y + 0.5 || d.at.y + d.radius <= bar.y) continue;
        d.at.y = bar.y - d.radius;
        d.velocity.y = 0;
        d.bar = &bar;
        d.bar_way = bar.open_side();
        add_event(Event::on_bar, d);
        return;
    }
}

// Now and then a drop leaves a bead on its way. The list may move meanwhile.
void Race::leave_bead(size_t behind) {
    Drop& d = drops[behind];
    d.fallen = 0;
    if (level_random_() >= 0.3 || drops.size() >= 90) return;
    const double x = d.at.x + (level_random_() - 0.5) * 3;
    const Vec2 at = {x, d.at.y - d.radius - 5};
    add({.at = at, .radius = 2.4 + level_random_() * 1.2});
}

void Race::arrive(Drop& d) {
    d.arrived = steps_;
    d.at.y = PANE.bottom() - d.radius;
    d.velocity.y = 0;
    add_event(Event::arrive, d, d.small());
    if (d.small()) {
        d.out = true;
        return;
    }
    arrivals_++;
    if (first_arrival_ < 0) first_arrival_ = steps_;
    if (d.id != mine) return;
    place = arrivals_;
    behind = round_half_up((steps_ - first_arrival_) * STEP * 100) / 100;
    phase = after;
}

// ---- meetings

// Every pair once, in the order of the list, where at least one of both runs.
void Race::meet_all() {
    free_.clear();
    moving_.clear();
    for (uint32_t i = 0; i < drops.size(); i++) {
        const Drop& d = drops[i];
        if (d.out || d.held > 0 || d.arrived >= 0) continue;
        free_.push_back(i);
        if (d.runs()) moving_.push_back(i);
    }
    size_t next_free = 0, next_moving = 0;
    for (const uint32_t i : free_) {
        next_free++;
        Drop& a = drops[i];
        while (next_moving < moving_.size() && moving_[next_moving] <= i) next_moving++;
        const std::span<const uint32_t> others = a.kind != Drop::bead ? std::span(free_).subspan(next_free) : std::span(moving_).subspan(next_moving);
        for (const uint32_t k : others) {
            if (a.out) break;
            Drop& b = drops[k];
            const double near = TOUCHING * (a.radius + b.radius), dx = a.at.x - b.at.x, dy = a.at.y - b.at.y;
            if (b.out || std::abs(dx) >= near || std::abs(dy) >= near || deterministic::hypot(dx, dy) >= near) continue;
            meet(a, b);
        }
    }
}

void Race::meet(Drop& a, Drop& b) {
    if (a.kind == Drop::gobbler) return gobble(a, b);
    if (b.kind == Drop::gobbler) return gobble(b, a);
    const auto rank = [this](const Drop& d) { return d.id == mine ? 2 : d.kind == Drop::racer ? 1 : 0; };
    const bool first = rank(a) != rank(b) ? rank(a) > rank(b) : a.radius >= b.radius;
    first ? swallow(a, b) : swallow(b, a);
}

void Race::gobble(Drop& g, Drop& other) {
    if (other.kind == Drop::bead) {
        g.radius = std::min(FATTEST, std::sqrt(g.radius * g.radius + 0.3 * other.radius * other.radius));
        other.out = true;
        return;
    }
    if (other.immune > 0 || other.held > 0) return;
    other.held = level.gobbler->hold;
    other.in_gobbler = {std::clamp(other.at.x - g.at.x, -0.4 * g.radius, 0.4 * g.radius), std::clamp(other.at.y - g.at.y, -0.3 * g.radius, 0.4 * g.radius)};
    other.stuck = other.boost = other.steer = 0;
    other.bar = nullptr;
    gobbled++;
    events.push_back({Event::gobble, g.at, other.id});
}

// They flow together where their weight lies, but never upward.
void Race::swallow(Drop& big, Drop& small) {
    const double a = big.radius * big.radius, b = small.radius * small.radius, sum = a + b;
    big.at.x = (big.at.x * a + small.at.x * b) / sum;
    big.at.y = std::max(big.at.y, (big.at.y * a + small.at.y * b) / sum);
    big.fed = t;
    big.fed_from = big.radius;
    big.radius = std::min(LARGEST, std::sqrt(sum));
    big.velocity.y = std::max(big.velocity.y, small.velocity.y) + (small.small() ? 4 : 10);
    if (!small.small()) big.stuck = 0;
    small.out = true;
    merges += small.kind == Drop::racer;
    add_event(Event::merge, big, small.small());
}

}  // namespace tuft::vezazavo_vedu
