#include "art/bedroom.h"

#include <algorithm>

#include "art/decor.h"
#include "art/light.h"
#include "art/materials.h"

namespace tuft {

static constexpr double FLOOR = 236;
static constexpr Colour TRIM = "#E9D7C4", WOOD = "#C9906C", BED = "#BD98C8", LAMPLIGHT = "#FFCE82", MOONLIGHT = "#FFF4C4";

// ---- the room

static void paint_wall(Ctx& c, const Rect& v) {
    c.fillStyle = vertical_gradient(v.y, FLOOR, {{0, "#57527F"}, {1, "#6E6795"}});
    c.fillRect(v.x - 2, v.y - 2, v.w + 4, FLOOR + 4 - v.y);
    c.fillStyle = "rgba(255,246,236,.08)";
    for (double row = std::floor((v.y - 86) / 36); 86 + 36 * row < FLOOR - 10; row++) {
        const double shift = std::fmod(std::abs(row), 2) * 18;
        for (double x = 8 + shift + 36 * std::floor((v.x - 8) / 36); x < v.right(); x += 36) star(c, x, 86 + 36 * row, 3);
    }
    additive_glow(c, {68, 150}, 120, 110, "#C8D6FF", 0.12);
}

static void night_curtain(Ctx& c, double outer, double side) {
    const double top = 78, hem = 204;
    cel(c, [=](Ctx& c) {
        c.moveTo(outer, top);
        c.lineTo(outer + 22 * side, top);
        c.quadraticCurveTo(outer + 8 * side, 140, outer + 16 * side, hem);
        c.quadraticCurveTo(outer + 8 * side, hem + 4, outer - 2 * side, hem);
        c.closePath();
    }, "#C99BC0", top, hem, 1.6);
    line(c, "rgba(150,100,150,.5)", 1.2, {{outer + 8 * side, top + 6}, {outer + 2 * side, 140}, {outer + 6 * side, hem - 8}});
}

static void paint_window(Ctx& c) {
    constexpr Rect GLASS = {27, 89, 82, 94};
    constexpr Vec2 MOON = {84, 114};
    soft_shadow(c, 70, 198, 58, 5, 0.22);
    cel_box(c, GLASS.expanded(7), 12, TRIM);
    const auto kept = c.scoped_save();
    c.fillStyle = vertical_gradient(90, 182, {{0, "#2F3A72"}, {1, "#5160A0"}});
    fill_box(c, GLASS, 7);
    additive_glow(c, MOON, 30, 30, MOONLIGHT, 0.45);
    fill_disc(c, MOONLIGHT, MOON, 13);
    fill_disc(c, "#3A4680", MOON - Vec2{6, 4}, 11);
    c.fillStyle = "#FFF6E0";
    star(c, 40, 104, 4);
    star(c, 56, 160, 3.2);
    star(c, 96, 166, 3.6);
    star(c, 44, 140, 2.8);
    line(c, TRIM, 4, {{68, 89}, {68, 183}});
    line(c, TRIM, 4, {{27, 136}, {109, 136}});
    c.strokeStyle = outline_colour(TRIM);
    c.lineWidth = 1.2;
    rounded_rect_path(c, GLASS.x, GLASS.y, GLASS.w, GLASS.h, 7);
    c.stroke();
    night_curtain(c, 14, 1);
    night_curtain(c, 122, -1);
    cel_box(c, {6, 72, 128, 7}, 3, WOOD, 1.5);
}

static void paint_floor(Ctx& c, const Rect& v) {
    c.fillStyle = vertical_gradient(FLOOR, 640, {{0, "#B48478"}, {1, "#C69683"}});
    c.fillRect(v.x - 2, FLOOR, v.w + 4, v.bottom() + 2 - FLOOR);
    // The boards come toward us.
    const double bottom = v.bottom() + 2;
    const double reach = 46 * std::ceil((std::max(200 - v.x, v.right() - 200) / 0.62 + 46) / 46);
    for (double b = -reach; b <= reach; b += 46) {
        const double far = 200 + 0.62 * b, near = 200 + 0.62 * b + 0.63 * b * (bottom - FLOOR) / 404;
        line(c, "rgba(120,72,70,.26)", 1.4, {{far, FLOOR}, {near, bottom}});
        c.fillStyle = "rgba(255,240,228,.07)";
        c.beginPath();
        polyline_path(c, {{far + 1.5, FLOOR}, {far + 5, FLOOR}, {near + 8, bottom}, {near + 2, bottom}});
        c.fill();
    }
    c.fillStyle = vertical_gradient(FLOOR, FLOOR + 20, {{0, shadow_colour(0.28)}, {1, shadow_colour(0)}});
    c.fillRect(v.x - 2, FLOOR, v.w + 4, 20);
    cel_box(c, {v.x - 6, FLOOR - 10, v.w + 12, 11}, 0, TRIM, 1.4);

    soft_shadow(c, 203, 612, 176, 32, 0.16);
    cel_oval(c, {200, 606}, 170, 30, "#9FCDB8", 1.7);
    stitches(c, [](Ctx& c) { c.ellipse(200, 606, 152, 22, 0, 0, TAU); }, "rgba(255,246,236,.7)", 2, 7, 7);
}

static void paint_bedside_table(Ctx& c, const NightBedroom& look) {
    if (look.lamp_is_on) {
        additive_glow(c, {371, 170}, 200, 180, LAMPLIGHT, 0.34);
        additive_glow(c, {330, 300}, 200, 90, LAMPLIGHT, 0.16);
    }
    soft_shadow(c, 372, 262, 36, 6, 0.28);
    cel_box(c, {342, 196, 58, 64}, 6, "#D59E74", 1.8);
    cel_box(c, {348, 226, 46, 26}, 4, "#C98E66", 1.2);
    cel_disc(c, {371, 239}, 3, "#F2D9BE", 1.1);
    cel_box(c, {364, 170, 14, 26}, 4, "#F2D9BE", 1.4);
    cel_polygon(c, {{360, 140}, {382, 140}, {390, 172}, {352, 172}}, look.lamp_is_on ? PALETTE.butter : mix(PALETTE.butter, "#6E6795", 0.5), 1.6);
    if (look.lamp_is_on) fill_box(c, "rgba(255,250,235,.8)", {356, 166, 30, 4}, 2);
    if (!look.shows_glasses) return;
    for (const double x : {352.0, 366.0}) ring(c, INK, 1.8, {x, 190}, 5);
    line(c, INK, 1.8, {{357, 189}, {359, 187}, {361, 189}});
}

// What wide windows show to both sides.
static void paint_sides(Ctx& c, const Rect& v) {
    if (v.x < -70) {  // a chest of drawers with a plant
        soft_shadow(c, -78, 300, 66, 7, 0.24);
        cel_box(c, {-136, 176, 116, 118}, 8, "#D59E74", 1.8);
        for (const double y : {186.0, 221.0, 256.0}) {
            cel_box(c, {-128, y, 100, 30}, 5, "#C98E66", 1.2);
            for (const double x : {-100.0, -56.0}) cel_disc(c, {x, y + 15}, 3, "#F2D9BE", 1.1);
        }
        house_plant(c, {-108, 176}, {.has_long_leaves = true, .pot = "#EFA07E", .size = 1.3});
        standing_books(c, {-82, 176}, {PALETTE.lilac, PALETTE.rose, PALETTE.mint, PALETTE.butter}, {.last_leans = true});
    }
    if (v.x < -200) framed_picture(c, {-230, 70, 64, 76}, PictureMotif::heart);
    if (v.right() > 500) {  // a wardrobe, below the fairy lights
        soft_shadow(c, 496, 306, 78, 8, 0.24);
        cel_box(c, {428, 74, 136, 224}, 12, BED, 1.9);
        for (const double x : {436.0, 498.0}) cel_box(c, {x, 86, 58, 196}, 7, "#AE88BB", 1.3);
        for (const double x : {488.0, 504.0}) cel_disc(c, {x, 184}, 3.4, "#F2D9BE", 1.1);
    }
    if (v.right() > 660) framed_picture(c, {600, 76, 70, 58}, PictureMotif::hills);
}

// The bed without duvet and sleeper.
static void paint_bed(Ctx& c) {
    soft_shadow(c, 204, 548, 164, 14, 0.28);
    cel_box(c, {62, 116, 276, 110}, 28, BED, 2);
    cel_box(c, {82, 132, 236, 82}, 20, "#AE88BB", 1.4);
    for (const Vec2 at : {Vec2{120, 160}, {200, 150}, {280, 160}}) fill_disc(c, "rgba(255,246,236,.28)", at, 4);
    fill_box(c, "rgba(255,246,236,.2)", {90, 120, 200, 5}, 2.5);
    for (const double x : {66.0, 322.0}) cel_box(c, {x, 530, 12, 18}, 3, "#8E6A9C", 1.4);
    cel_box(c, {58, 470, 284, 64}, 10, "#A580B2", 2);
    cel_box(c, {64, 196, 272, 300}, 22, "#F4EEF6", 1.8);
    cel_box(c, {104, 184, 192, 66}, 26, PALETTE.cream, 1.8);
    line(c, shadow_colour(0.16), 1.6, {{130, 236}, {200, 248}, {270, 236}});
}

void night_bedroom(Ctx& c, const Rect& view, const NightBedroom& look) {
    paint_wall(c, view);
    if (view.y < -20) framed_picture(c, {164, 40, 72, 52}, PictureMotif::fish, {.wood = "#F2D9BE", .width = 7});  // else both would hide behind the display
    if (view.y < -38) {
        wall_shelf(c, 300, 396, 84);
        standing_books(c, {306, 84}, {PALETTE.lilac, PALETTE.rose, PALETTE.mint, PALETTE.butter}, {.height = 30, .last_leans = true});
        house_plant(c, {378, 84}, {.size = 1.1});
    }
    paint_window(c);
    paint_floor(c, view);
    paint_sides(c, view);
    paint_bedside_table(c, look);
    paint_bed(c);
}

void fairy_lights(Ctx& c, const Rect& view, double t, double above) {
    constexpr double BOW = 210, FIRST = -10, LOW = 30;  // the wire hangs in bows, from nails that are high and low in turn
    constexpr int BULBS = 6;
    static constexpr Colour COLOURS[] = {PALETTE.butter, PALETTE.rose, PALETTE.mint, PALETTE.butter, PALETTE.lilac};
    const auto nail = [](int i) { return Vec2{FIRST + BOW * i, i % 2 ? -6.0 : -30.0}; };
    const auto kept = c.scoped_save();
    c.translate(0, std::clamp(above + 6, 0.0, 30.0));
    for (int i = int(std::floor((view.x - FIRST) / BOW)); nail(i).x < view.right(); i++) {
        const Vec2 from = nail(i), to = nail(i + 1), low = {(from.x + to.x) / 2, LOW};
        line(c, "#3E3862", 1.6, {from, low, to});
        for (int b = 0; b < BULBS; b++) {
            const double s = double(b) / BULBS;
            const Vec2 at = from * ((1 - s) * (1 - s)) + low * (2 * (1 - s) * s) + to * (s * s) + Vec2{0, 7};
            const int number = BULBS * i + b, colour = (number % 5 + 5) % 5;
            light_spot(c, at, 16, 16, COLOURS[colour], 0.5 * (0.6 + 0.4 * std::sin(2 * t + 1.7 * number)));
            const auto place = c.scoped_save();
            c.translate(at.x, at.y);
            draw_cached(c, hash_of("fairy light", colour), [&] {
                cel_oval(c, {0, 0}, 3.6, 5, COLOURS[colour], 1.1);
                fill_disc(c, "rgba(255,255,255,.6)", {-1, -2}, 1.2);
            });
        }
    }
}

// ---- the duvet

// Who lies below it: how high the chest is, and to which side.
struct Below {
    double rise, roll;

