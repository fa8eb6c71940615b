// The home page: the den, where the Fip lives. It brings the player's wishes to the den's simulation and tells what
// comes of them: sounds to the kit, what happened to the daily layer, its answers one after the other as toasts, and a
// save after every change.
#pragma once
#include <tuple>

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

    // ---- what the panels ask for
    ViewState view_state() const override;
    void set_mode(Mode mode) override;
    void care_for(CareAction care) override;
    void leave_for_house() override;
    void zoom(double factor) override;
    void show_room(int room) override;
    bool place(ThingId thing) override;
    void carry(ThingId thing, Vec2 in_view) override;
    void drop(bool there) override;
    void turn() override { world_.decorator.turn_selected(); }
    void put_away() override { world_.decorator.put_away_selected(); }
    void apply_covering(int room, Covering covering) override { world_.decorator.apply_covering(room, covering); }
    void open_photo() override;
    void close_photo() override { photos_->close(); }
    void set_photo(const den::Photo& photo) override { photos_->set_photo(photo); }
    void snap_photo() override { photos_->take_photo(); }
    void happened(const daily::Event& event) override;
    void changed() override;
    void adopted() override;
    void toast(std::string_view text) override { toasts_.show_now(text); }

    // Leaves what is open: a dialog, a sheet, a photo, a dock.
    bool handle_back_button() override;
    bool allows_half_frame_rate() const override { return scene_->allows_half_frame_rate(); }

    // ---- what the root view calls
    void on_added() override;
    void on_removed() override;
    void update(double dt) override;
    void on_app_event(AppEvent event) override;
    bool intercept_touch(const Touch& touch) override;

private:
    void tap(Vec2 at);
    // Passes on what has happened.
    void tell(const den::DenNews& news);
    void tell(const daily::Outcome& outcome, kit::ReportingPage page = kit::ReportingPage::den);
    daily::Outcome open_day();
    // What waits until nothing lies over the den comes, one after the other.
    void come_forward(double passed);
    void open_house();

    // ---- what comes round
    int every_2_seconds();  // answers how many treats the human has brought since
    void every_30_seconds();

    void add_operations();
    void add_places();
    void add_wishes();
    void add_reports();

    Save& save_;
    const Homecoming home_;
    den::DenWorld world_;
    kit::ToastQueue toasts_;
    DenPanels* panels_;
    den::DenScene* scene_;
    std::optional<den::PhotoMode> photos_;
    Mode mode_ = Mode::live;
    bool at_door_ = false;                // of the house, with the Fip, and nobody has opened yet
    std::tuple<int, bool, bool> view_;    // as the panels know it: its room while the player decorates, and whether it can be zoomed in and out
    double until_2_ = 0, until_30_ = 30;  // seconds
    double seen_ = 0;                     // seconds for which nothing has lain over the den. That is what these wait for:
    std::optional<DiaryPage> new_page_;   // the diary's last one,
    bool happy_ = false;                  // joy over a happy day,
    bool greets_ = false;                 // and the Fip's "Hello!"
    // For an outside driver
    double pace_ = 1;                     // of the den's simulation
    bool finds_itself_busy_ = true;       // the Fip, when it is left alone
    kit::DayLog day_log_;
};

}  // namespace tuft
