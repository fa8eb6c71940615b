#include "games/toes/rules.h"

#include <algorithm>
#include <array>

namespace tuft::toes {

ToesRun::ToesRun(const GameOptions& given) : Run(SETTINGS, given, int(std::size(LEVELS))), level(LEVELS[options.level_index]), time_left(level.time_limit) {
    begin_intro(int(level.lessons.size()));
}

void ToesRun::update_always(double dt) {
    if (phase != Phase::pause) {
        constexpr double BREATH = 3.49;  // of a sleeper who doesn't snore
        const double passes = phase == Phase::intro ? dt / 2 : dt, before = std::floor(breaths);
        night += passes;
        breaths += passes / (level.snore > 0 ? level.snore : BREATH);
        if (level.snore == 0 && outcome != Outcome::woke && std::floor(breaths) > before) effects.add_snore({236, 200}, {15, -24}, 14);
    }
    move_fip(dt);
    for (Print& print : prints) print.t += dt;
    std::erase_if(prints, [](const Print& print) { return print.t >= Print::SECONDS; });
}

void ToesRun::update_play(double dt) {
    time_left -= dt;
    settle(dt);
    keep_the_beat(dt);
    until_target_ -= dt;
    move_targets(dt);
    if (time_left > 0) return;
    time_left = 0;
    end_level(pats >= level.goal ? Outcome::won : Outcome::too_late);
}

void ToesRun::update_ending(double dt) {
    if (ending->quit) return;
    move_targets(dt);
    mumble = std::max(0.0, mumble - dt);
    stir = outcome == Outcome::woke ? 100 : std::max(0.0, stir - 30 * dt);
}

void ToesRun::end_level(Outcome how) {
    if (phase == Phase::end) return;
    outcome = how;
    for (Target& target : targets) target.t = std::max(target.t, Target::PEEK + target.up);
    const bool won = how == Outcome::won;
    const int stars = won ? 1 + !stirred + (best_streak >= level.streak_goal) : 0;
    play_ending_sound(won ? "win" : how == Outcome::woke ? "wake" : "time");
    finish({.won = won, .stars = stars, .biscuits = won ? biscuits_earned + 5 * stars : biscuits_earned / 2});
}

std::string_view ToesRun::phase_name() const {
    static constexpr std::string_view OUTCOMES[] = {"", "win", "wake", "time"};
    return phase == Phase::end && outcome != Outcome::open ? OUTCOMES[int(outcome)] : Run::phase_name();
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
    stir = 100;
    end_level(Outcome::woke);
}

// ---- the sleeper

void ToesRun::settle(double dt) {
    if (stir_rests_ > 0) stir_rests_ -= dt;
    else stir = std::max(0.0, stir - level.settle * dt);
    mumble = std::max(0.0, mumble - dt);
}

void ToesRun::add_stir(double by) {
    stir = std::min(100.0, stir + by);
    stir_rests_ = 0.55;
    if (stir >= level.line && !stirred) {
        stirred = true;
        mumble = 1.4;
        play_sound("mumble");
    }
    if (stir >= 100) end_level(Outcome::woke);
}

// ---- what comes out of the bed

// Where the sleeper snores, a thing sets off a moment before the snore, and is out on it.
void ToesRun::keep_the_beat(double dt) {
    const bool may_come = until_target_ <= 0 && int(targets.size()) < level.max_at_once;
    if (level.snore == 0) {
        if (may_come) spawn();
        return;
    }
    beat += dt;
    if (!beat_taken_ && beat >= level.snore - Target::PEEK) {
        beat_taken_ = true;
        if (may_come) spawn();
    }
    if (beat < level.snore) return;
    beat -= level.snore;
    beat_taken_ = false;
    if (!snores()) return;
    play_sound("snore");
    const double size = visual_random_between(0.9, 1.2);
    effects.add_snore({232, 196}, {27, -41}, 16 * size);
    effects.add_snore({250, 180}, {32, -45}, 11 * size, 0.3);
}

void ToesRun::spawn() {
    if (!spawn_one(0)) return;
    if (level.max_at_once > 1 && random() < level.pair && int(targets.size()) < level.max_at_once)
        spawn_one(random_between(0, 0.25));
    until_target_ = random_between(level.gap);
}

bool ToesRun::spawn_one(double wait) {
    std::array<std::vector<int>, 2> free;  // lanes for feet, lanes for hands
    for (int lane = 0; lane < int(std::size(LANES)); lane++)
        if (std::none_of(targets.begin(), targets.end(), [&](const Target& t) { return t.lane == lane; })) free[LANES[lane].arm != 0].push_back(lane);
    const auto& [feet, arms] = free;
    if (feet.empty() && arms.empty()) return false;

    Target::Kind kind = Target::toes;
    const double draw = random();
    if (feet.empty() || (!arms.empty() && draw < level.arm)) kind = Target::arm;
    else if (draw - level.arm < level.twitch) kind = Target::twitch;
    else if (draw - level.arm - level.twitch < level.sock) kind = Target::sock;
    // A sock comes alone, or beside something to pat.
    if (kind == Target::sock && !targets.empty() && std::none_of(targets.begin(), targets.end(), [](const Target& t) { return t.wanted(); })) kind = Target::toes;

    const std::vector<int>& lanes = kind == Target::arm ? arms : feet;
    const int lane = lanes[std::min(size_t(random() * double(lanes.size())), lanes.size() - 1)];
    const double up = kind == Target::twitch ? 0.7 : kind == Target::toes ? level.up : 1.1 * level.up;
    targets.push_back({.kind = kind, .lane = lane, .up = up, .t = -wait, .phase = visual_random_between(0, 6)});
    return true;
}

void ToesRun::bring(Target::Kind kind, int lane) {
    lane = std::clamp(lane, 0, int(std::size(LANES)) - 1);
    std::erase_if(targets, [&](const Target& t) { return t.lane == lane; });
    targets.push_back({.kind = kind, .lane = lane, .up = kind == Target::twitch ? 0.7 : 3 * level.up});
}

void ToesRun::move_targets(double dt) {
    constexpr double PATTED_SECONDS = 0.4;  // so long a patted one still shows it
    for (Target& target : targets) {
        const bool was_out = target.state() >= Target::out;
        target.t += dt;
        if (target.was_patted() && night - target.patted > PATTED_SECONDS) target.t = std::max(target.t, Target::PEEK + target.up);
        if (!was_out && target.state() == Target::out && target.kind != Target::twitch) play_sound(target.kind == Target::arm ? "out_arm" : "out_toes");
    }
    std::erase_if(targets, [](const Target& target) { return target.gone(); });
}

// ---- the built-in player

// It looks up five times a second, and pats only what it has had time to tell apart.
void ToesRun::update_bot(double dt) {
    if ((since_bot_acted_ += dt) < 0.2 || phase != Phase::play) return;
    since_bot_acted_ = 0;
    const auto seen = std::find_if(targets.begin(), targets.end(), [](const Target& t) { return t.wanted() && !t.was_patted() && t.in_reach() && t.out_for() >= 0.15; });
    if (seen == targets.end()) return;
    const StageTouch tap = {.finger = 9, .at = seen->spot()};
    touch(TouchPhase::down, tap);
    touch(TouchPhase::up, tap);
}

}  // namespace tuft::toes
