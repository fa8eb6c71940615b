// Sliders, text fields and the router.
#include "ui/router.h"
#include "ui/support.h"

namespace tuft {
namespace {

// ---- sliders ----

struct VolumeSlider : Hand {
    std::vector<double> changes, releases;
    Slider* slider;

    VolumeSlider() {
        slider = &page->add<Slider>(0, 100, 5);
        slider->place_at({100, 100, 220, 28});  // the centre of the knob moves from x = 110 to x = 310
        slider->set_value(33);
        slider->on_change = [this](double value) { changes.push_back(value); };
        slider->on_release = [this](double value) { releases.push_back(value); };
        frame();
    }
};

TEST(Slider, MovesInStepsAndReportsEachValueOnce) {
    VolumeSlider hand;
    EXPECT_EQ(hand.slider->value(), 35);
    EXPECT_TRUE(hand.changes.empty());
    hand.down({180, 114});
    hand.move({210, 114});
    hand.move({211, 114});
    hand.move({400, 300});
    EXPECT_TRUE(hand.releases.empty());
    hand.up({400, 300});
    EXPECT_EQ(hand.changes, (std::vector<double>{50, 100}));
    EXPECT_EQ(hand.releases, (std::vector<double>{100}));
    hand.key("ArrowLeft");
    EXPECT_EQ(hand.slider->value(), 95);
    EXPECT_EQ(hand.releases.size(), 1u);
    hand.root_view.handle(KeyEvent{.key = "ArrowLeft", .down = false});
    EXPECT_EQ(hand.releases, (std::vector<double>{100, 95}));
    hand.tap({110, 114});
    EXPECT_EQ(hand.slider->value(), 0);
}

TEST(Slider, IgnoresVerticalSwipes) {
    VolumeSlider hand;
    for (const double end_y : {40.0, 180.0}) {
        hand.down({250, 114});
        hand.move({253, 114 + (end_y - 114) / 2});
        hand.up({255, end_y});
        // Back to the start before lifting.
        hand.down({250, 114});
        hand.move({250, end_y});
        hand.up({250, 114});
        // So fast that there is no move event.
        hand.down({250, 114});
        hand.up({251, end_y});
    }
    EXPECT_TRUE(hand.changes.empty() && hand.releases.empty());
}

TEST(Slider, CanBeTouchedSlightlyAboveAndBelowItsBox) {
    VolumeSlider hand;
    hand.tap(Vec2{210, 97});
    EXPECT_EQ(hand.slider->value(), 50);
    hand.tap(Vec2{110, 131});
    EXPECT_EQ(hand.slider->value(), 0);
    hand.tap(Vec2{210, 95});
    hand.tap(Vec2{210, 133});
    EXPECT_EQ(hand.slider->value(), 0);
}

TEST(Slider, SharesTheFingerWithAListAroundIt) {
    Hand hand;
    auto& list = hand.page->add<ScrollArea>();
    auto& column = list.add<Column>();
    auto& slider = column.add<Slider>(0, 100, 5);
    column.add<Control>().set_min_size(10, 3000);
    int calls = 0;
    slider.on_change = slider.on_release = [&](double) { calls++; };
    hand.frame();
    // A vertical drag scrolls the list.
    hand.down({300, 10});
    hand.move({302, 5});
    hand.move({304, -40});
    hand.move({304, -80});
    hand.up({304, -80});
    EXPECT_GT(list.offset().y, 0);
    EXPECT_EQ(calls, 0);
    // Once a finger has moved along the slider, it can't scroll the list any more.
    list.scroll_to({});
    hand.down({300, 10});
    hand.move({320, 12});
    hand.move({320, -200});
    hand.up({320, -200});
    EXPECT_EQ(list.offset().y, 0);
    EXPECT_GT(calls, 0);
}

// ---- text fields ----

struct Field : Hand {
    std::vector<std::string> changes, submitted;
    TextField* field;

