// A contact sheet of photo mode: all frames around a picture, and the small pictures of frames, stamps and poses.
#include "art/light.h"
#include "den/art/photo.h"
#include "den/art/room.h"
#include "figures/fip.h"
#include "rules/daily/photo_kit.h"
#include "sheet.h"

namespace tuft {
namespace {

using namespace den;

constexpr Vec2 PHOTO_SIZE{508, 711};

const Sheet FRAMES{"photo-frames", 4 * 264 + 10, 2 * 366 + 96, [](Ctx& c) {
    const daily::PhotoKit kit = daily::photo_kit(new_save(1.8e12, 7));
    int i = 0;
    for (const auto& frame : kit.frames) {
        const auto kept = c.scoped_save();
        c.translate(10 + i % 4 * 264., 10 + i / 4 * 366.);
        i++;
        c.scale(0.5);
        c.scissor({0, 0, PHOTO_SIZE.x, PHOTO_SIZE.y});
        // a room with a Fip
        draw_wallpaper(c, 0, {0, 0, PHOTO_SIZE.x, 420}, false);
        c.fillStyle = vertical_gradient(420, PHOTO_SIZE.y, {{0, "#E7B497"}, {1, "#D99F80"}});
        c.fillRect(0, 420, PHOTO_SIZE.x, PHOTO_SIZE.y);
        draw_fip(c, {.look = new_save(1.8e12, 7).fip_look(), .x = 254, .y = 520, .scale = 2.6, .pose = FipPose::front});
        draw_photo_frame(c, frame.id, PHOTO_SIZE, "Biscuit's den · Saturday 3 February", 0.4);
    }
    Rect box{10, 2 * 366 + 20, 44, 44};
    const auto next_box = [&] {
        const Rect current = box;
        box.x += 47;
        return current;
    };
    for (const auto& frame : kit.frames) draw_frame_chip(c, frame.id, next_box());
    for (const auto& stamp : kit.stamps) draw_stamp_chip(c, stamp.id, next_box());
    for (const auto& pose : kit.poses) draw_pose_chip(c, pose.id, next_box(), FipLook{});
}};

}  // namespace
}  // namespace tuft
