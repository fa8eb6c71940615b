// Tests of how the Fip uses the den's things, and of how they react.
#include "den/simulation/household.h"
#include "den/simulation/internal/acting.h"
#include "rules/den/catalogue.h"

namespace tuft::den {
namespace {

using Type = daily::Event::Type;

// Beside the checks below, Household checks in each frame that the Fip neither jumps on the screen nor stands in
// furniture.
TEST(DenSimulation, EveryThingCanBeUsed) {
    const struct {
        const char* name;
        int x, y, turn_steps;
    } PLACES[] = {{"in the middle of the room", 3, 3, 0}, {"mirrored", 4, 5, 1}, {"in a corner", 0, 0, 0}};
    const Cell fip_cell{2, 4};
    constexpr double NEEDS_BEFORE = 50;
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
                home.set_needs(NEEDS_BEFORE, NEEDS_BEFORE, NEEDS_BEFORE);
                home.world.force_variant(act, variant.name);
                ASSERT_TRUE(home.world.use_thing(thing));
                home.run_until_thing_used(30);
                ASSERT_EQ(home.event_count(Type::use), 1);
                EXPECT_TRUE(home.events.back().directed && home.events.back().id == id);
                EXPECT_NEAR(home.save.care.of(id->use->need), NEEDS_BEFORE + id->use->gain, 0.1);
                EXPECT_EQ(home.save.stats.uses.get(id.text()), 1);
                home.run_until_settled();
                ASSERT_FALSE(HasFatalFailure());
            }
    }
}

TEST(DenSimulation, FipScratchesAPostFromTheSide) {
    const Cell post_cell{3, 3}, cell_behind_post{3, 1};
    Household home;
    const ThingRef post = home.keep_only({"post_scratch", post_cell.x, post_cell.y});
    home.put_fip(cell_behind_post);
    home.world.use_thing(post);
    home.run_until_using_thing();
    EXPECT_EQ(home.world.fip.cell.y, post_cell.y) << "the Fip isn't in the row of the post";
}

// Cushions fill the rest of the scratching post's row, so the Fip can only stand behind the post or in front of it.
TEST(DenSimulation, FipScratchesFromACornerIfThePostsSidesAreTaken) {
    constexpr int POST_ROW = 4, BEHIND_POST = 2, IN_FRONT_OF_POST = 6;
    constexpr int LAST_COLUMN = 7;
    for (const int column : {0, 4, LAST_COLUMN})
        for (const int fip_row : {BEHIND_POST, IN_FRONT_OF_POST}) {
            Household home;
            const ThingRef post = home.keep_only({"post_scratch", column, POST_ROW});
            home.put_fip({column, fip_row});
            std::vector<DenItem> cushions;
            for (int x = 0; x <= LAST_COLUMN; x++)
                if (x != column) cushions.push_back({"cushion", x, POST_ROW});
            home.add_things(cushions);

            home.world.use_thing(post);
            home.run_until([&] { return home.is_in_step("scratch") && home.world.fip.leap.is_over(); });
            const Vec2 to_post = feet_on(home.world.map.middle(post)) - home.world.fip.shown_feet;
            const double units_ahead = to_post.x * home.world.fip.dir;
            EXPECT_GT(units_ahead, 10) << "the Fip doesn't face the post";
            EXPECT_LT(std::abs(to_post.y), 25) << "the Fip is too far behind the post, or too far in front of it";
            EXPECT_TRUE(home.world.map.cell_at(home.world.fip.shown_feet)) << "the Fip is in the wall";
            home.run_until_settled();
            EXPECT_EQ(home.world.fip.shown_feet, feet_on(home.world.fip.cell)) << "the Fip doesn't return to its cell";
        }
}

