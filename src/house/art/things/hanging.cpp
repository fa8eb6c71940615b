// Painters of things that hang on a north wall or stand against it. The wall is seen from the front.
#include "art/decor.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

// Returns the part of the wall on which the piece hangs. The wall covers the back of the piece's cells.
static Rect wall_behind(const PieceView& view) { return {-view.w / 2, -view.d - 4, view.w, WALL_FACE_HEIGHT}; }

static void picture(Ctx& c, const PieceView& view) {
    constexpr Colour FRAMES[] = {"#F5BE55", "#C98C62", PALETTE.cream, PALETTE.lilac_deep};
    const Rect frame = {-14, wall_behind(view).y + 1, 28, 18};
    const auto motif = PictureMotif(view.seed_for("art") % 4);
    framed_picture(c, frame, motif, {.wood = view.choose(FRAMES, "frame"), .width = 3});
}

static void mirror(Ctx& c, const PieceView& view) {
    const Vec2 middle = {0, wall_behind(view).y + 10.5};
    cel_oval(c, middle, 17, 10, BRASS, 1.5);
    cel_oval(c, middle, 14, 7.4, "#D6ECF4", 1.1);
    const auto reflection = [&](double x, double width) {
        line(c, "rgba(255,255,255,.9)", width, {middle + Vec2{x - 2.5, 4}, middle + Vec2{x + 2.5, -4}});
    };
    reflection(-5, 2.4);
    reflection(-1, 1.2);
}

// Paints a television that shows hills on a sunny day.
static void tv(Ctx& c, const PieceView& view) {
    const double top = wall_behind(view).y;
    const Rect screen = {-31, top + 2.5, 62, 15};
    cel_box(c, {-34, top - 0.5, 68, 21}, 4, "#6B5A78", 1.6);
    cel_box(c, screen, 2.5, "#8CCBEA", 1.1, [&](Ctx& c) {
        if (view.plain) return;
        fill_oval(c, "#A8D8A8", {-12, screen.bottom() + 2}, 26, 7);  // two hills
        fill_oval(c, "#8CCB96", {18, screen.bottom() + 3}, 24, 7);
        const Vec2 sun{19, screen.y + 4.4};
        fill_disc(c, PALETTE.butter, sun, 2.6);
        const Vec2 cloud{-14, screen.y + 4};
        fill_oval(c, "#FFFFFF", cloud, 5, 1.9);
    });
    line(c, "rgba(255,255,255,.55)", 2, {{-26, screen.bottom() - 3}, {-21, screen.y + 2}});  // a reflection
    const Vec2 standby_light{30, top + 19};
    fill_disc(c, "#F08A8A", standby_light, 0.9);
}

// ---- The wall shelf. `foot` is the middle of a thing's lower edge.

static void small_vase(Ctx& c, Vec2 foot) {
    cel_oval(c, foot - Vec2{0, 4.5}, 3.8, 4.8, PALETTE.lilac_deep, 1.1);
    cel_box(c, {foot.x - 2, foot.y - 12, 4, 4.4}, 1.4, PALETTE.lilac_deep, 1.1);  // the neck
}

static void small_globe(Ctx& c, Vec2 foot) {
    cel_disc(c, foot - Vec2{0, 4.6}, 4.6, "#9CC7DC", 1.1);
    const Vec2 continent = foot - Vec2{1, 5.4};
    fill_oval(c, "#8CCB96", continent, 2.2, 1.8, 0.4);
}

// Paints a shelf with books, a plant, a vase and a globe.
static void shelves(Ctx& c, const PieceView& view) {
    static constexpr Colour COVERS[] = {PALETTE.rose_deep,   PALETTE.sky_deep,  PALETTE.cream,
                                        PALETTE.butter_deep, PALETTE.mint_deep, PALETTE.lilac_deep, PALETTE.plum_light};
    const Rect wall = wall_behind(view);
    const double shelf_y = wall.y + 18.5, left = wall.x + 2;
    const Colour wood = view.wood("#E2A57E");
    const Rect shadow_on_wall = {wall.x + 2, shelf_y + 3, wall.w - 2, 4};
    fill_box(c, shadow_colour(0.14), shadow_on_wall, 2);

    const auto cover = [&](size_t i) { return COVERS[(view.seed_for("books") + 2 * i) % std::size(COVERS)]; };
    standing_books(c, {left + 4, shelf_y}, {cover(0), cover(1), cover(2), cover(3)},
                   {.height = 16, .last_leans = true});
    const uint64_t plant_seed = view.seed_for("plant");
    house_plant(c, {left + 42, shelf_y}, {.has_long_leaves = plant_seed % 2 == 0,
                                          .pot = plant_seed % 3 ? Colour("#EFA07E") : PALETTE.sky_deep,
                                          .size = 0.56});
    small_vase(c, {left + 56, shelf_y});
    small_globe(c, {left + 69, shelf_y});

    cel_box(c, {wall.x, shelf_y, wall.w, 4.4}, 2, wood, 1.4);
    const double under_shelf = shelf_y + 4.4;
    for (const double x : {wall.x + 9, wall.right() - 9})  // the brackets
        cel_polygon(c, {{x - 2, under_shelf}, {x + 2, under_shelf}, {x, shelf_y + 9}}, mix(wood, INK, 0.15), 1);
}

