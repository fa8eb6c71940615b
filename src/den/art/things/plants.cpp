#include "den/art/things/plants.h"

#include <algorithm>

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

static constexpr Colour SOIL = "#9A6A52", TERRACOTTA = "#E08C66", SEED = "#F7E6C8", POLLEN = "#FFD25A";

// ---- flowers, each around (0, 0)

static void daisy(Ctx& c, Colour petals) { blossom(c, {}, 7.6, 10, petals, POLLEN); }

static void pansy(Ctx& c, Colour petals) {
    const Colour back = mix(petals, PLUM, 0.45), front = mix(petals, CREAM, 0.25);
    for (const double side : {-1.0, 1.0}) cel_disc(c, {3.4 * side, -3.4}, 4.4, back, 1.1);
    for (const double side : {-1.0, 1.0}) cel_disc(c, {4.4 * side, 1.2}, 4.2, front, 1.1);
    cel_oval(c, {0, 4}, 4.8, 4.2, front, 1.1);
    for (const Vec2 vein_end : {Vec2{-3.6, 0.8}, {3.6, 0.8}, {-1.6, 4.4}, {0, 5}, {1.6, 4.4}})
        line(c, PALETTE.plum_deep, 1.1, {{0, 1}, vein_end});
    fill_disc(c, POLLEN, {0, 1}, 1.7);
}

// Draws a head of pale florets, each with a dot.
static void catnip(Ctx& c, Colour florets) {
    const Colour pale = mix(florets, "#FFFFFF", 0.6);
    static constexpr Vec2 FLORETS[] = {{0, -8},      {-2.6, -5}, {2.6, -5.4}, {-4.6, -1},
                                       {4.6, -1.4}, {0, -2.4},  {-2.6, 2},   {2.8, 1.8}};
    for (const Vec2 floret : FLORETS) cel_disc(c, floret, 2.7, pale, 1);
    for (const Vec2 floret : FLORETS) fill_disc(c, VIOLET, floret + Vec2{0, 0.7}, 0.9);
}

static void sunflower(Ctx& c, Colour petals) {
    constexpr Colour BROWN = "#9A6A3E";
    blossom(c, {}, 13, 13, mix(petals, GOLD, 0.5), petals, 0.24);
    blossom(c, {}, 12, 13, petals, BROWN);
    cel_disc(c, {}, 5.6, BROWN, 1.3, [](Ctx& c) {
        for (int i = 0; i < 16; i++) {  // seeds in a spiral
            const Vec2 direction{std::cos(2.4 * i), std::sin(2.4 * i)};
            fill_disc(c, "rgba(60,30,10,.4)", direction * (1.25 * std::sqrt(i)), 0.7);
        }
    });
}

static void sweet_pea_blossom(Ctx& c, Colour petals) {
    const auto upper_petals = [](Ctx& c) {
        c.moveTo(0, 3);
        c.bezierCurveTo(-8, 3, -8, -6, -2.5, -6);
        c.quadraticCurveTo(0, -6, 0, -4.4);
        c.quadraticCurveTo(0, -6, 2.5, -6);
        c.bezierCurveTo(8, -6, 8, 3, 0, 3);
        c.closePath();
    };
    cel(c, upper_petals, petals, -6, 3, 1.1);
    for (const double side : {-1.0, 1.0})
        cel_oval(c, {1.6 * side, 1.4}, 1.9, 3, mix(petals, "#FFFFFF", 0.55), 0.9, 0.4 * side);
}

// Draws two blossoms: a violet one behind one in the given colour.
static void sweet_peas(Ctx& c, Colour petals) {
    {
        const auto kept = c.scoped_save();
        c.translate(-4.5, 9);
        c.rotate(-0.5);
        c.scale(0.85);
        sweet_pea_blossom(c, VIOLET);
    }
    sweet_pea_blossom(c, petals);
}

// Draws a curled tendril of a climbing plant.
static void tendril(Ctx& c) {
    c.strokeStyle = "#7DB893";
    c.lineWidth = 1.2;
    c.beginPath();
    c.moveTo(0, 14);
    c.bezierCurveTo(8, 12, 12, 7, 8.5, 5.5);
    c.bezierCurveTo(5.5, 5, 7, 9.5, 9.5, 8);
    c.stroke();
}

