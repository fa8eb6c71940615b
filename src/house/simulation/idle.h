// Chooses what the Fip does in the house on its own: it takes a present to its human, or naps.
#pragma once

namespace tuft::house {

class HouseWorld;

class Idle {
public:
    // Begins an activity once the Fip has been quiet for long enough.
    void step(HouseWorld& world, double dt);
    // Begins a new, longer wait, because the player is busy.
    void delay(HouseWorld& world);
    // Ends the current wait, so that the Fip begins something in the next step. For programs that drive the game.
    void end_wait() { wait_secs_ = 0; }

private:
    void choose_activity(HouseWorld& world);
    void choose_nap(HouseWorld& world);

    double quiet_secs_ = 0;  // seconds that the Fip has rested since the wait began
    double wait_secs_ = 0;   // seconds of quiet after which the Fip begins something
};

}  // namespace tuft::house
