// Painters for the small things that stand along the walls of the house, and parts that several of them use. The
// painters of decorations (house/art/decor.cpp) use the same parts.
#pragma once
#include "art/decor.h"
#include "art/light.h"
#include "art/materials.h"
#include "house/simulation/clutter.h"

namespace tuft::house::props {

inline constexpr Colour WOOD = "#D79A6A", WOOD_LIGHT = "#E8AE7C", WOOD_DARK = "#C98C62";
inline constexpr Colour CARDBOARD = "#E6BA8A", WILLOW = "#E6C08E", TERRACOTTA = "#E4906A", PAPER = "#FFFDF8";
inline constexpr Colour LEAF = "#86C99A", LEAF_DARK = "#62AE7C", METAL = "#C9C2D2", BRASS = "#E0B45A";

// Makes props of the same kind look different, by choosing their colours and details.
struct PropLook {
    double variant = 0;  // 0 to 1
    int wall_side = 0;   // the wall behind the prop: −1 west, 1 east, 0 north

    // Returns one of five colours. For the same prop, the indices 0 to 4 give five different colours.
    Colour accent(int index) const {
        constexpr Colour ACCENTS[] = {PALETTE.rose, PALETTE.sky_deep, "#F5BE55", PALETTE.mint_deep, "#CDB3E3"};
        return ACCENTS[(int(5 * variant) + index) % 5];
    }
    template <size_t N>
    Colour choose(const Colour (&colours)[N]) const {
        return colours[size_t(variant * N) % N];
    }
    // Returns 1 if a prop such as the watering can points to the right, and −1 if it points to the left. At a side
    // wall, props point away from the wall.
    int direction() const {
        if (wall_side) return -wall_side;
        return variant < 0.5 ? 1 : -1;
    }
};
// Paints a prop that stands on (0, 0), or a wall decoration around (0, 0). Painters may change the context's state, so
// the caller has to save and restore it.
using PropPainter = void (*)(Ctx& c, const PropLook& look);

// ---- Parts

// An open, round container, such as a basket, a bin or a bucket. It stands on (0, 0).
struct Vessel {
    double top_width, foot_width, height;
    Colour colour;
    DrawFunction pattern = {};   // paints marks on the outside, and is clipped to it
    DrawFunction contents = {};  // paints the things inside; the front then covers their lower part
};
void vessel(Ctx& c, const Vessel& vessel);
// Paints a cardboard box or a chest. `top_depth` is the visible height of its top, above the front. `pattern` adds
// something on the front, clipped to it.
void carton(Ctx& c, const Rect& front, double top_depth, Colour colour, DrawFunctionRef pattern = {});
// outlined_box() and outlined_disc() paint flat shapes with an outline, for things that are too small for shading.
// `line` is the width of the outline.
void outlined_box(Ctx& c, const Rect& box, double r, Colour colour, double line = 1);
void outlined_disc(Ctx& c, Vec2 at, double r, Colour colour, double line = 1);
void rod(Ctx& c, Vec2 from, Vec2 to, double width, Colour colour);
// Paints a mug of cocoa. At size 1 it is 7 units wide and high, without its handle.
void mug(Ctx& c, Vec2 foot, Colour colour, double size = 1);

// ---- Props, one for each value of Prop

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
