// Tests of the decorating mode, in which the player moves, turns, adds and removes the den's things.
#include "den/simulation/decorator.h"

#include "den/simulation/household.h"
#include "rules/den/catalogue.h"
#include "rules/den/rooms.h"
#include "rules/den/shop.h"
#include "support/dens.h"

namespace tuft::den {
namespace {

// Returns the middle of a cell, in world units.
constexpr Vec2 in_cell(double column, double row) { return cell_corner(column + 0.5, row + 0.5); }

// A den in decorating mode.
struct DecoratedHousehold : Household {
    // Bound to the decorator inside this object's own world. A copied DecoratedHousehold would
    // still refer to the decorator of the original, so pass it by reference.
    Decorator& decorator = world.decorator;
    DecoratedHousehold() { decorator.begin(); }

    // Needs at least one thing in the first room. The reference points into the room's vector, so
    // a change to the list of things can make it invalid.
    const DenItem& first_item() const { return save.den.rooms[0].items[0]; }
    // Sets the number of earned copies and doesn't add to it. Things that already stand in the den
    // use up copies, so only the rest is spare.
    void set_owned(ThingId id, int copies) { save.inventory.owned[id.text()].earned = copies; }
    // Drags the thing at one point to another point. Returns false if the thing can't stand there.
    bool drag(Vec2 from, Vec2 to) {
        // `value()` throws if nothing can be touched at `from`, so a wrong start point fails the
        // test instead of passing as a refused drop.
        decorator.grab(world.map.thing_at(from).value(), from);
        decorator.move_carried(to);
        return decorator.drop_carried();
    }
    void discard_toasts() { new_toasts(); }
    // Returns the text of all toasts since the last call.
    std::string new_toasts() {
        // The toasts may still wait in the world if no frame has run since the last action. This
        // call also collects sounds and events, so tests that run no frames have to call
        // `new_toasts` before they look at those.
        take_news();
        std::string text;
        // The exchange empties the list, so the next call starts afresh. The texts are joined
        // without a separator: a comparison with one toast also fails if that toast came twice or
        // another came with it.
        for (const std::string& toast : std::exchange(toasts, {})) text += toast;
        return text;
    }
};

// ---- dragging

TEST(Decorator, ADraggedThingStandsOneRowBehindTheFinger) {
    DecoratedHousehold home;
    const ThingRef ball = home.keep_only({"toy_yarn", 3, 3});
    home.discard_toasts();
    // The finger stays in row 3 and moves one column to the right. Rows count from the wall, so
    // one row behind the finger is row 2.
    EXPECT_TRUE(home.drag(in_cell(3, 3), in_cell(4, 3)));
    EXPECT_EQ(home.first_item(), (DenItem{"toy_yarn", 4, 2}));
    EXPECT_EQ(home.decorator.selected, ball);
    EXPECT_EQ(home.new_toasts(), "");
    // No frame has run, so the event is in `events` only because `new_toasts` has just collected
    // the news.
    EXPECT_EQ(home.event_count(daily::Event::Type::move), 1);
}

TEST(Decorator, AThingCanBeDroppedWhereItStoodBefore) {
    DecoratedHousehold home;
    home.keep_only({"toy_yarn", 4, 2});
    const Vec2 one_row_before_the_ball = in_cell(4, 3);
    // The finger ends in row 3, so the ball is meant for row 2, which is its own cell. The check
    // for free space must not count the dragged thing as an obstacle to itself.
    EXPECT_TRUE(home.drag(in_cell(4, 2), one_row_before_the_ball));
    EXPECT_EQ(home.first_item(), (DenItem{"toy_yarn", 4, 2}));
}

TEST(Decorator, AThingCannotBeDroppedIntoTheWall) {
    DecoratedHousehold home;
    home.keep_only({"toy_yarn", 4, 2});
    home.discard_toasts();
    // Finger in row 1 gives row 0, the first row of the floor. Finger in row 0 would give row -1.
    // The second drag starts at column 4, row 0, because the first one has put the ball there.
    const Vec2 finger_in_second_row = in_cell(4, 1), finger_in_first_row = in_cell(5, 0);
    EXPECT_TRUE(home.drag(in_cell(4, 2), finger_in_second_row)) << "the ball has to reach the first row";
    EXPECT_FALSE(home.drag(in_cell(4, 0), finger_in_first_row)) << "one row behind the finger is the wall";
    EXPECT_EQ(home.new_toasts(), "Keep it inside the room");
    EXPECT_TRUE(home.decorator.refused);
    EXPECT_EQ(home.first_item(), (DenItem{"toy_yarn", 4, 0}));
}

TEST(Decorator, AThingIsHeldWhereItWasTouched) {
    DecoratedHousehold home;
    home.keep_only({"rug_small", 1, 2});
    const Vec2 last_cell_of_rug = in_cell(3, 3);  // the rug covers 3 columns and 2 rows
    // The rug covers columns 1 to 3 and rows 2 to 3, so the finger holds it 2 columns and 1 row
    // from its first cell. From the finger at 6, 6 that gives 4, 5, and one row behind it is 4, 4.
    EXPECT_TRUE(home.drag(last_cell_of_rug, in_cell(6, 6)));
    EXPECT_EQ(home.first_item(), (DenItem{"rug_small", 4, 4})) << "its last cell has to follow the finger";

    home.keep_only({"post_scratch", 2, 4});
    // This point lies above the post's cell by the height of the post, so it's found only because
    // touches count on the whole drawn thing. Moving one column sideways still sets the post one
    // row back, from 2, 4 to 3, 3.
    const Vec2 top_of_post = in_cell(2, 4) - Vec2{0, thing_height("post_scratch")};
    const Vec2 one_column{CELL_WIDTH, 0};
    EXPECT_TRUE(home.drag(top_of_post, top_of_post + one_column));
    EXPECT_EQ(home.first_item(), (DenItem{"post_scratch", 3, 3}));
}

TEST(Decorator, AnImpossibleMoveChangesNothingAndAToastSaysWhy) {
    DecoratedHousehold home;
    add_room(home.save.den, home.save.inventory, "playroom");
    home.keep_only({"toy_yarn", 3, 3});
    home.add_thing({"bed_basket", 5, 6});
    const std::vector<DenItem> items_before = home.first_room_items();
    const struct {
        const char* place;
        Vec2 finger;
        std::string_view toast;
    } CASES[] = {
        {"on the basket", in_cell(6, 7), "Something's already there"},
        {"at the door", in_cell(6, 1), "Keep the doorway clear"},
        {"in the wall between the rooms", in_cell(8, 4), "Keep it inside the room"},
        {"to the left of the den", in_cell(-3, 4), "Keep it inside the room"},
        {"far below the den", in_cell(3, 30), "Keep it inside the room"},
    };
    // Each case can start at 3, 3 because a refused drop leaves the ball there. The ball aims one
    // row behind each finger: for the basket that is 6, 6, and for the door 6, 0.
    for (const auto& [place, to, toast] : CASES) {
        SCOPED_TRACE(place);
        // `sounds` keeps everything since the den was made, so without this the "nope" of an
        // earlier case would satisfy the check below.
        home.sounds.clear();
        EXPECT_FALSE(home.drag(in_cell(3, 3), to));
        // Has to come before the check of the sound, because this call fetches the sounds of the
        // refused drop from the world.
        EXPECT_EQ(home.new_toasts(), toast);
        EXPECT_TRUE(home.has_played("nope"));
        EXPECT_EQ(home.first_room_items(), items_before);
    }
    // `run_until` also returns when its time is up, so the check after it decides whether the mark
    // has gone.
    home.run_until([&] { return !home.decorator.refused; }, 1);
    EXPECT_FALSE(home.decorator.refused) << "the mark at the refused place has to disappear within a second";
}

// If things overlap, a finger usually drags the frontmost one. But if the selected thing is hidden so much that no
// finger could touch its visible part, a finger anywhere on its outline drags it.
TEST(Decorator, AHiddenThingCanBeDraggedWhileItIsSelected) {
    DecoratedHousehold home;
    const ThingRef hidden_bowl = home.keep_only({"bowl_food", 3, 3});
    const ThingRef tree = home.add_thing({"cat_tree", 3, 4});
    const ThingRef visible_bowl = home.add_thing({"bowl_water", 5, 3});
    const ThingRef cushion = home.add_thing({"cushion", 5, 4});
    // Nothing is selected yet, so the tree wins: it stands one row nearer to the viewer and covers
    // the bowl.
    EXPECT_EQ(home.decorator.grabbable_at(in_cell(3, 3)), tree);
    home.decorator.select(hidden_bowl);
    EXPECT_EQ(home.decorator.grabbable_at(in_cell(3, 3)), hidden_bowl);
    // This point is in the row before the bowl, outside its outline, so the selection makes no
    // difference here.
    EXPECT_EQ(home.decorator.grabbable_at(in_cell(3, 4)), tree);
    EXPECT_EQ(home.decorator.grabbable_at(in_cell(6, 6)), NO_THING);

    home.decorator.select(visible_bowl);
    // The middle of column 5, 2 units above the border between rows 3 and 4. The cushion in row 4
    // reaches up to here and overlaps the bowl in row 3.
    const Vec2 on_bowl_and_cushion = cell_corner(5.5, 4) - Vec2{0, 2};
    EXPECT_EQ(home.decorator.grabbable_at(on_bowl_and_cushion), cushion) << "the bowl can be touched elsewhere";
}

TEST(Decorator, FipLeapsToTheFloorIfItsBedIsLifted) {
    DecoratedHousehold home;
    const ThingRef bed = home.keep_only({"bed_basket", 3, 3});
    home.put_fip({2, 3});
    home.world.use_thing(bed);
    home.run_until_thing_used();
    // Waits for a leap to end before it looks where the Fip is, because the Fip is in the air
    // until then. If no leap is under way, no frame runs and the present state counts.
    const auto is_on_bed_after_leap = [&] {
        home.run_until([&] { return home.world.fip.leap.is_over(); }, 1);
        return bool(home.world.fip_appearance().on_thing);
    };
    ASSERT_TRUE(is_on_bed_after_leap());
    // The bed is only lifted here and not moved, which is enough to send the Fip to the floor.
    home.decorator.grab(bed, in_cell(3, 3));
    EXPECT_FALSE(is_on_bed_after_leap()) << "the finger on the bed would hide the Fip";
    // Cancelling puts the bed back under the Fip, so it returns to it. After the real move below,
    // it stays on the floor.
    home.decorator.cancel_drag();
    EXPECT_TRUE(is_on_bed_after_leap());
    EXPECT_TRUE(home.drag(in_cell(3, 3), in_cell(6, 6)));
    EXPECT_FALSE(is_on_bed_after_leap());
}

TEST(Decorator, FipMakesRoomForADroppedThing) {
    DecoratedHousehold home;
    const Cell fip_cell{3, 3};
    home.keep_only({"toy_yarn", 7, 7});
    home.put_fip(fip_cell);
    // Shows that the ball can be reached at first, so the result at the end of the test comes from
    // the pots.
    EXPECT_TRUE(home.world.map.unreachable_things().empty());
    const Vec2 one_row_in_front_of_fip = in_cell(3, 4);
    // One row behind the finger is row 3, so the ball lands in the very cell where the Fip rests.
    EXPECT_TRUE(home.drag(in_cell(7, 7), one_row_in_front_of_fip));
    home.run_until([&] { return home.is_resting(); }, 2);
    EXPECT_NE(home.world.fip.nearest_cell(), fip_cell);

    // The ball is in the corner at column 0 of the last row, and the pots take its only two
    // neighbours, 0, 6 and 1, 7. The free cell at 1, 6 touches it only diagonally, which isn't a
    // way. The list is written directly, without the decorator, so the world has to be told.
    const auto shut_ball_into_corner = [&] {
        home.first_room_items() = {{"toy_yarn", 0, 7}, {"pot_daisy", 0, 6}, {"pot_daisy", 1, 7}};
        home.world.on_den_changed();
    };
    shut_ball_into_corner();
    const ThingRef ball{.room = 0, .index = 0};
    EXPECT_EQ(home.world.map.unreachable_things(), std::vector{ball});
}

// ---- commands

TEST(Decorator, AThingIsNotTurnedIfThereIsNoRoom) {
    DecoratedHousehold home;
    // It covers 3 columns and 2 rows, here rows 6 and 7. Turned, it would cover rows 6 to 8, but
    // row 7 is the last.
    const DenItem rug_in_last_two_rows{"rug_small", 2, 6};
    home.keep_only(rug_in_last_two_rows);
    home.decorator.select_at(in_cell(3, 6));
    EXPECT_FALSE(home.decorator.turn_selected()) << "the turned rug would need three rows";
    EXPECT_EQ(home.new_toasts(), "No room to turn it here");
    EXPECT_EQ(home.first_item().turn_steps, 0);
}

TEST(Decorator, ASecondTurnTurnsABedBack) {
    DecoratedHousehold home;
    home.keep_only({"bed_basket", 2, 6});
    home.decorator.select_at(in_cell(3, 6));
    EXPECT_TRUE(home.decorator.turn_selected());
    EXPECT_EQ(home.first_item().turn_steps, 1);
    // The steps go 0, 1, 0: this bed has just two directions, so the second turn leads back to the
    // first.
    EXPECT_TRUE(home.decorator.turn_selected());
    EXPECT_EQ(home.first_item().turn_steps, 0);
}

TEST(Decorator, AThingThatWasPutAwayIsSpareAndNoLongerSelected) {
    DecoratedHousehold home;
    home.keep_only({"bed_basket", 2, 6});
    home.decorator.select_at(in_cell(3, 6));
    home.discard_toasts();
    EXPECT_TRUE(home.decorator.put_away_selected());
    EXPECT_EQ(home.new_toasts(), "Basket bed put away");
    EXPECT_EQ(spare_count(home.save, "bed_basket"), 1);
    // Putting the bed away has cleared the selection, so this call and the next have nothing to
    // work on and return false.
    EXPECT_FALSE(home.decorator.put_away_selected());
    EXPECT_FALSE(home.decorator.turn_selected());
}

TEST(Decorator, ASpareThingIsPutIntoTheNearestGoodPlace) {
    DecoratedHousehold home;
    home.keep_only({"toy_yarn", 2, 5});
    const Vec2 on_ball = in_cell(2, 5);
    // Far more copies than the test places, so that a lack of spare cushions can't end the loop.
    home.set_owned("cushion", 80);
    // The first three cushions are put beside the ball. The fourth one isn't, because the Fip has to reach the ball.
    const Cell places_in_order[] = {{2, 4}, {1, 5}, {3, 5}, {2, 3}};
    // After three cushions, the only free neighbour of the ball is 2, 6. A fourth cushion there
    // would shut the ball in, so it goes to 2, 3 although that is farther away.
    for (const Cell cell : places_in_order) {
        ASSERT_TRUE(home.decorator.place_spare("cushion", on_ball));
        // A placed thing becomes the selected one, which is how the test finds the new cushion.
        const DenItem& cushion = *home.world.map.item(home.decorator.selected);
        EXPECT_EQ(cushion.x, cell.x);
        EXPECT_EQ(cushion.y, cell.y);
    }
}

// A player who wants to place spare things in a room with a ball of yarn.
struct SpareThings : DecoratedHousehold {
    SpareThings() {
        keep_only({"toy_yarn", 2, 5});
        discard_toasts();
    }
    // The ball itself stands at this point, so a floor thing can't go exactly there and a place
    // nearby has to be found.
    bool place(ThingId id) { return decorator.place_spare(id, in_cell(2, 5)); }
    // The loop ends with the first refusal. Successful placements give no toast, so afterwards
    // `new_toasts` returns just the reason for that refusal.
    void place_as_many_as_possible(ThingId id) {
        set_owned(id, 80);
        while (place(id)) {}
    }
    // Takes any spot that `find_spot` allows, even one that blocks a way or hides a thing.
    // `place_spare` is stricter and gives up while there is still room, so it couldn't fill the
    // floor.
    void fill_whole_floor() {
        DenRoom& room = save.den.rooms[0];
        while (const auto spot = find_spot(room, "cushion", 0, 0)) room.items.push_back(*spot);
        world.on_den_changed();
    }
};

TEST(Decorator, AThingThatThePlayerDoesNotOwnIsNotPlaced) {
    SpareThings home;
    EXPECT_FALSE(home.place("cat_tree"));
    // This refusal is silent, unlike those for lack of room.
    EXPECT_EQ(home.new_toasts(), "");
}

TEST(Decorator, ThePlayerHasToDragAThingThatWouldHideAnotherOrBlockTheWay) {
    SpareThings home;
    home.place_as_many_as_possible("cushion");
    // Has to be read before `new_toasts`, which takes the pending news away from the world.
    EXPECT_EQ(home.world.pending_news.unplaceable, ThingId("cushion"));
    EXPECT_EQ(home.new_toasts(), "Drag it where you like, then tap Done");
}

TEST(Decorator, AToastSaysThatTheFloorIsFull) {
    SpareThings home;
    // There have to be more copies than the floor can hold. Without a spare one, the placement
    // would fail for that reason and give no toast.
    home.set_owned("cushion", 80);
    home.fill_whole_floor();
    EXPECT_FALSE(home.place("cushion"));
    EXPECT_EQ(home.new_toasts(), "No room left. Put something away first");
}

TEST(Decorator, AToastSaysThatTheWallIsFull) {
    SpareThings home;
    home.place_as_many_as_possible("keep_photo");
    EXPECT_EQ(home.new_toasts(), "No room left on the wall. Take something down first");
}

TEST(Decorator, ASpareThingIsPutBesideAPlaceWhereItWouldHideSomething) {
    const struct {
        const char* what_would_be_hidden;
        std::vector<DenItem> items;
        DenItem wanted, expected;
    } CASES[] = {
        {"the cushion behind it", {{"cushion", 3, 3}}, {"cat_tree", 3, 4}, {"cat_tree", 2, 4}},
        {"the part of the cushion that the post leaves visible",
         {{"cushion", 3, 3}, {"post_scratch", 3, 5}}, {"tv_birds", 3, 4}, {"tv_birds", 2, 4}},
        {"the new cushion itself", {{"cat_tree", 3, 4}}, {"cushion", 3, 3}, {"cushion", 2, 3}},
        {"the rest of the blanket",
         {{"knead_blanket", 3, 3}, {"cushion", 3, 3}}, {"plant_pot", 4, 3}, {"plant_pot", 4, 2}},
        {"the door", {{"cushion", 0, 7}}, {"wand_stand", 6, 1}, {"wand_stand", 5, 1}},
    };
    // In the first case, the tree at 3, 4 would stand right before the cushion at 3, 3 and cover
    // it, so it moves one column to the left, to 2, 4.
    for (const auto& [what_would_be_hidden, items, wanted, expected] : CASES) {
        SCOPED_TRACE(what_would_be_hidden);
        DecoratedHousehold home;
        // Called for its side effects: it leaves a single room, moves the Fip to 1, 3 and stops it
        // from acting on its own. The next line then replaces the list with all things of the
        // case.
        home.keep_only(items[0]);
        home.first_room_items() = items;
        // In none of the cases does the room contain the wanted thing already, so this one copy is
        // spare.
        home.set_owned(wanted.id, 1);
        home.world.on_den_changed();
        ASSERT_TRUE(home.decorator.place_spare(wanted.id, in_cell(wanted.x, wanted.y)));
        const DenItem& placed = *home.world.map.item(home.decorator.selected);
        EXPECT_EQ(placed, expected) << placed.x << "," << placed.y;
    }
}

// ---- over a long time

// Returns the ids of the things that no finger can touch.
std::vector<std::string_view> untouchable_things(const DenWorld& world) {
    constexpr double STEP_Y = 10;  // units; smaller than the visible part of anything that a finger can touch
    // May contain a thing many times, which does no harm because it's only searched.
    std::vector<ThingRef> touchable;
    // Tries points in the middle of each column, over all rooms and from the top of the wall down.
    // A thing that shows only between these lines counts as untouchable, so the check is rather
    // too strict than too lax.
    for (double x = FLOOR_X + CELL_WIDTH / 2; x < world.map.world_size().x; x += CELL_WIDTH)
        for (double y = 0; y < world.map.world_size().y; y += STEP_Y)
            if (const auto thing = world.map.thing_at({x, y})) touchable.push_back(*thing);
    std::vector<std::string_view> untouchable;
    for (const PlacedThing& thing : world.things)
        if (std::ranges::find(touchable, thing.ref) == touchable.end()) untouchable.push_back(thing.item.id.text());
    return untouchable;
}

// On each of 70 days, the player buys a random thing, and only uses the buttons "Place it" and "Done".
TEST(Decorator, PlaceItNeverBlocksAWayOrHidesAThing) {
    for (const bool has_playroom : {false, true})
        for (uint32_t seed = 1; seed <= 4; seed++) {
            SCOPED_TRACE(seed);
            Household home(seed);
            if (has_playroom) add_room(home.save.den, home.save.inventory, "playroom");
            // The room was added to the save only, so the world has to rebuild its map before the
            // first day.
            home.world.on_den_changed();
            const DenMap& map = home.world.map;
            // The shopping has its own generator, so what is bought doesn't depend on how many
            // random numbers the den uses.
            Mulberry32 random{seed};
            // A copy, because each bought thing is taken off the list. The shop has to offer at
            // least as many things as there are days, or the list would run empty.
            std::vector<ThingId> for_sale(things_for_sale().begin(), things_for_sale().end());
            constexpr int DAYS = 70;
            for (int day = 1; day <= DAYS; day++) {
                const auto bought = for_sale.begin() + std::ptrdiff_t(random() * double(for_sale.size()));
                home.save.inventory.owned[bought->text()].earned++;
                home.world.decorator.begin();
                // The result is ignored on purpose: a thing without a good place stays spare, and
                // the checks below have to hold all the same.
                home.world.decorator.place_spare(*bought, home.world.fip.shown_feet);
                home.world.decorator.end();
                // Comes last because erasing makes the iterator `bought` invalid.
                for_sale.erase(bought);
                // Both are needed: each thing can be reached, and the free floor is still in one
                // piece.
                ASSERT_TRUE(map.unreachable_things().empty() && map.region_count() == 1) << "day " << day;

                // Yesterday's use of the bowl would otherwise end the wait below at once, and the
                // count of uses would be wrong.
                home.events.clear();
                home.run_until([&] { return home.is_resting(); }, 2);
                home.world.feed();
                home.run_until_thing_used(20);
                ASSERT_EQ(home.event_count(daily::Event::Type::use), 1) << "no way to the bowl on day " << day;
                home.world.go_to_house_door();
                home.run_until([&] { return home.was_at_house_door; }, 20);
                ASSERT_EQ(home.world.fip.nearest_cell(), map.house_door()) << "no way to the door on day " << day;
                // `take_news` only ever sets this flag, so without the reset tomorrow's wait for
                // the door would end immediately.
                home.was_at_house_door = false;
            }
            EXPECT_EQ(untouchable_things(home.world), std::vector<std::string_view>());
            // Without a lower limit, the test would also pass if `place_spare` refused nearly
            // everything.
            EXPECT_GE(home.world.things.size(), has_playroom ? 60 : 30) << "\"Place it\" gives up too early";
            const Vec2 doormat = in_cell(map.house_door()->x, 0);
            EXPECT_FALSE(map.thing_at(doormat)) << "something hides the door";
        }
}

// Decorates a den at random, and counts how many things should be in it.
class RandomDecorating {
public:
    explicit RandomDecorating(uint32_t seed) : random_{seed} {
        constexpr int THINGS = 14;
        furnish_den(home.save, THINGS);
        home.world.on_den_changed();
        // Counted in the den itself. From here on, the number changes only when a call reports
        // that a thing came or went.
        expected_count = thing_count();
    }
    size_t thing_count() const {
        size_t count = 0;
        for (const DenRoom& room : home.save.den.rooms) count += room.items.size();
        return count;
    }
    // Does one random action without asking whether it makes sense now: it may turn without a
    // selection, move with empty hands, or grab while something is already carried. Such calls
    // must not change the number of things.
    void change_something() {
        const ThingId id = ALL_THINGS[size_t(random_() * double(ALL_THINGS.size()))];
        switch (int(random_() * 9)) {
            case 0: {
                // One time in ten, so about 11 of the 1000 steps in a run try it. It succeeds only
                // if the player has a spare copy of the random thing.
                const bool places_spare = random_() < 0.1;
                if (places_spare && home.decorator.place_spare(id, random_point())) expected_count++;
                break;
            }
            case 1: home.decorator.turn_selected(); break;
            case 2:
                if (home.decorator.put_away_selected()) expected_count--;
                break;
            case 3: home.decorator.select_at(random_point()); break;
            // Doesn't change the expected number, because a carried spare thing enters the den
            // only when `drop` succeeds.
            case 4: home.decorator.carry_spare(id, random_point()); break;
            case 5: {
                const Vec2 at = random_point();
                if (const auto thing = home.world.map.thing_at(at)) home.decorator.grab(*thing, at);
                break;
            }
            case 6: home.decorator.move_carried(random_point()); break;
            case 7: drop(); break;
            case 8: {
                // Three times in ten, so about 33 times in 1000 steps.
                const bool reorders = random_() >= 0.7;
                if (reorders) reorder_things();
                break;
            }
        }
    }

