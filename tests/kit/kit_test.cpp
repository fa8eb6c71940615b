// The controls in the game's style: how they look, and what they do when a player touches them.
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
    constexpr double X = 10, Y = 20, RADIUS = 12;
    constexpr size_t POINTS_PER_CORNER = 11;
    const Polygon points = kit::rounded_rect_points(X, Y, 100, 60, RADIUS);
    ASSERT_EQ(points.size(), 4 * POINTS_PER_CORNER);
    // The first corner is the top left one. With these numbers it leads from (10, 32) on the left
    // edge to (22, 20) on the top edge, and its 11 points include both ends.
    const Vec2 begin_of_first_corner = points[0], end_of_first_corner = points[POINTS_PER_CORNER - 1];
    EXPECT_NEAR(distance(begin_of_first_corner, {X, Y + RADIUS}), 0, 1e-9);
    EXPECT_NEAR(distance(end_of_first_corner, {X + RADIUS, Y}), 0, 1e-9);
    // The y axis points downwards, so a walk that is clockwise on the screen has a positive area.
    // In a system with y upwards the sign would be the other way round.
    EXPECT_GT(signed_area(points), 0) << "the points must run clockwise";
}

TEST(BoxStyle, RoundedRectanglesAcceptAnyRadius) {
    // A radius that is tiny, zero or negative must give a plain rectangle with one point for each
    // corner. Arcs would give 44 points here, many of them in the same place.
    for (const double no_radius : {0.01, 0.0, -5.0})
        EXPECT_EQ(kit::rounded_rect_points(0, 0, 10, 10, no_radius).size(), 4u) << no_radius;

    constexpr double HEIGHT = 40, TOO_LARGE = 1000;
    // The first point lies one radius below the top edge, so its y shows which radius was really
    // used. A box 40 high allows 20, which leaves the point at y = 20 instead of 1000.
    const Polygon points = kit::rounded_rect_points(0, 0, 100, HEIGHT, TOO_LARGE);
    EXPECT_NEAR(points[0].y, HEIGHT / 2, 1e-9) << "the radius is at most half the height";

    constexpr int SEGMENTS = 16;  // in each corner
    // An arc of 16 segments has 17 points, so 68 are expected. The radius is exactly half of both
    // sides and the shape is a circle: neighbouring corners meet in one place, but the shared
    // points still count twice.
    EXPECT_EQ(kit::rounded_rect_points(0, 0, 42, 42, 21, SEGMENTS).size(), 4u * (SEGMENTS + 1));
}

// A button has a face that can be pressed. The face is on a ledge of a darker colour.
TEST(BoxStyle, APressedFaceSinksOntoItsLedge) {
    constexpr Rect BOX = {100, 100, 120, 56};
    Ctx c;
    // Records what the skin draws and returns the bounds of the recording. Nothing is rendered,
    // which is why this test needs no window.
    const auto painted_area = [&](const kit::BoxStyle& style, Skin::State state) {
        const kit::BoxStyleSkin skin(style);
        return c.record([&](Ctx& c) { skin.paint(c, BOX, state); }).bounds();
    };
    c.begin(1);
    const Rect released = painted_area(kit::BIG_STYLE, {});
    const Rect pressed = painted_area(kit::BIG_STYLE, {.pressed = true});
    // The left side of the painted area tells whether there is a shadow. A released button must
    // paint further left than x = 95. A pressed one must stay right of x = 98, which leaves room
    // for its outline.
    constexpr double MIN_SHADOW_WIDTH = 5, MAX_OUTLINE_WIDTH = 2;  // beside the box
    EXPECT_LT(released.x, BOX.x - MIN_SHADOW_WIDTH) << "a released button must have a shadow";
    EXPECT_GT(pressed.x, BOX.x - MAX_OUTLINE_WIDTH) << "a pressed button must have no shadow";
    constexpr double PRESS_DEPTH = 3, LEDGE_HEIGHT = 5;
    // The top of the painted area is now that of the sunken face, at about 103. The bottom is that
    // of the ledge, at about 161 in view units, because pressing moves the face but not the ledge.
    EXPECT_NEAR(pressed.y, BOX.y + PRESS_DEPTH, 1) << "the face must move down";
    EXPECT_NEAR(pressed.bottom(), BOX.bottom() + LEDGE_HEIGHT, 1) << "the ledge must stay where it was";

    // This style has its ledge within the height of the box, unlike the big style above. Its
    // painted area must therefore end at 156, the bottom of the box, whether it is pressed or not.
    constexpr kit::BoxStyle LEDGE_INSIDE = {
        .corners = {18, 18, 0, 0}, .press_depth = 2, .ledge = {4, PALETTE.plum, true}, .fill = "white"};
    for (const bool is_pressed : {false, true})
        EXPECT_NEAR(painted_area(LEDGE_INSIDE, {.pressed = is_pressed}).bottom(), BOX.bottom(), 1)
            << "nothing may hang below the box if its ledge is inside";
    c.end();
}

