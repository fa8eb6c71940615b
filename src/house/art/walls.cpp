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
constexpr double LIFT = 4;    // tops of walls are seen so much further up than where they stand
constexpr double FRONT = 26;  // how high the front of the house is
constexpr Colour TOP = "#FAEEE2", WOOD = "#D79A6A";

// Houses differ in these.
struct Outside {
    Colour front, door;
};
constexpr Outside OUTSIDES[] = {{"#F3CDBB", PALETTE.plum}, {"#CFE6D6", "#D9797B"}, {"#F8DFA6", "#5D93B8"},
                                {"#CFE0EF", "#C98A4E"},    {"#E6D3EA", "#5E9C86"}, {"#F6E3D0", "#5B7FA6"}};

const Outside& outside_of(const HousePlan& plan) { return OUTSIDES[hash_of(plan.seed, "outside") % std::size(OUTSIDES)]; }

Rect indoors(const HousePlan& plan, int level) {
    Rect all;
    for (const Room& room : plan.rooms)
        if (room.level == level && !room.is_outdoor) all = bounding_box(all, box_of(room));
    return all;
}

// ---- the tops

// Walls stand on the edges of cells: line 3 of the vertical ones is the western edge of column 3.
struct Edge {
    bool vertical;
    int line, at;
    auto operator<=>(const Edge&) const = default;
};

bool is_door(const HousePlan& plan, int level, Cell a, Cell b) {
    return level == 0 && std::ranges::any_of(plan.doors, [&](const Door& door) {
        return door.kind != Door::Kind::stairs && ((door.cell_a == a && door.cell_b == b) || (door.cell_a == b && door.cell_b == a));
    });
}

// As pairs of ends. A wall that two rooms share is there once.
std::vector<Vec2> runs_of(const HousePlan& plan, int level) {
    std::set<Edge> edges;
    const auto add = [&](Edge edge, Cell inside, Cell beyond) {
        if (!is_door(plan, level, inside, beyond)) edges.insert(edge);
    };
    for (const Room& room : plan.rooms) {
        if (room.level != level || room.is_outdoor) continue;
        for (int x = room.x; x < room.x + room.w; x++) {
            add({false, room.y, x}, {x, room.y}, {x, room.y - 1});
            add({false, room.y + room.h, x}, {x, room.y + room.h - 1}, {x, room.y + room.h});
        }
        for (int y = room.y; y < room.y + room.h; y++) {
            add({true, room.x, y}, {room.x, y}, {room.x - 1, y});
            add({true, room.x + room.w, y}, {room.x + room.w - 1, y}, {room.x + room.w, y});
        }
    }
    std::vector<Vec2> runs;
    Edge last{false, -1, -1};
    for (const Edge& edge : edges) {
        const auto end = [&](int at) { return edge.vertical ? Vec2{edge.line * C, at * C} : Vec2{at * C, edge.line * C}; };
        if (runs.empty() || edge != Edge{last.vertical, last.line, last.at + 1}) {
            runs.push_back(end(edge.at));
            runs.push_back({});
        }
        runs.back() = end(edge.at + 1);
        last = edge;
    }
    return runs;
}

void paint_tops(Ctx& c, const HousePlan& plan, int level) {
    const std::vector<Vec2> runs = runs_of(plan, level);
    const auto kept = c.scoped_save();
    c.translate(0, -LIFT);
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    const auto stroke = [&](Colour colour, double width, Vec2 aside = {}) {
        c.beginPath();
        for (size_t i = 0; i < runs.size(); i += 2) polyline_path(c, {runs[i] + aside, runs[i + 1] + aside});
        c.strokeStyle = colour;
        c.lineWidth = width;
        c.stroke();
    };
    stroke(outline_colour(TOP, 0.42), WALL_THICKNESS + 3);
    stroke(mix(TOP, PALETTE.wall_deep, 0.75), WALL_THICKNESS);
    stroke(TOP, WALL_THICKNESS - 2.6, {-0.6, -0.8});
    stroke("#FFFBF5", WALL_THICKNESS - 7, {-1.2, -1.4});
}

// ---- doors

constexpr double POST = 6;  // how wide the posts at both sides of a door are

void paint_post(Ctx& c, const Rect& box) { cel_box(c, box, 2, mix(WOOD, PALETTE.cream, 0.45), 1.3); }

