// LiveDock: the dock below the den in the normal mode, DenController::Mode::live. Its upper row shows the day's wishes
// and the number of hearts, and opens the sticker book. Its lower row has buttons for looking after the Fip, the shop,
// decorating and the house.
#pragma once
#include <vector>

#include "den/panels/style.h"
#include "rules/daily/wishes.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class LiveDock : public Column {
public:
    explicit LiveDock(DenPanels& panels);
    void refresh(const Save& save);

private:
    void add_day_row(DenPanels& panels);
    void add_main_buttons(DenPanels& panels);
    void show_wishes(std::vector<daily::WishState> wishes);
    void show_hearts(const Save& save);

    Row* wish_icons_;
    Button* hearts_button_;
    Badge *sticker_badge_, *shop_badge_;

    // The state that the dock shows. refresh() compares it with the save to find out what has changed. If a wish has
    // come true, its icon is animated. If another heart is full, the button with the hearts is animated.
    std::vector<daily::WishState> shown_wishes_;
    // The number of full hearts, plus the filled share of the next heart. −1 until the hearts are shown for the first
    // time.
    double shown_hearts_ = -1;
};

}  // namespace tuft::den
