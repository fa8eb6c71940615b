// How a race is made, and one step of it.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/vezazavo_vedu/race.h"

namespace tuft::vezazavo_vedu {

static constexpr double LONGEST = 120;      // weather is planned for so many seconds
static constexpr double THUNDER_LAG = 0.8;  // from the flash to the rumble
static constexpr size_t MOST_LISTED = 140;

// ---- the start

Race::Race(const Level& of) : level(of), level_random_{of.seed} {
    const double apart = (PANE.w - 56) / std::max(1, level.racers - 1);
    for (int i = 0; i < level.racers; i++) {
        const double x = PANE.x + 28 + apart * i + (level_random_() - 0.5) * 16;
        const double y = PANE.y + 28 + level_random_() * 8;
        add({.kind = Drop::racer, .at = {x, y}, .radius = 9 + level_random_() * 3.6});
    }
    if (level.gobbler) add({.kind = Drop::gobbler, .at = level.gobbler->at, .radius = level.gobbler->radius});
    for (int i = 0; i < level.beads; i++) add_bead(PANE.y + 70, PANE.bottom() - 30);
    if (const auto& wind = level.wind) {
        int way = level_random_() < 0.5 ? -1 : 1;
        for (double at = wind->first; at < LONGEST; at += wind->every, way = -way) gusts_.push_back({at + level_random_() * 1.2, way});
    }
    if (const auto& thunder = level.thunder)
        for (double at = thunder->first; at < LONGEST; at += thunder->every + level_random_() * 1.5)
            claps_.push_back({at});
}

Drop& Race::add(const Drop& drop) {
    Drop& d = drops.emplace_back(drop);
    d.id = next_id_++;
    for (double& begin : d.sway) begin = level_random_() * 6.283;
    d.born = t;
    return d;
}

// A bead where there is room for it; none after six tries.
const Drop* Race::add_bead(double top, double bottom) {
    for (int tries = 0; tries < 6; tries++) {
        const double x = PANE.x + 10 + level_random_() * (PANE.w - 20);
        const double y = top + level_random_() * (bottom - top);
        const double r = 3.3 + level_random_() * 3.9;
        if (is_free({x, y}, r)) return &add({.at = {x, y}, .radius = r});
    }
    return nullptr;
}

bool Race::is_free(Vec2 at, double r) const {
    const auto in_the_way = [&](const Drop& d) {
        return !d.out && deterministic::hypot(d.at.x - at.x, d.at.y - at.y) < d.radius + r + (d.small() ? 3 : 14);
    };
    const auto on_bar = [&](const Bar& bar) { return std::abs(at.y - bar.y) < r + 8 && at.x > bar.x0 - 4 && at.x < bar.x1 + 4; };
    return std::none_of(drops.begin(), drops.end(), in_the_way) && std::none_of(level.bars.begin(), level.bars.end(), on_bar);
}

// ---- a step

void Race::step() {
    events.clear();
    t += STEP;
    flash = std::max(0.0, flash - 2.2 * STEP);
    shake = std::max(0.0, shake - 1.2 * STEP);
    if (phase == choose) return;
    if (phase == ready) {
        if ((countdown -= STEP) > 0) return;
        phase = running;
        events.push_back({Event::go});
        return;
    }
    steps_++;
    race_t += STEP;
    tap_rest_ = std::max(0.0, tap_rest_ - STEP);
    if (phase == after) after_t += STEP;

    thunder();
    blow();
    for (size_t i = 0; i < drops.size(); i++) {
        if (!drops[i].runs()) continue;
        move(drops[i]);
        if (drops[i].fallen > 46) leave_bead(i);
        if (drops[i].at.y + drops[i].radius >= PANE.bottom()) arrive(drops[i]);
    }
    meet_all();
    for (bead_due_ += STEP * level.spawn; bead_due_ >= 1; bead_due_ -= 1)
        if (const Drop* bead = add_bead(PANE.y + 12, PANE.bottom() - 20)) add_event(Event::land, *bead);
    if (drops.size() > MOST_LISTED) std::erase_if(drops, [](const Drop& d) { return d.out && d.kind != Drop::racer; });
}

void Race::blow() {
    if (!level.wind) return;
    const double before = std::exchange(wind, 0);
    for (const Gust& gust : gusts_) {
        const double since = race_t - gust.from;
        if (since > 0 && since < level.wind->lasts) wind += deterministic::sin(PI * (since / level.wind->lasts)) * gust.way * level.wind->force;
    }
    if (wind != 0 && before == 0) events.push_back({Event::gust});
}

int Race::gusts_begun() const {
    return int(std::ranges::count_if(gusts_, [&](const Gust& gust) { return gust.from < race_t; }));
}

// Lightning, and a moment later the thunder that shakes the pane.
void Race::thunder() {
    if (claps_.empty() || race_t < claps_.front().at) return;
    Clap& clap = claps_.front();
    if (!std::exchange(clap.flashed, true)) {
        flash = 1;
        events.push_back({Event::flash});
    }
    if (race_t < clap.at + THUNDER_LAG) return;
    claps_.erase(claps_.begin());
    shake = 1;
    events.push_back({Event::rumble});
    for (Drop& d : drops)
        if (!d.out && d.arrived < 0 && d.kind != Drop::gobbler && d.held <= 0) jolt(d);
}

void Race::jolt(Drop& d) {
    if (d.runs()) {
        d.stuck = 0;
        d.boost = std::min(64.0, d.boost + 18 + level_random_() * 10);
        d.steer += (level_random_() - 0.5) * 50;
    } else if (d.radius > 4.5 && level_random_() < 0.35) {
        d.kind = Drop::runner;
        d.velocity.y = 10;
    }
}

}  // namespace tuft::vezazavo_vedu
