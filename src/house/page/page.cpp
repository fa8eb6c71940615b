#include "house/page/page.h"

#include <nlohmann/json.hpp>

#include "games/registry.h"
#include "platform/clock.h"
#include "rules/game_info.h"
#include "rules/results.h"
#include "rules/trips.h"
#include "rules/world/gates.h"
#include "store/store.h"
#include "ui/stage.h"

namespace tuft {

using namespace house;

namespace {
constexpr double LONGEST_STEP = 0.05, SYNC = 2, ZOOM = 1.35, WIDEST_CARD = 560;
}  // namespace

HousePage::HousePage() : save_(store()->get_save()), life_(save_.house.seed) {
    build();
    set_moving(true);
    add_operations();
}

void HousePage::build() {
    add(kit::page_bg());
    auto& column = kit::app_margin(*this, 8, 10, 2000).add<Column>(8);
    auto purse = kit::pill(kit::label("★ " + number_text(stars_total(save_)), 17, INK, 600), kit::bisc(save_.biscuits, 17));
    purse->id = "purse";
    auto home = kit::button("Den", kit::BACK, [this] { life_.go_to_den(); });
    home->id = "denBtn";
    kit::set_icon(*home, "home", 18);
    column.add(kit::topbar(std::move(home), "The house", std::move(purse)));

    auto& stage = column.add<Control>();
    stage.set_expand(true, true);
    stage.set_cut(CutTo::rounded, 22);
    scene_ = &stage.add<HouseScene>(life_, save_);
    scene_->on_badge = [this](const Hotspot& spot) {
        close_card();
        tapped_ = "badge:" + spot.id;
        life_.go_to_game(spot);
    };
    scene_->on_tap = [this](std::string what) {
        close_card();
        tapped_ = std::move(what);
    };
    clock_ = &stage.add(kit::clock_pill());
    clock_->pin(0, 1, {10, -10});
    auto& zoom = stage.add<Row>(4);
    zoom.id = "zoomBox";
    zoom.pin(1, 1, {-10, -10});
    for (const auto& [name, sign, by] : {std::tuple{"zoomOut", "−", 1 / ZOOM}, {"zoomIn", "+", ZOOM}}) {
        auto& button = zoom.add(kit::button(sign, kit::BACK, [this, by = by] { scene_->camera.zoom_by(by); }));
        button.id = name;
    }
    card_ = &stage.add<GameCard>(GameCard::Wishes{
        .play = [this] { if (card_->spot()) launch(*card_->spot()); },
        .meow = [this] { meow(); },
        .close = [this] { close_card(); },
        .downstairs = [this] { close_card(), life_.go_stairs(); }});
    card_->set_fit(Fit::fill, Fit::end);
    column.add(kit::body("Tap to walk · tap a ★ to play · drag to look", 14, INK.with_alpha(0.8f), 800)).set_align(Align::center);
}

void HousePage::entered() {
    const bool back = router().params.on("back");
    if (back && save_.house.at) {
        const auto& at = *save_.house.at;
        if ((at.l == 0 || at.l == -1) && life_.map.walkable({at.x, at.y}, at.l)) life_.put({at.x, at.y}, at.l), life_.news();
    }
    if (Audio* sound = audio()) sound->ambience_on();
    const int treats = clock_sync(save_, wall_ms());
    store()->changed();
    timeline().after(back || treats ? 0.3 : 0.5, [this, back, treats] {
        kit::toast(*this, treats ? "+" + std::to_string(treats) + " treats from the shops!" : back ? "Back in the house" : "Tap a star to play a game");
    });
    stage()->later([this, alive = alive()] {
        if (!alive.expired()) begin();
    });
}

void HousePage::begin() {
    scene_->show_fip();
    if (const Hotspot* spot = life_.map.spot(router().params.text("card"))) life_.go_to_game(*spot);
}

void HousePage::resized() {
    const double side = std::max(10.0, (size().x - WIDEST_CARD) / 2);
    card_->fill_parent({side, 0, side, 10});
}

void HousePage::left() {
    if (Audio* sound = audio()) sound->ambience_off();
}

void HousePage::update(double passed) {
    const double dt = std::min(LONGEST_STEP, passed);
    if ((until_sync_ -= dt) <= 0) {
        until_sync_ = SYNC;
        sync_clock("Home from the shops: +");
    }
    life_.step(dt);
    tell(life_.news());
    if (const Hotspot* spot = card_->spot(); spot && card_state(*spot, save_) != shown_) open_card(*spot);
}

void HousePage::sync_clock(std::string_view words) {
    clock_->render(wall_ms(), save_);
    const int treats = clock_sync(save_, wall_ms());
    if (!treats) return;
    store()->changed();
    kit::toast(*this, std::string(words) + std::to_string(treats) + " treats!");
}

void HousePage::notice(Notice notice) {
    if (notice == Notice::unfocused || notice == Notice::asleep) store()->changed();
    if (notice == Notice::awake) sync_clock("From the shops: +");
}

void HousePage::tell(const HouseNews& news) {
    for (const std::string_view sound : news.sounds) kit::sfx(sound);
    for (const std::string& text : news.toasts) kit::toast(*this, text);
    if (news.new_level) scene_->show_fip();
    if (news.card) {
        kit::sfx("meow");
        open_card(*news.card);
    }
    if (news.den) leave_for("den", {});
}

// ---- cards

void HousePage::open_card(const Hotspot& spot) {
    shown_ = card_state(spot, save_);
    card_->show(spot, save_);
    scene_->without = &spot;
    scene_->covered = card_->needed_height(card_->size().x) + 16;
    scene_->fit();
    scene_->camera.let_go();  // it lifts the Fip above the card
    clock_->set_visible(false);
    find("zoomBox")->set_visible(false);
}

void HousePage::close_card() {
    if (!card_->spot()) return;
    card_->hide();
    scene_->without = nullptr;
    scene_->covered = 0;
    scene_->fit();
    clock_->set_visible(true);
    find("zoomBox")->set_visible(true);
}

// Only what the router has taken counts: while a page fades in it takes nothing, and the house stays as it is.
bool HousePage::leave_for(std::string_view page, PageParams params) {
    if (leaving_) return false;
    store()->changed();
    return leaving_ = kit::leave_to(page, std::move(params));
}

bool HousePage::launch(const Hotspot& spot) {
    if (leaving_ || card_state(spot, save_) != CardState::open) return false;
    const Cell at = life_.fip.cell();
    save_.house.at = {{at.x, at.y, life_.level}};
    PageParams params = {{"game", std::string(spot.game)}, {"from", "house"}};
    const GateState gate = gate_for(spot.game, spot.room, wall_ms(), save_);
    const auto row = std::ranges::find(gated_games(), spot.game, &GatedGame::id);
    const bool moment_chooses = row != gated_games().end() && row->gate_mode;
    if (const std::string_view mode = spot.mode.empty() && moment_chooses ? gate.mode : spot.mode; !mode.empty()) params.set("mode", std::string(mode));
    return leave_for("play", std::move(params));
}

void HousePage::meow() {
    const Hotspot* spot = card_->spot();
    if (!spot || card_state(*spot, save_) != CardState::meow) return;
    meow_call(save_, wall_ms(), spot->room);
    store()->changed();
    kit::sfx("meow");
    open_card(*spot);
}

// ---- for an outside driver

void HousePage::add_operations() {
    operations.add("state", [this] {
        const Cell cell = life_.fip.cell();
        return Json{{"level", life_.level}, {"card", card_->spot() ? Json(card_->spot()->id) : Json()}, {"leaving", leaving_}, {"tapped", tapped_},
                    {"zoom", scene_->camera.zoom()}, {"fip", {{"x", life_.fip.at.x}, {"y", life_.fip.at.y}, {"cell", {cell.x, cell.y}}, {"path", life_.fip.path.size()}}}};
    });
    operations.add("hotspots", [this] {
        Json all = Json::array();
        for (const Hotspot& spot : life_.map.plan.hotspots)
            all.push_back({{"id", spot.id}, {"game", spot.game}, {"room", spot.room}, {"level", spot.level}, {"x", spot.at.x}, {"y", spot.at.y},
                           {"open", card_state(spot, save_) == CardState::open}, {"ported", find_game(spot.game) != nullptr}});
        return all;
    });
    // where a cell, or the sign of a game, is in the view
    const auto in_view = [this](Vec2 world) {
        const Vec2 at = scene_->to_view() * scene_->camera.to_view(world);
        return Json::array({at.x, at.y});
    };
    operations.add("cell_to_stage", [in_view](const Arguments& a) { return in_view({(a.count(0) + 0.5) * HOUSE_CELL, (a.count(1) + 0.5) * HOUSE_CELL}); });
    operations.add("badge_to_stage", [this, in_view](const Arguments& a) {
        const Hotspot* spot = life_.map.spot(a.text(0));
        return spot ? in_view(scene_->badge_at(*spot)) : Json();
    });
    operations.add("dbg_go_hotspot", [this](const Arguments& a) {
        const Hotspot* spot = life_.map.spot(a.text(0));
        if (spot) life_.go_to_game(*spot);
        return spot != nullptr;
    });
    operations.add("look_at", [this](const Arguments& a) { scene_->camera.centre_on({(a.number(0) + 0.5) * HOUSE_CELL, (a.number(1) + 0.5) * HOUSE_CELL}), scene_->camera.touched(); });
}

}  // namespace tuft
