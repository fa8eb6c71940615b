// Random numbers from a seed. The same seed gives the same numbers on every machine.
#pragma once
#include <cstdint>
#include <functional>

namespace tuft {

// Generates random numbers from 0 to just below 1 (Mulberry32 algorithm). To repeat or save a sequence, copy `state`.
struct Mulberry32 {
    uint32_t state = 0;  // the seed at first; changes with each number

    double operator()() {
        state += 0x6D2B79F5u;
        uint32_t bits = (state ^ (state >> 15)) * (state | 1u);
        bits ^= bits + (bits ^ (bits >> 7)) * (bits | 61u);
        bits ^= bits >> 14;
        return double(bits) / 4294967296.0;  // 2^32
    }
    bool operator==(const Mulberry32&) const = default;
};

// Any function that returns numbers from 0 to just below 1: a Mulberry32, `system_random`, or a test's list.
using Random = std::function<double()>;

}  // namespace tuft
