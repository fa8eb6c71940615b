// When to answer: a ring closes in on the bird for each beat, and reaches it on time.
#include "games/chatter/picture.h"

namespace tuft::chatter {

static constexpr double FAR = 58;  // how much wider a ring begins

static void draw_beat(Ctx& c, const Talk::Beat& beat, const Bird& bird, const Level& level, double now) {
    const double u = (now - beat.time + level.answer_delay) / level.answer_delay;
    if (beat.answer != Talk::Beat::open || u < 0) return;
    const Vec2 at = bird.middle();
    const double r = bird.ring_radius() + FAR * (1 - std::min(u, 1.0));
    const auto kept = c.scoped_save();
    c.globalAlpha = std::min(1.0, 3 * u) * std::clamp(1 - (now - beat.time) / level.answer_window, 0.0, 1.0);
    if (!beat.tease) {
        ring(c, outline_colour(PALETTE.butter_deep), 6, at, r);
        ring(c, PALETTE.butter, 3.6, at, r);
        if (std::abs(now - beat.time) < level.answer_window) ring(c, "rgba(255,255,255,.9)", 1.6, at, r - 3);
        return;
    }
    c.setLineDash({7, 6});
    ring(c, PALETTE.rose_deep, 3.4, at, r);
    c.setLineDash({});
    const Vec2 x = at + Vec2{0.7, -0.7} * r;
    for (const double way : {-7.0, 7.0}) {
        line(c, PALETTE.cream, 6, {x - Vec2{7, way}, x + Vec2{7, way}});
        line(c, PALETTE.rose_deep, 3, {x - Vec2{7, way}, x + Vec2{7, way}});
    }
}

void draw_answer_rings(Ctx& c, const ChatterRun& run) {
    const Bird* bird = run.singer();
    if (!bird) return;
    if (bird->state == Bird::listens) {
        const auto kept = c.scoped_save();
        c.setLineDash({4, 5});
        ring(c, PALETTE.cream.with_alpha(0.85f), 2, bird->middle(), bird->ring_radius());
    }
    for (const Talk::Beat& beat : run.talk->beats) draw_beat(c, beat, *bird, run.level, run.play_t);
}

void draw_spreading_rings(Ctx& c, const ChatterRun& run) {
    const auto kept = c.scoped_save();
    for (const Ring& one : run.rings) {
        const double gone = one.t / one.seconds(), left = 1 - gone;
        c.globalAlpha = left;
        switch (one.kind) {
            case Ring::note: ring(c, one.colour, 2.4, one.at, one.radius + 30 * gone); break;
            case Ring::answer: ring(c, one.colour, 5 * left, one.at, one.radius + 14 * gone); break;
            case Ring::thump:
                for (const double r : {10.0, 20.0}) ring(c, one.colour, 2.6, one.at, r + 60 * one.t);
        }
    }
}

}  // namespace tuft::chatter
