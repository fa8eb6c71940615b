// Draws the Fip, the human in bed, and the signs of noise and sleep.
#include <algorithm>

#include "figures/human.h"
#include "games/deradodo_vadavod/picture.h"

namespace tuft::deradodo_vadavod {

using State = NightRun::State;

// ---- the Fip ----

// Sets the pose of a Fip that runs, leaps, slinks or stumbles.
static void set_moving_pose(FipOptions& options, const Fip& fip) {
    // The looks set first hold for all movement, and the branches below replace some of them. In
    // the air the function returns early, so a stumble shows only on the ground.
    options.eyes = FipEyes::wide;
    options.ears = FipEars::flat;
    options.tail = FipTail::up;
    if (!fip.on_ground) {
        options.pose = FipPose::pounce;
        if (fip.is_diving) {
            options.pose_progress = 0.85;
        } else {
            // The speed is negative while the Fip rises, so the pose runs through the leap by
            // itself: -300 gives 0.25, the peak gives 0.5, and 600 would give 1 but is held at
            // 0.92. Only a rising Fip is stretched, by up to 0.3.
            options.pose_progress = std::clamp(0.5 + fip.fall_speed / 1200, 0.12, 0.92);
            options.squash -= 0.3 * std::clamp(-fip.fall_speed / LEAP_SPEED, 0.0, 1.0);
        }
        return;
    }
    if (fip.is_slinking) {
        options.pose = FipPose::skulk;
    } else {  // the running Fip bounds up and down, once per stride
        options.pose = FipPose::walk;
        // The absolute value turns each half wave into a bound of up to 5 units, so the Fip never
        // sinks into the floor.
        options.height = 5 * std::abs(std::sin(5 * fip.walk_phase));
        options.tilt = 0.07 * std::cos(5 * fip.walk_phase + 0.6);
    }
    if (fip.stumble_seconds_left <= 0) return;
    // The rocking follows the time that is left, so the tilt comes back to 0 just as the stumble
    // ends.
    options.tilt = 0.08 * std::sin(30 * fip.stumble_seconds_left);
    options.eyes = FipEyes::closed;
    options.tail = FipTail::puff;
}

static void set_ready_to_run_pose(FipOptions& options) {
    options.pose = FipPose::crouch;
    options.ears = FipEars::forward;
    options.eyes = FipEyes::focus;
    options.tail = FipTail::flick;
    options.wiggle = 1;
}

// NightGame::draw() passes the result to the figure before draw_fip_figure() draws it. The squash
// has to be copied before the switch, because set_moving_pose() subtracts from it, and the sum is
// limited only at the end.
FipOptions fip_options(const NightRun& run) {
    const Fip& fip = run.fip;
    FipOptions options{.look = run.options.fip_look, .x = fip.at.x, .y = fip.at.y + fip.draw_offset_y,
                       .scale = 1.2, .pose = FipPose::sit, .dir = fip.dir};
    options.t = run.t;
    options.walk_phase = fip.walk_phase;
    options.squash = fip.squash;
    // fip_shadow() draws the shadow on the floor instead. One that belongs to the figure would add
    // a second.
    options.shadow = false;
    switch (run.state) {
        case State::ready: {
            // Until it faces right, the Fip keeps the sitting pose from above.
            const bool has_turned_round = fip.dir > 0;
            if (has_turned_round) set_ready_to_run_pose(options);
            break;
        }
        case State::running: set_moving_pose(options, fip); break;
        case State::human_woke: {
            set_moving_pose(options, fip);
            // The crouch comes after set_moving_pose() and replaces only the pose and the tail.
            // The eyes, the ears and any tilt stay as they were set there.
            const bool has_sneaked_away = run.seconds_in_state >= Retreat::CROUCHES_AT;
            if (has_sneaked_away) {
                options.pose = FipPose::crouch;
                options.tail = FipTail::puff;
            }
            break;
        }
        case State::going_to_bed:
            // A Fip that is still leaping into bed keeps its leaping pose. After landing it sits
            // happily and lies down once the state has lasted more than half a second.
            if (!fip.on_ground) {
                set_moving_pose(options, fip);
                break;
            }
            options.happy = true;
            if (run.seconds_in_state > 0.5) options.pose = FipPose::loaf;
            break;
    }
    options.squash = std::clamp(options.squash, -1.0, 1.0);
    return options;
}

// Draws three lines behind a Fip that runs at full speed.
static void speed_lines(Ctx& c, const NightRun& run) {
    const Fip& fip = run.fip;
    // The lines need nine tenths of the level's starting speed: with a start at 300, they appear
    // from 270. They also show during a leap, as nothing here asks for the ground.
    const bool is_fast = run.state == State::running && fip.speed >= 0.9 * run.level.start_speed && !fip.is_slinking;
    if (!is_fast) return;
    for (int i = 0; i < 3; i++) {
        const double progress = std::fmod(3 * run.t + 0.37 * i, 1);
        const double x = fip.at.x - 38 - 30 * progress, y = fip.at.y - 14 - 11 * i;
        const Colour colour = Colour("#F0E4FA").with_alpha(float(0.5 * (1 - progress)));
        line(c, colour, 2.2, {{x, y}, {x - 14 - 4 * i, y}});
    }
}

// Draws the shadow on the floor or basket below the Fip. It gets smaller and paler as the Fip rises.
static void fip_shadow(Ctx& c, const NightRun& run) {
    const Fip& fip = run.fip;
    // `basket` is null unless the Fip has one below it, and then the floor of the hall counts. At
    // a rise of 75 units the shadow has three quarters of its size and 70% of its strength.
    // Further changes stop at 150 units.
    const double floor = fip.basket ? fip.basket->top : run.hall.floor_at(fip.at.x);
    const double rise = std::clamp((floor - fip.at.y - fip.draw_offset_y) / 150, 0.0, 1.0);
    soft_shadow(c, fip.at.x + 2, floor + 2, 30 * (1 - 0.5 * rise), 4.5 * (1 - 0.5 * rise), 0.34 * (1 - 0.6 * rise));
}

// Draws the light, the shadow and the speed lines first, so that they lie behind the Fip. The
// figure has to be updated with fip_options() for the same frame beforehand.
void draw_fip_figure(Ctx& c, const NightRun& run, FipFigure& figure) {
    const Fip& fip = run.fip;
    light_spot(c, {fip.at.x, fip.at.y - 30}, 66, 56, "#E9DCFF", 0.3);  // makes dark Fips visible at night
    const bool is_in_bed = run.state == State::going_to_bed && fip.on_ground;
    if (!is_in_bed) fip_shadow(c, run);
    speed_lines(c, run);
    figure.draw(c);

    if (!is_in_bed) return;
    // When the level ends, `seconds_in_state` stops and `since_end` begins to count.
    const double asleep_seconds = run.seconds_in_state + run.since_end - 0.8;
    // The first z appears 0.8 seconds after the state begins, and a new one every 1.25 seconds.
    // Each starts at full strength and fades as it rises.
    if (asleep_seconds <= 0) return;
    const double progress = fraction(0.8 * asleep_seconds);
    draw_z(c, fip.at + Vec2{46 + 8 * progress, -50 - 26 * progress}, 18, 1 - progress);
}

// ---- the human; (0, 0) is at the pillow ----

void draw_z(Ctx& c, Vec2 at, double font_size, double alpha) {
    const auto kept = c.scoped_save();
    // Multiplying keeps a fade that the caller has already set. The scope restores the alignment,
    // font and colour, so callers can mix this with their own text.
    c.globalAlpha *= alpha;
    c.fillStyle = "#F0E4FA";
    c.textAlign = Align::center;
    c.font = Font(font_size, 700);
    c.fillText("z", at.x, at.y);
}

void draw_human_head(Ctx& c, const NightRun& run, Vec2 at, double half_width) {
    const double noise = run.noise / 100, sitting_up = run.human.sitting_up();
    // Either restlessness or noise moves the sleeper, whichever is stronger. Noise counts above
    // 0.5: 0.75 gives 0.3, and 1 gives 0.6, as much as a restlessness of 1. Once the human is
    // awake, the tossing stops.
    const double tossing = run.state == State::human_woke
                               ? 0
                               : std::max(0.6 * run.human.restlessness, 1.2 * (noise - 0.5));
    const bool is_awake = sitting_up > 0.3;
    // From a noise of 0.8 the eyes open although the human is still lying down. The wide-eyed face
    // waits until they have sat up by more than 0.3.
    const bool has_eyes_closed = !is_awake && noise < 0.8;
    const auto kept = c.scoped_save();
    // The nodding grows with the size of the head, so it looks the same in the bed and on the
    // small card. The tilt shrinks to nothing as the human sits up.
    c.translate(at.x, at.y + 0.1 * half_width * tossing * std::sin(9 * run.t));
    c.rotate((1 - sitting_up) * (0.18 * tossing * std::sin(3 * run.t) - 0.12));
    draw_human_face(c, run.options.human_look, {0, 0}, half_width, has_eyes_closed,
                    is_awake ? HumanMood::wide_eyed : HumanMood::busy);
}

// The result is rounded, so that only a few different duvets have to be cached.
double duvet_lift(const NightRun& run) { return snapped(1.5 * std::sin(1.6 * run.t), 0.25); }

// Draws the duvet with its upper end turned down. `lift` is duvet_lift(), and `pushed_back` says how far the human has
// pushed the duvet towards their feet, 0 to 1.
static void duvet(Ctx& c, Colour cloth, double lift, double pushed_back) {
    // Only the left end moves when the duvet is pushed back, from 10 to 22. The foot end stays in
    // place, so the cloth gets shorter.
    const double top = 4, hem = 29, left = 10 + 12 * pushed_back;
    cel(c, [=](Ctx& c) {
        c.moveTo(left - 8, hem);
        c.quadraticCurveTo(left - 10, top + 2, left + 8, top);
        c.bezierCurveTo(56, top - 14 - lift, 92, top - 10 - lift, 128, top - 2);
        c.quadraticCurveTo(158, top - 2, 157, hem);
        c.quadraticCurveTo(70, hem + 5, left - 8, hem);
        c.closePath();
    }, cloth, top - 12, hem, 1.7, [=](Ctx& c) {
        c.fillStyle = "rgba(255,246,236,.4)";
        // The stars sit in two rows, 11 units apart, by turns. They move with the lift so that the
        // pattern stays on the cloth.
        for (int i = 0; i < 8; i++) star(c, 38 + 16 * i, top + 3 + i % 2 * 11 - lift, 3.4);
    });
    // The first two curves have to match the left edge of the duvet above, or a gap would show
    // between the two shapes.
    cel(c, [=](Ctx& c) {  // the end that is turned down
        c.moveTo(left - 8, hem);
        c.quadraticCurveTo(left - 10, top + 2, left + 8, top);
        c.lineTo(left + 19, top - 3 - 0.3 * lift);
        c.quadraticCurveTo(left + 4, top + 8, left + 5, hem + 1);
        c.closePath();
    }, PALETTE.cream, top, hem, 1.4);
}

// Draws what shows how deeply the human sleeps: a "?!", a "?", or letters z that rise.
static void signs_of_sleep(Ctx& c, const NightRun& run) {
    if (run.state == State::human_woke) {
        // The bubble grows to full size in the first 0.2 seconds: after 0.1 seconds it is at half
        // size.
        const double size = std::min(1.0, 5 * run.human.awake_seconds);
        if (size > 0) draw_speech_bubble(c, {36, -56}, "?!", {.colour = PALETTE.rose_deep, .size = size, .side = 1});
        return;
    }
    if (run.noise > NEARLY_WAKES)
        return draw_speech_bubble(c, {24, -26}, "?", {.colour = PALETTE.rose_deep, .size = 0.9, .side = 1});
    for (int i = 0; i < 3; i++) {
        const double progress = std::fmod(0.45 * run.t + i / 3.0, 1);
        draw_z(c, {26 + 28 * progress, -24 - 42 * progress}, 17, 0.9 * std::sin(PI * progress));
    }
}

// Draws from back to front: lamp, pillow, chest, head, duvet and signs. The duvet has to come
// after the chest and the head to cover their lower parts.
void draw_human(Ctx& c, const NightRun& run) {
    const double sitting_up = run.human.sitting_up();
    const auto top_colour = run.options.human_look.top_colour;
    const Colour cloth = by_night(TOPS[top_colour], 0.12);
    const auto kept = c.scoped_save();
    c.translate(run.house.human_x, UPSTAIRS_Y - 54);
    if (sitting_up > 0) {  // the human switches the lamp on
        light_spot(c, {-70, -30}, 170 * sitting_up, 130 * sitting_up, LAMPLIGHT, 0.6);
        draw_bedside_lampshade(c, {-71, -28}, PALETTE.butter);
    }
    draw_cached(c, hash_of("night pillow"), [&] {
        cel(c, [](Ctx& c) { pillow_path(c, {-16, -14, 48, 26}); }, PALETTE.cream, -14, 12, 1.5);
    });
    if (sitting_up > 0) {
        // The lower edge stays at y = 18, and the chest grows upwards from there. Half sitting up,
        // it begins at -6 and is 24 high.
        const Rect chest = {2 + 8 * sitting_up, 10 - 32 * sitting_up, 36, 8 + 32 * sitting_up};
        cel_box(c, chest, 12 * sitting_up, cloth, 1.6);
    }
    {
        const auto head = c.scoped_save();
        c.scissor({-40, -90, 110, 104});  // cuts long hair off at the pillow
        draw_human_head(c, run, {8 + 12 * sitting_up, -8 - 26 * sitting_up}, 15);
    }
    // Both values are rounded because they are part of the cache key. Eleven steps of pushing back
    // and at most 13 lifts keep the number of pictures per colour limited.
    const double lift = duvet_lift(run), pushed_back = snapped(sitting_up, 0.1);
    draw_cached(c, hash_of("night duvet", top_colour.index(), lift, pushed_back), [&] {
        duvet(c, cloth, lift, pushed_back);
    });
    signs_of_sleep(c, run);
}

// ---- noise ----

void draw_quiet_zone(Ctx& c, const NightRun& run) {
    // This check also protects the use of the bed's place below, which may be empty. The six
    // letters are 60 units apart, from 150 left to 150 right of it, and each drifts down from the
    // ceiling in 4 seconds.
    if (!run.hall.below_human_bed || run.state == State::human_woke) return;
    for (int i = 0; i < 6; i++) {
        const double progress = std::fmod(0.25 * run.t + i / 6.0, 1);
        const double x = run.hall.below_human_bed->x - 150 + 60 * i + 8 * std::sin(run.t + i);
        draw_z(c, {x, CEILING_Y + 22 + 110 * progress}, 15, 0.7 * std::sin(PI * progress));
    }
}

// Draws two arcs on either side of each noise, which spread and fade.
void draw_noise_rings(Ctx& c, const NightRun& run) {
    constexpr double HALF_ARC = 0.6;  // in radians
    const auto kept = c.scoped_save();
    for (const NightRun::NoiseRing& ring : run.noise_rings) {
        const double radius = 14 + (ring.is_loud ? 80 : 50) * ring.t;
        // The opacity reaches 0 exactly at RING_SECONDS, so a ring has to be gone from the list by
        // then for this to stay at or above 0.
        c.strokeStyle = PALETTE.rose.with_alpha(float(0.9 * (1 - ring.t / NightRun::RING_SECONDS)));
        c.lineWidth = ring.is_loud ? 4 : 2.6;
        for (const double direction : {0.0, PI})
            for (const double distance : {0.0, 12.0}) {
                // Each arc needs its own path. Without this, a straight line would join it to the
                // end of the one before.
                c.beginPath();
                c.arc(ring.at.x, ring.at.y, radius + distance, direction - HALF_ARC, direction + HALF_ARC);
                c.stroke();
            }
    }
}

}  // namespace tuft::deradodo_vadavod
