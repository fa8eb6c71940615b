// The course of a level, the player's fingers, and the built-in player.
#include "games/diz_ize/rules.h"

#include <algorithm>

namespace tuft::diz_ize {

DotRun::DotRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      shows_tutorial(options.level_index == 0),
      time_left(level.time_limit) {
    effects.word_spacing = {.near = {36, 16}, .wait = 0.25, .up = 14};
    effects.word_size = 19;
    start_trick(Trick::circle);
    begin_intro(int(level.lessons.size()));
}

// Moves the dot, the Fip and the human, also during the opening. In the closing scene, only the Fip still moves.
void DotRun::update_always(double dt) {
    human.t += dt;
    if (phase == Phase::end) return update_fip(dt);
    mirror_flash = std::max(0.0, mirror_flash - dt);
    beat_glow = std::max(0.0, beat_glow - 4 * dt);

    if (leading_finger.number) {
        leading_finger.t += dt;
        if (leading_finger.t > LeadingFinger::MAX_TAP_SECONDS) steer_fip();
    }
    update_human(dt);
    update_dodge(dt);
    update_dot(dt);
    update_trail(dt);
    dot.brightness = dot.is_lit ? std::min(1.0, dot.brightness + 4 * dt) : 0;

    if (treat) update_treat(dt);
    if (toy) update_toy(dt);
    const bool has_just_ended = phase == Phase::end;
    if (!has_just_ended) update_fip(dt);
}

void DotRun::update_human(double dt) {
    human.mood_seconds_left -= dt;
    if (human.mood_seconds_left <= 0) human.mood = Mood::relaxed;
    const double watched_x = dot.is_lit ? dot.at.x : fip.at.x;
    human.gaze = std::clamp((watched_x - HUMAN.x) / 220, -1.0, 1.0);
}

void DotRun::update_dodge(double dt) {
    if (dot.until_dodge <= 0) return;
    dot.until_dodge -= dt;
    if (dot.until_dodge <= 0 && dot.is_lit && dot.pinned_seconds_left <= 0) start_trick(Trick::zip);
}

void DotRun::on_play_begin() { play_sound("click"); }

void DotRun::update_play(double dt) {
    if (toy || treat) return;
    time_left = std::max(0.0, time_left - dt);
    const bool is_time_for_treat = !had_treat && play_t >= level.treat_after && !fip.action;
    if (is_time_for_treat) begin_treat();
    else if (time_left <= 0) begin_finale();
}

// ---- the end ----

int DotRun::stars() const {
    if (!reached_goal()) return 0;
    return 1 + (caught >= level.catches_for_star) + (best_streak >= level.streak_for_star);
}

// The result is certain as soon as the finale begins, because the Fip always gets its toy.
std::optional<Ending> DotRun::decided_ending() const {
    if (ending || !toy) return ending;
    // Until the Fip has caught the toy, `biscuits_earned` doesn't include the biscuits for it.
    const bool has_caught_toy = toy->since_caught.has_value();
    const int biscuits_to_come = has_caught_toy ? 0 : TOY_BISCUITS;
    const int biscuits = std::min(biscuits_earned + biscuits_to_come, level.biscuit_cap);
    const bool won = reached_goal();
    return Ending{.won = won,
                  .stars = stars(),
                  .biscuits = won ? biscuits + BISCUITS_PER_STAR * stars() : biscuits / 2};
}

void DotRun::win_now() {
    skip_intro();
    if (!is_hunting()) return;
    caught = std::max(caught, level.goal);
    begin_finale();
}

// ---- for a program that drives the game ----

void DotRun::put_dot(Vec2 at, double seconds) {
    start_trick(Trick::rest);
    dot.is_lit = true;
    dot.at = dot.aim = at;
    dot.pinned_seconds_left = 0;
    dot.slip.reset();
    dot.move.is_trembling = false;
    if (seconds > 0) dot.move.seconds = seconds;
}

void DotRun::put_fip(const Place& at) {
    fip.at = clamped_to_surface(at);
    fip.action.reset();
    pending_tap.reset();
}

// ---- the player's fingers ----

void DotRun::press(const StageTouch& touch) {
    if (!is_hunting()) return;
    const bool is_on_done_button = reached_goal() && distance(touch.at, done_button()) < 26;
    if (is_on_done_button) return begin_finale();
    if (!is_leading_finger(touch)) return;
    leading_finger = {.number = touch.finger, .start = touch.at, .at = touch.at};
}

void DotRun::drag(const StageTouch& touch) {
    if (!is_hunting() || !is_leading_finger(touch)) return;
    const bool has_just_taken_lead = leading_finger.number != touch.finger;
    if (has_just_taken_lead) leading_finger = {.number = touch.finger, .start = touch.start, .at = touch.at};
    leading_finger.at = touch.at;
    if (distance(leading_finger.start, leading_finger.at) > LeadingFinger::MAX_TAP_DISTANCE) steer_fip();
}

void DotRun::release(const StageTouch& touch, bool cancelled) {
    if (leading_finger.number != touch.finger) return;
    const bool was_tap = !cancelled && !leading_finger.is_steering;
    leading_finger = {};
    if (!was_tap) return;
    pounce_at(touch.at);
    const bool has_to_run_closer = pending_tap.has_value();  // the point is too far away for a leap
    if (has_to_run_closer) show_destination(touch.at);
}

// Makes the Fip follow the leading finger, and forget an earlier tap.
void DotRun::steer_fip() {
    if (!leading_finger.is_steering) show_destination(leading_finger.at);
    leading_finger.is_steering = true;
    pending_tap.reset();
}

// Shows the player that the Fip is on its way to a point.
void DotRun::show_destination(Vec2 point) {
    play_sound("off");
    effects.add_ripple(point);
}

// ---- the built-in player ----

// Taps the dot whenever the Fip can pounce.
void DotRun::update_bot(double dt) {
    until_bot_acts_ -= dt;
    if (bot_habits.does_nothing) return;
    const double dot_speed = distance(dot.velocity, Vec2{});
    constexpr double MAX_SLOW_SPEED = 60;
    if (bot_habits.only_taps_slow_dot && dot_speed >= MAX_SLOW_SPEED) return;
    const bool can_pounce = is_hunting() && !treat && dot.is_free() && !fip.is_busy() && !pending_tap;
    if (!can_pounce || until_bot_acts_ > 0) return;

    until_bot_acts_ = bot_habits.tap_interval;
    constexpr int FINGER = 9;
    touch(TouchPhase::down, {FINGER, dot.shown_at()});
    touch(TouchPhase::up, {FINGER, dot.shown_at()});
}

}  // namespace tuft::diz_ize
