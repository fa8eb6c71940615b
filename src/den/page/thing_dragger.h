// Things under a finger while the player decorates: one finger on a thing drags it, and whatever else fingers do moves the view.
#pragma once
#include "den/simulation/world.h"
#include "ui/pan_zoom_gestures.h"

namespace tuft::den {

class ThingDragger {
public:
    ThingDragger(DenWorld& world, Camera& camera, PanZoomGestures& gestures)
        : world_(world), camera_(camera), gestures_(gestures) {}

    // Sees a touch before the view's own fingers do. True: it's about a thing, and not for them.
    bool touch(const Touch& t);
    bool is_dragging() const { return finger_ >= 0; }

    // A spare thing comes in from outside, under a finger at this point of the view. Beside the view it isn't seen, and can't be dropped.
    void carry_spare(ThingId spare, Vec2 at);
    bool drop();
    void cancel();

    // The view glides on while a thing is held at its edge.
    void step(double dt);

private:
    bool grabs(const Touch& t);
    void move(Vec2 at);

    DenWorld& world_;
    Camera& camera_;
    PanZoomGestures& gestures_;
    ThingRef pressed_;       // under the first finger, which may still tap
    Vec2 start_, at_;        // where that one came down, and where the finger with a thing is
    int finger_ = -1;        // drags a thing that stands in the den
    double at_edge_ = 0;     // seconds
};

}  // namespace tuft::den
