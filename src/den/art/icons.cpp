#include "den/art/icons.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include "art/sky.h"
#include "den/art/item.h"
#include "den/art/room.h"
#include "den/art/shapes.h"
#include "figures/fip.h"
#include "figures/fip_thumbnail.h"
#include "rules/daily/garden.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

// Scales a picture of w × h units so that it fits into the box, and centres it there. `paint` draws the picture.
template <class Paint>
static void draw_fitted(Ctx& c, const Rect& box, double w, double h, Paint&& paint) {
    const auto kept = c.scoped_save();
    c.scissor(box);
    const double scale = std::min(box.w / w, box.h / h);
    c.translate(box.centre().x - scale * w / 2, box.centre().y - scale * h / 2);
    c.scale(scale);
    paint();
}

// ---- things

// Draws the Fip as it sits or sleeps on a thing. The Fip's seat is at (0, 0).
static void draw_sitter(Ctx& c, ThingId id, const FipLook& fip) {
    constexpr double SLEEPING_SCALE = 1.025, SITTING_SCALE = 0.82;  // the Fip's sizes in the den
    if (id->use->kind == Use::Kind::sleep) {
        draw_curled_fip(c, 0, 0, fip, 0, 1, SLEEPING_SCALE);
        return;
    }
    const FipPose pose = id->use->kind == Use::Kind::perch ? FipPose::loaf : FipPose::sit;
    draw_fip(c, {.look = fip, .scale = SITTING_SCALE, .pose = pose});
}

static void draw_thing(Ctx& c, ThingId id, const SceneContext& context, bool with_fip) {
    DrawState state{.context = context, .in_use = with_fip, .is_icon = true};
    if (with_fip) state.sitter = [&](Ctx& c) { draw_sitter(c, id, context.save.fip_look()); };
    draw_single_thing(c, id, box_of({.id = id}), state);
}

static Rect measure_thing(ThingId id, const SceneContext& context, bool with_fip) {
    Ctx unused;
    unused.begin(1);
    const Rect bounds = unused.record([&](Ctx& c) { draw_thing(c, id, context, with_fip); }).bounds();
    unused.end();
    return bounds;
}

// Returns the bounding box of a thing's picture.
static Rect thing_bounds(ThingId id, const SceneContext& context, bool with_fip) {
    // The plants in the window box grow, so the box is measured again each time.
    if (id == "window_box") return measure_thing(id, context, with_fip);
    // Any other thing is measured only once. But with the Fip on it, the thing is measured again whenever the look of
    // the Fip has changed, because a party hat is higher than the ears.
    struct Measured {
        uint64_t look_key = 0;  // 0 if the thing hasn't been measured yet
        Rect bounds;
    };
    static std::array<Measured, 2 * DEN_CATALOGUE.size()> cache;
    Measured& measured = cache[2 * id.index() + with_fip];
    const uint64_t look_key = with_fip ? fip_look_key(context.save.fip_look()) : 1;
    if (measured.look_key != look_key) {
        measured.look_key = look_key;
        measured.bounds = measure_thing(id, context, with_fip);
    }
    return measured.bounds;
}

// Draws a thing in the middle of the box. It is as large as possible, but at most `max_scale` times as large as in the
// den.
static void draw_fitted_thing(Ctx& c, ThingId id, const Rect& box, const SceneContext& context, bool with_fip,
                              double max_scale) {
    constexpr double PADDING = 2;
    const Rect bounds = thing_bounds(id, context, with_fip);
    if (bounds.w <= 0 || bounds.h <= 0) return;
    const auto kept = c.scoped_save();
    const double w = box.w - 2 * PADDING, h = box.h - 2 * PADDING;
    const double scale = std::min({w / bounds.w, h / bounds.h, max_scale});
    c.translate(box.centre().x, box.centre().y);
    c.scale(scale);
    c.translate(-bounds.centre().x, -bounds.centre().y);
    draw_thing(c, id, context, with_fip);
}

void draw_thing_icon(Ctx& c, ThingId id, const Rect& box, const SceneContext& context) {
    draw_fitted_thing(c, id, box, context, false, 1.6);
}

// ---- swatches

