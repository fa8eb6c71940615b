#include "games/du_r_uruz/picture.h"

#include "art/props.h"

namespace tuft::du_r_uruz {

void paint_fip(Ctx& c, const PourRun& run, const Form& form, Vec2 middle, double size, LiquidFip how) {
    how.look = run.options.fip_look;
    how.cells = form.all();
    how.tail_cell = form.tail;
    how.t = run.t;
    const auto kept = c.scoped_save();
    const Vec2 from = middle - form.middle() * size;
    c.translate(from.x, from.y);
    c.scale(size / LIQUID_CELL);
    draw_liquid_fip(c, how);
}

// ---- the pouring

// Where the drop lands: in the middle of what lies in the holder. What hangs over flows out of there last.
static Vec2 landing(const PourRun& run, const Seat& seat) {
    Vec2 sum;
    int count = 0;
    for (const Cell& cell : seat.form().all())
        if (run.board.things[size_t(seat.in)].cells & only(seat.at + cell)) sum += cell_centre(cell), count++;
    return sum * (1.0 / count);
}

void paint_sitting(Ctx& c, const PourRun& run) {
    const Sitting& sitting = *run.sitting;
    const Seat& seat = sitting.seat;
    const Form& form = seat.form();
    const Vec2 to = BOARD_LAYOUT.to_stage(seat.middle());
    const double t = sitting.t, landed = t - Sitting::HOP;
    LiquidFip how = {.drop_centre = landing(run, seat), .eyes = FipEyes::wide};
    if (landed < 0) {  // it gathers itself into a drop and hops
        const double f = t / Sitting::HOP;
        const Vec2 at = sitting.from + (to - sitting.from) * smoothstep(f) - Vec2{0, 46 * std::sin(PI * f)};
        how.squash = -0.5 * std::sin(PI * f);
        how.height = 9 * std::sin(PI * f);
        how.flow_time = -1;
        how.gathered = smoothstep(2 * f);
        return paint_fip(c, run, form, at, CELL_SIZE, how);
    }
    how.flow_time = landed - 0.06;
    how.squash = 0.55 * std::exp(-6 * landed) * std::cos(15 * landed);
    const bool good = run.good_fit(seat);
    // Who fits is happy and dozes off. Who hangs over too far sits anyway, and dares anybody to laugh.
    if (t > 1.1) how.eyes = good ? FipEyes::closed : FipEyes::slow;
    how.happy = good && t > 1.1 && (t < 3 || int(0.5 * t) % 3 == 0);
    if (!good) how.ears = FipEars::twitch;
    paint_fip(c, run, form, to, CELL_SIZE, how);

    if (seat.over == 0) return;
    const Vec2 head = BOARD_LAYOUT.to_stage(cell_centre(seat.at + form.cell[0]));
    const double side = head.x > to.x ? 1 : -1;
    const auto kept = c.scoped_save();
    c.globalAlpha = std::clamp(3 * (landed - 0.5), 0.0, 1.0) * std::clamp(3.2 - landed, 0.0, 1.0);
    water_drop(c, head + Vec2{32 * side, -14 + 4 * landed}, 5, SWEAT);
}

// ---- under the finger

// On the board, where it would lie; a little larger than itself, so that it shows below it.
static void paint_footprint(Ctx& c, const PourRun& run) {
    const PourRun::Carried& fip = *run.carried;
    const Form& form = run.form();
    if (fip.at.x < 0 || fip.at.y < 0 || fip.at.x + form.w > BOARD_LAYOUT.cols || fip.at.y + form.h > BOARD_LAYOUT.rows)
        return;
    const bool good = fip.seat && run.good_fit(*fip.seat);
    const Colour fill = good ? PALETTE.mint_deep.with_alpha(0.42f) : fip.seat ? PALETTE.butter.with_alpha(0.42f) : PALETTE.rose_deep.with_alpha(0.22f);
    const auto kept = c.scoped_save();
    const Vec2 at = BOARD_LAYOUT.to_stage(to_vec(fip.at));
    c.translate(at.x, at.y);
    c.draw_cached(hash_of("du_r_uruz footprint", run.pose, run.turns, good, fip.seat.has_value()), [&] {
        c.beginPath();
        liquid_path(c, liquid_outline(form.all(), 0), CELL_SIZE);
        c.fillStyle = fill;
        c.fill();
        c.strokeStyle = good ? PALETTE.mint_deep : fip.seat ? PALETTE.butter_deep : PALETTE.rose_deep;
        c.lineWidth = 4;
        if (!fip.seat) c.setLineDash({6, 9});
        c.stroke();
        c.setLineDash({});
        if (!good) return;
        c.fillStyle = PALETTE.butter;
        star(c, form.w * CELL_SIZE - 4, 4, 11);
        c.strokeStyle = outline_colour(PALETTE.butter_deep);
        c.lineWidth = 1.5;
        c.stroke();
    });
}

void paint_carried(Ctx& c, const PourRun& run) {
    const Form& form = run.form();
    if (run.carried) {
        paint_footprint(c, run);
        const bool fits = run.carried->seat.has_value();
        const double up = ease_out_cubic(run.carried->t / 0.16);  // off its mat and over the finger
        paint_fip(c, run, form, run.dock() + (run.carried->middle - run.dock()) * up, CELL_SIZE * (0.6 + 0.34 * up),
                  {.squash = -0.08 + 0.04 * std::sin(9 * run.t) - 0.3 * std::sin(PI * up),
                   .height = 9 * up,
                   .eyes = fits ? FipEyes::wide : FipEyes::open,
                   .ears = fits ? FipEars::forward : FipEars::twitch});
    }
    if (run.back) {
        const double f = ease_out_cubic(run.back->t / PourRun::FlyingBack::SECONDS);
        const Vec2 to = run.dock() - Vec2{0, 5};
        paint_fip(c, run, form, run.back->from + (to - run.back->from) * f - Vec2{0, 40 * std::sin(PI * f)},
                  CELL_SIZE * (1 - 0.4 * f), {.height = 9 * (1 - f)});
    }
}

}  // namespace tuft::du_r_uruz
