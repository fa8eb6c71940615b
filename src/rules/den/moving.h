// What swings, rolls and visits while the den is on screen. The den's life moves these records, its art draws them, no save holds them.
#pragma once
#include <array>
#include <cstdint>
#include <string_view>

namespace tuft::den {

// How one thing answers to the Fip. All but `spin` and `ahead` rests at 0.
struct ThingSpring {
    double bx = 0, bv = 0;      // a springy part bobs sideways: units, and its speed
    double sw = 0, swv = 0;     // leaves and hanging parts sway
    double sq = 0, sqv = 0;     // the whole thing is squashed: lower and wider above 0
    double tilt = 0, tv = 0;    // it leans
    double fl = 0, flv = 0;     // a box's flaps are open
    double ox = 0, oy = 0;      // it lies beside its cell, after a roll or a nudge; units
    double spin = 0;            // radians it has rolled
    double shake = 0;           // shaken to and fro, to 1.5
    double e = 0;               // excited: livelier, to 2
    double ahead = 0;           // seconds by which its own motion has gained on the clock, as it was excited or shaken
    double dn = 0;              // a bed's dent, to 1.2

    bool operator==(const ThingSpring&) const = default;
    ThingSpring rested() const { return {.spin = spin, .ahead = ahead}; }  // what has rolled stays turned, and no motion jumps back
    bool at_rest() const { return *this == rested(); }
};

// Who comes to the den's windows, in turn.
inline constexpr std::array<std::string_view, 5> BIRDS = {"robin", "bluetit", "sparrow", "blackbird", "wren"};

// A bird at a window. Places are shares of the glass; y 1 stands on the sill.
struct WindowBird {
    enum Phase : uint8_t { in, look, hop, peck, out } ph = in;
    enum Frame : uint8_t { up, down, stand, pecks_now } f = up;  // wings raised, wings lowered, standing, tipped forward
    int kind = 0;               // one of BIRDS
    double t = 0;               // seconds in this phase; below 0 it hasn't set off yet and isn't seen
    double x = 0, y = 0;
    double sx = 0, sy = 0;      // it flew in from here
    double tx = 0;              // where it lands
    double hx = 0, hd = 0;      // where the current hop began, and how far it goes
    double ox = 0;              // where it took off
    int dir = 1;                // 1 faces right
    int hops = 0, pecks = 0;    // still to come
    double hy = 0;              // units it is lifted in a hop
};

}  // namespace tuft::den
