// Seeded chance: the same seed gives the same numbers on every machine.
#pragma once
#include <cstdint>
#include <functional>

namespace tuft {

// A generator of numbers in [0, 1). Its whole state is one number, so that it can be kept and compared.
struct Mulberry32 {
    uint32_t state = 0;

    double operator()() {
        state += 0x6D2B79F5u;
        uint32_t t = (state ^ (state >> 15)) * (state | 1u);
        t ^= t + (t ^ (t >> 7)) * (t | 61u);
        return double(t ^ (t >> 14)) / 4294967296.0;
    }
    bool operator==(const Mulberry32&) const = default;
};

// Any source of numbers in [0, 1): seeded, the machine's own, or a test's list.
using Random = std::function<double()>;

}  // namespace tuft
