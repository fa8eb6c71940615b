/*
 * Paints the small decorations of the house, on its walls and on its furniture. Each painter draws
 * around a local origin and takes colours and details from a PropLook: wall decorations surround
 * the origin, while those for furniture stand on it. The kind serves as the index into a table of
 * painters. paint_wall_decor() and paint_top_decor() first move the origin to the right place in
 * the house, and then use the functions for single decorations.
 */
#include "house/art/decor.h"

#include "house/art/internal/props.h"
#include "house/simulation/shapes.h"

namespace tuft::house {

using namespace props;

// ---- Wall decorations, around (0, 0). They are only about 20 units high, because the visible part of a wall is low.

static void wall_picture(Ctx& c, const PropLook& look) {
    constexpr PictureMotif MOTIFS[] = {PictureMotif::hills, PictureMotif::fish, PictureMotif::heart, PictureMotif::fip};
    // The motifs repeat after half the range, so that each one occurs with both kinds of wood:
    // 0.05 and 0.55 both give hills, but in different frames. The remainder also keeps a variant
    // of exactly 1 within the array.
    const PictureMotif motif = MOTIFS[int(8 * look.variant) % 4];
    const Colour wood = look.variant < 0.5 ? PALETTE.butter_deep : WOOD_DARK;
    framed_picture(c, {-12, -8.5, 24, 17}, motif, {.wood = wood, .width = 2.4});
}

static void poster(Ctx& c, const PropLook& look) {
    // Tilts the poster by up to 0.08 radians to either side. The rotation is undone by the saved
    // state in paint_single_wall_decor().
    c.rotate(0.16 * (look.variant - 0.5));
    cel_box(c, {-8.5, -8.5, 17, 18}, 1.5, mix(look.accent(0), "#FFFFFF", 0.45), 1.2);
    c.fillStyle = mix(look.accent(2), INK, 0.08);
    if (look.variant < 0.5) star(c, 0, 0.6, 6);
    else heart(c, 0, -3.6, 5.4);
    const Vec2 pin{0, -7};
    fill_disc(c, PALETTE.rose_deep, pin, 1.4);
}

static void wall_clock(Ctx& c, const PropLook& look) {
    cel_disc(c, {0, 0}, 8.8, look.accent(0), 1.3);
    fill_disc(c, PALETTE.cream, {0, 0}, 6.4);
    // The hands show about four o'clock. Both are shorter than the radius of the face, 6.4.
    const Vec2 minute_hand{0, -4.4}, hour_hand{3.2, 1.4};
    line(c, INK, 1.4, {{0, 0}, minute_hand});
    line(c, INK, 1.4, {{0, 0}, hour_hand});
    fill_disc(c, PALETTE.rose_deep, {0, 0}, 1.1);
}

static void mirror(Ctx& c, const PropLook& look) {
    const Colour frame = look.variant < 0.5 ? WOOD_DARK : BRASS;
    const auto reflections = [](Ctx& c) {
        line(c, "rgba(255,255,255,.75)", 2, {{-4, 5}, {3, -6}});
        line(c, "rgba(255,255,255,.75)", 1, {{-0.4, 6}, {5, -3}});
    };
    // The frame is a larger oval below the glass, of which a ring 2.2 wide stays visible all
    // around.
    cel_oval(c, {0, 0}, 8.4, 9.6, frame, 1.3);
    cel_oval(c, {0, 0}, 6.2, 7.4, PALETTE.sky, 1, 0, reflections);
}

static void coat_hooks(Ctx& c, const PropLook& look) {
    cel_box(c, {-16, -8.5, 32, 4}, 1.8, WOOD_DARK, 1.2);
    for (const int side : {-1, 1}) {
        const double x = 7.4 * side;
        const Colour coat = look.accent(side < 0 ? 0 : 2);
        const auto coat_path = [=](Ctx& c) {
            c.moveTo(x, -6.5);
            c.quadraticCurveTo(x - 5.5, -5, x - 6.5, 11);
            c.quadraticCurveTo(x, 12.6, x + 6.5, 11);
            c.quadraticCurveTo(x + 5.5, -5, x, -6.5);
            c.closePath();
        };
        cel(c, coat_path, coat, -6, 12, 1.3);
        line(c, outline_colour(coat, 0.45), 1.1, {{x, -4}, {x, 11.6}});
        // The hook is painted after the coat, so that the coat seems to hang from it.
        const Vec2 hook{x, -6.4};
        fill_disc(c, BRASS, hook, 1.5);
    }
}

static void bunting(Ctx& c, const PropLook& look) {
    const Curve cord{{-21, -8}, {-8, -2.5}, {8, -2.5}, {21, -8}};
    line(c, WOOD_DARK, 1.2, {cord.start, cord.c1, cord.c2, cord.end});
    for (int i = 0; i < 5; i++) {
        // The flags sit at 0.1, 0.3, 0.5, 0.7 and 0.9 along the cord, which leaves half a step
        // free at each end.
        const Vec2 top = cord.at((i + 0.5) / 5);
        cel_polygon(c, {top + Vec2{-3.7, 0}, top + Vec2{3.7, 0}, top + Vec2{0, 9}}, look.accent(i), 1.1);
    }
}

static void hanging_plant(Ctx& c, const PropLook& look) {
    constexpr Colour POTS[] = {TERRACOTTA, PALETTE.cream, PALETTE.rose};
    for (const double side : {-1.0, 1.0}) line(c, WOOD_DARK, 1.1, {{0, -10}, {5.5 * side, -2}});
    // The plants come before the bowl, which then hides the ends of their stems.
    for (const double side : {-1.0, 1.0}) {
        trailing_plant(c, {6 * side, -1}, 15, 2 * side);
        leaf(c, {3 * side, -1}, 0.6 * side, 8, 5.5, LEAF);
    }
    const auto bowl_path = [](Ctx& c) {
        // As y points down, the angles from 0 to PI give the lower half of the circle. closePath()
        // adds the straight rim, and the bottom lies at -1.5 + 7.5 = 6, the value passed to cel()
        // below.
        c.arc(0, -1.5, 7.5, 0, PI);
        c.closePath();
    };
    cel(c, bowl_path, look.choose(POTS), -1.5, 6, 1.3);
}

static void key_rack(Ctx& c, const PropLook& look) {
    constexpr Colour GOLD = "#F5BE55", KEYS[] = {GOLD, METAL, GOLD};
    cel_box(c, {-13, -8, 26, 8.5}, 2.5, WOOD_LIGHT, 1.2);
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 0, -6.6, 2.7);
    for (int i = 0; i < 3; i++) {
        const double x = -8 + 8.0 * i;
        // The shaft starts inside the head of the key, which is painted afterwards and covers the
        // joint. The last point adds the bit, 2 to the right.
        line(c, KEYS[i], 1.8, {{x, 5}, {x, 10.5}, {x + 2, 10.5}});
        outlined_disc(c, {x, 3.4}, 2.5, KEYS[i]);
        fill_disc(c, outline_colour(KEYS[i]), {x, 3.4}, 0.9);
    }
    // The tag comes last, because it hangs in front of the left part of the third key.
    const Rect key_tag{3, 0.5, 4.4, 7};
    outlined_box(c, key_tag, 1.4, look.accent(0));
}

