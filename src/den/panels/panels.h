// What is pressed and read around the den: the bar above it, what lies on it, one of three docks below it, and the sheets that come up.
//
//     DenPanels& panels = page.add<DenPanels>(controller);
//     panels.den_view().add<DenScene>(…);
//     panels.refresh();                   // after every change
//
// The panels read the save by themselves and ask for things through the controller. Each is a control with a function
// refresh() that shows what is; what has just come true, it sees by what it showed before.
#pragma once
#include <deque>
#include <map>
#include <optional>
#include <string_view>

#include "den/panels/controller.h"
#include "den/panels/sheets.h"
#include "kit/show_hide_animation.h"
#include "kit/toasts.h"

namespace tuft {

namespace den {
class TopBar;
class DenViewBox;
class LiveDock;
class CareDock;
class DecoDock;
class PhotoBar;
}  // namespace den
namespace kit {
class HappyDayBanner;
}

class DenPanels : public Control {
public:
    // `bare`: the den alone, with nothing to press.
    explicit DenPanels(DenController& controller, bool bare = false);

    DenController& controller;

    // Where the den itself is shown.
    Control& den_view() { return *den_view_; }
    // Shows what is: the save, and what the controller says of the moment.
    void refresh();
    // Shows what time changes by itself: the clock, and the needs.
    void update_clock();
    void toast(std::string_view text);
    // All of the day's wishes have come true. The Fip is there in the view.
    void show_happy_day_banner(const Rect& fip);
    // A sheet or a dialog lies over the den: the Fip waits with ideas of its own.
    bool covers_den() const;
    // A dialog may come up now. A bare den shows none.
    bool can_open_dialog() const { return top_bar_ && !covers_den(); }

    // ---- sheets
    void open_sheet(const den::SheetKind& kind);
    void close_sheets();

    // ---- decorating
    void open_coverings(std::optional<CoveringKind> kind = {});  // wallpapers and floors, in the tray
    void shake_tile(ThingId thing);                              // it found no place

    // ---- photo mode
    void show_photo_bar(bool on);                    // out of the picture's way, and back
    bool is_photo_bar_shown() const;
    void enlarge_photo(double share, double below);  // the picture takes so much of the room of what is `below` it
    void flash_view();

    // Presses the button of this id as a finger would. False: there is none, or it can't be pressed now.
    bool press_button(std::string_view id);

private:
    Control* den_view_;
    den::TopBar* top_bar_ = nullptr;
    den::DenViewBox* den_view_box_ = nullptr;
    den::LiveDock* live_dock_ = nullptr;
    den::CareDock* care_dock_ = nullptr;
    den::DecoDock* deco_dock_ = nullptr;
    den::PhotoBar* photo_bar_ = nullptr;
    std::deque<kit::ShowHideAnimation> docks_;  // the first three of them
    kit::Toast* toast_ = nullptr;
    kit::HappyDayBanner* banner_ = nullptr;
    std::map<std::string_view, den::Sheet*> sheets_;  // those that were opened so far
};

}  // namespace tuft
