/*
 * Handles both alternatives of a Ware, a thing or a look, so that callers needn't tell them apart.
 * Each function first tests for a look and otherwise takes the ThingId. buy() changes the store's
 * save directly, and uses the mark and the name from the other functions to record and announce
 * the purchase.
 */
#include "den/panels/wares.h"

#include <bitset>

#include "art/shapes.h"
#include "den/art/icons.h"
#include "kit/sound_controls.h"
#include "platform/clock.h"
#include "rules/den/catalogue.h"
#include "rules/world/weather.h"
#include "store/real_time.h"
#include "store/store.h"

namespace tuft::den {

// A look's `i` has to be an index into den_looks() of its own kind.
std::string_view name_of(const Ware& ware) {
    if (const auto* look = std::get_if<tuft::Look>(&ware)) return den_looks(look->kind)[size_t(look->i)].name;
    return std::get<ThingId>(ware)->name;
}

std::unique_ptr<ArtBox> picture_of(const Ware& ware, Vec2 painted, Vec2 shown) {
    if (const auto* look = std::get_if<tuft::Look>(&ware)) {
        const auto draw = look->kind == LookKind::wall ? draw_wall_swatch : draw_floor_swatch;
        auto made = art([draw, i = look->i](Ctx& c, const Rect& box) { draw(c, i, box); }, painted, shown);
        made->set_cut(CutTo::rounded, 9);
        return made;
    }
    static std::bitset<ALL_THINGS.size()> seen;  // the next time its parts are recorded already
    const ThingId id = std::get<ThingId>(ware);
    const Save& save = store()->get_save();
    const World world{.save = save, .sky = sky_at(wall_ms(), save), .time = real_time()};
    auto made = art([id, world](Ctx& c, const Rect& box) {
        draw_icon(c, id, box, world);
        // This is set on painting, not on creation, so two pictures of one thing that are made
        // before either is painted both wait.
        seen.set(id.index());
    }, painted, shown);
    if (!seen[id.index()]) made->wait_for_turn();
    return made;
}

std::string mark_of(const Ware& ware) {
    if (const auto* look = std::get_if<tuft::Look>(&ware)) return look_mark(*look);
    return std::string(std::get<ThingId>(ware).text());
}

bool buy(DenDesk& desk, const Ware& ware) {
    Save& save = store()->get_save();
    const auto* look = std::get_if<tuft::Look>(&ware);
    const BuyResult result = look ? buy_look(save, *look) : buy_item(save, std::get<ThingId>(ware));
    // Any failure returns before the mark is added and before desk.changed() is called.
    if (result != BuyResult::ok) {
        kit::sfx("nope");
        desk.toast(result == BuyResult::biscuits ? "Not enough biscuits yet" : "Not yet");
        return false;
    }
    kit::sfx("buy");
    save.inv.seen.add(mark_of(ware));
    desk.changed();
    // Without " by ", find() returns npos and `what` is the whole name. Here `what` is "Wellies",
    // which ends in "s" and gives "are"; the full name ends in "r" and would give "is".
    const std::string_view name = name_of(ware), what = name.substr(0, name.find(" by "));  // "Wellies by the door"
    desk.toast(std::string(name) + (what.ends_with('s') ? " are yours!" : " is yours!"));
    return true;
}

}  // namespace tuft::den
