// Tests of sliders, text fields and the router.
#include "ui/router.h"
#include "ui/support.h"

namespace tuft {
namespace {

// ---- sliders ----

// A page with a slider from 0 to 100, in steps of 5.
struct VolumeSlider : Hand {
    // `changes` gets values while the player is still moving the knob, and `releases` gets the
    // value when the finger or the key is let go.
    std::vector<double> changes, releases;  // values that the slider has reported
    Slider* slider;

    VolumeSlider() {
        constexpr double MIN = 0, MAX = 100, STEP = 5;
        slider = &page->add<Slider>(MIN, MAX, STEP);
        slider->place_at({100, 100, 220, 28});
        slider->on_change = [this](double value) { changes.push_back(value); };
        slider->on_release = [this](double value) { releases.push_back(value); };
        frame();
    }
    // Returns the centre of the knob when the slider has this value.
    static Vec2 knob_at(double value) {
        // The box is 220 units wide and begins at x = 100. The centre of the knob keeps 10 units
        // from both ends, so 200 units are left for 100 values: 0 is at x = 110, 50 at 210 and 100
        // at 310. The middle of the height is 100 + 28 / 2 = 114.
        constexpr double X_OF_0 = 110, UNITS_PER_STEP_OF_1 = 2, MIDDLE_Y = 114;
        return {X_OF_0 + UNITS_PER_STEP_OF_1 * value, MIDDLE_Y};
    }
};

TEST(Slider, RoundsItsValueToTheNearestStep) {
    VolumeSlider hand;
    // 33 is 2 away from 35 and 3 away from 30.
    hand.slider->set_value(33);
    EXPECT_EQ(hand.slider->value(), 35);
    EXPECT_TRUE(hand.changes.empty()) << "only the player's changes are reported";
}

TEST(Slider, ReportsEachValueOfADragOnce) {
    VolumeSlider hand;
    hand.slider->set_value(35);
    const Vec2 far_beyond_the_end{400, 300};
    hand.down(hand.knob_at(35));
    hand.move(hand.knob_at(50));
    // One unit further right is half a value, which rounds to 50 again, so nothing new is
    // reported. The next move goes far past the right end and below the slider. The slider still
    // follows it and stops at 100.
    hand.move(hand.knob_at(50.5));
    hand.move(far_beyond_the_end);
    EXPECT_TRUE(hand.releases.empty());
    hand.up(far_beyond_the_end);
    EXPECT_EQ(hand.changes, (std::vector<double>{50, 100}));
    EXPECT_EQ(hand.releases, (std::vector<double>{100}));
}

TEST(Slider, AnArrowKeyMovesItByAStep) {
    VolumeSlider hand;
    hand.tap(hand.knob_at(100));
    // Forgets what the tap has reported, so that only the reports of the key are left.
    hand.releases.clear();
    hand.key("ArrowLeft");
    EXPECT_EQ(hand.slider->value(), 95);
    EXPECT_TRUE(hand.releases.empty()) << "the arrow key is still down";
    // `Hand::key` only presses keys, so the release is sent directly.
    hand.root_view.handle(KeyEvent{.key = "ArrowLeft", .down = false});
    EXPECT_EQ(hand.releases, (std::vector<double>{95}));
}

TEST(Slider, ATapMovesTheKnobThere) {
    VolumeSlider hand;
    hand.slider->set_value(95);
    hand.tap(hand.knob_at(0));
    EXPECT_EQ(hand.slider->value(), 0);
}

TEST(Slider, IgnoresVerticalSwipes) {
    VolumeSlider hand;
    const Vec2 start = hand.knob_at(70);
    // Both swipes move 5 units sideways, but 74 units up or 66 units down. The sideways part alone
    // would be worth 2.5 values, and it must not reach the slider.
    const Vec2 above{start.x + 5, 40}, below{start.x + 5, 180};
    for (const Vec2 end : {above, below}) {
        const Vec2 half_way = start + (end - start) * 0.5;
        hand.down(start);
        hand.move(half_way);
        hand.up(end);

        // The finger comes back to the slider before it lifts.
        hand.down(start);
        // The slider must remember that this was a vertical swipe. The place where the finger
        // lifts is on the knob again and looks like a tap.
        hand.move(end);
        hand.up(start);

        // The swipe is so fast that there is no move event.
        hand.down(start);
        // Only the place of the lift shows that this was a swipe.
        hand.up(end);
    }
    EXPECT_TRUE(hand.changes.empty() && hand.releases.empty());
}

TEST(Slider, CanBeTouchedSlightlyAboveAndBelowItsBox) {
    VolumeSlider hand;
    const double x_of_50 = hand.knob_at(50).x, x_of_0 = hand.knob_at(0).x;
    const double top = hand.slider->view_box().y, bottom = hand.slider->view_box().bottom();
    hand.tap(Vec2{x_of_50, top - 3});
    EXPECT_EQ(hand.slider->value(), 50);
    // The taps switch between the values 50 and 0, so each tap that counts changes the value, and
    // the last two would bring it back to 50 if they did. The limit is between 3 and 5 units from
    // the box.
    hand.tap(Vec2{x_of_0, bottom + 3});
    EXPECT_EQ(hand.slider->value(), 0);
    hand.tap(Vec2{x_of_50, top - 5});
    hand.tap(Vec2{x_of_50, bottom + 5});
    EXPECT_EQ(hand.slider->value(), 0) << "both taps were too far away from the slider";
}

TEST(Slider, ADragMovesEitherTheSliderOrTheListAroundIt) {
    Hand hand;
    auto& list = hand.page->add<ScrollArea>();
    auto& column = list.add<Column>();
    auto& slider = column.add<Slider>(0, 100, 5);
    // Makes the column higher than the view, as the list could not scroll otherwise.
    column.add<Control>().set_min_size(10, 3000);
    int slider_reports = 0;
    // Both callbacks share one counter, because a drag that scrolls the list must cause neither
    // kind of report.
    slider.on_change = slider.on_release = [&](double) { slider_reports++; };
    hand.frame();
    const Vec2 on_slider{300, 10};

    // The finger goes 5 units up and only 2 sideways at first, so the list gets the drag. The
    // later points are above the view, but a finger that is down is still followed there.
    const Vec2 just_above{302, 5}, above{304, -40}, far_above{304, -80};
    hand.down(on_slider);
    hand.move(just_above);
    hand.move(above);
    hand.move(far_above);
    hand.up(far_above);
    EXPECT_GT(list.offset().y, 0) << "a vertical drag scrolls the list";
    EXPECT_EQ(slider_reports, 0);

    list.scroll_to({});
    // This time the first move is 20 units sideways and 2 down, which gives the drag to the
    // slider. The long way up that follows must not change this.
    const Vec2 further_right{320, 12};
    hand.down(on_slider);
    hand.move(further_right);
    hand.move(far_above);
    hand.up(far_above);
    EXPECT_EQ(list.offset().y, 0) << "once the finger moves the slider, it must not scroll the list";
    EXPECT_GT(slider_reports, 0);
}

// ---- text fields ----

// A page with a text field.
struct FieldPage : Hand {
    std::vector<std::string> changes, submitted;  // texts that the field has reported
    TextField* field;

