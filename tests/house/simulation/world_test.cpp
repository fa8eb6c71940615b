#include "house/simulation/shapes.h"
#include "house/simulation/visit.h"

namespace tuft::house {
namespace {

TEST(HouseVisit, ATapSaysWhatIsThereAndTheFipGoes) {
    struct Case {
        Cell at;
        const char* what;
    };
    for (const Case& c : {Case{{4, 7}, "hotspot:drip"}, {{8, 15}, "walk"}, {{40, 90}, "nothing"}, {{8, 26}, "front"}, {{7, 7}, "den"}}) {
        Visit v;
        v.arrive();
        EXPECT_EQ(v.tap(c.at), c.what) << c.at.x << "," << c.at.y;
        v.arrive();
    }
}

TEST(HouseVisit, EveryGameOpensItsCardAlsoFromTheOtherFloor) {
    for (const int level : {0, -1}) {
        Visit v;
        if (level < 0) v.world.place_fip(v.world.map.stairs(), -1);
        for (const Hotspot& spot : v.world.map.plan.hotspots) {
            v.seen = {};
            v.world.go_to_game(spot);
            v.arrive();
            EXPECT_EQ(v.seen.reached_game, &spot) << spot.id << " from level " << level;
        }
    }
}

TEST(HouseVisit, TheStairsLeadDownAndUpAndTheFlapHome) {
    Visit v;
    v.arrive();
    v.world.take_stairs();
    v.arrive();
    EXPECT_EQ(v.world.level, -1);
    v.arrive();
    EXPECT_FALSE(v.world.fip.cell() == v.world.map.stairs()) << "who taps them now wants to go back, not to pat it";
    v.world.take_stairs();
    v.arrive();
    EXPECT_EQ(v.world.level, 0);
    v.world.go_to_den_door();
    EXPECT_FALSE(v.seen.at_den_door) << "it walks there first";
    v.arrive();
    EXPECT_TRUE(v.seen.at_den_door);
}

TEST(HouseVisit, ANewWishOnTheWayTakesTheOldOnesPlace) {
    Visit v;
    v.arrive();
    v.world.go_to_game(*v.world.map.find_hotspot("drip"));
    v.pass(0.3);
    EXPECT_EQ(v.tap({8, 20}), "walk");
    v.arrive();
    EXPECT_EQ(v.seen.reached_game, nullptr);
    EXPECT_EQ(v.world.fip.cell(), (Cell{8, 20}));
}

TEST(HouseVisit, WhoAsksAgainGetsItAtOnce) {
    struct Case {
        const char* what;
        void (*ask)(Visit& v);
        bool (*got)(Visit& v);
    };
    const Case cases[] = {
        {"the den", [](Visit& v) { v.world.go_to_den_door(); }, [](Visit& v) { return v.seen.at_den_door; }},
        {"a game", [](Visit& v) { v.world.go_to_game(*v.world.map.find_hotspot("drip")); }, [](Visit& v) { return v.seen.reached_game != nullptr; }},
        {"a nap", [](Visit& v) { v.world.go_to_nap(v.nap_on("h_table")); }, [](Visit& v) { return v.world.fip.nap.has_value(); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Visit v;
        v.world.place_fip({8, 24}, 0);
        (&c == cases ? cases[1] : cases[0]).ask(v);
        v.pass(0.3);
        c.ask(v);
        v.pass(0.3);
        EXPECT_FALSE(c.got(v)) << "it was on its way to something else";
        c.ask(v);
        v.frame();
        EXPECT_TRUE(c.got(v));
    }
    Visit v;
    v.world.place_fip({8, 24}, 0);
    for (int i = 0; i < 3; i++) v.tap({8, 12}), v.frame();
    EXPECT_TRUE(v.world.fip.is_walking()) << "it never flies to a mere place on the floor";
}

TEST(HouseVisit, WhoComesToTheHumanCanBeSeen) {
    for (const uint32_t seed : {1u, 2u, 3u, 4u, 5u, 6u}) {
        Visit v(22 * 60 + 35, seed);  // they get ready for bed
        v.arrive();
        ASSERT_EQ(v.world.tap(v.world.human.shown_feet() - Vec2{0, 20}), "human");
        v.arrive();
        const Cell human = v.world.human.cell(), fip = v.world.fip.cell();
        EXPECT_TRUE(fip.y > human.y || (fip.y == human.y && fip.x != human.x)) << "seed " << seed << ": it stands behind them";

        Visit cooks(17 * 60 + 45, seed);  // where a game begins
        cooks.world.go_to_game(*cooks.world.map.find_hotspot("sneak"));
        cooks.arrive();
        EXPECT_TRUE(cooks.seen.reached_game);
        EXPECT_NE(cooks.world.fip.cell(), cooks.world.human.cell()) << "seed " << seed << ": it stands in them";
    }
}

// Two days on its own: it naps and brings presents, and a player who watches sees nobody jump or stand in a thing.
TEST(HouseVisit, TheFipLivesByItself) {
    for (uint32_t seed = 0; seed < 4; seed++) {
        SCOPED_TRACE(seed);
        Visit v(9 * 60, seed * 7919);
        v.world.idle_allowed = true;
        Vec2 fip = v.world.fip.shown_feet.at, human = v.world.human.shown_feet();
        const double end = real_time_at(9 * 60 + 2 * DAY_MINUTES, v.save);
        while (v.now < end) {
            v.frame();
            const HouseFip& now = v.world.fip;
            ASSERT_LT(distance(now.shown_feet.at, fip), 14) << "the Fip jumps at " << v.world.t;
            ASSERT_LT(distance(v.world.human.shown_feet(), human), 16) << "the human jumps at " << v.world.t;
            ASSERT_TRUE(!now.is_resting() || v.world.map.is_walkable(now.cell(), v.world.level)) << "the Fip stands in a thing at " << v.world.t;
            fip = now.shown_feet.at, human = v.world.human.shown_feet();
        }
        const auto count = [&](daily::Event::Type type) { return std::ranges::count(v.seen.events, type, &daily::Event::type); };
        EXPECT_GT(count(daily::Event::Type::nap), 100);
        EXPECT_GT(count(daily::Event::Type::present), 4);
        EXPECT_GT(v.save.album.stickers.size(), 8u) << "places to nap";
    }
}

// ---- naps

TEST(HouseNaps, TheFipLiesWhereItNaps) {
    const Piece sofa{.id = "", .kind = "sofa", .w = 3};
    EXPECT_NEAR(fip_seat(sofa).x, 100.8, 1e-9);
    EXPECT_NEAR(fip_seat(sofa).y, 16, 1e-9);

    Visit v;
    for (const char* spot : {"h_sofa", "h_woolbasket", "h_bed", "h_box", "h_table", "h_chaise", "h_keyboard", "h_laundry"}) {
        const NapPlace& place = v.nap_on(spot);
        ASSERT_TRUE(v.world.go_to_nap(place)) << spot;
        v.until([&] { return v.world.fip.is_asleep(); });
        v.pass(0.5);
        const Rect top = top_of(*place.piece);
        EXPECT_TRUE(top.contains(v.world.fip.shown_feet.at)) << spot;
        EXPECT_EQ(v.seen.events.back().spot, spot);
    }
}

TEST(HouseNaps, EndInTimeAndWhenTheSunGoes) {
    Visit v;
    for (int64_t minute = 10 * 60; !NapPlace::is_sunny(v.world.sky) && minute < 100 * 24 * 60; minute += 60) v.jump_to(minute), v.frame();
    v.world.go_to_nap(v.nap_on("h_sofa"));
    v.until([&] { return v.world.fip.is_asleep(); });
    double slept = 0;
    v.until([&] { return slept += Visit::FRAME, !v.world.fip.nap; }, 300);
    EXPECT_NEAR(slept, 240, 0.1);
    v.world.go_to_nap(v.nap_on("h_box"), false);
    v.until([&] { return v.world.fip.is_asleep(); });
    slept = 0;
    v.until([&] { return slept += Visit::FRAME, !v.world.fip.nap; }, 300);
    EXPECT_TRUE(slept > 22 && slept < 38.1) << slept;

    v.world.go_to_nap(v.nap_on("h_sill"));
    v.until([&] { return v.world.fip.is_asleep(); });
    while (v.world.sky.sun_progress) v.now += 60000, v.frame();
    EXPECT_FALSE(v.world.fip.nap) << "the moon warms nobody";
    EXPECT_FALSE(v.world.is_usable(v.nap_on("h_sill")));
}

// Whatever the player wants while the Fip hops or naps: it gets up and does it.
TEST(HouseNaps, NoWishIsLostMeanwhile) {
    for (const double moment : {0.1, 0.3, 0.42, 5.0}) {
        Visit v;
        v.arrive();
        v.world.go_to_nap(v.nap_on("h_box"));
        v.until([&] { return v.world.fip.nap.has_value(); });
        v.pass(moment);
        v.world.go_to_den_door();
        v.arrive();
        EXPECT_TRUE(v.seen.at_den_door) << moment;
        EXPECT_FALSE(v.world.fip.nap) << moment;
    }
}

TEST(HouseNaps, WhoLeapsOffAThingIsUponItUntilTheyLand) {
    for (const bool other_floor : {false, true}) {
        Visit v;
        const NapPlace& table = v.nap_on("h_table");
        v.world.go_to_nap(table);
        v.until([&] { return v.world.fip.is_asleep(); });
        v.world.go_to_den_door();
        v.pass(0.1);
        EXPECT_TRUE(v.world.fip.shown_feet.is_leaping());
        EXPECT_EQ(v.world.fip.leaving_piece, table.piece);
        if (other_floor) v.world.place_fip(v.world.map.stairs(), -1);
        v.pass(other_floor ? Visit::FRAME : 0.2);
        EXPECT_EQ(v.world.fip.leaving_piece, nullptr) << other_floor;
    }
}

// ---- presents

struct Presents : testing::Test {
    Visit v{9 * 60 + 30};  // the human has tea in the armchair

    void carry() {
        v.arrive();
        ASSERT_TRUE(v.world.available_present());
        ASSERT_TRUE(v.world.fetch_present());
        v.until([this] { return v.world.fip.carried_present.has_value(); });
        EXPECT_FALSE(v.world.available_present()) << "it is in its mouth";
    }
    bool given() const { return !v.seen.events.empty() && v.seen.events.back().type == daily::Event::Type::present; }
};

TEST_F(Presents, AreFetchedCarriedAndHandedOver) {
    carry();
    v.until([this] { return given(); });
    EXPECT_FALSE(v.world.fip.carried_present);
    ASSERT_TRUE(v.world.human.speech);
    v.pass(3.5);
    EXPECT_FALSE(v.world.human.speech) << "words pass";
    v.pass(20);
    EXPECT_FALSE(v.world.available_present()) << "there is one in three hours";
}

TEST_F(Presents, ATapElsewhereLosesNothing) {
    carry();
    EXPECT_EQ(v.tap({8, 20}), "walk");
    v.arrive();
    ASSERT_TRUE(v.world.fip.carried_present);
    EXPECT_EQ(v.world.tap(v.world.human.shown_feet() - Vec2{0, 10}), "hotspot:devuvar_adevad") << "in the armchair";
    v.arrive();
    v.world.idle_allowed = true;  // and by itself it remembers
    v.until([this] { return given(); });
}

TEST_F(Presents, ATapOnTheHumanHandsItOver) {
    v.jump_to(17 * 60 + 35);  // they cook
    v.frame();
    carry();
    v.tap({8, 20});
    v.arrive();
    ASSERT_TRUE(v.world.fip.carried_present);
    EXPECT_EQ(v.world.tap(v.world.human.shown_feet() - Vec2{0, 20}), "human");
    v.until([this] { return given(); });
}

TEST_F(Presents, AreKeptWhenTheHumanGoes) {
    carry();
    v.jump_to(23 * 60 + 30);
    v.until([this] { return !v.world.fip.carried_present; });
    EXPECT_FALSE(given());
    ASSERT_FALSE(v.seen.toasts.empty());
    EXPECT_EQ(v.seen.toasts.back().substr(0, 21), "Your human went off. ");
}

}  // namespace
}  // namespace tuft::house
