// Tests of layout and text, and of when controls are painted and the game may sleep.
#include "platform/clock.h"
#include "ui/page.h"
#include "ui/support.h"

namespace tuft {
namespace {

// The tests keep the returned references while they add more children, so adding a child must not
// move the earlier ones in memory.
Control& add_sized(Control& parent, double min_width, double min_height) {
    auto& control = parent.add<Control>();
    control.set_min_size(min_width, min_height);
    return control;
}

TEST(View, Is540UnitsWideInNarrowWindowsAnd960HighInWideOnes) {
    struct Case {
        int pixels_wide, pixels_high;
        Vec2 size_in_units;
        double pixels_per_unit;
    };
    // The scale is the smaller of width / 540 and height / 960, so neither side gets fewer units
    // than that. For 1080 × 2400 these are 2 and 2.5, which gives 2 pixels per unit and a height
    // of 2400 / 2 = 1200 units.
    const Case cases[] = {
        {540, 960, {540, 960}, 1},
        {1080, 2400, {540, 1200}, 2},
        {320, 480, {640, 960}, 0.5},
        {1920, 1080, {1706.6667, 960}, 1.125},
    };
    constexpr int NOTCH_PIXELS = 96;
    for (const Case& c : cases) {
        RootView root_view;
        root_view.fit(c.pixels_wide, c.pixels_high, {.left = 0, .top = NOTCH_PIXELS, .right = 0, .bottom = 0});
        EXPECT_NEAR(root_view.size().x, c.size_in_units.x, 0.001);
        EXPECT_NEAR(root_view.size().y, c.size_in_units.y, 0.001);
        EXPECT_DOUBLE_EQ(root_view.pixels_per_unit(), c.pixels_per_unit);
        // Margins go in as pixels and come out as units: 96 pixels are 48 units at 2 pixels per
        // unit, but 192 units at 0.5.
        EXPECT_DOUBLE_EQ(root_view.safe_margins().top, NOTCH_PIXELS / c.pixels_per_unit);
    }
}

// ---- containers ----

TEST(Layout, ExpandingChildrenShareTheSpareLengthOfARow) {
    Hand hand;
    constexpr double GAP = 10, FIXED_WIDTH = 60, WIDEST = 150, FOR_SHARES = 80;
    auto& row = hand.page->add<Row>(GAP);
    // The row is 60 + 80 + 150 + 3 × 10 = 320 units wide. An even split of 230 units by 1 : 3 : 1
    // would give the last child only 46, less than its minimum of 150. It therefore keeps 150, and
    // the other two share the remaining 80 as 20 and 60.
    row.place_at({0, 0, FIXED_WIDTH + FOR_SHARES + WIDEST + 3 * GAP, 50});
    Control& fixed = add_sized(row, FIXED_WIDTH, 20);
    Control& one_share = add_sized(row, 10, 20);
    Control& three_shares = add_sized(row, 10, 20);
    Control& wider_than_its_share = add_sized(row, WIDEST, 20);
    constexpr bool EXPANDS = true, KEEPS_HEIGHT = false;
    one_share.set_expand(EXPANDS);
    // Not expanding in height makes no difference to the box, which is still 50 high: children
    // fill the row across its direction unless they are aligned otherwise, as the fixed one is.
    three_shares.set_expand(EXPANDS, KEEPS_HEIGHT, 3);
    wider_than_its_share.set_expand(EXPANDS);
    fixed.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    hand.frame();
    EXPECT_EQ(fixed.box(), (Rect{0, 15, FIXED_WIDTH, 20}));
    EXPECT_EQ(one_share.box(), (Rect{70, 0, FOR_SHARES * 1 / 4, 50}));
    EXPECT_EQ(three_shares.box(), (Rect{100, 0, FOR_SHARES * 3 / 4, 50}));
    EXPECT_EQ(wider_than_its_share.box(), (Rect{170, 0, WIDEST, 50}));
    // A hidden child gives up its gap as well as its width: 320 - 60 - 150 - 2 × 10 leaves 90
    // units for the only child that still shares.
    one_share.set_visible(false);
    hand.frame();
    EXPECT_EQ(three_shares.box(), (Rect{70, 0, FOR_SHARES + GAP, 50}))
        << "takes the place of the hidden child and of the gap beside it";
}

TEST(Layout, PinAndFillParentPlaceAControlWithinItsParent) {
    constexpr int PAGE_WIDTH = 540, PAGE_HEIGHT = 960;
    Hand hand(PAGE_WIDTH, PAGE_HEIGHT);
    auto& at_top_right = add_sized(*hand.page, 40, 20);
    // The two shares choose a point of the parent and the same point of the control, and the
    // offset is added to that. Here x = 540 - 40 - 10 = 490. For the control below, x = 270 - 50 =
    // 220 and y = 960 - 30 - 70 = 860.
    at_top_right.pin(1, 0, {-10, 10});
    auto& at_bottom_centre = add_sized(*hand.page, 100, 30);
    at_bottom_centre.pin(0.5, 1, {0, -70});
    auto& filling = add_sized(*hand.page, 0, 0);
    // Four different margins, so that swapped sides would show in the box.
    const Edges margins{1, 2, 3, 4};
    filling.fill_parent(margins);
    hand.frame();
    EXPECT_EQ(at_top_right.box(), (Rect{PAGE_WIDTH - 10 - 40, 10, 40, 20}));
    EXPECT_EQ(at_bottom_centre.box(), (Rect{(PAGE_WIDTH - 100) / 2, PAGE_HEIGHT - 70 - 30, 100, 30}));
    const double width_within_margins = PAGE_WIDTH - margins.left - margins.right;
    const double height_within_margins = PAGE_HEIGHT - margins.top - margins.bottom;
    EXPECT_EQ(filling.box(), (Rect{margins.left, margins.top, width_within_margins, height_within_margins}));
    // The pin outlasts the change of size: the next layout puts the left edge at 540 - 80 - 10 =
    // 450, and the right edge stays at 530.
    at_top_right.set_min_size(80, 20);
    hand.frame();
    EXPECT_EQ(at_top_right.box(), (Rect{PAGE_WIDTH - 10 - 80, 10, 80, 20}))
        << "must grow to the left, away from the corner";
}

TEST(Layout, AGridPlacesItsChildrenInColumns) {
    Hand hand;
    constexpr int COLUMNS = 2;
    constexpr double GAP = 12, COLUMN_WIDTH = 100;
    auto& grid = hand.page->add<Grid>(COLUMNS, GAP);
    grid.place_at({0, 0, COLUMN_WIDTH + GAP + COLUMN_WIDTH, 10});
    Control& top_left = add_sized(grid, 10, 10);
    Control& top_right = add_sized(grid, 10, 30);
    Control& in_second_row = add_sized(grid, 10, 20);
    // Expanding children make the columns share the whole width: (212 - 12) / 2 = 100 each,
    // although the children need only 10.
    for (Control* child : {&top_left, &top_right, &in_second_row}) child->set_expand(true);
    hand.frame();
    EXPECT_EQ(top_right.box(), (Rect{COLUMN_WIDTH + GAP, 0, COLUMN_WIDTH, 30}));
    // A row is as high as its tallest child. The first one takes 30 from the child at its right,
    // so the second starts at 30 + 12 = 42, even though the grid was placed with a height of only
    // 10.
    EXPECT_EQ(in_second_row.box(), (Rect{0, 30 + GAP, COLUMN_WIDTH, 20}));
}

TEST(Layout, AFlowWrapsItsChildrenIntoLines) {
    Hand hand;
    constexpr double COLUMN_GAP = 10, ROW_GAP = 5;
    auto& flow = hand.page->add<Flow>(COLUMN_GAP, ROW_GAP, LayoutAlign::centre);
    // The first two children fill the line exactly, 40 + 10 + 50 = 100, so this also checks that a
    // line breaks only when it would be too long.
    flow.place_at({0, 0, 100, 10});
    Control& first = add_sized(flow, 40, 20);
    Control& second = add_sized(flow, 50, 20);
    Control& in_next_line = add_sized(flow, 60, 20);
    hand.frame();
    EXPECT_EQ(second.box(), (Rect{40 + COLUMN_GAP, 0, 50, 20}));
    EXPECT_EQ(in_next_line.box(), (Rect{(100 - 60) / 2, 20 + ROW_GAP, 60, 20})) << "centred in its line";

    first.set_expand(true);
    in_next_line.set_expand(true);
    // Lines are still divided by minimum widths, so the third child stays in its own line although
    // it expands. The first line has 10 units to spare, and the first child grows from 40 to 50.
    // If the line were centred instead, the second child would start at 55, not at 60.
    flow.place_at({0, 0, 110, 10});
    hand.frame();
    EXPECT_EQ(second.box(), (Rect{110 - 50, 0, 50, 20})) << "the first child takes up the spare length of its line";
    EXPECT_EQ(in_next_line.box(), (Rect{0, 20 + ROW_GAP, 110, 20})) << "fills its line";
}

// ---- text ----

TEST(Text, AWrappedLabelIsAsHighAsItsLines) {
    Hand hand;
    constexpr double GAP = 12, WIDTH = 200;
    auto& column = hand.page->add<Column>(GAP);
    column.pin(0, 0);
    column.set_min_size(WIDTH, 0);
    auto& label = column.add<Label>("Your Fip is very pleased with itself.", Font(20, 600), Colour());
    label.set_wrap(Wrap::words);
    Control& below = add_sized(column, 10, 10);
    hand.frame();
    // An empty text still has the ascent and descent of its font, which give the height of a line.
    const TextSize line_size = measure_text(label.font(), "");
    const double line_height = line_size.ascent + line_size.descent;
    const auto lines = wrap_lines(label.font(), label.text(), WIDTH, Wrap::words);
    // Stops the test if the text fits into one line, because the checks below would then say
    // nothing about wrapping.
    ASSERT_GE(lines.size(), 2u);
    EXPECT_NEAR(label.size().y, lines.size() * line_height, 1);
    EXPECT_EQ(below.box().y, label.size().y + GAP);
    for (const std::string& line : lines) EXPECT_LE(measure_text(label.font(), line).width, WIDTH + 0.01) << line;

    constexpr double LINE_GAP = 10;
    label.set_line_gap(LINE_GAP);
    hand.frame();
    // The gap lies between lines, not after the last one: three lines have two gaps, 20 units.
    const double total_line_gap = LINE_GAP * (double(lines.size()) - 1);
    EXPECT_NEAR(label.size().y, lines.size() * line_height + total_line_gap, 1);

    label.set_text("Meow");
    hand.frame();
    // The label is followed by the column's gap of 12, so the limit of two lines works because a
    // line of this font is higher than 12 units. The line gap set above must not count for a
    // single line.
    EXPECT_LT(below.box().y, 2 * line_height) << "the label shrinks to one line";
}

TEST(Text, BreaksBetweenWordsAndWithinAWordThatIsTooLong) {
    const Font font(16, 600);
    const double width = measure_text(font, "one two").width;
    using Lines = std::vector<std::string>;
    // The width is that of "one two" itself, so text that fits exactly stays in its line. The
    // space at the break belongs to neither line.
    EXPECT_EQ(wrap_lines(font, "one two one two", width, Wrap::words), (Lines{"one two", "one two"}));
    EXPECT_EQ(wrap_lines(font, "one\n\ntwo", width, Wrap::words), (Lines{"one", "", "two"}));
    // Empty text still makes one empty line, so that an empty label keeps the height of a line.
    EXPECT_EQ(wrap_lines(font, "", width, Wrap::words), Lines{""});
    // The letters ä and ß take two bytes each in UTF-8, so a break at an arbitrary byte could cut
    // them apart. Joining the lines again reveals lost, repeated or added characters.
    const std::string long_word = "fip-ähnlich-äußerst-lang";
    for (const Wrap wrap : {Wrap::words, Wrap::letters}) {
        std::string all_lines;
        for (const std::string& line : wrap_lines(font, long_word, width, wrap)) {
            EXPECT_LE(measure_text(font, line).width, width + 0.01);
            all_lines += line;
        }
        EXPECT_EQ(all_lines, long_word) << "no letter may be lost, or split into its bytes";
    }
    constexpr double NARROWER_THAN_A_LETTER = 1;
    // A line takes at least one letter even if that is too wide, since otherwise the wrapping
    // could make no progress.
    EXPECT_EQ(wrap_lines(font, "wide", NARROWER_THAN_A_LETTER, Wrap::letters).size(), 4u) << "one letter in each line";
}

TEST(Text, TextThatIsTooWideEndsInAnEllipsis) {
    const Font font(16, 600);
    const double width = measure_text(font, "one two").width;
    EXPECT_EQ(with_ellipsis(font, "one", width), "one");
    EXPECT_TRUE(with_ellipsis(font, "one two one", width).ends_with("…"));
}

TEST(Text, TheFontShrinksByUpToAQuarterToMakeTextFit) {
    const Font font(16, 600);
    const std::string title = "Captain Marmalade's den";
    const double title_width = measure_text(font, title).width;
    EXPECT_EQ(font_that_fits(font, title, title_width), font);

    const double slightly_too_narrow = 0.9 * title_width, far_too_narrow = title_width / 3;
    const Font smaller_font = font_that_fits(font, title, slightly_too_narrow);
    EXPECT_EQ(with_ellipsis(smaller_font, title, slightly_too_narrow), title) << "the whole title fits";
    // A third of the width would need a size of about 5, but the font stops at 0.75 × 16 = 12.
    // Text that is still too wide then has to be shortened by other means.
    EXPECT_DOUBLE_EQ(font_that_fits(font, title, far_too_narrow).size, 0.75 * font.size);
}

TEST(Text, FitsIntoItsLabelAtEveryPixelDensity) {
    // The windows are twice as high as wide, so the width decides the scale: 270 pixels give 0.5
    // pixels per unit, 486 give 0.9 and 1000 give about 1.85. Fractional scales matter because the
    // size of letters may be rounded to pixels.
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

        const double pixels_per_unit = hand.root_view.pixels_per_unit();
        constexpr double TOLERANCE = 2;  // units
        Ctx c;
        c.begin(pixels_per_unit);
        for (Label* label : {&single_line, &wrapped}) {
            // The bounds of the recorded drawing are in pixels, as the context was begun with the
            // density of the view. They are divided by it before they are compared with the
            // label's size in units.
            const Rect painted_pixels = c.record([&](Ctx& c) { label->paint(c); }).bounds();
            EXPECT_LE(painted_pixels.right() / pixels_per_unit, label->size().x + TOLERANCE) << pixels_wide;
            EXPECT_LE(painted_pixels.bottom() / pixels_per_unit, label->size().y + TOLERANCE) << pixels_wide;
        }
        c.end();
    }
}

// ---- painting ----

// A control that counts how often it is painted.
struct PaintCounter : Control {
    int paint_count = 0;
    void paint(Ctx& c) override {
        paint_count++;
        // Draws over the whole box, so the control has a visible picture that depends on its size.
        c.fillRect(0, 0, size().x, size().y);
    }
};

// A page with two controls, which has been painted once.
class PaintingTest : public testing::Test {
protected:
    PaintingTest() {
        unchanged.place_at({0, 0, 50, 50});
        changed.place_at({100, 0, 50, 50});
        // After this first step both counters are at 1, the value from which the tests count.
        // GoogleTest makes a new fixture for each test. An ASSERT can't be used here, because it
        // returns from the function, which a constructor doesn't allow.
        EXPECT_TRUE(step_makes_new_picture());
    }
    bool step_makes_new_picture() { return hand.root_view.step(0.1); }

