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

// A room of the den, with everything that the functions below need to draw it.
struct RoomView {
    const SceneContext& context;
    const DenRoom& room;
    int index;                // the room's index in Den::rooms
    int column;               // the column of the whole den where the room begins
    Rect wall, floor;
    const WallpaperLook& wallpaper;
    const FloorLook& floor_look;

    RoomView(const SceneContext& scene, const DenLayout& layout, int r)
        : context(scene),
          room(scene.save.den.rooms[size_t(r)]),
          index(r),
          column(layout.room_columns[size_t(r)]),
          wall{cell_corner(column, 0).x - scene.side_margin, MARGIN_TOP,
               room.w * CELL_WIDTH + 2 * scene.side_margin, WALL_HEIGHT},
          floor{wall.x, FLOOR_Y, wall.w, room.h * CELL_DEPTH},
          wallpaper(den::wallpaper(room.wall)),
          floor_look(den::floor_look(room.floor)) {}
};

std::string upper_case(std::string_view text) {
    std::string result(text);
    for (char& letter : result)
        if (letter >= 'a' && letter <= 'z') letter = char(letter - 'a' + 'A');
    return result;
}

// ---- floor and wall

// Draws the front edge of the floor. If the den has several rooms, it shows the room's name.
void draw_front_edge(Ctx& c, const RoomView& view) {
    const Rect& floor = view.floor;
    soft_shadow(c, floor.centre().x, floor.bottom() + 22, floor.w / 2 + 14, 18, 0.2);
    cel_box(c, {floor.x, floor.bottom() - 10, floor.w, 24}, 12, view.floor_look.front_edge);
    if (view.context.save.den.rooms.size() < 2) return;
    const DenRoomDef* def = find_den_room(view.room.id);
    const std::string name = upper_case(def ? def->name : view.room.id);
    c.fillStyle = "rgba(255,246,236,.95)";
    c.font = Font(12, 700);
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(name, floor.centre().x, floor.bottom() + 7);
}

// Draws the wallpaper, and shadows along the sides and the ceiling.
void draw_wall(Ctx& c, const RoomView& view) {
    const Rect& wall = view.wall;
    const auto kept = c.scoped_save();
    c.scissor(wall);
    draw_wallpaper(c, view.room.wall, wall, view.context.options.plain);
    constexpr double SIDE = 24, TOP = 16;  // widths of the shadows
    const Colour dark = shadow_colour(0.13), clear = shadow_colour(0);
    c.fillStyle = horizontal_gradient(wall.x, wall.x + SIDE, {{0, dark}, {1, clear}});
    c.fillRect(wall.x, wall.y, SIDE, wall.h);
    c.fillStyle = horizontal_gradient(wall.right() - SIDE, wall.right(), {{0, clear}, {1, dark}});
    c.fillRect(wall.right() - SIDE, wall.y, SIDE, wall.h);
    c.fillStyle = vertical_gradient(wall.y, wall.y + TOP, {{0, shadow_colour(0.14)}, {1, clear}});
    c.fillRect(wall.x, wall.y, wall.w, TOP);
}

