// Draws the Fip while it is carried, while it hops to its seat, and while it sits there.
#include "art/props.h"
#include "games/du_r_uruz/picture.h"

namespace tuft::du_r_uruz {

void draw_fip_shape(Ctx& c, const PourRun& run, const FipShape& shape, Vec2 middle, double cell_size,
                    LiquidFip options) {
    options.look = run.options.fip_look;
    options.cells = shape.cells();
    options.tail_cell = shape.tail_index;
    options.t = run.t;
    const auto kept = c.scoped_save();
    const Vec2 corner = middle - shape.middle() * cell_size;
    c.translate(corner.x, corner.y);
    c.scale(cell_size / LIQUID_CELL);
    draw_liquid_fip(c, options);
}

// ---- the seat

// The Fip hops to its seat as a drop, and then flows into its shape. Returns the point where the drop lands, in cells
// from the upper left corner of the shape. The point is the middle of the cells inside the holder, so that the Fip
// flows into the overhanging cells last.
static Vec2 landing_point(const PourRun& run, const Seat& seat) {
    const CellSet holder = run.board.things[size_t(seat.holder)].cells;
    Vec2 sum;
    int count = 0;
    for (const Cell& cell : seat.shape().cells()) {
        if (!(holder & cell_bit(seat.at + cell))) continue;
        sum += cell_centre(cell);
        count++;
    }
    return sum * (1.0 / count);
}

// Draws the Fip as it gathers into a drop and hops to its seat.
static void hopping_fip(Ctx& c, const PourRun& run, Vec2 to) {
    const Sitting& sitting = *run.sitting;
    const double progress = sitting.t / Sitting::HOP_SECONDS;
    const double arc = std::sin(PI * progress);  // 0 at both ends of the hop, 1 in the middle
    const Vec2 at = sitting.from + (to - sitting.from) * smoothstep(progress) - Vec2{0, 46 * arc};
    draw_fip_shape(c, run, sitting.seat.shape(), at, CELL_SIZE, {
        .drop_centre = landing_point(run, sitting.seat),
        .flow_time = -1,
        .gathered = smoothstep(2 * progress),
        .squash = -0.5 * arc,
        .height = 9 * arc,
        .eyes = FipEyes::wide,
    });
}

// Draws a drop of sweat that runs down beside the head, for a Fip with overhang.
static void sweat_drop(Ctx& c, const Seat& seat, double since_landing) {
    const Vec2 head = BOARD_LAYOUT.to_stage(cell_centre(seat.at + seat.shape().cells()[0]));
    const Vec2 middle = BOARD_LAYOUT.to_stage(seat.middle());
    const double side = head.x > middle.x ? 1 : -1;
    const double fade_in = std::clamp(3 * (since_landing - 0.5), 0.0, 1.0);
    const double fade_out = std::clamp(3.2 - since_landing, 0.0, 1.0);
    const auto kept = c.scoped_save();
    c.globalAlpha = fade_in * fade_out;
    water_drop(c, head + Vec2{32 * side, -14 + 4 * since_landing}, 5, SWEAT);
}

void draw_sitting_fip(Ctx& c, const PourRun& run) {
    const Sitting& sitting = *run.sitting;
    const Seat& seat = sitting.seat;
    const Vec2 middle = BOARD_LAYOUT.to_stage(seat.middle());
    const double t = sitting.t, since_landing = t - Sitting::HOP_SECONDS;
    if (since_landing < 0) return hopping_fip(c, run, middle);

    LiquidFip options = {
        .drop_centre = landing_point(run, seat),
        .flow_time = since_landing - 0.06,
        .squash = 0.55 * std::exp(-6 * since_landing) * std::cos(15 * since_landing),
        .eyes = FipEyes::wide,
    };
    // A Fip that fits is happy and falls asleep. One with too much overhang stays awake.
    const bool is_good_fit = run.is_good_fit(seat), has_settled = t > 1.1;
    if (has_settled) options.eyes = is_good_fit ? FipEyes::closed : FipEyes::half_closed;
    options.happy = is_good_fit && has_settled && (t < 3 || int(0.5 * t) % 3 == 0);
    if (!is_good_fit) options.ears = FipEars::twitch;
    draw_fip_shape(c, run, seat.shape(), middle, CELL_SIZE, options);
    if (seat.overhang > 0) sweat_drop(c, seat, since_landing);
}

// ---- carrying

struct FootprintColours {
    Colour fill, edge;
};
static FootprintColours footprint_colours(bool fits, bool is_good_fit) {
    if (is_good_fit) return {PALETTE.mint_deep.with_alpha(0.42f), PALETTE.mint_deep};
    if (fits) return {PALETTE.butter.with_alpha(0.42f), PALETTE.butter_deep};
    return {PALETTE.rose_deep.with_alpha(0.22f), PALETTE.rose_deep};
}

// Draws the area where the carried Fip would lie down. It is green with a star for a good fit, yellow if too much hangs
// over, and red with a dashed edge if the Fip doesn't fit.
static void footprint(Ctx& c, const PourRun& run) {
    const PourRun::Carried& fip = *run.carried;
    const FipShape& shape = run.shape();
    const bool is_on_board = fip.at.x >= 0 && fip.at.y >= 0 && fip.at.x + shape.w <= BOARD_LAYOUT.cols &&
                             fip.at.y + shape.h <= BOARD_LAYOUT.rows;
    if (!is_on_board) return;
    const bool fits = fip.seat.has_value();
    const bool is_good_fit = fits && run.is_good_fit(*fip.seat);
    const auto kept = c.scoped_save();
    const Vec2 at = BOARD_LAYOUT.to_stage(to_vec(fip.at));
    c.translate(at.x, at.y);
    c.draw_cached(hash_of("du_r_uruz footprint", run.pose, run.turns, is_good_fit, fits), [&] {
        const FootprintColours colours = footprint_colours(fits, is_good_fit);
        c.beginPath();
        liquid_path(c, liquid_outline(shape.cells(), 0), CELL_SIZE);
        c.fillStyle = colours.fill;
        c.fill();
        c.strokeStyle = colours.edge;
        c.lineWidth = 4;
        if (!fits) c.setLineDash({6, 9});
        c.stroke();
        c.setLineDash({});
        if (!is_good_fit) return;

        c.fillStyle = PALETTE.butter;
        star(c, shape.w * CELL_SIZE - 4, 4, 11);
        c.strokeStyle = outline_colour(PALETTE.butter_deep);
        c.lineWidth = 1.5;
        c.stroke();
    });
}

// Draws the Fip above the finger that carries it. Just after the player has picked it up, the Fip is still rising from
// its mat and growing.
static void fip_above_finger(Ctx& c, const PourRun& run) {
    const PourRun::Carried& carried = *run.carried;
    const bool fits = carried.seat.has_value();
    const double risen = ease_out_cubic(carried.t / 0.16);
    const Vec2 middle = run.mat() + (carried.middle - run.mat()) * risen;
    draw_fip_shape(c, run, run.shape(), middle, CELL_SIZE * (0.6 + 0.34 * risen), {
        .squash = -0.08 + 0.04 * std::sin(9 * run.t) - 0.3 * std::sin(PI * risen),
        .height = 9 * risen,
        .eyes = fits ? FipEyes::wide : FipEyes::open,
        .ears = fits ? FipEars::forward : FipEars::twitch,
    });
}

static void fip_flying_back(Ctx& c, const PourRun& run) {
    const PourRun::FlyingBack& flight = *run.flying_back;
    const double progress = ease_out_cubic(flight.t / PourRun::FlyingBack::SECONDS);
    const Vec2 to = run.mat() - Vec2{0, 5};
    const Vec2 middle = flight.from + (to - flight.from) * progress - Vec2{0, 40 * std::sin(PI * progress)};
    draw_fip_shape(c, run, run.shape(), middle, CELL_SIZE * (1 - 0.4 * progress), {.height = 9 * (1 - progress)});
}

void draw_carried_fip(Ctx& c, const PourRun& run) {
    if (run.carried) {
        footprint(c, run);
        fip_above_finger(c, run);
    }
    if (run.flying_back) fip_flying_back(c, run);
}

}  // namespace tuft::du_r_uruz
