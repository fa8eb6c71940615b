// The rules for the flyers: how they fly, rest on flowers, and settle on the Fip. Also has the wind and the buzzing of
// the bees.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/flutter/rules.h"

namespace tuft::flutter {

static constexpr Rect GARDEN = {14, 130, 372, 460};  // flyers stay in this area
static constexpr double LOOP_SECONDS = 1.1;          // how long a flyer takes for a loop
static constexpr double GUST_INTERVAL = 7.5;         // seconds from the start of one gust to the next
static constexpr double GUST_SHARE = 0.42;           // share of GUST_INTERVAL during which the wind blows

// Returns the vector from a loop's centre to the point at this angle, for a loop with the radius 1.
static Vec2 loop_direction(double angle) { return {deterministic::cos(angle), 0.8 * deterministic::sin(angle)}; }

// ---- targets ----

// Adds a flyer that will enter the garden from a random side. The flyers enter one after another.
void FlutterRun::add_flyer(Kind kind) {
    Flyer flyer;
    const size_t index = flyers.size();
    flyer.id = int(index) + 1;
    flyer.kind = kind;
    const Range fly_y = flyer.traits().fly_y;
    flyer.at.x = random() < 0.5 ? -30 : 430;
    flyer.at.y = random_between(fly_y.min, fly_y.max - 60);
    flyer.wobble_phase = random_between(0, 7);
    flyer.wing_phase = random();
    flyer.glow_phase = random_between(0, 7);
    flyer.wait_seconds_left = 0.9 * double(index) + 0.2;
    choose_target(flyer);
    flyers.push_back(flyer);
}

// Sends a flyer to a free flower that it likes, or to a random point in the air.
void FlutterRun::choose_target(Flyer& flyer) {
    const FlyerKind& traits = flyer.traits();
    flyer.flower = nullptr;
    if (random() < traits.flower_chance) flyer.flower = choose_free_flower(traits);
    if (flyer.flower) {
        flyer.target = flyer.flower->at;
        return;
    }
    flyer.target.x = random_between(34, 366);
    flyer.target.y = random_between(traits.fly_y);
}

// Returns a random flower that this kind likes and that no flyer uses, or null if there is none.
const FlowerSpot* FlutterRun::choose_free_flower(const FlyerKind& traits) {
    std::vector<const FlowerSpot*> free;
    for (const FlowerSpot& spot : FLOWER_SPOTS) {
        const auto& liked = traits.liked_flowers;
        const auto uses_spot = [&](const Flyer& flyer) { return flyer.flower == &spot; };
        const bool is_liked = std::find(liked.begin(), liked.end(), spot.flower) != liked.end();
        const bool is_taken = std::any_of(flyers.begin(), flyers.end(), uses_spot);
        const bool is_there = spot.flower != Flower::lamp || level.is_night;
        if (is_liked && !is_taken && is_there) free.push_back(&spot);
    }
    if (free.empty()) return nullptr;
    return free[size_t(random() * double(free.size()))];
}

// ---- a flyer's states ----

void FlutterRun::update_flyer(Flyer& flyer, double dt) {
    const FlyerKind& traits = flyer.traits();
    flyer.until_boopable = std::max(0.0, flyer.until_boopable - dt);
    flyer.startled_seconds_left = std::max(0.0, flyer.startled_seconds_left - dt);
    if (flyer.state != Flyer::waits) flyer.entry_progress = std::min(1.0, flyer.entry_progress + dt / 0.7);
    if (flyer.has_habit(glows)) {
        const double pulse = std::clamp(0.5 + 0.9 * deterministic::sin(1.9 * t + flyer.glow_phase), 0.0, 1.0);
        flyer.glow = flyer.state == Flyer::loops ? 1 : pulse;
    }

    switch (flyer.state) {
        case Flyer::waits:
            flyer.wait_seconds_left -= dt;
            if (flyer.wait_seconds_left > 0) return;
            flyer.at.x = std::clamp(flyer.at.x, GARDEN.x, GARDEN.right());
            break;
        case Flyer::rests:
            flyer.at = flyer.flower->at - Vec2{0, 3.4 * traits.size};
            flyer.wait_seconds_left -= dt;
            if (flyer.wait_seconds_left > 0) return;
            break;
        case Flyer::loops: return fly_loop(flyer, dt);
        case Flyer::sits: return sit_on_fip(flyer, dt);
        case Flyer::flies:
            if (flyer.has_habit(hovers) && flyer.wait_seconds_left > 0) return hover(flyer, dt);
            return fly(flyer, dt);
        case Flyer::comes:
        case Flyer::dodges:
        case Flyer::circles: return fly(flyer, dt);
    }
    // The flyer has waited or rested for long enough.
    flyer.state = Flyer::flies;
    flyer.wait_seconds_left = 0;
    choose_target(flyer);
}

void FlutterRun::hover(Flyer& flyer, double dt) {
    const Vec2 velocity = {8 * deterministic::sin(9 * t + flyer.wobble_phase),
                           6 * deterministic::cos(7 * t + flyer.wobble_phase)};
    flyer.at += velocity * dt;
    flyer.wait_seconds_left -= dt;
    if (flyer.wait_seconds_left <= 0) choose_target(flyer);
}

// Starts a loop at the flyer's present position. The function sets the loop's centre itself.
void FlutterRun::begin_loop(Flyer& flyer, const Loop& loop) {
    flyer.state = Flyer::loops;
    flyer.flower = nullptr;
    flyer.perch.reset();
    flyer.loop = loop;
    flyer.loop.centre = flyer.at - loop_direction(loop.start_angle) * loop.radius;
}

void FlutterRun::fly_loop(Flyer& flyer, double dt) {
    Loop& loop = flyer.loop;
    loop.t += dt;
    const double angle = loop.start_angle + loop.direction * TAU * loop.t / LOOP_SECONDS;
    flyer.at = loop.centre + loop_direction(angle) * loop.radius;
    if (visual_random() < 14 * dt) {
        const Vec2 velocity = {visual_random_between(-20, 20), visual_random_between(-20, 20)};
        effects.add({.kind = ParticleKind::star, .at = flyer.at, .velocity = velocity, .size = 3,
                     .colour = "#FFD97A", .life = 0.5, .gravity = 30});
    }
    if (loop.t < LOOP_SECONDS) return;

    // The flyer leaves the loop in the direction in which it was flying, at half the speed, and rises.
    flyer.state = Flyer::flies;
    flyer.until_boopable = level.boop_pause;
    const double speed = loop.direction * 0.5 * TAU * loop.radius / LOOP_SECONDS;
    flyer.velocity = Vec2{-deterministic::sin(angle), 0.8 * deterministic::cos(angle)} * speed;
    const double target_x = std::clamp(flyer.at.x + visual_random_between(-80, 80), 30.0, 370.0);
    flyer.target = {target_x, std::min(flyer.at.y - 40, flyer.traits().fly_y.min + 60)};
}

void FlutterRun::sit_on_fip(Flyer& flyer, double dt) {
    flyer.at = perch_point(*flyer.perch);
    if (phase != Phase::play) return;
    flyer.sitting_t += dt;
    if (flyer.sitting_t >= level.sit_seconds) count_landing(flyer);
}

// ---- flying ----

// Returns where the flyer wants to be: on the Fip, at its target, or on its way around the Fip.
Vec2 FlutterRun::destination(const Flyer& flyer) const {
    if (flyer.state == Flyer::comes) return perch_point(*flyer.perch);
    if (flyer.state != Flyer::circles) return flyer.target;

    // The flyers are spread evenly. They swing from side to side, and pass above the Fip's head, so that the Fip's face
    // is never hidden.
    const double angle = 0.9 * t + TAU * flyer.id / double(flyers.size());
    const double rise = deterministic::sin(angle) * deterministic::sin(angle);
    const double x = fip.x + deterministic::cos(angle) * (90 + 18 * (flyer.id % 3));
    return {x, GROUND_Y - 110 - 100 * rise - 40 * (flyer.id % 2)};
}

// Moves a flyer towards its destination. Decides what the flyer does when it arrives there or reaches the garden's
// edge.
void FlutterRun::fly(Flyer& flyer, double dt) {
    const Vec2 way = destination(flyer) - flyer.at;
    const double distance_left = way.length();
    steer(flyer, way, distance_left, dt);
    flyer.at += flyer.velocity * dt;
    if (flyer.state == Flyer::flies || flyer.state == Flyer::dodges) {
        // The wind moves dragonflies, which hover, and bees, which sting, less than the other flyers.
        const double wind_effect = flyer.has_habit(hovers) ? 0.35
                                   : flyer.has_habit(stings) ? 0.6
                                                             : 1;
        flyer.at.x += wind * dt * wind_effect;
    }

    if (flyer.state == Flyer::comes && distance_left < 7) return settle_on_fip(flyer);
    if (flyer.state == Flyer::circles) return;
    const Vec2 in_garden = {std::clamp(flyer.at.x, GARDEN.x, GARDEN.right()),
                            std::clamp(flyer.at.y, GARDEN.y, GARDEN.bottom())};
    const bool was_outside = in_garden != flyer.at;
    flyer.at = in_garden;
    if (flyer.state == Flyer::comes) return;

    const bool has_dodged = flyer.state == Flyer::dodges && distance_left < 20;
    if (was_outside || has_dodged) {
        flyer.state = Flyer::flies;
        choose_target(flyer);
    } else if (flyer.state == Flyer::flies) {
        continue_flight(flyer, distance_left, dt);
    }
}

// Returns how fast a flyer wants to fly, in units a second.
static double wanted_speed(const Flyer& flyer, double distance_left) {
    const double speed = flyer.traits().speed;
    switch (flyer.state) {
        case Flyer::comes: return std::max(speed, 80.0) * std::min(1.0, 0.35 + distance_left / 120);
        case Flyer::dodges: return 2.2 * speed;
        case Flyer::circles: return speed * 0.8;
        default: return speed;
    }
}

// Brings a flyer's velocity closer to the one that it wants. `way` leads from the flyer to its destination, and
// `distance_left` is its length.
void FlutterRun::steer(Flyer& flyer, Vec2 way, double distance_left, double dt) {
    const FlyerKind& traits = flyer.traits();
    const bool comes_to_fip = flyer.state == Flyer::comes;
    const Vec2 ahead = distance_left > 0 ? way * (1 / distance_left) : Vec2();

    // A flyer wobbles across its path, and up and down. On its way to the Fip it flies straighter.
    const double wobble_share = comes_to_fip ? 0.4 : 1;
    const double wobble =
        traits.wobble_speed * deterministic::sin(traits.wobble_frequency * t + flyer.wobble_phase) * wobble_share;
    const double bob =
        0.35 * traits.wobble_speed * deterministic::cos(1.3 * traits.wobble_frequency * t + flyer.wobble_phase);
    const Vec2 wanted =
        ahead * wanted_speed(flyer, distance_left) + Vec2{-ahead.y * wobble, ahead.x * wobble + bob};

    const double agility = traits.agility * (comes_to_fip ? 1.4 : 1);
    flyer.velocity += (wanted - flyer.velocity) * (1 - deterministic::exp(-agility * dt));
    const bool slows_down = flyer.has_habit(hovers) && flyer.state == Flyer::flies && distance_left < 90;
    if (slows_down) flyer.velocity = flyer.velocity * std::min(1.0, std::max(0.0, distance_left - 6) / 90 + 0.4);
}

void FlutterRun::settle_on_fip(Flyer& flyer) {
    flyer.state = Flyer::sits;
    flyer.sitting_t = 0;
    flyer.at = perch_point(*flyer.perch);
    play_sound("settle");
    effects.ripples.push_back({.at = flyer.at, .colour = PALETTE.mint_deep, .width = 4, .max_radius = 44});
}

// Makes a zigzagging flyer turn toward a new target from time to time, unless it is on its way to a flower. Returns
// whether it has just turned.
bool FlutterRun::try_zigzag(Flyer& flyer, double dt) {
    flyer.until_zigzag -= dt;
    if (flyer.until_zigzag > 0) return false;
    flyer.until_zigzag = random_between(flyer.traits().habit_seconds);
    const bool flies_to_flower = flyer.flower != nullptr;
    if (flies_to_flower) return false;
    choose_target(flyer);
    return true;
}

// Makes a flyer that has arrived rest, hover or fly on. A flyer that zigzags may choose a new target before it arrives.
void FlutterRun::continue_flight(Flyer& flyer, double distance_left, double dt) {
    if (flyer.has_habit(zigzags) && try_zigzag(flyer, dt)) return;
    const double arrival_distance = flyer.flower ? 6 : 18;
    if (distance_left >= arrival_distance) return;

    if (flyer.flower) begin_flower_rest(flyer);
    else if (flyer.has_habit(hovers)) begin_hovering(flyer);
    else choose_target(flyer);
}

void FlutterRun::begin_flower_rest(Flyer& flyer) {
    flyer.state = Flyer::rests;
    flyer.wait_seconds_left = random_between(flyer.traits().rest_seconds);
    flyer.velocity = {};
}

// Makes a flyer hover where it is. When `wait_seconds_left` is over, hover() chooses its next target.
void FlutterRun::begin_hovering(Flyer& flyer) {
    flyer.wait_seconds_left = random_between(flyer.traits().habit_seconds);
}

// Makes a flyer leave the Fip and fly up.
void FlutterRun::startle(Flyer& flyer) {
    flyer.state = Flyer::flies;
    flyer.perch.reset();
    flyer.flower = nullptr;
    flyer.startled_seconds_left = 0.8;
    flyer.target.x = std::clamp(flyer.at.x + visual_random_between(-120, 120), 30.0, 370.0);
    flyer.target.y = flyer.traits().fly_y.min + visual_random_between(0, 40);
}

// ---- wind and bees ----

// Sets the wind. Gusts blow to the right and to the left in turn, with a pause after each.
void FlutterRun::update_wind() {
    const double intervals = t / GUST_INTERVAL;
    const double gust_index = std::floor(intervals);
    const double gust_progress = (intervals - gust_index) / GUST_SHARE;  // above 1 during the pause
    if (level.wind_speed == 0 || gust_progress >= 1) {
        wind = 0;
        return;
    }
    const double direction = std::fmod(gust_index, 2) == 0 ? 1 : -1;
    wind = direction * deterministic::sin(PI * gust_progress) * level.wind_speed;
}

// Plays a buzzing sound every 2.2 seconds while a bee is close to the Fip.
void FlutterRun::update_buzzing(double dt) {
    until_buzz_ -= dt;
    if (until_buzz_ > 0) return;
    until_buzz_ = 2.2;
    const auto is_close_bee = [&](const Flyer& flyer) {
        return flyer.has_habit(stings) && flyer.state != Flyer::waits && distance(flyer.at, fip.chest()) < 170;
    };
    if (std::any_of(flyers.begin(), flyers.end(), is_close_bee)) play_sound("buzz");
}

}  // namespace tuft::flutter
