// Who lives in the demo room, and what it does there: it walks where the floor is tapped, hides in a box, and answers taps on itself.
#pragma once
#include "figures/fip_actor.h"
#include "rules/minigame/effects.h"

namespace tuft {

class RoomFip {
public:
    RoomFip();

    // Places are in view units.
    void walk_to(Vec2 point);  // out of the box first, where it is in there
    void go_box();
    enum class Answer : uint8_t { blink, bump, hop, blink_box };
    Answer tapped();           // they come in turn

    void step(double dt);
    void draw(Ctx& c);
    void draw_paws(Ctx& c) { fip_.figure.draw_paws(c); }  // over the rim of the box

    // ---- the room, as the page lays it out
    double floor_top = 400, floor_end = 960;
    Vec2 box;                  // the middle of its front edge
    double rim = 60;           // how high that is
    double depth(double y) const;  // how large things are there, 1 in the middle of the floor
    void put(Vec2 at) { fip_.put(at); }

    Vec2 at() const { return fip_.at(); }
    Vec2 feet() const;         // while it peeks out of the box, they stand on its floor
    bool holds(Vec2 point) const { return fip_.figure.contains(point); }
    bool within_box() const;   // it is drawn between the back and the front of the box
    bool hides() const { return hides_; }

    Effects effects;

private:
    Task into_box();
    Task out_of_box(Vec2 to);
    Task answer(Answer how);
    void dust(Vec2 at);
    void heart();

    FipActor fip_;
    bool hides_ = false, boxed_ = false;  // it is in the box; it is on its way in or out
    int taps_ = 0;
    double until_heart_ = 0;
};

}  // namespace tuft