static void photos(Ctx& c, const PropLook& look) {
    constexpr Colour FRAMES[] = {PALETTE.cream, PALETTE.butter_deep, WOOD_DARK};
    for (int i = 0; i < 3; i++) {
        // The middle photo hangs 3 lower than its neighbours.
        const double x = -13.5 + 13.5 * i, y = i % 2 ? 1.5 : -1.5;
        // The variant shifts the order of the frames. At 0.5 the shift is 1, so the first frame is
        // PALETTE.butter_deep; at 1 it is 3, which the remainder turns back into 0.
        const Colour frame = FRAMES[(i + int(3 * look.variant)) % 3], photo = look.accent(i);
        cel_box(c, {x - 6, y - 6.5, 12, 13}, 1.8, frame, 1.1);
        fill_box(c, mix(photo, "#FFFFFF", 0.45), {x - 4, y - 4.5, 8, 9}, 0.6);
        // a person's head and shoulders
        fill_disc(c, mix(photo, INK, 0.3), {x, y - 1}, 2.1);
        fill_box(c, mix(photo, INK, 0.3), {x - 3.2, y + 1.6, 6.4, 2.9}, 1.4);
    }
}

static void calendar(Ctx& c, const PropLook& look) {
    // The header reaches beyond the sheet at the top and on both sides, so that its colour fills
    // the sheet up to the outline.
    const auto header = [&](Ctx& c) { fill_box(c, look.accent(0), {-9, -10, 18, 7.5}, 0); };
    cel_box(c, {-8.5, -9, 17, 19}, 1.6, PAPER, 1.2, header);
    for (const double x : {-4.0, 4.0}) fill_disc(c, outline_colour(look.accent(0)), {x, -7.4}, 1);
    for (int day = 0; day < 12; day++) {
        // The days form four columns and three rows. Day 6 is in column 2 and row 1, so its box
        // starts at (0.7, 3.4).
        const Rect box{-6.3 + 3.5 * (day % 4), 0.2 + 3.2 * (day / 4), 2.1, 1.7};
        fill_box(c, "rgba(74,52,64,.38)", box, 0.4);
    }
    // This is roughly the centre of the box of day 6, at (1.75, 4.25). Move it if the grid
    // changes.
    const Vec2 marked_day{1.8, 4.3};
    ring(c, PALETTE.rose_deep, 1.2, marked_day, 2.6);
}

