// The tray with wallpapers and floors.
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

constexpr Vec2 SWATCH{70, 50};
constexpr double LOCKED = 0.5;
constexpr kit::BoxStyle PRICE_STYLE = {.corners = 9, .ledge = {1, "#E8CDB8", true}, .fill = "white"};
constexpr kit::ButtonKind CHOSEN_TILE = [] {
    kit::ButtonKind kind = TILE;
    kind.style = TILE_ON;
    return kind;
}();

std::string id_of(Covering covering) {
    return (covering.kind == CoveringKind::wall ? "look-wall-" : "look-floor-") + std::to_string(covering.index);
}

// Beside the first wallpaper and the first floor, written upwards.
std::unique_ptr<Control> heading(std::string_view kind, std::string_view words) {
    auto made = std::make_unique<PaintBox>([words = std::string(words)](Ctx& c, Vec2 size) {
        c.translate(size.x / 2, size.y / 2);
        c.rotate(-PI / 2);
        c.font = Font(13, 600);
        c.fillStyle = PALETTE.plum.with_alpha(0.75f);
        c.textAlign = Align::center;
        c.textBaseline = Baseline::middle;
        c.fillText(words, 0, 0);
    });
    made->id = "lookhead-" + std::string(kind);
    made->set_min_size(20, 86);
    return made;
}

}  // namespace

void DecoDock::open_coverings(std::optional<CoveringKind> kind) {
    DenController& controller = panels_.controller;
    if (controller.view_state().mode != DenController::Mode::deco) controller.set_mode(DenController::Mode::deco);
    shows_coverings_ = true;
    in_view_ = -1;
    scroll_->scroll_to({});
    refresh(store()->get_save());
    if (!kind) return;
    if (Control* head = tray_->find(*kind == CoveringKind::wall ? "lookhead-wall" : "lookhead-floor")) scroll_->scroll_to(*head);
}

void DecoDock::fill_coverings(const Save& save) {
    const std::vector<DenRoom>& rooms = save.den.rooms;
    if (size_t(room_) >= rooms.size()) room_ = 0;
    const DenRoom& room = rooms[size_t(room_)];
    tray_->add<Tile>("looksBack", "Your things", DOOR_TILE, kit::icon("den/back", 30), [this] {
        shows_coverings_ = false;
        scroll_->scroll_to({});
        refresh(store()->get_save());
    });
    if (rooms.size() > 1) {
        const DenRoomDef* def = find_den_room(room.id);
        tray_->add<Tile>("lookRoom", std::string(def ? def->name : "Room") + " ⇄", DOOR_TILE, kit::icon("den/room", 28), [this, count = int(rooms.size())] {
            room_ = (room_ + 1) % count;
            panels_.controller.show_room(room_);
            in_view_ = panels_.controller.view_state().room;  // another one, where the view can't go so far
            kit::play_sound("pick");
            refresh(store()->get_save());
        });
    }
    for (const CoveringKind kind : {CoveringKind::wall, CoveringKind::floor}) {
        const bool wall = kind == CoveringKind::wall;
        tray_->add(heading(wall ? "wall" : "floor", wall ? "Walls" : "Floors"));
        for (int i = 0; i < int(den_coverings(kind).size()); i++) add_covering(save, {kind, i}, room);
    }
}

void DecoDock::add_covering(const Save& save, Covering covering, const DenRoom& room) {
    const CoveringState state = *covering_state(save, covering);
    const bool shown = covering.index == int(covering.kind == CoveringKind::wall ? room.wall : room.floor);
    auto picture = picture_of(covering, SWATCH);
    if (state.state == CoveringState::State::locked) picture->set_alpha(LOCKED);
    const kit::ButtonKind& kind = shown ? CHOSEN_TILE : TILE;
    Tile& tile = tray_->add<Tile>(id_of(covering), state.name, kind, std::move(picture),
                                  [this, covering] { tap_covering(covering); });
    tile.set_mark("selected", shown);
    if (state.state == CoveringState::State::owned) return;
    Panel& chip = tile.add(kit::panel(PRICE_STYLE, {3, 1, 5, 2}));
    chip.touch_filter = TouchFilter::ignore;
    chip.pin(0, 0, {6, 4});
    const bool sold = state.state == CoveringState::State::buy;
    Row& row = chip.add<Row>(2);
    row.add(kit::icon(sold ? "bisc" : "lock", 12));
    if (sold) row.add(kit::label(std::to_string(state.cost), 11, INK, 600));
}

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
    auto get = kit::button("", kit::BIG, [this, covering] {
        kit::close_modal(panels_);
        if (buy(panels_.controller, covering)) panels_.controller.apply_covering(room_, covering);
    });
    get->id = "lookBuy";
    if (state.affordable) {
        get->set_text("Buy " + std::to_string(state.cost));
        kit::set_icon(*get, "bisc", 22);
    } else {
        const double short_of = state.cost - store()->get_save().biscuits;
        get->set_text("Need " + number_text(short_of) + (short_of == 1 ? " more biscuit" : " more biscuits"));
        get->set_enabled(false);
    }
    auto no = kit::button("Not now", kit::SOFT, [this] { kit::close_modal(panels_); });
    no->id = "lookNo";
    const std::string_view what = covering.kind == CoveringKind::wall ? "Wallpaper" : "Flooring";
    kit::open_modal(panels_, kit::rows(kit::heading(state.name), picture_of(covering, {120, 80}, {180, 120}),
                                       kit::paragraph(std::string(what) + " for any room in your den. Yours to keep."), std::move(get), std::move(no)), "look");
}

}  // namespace tuft::den
