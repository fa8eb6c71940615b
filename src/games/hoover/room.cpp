// The lounge: drawn once for each size of the screen.
#include "art/lounge.h"
#include "art/materials.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

static constexpr double RAIL = 316;
static constexpr Rect WINDOW = {134, 118, 136, 158};  // its sill is a seat
static constexpr Vec2 RUG = {188, 582};

// ---- the wall

static void paint_socket(Ctx& c) {
    cel_box(c, {194, 383, 16, 18}, 4, "#FFFAF2", 1.3);
    for (const double x : {198.5, 203.5}) fill_box(c, INK.with_alpha(0.7f), {x, 388, 2, 5}, 1);
    fill_disc(c, INK.with_alpha(0.7f), {202, 396.5}, 1.2);
}

static void paint_wall_things(Ctx& c, const Rect& v, double hud_top) {
    wall_shelf(c, 10, 92, 186);
    standing_books(c, {18, 186}, {PALETTE.lilac, PALETTE.rose, PALETTE.mint, PALETTE.butter}, {.last_leans = true});
    house_plant(c, {76, 186});
    framed_picture(c, {24, 232, 62, 52}, PictureMotif::hills);

    additive_glow(c, {366, 128}, 90, 74, "#FFD58A", 0.26);
    wall_shelf(c, 318, 394, 152);
    for (const double turned : {-0.5, 0.0, 0.5}) leaf(c, {334, 141}, turned, 17, 8, "#A9DBBF");
    pot(c, {334, 152}, 15, 12, PALETTE.sky);
    cel_box(c, {369, 134, 5, 18}, 2, "#E2A57E", 1.2);
    cel_polygon(c, {{363, 114}, {380, 114}, {387, 137}, {356, 137}}, PALETTE.butter, 1.5);

    // Above the window, where a tall screen has room for it.
    const double top = std::max(v.y, hud_top + 64), room = 110 - top;
    if (room <= 50) return;
    const double k = std::clamp(room / 110, 0.5, 1.0), y = (top + 92) / 2;
    framed_picture(c, {152 - 26 * k, y - 26 * k, 52 * k, 52 * k}, PictureMotif::heart, {.width = 5 * k});
    framed_picture(c, {250 - 30 * k, y - 24 * k, 60 * k, 48 * k}, PictureMotif::fish, {.width = 5 * k});
}

// ---- the floor

static void paint_floor(Ctx& c, const Rect& v) {
    c.fillStyle = shadow_colour(0.08);
    c.fillRect(v.x, WALL_FOOT_Y - 20, v.w, 6);
    cel_box(c, {v.x - 6, WALL_FOOT_Y - 14, v.w + 12, 14}, 2, PALETTE.cream, 1.3);
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, v.bottom(), {{0, "#E5B092"}, {0.4f, "#EABB9C"}, {1, "#DFA888"}});
    c.fillRect(v.x, WALL_FOOT_Y, v.w, v.bottom() - WALL_FOOT_Y);

    // Boards lie across, broader towards us.
    const auto boards = [&](Colour colour, double width, double below, bool joints) {
        c.strokeStyle = colour;
        c.lineWidth = width;
        c.beginPath();
        int row = 0;
        for (double y = WALL_FOOT_Y + 14, high = 16 * 1.13; y < v.bottom() + high; y += high, high *= 1.13, row++) {
            c.moveTo(v.x, y + below);
            c.lineTo(v.right(), y + below);
            if (!joints) continue;
            for (double x = snapped_down(v.x, 140) + row % 3 * 47; x < v.right(); x += 140) {
                c.moveTo(x, y);
                c.lineTo(x, y - (row ? high / 1.13 : 14));
            }
        }
        c.stroke();
    };
    boards("rgba(190,126,100,.5)", 1.3, 0, true);
    boards("rgba(255,246,236,.3)", 1, 1, false);
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, WALL_FOOT_Y + 16, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(v.x, WALL_FOOT_Y, v.w, 16);
}

static void paint_sunlight(Ctx& c, const Rect& v) {
    const Colour strong = "rgba(255,232,172,.34)", faint = "rgba(255,232,172,.08)";
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, v.bottom(), {{0, strong}, {1, faint}});
    c.beginPath();
    polyline_path(c, {{WINDOW.x, WALL_FOOT_Y}, {WINDOW.right(), WALL_FOOT_Y}, {WINDOW.right() + 50, v.bottom()}, {WINDOW.x - 90, v.bottom()}});
    c.fill();
}

static void paint_rug(Ctx& c, Vec2 at, double rx, double ry, Colour wool) {
    soft_shadow(c, at.x + 3, at.y + 5, rx + 2, ry + 1, 0.14);
    for (int i = 0; i < 14; i++) {
        const double angle = (i + 0.5) * TAU / 14;
        cel_disc(c, at + Vec2{(rx + 3) * std::cos(angle), (ry + 2) * std::sin(angle)}, 4, mix(wool, PALETTE.cream, 0.6), 1.1);
    }
    cel_oval(c, at, rx, ry, wool, 1.6);
    stitches(c, [=](Ctx& c) { c.ellipse(at.x, at.y, rx - 13, ry - 9, 0, 0, TAU); }, "rgba(255,250,240,.85)", 1.8, 7);
    cel_oval(c, at, 0.58 * rx, 0.56 * ry, mix(wool, PALETTE.cream, 0.35), 1.1);
}

