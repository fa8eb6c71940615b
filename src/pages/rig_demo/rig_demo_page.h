// A small room for trying out the movements of the jointed Fip. It walks to where the player taps the floor, hides in a
// cardboard box, and responds to taps.
#pragma once
#include "ui/page.h"

namespace tuft {

class RoomFip;

class RigDemoPage : public Page {
public:
    // Reads the page parameters. With `demo`, the page taps the floor, the Fip and the box on its own. With `demo-box`,
    // it only taps the box. Both print what happens, and then close the game.
    RigDemoPage();

private:
    Task play_demo();
    Task play_box_demo();

    class Room;
    Room& room_;
};

}  // namespace tuft
