// What the Fip runs into, and who hears it.
#include <algorithm>

#include "base/deterministic_math.h"
#include "base/palette.h"
#include "games/deradodo_vadavod/rules.h"

namespace tuft::deradodo_vadavod {

static constexpr double NEAR_HUMAN = 1.8;  // noise below its bed counts so much more

// ---- things that fall, swing and come to rest; nothing of it changes the run

static void fly_on(Thing& thing, double dt) {
    thing.velocity.y += GRAVITY * dt;
    thing.off += thing.velocity * dt;
    thing.turn += thing.spin * dt;
    thing.velocity.x *= 1 - 1.2 * dt;
    if (thing.spin == 0) thing.turn += (PI * std::round(thing.turn / PI) - thing.turn) * (1 - deterministic::exp(-16 * dt));  // and falls over
    if (thing.off.y <= 0 || thing.velocity.y <= 0) return;
    thing.off.y = 0;
    thing.velocity = {0.6 * thing.velocity.x, -0.3 * thing.velocity.y};
    thing.spin *= 0.5;
    if (std::abs(thing.velocity.y) < 40) thing.velocity.y = thing.spin = 0;
}

void NightRun::move_things(double dt) {
    for (Thing& thing : hall.things) {
        if (thing.flies) fly_on(thing, dt);
        if (thing.tip > 0) thing.tip = std::min(1.0, thing.tip + 3.5 * dt);
        thing.wobble = std::max(0.0, thing.wobble - 1.6 * dt);
        if (thing.kind != Thing::coats) continue;
        thing.sway.step(dt, 0, 30, 2.2);
        const bool is_brushed = fip.slinks && thing.meets(fip.back(), fip.at.x + 20);
        if (is_brushed) thing.sway.speed += 3 * deterministic::sin(9 * t) * dt;
    }
}

// ---- what it meets

void NightRun::meet_things() {
    for (Thing& thing : hall.things) {
        if (thing.x0 > fip.front() + 4 || state != State::runs) break;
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
                if (fip.on_ground && !fip.basket && !fip.slinks && thing.x0 < fip.at.x && fip.at.x < thing.x1) creak(thing, false);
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
    effects.add_word({x, fip.at.y - 70}, "!", PALETTE.rose_deep, true);
    switch (thing.kind) {
        case Thing::shoe:
        case Thing::toy:
            thing.flies = true;
            thing.velocity = {0.9 * fip.speed + visual_random_between(40, 90), -visual_random_between(260, 360)};
            thing.spin = visual_random_between(6, 11);
            if (thing.kind == Thing::toy) play_sound("squeak");
            play_sound("crash");
            return make_noise(level.crash * (thing.kind == Thing::toy ? 1.1 : 1), {thing.x, thing.top});
        case Thing::basket: {
            static constexpr Colour SOCKS[] = {PALETTE.rose, PALETTE.mint, PALETTE.lilac, PALETTE.butter};
            thing.tip = 0.001;
            for (int i = 0; i < 7; i++) {
                const Vec2 velocity = {visual_random_between(40, 220), visual_random_between(-300, -120)};
                const double turn = visual_random_between(0, 6), spin = visual_random_between(-8, 8);
                const double size = visual_random_between(5, 8), life = visual_random_between(0.9, 1.4);
                effects.add({.kind = ParticleKind::scrap, .at = {thing.x + 10, thing.top + 20}, .velocity = velocity,
                             .size = size, .colour = SOCKS[i % 4], .life = life, .full_life = 0.5, .gravity = 1400,
                             .angle = turn, .spin = spin});
            }
            play_sound("rustle");
            play_sound("crash");
            return make_noise(1.2 * level.crash, {thing.x, thing.top});
        }
        default:
            thing.sway.speed += 7;
            play_sound("rustle");
            make_noise(0.7 * level.crash, {fip.at.x + 10, thing.hem()});
    }
}

void NightRun::creak(Thing& board, bool landed) {
    board.done = true;
    board.wobble = 1;
    creaks++;
    play_sound("creak");
    effects.add_word({board.x, board.floor - 46}, "~", PALETTE.lilac_deep, true);
    make_noise(level.creak * (landed ? 1.5 : 1), {board.x, board.floor - 10});
}

// ---- who hears it

void NightRun::make_noise(double loud, Vec2 at) {
    if (state != State::runs) return;
    if (hall.near_human(at.x)) loud *= NEAR_HUMAN;
    noise = std::min(100.0, noise + loud);
    loudest = std::max(loudest, noise);
    rings.push_back({at, loud >= 20});
    human.stirs = std::max(human.stirs, 0.6);
    if (noise >= 100) wake();
}

void NightRun::wake() {
    if (phase != Phase::play || state != State::runs) return;
    set_state(State::woke);
    holds_ = tutorial = false;
    fip.wants = 0;
    play_sound("hmm");
    after(0.7, [this] { play_sound("fail"); });
}

}  // namespace tuft::deradodo_vadavod
