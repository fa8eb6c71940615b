// The Fip: how it responds to taps, what it does on its own, and how it runs, leaps and swipes.
#include "base/deterministic_math.h"
#include "games/diz_ize/rules.h"

namespace tuft::diz_ize {

static constexpr double PAW_AHEAD = 16;  // distance from the middle of a Fip of size 1 to its landing paw, in units

// ---- taps ----

void DotRun::pounce_at(Vec2 point) {
    if (!is_hunting() || treat || fip.is_busy()) return;
    fip.action.reset();
    shows_tutorial = false;

    const std::optional<WhichDot> tapped_dot = dot_within(level.tap_radius, point);
    Vec2 aim = point;
    if (tapped_dot == WhichDot::dot) aim = expected_dot_position();
    if (tapped_dot == WhichDot::twin) aim = twin->at;

    const Target target = target_at(aim);
    pending_tap.reset();
    const bool is_too_far = distance_to(target.place) > MAX_LEAP;
    const bool is_for_dot = tapped_dot == WhichDot::dot;  // a tap on the twin must not lead the Fip to the dot
    if (is_too_far) pending_tap = {.at = point, .is_for_dot = is_for_dot};
    else leap_to(target, is_for_dot ? LeapFor::dot : LeapFor::spot);
}

// Returns the expected position of the dot shortly after a leap begins. The Fip aims there.
Vec2 DotRun::expected_dot_position() const {
    constexpr double SECONDS_AHEAD = 0.14, MAX_SPEED = 400;
    const Vec2 velocity = {std::clamp(dot.velocity.x, -MAX_SPEED, MAX_SPEED),
                           std::clamp(dot.velocity.y, -MAX_SPEED, MAX_SPEED)};
    return dot.shown_at() + velocity * SECONDS_AHEAD;
}

// ---- starting a leap or a swipe ----

// Returns where the Fip has to land so that its paw comes down at the target. The paw is ahead of the body.
Place DotRun::place_for_landing_paw(Place target) const {
    const double to_target = target.x - fip.at.x;
    const double side = std::abs(to_target) > 6 ? std::copysign(1.0, to_target) : fip.turn.dir;
    const double paw_ahead = PAW_AHEAD * fip_size_at(target.floor_y);
    target.x -= side * std::min(paw_ahead, std::abs(to_target) + 0.3 * paw_ahead);
    return clamped_to_surface(target);
}

// Returns where the Fip has to land so that its raised paw is below a target above it.
Place DotRun::place_for_raised_paw(Place below_target) const {
    const double to_target = below_target.x - fip.at.x;
    const double paw_ahead = Fip::RAISED_PAW.x * fip_size_at(below_target.floor_y);
    below_target.x -= std::copysign(std::min(std::abs(to_target), paw_ahead), to_target);
    return clamped_to_surface(below_target);
}

// Starts a leap. If the target is right above the Fip, starts a swipe instead.
void DotRun::leap_to(const Target& target, LeapFor purpose) {
    const bool is_on_same_surface = target.place.surface() == fip.at.surface();
    const bool is_right_above = target.is_above_feet() && is_on_same_surface && distance_to(target.place) < 26;
    if (is_right_above) return swipe_at(target);

    Place to = target.place;
    if (target.is_above_feet()) to = place_for_raised_paw(to);
    else if (can_catch_dot(purpose)) to = place_for_landing_paw(to);

    const bool is_low = is_under_table(fip.at) || is_under_table(to);  // no room for a high leap
    const double length = distance_to(to);
    const double rise = std::max(0.0, fip.feet().y - to.feet().y);
    Action leap = {.kind = Action::leap,
                   .seconds = std::clamp(0.3 + length / 760, 0.32, 0.66) * (is_low ? 0.8 : 1),
                   .leap_for = purpose,
                   .from = fip.at,
                   .to = to,
                   .arc_height = is_low ? 10 : 18 + 0.16 * length + 0.35 * rise};
    if (target.is_above_feet()) leap.swipe_at_after = target;
    fip.action = leap;
    face(to.x);
    fip.squash = -0.3;
    play_sound("pounce");
    emit_dust(fip.feet(), 5);

    if (!can_catch_dot(purpose) || !dot.is_lit) return;
    constexpr double DODGE_DELAY = 0.12;
    const bool wants_to_dodge = random() < level.dodge_chance;
    if (wants_to_dodge && dot.move.is_resting()) dot.until_dodge = DODGE_DELAY;
}

// Returns whether a target is too high even for a jump. The Fip also tries to catch dots slightly above its paw.
bool DotRun::is_out_of_reach(const Target& target) const {
    return target.height > MAX_SWIPE_HEIGHT + PAW_REACH * fip.size() / 2;
}

// Starts a swipe at a target above the Fip. If the target is too high, the Fip only chatters at it.
void DotRun::swipe_at(const Target& target) {
    if (is_out_of_reach(target)) {
        fip.action = Action{.kind = Action::chatter, .seconds = 1.2};
        fip.until_chatter = 0;
        return;
    }
    const double height = std::max(10.0, target.height);
    const bool is_jump = height > PAW_REACH * fip.size();
    fip.action = Action{.kind = Action::swipe,
                        .seconds = is_jump ? 0.66 : 0.48,
                        .swipe_height = std::min(height, MAX_SWIPE_HEIGHT),
                        .is_jump = is_jump};
    face(dot.at.x);
    play_sound("swat");
    if (is_jump) play_sound("pounce");
}

// ---- the current action ----

void DotRun::update_fip(double dt) {
    fip.blink.step(dt, visual_random, 2, 4.5, 0.12);
    fip.turn.step(dt);
    fip.squash *= deterministic::exp(-14 * dt);
    fip.happy_seconds_left -= dt;
    fip.until_chatter -= dt;
    fip.since_walked += dt;
    if (fip.action) return update_action(dt);
    fip.height = 0;
    if (const auto destination = update_destination()) go_to(*destination, dt);
}

void DotRun::update_action(double dt) {
    Action& action = *fip.action;
    action.t += dt;
    if (action.kind == Action::leap) return update_leap(dt);
    if (action.kind == Action::swipe) return update_swipe(dt);

    // The Fip sinks to the ground, unless it hangs on to a dot that it has caught by a swipe.
    const bool has_caught_by_swipe = action.caught_by != CatchBy::leap;
    if (!has_caught_by_swipe) fip.height *= deterministic::exp(-10 * dt);
    else if (dot.pinned_seconds_left > 0) hang_on_to_dot(dt);

    if (action.kind == Action::chatter) chatter(1.1);
    if (action.kind == Action::eat) crunch(action.t, dt);
    const bool is_over = action.t >= action.seconds && action.kind != Action::got_toy;
    if (is_over) end_action();
}

void DotRun::end_action() {
    switch (fip.action->kind) {
        case Action::eat: return on_treat_eaten();
        case Action::caught: fip.action = Action{.kind = Action::puzzled, .seconds = 0.45}; return;
        default: fip.action.reset();
    }
}

// Plays a crunch for each bite. `eating_t` is the number of seconds since the Fip began to eat.
void DotRun::crunch(double eating_t, double dt) {
    constexpr double BITE_SECONDS = 0.45;
    const bool is_new_bite = int(eating_t / BITE_SECONDS) != int((eating_t - dt) / BITE_SECONDS);
    if (is_new_bite && eating_t < Treat::EATING_SECONDS) play_sound("crunch");
}

// Moves the Fip so that its raised paw stays on the dot that it has caught by a swipe. The Fip stays above the same
// surface, the floor or the sofa, whose height is `fip.at.height`. Only its height above that surface changes.
void DotRun::hang_on_to_dot(double dt) {
    const Vec2 step = (dot.at - fip.raised_paw()) * (1 - deterministic::exp(-20 * dt));
    fip.at = clamped_to_surface({fip.at.x + step.x, fip.at.floor_y, fip.at.height});
    fip.height = std::max(0.0, fip.height - step.y);
}

void DotRun::update_leap(double dt) {
    Action& leap = *fip.action;
    const bool follows_dot = leap.leap_for == LeapFor::dot && !leap.swipe_at_after;
    if (follows_dot && dot.is_lit && dot.pinned_seconds_left <= 0) follow_dot_in_air(leap, dt);

    const double p = leap.progress();
    const double along = smoothstep(0.85 * p + 0.15 * p * p);  // share of the way, 0 to 1
    fip.at = {lerp(leap.from.x, leap.to.x, along),
              lerp(leap.from.floor_y, leap.to.floor_y, along),
              lerp(leap.from.height, leap.to.height, along)};
    fip.height = leap.arc_height * deterministic::sin(PI * p);
    if (std::abs(leap.to.x - leap.from.x) > 4) face(leap.to.x);
    if (p >= 1) land();
}

// Changes the end of a leap a little, so that the paw comes down nearer to the moving dot.
void DotRun::follow_dot_in_air(Action& leap, double dt) {
    const Target target = target_at(dot.shown_at());
    if (target.is_above_feet() || target.place.surface() != leap.to.surface()) return;

    const double paw_ahead = fip.turn.dir * PAW_AHEAD * fip_size_at(target.place.floor_y);
    const Vec2 wanted_end = {target.place.x - paw_ahead, target.place.floor_y};
    const Vec2 correction = wanted_end - Vec2{leap.to.x, leap.to.floor_y};
    const double correction_length = correction.length();
    if (correction_length <= 0 || correction_length >= 1.2 * level.tap_radius) return;

    const Vec2 step = correction * (std::min(correction_length, 240 * level.aim_assist * dt) / correction_length);
    leap.to = clamped_to_surface({leap.to.x + step.x, leap.to.floor_y + step.y, leap.to.height});
}

void DotRun::land() {
    const Action leap = *fip.action;
    fip.action.reset();
    fip.at = leap.to;
    fip.height = 0;
    fip.squash = 0.4;
    play_sound("land");
    emit_dust(fip.feet(), 6);

    if (leap.leap_for == LeapFor::toy) return on_toy_caught();
    if (leap.swipe_at_after) {
        // If the dot is still above the Fip, swipe at it. Otherwise, swipe at where it was.
        const Target dot_now = target_at(dot.shown_at());
        const bool is_still_above = dot_now.is_above_feet() && std::abs(dot.shown_at().x - fip.at.x) < 60;
        return swipe_at(is_still_above ? dot_now : *leap.swipe_at_after);
    }
    if (!can_catch_dot(leap.leap_for)) return;
    const bool has_caught = try_catch(fip.landing_paw(), level.catch_radius, CatchBy::leap);
    if (!has_caught) count_near_miss(fip.landing_paw());
}

void DotRun::update_swipe(double dt) {
    const Action& swipe = *fip.action;
    const double p = swipe.progress();
    const double highest = std::max(0.0, swipe.swipe_height + Fip::RAISED_PAW.y * fip.size());
    fip.height = highest * deterministic::sin(PI * p);

    // The Fip drifts to the side to get its paw below the dot.
    const double to_dot = dot.at.x - fip.raised_paw().x;
    if (dot.is_lit && std::abs(to_dot) < 70) {
        fip.at.x += std::clamp(to_dot, -120 * dt, 120 * dt);
        fip.at = clamped_to_surface(fip.at);
    }

    const Vec2 paw = fip.raised_paw();
    const bool can_catch = p > 0.25 && p < 0.75;
    const bool has_caught = can_catch && try_catch(paw, 1.05 * level.catch_radius, CatchBy::swipe);
    if (has_caught || p < 1) return;

    fip.action.reset();
    fip.height = 0;
    fip.squash = 0.3;
    play_sound("land");
    count_near_miss(paw);
}

// Plays the sound of chattering, at most once every `seconds_between` seconds.
void DotRun::chatter(double seconds_between) {
    if (fip.until_chatter > 0) return;
    fip.until_chatter = seconds_between;
    play_sound("chatter");
}

// Turns the Fip to the side on which `x` is.
void DotRun::face(double x) {
    if (x != fip.at.x) fip.turn.face(x > fip.at.x ? 1 : -1);
}

// ---- walking ----

// Decides what the Fip does while it has no action. Returns its destination, or nullopt if it stays.
std::optional<DotRun::Destination> DotRun::update_destination() {
    if (treat && treat->has_landed && !treat->since_eaten)
        return Destination{.place = floor_place_near(treat->lands_at), .speed = 150, .behaviour = Behaviour::walks};
    if (toy && toy->has_landed && !toy->fip_has_leapt)
        return Destination{.place = floor_place_near(toy->lands_at), .speed = 260, .behaviour = Behaviour::runs};

    if (is_hunting()) {
        if (leading_finger.is_steering)
            return Destination{
                .place = target_at(leading_finger.at).place, .speed = 260, .behaviour = Behaviour::runs};
        if (pending_tap) {
            if (pending_tap->is_for_dot && dot.is_free()) pending_tap->at = dot.shown_at();
            return Destination{.place = target_at(pending_tap->at).place, .speed = 280, .behaviour = Behaviour::runs};
        }
        if (dot.is_free()) return stalk_or_watch_dot();
    }
    fip.behaviour = Behaviour::watches;
    return {};
}

// Decides what the Fip does without the player. The Fip stalks a dot on the same surface, wiggles when the dot is near,
// and chatters at a dot that is too high. Returns the Fip's destination, or nullopt if the Fip stays.
std::optional<DotRun::Destination> DotRun::stalk_or_watch_dot() {
    const Target target = target_at(dot.shown_at());
    const bool is_on_same_surface = target.place.surface() == fip.at.surface();
    const bool can_walk_there = is_on_same_surface && !target.is_above_feet();

    // A wiggling Fip lets the dot move farther away before it follows.
    const double max_distance = fip.behaviour == Behaviour::wiggles ? 125 : 88;
    if (can_walk_there && distance_to(target.place) > max_distance)
        return Destination{.place = target.place, .speed = 72, .behaviour = Behaviour::stalks};

    if (std::abs(dot.at.x - fip.at.x) > 6) face(dot.at.x);
    const bool is_below_dot = is_on_same_surface && std::abs(target.place.x - fip.at.x) < 120;
    if (is_below_dot && is_out_of_reach(target)) {
        fip.behaviour = Behaviour::chatters;
        chatter(1.3);
    } else {
        fip.behaviour = can_walk_there ? Behaviour::wiggles : Behaviour::watches;
    }
    return {};
}

// Moves the Fip towards its destination. The Fip walks to a place on the same surface, and leaps to another surface.
void DotRun::go_to(const Destination& destination, double dt) {
    fip.behaviour = destination.behaviour;
    const Place& to = destination.place;
    const double distance_left = distance_to(to);

    const bool is_near_enough_to_pounce = pending_tap && distance_left <= 0.85 * MAX_LEAP;
    if (is_near_enough_to_pounce) {
        pounce_at(pending_tap->at);
        // If the dot is moving away too fast for a leap, the tap is pending again, and the Fip runs on.
        if (!pending_tap) return;
    }
    if (toy && toy->has_landed && distance_left < MAX_LEAP) {
        toy->fip_has_leapt = true;
        return leap_to({.place = to}, LeapFor::toy);
    }

    if (to.surface() == fip.at.surface()) return walk_to(to, destination.speed, dt);
    if (distance_left < 0.9 * MAX_LEAP && !pending_tap) return leap_to({.place = to}, LeapFor::travel);
    if (fip.at.surface() != Surface::floor) return leave_sofa_towards(to);
    const Place before_furniture = floor_place_near({to.x, std::max(to.floor_y, 520.0)});
    walk_to(before_furniture, destination.speed, dt);
}

// Makes the Fip leap down to the floor, towards a place that is too far away for one leap.
void DotRun::leave_sofa_towards(const Place& place) {
    const double share = 0.75 * MAX_LEAP / distance_to(place);
    const Vec2 landing = {lerp(fip.at.x, place.x, share), std::max(530.0, lerp(fip.at.floor_y, place.floor_y, share))};
    leap_to({.place = floor_place_near(landing)}, LeapFor::travel);
}

void DotRun::walk_to(const Place& place, double speed, double dt) {
    const Vec2 to_place = Vec2{place.x, place.floor_y} - Vec2{fip.at.x, fip.at.floor_y};
    const double distance_left = to_place.length();
    if (distance_left < 4) return;
    const Vec2 step = to_place * (std::min(distance_left, speed * dt) / distance_left);
    if (std::abs(to_place.x) > 3) face(place.x);
    fip.at = clamped_to_surface({fip.at.x + step.x, fip.at.floor_y + step.y, fip.at.height});
    fip.since_walked = 0;
    fip.walk_phase += dt * speed / 140;
    const bool is_running = speed > 200;
    if (is_running && random() < 3 * dt) emit_dust(fip.feet(), 1);
}

}  // namespace tuft::diz_ize
