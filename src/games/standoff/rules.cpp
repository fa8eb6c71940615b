#include "games/standoff/rules.h"

#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"

namespace tuft::standoff {

static constexpr double BEFORE = 0.25;  // so long before a slow blink letting go counts as an answer
static constexpr double AT_ONCE = 0.2;  // whoever lets go as soon as it begins answers as well as after this share of it

StareRun::StareRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))), level(LEVELS[options.level_index]), who(level.neighbour), level_random_{level.seed * 7919 + 11},
      until_blink_(draw(level.gap, 0.8)), until_visit_(draw(level.lures.gap, 0.7)) {
    neighbour.dir = -1;
    begin_intro(int(level.lessons.size()));
}

std::string_view StareRun::phase_name() const {
    static constexpr std::string_view STATES[] = {"rest", "stare", "blink", "away"};
    return phase == Phase::play ? STATES[int(state)] : Run::phase_name();
}

double StareRun::mean_grade() const {
    double sum = 0;
    for (const double grade : grades) sum += grade;
    return grades.empty() ? 1 : sum / double(grades.size());
}

// ---- the player's finger

// Others are down, but only hold the phone.
bool StareRun::beside_thumbs(const StageTouch& touch) const {
    bool others = false;
    for (const StageTouch& finger : fingers()) {
        if (finger.finger == touch.finger) continue;
        if (!only_holds_phone(finger, touch)) return false;
        others = true;
    }
    return others;
}

void StareRun::press(const StageTouch& touch) {
    if (phase != Phase::play) return;
    lift_first = (lift_first || touch.ended_intro) && !beside_thumbs(touch);
    if (lift_first) return;
    if (state == State::rest) begin_stare();
    else if (state == State::stare) breath.reset();
}

void StareRun::release(const StageTouch& touch, bool cancelled) {
    if (!fingers().empty() && (!beside_thumbs(touch) || is_brief_contact(touch))) return;
    if (std::exchange(lift_first, false) || !staring()) return;
    if (cancelled) to_rest();
    else if (!breath) look_away();
}

void StareRun::begin_stare() {
    state = State::stare;
    breath.reset();
    turn_gaze(Gaze::stares);
    if (until_blink_ < 1.5) until_blink_ = draw(level.gap, 0.7);
    play_sound("tap");
}

void StareRun::look_away() {
    if (gaze.kind == Gaze::blinks) return answer(std::max(AT_ONCE, gaze.t / gaze.length));
    if (gaze.kind == Gaze::dims && !gaze.false_one && gaze.length - gaze.t <= BEFORE) return answer(-1);
    if (lured()) return take_a_walk(Walk::looked);
    breath = 0;
    breathe_out();
}

void StareRun::pause() {
    Run::pause();
    if (staring()) to_rest();
}

void StareRun::to_rest() {
    state = State::rest;
    breath.reset();
    lift_first = !fingers().empty();
    turn_gaze(Gaze::stares);
    end_visit();
}

// ---- time

void StareRun::update_always(double dt) {
    for (Sitter* one : {&fip, &neighbour}) {
        one->squash.step(dt, 0, 320, 13);
        one->happy_left = std::max(0.0, one->happy_left - dt);
    }
    if ((until_cricket_ -= dt) < 0) {
        until_cricket_ = random_between(2.5, 6);
        play_sound("cricket");
    }
    if (quit_confirm_left > 0 && staring()) to_rest();
}

void StareRun::calm_down(double to, double rate, double dt) { tension += (to - tension) * (1 - deterministic::exp(-rate * dt)); }

void StareRun::update_play(double dt) {
    step_visit(dt);
    switch (state) {
        case State::rest: return calm_down(0.12, 1.5, dt);
        case State::stare:
            if (stare(dt)) watch(dt);
            return;
        case State::blink:
            slow_blink.t += dt;
            calm_down(0.12, 2, dt);
            if (slow_blink.t <= BLINKS) return;
            if (const auto end = decided_ending()) return finish(*end);
            to_rest();
            until_blink_ = draw(level.gap);
            return;
        case State::away: return step_walk(dt);
    }
}

