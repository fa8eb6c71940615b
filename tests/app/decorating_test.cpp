// Buying things and decorating the den by touch.
#include "app/player.h"

#include "rules/den/catalogue.h"
#include "rules/den/placement.h"

namespace tuft {
namespace {

// Starts in a den with two rooms, with nine stars and 100 biscuits.
struct Decorator : Player {
    // The biscuits, stars and achievement go into the save before the den opens, so that the page
    // finds them from its first frame. The 240 frames afterwards are four seconds of play, which
    // let the den come to rest before a test touches it.
    Decorator() {
        save().biscuits = 100;
        for (const char* level : {"0", "1", "2"}) save().stars[level] = 3;
        save().achievements.add("explorer");  // opens the second room
        open_page("den");
        frames(240);
    }
    // Hides Player::save(), whose answer is read like JSON. This one returns a reference to the
    // running game's own save, so tests can write to it as well as read it. Where the JSON form is
    // needed, a test has to write p.Player::save().
    Save& save() { return app->store.get_save(); }

    // ---- fingers ----
    void touch(const char* phase, Vec2 at, int finger = 0) {
        // Runs one frame after each touch, so that the game handles successive touches in separate
        // frames. A loop of moves therefore also makes time pass, which the test that scrolls to
        // the other room relies on.
        Player::touch(phase, at, finger);
        frames(1);
    }
    void tap_at(Vec2 at, int finger = 0) {
        touch("down", at, finger);
        touch("up", at, finger);
    }
    // Returns where a finger has to drop a thing to put it into a cell. While a finger holds a thing, the thing is one
    // row behind the finger, so that the player can see it.
    Vec2 drop_place(int x, int y) { return cell_place(x, y + 1); }
    // Drags from one point to another and keeps the finger down.
    void drag_and_hold(Vec2 from, Vec2 to) {
        // The finger moves in five equal steps instead of one jump. From (0, 0) to (100, 50) it
        // passes (20, 10), (40, 20), (60, 30) and (80, 40) before it reaches the goal. With the
        // first touch that takes six frames.
        touch("down", from);
        for (int i = 1; i <= 5; i++) touch("move", from + (to - from) * (i / 5.0));
    }
    void drag(Vec2 from, Vec2 to) {
        drag_and_hold(from, to);
        touch("up", to);
    }
    // Adds two frames, so that the page has reacted before the test looks at it. Where something
    // needs longer to settle, the tests wait for more frames themselves.
    void press(const char* id) {
        Player::press(id);
        frames(2);
    }

    // ---- what the player sees ----
    std::string message() { return text_or(page_state()["toast"]); }
    // Asks for the controls anew at each call, so the text is current. If there is no control with
    // this id, the result is empty, and a comparison with the expected text fails without stopping
    // the test.
    std::string text_of(std::string_view id) {
        for (const Json& control : ask({{"do", "controls"}}))
            if (control["id"] == id) return text_or(control["text"]);
        return {};
    }

