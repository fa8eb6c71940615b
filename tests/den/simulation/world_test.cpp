#include "den/simulation/world.h"

#include "den/simulation/household.h"
#include "den/simulation/internal/acting.h"
#include "rules/daily/bond.h"
#include "rules/den/catalogue.h"
#include "rules/den/rooms.h"
#include "support/dens.h"

namespace tuft::den {
namespace {

using Type = daily::Event::Type;

// Returns the middle of a cell, in world units.
constexpr Vec2 middle_of(Cell cell) { return cell_corner(cell.x + 0.5, cell.y + 0.5); }
int sign_of(double x) { return (x > 0) - (x < 0); }

// ---- walking

TEST(DenSimulation, FipWalksAroundFurniture) {
    Household home;
    const Cell goal{7, 4};
    ASSERT_TRUE(home.world.go_to(goal));
    const double walk_seconds = double(home.world.fip.path.size()) / DEN_FIP_SPEED;
    EXPECT_NEAR(home.run_until_resting(), walk_seconds, 0.1);
    EXPECT_EQ(home.world.fip.cell, goal);
    EXPECT_EQ(home.save.den.fip, (DenCell{.room = 0, .x = goal.x, .y = goal.y}));

    const Cell food_bowl{0, 3};
    ASSERT_TRUE(home.world.go_to(food_bowl));
    home.run_until_resting();
    EXPECT_FALSE(home.world.map.is_blocked(home.world.fip.cell)) << "the Fip has to stop beside the bowl";

    // If the Fip is sent elsewhere on its way, it first goes on to the next cell.
    home.world.go_to({1, 7});
    home.frame();
    const Cell next_cell = home.world.fip.path.front();
    home.world.go_to({7, 7});
    EXPECT_EQ(home.world.fip.path.front(), next_cell);
}

TEST(DenSimulation, FipIsPuzzledIfThereIsNoWay) {
    Household home;
    const ThingRef ball = home.keep_only({"toy_yarn", 6, 7});
    home.add_things({{"bed_basket", 6, 6}, {"post_scratch", 5, 7}});
    EXPECT_FALSE(home.world.use_thing(ball)) << "other things shut the ball into a corner";
    EXPECT_TRUE(home.world.marker && home.world.marker->unreachable);
    EXPECT_GT(home.world.fip_appearance().puzzled_opacity, 0);
    home.frame();
    EXPECT_TRUE(home.has_played("chirp"));
}

TEST(DenSimulation, FipHopsOutFromUnderNewFurniture) {
    Household home;
    home.empty_den();
    home.put_fip({3, 3});
    home.add_thing({"plant_pot", 3, 3});
    EXPECT_FALSE(home.world.go_to({0, 0})) << "the Fip can't be sent anywhere while it hops";
    EXPECT_NEAR(home.run_until_resting(), HOP_CROUCH_SECONDS + HOP_AIR_SECONDS, 0.02);
    EXPECT_EQ(home.world.fip.cell, (Cell{3, 2})) << "of several free cells beside the plant, the upper one comes first";

    home.add_thing({"cushion", 3, 2});
    EXPECT_TRUE(home.is_resting()) << "the Fip can stay, because it can lie on a cushion";
    EXPECT_TRUE(home.world.fip_appearance().on_thing);
}

// Two plants shut the Fip into a corner, so it hops out. During the hop, the player puts a thing where the Fip will
// land.
TEST(DenSimulation, FipLandsOnASeatButHopsAwayFromOtherThings) {
    for (const ThingId id : ALL_THINGS) {
        if (!id->is_solid()) continue;
        SCOPED_TRACE(id.text());
        Household home;
        home.keep_only({"plant_pot", 1, 0});
        home.put_fip({0, 0});
        home.add_thing({"plant_pot", 0, 1});
        ASSERT_TRUE(home.world.go_to({5, 5}));
        home.frame();
        const Cell landing_cell = home.world.fip.hop.to;
        home.add_thing({id, landing_cell.x, landing_cell.y});
        home.run_until_settled();
        ASSERT_FALSE(HasFatalFailure());
        const bool has_seat = seat_offset(id).has_value();
        EXPECT_EQ(home.world.fip.cell == landing_cell, has_seat);
    }
}

TEST(DenSimulation, NothingShutsTheFipIn) {
    Household home;
    const ThingRef bed = home.keep_only({"bed_basket", 0, 7});
    home.put_fip({4, 4});
    const ThingRef cushion = home.add_thing({"cushion", 2, 7});
    home.add_things({{"plant_pot", 0, 6}, {"toy_yarn", 1, 6}});
    EXPECT_TRUE(home.world.use_thing(cushion));
    home.run_until_resting();
    EXPECT_FALSE(home.world.use_thing(bed)) << "the bed has no free side, so the Fip couldn't get off again";
    EXPECT_TRUE(home.world.go_to({4, 4}));
    home.run_until_resting();
    EXPECT_EQ(home.world.fip.cell, (Cell{4, 4}));

    // Plants shut off a corner and the doorway. The Fip hops out of them, and into the doorway if it is sent there.
    const Cell corner{0, 0}, doorway{6, 0}, open_floor{5, 5};
    const std::vector<DenItem> plants_at_corner = {{"plant_pot", 1, 0}, {"plant_pot", 0, 1}};
    home.first_room_items() = plants_at_corner;
    home.add_things({{"plant_pot", 5, 0}, {"plant_pot", 6, 1}, {"plant_pot", 7, 0}, {"plant_pot", 0, 7}});
    const struct {
        Cell from, to;
    } WALKS[] = {{corner, open_floor}, {corner, doorway}, {doorway, open_floor}, {open_floor, doorway}};
    for (const auto& [from, to] : WALKS) {
        home.put_fip(from);
        EXPECT_TRUE(home.world.go_to(to));
        home.run_until_resting();
        EXPECT_EQ(home.world.fip.cell, to);
    }

    home.first_room_items() = plants_at_corner;
    home.world.on_den_changed();
    EXPECT_FALSE(home.world.go_to(corner)) << "the Fip must not hop into an enclosed corner";
}

TEST(DenSimulation, FipBasksIfItIsSentIntoTheSun) {
    Household home;
    home.keep_only({"window", 1, 0});
    home.put_fip({5, 5});
    home.run_until([&] { return home.world.sky.sunbeam; }, 3600);
    const std::vector<Cell> sunny = sunny_cells(home.world);
    ASSERT_FALSE(sunny.empty());
    ASSERT_TRUE(home.world.go_to(sunny.front()));
    home.run_until([&] { return home.event_count(Type::self) > 0; }, 20);
    EXPECT_TRUE(home.save.album.stickers.has("nap_sunbeam") && home.save.album.stickers.has("bug_butterfly"));
}

TEST(DenSimulation, FipGoesToTheDoorOfTheHouse) {
    Household home;
    home.world.go_to_house_door();
    home.run_until([&] { return home.was_at_house_door; }, 10);
    EXPECT_TRUE(home.was_at_house_door);
    EXPECT_EQ(home.world.fip.cell, home.world.map.house_door());
    const DenCell door = home.save.den.fip;

    // If the player asks again while the Fip is on its way, the house opens at once, and the save says that the Fip is
    // at the door.
    home.world.go_to({1, 2});
    home.run_until_resting();
    home.was_at_house_door = false;
    home.world.go_to_house_door();
    home.frame();
    ASSERT_FALSE(home.was_at_house_door);
    home.world.go_to_house_door();
    home.take_news();
    EXPECT_TRUE(home.was_at_house_door);
    EXPECT_EQ(home.save.den.fip, door);
}

// ---- using things

// Tries all variants with all things. The household checks that the Fip neither jumps nor stands in furniture.
TEST(DenSimulation, EveryThingCanBeUsed) {
    const struct {
        const char* name;
        int x, y, turn_steps;
    } PLACES[] = {{"in the middle of the room", 3, 3, 0}, {"mirrored", 4, 5, 1}, {"in a corner", 0, 0, 0}};
    const Cell fip_cell{2, 4};
    for (const ThingId id : ALL_THINGS) {
        if (!id->use) continue;
        const Act act = act_for_thing(id);
        const bool is_for_wall = id->layer == Thing::Layer::wall;
        for (const Variant& variant : variants(act))
            for (const auto& place : PLACES) {
                SCOPED_TRACE(testing::Message() << id.text() << " " << place.name << ", variant " << variant.name);
                Household home;
                const ThingRef thing = home.keep_only({id, place.x, is_for_wall ? 0 : place.y, place.turn_steps});
                home.put_fip(fip_cell);
                if (home.world.map.is_blocked(fip_cell)) continue;  // the thing is so large that it covers this cell
                home.set_needs(50, 50, 50);
                home.world.force_variant(act, variant.name);
                ASSERT_TRUE(home.world.use_thing(thing));
                home.run_until_thing_used(30);
                ASSERT_EQ(home.event_count(Type::use), 1);
                EXPECT_TRUE(home.events.back().directed && home.events.back().id == id);
                EXPECT_NEAR(home.save.care.of(id->use->need), 50 + id->use->gain, 0.1);
                EXPECT_EQ(home.save.stats.uses.get(id.text()), 1);
                home.run_until_settled();
                ASSERT_FALSE(HasFatalFailure());
            }
    }
}

TEST(DenSimulation, FipScratchesAPostFromTheSide) {
    Household home;
    const ThingRef post = home.keep_only({"post_scratch", 3, 3});
    home.put_fip({3, 1});
    home.world.use_thing(post);
    home.run_until_using_thing();
    EXPECT_EQ(home.world.fip.cell.y, 3) << "the Fip isn't in the row of the post";
}

// Cushions fill the rest of the post's row, so the Fip can only come from above or from below.
TEST(DenSimulation, FipScratchesFromACornerIfThePostsSidesAreTaken) {
    constexpr int POST_ROW = 4;
    for (const int column : {0, 4, 7})
        for (const int fip_row : {2, 6}) {
            Household home;
            const ThingRef post = home.keep_only({"post_scratch", column, POST_ROW});
            home.put_fip({column, fip_row});
            std::vector<DenItem> cushions;
            for (int x = 0; x < 8; x++)
                if (x != column) cushions.push_back({"cushion", x, POST_ROW});
            home.add_things(cushions);

            home.world.use_thing(post);
            home.run_until([&] { return home.is_in_step("scratch") && home.world.fip.leap.is_over(); });
            const Vec2 to_post = feet_on(home.world.map.middle(post)) - home.world.fip.shown_feet;
            EXPECT_GT(to_post.x * home.world.fip.dir, 10) << "the Fip doesn't face the post";
            EXPECT_LT(std::abs(to_post.y), 25);
            EXPECT_TRUE(home.world.map.cell_at(home.world.fip.shown_feet)) << "the Fip is in the wall";
            home.run_until_settled();
            EXPECT_EQ(home.world.fip.shown_feet, feet_on(home.world.fip.cell)) << "the Fip doesn't return to its cell";
        }
}

// The corners of a round rug are bare floor, and behind something tall the Fip couldn't be seen.
TEST(DenSimulation, FipKneadsInTheMiddleOfARugWhereItCanBeSeen) {
    for (const Cell room_corner : {Cell{0, 0}, {7, 0}, {0, 7}, {7, 7}}) {
        Household home;
        const ThingRef rug = home.keep_only({"rug_big", 2, 3});  // 4 columns and 3 rows
        home.put_fip(room_corner);
        const auto knead = [&] {
            constexpr bool directed = false;
            home.world.use_thing(rug, directed);
            home.run_until_using_thing();
            return home.world.fip.cell;
        };
        const Cell cell = knead();
        EXPECT_TRUE(cell.y == 4 && (cell.x == 3 || cell.x == 4)) << cell.x << " " << cell.y;

        home.add_things({{"bed_cave", 3, 5}, {"bed_cave", 4, 5}});  // they hide the middle of the rug
        EXPECT_EQ(knead().y, 3) << "the Fip has to knead farther up, where it can be seen";
    }
}

TEST(DenSimulation, IdleFipUsesAThingForAShorterTimeAndGainsHalf) {
    // If the player asks, the Fip sleeps in the basket for 7 seconds, and gains 25 points of love.
    constexpr double SECONDS = 0.8 * 7, GAIN = 0.5 * 25;
    Household home;
    home.keep_only({"bed_basket", 3, 3});
    home.set_needs(90, 90, 40);
    home.world.force_variant(Act::bed, "flop");
    home.world.idle_allowed = true;
    const auto is_in_bed = [&] {
        return home.world.fip.acting && home.world.fip.acting->player.plan.act == Act::bed;
    };
    while (!is_in_bed()) {
        ASSERT_LT(home.world.t, 600);
        home.frame();
    }
    EXPECT_NEAR(home.world.fip.acting->player.plan.total_secs, SECONDS, 0.2);
    const double love = home.save.care.love;
    home.run_until_thing_used();
    EXPECT_NEAR(home.save.care.love, love + GAIN, 0.1);
}

TEST(DenSimulation, FipWaitsForThePlayerBeforeItFindsSomethingToDo) {
    double min_wait = INFINITY, max_wait = 0;  // seconds
    for (uint32_t seed = 0; seed < 40; seed++) {
        Household home(seed);
        home.world.delay_idle();
        const double wait = home.run_until([&] { return !home.is_resting(); });
        min_wait = std::min(min_wait, wait);
        max_wait = std::max(max_wait, wait);
    }
    // The wait is a random time between 15 and 25 seconds.
    EXPECT_GE(min_wait, 15);
    EXPECT_LT(min_wait, 17);
    EXPECT_GT(max_wait, 23);
    EXPECT_LE(max_wait, 25.1);

    Household home;
    home.world.idle_allowed = false;
    home.run_for(60);
    EXPECT_TRUE(home.is_resting());
}

// ---- beds and boxes

TEST(DenSimulation, FipSleepsWithItsHeadAtTheHeadEnd) {
    const Cell left_of_bed{1, 4}, right_of_bed{7, 4};
    for (const ThingId id : ALL_THINGS) {
        if (!head_side(id)) continue;
        for (const Variant& variant : variants(Act::bed))
            for (const bool mirrored : {false, true})
                for (const Cell from : {left_of_bed, right_of_bed}) {
                    SCOPED_TRACE(testing::Message() << id.text() << (mirrored ? ", mirrored" : "") << ", variant "
                                                    << variant.name << ", from column " << from.x);
                    Household home;
                    const ThingRef bed = home.keep_only({id, 3, 4, mirrored ? 1 : 0});
                    home.put_fip(from);
                    home.world.force_variant(Act::bed, variant.name);
                    home.world.use_thing(bed);
                    home.run_until_step("sleep");
                    const int head_dir = mirrored ? -head_side(id) : head_side(id);
                    EXPECT_EQ(home.world.fip_appearance().figure.dir, head_dir);

                    home.run_until_resting();
                    home.world.do_self_act(SelfAct::nap);
                    home.run_until_step("sleep");
                    EXPECT_EQ(home.world.fip_appearance().figure.dir, head_dir) << "in another nap on the same bed";
                }
    }
}

TEST(DenSimulation, FipKeepsLowUnderARoof) {
    for (const ThingId id : ALL_THINGS) {
        if (!has_roof(id)) continue;
        for (const Variant& variant : variants(Act::bed)) {
            Household home;
            const ThingRef bed = home.keep_only({id, 3, 4});
            home.put_fip({1, 4});
            home.world.force_variant(Act::bed, variant.name);
            home.world.use_thing(bed);
            int frames_under_roof = 0;
            const auto has_woken_under_roof = [&] {
                const FipAppearance shown = home.world.fip_appearance();
                const bool is_under_roof = shown.on_thing && !shown.in_front;
                if (!is_under_roof) return false;
                const FipPose pose = shown.figure.pose;
                EXPECT_TRUE(pose == FipPose::loaf || pose == FipPose::curl) << FIP_POSES[size_t(pose)];
                frames_under_roof++;
                return home.is_resting();
            };
            home.run_until(has_woken_under_roof);
            EXPECT_GT(frames_under_roof, 300);

            home.world.do_self_act(SelfAct::cuddle);
            home.run_until([&] { return home.world.fip_appearance().human_reach.kind == HumanReach::hand; });
            EXPECT_TRUE(home.world.fip.is_doing(SelfAct::cuddle) && !home.world.fip_appearance().on_thing)
                << "the Fip has to come out, because the human's hand can't reach through the roof";
        }
    }
}

// In the pose `crouch`, the edge of the box would hide the Fip's face.
TEST(DenSimulation, FipInABoxShowsItsFaceDuringWandPlay) {
    Household home;
    const ThingRef box = home.keep_only({"box_cardboard", 3, 4});
    home.put_fip({2, 4});
    home.world.force_variant(Act::box, "loaf_in");
    home.world.use_thing(box);
    // The box hides a part of the Fip if `clip` is set.
    home.run_until([&] { return home.world.fip_appearance().clip.has_value(); });
    for (const Variant& variant : variants(Act::self_wand)) {
        home.world.force_variant(Act::self_wand, variant.name);
        home.world.do_self_act(SelfAct::wand);
        int loaf_frames = 0;
        home.run_until([&] {
            const FipAppearance shown = home.world.fip_appearance();
            EXPECT_FALSE(shown.clip && shown.figure.pose == FipPose::crouch) << variant.name;
            if (shown.clip && shown.figure.pose == FipPose::loaf) loaf_frames++;
            return home.is_resting();
        });
        EXPECT_GT(loaf_frames, 20) << variant.name;
    }
}

// The Fip must not stop on the floor on its way: behind the cave bed, it would be hidden.
TEST(DenSimulation, FipLeapsFromOneBedStraightOntoTheNext) {
    Household home;
    const ThingRef cave = home.keep_only({"bed_cave", 3, 3});
    home.put_fip({2, 3});
    const ThingRef cushion = home.add_thing({"cushion", 3, 4});
    home.world.use_thing(cave);
    for (const ThingRef next_bed : {cushion, cave}) {
        home.run_until_resting();
        home.world.use_thing(next_bed);
        home.frame();
        EXPECT_EQ(fip_feet(home.world), item_seat(*home.world.map.item(next_bed), 0));
    }
}

// For 15 minutes, the household checks that the Fip never jumps on the screen.
TEST(DenSimulation, IdleFipLeapsFromBedToBed) {
    Household home;
    home.keep_only({"cushion", 2, 3});
    home.put_fip({2, 4});
    home.add_things({{"bed_basket", 3, 3}, {"bed_pouffe", 5, 3}});
    home.world.idle_allowed = true;
    home.run_for(15 * 60);
}

// Plants leave only one way out of the bed: up, to the cell behind it.
TEST(DenSimulation, FipIsDrawnBehindATallBedBeforeItLandsThere) {
    Household home;
    const ThingRef cave = home.keep_only({"bed_cave", 3, 3});
    home.put_fip({3, 2});
    home.add_things({{"plant_pot", 2, 3}, {"plant_pot", 4, 3}, {"plant_pot", 3, 4}});
    home.world.use_thing(cave);
    home.run_until_thing_used();
    ASSERT_TRUE(home.world.go_to({1, 1}));
    home.frame();
    EXPECT_TRUE(home.world.fip_appearance().on_thing) << "the Fip isn't drawn on top of the bed when the leap begins";
    home.run_until([&] { return !home.world.fip_appearance().on_thing; }, 1);
    EXPECT_LT(home.world.fip.leap.progress(), 0.6);
}

// If the Fip leaps to a cell behind the bed, it is only drawn in front of the bed until the leap's highest point. If it
// leaps to the front, it is drawn in front of the bed until it lands.
TEST(DenSimulation, FipLeapsOverTheTopOfATallBed) {
    const Cell behind_bed{3, 1}, in_front_of_bed{3, 5};
    for (const ThingId id : {ThingId("box_tower"), ThingId("rocket_box"), ThingId("hidey_table")})
        for (const bool is_sent_behind : {true, false}) {
            SCOPED_TRACE(testing::Message() << id.text() << (is_sent_behind ? ", behind it" : ", in front of it"));
            Household home;
            const ThingRef bed = home.keep_only({id, 3, 3});
            home.put_fip(in_front_of_bed);
            home.world.use_thing(bed);
            home.run_until_step("sleep");
            ASSERT_TRUE(home.world.go_to(is_sent_behind ? behind_bed : in_front_of_bed));
            home.frame(0);  // the leap begins before the Fip's first step
            EXPECT_EQ(home.world.fip_appearance().on_thing, bed);
            home.run_until([&] { return !home.world.fip_appearance().on_thing; }, 1);
            EXPECT_EQ(home.world.fip.leap.is_over(), !is_sent_behind) << "at " << home.world.fip.leap.progress();
        }
}

// ---- things that react

TEST(DenSimulation, DecoratingEndsBirdVisitsAndRemovesThePlayBubble) {
    Household home;
    const ThingRef window = home.keep_only({"window", 2, 0});
    home.put_fip({2, 2});
    home.world.use_thing(window);
    home.run_until([&] { return !home.world.find_thing(window)->birds.empty(); });
    ASSERT_FALSE(home.world.find_thing(window)->birds.empty());
    home.first_room_items() = {{"picture_fip", 2, 0}};
    home.world.on_den_changed();
    const ThingRef picture = window;  // it is now the only thing in the room, as the window was before
    EXPECT_TRUE(home.world.find_thing(picture)->birds.empty());
    EXPECT_TRUE(home.is_resting()) << "the Fip still looks out of a window that has gone";

    const ThingRef feather = home.keep_only({"feather_spring", 4, 4});
    home.put_fip({2, 4});
    home.world.use_thing(feather);
    home.run_until([&] { return home.world.bubble.has_value(); });
    ASSERT_TRUE(home.world.bubble);
    const Vec2 on_bubble = cell_corner(4.5, 4) - Vec2{0, thing_height("feather_spring") + 20};
    EXPECT_EQ(home.world.tap(on_bubble), DenWorld::TapResult::spring_game);
    EXPECT_TRUE(home.world.bubble) << "the bubble has to stay, because the game may fail to open";
    home.world.bubble_allowed = false;
    EXPECT_EQ(home.world.tap(on_bubble), DenWorld::TapResult::handled);
    home.world.on_den_changed();
    EXPECT_FALSE(home.world.bubble);
}

TEST(DenSimulation, BallRollsAwayFromTheFip) {
    constexpr double BALL_RADIUS = 11;
    const Cell ball_cell{3, 3}, left_of_ball{2, 3}, behind_ball{3, 2};
    const struct {
        Cell fip;
        Cell new_ball_cell;
        Vec2 offset;  // from the ball's new cell to its old one, in units
        double spin;  // radians by which the ball turns on its way; it turns less if it rolls up or down
    } CASES[] = {
        {left_of_ball, {4, 3}, {-CELL_WIDTH, 0}, -CELL_WIDTH / BALL_RADIUS},
        {behind_ball, {3, 4}, {0, -CELL_DEPTH}, 0.4 * CELL_DEPTH / BALL_RADIUS},
    };
    for (const auto& expected : CASES) {
        Household home;
        const ThingRef ball = home.keep_only({"toy_yarn", ball_cell.x, ball_cell.y});
        home.put_fip(expected.fip);
        // The Fip prefers to play from the side. For the second case, plants keep it from there.
        if (expected.fip == behind_ball) home.add_things({{"plant_pot", 2, 3}, {"plant_pot", 4, 3}});
        home.world.force_variant(Act::ball, "bat_chase");
        home.world.use_thing(ball);
        home.run_until([&] { return home.world.log.rolls.size() > 0; });
        const DenItem& item = *home.world.map.item(ball);
        EXPECT_EQ((Cell{item.x, item.y}), expected.new_ball_cell);
        ThingMotion& motion = home.world.find_thing(ball)->motion;
        EXPECT_NEAR(motion.offset_x, expected.offset.x, 3) << "the ball has to be drawn at its old place at first";
        EXPECT_NEAR(motion.offset_y, expected.offset.y, 3);
        home.run_until_thing_used();
        EXPECT_EQ(home.world.fip.cell, ball_cell) << "the Fip doesn't run after the ball";

        // The ball comes to rest, but keeps the angle by which it has turned.
        motion = {.offset_x = expected.offset.x, .offset_y = expected.offset.y};
        home.run_for(4);
        EXPECT_FALSE(home.world.find_thing(ball)->is_moving())
            << "while something moves, the den is drawn at the full frame rate";
        EXPECT_EQ(motion.offset_x, 0);
        EXPECT_NEAR(motion.spin, expected.spin, 0.01);
    }
}

// This is the den of a new player, where the ball sooner or later lies at a wall or beside the bed.
TEST(DenSimulation, FipGoesOnPlayingFromTheBallsSide) {
    Household home;
    home.world.idle_allowed = false;
    const DenWorld& world = home.world;
    const auto is_ball = [](const PlacedThing& thing) { return thing.item.id == "toy_yarn"; };
    const ThingRef ball = std::ranges::find_if(world.things, is_ball)->ref;
    int times_beside_ball = 0;
    for (int play = 0; play < 60; play++) {
        // The Fip comes from another cell each time.
        const std::vector<Cell> free = world.map.free_cells();
        home.world.go_to(free[size_t(play * 7) % free.size()]);
        home.run_until_resting();
        home.world.force_variant(Act::ball, play % 2 ? "bat_chase" : "dribble");
        home.world.use_thing(ball);
        home.run_until_step("pat");
        const Vec2 to_ball = world.map.middle(ball) - world.fip.at;
        const Vec2 one_cell_ahead{double(world.fip.dir), 0};
        if (to_ball == one_cell_ahead) times_beside_ball++;

        // If the Fip plays from a corner of the ball, the ball is between the Fip and the wall.
        const bool is_at_corner = world.fip.acting->home_offset != Vec2{};
        const Cell cell_ahead = world.fip.cell + Cell{world.fip.dir, 0};
        EXPECT_TRUE(is_at_corner || world.map.cell_in_room(cell_ahead)) << "the Fip's face is in the wall";
        home.run_until_resting();
    }
    EXPECT_GT(times_beside_ball, 54);
}

// The way out of the Fip's corner is one cell wide, and the ball lies at its end.
TEST(DenSimulation, BallNeverShutsTheFipIn) {
    Household home;
    const Cell corner{0, 0};
    const ThingRef ball = home.keep_only({"toy_yarn", 1, 0});
    home.put_fip(corner);
    home.add_things({{"plant_pot", 0, 2}, {"plant_pot", 1, 2}, {"plant_pot", 2, 0}});
    home.world.force_variant(Act::ball, "dribble");
    const int reachable_before = home.world.map.reachable_count(corner);
    home.world.use_thing(ball);
    home.run_until_thing_used();
    EXPECT_GE(home.world.map.reachable_count(home.world.fip.nearest_cell()), reachable_before);
}

// The Fip comes from the right. If it could, it would roll the ball in front of the bowl in the corner.
TEST(DenSimulation, BallNeverKeepsTheFipFromItsFood) {
    for (uint32_t seed = 0; seed < 10; seed++) {
        Household home(seed);
        const ThingRef ball = home.keep_only({"toy_yarn", 2, 0});
        home.put_fip({3, 0});
        home.add_things({{"bowl_food", 0, 0}, {"plant_pot", 0, 1}});
        home.world.use_thing(ball);
        const auto is_bowl_unreachable = [&] { return !home.world.map.unreachable_things().empty(); };
        home.run_until([&] { return home.event_count(Type::use) > 0 || is_bowl_unreachable(); });
        EXPECT_FALSE(is_bowl_unreachable()) << seed;
    }
}

TEST(DenSimulation, BirdsVisitTheWindow) {
    constexpr double MIN_STAY = 3.75, MAX_STAY = 8;  // seconds until the first bird has flown away
    for (uint32_t seed = 0; seed < 30; seed++) {
        Household home(seed);
        home.save.stats.bird_visits = int(seed);  // each visit brings another kind of bird
        const ThingRef window = home.keep_only({"window", 2, 0});
        home.put_fip({2, 1});
        home.world.use_thing(window);
        const std::vector<WindowBird>& birds = home.world.find_thing(window)->birds;
        home.run_until([&] { return !birds.empty(); });
        const size_t count = birds.size();
        EXPECT_EQ(home.event_count(Type::birds), 1);
        const std::string sticker = "b_" + std::string(BIRDS[size_t(birds[0].kind)]);
        EXPECT_TRUE(home.save.album.stickers.has(sticker)) << "the sticker has to be of the same kind of bird";
        const double stay = home.run_until([&] { return birds.size() < count || birds.empty(); });
        EXPECT_GE(stay, MIN_STAY);
        EXPECT_LE(stay, MAX_STAY);
    }
}

// On the sill, the Fip sits on the left of the birds, wherever it came from.
TEST(DenSimulation, FipOnTheSillLooksAtTheBirds) {
    const Cell left_of_window{0, 3}, right_of_window{6, 3};
    for (const Cell from : {left_of_window, right_of_window}) {
        Household home;
        const ThingRef window = home.keep_only({"window", 2, 0});
        home.put_fip(from);
        home.world.force_variant(Act::window, "sill");
        home.world.use_thing(window);
        home.run_until_step("chatter");
        constexpr int RIGHT = 1;
        EXPECT_EQ(home.world.fip_appearance().figure.dir, RIGHT) << "from column " << from.x;
    }
}

// ---- the player and the human

TEST(DenSimulation, FipRespondsToTaps) {
    Household home;
    home.keep_only({"picture_fip", 1, 0});
    home.put_fip({3, 3});
    home.save.care.love = 50;
    const Vec2 on_fip = feet_on(Cell{3, 3}) - Vec2{0, 20};
    home.world.tap(on_fip);
    home.frame();
    EXPECT_EQ(home.event_count(Type::pat), 1);
    EXPECT_NEAR(home.save.care.love, 53, 0.01);
    EXPECT_TRUE(home.world.fip.is_doing(SelfAct::tap));
    EXPECT_FALSE(home.world.fip.acting->player.plan.variant->for_repeated_tap);
    home.run_for(0.4);
    home.world.tap(on_fip);
    EXPECT_TRUE(home.world.fip.acting->player.plan.variant->for_repeated_tap) << "the Fip has to swat at the finger";
    home.run_until_resting();

    const Vec2 on_house_door = cell_corner(6.5, 0) - Vec2{0, 40};
    EXPECT_EQ(home.world.tap(on_house_door), DenWorld::TapResult::house);
    const Vec2 on_portrait = cell_corner(1.5, 0) - Vec2{0, 80};
    home.world.tap(on_portrait);
    home.frame();
    ASSERT_FALSE(home.toasts.empty());
    EXPECT_EQ(home.toasts.back(), "Fip portrait: just for looking at");
    const Cell free_cell{5, 5};
    home.world.tap(middle_of(free_cell));
    home.run_until_resting();
    EXPECT_EQ(home.world.fip.cell, free_cell);
}

// The human's arm comes from two cells in front of the Fip with the wand, and from the cell behind it for a cuddle. If
// that is outside the room, the Fip turns round first.
TEST(DenSimulation, HumanNeverReachesThroughAWall) {
    const struct {
        SelfAct act;
        int columns_ahead;  // where the arm comes from, seen from the Fip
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
                const int new_dir = home.world.fip_appearance().figure.dir;
                const Cell arm_cell{column + new_dir * arm.columns_ahead, 4};
                EXPECT_TRUE(home.world.map.cell_in_room(arm_cell)) << column << " " << dir;
                EXPECT_TRUE(column != MIDDLE || new_dir == dir) << "the Fip turns round although no wall is near";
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
            home.run_for(0.5);
            EXPECT_EQ(sign_of(home.world.fip.shown_feet.x - feet_on(cell).x), shift) << "in column " << column;
            home.run_until_settled();
            EXPECT_EQ(home.world.fip.shown_feet, feet_on(cell)) << "the Fip doesn't return to its place";
        }
}

// The Fip is to the left of the wall between two rooms, in the passage through the wall, or to the right of it.
TEST(DenSimulation, FipTreatsTheWallBetweenTwoRoomsLikeAnyWall) {
    constexpr int LEFT_OF_WALL = -1, IN_PASSAGE = 0, RIGHT_OF_WALL = 1;
    for (const int place : {LEFT_OF_WALL, IN_PASSAGE, RIGHT_OF_WALL})
        for (const int dir : {-1, 1})
            for (const SelfAct act : {SelfAct::wand, SelfAct::cuddle, SelfAct::sprawl, SelfAct::groom}) {
                SCOPED_TRACE(testing::Message() << "place " << place << ", dir " << dir << ", act " << int(act));
                Save save = new_save(Household::NOON, 7);
                save.den.rooms[0].items.clear();
                add_room(save.den, save.inventory, "playroom");
                const int wall_column = save.den.rooms[0].w;
                save.den.fip = {.room = 0, .x = wall_column + place, .y = passage_row(save.den, 0)};
                Household home(7, save);
                home.world.idle_allowed = false;
                home.world.fip.dir = dir;
                const Vec2 usual_feet = feet_on(home.world.fip.cell);
                home.world.do_self_act(act);
                home.run_for(0.5);

                // To sprawl, the Fip moves away from the wall.
                const int away_from_wall = place;
                const int expected_shift = act == SelfAct::sprawl ? away_from_wall : 0;
                EXPECT_EQ(sign_of(home.world.fip.shown_feet.x - usual_feet.x), expected_shift);

                // The wand comes from in front of the Fip, and the hand from behind it. Neither comes through the wall.
                int expected_dir = dir;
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
    const HumanReach& arm = home.world.fip.human_reach;
    EXPECT_NEAR(home.run_until([&] { return arm.progress == 1; }), HumanReach::REACH_SECONDS, 0.03);
    const Vec2 cuddled_feet = arm.fip_feet;

    home.world.go_to({6, 6});  // ends the cuddle
    home.world.do_self_act(SelfAct::wand);
    home.run_until([&] { return arm.progress < 0.5; });
    EXPECT_TRUE(arm.kind == HumanReach::hand && arm.fip_feet == cuddled_feet)
        << "the hand has to go back from the place of the cuddle";
    home.run_until([&] { return arm.progress == 1; });
    EXPECT_EQ(arm.kind, HumanReach::wand);
    home.run_until([&] { return home.is_resting() && arm.progress == 0; });
    EXPECT_EQ(arm.progress, 0);
}

TEST(DenSimulation, FeedingNeedsABowlAndATreat) {
    Household home;
    home.keep_only({"bowl_food", 6, 3});
    EXPECT_FALSE(home.world.feed_treat());
    home.take_news();
    EXPECT_EQ(home.toasts.back(), "Your human brings treats home from the shops");

    const ThingRef nearer_bowl = home.add_thing({"bowl_food", 2, 5});
    home.save.inventory.treats = 2;
    home.set_needs(45, 90, 90);
    ASSERT_TRUE(home.world.feed_treat());
    EXPECT_EQ(home.world.fip.errand.thing, nearer_bowl);
    home.run_until_thing_used();
    EXPECT_EQ(home.save.inventory.treats, 1);
    EXPECT_NEAR(home.save.care.food, 85, 0.1);
    EXPECT_TRUE(std::ranges::any_of(home.world.effects.words, [](const FloatingWord& w) { return w.text == "Tuna!"; }));

    home.first_room_items().clear();
    home.world.on_den_changed();
    EXPECT_FALSE(home.world.feed());
    home.take_news();
    EXPECT_EQ(home.toasts.back(), "Put the food bowl out first (Decorate)");
}

TEST(DenSimulation, FipNapsAfterAHappyDayUnlessItIsBusy) {
    Household home;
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

// Makes a random request, as a player might, or moves a random thing.
void make_random_request(Household& home, Random& random) {
    const auto random_below = [&](int n) { return int(random() * n); };
    DenWorld& world = home.world;
    const PlacedThing& thing = world.things[size_t(random_below(int(world.things.size())))];
    switch (random_below(9)) {
        case 0: world.go_to({random_below(18), random_below(8)}); break;
        case 1: world.use_thing(thing.ref); break;
        case 2: world.do_self_act(SelfAct(random_below(int(SelfAct::tap) + 1))); break;
        case 3:
            if (random_below(2)) world.feed_treat();
            else world.feed();
            break;
        case 4: world.go_to_house_door(); break;
        case 5: world.tap({random() * world.map.world_size().x, random() * world.map.world_size().y}); break;
        case 6: {
            const Vec2 on_fip = world.fip.shown_feet - Vec2{0, 10};
            world.tap(on_fip);
            break;
        }
        case 7: world.stop_fip(); break;
        case 8: {  // decorating
            DenRoom& room = home.save.den.rooms[size_t(thing.ref.room)];
            DenItem moved = thing.item;
            moved.x = random_below(room.w);
            moved.y = thing.item.id->layer == Thing::Layer::wall ? 0 : random_below(room.h);
            if (check_placement(room, moved, thing.ref.index) != PlacementVerdict::ok) break;
            room.items[size_t(thing.ref.index)] = moved;
            world.on_den_changed();
            break;
        }
    }
}

// The player makes requests at random moments, in a full den. The household checks that the Fip neither jumps nor
// stands in furniture. In the end, the Fip must still be able to walk.
TEST(DenSimulation, FipCopesWithRequestsAtAnyMoment) {
    for (uint32_t seed = 1; seed <= 8; seed++) {
        Save save = new_save(Household::NOON, seed);
        furnish(save, seed % 2 ? 60 : 25);
        save.inventory.treats = 50;
        for (const daily::Perk& perk : daily::PERKS) save.bond.tricks.emplace_back(perk.trick);
        Household home(seed, std::move(save));
        Random random = Mulberry32{seed};
        for (int i = 0; i < 3000 && !HasFatalFailure(); i++) {
            for (int frames = int(random() * 40); frames > 0; frames--) home.frame();
            make_random_request(home, random);
        }

        home.world.stop_fip();
        home.run_until_resting();
        const std::vector<Cell> cells = home.world.map.free_cells();
        const auto can_go_to = [&](Cell cell) {
            return cell != home.world.fip.nearest_cell() && home.world.go_to(cell);
        };
        EXPECT_TRUE(std::ranges::any_of(cells, can_go_to)) << seed;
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
        bool operator==(const Life&) const = default;
    };
    const auto live_20_minutes = [](uint32_t seed) {
        Household home(seed);
        for (int i = 0; i < 20 * 60 * 60; i++) home.frame();
        const auto& cells = home.world.log.entered_cells;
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
    Household home;
    size_t max_effects = 0;
    double min_need = 100;
    for (double t = 0; t < 48 * 3600 && !HasFatalFailure(); t += LONG_FRAME) {
        home.frame(LONG_FRAME);
        max_effects = std::max(max_effects, home.world.effects.particles.size() + home.world.effects.words.size());
        min_need = std::min({min_need, home.save.care.food, home.save.care.play, home.save.care.love});
    }
    EXPECT_GT(min_need, 60);
    EXPECT_LT(max_effects, 40u);
    EXPECT_LE(home.world.log.entered_cells.size(), 1000u);

    const auto& album = home.save.album.stickers;
    for (const char* sticker : {"b_robin", "b_wren", "b_sparrow", "b_bluetit", "b_blackbird", "nap_bed_basket",
                                "nap_floor", "toy_toy_yarn"})
        EXPECT_TRUE(album.has(sticker)) << sticker;
    EXPECT_FALSE(album.has("treat_tuna")) << "nobody gave the Fip a treat";
    EXPECT_TRUE(home.save.achievements.has("explorer"));
    for (const auto& [id, times] : home.save.stats.uses) {
        const auto is_use_of_thing = [&](const daily::Event& event) {
            return event.type == Type::use && event.id->text() == id;
        };
        EXPECT_EQ(std::ranges::count_if(home.events, is_use_of_thing), times) << id;
        EXPECT_GT(times, 300) << id;
    }
}

}  // namespace
}  // namespace tuft::den