// ---- plants at every stage

struct Stem {
    Vec2 tip;                // position of the flower on a fully grown plant; (0, 0) if the plant has fewer stems
    double flower_size = 1;  // scale of the flower
};
struct PlantShape {
    double leaf_length, leaf_width;
    std::array<Stem, 3> stems;  // the tallest one first; it is drawn last
    void (*flower)(Ctx&, Colour petals);
    bool has_tendrils = false;
};
// The shapes of all plants, in the order of daily::PLANTS. The first one is empty, because cat_grass draws that plant.
static constexpr PlantShape SHAPES[] = {
    {},
    {12, 7,  {{{{0, -38}, 1.1}, {{-11, -27}, 0.9}, {{11, -24}, 0.85}}},  daisy},
    {13, 12, {{{{0, -34}, 1.05}, {{-11, -25}, 0.9}, {{11, -23}, 0.85}}}, catnip},
    {11, 8,  {{{{1, -33}, 1.05}, {{-10, -23}, 0.95}, {{11, -21}, 0.9}}}, pansy},
    {17, 13, {{{{0, -54}, 1.1}}},                                        sunflower},
    {10, 7,  {{{{3, -46}, 1.05}, {{-10, -31}, 0.9}, {{11, -24}, 0.85}}}, sweet_peas, true},
};
static_assert(std::size(SHAPES) == daily::PLANTS.size(), "every plant in daily::PLANTS needs a row in SHAPES");

// Returns whether a flower is white. Its bud and its picture on the sign then get another colour, because white would
// be hard to see.
static bool is_white(Colour flower) { return luminance(flower) > 0.97; }

// Draws an empty sign on a stick that stands at (0, 0).
static void plant_sign(Ctx& c) {
    line(c, "#C9A27E", 1.6, {{0, 0}, {0, -11}});
    cel_box(c, {-5.5, -20, 11, 9.5}, 2.5, CREAM, 1.2);
}

// Draws a seed in a small heap of soil, and a sign that shows the plant's flower.
static void seed_with_sign(Ctx& c, const daily::Plant& plant) {
    cel_oval(c, {0, -0.5}, 7, 3, "#A87358", 1.2);
    cel_oval(c, {1.5, -3}, 2.2, 1.5, SEED, 0.9, 0.4);
    {
        const auto kept = c.scoped_save();
        c.translate(-8, 0);
        plant_sign(c);
    }
    const Colour petals = is_white(plant.flower) ? GOLD : plant.flower;
    blossom(c, {-8, -15.3}, 3.6, 5, petals, BUTTER);
}

// Draws blades of grass. There are more and longer ones as `growth` goes from 0 to 1. In flower, some have seed heads.
static void cat_grass(Ctx& c, const daily::Plant& plant, double growth, bool in_flower) {
    const int blades = 3 + int(6 * growth);
    for (int i = 0; i < blades; i++) {
        // The outer blades are drawn first. `place` counts from the left; `lean` is −0.5 for the leftmost blade and 0.5
        // for the rightmost one.
        const int place = i % 2 ? blades - 1 - i / 2 : i / 2;
        const double lean = double(place) / (blades - 1) - 0.5;
        const double height = (10 + 28 * growth) * (0.72 + 0.028 * (place * 37 % 11));
        const Vec2 tip = {lean * (18 + 16 * growth), -height};
        const double foot_x = 13 * lean;
        const auto blade = [=](Ctx& c) {
            c.moveTo(foot_x - 3.2, 0);
            c.quadraticCurveTo(foot_x - 3.4, -0.6 * height, tip.x, tip.y);
            c.quadraticCurveTo(foot_x + 4.2, -0.5 * height, foot_x + 3.2, 0);
            c.closePath();
        };
        cel(c, blade, i % 2 ? plant.leaf : mix(plant.leaf, CREAM, 0.28), tip.y, 0, 1.1);
        const bool has_ear = in_flower && place % 3 == 1;
        if (has_ear) cel_oval(c, tip - Vec2{0, 2}, 2.1, 4.2, "#F3E3B0", 1.1, 0.6 * lean);
    }
}

