#include "house/simulation/shapes.h"
#include "house/simulation/visit.h"

namespace tuft::house {
namespace {

TEST(HouseVisit, ATapSaysWhatIsThereAndSendsTheFip) {
    struct Case {
        Cell cell;
        const char* result;
    };
    const Case cases[] = {
        {{4, 7}, "hotspot:drip"}, {{8, 15}, "walk"}, {{40, 90}, "nothing"}, {{8, 26}, "front"}, {{7, 7}, "den"}};
    for (const Case& c : cases) {
        Visit visit;
        visit.run_until_resting();
        EXPECT_EQ(visit.tap(c.cell), c.result) << c.cell.x << "," << c.cell.y;
        visit.run_until_resting();
    }
}

TEST(HouseVisit, EveryGameCanBeReachedFromBothFloors) {
    for (const int level : {0, -1}) {
        Visit visit;
        if (level < 0) visit.world.place_fip(visit.world.map.stairs(), -1);
        for (const Hotspot& spot : visit.world.map.plan.hotspots) {
            visit.news = {};
            visit.world.go_to_game(spot);
            visit.run_until_resting();
            EXPECT_EQ(visit.news.reached_game, &spot) << spot.id << " from level " << level;
        }
    }
}

TEST(HouseVisit, TheStairsLeadToTheOtherFloorAndTheFlapToTheDen) {
    Visit visit;
    visit.run_until_resting();
    visit.world.take_stairs();
    visit.run_until_resting();
    EXPECT_EQ(visit.world.level, -1);
    visit.run_until_resting();
    EXPECT_FALSE(visit.world.fip.cell() == visit.world.map.stairs()) << "a tap on the stairs would pat the Fip";
    visit.world.take_stairs();
    visit.run_until_resting();
    EXPECT_EQ(visit.world.level, 0);
    visit.world.go_to_den_door();
    EXPECT_FALSE(visit.news.at_den_door) << "it walks there first";
    visit.run_until_resting();
    EXPECT_TRUE(visit.news.at_den_door);
}

TEST(HouseVisit, ANewWishReplacesTheOldOne) {
    Visit visit;
    visit.run_until_resting();
    visit.world.go_to_game(*visit.world.map.find_hotspot("drip"));
    visit.run_for(0.3);
    EXPECT_EQ(visit.tap({8, 20}), "walk");
    visit.run_until_resting();
    EXPECT_EQ(visit.news.reached_game, nullptr);
    EXPECT_EQ(visit.world.fip.cell(), (Cell{8, 20}));
}

TEST(HouseVisit, ARepeatedWishIsFulfilledAtOnce) {
    struct Case {
        const char* name;
        void (*ask)(Visit& visit);
        bool (*is_fulfilled)(Visit& visit);
    };
    const Case cases[] = {
        {"the den",
         [](Visit& visit) { visit.world.go_to_den_door(); },
         [](Visit& visit) { return visit.news.at_den_door; }},
        {"a game",
         [](Visit& visit) { visit.world.go_to_game(*visit.world.map.find_hotspot("drip")); },
         [](Visit& visit) { return visit.news.reached_game != nullptr; }},
        {"a nap",
         [](Visit& visit) { visit.world.go_to_nap(visit.nap_place("h_table")); },
         [](Visit& visit) { return visit.world.fip.nap.has_value(); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        Visit visit;
        visit.world.place_fip({8, 24}, 0);
        const Case& other = &c == cases ? cases[1] : cases[0];
        other.ask(visit);
        visit.run_for(0.3);
        c.ask(visit);
        visit.run_for(0.3);
        EXPECT_FALSE(c.is_fulfilled(visit)) << "this was the first time";
        c.ask(visit);
        visit.frame();
        EXPECT_TRUE(c.is_fulfilled(visit));
    }
    Visit visit;
    visit.world.place_fip({8, 24}, 0);
    for (int i = 0; i < 3; i++) {
        visit.tap({8, 12});
        visit.frame();
    }
    EXPECT_TRUE(visit.world.fip.is_walking()) << "to a place on the floor, it walks however often that is tapped";
}

TEST(HouseVisit, TheHumanDoesntHideTheFip) {
    for (const uint32_t seed : {1u, 2u, 3u, 4u, 5u, 6u}) {
        Visit visit(22 * 60 + 35, seed);  // they get ready for bed
        visit.run_until_resting();
        ASSERT_EQ(visit.world.tap(visit.world.human.shown_feet() - Vec2{0, 20}), "human");
        visit.run_until_resting();
        const Cell human = visit.world.human.cell(), fip = visit.world.fip.cell();
        EXPECT_TRUE(fip.y > human.y || (fip.y == human.y && fip.x != human.x))
            << "seed " << seed << ": the Fip is behind the human";

        Visit cooking(17 * 60 + 45, seed);  // the human stands where this game begins
        cooking.world.go_to_game(*cooking.world.map.find_hotspot("sneak"));
        cooking.run_until_resting();
        EXPECT_TRUE(cooking.news.reached_game);
        EXPECT_NE(cooking.world.fip.cell(), cooking.world.human.cell()) << "seed " << seed;
    }
}

// For two days, the Fip naps and brings presents. In every frame, the test checks that nobody jumps on the screen and
// that the Fip doesn't stand in a thing.
TEST(HouseVisit, TheFipKeepsItselfBusy) {
    for (uint32_t seed = 0; seed < 4; seed++) {
        SCOPED_TRACE(seed);
        Visit visit(9 * 60, seed * 7919);
        visit.world.idle_allowed = true;
        Vec2 fip = visit.world.fip.shown_feet.at, human = visit.world.human.shown_feet();
        const double end = real_time_at(9 * 60 + 2 * DAY_MINUTES, visit.save);
        while (visit.now < end) {
            visit.frame();
            const HouseFip& now = visit.world.fip;
            ASSERT_LT(distance(now.shown_feet.at, fip), 14) << "the Fip jumps at " << visit.world.t;
            ASSERT_LT(distance(visit.world.human.shown_feet(), human), 16) << "the human jumps at " << visit.world.t;
            ASSERT_TRUE(!now.is_resting() || visit.world.map.is_walkable(now.cell(), visit.world.level))
                << "the Fip stands in a thing at " << visit.world.t;
            fip = now.shown_feet.at;
            human = visit.world.human.shown_feet();
        }
        const auto count = [&](daily::Event::Type type) {
            return std::ranges::count(visit.news.events, type, &daily::Event::type);
        };
        EXPECT_GT(count(daily::Event::Type::nap), 100);
        EXPECT_GT(count(daily::Event::Type::present), 4);
        EXPECT_GT(visit.save.album.stickers.size(), 8u) << "the album has a sticker for each new place to nap";
    }
}

// ---- naps

TEST(HouseNaps, TheFipLiesOnThePieceWhereItNaps) {
    const Piece sofa{.id = "", .kind = "sofa", .w = 3};
    EXPECT_NEAR(fip_seat(sofa).x, 100.8, 1e-9);
    EXPECT_NEAR(fip_seat(sofa).y, 16, 1e-9);

    Visit visit;
    for (const char* spot :
         {"h_sofa", "h_woolbasket", "h_bed", "h_box", "h_table", "h_chaise", "h_keyboard", "h_laundry"}) {
        const NapPlace& place = visit.nap_place(spot);
        ASSERT_TRUE(visit.world.go_to_nap(place)) << spot;
        visit.run_until([&] { return visit.world.fip.is_asleep(); });
        visit.run_for(0.5);
        const Rect top = top_of(*place.piece);
        EXPECT_TRUE(top.contains(visit.world.fip.shown_feet.at)) << spot;
        EXPECT_EQ(visit.news.events.back().spot, spot);
    }
}

TEST(HouseNaps, EndAfterAWhileAndWhenTheSunIsGone) {
    Visit visit;
    for (int64_t minute = 10 * 60; !NapPlace::is_sunny(visit.world.sky) && minute < 100 * 24 * 60; minute += 60) {
        visit.jump_to(minute);
        visit.frame();
    }
    const auto sleep_seconds = [&] {
        visit.run_until([&] { return visit.world.fip.is_asleep(); });
        double seconds = 0;
        visit.run_until([&] {
            seconds += Visit::FRAME;
            return !visit.world.fip.nap;
        }, 300);
        return seconds;
    };
    visit.world.go_to_nap(visit.nap_place("h_sofa"));
    EXPECT_NEAR(sleep_seconds(), 240, 0.1);
    constexpr bool directed = false;
    visit.world.go_to_nap(visit.nap_place("h_box"), directed);
    const double seconds = sleep_seconds();
    EXPECT_TRUE(seconds > 22 && seconds < 38.1) << seconds;

    visit.world.go_to_nap(visit.nap_place("h_sill"));
    visit.run_until([&] { return visit.world.fip.is_asleep(); });
    while (visit.world.sky.sun_progress) {
        visit.now += 60000;
        visit.frame();
    }
    EXPECT_FALSE(visit.world.fip.nap) << "the sun has set";
    EXPECT_FALSE(visit.world.is_usable(visit.nap_place("h_sill")));
}

// Whether the Fip still hops onto the box or sleeps already, it gets up and does what the player asks for.
TEST(HouseNaps, AreInterruptedByANewWish) {
    for (const double moment : {0.1, 0.3, 0.42, 5.0}) {
        Visit visit;
        visit.run_until_resting();
        visit.world.go_to_nap(visit.nap_place("h_box"));
        visit.run_until([&] { return visit.world.fip.nap.has_value(); });
        visit.run_for(moment);
        visit.world.go_to_den_door();
        visit.run_until_resting();
        EXPECT_TRUE(visit.news.at_den_door) << moment;
        EXPECT_FALSE(visit.world.fip.nap) << moment;
    }
}

TEST(HouseNaps, TheFipIsDrawnOnTopOfThePieceWhileItLeapsOff) {
    for (const bool other_floor : {false, true}) {
        Visit visit;
        const NapPlace& table = visit.nap_place("h_table");
        visit.world.go_to_nap(table);
        visit.run_until([&] { return visit.world.fip.is_asleep(); });
        visit.world.go_to_den_door();
        visit.run_for(0.1);
        EXPECT_TRUE(visit.world.fip.shown_feet.is_leaping());
        EXPECT_EQ(visit.world.fip.leaving_piece, table.piece);
        if (other_floor) visit.world.place_fip(visit.world.map.stairs(), -1);
        visit.run_for(other_floor ? Visit::FRAME : 0.2);
        EXPECT_EQ(visit.world.fip.leaving_piece, nullptr) << other_floor;
    }
}

// ---- presents

struct Presents : testing::Test {
    Visit visit{9 * 60 + 30};  // the human has tea in the armchair

    // Lets the Fip pick up the present. It then carries it to the human.
    void pick_up() {
        visit.run_until_resting();
        ASSERT_TRUE(visit.world.available_present());
        ASSERT_TRUE(visit.world.fetch_present());
        visit.run_until([this] { return visit.world.fip.carried_present.has_value(); });
        EXPECT_FALSE(visit.world.available_present()) << "the Fip has it";
    }
    bool is_given() const {
        return !visit.news.events.empty() && visit.news.events.back().type == daily::Event::Type::present;
    }
};

TEST_F(Presents, AreBroughtToTheHuman) {
    pick_up();
    visit.run_until([this] { return is_given(); });
    EXPECT_FALSE(visit.world.fip.carried_present);
    ASSERT_TRUE(visit.world.human.speech);
    visit.run_for(3.5);
    EXPECT_FALSE(visit.world.human.speech) << "the speech bubble disappears";
    visit.run_for(20);
    EXPECT_FALSE(visit.world.available_present()) << "there is only one in three hours";
}

TEST_F(Presents, ArentLostWhenTheFipIsSentElsewhere) {
    pick_up();
    EXPECT_EQ(visit.tap({8, 20}), "walk");
    visit.run_until_resting();
    ASSERT_TRUE(visit.world.fip.carried_present);
    EXPECT_EQ(visit.world.tap(visit.world.human.shown_feet() - Vec2{0, 10}), "hotspot:devuvar_adevad")
        << "the human is in the armchair, so the tap counts for the game there";
    visit.run_until_resting();
    visit.world.idle_allowed = true;  // now the Fip brings the present without being asked
    visit.run_until([this] { return is_given(); });
}

TEST_F(Presents, AreBroughtAfterATapOnTheHuman) {
    visit.jump_to(17 * 60 + 35);  // the human cooks
    visit.frame();
    pick_up();
    visit.tap({8, 20});
    visit.run_until_resting();
    ASSERT_TRUE(visit.world.fip.carried_present);
    EXPECT_EQ(visit.world.tap(visit.world.human.shown_feet() - Vec2{0, 20}), "human");
    visit.run_until([this] { return is_given(); });
}

TEST_F(Presents, AreKeptForLaterWhenTheHumanIsGone) {
    pick_up();
    visit.jump_to(23 * 60 + 30);
    visit.run_until([this] { return !visit.world.fip.carried_present; });
    EXPECT_FALSE(is_given());
    ASSERT_FALSE(visit.news.toasts.empty());
    EXPECT_EQ(visit.news.toasts.back().substr(0, 21), "Your human went off. ");
}

}  // namespace
}  // namespace tuft::house
