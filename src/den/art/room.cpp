#include "den/art/room.h"

#include <algorithm>
#include <cmath>

#include "art/sky.h"
#include "den/art/looks.h"
#include "den/art/shapes.h"
#include "rules/den/placement.h"
#include "rules/den/rooms.h"

namespace tuft::den {

namespace {

// A room with all that its painters ask.
struct Inside {
    const SceneContext& context;
    const DenRoom& room;
    int number, column;
    Rect wall, floor;
    const WallpaperLook& paper;
    const FloorLook& boards;

    Inside(const SceneContext& s, const DenLayout& layout, int r)
        : context(s),
          room(s.save.den.rooms[size_t(r)]),
          number(r),
          column(layout.room_columns[size_t(r)]),
          wall{cell_corner(column, 0).x - s.side_margin, MARGIN_TOP, room.w * CELL_WIDTH + 2 * s.side_margin, WALL_HEIGHT},
          floor{wall.x, FLOOR_Y, wall.w, room.h * CELL_DEPTH},
          paper(wallpaper(room.wall)),
          boards(floor_look(room.floor)) {}
};

std::string upper(std::string_view text) {
    std::string out(text);
    for (char& letter : out)
        if (letter >= 'a' && letter <= 'z') letter = char(letter - 'a' + 'A');
    return out;
}

// The front edge, with the room's name where there are several.
void paint_lip(Ctx& c, const Inside& in) {
    const Rect& floor = in.floor;
    soft_shadow(c, floor.centre().x, floor.bottom() + 22, floor.w / 2 + 14, 18, 0.2);
    cel_box(c, {floor.x, floor.bottom() - 10, floor.w, 24}, 12, in.boards.front_edge);
    if (in.context.save.den.rooms.size() < 2) return;
    const DenRoomDef* def = find_den_room(in.room.id);
    c.fillStyle = "rgba(255,246,236,.95)";
    c.font = Font(12, 700);
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(upper(def ? def->name : in.room.id), floor.centre().x, floor.bottom() + 7);
}

// The corners are darker.
void paint_wall(Ctx& c, const Inside& in) {
    const Rect& wall = in.wall;
    const auto kept = c.scoped_save();
    c.scissor(wall);
    draw_wallpaper(c, in.room.wall, wall, in.context.options.plain);
    constexpr double CORNER = 24;
    const Colour dark = shadow_colour(0.13), clear = shadow_colour(0);
    c.fillStyle = horizontal_gradient(wall.x, wall.x + CORNER, {{0, dark}, {1, clear}});
    c.fillRect(wall.x, wall.y, CORNER, wall.h);
    c.fillStyle = horizontal_gradient(wall.right() - CORNER, wall.right(), {{0, clear}, {1, dark}});
    c.fillRect(wall.right() - CORNER, wall.y, CORNER, wall.h);
    c.fillStyle = vertical_gradient(wall.y, wall.y + 16, {{0, shadow_colour(0.14)}, {1, clear}});
    c.fillRect(wall.x, wall.y, wall.w, 16);
}

bool is_window(const DenItem& item) {
    return is_on_wall(item) && item.id->use && item.id->use->kind == Use::Kind::watch;
}

// Whether a window hangs over this place of the wall: no more than a corner of a flag would show beside its curtains.
bool behind_window(const Inside& in, double x) {
    constexpr double BESIDE = 14;  // half a flag, and how far the curtain rod stands out
    return std::ranges::any_of(in.room.items, [&](const DenItem& item) {
        const double left = cell_corner(in.column + item.x, 0).x;
        return is_window(item) && x > left - BESIDE && x < left + footprint(item).w * CELL_WIDTH + BESIDE;
    });
}

// A string of flags along the ceiling. Neighbouring rooms begin with other colours.
void paint_bunting(Ctx& c, const Inside& in) {
    static constexpr Colour FLAGS[] = {PALETTE.butter, PALETTE.sky, PALETTE.rose, PALETTE.mint, PALETTE.lilac};
    const Rect& wall = in.wall;
    const auto hangs = [&](double x) { return wall.y + 9 + 14 * (1 - std::pow(2 * x / wall.w - 1, 2)); };
    c.strokeStyle = mix(PALETTE.plum, "#FFFFFF", 0.4);
    c.lineWidth = 1.3;
    c.beginPath();
    for (double x = 0; x <= wall.w; x += 6) c.lineTo(wall.x + x, hangs(x));
    c.stroke();
    const int flags = std::max(3, int(std::round(wall.w / 34)));
    for (int i = 0; i < flags; i++) {
        const double x = (i + 0.5) / flags * wall.w, y = hangs(x);
        if (behind_window(in, wall.x + x)) continue;
        const auto kept = c.scoped_save();
        c.translate(wall.x + x, y);
        c.rotate(std::atan(hangs(x + 1) - y) + (i % 3 - 1) * 0.05);
        const auto cloth = [](Ctx& c) {
            c.moveTo(-8.5, -0.6);
            c.lineTo(8.5, -0.6);
            c.quadraticCurveTo(5.5, 7, 1, 14.5);
            c.quadraticCurveTo(0, 16, -1, 14.5);
            c.quadraticCurveTo(-5.5, 7, -8.5, -0.6);
            c.closePath();
        };
        const Colour colour = FLAGS[(i + 2 * in.number) % 5];
        cel(c, cloth, colour, 0, 15, 1.2);
        fill_disc(c, mix(colour, PALETTE.cream, 0.75), {0, 5}, 1.7);
    }
}

// Skirting board, cornice, and the edges of the side walls, which are open where a passage begins.
void paint_edges(Ctx& c, const Inside& in) {
    const Rect &wall = in.wall, &floor = in.floor;
    constexpr Colour BOARD = "#FFF6F0";
    cel(c, [&](Ctx& c) { c.rect(wall.x, FLOOR_Y - 14, wall.w, 14); }, BOARD, FLOOR_Y - 14, FLOOR_Y, 1.4);
    fill_box(c, shadow_colour(0.1), {wall.x, FLOOR_Y - 10.4, wall.w, 1.2}, 0);
    c.fillStyle = vertical_gradient(FLOOR_Y, FLOOR_Y + 16, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(floor.x, FLOOR_Y, floor.w, 16);
    cel_box(c, {wall.x - 6, MARGIN_TOP - 12, wall.w + 12, 14}, 7, mix(in.paper.edge, PALETTE.cream, 0.45));

    for (const auto& [side, x] : {std::pair{"W", floor.x}, {"E", floor.right()}}) {
        const auto door = std::ranges::find(in.room.doors, side, &DenDoor::side);
        const Colour colour = outline_colour(in.paper.edge, 0.42);
        const double below = door == in.room.doors.end() ? floor.bottom() : cell_corner(0, door->y).y + 2;
        line(c, colour, 2, {{x, MARGIN_TOP + 2}, {x, below}});
        if (below < floor.bottom()) line(c, colour, 2, {{x, cell_corner(0, door->y + 1).y - 2}, {x, floor.bottom()}});
    }
}

// A round-topped opening in the wall.
DrawFunction arch(double x, double half, double foot, double spring) {
    return [=](Ctx& c) {
        c.moveTo(x - half, foot);
        c.lineTo(x - half, spring);
        c.arc(x, spring, half, PI, TAU);
        c.lineTo(x + half, foot);
        c.closePath();
    };
}

void paint_sign(Ctx& c, const Inside& in, Vec2 top) {
    const Colour cord = outline_colour(in.paper.edge, 0.5);
    line(c, cord, 1.3, {top + Vec2{-18, 12}, top});
    line(c, cord, 1.3, {top + Vec2{18, 12}, top});
    nail(c, top);
    soft_shadow(c, top.x + 2, top.y + 35, 35, 4, 0.12);
    cel_box(c, {top.x - 35, top.y + 8, 70, 24}, 12, PALETTE.cream);
    c.fillStyle = PALETTE.plum;
    c.font = Font(13, 700);
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText("House", top.x - 8, top.y + 20);
    c.lineWidth = 2;
    arrow(c, {top.x + 15, top.y + 20}, {top.x + 26, top.y + 20}, PALETTE.plum);
}

// A door just high enough for a Fip, with its mat.
void paint_door(Ctx& c, const Inside& in, const DenDoor& door) {
    const Vec2 cell = cell_corner(in.column + door.x, door.y);
    const double x = cell.x + CELL_WIDTH / 2;
    soft_shadow(c, x, FLOOR_Y + 1, 23, 4, 0.18);
    cel(c, arch(x, 17.5, FLOOR_Y - 1, FLOOR_Y - 30), "#D3A9D2", FLOOR_Y - 48, FLOOR_Y);
    const auto leaf = arch(x, 11.5, FLOOR_Y - 2, FLOOR_Y - 28);
    const auto panels = [&](Ctx& c) {
        c.fillStyle = vertical_gradient(FLOOR_Y - 39, FLOOR_Y, {{0, "rgba(255,255,255,.2)"}, {1, "rgba(40,20,40,.2)"}});
        c.fillRect(x - 12, FLOOR_Y - 41, 24, 40);
        for (const double side : {-3.8, 3.8}) line(c, "rgba(60,28,64,.35)", 1.1, {{x + side, FLOOR_Y - 40}, {x + side, FLOOR_Y - 2}});
        fill_box(c, "rgba(255,255,255,.16)", {x - 9, FLOOR_Y - 34, 4, 28}, 2);
        paw_print(c, {x, FLOOR_Y - 27}, 4.6, "rgba(255,246,236,.75)");
    };
    c.lineWidth = 1.5;
    shaded_part(c, leaf, PALETTE.plum, FLOOR_Y - 39, FLOOR_Y - 2, {.pattern = panels});
    cel_disc(c, {x + 7, FLOOR_Y - 15}, 1.9, PALETTE.butter, 1);

    const Rect mat = {cell.x + 4, cell.y + 6, CELL_WIDTH - 8, CELL_DEPTH - 14};
    soft_shadow(c, mat.centre().x, mat.bottom() + 1, CELL_WIDTH / 2 - 1, 4, 0.14);
    c.lineWidth = 1.5;
    const auto weave = [&](Ctx& c) {
        c.strokeStyle = "rgba(255,246,236,.9)";
        c.lineWidth = 1.4;
        c.setLineDash({3, 3});
        c.beginPath();
        c.roundRect(mat.x + 3.5, mat.y + 3.5, mat.w - 7, mat.h - 7, 4);
        c.stroke();
        c.setLineDash({});
        paw_print(c, mat.centre(), 7, PALETTE.butter_deep.with_alpha(0.75f));
    };
    shaded_part(c, [&](Ctx& c) { c.roundRect(mat.x, mat.y, mat.w, mat.h, 7); }, PALETTE.butter, mat.y, mat.bottom(), {.pattern = weave});
}

}  // namespace

void draw_room(Ctx& c, const SceneContext& context, const DenLayout& layout, int room) {
    const Inside in(context, layout, room);
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    paint_lip(c, in);
    draw_floor(c, in.room.floor, in.floor, in.room.h, room, context.options.plain);
    paint_wall(c, in);
    paint_bunting(c, in);
    paint_edges(c, in);
    for (const DenDoor& door : in.room.doors)
        if (door.side.empty()) paint_door(c, in, door);
}

void draw_house_sign(Ctx& c, const SceneContext& context, const DenLayout& layout, int room) {
    const Inside in(context, layout, room);
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    for (const DenDoor& door : in.room.doors) {
        const double x = cell_corner(in.column + door.x, 0).x + CELL_WIDTH / 2;
        if (door.to == "house") paint_sign(c, in, {x - 20, FLOOR_Y - 94});
    }
}

void draw_passage(Ctx& c, const SceneContext& context, const DenLayout& layout, int room) {
    const int row = layout.passage_rows[size_t(room)];
    if (row < 0) return;
    const Inside in(context, layout, room);
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    const double x = in.floor.right() - context.side_margin, top = cell_corner(0, row).y + 2, h = CELL_DEPTH - 4;
    soft_shadow(c, x + CELL_WIDTH / 2, top + h + 5, CELL_WIDTH / 2 + 6, 6, 0.18);
    cel(c, [&](Ctx& c) { c.rect(x - 3, top, CELL_WIDTH + 6, h); }, in.boards.base, top, top + h);
    const Rect runner = {x + 3, top + 6, CELL_WIDTH - 6, h - 12};
    cel_box(c, runner, 7, PALETTE.rose, 1.5);
    stitches(c, [&](Ctx& c) { c.roundRect(runner.x + 3.5, runner.y + 3.5, runner.w - 7, runner.h - 7, 4); }, "rgba(255,246,236,.9)");
    for (const double step : {-10.0, 0.0, 10.0}) paw_print(c, {runner.centre().x + step, runner.centre().y + (step ? -2.5 : 3)}, 3, "rgba(255,246,236,.8)", PI / 2);
    for (const double post : {x, x + CELL_WIDTH})
        for (const double y : {top - 6, top + h - 2}) cel_box(c, {post - 5, y, 10, 8}, 3, PALETTE.cream, 1.5);
}

uint64_t rooms_key(const SceneContext& context, const DenLayout& layout) {
    Hash key;
    key.add(context.options.plain).add(context.side_margin);
    for (size_t r = 0; r < context.save.den.rooms.size(); r++) {
        const DenRoom& room = context.save.den.rooms[r];
        key.add(room.id).add(room.w).add(room.h).add(int(room.wall)).add(int(room.floor)).add(layout.room_columns[r]).add(layout.passage_rows[r]);
        for (const DenDoor& door : room.doors) key.add(door.x).add(door.y).add(door.to).add(door.side);
        for (const DenItem& item : room.items)
            if (is_window(item)) key.add(int(item.x));
    }
    return key.value;
}

}  // namespace tuft::den
