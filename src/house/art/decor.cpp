#include "house/art/decor.h"

#include "house/art/internal/props.h"
#include "house/simulation/shapes.h"

namespace tuft::house {

using namespace props;

// ---- on the wall: some 30 wide and 20 high, since no more of the wall can be seen

static void hung_picture(Ctx& c, double v) {
    constexpr PictureMotif MOTIFS[] = {PictureMotif::hills, PictureMotif::fish, PictureMotif::heart, PictureMotif::fip};
    framed_picture(c, {-12, -8.5, 24, 17}, MOTIFS[int(8 * v) % 4], {.wood = v < 0.5 ? PALETTE.butter_deep : WOOD_DARK, .width = 2.4});
}

static void poster(Ctx& c, double v) {
    const PropLook look{v};
    c.rotate(0.16 * (v - 0.5));
    cel_box(c, {-8.5, -8.5, 17, 18}, 1.5, mix(look.accent(0), "#FFFFFF", 0.45), 1.2);
    c.fillStyle = mix(look.accent(2), INK, 0.08);
    if (v < 0.5) star(c, 0, 0.6, 6);
    else heart(c, 0, -3.6, 5.4);
    fill_disc(c, PALETTE.rose_deep, {0, -7}, 1.4);
}

static void wall_clock(Ctx& c, double v) {
    cel_disc(c, {0, 0}, 8.8, PropLook{v}.accent(0), 1.3);
    fill_disc(c, PALETTE.cream, {0, 0}, 6.4);
    line(c, INK, 1.4, {{0, 0}, {0, -4.4}});
    line(c, INK, 1.4, {{0, 0}, {3.2, 1.4}});
    fill_disc(c, PALETTE.rose_deep, {0, 0}, 1.1);
}

static void mirror(Ctx& c, double v) {
    cel_oval(c, {0, 0}, 8.4, 9.6, v < 0.5 ? WOOD_DARK : BRASS, 1.3);
    cel_oval(c, {0, 0}, 6.2, 7.4, PALETTE.sky, 1, 0, [](Ctx& c) {
        line(c, "rgba(255,255,255,.75)", 2, {{-4, 5}, {3, -6}});
        line(c, "rgba(255,255,255,.75)", 1, {{-0.4, 6}, {5, -3}});
    });
}

static void hooks(Ctx& c, double v) {
    const PropLook look{v};
    cel_box(c, {-16, -8.5, 32, 4}, 1.8, WOOD_DARK, 1.2);
    for (const int side : {-1, 1}) {
        const double x = 7.4 * side;
        const Colour coat = look.accent(side < 0 ? 0 : 2);
        cel(c, [=](Ctx& c) {
            c.moveTo(x, -6.5);
            c.quadraticCurveTo(x - 5.5, -5, x - 6.5, 11);
            c.quadraticCurveTo(x, 12.6, x + 6.5, 11);
            c.quadraticCurveTo(x + 5.5, -5, x, -6.5);
            c.closePath();
        }, coat, -6, 12, 1.3);
        line(c, outline_colour(coat, 0.45), 1.1, {{x, -4}, {x, 11.6}});
        fill_disc(c, BRASS, {x, -6.4}, 1.5);
    }
}

static void bunting(Ctx& c, double v) {
    const Curve cord{{-21, -8}, {-8, -2.5}, {8, -2.5}, {21, -8}};
    line(c, WOOD_DARK, 1.2, {cord.start, cord.c1, cord.c2, cord.end});
    for (int i = 0; i < 5; i++) {
        const Vec2 at = cord.at((i + 0.5) / 5);
        cel_polygon(c, {at + Vec2{-3.7, 0}, at + Vec2{3.7, 0}, at + Vec2{0, 9}}, PropLook{v}.accent(i), 1.1);
    }
}

static void hanging_plant(Ctx& c, double v) {
    constexpr Colour POTS[] = {TERRACOTTA, PALETTE.cream, PALETTE.rose};
    for (const double side : {-1.0, 1.0}) line(c, WOOD_DARK, 1.1, {{0, -10}, {5.5 * side, -2}});
    for (const double side : {-1.0, 1.0}) {
        trailing_plant(c, {6 * side, -1}, 15, 2 * side);
        leaf(c, {3 * side, -1}, 0.6 * side, 8, 5.5, LEAF);
    }
    const Colour bowl = PropLook{v}.pick(POTS);
    cel(c, [](Ctx& c) {
        c.arc(0, -1.5, 7.5, 0, PI);
        c.closePath();
    }, bowl, -1.5, 6, 1.3);
}

static void key_rack(Ctx& c, double v) {
    cel_box(c, {-13, -8, 26, 8.5}, 2.5, WOOD_LIGHT, 1.2);
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 0, -6.6, 2.7);
    constexpr Colour METALS[] = {"#F5BE55", METAL, "#F5BE55"};
    for (int i = 0; i < 3; i++) {
        const double x = -8 + 8.0 * i;
        line(c, METALS[i], 1.8, {{x, 5}, {x, 10.5}, {x + 2, 10.5}});
        dot(c, {x, 3.4}, 2.5, METALS[i]);
        fill_disc(c, outline_colour(METALS[i]), {x, 3.4}, 0.9);
    }
    chip(c, {3, 0.5, 4.4, 7}, 1.4, PropLook{v}.accent(0));
}

