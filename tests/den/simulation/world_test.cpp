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
constexpr auto NEVER = [] { return false; };  // for Household::run_until

TEST(DenSimulation, TheFipWalksAroundWhatStandsThere) {
    Household home;
    ASSERT_TRUE(home.world.go_to({7, 4}));
    const auto cells = home.world.fip.path.size();
    EXPECT_NEAR(home.run_until([&] { return home.resting(); }), double(cells) / DEN_FIP_SPEED, 0.1);
    EXPECT_EQ(home.world.fip.cell, (Cell{7, 4}));
    EXPECT_EQ(home.save.den.fip, (DenCell{0, 7, 4}));

    ASSERT_TRUE(home.world.go_to({0, 3})) << "where the bowl stands";
    home.run_until([&] { return home.resting(); });
    EXPECT_FALSE(home.world.map.is_blocked(home.world.fip.cell)) << "it stops beside it";

    // If it is sent elsewhere, it first goes on to the next cell.
    home.world.go_to({1, 7});
    home.frame();
    const Cell ahead = home.world.fip.path.front();
    home.world.go_to({7, 7});
    EXPECT_EQ(home.world.fip.path.front(), ahead);
}

TEST(DenSimulation, ItUsesAPostFromTheSide) {
    Household home;
    const ThingRef post = home.keep_only({"post_scratch", 3, 3, 0}, {3, 1});
    home.world.use_thing(post);
    home.run_until([&] { return home.world.fip.state == DenFip::State::using_thing; });
    EXPECT_EQ(home.world.fip.cell.y, 3);
}

TEST(DenSimulation, ItPlaysFromACornerWhereTheSidesAreTaken) {
    for (const int x : {0, 4, 7})
        for (const Cell from : {Cell{x, 2}, {x, 6}}) {
            Household home;
            const ThingRef post = home.keep_only({"post_scratch", x, 4, 0}, from);
            for (int other = 0; other < 8; other++)
                if (other != x) home.save.den.rooms[0].items.push_back({"cushion", other, 4, 0});
            home.world.on_den_changed();
            home.world.use_thing(post);
            home.run_until([&] { return home.is_in_step("scratch") && home.world.fip.leap.is_over(); });
            const Vec2 away = feet_on(home.world.map.middle(post)) - home.world.fip.shown_feet;
            EXPECT_GT(away.x * home.world.fip.dir, 10) << "it faces the post";
            EXPECT_LT(std::abs(away.y), 25);
            EXPECT_TRUE(home.world.map.cell_at(home.world.fip.shown_feet)) << "it isn't in the wall";
            home.run_until([&] { return home.resting() && home.world.fip.leap.is_over(); });
            EXPECT_EQ(home.world.fip.shown_feet, feet_on(home.world.fip.cell));
        }
}

// The corners of a rug are bare floor, and behind something tall the Fip couldn't be seen.
TEST(DenSimulation, ItKneadsInTheMiddleOfARug) {
    for (const Cell from : {Cell{0, 0}, {7, 0}, {0, 7}, {7, 7}}) {
        Household home;
        const ThingRef rug = home.keep_only({"rug_big", 2, 3, 0}, from);
        const auto kneads_at = [&] {
            home.world.use_thing(rug, false);
            home.run_until([&] { return home.world.fip.state == DenFip::State::using_thing; });
            return home.world.fip.cell;
        };
        const Cell cell = kneads_at();
        EXPECT_TRUE(cell.y == 4 && (cell.x == 3 || cell.x == 4)) << cell.x << " " << cell.y;
        for (const int x : {3, 4}) home.save.den.rooms[0].items.push_back({"bed_cave", x, 5, 0});
        home.world.on_den_changed();
        EXPECT_EQ(kneads_at().y, 3) << "in sight";
    }
}

TEST(DenSimulation, ItIsPuzzledIfThereIsNoWay) {
    Household home;
    home.keep_only({"toy_yarn", 6, 7, 0});
    home.save.den.rooms[0].items.push_back({"bed_basket", 6, 6, 0});
    home.save.den.rooms[0].items.push_back({"post_scratch", 5, 7, 0});
    home.world.on_den_changed();
    EXPECT_FALSE(home.world.use_thing({0, 0})) << "the ball lies behind other things";
    EXPECT_TRUE(home.world.marker && home.world.marker->unreachable);
    EXPECT_GT(home.world.fip_appearance().puzzled_opacity, 0);
    home.frame();
    EXPECT_TRUE(home.has_played("chirp"));
}

