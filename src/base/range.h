#pragma once

namespace tuft {

// A range of values to choose from, for example the shortest and the longest pause.
struct Range {
    double min = 0, max = 0;
};

}  // namespace tuft
