#include "art/surfaces.h"

#include <algorithm>
#include <cmath>

#include "art/light.h"
#include "art/props.h"

namespace tuft {

// ================================================================ wallpapers

namespace {

// ---- single motifs in rows

// The positions of the motifs on a wall. All distances are in units.
struct MotifGrid {
    double first_row;      // distance between the top of the wall and the first row
    double row_spacing;    // distance between two rows
    double bottom_margin;  // height at the bottom of the wall in which no row begins
    // Distances between the left side of the wall and the first motif of a row. Every second row is shifted.
    double first_in_even_row, first_in_odd_row;
    double spacing;        // distance between two motifs in a row
};

MotifGrid grid_of(WallMotif motif, bool plain) {
    if (!plain) return {18, 36, 4, 12, 36, 48};
    switch (motif) {
        case WallMotif::cloud: return {20, 40, 6, 16, 44, 58};
        case WallMotif::heart: return {20, 30, 6, 14, 30, 32};
        case WallMotif::dots: return {14, 22, 4, 10, 22, 24};
        case WallMotif::sprig: return {18, 34, 8, 12, 34, 44};
        case WallMotif::stars: return {16, 28, 4, 10, 26, 32};
        case WallMotif::paws: return {20, 32, 6, 12, 30, 36};
        default: return {22, 28, 16, 28, 14, 28};
    }
}

void paint_cloud(Ctx& c, Colour colour) {
    fill_oval(c, "rgba(124,194,232,.17)", {1, 6.4}, 13, 2.2);
    c.fillStyle = colour;
    c.beginPath();
    c.arc(-6, 1, 5, 0, TAU);
    c.arc(1, -2, 6.5, 0, TAU);
    c.arc(8, 1.5, 4.5, 0, TAU);
    c.fill();
    fill_box(c, {-11, 1, 24, 5.4}, 2.7);
}

void paint_sprig(Ctx& c, Colour colour) {
    line(c, mix(colour, INK, 0.2), 1.2, {{0, 8}, {1, 0}, {3, -6}});
    fill_oval(c, {-2.2, 0.6}, 4.4, 2.1, 0.75);
    fill_oval(c, {5.2, -2.4}, 4.4, 2.1, -0.85);
    fill_disc(c, "#F4B3B0", {3, -7.2}, 1.9);
}

// Paints one motif around (0, 0). `n` is the number of the motif, which varies the size of stars and the angle of paws.
void paint_motif(Ctx& c, WallMotif motif, Colour colour, int n) {
    c.fillStyle = colour;
    switch (motif) {
        case WallMotif::cloud: return paint_cloud(c, colour);
        case WallMotif::heart: return heart(c, 0, -3, 4.8);
        case WallMotif::dots:
            fill_disc(c, {0.9, 1.3}, 4.6);
            return fill_disc(c, "#FFF8F0", {0, 0}, 4.2);
        case WallMotif::sprig: return paint_sprig(c, colour);
        case WallMotif::stars:
            star(c, 0, 0, n % 3 ? 3.6 : 5.2);
            return fill_disc(c, "rgba(255,255,255,.8)", {14, 10}, 1.1);
        case WallMotif::paws: return paw_print(c, {0, 0}, 6, colour, n % 2 ? 0.3 : -0.3);
        default:  // a diamond
            c.rotate(PI / 4);
            return fill_box(c, {-3.3, -3.3, 6.6, 6.6}, 0.9);
    }
}

void paint_motifs(Ctx& c, WallMotif motif, const Rect& wall, Colour colour, bool plain) {
    const MotifGrid grid = grid_of(motif, plain);
    int row = 0;
    for (double y = wall.y + grid.first_row; y < wall.bottom() - grid.bottom_margin; y += grid.row_spacing, row++) {
        const double first = row % 2 ? grid.first_in_odd_row : grid.first_in_even_row;
        int n = 7 * row;
        for (double x = wall.x + first; x < wall.right() + 4; x += grid.spacing, n++) {
            const auto kept = c.scoped_save();
            c.translate(x, y);
            paint_motif(c, motif, colour, n);
        }
    }
}

// ---- patterns that cover the whole wall

// Paints wide light stripes with fine lines between them.
void paint_stripes(Ctx& c, const Rect& wall, Colour colour, bool plain) {
    const double spacing = plain ? 32 : 48, width = plain ? 10 : 15;
    for (double x = wall.x + spacing / 6; x < wall.right(); x += spacing) {
        c.fillStyle = "rgba(255,250,242,.5)";
        c.fillRect(x, wall.y, width, wall.h);
        c.fillStyle = colour;
        c.fillRect(x + width / 2 + spacing / 2 - 0.7, wall.y, 1.4, wall.h);
    }
}

// Paints vertical and horizontal bands in a transparent colour, which looks stronger where they cross.
void paint_gingham(Ctx& c, const Rect& wall, Colour colour, bool plain) {
    const double spacing = plain ? 26 : 32, width = spacing / 2;
    c.fillStyle = colour;
    for (double x = wall.x + 6; x < wall.right(); x += spacing) c.fillRect(x, wall.y, width, wall.h);
    for (double y = wall.y + 6; y < wall.bottom(); y += spacing)
        c.fillRect(wall.x, y, wall.w, std::min(width, wall.bottom() - y));
}

// Paints rows of half circles, like fish scales.
void paint_scallops(Ctx& c, const Rect& wall, Colour colour, bool plain) {
    const double r = plain ? 7 : 9;
    c.strokeStyle = colour;
    c.lineWidth = 1.7;
    int row = 0;
    for (double y = wall.y + 14; y < wall.bottom(); y += 2 * r, row++) {
        c.beginPath();
        for (double x = wall.x + (row % 2 ? r : 0); x < wall.right() + r; x += 2 * r) {
            // Leave out the part of the half circle that is beyond the left or right side of the wall.
            const auto angle_at = [&](double edge_x) { return std::acos(std::clamp((edge_x - x) / r, -1.0, 1.0)); };
            const double from = angle_at(wall.x), to = angle_at(wall.right());
            c.moveTo(x + r * std::cos(from), y + r * std::sin(from));
            c.arc(x, y, r, from, to, true);
        }
        c.stroke();
    }
}

void paint_bricks(Ctx& c, const Rect& wall, Colour colour) {
    constexpr double WIDTH = 32, HEIGHT = 12, JOINT = 2.2;
    int row = 0;
    for (double y = wall.y + 1; y < wall.bottom(); y += HEIGHT, row++) {
        const double shift = row % 2 ? WIDTH / 2 : 0;
        int n = 5 * row;
        for (double x = wall.x - shift; x < wall.right(); x += WIDTH, n++) {
            const Rect brick = intersection({x, y, WIDTH - JOINT, HEIGHT - JOINT}, wall);
            const double lightness = 0.09 * (n * n % 5);  // differs between neighbouring bricks
            fill_box(c, mix(colour, "#FFF6EC", lightness), brick, 2);
            line(c, "rgba(255,255,255,.4)", 1.2, {{brick.x + 2, brick.y + 1}, {brick.right() - 2, brick.y + 1}});
        }
    }
}

}  // namespace

void paint_wallpaper(Ctx& c, const WallpaperLook& paper, const Rect& wall, bool plain) {
    const Colour top = mix(paper.wall, paper.edge, 0.55), bottom = mix(paper.wall, PALETTE.cream, plain ? 0.25 : 0.18);
    const Colour colour = plain ? paper.plain_motif : paper.painted_motif;
    const auto kept = c.scoped_save();
    c.fillStyle = vertical_gradient(wall.y, wall.bottom(), {{0, top}, {0.35f, paper.wall}, {1, bottom}});
    c.fillRect(wall.x, wall.y, wall.w, wall.h);
    switch (paper.motif) {
        case WallMotif::stripe: return paint_stripes(c, wall, colour, plain);
        case WallMotif::gingham: return paint_gingham(c, wall, plain ? "rgba(251,214,140,.32)" : colour, plain);
        case WallMotif::brick: return paint_bricks(c, wall, colour);
        case WallMotif::scallop: return paint_scallops(c, wall, colour, plain);
        default: return paint_motifs(c, paper.motif, wall, colour, plain);
    }
}

// ================================================================ floors

namespace {

// The floor that is being painted. Row 0 is at the wall, and the last row nearest to the viewer.
struct Floor {
    const FloorLook& look;
    const Rect& area;
    int rows;
    int room;  // number of the room, which varies the pattern of wooden floors
    bool plain;

