#include "house/art/rugs.h"

#include "art/materials.h"
#include "art/props.h"
#include "house/art/rooms.h"

namespace tuft::house {
namespace {

struct RugColours {
    Colour main, trim = PALETTE.cream;
};
struct RoomRugs {
    std::string_view room;
    RugColours choice[3];
};
constexpr Colour BUTTER = "#F5BE55", MINT = "#8CCBB0", LILAC = "#CDB3E3";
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

// How alike two colours are in hue, however pale: from −1 to 1.
double likeness(Colour a, Colour b) {
    const auto dot = [](Colour a, Colour b) { return a.r * b.r + a.g * b.g + a.b * b.b; };
    const auto hue = [](Colour c) { const float grey = (c.r + c.g + c.b) / 3; return Colour(c.r - grey, c.g - grey, c.b - grey); };
    const Colour x = hue(a), y = hue(b);
    return dot(x, y) / std::sqrt(std::max(1e-9f, dot(x, x) * dot(y, y)));
}

// One of three, but never the one that is most like the floor.
const RugColours& colours_of(const Room& room, double v) {
    const RoomRugs& rugs = *std::ranges::find(RUGS, room.id, &RoomRugs::room);
    const FloorLook& floor = look_of(room).floor;
    const Colour ground = floor.kind == FloorKind::check ? floor.seam : floor.base;
    const auto alike = std::ranges::max_element(rugs.choice, {}, [&](const RugColours& rug) { return likeness(rug.main, ground); });
    const ptrdiff_t chosen = int(100 * v) % 2;  // of the other two
    return rugs.choice[chosen >= alike - rugs.choice ? chosen + 1 : chosen];
}

void round_rug(Ctx& c, const Rect& r, const RugColours& colours) {
    const Vec2 middle = r.centre();
    const auto ring = [&](double size) { return [=](Ctx& c) { c.ellipse(middle.x, middle.y, size * r.w / 2, size * r.h / 2, 0, 0, TAU); }; };
    const auto band = [&](Ctx& c, double size, Colour colour, double width) {
        c.strokeStyle = colour;
        c.lineWidth = width;
        c.beginPath();
        ring(size)(c);
        c.stroke();
    };
    const Colour main = mix(colours.main, "#FFFFFF", 0.25);
    const auto scallops = [&](Ctx& c) { scalloped_path(c, {middle, r.w / 2, r.h / 2}, 24, 0.04); };
    cel(c, scallops, main, r.y, r.bottom(), 1.4, [&](Ctx& c) {
        band(c, 0.74, colours.trim, 4.5);
        band(c, 0.46, colours.trim, 3.4);
        fill_oval(c, mix(colours.main, INK, 0.08), middle, 0.3 * r.w / 2, 0.3 * r.h / 2);
        stitches(c, ring(0.89), mix(colours.trim, main, 0.2), 1.6, 4);
    });
    paw_print(c, middle + Vec2{0, 1}, 7, mix(colours.trim, main, 0.15));
}

void square_rug(Ctx& c, const Rect& r, const RugColours& colours, double v) {
    const bool upright = r.h > r.w;
    const double end = upright ? r.w : r.h;
    for (int i = 0; i < int(end / 5); i++)  // the fringe on its short ends
        for (const double side : {-1.0, 1.0}) {
            const double along = 4 + 5.0 * i, out = side * ((upright ? r.h : r.w) / 2);
            const Vec2 knot = upright ? Vec2{r.x + along, r.centre().y + out} : Vec2{r.centre().x + out, r.y + along};
            line(c, mix(colours.trim, "#B07862", 0.45), 1.8, {knot, knot + (upright ? Vec2{0.6, 4 * side} : Vec2{4 * side, 0.6})});
        }
    const Colour main = mix(colours.main, "#FFFFFF", 0.25), mark = mix(colours.main, INK, 0.1);
    cel_box(c, r, 5, main, 1.4, [&](Ctx& c) {
        c.strokeStyle = colours.trim;
        c.lineWidth = 2.6;
        rounded_rect_path(c, r.x + 5.5, r.y + 5.5, r.w - 11, r.h - 11, 3.5);
        c.stroke();
        const int count = int(r.w / 14), middle = (count - 1) / 2;
        const auto diamonds = [&](double y) {
            for (int i = 0; i < count; i++) {
                const Vec2 at{r.x + 12 + i * (r.w - 24) / std::max(1, count - 1), y};
                constexpr double SIZE = 4.4;
                c.fillStyle = std::min(i, count - 1 - i) % 2 == middle % 2 ? mark : colours.trim;
                c.beginPath();
                polyline_path(c, {at - Vec2{SIZE, 0}, at - Vec2{0, SIZE}, at + Vec2{SIZE, 0}, at + Vec2{0, SIZE}});
                c.fill();
            }
        };
        diamonds(r.centre().y);
        if (r.h > 50)  // there is room for more
            for (const double off : {-0.27, 0.27}) {
                const double y = r.centre().y + off * r.h;
                if (upright) diamonds(y);
                else if (v < 0.7) stitches(c, [&](Ctx& c) { polyline_path(c, {{r.x + 12, y}, {r.right() - 12, y}}); }, mark, 2.4, 5);
                else for (const double by : {-3.5, 3.5}) fill_box(c, by < 0 ? colours.trim : mark, {r.x + 8, y + by - 1.6, r.w - 16, 3.2}, 0);
            }
    });
}

}  // namespace

void paint_rug(Ctx& c, const Room& room, const PlacedRug& rug) {
    constexpr double C = CELL_SIZE;
    const Rect r{rug.x * C + 6, rug.y * C + 8, rug.w * C - 12, rug.h * C - 14};
    const RugColours& colours = colours_of(room, rug.variant);
    const bool round = rug.variant < MAX_ROUND_VARIANT && rug.w == 2 && rug.h == 2;
    if (round) {
        fill_oval(c, shadow_colour(0.13), r.centre() + Vec2{1.5, 3}, r.w / 2, r.h / 2);
        return round_rug(c, r, colours);
    }
    fill_box(c, shadow_colour(0.13), {r.x + 1.5, r.y + 3, r.w, r.h}, 6);
    square_rug(c, r, colours, rug.variant);
}

}  // namespace tuft::house
