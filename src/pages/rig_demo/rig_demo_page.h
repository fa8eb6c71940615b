// A small room with the jointed Fip in it, which shows all that it can do at a tap: a place to look at its motion.
#pragma once
#include "ui/page.h"

namespace tuft {

class RoomFip;

class RigDemoPage : public Page {
public:
    // Reads the router's parameters: `demo` plays a tour of it all, `demo-box` the way into the box; both print what they do and end the game.
    RigDemoPage();

private:
    Task tour();
    Task box_tour();

    class Room;
    Room& room_;
};

}  // namespace tuft
