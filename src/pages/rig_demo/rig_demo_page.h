// A page with a small room, for trying out how the jointed Fip moves. The Fip walks to the point on the floor that the
// player taps, hides in a cardboard box if the player taps the box, and responds to taps on itself.
#pragma once
#include "ui/page.h"

namespace tuft {

class RoomFip;

class RigDemoPage : public Page {
public:
    // Uses the page parameters: with `demo`, the page taps the floor, the Fip and the box without a player. With
    // `demo-box`, it only taps the box. Both demos print what happens, and then close the game.
    RigDemoPage();

private:
    Task play_demo();
    Task play_box_demo();

    class Room;
    Room& room_;
};

}  // namespace tuft
