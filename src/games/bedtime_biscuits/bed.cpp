// The human in bed, the dents in the duvet, and the dark room at the end.
#include <algorithm>

#include "art/bedroom.h"
#include "figures/human_in_bed.h"
#include "games/bedtime_biscuits/picture.h"

namespace tuft::bedtime_biscuits {

// The pose is worked out anew from `run` on each call, and nothing is kept between frames. The
// sway, the snore and the breath are sine waves of `run.t`.
void draw_human(Ctx& c, const LullabyRun& run) {
    const Human& human = run.human;
    const double t = run.t, roll = human.roll;
    const bool is_asleep = human.is_asleep();
    const double sway = is_asleep ? 0.04 * std::sin(0.7 * t) : 0.025 * std::sin(1.1 * t);
    const HumanInBed look = {
        .look = run.options.human_look,
        .snore_mouth = is_asleep ? 0.4 + 0.3 * std::sin(1.6 * t) : 0,
        .lids_closed = human.lids_closed(),
        .blink = human.blink.shut() || human.heave_height() > 0.3,
        .yawn = std::sin(PI * human.yawn_seconds_left / Human::YAWN_SECONDS),
        .blush = run.cosy / 100,
        .tilt = sway + 1.8 * roll,
    };
    // A roll of -1 gives {-40, -3} and no roll gives {0, -9}, so the head sinks by 6 to whichever
    // side it goes.
    const Vec2 head_offset = {40 * roll, 6 * std::abs(roll) - 9};
    draw_human_in_bed(c, look, BED_HEAD + head_offset);

    const double breathing_speed = run.is_bedtime() ? 1.6 : 2.2;  // in radians a second
    duvet(c, {.breath = 0.5 + 0.5 * std::sin(breathing_speed * t),
              .roll = roll,
              .heave = human.heave_height(),
              .lamp_is_on = run.darkness() < 0.5});
}

static Colour shade_colour(double alpha) { return Colour("#465C96").with_alpha(float(alpha)); }

// Draws a crease in the duvet on each side of a paw. The creases run outward, and get longer the more the paw presses.
// `pressure` is from 0 to 1.
static void duvet_creases(Ctx& c, Vec2 paw, double pressure) {
    for (const int side : {-1, 1}) {
        // `side` mirrors the x offset around the paw. At full pressure the outer end lies 21 + 10
        // = 31 from the paw.
        const auto point = [&](double x, double outward_when_pressed, double y) {
            return paw + Vec2{side * (x + outward_when_pressed * pressure), y};
        };
        line(c, shade_colour(0.3 * pressure), 1.6, {point(13, 5, 0), point(17, 8, -2), point(21, 10, 1)});
    }
}

void draw_dents(Ctx& c, const LullabyRun& run) {
    // The dents stay while the Fip crouches and go once it has left the duvet.
    if (run.is_bedtime() && run.since_end > LEAPS_AT) return;
    const auto kept = c.scoped_save();
    // kneading_fip() raises the Fip by the same lift, which keeps the paws in their dents.
    c.translate(0, -run.fip_lift());
    fill_oval(c, shade_colour(0.16), KNEADING_PLACE + Vec2{0, 2}, 50, 13);
    // Fades from 1 to 0 within 0.25 seconds of a tap: after 0.1 seconds it is 0.6. Without the max
    // it would turn negative.
    const double last_paw_pressure = std::max(0.0, 1 - run.fip.since_tap / 0.25);
    for (const int paw : {0, 1}) {
        const double pressure = paw == run.fip.last_paw ? last_paw_pressure : 0;
        const Vec2 at = KNEADING_PLACE + Vec2{paw ? 13.0 : -13.0, 3};
        fill_oval(c, shade_colour(0.1 + 0.16 * pressure), at, 11 + 5 * pressure, 4 + 2 * pressure);
        if (pressure >= 0.2) duvet_creases(c, at, pressure);
    }
}

// Must come after the human and the dents but before the Fip, as in LullabyGame::draw(), so that
// the tint dims the bed and not the Fip.
void draw_darkness(Ctx& c, const LullabyRun& run) {
    constexpr Vec2 WINDOW = {68, 140};
    const double darkness = run.darkness();
    if (darkness <= 0) return;
    fill_view(c, run.fit.view, Colour("#221C48").with_alpha(float(0.34 * darkness)));
    additive_glow(c, WINDOW, 150, 130, "#C8D6FF", 0.16 * darkness);
}

}  // namespace tuft::bedtime_biscuits