// How tense it makes.
bool StareRun::stare(double dt) {
    if (breath) {
        *breath += dt;
        tension = std::max(0.0, tension - 1.15 * dt);
        if (lured()) take_a_walk(Walk::looked);
        else if (*breath > level.grace && gaze.kind != Gaze::blinks) take_a_walk(Walk::bored);
        return staring();
    }
    tension += level.tense * (lured() ? 1.8 : 1) * dt;
    if (tension > TOO_TENSE && !std::exchange(warned_, true)) play_sound("tense");
    if (tension < 0.7) warned_ = false;
    if (tension >= 1) {
        tension = 1;
        take_a_walk(Walk::tense);
    }
    return staring();
}

// What the neighbour does meanwhile.
void StareRun::watch(double dt) {
    gaze.t += dt;
    if (gaze.kind == Gaze::stares) {
        if (!quiet) until_blink_ -= dt;
        const bool disturbed = visit && visit->state != Visit::goes;
        if (until_blink_ <= 0 && !disturbed) {
            turn_gaze(Gaze::dims, level.warning_seconds);
            gaze.false_one = level_random_() < level.feints;
        }
    } else if (gaze.t >= gaze.length) {
        end_gaze();
    }
    if (shows_off(Visit::stays)) until_blink_ = std::max(until_blink_, 1.0);
}

void StareRun::turn_gaze(Gaze::Kind kind, double length) { gaze = {.kind = kind, .length = length}; }

void StareRun::end_gaze() {
    if (gaze.kind == Gaze::blinks) {
        misses++;
        until_blink_ = draw(level.gap);
        play_sound("hmm");
        return turn_gaze(Gaze::stares);
    }
    if (gaze.kind == Gaze::feints) {
        until_blink_ = draw(level.gap, 0.6);
        return turn_gaze(Gaze::stares);
    }
    if (gaze.false_one) {
        turn_gaze(Gaze::feints, who.feint == Feint::groom ? 1.5 : 1.2);
        if (who.feint == Feint::harrumph) play_sound("grumble");
        if (who.feint == Feint::nod)
            effects.add({.kind = ParticleKind::text,
                         .at = neighbour_head() - Vec2{10, 30},
                         .velocity = {random_between(6, 16), -26},
                         .size = 18,
                         .colour = "#B79BD0",
                         .life = 1.4,
                         .text = "z"});
        return;
    }
    turn_gaze(Gaze::blinks, level.answer_window);
    play_sound("chime");
    if (breath) answer(0);
}

void StareRun::answer(double at) {
    static constexpr struct {
        std::string_view sound, word;
        Colour colour;
        int hearts;
    } ANSWERS[] = {{"blink1", "Nice!", "#8CCBB0", 2}, {"blink2", "Lovely!", "#E58A8C", 3}, {"blink3", "Purr-fect!", "#E39A2B", 5}};
    const double grade = grade_of(at);
    const auto& how = ANSWERS[grade >= PURR_FECT ? 2 : grade >= LOVELY ? 1 : 0];
    grades.push_back(grade);
    friendship = std::min(double(level.goal), friendship + 0.5 + 0.5 * grade);
    state = State::blink;
    slow_blink = {0, grade};
    breath.reset();
    turn_gaze(Gaze::stares);
    end_visit();

    const Vec2 own = fip_head(), other = neighbour_head();
    play_sound(how.sound);
    for (int i = 0; i < how.hearts; i++)
        emit_heart((own + other) * 0.5 + Vec2{random_between(-20, 20), random_between(-20, 20)});
    effects.add_word({(own.x + other.x) / 2, std::min(own.y, other.y) - 78}, std::string(how.word), how.colour, true);
}

