#include "figures/human_in_bed.h"

#include "art/shading.h"
#include "figures/internal/human_head.h"

namespace tuft {

// Draws the shoulders, which are visible while the human sits up. Otherwise the duvet covers them.
static void paint_shoulders(Ctx& c, const HumanLook& look) {
    shaded_part(c, [](Ctx& c) {
        c.moveTo(-31, 60);
        c.lineTo(-31, 42);
        c.bezierCurveTo(-30, 29, -16, 29, -8, 25);
        c.lineTo(8, 25);
        c.bezierCurveTo(16, 29, 30, 29, 31, 42);
        c.lineTo(31, 60);
        c.closePath();
    }, TOPS[look.top_colour], 25, 60);
    shaded_part(c, [](Ctx& c) { c.ellipse(0, 23, 9, 8, 0, 0, TAU); }, SKINS[look.skin], 15, 31);
}

// Draws the open mouth of a snoring human over the closed one.
static void paint_snoring_mouth(Ctx& c, const HumanInBed& options) {
    const double half_height = 1 + 3 * options.snore_mouth;
    fill_oval(c, "#7A3A4A", {0, 13.6 + human::mouth_offset(options.look)}, 3, half_height);
    c.strokeStyle = outline_colour(SKINS[options.look.skin]);
    c.lineWidth = 1.2;
    c.stroke();
}

static void paint_frown(Ctx& c, const HumanInBed& options) {
    const Colour colour = mix(human::hair_colour(options.look), INK, 0.25);
    const bool is_almost_awake = options.restlessness > 0.75;
    const double outer_y = is_almost_awake ? -6.2 : -5;
    for (const double side : {-1.0, 1.0})
        line(c, colour, 1.8, {{3.8 * side, -4}, {8 * side, -5.8}, {12 * side, outer_y}});
}

void draw_human_in_bed(Ctx& c, const HumanInBed& options, Vec2 head_centre) {
    const bool is_asleep = options.lids_closed >= 1, is_waking = is_asleep && options.restlessness > 0.5;
    // Round the values that change all the time, so that only a few different heads have to be painted and cached.
    HumanHead head{.look = options.look,
                   .asleep = is_asleep,
                   .is_waking = is_waking,
                   .yawn = snapped(options.yawn, 0.1),
                   .blush = snapped(options.blush, 0.1)};
    head.blink = options.blink || head.yawn > 0;
    if (!is_asleep && !head.blink) head.lids_closed = snapped(options.lids_closed, 0.05);
    head.look.glasses = 0;  // the human takes the glasses off to sleep

    const auto kept = c.scoped_save();
    c.translate(head_centre.x, head_centre.y);
    c.scale(1.42);
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    c.lineWidth = 1.3;
    const HumanLook& look = options.look;
    const uint64_t shoulders_key = hash_of("sleeper's shoulders", look.top_colour.index(), look.skin.index());
    c.draw_cached(shoulders_key, [&] { paint_shoulders(c, look); });
    c.rotate(options.tilt);
    c.draw_cached_any_angle(hash_of("sleeper", head.key()), [&] {
        draw_human_back_hair(c, head.look);
        draw_human_head(c, head);
    });
    if (is_asleep && options.snore_mouth > 0) paint_snoring_mouth(c, options);
    if (is_waking) paint_frown(c, options);
}

}  // namespace tuft
