// The page of the human's house, where the Fip finds the mini-games. The page passes the player's requests and the time
// to the simulation of the house, and gets a HouseNews in return. It then plays the sounds, shows the toasts, applies
// the daily rules to the events, and saves the changes.
//
//     router().go("house", {{"back", 1.0}});   // after a game: puts the Fip where the game began
#pragma once
#include "house/page/card.h"
#include "house/page/scene.h"
#include "kit/day_log.h"
#include "kit/happy_day_banner.h"
#include "kit/text.h"
#include "kit/toasts.h"
#include "ui/page.h"

namespace tuft {

class HousePage : public Page {
public:
    HousePage();

    void on_added() override;
    void on_removed() override;
    void update(double dt) override;
    bool handle_back_button() override;  // closes the dialog or card that is open
    bool allows_half_frame_rate() const override { return scene_->allows_half_frame_rate(); }
    void on_app_event(AppEvent event) override;

private:
    // ---- controls
    void add_top_bar(Column& column);
    void add_stage(Column& column);  // the house with the controls in front of it
    void add_scene(Control& stage);
    void add_zoom_buttons(Control& stage);
    void add_card(Control& stage);
    void add_hint(Column& column);
    // Applies the parameters that the page was opened with. This is called in the first update, because the size of the
    // view isn't known earlier.
    void apply_params();
    void look_at(Vec2 cell);

    // ---- news
    void handle_news(const house::HouseNews& news);
    void on_daily_event(const daily::Event& event);  // applies the daily rules, and shows what the player gets
    void show_fridge_note();
    void celebrate_happy_day();

    // ---- time
    // Updates everything that depends on the real clock, except the simulation. Returns how many treats the human has
    // brought home.
    int update_by_clock();
    int update_after_pause();                        // like update_by_clock(), but also shows a toast about the treats

    // ---- the card of a game
    house::CardState card_state_of(const house::Hotspot& spot);
    void open_card(const house::Hotspot& spot);      // opens the card, or updates it if it is already open
    void close_card();
    void call_human();
    void nap_at_game();

    // ---- other pages
    // Opens another page. Returns false if that isn't possible now, because a page is still fading in or out.
    bool leave_for(std::string_view page, PageParams params);
    bool start_game(const house::Hotspot& spot);

    // ---- operations for programs that drive the game, in driver_operations.cpp
    void add_operations();
    void add_place_operations();
    void add_action_operations();
    void add_report_operations();
    // Returns the place with this id, or else a usable place of the kind with this id. Returns nullptr if there is
    // neither.
    const house::NapPlace* find_nap_place(std::string_view id) const;

    Save& save_;
    house::HouseWorld world_;
    kit::ToastQueue toasts_;
    kit::Toast* toast_ = nullptr;
    kit::HappyDayBanner* happy_day_banner_ = nullptr;
    kit::BiscuitCount* biscuits_ = nullptr;
    house::HouseScene* scene_ = nullptr;
    house::GameCard* card_ = nullptr;
    kit::ClockPill* clock_ = nullptr;
    Control* zoom_buttons_ = nullptr;       // has two children: zoom out, zoom in
    house::CardState shown_card_state_ = house::CardState::open;
    bool has_begun_ = false;                // whether the first update has happened
    bool is_leaving_ = false;               // whether another page is opening
    bool waits_at_den_door_ = false;        // whether the Fip waits at the cat flap until the den's page can open
    bool has_celebration_ = false;          // whether the banner for the last wish of the day still has to be shown
    double secs_to_clock_update_ = 0;       // seconds until the next update_by_clock()

    // ---- for programs that drive the game
    std::string last_tap_;                  // the last result of HouseWorld::tap, or "badge:ID" for a sign
    bool idle_allowed_ = true;              // if false, the Fip never does anything on its own
    bool only_pretends_to_leave_ = false;   // if true, leave_for() opens no page, but still adds it to left_for_
    RecentEntries<std::pair<std::string, PageParams>, 20> left_for_;  // the last pages that leave_for() opened
    kit::DayLog day_log_;
};

}  // namespace tuft
