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
    ViewState state;
    den::Photo photo;
    std::string last_toast;

    // Returns a word for each call since the last time, separated by spaces.
    std::string take_calls() { return std::exchange(calls, ""); }

    ViewState view_state() const override { return state; }
    void set_mode(Mode mode) override {
        state.mode = mode;
        add_call(std::array{"live", "care", "deco"}[size_t(mode)]);
    }
    void care_for(CareAction action) override {
        add_call(std::array{"feed", "treat", "wand", "cuddle"}[size_t(action)]);
    }
    void leave_for_house() override { add_call("house"); }
    void zoom(double factor) override { add_call(factor > 1 ? "closer" : "farther"); }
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
    void set_photo(const den::Photo& new_photo) override { photo = new_photo; }

private:
    std::string calls;
    void add_call(std::string_view name) { calls += (calls.empty() ? "" : " ") + std::string(name); }
};

class PanelsTest : public testing::Test {
protected:
    PanelsTest() : save(store()->get_save()), panels(hand.page->add<DenPanels>(controller)) {
        save = new_save(1.8e12, 7);
        refresh();
    }
    ~PanelsTest() override { std::filesystem::remove_all(folder); }

    void refresh() {
        panels.refresh();
        hand.frames(2);
    }
    void wait(double seconds) { hand.frames(int(std::round(seconds * 60))); }
    // Returns the control with this id.
    Control& control(std::string_view id) {
        Control* found = panels.find(id);
        if (!found) throw std::runtime_error("no " + std::string(id));
        return *found;
    }
    std::string text(std::string_view id) { return control(id).shown_text(); }

    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("tuftwick-panels-" + std::to_string(getpid()));
    Store saves{(folder / "save.json").string()};
    Save& save;
    FakeController controller;
    Hand hand;
    DenPanels& panels;
};

TEST_F(PanelsTest, EachButtonCallsTheController) {
    EXPECT_FALSE(panels.press_button("turnBtn")) << "no thing is selected yet";
    EXPECT_FALSE(panels.press_button("fipBtn")) << "the Fip's face isn't a button";
    EXPECT_FALSE(panels.press_button("nobody"));

    struct Case { DenController::Mode dock; const char *id, *call; };
    constexpr auto live = DenController::Mode::live, care = DenController::Mode::care, deco = DenController::Mode::deco;
    const DenItem box{"box_cardboard", 1, 1, 0}, mirrored{"bed_basket", 1, 1, 0};
    controller.state.selected = mirrored.id->turn_step_count() > 1 ? &mirrored : &box;
    const Case cases[] = {
        {live, "careBtn", "care"},    {live, "decoBtn", "deco"},    {live, "houseBtn", "house"},
        {live, "zoomIn", "closer"},   {live, "zoomOut", "farther"}, {live, "photoBtn", "photo"},
        {care, "feedBtn", "feed"},    {care, "wandBtn", "wand"},    {care, "loveBtn", "cuddle"},
        {care, "treatBtn", "treat"},  {care, "careDone", "live"},   {deco, "turnBtn", "turn"},
        {deco, "awayBtn", "away"},    {deco, "doneBtn", "live"},
    };
    for (const auto& [dock, id, call] : cases) {
        controller.state.mode = dock;
        save.inventory.treats = 1;
        refresh();
        ASSERT_TRUE(control(id).visible_in_tree()) << id;
        hand.tap(control(id));
        EXPECT_EQ(controller.take_calls(), call) << id;
    }
}

