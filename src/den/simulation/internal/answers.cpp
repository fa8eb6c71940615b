/*
 * Turns a playful act of the Fip into motion of the thing that it uses, and animates that motion
 * afterwards. start_reaction mostly adds speeds, offsets or excitement to the thing's ThingMotion;
 * step_things then lets them swing and fade until the thing rests. Two reactions reach further: a
 * ball can move to another cell in the saved den, which also means rebuilding the map, and a
 * window gets birds that run through phases of their own. Every reaction needs the Fip to be in
 * its using state.
 */
#include "den/simulation/internal/answers.h"

#include <array>

#include "den/simulation/internal/acting.h"
#include "den/simulation/internal/signs.h"

namespace tuft::den {
namespace {

// ---- springs

void swing(double& x, double& v, double stiffness, double damping, double dt) {
    // The speed changes first, and the position then uses the new speed. This order keeps a stiff
    // spring from gaining energy at small steps.
    v += (-stiffness * x - damping * v) * dt;
    x += v * dt;
}

void step_spring(ThingMotion& f, double dt) {
    // A long frame is split so that no spring step exceeds 0.016 s: 0.05 s becomes 4 steps of
    // 0.0125 s. With dt 0 there is still one step, so the division is valid.
    const int steps = std::max(1, int(std::ceil(dt / 0.016)));
    for (int i = 0; i < steps; i++) {
        const double h = dt / steps;
        swing(f.bob, f.bob_speed, 150, 3, h);
        swing(f.sway, f.sway_speed, 55, 3.5, h);
        swing(f.squash, f.squash_speed, 320, 13, h);
        swing(f.tilt, f.tilt_speed, 110, 6, h);
        swing(f.flap, f.flap_speed, 230, 5, h);
    }
    const Vec2 before{f.offset_x, f.offset_y};
    // Exponential fading needs no small steps: two frames of 0.1 s leave as much as one of 0.2 s.
    const double home = std::exp(-3.2 * dt);
    f.offset_x *= home, f.offset_y *= home;
    // The spin follows the distance covered in this step, so a ball stops turning as its offset
    // runs out. When offset_x goes from -11 to 0, spin falls by 1.
    f.spin -= (f.offset_x - before.x - 0.4 * (f.offset_y - before.y)) / 11;
    f.time_gained += (f.excitement + f.shake) * dt;
    f.shake *= std::exp(-5 * dt);
    f.excitement *= std::exp(-1.4 * dt);
    f.dent *= std::exp(-2.2 * dt);

    // Speeds count as well as positions, because a spring that swings through 0 is still moving.
    double moving = f.shake + f.excitement + f.dent;
    for (const double part : {f.bob, f.bob_speed, f.sway, f.sway_speed, f.squash, f.squash_speed, f.tilt, f.tilt_speed,
                              f.offset_x, f.offset_y, f.flap, f.flap_speed})
        moving += std::abs(part);
    if (moving < 0.02) f = f.rested();
}

// ---- birds

constexpr double FLAPS = 14;  // wing beats a second, up and down

// A later start time shortens a phase: looking about ends after 0.45 s, so a bird that starts it
// at 0.2 waits only about 0.25 s.
void begin(WindowBird& bird, WindowBird::Phase phase, double t = 0) { bird.phase = phase, bird.t = t; }

// It has looked about: it hops, then pecks, then leaves.
void decide(DenWorld& world, WindowBird& bird) {
    if (bird.hops > 0) {
        begin(bird, WindowBird::hop);
        bird.hops--;
        bird.hop_start_x = bird.x;
        bird.hop_distance = world.random() < 0.5 ? -0.07 : 0.07;
        const double landing_x = bird.x + bird.hop_distance;
        // A hop that would leave the range 0.5 to 0.92 is turned round. From 0.88, a hop to 0.95
        // becomes one to 0.81. The range is wider than two hops, so the other way always fits.
        if (landing_x < 0.5 || landing_x > 0.92) bird.hop_distance = -bird.hop_distance;
        bird.dir = bird.hop_distance < 0 ? -1 : 1;
    } else if (bird.pecks > 0) {
        begin(bird, WindowBird::peck);
        bird.pecks--;
    } else {
        begin(bird, WindowBird::out);
        bird.takeoff_x = bird.x;
        bird.dir = world.random() < 0.5 ? -1 : 1;
        if (world.random() < 0.5) world.play_sound("tweet");
    }
}

// False once it has flown away.
bool step_bird(DenWorld& world, WindowBird& bird, double dt) {
    bird.t += dt;
    // A negative time is a delay: the bird waits at its starting point, and must be kept in the
    // list.
    if (bird.t < 0) return true;
    const auto wings = int(std::floor(FLAPS * bird.t)) % 2 ? WindowBird::up : WindowBird::down;
    bird.hop_height = 0;
    bird.frame = WindowBird::stand;
    switch (bird.phase) {
        case WindowBird::in: {
            const double q = std::min(1.0, bird.t / 0.9);
            bird.x = lerp(bird.start_x, bird.landing_x, q);
            // The height eases out while x moves evenly: halfway through the time, the bird has
            // covered three quarters of the descent, so it glides in to land.
            bird.y = lerp(bird.start_y, 1, 1 - (1 - q) * (1 - q));
            if (q < 1) bird.frame = wings;
            else begin(bird, WindowBird::look);
            break;
        }
        case WindowBird::look:
            if (bird.t > 0.45) decide(world, bird);
            break;
        case WindowBird::hop: {
            const double q = std::min(1.0, bird.t / 0.3);
            bird.x = bird.hop_start_x + bird.hop_distance * q;
            bird.hop_height = 5 * std::sin(PI * q);
            if (q >= 1) begin(bird, WindowBird::look, 0.2);
            break;
        }
        case WindowBird::peck:
            if (bird.t < 0.18 || (bird.t > 0.3 && bird.t < 0.45)) bird.frame = WindowBird::pecking;
            if (bird.t > 0.6) begin(bird, WindowBird::look, 0.15);
            break;
        case WindowBird::out:
            bird.x = bird.takeoff_x + 0.8 * bird.dir * bird.t;
            bird.y = 1 - 1.3 * bird.t;
            bird.frame = wings;
            // After a second the bird is 0.8 to the side and at height -0.3, and the false result
            // has it removed.
            return bird.t < 1;
    }
    return true;
}

void call_birds(DenWorld& world, PlacedThing& window) {
    // Birds that are still there keep their visit; a new call adds neither birds nor news.
    if (!window.birds.empty()) return;
    const int count = world.random() < 0.45 ? 2 : 1, kind = int(wrap_index(world.save.stats.bird_visits, BIRDS.size()));  // whose turn it is
    world.pending_news.events.push_back({.type = daily::Event::Type::birds});
    for (int i = 0; i < count; i++) {
        const bool right = world.random() < 0.6;
        // Both birds of a pair are of one kind. The second starts at -1.1, so it sets off 1.1 s
        // after the first.
        WindowBird bird{.kind = kind, .t = -1.1 * i, .dir = right ? -1 : 1};
        bird.x = bird.start_x = right ? 1.12 : -0.12;
        bird.y = bird.start_y = -0.1;
        bird.landing_x = 0.6 + 0.28 * world.random();
        bird.hops = 1 + int(3 * world.random());
        bird.pecks = 1 + int(3 * world.random());
        window.birds.push_back(bird);
    }
    world.play_sound("tweet");
}

// ---- balls

int sign(double x) { return x < 0 ? -1 : x > 0; }

// Into a free cell beside it, away from the Fip if it can be. It never shuts the Fip in, nor off from anything.
bool roll(DenWorld& world, PlacedThing& ball) {
    DenFip& fip = world.fip;
    DenRoom& room = world.save.den.rooms[size_t(ball.ref.room)];
    DenItem& item = room.items[size_t(ball.ref.index)];
    const Cell here = fip.nearest(), from{item.x, item.y};
    const int column = world.map.column(ball.ref.room);

    // The ball's position counts from its room, the Fip's from the whole den, so the room's column
    // is added before they are compared.
    Cell away{sign(column + from.x - here.x), 0};
    if (away.x == 0) away = from.y == here.y ? Cell{fip.dir, 0} : Cell{0, sign(from.y - here.y)};
    std::array<Cell, 3> ways = {away, away.x ? Cell{0, 1} : Cell{1, 0}, away.x ? Cell{0, -1} : Cell{-1, 0}};
    if (world.random() < 0.5) std::swap(ways[1], ways[2]);

    // These are measured before the ball moves, so only a change for the worse rules out a way.
    // Something that was already out of reach doesn't hold the ball back.
    const int reach = world.map.reachable_count(here);
    const size_t unreachable = world.map.unreachable_things().size();
    for (const Cell way : ways) {
        const Cell to = from + way;
        DenItem moved = item;
        moved.x = to.x, moved.y = to.y;
        if (Cell{column + to.x, to.y} == here) continue;
        if (check_placement(room, moved, ball.ref.index) != PlacementVerdict::ok) continue;
        // The Fip goes on playing from its side: it runs after it, or along with one that rolls up or down.
        const Cell follows = way.y && here.y == from.y ? here + way : Cell{column + from.x, from.y};
        // The move is tried out in the saved room itself, since the map must be rebuilt with it to
        // show what it blocks. A rejected move has to restore both the item and the map.
        const DenItem before = std::exchange(item, moved);
        world.map.rebuild();
        const bool shuts_fip_in = world.map.reachable_count(here) < reach;
        const bool shuts_things_off = world.map.unreachable_things().size() > unreachable;
        if (shuts_fip_in || shuts_things_off || !world.map.free_in_room(follows)) {
            item = before;
            world.map.rebuild();
            continue;
        }
        // The placed thing holds its own copy of the item, which must match the saved one.
        ball.item = item;
        // Subtracting, rather than setting, keeps what is left of an earlier push, so the drawn
        // ball doesn't jump.
        ball.motion.offset_x -= way.x * CELL_WIDTH;
        ball.motion.offset_y -= way.y * CELL_DEPTH;
        fip.acting->ball_left_cell = follows;
        world.pending_news.changed = true;
        world.play_sound("roll");
        world.log.rolls.add({item.id, ball.ref.room, from, to});
        return true;
    }
    return false;
}

void shred(DenWorld& world, const PlacedThing& post, int away) {
    const Vec2 at = cell_corner(world.map.column(post.ref.room) + post.item.x + footprint(post.item).w / 2.0, post.item.y + 0.5);
    const double up = 30 + 30 * world.random();
    // The fluff appears 6 units towards the Fip from the post's middle, 30 to 60 units up.
    if (world.random() < 0.7) fluff(world, at - Vec2{6. * away, up});
}

}  // namespace

void start_reaction(DenWorld& world, Reaction what, double strength) {
    PlacedThing* thing = world.fip.state == DenFip::State::uses ? world.thing(world.fip.errand.thing) : nullptr;
    if (!thing) return;
    ThingMotion& f = thing->motion;
    // Away from the Fip; `own`: as the thing itself sees it, which may hang mirrored.
    const int side = sign(world.map.middle(thing->ref).x - world.fip.at.x), away = side ? side : world.fip.dir;
    // For a mirrored thing to the right of the Fip, away is 1 and own is -1. Swings use own;
    // offsets are not mirrored and use away.
    const double own = is_mirrored(thing->item) ? -away : away;
    switch (what) {
        case Reaction::none: break;
        case Reaction::bob:
            f.bob_speed += own * strength * (140 + 60 * world.random());
            f.squash_speed += 2.5 * strength;
            f.excitement += 0.6 * strength;
            break;
        case Reaction::sway:
            f.sway_speed += own * strength * (2 + world.random());
            // The cap keeps quick repeats from piling up: 1.8 and another 0.7 give 2.0.
            f.excitement = std::min(2.0, f.excitement + 0.7 * strength);
            break;
        case Reaction::squash: f.squash_speed += 3.2 * strength; break;
        case Reaction::flaps:
            f.flap_speed += strength * (9 + 3 * world.random());
            f.squash_speed += 2.6 * strength;
            break;
        case Reaction::dent: f.dent = std::min(1.2, f.dent + 0.8 * strength), f.squash_speed += 2 * strength; break;
        case Reaction::tilt: f.tilt_speed += 1.1 * own * strength; break;
        case Reaction::shred:
            f.shake = std::min(1.5, f.shake + strength);
            shred(world, *thing, away);
            break;
        case Reaction::nudge: f.offset_x += 9 * away * strength, f.squash_speed += 2 * strength; break;
        case Reaction::roll:
            // A ball with nowhere to go is only pushed 12 units and slides back, while its cell
            // stays the same.
            if (!roll(world, *thing)) f.offset_x += 12 * away * strength, f.squash_speed += 2 * strength;
            break;
        case Reaction::birds: call_birds(world, *thing); break;
        case Reaction::ripple:
        case Reaction::screen: f.excitement = std::min(1.5, f.excitement + strength); break;
    }
}

void step_things(DenWorld& world, double dt) {
    for (PlacedThing& thing : world.things) {
        if (!thing.motion.at_rest()) step_spring(thing.motion, dt);
        // The test that removes a bird is also what moves it, so it must run once for each bird in
        // a step.
        if (!thing.birds.empty()) std::erase_if(thing.birds, [&](WindowBird& bird) { return !step_bird(world, bird, dt); });
    }
}

}  // namespace tuft::den
