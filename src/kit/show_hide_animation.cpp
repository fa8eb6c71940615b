#include "kit/show_hide_animation.h"

#include <algorithm>

namespace tuft::kit {

namespace {
constexpr double HIDE_SECONDS = 0.15;
constexpr double FRAME_SECONDS = 1.0 / 60;
constexpr double MAX_FRAME_SECONDS = 0.034;  // about the time of two frames
}  // namespace

Task animate(double seconds, std::function<void(double)> set) {
    for (double t = 0; t < seconds;) {
        t += std::min(MAX_FRAME_SECONDS, co_await next_frame());
        set(std::min(1.0, t / seconds));
    }
}

ShowHideAnimation::ShowHideAnimation(Control& control, double seconds, Ease ease, std::function<void(double)> pose)
    : control_(control), seconds_(seconds), ease_(ease), pose_(std::move(pose)) {
    control.set_fades_as_group(true);
}

void ShowHideAnimation::show() {
    if (control_.visible()) return;
    // If the control is still fading out, begin with its current position and opacity.
    const bool is_fading_out = control_.lingering();
    const double start_progress = is_fading_out ? progress_ : 0, start_alpha = is_fading_out ? control_.alpha() : 0;
    const auto set = [this, start_progress, start_alpha](double t) {
        t = std::max(t, FRAME_SECONDS / seconds_);  // so that the first frame already shows something
        const double fade = std::min(1.0, t * seconds_ / FADE_IN_SECONDS);
        apply(lerp(start_progress, 1, ease_(t)), lerp(start_alpha, 1, fade));
    };
    control_.set_visible(true);
    set(0);
    start(seconds_, set);
}

void ShowHideAnimation::hide(std::function<void()> on_hidden) {
    if (!control_.visible()) return;
    control_.set_visible(false);
    const bool was_laid_out = control_.size() != Vec2();  // false if the player hasn't seen the control yet
    control_.set_lingering(was_laid_out);
    const double start_progress = progress_, start_alpha = control_.alpha();
    start(HIDE_SECONDS, [this, start_progress, start_alpha, on_hidden = std::move(on_hidden)](double t) {
        apply(lerp(start_progress, 0, t), lerp(start_alpha, 0, t));
        if (t < 1) return;
        control_.set_lingering(false);
        if (on_hidden) on_hidden();
    });
}

void ShowHideAnimation::apply(double progress, double alpha) {
    progress_ = progress;
    pose_(progress);
    control_.set_alpha(alpha);
}

// Replaces the running animation by another one.
void ShowHideAnimation::start(double seconds, std::function<void(double)> set) {
    control_.timeline().cancel(running_);
    running_ = control_.timeline().start(animate(seconds, std::move(set)));
}

}  // namespace tuft::kit
