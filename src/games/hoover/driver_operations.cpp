/*
 * Lets a driver play a level in one call, and reports the values that both modes share. The
 * operation limits its arguments, turns them into options and passes these to the simulation of
 * the chosen mode. Both simulations return an object of the same shape, except that each has its
 * own names for the toys and the mishaps.
 */
#include "games/hoover/driver_operations.h"

#include "base/numbers.h"
#include "games/hoover/dodge/rules.h"
#include "games/hoover/ride/ride.h"

namespace tuft::hoover {

// ---- simulating a level ----

static Json simulate_rodeo(int level_index, const SimulationOptions& options) {
    const RideResult result = simulate_ride(RIDE_LEVELS[level_index], options);
    const Score& score = result.score;
    return {{"stars", score.stars}, {"biscuits", score.biscuits}, {"got", score.kept}, {"total", score.total},
            {"hiccups", result.mishaps}, {"time", result.seconds}, {"taps", 0},
            {"phase", result.is_finished ? "done" : "play"}};
}

// Makes the built-in player's next tap. Returns false if the built-in player doesn't want to tap now.
static bool tap_as_bot(DodgeRun& run) {
    // Press and release happen at the same place with no simulated time in between.
    const auto at = run.next_tap();
    if (!at) return false;
    run.touch(Run::TouchPhase::down, {0, *at});
    run.touch(Run::TouchPhase::up, {0, *at});
    return true;
}

static Json simulate_dodge(int level_index, const SimulationOptions& options) {
    DodgeRun run({.level_index = level_index});
    run.skip_intro();
    int taps = 0;
    double since_decision = 0;
    while (!run.ending && run.play_t < options.max_seconds) {
        since_decision += STEP;
        // The first decision comes after a full interval, not at the start. Restarting from 0
        // drops any excess, so intervals are effectively rounded up to whole steps; an interval of
        // 0 means a decision in every step.
        if (options.has_player && since_decision >= options.decision_interval) {
            since_decision = 0;
            if (tap_as_bot(run)) taps++;
        }
        run.fast_forward(STEP);
    }
    // The score is also taken when time ran out, in which case the phase stays "play".
    const Score score = run.score(0);
    return {{"stars", score.stars}, {"biscuits", score.biscuits}, {"saved", score.kept}, {"total", score.total},
            {"spooks", run.frights}, {"time", round_half_up(10 * run.play_t) / 10}, {"taps", taps},
            {"phase", run.ending ? "done" : "play"}};
}

static SimulationOptions simulation_options(const Json& given) {
    // Defaults apply only to missing keys. Given values are limited, so a `maxT` of 1000 becomes
    // 600.
    const auto seconds = [&](const char* key, double default_value) {
        if (!given.find(key)) return default_value;
        return std::clamp(number_or_zero(given[key]), 0.0, 600.0);
    };
    return {.has_player = given["bot"] != false,
            .decision_interval = seconds("every", 0.1),
            .max_seconds = seconds("maxT", 150)};
}

void add_shared_operations(Game& game) {
    game.operations.add("simulate", [](const Arguments& a) {
        // One limit suits both modes, because levels.h asserts that their tables are as long as
        // LEVELS. With six levels, 9 becomes 5 and -1 becomes 0.
        const int level_index = std::clamp(a.integer(1), 0, int(std::size(LEVELS)) - 1);
        const SimulationOptions options = simulation_options(a[2]);
        return a.text(0) == "rodeo" ? simulate_rodeo(level_index, options) : simulate_dodge(level_index, options);
    });
}

// ---- the state ----

static const char* progress_name(const HooverRun& run) {
    // The ending has to be checked first: "off" is meant for a run that is decided but has no
    // ending yet.
    if (run.ending) return "done";
    return run.is_decided() ? "off" : "play";
}

void add_shared_state(Json& state, const HooverRun& run, const HumVoice& hum) {
    const Hum now = run.hum();
    const Json hum_state = {{"want", now.volume}, {"pitch", now.pitch}, {"made", hum.has_begun()}};
    state.update({{"logic", progress_name(run)}, {"lt", run.play_t}, {"stars", run.ending ? run.ending->stars : 0},
                  {"intro", run.intro_page}, {"hum", hum_state}});
}

}  // namespace tuft::hoover
