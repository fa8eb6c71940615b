// The course of a level, the sleeper, the targets that come out of the bed, and the built-in player.
#include "games/toes/rules.h"

#include <algorithm>

namespace tuft::toes {

static constexpr double TWITCH_SECONDS = 0.7;     // how long a foot twitches under the duvet
static constexpr double SETTLING_DELAY = 0.55;    // seconds from a disturbance until the wakefulness begins to fall
static constexpr double BOT_INTERVAL = 0.2;       // seconds between two decisions of the built-in player
static constexpr double RECOGNITION_TIME = 0.15;  // seconds for which the built-in player looks at a target first

ToesRun::ToesRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))), level(LEVELS[options.level_index]), time_left(level.time_limit) {
    begin_intro(int(level.lessons.size()));
}

// ---- the course of a level ----

void ToesRun::update_always(double dt) {
    if (phase != Phase::pause) breathe(phase == Phase::intro ? dt / 2 : dt);
    update_fip(dt);
    for (PawPrint& print : paw_prints) print.t += dt;
    std::erase_if(paw_prints, [](const PawPrint& print) { return print.t >= PawPrint::SECONDS; });
}

void ToesRun::update_play(double dt) {
    time_left -= dt;
    settle_sleeper(dt);
    update_target_timing(dt);
    until_next_target_ -= dt;
    update_targets(dt);
    if (time_left > 0) return;
    time_left = 0;
    end_level(pats >= level.goal ? Outcome::won : Outcome::too_late);
}

void ToesRun::update_ending(double dt) {
    if (ending->quit) return;
    update_targets(dt);
    mumble_seconds_left = std::max(0.0, mumble_seconds_left - dt);
    wakefulness = outcome == Outcome::woke ? 100 : std::max(0.0, wakefulness - 30 * dt);
}

void ToesRun::end_level(Outcome how) {
    if (phase == Phase::end) return;
    outcome = how;
    for (Target& target : targets) target.retreat();

    if (how == Outcome::won) {
        const bool has_streak = best_streak >= level.streak_goal;
        const int stars = 1 + !has_mumbled + has_streak;
        play_ending_sound("win");
        finish({.won = true, .stars = stars, .biscuits = biscuits_earned + 5 * stars});
    } else {
        play_ending_sound(how == Outcome::woke ? "wake" : "time");
        finish({.won = false, .stars = 0, .biscuits = biscuits_earned / 2});
    }
}

std::string_view ToesRun::phase_name() const {
    static constexpr std::string_view OUTCOMES[] = {"", "win", "wake", "time"};  // in the order of Outcome
    if (phase == Phase::end && outcome != Outcome::undecided) return OUTCOMES[int(outcome)];
    return Run::phase_name();
}

void ToesRun::win_now() {
    if (phase == Phase::end) return;
    skip_intro();
    pats = std::max(pats, level.goal);
    end_level(Outcome::won);
}

void ToesRun::fail_now() {
    if (phase == Phase::end) return;
    skip_intro();
    wakefulness = 100;
    end_level(Outcome::woke);
}

// ---- the sleeper ----

// Advances the room's clock and the sleeper's breath. In levels without snoring, each breath shows a small "z".
void ToesRun::breathe(double dt) {
    constexpr double QUIET_BREATH_SECONDS = 3.49;
    const bool is_quiet = level.snore_interval == 0;
    const double whole_breaths_before = std::floor(breaths);
    night_t += dt;
    breaths += dt / (is_quiet ? QUIET_BREATH_SECONDS : level.snore_interval);

    const bool begins_breath = std::floor(breaths) > whole_breaths_before;
    if (is_quiet && begins_breath && outcome != Outcome::woke) effects.add_snore({236, 200}, {15, -24}, 14);
}

void ToesRun::settle_sleeper(double dt) {
    if (until_settling_ > 0) until_settling_ -= dt;
    else wakefulness = std::max(0.0, wakefulness - level.settling_speed * dt);
    mumble_seconds_left = std::max(0.0, mumble_seconds_left - dt);
}

void ToesRun::disturb_sleeper(double by) {
    wakefulness = std::min(100.0, wakefulness + by);
    until_settling_ = SETTLING_DELAY;
    if (wakefulness >= level.mumble_wakefulness && !has_mumbled) {
        has_mumbled = true;
        mumble_seconds_left = MUMBLE_SECONDS;
        play_sound("mumble");
    }
    if (wakefulness >= 100) end_level(Outcome::woke);
}

void ToesRun::snore() {
    play_sound("snore");
    const double size = visual_random_between(0.9, 1.2);
    effects.add_snore({232, 196}, {27, -41}, 16 * size);
    effects.add_snore({250, 180}, {32, -45}, 11 * size, 0.3);
}

// ---- targets ----

