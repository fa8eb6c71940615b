// The interface kit, used as a player uses it.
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

// ---- boxes ----

TEST(BoxStyle, RoundedRectanglesRunClockwiseFromTheLeftEdge) {
    const Polygon points = kit::rounded_rect_points(10, 20, 100, 60, 12);
    ASSERT_EQ(points.size(), 44u);
    EXPECT_NEAR(distance(points[0], {10, 32}), 0, 1e-9);
    EXPECT_NEAR(distance(points[10], {22, 20}), 0, 1e-9);
    EXPECT_GT(signed_area(points), 0);
    EXPECT_EQ(kit::rounded_rect_points(0, 0, 42, 42, 21, 16).size(), 68u);
    for (double radius : {0.01, 0.0, -5.0}) EXPECT_EQ(kit::rounded_rect_points(0, 0, 10, 10, radius).size(), 4u);
    EXPECT_NEAR(kit::rounded_rect_points(0, 0, 100, 40, 1000)[0].y, 20, 1e-9);  // the radius is at most half the height
}

TEST(BoxStyle, APressedFaceSinksOntoItsLedge) {
    Ctx c;
    const auto painted_area = [&](const kit::BoxStyle& style, Skin::State state) {
        const kit::BoxStyleSkin skin(style);
        return c.record([&](Ctx& c) { skin.paint(c, {100, 100, 120, 56}, state); }).bounds();
    };
    c.begin(1);
    const Rect up = painted_area(kit::BIG_STYLE, {}), down = painted_area(kit::BIG_STYLE, {.pressed = true});
    EXPECT_LT(up.x, 95);                 // includes the shadow
    EXPECT_GT(down.x, 98);               // no shadow
    EXPECT_NEAR(down.y, 103, 1);         // the face has moved down by 3
    EXPECT_NEAR(down.bottom(), 161, 1);  // the ledge stays where it was

    constexpr kit::BoxStyle LEDGE_INSIDE = {
        .corners = {18, 18, 0, 0}, .press_depth = 2, .ledge = {4, PALETTE.plum, true}, .fill = "white"};
    for (const bool pressed : {false, true})
        EXPECT_NEAR(painted_area(LEDGE_INSIDE, {.pressed = pressed}).bottom(), 156, 1);
    c.end();
}

TEST(BoxStyle, TheCoveredPartOfAShadowIsLeftOutWithoutADifference) {
    ASSERT_TRUE(open_window({.w = 64, .h = 64, .offscreen = true}));
    constexpr Rect BOX{40, 40, 100, 70};
    struct Case {
        kit::Corners corners;
        double drop, blur;
    };
    const Case cases[] = {{20, 3, 8}, {kit::ROUND, 5, 12}, {30, 14, 30}, {{30, 30, 0, 0}, -6, 24}};
    for (const auto& [corners, drop, blur] : cases) {
        const auto render = [&](bool leave_out_covered, bool paint_face) {
            Ctx c;
            c.begin(2);
            kit::draw_soft_shadow(c, BOX, corners, {drop, blur, shadow_colour(0.2)}, leave_out_covered);
            const Polygon face = kit::rounded_rect_points(BOX.x, BOX.y, BOX.w, BOX.h, corners);
            if (paint_face) kit::fill_points(c, face, Colour("white"));
            c.end();
            return read_back(*render_texture(c.commands(), 360, 300));
        };
        EXPECT_GT(render(false, false).at(180, 150)[3], 0);
        EXPECT_EQ(render(true, false).at(180, 150)[3], 0);
        const Image complete = render(false, true), reduced = render(true, true);
        int max_difference = 0;
        for (size_t i = 3; i < complete.rgba.size(); i += 4)
            max_difference = std::max(max_difference, std::abs(complete.rgba[i] - reduced.rgba[i]));
        EXPECT_LE(max_difference, 2) << "blur " << blur;
    }
    close_window();
}

// ---- buttons and icons ----

TEST(Button, HasTheSizeOfItsKind) {
    const std::pair<kit::ButtonKind, double> square_kinds[] = {
        {kit::ICON, 44}, {kit::CONTROL, 56}, {kit::SWAT, 72}, {kit::SWATCH, 42}};
    for (const auto& [kind, size] : square_kinds) {
        const auto button = kit::button("", kind);
        EXPECT_EQ(button->needed_width(), size);
        EXPECT_EQ(button->needed_height(size), size);
    }
    EXPECT_EQ(kit::button("Play", kit::BIG)->needed_height(200), 56);
}

