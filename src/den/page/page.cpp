#include "den/page/page.h"

#include "den/page/texts.h"
#include "den/panels/diary.h"
#include "kit/modal.h"
#include "kit/navigation.h"
#include "kit/share.h"
#include "kit/sound_controls.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "rules/care.h"
#include "rules/daily/bond.h"
#include "rules/daily/daily.h"
#include "rules/daily/garden.h"
#include "rules/daily/wishes.h"
#include "rules/den/catalogue.h"
#include "rules/former_fip.h"
#include "rules/trips.h"
#include "store/daily_time.h"
#include "store/store.h"
#include "ui/root_view.h"

namespace tuft {

using namespace den;

namespace {
constexpr double MAX_STEP = 0.05;               // longest step of the simulation, in seconds
constexpr double CLOCK_UPDATE_INTERVAL = 2, SAVE_INTERVAL = 30;  // seconds
constexpr double FIRST_TOAST_AFTER = 0.6;       // seconds after the page has opened
constexpr double EVENTS_AFTER = 0.45;           // seconds from closing the last panel to the diary or a celebration
constexpr double GREETING_AFTER = 1.4;          // seconds from closing the last panel to the Fip's greeting
constexpr double ROOM_TOAST_AFTER = 1.9;        // seconds after a room was added
constexpr double MIN_SLEEP_MS = 60e3;           // if the den wasn't updated for longer, the device was asleep
constexpr double FIP_BELOW_MIDDLE = 60;         // units from the middle of the view to the Fip when the page opens
}  // namespace

DenPage::DenPage()
    : save_(store()->get_save()),
      home_(catch_up(save_, wall_clock_ms())),
      world_(save_, Mulberry32{system_random_bits()}),
      toasts_([this](std::string_view text) { panels_->toast(text); }) {
    panels_ = &add<DenPanels>(*this, env_is_set("DEN_NO_UI"));
    scene_ = &panels_->den_view().add<DenScene>(world_, [this](Vec2 at) { tap(at); });
    photos_.emplace(world_, *scene_, *panels_);
    set_updating(true);
    add_operations();
}

void DenPage::on_added() {
    make_resident(save_);
    world_.sky = sky_at(wall_clock_ms(), save_);
    panels_->refresh();
    scene_->fit_camera();
    scene_->camera.centre_on(feet_on(world_.fip.at) - Vec2{0, FIP_BELOW_MIDDLE});
    if (Audio* sound = audio()) sound->start_ambience();

    toasts_.wait(FIRST_TOAST_AFTER);
    if (const std::string greeting = home_.greeting(save_); !greeting.empty()) toasts_.add(greeting);
    toasts_.add(std::exchange(root_view()->pending_toasts, {}));
    // The Fip greets a new player even though it hasn't learned that trick yet.
    const bool is_first_time = open_day().first_opening;
    has_greeting_ = is_first_time || std::ranges::count(daily::known_tricks(save_), "greeting");
    kit::show_linked_friend(*panels_, [this] { on_fip_adopted(); });
}

void DenPage::on_removed() {
    std::ranges::move(toasts_.take_waiting(), std::back_inserter(root_view()->pending_toasts));
    if (Audio* sound = audio()) sound->stop_ambience();
}

// ---- Time

void DenPage::update(double frame_dt) {
    const bool reads_dialog = kit::is_modal_open(*panels_);
    if (!reads_dialog) toasts_.step(frame_dt);
    const double dt = std::min(MAX_STEP, frame_dt) * simulation_speed_;
    update_regularly(dt);
    photos_->step();

    const bool is_player_busy = mode_ == Mode::deco || photos_->photo() || panels_->covers_den();
    world_.idle_allowed = idle_allowed_ && !is_player_busy;
    world_.step(dt);
    handle_news(world_.take_news());
    show_waiting_events(frame_dt);

    // Words near the Fip stay within the view while the Fip is in it.
    const Rect visible = scene_->camera.visible_world();
    const bool is_fip_visible = visible.contains(world_.fip.shown_feet);
    world_.effects.visible_area = is_fip_visible ? visible : Effects().visible_area;
    refresh_panels_after_camera();
}

void DenPage::update_regularly(double dt) {
    secs_to_clock_update_ -= dt;
    if (secs_to_clock_update_ <= 0) {
        secs_to_clock_update_ = CLOCK_UPDATE_INTERVAL;
        update_by_clock();
    }
    secs_to_save_ -= dt;
    if (secs_to_save_ <= 0) {
        secs_to_save_ = SAVE_INTERVAL;
        store()->mark_changed();
    }
}

void DenPage::refresh_panels_after_camera() {
    const Camera& camera = scene_->camera;
    const CameraState now{.room = mode_ == Mode::deco ? view_state().room : 0,
                          .can_zoom_in = camera.can_zoom_in(),
                          .can_zoom_out = camera.can_zoom_out()};
    if (now == camera_state_) return;
    camera_state_ = now;
    panels_->refresh();
}

int DenPage::update_by_clock() {
    const daily::Time time = daily_time_now();
    // No app event is sent when a laptop wakes up. It can only be recognised by the time that has passed.
    const bool was_asleep = time.now - save_.diary.last_on_screen.value_or(time.now) > MIN_SLEEP_MS;
    if (was_asleep) open_day();
    update_needs(save_, time.now);
    world_.sky = sky_at(time.now, save_);
    const int treats = update_world(save_, time.now);
    if (treats) {
        toasts_.show_now("Your human is home from the shops: " + kit::treats_text(treats) + "!");
        store()->mark_changed();
    }
    show_outcome(daily::update_day(save_, time));
    daily::note_on_screen(save_, time);
    panels_->update_clock();
    return treats;
}

void DenPage::on_app_event(AppEvent event) {
    if (event == AppEvent::unfocused || event == AppEvent::suspended) {
        daily::note_on_screen(save_, daily_time_now());
        store()->mark_changed();
    }
    if (event != AppEvent::resumed) return;
    const int treats = update_world(save_, wall_clock_ms());
    if (treats) toasts_.show_now(kit::treats_text(treats) + " from the shops!");
    // This has to come before update_by_clock(), which notes that the den is on screen. The diary reports on the time
    // since the den was last on screen.
    open_day();
    update_by_clock();
}

// ---- News

void DenPage::handle_news(const DenNews& news) {
    for (const std::string_view sound : news.sounds) kit::play_sound(sound);
    for (const std::string& text : news.toasts) toasts_.show_now(text);
    for (const daily::Event& event : news.events) on_daily_event(event);
    if (!news.new_rooms.empty()) {
        scene_->fit_camera();
        const std::string text = new_room_text(news.new_rooms.front());
        timeline().after(ROOM_TOAST_AFTER, [this, text] { toasts_.show_now(text); });
    }
    if (news.save_changed) on_save_changed();
    else if (news.selection_changed) panels_->refresh();
    if (news.unplaceable) panels_->shake_tile(*news.unplaceable);
    if (news.at_house_door || waits_at_door_) open_house();
}

void DenPage::on_daily_event(const daily::Event& event) {
    show_outcome(daily::apply_event(save_, daily_time_now(), event));
}

void DenPage::show_outcome(const daily::Outcome& outcome, kit::ReportingPage page) {
    day_log_.add(outcome);
    const std::vector<std::string> texts = kit::outcome_texts(outcome, save_, page);
    if (outcome.window_box_hung) world_.on_den_changed(ChangedBy::game);
    world_.show_outcome(outcome);
    has_celebration_ = has_celebration_ || outcome.became_happy_day;
    const bool has_news = !texts.empty() || outcome.new_day || outcome.became_happy_day || outcome.bond_points;
    if (!has_news) return;
    toasts_.add(texts);
    on_save_changed();
}

daily::Outcome DenPage::open_day() {
    const daily::Outcome outcome = daily::open_den(save_, daily_time_now());
    show_outcome(outcome, kit::ReportingPage::opening_den);
    on_save_changed();
    secs_uncovered_ = 0;
    if (!outcome.diary_page) return outcome;
    new_diary_page_ = outcome.diary_page;
    // If an older diary page or the note on the fridge is still open, the new page replaces it at once.
    const std::string open_dialog = kit::is_modal_open(*panels_) ? kit::get_or_add_modal(*panels_).kind : "";
    if (open_dialog == "diary" || open_dialog == "fridge") {
        kit::close_modal(*panels_);
        show_waiting_events(EVENTS_AFTER);
    }
    return outcome;
}

void DenPage::show_waiting_events(double dt) {
    secs_uncovered_ = panels_->covers_den() ? 0 : secs_uncovered_ + dt;
    if (secs_uncovered_ < EVENTS_AFTER) return;
    if (new_diary_page_ && panels_->can_open_dialog()) {
        const DiaryPage page = *new_diary_page_;
        new_diary_page_.reset();
        return show_new_diary_page(*panels_, page);
    }
    // A new day may have begun since the last wish came true. In that case, there is nothing to celebrate any more.
    const bool celebrates = has_celebration_ && daily::all_wishes_granted(save_);
    has_celebration_ = false;
    if (celebrates) {
        world_.celebrate_happy_day();
        const Transform world_to_page = scene_->to_view() * scene_->camera.to_view();
        panels_->show_happy_day_banner(world_to_page.map_rect(world_.fip.outline()));
    }
    if (has_greeting_ && secs_uncovered_ >= GREETING_AFTER) {
        has_greeting_ = false;
        world_.greet_player();
    }
}

void DenPage::on_save_changed() {
    store()->mark_changed();
    panels_->refresh();
}

// ---- The player's commands

bool DenPage::intercept_touch(const Touch& touch) {
    if (touch.phase == TouchEvent::down) world_.delay_idle();
    return false;
}

void DenPage::tap(Vec2 at) {
    if (photos_->tap(at)) return;
    switch (world_.tap(at)) {
        case DenWorld::TapResult::handled: break;
        case DenWorld::TapResult::garden:
            if (daily::has_garden(save_)) panels_->open_sheet(GARDEN_SHEET);
            else toasts_.show_now("The window box isn't up yet");
            break;
        case DenWorld::TapResult::house: leave_for_house(); break;
        case DenWorld::TapResult::spring_game:
            store()->mark_changed();
            if (kit::go_to_page("play", {{"game", "devuvar_adevad"}, {"mode", "spring"}})) {
                world_.bubble.reset();
                kit::play_sound("jump");
            }
            break;
    }
}

DenController::ViewState DenPage::view_state() const {
    const Camera& camera = scene_->camera;
    const int room = world_.map.nearest_room(camera.visible_world().centre().x);
    return {.mode = mode_,
            .selected = world_.map.item(world_.decorator.selected),
            .room = room,
            .can_zoom_in = camera.can_zoom_in(),
            .can_zoom_out = camera.can_zoom_out(),
            .photo = photos_->photo()};
}

void DenPage::set_mode(Mode mode) {
    const bool was_decorating = mode_ == Mode::deco;
    mode_ = mode;
    scene_->follows_fip = mode != Mode::deco;
    world_.bubble_allowed = mode == Mode::live;
    world_.delay_idle();
    if (mode == Mode::deco) {
        world_.decorator.begin();
        toasts_.show_now("Drag things to move them");
    } else if (was_decorating) {
        world_.decorator.end();
        toasts_.show_now("Looking lovely!");
        store()->mark_changed();
    }
    panels_->refresh();
}

bool DenPage::place_spare(ThingId thing) {
    Camera& camera = scene_->camera;
    const Vec2 middle_of_view = camera.to_world(camera.limits().view_size * 0.5);
    if (!world_.decorator.place_spare(thing, middle_of_view)) return false;
    // If the thing was placed outside the view, perhaps in another room, the view moves to it.
    const Vec2 cell = world_.map.middle(world_.decorator.selected) + Vec2{0.5, 1};
    const Vec2 place = cell_corner(cell.x, cell.y);
    const Rect visible = camera.visible_world();
    if (place.x < visible.x || place.x > visible.right()) camera.centre_on(place);
    return true;
}

void DenPage::carry_spare(ThingId thing, Vec2 in_view) {
    const Vec2 in_scene = scene_->to_view().inverse() * in_view;
    scene_->dragger.carry_spare(thing, in_scene);
}

void DenPage::care_for(CareAction care) {
    world_.delay_idle();
    switch (care) {
        case CareAction::feed: world_.feed(); break;
        case CareAction::treat: world_.feed_treat(); break;
        case CareAction::wand: world_.do_self_act(SelfAct::wand); break;
        case CareAction::cuddle: world_.do_self_act(SelfAct::cuddle); break;
    }
}

void DenPage::leave_for_house() {
    if (mode_ != Mode::live) set_mode(Mode::live);
    // Once all of the day's wishes have come true, the note on the fridge tells the player
    // about tomorrow. It appears once a day, before the player leaves for the house.
    const bool has_read_note = save_.wishes.note_read_day == save_.wishes.day;
    if (daily::all_wishes_granted(save_) && !has_read_note && panels_->can_open_dialog())
        return show_fridge_note(*panels_, [this] { leave_for_house(); });
    world_.go_to_house_door();
}

// Opens the page of the house. That isn't possible while another page is still fading.
// The Fip then waits at the door, and this is called again in the next frame.
void DenPage::open_house() {
    waits_at_door_ = !kit::go_to_page("house");
    if (waits_at_door_) return;
    kit::play_sound("jump");
    store()->mark_changed();
}

void DenPage::on_fip_adopted() {
    make_resident(save_);
    world_.show_joy();
    on_save_changed();
    toasts_.show_now("Hello, " + fip_name(save_.fip_look()) + "!");
}

void DenPage::open_photo() {
    world_.delay_idle();
    if (mode_ != Mode::live) set_mode(Mode::live);
    photos_->open();
}

bool DenPage::handle_back_button() {
    if (kit::close_modal(*panels_)) return true;
    if (panels_->covers_den()) panels_->close_sheets();
    else if (photos_->photo()) photos_->close();
    else if (mode_ != Mode::live) set_mode(Mode::live);
    else return false;
    return true;
}

void DenPage::zoom(double factor) {
    world_.delay_idle();
    scene_->camera.zoom_by(factor);
    panels_->refresh();
}

void DenPage::show_room(int room) {
    if (room < 0 || room >= int(save_.den.rooms.size())) return;
    constexpr double ABOVE_FLOOR = 20;  // units from the floor's upper edge to the middle of the view
    const double middle = world_.map.first_column(room) + save_.den.rooms[size_t(room)].w / 2.0;
    scene_->camera.centre_on(cell_corner(middle, 0) - Vec2{0, ABOVE_FLOOR});
    scene_->camera.note_touch();
}

}  // namespace tuft