    FieldPage() {
        // The test that taps the gaps between letters measures text with this same font, so the
        // two have to be changed together.
        field = &page->add<TextField>(Font(20, 600));
        field->place_at({100, 100, 200, 40});
        field->on_change = [this](const std::string& text) { changes.push_back(text); };
        field->on_submit = [this](const std::string& text) { submitted.push_back(text); };
        frame();
    }
    // Returns whether a control used the text.
    bool type(std::string text) { return root_view.handle(TextInputEvent{std::move(text)}); }
    // Waits until the next tap can't be the second one of a double tap.
    void wait_between_taps() { wait_ms(1000); }
};

TEST(TextField, KeysEditTheTextAndMoveTheCaret) {
    FieldPage hand;
    TextField& field = *hand.field;
    EXPECT_FALSE(hand.type("x")) << "the field doesn't have the focus yet";
    hand.tap(field);
    // The line break after the "p" is dropped, since the field has a single line.
    for (const char* typed : {"f", "i", "ß", "p\n"}) hand.type(typed);
    EXPECT_EQ(field.text(), "fißp");
    hand.key("ArrowLeft");
    hand.key("ArrowLeft");
    // The caret counts letters, not bytes. From the end of "fißp" at 4, two steps lead to 2,
    // although the "ß" takes two bytes in UTF-8. Backspace at 3 then has to delete the whole "ß".
    EXPECT_EQ(field.caret(), 2);
    hand.key("ArrowRight");
    EXPECT_EQ(field.caret(), 3);
    hand.key("Backspace");
    EXPECT_EQ(field.text(), "fip");
    EXPECT_EQ(field.caret(), 2);
    hand.key("Home");
    hand.key("Backspace");
    hand.key("Delete");
    EXPECT_EQ(field.text(), "ip") << "at the beginning of the text, Backspace has no effect";
    hand.key("Enter");
    EXPECT_EQ(hand.submitted, std::vector<std::string>{"ip"});
    // Backspace at the beginning changed nothing, so it wasn't reported either.
    EXPECT_EQ(hand.changes.size(), 6u) << "four letters were typed and two deleted";
}

TEST(TextField, LongTextScrollsWithTheCaret) {
    FieldPage hand;
    TextField& field = *hand.field;
    hand.tap(field);
    field.set_text("fip-0123456789-0123456789-0123456789");  // wider than the field
    hand.frame();
    hand.type("z");
    EXPECT_TRUE(field.text().ends_with("9z"));
    // The field begins at x = 100. If the text weren't scrolled, a tap here would put the caret
    // next to the first letters.
    const Vec2 left_edge_of_field{101, 120};
    hand.tap(left_edge_of_field);
    hand.frames(3);
    EXPECT_GT(field.caret(), 5) << "the beginning of the text must be scrolled out of sight";
}

TEST(TextField, AHiddenFieldLosesTheFocus) {
    FieldPage hand;
    hand.tap(*hand.field);
    ASSERT_EQ(hand.root_view.focused(), hand.field);
    hand.field->set_visible(false);
    hand.frame();
    EXPECT_EQ(hand.root_view.focused(), nullptr);
}

TEST(TextField, CutsTextThatIsLongerThanItsLimit) {
    FieldPage hand;
    TextField& field = *hand.field;
    field.set_max_letters(30);
    hand.tap(field);
    std::string typed;
    for (int i = 0; i < 5000; i++) typed += "wß";
    // 15 pairs are 30 letters, but 45 bytes in UTF-8. A limit that counted bytes would cut the
    // text after 20 letters.
    const size_t bytes_of_30_letters = 15 * std::string_view("wß").size();
    const std::string first_30_letters = typed.substr(0, bytes_of_30_letters);
    hand.type(typed);
    EXPECT_EQ(field.text(), first_30_letters);
    EXPECT_EQ(field.caret(), 30);
    hand.type("x");
    EXPECT_EQ(hand.changes.size(), 1u) << "the field is full";

    hand.wait_between_taps();
    // No time passes between the two taps, so only the distance of 40 units tells them apart from
    // a double tap. If they did select the text, the "x" would replace it.
    hand.tap(Vec2{130, 120});
    hand.tap(Vec2{170, 120});
    hand.type("x");
    EXPECT_EQ(field.text(), first_30_letters)
        << "taps at different places are no double tap, so they must not select the text";
}

TEST(TextField, TypingReplacesTheSelectedText) {
    FieldPage hand;
    TextField& field = *hand.field;
    field.set_text("w");
    // Both taps have the same time and place, which makes them a double tap.
    const auto select_by_double_tap = [&] {
        hand.tap(field);
        hand.tap(field);
    };
    select_by_double_tap();
    hand.type("fip");
    EXPECT_EQ(field.text(), "fip");
    hand.key("SelectAll");
    // The caret goes from the end of "fip" to the gap before the "p". If the text were still
    // selected, the "-" would replace all of it.
    hand.key("ArrowLeft");
    hand.type("-");
    EXPECT_EQ(field.text(), "fi-p") << "the arrow key ends the selection, and moves the caret";
    hand.key("SelectAll");
    hand.key("Backspace");
    EXPECT_EQ(field.text(), "");
}

TEST(TextField, ATapMovesTheCaretToTheNearestGap) {
    FieldPage hand;
    TextField& field = *hand.field;
    // Narrow and wide letters take turns, so a caret position that is guessed from an average
    // width would be wrong. Each letter is one byte, so `substr` below can count letters.
    field.set_text("iwiwiw");
    hand.frame();
    for (int letters_before = 0; letters_before <= 6; letters_before++) {
        // Neighbouring gaps are close together. Without the wait, two taps in a row could count as
        // a double tap and select text.
        hand.wait_between_taps();
        const std::string text_before = field.text().substr(0, size_t(letters_before));
        const double gap_x = field.view_box().x + measure_text(Font(20, 600), text_before).width;
        // Half a unit to the right of the gap, which is still nearer to it than to the next one.
        hand.tap(Vec2{gap_x + 0.5, 120});
        EXPECT_EQ(field.caret(), letters_before);
    }
}

// ---- the router ----

// A view with a router for four pages. The page "shelf" can't be made, like a page that is planned but not written yet.
struct RouterView : Hand {
    // Declared before the router, so it already exists when the router is built with functions
    // that write to it.
    std::vector<std::string> made_pages;  // names of the pages that were made, in their order
    Router router;

