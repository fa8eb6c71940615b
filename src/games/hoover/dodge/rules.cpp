#include "games/hoover/dodge/rules.h"

#include "base/deterministic_math.h"

namespace tuft::hoover {

static constexpr double DANGER_AHEAD = 16;       // distance from the hoover's head to the centre of the DangerArea
static constexpr Vec2 SUCTION_REACH = {30, 18};  // half the width and depth of the area from which toys are sucked in
// Half the width and depth of the area around the hoover's head in which it counts as having reached a toy.
static constexpr Vec2 ARRIVAL_REACH = {34, 22};
static constexpr double HAND_HEIGHT = 70;        // height from which the human drops toys
static constexpr double LOOK_AROUND = 2;         // seconds before play begins on levels without an opening page
static constexpr double SWITCH_OFF_DELAY = 0.05; // seconds from the end of the route until the hoover is switched off
static constexpr double END_PAUSE = 1.7;         // seconds from the end of the hoovering to the end of the level

// Returns 1 for a point on the edge of an oval, less for a point inside, and more for one outside. `offset` is measured
// from the oval's centre.
static double oval_distance(Vec2 offset, double rx, double ry) {
    const double x = offset.x / rx, y = offset.y / ry;
    return x * x + y * y;
}

DodgeRun::DodgeRun(const GameOptions& given)
    : HooverRun(given),
      level(DODGE_LEVELS[options.level_index]),
      route(level),
      tutorial(options.level_index == 0 ? Tutorial::waiting : Tutorial::off),
      level_random_{level.seed} {
    if (level.first_drop > 0) next_drop_ = level.first_drop;
    place_toys();
    begin_intro(int(level.lessons.size()));
    if (level.lessons.empty()) play_t = -LOOK_AROUND;
}

// ---- the toys that are on the floor when the level starts ----

// Places the toys where the hoover will sweep, at roughly even distances. The sweeps to the left and to the right are
// treated as one long line.
void DodgeRun::place_toys() {
    constexpr double FREE_START = 80, FREE_END = 40;  // lengths at the two ends of the line that get no toys
    const std::vector<Stop>& stops = route.stops;
    // A sweep leads from one stop to the next, and is identified by the stop at its end.
    const auto is_sweep = [&](size_t end) { return stops[end].direction != 0; };
    const auto sweep_length = [&](size_t end) { return std::abs(stops[end].at.x - stops[end - 1].at.x); };
    double line_length = 0;
    for (size_t end = 1; end < stops.size(); end++)
        if (is_sweep(end)) line_length += sweep_length(end);

    for (int n = 0; n < level.toys; n++) {
        const double even_distance = FREE_START + (line_length - (FREE_START + FREE_END)) * (n + 0.5) / level.toys;
        // The distance of the toy from the start of the line, and after the loop from the start of the toy's sweep.
        double distance = even_distance + (level_random_() - 0.5) * (line_length / level.toys) * 0.35;
        size_t end = 1;
        for (; end < stops.size(); end++) {
            if (!is_sweep(end)) continue;
            if (distance <= sweep_length(end)) break;
            distance -= sweep_length(end);
        }
        if (end == stops.size()) continue;

        const Vec2 from = stops[end - 1].at, to = stops[end].at;
        const double x = from.x + (to.x - from.x) * distance / sweep_length(end);
        const Vec2 at = {x, from.y + (level_random_() - 0.5) * 12};
        const auto is_near = [&](const Toy& toy) { return exact_distance(toy.at, at) < 40; };
        const bool is_crowded = std::ranges::any_of(toys, is_near);
        if (is_crowded) {
            const double aside = at.x > 200 ? -44 : 44;
            add_toy({.at = {at.x + aside, at.y}});
        } else {
            add_toy({.at = at, .kind = choose_toy(level_random_())});
        }
    }
}

Toy& DodgeRun::add_toy(Toy toy) {
    toy.hoover_arrives = hoover_arrival(toy.at, ARRIVAL_REACH, route.end_time());
    return toys.emplace_back(toy);
}

// ---- where the hoover is ----

DodgeRun::DangerArea DodgeRun::danger_area_at(double t) const {
    const Vec2 head = route.head_at(t);
    return {{head.x + DANGER_AHEAD * route.facing_at(t), head.y}, level.danger_rx};
}

bool DodgeRun::is_in_danger(Vec2 at, double t, double factor) const {
    if (t < Route::START_TIME || t > route.end_time()) return false;
    const DangerArea danger = danger_area_at(t);
    return oval_distance(at - danger.centre, danger.rx * factor, DangerArea::RY * factor) < 1;
}

// Returns when the hoover's head first gets near a place, or NEVER if it doesn't between now and the time `until`.
// `reach` is half the width and half the depth of the oval around the head that counts as near.
double DodgeRun::hoover_arrival(Vec2 place, Vec2 reach, double until) const {
    for (double t = play_t; t <= until; t += 0.05)
        if (oval_distance(place - route.head_at(t), reach.x, reach.y) < 1) return t;
    return NEVER;
}

// ---- toys that the human drops ----

// Chooses a place that the hoover reaches in 5 to 10 seconds, and doesn't get near in the next MIN_SECONDS. Returns
// nullopt if there is none, for instance because the hoovering ends too soon.
std::optional<Vec2> DodgeRun::choose_drop_place() {
    constexpr double MIN_SECONDS = 4.6;     // shortest time until the hoover gets near the toy
    constexpr Vec2 NEAR_HOOVER = {40, 26};  // half the width and depth of the area around its head that counts as near
    for (int tries = 0; tries < 6; tries++) {
        const double reached_at = play_t + 5 + 1.5 * level_random_() + 0.6 * tries;
        if (reached_at >= route.end_time() - 0.4) return {};
        const Vec2 place = route.head_at(reached_at);
        if (hoover_arrival(place, NEAR_HOOVER, reached_at) >= play_t + MIN_SECONDS) return place;
    }
    return {};
}

void DodgeRun::drop_toy() {
    next_drop_ += level.drop_interval;
    const std::optional<Vec2> place = choose_drop_place();
    if (!place) return;
    const bool is_crowded = std::ranges::any_of(toys, [&](const Toy& toy) {
        return toy.state == Toy::on_floor && exact_distance(toy.at, *place) < 36;
    });
    if (is_crowded) return;
    const double y = place->y + (level_random_() - 0.5) * 10;
    const Vec2 head = route.head_at(play_t);
    const Vec2 hand = {head.x - HUMAN_DISTANCE * route.facing_at(play_t), head.y - HAND_HEIGHT};
    const ToyKind kind = choose_toy(level_random_());
    add_toy({.at = {place->x, y}, .kind = kind, .flight_seconds_left = Toy::DROP_SECONDS, .flight_start = hand});
    play_sound("drop");
}

// ---- a step ----

void DodgeRun::update_play(double dt) {
    if (!has_started && play_t >= Route::START_TIME) switch_on();
    if (!since_finished && play_t >= next_drop_) drop_toy();
    const Vec2 hoover_head = route.head_at(play_t);
    for (Toy& toy : toys) update_toy(toy, hoover_head, dt);
    move_fip(dt);
    if (!since_finished && play_t > route.end_time() + SWITCH_OFF_DELAY) switch_off();
    if (!since_finished) return;
    *since_finished += dt;
    save_carried_toy_at_end();
    if (*since_finished > END_PAUSE && !fip.leap) finish_with_score();
}

void DodgeRun::switch_on() {
    has_started = true;
    play_sound("click");
    shake = std::max(shake, 0.5);
}

// Advances the animation of a toy that flies or was sucked in, or sucks it in if the hoover has reached it.
void DodgeRun::update_toy(Toy& toy, Vec2 hoover_head, double dt) {
    if (toy.state == Toy::lost) {
        toy.since_lost += dt;
        return;
    }
    if (toy.flight_seconds_left > 0) {
        toy.flight_seconds_left = std::max(0.0, toy.flight_seconds_left - dt);
        return;
    }
    const bool can_be_sucked_in = toy.state == Toy::on_floor && is_hoovering() && play_t <= route.end_time();
    if (!can_be_sucked_in || oval_distance(toy.at - hoover_head, SUCTION_REACH.x, SUCTION_REACH.y) >= 1) return;
    toy.state = Toy::lost;
    play_sound("suck");
    effects.add_word(toy.at - Vec2{0, 18}, "fwoop!", "#7A4A7E");
}

// Ends the hoovering. All toys that are still on the floor are saved.
void DodgeRun::switch_off() {
    since_finished = 0;
    play_sound("click");
    emit_soft_dust(route.head_at(play_t), 4);
    happy_seconds_left = 2.5;
    save_carried_toy_at_end();
    for (Toy& toy : toys) {
        if (toy.state != Toy::on_floor) continue;
        toy.state = Toy::saved;
        toy.flight_seconds_left = 0;
    }
}

// After the hoovering, the Fip may keep what it carries without going to a seat.
void DodgeRun::save_carried_toy_at_end() {
    if (fip.carried_toy && !fip.leap) save_toy(fip.seat.value_or(Seat::sofa));
}

void DodgeRun::update_always(double dt) {
    HooverRun::update_always(dt);
    face_target_or_hoover();
}

Hum DodgeRun::machine_hum() const {
    if (!has_started) return {};
    if (since_finished) return {.volume = 0, .pitch = 0.55};
    const double nearness = std::clamp(1 - distance(route.head_at(play_t), fip.at) / 320, 0.0, 1.0);
    return {0.11 * (0.5 + 0.5 * nearness), 1 + 0.18 * std::abs(deterministic::sin(2.2 * t))};
}

// ---- the score ----

int DodgeRun::saved_count() const {
    if (since_finished) return int(toys.size()) - lost_count();  // a toy that the Fip still carries is saved, too
    return int(std::ranges::count(toys, Toy::saved, &Toy::state));
}

Score DodgeRun::score(int level_index) const {
    const int total = int(toys.size());
    return score_for({
        .level_index = level_index,
        .kept = saved_count(),
        .total = total,
        .goal = level.goal,
        .has_nearly_all = saved_count() >= total - level.max_lost_for_star,
        .is_flawless = frights == 0,
    });
}

void DodgeRun::win_now() {
    if (!is_undecided()) return;
    for (Toy& toy : toys)
        if (toy.state == Toy::lost) toy.state = Toy::on_floor;
    play_t = std::max(play_t, route.end_time() + SWITCH_OFF_DELAY);
}

void DodgeRun::fail_now() {
    if (!is_undecided()) return;
    fip.carried_toy.reset();
    for (Toy& toy : toys) toy.state = Toy::lost;
    play_t = std::max(play_t, route.end_time() + SWITCH_OFF_DELAY);
}

}  // namespace tuft::hoover
