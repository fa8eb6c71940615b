// Fips that the benchmarks of figures draw: each number has a look of its own.
#pragma once
#include "rules/looks.h"

namespace tuft {

inline FipLook fip(int i) {
    FipLook m;
    m.base_colour.set(i % 10);
    m.pattern.set(i % 8);
    m.mark_colour.set((i + 3) % 10);
    m.ears.set(i % 4);
    m.tail.set(i % 3);
    m.build.set(i % 3);
    m.fluff.set(i % 5 == 0);
    m.face.set(i % 5);
    m.accessory.set(i % 7);
    return m;
}

}  // namespace tuft
