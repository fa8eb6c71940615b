// Painters of the plants and other things in the garden.
#include "art/light.h"
#include "art/props.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

static constexpr Colour PETALS[] = {PALETTE.rose, "#FFFFFF", PALETTE.lilac, PALETTE.butter, PALETTE.rose_deep};
static constexpr Colour GREENS[] = {"#7DBE8E", "#8CCB96", "#A3D8A2"};

// ---- Parts

// A simple flower without shading, for places with many flowers. `centre` is the colour of its middle. `angle` turns
// the flower, in radians.
struct SmallFlower {
    double r;
    int petals;
    Colour petal, centre;
    double angle = 0;
};
static void small_flower(Ctx& c, Vec2 middle, const SmallFlower& flower) {
    const double r = flower.r;
    const double petal_rx = std::min(0.42 * r, 2.2 * r / flower.petals), petal_ry = 0.42 * r;
    const auto petals = [&](Colour colour, double extra_radius) {
        for (int i = 0; i < flower.petals; i++) {
            const double angle = flower.angle + i * TAU / flower.petals;
            const Vec2 at = middle + Vec2{std::sin(angle), -std::cos(angle)} * (0.62 * r);
            fill_oval(c, colour, at, petal_rx + extra_radius, petal_ry + extra_radius, angle);
        }
    };
    petals(outline_colour(flower.petal, 0.45), 1);
    petals(flower.petal, 0);
    fill_disc(c, outline_colour(flower.centre, 0.4), middle, 0.34 * r + 0.8);
    fill_disc(c, flower.centre, middle, 0.34 * r);
}

// Paints heaps of snow on garden furniture, if there is any snow. Paints first all outlines, then all shaded
// undersides, and then all white tops, so that neighbouring heaps merge into one.
static void snow_heaps(Ctx& c, const PieceView& view, std::initializer_list<Oval> heaps) {
    if (view.options.snow < 0.05) return;
    const float opacity = float(std::min(1.0, 0.5 + view.options.snow));
    const Colour outline = outline_colour("#DCE5F4").with_alpha(opacity);
    const Colour shade{0.78f, 0.84f, 0.94f, opacity}, white{0.99f, 0.99f, 1, opacity};
    for (const Oval& heap : heaps) fill_oval(c, outline, heap.at + Vec2{0, 0.6}, heap.rx + 1.2, heap.ry + 1.5);
    for (const Oval& heap : heaps) fill_oval(c, shade, heap.at + Vec2{0, 0.6}, heap.rx, heap.ry + 0.4);
    for (const Oval& heap : heaps) fill_oval(c, white, heap.at - Vec2{0.3, 0.6}, heap.rx - 0.3, heap.ry - 0.4);
}

// ---- The flower bed

// `middle` is the middle of the blossom.
static void tulip(Ctx& c, Vec2 middle, Colour colour) {
    const auto [x, y] = middle;
    const auto outline = [=](Ctx& c) {
        c.moveTo(x, y + 5);
        c.bezierCurveTo(x - 6, y + 4, x - 4.6, y - 3, x - 4, y - 5);
        c.lineTo(x - 1.6, y - 1.6);
        c.lineTo(x, y - 5.6);
        c.lineTo(x + 1.6, y - 1.6);
        c.lineTo(x + 4, y - 5);
        c.bezierCurveTo(x + 4.6, y - 3, x + 6, y + 4, x, y + 5);
        c.closePath();
    };
    cel(c, outline, colour, y - 5, y + 5, 1.1);
}

