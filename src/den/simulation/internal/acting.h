// The Fip's activities, with things and without: how they begin, continue and end.
#pragma once
#include <optional>

#include "den/simulation/world.h"

namespace tuft::den {

// How the Fip came to the thing that it uses. If it walked, it gets onto the thing from the cell before.
enum class Arrival : uint8_t { on_foot, without_walk };
// Begins to use the thing that the Fip's errand names.
void begin_use(DenWorld& world, Arrival arrival);

struct SelfActRequest {
    SelfAct act;
    bool directed = false;                // whether the player asked for it
    bool tapped_again = false;            // for SelfAct::tap: whether the player also tapped the Fip a moment ago
    std::optional<double> finger_x = {};  // for SelfAct::tap: where, in world units
    std::string_view variant = {};        // the name of a variant; if empty, one is chosen at random
};
// Begins a SelfAct, and ends the Fip's current activity for it. Does nothing while the Fip hops.
void begin_self_act(DenWorld& world, const SelfActRequest& request);

// Continues the current activity, and gives its reward when it is over.
void step_act(DenWorld& world, double dt);
// Ends the current activity at once, without a reward. The Fip stays in the nearest cell.
void interrupt_act(DenWorld& world);

// Returns the bed, box or other seat that the Fip is on; nullopt if it is on the floor, on a rug or on its way.
std::optional<ThingRef> thing_under_fip(const DenWorld& world);
// Turns the Fip round if it lies in a bed that has a head end:
// with its head at the other end, the blanket would hide its face.
void turn_to_head_end(DenWorld& world);

Vec2 fip_feet(const DenWorld& world);    // the point on the ground below the Fip's feet, in world units
double fip_lift(const DenWorld& world);  // how high the Fip is above that point, in units

// Flattens the Fip because it has landed. Raises dust if it landed hard.
void squash_on_landing(DenWorld& world, double squash);

}  // namespace tuft::den