// Tries all variants with all things: in the middle of a room, mirrored, and in a corner. The household checks that the
// Fip neither jumps nor stands in furniture.
TEST(DenSimulation, EveryThingCanBeUsed) {
    for (const ThingId id : ALL_THINGS) {
        if (!id->use) continue;
        for (const Variant& variant : variants(act_for_thing(id)))
            for (const DenItem& item : {DenItem{id, 3, 3, 0}, DenItem{id, 4, 5, 1}, DenItem{id, 0, 0, 0}}) {
                Household home;
                DenItem placed = item;
                if (id->layer == Thing::Layer::wall) placed.y = 0;
                const ThingRef thing = home.keep_only(placed, {2, 4});
                if (home.world.map.is_blocked({2, 4})) continue;
                home.set_needs(50, 50, 50);
                home.world.force_variant(act_for_thing(id), variant.name);
                const std::string what =
                    std::string(id.text()) + " " + std::string(variant.name) + " at " + std::to_string(item.x);
                ASSERT_TRUE(home.world.use_thing(thing)) << what;
                home.run_until([&] { return home.event_count(Type::use) > 0; }, 30);
                ASSERT_EQ(home.event_count(Type::use), 1) << what;
                EXPECT_TRUE(home.events.back().directed && home.events.back().id == id);
                EXPECT_NEAR(home.save.care.of(id->use->need), 50 + id->use->gain, 0.1) << what;
                EXPECT_EQ(home.save.stats.uses.get(id.text()), 1);
                home.run_until([&] { return home.resting() && home.world.fip.leap.is_over(); });
                ASSERT_FALSE(HasFatalFailure()) << what;
            }
    }
}

TEST(DenSimulation, ItSleepsWithItsHeadAtTheHeadEnd) {
    for (const ThingId id : ALL_THINGS) {
        if (!head_side(id)) continue;
        for (const Variant& variant : variants(Act::bed))
            for (const int turned : {0, 1})
                for (const Cell from : {Cell{1, 4}, {7, 4}}) {
                    Household home;
                    const ThingRef bed = home.keep_only({id, 3, 4, turned}, from);
                    home.world.force_variant(Act::bed, variant.name);
                    home.world.use_thing(bed);
                    const auto sleeps_right = [&] {
                        home.run_until([&] { return home.is_in_step("sleep"); });
                        return home.world.fip_appearance().figure.dir == (turned ? -head_side(id) : head_side(id));
                    };
                    EXPECT_TRUE(sleeps_right()) << id.text() << " " << variant.name << turned << from.x;
                    home.run_until([&] { return home.resting(); });
                    home.world.do_self_act(SelfAct::nap);
                    EXPECT_TRUE(sleeps_right()) << "again, by itself: " << id.text() << turned;
                }
    }
}

TEST(DenSimulation, ItKeepsLowUnderARoof) {
    for (const ThingId id : ALL_THINGS) {
        if (!has_roof(id)) continue;
        for (const Variant& variant : variants(Act::bed)) {
            Household home;
            const ThingRef bed = home.keep_only({id, 3, 4, 0}, {1, 4});
            home.world.force_variant(Act::bed, variant.name);
            home.world.use_thing(bed);
            int frames = 0;
            const auto watched = [&] {
                const FipAppearance shown = home.world.fip_appearance();
                if (!shown.on_thing || shown.in_front) return false;
                const FipPose pose = shown.figure.pose;
                EXPECT_TRUE(pose == FipPose::loaf || pose == FipPose::curl) << FIP_POSES[size_t(pose)];
                frames++;
                return home.resting();
            };
            home.run_until(watched);
            EXPECT_GT(frames, 300) << "all its nap, and when it has woken up";

            home.world.do_self_act(SelfAct::cuddle);
            home.run_until([&] { return home.world.fip_appearance().human_reach.kind == HumanReach::hand; });
            EXPECT_TRUE(home.world.fip.is_doing(SelfAct::cuddle) && !home.world.fip_appearance().on_thing)
                << "it has to come out, because the hand can't reach through the roof";
        }
    }
}

TEST(DenSimulation, ABoxDoesntHideItsFaceWhileItPlays) {
    Household home;
    const ThingRef box = home.keep_only({"box_cardboard", 3, 4, 0}, {2, 4});
    home.world.force_variant(Act::box, "loaf_in");
    home.world.use_thing(box);
    home.run_until([&] { return home.world.fip_appearance().clip.has_value(); });
    for (const Variant& variant : variants(Act::self_wand)) {
        home.world.force_variant(Act::self_wand, variant.name);
        home.world.do_self_act(SelfAct::wand);
        int frames = 0;
        home.run_until([&] {
            const FipAppearance shown = home.world.fip_appearance();
            EXPECT_FALSE(shown.clip && shown.figure.pose == FipPose::crouch) << variant.name;
            frames += shown.clip && shown.figure.pose == FipPose::loaf;
            return home.resting();
        });
        EXPECT_GT(frames, 20) << variant.name;
    }
}

TEST(DenSimulation, ItUsesAThingForAShorterTimeAndGainsHalfIfThePlayerDidntAsk) {
    Household home;
    home.keep_only({"bed_basket", 3, 3, 0});
    home.set_needs(90, 90, 40);
    home.world.force_variant(Act::bed, "flop");
    home.world.idle_allowed = true;
    while (!home.world.fip.acting || home.world.fip.acting->player.plan.act != Act::bed) {
        ASSERT_LT(home.world.t, 600);
        home.frame();
    }
    EXPECT_NEAR(home.world.fip.acting->player.plan.total_secs, std::max(5.6, 5.5), 0.2) << "instead of 7 seconds";
    const double love = home.save.care.love;
    home.run_until([&] { return home.event_count(Type::use) > 0; });
    EXPECT_NEAR(home.save.care.love, love + 12.5, 0.1);
}

