// The rules for the Fip: how it watches flyers, leaps at them and boops them, and attracts them by keeping still.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/flutter/rules.h"

namespace tuft::flutter {

static constexpr double DODGE_DISTANCE = 95;          // a shy flyer dodges a paw that is closer than this
static constexpr double MAX_TARGET_SHIFT = 80;        // how far a leap follows a moving flyer, in x and in y
static constexpr double EARLY_TAP_SECONDS = 0.35;     // an older tap doesn't start another leap
static constexpr double SWEEP_START = 0.2, SWEEP_END = 0.8;  // the paw only meets flyers in this part of a leap

static bool contains(const std::vector<int>& ids, int id) { return std::find(ids.begin(), ids.end(), id) != ids.end(); }

Vec2 FlutterRun::perch_point(Perch perch) const {
    const double breath = 0.6 * deterministic::sin(2.2 * t);
    if (perch == Perch::nose) return {fip.x, GROUND_Y - 36 * FIP_SCALE + breath};
    return {fip.x - 1, GROUND_Y - 57 * FIP_SCALE + breath};
}

const Flyer* FlutterRun::guest_on(Perch perch) const {
    const auto is_guest = [&](const Flyer& flyer) { return flyer.perch == perch; };
    const auto found = std::find_if(flyers.begin(), flyers.end(), is_guest);
    return found == flyers.end() ? nullptr : &*found;
}

// ---- in every phase ----

void FlutterRun::update_fip(double dt) {
    fip.turn.step(dt);
    fip.squash *= deterministic::exp(-12 * dt);
    fip.happy_seconds_left = std::max(0.0, fip.happy_seconds_left - dt);
    fip.crouch_seconds_left = std::max(0.0, fip.crouch_seconds_left - dt);

    const bool faces_player = fip.holding_finger || (phase == Phase::end && !ending->quit);
    const double turned = (faces_player ? dt : -dt) / 0.16;
    fip.facing_player = std::clamp(fip.facing_player + turned, 0.0, 1.0);
    if (fip.can_leap() && !fip.holding_finger && phase != Phase::end) watch_nearest_flyer(dt);
}

// Makes the Fip look at the nearest flyer and turn to it. If the flyer is close, the Fip begins to wiggle.
void FlutterRun::watch_nearest_flyer(double dt) {
    const auto distance_to = [&](const Flyer& flyer) {
        return deterministic::hypot(flyer.at.x - fip.x, 0.8 * (flyer.at.y - fip.chest().y));
    };
    const Flyer* nearest = nullptr;
    for (const Flyer& flyer : flyers) {
        if (flyer.state == Flyer::waits) continue;
        if (!nearest || distance_to(flyer) < distance_to(*nearest)) nearest = &flyer;
    }
    const double dx = nearest ? nearest->at.x - fip.x : 0;
    const bool has_turned = fip.turn.progress >= 1;
    if (std::abs(dx) > 40 && has_turned) fip.turn.face(dx < 0 ? -1 : 1);
    fip.gaze = 0.8 * std::clamp(dx / 160 * fip.turn.dir, -1.0, 1.0);

    const bool is_eager = nearest && !nearest->has_habit(stings) && distance_to(*nearest) < 150;
    fip.eagerness = std::clamp(fip.eagerness + (is_eager ? 3 : -3) * dt, 0.0, 1.0);
}

// ---- leaps ----

// Starts a leap at the flyer nearest to this point, or at the point itself if no flyer is near.
void FlutterRun::leap_to(Vec2 point) {
    Leap leap;
    leap.aimed_flyer = flyer_near_tap(point);
    const Vec2 target = leap.aimed_flyer ? flyers[size_t(*leap.aimed_flyer - 1)].at : point;

    const double dx = target.x - fip.x;
    const int side = dx < 0 ? -1 : 1;
    leap.is_high = target.y < GROUND_Y - 55 * FIP_SCALE && std::abs(dx) < 170;
    leap.dir = std::abs(dx) < 14 ? fip.turn.dir : side;
    leap.start_x = fip.x;
    leap.first_target = target;
    aim_leap(leap, target);
    const double seconds_for_width = std::min(0.18, std::abs(leap.top_x - leap.start_x) / 900);
    leap.seconds = 0.5 + 0.3 * std::sqrt(leap.max_height / MAX_LEAP_HEIGHT) + seconds_for_width;

    if (leap.dir != fip.turn.dir) {
        fip.turn.face(leap.dir);
        fip.turn.progress = 0.6;  // skips a part of the turn, because the leap is quick
    }
    leaps++;
    release_fip();
    fip.leap = leap;
    fip.squash = -0.3;
    play_sound("leap");
    emit_dust({fip.x, GROUND_Y}, 5);
}

// Returns the id of the flyer that a tap is meant for, or nullopt if none is near enough. Flyers that were just booped
// are ignored, but bees never are.
std::optional<int> FlutterRun::flyer_near_tap(Vec2 point) const {
    std::optional<int> nearest;
    double nearest_distance = level.tap_radius;
    for (const Flyer& flyer : flyers) {
        const bool is_possible = flyer.flies_or_rests() && (flyer.until_boopable <= 0 || flyer.has_habit(stings));
        const double flyer_distance = distance(flyer.at, point);
        if (!is_possible || flyer_distance >= nearest_distance) continue;
        nearest_distance = flyer_distance;
        nearest = flyer.id;
    }
    return nearest;
}

void FlutterRun::aim_leap(Leap& leap, Vec2 target) const {
    const Vec2 feet = target - leap.paw_from_feet();
    leap.top_x = std::clamp(feet.x, 30.0, 370.0);
    leap.max_height = std::clamp(GROUND_Y - feet.y, 14.0, MAX_LEAP_HEIGHT);
    // After a high leap, the Fip comes down almost straight. After a pounce, it lands farther ahead.
    const double landing_x = leap.is_high ? leap.top_x + 16 * leap.dir : leap.top_x + 0.7 * (leap.top_x - leap.start_x);
    leap.landing_x = std::clamp(landing_x, 40.0, 360.0);
}

void FlutterRun::update_leap(double dt) {
    Leap& leap = *fip.leap;
    const Vec2 previous_paw = leap.paw();
    leap.progress = std::min(1.0, leap.progress + dt / leap.seconds);
    if (leap.aimed_flyer && leap.progress < 0.5) {
        const Flyer& flyer = flyers[size_t(*leap.aimed_flyer - 1)];
        const Vec2 moved = flyer.at - leap.first_target;
        const Vec2 shift = {std::clamp(moved.x, -MAX_TARGET_SHIFT, MAX_TARGET_SHIFT),
                            std::clamp(moved.y, -MAX_TARGET_SHIFT, MAX_TARGET_SHIFT)};
        if (flyer.flies_or_rests()) aim_leap(leap, leap.first_target + shift);
    }
    fip.x = leap.x();
    if (leap.progress > SWEEP_START && leap.progress < SWEEP_END) meet_flyers(dt, previous_paw);
    if (leap.progress >= 1) land();
}

// Handles the flyers that the paw meets during a leap. The paw boops them, but shy ones dodge. A bee is only disturbed
// if the Fip leapt at it.
void FlutterRun::meet_flyers(double dt, Vec2 previous_paw) {
    Leap& leap = *fip.leap;
    const Vec2 paw = leap.paw();
    const bool is_last_step = leap.progress + dt / leap.seconds >= SWEEP_END;
    for (Flyer& flyer : flyers) {
        const double paw_distance = distance(flyer.at, paw);
        // The paw touches a flyer in its reach only when it stops coming closer, so that the two visibly meet.
        const double reach = level.catch_radius * std::max(0.85, flyer.traits().size);
        const bool is_in_reach = paw_distance < reach;
        const bool is_touched = is_in_reach && (is_last_step || paw_distance >= distance(flyer.at, previous_paw));

        if (flyer.can_be_booped() && !contains(leap.booped, flyer.id)) {
            if (is_touched) boop(flyer);
            continue;
        }
        if (!flyer.flies_or_rests()) continue;
        const bool is_aimed_at = leap.aimed_flyer == flyer.id;
        if (flyer.has_habit(shy) && paw_distance < DODGE_DISTANCE && !contains(leap.dodged, flyer.id)) {
            dodge_paw(flyer, paw);
        } else if (flyer.has_habit(stings) && is_aimed_at && !leap.has_hit_bee && is_touched) {
            hit_bee(flyer);
        }
    }
}

// Makes a shy flyer flee upward and away from the paw. Beside the garden's edge, it flees past the paw.
void FlutterRun::dodge_paw(Flyer& flyer, Vec2 paw) {
    fip.leap->dodged.push_back(flyer.id);
    flyer.state = Flyer::dodges;
    flyer.flower = nullptr;
    const double dx = flyer.at.x > paw.x ? 90 : -90;
    const double away_x = flyer.at.x + dx;
    const bool is_outside = away_x < 30 || away_x > 370;
    const double target_x = is_outside ? flyer.at.x - dx : away_x;
    flyer.target = {target_x, flyer.traits().fly_y.min + visual_random_between(-20, 30)};

    const Vec2 way = flyer.target - flyer.at;
    flyer.velocity = way * (3 * flyer.traits().speed / std::max(1.0, way.length()));  // at full speed at once
    dodges++;
    play_sound("dodge");
}

void FlutterRun::boop(Flyer& flyer) {
    fip.leap->booped.push_back(flyer.id);
    boops++;
    streak++;
    if (streak >= 3) bonus++;
    best_streak = std::max(best_streak, streak);

    // Each boop in a row sounds higher than the one before.
    static constexpr std::string_view SOUNDS[] = {"boop0", "boop1", "boop2", "boop3", "boop4", "boop5", "boop6"};
    play_sound(SOUNDS[std::min(streak - 1, 6)]);
    fip.happy_seconds_left = 0.9;
    for (int i = 0; i < 7; i++) {
        const double angle = i + visual_random_between(0, 0.5);
        const Vec2 direction = {deterministic::cos(angle), deterministic::sin(angle)};
        effects.add({.kind = ParticleKind::star, .at = flyer.at, .velocity = direction * 90, .size = 4.4,
                     .colour = "#FFD97A", .life = 0.6, .gravity = 30, .drag = 3});
    }
    effects.ripples.push_back({.at = flyer.at, .colour = "#FFFFFF", .width = 4, .max_radius = 44});
    effects.add_word(flyer.at - Vec2{0, 18}, "boop!", "#7A4A7E");
    send_sticker(flyer.kind, flyer.at);
    begin_loop(flyer, {.radius = 28, .direction = double(fip.leap->dir)});
}

// Ends the row of boops and drives the bee away. The Fip sneezes when it lands.
void FlutterRun::hit_bee(Flyer& bee) {
    fip.leap->has_hit_bee = true;
    bee_hits++;
    streak = 0;
    play_sound("grump");
    bee.state = Flyer::flies;
    bee.flower = nullptr;
    bee.until_boopable = 1.5;
    bee.startled_seconds_left = 1.2;
    bee.target = {std::clamp(bee.at.x + 80 * fip.leap->dir, 30.0, 370.0), bee.at.y - 60};

    effects.add_word(bee.at - Vec2{0, 22}, "bzz!", "#7A4A7E");
    for (int i = 0; i < 7; i++) {  // pollen
        const Vec2 from = bee.at + Vec2{visual_random_between(-8, 8), visual_random_between(-6, 6)};
        const Vec2 velocity = {visual_random_between(-40, 40), visual_random_between(-30, 30)};
        const double size = visual_random_between(1.6, 3);
        effects.add({.at = from, .velocity = velocity, .size = size, .colour = "#F2B544",
                     .life = 1, .gravity = 20, .drag = 2.4});
    }
}

void FlutterRun::land() {
    const Leap leap = *std::exchange(fip.leap, {});
    const std::optional<EarlyTap> tap = std::exchange(early_tap_, {});
    fip.x = leap.landing_x;
    fip.squash = 0.4;
    fip.crouch_seconds_left = 0.25;
    play_sound("land");
    emit_dust({fip.x, GROUND_Y}, 7);
    if (leap.has_hit_bee) {
        fip.stun_seconds_left = 1.3;
        play_sound("sneeze");
    } else if (leap.booped.empty()) {
        streak = 0;
        misses++;
        play_sound("whiff");
    }
    // The level only ends while the Fip is on the ground. So when the time is up, no further leap may begin, or a
    // player who taps in each leap could play on forever.
    const bool is_time_left = play_t < level.time_limit;
    const bool is_tap_recent = tap && t - tap->pressed_at < EARLY_TAP_SECONDS;
    if (is_tap_recent && fip.can_leap() && is_time_left) leap_to(tap->at);
}

// ---- keeping still ----

void FlutterRun::update_calmness(double dt) {
    if (fip.holding_finger) {
        fip.held_t += dt;
        fip.calmness = std::min(1.0, fip.held_t / level.calm_after);
    } else {
        fip.calmness = std::max(0.0, fip.calmness - 3 * dt);
    }
    const bool attracts_flyers = fip.holding_finger && fip.calmness >= 1;
    if (!attracts_flyers) {
        until_invitation_ = std::max(until_invitation_, 0.3);
        return;
    }
    until_invitation_ -= dt;
    if (until_invitation_ <= 0) invite_flyer();
}

bool FlutterRun::would_come_to_fip(const Flyer& flyer) const {
    const bool trusts_fip = !flyer.has_habit(shy) || fip.held_t >= level.calm_after + level.shy_extra_seconds;
    return flyer.traits().lands_on_fip && flyer.flies_or_rests() && trusts_fip;
}

// Makes the nearest flyer come to the Fip's nose, or to its head if the nose is taken. Shy flyers are preferred a
// little.
void FlutterRun::invite_flyer() {
    const bool is_nose_free = !guest_on(Perch::nose);
    constexpr int FIRST_LEVEL_WITH_HEAD = 2;  // in the levels before it, flyers only sit on the nose
    const bool is_head_free = options.level_index >= FIRST_LEVEL_WITH_HEAD && !guest_on(Perch::head);
    if (!is_nose_free && !is_head_free) return;

    const auto rank = [&](const Flyer& flyer) {  // the lowest one comes
        return distance(flyer.at, fip.chest()) - (flyer.has_habit(shy) ? 60 : 0);
    };
    Flyer* guest = nullptr;
    for (Flyer& flyer : flyers) {
        if (would_come_to_fip(flyer) && (!guest || rank(flyer) < rank(*guest))) guest = &flyer;
    }
    if (!guest) return;
    guest->state = Flyer::comes;
    guest->flower = nullptr;
    guest->perch = is_nose_free ? Perch::nose : Perch::head;
    until_invitation_ = 1;
}

// Lets the Fip move again. That startles the flyers that sit on the Fip or are on their way there.
void FlutterRun::release_fip() {
    bool has_startled_any = false;
    for (Flyer& flyer : flyers) {
        if (!flyer.perch || phase == Phase::end) continue;
        startle(flyer);
        has_startled_any = true;
    }
    if (has_startled_any) play_sound("flutter");
    fip.holding_finger.reset();
    fip.held_t = 0;
}

// Counts a flyer that has sat on the Fip for long enough, and sends it off in a loop.
void FlutterRun::count_landing(Flyer& flyer) {
    landings++;
    fip.happy_seconds_left = 1.6;
    play_sound("landed");
    for (int i = 0; i < 4; i++) emit_heart(flyer.at - Vec2{0, 10});
    send_sticker(flyer.kind, flyer.at);
    const double start_angle = random() < 0.5 ? PI / 4 : 3 * PI / 4;
    const double direction = random() < 0.5 ? 1 : -1;
    begin_loop(flyer, {.radius = 30, .start_angle = start_angle, .direction = direction});
    until_invitation_ = 0.9;
}

}  // namespace tuft::flutter