// One goes through it from west to east.
void paint_door_aside(Ctx& c, const Rect& cell, bool open) {
    const double x = cell.x;  // the wall's middle
    const Rect sill{x - WALL_THICKNESS / 2 - 1, cell.y + 2, WALL_THICKNESS + 2, C - 8};
    fill_box(c, mix(WOOD, PALETTE.cream, 0.3), sill, 0);
    for (const double at : {0.36, 0.7}) {
        const double seam = sill.x + at * sill.w;
        line(c, outline_colour(WOOD, 0.3).with_alpha(0.6f), 1, {{seam, sill.y}, {seam, sill.bottom()}});
    }
    if (!open) {
        cel_box(c, {x - WALL_THICKNESS / 2 - 1, cell.y + 1, WALL_THICKNESS + 2, C - 8}, 3, WOOD, 1.5);
        fill_disc(c, PALETTE.butter_deep, {x, cell.y + 0.62 * C}, 2.2);
    }
    for (const double y : {cell.y - LIFT - 1, cell.y + C - LIFT - POST + 1}) paint_post(c, {x - WALL_THICKNESS / 2 - 2, y, WALL_THICKNESS + 4, POST});
}

// One goes through it from north to south: it opens the papered side, too.
void paint_door_ahead(Ctx& c, const Rect& cell, const Room& below, bool open) {
    const double y = cell.y;  // the wall's foot lies WALL_FACE_HEIGHT below it
    const double gap_height = WALL_FACE_HEIGHT + LIFT + WALL_THICKNESS / 2 + 1;
    const Rect gap{cell.x + 7, y - LIFT - WALL_THICKNESS / 2 - 1, C - 14, gap_height};
    const Colour floor = below.is_outdoor ? Colour("#E7B497") : look_of(below).floor.base;
    c.fillStyle = vertical_gradient(gap.y, gap.bottom(), {{0, mix(floor, "#FFFFFF", 0.12)}, {0.5f, mix(floor, INK, 0.1)}, {1, floor}});
    c.fillRect(gap.x, gap.y, gap.w, gap.h);
    fill_box(c, mix(WOOD, PALETTE.cream, 0.3), {gap.x, y - LIFT - 2, gap.w, 8}, 0);
    line(c, outline_colour(WOOD, 0.3).with_alpha(0.6f), 1, {{gap.x, y - LIFT + 2}, {gap.right(), y - LIFT + 2}});
    if (!open) {
        const Rect leaf{cell.x + 10, y + 2, 28, 21};
        cel_box(c, leaf, 3, WOOD, 1.5, [&](Ctx& c) {
            c.strokeStyle = outline_colour(WOOD, 0.3);
            c.lineWidth = 1.2;
            c.strokeRect(leaf.x + 4, leaf.y + 3.5, 20, 14);
        });
        fill_disc(c, PALETTE.butter_deep, {leaf.right() - 5, leaf.centre().y + 1}, 2);
        fill_box(c, TOP, {gap.x - 1, gap.y + 1, gap.w + 2, WALL_THICKNESS}, 0);
    }
    for (const double x : {gap.x - POST + 1, gap.right() - 1}) paint_post(c, {x, gap.y, POST, gap.h});
}

void paint_doors(Ctx& c, const HouseMap& map) {
    for (const Door& door : map.plan.doors) {
        if (door.kind == Door::Kind::stairs) continue;
        const bool open = map.is_open(*map.plan.room(door.room_a)) && map.is_open(*map.plan.room(door.room_b));
        const Cell behind{std::max(door.cell_a.x, door.cell_b.x), std::max(door.cell_a.y, door.cell_b.y)};  // east or south of the wall
        const Rect cell{behind.x * C, behind.y * C, C, C};
        if (door.cell_a.y == door.cell_b.y) paint_door_aside(c, cell, open);
        else paint_door_ahead(c, cell, *map.plan.room_at(behind, 0), open);
    }
}

// The flap to the den, in the hall's north wall.
void paint_flap(Ctx& c, Cell at) {
    const Vec2 foot{(at.x + 0.5) * C, at.y * C + WALL_FACE_HEIGHT - 1};
    const auto arch = [&](double half, double high) {
        return [=](Ctx& c) {
            c.moveTo(foot.x - half, foot.y);
            c.lineTo(foot.x - half, foot.y - high + half);
            c.arc(foot.x, foot.y - high + half, half, PI, TAU);
            c.lineTo(foot.x + half, foot.y);
            c.closePath();
        };
    };
    soft_shadow(c, foot.x, foot.y + 1, 19, 4, 0.2);
    cel(c, arch(15, 27), "#D3A9D2", foot.y - 27, foot.y, 1.6);
    cel(c, arch(10, 21), PALETTE.plum, foot.y - 21, foot.y, 1.4);
    paw_print(c, foot - Vec2{0, 9}, 4.6, PALETTE.butter);
}