// ---- Mouse hole, pipes and fence post

// Paints a mouse hole with two eyes that look out of it, and a piece of cheese in front of it.
static void mousehole(Ctx& c, const PieceView& view) {
    const double floor = wall_behind(view).bottom();
    // Returns the outline of an arch that stands on the floor and is 2 r wide.
    const auto arch = [&](double r) {
        return [=](Ctx& c) {
            c.moveTo(-r, floor);
            c.lineTo(-r, floor - 0.5 * r);
            c.arc(0, floor - 0.5 * r, r, PI, TAU);
            c.lineTo(r, floor);
            c.closePath();
        };
    };
    cel(c, arch(11.5), "#F3E3D3", floor - 18, floor, 1.4);
    cel(c, arch(8.4), "#4A3440", floor - 13, floor, 0.9);
    if (view.plain) return;
    for (const double x : {-2.6, 2.6}) fill_disc(c, "#FFF3C4", {x, floor - 6}, 1.3);  // the eyes
    // the cheese, with a hole
    cel_polygon(c, {{13, floor + 3}, {21, floor + 3}, {21, floor - 2.4}}, PALETTE.butter, 1);
    fill_disc(c, PALETTE.butter_deep, {18.6, floor + 1}, 0.9);
}

// Paints two heating pipes. The upper one has a valve, from which a drop falls.
static void pipes(Ctx& c, const PieceView& view) {
    constexpr Colour COPPER = "#E8AC7C", ZINC = "#C7CBD8";
    const Rect wall = wall_behind(view);
    const auto pipe = [&](double y, Colour metal) {
        cel_box(c, {wall.x - 2, y - 2.8, wall.w + 4, 5.6}, 2.6, metal, 1.3);
        for (const double x_share : {0.2, 0.78}) {  // the sleeves
            const double x = wall.x + x_share * wall.w;
            cel_box(c, {x - 2.4, y - 4, 4.8, 8}, 1.6, mix(metal, INK, 0.12), 1.1);
        }
    };
    pipe(wall.y + 6, COPPER);
    pipe(wall.y + 15, ZINC);
    const Vec2 valve = {0, wall.y + 6};
    cel_disc(c, valve, 4.6, PALETTE.danger, 1.2);
    fill_disc(c, mix(PALETTE.danger, INK, 0.35), valve, 1.5);
    const Vec2 drop = {0.28 * wall.w, wall.y + 21.6};
    if (!view.plain) fill_oval(c, "#8FD0F0", drop, 1.7, 2.3);
}

// Paints the garden's fence post with ivy and a paw print. The neighbour's Fip sits on it at dusk.
static void fencepost(Ctx& c, const PieceView& view) {
    constexpr Colour POST = "#D9A273";
    const double foot = wall_behind(view).bottom() - 4;
    fill_oval(c, shadow_colour(0.2), {2, foot}, 12, 3.6);
    board(c, {-7, foot - 42, 14, 42}, 2.5, POST, view.seed_for("post"));
    cel_box(c, {-11, foot - 47, 22, 7}, 3, mix(POST, PALETTE.cream, 0.25), 1.5);
    if (view.plain) return;
    for (const Vec2 at : {Vec2{-6, -8}, {6, -14}, {-6.5, -19}}) {
        const double angle = at.x < 0 ? -0.7 : 0.7;
        leaf(c, {at.x, foot + at.y}, angle, 8, 5.4, "#86C99A");
    }
    paw_print(c, {0, foot - 28}, 3.8, mix(POST, INK, 0.45));
}

static constexpr PiecePainter ALL[] = {
    {"picture", picture},     {"mirror", mirror}, {"tv", tv},               {"shelves", shelves},
    {"mousehole", mousehole}, {"pipes", pipes},   {"fencepost", fencepost},
};
constinit const std::span<const PiecePainter> HANGING_PAINTERS = ALL;

}  // namespace tuft::house
