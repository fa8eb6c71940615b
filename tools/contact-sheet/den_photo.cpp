// Pictures of the den's photo mode, for comparing it before and after a change: a photo in each frame, and below them
// the buttons for frames, stamps and poses.
#include "art/light.h"
#include "den/art/photo.h"
#include "den/art/room.h"
#include "example_save.h"
#include "figures/fip.h"
#include "rules/daily/photo_kit.h"
#include "sheet.h"

namespace tuft {
namespace {

using namespace den;

constexpr Vec2 PHOTO_SIZE{508, 711};

// How the photos are arranged on the sheet.
constexpr int COLUMNS = 4, ROWS = 2;
constexpr double PHOTO_SCALE = 0.5, COLUMN_WIDTH = 264, ROW_HEIGHT = 366;

// Draws a Fip that sits in an empty room.
void draw_scene(Ctx& c) {
    constexpr double WALL_FOOT_Y = 420;
    constexpr int FIRST_WALLPAPER = 0;
    draw_wallpaper(c, FIRST_WALLPAPER, {0, 0, PHOTO_SIZE.x, WALL_FOOT_Y});
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, PHOTO_SIZE.y, {{0, "#E7B497"}, {1, "#D99F80"}});
    c.fillRect(0, WALL_FOOT_Y, PHOTO_SIZE.x, PHOTO_SIZE.y);
    draw_fip(c, {.look = example_save().fip_look(), .x = 254, .y = 520, .scale = 2.6, .pose = FipPose::front});
}

void draw_photos(Ctx& c, const daily::PhotoKit& kit) {
    for (int i = 0; const auto& frame : kit.frames) {
        const auto kept = c.scoped_save();
        const int column = i % COLUMNS, row = i / COLUMNS;
        c.translate(10 + column * COLUMN_WIDTH, 10 + row * ROW_HEIGHT);
        c.scale(PHOTO_SCALE);
        c.scissor({0, 0, PHOTO_SIZE.x, PHOTO_SIZE.y});
        draw_scene(c);
        draw_photo_frame(c, frame.id, PHOTO_SIZE, "Biscuit's den · Saturday 3 February", 0.4);
        i++;
    }
}

void draw_buttons(Ctx& c, const daily::PhotoKit& kit) {
    constexpr double SIZE = 44, SPACING = 47;
    double next_x = 10;
    const auto next_box = [&] {
        const Rect box{next_x, ROWS * ROW_HEIGHT + 20, SIZE, SIZE};
        next_x += SPACING;
        return box;
    };
    for (const auto& frame : kit.frames) draw_frame_chip(c, frame.id, next_box());
    for (const auto& stamp : kit.stamps) draw_stamp_chip(c, stamp.id, next_box());
    for (const auto& pose : kit.poses) draw_pose_chip(c, pose.id, next_box(), FipLook{});
}

const Sheet PHOTOS{"photo-frames", COLUMNS * COLUMN_WIDTH + 10, ROWS * ROW_HEIGHT + 96, [](Ctx& c) {
    const daily::PhotoKit kit = daily::photo_kit(example_save());
    draw_photos(c, kit);
    draw_buttons(c, kit);
}};

}  // namespace
}  // namespace tuft