void draw_wall_swatch(Ctx& c, int look, const Rect& box) {
    const auto kept = c.scoped_save();
    c.scissor(box);
    draw_wallpaper(c, look, {box.x - 8, box.y - 10, box.w + 16, box.h + 22}, DenRenderOptions::chosen().plain);
    // the skirting board
    c.fillStyle = PALETTE.cream;
    c.fillRect(box.x, box.bottom() - 8, box.w, 8);
    c.fillStyle = shadow_colour(0.18);
    c.fillRect(box.x, box.bottom() - 8, box.w, 1.5);
}

void draw_floor_swatch(Ctx& c, int look, const Rect& box) {
    const auto kept = c.scoped_save();
    c.scissor(box);
    draw_floor(c, look, {box.x, box.y, box.w, 1.05 * box.h}, 3, 0, DenRenderOptions::chosen().plain);
    c.fillStyle = vertical_gradient(box.y, box.y + 0.3 * box.h, {{0, shadow_colour(0.14)}, {1, shadow_colour(0)}});
    c.fillRect(box.x, box.y, box.w, box.h);
}

// ---- stickers that show the Fip asleep in the house, or on the floor of the den
// Each function draws a picture that is 104 units wide and high. (0, 0) is near its middle.

static constexpr Colour WOOD = "#D79A6A";

// Draws a box with round corners. `x` is the middle of the box, and `y` its upper edge.
static void rounded_box(Ctx& c, double w, double h, Colour colour, double y, double x = 0, double corner_radius = 8) {
    cel_box(c, {x - w / 2, y, w, h}, corner_radius, colour, 1.8);
}

static void sleeper(Ctx& c, const FipLook& fip, Vec2 at, double scale = 0.95) {
    draw_curled_fip(c, at.x, at.y, fip, 0, 1, scale);
}

static void sofa(Ctx& c, const FipLook& fip) {
    soft_shadow(c, 0, 30, 48, 6);
    for (const double leg_x : {-30.0, 30.0}) rounded_box(c, 6, 10, WOOD, 22, leg_x, 2);
    rounded_box(c, 84, 36, PALETTE.rose_deep, -24, 0, 12);  // backrest
    rounded_box(c, 76, 16, PALETTE.rose, 8);                // seat
    for (const double armrest_x : {-40.0, 40.0}) rounded_box(c, 15, 32, PALETTE.rose_deep, -7, armrest_x, 7);
    sleeper(c, fip, {0, 12});
}

// Draws a basket with the Fip in it. `contents` draws the other things in the basket, behind the Fip.
static void basket(Ctx& c, const FipLook& fip, Colour colour, DrawFunctionRef contents) {
    const Oval rim = {{0, 4}, 44, 15}, bottom = {{0, 22}, 38, 13};
    soft_shadow(c, 0, 36, 46, 8);
    cel_oval(c, rim.at, rim.rx, rim.ry, mix(colour, INK, 0.4));
    contents(c);
    sleeper(c, fip, {0, 15});
    const auto front = [&](Ctx& c) { cylinder_side_path(c, rim, bottom); };
    cel(c, front, colour, 4, 36, 1.8, [&](Ctx& c) { wicker(c, rim, 22, colour); });
    c.beginPath();
    c.ellipse(rim.at.x, rim.at.y, rim.rx, rim.ry, 0, 0, PI);
    stroke_outlined(c, mix(colour, PALETTE.cream, 0.3), 4, 1.5);
}

static void wool_basket(Ctx& c, const FipLook& fip) {
    basket(c, fip, "#E8AE7C", [](Ctx& c) {
        yarn_ball(c, {-24, -12}, 12, PALETTE.rose);
        yarn_ball(c, {26, -10}, 13, PALETTE.sky_deep);
        yarn_ball(c, {4, -18}, 10, PALETTE.butter);
    });
}

static void laundry(Ctx& c, const FipLook& fip) {
    basket(c, fip, "#FFF1DE", [](Ctx& c) {
        cel_oval(c, {-18, -4}, 22, 13, PALETTE.sky, 1.6, -0.2);
        cel_oval(c, {18, -3}, 22, 13, PALETTE.butter, 1.6, 0.15);
    });
}

