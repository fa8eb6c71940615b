// The Fip on its way, the human in bed, and what tells how loud the night is.
#include <algorithm>

#include "figures/human.h"
#include "games/deradodo_vadavod/picture.h"

namespace tuft::deradodo_vadavod {

using State = NightRun::State;

static constexpr double FIP_SCALE = 1.2;

// ---- the Fip

static void pose_on_its_way(FipOptions& o, const Fip& fip) {
    o.eyes = FipEyes::wide;
    o.ears = FipEars::flat;
    o.tail = FipTail::up;
    if (!fip.on_ground) {
        o.pose = FipPose::pounce;
        o.pose_progress = fip.is_diving ? 0.85 : std::clamp(0.5 + fip.fall_speed / 1200, 0.12, 0.92);
        if (!fip.is_diving) o.squash -= 0.3 * std::clamp(-fip.fall_speed / LEAP_SPEED, 0.0, 1.0);
        return;
    }
    o.pose = fip.is_slinking ? FipPose::skulk : FipPose::walk;
    if (!fip.is_slinking) {  // it runs in bounds, one a stride
        o.height = 5 * std::abs(std::sin(5 * fip.walk_phase));
        o.tilt = 0.07 * std::cos(5 * fip.walk_phase + 0.6);
    }
    if (fip.stumble_left <= 0) return;
    o.tilt = 0.08 * std::sin(30 * fip.stumble_left);
    o.eyes = FipEyes::closed;
    o.tail = FipTail::puff;
}

FipOptions fip_options(const NightRun& run) {
    const Fip& fip = run.fip;
    FipOptions o{.look = run.options.fip_look, .x = fip.at.x, .y = fip.at.y + fip.drawn_lower_by, .scale = FIP_SCALE, .pose = FipPose::sit, .dir = fip.dir};
    o.t = run.t;
    o.walk_phase = fip.walk_phase;
    o.squash = fip.squash;
    o.shadow = false;
    switch (run.state) {
        case State::ready:
            if (fip.dir < 0) break;
            o.pose = FipPose::crouch;
            o.ears = FipEars::forward;
            o.eyes = FipEyes::focus;
            o.tail = FipTail::flick;
            o.wiggle = 1;
            break;
        case State::running: pose_on_its_way(o, fip); break;
        case State::human_woke:
            pose_on_its_way(o, fip);
            if (run.state_t < 1.05) break;
            o.pose = FipPose::crouch;
            o.tail = FipTail::puff;
            break;
        case State::going_to_bed:
            if (!fip.on_ground) {
                pose_on_its_way(o, fip);
                break;
            }
            o.happy = true;
            if (run.state_t > 0.5) o.pose = FipPose::loaf;
            break;
    }
    o.squash = std::clamp(o.squash, -1.0, 1.0);
    return o;
}

static void paint_haste(Ctx& c, const NightRun& run) {
    const Fip& fip = run.fip;
    if (run.state != State::running || fip.speed < 0.9 * run.level.start_speed || fip.is_slinking) return;
    for (int i = 0; i < 3; i++) {
        const double p = std::fmod(3 * run.t + 0.37 * i, 1), x = fip.at.x - 38 - 30 * p, y = fip.at.y - 14 - 11 * i;
        line(c, Colour("#F0E4FA").with_alpha(float(0.5 * (1 - p))), 2.2, {{x, y}, {x - 14 - 4 * i, y}});
    }
}

void draw_fip_figure(Ctx& c, const NightRun& run, FipFigure& figure) {
    const Fip& fip = run.fip;
    const double floor = fip.basket ? fip.basket->top : run.hall.floor_at(fip.at.x);
    const double up = std::clamp((floor - fip.at.y - fip.drawn_lower_by) / 150, 0.0, 1.0);
    light_spot(c, {fip.at.x, fip.at.y - 30}, 66, 56, "#E9DCFF", 0.3);  // so that a dark Fip is seen at night
    const bool in_bed = run.state == State::going_to_bed && fip.on_ground;
    if (!in_bed) soft_shadow(c, fip.at.x + 2, floor + 2, 30 * (1 - 0.5 * up), 4.5 * (1 - 0.5 * up), 0.34 * (1 - 0.6 * up));
    paint_haste(c, run);
    figure.draw(c);
    const double asleep = in_bed ? run.state_t + run.end_t - 0.8 : 0;  // seconds, also behind the end card
    if (asleep <= 0) return;
    const double p = fraction(0.8 * asleep);
    draw_z(c, fip.at + Vec2{46 + 8 * p, -50 - 26 * p}, 18, 1 - p);
}

// ---- the human

void draw_z(Ctx& c, Vec2 at, double size, double alpha) {
    const auto kept = c.scoped_save();
    c.globalAlpha *= alpha;
    c.fillStyle = "#F0E4FA";
    c.textAlign = Align::center;
    c.font = Font(size, 700);
    c.fillText("z", at.x, at.y);
}

void draw_human_head(Ctx& c, const NightRun& run, Vec2 at, double r) {
    const double n = run.noise / 100, up = run.human.sitting_up();
    const double tosses = run.state == State::human_woke ? 0 : std::max(0.6 * run.human.restlessness, 1.2 * (n - 0.5));
    const bool sits = up > 0.3;
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y + 0.1 * r * tosses * std::sin(9 * run.t));
    c.rotate((1 - up) * (0.18 * tosses * std::sin(3 * run.t) - 0.12));
    const bool sleeps = !sits && n < 0.8;
    draw_human_face(c, run.options.human_look, {0, 0}, r, sleeps, sits ? HumanMood::wide_eyed : HumanMood::busy);
}

