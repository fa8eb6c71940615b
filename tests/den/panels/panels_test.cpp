// The panels around the den, on a page that only writes down what they ask for.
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

struct FakeController : DenController {
    ViewState state;
    std::string asked;  // one word for each wish
    std::string told;   // the last toast
    void say(std::string_view what) { asked += (asked.empty() ? "" : " ") + std::string(what); }
    std::string heard() { return std::exchange(asked, ""); }

    ViewState view_state() const override { return state; }
    void set_mode(Mode mode) override {
        state.mode = mode;
        say(mode == Mode::live ? "live" : mode == Mode::care ? "care" : "deco");
    }
    void care_for(CareAction action) override { say(std::array{"feed", "treat", "wand", "cuddle"}[size_t(action)]); }
    void leave_for_house() override { say("house"); }
    void zoom(double factor) override { say(factor > 1 ? "closer" : "farther"); }
    void show_room(int) override {}
    void on_daily_event(const daily::Event&) override {}
    void on_save_changed() override {}
    void toast(std::string_view text) override { told = text; }
    bool place_spare(ThingId) override { return false; }
    void carry_spare(ThingId, Vec2) override {}
    void drop_spare() override {}
    void cancel_carrying() override {}
    void turn_selected() override { say("turn"); }
    void put_away_selected() override { say("away"); }
    void apply_covering(int, Covering) override {}
    void open_photo() override { say("photo"); }
    void close_photo() override { say("no photo"); }
    void snap_photo() override { say("snap"); }
    void set_photo(const den::Photo& now) override { photo = now; }
    den::Photo photo;
};

class PanelsTest : public testing::Test {
protected:
    PanelsTest() : save(store()->get_save()), panels(hand.page->add<DenPanels>(controller)) {
        save = new_save(1.8e12, 7);
        show();
    }
    ~PanelsTest() override { std::filesystem::remove_all(folder); }

    void show() {
        panels.refresh();
        hand.frames(2);
    }
    void seconds(double s) { hand.frames(int(std::round(s * 60))); }
    Control& at(std::string_view id) {
        Control* found = panels.find(id);
        if (!found) throw std::runtime_error("no " + std::string(id));
        return *found;
    }
    std::string text(std::string_view id) { return at(id).shown_text(); }

    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("tuftwick-panels-" + std::to_string(getpid()));
    Store saves{(folder / "save.json").string()};
    Save& save;
    FakeController controller;
    Hand hand;
    DenPanels& panels;
};

TEST_F(PanelsTest, AskForWhatTheirButtonsSay) {
    EXPECT_FALSE(panels.press_button("turnBtn")) << "nothing is chosen yet";
    EXPECT_FALSE(panels.press_button("fipBtn")) << "the Fip's face is touched, not pressed";
    EXPECT_FALSE(panels.press_button("nobody"));

    struct Case { DenController::Mode dock; const char *id, *asks; };
    constexpr auto live = DenController::Mode::live, care = DenController::Mode::care, deco = DenController::Mode::deco;
    const DenItem box{"box_cardboard", 1, 1, 0}, mirrored{"bed_basket", 1, 1, 0};
    controller.state.selected = mirrored.id->turn_step_count() > 1 ? &mirrored : &box;
    for (const auto& [dock, id, asks] : {Case{live, "careBtn", "care"}, {live, "decoBtn", "deco"}, {live, "houseBtn", "house"}, {live, "zoomIn", "closer"},
                                         {live, "zoomOut", "farther"}, {live, "photoBtn", "photo"}, {care, "feedBtn", "feed"}, {care, "wandBtn", "wand"},
                                         {care, "loveBtn", "cuddle"}, {care, "treatBtn", "treat"}, {care, "careDone", "live"}, {deco, "turnBtn", "turn"},
                                         {deco, "awayBtn", "away"}, {deco, "doneBtn", "live"}}) {
        controller.state.mode = dock;
        save.inventory.treats = 1;
        show();
        ASSERT_TRUE(at(id).visible_in_tree()) << id;
        hand.tap(at(id));
        EXPECT_EQ(controller.heard(), asks) << id;
    }
}

