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
constexpr double MAX_STEP = 0.05;            // longest step of the simulation, in seconds
constexpr double CLOCK_UPDATE_INTERVAL = 2;  // seconds between two calls of update_by_clock()
constexpr double ZOOM_FACTOR = 1.35;         // for each press of a zoom button
// Seconds for which the house ignores presses after a card has opened. This is longer than a slow double click.
constexpr double CARD_GUARD_SECONDS = 0.6;

// Returns the margins of a card at the bottom of a stage with this width. In a wide window, the card is centred and has
// its maximum width.
Edges card_margin(double stage_width) {
    constexpr double MAX_CARD_WIDTH = 560, MIN_MARGIN = 10;
    const double side = std::max(MIN_MARGIN, (stage_width - MAX_CARD_WIDTH) / 2);
    return {side, 0, side, MIN_MARGIN};
}

class CardMargin : public Margin {
    void arrange() override {
        set_padding(card_margin(size().x));
        Margin::arrange();
    }
};
}  // namespace

// ---- controls ----

HousePage::HousePage()
    : save_(store()->get_save()),
      world_(save_, Mulberry32{system_random_bits()}, wall_clock_ms(), HouseRenderOptions::chosen().decor_level()),
      toasts_([this](std::string_view text) { toast_->show_now(text); }) {
    add(kit::page_background());
    auto& column = kit::app_margin(*this, 8, 10, 2000).add<Column>(8);
    add_top_bar(column);
    add_stage(column);
    happy_day_banner_ = &add<kit::HappyDayBanner>();
    add_hint(column);
    set_updating(true);
    add_operations();
}

void HousePage::add_top_bar(Column& column) {
    auto count = kit::biscuit_count(save_.biscuits, 17);
    biscuits_ = count.get();
    biscuits_->id = "biscPill";
    auto stars = kit::with_id(kit::label("★ " + number_text(stars_total(save_)), 17, INK, 600), "starPill");
    auto purse = kit::pill(std::move(stars), std::move(count));
    purse->id = "purse";
    auto home = kit::with_id(kit::button("Den", kit::BACK, [this] { world_.go_to_den_door(); }), "denBtn");
    kit::set_icon(*home, "home", 18);
    column.add(kit::top_bar(std::move(home), "The house", std::move(purse)));
}

void HousePage::add_stage(Column& column) {
    auto& stage = column.add<Control>();
    stage.id = "corners";
    stage.set_expand(true, true);
    stage.set_clip(ClipShape::rounded, 22);
    add_scene(stage);
    clock_ = &stage.add(kit::clock_pill());
    clock_->pin(0, 1, {10, -10});
    add_zoom_buttons(stage);
    add_card(stage);
    toast_ = &stage.add<kit::Toast>();
    toast_->pin(0.5, 0, {0, 12});
}

void HousePage::add_scene(Control& stage) {
    scene_ = &stage.add<HouseScene>(world_);
    scene_->on_sign_tapped = [this](const Hotspot& spot) {
        close_card();
        last_tap_ = "badge:" + spot.id;
        world_.go_to_game(spot);
    };
    scene_->on_floor_tapped = [this](std::string what) {
        close_card();
        last_tap_ = std::move(what);
    };
}

void HousePage::add_zoom_buttons(Control& stage) {
    zoom_buttons_ = &stage.add<Row>(4);
    zoom_buttons_->id = "zoomBox";
    zoom_buttons_->pin(1, 1, {-10, -10});
    const auto add_zoom_button = [this](std::string_view id, std::string_view icon, double factor) {
        const auto zoom = [this, factor] { scene_->camera.zoom_by(factor); };
        zoom_buttons_->add(kit::icon_button(icon, zoom, kit::ICON, 20)).id = id;
    };
    add_zoom_button("zoomOut", "den/minus", 1 / ZOOM_FACTOR);
    add_zoom_button("zoomIn", "den/plus", ZOOM_FACTOR);
}

void HousePage::add_card(Control& stage) {
    card_ = &stage.add<CardMargin>().add<GameCard>(GameCard::Actions{
        .play = [this] { if (card_->spot()) start_game(*card_->spot()); },
        .meow = [this] { call_human(); },
        .nap = [this] { nap_at_game(); },
        .close = [this] { close_card(); },
        .downstairs = [this] { close_card(); world_.take_stairs(); }});
    card_->set_layout_align(LayoutAlign::fill, LayoutAlign::end);
}

void HousePage::add_hint(Column& column) {
    auto& hint = column.add<Row>(8);
    hint.set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    hint.add(kit::icon("paw_on", 18));
    hint.add(kit::body_text("Tap to walk · tap a ★ to play · drag to look", 14, INK.with_alpha(0.8f), 800));
}

// ---- opening and leaving the page ----

