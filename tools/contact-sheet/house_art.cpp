// Houses as they grow from twelve seeds.
#include "canvas/ctx.h"
#include "house/art/plan_art.h"
#include "sheet.h"

namespace tuft::house {

// Draws level 0 of twelve houses in two rows of six, first the rooms and then the furniture of the
// object layer on top, without stairs.
static const Sheet HOUSES{"houses", 6 * 330, 2 * 540, [](Ctx& c) {
    for (uint32_t seed = 0; seed < 12; seed++) {
        const HouseMap map(seed * 7919);
        const auto kept = c.scope();
        c.translate(10 + 330 * (seed % 6), 20 + 540 * (seed / 6));
        // The smaller ratio makes the whole plan fit into 310 by 510 undistorted.
        c.scale(std::min(310.0 / (map.plan.width * HOUSE_CELL), 510.0 / (map.plan.height * HOUSE_CELL)));
        paint_rooms(c, map, 0);
        for (const Room& room : map.plan.rooms)
            for (const Piece& piece : room.furniture)
                if (room.level == 0 && piece.layer == Piece::Layer::object && piece.kind != "stairs") paint_piece(c, piece);
    }
}, "#CFE3B8"};

}  // namespace tuft::house
