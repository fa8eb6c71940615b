// The kit's widgets, pressed and read as a player does.
#include <filesystem>

#include "kit/kit.h"
#include "kit/toasts.h"
#include "platform/files.h"
#include "rules/world/clock.h"
#include "rules/world/weather.h"
#include "sound/audio.h"
#include "store/store.h"
#include "ui/support.h"

namespace tuft {
namespace {

TEST(Faces, RoundedRectanglesRunClockwiseFromTheLeftEdge) {
    const Polygon p = kit::rounded_rect_points(10, 20, 100, 60, 12);
    ASSERT_EQ(p.size(), 44u);
    EXPECT_NEAR(distance(p[0], {10, 32}), 0, 1e-9);
    EXPECT_NEAR(distance(p[10], {22, 20}), 0, 1e-9);
    EXPECT_GT(signed_area(p), 0);
    EXPECT_EQ(kit::rounded_rect_points(0, 0, 42, 42, 21, 16).size(), 68u);
    for (double r : {0.01, 0.0, -5.0}) EXPECT_EQ(kit::rounded_rect_points(0, 0, 10, 10, r).size(), 4u);
    EXPECT_NEAR(kit::rounded_rect_points(0, 0, 100, 40, 1000)[0].y, 20, 1e-9);  // a pill
}

TEST(Faces, SinkOntoTheirLipWithoutAShadow) {
    Ctx c;
    auto bounds = [&](const kit::BoxStyle& worn, Skin::State state) {
        const kit::BoxStyleSkin face(worn);
        return c.record([&](Ctx& c) { face.paint(c, {100, 100, 120, 56}, state); }).bounds();
    };
    c.begin(1);
    const Rect up = bounds(kit::BIG_STYLE, {}), down = bounds(kit::BIG_STYLE, {.pressed = true});
    EXPECT_LT(up.x, 95);
    EXPECT_GT(down.x, 98);
    EXPECT_NEAR(down.y, 103, 1);         // the face has sunk by 3
    EXPECT_NEAR(down.bottom(), 161, 1);  // onto a ledge that stays where it was

    // A ledge inside the control: nothing hangs over.
    constexpr kit::BoxStyle TILE = {.corners = {18, 18, 0, 0}, .press_depth = 2, .ledge = {4, PALETTE.plum, true},
                                    .fill = "white"};
    for (const bool pressed : {false, true}) EXPECT_NEAR(bounds(TILE, {.pressed = pressed}).bottom(), 156, 1);
    c.end();
}

TEST(Faces, HideTheMiddleOfTheirShadowAndNothingElse) {
    ASSERT_TRUE(open_window({.w = 64, .h = 64, .offscreen = true}));
    const struct {
        kit::Corners corners;
        double drop, blur;
    } ROWS[] = {{20, 3, 8}, {kit::ROUND, 5, 12}, {30, 14, 30}, {{30, 30, 0, 0}, -6, 24}};
    for (const auto& [corners, drop, blur] : ROWS) {
        const auto painted = [&](bool hidden, bool face) {
            Ctx c;
            c.begin(2);
            kit::draw_soft_shadow(c, 40, 40, 100, 70, corners, drop, blur, shadow_colour(0.2), hidden);
            if (face) kit::fill_points(c, kit::rounded_rect_points(40, 40, 100, 70, corners), Colour("white"));
            c.end();
            return read_back(*render_texture(c.commands(), 360, 300));
        };
        EXPECT_GT(painted(false, false).at(180, 150)[3], 0);
        EXPECT_EQ(painted(true, false).at(180, 150)[3], 0);
        const Image whole = painted(false, true), rim = painted(true, true);
        int most = 0;
        for (size_t i = 3; i < whole.rgba.size(); i += 4) most = std::max(most, std::abs(whole.rgba[i] - rim.rgba[i]));
        EXPECT_LE(most, 2) << "blur " << blur;
    }
    close_window();
}

TEST(Buttons, HaveTheMeasuresOfTheirKind) {
    for (const auto& [kind, size] : {std::pair(kit::ICON, 44), std::pair(kit::CONTROL, 56), std::pair(kit::SWAT, 72), std::pair(kit::SWATCH, 42)}) {
        const auto b = kit::button("", kind);
        EXPECT_EQ(b->needed_width(), size);
        EXPECT_EQ(b->needed_height(size), size);
    }
    EXPECT_EQ(kit::button("Play", kit::BIG)->needed_height(200), 56);
}

TEST(Buttons, ShowThatTheyAreSelected) {
    const auto chip = kit::button("Tabby", kit::CHIP);
    kit::set_selected(*chip, true);
    EXPECT_TRUE(kit::is_selected(*chip) && kit::box_style_skin(*chip)->selected);
    EXPECT_EQ(chip->look().colour, PALETTE.cream);
    kit::set_selected(*chip, false);
    EXPECT_FALSE(kit::is_selected(*chip));
    EXPECT_EQ(chip->look().colour, INK);
    const auto plain = kit::button("Play");
    kit::set_selected(*plain, true);
    EXPECT_EQ(plain->look().colour, INK);
}

// What a page writes down itself: a button that is flat and pale while nothing can be bought.
constexpr kit::BoxStyle EMPTY = {.corners = 16, .fill = PALETTE.wall, .text_colour = INK.with_alpha(0.8f)};
constexpr kit::BoxStyle BUY_STYLE = {.corners = 16, .press_depth = 2, .ledge = {3, PALETTE.plum_deep, true},
                                     .fill = "#86548A", .text_colour = PALETTE.cream, .disabled_alpha = 1, .disabled = &EMPTY};
constexpr kit::ButtonKind BUY = {.style = BUY_STYLE, .font = {16, 600}, .min_size = {0, 44}};

TEST(Buttons, TakeFacesAndKindsOfThePagesOwn) {
    const auto buy = kit::button("Buy", BUY);
    EXPECT_EQ(buy->needed_height(100), 44);
    EXPECT_EQ(buy->look().colour, PALETTE.cream);
    EXPECT_EQ(buy->look().disabled_colour, EMPTY.text_colour);
    EXPECT_EQ(kit::box_style_skin(*buy)->shown({.enabled = false}), EMPTY);
    EXPECT_EQ(kit::box_style_skin(*buy)->disabled_alpha(), 1);
}

TEST(Icons, AreRasterisedInHalfStepsAndExist) {
    for (const auto& [screen, scale] : {std::pair(1.0, 1.0), std::pair(1.3, 1.5), std::pair(2.2, 2.5), std::pair(5.0, 4.0), std::pair(0.5, 1.0)})
        EXPECT_EQ(kit::icon_scale(screen), scale);
    std::vector<std::string_view> names = {
        "bisc", "home", "snd_on", "snd_off", "pause", "left", "right", "drop", "jump", "swat", "paw_on", "paw_off", "clock_dawn", "clock_day",
        "clock_dusk", "clock_night", "clock_rain", "clock_snow", "clock_sunny", "aud_sfx", "aud_music", "aud_amb", "knob", "lock"};
    for (const kit::Toy& toy : kit::TOYS) names.push_back(toy.icon);
    for (const std::string_view name : names) {
        const auto svg = read_file(asset_path("icons/" + std::string(name) + ".svg"));
        ASSERT_TRUE(svg) << name << ".svg is missing in assets/icons: the biscuit would stand in";
        const Image picture = render_svg(*svg, 48, 48);
        int covered = 0;
        for (size_t i = 3; i < picture.rgba.size(); i += 4) covered += picture.rgba[i] > 128;
        EXPECT_GT(covered, 150) << name;
    }
}

TEST(Icons, AreMadeAnewForAnotherWindow) {
    const Icon home = kit::icon_texture("home");
    TexturePtr last;
    for (int i = 0; i < 2; i++) {
        ASSERT_TRUE(open_window({.w = 64, .h = 64, .offscreen = true}));
        const TexturePtr now = home.texture(1);
        EXPECT_NE(now, last);
        EXPECT_EQ(now, home.texture(1));
        Ctx c;
        c.begin(1);
        c.drawImage(now, 0, 0);
        c.end();
        const Image drawn = read_back(*render_texture(c.commands(), now->width(), now->height()));
        EXPECT_TRUE(std::ranges::any_of(drawn.rgba, [](uint8_t part) { return part > 0; }));
        last = now;
        close_window();
    }
}

TEST(Page, MarginsKeepTheColumnInTheMiddle) {
    EXPECT_EQ(kit::app_margins(1000, {}), Edges(236, 8, 236, 12));
    EXPECT_EQ(kit::app_margins(400, {}), Edges(16, 8, 16, 12));
    EXPECT_EQ(kit::app_margins(540, {20.9, 48, 0, 30}, 8, 10), Edges(20, 48, 16, 30));
    EXPECT_EQ(kit::app_margins(1000, {}, 8, 10, 800), Edges(116, 8, 116, 10));

    Hand hand(1080, 1920);
    Margin& app = kit::app_margin(*hand.page);
    hand.frame();
    EXPECT_EQ(app.padding(), Edges(16, 8, 16, 12));
    hand.root_view.fit(1920, 1080, {.left = 0, .top = 96, .right = 0, .bottom = 0});  // turned on its side
    hand.frame();
    EXPECT_EQ(app.padding().left, std::floor((1920 / 1.125 - 560) / 2 + 16));
    EXPECT_EQ(app.padding().top, std::floor(96 / 1.125));
    hand.root_view.fit(1920, 1080, {.left = 0, .top = 0, .right = 0, .bottom = 96});  // and upside down
    hand.frame();
    EXPECT_EQ(app.padding().top, 8);
    EXPECT_EQ(app.padding().bottom, std::floor(96 / 1.125));
}

TEST(Page, CountsAndStars) {
    EXPECT_EQ(kit::biscuit_count(12.0)->find<Label>("n")->text(), "12");
    EXPECT_EQ(kit::biscuit_count("+7")->find<Label>("n")->text(), "+7");
    for (const auto& [n, lit] : {std::pair(0, 0), std::pair(2, 2), std::pair(5, 3), std::pair(-1, 0)}) {
        const auto row = kit::star_row(n);
        EXPECT_EQ(std::count_if(row->children().begin(), row->children().end(), [](const auto& star) { return star->has_mark("on"); }), lit);
    }
}

TEST(ToyBox, NamesWhatTheStarsHaveUnlocked) {
    auto texts = [](double stars) {
        std::vector<std::string> all;
        const auto box = kit::toy_box(stars);
        for (const auto& toy : box->children()) {
            all.push_back(toy->children()[1]->shown_text());
            EXPECT_EQ(toy->has_mark("locked"), toy->alpha() < 1);
        }
        all.resize(4);  // the first ones
        return all;
    };
    EXPECT_EQ(texts(0), (std::vector<std::string>{"3 ★", "7 ★", "12 ★", "18 ★"}));
    EXPECT_EQ(texts(12), (std::vector<std::string>{"Crinkle Ball", "Feather Wand", "Golden Mouse", "18 ★"}));
}

// ---- dialogs ----

TEST(Dialog, ClosesOnceAndIsRefilledWithoutClosing) {
    Hand hand;
    int closed = 0;
    EXPECT_FALSE(kit::is_modal_open(*hand.page));
    kit::close_modal(*hand.page);
    EXPECT_EQ(hand.page->find("overlay"), nullptr);

    auto rows = kit::rows(kit::heading("Paused"), kit::row_of_two(kit::button("a"), kit::button("b")),
                          kit::button("c", kit::BIG));
    kit::Modal& modal = kit::open_modal(*hand.page, std::move(rows), "pause");
    modal.on_close = [&] { closed++; };
    int soft = 0, reskinned = 0;
    modal.visit_tree([&](Control& c) {
        const auto* face = kit::box_style_skin(c);
        soft += face && face->style == kit::SOFT_STYLE;
        reskinned += face && face->style == kit::WHITE_STYLE;
    });
    EXPECT_EQ(soft, 0);
    EXPECT_EQ(reskinned, 2);

    EXPECT_EQ(&kit::open_modal(*hand.page, kit::rows(kit::fine_print("Meow")), "other"), &modal);
    EXPECT_EQ(modal.column().children().size(), 1u);
    EXPECT_EQ(modal.kind, "other");
    EXPECT_EQ(closed, 0);
    modal.close();
    modal.close();
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(modal.kind, "");
}

TEST(Dialog, IsAsHighAsItsRowsUntilTheViewEnds) {
    struct Case { double view_w, view_h, card, rows; };
    for (const Case& c : {Case{320, 480, 280, 240}, Case{400, 960, 360, 320}, Case{540, 960, 360, 320}}) {
        Hand hand;
        hand.root_view.fit_view({c.view_w, c.view_h}, 1);
        kit::Rows rows = kit::rows(kit::paragraph("Meow"), kit::paragraph("Meow"), kit::button("Go"));
        kit::Modal& modal = kit::open_modal(*hand.page, std::move(rows));
        hand.settle();
        const Rect card = modal.find("modal")->view_box();
        EXPECT_EQ(card.w, c.card);
        EXPECT_EQ(modal.column().size().x, c.rows);
        EXPECT_EQ(card.h, modal.column().size().y + 44);
        EXPECT_NEAR(card.centre().y, c.view_h / 2, 0.5);
        for (int i = 0; i < 60; i++) modal.column().add(kit::paragraph("Meow"));
        hand.frame();
        EXPECT_EQ(modal.find("modal")->size().y, c.view_h - 40);
    }
}

TEST(Dialog, KeepsFingersFromThePageUnderIt) {
    Hand hand;
    int page = 0, dialog = 0;
    auto& under = hand.page->add(kit::button("under", kit::SOFT, [&] { page++; }));
    hand.frame();
    hand.down({270, 480});  // a finger that was there before does nothing either
    kit::open_modal(*hand.page, kit::rows(kit::button("Go", kit::BIG, [&] {
        dialog++;
        kit::close_modal(*hand.page);
    })));
    hand.frame();
    hand.up({270, 480});
    hand.tap({20, 20});
    EXPECT_EQ(page, 0);
    hand.tap({270, 480});
    EXPECT_EQ(dialog, 1);
    hand.frames(31);  // before that it would be the second of two quick taps
    hand.tap(under);
    EXPECT_EQ(page, 1);
}

TEST(Dialog, GrowsOnceTakesTouchesFromTheStartAndNoneOnceItCloses) {
    Hand hand;
    int under = 0, pressed = 0;
    hand.page->add(kit::button("under", kit::SOFT, [&] { under++; }));
    hand.frame();
    const auto rows = [&] { return kit::rows(kit::button("Go", kit::BIG, [&] { pressed++; })); };
    kit::Modal& modal = kit::open_modal(*hand.page, rows());
    hand.frame();
    const Control& card = *modal.find("modal");
    const auto width = [&] { return card.view_box().w / card.size().x; };
    EXPECT_LT(width(), 0.95);
    EXPECT_GT(modal.alpha(), 0);
    hand.tap(*modal.column().children()[0]);
    EXPECT_EQ(pressed, 1);
    hand.settle();
    EXPECT_EQ(width(), 1);
    kit::open_modal(*hand.page, rows());
    hand.frame();
    EXPECT_EQ(width(), 1) << "it is only refilled";

    modal.close();
    hand.frame();
    EXPECT_TRUE(modal.lingering() && !modal.is_open());
    for (const auto& seen : hand.root_view.visible_controls()) EXPECT_NE(seen.control, &modal);
    hand.tap({270, 100});
    EXPECT_EQ(std::pair(under, pressed), std::pair(1, 1)) << "the page under it has the finger again";
    hand.settle();
    EXPECT_FALSE(modal.lingering());
}

TEST(Toast, ShowsOneMessageForItsTime) {
    Hand hand;
    kit::show_toast(*hand.page, "one");
    const WeakRef<> toast(kit::show_toast(*hand.page, "two", 1));
    EXPECT_EQ(hand.page->children().size(), 1u);
    hand.frames(30);
    EXPECT_EQ(toast->alpha(), 1);
    EXPECT_NEAR(toast->view_box().bottom(), 960 - 82, 1e-9);
    EXPECT_NEAR(toast->view_box().centre().x, 270, 1e-9);
    hand.frames(70);
    EXPECT_FALSE(toast);
    kit::show_toast(*hand.page, "A message that is much too long for a narrow view, so that it has to be broken somewhere in the middle");
    hand.frames(2);
    EXPECT_GE(hand.page->children()[0]->box().x, 16);
}

TEST(Toast, NewsWaitsForItsTurnAndAnAnswerDoesnt) {
    using Words = std::vector<std::string>;
    Words shown;
    kit::ToastQueue toasts([&](std::string_view text) { shown.emplace_back(text); });
    toasts.wait(0.6);
    toasts.add(Words{"one", "two"});
    toasts.step(0.5);
    EXPECT_EQ(shown, Words());
    toasts.step(0.2);
    toasts.step(1);
    toasts.show_now("no way");
    toasts.step(2.2);
    EXPECT_EQ(shown, (Words{"one", "no way"}));
    toasts.step(0.2);
    EXPECT_EQ(shown, (Words{"one", "no way", "two"}));
    EXPECT_EQ(toasts.last(), "two");

    toasts.show_now("New nap spot: The sofa! (sticker) The squishy pouffe is in the den shop now");
    toasts.add("three");
    toasts.step(4.5);
    EXPECT_EQ(shown.size(), 4u) << "nobody reads as fast";
    toasts.step(0.3);
    EXPECT_EQ(shown.back(), "three");
}

// ---- widgets that read the world ----

TEST(ClockPillWidget, ShowsWeatherAsAPictureAndSaysItInWords) {
    const Save save = new_save(1.7e12, 7);
    kit::ClockPill pill;
    EXPECT_FALSE(pill.visible());
    // A year of hours holds every kind of weather at every time of day.
    int seen[4][4] = {};
    for (int64_t minute = 600; minute < 365 * 1440; minute += 60) {
        const double now = real_time_at(minute, save);
        const GameTime time = game_time(now, save);
        const Weather weather = sky_at(now, save).weather;
        const std::string text = pill.show_time(now, save);
        const char* phase[] = {"dawn", "day", "dusk", "night"};
        const int sky = weather.rain ? 0 : weather.snow ? 1 : weather.sunny ? 2 : 3;
        const char* end[] = {", raining", ", snowing", ", sunny", ""};
        const std::string plain = std::string("clock_") + phase[int(time.time_of_day)];
        const bool night = time.time_of_day == TimeOfDay::night;
        const std::string picture =
            sky == 0 && !night ? "clock_rain" : sky == 1 ? "clock_snow" : sky == 2 ? "clock_sunny" : plain;
        ASSERT_EQ(text, time.label().substr(0, 3) + " · " + phase[int(time.time_of_day)]);
        const std::string ending = std::string(phase[int(time.time_of_day)]) + end[sky];
        ASSERT_TRUE(pill.spoken_text.ends_with(ending)) << pill.spoken_text;
        ASSERT_NE(pill.find(picture), nullptr) << picture << " " << pill.spoken_text;
        seen[int(time.time_of_day)][sky]++;
    }
    EXPECT_TRUE(pill.visible());
    EXPECT_GT(seen[3][0], 0);  // rain at night
    EXPECT_GT(seen[1][2], 0);  // a sunny day
}

struct World : Hand {
    std::string folder = std::filesystem::temp_directory_path() / ("kit-test-" + std::to_string(getpid()));
    Store saves{folder + "/save.json"};
    Audio sound{saves, true};
    Router pages{root_view, {{"den", [] { return std::make_unique<Control>(); }}, {"house", [] { return std::make_unique<Control>(); }}}, {}};
    ~World() { std::filesystem::remove_all(folder); }
    std::string written() {
        saves.write_pending();
        return read_file(folder + "/save.json").value_or("");
    }
};

TEST(SoundControls, AreHeardAtOnceAndSavedWhenTheFingerLifts) {
    World world;
    world.sound.set_volume(SoundBus::sfx, 0.33);
    const std::string before = world.written();
    auto& box = world.page->add(kit::audio_settings());
    box.place_at({20, 20, 400, 100});
    world.frame();
    auto* slider = box.find<Slider>("aud_sfx");
    EXPECT_EQ(slider->value(), 35);
    EXPECT_EQ(world.sound.volumes().sfx, 0.33);

    const Rect at = slider->view_box();
    world.down({at.x + 30, at.centre().y});
    world.move({at.right(), at.centre().y});
    EXPECT_EQ(world.sound.volumes().sfx, 1);
    EXPECT_EQ(world.written(), before);
    world.up({at.right(), at.centre().y});
    EXPECT_NE(world.written(), before);
}

TEST(SoundControls, TheMuteButtonSavesEachPress) {
    World world;
    auto& mute = world.page->add(kit::mute_button());
    mute.pin(0, 0);
    world.frame();
    for (bool muted : {true, false}) {
        world.tap(mute);
        EXPECT_EQ(world.saves.get_save().muted, muted);
        EXPECT_NE(world.written().find(muted ? "\"muted\":true" : "\"muted\":false"), std::string::npos);
        // Only the press that turns sound on asks for a sound; where none were made yet, the engine notes that one is missing.
        const SoundStats heard = world.sound.stats();
        EXPECT_EQ(heard.played.contains("tap") || !heard.errors.empty(), !muted);
        EXPECT_EQ(heard.muted, 0);
    }
}

TEST(BackButton, LeadsWhereThePageWasOpenedFrom) {
    struct Case { const char* from; bool den_only; std::string text, tip, to; };
    for (const Case& c : {Case{"house", false, "House", "Back to the house", "house"},
                          Case{"house", true, "Den", "Back to the den", "den"}, Case{"", false, "Den", "Back to the den", "den"}}) {
        World world;
        world.pages.go("house", {{"from", c.from}}, false);
        auto& button = world.root_view.page()->add(kit::back_button(c.den_only));
        EXPECT_EQ(button.text(), c.text);
        EXPECT_EQ(button.tooltip, c.tip);
        world.frame();
        world.tap(button);
        EXPECT_EQ(world.pages.page, c.to);
        EXPECT_EQ(world.pages.params.number("back"), c.to == "house" ? 1 : 0);
    }
}

}  // namespace
}  // namespace tuft
