// What a jointed Fip is painted with: one look's fur, marked and ready to be laid over its bones.
#pragma once
#include <unordered_map>

#include "figures/internal/coat.h"
#include "figures/rig/fip_face.h"
#include "figures/rig/soft_part.h"

namespace tuft {

// All that a frame of it depends on besides its look.
struct FipFrame {
    BodyPose bones;              // in the figure
    double front_share = 0;      // how far it shows us its front: 0 from the side, 1 from the front
    double belly_up = 0;         // 0 to 1, on its way to lie on its back
    std::span<const Vec2> tail;  // its joints, from the root on
    double tail_thickness = 1;
    bool tail_wrapped = false;   // the tail lies around the front
    bool paw_over_head = false;  // the near forepaw is in front of its head

    const FipFace& face;
    bool looks_back = false;      // it looks over its shoulder
};

class FipSkin {
public:
    // `fine`: how many pixels a unit will have.
    FipSkin(Ctx& c, const FipLook& look, double fine);
    const FipLook look;
    bool fits(double fine) const { return fine < 1.5 * fine_ && fine > 0.45 * fine_; }

    void draw(Ctx& c, const FipFrame& s);

private:
    void draw_trunk(Ctx& c, const FipFrame& s);
    std::optional<Bend> neck(const FipFrame& s, double larger = 1) const;
    void draw_thigh(Ctx& c, const FipFrame& s, const BonePose& bone, bool far);
    void draw_leg(Ctx& c, const FipFrame& s, const BonePose& top, const BonePose& paw, bool far, bool paw_only = false);
    void draw_tail(Ctx& c, const FipFrame& s);
    void draw_face(Ctx& c, const FipFrame& s);

    const Coat coat_;
    const double fine_;
    SoftPart trunk_, neck_, thigh_, leg_;
    Picture front_low_, front_up_;  // the trunk's marks from the front, standing or lying, and seated
    struct Head {
        Picture ears, skull;
        Vec2 slide;    // how far its features are moved,
        Picture seen;  // and the skull with them there, once they rest
    };
    std::unordered_map<uint64_t, Head> heads_;
};

}  // namespace tuft
