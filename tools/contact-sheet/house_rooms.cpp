// Houses as they grow from twelve seeds, and each type of room in three of them.
#include "house.h"
#include "sheet.h"

namespace tuft::house {

static const Sheet HOUSES{"houses", 6 * 330, 2 * 540, [](Ctx& c) {
    for (uint32_t seed = 0; seed < 12; seed++) {
        const HouseMap map(seed * 7919);
        const auto kept = c.scoped_save();
        c.translate(10 + 330 * (seed % 6), 20 + 540 * (seed / 6));
        c.scale(std::min(310.0 / (map.plan.width * CELL_SIZE), 510.0 / (map.plan.height * CELL_SIZE)));
        paint_level(c, map, 0);
    }
}, "#CFE3B8"};

static const Sheet ROOMS{"house-rooms", 11 * 440, 3 * 540, [](Ctx& c) {
    constexpr std::string_view TYPES[] = {"hall", "lounge", "kitchen", "bedroom", "sunroom", "study", "laundry", "bathroom", "spare", "basement", "garden"};
    for (int column = 0; column < 11; column++) {
        int row = 0;
        for (uint32_t seed = 0; row < 3; seed++) {  // not every house has each of them
            const HouseMap map(seed);
            const Room* room = map.plan.room(TYPES[column]);
            if (!room) continue;
            const Rect view{440.0 * column, 540.0 * row++, 440, 540}, box{room->x * 48.0 - 14, room->y * 48.0 - 44, room->w * 48.0 + 28, room->h * 48.0 + 58};
            const auto kept = c.scoped_save();
            const double k = std::min({1.0, view.w / box.w, view.h / box.h});
            c.translate(view.centre().x, view.centre().y);
            c.scale(k);
            c.translate(-box.centre().x, -box.centre().y);
            c.scissor(box);
            paint_level(c, map, room->level);
        }
    }
}, "#CFE3B8"};

}  // namespace tuft::house
