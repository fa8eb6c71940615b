/*
 * Fills the tray again only when its contents would differ. refresh() leads to refresh_tray(),
 * which hashes what the tray would show and compares the result with the hash from the last
 * filling. The flag shows_coverings_ chooses between the spare things and the coverings, and both
 * go through this same path. If a finger is on the tray, the change waits, and update() repeats
 * refresh() until the finger has gone.
 */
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
    struct Tool {
        std::string_view id, text, icon;
        const kit::ButtonKind& kind = TOOL;
        double width = 1;  // relative to the other buttons
    };
    const auto add_tool = [&](const Tool& tool, kit::PressHandler press) {
        Button& button = tools.add(kit::button(tool.text, tool.kind, std::move(press)));
        button.id = tool.id;
        button.set_expand(true, false, tool.width);
        kit::set_icon(button, tool.icon, 20);
        return &button;
    };
    DenController& controller = panels.controller;
    turn_ = add_tool({"turnBtn", "Turn", "den/turn"}, [&controller] { controller.turn_selected(); });
    put_away_ = add_tool({"awayBtn", "Put away", "den/away"}, [&controller] { controller.put_away_selected(); });
    const auto close = [&controller] { controller.set_mode(DenController::Mode::live); };
    add_tool({"doneBtn", "Done", "den/tick", TOOL_DONE, 1.1}, close);
}

void DecoDock::refresh(const Save& save) {
    const DenController::ViewState view = panels_.controller.view_state();
    if (view.mode == DenController::Mode::deco) {
        refresh_tray(save);
    } else {
        // The next time the player decorates, the tray begins with the spare things again.
        shows_coverings_ = false;
        shown_key_ = 0;  // some pictures depend on the time of day, so the tray is filled again when it opens
    }
    // The selected thing is looked up at each refresh and not kept, because the pointer is only
    // valid until the den changes.
    turn_->set_enabled(view.selected && view.selected->id->turn_step_count() > 1);
    put_away_->set_enabled(view.selected);
}

void DecoDock::update(double) { refresh(store()->get_save()); }

void DecoDock::shake_tile(ThingId thing) {
    SpareTile* tile = tray_->find<SpareTile>("tray-" + std::string(thing.text()));
    // There is no such tile while the tray shows the coverings, for example.
    if (!tile) return;
    // The tile may be scrolled out of sight, where nobody would see it shake.
    scroll_->reveal(*tile);
    tile->shake();
}

// ---- the tray

void DecoDock::refresh_tray(const Save& save) {
    const int room_in_view = panels_.controller.view_state().room;
    // Keeps the player's choice until the view moves. If switch_room() chose room 2 but the view
    // stopped at room 1, room_in_view_ is 1 and the result stays 2. When the view then moves to
    // room 0, the result is 0. The −1 from open_coverings() equals no room, so the room in view
    // wins.
    const int room = room_in_view == room_in_view_ ? room_ : room_in_view;
    const uint64_t key = tray_key(save, room);
    // While a finger is on the tray, neither its tiles nor `room_` may change. Otherwise, the tap would do something
    // that the player didn't expect.
    const bool must_wait = key != shown_key_ && root_view() && root_view()->is_touched(*tray_);
    set_updating(must_wait);  // if so, update() tries again in the next frame
    if (must_wait) return;
    // Both are stored even if the tray stays as it is, because the key for spare things doesn't
    // depend on the room.
    room_ = room;
    room_in_view_ = room_in_view;
    if (key == shown_key_) return;
    shown_key_ = key;
    tray_->clear();
    if (shows_coverings_) add_coverings(save);
    else add_things(save);
}

// Returns a hash of everything that the tray would show now. `room_index` is the room that would get a new wallpaper or
// floor.
uint64_t DecoDock::tray_key(const Save& save, int room_index) const {
    Hash key;
    // The number of rooms counts because the button for switching rooms is only there if the den
    // has more than one.
    key.add(shows_coverings_).add(save.den.rooms.size());
    if (!shows_coverings_) {
        // Counts below 0 are hashed as 0, since add_things() leaves out the tile in both cases.
        for (const ThingId id : ALL_THINGS) key.add(std::max(0, spare_count(save, id)));
        return key.value;
    }
    // An index past the end falls back to room 0, as in add_coverings(). The den must have at
    // least one room.
    const bool room_exists = size_t(room_index) < save.den.rooms.size();
    const DenRoom& room = save.den.rooms[room_exists ? size_t(room_index) : 0];
    key.add(room.id).add(int(room.wall)).add(int(room.floor));
    // The player's biscuits aren't part of the key. The tiles show prices, but whether the player
    // can pay is worked out when the buy dialog opens.
    for (const CoveringKind kind : {CoveringKind::wall, CoveringKind::floor})
        for (int i = 0; i < int(den_coverings(kind).size()); i++) key.add(int(covering_state(save, {kind, i})->state));
    return key.value;
}

void DecoDock::add_things(const Save& save) {
    const auto open = [this] { open_coverings(); };
    tray_->add<Tile>("looksBtn", "Walls & floors", LINK_TILE, kit::icon("den/looks", 34), open);
    bool has_spare_things = false;
    for (const ThingId id : ALL_THINGS) {
        // One tile stands for all spare copies of a thing: three copies give a single tile with
        // the count 3.
        const int count = spare_count(save, id);
        if (count <= 0) continue;
        tray_->add<SpareTile>(panels_, id, count);
        has_spare_things = true;
    }
    // The tray is never empty at this point, because it has the tile for walls and floors, so a
    // flag is needed.
    if (!has_spare_things) add_empty_note();
}

void DecoDock::add_empty_note() {
    Panel& note = tray_->add(kit::panel(NOTE_STYLE, {12, 8, 12, 8}));
    note.set_min_size(300, 86);
    note.set_expand(true);
    constexpr std::string_view TEXT =
        "Everything is out in the den. Put something away, or find new things in the Shop.";
    Label& label = note.add(wrapped(kit::body_text(TEXT, 13, INK.with_alpha(0.75f), 800), Align::center));
    label.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
}

}  // namespace tuft::den
