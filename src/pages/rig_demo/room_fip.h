// The Fip in the demo room: it walks, hides in a box, and responds to taps. All positions are in view units.
#pragma once
#include "figures/fip_actor.h"
#include "rules/minigame/effects.h"

namespace tuft {

class RoomFip {
public:
    RoomFip();

    // ---- the room; the page sets these when it is laid out
    double floor_top = 400, floor_bottom = 960;  // y of the floor's far and near edge
    Vec2 box;                                    // middle of the box's front edge, on the floor
    double rim_height = 60;                      // how high the rim of the box is above the floor
    // Returns the scale of things that stand at this y: 0.9 at the back of the floor, 1.05 at the front.
    double scale_at(double y) const;
    // Moves the Fip to a point at once.
    void put(Vec2 at) { fip_.put(at); }

    // ---- requests; a new request cancels the one before
    void walk_to(Vec2 point);  // if the Fip is in the box, it jumps out first
    void hide_in_box();
    enum class Response : uint8_t { blink, bump, hop, blink_in_box };
    // Responds to a tap on the Fip. Outside the box, the first three responses take turns.
    Response respond_to_tap();

    void step(double dt);
    void draw(Ctx& c);
    // Draws the paws that hold on to the box. Call it after drawing the front of the box.
    void draw_paws(Ctx& c) { fip_.figure.draw_paws(c); }

    Vec2 at() const { return fip_.at(); }
    // Returns the position of the feet. This differs from at() while the Fip is in the box.
    Vec2 feet() const;
    bool contains(Vec2 point) const { return fip_.figure.contains(point); }
    // Returns whether the Fip has to be drawn between the back and the front of the box, because it is in the box or
    // just jumping in or out.
    bool is_behind_box_front() const;
    bool is_in_box() const { return is_in_box_; }

    Effects effects;

private:
    Task jump_into_box();
    Task jump_out_and_walk(Vec2 to);
    Task respond(Response response);
    void add_dust(Vec2 at);
    void add_heart();

    FipActor fip_;
    bool is_in_box_ = false;
    bool is_using_box_ = false;  // true from the jump into the box until the landing outside
    int taps_ = 0;
    double until_heart_ = 0;     // seconds until the next heart rises from a happy Fip
};

}  // namespace tuft
