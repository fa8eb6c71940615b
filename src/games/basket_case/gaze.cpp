// The human's gaze, drawn as light that falls from their eyes to the floor. It shows the player where the human looks,
// and turns from yellow to red as their suspicion rises.
#include "games/basket_case/picture.h"

namespace tuft::basket_case {

static constexpr double GROUND_Y = 716;  // y of the light on the floor

// The light between the human's eyes and the floor.
struct Beam {
    Vec2 eyes;
    double x;           // middle of the light on the floor
    double half_width;  // half the width of the light on the floor
    double brightness;  // 0 to 1
    double suspicion;   // as BasketRun::suspicion
};

// Returns the light of the human's gaze, or nullopt if the human isn't looking for the Fip.
static std::optional<Beam> gaze_beam(const BasketRun& run) {
    const auto x = run.watched_x();
    if (!x || !run.is_undecided() || run.human.is(Task::found_fip)) return {};
    const Human& human = run.human;
    const double fade_in = human.is(Task::look) ? std::clamp(3 * human.t, 0.0, 1.0) : 1;
    const double half_width =
        human.is_searching() ? run.hideouts[*human.chore.hideout].half_width : run.level.gaze_half_width;
    return Beam{
        .eyes = drawn_feet(human) - Vec2{0, 106 * human.scale()},
        .x = *x,
        .half_width = half_width,
        .brightness = fade_in * (run.suspicion > 0.05 ? 1 : 0.85),
        .suspicion = run.suspicion,
    };
}

static Colour beam_colour(double suspicion) { return mix("#FFD25E", "#F0797C", std::min(1.0, 1.3 * suspicion)); }

// Fills the beam from the height `top` down to the floor with a vertical gradient.
static void fill_beam(Ctx& c, const Beam& beam, double top, std::initializer_list<ColourStop> stops) {
    const double way_down = std::clamp((top - beam.eyes.y) / (GROUND_Y - beam.eyes.y), 0.0, 1.0);
    const double top_x = lerp(beam.eyes.x, beam.x, way_down);
    const double top_half_width = lerp(7, beam.half_width, way_down);
    c.fillStyle = vertical_gradient(top, GROUND_Y, stops);
    c.beginPath();
    c.moveTo(top_x - top_half_width, top);
    c.lineTo(beam.x - beam.half_width, GROUND_Y);
    c.ellipse(beam.x, GROUND_Y, beam.half_width, 18, 0, PI, 0, true);
    c.lineTo(top_x + top_half_width, top);
    c.closePath();
    c.fill();
}

void draw_gaze(Ctx& c, const BasketRun& run) {
    const auto beam = gaze_beam(run);
    if (!beam) return;
    const double brightness = beam->brightness, suspicion = beam->suspicion;
    const Colour light = beam_colour(suspicion);
    const auto kept = c.scoped_save();
    fill_beam(c, *beam, beam->eyes.y, {
        {0, light.with_alpha(0)},
        {0.3f, light.with_alpha(float(0.25 * brightness))},
        {1, light.with_alpha(float((0.6 + 0.2 * suspicion) * brightness))},
    });

    // the front edge of the light on the floor
    const Colour edge = mix(PALETTE.butter_deep, "#D9646A", std::min(1.0, 1.6 * suspicion));
    c.strokeStyle = edge.with_alpha(float(0.9 * brightness));
    c.lineWidth = 2.6;
    c.beginPath();
    c.ellipse(beam->x, GROUND_Y, beam->half_width, 18, 0, 0, PI);
    c.stroke();

    // the sides of the beam
    for (const double side : {-1.0, 1.0}) {
        const Vec2 eye = beam->eyes + Vec2{7 * side, 0};
        const Vec2 end = {beam->x + beam->half_width * side, GROUND_Y};
        line(c, edge.with_alpha(float(0.4 * brightness)), 1.8, {eye, end});
    }
}

void draw_gaze_on_hideouts(Ctx& c, const BasketRun& run) {
    const auto beam = gaze_beam(run);
    if (!beam) return;
    const Colour light = beam_colour(beam->suspicion);
    const Colour full_light = light.with_alpha(float((0.26 + 0.12 * beam->suspicion) * beam->brightness));
    const auto kept = c.scoped_save();
    fill_beam(c, *beam, 560, {{0, light.with_alpha(0)}, {0.5f, full_light}, {1, full_light}});
}

}  // namespace tuft::basket_case