// The stairs lead down behind their edge, out of the picture.
static void paint_stairwell(Ctx& c, const Rect& v) {
    const double foot = v.bottom() + 20;
    const Rect well = {STAIRS.x0, STAIRS.y0, STAIRS_END - STAIRS.x0, foot - STAIRS.y0};
    cel_box(c, well.expanded(3), 8, WOOD, 1.6);
    const auto kept = c.scoped_save();
    c.fillStyle = vertical_gradient(well.y, well.y + 110, {{0, "#8A5A5C"}, {1, "#4E3448"}});
    fill_box(c, well, 6);
    c.clip();
    double y = well.y + 8, high = 11;
    for (int i = 0; i < 5; i++, y += high, high *= 1.22) {
        const Colour tread = mix("#D79A78", "#5A3C4C", 0.16 * i);
        fill_box(c, tread, {well.x + 4 + 2 * i, y, well.w - 8 - 4 * i, 0.62 * high}, 2);
        fill_box(c, "rgba(255,240,220,.35)", {well.x + 4 + 2 * i, y, well.w - 8 - 4 * i, 1.8}, 0.9);
    }
    c.fillStyle = vertical_gradient(well.y, well.y + 14, {{0, "rgba(60,30,50,.5)"}, {1, "rgba(60,30,50,0)"}});
    c.fillRect(well.x, well.y, well.w, 14);
}

// ---- what wide screens show of the rest of the room

static void paint_sideboard(Ctx& c, double x, Colour wood) {
    const double top = WALL_FOOT_Y - 74, foot = WALL_FOOT_Y + 18;
    soft_shadow(c, x, foot + 2, 92, 8, 0.18);
    for (const double leg : {-74.0, 66.0}) cel_box(c, {x + leg, foot - 14, 8, 15}, 2, WOOD, 1.2);
    cel_box(c, {x - 84, top, 168, foot - 10 - top}, 9, wood, 1.8);
    for (const double door : {-74.0, 3.0}) {
        cel_box(c, {x + door, top + 18, 71, foot - 38 - top}, 6, mix(wood, PALETTE.cream, 0.35), 1.3);
        cel_disc(c, {x + (door < 0 ? -12 : 12), top + 46}, 3.4, PALETTE.butter, 1.2);
    }
    cel_box(c, {x - 90, top - 6, 180, 12}, 5, mix(wood, PALETTE.cream, 0.2), 1.6);
}

static void paint_side(Ctx& c, double side, double bottom) {
    const auto at = [&](double out) { return 200 + side * out; };
    const bool left = side < 0;
    paint_sideboard(c, at(330), left ? Colour("#E7B98F") : Colour("#BFE0D0"));
    standing_books(c, {at(330) - 60, WALL_FOOT_Y - 80}, {"#7CC2E8", "#F4B3B0", "#FFD97A", "#8CCBB0"}, {.height = 34, .last_leans = true});
    house_plant(c, {at(330) + 46, WALL_FOOT_Y - 80}, {.has_long_leaves = left, .pot = PALETTE.lilac, .size = 1.9});
    framed_picture(c, {at(330) - 52, 150, 104, 78}, left ? PictureMotif::fip : PictureMotif::hills, {.width = 7});
    lounge_window(c, {at(540) - 68, WINDOW.y, WINDOW.w, WINDOW.h});
    for (const double half : {-1.0, 1.0}) curtain(c, {at(540) + 74 * half, 102}, {.length = 196, .side = half});
    curtain_rod(c, at(540) - 104, at(540) + 104, 100);
    house_plant(c, {at(540), WALL_FOOT_Y + 34}, {.has_long_leaves = true, .pot = PALETTE.rose, .size = 3.2});
    const Vec2 rug = {at(430), WALL_FOOT_Y + 0.55 * (bottom - WALL_FOOT_Y)};
    paint_rug(c, rug, 112, 60, left ? PALETTE.lilac : PALETTE.sky);
    soft_shadow(c, rug.x, rug.y + 10, 52, 10, 0.2);
    cel(c, [&](Ctx& c) { pillow_path(c, {rug.x - 46, rug.y - 50, 92, 62}); }, left ? PALETTE.butter : PALETTE.rose, rug.y - 50, rug.y + 12, 1.8);
    stitches(c, [&](Ctx& c) { pillow_path(c, {rug.x - 37, rug.y - 43, 74, 48}); }, "rgba(255,250,240,.75)", 1.6, 5);
}

void paint_room(Ctx& c, const HooverRun& run) {
    // A little more than can be seen, since the room may shake.
    const Rect& view = run.fit.view;
    const Rect v = {std::floor(view.x - 4), std::floor(view.y - 4), std::ceil(view.w + 9), std::ceil(view.h + 9)};
    lounge_wall(c, v, RAIL, WALL_FOOT_Y);
    lounge_window(c, WINDOW);
    for (const double side : {-1.0, 1.0}) curtain(c, {WINDOW.centre().x + 76 * side, 102}, {.length = 172, .side = side});
    curtain_rod(c, WINDOW.x - 36, WINDOW.right() + 36, 100);
    paint_wall_things(c, v, run.fit.hud_top);
    paint_socket(c);
    paint_floor(c, v);
    for (const double side : {-1.0, 1.0})
        if (v.w > 620) paint_side(c, side, v.bottom());
    paint_sunlight(c, v);
    paint_rug(c, RUG, 122, 66, PALETTE.mint);
    paint_stairwell(c, v);
    vignette(c, v, 0.15);
}

}  // namespace tuft::hoover
