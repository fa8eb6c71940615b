#include "den/panels/style.h"

#include "ui/stage.h"

namespace tuft::den {

std::unique_ptr<Panel> card(const kit::Face& face, Edges padding) { return kit::panel(face, padding); }

std::unique_ptr<Label> wrapped(std::unique_ptr<Label> label, Align align) {
    label->set_wrap(Wrap::words);
    label->set_align(align);
    label->set_min_size(40, 0);
    return label;
}

std::unique_ptr<Label> lead(std::string_view text) { return wrapped(kit::body(text, 14, INK.with_alpha(0.8f))); }
std::unique_ptr<Label> section(std::string_view text) { return kit::label(text, 17, STYLE_D.plum, 600); }

// ---- badge ----

namespace {
constexpr kit::Face BADGE_FACE = {.corners = 9, .fill = STYLE_D.danger, .rings = {{{2, "white"}}}};
}

Badge::Badge() : Panel(Edges(5, 0, 5, 0)) {
    pointer = Pointer::ignore;
    kit::skin(*this, BADGE_FACE);
    set_min_size(18, 18);
    pin(1, 0, {-6, 5});
    set_visible(false);
    count_ = &add(kit::label("", 12, "white"));
    count_->set_align(Align::center);
}

void Badge::show(int count) {
    set_visible(count > 0);
    count_->set_text(std::to_string(count));
}

// ---- pictures ----

ArtBox::ArtBox(Painter paint, Vec2 painted, Vec2 shown) {
    pointer = Pointer::ignore;
    set_cut(CutTo::box);
    set_fit(Fit::centre, Fit::centre);
    set_min_size(shown.x, shown.y);
    art_ = &add<Drawn>([this, paint = std::move(paint), painted](Ctx& c, Vec2 size) {
        if (waits_ && !has_turn()) return renew();
        waits_ = false;
        c.scale(size.x / painted.x, size.y / painted.y);
        paint(c, {0, 0, painted.x, painted.y});
    });
}

bool ArtBox::has_turn() {
    constexpr int A_FRAME = 2;
    static int taken = 0;
    if (taken == 0) stage()->later([] { taken = 0; });
    return taken++ < A_FRAME;
}

std::unique_ptr<ArtBox> art(ArtBox::Painter paint, Vec2 painted, Vec2 shown) {
    return std::make_unique<ArtBox>(std::move(paint), painted, shown == Vec2() ? painted : shown);
}

}  // namespace tuft::den