TEST(DenSimulation, ItWaitsForThePlayerBeforeItFindsSomethingToDo) {
    double least = 1e9, most = 0;
    for (uint32_t seed = 0; seed < 40; seed++) {
        Household home(seed);
        home.world.delay_idle();
        const double waited = home.run_until([&] { return !home.resting(); });
        least = std::min(least, waited), most = std::max(most, waited);
    }
    EXPECT_GE(least, 15);
    EXPECT_LT(least, 17);
    EXPECT_GT(most, 23);
    EXPECT_LE(most, 25.1);

    Household home;
    home.world.idle_allowed = false;
    home.run_until(NEVER);
    EXPECT_TRUE(home.resting());
}

TEST(DenSimulation, AHopTakesItOutFromUnderNewFurniture) {
    Household home;
    home.keep_only({"toy_yarn", 6, 6, 0}, {3, 3});
    home.save.den.rooms[0].items.push_back({"plant_pot", 3, 3, 0});
    home.world.on_den_changed();
    EXPECT_FALSE(home.world.go_to({0, 0})) << "in the air it can't be asked for anything";
    EXPECT_NEAR(home.run_until([&] { return home.resting(); }), 0.52, 0.02);
    EXPECT_EQ(home.world.fip.cell, (Cell{3, 2})) << "the nearest free cell, the upper one of several";

    home.save.den.rooms[0].items.push_back({"cushion", 3, 2, 0});
    home.world.on_den_changed();
    EXPECT_TRUE(home.resting()) << "it stays on what it can lie on";
    EXPECT_TRUE(home.world.fip_appearance().on_thing);
}

// The household checks that the Fip neither jumps there nor stands in the thing.
TEST(DenSimulation, ItLeapsOntoABedThatIsPutWhereItLandsAndOffAnythingElse) {
    for (const ThingId id : ALL_THINGS) {
        if (!id->is_solid()) continue;
        SCOPED_TRACE(id.text());
        Household home;
        home.keep_only({"plant_pot", 1, 0, 0}, {0, 0});
        auto& items = home.save.den.rooms[0].items;
        items.push_back({"plant_pot", 0, 1, 0});
        home.world.on_den_changed();
        ASSERT_TRUE(home.world.go_to({5, 5})) << "out of its corner";
        home.frame();
        const Cell lands = home.world.fip.hop.to;
        items.push_back({id, lands.x, lands.y, 0});
        home.world.on_den_changed();
        home.run_until([&] { return home.resting() && home.world.fip.leap.is_over(); });
        ASSERT_FALSE(HasFatalFailure());
        EXPECT_EQ(home.world.fip.cell == lands, seat_offset(id).has_value());
    }
}

// It must not stop on the floor in between: behind the cave bed, it would be hidden.
TEST(DenSimulation, ItLeapsFromOneBedStraightOntoTheNext) {
    Household home;
    home.keep_only({"bed_cave", 3, 3, 0}, {2, 3});
    home.save.den.rooms[0].items.push_back({"cushion", 3, 4, 0});
    home.world.on_den_changed();
    home.world.use_thing({0, 0});
    for (const int next : {1, 0}) {
        home.run_until([&] { return home.resting(); });
        home.world.use_thing({0, next});
        home.frame();
        EXPECT_EQ(fip_feet(home.world), item_seat(home.save.den.rooms[0].items[size_t(next)], 0));
    }
}

// The household checks that the Fip never jumps on the screen.
TEST(DenSimulation, LeftAloneAmongBedsItLeapsFromOneToTheOther) {
    Household home;
    home.keep_only({"cushion", 2, 3, 0}, {2, 4});
    auto& items = home.save.den.rooms[0].items;
    items.push_back({"bed_basket", 3, 3, 0});
    items.push_back({"bed_pouffe", 5, 3, 0});
    home.world.on_den_changed();
    home.world.idle_allowed = true;
    home.run_until(NEVER, 900);
}

TEST(DenSimulation, ItIsBehindATallBedBeforeItLands) {
    Household home;
    home.keep_only({"bed_cave", 3, 3, 0}, {3, 2});
    for (const Cell cell : {Cell{2, 3}, {4, 3}, {3, 4}})
        home.save.den.rooms[0].items.push_back({"plant_pot", cell.x, cell.y, 0});
    home.world.on_den_changed();
    home.world.use_thing({0, 0});
    home.run_until([&] { return home.event_count(Type::use) > 0; });
    ASSERT_TRUE(home.world.go_to({1, 1}));
    home.frame();
    EXPECT_TRUE(home.world.fip_appearance().on_thing);
    home.run_until([&] { return !home.world.fip_appearance().on_thing; }, 1);
    EXPECT_LT(home.world.fip.leap.progress(), 0.6);
}