    RouterView()
        : router(root_view,
                 {finished_page("den"), finished_page("house"), finished_page("play"), {.name = "shelf", .make = {}}},
                 maker("placeholder")) {}
    std::function<std::unique_ptr<Control>()> maker(std::string name) {
        // The name is copied, because the router calls this function long after `maker` has
        // returned.
        return [this, name] {
            made_pages.push_back(name);
            return std::make_unique<Control>();
        };
    }
    PageRow finished_page(std::string name) { return {.name = name, .make = maker(name)}; }

    bool open_without_fade(std::string_view name, PageParams params = {}) {
        constexpr bool FADE = false;
        return router.go(name, std::move(params), FADE);
    }
    // Waits for half a second, which is a little longer than a fade.
    void finish_fade() { frames(30); }
};

TEST(Router, FadesFromOnePageToTheNext) {
    RouterView hand;
    EXPECT_TRUE(hand.open_without_fade("den"));
    EXPECT_EQ(hand.made_pages, std::vector<std::string>{"den"});

    EXPECT_TRUE(hand.router.go("play"));
    EXPECT_EQ(hand.router.page, "play") << "the name changes at once, while the old page is still visible";
    EXPECT_FALSE(hand.router.go("house")) << "only one fade can run at a time";
    EXPECT_FALSE(hand.open_without_fade("house"));
    // The refused calls made no page, and neither has the accepted one yet: the next page is only
    // made while the fade is running.
    EXPECT_EQ(hand.made_pages.size(), 1u);

    // After 14 frames the new page exists and the fade still runs. After 28 frames, a little less
    // than half a second, it must be over.
    constexpr int FRAMES_OF_HALF_A_FADE = 14;
    hand.frames(FRAMES_OF_HALF_A_FADE);
    EXPECT_EQ(hand.made_pages.back(), "play");
    EXPECT_TRUE(hand.router.fading());
    hand.frames(FRAMES_OF_HALF_A_FADE);
    EXPECT_FALSE(hand.router.fading());
}

TEST(Router, IgnoresUnknownPages) {
    RouterView hand;
    hand.open_without_fade("den");
    // Names must match exactly, including capital letters.
    EXPECT_FALSE(hand.router.go("Den"));
    EXPECT_FALSE(hand.router.go(""));
    EXPECT_EQ(hand.router.page, "den");
}

TEST(Router, TheBackButtonLeadsFromAGameToTheHouseAndThenToTheDen) {
    RouterView hand;
    // The "from" parameter decides where the back button leads.
    hand.open_without_fade("play", {{"game", "drip"}, {"from", "house"}});
    EXPECT_EQ(hand.router.back_label(), "Back to house");
    EXPECT_TRUE(hand.router.handle_back_button());
    EXPECT_EQ(hand.router.page, "house");
    EXPECT_EQ(hand.router.params, (PageParams{{"back", 1.0}}));
    EXPECT_EQ(hand.router.back_target().first, "den");
    // The back button has no effect during a fade, so the second press has to wait for the end of
    // this one.
    hand.finish_fade();

    EXPECT_TRUE(hand.router.handle_back_button());
    hand.finish_fade();
    EXPECT_EQ(hand.router.page, "den");
}

// If the router doesn't handle the back button, the game closes.
TEST(Router, TheBackButtonClosesTheGameInTheDen) {
    RouterView hand;
    EXPECT_FALSE(hand.router.handle_back_button()) << "no page is open yet";
    hand.open_without_fade("den");
    EXPECT_FALSE(hand.router.handle_back_button());
}

TEST(Router, TheBackButtonHasNoEffectDuringAFade) {
    RouterView hand;
    hand.open_without_fade("den");
    hand.router.go("play", {{"game", "drip"}, {"from", "house"}});
    // True means that the press has been dealt with, even though the page stays the same. With
    // false the game would close.
    EXPECT_TRUE(hand.router.handle_back_button());
    EXPECT_EQ(hand.router.page, "play");

    hand.open_without_fade("house");
    hand.finish_fade();
    hand.router.go("den");
    // The name of the page is "den" from the start of the fade, so the name alone can't decide
    // whether the back button closes the game. The router must also check the fade.
    EXPECT_TRUE(hand.router.handle_back_button()) << "while the den fades in, the game must not close";
    hand.finish_fade();
    EXPECT_FALSE(hand.router.handle_back_button());
}

TEST(Router, ShowsThePlaceholderForAPageThatCannotBeMadeYet) {
    RouterView hand;
    EXPECT_FALSE(hand.router.can_open("shelf"));
    // The page counts as opened, although its own `make` function is empty.
    EXPECT_TRUE(hand.open_without_fade("shelf"));
    EXPECT_EQ(hand.made_pages.back(), "placeholder");
}

TEST(Router, RemembersThePrevious50Pages) {
    RouterView hand;
    // Numbers the visits from 0 to 59, so that the test can tell which of them the history has
    // kept.
    for (int i = 0; i < 60; i++) hand.open_without_fade("den", {{"i", double(i)}});
    EXPECT_EQ(hand.router.history().size(), 50u);
    const PageParams& latest_params = hand.router.history().back().second;
    EXPECT_EQ(latest_params.number("i"), 58) << "the current page, number 59, isn't part of the history";
}

TEST(Router, TheOldPageCanBeTouchedWhileItFadesOut) {
    RouterView hand;
    hand.open_without_fade("den");
    int presses = 0;
    // Asks the view for its page, because the router has replaced the one that `hand.page` points
    // to.
    auto& button = hand.root_view.page()->add<Button>("", [&] { presses++; });
    hand.frame();
    hand.router.go("house");
    // Still early in the fade, so the old page is the one on the screen.
    hand.frames(5);
    hand.tap(button);
    EXPECT_EQ(presses, 1);
}

TEST(PageParams, CanBeReadAsTextOrNumber) {
    const PageParams params{{"level", "2.7"}, {"back", 1.0},  {"bad_number", "x"},
                            {"empty", ""},    {"zero", 0.0}, {"zero_as_text", "0"}};
    EXPECT_EQ(params.number("level"), 2.7);
    EXPECT_EQ(params.number("back"), 1);
    // A number without a fraction becomes text without a decimal point.
    EXPECT_EQ(params.text("back"), "1");
    constexpr double FALLBACK = -7;
    for (const char* key : {"bad_number", "empty", "missing"}) EXPECT_EQ(params.number(key, FALLBACK), FALLBACK) << key;
    for (const char* key : {"back", "bad_number", "zero_as_text"}) EXPECT_TRUE(params.is_set(key)) << key;
    // The number 0 counts as not set, but the text "0" above counts as set. For text, only being
    // empty matters, so even "x", which isn't a number, is set.
    for (const char* key : {"empty", "zero", "missing"}) EXPECT_FALSE(params.is_set(key)) << key;
}

}  // namespace
}  // namespace tuft
