// Sheet "house-props": all small things that make the house look lived in, each in four variants. From top to bottom:
// props at the north and the east wall, decor on walls and on furniture, and the rugs of each room.
#include "house/art/decor.h"
#include "house/art/props.h"
#include "house/art/rugs.h"
#include "sheet.h"

namespace tuft::house {

static double variant_value(int variant) { return 0.125 + 0.25 * variant; }

static void paint_at(Ctx& c, Vec2 at, const std::function<void()>& paint) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    paint();
}

static void paint_all_props(Ctx& c) {
    for (int i = 0; i < int(Prop::count); i++)
        for (int variant = 0; variant < 4; variant++) {
            const Prop kind = Prop(i);
            const double x = i % 14 * 110.0, y = i / 14 * 304.0 + 76 * variant;
            const PlacedProp at_north_wall{
                .kind = kind, .cell = {}, .wall = Side::N, .variant = variant_value(variant), .foot = {x + 28, y + 64}};
            const PlacedProp at_east_wall{
                .kind = kind, .cell = {}, .wall = Side::E, .variant = variant_value(variant), .foot = {x + 78, y + 64}};
            if (!is_tall(kind)) paint_prop(c, at_north_wall);
            if (!is_wide(kind)) paint_prop(c, at_east_wall);
        }
}

static void paint_all_decor(Ctx& c) {
    for (int kind = 0; kind < int(WallDecorKind::count); kind++)
        for (int i = 0; i < 4; i++)
            paint_at(c, {30 + 60.0 * kind, 650 + 50.0 * i},
                     [&] { paint_single_wall_decor(c, WallDecorKind(kind), variant_value(i)); });
    for (int kind = 0; kind < int(TopDecorKind::count); kind++)
        for (int i = 0; i < 4; i++)
            paint_at(c, {1000 + 58.0 * kind, 660 + 50.0 * i},
                     [&] { paint_single_top_decor(c, TopDecorKind(kind), variant_value(i)); });
}

static void paint_all_rugs(Ctx& c) {
    constexpr std::string_view ROOMS[] = {"hall",  "lounge",  "kitchen", "bedroom", "bathroom",
                                          "study", "laundry", "sunroom", "spare",   "basement"};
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
