#include "kit/page.h"

#include "base/palette.h"
#include "kit/text.h"
#include "ui/root_view.h"

namespace tuft::kit {

namespace {
// The frame of a page's column: it follows the view when a window is resized.
class AppMargin : public Margin {
public:
    AppMargin(double top, double bottom, double widest) : top_(top), bottom_(bottom), widest_(widest) { id = "app"; }

protected:
    void arrange() override {
        if (const RootView* root = root_view())
            set_padding(app_margins(root->size().x, root->safe_margins(), top_, bottom_, widest_));
        Margin::arrange();
    }

private:
    double top_, bottom_, widest_;
};

constexpr Vec2 STAR{0.82, 1.2};  // the room for one, for its size

// Ten points, the first one straight up.
Polygon star_pts(Vec2 middle, double r) {
    Polygon points;
    for (int i = 0; i < 10; i++) {
        const double a = -PI / 2 + i * PI / 5, length = i % 2 ? 0.45 * r : r;
        points.push_back(middle + Vec2{std::cos(a), std::sin(a)} * length);
    }
    return points;
}
}  // namespace

Edges safe_margins(const Control& control) {
    const RootView* root = control.root_view();
    return root ? root->safe_margins() : Edges();
}

std::unique_ptr<Control> page_background() {
    auto ground = std::make_unique<PaintBox>([](Ctx& c, Vec2 size) {
        const ColourStop stops[] = {{0, "#FCEFE4"}, {1, "#F6E3D3"}};
        fill_vertical_gradient(c, rounded_rect_points(0, 0, size.x, size.y, 0), 0, size.y, stops);
    });
    ground->id = "page_bg";
    ground->fill_parent();
    return ground;
}

Edges app_margins(double view_width, const Edges& safe, double top_min, double bottom_min, double widest) {
    const double side = std::max(0.0, (view_width - widest) / 2);
    return {std::floor(side + std::max(16.0, safe.left)), std::floor(std::max(top_min, safe.top)), std::floor(side + std::max(16.0, safe.right)),
            std::floor(std::max(bottom_min, safe.bottom))};
}

Margin& app_margin(Control& host, double top_min, double bottom_min, double widest) {
    Margin& frame = host.add<AppMargin>(top_min, bottom_min, widest);
    frame.fill_parent();
    return frame;
}

std::unique_ptr<Row> top_bar(std::unique_ptr<Control> left, std::string_view title, std::unique_ptr<Control> right) {
    auto bar = std::make_unique<Row>(8);
    bar->id = "topbar";
    if (left) bar->add(std::move(left));
    Label& middle = bar->add(label(title, 24, PALETTE.plum));
    middle.id = "title";
    middle.set_align(Align::center);
    middle.set_ellipsis(true);
    middle.set_expand(true);
    if (right) bar->add(std::move(right));
    return bar;
}

// ---- panels ----

std::unique_ptr<Panel> panel(const BoxStyle& style, Edges padding) {
    auto made = std::make_unique<Panel>(padding);
    apply_style(*made, style);
    return made;
}

std::unique_ptr<Panel> card() { return panel(CARD_STYLE, 14); }

std::unique_ptr<Panel> pill_of(std::vector<std::unique_ptr<Control>> children) {
    auto made = panel(PILL_STYLE, {10, 6, 10, 6});
    Row& row = made->add<Row>(6, LayoutAlign::centre);
    for (auto& child : children) row.add(std::move(child));
    return made;
}

std::unique_ptr<Row> row_of_two(std::unique_ptr<Control> a, std::unique_ptr<Control> b, double gap) {
    auto row = std::make_unique<Row>(gap);
    row->add(std::move(a)).set_expand(true);
    row->add(std::move(b)).set_expand(true);
    return row;
}

std::unique_ptr<Row> star_row(int n, double size) {
    auto row = std::make_unique<Row>(2);
    for (int i = 0; i < 3; i++) {
        const bool lit = i < n;
        auto& star = row->add<PaintBox>([lit](Ctx& c, Vec2 box) {
            const double size = box.x / STAR.x;
            fill_points(c, star_pts({box.x / 2, box.y / 2 + 0.04 * size}, 0.41 * size), lit ? PALETTE.butter_deep : PALETTE.star_off);
        });
        star.set_min_size(STAR.x * size, STAR.y * size);
        star.set_mark("on", lit);
    }
    return row;
}

}  // namespace tuft::kit
