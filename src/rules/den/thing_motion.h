// How things in the den move, and the birds at its windows. The den's simulation updates these records and its drawing
// code reads them. They aren't saved.
#pragma once
#include <array>
#include <cstdint>
#include <string_view>

namespace tuft::den {

// How one thing moves after the Fip touched it. All values except `spin` and `time_gained` return to 0.
struct ThingMotion {
    // Each of the following springs back. `…_speed` is its change per second.
    double bob = 0, bob_speed = 0;        // sideways offset of a springy part, in units
    double sway = 0, sway_speed = 0;      // how far leaves and hanging parts swing to the side
    double squash = 0, squash_speed = 0;  // above 0 the whole thing is lower and wider, below 0 it is taller
    double tilt = 0, tilt_speed = 0;      // how far the whole thing leans to the side
    double flap = 0, flap_speed = 0;      // how far the flaps of a box are open

    double offset_x = 0, offset_y = 0;    // distance from its place in units, after it rolled or was pushed
    double spin = 0;                      // radians that it has rolled
    double shake = 0;                     // how strongly it shakes, 0 to 1.5
    double excitement = 0;                // how much faster its own movement is; 0 is normal, 1 twice as fast
    double time_gained = 0;               // seconds that its animation is ahead, through shaking and excitement
    double dent = 0;                      // depth of the dent in a bed, 0 to 1.2

    bool operator==(const ThingMotion&) const = default;
    // Returns the motion once everything has come to rest. `spin` and `time_gained` stay, so that the picture doesn't
    // jump.
    ThingMotion rested() const { return {.spin = spin, .time_gained = time_gained}; }
    bool at_rest() const { return *this == rested(); }
};

// The birds that visit the den's windows, one after another in this order.
inline constexpr std::array<std::string_view, 5> BIRDS = {"robin", "bluetit", "sparrow", "blackbird", "wren"};

// A bird at a window. Positions are fractions of the window's glass, from its top left corner. At y = 1 the bird is on
// the sill.
struct WindowBird {
    // The bird flies in, then it looks around, hops and pecks, and at last it flies out.
    enum Phase : uint8_t { in, look, hop, peck, out } phase = in;
    // The picture to draw. `up` and `down` are the positions of the wings in flight.
    enum Frame : uint8_t { up, down, stand, pecking } frame = up;
    int kind = 0;                // index into BIRDS
    double t = 0;                // seconds since the phase began; below 0 the bird hasn't appeared yet
    double x = 0, y = 0;
    int dir = 1;                 // 1 faces right, −1 left
    int hops = 0, pecks = 0;     // how often it will still hop and peck
    double hop_height = 0;       // height above the sill during a hop, in units

    // For the phase `in`: where the flight begins, and where it ends on the sill.
    double start_x = 0, start_y = 0;
    double landing_x = 0;
    // For the phase `hop`: where the hop began, and how far it goes; below 0 to the left.
    double hop_start_x = 0, hop_distance = 0;
    // For the phase `out`: where the flight begins.
    double takeoff_x = 0;
};

}  // namespace tuft::den