    double row_height() const { return area.h / rows; }
    double row_y(int row) const { return area.y + row * row_height(); }
};

void horizontal_line(Ctx& c, const Floor& floor, double y, Colour colour, double width) {
    line(c, colour, width, {{floor.area.x, y}, {floor.area.right(), y}});
}

// Makes a piece of wood a little lighter (lightness above 0) or darker (below 0) than its neighbours.
void tint_wood(Ctx& c, const Floor& floor, const Rect& piece, double lightness) {
    const Rect visible = intersection(piece, floor.area);
    if (visible.empty() || lightness == 0) return;
    if (lightness > 0) c.fillStyle = Colour(1, 0.94f, 0.88f, float(1.7 * lightness));
    else c.fillStyle = Colour(0.6f, 0.32f, 0.2f, float(-lightness));
    c.fillRect(visible.x, visible.y, visible.w, visible.h);
}

void wood_grain(Ctx& c, const Floor& floor, int row) {
    const Rect& area = floor.area;
    const Colour colour = floor.look.seam.with_alpha(0.22f);
    for (int i = 0; i < 3; i++) {
        const double offset = std::fmod(71.0 * row + 197 * i + 37 * floor.room, std::max(1.0, area.w - 46));
        const double x = area.x + offset + 6, y = floor.row_y(row) + 12 + 10 * i;
        line(c, colour, 1, {{x, y}, {x + 18, y + 2.4}, {x + 38, y + 0.6}});
    }
}

void lay_boards(Ctx& c, const Floor& floor) {
    const Rect& area = floor.area;
    const Colour seam = floor.look.seam;
    const int room = floor.room;
    for (int row = 0; row < floor.rows; row++) {
        const double y = floor.row_y(row), height = floor.row_height();
        const double length = floor.plain ? 105.6 : 150 + 18 * (row % 3);
        // The first board of each row begins to the left of the floor. Its distance from the floor differs from row to
        // row, so that the ends of the boards aren't aligned.
        const int start = floor.plain ? (37 * row) % 48 - 48 : (137 * row + 61 * room) % 150 - 150;
        int board = 0;
        for (double x = area.x + start; x < area.right(); x += length, board++) {
            tint_wood(c, floor, {x, y, length, height}, ((7 * row + 13 * board + 5 * room) % 5 - 2) * 0.022);
            const bool start_is_visible = x > area.x + 2;
            if (!start_is_visible) continue;
            line(c, seam.with_alpha(0.6f), 1.6, {{x, y + 1}, {x, y + height - 1}});
            if (floor.plain) continue;
            for (const double nail_x : {x - 4, x + 4})
                fill_disc(c, seam.with_alpha(0.55f), {nail_x, y + height / 2}, 0.9);
        }
        if (row > 0) horizontal_line(c, floor, y, seam.with_alpha(0.75f), 1.9);
        horizontal_line(c, floor, y + 2.6, "rgba(255,255,255,.2)", 1.3);
        if (!floor.plain) wood_grain(c, floor, row);
    }
}

// Lays blocks of slats. The slats of neighbouring blocks are at right angles to each other.
void lay_parquet(Ctx& c, const Floor& floor) {
    const Rect& area = floor.area;
    const Colour seam = floor.look.seam, slat_line = seam.with_alpha(0.6f);
    const double height = floor.row_height(), width = height / 2;
    for (int row = 0; row < floor.rows; row++) {
        const double y = floor.row_y(row);
        int block = 0;
        for (double x = area.x; x < area.right() - 0.5; x += width, block++) {
            const double right = std::min(x + width, area.right());
            const bool has_horizontal_slats = (block + row) % 2;
            tint_wood(c, floor, {x, y, width, height}, ((7 * row + 5 * block + 3 * floor.room) % 4 - 1.5) * 0.028);
            if (has_horizontal_slats) {
                for (const double share : {1 / 3.0, 2 / 3.0})
                    line(c, slat_line, 1, {{x, y + share * height}, {right, y + share * height}});
            } else if (x + width / 2 < area.right()) {
                line(c, slat_line, 1, {{x + width / 2, y}, {x + width / 2, y + height}});
            }
            if (block > 0) line(c, seam.with_alpha(0.75f), 1.3, {{x, y}, {x, y + height}});
        }
        if (row > 0) horizontal_line(c, floor, y, seam.with_alpha(0.75f), 1.7);
        horizontal_line(c, floor, y + 2.5, "rgba(255,255,255,.24)", 1.2);
    }
}

// Lays square tiles in two colours, like a chessboard.
void lay_tiles(Ctx& c, const Floor& floor) {
    const Rect& area = floor.area;
    const double side = floor.row_height() / 2;
    const int tile_rows = 2 * floor.rows;
    for (int row = 0; row < tile_rows; row++) {
        int column = 0;
        for (double x = area.x; x < area.right() - 0.5; x += side, column++) {
            const Rect tile = {x, area.y + row * side, std::min(side, area.right() - x), side};
            const bool has_second_colour = (row + column) % 2;
            if (has_second_colour) {
                c.fillStyle = floor.look.seam;
                c.fillRect(tile.x, tile.y, tile.w, tile.h);
            }
            if (tile.w > 8) fill_box(c, "rgba(255,255,255,.3)", {tile.x + 3, tile.y + 2.6, tile.w - 8, 2}, 1);
        }
    }
    const Colour grout = "rgba(255,252,246,.75)";
    for (int row = 1; row < tile_rows; row++) horizontal_line(c, floor, area.y + row * side, grout, 1.2);
    for (double x = area.x + side; x < area.right() - 0.5; x += side)
        line(c, grout, 1.2, {{x, area.y}, {x, area.bottom()}});
}

void daisy(Ctx& c, Vec2 at, Colour shadow) {
    constexpr int PETALS = 5;
    fill_oval(c, shadow.with_alpha(0.4f), at + Vec2{0.4, 1.4}, 5, 3.8);
    for (int petal = 0; petal < PETALS; petal++) {
        const double angle = petal * TAU / PETALS;
        fill_oval(c, "#FFFDF8", at + Vec2{2.9 * std::cos(angle), 2.4 * std::sin(angle)}, 2.2, 1.6, angle);
    }
    fill_disc(c, PALETTE.butter_deep, at, 1.4);
}

// Lays a carpet with flecks. On a carpet with daisies, every fifth fleck is a flower instead.
void lay_carpet(Ctx& c, const Floor& floor) {
    constexpr double MARGIN = 4;  // smallest distance of a daisy from the edge, which would cut it off
    const Rect& area = floor.area;
    const Colour seam = floor.look.seam;
    const bool has_daisies = floor.look.kind == FloorKind::daisy;
    for (int row = 0; row < floor.rows; row++)
        for (int i = 0; i < area.w / 13; i++) {
            const Vec2 at = {area.x + std::fmod(29.0 * i + 13 * row, area.w),
                             floor.row_y(row) + std::fmod(17.0 * i + 7 * row, floor.row_height())};
            const bool is_inside = at.x > area.x + MARGIN && at.x < area.right() - MARGIN && at.y > area.y + MARGIN &&
                                   at.y < area.bottom() - MARGIN;
            const bool is_daisy = has_daisies && (i + row) % 5 == 0 && is_inside;
            if (is_daisy) daisy(c, at, seam);
            else fill_disc(c, seam.with_alpha(0.55f), at, 1.3);
        }
    for (int row = 1; row < floor.rows; row++) horizontal_line(c, floor, floor.row_y(row), "rgba(255,250,244,.35)", 1);
}

}  // namespace

void lay_floor(Ctx& c, const FloorLook& look, const Rect& area, int rows, int room, bool plain) {
    const Floor floor = {look, area, std::max(1, rows), room, plain};
    const auto kept = c.scoped_save();
    c.lineCap = Cap::butt;
    c.fillStyle = look.base;
    c.fillRect(area.x, area.y, area.w, area.h);
    switch (look.kind) {
        case FloorKind::boards: lay_boards(c, floor); break;
        case FloorKind::parquet: lay_parquet(c, floor); break;
        case FloorKind::check: lay_tiles(c, floor); break;
        case FloorKind::carpet:
        case FloorKind::daisy: lay_carpet(c, floor); break;
    }
    // a shadow along the wall, and a fainter one along the front
    c.fillStyle = vertical_gradient(area.y, area.bottom(),
                                    {{0, shadow_colour(0.13)}, {0.12f, shadow_colour(0)}, {1, shadow_colour(0.08)}});
    c.fillRect(area.x, area.y, area.w, area.h);
}

}  // namespace tuft
