// The parts of a photo of the den: the frame around it, the stamps on it, and the Fip's pose. rules/daily/photo_kit.h
// lists all frames, stamps and poses with the same ids, and says how the player earns them.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "art/shading.h"
#include "rules/fip_options.h"

namespace tuft::den {

struct Stamp {
    std::string_view id;
    Vec2 at;                                  // the stamp's middle, in the den's world
    double scale = 1;                         // at 1, a stamp is about 30 units wide
    bool operator==(const Stamp&) const = default;
};

// A photo that the player arranges.
struct Photo {
    std::string_view frame = "plain";         // empty for no frame
    std::string_view pose = {};               // the pose that the player has chosen for the Fip; empty for none
    std::string_view selected_stamp = {};     // the stamp that the next tap adds to the picture; empty for none
    std::vector<Stamp> stamps = {};           // the stamps on the picture, the oldest first
    bool operator==(const Photo&) const = default;
};

// Draws a frame over the edges of a picture, whose top left corner is at (0, 0). The caption appears below the picture.
// `t` is the time in seconds, for frames with moving parts. Draws nothing if there is no frame with this id.
void draw_photo_frame(Ctx& c, std::string_view id, Vec2 size, const std::string& caption, double t);
void draw_stamp(Ctx& c, const Stamp& stamp);
// Gives the Fip the pose with this id. If there is no such pose, the Fip sits.
void set_photo_pose(FipOptions& fip, std::string_view id);

// These functions draw the small pictures of all frames, stamps and poses from which the player chooses.
void draw_frame_chip(Ctx& c, std::string_view id, const Rect& box);
void draw_stamp_chip(Ctx& c, std::string_view id, const Rect& box);
void draw_pose_chip(Ctx& c, std::string_view id, const Rect& box, const FipLook& fip);

}  // namespace tuft::den
