// Tests of the Fip's life in the den: its walks, its responses to the player and the human, and whole days.
#include "den/simulation/world.h"

#include "den/simulation/household.h"
#include "rules/daily/bond.h"
#include "rules/den/catalogue.h"
#include "rules/den/rooms.h"
#include "support/dens.h"

namespace tuft::den {
namespace {

using Type = daily::Event::Type;

// Returns the middle of a cell, in world units.
constexpr Vec2 middle_of(Cell cell) { return cell_corner(cell.x + 0.5, cell.y + 0.5); }
// Returns −1, 0 or 1.
int sign_of(double x) { return (x > 0) - (x < 0); }

// ---- walking

TEST(DenSimulation, FipWalksToACellAtItsUsualSpeed) {
    Household home;
    const Cell goal{7, 4};
    ASSERT_TRUE(home.world.go_to(goal));
    // The path has one entry for each cell that the Fip still has to enter, so its length divided
    // by the speed in cells per second gives the time. It has to be read here, before any frame
    // moves the Fip along.
    const double walk_seconds = double(home.world.fip.path.size()) / DEN_FIP_SPEED;
    EXPECT_NEAR(home.run_until_resting(), walk_seconds, 0.1);
    EXPECT_EQ(home.world.fip.cell, goal);
    // The save has to follow the Fip, because a den that is built from this save puts the Fip
    // where the save says.
    EXPECT_EQ(home.save.den.fip, (DenCell{.room = 0, .x = goal.x, .y = goal.y}));
}

TEST(DenSimulation, FipStopsBesideFurnitureThatIsInTheWay) {
    Household home;
    const Cell food_bowl{0, 3};
    // The bowl covers the goal, and yet the request is accepted: a blocked goal leads the Fip to a
    // free cell instead of making the request fail.
    ASSERT_TRUE(home.world.go_to(food_bowl));
    home.run_until_resting();
    EXPECT_FALSE(home.world.map.is_blocked(home.world.fip.cell));
}

TEST(DenSimulation, FipReachesTheNextCellBeforeItTurnsToANewGoal) {
    Household home;
    const Cell left_corner{1, 7}, right_corner{7, 7};
    home.world.go_to(left_corner);
    // One frame sets the Fip in motion, so the second request arrives while it is between two
    // cells. A path that began afresh there could make it turn in the middle of a step.
    home.frame();
    // This is a copy, not a reference, because the next request changes the path.
    const Cell next_cell = home.world.fip.path.front();
    home.world.go_to(right_corner);
    EXPECT_EQ(home.world.fip.path.front(), next_cell);
}

TEST(DenSimulation, FipIsPuzzledIfThereIsNoWay) {
    Household home;
    const ThingRef ball = home.keep_only({"toy_yarn", 6, 7});
    // The ball lies in the bottom row. The basket is two columns wide and closes the cells above
    // (6, 7) and (7, 7), and the post closes the left side. The floor at (7, 7) stays empty, but
    // nothing leads there.
    const auto shut_ball_into_corner = [&] { home.add_things({{"bed_basket", 6, 6}, {"post_scratch", 5, 7}}); };
    shut_ball_into_corner();
    EXPECT_FALSE(home.world.use_thing(ball));
    EXPECT_TRUE(home.world.marker && home.world.marker->unreachable);
    EXPECT_GT(home.world.fip_appearance().puzzled_opacity, 0);
    // The marker and the puzzled look are there as soon as the request fails. The sound is looked
    // for after a frame has passed.
    home.frame();
    EXPECT_TRUE(home.has_played("chirp"));
}

TEST(DenSimulation, FipHopsOutFromUnderNewFurniture) {
    Household home;
    home.empty_den();
    const Cell fip_cell{3, 3}, cell_behind{3, 2};
    home.put_fip(fip_cell);
    home.add_thing({"plant_pot", fip_cell.x, fip_cell.y});
    // No frame has run since the plant was added, so the hop has to begin within the change of the
    // den itself.
    EXPECT_FALSE(home.world.go_to({0, 0})) << "the Fip can't be sent anywhere while it hops";
    // The hop is a crouch followed by the time in the air, and nothing comes after it. A longer
    // time would mean that the Fip also walked.
    EXPECT_NEAR(home.run_until_resting(), HOP_CROUCH_SECONDS + HOP_AIR_SECONDS, 0.02);
    EXPECT_EQ(home.world.fip.cell, cell_behind) << "the Fip has to prefer the cell behind the plant to those beside it";

    home.add_thing({"cushion", cell_behind.x, cell_behind.y});
    EXPECT_TRUE(home.is_resting()) << "the Fip can stay, because it can lie on a cushion";
    EXPECT_TRUE(home.world.fip_appearance().on_thing);
}

// While the Fip hops out of a corner, the player puts a thing into the cell where it will land. The Fip only stays on
// things that it can sit on.
TEST(DenSimulation, FipLandsOnASeatButHopsAwayFromOtherThings) {
    for (const ThingId id : ALL_THINGS) {
        // Things that aren't solid don't block a cell, so they give the Fip no reason to hop away.
        if (!id->is_solid()) continue;
        SCOPED_TRACE(id.text());
        Household home;
        const Cell corner{0, 0}, open_floor{5, 5};
        home.keep_only({"plant_pot", 1, 0});
        home.put_fip(corner);
        home.add_thing({"plant_pot", 0, 1});  // both plants together enclose the corner
        ASSERT_TRUE(home.world.go_to(open_floor));
        // The hop out of the corner has to be under way before its landing cell can be read.
        home.frame();
        const Cell landing_cell = home.world.fip.hop.to;
        home.add_thing({id, landing_cell.x, landing_cell.y});
        // If the new thing has no seat, this wait also covers the second hop, away from it.
        home.run_until_settled();
        ASSERT_FALSE(HasFatalFailure());
        const bool has_stayed = home.world.fip.cell == landing_cell, has_seat = seat_offset(id).has_value();
        // The comparison checks both directions: a thing with a seat must keep the Fip, and one
        // without a seat must not.
        EXPECT_EQ(has_stayed, has_seat);
    }
}

TEST(DenSimulation, NothingShutsTheFipIn) {
    Household home;
    const Cell start{4, 4};
    const ThingRef bed = home.keep_only({"bed_basket", 0, 7});
    home.put_fip(start);
    const ThingRef cushion = home.add_thing({"cushion", 2, 7});
    // The basket covers (0, 7) and (1, 7). The plant and the ball now close the cells above it,
    // the cushion the cell to its right, and the walls the rest. The cushion itself still has open
    // floor above and to its right.
    home.add_things({{"plant_pot", 0, 6}, {"toy_yarn", 1, 6}});
    EXPECT_TRUE(home.world.use_thing(cushion));
    home.run_until_resting();
    // The Fip already sits on the cushion right beside the bed. The leap itself would be short, so
    // what counts is whether there is a free cell next to the bed for the way back.
    EXPECT_FALSE(home.world.use_thing(bed)) << "the bed has no free side, so the Fip couldn't get off again";
    EXPECT_TRUE(home.world.go_to(start));
    home.run_until_resting();
    EXPECT_EQ(home.world.fip.cell, start);

    // Plants enclose a corner and the doorway. The Fip can hop out of both, and also into the doorway.
    const Cell corner{0, 0}, doorway{6, 0}, open_floor{5, 5};
    const std::vector<DenItem> plants_at_corner = {{"plant_pot", 1, 0}, {"plant_pot", 0, 1}};
    const std::vector<DenItem> plants_at_doorway = {{"plant_pot", 5, 0}, {"plant_pot", 6, 1}, {"plant_pot", 7, 0}};
    const DenItem plant_elsewhere{"plant_pot", 0, 7};
    home.first_room_items() = plants_at_corner;
    home.add_things(plants_at_doorway);
    home.add_thing(plant_elsewhere);
    const struct {
        Cell from, to;
    } WALKS[] = {{corner, open_floor}, {corner, doorway}, {doorway, open_floor}, {open_floor, doorway}};
    // Each walk starts from its own cell through put_fip, so a failure in one doesn't move the
    // start of the next.
    for (const auto& [from, to] : WALKS) {
        home.put_fip(from);
        EXPECT_TRUE(home.world.go_to(to));
        home.run_until_resting();
        EXPECT_EQ(home.world.fip.cell, to);
    }

    // The last walk ended in the doorway. This list drops the plants around it, so the Fip itself
    // is free and only its goal is enclosed. Hopping out of a corner is allowed, but hopping into
    // one isn't.
    home.first_room_items() = plants_at_corner;
    // Assigning the list changes just the saved den. The world has to be told, or it would go on
    // using its old map.
    home.world.on_den_changed();
    EXPECT_FALSE(home.world.go_to(corner)) << "the Fip must not hop into an enclosed corner";
}

TEST(DenSimulation, FipBasksIfItIsSentIntoTheSun) {
    Household home;
    home.keep_only({"window", 1, 0});
    home.put_fip({5, 5});
    // The sunbeam isn't there at every moment, so the test allows up to an hour for it. The sunny
    // cells can be asked for only after that, because they depend on the beam.
    home.run_until([&] { return home.world.sky.sunbeam; }, 3600);
    const std::vector<Cell> sunny = sunny_cells(home.world);
    // This has to stop the test, because front() of an empty vector is undefined.
    ASSERT_FALSE(sunny.empty());
    ASSERT_TRUE(home.world.go_to(sunny.front()));
    const auto has_basked = [&] { return home.event_count(Type::rest) > 0; };
    home.run_until(has_basked, 20);
    const auto& album = home.save.album.stickers;
    EXPECT_TRUE(album.has("nap_sunbeam") && album.has("bug_butterfly")) << "the Fip earns both stickers in the sun";
}

TEST(DenSimulation, FipGoesToTheDoorOfTheHouse) {
    Household home;
    home.world.go_to_house_door();
    home.run_until([&] { return home.was_at_house_door; }, 10);
    EXPECT_TRUE(home.was_at_house_door);
    EXPECT_EQ(home.world.fip.cell, home.world.map.house_door());
}

TEST(DenSimulation, ASecondRequestForTheHouseSkipsTheWalkToTheDoor) {
    Household home;
    home.world.go_to_house_door();
    home.run_until([&] { return home.was_at_house_door; }, 10);
    // The place that the save holds after a real walk to the door is the measure for the shortcut
    // below.
    const DenCell door = home.save.den.fip;

    const Cell far_from_door{1, 2};
    home.world.go_to(far_from_door);
    home.run_until_resting();
    // The flag stays set after the first visit, so without this reset the checks below would see
    // the old arrival.
    home.was_at_house_door = false;
    home.world.go_to_house_door();
    home.frame();
    ASSERT_FALSE(home.was_at_house_door) << "after the first request, the Fip has to walk";
    home.world.go_to_house_door();
    // This collects the world's news without running a frame. The Fip therefore has no time to
    // walk, and the arrival must come from the second request itself.
    home.take_news();
    EXPECT_TRUE(home.was_at_house_door);
    EXPECT_EQ(home.save.den.fip, door) << "the Fip has to be at the door when the player comes back";
}

// ---- the player and the human

TEST(DenSimulation, APatPleasesTheFip) {
    constexpr double LOVE_BEFORE = 50, LOVE_FOR_A_PAT = 3;
    const Cell fip_cell{3, 3};
    // y grows downwards on the screen, so subtracting 20 moves the point from the feet up onto the
    // body.
    const Vec2 on_fip = feet_on(fip_cell) - Vec2{0, 20};
    Household home;
    home.empty_den();
    home.put_fip(fip_cell);
    home.save.care.love = LOVE_BEFORE;
    home.world.tap(on_fip);
    home.frame();
    EXPECT_EQ(home.event_count(Type::pat), 1);
    // The tolerance leaves room for the little love that the Fip may lose during the frame: the
    // result is about 50 + 3 = 53.
    EXPECT_NEAR(home.save.care.love, LOVE_BEFORE + LOVE_FOR_A_PAT, 0.01);
}

TEST(DenSimulation, TheFipSwatsAtAFingerThatTapsItTwice) {
    const Cell fip_cell{3, 3};
    const Vec2 on_fip = feet_on(fip_cell) - Vec2{0, 20};
    Household home;
    home.empty_den();
    home.put_fip(fip_cell);
    // This may be called only while the Fip is acting, because it reads through `acting`. The
    // ASSERT after the first tap makes sure of that.
    const auto swats = [&] { return home.world.fip.acting->playback.plan.variant->for_repeated_tap; };
    home.world.tap(on_fip);
    home.frame();
    ASSERT_TRUE(home.world.fip.is_doing(SelfAct::tap));
    EXPECT_FALSE(swats());
    // The pause has to be short enough for the second tap to count as a repeated one.
    home.run_for(0.4);
    home.world.tap(on_fip);
    // No frame runs after the second tap, so the tap itself has to switch to the other variant.
    EXPECT_TRUE(swats());
}

TEST(DenSimulation, ATapOnTheHouseDoorLeadsToTheHouse) {
    Household home;
    home.empty_den();
    // The doorway is column 6, so 6.5 is its middle. Row 0 begins at the foot of the back wall,
    // and 40 units less in y is a point up on the door.
    const Vec2 on_house_door = cell_corner(6.5, 0) - Vec2{0, 40};
    EXPECT_EQ(home.world.tap(on_house_door), DenWorld::TapResult::house);
}

TEST(DenSimulation, ATapOnAPictureExplainsThatItIsOnlyForLooking) {
    Household home;
    home.keep_only({"picture_fip", 1, 0});
    const Vec2 on_portrait = cell_corner(1.5, 0) - Vec2{0, 80};
    home.world.tap(on_portrait);
    home.frame();
    ASSERT_FALSE(home.toasts.empty());
    EXPECT_EQ(home.toasts.back(), "Fip portrait: just for looking at");
}

TEST(DenSimulation, ATapOnTheFloorSendsTheFipThere) {
    Household home;
    home.empty_den();
    const Cell free_cell{5, 5};
    home.world.tap(middle_of(free_cell));
    home.run_until_resting();
    EXPECT_EQ(home.world.fip.cell, free_cell);
}

// When the human plays with the wand, their arm comes from two cells in front of the Fip. When they cuddle the Fip, it
// comes from the cell behind it. If that cell is outside the room, the Fip turns round first.
TEST(DenSimulation, HumanNeverReachesThroughAWall) {
    const struct {
        SelfAct act;
        int columns_ahead;  // columns from the Fip to where the human's arm appears; negative behind the Fip
    } ARMS[] = {{SelfAct::wand, 2}, {SelfAct::cuddle, -1}};
    constexpr int MIDDLE = 3;
    for (const int column : {0, 1, 6, 7, MIDDLE})
        for (const int dir : {-1, 1})
            for (const auto& arm : ARMS) {
                Household home;
                home.empty_den();
                home.put_fip({column, 4});
                home.world.fip.dir = dir;
                home.world.do_self_act(arm.act);
                // No frame has run yet, so the Fip has to turn at the moment the act begins,
                // before the arm can be seen.
                const int new_dir = home.world.fip_appearance().figure.dir;
                // For example, a Fip in column 1 that faces left would have the wand at 1 − 2 =
                // −1, outside the room. Once it has turned to the right, the wand is at 1 + 2 = 3.
                const Cell arm_cell{column + new_dir * arm.columns_ahead, 4};
                EXPECT_TRUE(home.world.map.cell_in_room(arm_cell)) << column << " " << dir;
                // From column 3, the arm is in the room whichever way the Fip faces: the wand at 1
                // or 5, the hand at 2 or 4. A turn there would have no reason.
                const bool may_turn_round = column != MIDDLE;
                EXPECT_TRUE(may_turn_round || new_dir == dir) << "the Fip turns round although no wall is near";
            }
}

TEST(DenSimulation, StretchedOutFipKeepsAwayFromASideWall) {
    const struct {
        int column;
        int shift;  // the direction in which the Fip moves: 1 is right, −1 left, 0 if it stays
    } CASES[] = {{.column = 0, .shift = 1}, {.column = 7, .shift = -1}, {.column = 3, .shift = 0}};
    for (const auto& [column, shift] : CASES)
        for (const SelfAct act : {SelfAct::stretch, SelfAct::loaf, SelfAct::sunbeam, SelfAct::sprawl}) {
            const Cell cell{column, 4};
            Household home;
            home.empty_den();
            home.put_fip(cell);
            home.world.do_self_act(act);
            // Half a second is enough for the Fip to have begun to move aside, while the act is
            // still going on.
            home.run_for(0.5);
            // Only the direction is compared, so the distance can be tuned without changing this
            // test.
            EXPECT_EQ(sign_of(home.world.fip.shown_feet.x - feet_on(cell).x), shift) << "in column " << column;
            home.run_until_settled();
            EXPECT_EQ(home.world.fip.shown_feet, feet_on(cell)) << "the Fip doesn't return to its place";
        }
}

// The test puts the Fip to the left of the wall between two rooms, to the right of it, and into the passage through it.
TEST(DenSimulation, FipTreatsTheWallBetweenTwoRoomsLikeAnyWall) {
    constexpr int LEFT_OF_WALL = -1, IN_PASSAGE = 0, RIGHT_OF_WALL = 1;
    for (const int place : {LEFT_OF_WALL, IN_PASSAGE, RIGHT_OF_WALL})
        for (const int dir : {-1, 1})
            for (const SelfAct act : {SelfAct::wand, SelfAct::cuddle, SelfAct::sprawl, SelfAct::groom}) {
                SCOPED_TRACE(testing::Message() << "place " << place << ", dir " << dir << ", act " << int(act));
                Save save = new_save(Household::NOON, 7);
                save.den.rooms[0].items.clear();
                add_room(save.den, save.inventory, "playroom");
                // Columns count from 0, so the last one of the room is w − 1 and the wall is
                // column w. With the places −1, 0 and 1, the Fip starts in column w − 1, w or w +
                // 1; the last is the first column of the playroom, though still counted from room
                // 0.
                const int wall_column = save.den.rooms[0].w;
                save.den.fip = {.room = 0, .x = wall_column + place, .y = passage_row(save.den, 0)};
                Household home(7, save);
                // Otherwise the Fip could choose something to do by itself and spoil the
                // comparison of its place and direction.
                home.world.idle_allowed = false;
                home.world.fip.dir = dir;
                const Vec2 usual_feet = feet_on(home.world.fip.cell);
                home.world.do_self_act(act);
                home.run_for(0.5);

                // To sprawl, the Fip moves away from the wall.
                const int away_from_wall = place;
                // The value of `place` doubles as a direction: left of the wall it is −1, which
                // also points left, away from the wall. In the passage it is 0, so no shift is
                // expected there.
                const int expected_shift = act == SelfAct::sprawl ? away_from_wall : 0;
                EXPECT_EQ(sign_of(home.world.fip.shown_feet.x - usual_feet.x), expected_shift);

                // The wand comes from in front of the Fip, and the hand from behind it. Neither comes through the wall.
                int expected_dir = dir;
                // Left of the wall, the Fip has to face left (−1) for the wand, whatever its
                // direction was. For a cuddle it has to face the wall (1), so that the hand behind
                // it comes from the left. Other acts leave the direction alone.
                if (place != IN_PASSAGE && act == SelfAct::wand) expected_dir = away_from_wall;
                if (place != IN_PASSAGE && act == SelfAct::cuddle) expected_dir = -away_from_wall;
                EXPECT_EQ(home.world.fip.dir, expected_dir);
            }
}

TEST(DenSimulation, HumanPullsTheHandBackBeforeTheWandAppears) {
    Household home;
    home.empty_den();
    home.put_fip({3, 3});
    home.world.do_self_act(SelfAct::cuddle);
    // A reference, so that the conditions below see the arm as it is in each frame.
    const HumanReach& arm = home.world.fip.human_reach;
    EXPECT_NEAR(home.run_until([&] { return arm.progress == 1; }), HumanReach::REACH_SECONDS, 0.03);
    // The feet are copied now, because the arm gets a new place when the wand takes over.
    const Vec2 cuddled_feet = arm.fip_feet;

    home.world.go_to({6, 6});  // ends the cuddle
    home.world.do_self_act(SelfAct::wand);
    // The wand has been asked for already, but the arm has to go back first. Halfway through, it
    // must still be the hand.
    home.run_until([&] { return arm.progress < 0.5; });
    EXPECT_TRUE(arm.kind == HumanReach::hand && arm.fip_feet == cuddled_feet)
        << "the hand has to be pulled back from where it cuddled the Fip";
    home.run_until([&] { return arm.progress == 1; });
    EXPECT_EQ(arm.kind, HumanReach::wand);
    home.run_until([&] { return home.is_resting() && arm.progress == 0; });
    EXPECT_EQ(arm.progress, 0);
}

TEST(DenSimulation, WithoutATreatAToastSaysWhereTreatsComeFrom) {
    Household home;
    // With a bowl in the den, the missing treat is the only thing that can stop the meal.
    home.keep_only({"bowl_food", 6, 3});
    EXPECT_FALSE(home.world.feed_treat());
    home.take_news();
    EXPECT_EQ(home.toasts.back(), "Your human brings treats home from the shops");
}

TEST(DenSimulation, WithoutABowlAToastAsksForOne) {
    Household home;
    home.empty_den();
    EXPECT_FALSE(home.world.feed());
    home.take_news();
    EXPECT_EQ(home.toasts.back(), "Put the food bowl out first (Decorate)");
}

TEST(DenSimulation, TheFipEatsATreatAtTheNearestBowl) {
    constexpr double FOOD_BEFORE = 45, FOOD_IN_A_MEAL = 20, FOOD_IN_A_TREAT = 20;
    Household home;
    home.keep_only({"bowl_food", 6, 3});
    const ThingRef nearer_bowl = home.add_thing({"bowl_food", 2, 5});
    home.save.inventory.treats = 2;
    home.set_needs(FOOD_BEFORE, 90, 90);
    ASSERT_TRUE(home.world.feed_treat());
    // The bowl is chosen when the treat is asked for, so the errand can be checked before the Fip
    // has taken a step.
    EXPECT_EQ(home.world.fip.errand.thing, nearer_bowl);
    home.run_until_thing_used();
    EXPECT_EQ(home.save.inventory.treats, 1);
    // A treat comes on top of the ordinary meal, so the food rises to 45 + 20 + 20 = 85.
    EXPECT_NEAR(home.save.care.food, FOOD_BEFORE + FOOD_IN_A_MEAL + FOOD_IN_A_TREAT, 0.1);
    EXPECT_TRUE(std::ranges::any_of(home.world.effects.words, [](const FloatingWord& w) { return w.text == "Tuna!"; }));
}

TEST(DenSimulation, FipNapsAfterAHappyDayUnlessItIsBusy) {
    Household home;
    // Without this, a nap could also be the Fip's own idea, and the test couldn't tell that the
    // happy day led to it.
    home.world.idle_allowed = false;
    home.world.celebrate_happy_day();
    EXPECT_TRUE(home.world.fip.is_doing(SelfAct::stretch));
    home.run_until([&] { return home.world.fip.is_doing(SelfAct::nap); });
    EXPECT_TRUE(home.world.fip.is_doing(SelfAct::nap));

    const ThingRef bowl = home.keep_only({"bowl_food", 3, 3});
    home.world.use_thing(bowl);
    home.run_until_using_thing();
    home.world.celebrate_happy_day();
    EXPECT_EQ(home.world.fip.state, DenFip::State::using_thing) << "the Fip has to go on eating";
}

// ---- everything together

// Sends the Fip around, taps things and moves furniture, all at random.
class RandomPlayer {
public:
    // The player keeps references to the Household and its world, so the Household has to outlive
    // it.
    RandomPlayer(Household& home, uint32_t seed) : home_(home), random_{seed} {}

