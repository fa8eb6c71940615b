// The Fip at the foot of the bed, and its paws.
#include "figures/fip.h"

#include <algorithm>

#include "art/props.h"
#include "games/toes/picture.h"

namespace tuft::toes {

// Returns how much the Fip is squashed during and after a hop. Below 0, it is stretched.
static double hop_squash(const Fip& fip) {
    // The crouch test must come first, because is_in_air is also true for a negative hop_progress.
    // From 1 on, the Fip has landed.
    const bool is_crouching = fip.hop_progress < 0, is_in_air = fip.hop_progress < 1;
    if (is_crouching) return 0.4;
    // The stretch is strongest at take-off and gone at 0.45 of the hop: a progress of 0 gives
    // -0.3, and 0.225 gives -0.15.
    if (is_in_air) return fip.hop_progress < 0.45 ? -0.3 * (1 - fip.hop_progress / 0.45) : 0;

    // The landing flattens the Fip. Then it springs up a little too far.
    const double t = fip.since_landing;
    if (t < 0.15) return 0.35 * (1 - ease_out_cubic(t / 0.15));
    // Half a sine wave, which starts and ends at 0 so that the phases join smoothly. The stretch
    // peaks at -0.16, 0.235 seconds after the landing.
    if (t < 0.32) return -0.16 * std::sin(PI * (t - 0.15) / 0.17);
    return 0;
}

// Splits the hop into the same phases as hop_squash(), so change both together. A hop hides a
// swat: the swat pose shows only on the ground.
static FipPose hop_pose(const Fip& fip) {
    const bool is_crouching = fip.hop_progress < 0, is_in_air = fip.hop_progress < 1;
    if (is_crouching) return FipPose::sit;
    if (is_in_air) return FipPose::air;
    return fip.swat_seconds_left > 0 ? FipPose::swat : FipPose::sit;
}

void draw_fip_by_bed(Ctx& c, const ToesRun& run) {
    const bool is_hugged = run.outcome == ToesRun::Outcome::woke && run.since_end > HUG_BEGINS_AT;
    if (is_hugged) return;  // see draw_hug()

    const Fip& fip = run.fip;
    const auto is_hit = [](const PawPrint& print) { return !print.is_miss; };
    // Prints stay in the list for PawPrint::SECONDS, so the swat timer is what ends the happy face
    // early.
    const bool has_just_patted =
        fip.swat_seconds_left > 0.15 && std::any_of(run.paw_prints.begin(), run.paw_prints.end(), is_hit);
    const Turn turn = turn_for_figure(fip.turn);
    draw_fip(c, {.look = run.options.fip_look,
                 .x = fip.at.x,
                 .y = fip.at.y,
                 .scale = 1.15,
                 .pose = hop_pose(fip),
                 .dir = turn.dir,
                 .turn = turn.turn,
                 .t = run.night_t,
                 .squash = hop_squash(fip),
                 .happy = run.outcome == ToesRun::Outcome::won || has_just_patted,
                 .blink = fip.blink.shut()});
}

// The cached picture is drawn for a size of 24 and scaled outside the cache. Its key holds only
// the coat colour, so nothing else that varies may affect the drawing inside.
void draw_paw(Ctx& c, Vec2 at, double size, const FipLook& look) {
    constexpr Colour PAD_PINK = "#F4A3AE";
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(size / 24);
    draw_cached(c, hash_of("patting paw", look.base_colour.index()), [&] {
        const Colour fur = COAT_COLOURS[look.base_colour].colour;
        constexpr Vec2 TOES[] = {{-13.2, -8.4}, {-4.8, -14.9}, {4.8, -14.9}, {13.2, -8.4}};
        for (const Vec2 toe : TOES) cel_oval(c, toe, 5.3, 6.2, fur, 1.6);
        // The large oval covers the lower rims of the toes, so it comes after them and before the
        // pink pads.
        cel_oval(c, {0, 6}, 14.9, 12, fur, 1.8);
        for (const Vec2 toe : TOES) fill_oval(c, PAD_PINK, toe, 2.6, 3.2);
        fill_oval(c, PAD_PINK, {0, 7}, 8, 6);
    });
}

// Draws lines that fly off from the place of a missed pat.
static void miss_rays(Ctx& c, double size) {
    for (int i = 0; i < 5; i++) {
        // Five rays, 72 degrees apart, start on a flattened ellipse: for a size of 20, they reach
        // from 22 to 30 units sideways, but only from 12 to 16 up and down.
        const double angle = TAU * i / 5 + 0.3;
        const Vec2 direction = {std::cos(angle), std::sin(angle)};
        const Vec2 from = {1.1 * size * direction.x, 0.6 * size * direction.y + 0.2 * size};
        const Vec2 to = {1.5 * size * direction.x, 0.8 * size * direction.y + 0.2 * size};
        line(c, "rgba(255,246,236,.85)", 3, {from, to});
    }
}

void draw_paw_prints(Ctx& c, const ToesRun& run) {
    for (const PawPrint& print : run.paw_prints) {
        const auto kept = c.scoped_save();
        const double progress = print.t / PawPrint::SECONDS;
        // The paw grows quickly, then shrinks a little.
        const double growth = progress < 0.3 ? 1.15 * ease_out_cubic(progress / 0.3) : 1.15 - 0.15 * progress;
        const double size = (print.is_miss ? 20 : 24) * growth;
        // The paw is opaque for the first 70% of its time, then fades: a progress of 0.85 gives an
        // alpha of 0.5. The rays of a miss are drawn under the same setting.
        c.globalAlpha = std::min(1.0, (1 - progress) / 0.3);
        c.translate(print.at.x, print.at.y - 8);
        // A new print has a growth of 0, so the minimum of 1 keeps draw_paw() from scaling by
        // zero.
        draw_paw(c, {0, 0}, std::max(1.0, size), run.options.fip_look);
        if (print.is_miss) miss_rays(c, size);
    }
}

}  // namespace tuft::toes