// The whole thumb: where a finger lands within 22 units of a button's middle, that button is meant, and no other.
TEST_F(PanelsTest, TakeAThumbOnEveryButton) {
    const DenItem bed{"bed_basket", 1, 1, 0};
    controller.state.selected = &bed;
    save.inventory.treats = 3;
    int buttons = 0;
    for (const auto dock : {DenController::Mode::live, DenController::Mode::care, DenController::Mode::deco}) {
        controller.state.mode = dock;
        show();
        std::vector<Button*> all;
        panels.visit_tree([&](Control& c) {
            if (auto* button = dynamic_cast<Button*>(&c); button && button->visible_in_tree() && button->enabled()) all.push_back(button);
        });
        for (Button* button : all) {
            buttons++;
            for (const Vec2 way : {Vec2{0, 0}, {-21.9, 0}, {21.9, 0}, {0, -21.9}, {0, 21.9}}) {
                const Vec2 thumb = button->view_box().centre() + way;
                hand.down(thumb);
                EXPECT_TRUE(button->pressed()) << button->id << " at " << way.x << ", " << way.y;
                hand.touch(TouchEvent::cancel, thumb);
            }
        }
    }
    EXPECT_GT(buttons, 20);
}

TEST_F(PanelsTest, StandInAColumnInTheMiddle) {
    for (const auto& [wide, left] : {std::pair(1000, 236), std::pair(540, 16)}) {
        hand.root_view.fit_view({double(wide), 960}, 1);
        hand.frames(3);
        EXPECT_EQ(at("fipBtn").view_box().x, left);
        EXPECT_EQ(at("menuBtn").view_box().right(), wide - left);
    }
    hand.root_view.fit_view({540, 1200}, 2, {30, 48, 0, 20});
    hand.frames(3);
    EXPECT_EQ(at("fipBtn").view_box().x, 30);
    EXPECT_GE(at("fipBtn").view_box().y, 48);
    EXPECT_LE(at("houseBtn").view_box().bottom(), 1180);
}

