// What the floor shows: the machine's next way, the breath that scares a Fip, and the toys.
#include "games/hoover/dodge/picture.h"

namespace tuft::hoover {

static constexpr double KEPT = 1.25;  // how large toys are shown

// ---- the machine

static void paint_way(Ctx& c, const DodgeRun& run) {
    const Vec2 now = run.route.head(run.play_t);
    for (int i = 1; i <= 12; i++) {
        const Vec2 at = run.route.head(run.play_t + 0.22 * i);
        if (at != now) fill_oval(c, PALETTE.butter.with_alpha(float(0.85 * (1 - i / 13.0))), at, 3.4, 2.4);
    }
}

static void paint_danger(Ctx& c, const DodgeRun::Danger& danger, double t) {
    const auto kept = c.scoped_save();
    c.translate(danger.middle.x, danger.middle.y);
    c.scale(1, DodgeRun::Danger::RY / danger.rx);
    CanvasGradient red = c.createRadialGradient(0, 0, 4, 0, 0, danger.rx);
    red.addColorStop(0, "rgba(229,110,116,.5)");
    red.addColorStop(0.75, "rgba(229,110,116,.28)");
    red.addColorStop(1, "rgba(229,110,116,0)");
    c.drawImage(red, {-danger.rx, -danger.rx, 2 * danger.rx, 2 * danger.rx});
    c.setLineDash({7, 6});
    c.lineDashOffset = -14 * t;
    ring(c, PALETTE.danger.with_alpha(0.6f), 1.8, {0, 0}, danger.rx - 1);
}

// Air that rushes in.
static void paint_breath(Ctx& c, const DodgeRun& run, double rx) {
    const Vec2 head = run.route.head(run.play_t) - Vec2{0, 4};
    const double towards = run.route.side(run.play_t) < 0 ? PI : 0;
    const auto kept = c.scoped_save();
    c.lineWidth = 2;
    for (int i = 0; i < 3; i++) {
        const double q = std::fmod(1.6 * run.t + i / 3.0, 1), r = 0.9 * rx * (1 - q) + 6;
        c.strokeStyle = PALETTE.cream.with_alpha(float(0.8 * std::sin(PI * q)));
        c.beginPath();
        c.ellipse(head.x, head.y, r, 0.45 * r, 0, towards - 0.9, towards + 0.9);
        c.stroke();
    }
}

void paint_sweep(Ctx& c, const DodgeRun& run) {
    if (!run.runs()) return;
    const DodgeRun::Danger danger = run.danger(run.play_t);
    paint_way(c, run);
    paint_danger(c, danger, run.t);
    paint_breath(c, run, danger.rx);
}

// ---- the toys

static void paint_flying(Ctx& c, const Quarry& q, double size) {
    const double u = 1 - q.fly / Quarry::DROP;
    const Vec2 at = q.from + (q.at - q.from) * u - Vec2{0, 280 * u * (1 - u)};
    soft_shadow(c, q.at.x, q.at.y + 1, 10 * u * size, 3 * u * size, 0.16 * u);
    paint_toy(c, at, q.toy, size, 6 * u);
}

static void paint_sucked(Ctx& c, const Quarry& q, Vec2 head, double size) {
    const double u = q.sucked / 0.35;
    if (u >= 1) return;
    const auto kept = c.scoped_save();
    c.globalAlpha *= 1 - u;
    paint_toy(c, q.at + (head - Vec2{0, 6} - q.at) * u, q.toy, size * (1 - 0.6 * u), 8 * u);
}

void paint_quarries(Ctx& c, const DodgeRun& run) {
    for (const Quarry& q : run.quarries) {
        const double size = LYING * scale_at(q.at.y);
        if (q.state == Quarry::gone) {
            paint_sucked(c, q, run.route.head(run.play_t), size);
        } else if (q.state == Quarry::floor && q.fly > 0) {
            paint_flying(c, q, size);
        } else if (q.state == Quarry::floor || (q.state == Quarry::kept && !q.seat)) {
            const bool trembles = run.runs() && run.in_danger(q.at, run.play_t + 0.9, 1.2);
            soft_shadow(c, q.at.x, q.at.y + 1, 11 * size, 3.2 * size, 0.18);
            paint_toy(c, q.at + Vec2{trembles ? 1.5 * std::sin(30 * run.t) : 0, 0}, q.toy, size);
        }
    }
}

// In a heap beside whoever sits there: on the tree's lower board, on the armchair's back. In the box they look out at both sides of the Fip.
void add_kept(DepthSorter& things, Ctx& c, const DodgeRun& run) {
    static constexpr Vec2 HEAPS[] = {{48, 0}, {-51, 0}, {-17, 100}, {0, -72}, {0, 4}};  // the middle of its foot, by seat
    static constexpr Vec2 HEAP[] = {{0, 0}, {-14, 0}, {14, 0}, {-7, -10}, {7, -10}, {0, -20}};
    static constexpr Vec2 IN_BOX[] = {{27, 0}, {-27, 0}, {29, -10}, {-29, -10}, {26, -20}, {-26, -20}};
    for (const Quarry& q : run.quarries) {
        if (q.state != Quarry::kept || !q.seat) continue;
        const SeatPlace& seat = place_of(*q.seat);
        const bool in_box = q.seat == Seat::box;
        const size_t place = size_t(q.place) % std::size(HEAP);
        const Vec2 at = seat.at + HEAPS[int(*q.seat)] + (in_box ? IN_BOX : HEAP)[place] - Vec2{0, 2.0 * (size_t(q.place) / std::size(HEAP))};
        things.add(in_box ? BOX_FRONT - 1 : seat.depth + 0.5, [&c, &q, at, &seat] { paint_toy(c, at, q.toy, KEPT * seat.scale); });
    }
}

}  // namespace tuft::hoover
