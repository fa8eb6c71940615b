#include "rules/den/layout.h"

namespace tuft {

int passage_row(const Den& den, int room) {
    if (room < 0 || size_t(room) + 1 >= den.rooms.size()) return -1;
    const DenRoom &left = den.rooms[size_t(room)], &right = den.rooms[size_t(room) + 1];
    for (const DenDoor& east : left.doors) {
        if (east.side != "E" || east.to != right.id || east.x != left.w - 1) continue;
        const DenDoor west{0, east.y, left.id, "W"};
        return std::ranges::find(right.doors, west) != right.doors.end() ? east.y : -1;
    }
    return -1;
}

DenLayout den_layout(const Den& den) {
    DenLayout layout;
    int x = 0;
    for (int r = 0; const DenRoom& room : den.rooms) {
        layout.room_columns.push_back(x);
        layout.passage_rows.push_back(passage_row(den, r++));
        layout.height = std::max(layout.height, room.h);
        x += room.w + 1;
    }
    layout.width = std::max(1, x - 1);
    return layout;
}

std::optional<RoomCell> room_cell_at(const DenLayout& layout, const Den& den, int gx, int gy) {
    if (gy < 0 || gy >= layout.height) return {};
    for (int r = 0; r < int(den.rooms.size()); r++) {
        const DenRoom& room = den.rooms[size_t(r)];
        const int x = gx - layout.room_columns[size_t(r)];
        if (x >= 0 && x < room.w && gy < room.h) return RoomCell{r, x, gy};
        if (x == room.w && size_t(r) + 1 < den.rooms.size()) return RoomCell{r, x, gy, true};
    }
    return {};
}

Cell to_global(const DenLayout& layout, int room, int x, int y) { return {layout.room_columns[size_t(room)] + x, y}; }

IsBlocked den_blocked(const Den& den, const DenLayout& layout) {
    const int w = layout.width, h = layout.height;
    std::vector<uint8_t> open(size_t(w) * size_t(h), 0);
    auto cell = [&open, w](int x, int y) -> uint8_t& { return open[size_t(y) * size_t(w) + size_t(x)]; };
    for (int r = 0; r < int(den.rooms.size()); r++) {
        const DenRoom& room = den.rooms[size_t(r)];
        const int ox = layout.room_columns[size_t(r)], passage = layout.passage_rows[size_t(r)];
        const auto solid = solid_grid(room);
        for (int y = 0; y < room.h; y++)
            for (int x = 0; x < room.w; x++) cell(ox + x, y) = !solid[size_t(y) * size_t(room.w) + size_t(x)];
        if (passage >= 0) cell(ox + room.w, passage) = 1;
    }
    return [open = std::move(open), w, h](int x, int y) {
        return x < 0 || y < 0 || x >= w || y >= h || !open[size_t(y) * size_t(w) + size_t(x)];
    };
}

}  // namespace tuft
