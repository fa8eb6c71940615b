// The human: when it watches, what it sees and hears, and how its feather wand tempts the Fip.
#include <algorithm>

#include "games/zovuz_edazo/rules.h"

namespace tuft::zovuz_edazo {

static constexpr double SCOLD_SECONDS = 1.3;
static constexpr double WAND_SECONDS = 4.5;  // how long the human waves the wand if the Fip resists
static constexpr double PLAY_SECONDS = 3;    // how long a tempted Fip plays with the wand

bool ShelfRun::is_hidden() const {
    constexpr double MARGIN = 6;  // smallest distance from the sides of the box to a hidden Fip
    if (!level.box || !fip.on_floor()) return false;
    return fip.at.x > level.box->min + MARGIN && fip.at.x < level.box->max - MARGIN;
}

void ShelfRun::update_human(double dt) {
    constexpr double JUST_MOVED = 0.12;           // the human sees a movement for this many seconds
    constexpr double SUSPICION_PER_SECOND = 110;  // while the human sees the Fip move
    human.state_seconds_left -= dt;
    if (human.state != Human::blissful) human.until_lap_ready = std::max(0.0, human.until_lap_ready - dt);
    const double target_gaze = std::clamp((fip.at.x - 330) / 200, -1.0, 1.0);
    human.gaze += (target_gaze - human.gaze) * std::min(1.0, 12 * dt);
    if (human.state_seconds_left <= 0) begin_next_human_state();

    const bool is_watching = human.state == Human::watching;
    const bool sees_movement = is_watching && !is_hidden() && fip.since_moved < JUST_MOVED;
    if (sees_movement) add_suspicion(SUSPICION_PER_SECOND * dt);
    else suspicion = std::max(0.0, suspicion - (is_watching ? 25 : 40) * dt);
    update_temptation(dt);
}

// ---- what the human does next ----

void ShelfRun::set_human_state(Human::State state, double seconds) {
    human.state = state;
    human.state_seconds_left = seconds;
}

void ShelfRun::begin_next_human_state() {
    switch (human.state) {
        case Human::busy: return stop_being_busy();
        case Human::looking_up: return watch_or_return_to_phone();
        case Human::blissful: effects.add_word(LAP - Vec2{0, 134}, "…huh?", "#6B3E75"); break;
        case Human::watching:
        case Human::scolding: complete_hint(HINT_FREEZE); break;
        case Human::waving_wand: break;
    }
    set_human_state(Human::busy, random_between(level.busy_seconds));
}

// Makes the human take out the feather wand, or look up from its phone.
void ShelfRun::stop_being_busy() {
    play_sound("hmm");
    const bool takes_wand = random() < level.wand_chance;
    if (!takes_wand) {
        set_human_state(Human::looking_up, level.warning_seconds);
        complete_hint(HINT_WAIT_UNTIL_BUSY);
        return;
    }
    set_human_state(Human::waving_wand, WAND_SECONDS);
    temptation = 0;
    if (!has_seen_wand_) banner = {.text = "Wand out! Keep away from it,\nor hide in the box to resist.", .t = -1};
    has_seen_wand_ = true;
}

void ShelfRun::watch_or_return_to_phone() {
    const bool is_false_alarm = !human.has_heard_fall && random() < level.false_alarm_chance;
    human.has_heard_fall = false;
    if (is_false_alarm) set_human_state(Human::busy, 0.6 * random_between(level.busy_seconds));
    else set_human_state(Human::watching, random_between(level.watch_seconds));
}

// ---- catching the Fip ----

void ShelfRun::add_suspicion(double amount) {
    suspicion = std::min(100.0, suspicion + amount);
    if (suspicion >= 100) catch_fip();
}

void ShelfRun::show_word_above_fip(const char* word, Colour colour) {
    const double x = std::clamp(fip.at.x, 85.0, 215.0);  // keeps the word clear of the human's face
    effects.add_word({x, fip.at.y - 60}, word, colour, true);
}

// Counts a strike and sends the Fip back to its start. The third strike ends the level a moment later.
void ShelfRun::catch_fip() {
    if (human.state == Human::scolding) return;
    if (fip.knead_seconds_left <= 0) {
        fip.is_skulking = true;
        if (!fip.on_floor()) {
            fip.on_ground = false;
            fip.velocity = {0, 40};
        }
    }
    strikes++;
    suspicion = 0;
    set_human_state(Human::scolding, SCOLD_SECONDS);
    shake = 8;
    play_sound("caught");
    show_word_above_fip("Caught!", "#E0565B");
    if (strikes == MAX_STRIKES) after(0.9, [this] { end_level(Outcome::caught); });
}

// Makes the human respond to a thing that has hit the floor.
void ShelfRun::hear_fall(bool is_precious) {
    switch (human.state) {
        case Human::watching: return catch_fip();
        case Human::waving_wand:
            set_human_state(Human::looking_up, 0.5);
            human.has_heard_fall = true;
            fip.play_seconds_left = 0;  // the human has put the wand away
            return;
        case Human::busy: {
            const double until_look_up = is_precious ? 0.25 : random_between(0.4, 1.1);
            human.state_seconds_left = std::min(human.state_seconds_left, until_look_up);
            human.has_heard_fall = true;
            return;
        }
        case Human::looking_up:
            if (!is_precious) return;
            set_human_state(Human::watching, random_between(level.watch_seconds));
            return play_sound("hmm");
        case Human::scolding:
        case Human::blissful: return;
    }
}

// ---- the feather wand ----

Vec2 ShelfRun::wand_tip() const {
    const bool fip_catches_feathers = fip.play_seconds_left > 0 && !fip.is_moving;
    if (fip_catches_feathers) {
        return {fip.at.x + 34 + 8 * std::sin(7 * play_t), GROUND_Y - 34 + 8 * std::sin(11 * play_t)};
    }
    return {262 + 25 * std::sin(4 * play_t), GROUND_Y - 112 + 18 * std::sin(6.3 * play_t)};
}

// Tempts the Fip more, the nearer it is to the feathers. In the box, the temptation decreases.
void ShelfRun::update_temptation(double dt) {
    constexpr double MAX_DISTANCE = 380;  // beyond this, the temptation grows at a constant, slow rate
    if (human.state != Human::waving_wand) {
        temptation = std::max(0.0, temptation - 50 * dt);
        return;
    }
    if (fip.ignores_player()) return;
    const double wand_distance = std::min(MAX_DISTANCE, distance(fip.at - Vec2{0, 15}, wand_tip()));
    const double change_per_second = is_hidden() ? -30 : 60 * (1 - wand_distance / MAX_DISTANCE) + 8;
    temptation = std::clamp(temptation + change_per_second * dt, 0.0, 100.0);
    if (temptation >= 100) begin_playing_with_wand();
}

void ShelfRun::begin_playing_with_wand() {
    temptation = 0;
    fip.play_seconds_left = PLAY_SECONDS;
    fip.is_moving = true;
    human.state_seconds_left = std::max(human.state_seconds_left, PLAY_SECONDS + 0.3);
    play_sound("meow");
    show_word_above_fip("Couldn't resist!", "#C98A1E");
}

}  // namespace tuft::zovuz_edazo
