// Tests of the panels around the den. A fake controller takes the place of the page.
#include <filesystem>

#include "den/art/icons.h"
#include "den/panels/panels.h"
#include "den/panels/pictures.h"
#include "den/panels/shop_items.h"
#include "platform/files.h"
#include "rules/daily/album_tables.h"
#include "rules/daily/wishes.h"
#include "rules/den/catalogue.h"
#include "store/store.h"
#include "ui/support.h"

namespace tuft {
namespace {

using namespace den;

// Records which functions the panels call, and does nothing else.
struct FakeController : DenController {
    // Tests write to this directly and then refresh the panels, which get a copy from
    // view_state().
    ViewState state;
    den::Photo photo;
    std::string last_toast;

    // Returns a word for each call since the last call of this function, separated by spaces.
    std::string take_calls() { return std::exchange(calls, ""); }

    ViewState view_state() const override { return state; }
    void set_mode(Mode mode) override {
        state.mode = mode;
        // The value of the enumerator is the index, so the words have to stand in the order of
        // Mode. A value of 3 or more would read past the end of the array.
        add_call(std::array{"live", "care", "deco"}[size_t(mode)]);
    }
    void care_for(CareAction action) override {
        // The order has to match CareAction in the same way.
        add_call(std::array{"feed", "treat", "wand", "cuddle"}[size_t(action)]);
    }
    void leave_for_house() override { add_call("house"); }
    // Only the direction is recorded, and a factor of exactly 1 counts as farther.
    void zoom(double factor) override { add_call(factor > 1 ? "closer" : "farther"); }
    // Not recorded, like the other functions here with an empty body: take_calls() can't show that
    // they were called.
    void show_room(int) override {}
    void on_daily_event(const daily::Event&) override {}
    void on_save_changed() override {}
    void toast(std::string_view text) override { last_toast = text; }
    bool place_spare(ThingId) override { return false; }
    void carry_spare(ThingId, Vec2) override {}
    void drop_spare() override {}
    void cancel_carrying() override {}
    void turn_selected() override { add_call("turn"); }
    void put_away_selected() override { add_call("away"); }
    void apply_covering(int, Covering) override {}
    void open_photo() override { add_call("photo"); }
    void close_photo() override { add_call("no photo"); }
    void snap_photo() override { add_call("snap"); }
    // The photo is replaced as a whole. Tests let state.photo point to this member, so the panels
    // see the new photo at their next refresh.
    void set_photo(const den::Photo& new_photo) override { photo = new_photo; }

private:
    std::string calls;
    // The space goes before a word and not after it, so a single call compares equal to the plain
    // word, and two calls give a text such as "turn away".
    void add_call(std::string_view name) { calls += (calls.empty() ? "" : " ") + std::string(name); }
};

// state.selected holds just the address of this item, so the item has to live as long as the
// panels may read it.
const DenItem TURNABLE_BED{"bed_basket", 1, 1};

// Members are initialised in the order in which they are declared: the folder's path before the
// Store that gets a file in it, and the controller and the hand before the panels that use both.
// Destruction runs the other way round, so the hand goes before the controller. Keep this order
// when you add a member.
class PanelsTest : public testing::Test {
protected:
    PanelsTest() : save(store()->get_save()), panels(hand.page->add<DenPanels>(controller)) {
        // save is a reference, so this replaces the contents of the store's own save. The panels
        // read the same object, which is why tests can change save and just refresh.
        save = new_save(1.8e12, 7);
        refresh();
    }
    // A folder that was never created is no error for remove_all.
    ~PanelsTest() override { std::filesystem::remove_all(folder); }

    // Shows the current state of the save and of the controller.
    void refresh() {
        panels.refresh();
        // Two frames are a thirtieth of a second. That is short enough for an animation that the
        // refresh has started to be still running when a test looks at it.
        hand.frames(2);
    }
    void show_dock(DenController::Mode dock) {
        controller.state.mode = dock;
        refresh();
    }
    // A frame lasts 1/60 second, so 2.3 seconds are 138 frames. Rounding keeps a product that lies
    // just below a whole number from losing a frame.
    void wait(double seconds) { hand.frames(int(std::round(seconds * 60))); }
    // Returns the control with this id. Throws if there is none.
    Control& control(std::string_view id) {
        Control* found = panels.find(id);
        // GoogleTest reports the exception as a failure of the running test, with the missing id
        // in the message.
        if (!found) throw std::runtime_error("no " + std::string(id));
        return *found;
    }
    std::string text(std::string_view id) { return control(id).shown_text(); }
    // Returns the part of a sheet that scrolls.
    ScrollArea& scroll_area_of(std::string_view sheet) {
        // The content of a sheet has the sheet's id with "Body" added, and its parent is the part
        // that scrolls. If that parent were another kind of control, the cast to a reference would
        // throw.
        return dynamic_cast<ScrollArea&>(*control(std::string(sheet) + "Body").parent());
    }
    // Returns the visible card on which a sheet's title and its scrolling part are.
    Control& card_of(std::string_view sheet) { return *scroll_area_of(sheet).parent()->parent(); }

