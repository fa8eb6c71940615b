// Small things that stand along the walls of the human's rooms, and rugs where none belongs to the furniture. The house's seed tells what
// lies where, so it is there again on the next visit. Nobody walks around it: it keeps off whatever doors, games, naps, windows,
// furniture and the human need of the floor.
#pragma once
#include "base/geometry.h"
#include "base/random.h"
#include "house/simulation/plan.h"

namespace tuft::house {

enum class Prop : uint8_t {
    bookcase, shoe_rack, storage_boxes, toy_box, beanbag, filing_boxes, veg_crate, toolbox, pot_trio,  // as wide as a cell
    plant_tall, floor_lamp, coat_stand, mop_bucket, guitar,                                            // tall
    side_table, towel_rail, umbrella_stand, wellies, book_stack, plant_small, laundry_basket, bin, stool, hamper, bin_paper, bottles, watering_can,
    paint_tins, count
};

constexpr bool is_wide(Prop kind) { return kind <= Prop::pot_trio; }
constexpr bool is_tall(Prop kind) { return kind > Prop::pot_trio && kind <= Prop::guitar; }

struct PlacedProp {
    Prop kind;
    Cell cell;
    Side wall = Side::N;  // that it stands against: N, W or E
    bool is_in_top_row = false;
    double variant = 0;   // 0 to 1: which of its colours and variants
    Vec2 foot;            // where it stands, in units of the plan
};

struct PlacedRug {
    int x = 0, y = 0, w = 1, h = 1;  // cells
    double variant = 0;              // a square one is round below MAX_ROUND_VARIANT
};
inline constexpr double MAX_ROUND_VARIANT = 0.4;
inline constexpr double MAX_LAMP_VARIANT = 0.55;  // a side table has a lamp on it below that

struct Clutter {
    std::vector<PlacedProp> props;
    std::optional<PlacedRug> rug;
};
// What lies in each room, in the plan's order.
std::vector<Clutter> make_clutter(const HousePlan& plan);

// The columns of a room in which nothing can stand or hang against the north wall: doors, windows, the cat flap, and what hangs there.
std::vector<int> busy_columns(const HousePlan& plan, const Room& room);

// Chance for one thing of a house: the same for the same words. So nothing depends on what was asked before it.
uint32_t text_hash(std::string_view text);
Mulberry32 random_for(const HousePlan& plan, std::string_view what);

}  // namespace tuft::house
