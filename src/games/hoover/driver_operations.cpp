#include "games/hoover/driver_operations.h"

#include "base/numbers.h"
#include "games/hoover/dodge/rules.h"
#include "games/hoover/ride/ride.h"

namespace tuft::hoover {

static Json ride_alone(int level, const RideOptions& how) {
    const RideRecord end = simulate(RIDE_LEVELS[level], how);
    return {{"stars", end.score.stars}, {"biscuits", end.score.biscuits}, {"got", end.score.kept}, {"total", end.score.of}, {"hiccups", end.hiccups},
            {"time", end.seconds}, {"taps", 0}, {"phase", end.done ? "done" : "play"}};
}

static Json dodge_alone(int level, const RideOptions& how) {
    DodgeRun run({.level_index = level});
    run.skip_intro();
    int taps = 0;
    double since = 0;
    while (!run.ending && run.play_t < how.longest) {
        since += STEP;
        if (how.player && since >= how.every) {
            since = 0;
            if (const auto at = run.next_tap()) {
                run.touch(Run::TouchPhase::down, {0, *at});
                run.touch(Run::TouchPhase::up, {0, *at});
                taps++;
            }
        }
        run.fast_forward(STEP);
    }
    const Score score = run.score(0);
    return {{"stars", score.stars}, {"biscuits", score.biscuits}, {"saved", score.kept}, {"total", score.of}, {"spooks", run.spooks},
            {"time", round_half_up(10 * run.play_t) / 10}, {"taps", taps}, {"phase", run.ending ? "done" : "play"}};
}

void add_shared_operations(Game& game) {
    // [mode, level, {every, maxT, bot}]: how a whole level ends that nobody watches, paid as the first level is
    game.operations.add("simulate", [](const Arguments& a) {
        const Json& how = a[2];
        const auto number = [&](const char* key, double otherwise) { return how.find(key) ? std::clamp(number_or_zero(how[key]), 0.0, 600.0) : otherwise; };
        const RideOptions options = {.player = how["bot"] != false, .every = number("every", 0.1), .longest = number("maxT", 150)};
        const int level = std::clamp(a.integer(1), 0, int(std::size(LEVELS)) - 1);
        return a.text(0) == "rodeo" ? ride_alone(level, options) : dodge_alone(level, options);
    });
}

void add_shared_state(Json& state, const HooverRun& run, const HumVoice& hum) {
    const Hum now = run.hum();
    state.update({{"logic", run.ending ? "done" : run.is_decided() ? "off" : "play"}, {"lt", run.play_t}, {"stars", run.ending ? run.ending->stars : 0},
                  {"intro", run.intro_page}, {"hum", {{"want", now.volume}, {"pitch", now.pitch}, {"made", hum.made()}}}});
}

}  // namespace tuft::hoover