TEST(Button, ShowsThatItIsSelected) {
    const auto chip = kit::button("Tabby", kit::CHIP);
    kit::set_selected(*chip, true);
    EXPECT_TRUE(kit::is_selected(*chip) && kit::box_style_skin(*chip)->selected);
    EXPECT_EQ(chip->look().colour, PALETTE.cream);
    kit::set_selected(*chip, false);
    EXPECT_FALSE(kit::is_selected(*chip));
    EXPECT_EQ(chip->look().colour, INK);
    const auto without_selected_style = kit::button("Play");
    kit::set_selected(*without_selected_style, true);
    EXPECT_EQ(without_selected_style->look().colour, INK);
}

// A kind of button as a page declares it, with a flat style for the disabled state.
constexpr kit::BoxStyle DISABLED_STYLE = {.corners = 16, .fill = PALETTE.wall, .text_colour = INK.with_alpha(0.8f)};
constexpr kit::BoxStyle BUY_STYLE = {
    .corners = 16, .press_depth = 2, .ledge = {3, PALETTE.plum_deep, true}, .fill = "#86548A",
    .text_colour = PALETTE.cream, .disabled_alpha = 1, .disabled = &DISABLED_STYLE};
constexpr kit::ButtonKind BUY = {.style = BUY_STYLE, .font = {16, 600}, .min_size = {0, 44}};

TEST(Button, CanHaveAKindThatAPageDeclares) {
    const auto buy = kit::button("Buy", BUY);
    EXPECT_EQ(buy->needed_height(100), 44);
    EXPECT_EQ(buy->look().colour, PALETTE.cream);
    EXPECT_EQ(buy->look().disabled_colour, DISABLED_STYLE.text_colour);
    EXPECT_EQ(kit::box_style_skin(*buy)->shown({.enabled = false}), DISABLED_STYLE);
    EXPECT_EQ(kit::box_style_skin(*buy)->disabled_alpha(), 1);
}

TEST(Icons, AreRasterisedInHalfSteps) {
    const std::pair<double, double> cases[] = {{1, 1}, {1.3, 1.5}, {2.2, 2.5}, {5, 4}, {0.5, 1}};
    for (const auto& [pixels_per_unit, scale] : cases) EXPECT_EQ(kit::icon_scale(pixels_per_unit), scale);
}

TEST(Icons, AllExist) {
    std::vector<std::string_view> names = {
        "bisc",       "home",      "snd_on",     "snd_off",     "pause",      "left",       "right",       "drop",
        "jump",       "swat",      "paw_on",     "paw_off",     "clock_dawn", "clock_day",  "clock_dusk",  "clock_night",
        "clock_rain", "clock_snow", "clock_sunny", "aud_sfx",   "aud_music",  "aud_amb",    "knob",        "lock"};
    for (const kit::Toy& toy : kit::TOYS) names.push_back(toy.icon);
    for (const std::string_view name : names) {
        const auto svg = read_file(asset_path("icons/" + std::string(name) + ".svg"));
        ASSERT_TRUE(svg) << name << ".svg is missing from assets/icons: the game would show a biscuit instead";
        const Image image = render_svg(*svg, 48, 48);
        int painted_pixels = 0;
        for (size_t i = 3; i < image.rgba.size(); i += 4) painted_pixels += image.rgba[i] > 128;
        EXPECT_GT(painted_pixels, 150) << name;
    }
}

TEST(Icons, GetNewTexturesInAnotherWindow) {
    const Icon home = kit::icon_texture("home");
    TexturePtr previous;
    for (int i = 0; i < 2; i++) {
        ASSERT_TRUE(open_window({.w = 64, .h = 64, .offscreen = true}));
        const TexturePtr texture = home.texture(1);
        EXPECT_NE(texture, previous);
        EXPECT_EQ(texture, home.texture(1));
        Ctx c;
        c.begin(1);
        c.drawImage(texture, 0, 0);
        c.end();
        const Image drawn = read_back(*render_texture(c.commands(), texture->width(), texture->height()));
        EXPECT_TRUE(std::ranges::any_of(drawn.rgba, [](uint8_t channel) { return channel > 0; }));
        previous = texture;
        close_window();
    }
}

// ---- parts of pages ----