void HousePage::on_added() {
    const bool is_back_from_game = router().params.is_set("back");
    const auto& place = save_.house.fip_place;
    const bool has_level = place && (place->level == 0 || place->level == -1);
    if (is_back_from_game && has_level && world_.map.is_walkable({place->x, place->y}, place->level))
        world_.place_fip({place->x, place->y}, place->level);
    world_.take_news();  // discards the news that the Fip was moved, because the view moves to the Fip anyway
    if (Audio* sound = audio()) sound->start_ambience();
    const int treats = update_world(save_, wall_clock_ms());
    store()->mark_changed();

    toasts_.wait(is_back_from_game || treats ? 0.3 : 0.5);
    std::string greeting = is_back_from_game ? "Back in the house" : "Tap a star to play a game";
    if (treats) greeting = kit::treats_text(treats) + " from the shops!";
    toasts_.add(greeting);
    toasts_.add(std::exchange(root_view()->pending_toasts, {}));
    // Report the visit here, not in the den, so that the player sees what they get for it. The return from a game isn't
    // a new visit, but a new day may have begun.
    on_daily_event({.type = is_back_from_game ? daily::Event::Type::rest : daily::Event::Type::house});
}

void HousePage::apply_params() {
    const PageParams& params = router().params;
    idle_allowed_ = params.text("idle") != "0";
    const double level = params.number("level", world_.level);
    if (level != world_.level && (level == 0 || level == -1)) {
        world_.place_fip(world_.map.stairs(), int(level));
        world_.take_news();
    }
    scene_->show_fip();
    if (params.has("zoom")) scene_->camera.zoom_to(params.number("zoom", 1), scene_->size() * 0.5);
    double x = 0, y = 0;
    const bool has_cell = std::sscanf(params.text("look").c_str(), "%lf,%lf", &x, &y) == 2;
    if (has_cell) look_at({x, y});
    if (const Hotspot* spot = world_.map.find_hotspot(params.text("card"))) world_.go_to_game(*spot);
}

void HousePage::look_at(Vec2 cell) {
    scene_->camera.centre_on(middle_of(cell));
    scene_->camera.note_touch();  // keeps the view from returning to the Fip at once
}

void HousePage::on_removed() {
    std::ranges::move(toasts_.take_waiting(), std::back_inserter(root_view()->pending_toasts));
    if (Audio* sound = audio()) sound->stop_ambience();
}

// The router refuses to open a page while another one is still fading in or out. Then this page stays open.
bool HousePage::leave_for(std::string_view page, PageParams params) {
    if (is_leaving_) return false;
    store()->mark_changed();
    is_leaving_ = only_pretends_to_leave_ || kit::go_to_page(page, params);
    if (is_leaving_) left_for_.add({std::string(page), std::move(params)});
    return is_leaving_;
}

bool HousePage::start_game(const Hotspot& spot) {
    if (is_leaving_ || card_state_of(spot) != CardState::open) return false;
    const Cell fip_cell = world_.fip.cell();
    save_.house.fip_place = {{fip_cell.x, fip_cell.y, world_.level}};
    PageParams params = {{"game", std::string(spot.game)}, {"from", "house"}};
    const GameAvailability& availability = scene_->signs.availability_of(spot);
    const std::string_view mode = starting_mode(spot, availability);
    if (!mode.empty()) params.set("mode", std::string(mode));
    if (leave_for(find_game(spot.game)->page, std::move(params))) kit::play_sound("meow");
    return is_leaving_;
}

// ---- time ----

void HousePage::update(double frame_dt) {
    if (scene_->size().x <= 0) return;
    if (!has_begun_) {
        has_begun_ = true;
        apply_params();
    }
    const double dt = std::min(MAX_STEP, frame_dt);
    const bool is_dialog_open = kit::is_modal_open(*this);
    // When the Fip gives its human a present, the human first says thank you. The toasts about the present come later.
    if (!is_dialog_open && !world_.human.speech) toasts_.step(frame_dt);
    secs_to_clock_update_ -= dt;
    if (secs_to_clock_update_ <= 0) {
        secs_to_clock_update_ = CLOCK_UPDATE_INTERVAL;
        const int treats = update_by_clock();
        if (treats) toasts_.show_now("Home from the shops: " + kit::treats_text(treats) + "!");
    }

    const bool is_player_busy = is_dialog_open || card_->spot() || scene_->is_touched();
    world_.idle_allowed = idle_allowed_ && !is_leaving_ && !is_player_busy;
    world_.step(dt, wall_clock_ms());
    handle_news(world_.take_news());

    // The banner must not cover the Fip, so it only appears once the Fip stands still.
    if (has_celebration_ && !world_.fip.is_walking()) celebrate_happy_day();
    const Hotspot* spot = card_->spot();
    if (spot && card_state_of(*spot) != shown_card_state_) open_card(*spot);
    zoom_buttons_->children()[0]->set_enabled(scene_->camera.can_zoom_out());
    zoom_buttons_->children()[1]->set_enabled(scene_->camera.can_zoom_in());
}