// Paints a flower on its stem, with two leaves at its foot. The seed chooses its kind, its colours and how it leans.
static void garden_flower(Ctx& c, Vec2 foot, double height, uint64_t seed) {
    const double lean = (double(seed / 10 % 10) - 4.5) * 0.035;
    const Vec2 blossom = {foot.x + height * lean * 2, foot.y - height};
    line(c, "#5E9B6B", 1.5, {foot, blossom});
    const Colour green = GREENS[seed % 3];
    for (const double side : {-1.0, 1.0}) {
        const Vec2 leaf = {foot.x + 3.6 * side, foot.y - 3};
        fill_oval(c, outline_colour(green, 0.4), leaf, 5, 2.6, -0.72 * side);
        fill_oval(c, green, leaf, 4.2, 1.8, -0.72 * side);
    }
    const Colour petal = PETALS[seed / 100 % 5];
    const Colour centre = petal == PALETTE.butter ? Colour("#B9753F") : PALETTE.butter;
    const SmallFlower eight_petals = {
        .r = 6.4, .petals = 8, .petal = petal, .centre = PALETTE.butter_deep, .angle = lean};
    const SmallFlower five_petals = {.r = 5.8, .petals = 5, .petal = petal, .centre = centre, .angle = 6 * lean};
    switch (seed / 1000 % 4) {
        case 0: return tulip(c, blossom, petal);
        case 1: return small_flower(c, blossom, eight_petals);
        default: return small_flower(c, blossom, five_petals);
    }
}

static void soil(Ctx& c, const PieceView& view, const Rect& box) {
    cel_box(c, box, 3, "#8A5C4C", 1.4, [&](Ctx& c) {
        for (int i = 0; i < 18; i++) {
            const Vec2 crumb{box.x + 5 + i * 37 % int(view.w - 14), box.y + 4 + i * 23 % 28};
            fill_disc(c, i % 2 ? Colour("#A57660") : Colour("#75493D"), crumb, 1.4);
        }
    });
}

// Paints a flower bed between boards, with three rows of flowers. The tallest flowers are in the back row.
static void flowers(Ctx& c, const PieceView& view) {
    constexpr Colour PLANKS = "#C08A66";
    const double left = -view.w / 2, right = view.w / 2, top = -view.h - view.d;
    contact_shadow(c, view.floor());
    board(c, {left, top, view.w, 8}, 3, PLANKS, view.seed_for("back"));
    soil(c, view, {left + 3, top + 4, view.w - 6, view.d - 4});

    for (int row = 0; row < 3; row++) {
        const double foot_y = top + 17 + row * 11, height = 19 - 4 * row;
        const int count = 8 - row % 2;
        for (int i = 0; i < count; i++) {
            const uint64_t seed = hash_of(view.seed_for("flower"), row, i);
            const double place_in_row = i + 0.35 + 0.3 * double(seed % 10) / 10;
            const double x = left + 8 + place_in_row * (view.w - 16) / count;
            garden_flower(c, {x, foot_y}, height, seed);
        }
    }

    board(c, {left, -view.h - 4, view.w, view.h + 4}, 2.5, PLANKS, view.seed_for("front"));
    for (const double x : {left + 1, right - 7})  // the posts at the corners
        cel_box(c, {x, -view.h - 7, 6, view.h + 8}, 2, mix(PLANKS, INK, 0.1), 1.3);
    for (double x = left + 12; x < right - 8; x += 17) {
        const Oval on_front_board = {{x, -view.h - 3.6}, 10, 2.6}, on_back_board = {{x + 3, top + 0.6}, 10, 2.6};
        snow_heaps(c, view, {on_front_board, on_back_board});
    }
}

// ---- The apple tree

static void trunk(Ctx& c) {
    constexpr Colour BARK = "#B0805F";
    const auto outline = [](Ctx& c) {
        c.moveTo(-8, -46);
        c.quadraticCurveTo(-7, -20, -14, -8);
        c.quadraticCurveTo(-4, -9, 0, -6);
        c.quadraticCurveTo(5, -9, 14, -9);
        c.quadraticCurveTo(7, -20, 8, -46);
        c.closePath();
    };
    cel(c, outline, BARK, -46, -6, 1.7, [&](Ctx& c) {
        for (const double x : {-3.5, 2.5})  // furrows in the bark
            line(c, mix(BARK, INK, 0.35), 1.2, {{x, -44}, {1.1 * x, -26}, {1.7 * x, -12}});
    });
}

