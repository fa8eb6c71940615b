// What the human does with the wand, and how things swing from it.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/devuvar_adevad/rules.h"

namespace tuft::devuvar_adevad {

static constexpr double DIP = 1.9, FAKE = 1.2, HIDE = 2.8;  // seconds
static constexpr double WIDEST = 2.3;                       // radians
static constexpr double HARDEST_PULL = 2500;

void FeatherRun::blow(double dt) {
    wind_t_ += dt;
    wind = level.draught * (0.7 * deterministic::sin(0.8 * wind_t_) + 0.3 * deterministic::sin(2.1 * wind_t_ + 1) + 0.15 * deterministic::sin(6 * wind_t_));
}

void FeatherRun::wave(double dt) {
    Move& move = wand.move;
    move.t += dt;
    if (move.t >= move.seconds && !(move.kind == Move::ride && fip.ride)) next_move();
    wand.aim = aim();
    move_tip(dt);
    if (!std::isfinite(wand.tip.x + wand.tip.y)) {  // whatever happened: the toy hangs still, and play goes on
        wand.tip = level.tip;
        wand.velocity = wand.pull = {};
        for (Feather& feather : feathers) feather.phi = feather.w = 0;
        if (bell) bell->phi = bell->w = 0;
    }
    for (Feather& feather : feathers) {
        feather.glow = std::max(0.0, feather.glow - 2 * dt);
        if (feather.held) continue;
        swing(feather, dt, 1);
        place(feather, dt, 2.5 + 0.01 * std::abs(wind));
    }
    if (!bell) return;
    swing(*bell, dt, 0.3);
    place(*bell, dt, 0);
    bell->rest -= dt;
    bell->ring = std::max(0.0, bell->ring - 1.2 * dt);
}

// ---- moves

void FeatherRun::start_move(Move::Kind kind, double seconds) { wand.move = {.kind = kind, .seconds = seconds, .centre = wand.move.centre}; }

void FeatherRun::hold_still() { wand.move = {.seconds = 1e9, .centre = level.tip.x}; }

void FeatherRun::next_move() {
    Move::Kind next = Move::sway;
    if (random() < level.hide && !spring) next = Move::hide;
    else if (random() < level.fake) next = Move::fake;
    else if (random() < level.dip) next = Move::dip;
    if (next == wand.move.kind) next = Move::sway;  // no trick twice in a row

    switch (next) {
        case Move::hide: return start_move(next, HIDE);
        case Move::fake: return start_move(next, FAKE);
        case Move::dip: return start_move(next, DIP);
        default:
            start_move(Move::sway, random_between(3, 5));
            wand.move.centre = level.tip.x + random_between(-level.spread, level.spread);
    }
}

WandAim FeatherRun::aim() {
    Move& move = wand.move;
    const double t = move.t, y = level.tip.y;
    // The hand gives way a little to the swing.
    const double x = move.centre - 6 * std::clamp(feathers[0].w, -2.0, 2.0);
    switch (move.kind) {
        case Move::sway: break;
        case Move::dip: {
            const double down = smoothstep(t / 0.35) - smoothstep((t - 1.3) / 0.5);
            return {.at = {x, y + down * std::max(30.0, 545 - y - level.len)}, .chase = 9};
        }
        case Move::fake:
            if (t < 0.22) return {.at = {x, y + 45 * smoothstep(t / 0.22)}, .chase = 14};
            if (t < 0.8) return {.at = {x, y - 80}, .string = 0.55, .chase = 14, .out_of_reach = true};
            return {.at = {x, y}, .chase = 6};
        case Move::whisk: return {.at = {300, 300}, .string = 0.35, .chase = 10, .out_of_reach = true};
        case Move::reel: return {.at = {std::min(move.centre + 40, 280.0), y - 40}, .string = 0.55, .chase = 6, .out_of_reach = t < 0.6};
        case Move::ride: return {.at = {move.centre, y - 30}, .string = 0.9, .chase = 4};
        case Move::hide:
            if (t < 0.7) return {.at = {362, 500}, .string = 0.3, .chase = 6, .hidden = true, .out_of_reach = true};
            if (t < 2) {
                const double peek = t > 0.8 && t < 1.6 ? 80 * deterministic::sin(PI * (t - 0.8) / 0.8) : 0;
                return {.at = {380, 505 - peek}, .string = 0.3, .chase = 8, .hidden = true, .out_of_reach = true};
            }
            if (!std::exchange(move.popped, true)) move.centre = random_between(120, 230);
            return {.at = {move.centre, y}, .chase = 11, .hidden = t < 2.15, .out_of_reach = t < 2.3};
    }
    return {.at = {x, y}};
}

// ---- motion

void FeatherRun::move_tip(double dt) {
    const Vec2 before = wand.velocity;
    if (spring) {
        if ((until_kick_ -= dt) <= 0) {
            until_kick_ = random_between(2.2, 4);
            wand.velocity += Vec2{random_between(-260, 260), random_between(-320, -120)};
            play_sound("boing");
        }
        const Vec2 away = wand.aim.at - wand.tip;
        wand.velocity += Vec2{60 * away.x - 3.2 * wand.velocity.x, 70 * away.y - 3.2 * wand.velocity.y} * dt;
        wand.tip += wand.velocity * dt;
    } else {
        const Vec2 way = (wand.aim.at - wand.tip) * (1 - deterministic::exp(-wand.aim.chase * dt));
        wand.tip += way;
        wand.velocity = {way.x / dt, way.y / dt};
    }
    const auto pull = [dt](double from, double to) { return std::clamp((to - from) / dt, -HARDEST_PULL, HARDEST_PULL); };
    wand.pull = {pull(before.x, wand.velocity.x), pull(before.y, wand.velocity.y)};
}

// A pendulum on a moving hand. It keeps up its own swing, whatever the hand and the wind do to it.
void FeatherRun::swing(Hanging& thing, double dt, double wind_share) {
    thing.now += (thing.len * wand.aim.string - thing.now) * (1 - deterministic::exp(-5 * dt));
    const double l = thing.now, s = deterministic::sin(thing.phi), co = deterministic::cos(thing.phi);
    const double energy = 0.5 * thing.w * thing.w + pull_ / l * (1 - co);
    const double amp = deterministic::acos(std::clamp(1 - energy * l / pull_, -1.0, 1.0));
    const double force = -pull_ * s - wand.pull.x * co + wand.pull.y * s + wind_share * wind * co;
    double will = 3 * (thing.amp - amp);
    // A swing that is too wide is braked while it rises. Falling, it must not be held up in the air.
    if (thing.phi * thing.w <= 0) will = std::max(will, -0.5 * pull_ / l * std::abs(s));
    thing.w += (force / l + (thing.w < 0 ? -will : will) - 0.35 * thing.w) * dt;
    thing.phi = std::clamp(thing.phi + thing.w * dt, -WIDEST, WIDEST);
    if (!std::isfinite(thing.phi + thing.w)) thing.phi = thing.w = 0;
}

void FeatherRun::place(Hanging& thing, double dt, double flutter) {
    const Vec2 before = thing.at;
    const Vec2 flutters = {flutter * deterministic::sin(11 * t + thing.seed),
                           0.6 * flutter * deterministic::sin(8.3 * t + 2 * thing.seed)};
    const Vec2 from_tip = {thing.now * deterministic::sin(thing.phi) + flutters.x,
                           thing.now * deterministic::cos(thing.phi) + flutters.y};
    thing.at = wand.tip + from_tip;
    if (dt > 0) thing.velocity = {(thing.at.x - before.x) / dt, (thing.at.y - before.y) / dt};
}

// Takes string and angle from where the thing is, after something else has moved it.
void FeatherRun::measure(Hanging& thing, double shortest) {
    const Vec2 from_tip = thing.at - wand.tip;
    thing.now = std::max(shortest, deterministic::hypot(from_tip.x, from_tip.y));
    thing.phi = deterministic::atan2(from_tip.x, from_tip.y);
}

void FeatherRun::whisk() {
    fip.crouch = -1;
    fip.startled = true;
    human.set_mood(Mood::warn, 1.4);
    if (spring) {
        wand.velocity += Vec2{random_between(-200, 200), -520};
        play_sound("boing_big");
    } else {
        start_move(Move::whisk, 1.8);
    }
    play_sound("swat");
}

}  // namespace tuft::devuvar_adevad
