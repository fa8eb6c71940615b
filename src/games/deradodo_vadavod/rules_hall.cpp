#include <algorithm>
#include <cmath>

#include "base/deterministic_math.h"
#include "games/deradodo_vadavod/hall.h"

namespace tuft::deradodo_vadavod {

Vec2 Treat::shown(double t) const { return {at.x, at.y + 3 * deterministic::sin(3 * t + beat)}; }

Hall::Hall(const Level& level) {
    int high = 0;
    for (size_t i = 0; i < level.floor.size(); i++) {
        const char what = level.floor[i];
        high = std::max(0, high + (what == '/') - (what == '\\'));
        steps.push_back(high);
        const double left = CELL * double(i), right = left + CELL, x = left + CELL / 2, y = GROUND_Y - STEP * high;
        const int cell = int(i);
        const bool goes_on = i > 0 && level.floor[i - 1] == what;  // coats and rugs of neighbouring cells are one
        switch (what) {
            case 's': things.push_back({Thing::shoe, x - 15, x + 15, y - 17, y, x, cell}); break;
            case 't': things.push_back({Thing::toy, x - 11, x + 11, y - 21, y, x, cell % 3}); break;
            case 'b': things.push_back({Thing::basket, x - 28, x + 28, y - 58, y, x, cell}); break;
            case 'c': things.push_back({Thing::board, left + 1, right - 1, y, y, x, cell}); break;
            case 'h':
                if (goes_on) things.back().x1 = right;
                else things.push_back({Thing::coats, left, right, y - RAIL, y, x, cell});
                break;
            case 'r':
                if (goes_on) rugs.back().x1 = right;
                else rugs.push_back({left, right, y});
                break;
            case 'd': below_bed = {x, y}; break;
            default: break;
        }
        const char biscuit = i < level.biscuits.size() ? level.biscuits[i] : '.';
        const double above = biscuit == 'o' ? 22 : biscuit == '^' ? 70 : biscuit == '*' ? 132 : 0;
        if (above > 0) treats.push_back({{x, y - above}, 0.7 * cell});
    }
    bed = CELL * double(steps.size()) + 70;
}

double Hall::floor_at(double x) const {
    const double cell = std::floor(x / CELL);
    return cell >= 0 && cell < double(steps.size()) ? GROUND_Y - STEP * steps[size_t(cell)] : GROUND_Y;
}

bool Hall::soft_at(double x) const {
    return std::any_of(rugs.begin(), rugs.end(), [=](const Rug& rug) { return x >= rug.x0 && x <= rug.x1; });
}

}  // namespace tuft::deradodo_vadavod
