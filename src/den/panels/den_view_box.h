// DenViewBox: shows the den in a frame, with the clock and the zoom buttons over it.
#pragma once
#include "den/panels/style.h"
#include "kit/clock_pill.h"
#include "rules/save.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class DenViewBox : public Control {
public:
    explicit DenViewBox(DenPanels& panels);

    Control& den_view() { return *den_view_; }  // the control that the den is added to

    void refresh(const Save& save);
    void update_clock(const Save& save);
    void flash();  // makes the den flash white, like the flash of a camera

    // In photo mode, extends the photo downwards into the area of the photo bar, while the bar slides away.
    // `height_below` is the height of that area in units. `progress` is 0 if the photo has its usual size, and 1 if it
    // fills the area.
    void enlarge_photo(double progress, double height_below);
    // Moves the lower edge of the den smoothly to its new place while another dock, which may have a different height,
    // appears below the den. `progress` is the progress of the dock's animation, 0 to 1.
    void follow_dock(const Control& dock, double progress);

protected:
    void arrange() override;

private:
    DenPanels& panels_;
    Control* framed_;                           // contains the den, the frame around it, and everything over it
    Control *den_view_, *flash_;
    kit::ClockPill* clock_;
    Panel* zoom_panel_;
    Button *zoom_in_, *zoom_out_;

    // The last values that were passed to enlarge_photo().
    double photo_progress_ = 0, height_below_ = 0;

    // The dock that is appearing, or nullptr. `old_height_` and `dock_progress_` are only used while there is one.
    const Control* dock_ = nullptr;
    double old_height_ = 0;                     // height of the den before the dock began to appear
    double dock_progress_ = 1;
};

}  // namespace tuft::den
