#include "den/art/things/plants.h"

#include <algorithm>

#include "den/art/shapes.h"

namespace tuft::den {

static constexpr Colour SOIL = "#9A6A52", TERRACOTTA = "#E08C66";

// ---- flowers, around (0, 0), some 7 wide to each side

static void daisy(Ctx& c, Colour petals) { blossom(c, {}, 7.6, 10, petals, "#FFD25A"); }

static void pansy(Ctx& c, Colour petals) {
    const Colour back = mix(petals, PALETTE.plum, 0.45), front = mix(petals, PALETTE.cream, 0.25), face = PALETTE.plum_deep;
    for (const double side : {-1.0, 1.0}) cel_disc(c, {3.4 * side, -3.4}, 4.4, back, 1.1);
    for (const double side : {-1.0, 1.0}) cel_disc(c, {4.4 * side, 1.2}, 4.2, front, 1.1);
    cel_oval(c, {0, 4}, 4.8, 4.2, front, 1.1);
    for (const Vec2 to : {Vec2{-3.6, 0.8}, {3.6, 0.8}, {-1.6, 4.4}, {0, 5}, {1.6, 4.4}}) line(c, face, 1.1, {{0, 1}, to});
    fill_disc(c, "#FFD25A", {0, 1}, 1.7);
}

// A loose head of little mouths, pale as milk, with a dot on each lip.
static void catnip(Ctx& c, Colour florets) {
    const Colour pale = mix(florets, "#FFFFFF", 0.6);
    static constexpr Vec2 FLORETS[] = {{0, -8}, {-2.6, -5}, {2.6, -5.4}, {-4.6, -1}, {4.6, -1.4}, {0, -2.4}, {-2.6, 2}, {2.8, 1.8}};
    for (const Vec2 at : FLORETS) cel_disc(c, at, 2.7, pale, 1);
    for (const Vec2 at : FLORETS) fill_disc(c, PALETTE.lilac_deep, at + Vec2{0, 0.7}, 0.9);
}

static void sunflower(Ctx& c, Colour petals) {
    blossom(c, {}, 13, 13, mix(petals, PALETTE.butter_deep, 0.5), petals, 0.24);
    blossom(c, {}, 12, 13, petals, "#9A6A3E");
    cel_disc(c, {}, 5.6, "#9A6A3E", 1.3, [](Ctx& c) {
        for (int i = 0; i < 16; i++) fill_disc(c, "rgba(60,30,10,.4)", Vec2{std::cos(2.4 * i), std::sin(2.4 * i)} * (1.25 * std::sqrt(i)), 0.7);
    });
}

static void pea_blossom(Ctx& c, Colour petals) {
    const auto standard = [](Ctx& c) {
        c.moveTo(0, 3);
        c.bezierCurveTo(-8, 3, -8, -6, -2.5, -6);
        c.quadraticCurveTo(0, -6, 0, -4.4);
        c.quadraticCurveTo(0, -6, 2.5, -6);
        c.bezierCurveTo(8, -6, 8, 3, 0, 3);
        c.closePath();
    };
    cel(c, standard, petals, -6, 3, 1.1);
    for (const double side : {-1.0, 1.0}) cel_oval(c, {1.6 * side, 1.4}, 1.9, 3, mix(petals, "#FFFFFF", 0.55), 0.9, 0.4 * side);
}

// A curl at a stem's tip, which looks for something to hold.
static void tendril(Ctx& c) {
    c.strokeStyle = "#7DB893";
    c.lineWidth = 1.2;
    c.beginPath();
    c.moveTo(0, 14);
    c.bezierCurveTo(8, 12, 12, 7, 8.5, 5.5);
    c.bezierCurveTo(5.5, 5, 7, 9.5, 9.5, 8);
    c.stroke();
}

// Blossoms of two colours on one stem.
static void sweet_peas(Ctx& c, Colour petals) {
    {
        const auto kept = c.scoped_save();
        c.translate(-4.5, 9);
        c.rotate(-0.5);
        c.scale(0.85);
        pea_blossom(c, PALETTE.lilac_deep);
    }
    pea_blossom(c, petals);
}

// ---- how each plant grows

struct Stem {
    Vec2 tip;         // of a grown one
    double size = 1;  // of its flower
};
struct Habit {
    double leaf, wide;                  // of its leaves
    std::array<Stem, 3> stems;          // those at the back first, the tallest is the first
    void (*flower)(Ctx&, Colour petals);
    bool climbs = false;
};
// In the order of the plants. Cat grass has blades instead.
static constexpr Habit HABITS[] = {
    {},
    {12, 7, {{{{0, -38}, 1.1}, {{-11, -27}, 0.9}, {{11, -24}, 0.85}}}, daisy},
    {13, 12, {{{{0, -34}, 1.05}, {{-11, -25}, 0.9}, {{11, -23}, 0.85}}}, catnip},
    {11, 8, {{{{1, -33}, 1.05}, {{-10, -23}, 0.95}, {{11, -21}, 0.9}}}, pansy},
    {17, 13, {{{{0, -54}, 1.1}}}, sunflower},
    {10, 7, {{{{3, -46}, 1.05}, {{-10, -31}, 0.9}, {{11, -24}, 0.85}}}, sweet_peas, true},
};
static_assert(std::size(HABITS) == daily::PLANTS.size(), "each plant has a way to grow, or it grows as cat grass");

// A little sign on a stick, which stands at (0, 0).
static void plant_sign(Ctx& c) {
    line(c, "#C9A27E", 1.6, {{0, 0}, {0, -11}});
    cel_box(c, {-5.5, -20, 11, 9.5}, 2.5, PALETTE.cream, 1.2);
}

static void seed(Ctx& c, const daily::Plant& plant) {
    cel_oval(c, {0, -0.5}, 7, 3, "#A87358", 1.2);
    cel_oval(c, {1.5, -3}, 2.2, 1.5, "#F7E6C8", 0.9, 0.4);
    {
        const auto kept = c.scoped_save();
        c.translate(-8, 0);
        plant_sign(c);
    }
    const bool white = luminance(plant.flower) > 0.97;
    blossom(c, {-8, -15.3}, 3.6, 5, white ? PALETTE.butter_deep : plant.flower, PALETTE.butter);
}

static void cat_grass(Ctx& c, const daily::Plant& plant, double grown, bool flowers) {
    const int blades = 3 + int(6 * grown);
    for (int i = 0; i < blades; i++) {
        const int order = i % 2 ? blades - 1 - i / 2 : i / 2;  // the outer ones first
        const double lean = double(order) / (blades - 1) - 0.5, high = (10 + 28 * grown) * (0.72 + 0.028 * (order * 37 % 11));
        const Vec2 tip = {lean * (18 + 16 * grown), -high};
        const double foot = 13 * lean;
        const auto blade = [=](Ctx& c) {
            c.moveTo(foot - 3.2, 0);
            c.quadraticCurveTo(foot - 3.4, -0.6 * high, tip.x, tip.y);
            c.quadraticCurveTo(foot + 4.2, -0.5 * high, foot + 3.2, 0);
            c.closePath();
        };
        cel(c, blade, i % 2 ? plant.leaf : mix(plant.leaf, PALETTE.cream, 0.28), tip.y, 0, 1.1);
        if (flowers && order % 3 == 1) cel_oval(c, tip - Vec2{0, 2}, 2.1, 4.2, "#F3E3B0", 1.1, 0.6 * lean);
    }
}

static void flowering(Ctx& c, const daily::Plant& plant, const Habit& habit, int stage) {
    const double grown = std::min(1.0, double(stage) / plant.stages), size = 0.3 + 0.7 * grown;
    const Colour stalk = mix(plant.leaf, INK, 0.28), pale = mix(plant.leaf, PALETTE.cream, 0.28);
    const bool flowers = stage >= plant.stages, buds = !flowers && stage == plant.stages - 1;
    const auto tip_of = [&](const Stem& stem) { return Vec2{stem.tip.x, stem.tip.y} * size; };
    for (size_t i = habit.stems.size(); i-- > 0;) {
        const Stem& stem = habit.stems[i];
        if (!stem.tip.y || (i && stage < 2)) continue;
        const Vec2 tip = tip_of(stem), bend = {0.15 * tip.x, 0.6 * tip.y};
        line(c, stalk, 2.4, {{0, 0}, bend, tip});
        line(c, plant.leaf, 1.2, {{-0.5, -1}, bend - Vec2{0.5, 0}, tip});
    }
    // Leaves take turns along the stem, the lower ones in front.
    const int leaves = 2 * std::min(stage, 3);
    for (int i = leaves - 1; i >= 0; i--) {
        const double side = i % 2 ? 1 : -1, y = tip_of(habit.stems[0]).y * (0.03 + 0.105 * i), length = habit.leaf * (0.65 + 0.35 * grown) - 0.7 * i;
        leaf(c, {0, y}, side * (1.25 - 0.1 * i), length, 0.9 * habit.wide, i % 4 < 2 ? plant.leaf : pale);
    }
    for (size_t i = habit.stems.size(); i-- > 0;) {
        const Stem& stem = habit.stems[i];
        if (!stem.tip.y || (i && stage < 2)) continue;
        const auto kept = c.scoped_save();
        const Vec2 tip = tip_of(stem);
        c.translate(tip.x, tip.y);
        c.scale(stem.size);
        if (habit.climbs && stage > 1) tendril(c);
        if (flowers) {
            habit.flower(c, plant.flower);
        } else if (buds) {
            const Colour petals = luminance(plant.flower) > 0.97 ? Colour("#FBF3F0") : plant.flower;
            cel_oval(c, {0, -4}, 2.7, 4, petals, 1.1);
            for (const double side : {-1.0, 1.0}) leaf(c, {0, 1}, 0.55 * side, 6.5, 4.4, plant.leaf);
        } else {
            for (const double side : {-1.0, 1.0}) leaf(c, {0, 2}, 0.5 * side, 0.7 * habit.leaf, 0.6 * habit.wide, side < 0 ? pale : plant.leaf);
        }
    }
}

void draw_plant(Ctx& c, const DrawState& state, const daily::Plant& plant, int stage, double x) {
    const auto kept = c.scoped_save();
    const double grown = std::clamp(double(stage) / plant.stages, 0.0, 1.0);
    c.rotate(0.045 * grown * std::sin(1.3 * state.t + 0.13 * x) + 0.2 * grown * state.motion.sway);
    state.draw_cached_part(c, plant.id, [&](Ctx& c) {
        const Habit& habit = HABITS[size_t(&plant - daily::PLANTS.data())];
        if (stage <= 0) seed(c, plant);
        else if (!habit.flower) cat_grass(c, plant, std::min(1.0, double(stage) / plant.stages), stage >= plant.stages);
        else flowering(c, plant, habit, stage);
    }, uint64_t(std::max(0, stage)));
}

// ---- what they stand in

template <int PLANT>
void potted(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour GLAZES[] = {PALETTE.sky_deep, TERRACOTTA, "#F2C063", "#8CCBB0", TERRACOTTA, PALETTE.lilac_deep};
    static_assert(std::size(GLAZES) == daily::PLANTS.size(), "each plant's pot has its glaze");
    const double y = -box.d / 2 + 6;
    state.draw_cached_part(c, "shadow", [&](Ctx& c) {
        soft_shadow(c, 0, y, 18, 5.5, 0.2);
        fill_oval(c, SOIL, {0, y - 22}, 12, 3);
    });
    {
        const auto kept = c.scoped_save();
        c.translate(0, y - 21);
        c.scale(1.1);
        draw_plant(c, state, daily::PLANTS[PLANT], daily::PLANTS[PLANT].stages, 12 * PLANT);
    }
    state.draw_cached_part(c, "pot", [&](Ctx& c) {
        pot(c, {0, y}, 29, 22, GLAZES[PLANT]);
        c.fillStyle = "rgba(255,246,236,.75)";
        heart(c, 0, y - 12, 3.8);
    });
}
template void potted<0>(Ctx&, const Box&, const DrawState&);
template void potted<1>(Ctx&, const Box&, const DrawState&);
template void potted<2>(Ctx&, const Box&, const DrawState&);
template void potted<3>(Ctx&, const Box&, const DrawState&);
template void potted<4>(Ctx&, const Box&, const DrawState&);
template void potted<5>(Ctx&, const Box&, const DrawState&);

void plant_pot(Ctx& c, const Box& box, const DrawState& state) {
    struct Blade { double x, turned, length; bool pale; };
    static constexpr Blade BLADES[] = {{-5, -0.85, 27, false}, {5, 0.85, 27, false}, {-3, -0.42, 34, true}, {3.5, 0.42, 33, true}, {0, 0.02, 40, false}};
    const double y = -box.d / 2 + 6;
    state.draw_cached_part(c, "shadow", [&](Ctx& c) { soft_shadow(c, 0, y, 18, 5.5, 0.2); });
    for (const Blade& blade : BLADES) {
        const auto kept = c.scoped_save();
        c.translate(blade.x, y - 18);
        // The longer ones swing further and a little later.
        c.rotate(blade.turned + 0.3 * state.motion.sway * blade.length / 40 + 0.04 * std::sin(1.3 * state.t - blade.length / 20));
        state.draw_cached_part(c, blade.pale ? "pale leaf" : "leaf", [&](Ctx& c) {
            leaf(c, {}, 0, blade.length, 15, blade.pale ? Colour("#A3DCB8") : Colour("#7CC29F"));
            for (int i = 1; i < 4; i++)
                for (const double side : {-1.0, 1.0}) line(c, "rgba(255,255,255,.3)", 1, {{0, -0.2 * i * blade.length}, {4.4 * side, -0.2 * i * blade.length - 4}});
        }, uint64_t(blade.length));
    }
    state.draw_cached_part(c, "pot", [&](Ctx& c) {
        pot(c, {0, y}, 30, 23, TERRACOTTA);
        // It has been watched so long that it looks back.
        for (const double side : {-1.0, 1.0}) {
            fill_disc(c, INK, {4.4 * side, y - 10}, 1.2);
            fill_oval(c, "rgba(229,110,110,.5)", {7.4 * side, y - 7.6}, 1.7, 1.1);
        }
        line(c, INK, 1.1, {{-1.6, y - 8.4}, {0, y - 6.6}, {1.6, y - 8.4}});
    });
}

void window_box(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour WOOD = "#9FD3B9";
    const double w = box.w + 6, bottom = box.d - 4, top = bottom - 21, places[] = {2 - w / 3, 0, w / 3 - 2};
    state.draw_cached_part(c, "back", [&](Ctx& c) {
        if (state.on_sill) {
            fill_oval(c, shadow_colour(0.14), {0, bottom}, w / 2 + 5, 4);
        } else {
            fill_oval(c, shadow_colour(0.14), {0, bottom + 5}, w / 2 - 2, 4);
            for (const double side : {-1.0, 1.0}) {
                const double x = side * (w / 2 - 13);
                cel_polygon(c, {{x - 3, bottom - 2}, {x + 3, bottom - 2}, {x + 3, bottom + 4}, {x, bottom + 9}, {x - 3, bottom + 4}}, "#C98A6A", 1.3);
            }
        }
        cel_box(c, {-w / 2 + 3, top - 4, w - 6, 9}, 4, SOIL, 1.3);
        if (state.on_sill)
            for (const double x : places) cel_oval(c, {x, top - 1}, 0.145 * w, 6.5, SOIL, 1.3);  // a mound for each plant
    }, state.on_sill);
    const auto& pots = state.context.save.garden.pots;
    for (size_t i = 0; i < pots.size(); i++) {
        const auto kept = c.scoped_save();
        c.translate(places[i], top - (state.on_sill ? 5 : 0));
        if (!pots[i]) {
            if (state.on_sill) state.draw_cached_part(c, "free", [](Ctx& c) {
                plant_sign(c);
                cel_oval(c, {0, -15.2}, 2.5, 1.7, "#F7E6C8", 0.9, 0.4);  // a seed would fit here
            });
            continue;
        }
        draw_plant(c, state, daily::plant_of(*pots[i]), daily::growth_stage(pots[i], daily::day_of(state.context.time)), places[i]);
    }
    if (state.watered)
        for (int i = 0; i < 9; i++) {
            const double fallen = repeating_phase(state.t + 0.23 * i, 1.6);
            const double x = -w / 2 + 10 + std::fmod(9.7 * i, w - 20);
            fill_oval(c, Colour("#7CC2E8").with_alpha(float(0.9 * std::min(1.0, 4 - 4 * fallen))), {x, top - 38 + 36 * fallen}, 1.4, 2.8);
        }
    state.draw_cached_part(c, "front", [&](Ctx& c) {
        cel_box(c, {-w / 2, top, w, 21}, state.on_sill ? 3 : 6, WOOD, 1.7, [&](Ctx& c) {
            line(c, mix(WOOD, INK, 0.16), 1.2, {{-w / 2, top + 11}, {w / 2, top + 11}});
            for (const double x : {-0.32, 0.0, 0.32}) {
                c.fillStyle = PALETTE.cream;
                heart(c, x * w, top + 7, 4.4);
            }
        });
        cel_box(c, {-w / 2 - 2, top - 2, w + 4, 6}, 3, mix(WOOD, PALETTE.cream, 0.35), 1.5);
    }, state.on_sill);
}

}  // namespace tuft::den