static void photos(Ctx& c, double v) {
    constexpr Colour FRAMES[] = {PALETTE.cream, PALETTE.butter_deep, WOOD_DARK};
    for (int i = 0; i < 3; i++) {
        const double x = -13.5 + 13.5 * i, y = i % 2 ? 1.5 : -1.5;
        const Colour in = PropLook{v}.accent(i);
        cel_box(c, {x - 6, y - 6.5, 12, 13}, 1.8, FRAMES[(i + int(3 * v)) % 3], 1.1);
        fill_box(c, mix(in, "#FFFFFF", 0.45), {x - 4, y - 4.5, 8, 9}, 0.6);
        fill_disc(c, mix(in, INK, 0.3), {x, y - 1}, 2.1);
        fill_box(c, mix(in, INK, 0.3), {x - 3.2, y + 1.6, 6.4, 2.9}, 1.4);
    }
}

static void calendar(Ctx& c, double v) {
    const PropLook look{v};
    cel_box(c, {-8.5, -9, 17, 19}, 1.6, PAPER, 1.2, [&](Ctx& c) { fill_box(c, look.accent(0), {-9, -10, 18, 7.5}, 0); });
    for (const double x : {-4.0, 4.0}) fill_disc(c, outline_colour(look.accent(0)), {x, -7.4}, 1);
    for (int i = 0; i < 12; i++) fill_box(c, "rgba(74,52,64,.38)", {-6.3 + 3.5 * (i % 4), 0.2 + 3.2 * (i / 4), 2.1, 1.7}, 0.4);
    ring(c, PALETTE.rose_deep, 1.2, {1.8, 4.3}, 2.6);
}

static void board(Ctx& c, double y) {
    fill_box(c, shadow_colour(0.14), {-17, y + 3, 34, 3.4}, 1.5);
    cel_box(c, {-18, y, 36, 4}, 1.8, WOOD_LIGHT, 1.2);
}

static void shelf_books(Ctx& c, double v) {
    const PropLook look{v};
    standing_books(c, {-15.5, 6}, {look.accent(0), look.accent(1), look.accent(2), look.accent(3), look.accent(4)},
                   {.height = 13.5, .width = 1.1, .last_leans = true});
    for (const double turned : {-0.7, 0.0, 0.7}) leaf(c, {12, 1}, turned, 7, 4.6, LEAF);
    pot(c, {12, 6}, 8.4, 6, TERRACOTTA);
    board(c, 5.5);
}

static void shelf_jars(Ctx& c, double v) {
    for (int i = 0; i < 3; i++) {
        const Colour jam = PropLook{v}.accent(i);
        const double x = -11 + 11.0 * i, h = 11 - 1.5 * (i % 2);
        cel_box(c, {x - 4.4, 6 - h, 8.8, h}, 2.4, mix(jam, "#FFFFFF", 0.2), 1.2, [=](Ctx& c) { fill_box(c, PALETTE.cream, {x - 5, 0.2, 10, 3.4}, 0); });
        chip(c, {x - 4.6, 4.6 - h, 9.2, 3}, 1.1, mix(jam, INK, 0.22));
    }
    board(c, 5.5);
}

static void pegboard(Ctx& c, double) {
    cel_box(c, {-16, -8.5, 32, 18}, 2.2, "#E8C9A0", 1.2, [](Ctx& c) {
        for (int i = 0; i < 21; i++) {
            const Vec2 hole{-12.6 + 4.2 * (i % 7), -4.8 + 4.8 * (i / 7)};
            fill_disc(c, shadow_colour(0.3), hole, 0.7);
        }
    });
    rod(c, {-10, 1}, {-10, 7}, 2, WOOD_DARK);  // a hammer
    chip(c, {-13.4, -4, 7, 4}, 1.2, METAL);
    rod(c, {-1, -4}, {-1, 2}, 1.2, METAL);     // a screwdriver
    chip(c, {-2.8, 1.4, 3.6, 6}, 1.6, "#F5BE55");
    c.beginPath();  // a roll of tape
    c.arc(9, 0, 3.8, 0, TAU);
    stroke_outlined(c, PALETTE.rose_deep, 2.2, 0.9);
}

