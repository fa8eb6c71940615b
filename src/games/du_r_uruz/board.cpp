// Draws all things on a board, from back to front.
#include <algorithm>

#include "games/du_r_uruz/picture.h"

namespace tuft::du_r_uruz {

// Returns the smallest holder around a thing, or NO_THING if the thing is on the floor.
static int holder_of(const Board& board, const Thing& thing) {
    int smallest = NO_THING;
    for (size_t id = 0; id < board.things.size(); id++) {
        const Thing& other = board.things[id];
        if (!other.surrounds(thing)) continue;
        if (smallest == NO_THING || other.size() < board.things[size_t(smallest)].size()) smallest = int(id);
    }
    return smallest;
}

// Returns the factor for BlockedMove::shake_swing() that gives the angle of a shaking thing. Furniture doesn't shake.
static double shake_strength(const Thing& thing) {
    if (thing.is_furniture()) return 0;
    return thing.can_slide ? 0.14 : 0.03;
}

// Draws a thing without its contents.
static void single_thing(Ctx& c, const Board& board, int id, const BoardLook& look) {
    const Thing& thing = board.things[size_t(id)];
    const ThingMotion& motion = look.motions[size_t(id)];
    const Cell first = first_cell(thing.cells), last = last_cell(thing.cells);
    const ThingLook thing_look = {
        .w = last.x - first.x + 1,
        .h = last.y - first.y + 1,
        .id = id,
        .t = look.t,
        .opened = motion.opened,
        .flap_swing = motion.bounce * std::sin(22 * motion.bounce),
    };
    const auto kept = c.scoped_save();
    const Vec2 corner = look.layout.to_stage(to_vec(first)) + motion.offset + motion.blocked_move.offset();
    c.translate(corner.x, corner.y);
    c.scale(look.layout.cell_size / CELL_SIZE);

    // Bounce and shake around the middle of the lower edge.
    const Vec2 foot = {thing_look.w * CELL_SIZE / 2, thing_look.h * CELL_SIZE};
    const double lift = look.held_thing == id ? 5 : 0;
    c.translate(foot.x, foot.y - lift);
    if (motion.bounce > 0) {
        const double max_squash = 0.14 * std::min(1.0, 2.0 / thing_look.h);
        const double squash = max_squash * motion.bounce * std::sin(18 * motion.bounce);
        c.scale(1 + squash / 2, 1 - squash);
    }
    c.rotate(shake_strength(thing) * motion.blocked_move.shake_swing());
    c.translate(-foot.x, -foot.y);
    if (thing.is_holder()) draw_holder(c, thing.kind, thing_look);
    else draw_thing(c, thing.kind, thing_look);
}

namespace {

struct DrawnThing {
    double depth;  // things with a higher depth are drawn later
    int id;
    int holder;    // id of the holder in which the thing lies, or NO_THING
    bool operator<(const DrawnThing& other) const {
        return depth != other.depth ? depth < other.depth : id < other.id;
    }
};

}  // namespace

// Returns the depth of a thing. Lower rows cover upper ones. In a row, holders come first, the largest one before the
// others.
static double depth_of(const Thing& thing, bool is_gliding) {
    const double row = last_cell(thing.cells).y;
    const double above_all = is_gliding ? 100 : 0;
    const double holder_depth = thing.is_holder() ? 0.02 * thing.size() : 0;
    return row + above_all - holder_depth;
}

// Draws the things that lie directly in a holder, each with its own contents. NO_THING stands for the floor.
static void contents(Ctx& c, const Board& board, const BoardLook& look, std::span<const DrawnThing> things,
                     int holder) {
    for (const DrawnThing& thing : things) {
        if (thing.holder != holder) continue;
        single_thing(c, board, thing.id, look);
        if (thing.id == look.seat_holder && look.draw_fip) look.draw_fip(c);
        // The contents of a box fade in while the box opens.
        const double opacity = smoothstep(look.motions[size_t(thing.id)].opened);
        c.draw_group(opacity, [&] { contents(c, board, look, things, thing.id); });
    }
}

void draw_board(Ctx& c, const Board& board, const BoardLook& look) {
    std::vector<DrawnThing> things;
    for (size_t id = 0; id < board.things.size(); id++) {
        const Thing& thing = board.things[id];
        // A thing that has just been pushed out of a holder has to be drawn above the holder's rim.
        const bool is_gliding = int(id) == look.held_thing || look.motions[id].offset.length() > 2;
        things.push_back({.depth = depth_of(thing, is_gliding), .id = int(id), .holder = holder_of(board, thing)});
    }
    std::sort(things.begin(), things.end());
    contents(c, board, look, things, NO_THING);
}

}  // namespace tuft::du_r_uruz
