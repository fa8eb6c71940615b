// Clutter makes the human's rooms look lived in: small things that stand along the walls, and rugs in rooms without
// one. The house's seed decides where they are, so they are the same on each visit.
//
// Clutter never blocks the way. It keeps clear of the cells that are needed for doors, games, naps, windows and
// furniture.
#pragma once
#include "base/geometry.h"
#include "base/random.h"
#include "house/simulation/plan.h"

namespace tuft::house {

// A small thing that stands along a wall. Wide props come first, then tall ones: is_wide() and is_tall() rely on this
// order.
enum class Prop : uint8_t {
    bookcase, shoe_rack, storage_boxes, toy_box, beanbag, filing_boxes, veg_crate, toolbox, pot_trio,  // wide
    plant_tall, floor_lamp, coat_stand, mop_bucket, guitar,                                            // tall
    side_table, towel_rail, umbrella_stand, wellies, book_stack, plant_small, laundry_basket, bin, stool, hamper,
    bin_paper, bottles, watering_can, paint_tins, count
};

constexpr bool is_wide(Prop kind) { return kind <= Prop::pot_trio; }  // as wide as a cell
constexpr bool is_tall(Prop kind) { return kind > Prop::pot_trio && kind <= Prop::guitar; }

struct PlacedProp {
    Prop kind;
    Cell cell;
    Side wall = Side::N;         // the wall that the prop stands against: N, W or E
    bool is_in_top_row = false;  // whether the prop is in the northernmost row of its room
    double variant = 0;          // chooses the prop's colours and details, 0 to 1
    Vec2 foot;                   // the middle of the prop's lower edge, in units of the house
};
inline constexpr double MAX_LAMP_VARIANT = 0.55;  // a side table with a lower `variant` has a lamp on it

struct PlacedRug {
    int x = 0, y = 0, w = 1, h = 1;  // the cells that the rug covers
    double variant = 0;              // chooses the rug's colours and pattern, 0 to 1
};
inline constexpr double MAX_ROUND_VARIANT = 0.4;  // a rug of 2 × 2 cells with a lower `variant` is round

struct Clutter {
    std::vector<PlacedProp> props;
    std::optional<PlacedRug> rug;
};
// Returns the clutter of all rooms, in the same order as plan.rooms.
std::vector<Clutter> make_clutter(const HousePlan& plan);

// Returns the columns of a room in which a door, a window, the cat flap or hanging furniture takes up the north wall. A
// column can be in the list twice.
std::vector<int> occupied_wall_columns(const HousePlan& plan, const Room& room);

// Returns a random generator for one purpose, such as "prop|hall" for the props of the hall. Its numbers depend only on
// the house's seed and the purpose. So a change in one room doesn't change the other rooms.
Mulberry32 generator_for(const HousePlan& plan, std::string_view purpose);
uint32_t djb2_hash(std::string_view text);

}  // namespace tuft::house
