// The furniture of the house: every kind in each size that rooms have it in, as it stands in three houses.
#include <map>

#include "house.h"
#include "sheet.h"

namespace tuft::house {

static const Sheet FURNITURE{"house-furniture", 12 * 165, 11 * 190, [](Ctx& c) {
    struct Found {
        Piece piece;
        Room room;
        uint32_t seed;
    };
    std::map<std::string, std::vector<Found>> kinds;
    for (uint32_t seed = 0; seed < 60; seed++)
        for (const HousePlan plan = make_plan(seed); const Room& room : plan.rooms)
            for (const Piece& piece : room.furniture) {
                std::vector<Found>& found = kinds[std::string(piece.kind) + " " + std::to_string(piece.w) + "x" + std::to_string(piece.h)];
                if (found.size() < 3 && (found.empty() || found.back().seed != seed)) found.push_back({piece, room, seed});
            }
    int at = 0;
    for (const auto& [name, found] : kinds)
        for (const Found& one : found) {
            const double x = at % 12 * 165.0, y = at / 12 * 190.0;
            at++;
            caption(c, name, x + 82, y + 184, 10, Align::center);
            const auto kept = c.scope();
            c.translate(x + 82 - (one.piece.x + 0.5 * one.piece.w) * HOUSE_CELL, y + 168 - (one.piece.y + one.piece.h) * HOUSE_CELL);
            paint_piece(c, one.piece, {.room = &one.room, .seed = one.seed});
        }
}};

}  // namespace tuft::house
