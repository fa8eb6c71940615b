#include "den/art/item.h"

#include <algorithm>

#include "den/art/things/table.h"
#include "rules/den/grid.h"
#include "rules/den/shape.h"

namespace tuft::den {

Box box_of(const DenItem& item) {
    const Footprint size = footprint(item);
    if (item.id->layer == Thing::Layer::wall) return {size.w * CW - 16, WIN_H};
    return {size.w * CW, size.h * CD};
}

void draw_thing(Ctx& c, ThingId id, const Box& box, Show show) {
    const ThingArt* art = art_of(id);
    if (!art) return;
    show.seat = seat_on(id).value_or(Vec2{});
    show.key = hash_of(id.index(), box.w, box.d, show.key);
    auto kept = c.scope();
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    art->paint(c, box, show);
}

void draw_item(Ctx& c, const DenItem& item, int column, const Show& show) {
    const ThingSpring& spring = show.spring;
    const Vec2 at = origin_of(item, column);
    const bool hangs = item.id->layer == Thing::Layer::wall;
    auto kept = c.scope();
    c.translate(at.x + (hangs ? 0 : spring.ox), at.y + (hangs ? 0 : spring.oy));
    if (mirrored(item)) c.scale(-1, 1);
    if (!hangs) {
        c.rotate(std::clamp(spring.tilt, -0.25, 0.25) * 0.35);
        const double squash = std::clamp(spring.sq, -0.2, 0.25);
        c.scale(1 + squash / 2, 1 - squash);
    }
    draw_thing(c, item.id, box_of(item), show);
}

}  // namespace tuft::den