TEST(DenSimulation, ItLeapsOverTheTopOfATallBedIfItIsSentBehindIt) {
    for (const char* id : {"box_tower", "rocket_box", "hidey_table"})
        for (const bool is_sent_behind : {true, false}) {
            SCOPED_TRACE(testing::Message() << id << (is_sent_behind ? ", behind it" : ", in front of it"));
            Household home;
            const ThingRef bed = home.keep_only({*ThingId::find(id), 3, 3, 0}, {3, 5});
            home.world.use_thing(bed);
            home.run_until([&] { return home.is_in_step("sleep"); });
            ASSERT_TRUE(home.world.go_to({3, is_sent_behind ? 1 : 5}));
            home.frame(0);  // the leap begins before the first step
            EXPECT_EQ(home.world.fip_appearance().on_thing, bed);
            home.run_until([&] { return !home.world.fip_appearance().on_thing; }, 1);
            EXPECT_EQ(home.world.fip.leap.is_over(), !is_sent_behind) << "at " << home.world.fip.leap.progress();
        }
}

TEST(DenSimulation, DecoratingEndsWhatMovesInTheThings) {
    Household home;
    const ThingRef window = home.keep_only({"window", 2, 0, 0}, {2, 2});
    home.world.use_thing(window);
    home.run_until([&] { return !home.world.find_thing(window)->birds.empty(); });
    ASSERT_FALSE(home.world.find_thing(window)->birds.empty());
    home.save.den.rooms[0].items = {{"picture_fip", 2, 0, 0}};
    home.world.on_den_changed();
    EXPECT_TRUE(home.world.find_thing(window)->birds.empty());
    EXPECT_TRUE(home.resting()) << "it doesn't go on with what has gone";

    const ThingRef feather = home.keep_only({"feather_spring", 4, 4, 0}, {2, 4});
    home.world.use_thing(feather);
    home.run_until([&] { return home.world.bubble.has_value(); });
    ASSERT_TRUE(home.world.bubble);
    const Vec2 at = cell_corner(4.5, 4) - Vec2{0, thing_height("feather_spring") + 20};
    EXPECT_EQ(home.world.tap(at), DenWorld::TapResult::spring_game);
    EXPECT_TRUE(home.world.bubble) << "the game may not open: it stays until it does";
    home.world.bubble_allowed = false;
    EXPECT_EQ(home.world.tap(at), DenWorld::TapResult::handled);
    home.world.on_den_changed();
    EXPECT_FALSE(home.world.bubble);
}

// ---- things that react

TEST(DenSimulation, ABallRollsIntoAFreeCell) {
    const struct {
        Cell fip;
        Vec2 pushed;
        double spin;
        Cell to;
    } ROWS[] = {
        {{2, 3}, {-48, 0}, -48 / 11.0, {4, 3}},
        {{3, 2}, {0, -44}, 1.6, {3, 4}},
    };
    for (const auto& row : ROWS) {
        Household home;
        const ThingRef ball = home.keep_only({"toy_yarn", 3, 3, 0}, row.fip);
        if (row.fip.x == 3) {  // plants at both sides of the ball, because the Fip prefers to play from there
            for (const int x : {2, 4}) home.save.den.rooms[0].items.push_back({"plant_pot", x, 3, 0});
            home.world.on_den_changed();
        }
        home.world.force_variant(Act::ball, "bat_chase");
        home.world.use_thing(ball);
        home.run_until([&] { return home.world.log.rolls.size() > 0; });
        const DenItem& item = home.save.den.rooms[0].items[0];
        EXPECT_EQ((Cell{item.x, item.y}), row.to);
        const ThingMotion& spring = home.world.find_thing(ball)->motion;
        EXPECT_NEAR(spring.offset_x, row.pushed.x, 3) << "it is still shown where it was";
        EXPECT_NEAR(spring.offset_y, row.pushed.y, 3);
        home.run_until([&] { return home.event_count(Type::use) > 0; });
        EXPECT_EQ(home.world.fip.cell, (Cell{3, 3})) << "the Fip runs after it";

        // The ball comes to rest, but keeps the angle to which it has rolled.
        home.world.find_thing(ball)->motion = {.offset_x = row.pushed.x, .offset_y = row.pushed.y};
        home.run_until(NEVER, 4);
        EXPECT_FALSE(home.world.find_thing(ball)->is_moving()) << "else the den would be drawn at the full frame rate";
        EXPECT_EQ(spring.offset_x, 0);
        EXPECT_NEAR(spring.spin, row.spin, 0.01);
    }
}

