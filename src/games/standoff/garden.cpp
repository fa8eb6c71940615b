// The garden at dusk: the sky, the roofs next door, the fence with its lights, and the lawn.
#include <algorithm>

#include "art/light.h"
#include "art/props.h"
#include "art/sky.h"
#include "base/numbers.h"
#include "games/standoff/picture.h"

namespace tuft::standoff {

// Posts stand at x = 36, 196, 356 and so on. The boards, the wire and the lights count from the
// same start, so changing these numbers moves them all together.
static constexpr double FIRST_POST_X = 36, POST_SPACING = 160;  // the fence begins in front of the house
static constexpr Colour GRASS = "#8DB77F";

// ---- the sky ----

static void sunset(Ctx& c, const Rect& view) {
    // The stops are fractions of the height from the top of the view to the fence, so the palest
    // orange meets the fence however tall the view is.
    c.fillStyle =
        vertical_gradient(view.y, FENCE_TOP, {{0, "#B7A3D9"}, {0.38, "#DDB9DA"}, {0.72, "#F7C7C0"}, {1, "#FFDDB4"}});
    // The sky goes 20 below the top of the fence, because the boards begin only 6 below it and no
    // gap may show.
    c.fillRect(view.x, view.y, view.w, FENCE_TOP + 20 - view.y);
    const Vec2 sun = {236, FENCE_TOP - 58};
    additive_glow(c, sun, 190, 120, "#FFC98A", 0.26);
    additive_glow(c, sun, 60, 60, "#FFE2A8", 0.3);
    fill_disc(c, "#FFF0C8", sun, 24);
}

static void clouds(Ctx& c) {
    static constexpr struct {
        double x, y, size;
        Colour colour;
    } CLOUDS[] = {
        {70, 232, 2.6, "rgba(255,226,222,.55)"},   {330, 168, 3, "rgba(250,214,228,.5)"},
        {176, 270, 2, "rgba(255,236,220,.55)"},    {-120, 190, 3.2, "rgba(250,214,228,.5)"},
        {560, 236, 2.6, "rgba(255,226,222,.55)"},
    };
    for (const auto& [x, y, size, colour] : CLOUDS) {
        // Restores the transform after each cloud. Otherwise the shifts would add up, and every
        // cloud would be flatter than the one before.
        const auto state = c.scoped_save();
        c.translate(x, y);
        c.scale(1, 0.45);  // flat evening clouds
        cloud(c, {0, 0}, size, colour);
    }
}

// Draws the stars that don't twinkle.
static void steady_stars(Ctx& c, const Rect& view) {
    static constexpr Vec2 STARS[] = {{58, 88}, {132, 134}, {200, 92}, {262, 134}, {334, 84}, {378, 142}, {146, 196}};
    c.fillStyle = "rgba(255,248,230,.85)";
    // The pattern repeats every 400 units to fill wide views: a right edge at 900 gives copies at
    // 0, 400 and 800. In the last copy, some stars may fall outside the view.
    for (double x = 0; x < view.right(); x += 400)
        for (size_t i = 0; i < std::size(STARS); i++) {
            // Stars 0, 3 and 6 are the large ones.
            const double size = i % 3 ? 2.2 : 3.2;
            star(c, x + STARS[i].x, view.y + STARS[i].y, size);
        }
}

// Draws roofs, lit windows and trees behind the fence. All heights are measured from the top of the fence.
static void roofs_next_door(Ctx& c, const Rect& view) {
    constexpr double Y = FENCE_TOP;
    // The outline ends 60 beyond the view, so its right edge never shows.
    const double right = view.right() + 60;
    c.fillStyle = "#D2B3D4";
    c.beginPath();
    // The lower edge is 10 below the top of the fence, where the fence, painted later, covers it.
    polyline_path(c, {{HOUSE_RIGHT, Y + 10}, {HOUSE_RIGHT, Y - 58}, {150, Y - 58}, {150, Y - 44}, {230, Y - 44},
                      {268, Y - 72}, {306, Y - 44}, {360, Y - 44}, {360, Y - 62}, {right, Y - 62}, {right, Y + 10}});
    c.fill();
    // The chimneys reach slightly into the roofs, so that they don't float. The first spans 70 to
    // 54 above the fence, and the roof there is 58 high.
    for (const Vec2 chimney : {Vec2{120, -70}, {330, -58}})
        fill_box(c, "#C8A5CB", {chimney.x, Y + chimney.y, 8, 16}, 1);
    for (const Vec2 window : {Vec2{176, -30}, {196, -30}, {330, -36}, {264, -50}})
        fill_box(c, "rgba(255,226,170,.75)", {window.x, Y + window.y, 9, 11}, 2);
    // The tuples hold integers, and braces don't allow a silent conversion from a variable integer
    // to a double, hence the cast.
    for (const auto& [x, y, r] : {std::tuple{388, -88, 40}, {364, -70, 30}, {412, -60, 34}})
        fill_disc(c, "#BE9CCB", {double(x), Y + y}, r);
}

// ---- the fence ----

static void boards(Ctx& c, const Rect& view) {
    constexpr double WIDTH = 26, HEIGHT = FENCE_FOOT - FENCE_TOP;
    const auto grain_and_nails = [](Ctx& c, double x) {
        line(c, "rgba(176,120,92,.3)", 1.2,
             {{x + 8, FENCE_TOP + 30}, {x + 11, FENCE_TOP + 70}, {x + 7, FENCE_TOP + 116}});
        for (const double y : {FENCE_TOP + 24, FENCE_FOOT - 26}) fill_disc(c, "rgba(150,100,90,.4)", {x + 13, y}, 1.4);
    };
    int i = 0;
    for (double x = FIRST_POST_X; x < view.right(); x += WIDTH, i++) {
        const Colour wood = i % 2 ? Colour("#E6B48E") : Colour("#DFA984");
        // A board starts 6 below the top but has the full height, so it ends 6 below FENCE_FOOT.
        // The lawn is painted later and hides that end.
        cel_box(c, {x + 1, FENCE_TOP + 6, WIDTH - 2, HEIGHT}, 2, wood, 1.4, [&](Ctx& c) { grain_and_nails(c, x); });
    }
}

static void fence(Ctx& c, const Rect& view) {
    constexpr double HEIGHT = FENCE_FOOT - FENCE_TOP;
    const double w = view.right() + 4 - FIRST_POST_X;
    boards(c, view);
    fill_box(c, "rgba(183,155,208,.12)", {FIRST_POST_X, FENCE_TOP, w, HEIGHT}, 0);  // evening tint
    // The rail is 14 high, so its shadow starts directly beneath it. Both are painted before the
    // posts, which therefore stay free of tint and shadow.
    fill_box(c, shadow_colour(0.14), {FIRST_POST_X, FENCE_TOP + 14, w, 9}, 0);      // shadow of the rail
    // A cap reaches 11 to each side of its post, so a post up to 12 beyond the view must still be
    // painted.
    for (double x = FIRST_POST_X; x < view.right() + 12; x += POST_SPACING) {
        cel_box(c, {x - 9, FENCE_TOP - 16, 18, HEIGHT + 16}, 4, "#CB9370", 1.6);
        cel_oval(c, {x, FENCE_TOP - 16}, 11, 5, "#D9A27C", 1.6);
    }
    // Comes after the posts, because the rail runs in front of them.
    cel_box(c, {FIRST_POST_X - 12, FENCE_TOP, w + 12, 14}, 3, "#D8A07A", 1.7);
    fill_box(c, "rgba(255,240,220,.55)", {FIRST_POST_X - 9, FENCE_TOP + 2, w, 2.2}, 1);
}

// ---- the lights on the fence ----

static constexpr Colour BULBS[] = {"#FFD97A", "#F4B3B0", "#BFE5D3", "#BFE3F5", "#E3D3EE"};

// Returns the point of the wire at this x. The wire sags between the posts.
static Vec2 point_on_wire(double x) {
    // Needs an x at or right of the first post, since the remainder would be negative further left
    // and the wire would curve upwards. Halfway, at x = 116, the remainder is 80 and the sine is
    // 1, which puts the wire 24 below the top of the fence. At a post it is 6 below.
    const double from_post = std::fmod(x - FIRST_POST_X, POST_SPACING);
    return {x, FENCE_TOP + 6 + 18 * std::sin(PI * from_post / POST_SPACING)};
}

// Calls `draw_light(Vec2 at, int i)` for each light. There are six between two posts.
template <class DrawLight>
static void for_each_light(const Rect& view, DrawLight&& draw_light) {
    // Seven steps span the gap between two posts. The first light is at about x = 58.9, and i = 7
    // falls on the post at 196, which is skipped. Skipped steps still count, so an index always
    // means the same place for the bulbs and for their glow.
    for (int i = 1; FIRST_POST_X + i * POST_SPACING / 7 < view.right() + 10; i++) {
        const bool is_at_post = i % 7 == 0;
        if (!is_at_post) draw_light(point_on_wire(FIRST_POST_X + i * POST_SPACING / 7), i);
    }
}

static void string_of_lights(Ctx& c, const Rect& view) {
    const auto state = c.scoped_save();
    c.strokeStyle = "rgba(90,70,80,.55)";
    c.lineWidth = 1.4;
    c.beginPath();
    // On an empty path, the first lineTo only sets the starting point, as on an HTML canvas. Steps
    // of 8 divide the spacing of 160 evenly, so the wire has a point exactly at each post.
    for (double x = FIRST_POST_X; x < view.right() + 8; x += 8) c.lineTo(x, point_on_wire(x).y);
    c.stroke();
    for_each_light(view, [&](Vec2 at, int i) {
        fill_box(c, "#9A8890", {at.x - 1.8, at.y - 1, 3.6, 3.4}, 1);
        // The offset of 6 and the colour index must match those in draw_twinkling, or the glow
        // would miss its bulb or have the wrong colour.
        cel_oval(c, at + Vec2{0, 6}, 3.4, 4.6, BULBS[i % 5], 1.2);
        fill_disc(c, "rgba(255,255,255,.8)", at + Vec2{-1, 4.4}, 1.2);
    });
}

// Painted anew in each frame above the cached garden, so it holds only what changes with time.
void draw_twinkling(Ctx& c, const StareRun& run) {
    const Rect& view = run.fit.view;
    const auto state = c.scoped_save();
    for (int i = 0; i < 6; i++) {
        // Runs from 0 to 1. The speeds range from 1.3 to 2.8 and the phases differ, so the stars
        // don't pulse together.
        const double brightness = 0.5 + 0.5 * std::sin(run.t * (1.3 + 0.3 * i) + i);
        c.fillStyle = Colour("#FFF8E6").with_alpha(float(0.8 * brightness));
        // The remainder applies only to 53 * i: star 3 gets 159 % 150 = 9 and is 69 below the top
        // of the view.
        star(c, std::fmod(67.0 * i + 30, 400), view.y + 60 + 53 * i % 150, 1.8 + brightness);
    }
    for_each_light(view, [&](Vec2 at, int i) {
        // Stays between 0.1 and 1, so a light dims but never goes out. The phase of 1.7 per light
        // keeps neighbouring lights out of step.
        const double brightness = 0.55 + 0.45 * std::sin(2 * run.t + 1.7 * i);
        light_spot(c, at + Vec2{0, 6}, 17, 17, mix(BULBS[i % 5], "#FFFFFF", 0.3), 0.6 * brightness);
    });
}

// ---- the lawn ----

// Draws a flower. `lean` is 0 if it leans to the left, and 1 if it leans to the right.
static void flower(Ctx& c, Vec2 foot, double height, Colour petals, double lean) {
    // A lean of 0 moves the head 4 to the left, 0.5 keeps it upright and 1 moves it 4 to the
    // right. The middle of the stem moves by up to 5, which gives the stem a slight bow.
    const Vec2 head = foot + Vec2{(lean - 0.5) * 8, -height};
    const Vec2 middle_of_stem = foot + Vec2{(lean - 0.5) * 10, -height / 2};
    line(c, "#7FB07A", 2.2, {foot, middle_of_stem, head});
    leaf(c, foot - Vec2{0, 0.25 * height}, lean < 0.5 ? -0.9 : 0.9, 15, 8, PALETTE.mint_deep);
    // A butter-coloured middle would vanish among petals of the same colour.
    const Colour middle = petals == PALETTE.butter ? Colour("#F6AF86") : PALETTE.butter;
    blossom(c, head, 10, 5, petals, middle, lean);
}

static void flower_bed(Ctx& c, const Rect& view) {
    const double left = FIRST_POST_X - 2, right = view.right() + 4;
    const auto soil = [&](Ctx& c) {
        c.moveTo(left, FENCE_FOOT - 8);
        c.quadraticCurveTo(200, FENCE_FOOT - 14, right, FENCE_FOOT - 8);
        c.lineTo(right, FENCE_FOOT + 18);
        c.quadraticCurveTo(200, FENCE_FOOT + 24, left, FENCE_FOOT + 18);
        c.quadraticCurveTo(FIRST_POST_X - 18, FENCE_FOOT + 5, left, FENCE_FOOT - 8);
        c.closePath();
    };
    cel(c, soil, "#CF9A84", FENCE_FOOT - 12, FENCE_FOOT + 22, 1.6);
    static constexpr Colour PETALS[] = {PALETTE.rose, PALETTE.butter, "#CDB3E3", PALETTE.cream, "#F6AF86"};
    Mulberry32 random{77};  // always the same flowers
    // Each flower takes four random numbers in a fixed order: height, petals, lean and then the
    // gap to the next, which is 22 to 34. A wider view therefore adds flowers on the right and
    // leaves the others as they are. Another call to random() in this loop would change the whole
    // bed.
    for (double x = FIRST_POST_X + 8; x < view.right() + 10; x += 22 + 12 * random()) {
        const double height = 26 + 30 * random();
        const Colour petals = PETALS[int(5 * random())];
        flower(c, {x, FENCE_FOOT + 8}, height, petals, random());
    }
}

static void lawn(Ctx& c, const Rect& view) {
    c.fillStyle = vertical_gradient(FENCE_FOOT, view.bottom(), {{0, "#B7D49F"}, {1, "#A3C58F"}});
    c.fillRect(view.x, FENCE_FOOT, view.w, view.bottom() - FENCE_FOOT);
    for (double y = FENCE_FOOT + 40; y < view.bottom() + 10; y += 46)
        fill_oval(c, "rgba(255,246,236,.12)", {200, y}, 0.65 * view.w, 10);
    flower_bed(c, view);
    static constexpr Vec2 TUFTS[] = {{250, 640}, {350, 606}, {30, 706},  {220, 690}, {370, 742},
                                     {96, 780},  {318, 780}, {-60, 650}, {470, 660}, {560, 720}};
    // Each tuft is a fan of three blades: the middle one is 17 long, and the outer ones are 13.5
    // long and start 2.5 to either side.
    for (const Vec2 tuft : TUFTS)
        for (const double lean : {-0.5, 0.0, 0.5})
            leaf(c, {tuft.x + 5 * lean, tuft.y}, lean, 17 - 7 * std::abs(lean), 6, GRASS);
}

static void stepping_stones(Ctx& c, const Rect& view) {
    additive_glow(c, {70, 650}, 150, 60, "#FFD68C", 0.17);  // light from the window
    // Example: if the view ends at 800, the bar is at 774. The stone at 776 is only 2 away, less
    // than 15 + 8, and is left out. The stone at 744 is 30 away, more than 15 + 9, and stays.
    const double tension_bar_y = view.bottom() - 26;
    static constexpr struct {
        double x, y, rx, ry;
    } STONES[] = {{60, 612, 22, 8}, {132, 744, 26, 9}, {226, 776, 24, 8}, {290, 722, 20, 7}, {340, 676, 16, 6}};
    for (const auto& [x, y, rx, ry] : STONES) {
        // Such a stone would be half hidden by the bar that shows the tension, which looks like a mistake.
        const bool is_behind_tension_bar = std::abs(y - tension_bar_y) < 15 + ry;
        if (is_behind_tension_bar) continue;
        soft_shadow(c, x + 2, y + 4, rx + 2, ry, 0.14);
        cel_oval(c, {x, y}, rx, ry, "#EFE3D6", 1.5);
    }
}

static void potted_lavender(Ctx& c) {
    const Vec2 foot = {366, FENCE_FOOT + 46}, root = foot - Vec2{0, 20};
    soft_shadow(c, foot.x + 2, foot.y, 22, 5, 0.2);
    // The angles are in radians from the vertical, and negative ones lean to the left.
    for (const auto& [angle, length] : {std::pair{-0.5, 26.0}, {-0.22, 34}, {0.1, 36}, {0.36, 30}}) {
        const Vec2 direction = {std::sin(angle), -std::cos(angle)};
        line(c, GRASS, 1.8, {root, root + direction * length});
        // The blossoms go down from the tip in steps of 4.2, so they take up 16.8 of the stem.
        // Even the shortest stem, 26 long, keeps a bare part below.
        for (int i = 0; i < 5; i++) cel_oval(c, root + direction * (length - 4.2 * i), 3, 2.6, PALETTE.lilac_deep, 1);
    }
    // The pot comes last, so that it covers the lower ends of the stems.
    pot(c, foot, 30, 24, "#EFA07E");
}

// ---- the whole garden ----

void draw_garden(Ctx& c, const Rect& view) {
    // Painting goes 2 beyond the view on each side, so that no edge shows. The order below is from
    // back to front: the fence must follow the house, and the lawn must follow the fence whose
    // foot it hides.
    const Rect area = view.expanded(2);
    sunset(c, area);
    clouds(c);
    steady_stars(c, area);
    roofs_next_door(c, area);
    draw_house(c, area);
    fence(c, area);
    string_of_lights(c, area);
    lawn(c, area);
    // Gets the view itself, not the larger area, because the place of the tension bar is measured
    // from the true lower edge.
    stepping_stones(c, view);
    potted_lavender(c);
    vignette(c, area);
}

void draw_bush(Ctx& c) {
    // From top to bottom, because the lower puffs cover the upper ones.
    static constexpr Puff PUFFS[] = {{{0, -160}, 36},  {{-36, -134}, 40}, {{38, -132}, 40}, {{0, -112}, 42},
                                     {{-62, -86}, 38}, {{62, -86}, 38},   {{0, -66}, 46},   {{-60, -34}, 36},
                                     {{60, -34}, 36},  {{-22, -26}, 34},  {{26, -26}, 34}};
    const Vec2 foot = {BUSH_X, FENCE_FOOT + 26};
    // The shadow is painted before the scaling below, so its size is in units of the garden,
    // unlike that of the puffs.
    soft_shadow(c, foot.x, foot.y, 190, 16, 0.2);
    const auto state = c.scoped_save();
    c.translate(foot.x, foot.y);
    c.scale(1.95);
    foliage(c, PUFFS, "#93C79A");
    // The distance grows with the square root of i, so each blossom gets about the same area. It
    // goes from about 12 for the first to about 85 for the last.
    for (int i = 0; i < 24; i++) {
        // Blossoms on a spiral, which spreads them evenly.
        const double angle = 2.4 * i, from_centre = 17.5 * std::sqrt(i + 0.5);
        const Vec2 at = {from_centre * std::cos(angle), -90 + 0.95 * from_centre * std::sin(angle)};
        // Every third blossom is cream, beginning with the first. The angle of the spiral also
        // turns the blossom, so that they don't all look alike.
        blossom(c, at, 6, 5, i % 3 ? PALETTE.rose : PALETTE.cream, PALETTE.butter, angle);
    }
}

}  // namespace tuft::standoff
