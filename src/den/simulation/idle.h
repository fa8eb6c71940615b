// What the Fip finds to do when nobody asks for anything.
#pragma once
#include <optional>
#include <vector>

#include "rules/den/idle.h"
#include "rules/grid.h"

namespace tuft::den {

class DenWorld;

class Idle {
public:
    void step(DenWorld& world, double dt);
    // Something has just ended.
    void rest() { quiet_ = 0; }
    // The player is busy: it waits longer.
    void wait(DenWorld& world);

private:
    std::optional<IdleOption> last_;  // what it did last
    double quiet_ = 0;                // seconds since anything happened
    double wait_ = 0;                 // and how long it waits
};

// A dash across the room.
void dash_across_room(DenWorld& world);
// Floor cells on which the sun falls through a window.
std::vector<Cell> sunny_cells(const DenWorld& world);

}  // namespace tuft::den