// In the den of a new player. There, the ball sooner or later lies at a wall or beside the bed.
TEST(DenSimulation, ItGoesOnPlayingFromTheBallsSide) {
    Household home;
    home.world.idle_allowed = false;
    const DenWorld& world = home.world;
    const auto is_ball = [](const PlacedThing& thing) { return thing.item.id == "toy_yarn"; };
    const ThingRef ball = std::ranges::find_if(world.things, is_ball)->ref;
    int beside = 0;
    for (int play = 0; play < 60; play++) {
        const std::vector<Cell> free = world.map.free_cells();
        home.world.go_to(free[size_t(play * 7) % free.size()]);
        home.run_until([&] { return home.resting(); });
        home.world.force_variant(Act::ball, play % 2 ? "bat_chase" : "dribble");
        home.world.use_thing(ball);
        home.run_until([&] { return home.is_in_step("pat"); });
        const Vec2 away = world.map.middle(ball) - world.fip.at;
        beside += away == Vec2{double(world.fip.dir), 0};
        // If the Fip plays from a corner of the ball, the ball is between the Fip and the wall.
        const bool at_corner = world.fip.acting->home_offset != Vec2{};
        const Cell ahead = world.fip.cell + Cell{world.fip.dir, 0};
        EXPECT_TRUE(at_corner || world.map.cell_in_room(ahead)) << "its face is in the wall";
        home.run_until([&] { return home.resting(); });
    }
    EXPECT_GT(beside, 54);
}

TEST(DenSimulation, ABallNeverShutsTheFipIn) {
    Household home;
    // The way out of the corner is one cell wide, and the ball lies at its end.
    const ThingRef ball = home.keep_only({"toy_yarn", 1, 0, 0}, {0, 0});
    auto& items = home.save.den.rooms[0].items;
    for (const int x : {0, 1}) items.push_back({"plant_pot", x, 2, 0});
    items.push_back({"plant_pot", 2, 0, 0});
    home.world.on_den_changed();
    home.world.force_variant(Act::ball, "dribble");
    const int before = home.world.map.reachable_count({0, 0});
    home.world.use_thing(ball);
    home.run_until([&] { return home.event_count(Type::use) > 0; });
    EXPECT_GE(home.world.map.reachable_count(home.world.fip.nearest_cell()), before);
}

// The Fip comes from the right, and would roll the ball in front of the bowl in the corner.
TEST(DenSimulation, ABallNeverShutsTheFipOffFromItsFood) {
    for (uint32_t seed = 0; seed < 10; seed++) {
        Household home(seed);
        const ThingRef ball = home.keep_only({"toy_yarn", 2, 0, 0}, {3, 0});
        for (const DenItem& item : {DenItem{"bowl_food", 0, 0, 0}, {"plant_pot", 0, 1, 0}})
            home.save.den.rooms[0].items.push_back(item);
        home.world.on_den_changed();
        home.world.use_thing(ball);
        home.run_until([&] { return home.event_count(Type::use) > 0 || !home.world.map.unreachable_things().empty(); });
        EXPECT_TRUE(home.world.map.unreachable_things().empty()) << seed;
    }
}

TEST(DenSimulation, NothingShutsTheFipIn) {
    Household home;
    home.keep_only({"bed_basket", 0, 7, 0}, {4, 4});
    auto& items = home.save.den.rooms[0].items;
    for (const DenItem& item : {DenItem{"cushion", 2, 7, 0}, {"plant_pot", 0, 6, 0}, {"toy_yarn", 1, 6, 0}})
        items.push_back(item);
    home.world.on_den_changed();
    const auto rests = [&] { return home.resting(); };
    EXPECT_TRUE(home.world.use_thing({0, 1}));
    home.run_until(rests);
    EXPECT_FALSE(home.world.use_thing({0, 0})) << "it couldn't leave a bed without a free side";
    EXPECT_TRUE(home.world.go_to({4, 4}));
    home.run_until(rests);
    EXPECT_EQ(home.world.fip.cell, (Cell{4, 4}));

    // Walled into a corner or into the doorway, it hops out to wherever it is sent.
    const struct {
        Cell shut_in, to;
    } ROWS[] = {{{0, 0}, {5, 5}}, {{0, 0}, {6, 0}}, {{6, 0}, {5, 5}}, {{5, 5}, {6, 0}}};
    items = {{"plant_pot", 1, 0, 0}, {"plant_pot", 0, 1, 0}, {"plant_pot", 5, 0, 0},
             {"plant_pot", 6, 1, 0}, {"plant_pot", 7, 0, 0}, {"plant_pot", 0, 7, 0}};
    home.world.on_den_changed();
    for (const auto& [shut_in, to] : ROWS) {
        home.world.fip.cell = shut_in;
        home.world.fip.at = column_and_row(shut_in);
        home.world.fip.shown_feet = feet_on(shut_in);
        EXPECT_TRUE(home.world.go_to(to));
        home.run_until(rests);
        EXPECT_EQ(home.world.fip.cell, to);
    }
    items.resize(2);
    home.world.on_den_changed();
    EXPECT_FALSE(home.world.go_to({0, 0})) << "it hops into no corner";
}

TEST(DenSimulation, BasksWhereItIsSentIntoTheSun) {
    Household home;
    home.keep_only({"window", 1, 0, 0}, {5, 5});
    home.run_until([&] { return home.world.sky.sunbeam; }, 3600);
    const auto sunny = sunny_cells(home.world);
    ASSERT_FALSE(sunny.empty());
    ASSERT_TRUE(home.world.go_to(sunny.front()));
    home.run_until([&] { return home.event_count(Type::self) > 0; }, 20);
    EXPECT_TRUE(home.save.album.stickers.has("nap_sunbeam") && home.save.album.stickers.has("bug_butterfly"));
}

