// Driver lets another program play the game without a display, for tests and for making films. It reads requests from
// standard input, and writes an answer to each of them to standard output. Each request and each answer is a JSON
// object on a line of its own. docs/driving.md lists the requests.
//
//     {"do":"press","id":"pauseBtn"}   →   {"ok":true,"value":null}
//     {"do":"press","id":"nowhere"}    →   {"ok":false,"why":"no control \"nowhere\" is visible"}
//
// Requests touch controls and press keys like a player. Time only passes during the request "frames", which advances
// the animations, the wall clock and the sound together.
#pragma once
#include <string>
#include <string_view>

#include "app/app.h"

namespace tuft {

class Driver {
public:
    explicit Driver(App& app) : app_(app) {}

    // Answers requests from standard input until the game is closed or the input ends. Returns the program's exit code.
    int run();
    // Carries out the request that `line` contains, and returns the answer. If the line is invalid, the answer says
    // why.
    std::string answer(std::string_view line);

private:
    App& app_;
};

}  // namespace tuft
