// Chooses what the Fip does in the house when the player doesn't send it anywhere: it takes a present to its human, or
// naps.
#pragma once

namespace tuft::house {

class HouseWorld;

class Idle {
public:
    // Begins an activity once the Fip has sat still for long enough.
    void step(HouseWorld& world, double dt);
    // Restarts the wait, and makes it longer. Call this when the player does something.
    void delay(HouseWorld& world);
    // Ends the current wait, so that the Fip begins something in the next step. For programs that drive the game.
    void end_wait() { wait_secs_ = 0; }

private:
    void choose_activity(HouseWorld& world);
    void choose_nap(HouseWorld& world);

    double rested_secs_ = 0;  // seconds that the Fip has sat still since the wait began
    double wait_secs_ = 0;    // the value of rested_secs_ at which the wait ends
};

}  // namespace tuft::house
