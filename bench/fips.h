// Example Fips for the benchmarks of the figures.
#pragma once
#include "rules/looks.h"

namespace tuft {

// Returns the look of an example Fip. Each number from 0 to 839 gives a different look.
inline FipLook example_look(int number) {
    FipLook look;
    look.base_colour.set(number % 10);
    look.pattern.set(number % 8);
    look.mark_colour.set((number + 3) % 10);
    look.ears.set(number % 4);
    look.tail.set(number % 3);
    look.build.set(number % 3);
    look.fluff.set(number % 5 == 0);
    look.face.set(number % 5);
    look.accessory.set(number % 7);
    return look;
}

}  // namespace tuft