TEST(BoxStyle, APictureIsTheSameWithoutThePartOfAShadowThatTheFaceCovers) {
    // The pictures are rendered into textures and read back, so a window must be open until the
    // last of them has been read. It can be small and offscreen, since the textures have their own
    // size.
    ASSERT_TRUE(open_window({.w = 64, .h = 64, .offscreen = true}));
    constexpr Rect BOX{40, 40, 100, 70};
    constexpr int PIXELS_PER_UNIT = 2;
    // The middle of the box is (90, 75) in units and (180, 150) in pixels. There the shadow lies
    // completely under the face, so its alpha shows whether the covered part was painted.
    constexpr Vec2 MIDDLE = BOX.centre() * PIXELS_PER_UNIT;
    struct Case {
        kit::Corners corners;
        double drop, blur;
    };
    // The cases vary what could uncover a part of the shadow: round and square corners, a large
    // drop with a wide blur, and a negative drop, which moves the shadow up instead of down.
    const Case cases[] = {{20, 3, 8}, {kit::ROUND, 5, 12}, {30, 14, 30}, {{30, 30, 0, 0}, -6, 24}};
    for (const auto& [corners, drop, blur] : cases) {
        struct Parts {
            bool covered_shadow, face;
        };
        const auto render = [&](Parts parts) {
            Ctx c;
            c.begin(PIXELS_PER_UNIT);
            const bool leave_out_covered = !parts.covered_shadow;
            kit::draw_soft_shadow(c, BOX, corners, {drop, blur, shadow_colour(0.2)}, leave_out_covered);
            const Polygon face = kit::rounded_rect_points(BOX.x, BOX.y, BOX.w, BOX.h, corners);
            // The face must be painted after the shadow. It hides the covered part, and that is
            // the reason why this part can be left out.
            if (parts.face) kit::fill_points(c, face, Colour("white"));
            c.end();
            return read_back(*render_texture(c.commands(), 360, 300));
        };
        const auto alpha_in_middle = [&](Parts parts) { return render(parts).at(int(MIDDLE.x), int(MIDDLE.y))[3]; };
        // These two checks without a face make sure that the option has an effect. If it were
        // ignored, the complete and the reduced picture would be equal and the comparison below
        // would prove nothing.
        EXPECT_GT(alpha_in_middle({.covered_shadow = true, .face = false}), 0);
        EXPECT_EQ(alpha_in_middle({.covered_shadow = false, .face = false}), 0);

        const Image complete = render({.covered_shadow = true, .face = true});
        const Image reduced = render({.covered_shadow = false, .face = true});
        int max_difference = 0;
        // The alpha is the last of the four bytes of a pixel. The bytes become ints before they
        // are subtracted, so a negative difference doesn't wrap round. A difference of 2 out of
        // 255 is allowed, for example for rounding along the edge of the face.
        for (size_t alpha = 3; alpha < complete.rgba.size(); alpha += 4)
            max_difference = std::max(max_difference, std::abs(complete.rgba[alpha] - reduced.rgba[alpha]));
        EXPECT_LE(max_difference, 2) << "blur " << blur;
    }
    close_window();
}

// ---- buttons and icons ----

TEST(Button, HasTheSizeOfItsKind) {
    // The number is both the width and the height. The height is asked for with that width, as the
    // needed height of a control can depend on the width that it gets.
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
    // This is a function and not a stored colour because selecting a button changes its look. Each
    // call reads the present state.
    const auto text_colour = [&] { return chip->look().colour; };
    kit::set_selected(*chip, true);
    EXPECT_TRUE(kit::is_selected(*chip) && kit::box_style_skin(*chip)->selected);
    EXPECT_EQ(text_colour(), PALETTE.cream);
    kit::set_selected(*chip, false);
    EXPECT_FALSE(kit::is_selected(*chip));
    EXPECT_EQ(text_colour(), INK);
}

TEST(Button, KeepsItsColourIfItsKindHasNoStyleForSelectedButtons) {
    const auto button = kit::button("Play");
    // The default kind has no colours for a selected button to switch to, so selecting it must
    // leave the text readable in its normal colour.
    kit::set_selected(*button, true);
    EXPECT_EQ(button->look().colour, INK);
}

// A kind of button that a page could declare, with a flat style for the disabled state.
constexpr kit::BoxStyle DISABLED_STYLE = {.corners = 16, .fill = PALETTE.wall, .text_colour = INK.with_alpha(0.8f)};
// The style refers to its disabled style by address. A constexpr pointer needs an object with
// static storage, so DISABLED_STYLE must stay a constant outside functions. The disabled alpha of
// 1 means that the button isn't made pale as well, since the other style already shows the state.
constexpr kit::BoxStyle BUY_STYLE = {
    .corners = 16, .press_depth = 2, .ledge = {3, PALETTE.plum_deep, true}, .fill = "#86548A",
    .text_colour = PALETTE.cream, .disabled_alpha = 1, .disabled = &DISABLED_STYLE};
constexpr kit::ButtonKind BUY = {.style = BUY_STYLE, .font = {16, 600}, .min_size = {0, 44}};

TEST(Button, CanHaveAKindThatAPageDeclares) {
    const auto buy = kit::button("Buy", BUY);
    EXPECT_EQ(buy->needed_height(100), 44);
    EXPECT_EQ(buy->look().colour, PALETTE.cream);
    EXPECT_EQ(buy->look().disabled_colour, DISABLED_STYLE.text_colour);
    EXPECT_EQ(kit::box_style_skin(*buy)->style_for({.enabled = false}), DISABLED_STYLE);
    EXPECT_EQ(kit::box_style_skin(*buy)->disabled_alpha(), 1);
}

