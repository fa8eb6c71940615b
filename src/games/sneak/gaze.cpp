// What the player reads the human's attention from: light on all that it sees, which turns from butter to rose as it notices the Fip.
#include <algorithm>

#include "games/sneak/picture.h"

namespace tuft::sneak {

static constexpr Rect FLOOR = {0, GRID_TOP + CELL_SIZE, COLS * CELL_SIZE, (ROWS - 1) * CELL_SIZE};

static void paint_wedge(Ctx& c, Vec2 eye, double angle, double half, double reach) {
    const auto kept = c.scoped_save();
    c.scissor(FLOOR);
    CanvasGradient light = c.createRadialGradient(eye.x, eye.y, 10, eye.x, eye.y, reach);
    light.addColorStop(0, "rgba(255,217,122,.5)");
    light.addColorStop(1, "rgba(255,217,122,0)");
    c.fillStyle = light;
    c.beginPath();
    c.moveTo(eye.x, eye.y);
    c.arc(eye.x, eye.y, reach, angle - half, angle + half);
    c.closePath();
    c.fill();
}

static void paint_edges(Ctx& c, Vec2 eye, double angle, double half, double reach, Colour colour) {
    const auto kept = c.scoped_save();
    c.scissor(FLOOR);
    std::vector<Vec2> dashes;
    for (const double edge : {angle - half, angle + half}) {
        const Vec2 way = {std::cos(edge), std::sin(edge)};
        for (double at = 18; at < reach; at += 10) {
            dashes.push_back(eye + way * at);
            dashes.push_back(eye + way * std::min(at + 5, reach));
        }
    }
    c.stroke_segments(dashes, colour, 2);
}

void paint_gaze(Ctx& c, const SneakRun& run) {
    if (run.phase == Run::Phase::end) return;
    const Vec2 eye = run.human.feet() - Vec2{0, 6};
    const double half = run.level.half_view_degrees * PI / 180, reach = CELL_SIZE * run.sight_range(), sure = std::clamp(run.suspicion, 0.0, 1.0);
    const Colour warm = mix(PALETTE.butter, PALETTE.rose_deep, std::clamp(1.4 * sure, 0.0, 1.0));
    const Colour edge = mix(PALETTE.butter_deep, "#D9646A", std::clamp(3 * sure, 0.0, 1.0));
    paint_wedge(c, eye, run.human.angle, half, reach);

    // All that are fully lit are one path; those that come or go have their own.
    const double strong = 0.8 + 0.05 * std::sin(3 * run.t) + 0.12 * sure;
    const Colour fill = mix(PALETTE.cream, warm, 0.78);
    const auto paint = [&](float light) {
        c.fillStyle = fill.with_alpha(float(strong) * light);
        c.fill();
        c.strokeStyle = edge.with_alpha(0.7f * light);
        c.stroke();
    };
    const auto tile = [&](int i) {
        const Vec2 at = middle_of(cell_of(i));
        c.roundRect(at.x - 22, at.y - 22, 44, 44, 8);
    };
    const auto kept = c.scoped_save();
    c.lineWidth = 1.8;
    c.beginPath();
    for (int i = COLS; i < CELLS; i++)
        if (run.light[size_t(i)] == 1) tile(i);
    paint(1);
    for (int i = COLS; i < CELLS; i++) {
        const float light = run.light[size_t(i)];
        if (light <= 0 || light == 1) continue;
        c.beginPath();
        tile(i);
        paint(light);
    }
    if (run.is_fip_in_view && !run.caught_t) {  // it looks straight at the Fip
        const auto [feet, height, air] = run.fip.place(run.kitchen);
        const Vec2 head = run.human.feet() - Vec2{0, 62}, fip = feet - Vec2{0, height + 18}, way = fip - head;
        std::vector<Vec2> dashes;
        const double length = way.length(), moved = std::fmod(60 * run.t, 12);
        for (double at = 16 + moved; at < length - 16; at += 12) {
            dashes.push_back(head + way * (at / length));
            dashes.push_back(head + way * (std::min(at + 6, length - 14) / length));
        }
        c.stroke_segments(dashes, edge.with_alpha(float(0.35 + 0.6 * sure)), 2.6);
    }
    paint_edges(c, eye, run.human.angle, half, reach, edge.with_alpha(0.6f));
}

// ---- the Fip's way: paws up to where it will go, and a ring around what the player has touched

void paint_way(Ctx& c, const SneakRun& run) {
    if (run.phase != Run::Phase::play || run.caught_t) return;
    const auto ripple = [&](Vec2 at) {
        const double p = std::fmod(1.5 * run.t, 1);
        ring(c, PALETTE.plum.with_alpha(float(0.7 * (1 - p))), 2.6, {at.x, at.y + 6}, 12 + 10 * p, 6 + 5 * p);
    };
    if (const auto touched = run.touched_cell()) {
        const Vec2 at = middle_of(*touched) - Vec2{CELL_SIZE / 2, CELL_SIZE / 2};
        fill_box(c, PALETTE.plum.with_alpha(0.16f), {at.x + 3, at.y + 3, CELL_SIZE - 6, CELL_SIZE - 6}, 8);
    }
    if (!run.fip.target) return;
    if (!run.fip.target->is_spoon) {
        Cell from = run.fip.step ? run.fip.step->to : run.fip.last_cell;
        for (const Cell cell : run.find_fip_path(run.fip.target->cell)) {
            const double turned = std::atan2(cell.y - from.y, cell.x - from.x) + PI / 2;
            paw_print(c, middle_of(cell) + Vec2{0, 4}, 8, PALETTE.plum.with_alpha(0.45f), turned);
            from = cell;
        }
    }
    ripple(middle_of(run.fip.target->cell));
}

// Rings that spread from where something crinkled or clattered.
void paint_noise(Ctx& c, const SneakRun& run) {
    constexpr double SECONDS = 0.8;
    if (run.last_noise.t > SECONDS) return;
    const Vec2 at = middle_of(run.last_noise.cell);
    for (int i = 0; i < 3; i++) {
        const double p = run.last_noise.t / SECONDS - 0.16 * i;
        if (p <= 0) continue;
        ring(c, PALETTE.plum.with_alpha(float(0.5 * (1 - p))), 2.2, {at.x, at.y + 4}, 16 + 50 * p, 9 + 28 * p);
    }
}

}  // namespace tuft::sneak
