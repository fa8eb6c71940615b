// The Fip's hunt: what it does by itself, how it runs, leaps and swipes.
#include <utility>

#include "base/deterministic_math.h"
#include "games/diz_ize/rules.h"

namespace tuft::diz_ize {

static constexpr double PAW_AHEAD = 16;      // of its body, for a Fip of size 1
static constexpr double LEAD_SECONDS = 0.14; // a leap aims where the dot will be then
static constexpr double NEAR_ENOUGH = 0.85 * LONGEST_LEAP;

// ---- what a tap does

void DotRun::pounce_at(Vec2 point) {
    if (!hunting() || treat || fip.busy()) return;
    fip.act.reset();
    tutorial = false;

    const double to_dot = dot.free() ? distance(dot.seen(), point) : 1e9, to_twin = twin ? distance(twin->at, point) : 1e9;
    const bool for_dot = std::min(to_dot, to_twin) < level.tap_radius;
    Vec2 aim = point;
    if (for_dot && to_dot <= to_twin) {
        const Vec2 velocity = {std::clamp(dot.velocity.x, -400.0, 400.0), std::clamp(dot.velocity.y, -400.0, 400.0)};
        aim = dot.seen() + velocity * LEAD_SECONDS;
    } else if (for_dot) {
        aim = twin->at;
    }

    const Spot spot = spot_at(aim);
    wish.reset();
    if (away(spot.stand) > LONGEST_LEAP) wish = {point, for_dot};
    else leap_to(spot, true, for_dot);
}

void DotRun::leap_to(const Spot& spot, bool tried, bool for_dot, bool for_toy) {
    const bool above_here = spot.height > 0 && spot.stand.storey() == fip.at.storey();
    if (above_here && away(spot.stand) < 26) return swipe_at(spot, tried);
    Stand to = spot.stand;
    if (tried && spot.height <= 0) {
        // The paw, ahead of the body, comes down on the spot.
        const double way = to.x - fip.at.x, side = std::abs(way) > 6 ? std::copysign(1, way) : fip.turn.dir, short_of = PAW_AHEAD * fip_size(to.y);
        to.x -= side * std::min(short_of, std::abs(way) + 0.3 * short_of);
        to = kept_on(to);
    } else if (spot.height > 0) {
        // So that the raised paw is below it.
        const double way = to.x - fip.at.x;
        to.x -= std::copysign(std::min(std::abs(way), Fip::RAISED.x * fip_size(to.y)), way);
        to = kept_on(to);
    }
    const bool low = under_table(fip.at) || under_table(to);
    const double far = away(to), up = std::max(0.0, fip.feet().y - to.feet().y);
    Act leap = {.kind = Act::leap, .seconds = std::clamp(0.3 + far / 760, 0.32, 0.66) * (low ? 0.8 : 1), .tried = tried, .from = fip.at, .to = to,
                .arc = low ? 10 : 18 + 0.16 * far + 0.35 * up, .for_dot = for_dot, .for_toy = for_toy};
    if (spot.height > 0) leap.then = spot;
    fip.act = leap;
    face(to.x);
    fip.squash = -0.3;
    play_sound("pounce");
    emit_dust(fip.feet(), 5);
    if (tried && dot.lit && random() < level.dodge && dot.move.rests()) dot.dodge = 0.12;
}

void DotRun::swipe_at(const Spot& spot, bool tried) {
    const double reach = REACH * fip.size(), rise = std::max(10.0, spot.height);
    if (rise > HIGHEST + reach / 2) {
        fip.act = Act{.kind = Act::chatter, .seconds = 1.2};
        fip.until_chatter = 0;
        return;
    }
    const bool jumps = rise > reach;
    fip.act = Act{.kind = Act::swipe,
                  .seconds = jumps ? 0.66 : 0.48,
                  .tried = tried,
                  .swipe_height = std::min(rise, HIGHEST),
                  .jumps = jumps};
    face(dot.at.x);
    play_sound("swat");
    if (jumps) play_sound("pounce");
}

// ---- its step

void DotRun::move_fip(double dt) {
    fip.blink.step(dt, visual_random, 2, 4.5, 0.12);
    fip.turn.step(dt);
    fip.squash *= deterministic::exp(-14 * dt);
    fip.happy_left -= dt;
    fip.until_chatter -= dt;
    fip.since_moved += dt;
    if (fip.act) return act(dt);
    fip.height = 0;
    if (const auto wanted = errand()) run(*wanted, dt);
}

void DotRun::act(double dt) {
    Act& act = *fip.act;
    act.t += dt;
    if (act.kind == Act::leap) return fly(dt);
    if (act.kind == Act::swipe) return reach(dt);
    if (!act.in_swipe) fip.height *= deterministic::exp(-10 * dt);
    else if (dot.pinned > 0) {
        // It hangs on to the dot for a moment.
        const Vec2 way = (dot.at - fip.raised_paw()) * (1 - deterministic::exp(-20 * dt));
        fip.at = kept_on({fip.at.x + way.x, fip.at.y, fip.at.height});
        fip.height = std::max(0.0, fip.height - way.y);
    }
    if (act.kind == Act::chatter) chatter(1.1);
    if (act.kind == Act::eat && int(act.t / 0.45) != int((act.t - dt) / 0.45) && act.t < 1.8) play_sound("crunch");
    if (act.t < act.seconds || act.kind == Act::got) return;
    switch (act.kind) {
        case Act::eat: return eaten();
        case Act::caught: fip.act = Act{.kind = Act::puzzled, .seconds = 0.45}; break;
        default: fip.act.reset();
    }
}

void DotRun::fly(double dt) {
    Act& leap = *fip.act;
    if (leap.tried && leap.for_dot && !leap.then && dot.lit && dot.pinned <= 0) {
        // In the air it follows the dot a little.
        const Spot spot = spot_at(dot.seen());
        const Vec2 way = Vec2{spot.stand.x - fip.turn.dir * PAW_AHEAD * fip_size(spot.stand.y), spot.stand.y} - Vec2{leap.to.x, leap.to.y};
        const double far = way.length();
        if (spot.height <= 0 && spot.stand.storey() == leap.to.storey() && far > 0 && far < 1.2 * level.tap_radius) {
            const Vec2 step = way * (std::min(far, 240 * level.aim_assist * dt) / far);
            leap.to = kept_on({leap.to.x + step.x, leap.to.y + step.y, leap.to.height});
        }
    }
    const double p = leap.progress(), q = smoothstep(0.85 * p + 0.15 * p * p);
    fip.at = {lerp(leap.from.x, leap.to.x, q),
              lerp(leap.from.y, leap.to.y, q),
              lerp(leap.from.height, leap.to.height, q)};
    fip.height = leap.arc * deterministic::sin(PI * p);
    if (std::abs(leap.to.x - leap.from.x) > 4) face(leap.to.x);
    if (p >= 1) land();
}

void DotRun::land() {
    const Act leap = *std::exchange(fip.act, {});
    fip.at = leap.to;
    fip.height = 0;
    fip.squash = 0.4;
    play_sound("land");
    emit_dust(fip.feet(), 6);
    if (leap.for_toy) return got_toy();
    if (leap.then) {
        const Spot now = spot_at(dot.seen());
        const bool still_above = now.height > 0 && std::abs(dot.seen().x - fip.at.x) < 60;
        return swipe_at(still_above ? now : *leap.then, leap.tried);
    }
    if (leap.tried && !catches(fip.paw(), level.catch_radius)) missed(fip.paw());
}

void DotRun::reach(double dt) {
    Act& swipe = *fip.act;
    const double p = swipe.progress(), size = fip.size();
    fip.height = std::max(0.0, swipe.swipe_height + Fip::RAISED.y * size) * deterministic::sin(PI * p);
    if (const double aside = dot.at.x - fip.raised_paw().x; dot.lit && std::abs(aside) < 70) {
        fip.at.x += std::clamp(aside, -120 * dt, 120 * dt);
        fip.at = kept_on(fip.at);
    }
    const Vec2 paw = fip.raised_paw();
    if (swipe.tried && p > 0.25 && p < 0.75 && catches(paw, 1.05 * level.catch_radius, true)) return;
    if (p < 1) return;
    const bool tried = swipe.tried;
    fip.act.reset();
    fip.height = 0;
    fip.squash = 0.3;
    play_sound("land");
    if (tried) missed(paw);
}

void DotRun::chatter(double every) {
    if (fip.until_chatter > 0) return;
    fip.until_chatter = every;
    play_sound("chatter");
}

void DotRun::face(double x) {
    if (x != fip.at.x) fip.turn.face(x > fip.at.x ? 1 : -1);
}

// ---- where it goes by itself

std::optional<DotRun::Errand> DotRun::errand() {
    if (treat && treat->landed && !treat->eaten) return Errand{on_floor(treat->to), 150, Gait::walks};
    if (toy && toy->landed && !toy->leapt_for) return Errand{on_floor(toy->to), 260, Gait::runs};
    if (hunting() && lead.is_steering) return Errand{spot_at(lead.at).stand, 260, Gait::runs};
    if (hunting() && wish) {
        if (wish->for_dot && dot.free()) wish->at = dot.seen();
        return Errand{spot_at(wish->at).stand, 280, Gait::runs};
    }
    if (hunting() && dot.free()) return watch_dot();
    fip.gait = Gait::watches;
    return {};
}

// Left alone it stalks the dot, wiggles before it, and chatters at one that is out of reach.
std::optional<DotRun::Errand> DotRun::watch_dot() {
    const Spot spot = spot_at(dot.seen());
    const bool same_storey = spot.stand.storey() == fip.at.storey();
    const double near = fip.gait == Gait::wiggles ? 125 : 88;  // it doesn't get up for every little move
    if (same_storey && spot.height <= 0 && away(spot.stand) > near) return Errand{spot.stand, 72, Gait::stalks};
    if (std::abs(dot.at.x - fip.at.x) > 6) face(dot.at.x);
    const bool too_high = same_storey && spot.height > HIGHEST + REACH * fip.size() / 2 && std::abs(spot.stand.x - fip.at.x) < 120;
    fip.gait = too_high ? Gait::chatters : same_storey && spot.height <= 0 ? Gait::wiggles : Gait::watches;
    if (too_high) chatter(1.3);
    return {};
}

void DotRun::run(const Errand& errand, double dt) {
    fip.gait = errand.gait;
    const Stand& to = errand.to;
    const double far = away(to);
    if (wish && far <= NEAR_ENOUGH) {
        pounce_at(wish->at);
        if (!wish) return;  // else the dot runs away faster than a leap: after it
    }
    if (toy && toy->landed && far < LONGEST_LEAP) {
        toy->leapt_for = true;
        return leap_to({.stand = to}, false, false, true);
    }
    if (to.storey() == fip.at.storey()) return walk(to, errand.speed, dt);
    if (far < 0.9 * LONGEST_LEAP && !wish) return leap_to({.stand = to}, false);
    if (fip.at.height > 0) {
        // Down, part of the way.
        const double k = 0.75 * LONGEST_LEAP / far;
        return leap_to({.stand = on_floor({lerp(fip.at.x, to.x, k), std::max(530.0, lerp(fip.at.y, to.y, k))})}, false);
    }
    walk(on_floor({to.x, std::max(to.y, 520.0)}), errand.speed, dt);
}

void DotRun::walk(const Stand& to, double speed, double dt) {
    const Vec2 way = Vec2{to.x, to.y} - Vec2{fip.at.x, fip.at.y};
    const double far = way.length();
    if (far < 4) return;
    const Vec2 step = way * (std::min(far, speed * dt) / far);
    if (std::abs(way.x) > 3) face(to.x);
    fip.at = kept_on({fip.at.x + step.x, fip.at.y + step.y, fip.at.height});
    fip.since_moved = 0;
    fip.walk_phase += dt * speed / 140;
    if (speed > 200 && random() < 3 * dt) emit_dust(fip.feet(), 1);
}

}  // namespace tuft::diz_ize
