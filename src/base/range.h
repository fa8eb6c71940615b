// A range of numbers, such as the seconds between which something happens.
#pragma once

namespace tuft {

struct Range {
    double min = 0, max = 0;
};

}  // namespace tuft