static void cork(Ctx& c, double v) {
    const PropLook look{v};
    cel_box(c, {-15, -8.5, 30, 18}, 2, "#DDB486", 1.4);
    const struct { Vec2 at; double turned; Colour paper; } NOTES[] = {
        {{-8, -1.5}, -0.12, look.accent(0)}, {{7.4, -2}, 0.1, look.accent(2)}, {{0, 2.4}, 0.04, "#FFF2BF"}};
    for (const auto& note : NOTES) {
        const auto kept = c.scoped_save();
        c.translate(note.at.x, note.at.y);
        c.rotate(note.turned);
        chip(c, {-4, -4, 8, 8}, 0.8, mix(note.paper, "#FFFFFF", 0.35), 0.8);
        for (const double y : {-0.6, 1.6}) fill_box(c, "rgba(74,52,64,.3)", {-2.4, y, 4.8, 0.9}, 0.4);
        fill_disc(c, PALETTE.rose_deep, {0, -3}, 1.1);
    }
}

static void towels(Ctx& c, double v) {
    rod(c, {-17, -7}, {17, -7}, 1.7, METAL);
    for (const int side : {-1, 1}) {
        const double x = 7.6 * side;
        cel_box(c, {x - 6, -8.6, 12, side < 0 ? 20.0 : 16.5}, 2, PropLook{v}.accent(side < 0 ? 0 : 2), 1.2,
                [=](Ctx& c) { for (const double y : {2.5, 5.0}) fill_box(c, "rgba(255,255,255,.7)", {x - 7, y, 14, 1.5}, 0); });
    }
}

static void rail_pans(Ctx& c, double) {
    constexpr Colour PANS[] = {PALETTE.rose_deep, METAL, "#F5BE55"};
    rod(c, {-17, -7.5}, {17, -7.5}, 1.7, METAL);
    for (int i = 0; i < 3; i++) {
        const double x = -11 + 11.0 * i, r = i == 1 ? 4.8 : 4;
        rod(c, {x, -7}, {x, 1}, 1.5, mix(PANS[i], INK, 0.3));
        cel_disc(c, {x, 4.6}, r, PANS[i], 1.2);
        fill_disc(c, mix(PANS[i], INK, 0.2), {x, 4.6}, 0.55 * r);
    }
}

// In the order of WallDecorKind.
static constexpr void (*HANGINGS[])(Ctx&, double) = {hung_picture, poster, wall_clock, mirror, hooks, bunting, hanging_plant, key_rack,
                                                     photos, calendar, shelf_books, shelf_jars, pegboard, cork, towels, rail_pans};
static_assert(std::size(HANGINGS) == size_t(WallDecorKind::count), "each thing on a wall has its painter");

void paint_single_wall_decor(Ctx& c, WallDecorKind kind, double v) {
    const auto kept = c.scoped_save();
    HANGINGS[size_t(kind)](c, v);
}

void paint_wall_decor(Ctx& c, const Room& room, const RoomDecor& decor) {
    constexpr double MIDDLE = 14;  // of what one sees of the wall
    for (const WallDecor& thing : decor.wall) {
        const auto kept = c.scoped_save();
        c.translate((thing.column + 0.5) * CELL_SIZE, room.y * CELL_SIZE + MIDDLE);
        paint_single_wall_decor(c, thing.kind, thing.variant);
    }
}

// ---- on the furniture

static void set_pot_plant(Ctx& c, double v) { house_plant(c, {0, 0}, {.has_long_leaves = v < 0.4, .pot = PropLook{v}.accent(0), .size = 0.72}); }

static void set_books(Ctx& c, double v) {
    for (int i = 0; i < 3; i++) cel_box(c, {-9 + 0.9 * i, -4.4 * (i + 1), 18 - 2.4 * i, 4.6}, 1.2, PropLook{v}.accent(i), 1.1);
}

static void set_frame(Ctx& c, double v) {
    const PictureMotif motif = v < 0.5 ? PictureMotif::heart : PictureMotif::fip;
    framed_picture(c, {-7, -14, 14, 14}, motif, {.wood = PALETTE.butter_deep, .width = 2.2});
}

static void set_jars(Ctx& c, double v) {
    for (int i = 0; i < 2; i++) {
        const Colour jam = PropLook{v}.accent(i);
        cel_box(c, {-9 + 9.6 * i, -10.0 + i, 8.6, 10.0 - i}, 2.4, mix(jam, "#FFFFFF", 0.25), 1.2);
        chip(c, {-9.2 + 9.6 * i, -11.6 + i, 9, 3}, 1.1, mix(jam, INK, 0.22));
    }
}

