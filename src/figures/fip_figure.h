// The animated Fip of the den, the house, the page "creator" and many mini-games. It has the same options as draw_fip.
// When the options change, the Fip moves smoothly into its new pose.
//
//     // in every frame
//     fip.update({.look = save.fip_look(), .x = 270, .y = 800, .scale = 0.82, .pose = FipPose::sit}, dt);
//     fip.draw(c);
//
// The caller only says what the Fip does. The figure turns around by itself when `dir` changes, takes steps that match
// how fast x and y change, blinks, breathes and twitches its ears. The caller's options take precedence: if they close
// the eyes, the Fip doesn't blink. A pose is animated at its own speed unless `pose_progress` is set.
#pragma once
#include <memory>

#include "figures/fip.h"

namespace tuft {

class FipFigure {
public:
    // If `plain` is true, the Fip is drawn by draw_fip, without joints. The den and the house do that if their
    // rendering option `plain` is set.
    explicit FipFigure(bool plain = false);
    ~FipFigure();
    FipFigure(FipFigure&&) noexcept;
    FipFigure& operator=(FipFigure&&) noexcept;

    // Animates the Fip for dt seconds. The first call shows the given pose at once, without a transition.
    void update(const FipOptions& options, double dt);
    // Draws the Fip as of the last update. To clip the Fip, use Ctx::scissor: Ctx::clip has no effect on it. Keeps the
    // context's state and transform, but replaces its current path.
    void draw(Ctx& c);

    // Draws the paws of a peeking Fip, which hang over the edge of some object. Call `draw` first, then draw that
    // object, and then call this.
    void draw_paws(Ctx& c);

    // Makes the Fip look at a point from now on. The point is in the units of FipOptions::x and y. If it is empty, the
    // Fip looks ahead and sometimes glances around.
    void look_at(std::optional<Vec2> point);

    // Squashes the Fip for a moment, for example after a landing or a pat. `amount` goes from −1 (stretched tall) to 1
    // (squashed flat). The Fip then springs back by itself.
    void squash(double amount);

    // Returns the centre of the head, in the units of FipOptions::x and y.
    Vec2 head() const;
    // Returns the direction that the Fip faces, from −1 (left) through 0 (toward the viewer) to 1 (right).
    double facing() const;
    // Returns whether the Fip was last drawn with this look.
    bool has_look(const FipLook& look) const;
    // Returns whether a touch at this point hits the Fip. The point is in the units of FipOptions::x and y.
    bool contains(Vec2 point) const;

private:
    struct Inner;
    std::unique_ptr<Inner> inner_;
};

}  // namespace tuft
