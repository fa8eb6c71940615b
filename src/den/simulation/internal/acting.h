// The Fip's activities, with things and without: how they begin, continue and end.
#pragma once
#include <optional>

#include "den/simulation/world.h"

namespace tuft::den {

// How the Fip came to the thing that it uses. After a walk, it gets onto the thing from its previous cell.
enum class Arrival : uint8_t { on_foot, without_walk };
// Makes the Fip begin to use the thing of its errand. If the thing is gone, ends the errand.
void begin_use(DenWorld& world, Arrival arrival);

struct SelfActRequest {
    SelfAct act;
    bool directed = false;                // whether the player asked for the activity
    bool tapped_again = false;            // for SelfAct::tap: whether this is the second tap within a moment
    std::optional<double> finger_x = {};  // for SelfAct::tap: where the player touched the Fip, in world units
    std::string_view variant = {};        // the name of a variant; if empty, one is chosen at random
};
// Ends the Fip's current walk or activity, and begins a SelfAct. Does nothing while the Fip hops.
void begin_self_act(DenWorld& world, const SelfActRequest& request);

// Continues the current activity, and gives its reward when it is over.
void step_act(DenWorld& world, double dt);
// Ends the current activity at once, without a reward. The Fip stays in the nearest cell.
void interrupt_act(DenWorld& world);

// Returns the bed, box or other seat that the Fip is on. Returns nullopt if it is on the floor or on a rug, if it walks
// or hops, or if the player is dragging the thing away.
std::optional<ThingRef> thing_under_fip(const DenWorld& world);
// Turns the Fip so that its head is at the head end of its bed, if the
// bed has one. At the other end, the blanket would hide the Fip's face.
void turn_to_head_end(DenWorld& world);

Vec2 fip_feet(const DenWorld& world);    // the point on the ground below the Fip's feet, in world units
double fip_lift(const DenWorld& world);  // how high the Fip is above that point, in units

// Flattens the Fip after a hop. Raises dust if the landing was hard.
void squash_on_landing(DenWorld& world, double squash);

}  // namespace tuft::den