    // ---- the player's things ----
    // Gives the player two of each thing. Those that are in no room are in the tray.
    void own_two_of_each(std::initializer_list<const char*> ids) {
        // Sets the number instead of adding to it, and costs no biscuits. An id that has no entry
        // yet gets one.
        for (const char* id : ids) save().inventory.owned[id].earned = 2;
    }
    // Returns the list in the save itself: what a test adds or changes here is changed in the
    // game's save. Rooms count from 0, and the room must exist.
    std::vector<DenItem>& items(int room = 0) { return save().den.rooms[size_t(room)].items; }
    // Finds the first thing with this id, or returns null if the room has none. The pointer leads
    // into the room's list, so it must not be kept while things are added, removed or put away.
    // The tests look the thing up again after each action.
    const DenItem* find(ThingId id, int room = 0) {
        const auto found = std::ranges::find(items(room), id, &DenItem::id);
        return found == items(room).end() ? nullptr : &*found;
    }
    // The number matches the end of the button's id: after "look-wall-2" has been chosen, this
    // returns 2.
    int wallpaper(int room) { return int(save().den.rooms[size_t(room)].wall); }
    void look_at_middle_of_first_room() { call_page("look_at", 4, 4); }
};

using DecoratingTest = GameTest;

TEST_F(DecoratingTest, TheShopIgnoresTapsWhileItOpens) {
    Decorator p;
    p.press("shopBtn");
    EXPECT_EQ(p.text_of("buy-cushion"), "Buy 20");
    // Only two frames have passed since the shop was opened, so this tap comes too early. The
    // check above shows that the button is already there, so the biscuits aren't kept merely
    // because there was nothing to hit.
    p.tap_at(p.middle_of("buy-cushion"));
    EXPECT_EQ(p.save().biscuits, 100);
}

TEST_F(DecoratingTest, ADoubleTapInTheShopBuysAThingOnlyOnce) {
    Decorator p;
    p.press("shopBtn");
    p.frames(36);  // until the shop accepts taps
    for (int tap = 0; tap < 2; tap++) p.tap_at(p.middle_of("buy-cushion"));
    EXPECT_EQ(p.message(), "Cushion is yours!");
    // One cushion costs 20, so 80 of the 100 biscuits are left. A second purchase would leave 60.
    EXPECT_EQ(p.save().biscuits, 80);
    EXPECT_EQ(p.text_of("buy-cushion"), "Place it");
    EXPECT_TRUE(p.sees("shopClose")) << "the second tap must not press \"Place it\"";
}

TEST_F(DecoratingTest, AThingFromTheShopCanBePlacedAndDragged) {
    Decorator p;
    p.own_two_of_each({"cushion"});
    p.press("shopBtn");
    const char* const place_cushion = "buy-cushion";  // the button says "Place it", as the player owns a cushion
    p.press(place_cushion);
    EXPECT_EQ(p.message(), "Drag it where you like, then tap Done");
    // The game has chosen a cell for the cushion by itself, and the drag has to start from there.
    // Without a cushion in the room, the lines below would read through a null pointer, so the
    // test must stop here.
    ASSERT_TRUE(p.find("cushion"));
    // The finger lifts over cell (6, 5), and the cushion, one row behind it, lands in (6, 4).
    p.drag(p.thing_place("cushion"), p.drop_place(6, 4));
    EXPECT_EQ(*p.find("cushion"), (DenItem{.id = "cushion", .x = 6, .y = 4}));
}

TEST_F(DecoratingTest, TheShopSaysHowManyBiscuitsAreMissing) {
    constexpr double PRICE_OF_CAT_TREE = 60, REMAINING_BISCUITS = 20;
    Decorator p;
    // With 80 biscuits the player can afford either thing, so the rug's button offers to sell it
    // for 30. The cat tree takes 60 of them. The remaining 20 are 10 short of the rug's price,
    // which the button must then say.
    p.save().biscuits = PRICE_OF_CAT_TREE + REMAINING_BISCUITS;
    p.press("shopBtn");
    EXPECT_EQ(p.text_of("buy-rug_big"), "Buy 30");
    p.press("buy-cat_tree");
    EXPECT_EQ(p.save().biscuits, REMAINING_BISCUITS);
    EXPECT_EQ(p.text_of("buy-rug_big"), "30 · need 10 more");
}

TEST_F(DecoratingTest, AWindowMovesAlongItsWall) {
    Decorator p;
    p.press("decoBtn");
    ASSERT_EQ(p.find("window")->x, 1);
    // The difference between two cells gives the distance on the screen, wherever the view stands.
    // The extra 4 units make the finger stop slightly beside the column, so the result is right
    // only if the window snaps.
    const Vec2 two_columns = p.cell_place(2, 0) - p.cell_place(0, 0), a_little_more{4, 0};
    const Vec2 window = p.thing_place("window");
    p.drag(window, window + two_columns + a_little_more);
    EXPECT_EQ(p.find("window")->x, 1 + 2) << "the window must snap to a column";
}

TEST_F(DecoratingTest, AThingFromTheTrayCanBeDraggedToAnotherRoomTurnedAndPutAway) {
    Decorator p;
    p.save().inventory.owned["cat_tree"].earned = 1;
    p.press("decoBtn");
    p.frames(30);
    // The view is 540 units wide, so the first point is 40 units from its right edge.
    const Vec2 screen_edge{500, 400}, middle_of_other_room{300, 450};
    // The view scrolls while the finger holds a thing at the edge of the screen.
    const auto scroll_to_other_room = [&] {
        // The finger stays at one point, but each touch runs a frame, so the thing is held at the
        // edge for 80 frames, more than a second.
        for (int i = 0; i < 80; i++) p.touch("move", screen_edge);
    };
    // The finger stays down after this. Scrolling and dropping continue the same drag, which
    // therefore begins in the tray and ends in the other room.
    p.drag_and_hold(p.middle_of("tray-cat_tree"), p.cell_place(7, 5));
    scroll_to_other_room();
    p.touch("move", middle_of_other_room);
    p.touch("up", middle_of_other_room);
    ASSERT_TRUE(p.find("cat_tree", 1));

    // Nothing has to be selected first: the buttons for turning and putting away act on the thing
    // that was just dropped.
    p.press("turnBtn");
    EXPECT_EQ(p.find("cat_tree", 1)->turn_steps, 1);
    p.press("awayBtn");
    EXPECT_FALSE(p.find("cat_tree", 1));
}

TEST_F(DecoratingTest, AThingThatIsDroppedOutsideTheDenGoesBackToTheTray) {
    Decorator p;
    p.save().inventory.owned["cat_tree"].earned = 1;
    p.press("decoBtn");
    p.frames(30);
    // The Done button serves only as a point on the screen that belongs to no room.
    const Vec2 outside_of_den = p.middle_of("doneBtn");
    p.drag(p.middle_of("tray-cat_tree"), outside_of_den);
    EXPECT_FALSE(p.find("cat_tree", 0) || p.find("cat_tree", 1));
    EXPECT_TRUE(p.sees("tray-cat_tree"));
}

TEST_F(DecoratingTest, ANewWallpaperIsForTheRoomInView) {
    const char *const free_wallpaper = "look-wall-2", *const paid_wallpaper = "look-wall-3";
    Decorator p;
    p.press("decoBtn");
    // The last argument is the room, counted from 0, so this shows the second room. The view gets
    // half a second to arrive before the wallpapers are opened.
    p.call_page("look_at", 4, 4, 1);
    p.frames(30);
    p.press("looksBtn");
    p.press(free_wallpaper);
    EXPECT_EQ(p.wallpaper(1), 2);
    // A paid wallpaper takes two presses: one to choose it and one to buy it. The free one above
    // is on the wall after a single press.
    p.press(paid_wallpaper);
    p.press("lookBuy");
    EXPECT_EQ(p.wallpaper(1), 3);
    // Done must lead straight back to the den with its shop button, even though the list of
    // wallpapers is still open.
    p.press("doneBtn");
    EXPECT_TRUE(p.sees("shopBtn"));
}

TEST_F(DecoratingTest, AWallpaperIsForTheRoomInView) {
    Decorator p;
    p.press("decoBtn");
    p.press("looksBtn");
    p.frames(30);
    ASSERT_EQ(p.text_of("lookRoom"), "Snug ⇄");
    constexpr int SECOND_FINGER = 1;
    const Vec2 wallpaper = p.middle_of("look-wall-2");
    const Vec2 right_edge{500, 400}, left_edge{20, 400};
    const auto move_view_to_other_room = [&] {
        // Each swipe pulls the view 480 units to the left with the first finger, while the second
        // finger rests on the tray.
        for (int swipe = 0; swipe < 2; swipe++) p.drag(right_edge, left_edge);
    };
    p.touch("down", wallpaper, SECOND_FINGER);
    move_view_to_other_room();
    p.frames(2);
    EXPECT_EQ(p.text_of("lookRoom"), "Snug ⇄") << "the tray doesn't change while a finger is on it";
    // The finger is cancelled, not lifted, because lifting it on the wallpaper could count as a
    // tap and choose that wallpaper. Only then may the tray show the new room.
    p.touch("cancel", wallpaper, SECOND_FINGER);
    p.frames(2);
    EXPECT_EQ(p.text_of("lookRoom"), "Play room ⇄");
    p.press("look-wall-3");
    p.press("lookBuy");
    // The first room must keep its wallpaper 0. Together with the next check this shows that the
    // purchase went to the room that the tray names, and to no other.
    EXPECT_EQ(p.wallpaper(0), 0);
    EXPECT_EQ(p.wallpaper(1), 3);
}

TEST_F(DecoratingTest, IfBothRoomsAreInViewThePlayerChoosesOneForTheWallpaper) {
    Decorator p;
    p.press("decoBtn");
    p.press("looksBtn");
    p.resize_window(1600, 900);
    p.frames(2);
    // The test doesn't depend on which room is chosen at first in a wide window. It reads the name
    // and derives the other one.
    const std::string first = p.text_of("lookRoom"), other = first == "Snug ⇄" ? "Play room ⇄" : "Snug ⇄";
    // Three presses switch there, back and there again. The second of waiting after each press
    // also shows that the choice lasts and isn't replaced by the view's own choice.
    for (const std::string& room : {other, first, other}) {
        p.press("lookRoom");
        p.frames(60);
        EXPECT_EQ(p.text_of("lookRoom"), room);
    }
}

TEST_F(DecoratingTest, AWindowInTheTrayShowsTheCurrentSky) {
    constexpr double SECONDS_UNTIL_NIGHT = 4200;
    Decorator p;
    // The tray shows what is in no room, and one window already hangs on the wall, so the player
    // needs more than that one.
    p.save().inventory.owned["window"].earned = 5;
    // Returns how blue the window's panes are some seconds after the start, 0 to 1.
    const auto blue_of_panes_after = [&](double seconds) {
        // The clock counts milliseconds. It is set before decorating starts, so the tray is opened
        // at the new time.
        p.set_clock(START_TIME + seconds * 1000);
        p.press("decoBtn");
        p.frames(40);
        const Image screen = picture(p);
        // Places are in units of a screen that is 540 wide, but the picture is in pixels. In a
        // picture of 1080 pixels, one unit is two pixels.
        const double pixels_per_unit = screen.w / 540.0;
        const Vec2 middle = p.middle_of("tray-window") * pixels_per_unit;
        constexpr int SIDE = 16;  // side of a square in the upper half of the panes, in pixels
        // The square is centred from left to right, 8 pixels to each side, but ends at the middle
        // from top to bottom. It covers the 16 rows above the middle.
        const int left = int(middle.x) - SIDE / 2, top = int(middle.y) - SIDE;
        double sum = 0;
        for (int y = top; y < top + SIDE; y++)
            for (int x = left; x < left + SIDE; x++) sum += screen.at(x, y)[2] / 256.0;
        // Decorating has to end here, as the next call begins it again with its own time.
        p.press("doneBtn");
        return sum / (SIDE * SIDE);
    };
    const double day = blue_of_panes_after(0), night = blue_of_panes_after(SECONDS_UNTIL_NIGHT);
    EXPECT_GT(day, 0.6);
    // Night is compared with the measured day, not with a fixed value: if the day gives 0.7, the
    // night must stay below 0.55.
    EXPECT_LT(night, day - 0.15);
}

TEST_F(DecoratingTest, DraggingUpTakesAThingOutOfTheTray) {
    for (const bool is_tray_full : {false, true}) {  // only a full tray can be scrolled
        SCOPED_TRACE(is_tray_full ? "full tray" : "tray with room left");
        Decorator p;
        if (is_tray_full) p.own_two_of_each({"bowl_food", "bowl_water", "post_scratch", "plant_pot", "cat_tree"});
        p.press("decoBtn");
        p.frames(30);
        const Vec2 yarn = p.middle_of("tray-toy_yarn");
        constexpr int LEFT_COLUMN = 1, RIGHT_COLUMN = 7, FRONT_ROW = 7;
        // The other things push the yarn to the right side of a full tray. The goal is a column on
        // the opposite side, so that the way to it is long and flat in both rounds.
        const bool is_yarn_on_right_of_screen = is_tray_full;
        const Vec2 floor_on_other_side =
            p.cell_place(is_yarn_on_right_of_screen ? LEFT_COLUMN : RIGHT_COLUMN, FRONT_ROW);
        const Vec2 way = floor_on_other_side - yarn;
        const Vec2 above_yarn{yarn.x, floor_on_other_side.y};
        // Each path lists where the finger moves after it has touched the yarn. Two expectations
        // depend on the tray: a full one takes a sideways start as scrolling, while one that can't
        // scroll lets the yarn go. In the last case the finger rises 115 units over 300 sideways,
        // which must not take the yarn out of either tray.
        const struct {
            const char* direction;
            std::vector<Vec2> path;
            bool is_taken_out;
        } CASES[] = {
            {"up, and then to the side", {yarn - Vec2{0, 20}, above_yarn, floor_on_other_side}, true},
            {"at a flat angle: a full tray scrolls",
             {yarn + way * 0.1, yarn + way * 0.5, floor_on_other_side}, !is_tray_full},
            {"first to the side, and then up: a full tray scrolls",
             {yarn - Vec2{10, 0}, yarn - Vec2{10, 30}, floor_on_other_side}, !is_tray_full},
            {"along the tray", {yarn - Vec2{20, 5}, yarn - Vec2{80, 18}}, false},
            {"along the tray, but rising, as a thumb moves",
             {yarn + Vec2{100, -10}, yarn + Vec2{200, -45}, yarn + Vec2{300, -115}}, false},
        };
        // The yarn's place was measured once, with the tray at its start. A case that scrolls the
        // tray would make the next one touch something else, so each case begins with this large
        // turn of the wheel.
        const auto scroll_tray_to_its_start = [&] {
            p.ask({{"do", "wheel"}, {"x", yarn.x}, {"y", yarn.y}, {"by", 50}});
        };
        for (const auto& [direction, path, is_taken_out] : CASES) {
            SCOPED_TRACE(direction);
            const size_t things_before = p.items().size();
            scroll_tray_to_its_start();
            p.touch("down", yarn);
            for (const Vec2 at : path) p.touch("move", at);
            p.touch("up", path.back());
            EXPECT_EQ(p.items().size() - things_before, is_taken_out ? 1u : 0u);
            // Puts the yarn back into the tray, where the next case has to find it.
            if (is_taken_out) p.press("awayBtn");
        }
    }
}

TEST_F(DecoratingTest, TheShopSaysWhenThereIsNoRoomLeft) {
    Decorator p;
    const auto fill_room_with_plants = [&](int room) {
        // Each plant is written into the room before the next search, so free places run out and
        // the loop ends when none is found.
        while (const auto free_place = find_spot(p.save().den.rooms[size_t(room)], "plant_pot", 0, 0))
            p.items(room).push_back(*free_place);
    };
    // Both rooms must be full, as a free place in either would contradict the expected message.
    for (const int room : {0, 1}) fill_room_with_plants(room);
    const auto fill_tray_so_that_it_must_scroll_to_cushion = [&] {
        p.own_two_of_each({"bowl_food", "bowl_water", "post_scratch", "cushion", "cat_tree", "fountain"});
    };
    fill_tray_so_that_it_must_scroll_to_cushion();
    p.press("shopBtn");
    const char* const place_cushion = "buy-cushion";  // the button says "Place it", as the player owns a cushion
    p.press(place_cushion);
    EXPECT_EQ(p.message(), "No room left. Put something away first");
    EXPECT_TRUE(p.sees("tray-cushion"));
}

// Drags the yarn to another cell, and interrupts that before the finger lifts.
TEST_F(DecoratingTest, AnInterruptedDragNeverLosesAThing) {
    constexpr int SECOND_FINGER = 1;
    Decorator p;
    p.press("decoBtn");
    p.look_at_middle_of_first_room();
    const Vec2 goal = p.drop_place(6, 3);
    // These are copies, so they stay as they are when the room's list changes. The comparisons
    // cover the whole item, not only its cell.
    const DenItem old_place = *p.find("toy_yarn"), new_place{.id = "toy_yarn", .x = 6, .y = 3};
    // An interruption either drops the yarn where it is held, or gives up the drag and leaves the
    // yarn in its old cell. No case may make it vanish.
    const struct {
        const char* interruption;
        std::function<void()> interrupt;
        DenItem place_after;
    } CASES[] = {
        {"a second finger moves the view",
         [&] {
             const Vec2 beside_yarn{100, 300}, a_little_further{80, 280};
             p.touch("down", beside_yarn, SECOND_FINGER);
             p.touch("move", a_little_further, SECOND_FINGER);
             p.touch("up", goal);
         },
         old_place},
        {"a cancelled touch drops the thing", [&] { p.touch("cancel", {}); }, new_place},
        {"suspending the game drops the thing",
         [&] {
             p.suspend();
             p.resume();
             p.frames(1);
         },
         new_place},
        {"the player presses Done with another finger",
         [&] {
             // Done ends decorating while the first finger still holds the yarn, so lifting that
             // finger afterwards must change nothing. Decorating is then started again for the
             // next case.
             p.tap_at(p.middle_of("doneBtn"), SECOND_FINGER);
             p.touch("up", goal);
             p.press("decoBtn");
         },
         old_place},
    };
    // The cases leave different fingers down, so both are cancelled. The yarn's old place is
    // written to the save first and then handed to the page, so that the two agree. The view is
    // reset as well, because a case may have moved it and `goal` was computed only once.
    const auto lift_fingers_and_put_yarn_back = [&] {
        p.touch("cancel", goal);
        p.touch("cancel", goal, SECOND_FINGER);
        *std::ranges::find(p.items(), ThingId("toy_yarn"), &DenItem::id) = old_place;
        p.call_page("set_layout", p.Player::save()["den"]["rooms"][0]["items"]);
        p.look_at_middle_of_first_room();
    };
    for (const auto& [interruption, interrupt, place_after] : CASES) {
        SCOPED_TRACE(interruption);
        p.drag_and_hold(p.thing_place("toy_yarn"), p.drop_place(6, 3));
        EXPECT_EQ(*p.find("toy_yarn"), old_place) << "a dragged thing must keep its place until it is dropped";
        interrupt();
        ASSERT_TRUE(p.find("toy_yarn"));
        EXPECT_EQ(*p.find("toy_yarn"), place_after);
        lift_fingers_and_put_yarn_back();
    }
}

TEST_F(DecoratingTest, ADragGoesOnWhenTheWindowChangesItsSize) {
    Decorator p;
    p.press("decoBtn");
    p.look_at_middle_of_first_room();
    p.drag_and_hold(p.thing_place("toy_yarn"), p.drop_place(6, 3));
    p.resize_window(1024, 768);
    p.frames(2);
    // The new size changes where each cell is on the screen, so the goal must be computed after
    // it. There is no second "down": the finger that took the yarn before the change also drops
    // it.
    const Vec2 goal = p.drop_place(2, 5);
    p.touch("move", goal);
    p.touch("up", goal);
    EXPECT_EQ(*p.find("toy_yarn"), (DenItem{.id = "toy_yarn", .x = 2, .y = 5}));
}

// The yarn is dropped behind the cat tree, which then covers it on the screen.
TEST_F(DecoratingTest, AThingBehindATallThingCanBeMovedAgain) {
    Decorator p;
    p.save().inventory.owned["cat_tree"].earned = 1;
    p.press("decoBtn");
    const Json yarn = {{"id", "toy_yarn"}, {"x", 5}, {"y", 3}}, cat_tree = {{"id", "cat_tree"}, {"x", 3}, {"y", 4}};
    p.call_page("set_layout", Json::array({yarn, cat_tree}));
    p.look_at_middle_of_first_room();
    p.drag(p.cell_place(5, 3), p.drop_place(3, 3));
    ASSERT_EQ(*p.find("toy_yarn"), (DenItem{.id = "toy_yarn", .x = 3, .y = 3}));

    // From here on, a finger at this point touches both the yarn and the picture of the cat tree
    // in front of it. The yarn, whose cell it is, must win.
    const Vec2 covered_cell = p.cell_place(3, 3);
    p.drag(covered_cell, p.drop_place(2, 6));
    EXPECT_EQ(*p.find("toy_yarn"), (DenItem{.id = "toy_yarn", .x = 2, .y = 6}));
    EXPECT_EQ(*p.find("cat_tree"), (DenItem{.id = "cat_tree", .x = 3, .y = 4}));

    // The finger has to move one column to the right and one row to the front, because a held
    // thing is shown one row behind it. It goes from cell (3, 3) to (4, 4), while the cat tree
    // moves from (3, 4) to (4, 4).
    const Vec2 one_cell_to_the_right = p.drop_place(4, 4) - p.cell_place(3, 4);
    p.drag(covered_cell, covered_cell + one_cell_to_the_right);
    EXPECT_EQ(*p.find("cat_tree"), (DenItem{.id = "cat_tree", .x = 4, .y = 4}))
        << "without the yarn, the finger must take the cat tree, which covers the cell";
}

}  // namespace
}  // namespace tuft
