// The outside driver: plays the game through the same touches and keys as a person, without a display. One JSON request a line comes in,
// one JSON answer a line goes out; README.md lists the requests.
//
//     {"do":"press","id":"pauseBtn"}   →   {"ok":true,"value":null}
//     {"do":"press","id":"nowhere"}    →   {"ok":false,"why":"no control \"nowhere\" can be seen"}
//
// Time stands still until `frames` moves it: frame time, wall clock and sound together.
#pragma once
#include <string>
#include <string_view>

#include "app/app.h"

namespace tuft {

class Driver {
public:
    explicit Driver(App& app) : app_(app) {}

    // Answers each line of standard input until `quit`, or until there are no more.
    int run();
    // The answer to one line, whatever it holds.
    std::string answer(std::string_view line);

private:
    App& app_;
};

}  // namespace tuft
