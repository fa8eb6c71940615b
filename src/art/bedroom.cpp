#include "art/bedroom.h"

#include <algorithm>

#include "art/decor.h"
#include "art/light.h"
#include "art/materials.h"

namespace tuft {

static constexpr double FLOOR = 236;  // y at which the wall meets the floor
static constexpr Colour TRIM = "#E9D7C4", ROD_WOOD = "#C9906C", TABLE_WOOD = "#D59E74", DRAWER_WOOD = "#C98E66";
static constexpr Colour BED = "#BD98C8", BED_PANEL = "#AE88BB", KNOB = "#F2D9BE";
static constexpr Colour LAMPLIGHT = "#FFCE82", MOONLIGHT = "#FFF4C4";

// ---- the room ----

static void wall(Ctx& c, const Rect& view) {
    constexpr double FIRST_ROW = 86, SPACING = 36;
    c.fillStyle = vertical_gradient(view.y, FLOOR, {{0, "#57527F"}, {1, "#6E6795"}});
    c.fillRect(view.x - 2, view.y - 2, view.w + 4, FLOOR + 4 - view.y);
    c.fillStyle = "rgba(255,246,236,.08)";
    for (double row = std::floor((view.y - FIRST_ROW) / SPACING); FIRST_ROW + SPACING * row < FLOOR - 10; row++) {
        const double shift = std::fmod(std::abs(row), 2) * SPACING / 2;
        const double first_x = 8 + shift + SPACING * std::floor((view.x - 8) / SPACING);
        for (double x = first_x; x < view.right(); x += SPACING) star(c, x, FIRST_ROW + SPACING * row, 3);
    }
    additive_glow(c, {68, 150}, 120, 110, "#C8D6FF", 0.12);  // moonlight around the window
}

// Draws a gathered curtain. `side` is 1 if it hangs to the right of `outer_x`, −1 if it hangs to the left.
static void gathered_curtain(Ctx& c, double outer_x, double side) {
    constexpr double TOP = 78, HEM = 204;
    const auto path = [=](Ctx& c) {
        c.moveTo(outer_x, TOP);
        c.lineTo(outer_x + 22 * side, TOP);
        c.quadraticCurveTo(outer_x + 8 * side, 140, outer_x + 16 * side, HEM);
        c.quadraticCurveTo(outer_x + 8 * side, HEM + 4, outer_x - 2 * side, HEM);
        c.closePath();
    };
    cel(c, path, "#C99BC0", TOP, HEM, 1.6);
    line(c, "rgba(150,100,150,.5)", 1.2,
         {{outer_x + 8 * side, TOP + 6}, {outer_x + 2 * side, 140}, {outer_x + 6 * side, HEM - 8}});
}

static void night_sky(Ctx& c, const Rect& glass) {
    constexpr Vec2 MOON = {84, 114};
    c.fillStyle = vertical_gradient(90, 182, {{0, "#2F3A72"}, {1, "#5160A0"}});
    fill_box(c, glass, 7);
    additive_glow(c, MOON, 30, 30, MOONLIGHT, 0.45);
    // A disc in the colour of the sky turns the moon into a crescent.
    fill_disc(c, MOONLIGHT, MOON, 13);
    fill_disc(c, "#3A4680", MOON - Vec2{6, 4}, 11);
    c.fillStyle = "#FFF6E0";
    star(c, 40, 104, 4);
    star(c, 56, 160, 3.2);
    star(c, 96, 166, 3.6);
    star(c, 44, 140, 2.8);
}

static void window(Ctx& c) {
    constexpr Rect GLASS = {27, 89, 82, 94};
    soft_shadow(c, 70, 198, 58, 5, 0.22);
    cel_box(c, GLASS.expanded(7), 12, TRIM);
    const auto kept = c.scoped_save();
    night_sky(c, GLASS);
    line(c, TRIM, 4, {{68, 89}, {68, 183}});
    line(c, TRIM, 4, {{27, 136}, {109, 136}});
    c.strokeStyle = outline_colour(TRIM);
    c.lineWidth = 1.2;
    rounded_rect_path(c, GLASS.x, GLASS.y, GLASS.w, GLASS.h, 7);
    c.stroke();
    gathered_curtain(c, 14, 1);
    gathered_curtain(c, 122, -1);
    cel_box(c, {6, 72, 128, 7}, 3, ROD_WOOD, 1.5);
}

// Draws floorboards in perspective: the gaps between them spread toward the viewer.
static void floorboards(Ctx& c, const Rect& view) {
    constexpr double CENTRE_X = 200, SPACING = 46;
    const double bottom = view.bottom() + 2, half_width = std::max(CENTRE_X - view.x, view.right() - CENTRE_X);
    const double max_offset = SPACING * std::ceil((half_width / 0.62 + SPACING) / SPACING);
    for (double offset = -max_offset; offset <= max_offset; offset += SPACING) {
        const double far_x = CENTRE_X + 0.62 * offset;
        const double near_x = CENTRE_X + 0.62 * offset + 0.63 * offset * (bottom - FLOOR) / 404;
        line(c, "rgba(120,72,70,.26)", 1.4, {{far_x, FLOOR}, {near_x, bottom}});
        // a highlight along the gap
        c.fillStyle = "rgba(255,240,228,.07)";
        c.beginPath();
        polyline_path(c, {{far_x + 1.5, FLOOR}, {far_x + 5, FLOOR}, {near_x + 8, bottom}, {near_x + 2, bottom}});
        c.fill();
    }
}

static void floor_with_rug(Ctx& c, const Rect& view) {
    c.fillStyle = vertical_gradient(FLOOR, 640, {{0, "#B48478"}, {1, "#C69683"}});
    c.fillRect(view.x - 2, FLOOR, view.w + 4, view.bottom() + 2 - FLOOR);
    floorboards(c, view);
    c.fillStyle = vertical_gradient(FLOOR, FLOOR + 20, {{0, shadow_colour(0.28)}, {1, shadow_colour(0)}});
    c.fillRect(view.x - 2, FLOOR, view.w + 4, 20);
    cel_box(c, {view.x - 6, FLOOR - 10, view.w + 12, 11}, 0, TRIM, 1.4);  // the skirting board

    soft_shadow(c, 203, 612, 176, 32, 0.16);
    cel_oval(c, {200, 606}, 170, 30, "#9FCDB8", 1.7);
    const auto seam = [](Ctx& c) { c.ellipse(200, 606, 152, 22, 0, 0, TAU); };
    stitches(c, seam, "rgba(255,246,236,.7)", 2, 7, 7);
}

// ---- furniture ----

static void bedside_table(Ctx& c, const NightBedroom& look) {
    if (look.lamp_is_on) {
        additive_glow(c, {371, 170}, 200, 180, LAMPLIGHT, 0.34);
        additive_glow(c, {330, 300}, 200, 90, LAMPLIGHT, 0.16);
    }
    soft_shadow(c, 372, 262, 36, 6, 0.28);
    cel_box(c, {342, 196, 58, 64}, 6, TABLE_WOOD, 1.8);
    cel_box(c, {348, 226, 46, 26}, 4, DRAWER_WOOD, 1.2);
    cel_disc(c, {371, 239}, 3, KNOB, 1.1);

    // the lamp
    const Colour shade = look.lamp_is_on ? PALETTE.butter : mix(PALETTE.butter, "#6E6795", 0.5);
    cel_box(c, {364, 170, 14, 26}, 4, "#F2D9BE", 1.4);
    cel_polygon(c, {{360, 140}, {382, 140}, {390, 172}, {352, 172}}, shade, 1.6);
    if (look.lamp_is_on) fill_box(c, "rgba(255,250,235,.8)", {356, 166, 30, 4}, 2);

    if (!look.shows_glasses) return;
    for (const double x : {352.0, 366.0}) ring(c, INK, 1.8, {x, 190}, 5);
    line(c, INK, 1.8, {{357, 189}, {359, 187}, {361, 189}});
}

static void chest_with_plant(Ctx& c) {
    soft_shadow(c, -78, 300, 66, 7, 0.24);
    cel_box(c, {-136, 176, 116, 118}, 8, TABLE_WOOD, 1.8);
    for (const double y : {186.0, 221.0, 256.0}) {
        cel_box(c, {-128, y, 100, 30}, 5, DRAWER_WOOD, 1.2);
        for (const double x : {-100.0, -56.0}) cel_disc(c, {x, y + 15}, 3, KNOB, 1.1);
    }
    house_plant(c, {-108, 176}, {.has_long_leaves = true, .pot = "#EFA07E", .size = 1.3});
    standing_books(c, {-82, 176}, {PALETTE.lilac, PALETTE.rose, PALETTE.mint, PALETTE.butter}, {.last_leans = true});
}

static void wardrobe(Ctx& c) {
    soft_shadow(c, 496, 306, 78, 8, 0.24);
    cel_box(c, {428, 74, 136, 224}, 12, BED, 1.9);
    for (const double x : {436.0, 498.0}) cel_box(c, {x, 86, 58, 196}, 7, BED_PANEL, 1.3);
    for (const double x : {488.0, 504.0}) cel_disc(c, {x, 184}, 3.4, KNOB, 1.1);
}

// Draws furniture and pictures on both sides of the stage, as far as the view is wide enough for them.
static void furniture_at_sides(Ctx& c, const Rect& view) {
    if (view.x < -70) chest_with_plant(c);
    if (view.x < -200) framed_picture(c, {-230, 70, 64, 76}, PictureMotif::heart);
    if (view.right() > 500) wardrobe(c);
    if (view.right() > 660) framed_picture(c, {600, 76, 70, 58}, PictureMotif::hills);
}

// Draws decorations high on the wall if the view is tall enough. In lower views, the mini-game's status display would
// hide them.
static void decorations_above(Ctx& c, const Rect& view) {
    if (view.y < -20) framed_picture(c, {164, 40, 72, 52}, PictureMotif::fish, {.wood = "#F2D9BE", .width = 7});
    if (view.y >= -38) return;
    wall_shelf(c, 300, 396, 84);
    standing_books(c, {306, 84}, {PALETTE.lilac, PALETTE.rose, PALETTE.mint, PALETTE.butter},
                   {.height = 30, .last_leans = true});
    house_plant(c, {378, 84}, {.size = 1.1});
}

// Draws the bed without its duvet.
static void bed(Ctx& c) {
    soft_shadow(c, 204, 548, 164, 14, 0.28);
    // the headboard
    cel_box(c, {62, 116, 276, 110}, 28, BED, 2);
    cel_box(c, {82, 132, 236, 82}, 20, BED_PANEL, 1.4);
    for (const Vec2 button : {Vec2{120, 160}, {200, 150}, {280, 160}})
        fill_disc(c, "rgba(255,246,236,.28)", button, 4);
    fill_box(c, "rgba(255,246,236,.2)", {90, 120, 200, 5}, 2.5);
    // feet, footboard, mattress and pillow
    for (const double x : {66.0, 322.0}) cel_box(c, {x, 530, 12, 18}, 3, "#8E6A9C", 1.4);
    cel_box(c, {58, 470, 284, 64}, 10, "#A580B2", 2);
    cel_box(c, {64, 196, 272, 300}, 22, "#F4EEF6", 1.8);
    cel_box(c, {104, 184, 192, 66}, 26, PALETTE.cream, 1.8);
    line(c, shadow_colour(0.16), 1.6, {{130, 236}, {200, 248}, {270, 236}});
}

void night_bedroom(Ctx& c, const Rect& view, const NightBedroom& look) {
    wall(c, view);
    decorations_above(c, view);
    window(c);
    floor_with_rug(c, view);
    furniture_at_sides(c, view);
    bedside_table(c, look);
    bed(c);
}

// ---- fairy lights ----

static void fairy_light(Ctx& c, Vec2 at, Colour colour, uint64_t key, double brightness) {
    light_spot(c, at, 16, 16, colour, 0.5 * brightness);
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    draw_cached(c, key, [&] {
        cel_oval(c, {0, 0}, 3.6, 5, colour, 1.1);
        fill_disc(c, "rgba(255,255,255,.6)", {-1, -2}, 1.2);
    });
}

void fairy_lights(Ctx& c, const Rect& view, double t, double display_bottom) {
    // The wire hangs in curves between nails. Every second nail is higher.
    constexpr double NAIL_SPACING = 210, FIRST_NAIL_X = -10, LOWEST_Y = 30;
    constexpr int LIGHTS_PER_CURVE = 6, COLOUR_COUNT = 5;
    static constexpr Colour COLOURS[COLOUR_COUNT] = {PALETTE.butter, PALETTE.rose, PALETTE.mint, PALETTE.butter,
                                                     PALETTE.lilac};
    const auto nail_at = [](int i) { return Vec2{FIRST_NAIL_X + NAIL_SPACING * i, i % 2 ? -6.0 : -30.0}; };
    const int first_nail = int(std::floor((view.x - FIRST_NAIL_X) / NAIL_SPACING));

    const auto kept = c.scoped_save();
    c.translate(0, std::clamp(display_bottom + 6, 0.0, 30.0));
    for (int nail = first_nail; nail_at(nail).x < view.right(); nail++) {
        const Vec2 from = nail_at(nail), to = nail_at(nail + 1), control = {(from.x + to.x) / 2, LOWEST_Y};
        line(c, "#3E3862", 1.6, {from, control, to});
        for (int i = 0; i < LIGHTS_PER_CURVE; i++) {
            const double s = double(i) / LIGHTS_PER_CURVE;  // position on the wire, from 0 at one nail to 1 at the next
            const Vec2 on_wire = from * ((1 - s) * (1 - s)) + control * (2 * (1 - s) * s) + to * (s * s);
            const int number = LIGHTS_PER_CURVE * nail + i;  // negative to the left of FIRST_NAIL_X
            const int colour = (number % COLOUR_COUNT + COLOUR_COUNT) % COLOUR_COUNT;
            const double brightness = 0.6 + 0.4 * std::sin(2 * t + 1.7 * number);
            fairy_light(c, on_wire + Vec2{0, 7}, COLOURS[colour], hash_of("fairy light", colour), brightness);
        }
    }
}

// ---- the duvet ----

namespace {

struct DuvetShape {
    double rise;   // how much higher the duvet's middle is than its sides, in units
    double roll;   // how far the sleeper has rolled to a side, −0.2 (left) to 0.2 (right)
    double heave;  // how high the sleeper's body bulges while it rolls over, 0 to 1
    double top;    // y of the duvet's upper edge
};

// Adds the duvet's upper edge to the path, from left to right. The edge is curved over the sleeper's chest.
void add_top_edge(Ctx& c, const DuvetShape& shape) {
    c.quadraticCurveTo(200 + 60 * shape.roll, shape.top - 16 - shape.rise, 332, shape.top);
}

void duvet_path(Ctx& c, const DuvetShape& shape) {
    constexpr double HEM = DUVET_HEM;
    c.moveTo(68, shape.top);
    add_top_edge(c, shape);
    c.lineTo(338, HEM - 8);
    c.quadraticCurveTo(330, HEM + 6, 300, HEM + 4);
    c.quadraticCurveTo(250, HEM + 14, 200, HEM + 2);
    c.quadraticCurveTo(150, HEM + 14, 100, HEM + 4);
    c.quadraticCurveTo(70, HEM + 6, 62, HEM - 8);
    c.closePath();
}

// Adds the upper part of the duvet to the path. This part is folded back, and shows the white underside.
void turned_down_path(Ctx& c, const DuvetShape& shape) {
    c.moveTo(68, shape.top);
    add_top_edge(c, shape);
    c.lineTo(334, shape.top + 20);
    c.quadraticCurveTo(200 + 60 * shape.roll, shape.top + 4 - shape.rise, 66, shape.top + 20);
    c.closePath();
}

void duvet_pattern(Ctx& c, const DuvetShape& shape, bool lamp_is_on) {
    c.fillStyle = "rgba(255,255,255,.5)";
    for (int row = 0; row < 6; row++)
        for (double x = row % 2 ? 88.8 : 112.8; x < 330; x += 48) star(c, x, 280 + 38 * row, 5);

    // darker toward the hem and toward the right side
    c.fillStyle = vertical_gradient(DUVET_HEM - 54, DUVET_HEM, {{0, DUVET_SHADE.with_alpha(0)}, {1, DUVET_SHADE}});
    c.fillRect(50, DUVET_HEM - 54, 300, 80);
    c.fillStyle = horizontal_gradient(280, 338, {{0, shadow_colour(0)}, {1, shadow_colour(0.14)}});
    c.fillRect(280, 230, 60, 280);

    // light on the belly, and a shadow below it
    const double heave = shape.heave;
    const double belly_x = 190 + 50 * shape.roll;
    const Vec2 belly = {belly_x, 326 - shape.rise}, below_belly = {belly_x, 404 - shape.rise};
    light_spot(c, belly, 96 + 14 * heave, 58 + 10 * heave, "#FFFFFF", 0.42 + 0.2 * heave);
    if (heave > 0) light_spot(c, below_belly, 128, 34, "#5E7FB4", 0.6 * heave);

    // two folds
    const double fold_offset = 30 * shape.roll;
    line(c, "rgba(86,110,160,.28)", 1.8, {{172 + fold_offset, 410}, {166, 446}, {154, DUVET_HEM - 10}});
    line(c, "rgba(86,110,160,.28)", 1.8, {{228 + fold_offset, 410}, {234, 446}, {246, DUVET_HEM - 10}});
    if (lamp_is_on) additive_glow(c, {330, 300}, 140, 120, LAMPLIGHT, 0.12);
}

}  // namespace

void duvet(Ctx& c, const Duvet& look) {
    // Round all values to steps that are too small to be seen. Each breath then uses the same cached drawings.
    const double heave = snapped(look.heave, 0.05), lift = snapped(look.lift, 1);
    const DuvetShape shape = {.rise = snapped(2.5 * look.breath, 0.25) + 10 * heave, .roll = snapped(look.roll, 0.01),
                              .heave = heave, .top = DUVET_TOP + 0.6 * lift};
    draw_cached(c, hash_of("duvet", shape.rise, shape.roll, heave, lift, look.lamp_is_on), [&] {
        const auto pattern = [&](Ctx& c) { duvet_pattern(c, shape, look.lamp_is_on); };
        cel(c, [&](Ctx& c) { duvet_path(c, shape); }, DUVET_BLUE, DUVET_TOP, DUVET_HEM, 2, pattern);
        cel(c, [&](Ctx& c) { turned_down_path(c, shape); }, "#EEF4FB", 240, 272, 1.8);
    });
}

void duvet_piece(Ctx& c, const Rect& box) {
    cel_box(c, box, 9, DUVET_BLUE, 1.8, [&](Ctx& c) {
        // three stars along the longer side
        const Vec2 spacing = box.w > box.h ? Vec2{0.32 * box.w, 0} : Vec2{0, 0.32 * box.h};
        c.fillStyle = "rgba(255,255,255,.55)";
        for (const int i : {-1, 0, 1}) star(c, box.centre().x + i * spacing.x, box.centre().y + i * spacing.y, 4);
    });
}

}  // namespace tuft
