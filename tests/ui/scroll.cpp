// Tests of scrolling by drags, flings and the mouse wheel. A drag begins once the finger has moved 8 units in a
// direction in which the content can scroll. The content only follows the moves after that.
#include "ui/support.h"

namespace tuft {
namespace {

// A list of large buttons that fills the view, with a row of buttons at its top. Both are longer than the view.
struct ButtonList : Hand {
    // Points of the view, named for a list at its beginning: the row covers y from 0 to 100, and
    // the large buttons start at 100, 300, 500 and so on. Once the list has scrolled, the same
    // points lie on other content.
    static constexpr Vec2 ON_ROW{270, 50}, BELOW_ROW{270, 500}, NEAR_BOTTOM{270, 900};
    // Counts the presses of all buttons together, in the row and in the column, so it can't tell
    // which one was pressed.
    int presses = 0;
    ScrollArea* list;
    ScrollArea* row;

    ButtonList() {
        list = &page->add<ScrollArea>();
        auto& column = list->add<Column>();
        // The row scrolls only sideways, because its second axis is off. Its buttons are 30 × 100
        // = 3000 units wide in total. With the row, the column is 100 + 30 × 200 = 6100 units
        // high, so neither area runs out of content by accident.
        row = &column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
        auto& tabs = row->add<Row>();
        for (int i = 0; i < 30; i++) add_button(tabs, 100, 100);
        for (int i = 0; i < 30; i++) add_button(column, 540, 200);
        // Lays the controls out, so that the first touch of a test finds them in their places.
        frame();
    }
    void add_button(Control& parent, double w, double h) {
        // The callback holds this, so a ButtonList must not be copied or moved while its buttons
        // exist.
        parent.add<Button>("", [this] { presses++; }).set_min_size(w, h);
    }
    struct Fling {
        double distance;  // units
        double speed;     // units per second
    };
    // Drags the list up, and lifts the finger while it still moves.
    void fling_up(const Fling& fling) {
        down(NEAR_BOTTOM);
        // The drag takes distance / speed seconds. The finger must lift right at its end, since a
        // rest would take away the speed that the glide starts with.
        const Vec2 end = drag(NEAR_BOTTOM, {0, -fling.distance}, fling.speed);
        up(end);
    }
};

// ---- dragging ----

TEST(Scroll, AShortOrSidewaysMovePressesTheButton) {
    ButtonList hand;
    const Vec2 start = ButtonList::BELOW_ROW;
    // The first move is √(4² + 6²) ≈ 7.2 units long. The second is 10 units down, which would be
    // enough for a drag if it weren't 15 units sideways.
    const Vec2 short_move{4, 6}, sideways_move{15, 10};
    hand.down(start);
    hand.move(start + short_move);
    hand.up(start + short_move);
    EXPECT_EQ(hand.presses, 1) << "a drag begins after 8 units, and the finger moved by 7";
    hand.frame();
    hand.down(start);
    hand.move(start + sideways_move);
    hand.up(start + sideways_move);
    EXPECT_EQ(hand.presses, 2) << "the finger moved more sideways than down, and the list can't scroll sideways";
    EXPECT_EQ(hand.list->offset(), Vec2());
}

TEST(Scroll, ADragScrollsWithoutAJumpAndPressesNothing) {
    ButtonList hand;
    // The first move is 9 units, just enough to begin the drag. Offsets count from there, so 441
    // gives 491 − 441 = 50, and not 59.
    const Vec2 start{270, 500}, drag_begins{270, 491}, fifty_higher{270, 441}, far_below{270, 900};
    hand.down(start);
    hand.move(drag_begins);
    EXPECT_EQ(hand.list->offset(), Vec2()) << "the list must not jump when the drag begins";
    hand.move(fifty_higher);
    EXPECT_EQ(hand.list->offset(), (Vec2{0, 50}));
    hand.move(far_below);
    EXPECT_EQ(hand.list->offset(), Vec2()) << "the list stops at its beginning";
    // The offset must follow from where the drag began, not from adding up the moves. Added to the
    // offset that was stopped at 0, this move of 459 units would scroll by 459 instead of 50.
    hand.move(fifty_higher);
    EXPECT_EQ(hand.list->offset(), (Vec2{0, 50})) << "the same content is under the finger again";
    hand.move(far_below);
    hand.wait_ms(500);
    hand.up(far_below);
    hand.frames(5);
    EXPECT_EQ(hand.presses, 0);
    EXPECT_FALSE(hand.list->gliding()) << "the finger kept still before it lifted";
}

TEST(Scroll, ATapWhereADragBeganIsNotADoubleTap) {
    ButtonList hand;
    // The list scrolls by 490 − 250 = 240 units. The start then lies at 740 in the content, on the
    // button from 700 to 900, where it was on the one from 500 to 700 before.
    const Vec2 start{270, 500}, drag_begins{270, 490}, end{270, 250};
    hand.down(start);
    hand.move(drag_begins);
    hand.move(end);
    hand.wait_ms(200);
    hand.up(end);
    hand.tap(start);
    EXPECT_EQ(hand.presses, 1) << "the tap must press the button that is there now";
}

TEST(Scroll, ScrollToFindsAControlThatWasAddedInTheSameFrame) {
    ButtonList hand;
    constexpr double BUTTON_HEIGHT = 100;
    auto& column = *hand.list->children()[0];
    // Takes the row out too, so that child 7 is the eighth button and begins at 7 × 100 = 700.
    column.clear();
    for (int i = 0; i < 30; i++) hand.add_button(column, 540, BUTTON_HEIGHT);
    Control &eighth_button = *column.children()[7], &last_button = *column.children()[29];
    // The new buttons have no place until the next frame lays them out, so the target has to be
    // kept until then.
    hand.list->scroll_to(eighth_button);
    hand.frame();
    EXPECT_EQ(hand.list->offset(), (Vec2{0, 7 * BUTTON_HEIGHT}));
    // The last button begins at 2900, but 3000 units of content in a view 960 high can only scroll
    // to 2040.
    hand.list->scroll_to(last_button);
    hand.frame();
    EXPECT_EQ(hand.list->offset(), hand.list->max_offset()) << "the last button can't reach the top of the view";
}

TEST(Scroll, ADragOnARowScrollsTheRowOrTheListAroundIt) {
    struct Case {
        const char* direction;
        Vec2 step;  // the finger moves by this four times, and the drag begins after the first time
        Vec2 row_offset, list_offset;
    };
    // Four steps of 10 units scroll by 30, because the first one only begins the drag. The
    // diagonal drag is as long sideways as upwards, and then the row wins over the list around it.
    const Case cases[] = {
        {"left", {-10, 0}, {30, 0}, {0, 0}},
        {"up", {0, -10}, {0, 0}, {0, 30}},
        {"diagonally", {-10, -10}, {30, 0}, {0, 0}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.direction);
        ButtonList hand;
        const Vec2 start = ButtonList::ON_ROW;
        hand.down(start);
        for (int i = 1; i <= 4; i++) hand.move(start + c.step * i);
        EXPECT_EQ(hand.row->offset(), c.row_offset);
        EXPECT_EQ(hand.list->offset(), c.list_offset);
        hand.up(start + c.step * 4);
        EXPECT_EQ(hand.presses, 0);

        const Vec2 row_offset_before = hand.row->offset();
        // Brings the row back under the start point and ends a glide that the first finger may
        // have left behind.
        hand.list->scroll_to({});
        constexpr int NEXT_FINGER = 1;
        // Another finger number, so that nothing the areas remember about finger 0 can help or
        // hinder this drag.
        hand.down(start, NEXT_FINGER);
        for (int i = 1; i <= 4; i++) hand.move(start - Vec2{10.0 * i, 0}, NEXT_FINGER);
        EXPECT_GT(hand.row->offset().x, row_offset_before.x)
            << "the row must follow the next finger, even if the list took the first one over";
    }
}

TEST(Scroll, ADragMayBeginInTheWrongDirection) {
    struct Case {
        const char* name;
        Vec2 start, first_move;
        Vec2 repeated_move;  // the finger moves by this three times, after the first move
        Vec2 row_offset, list_offset;
    };
    const Vec2 on_list = ButtonList::BELOW_ROW, on_row = ButtonList::ON_ROW, right{10, 0}, left{-10, 0}, up{0, -20};
    // On the list, the first move up begins the drag and the other two scroll 2 × 20 = 40 units.
    // In the last case the row's drag begins with the move to the left, so all three later moves
    // count: 3 × 5 = 15 sideways, while their 60 units upwards are ignored.
    const Case cases[] = {
        {"sideways on the list", on_list, right, up, {0, 0}, {0, 40}},
        {"on a row that can't scroll in the first direction", on_row, right, up, {0, 0}, {0, 40}},
        {"on a row that can, and so keeps the finger", on_row, left, {-5, -20}, {15, 0}, {0, 0}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        ButtonList hand;
        hand.down(c.start);
        Vec2 finger = c.start + c.first_move;
        hand.move(finger);
        for (int i = 0; i < 3; i++) {
            finger += c.repeated_move;
            hand.move(finger);
        }
        hand.up(finger);
        EXPECT_EQ(hand.row->offset(), c.row_offset);
        EXPECT_EQ(hand.list->offset(), c.list_offset);
        EXPECT_EQ(hand.presses, 0);
    }
}

TEST(Scroll, ARowWithoutAListAroundItCanAlsoBeDraggedBackAndForth) {
    Hand hand;
    auto& row = hand.page->add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    row.add<Button>().set_min_size(2000, 100);
    hand.frame();
    // First 10 units down, where the row can't scroll, then 20 to the left, which begins the drag.
    // Only the last 40 units scroll.
    const Vec2 start{270, 50}, wrong_way{270, 60}, drag_begins{250, 60}, end{210, 60};
    hand.down(start);
    for (const Vec2 at : {wrong_way, drag_begins, end}) hand.move(at);
    EXPECT_EQ(row.offset().x, drag_begins.x - end.x);
}

TEST(Scroll, AThumbThatRestsOnTheListDoesntDisturbAnotherFinger) {
    ButtonList hand;
    constexpr int THUMB = 0, FINGER = 1;
    // The thumb trembles by about 2.2 units, which is too little to begin a drag of its own.
    const Vec2 thumb{20, 700}, trembling_thumb{22, 701};
    const Vec2 start{400, 900}, drag_begins{400, 891}, fifty_higher{400, 841}, hundred_higher{400, 791};
    for (const bool is_thumb_first : {true, false}) {
        SCOPED_TRACE(is_thumb_first ? "the thumb comes down first" : "the thumb comes down during the drag");
        // Both rounds use the same list, so the second one has to start from the beginning again,
        // without the glide of the first.
        hand.list->scroll_to({});
        if (is_thumb_first) hand.down(thumb, THUMB);
        hand.down(start, FINGER);
        hand.move(drag_begins, FINGER);
        hand.move(fifty_higher, FINGER);
        if (!is_thumb_first) hand.down(thumb, THUMB);
        hand.move(trembling_thumb, THUMB);
        hand.move(hundred_higher, FINGER);
        EXPECT_EQ(hand.list->offset().y, 100);

        // Scrolls on from 100 to 300 within 0.1 seconds. An offset above 400 afterwards can
        // therefore only come from the glide.
        const Vec2 end_of_fling = hand.drag(hundred_higher, {0, -200}, 2000, FINGER);
        hand.up(end_of_fling, FINGER);
        hand.move(thumb, THUMB);
        hand.frames(10);
        EXPECT_TRUE(hand.list->gliding()) << "a trembling thumb must not stop the glide";
        EXPECT_GT(hand.list->offset().y, 400);
        hand.up(thumb, THUMB);
        EXPECT_EQ(hand.presses, 0) << "the button that the thumb came down on is elsewhere now";
    }
}

TEST(Scroll, AThumbThatStartsToMoveScrolls) {
    ButtonList hand;
    constexpr int THUMB = 0, FINGER = 1;
    const Vec2 thumb{20, 700}, drag_begins{20, 690}, fifty_higher{20, 640}, resting_finger{400, 900};
    hand.down(thumb, THUMB);
    hand.down(resting_finger, FINGER);
    hand.move(drag_begins, THUMB);
    hand.move(fifty_higher, THUMB);
    EXPECT_EQ(hand.list->offset().y, 50);
    // This finger never moved, but the thumb has scrolled the content away beneath it, so lifting
    // it must not press a button.
    hand.up(resting_finger, FINGER);
    EXPECT_EQ(hand.presses, 0);
}

// ---- contents ----

TEST(Scroll, ContentThatFitsIsNotDragged) {
    Hand hand;
    int presses = 0;
    auto& area = hand.page->add<ScrollArea>();
    area.add<Column>().add<Button>("", [&] { presses++; }).set_min_size(540, 300);
    hand.frame();
    // 30 units are far more than a drag needs, but a button of 300 units in a higher view leaves
    // nothing to scroll.
    const Vec2 start{270, 100}, end{270, 130};
    hand.down(start);
    hand.move(end);
    hand.up(end);
    EXPECT_EQ(presses, 1) << "the finger stayed on the button, so it presses it";
}

TEST(Scroll, ASwipeAlongARowPressesNothingEvenIfTheRowFits) {
    Hand hand;
    int presses = 0;
    auto& list = hand.page->add<ScrollArea>();
    auto& column = list.add<Column>();
    auto& row = column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    row.add<Row>().add<Button>("", [&] { presses++; }).set_min_size(200, 100);
    // Makes the column 2100 units high, so that the list can scroll although the row can't.
    column.add<Control>().set_min_size(540, 2000);
    hand.frame();
    const Vec2 on_button{50, 50};
    hand.down(on_button);
    hand.move({70, 50});
    // The finger is still on the button, which is 200 units wide. So it's the swipe that prevents
    // the press, not leaving the button.
    hand.up({120, 50});
    EXPECT_EQ(presses, 0) << "a swipe to the right";

    const Vec2 drag_begins{50, 40}, twenty_higher{50, 20};
    hand.down(on_button);
    hand.move(drag_begins);
    hand.move(twenty_higher);
    EXPECT_EQ(list.offset().y, 20) << "a vertical drag on the row scrolls the list";
    hand.up(twenty_higher);

    hand.frames(2);
    hand.tap(on_button);
    EXPECT_EQ(presses, 1);
}

TEST(Scroll, ADisabledButtonLetsTheListScroll) {
    ButtonList hand;
    // Child 0 of the column is the row, so child 3 is the third large button. It covers y from 500
    // to 700, with its centre at 600.
    Control& disabled_button = *hand.list->children()[0]->children()[3];
    disabled_button.set_enabled(false);
    const Vec2 on_button = disabled_button.view_box().centre();
    const Vec2 drag_begins = on_button - Vec2{0, 10}, fifty_higher = drag_begins - Vec2{0, 50};
    hand.down(on_button);
    hand.move(drag_begins);
    hand.move(fifty_higher);
    EXPECT_EQ(hand.list->offset().y, 50);
    hand.wait_ms(500);  // so that no glide follows
    hand.up(fifty_higher);
    // Negative notches scroll forward. The wheel must reach the list through the disabled button,
    // just as the drag did.
    hand.root_view.handle(WheelEvent{.at = on_button, .notches = -1});
    EXPECT_EQ(hand.list->offset().y, 50 + 60) << "one notch of the mouse wheel scrolls by 60 units";
    hand.list->scroll_to({});
    hand.tap(disabled_button);
    EXPECT_EQ(hand.presses, 0);
}

TEST(Scroll, PanelsAndLabelsCanBeDraggedLikeButtons) {
    Hand hand;
    auto& area = hand.page->add<ScrollArea>();
    auto& column = area.add<Column>();
    column.add<Panel>(plain_skin("#FFF6EC"), 14).set_min_size(540, 600);
    column.add<Label>("Meow").set_min_size(540, 600);
    hand.frame();
    const Vec2 on_panel{270, 300}, on_label{270, 700};
    // The three drags add up to 120 units, within the 1200 − 960 = 240 that this content can
    // scroll. Each start still lies on its panel or label after the drags before it.
    for (const Vec2 start : {on_panel, on_label, on_panel}) {
        const double offset_before = area.offset().y;
        const Vec2 drag_begins = start - Vec2{0, 10}, forty_higher = drag_begins - Vec2{0, 40};
        hand.down(start);
        hand.move(drag_begins);
        hand.move(forty_higher);
        hand.wait_ms(500);  // so that no glide follows
        hand.up(forty_higher);
        EXPECT_EQ(area.offset().y, offset_before + 40);
    }
}

// ---- gliding ----

TEST(Scroll, AFasterFlingGlidesLongerAndFarther) {
    struct Case {
        double finger_speed;                  // units per second
        double glide_seconds, glide_distance;  // measured
    };
    // No glide is faster than 5000 units per second.
    for (const Case& c : {Case{200, 0.73, 66.9}, {1000, 1.35, 381}, {5000, 1.97, 1950}, {9000, 1.97, 1950}}) {
        SCOPED_TRACE(c.finger_speed);
        ButtonList hand;
        // The fastest drag is 9000 × 0.15 = 1350 units long, so the finger ends far above the
        // view. With its glide of 1950 units, the list still stays clear of its end at 6100 − 960
        // = 5140, which would cut the glide short.
        const double drag_distance = c.finger_speed * 0.15;  // so that each drag takes 0.15 seconds
        hand.fling_up({.distance = drag_distance, .speed = c.finger_speed});
        ASSERT_TRUE(hand.list->gliding());
        const double offset_at_release = hand.list->offset().y;
        constexpr double FRAME_SECONDS = 1.0 / 60;
        double seconds = 0;
        // Time is counted in whole frames, hence the tolerance of nearly two frames below. The
        // limit of 5 seconds keeps a glide that never ends from hanging the test.
        for (; hand.list->gliding() && seconds < 5; seconds += FRAME_SECONDS) hand.frame(FRAME_SECONDS);
        EXPECT_NEAR(seconds, c.glide_seconds, 0.03);
        EXPECT_NEAR(hand.list->offset().y - offset_at_release, c.glide_distance, c.glide_distance * 0.03);
    }
}

TEST(Scroll, AGlideDoesntDependOnTheRateOfTouchEvents) {
    constexpr double DRAG_MS = 150, DRAG_DISTANCE = 300;
    // The speed can't be judged from a single move: the last one is about 63 units long at 60
    // events per second, but only half a unit at 8000.
    for (const double events_per_second : {60.0, 125.0, 240.0, 500.0, 1000.0, 8000.0}) {
        SCOPED_TRACE(events_per_second);
        ButtonList hand;
        const Vec2 start = ButtonList::NEAR_BOTTOM;
        hand.down(start);
        Vec2 finger = start;
        const double start_ms = hand.now;
        // The last event may come a little after 150 ms. At 125 per second it comes at 152 ms,
        // after about 308 units instead of 300, and the tolerance has to cover such differences.
        while (hand.now - start_ms < DRAG_MS) {
            hand.wait_ms(1000 / events_per_second);
            const double progress = (hand.now - start_ms) / DRAG_MS;
            finger.y = start.y - DRAG_DISTANCE * std::pow(progress, 2);  // accelerates to 4000 units per second
            hand.move(finger);
        }
        hand.up(finger);
        const double offset_at_release = hand.list->offset().y;
        hand.frames(300);
        constexpr double EXPECTED_GLIDE = 1080, TOLERANCE = 60;  // measured
        EXPECT_NEAR(hand.list->offset().y - offset_at_release, EXPECTED_GLIDE, TOLERANCE);
    }
}

TEST(Scroll, ASlowFingerOrOneThatStopsBeforeItLiftsStartsNoGlide) {
    ButtonList slow_hand;
    // 100 units per second is too slow for a glide, while the 200 of the slowest fling above is
    // enough. The limit lies somewhere between them.
    slow_hand.fling_up({.distance = 40, .speed = 100});
    EXPECT_FALSE(slow_hand.list->gliding());

    // Returns whether the list glides if the finger keeps still for some time before it lifts.
    const auto glides_after_rest = [](double rest_ms) {
        ButtonList hand;
        hand.down(ButtonList::NEAR_BOTTOM);
        const Vec2 end = hand.drag(ButtonList::NEAR_BOTTOM, {0, -100}, 1000);
        hand.wait_ms(rest_ms);
        hand.up(end);
        return hand.list->gliding();
    };
    // These two put the limit between 119 and 121 ms of rest. A change of that limit has to change
    // both numbers.
    EXPECT_TRUE(glides_after_rest(119));
    EXPECT_FALSE(glides_after_rest(121));
}

TEST(Scroll, ATapStopsAGlideAndPressesNothing) {
    ButtonList hand;
    hand.fling_up({.distance = 300, .speed = 2000});
    hand.frames(10);
    ASSERT_TRUE(hand.list->gliding());
    // Coming down on a gliding list stops it, and that uses up the whole tap, although the finger
    // neither moved nor left the button.
    hand.tap(ButtonList::BELOW_ROW);
    EXPECT_FALSE(hand.list->gliding());
    const Vec2 offset_after_tap = hand.list->offset();
    hand.frames(10);
    EXPECT_EQ(hand.list->offset(), offset_after_tap);
    EXPECT_EQ(hand.presses, 0);
    hand.tap(ButtonList::BELOW_ROW);
    EXPECT_EQ(hand.presses, 1) << "the list stands still, so a tap presses a button again";
}

TEST(Scroll, ScrollToEndsAGlide) {
    ButtonList hand;
    hand.fling_up({.distance = 300, .speed = 2000});
    hand.frame();
    ASSERT_TRUE(hand.list->gliding());
    const Vec2 beginning;
    hand.list->scroll_to(beginning);
    // A glide that had survived scroll_to would carry the list away from its beginning during
    // these frames.
    hand.frames(10);
    EXPECT_EQ(hand.list->offset(), beginning);
}

TEST(Scroll, ARowCanBeDraggedAfterATapOnItStoppedTheList) {
    ButtonList hand;
    // Even at the full 200 units per second, 5 frames of 1/60 second add less than 17 units to the
    // 15 of the drag. The point at y = 30 is then at most 62 units into the content, still on the
    // row, which is 100 high.
    hand.fling_up({.distance = 15, .speed = 200});  // so short that the row is still visible
    hand.frames(5);
    ASSERT_TRUE(hand.list->gliding());
    const Vec2 on_row{270, 30};
    hand.tap(on_row);
    ASSERT_FALSE(hand.list->gliding());
    constexpr int NEXT_FINGER = 1;
    // The first tap was spent on stopping the list. This finger must start afresh, so that the row
    // can take its sideways drag.
    hand.down(on_row, NEXT_FINGER);
    for (int i = 1; i <= 4; i++) hand.move(on_row - Vec2{10.0 * i, 0}, NEXT_FINGER);
    EXPECT_GT(hand.row->offset().x, 0);
}

TEST(Scroll, AGlideEndsAtTheEndOfTheContent) {
    ButtonList hand;
    const Vec2 far_beyond_the_end{0, 1e9};
    hand.list->scroll_to(far_beyond_the_end);
    const Vec2 end = hand.list->max_offset();
    EXPECT_EQ(hand.list->offset(), end);
    // The drag of 60 units can't cover the last 100 by itself, so the glide has to reach the end,
    // and must stop there at once.
    hand.list->scroll_to(end - Vec2{0, 100});
    hand.fling_up({.distance = 60, .speed = 3000});
    hand.frames(5);
    EXPECT_FALSE(hand.list->gliding());
    EXPECT_EQ(hand.list->offset(), end);
}

// ---- the mouse wheel ----

TEST(Scroll, TheWheelScrollsTheInnermostAreaThatCanStillMove) {
    ButtonList hand;
    const auto turn_wheel = [&](Vec2 at, double notches) {
        hand.root_view.handle(WheelEvent{.at = at, .notches = notches});
    };
    // Five notches back would be 300 units, but the list has only scrolled by 60, so it has to
    // stop at 0. The last check needs that 0 to show that the list kept still.
    constexpr double FORWARD = -1, FAR_BACK = 5;
    turn_wheel(ButtonList::BELOW_ROW, FORWARD);
    EXPECT_GT(hand.list->offset().y, 0);
    turn_wheel(ButtonList::BELOW_ROW, FAR_BACK);
    EXPECT_EQ(hand.list->offset().y, 0);
    // The row scrolls sideways although the wheel has only one direction, and it comes before the
    // list because it is the inner area.
    turn_wheel(ButtonList::ON_ROW, FORWARD);
    EXPECT_GT(hand.row->offset().x, 0);
    EXPECT_EQ(hand.list->offset().y, 0) << "the row could scroll, so the list keeps still";
}

}  // namespace
}  // namespace tuft