static void human_bed(Ctx& c, const FipLook& fip) {
    soft_shadow(c, 0, 40, 48, 6);
    rounded_box(c, 90, 26, WOOD, -38, 0, 10);  // headboard
    for (const double pillow_x : {-21.0, 21.0}) rounded_box(c, 36, 18, PALETTE.cream, -27, pillow_x);
    // a blanket with stars, and the turned-down sheet
    rounded_box(c, 92, 50, "#CDB3E3", -13, 0, 12);
    rounded_box(c, 92, 11, PALETTE.cream, -14, 0, 5);
    c.fillStyle = "rgba(255,246,236,.7)";
    for (const Vec2 at : {Vec2{-36, 8}, {-30, 28}, {36, 6}, {31, 27}, {0, 30}}) star(c, at.x, at.y, 3.4);
    sleeper(c, fip, {0, 22});
}

static void hall_box(Ctx& c, const FipLook& fip) {
    constexpr Colour CARDBOARD = "#E8AE7C", FLAP = "#F2C095";
    soft_shadow(c, 0, 37, 42, 7);
    rounded_box(c, 68, 26, mix(CARDBOARD, INK, 0.45), -10, 0, 1);
    sleeper(c, fip, {0, 16});
    for (const double side : {-1.0, 1.0})
        cel_polygon(c, {{34 * side, -10}, {46 * side, -16}, {47 * side, 4}, {34 * side, 10}}, FLAP);
    cel_box(c, {-34, 10, 68, 27}, 1, CARDBOARD, 1.8, [](Ctx& c) {
        c.fillStyle = "rgba(255,240,200,.65)";
        c.fillRect(-6, 10, 12, 14);
        paw_print(c, {-22, 25}, 6.5, "rgba(138,88,72,.5)", -0.2);
    });
}

static void plate_with_fish_bones(Ctx& c) {
    cel_oval(c, {35, 7}, 12, 4, PALETTE.cream, 1.4);
    line(c, PALETTE.sky_deep, 1.6, {{31, 6.6}, {37, 6.6}});
    for (const double x : {32.5, 34.5, 36.5}) line(c, PALETTE.sky_deep, 1.2, {{x, 5}, {x, 8.4}});
}

static void kitchen_table(Ctx& c, const FipLook& fip) {
    soft_shadow(c, 0, 40, 44, 5);
    for (const double leg_x : {-36.0, 36.0}) rounded_box(c, 8, 30, "#C08660", 12, leg_x, 2);
    rounded_box(c, 94, 14, WOOD, 6, 0, 6);
    plate_with_fish_bones(c);
    sleeper(c, fip, {-9, 10});
}

static void windowsill(Ctx& c, const FipLook& fip) {
    const Rect glass = {-34, -42, 68, 52};
    cel_box(c, glass.expanded(6), 8, PALETTE.cream, 1.8);
    draw_sky(c, glass, {.top = "#9ED3F0", .bottom = "#DFF1F9", .sun_progress = 0.72, .weather = {.sunny = true}}, 0);
    cel_box(c, {-2, glass.y, 4, glass.h}, 1, PALETTE.cream, 1.2);  // the bar between the panes
    rounded_box(c, 96, 11, PALETTE.cream, 14, 0, 4);               // the sill
    additive_glow(c, {0, 14}, 46, 16, "#FFE296", 0.3);
    sleeper(c, fip, {0, 17});
}

static void chaise(Ctx& c, const FipLook& fip) {
    constexpr Colour VELVET = "#F5BE55";
    soft_shadow(c, 0, 36, 46, 6);
    for (const double leg_x : {-34.0, 36.0}) rounded_box(c, 5, 13, WOOD, 24, leg_x, 2);
    const auto backrest = [](Ctx& c) {
        c.moveTo(-46, 18);
        c.bezierCurveTo(-50, -10, -46, -34, -32, -34);
        c.bezierCurveTo(-20, -34, -24, -12, -2, -6);
        c.lineTo(0, 18);
        c.closePath();
    };
    cel(c, backrest, PALETTE.butter_deep, -34, 18, 1.8);
    rounded_box(c, 92, 18, VELVET, 9, 0, 9);
    cel_disc(c, {-32, -25}, 3, PALETTE.cream, 1.2);
    sleeper(c, fip, {6, 14});
}

