// How the Fip gets from one cell to another: by walking, or by a hop if it is enclosed by furniture.
#pragma once
#include <optional>
#include <span>

#include "den/simulation/world.h"

namespace tuft::den {

// ---- choosing where to go

// Returns whether something tall in front of the cell would hide a Fip that sits there.
bool is_hidden_cell(const DenWorld& world, Cell cell);
// Returns the best cells for using a thing. Beside a thing, these are the cells to its left and right, even if the way
// there is a little longer. On a rug, it is the cell nearest to the rug's middle.
std::vector<Cell> preferred_use_cells(const DenWorld& world, ThingRef thing);

// ---- setting off

struct WalkRequest {
    std::span<const Cell> goals;      // the Fip goes to the nearest of them
    Errand errand = {};               // the activity that follows
    // The place to which the player sends the Fip, in cells. A marker appears at this place, and the Fip looks puzzled
    // if it can't get there. Empty if the player didn't send the Fip. In that case, there is no marker, and the Fip
    // doesn't look puzzled.
    std::optional<Vec2> marked = {};
    double pace = 1;                  // factor of the normal walking speed
};
// Sends the Fip to one of the goals. If the Fip is enclosed by furniture, it first hops out. Returns false if there is
// no way to any goal, or if the Fip is in the middle of a hop.
bool walk_to(DenWorld& world, const WalkRequest& request);
// Makes the Fip stop its activity and chirp, with a "?" above it, because it can't do as the player asked. The Fip
// turns towards `place`, which is in cells.
void show_puzzled(DenWorld& world, std::optional<Vec2> place = {});

// ---- on the way; called in each step of the simulation while the Fip walks or hops
void step_walk(DenWorld& world, double dt);
void step_hop(DenWorld& world, double dt);

// Moves the Fip to a cell, and adds the cell to the log.
void enter_cell(DenWorld& world, Cell cell);
// Stores the Fip's cell in the save.
void save_fip_place(DenWorld& world, Cell cell);

}  // namespace tuft::den
