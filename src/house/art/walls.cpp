#include "house/art/walls.h"

#include <algorithm>
#include <set>

#include "art/light.h"
#include "art/props.h"
#include "house/art/render_options.h"
#include "house/art/rooms.h"

namespace tuft::house {
namespace {

constexpr double C = CELL_SIZE;
constexpr double WALL_LIFT = 4;      // the tops of walls are painted this far above the place where the walls stand
constexpr double FRONT_HEIGHT = 26;  // visible height of the front wall of the house
constexpr Colour WALL_TOP = "#FAEEE2", WOOD = "#D79A6A";

// The colours of the house as it is seen from outside.
struct OutsideLook {
    Colour front, door;
};

const OutsideLook& outside_look(const HousePlan& plan) {
    static constexpr OutsideLook LOOKS[] = {{"#F3CDBB", PALETTE.plum}, {"#CFE6D6", "#D9797B"}, {"#F8DFA6", "#5D93B8"},
                                            {"#CFE0EF", "#C98A4E"},    {"#E6D3EA", "#5E9C86"}, {"#F6E3D0", "#5B7FA6"}};
    return LOOKS[hash_of(plan.seed, "outside") % std::size(LOOKS)];
}

// Returns the smallest box around all rooms of a floor, without the garden.
Rect indoor_area(const HousePlan& plan, int level) {
    Rect area;
    for (const Room& room : plan.rooms)
        if (room.level == level && !room.is_outdoor) area = bounding_box(area, box_of(room));
    return area;
}

// ---- The tops of the walls

// One edge of a cell, on which a wall can stand.
struct Edge {
    bool vertical;  // true for the western edge of the cell, false for its northern edge
    int line;       // column of the cell if the edge is vertical, row if it is horizontal
    int position;   // row of the cell if the edge is vertical, column if it is horizontal
    auto operator<=>(const Edge&) const = default;

