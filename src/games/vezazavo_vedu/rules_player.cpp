// What a player can do in a race, how it stands, and who plays it without a finger.
#include <algorithm>

#include "base/deterministic_math.h"
#include "base/numbers.h"
#include "games/vezazavo_vedu/race.h"

namespace tuft::vezazavo_vedu {

static constexpr double PICK_REACH = 52, TAP_REACH = 96, OTHERS_REACH = 60;
static constexpr double TAP_REST = 0.24;
static constexpr double COUNTDOWN = 1.6;

static double within(double v, double most) { return std::clamp(v, -most, most); }

bool Race::pick(int id) {
    if (phase != choose || id < 0 || id >= level.racers) return false;
    mine = id;
    phase = ready;
    countdown = COUNTDOWN;
    return true;
}

Race::Tap Race::tap(Vec2 at) {
    const auto away = [at](const Drop& d) { return deterministic::hypot(d.at.x - at.x, d.at.y - at.y); };
    if (phase == choose) {
        const auto nearest = std::ranges::min_element(racers(), {}, away);
        return away(*nearest) < PICK_REACH && pick(nearest->id) ? Tap::picked : Tap::nothing;
    }
    if (phase != running) return Tap::nothing;
    if (tap_rest_ > 0) return Tap::too_soon;
    tap_rest_ = TAP_REST;
    taps++;
    for (Drop& d : drops) {
        if (!d.runs() || d.kind == Drop::gobbler || d.held > 0) continue;
        const double far = away(d);
        if (far >= (d.id == mine ? TAP_REACH : OTHERS_REACH)) continue;
        d.stuck = 0;
        if (d.id != mine) {
            d.boost = std::min(40.0, d.boost + 12 * (1 - far / OTHERS_REACH));
            continue;
        }
        const double k = 1 - far / TAP_REACH * 0.5, aside = at.x - d.at.x;
        d.boost = std::min(52.0, d.boost + 20 * k);
        d.steer = within(d.steer + within(aside * 1.5, 64) * k, 120);
        const int side = aside < 0 ? -1 : 1;
        if (d.bar && std::abs(aside) > 6 && d.bar->open(side)) d.bar_way = side;
    }
    return Tap::counts;
}

bool Race::swipe(double by) {
    if (phase != running || own()->held > 0) return false;
    Drop& d = drops[size_t(mine)];
    const int side = by < 0 ? -1 : 1;
    d.steer = within(d.steer + side * std::min(120.0, std::abs(by) * 2.2), 150);
    d.stuck = 0;
    d.boost = std::min(64.0, d.boost + 6);
    if (d.bar && d.bar->open(side)) d.bar_way = side;
    return true;
}

// ---- standings

const Drop& Race::largest() const { return *std::ranges::max_element(racers(), {}, &Drop::radius); }

// Who has arrived, in that order; then who is lowest.
std::vector<int> Race::standings() const {
    std::vector<int> ids;
    for (const Drop& d : racers())
        if (!d.out) ids.push_back(d.id);
    std::ranges::stable_sort(ids, {}, [this](int id) {
        const Drop& d = drops[size_t(id)];
        return std::pair(d.arrived < 0 ? INT32_MAX : d.arrived, -d.at.y);
    });
    return ids;
}

int Race::place_now() const {
    if (mine < 0) return 0;
    const std::vector<int> ids = standings();
    return int(std::ranges::find(ids, mine) - ids.begin()) + 1;
}

int stars_for(int place, double behind) {
    if (place <= 1) return 3;
    if (place == 2) return behind < 0.4 ? 3 : 2;
    return place == 3 && behind < 1 ? 2 : 1;
}

int biscuits_for(int level, int stars) { return 4 + level + 5 * stars; }

// ---- playing by itself

std::optional<Vec2> Race::aim() const {
    const Drop* own_drop = own();
    if (!own_drop || own_drop->arrived >= 0 || own_drop->held > 0) return {};
    const Drop& m = *own_drop;
    if (m.bar) return m.at + Vec2{40.0 * m.bar->open_side(), 8};
    const auto there = [&m](double x) { return Vec2{std::clamp(x, PANE.x + 4, PANE.right() - 4), m.at.y + 12}; };

    // Around the gobbler.
    if (const Drop* g = gobbler(); g && g->at.y > m.at.y - 10 && g->at.y - m.at.y < 170 && std::abs(g->at.x - m.at.x) < g->radius + m.radius + 26) {
        const double x = m.at.x + (m.at.x < g->at.x ? -60 : 60);
        if (x < PANE.x + 16) return there(m.at.x + 60);
        if (x > PANE.right() - 16) return there(m.at.x - 60);
        return there(x);
    }
    // Past a bar's open end.
    for (const Bar& bar : level.bars)
        if (bar.y > m.at.y && bar.y - m.at.y < 130 && m.at.x > bar.x0 - 10 && m.at.x < bar.x1 + 10) return there(m.at.x + 60 * bar.open_side());
    // Into what can be swallowed.
    double best = 1e9, x = m.at.x;
    for (const Drop& d : drops) {
        const double dx = d.at.x - m.at.x, dy = d.at.y - m.at.y;
        if (d.id == mine || d.out || d.arrived >= 0 || d.held > 0 || d.kind == Drop::gobbler) continue;
        if (dy < -4 || dy > 110 || std::abs(dx) > 70) continue;
        const double cost = std::abs(dx) + 0.4 * dy - (d.kind == Drop::racer ? 30 : 3 * d.radius);
        if (cost < best) best = cost, x = m.at.x + within(1.4 * dx, 50);
    }
    return there(x);
}

}  // namespace tuft::vezazavo_vedu
