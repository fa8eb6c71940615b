#include "den/panels/shop_items.h"

#include <bitset>

#include "art/shapes.h"
#include "den/art/icons.h"
#include "kit/sound_controls.h"
#include "platform/clock.h"
#include "rules/den/catalogue.h"
#include "rules/world/weather.h"
#include "store/daily_time.h"
#include "store/store.h"

namespace tuft::den {

std::string_view name_of(const ShopItem& item) {
    if (const auto* covering = std::get_if<Covering>(&item)) {
        return den_coverings(covering->kind)[size_t(covering->index)].name;
    }
    return std::get<ThingId>(item)->name;
}

std::unique_ptr<ArtBox> picture_of(const ShopItem& item, Vec2 painted, Vec2 shown) {
    if (const auto* covering = std::get_if<Covering>(&item)) {
        const auto draw = covering->kind == CoveringKind::wall ? draw_wall_swatch : draw_floor_swatch;
        auto made = art_box([draw, i = covering->index](Ctx& c, const Rect& box) { draw(c, i, box); }, painted, shown);
        made->set_clip(ClipShape::rounded, 9);
        return made;
    }
    static std::bitset<ALL_THINGS.size()> seen;  // the next time its parts are recorded already
    const ThingId id = std::get<ThingId>(item);
    const Save& save = store()->get_save();
    const SceneContext context{.save = save, .sky = sky_at(wall_ms(), save), .time = daily_time_now()};
    auto made = art_box([id, context](Ctx& c, const Rect& box) {
        draw_thing_icon(c, id, box, context);
        seen.set(id.index());
    }, painted, shown);
    if (!seen[id.index()]) made->paint_when_idle();
    return made;
}

std::string seen_key(const ShopItem& item) {
    if (const auto* covering = std::get_if<Covering>(&item)) return covering_seen_key(*covering);
    return std::string(std::get<ThingId>(item).text());
}

bool buy(DenController& controller, const ShopItem& item) {
    Save& save = store()->get_save();
    const auto* covering = std::get_if<Covering>(&item);
    const BuyResult result = covering ? buy_covering(save, *covering) : buy_item(save, std::get<ThingId>(item));
    if (result != BuyResult::ok) {
        kit::play_sound("nope");
        controller.toast(result == BuyResult::too_few_biscuits ? "Not enough biscuits yet" : "Not yet");
        return false;
    }
    kit::play_sound("buy");
    save.inventory.seen.add(seen_key(item));
    controller.on_save_changed();
    const std::string_view name = name_of(item), what = name.substr(0, name.find(" by "));  // "Wellies by the door"
    controller.toast(std::string(name) + (what.ends_with('s') ? " are yours!" : " is yours!"));
    return true;
}

}  // namespace tuft::den
