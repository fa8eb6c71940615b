// The house of the Fip's human: the Fip walks through it and finds the games.
//
//     router().go("house", {{"back", 1.0}});   // back from a game, to where it began
#pragma once
#include "house/page/card.h"
#include "house/page/scene.h"
#include "ui/page.h"

namespace tuft {

class HousePage : public Page {
public:
    HousePage();

    void entered() override;
    void left() override;
    void update(double dt) override;
    void resized() override;
    void notice(Notice notice) override;

private:
    void build();
    void begin();
    void open_card(const house::Hotspot& spot);
    void close_card();
    void tell(const house::HouseNews& news);
    void sync_clock(std::string_view words);
    bool leave_for(std::string_view page, PageParams params);
    bool launch(const house::Hotspot& spot);
    void meow();
    void add_operations();

    Save& save_;
    house::HouseWorld life_;
    house::HouseScene* scene_ = nullptr;
    house::GameCard* card_ = nullptr;
    kit::ClockPill* clock_ = nullptr;
    house::CardState shown_ = house::CardState::open;  // what the card says
    bool leaving_ = false;
    double until_sync_ = 0;
    std::string tapped_;  // what the last tap met
};

}  // namespace tuft
