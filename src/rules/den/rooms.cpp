#include "rules/den/rooms.h"

#include "rules/den/catalogue.h"
#include "rules/den/placement.h"
#include "rules/den/unlocks.h"

namespace tuft {
namespace {

// The row of the passage between two rooms: the first that is free at the last room's right edge.
int passage_row(const DenRoom& last, int depth) {
    std::vector<int> rows;
    for (int y : {5, 4, 6, 3, 2, 7, 1})
        if (y < last.h && y < depth) rows.push_back(y);
    auto free = [&](int y) {
        const Cell edge{last.w - 1, y};
        return !is_door(last, edge.x, edge.y) && std::ranges::none_of(last.items, [&](const DenItem& i) { return covers(i, edge); });
    };
    const auto found = std::ranges::find_if(rows, free);
    return found != rows.end() ? *found : rows.front();
}

}  // namespace

std::span<const DenRoomDef> den_rooms() {
    static const std::vector<DenRoomDef> ROOMS = {
        {"snug", "Snug", 8, 8, 0, 0, {}, {}, {}},
        {"playroom", "Play room", 8, 8, 1, 1, {Unlock::By::stars, 6, {}, "explorer"}, {"window"}, {{"window", 3, 0, 0}}},
    };
    return ROOMS;
}

const DenRoomDef* find_den_room(std::string_view id) {
    const auto rooms = den_rooms();
    const auto found = std::ranges::find(rooms, id, &DenRoomDef::id);
    return found == rooms.end() ? nullptr : &*found;
}

std::vector<std::string_view> rooms_to_add(const Save& save) {
    std::vector<std::string_view> due;
    for (const DenRoomDef& def : den_rooms())
        if (std::ranges::find(save.den.rooms, def.id, &DenRoom::id) == save.den.rooms.end() && is_unlocked(def.unlock, save)) due.push_back(def.id);
    return due;
}

DenRoom* add_room(Den& den, Inventory& inventory, std::string_view id) {
    const DenRoomDef* def = find_den_room(id);
    if (!def || den.rooms.size() >= Den::MAX_ROOMS || std::ranges::find(den.rooms, id, &DenRoom::id) != den.rooms.end()) return nullptr;
    DenRoom& last = den.rooms.back();
    const int row = passage_row(last, def->h);
    const Cell edge{last.w - 1, row};
    std::erase_if(last.items, [&](const DenItem& i) { return covers(i, edge); });
    last.doors.push_back({edge.x, row, std::string(id), "E"});

    DenRoom room;
    room.id = id;
    room.w = def->w;
    room.h = def->h;
    room.floor = def->floor;
    room.wall = def->wall;
    room.doors.push_back({0, row, last.id, "W"});
    for (ThingId gift : def->gift) inventory.owned[gift.text()].given++;
    for (const DenItem& item : def->start)
        if (check_placement(room, item) == PlacementVerdict::ok) room.items.push_back(item);
    return &den.rooms.emplace_back(std::move(room));
}

}  // namespace tuft
