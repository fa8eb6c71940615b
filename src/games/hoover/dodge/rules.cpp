#include "games/hoover/dodge/rules.h"

#include "base/deterministic_math.h"

namespace tuft::hoover {

static constexpr double AHEAD = 16;            // of the head lies the danger's middle
static constexpr Vec2 MOUTH = {30, 18};        // half as wide and as deep as what the head swallows
static constexpr double HAND_HIGH = 70;        // the human's, above the floor
static constexpr double LOOK_AROUND = 2;       // seconds before the clock starts where no page has shown the room; a tap starts it at once
static constexpr double FAREWELL = 1.7;        // seconds of peace before the end card

// How far apart, measured by an oval: below 1 the point lies inside.
static double oval(Vec2 off, double rx, double ry) {
    const double x = off.x / rx, y = off.y / ry;
    return x * x + y * y;
}

DodgeRun::DodgeRun(const GameOptions& given)
    : HooverRun(given),
      level(DODGE_LEVELS[options.level_index]),
      route(level),
      tutorial(options.level_index == 0 ? Tutorial::fetch : Tutorial::none),
      level_random_{level.seed} {
    if (level.first_drop > 0) until_drop_ = level.first_drop;
    lay_out();
    begin_intro(int(level.lessons.size()));
    if (level.lessons.empty()) play_t = -LOOK_AROUND;
}

// Toys lie along the sweeps, at even distances but for some chance.
void DodgeRun::lay_out() {
    double total = 0;
    const auto length = [&](size_t stop) { return std::abs(route.stops[stop].at.x - route.stops[stop - 1].at.x); };
    for (size_t i = 1; i < route.stops.size(); i++)
        if (route.stops[i].side) total += length(i);
    for (int n = 0; n < level.toys; n++) {
        const double evenly = 80 + (total - 120) * (n + 0.5) / level.toys;
        double along = evenly + (level_random_() - 0.5) * (total / level.toys) * 0.35;
        size_t stop = 1;
        for (; stop < route.stops.size(); stop++) {
            if (!route.stops[stop].side) continue;
            if (along <= length(stop)) break;
            along -= length(stop);
        }
        if (stop == route.stops.size()) continue;
        const Vec2 a = route.stops[stop - 1].at, b = route.stops[stop].at;
        const double x = a.x + (b.x - a.x) * along / length(stop);
        const Vec2 at = {x, a.y + (level_random_() - 0.5) * 12};
        const bool crowded = std::ranges::any_of(quarries, [&](const Quarry& q) { return apart(q.at, at) < 40; });
        if (crowded) add({.at = {at.x + (at.x > 200 ? -44 : 44), at.y}});
        else add({.at = at, .toy = any_toy(level_random_())});
    }
}

Quarry& DodgeRun::add(Quarry quarry) {
    quarry.reached = comes_by(quarry.at, {34, 22}, route.end());
    return quarries.emplace_back(quarry);
}

// ---- the machine

DodgeRun::Danger DodgeRun::danger(double t) const {
    const Vec2 head = route.head(t);
    return {{head.x + AHEAD * route.side(t), head.y}, level.cone};
}

bool DodgeRun::in_danger(Vec2 at, double t, double wider) const {
    if (t < Route::START || t > route.end()) return false;
    const Danger now = danger(t);
    return oval(at - now.middle, now.rx * wider, Danger::RY * wider) < 1;
}

// When the machine's head first gets so near, from now until then; 1e9 where it doesn't.
double DodgeRun::comes_by(Vec2 place, Vec2 near, double until) const {
    for (double t = play_t; t <= until; t += 0.05)
        if (oval(place - route.head(t), near.x, near.y) < 1) return t;
    return 1e9;
}

// The human drops something where the machine comes by five seconds later, not sooner.
std::optional<Vec2> DodgeRun::place_to_drop() {
    for (int tries = 0; tries < 6; tries++) {
        const double then = play_t + 5 + 1.5 * level_random_() + 0.6 * tries;
        if (then >= route.end() - 0.4) return {};
        const Vec2 place = route.head(then);
        if (comes_by(place, {40, 26}, then) >= play_t + 4.6) return place;
    }
    return {};
}

void DodgeRun::drop_one() {
    until_drop_ += level.drops_every;
    const std::optional<Vec2> place = place_to_drop();
    if (!place) return;
    const auto near = [&](const Quarry& q) { return q.state == Quarry::floor && apart(q.at, *place) < 36; };
    if (std::ranges::any_of(quarries, near)) return;
    const double y = place->y + (level_random_() - 0.5) * 10;
    const Vec2 head = route.head(play_t), hand = {head.x - HUMAN_BEHIND * route.side(play_t), head.y - HAND_HIGH};
    add({.at = {place->x, y}, .toy = any_toy(level_random_()), .fly = Quarry::DROP, .from = hand});
    play_sound("drop");
}

void DodgeRun::swallow(double dt) {
    const Vec2 head = route.head(play_t);
    for (Quarry& q : quarries) {
        if (q.state == Quarry::gone) {
            q.sucked += dt;
        } else if (q.fly > 0) {
            q.fly = std::max(0.0, q.fly - dt);
        } else if (q.state == Quarry::floor && runs() && play_t <= route.end() && oval(q.at - head, MOUTH.x, MOUTH.y) < 1) {
            q.state = Quarry::gone;
            play_sound("suck");
            effects.add_word(q.at - Vec2{0, 18}, "fwoop!", "#7A4A7E");
        }
    }
}

// ---- time

void DodgeRun::update_play(double dt) {
    if (!on && play_t >= Route::START) {
        on = true;
        play_sound("click");
        shake = std::max(shake, 0.5);
    }
    if (!over && play_t >= until_drop_) drop_one();
    swallow(dt);
    move_fip(dt);
    if (!over && play_t > route.end() + 0.05) end_route();
    if (!over) return;
    *over += dt;
    keep_carried();
    if (*over > FAREWELL && !fip.leap) finish_scored();
}

// What still lies there was never in danger.
void DodgeRun::end_route() {
    over = 0;
    play_sound("click");
    emit_soft_dust(route.head(play_t), 4);
    happy_left = 2.5;
    keep_carried();
    for (Quarry& q : quarries) {
        if (q.state != Quarry::floor) continue;
        q.state = Quarry::kept;
        q.fly = 0;
    }
}

void DodgeRun::keep_carried() {
    if (fip.mouth && !fip.leap) keep(fip.seat.value_or(Seat::sofa));
}

void DodgeRun::update_always(double dt) {
    HooverRun::update_always(dt);
    face();
}

Hum DodgeRun::machine() const {
    if (!on) return {};
    if (over) return {0, 0.55};
    const double near = std::clamp(1 - distance(route.head(play_t), fip.at) / 320, 0.0, 1.0);
    return {0.11 * (0.5 + 0.5 * near), 1 + 0.18 * std::abs(deterministic::sin(2.2 * t))};
}

// ---- what it was worth

int DodgeRun::kept() const {
    return over ? int(quarries.size()) - gone() : int(std::ranges::count(quarries, Quarry::kept, &Quarry::state));
}

Score DodgeRun::score(int number) const {
    const int of = int(quarries.size());
    return score_for(number, kept(), of, level.goal, kept() >= of - level.max_lost_for_star, spooks == 0);
}

void DodgeRun::win_now() {
    if (!undecided()) return;
    for (Quarry& q : quarries)
        if (q.state == Quarry::gone) q.state = Quarry::floor;
    play_t = std::max(play_t, route.end() + 0.05);
}

void DodgeRun::fail_now() {
    if (!undecided()) return;
    fip.mouth.reset();
    for (Quarry& q : quarries) q.state = Quarry::gone;
    play_t = std::max(play_t, route.end() + 0.05);
}

}  // namespace tuft::hoover
