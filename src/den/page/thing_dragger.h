// Lets the player drag things while decorating. A finger that comes down on a thing drags this thing. All other fingers
// move the view.
#pragma once
#include "den/simulation/world.h"
#include "ui/pan_zoom_gestures.h"

namespace tuft::den {

class ThingDragger {
public:
    ThingDragger(DenWorld& world, Camera& camera, PanZoomGestures& gestures)
        : world_(world), camera_(camera), gestures_(gestures) {}

    // Has to be called for each touch, before PanZoomGestures::touch(). If this returns true, the finger drags a thing,
    // and the gestures must not receive the touch.
    bool touch(const Touch& t);
    bool is_dragging() const { return finger_ >= 0; }

    // Drags a spare thing from the panels below the den into the den. Has to be called for each movement of the finger.
    // `at` is the finger's place in the view. While it is below the view, the thing isn't shown and can't be dropped.
    void carry_spare(ThingId spare, Vec2 at);
    // Drops the thing. If it can't stand there, it goes back to its old place.
    void drop();
    void cancel();

    // Scrolls the view while the player holds a thing at the view's edge.
    void step(double dt);

private:
    bool try_grab(const Touch& t);
    void move(Vec2 at);

    DenWorld& world_;
    Camera& camera_;
    PanZoomGestures& gestures_;
    ThingRef pressed_;          // the thing under a finger that hasn't moved yet, or NO_THING
    Vec2 press_start_;          // where that finger came down, in view units
    int finger_ = -1;           // the finger that drags a thing of the den, or −1
    Vec2 at_;                   // where the dragging finger is, in view units
    double secs_at_edge_ = 0;   // seconds that the dragging finger has been at the view's edge
};

}  // namespace tuft::den
