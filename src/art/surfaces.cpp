// Wallpapers and floors, as the den and the house have them.
#include "art/surfaces.h"

#include <algorithm>
#include <cmath>

#include "art/light.h"
#include "art/props.h"

namespace tuft {

// ---- wallpapers

// Motifs stand in rows, every other one shifted.
struct Rows {
    double first, step, before_end;      // where rows begin, how far apart, how far above the wall's foot they end
    double even, odd, apart;             // where a row's motifs begin, and how far apart
};

static Rows rows_of(WallMotif motif, bool plain) {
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

// The motif around (0, 0); `n` tells neighbours apart.
static void paint_motif(Ctx& c, WallMotif motif, Colour colour, int n) {
    c.fillStyle = colour;
    switch (motif) {
        case WallMotif::cloud:
            fill_oval(c, "rgba(124,194,232,.17)", {1, 6.4}, 13, 2.2);
            c.fillStyle = colour;
            c.beginPath();
            c.arc(-6, 1, 5, 0, TAU);
            c.arc(1, -2, 6.5, 0, TAU);
            c.arc(8, 1.5, 4.5, 0, TAU);
            c.fill();
            return fill_box(c, {-11, 1, 24, 5.4}, 2.7);
        case WallMotif::heart: return heart(c, 0, -3, 4.8);
        case WallMotif::dots:
            fill_disc(c, {0.9, 1.3}, 4.6);
            return fill_disc(c, "#FFF8F0", {0, 0}, 4.2);
        case WallMotif::sprig:
            line(c, mix(colour, INK, 0.2), 1.2, {{0, 8}, {1, 0}, {3, -6}});
            fill_oval(c, {-2.2, 0.6}, 4.4, 2.1, 0.75);
            fill_oval(c, {5.2, -2.4}, 4.4, 2.1, -0.85);
            return fill_disc(c, "#F4B3B0", {3, -7.2}, 1.9);
        case WallMotif::stars:
            star(c, 0, 0, n % 3 ? 3.6 : 5.2);
            return fill_disc(c, "rgba(255,255,255,.8)", {14, 10}, 1.1);
        case WallMotif::paws: return paw_print(c, {0, 0}, 6, colour, n % 2 ? 0.3 : -0.3);
        default:
            c.rotate(PI / 4);
            return fill_box(c, {-3.3, -3.3, 6.6, 6.6}, 0.9);
    }
}

static void paint_stripes(Ctx& c, const Rect& wall, Colour colour, bool plain) {
    const double apart = plain ? 32 : 48, wide = plain ? 10 : 15;
    for (double x = wall.x + apart / 6; x < wall.right(); x += apart) {
        c.fillStyle = "rgba(255,250,242,.5)";
        c.fillRect(x, wall.y, wide, wall.h);
        c.fillStyle = colour;
        c.fillRect(x + wide / 2 + apart / 2 - 0.7, wall.y, 1.4, wall.h);
    }
}

// Where bands cross they are twice as strong, as in woven cloth.
static void paint_gingham(Ctx& c, const Rect& wall, Colour colour, bool plain) {
    const double apart = plain ? 26 : 32;
    c.fillStyle = colour;
    for (double x = wall.x + 6; x < wall.right(); x += apart) c.fillRect(x, wall.y, apart / 2, wall.h);
    for (double y = wall.y + 6; y < wall.bottom(); y += apart) c.fillRect(wall.x, y, wall.w, std::min(apart / 2, wall.bottom() - y));
}

static void paint_scallops(Ctx& c, const Rect& wall, Colour colour, bool plain) {
    const double r = plain ? 7 : 9;
    c.strokeStyle = colour;
    c.lineWidth = 1.7;
    int row = 0;
    for (double y = wall.y + 14; y < wall.bottom(); y += 2 * r, row++) {
        c.beginPath();
        for (double x = wall.x + (row % 2 ? r : 0); x < wall.right() + r; x += 2 * r) {
            const auto angle = [&](double side) { return std::acos(std::clamp((side - x) / r, -1.0, 1.0)); };
            const double from = angle(wall.x), to = angle(wall.right());  // as far as the wall goes
            c.moveTo(x + r * std::cos(from), y + r * std::sin(from));
            c.arc(x, y, r, from, to, true);
        }
        c.stroke();
    }
}

// A wall without paper. No two neighbours are quite alike.
static void paint_bricks(Ctx& c, const Rect& wall, Colour colour) {
    constexpr double WIDE = 32, HIGH = 12, JOINT = 2.2;
    int row = 0;
    for (double y = wall.y + 1; y < wall.bottom(); y += HIGH, row++) {
        int n = 5 * row;
        for (double x = wall.x - (row % 2 ? WIDE / 2 : 0); x < wall.right(); x += WIDE, n++) {
            const Rect brick = intersection({x, y, WIDE - JOINT, HIGH - JOINT}, wall);
            fill_box(c, mix(colour, "#FFF6EC", 0.09 * (n * n % 5)), brick, 2);
            line(c, "rgba(255,255,255,.4)", 1.2, {{brick.x + 2, brick.y + 1}, {brick.right() - 2, brick.y + 1}});
        }
    }
}

void paint_wallpaper(Ctx& c, const WallpaperLook& paper, const Rect& wall, bool plain) {
    const auto kept = c.scoped_save();
    const Colour top = mix(paper.wall, paper.edge, 0.55), bottom = mix(paper.wall, PALETTE.cream, plain ? 0.25 : 0.18);
    c.fillStyle = vertical_gradient(wall.y, wall.bottom(), {{0, top}, {0.35f, paper.wall}, {1, bottom}});
    c.fillRect(wall.x, wall.y, wall.w, wall.h);

    const Colour colour = plain ? paper.plain_motif : paper.painted_motif;
    if (paper.motif == WallMotif::stripe) return paint_stripes(c, wall, colour, plain);
    if (paper.motif == WallMotif::gingham) return paint_gingham(c, wall, plain ? "rgba(251,214,140,.32)" : colour, plain);
    if (paper.motif == WallMotif::brick) return paint_bricks(c, wall, colour);
    if (paper.motif == WallMotif::scallop) return paint_scallops(c, wall, colour, plain);
    const Rows rows = rows_of(paper.motif, plain);
    int row = 0;
    for (double y = wall.y + rows.first; y < wall.bottom() - rows.before_end; y += rows.step, row++) {
        int n = 7 * row;
        for (double x = wall.x + (row % 2 ? rows.odd : rows.even); x < wall.right() + 4; x += rows.apart, n++) {
            const auto placed = c.scoped_save();
            c.translate(x, y);
            paint_motif(c, paper.motif, colour, n);
        }
    }
}

// ---- floors

namespace {

// One floor while it is painted: rows of cells, from the wall towards the viewer.
struct Laid {
    const FloorLook& look;
    const Rect& area;
    int rows, room;
    bool plain;

    double row_h() const { return area.h / rows; }
    double top(int row) const { return area.y + row * row_h(); }
    // A piece of wood: a little lighter or darker than its neighbours.
    void tinted(Ctx& c, const Rect& piece, double by) const {
        const Rect seen = intersection(piece, area);
        if (seen.empty() || by == 0) return;
        c.fillStyle = by > 0 ? Colour(1, 0.94f, 0.88f, float(1.7 * by)) : Colour(0.6f, 0.32f, 0.2f, float(-by));
        c.fillRect(seen.x, seen.y, seen.w, seen.h);
    }
};

void across(Ctx& c, const Laid& floor, double y, Colour colour, double width) { line(c, colour, width, {{floor.area.x, y}, {floor.area.right(), y}}); }

void lay_boards(Ctx& c, const Laid& floor) {
    const Rect& area = floor.area;
    const Colour seam = floor.look.seam, grain = seam.with_alpha(0.22f);
    for (int row = 0; row < floor.rows; row++) {
        const double y = floor.top(row), h = floor.row_h(), longer = floor.plain ? 105.6 : 150 + 18 * (row % 3);
        double x = area.x + (floor.plain ? (37 * row) % 48 - 48 : (137 * row + 61 * floor.room) % 150 - 150);
        for (int board = 0; x < area.right(); board++, x += longer) {
            floor.tinted(c, {x, y, longer, h}, ((7 * row + 13 * board + 5 * floor.room) % 5 - 2) * 0.022);
            if (x > area.x + 2) line(c, seam.with_alpha(0.6f), 1.6, {{x, y + 1}, {x, y + h - 1}});
            if (x > area.x + 2 && !floor.plain)
                for (const double side : {-4.0, 4.0}) fill_disc(c, seam.with_alpha(0.55f), {x + side, y + h / 2}, 0.9);  // its nails
        }
        if (row) across(c, floor, y, seam.with_alpha(0.75f), 1.9);
        across(c, floor, y + 2.6, "rgba(255,255,255,.2)", 1.3);
        if (floor.plain) continue;
        for (int g = 0; g < 3; g++) {
            const double gx = area.x + std::fmod(71.0 * row + 197 * g + 37 * floor.room, std::max(1.0, area.w - 46)) + 6, gy = y + 12 + 10 * g;
            line(c, grain, 1, {{gx, gy}, {gx + 18, gy + 2.4}, {gx + 38, gy + 0.6}});
        }
    }
}

void lay_parquet(Ctx& c, const Laid& floor) {
    const Rect& area = floor.area;
    const Colour seam = floor.look.seam;
    const double h = floor.row_h(), w = h / 2;
    for (int row = 0; row < floor.rows; row++) {
        const double y = floor.top(row);
        int block = 0;
        for (double x = area.x; x < area.right() - 0.5; x += w, block++) {
            const double right = std::min(x + w, area.right());
            floor.tinted(c, {x, y, w, h}, ((7 * row + 5 * block + 3 * floor.room) % 4 - 1.5) * 0.028);
            const Colour slat = seam.with_alpha(0.6f);
            if ((block + row) % 2)
                for (const double part : {1 / 3.0, 2 / 3.0}) line(c, slat, 1, {{x, y + part * h}, {right, y + part * h}});
            else if (x + w / 2 < area.right()) line(c, slat, 1, {{x + w / 2, y}, {x + w / 2, y + h}});
            if (block) line(c, seam.with_alpha(0.75f), 1.3, {{x, y}, {x, y + h}});
        }
        if (row) across(c, floor, y, seam.with_alpha(0.75f), 1.7);
        across(c, floor, y + 2.5, "rgba(255,255,255,.24)", 1.2);
    }
}

void lay_tiles(Ctx& c, const Laid& floor) {
    const Rect& area = floor.area;
    const double side = floor.row_h() / 2;
    for (int row = 0; row < 2 * floor.rows; row++) {
        int column = 0;
        for (double x = area.x; x < area.right() - 0.5; x += side, column++) {
            const Rect tile = {x, area.y + row * side, std::min(side, area.right() - x), side};
            if ((row + column) % 2) {
                c.fillStyle = floor.look.seam;
                c.fillRect(tile.x, tile.y, tile.w, tile.h);
            }
            if (tile.w > 8) fill_box(c, "rgba(255,255,255,.3)", {tile.x + 3, tile.y + 2.6, tile.w - 8, 2}, 1);
        }
    }
    const Colour grout = "rgba(255,252,246,.75)";
    for (int row = 1; row < 2 * floor.rows; row++) across(c, floor, area.y + row * side, grout, 1.2);
    for (double x = area.x + side; x < area.right() - 0.5; x += side) line(c, grout, 1.2, {{x, area.y}, {x, area.bottom()}});
}

void lay_carpet(Ctx& c, const Laid& floor) {
    const Rect& area = floor.area;
    const bool daisies = floor.look.kind == FloorKind::daisy;
    const Colour fleck = floor.look.seam.with_alpha(0.55f);
    for (int row = 0; row < floor.rows; row++)
        for (int i = 0; i < area.w / 13; i++) {
            const Vec2 at = {area.x + std::fmod(29.0 * i + 13 * row, area.w), floor.top(row) + std::fmod(17.0 * i + 7 * row, floor.row_h())};
            const bool inside = at.x > area.x + 4 && at.x < area.right() - 4 && at.y > area.y + 4 && at.y < area.bottom() - 4;
            if (!daisies || (i + row) % 5 || !inside) {
                fill_disc(c, fleck, at, 1.3);
                continue;
            }
            fill_oval(c, floor.look.seam.with_alpha(0.4f), at + Vec2{0.4, 1.4}, 5, 3.8);
            for (int petal = 0; petal < 5; petal++) {
                const double angle = petal * TAU / 5;
                fill_oval(c, "#FFFDF8", at + Vec2{2.9 * std::cos(angle), 2.4 * std::sin(angle)}, 2.2, 1.6, angle);
            }
            fill_disc(c, PALETTE.butter_deep, at, 1.4);
        }
    for (int row = 1; row < floor.rows; row++) across(c, floor, floor.top(row), "rgba(255,250,244,.35)", 1);
}

}  // namespace

void lay_floor(Ctx& c, const FloorLook& look, const Rect& area, int rows, int room, bool plain) {
    const Laid floor = {look, area, std::max(1, rows), room, plain};
    const auto kept = c.scoped_save();
    c.lineCap = Cap::butt;
    c.fillStyle = floor.look.base;
    c.fillRect(area.x, area.y, area.w, area.h);
    switch (floor.look.kind) {
        case FloorKind::boards: lay_boards(c, floor); break;
        case FloorKind::parquet: lay_parquet(c, floor); break;
        case FloorKind::check: lay_tiles(c, floor); break;
        default: lay_carpet(c, floor);
    }
    c.fillStyle = vertical_gradient(area.y, area.bottom(),
                                    {{0, shadow_colour(0.13)}, {0.12f, shadow_colour(0)}, {1, shadow_colour(0.08)}});
    c.fillRect(area.x, area.y, area.w, area.h);
}

}  // namespace tuft
