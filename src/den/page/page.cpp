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
constexpr double LONGEST_STEP = 0.05;                      // seconds: after a longer frame the den has lived less
constexpr double FIRST_WORD = 0.6;                         // seconds after the start
constexpr double COMES_FORWARD = 0.45, FIP_GREETS = 1.4;   // after the den has come into sight
constexpr double ROOM_WORD = 1.9;                          // after a room has opened
constexpr double SLEPT = 60e3;                             // ms in which the den hasn't moved: the machine was asleep
constexpr double ROOM_FOR_FIP = 60;                        // it begins so far below the middle of the view
}  // namespace

DenPage::DenPage()
    : save_(store()->get_save()), home_(catch_up(save_, wall_ms())), world_(save_, Mulberry32{system_random_bits()}),
      toasts_([this](std::string_view text) { panels_->toast(text); }) {
    panels_ = &add<DenPanels>(*this, env_is_set("DEN_NO_UI"));
    scene_ = &panels_->den_view().add<DenScene>(world_, [this](Vec2 at) { tap(at); });
    photos_.emplace(world_, *scene_, *panels_);
    set_updating(true);
    add_operations();
}

void DenPage::on_added() {
    make_resident(save_);
    world_.sky = sky_at(wall_ms(), save_);
    panels_->refresh();
    scene_->fit_camera();
    scene_->camera.centre_on(feet_on(world_.fip.at) - Vec2{0, ROOM_FOR_FIP});
    if (Audio* sound = audio()) sound->start_ambience();

    toasts_.wait(FIRST_WORD);
    if (const std::string greeting = home_.greeting(save_); !greeting.empty()) toasts_.add(greeting);
    toasts_.add(std::exchange(root_view()->pending_toasts, {}));
    // Who comes for the first time is greeted as by an old friend: that shows whom all this is about.
    greets_ = open_day().first_opening || std::ranges::count(daily::known_tricks(save_), "greeting");
    kit::show_linked_friend(*panels_, [this] { adopted(); });
}

void DenPage::on_removed() {
    std::ranges::move(toasts_.take_waiting(), std::back_inserter(root_view()->pending_toasts));
    if (Audio* sound = audio()) sound->stop_ambience();
}

// ---- Time

void DenPage::update(double passed) {
    if (!kit::is_modal_open(*panels_)) toasts_.step(passed);  // who reads a page of the diary isn't told anything else meanwhile
    const double dt = std::min(LONGEST_STEP, passed) * pace_;
    if ((until_2_ -= dt) <= 0) {
        until_2_ = 2;
        every_2_seconds();
    }
    if ((until_30_ -= dt) <= 0) {
        until_30_ = 30;
        every_30_seconds();
    }
    photos_->step();
    world_.idle_allowed = finds_itself_busy_ && mode_ != Mode::deco && !photos_->photo() && !panels_->busy();
    world_.step(dt);
    tell(world_.take_news());
    come_forward(passed);
    const Camera& view = scene_->camera;
    // Words stay in the view with the Fip. One that is out of it keeps its words.
    const Rect visible = view.visible_world();
    world_.effects.visible_area = visible.contains(world_.fip.shown_feet) ? visible : Effects().visible_area;
    // Fingers zoom and swipe, too: the buttons and the tray follow.
    const std::tuple shown{mode_ == Mode::deco ? view_state().room : 0, view.can_zoom_in(), view.can_zoom_out()};
    if (std::exchange(view_, shown) != shown) panels_->refresh();
}

int DenPage::every_2_seconds() {
    const daily::Time time = daily_time_now();
    if (time.now - save_.diary.last.value_or(time.now) > SLEPT) open_day();  // a laptop's lid was closed: nobody tells when it opens
    update_needs(save_, time.now);  // soon after that, too: what is fed then counts from there
    world_.sky = sky_at(time.now, save_);
    const int treats = clock_sync(save_, time.now);
    if (treats) {
        toasts_.show_now("Your human is home from the shops: " + kit::treats_text(treats) + "!");
        store()->mark_changed();
    }
    tell(daily::update_day(save_, time));
    daily::note_on_screen(save_, time);
    panels_->update_clock();
    return treats;
}

void DenPage::every_30_seconds() { store()->mark_changed(); }

void DenPage::on_app_event(AppEvent event) {
    if (event == AppEvent::unfocused || event == AppEvent::suspended) {
        daily::note_on_screen(save_, daily_time_now());
        store()->mark_changed();
    }
    if (event != AppEvent::resumed) return;
    const int treats = clock_sync(save_, wall_ms());
    if (treats) toasts_.show_now(kit::treats_text(treats) + " from the shops!");
    open_day();  // first: the diary tells of the time since the den was last seen
    every_2_seconds();
}

// ---- News

void DenPage::tell(const DenNews& news) {
    for (const std::string_view sound : news.sounds) kit::play_sound(sound);
    for (const std::string& text : news.toasts) toasts_.show_now(text);
    for (const daily::Event& event : news.events) happened(event);
    if (!news.new_rooms.empty()) {
        scene_->fit_camera();
        timeline().after(ROOM_WORD, [this, words = new_room_text(news.new_rooms.front())] { toasts_.show_now(words); });
    }
    if (news.save_changed) changed();
    else if (news.selection_changed) panels_->refresh();
    if (news.unplaceable) panels_->shake(*news.unplaceable);
    if (news.at_house_door || at_door_) open_house();
}

void DenPage::happened(const daily::Event& event) { tell(daily::apply_event(save_, daily_time_now(), event)); }