TEST(Icons, AreDrawnAtAFewScalesOnly) {
    // A scale between two steps goes up to the next one, 1.3 to 1.5 and 2.2 to 2.5, so that the
    // picture is made smaller on the screen and not blurred by enlarging it. Results stay between
    // 1 and 4, as the last two cases show.
    const std::pair<double, double> cases[] = {{1, 1}, {1.3, 1.5}, {2.2, 2.5}, {5, 4}, {0.5, 1}};
    for (const auto& [pixels_per_unit, expected_scale] : cases)
        EXPECT_EQ(kit::icon_scale(pixels_per_unit), expected_scale) << pixels_per_unit;
}

TEST(Icons, AllExist) {
    std::vector<std::string_view> names = {
        "bisc", "home", "pause", "lock", "snd_on", "snd_off", "aud_sfx", "aud_music", "aud_amb", "knob",
        "left", "right", "drop", "jump", "swat", "paw_on", "paw_off",
        "clock_dawn", "clock_day", "clock_dusk", "clock_night", "clock_rain", "clock_snow", "clock_sunny"};
    // The icons of the toys come from the table itself, so a new toy is tested without a change
    // here. Other new icons must be added to the list above.
    for (const kit::Toy& toy : kit::TOYS) names.push_back(toy.icon);
    for (const std::string_view name : names) {
        const auto svg = read_file(asset_path("icons/" + std::string(name) + ".svg"));
        // The test must stop here if the file can't be read, because the next step uses its
        // contents.
        ASSERT_TRUE(svg) << name << ".svg is missing from assets/icons: the game would show a biscuit instead";
        const Image image = render_svg(*svg, 48, 48);
        int painted_pixels = 0;
        // Counts the pixels that are more than half opaque. An icon that can be read but draws
        // next to nothing would otherwise pass. The limit of 150 is about 7 % of the 2304 pixels.
        for (size_t alpha = 3; alpha < image.rgba.size(); alpha += 4) painted_pixels += image.rgba[alpha] > 128;
        EXPECT_GT(painted_pixels, 150) << name << " is almost empty";
    }
}

TEST(Icons, GetNewTexturesInAnotherWindow) {
    // The icon is made before a window is open and is used in two windows in turn. It must
    // therefore make its textures when they are asked for, and must not hand out one that belongs
    // to a closed window.
    const Icon home = kit::icon_texture("home");
    TexturePtr texture_of_last_window;
    for (int window = 0; window < 2; window++) {
        ASSERT_TRUE(open_window({.w = 64, .h = 64, .offscreen = true}));
        const TexturePtr texture = home.texture(1);
        EXPECT_NE(texture, texture_of_last_window);
        EXPECT_EQ(texture, home.texture(1)) << "a window must make each texture only once";
        Ctx c;
        c.begin(1);
        c.drawImage(texture, 0, 0);
        c.end();
        // Comparing the pointers isn't enough: the texture must also be usable for drawing in the
        // window that is open now.
        const Image drawn = read_back(*render_texture(c.commands(), texture->width(), texture->height()));
        EXPECT_TRUE(std::ranges::any_of(drawn.rgba, [](uint8_t channel) { return channel > 0; })) << "nothing is drawn";
        texture_of_last_window = texture;
        close_window();
    }
}

// ---- parts of pages ----

TEST(Page, MarginsCentreTheContentsAndRespectTheSafeMargins) {
    constexpr double MIN_SIDE = 16, MIN_TOP = 8, MIN_BOTTOM = 12, MAX_WIDTH = 560;  // unless a page asks for others
    constexpr double WIDE_VIEW = 1000, NARROW_VIEW = 400;
    constexpr Edges NO_SAFE_MARGINS = {};
    // The contents are centred at their greatest width and the smallest side margin is added
    // inside: (1000 - 560) / 2 + 16 = 236. The narrow view has less than 560 units, so the 16
    // remain.
    constexpr double SIDE_IN_WIDE_VIEW = (WIDE_VIEW - MAX_WIDTH) / 2 + MIN_SIDE;
    EXPECT_EQ(kit::app_margins(WIDE_VIEW, NO_SAFE_MARGINS),
              Edges(SIDE_IN_WIDE_VIEW, MIN_TOP, SIDE_IN_WIDE_VIEW, MIN_BOTTOM));
    EXPECT_EQ(kit::app_margins(NARROW_VIEW, NO_SAFE_MARGINS), Edges(MIN_SIDE, MIN_TOP, MIN_SIDE, MIN_BOTTOM));

    // On each side the larger of the safe margin and the minimum counts. On the left 20.9 is
    // rounded down to 20 and beats 16. On the right 0 gives way to 16. The view of 540 units is
    // too narrow for centring to add something.
    constexpr double SAFE_LEFT = 20.9, SAFE_TOP = 48, SAFE_RIGHT = 0, SAFE_BOTTOM = 30;
    constexpr double OTHER_MIN_BOTTOM = 10;
    constexpr double SAFE_LEFT_ROUNDED_DOWN = 20;
    EXPECT_EQ(kit::app_margins(540, {SAFE_LEFT, SAFE_TOP, SAFE_RIGHT, SAFE_BOTTOM}, MIN_TOP, OTHER_MIN_BOTTOM),
              Edges(SAFE_LEFT_ROUNDED_DOWN, SAFE_TOP, MIN_SIDE, SAFE_BOTTOM));

    // A page that asks for a greater width gets narrower sides: (1000 - 800) / 2 + 16 = 116.
    constexpr double OTHER_MAX_WIDTH = 800, OTHER_SIDE = (WIDE_VIEW - OTHER_MAX_WIDTH) / 2 + MIN_SIDE;
    EXPECT_EQ(kit::app_margins(WIDE_VIEW, NO_SAFE_MARGINS, MIN_TOP, OTHER_MIN_BOTTOM, OTHER_MAX_WIDTH),
              Edges(OTHER_SIDE, MIN_TOP, OTHER_SIDE, OTHER_MIN_BOTTOM));
}

