#include "games/devuvar_adevad/rules.h"

#include <algorithm>
#include <utility>

#include "base/fixed_math.h"

namespace tuft::devuvar_adevad {

FeatherRun::FeatherRun(const GameOptions& given)
    : Run(FRAME, given, int(std::size(LEVELS))), level(LEVELS[options.level]), spring(options.mode == "spring"), time_left(level.time) {
    const double speed = TAU / level.period;
    pull_ = level.len * speed * speed;
    effects.queueing = {.near = {60, 60}, .wait = 0.32, .up = 10, .aside = 10};
    effects.floor = FLOOR + 4;
    effects.word_size = 20;
    effects.big_word_size = 28;

    if (spring) fip.at.x = 120;
    lead.x = fip.at.x;
    if (options.level == 0 && !spring) hint = Hint::hold;

    wand.tip = wand.aim.at = level.tip;
    wand.move.centre = level.tip.x;
    wind_t_ = rnd(0, 9);
    for (const HangRow& row : level.feathers) {
        Feather feather;
        feather.len = feather.now = row.len;
        feather.amp = row.amp;
        feather.phi = row.amp * fixed::sin(row.begins);
        feather.w = row.amp * fixed::cos(row.begins) * std::sqrt(pull_ / row.len);
        feather.seed = rnd(0, 9);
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
    open_with(int(std::count_if(level.cues.begin(), level.cues.end(), [&](Cue cue) { return !spring || cue != Cue::hide; })));
}

// The room, the toy and, under the opening's pictures, the Fip. In the closing scene all of them stand still.
void FeatherRun::always(double dt) {
    if (phase == Phase::end) return;
    blow(dt);
    wave(dt);
    human.t += dt;
    if ((human.left -= dt) <= 0) human.mood = Mood::play;
    human.look = std::clamp((fip.at.x - HUMAN_X) / 200, -1.0, 1.0);
    if (phase == Phase::intro) move_fip(dt);
}

void FeatherRun::play(double dt) {
    time_left = std::max(0.0, time_left - dt);
    if (since_goal) *since_goal += dt;
    const bool all_done = since_goal && full_ride && !fip.ride && fip.on_ground;
    if (time_left <= 0 || all_done) end();
    move_fip(dt);
}

void FeatherRun::end() {
    if (phase == Phase::end) return;
    const bool won = caught >= level.goal;
    const int stars = won ? 1 + (slips == 0) + full_ride : 0;
    fip.ride.reset();
    effects.words_stand = true;
    sound_ending(won ? "win" : "caught");
    if (won) sparkle({200, 390}, 24);
    finish({.won = won, .stars = stars, .biscuits = won ? earned + 3 * stars : earned / 2});
}

void FeatherRun::win_now() {
    caught = std::max(caught, level.goal);
    since_goal = 0;
    end();
}

void FeatherRun::fail_now() {
    time_left = 0;
    end();
}

// ---- fingers

void FeatherRun::follow(const StageTouch& touch) {
    lead = {.finger = touch.finger, .x = touch.at.x, .rest_x = touch.at.x};
    fip.crouch = -1;
    fip.startled = false;
}

void FeatherRun::press(const StageTouch& touch) {
    if (since_goal && distance(touch.at, done_button()) < 26) return end();
    if (!leads(touch)) return;
    follow(touch);
    if (may_hang_on()) hang_on(*fip.carried);
    else if (!fip.on_ground && !fip.ride) fip.reach = 0.35;
}

void FeatherRun::drag(const StageTouch& touch) {
    if (!leads(touch)) return;
    if (lead.finger != touch.finger) follow(touch);
    lead.x = touch.at.x;
}

void FeatherRun::lift(const StageTouch& touch, bool taken_away) {
    if (lead.finger != touch.finger) return;
    lead.finger.reset();
    const bool startled = std::exchange(fip.startled, false);
    const bool tapped = lead.t < TAP_SECONDS && std::abs(fip.at.x - lead.x) < TAP_REACH && !startled;
    if (phase == Phase::play && !taken_away) {
        if (fip.ride) let_go_of_string();
        else if (fip.on_ground && fip.crouching()) leap(fip.power());
        else if (fip.on_ground && tapped) leap(0.55);
    }
    fip.crouch = -1;
}

// ---- the built-in player

const Habits& habits_for(int seed) {
    const auto known = std::find_if(std::begin(PLAYERS), std::end(PLAYERS), [&](const Habits& h) { return h.seed == seed; });
    return known == std::end(PLAYERS) ? std::end(PLAYERS)[-1] : *known;
}

void FeatherRun::bot(double) {
    constexpr int FINGER = 9;
    constexpr double Y = 600;
    const auto down = [&](double x, double y) { touch(Finger::down, {FINGER, {x, y}}); };
    const auto move = [&](double x) { touch(Finger::move, {FINGER, {x, Y}}); };
    const auto up = [&] { touch(Finger::up, {FINGER, {lead.x, Y}}); };

    bot_frames_++;
    if (phase == Phase::intro && habits.skips_opening && bot_frames_ == 20) down(200, 300);
    if (phase != Phase::play) return;

    // It aims for the lowest feather.
    const Feather* target = nullptr;
    for (const Feather& feather : feathers)
        if (catchable(feather) && (!target || feather.at.y > target->at.y)) target = &feather;
    const double under = target ? std::clamp(target->at.x, 30.0, 370.0) : 0;
    const bool holds = lead.finger == FINGER;
    bot_holds_ = holds ? bot_holds_ + 1 : 0;

    if (habits.taps_done && since_goal > 1.0 && !fip.ride && !holds) return down(done_button().x, done_button().y);
    if (fip.ride) {
        if (holds && fip.ride->t > habits.hold) up();
    } else if (!fip.on_ground) {
        if (habits.hangs_on && !holds && target && distance(target->at, fip.paws()) < 70) down(fip.at.x, Y);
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
        if ((fip.crouch >= habits.crouch && hangs_low) || fip.crouch > habits.patience) {
            up();
            bot_wait_ = 6;
        }
    }
}

}  // namespace tuft::devuvar_adevad
