// Feathers that are caught, carried and ridden, and the bell that better stays silent.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/devuvar_adevad/rules.h"

namespace tuft::devuvar_adevad {

static constexpr Colour POINTS = "#C98A4E";
static constexpr int MOST_EARNED = 60;       // in a level: who taps blindly until the time is up catches far more than that
static constexpr double RIDE_SWING = 0.85;   // radians: how wide a ridden feather swings
static constexpr double FULL_SWING = 0.35;   // to each side, for a full ride
static constexpr double FLOATS = 1, WEIGHT = 12;  // radians; beyond them the Fip's weight drags the string down

static double apart(Vec2 a, Vec2 b) { return deterministic::hypot(a.x - b.x, a.y - b.y); }

// From a point to the way between two others.
static double off_way(Vec2 from, Vec2 to, Vec2 point) {
    const Vec2 way = to - from;
    const double length2 = dot(way, way);
    const double along = length2 > 0 ? std::clamp(dot(point - from, way) / length2, 0.0, 1.0) : 0;
    return apart(from + way * along, point);
}

bool FeatherRun::catchable(const Feather& feather) const { return phase == Phase::play && !feather.held && wand.aim.can_catch(); }

const Feather* FeatherRun::nearest_feather() const {
    const Feather* nearest = nullptr;
    for (const Feather& feather : feathers)
        if (catchable(feather) && (!nearest || apart(feather.at, fip.at) < apart(nearest->at, fip.at))) nearest = &feather;
    return nearest;
}

// The paws sweep from one point to another: a quick Fip can't pass through a feather between two steps.
void FeatherRun::reach_for(Vec2 from, Vec2 to) {
    const double radius = level.catch_radius + (fip.reach > 0 || lead.finger ? 6 : 0);
    for (size_t i = 0; i < feathers.size(); i++) {
        if (!catchable(feathers[i])) continue;
        const double away = off_way(from, to, feathers[i].at);
        fip.closest = std::min(fip.closest, away);
        if (away >= radius) continue;
        caught_one(i);
        break;
    }
    if (bell && !fip.ride && (apart(bell->at, fip.body()) < 22 || apart(bell->at, to) < 16)) ring_bell();
}

void FeatherRun::caught_one(size_t i) {
    Feather& feather = feathers[i];
    caught++;
    fip.leaping = false;
    fip.squash = -0.35;
    feather.glow = 1;

    const bool slow = apart(feather.velocity, {}) < 140;
    score(slow ? 5 : 4, feather.at - Vec2{0, 24});
    if (slow) emit_stars(feather.at, 8);
    for (size_t n = 0; n < 14; n++) {
        const Vec2 v = {random_between(-160, 160), random_between(-220, 60)};
        const double turn = random_between(0, 6), spin = random_between(-6, 6);
        effects.add({.kind = ParticleKind::scrap,
                     .at = feather.at,
                     .velocity = v,
                     .size = random_between(4, 8),
                     .colour = feather.colours()[n % 3],
                     .life = random_between(0.7, 1.3),
                     .full_life = 0.5,
                     .gravity = 260,
                     .drag = 1.8,
                     .max_fall_speed = 70,
                     .angle = turn,
                     .spin = spin});
    }
    play_sound("grab");
    human.set_mood(Mood::bliss, 1.4);
    shake = 3;
    tutorial = options.level_index == 0 && !spring && !full_ride ? Tutorial::ride : Tutorial::none;

    if (lead.finger || fip.reach > 0) {
        hang_on(i);
    } else {
        fip.carried = i;
        fip.since_catch = fip.carried_down = 0;
        feather.held = true;
    }
    if (caught < level.goal || since_goal) return;
    since_goal = 0;
    play_sound("win");
    emit_stars({200, 90}, 16);
}

// ---- riding

void FeatherRun::hang_on(size_t i) {
    Feather& feather = feathers[i];
    feather.held = false;
    fip.carried.reset();
    fip.ride = Ride{.feather = i, .side = feather.phi < 0 ? -1 : 1};
    measure(feather, 40);
    feather.w = std::clamp(fip.velocity.x / feather.now, -1.5, 1.5);
    const bool leftward = feather.w < 0 || (feather.w == 0 && fip.turn.dir < 0);
    if (std::abs(feather.w) < 0.9) feather.w = leftward ? -1.1 : 1.1;
    feather.amp = RIDE_SWING;
    start_move(Move::ride, level.ride + 0.5);
    fip.velocity = {};
    fip.on_ground = false;
    fip.crouch = -1;
    rides++;
    play_sound("purr");
}

void FeatherRun::ride(double dt) {
    Ride& ride = *fip.ride;
    Feather& feather = feathers[ride.feather];
    ride.t += dt;
    // Who hangs on late in a leap is far above the string's swing, and would float there for as long as a feather.
    const double high = std::abs(feather.phi) - FLOATS;
    if (high > 0) feather.w -= (feather.phi < 0 ? -WEIGHT : WEIGHT) * high * dt;
    ride.lowest = std::min(ride.lowest, feather.phi);
    ride.highest = std::max(ride.highest, feather.phi);
    if (feather.phi * ride.side < 0) {
        ride.side = -ride.side;
        score(1, feather.at - Vec2{0, 20});
    }
    if (!ride.full && ride.lowest < -FULL_SWING && ride.highest > FULL_SWING) {
        ride.full = full_ride = true;
        tutorial = Tutorial::none;
        earn(5);
        emit_stars(feather.at + Vec2{0, 30}, 12);
        play_sound("win");
    }
    fip.at = feather.at + Vec2{0, 50};
    fip.turn.face(feather.velocity.x >= 0 ? 1 : -1);

    if (bell && apart(bell->at, fip.body()) < 24) ring_bell();
    if (fip.ride && ride.t > level.ride) let_go_of_string();
}

void FeatherRun::let_go_of_string() {
    if (!fip.ride) return;
    const Ride ride = *fip.ride;
    Feather& feather = feathers[ride.feather];
    fip.ride.reset();
    fip.velocity = {std::clamp(0.6 * feather.velocity.x, -260.0, 260.0), std::min(-260.0, 0.5 * feather.velocity.y)};
    fip.on_ground = fip.leaping = false;
    fip.happy_left = 1.2;
    feather.amp = level.feathers[ride.feather].amp;
    start_move(Move::reel, 1.1);
    if (ride.full) effects.add_word(fip.at - Vec2{0, 80}, "★", "#F2B544", true);
}

// ---- carrying

void FeatherRun::carry(double dt) {
    Feather& feather = feathers[*fip.carried];
    fip.since_catch += dt;
    feather.at = fip.at + Vec2{fip.turn.dir * 18.0, -26};
    feather.velocity = fip.velocity;
    if (!fip.on_ground || (fip.carried_down += dt) <= 0.5) return;
    feather.held = false;
    feather.w = 0;
    measure(feather, 30);
    fip.carried.reset();
    fip.happy_left = 1;
    start_move(Move::reel, 1.1);
}

// ---- the bell

void FeatherRun::ring_bell() {
    if (bell->rest > 0) return;
    bell->rest = 2;
    bell->ring = 1;
    bell->w += fip.at.x < bell->at.x ? 2.5 : -2.5;
    misses++;
    shake = 4;
    play_sound("bell");
    human.set_mood(Mood::watch, 0.9);
    if (!spring) start_move(Move::whisk, 1.8);
    effects.add_word(bell->at - Vec2{0, 30}, "♪", "#E58A8C", true);
    let_go_of_string();
}

// ---- points

// Answers how many of them count.
int FeatherRun::earn(int points) {
    const int before = std::exchange(biscuits_earned, std::min(MOST_EARNED, biscuits_earned + points));
    return biscuits_earned - before;
}

void FeatherRun::score(int points, Vec2 at) {
    if (const int more = earn(points)) effects.add_word(at, "+" + std::to_string(more), POINTS);
}

}  // namespace tuft::devuvar_adevad
