/*
 * Places and paints the signs on the map of the house: a name in each open room, a card in each
 * closed one, and a sign at the den's door. Positions are in units of the house, while the signs
 * are laid out in units of the screen, and the factor `k` converts from the second to the first.
 * name_box() uses the same text measurement as the painter, so its box fits the painted pill.
 */
#include "house/art/labels.h"

#include "art/parts.h"
#include "house/art/rooms.h"

namespace tuft::house {
namespace {

constexpr double C = HOUSE_CELL;

std::string capitals(std::string_view text) {
    std::string out(text);
    // Only the letters a to z change. Other bytes, such as those of an accented letter in UTF-8,
    // stay as they are.
    for (char& letter : out)
        if (letter >= 'a' && letter <= 'z') letter = char(letter - 'a' + 'A');
    return out;
}

// Draws around `at` in units of the screen; from its own picture after the first time.
template <class F>
void placed(Ctx& c, Vec2 at, double k, uint64_t key, F&& paint) {
    const auto kept = c.scope();
    c.translate(at.x, at.y);
    c.scale(k);
    // `paint` may not run again for the same key, so its result must not depend on anything that
    // can change while the key stays the same.
    c.cached(key, [&] {
        c.textBaseline = Baseline::middle;
        c.fillStyle = STYLE_D.plum;
        paint();
    });
}

constexpr double NAME_SIZE = 10.5, NAME_HIGH = 16;  // of a room's name and its pill

// The 13 units are the margins, 6.5 on each side. paint_pill() starts its text at 6.5 to match.
double pill_width(std::string_view text, double size) { return measure_text(Font(size, 700), text).width + 13; }

// A small sign with one line on it, hanging from its upper left corner or around its middle.
void paint_pill(Ctx& c, std::string_view text, double size, double high, bool centred) {
    c.font = Font(size, 700);
    const double w = pill_width(text, size), x = centred ? -w / 2 : 0;
    fill_box(c, shadow(0.14), {x, 1.6, w, high}, high / 2);
    fill_box(c, "rgba(255,246,236,.93)", {x, 0, w, high}, high / 2);
    c.fillText(text, x + 6.5, high / 2 + 0.5);
}

void draw_name(Ctx& c, const HouseMap& map, const Room& room, double k) {
    const Rect box = name_box(map, room, k);
    placed(c, {box.x, box.y}, k, hash_of("house room", room.id), [&] { paint_pill(c, capitals(room.name), NAME_SIZE, NAME_HIGH, false); });
}

void draw_closed(Ctx& c, const Room& room, double k) {
    placed(c, box_of(room).centre(), k, hash_of("house closed", room.id), [&] {
        constexpr std::string_view SOON = "Coming soon";
        const Font name(15, 700), small(11, 800, Face::nunito);
        c.textAlign = Align::center;
        c.font = name;
        // Measuring uses the current font, so each line's font is set before its width is taken.
        // The wider line decides the card's width.
        double w = c.measureText(room.name).width;
        c.font = small;
        w = std::max(w, c.measureText(SOON).width) + 28;
        soft_shadow(c, 0, 23, 0.5 * w, 5, 0.16);
        cel_box(c, {-w / 2, -22, w, 44}, 14, STYLE_D.cream, 1.5);
        c.fillStyle = STYLE_D.plum;
        c.font = name;
        c.fillText(room.name, 0, -7);
        c.fillStyle = INK.with_alpha(0.75f);
        c.font = small;
        c.fillText(SOON, 0, 10);
    });
}

}  // namespace

Rect name_box(const HouseMap& map, const Room& room, double k) {
    const Rect box = box_of(room);
    const double w = pill_width(capitals(room.name), NAME_SIZE) * k, from_wall = WALL / 2 + 4;
    // The pill moves left if it would run into the right wall. If it may start at 312 at most, a
    // wanted position of 348 becomes 312.
    return {std::min(map.dressing.in(room).name_x * C + from_wall, box.right() - from_wall - w), box.bottom() - WALL - 3 - NAME_HIGH * k, w, NAME_HIGH * k};
}

Rect veil_of(const Room& room) {
    const Rect box = box_of(room);
    return {box.x + WALL / 2, box.y + 1, box.w - WALL, box.h - WALL};
}

void veil(Ctx& c, const Room& room) { fill_box(c, "rgba(247,236,232,.6)", veil_of(room), 3); }

void draw_labels(Ctx& c, const HouseMap& map, int level, double k) {
    for (const Room& room : map.plan.rooms)
        if (room.level == level) map.open(room) ? draw_name(c, map, room, k) : draw_closed(c, room, k);
    if (level < 0) return;
    const Cell flap = map.plan.den_door;
    // The pill is 19 high and starts 22 * k + 4 above the door's cell, so a gap of 3 * k + 4
    // remains below it: 7 if k is 1, and 10 if k is 2.
    placed(c, {(flap.x + 0.5) * C, flap.y * C - 22 * k - 4}, k, hash_of("house den sign"), [&] { paint_pill(c, "Den ↓", 12, 19, true); });
}

}  // namespace tuft::house
