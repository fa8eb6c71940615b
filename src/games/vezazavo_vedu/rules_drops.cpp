// How drops run, ride on bars and meet.
#include <algorithm>

#include "base/fixed_math.h"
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
    d.boost *= fixed::exp(-2.2 * STEP);
    d.steer *= fixed::exp(-1.7 * STEP);
    const double push = wind * (0.55 + 0.45 * d.size());  // it takes hold of large ones
    d.bar ? ride(d, push) : run_down(d, push);
}

// The gobbler sinks slowly and comes to rest above the sill.
void Race::float_on(Drop& g) {
    g.v = {fixed::sin(race_t * 0.55 + g.sway[0]) * 18 + wind * 0.15, level.gobbler->v};
    g.at.x = held_to_pane(g.at.x + g.v.x * STEP, g.r);
    g.at.y = std::min(PANE.bottom() - g.r - 70, g.at.y + g.v.y * STEP);
}

void Race::let_go(Drop& d) {
    const Drop& g = *gobbler();
    d.held = 0;
    d.at = {held_to_pane(g.at.x + (d.in_gobbler.x > 0 ? 6 : -6), d.r), g.at.y + g.r + d.r + 2};
    d.v.y = 36;
    d.boost = 14;
    d.immune = 1.6;
    d.stuck = 0;
    tell(News::spit, d);
}

void Race::ride(Drop& d, double push) {
    const Bar& bar = *d.bar;
    d.v = {d.bar_way * (30 * std::sqrt(d.size()) + 0.4 * d.boost) + 0.35 * push + 0.25 * d.steer, 0};
    d.at = {d.at.x + d.v.x * STEP, bar.y - d.r};
    if (d.at.x < bar.x0 - 0.2 * d.r || d.at.x > bar.x1 + 0.2 * d.r) {
        d.bar = nullptr;
        d.v.y = 18;
    }
    d.at.x = held_to_pane(d.at.x, d.r);
}

void Race::run_down(Drop& d, double push) {
    const double size = d.size(), pace = d.id == mine || d.kind == Drop::runner ? 1 : level.pace;
    if (d.stuck > 0) {
        d.stuck -= STEP;
        d.v.y += (0 - d.v.y) * std::min(1.0, 14 * STEP);
    } else {
        const double stalls = STEP * level.stall * std::pow(1 / size, 2.4) * (d.kind == Drop::runner ? 2 : 1);
        if (chance_() < stalls) d.stuck = (0.35 + chance_() * 0.9) / std::max(0.7, size);
        d.v.y += (pace * 31 * std::pow(size, 1.35) + d.boost - d.v.y) * std::min(1.0, 5 * STEP);
    }
    const bool stuck = d.stuck > 0;
    const double wobble = fixed::sin(race_t * 0.9 + d.sway[0]) * 13 + fixed::sin(race_t * 2.2 + d.sway[1]) * 6;
    d.v.x = wobble * (stuck ? 0.15 : 1) + d.steer + push * (stuck ? 0.4 : 1);
    d.at.x = held_to_pane(d.at.x + d.v.x * STEP, d.r);
    const double bottom = d.at.y + d.r;
    d.at.y += d.v.y * STEP;
    land_on_bar(d, bottom);
    d.fallen += std::abs(d.v.y * STEP);
}

void Race::land_on_bar(Drop& d, double bottom_before) {
    for (const Bar& bar : level.bars) {
        const bool over = d.at.x > bar.x0 - 0.2 * d.r && d.at.x < bar.x1 + 0.2 * d.r;
        if (!over || bottom_before > bar.y + 0.5 || d.at.y + d.r <= bar.y) continue;
        d.at.y = bar.y - d.r;
        d.v.y = 0;
        d.bar = &bar;
        d.bar_way = bar.open_side();
        tell(News::on_bar, d);
        return;
    }
}

// Now and then a drop leaves a bead on its way. The list may move meanwhile.
void Race::leave_bead(size_t behind) {
    Drop& d = drops[behind];
    d.fallen = 0;
    if (chance_() >= 0.3 || drops.size() >= 90) return;
    const double x = d.at.x + (chance_() - 0.5) * 3;
    const Vec2 at = {x, d.at.y - d.r - 5};
    add({.at = at, .r = 2.4 + chance_() * 1.2});
}

void Race::arrive(Drop& d) {
    d.arrived = steps_;
    d.at.y = PANE.bottom() - d.r;
    d.v.y = 0;
    tell(News::arrive, d, d.small());
    if (d.small()) {
        d.out = true;
        return;
    }
    arrivals_++;
    if (first_arrival_ < 0) first_arrival_ = steps_;
    if (d.id != mine) return;
    place = arrivals_;
    behind = mround((steps_ - first_arrival_) * STEP * 100) / 100;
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
            const double near = TOUCHING * (a.r + b.r), dx = a.at.x - b.at.x, dy = a.at.y - b.at.y;
            if (b.out || std::abs(dx) >= near || std::abs(dy) >= near || fixed::hypot(dx, dy) >= near) continue;
            meet(a, b);
        }
    }
}

void Race::meet(Drop& a, Drop& b) {
    if (a.kind == Drop::gobbler) return gobble(a, b);
    if (b.kind == Drop::gobbler) return gobble(b, a);
    const auto rank = [this](const Drop& d) { return d.id == mine ? 2 : d.kind == Drop::racer ? 1 : 0; };
    const bool first = rank(a) != rank(b) ? rank(a) > rank(b) : a.r >= b.r;
    first ? swallow(a, b) : swallow(b, a);
}

void Race::gobble(Drop& g, Drop& other) {
    if (other.kind == Drop::bead) {
        g.r = std::min(FATTEST, std::sqrt(g.r * g.r + 0.3 * other.r * other.r));
        other.out = true;
        return;
    }
    if (other.immune > 0 || other.held > 0) return;
    other.held = level.gobbler->hold;
    other.in_gobbler = {std::clamp(other.at.x - g.at.x, -0.4 * g.r, 0.4 * g.r), std::clamp(other.at.y - g.at.y, -0.3 * g.r, 0.4 * g.r)};
    other.stuck = other.boost = other.steer = 0;
    other.bar = nullptr;
    gobbled++;
    news.push_back({News::gobble, g.at, other.id});
}

// They flow together where their weight lies, but never upward.
void Race::swallow(Drop& big, Drop& small) {
    const double a = big.r * big.r, b = small.r * small.r, sum = a + b;
    big.at.x = (big.at.x * a + small.at.x * b) / sum;
    big.at.y = std::max(big.at.y, (big.at.y * a + small.at.y * b) / sum);
    big.fed = t;
    big.fed_from = big.r;
    big.r = std::min(LARGEST, std::sqrt(sum));
    big.v.y = std::max(big.v.y, small.v.y) + (small.small() ? 4 : 10);
    if (!small.small()) big.stuck = 0;
    small.out = true;
    merges += small.kind == Drop::racer;
    tell(News::merge, big, small.small());
}

}  // namespace tuft::vezazavo_vedu