// Things on the shelf have their feet at y = 6, slightly below the upper edge of the board at 5.5.
// The board must therefore be painted after them, to cover their feet.
static void shelf_board(Ctx& c) {
    const double y = 5.5;
    fill_box(c, shadow_colour(0.14), {-17, y + 3, 34, 3.4}, 1.5);
    cel_box(c, {-18, y, 36, 4}, 1.8, WOOD_LIGHT, 1.2);
}

static void book_shelf(Ctx& c, const PropLook& look) {
    standing_books(c, {-15.5, 6}, {look.accent(0), look.accent(1), look.accent(2), look.accent(3), look.accent(4)},
                   {.height = 13.5, .width = 1.1, .last_leans = true});
    // The leaves start behind the pot, which is painted next and hides their lower ends.
    for (const double angle : {-0.7, 0.0, 0.7}) leaf(c, {12, 1}, angle, 7, 4.6, LEAF);
    pot(c, {12, 6}, 8.4, 6, TERRACOTTA);
    shelf_board(c);
}

static void jar_shelf(Ctx& c, const PropLook& look) {
    for (int i = 0; i < 3; i++) {
        const Colour jam = look.accent(i);
        // The outer jars are 11 high and the middle one 9.5. Subtracting h from 6 below gives all
        // of them the same foot.
        const double x = -11 + 11.0 * i, h = 11 - 1.5 * (i % 2);
        const auto label = [=](Ctx& c) { fill_box(c, PALETTE.cream, {x - 5, 0.2, 10, 3.4}, 0); };
        cel_box(c, {x - 4.4, 6 - h, 8.8, h}, 2.4, mix(jam, "#FFFFFF", 0.2), 1.2, label);
        // The lid starts 1.4 above the jar and is 3 high, so it overlaps the jar and leaves no
        // gap.
        const Rect lid{x - 4.6, 4.6 - h, 9.2, 3};
        outlined_box(c, lid, 1.1, mix(jam, INK, 0.22));
    }
    shelf_board(c);
}

static void pegboard(Ctx& c, const PropLook&) {
    const auto holes = [](Ctx& c) {
        for (int i = 0; i < 21; i++) {
            // The holes form three rows of seven around the middle. Hole 10 is in column 3 and row
            // 1, which is exactly (0, 0).
            const Vec2 hole{-12.6 + 4.2 * (i % 7), -4.8 + 4.8 * (i / 7)};
            fill_disc(c, shadow_colour(0.3), hole, 0.7);
        }
    };
    cel_box(c, {-16, -8.5, 32, 18}, 2.2, "#E8C9A0", 1.2, holes);
    // a hammer
    rod(c, {-10, 1}, {-10, 7}, 2, WOOD_DARK);
    outlined_box(c, {-13.4, -4, 7, 4}, 1.2, METAL);
    // a screwdriver
    rod(c, {-1, -4}, {-1, 2}, 1.2, METAL);
    outlined_box(c, {-2.8, 1.4, 3.6, 6}, 1.6, "#F5BE55");
    // a roll of tape
    c.beginPath();
    // The roll is a full circle drawn only as a thick stroke, so the board shows through its
    // middle. It needs a fresh path, or older shapes would be stroked as well.
    c.arc(9, 0, 3.8, 0, TAU);
    stroke_outlined(c, PALETTE.rose_deep, 2.2, 0.9);
}