// The Fip doesn't knead at the corners of a rug, because those of a round rug are bare floor. It doesn't knead behind
// tall things either, because they would hide it.
TEST(DenSimulation, FipKneadsInTheMiddleOfARugWhereItCanBeSeen) {
    constexpr int TOP_ROW = 3, MIDDLE_ROW = 4, BOTTOM_ROW = 5;  // rows of the room that the rug covers
    constexpr int LEFT_COLUMN = 2, MIDDLE_COLUMNS[] = {3, 4};   // the rug is 4 columns wide
    for (const Cell room_corner : {Cell{0, 0}, {7, 0}, {0, 7}, {7, 7}}) {
        Household home;
        const ThingRef rug = home.keep_only({"rug_big", LEFT_COLUMN, TOP_ROW});
        home.put_fip(room_corner);
        const auto cell_where_fip_kneads = [&] {
            constexpr bool directed = false;
            home.world.use_thing(rug, directed);
            home.run_until_using_thing();
            return home.world.fip.cell;
        };
        const Cell cell = cell_where_fip_kneads();
        const bool is_in_middle_column = cell.x == MIDDLE_COLUMNS[0] || cell.x == MIDDLE_COLUMNS[1];
        EXPECT_TRUE(cell.y == MIDDLE_ROW && is_in_middle_column) << cell.x << " " << cell.y;

        const auto hide_middle_of_rug = [&] {
            for (const int column : MIDDLE_COLUMNS) home.add_thing({"bed_cave", column, BOTTOM_ROW});
        };
        hide_middle_of_rug();
        EXPECT_EQ(cell_where_fip_kneads().y, TOP_ROW) << "the cave beds hide the Fip";
    }
}

TEST(DenSimulation, IdleFipUsesAThingForAShorterTimeAndGainsHalf) {
    // If the player asks the Fip to use the basket, it sleeps there for 7 seconds and gains 25 points of love.
    constexpr double SECONDS_IF_ASKED = 7, GAIN_IF_ASKED = 25;
    constexpr double IDLE_SECONDS = 0.8 * SECONDS_IF_ASKED, IDLE_GAIN = 0.5 * GAIN_IF_ASKED;
    Household home;
    home.keep_only({"bed_basket", 3, 3});
    home.set_needs(90, 90, 40);
    home.world.force_variant(Act::bed, "flop");
    home.world.idle_allowed = true;
    const auto is_in_bed = [&] {
        return home.world.fip.acting && home.world.fip.acting->playback.plan.act == Act::bed;
    };
    while (!is_in_bed()) {
        ASSERT_LT(home.world.t, 600);
        home.frame();
    }
    EXPECT_NEAR(home.world.fip.acting->playback.plan.total_secs, IDLE_SECONDS, 0.2);
    const double love_before = home.save.care.love;
    home.run_until_thing_used();
    EXPECT_NEAR(home.save.care.love, love_before + IDLE_GAIN, 0.1);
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
    constexpr double MIN_SECONDS = 15, MAX_SECONDS = 25;  // the wait is a random time in this range
    EXPECT_GE(min_wait, MIN_SECONDS);
    EXPECT_LT(min_wait, MIN_SECONDS + 2) << "the shortest waits never happen";
    EXPECT_GT(max_wait, MAX_SECONDS - 2) << "the longest waits never happen";
    EXPECT_LE(max_wait, MAX_SECONDS + 0.1);

    Household home;
    home.world.idle_allowed = false;
    home.run_for(60);
    EXPECT_TRUE(home.is_resting()) << "the Fip must not find something to do while that isn't allowed";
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
                    const int head_end = mirrored ? -head_side(id) : head_side(id);  // −1 left, 1 right
                    EXPECT_EQ(home.world.fip_appearance().figure.dir, head_end);

                    home.run_until_resting();
                    home.world.do_self_act(SelfAct::nap);
                    home.run_until_step("sleep");
                    EXPECT_EQ(home.world.fip_appearance().figure.dir, head_end) << "in another nap on the same bed";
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

// On the floor, the Fip crouches before it leaps at the wand. In a box, it has to take the pose `loaf` instead, because
// the edge of the box would hide the face of a crouching Fip.
TEST(DenSimulation, FipInABoxShowsItsFaceDuringWandPlay) {
    Household home;
    const ThingRef box = home.keep_only({"box_cardboard", 3, 4});
    home.put_fip({2, 4});
    home.world.force_variant(Act::box, "loaf_in");
    home.world.use_thing(box);
    const auto is_partly_hidden = [](const FipAppearance& fip) { return fip.clip.has_value(); };
    home.run_until([&] { return is_partly_hidden(home.world.fip_appearance()); });
    for (const Variant& variant : variants(Act::self_wand)) {
        home.world.force_variant(Act::self_wand, variant.name);
        home.world.do_self_act(SelfAct::wand);
        int loaf_frames = 0;
        home.run_until([&] {
            const FipAppearance shown = home.world.fip_appearance();
            EXPECT_FALSE(is_partly_hidden(shown) && shown.figure.pose == FipPose::crouch) << variant.name;
            if (is_partly_hidden(shown) && shown.figure.pose == FipPose::loaf) loaf_frames++;
            return home.is_resting();
        });
        EXPECT_GT(loaf_frames, 20) << variant.name;
    }
}

// If the Fip stopped on the floor between two beds, the cave bed could hide it.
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
        const auto seat_on_next_bed = item_seat(*home.world.map.item(next_bed), 0);
        EXPECT_EQ(fip_feet(home.world), seat_on_next_bed) << "the Fip walks, and doesn't leap at once";
    }
}

