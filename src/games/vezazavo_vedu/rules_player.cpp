// Taps and swipes of the player, the standings, and the taps of the built-in player.
#include <algorithm>

#include "base/deterministic_math.h"
#include "base/numbers.h"
#include "games/vezazavo_vedu/race.h"

namespace tuft::vezazavo_vedu {

static constexpr double PICK_REACH = 52;       // distance within which a tap picks a racer
static constexpr double OWN_TAP_REACH = 96;    // distance within which a tap helps the player's drop
static constexpr double OTHER_TAP_REACH = 60;  // distance within which a tap helps other drops
static constexpr double TAP_INTERVAL = 0.24;   // shortest time between two taps that count, in seconds
static constexpr double COUNTDOWN_SECONDS = 1.6;

// Clamps a value to the range from `-limit` to `limit`.
static double limited(double value, double limit) { return std::clamp(value, -limit, limit); }

// ---- picking, tapping and swiping

bool Race::pick(int id) {
    if (phase != choosing || id < 0 || id >= level.racers) return false;
    own_id = id;
    phase = counting_down;
    countdown = COUNTDOWN_SECONDS;
    return true;
}

Race::TapResult Race::tap(Vec2 at) {
    const auto distance_to = [at](const Drop& drop) {
        return deterministic::hypot(drop.at.x - at.x, drop.at.y - at.y);
    };
    if (phase == choosing) {
        const Drop& nearest = *std::ranges::min_element(racers(), {}, distance_to);
        if (distance_to(nearest) >= PICK_REACH) return TapResult::ignored;
        return pick(nearest.id) ? TapResult::picked : TapResult::ignored;
    }
    if (phase != running) return TapResult::ignored;
    if (until_tap_counts_ > 0) return TapResult::too_soon;
    until_tap_counts_ = TAP_INTERVAL;
    taps++;
    for (Drop& drop : drops) {
        if (!drop.is_on_its_way() || drop.kind == Drop::gobbler || drop.is_held()) continue;
        const bool is_own = drop.id == own_id;
        const double distance = distance_to(drop);
        if (distance >= (is_own ? OWN_TAP_REACH : OTHER_TAP_REACH)) continue;
        drop.rest_seconds_left = 0;
        if (is_own) push_own_drop(drop, at, distance);
        else drop.boost = std::min(40.0, drop.boost + 12 * (1 - distance / OTHER_TAP_REACH));
    }
    return TapResult::counted;
}

// Makes the player's drop run faster and towards the tap. A drop on a glazing bar runs to the side of the tap, if the
// bar is open there.
void Race::push_own_drop(Drop& own, Vec2 tap, double distance) {
    const double strength = 1 - distance / OWN_TAP_REACH * 0.5;
    const double dx = tap.x - own.at.x;
    own.boost = std::min(52.0, own.boost + 20 * strength);
    own.steer = limited(own.steer + limited(dx * 1.5, 64) * strength, 120);
    const int side = dx < 0 ? -1 : 1;
    if (own.bar && std::abs(dx) > 6 && own.bar->is_open(side)) own.bar_direction = side;
}

bool Race::swipe(double dx) {
    if (phase != running || own_drop()->is_held()) return false;
    Drop& own = drops[size_t(own_id)];
    const int side = dx < 0 ? -1 : 1;
    own.steer = limited(own.steer + side * std::min(120.0, std::abs(dx) * 2.2), 150);
    own.rest_seconds_left = 0;
    own.boost = std::min(64.0, own.boost + 6);
    if (own.bar && own.bar->is_open(side)) own.bar_direction = side;
    return true;
}

// ---- standings

const Drop& Race::largest_racer() const { return *std::ranges::max_element(racers(), {}, &Drop::radius); }

std::vector<int> Race::standings() const {
    std::vector<int> ids;
    for (const Drop& racer : racers())
        if (!racer.is_gone) ids.push_back(racer.id);
    // Racers that have arrived come first, in the order of their arrival. Then the lowest racer leads.
    std::ranges::stable_sort(ids, {}, [this](int id) {
        const Drop& racer = drops[size_t(id)];
        return std::pair(racer.has_arrived() ? racer.arrival_step : INT32_MAX, -racer.at.y);
    });
    return ids;
}

int Race::current_place() const {
    if (own_id < 0) return 0;
    const std::vector<int> ids = standings();
    return int(std::ranges::find(ids, own_id) - ids.begin()) + 1;
}

int stars_for(int place, double seconds_behind) {
    if (place <= 1) return 3;
    if (place == 2) return seconds_behind < 0.4 ? 3 : 2;
    return place == 3 && seconds_behind < 1 ? 2 : 1;
}

int biscuits_for(int level_index, int stars) { return 4 + level_index + 5 * stars; }

// ---- the built-in player

std::optional<Vec2> Race::best_tap() const {
    const Drop* own = own_drop();
    if (!own || own->has_arrived() || own->is_held()) return {};
    if (own->bar) return own->at + Vec2{40.0 * own->bar->open_side(), 8};

    const auto tap_at = [own](double x) { return Vec2{std::clamp(x, PANE.x + 4, PANE.right() - 4), own->at.y + 12}; };
    if (const std::optional<double> x = x_around_gobbler(*own)) return tap_at(*x);
    for (const Bar& bar : level.bars) {
        const bool is_close_below = bar.y > own->at.y && bar.y - own->at.y < 130;
        const bool is_in_the_way = own->at.x > bar.left - 10 && own->at.x < bar.right + 10;
        if (is_close_below && is_in_the_way) return tap_at(own->at.x + 60 * bar.open_side());
    }
    return tap_at(x_towards_prey(*own));
}

// Returns the x of a tap that steers the player's drop around the gobbler, or nullopt if the gobbler isn't in the way.
std::optional<double> Race::x_around_gobbler(const Drop& own) const {
    const Drop* const gobbler = this->gobbler();
    if (!gobbler) return {};
    const Vec2 to_gobbler = gobbler->at - own.at;
    const bool is_above_or_far_below = gobbler->at.y <= own.at.y - 10 || to_gobbler.y >= 170;
    if (is_above_or_far_below) return {};
    const bool is_far_aside = std::abs(to_gobbler.x) >= gobbler->radius + own.radius + 26;
    if (is_far_aside) return {};

    const double x = own.at.x + (own.at.x < gobbler->at.x ? -60 : 60);
    // Take the other side if there is no room beside the frame.
    if (x < PANE.x + 16) return own.at.x + 60;
    if (x > PANE.right() - 16) return own.at.x - 60;
    return x;
}

// Returns the x of a tap that steers the player's drop towards the best drop to swallow. Near ones are better, and so
// are racers and large beads. If there is none, returns the x of the player's drop.
double Race::x_towards_prey(const Drop& own) const {
    double lowest_cost = 1e9, best_x = own.at.x;
    for (const Drop& prey : drops) {
        if (prey.id == own_id || prey.kind == Drop::gobbler) continue;
        if (prey.is_gone || prey.has_arrived() || prey.is_held()) continue;
        const double dx = prey.at.x - own.at.x, dy = prey.at.y - own.at.y;
        const bool is_out_of_reach = dy < -4 || dy > 110 || std::abs(dx) > 70;
        if (is_out_of_reach) continue;
        const double value = prey.kind == Drop::racer ? 30 : 3 * prey.radius;
        const double cost = std::abs(dx) + 0.4 * dy - value;
        if (cost >= lowest_cost) continue;
        lowest_cost = cost;
        best_x = own.at.x + limited(1.4 * dx, 50);
    }
    return best_x;
}

}  // namespace tuft::vezazavo_vedu
