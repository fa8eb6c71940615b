// The stickers that the player collects in a mini-game. When an animal, such as a bird or a butterfly, becomes the
// Fip's friend, the player gets a sticker of it. The sticker flies to its place in a book at the edge of the screen,
// and is counted when it arrives. games/common/sticker_book.h draws the book.
#pragma once
#include <algorithm>
#include <vector>

#include "base/geometry.h"

namespace tuft {

struct Stickers {
    static constexpr double FLIGHT = 1.1;  // length of the flight in seconds

    struct Place {
        int count = 0;   // number of stickers that have arrived
        double pop = 0;  // 1 when a sticker arrives, then falls to 0 in half a second; enlarges the place meanwhile
    };
    struct Flying {
        int kind;      // index into `places`
        Vec2 from;     // starting point of the flight
        double t = 0;  // seconds since the flight began
    };
    std::vector<Place> places;  // one for each kind of friend
    std::vector<Flying> flying;

    explicit Stickers(size_t kinds = 0) : places(kinds) {}

    // Sends a new sticker to the book, from the place where the friend is.
    void send(int kind, Vec2 from) { flying.push_back({kind, from}); }
    // Returns the number of stickers of a kind, including those that are still flying.
    int earned(size_t kind) const {
        const auto is_of_kind = [=](const Flying& sticker) { return size_t(sticker.kind) == kind; };
        return places[kind].count + int(std::ranges::count_if(flying, is_of_kind));
    }

    void step(double dt) {
        for (Place& place : places) place.pop = std::max(0.0, place.pop - 2 * dt);
        for (Flying& sticker : flying) {
            sticker.t += dt;
            if (sticker.t < FLIGHT) continue;
            Place& place = places[size_t(sticker.kind)];
            place.count++;
            place.pop = 1;
        }
        std::erase_if(flying, [](const Flying& sticker) { return sticker.t >= FLIGHT; });
    }
};

}  // namespace tuft
