// The row along the wall: cupboards, hob, sink and fridge, and the treat.
#include "art/decor.h"
#include "games/sneak/picture.h"

namespace tuft::sneak {

// ---- what it is made of, each a cell wide from x

static void cabinet(Ctx& c, double x, Colour front = PALETTE.mint) {
    cel_box(c, {x + 1, GRID_TOP + 10, CELL_SIZE - 2, 38}, 4, front, 1.5);
}

static void door(Ctx& c, double x) {
    cel_box(c, {x + 7, GRID_TOP + 18, CELL_SIZE - 14, 24}, 4, "#CDEDDF", 1.2);
    cel_disc(c, {x + CELL_SIZE - 13, GRID_TOP + 25}, 2.6, PALETTE.butter_deep, 1);
}

static void worktop(Ctx& c, double x, double w) {
    cel(c, [&](Ctx& c) { c.rect(x, GRID_TOP - 12, w, 26); }, WORKTOP, GRID_TOP - 12, GRID_TOP + 14, 1.5);
    c.fillStyle = "rgba(255,246,236,.6)";
    c.fillRect(x, GRID_TOP - 10.5, w, 2.5);
    c.fillStyle = shadow_colour(0.14);
    c.fillRect(x, GRID_TOP + 14, w, 4);
}

static void fridge(Ctx& c, double x) {
    soft_shadow(c, x + 25, GRID_TOP + 50, 27, 5, 0.2);
    cel_box(c, {x + 1, GRID_TOP - 128, CELL_SIZE - 2, 176}, 9, "#CDEBF5", 1.7);
    line(c, outline_colour("#CDEBF5"), 1.4, {{x + 2, GRID_TOP - 72}, {x + CELL_SIZE - 2, GRID_TOP - 72}});
    for (const double y : {GRID_TOP - 100, GRID_TOP - 62}) cel_box(c, {x + 7, y, 5, y < GRID_TOP - 80 ? 20.0 : 34.0}, 2.5, PALETTE.cream, 1.2);
    c.fillStyle = PALETTE.rose_deep;
    heart(c, x + 32, GRID_TOP - 96, 6);
    c.fillStyle = PALETTE.butter_deep;
    star(c, x + 22, GRID_TOP - 40, 5);
    cel_box(c, {x + 27, GRID_TOP - 48, 15, 18}, 2, PALETTE.cream, 1.1);
    for (const double y : {GRID_TOP - 43, GRID_TOP - 39}) line(c, "rgba(122,74,126,.4)", 1, {{x + 30, y}, {x + 39, y}});
}

static void hob(Ctx& c, double x) {
    cel_box(c, {x + 1, GRID_TOP + 10, CELL_SIZE - 2, 38}, 4, "#F7EBDD", 1.5);
    cel_box(c, {x + 9, GRID_TOP + 24, CELL_SIZE - 18, 18}, 4, "#8F7597", 1.3);
    fill_box(c, "rgba(255,255,255,.25)", {x + 12, GRID_TOP + 27, 12, 3}, 1.5);
    cel_box(c, {x + 9, GRID_TOP + 17, CELL_SIZE - 18, 4}, 2, PALETTE.rose_deep, 1);
}

static void rings(Ctx& c, double x) {
    for (const double ring : {x + 16, x + 36}) cel_oval(c, {ring, GRID_TOP - 2}, 9, 4, "#A58BB0", 1.2);
}

static void sink(Ctx& c, double x) {
    cel_box(c, {x + 6, GRID_TOP - 8, CELL_SIZE - 12, 16}, 6, "#D8D0DE", 1.4);
    fill_box(c, "#BFB4CA", {x + 10, GRID_TOP - 5, CELL_SIZE - 20, 10}, 4);
    const auto kept = c.scoped_save();
    c.beginPath();
    c.moveTo(x + 25, GRID_TOP - 9);
    c.lineTo(x + 25, GRID_TOP - 28);
    c.quadraticCurveTo(x + 25, GRID_TOP - 38, x + 34, GRID_TOP - 36);
    c.quadraticCurveTo(x + 39, GRID_TOP - 34, x + 38, GRID_TOP - 26);
    stroke_outlined(c, "#DDD6E3", 5, 1.3);
}

static void cupboard(Ctx& c, double x) {
    cel_box(c, {x + 1, GRID_TOP + 10, CELL_SIZE - 2, 38}, 4, PALETTE.mint, 1.5);
    fill_box(c, DARK, {x + 5, GRID_TOP + 15, CELL_SIZE - 10, 31}, 4);
    fill_oval(c, "rgba(255,217,122,.22)", {x + 25, GRID_TOP + 44}, 18, 5);
    cel_polygon(c, {{x + 46, GRID_TOP + 14}, {x + 60, GRID_TOP + 20}, {x + 60, GRID_TOP + 54}, {x + 46, GRID_TOP + 47}},
                "#CDEDDF", 1.4);
    fill_disc(c, PALETTE.butter_deep, {x + 56, GRID_TOP + 36}, 2);
}

static void on_plain(Ctx& c, double x, int which) {
    const double y = GRID_TOP - 2;
    if (which == 0) {
        cel_box(c, {x + 7, y - 22, 36, 23}, 9, PALETTE.rose, 1.5);
        c.font = "700 8px Fredoka, sans-serif";
        c.textAlign = Align::center;
        c.fillStyle = PALETTE.cream;
        c.fillText("BREAD", x + 25, y - 7);
    } else if (which == 1) {
        for (const auto& [dx, colour] : {std::pair{-8.0, Colour("#F2A65A")}, {8.0, Colour("#E58A8C")}, {0.0, Colour("#A9D89A")}})
            cel_disc(c, {x + 25 + dx, y - (dx ? 12 : 16)}, 6.5, colour, 1.2);
        cel(c, [&](Ctx& c) {
            c.moveTo(x + 8, y - 10);
            c.lineTo(x + 42, y - 10);
            c.quadraticCurveTo(x + 38, y + 2, x + 25, y + 2);
            c.quadraticCurveTo(x + 12, y + 2, x + 8, y - 10);
            c.closePath();
        }, PALETTE.sky, y - 10, y + 2, 1.4);
    } else {
        mug(c, {x + 16, y + 1}, PALETTE.lilac);
        house_plant(c, {x + 37, y + 1}, {.pot = PALETTE.butter, .size = 0.85});
    }
}

void paint_counter(Ctx& c, const SneakRun& run, const Rect& view) {
    const int first = std::max(-1, int(std::floor(view.x / CELL_SIZE))), last = std::min(COLS, int(std::ceil(view.right() / CELL_SIZE)));
    soft_shadow(c, 200, GRID_TOP + 50, 50.0 * (last - first) / 2 + 30, 6, 0.2);
    const auto spot = [&](int x) { return x < 0 || x >= COLS ? CellKind::counter : run.kitchen.at({x, 0}); };
    for (int col = first; col <= last; col++) {
        const double x = CELL_SIZE * col;
        switch (spot(col)) {
            case CellKind::fridge: break;
            case CellKind::hob: hob(c, x); break;
            case CellKind::cupboard: break;
            default:
                cabinet(c, x);
                door(c, x);
        }
    }
    for (int col = first; col <= last; col++) {
        if (spot(col) == CellKind::fridge) continue;
        const bool goes_on = col < last && spot(col + 1) != CellKind::fridge;
        worktop(c, CELL_SIZE * col, CELL_SIZE + (goes_on ? 1 : 0));
    }
    for (int col = first; col <= last; col++) {
        const double x = CELL_SIZE * col;
        switch (spot(col)) {
            case CellKind::fridge: fridge(c, x); break;
            case CellKind::hob: rings(c, x); break;
            case CellKind::sink: sink(c, x); break;
            case CellKind::cupboard: cupboard(c, x); break;
            case CellKind::treat: cel_box(c, {x + 3, GRID_TOP - 8, CELL_SIZE - 6, 17}, 6, "#F2D2AE", 1.3); break;
            case CellKind::counter: on_plain(c, x, (col + 3) % 3); break;
            default: break;
        }
    }
}

// ---- what steams and smells

static void paint_pot(Ctx& c, double x, double y) {
    line(c, outline_colour(PALETTE.rose_deep), 4.5, {{x + 12, y - 12}, {x + 22, y - 13}});
    cel_box(c, {x - 13, y - 18, 26, 18}, 5, PALETTE.rose, 1.5);
    cel_box(c, {x - 14, y - 21, 28, 5}, 2.5, PALETTE.rose_deep, 1.2);
    cel_disc(c, {x, y - 23}, 2.4, PALETTE.butter, 1);
}

void paint_steam(Ctx& c, const SneakRun& run) {
    for (int col = 0; col < COLS; col++) {
        if (run.kitchen.at({col, 0}) != CellKind::hob) continue;
        const double x = CELL_SIZE * col + 18, y = GRID_TOP - 2;
        c.draw_cached(hash_of("sneak pot", col), [&] { paint_pot(c, x, y); });
        const auto kept = c.scoped_save();
        c.lineWidth = 3;
        for (int i = 0; i < 3; i++) {
            const double p = std::fmod(0.6 * run.t + i / 3.0, 1), from = x - 6 + 6 * i;
            c.strokeStyle = PALETTE.cream.with_alpha(float(0.7 * (1 - p) * std::min(1.0, 5 * p)));
            c.beginPath();
            c.moveTo(from, y - 24 - 30 * p);
            c.quadraticCurveTo(from + 6 * std::sin(3 * run.t + i), y - 34 - 30 * p, from, y - 44 - 30 * p);
            c.stroke();
        }
    }
}

static void drumstick(Ctx& c, Vec2 at, double turned, double size) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(turned);
    c.scale(size);
    line(c, outline_colour("#FBEFE2"), 6, {{4, 0}, {14, 0}});
    line(c, "#FBEFE2", 3.8, {{4, 0}, {14, 0}});
    for (const double y : {-2.2, 2.2}) cel_disc(c, {15, y}, 2.8, "#FBEFE2", 1);
    cel(c, [](Ctx& c) {
        c.moveTo(7, -2);
        c.bezierCurveTo(2, -11, -13, -9, -12, 1);
        c.bezierCurveTo(-11, 10, 3, 9, 7, 2);
        c.closePath();
    }, "#E8A06A", -9, 8, 1.5);
    fill_oval(c, "rgba(255,246,236,.45)", {-5, -3.5}, 4, 1.8, -0.3);
}

