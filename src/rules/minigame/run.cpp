#include "rules/minigame/run.h"

#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "base/numbers.h"

namespace tuft {

static constexpr double STEP_SECONDS = 1.0 / 60;         // step of the built-in player, and of fast_forward()
static constexpr double ROUNDING_ERROR = 1e-9;           // seconds that a sum of frame times may lack for a whole step
static constexpr double QUIT_CONFIRM_SECONDS = 3;
static constexpr double MIN_CARD_SECONDS_PER_ICON = 1.6;
static constexpr double TIME_SCALE_RATE = 18;            // how fast the run adapts to a new time_scale(), per second
static constexpr double OVERLAY_BUTTON_REACH = 56;       // a press this near hits a button of the pause overlay

// Limits for recognising a finger that only holds the phone. Distances are in stage units. If one finger came down
// MUCH_FARTHER from the edge of the screen than another, it surely plays. The other one then only has to rest for
// CLEAR_REST_SECONDS to count as holding the phone.
static constexpr double REST_RADIUS = 16;             // a finger that stays within this distance counts as resting
static constexpr double MUCH_FARTHER = 40;
static constexpr double CLEAR_REST_SECONDS = 0.3;
static constexpr double EDGE_WIDTH = 32;              // thumbs that hold the phone come down this near to the edge
static constexpr double BRIEF_CONTACT_SECONDS = 1.2;  // a shorter contact beside another finger may be unintended

static GameOptions with_valid_level(GameOptions options, int level_count) {
    options.level_index = std::clamp(options.level_index, 0, std::max(0, level_count - 1));
    return options;
}

static uint32_t seed_of(const GameOptions& options) { return std::max(1u, options.seed.value_or(1)); }

Run::~Run() = default;

Run::Run(const RunSettings& run_settings, const GameOptions& given, int level_count)
    : settings(run_settings),
      level_count(level_count),
      options(with_valid_level(given, level_count)),
      fit(fit_stage(settings.stage, 0, 0)),
      random(given.rng ? given.rng : Random(Mulberry32{seed_of(given)})),
      visual_random(given.rng ? given.rng : Random(Mulberry32{~seed_of(given)})) {}

// ---- time

void Run::advance_frame(double seconds) {
    if (has_stopped_for_good() || is_paused_by_driver) return;
    seconds = seconds > 0 ? seconds : 0;  // also 0 for NaN
    const double dt = std::min(seconds, settings.max_frame_seconds) * driver_time_scale;
    if (settings.timers_run_in_pause) timer_clock_ += seconds;
    else if (!host_paused_) timer_clock_ += dt * current_time_scale_;

    if (!host_paused_) {
        if (options.demo) advance_with_bot(dt);
        else advance(dt);
    }
    timers_.run_due(timer_clock_);
    closing_scene_is_over_ = result_reported_ && t > closing_scene_end_;
}

// Runs the built-in player in steps of a fixed length, so that it plays the same at any frame rate.
void Run::advance_with_bot(double dt) {
    bot_step_remainder_ += dt;
    while (bot_step_remainder_ > STEP_SECONDS - ROUNDING_ERROR && !has_stopped_for_good()) {
        update_bot(STEP_SECONDS);
        advance(STEP_SECONDS);
        bot_step_remainder_ -= STEP_SECONDS;
    }
}

void Run::fast_forward(double seconds) {
    const int steps = to_int(round_half_up(seconds * 60));
    for (int i = 0; i < steps && !has_stopped_for_good(); i++) {
        timer_clock_ += STEP_SECONDS * current_time_scale_;
        if (!host_paused_ || settings.driver_steps_in_pause) advance(STEP_SECONDS);
        timers_.run_due(timer_clock_);
    }
}

void Run::advance(double dt) {
    if (settings.fixed_step > 0) return advance_in_fixed_steps(dt);
    for (; dt > ROUNDING_ERROR && !has_stopped_for_good(); dt -= settings.max_frame_seconds)
        update(std::min(dt, settings.max_frame_seconds));
}

void Run::advance_in_fixed_steps(double dt) {
    step_remainder_ += dt;
    for (int steps = 0; step_remainder_ > settings.fixed_step - ROUNDING_ERROR && !has_stopped_for_good(); steps++) {
        if (steps == settings.max_steps_per_frame) {
            step_remainder_ = 0;
            return;
        }
        step_remainder_ -= settings.fixed_step;
        update(settings.fixed_step);
    }
}

void Run::update(double dt) {
    current_time_scale_ += (time_scale() - current_time_scale_) * std::min(1.0, TIME_SCALE_RATE * dt);
    dt *= current_time_scale_;
    t += dt;
    quit_confirm_seconds_left = std::max(0.0, quit_confirm_seconds_left - dt);
    shake = std::max(0.0, shake - settings.shake_decay * dt);
    effects.step(dt);
    if (settings.multi_touch == RunSettings::MultiTouch::all_follow_leader) pass_lead_to_playing_finger();
    update_always(dt);
    switch (phase) {
        case Phase::intro: update_intro(dt); break;
        case Phase::pause: break;
        case Phase::play:
            if (quit_confirm_seconds_left > 0) break;
            play_t += dt;
            update_play(dt);
            break;
        case Phase::end:
            previous_since_end_ = since_end;
            since_end += dt;
            update_ending(dt);
            if (!settings.reports_in_pause && since_end > settings.result_after) report();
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
    return std::max(wanted, MIN_CARD_SECONDS_PER_ICON * intro_icons);
}

void Run::update_intro(double dt) {
    intro_t += dt;
    if (settings.opening == RunSettings::Opening::card) {
        if (intro_t > intro_length()) begin_play();
    } else if (settings.intro_seconds > 0 && intro_t > settings.intro_seconds) {
        turn_page();
    }
}

// Shows the next page. After the last one, play begins.
void Run::turn_page() {
    intro_page++;
    if (intro_page >= intro_icons) return begin_play();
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
    end_level(how);
    if (settings.reports_in_pause) after(settings.result_after, [this] { report(); });
}

void Run::end_level(const Ending& how) {
    phase = Phase::end;
    quit_confirm_seconds_left = 0;
    since_end = 0;
    ending = how;
}

void Run::report() {
    if (result_reported_ || !ending) return;
    result_reported_ = true;
    closing_scene_end_ = t + settings.seconds_after_result;
    // The host may stop this run from inside the call.
    if (options.on_done) options.on_done(ending->result());
}

void Run::quit() {
    if (!ending) {
        const Ending left_early = {.won = false, .stars = 0, .biscuits = quit_biscuits(), .quit = true};
        end_level(decided_ending().value_or(left_early));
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
    timers_.clear();
    fingers_.clear();
    leader_.reset();
    keys_.clear();
    if (settings.reports_when_stopped) quit();
}

void Run::on_background() {
    const bool has_overlay = !options.hosted && settings.quit_mode == RunSettings::QuitMode::pause_overlay;
    if (has_overlay && !stopped_ && phase == Phase::play) open_pause_overlay();
}

void Run::open_pause_overlay() {
    release_all();
    phase = Phase::pause;
}

void Run::resize(double w, double h) {
    const StageFit new_fit = fit_stage(settings.stage, w, h);
    if (new_fit.w == fit.w && new_fit.h == fit.h) return;
    release_all();
    fit = new_fit;
    effects.visible_area = fit.view;
    resized();
}

// ---- fingers and keys

void Run::touch(TouchPhase what, StageTouch touch) {
    if (has_stopped_for_good() || host_paused_) return;
    switch (what) {
        case TouchPhase::down: return touch_down(touch);
        case TouchPhase::move: return touch_move(touch);
        case TouchPhase::up: return touch_up(touch, false);
        case TouchPhase::cancel: return touch_up(touch, true);
    }
}

void Run::touch_down(StageTouch touch) {
    touch.start = touch.at;
    if (ignores_new_finger(touch)) return;
    if (press_controls(touch)) return;
    if (is_holding() && is_thumb_at_edge(touch)) return;

    using MultiTouch = RunSettings::MultiTouch;
    const bool all_play =
        settings.multi_touch == MultiTouch::all || settings.multi_touch == MultiTouch::all_follow_leader;
    const bool is_already_down = find_finger(touch.finger) != nullptr;  // the system never reported that it lifted
    if (!all_play || is_already_down) release_fingers();

    touch.pressed_at = t;
    touch.contact = {touch.at, t, REST_RADIUS};
    const bool may_lead_at_once = settings.take_lead_after == 0;
    if (leader_) try_take_lead(touch, may_lead_at_once);
    else leader_ = touch.finger;
    fingers_.push_back(touch);
    press(touch);
}

// Returns whether a new finger is ignored because another one is holding something in the game.
bool Run::ignores_new_finger(const StageTouch& touch) const {
    if (settings.multi_touch != RunSettings::MultiTouch::newest_unless_holding || !is_holding()) return false;
    return !std::ranges::all_of(fingers_, [&](const StageTouch& finger) {
        return only_holds_phone(finger, touch) && !finger.contact.has_moved();
    });
}

void Run::touch_move(const StageTouch& touch) {
    StageTouch* const finger = find_finger(touch.finger);
    if (!finger) return;
    finger->at = touch.at;
    finger->seconds_after_step = touch.seconds_after_step;
    finger->contact.move(touch.at, t);
    if (finger->has_lent_lead && finger->contact.is_intentional() && !is_holding()) {
        finger->has_lent_lead = false;
        leader_ = finger->finger;
    }
    if (phase != Phase::end) drag(StageTouch(*finger));  // a copy: the game may release all fingers in drag()
}

void Run::touch_up(const StageTouch& touch, bool cancelled) {
    const StageTouch* const found = find_finger(touch.finger);
    if (!found) return;
    StageTouch finger = *found;
    finger.at = touch.at;
    finger.seconds_after_step = touch.seconds_after_step;
    std::erase_if(fingers_, [&](const StageTouch& other) { return other.finger == finger.finger; });
    if (is_leading_finger(finger)) leader_.reset();
    release(finger, cancelled || phase == Phase::end);
}

StageTouch* Run::find_finger(int finger) {
    const auto found = std::ranges::find(fingers_, finger, &StageTouch::finger);
    return found == fingers_.end() ? nullptr : &*found;
}

// Handles a press during the closing scene, on the pause overlay, the quit button or the opening. Returns false if the
// game itself should get the press.
bool Run::press_controls(StageTouch& touch) {
    if (phase == Phase::end) {
        if (!result_reported_ && since_end > settings.end_tap_after) report();
        return true;
    }
    if (phase == Phase::pause) {
        press_pause_overlay(touch.at);
        return true;
    }
    const bool hits_quit_button = !options.hosted && distance(touch.at, quit_button()) < settings.quit_button_reach;
    if (hits_quit_button && press_quit_button()) return true;
    if (quit_confirm_seconds_left > 0) {  // a press anywhere else cancels quitting
        quit_confirm_seconds_left = 0;
        return true;
    }
    return phase == Phase::intro && press_intro(touch);
}

void Run::press_pause_overlay(Vec2 at) {
    if (distance(at, resume_button()) < OVERLAY_BUTTON_REACH) {
        phase = Phase::play;
        play_sound(settings.continue_sound);
    } else if (distance(at, overlay_quit_button()) < OVERLAY_BUTTON_REACH) {
        quit();
    }
}

// Returns false if the button does nothing now: a game can't be paused during its opening.
bool Run::press_quit_button() {
    switch (settings.quit_mode) {
        case RunSettings::QuitMode::press_once: quit(); return true;
        case RunSettings::QuitMode::press_twice:
            if (quit_confirm_seconds_left > 0) {
                quit();
            } else {
                quit_confirm_seconds_left = QUIT_CONFIRM_SECONDS;
                play_sound("tick");
            }
            return true;
        case RunSettings::QuitMode::pause_overlay:
            if (phase != Phase::play) return false;
            open_pause_overlay();
            return true;
    }
    return false;
}

// Returns false if the game itself should get the press, too.
bool Run::press_intro(StageTouch& touch) {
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
    if (has_stopped_for_good() || host_paused_) return false;
    if (!down) {
        const bool was_down = std::erase(keys_, name) > 0;
        if (was_down) release_key(name, phase == Phase::end);
        return was_down;
    }
    if (!is_key_down(name)) keys_.emplace_back(name);
    return phase != Phase::pause && press_key(name, repeat);
}

bool Run::is_key_down(std::string_view name) const { return std::ranges::find(keys_, name) != keys_.end(); }

void Run::release_all() {
    constexpr bool cancelled = true;
    for (const std::string& name : std::exchange(keys_, {})) release_key(name, cancelled);
    release_fingers();
}

void Run::release_fingers() {
    constexpr bool cancelled = true;
    leader_.reset();
    for (const StageTouch& touch : std::exchange(fingers_, {})) release(touch, cancelled);
}

// ---- which finger plays, and which only holds the phone

// Returns the distance between the nearer side of the screen and the point where the finger came down.
double Run::distance_from_side(const StageTouch& finger) const {
    return std::min(finger.start.x - fit.view.x, fit.view.right() - finger.start.x);
}

bool Run::is_farther_inside(const StageTouch& finger, const StageTouch& other) const {
    return distance_from_side(finger) > distance_from_side(other) + MUCH_FARTHER;
}

bool Run::only_holds_phone(const StageTouch& finger, const StageTouch& other) const {
    if (is_farther_inside(finger, other)) return false;
    const bool other_surely_plays = is_farther_inside(other, finger);
    const double rest_seconds = other_surely_plays ? CLEAR_REST_SECONDS : RestingTouchDetector::REST_SECONDS;
    return finger.contact.is_resting(t, rest_seconds);
}

bool Run::is_brief_contact(const StageTouch& finger) const {
    if (t - finger.pressed_at >= BRIEF_CONTACT_SECONDS) return false;
    return std::ranges::any_of(fingers_, [&](const StageTouch& other) { return !is_farther_inside(finger, other); });
}

// Returns whether a new finger is the thumb of the hand that holds the phone, while another finger plays.
bool Run::is_thumb_at_edge(const StageTouch& finger) const {
    if (distance_from_side(finger) >= EDGE_WIDTH) return false;
    return std::ranges::any_of(fingers_, [&](const StageTouch& other) { return is_farther_inside(other, finger); });
}

// Makes `finger` the leader if the present leader only holds the phone. Returns whether it did. If `from_any_leader` is
// false, this only works if the present leader has lost the lead before.
bool Run::try_take_lead(const StageTouch& finger, bool from_any_leader) {
    StageTouch* const leader = leader_ ? find_finger(*leader_) : nullptr;
    if (!leader) return false;
    if (!leader->has_lent_lead) {
        const bool gives_way = from_any_leader && only_holds_phone(*leader, finger) && !is_holding();
        if (!gives_way) return false;
        leader->has_lent_lead = true;
    }
    leader_ = finger.finger;
    return true;
}

// Passes the lead to a finger that is already playing, once it is clear that the leader only holds the phone.
void Run::pass_lead_to_playing_finger() {
    constexpr bool from_any_leader = true;
    for (const StageTouch& finger : fingers_) {
        const bool wants_lead = !is_leading_finger(finger) && !finger.has_lent_lead && !finger.contact.is_resting(t);
        if (!wants_lead || t - finger.pressed_at < settings.take_lead_after) continue;
        if (!try_take_lead(finger, from_any_leader)) continue;
        if (phase != Phase::end) drag(StageTouch(finger));  // a copy: the game may release all fingers in drag()
        return;
    }
}

// ---- sounds, effects and timers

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
                     .fade_seconds = 0.5,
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
                     .fade_seconds = 0.5,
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

void Run::after(double seconds, std::function<void()> callback) {
    timers_.add(timer_clock_ + seconds, std::move(callback));
}

std::string_view Run::phase_name() const {
    switch (phase) {
        case Phase::intro: return "intro";
        case Phase::play: return "play";
        case Phase::pause: return "pause";
        default: return "end";
    }
}

}  // namespace tuft
