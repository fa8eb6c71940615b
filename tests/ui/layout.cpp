// Where controls stand, and what is painted again.
#include "platform/clock.h"
#include "ui/page.h"
#include "ui/support.h"

namespace tuft {
namespace {

Control& sized(Control& parent, double w, double h) {
    auto& made = parent.add<Control>();
    made.set_min_size(w, h);
    return made;
}

TEST(View, Is540WideOrElse960High) {
    struct Case { int w, h; Vec2 view; double px; };
    for (const Case& c : {Case{540, 960, {540, 960}, 1}, Case{1080, 2400, {540, 1200}, 2}, Case{320, 480, {640, 960}, 0.5}, Case{1920, 1080, {1706.6667, 960}, 1.125}}) {
        RootView root_view;
        root_view.fit(c.w, c.h, {.left = 0, .top = 96, .right = 0, .bottom = 0});
        EXPECT_NEAR(root_view.size().x, c.view.x, 0.001);
        EXPECT_NEAR(root_view.size().y, c.view.y, 0.001);
        EXPECT_DOUBLE_EQ(root_view.pixels_per_unit(), c.px);
        EXPECT_DOUBLE_EQ(root_view.safe_margins().top, 96 / c.px);
    }
}

TEST(Layout, ARowSharesOutWhatIsLeftOver) {
    Hand hand;
    auto& row = hand.page->add<Row>(10);
    row.place_at({0, 0, 320, 50});
    Control &fixed = sized(row, 60, 20), &a = sized(row, 10, 20), &b = sized(row, 10, 20), &wide = sized(row, 150, 20);
    a.set_expand(true);
    b.set_expand(true, false, 3);
    wide.set_expand(true);  // its least is more than its share
    fixed.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    hand.frame();
    EXPECT_EQ(fixed.box(), (Rect{0, 15, 60, 20}));
    EXPECT_EQ(a.box(), (Rect{70, 0, 20, 50}));
    EXPECT_EQ(b.box(), (Rect{100, 0, 60, 50}));
    EXPECT_EQ(wide.box(), (Rect{170, 0, 150, 50}));
    a.set_visible(false);
    hand.frame();
    EXPECT_EQ(b.box(), (Rect{70, 0, 90, 50}));
}

TEST(Layout, AWrappedLabelIsAsHighAsItsLines) {
    Hand hand;
    auto& column = hand.page->add<Column>(12);
    column.pin(0, 0);
    column.set_min_size(200, 0);
    auto& text = column.add<Label>("Your Fip is very pleased with itself.", Font(20, 600), Colour());
    text.set_wrap(Wrap::words);
    Control& below = sized(column, 10, 10);
    hand.frame();
    const TextSize line = measure_text(text.font(), "");
    const auto lines = wrap_lines(text.font(), text.text(), 200, Wrap::words);
    ASSERT_GE(lines.size(), 2u);
    EXPECT_NEAR(text.size().y, lines.size() * (line.ascent + line.descent), 1);
    EXPECT_EQ(below.box().y, text.size().y + 12);
    for (const std::string& l : lines) EXPECT_LE(measure_text(text.font(), l).width, 200.01) << l;
    text.set_line_gap(10);
    hand.frame();
    EXPECT_NEAR(text.size().y, lines.size() * (line.ascent + line.descent) + 10 * (double(lines.size()) - 1), 1);
    text.set_text("Meow");
    hand.frame();
    EXPECT_LT(below.box().y, 2 * (line.ascent + line.descent));
}

TEST(Layout, TextBreaksAtWordsAndOnlyWhereItMustInThem) {
    const Font font(16, 600);
    auto joined = [](const std::vector<std::string>& lines) {
        std::string all;
        for (const auto& l : lines) all += (all.empty() ? "" : "|") + l;
        return all;
    };
    const double width = measure_text(font, "one two").width;
    EXPECT_EQ(joined(wrap_lines(font, "one two one two", width, Wrap::words)), "one two|one two");
    EXPECT_EQ(joined(wrap_lines(font, "one\n\ntwo", width, Wrap::words)), "one||two");
    EXPECT_EQ(joined(wrap_lines(font, "", width, Wrap::words)), "");
    for (Wrap wrap : {Wrap::words, Wrap::letters}) {
        std::string back;
        for (const auto& l : wrap_lines(font, "fip-ähnlich-äußerst-lang", width, wrap)) {
            EXPECT_LE(measure_text(font, l).width, width + 0.01);
            back += l;
        }
        EXPECT_EQ(back, "fip-ähnlich-äußerst-lang");  // letters of two bytes stay whole
    }
    EXPECT_EQ(wrap_lines(font, "wide", 1, Wrap::letters).size(), 4u);  // never an endless search for room
    EXPECT_EQ(with_ellipsis(font, "one", width), "one");
    EXPECT_TRUE(with_ellipsis(font, "one two one", width).ends_with("…"));

    const std::string title = "Captain Marmalade's den";
    const double room = measure_text(font, title).width;
    EXPECT_EQ(font_that_fits(font, title, room), font);
    EXPECT_EQ(with_ellipsis(font_that_fits(font, title, 0.9 * room), title, 0.9 * room), title);
    EXPECT_DOUBLE_EQ(font_that_fits(font, title, room / 3).size, 0.75 * font.size);  // it stays readable, and is cut
}

TEST(Layout, TextsHaveRoomAtEveryPixelDensity) {
    for (int w : {270, 486, 540, 702, 1000}) {
        Hand hand(w, w * 2);
        auto& column = hand.page->add<Column>();
        column.pin(0, 0);
        column.set_min_size(300, 0);
        auto& line = column.add<Label>("Catch the drops before they reach the floor", Font(15, 600, Typeface::nunito));
        auto& text = column.add<Label>("Catch the drops before they reach the floor. Your Fip is thirsty, and it won't wait for ever.",
                                       Font(15, 600, Typeface::nunito));
        text.set_wrap(Wrap::words);
        hand.frame();
        Ctx c;
        c.begin(hand.root_view.pixels_per_unit());
        for (Label* label : {&line, &text}) {
            const Rect drawn = c.record([&](Ctx& c) { label->paint(c); }).bounds();
            EXPECT_LE(drawn.right() / hand.root_view.pixels_per_unit(), label->size().x + 2) << w;
            EXPECT_LE(drawn.bottom() / hand.root_view.pixels_per_unit(), label->size().y + 2) << w;
        }
        c.end();
    }
}

TEST(Layout, PlacesWithinAParent) {
    Hand hand;
    auto& corner = sized(*hand.page, 40, 20);
    corner.pin(1, 0, {-10, 10});
    auto& toast = sized(*hand.page, 100, 30);
    toast.pin(0.5, 1, {0, -70});
    auto& inset = sized(*hand.page, 0, 0);
    inset.fill_parent({1, 2, 3, 4});
    hand.frame();
    EXPECT_EQ(corner.box(), (Rect{490, 10, 40, 20}));
    EXPECT_EQ(toast.box(), (Rect{220, 860, 100, 30}));
    EXPECT_EQ(inset.box(), (Rect{1, 2, 536, 954}));
    corner.set_min_size(80, 20);  // grows away from its corner
    hand.frame();
    EXPECT_EQ(corner.box(), (Rect{450, 10, 80, 20}));
}

TEST(Layout, GridAndFlow) {
    Hand hand;
    auto& grid = hand.page->add<Grid>(2, 12);
    grid.place_at({0, 0, 212, 10});
    for (double h : {10, 30, 20}) sized(grid, 10, h).set_expand(true);
    auto& flow = hand.page->add<Flow>(10, 5, LayoutAlign::centre);
    flow.place_at({0, 0, 100, 10});
    for (double w : {40, 50, 60}) sized(flow, w, 20);
    hand.frame();
    EXPECT_EQ(grid.children()[1]->box(), (Rect{112, 0, 100, 30}));
    EXPECT_EQ(grid.children()[2]->box(), (Rect{0, 42, 100, 20}));
    EXPECT_EQ(flow.children()[1]->box(), (Rect{50, 0, 50, 20}));
    EXPECT_EQ(flow.children()[2]->box(), (Rect{20, 25, 60, 20}));
    for (const int i : {0, 2}) flow.children()[size_t(i)]->set_expand(true);  // they fill their lines
    flow.place_at({0, 0, 110, 10});
    hand.frame();
    EXPECT_EQ(flow.children()[1]->box(), (Rect{60, 0, 50, 20}));
    EXPECT_EQ(flow.children()[2]->box(), (Rect{0, 25, 110, 20}));
}

// Counts its paintings.
struct Painted : Control {
    int times = 0;
    void paint(Ctx& c) override {
        times++;
        c.fillRect(0, 0, size().x, size().y);
    }
};

TEST(Painting, OnlyWhatHasChangedIsPaintedAgain) {
    Hand hand;
    auto& still = hand.page->add<Painted>();
    auto& busy = hand.page->add<Painted>();
    still.place_at({0, 0, 50, 50});
    busy.place_at({100, 0, 50, 50});
    EXPECT_TRUE(hand.root_view.step(0));
    EXPECT_FALSE(hand.root_view.step(0.1));
    EXPECT_GT(hand.root_view.seconds_until_next_frame(), 1000);
    busy.redraw();
    EXPECT_EQ(hand.root_view.seconds_until_next_frame(), 0);
    EXPECT_TRUE(hand.root_view.step(0));
    EXPECT_EQ(still.times, 1);
    EXPECT_EQ(busy.times, 2);
    // Moving and fading place the same painting again; another size or density needs a new one.
    busy.place_at({200, 10, 50, 50});
    busy.set_alpha(0.5);
    EXPECT_TRUE(hand.root_view.step(0));
    EXPECT_EQ(busy.times, 2);
    busy.place_at({200, 10, 60, 50});
    EXPECT_TRUE(hand.root_view.step(0));
    EXPECT_EQ(busy.times, 3);
    hand.root_view.fit(1080, 1920);
    EXPECT_TRUE(hand.root_view.step(0));
    EXPECT_EQ(still.times, 2);
}

TEST(Time, OnlyWhatMovesKeepsTheGameAwake) {
    Hand hand;
    auto& scene = hand.page->add<Scene>();
    hand.frame();
    EXPECT_EQ(hand.root_view.seconds_until_next_frame(), 0);
    scene.set_updating(true, 0.1);  // it only breathes
    hand.frames(7);
    int pictures = 0;
    for (int i = 0; i < 60; i++) pictures += hand.root_view.step(1.0 / 60);
    EXPECT_EQ(pictures, 10);
    EXPECT_NEAR(hand.root_view.seconds_until_next_frame(), 0.08, 0.021);
    scene.set_visible(false);
    hand.frames(2);
    EXPECT_GT(hand.root_view.seconds_until_next_frame(), 1000);
    hand.page->set_updating(true);  // and shows nothing new
    hand.frames(2);
    EXPECT_NEAR(hand.root_view.seconds_until_next_frame(), 1.0 / 60, 1e-9);
}

TEST(Time, CalmPicturesComeHalfAsOftenUntilATouch) {
    struct Calm : Page {
        bool allows_half_frame_rate() const override { return true; }
    };
    freeze_clock(1707134400000);
    RootView root_view;
    auto made = std::make_unique<Calm>();
    Calm& page = *made;
    root_view.show_page(std::move(made));
    page.add<Scene>();
    const auto frames = [&](int n) {
        for (; n > 0; n--) {
            advance_clock(1000.0 / 60);
            root_view.step(1.0 / 60);
        }
    };
    frames(60);
    EXPECT_EQ(root_view.seconds_until_next_frame(), 0) << "somebody was there a moment ago";
    frames(300);
    EXPECT_GT(root_view.seconds_until_next_frame(), 1.0 / 60);
    EXPECT_LT(root_view.seconds_until_next_frame(), 1.0 / 30);
    page.timeline().tween(1, [](double) {});
    EXPECT_EQ(root_view.seconds_until_next_frame(), 0) << "a tween isn't calm";
    frames(90);
    EXPECT_GT(root_view.seconds_until_next_frame(), 0);
    root_view.handle(KeyEvent{"q", true});
    EXPECT_EQ(root_view.seconds_until_next_frame(), 0);
}

TEST(Time, TimersEndWithTheirControl) {
    Hand hand;
    int rang = 0;
    auto& a = hand.page->add<Control>();
    auto& b = hand.page->add<Control>();
    a.timeline().after(0.5, [&] { rang++; });
    b.timeline().after(0.5, [&] { rang += 10; });
    EXPECT_NEAR(hand.root_view.seconds_until_next_frame(), 0, 0);
    hand.frame(0.1);
    EXPECT_NEAR(hand.root_view.seconds_until_next_frame(), 0.4, 1e-9);
    a.remove();
    hand.frame(0.5);
    EXPECT_EQ(rang, 10);
}

}  // namespace
}  // namespace tuft