// A touch up to 22 units beside a button's middle presses that button and no other.
TEST_F(PanelsTest, EveryButtonIsLargeEnoughForAThumb) {
    const DenItem bed{"bed_basket", 1, 1, 0};
    controller.state.selected = &bed;
    save.inventory.treats = 3;
    int buttons = 0;
    for (const auto dock : {DenController::Mode::live, DenController::Mode::care, DenController::Mode::deco}) {
        controller.state.mode = dock;
        refresh();
        std::vector<Button*> all;
        panels.visit_tree([&](Control& c) {
            auto* button = dynamic_cast<Button*>(&c);
            if (button && button->visible_in_tree() && button->enabled()) all.push_back(button);
        });
        for (Button* button : all) {
            buttons++;
            for (const Vec2 offset : {Vec2{0, 0}, {-21.9, 0}, {21.9, 0}, {0, -21.9}, {0, 21.9}}) {
                const Vec2 thumb = button->view_box().centre() + offset;
                hand.down(thumb);
                EXPECT_TRUE(button->pressed()) << button->id << " at " << offset.x << ", " << offset.y;
                hand.touch(TouchEvent::cancel, thumb);
            }
        }
    }
    EXPECT_GT(buttons, 20);
}

TEST_F(PanelsTest, PanelsAreCentredWithinTheSafeMargins) {
    for (const auto& [wide, left] : {std::pair(1000, 236), std::pair(540, 16)}) {
        hand.root_view.fit_view({double(wide), 960}, 1);
        hand.frames(3);
        EXPECT_EQ(control("fipBtn").view_box().x, left);
        EXPECT_EQ(control("menuBtn").view_box().right(), wide - left);
    }
    hand.root_view.fit_view({540, 1200}, 2, {30, 48, 0, 20});
    hand.frames(3);
    EXPECT_EQ(control("fipBtn").view_box().x, 30);
    EXPECT_GE(control("fipBtn").view_box().y, 48);
    EXPECT_LE(control("houseBtn").view_box().bottom(), 1180);
}

