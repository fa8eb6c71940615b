// What swings, rolls and visits while the den is on screen. The den's simulation moves these records, its art draws
// them, no save holds them.
#pragma once
#include <array>
#include <cstdint>
#include <string_view>

namespace tuft::den {

// How one thing answers to the Fip. All but `spin` and `time_gained` rests at 0.
struct ThingMotion {
    double bob = 0, bob_speed = 0;        // a springy part bobs sideways: units, and its speed
    double sway = 0, sway_speed = 0;      // leaves and hanging parts sway
    double squash = 0, squash_speed = 0;  // the whole thing is squashed: lower and wider above 0
    double tilt = 0, tilt_speed = 0;      // it leans
    double flap = 0, flap_speed = 0;      // a box's flaps are open
    double offset_x = 0, offset_y = 0;    // it lies beside its cell, after a roll or a nudge; units
    double spin = 0;                      // radians it has rolled
    double shake = 0;                     // shaken to and fro, to 1.5
    double excitement = 0;                // livelier, to 2
    double time_gained = 0;               // seconds that its own motion is ahead of the clock, from excitement
    double dent = 0;                      // a bed's dent, to 1.2

    bool operator==(const ThingMotion&) const = default;
    // What has rolled stays turned, and no motion jumps back.
    ThingMotion rested() const { return {.spin = spin, .time_gained = time_gained}; }
    bool at_rest() const { return *this == rested(); }
};

// Who comes to the den's windows, in turn.
inline constexpr std::array<std::string_view, 5> BIRDS = {"robin", "bluetit", "sparrow", "blackbird", "wren"};

// A bird at a window. Places are shares of the glass; y 1 stands on the sill.
struct WindowBird {
    enum Phase : uint8_t { in, look, hop, peck, out } phase = in;
    enum Frame : uint8_t { up, down, stand, pecking } frame = up;  // up, down: of its wings
    int kind = 0;                              // one of BIRDS
    double t = 0;                              // seconds in this phase; below 0 it hasn't set off yet and isn't seen
    double x = 0, y = 0;
    double start_x = 0, start_y = 0;           // it flew in from here
    double landing_x = 0;                      // where it lands
    double hop_start_x = 0, hop_distance = 0;  // where the current hop began, and how far it goes
    double takeoff_x = 0;                      // where it took off
    int dir = 1;                               // 1 faces right
    int hops = 0, pecks = 0;                   // still to come
    double hop_height = 0;                     // units it is lifted in a hop
};

}  // namespace tuft::den