    // The wait is 0 to 39 frames. With 0, two requests meet in the same frame.
    void wait() {
        for (int frames = random_below(40); frames > 0; frames--) home_.frame();
    }
    void make_request() {
        // This needs at least one thing in the den, since there would be no element to refer to
        // otherwise. The reference points into the world's own list.
        const PlacedThing& thing = world_.things[size_t(random_below(int(world_.things.size())))];
        switch (random_below(9)) {
            case 0: world_.go_to(random_cell()); break;
            case 1: world_.use_thing(thing.ref); break;
            case 2: world_.do_self_act(random_self_act()); break;
            case 3:
                if (random_below(2)) world_.feed_treat();
                else world_.feed();
                break;
            case 4: world_.go_to_house_door(); break;
            case 5: world_.tap(random_point()); break;
            case 6: tap_fip(); break;
            case 7: world_.stop_fip(); break;
            case 8: move_thing(thing); break;
        }
    }

private:
    // The generator gives numbers from 0 up to but not including 1, so the result is 0 to n − 1.
    // For n = 9, a draw of 0.99 gives int(8.91) = 8.
    int random_below(int n) { return int(random_() * n); }
    Cell random_cell() {
        constexpr int COLUMNS = 18, ROWS = 8;  // a little more than both rooms
        return {random_below(COLUMNS), random_below(ROWS)};
    }
    Vec2 random_point() {
        const Vec2 size = world_.map.world_size();
        return {random_() * size.x, random_() * size.y};
    }
    SelfAct random_self_act() {
        // This relies on `tap` being the last act and on the values running from 0 without gaps.
        // An act that is added after `tap` would never be drawn.
        constexpr int COUNT = int(SelfAct::tap) + 1;
        return SelfAct(random_below(COUNT));
    }
    void tap_fip() {
        // The feet as shown are used, not those of the cell, so that the tap follows the Fip while
        // it walks or leaps.
        const Vec2 on_fip = world_.fip.shown_feet - Vec2{0, 10};
        world_.tap(on_fip);
    }
    // Moves the thing to a random place in its room, if there is space.
    void move_thing(const PlacedThing& thing) {
        DenRoom& room = home_.save.den.rooms[size_t(thing.ref.room)];
        const bool is_for_wall = thing.item.id->layer == Thing::Layer::wall;
        // The item is copied, so a move that is turned down leaves the den as it was.
        DenItem moved = thing.item;
        moved.x = random_below(room.w);
        moved.y = is_for_wall ? 0 : random_below(room.h);
        // The thing's own index is passed along so that its old place doesn't count as an obstacle
        // to its new one.
        if (check_placement(room, moved, thing.ref.index) != PlacementVerdict::ok) return;
        // The item keeps its index, so references to the thing still name the same one. `thing`
        // mustn't be read after on_den_changed, which may rebuild the list that it points into.
        room.items[size_t(thing.ref.index)] = moved;
        world_.on_den_changed();
    }