    Field() {
        field = &page->add<TextField>(Font(20, 600));
        field->place_at({100, 100, 200, 40});
        field->on_change = [this](const std::string& text) { changes.push_back(text); };
        field->on_submit = [this](const std::string& text) { submitted.push_back(text); };
        frame();
    }
    bool type(std::string text) { return root_view.handle(TextInputEvent{std::move(text)}); }
    // Waits until the next tap can't be the second one of a double tap.
    void wait_between_taps() { now += 1000; }
};

TEST(TextField, CanBeEdited) {
    Field hand;
    TextField& field = *hand.field;
    EXPECT_FALSE(hand.type("x"));  // the field doesn't have the focus yet
    hand.tap(field);
    for (const char* text : {"f", "i", "ß", "p\n"}) hand.type(text);
    EXPECT_EQ(field.text(), "fißp");
    hand.key("ArrowLeft");
    hand.key("ArrowLeft");
    EXPECT_EQ(field.caret(), 2);
    hand.key("ArrowRight");
    EXPECT_EQ(field.caret(), 3);
    hand.key("Backspace");
    EXPECT_EQ(field.text(), "fip");
    EXPECT_EQ(field.caret(), 2);
    hand.key("Home");
    hand.key("Backspace");
    hand.key("Delete");
    EXPECT_EQ(field.text(), "ip");
    hand.key("Enter");
    EXPECT_EQ(hand.submitted, std::vector<std::string>{"ip"});
    EXPECT_EQ(hand.changes.size(), 6u);
    field.set_text("fip-0123456789-0123456789-0123456789");  // longer than the field
    hand.frame();
    hand.type("z");
    EXPECT_TRUE(field.text().ends_with("9z"));
    hand.tap({101, 120});
    hand.frames(3);
    EXPECT_GT(field.caret(), 5);  // the text is scrolled, so its beginning isn't at the field's left edge
    field.set_visible(false);
    hand.frame();
    EXPECT_EQ(hand.root_view.focused(), nullptr);
}

TEST(TextField, CutsTextThatIsLongerThanItsLimit) {
    Field hand;
    TextField& field = *hand.field;
    field.set_max_letters(30);
    hand.tap(field);
    std::string long_text;
    for (int i = 0; i < 10000; i++) long_text += i % 2 ? "ß" : "w";
    const std::string first_letters = long_text.substr(0, 45);  // 30 letters, half of them with two bytes
    hand.type(long_text);
    EXPECT_EQ(field.text(), first_letters);
    EXPECT_EQ(field.caret(), 30);
    hand.type("x");
    EXPECT_EQ(hand.changes.size(), 1u);

    // Two taps at different places don't select the text, so there is nothing that a letter could replace.
    hand.wait_between_taps();
    hand.tap(Vec2{130, 120});
    hand.tap(Vec2{170, 120});
    hand.type("x");
    EXPECT_EQ(field.text(), first_letters);
}

TEST(TextField, ReplacesItsTextWhenAllIsSelected) {
    Field hand;
    TextField& field = *hand.field;
    field.set_text("w");
    hand.tap(field);
    hand.tap(field);  // a double tap selects all
    hand.type("fip");
    EXPECT_EQ(field.text(), "fip");
    hand.key("SelectAll");
    hand.key("ArrowLeft");  // ends the selection
    hand.type("-");
    EXPECT_EQ(field.text(), "fi-p");
    hand.key("SelectAll");
    hand.key("Backspace");
    EXPECT_EQ(field.text(), "");
}

TEST(TextField, ATapMovesTheCaretToTheNearestGap) {
    Field hand;
    TextField& field = *hand.field;
    field.set_text("iwiwiw");
    hand.frame();
    for (int letters = 0; letters <= 6; letters++) {
        hand.wait_between_taps();
        const double gap = measure_text(Font(20, 600), field.text().substr(0, size_t(letters))).width;
        hand.tap(Vec2{100.5 + gap, 120});
        EXPECT_EQ(field.caret(), letters);
    }
}

// ---- the router ----

struct Pages : Hand {
    std::vector<std::string> made;  // names of the pages that were made, in their order
    Router router;