// ---- the end

Ending StareRun::won() const {
    return {.won = true, .stars = stars(), .biscuits = 8 + 5 * stars() + options.level_index};
}

std::optional<Ending> StareRun::decided_ending() const {
    if (ending || state != State::blink || friendship < level.goal - 1e-6) return ending;
    return won();
}

void StareRun::win_now() {
    skip_intro();
    if (phase != Phase::play) return;
    if (state != State::blink) to_rest();
    walk.reset();
    neighbour_x = POST;
    neighbour.dir = -1;
    friendship = level.goal;
    finish(won());
}

void StareRun::update_ending(double dt) {
    if (ending->quit) return;
    step_visit(dt);
    if (reaches_moment(Meeting::LEAPS)) play_sound("hop");
    if (reaches_moment(Meeting::LANDS)) {
        fip.squash.value = 0.45;
        play_sound("land");
    }
    if (reaches_moment(Meeting::TOUCHES)) {
        const Vec2 noses = fip_head() + Vec2{14 * who.scale, 8};
        play_sound("boop");
        const Vec2 above = noses - Vec2{0, 32 * who.scale};  // where they hide no face
        emit_stars(above, 8);
        for (int i = 0; i < 5; i++) emit_heart(above + Vec2{20.0 * (i - 2), random_between(-12, 12)});
        fip.happy_left = neighbour.happy_left = 9;
    }
    if (reaches_moment(Meeting::PURRS)) {
        play_sound("brrrt");
        play_ending_sound("win");
    }
    if (touched() && random() < 2.5 * dt)
        emit_heart({(fence_seat().x + POST) / 2 + random_between(-30, 30), FENCE - 60 * who.scale});
}

StareRun::Place StareRun::fip_place() const {
    const double u = std::clamp((scene_t() - Meeting::LEAPS) / (Meeting::LANDS - Meeting::LEAPS), 0.0, 1.0);
    const Vec2 seat = fence_seat();
    return {{lerp(LAWN_SEAT.x, seat.x, u), lerp(LAWN_SEAT.y, seat.y, smoothstep(u)) - 70 * deterministic::sin(PI * u)}, lerp(FIP_SIZE, who.scale, u)};
}

Vec2 StareRun::fip_head() const {
    const auto [feet, size] = fip_place();
    return feet + Vec2{15.0 * fip.dir, -40} * size;
}

Vec2 StareRun::neighbour_head() const {
    return Vec2{neighbour_x, FENCE} + Vec2{15.0 * neighbour.dir, who.rests == FipPose::loaf ? -28.0 : -40.0} * who.scale;
}

// ---- the built-in player answers every slow blink in its middle and takes a breath when nothing is going on

void StareRun::update_bot(double dt) {
    constexpr StageTouch FINGER = {9, {200, 600}};
    const auto tap = [&](bool down) { touch(down ? TouchPhase::down : TouchPhase::up, FINGER); };
    since_bot_acted_ += dt;
    if (phase == Phase::intro && intro_t > 1.2) {
        tap(true);
        tap(false);
    }
    if (phase != Phase::play) return;
    if (state == State::rest || (staring() && breath)) {
        if (since_bot_acted_ > (breath ? 0.25 : 0.3)) {
            tap(true);
            since_bot_acted_ = 0;
        }
        return;
    }
    if (!staring()) {
        since_bot_acted_ = 0;
        return;
    }
    const bool disturbed = visit && (visit->state == Visit::stays || (visit->state == Visit::comes && visit->coming - visit->state_t <= 0.45));
    const bool calm = gaze.kind == Gaze::stares && until_blink_ > 0.5 && !disturbed;
    if (gaze.kind == Gaze::blinks ? gaze.t > 0.45 * gaze.length : calm && tension > 0.45) {
        tap(false);
        since_bot_acted_ = 0;
    }
}

}  // namespace tuft::standoff
