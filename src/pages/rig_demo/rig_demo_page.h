// A small room for trying out the movements of the jointed Fip. It walks to where the player taps the floor, hides in a
// cardboard box, and responds to taps.
#pragma once
#include "ui/page.h"

namespace tuft {

class RoomFip;

class RigDemoPage : public Page {
public:
    // Reads the page parameters: `demo` taps everything in the room by itself, `demo-box` only the box. Both print what
    // they do, and then end the game.
    RigDemoPage();

private:
    Task play_demo();
    Task play_box_demo();

    class Room;
    Room& room_;
};

}  // namespace tuft
