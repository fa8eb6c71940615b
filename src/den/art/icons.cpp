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

// Painters go by a box around a point; pictures here are written for one of this size.
template <class Paint>
static void fitted(Ctx& c, const Rect& box, double w, double h, Paint&& paint) {
    const auto kept = c.scoped_save();
    c.scissor(box);
    const double k = std::min(box.w / w, box.h / h);
    c.translate(box.centre().x - k * w / 2, box.centre().y - k * h / 2);
    c.scale(k);
    paint();
}

// ---- things

static constexpr double ASLEEP = 1.025;  // the size of a Fip that sleeps in the den

static void draw_one(Ctx& c, ThingId id, const SceneContext& context, bool slept_in) {
    DrawState state{.context = context, .in_use = slept_in, .is_icon = true};
    if (slept_in) state.sitter = [&](Ctx& c) {
        if (id->use->kind == Use::Kind::sleep) draw_curled_fip(c, 0, 0, context.save.fip_look(), 0, 1, ASLEEP);
        else draw_fip(c, {.look = context.save.fip_look(), .scale = 0.82, .pose = id->use->kind == Use::Kind::perch ? FipPose::loaf : FipPose::sit});
    };
    draw_single_thing(c, id, box_of({.id = id}), state);
}

static Rect measured(ThingId id, const SceneContext& context, bool slept_in) {
    Ctx aside;
    aside.begin(1);
    const Rect extent = aside.record([&](Ctx& c) { draw_one(c, id, context, slept_in); }).bounds();
    aside.end();
    return extent;
}

// How much room a thing's picture takes around the point it is painted at. What grows in the window box differs from player to player;
// all others keep their outline and are measured once, and again when the sleeper's look has changed: a party hat rises above the ears.
static Rect extent_of(ThingId id, const SceneContext& context, bool slept_in) {
    if (id == "window_box") return measured(id, context, slept_in);
    static std::array<std::pair<uint64_t, Rect>, 2 * DEN_CATALOGUE.size()> known;
    auto& [whose, extent] = known[2 * id.index() + slept_in];
    const uint64_t look = slept_in ? fip_look_key(context.save.fip_look()) : 1;
    if (std::exchange(whose, look) != look) extent = measured(id, context, slept_in);
    return extent;
}

static void fit_thing(Ctx& c, ThingId id, const Rect& box, const SceneContext& context, bool slept_in, double largest) {
    const Rect extent = extent_of(id, context, slept_in);
    if (extent.w <= 0 || extent.h <= 0) return;
    const auto kept = c.scoped_save();
    const double k = std::min({(box.w - 4) / extent.w, (box.h - 4) / extent.h, largest});
    c.translate(box.centre().x, box.centre().y);
    c.scale(k);
    c.translate(-extent.centre().x, -extent.centre().y);
    draw_one(c, id, context, slept_in);
}

void draw_thing_icon(Ctx& c, ThingId id, const Rect& box, const SceneContext& context) {
    fit_thing(c, id, box, context, false, 1.6);
}

// ---- looks

