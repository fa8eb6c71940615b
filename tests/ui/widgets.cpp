// Sliders, text fields and pages.
#include "ui/router.h"
#include "ui/support.h"

namespace tuft {
namespace {

struct Volume : Hand {
    std::vector<double> changes, releases;
    Slider* slider;
    Volume() {
        slider = &page->add<Slider>(0, 100, 5);
        slider->place_at({100, 100, 220, 28});  // the knob's middle goes from 110 to 310
        slider->set_value(33);
        slider->on_change = [this](double v) { changes.push_back(v); };
        slider->on_release = [this](double v) { releases.push_back(v); };
        frame();
    }
};

TEST(SliderControl, StandsOnItsStepsAndTellsEachOnce) {
    Volume hand;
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
    hand.root_view.handle(KeyEvent{"ArrowLeft", false});
    EXPECT_EQ(hand.releases, (std::vector<double>{100, 95}));
    hand.tap({110, 114});
    EXPECT_EQ(hand.slider->value(), 0);
}

TEST(SliderControl, IsGraspedBesideItsBarAndLeftAloneByASwipeAcrossIt) {
    Volume hand;
    for (const double end : {40.0, 180.0}) {  // up, and down
        hand.down({250, 114});
        hand.move({253, 114 + (end - 114) / 2});
        hand.up({255, end});
        hand.down({250, 114});
        hand.move({250, end});
        hand.up({250, 114});  // and back
        hand.down({250, 114});
        hand.up({251, end});  // so quick that nothing was heard of it on its way
    }
    EXPECT_TRUE(hand.changes.empty() && hand.releases.empty());
    hand.tap(Vec2{210, 97});
    EXPECT_EQ(hand.slider->value(), 50);
    hand.tap(Vec2{110, 131});
    EXPECT_EQ(hand.slider->value(), 0);
    hand.tap(Vec2{210, 95});
    hand.tap(Vec2{210, 133});
    EXPECT_EQ(hand.slider->value(), 0);
}

TEST(SliderControl, AListThatIsSwipedOverItLeavesItAlone) {
    Hand hand;
    auto& list = hand.page->add<ScrollArea>();
    auto& column = list.add<Column>();
    auto& slider = column.add<Slider>(0, 100, 5);
    column.add<Control>().set_min_size(10, 3000);
    int told = 0;
    slider.on_change = slider.on_release = [&](double) { told++; };
    hand.frame();
    hand.down({300, 10});
    hand.move({302, 5});
    hand.move({304, -40});
    hand.move({304, -80});
    hand.up({304, -80});
    EXPECT_GT(list.offset().y, 0);
    EXPECT_EQ(told, 0);
    list.scroll_to({});
    hand.down({300, 10});
    hand.move({320, 12});
    hand.move({320, -200});  // along first: the finger is the slider's
    hand.up({320, -200});
    EXPECT_EQ(list.offset().y, 0);
    EXPECT_GT(told, 0);
}

TEST(TextFieldControl, IsTypedInAndCorrected) {
    Hand hand;
    std::vector<std::string> changes, submitted;
    auto& field = hand.page->add<TextField>(Font(20, 600));
    field.place_at({100, 100, 200, 40});
    field.on_change = [&](const std::string& t) { changes.push_back(t); };
    field.on_submit = [&](const std::string& t) { submitted.push_back(t); };
    hand.frame();
    EXPECT_FALSE(hand.root_view.handle(TextInputEvent{"x"}));  // no focus yet
    hand.tap(field);
    for (const char* t : {"f", "i", "ß", "p\n"}) hand.root_view.handle(TextInputEvent{t});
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
    EXPECT_EQ(submitted, std::vector<std::string>{"ip"});
    EXPECT_EQ(changes.size(), 6u);
    field.set_text("fip-0123456789-0123456789-0123456789");  // longer than the field
    hand.frame();
    hand.root_view.handle(TextInputEvent{"z"});
    EXPECT_TRUE(field.text().ends_with("9z"));
    hand.tap({101, 120});
    hand.frames(3);
    EXPECT_GT(field.caret(), 5);  // the end is in sight, so its left edge isn't the text's beginning
    field.set_visible(false);
    hand.frame();
    EXPECT_EQ(hand.root_view.focused(), nullptr);
}

TEST(TextFieldControl, TakesALongPasteInItsStrideAndAnotherInItsPlace) {
    Hand hand;
    int changes = 0;
    auto& field = hand.page->add<TextField>(Font(20, 600));
    field.place_at({100, 100, 200, 40});
    field.on_change = [&](const std::string&) { changes++; };
    field.set_max_letters(30);
    hand.frame();
    hand.tap(field);
    std::string paste;
    for (int i = 0; i < 10000; i++) paste += i % 2 ? "ß" : "w";
    hand.root_view.handle(TextInputEvent{paste});
    EXPECT_EQ(field.text(), paste.substr(0, 45));
    EXPECT_EQ(field.caret(), 30);
    hand.root_view.handle(TextInputEvent{"x"});
    EXPECT_EQ(changes, 1);

    hand.now += 1000;
    hand.tap(Vec2{130, 120});
    hand.tap(Vec2{170, 120});  // the caret was put into its place
    hand.root_view.handle(TextInputEvent{"x"});
    EXPECT_EQ(field.text(), paste.substr(0, 45)) << "it is full, and nothing was chosen that the letter could replace";
    hand.now += 1000;
    hand.tap(field);
    hand.tap(field);  // twice in a row: all of it
    hand.root_view.handle(TextInputEvent{"fip"});
    EXPECT_EQ(field.text(), "fip");
    hand.key("SelectAll");
    hand.key("ArrowLeft");
    hand.root_view.handle(TextInputEvent{"-"});
    EXPECT_EQ(field.text(), "fi-p");
    hand.key("SelectAll");
    hand.key("Backspace");
    EXPECT_EQ(field.text(), "");
    // Taps find the nearest gap between two letters.
    field.set_text("iwiwiw");
    hand.frame();
    for (int column = 0; column <= 6; column++) {
        hand.now += 1000;
        hand.tap(Vec2{100.5 + measure_text(Font(20, 600), field.text().substr(0, size_t(column))).width, 120});
        EXPECT_EQ(field.caret(), column);
    }
}

struct Pages : Hand {
    std::vector<std::string> made;
    Router router;
    PageRow row(std::string name) {
        return {name, [this, name] {
                    made.push_back(name);
                    return std::make_unique<Control>();
                }};
    }
    Pages() : router(root_view, {row("den"), row("house"), row("play"), {"shelf", {}}}, [this] {
        made.push_back("placeholder");
        return std::make_unique<Control>();
    }) {}
};

TEST(RouterPages, FadeOneAfterTheOther) {
    Pages hand;
    EXPECT_FALSE(hand.router.handle_back_button());  // nothing open: the game ends
    EXPECT_TRUE(hand.router.go("den", {}, false));
    EXPECT_EQ(hand.made, std::vector<std::string>{"den"});
    EXPECT_FALSE(hand.router.handle_back_button());

    EXPECT_FALSE(hand.router.go("Den"));
    EXPECT_FALSE(hand.router.go(""));
    EXPECT_EQ(hand.router.page, "den");

    EXPECT_TRUE(hand.router.go("play", {{"game", "drip"}, {"from", "house"}}));
    EXPECT_EQ(hand.router.page, "play");  // the old page sees it at once
    EXPECT_FALSE(hand.router.go("house"));
    EXPECT_FALSE(hand.router.go("house", {}, false));
    EXPECT_TRUE(hand.router.handle_back_button());  // dropped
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
    EXPECT_TRUE(hand.router.handle_back_button());  // pressed twice on the way to the den: that isn't the end
    hand.frames(30);
    EXPECT_FALSE(hand.router.handle_back_button());

    EXPECT_FALSE(hand.router.can_open("shelf"));
    EXPECT_TRUE(hand.router.go("shelf", {}, false));
    EXPECT_EQ(hand.made.back(), "placeholder");
    for (int i = 0; i < 60; i++) hand.router.go("den", {{"i", double(i)}}, false);
    EXPECT_EQ(hand.router.history().size(), 50u);
    EXPECT_EQ(hand.router.history().back().second.number("i"), 58);
}

TEST(RouterPages, TouchesReachThePageUnderTheVeil) {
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

TEST(RouterPages, ParametersAreReadAsWhatIsNeeded) {
    const PageParams p{{"level", "2.7"}, {"back", 1.0}, {"bad", "x"}, {"empty", ""}, {"zero", 0.0}, {"text0", "0"}};
    EXPECT_EQ(p.number("level"), 2.7);
    EXPECT_EQ(p.number("back"), 1);
    EXPECT_EQ(p.text("back"), "1");
    for (const char* key : {"bad", "empty", "missing"}) EXPECT_EQ(p.number(key, -7), -7) << key;
    EXPECT_TRUE(p.is_set("back") && p.is_set("bad") && p.is_set("text0"));
    EXPECT_FALSE(p.is_set("empty") || p.is_set("zero") || p.is_set("missing"));
}

}  // namespace
}  // namespace tuft