void DenPage::tell(const daily::Outcome& out, kit::ReportingPage page) {
    day_log_.add(out);
    const std::vector<std::string> words = kit::outcome_texts(out, save_, page);
    if (out.window_box_hung) world_.on_den_changed(ChangedBy::game);
    world_.show_outcome(out);
    happy_ = happy_ || out.became_happy_day;
    if (words.empty() && !out.new_day && !out.became_happy_day && !out.bond_points) return;
    toasts_.add(words);
    changed();
}

daily::Outcome DenPage::open_day() {
    const daily::Outcome out = daily::open_den(save_, daily_time_now());
    tell(out, kit::ReportingPage::opening_den);
    changed();
    seen_ = 0;
    if (!out.diary_page) return out;
    new_page_ = out.diary_page;
    // The last page, or note, that was left open gives it its place.
    const std::string open = kit::is_modal_open(*panels_) ? kit::get_or_add_modal(*panels_).kind : "";
    if (open == "diary" || open == "fridge") {
        kit::close_modal(*panels_);
        come_forward(COMES_FORWARD);
    }
    return out;
}

void DenPage::come_forward(double passed) {
    seen_ = panels_->busy() ? 0 : seen_ + passed;
    if (seen_ < COMES_FORWARD) return;
    if (new_page_ && panels_->may_ask()) return show_new_page(*panels_, *std::exchange(new_page_, {}));
    if (std::exchange(happy_, false) && daily::all_wishes_granted(save_)) {  // it may have been another day's
        world_.celebrate_happy_day();
        panels_->celebrate((scene_->to_view() * scene_->camera.to_view()).map_rect(world_.fip.outline()));
    }
    if (seen_ >= FIP_GREETS && std::exchange(greets_, false)) world_.greet_player();
}

void DenPage::changed() {
    store()->mark_changed();
    panels_->refresh();
}

// ---- Wishes

bool DenPage::intercept_touch(const Touch& touch) {
    if (touch.phase == TouchEvent::down) world_.delay_idle();
    return false;
}

void DenPage::tap(Vec2 at) {
    if (photos_->tap(at)) return;
    switch (world_.tap(at)) {
        case DenWorld::TapResult::handled: break;
        case DenWorld::TapResult::garden:
            if (daily::has_garden(save_)) panels_->open(GARDEN_SHEET);
            else toasts_.show_now("The window box isn't up yet");
            break;
        case DenWorld::TapResult::house: leave_for_house(); break;
        case DenWorld::TapResult::spring_game:
            store()->mark_changed();
            if (!kit::go_to_page("play", {{"game", "devuvar_adevad"}, {"mode", "spring"}})) break;
            world_.bubble.reset();
            kit::play_sound("jump");
            break;
    }
}

DenController::ViewState DenPage::view_state() const {
    const Camera& view = scene_->camera;
    const int room = world_.map.nearest_room(view.visible_world().centre().x);
    return {.mode = mode_, .selected = world_.map.item(world_.decorator.selected), .room = room, .closer = view.can_zoom_in(), .farther = view.can_zoom_out(),
            .photo = photos_->photo()};
}

void DenPage::set_mode(Mode mode) {
    const Mode before = std::exchange(mode_, mode);
    scene_->follows_fip = mode != Mode::deco;
    world_.bubble_allowed = mode == Mode::live;
    world_.delay_idle();
    if (mode == Mode::deco) {
        world_.decorator.begin();
        toasts_.show_now("Drag things to move them");
    } else if (before == Mode::deco) {
        world_.decorator.end();
        toasts_.show_now("Looking lovely!");
        store()->mark_changed();
    }
    panels_->refresh();
}

bool DenPage::place(ThingId thing) {
    Camera& view = scene_->camera;
    if (!world_.decorator.place_spare(thing, view.to_world(view.limits().view_size * 0.5))) return false;
    // It may have found its place in another room.
    const Vec2 middle = world_.map.middle(world_.decorator.selected) + Vec2{0.5, 1};
    if (const Vec2 at = cell_corner(middle.x, middle.y); at.x < view.visible_world().x || at.x > view.visible_world().right()) view.centre_on(at);
    return true;
}

void DenPage::carry(ThingId thing, Vec2 in_view) { scene_->dragger.carry_spare(thing, scene_->to_view().inverse() * in_view); }

void DenPage::drop(bool there) {
    if (there) scene_->dragger.drop();
    else scene_->dragger.cancel();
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
    // Who has done all of today's wishes reads on the way out what tomorrow brings.
    if (daily::all_wishes_granted(save_) && save_.wishes.note != save_.wishes.day && panels_->may_ask())
        return show_fridge_note(*panels_, [this] { leave_for_house(); });
    world_.go_to_house_door();
}

// While another page still fades the router takes no request: the Fip waits at the door, and asks again.
void DenPage::open_house() {
    at_door_ = !kit::go_to_page("house");
    if (at_door_) return;
    kit::play_sound("jump");
    store()->mark_changed();
}

void DenPage::adopted() {
    make_resident(save_);
    world_.show_joy();
    changed();
    toasts_.show_now("Hello, " + fip_name(save_.fip_look()) + "!");
}

void DenPage::open_photo() {
    world_.delay_idle();
    if (mode_ != Mode::live) set_mode(Mode::live);
    photos_->open();
}

bool DenPage::handle_back_button() {
    if (kit::close_modal(*panels_)) return true;
    if (panels_->busy()) panels_->close_sheets();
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
    constexpr double WALL = 20;  // so far above the floor the wallpaper is seen, too
    const double middle = world_.map.first_column(room) + save_.den.rooms[size_t(room)].w / 2.0;
    scene_->camera.centre_on(cell_corner(middle, 0) - Vec2{0, WALL});
    scene_->camera.note_touch();
}

}  // namespace tuft