    // The process id keeps test programs that run at the same time out of each other's folder.
    // Tests in one process use the same path one after the other.
    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("tuftwick-panels-" + std::to_string(getpid()));
    Store saves{(folder / "save.json").string()};
    Save& save;
    FakeController controller;
    Hand hand;
    DenPanels& panels;
};

TEST_F(PanelsTest, OnlyButtonsThatCanBeUsedCanBePressed) {
    EXPECT_FALSE(panels.press_button("turnBtn")) << "no thing is selected yet";
    EXPECT_FALSE(panels.press_button("fipBtn")) << "the Fip's face isn't a button";
    // Unlike control(), press_button doesn't throw for an unknown id.
    EXPECT_FALSE(panels.press_button("nobody")) << "there is no such button";
}

TEST_F(PanelsTest, EachButtonCallsTheController) {
    using enum DenController::Mode;
    // call is the whole text that take_calls() has to return, so a second, unexpected call fails
    // the case, too.
    struct Case { DenController::Mode dock; const char *id, *call; };
    controller.state.selected = &TURNABLE_BED;
    const Case cases[] = {
        {live, "careBtn", "care"},    {live, "decoBtn", "deco"},    {live, "houseBtn", "house"},
        {live, "zoomIn", "closer"},   {live, "zoomOut", "farther"}, {live, "photoBtn", "photo"},
        {care, "feedBtn", "feed"},    {care, "wandBtn", "wand"},    {care, "loveBtn", "cuddle"},
        {care, "treatBtn", "treat"},  {care, "careDone", "live"},   {deco, "turnBtn", "turn"},
        {deco, "awayBtn", "away"},    {deco, "doneBtn", "live"},
    };
    for (const auto& [dock, id, call] : cases) {
        // Without a treat, treatBtn would be disabled and a tap on it would record nothing.
        save.inventory.treats = 1;
        // The dock is set again for each case because buttons such as careBtn and doneBtn change
        // the mode of the fake controller.
        show_dock(dock);
        ASSERT_TRUE(control(id).visible_in_tree()) << id;
        hand.tap(control(id));
        EXPECT_EQ(controller.take_calls(), call) << id;
    }
}

// A thumb rarely hits the exact middle of a button. So a touch up to 22 units beside, above or below the middle has to
// press the button, too.
TEST_F(PanelsTest, EveryButtonIsLargeEnoughForAThumb) {
    // Slightly less than 22, so that a button of 44 units passes: its edge is exactly 22 units
    // from the middle, where a touch may already count as beside it.
    constexpr double MAX_MISS = 21.9;  // units
    controller.state.selected = &TURNABLE_BED;
    save.inventory.treats = 3;
    // Hidden and disabled buttons are left out, as a touch doesn't have to press them. The list is
    // complete before the first touch, so the tree isn't being walked while touches change it.
    const auto usable_buttons = [&] {
        std::vector<Button*> buttons;
        panels.visit_tree([&](Control& c) {
            auto* button = dynamic_cast<Button*>(&c);
            if (button && button->visible_in_tree() && button->enabled()) buttons.push_back(button);
        });
        return buttons;
    };
    int button_count = 0;
    for (const auto dock : {DenController::Mode::live, DenController::Mode::care, DenController::Mode::deco}) {
        show_dock(dock);
        for (Button* button : usable_buttons()) {
            button_count++;
            for (const Vec2 offset : {Vec2{0, 0}, {-MAX_MISS, 0}, {MAX_MISS, 0}, {0, -MAX_MISS}, {0, MAX_MISS}}) {
                const Vec2 thumb = button->view_box().centre() + offset;
                hand.down(thumb);
                EXPECT_TRUE(button->pressed()) << button->id << " at " << offset.x << ", " << offset.y;
                // Cancelling ends the touch without a press, so the button's action doesn't run
                // and the dock stays the same for the next button.
                hand.touch(TouchEvent::cancel, thumb);
            }
        }
    }
    // Without this, the test would pass if no button were found at all. A button that is visible
    // in several docks counts once for each of them.
    EXPECT_GT(button_count, 20);
}

TEST_F(PanelsTest, PanelsAreCentredInAWideView) {
    constexpr int MIN_MARGIN = 16, MAX_PANELS_WIDTH = 560;  // the width includes both margins
    constexpr int WIDE = 1000, NARROW = 540;
    // In the wide view the margin is (1000 - 560) / 2 + 16 = 236, so the panels reach from 236 to
    // 764. The narrow view is below the maximum width, so the plain margin of 16 is left.
    const struct {
        int view_width, margin;
    } CASES[] = {{WIDE, (WIDE - MAX_PANELS_WIDTH) / 2 + MIN_MARGIN}, {NARROW, MIN_MARGIN}};
    for (const auto& [view_width, margin] : CASES) {
        hand.root_view.fit_view({double(view_width), 960}, 1);
        hand.frames(3);
        EXPECT_EQ(control("fipBtn").view_box().x, margin);
        EXPECT_EQ(control("menuBtn").view_box().right(), view_width - margin);
    }
}

TEST_F(PanelsTest, PanelsKeepClearOfTheSafeMargins) {
    constexpr double HEIGHT = 1200, SAFE_LEFT = 30, SAFE_TOP = 48, SAFE_BOTTOM = 20;
    hand.root_view.fit_view({540, HEIGHT}, 2, {SAFE_LEFT, SAFE_TOP, 0, SAFE_BOTTOM});
    hand.frames(3);
    // The safe margin takes the place of the usual 16 units and isn't added to them: x is 30, not
    // 46.
    EXPECT_EQ(control("fipBtn").view_box().x, SAFE_LEFT);
    EXPECT_GE(control("fipBtn").view_box().y, SAFE_TOP);
    EXPECT_LE(control("houseBtn").view_box().bottom(), HEIGHT - SAFE_BOTTOM);
}

TEST_F(PanelsTest, CareDockShowsTreats) {
    // The jar has a place for each treat, but at least 9 and at most 30 places.
    const struct {
        int treats, places_in_jar;
        bool can_give_treat;
    } CASES[] = {{0, 9, false},  {4, 9, true},        {12, 12, true},
                 {30, 30, true}, {100'000, 30, true}, {-3, 9, false}};
    // For example, 4 treats are padded to 9 places, 12 get 12 places, and 100'000 are cut to 30. A
    // negative number gives the same jar as none.
    for (const auto& [treats, places_in_jar, can_give_treat] : CASES) {
        save.inventory.treats = treats;
        show_dock(DenController::Mode::care);
        EXPECT_EQ(int(control("treatJar").children().size()), places_in_jar);
        EXPECT_EQ(control("treatBtn").enabled(), can_give_treat);
        // The hint is appended to the sentence about the mood, so only the end of the text is
        // compared. It has to appear exactly when treatBtn is disabled.
        const bool explains_how_to_get_treats =
            text("mood").ends_with(" Your human brings treats home from the shops.");
        EXPECT_EQ(explains_how_to_get_treats, !can_give_treat);
    }
}

TEST_F(PanelsTest, TitlesNameTheFip) {
    // The name is computed from the save, so the test holds for whatever look new_save has given
    // the Fip.
    const std::string name = fip_name(save.fip_look());
    EXPECT_EQ(text("careTitle"), "Look after " + name);
    EXPECT_EQ(text("denTitle"), name + "'s den");
}

TEST_F(PanelsTest, GrantedWishesAndNewHeartsAreAnimated) {
    save.wishes.ids = {"cuddle", "feed", "window"};
    // Shows the three wishes while none is granted, so that the next refresh meets a change and
    // not a wish that was done from the start.
    refresh();
    // A control at rest has the default transform, so a different one means that an animation is
    // moving or scaling it.
    const auto is_animated = [&](std::string_view id) { return control(id).render_transform() != RenderTransform(); };
    EXPECT_FALSE(is_animated("wi-cuddle")) << "the wish hasn't come true yet";
    constexpr int POINTS_FOR_FIRST_HEART = 2;
    save.wishes.done = {"cuddle"};
    save.bond.points = POINTS_FOR_FIRST_HEART;
    refresh();
    EXPECT_TRUE(is_animated("wi-cuddle"));
    EXPECT_FALSE(is_animated("wi-feed"));
    EXPECT_TRUE(is_animated("bondBtn"));
    // The button shows the number of filled hearts and not the points: 2 points make 1 heart.
    EXPECT_EQ(text("bondBtn"), "1");
    wait(0.8);
    EXPECT_FALSE(is_animated("wi-cuddle") || is_animated("bondBtn"));
    // The wish is still in save.wishes.done, but this refresh finds nothing new there.
    refresh();
    EXPECT_FALSE(is_animated("wi-cuddle")) << "a granted wish is animated only once";
}

TEST_F(PanelsTest, BadgeCountsNewStickers) {
    // Adds stickers in the order of the album until the save has five. Their dates stay empty,
    // because the badge counts the entries.
    const auto earn_five_stickers = [&] {
        for (const daily::Sticker& sticker : daily::album_stickers())
            if (save.album.stickers.size() < 5) save.album.stickers[std::string(sticker.id)] = {};
    };
    earn_five_stickers();
    const struct {
        int seen;                // number of stickers that the player has looked at
        std::string_view badge;  // empty if there is no badge
    } CASES[] = {{.seen = 2, .badge = "3"}, {.seen = 5, .badge = ""}, {.seen = 7, .badge = ""}};
    // Five stickers earned minus two seen leaves a badge of 3. With seven seen the difference
    // would be -2, and the badge has to stay hidden instead of showing it.
    for (const auto& [seen, badge] : CASES) {
        save.album.stickers_seen = seen;
        refresh();
        EXPECT_EQ(control("bookBadge").visible(), !badge.empty());
        // The text of a hidden badge doesn't matter, so it isn't compared.
        if (!badge.empty()) {
            EXPECT_EQ(control("bookBadge").children()[0]->shown_text(), badge);
        }
    }
}

TEST_F(PanelsTest, NamesInTheTrayFitIntoTwoLines) {
    // Gives the player five of each thing, so that each has a tile in the tray. control() throws
    // below if one is missing.
    for (const ThingId id : ALL_THINGS) save.inventory.owned[id.text()].earned = 5;
    show_dock(DenController::Mode::deco);
    for (const ThingId id : ALL_THINGS) {
        const Control& tile = control("tray-" + std::string(id.text()));
        // The name is found by its position: the last child of the tile's first child holds the
        // label as its own first child. This path has to follow any change to the structure of a
        // tile.
        const Control& area_of_name = *tile.children()[0]->children().back();
        const auto& label = dynamic_cast<const Label&>(*area_of_name.children()[0]);
        EXPECT_LE(label.view_box().bottom(), tile.view_box().bottom()) << id->name;
        // Wraps the name again with the label's own font and width, then joins the lines with
        // spaces. That gives the name back if each break was at a space. A break inside a word
        // would leave an extra space there.
        std::string joined_lines;
        for (const std::string& line : wrap_lines(label.font(), id->name, label.view_box().w, Wrap::words))
            joined_lines += (joined_lines.empty() ? "" : " ") + line;
        EXPECT_EQ(joined_lines, id->name) << "a word is broken";
    }
}

TEST_F(PanelsTest, ANewToastReplacesTheOldOne) {
    Control& toast = control("toast");
    panels.toast("First");
    wait(0.1);
    EXPECT_TRUE(toast.visible() && toast.alpha() < 1);
    wait(0.9);
    // The first toast is one second old now and fully opaque. The second has to take over its box
    // as it is, so alpha is still 1 one frame later.
    panels.toast("Second");
    hand.frame();
    EXPECT_EQ(toast.alpha(), 1) << "the second toast must not fade in again";
    EXPECT_EQ(toast.children()[0]->shown_text(), "Second");
    // The time starts again with the second toast, which goes between 2.3 and 2.5 seconds after it
    // was shown. If the time of the first were still running, the box would vanish about 1.5
    // seconds after the change.
    wait(2.3);
    EXPECT_TRUE(toast.visible());
    wait(0.2);
    EXPECT_FALSE(toast.visible());
}

TEST_F(PanelsTest, ALongToastIsWrappedAndStaysWithinTheMargins) {
    // The test doesn't fit the view to a size of its own, so VIEW_WIDTH has to agree with the view
    // that Hand sets up.
    constexpr double VIEW_WIDTH = 540, MARGIN = 16, HEIGHT_OF_ONE_LINE = 50;
    const Control& toast = control("toast");
    panels.toast("Page complete: Sleepyheads of the whole wide house! "
                 "New title: Keeper of all the warm and quiet places");
    wait(0.5);
    EXPECT_GE(toast.view_box().x, MARGIN);
    EXPECT_LE(toast.view_box().right(), VIEW_WIDTH - MARGIN);
    // The margins alone would also be kept by a text that was cut off. The height shows that there
    // is more than one line.
    EXPECT_GT(toast.size().y, HEIGHT_OF_ONE_LINE);
}

TEST_F(PanelsTest, PurchaseToastsUseSingularAndPlural) {
    // Has to last for five purchases, as they are all paid from the same save.
    save.biscuits = 1000;
    const auto win_all_stars = [&](const char* game) { save.games[game].best = {3, 3, 3, 3}; };
    const auto unlock_fairy_lights = [&] { win_all_stars("standoff"); };
    const auto unlock_wellies = [&] { win_all_stars("vezazavo_vedu"); };
    unlock_fairy_lights();
    unlock_wellies();
    // Covers both kinds of shop item: things, given by their id, and coverings, given by kind and
    // number. The verb follows the grammar of the name and not the amount bought: one purchase of
    // tiles "are yours", one carpet "is yours".
    const std::pair<ShopItem, std::string_view> CASES[] = {
        {ThingId("cushion"), "Cushion is yours!"},
        {ThingId("fairy_lights"), "Garden fairy lights are yours!"},
        {ThingId("wellies"), "Wellies by the door are yours!"},
        {Covering{CoveringKind::floor, 2}, "Mint check tiles are yours!"},
        {Covering{CoveringKind::floor, 3}, "Lilac carpet is yours!"},
    };
    for (const auto& [item, toast] : CASES) {
        // buy() gets the fake controller, so its toast ends up in last_toast and not in the
        // panels.
        EXPECT_TRUE(buy(controller, item));
        EXPECT_EQ(controller.last_toast, toast);
    }
}

TEST_F(PanelsTest, HappyDayBannerLeavesTheFipVisible) {
    const struct {
        int view_width, min_title_width;
    } VIEWS[] = {{.view_width = 400, .min_title_width = 300}, {.view_width = 1000, .min_title_width = 420}};
    for (const auto& [view_width, min_title_width] : VIEWS)
        for (const double fip_bottom : {250.0, 330.0, 700.0}) {
            hand.root_view.fit_view({double(view_width), 800}, 1);
            refresh();
            Control& banner = control("happyBand");
            // The same panels serve all six combinations, so the banner of the round before must
            // have gone by now.
            EXPECT_FALSE(banner.visible());
            constexpr double FIP_WIDTH = 60, FIP_HEIGHT = 70;
            // The Fip stands in the middle of the view. With its feet at 250, 330 or 700 its top
            // is at 180, 260 or 630, so the space above and below it differs from round to round.
            const Rect fip{(view_width - FIP_WIDTH) / 2, fip_bottom - FIP_HEIGHT, FIP_WIDTH, FIP_HEIGHT};
            panels.show_happy_day_banner(fip);
            wait(1);
            EXPECT_FALSE(banner.view_box().intersects(fip)) << "with the Fip's feet at y = " << fip_bottom;
            // A banner that kept clear of the Fip by becoming very narrow would fail here.
            EXPECT_GE(control("happyTitle").size().x, min_title_width);
            EXPECT_EQ(text("happyTitle"), fip_name(save.fip_look()) + " is one happy cat today");
            // Added to the second above, this makes 4.5 seconds since the banner was shown.
            wait(3.5);
            EXPECT_TRUE(banner.visible()) << "the banner has to stay for more than 4.5 seconds";
            wait(0.25);
            EXPECT_FALSE(banner.visible()) << "the banner has to disappear before 4.75 seconds";
        }
}

TEST_F(PanelsTest, OtherPanelsAreHiddenInPhotoMode) {
    // A pointer that isn't null is what puts the panels into photo mode. The mode itself stays
    // live.
    controller.state.photo = &controller.photo;
    refresh();
    for (const char* id : {"fipBtn", "zoomIn", "clockPill", "careBtn", "careDone", "doneBtn"})
        EXPECT_FALSE(control(id).visible_in_tree()) << id;
    controller.state.photo = nullptr;
    refresh();
    // careDone and doneBtn are missing from this list because they belong to the care and deco
    // docks, and the live dock is the one that comes back.
    for (const char* id : {"fipBtn", "zoomIn", "clockPill", "careBtn"})
        EXPECT_TRUE(control(id).visible_in_tree()) << id;
}

// Starts each test in photo mode with the bar in place. A choice in the bar reaches the photo
// through the fake controller, so the tests press a button by its id and then read the photo.
class PhotoBarTest : public PanelsTest {
protected:
    PhotoBarTest() {
        controller.state.photo = &photo;
        refresh();
        hand.settle();  // until the bar has finished sliding in
    }
    void open_tab(const std::string& name) { press("pt-" + name); }
    void press_frame(const std::string& name) { press("pf-" + name); }
    void press_pose(const std::string& name) { press("pp-" + name); }
    void press_stamp(const std::string& name) { press("ps-" + name); }
    // The fake controller doesn't refresh the panels after a change, so this does. It expects the
    // press to be accepted. For a button that has to refuse, call panels.press_button directly.
    void press(const std::string& button) {
        EXPECT_TRUE(panels.press_button(button)) << button;
        refresh();
    }

    // Refers to the object that set_photo() overwrites, so it shows the latest choice without
    // being fetched again.
    den::Photo& photo = controller.photo;
};

TEST_F(PhotoBarTest, ATapOnTheSelectedFrameDeselectsIt) {
    EXPECT_EQ(photo.frame, "plain");
    press_frame("plain");
    EXPECT_EQ(photo.frame, "");
}

TEST_F(PhotoBarTest, AStickerUnlocksTheGoldenFrame) {
    // Deselects the frame that a new photo starts with. The name is empty from here on, and the
    // check below shows that the locked frame hasn't changed it.
    press_frame("plain");
    // A locked frame can still be pressed, as press() checks. It answers with a toast that says
    // what has to be earned.
    press_frame("gold");
    EXPECT_EQ(photo.frame, "") << "the golden frame is still locked";
    EXPECT_EQ(controller.last_toast, "Six Bond hearts");
    // The entry itself unlocks the frame, so an empty date is enough.
    save.album.stickers["heart_6"] = Date{};
    refresh();
    press_frame("gold");
    EXPECT_EQ(photo.frame, "gold");
    open_tab("poses");
    open_tab("frames");
    EXPECT_TRUE(kit::is_selected(control("pf-gold"))) << "the frame must stay selected while another tab is open";
}

TEST_F(PhotoBarTest, APoseIsOnlyDeselectedByItsOwnButton) {
    open_tab("poses");
    press_pose("loaf");
    press_pose("loaf");
    EXPECT_EQ(photo.pose, "loaf") << "a second tap must not deselect a pose";
    // The id of the button says "none", but the photo stores an empty string.
    press_pose("none");
    EXPECT_EQ(photo.pose, "");
}

TEST_F(PhotoBarTest, AnotherTabBeginsAtItsFirstChoice) {
    auto& strip = dynamic_cast<ScrollArea&>(*control("pChips").parent());
    // Moves the strip away from its start first. Otherwise the test would pass even if a new tab
    // left the strip where it was.
    strip.scroll_to(Vec2{100, 0});
    open_tab("stamps");
    EXPECT_EQ(strip.offset(), Vec2());
}

TEST_F(PhotoBarTest, LeavingTheStampsDeselectsTheStamp) {
    open_tab("stamps");
    press_stamp("paw");
    EXPECT_EQ(photo.selected_stamp, "paw");
    open_tab("frames");
    // The selection is stored in the photo and not just in the bar, so leaving the tab has to
    // change the photo.
    EXPECT_EQ(photo.selected_stamp, "");
}

TEST_F(PhotoBarTest, TheUndoButtonRemovesTheLastStamp) {
    // Adds the stamps to the photo directly, without a tap on the picture. The refresh is needed
    // for the undo button to notice them.
    const auto put_two_stamps_on_photo = [&] {
        photo.stamps.resize(2);
        refresh();
    };
    open_tab("stamps");
    EXPECT_FALSE(panels.press_button("ps-undo")) << "there is no stamp to remove yet";
    put_two_stamps_on_photo();
    press("ps-undo");
    // Both stamps were made by resize() and are alike, so their number is all that can be
    // compared.
    EXPECT_EQ(photo.stamps.size(), 1u);
}

TEST_F(PhotoBarTest, TheUndoButtonHasItsOwnPlaceBesideTheStamps) {
    auto& strip = dynamic_cast<ScrollArea&>(*control("pChips").parent());
    open_tab("stamps");
    // Taken while the photo has no stamp yet, to be compared with the place after the undo button
    // has appeared.
    const Rect paw = control("ps-paw").view_box();
    photo.stamps.resize(1);
    refresh();
    hand.frame();
    EXPECT_EQ(control("ps-paw").view_box(), paw) << "the stamps don't move when the button appears";
    // At the far end of the strip, a button that scrolled along would have moved. The undo button
    // has to end at or before the strip's left edge.
    strip.scroll_to(strip.max_offset());
    hand.frame();
    EXPECT_LE(control("ps-undo").view_box().right(), strip.view_box().x) << "the button doesn't scroll";
}

TEST_F(PanelsTest, UnchangedPanelsArentPaintedAgain) {
    // Gives anything that the fixture's refresh has started time to come to rest, since a running
    // animation would count as a change.
    wait(1);
    for (int frame = 0; frame < 60; frame++) {
        // True in frames 0, 20 and 40, which makes three updates in one second. The save stays the
        // same, so an update has to compare before it changes a control.
        const bool is_update_due = frame % 20 == 0;
        if (is_update_due) {
            panels.refresh();
            panels.update_clock();
        }
        const bool was_changed = hand.root_view.step(1.0 / 60);
        EXPECT_FALSE(was_changed) << "something was painted or laid out";
    }
}

// Without panels, functions such as toast() and open_sheet() must have no effect.
TEST(DenPanelsTest, BareDenHasNoPanels) {
    // Unlike PanelsTest, this test makes no Store, so bare panels have to manage without one of
    // their own.
    FakeController controller;
    Hand hand;
    constexpr bool is_bare = true;
    DenPanels& bare = hand.page->add<DenPanels>(controller, is_bare);
    hand.frame();
    bare.refresh();
    bare.update_clock();
    bare.toast("Nobody reads this");
    bare.open_sheet(SHOP_SHEET);
    // With no panels around it, the den gets the full size of the page.
    EXPECT_EQ(bare.den_view().size(), hand.page->size());
    EXPECT_EQ(bare.children().size(), 1u);
    EXPECT_FALSE(bare.covers_den() || bare.can_open_dialog() || bare.press_button("careBtn"));
}

// ---- sheets

std::string biscuits_text(double biscuits) { return "Biscuits: " + std::to_string(biscuits); }
// Fills a sheet with 30 buttons. Each shows how many biscuits the player has.
void fill_long(Sheet& sheet) {
    // The number is read when the sheet is filled. A row therefore keeps its old text until the
    // sheet is filled again, which is how the tests can tell whether that has happened.
    const std::string text = biscuits_text(sheet.save.biscuits);
    for (int row = 0; row < 30; row++) sheet.body().add(kit::button(text)).id = "row" + std::to_string(row);
}
void fill_short(Sheet& sheet) { sheet.body().add(sheet_text("One line")); }
const SheetKind LONG = {.id = "long", .title = "Long", .fill = fill_long};
// Two kinds that differ in nothing but id and title, so that one can be seen to replace the other.
const SheetKind SHORT_1 = {.id = "short1", .title = "One", .fill = fill_short, .is_exclusive = true};
const SheetKind SHORT_2 = {.id = "short2", .title = "Two", .fill = fill_short, .is_exclusive = true};

// A point above all sheets, where the den is visible. A tap there closes the sheet.
constexpr Vec2 OUTSIDE_SHEET{270, 40};

TEST_F(PanelsTest, ASheetIsAsHighAsItsContentUpToALimit) {
    constexpr double MAX_WIDTH = 560, MIN_BOTTOM_MARGIN = 14;  // units
    constexpr double MAX_SHARE_OF_HEIGHT = 0.86;
    struct View { double width, height, safe_bottom; };
    // The first view is narrower than 560, so the card takes its full width of 540. The second
    // gives a centred card of 560. The third has a safe margin of 34, more than the usual 14. The
    // limits of height are 825.6, 825.6 and 1032.
    for (const auto& [width, height, safe_bottom] : {View{540, 960, 0}, {1280, 960, 0}, {540, 1200, 34}}) {
        hand.root_view.fit_view({width, height}, 1, {0, 0, 0, safe_bottom});
        panels.open_sheet(LONG);
        hand.settle();
        const Rect card = card_of("long").view_box();
        EXPECT_EQ(card.w, std::min(MAX_WIDTH, width));
        EXPECT_NEAR(card.h, MAX_SHARE_OF_HEIGHT * height, 1);
        EXPECT_NEAR(card.bottom(), height, 0.01);
        EXPECT_NEAR(card.centre().x, width / 2, 0.01);
        // The card itself reaches down to the edge of the view, and just its scrolling part keeps
        // clear. The larger margin counts, not the sum: 14, 14 and 34.
        const double bottom_margin = std::max(MIN_BOTTOM_MARGIN, safe_bottom);
        EXPECT_LE(scroll_area_of("long").view_box().bottom(), height - bottom_margin + 0.01);
        panels.close_sheets();

        constexpr double MAX_HEIGHT_WITH_ONE_LINE = 160;
        panels.open_sheet(SHORT_1);
        hand.settle();
        EXPECT_LT(card_of("short1").view_box().h, MAX_HEIGHT_WITH_ONE_LINE);
        panels.close_sheets();
    }
}

// Drags a finger up from many points of each long sheet. The sheet has to scroll even if a button or a picture is under
// the finger.
TEST_F(PanelsTest, ALongSheetScrollsFromAnyPoint) {
    int long_sheets = 0;
    for (const SheetKind* kind :
         {&SHOP_SHEET, &MENU_SHEET, &WISHES_SHEET, &HEARTS_SHEET, &STICKER_SHEET, &GARDEN_SHEET}) {
        panels.open_sheet(*kind);
        hand.settle();
        ScrollArea& list = scroll_area_of(kind->id);
        // A sheet whose content fits has nothing to scroll, so the loop below is skipped for it.
        const bool is_long = list.max_offset().y > 0;
        if (is_long) long_sheets++;
        const Rect window = list.view_box();
        constexpr Vec2 UPWARD{0, -60};
        constexpr double SPEED = 600;  // units per second
        // Tries a grid of starting points, 9 units apart downwards and at four places across, so
        // that the finger lands on buttons and pictures as well as between them.
        for (double y = window.y + 2; is_long && y < window.bottom(); y += 9)
            for (const double share_of_width : {0.1, 0.3, 0.45, 0.75}) {
                const Vec2 start{window.x + share_of_width * window.w, y};
                hand.down(start);
                hand.drag(start, UPWARD, SPEED);
                EXPECT_GT(list.offset().y, 0) << kind->id << " from " << start.x << ", " << start.y;
                // The cancel keeps a button under the finger from being pressed. The list then
                // goes back to its top, because the next check would pass by itself if the offset
                // were still above 0.
                hand.touch(TouchEvent::cancel, start);
                list.scroll_to(Vec2());
            }
        panels.close_sheets();
    }
    // Makes sure that the loop has really dragged on at least two sheets and didn't skip them all
    // as short.
    EXPECT_GE(long_sheets, 2);
}

class LongSheetTest : public PanelsTest {
protected:
    LongSheetTest() {
        panels.open_sheet(LONG);
        // The sheet has to be in its final place before a test works out where to put a finger.
        hand.settle();
    }
    // One row is enough, because fill_long gives the same text to each.
    bool shows_biscuits(int count) { return text("row1") == biscuits_text(count); }
};

TEST_F(LongSheetTest, ShowsAChangeOfTheSaveAfterTheFingerHasLifted) {
    EXPECT_TRUE(panels.covers_den());
    save.biscuits = 77;
    const Vec2 on_a_button = control("row1").view_box().centre();
    hand.down(on_a_button);
    refresh();
    EXPECT_FALSE(shows_biscuits(77)) << "if the sheet were filled again now, the finger's press would be cancelled";
    hand.up(on_a_button);
    // There is no second refresh here: the one that came while the finger was down has been put
    // off and is carried out now.
    hand.frames(2);
    EXPECT_TRUE(shows_biscuits(77));
}

TEST_F(LongSheetTest, StaysWhereThePlayerScrolledItWhenTheSaveChanges) {
    ScrollArea& list = scroll_area_of("long");
    list.scroll_to(Vec2{0, 200});
    hand.frame();
    save.biscuits = 77;
    // No finger is down, so the sheet is filled again at once, while the list is scrolled.
    refresh();
    EXPECT_TRUE(shows_biscuits(77));
    EXPECT_EQ(list.offset().y, 200);
}

// After a press of a button, the sheet doesn't wait until all fingers have lifted.
TEST_F(LongSheetTest, ShowsTheEffectOfAPressAtOnceEvenIfAnotherFingerRestsOnIt) {
    // Hand uses its default finger for a tap, so the one that rests needs another number.
    constexpr int RESTING_FINGER = 1;
    auto& buy_button = dynamic_cast<Button&>(control("row1"));
    // The refresh fills the sheet again from within the press, which may replace this very button.
    // Don't use buy_button after the tap.
    buy_button.on_press = [this] {
        save.biscuits = 55;
        panels.refresh();
    };
    const Vec2 on_another_button = control("row4").view_box().centre();
    hand.down(on_another_button, RESTING_FINGER);
    hand.tap(buy_button);
    EXPECT_TRUE(shows_biscuits(55));
    hand.up(on_another_button, RESTING_FINGER);
    hand.frame();
}

TEST_F(PanelsTest, OnlyATapOutsideClosesASheet) {
    panels.open_sheet(LONG);
    hand.settle();

    const Vec2 on_sheet{270, 400};
    hand.down(OUTSIDE_SHEET);
    hand.move(on_sheet);
    hand.up(on_sheet);
    EXPECT_TRUE(panels.covers_den()) << "a finger that moved onto the sheet has closed it";

    constexpr int RESTING_FINGER = 1;
    const Vec2 also_outside{5, 40};
    hand.down(also_outside, RESTING_FINGER);
    hand.tap(control("longTitle"));
    hand.up(also_outside, RESTING_FINGER);
    EXPECT_TRUE(panels.covers_den()) << "a finger that rested there during another tap has closed the sheet";

    hand.tap(OUTSIDE_SHEET);
    EXPECT_FALSE(panels.covers_den());
    // covers_den() turns false at once, but the rows are checked when the sheet has come to rest.
    hand.settle();
    EXPECT_TRUE(control("longBody").children().empty());
    // None of the taps may have reached a button behind the sheet.
    EXPECT_EQ(controller.take_calls(), "");
}

TEST_F(PanelsTest, ASheetThatWasClosedWhileItScrolledOpensAtItsTop) {
    panels.open_sheet(LONG);
    hand.settle();
    ScrollArea& list = scroll_area_of("long");
    // drag() returns the point where the finger ends. Lifting it there without a pause leaves the
    // list gliding.
    const auto swipe_up_fast = [&] {
        const Vec2 start{270, 800}, upward{0, -300};
        constexpr double SPEED = 2000;  // units per second
        hand.down(start);
        const Vec2 end = hand.drag(start, upward, SPEED);
        hand.up(end);
    };
    swipe_up_fast();
    hand.frame();
    // The sheet has to be closed in the middle of a glide, or the rest of the test would prove
    // nothing.
    ASSERT_TRUE(list.gliding());
    panels.close_sheets();
    hand.settle();
    panels.open_sheet(LONG);
    hand.settle();
    // The glide must neither go on in the closed sheet nor leave an offset behind.
    EXPECT_EQ(list.offset(), Vec2());
}

TEST_F(PanelsTest, AnExclusiveSheetReplacesTheOtherOne) {
    panels.open_sheet(SHORT_1);
    panels.open_sheet(SHORT_2);
    // Checked before a single frame has passed: the first sheet goes at once.
    EXPECT_FALSE(control("short1").visible());
    hand.settle();
    hand.tap(control("short2Close"));
    // Closing the second sheet doesn't bring the first one back.
    EXPECT_FALSE(panels.covers_den());
}

// The sticker book is a sheet with several pages, and with a row of tabs to choose one.
class StickerBookTest : public PanelsTest {
protected:
    StickerBookTest() {
        open_book();
        // The tests rely on two effects of this page: it is long enough to scroll, and choosing
        // its tab leaves tab-housenaps cut off at the left of the row.
        open_page("tab-badges");
    }
    void open_book() {
        panels.open_sheet(STICKER_SHEET);
        hand.settle();
    }
    void open_page(const char* tab) {
        hand.tap(control(tab));
        hand.settle();
    }
    // The title moves with the upper edge of the book, whose lower edge stays at the bottom of the
    // view. A smaller y therefore means a higher book.
    Rect title() { return control("bookTitle").view_box(); }
};

TEST_F(StickerBookTest, ATabThatIsPartlyVisibleScrollsIntoViewWhenItIsTapped) {
    const Rect row_of_tabs = control("bookTabs").parent()->view_box();
    const Rect cut_tab = control("tab-housenaps").view_box();
    ASSERT_LT(cut_tab.x, row_of_tabs.x) << "this test needs a tab that is partly visible";
    // Ten units inside the right edge of the tab, because its left part lies outside the row and
    // can't be tapped.
    const Vec2 on_visible_part{cut_tab.right() - 10, cut_tab.centre().y};
    hand.tap(on_visible_part);
    hand.settle();
    EXPECT_TRUE(kit::is_selected(control("tab-housenaps")));
    // The tab was cut off at the left, so the shortest scroll that shows it whole puts its left
    // edge on that of the row.
    EXPECT_NEAR(control("tab-housenaps").view_box().x, row_of_tabs.x, 0.01)
        << "the tabs have to scroll just far enough to show the whole tab";
}

TEST_F(StickerBookTest, ANewPageBeginsAtItsTop) {
    // The pages share this scrolling part, so the offset of one page would carry over to the next
    // if it weren't reset.
    ScrollArea& list = scroll_area_of("book");
    list.scroll_to(Vec2{0, 200});
    hand.frame();
    ASSERT_GT(list.offset().y, 0);
    open_page("tab-presents");
    EXPECT_EQ(list.offset(), Vec2());
}

TEST_F(StickerBookTest, TheBookKeepsItsHeightWhenAShorterPageIsOpened) {
    const Rect title_above_long_page = title();
    open_page("tab-presents");
    EXPECT_EQ(title(), title_above_long_page);
}

TEST_F(StickerBookTest, TheBookIsLowerIfItOpensWithAShortPage) {
    const Rect title_above_long_page = title();
    open_page("tab-presents");
    panels.close_sheets();
    open_book();
    // The height is kept just while the book is open. After closing, the short page is still the
    // chosen one, so the book is measured for it and its title stands lower.
    EXPECT_GT(title().y, title_above_long_page.y);
}

// ---- pictures

TEST(Pictures, AHeartIsFilledFromBelow) {
    // Shares outside the range from 0 to 1 are clamped: 2 looks like 1, and -1 looks like 0.
    EXPECT_EQ(heart_svg(2), heart_svg(1));
    EXPECT_EQ(heart_svg(-1), heart_svg(0));
    constexpr std::string_view OUTLINE_OF_EMPTY_HEART = "#D8B9AE";
    EXPECT_NE(heart_svg(0).find(OUTLINE_OF_EMPTY_HEART), std::string::npos);
    const Image half = render_svg(heart_svg(0.5), 96, 96);
    // Blue tells the two colours apart, as it is high in cream and low in pink. The rows tested,
    // 44 and 60 of 96, lie on either side of the edge of the filling.
    const auto blue_at_row = [&](int y) { return half.at(48, y)[2]; };  // in the middle column
    EXPECT_GT(blue_at_row(44), 220) << "the upper half isn't cream";
    EXPECT_LT(blue_at_row(60), 140) << "the lower half isn't pink";
}

TEST(Pictures, EveryWishAndEveryStickerHasOnePicture) {
    for (const daily::Wish& wish : daily::all_wishes())
        EXPECT_TRUE(read_file(asset_path("icons/wish/" + std::string(wish.icon) + ".svg")))
            << wish.id << " has no " << wish.icon << ".svg in assets/icons/wish";
    const Save save = new_save(1.8e12, 7);
    for (const daily::Sticker& one : daily::album_stickers()) {
        Ctx c;
        c.begin(1);
        // Called for stickers with an icon file, too, because the result is what matters: it says
        // whether the code has a painting for this id.
        const bool painted = draw_sticker(c, one.id, {0, 0, 104, 104}, {.save = save});
        c.end();
        // Two bools that differ mean that exactly one picture exists. The check fails if there are
        // both and also if there is neither.
        EXPECT_NE(painted, bool(sticker_icon(one.id, 52)))
            << one.id << " needs exactly one picture: either in assets/icons/sticker or in den/art/icons.cpp";
    }
}

}  // namespace
}  // namespace tuft
