// The room on the creator's stage.
#include "art/light.h"
#include "den/art/item.h"
#include "den/art/room.h"
#include "pages/creator/stage.h"
#include "rules/den/catalogue.h"

namespace tuft {

namespace {

constexpr double HEIGHT = 340, FLOOR = 236, SKIRTING = 16;

void bunting(Ctx& c, double width) {
    constexpr Colour FLAGS[] = {PALETTE.butter, PALETTE.sky, PALETTE.rose, PALETTE.mint, PALETTE.lilac};
    const int flags = std::max(4, int(std::lround(width / 46)));
    const auto hangs = [&](double at) { return Vec2{at * width, 16 + 12 * (1 - std::pow(2 * at - 1, 2))}; };
    c.beginPath();
    for (int i = 0; i <= flags; i++) c.lineTo(hangs(double(i) / flags).x, hangs(double(i) / flags).y);
    c.strokeStyle = mix(PALETTE.plum, "white", 0.4);
    c.lineWidth = 1.4;
    c.stroke();
    for (int i = 0; i < flags; i++) {
        const Vec2 at = hangs((i + 0.5) / flags);
        cel_polygon(c, {at + Vec2{-10, 0}, at + Vec2{10, 0}, at + Vec2{0, 19}}, FLAGS[i % 5], 1.2);
    }
}

void skirting(Ctx& c, double width) {
    constexpr Colour WOOD = "#FFF6F0";
    const double top = FLOOR - SKIRTING;
    fill_box(c, WOOD, {-4, top, width + 8, SKIRTING}, 0);
    line(c, outline_colour(WOOD), 1.6, {{0, top + 0.6}, {width, top + 0.6}});
    line(c, Colour("white").with_scaled_alpha(0.8f), 1.3, {{0, top + 5}, {width, top + 5}});
    c.fillStyle = vertical_gradient(FLOOR, FLOOR + 18, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(0, FLOOR, width, 18);
}

}  // namespace

void paint_creator_room(Ctx& c, Vec2 size, const Save& save) {
    const auto [scale, width] = CreatorStage::frame_of(size);
    if (scale <= 0 || save.den.rooms.empty() || plain_creator()) return;
    const DenRoom& home = save.den.rooms.front();
    const auto kept = c.scoped_save();
    c.scale(scale);
    den::draw_wallpaper(c, home.wall, {0, 0, width, FLOOR});
    additive_glow(c, {width / 2, 0.45 * FLOOR}, 0.45 * width, 0.5 * FLOOR, "#FFE7A6", 0.16);
    bunting(c, width);
    den::draw_floor(c, home.floor, {0, FLOOR, width, HEIGHT - FLOOR}, 3);
    skirting(c, width);

    // Seen as flat as the floor is here.
    constexpr double FLAT = 0.5, DEPTH = 92;
    const den::SceneContext context{.save = save};
    c.translate(width / 2, HEIGHT - 4);
    c.scale(1, FLAT);
    den::draw_single_thing(c, "rug_small", {std::min(width - 30, 660.0), DEPTH / FLAT}, {.context = context});
}

}  // namespace tuft