void draw_wall_swatch(Ctx& c, int look, const Rect& box) {
    const auto kept = c.scoped_save();
    c.scissor(box);
    draw_wallpaper(c, look, {box.x - 8, box.y - 10, box.w + 16, box.h + 22}, DenRenderOptions::chosen().plain);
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

// ---- stickers: where the Fip has slept in the house. All around the middle of a box of 104.

static constexpr Colour WOOD = "#D79A6A";

static void block(Ctx& c, double w, double h, Colour colour, double y, double x = 0, double r = 8) { cel_box(c, {x - w / 2, y, w, h}, r, colour, 1.8); }

static void sleeper(Ctx& c, const FipLook& fip, Vec2 at, double size = 0.95) { draw_curled_fip(c, at.x, at.y, fip, 0, 1, size); }

static void sofa(Ctx& c, const FipLook& fip) {
    soft_shadow(c, 0, 30, 48, 6);
    for (const double x : {-30.0, 30.0}) block(c, 6, 10, WOOD, 22, x, 2);
    block(c, 84, 36, PALETTE.rose_deep, -24, 0, 12);
    block(c, 76, 16, PALETTE.rose, 8);
    for (const double x : {-40.0, 40.0}) block(c, 15, 32, PALETTE.rose_deep, -7, x, 7);
    sleeper(c, fip, {0, 12});
}

static void basket_of(Ctx& c, const FipLook& fip, Colour colour, DrawFunctionRef inside) {
    const Oval rim = {{0, 4}, 44, 15};
    soft_shadow(c, 0, 36, 46, 8);
    cel_oval(c, rim.at, rim.rx, rim.ry, mix(colour, INK, 0.4));
    inside(c);
    sleeper(c, fip, {0, 15});
    cel(c, [&](Ctx& c) { cylinder_side_path(c, rim, {{0, 22}, 38, 13}); }, colour, 4, 36, 1.8, [&](Ctx& c) { wicker(c, rim, 22, colour); });
    c.beginPath();
    c.ellipse(rim.at.x, rim.at.y, rim.rx, rim.ry, 0, 0, PI);
    stroke_outlined(c, mix(colour, PALETTE.cream, 0.3), 4, 1.5);
}

static void wool_basket(Ctx& c, const FipLook& fip) {
    basket_of(c, fip, "#E8AE7C", [](Ctx& c) {
        yarn_ball(c, {-24, -12}, 12, PALETTE.rose);
        yarn_ball(c, {26, -10}, 13, PALETTE.sky_deep);
        yarn_ball(c, {4, -18}, 10, PALETTE.butter);
    });
}

static void laundry(Ctx& c, const FipLook& fip) {
    basket_of(c, fip, "#FFF1DE", [](Ctx& c) {
        cel_oval(c, {-18, -4}, 22, 13, PALETTE.sky, 1.6, -0.2);
        cel_oval(c, {18, -3}, 22, 13, PALETTE.butter, 1.6, 0.15);
    });
}

static void human_bed(Ctx& c, const FipLook& fip) {
    soft_shadow(c, 0, 40, 48, 6);
    block(c, 90, 26, WOOD, -38, 0, 10);
    for (const double x : {-21.0, 21.0}) block(c, 36, 18, PALETTE.cream, -27, x);
    block(c, 92, 50, "#CDB3E3", -13, 0, 12);
    block(c, 92, 11, PALETTE.cream, -14, 0, 5);
    c.fillStyle = "rgba(255,246,236,.7)";
    for (const Vec2 at : {Vec2{-36, 8}, {-30, 28}, {36, 6}, {31, 27}, {0, 30}}) star(c, at.x, at.y, 3.4);
    sleeper(c, fip, {0, 22});
}

static void hall_box(Ctx& c, const FipLook& fip) {
    constexpr Colour CARDBOARD = "#E8AE7C", FLAP = "#F2C095";
    soft_shadow(c, 0, 37, 42, 7);
    block(c, 68, 26, mix(CARDBOARD, INK, 0.45), -10, 0, 1);
    sleeper(c, fip, {0, 16});
    for (const double side : {-1.0, 1.0}) cel_polygon(c, {{34 * side, -10}, {46 * side, -16}, {47 * side, 4}, {34 * side, 10}}, FLAP);
    cel_box(c, {-34, 10, 68, 27}, 1, CARDBOARD, 1.8, [](Ctx& c) {
        c.fillStyle = "rgba(255,240,200,.65)";
        c.fillRect(-6, 10, 12, 14);
        paw_print(c, {-22, 25}, 6.5, "rgba(138,88,72,.5)", -0.2);
    });
}

static void kitchen_table(Ctx& c, const FipLook& fip) {
    soft_shadow(c, 0, 40, 44, 5);
    for (const double x : {-36.0, 36.0}) block(c, 8, 30, "#C08660", 12, x, 2);
    block(c, 94, 14, WOOD, 6, 0, 6);
    cel_oval(c, {35, 7}, 12, 4, PALETTE.cream, 1.4);  // somebody's breakfast, until a moment ago
    line(c, PALETTE.sky_deep, 1.6, {{31, 6.6}, {37, 6.6}});
    for (const double x : {32.5, 34.5, 36.5}) line(c, PALETTE.sky_deep, 1.2, {{x, 5}, {x, 8.4}});
    sleeper(c, fip, {-9, 10});
}

static void windowsill(Ctx& c, const FipLook& fip) {
    const Rect glass = {-34, -42, 68, 52};
    cel_box(c, glass.expanded(6), 8, PALETTE.cream, 1.8);
    draw_sky(c, glass, {.top = "#9ED3F0", .bottom = "#DFF1F9", .sun_progress = 0.72, .weather = {.sunny = true}}, 0);
    cel_box(c, {-2, glass.y, 4, glass.h}, 1, PALETTE.cream, 1.2);
    block(c, 96, 11, PALETTE.cream, 14, 0, 4);
    additive_glow(c, {0, 14}, 46, 16, "#FFE296", 0.3);
    sleeper(c, fip, {0, 17});
}

static void chaise(Ctx& c, const FipLook& fip) {
    constexpr Colour VELVET = "#F5BE55";
    soft_shadow(c, 0, 36, 46, 6);
    for (const double x : {-34.0, 36.0}) block(c, 5, 13, WOOD, 24, x, 2);
    const auto back = [](Ctx& c) {
        c.moveTo(-46, 18);
        c.bezierCurveTo(-50, -10, -46, -34, -32, -34);
        c.bezierCurveTo(-20, -34, -24, -12, -2, -6);
        c.lineTo(0, 18);
        c.closePath();
    };
    cel(c, back, PALETTE.butter_deep, -34, 18, 1.8);
    block(c, 92, 18, VELVET, 9, 0, 9);
    cel_disc(c, {-32, -25}, 3, PALETTE.cream, 1.2);
    sleeper(c, fip, {6, 14});
}

static void keyboard(Ctx& c, const FipLook& fip) {
    soft_shadow(c, 0, 34, 48, 5);
    block(c, 96, 14, WOOD, 18, 0, 5);
    cel_box(c, {6, -40, 38, 30}, 4, "#8E86A0", 1.8);  // a report that has grown by some lines of "ffffff"
    fill_box(c, "#DFF1F9", {10, -36, 30, 22}, 2);
    for (int i = 0; i < 4; i++) line(c, PALETTE.lilac_deep, 1.6, {{13, -32. + 5 * i}, {i < 3 ? 37. : 24., -32. + 5 * i}});
    block(c, 8, 20, "#8E86A0", -10, 25, 1);
    cel_box(c, {-42, 6, 84, 15}, 4, "#ECE6EF", 1.7, [](Ctx& c) {
        for (int i = 0; i < 22; i++) fill_box(c, "#B9B2C2", {-38.5 + 7 * (i % 11), 9. + 5.5 * (i / 11), 5, 4}, 1.2);
    });
    sleeper(c, fip, {-2, 14});
}

static void bare_floor(Ctx& c, const FipLook& fip) {
    fill_oval(c, "#E8CDB8", {0, 29}, 46, 8.5);
    sleeper(c, fip, {0, 27}, 1.6);
}

struct NapSpot {
    std::string_view key;
    void (*paint)(Ctx&, const FipLook&);
};
static constexpr NapSpot NAP_SPOTS[] = {
    {"sofa", sofa}, {"woolbasket", wool_basket}, {"bed", human_bed}, {"box", hall_box}, {"table", kitchen_table},
    {"sill", windowsill}, {"chaise", chaise}, {"keyboard", keyboard}, {"laundry", laundry},
    {"floor", bare_floor},  // of the den
};

bool draw_sticker(Ctx& c, std::string_view id, const Rect& box, const SceneContext& context) {
    const size_t cut = std::min(id.find('_'), id.size());
    const std::string_view kind = id.substr(0, cut), key = id.substr(std::min(cut + 1, id.size()));
    if (kind == "f" && daily::find_plant(key)) {
        fit_thing(c, *ThingId::find("pot_" + std::string(key)), box, context, false, 10);
        return true;
    }
    if (kind == "nap" && (key.starts_with("h_") || key == "floor")) {
        const auto spot = std::ranges::find(NAP_SPOTS, key == "floor" ? key : key.substr(2), &NapSpot::key);
        if (spot == std::end(NAP_SPOTS)) return false;
        fitted(c, box, 104, 104, [&] { c.translate(52, 54); spot->paint(c, context.save.fip_look()); });
        return true;
    }
    const std::optional<ThingId> thing = ThingId::find(key);
    if (!thing || (kind != "nap" && kind != "toy")) return false;
    fit_thing(c, *thing, box, context, kind == "nap" && (*thing)->used_from() == Thing::UsedFrom::on, 10);
    return true;
}

// ---- the garden

void draw_garden(Ctx& c, const Rect& box, const SceneContext& context, double t, bool watered) {
    constexpr double SILL = 330, EDGE = 372;  // from where its top and its front are seen
    const double lying = context.sky.weather.snow_cover;
    const Colour snow = Colour("#FCFDFF").with_alpha(float(std::min(1.0, 0.4 + lying)));
    const Rect outside = {box.x, box.y, box.w, box.h * (SILL + 4) / 400};
    draw_sky(c, outside, context.sky, t, true);
    fill_box(c, "rgba(255,246,236,.22)", outside, 0);  // the flowers stand out against a paler sky
    fitted(c, box, 640, 400, [&] {
        draw_cached(c, hash_of("sill"), [&] {
            const Colour lit = mix(WOOD, PALETTE.cream, 0.4);
            cel_box(c, {-40, SILL, 720, 60}, 4, lit, 3, [&](Ctx& c) {
                for (const auto& [x, y, length] : {std::tuple{20., 346., 60.}, {534., 343., 90.}, {20., 362., 34.}, {590., 360., 70.}})
                    line(c, mix(lit, WOOD, 0.7), 2.4, {{x, y}, {x + length, y}});
            });
            cel_box(c, {-40, EDGE, 720, 60}, 4, WOOD, 3);
        });
        if (lying > 0.05) fill_box(c, snow, {-40, SILL - 5 * lying, 720, EDGE - SILL + 5 * lying + 3}, 4);
        c.translate(320, 69);
        c.scale(3.4);
        const Box shown = {126, 90};
        draw_single_thing(c, "window_box", shown, {.context = context, .t = t, .watered = watered, .on_sill = true});
        if (lying <= 0.05) return;
        const double side = shown.w / 2 + 5;
        c.fillStyle = snow;
        c.beginPath();
        c.moveTo(-side, 66);
        for (double x = -side; x <= side; x += 3) c.lineTo(x, 63 - 2.5 * lying - 0.8 * std::sin(0.5 * x));
        c.quadraticCurveTo(side + 2, 66, side - 1, 67);
        c.lineTo(1 - side, 67);
        c.closePath();
        c.fill();
    });
}

// ---- who lives here

void draw_avatar(Ctx& c, const Rect& box, const FipLook& fip) {
    const Vec2 middle = box.centre();
    CanvasGradient light = c.createRadialGradient(middle.x - 0.1 * box.w, middle.y - 0.15 * box.h, 0.04 * box.w, middle.x, middle.y, 0.7 * box.w);
    light.addColorStop(0, PALETTE.cream);
    light.addColorStop(1, "#F6DCCB");
    const Paint before = c.fillStyle;
    c.fillStyle = light;
    c.fillRect(box.x, box.y, box.w, box.h);
    c.fillStyle = before;
    const double height = seated_fip_height(fip), scale = 42 / (height - 16);  // from its ears to its chest
    fitted(c, box, 44, 44, [&] { draw_fip(c, {.look = fip, .x = 22, .y = 2 + height * scale, .scale = scale, .pose = FipPose::front, .shadow = false}); });
}

void draw_sleeping_fip(Ctx& c, const Rect& box, const FipLook& fip) {
    fitted(c, box, 75, 55, [&] { draw_curled_fip(c, 37.5, 46, fip, 0, 1, 1.05); });
}

}  // namespace tuft::den
