// Tests of Vazer Avuv: the pounce and its sweet moment, what the mice do, and the stars and biscuits.
#include <gtest/gtest.h>

#include <set>

#include "games/vazer_avuv/rules.h"
#include "support/played.h"

namespace tuft::vazer_avuv {
namespace {

struct HuntSetup {
    bool has_other_mice = false;  // whether mice come out on their own, beside those of the test
};

// A level during play.
struct Hunt : Played<HuntRun> {
    explicit Hunt(int level, HuntSetup setup = {})
        : Played({.level_index = level, .seed = 5}), has_other_mice_(setup.has_other_mice) {}

    void update_play(double dt) override {
        Played::update_play(dt);
        if (!has_other_mice_) std::erase_if(mice, [&](const Mouse& mouse) { return !own_ids_.contains(mouse.id); });
    }
    // Adds a mouse that doesn't move, and returns its id.
    int put_mouse(Vec2 at, MouseKind kind = MouseKind::plain) {
        own_ids_.insert(spawn(kind).id);
        Mouse& mouse = mice.back();
        mouse.at = at;
        mouse.state = Mouse::rests;
        mouse.rest_seconds = 99;
        return mouse.id;
    }
    Mouse& mouse(int id) { return *std::ranges::find(mice, id, &Mouse::id); }
    void put_fip(Vec2 at, int dir = 1) {
        fip.at = at;
        fip.turn = {.dir = dir};
    }

    void press_at(Vec2 at) { touch(TouchPhase::down, {1, at}); }
    void let_go() { touch(TouchPhase::up, {1, {}}); }
    // Pounces with full power, in the sweet moment or outside it, and waits for the landing.
    void pounce(Vec2 at, bool is_perfect) {
        until([&] { return fip.state == Fip::sits; }, 5);
        press_at(at);
        until([&] { return fip.state == Fip::crouches && fip.power >= 1 && is_sweet_moment() == is_perfect; }, 5);
        let_go();
        until([&] { return !fip.flight; }, 5);
    }
    void catch_mice(int perfect_pounces, int other_pounces) {
        for (int i = 0; i < perfect_pounces + other_pounces; i++) {
            put_fip({150, 560});
            put_mouse({250, 560});
            pounce({250, 560}, i < perfect_pounces);
        }
    }

private:
    bool has_other_mice_;
    std::set<int> own_ids_;  // ids of the mice that the test has added
};

TEST(VazerAvuv, TheFipStartsOutsideBoxesAndTheDog) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        const Hunt p(level);
        EXPECT_FALSE(p.is_in_cover(p.fip.at, 5)) << level;
    }
}

TEST(VazerPounce, HasTheLevelsReachAndTakesLongerOverADistance) {
    constexpr double REACH[] = {200, 195, 190, 190, 190, 190};
    for (int level = 0; level < 6; level++) {
        Hunt p(level);
        p.put_fip({60, 590});
        const Vec2 paws = p.fip.paws();
        p.press_at(paws + Vec2{400, 0});
        ASSERT_TRUE(p.until([&] { return p.fip.power >= 1; }, 2));
        EXPECT_NEAR(p.aim()->x - paws.x, REACH[level], 1e-9) << level;
        p.let_go();
        const auto flight = *p.fip.flight;
        EXPECT_NEAR(flight.seconds, 0.3 + distance(flight.from, flight.to) / 900, 1e-9);
    }
}

TEST(VazerPounce, IsSweetForAMomentOfEachWiggle) {
    Hunt p(0);
    p.press_at({330, 530});
    p.until([&] { return p.fip.power >= 1; });
    int sweet_steps = 0;
    constexpr int STEPS = 3927;  // milliseconds of ten wiggles
    for (int i = 0; i < STEPS; i++) {
        p.advance_frame(0.001);
        sweet_steps += p.is_sweet_moment();
    }
    EXPECT_NEAR(sweet_steps / 10000.0, 0.128, 0.002);
    EXPECT_NEAR(p.heard["tick"], 10, 1);
}

TEST(VazerTouch, ATapCreepsAndAPressPounces) {
    struct Case {
        const char* what;
        double seconds;
        Fip::State state;
    };
    for (const Case& c : {Case{"tap", 0.1, Fip::creeps}, {"press", 0.2, Fip::flies}, {"long press", 0.9, Fip::flies}}) {
        Hunt p(0);
        p.press_at({300, 560});
        p.frames(int(c.seconds * 60));
        p.let_go();
        EXPECT_EQ(p.fip.state, c.state) << c.what;
    }
}

TEST(VazerTouch, ACancelledPressIsNoPounce) {
    struct Case {
        const char* what;
        void (*happens)(Hunt&);
    };
    const auto cancel = [](Hunt& p) { p.touch(Run::TouchPhase::cancel, {1, {}}); };
    const auto pause_and_resume = [](Hunt& p) {
        p.pause();
        p.resume();
    };
    const auto resize = [](Hunt& p) { p.resize(720, 1600); };
    for (const Case& c : {Case{"cancelled", cancel}, {"paused", pause_and_resume}, {"another size", resize}}) {
        Hunt p(0);
        p.press_at({300, 560});
        p.frames(40);
        ASSERT_EQ(p.fip.state, Fip::crouches);
        c.happens(p);
        p.frames(2);
        EXPECT_EQ(p.fip.state, Fip::sits) << c.what;
        EXPECT_TRUE(p.pounce_log.empty());
        p.let_go();
        EXPECT_EQ(p.fip.state, Fip::sits);
    }
}