    DecoratedHousehold home;
    size_t expected_count = 0;
    int drops = 0;  // how often a dragged thing was put down in a new place

private:
    // Returns a random point of the den, or a little outside of it.
    Vec2 random_point() {
        const Vec2 size = home.world.map.world_size();
        // The factors run from -0.1 to 1.1. A random number of 0 gives a point a tenth of the
        // den's size outside, and 0.5 gives the middle.
        const double x = 1.2 * random_() - 0.1, y = 1.2 * random_() - 0.1;
        return {x * size.x, y * size.y};
    }
    void drop() {
        // Has to be found out before the drop, which ends the carrying. A carried thing without a
        // `thing` comes from the inventory and isn't in the den yet, so only its drop adds one.
        const bool is_spare = home.decorator.carried && !home.decorator.carried->thing;
        if (!home.decorator.drop_carried()) return;
        drops++;
        if (is_spare) expected_count++;
    }
    // Changes the order of the things, as the game may do while the player drags one of them.
    void reorder_things() {
        // The first thing of each room goes to the end and the others move up by one. A ThingRef
        // holds an index, so in a room with several things an old reference now names a different
        // one.
        for (DenRoom& room : home.save.den.rooms)
            if (!room.items.empty()) std::ranges::rotate(room.items, room.items.begin() + 1);
        home.world.on_den_changed(ChangedBy::game);
    }