// Adds targets when they are due. In levels with snoring, targets begin to come out just before a snore is due, so that
// they are fully out at that moment.
void ToesRun::update_target_timing(double dt) {
    const bool may_add = until_next_target_ <= 0 && int(targets.size()) < level.max_at_once;
    if (level.snore_interval == 0) {
        if (may_add) add_targets();
        return;
    }

    since_snore += dt;
    if (!is_next_snore_prepared_ && since_snore >= level.snore_interval - Target::EMERGE_SECONDS) {
        is_next_snore_prepared_ = true;
        if (may_add) add_targets();
    }
    if (since_snore < level.snore_interval) return;
    since_snore -= level.snore_interval;
    is_next_snore_prepared_ = false;
    if (is_snoring()) snore();
}

// Adds a target, and sometimes a second one.
void ToesRun::add_targets() {
    if (!try_add_target(0)) return;
    const bool is_pair = level.max_at_once > 1 && random() < level.pair_chance;
    if (is_pair && int(targets.size()) < level.max_at_once) try_add_target(random_between(0, 0.25));
    until_next_target_ = random_between(level.interval);
}

// Adds a target on a random free lane. It begins to come out after `delay` seconds. Returns false if no lane is free.
bool ToesRun::try_add_target(double delay) {
    const FreeLanes free = free_lanes();
    if (free.for_feet.empty() && free.for_arms.empty()) return false;

    const Target::Kind kind = choose_kind(free);
    const std::vector<int>& lanes = kind == Target::arm ? free.for_arms : free.for_feet;
    const int lane = lanes[std::min(size_t(random() * double(lanes.size())), lanes.size() - 1)];

    double out_seconds = 1.1 * level.out_seconds;
    if (kind == Target::toes) out_seconds = level.out_seconds;
    if (kind == Target::twitch) out_seconds = TWITCH_SECONDS;
    const double phase = visual_random_between(0, 6);
    targets.push_back({.kind = kind, .lane = lane, .out_seconds = out_seconds, .t = -delay, .phase = phase});
    return true;
}

ToesRun::FreeLanes ToesRun::free_lanes() const {
    FreeLanes free;
    for (int lane = 0; lane < int(std::size(LANES)); lane++) {
        const auto is_here = [&](const Target& target) { return target.lane == lane; };
        if (std::any_of(targets.begin(), targets.end(), is_here)) continue;
        (LANES[lane].is_for_arm() ? free.for_arms : free.for_feet).push_back(lane);
    }
    return free;
}

// Chooses the kind of the next target at random, by the level's chances. Only chooses kinds for which a lane is free.
Target::Kind ToesRun::choose_kind(const FreeLanes& free) {
    const double draw = random();
    if (free.for_feet.empty()) return Target::arm;
    if (!free.for_arms.empty() && draw < level.arm_chance) return Target::arm;
    if (draw - level.arm_chance < level.twitch_chance) return Target::twitch;
    if (draw - level.arm_chance - level.twitch_chance >= level.sock_chance) return Target::toes;

    // A sock comes out only if nothing else is out, or if there is also something to pat.
    const auto should_be_patted = [](const Target& target) { return target.should_be_patted(); };
    const bool may_be_sock = targets.empty() || std::any_of(targets.begin(), targets.end(), should_be_patted);
    return may_be_sock ? Target::sock : Target::toes;
}

void ToesRun::bring_out(Target::Kind kind, int lane) {
    lane = std::clamp(lane, 0, int(std::size(LANES)) - 1);
    std::erase_if(targets, [&](const Target& target) { return target.lane == lane; });
    const double out_seconds = kind == Target::twitch ? TWITCH_SECONDS : 3 * level.out_seconds;
    targets.push_back({.kind = kind, .lane = lane, .out_seconds = out_seconds});
}

void ToesRun::update_targets(double dt) {
    constexpr double PATTED_SECONDS = 0.4;  // a patted target stays out this long, so that the player sees the pat
    for (Target& target : targets) {
        const bool was_out = target.state() >= Target::out;
        target.t += dt;
        if (target.was_patted() && night_t - target.patted_at > PATTED_SECONDS) target.retreat();

        const bool has_just_come_out = !was_out && target.state() == Target::out;
        if (has_just_come_out && target.kind != Target::twitch) {
            play_sound(target.kind == Target::arm ? "out_arm" : "out_toes");
        }
    }
    std::erase_if(targets, [](const Target& target) { return target.has_gone(); });
}

// ---- the built-in player ----

// Pats toes and arms that have been out for a moment, because a human player needs time to recognise them, too.
void ToesRun::update_bot(double dt) {
    since_bot_acted_ += dt;
    if (since_bot_acted_ < BOT_INTERVAL || phase != Phase::play) return;
    since_bot_acted_ = 0;

    const auto is_recognised = [](const Target& target) {
        return target.should_be_patted() && !target.was_patted() && target.is_in_reach() &&
               target.out_t() >= RECOGNITION_TIME;
    };
    const auto target = std::find_if(targets.begin(), targets.end(), is_recognised);
    if (target == targets.end()) return;
    const StageTouch tap = {.finger = 9, .at = target->tap_point()};
    touch(TouchPhase::down, tap);
    touch(TouchPhase::up, tap);
}

}  // namespace tuft::toes
