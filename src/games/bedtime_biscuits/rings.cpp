// The rings that show when to knead.
#include <algorithm>

#include "games/bedtime_biscuits/picture.h"
#include "games/common/cards.h"

namespace tuft::bedtime_biscuits {

static constexpr Vec2 CENTRE = KNEADING_PLACE + Vec2{0, 2};
static constexpr Vec2 TARGET_RADII = {50, 18};    // radii of the dashed ring around the paws
static constexpr double EXTRA_START_RADIUS = 84;  // how much larger the radius of a cue's ring is at first
static constexpr double FLATTENING = 0.36;        // ratio of a ring's height to its width, as seen from the side

// Strokes half of an oval around the paws.
static void stroke_half(Ctx& c, Half half, Vec2 radii) {
    constexpr double OVERLAP = 0.02;  // radians by which the two halves overlap, to hide the seam
    const double from = half == Half::near ? 0 : PI;
    c.beginPath();
    c.ellipse(CENTRE.x, CENTRE.y, radii.x, radii.y, 0, from - OVERLAP, from + PI + OVERLAP);
    c.stroke();
}

// Returns how brightly the target ring shines. It lights up on each beat and fades from 1 to 0.
static double beat_glow(const LullabyRun& run) {
    const Beat* const beat = run.current_beat();
    if (run.phase != Run::Phase::play || !beat) return 0;
    const double glow = std::clamp(1 - (run.play_t - beat->at) / 0.3, 0.0, 1.0);
    return snapped(glow, 0.1);  // rounded, because the ring is cached for each value
}

static void target_ring(Ctx& c, const LullabyRun& run, Half half) {
    const double glow = beat_glow(run);
    draw_cached(c, hash_of("cushion ring", half, glow), [&] {
        c.setLineDash({5, 6});
        c.strokeStyle = Colour(PALETTE.cream).with_alpha(float(0.5 + 0.35 * glow));
        c.lineWidth = 2.4 + 1.2 * glow;
        stroke_half(c, half, TARGET_RADII);
        c.setLineDash({});
    });
}

// Draws a ring that spreads from the paws after a knead that was in time.
static void hit_ring(Ctx& c, const Cue& cue, Half half) {
    constexpr double SECONDS = 0.4;
    if (!cue.was_met() || cue.since_outcome >= SECONDS) return;
    const double progress = cue.since_outcome / SECONDS;
    const Colour colour = cue.outcome == Cue::perfect ? PALETTE.butter : PALETTE.mint;
    c.strokeStyle = colour.with_alpha(float(1 - progress));
    c.lineWidth = 6 - 5 * progress;
    stroke_half(c, half, TARGET_RADII + Vec2{26, 10} * progress);
}

// Returns the opacity of a cue's ring. It fades in as it appears, and out if nobody kneads. `distance` is 1 when the
// ring appears, 0 when it reaches the paws, and below 0 after that.
static double cue_opacity(double distance) {
    const double fade_in = std::clamp(2.5 * (1 - distance), 0.0, 1.0);
    const double fade_out = distance < 0 ? 1 + 2 * distance : 1;
    return fade_in * fade_out;
}

// Draws the ring of a cue that is still open. It shines while a knead would be perfect.
static void cue_ring(Ctx& c, const LullabyRun& run, const Cue& cue, Half half) {
    const double distance = (cue.at - run.play_t) / cue.ring_seconds;  // as for cue_opacity()
    if (distance < -0.5 || distance > 1) return;
    const double opacity = cue_opacity(distance);
    const double extra_radius = EXTRA_START_RADIUS * std::max(0.0, distance);
    const Vec2 radii = TARGET_RADII + Vec2{extra_radius, FLATTENING * extra_radius};
    const bool would_be_perfect = std::abs(cue.at - run.play_t) <= run.level.perfect_window;
    if (would_be_perfect) {
        c.strokeStyle = Colour(PALETTE.butter).with_alpha(float(0.5 * opacity));
        c.lineWidth = 11;
        stroke_half(c, half, radii);
    }

    // The dark outline keeps the pale ring visible on the pale duvet.
    c.strokeStyle = Colour(PALETTE.plum).with_alpha(float(0.7 * opacity));
    c.lineWidth = cue.is_off_beat ? 5.5 : 7.2;
    stroke_half(c, half, radii);
    Colour colour = cue.is_off_beat ? PALETTE.lilac : PALETTE.cream;
    if (would_be_perfect) colour = "#FFE9A8";
    c.strokeStyle = colour.with_alpha(float(opacity));
    c.lineWidth = cue.is_off_beat ? 3 : 4.2;
    stroke_half(c, half, radii);

    if (half == Half::far) return;
    c.fillStyle = Colour(PALETTE.rose_deep).with_alpha(float(opacity));
    heart(c, CENTRE.x, CENTRE.y + radii.y - 6, 8);
}

void draw_rings(Ctx& c, const LullabyRun& run, Half half) {
    const bool is_intro = run.phase == Run::Phase::intro;
    const double opacity = is_intro ? 1 : play_opacity(run);
    if (opacity <= 0) return;
    const auto kept = c.scoped_save();
    c.globalAlpha = opacity;
    c.lineCap = Cap::butt;  // round ends would show where the two halves meet
    c.translate(0, -run.fip_lift());
    target_ring(c, run, half);
    if (is_intro) return;
    for (const Cue& cue : run.song.cues) {
        if (cue.outcome == Cue::open) cue_ring(c, run, cue, half);
        else hit_ring(c, cue, half);
    }
}

}  // namespace tuft::bedtime_biscuits
