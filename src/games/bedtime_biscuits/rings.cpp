#include <algorithm>

#include "games/bedtime_biscuits/picture.h"
#include "games/common/cards.h"

namespace tuft::bedtime_biscuits {

static constexpr Vec2 MIDDLE = KNEADS + Vec2{0, 2}, CUSHION = {50, 18};  // half as wide and high as the ring around the paws
static constexpr double GROWN = 84, FLAT = 0.36;                         // how much wider a cue's ring begins; seen from the side

static void half_ring(Ctx& c, Half half, Vec2 r) {
    constexpr double OVERLAP = 0.02;
    const double from = half == Half::near ? 0 : PI;
    c.beginPath();
    c.ellipse(MIDDLE.x, MIDDLE.y, r.x, r.y, 0, from - OVERLAP, from + PI + OVERLAP);
    c.stroke();
}

// It brightens on each beat.
static void paint_cushion(Ctx& c, const LullabyRun& run, Half half) {
    const Beat* const beat = run.beat();
    const double pulse = run.phase == Run::Phase::play && beat ? snapped(std::clamp(1 - (run.play_t - beat->at) / 0.3, 0.0, 1.0), 0.1) : 0;
    draw_cached(c, hash_of("cushion ring", half, pulse), [&] {
        c.setLineDash({5, 6});
        c.strokeStyle = Colour(PALETTE.cream).with_alpha(float(0.5 + 0.35 * pulse));
        c.lineWidth = 2.4 + 1.2 * pulse;
        half_ring(c, half, CUSHION);
        c.setLineDash({});
    });
}

static void paint_burst(Ctx& c, const Cue& cue, Half half) {
    constexpr double SECONDS = 0.4;
    if (!cue.kneaded() || cue.since >= SECONDS) return;
    const double k = cue.since / SECONDS;
    c.strokeStyle = Colour(cue.judged == Cue::perfect ? PALETTE.butter : PALETTE.mint).with_alpha(float(1 - k));
    c.lineWidth = 6 - 5 * k;
    half_ring(c, half, CUSHION + Vec2{26, 10} * k);
}

static void paint_cue(Ctx& c, const LullabyRun& run, const Cue& cue, Half half) {
    const double k = (cue.at - run.play_t) / cue.lead;  // 1 when it sets out, 0 on time
    if (k < -0.5 || k > 1) return;
    const double out = GROWN * std::max(0.0, k), alpha = std::clamp(2.5 * (1 - k), 0.0, 1.0) * (k < 0 ? 1 + 2 * k : 1);
    const Vec2 r = CUSHION + Vec2{out, FLAT * out};
    const bool now = std::abs(cue.at - run.play_t) <= run.level.perfect_window;
    if (now) {
        c.strokeStyle = Colour(PALETTE.butter).with_alpha(float(0.5 * alpha));
        c.lineWidth = 11;
        half_ring(c, half, r);
    }
    const Colour colour = (now ? Colour("#FFE9A8") : cue.half ? PALETTE.lilac : PALETTE.cream).with_alpha(float(alpha));
    c.strokeStyle = Colour(PALETTE.plum).with_alpha(float(0.7 * alpha));  // a pale ring on a pale duvet
    c.lineWidth = cue.half ? 5.5 : 7.2;
    half_ring(c, half, r);
    c.strokeStyle = colour;
    c.lineWidth = cue.half ? 3 : 4.2;
    half_ring(c, half, r);
    if (half == Half::far) return;
    c.fillStyle = Colour(PALETTE.rose_deep).with_alpha(float(alpha));
    heart(c, MIDDLE.x, MIDDLE.y + r.y - 6, 8);
}

void paint_rings(Ctx& c, const LullabyRun& run, Half half) {
    const double there = run.phase == Run::Phase::intro ? 1 : play_opacity(run);
    if (there <= 0) return;
    const auto kept = c.scoped_save();
    c.globalAlpha = there;
    c.lineCap = Cap::butt;  // both halves meet without a seam
    c.translate(0, -run.lifted());
    paint_cushion(c, run, half);
    if (run.phase == Run::Phase::intro) return;
    for (const Cue& cue : run.song.cues) {
        if (cue.judged == Cue::open) paint_cue(c, run, cue, half);
        else paint_burst(c, cue, half);
    }
}

}  // namespace tuft::bedtime_biscuits
