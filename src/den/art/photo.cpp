/*
 * Draws the stickers for photos, poses the Fip, and paints the small pictures to choose from. An
 * id is looked up in a constant table: an unknown stamp draws nothing, while an unknown pose falls
 * back on the first entry. For a stamp, draw_stamp moves and scales the context, then lays down
 * the shadow and white edge before the art itself, all in the stamp's own units around (0, 0). The
 * chips go through draw_stamp, set_photo_pose and draw_photo_frame, so a change to one of those
 * also shows in them.
 */
#include "den/art/photo.h"

#include <algorithm>

#include "art/props.h"
#include "art/sky.h"
#include "art/toys.h"
#include "figures/fip.h"
#include "figures/fip_thumbnail.h"

namespace tuft::den {

namespace {

// ---- stamps
// Each stamp is drawn around (0, 0). The functions named `…_path` build its outline, for the white edge of the sticker.

void heart_path(Ctx& c) {
    c.moveTo(0, -7);
    c.bezierCurveTo(4, -17, 19, -14, 15.5, -2);
    c.bezierCurveTo(13.5, 4.5, 5, 9, 0, 14);
    c.bezierCurveTo(-5, 9, -13.5, 4.5, -15.5, -2);
    c.bezierCurveTo(-19, -14, -4, -17, 0, -7);
    c.closePath();
}
void heart(Ctx& c) {
    cel(c, heart_path, "#F08E93", -14, 14);
    fill_oval(c, "rgba(255,255,255,.65)", {-8.6, -6.5}, 3.4, 2.1, -0.6);
}

// Shared by paw_path and paw, so that the white edge follows the toes when they are moved.
constexpr Vec2 TOES[] = {{-11, -3}, {-4.4, -10}, {4.4, -10}, {11, -3}};
void pad_path(Ctx& c) {
    c.moveTo(0, -2.5);
    c.bezierCurveTo(6, -2.5, 11, 6, 8.6, 10.4);
    c.bezierCurveTo(6.6, 13.6, 3, 11, 0, 11);
    c.bezierCurveTo(-3, 11, -6.6, 13.6, -8.6, 10.4);
    c.bezierCurveTo(-11, 6, -6, -2.5, 0, -2.5);
    c.closePath();
}
void paw_path(Ctx& c) {
    pad_path(c);
    for (const Vec2 toe : TOES) {
        // Starts a new subpath at the ellipse's first point, (x + 4, y). Without it, a line would
        // join the toe to the shape before it.
        c.moveTo(toe.x + 4, toe.y);
        c.ellipse(toe.x, toe.y, 4, 5, 0, 0, TAU);
    }
}
void paw(Ctx& c) {
    cel(c, pad_path, PALETTE.lilac_deep, -3, 12);
    for (const Vec2 toe : TOES) cel_oval(c, toe, 3.8, 4.8, PALETTE.lilac_deep, 1.5, 0.03 * toe.x);
    fill_oval(c, "rgba(255,255,255,.4)", {-3, 2}, 2.4, 1.5, -0.5);
}

void star_path(Ctx& c) {
    for (int i = 0; i < 10; i++) {
        // Ten corners, 36° apart, alternate between the tips and the notches, starting straight
        // up. The centre is at y = 1, so the top tip is at 1 − 16 = −15 and the lowest tips are at
        // 1 + 16 · sin 54° ≈ 14, the range that star() passes to cel.
        const double angle = i * PI / 5 - PI / 2, radius = i % 2 ? 8.6 : 16;
        c.lineTo(radius * std::cos(angle), 1 + radius * std::sin(angle));
    }
    c.closePath();
}
void star_face(Ctx& c) {
    for (const double x : {-3.6, 3.6}) fill_oval(c, INK, {x, 0}, 1.3, 1.8);
    line(c, INK, 1.3, {{-2, 3.8}, {0, 5.8}, {2, 3.8}});
    for (const double x : {-6.6, 6.6}) fill_oval(c, "rgba(229,138,140,.6)", {x, 3}, 1.8, 1.1);
}

void star(Ctx& c) {
    cel(c, star_path, PALETTE.butter, -15, 14);
    star_face(c);
}

void fish_path(Ctx& c) {
    c.moveTo(-17, 0);
    c.bezierCurveTo(-12, -10, 1, -12, 8, -2.4);
    c.bezierCurveTo(11, -7, 15, -9, 18, -8.4);
    c.quadraticCurveTo(15, 0, 18, 8.4);
    c.bezierCurveTo(15, 9, 11, 7, 8, 2.4);
    c.bezierCurveTo(1, 12, -12, 10, -17, 0);
    c.closePath();
}
void fish_face(Ctx& c) {
    fill_disc(c, INK, {-10.4, -2}, 1.7);
    fill_disc(c, "#FFFFFF", {-10.9, -2.6}, 0.6);
    line(c, INK, 1.2, {{-14, 2.6}, {-12.4, 3.6}, {-10.6, 3}});
}

void fish(Ctx& c) {
    cel(c, fish_path, "#F7A58A", -10, 10, 1.7, [](Ctx& c) {
        for (const double x : {-2.0, 3.0}) line(c, "rgba(255,246,236,.75)", 2, {{x, -9}, {x + 4, 0}, {x, 9}});
    });
    fish_face(c);
}

void flower_path(Ctx& c) {
    for (int i = 0; i < 6; i++) {
        // The circles reach 9 + 6.4 = 15.4 units out, one more than the petals in flower(). They
        // leave a small hole around (0, 0), which the yellow middle of radius 6 covers.
        const Vec2 at{9 * std::cos(i * TAU / 6), 9 * std::sin(i * TAU / 6)};
        c.moveTo(at.x + 6.4, at.y);
        c.arc(at.x, at.y, 6.4, 0, TAU);
    }
}
void flower_face(Ctx& c) {
    for (const double x : {-2.0, 2.0}) fill_disc(c, INK, {x, -0.8}, 0.9);
    line(c, INK, 1, {{-1.6, 1.6}, {0, 3}, {1.6, 1.6}});
}

void flower(Ctx& c) {
    for (int i = 0; i < 6; i++) {
        const Vec2 petal{8.6 * std::cos(i * TAU / 6), 8.6 * std::sin(i * TAU / 6)};
        cel_disc(c, petal, 5.8, "#F7C9D6", 1.5);
    }
    cel_disc(c, {0, 0}, 6, PALETTE.butter, 1.5);
    flower_face(c);
}

void bird_path(Ctx& c) {
    c.moveTo(13, 0);
    c.ellipse(0, 0, 13, 11, 0, 0, TAU);
    polyline_path(c, {{-8, -3}, {-21, -8}, {-19, 3}, {-8, 6}});
    c.closePath();
    polyline_path(c, {{11, -4}, {18, -1}, {11, 2}});
    c.closePath();
}
void little_bird(Ctx& c) {
    // bird_path is already in the units of the stamp, so this scale must apply only after the
    // white edge has been drawn.
    c.scale(1.7);
    bird(c, {0, 0}, BirdPose::stands, 1, BLUE_TIT);
}

// Calls `draw_letter` for each letter of "Zzz", with its text and its middle.
void for_zzz_letters(Ctx& c, FunctionRef<void(std::string_view text, Vec2 at)> draw_letter) {
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.lineJoin = Join::round;
    struct Letter { std::string_view text; int size; Vec2 at; };
    for (const auto& [text, size, at] : {Letter{"Z", 24, {-8, 3}}, {"z", 20, {5.5, -1}}, {"z", 15, {14.5, -8}}}) {
        c.font = Font(size, 700);
        draw_letter(text, at);
    }
}
void zzz(Ctx& c) {
    // Two passes: all white edges come first, so that the edge of one letter can't cover the fill
    // of its neighbour.
    for_zzz_letters(c, [&](std::string_view text, Vec2 at) {
        c.strokeStyle = "#FFFFFF";
        c.lineWidth = 6;
        c.strokeText(text, at.x, at.y);
    });
    for_zzz_letters(c, [&](std::string_view text, Vec2 at) {
        c.fillStyle = PALETTE.plum_light;
        c.fillText(text, at.x, at.y);
    });
}

void blue_sock(Ctx& c) { sock(c, PALETTE.sky); }

constexpr double STAMP_SCALE = 0.75;  // factor from the units of the functions above to those of the den

struct StampArt {
    std::string_view id;
    void (*outline)(Ctx&);  // adds the outline to the path; nullptr if `paint` also draws the white edge
    void (*paint)(Ctx&);
};
constexpr StampArt STAMPS[] = {
    {"heart", heart_path, heart},
    {"paw", paw_path, paw},
    {"star", star_path, star},
    {"fish", fish_path, fish},
    {"flower", flower_path, flower},
    {"bird", bird_path, little_bird},
    {"zzz", nullptr, zzz},
    {"sock", sock_path, blue_sock},
};

// ---- poses

struct PhotoPose {
    std::string_view id;
    FipPose pose;
    std::optional<double> progress = {};  // for an animated pose: the value of FipOptions::pose_progress to show
    bool happy = false;
};
// The sitting pose must stay first, because set_photo_pose uses POSES[0] for an unknown id.
constexpr PhotoPose POSES[] = {
    {.id = "sit", .pose = FipPose::sit},
    {.id = "loaf", .pose = FipPose::loaf, .happy = true},
    {.id = "sleep", .pose = FipPose::curl},
    {.id = "stretch", .pose = FipPose::stretch, .progress = 0.75},
    {.id = "front", .pose = FipPose::front, .happy = true},
    {.id = "roll", .pose = FipPose::roll, .progress = 0.5},
};

// Draws the white edge of a sticker, and its shadow on the picture.
void draw_sticker_edge(Ctx& c, void (*outline)(Ctx&)) {
    c.strokeStyle = shadow_colour(0.16);
    // Also applies to the white stroke below. Half of the line lies outside the outline, so the
    // edge is 3 units wide there.
    c.lineWidth = 6;
    c.translate(0.6, 1.6);
    c.beginPath();
    outline(c);
    c.stroke();
    c.translate(-0.6, -1.6);
    c.strokeStyle = c.fillStyle = "#FFFFFF";
    // The outline is built again because points take the transform in force when they are added;
    // the old path would still be shifted like the shadow.
    c.beginPath();
    outline(c);
    c.fill();
    c.stroke();
}

}  // namespace

void draw_stamp(Ctx& c, const Stamp& stamp) {
    const auto art = std::ranges::find(STAMPS, stamp.id, &StampArt::id);
    if (art == std::end(STAMPS)) return;
    const auto kept = c.scoped_save();
    c.translate(stamp.at.x, stamp.at.y);
    c.scale(STAMP_SCALE * stamp.scale);
    // The key holds only the id, since position and scale are applied outside. Anything else that
    // changes the look of a stamp would have to join the key.
    draw_cached(c, hash_of("stamp", stamp.id), [&] {
        c.lineJoin = Join::round;
        if (art->outline) draw_sticker_edge(c, art->outline);
        art->paint(c);
    });
}

void set_photo_pose(FipOptions& fip, std::string_view id) {
    const auto found = std::ranges::find(POSES, id, &PhotoPose::id);
    const PhotoPose& pose = found == std::end(POSES) ? POSES[0] : *found;
    fip.pose = pose.pose;
    fip.pose_progress = pose.progress;
    fip.eyes = FipEyes::by_pose;
    fip.turn = 0;
    // A pose can make the Fip happy, but never takes away happiness that the caller has set.
    fip.happy = fip.happy || pose.happy;
}

// ---- small pictures

void draw_frame_chip(Ctx& c, std::string_view id, const Rect& box) {
    // The frame is drawn around a picture of this size, and then scaled down. Around a larger picture, its ornaments
    // would be too small to tell apart.
    constexpr Vec2 PICTURE_SIZE{200, 200};
    const auto kept = c.scoped_save();
    c.translate(box.x, box.y);
    // Width and height scale separately, so a box that isn't square stretches the frame. Because
    // the frame is always asked for at PICTURE_SIZE, its cache key is the same for every size of
    // box.
    c.scale(box.w / PICTURE_SIZE.x, box.h / PICTURE_SIZE.y);
    fill_box(c, "#CFE9F7", {0, 0, PICTURE_SIZE.x, PICTURE_SIZE.y}, 0);
    draw_photo_frame(c, id, PICTURE_SIZE, "", 0);
}

void draw_stamp_chip(Ctx& c, std::string_view id, const Rect& box) {
    // Fits 42 stamp units into the shorter side, and divides by STAMP_SCALE because draw_stamp
    // multiplies by it. A box of 84 × 63 gives 63 / 42 / 0.75 = 2, which draw_stamp turns into
    // 1.5, and 42 · 1.5 = 63.
    const double scale = std::min(box.w, box.h) / 42 / STAMP_SCALE;
    draw_stamp(c, {.id = id, .at = box.centre(), .scale = scale});
}

void draw_pose_chip(Ctx& c, std::string_view id, const Rect& box, const FipLook& fip) {
    // Based on the seated height whatever the pose, so the scale doesn't jump from chip to chip.
    // With a seated height of 96, a box 50 high gives 0.5.
    const double scale = box.h / (seated_fip_height(fip) + 4);
    FipOptions options{.look = fip, .x = box.centre().x, .y = box.bottom() - 4, .scale = scale};
    set_photo_pose(options, id);
    // Needs the pose that set_photo_pose has just stored. The curled Fip has its own function,
    // which gets only the place, look and scale from here, and is drawn 15% larger.
    if (options.pose == FipPose::curl) draw_curled_fip(c, options.x, options.y - 2, fip, 0, 1, options.scale * 1.15);
    else draw_fip(c, options);
}

}  // namespace tuft::den