    // Must be declared before the two references, which are initialised from its page; members are
    // initialised in the order of their declaration.
    Hand hand;
    PaintCounter& unchanged = hand.page->add<PaintCounter>();
    PaintCounter& changed = hand.page->add<PaintCounter>();
};

TEST_F(PaintingTest, TheGameMaySleepWhileNothingChanges) {
    EXPECT_FALSE(step_makes_new_picture());
    // A wait this long means that no frame is planned at all.
    EXPECT_GT(hand.root_view.seconds_until_next_frame(), 1000);
}

TEST_F(PaintingTest, OnlyChangedControlsArePaintedAgain) {
    changed.redraw();
    EXPECT_EQ(hand.root_view.seconds_until_next_frame(), 0);
    EXPECT_TRUE(step_makes_new_picture());
    EXPECT_EQ(unchanged.paint_count, 1);
    EXPECT_EQ(changed.paint_count, 2);
}

TEST_F(PaintingTest, AControlThatMovesOrFadesIsNotPaintedAgain) {
    changed.place_at({200, 10, 50, 50});
    changed.set_alpha(0.5);
    EXPECT_TRUE(step_makes_new_picture());
    // The step makes a new picture, yet paint isn't called: the earlier drawing is reused at its
    // new place and opacity.
    EXPECT_EQ(changed.paint_count, 1);
}

TEST_F(PaintingTest, AControlWithANewSizeIsPaintedAgain) {
    changed.place_at({100, 0, 60, 50});
    EXPECT_TRUE(step_makes_new_picture());
    EXPECT_EQ(changed.paint_count, 2);
}

TEST_F(PaintingTest, ANewPixelDensityPaintsEverythingAgain) {
    hand.root_view.fit(1080, 1920);
    EXPECT_TRUE(step_makes_new_picture());
    EXPECT_EQ(unchanged.paint_count, 2);
}

// ---- time ----

// A page with a scene, which is updated in every frame unless a test changes that.
class UpdatingTest : public testing::Test {
protected:
    // Paints the new controls first, so that their first painting doesn't affect the times that
    // the tests measure.
    UpdatingTest() { hand.frame(); }
    double seconds_until_next_frame() const { return hand.root_view.seconds_until_next_frame(); }

