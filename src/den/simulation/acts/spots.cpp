// Which activity each thing invites to, and the places on it.
#include "den/simulation/acts/tables.h"
#include "rules/den/catalogue.h"
#include "rules/den/shape.h"

namespace tuft::den {
namespace {

struct Place {
    Spot::Kind kind;
    Vec2 from_seat;
};
constexpr Place TREE[] = {{Spot::top, {0, 0}}, {Spot::mid, {12, 38}}, {Spot::base, {-9, 76}}, {Spot::post, {-15, 72}}, {Spot::post_high, {-15, 28}}};
constexpr Place BOX[] = {{Spot::inside, {0, 0}}, {Spot::peek, {0, -6}}, {Spot::duck, {0, 24}}, {Spot::rim, {0, -6}}};
constexpr double BOX_EDGE = 3;  // the Fip in the box is hidden below it

// How high the rim of a bed is above the place to sleep.
constexpr double RIM = 10;
constexpr struct {
    ThingId id;
    double rim;
} RIMS[] = {
    {"hidey_table", 4},    {"cushion", 8},      {"bed_cave", 8},     {"cheese_cushion", 8}, {"keyboard_bed", 8},   {"bed_robovac", 8},
    {"sunflower_cushion", 8}, {"paper_nest", 8}, {"fence_perch", 8}, {"drip_cushion", 8},   {"sill_cushion", 8},   {"keep_jumper", 8},
    {"drip_sink_bed", 12}, {"bed_laundry", 12}, {"cocoa_cushion", 12}, {"wool_basket", 12}, {"wicker_nest", 12},
};

std::optional<Vec2> in(std::span<const Place> places, Spot::Kind kind) {
    for (const Place& place : places)
        if (place.kind == kind) return place.from_seat;
    return {};
}

}  // namespace

Act act_with(ThingId id) {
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

std::optional<Vec2> spot_on(ThingId id, Spot::Kind kind) {
    if (id == "cat_tree") return in(TREE, kind);
    if (id == "box_cardboard") return in(BOX, kind);
    if (!id->use || id->use->kind != Use::Kind::sleep) return {};
    if (kind == Spot::nest) return Vec2{has_roof(id) ? -4.0 : 0.0, 0};  // so its head lies below the middle of the roof
    if (kind != Spot::rim) return {};
    for (const auto& row : RIMS)
        if (row.id == id) return Vec2{0, -row.rim};
    return Vec2{0, -RIM};
}

std::optional<double> cut_by(ThingId id) {
    if (id == "box_cardboard") return BOX_EDGE;
    return {};
}

}  // namespace tuft::den