static void set_fruit(Ctx& c, double) {
    const struct { Vec2 at; Colour fruit; } FRUITS[] = {{{-4.4, -6}, "#F5BE55"}, {{4.2, -6}, "#F0975A"}, {{0, -8.6}, PALETTE.rose_deep}};
    for (const auto& one : FRUITS) cel_disc(c, one.at, 3.9, one.fruit, 1.2);
    leaf(c, {0.4, -12}, 0.9, 5, 3.4, LEAF);
    cel(c, [](Ctx& c) {
        c.moveTo(-10, -6);
        c.quadraticCurveTo(0, -2.4, 10, -6);
        c.quadraticCurveTo(8, 0, 4, 0);
        c.lineTo(-4, 0);
        c.quadraticCurveTo(-8, 0, -10, -6);
        c.closePath();
    }, PALETTE.cream, -6, 0, 1.3);
}

static void set_tins(Ctx& c, double v) {
    for (int i = 0; i < 2; i++) {
        const double x = -8.6 + 9.4 * i;
        cel_box(c, {x, -10.0 + i, 8.4, 10.0 - i}, 2, "#DDD8E4", 1.2, [&](Ctx& c) { fill_box(c, PropLook{v}.accent(2 * i), {x - 1, -7.0 + i, 11, 4}, 0); });
    }
}

static void set_paper(Ctx& c, double) {
    for (int i = 0; i < 3; i++) chip(c, {-7.5 + 0.8 * (i % 2), -5.0 - 1.5 * i, 15, 5}, 0.8, PAPER, 0.8);
}

static void set_towels(Ctx& c, double v) {
    for (int i = 0; i < 2; i++)
        cel_box(c, {-9.5 + i, -5.6 - 5.2 * i, 19 - 2.0 * i, 5.6}, 2.6, PropLook{v}.accent(i), 1.2,
                [&](Ctx& c) { fill_box(c, "rgba(255,255,255,.65)", {3, -6.0 - 5.2 * i, 2, 7}, 0); });
}

// Pencils and notes at one end of the desk, paper and a mug at the other.
static void set_desk(Ctx& c, double v) {
    constexpr double END = 34;
    const double side = v < 0.5 ? 1 : -1, pencils = -END * side, papers = (END - 3) * side;
    constexpr struct { double x, turned; Colour colour; } PENCILS[] = {{-2, -0.25, "#F5BE55"}, {0, 0.05, PALETTE.sky_deep}, {2, 0.3, PALETTE.rose_deep}};
    chip(c, {pencils + (side > 0 ? 6 : -14), -3, 8, 7}, 0.9, "#FFF2BF", 0.8);
    for (const auto& pencil : PENCILS) {
        const Vec2 foot{pencils + pencil.x, -5};
        rod(c, foot, foot + Vec2{std::sin(pencil.turned), -std::cos(pencil.turned)} * 9, 1.5, pencil.colour);
    }
    cel_box(c, {pencils - 4, -7.5, 8, 9}, 1.8, "#CDB3E3", 1.2);
    for (int i = 0; i < 3; i++) chip(c, {papers - 7 + 0.7 * i, -2.0 - 1.4 * i, 14, 7}, 0.8, PAPER, 0.8);
    mug(c, {papers + 1, -1}, PALETTE.rose, 1);
}

// In the order of TopDecorKind.
static constexpr void (*TOPS[])(Ctx&, double) = {set_pot_plant, set_books, set_frame, set_jars, set_fruit, set_tins, set_paper, set_towels, set_desk};
static_assert(std::size(TOPS) == size_t(TopDecorKind::count), "each thing on the furniture has its painter");

void paint_single_top_decor(Ctx& c, TopDecorKind kind, double v) {
    const auto kept = c.scoped_save();
    TOPS[size_t(kind)](c, v);
}

// Where on a piece there is room for it.
static Vec2 place_on(const Piece& piece, const TopDecor& thing) {
    const Rect top = top_of(piece);
    const Vec2 middle{top.centre().x, top.y + 0.6 * top.h};
    if (thing.kind == TopDecorKind::desk_things) return middle;
    if (piece.kind == "boxes") return {top.x + 20, top.y + 22};                        // on the larger one
    if (piece.kind == "counter") return middle + Vec2{26 * (thing.variant - 0.5), 0};  // between hob and board
    return middle + Vec2{0.5 * top.w * (thing.variant - 0.5), 0};
}

void paint_top_decor(Ctx& c, const Piece& piece, const TopDecor& thing) {
    const auto kept = c.scoped_save();
    const Vec2 foot = place_on(piece, thing);
    c.translate(foot.x, foot.y);
    if (thing.kind != TopDecorKind::desk_things) soft_shadow(c, 1, 0, 11, 3, 0.2);
    paint_single_top_decor(c, thing.kind, thing.variant);
}

}  // namespace tuft::house
