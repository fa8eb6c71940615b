// How what opens comes up, and how it goes: dialogs, sheets, docks. It takes touches from its first frame on, wherever it is seen, unless
// RootView::ignore_presses guards it. What closes is gone at once for fingers, keys and the layout; only the eye still follows it for a moment.
//
//     ShowHideAnimation animation_{*this, 0.26, ease::out_quad, [this](double there) { card_->set_render_transform({.offset = {0, 90 * (1 - there)}}); }};
#pragma once
#include <functional>

#include "ui/control.h"

namespace tuft::kit {

inline constexpr double FADE_IN_SECONDS = 0.1;                              // for all that comes up
inline constexpr double CARD_GROW_SECONDS = 0.32, CARD_START_SCALE = 0.85;  // for a dialog's card, which grows from this share of its size

// Calls `set` with 0..1 in every frame for so many seconds, last with exactly 1. A long frame counts as a short one: what has much to paint at
// first is still seen to move.
Task animate(double seconds, std::function<void(double)> set);

class ShowHideAnimation {
public:
    // `pose` shows it on its way: 0 is away, 1 there, a little more where `ease` goes beyond.
    ShowHideAnimation(Control& control, double seconds, Ease ease, std::function<void(double there)> pose);

    ShowHideAnimation(const ShowHideAnimation&) = delete;

    void show();                                 // shows the control; nothing where it is shown already
    void hide(std::function<void()> gone = {});  // hides it; `gone` is called once nothing is seen of it any more, unless it comes again

private:
    void apply(double there, double alpha);
    void move(double seconds, std::function<void(double)> set);

    Control& control_;
    double seconds_;
    Ease ease_;
    std::function<void(double)> pose_;
    double progress_ = 0;
    Timeline::Ticket moving_ = 0;
};

}  // namespace tuft::kit
