/*
 * Paints one decorative rug: first a soft shadow, then a round or a rectangular body on top of it.
 * The room's id and floor narrow the colours down to two choices, and the rug's `variant` picks
 * between them. The same `variant` also affects the shape and, on wide rugs, the pattern, so
 * nothing here is random and a rug looks the same at each repaint. The body painters receive the
 * finished box and colours and draw from the bottom layer up, so the order of their calls matters.
 */
#include "house/art/rugs.h"

#include "art/materials.h"
#include "art/props.h"
#include "house/art/rooms.h"

namespace tuft::house {
namespace {

struct RugColours {
    // A choice that names one colour gets a cream trim. The first sunroom rug, {MINT, BUTTER},
    // sets both.
    Colour main, trim = PALETTE.cream;
};
struct RoomRugs {
    std::string_view room;  // id of the room
    RugColours choices[3];
};
constexpr Colour BUTTER = "#F5BE55", MINT = "#8CCBB0", LILAC = "#CDB3E3";
// choose_colours dereferences its search in this table directly, so a room that gets a rug must
// have a row here.
constexpr RoomRugs RUGS[] = {
    {"hall", {{PALETTE.rose}, {MINT}, {LILAC}}},
    {"lounge", {{LILAC}, {MINT}, {PALETTE.sky_deep}}},
    {"kitchen", {{BUTTER}, {MINT}, {PALETTE.rose}}},
    {"bedroom", {{PALETTE.rose}, {BUTTER}, {PALETTE.sky_deep}}},
    {"bathroom", {{MINT}, {PALETTE.rose}, {BUTTER}}},
    {"study", {{PALETTE.sky_deep}, {MINT}, {LILAC}}},
    {"laundry", {{PALETTE.sky_deep}, {BUTTER}, {PALETTE.rose}}},
    {"sunroom", {{MINT, BUTTER}, {PALETTE.sky_deep}, {PALETTE.rose}}},
    {"spare", {{BUTTER, PALETTE.rose}, {MINT}, {LILAC}}},
    {"basement", {{"#B9B2C2", PALETTE.rose}, {BUTTER}, {PALETTE.sky_deep}}},
};

float dot_product(Colour a, Colour b) { return a.r * b.r + a.g * b.g + a.b * b.b; }

// Returns the colour without its grey part, as a vector whose direction depends only on the hue.
Colour chroma_of(Colour colour) {
    // The three parts of the result add up to 0. For example, (0.9, 0.6, 0.3) has grey 0.6 and
    // gives (0.3, 0, −0.3).
    const float grey = (colour.r + colour.g + colour.b) / 3;
    return Colour(colour.r - grey, colour.g - grey, colour.b - grey);
}

// Compares only the hues of two colours. Returns 1 for the same hue and −1 for complementary ones.
double hue_similarity(Colour a, Colour b) {
    const Colour x = chroma_of(a), y = chroma_of(b);
    // This is the cosine of the angle between the two vectors. The lower bound prevents a division
    // by zero when a colour is pure grey; the result is then about 0, neither similar nor
    // complementary.
    return dot_product(x, y) / std::sqrt(std::max(1e-9f, dot_product(x, x) * dot_product(y, y)));
}

// Chooses one of the room's three rugs, but never the one whose hue is most similar to the floor.
const RugColours& choose_colours(const Room& room, double variant) {
    const RoomRugs& rugs = *std::ranges::find(RUGS, room.id, &RoomRugs::room);
    const FloorLook& floor = look_of(room).floor;
    const Colour ground = floor.kind == FloorKind::check ? floor.seam : floor.base;
    const auto similarity = [&](const RugColours& rug) { return hue_similarity(rug.main, ground); };
    // On a tie, max_element returns the first of the equal choices, so that one is excluded.
    const ptrdiff_t most_similar = std::ranges::max_element(rugs.choices, {}, similarity) - rugs.choices;
    // The parity of the hundredths alternates quickly, so both colours occur on either side of the
    // thresholds that select shape and pattern. With variant 0.375, 37 % 2 gives 1. If the
    // excluded index is 0 or 1, the next line raises this to 2; if it is 2, index 1 stays.
    ptrdiff_t chosen = int(100 * variant) % 2;  // index among the two other rugs
    if (chosen >= most_similar) chosen++;
    return rugs.choices[chosen];
}

void paint_round_rug(Ctx& c, const Rect& box, const RugColours& colours) {
    const Vec2 middle = box.centre();
    const Colour main = mix(colours.main, "#FFFFFF", 0.25);
    // Adds an oval to the path. At size 1 it touches the sides of the box.
    const auto add_oval = [&](Ctx& c, double size) {
        c.ellipse(middle.x, middle.y, size * box.w / 2, size * box.h / 2, 0, 0, TAU);
    };
    const auto stroke_band = [&](Ctx& c, double size, double width) {
        c.strokeStyle = colours.trim;
        c.lineWidth = width;
        c.beginPath();
        add_oval(c, size);
        c.stroke();
    };
    const auto edge = [&](Ctx& c) { scalloped_path(c, {middle, box.w / 2, box.h / 2}, 24, 0.04); };
    cel(c, edge, main, box.y, box.bottom(), 1.4, [&](Ctx& c) {
        stroke_band(c, 0.74, 4.5);
        stroke_band(c, 0.46, 3.4);
        fill_oval(c, mix(colours.main, INK, 0.08), middle, 0.3 * box.w / 2, 0.3 * box.h / 2);
        stitches(c, [&](Ctx& c) { add_oval(c, 0.89); }, mix(colours.trim, main, 0.2), 1.6, 4);
    });
    // Comes last because it lies on the dark oval in the middle, which would otherwise cover it.
    paw_print(c, middle + Vec2{0, 1}, 7, mix(colours.trim, main, 0.15));
}

// Paints the fringe along the two short ends of a rug.
void paint_fringe(Ctx& c, const Rect& box, Colour colour) {
    // A square rug counts as running west to east, so its fringe is on the left and right.
    const bool runs_north_south = box.h > box.w;
    const Vec2 middle = box.centre();
    const double end_width = runs_north_south ? box.w : box.h, half_length = (runs_north_south ? box.h : box.w) / 2;
    // Threads are 5 apart and start 4 from the corner. An end of 48 gets 9 threads, at 4, 9 and so
    // on up to 44, so none passes the far corner.
    for (int i = 0; i < int(end_width / 5); i++)
        for (const double side : {-1.0, 1.0}) {
            const double along = 4 + 5.0 * i, out = side * half_length;
            Vec2 knot{middle.x + out, box.y + along}, thread{4 * side, 0.6};
            if (runs_north_south) {
                knot = {box.x + along, middle.y + out};
                thread = {0.6, 4 * side};
            }
            line(c, colour, 1.8, {knot, knot + thread});
        }
}

// Paints a row of diamonds in two alternating colours. The row is symmetrical.
void paint_diamonds(Ctx& c, const Rect& box, double y, Colour middle_colour, Colour other_colour) {
    constexpr double SIZE = 4.4;
    const int count = int(box.w / 14), middle = (count - 1) / 2;
    for (int i = 0; i < count; i++) {
        // The first and last diamonds are centred 12 from the sides. The max avoids dividing by
        // zero when there is only one.
        const Vec2 at{box.x + 12 + i * (box.w - 24) / std::max(1, count - 1), y};
        // Counting from the nearer end makes the row symmetrical. Six diamonds give 0 1 2 2 1 0
        // with `middle` 2, so the two in the centre share `middle_colour`.
        const int from_end = std::min(i, count - 1 - i);
        c.fillStyle = from_end % 2 == middle % 2 ? middle_colour : other_colour;
        c.beginPath();
        polyline_path(c, {at - Vec2{SIZE, 0}, at - Vec2{0, SIZE}, at + Vec2{SIZE, 0}, at + Vec2{0, SIZE}});
        c.fill();
    }
}

void paint_rectangular_rug(Ctx& c, const Rect& box, const RugColours& colours, double variant) {
    constexpr double MIN_HEIGHT_FOR_THREE_ROWS = 50;
    constexpr double SEAM_SHARE = 0.7;  // share of the wide rugs that have seams. The others have stripes.
    const Colour main = mix(colours.main, "#FFFFFF", 0.25), dark = mix(colours.main, INK, 0.1);
    const auto paint_seam = [&](Ctx& c, double y) {
        const auto seam = [&](Ctx& c) { polyline_path(c, {{box.x + 12, y}, {box.right() - 12, y}}); };
        stitches(c, seam, dark, 2.4, 5);
    };
    const auto paint_stripe = [&](Ctx& c, double middle_y, Colour colour) {
        fill_box(c, colour, {box.x + 8, middle_y - 1.6, box.w - 16, 3.2}, 0);
    };
    // Paints the pattern above or below the diamonds in the middle of the rug.
    const auto paint_outer_pattern = [&](Ctx& c, double y) {
        const bool runs_north_south = box.h > box.w;
        if (runs_north_south) {
            paint_diamonds(c, box, y, dark, colours.trim);
        } else if (variant < SEAM_SHARE) {
            paint_seam(c, y);
        } else {
            paint_stripe(c, y - 3.5, colours.trim);
            paint_stripe(c, y + 3.5, dark);
        }
    };
    // Painted before the body, which then covers the inner ends of the threads.
    paint_fringe(c, box, mix(colours.trim, "#B07862", 0.45));
    cel_box(c, box, 5, main, 1.4, [&](Ctx& c) {
        c.strokeStyle = colours.trim;
        c.lineWidth = 2.6;
        rounded_rect_path(c, box.x + 5.5, box.y + 5.5, box.w - 11, box.h - 11, 3.5);
        c.stroke();
        paint_diamonds(c, box, box.centre().y, dark, colours.trim);
        // Leaves only this callback. A rug up to 50 high keeps its single middle row, as the outer
        // rows would crowd it.
        if (box.h <= MIN_HEIGHT_FOR_THREE_ROWS) return;
        for (const double from_middle : {-0.27, 0.27}) paint_outer_pattern(c, box.centre().y + from_middle * box.h);
    });
}

}  // namespace

void paint_rug(Ctx& c, const Room& room, const PlacedRug& rug) {
    constexpr double C = CELL_SIZE;
    // The margins keep the fringe, 4 long, and the shadow, shifted by up to 3, inside the rug's
    // own cells.
    const Rect box{rug.x * C + 6, rug.y * C + 8, rug.w * C - 12, rug.h * C - 14};
    const RugColours& colours = choose_colours(room, rug.variant);
    const bool is_round = rug.variant < MAX_ROUND_VARIANT && rug.w == 2 && rug.h == 2;
    if (is_round) {
        fill_oval(c, shadow_colour(0.13), box.centre() + Vec2{1.5, 3}, box.w / 2, box.h / 2);
        paint_round_rug(c, box, colours);
    } else {
        fill_box(c, shadow_colour(0.13), {box.x + 1.5, box.y + 3, box.w, box.h}, 6);
        paint_rectangular_rug(c, box, colours, rug.variant);
    }
}

}  // namespace tuft::house
