// Layout, painting and the time between frames.
#include "platform/clock.h"
#include "ui/page.h"
#include "ui/support.h"

namespace tuft {
namespace {

Control& add_sized(Control& parent, double min_width, double min_height) {
    auto& control = parent.add<Control>();
    control.set_min_size(min_width, min_height);
    return control;
}

TEST(View, Is540UnitsWideOrElse960High) {
    struct Case {
        int pixels_wide, pixels_high;
        Vec2 units;
        double pixels_per_unit;
    };
    const Case cases[] = {
        {540, 960, {540, 960}, 1}, {1080, 2400, {540, 1200}, 2}, {320, 480, {640, 960}, 0.5}, {1920, 1080, {1706.6667, 960}, 1.125}};
    for (const Case& c : cases) {
        RootView root_view;
        root_view.fit(c.pixels_wide, c.pixels_high, {.left = 0, .top = 96, .right = 0, .bottom = 0});
        EXPECT_NEAR(root_view.size().x, c.units.x, 0.001);
        EXPECT_NEAR(root_view.size().y, c.units.y, 0.001);
        EXPECT_DOUBLE_EQ(root_view.pixels_per_unit(), c.pixels_per_unit);
        EXPECT_DOUBLE_EQ(root_view.safe_margins().top, 96 / c.pixels_per_unit);
    }
}

// ---- containers ----

TEST(Layout, ExpandingChildrenShareTheSpareLengthOfARow) {
    Hand hand;
    auto& row = hand.page->add<Row>(10);
    row.place_at({0, 0, 320, 50});
    Control& fixed = add_sized(row, 60, 20);
    Control& one_share = add_sized(row, 10, 20);
    Control& three_shares = add_sized(row, 10, 20);
    Control& wide = add_sized(row, 150, 20);  // needs more than its share
    one_share.set_expand(true);
    three_shares.set_expand(true, false, 3);
    wide.set_expand(true);
    fixed.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    hand.frame();
    EXPECT_EQ(fixed.box(), (Rect{0, 15, 60, 20}));
    EXPECT_EQ(one_share.box(), (Rect{70, 0, 20, 50}));
    EXPECT_EQ(three_shares.box(), (Rect{100, 0, 60, 50}));
    EXPECT_EQ(wide.box(), (Rect{170, 0, 150, 50}));
    one_share.set_visible(false);
    hand.frame();
    EXPECT_EQ(three_shares.box(), (Rect{70, 0, 90, 50}));
}

TEST(Layout, PinAndFillParentPlaceAControlWithinItsParent) {
    Hand hand;
    auto& corner = add_sized(*hand.page, 40, 20);
    corner.pin(1, 0, {-10, 10});
    auto& toast = add_sized(*hand.page, 100, 30);
    toast.pin(0.5, 1, {0, -70});
    auto& filling = add_sized(*hand.page, 0, 0);
    filling.fill_parent({1, 2, 3, 4});
    hand.frame();
    EXPECT_EQ(corner.box(), (Rect{490, 10, 40, 20}));
    EXPECT_EQ(toast.box(), (Rect{220, 860, 100, 30}));
    EXPECT_EQ(filling.box(), (Rect{1, 2, 536, 954}));
    corner.set_min_size(80, 20);  // grows away from its corner
    hand.frame();
    EXPECT_EQ(corner.box(), (Rect{450, 10, 80, 20}));
}

TEST(Layout, GridsAndFlowsPlaceTheirChildrenInLines) {
    Hand hand;
    auto& grid = hand.page->add<Grid>(2, 12);
    grid.place_at({0, 0, 212, 10});
    for (double height : {10, 30, 20}) add_sized(grid, 10, height).set_expand(true);
    auto& flow = hand.page->add<Flow>(10, 5, LayoutAlign::centre);
    flow.place_at({0, 0, 100, 10});
    for (double width : {40, 50, 60}) add_sized(flow, width, 20);
    hand.frame();
    EXPECT_EQ(grid.children()[1]->box(), (Rect{112, 0, 100, 30}));
    EXPECT_EQ(grid.children()[2]->box(), (Rect{0, 42, 100, 20}));
    EXPECT_EQ(flow.children()[1]->box(), (Rect{50, 0, 50, 20}));
    EXPECT_EQ(flow.children()[2]->box(), (Rect{20, 25, 60, 20}));
    // The first and third child expand, and fill their lines.
    flow.children()[0]->set_expand(true);
    flow.children()[2]->set_expand(true);
    flow.place_at({0, 0, 110, 10});
    hand.frame();
    EXPECT_EQ(flow.children()[1]->box(), (Rect{60, 0, 50, 20}));
    EXPECT_EQ(flow.children()[2]->box(), (Rect{0, 25, 110, 20}));
}

// ---- text ----

TEST(Text, AWrappedLabelIsAsHighAsItsLines) {
    Hand hand;
    auto& column = hand.page->add<Column>(12);
    column.pin(0, 0);
    column.set_min_size(200, 0);
    auto& label = column.add<Label>("Your Fip is very pleased with itself.", Font(20, 600), Colour());
    label.set_wrap(Wrap::words);
    Control& below = add_sized(column, 10, 10);
    hand.frame();
    const TextSize line_size = measure_text(label.font(), "");
    const double line_height = line_size.ascent + line_size.descent;
    const auto lines = wrap_lines(label.font(), label.text(), 200, Wrap::words);
    ASSERT_GE(lines.size(), 2u);
    EXPECT_NEAR(label.size().y, lines.size() * line_height, 1);
    EXPECT_EQ(below.box().y, label.size().y + 12);
    for (const std::string& line : lines) EXPECT_LE(measure_text(label.font(), line).width, 200.01) << line;
    label.set_line_gap(10);
    hand.frame();
    EXPECT_NEAR(label.size().y, lines.size() * line_height + 10 * (double(lines.size()) - 1), 1);
    label.set_text("Meow");
    hand.frame();
    EXPECT_LT(below.box().y, 2 * line_height);
}

TEST(Text, BreaksBetweenWordsAndWithinAWordThatIsTooLong) {
    const Font font(16, 600);
    const auto joined = [](const std::vector<std::string>& lines) {
        std::string text;
        for (const auto& line : lines) text += (text.empty() ? "" : "|") + line;
        return text;
    };
    const double width = measure_text(font, "one two").width;
    EXPECT_EQ(joined(wrap_lines(font, "one two one two", width, Wrap::words)), "one two|one two");
    EXPECT_EQ(joined(wrap_lines(font, "one\n\ntwo", width, Wrap::words)), "one||two");
    EXPECT_EQ(joined(wrap_lines(font, "", width, Wrap::words)), "");
    for (Wrap wrap : {Wrap::words, Wrap::letters}) {
        std::string rejoined;
        for (const auto& line : wrap_lines(font, "fip-ähnlich-äußerst-lang", width, wrap)) {
            EXPECT_LE(measure_text(font, line).width, width + 0.01);
            rejoined += line;
        }
        EXPECT_EQ(rejoined, "fip-ähnlich-äußerst-lang");  // letters of two bytes aren't split
    }
    EXPECT_EQ(wrap_lines(font, "wide", 1, Wrap::letters).size(), 4u);  // a line has at least one letter
}

TEST(Text, ThatIsTooWideGetsASmallerFontThenAnEllipsis) {
    const Font font(16, 600);
    const double width = measure_text(font, "one two").width;
    EXPECT_EQ(with_ellipsis(font, "one", width), "one");
    EXPECT_TRUE(with_ellipsis(font, "one two one", width).ends_with("…"));

    const std::string title = "Captain Marmalade's den";
    const double title_width = measure_text(font, title).width;
    EXPECT_EQ(font_that_fits(font, title, title_width), font);
    EXPECT_EQ(with_ellipsis(font_that_fits(font, title, 0.9 * title_width), title, 0.9 * title_width), title);
    EXPECT_DOUBLE_EQ(font_that_fits(font, title, title_width / 3).size, 0.75 * font.size);  // the smallest size
}

TEST(Text, FitsIntoItsLabelAtEveryPixelDensity) {
    for (int pixels_wide : {270, 486, 540, 702, 1000}) {
        Hand hand(pixels_wide, pixels_wide * 2);
        auto& column = hand.page->add<Column>();
        column.pin(0, 0);
        column.set_min_size(300, 0);
        const Font font(15, 600, Typeface::nunito);
        auto& single_line = column.add<Label>("Catch the drops before they reach the floor", font);
        auto& wrapped = column.add<Label>(
            "Catch the drops before they reach the floor. Your Fip is thirsty, and it won't wait for ever.", font);
        wrapped.set_wrap(Wrap::words);
        hand.frame();
        Ctx c;
        c.begin(hand.root_view.pixels_per_unit());
        for (Label* label : {&single_line, &wrapped}) {
            const Rect painted = c.record([&](Ctx& c) { label->paint(c); }).bounds();
            EXPECT_LE(painted.right() / hand.root_view.pixels_per_unit(), label->size().x + 2) << pixels_wide;
            EXPECT_LE(painted.bottom() / hand.root_view.pixels_per_unit(), label->size().y + 2) << pixels_wide;
        }
        c.end();
    }
}

// ---- painting ----

struct PaintCounter : Control {
    int paintings = 0;
    void paint(Ctx& c) override {
        paintings++;
        c.fillRect(0, 0, size().x, size().y);
    }
};

TEST(Painting, OnlyChangedControlsArePaintedAgain) {
    Hand hand;
    auto& unchanged = hand.page->add<PaintCounter>();
    auto& changed = hand.page->add<PaintCounter>();
    unchanged.place_at({0, 0, 50, 50});
    changed.place_at({100, 0, 50, 50});
    EXPECT_TRUE(hand.root_view.step(0));
    EXPECT_FALSE(hand.root_view.step(0.1));
    EXPECT_GT(hand.root_view.seconds_until_next_frame(), 1000);
    changed.redraw();
    EXPECT_EQ(hand.root_view.seconds_until_next_frame(), 0);
    EXPECT_TRUE(hand.root_view.step(0));
    EXPECT_EQ(unchanged.paintings, 1);
    EXPECT_EQ(changed.paintings, 2);
    // A control that only moves or fades isn't painted again, but one with another size or pixel density is.
    changed.place_at({200, 10, 50, 50});
    changed.set_alpha(0.5);
    EXPECT_TRUE(hand.root_view.step(0));
    EXPECT_EQ(changed.paintings, 2);
    changed.place_at({200, 10, 60, 50});
    EXPECT_TRUE(hand.root_view.step(0));
    EXPECT_EQ(changed.paintings, 3);
    hand.root_view.fit(1080, 1920);
    EXPECT_TRUE(hand.root_view.step(0));
    EXPECT_EQ(unchanged.paintings, 2);
}

// ---- time ----

TEST(Time, TheGameSleepsUntilSomethingIsUpdated) {
    Hand hand;
    auto& scene = hand.page->add<Scene>();
    hand.frame();
    EXPECT_EQ(hand.root_view.seconds_until_next_frame(), 0);
    scene.set_updating(true, 0.1);
    hand.frames(7);
    int pictures = 0;
    for (int i = 0; i < 60; i++) pictures += hand.root_view.step(1.0 / 60);
    EXPECT_EQ(pictures, 10);
    EXPECT_NEAR(hand.root_view.seconds_until_next_frame(), 0.08, 0.021);
    scene.set_visible(false);
    hand.frames(2);
    EXPECT_GT(hand.root_view.seconds_until_next_frame(), 1000);
    hand.page->set_updating(true);  // the page is updated, but its picture stays the same
    hand.frames(2);
    EXPECT_NEAR(hand.root_view.seconds_until_next_frame(), 1.0 / 60, 1e-9);
}

TEST(Time, AnIdlePageMayHalveTheFrameRate) {
    struct SlowPage : Page {
        bool allows_half_frame_rate() const override { return true; }
    };
    freeze_clock(1707134400000);
    RootView root_view;
    auto new_page = std::make_unique<SlowPage>();
    SlowPage& page = *new_page;
    root_view.show_page(std::move(new_page));
    page.add<Scene>();
    const auto run_frames = [&](int n) {
        for (; n > 0; n--) {
            advance_clock(1000.0 / 60);
            root_view.step(1.0 / 60);
        }
    };
    run_frames(60);
    EXPECT_EQ(root_view.seconds_until_next_frame(), 0) << "the page was opened a moment ago";
    run_frames(300);
    EXPECT_GT(root_view.seconds_until_next_frame(), 1.0 / 60);
    EXPECT_LT(root_view.seconds_until_next_frame(), 1.0 / 30);
    page.timeline().tween(1, [](double) {});
    EXPECT_EQ(root_view.seconds_until_next_frame(), 0) << "tweens have the full frame rate";
    run_frames(90);
    EXPECT_GT(root_view.seconds_until_next_frame(), 0);
    root_view.handle(KeyEvent{"q", true});
    EXPECT_EQ(root_view.seconds_until_next_frame(), 0);
}

TEST(Time, TimersEndWithTheirControl) {
    Hand hand;
    int calls = 0;
    auto& removed = hand.page->add<Control>();
    auto& remaining = hand.page->add<Control>();
    removed.timeline().after(0.5, [&] { calls++; });
    remaining.timeline().after(0.5, [&] { calls += 10; });
    EXPECT_NEAR(hand.root_view.seconds_until_next_frame(), 0, 0);
    hand.frame(0.1);
    EXPECT_NEAR(hand.root_view.seconds_until_next_frame(), 0.4, 1e-9);
    removed.remove();
    hand.frame(0.5);
    EXPECT_EQ(calls, 10);
}

}  // namespace
}  // namespace tuft
