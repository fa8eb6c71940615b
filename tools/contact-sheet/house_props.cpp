// Pictures of the small things that make the house look lived in, for comparing them before and after a change. The
// sheet shows all props, the decorations on walls and furniture, and the rugs. All but the rugs are shown in four
// variants.
#include "house/art/decor.h"
#include "house/art/props.h"
#include "house/art/rugs.h"
#include "sheet.h"

namespace tuft::house {

constexpr int VARIANTS = 4;

// Returns a value for PlacedProp::variant, which ranges from 0 to 1. The sheet shows four variants, one from the middle
// of each quarter of that range.
static double variant_value(int quarter) { return (quarter + 0.5) / VARIANTS; }

static void paint_at(Ctx& c, Vec2 at, const std::function<void()>& paint) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    paint();
}

// Paints each prop at the north wall and, to the right of that, at the east wall. The variants are below each other.
static void paint_all_props(Ctx& c) {
    constexpr int COLUMNS = 14;
    constexpr double COLUMN_WIDTH = 110, ROW_HEIGHT = 76;
    for (int i = 0; i < int(Prop::count); i++)
        for (int quarter = 0; quarter < VARIANTS; quarter++) {
            const Prop kind = Prop(i);
            const int column = i % COLUMNS, row = i / COLUMNS * VARIANTS + quarter;
            const double x = column * COLUMN_WIDTH, foot_y = row * ROW_HEIGHT + 64;
            const double variant = variant_value(quarter);
            const PlacedProp at_north_wall{
                .kind = kind, .cell = {}, .wall = Side::N, .variant = variant, .foot = {x + 28, foot_y}};
            const PlacedProp at_east_wall{
                .kind = kind, .cell = {}, .wall = Side::E, .variant = variant, .foot = {x + 78, foot_y}};
            if (!is_tall(kind)) paint_prop(c, at_north_wall);
            if (!is_wide(kind)) paint_prop(c, at_east_wall);
        }
}

// Paints the decorations on walls, and to the right of them those on furniture.
static void paint_all_decor(Ctx& c) {
    for (int kind = 0; kind < int(WallDecorKind::count); kind++)
        for (int i = 0; i < VARIANTS; i++)
            paint_at(c, {30 + 60.0 * kind, 650 + 50.0 * i},
                     [&] { paint_single_wall_decor(c, WallDecorKind(kind), variant_value(i)); });
    for (int kind = 0; kind < int(TopDecorKind::count); kind++)
        for (int i = 0; i < VARIANTS; i++)
            paint_at(c, {1000 + 58.0 * kind, 660 + 50.0 * i},
                     [&] { paint_single_top_decor(c, TopDecorKind(kind), variant_value(i)); });
}

// Paints four rugs for each type of room.
static void paint_all_rugs(Ctx& c) {
    constexpr std::string_view ROOMS[] = {"hall",  "lounge",  "kitchen", "bedroom", "bathroom",
                                          "study", "laundry", "sunroom", "spare",   "basement"};
    // The places and sizes are in cells.
    constexpr PlacedRug RUGS[] = {{.x = 0, .y = 0, .w = 2, .h = 2, .variant = 0.1},
                                  {.x = 0, .y = 2, .w = 2, .h = 2, .variant = 0.9},
                                  {.x = 0, .y = 4, .w = 3, .h = 1, .variant = 0.1},
                                  {.x = 2, .y = 0, .w = 1, .h = 2, .variant = 0.5}};
    for (int i = 0; i < 10; i++) {
        Room room;
        room.id = ROOMS[i];
        paint_at(c, {5 + 154.0 * i, 850}, [&] {
            for (const PlacedRug& rug : RUGS) paint_rug(c, room, rug);
        });
    }
}

static const Sheet PROPS{"house-props", 14 * 110, 16 * 76, [](Ctx& c) {
    paint_all_props(c);
    paint_all_decor(c);
    paint_all_rugs(c);
}, "#E7C4A8"};

}  // namespace tuft::house
