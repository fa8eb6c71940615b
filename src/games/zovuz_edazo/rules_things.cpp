// How things slide along the shelves, push each other, fall and break.
#include <algorithm>

#include "games/zovuz_edazo/rules.h"

namespace tuft::zovuz_edazo {

static constexpr double PAW_REACH = 50, PAW_REACH_BEHIND = 6;  // reach of the paw in front of the Fip, and behind it
static constexpr double WALL_DISTANCE = 12;    // distance from the side walls at which things bounce back
static constexpr double ROLLING_RADIUS = 11;   // radius of the things that roll
static constexpr double MIN_SLIDE_SPEED = 20;  // a landing thing that is slower stays where it is

std::optional<size_t> ShelfRun::thing_in_reach() const {
    std::optional<size_t> nearest;
    double smallest_distance = PAW_REACH;
    for (size_t i = 0; i < things.size(); i++) {
        const Thing& thing = things[i];
        const bool can_be_pushed = thing.state == Thing::resting || thing.state == Thing::sliding;
        const bool is_level_with_fip = std::abs(thing.at.y - fip.at.y) <= 6;
        if (!can_be_pushed || !is_level_with_fip) continue;
        const double distance_ahead = (thing.at.x - fip.at.x) * fip.turn.dir;
        if (distance_ahead > -PAW_REACH_BEHIND && distance_ahead < smallest_distance) {
            smallest_distance = distance_ahead;
            nearest = i;
        }
    }
    return nearest;
}

void ShelfRun::update_thing(Thing& thing, double dt) {
    if (thing.state == Thing::sliding) slide(thing, dt);
    else if (thing.state == Thing::falling) fall(thing, dt);
    // A thing that has landed at an angle quickly comes to stand upright.
    const bool rights_itself = thing.state != Thing::falling && !info(thing.item).rolls;
    if (rights_itself) thing.angle *= std::max(0.0, 1 - 25 * dt);
}

// ---- sliding ----

void ShelfRun::slide(Thing& thing, double dt) {
    const bool rolls = info(thing.item).rolls;
    const double direction = thing.velocity.x < 0 ? -1 : 1;
    const double deceleration = rolls ? 260 : 520;  // in units a second squared
    const double seconds_to_stop = std::abs(thing.velocity.x) / deceleration;
    const double moving_seconds = std::min(dt, seconds_to_stop);
    const double distance = (thing.velocity.x - direction * deceleration * moving_seconds / 2) * moving_seconds;
    thing.at.x += distance;
    thing.velocity.x -= direction * deceleration * moving_seconds;
    if (rolls) thing.angle += distance / ROLLING_RADIUS;
    if (moving_seconds < dt) {
        thing.velocity.x = 0;
        thing.state = Thing::resting;
    }

    if (thing.platform == ON_FLOOR) return keep_in_room(thing);
    const Platform& platform = level.platforms[size_t(thing.platform)];
    const bool is_on_platform = thing.at.x >= platform.left - 2 && thing.at.x <= platform.right + 2;
    if (is_on_platform) return push_neighbours(thing);
    thing.state = Thing::falling;
    thing.velocity.y = -40;
    thing.spin = rolls ? direction * 9 : direction * random_between(4, 8);
}

void ShelfRun::keep_in_room(Thing& thing) const {
    const double x_in_room = std::clamp(thing.at.x, WALL_DISTANCE, settings.stage.w - WALL_DISTANCE);
    if (x_in_room != thing.at.x) thing.velocity.x *= -0.5;
    thing.at.x = x_in_room;
}

// Passes the push on to things that stand in the way. So a single push can move a whole row, each thing a little slower
// than the one before.
void ShelfRun::push_neighbours(Thing& thing) {
    if (thing.state != Thing::sliding) return;
    for (Thing& other : things) {
        if (&other == &thing || other.state != Thing::resting || other.platform != thing.platform) continue;
        const double offset = other.at.x - thing.at.x;
        const double touching_distance = (info(thing.item).w + info(other.item).w) / 2 - 2;
        const bool is_in_the_way = offset * thing.velocity.x > 0;
        if (std::abs(offset) >= touching_distance || !is_in_the_way) continue;
        other.state = Thing::sliding;
        other.velocity.x = 0.85 * thing.velocity.x;
        thing.velocity.x *= 0.35;
        play_sound("thud");
    }
}

// ---- falling ----

void ShelfRun::fall(Thing& thing, double dt) {
    const double previous_y = thing.at.y;
    thing.at += {0.6 * thing.velocity.x * dt, (thing.velocity.y + GRAVITY * dt / 2) * dt};
    thing.velocity.y += GRAVITY * dt;
    thing.angle += thing.spin * dt;
    keep_in_room(thing);
    for (size_t i = 0; i < level.platforms.size(); i++) {
        const Platform& platform = level.platforms[i];
        const bool falls_from_here = int(i) == thing.platform;
        const bool has_passed = previous_y <= platform.y && thing.at.y >= platform.y;
        const bool is_above = thing.at.x >= platform.left && thing.at.x <= platform.right;
        if (!falls_from_here && has_passed && is_above) return land_on_platform(thing, int(i));
    }
    if (thing.at.y >= GROUND_Y - 2) hit_floor(thing);
}

// Makes a thing that has landed slide on, or stay where it is if it is slow.
static void settle(Thing& thing) {
    thing.state = std::abs(thing.velocity.x) > MIN_SLIDE_SPEED ? Thing::sliding : Thing::resting;
    thing.angle = std::remainder(thing.angle, TAU);  // removes full turns, so that it rights itself the short way
}

void ShelfRun::land_on_platform(Thing& thing, int platform) {
    thing.at.y = level.platforms[size_t(platform)].y;
    thing.platform = platform;
    thing.velocity = {0.4 * thing.velocity.x, 0};
    settle(thing);
    play_sound("thud");
}

void ShelfRun::hit_floor(Thing& thing) {
    const ItemInfo& kind = info(thing.item);
    thing.at.y = GROUND_Y;
    thing.platform = ON_FLOOR;
    thing.velocity.y = 0;
    thing.is_down = true;
    if (kind.breaks) {
        thing.state = Thing::broken;
        shake = kind.is_precious ? 10 : 5;
        play_sound("crash");
        emit_shards(thing);
    } else {
        settle(thing);
        shake = std::max(shake, 2.0);
        play_sound("thud");
    }
    emit_dust(thing.at, 6);
    if (!ending) count_fallen(thing);
}

// Rewards the player for a thing that has reached the floor. The human may hear it, too.
void ShelfRun::count_fallen(const Thing& thing) {
    const ItemInfo& kind = info(thing.item);
    const int points = kind.points + purr_bonus;
    knocked++;
    biscuits_earned += points;
    const bool is_near_human = std::abs(thing.at.x - LAP.x) < 50;
    const double word_height = is_near_human ? 12 : 40;  // the rising word mustn't cover the human's face
    effects.add_word(thing.at - Vec2{0, word_height}, "+" + std::to_string(points), "#B8862C");
    after(0.12, [this] { play_sound("coin"); });
    hear_fall(kind.is_precious);
}

void ShelfRun::emit_shards(const Thing& thing) {
    const ItemInfo& kind = info(thing.item);
    const int count = kind.is_precious ? 26 : 16;
    for (int i = 0; i < count; i++) {
        const Vec2 velocity = {visual_random_between(-160, 160), visual_random_between(-380, -120)};
        const double angle = visual_random_between(0, TAU);
        const double spin = visual_random_between(-12, 12);
        const double size = visual_random_between(3, 7);
        const double life = visual_random_between(0.8, 1.6);
        // Two of three shards of a mug have the mug's own colour.
        const bool has_mug_colour = thing.item == Item::mug && i % 3 != 1;
        const Colour colour = has_mug_colour ? thing.colour : kind.shard_colours[size_t(i) % kind.shard_colours.size()];
        shards.add({.kind = ParticleKind::scrap,
                    .at = thing.at - Vec2{0, 6},
                    .velocity = velocity,
                    .size = size,
                    .colour = colour,
                    .life = life,
                    .gravity = 0.6 * GRAVITY,
                    .angle = angle,
                    .spin = spin});
    }
}

}  // namespace tuft::zovuz_edazo
