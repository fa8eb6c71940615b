// The part of DecoDock that shows and sells wallpapers and floors.
#include "base/numbers.h"
#include "den/panels/deco_dock.h"
#include "den/panels/panels.h"
#include "den/panels/shop_items.h"
#include "den/panels/tile.h"
#include "kit/modal.h"
#include "kit/sound_controls.h"
#include "rules/den/rooms.h"
#include "store/store.h"

namespace tuft::den {

namespace {

constexpr Vec2 SWATCH_SIZE{70, 50};
constexpr double LOCKED_OPACITY = 0.5;
constexpr kit::BoxStyle PRICE_STYLE = {.corners = 9, .ledge = {1, "#E8CDB8", true}, .fill = "white"};
// The tile of the covering that the room has now.
constexpr kit::ButtonKind CURRENT_TILE = [] {
    kit::ButtonKind kind = TILE;
    kind.style = SELECTED_TILE_STYLE;
    return kind;
}();

std::string tile_id(Covering covering) {
    return (covering.kind == CoveringKind::wall ? "look-wall-" : "look-floor-") + std::to_string(covering.index);
}
std::string_view heading_id(CoveringKind kind) {
    return kind == CoveringKind::wall ? "lookhead-wall" : "lookhead-floor";
}

// Makes a heading with vertical text, which is read from bottom to top. The heading is to the left of the first
// wallpaper or the first floor.
std::unique_ptr<Control> heading(CoveringKind kind) {
    const std::string text = kind == CoveringKind::wall ? "Walls" : "Floors";
    auto made = std::make_unique<PaintBox>([text](Ctx& c, Vec2 size) {
        c.translate(size.x / 2, size.y / 2);
        c.rotate(-PI / 2);
        c.font = Font(13, 600);
        c.fillStyle = PALETTE.plum.with_alpha(0.75f);
        c.textAlign = Align::center;
        c.textBaseline = Baseline::middle;
        c.fillText(text, 0, 0);
    });
    made->id = heading_id(kind);
    made->set_min_size(20, 86);
    return made;
}

// Adds a small label to a tile. It shows the price, or a lock if the covering can't be bought yet.
void add_price(Tile& tile, const CoveringState& covering) {
    Panel& tag = tile.add(kit::panel(PRICE_STYLE, {3, 1, 5, 2}));
    tag.touch_filter = TouchFilter::ignore;
    tag.pin(0, 0, {6, 4});
    Row& row = tag.add<Row>(2);
    const bool can_be_bought = covering.state == CoveringState::State::buy;
    row.add(kit::icon(can_be_bought ? "bisc" : "lock", 12));
    if (can_be_bought) row.add(kit::label(std::to_string(covering.cost), 11, INK, 600));
}

// Shows the price on a button. If the player has too few biscuits, disables the button and shows how many are missing.
void show_price(Button& button, const CoveringState& covering, double biscuits) {
    if (covering.affordable) {
        button.set_text("Buy " + std::to_string(covering.cost));
        kit::set_icon(button, "bisc", 22);
        return;
    }
    const double missing = covering.cost - biscuits;
    button.set_text("Need " + number_text(missing) + (missing == 1 ? " more biscuit" : " more biscuits"));
    button.set_enabled(false);
}

}  // namespace

// ---- opening and closing

void DecoDock::open_coverings(std::optional<CoveringKind> kind) {
    DenController& controller = panels_.controller;
    if (controller.view_state().mode != DenController::Mode::deco) controller.set_mode(DenController::Mode::deco);
    shows_coverings_ = true;
    room_in_view_ = -1;  // so that refresh() chooses the room in the middle of the view
    scroll_->scroll_to({});
    refresh(store()->get_save());
    if (!kind) return;
    if (Control* first = tray_->find(heading_id(*kind))) scroll_->scroll_to(*first);
}

void DecoDock::close_coverings() {
    shows_coverings_ = false;
    scroll_->scroll_to({});
    refresh(store()->get_save());
}

// ---- filling the tray

void DecoDock::add_coverings(const Save& save) {
    const std::vector<DenRoom>& rooms = save.den.rooms;
    if (size_t(room_) >= rooms.size()) room_ = 0;
    tray_->add<Tile>("looksBack", "Your things", LINK_TILE, kit::icon("den/back", 30), [this] { close_coverings(); });
    if (rooms.size() > 1) add_room_switch(save);
    for (const CoveringKind kind : {CoveringKind::wall, CoveringKind::floor}) {
        tray_->add(heading(kind));
        for (int i = 0; i < int(den_coverings(kind).size()); i++) add_covering(save, {kind, i}, rooms[size_t(room_)]);
    }
}

// Adds a tile with the name of the room. A tap on it switches to the next room.
void DecoDock::add_room_switch(const Save& save) {
    const DenRoomDef* room = find_den_room(save.den.rooms[size_t(room_)].id);
    const std::string text = std::string(room ? room->name : "Room") + " ⇄";
    const auto press = [this, room_count = int(save.den.rooms.size())] { switch_room(room_count); };
    tray_->add<Tile>("lookRoom", text, LINK_TILE, kit::icon("den/room", 28), press);
}

void DecoDock::switch_room(int room_count) {
    room_ = (room_ + 1) % room_count;
    panels_.controller.show_room(room_);
    // The room in view can differ from `room_`, because the view doesn't move beyond the edges of the den.
    room_in_view_ = panels_.controller.view_state().room;
    kit::play_sound("pick");
    refresh(store()->get_save());
}

void DecoDock::add_covering(const Save& save, Covering covering, const DenRoom& room) {
    const CoveringState state = *covering_state(save, covering);
    const int current = int(covering.kind == CoveringKind::wall ? room.wall : room.floor);
    const bool is_current = covering.index == current;
    auto picture = picture_of(covering, SWATCH_SIZE);
    if (state.state == CoveringState::State::locked) picture->set_alpha(LOCKED_OPACITY);
    const kit::ButtonKind& kind = is_current ? CURRENT_TILE : TILE;
    const auto tap = [this, covering] { tap_covering(covering); };
    Tile& tile = tray_->add<Tile>(tile_id(covering), state.name, kind, std::move(picture), tap);
    tile.set_mark("selected", is_current);
    if (state.state != CoveringState::State::owned) add_price(tile, state);
}

// ---- choosing and buying

void DecoDock::tap_covering(Covering covering) {
    const auto state = covering_state(store()->get_save(), covering);
    if (!state) return;
    switch (state->state) {
        case CoveringState::State::locked:
            kit::play_sound("nope");
            panels_.controller.toast("Unlocks with " + state->unlock_text);
            break;
        case CoveringState::State::buy: open_buy_dialog(*state); break;
        case CoveringState::State::owned: panels_.controller.apply_covering(room_, covering); break;
    }
}

void DecoDock::open_buy_dialog(const CoveringState& state) {
    const Covering covering = state.covering;
    auto buy_button = kit::button("", kit::BIG, [this, covering] {
        kit::close_modal(panels_);
        if (buy(panels_.controller, covering)) panels_.controller.apply_covering(room_, covering);
    });
    buy_button->id = "lookBuy";
    show_price(*buy_button, state, store()->get_save().biscuits);
    auto cancel_button = kit::button("Not now", kit::SOFT, [this] { kit::close_modal(panels_); });
    cancel_button->id = "lookNo";
    const std::string kind = covering.kind == CoveringKind::wall ? "Wallpaper" : "Flooring";
    auto rows = kit::rows(kit::heading(state.name), picture_of(covering, {120, 80}, {180, 120}),
                          kit::paragraph(kind + " for any room in your den. Yours to keep."), std::move(buy_button),
                          std::move(cancel_button));
    kit::open_modal(panels_, std::move(rows), "look");
}

}  // namespace tuft::den
