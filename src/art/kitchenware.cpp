/*
 * Paints kitchen pieces and a tiled wall from plain coordinates, and keeps nothing between calls.
 * Shapes go down from back to front, so that a later one hides the joins of an earlier one, as the
 * lid does with the top of its jar.
 */
#include "art/kitchenware.h"

namespace tuft {

void jar(Ctx& c, Vec2 base, double height, Colour lid, Colour contents) {
    cel_box(c, {base.x - 10, base.y - height, 20, height}, 6, "#FBF6F2", 1.4);
    // The contents start 9 below the jar's top and end 3 above its base, so they need a height of
    // more than 12.
    fill_box(c, contents, {base.x - 7, base.y - height + 9, 14, height - 12}, 4);
    cel_box(c, {base.x - 11, base.y - height - 5, 22, 7}, 3, lid, 1.3);
}

void mug(Ctx& c, Vec2 base, Colour colour) {
    // the handle
    c.beginPath();
    // This is the right half of a circle. Both ends lie on the mug's right edge, and the body is
    // painted afterwards to cover them.
    c.arc(base.x + 10, base.y - 11, 5, -PI / 2, PI / 2);
    stroke_outlined(c, colour, 1.6, 0.9);
    cel_box(c, {base.x - 11, base.y - 22, 21, 22}, 6, colour, 1.6);
}

void wall_clock(Ctx& c, Vec2 centre, double r, Colour colour) {
    // The measures of the clock's face are written for a radius of 24.
    const double scale = r / 24;
    // Returns a point of the clock's face. `angle` is measured clockwise from the top.
    const auto point_at = [&](double angle, double distance) {
        return centre + Vec2{std::sin(angle), -std::cos(angle)} * distance * scale;
    };
    soft_shadow(c, centre.x + 3 * scale, centre.y + 4 * scale, 26 * scale, 26 * scale, 0.1);
    cel_disc(c, centre, r, colour, 1.8);
    cel_disc(c, centre, 18 * scale, PALETTE.cream, 1.2);
    for (int quarter = 0; quarter < 4; quarter++)
        fill_disc(c, PALETTE.rose_deep, point_at(quarter * PI / 2, 14), 1.6 * scale);
    const double hand_width = 2.2 * std::min(scale, 1.0);
    // The hands show about ten past ten: 5.32 radians is 10.16 hours on the dial, and 1.05 radians
    // is 10 minutes.
    line(c, INK, hand_width, {centre, point_at(5.32, 8.5)});
    line(c, INK, hand_width, {centre, point_at(1.05, 12.5)});
}

void wall_tiles(Ctx& c, const Rect& wall, Vec2 tile, double gap, Colour colour) {
    // A row needs more than `gap` of wall, which keeps the height of a cut-off last row above 0.
    // Both sides of `tile` must be greater than 0, or the loops don't end.
    for (int row = 0; wall.y + row * tile.y < wall.bottom() - gap; row++) {
        const double y = wall.y + row * tile.y, height = std::min(tile.y, wall.bottom() - y) - gap;
        const double shift = row % 2 ? tile.x / 2 : 0;
        for (double x = snapped_down(wall.x, tile.x) - shift; x < wall.right(); x += tile.x) {
            const Rect box = {x + gap / 2, y + gap / 2, tile.x - gap, height};
            const Rect highlight = {box.x + 0.06 * tile.x, box.y + 0.07 * tile.y, 0.5 * tile.x, 0.12 * tile.y};
            const Rect shade = {box.x, box.bottom() - 0.2 * tile.y, box.w, 0.2 * tile.y};
            fill_box(c, colour, box, 0.1 * tile.x);
            fill_box(c, "rgba(255,250,240,.55)", highlight, 0.05 * tile.y);
            fill_box(c, shadow_colour(0.07), shade, 0.08 * tile.x);
        }
    }
}

}  // namespace tuft
