// The house of the Fip's human: the Fip walks through it and finds the games.
//
//     router().go("house", {{"back", 1.0}});   // back from a game, to where it began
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
    bool handle_back_button() override;
    bool allows_half_frame_rate() const override { return scene_->allows_half_frame_rate(); }
    void on_app_event(AppEvent event) override;

private:
    void build();
    void begin();
    house::CardState state_of(const house::Hotspot& spot);
    void open_card(const house::Hotspot& spot);
    void close_card();
    void tell(const house::HouseNews& news);
    // Passes it on to the daily layer, and tells what comes of it.
    void happened(const daily::Event& event);
    void read_fridge_note();
    int sync_clock(std::string_view before, std::string_view after);  // answers how many treats the human has brought since
    bool leave_for(std::string_view page, PageParams params);
    bool launch(const house::Hotspot& spot);
    void meow();
    void nap_at(const house::Hotspot* spot);
    const house::NapPlace* nap_named(std::string_view name) const;
    void look_at(Vec2 cell);
    void add_operations();
    void add_places();
    void add_wishes();
    void add_reports();

    Save& save_;
    house::HouseWorld world_;
    kit::ToastQueue toasts_;
    kit::Toast* toast_ = nullptr;
    kit::HappyDayBanner* happy_day_banner_ = nullptr;
    kit::BiscuitCount* biscuits_ = nullptr;
    house::HouseScene* scene_ = nullptr;
    house::GameCard* card_ = nullptr;
    kit::ClockPill* clock_ = nullptr;
    Control* zoom_ = nullptr;                          // its two buttons
    house::CardState shown_ = house::CardState::open;  // what the card says
    bool begun_ = false;
    bool leaving_ = false;
    bool at_flap_ = false;  // the Fip waits there for the way to be free
    bool happy_ = false;    // the last of the day's wishes has just come true
    double until_sync_ = 0;
    // For an outside driver
    std::string tapped_;  // what the last tap met
    bool idle_ = true;    // the Fip finds itself something to do
    bool stays_ = false;  // the house stays open when one leaves it
    RecentEntries<std::pair<std::string, PageParams>, 20> left_for_;
    kit::DayLog day_log_;
};

}  // namespace tuft
