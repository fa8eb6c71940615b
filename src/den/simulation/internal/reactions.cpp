#include "den/simulation/internal/reactions.h"

#include <array>

#include "den/simulation/internal/acting.h"
#include "den/simulation/internal/signs.h"

namespace tuft::den {
namespace {

// Returns −1, 0 or 1.
int sign(double x) { return x < 0 ? -1 : x > 0; }

// ---- springs

struct Spring {
    double stiffness, damping;
};
constexpr Spring BOB{150, 3}, SWAY{55, 3.5}, SQUASH{320, 13}, TILT{110, 6}, FLAP{230, 5};

void step_spring(double& value, double& speed, Spring spring, double dt) {
    speed += (-spring.stiffness * value - spring.damping * speed) * dt;
    value += speed * dt;
}

void step_motion(ThingMotion& m, double dt) {
    constexpr double MAX_SPRING_STEP = 0.016;  // seconds; the springs would become inaccurate with longer steps
    const int steps = std::max(1, int(std::ceil(dt / MAX_SPRING_STEP)));
    for (int i = 0; i < steps; i++) {
        const double h = dt / steps;
        step_spring(m.bob, m.bob_speed, BOB, h);
        step_spring(m.sway, m.sway_speed, SWAY, h);
        step_spring(m.squash, m.squash_speed, SQUASH, h);
        step_spring(m.tilt, m.tilt_speed, TILT, h);
        step_spring(m.flap, m.flap_speed, FLAP, h);
    }

    // How fast these movements fade, per second. After a time of 1 / decay, about a third of the movement is left.
    constexpr double OFFSET_DECAY = 3.2, SHAKE_DECAY = 5, EXCITEMENT_DECAY = 1.4, DENT_DECAY = 2.2;
    // When a ball is pushed, its offset is set to a value other than 0. While the offset returns to 0, the ball rolls.
    constexpr double BALL_RADIUS = 11;
    const Vec2 before{m.offset_x, m.offset_y};
    const double remaining = std::exp(-OFFSET_DECAY * dt);
    m.offset_x *= remaining;
    m.offset_y *= remaining;
    m.spin -= (m.offset_x - before.x - 0.4 * (m.offset_y - before.y)) / BALL_RADIUS;

    m.time_gained += (m.excitement + m.shake) * dt;
    m.shake *= std::exp(-SHAKE_DECAY * dt);
    m.excitement *= std::exp(-EXCITEMENT_DECAY * dt);
    m.dent *= std::exp(-DENT_DECAY * dt);

    constexpr double MIN_MOVEMENT = 0.02;  // a thing that moves less comes to rest
    double movement = m.shake + m.excitement + m.dent;
    for (const double part : {m.bob, m.bob_speed, m.sway, m.sway_speed, m.squash, m.squash_speed, m.tilt, m.tilt_speed,
                              m.offset_x, m.offset_y, m.flap, m.flap_speed})
        movement += std::abs(part);
    if (movement < MIN_MOVEMENT) m = m.rested();
}

// ---- birds at the window: each flies in, hops and pecks a few times, and flies away

void begin_phase(WindowBird& bird, WindowBird::Phase phase, double t = 0) {
    bird.phase = phase;
    bird.t = t;
}

void begin_bird_hop(DenWorld& world, WindowBird& bird) {
    constexpr double DISTANCE = 0.07, SILL_LEFT = 0.5, SILL_RIGHT = 0.92;  // as fractions of the window's width
    begin_phase(bird, WindowBird::hop);
    bird.hops--;
    bird.hop_start_x = bird.x;
    bird.hop_distance = world.random() < 0.5 ? -DISTANCE : DISTANCE;
    const double landing_x = bird.x + bird.hop_distance;
    if (landing_x < SILL_LEFT || landing_x > SILL_RIGHT) bird.hop_distance = -bird.hop_distance;
    bird.dir = bird.hop_distance < 0 ? -1 : 1;
}

void begin_bird_departure(DenWorld& world, WindowBird& bird) {
    begin_phase(bird, WindowBird::out);
    bird.takeoff_x = bird.x;
    bird.dir = world.random() < 0.5 ? -1 : 1;
    if (world.random() < 0.5) world.play_sound("tweet");
}

void begin_next_phase(DenWorld& world, WindowBird& bird) {
    if (bird.hops > 0) return begin_bird_hop(world, bird);
    if (bird.pecks <= 0) return begin_bird_departure(world, bird);
    begin_phase(bird, WindowBird::peck);
    bird.pecks--;
}

// Moves and animates the bird. Returns false once it has flown away.
bool step_bird(DenWorld& world, WindowBird& bird, double dt) {
    constexpr double WING_CHANGES = 14;  // how often the wings go up or down in a second
    constexpr double FLY_IN_SECONDS = 0.9, LOOK_SECONDS = 0.45, HOP_SECONDS = 0.3, PECK_SECONDS = 0.6;
    bird.t += dt;
    if (bird.t < 0) return true;
    const auto flying = int(std::floor(WING_CHANGES * bird.t)) % 2 ? WindowBird::up : WindowBird::down;
    bird.hop_height = 0;
    bird.frame = WindowBird::stand;
    switch (bird.phase) {
        case WindowBird::in: {
            const double progress = std::min(1.0, bird.t / FLY_IN_SECONDS);
            bird.x = lerp(bird.start_x, bird.landing_x, progress);
            bird.y = lerp(bird.start_y, 1, 1 - (1 - progress) * (1 - progress));
            if (progress < 1) bird.frame = flying;
            else begin_phase(bird, WindowBird::look);
            break;
        }
        case WindowBird::look:
            if (bird.t > LOOK_SECONDS) begin_next_phase(world, bird);
            break;
        case WindowBird::hop: {
            const double progress = std::min(1.0, bird.t / HOP_SECONDS);
            bird.x = bird.hop_start_x + bird.hop_distance * progress;
            bird.hop_height = 5 * std::sin(PI * progress);
            if (progress >= 1) begin_phase(bird, WindowBird::look, 0.2);
            break;
        }
        case WindowBird::peck: {
            // The bird lowers its head twice.
            const bool is_head_down = bird.t < 0.18 || (bird.t > 0.3 && bird.t < 0.45);
            if (is_head_down) bird.frame = WindowBird::pecking;
            if (bird.t > PECK_SECONDS) begin_phase(bird, WindowBird::look, 0.15);
            break;
        }
        case WindowBird::out:
            bird.x = bird.takeoff_x + 0.8 * bird.dir * bird.t;
            bird.y = 1 - 1.3 * bird.t;
            bird.frame = flying;
            return bird.t < 1;
    }
    return true;
}

// Makes one or two birds fly to the window, unless there are birds already.
void call_birds(DenWorld& world, PlacedThing& window) {
    constexpr double NEXT_BIRD_AFTER = 1.1;  // seconds from the first bird to the second one
    if (!window.birds.empty()) return;
    const int count = world.random() < 0.45 ? 2 : 1;
    const int kind = int(wrap_index(world.save.stats.bird_visits, BIRDS.size()));  // the kinds take turns
    world.pending_news.events.push_back({.type = daily::Event::Type::birds});
    for (int i = 0; i < count; i++) {
        const bool comes_from_right = world.random() < 0.6;
        WindowBird bird{.kind = kind, .t = -NEXT_BIRD_AFTER * i, .dir = comes_from_right ? -1 : 1};
        bird.x = bird.start_x = comes_from_right ? 1.12 : -0.12;  // just outside the glass
        bird.y = bird.start_y = -0.1;
        bird.landing_x = 0.6 + 0.28 * world.random();
        bird.hops = 1 + int(3 * world.random());
        bird.pecks = 1 + int(3 * world.random());
        window.birds.push_back(bird);
    }
    world.play_sound("tweet");
}

// ---- balls

// Returns the directions in which the ball may roll, the best one first. The first direction is away from the Fip. The
// other two are at right angles to it, in random order.
std::array<Cell, 3> choose_roll_directions(const DenWorld& world, Cell ball) {
    const Cell fip = world.fip.nearest_cell();
    Cell away{sign(ball.x - fip.x), 0};
    if (away.x == 0) away = ball.y == fip.y ? Cell{world.fip.dir, 0} : Cell{0, sign(ball.y - fip.y)};
    const Cell side = away.x ? Cell{0, 1} : Cell{1, 0};
    const Cell other_side = away.x ? Cell{0, -1} : Cell{-1, 0};
    if (world.random() < 0.5) return {away, other_side, side};
    return {away, side, other_side};
}

// How many cells and things of the den the Fip can get to.
struct Reach {
    int cells;                  // number of cells that the Fip can walk to
    size_t unreachable_things;  // number of things that the Fip can't use
};

Reach reach_of_fip(const DenWorld& world) {
    return {.cells = world.map.reachable_count(world.fip.nearest_cell()),
            .unreachable_things = world.map.unreachable_things().size()};
}

// Moves the ball by one cell, and sets ActState::chase_cell, from which the Fip can go on playing. Changes nothing and
// returns false if there is no room for the ball or for the Fip, or if the ball would block the Fip's way to something.
bool try_roll_ball(DenWorld& world, PlacedThing& ball, Cell dir, const Reach& reach_before) {
    DenRoom& room = world.save.den.rooms[size_t(ball.ref.room)];
    DenItem& item = room.items[size_t(ball.ref.index)];
    const DenItem original = item;
    const Cell from{item.x, item.y}, to = from + dir;
    const Cell ball_cell{world.map.first_column(ball.ref.room) + from.x, from.y};
    const Cell fip_cell = world.fip.nearest_cell();
    if (ball_cell + dir == fip_cell) return false;
    DenItem moved = original;
    moved.x = to.x;
    moved.y = to.y;
    if (check_placement(room, moved, ball.ref.index) != PlacementVerdict::ok) return false;

    // The Fip goes on playing from the side of the ball. Normally it runs to the ball's old cell. But if it is to the
    // left or right of the ball and the ball rolls to another row, the Fip stays beside the ball.
    const bool runs_along = dir.y && fip_cell.y == from.y;
    const Cell chase_cell = runs_along ? fip_cell + dir : ball_cell;
    item = moved;
    world.map.rebuild();
    const Reach reach = reach_of_fip(world);
    const bool cuts_off =
        reach.cells < reach_before.cells || reach.unreachable_things > reach_before.unreachable_things;
    if (cuts_off || !world.map.is_free_in_room(chase_cell)) {
        item = original;
        world.map.rebuild();
        return false;
    }

    ball.item = item;
    // The ball is still drawn at its old place, and then rolls to the new one.
    ball.motion.offset_x -= dir.x * CELL_WIDTH;
    ball.motion.offset_y -= dir.y * CELL_DEPTH;
    world.fip.acting->chase_cell = chase_cell;
    world.pending_news.save_changed = true;
    world.play_sound("roll");
    world.log.rolls.add({.id = item.id, .room = ball.ref.room, .from = from, .to = to});
    return true;
}

// Makes the ball roll into a neighbouring cell. Returns false if there is no suitable cell.
bool roll_ball(DenWorld& world, PlacedThing& ball) {
    const Cell ball_cell{world.map.first_column(ball.ref.room) + ball.item.x, ball.item.y};
    const std::array<Cell, 3> directions = choose_roll_directions(world, ball_cell);
    const Reach reach_before = reach_of_fip(world);
    return std::ranges::any_of(directions, [&](Cell dir) { return try_roll_ball(world, ball, dir, reach_before); });
}

// Sometimes makes fluff fly off a scratching post, on the side where the Fip is. `away` is 1 if the post is to the
// right of the Fip, and −1 if it is to the left.
void shred(DenWorld& world, const PlacedThing& post, int away) {
    const double middle_column = world.map.first_column(post.ref.room) + post.item.x + footprint(post.item).w / 2.0;
    const Vec2 foot = cell_corner(middle_column, post.item.y + 0.5);
    const double height = 30 + 30 * world.random();
    constexpr double FLUFF_CHANCE = 0.7;
    if (world.random() < FLUFF_CHANCE) show_fluff(world, foot - Vec2{6. * away, height});
}

}  // namespace

void start_reaction(DenWorld& world, Reaction reaction, double strength) {
    const bool uses_thing = world.fip.state == DenFip::State::using_thing;
    PlacedThing* thing = uses_thing ? world.find_thing(world.fip.errand.thing) : nullptr;
    if (!thing) return;
    ThingMotion& m = thing->motion;
    // `away` is the direction in which the Fip pushes the thing: 1 is right, −1 left. `push` is the same direction as
    // seen by the thing, which may be mirrored.
    const int side = sign(world.map.middle(thing->ref).x - world.fip.at.x);
    const int away = side ? side : world.fip.dir;
    const double push = is_mirrored(thing->item) ? -away : away;
    switch (reaction) {
        case Reaction::none: break;
        case Reaction::bob:
            m.bob_speed += push * strength * (140 + 60 * world.random());
            m.squash_speed += 2.5 * strength;
            m.excitement += 0.6 * strength;
            break;
        case Reaction::sway:
            m.sway_speed += push * strength * (2 + world.random());
            m.excitement = std::min(2.0, m.excitement + 0.7 * strength);
            break;
        case Reaction::squash: m.squash_speed += 3.2 * strength; break;
        case Reaction::flaps:
            m.flap_speed += strength * (9 + 3 * world.random());
            m.squash_speed += 2.6 * strength;
            break;
        case Reaction::dent:
            m.dent = std::min(1.2, m.dent + 0.8 * strength);
            m.squash_speed += 2 * strength;
            break;
        case Reaction::tilt: m.tilt_speed += 1.1 * push * strength; break;
        case Reaction::shred:
            m.shake = std::min(1.5, m.shake + strength);
            shred(world, *thing, away);
            break;
        case Reaction::nudge:
            m.offset_x += 9 * away * strength;
            m.squash_speed += 2 * strength;
            break;
        case Reaction::roll:
            if (roll_ball(world, *thing)) break;
            m.offset_x += 12 * away * strength;
            m.squash_speed += 2 * strength;
            break;
        case Reaction::birds: call_birds(world, *thing); break;
        case Reaction::ripple:
        case Reaction::screen: m.excitement = std::min(1.5, m.excitement + strength); break;
    }
}

void step_things(DenWorld& world, double dt) {
    for (PlacedThing& thing : world.things) {
        if (!thing.motion.at_rest()) step_motion(thing.motion, dt);
        if (thing.birds.empty()) continue;
        std::erase_if(thing.birds, [&](WindowBird& bird) { return !step_bird(world, bird, dt); });
    }
}

}  // namespace tuft::den
