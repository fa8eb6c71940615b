// Swiping: over buttons, across rows, and what a fling does.
#include "ui/support.h"

namespace tuft {
namespace {

constexpr double DT = 1.0 / 60;

// A list of high buttons with a row of wide ones on top of it, each larger than its area.
struct Lists : Hand {
    int presses = 0;
    ScrollArea* list;
    ScrollArea* row;

    Lists() {
        list = &page->add<ScrollArea>();
        auto& column = list->add<Column>();
        row = &column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
        auto& tabs = row->add<Row>();
        for (int i = 0; i < 30; i++) add(tabs, 100, 100);
        for (int i = 0; i < 30; i++) add(column, 540, 200);
        frame();
    }
    void add(Control& to, double w, double h) { to.add<Button>("", [this] { presses++; }).set_min_size(w, h); }
};

TEST(Scroll, ATapAndAShortWobblePressTheButton) {
    Lists hand;
    hand.down({270, 500});
    hand.move({274, 506});  // 7.2 units
    hand.up({274, 506});
    EXPECT_EQ(hand.presses, 1);
    hand.frame();
    hand.down({270, 500});
    hand.move({285, 510});  // a thumb that rolls
    hand.up({285, 510});
    EXPECT_EQ(hand.presses, 2);
    EXPECT_EQ(hand.list->offset(), Vec2());
}

TEST(Scroll, ADragScrollsWithoutAJumpAndPressesNothing) {
    Lists hand;
    hand.down({270, 500});
    hand.move({270, 491});  // the axis is decided here; the content follows from here on
    EXPECT_EQ(hand.list->offset(), Vec2());
    hand.move({270, 441});
    EXPECT_EQ(hand.list->offset(), (Vec2{0, 50}));
    hand.move({270, 900});
    EXPECT_EQ(hand.list->offset(), Vec2());  // held at the beginning
    hand.move({270, 441});
    EXPECT_EQ(hand.list->offset(), (Vec2{0, 50}));  // and under the finger again
    hand.move({270, 900});
    hand.now += 500;
    hand.up({270, 900});
    hand.frames(5);
    EXPECT_EQ(hand.presses, 0);
    EXPECT_FALSE(hand.list->gliding());
    hand.down({270, 500});
    hand.move({270, 490});
    hand.move({270, 250});
    hand.now += 200;
    hand.up({270, 250});
    hand.tap({270, 500});
    EXPECT_EQ(hand.presses, 1) << "what lies now where the swipe began";
}

TEST(Scroll, BeginsWithAControlThatWasMadeInTheSameFrame) {
    Lists hand;
    auto& column = *hand.list->children()[0];
    column.clear();
    for (int i = 0; i < 30; i++) hand.add(column, 540, 100);
    hand.list->scroll_to(*column.children()[7]);
    hand.frame();
    EXPECT_EQ(hand.list->offset(), (Vec2{0, 700}));
    hand.list->scroll_to(*column.children()[29]);  // no farther than the content goes
    hand.frame();
    EXPECT_EQ(hand.list->offset(), hand.list->max_offset());
}

TEST(Scroll, ADragAcrossARowBelongsToTheListAroundIt) {
    struct Case { Vec2 way; Vec2 row, list; };
    for (const Case& c : {Case{{-40, 0}, {30, 0}, {}}, Case{{0, -40}, {}, {0, 30}}, Case{{-40, -40}, {30, 0}, {}}}) {
        Lists hand;
        const Vec2 from{270, 50}, step{c.way.x / 4, c.way.y / 4};
        hand.down(from);
        for (int i = 1; i <= 4; i++) hand.move(from + step * i);
        EXPECT_EQ(hand.row->offset(), c.row) << c.way.x << " " << c.way.y;
        EXPECT_EQ(hand.list->offset(), c.list) << c.way.x << " " << c.way.y;
        hand.up(from + c.way);
        EXPECT_EQ(hand.presses, 0);
        // Whoever lost that finger follows the next one.
        const Vec2 before = hand.row->offset();
        hand.list->scroll_to({});
        hand.down(from, 1);
        for (int i = 1; i <= 4; i++) hand.move(from - Vec2{10.0 * i, 0}, 1);
        EXPECT_GT(hand.row->offset().x, before.x);
    }
}

// It is asked at each move whose the finger is, until somebody has it.
TEST(Scroll, ASwipeWhoseFirstMillimetreIsCrookedScrollsAllTheSame) {
    struct Case { const char* what; Vec2 from, first, then, row, list; };
    for (const Case& c : {Case{"on a list", {270, 500}, {10, 0}, {0, -20}, {}, {0, 40}},
                          Case{"on a row that can't go that way", {270, 50}, {10, 0}, {0, -20}, {}, {0, 40}},
                          Case{"on one that can, and keeps the finger", {270, 50}, {-10, 0}, {-5, -20}, {15, 0}, {}}}) {
        SCOPED_TRACE(c.what);
        Lists hand;
        hand.down(c.from);
        for (int i = 0; i <= 3; i++) hand.move(c.from + c.first + c.then * i);
        hand.up(c.from + c.first + c.then * 3);
        EXPECT_EQ(hand.row->offset(), c.row);
        EXPECT_EQ(hand.list->offset(), c.list);
        EXPECT_EQ(hand.presses, 0);
    }
    Hand alone;
    auto& row = alone.page->add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    row.add<Button>().set_min_size(2000, 100);
    alone.frame();
    alone.down({270, 50});
    for (const Vec2 at : {Vec2{270, 60}, {250, 60}, {210, 60}}) alone.move(at);
    EXPECT_EQ(row.offset().x, 40);
}

TEST(Scroll, AThumbThatRestsOnAListHindersNoOtherHand) {
    Lists hand;
    const Vec2 thumb{20, 700}, trembles{22, 701};
    for (const bool first : {true, false}) {  // it comes down before the finger, or while that one drags
        SCOPED_TRACE(first);
        hand.list->scroll_to({});
        if (first) hand.down(thumb, 0);
        hand.down({400, 900}, 1);
        hand.move({400, 891}, 1);
        hand.move({400, 841}, 1);
        if (!first) hand.down(thumb, 0);
        hand.move(trembles, 0);
        hand.move({400, 791}, 1);
        EXPECT_EQ(hand.list->offset().y, 100);
        hand.up(hand.drag({400, 791}, {0, -200}, 2000, 1), 1);
        hand.move(thumb, 0);
        hand.frames(10);
        EXPECT_TRUE(hand.list->gliding());
        EXPECT_GT(hand.list->offset().y, 400);
        hand.up(thumb, 0);
        EXPECT_EQ(hand.presses, 0) << "what it came down on lies elsewhere now";
    }
    // A thumb that begins to move scrolls as well.
    hand.list->scroll_to({});
    hand.down(thumb, 0);
    hand.down({400, 900}, 1);
    hand.move({20, 690}, 0);
    hand.move({20, 640}, 0);
    EXPECT_EQ(hand.list->offset().y, 50);
    hand.up({400, 900}, 1);
    EXPECT_EQ(hand.presses, 0);
}

TEST(Scroll, WhatIsSentToItsBeginningWhileItGlidesStaysThere) {
    Lists hand;
    hand.down({270, 900});
    hand.up(hand.drag({270, 900}, {0, -300}, 2000));
    hand.frame();
    ASSERT_TRUE(hand.list->gliding());
    hand.list->scroll_to({});
    hand.frames(10);
    EXPECT_EQ(hand.list->offset(), Vec2());
}

TEST(Scroll, ContentThatFitsLeavesTheFingerToItsButtons) {
    Hand hand;
    int presses = 0;
    auto& area = hand.page->add<ScrollArea>();
    area.add<Column>().add<Button>("", [&] { presses++; }).set_min_size(540, 300);
    hand.frame();
    hand.down({270, 100});
    hand.move({270, 130});
    hand.up({270, 130});
    EXPECT_EQ(presses, 1);
}

TEST(Scroll, ASwipeAlongARowPressesNothingThoughAllOfItCanBeSeen) {
    Hand hand;
    int presses = 0;
    auto& list = hand.page->add<ScrollArea>();
    auto& column = list.add<Column>();
    column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off).add<Row>().add<Button>("", [&] { presses++; }).set_min_size(200, 100);
    column.add<Control>().set_min_size(540, 2000);
    hand.frame();
    hand.down({50, 50});
    hand.move({70, 50});
    hand.up({120, 50});
    EXPECT_EQ(presses, 0);
    hand.down({50, 50});
    hand.move({50, 40});
    hand.move({50, 20});
    EXPECT_EQ(list.offset().y, 20);  // downward it still belongs to the list
    hand.up({50, 20});
    hand.frames(2);
    hand.tap(Vec2{50, 50});
    EXPECT_EQ(presses, 1);
}

TEST(Scroll, AListFollowsFingerAndWheelOnWhatCannotBePressedNow) {
    Lists hand;
    Control& card = *hand.list->children()[0]->children()[3];
    card.set_enabled(false);
    const Vec2 at = card.view_box().centre();
    hand.down(at);
    hand.move(at - Vec2{0, 10});
    hand.move(at - Vec2{0, 60});
    EXPECT_EQ(hand.list->offset().y, 50);
    hand.now += 500;
    hand.up(at - Vec2{0, 60});
    hand.root_view.handle(WheelEvent{at, -1});
    EXPECT_EQ(hand.list->offset().y, 110);
    hand.list->scroll_to({});
    hand.tap(card);
    EXPECT_EQ(hand.presses, 0);
}

TEST(Scroll, WhatLiesInAListCanBeSwipedWhetherItIsAButtonOrNot) {
    Hand hand;
    auto& area = hand.page->add<ScrollArea>();
    auto& column = area.add<Column>();
    column.add<Panel>(plain_skin("#FFF6EC"), 14).set_min_size(540, 600);
    column.add<Label>("Meow").set_min_size(540, 600);
    hand.frame();
    for (double y : {300.0, 700.0, 300.0}) {
        const double before = area.offset().y;
        hand.down({270, y});
        hand.move({270, y - 10});
        hand.move({270, y - 50});
        hand.now += 500;
        hand.up({270, y - 50});
        EXPECT_EQ(area.offset().y, before + 40);
    }
}

TEST(Scroll, AGlideLastsAsLongAsItsSpeed) {
    struct Case { double speed, seconds, way; };
    for (const Case& c : {Case{200, 0.73, 66.9}, Case{1000, 1.35, 381}, Case{5000, 1.97, 1950}, Case{9000, 1.97, 1950}}) {
        SCOPED_TRACE(c.speed);
        Lists hand;
        hand.down({270, 900});
        hand.up(hand.drag({270, 900}, {0, -c.speed * 0.15}, c.speed));
        ASSERT_TRUE(hand.list->gliding());
        const double from = hand.list->offset().y;
        double lasted = 0;
        for (; hand.list->gliding() && lasted < 5; lasted += DT) hand.frame();
        EXPECT_NEAR(lasted, c.seconds, 0.03);
        EXPECT_NEAR(hand.list->offset().y - from, c.way, c.way * 0.03);
    }
}

TEST(Scroll, AFlickGlidesAlikeHoweverOftenAMouseTellsOfIt) {
    for (const double rate : {60.0, 125.0, 240.0, 500.0, 1000.0, 8000.0}) {
        SCOPED_TRACE(rate);
        Lists hand;
        hand.down({270, 900});
        Vec2 at{270, 900};
        const double from = hand.now;
        while (hand.now - from < 150) {  // it gets quicker, up to 4000 units a second
            hand.now += 1000 / rate;
            at.y = 900 - 300 * std::pow((hand.now - from) / 150, 2);
            hand.move(at);
        }
        hand.up(at);
        const double y = hand.list->offset().y;
        hand.frames(300);
        EXPECT_NEAR(hand.list->offset().y - y, 1080, 60);
    }
}

TEST(Scroll, ASlowOrRestedFingerFlingsNothing) {
    Lists slow;
    slow.down({270, 900});
    slow.up(slow.drag({270, 900}, {0, -40}, 100));
    EXPECT_FALSE(slow.list->gliding());

    for (const auto& [rest, glides] : {std::pair(119, true), std::pair(121, false)}) {
        Lists hand;
        hand.down({270, 900});
        const Vec2 end = hand.drag({270, 900}, {0, -100}, 1000);
        hand.now += rest;
        hand.up(end);
        EXPECT_EQ(hand.list->gliding(), glides) << rest;
    }
}

TEST(Scroll, ATapOnAGlideStopsItAndPressesNothing) {
    Lists hand;
    hand.down({270, 900});
    hand.up(hand.drag({270, 900}, {0, -300}, 2000));
    hand.frames(10);
    ASSERT_TRUE(hand.list->gliding());
    hand.tap({270, 500});
    EXPECT_FALSE(hand.list->gliding());
    const Vec2 at = hand.list->offset();
    hand.frames(10);
    EXPECT_EQ(hand.list->offset(), at);
    EXPECT_EQ(hand.presses, 0);
    hand.tap({270, 500});
    EXPECT_EQ(hand.presses, 1);
}

TEST(Scroll, ARowInAListThatWasStoppedOverItStillFollowsAnyFinger) {
    Lists hand;
    hand.down({270, 900});
    hand.up(hand.drag({270, 900}, {0, -15}, 200));
    hand.frames(5);
    ASSERT_TRUE(hand.list->gliding());
    hand.tap({270, 30});
    ASSERT_FALSE(hand.list->gliding());
    hand.down({270, 30}, 1);
    for (int i = 1; i <= 4; i++) hand.move({270 - 10.0 * i, 30}, 1);
    EXPECT_GT(hand.row->offset().x, 0);
}

TEST(Scroll, AGlideEndsAtTheEndOfTheContent) {
    Lists hand;
    hand.list->scroll_to({0, 1e9});
    EXPECT_EQ(hand.list->offset(), hand.list->max_offset());
    hand.list->scroll_to(hand.list->max_offset() - Vec2{0, 100});
    hand.down({270, 900});
    hand.up(hand.drag({270, 900}, {0, -60}, 3000));
    hand.frames(5);
    EXPECT_FALSE(hand.list->gliding());
    EXPECT_EQ(hand.list->offset(), hand.list->max_offset());
}

TEST(Scroll, TheWheelTurnsTheInnermostAreaThatCanStillMove) {
    Lists hand;
    hand.root_view.handle(WheelEvent{{270, 500}, -1});
    EXPECT_GT(hand.list->offset().y, 0);
    hand.root_view.handle(WheelEvent{{270, 500}, 5});
    EXPECT_EQ(hand.list->offset().y, 0);
    hand.root_view.handle(WheelEvent{{270, 30}, -1});
    EXPECT_GT(hand.row->offset().x, 0);
    EXPECT_EQ(hand.list->offset().y, 0);
}

}  // namespace
}  // namespace tuft
