// The human: what it looks at, what it notices, and how the feather wand tempts.
#include <algorithm>

#include "games/zovuz_edazo/rules.h"

namespace tuft::zovuz_edazo {

static constexpr double SCOLDS = 1.3, WANDS = 4.5, PLAYS = 3;  // seconds

bool ShelfRun::hidden() const { return level.box && fip.on_floor() && fip.at.x > level.box->min + 6 && fip.at.x < level.box->max - 6; }

void ShelfRun::teach(int after) {
    if (hint == after) hint++;
}

void ShelfRun::set_human_state(Human::State state, double seconds) {
    human.state = state;
    human.seconds_left = seconds;
}

void ShelfRun::move_human(double dt) {
    human.seconds_left -= dt;
    if (human.state != Human::bliss) human.lap = std::max(0.0, human.lap - dt);
    const double to = std::clamp((fip.at.x - 330) / 200, -1.0, 1.0);
    human.gaze += (to - human.gaze) * std::min(1.0, 12 * dt);
    if (human.seconds_left <= 0) next_human_state();

    if (human.state == Human::watch && !hidden() && fip.since_moved < 0.12) suspect(110 * dt);
    else suspicion = std::max(0.0, suspicion - (human.state == Human::watch ? 25 : 40) * dt);
    lure(dt);
}

void ShelfRun::next_human_state() {
    switch (human.state) {
        case Human::busy:
            play_sound("hmm");
            if (random() < level.wand) {
                set_human_state(Human::wand, WANDS);
                tempted = 0;
                if (!wand_seen_) banner = {"Wand out! Keep away from it,\nor hide in the box to resist.", -1};
                wand_seen_ = true;
            } else {
                set_human_state(Human::warn, level.warning_seconds);
                teach(2);
            }
            break;
        case Human::warn: {
            const bool looks_down = !human.heard && random() < level.fake;
            human.heard = false;
            if (looks_down) set_human_state(Human::busy, 0.6 * random_between(level.busy));
            else set_human_state(Human::watch, random_between(level.watch));
            break;
        }
        case Human::bliss:
            effects.add_word(LAP - Vec2{0, 134}, "…huh?", "#6B3E75");
            set_human_state(Human::busy, random_between(level.busy));
            break;
        case Human::watch:
        case Human::scold:
            teach(3);
            [[fallthrough]];
        case Human::wand: set_human_state(Human::busy, random_between(level.busy)); break;
    }
}

void ShelfRun::suspect(double amount) {
    suspicion = std::min(100.0, suspicion + amount);
    if (suspicion >= 100) strike();
}

// Above the Fip, and beside the human's face.
void ShelfRun::shout(const char* word, Colour colour) { effects.add_word({std::clamp(fip.at.x, 85.0, 215.0), fip.at.y - 60}, word, colour, true); }

void ShelfRun::strike() {
    if (human.state == Human::scold) return;
    if (fip.kneads <= 0) {
        fip.skulks = true;
        if (!fip.on_floor()) {
            fip.on_ground = false;
            fip.velocity = {0, 40};
        }
    }
    strikes++;
    suspicion = 0;
    set_human_state(Human::scold, SCOLDS);
    shake = 8;
    play_sound("caught");
    shout("Caught!", "#E0565B");
    if (strikes == STRIKES) after(0.9, [this] { end_level(Outcome::caught); });
}

// Something has hit the floor.
void ShelfRun::hear(bool precious) {
    switch (human.state) {
        case Human::watch: return strike();
        case Human::wand:
            set_human_state(Human::warn, 0.5);
            human.heard = true;
            fip.plays = 0;  // the feathers are gone
            return;
        case Human::busy:
            human.seconds_left = std::min(human.seconds_left, precious ? 0.25 : random_between(0.4, 1.1));
            human.heard = true;
            return;
        case Human::warn:
            if (!precious) return;
            set_human_state(Human::watch, random_between(level.watch));
            return play_sound("hmm");
        case Human::scold:
        case Human::bliss: return;
    }
}

// ---- the wand

Vec2 ShelfRun::wand_tip() const {
    if (fip.plays > 0 && !fip.moving) return {fip.at.x + 34 + 8 * std::sin(7 * play_t), GROUND_Y - 34 + 8 * std::sin(11 * play_t)};
    return {262 + 25 * std::sin(4 * play_t), GROUND_Y - 112 + 18 * std::sin(6.3 * play_t)};
}

void ShelfRun::lure(double dt) {
    if (human.state != Human::wand) {
        tempted = std::max(0.0, tempted - 50 * dt);
        return;
    }
    if (fip.busy()) return;
    const double away = std::min(380.0, distance(fip.at - Vec2{0, 15}, wand_tip()));
    tempted = std::clamp(tempted + (hidden() ? -30 : 60 * (1 - away / 380) + 8) * dt, 0.0, 100.0);
    if (tempted < 100) return;
    tempted = 0;
    fip.plays = PLAYS;
    fip.moving = true;
    human.seconds_left = std::max(human.seconds_left, PLAYS + 0.3);
    play_sound("meow");
    shout("Couldn't resist!", "#C98A1E");
}

}  // namespace tuft::zovuz_edazo
