// Draws the rooms above the hall, the floor between the storeys, the roof and the sky.
#include "art/kitchenware.h"
#include "games/deradodo_vadavod/picture.h"

namespace tuft::deradodo_vadavod {

static constexpr double ROOM_CEILING_Y = -4;        // upper edge of the rooms
static constexpr double FLOOR_Y = UPSTAIRS_Y - 10;  // y of the feet of the furniture
static constexpr Colour WOOD = "#D8A488", WOOD_DEEP = "#C08A76", TRIM = "#A795C6";

// Returns the whole wall of a room. The first and the last room reach farther out than Room says.
static Rect room_wall(const Room& room, const House& house) {
    const bool is_first = room.index == 0, is_last = &room == &house.rooms.back();
    const double x0 = room.x0 - (is_first ? OUTER_ROOM_EXTRA_WIDTH : 0);
    const double x1 = room.x1 + (is_last ? OUTER_ROOM_EXTRA_WIDTH : 0);
    return {x0, ROOM_CEILING_Y, x1 - x0, UPSTAIRS_Y - ROOM_CEILING_Y};
}

// ---- walls and windows ----

static void wallpaper(Ctx& c, const Room& room, const Rect& wall) {
    // In the order of Room::Kind.
    static constexpr Colour COLOURS[] = {"#8FB4CF", "#B08FB8", "#BFA08F", "#94B8A8", "#A99CCB", "#B59AC9"};
    const Colour colour = COLOURS[room.kind];
    c.fillStyle = vertical_gradient(wall.y, wall.bottom(), {{0, mix(colour, INK, 0.16)}, {1, colour}});
    c.fillRect(wall.x, wall.y, wall.w, wall.h);
    switch (room.kind) {
        case Room::bath:
            return wall_tiles(c, {wall.x + 18, FLOOR_Y - 96, wall.w - 36, 96}, {22, 16}, 2, "rgba(255,255,255,.2)");
        case Room::bedroom:
        case Room::spare:  // stars
            c.fillStyle = "rgba(255,246,236,.2)";
            for (int row = 0; row < 6; row++)
                for (double x = wall.x + 20 + row % 2 * 20; x < wall.right(); x += 40) star(c, x, 22 + 36 * row, 3);
            return;
        default:  // stripes
            for (double x = wall.x + 12; x < wall.right() - 10; x += 24)
                fill_box(c, "rgba(255,246,236,.1)", {x, wall.y, 10, wall.h}, 0);
    }
}

// Returns the x of the window's left edge. The window is placed where the room's furniture doesn't hide it.
static double window_x(const Room& room, double human_x) {
    switch (room.kind) {
        case Room::bedroom: return human_x + 40;
        case Room::bath: return room.x0 + 98;
        case Room::study: return room.x0 + 93;
        case Room::spare: return room.x0 + 250;
        default: return room.x0 + (room.x1 - room.x0) * (0.4 + 0.2 * fixed_random(room.index, 52)) - 32;
    }
}

static Rect window_glass(const Room& room, double human_x) {
    const double width = room.kind == Room::bedroom ? 80 : 64;
    return {window_x(room, human_x), UPSTAIRS_Y - 184, width, 84};
}

static void curtains(Ctx& c, const Rect& glass, Colour cloth) {
    const double top = glass.y - 12, hem = glass.bottom() + 14;
    for (const double side : {-1.0, 1.0}) {
        const double outer = glass.centre().x + side * (glass.w / 2 + 14);
        cel(c, [=](Ctx& c) {
            c.moveTo(outer, top);
            c.lineTo(outer - 24 * side, top);
            c.quadraticCurveTo(outer - 8 * side, glass.centre().y, outer - 17 * side, hem);
            c.quadraticCurveTo(outer - 8 * side, hem + 3, outer + 2 * side, hem);
            c.closePath();
        }, cloth, top, hem, 1.5);
    }
    cel_box(c, {glass.x - 20, glass.y - 16, glass.w + 40, 6}, 3, by_night(WOOD), 1.3);
}

static void room_window(Ctx& c, const Room& room, const Rect& glass) {
    const Vec2 middle = glass.centre();
    light_spot(c, middle, 90, 80, MOONLIGHT, 0.16);
    cel_box(c, glass.expanded(6), 8, TRIM, 1.5);
    draw_night_sky(c, {.glass = glass});
    line(c, TRIM, 3.5, {{middle.x, glass.y}, {middle.x, glass.bottom()}});
    line(c, TRIM, 3.5, {{glass.x, middle.y}, {glass.right(), middle.y}});
    cel_box(c, {glass.x - 11, glass.bottom() + 4, glass.w + 22, 7}, 3, "#B4A3D2", 1.3);
    if (room.kind == Room::bedroom) curtains(c, glass, by_night(PALETTE.rose_deep, 0.2));
    if (room.kind == Room::spare) curtains(c, glass, by_night(PALETTE.mint_deep, 0.2));
}

// ---- furniture; `x` is the left edge ----

static void table(Ctx& c, double x, double width, double height) {
    soft_shadow(c, x + width / 2, FLOOR_Y + 1, width / 2 + 6, 4, 0.2);
    for (const double leg : {x + 6, x + width - 12})
        cel_box(c, {leg, FLOOR_Y - height + 4, 6, height - 4}, 2, mix(WOOD, INK, 0.1), 1.2);
    cel_box(c, {x, FLOOR_Y - height, width, 8}, 3, WOOD, 1.4);
}

// Draws a bookcase. `seed` chooses the sizes of the books.
static void bookcase(Ctx& c, double x, double width, int shelves, int seed) {
    static constexpr Colour BOOKS[] = {PALETTE.sky, PALETTE.rose, PALETTE.lilac, PALETTE.butter, PALETTE.mint};
    const double height = 40.0 * shelves + 8;
    soft_shadow(c, x + width / 2, FLOOR_Y + 1, width / 2 + 6, 4, 0.2);
    cel_box(c, {x, FLOOR_Y - height, width, height}, 5, WOOD_DEEP, 1.6);
    for (int shelf = 0; shelf < shelves; shelf++) {
        const double shelf_y = FLOOR_Y - 5 - 40 * shelf;
        fill_box(c, mix(WOOD_DEEP, INK, 0.3), {x + 5, shelf_y - 34, width - 10, 34}, 2);
        double book_x = x + 8;
        for (int i = 0; book_x < x + width - 18; i++) {
            const double book_width = 7 + 6 * fixed_random(7 * seed + shelf, i);
            const double book_height = 19 + 11 * fixed_random(9 * seed + shelf, i);
            cel_box(c, {book_x, shelf_y - book_height, book_width, book_height}, 1.5, BOOKS[(i + shelf) % 5], 1);
            book_x += book_width + 1;
        }
    }
}

static void armchair(Ctx& c, double x, Colour cloth) {
    soft_shadow(c, x + 38, FLOOR_Y + 1, 46, 5, 0.22);
    cel_box(c, {x + 6, FLOOR_Y - 72, 64, 62}, 18, cloth, 1.6);
    cel_box(c, {x + 4, FLOOR_Y - 34, 68, 28}, 8, mix(cloth, PALETTE.cream, 0.2), 1.5);
    for (const double armrest : {x - 6, x + 64}) cel_box(c, {armrest, FLOOR_Y - 44, 18, 42}, 8, cloth, 1.6);
    const Rect pillow = {x + 26, FLOOR_Y - 60, 30, 26};
    cel(c, [=](Ctx& c) { pillow_path(c, pillow); }, PALETTE.butter, pillow.y, pillow.bottom(), 1.3);
}

// Draws a wardrobe beside the room's right wall, which is at `wall_x`.
static void wardrobe(Ctx& c, double wall_x) {
    constexpr Colour DOORS = "#B08CBB";
    soft_shadow(c, wall_x - 80, FLOOR_Y + 1, 50, 5, 0.22);
    cel_box(c, {wall_x - 120, FLOOR_Y - 150, 80, 150}, 8, DOORS, 1.7);
    line(c, outline_colour(DOORS, 0.4), 1.5, {{wall_x - 80, FLOOR_Y - 144}, {wall_x - 80, FLOOR_Y - 8}});
    for (const double dx : {-87.0, -73.0}) cel_disc(c, {wall_x + dx, FLOOR_Y - 72}, 3, PALETTE.butter, 1.1);
}

// Draws the human's bed without its pillow and duvet, which move. `x` is House::human_x.
static void human_bed(Ctx& c, double x) {
    constexpr Colour FRAME = "#B08CBB";
    cel_box(c, {x - 38, FLOOR_Y - 84, 20, 82}, 9, FRAME, 1.7);
    for (const double leg : {x - 26, x + 142}) cel_box(c, {leg, FLOOR_Y - 14, 10, 14}, 3, WOOD_DEEP, 1.2);
    cel_box(c, {x - 28, FLOOR_Y - 26, 186, 16}, 5, FRAME, 1.6);
    cel_box(c, {x - 22, FLOOR_Y - 44, 176, 22}, 8, PALETTE.cream, 1.5);
}

static void bedside_table(Ctx& c, double x) {
    cel_box(c, {x, FLOOR_Y - 44, 42, 44}, 5, WOOD, 1.5);
    cel_box(c, {x + 5, FLOOR_Y - 30, 32, 16}, 3, WOOD_DEEP, 1.1);
}

static void bedroom_furniture(Ctx& c, const Room& room, double human_x) {
    wardrobe(c, room.x1);
    const bool has_room_for_picture = human_x - 110 > room.x0 + 20;
    if (has_room_for_picture)
        framed_picture(c, {room.x0 + 34, FLOOR_Y - 150, 46, 38}, PictureMotif::fip, {.wood = PALETTE.wall_deep});
    bedside_table(c, human_x - 92);
    cel_oval(c, {human_x + 56, FLOOR_Y + 3}, 118, 6, PALETTE.mint, 1.4);  // a rug
    human_bed(c, human_x);
}

static constexpr Colour PORCELAIN = "#F2ECF6";

static void bathtub(Ctx& c, double x) {
    soft_shadow(c, x + 80, FLOOR_Y + 1, 82, 5, 0.22);
    for (const double foot : {x + 24, x + 128}) cel_oval(c, {foot, FLOOR_Y - 4}, 7, 5, PALETTE.butter_deep, 1.2);
    cel_disc(c, {x + 112, FLOOR_Y - 58}, 6, PALETTE.butter, 1.2);  // a rubber duck on the rim
    cel_oval(c, {x + 104, FLOOR_Y - 52}, 9, 6, PALETTE.butter, 1.2);
    cel_oval(c, {x + 119, FLOOR_Y - 57}, 3, 1.8, PALETTE.butter_deep, 0.9);
    cel(c, [=](Ctx& c) {
        c.moveTo(x + 4, FLOOR_Y - 44);
        c.lineTo(x + 156, FLOOR_Y - 44);
        c.bezierCurveTo(x + 152, FLOOR_Y, x + 132, FLOOR_Y - 5, x + 112, FLOOR_Y - 5);
        c.lineTo(x + 48, FLOOR_Y - 5);
        c.bezierCurveTo(x + 28, FLOOR_Y - 5, x + 8, FLOOR_Y, x + 4, FLOOR_Y - 44);
        c.closePath();
    }, PORCELAIN, FLOOR_Y - 44, FLOOR_Y - 5, 1.7);
    cel_box(c, {x - 2, FLOOR_Y - 50, 164, 10}, 5, PORCELAIN, 1.5);
}

// Draws a washbasin with a mirror above it. `x` is its middle.
static void washbasin(Ctx& c, double x) {
    const double mirror_y = FLOOR_Y - 112, basin_y = FLOOR_Y - 62;
    cel_oval(c, {x, mirror_y}, 21, 27, PALETTE.cream, 1.5);
    fill_oval(c, "#B9CBEA", {x, mirror_y}, 16, 22);
    line(c, "rgba(255,255,255,.7)", 3, {{x - 8, FLOOR_Y - 104}, {x + 4, FLOOR_Y - 124}});
    cel_polygon(c, {{x - 8, FLOOR_Y - 50}, {x + 8, FLOOR_Y - 50}, {x + 11, FLOOR_Y}, {x - 11, FLOOR_Y}},
                PORCELAIN, 1.4);
    cel(c, [=](Ctx& c) {
        c.arc(x, basin_y, 28, 0, PI);
        c.closePath();
    }, PORCELAIN, basin_y, FLOOR_Y - 34, 1.6);
}

static void bath_furniture(Ctx& c, double x) {
    bathtub(c, x);
    cel_box(c, {x + 168, FLOOR_Y - 108, 50, 4}, 2, PALETTE.butter_deep, 1.1);  // two towels on a rail
    cel_box(c, {x + 172, FLOOR_Y - 106, 18, 42}, 3, PALETTE.mint, 1.3);
    cel_box(c, {x + 194, FLOOR_Y - 106, 18, 34}, 3, PALETTE.rose, 1.3);
    washbasin(c, x + 254);
}

// Draws the case of a computer screen on a desk. glowing_screen() draws its picture.
static void computer_screen(Ctx& c, double x) {
    constexpr Colour CASE = "#8E7CB0";
    cel_box(c, {x + 24, FLOOR_Y - 74, 16, 9}, 2, CASE, 1.2);
    cel_box(c, {x, FLOOR_Y - 118, 64, 44}, 5, CASE, 1.5);
}

static void office_chair(Ctx& c, double x) {
    cel_box(c, {x + 6, FLOOR_Y - 74, 34, 40}, 9, PALETTE.mint_deep, 1.5);
    cel_box(c, {x, FLOOR_Y - 38, 44, 10}, 5, PALETTE.mint_deep, 1.4);
    cel_box(c, {x + 19, FLOOR_Y - 28, 6, 26}, 2, WOOD_DEEP, 1.2);
}

static void study_furniture(Ctx& c, const Room& room, double x) {
    table(c, x, 136, 66);
    computer_screen(c, x + 34);
    mug(c, {x + 118, FLOOR_Y - 66}, PALETTE.rose);
    standing_books(c, {x + 6, FLOOR_Y - 66}, {PALETTE.mint, PALETTE.butter}, {.height = 24});
    office_chair(c, x + 146);
    bookcase(c, room.x1 - 118, 84, 4, room.index);
}

// Draws a cardboard box. `at` is its lower left corner.
static void cardboard_box(Ctx& c, Vec2 at, double width, double height) {
    const double top = at.y - height;
    cel_box(c, {at.x, top, width, height}, 3, "#E0B08C", 1.5, [=](Ctx& c) {
        fill_box(c, "rgba(255,246,236,.5)", {at.x + width / 2 - 5, top, 10, height}, 0);  // tape
    });
}

static void box_room_furniture(Ctx& c, const Room& room, double x) {
    soft_shadow(c, x + 68, FLOOR_Y + 1, 80, 5, 0.22);
    cardboard_box(c, {x, FLOOR_Y}, 66, 48);
    cardboard_box(c, {x + 70, FLOOR_Y}, 62, 42);
    cardboard_box(c, {x + 10, FLOOR_Y - 48}, 50, 36);
    cardboard_box(c, {x + 76, FLOOR_Y - 42}, 44, 32);
    for (const double side : {-1.0, 1.0})  // an ironing board
        line(c, PALETTE.lilac_deep, 4, {{x + 206 - 26 * side, FLOOR_Y}, {x + 206 + 20 * side, FLOOR_Y - 60}});
    cel_box(c, {x + 164, FLOOR_Y - 68, 96, 9}, 4.5, PALETTE.sky, 1.5);
    cel_box(c, {room.x1 - 88, FLOOR_Y - 44, 56, 44}, 8, PALETTE.rose_deep, 1.5);  // a box with a lid
    cel_box(c, {room.x1 - 92, FLOOR_Y - 50, 64, 11}, 5, PALETTE.rose, 1.4);
}

// Draws a post with platforms, for the Fip to climb and scratch.
static void climbing_post(Ctx& c, double x) {
    const Rect post = {x + 28, FLOOR_Y - 124, 12, 122};
    soft_shadow(c, x + 34, FLOOR_Y + 1, 44, 5, 0.22);
    cel_box(c, post, 4, PALETTE.wall_deep, 1.4, [=](Ctx& c) { rope_windings(c, post, PALETTE.wall_deep); });
    cel_box(c, {x - 2, FLOOR_Y - 10, 74, 10}, 5, PALETTE.mint, 1.5);
    cel_box(c, {x + 22, FLOOR_Y - 64, 46, 9}, 4.5, PALETTE.mint, 1.5);
    cel_box(c, {x + 4, FLOOR_Y - 130, 52, 10}, 5, PALETTE.mint, 1.5);
    line(c, outline_colour(PALETTE.wall_deep), 1.3, {{x + 58, FLOOR_Y - 55}, {x + 58, FLOOR_Y - 38}});
    cel_disc(c, {x + 58, FLOOR_Y - 34}, 6, PALETTE.rose_deep, 1.2);  // a ball on a string
}

static void spare_room_furniture(Ctx& c, double x) {
    climbing_post(c, x);
    armchair(c, x + 134, PALETTE.lilac_deep);
}

static void landing_furniture(Ctx& c, const Room& room, double x) {
    static constexpr Colour CUSHIONS[] = {PALETTE.mint, PALETTE.rose, PALETTE.lilac};
    bookcase(c, x, 104, 1, room.index);
    jar(c, {x + 20, FLOOR_Y - 48}, 22, PALETTE.plum, PALETTE.rose);
    house_plant(c, {x + 78, FLOOR_Y - 48}, {.has_long_leaves = true, .size = 1.1});
    house_plant(c, {x + 158, FLOOR_Y}, {.pot = PALETTE.lilac, .size = 2.1});
    soft_shadow(c, room.x1 - 64, FLOOR_Y + 1, 36, 5, 0.22);
    for (int i = 0; i < 3; i++)  // a pile of cushions
        cel_box(c, {room.x1 - 94 + 3.0 * (i % 2), FLOOR_Y - 15 * (i + 1), 58, 16}, 8, CUSHIONS[i], 1.4);
}

static void furniture(Ctx& c, const Room& room, double human_x) {
    switch (room.kind) {
        case Room::bedroom: return bedroom_furniture(c, room, human_x);
        case Room::bath: return bath_furniture(c, room.x0 + 50);
        case Room::study: return study_furniture(c, room, room.x0 + 60);
        case Room::boxes: return box_room_furniture(c, room, room.x0 + 50);
        case Room::spare: return spare_room_furniture(c, room.x0 + 60);
        case Room::landing: return landing_furniture(c, room, room.x0 + 60);
    }
}

// ---- lights ----

void draw_bedside_lampshade(Ctx& c, Vec2 top, Colour colour) {
    cel_polygon(c, {top - Vec2{9, 0}, top + Vec2{9, 0}, top + Vec2{15, 24}, top + Vec2{-15, 24}}, colour, 1.4);
}

// Draws the human's lamp, switched off. draw_human() draws a lit shade over it when the human wakes.
static void bedside_lamp(Ctx& c, double human_x) {
    cel_box(c, {human_x - 74, FLOOR_Y - 60, 6, 17}, 2, by_night(PALETTE.cream), 1.1);
    draw_bedside_lampshade(c, {human_x - 71, FLOOR_Y - 82}, by_night("#E9CE92"));
}

static void glowing_screen(Ctx& c, Vec2 middle) {
    fill_box(c, "#9CC4F2", {middle.x - 27, middle.y - 17, 54, 33}, 3);
    fill_box(c, "rgba(255,255,255,.5)", {middle.x - 20, middle.y - 10, 26, 4}, 2);
    fill_box(c, "rgba(255,255,255,.35)", {middle.x - 20, middle.y - 2, 36, 4}, 2);
    light_spot(c, middle, 90, 64, "#A8CCFF", 0.34);
}

static void room_lights(Ctx& c, const Room& room, double human_x) {
    switch (room.kind) {
        case Room::bedroom:
            bedside_lamp(c, human_x);
            return draw_nightlight(c, {room.x1 - 146, FLOOR_Y - 22});
        case Room::study: return glowing_screen(c, {room.x0 + 126, FLOOR_Y - 96});
        case Room::spare: return draw_nightlight(c, {room.x1 - 60, FLOOR_Y - 22});
        case Room::bath: {
            const Vec2 mirror = {room.x0 + 304, FLOOR_Y - 112};
            return light_spot(c, mirror, 56, 56, MOONLIGHT, 0.22);
        }
        default: return;
    }
}

// ---- the floor between the storeys, the roof and the sky ----

static void floor_between_storeys(Ctx& c, const Rect& part) {
    const double x = part.x - 8, width = part.w + 16;
    cel_box(c, {x, UPSTAIRS_Y - 10, width, 12}, 2, TRIM, 1.3);
    cel_box(c, {x, UPSTAIRS_Y, width, CEILING_Y - UPSTAIRS_Y}, 0, "#7F6EA6", 1.5);
    for (double beam = snapped_down(part.x, 48) + 24; beam < part.right() + 20; beam += 48)
        fill_box(c, "rgba(60,44,92,.35)", {beam - 9, UPSTAIRS_Y + 8, 18, 5}, 2.5);
    cel_box(c, {x, CEILING_Y, width, 7}, 2, TRIM, 1.3);
    c.fillStyle = vertical_gradient(CEILING_Y + 7, CEILING_Y + 19, {{0, shadow_colour(0.24)}, {1, shadow_colour(0)}});
    c.fillRect(part.x, CEILING_Y + 7, part.w, 12);
}

static void sky(Ctx& c, const Rect& part) {
    constexpr double COLUMN_WIDTH = 44;  // each column has a star in each of six rows
    c.fillStyle = vertical_gradient(-190, ROOM_CEILING_Y, {{0, "#2B2C5C"}, {1, "#5A5E9E"}});
    c.fillRect(part.x, part.y, part.w, ROOM_CEILING_Y - part.y);
    for (int i = int(std::floor(part.x / COLUMN_WIDTH)); COLUMN_WIDTH * i < part.right() + COLUMN_WIDTH; i++) {
        for (int row = 0; row < 6; row++) {
            const Vec2 at = {COLUMN_WIDTH * (i + fixed_random(i, 100 + row)),
                             -36 - 42 * (row + fixed_random(i, 110 + row))};
            if (at.y < part.y - 5) continue;
            const bool is_large = fixed_random(i, 120 + row) < 0.25;
            if (is_large) {
                c.fillStyle = "#FFF6E0";
                star(c, at.x, at.y, 3.4);
            } else {
                fill_disc(c, "rgba(255,246,236,.75)", at, 1.3);
            }
        }
    }
}

static void chimneys(Ctx& c, const Rect& part) {
    constexpr double SPACING = 520;
    for (int i = int(std::floor((part.x - 60) / SPACING)); SPACING * i < part.right() + 60; i++) {
        const double x = SPACING * i + 200 * fixed_random(i, 130);
        cel_box(c, {x, ROOM_CEILING_Y - 72, 34, 50}, 3, "#B98A94", 1.5);
        cel_box(c, {x - 5, ROOM_CEILING_Y - 78, 44, 10}, 4, "#8E6E92", 1.4);
    }
}

static void roof(Ctx& c, const Rect& part) {
    constexpr Colour TILE = "#A8667E";
    constexpr double TILE_WIDTH = 22;
    for (int row = 0; row < 2; row++) {  // from below, because each row overlaps the one below it
        const double y = ROOM_CEILING_Y - 15 - 11 * row;
        c.fillStyle = row ? TILE : mix(TILE, INK, 0.14);
        c.strokeStyle = outline_colour(TILE);
        c.lineWidth = 1.3;
        c.beginPath();
        c.moveTo(part.x - 30, y - 12);
        const double first_x = snapped_down(part.x, TILE_WIDTH) - 11 * row;
        for (double x = first_x; x < part.right() + TILE_WIDTH; x += TILE_WIDTH) c.arc(x + 11, y, 11, PI, 0, true);
        c.lineTo(part.right() + 50, y - 12);
        c.closePath();
        c.fill();
        c.stroke();
    }
    cel_box(c, {part.x - 8, ROOM_CEILING_Y - 4, part.w + 16, 11}, 4, TRIM, 1.4);
}

// ---- the whole storey ----

void draw_upstairs(Ctx& c, const NightRun& run, const Rect& part) {
    const House& house = run.house;
    std::vector<const Room*> rooms;  // those that can be seen in `part`
    for (const Room& room : house.rooms)
        if (room_wall(room, house).intersects(part.expanded(20))) rooms.push_back(&room);

    for (const Room* room : rooms) wallpaper(c, *room, room_wall(*room, house));
    for (const Room* room : rooms) furniture(c, *room, house.human_x);
    // The rooms are darker than the hall, so that the player looks at the hall.
    darken(c, {part.x, ROOM_CEILING_Y, part.w, UPSTAIRS_Y - ROOM_CEILING_Y}, 0.45);
    for (const Room* room : rooms) {
        room_window(c, *room, window_glass(*room, house.human_x));
        room_lights(c, *room, house.human_x);
    }
    for (const Room* room : rooms)  // the walls between the rooms
        cel_box(c, {room->x0 - 7, ROOM_CEILING_Y, 14, UPSTAIRS_Y - ROOM_CEILING_Y}, 2, "#8E7CB4", 1.5);
    floor_between_storeys(c, part);
    sky(c, part);
    chimneys(c, part);
    roof(c, part);
}

}  // namespace tuft::deradodo_vadavod