TEST_F(PanelsTest, ShowTheNeedsAndTheTreats) {
    controller.state.mode = DenController::Mode::care;
    struct Case { int treats, fish; bool enabled; };
    for (const auto& [treats, fish, enabled] : {Case{0, 9, false}, {4, 9, true}, {12, 12, true}, {30, 30, true}, {100'000, 30, true}, {-3, 9, false}}) {
        save.inventory.treats = treats;
        show();
        EXPECT_EQ(int(at("treatJar").children().size()), fish);
        EXPECT_EQ(at("treatBtn").enabled(), enabled);
        EXPECT_EQ(text("mood").ends_with(" Your human brings treats home from the shops."), !enabled);
    }
    const std::string name = fip_name(save.fip_look());
    EXPECT_EQ(text("careTitle"), "Look after " + name);
    EXPECT_EQ(text("denTitle"), name + "'s den");
}

TEST_F(PanelsTest, JumpWhenAWishComesTrueAndAHeartIsFilled) {
    save.wishes.ids = {"cuddle", "feed", "window"};
    show();
    const auto jumps = [&](std::string_view id) { return !(at(id).render_transform() == RenderTransform()); };
    EXPECT_FALSE(jumps("wi-cuddle")) << "it is only wished for";
    save.wishes.done = {"cuddle"};
    save.bond.points = 2;
    show();
    EXPECT_TRUE(jumps("wi-cuddle"));
    EXPECT_FALSE(jumps("wi-feed"));
    EXPECT_TRUE(jumps("bondBtn"));
    EXPECT_EQ(text("bondBtn"), "1");
    seconds(0.8);
    EXPECT_FALSE(jumps("wi-cuddle") || jumps("bondBtn"));
    show();
    EXPECT_FALSE(jumps("wi-cuddle")) << "once is enough";
}

TEST_F(PanelsTest, CountWhatIsNew) {
    int earned = 0;
    for (const daily::Sticker& sticker : daily::album_stickers())
        if (earned++ < 5) save.album.stickers[std::string(sticker.id)] = {};
    for (const auto& [looked, badge] : {std::pair(2, "3"), std::pair(5, ""), std::pair(7, "")}) {
        save.album.stickers_seen = looked;
        show();
        EXPECT_EQ(at("bookBadge").visible(), *badge != 0);
        if (*badge) {
            EXPECT_EQ(at("bookBadge").children()[0]->shown_text(), badge);
        }
    }
}

TEST_F(PanelsTest, NameEachThingInTheTrayInTwoLinesAndWholeWords) {
    for (const ThingId id : ALL_THINGS) save.inventory.owned[id.text()].earned = 5;
    controller.state.mode = DenController::Mode::deco;
    show();
    for (const ThingId id : ALL_THINGS) {
        const Control& tile = at("tray-" + std::string(id.text()));
        const auto& label = dynamic_cast<const Label&>(*tile.children()[0]->children().back()->children()[0]);
        EXPECT_LE(label.view_box().bottom(), tile.view_box().bottom()) << id->name;
        std::string read;
        for (const std::string& line : wrap_lines(label.font(), id->name, label.view_box().w, Wrap::words)) read += (read.empty() ? "" : " ") + line;
        EXPECT_EQ(read, id->name);
    }
}

TEST_F(PanelsTest, TellOneThingAtATime) {
    Control& toast = at("toast");
    panels.toast("First");
    seconds(0.1);
    EXPECT_TRUE(toast.visible() && toast.alpha() < 1);
    seconds(0.9);
    panels.toast("Second");
    hand.frame();
    EXPECT_EQ(toast.alpha(), 1) << "it takes the other's place at once";
    EXPECT_EQ(toast.children()[0]->shown_text(), "Second");
    seconds(2.3);
    EXPECT_TRUE(toast.visible());
    seconds(0.2);
    EXPECT_FALSE(toast.visible());

    // A long one breaks, and stays in the view.
    panels.toast("Page complete: Sleepyheads of the whole wide house! New title: Keeper of all the warm and quiet places");
    seconds(0.5);
    EXPECT_GE(toast.view_box().x, 16);
    EXPECT_LE(toast.view_box().right(), 524);
    EXPECT_GT(toast.size().y, 50);
}

TEST_F(PanelsTest, SayWhetherWhatIsBoughtIsOneOrMany) {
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
        EXPECT_EQ(controller.told, words);
    }
}

TEST_F(PanelsTest, CelebrateADayOnWhichAllWishesCameTrue) {
    for (const auto& [wide, title] : {std::pair(400, 300), std::pair(1000, 420)})
        for (const double feet : {250.0, 330.0, 700.0}) {
            hand.root_view.fit_view({double(wide), 800}, 1);
            show();
            Control& band = at("happyBand");
            EXPECT_FALSE(band.visible());
            const Rect fip{wide / 2 - 30.0, feet - 70, 60, 70};
            panels.show_happy_day_banner(fip);
            seconds(1);
            EXPECT_FALSE(band.view_box().intersects(fip)) << feet;
            EXPECT_GE(at("happyTitle").size().x, title);
            EXPECT_EQ(text("happyTitle"), fip_name(save.fip_look()) + " is one happy cat today");
            seconds(3.5);
            EXPECT_TRUE(band.visible());
            seconds(0.25);
            EXPECT_FALSE(band.visible());
        }
}

TEST_F(PanelsTest, AreOutOfTheWayWhileAPhotoIsTaken) {
    controller.state.photo = &controller.photo;
    show();
    for (const char* id : {"fipBtn", "zoomIn", "clockPill", "careBtn", "careDone", "doneBtn"}) EXPECT_FALSE(at(id).visible_in_tree()) << id;
    controller.state.photo = nullptr;
    show();
    for (const char* id : {"fipBtn", "zoomIn", "clockPill", "careBtn"}) EXPECT_TRUE(at(id).visible_in_tree()) << id;
}

TEST_F(PanelsTest, MakeUpAPhotoFromWhatIsEarned) {
    controller.state.photo = &controller.photo;
    show();
    const auto press = [&](const char* id) {
        EXPECT_TRUE(panels.press_button(id)) << id;
        show();
    };
    press("pf-plain");
    EXPECT_EQ(controller.photo.frame, "") << "once more takes it off";
    press("pf-gold");
    EXPECT_EQ(controller.photo.frame, "");
    EXPECT_EQ(controller.told, "Six Bond hearts");
    save.album.stickers["heart_6"] = Date{};
    show();
    press("pf-gold");
    EXPECT_EQ(controller.photo.frame, "gold");

    press("pt-poses");
    press("pp-loaf");
    press("pp-loaf");
    EXPECT_EQ(controller.photo.pose, "loaf");
    press("pp-none");
    EXPECT_EQ(controller.photo.pose, "");

    auto& strip = dynamic_cast<ScrollArea&>(*at("pChips").parent());
    strip.scroll_to(Vec2{100, 0});
    press("pt-stamps");
    EXPECT_EQ(strip.offset(), Vec2()) << "other choices begin at their beginning";
    EXPECT_FALSE(panels.press_button("ps-undo")) << "nothing is stuck on yet";
    const Rect paw = at("ps-paw").view_box();
    press("ps-paw");
    EXPECT_EQ(controller.photo.selected_stamp, "paw");
    controller.photo.stamps.resize(2);
    show();
    hand.frame();
    EXPECT_EQ(at("ps-paw").view_box(), paw) << "a hurried finger meets the same stamp again";
    strip.scroll_to(strip.max_offset());
    hand.frame();
    EXPECT_LE(at("ps-undo").view_box().right(), strip.view_box().x) << "seen wherever the choices are swiped to";
    press("ps-undo");
    EXPECT_EQ(controller.photo.stamps.size(), 1u);
    press("pt-frames");
    EXPECT_EQ(controller.photo.selected_stamp, "") << "taps are for the Fip again";
    EXPECT_TRUE(kit::is_selected(at("pf-gold")));
}

TEST_F(PanelsTest, CostNothingWhileNothingChanges) {
    seconds(1);
    for (int i = 0; i < 60; i++) {
        if (i % 20 == 0) {
            panels.refresh();
            panels.update_clock();
        }
        EXPECT_FALSE(hand.root_view.step(1.0 / 60)) << "something was painted or laid out";
    }
}

TEST(DenPanelsAlone, LeaveNothingButTheDen) {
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
    for (int i = 0; i < 30; i++) sheet.body().add(kit::button("Row " + std::to_string(i) + " of " + std::to_string(sheet.save.biscuits))).id = "row" + std::to_string(i);
}
void fill_short(Sheet& sheet) { sheet.body().add(sheet_text("One line")); }
const SheetKind LONG = {"long", "Long", fill_long}, DAY1 = {"day1", "One", fill_short, true}, DAY2 = {"day2", "Two", fill_short, true};

TEST_F(PanelsTest, ASheetIsAsHighAsItMustBeAndScrollsBeyond) {
    for (const auto& [w, h, covered] : {std::tuple(540., 960., 0.), std::tuple(1280., 960., 0.), std::tuple(540., 1200., 34.)}) {
        hand.root_view.fit_view({w, h}, 1, {0, 0, 0, covered});
        panels.open_sheet(LONG);
        hand.settle();
        const Rect card = at("longBody").parent()->parent()->parent()->view_box();
        EXPECT_EQ(card.w, std::min(560., w));
        EXPECT_NEAR(card.h, 0.86 * h, 1);
        EXPECT_NEAR(card.bottom(), h, 0.01);
        EXPECT_NEAR(card.centre().x, w / 2, 0.01);
        EXPECT_LE(at("longBody").parent()->view_box().bottom(), h - std::max(14., covered) + 0.01);
        panels.close_sheets();
        panels.open_sheet(DAY1);
        hand.settle();
        EXPECT_LT(at("day1Body").parent()->parent()->parent()->view_box().h, 160);
        panels.close_sheets();
    }
}

TEST_F(PanelsTest, ASwipeMovesALongSheetWhateverItBeginsOn) {
    int longer = 0;
    const SheetKind* const sheets[] = {&SHOP_SHEET,   &MENU_SHEET,    &WISHES_SHEET,
                                        &HEARTS_SHEET, &STICKER_SHEET, &GARDEN_SHEET};
    for (const SheetKind* kind : sheets) {
        panels.open_sheet(*kind);
        hand.settle();
        auto& list = dynamic_cast<ScrollArea&>(*at(std::string(kind->id) + "Body").parent());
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

TEST_F(PanelsTest, AnOpenSheetFollowsTheSaveWhereItIsScrolledTo) {
    panels.open_sheet(LONG);
    EXPECT_TRUE(panels.covers_den());
    hand.settle();
    auto& list = dynamic_cast<ScrollArea&>(*at("longBody").parent());
    list.scroll_to(Vec2{0, 200});
    hand.frame();
    save.biscuits = 77;

    // Not under a resting finger: its press would be lost.
    const Vec2 row = at("row9").view_box().centre();
    hand.down(row);
    show();
    EXPECT_FALSE(text("row9").ends_with(" 77.000000"));
    hand.up(row);
    hand.frames(2);
    EXPECT_TRUE(text("row9").ends_with(" 77.000000"));
    EXPECT_EQ(list.offset().y, 200);

    // But what one hand presses shows at once, wherever the other one's thumb rests.
    dynamic_cast<Button&>(at("row9")).on_press = [this] {
        save.biscuits = 55;
        panels.refresh();
    };
    hand.down(at("row12").view_box().centre(), 1);
    hand.tap(at("row9"));
    EXPECT_TRUE(text("row9").ends_with(" 55.000000"));
    hand.up(row, 1);
    hand.frame();

    // A finger that went down on the dimmed den, and thought better of it.
    hand.down({270, 40});
    hand.move({270, 400});
    hand.up({270, 400});
    EXPECT_TRUE(panels.covers_den());
    // A thumb that rests there while the other hand is busy.
    hand.down({5, 40}, 1);
    hand.tap(at("longTitle"));
    hand.up({5, 40}, 1);
    EXPECT_TRUE(panels.covers_den());
    hand.tap(Vec2{270, 40});
    EXPECT_FALSE(panels.covers_den());
    hand.settle();
    EXPECT_TRUE(at("longBody").children().empty());
    EXPECT_EQ(controller.heard(), "");

    // Shut while it glides, it opens at its beginning and stays there.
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
    EXPECT_FALSE(at("day1").visible());
    hand.settle();
    hand.tap(at("day2Close"));
    EXPECT_FALSE(panels.covers_den());
}

TEST_F(PanelsTest, ThePagesOfASheetBeginAtTheirTopUnderTheSameTabs) {
    panels.open_sheet(STICKER_SHEET);
    hand.settle();
    hand.tap(at("tab-badges"));
    hand.settle();
    auto& list = dynamic_cast<ScrollArea&>(*at("bookBody").parent());
    const Rect title = at("bookTitle").view_box(), strip = at("bookTabs").parent()->view_box(), cut = at("tab-housenaps").view_box();
    ASSERT_LT(cut.x, strip.x) << "none of the tabs is cut off";
    list.scroll_to(Vec2{0, 200});
    hand.frame();
    hand.tap(Vec2{cut.right() - 10, cut.centre().y});
    hand.settle();
    EXPECT_TRUE(kit::is_selected(at("tab-housenaps")));
    EXPECT_NEAR(at("tab-housenaps").view_box().x, strip.x, 0.01) << "all of it can be seen, and no more has moved";
    EXPECT_EQ(list.offset(), Vec2());
    hand.tap(at("tab-presents"));
    hand.settle();
    EXPECT_EQ(at("bookTitle").view_box(), title) << "shorter pages leave the tabs where the finger is";
    panels.close_sheets();
    panels.open_sheet(STICKER_SHEET);
    hand.settle();
    EXPECT_GT(at("bookTitle").view_box().y, title.y) << "opened with a short page, it is as high as that";
}

// ---- pictures

TEST(Pictures, AHeartFillsFromBelow) {
    EXPECT_EQ(heart_svg(2), heart_svg(1));
    EXPECT_EQ(heart_svg(-1), heart_svg(0));
    EXPECT_NE(heart_svg(0).find("#D8B9AE"), std::string::npos);
    const Image half = render_svg(heart_svg(0.5), 96, 96);
    const auto colour = [&](int x, int y) { return half.rgba[size_t(4 * (96 * y + x) + 2)]; };  // its blue
    EXPECT_GT(colour(48, 44), 220);  // cream, just above the middle
    EXPECT_LT(colour(48, 60), 140);  // and rose below it
}

TEST(Pictures, EveryWishAndEveryStickerHasItsOwn) {
    for (const daily::Wish& wish : daily::all_wishes())
        EXPECT_TRUE(read_file(asset_path("icons/wish/" + std::string(wish.icon) + ".svg"))) << wish.id << " has no " << wish.icon << ".svg in assets/icons/wish";
    const Save save = new_save(1.8e12, 7);
    for (const daily::Sticker& one : daily::album_stickers()) {
        Ctx c;
        c.begin(1);
        const bool painted = draw_sticker(c, one.id, {0, 0, 104, 104}, {.save = save});
        c.end();
        EXPECT_NE(painted, bool(sticker_icon(one.id, 52))) << one.id << " needs one picture: in assets/icons/sticker, or in den/art/icons.cpp";
    }
}

}  // namespace
}  // namespace tuft
