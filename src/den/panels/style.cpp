#include "den/panels/style.h"

#include "ui/root_view.h"

namespace tuft::den {

std::unique_ptr<Panel> card(const kit::BoxStyle& style, Edges padding) { return kit::panel(style, padding); }

std::unique_ptr<Label> wrapped(std::unique_ptr<Label> label, Align align) {
    label->set_wrap(Wrap::words);
    label->set_align(align);
    label->set_min_size(40, 0);
    return label;
}

std::unique_ptr<Label> sheet_text(std::string_view text) {
    return wrapped(kit::body_text(text, 14, INK.with_alpha(0.8f)));
}
std::unique_ptr<Label> section_heading(std::string_view text) { return kit::label(text, 17, PALETTE.plum, 600); }

// ---- badge

namespace {
constexpr kit::BoxStyle BADGE_STYLE = {.corners = 9, .fill = PALETTE.danger, .rings = {{{2, "white"}}}};
}

Badge::Badge() : Panel(Edges(5, 0, 5, 0)) {
    touch_filter = TouchFilter::ignore;
    kit::apply_style(*this, BADGE_STYLE);
    set_min_size(18, 18);
    pin(1, 0, {-6, 5});
    set_visible(false);
    count_ = &add(kit::label("", 12, "white"));
    count_->set_align(Align::center);
}

void Badge::show_count(int count) {
    set_visible(count > 0);
    count_->set_text(std::to_string(count));
}

// ---- pictures

namespace {

// Returns whether one more ArtBox may be painted for the first time in this frame. Call this once for each ArtBox that
// waits for its first painting.
bool try_paint_in_this_frame(RootView& root_view) {
    constexpr int MAX_PER_FRAME = 2;
    static int asked = 0;  // how often this function was called in the current frame
    if (asked == 0) root_view.run_at_frame_end([] { asked = 0; });
    asked++;
    return asked <= MAX_PER_FRAME;
}

}  // namespace

ArtBox::ArtBox(Painter paint, Vec2 painted_size, Vec2 min_size) {
    touch_filter = TouchFilter::ignore;
    set_clip(ClipShape::box);
    set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    set_min_size(min_size.x, min_size.y);
    art_ = &add<PaintBox>([this, paint = std::move(paint), painted_size](Ctx& c, Vec2 size) {
        if (is_waiting_ && !try_paint_in_this_frame(*root_view())) {
            redraw_art();  // tries again in the next frame
            return;
        }
        is_waiting_ = false;
        c.scale(size.x / painted_size.x, size.y / painted_size.y);
        paint(c, {0, 0, painted_size.x, painted_size.y});
    });
}

std::unique_ptr<ArtBox> art_box(ArtBox::Painter paint, Vec2 painted_size, Vec2 min_size) {
    return std::make_unique<ArtBox>(std::move(paint), painted_size, min_size == Vec2() ? painted_size : min_size);
}

}  // namespace tuft::den