TEST(Page, MarginsChangeWhenThePhoneIsTurned) {
    Hand hand(1080, 1920);
    Margin& margin = kit::app_margin(*hand.page);
    // The margin is worked out from the view while a frame runs, so the test runs one before it
    // looks at the padding, here and after each turn of the phone.
    hand.frame();
    constexpr double MIN_SIDE = 16, MIN_TOP = 8, MIN_BOTTOM = 12;
    EXPECT_EQ(margin.padding(), Edges(MIN_SIDE, MIN_TOP, MIN_SIDE, MIN_BOTTOM));

    // The phone is turned on its side. Its notch is at the top of the view.
    constexpr int NOTCH = 96;                         // pixels
    constexpr double PIXELS_PER_UNIT = 1080.0 / 960;  // a wide view is 960 units high
    constexpr double VIEW_WIDTH = 1920 / PIXELS_PER_UNIT, MAX_WIDTH = 560;
    hand.root_view.fit(1920, 1080, {.left = 0, .top = NOTCH, .right = 0, .bottom = 0});
    hand.frame();
    // The turned view is 1920 / 1.125 = 1706.67 units wide, so the side is 589.33, rounded down to
    // 589.
    EXPECT_EQ(margin.padding().left, std::floor((VIEW_WIDTH - MAX_WIDTH) / 2 + MIN_SIDE));
    // The notch is given in pixels but the padding is in units: 96 / 1.125 = 85.33, rounded down
    // to 85.
    EXPECT_EQ(margin.padding().top, std::floor(NOTCH / PIXELS_PER_UNIT));

    // The phone is turned the other way round. Its notch is at the bottom of the view.
    hand.root_view.fit(1920, 1080, {.left = 0, .top = 0, .right = 0, .bottom = NOTCH});
    hand.frame();
    // The top must shrink back to its minimum. A margin that kept the largest value so far would
    // still be 85 here.
    EXPECT_EQ(margin.padding().top, MIN_TOP);
    EXPECT_EQ(margin.padding().bottom, std::floor(NOTCH / PIXELS_PER_UNIT));
}

TEST(Page, ABiscuitCountShowsANumberOrAText) {
    // A number is shown without decimals, and a text is taken as it stands, with its sign.
    EXPECT_EQ(kit::biscuit_count(12.0)->find<Label>("n")->text(), "12");
    EXPECT_EQ(kit::biscuit_count("+7")->find<Label>("n")->text(), "+7");
}

TEST(Page, ARowOfStarsHasUpToThreeLitOnes) {
    struct Case {
        int stars, lit;
    };
    // Numbers outside the range are limited instead of failing: 5 lights three stars and -1 lights
    // none.
    for (const Case& c : {Case{0, 0}, {2, 2}, {5, 3}, {-1, 0}}) {
        const auto row = kit::star_row(c.stars);
        const auto is_lit = [](const auto& star) { return star->has_mark("on"); };
        EXPECT_EQ(std::ranges::count_if(row->children(), is_lit), c.lit);
    }
}

TEST(ToyBox, ShowsNamesOfUnlockedToysAndStarsOfLockedOnes) {
    const auto first_four_captions = [](double stars) {
        std::vector<std::string> captions;
        const auto box = kit::toy_box(stars);
        for (const auto& toy : box->children()) {
            const auto& caption = toy->children()[1];  // below the picture
            captions.push_back(caption->shown_text());
            // The mark and the paleness must agree for each toy in the box, not just for the four
            // whose captions are compared.
            EXPECT_EQ(toy->has_mark("locked"), toy->alpha() < 1) << "only locked toys are pale";
        }
        captions.resize(4);
        return captions;
    };
    EXPECT_EQ(first_four_captions(0), (std::vector<std::string>{"3 ★", "7 ★", "12 ★", "18 ★"}));
    // Having exactly as many stars as a toy needs is enough: with 12 stars the toy for 12 shows
    // its name, and the one for 18 still shows its price.
    EXPECT_EQ(first_four_captions(12),
              (std::vector<std::string>{"Crinkle Ball", "Feather Wand", "Golden Mouse", "18 ★"}));
}

