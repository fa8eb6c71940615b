/*
 * Builds the controls that pages are put together from. Most are handed over as unique_ptr, so the
 * caller owns them until it adds them to a parent; app_margin instead adds its control to the host
 * and returns a reference. The page margins are worked out at layout time: AppMargin asks the
 * RootView for its width and safe margins, and app_margins turns them into padding. The gradient
 * and the stars are drawn by callbacks that work from the size they get at painting.
 */
#include "kit/page.h"

#include "base/palette.h"
#include "kit/text.h"
#include "ui/root_view.h"

namespace tuft::kit {

// ---- background and margins ----

namespace {

// A Margin that adapts its padding whenever the view changes its size.
class AppMargin : public Margin {
public:
    AppMargin(double min_top, double min_bottom, double max_width)
        : min_top_(min_top), min_bottom_(min_bottom), max_width_(max_width) {
        id = "app";
    }

protected:
    void arrange() override {
        // The padding has to be set before Margin::arrange, so that this layout already uses it.
        // Outside a RootView the previous padding stays.
        if (const RootView* view = root_view())
            set_padding(app_margins(view->size().x, view->safe_margins(), min_top_, min_bottom_, max_width_));
        Margin::arrange();
    }

private:
    double min_top_, min_bottom_, max_width_;
};

}  // namespace

Edges safe_margins(const Control& control) {
    const RootView* view = control.root_view();
    return view ? view->safe_margins() : Edges();
}

std::unique_ptr<Control> page_background() {
    auto background = std::make_unique<PaintBox>([](Ctx& c, Vec2 size) {
        const ColourStop stops[] = {{0, "#FCEFE4"}, {1, "#F6E3D3"}};
        fill_vertical_gradient(c, rounded_rect_points(0, 0, size.x, size.y, 0), 0, size.y, stops);
    });
    background->id = "page_bg";
    background->fill_parent();
    return background;
}

Edges app_margins(double view_width, const Edges& safe, double min_top, double min_bottom, double max_width) {
    constexpr double MIN_SIDE = 16;
    // The side margin is added to this, so the contents end up narrower than max_width: without
    // safe margins, a view 800 wide with a limit of 560 has 120 spare, margins of 136 and contents
    // of 528. A view 400 wide has nothing spare and margins of 16.
    const double spare = std::max(0.0, (view_width - max_width) / 2);  // free space on each side of the contents
    return {std::floor(spare + std::max(MIN_SIDE, safe.left)), std::floor(std::max(min_top, safe.top)),
            std::floor(spare + std::max(MIN_SIDE, safe.right)), std::floor(std::max(min_bottom, safe.bottom))};
}

Margin& app_margin(Control& host, double min_top, double min_bottom, double max_width) {
    Margin& margin = host.add<AppMargin>(min_top, min_bottom, max_width);
    margin.fill_parent();
    return margin;
}

// ---- bars, panels and rows ----

std::unique_ptr<Row> top_bar(std::unique_ptr<Control> left, std::string_view title, std::unique_ptr<Control> right) {
    auto bar = std::make_unique<Row>(8);
    bar->id = "topbar";
    if (left) bar->add(std::move(left));
    Label& title_label = bar->add(label(title, 24, PALETTE.plum));
    title_label.id = "title";
    title_label.set_align(Align::center);
    title_label.set_ellipsis(true);
    // The title takes the width that the side controls leave over, and a longer title is cut with
    // an ellipsis.
    title_label.set_expand(true);
    if (right) bar->add(std::move(right));
    return bar;
}

std::unique_ptr<Panel> panel(const BoxStyle& style, Edges padding) {
    auto panel = std::make_unique<Panel>(padding);
    apply_style(*panel, style);
    return panel;
}

std::unique_ptr<Panel> card() { return panel(CARD_STYLE, 14); }

std::unique_ptr<Panel> pill_of(std::vector<std::unique_ptr<Control>> children) {
    auto pill = panel(PILL_STYLE, {10, 6, 10, 6});
    Row& row = pill->add<Row>(6, LayoutAlign::centre);
    for (auto& child : children) row.add(std::move(child));
    return pill;
}

std::unique_ptr<Row> row_of_two(std::unique_ptr<Control> left, std::unique_ptr<Control> right, double gap) {
    auto row = std::make_unique<Row>(gap);
    row->add(std::move(left)).set_expand(true);
    row->add(std::move(right)).set_expand(true);
    return row;
}

// ---- stars ----

// Returns the outline of a star with five points. It starts at the upper point.
static Polygon star_outline(Vec2 centre, double outer_radius) {
    Polygon points;
    for (int i = 0; i < 10; i++) {
        // Starts at -90 degrees, which is up because y grows downwards, and turns by 36 degrees
        // per point. Even points are tips, odd ones the notches between them.
        const double angle = -PI / 2 + i * PI / 5;
        const double radius = i % 2 ? 0.45 * outer_radius : outer_radius;
        points.push_back(centre + Vec2{std::cos(angle), std::sin(angle)} * radius);
    }
    return points;
}

std::unique_ptr<Row> star_row(int n, double size) {
    constexpr Vec2 BOX{0.82, 1.2};  // width and height of a star's control, as multiples of `size`
    auto row = std::make_unique<Row>(2);
    for (int i = 0; i < 3; i++) {
        // An n below 0 lights no star, and one above 3 lights all three.
        const bool is_lit = i < n;
        auto& star = row->add<PaintBox>([is_lit, BOX](Ctx& c, Vec2 box) {
            const double size = box.x / BOX.x;
            // A star reaches a full radius up but only about 0.81 of it down. The shift of 0.04 *
            // size, 0.72 for size 18, centres its outline in the box.
            const Vec2 centre{box.x / 2, box.y / 2 + 0.04 * size};
            fill_points(c, star_outline(centre, 0.41 * size), is_lit ? PALETTE.butter_deep : PALETTE.star_off);
        });
        star.set_min_size(BOX.x * size, BOX.y * size);
        star.set_mark("on", is_lit);
    }
    return row;
}

}  // namespace tuft::kit
