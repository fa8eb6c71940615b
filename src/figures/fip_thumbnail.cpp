#include "figures/fip_thumbnail.h"

#include "art/shading.h"
#include "figures/fip.h"

namespace tuft {

double seated_fip_height(const FipLook& look) {
    if (look.accessory == Accessory::party_hat) return 73;
    return look.ears == Ears::tufted ? 67 : 62;
}

void draw_fip_thumbnail(Ctx& c, const FipLook& look, const Rect& box, bool round) {
    constexpr double SIDE = 160, AIR = 8, CHEST = 15;  // it is seen from its ears to its chest
    const double height = seated_fip_height(look), scale = std::min(3.1, (SIDE - AIR) / (height - CHEST));
    FipOptions o{.look = look, .x = SIDE / 2 - 4.5 * scale, .y = AIR + height * scale, .scale = scale, .pose = FipPose::sit, .tail = FipTail::low,
                 .shadow = false};
    o.look.trait = Trait::cuddly;  // one with no mannerisms

    auto kept = c.scoped_save();
    c.translate(box.x, box.y);
    c.scale(box.w / SIDE, box.h / SIDE);
    draw_cached(c, hash_of("thumbnail", fip_look_key(o.look), round), [&] {
        c.beginPath();
        if (round) c.arc(SIDE / 2, SIDE / 2, SIDE / 2 - 1, 0, TAU);
        else c.rect(0, 0, SIDE, SIDE);
        c.clip();
        draw_fip(c, o);
    });
}

}  // namespace tuft