static void computer_screen(Ctx& c) {
    cel_box(c, {6, -40, 38, 30}, 4, "#8E86A0", 1.8);
    fill_box(c, "#DFF1F9", {10, -36, 30, 22}, 2);
    for (int i = 0; i < 4; i++) {
        const double y = -32 + 5 * i, end = i < 3 ? 37 : 24;
        line(c, PALETTE.lilac_deep, 1.6, {{13, y}, {end, y}});
    }
    rounded_box(c, 8, 20, "#8E86A0", -10, 25, 1);
}

static void keyboard(Ctx& c, const FipLook& fip) {
    soft_shadow(c, 0, 34, 48, 5);
    rounded_box(c, 96, 14, WOOD, 18, 0, 5);
    computer_screen(c);
    // the keyboard below the Fip
    cel_box(c, {-42, 6, 84, 15}, 4, "#ECE6EF", 1.7, [](Ctx& c) {
        for (int i = 0; i < 22; i++) fill_box(c, "#B9B2C2", {-38.5 + 7 * (i % 11), 9. + 5.5 * (i / 11), 5, 4}, 1.2);
    });
    sleeper(c, fip, {-2, 14});
}

static void bare_floor(Ctx& c, const FipLook& fip) {
    fill_oval(c, "#E8CDB8", {0, 29}, 46, 8.5);
    sleeper(c, fip, {0, 27}, 1.6);
}

struct NapPlace {
    std::string_view key;
    void (*paint)(Ctx&, const FipLook&);
};
static constexpr NapPlace NAP_PLACES[] = {
    {"sofa", sofa},
    {"woolbasket", wool_basket},
    {"bed", human_bed},
    {"box", hall_box},
    {"table", kitchen_table},
    {"sill", windowsill},
    {"chaise", chaise},
    {"keyboard", keyboard},
    {"laundry", laundry},
    {"floor", bare_floor},  // in the den
};

// ---- stickers

static bool draw_nap_place(Ctx& c, std::string_view key, const Rect& box, const FipLook& fip) {
    const auto place = std::ranges::find(NAP_PLACES, key, &NapPlace::key);
    if (place == std::end(NAP_PLACES)) return false;
    draw_fitted(c, box, 104, 104, [&] {
        c.translate(52, 54);
        place->paint(c, fip);
    });
    return true;
}

// The id of a sticker says what the sticker shows. Some examples:
// - "f_daisy": a flower
// - "toy_toy_yarn": the thing "toy_yarn"
// - "nap_cat_tree": the Fip asleep on the thing "cat_tree"
// - "nap_h_sofa": the Fip asleep on the sofa in the house
// - "nap_floor": the Fip asleep on the floor of the den
bool draw_sticker(Ctx& c, std::string_view id, const Rect& box, const SceneContext& context) {
    constexpr double ANY_SCALE = 10;  // so large that every thing fills the sticker
    const size_t kind_length = std::min(id.find('_'), id.size());
    const std::string_view kind = id.substr(0, kind_length), key = id.substr(std::min(kind_length + 1, id.size()));
    if (kind == "f" && daily::find_plant(key)) {
        const ThingId pot = *ThingId::find("pot_" + std::string(key));
        draw_fitted_thing(c, pot, box, context, false, ANY_SCALE);
        return true;
    }
    if (kind == "nap" && key == "floor") return draw_nap_place(c, key, box, context.save.fip_look());
    if (kind == "nap" && key.starts_with("h_")) return draw_nap_place(c, key.substr(2), box, context.save.fip_look());
    const std::optional<ThingId> thing = ThingId::find(key);
    if (!thing || (kind != "nap" && kind != "toy")) return false;
    const bool with_fip = kind == "nap" && (*thing)->used_from() == Thing::UsedFrom::on;
    draw_fitted_thing(c, *thing, box, context, with_fip, ANY_SCALE);
    return true;
}

// ---- the garden: a picture of 640 × 400 units

// The y coordinates at which the upper side of the windowsill and its front begin.
static constexpr double SILL_TOP = 330, SILL_FRONT = 372;

