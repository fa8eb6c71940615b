/*
 * Shows a short animated message over the page and takes it away again by itself. show fills the
 * banner, measures it, picks a place and starts animate_banner, which ends by hiding and emptying
 * it. The banner object stays, so show can be called again, even while an earlier animation is
 * still running.
 */
#include "kit/happy_day_banner.h"

#include "kit/box_style.h"
#include "kit/icons.h"
#include "kit/text.h"
#include "rules/daily/wishes.h"
#include "ui/root_view.h"

namespace tuft::kit {

namespace {

constexpr BoxStyle BANNER_STYLE = {
    .corners = 26, .shadow = {10, 24, shadow_colour(0.2), true}, .ledge = {6, PALETTE.wall_deep, true},
    .fill = "#FFFAF2", .top_highlight = {2, "white"}};
constexpr int BANNER_LAYER = 5;  // below the layers of sheets and dialogs

constexpr double CENTRE_HEIGHT = 0.34;    // y of the banner's centre, as a share of the view's height
constexpr double DISTANCE_FROM_FIP = 14;  // if the banner would cover the Fip there, it is shown this far below the Fip

// Durations of the phases of the banner's animation, in seconds.
constexpr double GROW = 0.46, SETTLE = 0.276, HOLD = 3.174, FADE_OUT = 0.69, PAUSE_AFTER = 0.1;

// Makes a heart rise and fall again and again, each time after a pause.
Task bob_heart(Control* heart, double pause) {
    constexpr double LENGTH = 1.2, HEIGHT = 4;
    while (true) {
        co_await seconds(pause);
        for (double t = 0; t < LENGTH; t += co_await next_frame()) {
            // The height is 0 at the start, the full 4 units halfway at 0.6 seconds, and 0 again
            // at the end, so the heart moves without a jump.
            const double height = HEIGHT / 2 * (1 - std::cos(2 * PI * t / LENGTH));
            heart->set_render_transform({.offset = {0, -height}});
        }
        // The last frame of the loop lies just before the end of the movement, so the heart is put
        // back exactly here.
        heart->set_render_transform({});
    }
}

// Runs for about 4.7 seconds: 0.46 + 0.276 + 3.174 + 0.69 + 0.1. The banner first grows past its
// full size, to 1.04, and then settles back to 1.
Task animate_banner(Control* banner) {
    struct Frame {
        double alpha = 1, scale = 1;
        double rise = 0;  // how far the banner has risen, in units
    };
    const auto show = [banner](const Frame& frame) {
        banner->set_alpha(frame.alpha);
        banner->set_render_transform({.offset = {0, -frame.rise}, .scale = {frame.scale, frame.scale}});
    };
    for (double t = 0; t < GROW; t += co_await next_frame())
        show({.alpha = t / GROW, .scale = lerp(0.8, 1.04, ease::out_sine(t / GROW))});
    for (double t = 0; t < SETTLE; t += co_await next_frame())
        show({.scale = lerp(1.04, 1, ease::in_out_sine(t / SETTLE))});
    show({});
    co_await seconds(HOLD);
    for (double t = 0; t < FADE_OUT; t += co_await next_frame())
        show({.alpha = 1 - t / FADE_OUT, .rise = 0.06 * banner->size().y * t / FADE_OUT});
    show({.alpha = 0});
    co_await seconds(PAUSE_AFTER);
    banner->set_visible(false);
    // The hearts would bob without end, so the contents are removed and not just hidden.
    banner->clear();
}

}  // namespace

HappyDayBanner::HappyDayBanner() : Panel(Edges(22, 14, 22, 18)) {
    id = "happyBand";
    touch_filter = TouchFilter::ignore;
    apply_style(*this, BANNER_STYLE);
    set_layer(BANNER_LAYER);
    set_visible(false);
}

void HappyDayBanner::show(const Save& save, const Rect& fip) {
    const Vec2 view_size = root_view() ? root_view()->size() : Vec2{540, 960};
    // Has to come first: an old animation that went on would hide and empty the banner in the
    // middle of the new one.
    timeline().cancel(animation_);
    clear();
    add_contents(save, view_size);

    // Needs the contents from add_contents. The width is measured first, because the height of
    // wrapped text depends on it.
    const double w = needed_width(), h = needed_height(w);
    // In a view 960 units high, a banner of 140 gets its top at 0.34 * 960 - 70 = 256.4.
    const double top = CENTRE_HEIGHT * view_size.y - h / 2;
    const bool covers_fip = Rect{(view_size.x - w) / 2, top, w, h}.intersects(fip);
    pin(0.5, 0, {0, covers_fip ? fip.bottom() + DISTANCE_FROM_FIP : top});
    // Starts transparent, so the banner can't flash at full strength before the first step of the
    // animation.
    set_alpha(0);
    set_visible(true);
    animation_ = timeline().start(animate_banner(this));
}

void HappyDayBanner::add_contents(const Save& save, Vec2 view_size) {
    Column& column = add<Column>(4);
    Row& hearts = column.add<Row>(4, LayoutAlign::centre);
    for (int i = 0; i < 3; i++) {
        Control& heart = hearts.add(icon("wish/heart", 24));
        // The pause is repeated in every round, so the hearts have rounds of about 1.2, 1.4 and
        // 1.6 seconds and drift apart.
        heart.timeline().start(bob_heart(&heart, 0.2 * i));
    }
    Label& title = column.add(heading(fip_name(save.fip_look()) + " is one happy cat today", 22));
    title.id = "happyTitle";
    // The 44 is the banner's padding of 22 on both sides. A view 400 units wide gives 0.86 * 400 -
    // 44 = 300.
    title.set_min_size(std::min(420.0, 0.86 * view_size.x - 44), 0);
    Label& text = column.add(label("All three wishes granted", 14, INK.with_alpha(0.75f), 600));
    if (daily::happy_day_has_sticker(save)) text.set_text("All three wishes granted. A sticker for the book!");
    text.set_align(Align::center);
    text.set_wrap(Wrap::words);
}

}  // namespace tuft::kit