TEST(VazerTouch, TheSpaceBarHoldsAndPounces) {
    Hunt p(0);
    p.put_mouse({320, 530});
    p.key(" ", true);
    p.key(" ", true, true);
    p.frames(60);
    ASSERT_EQ(p.fip.state, Fip::crouches);
    p.key(" ", false);
    ASSERT_EQ(p.fip.state, Fip::flies);
    EXPECT_NEAR(p.fip.flight->paws.x, 320, 1e-9);
    p.until([&] { return p.caught == 1; }, 1);
    EXPECT_EQ(p.caught, 1);
}

TEST(VazerFip, StandsOnlyOnFreeFloor) {
    struct Case {
        int level;
        Vec2 tap, stands;
    };
    const Case cases[] = {
        {1, {300, 480}, {300, 496}},  // a box
        {4, {200, 410}, {200, 436}},  // the dog
        {0, {40, 350}, {40, 400}},    // the armchair
        {0, {-50, 900}, {24, 600}},   // beyond the edges of the screen
    };
    for (const Case& c : cases) {
        Hunt p(c.level);
        p.press_at(c.tap);
        p.let_go();
        EXPECT_EQ(p.fip.creep_target, c.stands);
        EXPECT_TRUE(p.until([&] { return p.fip.at == c.stands; }, 5));
    }
}

TEST(VazerFip, StaysVisibleWhenATallScreenBecomesWide) {
    Hunt p(0);
    p.resize(400, 900);
    p.put_fip({200, 700});
    p.mouse(p.put_mouse({300, 690})).path = {{300, 690}, {300, 710}};
    p.resize(900, 640);
    EXPECT_EQ(p.fip.at.y, 600);
    EXPECT_EQ(p.mice[0].at.y, 600);
    EXPECT_EQ(p.mice[0].path[1].y, 600);
}

TEST(VazerFip, StaysVisibleAfterAPounceAtTheEdge) {
    Hunt p(0);
    for (const Vec2 at : {Vec2{370, 500}, {30, 500}}) {
        const int dir = at.x > 200 ? -1 : 1;  // towards the middle
        p.put_fip(at, dir);
        p.pounce(at + Vec2{2.0 * dir, 0}, false);
        EXPECT_GE(p.fip.at.x, 24);
        EXPECT_LE(p.fip.at.x, 376);
    }
}

