// The course of a level, the player's touches, and the built-in player.
#include "games/deradodo_vadavod/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"

namespace tuft::deradodo_vadavod {

static constexpr double STEP_SECONDS = 1.0 / 120;  // play always advances in steps of this length
// Repeated subtraction leaves tiny errors, so a frame of 1/60 s might otherwise play one step
// instead of two and push the second into the next frame.
static constexpr double ROUNDING = 1e-9;           // tolerance for rounding errors, in seconds
// Seconds from the opening until the Fip turns round, and until it starts running.
static constexpr double TURN_AFTER = 0.35, START_AFTER = 0.95;

// In the tutorial, time slows down to this speed when the next obstacle is nearer than this distance.
static constexpr double SLOW_MOTION = 0.28, SLOW_MOTION_DISTANCE = 95;

static constexpr double EARLY_TAP_SECONDS = 0.13;  // a tap counts if the Fip lands within this time
// A finger swipes if it moves down by more than this distance, within this time after it came down.
static constexpr double SWIPE_DISTANCE = 22, MAX_SWIPE_SECONDS = 0.5;

NightRun::NightRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      hall(level),
      house(hall),
      camera_x(fip.at.x - VIEW_BEHIND_FIP),
      in_tutorial(options.level_index == 0) {
    effects.big_word_size = 26;
    effects.floor = GROUND_Y + 4;
    begin_intro(1);
}

double NightRun::progress(double x) const {
    // The divisor leaves out START_X, so the result reaches 1 at 48 + bed − 118, which is 70 units
    // before the bed. The Fip hops at 62 units, so update_speed() gets to its full extra speed
    // just before that.
    return std::clamp((x - START_X) / (hall.fip_bed_x - VIEW_BEHIND_FIP), 0.0, 1.0);
}

// ---- time ----

void NightRun::update_always(double dt) {
    human.restlessness = std::max(0.0, human.restlessness - 0.8 * dt);
    if (state == State::human_woke) human.awake_seconds += dt;
    for (NoiseRing& ring : noise_rings) ring.t += dt;
    std::erase_if(noise_rings, [](const NoiseRing& ring) { return ring.t >= RING_SECONDS; });
    effects.visible_area.x = fit.view.x + camera_x;

    // What is above this line runs in real time. The animations below follow the tutorial's slow
    // motion, as the steps in update_play() do.
    const double slowed_dt = dt * time_factor;
    fip.squash *= deterministic::exp(-13 * slowed_dt);
    fip.draw_offset_y *= deterministic::exp(-18 * slowed_dt);
    animate_things(slowed_dt);
}

void NightRun::update_play(double dt) {
    seconds_in_state += dt;
    // Slow motion makes steps rarer, not shorter. At a factor of 0.28, a frame of 1/60 s adds
    // 0.0047 s, so a step of 0.0083 s comes about every second frame. `seconds_in_state` above
    // isn't slowed.
    unplayed_seconds_ += dt * time_factor;
    // The phase is checked before each step because a step can end the level, and the rest of the
    // frame's time must then not be played.
    while (unplayed_seconds_ > STEP_SECONDS - ROUNDING && phase == Phase::play) {
        step(STEP_SECONDS);
        unplayed_seconds_ -= STEP_SECONDS;
    }
}

void NightRun::step(double dt) {
    update_time_factor(dt);
    switch (state) {
        case State::ready:
            if (seconds_in_state >= TURN_AFTER) fip.dir = 1;
            if (seconds_in_state >= START_AFTER) start_running();
            break;
        case State::running: update_running(dt); break;
        case State::human_woke: sneak_away(dt); break;
        case State::going_to_bed: update_going_to_bed(dt); break;
    }
}

void NightRun::start_running() {
    set_state(State::running);
    fip.speed = 0.6 * level.start_speed;
    fip.squash = -0.4;
    emit_dust_cloud(fip.at - Vec2{8, 0}, 8);
    play_sound("brrrt");
}

// Slows time down while the tutorial's next obstacle is near, and speeds it up again afterwards.
void NightRun::update_time_factor(double dt) {
    double target = 1;
    if (in_tutorial && state == State::running) {
        // This takes the first match in the order of `hall.things` without comparing distances, so
        // the things have to be sorted from left to right. The distance below turns negative once
        // the Fip is over the obstacle, so time stays slow until its back has passed `x1`.
        const auto next = std::find_if(hall.things.begin(), hall.things.end(), [&](const Thing& thing) {
            return !thing.was_hit && thing.x1 > fip.back();
        });
        if (next != hall.things.end() && next->x0 - fip.front() < SLOW_MOTION_DISTANCE) target = SLOW_MOTION;
    }
    // Covers about 5% of the remaining difference in each step, so that the speed of play glides
    // instead of jumping.
    time_factor += (target - time_factor) * (1 - deterministic::exp(-6 * dt));
}

// ---- the end ----

std::optional<Ending> NightRun::decided_ending() const {
    if (ending || phase != Phase::play) return ending;
    // The ending is settled as soon as the human wakes or the Fip hops, while the closing
    // animation still plays.
    if (state == State::human_woke) return Ending{.won = false, .stars = 0, .biscuits = biscuits_earned};
    if (state != State::going_to_bed) return {};
    constexpr int BISCUITS_PER_STAR = 3;
    // Only crashes and missed biscuits cost stars; creaks and thumps don't. With no crash and 10
    // biscuits, but not all of them, this gives 2 stars and 10 + 3 * 2 = 16 biscuits.
    const int stars = 1 + (crashes == 0) + has_all_biscuits();
    return Ending{.won = true, .stars = stars, .biscuits = biscuits_earned + BISCUITS_PER_STAR * stars};
}

void NightRun::end_level(bool won) {
    if (won) {
        play_ending_sound("win");
        emit_stars(fip.at - Vec2{0, 40}, 24);
    }
    // The state must already be human_woke or going_to_bed here. In the other states
    // decided_ending() can be empty, and it must not be dereferenced then.
    finish(*decided_ending());
}

std::string_view NightRun::phase_name() const {
    // Indexed by the value of State, so the order must match that enum, and a new state needs a
    // name here.
    static constexpr std::string_view STATE_NAMES[] = {"ready", "run", "woke", "home"};
    return phase == Phase::play ? STATE_NAMES[size_t(state)] : Run::phase_name();
}

// ---- the player's finger ----

void NightRun::press(const StageTouch& touch) {
    finger_ = {.start = touch.at, .pressed_at = t};
    if (state != State::ready && state != State::running) return;
    // Only update_running() counts this down. A tap during the opening therefore keeps its full
    // time, and the Fip leaps in its first running step.
    fip.early_tap_seconds_left = EARLY_TAP_SECONDS;
    is_leap_held_ = true;
}

void NightRun::drag(const StageTouch& touch) {
    const bool can_swipe = finger_ && !finger_->has_swiped_down && t - finger_->pressed_at < MAX_SWIPE_SECONDS;
    if (!can_swipe) return;
    const Vec2 way = touch.at - finger_->start;
    // The swipe may slant: 30 down and 30 across counts, as 30 > 24, but 30 down and 40 across
    // doesn't, as 30 < 32.
    const bool is_swipe_down = way.y > SWIPE_DISTANCE && way.y > 0.8 * std::abs(way.x);
    if (!is_swipe_down) return;
    finger_->has_swiped_down = true;
    if (state == State::running) begin_slinking();
    else fip.early_tap_seconds_left = 0;  // update_slinking() makes the Fip slink as soon as it runs
}

void NightRun::release(const StageTouch&, bool cancelled) {
    finger_.reset();
    is_leap_held_ = false;
    // An ordinary lift keeps the waiting tap, so that a short tap just before landing still leads
    // to a leap.
    if (cancelled) fip.early_tap_seconds_left = 0;
}

// ---- for a program that drives the game ----

void NightRun::start_running_now() {
    skip_intro();
    if (phase != Phase::play || state != State::ready) return;
    fip.dir = 1;
    start_running();
}

void NightRun::win_now() {
    start_running_now();
    if (phase != Phase::play || state != State::running) return;
    place_fip(hall.fip_bed_x);
    // place_fip() puts the Fip on the hall's floor, so it has to be raised to the cushion
    // afterwards.
    fip.stand_at(FIP_BED_Y);
    set_state(State::going_to_bed);
    end_level(true);
}

void NightRun::fail_now() {
    start_running_now();
    wake_human();
}

void NightRun::place_fip(double x) {
    x = std::clamp(x, 0.0, hall.fip_bed_x);
    fip.at = {x, hall.floor_at(x)};
    fip.on_ground = true;
    fip.basket = nullptr;
    fip.peak_y = fip.at.y;
    camera_x = x - VIEW_BEHIND_FIP;
}

std::vector<NightRun::Obstacle> NightRun::obstacles_ahead(size_t max_count) const {
    std::vector<Obstacle> found;
    for (const Thing& thing : hall.things) {
        const bool is_passed = thing.x1 < fip.at.x - 16;
        if (thing.was_hit || is_passed) continue;
        // Boards less than 4 units apart are joined before the count is checked, so the last entry
        // still grows when the list is full. Boards at 100–130 and 132–160 become 100–160, and the
        // built-in player stays down across both.
        const bool continues_boards = thing.kind == Thing::board && !found.empty() &&
                                      found.back().kind == Thing::board && thing.x0 - found.back().x1 < 4;
        if (continues_boards) {
            found.back().x1 = thing.x1;
            continue;
        }
        if (found.size() == max_count) break;
        found.push_back({thing.kind, thing.x0, thing.x1, thing.top, thing.hem()});
    }
    return found;
}

// ---- the built-in player ----

static constexpr int BOT_FINGER = 9;
static constexpr Vec2 BOT_FINGER_AT = {200, 448};

void NightRun::update_bot(double dt) {
    bot_.t += dt;
    if (phase == Phase::intro && bot_.t >= (bot_habits.skip ? 0.5 : 1)) {
        touch(TouchPhase::down, {BOT_FINGER, BOT_FINGER_AT});
        touch(TouchPhase::up, {BOT_FINGER, BOT_FINGER_AT});
    }
    if (phase != Phase::play || state != State::running) return;

    const bool has_leapt = bot_.lift_at && bot_.t >= *bot_.lift_at;
    // The same limit of 16 units as in obstacles_ahead(), so the obstacle is no longer reported
    // when the finger lifts.
    const bool has_slunk = bot_.slink_until_x && fip.at.x - 16 > *bot_.slink_until_x;
    if (has_leapt || has_slunk) {
        touch(TouchPhase::up, {BOT_FINGER, BOT_FINGER_AT});
        bot_.lift_at = bot_.slink_until_x = {};
    }
    const bool is_finger_down = bot_.lift_at || bot_.slink_until_x;
    if (is_finger_down || !fip.on_ground) return;

    const std::vector<Obstacle> next = obstacles_ahead(1);
    if (next.empty()) return;
    const int cell = int(next[0].x0 / CELL_WIDTH);
    // With `sloppy` 3, obstacles that begin in cells 0, 3, 6 and so on are overlooked. The first
    // test also prevents a division by 0.
    const bool overlooks_it = bot_habits.sloppy > 0 && cell % bot_habits.sloppy == 0;
    if (!overlooks_it) bot_avoid(next[0]);
}

// Puts the built-in player's finger down if the obstacle is so near that the Fip has to slink or leap now.
void NightRun::bot_avoid(const Obstacle& obstacle) {
    const double distance = obstacle.x0 - fip.front();
    if (obstacle.kind == Thing::board || obstacle.kind == Thing::coats) {
        if (distance >= 14) return;
        touch(TouchPhase::down, {BOT_FINGER, BOT_FINGER_AT});
        // 60 units straight down is more than SWIPE_DISTANCE, so drag() sees a swipe, and
        // begin_slinking() cancels the tap that press() noted.
        touch(TouchPhase::move, {BOT_FINGER, BOT_FINGER_AT + Vec2{0, 60}});
        bot_.slink_until_x = obstacle.x1;
        return;
    }
    const bool is_basket = obstacle.kind == Thing::basket;
    constexpr double LONG_PRESS_SECONDS = 0.32, TAP_SECONDS = 0.03;  // a long press makes the leap higher
    // The lead is a time, so the distance grows with speed: at 200 units a second, the Fip leaps
    // within 40 units of a basket, but within 26 of other things.
    const double leap_seconds_before = is_basket ? 0.2 : 0.13;
    if (distance <= -4 || distance >= leap_seconds_before * fip.speed) return;
    touch(TouchPhase::down, {BOT_FINGER, BOT_FINGER_AT});
    // At normal speed of play, the long press outlasts MAX_HOLD_SECONDS (0.24), so a basket gets
    // the highest possible leap.
    bot_.lift_at = bot_.t + (is_basket ? LONG_PRESS_SECONDS : TAP_SECONDS);
}

}  // namespace tuft::deradodo_vadavod
