// Scrolling by drags, flings and the mouse wheel.
#include "ui/support.h"

namespace tuft {
namespace {

constexpr double FRAME = 1.0 / 60;

// A list of large buttons, with a row of buttons at its top. Both are longer than the view.
struct Lists : Hand {
    int presses = 0;
    ScrollArea* list;
    ScrollArea* row;

    Lists() {
        list = &page->add<ScrollArea>();
        auto& column = list->add<Column>();
        row = &column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
        auto& tabs = row->add<Row>();
        for (int i = 0; i < 30; i++) add_button(tabs, 100, 100);
        for (int i = 0; i < 30; i++) add_button(column, 540, 200);
        frame();
    }
    void add_button(Control& parent, double w, double h) {
        parent.add<Button>("", [this] { presses++; }).set_min_size(w, h);
    }
    // Flings the list: a quick drag, after which the finger lifts.
    void fling(double distance, double speed) {
        down({270, 900});
        up(drag({270, 900}, {0, distance}, speed));
    }
};

// ---- dragging ----

TEST(Scroll, AShortMovePressesTheButton) {
    Lists hand;
    hand.down({270, 500});
    hand.move({274, 506});  // 7.2 units
    hand.up({274, 506});
    EXPECT_EQ(hand.presses, 1);
    hand.frame();
    hand.down({270, 500});
    hand.move({285, 510});  // farther, but mostly sideways
    hand.up({285, 510});
    EXPECT_EQ(hand.presses, 2);
    EXPECT_EQ(hand.list->offset(), Vec2());
}

TEST(Scroll, ADragScrollsWithoutAJumpAndPressesNothing) {
    Lists hand;
    hand.down({270, 500});
    hand.move({270, 491});  // the drag starts here
    EXPECT_EQ(hand.list->offset(), Vec2());
    hand.move({270, 441});
    EXPECT_EQ(hand.list->offset(), (Vec2{0, 50}));
    hand.move({270, 900});
    EXPECT_EQ(hand.list->offset(), Vec2());  // stops at the beginning
    hand.move({270, 441});
    EXPECT_EQ(hand.list->offset(), (Vec2{0, 50}));  // the content is under the finger again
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
    EXPECT_EQ(hand.presses, 1) << "a tap where the drag began isn't taken for a double tap";
}

TEST(Scroll, ToAControlThatWasAddedInTheSameFrame) {
    Lists hand;
    auto& column = *hand.list->children()[0];
    column.clear();
    for (int i = 0; i < 30; i++) hand.add_button(column, 540, 100);
    hand.list->scroll_to(*column.children()[7]);
    hand.frame();
    EXPECT_EQ(hand.list->offset(), (Vec2{0, 700}));
    hand.list->scroll_to(*column.children()[29]);  // so near the end that it can't reach the top
    hand.frame();
    EXPECT_EQ(hand.list->offset(), hand.list->max_offset());
}

TEST(Scroll, ADragAcrossARowScrollsTheListAroundIt) {
    struct Case {
        Vec2 drag, row_offset, list_offset;
    };
    for (const Case& c : {Case{{-40, 0}, {30, 0}, {}}, Case{{0, -40}, {}, {0, 30}}, Case{{-40, -40}, {30, 0}, {}}}) {
        Lists hand;
        const Vec2 start{270, 50}, step{c.drag.x / 4, c.drag.y / 4};
        hand.down(start);
        for (int i = 1; i <= 4; i++) hand.move(start + step * i);
        EXPECT_EQ(hand.row->offset(), c.row_offset) << c.drag.x << " " << c.drag.y;
        EXPECT_EQ(hand.list->offset(), c.list_offset) << c.drag.x << " " << c.drag.y;
        hand.up(start + c.drag);
        EXPECT_EQ(hand.presses, 0);
        // The row follows the next finger, even if the list has taken this one over.
        const Vec2 row_offset = hand.row->offset();
        hand.list->scroll_to({});
        hand.down(start, 1);
        for (int i = 1; i <= 4; i++) hand.move(start - Vec2{10.0 * i, 0}, 1);
        EXPECT_GT(hand.row->offset().x, row_offset.x);
    }
}

TEST(Scroll, ADragMayBeginInTheWrongDirection) {
    struct Case {
        const char* where;
        Vec2 start, first_move, next_moves, row_offset, list_offset;
    };
    const Case cases[] = {
        {"on the list", {270, 500}, {10, 0}, {0, -20}, {}, {0, 40}},
        {"on a row that can't scroll in the first direction", {270, 50}, {10, 0}, {0, -20}, {}, {0, 40}},
        {"on a row that can, and keeps the finger", {270, 50}, {-10, 0}, {-5, -20}, {15, 0}, {}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.where);
        Lists hand;
        hand.down(c.start);
        for (int i = 0; i <= 3; i++) hand.move(c.start + c.first_move + c.next_moves * i);
        hand.up(c.start + c.first_move + c.next_moves * 3);
        EXPECT_EQ(hand.row->offset(), c.row_offset);
        EXPECT_EQ(hand.list->offset(), c.list_offset);
        EXPECT_EQ(hand.presses, 0);
    }
    // A row without a list around it.
    Hand hand;
    auto& row = hand.page->add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    row.add<Button>().set_min_size(2000, 100);
    hand.frame();
    hand.down({270, 50});
    for (const Vec2 at : {Vec2{270, 60}, {250, 60}, {210, 60}}) hand.move(at);
    EXPECT_EQ(row.offset().x, 40);
}

TEST(Scroll, AThumbThatRestsOnTheListDoesntDisturbAnotherFinger) {
    Lists hand;
    const Vec2 thumb{20, 700}, trembling_thumb{22, 701};
    for (const bool is_thumb_first : {true, false}) {
        SCOPED_TRACE(is_thumb_first);
        hand.list->scroll_to({});
        if (is_thumb_first) hand.down(thumb, 0);
        hand.down({400, 900}, 1);
        hand.move({400, 891}, 1);
        hand.move({400, 841}, 1);
        if (!is_thumb_first) hand.down(thumb, 0);
        hand.move(trembling_thumb, 0);
        hand.move({400, 791}, 1);
        EXPECT_EQ(hand.list->offset().y, 100);
        hand.up(hand.drag({400, 791}, {0, -200}, 2000, 1), 1);
        hand.move(thumb, 0);
        hand.frames(10);
        EXPECT_TRUE(hand.list->gliding());
        EXPECT_GT(hand.list->offset().y, 400);
        hand.up(thumb, 0);
        EXPECT_EQ(hand.presses, 0) << "the button that the thumb came down on is elsewhere now";
    }
    // A thumb that starts to move scrolls as well.
    hand.list->scroll_to({});
    hand.down(thumb, 0);
    hand.down({400, 900}, 1);
    hand.move({20, 690}, 0);
    hand.move({20, 640}, 0);
    EXPECT_EQ(hand.list->offset().y, 50);
    hand.up({400, 900}, 1);
    EXPECT_EQ(hand.presses, 0);
}

// ---- contents ----

TEST(Scroll, ContentThatFitsIsNotDragged) {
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

TEST(Scroll, ASwipeAlongARowPressesNothingEvenIfTheRowFits) {
    Hand hand;
    int presses = 0;
    auto& list = hand.page->add<ScrollArea>();
    auto& column = list.add<Column>();
    auto& row = column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    row.add<Row>().add<Button>("", [&] { presses++; }).set_min_size(200, 100);
    column.add<Control>().set_min_size(540, 2000);
    hand.frame();
    hand.down({50, 50});
    hand.move({70, 50});
    hand.up({120, 50});
    EXPECT_EQ(presses, 0);
    hand.down({50, 50});
    hand.move({50, 40});
    hand.move({50, 20});
    EXPECT_EQ(list.offset().y, 20);  // a vertical drag on the row scrolls the list
    hand.up({50, 20});
    hand.frames(2);
    hand.tap(Vec2{50, 50});
    EXPECT_EQ(presses, 1);
}

TEST(Scroll, ADisabledButtonLetsTheListScroll) {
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

TEST(Scroll, PanelsAndLabelsCanBeDraggedLikeButtons) {
    Hand hand;
    auto& area = hand.page->add<ScrollArea>();
    auto& column = area.add<Column>();
    column.add<Panel>(plain_skin("#FFF6EC"), 14).set_min_size(540, 600);
    column.add<Label>("Meow").set_min_size(540, 600);
    hand.frame();
    for (double y : {300.0, 700.0, 300.0}) {
        const double start_offset = area.offset().y;
        hand.down({270, y});
        hand.move({270, y - 10});
        hand.move({270, y - 50});
        hand.now += 500;
        hand.up({270, y - 50});
        EXPECT_EQ(area.offset().y, start_offset + 40);
    }
}

// ---- gliding ----

TEST(Scroll, AFasterFlingGlidesLongerAndFarther) {
    struct Case {
        double speed, seconds, distance;
    };
    for (const Case& c : {Case{200, 0.73, 66.9}, Case{1000, 1.35, 381}, Case{5000, 1.97, 1950}, Case{9000, 1.97, 1950}}) {
        SCOPED_TRACE(c.speed);
        Lists hand;
        hand.fling(-c.speed * 0.15, c.speed);
        ASSERT_TRUE(hand.list->gliding());
        const double start_offset = hand.list->offset().y;
        double seconds = 0;
        for (; hand.list->gliding() && seconds < 5; seconds += FRAME) hand.frame();
        EXPECT_NEAR(seconds, c.seconds, 0.03);
        EXPECT_NEAR(hand.list->offset().y - start_offset, c.distance, c.distance * 0.03);
    }
}

TEST(Scroll, AGlideDoesntDependOnTheRateOfTouchEvents) {
    for (const double events_per_second : {60.0, 125.0, 240.0, 500.0, 1000.0, 8000.0}) {
        SCOPED_TRACE(events_per_second);
        Lists hand;
        hand.down({270, 900});
        Vec2 at{270, 900};
        const double start = hand.now;
        while (hand.now - start < 150) {  // accelerates to 4000 units per second
            hand.now += 1000 / events_per_second;
            at.y = 900 - 300 * std::pow((hand.now - start) / 150, 2);
            hand.move(at);
        }
        hand.up(at);
        const double y = hand.list->offset().y;
        hand.frames(300);
        EXPECT_NEAR(hand.list->offset().y - y, 1080, 60);
    }
}

TEST(Scroll, ASlowFingerOrOneThatStopsBeforeItLiftsStartsNoGlide) {
    Lists slow;
    slow.fling(-40, 100);
    EXPECT_FALSE(slow.list->gliding());

    for (const auto& [rest_ms, glides] : {std::pair(119, true), std::pair(121, false)}) {
        Lists hand;
        hand.down({270, 900});
        const Vec2 end = hand.drag({270, 900}, {0, -100}, 1000);
        hand.now += rest_ms;
        hand.up(end);
        EXPECT_EQ(hand.list->gliding(), glides) << rest_ms;
    }
}

TEST(Scroll, ATapStopsAGlideAndPressesNothing) {
    Lists hand;
    hand.fling(-300, 2000);
    hand.frames(10);
    ASSERT_TRUE(hand.list->gliding());
    hand.tap({270, 500});
    EXPECT_FALSE(hand.list->gliding());
    const Vec2 offset = hand.list->offset();
    hand.frames(10);
    EXPECT_EQ(hand.list->offset(), offset);
    EXPECT_EQ(hand.presses, 0);
    hand.tap({270, 500});
    EXPECT_EQ(hand.presses, 1);
}

TEST(Scroll, ScrollToEndsAGlide) {
    Lists hand;
    hand.fling(-300, 2000);
    hand.frame();
    ASSERT_TRUE(hand.list->gliding());
    hand.list->scroll_to({});
    hand.frames(10);
    EXPECT_EQ(hand.list->offset(), Vec2());
}

TEST(Scroll, ARowCanBeDraggedAfterATapOnItStoppedTheList) {
    Lists hand;
    hand.fling(-15, 200);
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
    hand.fling(-60, 3000);
    hand.frames(5);
    EXPECT_FALSE(hand.list->gliding());
    EXPECT_EQ(hand.list->offset(), hand.list->max_offset());
}

// ---- the mouse wheel ----

TEST(Scroll, TheWheelScrollsTheInnermostAreaThatCanStillMove) {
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