int HousePage::update_by_clock() {
    clock_->show_time(wall_clock_ms(), save_);
    const int treats = update_world(save_, wall_clock_ms());
    if (treats) store()->mark_changed();
    return treats;
}

int HousePage::update_after_pause() {
    const int treats = update_by_clock();
    if (treats) toasts_.show_now(kit::treats_text(treats) + " from the shops!");
    return treats;
}

void HousePage::on_app_event(AppEvent event) {
    if (event == AppEvent::unfocused || event == AppEvent::suspended) store()->mark_changed();
    if (event != AppEvent::resumed) return;
    update_after_pause();
    on_daily_event({.type = daily::Event::Type::rest});  // a new day may have begun
}

// ---- news ----

void HousePage::handle_news(const HouseNews& news) {
    for (const std::string_view sound : news.sounds) kit::play_sound(sound);
    for (const std::string& text : news.toasts) toasts_.show_now(text);
    for (const daily::Event& event : news.events) on_daily_event(event);
    if (news.save_changed) store()->mark_changed();
    if (news.fip_placed) scene_->show_fip();
    if (news.reached_game) {
        kit::play_sound("meow");
        open_card(*news.reached_game);
    }
    if (news.at_fridge) show_fridge_note();

    // If the den's page can't be opened yet, the Fip waits at the cat flap. The page tries again in each frame, until
    // it succeeds or the player sends the Fip elsewhere.
    const bool wants_to_leave = news.at_den_door || (waits_at_den_door_ && world_.fip.is_resting());
    waits_at_den_door_ = wants_to_leave && !leave_for("den", {});
}

void HousePage::on_daily_event(const daily::Event& event) {
    const daily::Outcome outcome = daily::apply_event(save_, daily_time_now(), event);
    day_log_.add(outcome);
    toasts_.add(kit::outcome_texts(outcome, save_, kit::ReportingPage::house));
    biscuits_->set(save_.biscuits);
    has_celebration_ = has_celebration_ || outcome.became_happy_day;
    store()->mark_changed();
}

void HousePage::celebrate_happy_day() {
    has_celebration_ = false;
    const Transform house_to_page = scene_->to_view() * scene_->camera.to_view();
    happy_day_banner_->show(save_, house_to_page.map_rect(world_.fip.outline()));
    kit::play_sound("win");
}

void HousePage::show_fridge_note() {
    const auto close = [this] {
        kit::close_modal(*this);
        world_.delay_idle();
    };
    auto close_button = kit::with_id(kit::button("Close", kit::BIG, close), "fridgeOk");
    kit::play_sound("meow");
    auto note = kit::fridge_note(daily::fridge_note(save_, daily_time_now()));
    auto rows = kit::rows(kit::heading("On the fridge"), std::move(note), std::move(close_button));
    kit::open_modal(*this, std::move(rows), "fridge", kit::PRESS_GUARD_SECONDS);
}

// ---- the card of a game ----

CardState HousePage::card_state_of(const Hotspot& spot) {
    return card_state(scene_->signs.availability_of(spot), world_);
}

void HousePage::open_card(const Hotspot& spot) {
    const bool is_new = card_->spot() != &spot;
    if (is_new) {
        // The card opens when the Fip arrives. The player may be tapping something else at that moment, and mustn't
        // press a button of the card by mistake.
        root_view()->release_touches();
        root_view()->ignore_presses(*card_);
        root_view()->ignore_presses(*scene_, CARD_GUARD_SECONDS);
    }
    shown_card_state_ = card_state_of(spot);
    card_->show(spot, scene_->signs.availability_of(spot), world_);
    scene_->hidden_sign = &spot;
    const double stage_width = scene_->size().x;
    scene_->covered_height = card_->needed_height(stage_width - card_margin(stage_width).horizontal()) + 16;
    scene_->fit_camera();
    scene_->camera.forget_touch();  // the view follows the Fip at once, because the card may cover it
    clock_->set_visible(false);
    zoom_buttons_->set_visible(false);
}

void HousePage::close_card() {
    if (!card_->spot()) return;
    card_->hide();
    scene_->hidden_sign = nullptr;
    scene_->covered_height = 0;
    scene_->fit_camera();
    clock_->set_visible(true);
    zoom_buttons_->set_visible(true);
}

bool HousePage::handle_back_button() {
    if (kit::close_modal(*this)) return true;
    const bool has_card = card_->spot();
    close_card();
    return has_card;
}

void HousePage::call_human() {
    const Hotspot* spot = card_->spot();
    if (!spot || card_state_of(*spot) != CardState::meow) return;
    world_.call_human(spot->room);
    open_card(*spot);
}

void HousePage::nap_at_game() {
    const Hotspot* spot = card_->spot();
    const NapPlace* place = spot ? world_.nap_place_for(*spot) : nullptr;
    close_card();
    if (place) world_.go_to_nap(*place);
}

}  // namespace tuft
