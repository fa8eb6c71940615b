// Pictures of the house's furniture, for comparing it before and after a change. The sheet shows up to three examples
// of each kind of furniture in each size.
#include <map>

#include "house.h"
#include "sheet.h"

namespace tuft::house {

namespace {

constexpr int COLUMNS = 12;
constexpr double CELL_W = 160, CELL_H = 200;  // space for one example

struct Example {
    Piece piece;
    Room room;
    uint32_t seed;
};

// Searches 60 houses for up to three examples of each kind of furniture in each size. The keys of the result are kind
// and size, such as "sofa 3x1". Every other example is from a room with a mirrored layout.
std::map<std::string, std::vector<Example>> find_examples() {
    std::map<std::string, std::vector<Example>> examples;
    const auto add = [&](const Piece& piece, const Room& room, uint32_t seed) {
        const std::string size = std::to_string(piece.w) + "x" + std::to_string(piece.h);
        std::vector<Example>& found = examples[std::string(piece.kind) + " " + size];
        constexpr size_t MAX_EXAMPLES = 3;
        if (found.size() == MAX_EXAMPLES) return;
        if (!found.empty()) {
            const Example& previous = found.back();
            const bool is_in_same_house = previous.seed == seed;
            const bool is_mirrored_alike = previous.room.is_mirrored == room.is_mirrored;
            if (is_in_same_house || is_mirrored_alike) return;
        }
        found.push_back({piece, room, seed});
    };
    for (uint32_t seed = 0; seed < 60; seed++) {
        const HousePlan plan = make_plan(seed);
        for (const Room& room : plan.rooms)
            for (const Piece& piece : room.furniture) add(piece, room, seed);
    }
    return examples;
}

// Paints a piece of furniture as it stands in its house. `foot` is the place on the sheet for the middle of its front
// edge.
void paint_example(Ctx& c, const Example& example, Vec2 foot) {
    const Piece& piece = example.piece;
    const Vec2 foot_in_house = Vec2{piece.x + 0.5 * piece.w, double(piece.y + piece.h)} * CELL_SIZE;
    const auto kept = c.scoped_save();
    c.translate(foot.x - foot_in_house.x, foot.y - foot_in_house.y);
    paint_piece(c, piece, {.room = &example.room, .seed = example.seed});
}

void paint_furniture(Ctx& c) {
    static const auto all_examples = find_examples();
    int examples_painted = 0;
    for (const auto& [name, examples] : all_examples)
        for (const Example& example : examples) {
            const int column = examples_painted % COLUMNS, row = examples_painted / COLUMNS;
            examples_painted++;
            const double middle_x = (column + 0.5) * CELL_W, bottom = (row + 1) * CELL_H;
            caption(c, name, middle_x, bottom - 5, 10, Align::center);
            paint_example(c, example, {middle_x, bottom - 20});
        }
}

const Sheet FURNITURE{"house-furniture", COLUMNS * CELL_W, 17 * CELL_H, paint_furniture};

}  // namespace

}  // namespace tuft::house