// ---- dialogs ----

TEST(Modal, ClosingHasNoEffectIfNoDialogIsOpen) {
    Hand hand;
    EXPECT_FALSE(kit::is_modal_open(*hand.page));
    kit::close_modal(*hand.page);
    // Closing must not create the dialog's overlay on the way.
    EXPECT_EQ(hand.page->find("overlay"), nullptr);
}

TEST(Modal, CanBeFilledAgainWithoutClosing) {
    Hand hand;
    int times_closed = 0;
    kit::Modal& modal = kit::open_modal(*hand.page, kit::rows(kit::heading("Paused")), "pause");
    modal.on_close = [&] { times_closed++; };
    // Opening a dialog while one is open reuses it. The rows and the kind are replaced, but this
    // doesn't count as closing, so the callback isn't called. References to the dialog stay valid.
    const kit::Modal& filled_again = kit::open_modal(*hand.page, kit::rows(kit::fine_print("Meow")), "other");
    EXPECT_EQ(&filled_again, &modal);
    EXPECT_EQ(modal.column().children().size(), 1u) << "the new row must replace the old one";
    EXPECT_EQ(modal.kind, "other");
    EXPECT_EQ(times_closed, 0);
}

TEST(Modal, ReportsOnlyOnceThatItWasClosed) {
    Hand hand;
    int times_closed = 0;
    kit::Modal& modal = kit::open_modal(*hand.page, kit::rows(kit::heading("Paused")), "pause");
    modal.on_close = [&] { times_closed++; };
    modal.close();
    // The second call finds the dialog closed already and must do nothing. Otherwise whatever
    // follows a dialog would happen twice.
    modal.close();
    EXPECT_EQ(times_closed, 1);
    EXPECT_EQ(modal.kind, "");
}

// Buttons have the soft style unless another kind is chosen for them.
TEST(Modal, SoftButtonsAreWhiteInADialog) {
    Hand hand;
    auto two_soft_buttons = kit::row_of_two(kit::button("a"), kit::button("b"));
    auto rows = kit::rows(kit::heading("Paused"), std::move(two_soft_buttons), kit::button("c", kit::BIG));
    kit::Modal& modal = kit::open_modal(*hand.page, std::move(rows), "pause");
    int soft_buttons = 0, white_buttons = 0;
    // The visit has to go through the whole tree, as two of the buttons are inside a row. Controls
    // without a box style give a null skin and add nothing. The big button keeps its own style,
    // which is why two white ones are expected and not three.
    modal.visit_tree([&](Control& control) {
        const auto* skin = kit::box_style_skin(control);
        soft_buttons += skin && skin->style == kit::SOFT_STYLE;
        white_buttons += skin && skin->style == kit::WHITE_STYLE;
    });
    EXPECT_EQ(soft_buttons, 0);
    EXPECT_EQ(white_buttons, 2);
}

TEST(Modal, IsAsHighAsItsRowsIfTheyFitIntoTheView) {
    // The card is the white box of the dialog. Each padding is the sum of both sides.
    constexpr double PADDING_BESIDE_ROWS = 40, PADDING_ABOVE_AND_BELOW_ROWS = 44;
    constexpr double GAP_ABOVE_AND_BELOW_CARD = 40;
    struct Case {
        Vec2 view_size;
        double card_width;
    };
    // The card leaves 40 units free beside it but is at most 360 wide: 320 gives 280, 400 gives
    // 360, and 540 still gives 360.
    for (const Case& c : {Case{{320, 480}, 280}, Case{{400, 960}, 360}, Case{{540, 960}, 360}}) {
        Hand hand;
        hand.root_view.fit_view(c.view_size, 1);
        kit::Rows rows = kit::rows(kit::paragraph("Meow"), kit::paragraph("Meow"), kit::button("Go"));
        kit::Modal& modal = kit::open_modal(*hand.page, std::move(rows));
        // The card is scaled while the dialog opens, and the view box includes this scale. The
        // sizes can be compared only after it has come to rest.
        hand.settle();
        const Rect card = modal.find("modal")->view_box();
        EXPECT_EQ(card.w, c.card_width);
        EXPECT_EQ(modal.column().size().x, c.card_width - PADDING_BESIDE_ROWS);
        EXPECT_EQ(card.h, modal.column().size().y + PADDING_ABOVE_AND_BELOW_ROWS);
        EXPECT_NEAR(card.centre().y, c.view_size.y / 2, 0.5);

        constexpr int TOO_MANY_ROWS = 60;
        // Rows are added to the open dialog until they can't fit. The card must then stop at the
        // height of the view less 40, for example 920 of 960, instead of growing out of the view.
        for (int i = 0; i < TOO_MANY_ROWS; i++) modal.column().add(kit::paragraph("Meow"));
        hand.frame();
        EXPECT_EQ(modal.find("modal")->size().y, c.view_size.y - GAP_ABOVE_AND_BELOW_CARD);
    }
}

