// What the Fip finds to do in the house when nobody asks for anything: it brings presents, and it naps.
#pragma once

namespace tuft::house {

class HouseWorld;

class Idle {
public:
    void step(HouseWorld& world, double dt);
    // The player is busy: it waits longer.
    void delay(HouseWorld& world);
    // It has waited long enough.
    void end_wait() { wait_secs_ = 0; }

private:
    void act(HouseWorld& world);
    double quiet_secs_ = 0;  // seconds since anything happened
    double wait_secs_ = 0;   // and how long it waits
};

}  // namespace tuft::house
