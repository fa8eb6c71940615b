// The rings around birds.
#include "games/chatter/picture.h"

namespace tuft::chatter {

// Draws the ring for a beat that the player should answer. It is brighter while a tap would count.
static void answer_ring(Ctx& c, Vec2 at, double radius, bool is_time_to_tap) {
    ring(c, outline_colour(PALETTE.butter_deep), 6, at, radius);
    ring(c, PALETTE.butter, 3.6, at, radius);
    if (is_time_to_tap) ring(c, "rgba(255,255,255,.9)", 1.6, at, radius - 3);
}

// Draws a dashed ring with a cross, which means "don't tap".
static void tease_ring(Ctx& c, Vec2 at, double radius) {
    c.setLineDash({7, 6});
    ring(c, PALETTE.rose_deep, 3.4, at, radius);
    c.setLineDash({});
    const Vec2 cross = at + Vec2{0.7, -0.7} * radius;
    for (const double slope : {-7.0, 7.0}) {
        const Vec2 half_stroke = {7, slope};
        line(c, PALETTE.cream, 6, {cross - half_stroke, cross + half_stroke});
        line(c, PALETTE.rose_deep, 3, {cross - half_stroke, cross + half_stroke});
    }
}

// Draws the ring of one beat. The ring closes in on the bird. Exactly on the beat, it reaches the dashed ring around
// the bird.
static void beat_ring(Ctx& c, const Talk::Beat& beat, const Bird& bird, const Level& level, double now) {
    constexpr double START_DISTANCE = 58;  // distance from which the ring closes in
    const double progress = (now - beat.time + level.answer_delay) / level.answer_delay;
    if (beat.answer != Talk::Beat::open || progress < 0) return;
    const double radius = bird.ring_radius() + START_DISTANCE * (1 - std::min(progress, 1.0));
    const double fade_in = std::min(1.0, 3 * progress);
    const double fade_out = std::clamp(1 - (now - beat.time) / level.answer_window, 0.0, 1.0);
    const auto kept = c.scoped_save();
    c.globalAlpha = fade_in * fade_out;
    if (beat.is_tease) tease_ring(c, bird.middle(), radius);
    else answer_ring(c, bird.middle(), radius, std::abs(now - beat.time) < level.answer_window);
}

void draw_answer_rings(Ctx& c, const ChatterRun& run) {
    const Bird* bird = run.singer();
    if (!bird) return;
    if (bird->state == Bird::listens) {
        // the dashed ring around the bird, on which the closing rings end
        const auto kept = c.scoped_save();
        c.setLineDash({4, 5});
        ring(c, PALETTE.cream.with_alpha(0.85f), 2, bird->middle(), bird->ring_radius());
    }
    for (const Talk::Beat& beat : run.talk->beats) beat_ring(c, beat, *bird, run.level, run.play_t);
}

void draw_spreading_rings(Ctx& c, const ChatterRun& run) {
    const auto kept = c.scoped_save();
    for (const Ring& r : run.rings) {
        const double progress = r.t / r.seconds(), left = 1 - progress;
        c.globalAlpha = left;
        switch (r.kind) {
            case Ring::note: ring(c, r.colour, 2.4, r.at, r.radius + 30 * progress); break;
            case Ring::answer: ring(c, r.colour, 5 * left, r.at, r.radius + 14 * progress); break;
            case Ring::thump:
                for (const double radius : {10.0, 20.0}) ring(c, r.colour, 2.6, r.at, radius + 60 * r.t);
        }
    }
}

}  // namespace tuft::chatter
