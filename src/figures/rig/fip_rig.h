// The jointed Fip in motion: its poses, turns and steps, and all that lives in a body at rest.
#pragma once
#include <memory>
#include <optional>

#include "figures/rig/fip_skin.h"
#include "figures/rig/tail.h"

namespace tuft {

class FipRig {
public:
    void update(const FipOptions& now, double dt);
    void draw(Ctx& c);
    void kick(double squash);  // it is squashed by so much, and swings back

    std::optional<Vec2> gaze;  // a point that it looks at

    const FipOptions& options() const { return now_; }
    Vec2 head() const;
    Vec2 place(Vec2 in_figure) const;

private:
    // One step each, in this order.
    void feel(const FipOptions& now, double dt);
    void turn(double dt);
    void hold(double dt);
    void settle(double dt);
    void look(double dt);
    void carry_tail(double dt);
    void set_face(double dt);

    double wanted_facing() const;
    bool walks() const { return now_.pose == FipPose::walk || now_.pose == FipPose::skulk; }
    Trait trait() const { return now_.m.trait; }

    FipOptions now_;
    const FipMotion* motion_ = nullptr;
    std::unique_ptr<FipSkin> skin_, next_skin_;  // the next look is shown once it is painted

    double clock_ = 0, since_ = 0;   // since it began, and since its pose did
    Vec2 way_, push_;                // how fast it goes, and how that changes, in its own units
    double stride_ = 0, pace_ = 0;
    bool bounds_ = false;

    double facing_ = 1;              // 1 to the right, 0 toward us, −1 to the left
    double front_ = 0, stays_ = 0;   // how far it shows us its front; the same, but for one that only turns through it
    double head_facing_ = 1;

    Stance side_, fronted_;
    Player player_;
    Pose bones_ = {};                // in the figure

    TailChain tail_;
    Spring nod_x_, nod_y_, lean_, squash_;
    Spring slide_x_, slide_y_, head_tilt_;  // of the features in its face, and of all of it
    Spring near_ear_, far_ear_;
    FipEars ears_ = FipEars::upright;
    double belly_up_ = 0;

    double blink_at_ = 2, ear_at_ = 1, swish_at_ = 2.3, glance_at_ = 3;
    double swish_since_ = -1;
    Vec2 glance_;
    FipHead head_;
};

}  // namespace tuft
