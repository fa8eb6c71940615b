// The friends one makes in a game, as stickers: each flies to its place in the book below the play and counts as soon as it is there.
// games/common/sticker_book.h draws them.
#pragma once
#include <algorithm>
#include <vector>

#include "base/geometry.h"

namespace tuft {

struct Stickers {
    static constexpr double FLIGHT = 1.1;  // seconds

    struct Place {
        int count = 0;   // stickers that have arrived
        double pop = 0;  // 1 when one arrives; it swells for half a second
    };
    struct Flying {
        int kind;
        Vec2 from;
        double t = 0;
    };
    std::vector<Place> places;  // one for each kind of friend
    std::vector<Flying> flying;

    explicit Stickers(size_t kinds = 0) : places(kinds) {}

    void send(int kind, Vec2 from) { flying.push_back({kind, from}); }
    // With those that are still on their way.
    int earned(size_t kind) const {
        return places[kind].count + int(std::ranges::count_if(flying, [=](const Flying& sticker) { return size_t(sticker.kind) == kind; }));
    }

    void step(double dt) {
        for (Place& place : places) place.pop = std::max(0.0, place.pop - 2 * dt);
        for (Flying& sticker : flying) {
            sticker.t += dt;
            if (sticker.t < FLIGHT) continue;
            places[size_t(sticker.kind)].count++;
            places[size_t(sticker.kind)].pop = 1;
        }
        std::erase_if(flying, [](const Flying& sticker) { return sticker.t >= FLIGHT; });
    }
};

}  // namespace tuft