TEST(DenSimulation, BirdsVisitTheWindow) {
    for (uint32_t seed = 0; seed < 30; seed++) {
        Household home(seed);
        home.save.stats.bird_visits = int(seed);
        const ThingRef window = home.keep_only({"window", 2, 0, 0}, {2, 1});
        home.world.use_thing(window);
        const auto& birds = home.world.find_thing(window)->birds;
        home.run_until([&] { return !birds.empty(); });
        const size_t count = birds.size();
        EXPECT_EQ(home.event_count(Type::birds), 1);
        const std::string sticker = "b_" + std::string(BIRDS[size_t(birds[0].kind)]);
        EXPECT_TRUE(home.save.album.stickers.has(sticker)) << "the sticker has to be of the same kind of bird";
        const double stay = home.run_until([&] { return birds.size() < count || birds.empty(); });
        EXPECT_GE(stay, 3.75);
        EXPECT_LE(stay, 6.9 + 1.1);
    }
    for (const Cell from : {Cell{0, 3}, {6, 3}}) {
        Household home;
        const ThingRef window = home.keep_only({"window", 2, 0, 0}, from);
        home.world.force_variant(Act::window, "sill");
        home.world.use_thing(window);
        home.run_until([&] { return home.is_in_step("chatter"); });
        EXPECT_EQ(home.world.fip_appearance().figure.dir, 1)
            << "it sits on the left end of the sill and has to look at the birds, wherever it came from: " << from.x;
    }
}

// ---- the player

TEST(DenSimulation, TapsReachTheFipAndItsThings) {
    Household home;
    home.keep_only({"picture_fip", 1, 0, 0}, {3, 3});
    home.save.care.love = 50;
    const Vec2 fip = feet_on(Vec2{3, 3}) - Vec2{0, 20};
    home.world.tap(fip);
    home.frame();
    EXPECT_EQ(home.event_count(Type::pat), 1);
    EXPECT_NEAR(home.save.care.love, 53, 0.01);
    EXPECT_TRUE(home.world.fip.is_doing(SelfAct::tap));
    EXPECT_FALSE(home.world.fip.acting->player.plan.variant->for_repeated_tap);
    home.run_until(NEVER, 0.4);
    home.world.tap(fip);
    EXPECT_TRUE(home.world.fip.acting->player.plan.variant->for_repeated_tap) << "it swats at whoever taps it again";
    home.run_until([&] { return home.resting(); });

    EXPECT_EQ(home.world.tap(cell_corner(6.5, 0) - Vec2{0, 40}), DenWorld::TapResult::house) << "the door";
    home.world.tap(cell_corner(1.5, 0) - Vec2{0, 80});
    home.frame();
    ASSERT_FALSE(home.toasts.empty());
    EXPECT_EQ(home.toasts.back(), "Fip portrait: just for looking at");
    home.world.tap(cell_corner(5.5, 5.5));
    home.run_until([&] { return home.resting(); });
    EXPECT_EQ(home.world.fip.cell, (Cell{5, 5}));
}

TEST(DenSimulation, NoHandReachesThroughTheWall) {
    for (const Cell cell : {Cell{0, 4}, {1, 4}, {6, 4}, {7, 4}, {3, 4}})
        for (const int dir : {-1, 1})
            for (const SelfAct play : {SelfAct::wand, SelfAct::cuddle}) {
                Household home;
                home.keep_only({"plant_pot", 3, 7, 0}, cell);
                home.world.fip.dir = dir;
                home.world.do_self_act(play);
                const int side = home.world.fip_appearance().figure.dir * (play == SelfAct::wand ? 2 : -1);
                EXPECT_TRUE(home.world.map.cell_in_room(cell + Cell{side, 0})) << cell.x << " " << dir;
                EXPECT_TRUE(cell.x != 3 || home.world.fip_appearance().figure.dir == dir)
                    << "it turns round only if there is a wall";
            }
}

TEST(DenSimulation, AtASideWallItLiesFartherInTheRoom) {
    for (const Cell cell : {Cell{0, 4}, {7, 4}, {3, 4}})
        for (const SelfAct lies : {SelfAct::stretch, SelfAct::loaf, SelfAct::sunbeam, SelfAct::sprawl}) {
            Household home;
            home.keep_only({"plant_pot", 3, 7, 0}, cell);
            home.world.do_self_act(lies);
            home.run_until(NEVER, 0.5);
            const double aside = home.world.fip.shown_feet.x - feet_on(cell).x;
            EXPECT_TRUE(cell.x == 3 ? aside == 0 : aside * (3 - cell.x) > 0) << cell.x << " " << aside;
            home.run_until([&] { return home.resting() && home.world.fip.leap.is_over(); });
            EXPECT_EQ(home.world.fip.shown_feet, feet_on(cell)) << "and sits where it sat";
        }
}

