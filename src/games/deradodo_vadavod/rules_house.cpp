// How the house is furnished: by chance, but by the same chance every time.
#include <algorithm>
#include <cmath>

#include "games/deradodo_vadavod/hall.h"

namespace tuft::deradodo_vadavod {

double share_of(double place, int what) {
    uint32_t x = (uint32_t(int64_t(place)) + 374761393u * uint32_t(what) + 668265263u) * 2246822519u;
    x ^= uint32_t(int64_t(place * 3266489917.0));
    x = (x ^ (x >> 15)) * 2654435761u;
    x ^= x >> 13;
    return (x % 10000) / 10000.0;
}

static int third(int place, int what) { return int(3 * share_of(place, what)); }

// Where stairs or coats are, the wall stays free.
static bool free_wall(const Hall& hall, double x) {
    for (double cell = std::floor((x - 30) / CELL); cell <= std::floor((x + 110) / CELL); cell++) {
        const double middle = CELL * (cell + 0.5);
        // The last step down is level again, and still a stair.
        if (hall.floor_at(middle) < GROUND_Y || hall.floor_at(middle - CELL) < GROUND_Y) return false;
        for (const Thing& thing : hall.things)
            if (thing.kind == Thing::coats && thing.meets(middle - 1, middle + 1)) return false;
    }
    return true;
}

// Furnishes one place. Answers how much wall that takes.
static double furnish(std::vector<Decor>& decor, double x, int i) {
    const double kind = share_of(i, 1);
    if (i % 3 == 0) {
        decor.push_back({.kind = Decor::window, .x = x, .radiator = share_of(i, 3) < 0.6});
        if (share_of(i, 7) < 0.6) decor.push_back({.kind = Decor::pendant, .x = x + 150});
        return 150;
    }
    if (kind < 0.18) {
        decor.push_back({.kind = Decor::door, .x = x, .look = third(i, 8)});
        return 110;
    }
    if (kind < 0.35) {
        decor.push_back({.kind = Decor::picture, .x = x, .look = third(i, 4)});
        decor.push_back({.kind = Decor::nightlight, .x = x + 40});
        return 120;
    }
    if (kind < 0.65) {
        decor.push_back({.kind = Decor::lamp, .x = x});
        return 130;
    }
    decor.push_back({.kind = Decor::picture, .x = x, .look = third(i, 5), .small = true});
    decor.push_back({.kind = Decor::plant, .x = x + 70});
    return 120;
}

// Rooms to one side of the human's, as far as one may see. No two neighbours are alike.
static void add_rooms(std::vector<Room>& rooms, double edge, double end, int first) {
    const int way = end < edge ? -1 : 1;
    int before = Room::bedroom;
    for (int i = first; (end - edge) * way > 0; i++) {
        int kind = int(5 * share_of(i, 51));
        if (kind == before) kind = (kind + 1) % 5;
        before = kind;
        const double next = edge + way * (340 + 160 * share_of(i, 50));
        rooms.push_back({Room::Kind(kind), std::min(edge, next), std::max(edge, next)});
        edge = next;
    }
}

House::House(const Hall& hall) {
    double x = 200;
    for (int i = 0; x < hall.bed - 160; i++) {
        x += free_wall(hall, x) ? furnish(decor, x, i) : 60;
        x += 60 + 70 * share_of(i, 6);
    }

    const double middle = hall.below_bed ? hall.below_bed->x : 0.55 * hall.bed;
    human_x = middle - 96;
    rooms.push_back({Room::bedroom, middle - 230, middle + 230});
    add_rooms(rooms, middle - 230, -500, 0);
    add_rooms(rooms, middle + 230, hall.bed + 600, 20);
    std::sort(rooms.begin(), rooms.end(), [](const Room& a, const Room& b) { return a.x0 < b.x0; });
    for (size_t i = 0; i < rooms.size(); i++) rooms[i].number = int(i);
}

}  // namespace tuft::deradodo_vadavod
