// The Fip's movements: running, leaping, slinking, and hopping into its bed.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/deradodo_vadavod/rules.h"

namespace tuft::deradodo_vadavod {

static constexpr double LATE_TAP_SECONDS = 0.08;   // how long the Fip can still leap after it has run over an edge
static constexpr double UNDO_LEAP_SECONDS = 0.12;  // a swipe undoes a leap that began less than this time ago
static constexpr double DIVE_SPEED = 950;          // lowest speed of a dive, in units a second
static constexpr double BED_HOP_DISTANCE = 62;     // distance from the bed at which the Fip hops into it
static constexpr Colour DUST = "#D6C8EC";

// For a value that gradually approaches a target: returns by which share the difference shrinks in `dt` seconds. A
// higher `rate` is faster.
static double approach_share(double rate, double dt) { return 1 - deterministic::exp(-rate * dt); }

// ---- running ----

void NightRun::update_running(double dt) {
    update_speed(dt);
    fip.late_tap_seconds_left -= dt;
    fip.early_tap_seconds_left -= dt;
    const bool can_leap = (fip.on_ground || fip.late_tap_seconds_left > 0) && !fip.is_slinking;
    if (fip.early_tap_seconds_left > 0 && can_leap) leap();

    const double previous_y = fip.at.y;
    fip.at.x += fip.speed * dt;
    if (fip.on_ground) {
        update_steps(dt);
        follow_floor();
    } else {
        update_flight(dt);
        try_land(previous_y);
    }
    update_slinking(dt);
    hit_things();
    eat_biscuits();
    noise = std::max(0.0, noise - level.noise_decay * dt);
    update_camera(dt);
    const bool has_reached_bed = fip.at.x >= hall.fip_bed_x - BED_HOP_DISTANCE;
    if (has_reached_bed && state == State::running) hop_into_bed();
}

void NightRun::update_speed(double dt) {
    constexpr double SLINK_FACTOR = 0.72, STUMBLE_FACTOR = 0.45;
    const bool is_stumbling = fip.stumble_seconds_left > 0;
    const double target = (level.start_speed + level.extra_speed * progress()) *
                          (fip.is_slinking ? SLINK_FACTOR : 1) * (is_stumbling ? STUMBLE_FACTOR : 1);
    fip.speed += (target - fip.speed) * approach_share(is_stumbling ? 10 : 3, dt);
    fip.stumble_seconds_left -= dt;
}

// Moves the camera with the Fip. A faster Fip is farther to the right on the screen, and one that stumbles or slinks is
// farther to the left.
void NightRun::update_camera(double dt) {
    const double offset = 0.12 * (fip.speed - level.start_speed) - (fip.stumble_seconds_left > 0 ? 14 : 0) -
                          (fip.is_slinking ? 6 : 0);
    fip_view_offset_ += (offset - fip_view_offset_) * approach_share(4, dt);
    camera_x = fip.at.x - VIEW_BEHIND_FIP - fip_view_offset_;
}

// Moves the Fip's paws. Each step makes a sound, and every other step raises dust. A slinking Fip makes neither.
void NightRun::update_steps(double dt) {
    const auto step_count = [&] { return int(fip.walk_phase * 10 / PI); };
    const int previous_count = step_count();
    fip.walk_phase += dt * (1.6 + fip.speed / 150) * (fip.is_slinking ? 0.8 : 1);
    if (step_count() == previous_count || fip.is_slinking) return;
    play_sound("footsteps");
    if (step_count() % 2 == 0) return;
    const Vec2 velocity = {-visual_random_between(20, 60), -visual_random_between(10, 30)};
    const double size = visual_random_between(2, 3.5);
    effects.add({.kind = ParticleKind::dust, .at = fip.at - Vec2{14, 1}, .velocity = velocity, .size = size,
                 .colour = DUST.with_alpha(0.45f), .life = 0.35});
}

// Keeps the Fip on its basket or on the floor. If neither is below it any more, the Fip begins to fall.
void NightRun::follow_floor() {
    if (fip.basket) {
        if (fip.basket->overlaps(fip.at.x - 12, fip.at.x + 12)) return;
        fip.basket = nullptr;
    } else {
        const double floor = hall.floor_at(fip.at.x), way_down = floor - fip.at.y;
        const bool is_single_step = std::abs(way_down) <= STAIR_HEIGHT + 2;
        if (is_single_step) {
            fip.draw_offset_y -= way_down;
            fip.at.y = floor;
            return;
        }
    }
    fip.on_ground = false;
    fip.fall_speed = fip.air_seconds = 0;
    fip.peak_y = fip.at.y;
    fip.late_tap_seconds_left = LATE_TAP_SECONDS;
}

void NightRun::eat_biscuits() {
    constexpr double REACH = 30;
    const Vec2 mouth = fip.at + Vec2{4, fip.is_slinking ? -12.0 : -22.0};
    for (FloatingBiscuit& biscuit : hall.biscuits) {
        if (biscuit.is_eaten || std::abs(biscuit.at.x - mouth.x) > REACH) continue;
        if (distance(biscuit.position(t), mouth) >= REACH) continue;
        biscuit.is_eaten = true;
        biscuits_earned++;
        play_sound("coin");
        emit_stars(biscuit.position(t), 6);
    }
}

// ---- leaping ----

void NightRun::leap() {
    fip.fall_speed = -LEAP_SPEED;
    fip.on_ground = fip.is_diving = false;
    fip.basket = nullptr;
    fip.air_seconds = fip.hold_seconds = fip.early_tap_seconds_left = fip.late_tap_seconds_left = 0;
    fip.takeoff_y = fip.peak_y = fip.at.y;
    fip.squash = -0.45;
    in_tutorial = false;
    emit_dust_cloud(fip.at - Vec2{6, 0}, 5);
    play_sound("hop");
}

void NightRun::update_flight(double dt) {
    constexpr double HIGHEST_Y = CEILING_Y + 60;
    fip.air_seconds += dt;
    if (!is_leap_held_) fip.hold_seconds = MAX_HOLD_SECONDS;  // pressing again doesn't make the same leap higher
    const bool is_held = fip.fall_speed < 0 && fip.hold_seconds < MAX_HOLD_SECONDS && !fip.is_diving;
    if (is_held) fip.hold_seconds += dt;
    fip.fall(dt, is_held ? HELD_GRAVITY_SHARE : 1);
    if (fip.fall_speed < 0 && fip.at.y < HIGHEST_Y) {
        fip.at.y = HIGHEST_Y;
        fip.fall_speed = 0;
        fip.hold_seconds = MAX_HOLD_SECONDS;
    }
    fip.peak_y = std::min(fip.peak_y, fip.at.y);
}

// Lands the Fip if it has reached a basket or the floor. `previous_y` is the Fip's y before this step.
void NightRun::try_land(double previous_y) {
    const double floor = hall.floor_at(fip.at.x);
    if (fip.fall_speed < 0) {
        fip.at.y = std::min(fip.at.y, floor);  // stairs can rise faster than the Fip
        return;
    }
    const auto basket = std::find_if(hall.things.begin(), hall.things.end(), [&](const Thing& thing) {
        const bool has_reached_top = previous_y <= thing.top + 2 && fip.at.y >= thing.top;
        return thing.kind == Thing::basket && !thing.was_hit && has_reached_top &&
               thing.overlaps(fip.at.x - 10, fip.at.x + 12);
    });
    if (basket != hall.things.end()) land(basket->top, &*basket);
    else if (fip.at.y >= floor) land(floor, nullptr);
}

// Puts the Fip on a basket, or on the floor if `basket` is null. A landing makes noise on a creaky board, or on the
// bare floor after a high fall, unless the Fip slinks or dives.
void NightRun::land(double y, Thing* basket) {
    const double fall_height = y - fip.peak_y;
    fip.stand_at(y);
    fip.air_seconds = fip.late_tap_seconds_left = 0;
    fip.basket = basket;
    fip.squash = std::clamp(0.25 + fall_height / 260, 0.25, 0.6);
    emit_dust_cloud(fip.at, fall_height > 60 ? 8 : 5);

    const bool lands_softly = fip.is_slinking || fip.is_diving;
    const auto board = std::find_if(hall.things.begin(), hall.things.end(), [&](const Thing& thing) {
        return thing.kind == Thing::board && !thing.was_hit && thing.x0 <= fip.at.x && thing.x1 >= fip.at.x;
    });
    if (basket) {
        play_sound("rustle");
        basket->wobble = 0.6;
    } else if (board != hall.things.end() && !lands_softly) {
        make_creak(*board, true);
    } else if (fall_height > LOUD_FALL_HEIGHT && !lands_softly && !hall.has_rug_at(fip.at.x)) {
        thumps++;
        play_sound("thump");
        make_noise(level.thump_noise, fip.at - Vec2{0, 8});
        shake = 2.5;
    } else {
        play_sound("land");
    }
    fip.is_diving = false;
}

// ---- slinking ----

// Makes the Fip slink. If the Fip is in the air, it dives to the floor first.
void NightRun::begin_slinking() {
    fip.early_tap_seconds_left = 0;
    fip.is_slinking = true;
    slink_seconds_ = 0;
    is_leap_held_ = in_tutorial = false;
    if (!fip.on_ground) {
        // Every swipe begins like a tap, so it has already made the Fip leap. Undo such a leap.
        const bool has_just_leapt = fip.air_seconds < UNDO_LEAP_SECONDS && fip.fall_speed < 0;
        if (!has_just_leapt) {
            fip.fall_speed = std::max(fip.fall_speed, DIVE_SPEED);
            fip.is_diving = true;
            return;
        }
        fip.undo_leap();
    }
    fip.squash = 0.35;
    emit_dust_cloud(fip.at + Vec2{10, 0}, 4);
}

// Begins or ends slinking. The Fip slinks until the finger lifts, but for at least MIN_SLINK_SECONDS, and it never
// stands up under coats.
void NightRun::update_slinking(double dt) {
    if (!fip.is_slinking) {
        // A swipe while the Fip runs calls begin_slinking(). This is for a swipe before the Fip started to run.
        const bool is_finger_down_after_swipe = finger_ && finger_->has_swiped_down;
        fip.is_slinking = is_finger_down_after_swipe;
        return;
    }
    slink_seconds_ += dt;
    if (finger_ || slink_seconds_ <= MIN_SLINK_SECONDS || is_under_coats()) return;
    fip.is_slinking = false;
    fip.squash = -0.15;
}

bool NightRun::is_under_coats() const {
    return std::any_of(hall.things.begin(), hall.things.end(), [&](const Thing& thing) {
        return thing.kind == Thing::coats && !thing.was_hit && thing.overlaps(fip.back(), fip.front());
    });
}

// ---- the end of the run ----

void NightRun::hop_into_bed() {
    set_state(State::going_to_bed);
    fip.is_slinking = is_leap_held_ = false;
    fip.on_ground = false;
    fip.basket = nullptr;
    fip.fall_speed = -430;
    fip.squash = -0.35;
    bed_hop_start_x_ = fip.at.x;
    play_sound("hop");
}

void NightRun::update_going_to_bed(double dt) {
    fip.at.x = lerp(bed_hop_start_x_, hall.fip_bed_x, smoothstep(seconds_in_state / 0.42));
    if (!fip.on_ground) {
        fip.fall(dt);
        if (fip.fall_speed > 0 && fip.at.y >= FIP_BED_Y) {
            fip.stand_at(FIP_BED_Y);
            fip.squash = 0.45;
            play_sound("land");
            emit_stars(fip.at - Vec2{0, 30}, 10);
        }
    }
    if (seconds_in_state > 1.7) end_level(true);
}

// Moves the Fip after the human woke: it stops, turns round, and sneaks back towards the front door.
void NightRun::sneak_away(double dt) {
    fip.stumble_seconds_left -= dt;
    if (!fip.on_ground) {
        fip.fall(dt);
        const double floor = hall.floor_at(fip.at.x);
        if (fip.at.y >= floor) fip.stand_at(floor);
    }
    if (seconds_in_state < Retreat::TURNS_AT) {
        fip.speed *= deterministic::exp(-9 * dt);
        fip.at.x += fip.speed * dt;
        if (visual_random() < 0.5) emit_dust_cloud(fip.at + Vec2{8, 0}, 1, 0.7f);
    } else if (seconds_in_state < Retreat::CROUCHES_AT) {
        fip.stumble_seconds_left = 0;
        fip.dir = -1;
        fip.is_slinking = true;
        if (seconds_in_state > Retreat::SNEAKS_AT) fip.at.x -= 95 * dt;
        fip.walk_phase += 2.6 * dt;
    }
    if (fip.on_ground) follow_floor();
    if (seconds_in_state > Retreat::ENDS_AT) end_level(false);
}

// Adds dust that flies off to both sides of the paws. Unlike the dust of Run::emit_dust(), this dust drifts upward, and
// stays behind when the Fip runs.
void NightRun::emit_dust_cloud(Vec2 at, int count, float alpha) {
    for (int i = 0; i < count; i++) {
        const double side = i % 2 ? 1 : -1;
        const Vec2 start = {at.x + side * visual_random_between(3, 12), at.y - 2};
        const double sideways_speed = side * visual_random_between(40, 110) - 0.25 * fip.speed;
        const Vec2 velocity = {sideways_speed, visual_random_between(-70, -20)};
        const double size = visual_random_between(3, 5.5), life = visual_random_between(0.3, 0.5);
        effects.add({.kind = ParticleKind::dust, .at = start, .velocity = velocity, .size = size,
                     .colour = DUST.with_alpha(alpha), .life = life, .gravity = -40, .drag = 3});
    }
}

}  // namespace tuft::deradodo_vadavod