// ---- the front of the house

void paint_front(Ctx& c, const HousePlan& plan) {
    const Rect house = indoors(plan, 0);
    const Outside& look = outside_of(plan);
    const double front_top = house.bottom() + WALL_THICKNESS / 2 - LIFT;
    const Rect front{house.x - WALL_THICKNESS / 2, front_top, house.w + WALL_THICKNESS, FRONT};
    cel(c, [&](Ctx& c) { c.roundRect(front.x, front.y, front.w, front.h, 3); }, look.front, front.y, front.bottom(), 1.6, [&](Ctx& c) {
        for (int row = 0; row < 3; row++) {  // boards
            const double y = front.y + 7 * (row + 1);
            line(c, outline_colour(look.front, 0.3).with_alpha(0.35f), 1, {{front.x, y}, {front.right(), y}});
            line(c, "rgba(255,255,255,.4)", 1, {{front.x, y + 1.2}, {front.right(), y + 1.2}});
        }
        fill_box(c, mix(look.front, INK, 0.2), {front.x, front.bottom() - 5, front.w, 6}, 0);
    });
    // The door, with its step. Its mat lies inside.
    const double x = (plan.front_door.x + 0.5) * C, foot = front.bottom();
    cel_box(c, {x - 19, front.y - 2, 38, FRONT + 1}, 3, PALETTE.cream, 1.4);
    const Rect leaf{x - 14, front.y + 2, 28, FRONT - 4};
    cel_box(c, leaf, 3, look.door, 1.4, [&](Ctx& c) {
        for (const double side : {-11.0, 2.0}) fill_box(c, "rgba(255,255,255,.22)", {x + side, leaf.y + 3, 9, 7}, 1.5);
        for (const double side : {-11.0, 2.0}) fill_box(c, "rgba(60,30,60,.16)", {x + side, leaf.y + 12, 9, 7}, 1.5);
    });
    fill_disc(c, PALETTE.butter, {x + 9, foot - 9}, 1.9);
    cel_box(c, {x - 24, foot - 3, 48, 9}, 3, "#E5D8CC", 1.4);
    for (const double side : {-33.0, 33.0}) {  // a bush at each side
        const Vec2 at{x + side, foot - 6};
        soft_shadow(c, at.x, foot + 3, 12, 3.5, 0.2);
        cel_disc(c, at, 9.5, "#8CCB96", 1.4);
        for (const Vec2 bloom : {Vec2{-4, -2}, {3, -4}, {2, 4}}) fill_disc(c, mix(look.door, "#FFFFFF", 0.45), at + bloom, 1.8);
    }
}

}  // namespace

void paint_wall_face(Ctx& c, const Room& room) {
    if (room.is_outdoor) return;
    const Rect box = box_of(room);
    const WallpaperLook& paper = look_of(room).paper;
    const double foot = box.y + WALL_FACE_HEIGHT;
    const auto kept = c.scoped_save();
    {
        // The den's wallpapers, half as large.
        const auto halved = c.scoped_save();
        c.translate(box.x, box.y);
        c.scale(0.5);
        paint_wallpaper(c, paper, {0, 2, 2 * box.w, 2 * WALL_FACE_HEIGHT - 8}, HouseRenderOptions::chosen().plain);
    }
    for (const bool east : {false, true}) {
        constexpr double CORNER = 16;
        const double x = east ? box.right() - CORNER : box.x;
        const Colour left = shadow_colour(east ? 0 : 0.16), right = shadow_colour(east ? 0.12 : 0);
        c.fillStyle = horizontal_gradient(x, x + CORNER, {{0, left}, {1, right}});
        c.fillRect(x, box.y, CORNER, WALL_FACE_HEIGHT);
    }
    fill_box(c, "#FFF8F0", {box.x, foot - 5.5, box.w, 5.5}, 0);
    line(c, outline_colour(paper.edge, 0.25), 1.1, {{box.x, foot - 5.5}, {box.right(), foot - 5.5}});
    line(c, outline_colour(paper.edge, 0.45), 1.3, {{box.x, foot}, {box.right(), foot}});
}

