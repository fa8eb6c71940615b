// How the Fip gets from one cell to another: by walking, or by a hop if furniture shuts it in.
#pragma once
#include <optional>
#include <span>

#include "den/simulation/world.h"

namespace tuft::den {

// ---- choosing where to go

// Returns whether something tall in front of the cell would hide a Fip that sits there.
bool is_hidden_cell(const DenWorld& world, Cell cell);
// Returns the cells to which the Fip goes to use a thing. It likes to stand at the thing's side, even if that is a
// little farther, and to lie in the middle of a rug.
std::vector<Cell> preferred_use_cells(const DenWorld& world, ThingRef thing);

// ---- setting off

struct WalkRequest {
    std::span<const Cell> goals;      // the Fip goes to the nearest of them
    Errand errand = {};               // the activity that follows
    // The place that the player tapped, in cells. A marker appears there, and the Fip looks puzzled if there is no way.
    // Empty if the walk wasn't the player's wish: then the player sees neither.
    std::optional<Vec2> marked = {};
    double pace = 1;
};
// Sends the Fip somewhere. If furniture shuts it in, it hops out
// first. Returns false if there is no way, or while it hops.
bool walk_to(DenWorld& world, const WalkRequest& request);
// Makes the Fip chirp with a "?" above it, because there is no way. It looks to `place`, in cells.
void show_puzzled(DenWorld& world, std::optional<Vec2> place = {});

// ---- on the way; called in each step of the simulation while the Fip walks or hops
void step_walk(DenWorld& world, double dt);
void step_hop(DenWorld& world, double dt);

// Puts the Fip into a cell.
void enter_cell(DenWorld& world, Cell cell);
// Writes to the save where the Fip is.
void save_fip_place(DenWorld& world, Cell cell);

}  // namespace tuft::den
