// The Fip: how touches and keys move it, and how a pounce is aimed, how it flies and what it hits.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/vazer_avuv/rules.h"

namespace tuft::vazer_avuv {

static constexpr int SPACE_BAR_FINGER = -100;   // id of the imaginary finger that the space bar puts down
// Longest duration of a tap. This only matters if the Fip is busy when the finger comes down. Otherwise, the Fip
// crouches after CROUCH_AFTER already, and then the touch isn't a tap any more.
static constexpr double MAX_TAP_SECONDS = 0.3;
static constexpr double CROUCH_AFTER = 0.14;    // seconds for which a finger has to be down before the Fip crouches
static constexpr double WIGGLE_SPEED = 16;      // radians a second; the figure of the Fip wiggles at the same speed
static constexpr double MIN_X = 24, MAX_X = 376;            // how far the Fip can go to the sides
static constexpr double PAWS_MIN_X = 12, PAWS_MAX_X = 388;  // how far its paws can reach
static constexpr double BOX_MARGIN = 2, DOG_MARGIN = 4;     // paws that miss a box or the dog by less still land on it
// How long the Fip stays in some of its states.
static constexpr double LANDING_SECONDS = 0.3, CATCH_SECONDS = 0.6, PERCH_SECONDS = 0.65;
static constexpr double BLUNDER_SECONDS[] = {1, 1.1, 0.85, 0.7, 0.55};  // indexed by Fip::Blunder
static constexpr double TURN_INTERVAL = 0.6;  // minimum time between two turns of a sitting Fip, in seconds
static constexpr size_t POUNCE_LOG_SIZE = 40;
static constexpr Colour WORD_COLOUR = "#7A4A7E";

// ---- fingers and keys

void HuntRun::drag(const StageTouch& touch) {
    if (finger_ && finger_->id == touch.finger) finger_->at = touch.at;
}

void HuntRun::release(const StageTouch& touch, bool cancelled) {
    if (!finger_ || finger_->id != touch.finger) return;
    const Finger lifted = *finger_;
    finger_.reset();
    if (cancelled || phase != Phase::play || quit_confirm_seconds_left > 0) return;
    const bool is_fip_free = fip.state == Fip::sits || fip.state == Fip::creeps;
    const bool is_tap = t - lifted.pressed_at < MAX_TAP_SECONDS;
    if (fip.state == Fip::crouches) start_pounce(lifted.at);
    else if (is_fip_free && is_tap) creep_to(lifted.at);
}

static bool is_arrow_key(std::string_view name) {
    return name == "ArrowLeft" || name == "ArrowRight" || name == "ArrowUp" || name == "ArrowDown";
}

// The space bar acts like a finger on the nearest mouse. The arrow keys are read by creep_by_keys().
bool HuntRun::press_key(std::string_view name, bool repeat) {
    if (phase == Phase::end) return false;
    if (name != " ") return is_arrow_key(name);
    if (repeat) return true;
    if (phase == Phase::intro) {
        begin_play();
        return true;
    }
    const Mouse* prey = nearest_mouse(fip.at, 999);
    const Vec2 target = prey ? prey->at : fip.at + Vec2{120.0 * fip.turn.dir, 0};
    // The finger counts as down for a second already, so the Fip crouches at once.
    finger_ = {.id = SPACE_BAR_FINGER, .at = target, .pressed_at = t - 1};
    return true;
}

void HuntRun::release_key(std::string_view name, bool cancelled) {
    if (name == " ") release({SPACE_BAR_FINGER, {}}, cancelled);
}

// ---- states

// Returns where words and signs above the Fip appear.
Vec2 HuntRun::above_head() const { return fip.at - Vec2{0, fip.height + 70 * fip_scale(fip.at.y)}; }

void HuntRun::set_state(Fip::State state) {
    fip.state = state;
    fip.seconds_in_state = 0;
}

void HuntRun::move_fip(double dt) {
    fip.seconds_in_state += dt;
    fip.happy_seconds_left = std::max(0.0, fip.happy_seconds_left - dt);
    if (fip.state == Fip::sits || fip.state == Fip::creeps) {
        creep_by_keys();
        if (finger_ && t - finger_->pressed_at > CROUCH_AFTER) start_crouching();
    }
    switch (fip.state) {
        case Fip::sits: break;
        case Fip::creeps: creep(dt); break;
        case Fip::crouches: crouch(dt); break;
        case Fip::flies:
            if (fip.seconds_in_state >= fip.flight->seconds) land();
            break;
        case Fip::lands:
            if (fip.seconds_in_state > LANDING_SECONDS) set_state(Fip::sits);
            break;
        case Fip::catches:
            if (fip.seconds_in_state > CATCH_SECONDS) {
                fip.happy_seconds_left = 0.6;
                get_up();
            }
            break;
        case Fip::perches:
            if (fip.seconds_in_state > PERCH_SECONDS) get_up();
            break;
        case Fip::misses:
            if (fip.seconds_in_state > BLUNDER_SECONDS[fip.blunder]) {
                if (fip.blunder != Fip::startled_by_dog) effects.add_word(above_head(), "?", WORD_COLOUR, true);
                get_up();
            }
            break;
    }
    turn_to_nearest_mouse();
}

// Makes the Fip sit, or hop down if it is on a box or the dog.
void HuntRun::get_up() {
    if (!fip.standing_on) return set_state(Fip::sits);
    const MouseShelter& shelter = *fip.standing_on;
    const double from_x = shelter.is_dog ? fip.at.x : shelter.middle_x();
    const double to_x = from_x + (shelter.is_dog ? 30 : 20) * fip.turn.dir;
    const double to_y = shelter.front + (shelter.is_dog ? 26 : 18);
    hop_to({std::clamp(to_x, MIN_X, MAX_X), to_y});
}

// Makes a sitting Fip turn round if the nearest mouse is behind it.
void HuntRun::turn_to_nearest_mouse() {
    if (fip.state != Fip::sits || fip.seconds_in_state <= TURN_INTERVAL) return;
    const Mouse* mouse = nearest_mouse(fip.at, 260);
    if (!mouse) return;
    const double dx = mouse->at.x - fip.at.x;
    const bool is_in_front = dx * fip.turn.dir > 0;
    if (std::abs(dx) <= 40 || is_in_front) return;
    fip.turn.face(dx < 0 ? -1 : 1);
    fip.seconds_in_state = 0;
}

// ---- creeping

void HuntRun::creep_by_keys() {
    const int x = is_key_down("ArrowRight") - is_key_down("ArrowLeft");
    const int y = is_key_down("ArrowDown") - is_key_down("ArrowUp");
    if (x || y) creep_to(fip.at + Vec2{40.0 * x, 30.0 * y});
}

Vec2 HuntRun::outside_shelters(Vec2 p, double margin) const {
    for (const MouseShelter& shelter : shelters)
        if (shelter.contains(p, margin)) p.y = shelter.standing_y;
    return p;
}

// Makes the Fip creep to a place, or to one nearby if the Fip can't stand there.
void HuntRun::creep_to(Vec2 to) {
    to = {std::clamp(to.x, MIN_X, MAX_X), std::clamp(to.y, WALL_FOOT_Y + 28, floor_end())};
    if (to.x < CHAIR_CORNER.x) to.y = std::max(to.y, CHAIR_CORNER.y);
    fip.creep_target = outside_shelters(to);
    const double dx = fip.creep_target.x - fip.at.x;
    if (std::abs(dx) > 4) fip.turn.face(dx < 0 ? -1 : 1);
    set_state(Fip::creeps);
}

void HuntRun::creep(double dt) {
    const double step = 118 * depth_scale(fip.at.y) * dt;
    const double distance_left = distance(fip.at, fip.creep_target);
    if (distance_left <= step) {
        fip.at = fip.creep_target;
        fip.squash.value = 0.18;
        return set_state(Fip::sits);
    }
    fip.at += (fip.creep_target - fip.at) * (step / distance_left);
    const double dx = fip.creep_target.x - fip.at.x;
    if (std::abs(dx) > 3) fip.turn.face(dx < 0 ? -1 : 1);
}

// ---- crouching

void HuntRun::start_crouching() {
    set_state(Fip::crouches);
    fip.crouch_t = fip.power = fip.last_tick = 0;
    fip.was_perfect_moment = fip.is_chatter_decided = false;
    fip.squash.value = 0.15;
}

bool HuntRun::is_perfect_moment() const {
    if (fip.state != Fip::crouches || fip.power < 1) return false;
    return deterministic::sin(fip.crouch_t * WIGGLE_SPEED) > 1 - 1.15 * level.perfect_moment_width;
}

void HuntRun::crouch(double dt) {
    if (!finger_) return set_state(Fip::sits);
    fip.crouch_t += dt;
    fip.power = std::min(1.0, fip.crouch_t / level.charge_seconds);

    // Turn to the finger if it is behind the Fip, but not if it is just beside the paws.
    const double dx = finger_->at.x - fip.at.x;
    const bool is_behind = dx * fip.turn.dir < 0;
    if (is_behind && std::abs(finger_->at.x - fip.paws().x) > 26) fip.turn.face(dx < 0 ? -1 : 1);

    const bool is_perfect = is_perfect_moment();
    if (is_perfect && !fip.was_perfect_moment && fip.crouch_t - fip.last_tick > 0.2) {
        fip.last_tick = fip.crouch_t;
        play_sound("tick");
    }
    fip.was_perfect_moment = is_perfect;

    if (fip.crouch_t > 0.5 && !fip.is_chatter_decided) {
        fip.is_chatter_decided = true;
        if (visual_random() < 0.5) play_sound("chatter");
    }
}

// ---- the pounce

Vec2 HuntRun::landing_point(Vec2 finger) const {
    const Vec2 paws = fip.paws(), to_finger = finger - paws;
    const double max_distance = pounce_reach(fip.power), finger_distance = to_finger.length();
    Vec2 aim = finger_distance > max_distance ? paws + to_finger * (max_distance / finger_distance) : finger;

    // Find the mouse that will be nearest to the aim when the paws come down, and move the aim towards that place.
    std::optional<Vec2> meeting_point;
    double nearest = 24 + 80 * level.aim_assist;
    for (const Mouse& mouse : mice) {
        if (!is_catchable(mouse) || mouse.kind == MouseKind::decoy) continue;
        const Vec2 then = predicted_place(mouse, pounce_seconds(distance(paws, mouse.at)));
        if (distance(then, aim) >= nearest || distance(then, paws) > 1.08 * max_distance) continue;
        nearest = distance(then, aim);
        meeting_point = then;
    }
    if (meeting_point) aim += (*meeting_point - aim) * level.aim_assist;
    return {std::clamp(aim.x, PAWS_MIN_X, PAWS_MAX_X), std::clamp(aim.y, WALL_FOOT_Y + 10, floor_end() + 4)};
}

std::optional<Vec2> HuntRun::aimed_point() const {
    if (fip.state != Fip::crouches || !finger_ || phase != Phase::play) return std::nullopt;
    return landing_point(finger_->at);
}

// Returns the box or dog on which the paws land, or nullptr for the floor.
const MouseShelter* HuntRun::shelter_below(Vec2 paws) const {
    for (const MouseShelter& shelter : shelters)
        if (shelter.contains(paws, shelter.is_dog ? DOG_MARGIN : BOX_MARGIN)) return &shelter;
    return nullptr;
}

// Returns where the Fip's body comes to rest on a box or the dog.
static Vec2 place_on(const MouseShelter& shelter, Vec2 paws) {
    if (shelter.is_dog) return {std::clamp(paws.x, shelter.x1 + 30, shelter.x2 - 20), shelter.front - 4};
    return {shelter.middle_x(), lerp(shelter.front, shelter.back, 0.55)};
}

void HuntRun::start_pounce(Vec2 finger) {
    const bool is_perfect = is_perfect_moment();
    const Vec2 paws = landing_point(finger);
    fip.turn.face(paws.x < fip.at.x ? -1 : 1);

    Fip::Flight flight{.from = fip.at, .paws = paws, .is_perfect = is_perfect, .is_pounce = true};
    flight.onto = shelter_below(paws);
    if (flight.onto) {
        flight.to = place_on(*flight.onto, paws);
        flight.to_height = flight.onto->height;
    } else {
        const Vec2 body = outside_shelters({paws.x - 0.92 * fip.turn.dir * arm_length(fip.at.y), paws.y}, 0);
        flight.to = {std::clamp(body.x, MIN_X, MAX_X), body.y};
    }
    const double length = distance(flight.from, flight.to);
    flight.seconds = pounce_seconds(length);
    flight.arc_height = pounce_height(length);
    fip.flight = flight;

    set_state(Fip::flies);
    play_sound("pounce");
    emit_dust(fip.at, 5);
    if (pounce_log.size() == POUNCE_LOG_SIZE) pounce_log.erase(pounce_log.begin());
    pounce_log.push_back({.t = t, .power = fip.power, .is_perfect = is_perfect, .paws = paws});
}

void HuntRun::hop_to(Vec2 to) {
    const double length = distance(fip.at, to);
    if (to.x != fip.at.x) fip.turn.face(to.x < fip.at.x ? -1 : 1);
    fip.flight = Fip::Flight{.from = fip.at,
                             .to = to,
                             .paws = to,
                             .from_height = fip.height,
                             .arc_height = 14 + 0.3 * length,
                             .seconds = 0.3 + length / 700};
    fip.standing_on = nullptr;
    set_state(Fip::flies);
    fip.squash.value = -0.25;
    play_sound("hop");
}

Fip::Place Fip::place() const {
    if (!flight) return {at, height};
    const double progress = std::clamp(seconds_in_state / flight->seconds, 0.0, 1.0);
    const double straight_height = lerp(flight->from_height, flight->to_height, progress);
    return {.floor = flight->from + (flight->to - flight->from) * progress,
            .height = straight_height + flight->arc_height * std::sin(PI * progress)};
}

// ---- landing

Fip::Flight HuntRun::finish_flight() {
    const Fip::Flight flight = *fip.flight;
    fip.flight.reset();
    fip.at = flight.to;
    fip.height = flight.to_height;
    fip.standing_on = flight.onto;
    return flight;
}

void HuntRun::land() {
    const Fip::Flight flight = finish_flight();
    if (!flight.is_pounce) {
        set_state(Fip::lands);
        fip.squash.value = 0.4;
        play_sound("land");
        emit_dust(fip.at, 4);
        return;
    }
    Mouse* mouse = mouse_under_paws(flight);
    if (!mouse) miss(flight);
    else if (mouse->kind == MouseKind::decoy) catch_decoy(*mouse);
    else catch_mouse(*mouse, flight);
}

// Returns the mouse that the pounce hits, or nullptr. A perfect pounce hits at a greater distance.
Mouse* HuntRun::mouse_under_paws(const Fip::Flight& flight) {
    Mouse* nearest = nullptr;
    double max_distance = (flight.is_perfect ? 33 : 22) * (1 + 0.35 * level.aim_assist) * depth_scale(flight.paws.y);
    for (Mouse& mouse : mice) {
        const Vec2 offset = mouse.at - flight.paws;
        // Distances along y count more, because the floor is seen at an angle.
        const double distance = Vec2{offset.x, 1.25 * offset.y}.length();
        if (!is_catchable(mouse) || distance >= max_distance) continue;
        max_distance = distance;
        nearest = &mouse;
    }
    return nearest;
}

void HuntRun::catch_decoy(Mouse& mouse) {
    decoys_caught++;
    stun(mouse, false);
    start_blunder(Fip::startled_by_spring, 0.5);
    play_sound("boing");
    effects.add_word(above_head(), "boing!", WORD_COLOUR);
}

void HuntRun::catch_mouse(Mouse& mouse, const Fip::Flight& flight) {
    // Put the mouse in front of the paws, so that it can be seen.
    const double x = flight.paws.x + 12 * fip.turn.dir;
    mouse.at = {std::clamp(x, PAWS_MIN_X, PAWS_MAX_X), std::max(mouse.at.y, fip.at.y + 1)};
    stun(mouse, flight.is_perfect);
    set_state(Fip::catches);
    fip.squash.value = 0.55;
    fip.happy_seconds_left = 1;
    play_sound("land");
}

void HuntRun::start_blunder(Fip::Blunder blunder, double squash) {
    set_state(Fip::misses);
    fip.blunder = blunder;
    fip.squash.value = squash;
}

void HuntRun::miss(const Fip::Flight& flight) {
    misses++;
    if (!flight.onto) {
        // One of the first three blunders: roll, groom or splat.
        start_blunder(Fip::Blunder(std::min(2, int(3 * random()))), 0.6);
        play_sound("land");
        emit_dust(fip.at, 7);
        spawn_pause_seconds_left_ = std::max(spawn_pause_seconds_left_, 1.1);
        if (visual_random() < 0.7) play_sound("squeak_later");
    } else if (flight.onto->is_dog) {
        dog_awake_seconds_left = 1.2;
        start_blunder(Fip::startled_by_dog, 0.6);
        play_sound("boing");
        play_sound("snore_later");
        effects.add_word({flight.onto->x1 - 12, flight.onto->front - 26}, "z z", WORD_COLOUR);
    } else {
        set_state(Fip::perches);
        fip.squash.value = 0.45;
        play_sound("rustle");
    }
    const bool is_on_box = flight.onto && !flight.onto->is_dog;
    scare_mice_near(flight.paws, is_on_box ? 90 : 110);
}

}  // namespace tuft::vazer_avuv