TEST_F(PanelsTest, CareDockShowsTreatsAndNames) {
    controller.state.mode = DenController::Mode::care;
    struct Case { int treats, fish; bool enabled; };
    const Case cases[] = {{0, 9, false},  {4, 9, true},        {12, 12, true},
                          {30, 30, true}, {100'000, 30, true}, {-3, 9, false}};
    for (const auto& [treats, fish, enabled] : cases) {
        save.inventory.treats = treats;
        refresh();
        EXPECT_EQ(int(control("treatJar").children().size()), fish);
        EXPECT_EQ(control("treatBtn").enabled(), enabled);
        EXPECT_EQ(text("mood").ends_with(" Your human brings treats home from the shops."), !enabled);
    }
    const std::string name = fip_name(save.fip_look());
    EXPECT_EQ(text("careTitle"), "Look after " + name);
    EXPECT_EQ(text("denTitle"), name + "'s den");
}

TEST_F(PanelsTest, GrantedWishesAndNewHeartsAreAnimated) {
    save.wishes.ids = {"cuddle", "feed", "window"};
    refresh();
    const auto is_animated = [&](std::string_view id) { return !(control(id).render_transform() == RenderTransform()); };
    EXPECT_FALSE(is_animated("wi-cuddle")) << "the wish hasn't come true yet";
    save.wishes.done = {"cuddle"};
    save.bond.points = 2;
    refresh();
    EXPECT_TRUE(is_animated("wi-cuddle"));
    EXPECT_FALSE(is_animated("wi-feed"));
    EXPECT_TRUE(is_animated("bondBtn"));
    EXPECT_EQ(text("bondBtn"), "1");
    wait(0.8);
    EXPECT_FALSE(is_animated("wi-cuddle") || is_animated("bondBtn"));
    refresh();
    EXPECT_FALSE(is_animated("wi-cuddle")) << "a granted wish is animated only once";
}

TEST_F(PanelsTest, BadgeCountsNewStickers) {
    int earned = 0;
    for (const daily::Sticker& sticker : daily::album_stickers())
        if (earned++ < 5) save.album.stickers[std::string(sticker.id)] = {};
    for (const auto& [looked, badge] : {std::pair(2, "3"), std::pair(5, ""), std::pair(7, "")}) {
        save.album.stickers_seen = looked;
        refresh();
        EXPECT_EQ(control("bookBadge").visible(), *badge != 0);
        if (*badge) {
            EXPECT_EQ(control("bookBadge").children()[0]->shown_text(), badge);
        }
    }
}

TEST_F(PanelsTest, NamesInTheTrayFitIntoTwoLines) {
    for (const ThingId id : ALL_THINGS) save.inventory.owned[id.text()].earned = 5;
    controller.state.mode = DenController::Mode::deco;
    refresh();
    for (const ThingId id : ALL_THINGS) {
        const Control& tile = control("tray-" + std::string(id.text()));
        const auto& label = dynamic_cast<const Label&>(*tile.children()[0]->children().back()->children()[0]);
        EXPECT_LE(label.view_box().bottom(), tile.view_box().bottom()) << id->name;
        std::string joined;
        for (const std::string& line : wrap_lines(label.font(), id->name, label.view_box().w, Wrap::words))
            joined += (joined.empty() ? "" : " ") + line;
        EXPECT_EQ(joined, id->name) << "a word is broken";
    }
}

TEST_F(PanelsTest, ANewToastReplacesTheOldOne) {
    Control& toast = control("toast");
    panels.toast("First");
    wait(0.1);
    EXPECT_TRUE(toast.visible() && toast.alpha() < 1);
    wait(0.9);
    panels.toast("Second");
    hand.frame();
    EXPECT_EQ(toast.alpha(), 1) << "it doesn't fade in again";
    EXPECT_EQ(toast.children()[0]->shown_text(), "Second");
    wait(2.3);
    EXPECT_TRUE(toast.visible());
    wait(0.2);
    EXPECT_FALSE(toast.visible());

    // A long text is wrapped and stays within the view.
    panels.toast("Page complete: Sleepyheads of the whole wide house! New title: Keeper of all the warm and quiet places");
    wait(0.5);
    EXPECT_GE(toast.view_box().x, 16);
    EXPECT_LE(toast.view_box().right(), 524);
    EXPECT_GT(toast.size().y, 50);
}

TEST_F(PanelsTest, PurchaseToastsUseSingularAndPlural) {
    save.biscuits = 1000;
    for (const char* game : {"standoff", "vezazavo_vedu"}) save.games[game].best = {3, 3, 3, 3};
    const std::pair<ShopItem, std::string_view> CASES[] = {
        {ThingId("cushion"), "Cushion is yours!"},
        {ThingId("fairy_lights"), "Garden fairy lights are yours!"},
        {ThingId("wellies"), "Wellies by the door are yours!"},
        {Covering{CoveringKind::floor, 2}, "Mint check tiles are yours!"},
        {Covering{CoveringKind::floor, 3}, "Lilac carpet is yours!"},
    };
    for (const auto& [item, words] : CASES) {
        EXPECT_TRUE(buy(controller, item));
        EXPECT_EQ(controller.last_toast, words);
    }
}

TEST_F(PanelsTest, HappyDayBannerLeavesTheFipVisible) {
    for (const auto& [wide, title] : {std::pair(400, 300), std::pair(1000, 420)})
        for (const double feet : {250.0, 330.0, 700.0}) {
            hand.root_view.fit_view({double(wide), 800}, 1);
            refresh();
            Control& band = control("happyBand");
            EXPECT_FALSE(band.visible());
            const Rect fip{wide / 2 - 30.0, feet - 70, 60, 70};
            panels.show_happy_day_banner(fip);
            wait(1);
            EXPECT_FALSE(band.view_box().intersects(fip)) << feet;
            EXPECT_GE(control("happyTitle").size().x, title);
            EXPECT_EQ(text("happyTitle"), fip_name(save.fip_look()) + " is one happy cat today");
            wait(3.5);
            EXPECT_TRUE(band.visible());
            wait(0.25);
            EXPECT_FALSE(band.visible());
        }
}

TEST_F(PanelsTest, OtherPanelsAreHiddenInPhotoMode) {
    controller.state.photo = &controller.photo;
    refresh();
    for (const char* id : {"fipBtn", "zoomIn", "clockPill", "careBtn", "careDone", "doneBtn"})
        EXPECT_FALSE(control(id).visible_in_tree()) << id;
    controller.state.photo = nullptr;
    refresh();
    for (const char* id : {"fipBtn", "zoomIn", "clockPill", "careBtn"})
        EXPECT_TRUE(control(id).visible_in_tree()) << id;
}

TEST_F(PanelsTest, PhotoBarSelectsFramesPosesAndStamps) {
    controller.state.photo = &controller.photo;
    refresh();
    const auto press = [&](const char* id) {
        EXPECT_TRUE(panels.press_button(id)) << id;
        refresh();
    };
    press("pf-plain");
    EXPECT_EQ(controller.photo.frame, "") << "a second tap deselects the frame";
    press("pf-gold");
    EXPECT_EQ(controller.photo.frame, "");
    EXPECT_EQ(controller.last_toast, "Six Bond hearts");
    save.album.stickers["heart_6"] = Date{};
    refresh();
    press("pf-gold");
    EXPECT_EQ(controller.photo.frame, "gold");

    press("pt-poses");
    press("pp-loaf");
    press("pp-loaf");
    EXPECT_EQ(controller.photo.pose, "loaf");
    press("pp-none");
    EXPECT_EQ(controller.photo.pose, "");

    auto& strip = dynamic_cast<ScrollArea&>(*control("pChips").parent());
    strip.scroll_to(Vec2{100, 0});
    press("pt-stamps");
    EXPECT_EQ(strip.offset(), Vec2()) << "another tab begins at its first choice";
    EXPECT_FALSE(panels.press_button("ps-undo")) << "there is no stamp to remove yet";
    const Rect paw = control("ps-paw").view_box();
    press("ps-paw");
    EXPECT_EQ(controller.photo.selected_stamp, "paw");
    controller.photo.stamps.resize(2);
    refresh();
    hand.frame();
    EXPECT_EQ(control("ps-paw").view_box(), paw) << "the stamps don't move when the first one is used";
    strip.scroll_to(strip.max_offset());
    hand.frame();
    EXPECT_LE(control("ps-undo").view_box().right(), strip.view_box().x) << "the undo button doesn't scroll";
    press("ps-undo");
    EXPECT_EQ(controller.photo.stamps.size(), 1u);
    press("pt-frames");
    EXPECT_EQ(controller.photo.selected_stamp, "") << "leaving the stamps deselects the stamp";
    EXPECT_TRUE(kit::is_selected(control("pf-gold")));
}

TEST_F(PanelsTest, UnchangedPanelsArentPaintedAgain) {
    wait(1);
    for (int i = 0; i < 60; i++) {
        if (i % 20 == 0) {
            panels.refresh();
            panels.update_clock();
        }
        EXPECT_FALSE(hand.root_view.step(1.0 / 60)) << "something was painted or laid out";
    }
}

TEST(DenPanelsTest, BareDenHasNoPanels) {
    FakeController controller;
    Hand hand;
    DenPanels& bare = hand.page->add<DenPanels>(controller, true);
    hand.frame();
    bare.refresh();
    bare.update_clock();
    bare.toast("Nobody reads this");
    bare.open_sheet(SHOP_SHEET);
    EXPECT_EQ(bare.den_view().size(), hand.page->size());
    EXPECT_EQ(bare.children().size(), 1u);
    EXPECT_FALSE(bare.covers_den() || bare.can_open_dialog() || bare.press_button("careBtn"));
}

// ---- sheets

void fill_long(Sheet& sheet) {
    for (int i = 0; i < 30; i++) {
        const std::string text = "Row " + std::to_string(i) + " of " + std::to_string(sheet.save.biscuits);
        sheet.body().add(kit::button(text)).id = "row" + std::to_string(i);
    }
}
void fill_short(Sheet& sheet) { sheet.body().add(sheet_text("One line")); }
const SheetKind LONG = {.id = "long", .title = "Long", .fill = fill_long};
const SheetKind DAY1 = {.id = "day1", .title = "One", .fill = fill_short, .is_exclusive = true};
const SheetKind DAY2 = {.id = "day2", .title = "Two", .fill = fill_short, .is_exclusive = true};

TEST_F(PanelsTest, ASheetIsAsHighAsItsContentUpToALimit) {
    struct View { double w, h, safe_bottom; };
    for (const auto& [w, h, safe_bottom] : {View{540, 960, 0}, {1280, 960, 0}, {540, 1200, 34}}) {
        hand.root_view.fit_view({w, h}, 1, {0, 0, 0, safe_bottom});
        panels.open_sheet(LONG);
        hand.settle();
        const Rect card = control("longBody").parent()->parent()->parent()->view_box();
        EXPECT_EQ(card.w, std::min(560., w));
        EXPECT_NEAR(card.h, 0.86 * h, 1);
        EXPECT_NEAR(card.bottom(), h, 0.01);
        EXPECT_NEAR(card.centre().x, w / 2, 0.01);
        EXPECT_LE(control("longBody").parent()->view_box().bottom(), h - std::max(14., safe_bottom) + 0.01);
        panels.close_sheets();
        panels.open_sheet(DAY1);
        hand.settle();
        EXPECT_LT(control("day1Body").parent()->parent()->parent()->view_box().h, 160);
        panels.close_sheets();
    }
}

TEST_F(PanelsTest, ALongSheetScrollsFromAnyPoint) {
    int longer = 0;
    const SheetKind* const sheets[] = {&SHOP_SHEET,   &MENU_SHEET,    &WISHES_SHEET,
                                        &HEARTS_SHEET, &STICKER_SHEET, &GARDEN_SHEET};
    for (const SheetKind* kind : sheets) {
        panels.open_sheet(*kind);
        hand.settle();
        auto& list = dynamic_cast<ScrollArea&>(*control(std::string(kind->id) + "Body").parent());
        const Rect window = list.view_box();
        if (list.max_offset().y > 0) longer++;
        for (double y = window.y + 2; list.max_offset().y > 0 && y < window.bottom(); y += 9)
            for (const double x : {0.1, 0.3, 0.45, 0.75}) {
                const Vec2 from{window.x + x * window.w, y};
                hand.down(from);
                hand.drag(from, {0, -60}, 600);
                EXPECT_GT(list.offset().y, 0) << kind->id << " from " << from.x << ", " << from.y;
                hand.touch(TouchEvent::cancel, from);
                list.scroll_to(Vec2());
            }
        panels.close_sheets();
    }
    EXPECT_GE(longer, 2);
}

TEST_F(PanelsTest, AnOpenSheetShowsChangesOfTheSave) {
    panels.open_sheet(LONG);
    EXPECT_TRUE(panels.covers_den());
    hand.settle();
    auto& list = dynamic_cast<ScrollArea&>(*control("longBody").parent());
    list.scroll_to(Vec2{0, 200});
    hand.frame();
    save.biscuits = 77;

    // While a finger is down, the sheet isn't filled again, because that would cancel the press.
    const Vec2 row = control("row9").view_box().centre();
    hand.down(row);
    refresh();
    EXPECT_FALSE(text("row9").ends_with(" 77.000000"));
    hand.up(row);
    hand.frames(2);
    EXPECT_TRUE(text("row9").ends_with(" 77.000000"));
    EXPECT_EQ(list.offset().y, 200);

    // But the effect of a press is shown at once, even if another finger rests on the sheet.
    dynamic_cast<Button&>(control("row9")).on_press = [this] {
        save.biscuits = 55;
        panels.refresh();
    };
    hand.down(control("row12").view_box().centre(), 1);
    hand.tap(control("row9"));
    EXPECT_TRUE(text("row9").ends_with(" 55.000000"));
    hand.up(row, 1);
    hand.frame();

    // A finger that comes down beside the sheet and then moves away doesn't close it.
    hand.down({270, 40});
    hand.move({270, 400});
    hand.up({270, 400});
    EXPECT_TRUE(panels.covers_den());
    // Neither does a finger that rests there while another one taps the sheet.
    hand.down({5, 40}, 1);
    hand.tap(control("longTitle"));
    hand.up({5, 40}, 1);
    EXPECT_TRUE(panels.covers_den());
    hand.tap(Vec2{270, 40});
    EXPECT_FALSE(panels.covers_den());
    hand.settle();
    EXPECT_TRUE(control("longBody").children().empty());
    EXPECT_EQ(controller.take_calls(), "");

    // A sheet that is closed while it still scrolls opens at its top, and stays there.
    panels.open_sheet(LONG);
    hand.settle();
    hand.down({270, 800});
    hand.up(hand.drag({270, 800}, {0, -300}, 2000));
    hand.frame();
    ASSERT_TRUE(list.gliding());
    panels.close_sheets();
    hand.settle();
    panels.open_sheet(LONG);
    hand.settle();
    EXPECT_EQ(list.offset(), Vec2());
    panels.close_sheets();
    hand.settle();

    panels.open_sheet(DAY1);
    panels.open_sheet(DAY2);
    EXPECT_FALSE(control("day1").visible());
    hand.settle();
    hand.tap(control("day2Close"));
    EXPECT_FALSE(panels.covers_den());
}

TEST_F(PanelsTest, PagesOfASheetBeginAtTheTopAndKeepTheTabsInPlace) {
    panels.open_sheet(STICKER_SHEET);
    hand.settle();
    hand.tap(control("tab-badges"));
    hand.settle();
    auto& list = dynamic_cast<ScrollArea&>(*control("bookBody").parent());
    const Rect title = control("bookTitle").view_box(), strip = control("bookTabs").parent()->view_box();
    const Rect cut_tab = control("tab-housenaps").view_box();
    ASSERT_LT(cut_tab.x, strip.x) << "this test needs a tab that is partly visible";
    list.scroll_to(Vec2{0, 200});
    hand.frame();
    hand.tap(Vec2{cut_tab.right() - 10, cut_tab.centre().y});
    hand.settle();
    EXPECT_TRUE(kit::is_selected(control("tab-housenaps")));
    EXPECT_NEAR(control("tab-housenaps").view_box().x, strip.x, 0.01) << "the tabs scroll just far enough to show all of it";
    EXPECT_EQ(list.offset(), Vec2());
    hand.tap(control("tab-presents"));
    hand.settle();
    EXPECT_EQ(control("bookTitle").view_box(), title) << "a shorter page doesn't move the tabs";
    panels.close_sheets();
    panels.open_sheet(STICKER_SHEET);
    hand.settle();
    EXPECT_GT(control("bookTitle").view_box().y, title.y) << "when it opens with a short page, the sheet is lower";
}

// ---- pictures

TEST(Pictures, AHeartIsFilledFromBelow) {
    EXPECT_EQ(heart_svg(2), heart_svg(1));
    EXPECT_EQ(heart_svg(-1), heart_svg(0));
    EXPECT_NE(heart_svg(0).find("#D8B9AE"), std::string::npos);
    const Image half = render_svg(heart_svg(0.5), 96, 96);
    const auto colour = [&](int x, int y) { return half.rgba[size_t(4 * (96 * y + x) + 2)]; };  // the blue channel
    EXPECT_GT(colour(48, 44), 220);  // cream, above the middle
    EXPECT_LT(colour(48, 60), 140);  // rose, below the middle
}

TEST(Pictures, EveryWishAndEveryStickerHasOnePicture) {
    for (const daily::Wish& wish : daily::all_wishes())
        EXPECT_TRUE(read_file(asset_path("icons/wish/" + std::string(wish.icon) + ".svg")))
            << wish.id << " has no " << wish.icon << ".svg in assets/icons/wish";
    const Save save = new_save(1.8e12, 7);
    for (const daily::Sticker& one : daily::album_stickers()) {
        Ctx c;
        c.begin(1);
        const bool painted = draw_sticker(c, one.id, {0, 0, 104, 104}, {.save = save});
        c.end();
        EXPECT_NE(painted, bool(sticker_icon(one.id, 52)))
            << one.id << " needs exactly one picture: either in assets/icons/sticker or in den/art/icons.cpp";
    }
}

}  // namespace
}  // namespace tuft
