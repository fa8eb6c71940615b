#include "house/art/room_labels.h"

#include "art/shading.h"
#include "house/art/rooms.h"

namespace tuft::house {
namespace {

constexpr double C = CELL_SIZE;

std::string capitals(std::string_view text) {
    std::string out(text);
    for (char& letter : out)
        if (letter >= 'a' && letter <= 'z') letter = char(letter - 'a' + 'A');
    return out;
}

// Draws around `at` in units of the screen; from its own picture after the first time.
template <class F>
void placed(Ctx& c, Vec2 at, double unit_size, uint64_t key, F&& paint) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(unit_size);
    c.draw_cached(key, [&] {
        c.textBaseline = Baseline::middle;
        c.fillStyle = PALETTE.plum;
        paint();
    });
}

constexpr double NAME_SIZE = 10.5, NAME_HIGH = 16;  // of a room's name and its pill

double pill_width(std::string_view text, double size) { return measure_text(Font(size, 700), text).width + 13; }

// A small sign with one line on it, hanging from its upper left corner or around its middle.
void paint_pill(Ctx& c, std::string_view text, double size, double high, bool centred) {
    c.font = Font(size, 700);
    const double w = pill_width(text, size), x = centred ? -w / 2 : 0;
    fill_box(c, shadow_colour(0.14), {x, 1.6, w, high}, high / 2);
    fill_box(c, "rgba(255,246,236,.93)", {x, 0, w, high}, high / 2);
    c.fillText(text, x + 6.5, high / 2 + 0.5);
}

void draw_name(Ctx& c, const HouseMap& map, const Room& room, double unit_size) {
    const Rect box = name_box(map, room, unit_size);
    placed(c, {box.x, box.y}, unit_size, hash_of("house room", room.id), [&] { paint_pill(c, capitals(room.name), NAME_SIZE, NAME_HIGH, false); });
}

void draw_closed(Ctx& c, const Room& room, double unit_size) {
    placed(c, box_of(room).centre(), unit_size, hash_of("house closed", room.id), [&] {
        constexpr std::string_view SOON = "Coming soon";
        const Font name(15, 700), small(11, 800, Typeface::nunito);
        c.textAlign = Align::center;
        c.font = name;
        double w = c.measureText(room.name).width;
        c.font = small;
        w = std::max(w, c.measureText(SOON).width) + 28;
        soft_shadow(c, 0, 23, 0.5 * w, 5, 0.16);
        cel_box(c, {-w / 2, -22, w, 44}, 14, PALETTE.cream, 1.5);
        c.fillStyle = PALETTE.plum;
        c.font = name;
        c.fillText(room.name, 0, -7);
        c.fillStyle = INK.with_alpha(0.75f);
        c.font = small;
        c.fillText(SOON, 0, 10);
    });
}

}  // namespace

Rect name_box(const HouseMap& map, const Room& room, double unit_size) {
    const Rect box = box_of(room);
    const double w = pill_width(capitals(room.name), NAME_SIZE) * unit_size, from_wall = WALL_THICKNESS / 2 + 4;
    const double x = std::min(map.decor.in_room(room).name_column * C + from_wall, box.right() - from_wall - w);
    const double h = NAME_HIGH * unit_size;
    return {x, box.bottom() - WALL_THICKNESS - 3 - h, w, h};
}

Rect veil_of(const Room& room) {
    const Rect box = box_of(room);
    return {box.x + WALL_THICKNESS / 2, box.y + 1, box.w - WALL_THICKNESS, box.h - WALL_THICKNESS};
}

void veil(Ctx& c, const Room& room) { fill_box(c, "rgba(247,236,232,.6)", veil_of(room), 3); }

void draw_labels(Ctx& c, const HouseMap& map, int level, double unit_size) {
    for (const Room& room : map.plan.rooms)
        if (room.level == level) map.is_open(room) ? draw_name(c, map, room, unit_size) : draw_closed(c, room, unit_size);
    if (level < 0) return;
    const Cell flap = map.plan.den_door;
    placed(c, {(flap.x + 0.5) * C, flap.y * C - 22 * unit_size - 4}, unit_size, hash_of("house den sign"), [&] { paint_pill(c, "Den ↓", 12, 19, true); });
}

}  // namespace tuft::house
