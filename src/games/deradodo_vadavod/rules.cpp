#include "games/deradodo_vadavod/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"

namespace tuft::deradodo_vadavod {

static constexpr double SUB_STEP = 1.0 / 120;  // the same at any rate of frames
static constexpr double ROUNDING = 1e-9;
static constexpr double GETS_UP = 0.35, SETS_OFF = 0.95;  // seconds after the opening

NightRun::NightRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      hall(level),
      house(hall),
      camera(fip.at.x - BEHIND),
      tutorial(options.level_index == 0) {
    effects.big_word_size = 26;
    effects.floor = GROUND_Y + 4;
    begin_intro(1);
}

double NightRun::progress(double x) const { return std::clamp((x - START) / (hall.bed - BEHIND), 0.0, 1.0); }

// ---- time

void NightRun::update_always(double dt) {
    human.stirs = std::max(0.0, human.stirs - 0.8 * dt);
    if (state == State::woke) human.awake += dt;
    for (Ring& ring : rings) ring.t += dt;
    std::erase_if(rings, [](const Ring& ring) { return ring.t >= RING_SECONDS; });
    effects.visible_area.x = fit.view.x + camera;
    dt *= slow;
    fip.squash *= deterministic::exp(-13 * dt);
    fip.below *= deterministic::exp(-18 * dt);
    move_things(dt);
}

void NightRun::update_play(double dt) {
    state_t += dt;
    step_remainder_ += dt * slow;
    while (step_remainder_ > SUB_STEP - ROUNDING && phase == Phase::play) {
        step(SUB_STEP);
        step_remainder_ -= SUB_STEP;
    }
}

void NightRun::step(double dt) {
    teach(dt);
    switch (state) {
        case State::ready:
            if (state_t >= GETS_UP) fip.dir = 1;
            if (state_t >= SETS_OFF) start_running();
            break;
        case State::runs: run_on_ahead(dt); break;
        case State::woke: skulk_off(dt); break;
        case State::home: hop_into_bed(dt); break;
    }
}

void NightRun::start_running() {
    set_state(State::runs);
    fip.speed = 0.6 * level.speed;
    fip.squash = -0.4;
    emit_dust_cloud(fip.at - Vec2{8, 0}, 8);
    play_sound("brrrt");
}

// Before a thing in the way time nearly stands still, until the player has leapt or slunk for the first time.
void NightRun::teach(double dt) {
    double pace = 1;
    if (tutorial && state == State::runs) {
        const auto next = std::find_if(hall.things.begin(), hall.things.end(), [&](const Thing& thing) { return !thing.done && thing.x1 > fip.back(); });
        if (next != hall.things.end() && next->x0 - fip.front() < 95) pace = 0.28;
    }
    slow += (pace - slow) * (1 - deterministic::exp(-6 * dt));
}

// ---- the end

std::optional<Ending> NightRun::decided_ending() const {
    if (ending || phase != Phase::play) return ending;
    if (state == State::woke) return Ending{.won = false, .stars = 0, .biscuits = biscuits_earned};
    if (state != State::home) return {};
    const int stars = 1 + (crashes == 0) + all_eaten();
    return Ending{.won = true, .stars = stars, .biscuits = biscuits_earned + 3 * stars};
}

void NightRun::end_level(bool won) {
    if (won) {
        play_ending_sound("win");
        emit_stars(fip.at - Vec2{0, 40}, 24);
    }
    finish(*decided_ending());
}

std::string_view NightRun::phase_name() const {
    static constexpr std::string_view NAMES[] = {"ready", "run", "woke", "home"};
    return phase == Phase::play ? NAMES[size_t(state)] : Run::phase_name();
}

// ---- fingers

void NightRun::press(const StageTouch& touch) {
    finger_ = {touch.at, t};
    if (state != State::ready && state != State::runs) return;
    fip.wants = 0.13;
    holds_ = true;
}

void NightRun::drag(const StageTouch& touch) {
    if (!finger_ || finger_->swiped || t - finger_->since >= 0.5) return;
    const Vec2 way = touch.at - finger_->at;
    if (way.y <= 22 || way.y <= 0.8 * std::abs(way.x)) return;
    finger_->swiped = true;
    if (state == State::runs) slink();
    else fip.wants = 0;  // it sets off slinking
}

void NightRun::release(const StageTouch&, bool cancelled) {
    finger_.reset();
    holds_ = false;
    if (cancelled) fip.wants = 0;
}

// ---- for an outside driver

void NightRun::be_ready() {
    skip_intro();
    if (phase != Phase::play || state != State::ready) return;
    fip.dir = 1;
    start_running();
}

void NightRun::win_now() {
    be_ready();
    if (phase != Phase::play || state != State::runs) return;
    put_at(hall.bed);
    fip.stand(CUSHION);
    set_state(State::home);
    end_level(true);
}

void NightRun::fail_now() {
    be_ready();
    wake();
}

void NightRun::put_at(double x) {
    x = std::clamp(x, 0.0, hall.bed);
    fip.at = {x, hall.floor_at(x)};
    fip.on_ground = true;
    fip.basket = nullptr;
    fip.highest = fip.at.y;
    camera = x - BEHIND;
}

std::vector<NightRun::Ahead> NightRun::ahead(size_t max_count) const {
    std::vector<Ahead> found;
    for (const Thing& thing : hall.things) {
        if (thing.done || thing.x1 < fip.at.x - 16) continue;
        if (thing.kind == Thing::board && !found.empty() && found.back().kind == Thing::board && thing.x0 - found.back().x1 < 4) {
            found.back().x1 = thing.x1;
            continue;
        }
        if (found.size() == max_count) break;
        found.push_back({thing.kind, thing.x0, thing.x1, thing.top, thing.hem()});
    }
    return found;
}

// ---- the built-in player: it leaps at the last moment, and slinks as far as it must

static constexpr int BOT_FINGER = 9;
static constexpr Vec2 BOT_TAPS = {200, 448};

void NightRun::update_bot(double dt) {
    bot_.t += dt;
    if (phase == Phase::intro && bot_.t >= (bot_habits.skip ? 0.5 : 1)) {
        touch(TouchPhase::down, {BOT_FINGER, BOT_TAPS});
        touch(TouchPhase::up, {BOT_FINGER, BOT_TAPS});
    }
    if (phase != Phase::play || state != State::runs) return;
    if ((bot_.tap_until && bot_.t >= *bot_.tap_until) || (bot_.slink_until && fip.at.x - 16 > *bot_.slink_until)) {
        touch(TouchPhase::up, {BOT_FINGER, BOT_TAPS});
        bot_.tap_until = bot_.slink_until = {};
    }
    if (bot_.tap_until || bot_.slink_until || !fip.on_ground) return;
    const auto next = ahead(1);
    if (next.empty()) return;
    const auto [kind, x0, x1, top, hem] = next[0];
    if (bot_habits.sloppy > 0 && int(x0 / CELL) % bot_habits.sloppy == 0) return;
    const double far = x0 - fip.front();
    if (kind == Thing::board || kind == Thing::coats) {
        if (far >= 14) return;
        touch(TouchPhase::down, {BOT_FINGER, BOT_TAPS});
        touch(TouchPhase::move, {BOT_FINGER, BOT_TAPS + Vec2{0, 60}});
        bot_.slink_until = x1;
    } else if (far > -4 && far < (kind == Thing::basket ? 0.2 : 0.13) * fip.speed) {
        touch(TouchPhase::down, {BOT_FINGER, BOT_TAPS});
        bot_.tap_until = bot_.t + (kind == Thing::basket ? 0.32 : 0.03);
    }
}

}  // namespace tuft::deradodo_vadavod
