#include "house/art/rooms.h"

#include "art/light.h"
#include "art/props.h"
#include "house/art/dressing.h"
#include "house/art/furniture.h"
#include "house/art/rugs.h"

namespace tuft::house {
namespace {

constexpr double C = HOUSE_CELL;

// ---- rooms

enum class Floor : uint8_t { boards, tiles, carpet, grass, stone };
struct RoomStyle {
    std::string_view id;
    Floor floor;
    Colour ground, wall;
};
constexpr RoomStyle ROOMS[] = {
    {"garden", Floor::grass, "#A9D996", "#E3C19C"},   {"hall", Floor::boards, "#E7B497", "#F9E3CF"},     {"lounge", Floor::boards, "#DDA580", "#F8D5C8"},
    {"kitchen", Floor::tiles, "#F3E7DA", "#CFE9DC"},  {"bedroom", Floor::carpet, "#E3D3EE", "#F3DDE6"},  {"sunroom", Floor::tiles, "#F7E4BE", "#FFF0CF"},
    {"study", Floor::boards, "#D09A76", "#D5E4EF"},   {"laundry", Floor::tiles, "#DCEBF2", "#EFE6F5"},   {"bathroom", Floor::tiles, "#CFE9F0", "#E4F3F5"},
    {"spare", Floor::carpet, "#F0D9C6", "#F6E7D8"},   {"basement", Floor::stone, "#C9BFC8", "#B8ABBC"}};

const RoomStyle& style_of(const Room& room) { return *std::ranges::find(ROOMS, room.id, &RoomStyle::id); }

Rect box_of(const Room& room) { return {room.x * C, room.y * C, room.w * C, room.h * C}; }

void paint_floor(Ctx& c, const Room& room) {
    const RoomStyle& style = style_of(room);
    const Rect box = box_of(room);
    const double shade = 0.03 * room.tint;
    const Colour ground = mix(style.ground, STYLE_D.floorDeep, shade);
    c.fillStyle = downward(box.y, box.bottom(), {{0, ground}, {1, mix(ground, STYLE_D.floorDeep, 0.18)}});
    c.fillRect(box.x, box.y, box.w, box.h);
    const Colour mark = mix(ground, INK, 0.14).with_alpha(0.5f);
    const auto across = [&](double y) { line(c, mark, 1.2, {{box.x, y}, {box.right(), y}}); };
    switch (style.floor) {
        case Floor::boards:
            for (int i = 1; i < room.h * 2; i++) {
                across(box.y + i * C / 2);
                for (double x = box.x + (i * 67 % 110); x < box.right(); x += 132) line(c, mark, 1.2, {{x, box.y + i * C / 2}, {x, box.y + (i + 1) * C / 2}});
            }
            break;
        case Floor::tiles:
            for (int i = 1; i < room.h; i++) across(box.y + i * C);
            for (int i = 1; i < room.w; i++) line(c, mark, 1.2, {{box.x + i * C, box.y}, {box.x + i * C, box.bottom()}});
            break;
        case Floor::carpet:
            for (int y = 0; y < room.h; y++)
                for (int x = 0; x < room.w; x++) fill_disc(c, mark.faded(0.6f), {box.x + (x + (y % 2 ? 0.75 : 0.25)) * C, box.y + (y + 0.5) * C}, 2.2);
            break;
        case Floor::grass:
            for (int i = 0; i < room.w * room.h; i++) {
                const Vec2 at{box.x + (i * 61 % (room.w * 10)) * C / 10, box.y + (i * 37 % (room.h * 10)) * C / 10};
                line(c, mark, 1.6, {at, at + Vec2{-2, -6}});
                line(c, mark, 1.6, {at, at + Vec2{3, -5}});
            }
            break;
        case Floor::stone:
            for (int i = 0; i < 2 * room.w * room.h; i++)
                fill_disc(c, mark.faded(0.7f), {box.x + (i * 53 % (room.w * 12)) * C / 12 + 2, box.y + (i * 29 % (room.h * 12)) * C / 12 + 2}, 1.3);
            break;
    }
}

// The inner side of the north wall, with a skirting.
void paint_north_wall(Ctx& c, const Room& room) {
    const RoomStyle& style = style_of(room);
    const Rect box = box_of(room);
    if (room.outdoor) {  // a fence
        for (double x = box.x + 3; x < box.right() - 6; x += 15) cel_box(c, {x, box.y - 12, 11, 34}, 4, mix(style.wall, STYLE_D.cream, 0.3), 1.3);
        return cel_box(c, {box.x, box.y - 2, box.w, 7}, 3, style.wall, 1.3);
    }
    c.fillStyle = downward(box.y, box.y + FACE, {{0, mix(style.wall, "#ffffff", 0.25)}, {1, style.wall}});
    c.fillRect(box.x, box.y, box.w, FACE);
    fill_box(c, STYLE_D.cream, {box.x, box.y + FACE - 5, box.w, 5}, 0);
    line(c, outline(style.wall, 0.35), 1.4, {{box.x, box.y + FACE}, {box.right(), box.y + FACE}});
    c.fillStyle = downward(box.y + FACE, box.y + FACE + 16, {{0, shadow(0.16)}, {1, shadow(0)}});
    c.fillRect(box.x, box.y + FACE, box.w, 16);
}

void paint_walls(Ctx& c, const Room& room) {
    if (room.outdoor) return;
    const Rect box = box_of(room);
    c.lineJoin = Join::round;
    for (const auto& [colour, width] : {std::pair<Colour, double>{outline(STYLE_D.wallDeep, 0.4), WALL + 3}, {STYLE_D.cream, WALL}}) {
        c.strokeStyle = colour;
        c.lineWidth = width;
        rr(c, box.x, box.y, box.w, box.h, 3);
        c.stroke();
    }
}

void paint_door(Ctx& c, const Door& door, const HousePlan& plan) {
    const Vec2 a{(door.at_a.x + 0.5) * C, (door.at_a.y + 0.5) * C}, b{(door.at_b.x + 0.5) * C, (door.at_b.y + 0.5) * C}, middle = (a + b) * 0.5;
    const bool aside = door.at_a.y == door.at_b.y;  // one goes through it from west to east
    const Colour floor = style_of(*plan.room(door.a)).ground;
    const Rect gap = aside ? Rect{middle.x - WALL / 2 - 2, middle.y - 19, WALL + 4, 38} : Rect{middle.x - 19, middle.y - WALL / 2 - 2, 38, WALL + 4};
    fill_box(c, mix(floor, STYLE_D.floorDeep, 0.15), gap, 1);
    const Colour frame = "#C98A6A";
    if (aside) {
        for (const double y : {gap.y - 3, gap.bottom() - 2}) cel_box(c, {gap.x - 1, y, gap.w + 2, 6}, 2, frame, 1.3);
    } else {
        fill_box(c, mix(floor, STYLE_D.floorDeep, 0.15), {gap.x, gap.y, gap.w, FACE + 6}, 1);  // through the wall's inner side
        for (const double x : {gap.x - 3, gap.right() - 3}) cel_box(c, {x, gap.y - 1, 6, FACE + 6}, 2, frame, 1.3);
    }
}

void paint_window(Ctx& c, const Window& window) {
    const Colour glass = "#BFE3F5";
    const double length = window.len * C - 14, x = window.x * C, y = window.y * C;
    switch (window.wall) {
        case Side::N: return cel_box(c, {x + 7, y + 2, length, 17}, 3, glass, 1.8);
        case Side::S: return cel_box(c, {x + 7, y + C - 4, length, 8}, 3, glass, 1.5);
        case Side::W: return cel_box(c, {x - 4, y + 7, 8, length}, 3, glass, 1.5);
        case Side::E: return cel_box(c, {x + C - 4, y + 7, 8, length}, 3, glass, 1.5);
    }
}

}  // namespace

void paint_ground(Ctx& c, const Rect& seen, int level) {
    c.fillStyle = level < 0 ? Colour("#8E7F92") : Colour("#CFE3B8");
    c.fillRect(seen.x, seen.y, seen.w, seen.h);
}

void paint_rooms(Ctx& c, const HouseMap& map, int level) {
    const auto rooms = [&](auto&& paint) {
        for (const Room& room : map.plan.rooms)
            if (room.level == level) paint(room);
    };
    rooms([&](const Room& room) {
        paint_floor(c, room);
        if (const auto& rug = map.dressing.in(room).rug) paint_rug(c, room, *rug);
        for (const Piece& piece : room.furniture)
            if (!stands(piece) && piece.layer != Piece::Layer::wall) paint_piece(c, piece, {.room = &room, .seed = map.plan.seed});
        paint_north_wall(c, room);
    });
    rooms([&](const Room& room) { paint_walls(c, room); });
    for (const Door& door : map.plan.doors)
        if (level == 0 && door.kind != Door::Kind::stairs) paint_door(c, door, map.plan);
    for (const Window& window : map.plan.windows)
        if (map.plan.room(window.room)->level == level) paint_window(c, window);
    rooms([&](const Room& room) {
        for (const Piece& piece : room.furniture)
            if (piece.layer == Piece::Layer::wall) paint_piece(c, piece, {.room = &room, .seed = map.plan.seed});
        paint_hung(c, room, map.dressing.in(room));
        if (!map.open(room)) {
            fill_box(c, STYLE_D.wall.with_alpha(0.55f), box_of(room), 3);
            c.font = "700 20px Fredoka";
            c.textAlign = Align::center;
            c.fillStyle = STYLE_D.plum.with_alpha(0.75f);
            c.fillText("Coming soon", box_of(room).centre().x, box_of(room).centre().y + 30);
        }
    });
    if (level == 0) {
        const Vec2 flap{(map.plan.den_door.x + 0.5) * C, map.plan.den_door.y * C + FACE};
        cel(c, [&](Ctx& c) {
            c.moveTo(flap.x - 14, flap.y);
            c.lineTo(flap.x - 14, flap.y - 14);
            c.arc(flap.x, flap.y - 14, 14, PI, TAU);
            c.lineTo(flap.x + 14, flap.y);
            c.closePath();
        }, STYLE_D.plum, flap.y - 28, flap.y, 1.7);
        paw_print(c, flap - Vec2{0, 11}, 6, STYLE_D.butter);
        const Vec2 front{(map.plan.front_door.x + 0.5) * C, (map.plan.front_door.y + 1) * C};
        cel_box(c, {front.x - 19, front.y - 5, 38, 10}, 3, "#C98A6A", 1.6);
    }
}

}  // namespace tuft::house
