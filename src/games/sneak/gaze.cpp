// Marks on the floor: the cells that the human sees, the Fip's path, and noises.
#include <algorithm>

#include "games/sneak/picture.h"

namespace tuft::sneak {

static constexpr Rect FLOOR = {0, GRID_TOP + CELL_SIZE, COLS * CELL_SIZE, (ROWS - 1) * CELL_SIZE};

// ---- the human's gaze ----

// The area that the human could see if nothing were in the way: a sector of a circle.
struct ViewCone {
    Vec2 eye;           // the tip of the sector, at the human's feet
    double angle;       // direction of the middle of the sector, in radians
    double half_angle;  // angle between the middle and each edge, in radians
    double range;       // radius of the sector, in units
};

static void draw_cone_light(Ctx& c, const ViewCone& cone) {
    const auto kept = c.scoped_save();
    c.scissor(FLOOR);
    const Vec2 eye = cone.eye;
    CanvasGradient light = c.createRadialGradient(eye.x, eye.y, 10, eye.x, eye.y, cone.range);
    light.addColorStop(0, "rgba(255,217,122,.5)");
    light.addColorStop(1, "rgba(255,217,122,0)");
    c.fillStyle = light;
    c.beginPath();
    c.moveTo(eye.x, eye.y);
    c.arc(eye.x, eye.y, cone.range, cone.angle - cone.half_angle, cone.angle + cone.half_angle);
    c.closePath();
    c.fill();
}

// Draws a dashed line along each edge of the cone.
static void draw_cone_edges(Ctx& c, const ViewCone& cone, Colour colour) {
    const auto kept = c.scoped_save();
    c.scissor(FLOOR);
    std::vector<Vec2> dashes;  // two points for each dash: its ends
    for (const double angle : {cone.angle - cone.half_angle, cone.angle + cone.half_angle}) {
        const Vec2 direction = {std::cos(angle), std::sin(angle)};
        for (double start = 18; start < cone.range; start += 10) {
            dashes.push_back(cone.eye + direction * start);
            dashes.push_back(cone.eye + direction * std::min(start + 5, cone.range));
        }
    }
    c.stroke_segments(dashes, colour, 2);
}

static void draw_lit_cells(Ctx& c, const SneakRun& run, Colour fill, Colour edge, double opacity) {
    const auto paint_path = [&](float light) {
        c.fillStyle = fill.with_alpha(float(opacity) * light);
        c.fill();
        c.strokeStyle = edge.with_alpha(0.7f * light);
        c.stroke();
    };
    const auto add_cell = [&](int i) {
        const Vec2 middle = middle_of(cell_of(i));
        c.roundRect(middle.x - 22, middle.y - 22, 44, 44, 8);
    };
    const auto kept = c.scoped_save();
    c.lineWidth = 1.8;
    // All fully lit cells are drawn as one path, which is quicker.
    c.beginPath();
    for (int i = COLS; i < CELLS; i++)
        if (run.light[size_t(i)] == 1) add_cell(i);
    paint_path(1);
    for (int i = COLS; i < CELLS; i++) {
        const float light = run.light[size_t(i)];
        if (light <= 0 || light == 1) continue;
        c.beginPath();
        add_cell(i);
        paint_path(light);
    }
}

// Draws a line of dashes that move from the human's eyes to the Fip.
static void draw_stare(Ctx& c, const SneakRun& run, Colour colour) {
    const auto [feet, height, air] = run.fip.place(run.kitchen);
    const Vec2 head = run.human.feet() - Vec2{0, 62};
    const Vec2 fip = feet - Vec2{0, height + 18};
    const Vec2 line = fip - head;
    const double length = line.length(), offset = std::fmod(60 * run.t, 12);
    std::vector<Vec2> dashes;  // two points for each dash: its ends
    for (double start = 16 + offset; start < length - 16; start += 12) {
        dashes.push_back(head + line * (start / length));
        dashes.push_back(head + line * (std::min(start + 6, length - 14) / length));
    }
    c.stroke_segments(dashes, colour, 2.6);
}

// The light turns from yellow to rose as the human becomes suspicious.
void draw_gaze(Ctx& c, const SneakRun& run) {
    if (run.phase == Run::Phase::end) return;
    const ViewCone cone = {.eye = run.human.feet() - Vec2{0, 6},
                           .angle = run.human.angle,
                           .half_angle = run.level.half_view_degrees * PI / 180,
                           .range = CELL_SIZE * run.sight_range()};
    const double suspicion = std::clamp(run.suspicion, 0.0, 1.0);
    const Colour warm = mix(PALETTE.butter, PALETTE.rose_deep, std::clamp(1.4 * suspicion, 0.0, 1.0));
    const Colour fill = mix(PALETTE.cream, warm, 0.78);
    const Colour edge = mix(PALETTE.butter_deep, "#D9646A", std::clamp(3 * suspicion, 0.0, 1.0));
    const double opacity = 0.8 + 0.05 * std::sin(3 * run.t) + 0.12 * suspicion;

    draw_cone_light(c, cone);
    draw_lit_cells(c, run, fill, edge, opacity);
    const bool stares_at_fip = run.is_fip_in_view && !run.caught_t;
    if (stares_at_fip) draw_stare(c, run, edge.with_alpha(float(0.35 + 0.6 * suspicion)));
    draw_cone_edges(c, cone, edge.with_alpha(0.6f));
}

// ---- the Fip's path ----

static void draw_paw_prints(Ctx& c, const SneakRun& run) {
    Cell previous = run.fip.next_standing_cell();
    for (const Cell cell : run.find_fip_path(run.fip.target->cell)) {
        const double angle = std::atan2(cell.y - previous.y, cell.x - previous.x) + PI / 2;
        paw_print(c, middle_of(cell) + Vec2{0, 4}, 8, PALETTE.plum.with_alpha(0.45f), angle);
        previous = cell;
    }
}

void draw_fip_path(Ctx& c, const SneakRun& run) {
    if (run.phase != Run::Phase::play || run.caught_t) return;
    if (const auto touched = run.touched_cell()) {
        const Vec2 corner = middle_of(*touched) - Vec2{CELL_SIZE / 2, CELL_SIZE / 2};
        const Rect box = {corner.x + 3, corner.y + 3, CELL_SIZE - 6, CELL_SIZE - 6};
        fill_box(c, PALETTE.plum.with_alpha(0.16f), box, 8);
    }
    if (!run.fip.target) return;
    if (!run.fip.target->is_spoon) draw_paw_prints(c, run);

    // a ring that spreads around the target
    const Vec2 target = middle_of(run.fip.target->cell);
    const double progress = std::fmod(1.5 * run.t, 1);
    const Colour colour = PALETTE.plum.with_alpha(float(0.7 * (1 - progress)));
    ring(c, colour, 2.6, {target.x, target.y + 6}, 12 + 10 * progress, 6 + 5 * progress);
}

// ---- noises ----

void draw_noise(Ctx& c, const SneakRun& run) {
    constexpr double SECONDS = 0.8;
    if (run.last_noise.t > SECONDS) return;
    const Vec2 at = middle_of(run.last_noise.cell);
    for (int i = 0; i < 3; i++) {
        const double progress = run.last_noise.t / SECONDS - 0.16 * i;
        if (progress <= 0) continue;
        const Colour colour = PALETTE.plum.with_alpha(float(0.5 * (1 - progress)));
        ring(c, colour, 2.2, {at.x, at.y + 4}, 16 + 50 * progress, 9 + 28 * progress);
    }
}

}  // namespace tuft::sneak