    Hand hand;
    Scene& scene = hand.page->add<Scene>();
};

TEST_F(UpdatingTest, ASceneIsUpdatedInEveryFrame) { EXPECT_EQ(seconds_until_next_frame(), 0); }

TEST_F(UpdatingTest, AControlCanBeUpdatedTenTimesASecond) {
    constexpr double UPDATE_INTERVAL = 0.1;
    scene.set_updating(true, UPDATE_INTERVAL);
    // With updates in frames 6, 12 and so on, the 60 frames counted below are numbers 8 to 67 and
    // contain the ten updates from 12 to 66. If rounding delays the updates by one frame, 13 to 67
    // are ten as well.
    hand.frames(7);  // six frames until the first update, and one more
    constexpr int FRAMES_IN_A_SECOND = 60;
    int new_pictures = 0;
    for (int i = 0; i < FRAMES_IN_A_SECOND; i++) {
        const bool is_new_picture = hand.root_view.step(1.0 / FRAMES_IN_A_SECOND);
        if (is_new_picture) new_pictures++;
    }
    EXPECT_EQ(new_pictures, 10);
    // The tolerance is slightly more than one frame, 0.0167, which allows for an update that came
    // one frame late.
    EXPECT_NEAR(seconds_until_next_frame(), UPDATE_INTERVAL - 1.0 / FRAMES_IN_A_SECOND, 0.017)
        << "the last update was one frame ago";
}

TEST_F(UpdatingTest, TheGameSleepsIfNothingVisibleIsUpdated) {
    scene.set_visible(false);
    hand.frames(2);
    EXPECT_GT(seconds_until_next_frame(), 1000);
}

TEST_F(UpdatingTest, APageWhosePictureStaysTheSameIsStillUpdatedInEveryFrame) {
    scene.set_visible(false);
    hand.page->set_updating(true);
    hand.frames(2);
    // With nothing new to show, the next frame is due after a normal frame's time, not at once as
    // with the visible scene above.
    EXPECT_NEAR(seconds_until_next_frame(), 1.0 / 60, 1e-9);
}

TEST(Time, AnIdlePageMayHalveTheFrameRate) {
    struct SlowPage : Page {
        bool allows_half_frame_rate() const override { return true; }
    };
    constexpr double ANY_TIME = 1'707'134'400'000;
    freeze_clock(ANY_TIME);
    RootView root_view;
    auto new_page = std::make_unique<SlowPage>();
    // The reference is taken before the page is moved into the root view, because new_page is
    // empty afterwards.
    SlowPage& page = *new_page;
    root_view.show_page(std::move(new_page));
    page.add<Scene>();
    const auto run_seconds = [&](double seconds) {
        for (int frames_left = int(seconds * 60); frames_left > 0; frames_left--) {
            // The frozen clock doesn't advance by itself, so it is moved along with the step. The
            // clock counts in milliseconds, the step in seconds.
            advance_clock(1000.0 / 60);
            root_view.step(1.0 / 60);
        }
    };
    run_seconds(1);
    EXPECT_EQ(root_view.seconds_until_next_frame(), 0) << "the page was opened a moment ago";
    run_seconds(5);
    // At half the rate, frames are 1/30 of a second apart. The wait must lie between a full-rate
    // frame and that time.
    EXPECT_GT(root_view.seconds_until_next_frame(), 1.0 / 60) << "the page is idle";
    EXPECT_LT(root_view.seconds_until_next_frame(), 1.0 / 30);

    // The tween changes nothing, so its mere existence has to bring back the full rate.
    page.timeline().tween(1, [](double) {});
    EXPECT_EQ(root_view.seconds_until_next_frame(), 0) << "tweens have the full frame rate";
    run_seconds(1.5);
    EXPECT_GT(root_view.seconds_until_next_frame(), 0) << "the tween has ended";

    root_view.handle(KeyEvent{.key = "q"});
    EXPECT_EQ(root_view.seconds_until_next_frame(), 0) << "the player has just pressed a key";
}

TEST(Time, TimersEndWithTheirControl) {
    Hand hand;
    std::string calls;
    auto& removed = hand.page->add<Control>();
    auto& remaining = hand.page->add<Control>();
    constexpr double TIMER_SECONDS = 0.5;
    removed.timeline().after(TIMER_SECONDS, [&] { calls += "removed "; });
    remaining.timeline().after(TIMER_SECONDS, [&] { calls += "remaining "; });
    EXPECT_EQ(hand.root_view.seconds_until_next_frame(), 0) << "the new controls have to be painted";
    hand.frame(0.1);
    // Once the controls are painted, only the timers can wake the game: 0.5 - 0.1 = 0.4 seconds
    // are left.
    EXPECT_NEAR(hand.root_view.seconds_until_next_frame(), TIMER_SECONDS - 0.1, 1e-9);
    removed.remove();
    // Brings the time to 0.6 seconds, past the end of both timers, so the missing call is due to
    // the removal and not to a timer that is still running.
    hand.frame(TIMER_SECONDS);
    EXPECT_EQ(calls, "remaining ");
}

}  // namespace
}  // namespace tuft