// Draws a flowering plant at stage 1 or later.
class FloweringPlant {
public:
    FloweringPlant(const daily::Plant& plant, const PlantShape& shape, int stage)
        : plant_(plant),
          shape_(shape),
          stage_(stage),
          growth_(std::min(1.0, double(stage) / plant.stages)),
          pale_leaf_(mix(plant.leaf, CREAM, 0.28)) {}

    void draw(Ctx& c) const {
        for (size_t i = shape_.stems.size(); i-- > 0;)
            if (has_stem(i)) draw_stalk(c, tip_of(i));
        draw_leaves(c);
        for (size_t i = shape_.stems.size(); i-- > 0;) {
            if (!has_stem(i)) continue;
            const auto kept = c.scoped_save();
            c.translate(tip_of(i).x, tip_of(i).y);
            c.scale(shape_.stems[i].flower_size);
            draw_stem_end(c);
        }
    }

private:
    // The side stems appear at stage 2.
    bool has_stem(size_t i) const { return shape_.stems[i].tip.y != 0 && (i == 0 || stage_ >= 2); }
    Vec2 tip_of(size_t i) const { return shape_.stems[i].tip * (0.3 + 0.7 * growth_); }

    void draw_stalk(Ctx& c, Vec2 tip) const {
        const Vec2 bend = {0.15 * tip.x, 0.6 * tip.y};
        line(c, mix(plant_.leaf, INK, 0.28), 2.4, {{0, 0}, bend, tip});
        line(c, plant_.leaf, 1.2, {{-0.5, -1}, bend - Vec2{0.5, 0}, tip});
    }

    // Draws the leaves along the tallest stem, on alternate sides, from the highest to the lowest.
    void draw_leaves(Ctx& c) const {
        const int leaves = 2 * std::min(stage_, 3);
        for (int i = leaves - 1; i >= 0; i--) {
            const double side = i % 2 ? 1 : -1, angle = side * (1.25 - 0.1 * i);
            const double y = tip_of(0).y * (0.03 + 0.105 * i);
            const double length = shape_.leaf_length * (0.65 + 0.35 * growth_) - 0.7 * i;
            leaf(c, {0, y}, angle, length, 0.9 * shape_.leaf_width, i % 4 < 2 ? plant_.leaf : pale_leaf_);
        }
    }

    // Draws the tip of a stem: a flower at the last stage, a bud one stage earlier, and two leaves before that.
    void draw_stem_end(Ctx& c) const {
        if (shape_.has_tendrils && stage_ > 1) tendril(c);
        if (stage_ >= plant_.stages) {
            shape_.flower(c, plant_.flower);
        } else if (stage_ == plant_.stages - 1) {
            const Colour petals = is_white(plant_.flower) ? Colour("#FBF3F0") : plant_.flower;
            cel_oval(c, {0, -4}, 2.7, 4, petals, 1.1);
            for (const double side : {-1.0, 1.0}) leaf(c, {0, 1}, 0.55 * side, 6.5, 4.4, plant_.leaf);
        } else {
            const double length = 0.7 * shape_.leaf_length, width = 0.6 * shape_.leaf_width;
            leaf(c, {0, 2}, -0.5, length, width, pale_leaf_);
            leaf(c, {0, 2}, 0.5, length, width, plant_.leaf);
        }
    }

    const daily::Plant& plant_;
    const PlantShape& shape_;
    int stage_;
    double growth_;  // 0 to 1
    Colour pale_leaf_;
};

void draw_plant(Ctx& c, const DrawState& state, const daily::Plant& plant, int stage, double x) {
    const double growth = std::clamp(double(stage) / plant.stages, 0.0, 1.0);
    const auto kept = c.scoped_save();
    c.rotate(0.045 * growth * std::sin(1.3 * state.t + 0.13 * x) + 0.2 * growth * state.motion.sway);
    state.draw_cached_part(c, plant.id, [&](Ctx& c) {
        const PlantShape& shape = SHAPES[size_t(&plant - daily::PLANTS.data())];
        const bool is_grass = !shape.flower;
        if (stage <= 0) seed_with_sign(c, plant);
        else if (is_grass) cat_grass(c, plant, growth, stage >= plant.stages);
        else FloweringPlant(plant, shape, stage).draw(c);
    }, uint64_t(std::max(0, stage)));
}