TEST(Modal, KeepsTouchesFromThePage) {
    const Vec2 on_dialog_button{270, 480}, on_page_button{20, 20};  // the middle and a corner of the view
    Hand hand;
    int page_presses = 0, dialog_presses = 0;
    hand.page->add(kit::button("under", kit::SOFT, [&] { page_presses++; }));
    hand.frame();
    const auto press_dialog_button = [&] {
        dialog_presses++;
        kit::close_modal(*hand.page);
    };
    hand.down(on_dialog_button);  // The dialog isn't open yet. Opening it cancels this touch.
    kit::open_modal(*hand.page, kit::rows(kit::button("Go", kit::BIG, press_dialog_button)));
    hand.frame();
    // This touch began on the page before the dialog existed. Lifting the finger over the new
    // button must not press it: that would close the dialog, and the next tap would reach the
    // page.
    hand.up(on_dialog_button);
    hand.tap(on_page_button);
    EXPECT_EQ(page_presses, 0) << "the dialog covers the page";
    hand.tap(on_dialog_button);
    EXPECT_EQ(dialog_presses, 1);

    constexpr int FRAMES_UNTIL_NO_DOUBLE_TAP = 31;
    // The dialog was closed by a tap a moment ago. Waiting for slightly more than half a second
    // keeps the next tap from being taken as the second half of a double tap.
    hand.frames(FRAMES_UNTIL_NO_DOUBLE_TAP);
    hand.tap(on_page_button);
    EXPECT_EQ(page_presses, 1);
}

// A dialog with a button, above a page that has a button, too. The dialog has just begun to open.
class OpeningModalTest : public testing::Test {
protected:
    OpeningModalTest() {
        hand.page->add(kit::button("under", kit::SOFT, [this] { page_presses++; }));
        hand.frame();
        modal = &kit::open_modal(*hand.page, rows());
        hand.frame();
    }
    // Makes new rows for each call, because a dialog takes over the rows that it is given.
    kit::Rows rows() {
        return kit::rows(kit::button("Go", kit::BIG, [this] { dialog_presses++; }));
    }
    // The view box includes the scale of the opening animation and the size doesn't, so their
    // ratio is the scale: below 1 while the card grows, and 1 at rest.
    double card_scale() const {
        const Control& card = *modal->find("modal");
        return card.view_box().w / card.size().x;
    }

    Hand hand;
    int page_presses = 0, dialog_presses = 0;
    // The page holds the dialog. It stays there after closing, so the pointer can still be used
    // when the dialog has faded out.
    kit::Modal* modal;
};

TEST_F(OpeningModalTest, CanBePressedWhileItGrows) {
    EXPECT_LT(card_scale(), 0.95) << "the dialog must still be growing";
    EXPECT_GT(modal->alpha(), 0);
    const Control& go_button = *modal->column().children()[0];
    // The tap is aimed at the control and not at a fixed point, since the place of the button
    // changes while the card grows.
    hand.tap(go_button);
    EXPECT_EQ(dialog_presses, 1);
    hand.settle();
    EXPECT_EQ(card_scale(), 1);
}

TEST_F(OpeningModalTest, DoesNotGrowAgainWhenItIsFilledAgain) {
    hand.settle();
    kit::open_modal(*hand.page, rows());
    // One frame is enough to notice a restart: the test above finds the scale below 0.95 after the
    // first frame of an opening dialog.
    hand.frame();
    EXPECT_EQ(card_scale(), 1);
}

TEST_F(OpeningModalTest, LetsTheFingerReachThePageWhileItFadesOut) {
    hand.settle();
    modal->close();
    hand.frame();
    EXPECT_TRUE(modal->lingering() && !modal->is_open()) << "the dialog must be fading out";
    // While it fades out, the dialog is still drawn but must no longer be listed among the visible
    // controls.
    for (const auto& visible : hand.root_view.visible_controls()) EXPECT_NE(visible.control, modal);
    const Vec2 on_page_button{270, 100};
    hand.tap(on_page_button);
    EXPECT_EQ(page_presses, 1);
    EXPECT_EQ(dialog_presses, 0);
    hand.settle();
    EXPECT_FALSE(modal->lingering());
}

// ---- toasts: short messages at the bottom of the view ----

TEST(Toast, ReplacesThePreviousOneAndDisappears) {
    constexpr double VIEW_WIDTH = 540, VIEW_HEIGHT = 960, GAP_BELOW = 82, ONE_SECOND = 1;
    Hand hand;
    kit::show_toast(*hand.page, "one");
    // The toast removes itself from the page when its time is over. A plain reference would dangle
    // then, while a weak one becomes empty, and that is what the last check needs.
    const WeakRef<> toast(kit::show_toast(*hand.page, "two", ONE_SECOND));
    EXPECT_EQ(hand.page->children().size(), 1u) << "the first toast must be gone";
    hand.frames(30);  // half a second
    EXPECT_EQ(toast->alpha(), 1);
    EXPECT_NEAR(toast->view_box().bottom(), VIEW_HEIGHT - GAP_BELOW, 1e-9);
    EXPECT_NEAR(toast->view_box().centre().x, VIEW_WIDTH / 2, 1e-9);
    hand.frames(70);  // more than another second
    EXPECT_FALSE(toast);
}

