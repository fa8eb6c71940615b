// Paints the room behind the figures on the creator's stage.
#include "art/light.h"
#include "den/art/item.h"
#include "den/art/room.h"
#include "pages/creator/stage.h"
#include "rules/den/catalogue.h"

namespace tuft {

namespace {

// Sizes in scene units, which CreatorStage::SceneFit explains.
constexpr double SCENE_HEIGHT = 340, FLOOR_TOP = 236, SKIRTING_HEIGHT = 16;

// Paints a string of coloured flags, about one every 46 units.
void bunting(Ctx& c, double width) {
    constexpr Colour FLAGS[] = {PALETTE.butter, PALETTE.sky, PALETTE.rose, PALETTE.mint, PALETTE.lilac};
    const int flags = std::max(4, int(std::lround(width / 46)));
    // Returns a point on the sagging string, from 0 (left) to 1 (right).
    const auto on_string = [&](double t) { return Vec2{t * width, 16 + 12 * (1 - std::pow(2 * t - 1, 2))}; };
    c.beginPath();
    for (int i = 0; i <= flags; i++) {
        const Vec2 point = on_string(double(i) / flags);
        c.lineTo(point.x, point.y);
    }
    c.strokeStyle = mix(PALETTE.plum, "white", 0.4);
    c.lineWidth = 1.4;
    c.stroke();
    for (int i = 0; i < flags; i++) {
        const Vec2 top = on_string((i + 0.5) / flags);
        cel_polygon(c, {top + Vec2{-10, 0}, top + Vec2{10, 0}, top + Vec2{0, 19}}, FLAGS[i % 5], 1.2);
    }
}

void skirting_board(Ctx& c, double width) {
    constexpr Colour WOOD = "#FFF6F0";
    const double top = FLOOR_TOP - SKIRTING_HEIGHT;
    fill_box(c, WOOD, {-4, top, width + 8, SKIRTING_HEIGHT}, 0);
    line(c, outline_colour(WOOD), 1.6, {{0, top + 0.6}, {width, top + 0.6}});
    line(c, Colour("white").with_scaled_alpha(0.8f), 1.3, {{0, top + 5}, {width, top + 5}});
    // The shadow on the floor in front of the board.
    c.fillStyle = vertical_gradient(FLOOR_TOP, FLOOR_TOP + 18, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(0, FLOOR_TOP, width, 18);
}

// Paints a rug from the den. It is drawn as seen from above, and then flattened like the floor.
void rug(Ctx& c, double width, const Save& save) {
    constexpr double FLATTENED_HEIGHT = 92, FLATTENING = 0.5;
    const auto kept = c.scoped_save();
    const den::SceneContext context{.save = save};
    c.translate(width / 2, SCENE_HEIGHT - 4);
    c.scale(1, FLATTENING);
    const den::Box box{std::min(width - 30, 660.0), FLATTENED_HEIGHT / FLATTENING};
    den::draw_single_thing(c, "rug_small", box, {.context = context});
}

}  // namespace

void paint_creator_room(Ctx& c, Vec2 size, const Save& save) {
    const auto [scale, width] = CreatorStage::fit_scene(size);
    if (scale <= 0 || save.den.rooms.empty() || is_plain_creator()) return;
    const DenRoom& room = save.den.rooms.front();
    const auto kept = c.scoped_save();
    c.scale(scale);
    den::draw_wallpaper(c, room.wall, {0, 0, width, FLOOR_TOP});
    additive_glow(c, {width / 2, 0.45 * FLOOR_TOP}, 0.45 * width, 0.5 * FLOOR_TOP, "#FFE7A6", 0.16);
    bunting(c, width);
    den::draw_floor(c, room.floor, {0, FLOOR_TOP, width, SCENE_HEIGHT - FLOOR_TOP}, 3);
    skirting_board(c, width);
    rug(c, width, save);
}

}  // namespace tuft
