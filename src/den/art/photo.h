// A photo of the den: the frame around it, the stamps on it, and how the Fip sits for it. What there is to choose from, and what it takes,
// is in rules/daily/photo_kit.h; the same ids name the art here.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "art/shading.h"
#include "rules/fip_options.h"

namespace tuft::den {

struct Stamp {
    std::string_view id;
    Vec2 at;                           // in the den's world
    double scale = 1;                  // at 1 about 30 units wide
    bool operator==(const Stamp&) const = default;
};

// What the player makes of a photo. An empty id: none.
struct Photo {
    std::string_view frame = "plain";
    std::string_view pose = {};            // the Fip's; none: it does as it likes
    std::string_view selected_stamp = {};  // the next tap sticks one of these
    std::vector<Stamp> stamps = {};        // the oldest first
    bool operator==(const Photo&) const = default;
};

// The frame covers the edges of a picture of this size. `t` in seconds: clouds drift, birds peck.
void draw_photo_frame(Ctx& c, std::string_view id, Vec2 size, const std::string& caption, double t);
void draw_stamp(Ctx& c, const Stamp& stamp);
// Changes how the Fip shows into how it sits for a photo.
void set_photo_pose(FipOptions& fip, std::string_view id);

// What can be chosen, small.
void draw_frame_chip(Ctx& c, std::string_view id, const Rect& box);
void draw_stamp_chip(Ctx& c, std::string_view id, const Rect& box);
void draw_pose_chip(Ctx& c, std::string_view id, const Rect& box, const FipLook& fip);

}  // namespace tuft::den
