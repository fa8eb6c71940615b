#include "art/lounge.h"

#include "art/light.h"
#include "art/sky.h"

namespace tuft {

void wall_around(Ctx& c, const Rect& v, const Rect& glass, Colour top, Colour bottom) {
    c.fillStyle = vertical_gradient(v.y, v.bottom(), {{0, top}, {1, bottom}});
    c.fillRect(v.x, v.y, v.w, glass.y - v.y);
    c.fillRect(v.x, glass.bottom(), v.w, v.bottom() - glass.bottom());
    c.fillRect(v.x, glass.y, glass.x - v.x, glass.h);
    c.fillRect(glass.right(), glass.y, v.right() - glass.right(), glass.h);
}

void lounge_wall(Ctx& c, const Rect& v, double rail, double floor) {
    c.fillStyle = vertical_gradient(v.y, floor, {{0, "#F3D9C6"}, {0.55f, "#F8E3D4"}, {1, "#F9E7DA"}});
    c.fillRect(v.x, v.y, v.w, floor - v.y);

    c.fillStyle = "rgba(229,138,140,.13)";
    for (double row = std::ceil(v.y / 40); row * 40 < rail - 12; row++) {
        const double shift = std::fmod(std::abs(row), 2) * 20;
        for (double x = snapped_down(v.x, 40) + shift; x < v.right() + 3; x += 40) fill_disc(c, {x, row * 40 + 8}, 2.6);
    }

    c.fillStyle = vertical_gradient(rail, floor, {{0, "#F0CDB9"}, {1, "#EBC2AC"}});
    c.fillRect(v.x, rail, v.w, floor - rail);
    c.lineWidth = 1.4;
    for (double x = snapped_down(v.x, 56) + 6; x < v.right(); x += 56) {
        c.fillStyle = "rgba(255,246,236,.3)";
        fill_box(c, {x, rail + 20, 44, floor - rail - 46}, 7);
        c.strokeStyle = shadow_colour(0.16);
        c.stroke();
    }
    c.fillStyle = shadow_colour(0.12);
    c.fillRect(v.x, rail + 8, v.w, 4);
    cel_box(c, {v.x - 6, rail, v.w + 12, 9}, 4, PALETTE.cream, 1.4);
}

void lounge_window(Ctx& c, const Rect& w, bool plant) {
    additive_glow(c, w.centre(), 150, 150, SUNLIGHT, 0.24);
    soft_shadow(c, w.centre().x, w.bottom() + 18, 76, 6, 0.13);
    cel_box(c, w.expanded(8), 12, PALETTE.cream, 1.8);
    sunny_window(c, w, 6);
    cel_box(c, {w.x - 18, w.bottom() + 6, w.w + 36, 11}, 5, "#F2D9BE", 1.6);
    if (!plant) return;
    for (const double angle : {-0.55, 0.0, 0.55}) leaf(c, {w.x + 18, w.bottom() - 6}, angle, 16, 8, "#9BD3B4");
    pot(c, {w.x + 18, w.bottom() + 6}, 15, 12, "#F4B3B0");
}

void lounge_rug(Ctx& c, const Oval& rug) {
    const auto kept = c.scoped_save();
    const auto woven = [&](Colour colour, double width, double by) {
        ring(c, colour, width, rug.at, rug.rx - by, rug.ry * (1 - 1.9 * by / rug.rx));
    };
    soft_shadow(c, rug.at.x + 4, rug.at.y + 4, rug.rx + 2, rug.ry + 2, 0.14);
    cel_oval(c, rug.at, rug.rx, rug.ry, PALETTE.mint, 1.6);
    woven("rgba(140,203,176,.7)", 1.4, 34);
    c.setLineDash({7, 7});
    woven("rgba(255,246,236,.85)", 1.8, 16);
}

void curtain(Ctx& c, Vec2 top, const Curtain& look) {
    const auto [length, side, blown] = look;
    const double x = top.x, y = top.y, hem = y + length, middle = y + 0.47 * length;
    cel(c, [=](Ctx& c) {
        c.moveTo(x + 18 * side, y);
        c.lineTo(x - 12 * side, y);
        c.quadraticCurveTo(x - 10 * side + blown / 2, middle, x + 2 * side + blown, hem - 6);
        c.quadraticCurveTo(x + 12 * side + blown, hem + 4, x + 24 * side + blown, hem);
        c.quadraticCurveTo(x + 27 * side + blown / 2, middle + 5, x + 18 * side, y);
        c.closePath();
    }, PALETTE.rose, y, hem, 1.7);
    line(c, "rgba(229,138,140,.7)", 1.3, {{x + 4 * side, y + 8}, {x + 5 * side + blown / 2, middle + 5}, {x + 12 * side + blown, hem - 10}});
}

void curtain_rod(Ctx& c, double x1, double x2, double y) {
    cel_box(c, {x1, y - 3.5, x2 - x1, 7}, 3.5, "#E2A57E", 1.5);
    for (const double x : {x1 - 2, x2 + 2}) cel_disc(c, {x, y}, 6, "#E2A57E", 1.5);
}

void wall_gallery(Ctx& c, const Rect& v, double top, double bottom) {
    const double room = bottom - top;
    if (room <= 46) return;
    const double k = std::clamp(room / 120, 0.55, 1.15), y = top + 0.48 * room;
    const auto hang = [&](double x, double w, double h, PictureMotif motif) {
        framed_picture(c, {x - k * w / 2, y - k * h / 2, k * w, k * h}, motif);
    };
    hang(210, 60, 66, PictureMotif::fip);
    hang(210 - 68 * k, 50, 50, PictureMotif::heart);
    hang(210 + 70 * k, 54, 46, PictureMotif::hills);

    for (const double side : {-1.0, 1.0}) {
        const double x = side < 0 ? 55 : 345;  // beside the display's clock
        const Vec2 bowl = {x, y - 6 * k};
        c.strokeStyle = outline_colour(PALETTE.wall_deep);
        c.lineWidth = 1.5;
        c.beginPath();
        c.moveTo(x, v.y);
        c.lineTo(x, bowl.y - 30 * k);
        for (const double to : {-16.0, 0.0, 16.0}) {
            c.moveTo(x, bowl.y - 30 * k);
            c.lineTo(x + to * k, bowl.y);
        }
        c.stroke();
        for (const double angle : {-0.9, -0.3, 0.3, 0.9}) leaf(c, bowl + Vec2{8 * angle * k, 2}, angle, 20 * k, 9 * k, "#9BD3B4");
        trailing_plant(c, bowl + Vec2{-14 * k, 4}, 24 + 0.35 * room, side);
        trailing_plant(c, bowl + Vec2{13 * k, 4}, 16 + 0.28 * room, side + 2);
        cel(c, [&](Ctx& c) {
            c.arc(bowl.x, bowl.y, 18 * k, 0, PI);
            c.closePath();
        }, side < 0 ? PALETTE.rose : PALETTE.cream, bowl.y, bowl.y + 18 * k, 1.5);
    }
}

// ---- what stands beside the stage, where the screen is wide

static constexpr Colour SHELF_WOOD = "#E2B48C";

// Pictures over a shelf, and a chest of drawers that begins above the picture's lower edge.
static void shelf_wall(Ctx& c, double x, double bottom, bool left) {
    framed_picture(c, {x - 44, 118, 88, 68}, left ? PictureMotif::hills : PictureMotif::fish, {.wood = SHELF_WOOD});
    wall_shelf(c, x - 62, x + 62, 330);
    standing_books(c, {x - 52, 330}, {"#E58A8C", "#8CCBB0", "#F2B544", "#B79BD0"}, {.last_leans = true});
    house_plant(c, {x + 36, 330}, {.has_long_leaves = left, .pot = left ? PALETTE.lilac : PALETTE.rose, .size = 1.4});

    const int drawers = std::max(1, int(std::ceil((bottom - 672) / 56)));
    chest_of_drawers(c, {x - 84, 656, 168, 56.0 * drawers + 32}, drawers, left ? Colour("#E7B98F") : Colour("#BFE0D0"));
    house_plant(c, {x + (left ? -46 : 46), 657}, {.pot = PALETTE.cream, .size = 2});
    standing_books(c, {x + (left ? 10 : -60), 657}, {"#7CC2E8", "#F4B3B0", "#FFD97A"}, {.height = 34});
}

static void lamp_wall(Ctx& c, double x, double bottom, bool left) {
    framed_picture(c, {x - 74, 190, 62, 70}, left ? PictureMotif::fip : PictureMotif::heart);
    framed_picture(c, {x + 8, 150, 56, 50}, left ? PictureMotif::heart : PictureMotif::hills, {.wood = SHELF_WOOD});
    light_spot(c, {x, 460}, 130, 120, "#FFF0C4", 0.9);
    cel_box(c, {x - 3, 480, 6, bottom - 470}, 3, "#C98A6A", 1.4);
    cel_polygon(c, {{x - 24, 424}, {x + 24, 424}, {x + 44, 492}, {x - 44, 492}}, "#FFE9B0", 1.7);
}

void furnished_sides(Ctx& c, const Rect& v) {
    for (int i = 0; i < 6; i++) {
        const auto paint = i % 2 ? lamp_wall : shelf_wall;
        const double out = 420 + 240 * i;  // from the stage's middle
        if (200 - out - 96 > v.x) paint(c, 200 - out, v.bottom(), true);
        if (200 + out + 96 < v.right()) paint(c, 200 + out, v.bottom(), false);
    }
}

}  // namespace tuft
