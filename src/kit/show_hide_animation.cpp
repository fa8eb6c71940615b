#include "kit/show_hide_animation.h"

#include <algorithm>

namespace tuft::kit {

namespace {
constexpr double GOES = 0.15;  // seconds
constexpr double FRAME = 1.0 / 60, LONGEST_FRAME = 0.034;
}  // namespace

Task animate(double seconds, std::function<void(double)> set) {
    for (double t = 0; t < seconds;) {
        t += std::min(LONGEST_FRAME, co_await next_frame());
        set(std::min(1.0, t / seconds));
    }
}

ShowHideAnimation::ShowHideAnimation(Control& control, double seconds, Ease ease, std::function<void(double)> pose)
    : control_(control), seconds_(seconds), ease_(ease), pose_(std::move(pose)) {
    control.set_fades_as_group(true);
}

void ShowHideAnimation::show() {
    if (control_.visible()) return;
    const bool back = control_.lingering();  // it hadn't quite gone
    const auto set = [this, from = back ? progress_ : 0, alpha = back ? control_.alpha() : 0](double t) {
        t = std::max(t, FRAME / seconds_);  // there is something to see and to touch from the start
        apply(lerp(from, 1, ease_(t)), lerp(alpha, 1, std::min(1.0, t * seconds_ / FADE_IN_SECONDS)));
    };
    control_.set_visible(true);
    set(0);
    move(seconds_, set);
}

void ShowHideAnimation::hide(std::function<void()> gone) {
    if (!control_.visible()) return;
    control_.set_visible(false);
    control_.set_lingering(control_.size() != Vec2());  // else nobody has seen it yet
    move(GOES, [this, from = progress_, alpha = control_.alpha(), gone = std::move(gone)](double t) {
        apply(lerp(from, 0, t), lerp(alpha, 0, t));
        if (t < 1) return;
        control_.set_lingering(false);
        if (gone) gone();
    });
}

void ShowHideAnimation::apply(double there, double alpha) {
    pose_(progress_ = there);
    control_.set_alpha(alpha);
}

void ShowHideAnimation::move(double seconds, std::function<void(double)> set) {
    control_.timeline().cancel(moving_);
    moving_ = control_.timeline().start(animate(seconds, std::move(set)));
}

}  // namespace tuft::kit
