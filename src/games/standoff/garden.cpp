// The garden at dusk: sky, the roofs next door, the fence with its lights, the lawn. Nothing in it moves but the twinkling.
#include <algorithm>

#include "art/light.h"
#include "art/props.h"
#include "art/sky.h"
#include "base/numbers.h"
#include "games/standoff/picture.h"

namespace tuft::standoff {

static constexpr double FIRST_POST = 36, APART = 160;  // the fence begins before the house's wall
static constexpr Colour RAIL = "#D8A07A", GRASS = "#8DB77F";
static constexpr Colour BULBS[] = {"#FFD97A", "#F4B3B0", "#BFE5D3", "#BFE3F5", "#E3D3EE"};

// ---- the sky and what stands against it

static void paint_sky(Ctx& c, const Rect& view) {
    c.fillStyle =
        vertical_gradient(view.y, FENCE, {{0, "#B7A3D9"}, {0.38, "#DDB9DA"}, {0.72, "#F7C7C0"}, {1, "#FFDDB4"}});
    c.fillRect(view.x, view.y, view.w, FENCE + 20 - view.y);
    const Vec2 sun = {236, FENCE - 58};
    additive_glow(c, sun, 190, 120, "#FFC98A", 0.26);
    additive_glow(c, sun, 60, 60, "#FFE2A8", 0.3);
    fill_disc(c, "#FFF0C8", sun, 24);
    static constexpr struct {
        double x, y, size;
        Colour colour;
    } CLOUDS[] = {{70, 232, 2.6, "rgba(255,226,222,.55)"}, {330, 168, 3, "rgba(250,214,228,.5)"}, {176, 270, 2, "rgba(255,236,220,.55)"},
                  {-120, 190, 3.2, "rgba(250,214,228,.5)"}, {560, 236, 2.6, "rgba(255,226,222,.55)"}};
    for (const auto& [x, y, size, colour] : CLOUDS) {
        const auto kept = c.scoped_save();
        c.translate(x, y);
        c.scale(1, 0.45);  // evening clouds lie flat
        cloud(c, {0, 0}, size, colour);
    }
    // These stand still, between those that twinkle.
    static constexpr Vec2 STARS[] = {{58, 88}, {132, 134}, {200, 92}, {262, 134}, {334, 84}, {378, 142}, {146, 196}};
    c.fillStyle = "rgba(255,248,230,.85)";
    for (double x = 0; x < view.right(); x += 400)
        for (size_t i = 0; i < std::size(STARS); i++) star(c, x + STARS[i].x, view.y + STARS[i].y, i % 3 ? 2.2 : 3.2);
}

static void paint_roofs(Ctx& c, const Rect& view) {
    constexpr Colour FAR = "#D2B3D4";
    c.fillStyle = FAR;
    c.beginPath();
    polyline_path(c, {{HOUSE, FENCE + 10}, {HOUSE, FENCE - 58}, {150, FENCE - 58}, {150, FENCE - 44}, {230, FENCE - 44}, {268, FENCE - 72}, {306, FENCE - 44},
                      {360, FENCE - 44}, {360, FENCE - 62}, {view.right() + 60, FENCE - 62}, {view.right() + 60, FENCE + 10}});
    c.fill();
    for (const Vec2 chimney : {Vec2{120, -70}, {330, -58}}) fill_box(c, "#C8A5CB", {chimney.x, FENCE + chimney.y, 8, 16}, 1);
    for (const Vec2 lit : {Vec2{176, -30}, {196, -30}, {330, -36}, {264, -50}}) fill_box(c, "rgba(255,226,170,.75)", {lit.x, FENCE + lit.y, 9, 11}, 2);
    for (const auto& [x, y, r] : {std::tuple{388, -88, 40}, {364, -70, 30}, {412, -60, 34}}) fill_disc(c, "#BE9CCB", {double(x), FENCE + y}, r);
}

// ---- the fence

static void paint_fence(Ctx& c, const Rect& view) {
    constexpr double WIDE = 26;
    const double w = view.right() + 4 - FIRST_POST;
    int i = 0;
    for (double x = FIRST_POST; x < view.right(); x += WIDE, i++) {
        cel_box(c, {x + 1, FENCE + 6, WIDE - 2, GROUND - FENCE}, 2, i % 2 ? Colour("#E6B48E") : Colour("#DFA984"), 1.4, [&](Ctx& c) {
            line(c, "rgba(176,120,92,.3)", 1.2, {{x + 8, FENCE + 30}, {x + 11, FENCE + 70}, {x + 7, FENCE + 116}});
            for (const double y : {FENCE + 24, GROUND - 26}) fill_disc(c, "rgba(150,100,90,.4)", {x + 13, y}, 1.4);
        });
    }
    fill_box(c, "rgba(183,155,208,.12)", {FIRST_POST, FENCE, w, GROUND - FENCE}, 0);
    fill_box(c, shadow_colour(0.14), {FIRST_POST, FENCE + 14, w, 9}, 0);
    for (double x = FIRST_POST; x < view.right() + 12; x += APART) {
        cel_box(c, {x - 9, FENCE - 16, 18, GROUND - FENCE + 16}, 4, "#CB9370", 1.6);
        cel_oval(c, {x, FENCE - 16}, 11, 5, "#D9A27C", 1.6);
    }
    cel_box(c, {FIRST_POST - 12, FENCE, w + 12, 14}, 3, RAIL, 1.7);
    fill_box(c, "rgba(255,240,220,.55)", {FIRST_POST - 9, FENCE + 2, w, 2.2}, 1);
}

// The wire of the lights hangs from post to post.
static Vec2 on_wire(double x) { return {x, FENCE + 6 + 18 * std::sin(PI * std::fmod(x - FIRST_POST, APART) / APART)}; }

// Calls back for each light on it.
template <class Each>
static void each_light(const Rect& view, Each&& each) {
    for (int i = 1; FIRST_POST + i * APART / 7 < view.right() + 10; i++)
        if (i % 7) each(on_wire(FIRST_POST + i * APART / 7), i);
}

static void paint_lights(Ctx& c, const Rect& view) {
    const auto kept = c.scoped_save();
    c.strokeStyle = "rgba(90,70,80,.55)";
    c.lineWidth = 1.4;
    c.beginPath();
    for (double x = FIRST_POST; x < view.right() + 8; x += 8) c.lineTo(x, on_wire(x).y);
    c.stroke();
    each_light(view, [&](Vec2 at, int i) {
        fill_box(c, "#9A8890", {at.x - 1.8, at.y - 1, 3.6, 3.4}, 1);
        cel_oval(c, at + Vec2{0, 6}, 3.4, 4.6, BULBS[i % 5], 1.2);
        fill_disc(c, "rgba(255,255,255,.8)", at + Vec2{-1, 4.4}, 1.2);
    });
}

void paint_twinkles(Ctx& c, const StareRun& run) {
    const Rect& view = run.fit.view;
    const auto kept = c.scoped_save();
    for (int i = 0; i < 6; i++) {
        const double a = 0.5 + 0.5 * std::sin(run.t * (1.3 + 0.3 * i) + i);
        c.fillStyle = Colour("#FFF8E6").with_alpha(float(0.8 * a));
        star(c, std::fmod(67.0 * i + 30, 400), view.y + 60 + 53 * i % 150, 1.8 + a);
    }
    each_light(view, [&](Vec2 at, int i) {
        const double a = 0.55 + 0.45 * std::sin(2 * run.t + 1.7 * i);
        light_spot(c, at + Vec2{0, 6}, 17, 17, mix(BULBS[i % 5], "#FFFFFF", 0.3), 0.6 * a);
    });
}

// ---- the lawn

static void paint_flower(Ctx& c, Vec2 foot, double high, Colour petals, double sway) {
    const Vec2 head = foot + Vec2{(sway - 0.5) * 8, -high};
    line(c, "#7FB07A", 2.2, {foot, foot + Vec2{(sway - 0.5) * 10, -high / 2}, head});
    leaf(c, foot - Vec2{0, 0.25 * high}, sway < 0.5 ? -0.9 : 0.9, 15, 8, PALETTE.mint_deep);
    blossom(c, head, 10, 5, petals, petals == PALETTE.butter ? Colour("#F6AF86") : PALETTE.butter, sway);
}

static void paint_lawn(Ctx& c, const Rect& view) {
    c.fillStyle = vertical_gradient(GROUND, view.bottom(), {{0, "#B7D49F"}, {1, "#A3C58F"}});
    c.fillRect(view.x, GROUND, view.w, view.bottom() - GROUND);
    for (double y = GROUND + 40; y < view.bottom() + 10; y += 46) fill_oval(c, "rgba(255,246,236,.12)", {200, y}, 0.65 * view.w, 10);

    const auto bed = [&](Ctx& c) {
        c.moveTo(FIRST_POST - 2, GROUND - 8);
        c.quadraticCurveTo(200, GROUND - 14, view.right() + 4, GROUND - 8);
        c.lineTo(view.right() + 4, GROUND + 18);
        c.quadraticCurveTo(200, GROUND + 24, FIRST_POST - 2, GROUND + 18);
        c.quadraticCurveTo(FIRST_POST - 18, GROUND + 5, FIRST_POST - 2, GROUND - 8);
        c.closePath();
    };
    cel(c, bed, "#CF9A84", GROUND - 12, GROUND + 22, 1.6);
    static constexpr Colour PETALS[] = {PALETTE.rose, PALETTE.butter, "#CDB3E3", PALETTE.cream, "#F6AF86"};
    Mulberry32 chance{77};
    for (double x = FIRST_POST + 8; x < view.right() + 10; x += 22 + 12 * chance()) {
        const double high = 26 + 30 * chance();
        const Colour petals = PETALS[int(5 * chance())];
        paint_flower(c, {x, GROUND + 8}, high, petals, chance());
    }
    for (const auto& [x, y] : {std::pair{250, 640}, {350, 606}, {30, 706}, {220, 690}, {370, 742}, {96, 780}, {318, 780}, {-60, 650}, {470, 660}, {560, 720}})
        for (const double lean : {-0.5, 0.0, 0.5}) leaf(c, {x + 5 * lean, double(y)}, lean, 17 - 7 * std::abs(lean), 6, GRASS);
}

static void paint_stones(Ctx& c, const Rect& view) {
    additive_glow(c, {70, 650}, 150, 60, "#FFD68C", 0.17);
    for (const auto& [x, y, rx, ry] : {std::tuple{60, 612, 22, 8}, {132, 744, 26, 9}, {226, 776, 24, 8}, {290, 722, 20, 7}, {340, 676, 16, 6}}) {
        if (std::abs(y - (view.bottom() - 26)) < 15 + ry) continue;  // it would look out behind the calm meter
        soft_shadow(c, x + 2, y + 4, rx + 2, ry, 0.14);
        cel_oval(c, {double(x), double(y)}, rx, ry, "#EFE3D6", 1.5);
    }
}

void paint_garden(Ctx& c, const Rect& view) {
    const Rect all = view.expanded(2);
    paint_sky(c, all);
    paint_roofs(c, all);
    paint_house(c, all);
    paint_fence(c, all);
    paint_lights(c, all);
    paint_lawn(c, all);
    paint_stones(c, view);
    // lavender
    const Vec2 foot = {366, GROUND + 46};
    soft_shadow(c, foot.x + 2, foot.y, 22, 5, 0.2);
    for (const auto& [turned, length] : {std::pair{-0.5, 26.0}, {-0.22, 34}, {0.1, 36}, {0.36, 30}}) {
        const Vec2 way = {std::sin(turned), -std::cos(turned)}, root = foot - Vec2{0, 20};
        line(c, GRASS, 1.8, {root, root + way * length});
        for (int i = 0; i < 5; i++) cel_oval(c, root + way * (length - 4.2 * i), 3, 2.6, PALETTE.lilac_deep, 1);
    }
    pot(c, foot, 30, 24, "#EFA07E");
    vignette(c, all);
}

void paint_bush(Ctx& c) {
    // The lower ones lie over the upper.
    static constexpr Puff PUFFS[] = {{{0, -160}, 36}, {{-36, -134}, 40}, {{38, -132}, 40}, {{0, -112}, 42}, {{-62, -86}, 38}, {{62, -86}, 38},
                                     {{0, -66}, 46}, {{-60, -34}, 36}, {{60, -34}, 36}, {{-22, -26}, 34}, {{26, -26}, 34}};
    const Vec2 foot = {BUSH, GROUND + 26};
    soft_shadow(c, foot.x, foot.y, 190, 16, 0.2);
    const auto kept = c.scoped_save();
    c.translate(foot.x, foot.y);
    c.scale(1.95);
    foliage(c, PUFFS, "#93C79A");
    for (int i = 0; i < 24; i++) {
        const double turned = 2.4 * i, far = 17.5 * std::sqrt(i + 0.5);
        const Vec2 at = {far * std::cos(turned), -90 + 0.95 * far * std::sin(turned)};
        blossom(c, at, 6, 5, i % 3 ? PALETTE.rose : PALETTE.cream, PALETTE.butter, turned);
    }
}

}  // namespace tuft::standoff