TEST(Page, MarginsCentreTheContentsAndRespectTheSafeMargins) {
    EXPECT_EQ(kit::app_margins(1000, {}), Edges(236, 8, 236, 12));
    EXPECT_EQ(kit::app_margins(400, {}), Edges(16, 8, 16, 12));
    EXPECT_EQ(kit::app_margins(540, {20.9, 48, 0, 30}, 8, 10), Edges(20, 48, 16, 30));
    EXPECT_EQ(kit::app_margins(1000, {}, 8, 10, 800), Edges(116, 8, 116, 10));

    Hand hand(1080, 1920);
    Margin& margin = kit::app_margin(*hand.page);
    hand.frame();
    EXPECT_EQ(margin.padding(), Edges(16, 8, 16, 12));
    // The phone is turned on its side, with the notch at the top of the view.
    hand.root_view.fit(1920, 1080, {.left = 0, .top = 96, .right = 0, .bottom = 0});
    hand.frame();
    EXPECT_EQ(margin.padding().left, std::floor((1920 / 1.125 - 560) / 2 + 16));
    EXPECT_EQ(margin.padding().top, std::floor(96 / 1.125));
    // The phone is turned the other way round.
    hand.root_view.fit(1920, 1080, {.left = 0, .top = 0, .right = 0, .bottom = 96});
    hand.frame();
    EXPECT_EQ(margin.padding().top, 8);
    EXPECT_EQ(margin.padding().bottom, std::floor(96 / 1.125));
}

TEST(Page, BiscuitCountsAndStars) {
    EXPECT_EQ(kit::biscuit_count(12.0)->find<Label>("n")->text(), "12");
    EXPECT_EQ(kit::biscuit_count("+7")->find<Label>("n")->text(), "+7");
    for (const auto& [n, lit] : {std::pair(0, 0), std::pair(2, 2), std::pair(5, 3), std::pair(-1, 0)}) {
        const auto row = kit::star_row(n);
        const auto is_lit = [](const auto& star) { return star->has_mark("on"); };
        EXPECT_EQ(std::ranges::count_if(row->children(), is_lit), lit);
    }
}

TEST(ToyBox, ShowsNamesOfUnlockedToysAndStarsOfLockedOnes) {
    const auto first_captions = [](double stars) {
        std::vector<std::string> captions;
        const auto box = kit::toy_box(stars);
        for (const auto& toy : box->children()) {
            captions.push_back(toy->children()[1]->shown_text());
            EXPECT_EQ(toy->has_mark("locked"), toy->alpha() < 1);
        }
        captions.resize(4);
        return captions;
    };
    EXPECT_EQ(first_captions(0), (std::vector<std::string>{"3 ★", "7 ★", "12 ★", "18 ★"}));
    EXPECT_EQ(first_captions(12), (std::vector<std::string>{"Crinkle Ball", "Feather Wand", "Golden Mouse", "18 ★"}));
}

// ---- dialogs ----

TEST(Modal, CanBeFilledAgainWithoutClosing) {
    Hand hand;
    int closed = 0;
    EXPECT_FALSE(kit::is_modal_open(*hand.page));
    kit::close_modal(*hand.page);
    EXPECT_EQ(hand.page->find("overlay"), nullptr);

    auto rows = kit::rows(kit::heading("Paused"), kit::row_of_two(kit::button("a"), kit::button("b")),
                          kit::button("c", kit::BIG));
    kit::Modal& modal = kit::open_modal(*hand.page, std::move(rows), "pause");
    modal.on_close = [&] { closed++; };
    int soft_buttons = 0, white_buttons = 0;
    modal.visit_tree([&](Control& c) {
        const auto* skin = kit::box_style_skin(c);
        soft_buttons += skin && skin->style == kit::SOFT_STYLE;
        white_buttons += skin && skin->style == kit::WHITE_STYLE;
    });
    EXPECT_EQ(soft_buttons, 0);
    EXPECT_EQ(white_buttons, 2);

    EXPECT_EQ(&kit::open_modal(*hand.page, kit::rows(kit::fine_print("Meow")), "other"), &modal);
    EXPECT_EQ(modal.column().children().size(), 1u);
    EXPECT_EQ(modal.kind, "other");
    EXPECT_EQ(closed, 0);
    modal.close();
    modal.close();
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(modal.kind, "");
}

TEST(Modal, IsAsHighAsItsRowsIfTheyFitIntoTheView) {
    struct Case {
        Vec2 view_size;
        double card_width, rows_width;
    };
    for (const Case& c : {Case{{320, 480}, 280, 240}, Case{{400, 960}, 360, 320}, Case{{540, 960}, 360, 320}}) {
        Hand hand;
        hand.root_view.fit_view(c.view_size, 1);
        kit::Rows rows = kit::rows(kit::paragraph("Meow"), kit::paragraph("Meow"), kit::button("Go"));
        kit::Modal& modal = kit::open_modal(*hand.page, std::move(rows));
        hand.settle();
        const Rect card = modal.find("modal")->view_box();
        EXPECT_EQ(card.w, c.card_width);
        EXPECT_EQ(modal.column().size().x, c.rows_width);
        EXPECT_EQ(card.h, modal.column().size().y + 44);
        EXPECT_NEAR(card.centre().y, c.view_size.y / 2, 0.5);
        for (int i = 0; i < 60; i++) modal.column().add(kit::paragraph("Meow"));
        hand.frame();
        EXPECT_EQ(modal.find("modal")->size().y, c.view_size.y - 40);
    }
}

