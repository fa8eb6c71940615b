/*
 * Chooses the floor and wallpaper of a room and paints its floor. look_of finds the look by the
 * room's id and tint, and paint_floor sends the room down one of two paths: gardens and basements
 * get a gradient with grass or stone on it, other rooms get a floor from lay_floor, perhaps with a
 * carpet texture. Shadows along the walls come last, except in the garden. The random details are
 * seeded from the room's position, so a room looks the same each time it's painted.
 */
#include "house/art/rooms.h"

#include <algorithm>
#include <cmath>

#include "art/light.h"
#include "base/random.h"
#include "house/art/render_options.h"

namespace tuft::house {
namespace {

constexpr double C = CELL_SIZE;

// ---- The looks of each type of room

constexpr FloorLook boards(Colour base) { return {FloorKind::boards, base, mix(base, "#A2674E", 0.4), base}; }
constexpr FloorLook parquet(Colour base) { return {FloorKind::parquet, base, mix(base, "#A2674E", 0.34), base}; }
// The second colour is blended with the first, which softens the contrast of the check.
constexpr FloorLook tiles(Colour base, Colour second) {
    return {FloorKind::check, base, mix(second, base, 0.38), base};
}
constexpr FloorLook carpet(Colour base) { return {FloorKind::carpet, base, mix(base, "#8F6FA8", 0.26), base}; }
constexpr FloorLook daisies(Colour base) { return {FloorKind::daisy, base, mix(base, "#8F6FA8", 0.2), base}; }
constexpr WallpaperLook paper(WallMotif motif, Colour wall, Colour mark) {
    return {motif, wall, mix(wall, "#B98A7A", 0.22), mark, mark};
}

using enum WallMotif;
// look_of picks one of the four looks by the room's tint.
struct RoomLooks {
    std::string_view room;  // id of the room
    RoomLook by_tint[4];
};
// A room whose id isn't listed here gets the basement look, so a new type of indoor room needs an
// entry with four looks.
constexpr RoomLooks LOOKS[] = {
    {"hall", {{boards("#E7B497"), paper(diamond, "#F6E3D3", "rgba(229,138,140,.36)")},
              {parquet("#EFC79B"), paper(stripe, "#DDEFE4", "rgba(140,203,176,.6)")},
              {boards("#D9A07E"), paper(sprig, "#FBF0DC", "rgba(111,181,142,.7)")},
              {tiles("#FBEBDA", "#F0CDB8"), paper(scallop, "#FCE6D4", "rgba(232,169,138,.6)")}}},
    {"lounge", {{boards("#EDBE9C"), paper(dots, "#F8DAD3", "rgba(229,138,140,.3)")},
                {boards("#D9A27E"), paper(stripe, "#E1EEDC", "rgba(140,190,140,.6)")},
                {parquet("#EBBF92"), paper(sprig, "#DCEBF0", "rgba(90,160,150,.7)")},
                {boards("#E3AE8C"), paper(scallop, "#FBE9C9", "rgba(226,165,90,.6)")}}},
    {"bedroom", {{carpet("#E3D3EE"), paper(stars, "#EADCF2", "rgba(242,181,68,.8)")},
                 {carpet("#CFE2F2"), paper(cloud, "#CFE6F4", "rgba(255,255,255,.95)")},
                 {boards("#EBC6A6"), paper(heart, "#F9DEE0", "rgba(226,120,130,.45)")},
                 {daisies("#DDEBD3"), paper(sprig, "#F3F3DC", "rgba(111,181,142,.7)")}}},
    {"kitchen", {{tiles("#FFF0DC", "#F6D9BC"), paper(gingham, "#FFEFCF", "rgba(242,181,68,.26)")},
                 {tiles("#EEF6EC", "#BFE0CF"), paper(stripe, "#E5F3E8", "rgba(120,190,160,.6)")},
                 {tiles("#FDEBE6", "#F1BDB8"), paper(gingham, "#FFF4EC", "rgba(229,120,122,.24)")},
                 {tiles("#F1F4F7", "#B9D6E8"), paper(dots, "#E0EEF6", "rgba(110,170,210,.4)")}}},
    {"sunroom", {{tiles("#FFE7B3", "#F7D08A"), paper(sprig, "#FFF1C9", "rgba(111,181,142,.7)")},
                 {parquet("#F6D896"), paper(cloud, "#D6ECF4", "rgba(255,255,255,.95)")},
                 {tiles("#FBE9D4", "#EBBE9A"), paper(stripe, "#FFF4D8", "rgba(242,181,68,.5)")},
                 {boards("#F3D5A6"), paper(sprig, "#E4F1DA", "rgba(100,170,120,.75)")}}},
    {"study", {{boards("#E2AA8B"), paper(stripe, "#F4E2CC", "rgba(201,150,126,.55)")},
               {boards("#C98F70"), paper(diamond, "#CFE0DA", "rgba(90,140,130,.35)")},
               {carpet("#C5D8C8"), paper(stripe, "#F6E8D2", "rgba(190,130,100,.5)")},
               {parquet("#D9A882"), paper(stars, "#D7DCF1", "rgba(242,181,68,.75)")}}},
    {"laundry", {{tiles("#E8F5EC", "#BFE0CF"), paper(sprig, "#DDF0E5", "rgba(111,181,142,.7)")},
                 {tiles("#EAF3FA", "#BCD9EC"), paper(cloud, "#D4E9F6", "rgba(255,255,255,.95)")},
                 {tiles("#F6EEF8", "#D8C3E6"), paper(dots, "#EFE4F5", "rgba(183,155,208,.45)")},
                 {tiles("#FFF3DA", "#F4D79B"), paper(gingham, "#FFF6E0", "rgba(242,181,68,.24)")}}},
    {"bathroom", {{tiles("#E6F4FA", "#B4DAEC"), paper(cloud, "#D8EEF6", "rgba(255,255,255,.95)")},
                  {tiles("#FCEBEA", "#F0C3C2"), paper(scallop, "#FBE3E0", "rgba(229,138,140,.5)")},
                  {tiles("#EAF6F0", "#AEDCC8"), paper(scallop, "#DDF1E8", "rgba(110,180,155,.5)")},
                  {tiles("#F4EEFA", "#CDB9E2"), paper(dots, "#ECE2F5", "rgba(183,155,208,.45)")}}},
    {"spare", {{carpet("#F6D3CC"), paper(heart, "#F6E3D3", "rgba(183,155,208,.6)")},
               {boards("#EBC19E"), paper(diamond, "#DDE9F3", "rgba(110,160,210,.4)")},
               {daisies("#F4E3D2"), paper(sprig, "#EAF3E1", "rgba(111,181,142,.7)")},
               {carpet("#D2E6DC"), paper(paws, "#F8EEE4", "rgba(201,150,126,.5)")}}},
};
constexpr RoomLook GARDEN = {{FloorKind::carpet, "#BFE0A2", "#7DB872", "#C3E3A8"}, paper(sprig, "#E3C19C", "#E3C19C")};
// paint_ground uses just the two colours of this floor. Its kind, carpet, doesn't lead to knots,
// because paint_floor handles basements before it checks for carpets.
constexpr RoomLook BASEMENT = {{FloorKind::carpet, "#DCCFC4", "#9C8274", "#DCCFC4"},
                               paper(brick, "#D6C9BF", "#C4A594")};

// ---- Stone, for the basement

using RandomUpTo = FunctionRef<double(double max)>;  // returns a random number from 0 to `max`

void paint_slabs(Ctx& c, const FloorLook& look, const Rect& box, RandomUpTo random_up_to) {
    constexpr double SLAB = 2 * C;
    const Colour joint = mix(look.base, look.seam, 0.55);
    int row = 0;
    for (double y = box.y; y < box.bottom(); y += SLAB, row++) {
        // A shifted row starts one cell outside the box. The intersection below cuts its first
        // slab down to the half that lies inside.
        const double first_x = box.x - (row % 2 ? C : 0);  // every second row is shifted by half a slab
        for (double x = first_x; x < box.right(); x += SLAB) {
            const Rect slab = intersection({x, y, SLAB, SLAB}, box);
            // One random number sets both the direction and the strength of the tint. A tone of
            // 0.4 gives the light colour an opacity of 0.12, and −0.4 gives the dark one 0.096.
            // The colour that doesn't match the sign isn't used.
            const double tone = random_up_to(1) - 0.5;
            const Colour lighter(1, 0.97f, 0.94f, float(0.3 * tone)), darker(0.47f, 0.35f, 0.31f, float(-0.24 * tone));
            c.fillStyle = tone > 0 ? lighter : darker;
            c.fillRect(slab.x, slab.y, slab.w, slab.h);
            line(c, "rgba(255,255,255,.3)", 1.6, {{slab.x + 4, slab.y + 4}, {slab.right() - 5, slab.y + 4}});
            // Joints are drawn on the left and upper edges of slabs, but not along the edge of the
            // box, where no neighbour follows.
            if (x > box.x) line(c, joint, 1.6, {{x, y}, {x, slab.bottom()}});
            if (row) line(c, joint, 1.6, {{slab.x, y}, {slab.right(), y}});
        }
    }
}

void paint_stone(Ctx& c, const Room& room, const Rect& box) {
    // Slabs, stains, cracks and specks all draw from this one generator, in this order. An extra
    // random number in an early step therefore changes everything that is painted after it.
    Mulberry32 random{uint32_t(7919 * (7 * room.x + 3 * room.y) + 17)};
    const auto random_up_to = [&](double max) { return random() * max; };
    paint_slabs(c, look_of(room).floor, box, random_up_to);
    // The number of stains grows with the area and is rounded up: 5200 square units give 2 stains,
    // and 5300 give 3.
    for (int i = 0; i < box.w * box.h / 2600; i++) {  // stains, dark and pale in turn
        // The braces guarantee that x is computed before y, so the random numbers are used in a
        // fixed order. The centre stays 20 away from the sides and the bottom, and 34 from the
        // top.
        const Vec2 at{box.x + 20 + random_up_to(box.w - 40), box.y + 34 + random_up_to(box.h - 54)};
        const double r = 6 + random_up_to(14), angle = random_up_to(3);
        fill_oval(c, i % 2 ? Colour("rgba(150,120,108,.09)") : Colour("rgba(255,250,244,.14)"), at, r, 0.6 * r, angle);
    }
    for (int i = 0; i < box.w * box.h / 9000; i++) {  // cracks
        // A crack is 14 wide and starts at least 20 from the right edge, so it ends inside the
        // box.
        const Vec2 at{box.x + random_up_to(box.w - 20), box.y + 30 + random_up_to(box.h - 40)};
        line(c, "rgba(110,80,72,.3)", 1, {at, at + Vec2{6, 3}, at + Vec2{9, 1}, at + Vec2{14, 6}});
    }
    for (int i = 0; i < 2 * room.w * room.h; i++) {  // specks
        const Vec2 at{box.x + 2 + random_up_to(box.w - 4), box.y + 2 + random_up_to(box.h - 4)};
        fill_disc(c, "rgba(120,96,86,.25)", at, 1.1);
    }
}

// Paints a simple stone floor that has only specks, for a house without decoration.
void paint_plain_stone(Ctx& c, const Room& room, const Rect& box) {
    const Colour speck = mix(look_of(room).floor.base, "#B79A8A", 0.3);
    const int w = int(box.w), h = int(box.h);
    for (int i = 0; i < 2 * room.w * room.h; i++) {
        // Multiplying by a large prime scatters the specks without a random generator. In a box of
        // 400 by 300 with room.x 0, speck 1 gets 7919, which is column 319 of row 19. A room
        // without cells has no specks, so the loop never divides by zero.
        const int at = (7919 * i + 31 * room.x) % (w * h);  // counts the units of the box, row by row
        fill_disc(c, speck, {box.x + at % w, box.y + at / w}, 1.3);
    }
}

// ---- Grass, for the garden

void paint_grass_tufts(Ctx& c, const Rect& box, Colour dark, Colour light, RandomUpTo random_up_to) {
    std::vector<Vec2> dark_blades, light_blades;  // two points for each blade of grass: its foot and its tip
    for (int i = 0; i < box.w * box.h / 1700; i++) {
        const Vec2 foot{box.x + 6 + random_up_to(box.w - 12), box.y + 12 + random_up_to(box.h - 14)};
        const bool has_four_blades = i % 2;
        const int last_blade = has_four_blades ? 2 : 1;
        for (int blade = -1; blade <= last_blade; blade++) {
            // Tufts alternate between three and four blades. The leans are −2.6, 0 and 2.6 for
            // three, and −3.9, −1.3, 1.3 and 3.9 for four, so both kinds are symmetrical. The tips
            // lean 2.1 times as far as the feet, which spreads the tuft.
            const double lean = 2.6 * (blade - 0.5 * (i % 2)), height = 5.5 + random_up_to(3.5);
            std::vector<Vec2>& blades = blade == 0 ? light_blades : dark_blades;
            blades.push_back(foot + Vec2{lean, 0});
            blades.push_back(foot + Vec2{2.1 * lean, -height});
        }
    }
    // The blades are collected first so that one call strokes all blades of a colour. The light
    // ones come second and lie on top.
    c.stroke_segments(dark_blades, dark, 1.5, false);
    c.stroke_segments(light_blades, light, 1.7, false);
}

void paint_daisy(Ctx& c, Vec2 at, Colour petals, Colour shadow) {
    fill_oval(c, shadow, at + Vec2{0.8, 2}, 4.4, 2.2);
    for (int petal = 0; petal < 5; petal++) {
        const double angle = petal * TAU / 5;
        // The first petal points straight up and the others follow clockwise in steps of 72
        // degrees. The ring is a little flatter than a circle.
        fill_disc(c, petals, at + Vec2{2.3 * std::sin(angle), -2.1 * std::cos(angle)}, 1.75);
    }
    fill_disc(c, PALETTE.butter_deep, at, 1.4);
}

// Paints a lawn with mown stripes, tufts of grass and groups of three flowers.
void paint_grass(Ctx& c, const Room& garden, const Rect& box) {
    constexpr Colour PETALS[] = {"#FFFFFF", "#FFD3DE", "#FFF0B8", "#FFFFFF", "#E6D6F7"};
    const FloorLook& look = look_of(garden).floor;
    const Colour dark = mix(look.base, "#4F8F4E", 0.5), light = mix(look.base, "#5FA65A", 0.5);
    Mulberry32 random{uint32_t(104729 * (7 * garden.x + 3 * garden.y) + 3)};
    const auto random_up_to = [&](double max) { return random() * max; };

    c.fillStyle = "rgba(255,255,225,.16)";
    // Every second cell gets a pale stripe, starting with the second one. `min` cuts off a stripe
    // that would stick out on the right.
    for (double x = box.x + C; x < box.right(); x += 2 * C) c.fillRect(x, box.y, std::min(C, box.right() - x), box.h);
    paint_grass_tufts(c, box, dark, light, random_up_to);
    for (int i = 0; i < box.w * box.h / 15000; i++) {
        // Flowers lie up to 17 beside and 10 above or below the middle of their group. These
        // margins keep them at least 13 from the sides, 16 from the top and 12 from the bottom.
        const Vec2 group{box.x + 30 + random_up_to(box.w - 60), box.y + 26 + random_up_to(box.h - 48)};
        for (int flower = 0; flower < 3; flower++) {
            const Vec2 at = group + Vec2{random_up_to(34) - 17, random_up_to(20) - 10};
            // The colour depends on the group, not on the flower, so the three flowers of a group
            // match.
            paint_daisy(c, at, PETALS[i % 5], dark.with_alpha(0.3f));
        }
    }
}

// Paints a simple lawn that has only tufts of grass, for a house without decoration.
void paint_plain_grass(Ctx& c, const Room& garden, const Rect& box) {
    std::vector<Vec2> blades;  // two points for each blade of grass: its ends
    int row = 0;
    // Rows are shifted by half the distance between tufts and by a small amount that changes from
    // row to row, so that no grid shows. The first four rows start 8, 32, 12 and 36 from the left
    // edge. The four ends in the inner loop make two blades.
    for (double y = box.y + 14; y < box.bottom(); y += 30, row++)
        for (double x = box.x + 8 + 22 * (row % 2) + 13 * row % 11; x < box.right(); x += 44)
            for (const Vec2 end : {Vec2{-3, 3}, {-1, -3}, {2, 3}, {3, -2}}) blades.push_back(Vec2{x, y} + end);
    c.stroke_segments(blades, mix(look_of(garden).floor.base, "#5F9E5A", 0.35), 1.4, true);
}

// ---- Carpets and shading, and the floors of whole rooms

// Adds rows of knots and a border, so that a carpet doesn't look like a painted floor.
void paint_carpet_texture(Ctx& c, const FloorLook& look, const Rect& box) {
    constexpr double STEP = 13;
    std::vector<Vec2> knots, highlights;  // two points for each knot and each highlight: their ends
    int row = 0;
    // The north wall's face takes up the top of the box, so the rows start below it. Odd rows are
    // shifted by half a step, and the margins keep the knots inside the border.
    for (double y = box.y + WALL_FACE_HEIGHT + 20; y < box.bottom() - 22; y += STEP, row++)
        for (double x = box.x + 23 + (row % 2 ? STEP / 2 : 0); x < box.right() - 21; x += STEP) {
            knots.insert(knots.end(), {{x - 1.7, y}, {x + 1.7, y}});
            highlights.insert(highlights.end(), {{x - 1.7, y - 1.7}, {x + 1.3, y - 1.7}});
        }
    c.stroke_segments(knots, look.seam.with_alpha(0.55f), 2, false);
    c.stroke_segments(highlights, "rgba(255,255,255,.28)", 1, false);

    const Rect border{box.x + 12, box.y + WALL_FACE_HEIGHT + 9, box.w - 24, box.h - WALL_FACE_HEIGHT - 24};
    const auto stroke_border = [&](double inset, Colour colour, double width) {
        // The radius shrinks with the inset, so the corners of both lines stay parallel: the inner
        // line, 3.6 further in, has a radius of 2.4. An inset above 6 would make the radius
        // negative.
        rounded_rect_path(c, border.x + inset, border.y + inset, border.w - 2 * inset, border.h - 2 * inset, 6 - inset);
        c.strokeStyle = colour;
        c.lineWidth = width;
        c.stroke();
    };
    stroke_border(0, look.seam.with_alpha(0.55f), 3.2);
    stroke_border(3.6, "rgba(255,255,255,.45)", 1.3);
}

// Darkens the floor along the walls. The shadow of the north wall is the darkest.
void shade_edges(Ctx& c, const Rect& box) {
    const auto fill = [&](const Rect& part, const CanvasGradient& shade) {
        c.fillStyle = shade;
        c.fillRect(part.x, part.y, part.w, part.h);
    };
    const double top = box.y + WALL_FACE_HEIGHT;  // the northern edge of the floor
    // This is the shadow colour at zero opacity, so the gradients fade out without changing their
    // hue.
    const Colour none = shadow_colour(0);
    const Rect north{box.x, top, box.w, 30}, south{box.x, box.bottom() - 20, box.w, 20};
    const Rect west{box.x, top, 24, box.bottom() - top}, east{box.right() - 20, top, 20, box.bottom() - top};
    // The middle stop makes this shadow fall off quickly at first and then slowly. The four strips
    // overlap in the corners, where their shadows add up.
    fill(north, vertical_gradient(north.y, top + 30,
                                  {{0, shadow_colour(0.22)}, {0.4f, shadow_colour(0.09)}, {1, none}}));
    fill(west, horizontal_gradient(west.x, west.x + 24, {{0, shadow_colour(0.17)}, {1, none}}));
    fill(east, horizontal_gradient(east.x, box.right(), {{0, none}, {1, shadow_colour(0.1)}}));
    fill(south, vertical_gradient(south.y, box.bottom(), {{0, none}, {1, shadow_colour(0.09)}}));
}

// Paints the floor of the garden or the basement.
void paint_ground(Ctx& c, const Room& room, const FloorLook& look, const Rect& box) {
    const Colour top = mix(look.base, "#FFFADC", 0.22), bottom = mix(look.base, look.seam, 0.12);
    c.fillStyle = vertical_gradient(box.y, box.bottom(), {{0, top}, {1, bottom}});
    c.fillRect(box.x, box.y, box.w, box.h);
    const bool is_decorated = HouseRenderOptions::chosen().decorated;
    // Expects the caller to save the canvas, because the gradient stays set as fillStyle.
    if (room.is_outdoor) {
        if (is_decorated) paint_grass(c, room, box);
        else paint_plain_grass(c, room, box);
    } else {
        if (is_decorated) paint_stone(c, room, box);
        else paint_plain_stone(c, room, box);
    }
}

// Paints boards, tiles or a carpet: the same floors as in the den, but half as large.
void paint_indoor_floor(Ctx& c, const Room& room, const FloorLook& look, const Rect& box) {
    const auto kept = c.scoped_save();
    c.translate(box.x, box.y);
    // At half scale, the floor needs twice the width and height to fill the box, as passed to
    // lay_floor below.
    c.scale(0.5);
    // Boards get two rows per cell, other floors one.
    const int rows = look.kind == FloorKind::boards ? 2 * room.h : room.h;
    const int seed = room.x + 3 * room.y;
    lay_floor(c, look, {0, 0, 2 * box.w, 2 * box.h}, rows, seed, HouseRenderOptions::chosen().plain);
}

}  // namespace

const RoomLook& look_of(const Room& room) {
    // This comes before the search by id, so an outdoor room gets the garden look whatever its id
    // is.
    if (room.is_outdoor) return GARDEN;
    const auto looks = std::ranges::find(LOOKS, room.id, &RoomLooks::room);
    // The conversion to an unsigned type and the remainder keep the index between 0 and 3: tint 5
    // gives look 1. The result refers to a constant table, so callers may keep the reference.
    return looks == std::end(LOOKS) ? BASEMENT : looks->by_tint[size_t(room.tint) % 4];
}

Rect box_of(const Room& room) { return {room.x * C, room.y * C, room.w * C, room.h * C}; }

Rect box_of(const HousePlan& plan, int level) {
    // Stays a default Rect if no room is on this level.
    Rect all;
    for (const Room& room : plan.rooms)
        if (room.level == level) all = bounding_box(all, box_of(room));
    return all;
}

void paint_floor(Ctx& c, const Room& room) {
    const FloorLook& look = look_of(room).floor;
    const Rect box = box_of(room);
    const auto kept = c.scoped_save();
    // Returns before shade_edges, so the lawn gets no shadows of walls.
    if (room.is_outdoor) return paint_ground(c, room, look, box);
    if (room.level < 0) {
        paint_ground(c, room, look, box);
    } else {
        paint_indoor_floor(c, room, look, box);
        // The texture is for plain carpets. Floors with daisies are a kind of their own and don't
        // get it.
        if (look.kind == FloorKind::carpet && !HouseRenderOptions::chosen().plain) paint_carpet_texture(c, look, box);
    }
    // Has to come last, so that the shadows also darken the knots and the border of a carpet.
    shade_edges(c, box);
}

}  // namespace tuft::house
