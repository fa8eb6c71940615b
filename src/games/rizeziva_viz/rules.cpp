// The course of a level: its states, the closing scene, touches, and the built-in player.
#include "games/rizeziva_viz/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"

namespace tuft::rizeziva_viz {

// Drives a level from its opening to the closing scene. update_play() advances the rounds by state
// and time, while a tap queues an errand: press() finds the key, tap() judges it, and update_fip()
// types it later. So a round's result comes when the Fip arrives, not when the player taps.
// end_level() stores last_hop_from, which then determines the Fip's position and tells the closing
// scene that the player didn't leave early.
static constexpr double HOP_BEGINS = 0.55, HOP_ENDS = 1.45;  // seconds into the closing scene
static constexpr double REACT_SECONDS = 1.35;                // pause after a sequence was typed correctly
static constexpr double OOPS_SECONDS = 1.7;                  // pause after a mistake
static constexpr double BOT_INTERVAL = 0.25;                 // seconds between the built-in player's taps
static constexpr double FINGER_REACH = 5;                    // largest distance of a tap from the key that it hits

// ---- the desk ----

Desk Desk::below(const Rect& view) {
    const double keyboard_top = view.bottom() - 264;
    // The monitor ends 80 units above the keyboard, so it is at most 212 high. A short screen
    // shrinks it: with a view from 0 to 600, keyboard_top is 336, and monitor_top is 72 rather
    // than 44.
    return {.keyboard_top = keyboard_top, .monitor_top = std::max(view.y + 72, keyboard_top - 292)};
}

Rect Desk::key(Key key) const {
    if (key == SPACE) return {100, keyboard_top + 192, 200, 46};
    const int row = row_of(key), column = column_of(key);
    return {13 + 16.0 * row + 58.0 * column, keyboard_top + 12 + 60.0 * row, 52, 52};
}

// ---- a level ----

// Returns the number of icons in the opening. In the mode "solo", there are no keys of the human to explain.
static int icon_count(const Level& level, bool solo) {
    const auto is_shown = [&](Lesson lesson) { return !(solo && lesson == Lesson::busy); };
    return int(std::count_if(level.lessons.begin(), level.lessons.end(), is_shown));
}

KeyboardRun::KeyboardRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      solo(options.mode == "solo"),
      desk(Desk::below(fit.view)) {
    // Starting at home spares the first round a trip: begin_showing_sequence() queues one only if
    // the Fip is more than 3 units away.
    fip.at = desk.home();
    human.hands = {desk.resting_hand(0), desk.resting_hand(1)};
    begin_intro(icon_count(level, solo));
}

// Moves the desk to the lower edge of the screen, whose size has changed. Everything on the desk moves with it.
void KeyboardRun::resized() {
    const double old_top = desk.keyboard_top;
    desk = Desk::below(fit.view);
    const Vec2 shift = {0, desk.keyboard_top - old_top};
    fip.at += shift;
    // advance_move() recomputes the position from both ends of the move, so a shift of fip.at
    // alone would be lost at the next step.
    if (fip.move) {
        fip.move->from += shift;
        fip.move->to += shift;
    }
    if (last_hop_from) *last_hop_from += shift;
    for (Vec2& hand : human.hands) hand += shift;
    for (Particle& particle : effects.particles) particle.at += shift;
}

void KeyboardRun::update_always(double dt) {
    fade_key_effects(dt);
    if (remark) {
        remark->t += dt;
        if (remark->t > remark->seconds) remark.reset();
    }
    update_human(dt);
    update_fip(dt);
}

void KeyboardRun::fade_key_effects(double dt) {
    const auto fade = [dt](double& value, double speed) { value = std::max(0.0, value - speed * dt); };
    for (Key key = 0; key < KEY_COUNT; key++) {
        KeyEffects& shown = keys[size_t(key)];
        fade(shown.press, 3.2);
        fade(shown.right, 1.6);
        fade(shown.wrong, 0.8);
        fade(shown.shake, 2.4);
        fade(shown.tap, 3);
        if (key != lit_key) fade(shown.glow, 3.4);
    }
}

void KeyboardRun::update_play(double dt) {
    update_human_typing(dt);
    // is_idle() also considers queued errands, so the sequence can't light up before a trip home
    // that hasn't begun yet.
    if (state == State::home && fip.is_idle()) set_state(State::show);
    seconds_in_state += dt;
    const bool fip_has_arrived = !fip.move;
    if (state == State::show) {
        update_lit_key();
    } else if (state == State::react && seconds_in_state > REACT_SECONDS && fip_has_arrived) {
        if (longest >= level.goal) end_level(true);
        else begin_round();
    } else if (state == State::oops && seconds_in_state > OOPS_SECONDS && fip_has_arrived) {
        if (is_second_try) return end_level(false);
        is_second_try = true;
        begin_showing_sequence();
    }
}

// ---- the end ----

int KeyboardRun::stars() const {
    const auto is_earned = [&](int length) { return longest >= length; };
    return int(std::count_if(std::begin(level.star_goals), std::end(level.star_goals), is_earned));
}

Ending KeyboardRun::make_ending(bool won) const {
    return {.won = won, .stars = stars(), .biscuits = 4 + 2 * longest + 5 * stars()};
}

std::optional<Ending> KeyboardRun::decided_ending() const {
    if (phase != Phase::play) return ending;
    // The result is certain once the last key is typed, though update_play() waits out the pause
    // before it calls end_level().
    if (state == State::react && longest >= level.goal) return make_ending(true);
    if (state == State::oops && is_second_try) return make_ending(false);
    return {};
}

void KeyboardRun::end_level(bool won) {
    if (phase == Phase::end) return;
    finish(make_ending(won));
    input_is_over = true;
    lit_key.reset();
    human_keys.clear();
    fip.errands.clear();
    fip.move.reset();
    // From here on, update_fip() leaves the position alone and last_hop() computes it from this
    // point, even if the Fip was stopped in the middle of a move.
    last_hop_from = fip.at;
    fip.turn.face(resting_place().x > fip.at.x ? 1 : -1);
    if (solo) return say(won ? "=^.^=" : "<3", 2.2);
    say(won ? "clever Fip!" : "my turn now!", 2.2);
    if (won) play_sound("laugh");
    human.is_blissful = false;
}

void KeyboardRun::win_now() {
    skip_intro();
    if (phase == Phase::end) return;
    // Stars and biscuits are computed from `longest`, so it must be raised before end_level() is
    // called.
    longest = std::max(longest, level.goal);
    end_level(true);
}

void KeyboardRun::update_ending(double dt) {
    const bool player_left = !last_hop_from;
    if (player_left) return;
    if (reaches_moment(HOP_BEGINS)) play_sound("hop");
    if (reaches_moment(HOP_ENDS)) {
        play_sound("land");
        play_sound("brrrt");
        fip.turn.face(1);
        fip.squash.value = 0.3;
        if (!solo) please_human(0);
    }
    // Scaling the chance by dt keeps the average near 2.6 hearts per second at any step length. At
    // 60 steps per second, it is about 0.043 per step.
    if (has_settled() && visual_random() < 2.6 * dt) {
        const double height = solo ? 40 : 64;
        emit_heart(resting_place() + Vec2{2, -height});
    }
    if (reaches_moment(3.1)) play_ending_sound(ending->won ? "win" : "soft");
}

bool KeyboardRun::has_settled() const { return last_hop_from && since_end > HOP_ENDS; }

std::optional<LastHop> KeyboardRun::last_hop() const {
    if (!last_hop_from) return {};
    const double progress = smoothstep((since_end - HOP_BEGINS) / (HOP_ENDS - HOP_BEGINS));
    const Vec2 from = *last_hop_from, to = resting_place();
    // Halfway, 1.0 seconds into the scene, progress is 0.5 and the sine is 1, so the Fip is 70
    // units above the straight line, or 46 in the mode "solo".
    const double height = (solo ? 46 : 70) * deterministic::sin(PI * progress);
    return LastHop{.at = from + (to - from) * progress - Vec2{0, height}, .progress = progress};
}

// ---- touches ----

std::optional<Key> KeyboardRun::key_at(Vec2 point) const {
    std::optional<Key> nearest;
    double nearest_distance = FINGER_REACH;
    for (Key key = 0; key < KEY_COUNT; key++) {
        const Rect box = desk.key(key);
        const Vec2 nearest_point = {std::clamp(point.x, box.x, box.right()), std::clamp(point.y, box.y, box.bottom())};
        const double away = distance(point, nearest_point);
        // A tap inside a key has distance 0. In a gap, 2 units from one key and 4 from another,
        // the nearer key wins. At equal distances, the key with the lower number stays.
        if (away > FINGER_REACH || (nearest && away >= nearest_distance)) continue;
        nearest = key;
        nearest_distance = away;
    }
    return nearest;
}

void KeyboardRun::press(const StageTouch& touch) {
    if (const auto key = key_at(touch.at)) tap(*key);
}

// ---- the built-in player ----

// Taps the right keys, one after another. The built-in player makes no mistakes.
void KeyboardRun::update_bot(double dt) {
    since_bot_acted_ += dt;
    if (since_bot_acted_ < BOT_INTERVAL) return;
    since_bot_acted_ = 0;
    if (!accepts_taps()) return;
    // accepts_taps() must be checked first: after the last key, `entered` equals the length of the
    // sequence and would index past its end.
    const Key next = sequence[size_t(entered)];
    const StageTouch finger = {.finger = 9, .at = desk.key(next).centre()};
    touch(TouchPhase::down, finger);
    touch(TouchPhase::up, finger);
}

std::string_view KeyboardRun::phase_name() const {
    // The names are indexed by State, so they must keep its order, and a new state needs an entry
    // here.
    static constexpr std::string_view STATE_NAMES[] = {"home", "show", "input", "react", "oops"};
    return phase == Phase::play ? STATE_NAMES[size_t(state)] : Run::phase_name();
}

}  // namespace tuft::rizeziva_viz
