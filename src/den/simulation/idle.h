// Chooses what the Fip does when the player doesn't ask for anything.
#pragma once
#include <optional>
#include <vector>

#include "rules/den/idle.h"
#include "rules/grid.h"

namespace tuft::den {

class DenWorld;

class Idle {
public:
    // Begins an activity once the Fip has been quiet for long enough.
    void step(DenWorld& world, double dt);
    // Starts the current wait again. Called whenever the Fip has finished something.
    void restart_wait() { quiet_secs_ = 0; }
    // Begins a new, longer wait, because the player is busy.
    void delay(DenWorld& world);

private:
    void choose_activity(DenWorld& world);

    std::optional<IdleOption> last_;  // the last activity, which isn't chosen twice in a row
    double quiet_secs_ = 0;           // seconds since something last happened
    double wait_secs_ = 0;            // seconds of quiet after which the Fip begins something
};

// Sends the Fip to a far cell of its room at a run.
void dash_across_room(DenWorld& world);
// Returns the free cells on which the sun shines through a window.
std::vector<Cell> sunny_cells(const DenWorld& world);

}  // namespace tuft::den
