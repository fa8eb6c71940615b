// Builds the hall from the characters of a level.
#include <algorithm>
#include <cmath>

#include "base/deterministic_math.h"
#include "games/deradodo_vadavod/hall.h"

namespace tuft::deradodo_vadavod {

Vec2 FloatingBiscuit::position(double t) const { return {at.x, at.y + 3 * deterministic::sin(3 * t + bob_phase)}; }

// Returns how high above the floor a biscuit floats, or 0 if the character means no biscuit.
static double biscuit_height(char symbol) {
    switch (symbol) {
        case 'o': return 22;
        case '^': return 70;
        case '*': return 132;
        default: return 0;
    }
}

// Adds the thing or the rug that the character `symbol` puts on the floor of a cell. `floor` is the y of that floor.
// `continues` says whether the previous cell has the same character. If so, the coats or the rug of that cell become
// wider, instead of new ones being added.
static void add_to_floor(Hall& hall, char symbol, int cell, double floor, bool continues) {
    const double left = CELL_WIDTH * cell, right = left + CELL_WIDTH, x = left + CELL_WIDTH / 2;
    const auto add = [&](Thing::Kind kind, double x0, double x1, double height, int variant) {
        hall.things.push_back(
            {.kind = kind, .x0 = x0, .x1 = x1, .top = floor - height, .floor = floor, .x = x, .variant = variant});
    };
    switch (symbol) {
        case 's': return add(Thing::shoe, x - 15, x + 15, 17, cell);
        case 't': return add(Thing::toy, x - 11, x + 11, 21, cell % 3);
        case 'b': return add(Thing::basket, x - 28, x + 28, 58, cell);
        case 'c': return add(Thing::board, left + 1, right - 1, 0, cell);
        case 'h':
            if (continues) hall.things.back().x1 = right;
            else add(Thing::coats, left, right, COAT_RAIL_HEIGHT, cell);
            return;
        case 'r':
            if (continues) hall.rugs.back().x1 = right;
            else hall.rugs.push_back({left, right, floor});
            return;
        case 'd': hall.below_human_bed = {x, floor}; return;
        default: return;
    }
}

Hall::Hall(const Level& level) {
    int height = 0;  // in steps
    for (size_t i = 0; i < level.floor.size(); i++) {
        const char symbol = level.floor[i];
        if (symbol == '/') height++;
        if (symbol == '\\') height = std::max(0, height - 1);
        steps_up.push_back(height);

        const int cell = int(i);
        const double floor = GROUND_Y - STAIR_HEIGHT * height;
        const bool continues = i > 0 && level.floor[i - 1] == symbol;
        add_to_floor(*this, symbol, cell, floor, continues);

        const double above_floor = i < level.biscuits.size() ? biscuit_height(level.biscuits[i]) : 0;
        const double x = CELL_WIDTH * cell + CELL_WIDTH / 2;
        if (above_floor > 0) biscuits.push_back({.at = {x, floor - above_floor}, .bob_phase = 0.7 * cell});
    }
    fip_bed_x = CELL_WIDTH * double(steps_up.size()) + 70;
}

double Hall::floor_at(double x) const {
    const double cell = std::floor(x / CELL_WIDTH);
    const bool is_in_hall = cell >= 0 && cell < double(steps_up.size());
    return is_in_hall ? GROUND_Y - STAIR_HEIGHT * steps_up[size_t(cell)] : GROUND_Y;
}

bool Hall::has_rug_at(double x) const {
    return std::any_of(rugs.begin(), rugs.end(), [=](const Rug& rug) { return x >= rug.x0 && x <= rug.x1; });
}

}  // namespace tuft::deradodo_vadavod
