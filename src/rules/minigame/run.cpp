#include "rules/minigame/run.h"

#include <algorithm>
#include <utility>

#include "base/fixed_math.h"
#include "base/numbers.h"

namespace tuft {

static constexpr double TICK = 1.0 / 60;       // the steps of the built-in player and of outside drivers
static constexpr double ROUNDING = 1e-9;       // many small times added up may miss a whole step by this much
static constexpr double QUIT_SECONDS = 3;
static constexpr double PICTURE_SECONDS = 1.6;  // an opening card stays at least so long for each of its icons
static constexpr double PACE_GLIDE = 18;       // the share of its way that the pace makes good in a second
static constexpr double STILL = 16;            // units: a finger that keeps so still may only hold the phone
static constexpr double FARTHER = 40, SURE = 0.3;  // units, seconds: and that soon, where another one has come down so much farther inside the picture
static constexpr double SIDE = 32;             // units: a thumb that holds the phone reaches so far into it
static constexpr double BRUSH = 1.2;           // seconds: who lifts sooner, while another finger stays, has only brushed the glass
static constexpr double DISC_REACH = 56;       // the overlay's discs, 46 and a finger's width

static GameOptions held_to_levels(GameOptions options, int levels) {
    options.level = std::clamp(options.level, 0, std::max(0, levels - 1));
    return options;
}

static uint32_t seed_of(const GameOptions& options) { return std::max(1u, options.seed.value_or(1)); }

Run::~Run() = default;

Run::Run(const FrameSettings& frame_settings, const GameOptions& given, int level_count)
    : settings(frame_settings),
      levels(level_count),
      options(held_to_levels(given, levels)),
      fit(fit_stage(settings.stage, 0, 0)),
      random(given.rng ? given.rng : Random(Mulberry32{seed_of(given)})),
      looks(given.rng ? given.rng : Random(Mulberry32{~seed_of(given)})) {}

// ---- time

void Run::frame(double seconds) {
    if (at_rest() || held) return;
    seconds = seconds > 0 ? seconds : 0;
    const double dt = std::min(seconds, settings.longest_frame) * speed;
    if (settings.clock_in_pause) clock_ += seconds;
    if (!host_paused_) {
        if (!settings.clock_in_pause) clock_ += dt * pace_;
        if (options.demo) {
            // The built-in player decides at a steady pace, so that its game is the same however often the screen is drawn.
            for (bot_owed_ += dt; bot_owed_ > TICK - ROUNDING && !at_rest(); bot_owed_ -= TICK) {
                bot(TICK);
                advance(TICK);
            }
        } else {
            advance(dt);
        }
    }
    later_.run(clock_);
    frozen_ = reported_ && t > frozen_at_;
}

void Run::run_on(double seconds) {
    const int steps = whole(mround(seconds * 60));
    for (int i = 0; i < steps && !at_rest(); i++) {
        clock_ += TICK * pace_;
        if (!host_paused_ || settings.step_in_pause) advance(TICK);
        later_.run(clock_);
    }
}

void Run::advance(double dt) {
    if (settings.step <= 0) {
        for (; dt > ROUNDING && !at_rest(); dt -= settings.longest_frame) update(std::min(dt, settings.longest_frame));
        return;
    }
    owed_ += dt;
    for (int done = 0; owed_ > settings.step - ROUNDING && !at_rest(); done++) {
        if (done == settings.most_steps) {
            owed_ = 0;
            return;
        }
        owed_ -= settings.step;
        update(settings.step);
    }
}

void Run::update(double dt) {
    pace_ += (pace() - pace_) * std::min(1.0, PACE_GLIDE * dt);
    dt *= pace_;
    t += dt;
    quit_armed = std::max(0.0, quit_armed - dt);
    shake = std::max(0.0, shake - settings.shake_fall * dt);
    effects.step(dt);
    if (settings.fingers == FrameSettings::Fingers::lead) pass_lead();
    always(dt);
    switch (phase) {
        case Phase::intro: intro_step(dt); break;
        case Phase::pause: break;
        case Phase::play:
            if (quit_armed > 0) break;
            play_t += dt;
            play(dt);
            break;
        case Phase::end:
            end_before_ = std::exchange(end_t, end_t + dt);
            closing(dt);
            if (!settings.result_in_pause && end_t > settings.result_after) report();
            break;
    }
}

// ---- the opening

void Run::open_with(int icons) {
    intro_icons = icons;
    if (settings.opening == FrameSettings::Opening::pages && icons == 0) begin_play();
}

double Run::intro_length() const {
    if (intro_icons == 0) return settings.intro_plain;
    return std::max(settings.intro + settings.intro_each * intro_icons, PICTURE_SECONDS * intro_icons);
}

void Run::intro_step(double dt) {
    intro_t += dt;
    if (settings.opening == FrameSettings::Opening::card) {
        if (intro_t > intro_length()) begin_play();
    } else if (settings.intro > 0 && intro_t > settings.intro) {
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
    play_begins();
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
    quit_armed = 0;
    end_t = 0;
    ending = how;
    if (settings.result_in_pause) after(settings.result_after, [this] { report(); });
}

void Run::report() {
    if (reported_ || !ending) return;
    reported_ = true;
    frozen_at_ = t + settings.linger;
    // The host answers by stopping this run from inside the call.
    if (options.on_done) options.on_done(ending->result());
}

void Run::quit() {
    if (!ending) {
        ending = sure_ending().value_or(Ending{.won = false, .stars = 0, .biscuits = quit_biscuits(), .quit = true});
        phase = Phase::end;
        quit_armed = 0;
        end_t = 0;
    }
    report();
}

// ---- the host

void Run::pause() {
    if (stopped_ || host_paused_) return;
    let_go();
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
    if (settings.stop_reports) quit();
}

void Run::away() {
    if (options.hosted || stopped_ || phase != Phase::play || settings.leaving != FrameSettings::Leaving::overlay) return;
    let_go();
    phase = Phase::pause;
}

void Run::resize(double w, double h) {
    const StageFit now = fit_stage(settings.stage, w, h);
    if (now.w == fit.w && now.h == fit.h) return;
    let_go();
    fit = now;
    effects.sight = fit.view;
    resized();
}

// ---- the player

void Run::touch(Finger what, StageTouch touch) {
    if (at_rest() || host_paused_) return;
    using Fingers = FrameSettings::Fingers;
    auto held_finger = std::find_if(fingers_.begin(), fingers_.end(), [&](const StageTouch& f) { return f.finger == touch.finger; });

    if (what == Finger::down) {
        touch.from = touch.at;
        const auto only_rests = [&](const StageTouch& f) { return rests_beside(f, touch) && !f.still.moved(); };
        if (settings.fingers == Fingers::holder && grips() && !std::ranges::all_of(fingers_, only_rests)) return;
        if (press_frame(touch) || (grips() && comes_to_rest(touch))) return;
        const bool together = settings.fingers == Fingers::each || settings.fingers == Fingers::lead;
        if (!together || held_finger != fingers_.end()) let_go_of_fingers();
        touch.down_t = t;
        touch.still = {touch.at, t, STILL};
        if (!leader_ || lends(touch, settings.lead_after == 0)) leader_ = touch.finger;
        fingers_.push_back(touch);
        press(touch);
    } else if (held_finger != fingers_.end()) {
        StageTouch finger = *held_finger;
        finger.at = touch.at;
        finger.since = touch.since;
        if (what != Finger::move) {
            fingers_.erase(held_finger);
            if (leads(finger)) leader_.reset();
            return lift(finger, what == Finger::cancel || phase == Phase::end);
        }
        finger.still.move(finger.at, t);
        if (finger.lent && finger.still.meant() && !grips()) {
            finger.lent = false;
            leader_ = finger.finger;
        }
        *held_finger = finger;
        if (phase != Phase::end) drag(finger);
    }
}

// What a press does before the rules see it. Answers whether that was all.
bool Run::press_frame(StageTouch& touch) {
    if (phase == Phase::end) {
        if (!reported_ && end_t > settings.tap_after) report();
        return true;
    }
    using Leaving = FrameSettings::Leaving;
    if (phase == Phase::pause) {
        if (distance(touch.at, go_on_disc()) < DISC_REACH) {
            phase = Phase::play;
            sound(settings.go_on_sound);
        } else if (distance(touch.at, leave_disc()) < DISC_REACH) {
            quit();
        }
        return true;
    }
    if (!options.hosted && distance(touch.at, leave_button()) < settings.leave_reach) {
        if (settings.leaving == Leaving::at_once || quit_armed > 0) {
            quit();
            return true;
        }
        if (settings.leaving == Leaving::twice) {
            quit_armed = QUIT_SECONDS;
            sound("tick");
            return true;
        }
        if (phase == Phase::play) {
            away();
            return true;
        }
    }
    if (quit_armed > 0) {
        quit_armed = 0;
        return true;
    }
    if (phase != Phase::intro) return false;
    const bool counts = intro_t > settings.press_after;
    if (settings.opening == FrameSettings::Opening::pages) {
        if (counts) {
            turn_page();
            sound(settings.go_on_sound);
        }
        return true;
    }
    if (counts) begin_play();
    touch.opens = counts;
    return !settings.press_acts;
}

bool Run::key(std::string_view name, bool down, bool repeat) {
    if (at_rest() || host_paused_) return false;
    if (!down) {
        const bool held = std::erase(keys_, name) > 0;
        if (held) lift_key(name, phase == Phase::end);
        return held;
    }
    if (!holds(name)) keys_.emplace_back(name);
    return phase != Phase::pause && press_key(name, repeat);
}

bool Run::holds(std::string_view name) const { return std::find(keys_.begin(), keys_.end(), name) != keys_.end(); }

// How far it reaches into the picture: from the nearer side to where it came down.
double Run::reaches(const StageTouch& finger) const { return std::min(finger.from.x - fit.view.x, fit.view.right() - finger.from.x); }

bool Run::reaches_farther(const StageTouch& finger, const StageTouch& other) const { return reaches(finger) > reaches(other) + FARTHER; }

bool Run::rests_beside(const StageTouch& finger, const StageTouch& other) const {
    return !reaches_farther(finger, other) && finger.still.rests(t, reaches_farther(other, finger) ? SURE : Stillness::RESTS);
}

bool Run::brushes(const StageTouch& finger) const {
    return t - finger.down_t < BRUSH && std::ranges::any_of(fingers_, [&](const StageTouch& other) { return !reaches_farther(finger, other); });
}

// Whether a finger that comes down now is a thumb of the hand that holds the phone, while the other one plays.
bool Run::comes_to_rest(const StageTouch& finger) const {
    return reaches(finger) < SIDE && std::ranges::any_of(fingers_, [&](const StageTouch& other) { return reaches_farther(other, finger); });
}

// Whether the leader only holds the phone, so that this one may lead; `anew`: also where that hasn't been so yet.
bool Run::lends(const StageTouch& other, bool anew) {
    for (StageTouch& finger : fingers_)
        if (leads(finger)) return finger.lent = finger.lent || (anew && rests_beside(finger, other) && !grips());
    return false;
}

// To one that came down before it was clear that the leader only rests.
void Run::pass_lead() {
    for (const StageTouch& finger : fingers_) {
        if (leads(finger) || finger.lent || finger.still.rests(t) || t - finger.down_t < settings.lead_after || !lends(finger, true)) continue;
        leader_ = finger.finger;
        if (phase != Phase::end) drag(StageTouch(finger));
        return;
    }
}

void Run::let_go() {
    for (const std::string& name : std::exchange(keys_, {})) lift_key(name, true);
    let_go_of_fingers();
}

void Run::let_go_of_fingers() {
    leader_.reset();
    for (const StageTouch& touch : std::exchange(fingers_, {})) lift(touch, true);
}

// ---- for the rules

void Run::sound(std::string_view name) const {
    if (options.sfx && !stopped_) options.sfx(name);
}

void Run::sound_ending(std::string_view name) {
    ending_heard_ = true;
    sound(name);
}

void Run::puff(Vec2 feet, int count) {
    for (int i = 0; i < count; i++) {
        const double side = i % 2 ? 1 : -1;
        const Vec2 at = {feet.x + side * jitter(4, 14), feet.y - 2}, v = {side * jitter(50, 120), jitter(-90, -30)};
        effects.add({.at = at, .v = v, .size = jitter(3.5, 6), .colour = "rgba(255,240,228,.95)", .life = jitter(0.3, 0.5), .full = 0.5, .gravity = 1140});
    }
}

void Run::sparkle(Vec2 at, int count) {
    for (int i = 0; i < count; i++) {
        const double angle = TAU * i / count;
        const Vec2 v = {fixed::cos(angle) * jitter(90, 180), fixed::sin(angle) * jitter(90, 180) - 60};
        const double spin = jitter(-4, 4);
        effects.add({.kind = Speck::star, .at = at, .v = v, .size = jitter(5, 8), .colour = "#FFD97A", .life = jitter(0.6, 1), .full = 0.5, .gravity = 260,
                     .drag = 1.8, .fall_most = 70, .spin = spin});
    }
}

void Run::heart(Vec2 at) {
    effects.add({.kind = Speck::heart, .at = at + Vec2{jitter(-10, 10), 0}, .v = {jitter(-24, 24), -70}, .size = 6, .colour = STYLE_D.roseDeep, .life = 0.9});
}

void Run::after(double seconds, std::function<void()> then) { later_.at(clock_ + seconds, std::move(then)); }

std::string_view Run::phase_name() const {
    switch (phase) {
        case Phase::intro: return "intro";
        case Phase::play: return "play";
        case Phase::pause: return "pause";
        default: return "end";
    }
}

}  // namespace tuft