// ---- pots

template <int INDEX>
void potted(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour GLAZES[] = {BLUE, TERRACOTTA, "#F2C063", "#8CCBB0", TERRACOTTA, VIOLET};
    static_assert(std::size(GLAZES) == daily::PLANTS.size(),
                  "every plant in daily::PLANTS needs a colour for its pot in GLAZES");
    const double foot = -box.d / 2 + 6;
    state.draw_cached_part(c, "shadow", [&](Ctx& c) {
        soft_shadow(c, 0, foot, 18, 5.5, 0.2);
        fill_oval(c, SOIL, {0, foot - 22}, 12, 3);
    });
    {
        const daily::Plant& plant = daily::PLANTS[INDEX];
        const auto kept = c.scoped_save();
        c.translate(0, foot - 21);
        c.scale(1.1);
        draw_plant(c, state, plant, plant.stages, 12 * INDEX);
    }
    state.draw_cached_part(c, "pot", [&](Ctx& c) {
        pot(c, {0, foot}, 29, 22, GLAZES[INDEX]);
        c.fillStyle = CREAM.with_alpha(0.75f);
        heart(c, 0, foot - 12, 3.8);
    });
}
template void potted<0>(Ctx&, const Box&, const DrawState&);
template void potted<1>(Ctx&, const Box&, const DrawState&);
template void potted<2>(Ctx&, const Box&, const DrawState&);
template void potted<3>(Ctx&, const Box&, const DrawState&);
template void potted<4>(Ctx&, const Box&, const DrawState&);
template void potted<5>(Ctx&, const Box&, const DrawState&);

// Draws a terracotta pot with a smiling face.
static void smiling_pot(Ctx& c, double foot) {
    pot(c, {0, foot}, 30, 23, TERRACOTTA);
    for (const double side : {-1.0, 1.0}) {
        const double eye_x = side * 4.4, cheek_x = side * 7.4;
        fill_disc(c, INK, {eye_x, foot - 10}, 1.2);
        fill_oval(c, "rgba(229,110,110,.5)", {cheek_x, foot - 7.6}, 1.7, 1.1);
    }
    line(c, INK, 1.1, {{-1.6, foot - 8.4}, {0, foot - 6.6}, {1.6, foot - 8.4}});
}

void plant_pot(Ctx& c, const Box& box, const DrawState& state) {
    struct Leaf { double x, angle, length; bool is_pale; };
    static constexpr Leaf LEAVES[] = {
        {-5, -0.85, 27, false},
        {5, 0.85, 27, false},
        {-3, -0.42, 34, true},
        {3.5, 0.42, 33, true},
        {0, 0.02, 40, false},
    };
    const double foot = -box.d / 2 + 6;
    state.draw_cached_part(c, "shadow", [&](Ctx& c) { soft_shadow(c, 0, foot, 18, 5.5, 0.2); });
    for (const Leaf& one : LEAVES) {
        // Longer leaves swing further, and a little later.
        const double push = 0.3 * state.motion.sway * one.length / 40;
        const double breeze = 0.04 * std::sin(1.3 * state.t - one.length / 20);
        const auto kept = c.scoped_save();
        c.translate(one.x, foot - 18);
        c.rotate(one.angle + push + breeze);
        state.draw_cached_part(c, one.is_pale ? "pale leaf" : "leaf", [&](Ctx& c) {
            leaf(c, {}, 0, one.length, 15, one.is_pale ? Colour("#A3DCB8") : Colour("#7CC29F"));
            for (int i = 1; i < 4; i++)  // the veins
                for (const double side : {-1.0, 1.0}) {
                    const double y = -0.2 * i * one.length;
                    line(c, white(0.3), 1, {{0, y}, {4.4 * side, y - 4}});
                }
        }, uint64_t(one.length));
    }
    state.draw_cached_part(c, "pot", [&](Ctx& c) { smiling_pot(c, foot); });
}

// ---- window box: it stands on a windowsill in the garden's panel, and on brackets in the den

