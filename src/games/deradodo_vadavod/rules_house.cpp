// Chooses the decoration of the house with fixed_random(), so that a level always looks the same.
#include <algorithm>
#include <cmath>

#include "games/deradodo_vadavod/hall.h"

namespace tuft::deradodo_vadavod {

double fixed_random(double place, int seed) {
    uint32_t x = (uint32_t(int64_t(place)) + 374761393u * uint32_t(seed) + 668265263u) * 2246822519u;
    x ^= uint32_t(int64_t(place * 3266489917.0));
    x = (x ^ (x >> 15)) * 2654435761u;
    x ^= x >> 13;
    return (x % 10000) / 10000.0;
}

// Returns 0, 1 or 2.
static int fixed_variant(int place, int seed) { return int(3 * fixed_random(place, seed)); }

// Returns whether the wall to the right of `x` is free of stairs and coats, so that decoration can be seen there.
static bool is_wall_free(const Hall& hall, double x) {
    const double first_cell = std::floor((x - 30) / CELL_WIDTH), last_cell = std::floor((x + 110) / CELL_WIDTH);
    for (double cell = first_cell; cell <= last_cell; cell++) {
        const double middle = CELL_WIDTH * (cell + 0.5);
        // The cell of the last step down is already at ground level, but still belongs to the stairs.
        if (hall.floor_at(middle) < GROUND_Y || hall.floor_at(middle - CELL_WIDTH) < GROUND_Y) return false;
        for (const Thing& thing : hall.things)
            if (thing.kind == Thing::coats && thing.overlaps(middle - 1, middle + 1)) return false;
    }
    return true;
}

// Adds a group of decoration at `x`. `i` is the number of the group, which decides what it contains. Returns the width
// of the group.
static double add_decor(std::vector<Decor>& decor, double x, int i) {
    if (i % 3 == 0) {
        decor.push_back({.kind = Decor::window, .x = x, .has_radiator = fixed_random(i, 3) < 0.6});
        if (fixed_random(i, 7) < 0.6) decor.push_back({.kind = Decor::pendant, .x = x + 150});
        return 150;
    }
    const double choice = fixed_random(i, 1);
    if (choice < 0.18) {
        decor.push_back({.kind = Decor::door, .x = x, .variant = fixed_variant(i, 8)});
        return 110;
    }
    if (choice < 0.35) {
        decor.push_back({.kind = Decor::picture, .x = x, .variant = fixed_variant(i, 4)});
        decor.push_back({.kind = Decor::nightlight, .x = x + 40});
        return 120;
    }
    if (choice < 0.65) {
        decor.push_back({.kind = Decor::lamp, .x = x});
        return 130;
    }
    decor.push_back({.kind = Decor::picture, .x = x, .variant = fixed_variant(i, 5), .is_small = true});
    decor.push_back({.kind = Decor::plant, .x = x + 70});
    return 120;
}

// Adds rooms from the bedroom's wall at `edge` to at least `end`, to the left or to the right. Neighbouring rooms are
// of different kinds. `first_seed` makes the two sides differ.
static void add_rooms(std::vector<Room>& rooms, double edge, double end, int first_seed) {
    constexpr int KINDS = Room::bedroom;  // all kinds before the bedroom
    const int direction = end < edge ? -1 : 1;
    int previous_kind = Room::bedroom;
    for (int i = first_seed; (end - edge) * direction > 0; i++) {
        int kind = int(KINDS * fixed_random(i, 51));
        if (kind == previous_kind) kind = (kind + 1) % KINDS;
        previous_kind = kind;
        const double next_edge = edge + direction * (340 + 160 * fixed_random(i, 50));
        rooms.push_back({Room::Kind(kind), std::min(edge, next_edge), std::max(edge, next_edge)});
        edge = next_edge;
    }
}

House::House(const Hall& hall) {
    double x = 200;
    for (int i = 0; x < hall.fip_bed_x - 160; i++) {
        x += is_wall_free(hall, x) ? add_decor(decor, x, i) : 60;
        x += 60 + 70 * fixed_random(i, 6);
    }

    const double bedroom_x = hall.below_human_bed ? hall.below_human_bed->x : 0.55 * hall.fip_bed_x;
    human_x = bedroom_x - 96;
    rooms.push_back({Room::bedroom, bedroom_x - 230, bedroom_x + 230});
    add_rooms(rooms, bedroom_x - 230, -500, 0);
    add_rooms(rooms, bedroom_x + 230, hall.fip_bed_x + 600, 20);
    std::sort(rooms.begin(), rooms.end(), [](const Room& a, const Room& b) { return a.x0 < b.x0; });
    for (size_t i = 0; i < rooms.size(); i++) rooms[i].index = int(i);
}

}  // namespace tuft::deradodo_vadavod
