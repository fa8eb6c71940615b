// Draws the jointed Fip. The fur and the markings of its look are prepared once. In every frame, they are bent to fit
// the current positions of the bones.
#pragma once
#include <unordered_map>

#include "figures/internal/coat.h"
#include "figures/rig/fip_face.h"
#include "figures/rig/soft_part.h"

namespace tuft {

// Everything that can change from frame to frame. The Fip's look can't: for another look, make another FipSkin.
struct FipFrame {
    BodyPose bones;              // positions of the bones, as a figure pose (see skeleton.h)
    double front_share = 0;      // from which side the Fip is seen: 0 from the side, 1 from the front
    double belly_up = 0;         // how far the Fip has rolled onto its back, 0 to 1
    std::span<const Vec2> tail;  // the joints of the tail, from the root to the tip; empty for no tail
    double tail_thickness = 1;   // factor for the width of the tail
    bool tail_wrapped = false;   // whether the tail lies around the front of the body
    bool paw_over_head = false;  // whether the near forepaw (from the front: both) is drawn in front of the head

    const FipFace& face;
    bool looks_back = false;     // whether the Fip looks over its shoulder; the head is then mirrored
};

class FipSkin {
public:
    // pixels_per_unit is the size at which the Fip will be drawn. The larger the Fip is, the more finely its curves are
    // divided.
    FipSkin(Ctx& c, const FipLook& look, double pixels_per_unit);
    const FipLook look;

    // Returns whether the curves are fine enough for this size, but not needlessly fine.
    bool fits(double pixels_per_unit) const {
        return pixels_per_unit < 1.5 * pixels_per_unit_ && pixels_per_unit > 0.45 * pixels_per_unit_;
    }
    void draw(Ctx& c, const FipFrame& frame);

private:
    struct Leg {
        const BonePose &top, &paw;
        bool is_far = false;
        bool paw_only = false;  // whether to leave out the upper part of the leg
    };
    // Recorded drawings of the head with one expression.
    struct HeadPictures {
        Picture ears, skull;
        Vec2 feature_offset;        // offset of eyes, nose and mouth in the last frame
        Picture skull_with_offset;  // the skull with its features at that offset; empty while the offset is changing
    };

    void draw_body(Ctx& c, const FipFrame& frame);
    void draw_trunk(Ctx& c, const FipFrame& frame);
    void draw_trunk_from_side(Ctx& c, const FipFrame& frame);
    std::optional<Bend> neck_bend(const FipFrame& frame, double width_scale = 1) const;
    void draw_thigh(Ctx& c, const FipFrame& frame, const BonePose& bone, bool is_far);
    void draw_leg(Ctx& c, const FipFrame& frame, const Leg& leg);
    void draw_tail(Ctx& c, const FipFrame& frame);
    void draw_tail_marks(Ctx& c, const Sides& sides, int pieces_per_joint);
    void draw_shirt(Ctx& c, const FipFrame& frame);

    void draw_head(Ctx& c, const FipFrame& frame);
    HeadPictures& pictures_of(Ctx& c, const FipHead& head);
    void draw_face(Ctx& c, const FipFace& face, HeadPictures& pictures);

    const Coat coat_;
    const double pixels_per_unit_;
    SoftPart trunk_, neck_, thigh_, leg_;
    // The markings of the trunk, as seen from the front: `level` for a Fip that stands or lies, `upright` for one that
    // sits.
    Picture front_marks_level_, front_marks_upright_;
    std::unordered_map<uint64_t, HeadPictures> heads_;  // recorded heads, by the key of their expression
};

}  // namespace tuft