static void tree_crown(Ctx& c, const PieceView& view, Vec2 middle) {
    static constexpr Puff PUFFS[] = {
        {{-25, 9}, 21}, {{25, 8}, 21}, {{0, 14}, 23}, {{-17, -15}, 22}, {{18, -14}, 21}, {{0, -3}, 25}};
    const Colour green = mix("#8CCBB0", "#86C98A", 0.6);
    {
        const auto kept = c.scoped_save();
        c.translate(middle.x, middle.y);
        foliage(c, PUFFS, green);
    }
    if (view.plain) return;
    // Small marks for leaves, spread evenly along a spiral.
    constexpr double GOLDEN_ANGLE = 2.4;  // in radians, from each leaf to the next
    for (int i = 0; i < 26; i++) {
        const double angle = GOLDEN_ANGLE * i, distance = 6.6 * std::sqrt(double(i));
        const Vec2 leaf = middle + Vec2{1.15 * distance * std::cos(angle), 0.85 * distance * std::sin(angle)};
        const Colour mark = mix(green, INK, 0.2).with_alpha(0.6f);
        line(c, mark, 1.3, {leaf + Vec2{-3, 0}, leaf + Vec2{0, 2.6}, leaf + Vec2{3, 0}});
    }
}

static void apple(Ctx& c, Vec2 at) {
    cel_disc(c, at, 4.4, "#E8706E", 1.2);
    fill_disc(c, "rgba(255,255,255,.7)", at - Vec2{1.4, 1.5}, 1.1);
}

// Paints an apple tree. It is in blossom in some houses, and has apples in the others.
static void tree(Ctx& c, const PieceView& view) {
    const Vec2 crown = {0, -72};
    soft_shadow(c, 5, -15, 50, 19, 0.24);
    const Vec2 grass{0, -11};
    fill_oval(c, "#9FD08D", grass, 17, 6);
    trunk(c);
    tree_crown(c, view, crown);

    static constexpr Vec2 FRUIT[] = {{-30, 12}, {-15, -20}, {-9, 6}, {12, -10}, {27, 2},
                                     {6, 24},   {-20, 26},  {22, 22}, {2, -26}};
    const bool is_in_blossom = view.seed_for("fruit") % 2;
    for (const Vec2 at : FRUIT) {
        const SmallFlower blossom = {
            .r = 5.4, .petals = 5, .petal = "#FBD3DA", .centre = PALETTE.butter, .angle = at.x};
        if (is_in_blossom) small_flower(c, crown + at, blossom);
        else apple(c, crown + at);
    }
    snow_heaps(c, view, {{crown + Vec2{-18, -31}, 15, 6}, {crown + Vec2{17, -30}, 15, 5.6},
                         {crown + Vec2{-33, -6}, 9, 4.4}, {crown + Vec2{34, -7}, 8, 4},
                         {crown + Vec2{0, -24}, 12, 4.4}});
}

// ---- The bird feeder

// Paints a bird feeder: a small house on a post, full of seeds.
static void feeder(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood("#C98C62"), roof = view.choose(PETALS, "roof");
    contact_shadow(c, Oval{{0, -8}, 9, 4});
    cel_box(c, {-2.6, -40, 5.2, 36}, 2, wood, 1.4);  // the post
    // two struts between the post and the floor of the small house
    line(c, outline_colour(wood), 4.6, {{0, -33}, {9, -42}});
    line(c, outline_colour(wood), 4.6, {{0, -33}, {-9, -42}});

    fill_box(c, "#F7E6C8", {-9, -56, 18, 14}, 1);  // the back wall
    for (int i = 0; i < 9; i++) {
        const Vec2 seed = {-7 + i * 1.8, -44.6 - i * 5 % 3};
        fill_disc(c, i % 2 ? Colour("#C9905A") : Colour("#8E6A4A"), seed, 1.3);
    }
    for (const double x : {-9.0, 7.0}) cel_box(c, {x, -58, 2.4, 16}, 0.8, wood, 1.1);  // the roof's supports
    cel_box(c, {-15, -43, 30, 4.6}, 2, wood, 1.4);                                     // the floor
    cel_polygon(c, {{0, -74}, {16.5, -57}, {-16.5, -57}}, mix(roof, PALETTE.rose_deep, 0.35), 1.5, [&](Ctx& c) {
        for (const double y : {-68.0, -62.5}) line(c, "rgba(255,255,255,.5)", 1.3, {{-14, y}, {14, y}});
    });
    snow_heaps(c, view, {{{0, -72}, 5, 3.4}, {{-5.5, -66.5}, 5.4, 3}, {{5.5, -66.5}, 5.4, 3}, {{0, -65}, 8, 3.4}});
}