TEST(DenSimulation, TheWallBetweenTwoRoomsIsAWall) {
    for (const int beside : {-1, 0, 1})  // 0: in the passage, where there is none
        for (const int dir : {-1, 1})
            for (const SelfAct act : {SelfAct::wand, SelfAct::cuddle, SelfAct::sprawl, SelfAct::groom}) {
                SCOPED_TRACE(std::to_string(beside) + " " + std::to_string(dir) + " " + std::to_string(int(act)));
                Save save = new_save(Household::NOON, 7);
                save.den.rooms[0].items.clear();
                add_room(save.den, save.inventory, "playroom");
                save.den.fip = {0, save.den.rooms[0].w + beside, passage_row(save.den, 0)};
                Household home(7, save);
                home.world.idle_allowed = false;
                const Cell cell = home.world.fip.cell;
                home.world.fip.dir = dir;
                home.world.do_self_act(act);
                home.run_until(NEVER, 0.5);
                const double aside = home.world.fip.shown_feet.x - feet_on(cell).x;
                EXPECT_TRUE(act == SelfAct::sprawl && beside ? aside * beside > 0 : aside == 0) << aside;
                int expected_dir = dir;
                if (beside && act == SelfAct::wand) expected_dir = beside;
                if (beside && act == SelfAct::cuddle) expected_dir = -beside;
                EXPECT_EQ(home.world.fip.dir, expected_dir) << "wand and hand come from the room";
            }
}

TEST(DenSimulation, TheHandReachesInAndGoesBack) {
    Household home;
    home.keep_only({"plant_pot", 3, 7, 0}, {3, 3});
    home.world.do_self_act(SelfAct::cuddle);
    const HumanReach& human = home.world.fip.human_reach;
    EXPECT_NEAR(home.run_until([&] { return human.progress == 1; }), HumanReach::REACH_SECONDS, 0.03);
    const Vec2 feet = human.fip_feet;
    home.world.go_to({6, 6});
    home.world.do_self_act(SelfAct::wand);
    home.run_until([&] { return human.progress < 0.5; });
    EXPECT_TRUE(human.kind == HumanReach::hand && human.fip_feet == feet) << "from where it was";
    home.run_until([&] { return human.progress == 1; });
    EXPECT_EQ(human.kind, HumanReach::wand);
    home.run_until([&] { return home.resting() && human.progress == 0; });
    EXPECT_EQ(human.progress, 0);
}

TEST(DenSimulation, FeedingNeedsABowlAndATreat) {
    Household home;
    home.keep_only({"bowl_food", 6, 3, 0}, {1, 3});
    EXPECT_FALSE(home.world.feed_treat());
    home.take_news();
    EXPECT_EQ(home.toasts.back(), "Your human brings treats home from the shops");

    home.save.den.rooms[0].items.push_back({"bowl_food", 2, 5, 0});
    home.world.on_den_changed();
    home.save.inventory.treats = 2;
    home.set_needs(45, 90, 90);
    ASSERT_TRUE(home.world.feed_treat());
    EXPECT_EQ(home.world.fip.errand.thing, (ThingRef{0, 1})) << "the nearer one";
    home.run_until([&] { return home.event_count(Type::use) > 0; });
    EXPECT_EQ(home.save.inventory.treats, 1);
    EXPECT_NEAR(home.save.care.food, 85, 0.1);
    EXPECT_TRUE(std::ranges::any_of(home.world.effects.words, [](const FloatingWord& w) { return w.text == "Tuna!"; }));

    home.save.den.rooms[0].items.clear();
    home.world.on_den_changed();
    EXPECT_FALSE(home.world.feed());
    home.take_news();
    EXPECT_EQ(home.toasts.back(), "Put the food bowl out first (Decorate)");
}

TEST(DenSimulation, ItGoesToTheDoorOfTheHouse) {
    Household home;
    home.world.go_to_house_door();
    bool there = false;
    for (int i = 0; i < 600 && !there; i++) {
        home.world.step(Household::FRAME);
        there = home.world.take_news().at_house_door;
    }
    EXPECT_TRUE(there);
    EXPECT_EQ(home.world.fip.cell, home.world.map.house_door());
    const auto door = home.save.den.fip;

    // If the player asks again while the Fip is on its way, the house opens at once. In the save, the Fip is at the
    // door.
    home.world.go_to({1, 2});
    home.run_until([&] { return home.world.fip.is_resting(); });
    home.world.go_to_house_door();
    home.world.step(Household::FRAME);
    ASSERT_FALSE(home.world.take_news().at_house_door);
    home.world.go_to_house_door();
    EXPECT_TRUE(home.world.take_news().at_house_door);
    EXPECT_EQ(home.save.den.fip, door);
}

