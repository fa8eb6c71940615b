#include "rules/minigame/run.h"

#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "base/numbers.h"

namespace tuft {

static constexpr double TICK = 1.0 / 60;             // the steps of the built-in player and of outside drivers
static constexpr double ROUNDING = 1e-9;             // many small times added up may miss a whole step by this much
static constexpr double QUIT_SECONDS = 3;
static constexpr double MIN_SECONDS_PER_ICON = 1.6;  // an opening card stays at least so long for each of its icons
static constexpr double TIME_SCALE_GLIDE = 18;       // how much of its change the time scale makes good in a second
static constexpr double STILL = 16;                  // units: a finger that keeps so still may only hold the phone
static constexpr double FARTHER = 40;                // units: another one came down so much farther inside the picture
static constexpr double SURE = 0.3;                  // seconds: then it is clear this soon
static constexpr double SIDE = 32;                   // units: a thumb that holds the phone reaches so far into it
static constexpr double BRUSH = 1.2;                 // seconds: who lifts sooner, while others stay, only brushed it
static constexpr double DISC_REACH = 56;             // the overlay's discs, 46 and a finger's width

static GameOptions held_to_levels(GameOptions options, int level_count) {
    options.level_index = std::clamp(options.level_index, 0, std::max(0, level_count - 1));
    return options;
}

static uint32_t seed_of(const GameOptions& options) { return std::max(1u, options.seed.value_or(1)); }

Run::~Run() = default;

Run::Run(const RunSettings& run_settings, const GameOptions& given, int level_count)
    : settings(run_settings),
      level_count(level_count),
      options(held_to_levels(given, level_count)),
      fit(fit_stage(settings.stage, 0, 0)),
      random(given.rng ? given.rng : Random(Mulberry32{seed_of(given)})),
      visual_random(given.rng ? given.rng : Random(Mulberry32{~seed_of(given)})) {}

// ---- time

void Run::advance_frame(double seconds) {
    if (has_halted() || is_frozen_by_driver) return;
    seconds = seconds > 0 ? seconds : 0;
    const double dt = std::min(seconds, settings.max_frame_seconds) * driver_time_scale;
    if (settings.timers_run_in_pause) clock_ += seconds;
    if (!host_paused_) {
        if (!settings.timers_run_in_pause) clock_ += dt * time_scale_;
        if (options.demo) {
            // The built-in player decides at a steady pace, so that its game is the same however often the screen is drawn.
            bot_step_remainder_ += dt;
            for (; bot_step_remainder_ > TICK - ROUNDING && !has_halted(); bot_step_remainder_ -= TICK) {
                update_bot(TICK);
                advance(TICK);
            }
        } else {
            advance(dt);
        }
    }
    later_.run_due(clock_);
    frozen_ = reported_ && t > frozen_at_;
}

void Run::fast_forward(double seconds) {
    const int steps = to_int(round_half_up(seconds * 60));
    for (int i = 0; i < steps && !has_halted(); i++) {
        clock_ += TICK * time_scale_;
        if (!host_paused_ || settings.driver_steps_in_pause) advance(TICK);
        later_.run_due(clock_);
    }
}

void Run::advance(double dt) {
    if (settings.fixed_step <= 0) {
        for (; dt > ROUNDING && !has_halted(); dt -= settings.max_frame_seconds)
            update(std::min(dt, settings.max_frame_seconds));
        return;
    }
    step_remainder_ += dt;
    for (int done = 0; step_remainder_ > settings.fixed_step - ROUNDING && !has_halted(); done++) {
        if (done == settings.max_steps_per_frame) {
            step_remainder_ = 0;
            return;
        }
        step_remainder_ -= settings.fixed_step;
        update(settings.fixed_step);
    }
}

void Run::update(double dt) {
    time_scale_ += (time_scale() - time_scale_) * std::min(1.0, TIME_SCALE_GLIDE * dt);
    dt *= time_scale_;
    t += dt;
    quit_confirm_left = std::max(0.0, quit_confirm_left - dt);
    shake = std::max(0.0, shake - settings.shake_decay * dt);
    effects.step(dt);
    if (settings.multi_touch == RunSettings::MultiTouch::all_follow_leader) pass_lead();
    update_always(dt);
    switch (phase) {
        case Phase::intro: update_intro(dt); break;
        case Phase::pause: break;
        case Phase::play:
            if (quit_confirm_left > 0) break;
            play_t += dt;
            update_play(dt);
            break;
        case Phase::end:
            end_before_ = std::exchange(end_t, end_t + dt);
            update_ending(dt);
            if (!settings.reports_in_pause && end_t > settings.result_after) report();
            break;
    }
}

// ---- the opening

void Run::begin_intro(int icons) {
    intro_icons = icons;
    if (settings.opening == RunSettings::Opening::pages && icons == 0) begin_play();
}

double Run::intro_length() const {
    if (intro_icons == 0) return settings.intro_seconds_without_icons;
    const double wanted = settings.intro_seconds + settings.intro_seconds_per_icon * intro_icons;
    return std::max(wanted, MIN_SECONDS_PER_ICON * intro_icons);
}

void Run::update_intro(double dt) {
    intro_t += dt;
    if (settings.opening == RunSettings::Opening::card) {
        if (intro_t > intro_length()) begin_play();
    } else if (settings.intro_seconds > 0 && intro_t > settings.intro_seconds) {
        turn_page();
    }
}

void Run::turn_page() {
    if (++intro_page >= intro_icons) return begin_play();
    intro_t = 0;
}

void Run::begin_play() {
    if (phase != Phase::intro) return;
    phase = Phase::play;
    on_play_begin();
}

void Run::skip_intro() {
    if (phase != Phase::intro) return;
    intro_page = intro_icons;
    begin_play();
}

// ---- the end

void Run::finish(const Ending& how) {
    if (phase == Phase::end) return;
    phase = Phase::end;
    quit_confirm_left = 0;
    end_t = 0;
    ending = how;
    if (settings.reports_in_pause) after(settings.result_after, [this] { report(); });
}

void Run::report() {
    if (reported_ || !ending) return;
    reported_ = true;
    frozen_at_ = t + settings.seconds_after_result;
    // The host answers by stopping this run from inside the call.
    if (options.on_done) options.on_done(ending->result());
}

void Run::quit() {
    if (!ending) {
        ending = decided_ending().value_or(Ending{.won = false, .stars = 0, .biscuits = quit_biscuits(), .quit = true});
        phase = Phase::end;
        quit_confirm_left = 0;
        end_t = 0;
    }
    report();
}

// ---- the host

void Run::pause() {
    if (stopped_ || host_paused_) return;
    release_all();
    host_paused_ = true;
}

void Run::resume() { host_paused_ = false; }

void Run::stop() {
    if (stopped_) return;
    stopped_ = true;
    later_.clear();
    fingers_.clear();
    leader_.reset();
    keys_.clear();
    if (settings.reports_when_stopped) quit();
}

void Run::on_background() {
    if (options.hosted || stopped_ || phase != Phase::play || settings.quit_mode != RunSettings::QuitMode::pause_overlay) return;
    release_all();
    phase = Phase::pause;
}

void Run::resize(double w, double h) {
    const StageFit now = fit_stage(settings.stage, w, h);
    if (now.w == fit.w && now.h == fit.h) return;
    release_all();
    fit = now;
    effects.visible_area = fit.view;
    resized();
}

// ---- the player

void Run::touch(TouchPhase what, StageTouch touch) {
    if (has_halted() || host_paused_) return;
    using MultiTouch = RunSettings::MultiTouch;
    auto held_finger = std::find_if(fingers_.begin(), fingers_.end(), [&](const StageTouch& f) { return f.finger == touch.finger; });

    if (what == TouchPhase::down) {
        touch.start = touch.at;
        const auto only_rests = [&](const StageTouch& f) { return only_holds_phone(f, touch) && !f.contact.has_moved(); };
        const bool keeps_hold = settings.multi_touch == MultiTouch::newest_unless_holding && is_holding();
        if (keeps_hold && !std::ranges::all_of(fingers_, only_rests)) return;
        if (press_buttons_and_cards(touch) || (is_holding() && comes_to_rest(touch))) return;
        const bool together = settings.multi_touch == MultiTouch::all || settings.multi_touch == MultiTouch::all_follow_leader;
        if (!together || held_finger != fingers_.end()) release_fingers();
        touch.pressed_at = t;
        touch.contact = {touch.at, t, STILL};
        if (!leader_ || lend_lead(touch, settings.take_lead_after == 0)) leader_ = touch.finger;
        fingers_.push_back(touch);
        press(touch);
    } else if (held_finger != fingers_.end()) {
        StageTouch finger = *held_finger;
        finger.at = touch.at;
        finger.seconds_after_step = touch.seconds_after_step;
        if (what != TouchPhase::move) {
            fingers_.erase(held_finger);
            if (is_leading(finger)) leader_.reset();
            return release(finger, what == TouchPhase::cancel || phase == Phase::end);
        }
        finger.contact.move(finger.at, t);
        if (finger.has_lent_lead && finger.contact.is_intentional() && !is_holding()) {
            finger.has_lent_lead = false;
            leader_ = finger.finger;
        }
        *held_finger = finger;
        if (phase != Phase::end) drag(finger);
    }
}

// What a press does before the rules see it. Answers whether that was all.
bool Run::press_buttons_and_cards(StageTouch& touch) {
    if (phase == Phase::end) {
        if (!reported_ && end_t > settings.end_tap_after) report();
        return true;
    }
    using QuitMode = RunSettings::QuitMode;
    if (phase == Phase::pause) {
        if (distance(touch.at, resume_button()) < DISC_REACH) {
            phase = Phase::play;
            play_sound(settings.continue_sound);
        } else if (distance(touch.at, overlay_quit_button()) < DISC_REACH) {
            quit();
        }
        return true;
    }
    if (!options.hosted && distance(touch.at, quit_button()) < settings.quit_button_reach) {
        if (settings.quit_mode == QuitMode::press_once || quit_confirm_left > 0) {
            quit();
            return true;
        }
        if (settings.quit_mode == QuitMode::press_twice) {
            quit_confirm_left = QUIT_SECONDS;
            play_sound("tick");
            return true;
        }
        if (phase == Phase::play) {
            on_background();
            return true;
        }
    }
    if (quit_confirm_left > 0) {
        quit_confirm_left = 0;
        return true;
    }
    if (phase != Phase::intro) return false;
    const bool counts = intro_t > settings.intro_press_after;
    if (settings.opening == RunSettings::Opening::pages) {
        if (counts) {
            turn_page();
            play_sound(settings.continue_sound);
        }
        return true;
    }
    if (counts) begin_play();
    touch.ended_intro = counts;
    return !settings.intro_press_plays;
}

bool Run::key(std::string_view name, bool down, bool repeat) {
    if (has_halted() || host_paused_) return false;
    if (!down) {
        const bool held = std::erase(keys_, name) > 0;
        if (held) release_key(name, phase == Phase::end);
        return held;
    }
    if (!is_key_down(name)) keys_.emplace_back(name);
    return phase != Phase::pause && press_key(name, repeat);
}

bool Run::is_key_down(std::string_view name) const {
    return std::find(keys_.begin(), keys_.end(), name) != keys_.end();
}

// How far it reaches into the picture: from the nearer side to where it came down.
double Run::reach_into_picture(const StageTouch& finger) const { return std::min(finger.start.x - fit.view.x, fit.view.right() - finger.start.x); }

bool Run::reaches_farther(const StageTouch& finger, const StageTouch& other) const { return reach_into_picture(finger) > reach_into_picture(other) + FARTHER; }

bool Run::only_holds_phone(const StageTouch& finger, const StageTouch& other) const {
    return !reaches_farther(finger, other) && finger.contact.is_resting(t, reaches_farther(other, finger) ? SURE : RestingTouchDetector::REST_SECONDS);
}

bool Run::is_brief_contact(const StageTouch& finger) const {
    return t - finger.pressed_at < BRUSH && std::ranges::any_of(fingers_, [&](const StageTouch& other) { return !reaches_farther(finger, other); });
}

// Whether a finger that comes down now is a thumb of the hand that holds the phone, while the other one plays.
bool Run::comes_to_rest(const StageTouch& finger) const {
    return reach_into_picture(finger) < SIDE && std::ranges::any_of(fingers_, [&](const StageTouch& other) { return reaches_farther(other, finger); });
}

// Whether the leader only holds the phone, so that this one may lead; `anew`: also where that hasn't been so yet.
bool Run::lend_lead(const StageTouch& other, bool anew) {
    for (StageTouch& finger : fingers_) {
        if (!is_leading(finger)) continue;
        if (!finger.has_lent_lead) finger.has_lent_lead = anew && only_holds_phone(finger, other) && !is_holding();
        return finger.has_lent_lead;
    }
    return false;
}

// To one that came down before it was clear that the leader only rests.
void Run::pass_lead() {
    for (const StageTouch& finger : fingers_) {
        if (is_leading(finger) || finger.has_lent_lead || finger.contact.is_resting(t)) continue;
        if (t - finger.pressed_at < settings.take_lead_after || !lend_lead(finger, true)) continue;
        leader_ = finger.finger;
        if (phase != Phase::end) drag(StageTouch(finger));
        return;
    }
}

void Run::release_all() {
    for (const std::string& name : std::exchange(keys_, {})) release_key(name, true);
    release_fingers();
}

void Run::release_fingers() {
    leader_.reset();
    for (const StageTouch& touch : std::exchange(fingers_, {})) release(touch, true);
}

// ---- for the rules

void Run::play_sound(std::string_view name) const {
    if (options.on_sound && !stopped_) options.on_sound(name);
}

void Run::play_ending_sound(std::string_view name) {
    ending_sound_played_ = true;
    play_sound(name);
}

void Run::emit_dust(Vec2 feet, int count) {
    for (int i = 0; i < count; i++) {
        const double side = i % 2 ? 1 : -1;
        const Vec2 at = {feet.x + side * visual_random_between(4, 14), feet.y - 2};
        const Vec2 velocity = {side * visual_random_between(50, 120), visual_random_between(-90, -30)};
        effects.add({.at = at,
                     .velocity = velocity,
                     .size = visual_random_between(3.5, 6),
                     .colour = "rgba(255,240,228,.95)",
                     .life = visual_random_between(0.3, 0.5),
                     .full_life = 0.5,
                     .gravity = 1140});
    }
}

void Run::emit_stars(Vec2 at, int count) {
    for (int i = 0; i < count; i++) {
        const double angle = TAU * i / count;
        const double speed_x = deterministic::cos(angle) * visual_random_between(90, 180);
        const double speed_y = deterministic::sin(angle) * visual_random_between(90, 180) - 60;
        const double spin = visual_random_between(-4, 4);
        effects.add({.kind = ParticleKind::star,
                     .at = at,
                     .velocity = {speed_x, speed_y},
                     .size = visual_random_between(5, 8),
                     .colour = "#FFD97A",
                     .life = visual_random_between(0.6, 1),
                     .full_life = 0.5,
                     .gravity = 260,
                     .drag = 1.8,
                     .max_fall_speed = 70,
                     .spin = spin});
    }
}

void Run::emit_heart(Vec2 at) {
    effects.add({.kind = ParticleKind::heart,
                 .at = at + Vec2{visual_random_between(-10, 10), 0},
                 .velocity = {visual_random_between(-24, 24), -70},
                 .size = 6,
                 .colour = PALETTE.rose_deep,
                 .life = 0.9});
}

void Run::after(double seconds, std::function<void()> then) { later_.add(clock_ + seconds, std::move(then)); }

std::string_view Run::phase_name() const {
    switch (phase) {
        case Phase::intro: return "intro";
        case Phase::play: return "play";
        case Phase::pause: return "pause";
        default: return "end";
    }
}

}  // namespace tuft
