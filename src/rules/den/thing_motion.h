// The movements of things in the den, and of the birds at its windows. The den's simulation updates these records, and
// its drawing code reads them. They aren't saved.
#pragma once
#include <array>
#include <cstdint>
#include <string_view>

namespace tuft::den {

// How one thing moves after the Fip touched it. All values except `spin` and `time_gained` return to 0.
struct ThingMotion {
    // Each of these values springs back to 0. `…_speed` is its change per second.
    double bob = 0, bob_speed = 0;        // sideways offset of a springy part, in units
    double sway = 0, sway_speed = 0;      // how far leaves and hanging parts lean to the side
    double squash = 0, squash_speed = 0;  // above 0 the whole thing is lower and wider, below 0 it is taller
    double tilt = 0, tilt_speed = 0;      // how far the whole thing leans to the side
    double flap = 0, flap_speed = 0;      // how far the flaps of a box are open

    double offset_x = 0, offset_y = 0;    // distance from the thing's place in units, after it rolled or was pushed
    double spin = 0;                      // angle by which the thing has rolled, in radians
    double shake = 0;                     // strength of the shaking, 0 to 1.5
    double excitement = 0;                // how much faster the thing's animation runs; 0 is normal, 1 twice as fast
    double time_gained = 0;               // seconds by which shaking and excitement have moved the animation ahead
    double dent = 0;                      // depth of the dent in a bed, 0 to 1.2

    bool operator==(const ThingMotion&) const = default;
    // Returns the motion after everything has come to rest. `spin` and `time_gained` stay as they are, so that the
    // picture doesn't jump.
    ThingMotion rested() const { return {.spin = spin, .time_gained = time_gained}; }
    bool at_rest() const { return *this == rested(); }
};

// The birds that visit the den's windows, one after another in this order.
inline constexpr std::array<std::string_view, 5> BIRDS = {"robin", "bluetit", "sparrow", "blackbird", "wren"};

// A bird at a window. Positions are fractions of the window's glass, from its top left corner. At y = 1 the bird is on
// the sill.
struct WindowBird {
    // The bird flies in, looks around, hops and pecks, and finally flies out.
    enum Phase : uint8_t { in, look, hop, peck, out } phase = in;
    // The picture to draw. `up` and `down` are the positions of the wings in flight.
    enum Frame : uint8_t { up, down, stand, pecking } frame = up;
    int kind = 0;                // index into BIRDS
    double t = 0;                // seconds since the phase began; below 0 if the bird has yet to appear
    double x = 0, y = 0;
    int dir = 1;                 // direction that the bird faces: 1 right, −1 left
    int hops = 0, pecks = 0;     // number of hops and pecks that are left
    double hop_height = 0;       // height above the sill during a hop, in units

    // For the phase `in`: where the flight begins, and where it ends on the sill.
    double start_x = 0, start_y = 0;
    double landing_x = 0;
    // For the phase `hop`: where the hop begins, and its length, which is negative if it goes to the left.
    double hop_start_x = 0, hop_distance = 0;
    // For the phase `out`: where the flight begins.
    double takeoff_x = 0;
};

}  // namespace tuft::den