TEST(Toast, ALongTextIsBrokenIntoLines) {
    Hand hand;
    kit::show_toast(*hand.page, "A message that is much too long for a narrow view, so that it has to be broken "
                                "somewhere in the middle");
    hand.frames(2);
    constexpr double MIN_GAP = 16;
    const Control& toast = *hand.page->children()[0];
    // Toasts are centred, so a text left on one line would reach beyond both sides and the left
    // edge of its box would lie below 16.
    EXPECT_GE(toast.box().x, MIN_GAP) << "the toast must keep clear of the view's edge";
}

using Texts = std::vector<std::string>;

// The tests of the queue step exactly this far to see that the next text still waits, and then
// slightly further to see it appear.
constexpr double MIN_READING_TIME = 2.2;  // seconds for which even a short text stays visible
constexpr double MORE_THAN_GAP_BETWEEN_TEXTS = 0.2;

TEST(ToastQueue, ShowsTextsOneAfterAnotherButResponsesAtOnce) {
    Texts shown;
    // The queue draws nothing itself. It hands each text to this callback when its turn comes, and
    // its time passes only in step(), so the test can choose the times.
    kit::ToastQueue toasts([&](std::string_view text) { shown.emplace_back(text); });
    toasts.wait(0.6);
    toasts.add(Texts{"one", "two"});
    toasts.step(0.5);
    EXPECT_EQ(shown, Texts()) << "the texts must wait for 0.6 seconds";
    // The steps now add up to 0.7 seconds, so the wait is over and the first text appears.
    toasts.step(0.2);
    toasts.step(1);
    toasts.show_now("no way");
    // A response starts a new reading time. Counted from "one", 3.2 seconds have passed and "two"
    // would be due, but it must wait until "no way" has been up for its own 2.2 seconds.
    toasts.step(MIN_READING_TIME);
    EXPECT_EQ(shown, (Texts{"one", "no way"}));
    toasts.step(MORE_THAN_GAP_BETWEEN_TEXTS);
    EXPECT_EQ(shown, (Texts{"one", "no way", "two"}));
    EXPECT_EQ(toasts.last(), "two");
}

TEST(ToastQueue, ShowsALongTextForLonger) {
    Texts shown;
    kit::ToastQueue toasts([&](std::string_view text) { shown.emplace_back(text); });
    const std::string long_text = "New nap spot: The sofa! (sticker) The squishy pouffe is in the den shop now";
    toasts.show_now(long_text);
    toasts.add("next");
    constexpr double READING_TIME = 4.5;  // seconds
    // After a short text, 4.5 seconds would be more than enough for "next" to appear. That it
    // doesn't shows that the reading time grows with the text.
    toasts.step(READING_TIME);
    EXPECT_EQ(shown, Texts{long_text});
    toasts.step(MORE_THAN_GAP_BETWEEN_TEXTS);
    EXPECT_EQ(shown, (Texts{long_text, "next"}));
}

// ---- the clock ----

// Tests each hour of a year.
TEST(ClockPill, ShowsTheWeatherAsAnIconAndInItsTooltip) {
    // The values are indices into WEATHER_TEXTS and the table of tested hours, so their order must
    // match. TIMES depends in the same way on the order of TimeOfDay.
    enum WeatherKind { RAIN, SNOW, SUN, OTHER };
    constexpr const char* TIMES[] = {"dawn", "day", "dusk", "night"};
    constexpr const char* WEATHER_TEXTS[] = {", raining", ", snowing", ", sunny", ""};
    constexpr int HOUR = 60;  // minutes
    const Save save = new_save(1.7e12, 7);
    kit::ClockPill pill;
    EXPECT_FALSE(pill.visible());

    int tested_hours[4][4] = {};  // by time of day and weather
    for (int64_t minute = 10 * HOUR; minute < 365 * DAY_MINUTES; minute += HOUR) {
        const double now = real_time_at(minute, save);
        const GameTime time = game_time(now, save);
        const std::string time_of_day = TIMES[int(time.time_of_day)];
        const Weather weather = sky_at(now, save).weather;
        WeatherKind kind = OTHER;
        // The order decides which weather counts if more than one applies: rain before snow, and
        // snow before sun.
        if (weather.rain) kind = RAIN;
        else if (weather.snow) kind = SNOW;
        else if (weather.sunny) kind = SUN;

        std::string icon = "clock_" + time_of_day;
        // At night, rain leaves the icon of the night in place, and the tooltip alone mentions it.
        // Snow and sun replace the icon at whatever time they occur.
        if (kind == RAIN && time.time_of_day != TimeOfDay::night) icon = "clock_rain";
        if (kind == SNOW) icon = "clock_snow";
        if (kind == SUN) icon = "clock_sunny";

        const std::string text = pill.show_time(now, save);
        const std::string weekday = time.label().substr(0, 3);
        // The checks in this loop stop the test at the first wrong hour, as one mistake could
        // otherwise be reported thousands of times.
        ASSERT_EQ(text, weekday + " · " + time_of_day);
        ASSERT_TRUE(pill.tooltip.ends_with(time_of_day + WEATHER_TEXTS[kind])) << pill.tooltip;
        ASSERT_NE(pill.find(icon), nullptr) << icon << " " << pill.tooltip;
        tested_hours[int(time.time_of_day)][kind]++;
    }
    EXPECT_TRUE(pill.visible());
    // Makes sure that the year contained the special case of rain at night, and sun by day.
    // Without such hours the loop would pass without having tested them.
    EXPECT_GT(tested_hours[int(TimeOfDay::night)][RAIN], 0);
    EXPECT_GT(tested_hours[int(TimeOfDay::day)][SUN], 0);
}