// A rail, and a post at every cell.
static void paint_plain_fence(Ctx& c, const Room& garden) {
    const Rect box = box_of(garden);
    constexpr Colour BOARD = "#EDC197";
    const Vec2 rail[] = {{box.x, box.bottom()}, {box.x, box.y}, {box.x, box.y}, {box.right(), box.y}, {box.right(), box.y}, {box.right(), box.bottom()}};
    c.stroke_segments(rail, outline_colour(BOARD), 7);
    c.stroke_segments(rail, BOARD, 4);
    for (const Vec2 foot : pickets_of(garden)) cel_box(c, {foot.x - 4, foot.y - 18, 8, 18}, 3, BOARD, 1.4);
}

void paint_fence(Ctx& c, const Room& garden) {
    const Rect box = box_of(garden);
    if (!HouseRenderOptions::chosen().decorated) return paint_plain_fence(c, garden);
    constexpr Colour BOARD = "#F3D9BC";
    const auto kept = c.scoped_save();
    const auto picket = [&](Vec2 foot, int i) {
        fill_oval(c, shadow_colour(0.16), foot + Vec2{2, 0.5}, 6, 2.4);
        const Colour colour = mix(BOARD, WOOD, 0.12 * (i * 7 % 4));
        c.lineWidth = 1.3;
        c.lineJoin = Join::round;
        c.beginPath();
        polyline_path(c, {foot + Vec2{-4.6, 0}, foot + Vec2{-4.6, -18}, foot + Vec2{0, -23}, foot + Vec2{4.6, -18}, foot + Vec2{4.6, 0}});
        c.closePath();
        c.fillStyle = colour;
        c.fill();
        line(c, "rgba(255,255,255,.5)", 1.4, {foot + Vec2{-2.6, -17}, foot + Vec2{-2.6, -2}});
        line(c, shadow_colour(0.16), 1.6, {foot + Vec2{3.2, -17}, foot + Vec2{3.2, -1}});
        c.strokeStyle = outline_colour(colour);
        c.stroke();
        if ((7 * i + garden.x) % 5 != 1) return;
        for (const auto& [at, turned] : {std::pair{Vec2{-3, -6}, -0.6}, {{2.5, -10}, 0.7}, {{-1.5, -14}, -0.3}}) leaf(c, foot + at, turned, 7, 3.4, "#86C99A");
    };
    const auto rail = [&](const Rect& at) { cel_box(c, at, 2, mix(BOARD, WOOD, 0.45), 1.2); };
    for (const double y : {-14.0, -5.0}) rail({box.x, box.y + y, box.w, 3.6});
    for (const double x : {box.x, box.right()}) rail({x - 2, box.y - 8, 4, box.h - 12});
    for (int i = 0; const Vec2 foot : pickets_of(garden)) picket(foot, i++);
}

std::vector<Vec2> pickets_of(const Room& garden) {
    const Rect box = box_of(garden);
    std::vector<Vec2> feet;
    if (!HouseRenderOptions::chosen().decorated) {
        for (double x = box.x; x <= box.right(); x += C) feet.push_back({x, box.y + 4});
        for (double y = box.y + C; y < box.bottom(); y += C) feet.insert(feet.end(), {{box.x, y + 4}, {box.right(), y + 4}});
        return feet;
    }
    const int count = int(std::round(box.w / 16));
    for (int i = 0; i <= count; i++) feet.push_back({box.x + i * box.w / count, box.y + 2});
    for (double y = box.y + 26; y < box.bottom() - 18; y += 24)
        for (const double x : {box.x, box.right()}) feet.push_back({x, y});
    return feet;
}

void paint_outside(Ctx& c, const HouseMap& map, int level) {
    const Rect house = indoors(map.plan, level);
    fill_box(c, shadow_colour(0.1), {house.x - 9, house.y + 2, house.w + 24, house.h + (level ? 12 : FRONT + 8)}, 12);
    fill_box(c, shadow_colour(0.12), {house.x - 6, house.y + 2, house.w + 16, house.h + (level ? 8 : FRONT + 4)}, 10);
    if (level < 0) return;
    const double x = (map.plan.front_door.x + 0.5) * C;
    for (int i = 0; i < 2; i++) {  // stones of the path
        const Vec2 at{x + (i ? 5 : -4), house.bottom() + FRONT + 13 + 13 * i};
        cel_oval(c, at, 17 - 2 * i, 5.5, "#E5D8CC", 1.2);
    }
}

void paint_walls(Ctx& c, const HouseMap& map, int level) {
    const auto kept = c.scoped_save();
    if (level == 0) paint_front(c, map.plan);
    paint_tops(c, map.plan, level);
    if (level < 0) return;
    paint_doors(c, map);
    paint_flap(c, map.plan.den_door);
}

}  // namespace tuft::house
