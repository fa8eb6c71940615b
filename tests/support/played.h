// Plays a level of a mini-game without drawing it, and records its sounds and results. The tests of a game can add
// touches that are easier to write:
//
//     struct Level : Played<DripRun> {
//         using Played::Played;
//         void touch(Run::TouchPhase what, double x) { DripRun::touch(what, {.finger = 1, .at = {x, 600}}); }
//     };
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "rules/minigame/run.h"

namespace tuft {

template <class R>
struct Played : R {
    std::map<std::string, int, std::less<>> heard;  // how often each sound was played
    std::vector<GameResult> results;

    // Skips the opening, unless the built-in player plays.
    explicit Played(GameOptions options) : R(with_recording(std::move(options))) {
        if (!this->options.demo) this->skip_intro();
    }
    Played(const Played&) = delete;

    void frames(int n) {
        for (int i = 0; i < n; i++) this->advance_frame(1.0 / 60);
    }
    // Plays until `reached` returns true, but for at most `seconds`. Returns whether `reached` has returned true.
    template <class Reached>
    bool until(Reached&& reached, double seconds = 60) {
        for (int i = 0; i < seconds * 60 && !reached(); i++) frames(1);
        return reached();
    }

private:
    // Returns the options for a level whose sounds and results are recorded in `heard` and `results`.
    GameOptions with_recording(GameOptions options) {
        options.hosted = true;
        if (!options.seed) options.seed = 7;
        options.on_sound = [this](std::string_view name) { heard[std::string(name)]++; };
        options.on_done = [this](const GameResult& result) { results.push_back(result); };
        return options;
    }
};

}  // namespace tuft
