// What the small things of the house are painted with.
#pragma once
#include "art/decor.h"
#include "art/light.h"
#include "art/materials.h"
#include "house/simulation/clutter.h"

namespace tuft::house::props {

inline constexpr Colour WOOD = "#D79A6A", WOOD_LIGHT = "#E8AE7C", WOOD_DARK = "#C98C62", CARDBOARD = "#E6BA8A", WILLOW = "#E6C08E", TERRACOTTA = "#E4906A";
inline constexpr Colour LEAF = "#86C99A", LEAF_DARK = "#62AE7C", METAL = "#C9C2D2", PAPER = "#FFFDF8", BRASS = "#E0B45A";

// How one of them looks. Its value picks its colours, so no two houses have the same.
struct PropLook {
    double variant = 0;  // 0 to 1
    int wall_side = 0;   // to the wall that it stands against: −1 west, 1 east, 0 north

    Colour accent(int k) const {
        constexpr Colour ACCENTS[] = {PALETTE.rose, PALETTE.sky_deep, "#F5BE55", PALETTE.mint_deep, "#CDB3E3"};
        return ACCENTS[(int(5 * variant) + k) % 5];
    }
    template <size_t N>
    Colour pick(const Colour (&colours)[N]) const {
        return colours[size_t(variant * N) % N];
    }
    // Where it looks: away from the wall.
    int direction() const { return wall_side ? -wall_side : variant < 0.5 ? 1 : -1; }
};
// All stand on (0, 0).
using PropPainter = void (*)(Ctx& c, const PropLook& look);

// ---- parts

// Something round and open: a basket, a bin, a bucket. What is `inside` stands behind its front.
struct Vessel {
    double top, foot, h;      // widths, and how high its front is
    Colour colour;
    DrawFunction front = {};  // marks on it
    DrawFunction inside = {};
};
void vessel(Ctx& c, const Vessel& vessel);
// A box with its lid: `front` is the side that one looks at, `deep` how much one sees of the top.
void carton(Ctx& c, const Rect& front, double deep, Colour colour, DrawFunctionRef marks = {});
// Something too small for light and shade: filled and outlined.
void chip(Ctx& c, const Rect& box, double r, Colour colour, double line = 1);
void dot(Ctx& c, Vec2 at, double r, Colour colour, double line = 1);
// A stick from one point to another.
void rod(Ctx& c, Vec2 from, Vec2 to, double width, Colour colour);
void mug(Ctx& c, Vec2 foot, Colour colour, double size = 1);

// ---- the props, each in the file of its kin

// props_growing.cpp
void plant_tall(Ctx& c, const PropLook& look);
void plant_small(Ctx& c, const PropLook& look);
void pot_trio(Ctx& c, const PropLook& look);
void watering_can(Ctx& c, const PropLook& look);
void veg_crate(Ctx& c, const PropLook& look);

// props_standing.cpp
void bookcase(Ctx& c, const PropLook& look);
void shoe_rack(Ctx& c, const PropLook& look);
void beanbag(Ctx& c, const PropLook& look);
void floor_lamp(Ctx& c, const PropLook& look);
void coat_stand(Ctx& c, const PropLook& look);
void guitar(Ctx& c, const PropLook& look);
void side_table(Ctx& c, const PropLook& look);
void stool(Ctx& c, const PropLook& look);
void towel_rail(Ctx& c, const PropLook& look);
void wellies(Ctx& c, const PropLook& look);
void book_stack(Ctx& c, const PropLook& look);

// props_stored.cpp
void storage_boxes(Ctx& c, const PropLook& look);
void toy_box(Ctx& c, const PropLook& look);
void filing_boxes(Ctx& c, const PropLook& look);
void toolbox(Ctx& c, const PropLook& look);
void paint_tins(Ctx& c, const PropLook& look);
void mop_bucket(Ctx& c, const PropLook& look);
void umbrella_stand(Ctx& c, const PropLook& look);
void laundry_basket(Ctx& c, const PropLook& look);
void hamper(Ctx& c, const PropLook& look);
void bin(Ctx& c, const PropLook& look);
void bin_paper(Ctx& c, const PropLook& look);
void bottles(Ctx& c, const PropLook& look);

}  // namespace tuft::house::props
