// ShowHideAnimation: animates a dialog, sheet or dock when it is shown or hidden. A shown control receives touches from
// the first frame on, unless RootView::ignore_presses prevents it. Touches, keys and the layout ignore a hidden control
// at once. It is only painted for a moment longer.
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

// Calls `set` in every frame with the progress from 0 to 1. The last value is exactly 1. A long frame counts as a short
// one, so that an animation isn't over at once if its first frame has much to paint.
Task animate(double seconds, std::function<void(double progress)> set);

class ShowHideAnimation {
public:
    // `pose` changes the control according to the progress, from 0 (hidden) to 1 (shown). With some ease functions, the
    // progress goes slightly beyond 1. `seconds` and `ease` apply to showing. Hiding always takes the same short time.
    ShowHideAnimation(Control& control, double seconds, Ease ease, std::function<void(double progress)> pose);

    ShowHideAnimation(const ShowHideAnimation&) = delete;

    // Shows the control. Does nothing if it is visible already.
    void show();
    // Hides the control. Calls `on_hidden` when it has disappeared, unless it is shown again before that.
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
