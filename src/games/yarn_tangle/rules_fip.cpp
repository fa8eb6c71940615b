// The Fip below the blanket: it bats at a loose end while the player thinks, and pounces on the ball when all is free.
#include <algorithm>

#include "base/fixed_math.h"
#include "games/yarn_tangle/rules.h"

namespace tuft::yarn_tangle {

static constexpr double BALL_X = 272;  // where the ball comes to rest

void YarnRun::become(YarnFip::State state) {
    fip.state = state;
    fip.t = 0;
}

void YarnRun::sit(double dt) {
    fip.t += dt;
    const int watched = drag_ ? drag_->knot : hint ? hint->move.knot : -1;
    fip.look = watched < 0 ? -0.4 : std::clamp((places[size_t(watched)].x - fip.x) / 140 * fip.turn.dir, -1.0, 1.0);
    switch (fip.state) {
        case YarnFip::sits:
            if ((fip.next_bat -= dt) > 0 || drag_) break;
            become(YarnFip::bats);
            fip.next_bat = rnd(2.6, 4.6);
            break;
        case YarnFip::bats:
            if (fip.t > YarnFip::HIT && fip.t - dt <= YarnFip::HIT) {
                batted = 0;
                sound("swat");
            }
            if (fip.t > 0.5) become(YarnFip::sits);
            break;
        default:
            if (fip.t > 0.9) become(YarnFip::sits);
    }
}

// ---- the end: the ball rolls up, drops, and is caught

void YarnRun::closing(double dt) {
    swing(dt);
    if (ending->quit) return;
    fip.t += dt;
    if (comes(ROLL_SECONDS)) ball = Ball{.at = board.centre()};
    if (ball && fip.state != YarnFip::hugs) roll(dt);
    switch (fip.state) {
        case YarnFip::turns:
            if (fip.t > 0.3) become(YarnFip::crouches);
            break;
        case YarnFip::crouches:
            if (fip.t < 0.45) break;
            become(YarnFip::leaps);
            fip.leap_from = fip.x;
            fip.x = ball->at.x - 28;
            sound("pounce");
            break;
        case YarnFip::leaps:
            if (fip.t >= YarnFip::LEAP_SECONDS) catch_ball();
            break;
        case YarnFip::hugs:
            if (random() < 3 * dt) heart({fip.x + rnd(-10, 20), ground() - 70});
            break;
        default:
            if (end_t < 1.9) break;
            become(YarnFip::turns);
            fip.turn.face(1);
    }
    if (comes(3.1)) sound_ending("win");
}

void YarnRun::roll(double dt) {
    const double lowest = ground() - 22;
    ball->age += dt;
    ball->at.x += (BALL_X - ball->at.x) * (1 - fixed::exp(-3 * dt));
    ball->fall += 1300 * dt;
    ball->at.y += ball->fall * dt;
    ball->spin += dt * (ball->at.x < BALL_X - 2 ? -6 : -2);
    ball->squash = std::max(0.0, ball->squash - 4 * dt);
    if (ball->at.y <= lowest) return;
    ball->at.y = lowest;
    if (ball->fall <= 120) {
        ball->fall = 0;
        return;
    }
    ball->fall *= -0.42;
    ball->squash = 0.35;
    sound("land");
    if (++ball->bounces == 1) sound("roll");
}

void YarnRun::catch_ball() {
    become(YarnFip::hugs);
    fip.squash.at = 0.5;
    sound("land");
    sound("brrrt_late");
    for (int i = 0; i < 4; i++) heart({fip.x + 10, ground() - 60});
    fluff(ball->at, YARN[0]);
}

// ---- what flies about

void YarnRun::fluff(Vec2 at, Colour colour) {
    for (int i = 0; i < 5; i++) {
        const double angle = rnd(0, TAU);
        const Vec2 v = {fixed::cos(angle) * rnd(20, 60), fixed::sin(angle) * rnd(20, 60) - 20};
        effects.add({.at = at, .v = v, .size = rnd(2, 3.4), .colour = colour, .life = rnd(0.4, 0.7), .full = 0.7, .gravity = 60, .drag = 2.4});
    }
}

void YarnRun::sparks(Vec2 at) {
    for (int i = 0; i < 6; i++) {
        const double angle = i * TAU / 6 + rnd(0, 0.5);
        effects.add({.kind = Speck::star, .at = at, .v = {fixed::cos(angle) * 80, fixed::sin(angle) * 80}, .size = 4, .colour = "#FFD97A", .life = 0.7,
                     .gravity = 30, .drag = 2.4});
    }
}

}  // namespace tuft::yarn_tangle
