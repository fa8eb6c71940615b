#include "figures/fip_thumbnail.h"

#include "art/parts.h"
#include "figures/fip.h"

namespace tuft {

void draw_fip_thumbnail(Ctx& c, const FipLook& look, const Rect& box, bool round) {
    constexpr double SIDE = 160, FIP = 3.25;
    constexpr Vec2 FEET = {62, 212};  // below the picture's edge
    FipOptions o{.m = look, .x = FEET.x, .y = FEET.y, .scale = FIP, .pose = FipPose::sit, .shadow = false};
    o.m.trait = Trait::cuddly;  // one with no mannerisms

    auto kept = c.scope();
    c.translate(box.x, box.y);
    c.scale(box.w / SIDE, box.h / SIDE);
    recorded(c, hash_of("thumbnail", key_of(o.m), round), [&] {
        c.beginPath();
        if (round) c.arc(SIDE / 2, SIDE / 2, SIDE / 2 - 1, 0, TAU);
        else c.rect(0, 0, SIDE, SIDE);
        c.clip();
        draw_fip(c, o);
    });
}

}  // namespace tuft
