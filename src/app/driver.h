// Driver plays the game without a display, for tests and films. It reads requests from standard input and answers each
// of them, one JSON object a line. docs/driving.md lists the requests.
//
//     {"do":"press","id":"pauseBtn"}   →   {"ok":true,"value":null}
//     {"do":"press","id":"nowhere"}    →   {"ok":false,"why":"no control \"nowhere\" is visible"}
//
// Requests touch the same controls and press the same keys as a player. Time only passes during the request "frames",
// which advances the animations, the wall clock and the sound together.
#pragma once
#include <string>
#include <string_view>

#include "app/app.h"

namespace tuft {

class Driver {
public:
    explicit Driver(App& app) : app_(app) {}

    // Answers the lines of standard input until the request "quit" or the end of the input. Returns the program's exit
    // code.
    int run();
    // Carries out the request in one line, and returns the answer. If the line is invalid, the answer says why.
    std::string answer(std::string_view line);

private:
    App& app_;
};

}  // namespace tuft
