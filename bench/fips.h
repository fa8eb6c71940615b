// Fips for the benchmarks: each number has a different look.
#pragma once
#include "rules/looks.h"

namespace tuft {

inline FipLook example_look(int i) {
    FipLook look;
    look.base_colour.set(i % 10);
    look.pattern.set(i % 8);
    look.mark_colour.set((i + 3) % 10);
    look.ears.set(i % 4);
    look.tail.set(i % 3);
    look.build.set(i % 3);
    look.fluff.set(i % 5 == 0);
    look.face.set(i % 5);
    look.accessory.set(i % 7);
    return look;
}

}  // namespace tuft
