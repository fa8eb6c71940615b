#include "kit/happy_day_banner.h"

#include "kit/box_style.h"
#include "kit/icons.h"
#include "kit/text.h"
#include "rules/daily/wishes.h"
#include "ui/root_view.h"

namespace tuft::kit {

namespace {

constexpr BoxStyle BANNER_STYLE = {.corners = 26, .shadow = {10, 24, shadow_colour(0.2), true}, .ledge = {6, PALETTE.wall_deep, true},
                                   .fill = "#FFFAF2", .top_highlight = {2, "white"}};
constexpr int BANNER_LAYER = 5;   // below sheets and dialogs
constexpr double MIDDLE = 0.34;   // of the view's height,
constexpr double BELOW_FIP = 14;  // or so far below a Fip that is there
constexpr double GROW = 0.46, SETTLE = 0.276, HOLD = 3.174, GO = 0.69, AFTER = 0.1;  // seconds

// One heart after another rises and falls, as long as they can be seen.
Task bob(Control* heart, double wait) {
    while (true) {
        co_await seconds(wait);
        for (double t = 0; t < 1.2; t += co_await next_frame()) heart->set_render_transform({.offset = {0, -2 * (1 - std::cos(2 * PI * t / 1.2))}});
        heart->set_render_transform({});
    }
}

Task play(Control* banner) {
    const auto show = [banner](double alpha, double scale, double up = 0) {
        banner->set_alpha(alpha);
        banner->set_render_transform({.offset = {0, -up}, .scale = {scale, scale}});
    };
    for (double t = 0; t < GROW; t += co_await next_frame()) show(t / GROW, lerp(0.8, 1.04, ease::out_sine(t / GROW)));
    for (double t = 0; t < SETTLE; t += co_await next_frame()) show(1, lerp(1.04, 1, ease::in_out_sine(t / SETTLE)));
    show(1, 1);
    co_await seconds(HOLD);
    for (double t = 0; t < GO; t += co_await next_frame()) show(1 - t / GO, 1, 0.06 * banner->size().y * t / GO);
    show(0, 1);
    co_await seconds(AFTER);
    banner->set_visible(false);
    banner->clear();
}

}  // namespace

HappyDayBanner::HappyDayBanner() : Panel(Edges(22, 14, 22, 18)) {
    id = "happyBand";
    touch_filter = TouchFilter::ignore;
    kit::apply_style(*this, BANNER_STYLE);
    set_layer(BANNER_LAYER);
    set_visible(false);
}

void HappyDayBanner::show(const Save& save, const Rect& fip) {
    timeline().cancel(showing_);
    clear();
    Column& rows = add<Column>(4);
    Row& hearts = rows.add<Row>(4, LayoutAlign::centre);
    for (int i = 0; i < 3; i++) {
        Control& one = hearts.add(icon("wish/heart", 24));
        one.timeline().start(bob(&one, 0.2 * i));
    }
    const Vec2 view = root_view() ? root_view()->size() : Vec2{540, 960};
    Label& words = rows.add(heading(fip_name(save.fip_look()) + " is one happy cat today", 22));
    words.id = "happyTitle";
    words.set_min_size(std::min(420.0, 0.86 * view.x - 44), 0);
    Label& below = rows.add(label("All three wishes granted", 14, INK.with_alpha(0.75f), 600));
    if (daily::happy_day_has_sticker(save)) below.set_text("All three wishes granted. A sticker for the book!");
    below.set_align(Align::center);
    below.set_wrap(Wrap::words);

    const double w = needed_width(), h = needed_height(w), top = MIDDLE * view.y - h / 2;
    const bool hides_fip = Rect{(view.x - w) / 2, top, w, h}.intersects(fip);
    pin(0.5, 0, {0, hides_fip ? fip.bottom() + BELOW_FIP : top});
    set_alpha(0);
    set_visible(true);
    showing_ = timeline().start(play(this));
}

}  // namespace tuft::kit
