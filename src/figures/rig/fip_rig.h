// The jointed, animated Fip. It changes smoothly between poses, turns, walks, and moves a little even at rest.
// FipFigure (figures/fip_figure.h) explains how to use it.
//
// "Facing" is 1 if the Fip faces right, 0 if it faces the viewer, and −1 if it faces left. The figure is always
// computed as if it faced right. If it faces left, it is mirrored when it is drawn. Its own units are those of
// FipOptions at scale 1.
#pragma once
#include <memory>
#include <optional>

#include "figures/rig/fip_face.h"
#include "figures/rig/fip_skin.h"
#include "figures/rig/tail.h"

namespace tuft {

class FipRig {
public:
    void update(const FipOptions& options, double dt);
    void draw(Ctx& c);
    // Draws the paws of a peeking Fip, which hang over an edge.
    void draw_paws(Ctx& c);
    // Squashes the Fip, which then springs back. `amount` goes from −1 (stretched tall) to 1 (squashed flat).
    void squash(double amount) { squash_ = {amount, 0}; }

    std::optional<Vec2> gaze;  // a point that the Fip looks at, in the units of FipOptions::x and y

    // Returns the options of the last update, with invalid numbers replaced.
    const FipOptions& options() const { return options_; }
    // Returns the centre of the head, in the units of FipOptions::x and y.
    Vec2 head() const;
    double facing() const { return facing_; }
    // Returns whether the Fip was last drawn with this look.
    bool has_look(const FipLook& look) const { return skin_ && fip_look_key(skin_->look) == fip_look_key(look); }

private:
    // The steps of update(), in order.
    void update_velocity(const FipOptions& next, double dt);
    void set_options(const FipOptions& next, double dt);
    void turn(double dt);
    void update_stances(double dt);
    void move_bones(double dt);
    void move_tail(double dt);

    double pose_progress() const;
    Stance stride(double dt);
    BodyPose with_body_sway(BodyPose local, double dt);
    Curve tail_curve() const;
    double tail_sway();
    FipTail tail_mode() const { return options_.tail != FipTail::by_pose ? options_.tail : motion_->tail; }
    FipFace::Body body() const;

    bool is_walking() const { return options_.pose == FipPose::walk || options_.pose == FipPose::skulk; }
    const Stance& visible_stance() const { return front_share_ > 0.5 ? front_stance_ : side_stance_; }
    // Returns 1 if the figure is drawn facing right, −1 if it is mirrored. Multiply x coordinates and angles by this.
    double mirror_sign() const { return facing_ < 0 ? -1 : 1; }
    // Returns where the Fip will face at the end of its turn.
    double target_facing() const;

    void draw_shadow(Ctx& c) const;

    FipOptions options_;
    const FipMotion* motion_ = nullptr;      // how the current pose moves; null before the first update
    double clock_ = 0, pose_seconds_ = 0;    // seconds since the first update, and since the pose last changed
    Vec2 velocity_;                          // how fast the caller moves the Fip, in the figure's own units a second
    Vec2 acceleration_;                      // how quickly velocity_ changes, in the figure's own units a second²

    double facing_ = 1;
    double front_share_ = 0;                 // from which side the Fip is seen: 0 from the side, 1 from the front
    // How far the tail has moved to its place in the front view, 0 to 1. If the Fip turns to face the viewer, this
    // follows front_share_. If the Fip turns from left to right or back, this stays 0, and the tail only gets narrower
    // during the turn.
    double tail_front_share_ = 0;
    double belly_up_ = 0;                    // how far the Fip has rolled onto its back, 0 to 1

    Stance side_stance_, front_stance_;      // the bones of the current pose, seen from the side and from the front
    PoseBlender blender_;
    BodyPose bones_ = {};                    // current positions of the bones, as a figure pose (see skeleton.h)
    struct Gait {
        double speed = 0;                    // smoothed speed of the Fip, in units a second
        double progress = 0;                 // number of strides so far
        bool gallops = false;
    } gait_;

    FipFace face_;
    TailChain tail_;
    double next_swish_ = 2.3;                // value of clock_ at which the tail may swish next
    double swish_start_ = -10;               // value of clock_ at which the last swish began
    // Offsets of head and chest, which lag behind when the body accelerates.
    StableSpring head_offset_x_, head_offset_y_, chest_angle_;
    StableSpring squash_;

    std::unique_ptr<FipSkin> skin_;          // null before the first drawing
};

}  // namespace tuft