void draw_skirting_board(Ctx& c, const Rect& wall, const Rect& floor) {
    cel(c, [&](Ctx& c) { c.rect(wall.x, FLOOR_Y - 14, wall.w, 14); }, "#FFF6F0", FLOOR_Y - 14, FLOOR_Y, 1.4);
    fill_box(c, shadow_colour(0.1), {wall.x, FLOOR_Y - 10.4, wall.w, 1.2}, 0);
    c.fillStyle = vertical_gradient(FLOOR_Y, FLOOR_Y + 16, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(floor.x, FLOOR_Y, floor.w, 16);
}

// Draws the skirting board, the cornice, and a line along each side of the room. The line has a gap where a passage
// begins.
void draw_wall_edges(Ctx& c, const RoomView& view) {
    const Rect &wall = view.wall, &floor = view.floor;
    draw_skirting_board(c, wall, floor);
    // the cornice
    cel_box(c, {wall.x - 6, MARGIN_TOP - 12, wall.w + 12, 14}, 7, mix(view.wallpaper.edge, PALETTE.cream, 0.45));

    const Colour colour = outline_colour(view.wallpaper.edge, 0.42);
    for (const auto& [side, x] : {std::pair{"W", floor.x}, {"E", floor.right()}}) {
        const auto door = std::ranges::find(view.room.doors, side, &DenDoor::side);
        if (door == view.room.doors.end()) {
            line(c, colour, 2, {{x, MARGIN_TOP + 2}, {x, floor.bottom()}});
            continue;
        }
        const double gap_top = cell_corner(0, door->y).y + 2, gap_bottom = cell_corner(0, door->y + 1).y - 2;
        line(c, colour, 2, {{x, MARGIN_TOP + 2}, {x, gap_top}});
        line(c, colour, 2, {{x, gap_bottom}, {x, floor.bottom()}});
    }
}

// ---- bunting

bool is_window(const DenItem& item) {
    return is_on_wall(item) && item.id->use && item.id->use->kind == Use::Kind::watch;
}

// Returns whether a window would hide most of a flag at this x of the wall.
bool is_at_window(const RoomView& view, double x) {
    constexpr double MARGIN = 14;  // half the width of a flag, plus the end of the curtain rod, in units
    return std::ranges::any_of(view.room.items, [&](const DenItem& item) {
        const double left = cell_corner(view.column + item.x, 0).x;
        const double right = left + footprint(item).w * CELL_WIDTH;
        return is_window(item) && x > left - MARGIN && x < right + MARGIN;
    });
}

// Draws a flag whose upper edge is centred on (0, 0).
void draw_flag(Ctx& c, Colour colour) {
    const auto cloth = [](Ctx& c) {
        c.moveTo(-8.5, -0.6);
        c.lineTo(8.5, -0.6);
        c.quadraticCurveTo(5.5, 7, 1, 14.5);
        c.quadraticCurveTo(0, 16, -1, 14.5);
        c.quadraticCurveTo(-5.5, 7, -8.5, -0.6);
        c.closePath();
    };
    cel(c, cloth, colour, 0, 15, 1.2);
    fill_disc(c, mix(colour, PALETTE.cream, 0.75), {0, 5}, 1.7);
}

// Draws a string of flags along the ceiling.
void draw_bunting(Ctx& c, const RoomView& view) {
    static constexpr Colour FLAGS[] = {PALETTE.butter, PALETTE.sky, PALETTE.rose, PALETTE.mint, PALETTE.lilac};
    const Rect& wall = view.wall;
    // The string hangs in the shape of a parabola. `x` is measured from the left end of the wall.
    const auto string_y = [&](double x) { return wall.y + 9 + 14 * (1 - std::pow(2 * x / wall.w - 1, 2)); };
    c.strokeStyle = mix(PALETTE.plum, "#FFFFFF", 0.4);
    c.lineWidth = 1.3;
    c.beginPath();
    for (double x = 0; x <= wall.w; x += 6) c.lineTo(wall.x + x, string_y(x));
    c.stroke();

    const int flags = std::max(3, int(std::round(wall.w / 34)));
    for (int i = 0; i < flags; i++) {
        const double x = (i + 0.5) / flags * wall.w, y = string_y(x);
        if (is_at_window(view, wall.x + x)) continue;
        const double slope = std::atan(string_y(x + 1) - y), variation = (i % 3 - 1) * 0.05;
        const auto kept = c.scoped_save();
        c.translate(wall.x + x, y);
        c.rotate(slope + variation);
        draw_flag(c, FLAGS[(i + 2 * view.index) % 5]);  // neighbouring rooms begin with different colours
    }
}

// ---- doors

// Returns a function that adds a door with a round top to the path. The round part begins at y = `spring_y`.
DrawFunction arch_path(double middle_x, double half_width, double bottom, double spring_y) {
    return [=](Ctx& c) {
        c.moveTo(middle_x - half_width, bottom);
        c.lineTo(middle_x - half_width, spring_y);
        c.arc(middle_x, spring_y, half_width, PI, TAU);
        c.lineTo(middle_x + half_width, bottom);
        c.closePath();
    };
}

void draw_doormat(Ctx& c, Vec2 cell) {
    const Rect mat = {cell.x + 4, cell.y + 6, CELL_WIDTH - 8, CELL_DEPTH - 14};
    soft_shadow(c, mat.centre().x, mat.bottom() + 1, CELL_WIDTH / 2 - 1, 4, 0.14);
    c.lineWidth = 1.5;
    const auto pattern = [&](Ctx& c) {
        c.strokeStyle = "rgba(255,246,236,.9)";
        c.lineWidth = 1.4;
        c.setLineDash({3, 3});
        c.beginPath();
        c.roundRect(mat.x + 3.5, mat.y + 3.5, mat.w - 7, mat.h - 7, 4);
        c.stroke();
        c.setLineDash({});
        paw_print(c, mat.centre(), 7, PALETTE.butter_deep.with_alpha(0.75f));
    };
    const auto outline = [&](Ctx& c) { c.roundRect(mat.x, mat.y, mat.w, mat.h, 7); };
    shaded_part(c, outline, PALETTE.butter, mat.y, mat.bottom(), {.pattern = pattern});
}

// Draws a door in the back wall that is just high enough for the Fip, and the mat in front of it.
void draw_door(Ctx& c, const RoomView& view, const DenDoor& door) {
    const Vec2 cell = cell_corner(view.column + door.x, door.y);
    const double x = cell.x + CELL_WIDTH / 2;
    soft_shadow(c, x, FLOOR_Y + 1, 23, 4, 0.18);
    // the frame
    cel(c, arch_path(x, 17.5, FLOOR_Y - 1, FLOOR_Y - 30), "#D3A9D2", FLOOR_Y - 48, FLOOR_Y);
    // the door in it
    const auto boards = [&](Ctx& c) {
        c.fillStyle = vertical_gradient(FLOOR_Y - 39, FLOOR_Y, {{0, "rgba(255,255,255,.2)"}, {1, "rgba(40,20,40,.2)"}});
        c.fillRect(x - 12, FLOOR_Y - 41, 24, 40);
        for (const double gap : {-3.8, 3.8})
            line(c, "rgba(60,28,64,.35)", 1.1, {{x + gap, FLOOR_Y - 40}, {x + gap, FLOOR_Y - 2}});
        fill_box(c, "rgba(255,255,255,.16)", {x - 9, FLOOR_Y - 34, 4, 28}, 2);
        paw_print(c, {x, FLOOR_Y - 27}, 4.6, "rgba(255,246,236,.75)");
    };
    c.lineWidth = 1.5;
    const auto outline = arch_path(x, 11.5, FLOOR_Y - 2, FLOOR_Y - 28);
    shaded_part(c, outline, PALETTE.plum, FLOOR_Y - 39, FLOOR_Y - 2, {.pattern = boards});
    const Vec2 knob{x + 7, FLOOR_Y - 15};
    cel_disc(c, knob, 1.9, PALETTE.butter, 1);

    draw_doormat(c, cell);
}

// Draws a sign with the word "House" that hangs from a nail.
void draw_sign(Ctx& c, const RoomView& view, Vec2 nail_at) {
    const Colour cord = outline_colour(view.wallpaper.edge, 0.5);
    line(c, cord, 1.3, {nail_at + Vec2{-18, 12}, nail_at});
    line(c, cord, 1.3, {nail_at + Vec2{18, 12}, nail_at});
    wall_nail(c, nail_at);
    soft_shadow(c, nail_at.x + 2, nail_at.y + 35, 35, 4, 0.12);
    cel_box(c, {nail_at.x - 35, nail_at.y + 8, 70, 24}, 12, PALETTE.cream);
    c.fillStyle = PALETTE.plum;
    c.font = Font(13, 700);
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText("House", nail_at.x - 8, nail_at.y + 20);
    c.lineWidth = 2;
    arrow(c, {nail_at.x + 15, nail_at.y + 20}, {nail_at.x + 26, nail_at.y + 20}, PALETTE.plum);
}

void use_round_lines(Ctx& c) {
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
}

}  // namespace

