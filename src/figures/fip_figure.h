// The animated Fip of the den, the house, the creator and many games. It takes the same options as draw_fip, and moves
// smoothly from those of one frame to those of the next.
//
//     // in every frame
//     fip.update({.look = save.fip_look(), .x = 270, .y = 800, .scale = 0.82, .pose = FipPose::sit}, dt);
//     fip.draw(c);
//
// The caller only says what the Fip does. The figure turns around by itself when `dir` changes, matches its steps to
// the way that x and y move, blinks, breathes and twitches its ears. Options that are set take precedence: closed eyes
// don't blink. A pose plays at its own speed unless `pose_progress` is set.
#pragma once
#include <memory>

#include "figures/fip.h"

namespace tuft {

class FipFigure {
public:
    // A plain figure has no joints and is drawn by draw_fip, for the simpler looks of den and house.
    explicit FipFigure(bool plain = false);
    ~FipFigure();
    FipFigure(FipFigure&&) noexcept;
    FipFigure& operator=(FipFigure&&) noexcept;

    // Moves on by dt seconds. The first call shows the options at once, without a transition.
    void update(const FipOptions& options, double dt);
    // Draws the Fip as of the last update. Ctx::scissor clips it, Ctx::clip doesn't. Keeps the context's state and
    // transform, but replaces its current path.
    void draw(Ctx& c);

    // Draws the paws of a peeking Fip, which hang over an edge. Call draw first, then draw what has that edge, then the
    // paws.
    void draw_paws(Ctx& c);

    // Turns eyes and head toward a point, in the units of x and y. Without a point the Fip looks ahead and glances
    // around.
    void look_at(std::optional<Vec2> point);

    // Squashes the Fip, after a landing or a pat, and lets it spring back. 1 is flattest, −1 tallest.
    void squash(double amount);

    // Returns the centre of the head, in the units of x and y.
    Vec2 head() const;
    // Returns where the Fip faces: 1 to the right, 0 toward the viewer, −1 to the left.
    double facing() const;
    // Whether the Fip was last drawn with this look.
    bool has_look(const FipLook& look) const;
    // Whether a touch at this point hits the Fip.
    bool contains(Vec2 point) const;

private:
    struct Inner;
    std::unique_ptr<Inner> inner_;
};

}  // namespace tuft