    Mulberry32 random_;
};

// Only things that are put away may disappear from the den. The den must never hold more things than the player owns,
// and all of them must stand in allowed places.
TEST(Decorator, NoThingIsEverLost) {
    int drops = 0;
    for (uint32_t seed = 1; seed <= 20; seed++) {
        RandomDecorating decorating(seed);
        const Save& save = decorating.home.save;
        for (int i = 0; i < 1000; i++) {
            decorating.change_something();
            ASSERT_EQ(decorating.thing_count(), decorating.expected_count) << seed;
            // A negative number would mean that more copies stand in the den than the player owns,
            // as after a drop that duplicates a thing.
            for (const ThingId id : ALL_THINGS) ASSERT_GE(spare_count(save, id), 0) << seed << " " << id.text();
            // Each thing is checked against its room along with its own index, so that it isn't
            // taken for an obstacle to itself.
            for (const DenRoom& room : save.den.rooms)
                for (int n = 0; n < int(room.items.size()); n++)
                    ASSERT_EQ(check_placement(room, room.items[size_t(n)], n), PlacementVerdict::ok) << seed;
        }
        drops += decorating.drops;
    }
    // Random drops are often refused. If nearly all were, the checks above would pass without
    // having tested any moves.
    EXPECT_GT(drops, 20) << "too few things were moved for a strong test";
}

}  // namespace
}  // namespace tuft::den
