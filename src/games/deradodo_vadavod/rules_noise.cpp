// The obstacles in the hall, the noise that they make, and the human who hears it.
#include <algorithm>

#include "base/deterministic_math.h"
#include "base/palette.h"
#include "games/deradodo_vadavod/rules.h"

namespace tuft::deradodo_vadavod {

static constexpr double NEAR_HUMAN_FACTOR = 1.8;  // how much more a noise counts if it is made below the human's bed

// ---- animation; it doesn't affect play ----

// Moves a shoe or toy that was kicked away. It bounces and comes to rest on the floor.
static void move_kicked_thing(Thing& thing, double dt) {
    thing.velocity.y += GRAVITY * dt;
    thing.offset += thing.velocity * dt;
    thing.angle += thing.spin * dt;
    thing.velocity.x *= 1 - 1.2 * dt;
    if (thing.spin == 0) {  // turn the thing until it lies flat, either upright or upside down
        const double nearest_flat_angle = PI * std::round(thing.angle / PI);
        thing.angle += (nearest_flat_angle - thing.angle) * (1 - deterministic::exp(-16 * dt));
    }
    const bool hits_floor = thing.offset.y > 0 && thing.velocity.y > 0;
    if (!hits_floor) return;
    thing.offset.y = 0;
    thing.velocity = {0.6 * thing.velocity.x, -0.3 * thing.velocity.y};
    thing.spin *= 0.5;
    if (std::abs(thing.velocity.y) < 40) thing.velocity.y = thing.spin = 0;
}

void NightRun::animate_things(double dt) {
    for (Thing& thing : hall.things) {
        if (thing.was_kicked) move_kicked_thing(thing, dt);
        if (thing.tip_progress > 0) thing.tip_progress = std::min(1.0, thing.tip_progress + 3.5 * dt);
        thing.wobble = std::max(0.0, thing.wobble - 1.6 * dt);
        if (thing.kind != Thing::coats) continue;
        thing.sway.step(dt, 0, 30, 2.2);
        const bool is_brushed = fip.is_slinking && thing.overlaps(fip.back(), fip.at.x + 20);
        if (is_brushed) thing.sway.speed += 3 * deterministic::sin(9 * t) * dt;
    }
}

// ---- obstacles ----

void NightRun::hit_things() {
    for (Thing& thing : hall.things) {
        const bool is_ahead = thing.x0 > fip.front() + 4, is_passed = thing.x1 < fip.back() - 4;
        const bool has_woken_human = state != State::running;  // the Fip did so by hitting the thing before this one
        if (is_ahead || has_woken_human) return;               // if this thing is ahead, so are all following ones
        if (thing.was_hit || is_passed || !hits(thing)) continue;
        if (thing.kind == Thing::board) make_creak(thing, false);
        else stumble_over(thing);
    }
}

// Returns whether the Fip touches the thing in a way that makes noise.
bool NightRun::hits(const Thing& thing) const {
    // The Fip may touch the outermost units of a thing without knocking it over.
    const auto bumps_into = [&](double side_tolerance, double top_tolerance) {
        return thing.overlaps(fip.back() + side_tolerance, fip.front() - side_tolerance) &&
               fip.at.y > thing.top + top_tolerance;
    };
    switch (thing.kind) {
        case Thing::shoe:
        case Thing::toy: return bumps_into(3, 4);
        case Thing::basket: return &thing != fip.basket && bumps_into(4, 8);
        case Thing::coats: return thing.overlaps(fip.back(), fip.front() - 6) && fip.top() < thing.hem() - 2;
        case Thing::board: {
            const bool walks_on_floor = fip.on_ground && !fip.basket && !fip.is_slinking;
            return walks_on_floor && thing.x0 < fip.at.x && fip.at.x < thing.x1;
        }
    }
    return false;
}

// Makes the Fip stumble over a thing, or run into coats.
void NightRun::stumble_over(Thing& thing) {
    const bool is_coats = thing.kind == Thing::coats;
    thing.was_hit = true;
    crashes++;
    shake = 4;
    fip.stumble_seconds_left = is_coats ? 0.3 : 0.45;
    fip.squash = 0.3;
    const double word_x = is_coats ? thing.x0 - 24 : fip.at.x + 10;  // coats would hide a word above the Fip
    effects.add_word({word_x, fip.at.y - 70}, "!", PALETTE.rose_deep, true);
    switch (thing.kind) {
        case Thing::shoe:
        case Thing::toy: return kick(thing);
        case Thing::basket: return tip_basket(thing);
        default:
            thing.sway.speed += 7;
            play_sound("rustle");
            make_noise(0.7 * level.crash_noise, {fip.at.x + 10, thing.hem()});
    }
}

void NightRun::kick(Thing& thing) {
    const bool is_toy = thing.kind == Thing::toy;
    thing.was_kicked = true;
    thing.velocity = {0.9 * fip.speed + visual_random_between(40, 90), -visual_random_between(260, 360)};
    thing.spin = visual_random_between(6, 11);
    if (is_toy) play_sound("squeak");
    play_sound("crash");
    make_noise(level.crash_noise * (is_toy ? 1.1 : 1), {thing.x, thing.top});
}

// Tips the basket over, so that its laundry flies out.
void NightRun::tip_basket(Thing& basket) {
    static constexpr Colour SOCKS[] = {PALETTE.rose, PALETTE.mint, PALETTE.lilac, PALETTE.butter};
    basket.tip_progress = 0.001;  // animate_things() continues any value above 0
    for (int i = 0; i < 7; i++) {
        const Vec2 velocity = {visual_random_between(40, 220), visual_random_between(-300, -120)};
        const double angle = visual_random_between(0, 6), spin = visual_random_between(-8, 8);
        const double size = visual_random_between(5, 8), life = visual_random_between(0.9, 1.4);
        effects.add({.kind = ParticleKind::scrap, .at = {basket.x + 10, basket.top + 20}, .velocity = velocity,
                     .size = size, .colour = SOCKS[i % 4], .life = life, .fade_seconds = 0.5, .gravity = 1400,
                     .angle = angle, .spin = spin});
    }
    play_sound("rustle");
    play_sound("crash");
    make_noise(1.2 * level.crash_noise, {basket.x, basket.top});
}

// Makes a board creak. A landing on the board is louder than a step.
void NightRun::make_creak(Thing& board, bool has_landed) {
    board.was_hit = true;
    board.wobble = 1;
    creaks++;
    play_sound("creak");
    effects.add_word({board.x, board.floor - 46}, "~", PALETTE.lilac_deep, true);
    make_noise(level.creak_noise * (has_landed ? 1.5 : 1), {board.x, board.floor - 10});
}

// ---- the human ----

void NightRun::make_noise(double amount, Vec2 at) {
    constexpr double LOUD_AMOUNT = 20;
    if (state != State::running) return;
    if (hall.is_near_human(at.x)) amount *= NEAR_HUMAN_FACTOR;
    noise = std::min(100.0, noise + amount);
    max_noise = std::max(max_noise, noise);
    noise_rings.push_back({.at = at, .is_loud = amount >= LOUD_AMOUNT});
    human.restlessness = std::max(human.restlessness, 0.6);
    if (noise >= 100) wake_human();
}

void NightRun::wake_human() {
    if (phase != Phase::play || state != State::running) return;
    set_state(State::human_woke);
    is_leap_held_ = in_tutorial = false;
    fip.early_tap_seconds_left = 0;
    play_sound("hmm");
    after(0.7, [this] { play_sound("fail"); });
}

}  // namespace tuft::deradodo_vadavod
