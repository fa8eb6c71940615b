// Dens to try things in: the one that everybody begins with, and a full one.
#pragma once
#include "rules/den/catalogue.h"
#include "rules/den/placement.h"
#include "rules/den/repair.h"
#include "rules/den/rooms.h"
#include "rules/save.h"

namespace tuft {

// Both rooms, with so many things of every kind: every other one that there is, then the rest, wherever it finds room.
inline void furnish(Save& save, int things = 40) {
    add_room(save.den, save.inventory, "playroom");
    int standing = 0;
    for (const DenRoom& room : save.den.rooms) standing += int(room.items.size());
    size_t at = 0;
    for (const size_t first : {0, 1})
        for (size_t i = first; i < ALL_THINGS.size() && standing < things; i += 2) {
            const ThingId id = ALL_THINGS[i];
            if (placed_count(save.den, id)) continue;
            for (size_t tried = 0; tried < save.den.rooms.size(); tried++) {
                DenRoom& room = save.den.rooms[at++ % save.den.rooms.size()];
                const auto spot = find_spot(room, id, double(i % 7), double(i % 5) + 1);
                if (!spot) continue;
                room.items.push_back(*spot);
                save.inventory.owned[id.text()].earned++;
                standing++;
                break;
            }
        }
}

}  // namespace tuft