// This test has no checks of its own. In each frame, Household checks that the Fip doesn't jump from one place on the
// screen to another.
TEST(DenSimulation, IdleFipLeapsFromBedToBedWithoutJumps) {
    Household home;
    home.keep_only({"cushion", 2, 3});
    home.put_fip({2, 4});
    home.add_things({{"bed_basket", 3, 3}, {"bed_pouffe", 5, 3}});
    home.world.idle_allowed = true;
    constexpr double QUARTER_OF_AN_HOUR = 15 * 60;
    home.run_for(QUARTER_OF_AN_HOUR);
}

// Plants stand on the left, on the right and in front of the bed, so the Fip can only leap to the cell behind it.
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
    EXPECT_LT(home.world.fip.leap.progress(), 0.6) << "the Fip is drawn in front of the bed for too long";
}

// A Fip that leaps off a bed to a cell behind it is drawn on top of the bed until the highest point of the leap. A Fip
// that leaps to a cell in front of the bed is drawn on top of it until it lands.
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

TEST(DenSimulation, BirdsLeaveAndTheFipStopsLookingWhenTheirWindowIsRemoved) {
    Household home;
    const ThingRef window = home.keep_only({"window", 2, 0});
    home.put_fip({2, 2});
    home.world.use_thing(window);
    home.run_until([&] { return !home.world.find_thing(window)->birds.empty(); });
    ASSERT_FALSE(home.world.find_thing(window)->birds.empty());
    home.first_room_items() = {{"picture_fip", 2, 0}};
    home.world.on_den_changed();
    const ThingRef picture = window;  // the picture has replaced the window, and so has the same index
    EXPECT_TRUE(home.world.find_thing(picture)->birds.empty());
    EXPECT_TRUE(home.is_resting()) << "the Fip still looks out of a window that has gone";
}

// After the Fip has played with the feather on its spring, a bubble above the feather offers a mini-game.
TEST(DenSimulation, ATapOnThePlayBubbleOpensItsGameUntilTheDenChanges) {
    Household home;
    const ThingRef feather = home.keep_only({"feather_spring", 4, 4});
    home.put_fip({2, 4});
    home.world.use_thing(feather);
    home.run_until([&] { return home.world.bubble.has_value(); });
    ASSERT_TRUE(home.world.bubble);
    const Vec2 top_of_feather = cell_corner(4.5, 4) - Vec2{0, thing_height("feather_spring")};
    const Vec2 on_bubble = top_of_feather - Vec2{0, 20};
    EXPECT_EQ(home.world.tap(on_bubble), DenWorld::TapResult::spring_game);
    EXPECT_TRUE(home.world.bubble) << "the bubble has to stay, because the game may fail to open";
    home.world.bubble_allowed = false;
    EXPECT_EQ(home.world.tap(on_bubble), DenWorld::TapResult::handled);
    home.world.on_den_changed();
    EXPECT_FALSE(home.world.bubble);
}

