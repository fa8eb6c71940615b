// Moves the Fip and the ball of yarn. During play, the Fip bats at a loose end of yarn. After a win, it catches the
// ball.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/yarn_tangle/rules.h"

namespace tuft::yarn_tangle {

static constexpr double BALL_REST_X = 272;  // x at which the ball comes to rest

// ---- during play

void YarnRun::set_fip_state(Fip::State state) {
    fip.state = state;
    fip.seconds_in_state = 0;
}

void YarnRun::update_fip(double dt) {
    fip.seconds_in_state += dt;

    // The Fip watches the knot that moves.
    int watched_knot = held_knot();
    if (!drag_ && hint) watched_knot = hint->move.knot;
    if (watched_knot == NO_KNOT) {
        fip.gaze = -0.4;
    } else {
        const double knot_x = knot_positions[size_t(watched_knot)].x;
        fip.gaze = std::clamp((knot_x - fip.x) / 140 * fip.turn.dir, -1.0, 1.0);
    }

    switch (fip.state) {
        case Fip::sits:
            fip.until_bat -= dt;
            if (fip.until_bat > 0 || drag_) break;
            set_fip_state(Fip::bats);
            fip.until_bat = random_between(2.6, 4.6);
            break;
        case Fip::bats: {
            const double previous_seconds = fip.seconds_in_state - dt;
            const bool hits_now =
                fip.seconds_in_state > Fip::BAT_HITS_AFTER && previous_seconds <= Fip::BAT_HITS_AFTER;
            if (hits_now) {
                since_bat = 0;
                play_sound("swat");
            }
            if (fip.seconds_in_state > 0.5) set_fip_state(Fip::sits);
            break;
        }
        default:
            if (fip.seconds_in_state > 0.9) set_fip_state(Fip::sits);
    }
}

// ---- the closing scene: the yarn winds itself up into a ball, which drops, and the Fip catches it

void YarnRun::update_ending(double dt) {
    update_strands(dt);
    if (ending->quit) return;
    fip.seconds_in_state += dt;
    if (reaches_moment(WIND_UP_SECONDS)) ball = Ball{.at = board.centre()};
    if (ball && fip.state != Fip::hugs) update_ball(dt);
    update_fip_in_ending(dt);
    if (reaches_moment(3.1)) play_ending_sound("win");
}

void YarnRun::update_fip_in_ending(double dt) {
    switch (fip.state) {
        case Fip::sits:
        case Fip::bats:
        case Fip::hints:
            if (since_end < 1.9) break;
            set_fip_state(Fip::turns);
            fip.turn.face(1);
            break;
        case Fip::turns:
            if (fip.seconds_in_state > 0.3) set_fip_state(Fip::crouches);
            break;
        case Fip::crouches:
            if (fip.seconds_in_state < 0.45) break;
            set_fip_state(Fip::leaps);
            fip.leap_from = fip.x;
            fip.x = ball->at.x - 28;
            play_sound("pounce");
            break;
        case Fip::leaps:
            if (fip.seconds_in_state >= Fip::LEAP_SECONDS) catch_ball();
            break;
        case Fip::hugs: {
            constexpr double HEARTS_PER_SECOND = 3;
            const bool shows_heart = random() < HEARTS_PER_SECOND * dt;
            if (shows_heart) emit_heart({fip.x + random_between(-10, 20), ground_y() - 70});
            break;
        }
    }
}

// Makes the ball fall, bounce, and roll to the place where it comes to rest.
void YarnRun::update_ball(double dt) {
    const double lowest_y = ground_y() - 22;
    ball->age += dt;
    ball->at.x += (BALL_REST_X - ball->at.x) * (1 - deterministic::exp(-3 * dt));
    ball->fall_speed += 1300 * dt;
    ball->at.y += ball->fall_speed * dt;
    const bool is_rolling = ball->at.x < BALL_REST_X - 2;
    ball->angle += dt * (is_rolling ? -6 : -2);
    ball->squash = std::max(0.0, ball->squash - 4 * dt);
    if (ball->at.y <= lowest_y) return;

    ball->at.y = lowest_y;
    if (ball->fall_speed > 120) {
        bounce_ball();
    } else {
        ball->fall_speed = 0;
    }
}

void YarnRun::bounce_ball() {
    ball->fall_speed *= -0.42;
    ball->squash = 0.35;
    play_sound("land");
    ball->bounces++;
    if (ball->bounces == 1) play_sound("roll");
}

void YarnRun::catch_ball() {
    set_fip_state(Fip::hugs);
    fip.squash.value = 0.5;
    play_sound("land");
    play_sound("brrrt_late");
    for (int i = 0; i < 4; i++) emit_heart({fip.x + 10, ground_y() - 60});
    emit_fluff(ball->at, YARN_COLOURS[0]);
}

// ---- effects

// Adds bits of wool that float away in all directions.
void YarnRun::emit_fluff(Vec2 at, Colour colour) {
    for (int i = 0; i < 5; i++) {
        const double angle = random_between(0, TAU);
        const Vec2 velocity = {deterministic::cos(angle) * random_between(20, 60),
                               deterministic::sin(angle) * random_between(20, 60) - 20};
        effects.add({.at = at,
                     .velocity = velocity,
                     .size = random_between(2, 3.4),
                     .colour = colour,
                     .life = random_between(0.4, 0.7),
                     .fade_seconds = 0.7,
                     .gravity = 60,
                     .drag = 2.4});
    }
}

// Adds a ring of stars around a knot that is free.
void YarnRun::emit_sparks(Vec2 at) {
    constexpr int COUNT = 6;
    for (int i = 0; i < COUNT; i++) {
        const double angle = i * TAU / COUNT + random_between(0, 0.5);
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