void draw_room(Ctx& c, const SceneContext& context, const DenLayout& layout, int room) {
    const RoomView view(context, layout, room);
    const auto kept = c.scoped_save();
    use_round_lines(c);
    draw_front_edge(c, view);
    draw_floor(c, view.room.floor, view.floor, view.room.h, room, context.options.plain);
    draw_wall(c, view);
    draw_bunting(c, view);
    draw_wall_edges(c, view);
    for (const DenDoor& door : view.room.doors) {
        const bool is_in_back_wall = door.side.empty();
        if (is_in_back_wall) draw_door(c, view, door);
    }
}

void draw_house_sign(Ctx& c, const SceneContext& context, const DenLayout& layout, int room) {
    const RoomView view(context, layout, room);
    const auto kept = c.scoped_save();
    use_round_lines(c);
    for (const DenDoor& door : view.room.doors) {
        if (door.to != "house") continue;
        const double door_x = cell_corner(view.column + door.x, 0).x + CELL_WIDTH / 2;
        draw_sign(c, view, {door_x - 20, FLOOR_Y - 94});
    }
}

void draw_passage(Ctx& c, const SceneContext& context, const DenLayout& layout, int room) {
    const int row = layout.passage_rows[size_t(room)];
    if (row < 0) return;
    const RoomView view(context, layout, room);
    const auto kept = c.scoped_save();
    use_round_lines(c);
    const double x = view.floor.right() - context.side_margin, top = cell_corner(0, row).y + 2, h = CELL_DEPTH - 4;
    // the floor
    soft_shadow(c, x + CELL_WIDTH / 2, top + h + 5, CELL_WIDTH / 2 + 6, 6, 0.18);
    cel(c, [&](Ctx& c) { c.rect(x - 3, top, CELL_WIDTH + 6, h); }, view.floor_look.base, top, top + h);
    // a rug with three paw prints
    const Rect rug = {x + 3, top + 6, CELL_WIDTH - 6, h - 12};
    cel_box(c, rug, 7, PALETTE.rose, 1.5);
    const auto seam = [&](Ctx& c) { c.roundRect(rug.x + 3.5, rug.y + 3.5, rug.w - 7, rug.h - 7, 4); };
    stitches(c, seam, "rgba(255,246,236,.9)");
    for (const Vec2 print : {Vec2{-10, -2.5}, {0, 3}, {10, -2.5}})
        paw_print(c, {rug.centre().x + print.x, rug.centre().y + print.y}, 3, "rgba(255,246,236,.8)", PI / 2);
    // the ends of both walls
    for (const double wall_x : {x, x + CELL_WIDTH})
        for (const double y : {top - 6, top + h - 2}) cel_box(c, {wall_x - 5, y, 10, 8}, 3, PALETTE.cream, 1.5);
}

uint64_t rooms_key(const SceneContext& context, const DenLayout& layout) {
    Hash key;
    key.add(context.options.plain).add(context.side_margin);
    for (size_t r = 0; r < context.save.den.rooms.size(); r++) {
        const DenRoom& room = context.save.den.rooms[r];
        key.add(room.id).add(room.w).add(room.h).add(int(room.wall)).add(int(room.floor));
        key.add(layout.room_columns[r]).add(layout.passage_rows[r]);
        for (const DenDoor& door : room.doors) key.add(door.x).add(door.y).add(door.to).add(door.side);
        for (const DenItem& item : room.items)
            if (is_window(item)) key.add(int(item.x));  // because windows hide flags of the bunting
    }
    return key.value;
}

}  // namespace tuft::den