static constexpr double WINDOW_BOX_HEIGHT = 21;

// Draws the parts that are behind the plants: the shadow, the brackets and the soil. `top` is the box's upper edge.
static void window_box_back(Ctx& c, double width, double top, bool on_sill, std::span<const double> plant_places) {
    const double bottom = top + WINDOW_BOX_HEIGHT;
    if (on_sill) {
        fill_oval(c, shadow_colour(0.14), {0, bottom}, width / 2 + 5, 4);
    } else {
        fill_oval(c, shadow_colour(0.14), {0, bottom + 5}, width / 2 - 2, 4);
        for (const double side : {-1.0, 1.0}) {
            const double x = side * (width / 2 - 13), left = x - 3, right = x + 3;
            const Vec2 tip = {x, bottom + 9};
            cel_polygon(c, {{left, bottom - 2}, {right, bottom - 2}, {right, bottom + 4}, tip, {left, bottom + 4}},
                        "#C98A6A", 1.3);
        }
    }
    cel_box(c, {-width / 2 + 3, top - 4, width - 6, 9}, 4, SOIL, 1.3);
    if (on_sill) {  // a mound for each plant
        for (const double x : plant_places) cel_oval(c, {x, top - 1}, 0.145 * width, 6.5, SOIL, 1.3);
    }
}

static void window_box_front(Ctx& c, double width, double top, bool on_sill) {
    constexpr Colour WOOD = "#9FD3B9";
    cel_box(c, {-width / 2, top, width, WINDOW_BOX_HEIGHT}, on_sill ? 3 : 6, WOOD, 1.7, [&](Ctx& c) {
        line(c, mix(WOOD, INK, 0.16), 1.2, {{-width / 2, top + 11}, {width / 2, top + 11}});
        for (const double share : {-0.32, 0.0, 0.32}) {
            c.fillStyle = CREAM;
            heart(c, share * width, top + 7, 4.4);
        }
    });
    cel_box(c, {-width / 2 - 2, top - 2, width + 4, 6}, 3, mix(WOOD, CREAM, 0.35), 1.5);
}

// Draws drops that fall on the plants while they are watered.
static void watering_drops(Ctx& c, double t, double width, double top) {
    for (int i = 0; i < 9; i++) {
        const double fall = repeating_phase(t + 0.23 * i, 1.6), alpha = 0.9 * std::min(1.0, 4 - 4 * fall);
        const double x = -width / 2 + 10 + std::fmod(9.7 * i, width - 20);
        fill_oval(c, Colour("#7CC2E8").with_alpha(float(alpha)), {x, top - 38 + 36 * fall}, 1.4, 2.8);
    }
}

// Draws a sign with a seed, which marks an empty place for a plant.
static void free_place_sign(Ctx& c) {
    plant_sign(c);
    cel_oval(c, {0, -15.2}, 2.5, 1.7, SEED, 0.9, 0.4);
}

void window_box(Ctx& c, const Box& box, const DrawState& state) {
    const double width = box.w + 6, top = box.d - 4 - WINDOW_BOX_HEIGHT;
    const double plant_places[] = {2 - width / 3, 0, width / 3 - 2};
    const bool on_sill = state.on_sill;
    state.draw_cached_part(c, "back", [&](Ctx& c) { window_box_back(c, width, top, on_sill, plant_places); }, on_sill);

    const auto& pots = state.context.save.garden.pots;
    const Date today = daily::day_of(state.context.time);
    for (size_t i = 0; i < pots.size(); i++) {
        const double x = plant_places[i], soil_y = on_sill ? top - 5 : top;
        const int stage = daily::growth_stage(pots[i], today);
        const auto kept = c.scoped_save();
        c.translate(x, soil_y);
        if (pots[i]) draw_plant(c, state, daily::plant_of(*pots[i]), stage, x);
        else if (on_sill) state.draw_cached_part(c, "free", free_place_sign);
    }
    if (state.watered) watering_drops(c, state.t, width, top);
    state.draw_cached_part(c, "front", [&](Ctx& c) { window_box_front(c, width, top, on_sill); }, on_sill);
}

}  // namespace tuft::den
