// The Fip's ways: from cell to cell, and out from under new furniture.
#pragma once
#include <optional>
#include <span>

#include "den/simulation/world.h"

namespace tuft::den {

// Whoever sits there is hidden behind something tall.
bool hidden(const DenWorld& world, Cell cell);
// Where it goes to use a thing. It likes to stand at its side, even if that is a little farther, and to lie in the middle of a rug.
std::vector<Cell> places_to_use(const DenWorld& world, ThingRef thing);
// Sets off for the nearest goal, and does there what it came for; one that is shut in hops out first. `mark`: where the player pointed, in cells;
// without it nothing is seen or heard of a way that isn't there. False: it can't.
bool set_off(DenWorld& world, std::span<const Cell> goals, const Errand& errand, std::optional<Vec2> mark, double pace = 1);
void walk(DenWorld& world, double dt);

void hop(DenWorld& world, double dt);

void enter(DenWorld& world, Cell cell);
void remember_place(DenWorld& world, Cell cell);
// It doesn't know how, and looks there.
void show_puzzled(DenWorld& world, std::optional<Vec2> about = {});

}  // namespace tuft::den