TEST(DenSimulation, AHappyDayEndsInANap) {
    Household home;
    home.world.idle_allowed = false;
    home.world.celebrate_happy_day();
    EXPECT_TRUE(home.world.fip.is_doing(SelfAct::stretch));
    home.run_until([&] { return home.world.fip.is_doing(SelfAct::nap); });
    EXPECT_TRUE(home.world.fip.is_doing(SelfAct::nap));

    home.keep_only({"bowl_food", 3, 3, 0}, {1, 3});
    home.world.use_thing({0, 0});
    home.run_until([&] { return home.world.fip.state == DenFip::State::using_thing; });
    home.world.celebrate_happy_day();
    EXPECT_EQ(home.world.fip.state, DenFip::State::using_thing) << "one that is busy goes on";
}

// ---- everything together

// A player wants something at random moments, in a full den.
TEST(DenSimulation, WishesCanComeAtAnyMoment) {
    for (uint32_t seed = 1; seed <= 8; seed++) {
        Save save = new_save(Household::NOON, seed);
        furnish(save, seed % 2 ? 60 : 25);
        save.inventory.treats = 50;
        for (const daily::Perk& perk : daily::PERKS) save.bond.tricks.emplace_back(perk.trick);
        Household home(seed, std::move(save));
        Mulberry32 chance{seed};
        const auto any = [&](int n) { return int(chance() * n); };
        DenWorld& world = home.world;
        for (int i = 0; i < 3000 && !HasFatalFailure(); i++) {
            for (int frames = any(40); frames > 0; frames--) home.frame();
            const PlacedThing& thing = world.things[size_t(any(int(world.things.size())))];
            switch (any(9)) {
                case 0: world.go_to({any(18), any(8)}); break;
                case 1: world.use_thing(thing.ref); break;
                case 2: world.do_self_act(SelfAct(any(int(SelfAct::tap) + 1))); break;
                case 3: any(2) ? world.feed_treat() : world.feed(); break;
                case 4: world.go_to_house_door(); break;
                case 5: world.tap({chance() * world.map.world_size().x, chance() * world.map.world_size().y}); break;
                case 6: world.tap(world.fip.shown_feet - Vec2{0, 10}); break;
                case 7: world.stop_fip(); break;
                case 8: {  // decorating
                    DenRoom& room = home.save.den.rooms[size_t(thing.ref.room)];
                    DenItem moved = thing.item;
                    moved.x = any(room.w), moved.y = thing.item.id->layer == Thing::Layer::wall ? 0 : any(room.h);
                    if (check_placement(room, moved, thing.ref.index) != PlacementVerdict::ok) break;
                    room.items[size_t(thing.ref.index)] = moved;
                    world.on_den_changed();
                    break;
                }
            }
        }
        world.stop_fip();
        home.run_until([&] { return home.resting(); });
        const std::vector<Cell> cells = world.map.free_cells();
        const auto can_go_to = [&](Cell cell) { return cell != world.fip.nearest_cell() && world.go_to(cell); };
        EXPECT_TRUE(std::ranges::any_of(cells, can_go_to)) << seed;
        home.run_until([&] { return home.resting(); });
        EXPECT_TRUE(home.resting());
        ASSERT_FALSE(HasFatalFailure()) << seed;
    }
}

TEST(DenSimulation, TheSameSeedGivesTheSameLife) {
    const auto live = [](uint32_t seed) {
        Household home(seed);
        for (int i = 0; i < 20 * 60 * 60; i++) home.frame();
        std::vector<Cell> cells(home.world.log.entered_cells.begin(), home.world.log.entered_cells.end());
        return std::tuple{cells, home.sounds, home.world.fip.shown_feet, save_text(home.save)};
    };
    EXPECT_EQ(live(3), live(3));
    EXPECT_NE(std::get<0>(live(3)), std::get<0>(live(4)));
}

// Two days without a player
TEST(DenSimulation, TheFipLooksAfterItself) {
    Household home;
    size_t flying = 0;
    double lowest = 100;
    for (double t = 0; t < 48 * 3600 && !HasFatalFailure(); t += 0.2) {
        home.frame(0.2);
        flying = std::max(flying, home.world.effects.particles.size() + home.world.effects.words.size());
        lowest = std::min({lowest, home.save.care.food, home.save.care.play, home.save.care.love});
    }
    EXPECT_GT(lowest, 60) << "it looks after itself";
    EXPECT_LT(flying, 40u);
    EXPECT_LE(home.world.log.entered_cells.size(), 1000u);

    const auto& album = home.save.album.stickers;
    for (const char* sticker : {"b_robin", "b_wren", "b_sparrow", "b_bluetit", "b_blackbird", "nap_bed_basket",
                                "nap_floor", "toy_toy_yarn"})
        EXPECT_TRUE(album.has(sticker)) << sticker;
    EXPECT_FALSE(album.has("treat_tuna")) << "nobody gave it any";
    EXPECT_TRUE(home.save.achievements.has("explorer"));
    for (const auto& [id, times] : home.save.stats.uses) {
        const auto is_use = [&](const daily::Event& e) { return e.type == Type::use && e.id->text() == id; };
        EXPECT_EQ(std::ranges::count_if(home.events, is_use), times) << id;
        EXPECT_GT(times, 300) << id;
    }
}

}  // namespace
}  // namespace tuft::den
