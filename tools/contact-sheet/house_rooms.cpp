// Pictures of the rooms in the house, for comparing them before and after a change: the ground floors of twelve houses,
// and each type of room from three houses.
#include "house.h"
#include "sheet.h"

namespace tuft::house {

static const Sheet HOUSES{"houses", 6 * 330, 2 * 540, [](Ctx& c) {
    constexpr int GROUND_FLOOR = 0;
    constexpr uint32_t SEED_STEP = 7919;  // any other number would do as well
    for (uint32_t i = 0; i < 12; i++) {
        const HouseMap map(i * SEED_STEP);
        const double w = map.plan.width * CELL_SIZE, h = map.plan.height * CELL_SIZE;
        const auto kept = c.scoped_save();
        c.translate(10 + 330 * (i % 6), 20 + 540 * (i / 6));
        c.scale(std::min(310.0 / w, 510.0 / h));
        paint_level(c, map, GROUND_FLOOR);
    }
}, "#CFE3B8"};

// Paints a room in the middle of the rectangle `view` of the sheet. A room that is too large for the rectangle is
// scaled down. The picture includes the room's wall and tall furniture, which reach beyond the room's upper edge.
static void paint_room(Ctx& c, const HouseMap& map, const Room& room, const Rect& view) {
    constexpr double SIDE_MARGIN = 14, TOP_MARGIN = 44, BOTTOM_MARGIN = 14;
    const Rect box{room.x * CELL_SIZE - SIDE_MARGIN, room.y * CELL_SIZE - TOP_MARGIN,
                   room.w * CELL_SIZE + 2 * SIDE_MARGIN, room.h * CELL_SIZE + TOP_MARGIN + BOTTOM_MARGIN};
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
        int rooms_found = 0;
        for (uint32_t seed = 0; rooms_found < 3; seed++) {
            const HouseMap map(seed);
            const Room* room = map.plan.room(TYPES[column]);
            if (!room) continue;  // not every house has this type
            paint_room(c, map, *room, {440.0 * column, 540.0 * rooms_found, 440, 540});
            rooms_found++;
        }
    }
}, "#CFE3B8"};

}  // namespace tuft::house
