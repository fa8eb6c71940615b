// Sheet "house-furniture": each kind and size of furniture, from up to three different houses.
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

// Looks for up to three examples of each kind and size in 60 houses. The keys are like "sofa 3x1". Examples that follow
// each other are from different houses, and only one of the two rooms is mirrored.
std::map<std::string, std::vector<Example>> find_examples() {
    std::map<std::string, std::vector<Example>> examples;
    const auto add = [&](const Piece& piece, const Room& room, uint32_t seed) {
        const std::string size = std::to_string(piece.w) + "x" + std::to_string(piece.h);
        std::vector<Example>& found = examples[std::string(piece.kind) + " " + size];
        if (found.size() == 3) return;
        const bool is_different =
            found.empty() || (found.back().seed != seed && found.back().room.is_mirrored != room.is_mirrored);
        if (is_different) found.push_back({piece, room, seed});
    };
    for (uint32_t seed = 0; seed < 60; seed++)
        for (const HousePlan plan = make_plan(seed); const Room& room : plan.rooms)
            for (const Piece& piece : room.furniture) add(piece, room, seed);
    return examples;
}

void paint_example(Ctx& c, const Example& example, Vec2 foot) {
    const Piece& piece = example.piece;
    const Vec2 foot_in_house = Vec2{piece.x + 0.5 * piece.w, double(piece.y + piece.h)} * CELL_SIZE;
    const auto kept = c.scoped_save();
    c.translate(foot.x - foot_in_house.x, foot.y - foot_in_house.y);
    paint_piece(c, piece, {.room = &example.room, .seed = example.seed});
}

void paint_furniture(Ctx& c) {
    static const auto all_examples = find_examples();
    int count = 0;
    for (const auto& [name, examples] : all_examples)
        for (const Example& example : examples) {
            const double middle = count % COLUMNS * CELL_W + CELL_W / 2, bottom = count / COLUMNS * CELL_H + CELL_H;
            count++;
            caption(c, name, middle, bottom - 5, 10, Align::center);
            paint_example(c, example, {middle, bottom - 20});
        }
}

const Sheet FURNITURE{"house-furniture", COLUMNS * CELL_W, 17 * CELL_H, paint_furniture};

}  // namespace

}  // namespace tuft::house
