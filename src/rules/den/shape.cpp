/*
 * Gives the rules and the drawing code the measurements of each thing, and turns them into
 * positions in the den's world. ROWS is written by hand in free order; at compile time it is
 * spread into SHAPES, which has one entry for each thing of the catalogue, so that a lookup is a
 * plain array access. Static assertions then compare SHAPES with the catalogue, and a thing that
 * lacks a needed measurement stops the build. item_origin() and item_seat() add what depends on
 * the placed item: its cells, its room's column and whether it is mirrored.
 */
#include "rules/den/shape.h"

#include <array>

#include "rules/den/catalogue.h"
#include "rules/den/measures.h"
#include "rules/den/placement.h"

namespace tuft::den {

// One row of measurements, used both for the handwritten ROWS and for the full table. The defaults
// mean that the thing lacks the feature, so a row names only what it has. The order of the fields
// matters, because the short rows fill id, height and seat by position.
struct Shape {
    ThingId id;
    double height = 0;
    std::optional<Vec2> seat = {};
    std::optional<Lamp> lamp = {};
    int head_side = 0;
    bool has_roof = false;
    std::optional<BowlOpening> opening = {};
};

// Things without a row have no height, seat, light or opening. The height is measured from the back edge of the thing's
// cells, seats and openings from the middle of their front edge.
static constexpr Shape ROWS[] = {
    // id, height, seat
    {"bed_basket",            12, Vec2{0, -27}},
    {.id = "bowl_food",       .height = 2,  .opening = BowlOpening{{0, -25.9}, {16, 5.4}, 3.2}},  // the food reaches above the rim
    {.id = "bowl_water",      .height = 2,  .opening = BowlOpening{{0, -25.9}, {15.4, 4.2}, 3.8}},
    {"toy_yarn",              4},
    {"box_cardboard",         36, Vec2{0, -27}},
    {"post_scratch",          64},
    {"cushion",               8, Vec2{0, -18}},
    {"plant_pot",             40},
    {"cat_tree",              112, Vec2{0, -101}},
    {"tv_birds",              58},
    {.id = "drip_bowl",       .height = 56, .opening = BowlOpening{{-3, -28.5}, {15.4, 4.2}, 3.8}},
    {"drip_duck",             30},
    {.id = "drip_fountain",   .height = 36, .opening = BowlOpening{{0, -36.6}, {19.4, 5.8}, 4.5}},
    {"drip_sink_bed",         26, Vec2{0, -21}},
    {"toes_sock_toy",         16},
    {.id = "toes_slipper_bed", .height = 16, .seat = Vec2{-12, -21}, .head_side = -1},
    {.id = "toes_tiny_duvet", .height = 14, .seat = Vec2{-7, -27}, .head_side = -1},
    {.id = "toes_night_light", .height = 56, .lamp = Lamp{-38, 70}},
    {"feather_spring",        62},
    {"wand_stand",            76},
    {"windup_mouse",          20},
    {"cheese_cushion",        6, Vec2{0, -24}},
    {"sausage_dog_excluder",  26, Vec2{-8, -36}},
    {"lullaby_box",           46},
    {"cocoa_cushion",         24, Vec2{0, -40}},
    {.id = "moon_lamp",       .height = 70, .lamp = Lamp{-48, 64}},
    {"glow_ball",             14},
    {"zoomies_bed",           28, Vec2{0, -28}},
    {"yarn_ball_set",         26},
    {"wool_basket",           40, Vec2{0, -30}},
    {.id = "fish_dish",       .height = 8,  .opening = BowlOpening{{-5.5, -26}, {17.6, 6.8}, 0}},  // so flat that its rim can't hide the chin
    {"crinkle_toy",           20},
    {.id = "hidey_table",     .height = 50, .seat = Vec2{0, -20}, .head_side = 1, .has_roof = true},
    {"sun_mirror",            60},
    {"wicker_nest",           48, Vec2{0, -31}},
    {"toy_laptop",            46},
    {"keyboard_bed",          14, Vec2{0, -24}},
    {.id = "desk_lamp",       .height = 58, .lamp = Lamp{-30, 56}},
    {"fence_perch",           48, Vec2{0, -62}},
    {"wellies",               30},
    {"drip_cushion",          24, Vec2{-3, -23}},
    {"sill_cushion",          8, Vec2{0, -19}},
    {"bird_book",             44},
    {"blossom_jug",           62},
    {"felt_mouse",            22},
    {"toy_hoover",            56},
    {"plush_dustbunny",       36},
    {"bed_robovac",           8, Vec2{0, -24}},
    {"lavender_pot",          62},
    {"sunflower_cushion",     10, Vec2{0, -22}},
    {.id = "garden_lamp",     .height = 74, .lamp = Lamp{-48, 56}},
    {"bc_odd_sock",           26},
    {"bc_towel_pile",         26, Vec2{0, -40}},
    {.id = "bc_dryer_bed",    .height = 40, .seat = Vec2{1, -24}, .head_side = 1, .has_roof = true},
    {"paper_nest",            6, Vec2{0, -25}},
    {"rocket_box",            60, Vec2{0, -45}},
    {"cardboard_castle",      50, Vec2{0, -45}},
    {"box_tower",             60, Vec2{0, -70}},
    {"keep_jumper",           12, Vec2{0, -18}},
    {"treat_tin",             24},
    {"keep_snowglobe",        36},
    {"pot_catgrass",          44},
    {"pot_catnip",            44},
    {"pot_daisy",             44},
    {"pot_pansy",             44},
    {"pot_sunflower",         66},
    {"pot_sweetpea",          52},
    {"bed_laundry",           14, Vec2{0, -27}},
    {.id = "bed_cave",        .height = 44, .seat = Vec2{1.2, -18}, .head_side = 1, .has_roof = true},
    {"bed_pouffe",            10, Vec2{0, -21}},
};

// The shape of each thing, in the order of the catalogue.
static constexpr auto SHAPES = [] {
    // Starts with default shapes, which is what things without a row keep. Their `id` is then the
    // default ThingId and not their own, so code that reads SHAPES has to go by the position and
    // not by this field.
    std::array<Shape, DEN_CATALOGUE.size()> shapes;
    // The position comes from the id, so rows can be in any order. If an id had two rows, the
    // later one would replace the earlier one completely.
    for (const Shape& row : ROWS) shapes[row.id.index()] = row;
    return shapes;
}();

// Compares in both directions, so a missing seat and a superfluous one both fail. For example, a
// solid bed with Use::Kind::sleep is used from `on` and needs a seat; a rug for kneading is also
// used from `on`, but isn't solid and must not have one.
static_assert(std::ranges::all_of(ALL_THINGS, [](ThingId id) {
    const Thing& thing = catalogue_row(id);
    const bool needs_seat = thing.use && thing.is_solid() && thing.used_from() == Thing::UsedFrom::on;
    return needs_seat == SHAPES[id.index()].seat.has_value();
}), "a thing that the Fip sits or lies on needs a seat in ROWS, and no other thing may have one");
// The layer doesn't matter here: anything with the use `eat` or `drink` needs an opening. A new
// bowl therefore needs its catalogue row and its row in ROWS in the same change.
static_assert(std::ranges::all_of(ALL_THINGS, [](ThingId id) {
    const auto& use = catalogue_row(id).use;
    const bool needs_opening = use && (use->kind == Use::Kind::eat || use->kind == Use::Kind::drink);
    return needs_opening == SHAPES[id.index()].opening.has_value();
}), "a thing that the Fip eats or drinks from needs an opening in ROWS, and no other thing may have one");
// Looks only at objects. Rugs and things on the wall pass with the default height of 0, and need
// no row for it.
static_assert(std::ranges::all_of(ALL_THINGS, [](ThingId id) {
    return !catalogue_row(id).is_solid() || SHAPES[id.index()].height > 0;
}), "every object in DEN_CATALOGUE needs a height in ROWS, or the den can't tell whether it is in view");

// These lookups know only the id, so they describe the thing before it is placed or mirrored. A
// caller that uses head_side() for a mirrored bed has to swap the side itself, as item_seat() does
// with x.
double thing_height(ThingId id) { return SHAPES[id.index()].height; }
std::optional<Vec2> seat_offset(ThingId id) { return SHAPES[id.index()].seat; }
int head_side(ThingId id) { return SHAPES[id.index()].head_side; }
bool has_roof(ThingId id) { return SHAPES[id.index()].has_roof; }
std::optional<Lamp> lamp_of(ThingId id) { return SHAPES[id.index()].lamp; }
std::optional<BowlOpening> bowl_opening(ThingId id) { return SHAPES[id.index()].opening; }

Vec2 item_origin(const DenItem& item, int room_column) {
    const Footprint size = footprint(item);
    // Dividing by 2.0 keeps half cells: a thing 3 cells wide at x = 2 in a room that begins at
    // column 8 has its middle at column 8 + 2 + 1.5 = 11.5. The footprint is taken from the item
    // and not from the catalogue, because a quarter turn swaps width and height.
    const double x = FLOOR_X + (room_column + item.x + size.w / 2.0) * CELL_WIDTH;
    const double front_edge = FLOOR_Y + (item.y + size.h) * CELL_DEPTH;
    // A thing on the wall hangs at a fixed height, so its `y` and its depth have no influence on
    // the result.
    return {x, is_on_wall(item) ? HANGING_Y : front_edge};
}

std::optional<Vec2> item_seat(const DenItem& item, int room_column) {
    const std::optional<Vec2> seat = seat_offset(item.id);
    if (!seat) return {};
    // Mirroring happens around the middle of the front edge, so only the sign of x changes. The
    // seat of toes_slipper_bed at x = -12 moves to x = 12 and keeps its y of -21.
    const double x = is_mirrored(item) ? -seat->x : seat->x;
    return item_origin(item, room_column) + Vec2{x, seat->y};
}

}  // namespace tuft::den
