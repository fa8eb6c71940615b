#include "figures/human_in_bed.h"

#include "art/shading.h"
#include "figures/internal/human_head.h"

namespace tuft {

// Seen only while it sits up.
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

void draw_human_in_bed(Ctx& c, const HumanInBed& sleeper, Vec2 middle) {
    const bool asleep = sleeper.lids_closed >= 1, tense = asleep && sleeper.restlessness > 0.5;
    const double yawn = snapped(sleeper.yawn, 0.1);
    HumanHead head{.look = sleeper.look, .blink = sleeper.blink || yawn > 0, .asleep = asleep, .is_waking = tense,
                   .yawn = yawn, .blush = snapped(sleeper.blush, 0.1)};
    if (!asleep && !head.blink) head.lids_closed = snapped(sleeper.lids_closed, 0.05);
    head.look.glasses = 0;  // nobody goes to bed in them
    const Colour hair = human::hair_colour(sleeper.look);
    const auto kept = c.scoped_save();
    c.translate(middle.x, middle.y);
    c.scale(1.42);
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    c.lineWidth = 1.3;
    c.draw_cached(hash_of("sleeper's shoulders", sleeper.look.top_colour.index(), sleeper.look.skin.index()), [&] { paint_shoulders(c, sleeper.look); });
    c.rotate(sleeper.tilt);
    c.draw_cached_any_angle(hash_of("sleeper", head.key()), [&] {
        draw_human_back_hair(c, head.look);
        draw_human_head(c, head);
    });
    if (!asleep) return;
    if (sleeper.snore_mouth > 0) {
        const double open = 1 + 3 * sleeper.snore_mouth;
        fill_oval(c, "#7A3A4A", {0, 13.6 + human::mouth_offset(sleeper.look)}, 3, open);
        c.strokeStyle = outline_colour(SKINS[sleeper.look.skin]);
        c.lineWidth = 1.2;
        c.stroke();
    }
    if (!tense) return;
    for (const double side : {-1.0, 1.0}) line(c, mix(hair, INK, 0.25), 1.8, {{3.8 * side, -4}, {8 * side, -5.8}, {12 * side, sleeper.restlessness > 0.75 ? -6.2 : -5}});
}

}  // namespace tuft
