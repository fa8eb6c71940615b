/*
 * Turns a push from the Fip's play into motion of the thing it uses: a kick to its spring, a ball
 * moved to another cell, or birds called to a window. push() works only while the Fip uses a thing
 * that can still be found. step_things() then carries springs and birds on, until the springs rest
 * and the birds have flown. A rolled ball moves in the saved room at once, and its spring's offset
 * lets the picture catch up. Chance comes from the world's own generator, so adding, dropping or
 * reordering random() calls changes the life that follows.
 */
#include "den/life/inside/answers.h"

#include <array>

#include "den/life/inside/acting.h"
#include "den/life/inside/signs.h"

namespace tuft::den {
namespace {

// ---- springs

void swing(double& x, double& v, double stiffness, double damping, double dt) {
    // The new speed moves the place within the same step; moving by the old speed would feed
    // energy into a stiff spring.
    v += (-stiffness * x - damping * v) * dt;
    x += v * dt;
}

void step_spring(ThingSpring& f, double dt) {
    // Long frames are split so that no part exceeds 16 ms, which keeps the stiff springs steady:
    // 0.04 s becomes three parts of 0.0133 s. A dt of 0 still takes one part, which changes
    // nothing.
    const int steps = std::max(1, int(std::ceil(dt / 0.016)));
    for (int i = 0; i < steps; i++) {
        const double h = dt / steps;
        swing(f.bx, f.bv, 150, 3, h);
        swing(f.sw, f.swv, 55, 3.5, h);
        swing(f.sq, f.sqv, 320, 13, h);
        swing(f.tilt, f.tv, 110, 6, h);
        swing(f.fl, f.flv, 230, 5, h);
    }
    const Vec2 before{f.ox, f.oy};
    // The offset fades by an exact exponential, so it needs no small parts. The ball turns by the
    // way it covers: an ox that goes from -22 to 0 lowers spin by 2 in all.
    const double home = std::exp(-3.2 * dt);
    f.ox *= home, f.oy *= home;
    f.spin -= (f.ox - before.x - 0.4 * (f.oy - before.y)) / 11;
    f.ahead += (f.e + f.shake) * dt;
    f.shake *= std::exp(-5 * dt);
    f.e *= std::exp(-1.4 * dt);
    f.dn *= std::exp(-2.2 * dt);

    double moving = f.shake + f.e + f.dn;
    for (const double part : {f.bx, f.bv, f.sw, f.swv, f.sq, f.sqv, f.tilt, f.tv, f.ox, f.oy, f.fl, f.flv}) moving += std::abs(part);
    // Fading values never quite reach zero, so a small enough sum counts as rest. Speeds are in
    // the sum too, or a spring would be halted while swinging through its middle.
    if (moving < 0.02) f = f.rested();
}

// ---- birds

constexpr double FLAPS = 14;  // wing beats a second, up and down

void begin(WindowBird& bird, WindowBird::Phase phase, double t = 0) { bird.ph = phase, bird.t = t; }

// It has looked about: it hops, then pecks, then leaves.
void decide(DenWorld& world, WindowBird& bird) {
    if (bird.hops > 0) {
        begin(bird, WindowBird::hop);
        bird.hops--;
        bird.hx = bird.x;
        bird.hd = world.random() < 0.5 ? -0.07 : 0.07;
        // A hop that would leave the stretch from 0.5 to 0.92 goes the other way: from 0.9, +0.07
        // would reach 0.97, so it lands at 0.83.
        if (bird.x + bird.hd < 0.5 || bird.x + bird.hd > 0.92) bird.hd = -bird.hd;
        bird.dir = bird.hd < 0 ? -1 : 1;
    } else if (bird.pecks > 0) {
        begin(bird, WindowBird::peck);
        bird.pecks--;
    } else {
        begin(bird, WindowBird::out);
        bird.ox = bird.x;
        bird.dir = world.random() < 0.5 ? -1 : 1;
        if (world.random() < 0.5) world.sound("tweet");
    }
}

// False once it has flown away.
bool step_bird(DenWorld& world, WindowBird& bird, double dt) {
    bird.t += dt;
    // A second bird starts at -1.1 s and waits here, outside the window, until its time comes.
    if (bird.t < 0) return true;
    const auto wings = int(std::floor(FLAPS * bird.t)) % 2 ? WindowBird::up : WindowBird::down;
    bird.hy = 0;
    bird.f = WindowBird::stand;
    switch (bird.ph) {
        case WindowBird::in: {
            const double q = std::min(1.0, bird.t / 0.9);
            bird.x = lerp(bird.sx, bird.tx, q);
            // Sideways it flies evenly, but downwards it slows as it lands: at 0.45 s q is 0.5 and
            // three quarters of the height are done, so y is 0.725.
            bird.y = lerp(bird.sy, 1, 1 - (1 - q) * (1 - q));
            if (q < 1) bird.f = wings;
            else begin(bird, WindowBird::look);
            break;
        }
        case WindowBird::look:
            if (bird.t > 0.45) decide(world, bird);
            break;
        case WindowBird::hop: {
            const double q = std::min(1.0, bird.t / 0.3);
            bird.x = bird.hx + bird.hd * q;
            bird.hy = 5 * std::sin(PI * q);
            // Looking starts at 0.2 s here, so the bird decides again after about 0.25 s instead
            // of 0.45.
            if (q >= 1) begin(bird, WindowBird::look, 0.2);
            break;
        }
        case WindowBird::peck:
            // Two dips in one peck: up to 0.18 s, and again between 0.3 and 0.45 s.
            if (bird.t < 0.18 || (bird.t > 0.3 && bird.t < 0.45)) bird.f = WindowBird::pecks_now;
            if (bird.t > 0.6) begin(bird, WindowBird::look, 0.15);
            break;
        case WindowBird::out:
            bird.x = bird.ox + 0.8 * bird.dir * bird.t;
            bird.y = 1 - 1.3 * bird.t;
            bird.f = wings;
            return bird.t < 1;
    }
    return true;
}

// One visit at a time: while a bird is left, another call does nothing, not even an event.
void call_birds(DenWorld& world, PlacedThing& window) {
    if (!window.birds.empty()) return;
    const int count = world.random() < 0.45 ? 2 : 1, kind = int(ring(world.save.stats.birds, BIRDS.size()));  // whose turn it is
    world.happened.events.push_back({.type = daily::Event::Type::birds});
    for (int i = 0; i < count; i++) {
        const bool right = world.random() < 0.6;
        WindowBird bird{.kind = kind, .t = -1.1 * i, .dir = right ? -1 : 1};
        bird.x = bird.sx = right ? 1.12 : -0.12;
        bird.y = bird.sy = -0.1;
        // It lands between 0.6 and 0.88, inside the stretch that decide() keeps its hops to.
        bird.tx = 0.6 + 0.28 * world.random();
        bird.hops = 1 + int(3 * world.random());
        bird.pecks = 1 + int(3 * world.random());
        window.birds.push_back(bird);
    }
    world.sound("tweet");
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

    Cell away{sign(column + from.x - here.x), 0};
    // Sideways comes first. In the Fip's own column the ball goes up or down, and in its very cell
    // the way the Fip faces. The other two ways are across the first, so none leads back towards
    // the Fip.
    if (away.x == 0) away = from.y == here.y ? Cell{fip.dir, 0} : Cell{0, sign(from.y - here.y)};
    std::array<Cell, 3> ways = {away, away.x ? Cell{0, 1} : Cell{1, 0}, away.x ? Cell{0, -1} : Cell{-1, 0}};
    if (world.random() < 0.5) std::swap(ways[1], ways[2]);

    // Both are measured with the ball still in its old cell, to compare each trial with.
    const int reach = world.map.reach(here);
    const size_t cut_off = world.map.cut_off().size();
    for (const Cell way : ways) {
        const Cell to = from + way;
        DenItem moved = item;
        moved.x = to.x, moved.y = to.y;
        if (Cell{column + to.x, to.y} == here || can_place(room, moved, ball.ref.index) != PlaceVerdict::ok) continue;
        // The Fip goes on playing from its side: it runs after it, or along with one that rolls up or down.
        const Cell follows = way.y && here.y == from.y ? here + way : Cell{column + from.x, from.y};
        // The move is made for trial, as the map can only be measured once renewed. If the Fip
        // could reach less, more would be cut off or its own next cell isn't free, the item goes
        // back and the map is renewed again.
        const DenItem before = std::exchange(item, moved);
        world.map.renew();
        if (world.map.reach(here) < reach || world.map.cut_off().size() > cut_off || !world.map.free_in_room(follows)) {
            item = before;
            world.map.renew();
            continue;
        }
        // The placed thing holds its own copy of the item, so both must change. The offset then
        // starts the picture in the old cell: rolled one cell right, it begins CW to the left and
        // glides in.
        ball.item = item;
        ball.spring.ox -= way.x * CW;
        ball.spring.oy -= way.y * CD;
        fip.acting->rolled = follows;
        world.happened.changed = true;
        world.sound("roll");
        world.log.rolls.add({item.id, ball.ref.room, from, to});
        return true;
    }
    return false;
}

void shred(DenWorld& world, const PlacedThing& post, int away) {
    const Vec2 at = corner(world.map.column(post.ref.room) + post.item.x + footprint(post.item).w / 2.0, post.item.y + 0.5);
    const double up = 30 + 30 * world.random();
    if (world.random() < 0.7) fluff(world, at - Vec2{6. * away, up});
}

}  // namespace

void push(DenWorld& world, Push what, double k) {
    PlacedThing* thing = world.fip.doing == DenFip::Doing::uses ? world.thing(world.fip.errand.thing) : nullptr;
    if (!thing) return;
    ThingSpring& f = thing->spring;
    // Away from the Fip; `own`: as the thing itself sees it, which may hang mirrored.
    const int side = sign(world.map.middle(thing->ref).x - world.fip.at.x), away = side ? side : world.fip.dir;
    // With the Fip to its left, away is 1; a mirrored thing gets -1, which its flipped picture
    // shows as the same way. If the Fip is level with its middle, the way it faces counts.
    const double own = mirrored(thing->item) ? -away : away;
    // Kicks mostly go into speeds, so pushes in quick succession add up and the springs carry them
    // out. The caps keep values that merely fade from piling up.
    switch (what) {
        case Push::none: break;
        case Push::bob: f.bv += own * k * (140 + 60 * world.random()), f.sqv += 2.5 * k, f.e += 0.6 * k; break;
        case Push::sway: f.swv += own * k * (2 + world.random()), f.e = std::min(2.0, f.e + 0.7 * k); break;
        case Push::squash: f.sqv += 3.2 * k; break;
        case Push::flaps: f.flv += k * (9 + 3 * world.random()), f.sqv += 2.6 * k; break;
        case Push::dent: f.dn = std::min(1.2, f.dn + 0.8 * k), f.sqv += 2 * k; break;
        case Push::tilt: f.tv += 1.1 * own * k; break;
        case Push::shred:
            f.shake = std::min(1.5, f.shake + k);
            shred(world, *thing, away);
            break;
        case Push::nudge: f.ox += 9 * away * k, f.sqv += 2 * k; break;
        case Push::roll:
            // A ball with nowhere to go is only knocked aside in the picture and drifts back; its
            // cell stays.
            if (!roll(world, *thing)) f.ox += 12 * away * k, f.sqv += 2 * k;
            break;
        case Push::birds: call_birds(world, *thing); break;
        case Push::ripple:
        case Push::screen: f.e = std::min(1.5, f.e + k); break;
    }
}

void step_things(DenWorld& world, double dt) {
    for (PlacedThing& thing : world.things) {
        if (!thing.spring.at_rest()) step_spring(thing.spring, dt);
        if (!thing.birds.empty()) std::erase_if(thing.birds, [&](WindowBird& bird) { return !step_bird(world, bird, dt); });
    }
}

}  // namespace tuft::den
