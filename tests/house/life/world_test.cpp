/*
 * Plays short scenes in the Fip's house and checks where everybody ends up and what the player is
 * shown. Each test makes a Visit, gives a wish through tap or directly through life, and then lets
 * time run with frame, pass, until or arrive, because a first wish only sets the Fip going. The
 * results are read from life, which holds the present state, and from seen, which collects cards,
 * events and toasts. Visit::tap takes a cell, whereas life.tap takes a point in the units of the
 * figures' feet.
 */
#include "house/life/shapes.h"
#include "house/life/visit.h"

namespace tuft::house {
namespace {

TEST(HouseVisit, ATapSaysWhatIsThereAndTheFipGoes) {
    struct Case {
        Cell at;
        const char* what;
    };
    // A fresh Visit for each case keeps the place where one tap ended from changing the answer to
    // the next.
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
        // From down here, each game on level 0 lies beyond the stairs. The loop doesn't bring the
        // Fip back between games, so it also sets out from wherever the last one left it.
        if (level < 0) v.life.put(v.life.map.stairs(), -1);
        for (const Hotspot& spot : v.life.map.plan.hotspots) {
            // Without this, the card of the game before could still be there and be taken for the
            // answer to this wish.
            v.seen = {};
            v.life.go_to_game(spot);
            v.arrive();
            EXPECT_EQ(v.seen.card, &spot) << spot.id << " from level " << level;
        }
    }
}

TEST(HouseVisit, TheStairsLeadDownAndUpAndTheFlapHome) {
    Visit v;
    v.arrive();
    v.life.go_stairs();
    v.arrive();
    EXPECT_EQ(v.life.level, -1);
    // After this second wait the Fip must have left the stairs' cell, or it would catch a tap
    // meant for the stairs.
    v.arrive();
    EXPECT_FALSE(v.life.fip.cell() == v.life.map.stairs()) << "who taps them now wants to go back, not to pat it";
    v.life.go_stairs();
    v.arrive();
    EXPECT_EQ(v.life.level, 0);
    v.life.go_to_den();
    EXPECT_FALSE(v.seen.den) << "it walks there first";
    v.arrive();
    EXPECT_TRUE(v.seen.den);
}

TEST(HouseVisit, ANewWishOnTheWayTakesTheOldOnesPlace) {
    Visit v;
    v.arrive();
    v.life.go_to_game(*v.life.map.spot("drip"));
    // Short enough that the Fip is still on its way. If the old wish survived the tap, its card
    // would be open by the end of the next wait.
    v.pass(0.3);
    EXPECT_EQ(v.tap({8, 20}), "walk");
    v.arrive();
    EXPECT_EQ(v.seen.card, nullptr);
    EXPECT_EQ(v.life.fip.cell(), (Cell{8, 20}));
}

TEST(HouseVisit, WhoAsksAgainGetsItAtOnce) {
    struct Case {
        const char* what;
        void (*ask)(Visit& v);
        bool (*got)(Visit& v);
    };
    const Case cases[] = {
        {"the den", [](Visit& v) { v.life.go_to_den(); }, [](Visit& v) { return v.seen.den; }},
        {"a game", [](Visit& v) { v.life.go_to_game(*v.life.map.spot("drip")); }, [](Visit& v) { return v.seen.card != nullptr; }},
        {"a nap", [](Visit& v) { v.life.nap(v.nap_on("h_table")); }, [](Visit& v) { return v.life.fip.nap.has_value(); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Visit v;
        // The Fip starts with a different wish: a game before the den, and the den before a game
        // or a nap. So the first ask of the case is a change of mind, and only the second one is a
        // repetition.
        v.life.put({8, 24}, 0);
        (&c == cases ? cases[1] : cases[0]).ask(v);
        v.pass(0.3);
        c.ask(v);
        v.pass(0.3);
        EXPECT_FALSE(c.got(v)) << "it was on its way to something else";
        c.ask(v);
        v.frame();
        EXPECT_TRUE(c.got(v));
    }
    // Three equal taps on the floor, with a frame after each, must leave it walking, although two
    // equal wishes are enough above.
    Visit v;
    v.life.put({8, 24}, 0);
    for (int i = 0; i < 3; i++) v.tap({8, 12}), v.frame();
    EXPECT_TRUE(v.life.fip.walking()) << "it never flies to a mere place on the floor";
}

TEST(HouseVisit, WhoComesToTheHumanCanBeSeen) {
    for (const uint32_t seed : {1u, 2u, 3u, 4u, 5u, 6u}) {
        Visit v(22 * 60 + 35, seed);  // they get ready for bed
        v.arrive();
        ASSERT_EQ(v.life.tap(v.life.human.feet() - Vec2{0, 20}), "human");
        v.arrive();
        const Cell human = v.life.human.cell(), fip = v.life.fip.cell();
        // A larger y is in front. With the human at {5, 9}, the cells {5, 10} and {4, 9} pass,
        // while {5, 8} and {5, 9} fail.
        EXPECT_TRUE(fip.y > human.y || (fip.y == human.y && fip.x != human.x)) << "seed " << seed << ": it stands behind them";

        Visit cooks(17 * 60 + 45, seed);  // where a game begins
        cooks.life.go_to_game(*cooks.life.map.spot("sneak"));
        cooks.arrive();
        EXPECT_TRUE(cooks.seen.card);
        EXPECT_NE(cooks.life.fip.cell(), cooks.life.human.cell()) << "seed " << seed << ": it stands in them";
    }
}

// Two days on its own: it naps and brings presents, and a player who watches sees nobody jump or stand in a thing.
TEST(HouseVisit, TheFipLivesByItself) {
    for (uint32_t seed = 0; seed < 4; seed++) {
        SCOPED_TRACE(seed);
        Visit v(9 * 60, seed * 7919);
        v.life.left_alone = true;
        // Both positions are renewed at the end of each round, so the limits below apply to a
        // single frame and not to a whole walk.
        Vec2 fip = v.life.fip.seen.at, human = v.life.human.feet();
        const double end = real_at(9 * 60 + 2 * DAY_MINUTES, v.save);
        while (v.now < end) {
            v.frame();
            const HouseFip& now = v.life.fip;
            ASSERT_LT(distance(now.seen.at, fip), 14) << "the Fip jumps at " << v.life.t;
            ASSERT_LT(distance(v.life.human.feet(), human), 16) << "the human jumps at " << v.life.t;
            // The cell counts only when the Fip rests, because on its way to a nap it may be above
            // furniture.
            ASSERT_TRUE(!now.rests() || v.life.map.walkable(now.cell(), v.life.level)) << "the Fip stands in a thing at " << v.life.t;
            fip = now.seen.at, human = v.life.human.feet();
        }
        const auto count = [&](daily::Event::Type type) { return std::ranges::count(v.seen.events, type, &daily::Event::type); };
        EXPECT_GT(count(daily::Event::Type::nap), 100);
        EXPECT_GT(count(daily::Event::Type::present), 4);
        EXPECT_GT(v.save.album.seen.size(), 8u) << "places to nap";
    }
}

// ---- naps

TEST(HouseNaps, TheFipLiesWhereItNaps) {
    const Piece sofa{.id = "", .kind = "sofa", .w = 3};
    EXPECT_NEAR(seat_of(sofa).x, 100.8, 1e-9);
    EXPECT_NEAR(seat_of(sofa).y, 16, 1e-9);

    // One Visit serves all the spots, so from the second one on the Fip has to leave one nap for
    // the next.
    Visit v;
    for (const char* spot : {"h_sofa", "h_woolbasket", "h_bed", "h_box", "h_table", "h_chaise", "h_keyboard", "h_laundry"}) {
        const NapPlace& place = v.nap_on(spot);
        ASSERT_TRUE(v.life.nap(place)) << spot;
        v.until([&] { return v.life.fip.asleep(); });
        v.pass(0.5);
        const Rect top = top_of(*place.piece);
        EXPECT_TRUE(top.holds(v.life.fip.seen.at)) << spot;
        EXPECT_EQ(v.seen.events.back().spot, spot);
    }
}

TEST(HouseNaps, EndInTimeAndWhenTheSunGoes) {
    Visit v;
    // Tries hour after hour from 10:00 until the sun is out, and gives up after 100 days so that
    // the search ends.
    for (int64_t minute = 10 * 60; !NapPlace::sunny(v.life.sky) && minute < 100 * 24 * 60; minute += 60) v.jump_to(minute), v.frame();
    v.life.nap(v.nap_on("h_sofa"));
    v.until([&] { return v.life.fip.asleep(); });
    double slept = 0;
    // The comma adds one frame at each check and then tells whether the nap is over, so the sum is
    // the number of checks times FRAME. The limit of 300 has to stay above the expected 240.
    v.until([&] { return slept += Visit::FRAME, !v.life.fip.nap; }, 300);
    EXPECT_NEAR(slept, 240, 0.1);
    v.life.nap(v.nap_on("h_box"), false);
    v.until([&] { return v.life.fip.asleep(); });
    slept = 0;
    v.until([&] { return slept += Visit::FRAME, !v.life.fip.nap; }, 300);
    EXPECT_TRUE(slept > 22 && slept < 38.1) << slept;

    v.life.nap(v.nap_on("h_sill"));
    v.until([&] { return v.life.fip.asleep(); });
    while (v.life.sky.sun) v.now += 60000, v.frame();
    // The loop stops after the first frame without sun, and the nap has to be over by that same
    // frame.
    EXPECT_FALSE(v.life.fip.nap) << "the moon warms nobody";
    EXPECT_FALSE(v.life.usable(v.nap_on("h_sill")));
}

// Whatever the player wants while the Fip hops or naps: it gets up and does it.
TEST(HouseNaps, NoWishIsLostMeanwhile) {
    for (const double moment : {0.1, 0.3, 0.42, 5.0}) {
        Visit v;
        v.arrive();
        v.life.nap(v.nap_on("h_box"));
        // The nap has a value before the Fip is asleep, so the short moments can fall into the
        // hop, and the long one into the sleep.
        v.until([&] { return v.life.fip.nap.has_value(); });
        v.pass(moment);
        v.life.go_to_den();
        v.arrive();
        EXPECT_TRUE(v.seen.den) << moment;
        EXPECT_FALSE(v.life.fip.nap) << moment;
    }
}

TEST(HouseNaps, WhoLeapsOffAThingIsUponItUntilTheyLand) {
    for (const bool other_floor : {false, true}) {
        Visit v;
        const NapPlace& table = v.nap_on("h_table");
        v.life.nap(table);
        v.until([&] { return v.life.fip.asleep(); });
        v.life.go_to_den();
        v.pass(0.1);
        EXPECT_TRUE(v.life.fip.seen.leaps());
        EXPECT_EQ(v.life.fip.left, table.piece);
        // Moved to another floor in the middle of the leap, the Fip is no longer above the table,
        // so the piece has to be forgotten within one frame instead of at the landing.
        if (other_floor) v.life.put(v.life.map.stairs(), -1);
        v.pass(other_floor ? Visit::FRAME : 0.2);
        EXPECT_EQ(v.life.fip.left, nullptr) << other_floor;
    }
}

// ---- presents

struct Presents : testing::Test {
    Visit v{9 * 60 + 30};  // the human has tea in the armchair

    // Brings the Fip to where it holds a present. Once it has picked it up, present() must not
    // report it any more, or the same one could be fetched twice.
    void carry() {
        v.arrive();
        ASSERT_TRUE(v.life.present());
        ASSERT_TRUE(v.life.fetch_present());
        v.until([this] { return v.life.fip.carries.has_value(); });
        EXPECT_FALSE(v.life.present()) << "it is in its mouth";
    }
    // Looks at the latest event only: a nap recorded after the handover would make this false
    // again. That is why the tests ask it in each frame while they wait.
    bool given() const { return !v.seen.events.empty() && v.seen.events.back().type == daily::Event::Type::present; }
};

TEST_F(Presents, AreFetchedCarriedAndHandedOver) {
    carry();
    v.until([this] { return given(); });
    EXPECT_FALSE(v.life.fip.carries);
    ASSERT_TRUE(v.life.human.says);
    v.pass(3.5);
    EXPECT_FALSE(v.life.human.says) << "words pass";
    v.pass(20);
    EXPECT_FALSE(v.life.present()) << "there is one in three hours";
}

TEST_F(Presents, ATapElsewhereLosesNothing) {
    carry();
    EXPECT_EQ(v.tap({8, 20}), "walk");
    v.arrive();
    ASSERT_TRUE(v.life.fip.carries);
    // The human sits here, so the armchair's game gets the tap and it isn't a request to hand over
    // the present.
    EXPECT_EQ(v.life.tap(v.life.human.feet() - Vec2{0, 10}), "hotspot:devuvar_adevad") << "in the armchair";
    v.arrive();
    v.life.left_alone = true;  // and by itself it remembers
    v.until([this] { return given(); });
}

TEST_F(Presents, ATapOnTheHumanHandsItOver) {
    // This comes before the present is fetched, so that the human is up and a tap on them isn't
    // taken by the armchair.
    v.jump_to(17 * 60 + 35);  // they cook
    v.frame();
    carry();
    v.tap({8, 20});
    v.arrive();
    ASSERT_TRUE(v.life.fip.carries);
    EXPECT_EQ(v.life.tap(v.life.human.feet() - Vec2{0, 20}), "human");
    v.until([this] { return given(); });
}

TEST_F(Presents, AreKeptWhenTheHumanGoes) {
    carry();
    v.jump_to(23 * 60 + 30);
    v.until([this] { return !v.life.fip.carries; });
    EXPECT_FALSE(given());
    ASSERT_FALSE(v.seen.toasts.empty());
    // The 21 characters are the first sentence with the space after it. The rest of the toast may
    // vary.
    EXPECT_EQ(v.seen.toasts.back().substr(0, 21), "Your human went off. ");
}

}  // namespace
}  // namespace tuft::house
