// The jointed Fip in motion: its poses, turns and steps, and all that lives in a body at rest.
#pragma once
#include <memory>
#include <optional>

#include "figures/rig/fip_face.h"
#include "figures/rig/fip_skin.h"
#include "figures/rig/tail.h"

namespace tuft {

class FipRig {
public:
    void update(const FipOptions& now, double dt);
    void draw(Ctx& c);
    void draw_paws(Ctx& c);  // over the edge over which it peeks
    void squash(double amount) { squash_ = {amount, 0}; }

    std::optional<Vec2> gaze;  // a point that it looks at

    const FipOptions& options() const { return now_; }
    Vec2 head() const;         // the middle of it
    double facing() const { return facing_; }
    bool has_look(const FipLook& look) const { return skin_ && fip_look_key(skin_->look) == fip_look_key(look); }

private:
    // One after the other, in this order.
    void feel(const FipOptions& now, double dt);
    void turn(double dt);
    void hold(double dt);
    void settle(double dt);
    void carry_tail(double dt);

    Stance stride(double dt);
    FipFace::Body body() const;
    const Stance& shown() const { return front_ > 0.5 ? from_front_ : from_side_; }
    bool walks() const { return now_.pose == FipPose::walk || now_.pose == FipPose::skulk; }
    double side() const { return facing_ < 0 ? -1 : 1; }  // it is drawn facing right, and mirrored to face left
    double goes() const;                                  // where it will face

    FipOptions now_;
    const FipMotion* motion_ = nullptr;
    double clock_ = 0, since_ = 0;  // since it began, and since its pose did
    Vec2 way_, push_;               // how fast it goes, and how that changes, in its own units

    double facing_ = 1;             // 1 to the right, 0 toward us, −1 to the left
    double front_ = 0, stays_ = 0;  // how far it shows us its front; the same, but for one that only turns through it
    double belly_up_ = 0;

    Stance from_side_, from_front_;
    PoseBlender blender_;
    BodyPose bones_ = {};               // in the figure
    struct Gait {
        double pace = 0, phase = 0;
        bool bounds = false;
    } gait_;

    FipFace face_;
    TailChain tail_;
    double swish_at_ = 2.3, swished_at_ = -10;
    StableSpring nod_x_, nod_y_, lean_, squash_;

    std::unique_ptr<FipSkin> skin_;
};

}  // namespace tuft
