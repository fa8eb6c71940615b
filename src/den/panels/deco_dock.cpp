#include "den/panels/deco_dock.h"

#include "base/hash.h"
#include "den/panels/panels.h"
#include "den/panels/tile.h"
#include "rules/den/catalogue.h"
#include "rules/den/shop.h"
#include "store/store.h"
#include "ui/root_view.h"

namespace tuft::den {

namespace {
constexpr kit::BoxStyle NOTE_STYLE = {.corners = 18, .fill = "rgba(255,246,236,.7)"};
}

DecoDock::DecoDock(DenPanels& panels) : Column(8), panels_(panels) {
    id = "deco";
    scroll_ = &add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    scroll_->set_min_size(0, 96);
    tray_ = &scroll_->add<Row>(8);
    tray_->id = "tray";

    Row& tools = add<Row>(8);
    const auto tool = [&](std::string_view name, std::string_view text, std::string_view icon,
                          const kit::ButtonKind& kind, double share, kit::PressHandler press) {
        Button& made = tools.add(kit::button(text, kind, std::move(press)));
        made.id = name;
        made.set_expand(true, false, share);
        kit::set_icon(made, icon, 20);
        return &made;
    };
    turn_ = tool("turnBtn", "Turn", "den/turn", TOOL, 1, [&panels] { panels.controller.turn_selected(); });
    away_ = tool("awayBtn", "Put away", "den/away", TOOL, 1, [&panels] { panels.controller.put_away_selected(); });
    const auto done = [&panels] { panels.controller.set_mode(DenController::Mode::live); };
    tool("doneBtn", "Done", "den/tick", TOOL_DONE, 1.1, done);
}

void DecoDock::refresh(const Save& save) {
    const DenController::ViewState now = panels_.controller.view_state();
    if (now.mode == DenController::Mode::deco) fill(save);
    else shows_coverings_ = false, shown_ = 0;  // the next time its pictures are of that hour
    turn_->set_enabled(now.selected && now.selected->id->turn_step_count() > 1);
    away_->set_enabled(now.selected);
}

// A finger on the tray keeps it as it is until it lifts, and so the room that it is for.
void DecoDock::fill(const Save& save) {
    const int in_view = panels_.controller.view_state().room, room = in_view == in_view_ ? room_ : in_view;
    const uint64_t now = tray_key(save, room);
    const bool held = now != shown_ && root_view() && root_view()->is_touched(*tray_);
    set_updating(held);
    if (held) return;
    room_ = room;
    in_view_ = in_view;
    if (std::exchange(shown_, now) == now) return;
    tray_->clear();
    if (shows_coverings_) fill_coverings(save);
    else fill_things(save);
}

void DecoDock::update(double) { refresh(store()->get_save()); }

uint64_t DecoDock::tray_key(const Save& save, int for_room) const {
    Hash all;
    all.add(shows_coverings_).add(save.den.rooms.size());
    if (!shows_coverings_) {
        for (const ThingId id : ALL_THINGS) all.add(std::max(0, spare_count(save, id)));
        return all.value;
    }
    const DenRoom& room = save.den.rooms[size_t(for_room) < save.den.rooms.size() ? size_t(for_room) : 0];
    all.add(room.id).add(int(room.wall)).add(int(room.floor));
    for (const CoveringKind kind : {CoveringKind::wall, CoveringKind::floor})
        for (int i = 0; i < int(den_coverings(kind).size()); i++) all.add(int(covering_state(save, {kind, i})->state));
    return all.value;
}

void DecoDock::fill_things(const Save& save) {
    tray_->add<Tile>("looksBtn", "Walls & floors", DOOR_TILE, kit::icon("den/looks", 34), [this] { open_coverings(); });
    bool any = false;
    for (const ThingId id : ALL_THINGS)
        if (const int count = spare_count(save, id); count > 0) {
            tray_->add<SpareTile>(panels_, id, count);
            any = true;
        }
    if (any) return;
    Panel& note = tray_->add(kit::panel(NOTE_STYLE, {12, 8, 12, 8}));
    note.set_min_size(300, 86);
    note.set_expand(true);
    constexpr std::string_view WORDS = "Everything is out in the den. Put something away, or find new things in the Shop.";
    Label& words = note.add(wrapped(kit::body_text(WORDS, 13, INK.with_alpha(0.75f), 800), Align::center));
    words.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
}

void DecoDock::shake(ThingId thing) {
    SpareTile* tile = tray_->find<SpareTile>("tray-" + std::string(thing.text()));
    if (!tile) return;
    scroll_->reveal(*tile);
    tile->shake();
}

}  // namespace tuft::den