    Vec2 point(int at) const { return vertical ? Vec2{line * C, at * C} : Vec2{at * C, line * C}; }
    Vec2 start() const { return point(position); }
    Vec2 end() const { return point(position + 1); }
    Edge next() const { return {vertical, line, position + 1}; }
};

// Returns whether a door connects these two cells. Only the ground floor has doors.
bool has_door_between(const HousePlan& plan, int level, Cell a, Cell b) {
    return level == 0 && std::ranges::any_of(plan.doors, [&](const Door& door) {
        const bool joins_cells = (door.cell_a == a && door.cell_b == b) || (door.cell_a == b && door.cell_b == a);
        return joins_cells && door.kind != Door::Kind::stairs;
    });
}

// Returns all edges with a wall: the edges of the indoor rooms, except where there is a door. An edge that two rooms
// share appears once.
std::set<Edge> wall_edges(const HousePlan& plan, int level) {
    std::set<Edge> edges;
    const auto add = [&](Edge edge, Cell inside, Cell outside) {
        if (!has_door_between(plan, level, inside, outside)) edges.insert(edge);
    };
    for (const Room& room : plan.rooms) {
        if (room.level != level || room.is_outdoor) continue;
        const int right = room.x + room.w, bottom = room.y + room.h;  // the first column and row after the room
        for (int x = room.x; x < right; x++) {
            add({.vertical = false, .line = room.y, .position = x}, {x, room.y}, {x, room.y - 1});
            add({.vertical = false, .line = bottom, .position = x}, {x, bottom - 1}, {x, bottom});
        }
        for (int y = room.y; y < bottom; y++) {
            add({.vertical = true, .line = room.x, .position = y}, {room.x, y}, {room.x - 1, y});
            add({.vertical = true, .line = right, .position = y}, {right - 1, y}, {right, y});
        }
    }
    return edges;
}

struct Line {
    Vec2 start, end;
};

// Returns the walls of a floor as lines. Neighbouring edges are joined into one line.
std::vector<Line> wall_lines(const HousePlan& plan, int level) {
    std::vector<Line> lines;
    std::optional<Edge> continuation;  // the edge that would extend the last line
    for (const Edge& edge : wall_edges(plan, level)) {
        if (edge == continuation) lines.back().end = edge.end();
        else lines.push_back({edge.start(), edge.end()});
        continuation = edge.next();
    }
    return lines;
}

void paint_wall_tops(Ctx& c, const HousePlan& plan, int level) {
    const std::vector<Line> walls = wall_lines(plan, level);
    const auto kept = c.scoped_save();
    c.translate(0, -WALL_LIFT);
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    const auto stroke_walls = [&](Colour colour, double width, Vec2 shift = {}) {
        c.beginPath();
        for (const Line& wall : walls) polyline_path(c, {wall.start + shift, wall.end + shift});
        c.strokeStyle = colour;
        c.lineWidth = width;
        c.stroke();
    };
    // Each line covers the middle of the one before: the outline, the shaded edge, the top, and a highlight.
    stroke_walls(outline_colour(WALL_TOP, 0.42), WALL_THICKNESS + 3);
    stroke_walls(mix(WALL_TOP, PALETTE.wall_deep, 0.75), WALL_THICKNESS);
    stroke_walls(WALL_TOP, WALL_THICKNESS - 2.6, {-0.6, -0.8});
    stroke_walls("#FFFBF5", WALL_THICKNESS - 7, {-1.2, -1.4});
}

// ---- Doors. `cell` is the cell east or south of the door's wall. `is_open` is false if one of the two rooms isn't
// open yet.

constexpr double POST_WIDTH = 6;

void paint_door_post(Ctx& c, const Rect& box) { cel_box(c, box, 2, mix(WOOD, PALETTE.cream, 0.45), 1.3); }

// Paints a door in a wall that runs from north to south. Such a door is seen from above.
void paint_door_in_side_wall(Ctx& c, const Rect& cell, bool is_open) {
    const double wall_x = cell.x;
    const Rect sill{wall_x - WALL_THICKNESS / 2 - 1, cell.y + 2, WALL_THICKNESS + 2, C - 8};
    fill_box(c, mix(WOOD, PALETTE.cream, 0.3), sill, 0);
    for (const double position : {0.36, 0.7}) {
        const double x = sill.x + position * sill.w;
        line(c, outline_colour(WOOD, 0.3).with_alpha(0.6f), 1, {{x, sill.y}, {x, sill.bottom()}});
    }
    if (!is_open) {
        const Rect leaf{wall_x - WALL_THICKNESS / 2 - 1, cell.y + 1, WALL_THICKNESS + 2, C - 8};
        const Vec2 knob{wall_x, cell.y + 0.62 * C};
        cel_box(c, leaf, 3, WOOD, 1.5);
        fill_disc(c, PALETTE.butter_deep, knob, 2.2);
    }
    for (const double y : {cell.y - WALL_LIFT - 1, cell.y + C - WALL_LIFT - POST_WIDTH + 1})
        paint_door_post(c, {wall_x - WALL_THICKNESS / 2 - 2, y, WALL_THICKNESS + 4, POST_WIDTH});
}

// Paints a door in a wall that runs from west to east. The door also leaves a gap in the wall's face. `below` is the
// room south of the door.
void paint_door_in_north_wall(Ctx& c, const Rect& cell, const Room& below, bool is_open) {
    const double wall_y = cell.y;
    const double gap_height = WALL_FACE_HEIGHT + WALL_LIFT + WALL_THICKNESS / 2 + 1;
    const Rect gap{cell.x + 7, wall_y - WALL_LIFT - WALL_THICKNESS / 2 - 1, C - 14, gap_height};
    const Colour floor = below.is_outdoor ? Colour("#E7B497") : look_of(below).floor.base;
    const Colour pale_floor = mix(floor, "#FFFFFF", 0.12), dark_floor = mix(floor, INK, 0.1);
    c.fillStyle = vertical_gradient(gap.y, gap.bottom(), {{0, pale_floor}, {0.5f, dark_floor}, {1, floor}});
    c.fillRect(gap.x, gap.y, gap.w, gap.h);
    const Rect sill{gap.x, wall_y - WALL_LIFT - 2, gap.w, 8};
    fill_box(c, mix(WOOD, PALETTE.cream, 0.3), sill, 0);
    const double seam = wall_y - WALL_LIFT + 2;
    line(c, outline_colour(WOOD, 0.3).with_alpha(0.6f), 1, {{gap.x, seam}, {gap.right(), seam}});
    if (!is_open) {
        const Rect leaf{cell.x + 10, wall_y + 2, 28, 21};
        cel_box(c, leaf, 3, WOOD, 1.5, [&](Ctx& c) {
            c.strokeStyle = outline_colour(WOOD, 0.3);
            c.lineWidth = 1.2;
            c.strokeRect(leaf.x + 4, leaf.y + 3.5, 20, 14);
        });
        const Vec2 knob{leaf.right() - 5, leaf.centre().y + 1};
        fill_disc(c, PALETTE.butter_deep, knob, 2);
        const Rect wall_above{gap.x - 1, gap.y + 1, gap.w + 2, WALL_THICKNESS};
        fill_box(c, WALL_TOP, wall_above, 0);
    }
    for (const double x : {gap.x - POST_WIDTH + 1, gap.right() - 1}) paint_door_post(c, {x, gap.y, POST_WIDTH, gap.h});
}

void paint_doors(Ctx& c, const HouseMap& map) {
    for (const Door& door : map.plan.doors) {
        if (door.kind == Door::Kind::stairs) continue;
        const bool is_open = map.is_open(*map.plan.room(door.room_a)) && map.is_open(*map.plan.room(door.room_b));
        const Cell cell{std::max(door.cell_a.x, door.cell_b.x), std::max(door.cell_a.y, door.cell_b.y)};
        const Rect box{cell.x * C, cell.y * C, C, C};
        const bool leads_east_west = door.cell_a.y == door.cell_b.y;
        if (leads_east_west) paint_door_in_side_wall(c, box, is_open);
        else paint_door_in_north_wall(c, box, *map.plan.room_at(cell, 0), is_open);
    }
}

// Paints the cat flap to the den, in the north wall of the hall.
void paint_den_flap(Ctx& c, Cell at) {
    const Vec2 foot{(at.x + 0.5) * C, at.y * C + WALL_FACE_HEIGHT - 1};
    const auto arch = [&](double half_width, double height) {
        return [=](Ctx& c) {
            const double left = foot.x - half_width, right = foot.x + half_width;
            const double arc_y = foot.y - height + half_width;
            c.moveTo(left, foot.y);
            c.lineTo(left, arc_y);
            c.arc(foot.x, arc_y, half_width, PI, TAU);
            c.lineTo(right, foot.y);
            c.closePath();
        };
    };
    soft_shadow(c, foot.x, foot.y + 1, 19, 4, 0.2);
    cel(c, arch(15, 27), "#D3A9D2", foot.y - 27, foot.y, 1.6);
    cel(c, arch(10, 21), PALETTE.plum, foot.y - 21, foot.y, 1.4);
    paw_print(c, foot - Vec2{0, 9}, 4.6, PALETTE.butter);
}

// ---- The front of the house

void paint_front_boards(Ctx& c, const Rect& front, Colour colour) {
    const auto outline = [&](Ctx& c) { c.roundRect(front.x, front.y, front.w, front.h, 3); };
    cel(c, outline, colour, front.y, front.bottom(), 1.6, [&](Ctx& c) {
        for (int row = 0; row < 3; row++) {
            const double y = front.y + 7 * (row + 1);
            line(c, outline_colour(colour, 0.3).with_alpha(0.35f), 1, {{front.x, y}, {front.right(), y}});
            line(c, "rgba(255,255,255,.4)", 1, {{front.x, y + 1.2}, {front.right(), y + 1.2}});
        }
        const Rect base{front.x, front.bottom() - 5, front.w, 6};
        fill_box(c, mix(colour, INK, 0.2), base, 0);
    });
}

// Paints the front door with its frame and its step. `x` is the middle of the door.
void paint_front_door(Ctx& c, const Rect& front, double x, Colour colour) {
    const Rect frame{x - 19, front.y - 2, 38, FRONT_HEIGHT + 1}, leaf{x - 14, front.y + 2, 28, FRONT_HEIGHT - 4};
    cel_box(c, frame, 3, PALETTE.cream, 1.4);
    cel_box(c, leaf, 3, colour, 1.4, [&](Ctx& c) {
        for (const double left : {-11.0, 2.0}) fill_box(c, "rgba(255,255,255,.22)", {x + left, leaf.y + 3, 9, 7}, 1.5);
        for (const double left : {-11.0, 2.0}) fill_box(c, "rgba(60,30,60,.16)", {x + left, leaf.y + 12, 9, 7}, 1.5);
    });
    const Vec2 knob{x + 9, front.bottom() - 9};
    fill_disc(c, PALETTE.butter, knob, 1.9);
    const Rect step{x - 24, front.bottom() - 3, 48, 9};
    cel_box(c, step, 3, "#E5D8CC", 1.4);
}

// Paints a round bush with three flowers. `ground_y` is the foot of the house.
void paint_bush(Ctx& c, double x, double ground_y, Colour flowers) {
    const Vec2 middle{x, ground_y - 6};
    soft_shadow(c, middle.x, ground_y + 3, 12, 3.5, 0.2);
    cel_disc(c, middle, 9.5, "#8CCB96", 1.4);
    for (const Vec2 flower : {Vec2{-4, -2}, {3, -4}, {2, 4}}) fill_disc(c, flowers, middle + flower, 1.8);
}

void paint_front(Ctx& c, const HousePlan& plan) {
    const Rect house = indoor_area(plan, 0);
    const OutsideLook& look = outside_look(plan);
    const double top = house.bottom() + WALL_THICKNESS / 2 - WALL_LIFT;
    const Rect front{house.x - WALL_THICKNESS / 2, top, house.w + WALL_THICKNESS, FRONT_HEIGHT};
    const double door_x = (plan.front_door.x + 0.5) * C;
    paint_front_boards(c, front, look.front);
    paint_front_door(c, front, door_x, look.door);
    for (const double from_door : {-33.0, 33.0})
        paint_bush(c, door_x + from_door, front.bottom(), mix(look.door, "#FFFFFF", 0.45));
}

// ---- The fence

// Paints a simple fence with one rail and a post at every cell, for a house without decoration.
void paint_plain_fence(Ctx& c, const Room& garden) {
    constexpr Colour BOARD = "#EDC197";
    const Rect box = box_of(garden);
    const Vec2 bottom_left{box.x, box.bottom()}, top_left{box.x, box.y};
    const Vec2 top_right{box.right(), box.y}, bottom_right{box.right(), box.bottom()};
    const Vec2 rails[] = {bottom_left, top_left, top_left, top_right, top_right, bottom_right};
    c.stroke_segments(rails, outline_colour(BOARD), 7);
    c.stroke_segments(rails, BOARD, 4);
    for (const Vec2 foot : picket_positions(garden)) cel_box(c, {foot.x - 4, foot.y - 18, 8, 18}, 3, BOARD, 1.4);
}

void paint_picket(Ctx& c, Vec2 foot, Colour colour) {
    fill_oval(c, shadow_colour(0.16), foot + Vec2{2, 0.5}, 6, 2.4);
    c.lineWidth = 1.3;
    c.lineJoin = Join::round;
    c.beginPath();
    polyline_path(c, {foot + Vec2{-4.6, 0}, foot + Vec2{-4.6, -18}, foot + Vec2{0, -23}, foot + Vec2{4.6, -18},
                      foot + Vec2{4.6, 0}});
    c.closePath();
    c.fillStyle = colour;
    c.fill();
    line(c, "rgba(255,255,255,.5)", 1.4, {foot + Vec2{-2.6, -17}, foot + Vec2{-2.6, -2}});
    line(c, shadow_colour(0.16), 1.6, {foot + Vec2{3.2, -17}, foot + Vec2{3.2, -1}});
    c.strokeStyle = outline_colour(colour);
    c.stroke();
}

void paint_ivy(Ctx& c, Vec2 foot) {
    struct Leaf {
        Vec2 at;
        double angle;
    };
    constexpr Leaf LEAVES[] = {{{-3, -6}, -0.6}, {{2.5, -10}, 0.7}, {{-1.5, -14}, -0.3}};
    for (const Leaf& one : LEAVES) leaf(c, foot + one.at, one.angle, 7, 3.4, "#86C99A");
}

// ---- The north walls of rooms

// Darkens both ends of a room's north wall, where it meets the side walls.
void shade_wall_corners(Ctx& c, const Rect& box) {
    constexpr double WIDTH = 16;
    const auto fill = [&](double x, Colour left, Colour right) {
        c.fillStyle = horizontal_gradient(x, x + WIDTH, {{0, left}, {1, right}});
        c.fillRect(x, box.y, WIDTH, WALL_FACE_HEIGHT);
    };
    fill(box.x, shadow_colour(0.16), shadow_colour(0));
    fill(box.right() - WIDTH, shadow_colour(0), shadow_colour(0.12));
}

}  // namespace

void paint_wall_face(Ctx& c, const Room& room) {
    if (room.is_outdoor) return;
    const Rect box = box_of(room);
    const WallpaperLook& paper = look_of(room).paper;
    const auto kept = c.scoped_save();
    {
        // paint_wallpaper() paints the pattern as large as it is in the den. In the house, it is half as large.
        const auto halved = c.scoped_save();
        c.translate(box.x, box.y);
        c.scale(0.5);
        paint_wallpaper(c, paper, {0, 2, 2 * box.w, 2 * WALL_FACE_HEIGHT - 8}, HouseRenderOptions::chosen().plain);
    }
    shade_wall_corners(c, box);
    const double bottom = box.y + WALL_FACE_HEIGHT, skirting_top = bottom - 5.5;
    fill_box(c, "#FFF8F0", {box.x, skirting_top, box.w, 5.5}, 0);
    line(c, outline_colour(paper.edge, 0.25), 1.1, {{box.x, skirting_top}, {box.right(), skirting_top}});
    line(c, outline_colour(paper.edge, 0.45), 1.3, {{box.x, bottom}, {box.right(), bottom}});
}

void paint_fence(Ctx& c, const Room& garden) {
    if (!HouseRenderOptions::chosen().decorated) return paint_plain_fence(c, garden);
    constexpr Colour BOARD = "#F3D9BC";
    const Rect box = box_of(garden);
    const auto kept = c.scoped_save();
    const auto paint_rail = [&](const Rect& rail) { cel_box(c, rail, 2, mix(BOARD, WOOD, 0.45), 1.2); };
    for (const double y : {-14.0, -5.0}) paint_rail({box.x, box.y + y, box.w, 3.6});
    for (const double x : {box.x, box.right()}) paint_rail({x - 2, box.y - 8, 4, box.h - 12});
    for (int i = 0; const Vec2 foot : picket_positions(garden)) {
        paint_picket(c, foot, mix(BOARD, WOOD, 0.12 * (i * 7 % 4)));
        const bool has_ivy = (7 * i + garden.x) % 5 == 1;
        if (has_ivy) paint_ivy(c, foot);
        i++;
    }
}

std::vector<Vec2> picket_positions(const Room& garden) {
    const Rect box = box_of(garden);
    std::vector<Vec2> feet;
    if (!HouseRenderOptions::chosen().decorated) {
        for (double x = box.x; x <= box.right(); x += C) feet.push_back({x, box.y + 4});
        for (double y = box.y + C; y < box.bottom(); y += C)
            for (const double x : {box.x, box.right()}) feet.push_back({x, y + 4});
        return feet;
    }
    const int count = int(std::round(box.w / 16));
    for (int i = 0; i <= count; i++) feet.push_back({box.x + i * box.w / count, box.y + 2});
    for (double y = box.y + 26; y < box.bottom() - 18; y += 24)
        for (const double x : {box.x, box.right()}) feet.push_back({x, y});
    return feet;
}

void paint_outside(Ctx& c, const HouseMap& map, int level) {
    const bool is_basement = level < 0;
    const Rect house = indoor_area(map.plan, level);
    const Rect wide_shadow{house.x - 9, house.y + 2, house.w + 24, house.h + (is_basement ? 12 : FRONT_HEIGHT + 8)};
    const Rect narrow_shadow{house.x - 6, house.y + 2, house.w + 16, house.h + (is_basement ? 8 : FRONT_HEIGHT + 4)};
    fill_box(c, shadow_colour(0.1), wide_shadow, 12);
    fill_box(c, shadow_colour(0.12), narrow_shadow, 10);
    if (is_basement) return;
    const double door_x = (map.plan.front_door.x + 0.5) * C;
    for (int i = 0; i < 2; i++) {
        const Vec2 stepping_stone{door_x + (i ? 5 : -4), house.bottom() + FRONT_HEIGHT + 13 + 13 * i};
        cel_oval(c, stepping_stone, 17 - 2 * i, 5.5, "#E5D8CC", 1.2);
    }
}

void paint_walls(Ctx& c, const HouseMap& map, int level) {
    const bool is_ground_floor = level == 0;
    const auto kept = c.scoped_save();
    if (is_ground_floor) paint_front(c, map.plan);
    paint_wall_tops(c, map.plan, level);
    if (!is_ground_floor) return;
    paint_doors(c, map);
    paint_den_flap(c, map.plan.den_door);
}

}  // namespace tuft::house
