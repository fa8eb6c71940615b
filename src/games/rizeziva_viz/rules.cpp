#include "games/rizeziva_viz/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"

namespace tuft::rizeziva_viz {

static constexpr double HOP_FROM = 0.55, HOP_TO = 1.45;  // of the closing scene
static constexpr double BOT_INTERVAL = 0.25;  // seconds between the built-in player's taps
static constexpr double FINGER_REACH = 5;     // beside a key

// ---- the desk

Desk Desk::below(const Rect& view) {
    const double keys = view.bottom() - 264;
    return {.keys = keys, .monitor_top = std::max(view.y + 72, keys - 292)};
}

Rect Desk::key(Key key) const {
    if (key == SPACE) return {100, keys + 192, 200, 46};
    return {13 + 16.0 * row_of(key) + 58.0 * column_of(key), keys + 12 + 60.0 * row_of(key), 52, 52};
}

// ---- a level

static int icons(const Level& level, bool solo) {
    return int(std::count_if(level.lessons.begin(), level.lessons.end(), [&](Lesson lesson) { return !(solo && lesson == Lesson::busy); }));
}

KeyboardRun::KeyboardRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))), level(LEVELS[options.level_index]), solo(options.mode == "solo"), desk(Desk::below(fit.view)) {
    fip.at = desk.home();
    human.hands = {desk.resting_hand(0), desk.resting_hand(1)};
    begin_intro(icons(level, solo));
}

// The desk follows the lower edge of the screen, and takes along all that is on it.
void KeyboardRun::resized() {
    const double before = desk.keys;
    desk = Desk::below(fit.view);
    const Vec2 by = {0, desk.keys - before};
    fip.at += by;
    if (fip.step) fip.step->from += by, fip.step->to += by;
    if (hops_from) *hops_from += by;
    for (Vec2& hand : human.hands) hand += by;
    for (Particle& particle : effects.particles) particle.at += by;
}

void KeyboardRun::update_always(double dt) {
    const auto fall = [dt](double& value, double speed) { value = std::max(0.0, value - speed * dt); };
    for (Key key = 0; key < KEY_COUNT; key++) {
        KeyShow& show = keys[size_t(key)];
        fall(show.press, 3.2);
        fall(show.right, 1.6);
        fall(show.wrong, 0.8);
        fall(show.shake, 2.4);
        fall(show.tap, 3);
        if (key != lit) fall(show.glow, 3.4);
    }
    if (remark && (remark->t += dt) > remark->seconds) remark.reset();
    move_human(dt);
    move_fip(dt);
}

void KeyboardRun::update_play(double dt) {
    human_types(dt);
    if (state == State::home && fip.idle()) set_state(State::show);
    state_t += dt;
    const bool rests = !fip.step;
    if (state == State::show) {
        light();
    } else if (state == State::react && state_t > 1.35 && rests) {
        if (longest >= level.goal) end_level(true);
        else next_round();
    } else if (state == State::oops && state_t > 1.7 && rests) {
        if (second_try) return end_level(false);
        second_try = true;
        show_row();
    }
}

// ---- the end: the human lifts the Fip off the keyboard; alone it hops to where the keys are warm

int KeyboardRun::stars() const {
    return int(std::count_if(std::begin(level.star_goals), std::end(level.star_goals), [&](int keys) { return longest >= keys; }));
}

Ending KeyboardRun::how_it_ends(bool won) const { return {.won = won, .stars = stars(), .biscuits = 4 + 2 * longest + 5 * stars()}; }

std::optional<Ending> KeyboardRun::decided_ending() const {
    if (phase != Phase::play) return ending;
    if (state == State::react && longest >= level.goal) return how_it_ends(true);
    if (state == State::oops && second_try) return how_it_ends(false);
    return {};
}

void KeyboardRun::end_level(bool won) {
    if (phase == Phase::end) return;
    finish(how_it_ends(won));
    locked = true;
    lit.reset();
    busy.clear();
    fip.errands.clear();
    fip.step.reset();
    hops_from = fip.at;
    fip.turn.face(rest().x > fip.at.x ? 1 : -1);
    if (solo) return say(won ? "=^.^=" : "<3", 2.2);
    say(won ? "clever Fip!" : "my turn now!", 2.2);
    if (won) play_sound("laugh");
    human.bliss = false;
}

void KeyboardRun::win_now() {
    skip_intro();
    if (phase == Phase::end) return;
    longest = std::max(longest, level.goal);
    end_level(true);
}

void KeyboardRun::update_ending(double dt) {
    if (!hops_from) return;  // the player left
    if (reaches_moment(HOP_FROM)) play_sound("hop");
    if (reaches_moment(HOP_TO)) {
        play_sound("land");
        play_sound("brrrt");
        fip.turn.face(1);
        fip.squash.value = 0.3;
        if (!solo) please(0);
    }
    if (settled() && visual_random() < 2.6 * dt) emit_heart(rest() + Vec2{2, solo ? -40.0 : -64.0});
    if (reaches_moment(3.1)) play_ending_sound(ending->won ? "win" : "soft");
}

bool KeyboardRun::settled() const { return hops_from && end_t > HOP_TO; }

std::optional<LastHop> KeyboardRun::last_hop() const {
    if (!hops_from) return {};
    const double u = smoothstep((end_t - HOP_FROM) / (HOP_TO - HOP_FROM));
    const Vec2 from = *hops_from, to = rest();
    const double high = (solo ? 46 : 70) * deterministic::sin(PI * u);
    return LastHop{.at = from + (to - from) * u - Vec2{0, high}, .progress = u};
}

// ---- fingers

std::optional<Key> KeyboardRun::key_at(Vec2 point) const {
    std::optional<Key> nearest;
    double least = FINGER_REACH;
    for (Key key = 0; key < KEY_COUNT; key++) {
        const Rect cap = desk.key(key);
        const Vec2 on = {std::clamp(point.x, cap.x, cap.right()), std::clamp(point.y, cap.y, cap.bottom())};
        const double away = distance(point, on);
        if (away > FINGER_REACH || (nearest && away >= least)) continue;
        nearest = key;
        least = away;
    }
    return nearest;
}

void KeyboardRun::press(const StageTouch& touch) {
    if (const auto key = key_at(touch.at)) tap(*key);
}

// ---- the built-in player: it has watched well

void KeyboardRun::update_bot(double dt) {
    since_bot_acted_ += dt;
    if (since_bot_acted_ < BOT_INTERVAL) return;
    since_bot_acted_ = 0;
    if (!listens()) return;
    const Vec2 at = desk.key(row[size_t(entered)]).centre();
    touch(TouchPhase::down, {9, at});
    touch(TouchPhase::up, {9, at});
}

std::string_view KeyboardRun::phase_name() const {
    static constexpr std::string_view STATES[] = {"home", "show", "input", "react", "oops"};
    return phase == Phase::play ? STATES[size_t(state)] : Run::phase_name();
}

}  // namespace tuft::rizeziva_viz
