// Dragging things while the player decorates. A finger that comes
// down on a thing drags it; all other fingers move the view.
#pragma once
#include "den/simulation/world.h"
#include "ui/pan_zoom_gestures.h"

namespace tuft::den {

class ThingDragger {
public:
    ThingDragger(DenWorld& world, Camera& camera, PanZoomGestures& gestures)
        : world_(world), camera_(camera), gestures_(gestures) {}

    // Has to get each touch before the view's gestures do. Returns true if the touch drags a thing; the gestures then
    // must not get it.
    bool touch(const Touch& t);
    bool is_dragging() const { return finger_ >= 0; }

    // Drags a spare thing out of the panels below the den. `at` is the finger's point in the view. While the finger is
    // still below the view, the thing isn't shown and can't be dropped.
    void carry_spare(ThingId spare, Vec2 at);
    bool drop();  // returns whether the thing has found its place
    void cancel();

    // Moves the view on while a thing is held at its edge.
    void step(double dt);

private:
    bool try_grab(const Touch& t);
    void move(Vec2 at);

    DenWorld& world_;
    Camera& camera_;
    PanZoomGestures& gestures_;
    ThingRef pressed_;          // the thing under a finger that hasn't moved yet, or NO_THING
    Vec2 press_start_;          // the point where that finger came down
    int finger_ = -1;           // the finger that drags a thing of the den, or −1
    Vec2 at_;                   // the point where the dragging finger is
    double secs_at_edge_ = 0;   // seconds that the dragging finger has been at the view's edge
};

}  // namespace tuft::den
