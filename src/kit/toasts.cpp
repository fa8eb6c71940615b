#include "kit/toasts.h"

#include "kit/box_styles.h"
#include "kit/text.h"
#include "ui/root_view.h"

namespace tuft::kit {

Toast::Toast() : Panel(Edges(16, 7, 16, 11)) {
    id = "toast";
    touch_filter = TouchFilter::ignore;
    apply_style(*this, CREAM_TOAST_STYLE);
    set_visible(false);
    label_ = &add(label("", 15, PALETTE.plum, 600));
    label_->set_align(Align::center);
}

void Toast::show_now(std::string_view text) {
    set_text(text);
    timeline().cancel(animation_);
    animation_ = timeline().start(show_for(reading_time(text)));
}

// Sets the text. Wraps it if it is too long for one line.
void Toast::set_text(std::string_view text) {
    constexpr double MAX_WIDTH = 508, VIEW_MARGINS = 32, SPARE = 12;
    const double width = std::min(MAX_WIDTH, root_view() ? root_view()->size().x - VIEW_MARGINS : MAX_WIDTH);
    const double text_width = width - padding().horizontal() - SPARE;
    label_->set_text(text);
    label_->set_wrap(Wrap::off);
    label_->set_min_size(0, 0);
    if (label_->needed_width() <= text_width) return;
    label_->set_wrap(Wrap::words);
    label_->set_min_size(text_width, 0);
}

// Fades the toast in, keeps it visible for a while and fades it out. If the toast is still visible, the first fade
// begins with its current opacity.
Task Toast::show_for(double total_seconds) {
    constexpr double FADE_SECONDS = 0.25;
    const double start_opacity = visible() ? alpha() : 0;
    for (double t = 0; t < FADE_SECONDS; t += co_await next_frame())
        set_opacity(lerp(start_opacity, 1, ease::out_sine(t / FADE_SECONDS)));
    set_opacity(1);
    co_await seconds(total_seconds - FADE_SECONDS);
    for (double t = 0; t < FADE_SECONDS; t += co_await next_frame()) set_opacity(1 - t / FADE_SECONDS);
    set_opacity(0);
}

// Shows the toast with this opacity. The more transparent the toast is, the higher it is on the screen.
void Toast::set_opacity(double opacity) {
    constexpr double SLIDE = 8;  // how much higher the invisible toast is, in units
    set_visible(opacity > 0);
    set_alpha(opacity);
    set_render_transform({.offset = {0, -SLIDE * (1 - opacity)}});
}

std::string Toast::visible_text() const { return visible() ? label_->shown_text() : std::string(); }

}  // namespace tuft::kit
