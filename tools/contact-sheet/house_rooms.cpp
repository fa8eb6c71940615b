// Sheets "houses", with the ground floors of twelve houses, and "house-rooms", with each type of room from three
// houses.
#include "house.h"
#include "sheet.h"

namespace tuft::house {

static const Sheet HOUSES{"houses", 6 * 330, 2 * 540, [](Ctx& c) {
    for (uint32_t i = 0; i < 12; i++) {
        const HouseMap map(i * 7919);
        const double w = map.plan.width * CELL_SIZE, h = map.plan.height * CELL_SIZE;
        const auto kept = c.scoped_save();
        c.translate(10 + 330 * (i % 6), 20 + 540 * (i / 6));
        c.scale(std::min(310.0 / w, 510.0 / h));
        paint_level(c, map, 0);
    }
}, "#CFE3B8"};

// Paints the room and what rises above it, as large as fits into `view`, but never enlarged.
static void paint_room(Ctx& c, const HouseMap& map, const Room& room, const Rect& view) {
    const double left = room.x * 48.0, top = room.y * 48.0;
    const Rect box{left - 14, top - 44, room.w * 48.0 + 28, room.h * 48.0 + 58};
    const double scale = std::min({1.0, view.w / box.w, view.h / box.h});
    const auto kept = c.scoped_save();
    c.translate(view.centre().x, view.centre().y);
    c.scale(scale);
    c.translate(-box.centre().x, -box.centre().y);
    c.scissor(box);
    paint_level(c, map, room.level);
}

static const Sheet ROOMS{"house-rooms", 11 * 440, 3 * 540, [](Ctx& c) {
    constexpr std::string_view TYPES[] = {"hall",    "lounge",   "kitchen", "bedroom",  "sunroom", "study",
                                          "laundry", "bathroom", "spare",   "basement", "garden"};
    for (int column = 0; column < 11; column++) {
        int row = 0;
        for (uint32_t seed = 0; row < 3; seed++) {
            const HouseMap map(seed);
            const Room* room = map.plan.room(TYPES[column]);
            if (!room) continue;  // not every house has this type
            paint_room(c, map, *room, {440.0 * column, 540.0 * row, 440, 540});
            row++;
        }
    }
}, "#CFE3B8"};

}  // namespace tuft::house
