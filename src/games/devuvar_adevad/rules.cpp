// The course of a level, the player's fingers, and the built-in player.
#include "games/devuvar_adevad/rules.h"

#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"

namespace tuft::devuvar_adevad {

static constexpr double TAP_LEAP_POWER = 0.55;       // power of a leap after a short tap, without a crouch
static constexpr double DONE_BUTTON_RADIUS = 26;
static constexpr double CATCH_HELP_SECONDS = 0.35;  // how long a press in mid-air helps the Fip to catch a feather

FeatherRun::FeatherRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      is_spring(options.mode == "spring"),
      time_left(level.time_limit) {
    effects.word_spacing = {.near = {60, 60}, .wait = 0.32, .up = 10, .aside = 10};
    effects.floor = GROUND_Y + 4;
    effects.word_size = 20;
    effects.big_word_size = 28;

    if (is_spring) fip.at.x = 120;
    lead.x = fip.at.x;
    if (options.level_index == 0 && !is_spring) tutorial = Tutorial::hold;
    hang_up_toy();

    // The springy wire never hides the feather, so the den's toy skips that lesson.
    const auto is_shown = [&](Lesson lesson) { return !is_spring || lesson != Lesson::hide; };
    begin_intro(int(std::count_if(level.lessons.begin(), level.lessons.end(), is_shown)));
}

// Puts the wand, the feathers and the bell into their positions for the start of the level.
void FeatherRun::hang_up_toy() {
    const double frequency = TAU / level.pendulum_period;  // in radians a second
    pendulum_gravity_ = level.pendulum_length * frequency * frequency;
    wand.tip = wand.aim.at = level.tip;
    wand.move.centre_x = level.tip.x;
    wind_t_ = random_between(0, 9);
    for (const HangingStart& start : level.feathers) {
        Feather feather;
        feather.string_length = feather.current_length = start.string_length;
        feather.swing_angle = start.swing_angle;
        feather.angle = start.swing_angle * deterministic::sin(start.start_phase);
        const double swing_frequency = std::sqrt(pendulum_gravity_ / start.string_length);  // in radians a second
        feather.angular_speed = start.swing_angle * deterministic::cos(start.start_phase) * swing_frequency;
        feather.seed = random_between(0, 9);
        feather.number = feathers.size();
        place_on_string(feathers.emplace_back(feather), 0, 2.5);
    }
    if (level.bell) {
        bell.emplace();
        bell->string_length = bell->current_length = level.bell->string_length;
        bell->swing_angle = level.bell->swing_angle;
        bell->angle = 0.2;
        place_on_string(*bell, 0, 0);
    }
}

// Updates the toy and the human, and during the opening also the Fip. They all stop when the level ends.
void FeatherRun::update_always(double dt) {
    if (phase == Phase::end) return;
    update_wind(dt);
    update_toy(dt);
    human.t += dt;
    human.mood_seconds_left -= dt;
    if (human.mood_seconds_left <= 0) human.mood = Mood::play;
    human.gaze = std::clamp((fip.at.x - HUMAN_X) / 200, -1.0, 1.0);
    if (phase == Phase::intro) move_fip(dt);
}

void FeatherRun::update_play(double dt) {
    time_left = std::max(0.0, time_left - dt);
    if (since_goal) *since_goal += dt;
    const bool has_nothing_left_to_do = since_goal && has_full_ride && !fip.ride && fip.on_ground;
    if (time_left <= 0 || has_nothing_left_to_do) end_level();
    move_fip(dt);
}

void FeatherRun::end_level() {
    if (phase == Phase::end) return;
    const bool won = caught >= level.goal;
    const int stars = won ? 1 + (misses == 0) + has_full_ride : 0;
    constexpr int BISCUITS_PER_STAR = 3;
    const int biscuits = won ? biscuits_earned + BISCUITS_PER_STAR * stars : biscuits_earned / 2;
    fip.ride.reset();
    effects.words_are_frozen = true;
    play_ending_sound(won ? "win" : "caught");
    if (won) emit_stars({200, 390}, 24);
    finish({.won = won, .stars = stars, .biscuits = biscuits});
}

void FeatherRun::win_now() {
    caught = std::max(caught, level.goal);
    since_goal = 0;
    end_level();
}

void FeatherRun::fail_now() {
    time_left = 0;
    end_level();
}

// ---- fingers ----

// Makes the Fip follow this finger.
void FeatherRun::follow(const StageTouch& touch) {
    lead = {.finger = touch.finger, .x = touch.at.x, .rest_x = touch.at.x};
    fip.crouch_t = -1;
    fip.is_startled = false;
}

void FeatherRun::press(const StageTouch& touch) {
    if (since_goal && distance(touch.at, done_button()) < DONE_BUTTON_RADIUS) return end_level();
    if (!is_leading_finger(touch)) return;
    follow(touch);
    if (can_hang_on()) hang_on(*fip.carried);
    else if (!fip.on_ground && !fip.ride) fip.catch_help_seconds_left = CATCH_HELP_SECONDS;
}

void FeatherRun::drag(const StageTouch& touch) {
    if (!is_leading_finger(touch)) return;
    if (lead.finger != touch.finger) follow(touch);
    lead.x = touch.at.x;
}

void FeatherRun::release(const StageTouch& touch, bool cancelled) {
    if (lead.finger != touch.finger) return;
    lead.finger.reset();
    const bool was_startled = std::exchange(fip.is_startled, false);
    const bool is_near_fip = std::abs(fip.at.x - lead.x) < TAP_REACH;
    const bool is_tap = lead.t < TAP_SECONDS && is_near_fip && !was_startled;
    if (phase == Phase::play && !cancelled) {
        if (fip.ride) let_go_of_string();
        else if (fip.on_ground && fip.is_crouching()) leap(fip.leap_power());
        else if (fip.on_ground && is_tap) leap(TAP_LEAP_POWER);
    }
    fip.crouch_t = -1;
}

// ---- the built-in player ----

static constexpr int BOT_FINGER = 9;
static constexpr double BOT_FINGER_Y = 600;

const BotHabits& bot_habits_for(int seed) {
    for (const BotHabits& habits : KNOWN_BOTS)
        if (habits.seed == seed) return habits;
    return std::end(KNOWN_BOTS)[-1];
}

// Returns the lowest feather that can be caught, or null.
const Feather* FeatherRun::lowest_feather() const {
    const Feather* lowest = nullptr;
    for (const Feather& feather : feathers)
        if (can_be_caught(feather) && (!lowest || feather.at.y > lowest->at.y)) lowest = &feather;
    return lowest;
}

void FeatherRun::bot_press(Vec2 at) { touch(TouchPhase::down, {BOT_FINGER, at}); }

void FeatherRun::bot_lift() { touch(TouchPhase::up, {BOT_FINGER, {lead.x, BOT_FINGER_Y}}); }

void FeatherRun::update_bot(double) {
    bot_frames_++;
    if (phase == Phase::intro && bot_habits.skips_opening && bot_frames_ == 20) bot_press({200, 300});
    if (phase != Phase::play) return;

    const Feather* target = lowest_feather();
    const bool is_finger_down = lead.finger == BOT_FINGER;
    bot_hold_frames_ = is_finger_down ? bot_hold_frames_ + 1 : 0;

    if (bot_habits.taps_done && since_goal > 1.0 && !fip.ride && !is_finger_down) return bot_press(done_button());
    if (fip.ride) {
        if (is_finger_down && fip.ride->t > bot_habits.ride_seconds) bot_lift();
    } else if (!fip.on_ground) {
        const bool is_near_target = target && distance(target->at, fip.paws()) < 70;
        if (bot_habits.hangs_on && !is_finger_down && is_near_target) bot_press({fip.at.x, BOT_FINGER_Y});
    } else {
        play_bot_on_ground(target);
    }
}

// Leads the Fip to a place below the target, and makes it crouch and leap there. `target` is null if no feather can be
// caught.
void FeatherRun::play_bot_on_ground(const Feather* target) {
    const double x_below_target = target ? std::clamp(target->at.x, 30.0, 370.0) : 0;
    if (lead.finger != BOT_FINGER) {
        if (bot_wait_frames_ > 0) bot_wait_frames_--;
        else if (target) bot_press({x_below_target, BOT_FINGER_Y});
        return;
    }
    constexpr int MAX_HOLD_FRAMES = 300;
    if (bot_hold_frames_ > MAX_HOLD_FRAMES) {  // the Fip hasn't leapt for too long, so lift the finger and start again
        bot_lift();
        bot_wait_frames_ = 10;
        return;
    }
    if (!fip.is_crouching()) {
        const bool is_off_target = target && std::abs(target->at.x - lead.x) > 50;
        if (is_off_target) touch(TouchPhase::move, {BOT_FINGER, {x_below_target, BOT_FINGER_Y}});
        return;
    }
    const bool hangs_low = target && std::abs(target->angle) < 0.2;
    const bool should_leap = hangs_low && fip.crouch_t >= bot_habits.min_crouch;
    if (should_leap || fip.crouch_t > bot_habits.max_crouch) {
        bot_lift();
        bot_wait_frames_ = 6;
    }
}

}  // namespace tuft::devuvar_adevad
