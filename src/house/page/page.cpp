#include "house/page/page.h"

#include "games/registry.h"
#include "house/art/render_options.h"
#include "kit/fridge_note.h"
#include "kit/modal.h"
#include "kit/outcome_texts.h"
#include "platform/clock.h"
#include "rules/daily/daily.h"
#include "rules/game_info.h"
#include "rules/results.h"
#include "rules/trips.h"
#include "rules/world/gates.h"
#include "store/daily_time.h"
#include "store/store.h"
#include "ui/root_view.h"

namespace tuft {

using namespace house;

namespace {
constexpr double LONGEST_STEP = 0.05, SYNC = 2, ZOOM = 1.35;
constexpr double CARD_REST = 0.6;  // seconds: it comes up in 0.2, and a slow double click ends no later

// What a stage of this width leaves free around a card: it lies at the lower end, and in the middle of a wide window.
Edges around_card(double stage) {
    constexpr double WIDEST = 560;
    const double side = std::max(10.0, (stage - WIDEST) / 2);
    return {side, 0, side, 10};
}

class CardRoom : public Margin {
    void arrange() override {
        set_padding(around_card(size().x));
        Margin::arrange();
    }
};
}  // namespace

HousePage::HousePage()
    : save_(store()->get_save()),
      world_(save_, Mulberry32{system_random_bits()}, wall_ms(), HouseRenderOptions::chosen().decor_level()),
      toasts_([this](std::string_view text) { toast_->show_now(text); }) {
    build();
    set_updating(true);
    add_operations();
}

void HousePage::build() {
    add(kit::page_background());
    auto& column = kit::app_margin(*this, 8, 10, 2000).add<Column>(8);
    auto count = kit::biscuit_count(save_.biscuits, 17);
    biscuits_ = count.get();
    biscuits_->id = "biscPill";
    auto purse = kit::pill(kit::with_id(kit::label("★ " + number_text(stars_total(save_)), 17, INK, 600), "starPill"), std::move(count));
    purse->id = "purse";
    auto home = kit::with_id(kit::button("Den", kit::BACK, [this] { world_.go_to_den_door(); }), "denBtn");
    kit::set_icon(*home, "home", 18);
    column.add(kit::top_bar(std::move(home), "The house", std::move(purse)));

    auto& stage = column.add<Control>();
    stage.id = "corners";
    stage.set_expand(true, true);
    stage.set_clip(ClipShape::rounded, 22);
    scene_ = &stage.add<HouseScene>(world_);
    scene_->on_sign_tapped = [this](const Hotspot& spot) {
        close_card();
        tapped_ = "badge:" + spot.id;
        world_.go_to_game(spot);
    };
    scene_->on_floor_tapped = [this](std::string what) {
        close_card();
        tapped_ = std::move(what);
    };
    clock_ = &stage.add(kit::clock_pill());
    clock_->pin(0, 1, {10, -10});
    zoom_ = &stage.add<Row>(4);
    zoom_->id = "zoomBox";
    zoom_->pin(1, 1, {-10, -10});
    for (const auto& [name, sign, by] : {std::tuple{"zoomOut", "den/minus", 1 / ZOOM}, {"zoomIn", "den/plus", ZOOM}})
        zoom_->add(kit::icon_button(sign, [this, by = by] { scene_->camera.zoom_by(by); }, kit::ICON, 20)).id = name;
    card_ = &stage.add<CardRoom>().add<GameCard>(GameCard::Actions{
        .play = [this] { if (card_->spot()) launch(*card_->spot()); },
        .meow = [this] { meow(); },
        .nap = [this] { nap_at(card_->spot()); },
        .close = [this] { close_card(); },
        .downstairs = [this] { close_card(); world_.take_stairs(); }});
    card_->set_layout_align(LayoutAlign::fill, LayoutAlign::end);
    happy_day_banner_ = &add<kit::HappyDayBanner>();
    toast_ = &stage.add<kit::Toast>();
    toast_->pin(0.5, 0, {0, 12});
    auto& hint = column.add<Row>(8);
    hint.set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    hint.add(kit::icon("paw_on", 18));
    hint.add(kit::body_text("Tap to walk · tap a ★ to play · drag to look", 14, INK.with_alpha(0.8f), 800));
}

void HousePage::on_added() {
    const PageParams& params = router().params;
    const bool back = params.is_set("back");
    const auto& at = save_.house.fip_place;
    const bool is_on_a_floor = at && (at->level == 0 || at->level == -1);
    if (back && is_on_a_floor && world_.map.is_walkable({at->x, at->y}, at->level))
        world_.place_fip({at->x, at->y}, at->level);
    world_.take_news();  // it is how the visit begins
    if (Audio* sound = audio()) sound->start_ambience();
    const int treats = update_world(save_, wall_ms());
    store()->mark_changed();
    toasts_.wait(back || treats ? 0.3 : 0.5);
    toasts_.add(treats ? kit::treats_text(treats) + " from the shops!" : back ? "Back in the house" : "Tap a star to play a game");
    toasts_.add(std::exchange(root_view()->pending_toasts, {}));
    // Not as the den fades: there nobody would see what it brings. Back from a game, a new day may have begun.
    happened({.type = back ? daily::Event::Type::self : daily::Event::Type::house});
}

// Once the page knows how large it is.
void HousePage::begin() {
    const PageParams& params = router().params;
    idle_ = params.text("idle") != "0";
    const double level = params.number("level", world_.level);
    if (level != world_.level && (level == 0 || level == -1)) {
        world_.place_fip(world_.map.stairs(), int(level));
        world_.take_news();
    }
    scene_->show_fip();
    if (params.has("zoom")) scene_->camera.zoom_to(params.number("zoom", 1), scene_->size() * 0.5);
    if (double x, y; std::sscanf(params.text("look").c_str(), "%lf,%lf", &x, &y) == 2) look_at({x, y});
    if (const Hotspot* spot = world_.map.find_hotspot(params.text("card"))) world_.go_to_game(*spot);
}

void HousePage::look_at(Vec2 cell) {
    scene_->camera.centre_on(middle_of(cell));
    scene_->camera.note_touch();
}

void HousePage::on_removed() {
    std::ranges::move(toasts_.take_waiting(), std::back_inserter(root_view()->pending_toasts));
    if (Audio* sound = audio()) sound->stop_ambience();
}

void HousePage::update(double passed) {
    if (scene_->size().x <= 0) return;
    if (!std::exchange(begun_, true)) begin();
    const double dt = std::min(LONGEST_STEP, passed);
    const bool reads = kit::is_modal_open(*this);
    if (!reads && !world_.human.speech) toasts_.step(passed);  // a present's news waits for the thanks
    if ((until_sync_ -= dt) <= 0) {
        until_sync_ = SYNC;
        sync_clock("Home from the shops: ", "");
    }
    world_.idle_allowed = idle_ && !leaving_ && !reads && !card_->spot() && !scene_->is_touched();
    world_.step(dt, wall_ms());
    tell(world_.take_news());
    if (happy_ && !world_.fip.is_walking()) {  // it has come in
        happy_ = false;
        happy_day_banner_->show(save_, (scene_->to_view() * scene_->camera.to_view()).map_rect(world_.fip.outline()));
        kit::play_sound("win");
    }
    if (const Hotspot* spot = card_->spot(); spot && state_of(*spot) != shown_) open_card(*spot);
    zoom_->children()[0]->set_enabled(scene_->camera.can_zoom_out());
    zoom_->children()[1]->set_enabled(scene_->camera.can_zoom_in());
}

int HousePage::sync_clock(std::string_view before, std::string_view after) {
    clock_->show_time(wall_ms(), save_);
    const int treats = update_world(save_, wall_ms());
    if (treats) {
        store()->mark_changed();
        toasts_.show_now(std::string(before) + kit::treats_text(treats) + std::string(after) + "!");
    }
    return treats;
}

void HousePage::on_app_event(AppEvent event) {
    if (event == AppEvent::unfocused || event == AppEvent::suspended) store()->mark_changed();
    if (event != AppEvent::resumed) return;
    sync_clock("", " from the shops");
    happened({.type = daily::Event::Type::self});  // a new day may have begun
}

void HousePage::happened(const daily::Event& event) {
    const daily::Outcome out = daily::apply_event(save_, daily_time_now(), event);
    day_log_.add(out);
    toasts_.add(kit::outcome_texts(out, save_, kit::ReportingPage::house));
    biscuits_->set(save_.biscuits);
    happy_ = happy_ || out.became_happy_day;
    store()->mark_changed();
}

void HousePage::tell(const HouseNews& news) {
    for (const std::string_view sound : news.sounds) kit::play_sound(sound);
    for (const std::string& text : news.toasts) toasts_.show_now(text);
    for (const daily::Event& event : news.events) happened(event);
    if (news.save_changed) store()->mark_changed();
    if (news.fip_placed) scene_->show_fip();
    if (news.reached_game) {
        kit::play_sound("meow");
        open_card(*news.reached_game);
    }
    if (news.at_fridge) read_fridge_note();
    at_flap_ = (news.at_den_door || (at_flap_ && world_.fip.is_resting())) && !leave_for("den", {});
}

void HousePage::read_fridge_note() {
    auto close = kit::with_id(kit::button("Close", kit::BIG, [this] {
        kit::close_modal(*this);
        world_.delay_idle();
    }), "fridgeOk");
    kit::play_sound("meow");
    auto note = kit::fridge_note(daily::fridge_note(save_, daily_time_now()));
    auto rows = kit::rows(kit::heading("On the fridge"), std::move(note), std::move(close));
    kit::open_modal(*this, std::move(rows), "fridge", kit::PRESS_GUARD_SECONDS);
}

// ---- cards

CardState HousePage::state_of(const Hotspot& spot) { return card_state(scene_->signs.gate_state(spot), world_); }

void HousePage::open_card(const Hotspot& spot) {
    if (card_->spot() != &spot) {
        root_view()->release_touches();
        root_view()->ignore_presses(*card_);  // it comes when the Fip has got there
        root_view()->ignore_presses(*scene_, CARD_REST);
    }
    shown_ = state_of(spot);
    card_->show(spot, scene_->signs.gate_state(spot), world_);
    scene_->hidden_sign = &spot;
    const double stage = scene_->size().x;
    scene_->covered_height = card_->needed_height(stage - around_card(stage).horizontal()) + 16;
    scene_->fit_camera();
    scene_->camera.forget_touch();  // it lifts the Fip above the card
    clock_->set_visible(false);
    zoom_->set_visible(false);
}

void HousePage::close_card() {
    if (!card_->spot()) return;
    card_->hide();
    scene_->hidden_sign = nullptr;
    scene_->covered_height = 0;
    scene_->fit_camera();
    clock_->set_visible(true);
    zoom_->set_visible(true);
}

bool HousePage::handle_back_button() {
    if (kit::close_modal(*this)) return true;
    const bool open = card_->spot();
    close_card();
    return open;
}

// Only what the router has taken counts: while a page fades in it takes nothing, and the house stays as it is.
bool HousePage::leave_for(std::string_view page, PageParams params) {
    if (leaving_) return false;
    store()->mark_changed();
    leaving_ = stays_ || kit::go_to_page(page, params);
    if (leaving_) left_for_.add({std::string(page), std::move(params)});
    return leaving_;
}

bool HousePage::launch(const Hotspot& spot) {
    if (leaving_ || state_of(spot) != CardState::open) return false;
    const Cell at = world_.fip.cell();
    save_.house.fip_place = {{at.x, at.y, world_.level}};
    PageParams params = {{"game", std::string(spot.game)}, {"from", "house"}};
    if (const std::string_view mode = start_mode(spot, scene_->signs.gate_state(spot)); !mode.empty()) params.set("mode", std::string(mode));
    if (leave_for(find_game(spot.game)->page, std::move(params))) kit::play_sound("meow");
    return leaving_;
}

void HousePage::meow() {
    const Hotspot* spot = card_->spot();
    if (!spot || state_of(*spot) != CardState::meow) return;
    world_.call_human(spot->room);
    open_card(*spot);
}

void HousePage::nap_at(const Hotspot* spot) {
    const NapPlace* place = spot ? world_.nap_place_for(*spot) : nullptr;
    close_card();
    if (place) world_.go_to_nap(*place);
}

}  // namespace tuft