    Pages() : router(root_view, {row("den"), row("house"), row("play"), {"shelf", {}}}, maker("placeholder")) {}
    std::function<std::unique_ptr<Control>()> maker(std::string name) {
        return [this, name] {
            made.push_back(name);
            return std::make_unique<Control>();
        };
    }
    PageRow row(std::string name) { return {name, maker(name)}; }
};

TEST(Router, FadesFromOnePageToTheNext) {
    Pages hand;
    EXPECT_FALSE(hand.router.handle_back_button());  // no page is open, so the game would close
    EXPECT_TRUE(hand.router.go("den", {}, false));
    EXPECT_EQ(hand.made, std::vector<std::string>{"den"});
    EXPECT_FALSE(hand.router.handle_back_button());

    EXPECT_FALSE(hand.router.go("Den"));
    EXPECT_FALSE(hand.router.go(""));
    EXPECT_EQ(hand.router.page, "den");

    EXPECT_TRUE(hand.router.go("play", {{"game", "drip"}, {"from", "house"}}));
    EXPECT_EQ(hand.router.page, "play");  // changes at once, while the old page is still visible
    EXPECT_FALSE(hand.router.go("house"));
    EXPECT_FALSE(hand.router.go("house", {}, false));
    EXPECT_TRUE(hand.router.handle_back_button());  // ignored during the fade
    EXPECT_EQ(hand.router.page, "play");
    EXPECT_EQ(hand.made.size(), 1u);
    hand.frames(14);
    EXPECT_EQ(hand.made.back(), "play");
    EXPECT_TRUE(hand.router.fading());
    hand.frames(14);
    EXPECT_FALSE(hand.router.fading());

    EXPECT_EQ(hand.router.back_label(), "Back to house");
    EXPECT_TRUE(hand.router.handle_back_button());
    EXPECT_EQ(hand.router.page, "house");
    EXPECT_EQ(hand.router.params, (PageParams{{"back", 1.0}}));
    EXPECT_EQ(hand.router.back_target().first, "den");
    hand.frames(30);
    EXPECT_TRUE(hand.router.handle_back_button());
    EXPECT_TRUE(hand.router.handle_back_button());  // a second press during the fade doesn't close the game
    hand.frames(30);
    EXPECT_FALSE(hand.router.handle_back_button());
}

TEST(Router, ShowsThePlaceholderAndRemembers50Pages) {
    Pages hand;
    EXPECT_FALSE(hand.router.can_open("shelf"));
    EXPECT_TRUE(hand.router.go("shelf", {}, false));
    EXPECT_EQ(hand.made.back(), "placeholder");
    for (int i = 0; i < 60; i++) hand.router.go("den", {{"i", double(i)}}, false);
    EXPECT_EQ(hand.router.history().size(), 50u);
    EXPECT_EQ(hand.router.history().back().second.number("i"), 58);
}

TEST(Router, ThePageCanBeTouchedDuringAFade) {
    Pages hand;
    hand.router.go("den", {}, false);
    int presses = 0;
    hand.root_view.page()->add<Button>("", [&] { presses++; });
    hand.frame();
    hand.router.go("house");
    hand.frames(5);
    hand.tap({100, 100});
    EXPECT_EQ(presses, 1);
}

TEST(Router, ParametersCanBeReadAsTextOrNumber) {
    const PageParams params{{"level", "2.7"}, {"back", 1.0}, {"bad", "x"}, {"empty", ""}, {"zero", 0.0}, {"text0", "0"}};
    EXPECT_EQ(params.number("level"), 2.7);
    EXPECT_EQ(params.number("back"), 1);
    EXPECT_EQ(params.text("back"), "1");
    for (const char* key : {"bad", "empty", "missing"}) EXPECT_EQ(params.number(key, -7), -7) << key;
    EXPECT_TRUE(params.is_set("back") && params.is_set("bad") && params.is_set("text0"));
    EXPECT_FALSE(params.is_set("empty") || params.is_set("zero") || params.is_set("missing"));
}

}  // namespace
}  // namespace tuft
