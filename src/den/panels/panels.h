// DenPanels: everything on the den's page except the den itself. There is a bar above the den, and one of three docks
// below it. Sheets can slide up over the den.
//
//     DenPanels& panels = page.add<DenPanels>(controller);
//     panels.den_view().add<DenScene>(…);
//     panels.refresh();                    // after every change
//
// The panels read the save themselves, and send the player's commands to the controller. Each panel has a function
// refresh(), which shows the current state. To animate a change, such as a wish that came true, the panel compares the
// new state with the one that it showed before.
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
    // If `bare` is true, there are no panels, and den_view() fills the page. Most functions then have no effect.
    explicit DenPanels(DenController& controller, bool bare = false);

    DenController& controller;

    Control& den_view() { return *den_view_; }  // the control that the den is added to
    // Shows the current state of the save and of the controller.
    void refresh();
    // Updates the panels that change as time passes: the clock and the Fip's needs.
    void update_clock();

    void toast(std::string_view text);
    // Shows a banner because all of the day's wishes have come true. `fip` is a rectangle around the Fip, in view
    // units. The banner keeps clear of it.
    void show_happy_day_banner(const Rect& fip);
    void flash_view();                          // makes the den flash white, like the flash of a camera

    // Returns whether a sheet or a dialog covers the den.
    bool covers_den() const;
    // Returns whether a dialog may open now although the player hasn't tapped anything. Always false if there are no
    // panels.
    bool can_open_dialog() const { return top_bar_ && !covers_den(); }

    // ---- sheets
    void open_sheet(const den::SheetKind& kind);
    void close_sheets();

    // ---- decorating
    // Shows the wallpapers and floors in the tray, scrolled to the first one of this kind.
    void open_coverings(std::optional<CoveringKind> kind = {});
    // Shakes the tile of a spare thing, to show that there is no place for it in the den.
    void shake_tile(ThingId thing);

    // ---- photo mode
    // Shows the photo bar, or hides it so that it isn't in the picture.
    void show_photo_bar(bool on);
    bool is_photo_bar_shown() const;            // always true if there are no panels
    // Makes the photo grow into the area of the photo bar. The bar calls this function while it slides out of the view
    // or back. `progress` is 0 while the bar is shown, and 1 while it is hidden.
    void enlarge_photo(double progress, double bar_height);

    // Presses the button with this id. Returns false if there is none, or if it can't be pressed now.
    bool press_button(std::string_view id);

private:
    Control* den_view_;

    // The panels, or nullptr if there are none.
    den::TopBar* top_bar_ = nullptr;
    den::DenViewBox* den_view_box_ = nullptr;
    den::LiveDock* live_dock_ = nullptr;
    den::CareDock* care_dock_ = nullptr;
    den::DecoDock* deco_dock_ = nullptr;
    den::PhotoBar* photo_bar_ = nullptr;
    kit::Toast* toast_ = nullptr;
    kit::HappyDayBanner* banner_ = nullptr;

    std::deque<kit::ShowHideAnimation> dock_animations_;  // one for each dock, in the order of DenController::Mode
    std::map<std::string_view, den::Sheet*> sheets_;      // by id; a sheet is made when it is opened for the first time
};

}  // namespace tuft