static void cork_board(Ctx& c, const PropLook& look) {
    struct Note {
        Vec2 at;
        double angle;
        Colour paper;
    };
    const Note notes[] = {
        {{-8, -1.5}, -0.12, look.accent(0)}, {{7.4, -2}, 0.1, look.accent(2)}, {{0, 2.4}, 0.04, "#FFF2BF"}};
    cel_box(c, {-15, -8.5, 30, 18}, 2, "#DDB486", 1.4);
    for (const Note& note : notes) {
        // Each note needs its own saved state, because the shifts and rotations would otherwise
        // add up from note to note.
        const auto kept = c.scoped_save();
        c.translate(note.at.x, note.at.y);
        c.rotate(note.angle);
        outlined_box(c, {-4, -4, 8, 8}, 0.8, mix(note.paper, "#FFFFFF", 0.35), 0.8);
        for (const double y : {-0.6, 1.6}) fill_box(c, "rgba(74,52,64,.3)", {-2.4, y, 4.8, 0.9}, 0.4);
        const Vec2 pin{0, -3};
        fill_disc(c, PALETTE.rose_deep, pin, 1.1);
    }
}

static void towels_on_rail(Ctx& c, const PropLook& look) {
    rod(c, {-17, -7}, {17, -7}, 1.7, METAL);
    for (const int side : {-1, 1}) {
        // The left towel is longer. Both start at -8.6, above the rail at -7, so they seem to be
        // folded over it.
        const double x = 7.6 * side, length = side < 0 ? 20.0 : 16.5;
        const Colour cloth = look.accent(side < 0 ? 0 : 2);
        const auto stripes = [=](Ctx& c) {
            // The stripes are 14 wide and the towel only 12, so that they run from edge to edge.
            for (const double y : {2.5, 5.0}) fill_box(c, "rgba(255,255,255,.7)", {x - 7, y, 14, 1.5}, 0);
        };
        cel_box(c, {x - 6, -8.6, 12, length}, 2, cloth, 1.2, stripes);
    }
}

static void pans_on_rail(Ctx& c, const PropLook&) {
    constexpr Colour PANS[] = {PALETTE.rose_deep, METAL, "#F5BE55"};
    rod(c, {-17, -7.5}, {17, -7.5}, 1.7, METAL);
    for (int i = 0; i < 3; i++) {
        const double x = -11 + 11.0 * i, r = i == 1 ? 4.8 : 4;
        const Vec2 pan{x, 4.6};
        // The handle ends at y = 1, just below the upper edge of the pan. The pan is painted next
        // and covers the end.
        rod(c, {x, -7}, {x, 1}, 1.5, mix(PANS[i], INK, 0.3));
        cel_disc(c, pan, r, PANS[i], 1.2);
        fill_disc(c, mix(PANS[i], INK, 0.2), pan, 0.55 * r);
    }
}

// One painter for each value of WallDecorKind, in the same order.
static constexpr PropPainter WALL_PAINTERS[] = {wall_picture,  poster,   wall_clock, mirror,     coat_hooks, bunting,
                                                hanging_plant, key_rack, photos,     calendar,   book_shelf, jar_shelf,
                                                pegboard,      cork_board, towels_on_rail, pans_on_rail};
// This compares only the numbers of entries. If the order of the enum changes, the code still
// compiles but paints the wrong things, so reorder the table along with it.
static_assert(std::size(WALL_PAINTERS) == size_t(WallDecorKind::count),
              "every WallDecorKind needs a painter in WALL_PAINTERS");

void paint_single_wall_decor(Ctx& c, WallDecorKind kind, double variant) {
    // The painters freely change the transform, colours and line settings. Saving the state here
    // keeps that away from the caller, so they needn't do it themselves.
    const auto kept = c.scoped_save();
    WALL_PAINTERS[size_t(kind)](c, {variant});
}

void paint_wall_decor(Ctx& c, const Room& room, const RoomDecor& decor) {
    constexpr double WALL_MIDDLE = 14;  // distance from the top of the wall, in units of the house
    for (const WallDecor& thing : decor.wall) {
        const auto kept = c.scoped_save();
        // The column counts from the left edge of the house, not of the room, as room.x isn't
        // added. The half puts the decoration in the middle of its cell: column 3 gives 3.5 *
        // CELL_SIZE.
        c.translate((thing.column + 0.5) * CELL_SIZE, room.y * CELL_SIZE + WALL_MIDDLE);
        paint_single_wall_decor(c, thing.kind, thing.variant);
    }
}

