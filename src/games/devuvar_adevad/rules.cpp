#include "games/devuvar_adevad/rules.h"

#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"

namespace tuft::devuvar_adevad {

FeatherRun::FeatherRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))), level(LEVELS[options.level_index]), spring(options.mode == "spring"), time_left(level.time_limit) {
    const double speed = TAU / level.period;
    pull_ = level.len * speed * speed;
    effects.word_spacing = {.near = {60, 60}, .wait = 0.32, .up = 10, .aside = 10};
    effects.floor = GROUND_Y + 4;
    effects.word_size = 20;
    effects.big_word_size = 28;

    if (spring) fip.at.x = 120;
    lead.x = fip.at.x;
    if (options.level_index == 0 && !spring) tutorial = Tutorial::hold;

    wand.tip = wand.aim.at = level.tip;
    wand.move.centre = level.tip.x;
    wind_t_ = random_between(0, 9);
    for (const HangRow& row : level.feathers) {
        Feather feather;
        feather.len = feather.now = row.len;
        feather.amp = row.amp;
        feather.phi = row.amp * deterministic::sin(row.begins);
        feather.w = row.amp * deterministic::cos(row.begins) * std::sqrt(pull_ / row.len);
        feather.seed = random_between(0, 9);
        feather.number = feathers.size();
        place(feathers.emplace_back(feather), 0, 2.5);
    }
    if (level.bell) {
        bell.emplace();
        bell->len = bell->now = level.bell->len;
        bell->amp = level.bell->amp;
        bell->phi = 0.2;
        place(*bell, 0, 0);
    }
    // The spring hides nothing.
    begin_intro(int(std::count_if(level.lessons.begin(), level.lessons.end(), [&](Lesson lesson) { return !spring || lesson != Lesson::hide; })));
}

// The room, the toy and, under the opening's pictures, the Fip. In the closing scene all of them stand still.
void FeatherRun::update_always(double dt) {
    if (phase == Phase::end) return;
    blow(dt);
    wave(dt);
    human.t += dt;
    if ((human.seconds_left -= dt) <= 0) human.mood = Mood::play;
    human.gaze = std::clamp((fip.at.x - HUMAN_X) / 200, -1.0, 1.0);
    if (phase == Phase::intro) move_fip(dt);
}

void FeatherRun::update_play(double dt) {
    time_left = std::max(0.0, time_left - dt);
    if (since_goal) *since_goal += dt;
    const bool all_done = since_goal && full_ride && !fip.ride && fip.on_ground;
    if (time_left <= 0 || all_done) end_level();
    move_fip(dt);
}

void FeatherRun::end_level() {
    if (phase == Phase::end) return;
    const bool won = caught >= level.goal;
    const int stars = won ? 1 + (misses == 0) + full_ride : 0;
    fip.ride.reset();
    effects.words_are_frozen = true;
    play_ending_sound(won ? "win" : "caught");
    if (won) emit_stars({200, 390}, 24);
    finish({.won = won, .stars = stars, .biscuits = won ? biscuits_earned + 3 * stars : biscuits_earned / 2});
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

// ---- fingers

void FeatherRun::follow(const StageTouch& touch) {
    lead = {.finger = touch.finger, .x = touch.at.x, .rest_x = touch.at.x};
    fip.crouch = -1;
    fip.startled = false;
}

void FeatherRun::press(const StageTouch& touch) {
    if (since_goal && distance(touch.at, done_button()) < 26) return end_level();
    if (!is_leading(touch)) return;
    follow(touch);
    if (may_hang_on()) hang_on(*fip.carried);
    else if (!fip.on_ground && !fip.ride) fip.reach = 0.35;
}

void FeatherRun::drag(const StageTouch& touch) {
    if (!is_leading(touch)) return;
    if (lead.finger != touch.finger) follow(touch);
    lead.x = touch.at.x;
}

void FeatherRun::release(const StageTouch& touch, bool cancelled) {
    if (lead.finger != touch.finger) return;
    lead.finger.reset();
    const bool startled = std::exchange(fip.startled, false);
    const bool tapped = lead.t < TAP_SECONDS && std::abs(fip.at.x - lead.x) < TAP_REACH && !startled;
    if (phase == Phase::play && !cancelled) {
        if (fip.ride) let_go_of_string();
        else if (fip.on_ground && fip.crouching()) leap(fip.power());
        else if (fip.on_ground && tapped) leap(0.55);
    }
    fip.crouch = -1;
}

// ---- the built-in player

const BotHabits& bot_habits_for(int seed) {
    const auto known = std::find_if(std::begin(PLAYERS), std::end(PLAYERS), [&](const BotHabits& h) { return h.seed == seed; });
    return known == std::end(PLAYERS) ? std::end(PLAYERS)[-1] : *known;
}

void FeatherRun::update_bot(double) {
    constexpr int FINGER = 9;
    constexpr double Y = 600;
    const auto down = [&](double x, double y) { touch(TouchPhase::down, {FINGER, {x, y}}); };
    const auto move = [&](double x) { touch(TouchPhase::move, {FINGER, {x, Y}}); };
    const auto up = [&] { touch(TouchPhase::up, {FINGER, {lead.x, Y}}); };

    bot_frames_++;
    if (phase == Phase::intro && bot_habits.skips_opening && bot_frames_ == 20) down(200, 300);
    if (phase != Phase::play) return;

    // It aims for the lowest feather.
    const Feather* target = nullptr;
    for (const Feather& feather : feathers)
        if (catchable(feather) && (!target || feather.at.y > target->at.y)) target = &feather;
    const double under = target ? std::clamp(target->at.x, 30.0, 370.0) : 0;
    const bool holds = lead.finger == FINGER;
    bot_holds_ = holds ? bot_holds_ + 1 : 0;

    if (bot_habits.taps_done && since_goal > 1.0 && !fip.ride && !holds) return down(done_button().x, done_button().y);
    if (fip.ride) {
        if (holds && fip.ride->t > bot_habits.hold) up();
    } else if (!fip.on_ground) {
        if (bot_habits.hangs_on && !holds && target && distance(target->at, fip.paws()) < 70) down(fip.at.x, Y);
    } else if (!holds) {
        if (bot_wait_ > 0) bot_wait_--;
        else if (target) down(under, Y);
    } else if (bot_holds_ > 300) {
        up();
        bot_wait_ = 10;
    } else if (!fip.crouching()) {
        if (target && std::abs(target->at.x - lead.x) > 50) move(under);
    } else {
        const bool hangs_low = target && std::abs(target->phi) < 0.2;
        if ((fip.crouch >= bot_habits.crouch && hangs_low) || fip.crouch > bot_habits.patience) {
            up();
            bot_wait_ = 6;
        }
    }
}

}  // namespace tuft::devuvar_adevad
