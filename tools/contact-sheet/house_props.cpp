// What makes the house look lived in, each kind in four colours: what stands along the walls, north and east; what hangs there; what is
// set on furniture; rugs.
#include "house/art/decor.h"
#include "house/art/props.h"
#include "house/art/rugs.h"
#include "sheet.h"

namespace tuft::house {

static const Sheet PROPS{"house-props", 14 * 110, 16 * 76, [](Ctx& c) {
    for (int kind = 0; kind < int(Prop::count); kind++)
        for (int i = 0; i < 4; i++) {
            const double x = kind % 14 * 110.0, y = kind / 14 * 304.0 + 76 * i;
            const bool wide = is_wide(Prop(kind)), tall = is_tall(Prop(kind));
            for (const Side wall : {Side::N, Side::E})
                if (wall == Side::N ? !tall : !wide)
                    paint_prop(c, {Prop(kind), {}, wall, false, 0.125 + 0.25 * i, {x + (wall == Side::N ? 28 : 78), y + 64}});
        }
    const auto at = [&](double x, double y, auto&& paint) {
        const auto kept = c.scoped_save();
        c.translate(x, y);
        paint();
    };
    for (int kind = 0; kind < int(WallDecorKind::count); kind++)
        for (int i = 0; i < 4; i++) at(30 + 60.0 * kind, 650 + 50.0 * i, [&] { paint_single_wall_decor(c, WallDecorKind(kind), 0.125 + 0.25 * i); });
    for (int kind = 0; kind < int(TopDecorKind::count); kind++)
        for (int i = 0; i < 4; i++) at(1000 + 58.0 * kind, 660 + 50.0 * i, [&] { paint_single_top_decor(c, TopDecorKind(kind), 0.125 + 0.25 * i); });
    constexpr std::string_view ROOMS[] = {"hall", "lounge", "kitchen", "bedroom", "bathroom", "study", "laundry", "sunroom", "spare", "basement"};
    for (int i = 0; i < 10; i++) {
        Room room;
        room.id = ROOMS[i];
        constexpr PlacedRug RUGS[] = {{0, 0, 2, 2, 0.1}, {0, 2, 2, 2, 0.9}, {0, 4, 3, 1, 0.1}, {2, 0, 1, 2, 0.5}};
        at(5 + 154.0 * i, 850, [&] { for (const PlacedRug& rug : RUGS) paint_rug(c, room, rug); });
    }
}, "#E7C4A8"};

}  // namespace tuft::house
