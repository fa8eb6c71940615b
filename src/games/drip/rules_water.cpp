// The rules for drops, gushes and soap bubbles.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/drip/rules.h"

namespace tuft::drip {

static constexpr double GRAVITY = 1150;           // acceleration of falling water, in units a second squared
static constexpr double SPOT_MOVE_SECONDS = 1.1;  // seconds in which the spout moves to another spot
static constexpr double TWIN_DELAY = 0.26;        // seconds between the two drops of a pair

// Sideways distances at which a drop still hits a part of the Fip.
static constexpr double NOSE_REACH = 15, TONGUE_REACH = 26, HEAD_REACH = 38;
// While the Fip laps, it also catches drops within this distance of its nose.
static constexpr double NOSE_REACH_WHILE_LAPPING = NOSE_REACH + 6;

// The human doesn't come to the tap any more if this many seconds or fewer are left.
static constexpr double NO_VISIT_IN_LAST_SECONDS = 5;

// ---- the spout ----

void DripRun::update_spout_position(double dt) {
    if (!level.spout_spots.empty()) {
        if (spot_move_ >= 1) return;
        spot_move_ = std::min(1.0, spot_move_ + dt / SPOT_MOVE_SECONDS);
        spout_x = lerp(moves_from_x_, moves_to_x_, smoothstep(spot_move_));
        return;
    }
    // The spout keeps still while the human is at the tap.
    if (gush.state == Gush::off) sway_t_ += dt;
    // Two waves of different length make the swaying less regular.
    const double angle = sway_t_ * level.sway_speed;
    const double sway = deterministic::sin(angle) + 0.3 * deterministic::sin(2.3 * angle + 1);
    spout_x = std::clamp(200 + level.sway_width * sway, 96.0, 300.0);
}

void DripRun::move_spout_to_other_spot() {
    const size_t spot_count = level.spout_spots.size(), previous_spot = spot_;
    // Give up after eight draws, because a test's generator may always return the same number.
    for (int draws = 0; draws < 8 && spot_ == previous_spot; draws++) {
        spot_ = std::min(size_t(random() * double(spot_count)), spot_count - 1);
    }
    if (spot_ == previous_spot) spot_ = (previous_spot + 1) % spot_count;

    moves_from_x_ = spout_x;
    moves_to_x_ = level.spout_spots[spot_];
    spot_move_ = 0;
    play_sound("swivel");
}

void DripRun::update_dripping(double dt) {
    until_next_spout_state_ -= dt;
    if (spout_state_ == SpoutState::forming_drop) form_drop();
    else if (until_next_spout_state_ <= 0) end_spout_rest();

    if (until_twin_ <= 0) return;
    until_twin_ -= dt;
    if (until_twin_ <= 0) release_drop();
}

// Begins to form a drop, or first moves the spout to another spot if that is due.
void DripRun::end_spout_rest() {
    if (spot_move_due_) {
        spot_move_due_ = false;
        move_spout_to_other_spot();
        until_next_spout_state_ = SPOT_MOVE_SECONDS;
        return;
    }
    spout_state_ = SpoutState::forming_drop;
    until_next_spout_state_ = level.swell_seconds;
}

// Makes the hanging drop grow, and releases it when it is large enough.
void DripRun::form_drop() {
    constexpr double FIRST_RADIUS = 2, GROWTH = 4.5;  // in units
    const double progress = 1 - until_next_spout_state_ / level.swell_seconds;
    forming_radius = FIRST_RADIUS + GROWTH * progress;
    if (until_next_spout_state_ > 0) return;
    release_drop();
    forming_radius = 0;
    spout_state_ = SpoutState::resting;
    until_next_spout_state_ = random_between(level.rest_seconds);
    if (random() < level.twin_chance) until_twin_ = TWIN_DELAY;
}

void DripRun::release_drop() {
    drops.push_back({.at = {spout_x, SPOUT_Y + 4}});
    released++;
    play_sound("drip");
    if (level.spout_spots.empty()) return;
    drops_at_spot_++;
    if (drops_at_spot_ < level.drops_per_spot) return;
    drops_at_spot_ = 0;
    spot_move_due_ = true;
}

// ---- drops ----

void DripRun::update_drops(double dt) {
    const double tongue_y = fip.tongue_tip().y;
    std::erase_if(drops, [&](Drop& drop) {
        drop.fall_speed += GRAVITY * dt;
        drop.at.y += drop.fall_speed * dt;

        // A drop can hit the Fip only once, in the first step in which it is as low as the tongue. `has_passed_fip`
        // remembers that. Comparing the drop's y before and after the step wouldn't do, because the tongue moves, too.
        if (!drop.has_passed_fip && drop.at.y >= tongue_y) {
            if (try_hit_fip(drop)) return true;
            drop.has_passed_fip = true;
        }
        if (drop.at.y < SINK_FLOOR_Y) return false;

        count_miss();
        emit_splash(sink_effects, {.at = {drop.at.x, SINK_FLOOR_Y}, .count = 6, .speed = 120});
        emit_ring(sink_effects, {drop.at.x, SINK_FLOOR_Y + 1});
        play_sound("plink");
        return true;
    });
}

// Counts a missed drop. Misses don't count while the human's hand reaches for the tap, because the Fip has to run
// away then.
void DripRun::count_miss() {
    if (gush.state != Gush::hand_reaches) missed++;
}

// Handles a drop that has come down to the tongue. Returns whether it hit the Fip.
bool DripRun::try_hit_fip(const Drop& drop) {
    const double from_tongue = std::abs(drop.at.x - fip.tongue_tip().x);
    const double from_nose = std::abs(drop.at.x - fip.nose().x);
    const double from_face = std::abs(drop.at.x - fip.face().x);

    const bool can_catch = fip.is_lapping() && !fip.is_stunned();
    if (can_catch && (from_tongue <= TONGUE_REACH || from_nose <= NOSE_REACH_WHILE_LAPPING)) catch_drop();
    else if (from_nose <= NOSE_REACH) hit_nose(drop);
    else if (from_face <= HEAD_REACH) hit_head(drop);
    else return false;
    return true;
}

void DripRun::catch_drop() {
    const Vec2 tongue = fip.tongue_tip();
    caught++;
    fip.happy_seconds_left = 0.4;
    fip.squash.value = 1.1;
    play_sound("lap");
    emit_splash(effects, {.at = tongue, .count = 8, .speed = 150});
    flying_drops.push_back({.from = tongue});
    if (caught % 3 == 0) emit_delighted_heart(tongue - Vec2{0, 20});
}

// Makes the Fip sneeze, unless it is stunned already.
void DripRun::hit_nose(const Drop& drop) {
    count_miss();
    if (!fip.is_stunned()) {
        sneezes++;
        stun(Stun::sneeze, 0.9);
        play_sound("sneeze");
        marks.push_back({.kind = Mark::sneeze, .at = {fip.nose().x, fip.tongue_tip().y + 18}});
    }
    emit_splash(effects, {.at = {drop.at.x, fip.face().y + 6}, .count = 10, .speed = 170});
}

void DripRun::hit_head(const Drop& drop) {
    const double face_y = fip.face().y;
    count_miss();
    emit_splash(effects, {.at = {drop.at.x, face_y - 24}, .count = 6, .speed = 120});
    play_sound("plip");
    fip.squash.value = 0.94;
    marks.push_back({.kind = Mark::splash_on_head, .at = {drop.at.x, face_y - 30}});
}

// ---- the human at the tap ----

void DripRun::update_gush(double dt) {
    gush.seconds_in_state += dt;
    switch (gush.state) {
        case Gush::off:
            gush.until_next -= dt;
            if (gush.until_next > 0 || time_left <= NO_VISIT_IN_LAST_SECONDS) break;
            gush.has_soaked_fip = false;
            gush.set_state(Gush::hand_reaches);
            play_sound("hmm");
            break;
        case Gush::hand_reaches: {
            const double warning_seconds = gush.had_visit ? Gush::WARNING_SECONDS : Gush::FIRST_WARNING_SECONDS;
            if (gush.seconds_in_state >= warning_seconds) turn_tap_on();
            break;
        }
        case Gush::water_gushes:
            pour_water();
            if (gush.seconds_in_state >= Gush::WATER_SECONDS) gush.set_state(Gush::hand_leaves);
            break;
        case Gush::hand_leaves:
            if (gush.seconds_in_state < Gush::LEAVING_SECONDS) break;
            gush.set_state(Gush::off);
            gush.until_next = random_between(*level.gush_interval);
            break;
    }
}

void DripRun::turn_tap_on() {
    gush.had_visit = true;
    gush.set_state(Gush::water_gushes);
    play_sound("gush");
    // The gush washes all drops away. They don't count as missed.
    drops.clear();
    forming_radius = 0;
    until_twin_ = 0;
    spout_state_ = SpoutState::resting;
    constexpr double REST_AFTER_GUSH = 1.4;  // seconds
    until_next_spout_state_ = REST_AFTER_GUSH;
}

// Soaks the Fip if it is under the water, at most once for each gush.
void DripRun::pour_water() {
    constexpr double SOAK_REACH = STREAM_HALF_WIDTH + 30;
    const bool is_under_water =
        std::abs(fip.face().x - spout_x) < SOAK_REACH || std::abs(fip.body_x() - spout_x) < SOAK_REACH;
    if (!gush.has_soaked_fip && is_under_water) {
        gush.has_soaked_fip = true;
        soaks++;
        stun(Stun::soak, 1.7);
        play_sound("soak");
        emit_splash(effects, {.at = {spout_x, RIM_Y - 90}, .count = 14, .speed = 220, .spread = 2});
    }
    if (random() < 0.6) {
        emit_splash(sink_effects, {.at = {spout_x + random_between(-10, 10), 500}, .count = 1, .speed = 150});
    }
}

// ---- soap bubbles ----

void DripRun::update_bubbles(double dt) {
    until_bubble_ -= dt;
    if (until_bubble_ <= 0) {
        until_bubble_ = random_between(*level.bubble_interval);
        add_bubble();
    }
    std::erase_if(bubbles, [&](Bubble& bubble) {
        bubble.t += dt;
        bubble.at += Vec2{28 * deterministic::cos(1.7 * bubble.t + bubble.phase), bubble.fall_speed} * dt;

        const bool hits_face = !fip.is_stunned() && touches_face(bubble);
        const bool hits_rim = bubble.at.y > RIM_Y - 6;
        if (!hits_face && !hits_rim) return false;

        if (hits_face) {
            bubble_hits++;
            stun(Stun::bubble, 0.8);
            play_sound("sneeze");
            marks.push_back({.kind = Mark::sneeze, .at = fip.nose() + Vec2{0, 2}});
        }
        play_sound("pop");
        marks.push_back({.kind = Mark::pop, .at = bubble.at});
        return true;
    });
}

void DripRun::add_bubble() {
    const double x = random_between(100, 300);
    const double radius = random_between(11, 16);
    const double phase = random_between(0, 6);
    const double fall_speed = random_between(85, 105);
    bubbles.push_back({.at = {x, fit.hud_top + 70}, .radius = radius, .phase = phase, .fall_speed = fall_speed});
}

bool DripRun::touches_face(const Bubble& bubble) const {
    const Vec2 from_face = bubble.at - (fip.face() - Vec2{0, 12});
    return deterministic::hypot(from_face.x, from_face.y * 1.2) < bubble.radius + 18;
}

// ---- effects ----

void DripRun::emit_splash(Effects& layer, const Splash& splash) {
    for (int i = 0; i < splash.count; i++) {
        const double angle = -PI / 2 + random_between(-1.2, 1.2) * splash.spread;  // mostly upward
        const double speed = random_between(0.4, 1) * splash.speed;
        layer.add({.kind = ParticleKind::drop,
                   .at = splash.at,
                   .velocity = {speed * deterministic::cos(angle), speed * deterministic::sin(angle)},
                   .size = random_between(1.6, 3.4),
                   .colour = WATER,
                   .life = random_between(0.35, 0.6),
                   .fade_seconds = 0.6,
                   .gravity = 0.7 * GRAVITY});
    }
}

void DripRun::emit_ring(Effects& layer, Vec2 at, Colour colour) {
    layer.add({.kind = ParticleKind::ring, .at = at, .size = 4, .colour = colour, .life = 0.45, .growth = 60});
}

void DripRun::emit_delighted_heart(Vec2 at) {
    effects.add({.kind = ParticleKind::heart,
                 .at = at + Vec2{random_between(-8, 8), 0},
                 .velocity = {random_between(-20, 20), -70},
                 .size = 7,
                 .colour = PALETTE.rose_deep,
                 .life = 0.9});
}

}  // namespace tuft::drip
