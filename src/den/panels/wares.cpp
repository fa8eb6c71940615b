#include "den/panels/wares.h"

#include "den/art/icons.h"
#include "kit/navigation.h"
#include "store/real_time.h"
#include "store/store.h"

namespace tuft::den {

std::string_view name_of(const Ware& ware) {
    if (const auto* look = std::get_if<tuft::Look>(&ware)) return den_looks(look->kind)[size_t(look->i)].name;
    return std::get<ThingId>(ware)->name;
}

ArtBox::Painter picture_of(const Ware& ware) {
    if (const auto* look = std::get_if<tuft::Look>(&ware)) {
        const auto draw = look->kind == LookKind::wall ? draw_wall_swatch : draw_floor_swatch;
        return [draw, i = look->i](Ctx& c, const Rect& box) { draw(c, i, box); };
    }
    return [id = std::get<ThingId>(ware), world = World{.save = store()->get_save(), .time = real_time()}](Ctx& c, const Rect& box) { draw_icon(c, id, box, world); };
}

std::string mark_of(const Ware& ware) {
    if (const auto* look = std::get_if<tuft::Look>(&ware)) return look_mark(*look);
    return std::string(std::get<ThingId>(ware).text());
}

bool buy(DenDesk& desk, const Ware& ware) {
    Save& save = store()->get_save();
    const auto* look = std::get_if<tuft::Look>(&ware);
    const BuyResult result = look ? buy_look(save, *look) : buy_item(save, std::get<ThingId>(ware));
    if (result != BuyResult::ok) {
        kit::sfx("nope");
        desk.toast(result == BuyResult::biscuits ? "Not enough biscuits yet" : "Not yet");
        return false;
    }
    kit::sfx("buy");
    save.inv.seen.add(mark_of(ware));
    desk.changed();
    desk.toast(std::string(name_of(ware)) + " is yours!");
    return true;
}

}  // namespace tuft::den