TEST(DenSimulation, BallRollsAwayFromTheFip) {
    constexpr double BALL_RADIUS = 11;
    constexpr double VERTICAL_SPIN = 0.4;  // a ball that rolls up or down the screen turns more slowly, by this factor
    const Cell ball_cell{3, 3}, left_of_ball{2, 3}, behind_ball{3, 2};
    const struct {
        Cell fip;
        Cell new_ball_cell;
        Vec2 offset;  // from the ball's new cell to its old one, in units
        double spin;  // radians by which the ball turns while it rolls to its new cell
    } CASES[] = {
        {left_of_ball, {4, 3}, {-CELL_WIDTH, 0}, -CELL_WIDTH / BALL_RADIUS},
        {behind_ball, {3, 4}, {0, -CELL_DEPTH}, VERTICAL_SPIN * CELL_DEPTH / BALL_RADIUS},
    };
    for (const auto& expected : CASES) {
        Household home;
        const ThingRef ball = home.keep_only({"toy_yarn", ball_cell.x, ball_cell.y});
        home.put_fip(expected.fip);
        if (expected.fip == behind_ball) {
            // The Fip would rather play from the left or the right of the ball, so plants take these cells.
            home.add_things({{"plant_pot", 2, 3}, {"plant_pot", 4, 3}});
        }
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

        // Let the ball roll once more, from its old place. When it rests, it must still be turned by the same angle.
        motion = {.offset_x = expected.offset.x, .offset_y = expected.offset.y};
        constexpr double ENOUGH_TO_REST = 4;  // seconds
        home.run_for(ENOUGH_TO_REST);
        EXPECT_FALSE(home.world.find_thing(ball)->is_moving())
            << "while something moves, the den is drawn at the full frame rate";
        EXPECT_EQ(motion.offset_x, 0);
        EXPECT_NEAR(motion.spin, expected.spin, 0.01);
    }
}

// In the small den of a new player, the ball often rolls to a wall or to furniture. There, the Fip can't always stand
// beside the ball.
TEST(DenSimulation, FipAlmostAlwaysPlaysFromTheBallsSide) {
    constexpr int PLAYS = 60;
    Household home;
    home.world.idle_allowed = false;
    const DenWorld& world = home.world;
    const auto is_ball = [](const PlacedThing& thing) { return thing.item.id == "toy_yarn"; };
    const ThingRef ball = std::ranges::find_if(world.things, is_ball)->ref;
    int times_beside_ball = 0;
    for (int play = 0; play < PLAYS; play++) {
        const std::vector<Cell> free = world.map.free_cells();
        const Cell start = free[size_t(play * 7) % free.size()];  // a different cell each time
        home.world.go_to(start);
        home.run_until_resting();
        home.world.force_variant(Act::ball, play % 2 ? "bat_chase" : "dribble");
        home.world.use_thing(ball);
        home.run_until_step("pat");
        const Vec2 to_ball = world.map.middle(ball) - world.fip.at;
        const Vec2 one_cell_ahead{double(world.fip.dir), 0};
        if (to_ball == one_cell_ahead) times_beside_ball++;

        // If there is a wall right in front of the Fip, the Fip has to move back a little to play.
        const Cell cell_ahead = world.fip.cell + Cell{world.fip.dir, 0};
        const bool has_floor_ahead = world.map.cell_in_room(cell_ahead).has_value();
        const bool has_moved_back = world.fip.acting->home_offset != Vec2{};
        EXPECT_TRUE(has_floor_ahead || has_moved_back) << "the Fip's face is in the wall";
        home.run_until_resting();
    }
    EXPECT_GT(times_beside_ball, 0.9 * PLAYS);
}

// The Fip is in a corner of the room. Plants leave only one way out, and the ball lies on it.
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
    const int reachable_after = home.world.map.reachable_count(home.world.fip.nearest_cell());
    EXPECT_GE(reachable_after, reachable_before) << "the ball now blocks the way";
}

// From left to right, there are the food bowl, an empty cell, the ball and the Fip. The Fip can only eat from the empty
// cell. If it batted the ball into that cell, the ball would block the way to the bowl.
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
        home.save.stats.bird_visits = int(seed);  // this number decides which kind of bird comes next
        const ThingRef window = home.keep_only({"window", 2, 0});
        home.put_fip({2, 1});
        home.world.use_thing(window);
        const std::vector<WindowBird>& birds = home.world.find_thing(window)->birds;
        home.run_until([&] { return !birds.empty(); });
        const size_t count = birds.size();
        EXPECT_EQ(home.event_count(Type::birds), 1);
        const std::string sticker = "b_" + std::string(BIRDS[size_t(birds[0].kind)]);
        EXPECT_TRUE(home.save.album.stickers.has(sticker)) << "the sticker has to be of the same kind of bird";
        const auto has_bird_left = [&] { return birds.size() < count || birds.empty(); };
        const double stay = home.run_until(has_bird_left);
        EXPECT_GE(stay, MIN_STAY);
        EXPECT_LE(stay, MAX_STAY);
    }
}

// The birds are always to the right of the Fip's place on the window sill, from whichever side the Fip came.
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

}  // namespace
}  // namespace tuft::den