// ---- Decorations on furniture, which stand on (0, 0)

static void potted_plant(Ctx& c, const PropLook& look) {
    house_plant(c, {0, 0}, {.has_long_leaves = look.variant < 0.4, .pot = look.accent(0), .size = 0.72});
}

static void lying_books(Ctx& c, const PropLook& look) {
    for (int i = 0; i < 3; i++) {
        // Each book is narrower than the one below and 0.2 higher than the step of 4.4, so that
        // the books overlap slightly. The right edges lie at 9, 7.5 and 6.
        const Rect book{-9 + 0.9 * i, -4.4 * (i + 1), 18 - 2.4 * i, 4.6};
        cel_box(c, book, 1.2, look.accent(i), 1.1);
    }
}

static void standing_picture(Ctx& c, const PropLook& look) {
    const PictureMotif motif = look.variant < 0.5 ? PictureMotif::heart : PictureMotif::fip;
    framed_picture(c, {-7, -14, 14, 14}, motif, {.wood = PALETTE.butter_deep, .width = 2.2});
}

static void jam_jars(Ctx& c, const PropLook& look) {
    for (int i = 0; i < 2; i++) {
        const Colour jam = look.accent(i);
        // The second jar is 1 lower than the first. Its top moves down by as much as its height
        // shrinks, so both stand on y = 0.
        cel_box(c, {-9 + 9.6 * i, -10.0 + i, 8.6, 10.0 - i}, 2.4, mix(jam, "#FFFFFF", 0.25), 1.2);
        const Rect lid{-9.2 + 9.6 * i, -11.6 + i, 9, 3};
        outlined_box(c, lid, 1.1, mix(jam, INK, 0.22));
    }
}

static void fruit_bowl(Ctx& c, const PropLook&) {
    struct Fruit {
        Vec2 at;
        Colour colour;
    };
    constexpr Fruit FRUITS[] = {{{-4.4, -6}, "#F5BE55"}, {{4.2, -6}, "#F0975A"}, {{0, -8.6}, PALETTE.rose_deep}};
    // The fruits come first, because the front of the bowl has to cover their lower parts.
    for (const Fruit& fruit : FRUITS) cel_disc(c, fruit.at, 3.9, fruit.colour, 1.2);
    leaf(c, {0.4, -12}, 0.9, 5, 3.4, LEAF);
    const auto bowl_path = [](Ctx& c) {
        c.moveTo(-10, -6);
        // The rim sags to -4.2 in the middle, which shows more of the fruits and makes the bowl
        // look round.
        c.quadraticCurveTo(0, -2.4, 10, -6);
        c.quadraticCurveTo(8, 0, 4, 0);
        c.lineTo(-4, 0);
        c.quadraticCurveTo(-8, 0, -10, -6);
        c.closePath();
    };
    cel(c, bowl_path, PALETTE.cream, -6, 0, 1.3);
}

static void food_tins(Ctx& c, const PropLook& look) {
    for (int i = 0; i < 2; i++) {
        const double x = -8.6 + 9.4 * i;
        // The doubled index picks accents 0 and 2 for the labels. The label is wider than the tin,
        // so it reaches both sides.
        const auto label = [&](Ctx& c) { fill_box(c, look.accent(2 * i), {x - 1, -7.0 + i, 11, 4}, 0); };
        cel_box(c, {x, -10.0 + i, 8.4, 10.0 - i}, 2, "#DDD8E4", 1.2, label);
    }
}

static void paper_pile(Ctx& c, const PropLook&) {
    // The piles of sheets are 5 high but only 1.5 apart, so just a strip of the lower ones stays
    // visible. The middle one is shifted by 0.8 to look untidy.
    for (int i = 0; i < 3; i++) outlined_box(c, {-7.5 + 0.8 * (i % 2), -5.0 - 1.5 * i, 15, 5}, 0.8, PAPER, 0.8);
}

static void folded_towels(Ctx& c, const PropLook& look) {
    for (int i = 0; i < 2; i++) {
        const auto stripe = [&](Ctx& c) { fill_box(c, "rgba(255,255,255,.65)", {3, -6.0 - 5.2 * i, 2, 7}, 0); };
        // The upper towel is 2 narrower and starts 1 further right, so it stays centred. The step
        // of 5.2 is less than the height of 5.6, which closes the gap between them.
        cel_box(c, {-9.5 + i, -5.6 - 5.2 * i, 19 - 2.0 * i, 5.6}, 2.6, look.accent(i), 1.2, stripe);
    }
}

