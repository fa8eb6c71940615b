#include "house/life/world.h"

#include <gtest/gtest.h>

namespace tuft::house {
namespace {

struct Visit {
    HouseWorld life{0};
    HouseNews seen;

    // Lets time pass until the Fip stands, and gathers what happens meanwhile.
    void arrive() {
        for (int i = 0; i < 60 * 40; i++) {
            life.step(1 / 60.0);
            HouseNews news = life.news();
            if (news.card) seen.card = news.card;
            seen.den |= news.den;
            for (auto& text : news.toasts) seen.toasts.push_back(std::move(text));
            if (!life.fip.walking()) return;
        }
        FAIL() << "it never arrives";
    }
};

TEST(HouseVisit, ATapSaysWhatIsThereAndTheFipGoes) {
    struct Case {
        Cell at;
        const char* what;
    };
    for (const Case& c : {Case{{4, 7}, "hotspot:drip"}, {{8, 15}, "walk"}, {{40, 90}, "nothing"}, {{8, 26}, "front"}, {{7, 7}, "den"}}) {
        Visit v;
        v.arrive();
        EXPECT_EQ(v.life.tap(c.at), c.what) << c.at.x << "," << c.at.y;
        v.arrive();
    }
}

TEST(HouseVisit, EveryGameOpensItsCardAlsoFromTheOtherFloor) {
    for (const int level : {0, -1}) {
        Visit v;
        if (level < 0) v.life.put(v.life.map.stairs(), -1);
        for (const Hotspot& spot : v.life.map.plan.hotspots) {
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
    for (int i = 0; i < 20; i++) v.life.step(1 / 60.0);
    EXPECT_EQ(v.life.tap({8, 20}), "walk");
    v.arrive();
    EXPECT_EQ(v.seen.card, nullptr);
    EXPECT_EQ(v.life.fip.cell(), (Cell{8, 20}));
}

}  // namespace
}  // namespace tuft::house