TEST(Modal, KeepsTouchesFromThePage) {
    Hand hand;
    int page_presses = 0, dialog_presses = 0;
    auto& page_button = hand.page->add(kit::button("under", kit::SOFT, [&] { page_presses++; }));
    hand.frame();
    hand.down({270, 480});  // this finger is cancelled when the dialog opens
    kit::open_modal(*hand.page, kit::rows(kit::button("Go", kit::BIG, [&] {
        dialog_presses++;
        kit::close_modal(*hand.page);
    })));
    hand.frame();
    hand.up({270, 480});
    hand.tap({20, 20});
    EXPECT_EQ(page_presses, 0);
    hand.tap({270, 480});
    EXPECT_EQ(dialog_presses, 1);
    hand.frames(31);  // until the next tap can't be the second one of a double tap
    hand.tap(page_button);
    EXPECT_EQ(page_presses, 1);
}

TEST(Modal, CanBePressedWhileItGrowsButNotWhileItFadesOut) {
    Hand hand;
    int page_presses = 0, dialog_presses = 0;
    hand.page->add(kit::button("under", kit::SOFT, [&] { page_presses++; }));
    hand.frame();
    const auto rows = [&] { return kit::rows(kit::button("Go", kit::BIG, [&] { dialog_presses++; })); };
    kit::Modal& modal = kit::open_modal(*hand.page, rows());
    hand.frame();
    const Control& card = *modal.find("modal");
    const auto card_scale = [&] { return card.view_box().w / card.size().x; };
    EXPECT_LT(card_scale(), 0.95);
    EXPECT_GT(modal.alpha(), 0);
    hand.tap(*modal.column().children()[0]);
    EXPECT_EQ(dialog_presses, 1);
    hand.settle();
    EXPECT_EQ(card_scale(), 1);
    kit::open_modal(*hand.page, rows());
    hand.frame();
    EXPECT_EQ(card_scale(), 1) << "a dialog that is only filled again doesn't grow";

    modal.close();
    hand.frame();
    EXPECT_TRUE(modal.lingering() && !modal.is_open());
    for (const auto& visible : hand.root_view.visible_controls()) EXPECT_NE(visible.control, &modal);
    hand.tap({270, 100});
    EXPECT_EQ(page_presses, 1);
    EXPECT_EQ(dialog_presses, 1);
    hand.settle();
    EXPECT_FALSE(modal.lingering());
}

// ---- toasts ----