// ---- controls that need a save, sound or the router ----

struct HandWithSaveAndSound : Hand {
    // The process number keeps tests that run at the same time out of each other's folder. The
    // order of these members matters: the store needs the folder and the sound needs the store,
    // and members are made in the order of their declaration.
    std::string folder = std::filesystem::temp_directory_path() / ("kit-test-" + std::to_string(getpid()));
    Store saves{folder + "/save.json"};
    Audio sound{saves, true};
    Router pages{root_view, {{"den", make_page}, {"house", make_page}}, {}};

    ~HandWithSaveAndSound() { std::filesystem::remove_all(folder); }
    static std::unique_ptr<Control> make_page() { return std::make_unique<Control>(); }
    // Returns the contents of the save file.
    std::string save_file() {
        // Changes are kept back before they reach the file, so they must be written out before it
        // is read. A missing file counts as an empty text.
        saves.write_pending();
        return read_file(folder + "/save.json").value_or("");
    }
};

TEST(SoundControls, ASliderChangesTheVolumeAtOnceAndSavesItWhenReleased) {
    HandWithSaveAndSound hand;
    hand.sound.set_volume(SoundBus::sfx, 0.33);
    const std::string old_file = hand.save_file();
    auto& settings = hand.page->add(kit::audio_settings());
    settings.place_at({20, 20, 400, 100});
    hand.frame();
    auto* slider = settings.find<Slider>("aud_sfx");
    // 0.33 is 33 %, and the nearest step of the slider is 35.
    EXPECT_EQ(slider->value(), 35) << "the slider must show the volume, rounded to 5 %";
    EXPECT_EQ(hand.sound.volumes().sfx, 0.33) << "showing the volume must not change it";

    const Rect box = slider->view_box();
    const Vec2 near_left_end{box.x + 30, box.centre().y}, right_end{box.right(), box.centre().y};
    hand.down(near_left_end);
    hand.move(right_end);
    EXPECT_EQ(hand.sound.volumes().sfx, 1);
    // save_file() writes whatever is pending, so an unchanged file means that the drag hasn't even
    // asked for a save yet.
    EXPECT_EQ(hand.save_file(), old_file) << "the finger is still down";
    hand.up(right_end);
    EXPECT_NE(hand.save_file(), old_file);
}

TEST(SoundControls, TheMuteButtonSavesEachPress) {
    HandWithSaveAndSound hand;
    auto& mute = hand.page->add(kit::mute_button());
    mute.pin(0, 0);
    hand.frame();
    // The save begins with the sound on, so the first press mutes it and the second one turns it
    // on again. Each press must reach the file, not just the last one.
    for (const bool is_muted : {true, false}) {
        hand.tap(mute);
        EXPECT_EQ(hand.saves.get_save().muted, is_muted);
        EXPECT_NE(hand.save_file().find(is_muted ? "\"muted\":true" : "\"muted\":false"), std::string::npos);
        // The button plays a sound when the player turns the sound on. If the sound files haven't been made, the engine
        // reports an error instead.
        const SoundStats stats = hand.sound.stats();
        const bool has_played = stats.played.contains("tap") || !stats.errors.empty();
        EXPECT_EQ(has_played, !is_muted);
        EXPECT_EQ(stats.muted, 0);
    }
}

TEST(BackButton, LeadsToWhereThePageWasOpenedFrom) {
    constexpr bool ALWAYS_TO_DEN = true, WHERE_PLAYER_CAME_FROM = false;
    struct Case {
        const char* from;
        bool leads_always_to_den;
        std::string text, tooltip, target;
    };
    // A page that was opened from nowhere in particular leads back to the den, like one that is
    // told to.
    const Case cases[] = {
        {"house", WHERE_PLAYER_CAME_FROM, "House", "Back to the house", "house"},
        {"house", ALWAYS_TO_DEN, "Den", "Back to the den", "den"},
        {"", WHERE_PLAYER_CAME_FROM, "Den", "Back to the den", "den"},
    };
    for (const Case& c : cases) {
        // Each case gets its own router and save, so that the page and parameters of the last case
        // can't influence it.
        HandWithSaveAndSound hand;
        constexpr bool fade = false;
        // Without a fade the new page is in place at once, and the next line can add the button to
        // it.
        hand.pages.go("house", {{"from", c.from}}, fade);
        auto& button = hand.root_view.page()->add(kit::back_button(c.leads_always_to_den));
        EXPECT_EQ(button.text(), c.text);
        EXPECT_EQ(button.tooltip, c.tooltip);
        hand.frame();
        hand.tap(button);
        EXPECT_EQ(hand.pages.page, c.target);
        const bool leads_to_house = c.target == "house";
        // The house is told by this parameter that the player is coming back. For the den it must
        // read as 0.
        EXPECT_EQ(hand.pages.params.number("back"), leads_to_house ? 1 : 0);
    }
}

}  // namespace
}  // namespace tuft
