/*
 * Paints the small picture that stands for a mini-game, chosen by the game's name from a table of
 * painter functions. paint_game_tile moves and scales the context so that (0, 0) is the middle of
 * the tile, draws the background and then calls the painter. The painters can change styles,
 * transform and clip without undoing it, because paint_game_tile restores the context afterwards.
 * They also inherit its round line caps and joins. Within a picture the order of the calls is the
 * order of depth, and many shapes are cut off simply by a later one.
 */
#include "art/game_tiles.h"

#include <algorithm>

#include "art/materials.h"
#include "art/props.h"
#include "art/sky.h"
#include "art/toys.h"
#include "rules/game_table.h"

namespace tuft {

namespace {

// Every picture in this file is drawn around (0, 0), on a tile that is 44 units wide.

constexpr Colour WOOD = "#C98A6A", FUR = "#A5A2B4", METAL = "#C3C6D2", NIGHT = "#5A4A78", MOON = "#F7E6A0";

// Returns the width of outlines. The outlines of a large tile are thinner, so that they match those of the furniture
// around the tile.
double outline_width(const Ctx& c, double width = 1.4) {
    // The width is full up to a scale of 2 and then shrinks in proportion. At scale 4 a width of
    // 1.4 becomes 0.7, which is 2.8 after scaling, the same as at scale 2. The transform must
    // therefore be set before this is called.
    return width * std::min(1.0, 2 / c.getTransform().scale_factor());
}

// Draws an animal's head without eyes.
void head(Ctx& c, Vec2 at, double r, Colour fur) {
    for (const double side : {-1.0, 1.0}) {
        // Takes a point in units of the head's radius and mirrors it for the left ear. With r =
        // 12, the right ear's tip at (0.92, -1.1) lies about 11 units right of the head's centre
        // and 13.2 above it.
        const auto ear = [&](double x, double y) { return at + Vec2{side * x, y} * r; };
        cel_polygon(c, {ear(0.97, -0.1), ear(0.92, -1.1), ear(0.1, -0.7)}, fur, outline_width(c));
        c.fillStyle = PALETTE.rose;
        c.beginPath();
        polyline_path(c, {ear(0.78, -0.4), ear(0.76, -0.8), ear(0.4, -0.65)});
        c.fill();
    }
    // Drawn after the ears. Two corners of each triangle lie inside this oval, so only the tips
    // stick out.
    cel_oval(c, at, r, 0.82 * r, fur, outline_width(c));
}

// ---- one picture for each mini-game ----

// A vase, a box and a ball on two shelves.
void vase_on_shelf(Ctx& c) {
    const auto vase = [](Ctx& c) {
        // The outline is symmetrical about x = 6.5 and stands at y = -3, the upper edge of the
        // first shelf.
        c.moveTo(4, -14);
        c.lineTo(9, -14);
        c.quadraticCurveTo(15, -5, 9, -3);
        c.lineTo(4, -3);
        c.quadraticCurveTo(-2, -5, 4, -14);
        c.closePath();
    };
    for (const double y : {-3.0, 14.0}) cel_box(c, {-17, y, 34, 4}, 1.5, WOOD, outline_width(c));
    cel_box(c, {-13, -12, 11, 9}, 2, PALETTE.rose, outline_width(c));
    cel(c, vase, PALETTE.sky, -14, -3, outline_width(c));
    // The centre is one radius above the lower shelf: 8.6 + 5.4 = 14.
    cel_disc(c, {0, 8.6}, 5.4, "#FFD05E", outline_width(c));
}

// The drop hangs centred below the spout, which spans x 0 to 7 and ends at y = 1. The drop's tip
// is at y = 4, so a gap of 3 shows that it is falling.
void dripping_tap(Ctx& c) {
    const auto drop = [](Ctx& c) {
        c.moveTo(3.5, 4);
        c.bezierCurveTo(13, 15, 8, 19, 3.5, 19);
        c.bezierCurveTo(-1, 19, -6, 15, 3.5, 4);
        c.closePath();
    };
    cel_box(c, {-15, -13, 20, 7}, 3, METAL, outline_width(c, 1.5));
    cel_box(c, {0, -13, 7, 14}, 2.5, METAL, outline_width(c, 1.5));
    cel_box(c, {-10, -18, 9, 4}, 2, "#DADCE6", outline_width(c));
    cel(c, drop, PALETTE.sky_deep, 4, 19, outline_width(c, 1.5));
}

void toes_under_blanket(Ctx& c) {
    for (const double x : {-12.0, -4.0, 4.0, 12.0}) {
        // The two inner toes stand 2.5 units higher, which gives the row a curve. The blanket is
        // drawn last and hides the lower parts of the outer toes.
        const bool is_inner = std::abs(x) < 5;
        cel_disc(c, {x, is_inner ? -5.5 : -3.0}, 4.6, "#F6CDB4", outline_width(c));
    }
    cel_box(c, {-18, -1, 36, 19}, 6, "#CDB3E3", outline_width(c, 1.5));
}

void feather_wand(Ctx& c) {
    // The same line is drawn twice. The wider one below leaves a border of 1 unit on each side of
    // the stick.
    line(c, outline_colour(PALETTE.plum), 5, {{-14, 15}, {4, -3}});
    line(c, PALETTE.plum, 3, {{-14, 15}, {4, -3}});
    feather(c, {4, -3}, 0.8, 19, PALETTE.rose);
}

// A mouse that looks out of its hole.
void mouse_in_hole(Ctx& c) {
    const auto hole = [](Ctx& c) {
        c.moveTo(-15, 14);
        c.lineTo(-15, -1);
        // In canvas angles this goes from the left over the top to the right, so the arch peaks at
        // y = -16. That is the upper limit given to `cel` below.
        c.arc(0, -1, 15, PI, TAU);
        c.lineTo(15, 14);
        c.closePath();
    };
    cel(c, hole, NIGHT, -16, 14, 1.5);
    for (const double x : {-7.0, 7.0}) {
        cel_disc(c, {x, -3}, 5.4, "#CFCBDA", outline_width(c));
        fill_disc(c, PALETTE.rose, {x, -2.6}, 3);
    }
    cel_oval(c, {0, 6}, 9, 8, "#CFCBDA", outline_width(c));
    for (const double x : {-3.4, 3.4}) fill_disc(c, INK, {x, 4.4}, 1.6);
    fill_oval(c, PALETTE.rose_deep, {0, 8.6}, 2.1, 1.6);
    // The board comes last and covers the lower edge of the hole and the mouse's chin, both of
    // which end at y = 14.
    cel_box(c, {-19, 13, 38, 4}, 1.5, WOOD, outline_width(c));
}

// A pillow with a paw print, below the moon and a star.
void pillow_under_moon(Ctx& c) {
    // The last two numbers before the width are the shape's upper and lower y, here -9 - 7.5 and
    // -9 + 7.5. They have to change along with the moon's centre or radius.
    cel(c, [](Ctx& c) { crescent_path(c, {-6, -9}, 7.5); }, MOON, -16.5, -1.5, outline_width(c));
    c.fillStyle = MOON;
    star(c, 8, -12, 3.2);
    cel(c, [](Ctx& c) { pillow_path(c, {-15, 0, 30, 16}); }, PALETTE.cream, 0, 16, outline_width(c, 1.5));
    paw_print(c, {0, 8}, 6.5, PALETTE.lilac_deep);
}

// A paw print that races down the stairs.
void paw_on_stairs(Ctx& c) {
    // Each step is 11 units wide and 7 high, and the stairs go down to the right.
    cel_polygon(c, {{-17, 17}, {-17, -4}, {-6, -4}, {-6, 3}, {5, 3}, {5, 10}, {16, 10}, {16, 17}}, WOOD,
                outline_width(c, 1.5));
    paw_print(c, {5, -6}, 7.5, PALETTE.cream, 2.2);
    // The three speed lines are parallel, and each lies 4 units to the right of and above the one
    // before. For y = 1, the line goes from (-12, -14) to (-3, -12), behind the paw.
    for (const double y : {-3.0, 1.0, 5.0}) line(c, MOON, 1.8, {{-13 + y, -13 - y}, {-4 + y, -11 - y}});
}

// The loose end is stroked before the ball, so that the ball covers the place where the thread
// leaves it.
void ball_of_yarn(Ctx& c) {
    // the loose end
    c.beginPath();
    c.moveTo(-2, 13);
    c.bezierCurveTo(8, 20, 20, 14, 12, 8);
    stroke_outlined(c, PALETTE.rose_deep, 2, outline_width(c, 1.2));
    yarn_ball(c, {-1, -1}, 14, PALETTE.rose_deep);
}

// A treat on a table, and two eyes in the dark below it.
void treat_on_table(Ctx& c) {
    fish_treat(c, {0, -9}, 1.2, PALETTE.butter_deep);
    // The dark area reaches to the middle of each table leg. The legs and the table top are drawn
    // later and hide its edges.
    fill_box(c, NIGHT, {-13, 2, 26, 15}, 0);
    for (const double x : {-4.5, 4.5}) {
        fill_oval(c, PALETTE.butter, {x, 10}, 3.3, 3.1);
        fill_oval(c, INK, {x, 10}, 1.2, 2.4);
    }
    for (const double x : {-15.0, 11.0}) cel_box(c, {x, 1, 4, 16}, 1.2, WOOD, outline_width(c));
    cel_box(c, {-18, -2.5, 36, 5}, 2, WOOD, outline_width(c));
}

// A Fip that sleeps in the light of a window.
void sleeper_in_sunlight(Ctx& c) {
    fill_oval(c, "#FFE28A", {5, 12}, 14, 6);
    c.fillStyle = "rgba(255,232,150,.75)";
    c.beginPath();
    // The beam's two upper left corners lie within the window, which is painted over them. So the
    // light seems to come out of the window and fall on the patch on the floor.
    polyline_path(c, {{-17, -1}, {-1, -17}, {18, 9}, {-8, 14}});
    c.closePath();
    c.fill();
    cel_box(c, {-18, -18, 18, 18}, 2, PALETTE.sky, outline_width(c, 1.5));
    fill_disc(c, "#FFD05E", {-9, -9}, 5);
    // Both bars are centred on the window's middle at (-9, -9), and they cross in front of the
    // sun.
    for (const Rect& bar : {Rect{-9.8, -17.5, 1.6, 17}, Rect{-17.5, -9.8, 17, 1.6}}) fill_box(c, WOOD, bar, 0);
    cel_oval(c, {8, 9.5}, 8.5, 5, FUR, outline_width(c));
    head(c, {1, 9}, 5.6, FUR);
    // Each eye is a shallow V with its lowest point in the middle, which reads as closed.
    for (const double x : {-1.4, 3.4}) line(c, INK, 1.2, {{x - 1.3, 9}, {x, 10.4}, {x + 1.3, 9}});
}

// A keyboard with a paw print on one key.
void paw_on_keyboard(Ctx& c) {
    cel_box(c, {-18, -13, 36, 27}, 4, PALETTE.mint_deep, outline_width(c, 1.5));
    for (const Vec2 key : {Vec2{-15, -10}, Vec2{-4.5, -10}, Vec2{6, -10}, Vec2{6, 1}})
        cel_box(c, {key.x, key.y, 9, 9}, 2, PALETTE.cream, outline_width(c, 1.2));
    // The wide key is as wide as two keys and the gap between them: 9 + 1.5 + 9 = 19.5. So it
    // lines up with the first two keys above it.
    cel_box(c, {-15, 1, 19.5, 10}, 2, PALETTE.butter, outline_width(c, 1.2));
    paw_print(c, {-5.2, 6}, 4.6, PALETTE.plum);
}

// The neighbour's cat, which stares over a fence.
void cat_behind_fence(Ctx& c) {
    head(c, {0, -1}, 14.2, "#A9BBD3");
    for (const double side : {-1.0, 1.0}) {
        cel_oval(c, {6.2 * side, -3}, 5.2, 5.8, PALETTE.butter, outline_width(c, 1.2));
        // The pupils sit 0.6 units closer to the nose than the eyes' centres, which makes the
        // stare slightly cross-eyed.
        fill_oval(c, INK, {5.6 * side, -3}, 1.9, 4.3);
        // The offset of -0.9 isn't mirrored, so the light falls on both eyes from the same side.
        fill_disc(c, "#fff", {5.6 * side - 0.9, -5}, 1);
    }
    // Four boards, each 9 wide, fill the tile from -18 to 18. They are drawn last, so the cat's
    // chin, which reaches to about y = 10.6, is behind them.
    for (const double x : {-18.0, -9.0, 0.0, 9.0})
        cel_polygon(c, {{x, 18}, {x, 9}, {x + 4.5, 5.5}, {x + 9, 9}, {x + 9, 18}}, WOOD, outline_width(c));
}

// Two drops that race down a window.
void drops_on_window(Ctx& c) {
    cel_box(c, {-16, -17, 32, 34}, 3, PALETTE.cream, outline_width(c, 1.5));
    cel_box(c, {-12, -13, 24, 26}, 1.5, PALETTE.sky, outline_width(c, 1.2));
    // (x, y) is a point inside the drop, whose tip is at y - 7 and whose lower edge is at y + 5.
    // The left drop spans y from -1 to 11 and the right one from -8 to 4, so the left one is
    // ahead. Both must stay within the pane, which ends at y = 13.
    const auto drop = [&](double x, double y) {
        const auto path = [=](Ctx& c) {
            c.moveTo(x, y - 7);
            c.bezierCurveTo(x + 8, y + 1, x + 4, y + 5, x, y + 5);
            c.bezierCurveTo(x - 4, y + 5, x - 8, y + 1, x, y - 7);
            c.closePath();
        };
        // The trail ends inside the drop and is drawn first, so the drop hides its round end.
        line(c, "#F2FBFF", 2.6, {{x, -11}, {x, y - 3}});  // the drop's trail
        cel(c, path, "#5FB3D9", y - 7, y + 5, outline_width(c));
    };
    drop(-5.5, 6);
    drop(5.5, -1);
}

void bird_on_branch(Ctx& c) {
    line(c, outline_colour(WOOD), 6, {{-17, 15}, {0, 11}, {17, 13}});
    line(c, WOOD, 3.4, {{-17, 15}, {0, 11}, {17, 13}});
    // This enlarges only the bird, since the branch is already drawn. It stays in force until
    // paint_game_tile restores the context, so anything added below would be enlarged too.
    c.scale(1.55);
    bird(c, {0.5, -1}, BirdPose::stands);
}

// The dot of a laser pointer, and a paw that reaches for it.
void laser_dot(Ctx& c) {
    fill_disc(c, "rgba(255,90,90,.22)", {5, -6}, 12);
    cel_disc(c, {5, -6}, 6, "#F0484E", outline_width(c));
    fill_disc(c, "#FFC9C4", {3.4, -8}, 1.6);
    // The paw reaches in from outside the tile, so it is clipped to the tile.
    const auto kept = c.scoped_save();
    // The clip is 0.8 units inside the tile on each side, and its corner radius is smaller by the
    // same amount: 12 - 0.8 = 11.2. So the paw doesn't cover the tile's outline, of which at most
    // 0.7 units lie inside the edge.
    rounded_rect_path(c, -21.2, -21.2, 42.4, 42.4, 11.2);
    c.clip();
    cel_oval(c, {-13, 18}, 5, 13, FUR, outline_width(c), 0.45);
    cel_oval(c, {-8, 8}, 7, 6.4, PALETTE.cream, outline_width(c));
    for (const double x : {-10.2, -5.8}) line(c, outline_colour(PALETTE.cream), 1.3, {{x, 2.6}, {x, 5.6}});
}

// The rod is drawn first, and the body covers its lower end.
void hoover(Ctx& c) {
    line(c, INK, 3.2, {{14, -17}, {5, 0}});
    cel_oval(c, {4, -1}, 6.4, 10.5, "#E58A8C", 1.5, 0.5);
    cel_box(c, {-17, 6, 25, 10}, 4, "#E58A8C", outline_width(c, 1.5));
    line(c, PALETTE.cream, 2.2, {{-12, 11}, {3, 11}});
}

void butterfly(Ctx& c) {
    for (const double side : {-1.0, 1.0}) {
        // The angles are multiplied by `side`, so the wings mirror each other. On each side the
        // upper wing overlaps the lower one, and the body hides the inner ends of the wings and
        // feelers at the end.
        cel_oval(c, {7 * side, 6.5}, 5.6, 7.4, PALETTE.butter, outline_width(c), -0.5 * side);
        cel_oval(c, {9 * side, -5}, 7.4, 9.4, "#FFA25E", outline_width(c), 0.6 * side);
        fill_disc(c, PALETTE.cream, {10 * side, -6}, 2.8);
        line(c, INK, outline_width(c), {{0, -8}, {side, -14}, {5 * side, -17}});
    }
    cel_oval(c, {0, 1}, 2.4, 10, PALETTE.plum, outline_width(c, 1.2));
}

// A sock in a laundry basket, with its toes up.
void sock_in_basket(Ctx& c) {
    constexpr Colour WILLOW = "#E0B27E";
    constexpr Oval TOP{{0, 0}, 16, 4}, BOTTOM{{0, 13}, 12, 4};
    // This oval is the dark inside of the basket. The sock goes over it, and then the front of the
    // basket hides the part of the sock that is below the rim.
    cel_oval(c, TOP.at, TOP.rx, TOP.ry, outline_colour(WOOD), outline_width(c));
    {
        const auto kept = c.scoped_save();
        c.translate(1, -3);
        // Turns the sock almost upside down. The save around it keeps the basket's front from
        // being turned as well.
        c.rotate(PI - 0.15);
        sock(c, PALETTE.sky_deep);
    }
    const auto side = [&](Ctx& c) { cylinder_side_path(c, TOP, BOTTOM); };
    // The lower limit of 17 is the bottom oval's centre at 13 plus its radius of 4.
    cel(c, side, WILLOW, 0, 17, 1.5, [&](Ctx& c) { wicker(c, TOP, 13, WILLOW); });
}

// A Fip in a cardboard box.
void fip_in_box(Ctx& c) {
    head(c, {0, -5}, 12, FUR);
    for (const double x : {-4.8, 4.8}) fill_disc(c, INK, {x, -5.5}, 1.9);
    fill_oval(c, PALETTE.rose_deep, {0, -2.2}, 1.7, 1.2);
    for (const double side : {-1.0, 1.0})  // the flaps
        cel_polygon(c, {{14 * side, 2}, {19 * side, 7}, {16 * side, 9}, {13 * side, 6}}, "#E8BE94", outline_width(c));
    cel_box(c, {-14.5, 2, 29, 15.5}, 1.5, "#D9A679", outline_width(c, 1.5));
    // The paws come after the box, so they lie over its edge, while the box hides the chin of the
    // head drawn earlier.
    for (const double x : {-6.0, 6.0}) cel_oval(c, {x, 3.4}, 3.8, 3.4, PALETTE.cream, outline_width(c));
}

// `paint` is called with the origin at the tile's middle and the background already drawn.
struct Tile {
    std::string_view game;
    Colour background;
    void (*paint)(Ctx& c);
};
constexpr Tile TILES[] = {
    {"zovuz_edazo", "#CFE6DA", vase_on_shelf},
    {"drip", "#D6ECF0", dripping_tap},
    {"toes", "#E6D3E8", toes_under_blanket},
    {"devuvar_adevad", "#F8DCCB", feather_wand},
    {"vazer_avuv", "#F3E1C7", mouse_in_hole},
    {"bedtime_biscuits", "#8F93CC", pillow_under_moon},
    {"deradodo_vadavod", "#A99BD0", paw_on_stairs},
    {"yarn_tangle", "#FFF1D6", ball_of_yarn},
    {"sneak", "#D8EBC9", treat_on_table},
    {"sunbeam", "#F3D3B4", sleeper_in_sunlight},
    {"rizeziva_viz", "#EBDDEE", paw_on_keyboard},
    {"standoff", "#D9A8CC", cat_behind_fence},
    {"vezazavo_vedu", "#F4CFCB", drops_on_window},
    {"chatter", "#CFE9F7", bird_on_branch},
    {"diz_ize", "#FCE3C4", laser_dot},
    {"hoover", "#CFE6DA", hoover},
    {"flutter", "#CDE8C0", butterfly},
    {"basket_case", "#FBE0E4", sock_in_basket},
    {"du_r_uruz", "#DCE3F5", fip_in_box}};
// A game added without a picture, or a row whose name isn't a game, stops the build here.
static_assert(has_all_games(TILES, &Tile::game), "TILES needs a row for every game in GAMES, and no other rows");

}  // namespace

void paint_game_tile(Ctx& c, std::string_view game, const Rect& box) {
    constexpr double TILE_WIDTH = 46;  // width of a tile and its outline, in the units of the pictures
    const auto tile = std::ranges::find(TILES, game, &Tile::game);
    // An unknown name isn't an error. It gives an empty lilac tile.
    const bool is_known = tile != std::end(TILES);
    const auto kept = c.scoped_save();
    c.translate(box.centre().x, box.centre().y);
    // The shorter side decides the scale, so the tile stays square and centred. A box of 92 by 120
    // gives 92 / 46 = 2 and a tile 88 wide. The 2 units beyond the tile's 44 leave room for its
    // outline.
    c.scale(std::min(box.w, box.h) / TILE_WIDTH);
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    cel_box(c, {-22, -22, 44, 44}, 12, is_known ? tile->background : PALETTE.lilac, outline_width(c));
    if (is_known) tile->paint(c);
}

}  // namespace tuft