static void paint_food(Ctx& c, Treat treat) {
    switch (treat) {
        case Treat::fish:
            cel(c, [](Ctx& c) {
                c.moveTo(-15, -1);
                c.bezierCurveTo(-9, -10, 4, -9, 9, -2);
                c.lineTo(16, -8);
                c.quadraticCurveTo(13, -1, 16, 6);
                c.lineTo(9, 1);
                c.bezierCurveTo(4, 8, -9, 7, -15, -1);
                c.closePath();
            }, "#F7A98A", -9, 7, 1.5);
            for (const double x : {-4.0, 0.0, 4.0}) line(c, PALETTE.cream, 1.5, {{x, -4.5}, {x + 2, 0}, {x, 3.5}});
            fill_disc(c, INK, {-9.5, -2}, 1.4);
            break;
        case Treat::sausage:
            for (const double turned : {-0.22, 0.2}) {
                const auto kept = c.scoped_save();
                c.translate(0, turned < 0 ? -3 : 1);
                c.rotate(turned);
                cel_box(c, {-15, -4, 30, 8}, 4, "#D9876A", 1.5);
                line(c, "rgba(255,246,236,.6)", 1.6, {{-9, -1.5}, {4, -1.5}});
            }
            break;
        case Treat::chicken: drumstick(c, {-2, -3}, -0.2, 1.15); break;
        case Treat::roast:
            for (const double side : {-1.0, 1.0}) {
                const auto kept = c.scoped_save();
                c.scale(side, 1);
                drumstick(c, {9, -1}, -0.25, 0.62);
            }
            cel_oval(c, {0, -4}, 13, 9, "#E39A5E", 1.5);
            fill_oval(c, "rgba(255,246,236,.5)", {-4, -8}, 5, 2, -0.2);
            for (const auto& [x, colour] : {std::pair{-11.0, Colour("#F2A65A")}, {0.0, Colour("#A9D89A")}, {11.0, Colour("#F2A65A")}}) cel_disc(c, {x, 4}, 2.8, colour, 1);
            break;
    }
}

void paint_treat(Ctx& c, Vec2 at, Treat treat, double left) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    cel_oval(c, {0, 0}, 20, 7, PALETTE.cream, 1.5);
    ring(c, PALETTE.sky_deep, 1.3, {0, -0.5}, 15, 4.6);
    if (left <= 0) return;
    additive_glow(c, {0, -6}, 30, 20, "#FFD97A", 0.4);
    c.translate(0, -5);
    c.scale(left);
    paint_food(c, treat);
}

}  // namespace tuft::sneak
