/*
 * Joins the rooms into one global grid and translates between it and the rooms' own cells.
 * den_layout() gives each room its first column and asks passage_row() for the opening in the wall
 * to its right. The other functions look these up by room index, so they need a layout that was
 * computed from the same den.
 */
#include "rules/den/layout.h"

namespace tuft {

int passage_row(const Den& den, int room) {
    // Also covers room −1 and the last room, so callers can ask about the outer sides of the den
    // without a check of their own.
    if (room < 0 || size_t(room) + 1 >= den.rooms.size()) return -1;
    const DenRoom &left = den.rooms[size_t(room)], &right = den.rooms[size_t(room) + 1];
    const auto leads_right = [&](const DenDoor& door) {
        return door.side == "E" && door.to == right.id && door.x == left.w - 1;
    };
    const auto exit = std::ranges::find_if(left.doors, leads_right);
    if (exit == left.doors.end()) return -1;
    // The door that the right room must have as a counterpart: in its first column, in the same
    // row, leading back.
    const DenDoor entrance{.x = 0, .y = exit->y, .to = left.id, .side = "W"};
    const bool has_entrance = std::ranges::find(right.doors, entrance) != right.doors.end();
    return has_entrance ? exit->y : -1;
}

DenLayout den_layout(const Den& den) {
    DenLayout layout;
    int column = 0;
    for (int r = 0; r < int(den.rooms.size()); r++) {
        const DenRoom& room = den.rooms[size_t(r)];
        layout.room_columns.push_back(column);
        layout.passage_rows.push_back(passage_row(den, r));
        layout.height = std::max(layout.height, room.h);
        column += room.w + 1;  // one more for the wall to the right of the room
    }
    // Rooms 6 and 5 cells wide begin at columns 0 and 7. `column` ends at 13, so the width is 12.
    // Without rooms it would be −1, hence the minimum of 1.
    layout.width = std::max(1, column - 1);  // there is no wall to the right of the last room
    return layout;
}

std::optional<RoomCell> room_cell_at(const DenLayout& layout, const Den& den, int global_x, int global_y) {
    if (global_y < 0 || global_y >= layout.height) return {};
    for (int r = 0; r < int(den.rooms.size()); r++) {
        const DenRoom& room = den.rooms[size_t(r)];
        const bool is_last_room = r + 1 == int(den.rooms.size());
        const int x = global_x - layout.room_columns[size_t(r)];
        if (x >= 0 && x < room.w && global_y < room.h) return RoomCell{.room = r, .x = x, .y = global_y};
        // With a first room 6 wide, global column 6 is the wall and column 7 is x = 0 of the next
        // room. Cells below a shallow room match neither test and end as nullopt.
        if (x == room.w && !is_last_room) return RoomCell{.room = r, .x = x, .y = global_y, .in_passage = true};
    }
    return {};
}

Cell to_global(const DenLayout& layout, int room, int x, int y) { return {layout.room_columns[size_t(room)] + x, y}; }

IsBlocked den_blocked(const Den& den, const DenLayout& layout) {
    const int w = layout.width, h = layout.height;
    // All cells start as blocked, so walls and the space below shallower rooms need no marking.
    std::vector<uint8_t> walkable(size_t(w) * size_t(h), 0);
    const auto set_walkable = [&](int x, int y, bool value) { walkable[size_t(y) * size_t(w) + size_t(x)] = value; };
    for (int r = 0; r < int(den.rooms.size()); r++) {
        const DenRoom& room = den.rooms[size_t(r)];
        const int column = layout.room_columns[size_t(r)], passage = layout.passage_rows[size_t(r)];
        const std::vector<uint8_t> solid = solid_grid(room);
        for (int y = 0; y < room.h; y++)
            for (int x = 0; x < room.w; x++) {
                const bool is_solid = solid[size_t(y) * size_t(room.w) + size_t(x)];
                set_walkable(column + x, y, !is_solid);
            }
        if (passage >= 0) set_walkable(column + room.w, passage, true);
    }
    // The function owns the grid, so it outlives `den` and `layout`. The test for the inside must
    // come first, as it guards the index.
    return [walkable = std::move(walkable), w, h](int x, int y) {
        const bool is_inside = x >= 0 && y >= 0 && x < w && y < h;
        return !is_inside || !walkable[size_t(y) * size_t(w) + size_t(x)];
    };
}

}  // namespace tuft
