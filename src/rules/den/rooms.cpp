/*
 * Holds the table of rooms and attaches a new one to the right end of the den. rooms_to_add()
 * compares the table with the den and the unlock rules; add_room() then takes one id, picks a row
 * for the passage, puts a door at both ends of it and furnishes the room. The den needs at least
 * one room before add_room() runs, because the passage starts from the last one. add_room()
 * doesn't look at the unlock rule, so the caller has to choose an unlocked room.
 */
#include "rules/den/rooms.h"

#include "rules/den/catalogue.h"
#include "rules/den/placement.h"
#include "rules/den/unlocks.h"

namespace tuft {
namespace {

constexpr int PASSAGE_ROWS[] = {5, 4, 6, 3, 2, 7, 1};  // rows for a passage between two rooms, the best one first

// Chooses the row for a passage from the last room to a new one with `new_room_height` rows: the best row without a
// door or a thing in the way. If there is none, returns the best row all the same.
int choose_passage_row(const DenRoom& last_room, int new_room_height) {
    // Keeps the order of preference. For rooms with 8 and 5 rows the list is 4, 3, 2, 1. Both
    // rooms need at least 2 rows, or the list is empty and front() below has nothing to return.
    std::vector<int> rows;
    for (int row : PASSAGE_ROWS)
        if (row < last_room.h && row < new_room_height) rows.push_back(row);

    const auto is_free = [&](int row) {
        const Cell edge{last_room.w - 1, row};
        const auto is_in_way = [&](const DenItem& item) { return covers(item, edge); };
        return !is_door(last_room, edge.x, edge.y) && std::ranges::none_of(last_room.items, is_in_way);
    };
    const auto found = std::ranges::find_if(rows, is_free);
    return found != rows.end() ? *found : rows.front();
}

bool has_room(const Den& den, std::string_view id) {
    return std::ranges::find(den.rooms, id, &DenRoom::id) != den.rooms.end();
}

}  // namespace

std::span<const DenRoomDef> den_rooms() {
    // Lives until the program ends, so spans of the table and pointers from find_den_room() stay
    // valid.
    static const std::vector<DenRoomDef> ROOMS = {
        {.id = "snug", .name = "Snug", .w = 8, .h = 8, .wall = 0, .floor = 0, .unlock = {}, .gift = {}, .start = {}},
        {.id = "playroom", .name = "Play room", .w = 8, .h = 8, .wall = 1, .floor = 1,
         .unlock = {.by = Unlock::By::stars, .needed = 6, .achievement = "explorer"},
         .gift = {"window"}, .start = {{"window", 3, 0, 0}}},
    };
    return ROOMS;
}

const DenRoomDef* find_den_room(std::string_view id) {
    const auto rooms = den_rooms();
    const auto found = std::ranges::find(rooms, id, &DenRoomDef::id);
    return found == rooms.end() ? nullptr : &*found;
}

std::vector<std::string_view> rooms_to_add(const Save& save) {
    std::vector<std::string_view> ids;
    for (const DenRoomDef& def : den_rooms())
        if (!has_room(save.den, def.id) && is_unlocked(def.unlock, save)) ids.push_back(def.id);
    return ids;
}

DenRoom* add_room(Den& den, Inventory& inventory, std::string_view id) {
    const DenRoomDef* def = find_den_room(id);
    if (!def || has_room(den, id) || den.rooms.size() >= Den::MAX_ROOMS) return nullptr;

    DenRoom& last_room = den.rooms.back();
    const int row = choose_passage_row(last_room, def->h);
    const Cell exit{last_room.w - 1, row};
    // Finds something only if no row was free. The copy stays in the inventory, so spare_count()
    // counts it again.
    std::erase_if(last_room.items, [&](const DenItem& item) { return covers(item, exit); });
    last_room.doors.push_back({.x = exit.x, .y = exit.y, .to = std::string(id), .side = "E"});

    DenRoom room;
    room.id = id;
    room.w = def->w;
    room.h = def->h;
    room.floor = def->floor;
    room.wall = def->wall;
    room.doors.push_back({.x = 0, .y = row, .to = last_room.id, .side = "W"});
    for (ThingId gift : def->gift) inventory.owned[gift.text()].given++;
    // Checks each thing against the room as filled so far, which is why the door goes in first. A
    // refused thing is left out, but its gift stays owned.
    for (const DenItem& item : def->start)
        if (check_placement(room, item) == PlacementVerdict::ok) room.items.push_back(item);
    return &den.rooms.emplace_back(std::move(room));
}

}  // namespace tuft
