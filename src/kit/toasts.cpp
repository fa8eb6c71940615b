#include "kit/toasts.h"

#include "kit/box_styles.h"
#include "kit/text.h"
#include "ui/root_view.h"

namespace tuft::kit {

namespace {
constexpr double FADE = 0.25;  // seconds, in and out
constexpr double SLIDE = 8;
}  // namespace

Toast::Toast() : Panel(Edges(16, 7, 16, 11)) {
    id = "toast";
    touch_filter = TouchFilter::ignore;
    kit::apply_style(*this, CREAM_TOAST_STYLE);
    set_visible(false);
    words_ = &add(label("", 15, PALETTE.plum, 600));
    words_->set_align(Align::center);
}

void Toast::show_now(std::string_view text) {
    words_->set_text(text);
    // A long one breaks rather than running off a narrow view.
    const double room = std::min(508.0, root_view() ? root_view()->size().x - 32 : 508) - padding().horizontal() - 12;
    words_->set_wrap(Wrap::off);
    words_->set_min_size(0, 0);
    const bool long_one = words_->needed_width() > room;
    words_->set_wrap(long_one ? Wrap::words : Wrap::off);
    words_->set_min_size(long_one ? room : 0, 0);

    timeline().cancel(showing_);
    showing_ = timeline().start([](Toast* toast, double stays) -> Task {
        for (double t = 0, from = toast->visible() ? toast->alpha() : 0; t < FADE; t += co_await next_frame())
            toast->show(lerp(from, 1, ease::out_sine(t / FADE)));
        toast->show(1);
        co_await seconds(stays - FADE);
        for (double t = 0; t < FADE; t += co_await next_frame()) toast->show(1 - t / FADE);
        toast->show(0);
    }(this, reading_time(text)));
}

std::string Toast::visible_text() const { return visible() ? words_->shown_text() : std::string(); }

void Toast::show(double strength) {
    set_visible(strength > 0);
    set_alpha(strength);
    set_render_transform({.offset = {0, -SLIDE * (1 - strength)}});
}

}  // namespace tuft::kit
