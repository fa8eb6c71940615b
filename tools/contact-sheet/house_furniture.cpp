// The furniture of the house: every kind in each size that rooms have it in, as it stands in three houses.
#include <map>

#include "house.h"
#include "sheet.h"

namespace tuft::house {

namespace {

constexpr int COLUMNS = 12;
constexpr double CELL_W = 160, CELL_H = 200;

struct Found {
    Piece piece;
    Room room;
    uint32_t seed;
};

// Three of each, from different houses; where they can, from both halves of their rooms.
const std::map<std::string, std::vector<Found>>& all_kinds() {
    static const auto all = [] {
        std::map<std::string, std::vector<Found>> kinds;
        for (uint32_t seed = 0; seed < 60; seed++)
            for (const HousePlan plan = make_plan(seed); const Room& room : plan.rooms)
                for (const Piece& piece : room.furniture) {
                    std::vector<Found>& found = kinds[std::string(piece.kind) + " " + std::to_string(piece.w) + "x" + std::to_string(piece.h)];
                    if (found.size() < 3 && (found.empty() || (found.back().seed != seed && found.back().room.is_mirrored != room.is_mirrored))) found.push_back({piece, room, seed});
                }
        return kinds;
    }();
    return all;
}

void furniture(Ctx& c) {
    int at = 0;
    for (const auto& [name, found] : all_kinds())
        for (const Found& one : found) {
            const double x = at % COLUMNS * CELL_W, y = at / COLUMNS * CELL_H;
            at++;
            caption(c, name, x + CELL_W / 2, y + CELL_H - 5, 10, Align::center);
            const auto kept = c.scoped_save();
            c.translate(x + CELL_W / 2 - (one.piece.x + 0.5 * one.piece.w) * CELL_SIZE, y + CELL_H - 20 - (one.piece.y + one.piece.h) * CELL_SIZE);
            paint_piece(c, one.piece, {.room = &one.room, .seed = one.seed});
        }
}

const Sheet FURNITURE{"house-furniture", COLUMNS * CELL_W, 17 * CELL_H, furniture};

}  // namespace

}  // namespace tuft::house
