// What the Fip runs into, and who hears it.
#include <algorithm>

#include "base/fixed_math.h"
#include "base/palette.h"
#include "games/deradodo_vadavod/rules.h"

namespace tuft::deradodo_vadavod {

static constexpr double NEAR_HUMAN = 1.8;  // noise below its bed counts so much more

// ---- things that fall, swing and come to rest; nothing of it changes the run

static void fly_on(Thing& thing, double dt) {
    thing.v.y += GRAVITY * dt;
    thing.off += thing.v * dt;
    thing.turn += thing.spin * dt;
    thing.v.x *= 1 - 1.2 * dt;
    if (thing.spin == 0) thing.turn += (PI * std::round(thing.turn / PI) - thing.turn) * (1 - fixed::exp(-16 * dt));  // and falls over
    if (thing.off.y <= 0 || thing.v.y <= 0) return;
    thing.off.y = 0;
    thing.v = {0.6 * thing.v.x, -0.3 * thing.v.y};
    thing.spin *= 0.5;
    if (std::abs(thing.v.y) < 40) thing.v.y = thing.spin = 0;
}

void NightRun::move_things(double dt) {
    for (Thing& thing : hall.things) {
        if (thing.flies) fly_on(thing, dt);
        if (thing.tip > 0) thing.tip = std::min(1.0, thing.tip + 3.5 * dt);
        thing.wobble = std::max(0.0, thing.wobble - 1.6 * dt);
        if (thing.kind != Thing::coats) continue;
        thing.sway.step(dt, 0, 30, 2.2);
        if (fip.slinks && thing.meets(fip.back(), fip.at.x + 20)) thing.sway.v += 3 * fixed::sin(9 * t) * dt;
    }
}

// ---- what it meets

void NightRun::meet_things() {
    for (Thing& thing : hall.things) {
        if (thing.x0 > fip.front() + 4 || moment != Moment::runs) break;
        if (thing.done || thing.x1 < fip.back() - 4) continue;
        const auto touches = [&](double aside, double above) { return thing.meets(fip.back() + aside, fip.front() - aside) && fip.at.y > thing.top + above; };
        switch (thing.kind) {
            case Thing::shoe:
            case Thing::toy:
                if (touches(3, 4)) knock(thing);
                break;
            case Thing::basket:
                if (&thing != fip.basket && touches(4, 8)) knock(thing);
                break;
            case Thing::coats:
                if (thing.meets(fip.back(), fip.front() - 6) && fip.top() < thing.hem() - 2) knock(thing);
                break;
            case Thing::board:
                if (fip.on_floor && !fip.basket && !fip.slinks && thing.x0 < fip.at.x && fip.at.x < thing.x1) creak(thing, false);
                break;
        }
    }
}

void NightRun::knock(Thing& thing) {
    thing.done = true;
    crashes++;
    shake = 4;
    fip.stumbles = thing.kind == Thing::coats ? 0.3 : 0.45;
    fip.squash = 0.3;
    const double x = thing.kind == Thing::coats ? thing.x0 - 24 : fip.at.x + 10;  // coats hang in front of the Fip, and of what it says
    effects.say({x, fip.at.y - 70}, "!", STYLE_D.roseDeep, true);
    switch (thing.kind) {
        case Thing::shoe:
        case Thing::toy:
            thing.flies = true;
            thing.v = {0.9 * fip.speed + jitter(40, 90), -jitter(260, 360)};
            thing.spin = jitter(6, 11);
            if (thing.kind == Thing::toy) sound("squeak");
            sound("crash");
            return make_noise(level.crash * (thing.kind == Thing::toy ? 1.1 : 1), {thing.x, thing.top});
        case Thing::basket: {
            static constexpr Colour SOCKS[] = {STYLE_D.rose, STYLE_D.mint, STYLE_D.lilac, STYLE_D.butter};
            thing.tip = 0.001;
            for (int i = 0; i < 7; i++) {
                const Vec2 v = {jitter(40, 220), jitter(-300, -120)};
                const double turn = jitter(0, 6), spin = jitter(-8, 8);
                effects.add({.kind = Speck::bit, .at = {thing.x + 10, thing.top + 20}, .v = v, .size = jitter(5, 8), .colour = SOCKS[i % 4],
                             .life = jitter(0.9, 1.4), .full = 0.5, .gravity = 1400, .turn = turn, .spin = spin});
            }
            sound("rustle");
            sound("crash");
            return make_noise(1.2 * level.crash, {thing.x, thing.top});
        }
        default:
            thing.sway.v += 7;
            sound("rustle");
            make_noise(0.7 * level.crash, {fip.at.x + 10, thing.hem()});
    }
}

void NightRun::creak(Thing& board, bool landed) {
    board.done = true;
    board.wobble = 1;
    creaks++;
    sound("creak");
    effects.say({board.x, board.floor - 46}, "~", STYLE_D.lilacDeep, true);
    make_noise(level.creak * (landed ? 1.5 : 1), {board.x, board.floor - 10});
}

// ---- who hears it

void NightRun::make_noise(double loud, Vec2 at) {
    if (moment != Moment::runs) return;
    if (hall.near_human(at.x)) loud *= NEAR_HUMAN;
    noise = std::min(100.0, noise + loud);
    loudest = std::max(loudest, noise);
    rings.push_back({at, loud >= 20});
    human.stirs = std::max(human.stirs, 0.6);
    if (noise >= 100) wake();
}

void NightRun::wake() {
    if (phase != Phase::play || moment != Moment::runs) return;
    enter(Moment::woke);
    holds_ = teaches = false;
    fip.wants = 0;
    sound("hmm");
    after(0.7, [this] { sound("fail"); });
}

}  // namespace tuft::deradodo_vadavod
