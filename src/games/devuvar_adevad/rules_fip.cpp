// How the Fip walks, crouches, leaps and lands.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/devuvar_adevad/rules.h"

namespace tuft::devuvar_adevad {

static constexpr double SPEED = 210;          // units a second, on foot
static constexpr double LEFT = 14, RIGHT = 386;
static constexpr double EDGE = 4;             // a platform carries paws that stand so far out
static constexpr double NEAR = 6;             // the Fip stands where it should
static constexpr double REST_SECONDS = 0.12, REST_REACH = 10;  // a finger that rests makes the Fip crouch
static constexpr double LEAVE_CROUCH = 36;    // the finger has left the Fip
static constexpr double WARNING = 0.8;        // seconds before the whisk

static bool carries(const Platform& platform, double x) { return x >= platform.x1 - EDGE && x <= platform.x2 + EDGE; }

static bool stands(Vec2 feet) {
    if (feet.y >= GROUND_Y) return true;
    return std::any_of(std::begin(PLATFORMS), std::end(PLATFORMS),
                       [&](const Platform& p) { return std::abs(p.y - feet.y) < 1 && carries(p, feet.x); });
}

void FeatherRun::move_fip(double dt) {
    fip.blink.step(dt, visual_random, 2, 4.5, 0.12);
    fip.squash -= fip.squash * (1 - deterministic::exp(-15 * dt));
    fip.turn.step(dt);
    fip.happy_left -= dt;
    fip.reach -= dt;
    if (lead.finger) lead.t += dt;
    if (fip.ride) return ride(dt);
    if (fip.carried) carry(dt);

    if (fip.on_ground) {
        if (fip.crouching()) crouch(dt);
        if (!fip.crouching()) walk(dt);
        if (!stands(fip.at)) fip.on_ground = false, fip.velocity.y = 0, fip.crouch = -1;
    }
    if (!fip.on_ground) fly(dt);
}

void FeatherRun::crouch(double dt) {
    if (!lead.finger || std::abs(lead.x - fip.at.x) > LEAVE_CROUCH) {
        fip.crouch = -1;
        return;
    }
    fip.crouch += dt;
    const Feather* feather = nearest_feather();
    if (feather && std::abs(feather->at.x - fip.at.x) > 8) fip.turn.face(feather->at.x > fip.at.x ? 1 : -1);
    if (phase != Phase::play) return;
    if (fip.crouch > level.patience) whisk();
    else if (fip.crouch > level.patience - WARNING && human.mood == Mood::play && !spring)
        human.set_mood(Mood::warn, 0.5);
}

void FeatherRun::walk(double dt) {
    const double way = lead.x - fip.at.x;
    if (phase == Phase::play && std::abs(way) > NEAR) {
        fip.turn.face(way > 0 ? 1 : -1);
        fip.at.x = std::clamp(fip.at.x + fip.turn.dir * std::min(std::abs(way), SPEED * dt), LEFT, RIGHT);
        fip.walk_phase += dt;
        fip.since_moved = 0;
        return;
    }
    fip.since_moved += dt;
    if (!lead.finger || phase != Phase::play || fip.startled || std::abs(lead.x - lead.rest_x) >= REST_REACH) {
        lead.rests = 0;
        lead.rest_x = lead.x;
        return;
    }
    if ((lead.rests += dt) <= REST_SECONDS) return;
    fip.crouch = 0;
    if (tutorial == Tutorial::hold) tutorial = Tutorial::lift;
}

void FeatherRun::fly(double dt) {
    const Vec2 before = fip.at, paws_before = fip.paws();
    fip.velocity.y += GRAVITY * dt;
    fip.at += fip.velocity * dt;
    if (fip.at.x < LEFT || fip.at.x > RIGHT) {
        fip.at.x = std::clamp(fip.at.x, LEFT, RIGHT);
        fip.velocity.x *= -0.3;
    }

    // Platforms hold only what comes from above.
    std::optional<double> ground;
    if (fip.velocity.y > 0) {
        for (const Platform& p : PLATFORMS)
            if (!ground && before.y <= p.y && p.y <= fip.at.y && carries(p, fip.at.x)) ground = p.y;
        if (!ground && fip.at.y >= GROUND_Y) ground = GROUND_Y;
    }
    if (ground) fip.at.y = *ground;
    // The last chance of a leap comes before its landing: a feather caught now makes it no miss.
    if (phase == Phase::play && !fip.carried) reach_for(paws_before, fip.paws());
    if (ground && !fip.ride) land(*ground);
}

void FeatherRun::land(double y) {
    fip.at.y = y;
    fip.velocity = {};
    fip.on_ground = true;
    fip.squash = 0.35;
    emit_dust(fip.at, 7);
    play_sound("land");
    if (!std::exchange(fip.leaping, false) || phase != Phase::play || fip.closest >= level.near_miss) return;
    misses++;
    effects.add_word(fip.at - Vec2{0, 70}, "~", "#B79BD0", true);
    play_sound("whiff");
}

void FeatherRun::leap(double power) {
    fip.velocity = {leap_aside(power), -leap_up(power)};
    if (fip.velocity.x != 0) fip.turn.face(fip.velocity.x > 0 ? 1 : -1);
    fip.on_ground = false;
    fip.leaping = true;
    fip.closest = 1e9;
    fip.crouch = -1;
    fip.squash = -0.3;
    play_sound("jump");
    emit_dust(fip.at, 6);
    if (tutorial != Tutorial::ride) tutorial = Tutorial::none;
}

// Such that the paws and the feather meet while the Fip rises, or at the top where it can't rise so far.
double FeatherRun::leap_aside(double power) const {
    const Feather* feather = nearest_feather();
    if (!feather) return 0;
    const double up = leap_up(power), higher = fip.at.y - 40 - feather->at.y;
    const double rest = up * up - 2 * GRAVITY * higher;
    const double seconds = rest > 0 ? (up - std::sqrt(rest)) / GRAVITY : up / GRAVITY;
    return std::clamp((feather->at.x - fip.at.x) / std::max(0.22, seconds), -230.0, 230.0) * level.aim_assist;
}

}  // namespace tuft::devuvar_adevad