double duvet_lift(const NightRun& run) { return snapped(1.5 * std::sin(1.6 * run.t), 0.25); }

static void paint_duvet(Ctx& c, Colour cloth, double breath, double fold) {
    const double top = 4, hem = 29, from = 10 + 12 * fold;
    cel(c, [=](Ctx& c) {
        c.moveTo(from - 8, hem);
        c.quadraticCurveTo(from - 10, top + 2, from + 8, top);
        c.bezierCurveTo(56, top - 14 - breath, 92, top - 10 - breath, 128, top - 2);
        c.quadraticCurveTo(158, top - 2, 157, hem);
        c.quadraticCurveTo(70, hem + 5, from - 8, hem);
        c.closePath();
    }, cloth, top - 12, hem, 1.7, [=](Ctx& c) {
        c.fillStyle = "rgba(255,246,236,.4)";
        for (int i = 0; i < 8; i++) star(c, 38 + 16 * i, top + 3 + i % 2 * 11 - breath, 3.4);
    });
    cel(c, [=](Ctx& c) {  // turned down
        c.moveTo(from - 8, hem);
        c.quadraticCurveTo(from - 10, top + 2, from + 8, top);
        c.lineTo(from + 19, top - 3 - 0.3 * breath);
        c.quadraticCurveTo(from + 4, top + 8, from + 5, hem + 1);
        c.closePath();
    }, PALETTE.cream, top, hem, 1.4);
}

void draw_human(Ctx& c, const NightRun& run) {
    const double up = run.human.sitting_up(), breath = duvet_lift(run), fold = snapped(up, 0.1);
    const Colour cloth = by_night(TOPS[run.options.human_look.top_colour], 0.12);
    const auto kept = c.scoped_save();
    c.translate(run.house.human_x, UPSTAIRS_Y - 54);
    if (up > 0) {
        light_spot(c, {-70, -30}, 170 * up, 130 * up, LAMPLIGHT, 0.6);
        draw_bedside_lampshade(c, {-71, -28}, PALETTE.butter);
    }
    draw_cached(c, hash_of("night pillow"), [&] { cel(c, [](Ctx& c) { pillow_path(c, {-16, -14, 48, 26}); }, PALETTE.cream, -14, 12, 1.5); });
    if (up > 0) cel_box(c, {2 + 8 * up, 10 - 32 * up, 36, 8 + 32 * up}, 12 * up, cloth, 1.6);
    {
        const auto head = c.scoped_save();
        c.scissor({-40, -90, 110, 104});  // long hair ends on the pillow
        draw_human_head(c, run, {8 + 12 * up, -8 - 26 * up}, 15);
    }
    draw_cached(c, hash_of("night duvet", run.options.human_look.top_colour.index(), breath, fold), [&] { paint_duvet(c, cloth, breath, fold); });
    if (run.state == State::human_woke) {
        const double pop = std::min(1.0, 5 * run.human.awake_seconds);
        if (pop > 0) draw_speech_bubble(c, {36, -56}, "?!", {.colour = PALETTE.rose_deep, .size = pop, .side = 1});
        return;
    }
    if (run.noise > 75)
        return draw_speech_bubble(c, {24, -26}, "?", {.colour = PALETTE.rose_deep, .size = 0.9, .side = 1});
    for (int i = 0; i < 3; i++) {
        const double p = std::fmod(0.45 * run.t + i / 3.0, 1);
        draw_z(c, {26 + 28 * p, -24 - 42 * p}, 17, 0.9 * std::sin(PI * p));
    }
}

void draw_quiet_zone(Ctx& c, const NightRun& run) {
    if (!run.hall.below_human_bed || run.state == State::human_woke) return;
    for (int i = 0; i < 6; i++) {
        const double p = std::fmod(0.25 * run.t + i / 6.0, 1);
        draw_z(c, {run.hall.below_human_bed->x - 150 + 60 * i + 8 * std::sin(run.t + i), CEILING_Y + 22 + 110 * p}, 15, 0.7 * std::sin(PI * p));
    }
}

void draw_noise_rings(Ctx& c, const NightRun& run) {
    const auto kept = c.scoped_save();
    for (const NightRun::NoiseRing& ring : run.noise_rings) {
        const double r = 14 + (ring.is_loud ? 80 : 50) * ring.t;
        c.strokeStyle = PALETTE.rose.with_alpha(float(0.9 * (1 - ring.t / NightRun::RING_SECONDS)));
        c.lineWidth = ring.is_loud ? 4 : 2.6;
        for (const double side : {0.0, PI})
            for (const double more : {0.0, 12.0}) {
                c.beginPath();
                c.arc(ring.at.x, ring.at.y, r + more, side - 0.6, side + 0.6);
                c.stroke();
            }
    }
}

}  // namespace tuft::deradodo_vadavod
