#include "art/kitchenware.h"

namespace tuft {

void jar(Ctx& c, Vec2 base, double height, Colour lid, Colour inside) {
    cel_box(c, {base.x - 10, base.y - height, 20, height}, 6, "#FBF6F2", 1.4);
    fill_box(c, inside, {base.x - 7, base.y - height + 9, 14, height - 12}, 4);
    cel_box(c, {base.x - 11, base.y - height - 5, 22, 7}, 3, lid, 1.3);
}

void mug(Ctx& c, Vec2 base, Colour colour) {
    c.beginPath();
    c.arc(base.x + 10, base.y - 11, 5, -PI / 2, PI / 2);
    stroke_outlined(c, colour, 1.6, 0.9);
    cel_box(c, {base.x - 11, base.y - 22, 21, 22}, 6, colour, 1.6);
}

void wall_clock(Ctx& c, Vec2 at, double r, Colour colour) {
    const double k = r / 24;
    soft_shadow(c, at.x + 3 * k, at.y + 4 * k, 26 * k, 26 * k, 0.1);
    cel_disc(c, at, r, colour, 1.8);
    cel_disc(c, at, 18 * k, PALETTE.cream, 1.2);
    for (int i = 0; i < 4; i++) fill_disc(c, PALETTE.rose_deep, at + Vec2{std::sin(i * PI / 2), -std::cos(i * PI / 2)} * 14 * k, 1.6 * k);
    for (const auto& [angle, length] : {std::pair{5.32, 8.5}, {1.05, 12.5}})
        line(c, INK, 2.2 * std::min(k, 1.0), {at, at + Vec2{std::sin(angle), -std::cos(angle)} * length * k});
}

void wall_tiles(Ctx& c, const Rect& wall, Vec2 tile, double gap, Colour colour) {
    for (int row = 0; wall.y + row * tile.y < wall.bottom() - gap; row++) {
        const double y = wall.y + row * tile.y, high = std::min(tile.y, wall.bottom() - y) - gap;
        for (double x = snapped_down(wall.x, tile.x) - (row % 2 ? tile.x / 2 : 0); x < wall.right(); x += tile.x) {
            const Rect one = {x + gap / 2, y + gap / 2, tile.x - gap, high};
            fill_box(c, colour, one, 0.1 * tile.x);
            fill_box(c, "rgba(255,250,240,.55)", {one.x + 0.06 * tile.x, one.y + 0.07 * tile.y, 0.5 * tile.x, 0.12 * tile.y}, 0.05 * tile.y);
            fill_box(c, shadow_colour(0.07), {one.x, one.bottom() - 0.2 * tile.y, one.w, 0.2 * tile.y}, 0.08 * tile.x);
        }
    }
}

}  // namespace tuft
