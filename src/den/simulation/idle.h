// Chooses what the Fip does when the player doesn't ask for anything.
#pragma once
#include <optional>
#include <vector>

#include "rules/den/idle.h"
#include "rules/grid.h"

namespace tuft::den {

class DenWorld;

// Makes a resting Fip begin an activity now and then. There is a random wait before each activity.
class Idle {
public:
    // Makes the Fip begin an activity if the current wait is over and the Fip is resting. Has to be called in each step
    // of the simulation.
    void step(DenWorld& world, double dt);
    // Begins the current wait again from 0. Has to be called whenever the Fip has finished or stopped an activity.
    void restart_wait() { quiet_secs_ = 0; }
    // Begins a new, longer wait, because the player is busy.
    void delay(DenWorld& world);

private:
    void choose_activity(DenWorld& world);

    std::optional<IdleOption> last_;  // the last activity, which isn't chosen twice in a row
    double quiet_secs_ = 0;           // seconds since the wait began
    double wait_secs_ = 0;            // length of the whole wait, in seconds
};

// Makes the Fip run to a distant cell of its room.
void dash_across_room(DenWorld& world);
// Returns the free cells on which the sun shines through a window.
std::vector<Cell> sunny_cells(const DenWorld& world);

}  // namespace tuft::den
