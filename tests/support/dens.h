// Furnishes a den, for tests and benchmarks.
#pragma once
#include "rules/den/catalogue.h"
#include "rules/den/placement.h"
#include "rules/den/repair.h"
#include "rules/den/rooms.h"
#include "rules/save.h"

namespace tuft {

// Adds the second room, and then one thing of each kind, until the den holds `max_things` in all. Kinds that find no
// free place are left out. Takes every other kind of the catalogue first, so that a small number of things is a good
// mixture.
inline void furnish_den(Save& save, int max_things = 40) {
    add_room(save.den, save.inventory, "playroom");
    std::vector<DenRoom>& rooms = save.den.rooms;
    int thing_count = 0;
    for (const DenRoom& room : rooms) thing_count += int(room.items.size());

    size_t next_room = 0;  // Each thing is placed in another room than the previous one, if there is space.
    const auto place_somewhere = [&](ThingId id, double x, double y) {
        for (size_t attempt = 0; attempt < rooms.size(); attempt++) {
            DenRoom& room = rooms[next_room++ % rooms.size()];
            const auto place = find_spot(room, id, x, y);
            if (!place) continue;
            room.items.push_back(*place);
            return true;
        }
        return false;
    };
    for (const size_t first_kind : {0, 1})
        for (size_t i = first_kind; i < ALL_THINGS.size() && thing_count < max_things; i += 2) {
            const ThingId id = ALL_THINGS[i];
            if (placed_count(save.den, id) > 0) continue;
            const double near_x = double(i % 7), near_y = double(i % 5) + 1;  // spreads the things over the room
            if (!place_somewhere(id, near_x, near_y)) continue;
            save.inventory.owned[id.text()].earned++;
            thing_count++;
        }
}

}  // namespace tuft