TEST(VazerPounce, DependsOnWhatItHits) {
    struct Case {
        const char* what;
        int level;
        Vec2 from, at;
        std::optional<MouseKind> mouse;
        int caught, misses, decoys;
        Fip::State state;
        double busy_seconds;  // until the Fip sits again, with hops; 0 if that isn't tested
    };
    const Case cases[] = {
        {"a mouse", 2, {150, 580}, {250, 580}, MouseKind::plain, 1, 0, 0, Fip::catches, 0.6},
        {"a wind-up mouse", 2, {150, 580}, {250, 580}, MouseKind::decoy, 0, 0, 1, Fip::misses, 0.7},
        {"the floor", 2, {150, 580}, {250, 580}, {}, 0, 1, 0, Fip::misses, 0},
        {"a box", 2, {220, 470}, {316, 440}, {}, 0, 1, 0, Fip::perches, 0},
        {"a mouse in a box", 2, {220, 470}, {316, 440}, MouseKind::plain, 0, 1, 0, Fip::perches, 0},
        {"the dog", 4, {120, 460}, {216, 410}, {}, 0, 1, 0, Fip::misses, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Hunt p(c.level);
        p.put_fip(c.from);
        if (c.mouse) p.put_mouse(c.at, *c.mouse);
        p.pounce(c.at, false);
        EXPECT_EQ(p.caught, c.caught);
        EXPECT_EQ(p.misses, c.misses);
        EXPECT_EQ(p.decoys_caught, c.decoys);
        EXPECT_EQ(p.fip.state, c.state);
        EXPECT_EQ(p.dog_awake_left > 0, c.level == 4);
        const double landed = p.play_t;
        ASSERT_TRUE(p.until([&] { return p.fip.state == Fip::sits; }, 4));
        EXPECT_EQ(p.fip.height, 0);
        EXPECT_FALSE(p.is_in_cover(p.fip.at));
        if (c.busy_seconds > 0) {
            EXPECT_NEAR(p.play_t - landed, c.busy_seconds, 0.03);
        }
    }
}

TEST(VazerMice, StayAwayAfterAMiss) {
    Hunt p(0, {.has_other_mice = true});
    p.put_fip({100, 590});
    p.pounce({200, 590}, false);  // far from the holes, so that it hits no mouse
    std::set<int> before;
    for (const Mouse& mouse : p.mice) before.insert(mouse.id);
    const double missed_at = p.play_t;
    ASSERT_EQ(p.misses, 1);
    const auto is_new = [&](const Mouse& mouse) { return !before.contains(mouse.id); };
    p.until([&] { return std::ranges::any_of(p.mice, is_new); }, 20);
    EXPECT_GE(p.play_t - missed_at, 1.1 - 1e-6);
}

TEST(VazerMice, AreNeverAllDecoys) {
    for (const int level : {2, 3, 4, 5}) {
        Hunt p(level, {.has_other_mice = true});
        const auto is_decoy = [](const Mouse& mouse) { return mouse.kind == MouseKind::decoy; };
        int most_decoys = 0;
        for (; !p.ending; p.frames(1)) most_decoys = std::max(most_decoys, int(std::ranges::count_if(p.mice, is_decoy)));
        EXPECT_GE(most_decoys, 1) << level;
        EXPECT_LT(most_decoys, int(p.level.max_mice)) << level;
    }
}

TEST(VazerMice, FleeIfTheFipCrouchesTooLong) {
    for (const auto& [level, patience] : {std::pair{0, 99.0}, {1, 4.0}, {5, 2.3}}) {
        Hunt p(level);
        const int id = p.put_mouse({300, 530});
        p.press_at({300, 530});
        const bool fled = p.until([&] { return p.mouse(id).is_fleeing; }, 6);
        EXPECT_EQ(fled, patience < 6);
        if (fled) {
            EXPECT_NEAR(p.fip.crouch_t, patience, 0.03);
        }
        EXPECT_EQ(p.heard["squeak"], fled);
    }
}

TEST(VazerMice, ReturnStolenBiscuitsWhenCaught) {
    Hunt p(3);
    const int id = p.put_mouse({250, 560}, MouseKind::cheeky);
    p.plate_biscuits = 2;
    p.mouse(id).has_biscuit = true;
    p.put_fip({150, 560});
    p.pounce({250, 560}, true);
    EXPECT_EQ(p.biscuits_earned, 5);
    EXPECT_EQ(p.plate_biscuits, 3);
}

TEST(VazerMice, StealBiscuits) {
    Hunt p(3, {.has_other_mice = true});
    ASSERT_TRUE(p.until([&] { return p.stolen == 1; }, 30));
    EXPECT_EQ(p.plate_biscuits, 2);
}

TEST(Vazer, GivesStarsAndBiscuits) {
    struct Case {
        int perfect_pounces, other_pounces, misses, stars;
    };
    for (const Case& c : {Case{4, 3, 2, 3}, {4, 3, 3, 2}, {3, 4, 2, 2}, {0, 7, 3, 1}}) {
        Hunt p(2);
        p.misses = c.misses;
        p.catch_mice(c.perfect_pounces, c.other_pounces);
        ASSERT_TRUE(p.ending);
        EXPECT_TRUE(p.until([&] { return !p.results.empty(); }, 5));
        EXPECT_NEAR(p.end_t, 2.6, 0.02);
        EXPECT_EQ(p.results[0].stars, c.stars);
        EXPECT_EQ(p.results[0].biscuits, 2 * 7 + c.perfect_pounces + 5 * c.stars);
    }
}

TEST(Vazer, GivesHalfTheBiscuitsIfTheLevelIsLostOrQuit) {
    for (const bool quits : {false, true}) {
        Hunt p(3);
        p.biscuits_earned = 9;
        if (quits) p.quit();
        else p.fail_now();
        p.until([&] { return !p.results.empty(); }, 5);
        EXPECT_EQ(p.results[0].stars, 0);
        EXPECT_EQ(p.results[0].biscuits, 4);
    }
}

TEST(Vazer, GivesTwoBiscuitsForEachOneLeftOnThePlate) {
    Hunt p(3);
    p.biscuits_earned = 16;
    p.misses = 9;
    p.perfects = 9;
    p.plate_biscuits = 1;
    p.win_now();
    p.frames(1);
    EXPECT_EQ(p.ending->biscuits, 16 + 5 * 2 + 2 * 1);
}

TEST(Vazer, EndsWithTheFipOnTheFloor) {
    for (const double seconds : {0.3, 0.9}) {  // on the way to a box, and on it
        Hunt p(1);
        p.put_fip({220, 480});
        p.press_at({300, 470});
        p.until([&] { return p.fip.power >= 1; });
        p.let_go();
        p.frames(int(60 * seconds));
        p.fail_now();
        p.until([&] { return !p.results.empty(); }, 5);
        EXPECT_EQ(p.fip.height, 0);
        EXPECT_FALSE(p.fip.flight || p.is_in_cover(p.fip.at));
    }
}

TEST(Vazer, TheBuiltInPlayerWinsMostLevels) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        int won = 0;
        for (uint32_t seed = 1; seed <= 10; seed++) {
            HuntRun run({.level_index = level, .hosted = true, .demo = true, .seed = seed});
            while (!run.has_reported()) run.advance_frame(1.0 / 60);
            won += run.ending->won;
        }
        EXPECT_GE(won, 7) << "level " << level;
    }
}

}  // namespace
}  // namespace tuft::vazer_avuv
