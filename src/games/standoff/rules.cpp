// The stare, the slow blinks, the end of a level, and the built-in player.
#include "games/standoff/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"

namespace tuft::standoff {

// Lifting the finger up to EARLY_ANSWER_SECONDS before a slow blink counts as an answer, too. For the grade, the
// progress of the blink is then JUST_BEFORE_BLINK.
static constexpr double EARLY_ANSWER_SECONDS = 0.25, JUST_BEFORE_BLINK = -1;
// Lifting the finger at the very beginning of a slow blink is graded as if this share of the blink were over.
static constexpr double MIN_ANSWER_PROGRESS = 0.2;
// A slow blink isn't announced earlier than this after the beginning of a stare.
static constexpr double MIN_SECONDS_BEFORE_BLINK = 1.5;

static constexpr double CALM_TENSION = 0.12;           // tension towards which the Fip relaxes between two stares
static constexpr double BREATH_RELAXATION = 1.15;      // decrease of the tension per second during a breath
static constexpr double TEMPTED_TENSION_FACTOR = 1.8;  // the tension rises faster while the Fip ignores a distraction

StareRun::StareRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      traits(level.neighbour),
      level_random_{level.seed * 7919 + 11},
      until_blink_(random_seconds(level.blink_interval, 0.8)),
      until_distraction_(random_seconds(level.distractions.interval, 0.7)) {
    neighbour.dir = -1;
    begin_intro(int(level.lessons.size()));
}

std::string_view StareRun::phase_name() const {
    static constexpr std::string_view STATE_NAMES[] = {"rest", "stare", "blink", "away"};
    return phase == Phase::play ? STATE_NAMES[int(state)] : Run::phase_name();
}

double StareRun::mean_grade() const {
    if (grades.empty()) return 1;
    double sum = 0;
    for (const double grade : grades) sum += grade;
    return sum / double(grades.size());
}

// Returns a random time in a range, multiplied by `factor`. Uses the random numbers that Level::seed determines.
double StareRun::random_seconds(const Range& range, double factor) {
    return factor * (range.min + level_random_() * (range.max - range.min));
}

// ---- the player's fingers ----

// Returns whether other fingers are down, and all of them only hold the phone.
bool StareRun::others_only_hold_phone(const StageTouch& touch) const {
    bool has_others = false;
    for (const StageTouch& finger : fingers()) {
        if (finger.finger == touch.finger) continue;
        if (!only_holds_phone(finger, touch)) return false;
        has_others = true;
    }
    return has_others;
}

void StareRun::press(const StageTouch& touch) {
    if (phase != Phase::play) return;
    must_lift_first = (must_lift_first || touch.ended_intro) && !others_only_hold_phone(touch);
    if (must_lift_first) return;
    if (state == State::rest) begin_stare();
    else if (state == State::stare) breath_t.reset();
}

// Ends the eye contact when the player lifts a finger. If other fingers are still down, the eye contact only ends if
// they merely hold the phone, and if the lifted finger did more than brush the screen.
void StareRun::release(const StageTouch& touch, bool cancelled) {
    const bool has_other_fingers = !fingers().empty();
    if (has_other_fingers && (!others_only_hold_phone(touch) || is_brief_contact(touch))) return;
    const bool had_to_lift = must_lift_first;
    must_lift_first = false;
    if (had_to_lift || !is_staring()) return;
    if (cancelled) begin_rest();
    else if (!breath_t) let_go();
}

void StareRun::begin_stare() {
    state = State::stare;
    breath_t.reset();
    set_gaze(Gaze::stares);
    if (until_blink_ < MIN_SECONDS_BEFORE_BLINK) until_blink_ = random_seconds(level.blink_interval, 0.7);
    play_sound("tap");
}

// Ends the eye contact. Depending on the moment, the Fip answers a slow blink, looks at a distraction, or takes a
// breath.
void StareRun::let_go() {
    if (gaze.kind == Gaze::blinks) return answer_blink(std::max(MIN_ANSWER_PROGRESS, gaze.t / gaze.length));
    const bool blink_is_next = gaze.kind == Gaze::softens && !gaze.will_feint;
    if (blink_is_next && gaze.length - gaze.t <= EARLY_ANSWER_SECONDS) return answer_blink(JUST_BEFORE_BLINK);
    if (is_tempted()) return begin_walk(Walk::looked_at_distraction);
    breath_t = 0;
    breathe_out();
}

void StareRun::pause() {
    Run::pause();
    if (is_staring()) begin_rest();
}

void StareRun::begin_rest() {
    state = State::rest;
    breath_t.reset();
    must_lift_first = !fingers().empty();
    set_gaze(Gaze::stares);
    send_distraction_away();
}

// ---- time ----

void StareRun::update_always(double dt) {
    for (Body* body : {&fip, &neighbour}) {
        body->squash.step(dt, 0, 320, 13);
        body->happy_seconds_left = std::max(0.0, body->happy_seconds_left - dt);
    }
    until_cricket_ -= dt;
    if (until_cricket_ < 0) {
        until_cricket_ = random_between(2.5, 6);
        play_sound("cricket");
    }
    const bool quit_was_pressed_once = quit_confirm_seconds_left > 0;
    if (quit_was_pressed_once && is_staring()) begin_rest();
}

void StareRun::update_play(double dt) {
    update_distraction(dt);
    switch (state) {
        case State::rest: return relax(CALM_TENSION, 1.5, dt);
        case State::stare:
            if (breath_t) update_breath(dt);
            else update_tension(dt);
            if (is_staring()) update_gaze(dt);  // the neighbour may have left
            return;
        case State::answer: return update_answer(dt);
        case State::away: return update_walk(dt);
    }
}

// Moves the tension towards `to`. A higher `rate` is faster.
void StareRun::relax(double to, double rate, double dt) {
    tension += (to - tension) * (1 - deterministic::exp(-rate * dt));
}

// Relaxes the Fip while it looks away for a breath. The neighbour leaves if the breath is too long, or if the Fip sees
// a distraction meanwhile.
void StareRun::update_breath(double dt) {
    *breath_t += dt;
    tension = std::max(0.0, tension - BREATH_RELAXATION * dt);
    const bool is_too_long = *breath_t > level.max_breath_seconds && gaze.kind != Gaze::blinks;
    if (is_tempted()) begin_walk(Walk::looked_at_distraction);
    else if (is_too_long) begin_walk(Walk::breath_too_long);
}

// Makes the staring Fip more tense, and makes the neighbour leave when the Fip is too tense.
void StareRun::update_tension(double dt) {
    tension += level.tension_speed * (is_tempted() ? TEMPTED_TENSION_FACTOR : 1) * dt;
    if (tension > HIGH_TENSION && !has_warned_of_tension_) {
        has_warned_of_tension_ = true;
        play_sound("tense");
    }
    if (tension < 0.7) has_warned_of_tension_ = false;
    if (tension < 1) return;
    tension = 1;
    begin_walk(Walk::too_tense);
}

// ---- the neighbour's eyes ----

void StareRun::update_gaze(double dt) {
    gaze.t += dt;
    if (gaze.kind == Gaze::stares) {
        if (!has_no_events) until_blink_ -= dt;
        const bool is_disturbed = distraction && distraction->stage != Distraction::leaving;
        if (until_blink_ <= 0 && !is_disturbed) {
            set_gaze(Gaze::softens, level.warning_seconds);
            gaze.will_feint = level_random_() < level.feint_chance;
        }
    } else if (gaze.t >= gaze.length) {
        end_gaze();
    }
    // After showing off, the neighbour stares for at least a second.
    if (is_showing_off(Distraction::present)) until_blink_ = std::max(until_blink_, 1.0);
}

void StareRun::set_gaze(Gaze::Kind kind, double length) { gaze = {.kind = kind, .length = length}; }

// Starts the neighbour's next gaze. Called when the current one is over.
void StareRun::end_gaze() {
    switch (gaze.kind) {
        case Gaze::stares: return;
        case Gaze::softens:
            if (gaze.will_feint) return begin_feint();
            set_gaze(Gaze::blinks, level.blink_seconds);
            play_sound("chime");
            if (breath_t) answer_blink(0);  // the player has already lifted the finger
            return;
        case Gaze::blinks:
            missed_blinks++;
            until_blink_ = random_seconds(level.blink_interval);
            play_sound("hmm");
            return set_gaze(Gaze::stares);
        case Gaze::feints:
            until_blink_ = random_seconds(level.blink_interval, 0.6);
            return set_gaze(Gaze::stares);
    }
}

void StareRun::begin_feint() {
    set_gaze(Gaze::feints, traits.feint == Feint::groom ? 1.5 : 1.2);
    if (traits.feint == Feint::harrumph) play_sound("grumble");
    if (traits.feint != Feint::nod) return;
    effects.add({.kind = ParticleKind::text,
                 .at = neighbour_head() - Vec2{10, 30},
                 .velocity = {random_between(6, 16), -26},
                 .size = 18,
                 .colour = "#B79BD0",
                 .life = 1.4,
                 .text = "z"});
}

// ---- the Fip's answer ----

// Makes the Fip answer with a slow blink, and adds the grade and the friendship that it earns. See
// grade_for_slow_blink().
void StareRun::answer_blink(double blink_progress) {
    static constexpr struct {
        double min_grade;
        std::string_view sound, word;
        Colour colour;
        int hearts;
    } PRAISES[] = {
        {PERFECT_GRADE, "blink3", "Purr-fect!", "#E39A2B", 5},
        {LOVELY_GRADE, "blink2", "Lovely!", "#E58A8C", 3},
        {0, "blink1", "Nice!", "#8CCBB0", 2},
    };
    const double grade = grade_for_slow_blink(blink_progress);
    const auto& praise = *std::ranges::find_if(PRAISES, [&](const auto& p) { return grade >= p.min_grade; });
    grades.push_back(grade);
    friendship = std::min(double(level.goal), friendship + 0.5 + 0.5 * grade);
    state = State::answer;
    answer_t = 0;
    breath_t.reset();
    set_gaze(Gaze::stares);
    send_distraction_away();

    const Vec2 fip_at = fip_head(), neighbour_at = neighbour_head();
    play_sound(praise.sound);
    for (int i = 0; i < praise.hearts; i++) {
        const Vec2 offset = {random_between(-20, 20), random_between(-20, 20)};
        emit_drifting_heart((fip_at + neighbour_at) * 0.5 + offset);
    }
    const Vec2 above_both = {(fip_at.x + neighbour_at.x) / 2, std::min(fip_at.y, neighbour_at.y) - 78};
    effects.add_word(above_both, std::string(praise.word), praise.colour, true);
}

void StareRun::update_answer(double dt) {
    answer_t += dt;
    relax(CALM_TENSION, 2, dt);
    if (answer_t <= ANSWER_SECONDS) return;
    if (const auto how_it_ends = decided_ending()) return finish(*how_it_ends);
    begin_rest();
    until_blink_ = random_seconds(level.blink_interval);
}

// ---- the end ----

Ending StareRun::winning_end() const {
    return {.won = true, .stars = stars(), .biscuits = 8 + 5 * stars() + options.level_index};
}

// The level is won as soon as the Fip's last answer begins.
std::optional<Ending> StareRun::decided_ending() const {
    const bool has_reached_goal = state == State::answer && friendship >= level.goal - 1e-6;
    if (ending || !has_reached_goal) return ending;
    return winning_end();
}

void StareRun::win_now() {
    skip_intro();
    if (phase != Phase::play) return;
    if (state != State::answer) begin_rest();
    walk.reset();
    neighbour_x = NEIGHBOUR_SEAT_X;
    neighbour.dir = -1;
    friendship = level.goal;
    finish(winning_end());
}

void StareRun::update_ending(double dt) {
    if (ending->quit) return;
    update_distraction(dt);
    if (reaches_moment(Meeting::LEAP)) play_sound("hop");
    if (reaches_moment(Meeting::LAND)) {
        fip.squash.value = 0.45;
        play_sound("land");
    }
    if (reaches_moment(Meeting::TOUCH)) touch_noses();
    if (reaches_moment(Meeting::PURR)) {
        play_sound("brrrt");
        play_ending_sound("win");
    }
    if (have_touched_noses() && random() < 2.5 * dt) {
        const double middle_x = (fence_seat().x + NEIGHBOUR_SEAT_X) / 2;
        emit_drifting_heart({middle_x + random_between(-30, 30), FENCE_TOP - 60 * traits.size});
    }
}

void StareRun::touch_noses() {
    const Vec2 noses = fip_head() + Vec2{14 * traits.size, 8};
    play_sound("boop");
    const Vec2 above_heads = noses - Vec2{0, 32 * traits.size};  // here, the stars and hearts don't cover the faces
    emit_stars(above_heads, 8);
    for (int i = 0; i < 5; i++) emit_drifting_heart(above_heads + Vec2{20.0 * (i - 2), random_between(-12, 12)});
    fip.happy_seconds_left = neighbour.happy_seconds_left = 9;
}

// ---- positions of the Fip and the neighbour ----

StareRun::FipPlace StareRun::fip_place() const {
    constexpr double LEAP_HEIGHT = 70;
    const double leap = std::clamp((meeting_t() - Meeting::LEAP) / (Meeting::LAND - Meeting::LEAP), 0.0, 1.0);
    const Vec2 seat = fence_seat();
    const double arc = LEAP_HEIGHT * deterministic::sin(PI * leap);
    const Vec2 feet = {lerp(LAWN_SEAT.x, seat.x, leap), lerp(LAWN_SEAT.y, seat.y, smoothstep(leap)) - arc};
    return {.feet = feet, .size = lerp(FIP_SIZE, traits.size, leap)};
}

Vec2 StareRun::fip_head() const {
    const auto [feet, size] = fip_place();
    return feet + Vec2{15.0 * fip.dir, -40} * size;
}

Vec2 StareRun::neighbour_head() const {
    const double head_y = traits.resting_pose == FipPose::loaf ? -28.0 : -40.0;  // the head is lower in the pose `loaf`
    return Vec2{neighbour_x, FENCE_TOP} + Vec2{15.0 * neighbour.dir, head_y} * traits.size;
}

// ---- the built-in player ----

// Plays the level like a good player, who answers each slow blink near its middle, and lets the Fip take a breath when
// nothing else happens.
void StareRun::update_bot(double dt) {
    constexpr StageTouch FINGER = {9, {200, 600}};
    const auto press_finger = [&] { touch(TouchPhase::down, FINGER); };
    const auto lift_finger = [&] { touch(TouchPhase::up, FINGER); };
    since_bot_acted_ += dt;
    if (phase == Phase::intro && intro_t > 1.2) {
        press_finger();
        lift_finger();
    }
    if (phase != Phase::play) return;

    // The Fip only keeps eye contact while a finger is down. During a breath the finger is up, and has to come down
    // again.
    const bool is_taking_breath = is_staring() && breath_t;
    const bool must_press_to_stare = state == State::rest || is_taking_breath;
    if (must_press_to_stare) {
        const double seconds_before_press = breath_t ? 0.25 : 0.3;
        if (since_bot_acted_ <= seconds_before_press) return;
        press_finger();
        since_bot_acted_ = 0;
        return;
    }
    if (!is_staring()) {
        since_bot_acted_ = 0;
        return;
    }

    if (!bot_lets_go()) return;
    lift_finger();
    since_bot_acted_ = 0;
}

// Returns whether the built-in player lifts its finger now, to answer a slow blink or to let the Fip take a breath.
bool StareRun::bot_lets_go() const {
    if (gaze.kind == Gaze::blinks) return gaze.t > 0.45 * gaze.length;
    const bool needs_breath = gaze.kind == Gaze::stares && until_blink_ > 0.5 && tension > 0.45;
    if (!needs_breath || is_tempted()) return false;
    const bool is_arriving = distraction && distraction->stage == Distraction::arriving;
    const bool is_tempted_soon = is_arriving && distraction->approach_seconds - distraction->seconds_in_stage <= 0.45;
    return !is_tempted_soon;
}

}  // namespace tuft::standoff
