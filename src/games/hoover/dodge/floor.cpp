// Draws the hoover's next way, the area in which it frightens the Fip, and the toys on the floor, in the mode "dodge".
#include "games/hoover/dodge/picture.h"

namespace tuft::hoover {

// ---- the hoover's way ----

// Draws a dot for each of the next places of the hoover's head. Later ones are fainter.
static void dotted_way(Ctx& c, const DodgeRun& run) {
    constexpr int DOTS = 12;
    const Vec2 now = run.route.head_at(run.play_t);
    for (int i = 1; i <= DOTS; i++) {
        const Vec2 at = run.route.head_at(run.play_t + 0.22 * i);
        const double opacity = 0.85 * (1 - i / (DOTS + 1.0));
        if (at != now) fill_oval(c, PALETTE.butter.with_alpha(float(opacity)), at, 3.4, 2.4);
    }
}

static void dangerous_area(Ctx& c, const DodgeRun::DangerArea& danger, double t) {
    const auto kept = c.scoped_save();
    c.translate(danger.centre.x, danger.centre.y);
    c.scale(1, DodgeRun::DangerArea::RY / danger.rx);  // so the oval can be drawn as a circle
    CanvasGradient red = c.createRadialGradient(0, 0, 4, 0, 0, danger.rx);
    red.addColorStop(0, "rgba(229,110,116,.5)");
    red.addColorStop(0.75, "rgba(229,110,116,.28)");
    red.addColorStop(1, "rgba(229,110,116,0)");
    c.drawImage(red, {-danger.rx, -danger.rx, 2 * danger.rx, 2 * danger.rx});
    c.setLineDash({7, 6});
    c.lineDashOffset = -14 * t;
    ring(c, PALETTE.danger.with_alpha(0.6f), 1.8, {0, 0}, danger.rx - 1);
}

// Draws arcs that shrink towards the hoover's head, for the air that it sucks in.
static void sucked_in_air(Ctx& c, const DodgeRun& run, double danger_rx) {
    const Vec2 head = run.route.head_at(run.play_t) - Vec2{0, 4};
    const double direction = run.route.facing_at(run.play_t) < 0 ? PI : 0;
    const auto kept = c.scoped_save();
    c.lineWidth = 2;
    for (int i = 0; i < 3; i++) {
        const double progress = std::fmod(1.6 * run.t + i / 3.0, 1);
        const double rx = 0.9 * danger_rx * (1 - progress) + 6;
        c.strokeStyle = PALETTE.cream.with_alpha(float(0.8 * std::sin(PI * progress)));
        c.beginPath();
        c.ellipse(head.x, head.y, rx, 0.45 * rx, 0, direction - 0.9, direction + 0.9);
        c.stroke();
    }
}

void draw_hoover_way(Ctx& c, const DodgeRun& run) {
    if (!run.is_hoovering()) return;
    const DodgeRun::DangerArea danger = run.danger_area_at(run.play_t);
    dotted_way(c, run);
    dangerous_area(c, danger, run.t);
    sucked_in_air(c, run, danger.rx);
}

// ---- the toys on the floor ----

static void flying_toy(Ctx& c, const Toy& toy, double size) {
    const double progress = 1 - toy.flight_seconds_left / Toy::DROP_SECONDS;
    const double height = 280 * progress * (1 - progress);
    const Vec2 at = toy.flight_start + (toy.at - toy.flight_start) * progress - Vec2{0, height};
    soft_shadow(c, toy.at.x, toy.at.y + 1, 10 * progress * size, 3 * progress * size, 0.16 * progress);
    draw_toy(c, at, toy.kind, size, 6 * progress);
}

// Draws a toy on its way into the hoover. It shrinks, tumbles and fades.
static void lost_toy(Ctx& c, const Toy& toy, Vec2 hoover_head, double size) {
    constexpr double SUCK_SECONDS = 0.35;
    const double progress = toy.since_lost / SUCK_SECONDS;
    if (progress >= 1) return;
    const Vec2 way = hoover_head - Vec2{0, 6} - toy.at;
    const auto kept = c.scoped_save();
    c.globalAlpha *= 1 - progress;
    draw_toy(c, toy.at + way * progress, toy.kind, size * (1 - 0.6 * progress), 8 * progress);
}

// Draws a toy that lies on the floor. It trembles when the hoover is near.
static void lying_toy(Ctx& c, const DodgeRun& run, const Toy& toy, double size) {
    const bool trembles = run.is_hoovering() && run.is_in_danger(toy.at, run.play_t + 0.9, 1.2);
    const double offset = trembles ? 1.5 * std::sin(30 * run.t) : 0;
    soft_shadow(c, toy.at.x, toy.at.y + 1, 11 * size, 3.2 * size, 0.18);
    draw_toy(c, toy.at + Vec2{offset, 0}, toy.kind, size);
}

void draw_floor_toys(Ctx& c, const DodgeRun& run) {
    for (const Toy& toy : run.toys) {
        const double size = FLOOR_TOY_SIZE * scale_at(toy.at.y);
        const bool is_saved_on_floor = toy.state == Toy::saved && !toy.seat;
        if (toy.state == Toy::lost) lost_toy(c, toy, run.route.head_at(run.play_t), size);
        else if (toy.state == Toy::on_floor && toy.flight_seconds_left > 0) flying_toy(c, toy, size);
        else if (toy.state == Toy::on_floor || is_saved_on_floor) lying_toy(c, run, toy, size);
    }
}

// ---- the saved toys ----

// Returns where a saved toy is drawn. The toys of a seat form a heap: beside the Fip, on the lower board of the
// climbing tree, or on the back of the armchair. In the box, they stand on both sides of the Fip. After six toys, a
// second heap begins on top of the first.
static Vec2 place_in_heap(const Toy& toy) {
    static constexpr Vec2 HEAP_OFFSETS[] = {{48, 0}, {-51, 0}, {-17, 100}, {0, -72}, {0, 4}};  // from the seat, by Seat
    static constexpr Vec2 HEAP[] = {{0, 0}, {-14, 0}, {14, 0}, {-7, -10}, {7, -10}, {0, -20}};
    static constexpr Vec2 HEAP_IN_BOX[] = {{27, 0}, {-27, 0}, {29, -10}, {-29, -10}, {26, -20}, {-26, -20}};
    const size_t index = size_t(toy.heap_index) % std::size(HEAP), layer = size_t(toy.heap_index) / std::size(HEAP);
    const Vec2 offset = toy.seat == Seat::box ? HEAP_IN_BOX[index] : HEAP[index];
    return place_of(*toy.seat).at + HEAP_OFFSETS[int(*toy.seat)] + offset - Vec2{0, 2.0 * layer};
}

void add_saved_toys(DepthSorter& things, Ctx& c, const DodgeRun& run) {
    constexpr double SAVED_TOY_SIZE = 1.25;
    for (const Toy& toy : run.toys) {
        if (toy.state != Toy::saved || !toy.seat) continue;
        const SeatPlace& seat = place_of(*toy.seat);
        const double depth = toy.seat == Seat::box ? BOX_FRONT_DEPTH - 1 : seat.depth + 0.5;
        const double size = SAVED_TOY_SIZE * seat.scale;
        things.add(depth, [&c, &toy, size] { draw_toy(c, place_in_heap(toy), toy.kind, size); });
    }
}

}  // namespace tuft::hoover
