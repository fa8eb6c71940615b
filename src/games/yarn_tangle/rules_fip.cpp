// The Fip below the blanket: it bats at a loose end while the player thinks, and pounces on the ball when all is free.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/yarn_tangle/rules.h"

namespace tuft::yarn_tangle {

static constexpr double BALL_X = 272;  // where the ball comes to rest

void YarnRun::set_fip_state(Fip::State state) {
    fip.state = state;
    fip.state_t = 0;
}

void YarnRun::sit(double dt) {
    fip.state_t += dt;
    const int watched = drag_ ? drag_->knot : hint ? hint->move.knot : -1;
    fip.gaze = watched < 0 ? -0.4 : std::clamp((places[size_t(watched)].x - fip.x) / 140 * fip.turn.dir, -1.0, 1.0);
    switch (fip.state) {
        case Fip::sits:
            if ((fip.until_bat -= dt) > 0 || drag_) break;
            set_fip_state(Fip::bats);
            fip.until_bat = random_between(2.6, 4.6);
            break;
        case Fip::bats:
            if (fip.state_t > Fip::HIT && fip.state_t - dt <= Fip::HIT) {
                batted = 0;
                play_sound("swat");
            }
            if (fip.state_t > 0.5) set_fip_state(Fip::sits);
            break;
        default:
            if (fip.state_t > 0.9) set_fip_state(Fip::sits);
    }
}

// ---- the end: the ball rolls up, drops, and is caught

void YarnRun::update_ending(double dt) {
    swing(dt);
    if (ending->quit) return;
    fip.state_t += dt;
    if (reaches_moment(ROLL_SECONDS)) ball = Ball{.at = board.centre()};
    if (ball && fip.state != Fip::hugs) roll(dt);
    switch (fip.state) {
        case Fip::turns:
            if (fip.state_t > 0.3) set_fip_state(Fip::crouches);
            break;
        case Fip::crouches:
            if (fip.state_t < 0.45) break;
            set_fip_state(Fip::leaps);
            fip.leap_from = fip.x;
            fip.x = ball->at.x - 28;
            play_sound("pounce");
            break;
        case Fip::leaps:
            if (fip.state_t >= Fip::LEAP_SECONDS) catch_ball();
            break;
        case Fip::hugs:
            if (random() < 3 * dt) emit_heart({fip.x + random_between(-10, 20), ground() - 70});
            break;
        default:
            if (end_t < 1.9) break;
            set_fip_state(Fip::turns);
            fip.turn.face(1);
    }
    if (reaches_moment(3.1)) play_ending_sound("win");
}

void YarnRun::roll(double dt) {
    const double lowest = ground() - 22;
    ball->age += dt;
    ball->at.x += (BALL_X - ball->at.x) * (1 - deterministic::exp(-3 * dt));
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
    play_sound("land");
    if (++ball->bounces == 1) play_sound("roll");
}

void YarnRun::catch_ball() {
    set_fip_state(Fip::hugs);
    fip.squash.value = 0.5;
    play_sound("land");
    play_sound("brrrt_late");
    for (int i = 0; i < 4; i++) emit_heart({fip.x + 10, ground() - 60});
    emit_fluff(ball->at, YARN[0]);
}

// ---- what flies about

void YarnRun::emit_fluff(Vec2 at, Colour colour) {
    for (int i = 0; i < 5; i++) {
        const double angle = random_between(0, TAU);
        const Vec2 v = {deterministic::cos(angle) * random_between(20, 60),
                        deterministic::sin(angle) * random_between(20, 60) - 20};
        effects.add({.at = at,
                     .velocity = v,
                     .size = random_between(2, 3.4),
                     .colour = colour,
                     .life = random_between(0.4, 0.7),
                     .full_life = 0.7,
                     .gravity = 60,
                     .drag = 2.4});
    }
}

void YarnRun::emit_sparks(Vec2 at) {
    for (int i = 0; i < 6; i++) {
        const double angle = i * TAU / 6 + random_between(0, 0.5);
        effects.add({.kind = ParticleKind::star,
                     .at = at,
                     .velocity = {deterministic::cos(angle) * 80, deterministic::sin(angle) * 80},
                     .size = 4,
                     .colour = "#FFD97A",
                     .life = 0.7,
                     .gravity = 30,
                     .drag = 2.4});
    }
}

}  // namespace tuft::yarn_tangle
