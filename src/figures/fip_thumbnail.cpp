#include "figures/fip_thumbnail.h"

#include "art/shading.h"
#include "figures/fip.h"

namespace tuft {

double seated_fip_height(const FipLook& look) {
    if (look.accessory == Accessory::party_hat) return 73;
    return look.ears == Ears::tufted ? 67 : 62;
}

void draw_fip_thumbnail(Ctx& c, const FipLook& look, const Rect& box, bool round) {
    constexpr double SIZE = 160;         // width and height of the cached picture
    constexpr double MARGIN = 8;         // between the Fip's head and the upper edge of the picture
    constexpr double CHEST_HEIGHT = 15;  // distance between the ground and the picture's lower edge, at scale 1
    constexpr double MIDDLE_X = 4.5;     // middle of head and chest, to the right of FipOptions::x, at scale 1
    const double fip_height = seated_fip_height(look);
    const double scale = std::min(3.1, (SIZE - MARGIN) / (fip_height - CHEST_HEIGHT));
    FipOptions fip{.look = look, .x = SIZE / 2 - MIDDLE_X * scale, .y = MARGIN + fip_height * scale, .scale = scale,
                   .pose = FipPose::sit, .tail = FipTail::low, .shadow = false};
    fip.look.trait = Trait::cuddly;  // the same for all Fips: some traits change the pose, but not the cache key

    const auto kept = c.scoped_save();
    c.translate(box.x, box.y);
    c.scale(box.w / SIZE, box.h / SIZE);
    draw_cached(c, hash_of("thumbnail", fip_look_key(fip.look), round), [&] {
        c.beginPath();
        if (round) c.arc(SIZE / 2, SIZE / 2, SIZE / 2 - 1, 0, TAU);
        else c.rect(0, 0, SIZE, SIZE);
        c.clip();
        draw_fip(c, fip);
    });
}

}  // namespace tuft