    Household& home_;
    DenWorld& world_ = home_.world;
    Mulberry32 random_;
};

// In each frame, Household checks that the Fip neither jumps on the screen nor stands in furniture.
TEST(DenSimulation, FipCopesWithRequestsAtAnyMoment) {
    for (uint32_t seed = 1; seed <= 8; seed++) {
        Save save = new_save(Household::NOON, seed);
        // Odd seeds give a crowded den and even ones an emptier den, so both kinds are tried four
        // times.
        const bool is_crowded = seed % 2 == 1;
        furnish_den(save, is_crowded ? 60 : 25);
        save.inventory.treats = 50;
        const auto teach_all_tricks = [&] {
            for (const daily::Perk& perk : daily::PERKS) save.bond.tricks.emplace_back(perk.trick);
        };
        teach_all_tricks();
        // The save is moved from here, so it can't be used after this line.
        Household home(seed, std::move(save));
        RandomPlayer player(home, seed);
        // A fatal failure in a helper only returns from that helper, so the loop has to ask for it
        // to stop early.
        for (int i = 0; i < 3000 && !HasFatalFailure(); i++) {
            player.wait();
            player.make_request();
        }

        home.world.stop_fip();
        home.run_until_resting();
        const std::vector<Cell> cells = home.world.map.free_cells();
        const auto can_go_to = [&](Cell cell) {
            // The Fip's own cell is left out, because going there wouldn't show that it can still
            // walk. For the others, go_to really sends the Fip off, and any_of stops at the first
            // cell that is accepted.
            return cell != home.world.fip.nearest_cell() && home.world.go_to(cell);
        };
        EXPECT_TRUE(std::ranges::any_of(cells, can_go_to)) << "the Fip can't walk any more, with seed " << seed;
        home.run_until_resting();
        EXPECT_TRUE(home.is_resting());
        ASSERT_FALSE(HasFatalFailure()) << seed;
    }
}

TEST(DenSimulation, TheSameSeedGivesTheSameLife) {
    struct Life {
        std::vector<Cell> entered_cells;
        std::vector<std::string> sounds;
        Vec2 last_feet;
        std::string save;
        // The default comparison covers every member, and it compares the feet exactly. Even a
        // tiny difference in the arithmetic between two runs would show.
        bool operator==(const Life&) const = default;
    };
    const auto live_20_minutes = [](uint32_t seed) {
        Household home(seed);
        constexpr int FRAMES_PER_MINUTE = 60 * 60;
        // This makes 20 × 3600 = 72,000 frames, at 60 frames a second.
        for (int i = 0; i < 20 * FRAMES_PER_MINUTE; i++) home.frame();
        const auto& cells = home.world.log.entered_cells;
        // The cells and sounds are copied, because the Household is gone when the lambda returns.
        return Life{.entered_cells = {cells.begin(), cells.end()},
                    .sounds = home.sounds,
                    .last_feet = home.world.fip.shown_feet,
                    .save = save_text(home.save)};
    };
    const Life life = live_20_minutes(3);
    EXPECT_TRUE(life == live_20_minutes(3));
    EXPECT_NE(life.entered_cells, live_20_minutes(4).entered_cells) << "another seed has to give another life";
}

TEST(DenSimulation, FipLooksAfterItselfForTwoDays) {
    constexpr double LONG_FRAME = 0.2;  // seconds; makes the test faster
    // In steps of 0.2 seconds, 48 × 3600 = 172,800 seconds take about 864,000 frames.
    constexpr double TWO_DAYS = 48 * 3600;
    Household home;
    size_t max_effects = 0;
    double min_need = 100;
    for (double t = 0; t < TWO_DAYS && !HasFatalFailure(); t += LONG_FRAME) {
        home.frame(LONG_FRAME);
        // Particles and words are added up within one frame, so the maximum is the most that exist
        // at one time, not the number ever made.
        max_effects = std::max(max_effects, home.world.effects.particles.size() + home.world.effects.words.size());
        min_need = std::min({min_need, home.save.care.food, home.save.care.play, home.save.care.love});
    }
    // Nobody plays with the Fip or feeds it here, so its own choices alone have to keep all three
    // needs up.
    EXPECT_GT(min_need, 60);
    EXPECT_LT(max_effects, 40u);
    // Over two days the Fip enters far more cells than this, so the log has to drop entries
    // instead of growing without end.
    EXPECT_LE(home.world.log.entered_cells.size(), 1000u);

    const auto& album = home.save.album.stickers;
    // The names are a prefix and the name of a bird or thing: "nap_" with "bed_basket", and "toy_"
    // with "toy_yarn", which is why "toy" appears twice.
    for (const char* sticker : {"b_robin", "b_wren", "b_sparrow", "b_bluetit", "b_blackbird", "nap_bed_basket",
                                "nap_floor", "toy_toy_yarn"})
        EXPECT_TRUE(album.has(sticker)) << sticker;
    EXPECT_FALSE(album.has("treat_tuna")) << "nobody gave the Fip a treat";
    EXPECT_TRUE(home.save.achievements.has("explorer"));
    for (const auto& [id, times] : home.save.stats.uses) {
        const auto is_use_of_thing = [&](const daily::Event& event) {
            // The type is checked first, because other events may have no id to read.
            return event.type == Type::use && event.id->text() == id;
        };
        // The counter in the save and the events are two records of the same uses, so a use that
        // is counted twice or missed makes them differ.
        EXPECT_EQ(std::ranges::count_if(home.events, is_use_of_thing), times) << id;
        // More than 300 uses in 48 hours is over 6 an hour for each thing that was used, so the
        // Fip mustn't neglect one in favour of another.
        EXPECT_GT(times, 300) << id;
    }
}

}  // namespace
}  // namespace tuft::den
