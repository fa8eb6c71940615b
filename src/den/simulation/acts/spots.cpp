// Defines which activity belongs to each thing, and where the spots on beds, boxes and the cat tree are.
#include "den/simulation/acts/tables.h"
#include "rules/den/catalogue.h"
#include "rules/den/shape.h"

namespace tuft::den {
namespace {

struct SpotRow {
    Spot::Kind kind;
    Vec2 offset;  // from the seat, in units
};
constexpr SpotRow TREE_SPOTS[] = {
    {Spot::top, {0, 0}},    {Spot::post_high, {-15, 28}}, {Spot::mid, {12, 38}},
    {Spot::post, {-15, 72}}, {Spot::base, {-9, 76}},
};
constexpr SpotRow BOX_SPOTS[] = {
    {Spot::inside, {0, 0}}, {Spot::peek, {0, -6}}, {Spot::duck, {0, 24}}, {Spot::rim, {0, -6}},
};

// Things that the Fip climbs or hides in.
constexpr struct {
    ThingId id;
    std::span<const SpotRow> spots;
} THINGS_WITH_SPOTS[] = {
    {"cat_tree", TREE_SPOTS},
    {"box_cardboard", BOX_SPOTS},
};
static_assert(std::ranges::all_of(ALL_THINGS, [](ThingId id) {
    const std::optional<Use>& use = catalogue_row(id).use;
    const bool needs_spots = use && (use->kind == Use::Kind::perch || use->kind == Use::Kind::hide);
    return !needs_spots || std::ranges::any_of(THINGS_WITH_SPOTS, [&](const auto& row) { return row.id == id; });
}), "a thing that the Fip climbs or hides in needs its spots in THINGS_WITH_SPOTS");

constexpr double BOX_EDGE = 3;  // units from the Fip's seat in a box down to the box's edge, which hides the rest

// The height of a bed's rim above the Fip's sleeping place, in units. It is NORMAL_RIM for all beds that aren't in
// OTHER_RIMS.
constexpr double NORMAL_RIM = 10;
constexpr struct {
    ThingId id;
    double rim;
} OTHER_RIMS[] = {
    {"hidey_table", 4},    {"cushion", 8},      {"bed_cave", 8},     {"cheese_cushion", 8}, {"keyboard_bed", 8},   {"bed_robovac", 8},
    {"sunflower_cushion", 8}, {"paper_nest", 8}, {"fence_perch", 8}, {"drip_cushion", 8},   {"sill_cushion", 8},   {"keep_jumper", 8},
    {"drip_sink_bed", 12}, {"bed_laundry", 12}, {"cocoa_cushion", 12}, {"wool_basket", 12}, {"wicker_nest", 12},
};

std::optional<Vec2> find_spot_offset(std::span<const SpotRow> spots, Spot::Kind kind) {
    for (const SpotRow& spot : spots)
        if (spot.kind == kind) return spot.offset;
    return {};
}

double rim_height(ThingId bed) {
    for (const auto& row : OTHER_RIMS)
        if (row.id == bed) return row.rim;
    return NORMAL_RIM;
}

}  // namespace

Act act_for_thing(ThingId id) {
    using enum Act;
    if (!id->use) return sit;
    if (id == "feather_spring" || id == "wand_stand") return feather;
    if (id == "ribbon_streamer" || id == "laser_toy") return ribbon;
    if (id == "pot_catnip") return catnip;
    switch (id->use->kind) {
        case Use::Kind::sleep: return bed;
        case Use::Kind::eat: return eat;
        case Use::Kind::drink: return drink;
        case Use::Kind::bat: return ball;
        case Use::Kind::knead: return rug;
        case Use::Kind::hide: return box;
        case Use::Kind::scratch: return scratch;
        case Use::Kind::watch: return window;
        case Use::Kind::sniff: return plant;
        case Use::Kind::perch: return tree;
        case Use::Kind::tv: return tv;
    }
    return sit;
}

std::optional<Vec2> spot_offset(ThingId id, Spot::Kind kind) {
    for (const auto& row : THINGS_WITH_SPOTS)
        if (row.id == id) return find_spot_offset(row.spots, kind);
    const bool is_bed = id->use && id->use->kind == Use::Kind::sleep;
    if (!is_bed) return {};
    if (kind == Spot::rim) return Vec2{0, -rim_height(id)};
    // Under a roof, the Fip lies a little to the left, so that its head is below the middle of the roof.
    if (kind == Spot::nest) return Vec2{has_roof(id) ? -4.0 : 0.0, 0};
    return {};
}

std::optional<double> visible_below_seat(ThingId id) {
    if (id == "box_cardboard") return BOX_EDGE;
    return {};
}

}  // namespace tuft::den
