// What belongs to a north wall. It is seen from the front, on the wall's inner side.
#include "art/decor.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

static Rect wall_of(const PieceView& view) { return {-view.w / 2, -view.d - 4, view.w, WALL_FACE_HEIGHT}; }

static void picture_on_wall(Ctx& c, const PieceView& view) {
    constexpr Colour FRAMES[] = {"#F5BE55", "#C98C62", PALETTE.cream, PALETTE.lilac_deep};
    const Rect wall = wall_of(view);
    const auto motif = PictureMotif(view.seed_for("art") % 4);
    framed_picture(c, {-14, wall.y + 1, 28, 18}, motif, {.wood = view.choose(FRAMES, "frame"), .width = 3});
}

static void mirror(Ctx& c, const PieceView& view) {
    const Rect wall = wall_of(view);
    const Vec2 at = {0, wall.y + 10.5};
    cel_oval(c, at, 17, 10, BRASS, 1.5);
    cel_oval(c, at, 14, 7.4, "#D6ECF4", 1.1);
    for (const double x : {-5.0, -1.0}) line(c, "rgba(255,255,255,.9)", x < -3 ? 2.4 : 1.2, {at + Vec2{x - 2.5, 4}, at + Vec2{x + 2.5, -4}});
}

static void tv(Ctx& c, const PieceView& view) {
    const Rect wall = wall_of(view), screen = {-31, wall.y + 2.5, 62, 15};
    cel_box(c, {-34, wall.y - 0.5, 68, 21}, 4, "#6B5A78", 1.6);
    cel_box(c, screen, 2.5, "#8CCBEA", 1.1, [&](Ctx& c) {
        if (view.plain) return;
        fill_oval(c, "#A8D8A8", {-12, screen.bottom() + 2}, 26, 7);
        fill_oval(c, "#8CCB96", {18, screen.bottom() + 3}, 24, 7);
        fill_disc(c, PALETTE.butter, {19, screen.y + 4.4}, 2.6);
        fill_oval(c, "#FFFFFF", {-14, screen.y + 4}, 5, 1.9);
    });
    line(c, "rgba(255,255,255,.55)", 2, {{-26, screen.bottom() - 3}, {-21, screen.y + 2}});
    fill_disc(c, "#F08A8A", {30, wall.y + 19}, 0.9);
}

// Full of things that only wait to be pushed off.
static void shelves(Ctx& c, const PieceView& view) {
    const Rect wall = wall_of(view);
    const double plank = wall.y + 18.5, l = wall.x + 2;
    const Colour wood = view.wood("#E2A57E");
    fill_box(c, shadow_colour(0.14), {wall.x + 2, plank + 3, wall.w - 2, 4}, 2);
    static constexpr Colour COVERS[] = {PALETTE.rose_deep, PALETTE.sky_deep, PALETTE.cream, PALETTE.butter_deep, PALETTE.mint_deep, PALETTE.lilac_deep, PALETTE.plum_light};
    const auto cover = [&](size_t i) { return COVERS[(view.seed_for("books") + 2 * i) % std::size(COVERS)]; };
    standing_books(c, {l + 4, plank}, {cover(0), cover(1), cover(2), cover(3)}, {.height = 16, .last_leans = true});
    house_plant(c, {l + 42, plank}, {.has_long_leaves = view.seed_for("plant") % 2 == 0, .pot = view.seed_for("plant") % 3 ? Colour("#EFA07E") : PALETTE.sky_deep, .size = 0.56});
    cel_oval(c, {l + 56, plank - 4.5}, 3.8, 4.8, PALETTE.lilac_deep, 1.1);  // a vase, near the edge
    cel_box(c, {l + 54, plank - 12, 4, 4.4}, 1.4, PALETTE.lilac_deep, 1.1);
    cel_disc(c, {l + 69, plank - 4.6}, 4.6, "#9CC7DC", 1.1);                 // a globe
    fill_oval(c, "#8CCB96", {l + 68, plank - 5.4}, 2.2, 1.8, 0.4);
    cel_box(c, {wall.x, plank, wall.w, 4.4}, 2, wood, 1.4);
    for (const double x : {wall.x + 9, wall.right() - 9}) cel_polygon(c, {{x - 2, plank + 4.4}, {x + 2, plank + 4.4}, {x, plank + 9}}, mix(wood, INK, 0.15), 1);
}

static void mousehole(Ctx& c, const PieceView& view) {
    const double foot = wall_of(view).bottom();
    const auto arch = [&](double r) {
        return [=](Ctx& c) {
            c.moveTo(-r, foot);
            c.lineTo(-r, foot - 0.5 * r);
            c.arc(0, foot - 0.5 * r, r, PI, TAU);
            c.lineTo(r, foot);
            c.closePath();
        };
    };
    cel(c, arch(11.5), "#F3E3D3", foot - 18, foot, 1.4);
    cel(c, arch(8.4), "#4A3440", foot - 13, foot, 0.9);
    if (view.plain) return;
    for (const double x : {-2.6, 2.6}) fill_disc(c, "#FFF3C4", {x, foot - 6}, 1.3);  // somebody is in
    cel_polygon(c, {{13, foot + 3}, {21, foot + 3}, {21, foot - 2.4}}, PALETTE.butter, 1);  // and has left something
    fill_disc(c, PALETTE.butter_deep, {18.6, foot + 1}, 0.9);
}

static void pipes(Ctx& c, const PieceView& view) {
    const Rect wall = wall_of(view);
    for (const auto& [y, metal] : {std::pair{6.0, Colour("#E8AC7C")}, {15.0, Colour("#C7CBD8")}}) {
        cel_box(c, {wall.x - 2, wall.y + y - 2.8, wall.w + 4, 5.6}, 2.6, metal, 1.3);
        for (const double x : {0.2, 0.78}) cel_box(c, {wall.x + x * wall.w - 2.4, wall.y + y - 4, 4.8, 8}, 1.6, mix(metal, INK, 0.12), 1.1);
    }
    const Vec2 valve = {0, wall.y + 6};
    cel_disc(c, valve, 4.6, PALETTE.danger, 1.2);
    fill_disc(c, mix(PALETTE.danger, INK, 0.35), valve, 1.5);
    if (!view.plain) fill_oval(c, "#8FD0F0", {0.28 * wall.w, wall.y + 21.6}, 1.7, 2.3);  // it drips a little
}

// Where the neighbour's Fip sits at dusk.
static void fencepost(Ctx& c, const PieceView& view) {
    const double foot = wall_of(view).bottom() - 4;
    const Colour wood = "#D9A273";
    fill_oval(c, shadow_colour(0.2), {2, foot}, 12, 3.6);
    board(c, {-7, foot - 42, 14, 42}, 2.5, wood, view.seed_for("post"));
    cel_box(c, {-11, foot - 47, 22, 7}, 3, mix(wood, PALETTE.cream, 0.25), 1.5);
    if (view.plain) return;
    for (const Vec2 at : {Vec2{-6, -8}, {6, -14}, {-6.5, -19}}) leaf(c, {at.x, foot + at.y}, at.x < 0 ? -0.7 : 0.7, 8, 5.4, "#86C99A");
    paw_print(c, {0, foot - 28}, 3.8, mix(wood, INK, 0.45));
}

static constexpr PiecePainter ALL[] = {
    {"picture", picture_on_wall}, {"mirror", mirror}, {"tv", tv}, {"shelves", shelves}, {"mousehole", mousehole}, {"pipes", pipes}, {"fencepost", fencepost},
};
constinit const std::span<const PiecePainter> HANGING_PAINTERS = ALL;

}  // namespace tuft::house