// ---- The pond

static void goldfish(Ctx& c, Vec2 pond) {
    fill_oval(c, "rgba(240,140,80,.85)", pond + Vec2{-8, 4}, 6, 2.6, 0.2);
    const Vec2 tail = pond + Vec2{-14, 3};
    cel_polygon(c, {tail, pond + Vec2{-19, -1}, pond + Vec2{-18.4, 6}}, "#F0A070", 0.7);
}

static void ring_of_stones(Ctx& c, Vec2 middle, double rx, double ry) {
    constexpr Colour STONES[] = {"#D9CFD6", "#C8BDC9", "#E6DDD8"};
    constexpr int COUNT = 17;
    for (int i = 0; i < COUNT; i++) {
        const double angle = i * TAU / COUNT, r = 4.6 + i * 7 % 3 * 0.7;
        const Vec2 stone = middle + Vec2{rx * std::cos(angle), ry * std::sin(angle)};
        cel_oval(c, stone, r, 0.78 * r, STONES[i % 3], 1.2, 0.3 * std::sin(3 * angle));
    }
}

// Paints two lily pads and a water lily. `side` is the side of the pond: −1 left, 1 right.
static void water_lilies(Ctx& c, Vec2 pond, double side) {
    for (const Vec2 pad : {Vec2{17 * side, -1}, {25 * side, -7}}) {
        cel_oval(c, pond + pad, 6.5, 4, "#86C99A", 1.1);
        line(c, "#5E9B7B", 1.1, {pond + pad, pond + pad + Vec2{5, 2.6}});
    }
    blossom(c, pond + Vec2{17 * side, -5}, 5, 6, "#FBD3DA", PALETTE.butter);
}

// Paints three reeds with brown heads. They stand opposite the lilies, whose side is `lily_side`.
static void reeds(Ctx& c, Vec2 pond, double lily_side) {
    for (const double x : {-34.0, -30.0, -26.5}) {
        const Vec2 foot = pond + Vec2{x * lily_side, -9};
        const Vec2 head = foot + Vec2{0.25 * (x + 30), -19 - std::abs(x + 30)};
        line(c, "#6FA86B", 1.6, {foot, head});
        cel_oval(c, head, 2, 5, "#A9705A", 1);
    }
}

static void pond(Ctx& c, const PieceView& view) {
    const Vec2 middle = {0, -0.5 * view.d - 9};  // a little further back, away from the wall of the house
    const double rx = 0.5 * view.w, ry = 0.5 * view.d - 1;
    const double lily_side = view.seed_for("reeds") % 2 ? 1 : -1;
    fill_oval(c, "rgba(94,140,90,.3)", middle + Vec2{0, 2}, rx + 5, ry + 4);  // damp grass
    cel_oval(c, middle, rx - 3, ry - 3, "#7CC2E8", 1.6, 0, [&](Ctx& c) {
        fill_oval(c, "rgba(70,130,180,.28)", middle - Vec2{0, 5}, rx - 3, ry - 4);  // deep water
        fill_oval(c, "#8FD0F0", middle + Vec2{0, 3}, rx - 8, ry - 7);               // shallow water
        for (const double x : {-20.0, 8.0}) {
            const Vec2 wave = middle + Vec2{x, 6};
            line(c, "rgba(255,255,255,.75)", 1.5, {wave, middle + Vec2{x + 7, 4}, middle + Vec2{x + 14, 6}});
        }
        if (!view.plain) goldfish(c, middle);
    });
    ring_of_stones(c, middle, rx - 2, ry - 2);
    if (view.plain) return;
    water_lilies(c, middle, lily_side);
    reeds(c, middle, lily_side);
}

// ---- Grass