// Paints pencils and sticky notes at one end of the desk, and paper with a mug at the other.
static void desk_things(Ctx& c, const PropLook& look) {
    constexpr double DESK_END = 34;  // distance from the middle of the desk to the things at its ends
    struct Pencil {
        double x, angle;
        Colour colour;
    };
    constexpr Pencil PENCILS[] = {{-2, -0.25, "#F5BE55"}, {0, 0.05, PALETTE.sky_deep}, {2, 0.3, PALETTE.rose_deep}};
    // The variant only decides which end gets which things. At 0.2, the pencils are around x = -34
    // and the papers around 31; at 0.7, it is the other way round.
    const double side = look.variant < 0.5 ? 1 : -1;
    const double pencils_x = -DESK_END * side, papers_x = (DESK_END - 3) * side;

    // The notes lie on the inner side of the cup, towards the middle of the desk: from -28 to -20
    // if the cup is on the left, and from 20 to 28 if it is on the right.
    const Rect sticky_notes{pencils_x + (side > 0 ? 6 : -14), -3, 8, 7};
    outlined_box(c, sticky_notes, 0.9, "#FFF2BF", 0.8);
    for (const Pencil& pencil : PENCILS) {
        // An angle of 0 points straight up, and positive angles lean to the right. The feet lie
        // below the cup's upper edge at -7.5, so the cup has to be painted after the pencils.
        const Vec2 foot{pencils_x + pencil.x, -5}, direction{std::sin(pencil.angle), -std::cos(pencil.angle)};
        rod(c, foot, foot + direction * 9, 1.5, pencil.colour);
    }
    const Rect pencil_cup{pencils_x - 4, -7.5, 8, 9};
    cel_box(c, pencil_cup, 1.8, "#CDB3E3", 1.2);

    for (int i = 0; i < 3; i++) outlined_box(c, {papers_x - 7 + 0.7 * i, -2.0 - 1.4 * i, 14, 7}, 0.8, PAPER, 0.8);
    mug(c, {papers_x + 1, -1}, PALETTE.rose, 1);
}

// One painter for each value of TopDecorKind, in the same order.
static constexpr PropPainter TOP_PAINTERS[] = {potted_plant, lying_books, standing_picture, jam_jars,   fruit_bowl,
                                               food_tins,    paper_pile,  folded_towels,    desk_things};
// As with WALL_PAINTERS, only the number of entries is checked, not their order.
static_assert(std::size(TOP_PAINTERS) == size_t(TopDecorKind::count),
              "every TopDecorKind needs a painter in TOP_PAINTERS");

void paint_single_top_decor(Ctx& c, TopDecorKind kind, double variant) {
    const auto kept = c.scoped_save();
    TOP_PAINTERS[size_t(kind)](c, {variant});
}

// Returns the point on the piece where the decoration stands, in units of the house.
static Vec2 foot_on(const Piece& piece, const TopDecor& decor) {
    const Rect top = top_of(piece);
    const Vec2 middle{top.centre().x, top.y + 0.6 * top.h};
    // These things already spread about 34 to both sides, so they stay centred; a shift by the
    // variant would move one end towards the edge of the desk.
    if (decor.kind == TopDecorKind::desk_things) return middle;
    if (piece.kind == "boxes") return {top.x + 20, top.y + 22};  // on the larger box
    // On a kitchen counter, the decoration must fit between the hob and the chopping board.
    const double range = piece.kind == "counter" ? 26 : 0.5 * top.w;
    // The variant shifts the decoration by up to half the range to either side. On a top 80 wide,
    // the range is 40, so a variant of 0.25 moves it 10 to the left. The same variant also chooses
    // the look, so place and look change together.
    return middle + Vec2{range * (decor.variant - 0.5), 0};
}

void paint_top_decor(Ctx& c, const Piece& piece, const TopDecor& decor) {
    const auto kept = c.scoped_save();
    const Vec2 foot = foot_on(piece, decor);
    c.translate(foot.x, foot.y);
    // The desk things stand at the two ends with nothing at the origin, where a shadow would
    // belong to no object.
    if (decor.kind != TopDecorKind::desk_things) soft_shadow(c, 1, 0, 11, 3, 0.2);
    paint_single_top_decor(c, decor.kind, decor.variant);
}

}  // namespace tuft::house
