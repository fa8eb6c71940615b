/*
 * Gives things and coverings one common interface for their name, picture, seen key and purchase.
 * Each function checks whether the variant holds a Covering and otherwise takes the ThingId, so a
 * third alternative in ShopItem would need a branch in all of them. Buying works directly on the
 * store's save, then tells the controller about the change.
 */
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
        // The index counts within the table of the covering's own kind and isn't checked here, so
        // it must be in range.
        return den_coverings(covering->kind)[size_t(covering->index)].name;
    }
    return std::get<ThingId>(item)->name;
}

static std::unique_ptr<ArtBox> covering_picture(Covering covering, Vec2 painted_size, Vec2 min_size) {
    const auto draw_swatch = covering.kind == CoveringKind::wall ? draw_wall_swatch : draw_floor_swatch;
    const auto paint = [draw_swatch, look = covering.index](Ctx& c, const Rect& box) { draw_swatch(c, look, box); };
    auto picture = art_box(paint, painted_size, min_size);
    picture->set_clip(ClipShape::rounded, 9);
    return picture;
}

static std::unique_ptr<ArtBox> thing_picture(ThingId thing, Vec2 painted_size, Vec2 min_size) {
    // The things that have been painted before. Painting them again is quick, because their parts are cached.
    static std::bitset<ALL_THINGS.size()> painted;
    const Save& save = store()->get_save();
    // Sky and time are taken once, when the picture is made; later repaints reuse them.
    const SceneContext context{.save = save, .sky = sky_at(wall_ms(), save), .time = daily_time_now()};
    const auto paint = [thing, context](Ctx& c, const Rect& box) {
        draw_thing_icon(c, thing, box, context);
        painted.set(thing.index());
    };
    auto picture = art_box(paint, painted_size, min_size);
    // The bit is set only when painting really happens, so pictures made before then are delayed
    // too.
    if (!painted[thing.index()]) picture->delay_first_paint();
    return picture;
}

std::unique_ptr<ArtBox> picture_of(const ShopItem& item, Vec2 painted_size, Vec2 min_size) {
    if (const auto* covering = std::get_if<Covering>(&item)) return covering_picture(*covering, painted_size, min_size);
    return thing_picture(std::get<ThingId>(item), painted_size, min_size);
}

std::string seen_key(const ShopItem& item) {
    if (const auto* covering = std::get_if<Covering>(&item)) return covering_seen_key(*covering);
    return std::string(std::get<ThingId>(item).text());
}

// Returns a text such as "Cushion is yours!" or "Fairy lights are yours!".
static std::string purchase_text(std::string_view name) {
    // Without " by ", find() returns npos and the whole name is kept. "Wellies by the door" ends
    // in r, but its noun ends in s, which gives "are yours!".
    const std::string_view noun = name.substr(0, name.find(" by "));  // "Wellies" of "Wellies by the door"
    return std::string(name) + (noun.ends_with('s') ? " are yours!" : " is yours!");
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
    // Comes before on_save_changed(), because that can refill an open sheet, which would otherwise
    // find the item still unseen.
    save.inventory.seen.add(seen_key(item));
    controller.on_save_changed();
    controller.toast(purchase_text(name_of(item)));
    return true;
}

}  // namespace tuft::den