// Fills the shapes of five blades of grass. A `margin` makes the shapes larger on all sides, for an outline.
static void blades_of_grass(Ctx& c, Vec2 foot, size_t seed, double margin) {
    c.beginPath();
    for (const double lean : {-0.62, -0.3, 0.05, 0.34, 0.66}) {
        const double height = 15 + double(hash_of(seed, lean) % 6) - 6 * std::abs(lean) + margin;
        const double x = foot.x + 4 * lean;
        const Vec2 tip = foot + Vec2{height * std::sin(lean), -height * std::cos(lean)};
        c.moveTo(x - 1.7 - margin, foot.y + margin);
        c.quadraticCurveTo(x - 1.3 - margin, foot.y - 0.6 * height, tip.x, tip.y);
        c.quadraticCurveTo(x + 2.4 + margin, foot.y - 0.5 * height, x + 1.7 + margin, foot.y + margin);
        c.closePath();
    }
    c.fill();
}

static void tuft_of_grass(Ctx& c, Vec2 foot, size_t index) {
    fill_oval(c, "rgba(80,130,80,.16)", foot + Vec2{1, 0}, 8, 2.6);
    const Colour green = GREENS[index % 3];
    c.fillStyle = outline_colour(green, 0.42);
    blades_of_grass(c, foot, index, 0.8);
    const Colour tip = mix(green, "#FFFFE0", 0.35), root = mix(green, INK, 0.08);
    c.fillStyle = vertical_gradient(foot.y - 18, foot.y, {{0, tip}, {1, root}});
    blades_of_grass(c, foot, index, 0);
}

// Paints tall grass, in which the Fip can hide. Four tufts grow in each cell.
static void grass(Ctx& c, const PieceView& view) {
    constexpr double GOLDEN_RATIO = 0.618034;  // spreads the tufts evenly from side to side
    const size_t tufts = size_t(4 * view.piece.w * view.piece.h);
    for (size_t i = 0; i < tufts; i++) {
        const double x_share = fraction(view.random("tuft") + GOLDEN_RATIO * double(i));
        const double y_share = (double(i) + 0.5) / double(tufts);
        const Vec2 foot{-view.w / 2 + 9 + x_share * (view.w - 18), -view.d + 16 + y_share * (view.d - 18)};
        tuft_of_grass(c, foot, i);
        const SmallFlower flower = {.r = 4.4, .petals = 6, .petal = PETALS[i % 5], .centre = PALETTE.butter_deep};
        if (!view.plain && i % 6 == 2) small_flower(c, foot + Vec2{2, -17}, flower);
    }
}

// ---- The lantern

static void lantern(Ctx& c, const PieceView& view) {
    constexpr Colour IRON = "#7F7390";
    contact_shadow(c, Oval{{0, -5}, 9, 4});
    const Oval foot = {{0, -6}, 8, 4};
    drum(c, {.top = foot, .foot = {foot.at + Vec2{0, 3}, 8, 4}}, mix(IRON, INK, 0.2));
    cel_box(c, {-2.2, -46, 4.4, 41}, 1.6, IRON, 1.4);  // the post
    if (view.options.lit) additive_glow(c, {0, -56}, 46, 42, "#FFE296", 0.45);
    cel_polygon(c, {{-7, -47}, {7, -47}, {9.5, -63}, {-9.5, -63}}, "#FFE9A8", 1.5, [&](Ctx& c) {
        const Vec2 flame{0, -54};
        fill_oval(c, "#FFFDF0", flame, 4, 6);
        line(c, outline_colour(IRON, 0.3), 1.2, {{0, -47}, {0, -63}});  // a bar between two panes
    });
    cel_polygon(c, {{-12, -62}, {12, -62}, {5, -71}, {-5, -71}}, IRON, 1.5);  // the roof
    cel_disc(c, {0, -72.5}, 2.4, IRON, 1.2);
    snow_heaps(c, view, {{{0, -70}, 7, 3}});
}

static constexpr PiecePainter ALL[] = {
    {"flowers", flowers}, {"tree", tree}, {"feeder", feeder}, {"pond", pond}, {"grass", grass}, {"lantern", lantern},
};
constinit const std::span<const PiecePainter> GARDEN_PAINTERS = ALL;

}  // namespace tuft::house
