/*
 * Draws names in open rooms, cards in rooms that aren't open, and the sign above the flap to the
 * den. draw_labels chooses the label for each room of a floor, and draw_label moves and scales the
 * canvas and paints through the cache. name_box measures with the same pill as the painting code,
 * so the two must change together.
 */
#include "house/art/room_labels.h"

#include "art/shading.h"
#include "house/art/rooms.h"

namespace tuft::house {
namespace {

constexpr double C = CELL_SIZE;

// Converts only the letters a to z. Room names contain no other lower-case letters.
std::string to_upper_case(std::string_view text) {
    std::string result(text);
    for (char& letter : result)
        if (letter >= 'a' && letter <= 'z') letter = char(letter - 'a' + 'A');
    return result;
}

// Moves the origin to the point `at` of the house, and calls `paint`, which draws the label in view units. The label is
// cached under `key`.
template <class F>
void draw_label(Ctx& c, Vec2 at, double unit_size, uint64_t key, F&& paint) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(unit_size);
    // The key has to stand for everything that `paint` draws. The position and the zoom are left
    // out of it, because they are applied to the canvas before.
    c.draw_cached(key, [&] {
        c.textBaseline = Baseline::middle;
        c.fillStyle = PALETTE.plum;
        paint();
    });
}

// ---- One line of text in a pill, a box with round ends

struct Pill {
    double font_size, height;
};
constexpr Pill NAME_PILL{.font_size = 10.5, .height = 16}, DEN_PILL{.font_size = 12, .height = 19};

double width_of(const Pill& pill, std::string_view text) {
    // The 13 is the space at both ends of the text, 6.5 each, and matches the 6.5 at which
    // paint_pill starts the text.
    return measure_text(Font(pill.font_size, 700), text).width + 13;
}

// Paints a pill whose upper left corner is at (left, 0).
void paint_pill(Ctx& c, const Pill& pill, std::string_view text, double left) {
    const double width = width_of(pill, text), r = pill.height / 2;
    c.font = Font(pill.font_size, 700);
    fill_box(c, shadow_colour(0.14), {left, 1.6, width, pill.height}, r);
    fill_box(c, "rgba(255,246,236,.93)", {left, 0, width, pill.height}, r);
    c.fillText(text, left + 6.5, r + 0.5);
}

void draw_room_name(Ctx& c, const HouseMap& map, const Room& room, double unit_size) {
    const Rect box = name_box(map, room, unit_size);
    draw_label(c, {box.x, box.y}, unit_size, hash_of("house room", room.id),
               [&] { paint_pill(c, NAME_PILL, to_upper_case(room.name), 0); });
}

void draw_den_sign(Ctx& c, Cell flap, double unit_size) {
    constexpr std::string_view TEXT = "Den ↓";
    // The 22 is in view units and the 4 in house units. The pill is 19 high and hangs down from
    // this point, so 3 view units and 4 house units stay free above the flap.
    const Vec2 above_flap{(flap.x + 0.5) * C, flap.y * C - 22 * unit_size - 4};
    draw_label(c, above_flap, unit_size, hash_of("house den sign"),
               [&] { paint_pill(c, DEN_PILL, TEXT, -width_of(DEN_PILL, TEXT) / 2); });
}

// ---- The card in a room that isn't open yet

void paint_coming_soon(Ctx& c, std::string_view room_name) {
    constexpr std::string_view SOON = "Coming soon";
    const Font large(15, 700), small(11, 800, Typeface::nunito);
    c.textAlign = Align::center;
    c.font = large;
    const double name_width = c.measureText(room_name).width;
    c.font = small;
    // measureText uses the current font, so each text is measured under its own. The card fits the
    // wider text plus 14 on either side.
    const double width = std::max(name_width, c.measureText(SOON).width) + 28;
    soft_shadow(c, 0, 23, 0.5 * width, 5, 0.16);
    cel_box(c, {-width / 2, -22, width, 44}, 14, PALETTE.cream, 1.5);
    c.fillStyle = PALETTE.plum;
    c.font = large;
    c.fillText(room_name, 0, -7);
    c.fillStyle = INK.with_alpha(0.75f);
    c.font = small;
    c.fillText(SOON, 0, 10);
}

void draw_coming_soon(Ctx& c, const Room& room, double unit_size) {
    draw_label(c, box_of(room).centre(), unit_size, hash_of("house closed", room.id),
               [&] { paint_coming_soon(c, room.name); });
}

}  // namespace

Rect name_box(const HouseMap& map, const Room& room, double unit_size) {
    const Rect box = box_of(room);
    const double width = width_of(NAME_PILL, to_upper_case(room.name)) * unit_size;
    const double height = NAME_PILL.height * unit_size;
    const double margin = WALL_THICKNESS / 2 + 4;
    const double wanted_x = map.decor.in_room(room).name_column * C + margin, max_x = box.right() - margin - width;
    // The name starts in its chosen column but moves left if it would run past the right margin.
    // With a right edge of 400, a margin of 10 and a width of 90, it starts at 300 at most.
    return {std::min(wanted_x, max_x), box.bottom() - WALL_THICKNESS - 3 - height, width, height};
}

Rect veil_rect(const Room& room) {
    const Rect box = box_of(room);
    // Leaves out half a wall's thickness on the left and right.
    return {box.x + WALL_THICKNESS / 2, box.y + 1, box.w - WALL_THICKNESS, box.h - WALL_THICKNESS};
}

void paint_veil(Ctx& c, const Room& room) { fill_box(c, "rgba(247,236,232,.6)", veil_rect(room), 3); }

void draw_labels(Ctx& c, const HouseMap& map, int level, double unit_size) {
    for (const Room& room : map.plan.rooms) {
        if (room.level != level) continue;
        if (map.is_open(room)) draw_room_name(c, map, room, unit_size);
        else draw_coming_soon(c, room, unit_size);
    }
    // Basements have negative levels.
    const bool is_ground_floor = level >= 0;
    if (is_ground_floor) draw_den_sign(c, map.plan.den_door, unit_size);
}

}  // namespace tuft::house
