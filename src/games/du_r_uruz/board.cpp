// What lies on a board, from the back to the front.
#include <algorithm>

#include "games/du_r_uruz/picture.h"

namespace tuft::du_r_uruz {

// The smallest holder around a thing; −1 where it lies on the floor.
static int parent_of(const Board& board, const Thing& thing) {
    int found = -1;
    for (size_t id = 0; id < board.things.size(); id++)
        if (board.things[id].surrounds(thing) && (found < 0 || board.things[id].size() < board.things[size_t(found)].size())) found = int(id);
    return found;
}

static void paint_one(Ctx& c, const Board& board, int id, const BoardLook& look) {
    const Thing& thing = board.things[size_t(id)];
    const Moving& m = look.moving[size_t(id)];
    const Cell at = first(thing.cells), end = last(thing.cells);
    const ThingLook how = {.w = end.x - at.x + 1, .h = end.y - at.y + 1, .id = id, .t = look.t, .flap = m.flap, .wobble = m.bounce * std::sin(22 * m.bounce)};
    const auto kept = c.scoped_save();
    const Vec2 corner_px = look.layout.to_stage(to_vec(at)) + m.off + m.blocked_move.offset();
    c.translate(corner_px.x, corner_px.y);
    c.scale(look.layout.cell_size / CELL_SIZE);

    const Vec2 foot = {how.w * CELL_SIZE / 2, how.h * CELL_SIZE};
    c.translate(foot.x, foot.y - (look.held == id ? 5 : 0));
    if (m.bounce > 0) {
        const double squash = 0.14 * std::min(1.0, 2.0 / how.h) * m.bounce * std::sin(18 * m.bounce);
        c.scale(1 + squash / 2, 1 - squash);
    }
    c.rotate((thing.fixed() ? 0 : thing.push ? 0.14 : 0.03) * m.blocked_move.shake_swing());
    c.translate(-foot.x, -foot.y);
    thing.holds() ? paint_holder(c, thing.kind, how) : paint_thing(c, thing.kind, how);
}

void paint_board(Ctx& c, const Board& board, const BoardLook& look) {
    // Lower rows cover upper ones. In one row holders come first, and larger ones before smaller ones.
    struct Place {
        double depth;
        int id, parent;
        bool operator<(const Place& o) const { return depth != o.depth ? depth < o.depth : id < o.id; }
    };
    std::vector<Place> order;
    for (size_t id = 0; id < board.things.size(); id++) {
        const Thing& thing = board.things[id];
        // What is just pushed out of a holder glides over its rim.
        const bool gliding = int(id) == look.held || look.moving[id].off.length() > 2;
        order.push_back({last(thing.cells).y + (gliding ? 100 : 0) - (thing.holds() ? 0.02 * thing.size() : 0), int(id), parent_of(board, thing)});
    }
    std::sort(order.begin(), order.end());
    const auto paint_in = [&](auto& self, int parent) -> void {
        for (const Place& place : order) {
            if (place.parent != parent) continue;
            paint_one(c, board, place.id, look);
            if (place.id == look.seat && look.sitter) look.sitter(c);
            c.draw_group(smoothstep(look.moving[size_t(place.id)].flap), [&] { self(self, place.id); });  // what lies in a box comes as its lid goes
        }
    };
    paint_in(paint_in, -1);
}

}  // namespace tuft::du_r_uruz
