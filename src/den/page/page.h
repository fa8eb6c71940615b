// The page of the den, where the Fip lives. It passes the player's commands and the time to the den's simulation. The
// simulation returns news. The page then plays sounds, shows toasts, and applies the events to the daily rules.
#pragma once
#include "den/page/homecoming.h"
#include "den/page/photo_mode.h"
#include "den/page/scene.h"
#include "den/panels/panels.h"
#include "den/simulation/world.h"
#include "games/registry.h"
#include "kit/day_log.h"
#include "kit/outcome_texts.h"
#include "kit/toasts.h"
#include "ui/page.h"

namespace tuft {

class DenPage : public Page, public DenController {
public:
    DenPage();

    // ---- DenController: called by the panels
    ViewState view_state() const override;
    void set_mode(Mode mode) override;
    void care_for(CareAction care) override;
    void leave_for_house() override;
    void zoom(double factor) override;
    void show_room(int room) override;
    bool place_spare(ThingId thing) override;
    void carry_spare(ThingId thing, Vec2 in_view) override;
    void drop_spare() override { scene_->dragger.drop(); }
    void cancel_carrying() override { scene_->dragger.cancel(); }
    void turn_selected() override { world_.decorator.turn_selected(); }
    void put_away_selected() override { world_.decorator.put_away_selected(); }
    void apply_covering(int room, Covering covering) override { world_.decorator.apply_covering(room, covering); }
    void open_photo() override;
    void close_photo() override { photos_->close(); }
    void set_photo(const den::Photo& photo) override { photos_->set_photo(photo); }
    void snap_photo() override { photos_->take_photo(); }
    void on_daily_event(const daily::Event& event) override;
    void on_save_changed() override;
    void on_fip_adopted() override;
    void toast(std::string_view text) override { toasts_.show_now(text); }

    // ---- Page: called by the root view
    bool handle_back_button() override;  // closes the dialog, sheet, photo mode or dock that is open
    bool allows_half_frame_rate() const override { return scene_->allows_half_frame_rate(); }
    void on_added() override;
    void on_removed() override;
    void update(double dt) override;
    void on_app_event(AppEvent event) override;
    bool intercept_touch(const Touch& touch) override;

private:
    void tap(Vec2 at);
    void open_house();

    // ---- news
    void handle_news(const den::DenNews& news);
    void show_outcome(const daily::Outcome& outcome, kit::ReportingPage page = kit::ReportingPage::den);
    // Tells the daily rules that the player has opened the den, and shows the outcome. This can begin a new day.
    daily::Outcome open_day();
    // Shows events that had to wait while a panel covered the den: the
    // new page of the diary, a celebration, and the Fip's greeting.
    void show_waiting_events(double dt);

    // ---- time
    // Updates everything that depends on the real clock. Returns the number of treats that the human has brought home.
    int update_by_clock();
    void update_regularly(double dt);
    void refresh_panels_after_camera();

    // ---- operations for programs that drive the game, in driver_operations.cpp
    void add_operations();
    void add_place_operations();
    void add_action_operations();
    void add_report_operations();

    Save& save_;
    const Homecoming home_;
    den::DenWorld world_;
    kit::ToastQueue toasts_;
    DenPanels* panels_;
    den::DenScene* scene_;
    std::optional<den::PhotoMode> photos_;
    Mode mode_ = Mode::live;
    bool waits_at_door_ = false;            // whether the Fip waits for the house's page to open
    double secs_to_clock_update_ = 0;
    double secs_to_save_ = 30;

    // The state of the camera when the panels were last refreshed. If it changes, they are refreshed again.
    struct CameraState {
        int room = 0;                       // the room in the middle of the view; always 0 unless the player decorates
        bool can_zoom_in = false, can_zoom_out = false;
        bool operator==(const CameraState&) const = default;
    } camera_state_;

    // Events that wait for show_waiting_events()
    std::optional<DiaryPage> new_diary_page_;
    bool has_celebration_ = false;          // whether the page still has to celebrate that all wishes have come true
    bool has_greeting_ = false;             // whether the Fip still has to greet the player
    double secs_uncovered_ = 0;             // seconds since a panel last covered the den

    // For programs that drive the game
    double simulation_speed_ = 1;           // factor of the normal speed
    bool idle_allowed_ = true;              // false: the Fip never begins an activity on its own
    kit::DayLog day_log_;
};

}  // namespace tuft