TEST(Toast, ReplacesThePreviousOneAndDisappears) {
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

TEST(ToastQueue, ShowsTextsOneAfterAnotherButResponsesAtOnce) {
    using Texts = std::vector<std::string>;
    Texts shown;
    kit::ToastQueue toasts([&](std::string_view text) { shown.emplace_back(text); });
    toasts.wait(0.6);
    toasts.add(Texts{"one", "two"});
    toasts.step(0.5);
    EXPECT_EQ(shown, Texts());
    toasts.step(0.2);
    toasts.step(1);
    toasts.show_now("no way");
    toasts.step(2.2);
    EXPECT_EQ(shown, (Texts{"one", "no way"}));
    toasts.step(0.2);
    EXPECT_EQ(shown, (Texts{"one", "no way", "two"}));
    EXPECT_EQ(toasts.last(), "two");

    toasts.show_now("New nap spot: The sofa! (sticker) The squishy pouffe is in the den shop now");
    toasts.add("three");
    toasts.step(4.5);
    EXPECT_EQ(shown.size(), 4u) << "a long text stays longer";
    toasts.step(0.3);
    EXPECT_EQ(shown.back(), "three");
}

// ---- the clock ----

TEST(ClockPill, ShowsTheWeatherAsAnIconAndInItsTooltip) {
    const Save save = new_save(1.7e12, 7);
    kit::ClockPill pill;
    EXPECT_FALSE(pill.visible());

    enum { RAIN, SNOW, SUN, OTHER };
    constexpr const char* TIMES[] = {"dawn", "day", "dusk", "night"};
    constexpr const char* WEATHER_TEXTS[] = {", raining", ", snowing", ", sunny", ""};
    // Test each hour of a year, which has every kind of weather at every time of day.
    int hours[4][4] = {};  // by time of day and weather
    for (int64_t minute = 600; minute < 365 * 1440; minute += 60) {
        const double now = real_time_at(minute, save);
        const GameTime time = game_time(now, save);
        const Weather sky = sky_at(now, save).weather;
        const int weather = sky.rain ? RAIN : sky.snow ? SNOW : sky.sunny ? SUN : OTHER;
        const std::string time_of_day = TIMES[int(time.time_of_day)];

        std::string icon = "clock_" + time_of_day;
        if (weather == RAIN && time.time_of_day != TimeOfDay::night) icon = "clock_rain";
        if (weather == SNOW) icon = "clock_snow";
        if (weather == SUN) icon = "clock_sunny";

        const std::string text = pill.show_time(now, save);
        ASSERT_EQ(text, time.label().substr(0, 3) + " · " + time_of_day);
        ASSERT_TRUE(pill.tooltip.ends_with(time_of_day + WEATHER_TEXTS[weather])) << pill.tooltip;
        ASSERT_NE(pill.find(icon), nullptr) << icon << " " << pill.tooltip;
        hours[int(time.time_of_day)][weather]++;
    }
    EXPECT_TRUE(pill.visible());
    EXPECT_GT(hours[int(TimeOfDay::night)][RAIN], 0);
    EXPECT_GT(hours[int(TimeOfDay::day)][SUN], 0);
}

// ---- controls that need a save, sound or the router ----

struct Game : Hand {
    std::string folder = std::filesystem::temp_directory_path() / ("kit-test-" + std::to_string(getpid()));
    Store saves{folder + "/save.json"};
    Audio sound{saves, true};
    Router pages{root_view, {{"den", make_page}, {"house", make_page}}, {}};

    ~Game() { std::filesystem::remove_all(folder); }
    static std::unique_ptr<Control> make_page() { return std::make_unique<Control>(); }
    // Returns the contents of the save file.
    std::string save_file() {
        saves.write_pending();
        return read_file(folder + "/save.json").value_or("");
    }
};

TEST(SoundControls, ASliderChangesTheVolumeAtOnceAndSavesItWhenReleased) {
    Game game;
    game.sound.set_volume(SoundBus::sfx, 0.33);
    const std::string old_file = game.save_file();
    auto& settings = game.page->add(kit::audio_settings());
    settings.place_at({20, 20, 400, 100});
    game.frame();
    auto* slider = settings.find<Slider>("aud_sfx");
    EXPECT_EQ(slider->value(), 35);
    EXPECT_EQ(game.sound.volumes().sfx, 0.33);

    const Rect box = slider->view_box();
    game.down({box.x + 30, box.centre().y});
    game.move({box.right(), box.centre().y});
    EXPECT_EQ(game.sound.volumes().sfx, 1);
    EXPECT_EQ(game.save_file(), old_file);
    game.up({box.right(), box.centre().y});
    EXPECT_NE(game.save_file(), old_file);
}

TEST(SoundControls, TheMuteButtonSavesEachPress) {
    Game game;
    auto& mute = game.page->add(kit::mute_button());
    mute.pin(0, 0);
    game.frame();
    for (bool muted : {true, false}) {
        game.tap(mute);
        EXPECT_EQ(game.saves.get_save().muted, muted);
        EXPECT_NE(game.save_file().find(muted ? "\"muted\":true" : "\"muted\":false"), std::string::npos);
        // Only turning the sound on plays a sound. Without the sound assets, the engine reports an error instead.
        const SoundStats stats = game.sound.stats();
        EXPECT_EQ(stats.played.contains("tap") || !stats.errors.empty(), !muted);
        EXPECT_EQ(stats.muted, 0);
    }
}

TEST(BackButton, LeadsToWhereThePageWasOpenedFrom) {
    struct Case {
        const char* from;
        bool den_only;
        std::string text, tooltip, target;
    };
    const Case cases[] = {
        {"house", false, "House", "Back to the house", "house"},
        {"house", true, "Den", "Back to the den", "den"},
        {"", false, "Den", "Back to the den", "den"},
    };
    for (const Case& c : cases) {
        Game game;
        game.pages.go("house", {{"from", c.from}}, false);
        auto& button = game.root_view.page()->add(kit::back_button(c.den_only));
        EXPECT_EQ(button.text(), c.text);
        EXPECT_EQ(button.tooltip, c.tooltip);
        game.frame();
        game.tap(button);
        EXPECT_EQ(game.pages.page, c.target);
        EXPECT_EQ(game.pages.params.number("back"), c.target == "house" ? 1 : 0);
    }
}

}  // namespace
}  // namespace tuft
