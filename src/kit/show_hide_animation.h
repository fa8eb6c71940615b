// ShowHideAnimation animates a dialog, sheet or dock when it is shown or hidden. A control that is shown can be touched
// from the first frame of the animation on, unless RootView::ignore_presses prevents it. A control that is hidden is
// painted until the end of the animation, but touches, keys and the layout ignore it from the start.
//
//     ShowHideAnimation animation_{*this, 0.26, ease::out_quad, [this](double progress) {
//         card_->set_render_transform({.offset = {0, 90 * (1 - progress)}});
//     }};
#pragma once
#include <functional>

#include "ui/control.h"

namespace tuft::kit {

// How long a control fades in. The rest of its animation may take longer.
inline constexpr double FADE_IN_SECONDS = 0.1;
// How long the card of a dialog grows, and the fraction of its size at which it starts.
inline constexpr double CARD_GROW_SECONDS = 0.32, CARD_START_SCALE = 0.85;

// Calls `set` in every frame with the progress from 0 to 1. The last value is exactly 1. If a frame takes long, only a
// part of its time counts. Otherwise an animation could be over at once if its first frame has much to paint.
Task animate(double seconds, std::function<void(double progress)> set);

class ShowHideAnimation {
public:
    // `pose` draws the control at a certain progress, from 0 (hidden) to 1 (shown): for example, it moves or scales the
    // control. Some ease functions make the progress slightly larger than 1. `seconds` and `ease` are only used for
    // showing the control. Hiding always takes the same short time.
    ShowHideAnimation(Control& control, double seconds, Ease ease, std::function<void(double progress)> pose);

    ShowHideAnimation(const ShowHideAnimation&) = delete;

    // Shows the control. Does nothing if it is visible already.
    void show();
    // Hides the control. Calls `on_hidden` when the control has disappeared, unless it is shown again before that.
    void hide(std::function<void()> on_hidden = {});

private:
    void apply(double progress, double alpha);
    void start(double seconds, std::function<void(double)> set);

    Control& control_;
    double seconds_;
    Ease ease_;
    std::function<void(double)> pose_;
    double progress_ = 0;  // the last value that was passed to pose_
    Timeline::Ticket running_ = 0;
};

}  // namespace tuft::kit
