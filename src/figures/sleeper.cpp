/*
 * Draws a head on its pillow in two layers. The back hair and head come from a cached recording
 * keyed by the head's look, while the snoring mouth and the frown are drawn fresh on top.
 */
#include "figures/sleeper.h"

#include "art/parts.h"
#include "figures/inside/human_head.h"

namespace tuft {

void draw_sleeper(Ctx& c, const Sleeper& sleeper, Vec2 middle) {
    HumanHead head{.m = sleeper.m, .asleep = !sleeper.awake};
    head.m.hglasses = 0;  // nobody sleeps in them
    const Colour hair = HAIRS[sleeper.m.hair];
    const auto kept = c.scope();
    c.translate(middle.x, middle.y);
    c.rotate(sleeper.tilt);
    c.scale(1.42);
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    c.lineWidth = 1.3;
    c.cached_rigid(hash_of("sleeper", head.key()), [&] {
        human_back_hair(c, head.m);
        draw_human_head(c, head);
    });
    if (sleeper.awake) return;
    if (sleeper.snore > 0) {
        const double open = 1 + 3 * sleeper.snore;
        fill_oval(c, "#7A3A4A", {0, 13.6}, 3, open);
        c.strokeStyle = outline(SKINS[sleeper.m.skin]);
        c.lineWidth = 1.2;
        c.stroke();
    }
    if (sleeper.stir <= 0.5) return;
    // Three points make each brow a curve, mirrored by side. Above a stir of 0.75 its outer end
    // rises from -5 to -6.4.
    for (const double side : {-1.0, 1.0}) line(c, mix(hair, INK, 0.25), 1.9, {{3.6 * side, -3.4}, {8 * side, -5.6}, {12 * side, sleeper.stir > 0.75 ? -6.4 : -5}});
}

}  // namespace tuft