static void draw_sill(Ctx& c) {
    draw_cached(c, hash_of("sill"), [&] {
        const Colour lit_wood = mix(WOOD, PALETTE.cream, 0.4);
        const auto grain = [&](Ctx& c) {
            struct Grain { double x, y, length; };
            for (const auto& [x, y, length] : {Grain{20, 346, 60}, {534, 343, 90}, {20, 362, 34}, {590, 360, 70}})
                line(c, mix(lit_wood, WOOD, 0.7), 2.4, {{x, y}, {x + length, y}});
        };
        cel_box(c, {-40, SILL_TOP, 720, 60}, 4, lit_wood, 3, grain);
        cel_box(c, {-40, SILL_FRONT, 720, 60}, 4, WOOD, 3);
    });
}

// Draws a strip of snow along the edge of the window box, in the current fill colour. `depth` is the depth of the snow,
// from 0 to 1.
static void draw_snow_on_box(Ctx& c, double box_width, double depth) {
    const double side = box_width / 2 + 5;
    c.beginPath();
    c.moveTo(-side, 66);
    for (double x = -side; x <= side; x += 3) c.lineTo(x, 63 - 2.5 * depth - 0.8 * std::sin(0.5 * x));
    c.quadraticCurveTo(side + 2, 66, side - 1, 67);
    c.lineTo(1 - side, 67);
    c.closePath();
    c.fill();
}

void draw_garden(Ctx& c, const Rect& box, const SceneContext& context, double t, bool watered) {
    const double snow_depth = context.sky.weather.snow_cover;
    const bool has_snow = snow_depth > 0.05;
    const Colour snow = Colour("#FCFDFF").with_alpha(float(std::min(1.0, 0.4 + snow_depth)));
    const Rect sky_area = {box.x, box.y, box.w, box.h * (SILL_TOP + 4) / 400};
    draw_sky(c, sky_area, context.sky, t, true);
    fill_box(c, "rgba(255,246,236,.22)", sky_area, 0);  // a paler sky, so that the flowers stand out
    draw_fitted(c, box, 640, 400, [&] {
        draw_sill(c);
        if (has_snow) {
            const double top = SILL_TOP - 5 * snow_depth;
            fill_box(c, snow, {-40, top, 720, SILL_FRONT - SILL_TOP + 5 * snow_depth + 3}, 4);
        }
        c.translate(320, 69);
        c.scale(3.4);
        const Box window_box = {126, 90};
        const DrawState state{.context = context, .t = t, .watered = watered, .on_sill = true};
        draw_single_thing(c, "window_box", window_box, state);
        if (!has_snow) return;
        c.fillStyle = snow;
        draw_snow_on_box(c, window_box.w, snow_depth);
    });
}

// ---- the Fip

// Fills the box with a soft light that is brightest above and to the left of its middle.
static void draw_avatar_background(Ctx& c, const Rect& box) {
    const Vec2 middle = box.centre(), light_from = middle - Vec2{0.1 * box.w, 0.15 * box.h};
    CanvasGradient light =
        c.createRadialGradient(light_from.x, light_from.y, 0.04 * box.w, middle.x, middle.y, 0.7 * box.w);
    light.addColorStop(0, PALETTE.cream);
    light.addColorStop(1, "#F6DCCB");
    const Paint previous_fill = c.fillStyle;
    c.fillStyle = light;
    c.fillRect(box.x, box.y, box.w, box.h);
    c.fillStyle = previous_fill;
}

void draw_avatar(Ctx& c, const Rect& box, const FipLook& fip) {
    draw_avatar_background(c, box);
    // The picture shows the Fip from its ears to its chest. The lowest 16 units of the Fip are outside the picture.
    const double height = seated_fip_height(fip), scale = 42 / (height - 16);
    const FipOptions options{.look = fip, .x = 22, .y = 2 + height * scale, .scale = scale, .pose = FipPose::front,
                             .shadow = false};
    draw_fitted(c, box, 44, 44, [&] { draw_fip(c, options); });
}

void draw_sleeping_fip(Ctx& c, const Rect& box, const FipLook& fip) {
    draw_fitted(c, box, 75, 55, [&] { draw_curled_fip(c, 37.5, 46, fip, 0, 1, 1.05); });
}

}  // namespace tuft::den