    void top_edge(Ctx& c, double y) const { c.quadraticCurveTo(200 + 60 * roll, y - 16 - rise, 332, y); }
};

static void duvet_path(Ctx& c, const Below& body, double top) {
    constexpr double HEM = DUVET_HEM;
    c.moveTo(68, top);
    body.top_edge(c, top);
    c.lineTo(338, HEM - 8);
    c.quadraticCurveTo(330, HEM + 6, 300, HEM + 4);
    c.quadraticCurveTo(250, HEM + 14, 200, HEM + 2);
    c.quadraticCurveTo(150, HEM + 14, 100, HEM + 4);
    c.quadraticCurveTo(70, HEM + 6, 62, HEM - 8);
    c.closePath();
}

static void paint_duvet(Ctx& c, const Below& body, double top, double heave, bool lamp) {
    const auto [rise, roll] = body;
    cel(c, [=](Ctx& c) { duvet_path(c, body, top); }, DUVET_BLUE, DUVET_TOP, DUVET_HEM, 2, [=](Ctx& c) {
        c.fillStyle = "rgba(255,255,255,.5)";
        for (int row = 0; row < 6; row++)
            for (double x = row % 2 ? 88.8 : 112.8; x < 330; x += 48) star(c, x, 280 + 38 * row, 5);
        c.fillStyle = vertical_gradient(DUVET_HEM - 54, DUVET_HEM, {{0, DUVET_SHADE.with_alpha(0)}, {1, DUVET_SHADE}});
        c.fillRect(50, DUVET_HEM - 54, 300, 80);
        c.fillStyle = horizontal_gradient(280, 338, {{0, shadow_colour(0)}, {1, shadow_colour(0.14)}});
        c.fillRect(280, 230, 60, 280);
        light_spot(c, {190 + 50 * roll, 326 - rise}, 96 + 14 * heave, 58 + 10 * heave, "#FFFFFF", 0.42 + 0.2 * heave);
        if (heave > 0) light_spot(c, {190 + 50 * roll, 404 - rise}, 128, 34, "#5E7FB4", 0.6 * heave);  // a hump throws its shade
        line(c, "rgba(86,110,160,.28)", 1.8, {{172 + 30 * roll, 410}, {166, 446}, {154, DUVET_HEM - 10}});
        line(c, "rgba(86,110,160,.28)", 1.8, {{228 + 30 * roll, 410}, {234, 446}, {246, DUVET_HEM - 10}});
        if (lamp) additive_glow(c, {330, 300}, 140, 120, LAMPLIGHT, 0.12);
    });
    cel(c, [=](Ctx& c) {  // turned down at the top
        c.moveTo(68, top);
        body.top_edge(c, top);
        c.lineTo(334, top + 20);
        c.quadraticCurveTo(200 + 60 * roll, top + 4 - rise, 66, top + 20);
        c.closePath();
    }, "#EEF4FB", 240, 272, 1.8);
}

void duvet(Ctx& c, const Duvet& look) {
    // In steps too small to be seen, so that its drawings come round with every breath.
    const double heave = snapped(look.heave, 0.05), lift = snapped(look.lift, 1);
    const Below body = {snapped(2.5 * look.breath, 0.25) + 10 * heave, snapped(look.roll, 0.01)};
    draw_cached(c, hash_of("duvet", body.rise, body.roll, heave, lift, look.lamp_is_on), [&] { paint_duvet(c, body, DUVET_TOP + 0.6 * lift, heave, look.lamp_is_on); });
}

void duvet_piece(Ctx& c, const Rect& box) {
    cel_box(c, box, 9, DUVET_BLUE, 1.8, [&](Ctx& c) {
        c.fillStyle = "rgba(255,255,255,.55)";
        const Vec2 apart = box.w > box.h ? Vec2{0.32 * box.w, 0} : Vec2{0, 0.32 * box.h};
        for (const int i : {-1, 0, 1}) star(c, box.centre().x + i * apart.x, box.centre().y + i * apart.y, 4);
    });
}

}  // namespace tuft
